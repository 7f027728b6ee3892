// When the desktop's scale changes while the program runs. Who follows changes of the resolution is told window by
// window, as when a window comes to another monitor; everybody else keeps the scale of the start.

#include "platform/user/Resolution.h"

#include <algorithm>
#include <map>

#include "platform/host/Host.h"
#include "platform/system/Settings.h"
#include "platform/user/Window.h"

namespace platform
{

namespace
{

// Children before or after the window that holds them.
void TellChildren(HWND handle, UINT message, bool insideOut)
{
    const Window* window = WindowOf(handle);
    if (!window)
        return;
    for (HWND child : ChildrenOf(*window)) {
        if (insideOut)
            TellChildren(child, message, insideOut);
        if (WindowOf(child))
            SendMessageW(child, message, 0, 0);
        if (!insideOut)
            TellChildren(child, message, insideOut);
    }
}

// As much larger as what it shows, and still on its monitor.
RECT ScaledPlace(const RECT& rect, DWORD style, int from, int to)
{
    MONITORINFO monitor{};
    monitor.cbSize = sizeof monitor;
    GetMonitorInfoW(MonitorFromRect(&rect, MONITOR_DEFAULTTONEAREST), &monitor);
    const RECT& area = monitor.rcWork;
    SIZE size{MulDiv(Width(rect), to, from), MulDiv(Height(rect), to, from)};
    if (style & WS_THICKFRAME) {
        size.cx = std::min<LONG>(size.cx, Width(area));
        size.cy = std::min<LONG>(size.cy, Height(area));
    }
    const LONG left = std::max(area.left, std::min<LONG>(rect.left, area.right - size.cx));
    const LONG top = std::max(area.top, std::min<LONG>(rect.top, area.bottom - size.cy));
    return {left, top, left + size.cx, top + size.cy};
}

// Who tries another scale and goes back finds the windows where they were: not all have had room to grow.
struct Before {
    int dpi;
    RECT place;
    RECT scaled;
};

RECT NextPlace(HWND handle, const RECT& place, int from, int to)
{
    static std::map<HWND, Before> places;
    std::erase_if(places, [](const auto& each) { return !WindowOf(each.first); });
    const auto known = places.find(handle);
    const bool returns = known != places.end() && known->second.dpi == to && EqualRect(&known->second.scaled, &place);
    const RECT next = returns ? known->second.place : ScaledPlace(place, WindowOf(handle)->style, from, to);
    places[handle] = {from, place, next};
    return next;
}

void Rescale(HWND handle, int from, int to)
{
    Window* window = WindowOf(handle);
    RECT place = window->rect;
    RECT& seen = window->style & (WS_MAXIMIZE | WS_MINIMIZE) ? window->Extras().normalRect : place;
    seen = NextPlace(handle, seen, from, to);
    TellChildren(handle, WM_DPICHANGED_BEFOREPARENT, true);
    if (WindowOf(handle))
        SendMessageW(handle, WM_DPICHANGED, MAKEWPARAM(to, to), reinterpret_cast<LPARAM>(&place));
    TellChildren(handle, WM_DPICHANGED_AFTERPARENT, false);
    if (!WindowOf(handle))
        return;
    SetWindowPos(handle, nullptr, 0, 0, 0, 0,
                 SWP_NOMOVE | SWP_NOSIZE | SWP_NOZORDER | SWP_NOACTIVATE | SWP_FRAMECHANGED);
    RedrawWindow(handle, nullptr, nullptr, RDW_INVALIDATE | RDW_ERASE | RDW_FRAME | RDW_ALLCHILDREN);
}

}

void FollowDesktopScale()
{
    const int from = int(GetDpiForSystem()), to = host::ScreenDpi();
    if (!Answers().perMonitorDpi || Answers().dpi || from == to)
        return;
    SetDpiInForce(UINT(to));
    std::vector<HWND> windows = ChildrenOf(Desktop());
    std::ranges::reverse(windows); // owners lie below what they own
    for (HWND window : windows)
        if (WindowOf(window))
            Rescale(window, from, to);
}

}
