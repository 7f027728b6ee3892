#pragma once
// One open menu: its window, where its items lie, and how they look.

#include <optional>
#include <vector>

#include "platform/user/MenusInternal.h"
#include "platform/user/Windows.h"

namespace platform
{

char16_t LowerLetter(char16_t letter);
char16_t Mnemonic(const std::u16string& text); // the underlined letter in lower case, 0 without one
COLORREF MenuHotColor();                       // behind the selected item
SIZE SizeOfMenuBitmap(ULONG_PTR bitmap);
void DrawMenuBitmap(HDC dc, HBITMAP bitmap, const RECT& within); // in the middle

class MenuPopup
{
public:
    // The owner measures and draws its own items. The window appears with Show.
    MenuPopup(HMENU menu, HWND owner, bool isMirrored);
    ~MenuPopup();
    MenuPopup(const MenuPopup&) = delete;

    static bool IsPopup(HWND window);
    HMENU Handle() const { return m_menu; }
    HWND Window() const { return m_window; }
    SIZE Size() const { return m_size; }
    // Higher than the room it gets, the menu scrolls.
    void Show(POINT position, int room);

    int Selected() const { return m_selected; }
    void Select(int index); // -1 for none
    void SelectNext(int from, int step);
    const MenuItem* Item(int index) const; // null for one that isn't there any more

    bool Contains(POINT screen) const;
    int ItemAt(POINT screen) const;          // -1 where none is
    RECT ItemRect(int index) const;          // on the screen
    int ScrollDirection(POINT screen) const; // -1 or 1 on one of the strips that scroll
    void ScrollBy(int items);

private:
    struct Cell {
        RECT rect; // in the unscrolled menu
        int shortcutX = 0;
    };
    struct Look;

    static LRESULT CALLBACK Procedure(HWND window, UINT message, WPARAM wParam, LPARAM lParam);
    void Measure();
    SIZE MeasureItem(const MenuItem& item, HDC dc, int& textWidth, int& shortcutWidth) const;
    void Paint(HDC dc);
    void PaintItem(HDC dc, int index, const RECT& rect);
    void PaintSign(HDC dc, const RECT& rect, char16_t sign, COLORREF color);
    void PaintMark(HDC dc, const MenuItem& item, const RECT& rect, COLORREF color);
    void PaintText(HDC dc, const MenuItem& item, const RECT& rect, int shortcutX, COLORREF color);
    void PaintByOwner(HDC dc, const MenuItem& item, const RECT& rect, bool isSelected);
    void InvalidateItem(int index);
    bool Scrolls() const { return m_size.cy > m_height; }
    RECT ClientRectOf(int index) const;
    RECT ItemArea() const; // without border and strips
    void MakeVisible(int index);

    HMENU m_menu;
    HWND m_owner;
    HWND m_window = nullptr;
    std::unique_ptr<Look> m_look;
    std::vector<Cell> m_cells;
    SIZE m_size{};    // of the whole menu
    int m_height = 0; // of the window
    int m_scrolled = 0;
    int m_selected = -1;
};

}
