#include "frames/LostFocus.h"

#include <algorithm>
#include <map>
#include <utility>
#include <vector>

#include "bars/ZynDockingControlBar.h"
#include "core/FocusedField.h"
#include "core/WindowNesting.h"
#include "core/WorkingFocus.h"
#include "menus/ZynPopupMenu.h"

namespace
{

// Where the user was in a window when the program last rested there.
struct Place {
    std::vector<HWND> windows; // the focus, and all windows around it
    HWND waiting = nullptr;    // has the focus while no control in it takes keys
    HWND pressed = nullptr;    // has the focus while the mouse is held

    HWND GetFocus() const { return windows.empty() ? nullptr : windows.front(); }
};
std::map<HWND, Place> g_places; // a dialog that is open for a while doesn't make the window behind it forget

// The user didn't leave the control himself. He goes on there if it is back before he did anything else.
struct {
    HWND from = nullptr, to = nullptr;
} g_moved;

// Who enables and disables controls by the focus mustn't be led in a circle.
struct {
    int count = 0;
    DWORD last = 0;
} g_moves; // without a pause, and without the user

// Who was to have the focus, and who has it since then. Asked once more, the same would come of it.
struct Attempt {
    HWND next = nullptr, focus = nullptr;
    BOOL takesKeys = FALSE;
    bool operator==(const Attempt&) const = default;
};
Attempt g_last;

BOOL CanTakeKeys(HWND window)
{
    if (!::IsWindow(window) || !::IsWindowVisible(window))
        return FALSE;
    while (window && ::IsWindowEnabled(window))
        window = ::GetAncestor(window, GA_PARENT);
    return !window;
}

// A cell that was scrolled away comes back with the next key, and flat toolbars paint their fields themselves.
BOOL TakesKeysUnseen(HWND window)
{
    const HWND around = ::GetParent(window);
    return IsOfClass(CWnd::FromHandlePermanent(around), {"CZynGridCtrl", "CZynToolBar"}) && ::IsWindowEnabled(window) &&
           CanTakeKeys(around);
}

CView* DocumentIn(HWND window)
{
    auto* frame = dynamic_cast<CFrameWnd*>(CWnd::FromHandlePermanent(window));
    return frame ? frame->GetActiveFrame()->GetActiveView() : nullptr;
}

// Nobody types in a dialog, a form, a pane or the frame of a document itself, unless it says so.
BOOL HoldsControls(HWND window)
{
    if (DocumentIn(window))
        return TRUE;
    const CWnd* object = CWnd::FromHandlePermanent(window);
    const BOOL isForm = (::GetWindowLongPtrW(window, GWL_EXSTYLE) & WS_EX_CONTROLPARENT) ||
                        dynamic_cast<const CDialog*>(object) || dynamic_cast<const CFormView*>(object) ||
                        dynamic_cast<const CZynDockingControlBar*>(object);
    return isForm && !::SendMessageW(window, WM_GETDLGCODE, 0, 0);
}

HWND NextControl(HWND around, HWND left)
{
    if (const CView* view = DocumentIn(around))
        return CanTakeKeys(*view) ? view->m_hWnd : nullptr;
    const HWND next = ::GetNextDlgTabItem(around, ::IsWindow(left) ? left : nullptr, FALSE);
    return next != left && ::IsChild(around, next) && CanTakeKeys(next) ? next : nullptr;
}

// Toolbars, splitters and the like only lie around others. The ribbon and the menu bar would take letters for their
// own.
BOOL IsForKeys(HWND window)
{
    const CWnd* object = CWnd::FromHandlePermanent(window);
    return !ShowsMenuKeys(object) &&
           (dynamic_cast<const CView*>(object) || dynamic_cast<const CFrameWnd*>(object) ||
            (::GetWindowLongPtrW(window, GWL_STYLE) & WS_TABSTOP) || ::SendMessageW(window, WM_GETDLGCODE, 0, 0));
}

HWND WhereToGoOn(HWND active, const Place& place)
{
    if (CanTakeKeys(place.pressed) && IsForKeys(place.pressed) && !HoldsControls(place.pressed))
        return place.pressed;
    HWND left = nullptr;
    for (const HWND window : place.windows) {
        const HWND from = std::exchange(left, window);
        if (!CanTakeKeys(window) || IsInCoveredDocument(window) || ::GetAncestor(window, GA_ROOT) != active)
            continue;
        if (const HWND next = HoldsControls(window) ? NextControl(window, from) : nullptr)
            return next;
        if (!from || (!HoldsControls(window) && IsForKeys(window)))
            return window;
    }
    return active;
}

void GiveFocus(HWND active, HWND next)
{
    const HWND before = ::GetFocus();
    ::SendMessageW(active, WM_NEXTDLGCTL, WPARAM(next), TRUE); // a dialog marks its default button, too
    if (::GetFocus() == before)
        ::SetFocus(next);
}

void GoBack(HWND active, HWND control)
{
    const FocusedField field(control);
    GiveFocus(active, control);
    field.SelectAgain();
}

BOOL GoesInCircles()
{
    const DWORD now = ::GetTickCount();
    g_moves = {now - g_moves.last < 1000 ? g_moves.count + 1 : 0, now};
    return g_moves.count > 20;
}

// No control can be reached by keys, or whoever has hidden that with the focus has left it to the window around.
BOOL IsLost(HWND focus, const Place& place)
{
    const BOOL isLeft = focus && (focus == place.waiting || !CanTakeKeys(place.GetFocus())) &&
                        std::ranges::find(place.windows, focus) != place.windows.end() && HoldsControls(focus);
    return isLeft || !(CanTakeKeys(focus) || TakesKeysUnseen(focus));
}

BOOL MoveOn(HWND active, HWND focus, Place& place)
{
    const HWND before = place.GetFocus(), next = WhereToGoOn(active, place);
    if (next == focus || g_last == Attempt{next, focus, CanTakeKeys(focus)}) {
        place.waiting = focus;
        return FALSE;
    }
    if (GoesInCircles())
        return FALSE;
    if (!before || next == before)
        GoBack(active, next);
    else
        GiveFocus(active, next);
    g_last = {next, ::GetFocus(), CanTakeKeys(::GetFocus())};
    g_moved = {before, CanTakeKeys(before) ? nullptr : ::GetFocus()};
    return TRUE;
}

void Remember(HWND focus, Place& place)
{
    if (place.GetFocus() == g_moved.to)
        g_moved = {};
    place.windows.clear();
    for (HWND window = focus; window; window = ::GetAncestor(window, GA_PARENT))
        place.windows.push_back(window);
    const BOOL isPane = dynamic_cast<CZynDockingControlBar*>(CWnd::FromHandlePermanent(focus)) != nullptr;
    place.waiting = !isPane && HoldsControls(focus) && !NextControl(focus, nullptr) ? focus : nullptr;
}

// TRUE: the focus has moved.
BOOL FindLostFocus()
{
    const HWND active = ::GetForegroundWindow(), focus = ::GetFocus();
    if (!CanTakeKeys(active) || ::IsIconic(active) || CZynPopupMenu::GetActiveMenu())
        return FALSE;
    std::erase_if(g_places, [](const auto& each) { return !::IsWindow(each.first); });
    Place& place = g_places[active];
    if (::GetCapture()) {
        place.pressed = focus;
        return FALSE;
    }
    if (IsLost(focus, place))
        return MoveOn(active, focus, place);
    g_last = {};
    place.pressed = nullptr;
    if (focus == g_moved.to && CanTakeKeys(g_moved.from)) {
        const HWND from = std::exchange(g_moved, {}).from;
        if (GoesInCircles())
            return FALSE;
        GoBack(active, from);
        return TRUE;
    }
    if (focus != place.GetFocus())
        Remember(focus, place);
    return FALSE;
}

LRESULT CALLBACK OnMessage(int code, WPARAM wParam, LPARAM lParam)
{
    const UINT message = reinterpret_cast<const MSG*>(lParam)->message;
    if (message == WM_KEYDOWN || message == WM_SYSKEYDOWN || message == WM_LBUTTONDOWN || message == WM_RBUTTONDOWN) {
        g_moved = {};
        g_moves = {};
    }
    return ::CallNextHookEx(nullptr, code, wParam, lParam);
}

LRESULT CALLBACK OnIdle(int code, WPARAM wParam, LPARAM lParam)
{
    if (FindLostFocus())
        FindLostFocus(); // who has it now?
    return ::CallNextHookEx(nullptr, code, wParam, lParam);
}

}

void WatchForLostFocus()
{
    static const HHOOK hook = ::SetWindowsHookExW(WH_FOREGROUNDIDLE, &OnIdle, nullptr, ::GetCurrentThreadId());
    static const HHOOK messages = ::SetWindowsHookExW(WH_GETMESSAGE, &OnMessage, nullptr, ::GetCurrentThreadId());
    static_cast<void>(hook);
    static_cast<void>(messages);
}
