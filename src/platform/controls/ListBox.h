#pragma once
// "ListBox", and "ComboLBox", the list that a combo box opens. One class: the second kind reports to its combo box
// and has the mouse while it is open.

#include <optional>
#include <vector>

#include "platform/controls/Control.h"

namespace platform
{

class ListBox : public Control
{
public:
    explicit ListBox(HWND window) : Control(window) {}
    LRESULT Handle(UINT message, WPARAM wParam, LPARAM lParam) override;

protected:
    HWND Parent() const override { return m_combo ? m_combo : GetParent(m_window); }

private:
    struct Item {
        std::u16string text;
        ULONG_PTR data = 0;
        int height = 0; // of lists with heights of their own
        bool isSelected = false;
        bool isLeaving = false; // its data was given back
    };

    // --- Kind
    bool IsOwnerDrawn() const { return (Style() & (LBS_OWNERDRAWFIXED | LBS_OWNERDRAWVARIABLE)) != 0; }
    bool HasStrings() const { return !IsOwnerDrawn() || Has(LBS_HASSTRINGS); }
    bool HasHeights() const { return Has(LBS_OWNERDRAWVARIABLE) && !Has(LBS_MULTICOLUMN); }
    bool IsMultiple() const { return (Style() & (LBS_MULTIPLESEL | LBS_EXTENDEDSEL)) != 0; }
    bool IsSorted() const { return Has(LBS_SORT); }
    bool IsDropList() const { return m_combo && !Has(WS_CHILD); } // not of a simple combo box
    int Count() const { return int(m_items.size()); }
    bool IsItem(int index) const { return index >= 0 && index < Count(); }

    // --- Items
    std::optional<LRESULT> HandleItems(UINT message, WPARAM wParam, LPARAM lParam);
    int Insert(int index, LPARAM textOrData);
    int PlaceFor(LPARAM textOrData);
    int Compare(LPARAM textOrData, int index);
    void Delete(int index);
    void GiveDataBack(int index);
    void Reset();
    void SetCount(int count);
    int Find(int after, LPARAM textOrData, bool exact);
    LRESULT CopyText(int index, LPWSTR buffer) const;
    void Measure(int index); // -1: the height of all
    void Changed();

    // --- Selection
    LRESULT HandleSelection(UINT message, WPARAM wParam, LPARAM lParam);
    bool IsSelected(int index) const { return IsMultiple() ? m_items[size_t(index)].isSelected : index == m_current; }
    // The open list of a combo box shows what the mouse is about to choose.
    bool LooksSelected(int index) const { return m_hot >= 0 ? index == m_hot : IsSelected(index); }
    void Select(int index, bool on); // of lists with many
    void SelectRange(int first, int last, bool on);
    void SelectOnly(int index);
    void SetCurrent(int index, bool scrolls = true);
    void SetCaret(int index, bool scrolls);
    int CountSelected() const;

    // --- Input
    LRESULT HandleInput(UINT message, WPARAM wParam, LPARAM lParam);
    void PressMouse(POINT point, WPARAM keys, bool isDouble);
    void DragMouse(POINT point);
    void ReleaseMouse(POINT point);
    bool StopDrag();
    void ScrollWhileDragging();
    void SetHot(int index);
    bool PressBesideOpenList(POINT point);
    bool AskOwnerForKey(UINT message, WPARAM key);
    void PressKey(WPARAM key);
    void PressSpace(bool withControl);
    void MoveTo(int index);
    int TargetOf(WPARAM key) const;
    void TypeCharacter(char16_t character);
    bool TurnWheel(int delta);
    void Scroll(int bar, int code, int position = 0);
    void Report(int code);

    // --- Layout
    SIZE ClientSize() const;
    int HeightOf(int index) const;
    int Rows() const;        // of a column
    int ColumnWidth() const; // of many
    int LastTop() const;
    int PageFrom(int top) const; // how many fit wholly
    RECT RectOf(int index) const;
    int ItemAt(POINT point, bool& isOutside) const;
    void SetTop(int index);
    void RestoreTop(); // after a change of sizes
    void SetLeft(int left);
    void ShowItem(int index);
    void UpdateBars();
    void FitHeight();
    bool GivePlace(RECT& place) const;

    // --- Painting
    void Paint(HDC dc, const RECT& client) override;
    void Erase(HDC dc);
    void AskOwner(HDC dc, int index, const RECT& rect);
    void DrawLabel(HDC dc, const Item& item, const RECT& rect) const;
    void RedrawItem(int index);

    std::vector<Item> m_items;
    int m_current = -1; // the selection of a list with one
    int m_caret = 0;
    int m_anchor = -1;
    int m_top = 0;
    int m_wantedTop = 0; // as scrolled to; while a window changes its scale there may be too much room for it
    int m_left = 0;
    int m_itemHeight = 1;
    int m_columnWidth = 0;
    int m_extent = 0;
    int m_givenHeight = 0; // the window's, before half lines were left out
    int m_fittedHeight = 0;
    std::vector<int> m_tabs; // in dialog units
    DWORD m_locale = 0x0409;

    bool m_bars[2] = {}; // SB_HORZ, SB_VERT: the styles allow the bar, shown or not
    bool m_isUpdatingBars = false;

    bool m_isDragging = false;
    bool m_isDouble = false;
    bool m_dragSelects = true;      // or clears, after a press with Ctrl
    std::vector<bool> m_beforeDrag; // the selection under the range that is drawn
    bool m_isScrolling = false;
    int m_hot = -1;
    int m_wheel = 0;
    std::u16string m_typed;
    DWORD m_typedAt = 0;

    HWND m_combo = nullptr;
};

}
