/*
 * Shows a web page in a child window and connects the two directions of traffic. Win32 messages
 * come through Procedure and OnMessage and leave as host::Event to the page; the page's news comes
 * through OnNews, which marks areas invalid so that Paint fetches the current picture. Popups use
 * the same window class and the same object, and PopupOf tells them apart by their id. The page
 * pointer may be null, and menus and dialogs run message loops of their own, so window and page
 * are checked again after them.
 */
#include "platform/com/WebViewWindow.h"

#include <algorithm>
#include <array>
#include <deque>
#include <utility>

#include "platform/base/Geometry.h"
#include "platform/gdi/Gdi.h"
#include "platform/gdi/Icons.h"
#include "platform/system/Settings.h"
#include "platform/user/Caret.h"
#include "platform/user/Dialogs.h"
#include "platform/user/Menus.h"

namespace platform
{

namespace
{

// Must stay in ascending order: SetZoom takes the first and last entries as limits, and ZoomBy
// searches from the small end.
constexpr double ZoomSteps[] = {0.25, 0.33, 0.5, 0.67, 0.75, 0.8, 0.9, 1, 1.1, 1.25, 1.5, 1.75, 2, 2.5, 3, 4, 5};

// Shared by all windows. ShowMenu, AskForFiles and SaveFile call its functions without looking
// whether they are set, so SetWebQuestions comes before them.
WebQuestions theQuestions{};

POINT PointOf(LPARAM lParam)
{
    // The casts to short keep the sign: during capture the mouse may be left of or above the
    // window, and 0xFFFF has to become -1, not 65535.
    return {short(LOWORD(lParam)), short(HIWORD(lParam))};
}

int HeldKeys()
{
    // A key that is down sets the top bit, which makes the short negative. GetKeyState tells the
    // state as of the message being handled, not of this instant.
    auto isDown = [](int key) { return GetKeyState(key) < 0; };
    return (isDown(VK_SHIFT) ? host::HeldShift : 0) | (isDown(VK_CONTROL) ? host::HeldControl : 0) |
           (isDown(VK_MENU) ? host::HeldAlt : 0);
}

// One line of the picture after the other, from its first pixel on.
void Draw(HDC dc, const host::Pixels& picture, const RECT& area)
{
    if (IsRectEmpty(&area))
        return;
    BITMAPINFO info{};
    info.bmiHeader.biSize = sizeof info.bmiHeader;
    // The lines lie stride pixels apart, which may be more than the picture's width; the copy
    // below takes just the width of the area.
    info.bmiHeader.biWidth = LONG(picture.stride);
    // Negative, which tells GDI that the top line comes first: an area from 10 to 50 gives -40.
    info.bmiHeader.biHeight = area.top - area.bottom;
    info.bmiHeader.biPlanes = 1;
    info.bmiHeader.biBitCount = 32;
    // The pointer already stands on the first line of the area, so source line and first scan are
    // 0, while the left edge is still given as source x. With a top of 10 and a stride of 800 it
    // starts 8000 pixels in.
    SetDIBitsToDevice(dc, area.left, area.top, DWORD(area.right - area.left), DWORD(area.bottom - area.top), area.left,
                      0, 0, UINT(area.bottom - area.top), picture.bits + area.top * picture.stride, &info,
                      DIB_RGB_COLORS);
}

}

void SetWebQuestions(const WebQuestions& questions)
{
    theQuestions = questions;
}

// --- The window

WebViewWindow::WebViewWindow(HWND parent)
{
    // Registered once, with the first window; OpenPopup relies on the same class by its name.
    static const ATOM windowClass = [] {
        WNDCLASS description{};
        description.lpfnWndProc = Procedure;
        description.lpszClassName = u"WebView";
        return RegisterClassW(&description);
    }();
    m_cursor = LoadCursorW(nullptr, IDC_ARROW);
    // Created empty and without WS_VISIBLE; Show makes it visible when there is something to see.
    // The last argument reaches Procedure in WM_NCCREATE.
    m_window = CreateWindowExW(0, MAKEINTRESOURCEW(windowClass), u"", WS_CHILD | WS_CLIPSIBLINGS, 0, 0, 0, 0, parent,
                               nullptr, nullptr, this);
}

WebViewWindow::~WebViewWindow()
{
    // Popups go first, while the members they use in Procedure still exist. The main window may be
    // gone already, destroyed along with its parent, and m_window is null then. The cursor goes
    // last, after the windows that show it.
    SetPage(nullptr);
    if (m_window)
        DestroyWindow(m_window);
    if (m_ownCursor)
        DestroyCursor(m_ownCursor);
}

LRESULT CALLBACK WebViewWindow::Procedure(HWND window, UINT message, WPARAM wParam, LPARAM lParam)
{
    // Ties the window to its object. Messages that arrive before this find no object and get the
    // default treatment.
    if (message == WM_NCCREATE)
        SetWindowLongPtrW(window, GWLP_USERDATA, LONG_PTR(reinterpret_cast<CREATESTRUCT*>(lParam)->lpCreateParams));
    auto* self = reinterpret_cast<WebViewWindow*>(GetWindowLongPtrW(window, GWLP_USERDATA));
    if (!self)
        return DefWindowProcW(window, message, wParam, lParam);
    // The last message of a window, main or popup. Here it leaves the object's records, so that
    // nothing uses the handle afterwards; SetPage and ClosePopup count on this to remove popups
    // from the list.
    if (message == WM_NCDESTROY) {
        std::erase_if(self->m_popups, [&](const Popup& popup) { return popup.window == window; });
        if (self->m_window == window)
            self->m_window = nullptr;
        SetWindowLongPtrW(window, GWLP_USERDATA, 0);
        return DefWindowProcW(window, message, wParam, lParam);
    }
    return self->OnMessage(window, message, wParam, lParam);
}

LRESULT WebViewWindow::OnMessage(HWND window, UINT message, WPARAM wParam, LPARAM lParam)
{
    switch (message) {
    case WM_PAINT: Paint(window); return 0;
    case WM_PRINTCLIENT:
        if (m_page) {
            host::Pixels picture = m_page->Picture(PopupOf(window));
            Draw(reinterpret_cast<HDC>(wParam), picture, {0, 0, picture.width, picture.height});
        }
        return 0;
    // Claims that the background is erased, since Paint covers the area itself and erasing first
    // would flicker.
    case WM_ERASEBKGND: return 1;
    // A click in a popup must not activate it: the main window would lose the focus, and
    // WM_KILLFOCUS closes the popups.
    case WM_MOUSEACTIVATE: return PopupOf(window) ? MA_NOACTIVATE : MA_ACTIVATE;
    // Keeps a dialog around the page from taking Tab, arrows and Enter for itself.
    case WM_GETDLGCODE: return DLGC_WANTALLKEYS | DLGC_WANTARROWS | DLGC_WANTCHARS | DLGC_WANTTAB;
    case WM_SETCURSOR:
        if (LOWORD(lParam) != HTCLIENT)
            break;
        SetCursor(m_cursor);
        return TRUE;
    case WM_SETFOCUS:
        if (m_page)
            m_page->SetFocus(true);
        // The caret was destroyed when the focus left, so it is made again from the last place the
        // page told.
        ShowCaretAt(m_caret);
        return 0;
    case WM_KILLFOCUS:
        DestroyCaret();
        if (m_page) {
            m_page->ClosePopups();
            m_page->SetFocus(false);
        }
        return 0;
    case WM_MOUSEMOVE:
    case WM_MOUSELEAVE:
    case WM_LBUTTONDOWN:
    case WM_LBUTTONUP:
    case WM_RBUTTONDOWN:
    case WM_RBUTTONUP:
    case WM_MBUTTONDOWN:
    case WM_MBUTTONUP:
    case WM_XBUTTONDOWN:
    case WM_XBUTTONUP: OnMouse(window, message, wParam, lParam); return 0;
    case WM_MOUSEWHEEL:
    case WM_MOUSEHWHEEL: OnWheel(window, message, wParam, lParam); return 0;
    // Alt combinations that are no shortcut go on to DefWindowProc, not to the page, so that
    // Alt+F4 and the like keep working.
    case WM_SYSKEYDOWN:
        if (OnShortcut(wParam))
            return 0;
        break;
    case WM_KEYDOWN:
        if (OnShortcut(wParam))
            return 0;
        [[fallthrough]];
    case WM_KEYUP: OnKey(message, wParam, lParam); return 0;
    case WM_CHAR: OnCharacter(char16_t(wParam)); return 0;
    }
    return DefWindowProcW(window, message, wParam, lParam);
}

void WebViewWindow::SetPage(host::WebPage* page)
{
    // The list is emptied before the loop, because each DestroyWindow comes back through
    // WM_NCDESTROY, which erases from m_popups.
    for (const Popup& popup : std::exchange(m_popups, {}))
        DestroyWindow(popup.window);
    m_page = page;
    if (!page)
        return;
    // A pause belonged to the page before. The new one then gets what the window remembers: size,
    // visibility and focus.
    m_isPaused = false;
    UpdateSize();
    page->SetVisible(m_isVisible);
    if (m_window && GetFocus() == m_window)
        page->SetFocus(true);
}

void WebViewWindow::SetBounds(const RECT& bounds)
{
    // Kept even without a window or page, since SetPage calls UpdateSize to pass it on later.
    m_bounds = bounds;
    if (m_window)
        SetWindowPos(m_window, nullptr, bounds.left, bounds.top, bounds.right - bounds.left, bounds.bottom - bounds.top,
                     SWP_NOZORDER | SWP_NOACTIVATE);
    UpdateSize();
}

void WebViewWindow::UpdateSize()
{
    SIZE size{m_bounds.right - m_bounds.left, m_bounds.bottom - m_bounds.top};
    // An empty area is not passed on; the page keeps the size it had.
    if (!m_page || !m_window || size.cx <= 0 || size.cy <= 0)
        return;
    MONITORINFO monitor{.cbSize = sizeof monitor};
    GetMonitorInfoW(MonitorFromWindow(m_window, MONITOR_DEFAULTTONEAREST), &monitor);
    POINT origin{};
    ClientToScreen(m_window, &origin);
    // The page gets the work area relative to its own corner: with the window at x 300 on screen,
    // a left edge of 0 becomes -300.
    OffsetRect(&monitor.rcWork, -origin.x, -origin.y);
    // Zoom and screen scale are multiplied: 1.25 at 144 DPI gives 1.875.
    m_page->SetSize(size, m_zoom * GetDpiForWindow(m_window) / 96, monitor.rcWork);
}

void WebViewWindow::Moved()
{
    // Popups are placed on the screen once and do not follow the window. The size is sent again
    // because the work area and the DPI may differ at the new place.
    if (m_page && !m_popups.empty())
        m_page->ClosePopups();
    UpdateSize();
}

void WebViewWindow::SetVisible(bool visible)
{
    m_isVisible = visible;
    if (m_page)
        m_page->SetVisible(visible);
    // Hiding happens at once, while showing may have to wait in Show for the first content.
    if (!visible && m_window)
        ShowWindow(m_window, SW_HIDE);
    else
        Show();
}

void WebViewWindow::Show()
{
    // Looks at the window's own style, as IsWindowVisible would also be false when just a parent
    // is hidden.
    if (!m_window || !m_isVisible || !m_hasContent || GetWindowLongW(m_window, GWL_STYLE) & WS_VISIBLE)
        return;
    // Shows without activating; the focus moves to the page just when the direct parent has it.
    ShowWindow(m_window, SW_SHOWNA);
    // Who waited for the page, waited to use it.
    if (GetFocus() == GetParent(m_window))
        SetFocus(m_window);
}

void WebViewWindow::SetZoom(double zoom)
{
    zoom = std::clamp(zoom, ZoomSteps[0], std::end(ZoomSteps)[-1]);
    // An unchanged zoom ends here, so onZoom may set the same value again without going round in
    // circles.
    if (std::exchange(m_zoom, zoom) == zoom)
        return;
    UpdateSize();
    if (onZoom)
        onZoom();
}

void WebViewWindow::ZoomBy(int steps)
{
    if (!steps)
        return SetZoom(1);
    // Finds the first step not below the present zoom; the 0.001 absorbs rounding. From 1, at
    // index 7, one step up leads to index 8, which is 1.1. At 5 a further step up is clamped to
    // the last index.
    auto next = std::ranges::find_if(ZoomSteps, [&](double step) { return step > m_zoom - 0.001; });
    auto index = next - ZoomSteps + steps;
    SetZoom(ZoomSteps[std::clamp<std::ptrdiff_t>(index, 0, std::ssize(ZoomSteps) - 1)]);
}

// --- What the browser tells

void WebViewWindow::OnNews(const host::WebNews& news)
{
    using enum host::WebNewsType;
    if (!m_window || !m_page)
        return;
    switch (news.type) {
    case Picture:
        // The window is shown by its own style but a parent is hidden, so new pictures would be
        // drawn for nobody. The page is told to rest until Paint runs again.
        if (m_hasContent && GetWindowLongW(m_window, GWL_STYLE) & WS_VISIBLE && !IsWindowVisible(m_window)) {
            m_isPaused = true;
            m_page->SetVisible(false);
        }
        InvalidateRect(m_window, &news.rect, FALSE);
        Show();
        break;
    case Painted:
    case NavigationCompleted: // nothing may be on it
        // SetPage leaves this set, so a later page in the same window does not wait for its first
        // picture.
        m_hasContent = true;
        Show();
        break;
    case HistoryChanged:
        // Kept for the menu, which greys its entries for back and forward by them.
        m_canGoBack = news.canGoBack;
        m_canGoForward = news.canGoForward;
        break;
    case Cursor: SetPageCursor(news.cursor); break;
    case Caret: ShowCaretAt(news.rect); break;
    case PopupOpened: OpenPopup(news); break;
    case PopupPicture:
        // Goes over a copy, since SetWindowPos sends messages and the list could change meanwhile.
        for (const Popup& popup : std::vector(m_popups)) {
            if (popup.id != news.popup)
                continue;
            host::Pixels picture = m_page->Picture(popup.id);
            // The popup was created hidden and appears here, with its first picture and in that
            // picture's size.
            SetWindowPos(popup.window, HWND_TOPMOST, 0, 0, picture.width, picture.height,
                         SWP_NOMOVE | SWP_NOACTIVATE | SWP_SHOWWINDOW);
            InvalidateRect(popup.window, nullptr, FALSE);
        }
        break;
    case PopupClosed: ClosePopup(news.popup); break;
    case MenuRequested: ShowMenu(news); break;
    case LinkHovered: SetStatus(news.address); break;
    case FilesRequested:
    case FileOffered:
    case FileLost: Ask(news); break;
    default: break;
    }
}

int WebViewWindow::PopupOf(HWND window) const
{
    // 0 stands for the main window, so a popup's id must not be 0. Picture and SendInput get this
    // number to know which surface is meant.
    auto found = std::ranges::find(m_popups, window, &Popup::window);
    return found == m_popups.end() ? 0 : found->id;
}

void WebViewWindow::OpenPopup(const host::WebNews& news)
{
    RECT place = news.rect;
    // The news gives the place in client coordinates, but a popup window is placed on the screen.
    // Both corners are converted at once.
    MapWindowPoints(m_window, nullptr, reinterpret_cast<POINT*>(&place), 2);
    // Owned by the top-level window and never activated by itself; passing this object makes
    // Procedure serve it like the main window.
    HWND window = CreateWindowExW(WS_EX_TOPMOST | WS_EX_TOOLWINDOW | WS_EX_NOACTIVATE, u"WebView", u"", WS_POPUP,
                                  place.left, place.top, place.right - place.left, place.bottom - place.top,
                                  GetAncestor(m_window, GA_ROOT), nullptr, nullptr, this);
    if (window)
        m_popups.push_back({news.popup, window});
}

void WebViewWindow::ClosePopup(int id)
{
    auto found = std::ranges::find(m_popups, id, &Popup::id);
    // The entry is erased in WM_NCDESTROY during this call, so the iterator is not to be used
    // afterwards.
    if (found != m_popups.end())
        DestroyWindow(found->window);
}

void WebViewWindow::Paint(HWND window)
{
    PAINTSTRUCT paint;
    // Called even without a page: BeginPaint validates the area, and without it WM_PAINT would
    // come again and again.
    HDC dc = BeginPaint(window, &paint);
    if (m_page) {
        host::Pixels picture = m_page->Picture(PopupOf(window));
        RECT all{0, 0, picture.width, picture.height}, there{};
        if (IntersectRect(&there, &all, &paint.rcPaint))
            Draw(dc, picture, there);
        // While the window grows the page's ground goes on.
        if (picture.bits && (paint.rcPaint.right > all.right || paint.rcPaint.bottom > all.bottom)) {
            // The bottom right pixel gives the colour for the area beyond the picture. For 800 by
            // 600 with a stride of 800 it is at index 479999.
            std::uint32_t last = picture.bits[(picture.height - 1) * picture.stride + picture.width - 1];
            // The pixel has red in bits 16 to 23, while a COLORREF has it in the lowest byte, so
            // the parts are taken out one by one.
            HBRUSH ground = CreateSolidBrush(RGB(last >> 16 & 0xFF, last >> 8 & 0xFF, last & 0xFF));
            ExcludeClipRect(dc, 0, 0, all.right, all.bottom);
            FillRect(dc, &paint.rcPaint, ground);
            DeleteObject(ground);
        }
        // Being painted means being seen again, so a page that OnNews put to rest goes on.
        if (std::exchange(m_isPaused, false))
            m_page->SetVisible(true);
        if (window == m_window)
            PaintStatus(dc);
    }
    EndPaint(window, &paint);
}

void WebViewWindow::SetStatusBar(bool hasStatusBar)
{
    m_hasStatusBar = hasStatusBar;
    // Clears a text that is showing; while the bar is off, SetStatus turns later texts into empty
    // ones.
    SetStatus({});
}

void WebViewWindow::SetStatus(std::u16string text)
{
    if (!m_hasStatusBar)
        text.clear();
    if (std::exchange(m_status, text) == text)
        return;
    // The whole line is marked, not just the new text's width, so that the rest of a longer text
    // before it disappears too.
    RECT place = StatusPlace();
    InvalidateRect(m_window, &place, FALSE);
}

// The text takes as much of this line as it needs.
RECT WebViewWindow::StatusPlace() const
{
    RECT client;
    GetClientRect(m_window, &client);
    // 24 units at 96 DPI, which makes 36 pixels at 144.
    return {0, client.bottom - MulDiv(24, int(GetDpiForWindow(m_window)), 96), client.right, client.bottom};
}

void WebViewWindow::PaintStatus(HDC dc)
{
    if (m_status.empty())
        return;
    NONCLIENTMETRICS metrics{.cbSize = sizeof metrics};
    SystemParametersInfoW(SPI_GETNONCLIENTMETRICS, sizeof metrics, &metrics, 0);
    HFONT font = CreateFontIndirectW(&metrics.lfStatusFont);
    HGDIOBJ oldFont = SelectObject(dc, font);
    RECT place = StatusPlace(), text{};
    int padding = (place.bottom - place.top) / 4;
    // Measures and draws nothing; the width in text decides how far the box reaches.
    DrawTextW(dc, m_status.c_str(), int(m_status.size()), &text, DT_SINGLELINE | DT_NOPREFIX | DT_CALCRECT);
    // With a line height of 24 the padding is 6, so a text 200 wide gets a box of 212, but never
    // more than the window's width. A longer text ends in an ellipsis below.
    place.right = std::min(place.right, text.right + 2 * padding);
    FillRect(dc, &place, GetSysColorBrush(COLOR_INFOBK));
    InflateRect(&place, -padding, 0);
    SetTextColor(dc, GetSysColor(COLOR_INFOTEXT));
    SetBkMode(dc, TRANSPARENT);
    DrawTextW(dc, m_status.c_str(), int(m_status.size()), &place,
              DT_SINGLELINE | DT_NOPREFIX | DT_VCENTER | DT_END_ELLIPSIS);
    // A font must not be deleted while it is selected into a device context.
    SelectObject(dc, oldFont);
    DeleteObject(font);
}

void WebViewWindow::SetPageCursor(int standardCursor)
{
    // The old cursor may still be on the screen, so it is destroyed at the very end, when the new
    // one has replaced it.
    HCURSOR old = std::exchange(m_ownCursor, nullptr);
    POINT hotSpot{};
    // 0 means that the page brings its own picture. If that has no pixels, m_ownCursor stays null
    // and SetCursor then shows no cursor at all.
    host::Pixels picture = standardCursor ? host::Pixels{} : m_page->CursorPicture(hotSpot);
    if (picture.bits)
        m_ownCursor = CreateIconFromPixels(picture.bits, picture.width, picture.height, hotSpot, false);
    m_cursor = standardCursor ? LoadCursorW(nullptr, MAKEINTRESOURCEW(standardCursor)) : m_ownCursor;
    POINT point;
    GetCursorPos(&point);
    // WM_SETCURSOR comes with mouse movement; a cursor that changes under a resting mouse has to
    // be set here, if it is over one of our windows.
    HWND under = WindowFromPoint(point);
    if (under && (under == m_window || PopupOf(under)))
        SetCursor(m_cursor);
    if (old)
        DestroyCursor(old);
}

// The page draws its own; this one is never seen and tells input methods where text is typed.
void WebViewWindow::ShowCaretAt(const RECT& rect)
{
    // Remembered before the focus is checked, because WM_SETFOCUS brings the caret back from it.
    m_caret = rect;
    if (GetFocus() != m_window)
        return;
    if (IsRectEmpty(&rect)) {
        DestroyCaret();
        return;
    }
    // A new caret replaces the old one and starts out hidden; without a call to the system's
    // ShowCaret it remains so.
    CreateCaret(m_window, nullptr, rect.right - rect.left, rect.bottom - rect.top);
    SetCaretPos(rect.left, rect.top);
}

// --- What the user does

void WebViewWindow::OnMouse(HWND window, UINT message, WPARAM wParam, LPARAM lParam)
{
    if (!m_page)
        return;
    host::Event event;
    event.time = DWORD(GetMessageTime());
    event.position = PointOf(lParam);
    event.held = HeldKeys();
    if (message == WM_MOUSELEAVE) {
        // Windows ends the tracking with this message, so the next mouse message has to ask for it
        // again.
        m_isTracking = false;
        event.type = host::EventType::MouseLeave;
        return m_page->SendInput(event, PopupOf(window));
    }
    // TrackMouseEvent reports one leave per request; the flag keeps it from being called on every
    // move.
    if (!std::exchange(m_isTracking, true)) {
        TRACKMOUSEEVENT track{sizeof track, TME_LEAVE, window, 0};
        TrackMouseEvent(&track);
    }
    if (message == WM_MOUSEMOVE) {
        event.type = host::EventType::MouseMove;
        return m_page->SendInput(event, PopupOf(window));
    }
    bool isDown = message == WM_LBUTTONDOWN || message == WM_RBUTTONDOWN || message == WM_MBUTTONDOWN ||
                  message == WM_XBUTTONDOWN;
    // A new press lets SaveFile ask again after the user has refused a file.
    m_isRefused = m_isRefused && !isDown;
    event.type = isDown ? host::EventType::MouseDown : host::EventType::MouseUp;
    // Left is 1, right 2, middle 3. The extra buttons have 1 or 2 in the high word and become 4
    // and 5.
    event.button = message == WM_LBUTTONDOWN || message == WM_LBUTTONUP   ? 1
                   : message == WM_RBUTTONDOWN || message == WM_RBUTTONUP ? 2
                   : message == WM_MBUTTONDOWN || message == WM_MBUTTONUP ? 3
                                                                          : 3 + HIWORD(wParam);
    if (event.button > 3) { // the mouse's own keys for the way back and forward
        // Acts on the press; the release is swallowed too, and the page sees neither.
        if (isDown)
            m_page->Go(event.button == 4 ? -1 : 1);
        return;
    }
    bool isPopup = PopupOf(window) != 0;
    if (isDown && !isPopup)
        SetFocus(m_window);
    // With the capture a drag goes on outside the window. On release wParam holds the buttons
    // still down, so the capture ends with the last of them.
    if (isDown)
        SetCapture(window);
    else if (!(wParam & (MK_LBUTTON | MK_RBUTTON | MK_MBUTTON)) && GetCapture() == window)
        ReleaseCapture();
    // Changing focus and capture sends messages, so the page is checked once more.
    if (m_page)
        m_page->SendInput(event, PopupOf(window));
}

void WebViewWindow::OnWheel(HWND window, UINT message, WPARAM wParam, LPARAM lParam)
{
    int delta = short(HIWORD(wParam));
    // One step for each message, however large the delta is; the page does not see this wheel
    // turn.
    if (message == WM_MOUSEWHEEL && LOWORD(wParam) & MK_CONTROL)
        return ZoomBy(delta > 0 ? 1 : -1);
    host::Event event;
    event.type = message == WM_MOUSEWHEEL ? host::EventType::Wheel : host::EventType::HorizontalWheel;
    event.time = DWORD(GetMessageTime());
    event.position = PointOf(lParam);
    event.held = HeldKeys();
    event.delta = delta;
    // Wheel messages carry screen coordinates, unlike the other mouse messages.
    ScreenToClient(window, &event.position);
    if (m_page)
        m_page->SendInput(event, PopupOf(window));
}

// Keys that browsers keep for themselves.
bool WebViewWindow::OnShortcut(WPARAM key)
{
    // Compared as a whole below, so further modifiers make another key: Ctrl+Shift+R does not
    // reload. F5 and F12 work with any modifiers.
    int held = HeldKeys();
    if (!m_page)
        return false;
    if (held == host::HeldAlt && (key == VK_LEFT || key == VK_RIGHT)) {
        m_page->Go(key == VK_LEFT ? -1 : 1);
        return true;
    }
    if (key == VK_F5 || (held == host::HeldControl && key == 'R')) {
        m_page->Reload();
        return true;
    }
    if (hasDeveloperTools && (key == VK_F12 || (held == (host::HeldControl | host::HeldShift) && key == 'I'))) {
        m_page->OpenDeveloperTools();
        return true;
    }
    // From here on Ctrl must be held alone. AltGr counts as Ctrl with Alt, so characters typed
    // with it go on to the page.
    if (held != host::HeldControl)
        return false;
    switch (key) {
    case VK_ADD:
    case VK_OEM_PLUS: ZoomBy(1); return true;
    case VK_SUBTRACT:
    case VK_OEM_MINUS: ZoomBy(-1); return true;
    case VK_NUMPAD0:
    case '0': ZoomBy(0); return true;
    case 'P': m_page->Evaluate(u"window.print()", nullptr); return true;
    }
    return false;
}

void WebViewWindow::OnKey(UINT message, WPARAM key, LPARAM lParam)
{
    if (!m_page)
        return;
    host::Event event;
    // A key press lifts the refusal like a mouse press does; releasing a key changes nothing.
    m_isRefused = m_isRefused && message != WM_KEYDOWN;
    event.type = message == WM_KEYDOWN ? host::EventType::KeyDown : host::EventType::KeyUp;
    event.virtualKey = int(key);
    // Bits 16 to 23 of lParam hold the scan code, and bit 24 marks extended keys such as the right
    // Ctrl.
    event.scanCode = int(lParam >> 16 & 0xFF);
    event.extended = lParam & 1 << 24;
    // Bit 30 says that the key was down before, so delta is 1 for a repeat and 0 for a first
    // press.
    event.delta = message == WM_KEYDOWN && lParam & 1 << 30; // held down
    event.held = HeldKeys();
    event.text =
        host::KeyText(event.virtualKey, event.scanCode, event.held & host::HeldShift, false, GetKeyState(VK_RMENU) < 0);
    m_page->SendInput(event);
}

void WebViewWindow::OnCharacter(char16_t unit)
{
    // Characters beyond 0xFFFF arrive in two messages: U+1F600 comes as D83D, which waits here,
    // and then DE00.
    if (unit >= 0xD800 && unit < 0xDC00) {
        m_firstHalf = unit;
        return;
    }
    // Others that are no text have done their work as keys.
    if (!m_page || (unit < 32 && unit != '\r') || unit == 127)
        return;
    host::Event event;
    event.type = host::EventType::Text;
    event.held = 0;
    // The waiting half is cleared whatever follows, and used only if a second half does; a half
    // without its partner is dropped.
    if (char16_t first = std::exchange(m_firstHalf, 0); first && unit >= 0xDC00 && unit < 0xE000)
        event.text = first;
    event.text += unit;
    m_page->SendInput(event);
}

void WebViewWindow::SendKey(int virtualKey, int held)
{
    host::Event event;
    event.virtualKey = virtualKey;
    event.scanCode = int(MapVirtualKeyW(UINT(virtualKey), 0));
    event.held = held;
    // Setting bit 32 makes a capital letter small, 'C' (67) becoming 'c' (99). This holds for
    // letters, which is what ShowMenu sends.
    event.text = char16_t(virtualKey | 32);
    for (auto type : {host::EventType::KeyDown, host::EventType::KeyUp}) {
        event.type = type;
        if (m_page)
            m_page->SendInput(event);
    }
}

void WebViewWindow::ShowMenu(const host::WebNews& news)
{
    // The right place for a menu is unknown to the user while the window is hidden, so none is
    // shown.
    if (!IsWindowVisible(m_window))
        return;
    // Starts at 1, because 0 from chooseCommand means that nothing was chosen.
    enum { Back = 1, Forward, Again, Cut, Copy, Paste, SelectAll, Print };
    HMENU menu = CreatePopupMenu();
    auto add = [&](UINT id, const WCHAR* text, bool isEnabled = true) {
        AppendMenuW(menu, MF_STRING | (isEnabled ? UINT(0) : UINT(MF_GRAYED)), id, text);
    };
    auto separate = [&] { AppendMenuW(menu, MF_SEPARATOR, 0, nullptr); };
    if (!news.inField) {
        add(Back, u"&Back\tAlt+Left Arrow", m_canGoBack);
        add(Forward, u"&Forward\tAlt+Right Arrow", m_canGoForward);
        add(Again, u"&Reload\tCtrl+R");
        separate();
    }
    if (news.inField)
        add(Cut, u"Cu&t\tCtrl+X", news.hasSelection);
    if (news.inField || news.hasSelection)
        add(Copy, u"&Copy\tCtrl+C", news.hasSelection);
    if (news.inField)
        add(Paste, u"&Paste\tCtrl+V");
    add(SelectAll, u"Select &All\tCtrl+A");
    if (!news.inField) {
        separate();
        add(Print, u"&Print...\tCtrl+P");
    }
    POINT place{news.rect.left, news.rect.top};
    ClientToScreen(m_window, &place);
    // The menu runs a message loop in which this object may be destroyed. The handle is copied to
    // the stack so that IsWindow can be asked before any member is touched.
    HWND window = m_window;
    UINT chosen = theQuestions.chooseCommand(window, menu, place);
    DestroyMenu(menu);
    if (!chosen || !IsWindow(window) || !m_page)
        return;
    switch (chosen) {
    case Back: m_page->Go(-1); break;
    case Forward: m_page->Go(1); break;
    case Again: m_page->Reload(); break;
    // Editing is left to the page: it gets the same keystrokes as if the user had typed them.
    case Cut: SendKey('X', host::HeldControl); break;
    case Copy: SendKey('C', host::HeldControl); break;
    case Paste: SendKey('V', host::HeldControl); break;
    case SelectAll: SendKey('A', host::HeldControl); break;
    case Print: m_page->Evaluate(u"window.print()", nullptr); break;
    }
}

// Whoever is asked runs a loop, in which pages go on offering files: there is one question at a time in the program.
void WebViewWindow::Ask(const host::WebNews& news)
{
    static bool isAsking = false;
    static std::deque<std::pair<HWND, host::WebNews>> waiting;
    // A report of a lost file is dropped while another question is open; requests and offers wait
    // in the queue.
    if (isAsking && news.type == host::WebNewsType::FileLost)
        return;
    // The queue holds window handles rather than objects, as a window may be gone before its turn
    // comes.
    waiting.emplace_back(m_window, news);
    // A call from within an open question just leaves its entry; the outermost call works through
    // them all.
    if (std::exchange(isAsking, true))
        return;
    while (!waiting.empty()) {
        // Taken out before asking, since the queue may grow during the question. The local copy
        // also keeps the news alive for AskNow.
        auto [window, next] = std::move(waiting.front());
        waiting.pop_front();
        // A destroyed window yields null here, and its question is skipped.
        if (auto* asked = reinterpret_cast<WebViewWindow*>(GetWindowLongPtrW(window, GWLP_USERDATA)))
            asked->AskNow(next);
    }
    isAsking = false;
}

void WebViewWindow::AskNow(const host::WebNews& news)
{
    using enum host::WebNewsType;
    if (!m_page)
        return;
    if (news.type == FilesRequested)
        return AskForFiles(news.multiple);
    if (news.type == FileOffered)
        return SaveFile(news);
    // What is left is a lost file, as Ask gets no other type of news.
    std::u16string text = u"The file \"" + news.text + u"\" could not be saved.";
    MessageBoxW(m_window, text.c_str(), nullptr, MB_OK | MB_ICONWARNING);
}

void WebViewWindow::AskForFiles(bool several)
{
    HWND window = m_window;
    std::vector<std::u16string> files = theQuestions.chooseFiles(window, {.several = several});
    // A cancelled dialog is answered as well, with an empty list, so that the page does not go on
    // waiting. The window is checked first, as in ShowMenu.
    if (IsWindow(window) && m_page)
        m_page->AnswerFiles(files);
}

void WebViewWindow::SaveFile(const host::WebNews& news)
{
    // After one refusal further offers get an empty path without a question, until a mouse button
    // or key is pressed. A page that offers files in a row thus cannot keep the user in dialogs.
    if (m_isRefused)
        return m_page->AnswerOffer(news.request, u"");
    HWND window = m_window;
    std::vector<std::u16string> files = theQuestions.chooseFiles(window, {.isOffered = true, .name = news.text});
    if (!IsWindow(window) || !m_page)
        return;
    // No file chosen counts as a refusal, and the page is then given an empty path; otherwise it
    // gets the first one.
    m_isRefused = files.empty();
    m_page->AnswerOffer(news.request, files.empty() ? u"" : files[0]);
}

}
