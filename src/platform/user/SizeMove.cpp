// Sizing and moving by mouse or keys, in a loop of the layer's own.

#include <algorithm>

#include "platform/gdi/Icons.h"
#include "platform/system/Settings.h"
#include "platform/user/Queue.h"
#include "platform/user/Window.h"

namespace platform
{

namespace
{

struct Sides {
    bool left, top, right, bottom;
};

Sides SidesOf(int edge)
{
    bool left = edge == WMSZ_LEFT || edge == WMSZ_TOPLEFT || edge == WMSZ_BOTTOMLEFT;
    bool right = edge == WMSZ_RIGHT || edge == WMSZ_TOPRIGHT || edge == WMSZ_BOTTOMRIGHT;
    bool top = edge == WMSZ_TOP || edge == WMSZ_TOPLEFT || edge == WMSZ_TOPRIGHT;
    bool bottom = edge == WMSZ_BOTTOM || edge == WMSZ_BOTTOMLEFT || edge == WMSZ_BOTTOMRIGHT;
    return {left, top, right, bottom};
}

LPCWSTR CursorOf(int edge)
{
    switch (edge) {
    case 0: return IDC_SIZEALL;
    case WMSZ_LEFT:
    case WMSZ_RIGHT: return IDC_SIZEWE;
    case WMSZ_TOP:
    case WMSZ_BOTTOM: return IDC_SIZENS;
    case WMSZ_TOPLEFT:
    case WMSZ_BOTTOMRIGHT: return IDC_SIZENWSE;
    default: return IDC_SIZENESW;
    }
}

// One such operation. All rectangles are on the screen.
class SizeMoveLoop
{
public:
    SizeMoveLoop(HWND window, int edge, POINT start, bool keys)
        : m_window(window), m_edge(edge), m_start(start), m_byKeys(keys)
    {
        GetWindowRect(window, &m_first);
        m_current = m_first;
        m_limits = AskMinMax(window);
    }

    void Run();

private:
    RECT Proposed(POINT point) const;
    void Follow(POINT point);
    void Place(const RECT& rect);
    bool HandleKey(WPARAM key);
    bool TryDesktopMove(POINT point);

    HWND m_window;
    int m_edge; // WMSZ_, 0: the whole window moves
    POINT m_start;
    bool m_byKeys;
    // The place at the start: Proposed measures from it, and Escape goes back to it.
    RECT m_first{};
    RECT m_current{};
    MINMAXINFO m_limits{};
    bool m_isDesktops = false; // the window system moves the window
    bool m_isDone = false;
};

// Works from the first rectangle and the whole way of the mouse, so steps cut off by the limits
// don't add up to an error. The side opposite the dragged one stays put: with a window from 300 to
// 500 and a minimum of 120, pulling the left side 100 to the right asks for a width of 100, gets
// 120, and left becomes 380.
RECT SizeMoveLoop::Proposed(POINT point) const
{
    int dx = point.x - m_start.x;
    int dy = point.y - m_start.y;
    if (!m_edge)
        return Moved(m_first, dx, dy);
    RECT rect = m_first;
    Sides sides = SidesOf(m_edge);
    int width = std::clamp<int>(Width(rect) + (sides.left    ? -dx
                                               : sides.right ? dx
                                                             : 0),
                                m_limits.ptMinTrackSize.x, m_limits.ptMaxTrackSize.x);
    int height = std::clamp<int>(Height(rect) + (sides.top      ? -dy
                                                 : sides.bottom ? dy
                                                                : 0),
                                 m_limits.ptMinTrackSize.y, m_limits.ptMaxTrackSize.y);
    (sides.left ? rect.left : rect.right) = sides.left ? rect.right - width : rect.left + width;
    (sides.top ? rect.top : rect.bottom) = sides.top ? rect.bottom - height : rect.top + height;
    return rect;
}

// SetWindowPos wants a child's place in its parent's layout, so the screen rectangle is moved by
// the parent's origin and turned if the parent is mirrored. From 350 to 450 on the screen, with
// the origin at 300, becomes 50 to 150, and in a mirrored client area 400 wide 250 to 350.
void SizeMoveLoop::Place(const RECT& rect)
{
    m_current = rect;
    RECT place = rect;
    Window* window = WindowOf(m_window);
    if (window->IsChild()) {
        POINT origin = ClientOrigin(*window->parent);
        place = InLayoutOf(*window->parent, Moved(rect, -origin.x, -origin.y));
    }
    SetWindowPos(m_window, nullptr, place.left, place.top, Width(place), Height(place),
                 SWP_NOZORDER | SWP_NOACTIVATE | (m_edge ? 0 : SWP_NOSIZE));
    if (WindowOf(m_window))
        UpdateWindow(m_window); // the picture keeps up with the hand
}

// The window may change the rectangle while it handles WM_SIZING or WM_MOVING, or be destroyed
// there. That is why both are checked again before Place.
void SizeMoveLoop::Follow(POINT point)
{
    RECT rect = Proposed(point);
    if (EqualRect(&rect, &m_current))
        return;
    SendMessageW(m_window, m_edge ? WM_SIZING : WM_MOVING, WPARAM(m_edge), reinterpret_cast<LPARAM>(&rect));
    if (WindowOf(m_window) && !EqualRect(&rect, &m_current))
        Place(rect);
}

// True means the key is used up, and Run doesn't dispatch it. Arrows move the mouse by 8 pixels,
// or by 1 with Ctrl, and the window follows as if dragged.
bool SizeMoveLoop::HandleKey(WPARAM key)
{
    int step = GetKeyState(VK_CONTROL) < 0 ? 1 : 8;
    POINT point;
    GetCursorPos(&point);
    switch (key) {
    case VK_ESCAPE:
        m_isDone = true;
        if (!EqualRect(&m_first, &m_current))
            Place(m_first);
        return true;
    case VK_RETURN: m_isDone = true; return true;
    case VK_LEFT: point.x -= step; break;
    case VK_RIGHT: point.x += step; break;
    case VK_UP: point.y -= step; break;
    case VK_DOWN: point.y += step; break;
    default: return false;
    }
    // Sizing by keys begins with the bottom right corner merely as a placeholder, good until the
    // rectangle changes. After a first Right the edge is WMSZ_RIGHT, the point is 8 beyond the
    // start, and the window grows by 8.
    if (m_byKeys && m_edge == WMSZ_BOTTOMRIGHT && EqualRect(&m_first, &m_current)) {
        // The first arrow takes the edge that it points to.
        m_edge = key == VK_LEFT ? WMSZ_LEFT : key == VK_RIGHT ? WMSZ_RIGHT : key == VK_UP ? WMSZ_TOP : WMSZ_BOTTOM;
    }
    SetCursorPos(point.x, point.y);
    Follow(point);
    return true;
}

// The desktop moves its main windows itself: it knows panels, edges and other screens. Only once the mouse is really
// dragged, since after a mere click the window would stick to it.
bool SizeMoveLoop::TryDesktopMove(POINT point)
{
    // Sizing, the keyboard and windows without a native frame stay with Follow. Reaching the drag
    // distance in one direction is enough.
    Window* window = WindowOf(m_window);
    if (m_edge || m_byKeys || !window->top || window->top->native.kind != host::WindowKind::Frame)
        return false;
    if (std::abs(point.x - m_start.x) < GetSystemMetrics(SM_CXDRAG) &&
        std::abs(point.y - m_start.y) < GetSystemMetrics(SM_CYDRAG))
        return false;
    return host::StartSystemMove(window->top->id);
}

// Losing the capture ends the loop too, whoever takes it. Handlers may destroy the window at any
// step, so afterwards the capture is released only if still held, and WM_EXITSIZEMOVE goes only to
// a living window.
void SizeMoveLoop::Run()
{
    SetCapture(m_window);
    SendMessageW(m_window, WM_ENTERSIZEMOVE, 0, 0);
    if (m_byKeys)
        SetCursor(LoadCursorW(nullptr, CursorOf(m_edge)));
    MSG message;
    while (!m_isDone && GetCapture() == m_window && NextLoopMessage(message)) {
        bool isMouse = message.message >= WM_MOUSEFIRST && message.message <= WM_MOUSELAST;
        if (message.message == WM_KEYDOWN && HandleKey(message.wParam))
            continue;
        if (!isMouse) {
            TranslateMessage(&message);
            DispatchMessageW(&message);
            continue;
        }
        if (message.message == WM_MOUSEMOVE && !m_isDesktops) {
            m_isDesktops = TryDesktopMove(message.pt);
            if (!m_isDesktops)
                Follow(message.pt);
        } else if (message.message == WM_LBUTTONUP || (m_byKeys && message.message == WM_LBUTTONDOWN)) {
            // The place of the release counts, even if no WM_MOUSEMOVE came for it.
            if (!m_isDesktops)
                Follow(message.pt);
            m_isDone = true;
        }
    }
    if (GetCapture() == m_window)
        ReleaseCapture();
    if (WindowOf(m_window))
        SendMessageW(m_window, WM_EXITSIZEMOVE, 0, 0);
}

}

// The low four bits of the command tell the edge for SC_SIZE, and for SC_MOVE only that the mouse
// does it; 0 means the keyboard. So 0xF002 sizes the right edge and 0xF012 moves by mouse.
void SizeOrMove(HWND handle, UINT command, POINT point)
{
    Window* window = WindowOf(handle);
    UINT detail = command & 0xF;
    bool isMove = (command & 0xFFF0) == SC_MOVE;
    if (window->style & WS_MINIMIZE || (!isMove && window->style & WS_MAXIMIZE))
        return;
    if (isMove && window->style & WS_MAXIMIZE) {
        // A maximized window comes off when it is pulled, and stays under the mouse.
        if (!detail || !DragDetect(handle, point) || !(window = WindowOf(handle)))
            return;
        RECT before = window->rect;
        ShowWindow(handle, SW_RESTORE);
        window = WindowOf(handle);
        if (!window)
            return;
        // The mouse keeps its share of the width: at 750 on a window from 0 to 1000 that is 0.75,
        // so one restored to 400 begins at 750 - 300 = 450.
        double part = double(point.x - before.left) / std::max(1, Width(before));
        int x = point.x - int(part * Width(window->rect));
        SetWindowPos(handle, nullptr, x, before.top, 0, 0, SWP_NOSIZE | SWP_NOZORDER | SWP_NOACTIVATE);
        if (!WindowOf(handle))
            return;
    }
    bool keys = !detail;
    int edge = isMove ? 0 : detail ? int(detail) : WMSZ_BOTTOMRIGHT;
    if (keys) {
        RECT rect;
        GetWindowRect(handle, &rect);
        // The loop measures from this point, so putting the mouse there doesn't itself move or
        // size anything.
        point = isMove ? POINT{(rect.left + rect.right) / 2, rect.top + GetSystemMetrics(SM_CYCAPTION) / 2}
                       : POINT{(rect.left + rect.right) / 2, (rect.top + rect.bottom) / 2};
        SetCursorPos(point.x, point.y);
    }
    // Four bits reach 15, but the edges end at WMSZ_BOTTOMRIGHT; a greater number does nothing.
    if (edge <= WMSZ_BOTTOMRIGHT)
        SizeMoveLoop(handle, edge, point, keys).Run();
}

}
