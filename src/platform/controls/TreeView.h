#pragma once
// "SysTreeView32": items under items, which open and close.

#include <memory>
#include <string>
#include <unordered_set>
#include <vector>

#include "platform/controls/CommonControls.h"
#include "platform/controls/Control.h"
#include "platform/controls/LabelEdit.h"
#include "platform/system/Settings.h"

struct TREEITEM {
    std::u16string text;
    bool asksText = false;
    int image = 0;
    int selectedImage = 0;
    int children = 0;
    bool isChildrenSet = false; // the button follows `children`, not the real ones
    UINT state = 0;             // TVIS_
    LPARAM data = 0;
    TREEITEM* parent = nullptr;
    std::vector<std::unique_ptr<TREEITEM>> items;
    int width = -1; // of the text; -1: not measured
    int row = -1;   // among those that are open; -1: inside of a closed one
    int level = 0;
};

namespace platform
{

class TreeView final : public Control
{
public:
    explicit TreeView(HWND window) : Control(window) { m_font = IconTitleFont(); }
    LRESULT Handle(UINT message, WPARAM wParam, LPARAM lParam) override;

private:
    using Item = TREEITEM;
    struct Place {
        RECT row{}, button{}, stateIcon{}, icon{}, label{};
    };

    // --- Items (TreeView.cpp)
    void MakeChecks();
    LRESULT HandleTree(UINT message, WPARAM wParam, LPARAM lParam);
    bool IsKnown(const Item* item) const { return item && m_known.contains(item); }
    Item* Resolve(HTREEITEM item) { return item == TVI_ROOT || !item ? &m_root : IsKnown(item) ? item : nullptr; }
    HTREEITEM Insert(const TVINSERTSTRUCT& given);
    void Take(Item& item, const TVITEM& given);
    bool Describe(TVITEM& wanted);
    bool Delete(Item* item);
    void DeleteChildren(Item& parent);
    std::u16string TextOf(Item& item);
    bool HasButton(Item& item);
    HTREEITEM Next(Item* item, UINT which);
    bool Expand(Item* item, UINT how);
    bool Select(Item* item, UINT cause);
    void Sort(Item& parent, PFNTVCOMPARE compare, LPARAM parameter);
    TVITEM RecordOf(Item* item) const;
    LRESULT SendNote(NMHDR& note, UINT code);
    LRESULT NotifyTree(int code, UINT action, Item* old, Item* changed, POINT point = {});
    void EditLabel(Item* item, HWND* edit = nullptr);
    void FinishEdit(Item* item, const std::u16string* text);

    // --- Layout (TreeViewLook.cpp)
    void Changed(); // the rows are made anew when they are next needed, or soon
    void Refresh()
    {
        if (m_isStale && !m_isFrozen)
            LayOut();
    }
    void Number(Item& parent);
    void Measure();
    void LayOut();
    int Rows() const { return int(m_rows.size()); }
    int PageRows() const;
    int Indent() const;
    SIZE SizeOf(HIMAGELIST images) const;
    int TextWidth(Item& item);
    LONG LeftOf(const Item& item) const; // of its icons
    Place PlaceOf(Item& item);
    Item* ItemAt(POINT point, UINT& flags);
    void ScrollTo(int x, int top);
    void Scroll(int bar, int code);
    bool Show(Item* item);
    void RedrawItem(Item* item);

    // --- Input (TreeViewInput.cpp)
    LRESULT HandleInput(UINT message, WPARAM wParam, LPARAM lParam);
    void PressMouse(POINT point, bool isDouble);
    void PressKey(WPARAM key);
    void ExpandAll(Item* item);
    void TypeCharacter(char16_t character);
    void ToggleCheck(Item* item);

    // --- Painting (TreeViewLook.cpp)
    void Paint(HDC dc, const RECT& client) override;
    void PaintItem(HDC dc, Item& item, DWORD flags);
    void PaintLines(HDC dc, Item& item, const Place& place);
    void PaintButton(HDC dc, const RECT& rect, bool isOpen, COLORREF arrow);
    DWORD AskOwner(HDC dc, DWORD stage, Item* item, const RECT& rect, NMTVCUSTOMDRAW& look);
    COLORREF BackColor() const { return m_backColor == CLR_NONE ? GetSysColor(COLOR_WINDOW) : m_backColor; }
    COLORREF TextColor() const { return m_textColor == CLR_NONE ? GetSysColor(COLOR_WINDOWTEXT) : m_textColor; }
    COLORREF LineColor() const;

    static constexpr COLORREF CLR_NONE = 0xFFFFFFFF;
    static constexpr UINT LayOutMessage = 0x7F01;

    Item m_root;
    std::unordered_set<const Item*> m_known;
    std::vector<Item*> m_rows; // those in open items, from the top
    bool m_isStale = false;    // m_rows is to be made anew
    Item* m_selected = nullptr;
    Item* m_dropTarget = nullptr;
    HIMAGELIST m_images = nullptr;
    HIMAGELIST m_stateImages = nullptr;
    bool m_ownsChecks = false;
    HWND m_tips = nullptr;
    COLORREF m_backColor = CLR_NONE, m_textColor = CLR_NONE, m_lineColor = 0xFF000000;
    DWORD m_exStyle = 0;
    int m_indent = 0; // 0: the usual one
    int m_textHeight = 1, m_rowHeight = 1, m_givenHeight = 0;
    int m_x = 0, m_top = 0; // scrolled away: pixels, rows
    int m_wantedTop = 0;    // comes back after a time with more room than there are rows
    int m_width = 0;        // of the widest open item
    bool m_isLayingOut = false, m_isFrozen = false;
    Item* m_toShow = nullptr; // once the tree is painted again

    bool m_isPressed = false;  // the mouse, which is captured
    Item* m_pressed = nullptr; // null: it has been deleted since
    POINT m_pressPoint{};
    bool m_editsOnRelease = false;
    int m_wheel = 0;
    std::u16string m_typed;
    DWORD m_typedAt = 0;
    Item* m_editing = nullptr;
    LabelEdit m_labelEdit;
};

}
