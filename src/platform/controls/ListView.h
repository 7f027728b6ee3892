#pragma once
// "SysListView32": items as icons, as a list, or in rows under a header.

#include <memory>
#include <string>
#include <vector>

#include "platform/controls/CommonControls.h"
#include "platform/controls/Control.h"
#include "platform/controls/LabelEdit.h"
#include "platform/system/Settings.h"

namespace platform
{

class ListView final : public Control
{
public:
    explicit ListView(HWND window) : Control(window) { m_font = IconTitleFont(); }
    LRESULT Handle(UINT message, WPARAM wParam, LPARAM lParam) override;

private:
    struct Cell {
        std::u16string text;
        int image = I_IMAGENONE;
        bool isAsked = false; // the text comes from the owner
    };
    struct Item {
        std::vector<Cell> cells = std::vector<Cell>(1);
        LPARAM data = 0;
        UINT state = 0; // LVIS_
        int indent = 0;
    };
    // Where an item's parts are, in client coordinates.
    struct Place {
        RECT bounds{}, stateIcon{}, icon{}, label{};
    };

    // --- Kind
    DWORD View() const { return m_isTiled ? LV_VIEW_TILE : Style() & LVS_TYPEMASK; }
    bool IsReport() const { return View() == LV_VIEW_DETAILS; }
    bool IsGrid() const { return View() != LV_VIEW_DETAILS && View() != LV_VIEW_LIST; }
    bool HasEx(DWORD style) const { return (m_exStyle & style) != 0; }
    bool IsSingle() const { return Has(LVS_SINGLESEL); }
    int Count() const { return int(m_items.size()); }
    bool IsItem(int index) const { return index >= 0 && index < Count(); }
    Item& At(int index) const { return *m_items[size_t(index)]; }
    int Columns() const;

    // --- Items (ListView.cpp)
    LRESULT HandleList(UINT message, WPARAM wParam, LPARAM lParam);
    int Insert(const LVITEM& given);
    int SortedPlace(const std::u16string& text) const;
    bool Change(const LVITEM& given);
    bool Describe(LVITEM& wanted);
    std::u16string TextOf(int index, int column);
    int ImageOf(int index, int column);
    bool Delete(int index);
    void Clear();
    bool SetState(int index, UINT state, UINT mask);
    int NextItem(int after, UINT flags) const;
    int Find(int after, const LVFINDINFO& wanted);
    void Sort(PFNLVCOMPARE compare, LPARAM parameter, bool byIndex);
    int CountSelected() const { return m_selected; }
    void SetExStyle(DWORD style);
    void SetView(DWORD view);
    LRESULT SetImages(int which, HIMAGELIST images);
    LRESULT SendNote(NMHDR& note, UINT code);
    LRESULT NotifyItem(UINT code, int index, int column = 0, UINT newState = 0, UINT oldState = 0, UINT changed = 0,
                       POINT point = {});
    bool NotifyMouse(UINT code, POINT point);
    void EditLabel(int index, HWND* edit = nullptr);
    void FinishEdit(int index, const std::u16string* text);

    // --- Header (ListViewLayout.cpp)
    void MakeHeader();
    LRESULT HandleHeader(const NMHEADER& note);
    LRESULT HandleColumns(UINT message, WPARAM wParam, LPARAM lParam);
    void SetColumnWidth(int column, int width);
    void FollowResolution();
    int FittingWidth(int column, bool withTitle);

    // --- Layout (ListViewLayout.cpp)
    void Changed(); // sizes or number of items: all is placed and painted anew
    void LayOut();
    void Measure();
    SIZE IconSize() const;
    SIZE StateSize() const;
    SIZE CellSize() const; // of views without rows
    int PerLine() const;   // items in a line of a grid, or in a column of a list
    SIZE Extent() const;
    RECT Room() const; // the client area under the header
    bool FitsWithoutBars();
    Place PlaceOf(int index);
    RECT CellRect(int index, int column) const; // of a report
    int ItemAt(POINT point, UINT& flags, int* column = nullptr);
    void ScrollTo(int x, int y);
    void Scroll(int bar, int code);
    void Show(int index, bool partly = false);
    void RedrawItem(int index);
    int TextWidth(const std::u16string& text) const;
    std::pair<int, int> VisibleItems() const;
    int UnitOf(int bar) const;

    // --- Input (ListViewInput.cpp)
    LRESULT HandleInput(UINT message, WPARAM wParam, LPARAM lParam);
    void PressMouse(POINT point, WPARAM keys, bool isDouble);
    void PressRight(POINT point);
    void ReleaseMouse(POINT point);
    void MoveMouse(POINT point);
    void PressKey(WPARAM key);
    int TargetOf(WPARAM key);
    void TypeCharacter(char16_t character);
    void SelectOnly(int index);
    void SelectRange(int from, int to, bool keeps);
    void SetFocused(int index);
    void ToggleCheck(int index);
    void ToggleSelectedChecks();
    void ForgetMouse();
    void StretchFrame(POINT point);
    POINT ToContent(POINT point) const;

    // --- Painting (ListViewPainting.cpp)
    void Paint(HDC dc, const RECT& client) override;
    void Erase(HDC dc);
    void PaintItem(HDC dc, int index, const RECT& clip, DWORD flags);
    void PaintPart(HDC dc, int index, int column, const Place& place, const NMLVCUSTOMDRAW& look);
    DWORD AskOwner(HDC dc, DWORD stage, int index, int column, const RECT& rect, NMLVCUSTOMDRAW& look);
    void PaintGridLines(HDC dc);
    void PaintLabel(HDC dc, const std::u16string& text, RECT rect, const NMLVCUSTOMDRAW& look, int column);

    std::vector<std::unique_ptr<Item>> m_items;
    int m_focused = -1;
    int m_anchor = -1;
    int m_selected = 0;
    DWORD m_exStyle = 0;
    bool m_isTiled = false;
    HIMAGELIST m_images[3] = {}; // by LVSIL_
    bool m_ownsChecks = false;
    COLORREF m_backColor = 0, m_textColor = 0, m_textBack = 0;
    bool m_hasBackColor = false, m_hasTextColor = false, m_hasTextBack = false;

    HWND m_header = nullptr;
    int m_x = 0, m_y = 0; // what has been scrolled away, in pixels
    int m_wantedTop = 0;  // the row that was scrolled to; while a window changes its scale it may have to wait
    int m_laidOut = 0;    // how many rows there were then
    int m_textHeight = 1;
    int m_rowHeight = 1;
    int m_dpi = int(GetDpiForSystem()); // that the columns' widths are for
    int m_listWidth = 0;                // of a column in the list view; 0: not measured
    bool m_isLayingOut = false;
    bool m_isWithoutBars = false; // while the room is asked for that there would be
    bool m_isFrozen = false;      // WM_SETREDRAW

    // What the pressed mouse does
    int m_pressed = -1;
    POINT m_pressPoint{};
    bool m_isPressed = false;
    bool m_selectsOnRelease = false;
    bool m_editsOnRelease = false;
    bool m_isDouble = false;
    bool m_drawsFrame = false;
    RECT m_frame{}; // in content coordinates
    std::vector<bool> m_beforeFrame;
    int m_wheel = 0;
    std::u16string m_typed;
    DWORD m_typedAt = 0;

    int m_editing = -1;
    LabelEdit m_labelEdit;
};

}
