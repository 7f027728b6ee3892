// Bars at the edges of the screen. Only this program's are known one by one; of others the desktop tells how much room
// they leave.
#include <algorithm>
#include <array>
#include <vector>

#include "platform/com/Shell.h"
#include "platform/host/Host.h"
#include "platform/system/Modules.h"
#include "platform/user/Messages.h"
#include "platform/user/Window.h"

using namespace platform;

namespace
{

// start and end are depths measured inwards from the edge, so one pair of numbers serves all four
// edges: a bar 30 thick behind a panel of 40 has start 40 and end 70.
struct Bar {
    HWND window;
    UINT callback;
    UINT edge = ABE_TOP;
    int start = 0;       // of its strip, counted from the edge
    int end = 0;         // 0: nothing is reserved
    bool isTold = false; // to the desktop, which knows only windows that were shown
};

// Bars stay in the order of their ABM_NEW, which StartOf relies on. Windows that were destroyed
// without ABM_REMOVE drop out at the next call, which moves the bars behind them.
std::vector<Bar>& Bars()
{
    static std::vector<Bar> bars;
    std::erase_if(bars, [](const Bar& bar) { return !IsWindow(bar.window); });
    return bars;
}

std::array<HWND, 4>& AutoHideBars()
{
    static std::array<HWND, 4> bars{};
    return bars;
}

host::Screen ScreenAt(const RECT& rect)
{
    // The middle decides, so a rectangle that lies across two screens belongs to just one.
    const POINT middle{(rect.left + rect.right) / 2, (rect.top + rect.bottom) / 2};
    const std::vector<host::Screen> screens = host::Screens();
    const auto found =
        std::ranges::find_if(screens, [&](const auto& screen) { return PtInRect(&screen.rect, middle); });
    return found != screens.end() ? *found : screens.empty() ? host::Screen{} : screens.front();
}

int DepthAt(const host::Screen& screen, UINT edge)
{
    switch (edge) {
    case ABE_LEFT: return screen.workArea.left - screen.rect.left;
    case ABE_TOP: return screen.workArea.top - screen.rect.top;
    case ABE_RIGHT: return screen.rect.right - screen.workArea.right;
    default: return screen.rect.bottom - screen.workArea.bottom;
    }
}

int ThicknessOf(const RECT& rect, UINT edge)
{
    return edge == ABE_LEFT || edge == ABE_RIGHT ? rect.right - rect.left : rect.bottom - rect.top;
}

// Where the bar's strip begins: behind other programs' panels and behind our bars that came before it.
int StartOf(const Bar& bar, UINT edge, const host::Screen& screen)
{
    // The work area shrinks once a bar of ours reserves room. The depth is therefore measured only
    // while none of ours has a strip at this edge, and remembered; otherwise a bar would be pushed
    // behind itself.
    static std::array<int, 4> panels{}; // while none of ours stands there
    const auto stands = [edge](const Bar& other) { return other.edge == edge && other.end; };
    if (std::ranges::none_of(Bars(), stands))
        panels[edge] = DepthAt(screen, edge);
    int start = panels[edge];
    // Only bars registered earlier count, so two bars can't push each other on. With a panel of 32
    // and an earlier bar that ends at 62, the start is 62.
    for (const Bar& other : Bars()) {
        if (other.window == bar.window)
            break;
        if (stands(other))
            start = std::max(start, other.end);
    }
    return start;
}

// Moves only the side at the edge, and only inwards; the opposite side stays. With start 62 at the
// top of a screen at 0, a bar from 0 to 92 becomes one from 62 to 92, and ABM_SETPOS then reserves
// 30.
int MoveBehindOthers(const Bar& bar, UINT edge, RECT& rect)
{
    const host::Screen screen = ScreenAt(rect);
    const int start = StartOf(bar, edge, screen);
    switch (edge) {
    case ABE_LEFT: rect.left = std::max(rect.left, screen.rect.left + start); break;
    case ABE_TOP: rect.top = std::max(rect.top, screen.rect.top + start); break;
    case ABE_RIGHT: rect.right = std::min(rect.right, screen.rect.right - start); break;
    default: rect.bottom = std::min(rect.bottom, screen.rect.bottom - start); break;
    }
    return start;
}

void TellDesktop(Bar& bar)
{
    Window* window = WindowOf(bar.window);
    // Without an id isTold stays false, so that ABM_WINDOWPOSCHANGED can try again later.
    const host::WindowId id = window ? TopLevelOf(*window).top->id : 0;
    if (bar.isTold || !id)
        return;
    bar.isTold = true;
    host::ReserveEdge(id, int(bar.edge), bar.end);
    // The other bars shall ask for their places anew. Posted, not sent: their answers come back
    // through SHAppBarMessage and mustn't change the list during this loop.
    for (const Bar& other : Bars())
        if (other.window != bar.window)
            PostMessageW(other.window, other.callback, ABN_POSCHANGED, 0);
}

void Reserve(Bar& bar, UINT edge, int start, int end)
{
    // The new value has isTold false again. An unchanged strip keeps the flag, so bars that answer
    // ABN_POSCHANGED with their old place cause no further round.
    if (bar.edge != edge || bar.start != start || bar.end != end)
        bar = {bar.window, bar.callback, edge, start, end};
    TellDesktop(bar);
}

const ModuleFunctions functions(u"shell32.dll", {{"SHAppBarMessage", &SHAppBarMessage}});

}

UINT_PTR SHAppBarMessage(DWORD message, APPBARDATA* data)
{
    std::vector<Bar>& bars = Bars();
    const auto bar = std::ranges::find(bars, data->hWnd, &Bar::window);
    // Larger numbers count as ABE_BOTTOM, which keeps the edge a valid index into both arrays of
    // four.
    const UINT edge = std::min(data->uEdge, ABE_BOTTOM);
    HWND& autoHide = AutoHideBars()[edge];
    if (!IsWindow(autoHide))
        autoHide = nullptr;
    // Answered before the registration is looked at, so windows that sent no ABM_NEW may ask too.
    if (message == ABM_GETAUTOHIDEBAR)
        return UINT_PTR(autoHide);
    if (message == ABM_NEW && bar == bars.end() && IsWindow(data->hWnd)) {
        bars.push_back({data->hWnd, data->uCallbackMessage});
        return TRUE;
    }
    if (bar == bars.end() || message == ABM_NEW)
        return FALSE;
    switch (message) {
    case ABM_REMOVE:
        // Comes before the erasing, because the desktop must hear that the depth is 0 and the
        // other bars that they can move up.
        Reserve(*bar, bar->edge, 0, 0);
        bars.erase(bar);
        return TRUE;
    case ABM_QUERYPOS: MoveBehindOthers(*bar, edge, data->rc); return TRUE;
    case ABM_SETPOS: {
        const int start = MoveBehindOthers(*bar, edge, data->rc);
        Reserve(*bar, edge, start, start + ThicknessOf(data->rc, edge));
        return TRUE;
    }
    case ABM_SETAUTOHIDEBAR:
        // The first window keeps the edge until it gives it up with lParam 0 or is destroyed.
        if (autoHide && autoHide != data->hWnd)
            return FALSE;
        autoHide = data->lParam ? data->hWnd : nullptr;
        return TRUE;
    case ABM_ACTIVATE: return TRUE;
    case ABM_WINDOWPOSCHANGED: TellDesktop(*bar); return TRUE;
    default: return 0; // there is no task bar whose state could be told
    }
}
