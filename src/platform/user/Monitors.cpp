/*
 * Answers the monitor calls of the Windows API from one shared list of the host's screens, which
 * is fetched on first use and kept until ForgetScreens empties it. A monitor handle is a position
 * in that list plus a fixed offset, so after a new fetch the same handle may mean another screen
 * or none. Lookups by rectangle, point or window end in Choose, unless a window without a parent
 * takes the primary screen directly.
 */
#include <algorithm>
#include <cstring>

#include "platform/user/Window.h"

namespace platform
{

namespace
{

std::vector<host::Screen>& KnownScreens()
{
    static std::vector<host::Screen> screens;
    // An empty list means "not fetched yet", so clearing it is all it takes to have it fetched
    // again. The list is never empty on return, which makes index 0 a valid fallback.
    if (screens.empty())
        screens = host::Screens();
    if (screens.empty())
        screens.push_back({{0, 0, 1024, 768}, {0, 0, 1024, 768}, true, u""}); // all unplugged for a moment
    return screens;
}

// Numbers above those of resources, so that nobody takes them for one.
constexpr UINT_PTR FIRST_MONITOR = 0x10001;

HMONITOR HandleOf(size_t index)
{
    return reinterpret_cast<HMONITOR>(FIRST_MONITOR + index);
}

const host::Screen* ScreenOf(HMONITOR monitor)
{
    // The subtraction is unsigned: a null handle wraps around to a huge index and fails the size
    // check like any other foreign value.
    UINT_PTR index = reinterpret_cast<UINT_PTR>(monitor) - FIRST_MONITOR;
    return index < KnownScreens().size() ? &KnownScreens()[index] : nullptr;
}

size_t PrimaryIndex()
{
    auto& screens = KnownScreens();
    auto primary = std::find_if(screens.begin(), screens.end(), [](const host::Screen& each) { return each.primary; });
    return primary == screens.end() ? 0 : size_t(primary - screens.begin());
}

std::int64_t DistanceSquared(const RECT& rect, const RECT& other)
{
    // The gap between the facing edges, or 0 where the spans overlap: a right edge at 100 and a
    // left edge at 130 give 30.
    std::int64_t dx = std::max({0, rect.left - other.right, other.left - rect.right});
    std::int64_t dy = std::max({0, rect.top - other.bottom, other.top - rect.bottom});
    return dx * dx + dy * dy;
}

// The largest overlap wins, and the first screen on a tie. The flags matter only when no screen is
// touched.
HMONITOR Choose(const RECT& rect, DWORD flags)
{
    auto& screens = KnownScreens();
    std::int64_t largest = 0;
    size_t best = 0;
    for (size_t index = 0; index < screens.size(); ++index) {
        RECT common = Common(rect, screens[index].rect);
        std::int64_t area = std::int64_t(Width(common)) * Height(common);
        if (area > largest) {
            largest = area;
            best = index;
        }
    }
    if (largest)
        return HandleOf(best);
    if (flags == MONITOR_DEFAULTTOPRIMARY)
        return HandleOf(PrimaryIndex());
    if (flags != MONITOR_DEFAULTTONEAREST)
        return nullptr;
    // Here best is still 0, since no overlap was found.
    for (size_t index = 0; index < screens.size(); ++index) {
        if (DistanceSquared(rect, screens[index].rect) < DistanceSquared(rect, screens[best].rect))
            best = index;
    }
    return HandleOf(best);
}

}

void ForgetScreens()
{
    KnownScreens().clear();
}

}

using namespace platform;

HMONITOR MonitorFromRect(const RECT* rect, DWORD flags)
{
    RECT area = rect ? *rect : RECT{};
    // An empty rectangle overlaps nothing, so it grows to one pixel: {10, 10, 10, 10} becomes {10,
    // 10, 11, 11}.
    area.right = std::max(area.right, area.left + 1);
    area.bottom = std::max(area.bottom, area.top + 1);
    return Choose(area, flags);
}

HMONITOR MonitorFromPoint(POINT point, DWORD flags)
{
    return Choose({point.x, point.y, point.x + 1, point.y + 1}, flags);
}

HMONITOR MonitorFromWindow(HWND handle, DWORD flags)
{
    Window* window = WindowOf(handle);
    if (!window || !window->parent)
        return flags == MONITOR_DEFAULTTONULL ? nullptr : HandleOf(PrimaryIndex());
    // A minimized window belongs to where it will be restored.
    Window& top = TopLevelOf(*window);
    RECT rect = top.style & WS_MINIMIZE && top.extras ? top.extras->normalRect : ScreenRect(*window);
    return MonitorFromRect(&rect, flags);
}

BOOL GetMonitorInfoW(HMONITOR monitor, MONITORINFO* info)
{
    const host::Screen* screen = ScreenOf(monitor);
    if (!screen || !info)
        return FALSE;
    info->rcMonitor = screen->rect;
    info->rcWork = screen->workArea;
    info->dwFlags = screen->primary ? MONITORINFOF_PRIMARY : 0;
    if (info->cbSize >= sizeof(MONITORINFOEX)) {
        auto* extended = static_cast<MONITORINFOEX*>(info);
        // copy cuts a long name short and writes no terminator, so the zero is set separately.
        size_t length = screen->name.copy(extended->szDevice, CCHDEVICENAME - 1);
        extended->szDevice[length] = 0;
    }
    return TRUE;
}

BOOL EnumDisplayMonitors(HDC, const RECT* clip, MONITORENUMPROC procedure, LPARAM parameter)
{
    // A copy, so that the loop stays valid if the procedure causes the list to be emptied.
    auto screens = KnownScreens();
    for (size_t index = 0; index < screens.size(); ++index) {
        RECT rect = clip ? Common(*clip, screens[index].rect) : screens[index].rect;
        if (!IsEmpty(rect) && !procedure(HandleOf(index), nullptr, &rect, parameter))
            return FALSE;
    }
    return TRUE;
}
