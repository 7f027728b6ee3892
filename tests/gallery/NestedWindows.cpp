/*
 * Fills a page with plain Win32 windows of two classes, made by Open at fixed coordinates. One
 * class draws a table and keeps its scroll position nowhere but in its scroll bars: Scroll changes
 * it and PaintTable reads it back. The other class draws its own title and serves for the frames,
 * nested windows and overlapping windows. ClassOf registers a class right before a window of it is
 * created.
 */
#include "gallery/Gallery.h"

#include <algorithm>

// Frames of every kind, scroll bars that scroll, windows in windows and over each other.

namespace
{

// In pixels, except for the two counts. The whole table is 20 * 70 = 1400 wide and 60 * 20 = 1200
// high.
constexpr int ROW = 20, COLUMN = 70, ROWS = 60, COLUMNS = 20;

void Text(HDC dc, RECT rect, const std::u16string& text, UINT flags)
{
    SetBkMode(dc, TRANSPARENT);
    HGDIOBJ old = SelectObject(dc, GetStockObject(DEFAULT_GUI_FONT));
    SetTextColor(dc, GetSysColor(COLOR_WINDOWTEXT));
    DrawTextW(dc, text.c_str(), int(text.size()), &rect, flags | DT_SINGLELINE | DT_NOPREFIX);
    SelectObject(dc, old);
}

std::u16string Cell(int row, int column)
{
    // Row 11 in column 2 gives "C12". Columns are named by a single letter, so there can be at
    // most 26; the last of the 20 here is T.
    std::string text = std::string(1, char('A' + column)) + std::to_string(row + 1);
    return {text.begin(), text.end()};
}

// --- A table that is larger than its window

void SetRanges(HWND window)
{
    RECT client;
    GetClientRect(window, &client);
    // The maximum is inclusive, hence the - 1. Windows lets the position go up to nMax - nPage +
    // 1, so a client height of 200 gives 1199 - 200 + 1 = 1000, where the last row ends exactly at
    // the lower edge.
    SCROLLINFO info{sizeof(info), SIF_RANGE | SIF_PAGE, 0, ROWS * ROW - 1, UINT(client.bottom), 0, 0};
    SetScrollInfo(window, SB_VERT, &info, TRUE);
    info.nMax = COLUMNS * COLUMN - 1;
    info.nPage = UINT(client.right);
    SetScrollInfo(window, SB_HORZ, &info, TRUE);
}

void Scroll(HWND window, int bar, int code)
{
    SCROLLINFO info{sizeof(info), SIF_ALL};
    GetScrollInfo(window, bar, &info);
    int old = info.nPos;
    switch (code) {
    case SB_LINEUP: info.nPos -= ROW; break;
    case SB_LINEDOWN: info.nPos += ROW; break;
    case SB_PAGEUP: info.nPos -= int(info.nPage); break;
    case SB_PAGEDOWN: info.nPos += int(info.nPage); break;
    // Taken from SCROLLINFO because the position in the message has 16 bits only.
    case SB_THUMBTRACK: info.nPos = info.nTrackPos; break;
    default: return;
    }
    info.fMask = SIF_POS;
    // SetScrollInfo limits the position to the range and returns the one that took effect, so way
    // is the distance really moved. One line down from 0 gives 0 - 20 = -20, which shifts the
    // picture up; one line up from 0 gives 0.
    int way = old - SetScrollInfo(window, bar, &info, TRUE);
    // Moves the pixels that are still good and invalidates the strip that is uncovered, which
    // UpdateWindow then paints at once.
    ScrollWindow(window, bar == SB_HORZ ? way : 0, bar == SB_VERT ? way : 0, nullptr, nullptr);
    UpdateWindow(window);
}

void PaintTable(HWND window)
{
    PAINTSTRUCT paint;
    HDC dc = BeginPaint(window, &paint);
    int x = GetScrollPos(window, SB_HORZ), y = GetScrollPos(window, SB_VERT);
    // Paints just the cells that touch the invalid rectangle. With y = 30 and an upper edge of 0
    // it begins at row 1, whose top lies at 20 - 30 = -10.
    for (int row = (paint.rcPaint.top + y) / ROW; row < ROWS && row * ROW - y < paint.rcPaint.bottom; ++row) {
        for (int column = (paint.rcPaint.left + x) / COLUMN;
             column < COLUMNS && column * COLUMN - x < paint.rcPaint.right; ++column) {
            int left = column * COLUMN - x, top = row * ROW - y;
            RECT cell{left, top, left + COLUMN, top + ROW};
            FillRect(dc, &cell, GetSysColorBrush((row + column) % 2 ? COLOR_WINDOW : COLOR_3DFACE));
            Text(dc, cell, Cell(row, column), DT_CENTER | DT_VCENTER);
        }
    }
    EndPaint(window, &paint);
}

LRESULT CALLBACK TableProcedure(HWND window, UINT message, WPARAM wParam, LPARAM lParam)
{
    switch (message) {
    // This message also arrives while the window is being created, so the ranges are in place
    // before Open scrolls the table.
    case WM_SIZE: SetRanges(window); return 0;
    case WM_HSCROLL: Scroll(window, SB_HORZ, LOWORD(wParam)); return 0;
    case WM_VSCROLL: Scroll(window, SB_VERT, LOWORD(wParam)); return 0;
    case WM_MOUSEWHEEL:
        // Moves three rows for each message, however far the wheel was turned. The cast to SHORT
        // brings back the sign, which HIWORD drops.
        for (int line = 0; line < 3; ++line)
            Scroll(window, SB_VERT, SHORT(HIWORD(wParam)) > 0 ? SB_LINEUP : SB_LINEDOWN);
        return 0;
    case WM_PAINT: PaintTable(window); return 0;
    default: return DefWindowProcW(window, message, wParam, lParam);
    }
}

// --- A window that only says what it is

LRESULT CALLBACK LabelProcedure(HWND window, UINT message, WPARAM wParam, LPARAM lParam)
{
    if (message != WM_PAINT)
        return DefWindowProcW(window, message, wParam, lParam);
    PAINTSTRUCT paint;
    HDC dc = BeginPaint(window, &paint);
    RECT client;
    GetClientRect(window, &client);
    WCHAR title[80];
    // Titles are cut to 79 characters, as the buffer has to hold the final null too.
    int length = GetWindowTextW(window, title, 80);
    Text(dc, client, std::u16string(title, size_t(length)), DT_CENTER | DT_VCENTER | DT_END_ELLIPSIS);
    EndPaint(window, &paint);
    return 0;
}

LPCWSTR ClassOf(WNDPROC procedure, LPCWSTR name, int background)
{
    WNDCLASS description{};
    description.lpfnWndProc = procedure;
    description.lpszClassName = name;
    description.hCursor = LoadCursorW(nullptr, IDC_ARROW);
    // A window class takes a system colour as its index plus 1, so that index 0 differs from
    // having no brush.
    description.hbrBackground = reinterpret_cast<HBRUSH>(UINT_PTR(background + 1));
    RegisterClassW(&description); // fails harmlessly the second time
    return name;
}

HWND Label(HWND parent, LPCWSTR title, DWORD style, DWORD exStyle, const RECT& place)
{
    return CreateWindowExW(exStyle, ClassOf(LabelProcedure, u"GalleryLabel", COLOR_WINDOW), title,
                           WS_CHILD | WS_VISIBLE | WS_CLIPSIBLINGS | WS_CLIPCHILDREN | style, place.left, place.top,
                           place.right - place.left, place.bottom - place.top, parent, nullptr, nullptr, nullptr);
}

void Open(HWND window)
{
    struct {
        LPCWSTR title;
        DWORD style, exStyle;
    } constexpr FRAMES[] = {{u"Border", WS_BORDER, 0},
                            {u"Sunken", 0, WS_EX_CLIENTEDGE},
                            {u"Static edge", 0, WS_EX_STATICEDGE},
                            {u"Dialog frame", WS_DLGFRAME, 0},
                            {u"Sizing frame", WS_THICKFRAME, 0}};
    // Five frames take 5 * (124 + 12) = 680, which with the first gap gives the page width of 692.
    constexpr int GAP = 12, WIDTH = 124, HEIGHT = 44;
    int x = GAP;
    for (auto& frame : FRAMES) {
        Label(window, frame.title, frame.style, frame.exStyle, {x, GAP, x + WIDTH, GAP + HEIGHT});
        x += WIDTH + GAP;
    }

    HWND table = CreateWindowExW(WS_EX_CLIENTEDGE, ClassOf(TableProcedure, u"GalleryTable", COLOR_WINDOW), nullptr,
                                 WS_CHILD | WS_VISIBLE | WS_HSCROLL | WS_VSCROLL, GAP, 68, 328, 240, window, nullptr,
                                 nullptr, nullptr);
    Scroll(table, SB_VERT, SB_PAGEDOWN);

    // Frames that can be moved and sized, one in the other.
    constexpr DWORD FRAME = WS_CAPTION | WS_SYSMENU | WS_THICKFRAME | WS_MINIMIZEBOX | WS_MAXIMIZEBOX;
    HWND outer = Label(window, u"Outer", FRAME, 0, {352, 68, 680, 308});
    HWND middle = Label(outer, u"Tool window", WS_CAPTION | WS_SYSMENU, WS_EX_TOOLWINDOW, {16, 12, 216, 152});
    Label(middle, u"Innermost", WS_BORDER | WS_VSCROLL, 0, {12, 12, 140, 92});
    // A child window isn't activated like a top-level one, so the message asks for the caption of
    // an active window.
    SendMessageW(outer, WM_NCACTIVATE, TRUE, 0);

    // A new child goes below its older siblings, so this one has to be created first. It covers
    // the next from (110, 350) to (150, 390), and WS_CLIPSIBLINGS in Label keeps the lower one
    // from painting there.
    Label(window, u"Above", WS_BORDER, 0, {GAP, 320, 150, 390});
    Label(window, u"Below, partly covered", WS_BORDER, 0, {110, 350, 340, 420});
    HWND disabled = Label(window, u"Disabled bars", WS_BORDER | WS_VSCROLL | WS_HSCROLL, 0, {352, 320, 510, 420});
    EnableScrollBar(disabled, SB_BOTH, ESB_DISABLE_BOTH);
    Label(window, u"Bar on the left", WS_BORDER | WS_VSCROLL, WS_EX_LEFTSCROLLBAR, {522, 320, 680, 420});
}

const gallery::Page page(u"NestedWindows", Open, 692, 432);

}
