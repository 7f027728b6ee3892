/*
 * Shows the text that an input method is still composing in a small window over the field's caret,
 * so that it seems to stand in the field. ShowComposition takes font and colours from the field,
 * measures the text and places the window, which paints itself from the same shared state.
 * FollowCaret repeats this when the caret has moved on the screen. FinishComposition closes the
 * window and then sends the finished letters to the focus. The field's caret is hidden once at the
 * start and shown once at the end.
 */
#include "platform/user/CaretComposition.h"

#include <algorithm>
#include <string>
#include <utility>

#include "platform/gdi/DeviceContext.h"
#include "platform/gdi/Text.h"
#include "platform/host/Host.h"
#include "platform/system/Settings.h"
#include "platform/user/Caret.h"
#include "platform/user/Window.h"

namespace platform
{

namespace
{

struct Composition {
    HWND window = nullptr;
    // Null also when HideCaret refused, so that no ShowCaret follows without a HideCaret.
    HWND field = nullptr; // whose caret is hidden meanwhile
    HFONT font = nullptr; // that of the field; it belongs to others
    COLORREF ground = 0;  // and its colours
    COLORREF ink = 0;
    std::u16string text;
    int from = 0, to = 0; // what of it is being chosen
    int width = 0;
    POINT caret{}; // on the screen
    // In the field's client coordinates, as it is copied from there.
    RECT rest{};   // of the field's line, which makes room
};

Composition& TheComposition()
{
    static Composition composition;
    return composition;
}

int WidthOf(HDC dc, std::u16string_view text)
{
    SIZE size{};
    GetTextExtentPoint32W(dc, text.data(), int(text.size()), &size);
    return size.cx;
}

void PaintChosen(HDC dc, int bottom)
{
    const Composition& composition = TheComposition();
    const std::u16string_view text = composition.text;
    // Both ends lie within the text and in order, because ShowComposition has clamped them; substr
    // would throw beyond the end.
    RECT part{WidthOf(dc, text.substr(0, size_t(composition.from))), 0,
              WidthOf(dc, text.substr(0, size_t(composition.to))), bottom};
    // Nothing chosen: a bar one pixel wide is the caret. With 14 pixels of text before it, it
    // covers 14 to 15.
    if (part.left == part.right) {
        ++part.right;
        return Fill(dc, part, composition.ink);
    }
    SetBkColor(dc, GetSysColor(COLOR_HIGHLIGHT));
    SetTextColor(dc, GetSysColor(COLOR_HIGHLIGHTTEXT));
    // The whole text is drawn again from 0 and clipped to the chosen part, so its letters fall
    // exactly on those already there.
    ExtTextOutW(dc, 0, 0, ETO_OPAQUE | ETO_CLIPPED, &part, text.data(), UINT(text.size()), nullptr);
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
    PaintChosen(dc, client.bottom);
    SelectObject(dc, old);
    // The line below the text says that it isn't typed yet.
    RECT line{0, client.bottom - 1, composition.width, client.bottom};
    Fill(dc, line, composition.ink);
    if (const RECT& rest = composition.rest; composition.field && Width(rest) > 0) {
        HDC field = GetDC(composition.field);
        // The part of the line behind the caret or selection is taken from the field's picture and
        // moved behind the composed text.
        BitBlt(dc, composition.width, 0, Width(rest), Height(rest), field, rest.left, rest.top, SRCCOPY);
        ReleaseDC(composition.field, field);
    }
    EndPaint(window, &paint);
}

LRESULT CALLBACK Procedure(HWND window, UINT message, WPARAM wParam, LPARAM lParam)
{
    switch (message) {
    case WM_PAINT: Paint(window); return 0;
    // Paint fills the whole client area; erasing before it would only flicker.
    case WM_ERASEBKGND: return 1;
    // The mouse reaches the field below.
    case WM_NCHITTEST: return HTTRANSPARENT;
    case WM_MOUSEACTIVATE: return MA_NOACTIVATE;
    }
    return DefWindowProcW(window, message, wParam, lParam);
}

struct Line {         // in which the caret stands
    LONG left, right; // what is selected there: typing takes its place
    LONG end;         // up to here the rest of the text makes room
};

Line LineAt(HWND field, HDC dc, POINT caret, int height)
{
    Line line{caret.x, caret.x, caret.x};
    constexpr DWORD None = DWORD(-1);
    // A window that doesn't know EM_GETSEL leaves these values as they are, which tells it from a
    // text field.
    DWORD ends[2]{None, None};
    SendMessageW(field, EM_GETSEL, WPARAM(&ends[0]), LPARAM(&ends[1]));
    RECT visible{}; // fields for labels may be wider than their window
    GetClipBox(dc, &visible);
    if (ends[0] == None) { // no text is edited yet: typing replaces what the caret covers
        line.right = line.end = std::max(std::min(caret.x + CaretWidth(), visible.right), caret.x);
        return line;
    }
    RECT room{};
    // Stays the answer if the field doesn't know EM_GETRECT.
    GetClientRect(field, &room);
    SendMessageW(field, EM_GETRECT, 0, LPARAM(&room));
    const LONG end = std::min(room.right, visible.right);
    // Widens the line to the ends of the selection that are on the caret's line; an end half a
    // line height or more away is on another one. With the caret at 50 and ends at 20 and 50, left
    // becomes 20 and right 50. Ends scrolled out to the left count as 0.
    for (DWORD selected : ends) {
        const LRESULT edge = SendMessageW(field, EM_POSFROMCHAR, selected, 0);
        const LONG x = std::max(GET_X_LPARAM(edge), 0);
        if (std::abs(GET_Y_LPARAM(edge) - caret.y) < height / 2)
            line = {std::min(line.left, x), std::max(line.right, x), line.end};
    }
    line.end = std::max(end, line.left);
    line.right = std::min(line.right, line.end);
    return line;
}

RECT OnScreen(HWND field, RECT place) // a long sentence doesn't pass its end
{
    MapWindowPoints(field, nullptr, reinterpret_cast<POINT*>(&place), 2);
    MONITORINFO screen{sizeof screen};
    GetMonitorInfoW(MonitorFromWindow(field, MONITOR_DEFAULTTONEAREST), &screen);
    // How far the place passes the right edge, but no more than there is room on the left. On a
    // screen from 0 to 1000, 900 to 1050 moves by 50 to end at 1000; 100 to 1300 moves by just 100
    // and starts at 0.
    const LONG beyond = std::min(place.right - screen.rcMonitor.right, place.left - screen.rcMonitor.left);
    return Moved(place, -std::max<LONG>(beyond, 0), 0);
}

POINT CaretOnScreen(HWND field)
{
    POINT caret{};
    GetCaretPos(&caret);
    ClientToScreen(field, &caret);
    return caret;
}

HWND CreateCompositionWindow(HWND owner)
{
    // Registered at the first call and used for every window after it.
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

void ShowComposition(std::u16string_view text, int from, int to)
{
    Composition& composition = TheComposition();
    HWND field = CaretWindow() ? CaretWindow() : GetFocus();
    if (text.empty() || !field) {
        // Window and field are forgotten before they are acted on, so calls that come back here
        // meanwhile find nothing to end.
        if (HWND window = std::exchange(composition.window, nullptr); IsWindow(window))
            DestroyWindow(window);
        if (HWND hidden = std::exchange(composition.field, nullptr))
            ShowCaret(hidden);
        return;
    }
    composition.text = text;
    // The end goes first, because the start is clamped to it: in 3 letters, 5 to 9 becomes 3 to 3.
    composition.to = std::clamp(to, 0, int(text.size()));
    composition.from = std::clamp(from, 0, composition.to);
    composition.font = reinterpret_cast<HFONT>(SendMessageW(field, WM_GETFONT, 0, 0));
    if (!composition.font)
        composition.font = static_cast<HFONT>(GetStockObject(DEFAULT_GUI_FONT));
    // HideCaret counts, and this runs at each change of the text, so it happens just once per
    // composition.
    if (!composition.field && HideCaret(field))
        composition.field = field;
    // The window goes with its owner, so the handle may be stale.
    if (!IsWindow(composition.window))
        composition.window = CreateCompositionWindow(GetAncestor(field, GA_ROOT));

    UpdateWindow(field); // its picture is looked at
    HDC dc = GetDC(field);
    HGDIOBJ old = SelectObject(dc, composition.font);
    SIZE size{};
    GetTextExtentPoint32W(dc, composition.text.c_str(), int(composition.text.size()), &size);
    SelectObject(dc, old);
    POINT caret{};
    GetCaretPos(&caret);
    const Line line = LineAt(field, dc, caret, size.cy);
    // What the field is painted with, its owner alone knows; but it stands above the letters at the caret,
    // below the line that some have there.
    COLORREF ground = GetPixel(dc, line.right > caret.x ? std::max<LONG>(caret.x - 1, 0) : caret.x, caret.y + 1);
    composition.ground = ground == CLR_INVALID ? GetSysColor(COLOR_WINDOW) : ground;
    // Weighted brightness from 0 to 2550, and about half of it decides. Blue gives 255 and white
    // letters, yellow 2295 and black ones.
    int light = 3 * GetRValue(composition.ground) + 6 * GetGValue(composition.ground) + GetBValue(composition.ground);
    composition.ink = light < 1280 ? RGB(255, 255, 255) : RGB(0, 0, 0);
    ReleaseDC(field, dc);
    // One pixel more for the caret at the end of the text; the height below has one more for the
    // line.
    composition.width = size.cx + 1;
    const RECT atCaret{line.left, caret.y, line.left + composition.width, caret.y + size.cy + 1};
    RECT place = OnScreen(field, atCaret);
    composition.rest = {line.right, atCaret.top, line.end, atCaret.bottom};
    // Wide enough to cover the field's line to its end. If the line goes from 20 to 200 and the
    // text with its caret takes 61, the place grows from 81 to 200. The moved rest is cut off
    // there.
    place.right += std::max<LONG>(line.end - atCaret.right, 0);
    RECT client{};
    GetClientRect(field, &client);
    const bool isInSight = caret.y + size.cy > 0 && caret.y < client.bottom;
    // Scrolled out of the field, the window is hidden but not destroyed; FollowCaret brings it
    // back.
    SetWindowPos(composition.window, HWND_TOPMOST, place.left, place.top, Width(place), Height(place),
                 SWP_NOACTIVATE | (isInSight ? SWP_SHOWWINDOW : SWP_HIDEWINDOW));
    composition.caret = CaretOnScreen(field);
    InvalidateRect(composition.window, nullptr, FALSE);
}

void FollowCaret()
{
    const Composition& composition = TheComposition();
    if (!composition.window || !CaretWindow())
        return;
    const POINT caret = CaretOnScreen(CaretWindow());
    // The text is copied first, since ShowComposition assigns to the very string it would
    // otherwise be reading.
    if (caret.x != composition.caret.x || caret.y != composition.caret.y)
        ShowComposition(std::u16string(composition.text), composition.from, composition.to);
}

void FinishComposition()
{
    if (!TheComposition().window)
        return;
    // Comes before the letters: the caret is shown again, and if a letter moves the focus, a
    // nested call finds no window and returns.
    ShowComposition({});
    for (char16_t unit : host::FinishComposition())
        SendMessageW(GetFocus(), WM_CHAR, unit, 1); // the first may open an editor that is to get the others
}
}
