/*
 * Shows typed characters in a small child window with a caret behind them. WM_CHAR changes g_text
 * and invalidates the window, and WM_PAINT draws the text and moves the caret to its end. The
 * caret exists while the window has the focus.
 */
#include "gallery/Gallery.h"

#include <string>

// A field that shows what is typed into it, with the caret behind it: for keyboards and input methods.
namespace
{

std::u16string g_text = u"Type here: ";

// Needs the device context with the drawing font selected, as the width is measured with it. The
// offset of 20 must match the TextOutW call.
void PlaceCaret(HWND window, HDC dc)
{
    SIZE size{};
    GetTextExtentPoint32W(dc, g_text.c_str(), int(g_text.size()), &size);
    SetCaretPos(20 + size.cx, 20);
}

LRESULT CALLBACK Procedure(HWND window, UINT message, WPARAM wParam, LPARAM lParam)
{
    switch (message) {
    case WM_LBUTTONDOWN: SetFocus(window); return 0;
    case WM_SETFOCUS:
        // Windows has one caret per message queue, so it is made on gaining the focus and given up
        // on losing it.
        CreateCaret(window, nullptr, 1, 16);
        ShowCaret(window);
        InvalidateRect(window, nullptr, TRUE);
        return 0;
    case WM_KILLFOCUS: DestroyCaret(); return 0;
    case WM_CHAR:
        // 8 is Backspace, which removes one UTF-16 unit. On empty text it falls to the next test,
        // which drops characters below the space.
        if (wParam == 8 && !g_text.empty())
            g_text.pop_back();
        else if (wParam >= u' ')
            g_text += char16_t(wParam);
        InvalidateRect(window, nullptr, TRUE);
        return 0;
    case WM_PAINT: {
        PAINTSTRUCT paint;
        HDC dc = BeginPaint(window, &paint);
        SelectObject(dc, GetStockObject(DEFAULT_GUI_FONT));
        TextOutW(dc, 20, 20, g_text.c_str(), int(g_text.size()));
        PlaceCaret(window, dc);
        EndPaint(window, &paint);
        return 0;
    }
    }
    return DefWindowProcW(window, message, wParam, lParam);
}

void Open(HWND window)
{
    WNDCLASS description{};
    description.lpfnWndProc = Procedure;
    description.hCursor = LoadCursorW(nullptr, MAKEINTRESOURCEW(32513));
    description.hbrBackground = reinterpret_cast<HBRUSH>(UINT_PTR(COLOR_WINDOW + 1));
    description.lpszClassName = u"Typing";
    RegisterClassW(&description);
    HWND field = CreateWindowExW(0, u"Typing", u"", WS_CHILD | WS_VISIBLE | WS_BORDER, 10, 10, 460, 60, window, nullptr,
                                 nullptr, nullptr);
    // Gives the field the focus, so typing works without a click.
    SetFocus(field);
}

}

static gallery::Page page(u"Typing", Open, 480, 80);
