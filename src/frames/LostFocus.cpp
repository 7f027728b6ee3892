#include "frames/LostFocus.h"

#include <algorithm>
#include <utility>
#include <vector>

#include "bars/ZynDockingControlBar.h"
#include "core/WorkingFocus.h"
#include "menus/ZynPopupMenu.h"

namespace
{

std::vector<HWND> g_place; // where the user was when the program last rested: the focus, and all windows around it
HWND g_waiting = nullptr;  // has the focus while no control in it takes keys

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

HWND WhereToGoOn(HWND active)
{
    HWND left = nullptr;
    for (const HWND window : g_place) {
        const HWND from = std::exchange(left, window);
        if (!CanTakeKeys(window) || ::GetAncestor(window, GA_ROOT) != active)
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
    if (!g_place.empty() && next != g_place.front())               // the text that he was writing there isn't selected
        ::SendMessageW(active, WM_NEXTDLGCTL, WPARAM(next), TRUE); // a dialog marks its default button, too
    if (::GetFocus() == before)
        ::SetFocus(next);
}

// TRUE: the focus has moved.
BOOL FindLostFocus()
{
    const HWND active = ::GetForegroundWindow(), focus = ::GetFocus();
    if (!CanTakeKeys(active) || ::IsIconic(active) || ::GetCapture() || CZynPopupMenu::GetActiveMenu())
        return FALSE;
    const HWND before = g_place.empty() ? nullptr : g_place.front();
    // Whoever hides the window with the focus leaves it to the one around.
    const BOOL isLeft = focus && (focus == g_waiting || !CanTakeKeys(before)) &&
                        std::ranges::find(g_place, focus) != g_place.end() && HoldsControls(focus);
    if (isLeft || !(CanTakeKeys(focus) || TakesKeysUnseen(focus))) {
        const HWND next = WhereToGoOn(active);
        if (next == focus || g_last == Attempt{next, focus, CanTakeKeys(focus)}) {
            g_waiting = focus;
            return FALSE;
        }
        GiveFocus(active, next);
        g_last = {next, ::GetFocus(), CanTakeKeys(::GetFocus())};
        return TRUE;
    }
    g_last = {};
    if (focus == before)
        return FALSE;
    g_place.clear();
    for (HWND window = focus; window; window = ::GetAncestor(window, GA_PARENT))
        g_place.push_back(window);
    const BOOL isPane = dynamic_cast<CZynDockingControlBar*>(CWnd::FromHandlePermanent(focus)) != nullptr;
    g_waiting = !isPane && HoldsControls(focus) && !NextControl(focus, nullptr) ? focus : nullptr;
    return FALSE;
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
    static_cast<void>(hook);
}
