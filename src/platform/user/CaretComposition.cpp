#include "platform/user/CaretComposition.h"

#include <algorithm>
#include <string>
#include <utility>

#include "platform/gdi/DeviceContext.h"
#include "platform/gdi/Text.h"
#include "platform/host/Host.h"
#include "platform/system/Settings.h"
#include "platform/user/Caret.h"
#include "platform/user/Windows.h"

namespace platform
{

namespace
{

struct Composition {
    HWND window = nullptr;
    HWND field = nullptr; // whose caret is hidden meanwhile
    HFONT font = nullptr; // that of the field; it belongs to others
    COLORREF ground = 0;  // and its colours
    COLORREF ink = 0;
    std::u16string text;
};

Composition& TheComposition()
{
    static Composition composition;
    return composition;
}

void Paint(HWND window)
{
    const Composition& composition = TheComposition();
    PAINTSTRUCT paint;
    HDC dc = BeginPaint(window, &paint);
    RECT client;
    GetClientRect(window, &client);
    Fill(dc, client, composition.ground);
    HGDIOBJ old = SelectObject(dc, composition.font);
    SetBkMode(dc, TRANSPARENT);
    SetTextColor(dc, composition.ink);
    TextOutW(dc, 0, 0, composition.text.c_str(), int(composition.text.size()));
    SelectObject(dc, old);
    // The line below the text says that it isn't typed yet.
    RECT line{0, client.bottom - 1, client.right, client.bottom};
    Fill(dc, line, composition.ink);
    EndPaint(window, &paint);
}

LRESULT CALLBACK Procedure(HWND window, UINT message, WPARAM wParam, LPARAM lParam)
{
    switch (message) {
    case WM_PAINT: Paint(window); return 0;
    case WM_ERASEBKGND: return 1;
    case WM_NCHITTEST: return HTTRANSPARENT;
    case WM_MOUSEACTIVATE: return MA_NOACTIVATE;
    }
    return DefWindowProcW(window, message, wParam, lParam);
}

HWND CreateCompositionWindow(HWND owner)
{
    static const ATOM windowClass = [] {
        WNDCLASS description{};
        description.lpfnWndProc = Procedure;
        description.lpszClassName = u"IME";
        return RegisterClassW(&description);
    }();
    return CreateWindowExW(WS_EX_TOPMOST | WS_EX_TOOLWINDOW | WS_EX_NOACTIVATE | WS_EX_TRANSPARENT,
                           MAKEINTRESOURCEW(windowClass), u"", WS_POPUP, 0, 0, 0, 0, owner, nullptr, nullptr, nullptr);
}

}

void ShowComposition(std::u16string_view text)
{
    Composition& composition = TheComposition();
    HWND field = GetFocus();
    if (text.empty() || !field) {
        if (HWND window = std::exchange(composition.window, nullptr); IsWindow(window))
            DestroyWindow(window);
        if (HWND hidden = std::exchange(composition.field, nullptr))
            ShowCaret(hidden);
        return;
    }
    composition.text = text;
    composition.font = reinterpret_cast<HFONT>(SendMessageW(field, WM_GETFONT, 0, 0));
    if (!composition.font)
        composition.font = static_cast<HFONT>(GetStockObject(DEFAULT_GUI_FONT));
    if (!composition.field && HideCaret(field))
        composition.field = field;
    if (!IsWindow(composition.window))
        composition.window = CreateCompositionWindow(GetAncestor(field, GA_ROOT));

    HDC dc = GetDC(field);
    HGDIOBJ old = SelectObject(dc, composition.font);
    SIZE size{};
    GetTextExtentPoint32W(dc, composition.text.c_str(), int(composition.text.size()), &size);
    SelectObject(dc, old);
    POINT place{};
    GetCaretPos(&place);
    // What the field is painted with, its owner alone knows; but it stands above the letters at the caret.
    COLORREF ground = GetPixel(dc, place.x, place.y);
    composition.ground = ground == CLR_INVALID ? GetSysColor(COLOR_WINDOW) : ground;
    int light = 3 * GetRValue(composition.ground) + 6 * GetGValue(composition.ground) + GetBValue(composition.ground);
    composition.ink = light < 1280 ? RGB(255, 255, 255) : RGB(0, 0, 0);
    ReleaseDC(field, dc);
    ClientToScreen(field, &place);
    SetWindowPos(composition.window, HWND_TOPMOST, place.x, place.y, size.cx + 1, size.cy + 1,
                 SWP_NOACTIVATE | SWP_SHOWWINDOW);
    InvalidateRect(composition.window, nullptr, FALSE);
}

void FinishComposition()
{
    if (!TheComposition().window)
        return;
    ShowComposition({});
    for (char16_t unit : host::FinishComposition())
        SendMessageW(GetFocus(), WM_CHAR, unit, 1); // the first may open an editor that is to get the others
}
}
