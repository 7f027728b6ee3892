// When the desktop's scale changes while the program runs. Who follows changes of the resolution is told window by
// window, as when a window comes to another monitor; everybody else keeps the scale of the start.

#include "platform/user/Resolution.h"

#include <algorithm>
#include <map>

#include "platform/host/Host.h"
#include "platform/system/Settings.h"
#include "platform/user/Menus.h"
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
        if (insideOut)
            continue;
        if (const Window* told = WindowOf(child); told && told->style & (WS_HSCROLL | WS_VSCROLL))
            SetWindowPos(child, nullptr, 0, 0, 0, 0, // its scroll bars have another width
                         SWP_NOMOVE | SWP_NOSIZE | SWP_NOZORDER | SWP_NOACTIVATE | SWP_FRAMECHANGED);
        TellChildren(child, message, insideOut);
    }
}

std::map<HWND, KnownPlaces> places;

// Where a window keeps its place over its owner, which has grown already.
POINT ScaledCorner(HWND window, const RECT& rect, int from, int to)
{
    const auto owner = places.find(GetWindow(window, GW_OWNER));
    const RECT* before = owner == places.end() ? nullptr : owner->second.At(from);
    const RECT* now = before ? owner->second.At(to) : nullptr;
    if (!now || IsRectEmpty(&rect) || !EqualRect(now, &WindowOf(owner->first)->rect))
        return {rect.left, rect.top};
    return {now->left + MulDiv(rect.left - before->left, to, from),
            now->top + MulDiv(rect.top - before->top, to, from)};
}

// As much larger as what it shows, and still on its monitor. Dialogs know better how much their letters grow.
RECT ScaledPlace(HWND window, const RECT& rect, int from, int to)
{
    MONITORINFO monitor{};
    monitor.cbSize = sizeof monitor;
    GetMonitorInfoW(MonitorFromRect(&rect, MONITOR_DEFAULTTONEAREST), &monitor);
    const RECT& area = monitor.rcWork;
    SIZE size{MulDiv(Width(rect), to, from), MulDiv(Height(rect), to, from)}, own = size;
    if (SendMessageW(window, WM_GETDPISCALEDSIZE, WPARAM(to), reinterpret_cast<LPARAM>(&own)))
        size = own;
    if (GetWindowLongPtrW(window, GWL_STYLE) & WS_THICKFRAME) {
        size.cx = std::min<LONG>(size.cx, Width(area));
        size.cy = std::min<LONG>(size.cy, Height(area));
    }
    const POINT corner = ScaledCorner(window, rect, from, to);
    const LONG left = std::max(area.left, std::min<LONG>(corner.x, area.right - size.cx));
    const LONG top = std::max(area.top, std::min<LONG>(corner.y, area.bottom - size.cy));
    return {left, top, left + size.cx, top + size.cy};
}

RECT NextPlace(HWND handle, const RECT& place, int from, int to)
{
    std::erase_if(places, [](const auto& each) { return !WindowOf(each.first); });
    const RECT* known = places[handle].Find(place, from, to);
    const RECT next = known ? *known : ScaledPlace(handle, place, from, to);
    places[handle].Remember(to, next);
    return next;
}

void Rescale(HWND handle, int from, int to)
{
    Window* window = WindowOf(handle);
    const bool isNormal = !(window->style & (WS_MAXIMIZE | WS_MINIMIZE));
    RECT place = window->rect;
    const RECT next = NextPlace(handle, isNormal ? place : window->Extras().normalRect, from, to);
    window = WindowOf(handle);
    if (!window)
        return;
    (isNormal ? place : window->Extras().normalRect) = next;
    const bool isMaximized = window->style & WS_MAXIMIZE && !window->top->fullScreen;
    if (isMaximized)
        place = MaximizedRect(handle); // its border has another width
    TellChildren(handle, WM_DPICHANGED_BEFOREPARENT, true);
    if (WindowOf(handle))
        SendMessageW(handle, WM_DPICHANGED, MAKEWPARAM(to, to), reinterpret_cast<LPARAM>(&place));
    TellChildren(handle, WM_DPICHANGED_AFTERPARENT, false);
    window = WindowOf(handle);
    if (!window)
        return;
    if (isNormal)
        places[handle].Remember(to, window->rect); // it may have sized itself
    const UINT stays = isMaximized && IsZoomed(handle) ? 0 : SWP_NOMOVE | SWP_NOSIZE;
    SetWindowPos(handle, nullptr, place.left, place.top, Width(place), Height(place),
                 stays | SWP_NOZORDER | SWP_NOACTIVATE | SWP_FRAMECHANGED);
    RedrawWindow(handle, nullptr, nullptr, EVERYTHING);
}

}

const RECT* KnownPlaces::Find(const RECT& now, int dpi, int nextDpi)
{
    RECT& known = m_places[dpi];
    if (!EqualRect(&known, &now)) {
        m_places.clear();
        m_places[dpi] = now;
    }
    auto next = m_places.find(nextDpi);
    return next == m_places.end() ? nullptr : &next->second;
}

RECT GivenPlace(HWND control)
{
    RECT place{};
    if (!SendMessageW(control, WM_GIVENPLACE, 0, reinterpret_cast<LPARAM>(&place)))
        GetWindowRect(control, &place);
    return place;
}

const RECT* KnownPlaces::At(int dpi) const
{
    auto place = m_places.find(dpi);
    return place == m_places.end() ? nullptr : &place->second;
}

void FollowDesktopScale()
{
    const int from = int(GetDpiForSystem()), to = host::ScreenDpi();
    if (!Answers().perMonitorDpi || Answers().dpi || from == to)
        return;
    EndMenu(); // it was measured for the old scale
    SetDpiInForce(UINT(to));
    std::vector<HWND> windows = ChildrenOf(Desktop());
    std::ranges::reverse(windows); // owners lie below what they own
    for (HWND window : windows)
        if (WindowOf(window))
            Rescale(window, from, to);
}

}
