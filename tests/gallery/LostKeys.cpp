/*
 * Tells whether keyboard input goes to a window that can't use it, and can bring such a state
 * about on purpose. FindLostKeys compares the focus with the foreground window and returns a
 * description of the chain of windows, or an empty string. HideWhereTheUserIs picks a window
 * between the focus and its top-level window and notes what it hid or disabled in two lists.
 * ShowAllAgain empties these lists and reverses what they hold.
 */
#include "gallery/LostKeys.h"

#include <utility>
#include <vector>

#include "bars/ZynDockingControlBar.h"
#include "core/ZynClassTests.h"
#include "menus/ZynPopupMenu.h"

namespace gallery
{

namespace
{

std::vector<HWND> hidden, disabled;

bool HasStyle(HWND window, DWORD style)
{
    return GetWindowLongPtrW(window, GWL_STYLE) & style;
}

// From the window outward, each with what ails it.
std::string Describe(HWND window)
{
    std::string text;
    // Stops after the first window without WS_CHILD, since GetParent would return the owner of a
    // top-level window and lead out of the chain.
    for (; window; window = HasStyle(window, WS_CHILD) ? GetParent(window) : nullptr) {
        const CWnd* object = CWnd::FromHandlePermanent(window);
        text += object ? object->GetRuntimeClass()->m_lpszClassName : "a window";
        text += !HasStyle(window, WS_VISIBLE)   ? " (hidden) in "
                : HasStyle(window, WS_DISABLED) ? " (disabled) in "
                                                : " in ";
    }
    return text + "the desktop";
}

// IsWindowVisible takes the parents into account, but a disabled parent leaves WS_DISABLED unset
// on its children, so the loop has to climb. Running past the desktop to null means that nothing
// on the way was disabled. A null window counts as not usable.
bool IsUsable(HWND window)
{
    if (!IsWindowVisible(window))
        return false;
    while (window && !HasStyle(window, WS_DISABLED))
        window = GetAncestor(window, GA_PARENT);
    return !window;
}

bool HasControl(HWND window)
{
    // A hidden or disabled child rules out everything inside it, because the search doesn't
    // descend into it.
    for (HWND child = GetWindow(window, GW_CHILD); child; child = GetWindow(child, GW_HWNDNEXT))
        if (HasStyle(child, WS_VISIBLE) && !HasStyle(child, WS_DISABLED) &&
            (HasStyle(child, WS_TABSTOP) || HasControl(child)))
            return true;
    return false;
}

// A cell that is scrolled away, a field that a flat toolbar paints, and the document where the program hides them all.
bool IsUsedUnseen(HWND window)
{
    const HWND around = GetParent(window);
    const CWnd* object = CWnd::FromHandlePermanent(around);
    return IsOfClass(object, "CZynMainClientAreaWnd")
               ? !HasStyle(around, WS_VISIBLE)
               : IsOfClass(object, {"CZynGridCtrl", "CZynToolBar"}) && IsUsable(around);
}

// Somebody in it should have the focus, not itself.
bool IsOnlyAround(HWND window)
{
    CWnd* object = CWnd::FromHandlePermanent(window);
    // A frame may keep the focus as long as it has no active view that could take it.
    if (auto* frame = dynamic_cast<CFrameWnd*>(object)) {
        const CView* view = frame->GetActiveFrame()->GetActiveView();
        return view && IsUsable(*view);
    }
    const bool isForm = dynamic_cast<CDialog*>(object) || dynamic_cast<CPropertySheet*>(object) ||
                        dynamic_cast<CFormView*>(object) || dynamic_cast<CZynDockingControlBar*>(object);
    // A nonzero answer to WM_GETDLGCODE means that the window wants keys for itself. A form
    // without a control to go to may keep the focus too.
    return isForm && !SendMessageW(window, WM_GETDLGCODE, 0, 0) && HasControl(window);
}

}

std::string FindLostKeys()
{
    const HWND active = GetForegroundWindow(), focus = GetFocus();
    // While the mouse is captured or a menu is open, the focus says little about where keys go, so
    // nothing is reported.
    if (!IsUsable(active) || IsIconic(active) || GetCapture() || CZynPopupMenu::GetActiveMenu())
        return "";
    if (!focus)
        return "nobody in " + Describe(active);
    const bool isLost = !(IsUsable(focus) || IsUsedUnseen(focus)) || GetAncestor(focus, GA_ROOT) != active;
    return isLost || IsOnlyAround(focus) ? Describe(focus) : "";
}

void HideWhereTheUserIs(unsigned choice)
{
    if (GetCapture() || CZynPopupMenu::GetActiveMenu())
        return;
    // What lies in a library's own control is none of the program's business.
    std::vector<HWND> windows;
    // Collects candidates from the focus outward. A window qualifies if its parent is unknown to
    // MFC, a plain CWnd, a dialog, a form view or exactly a CZynDockingControlBar, or if it is
    // such a bar itself.
    for (HWND window = GetFocus(); window && HasStyle(window, WS_CHILD); window = GetParent(window)) {
        CWnd* parent = CWnd::FromHandlePermanent(GetParent(window));
        if (!parent || parent->GetRuntimeClass() == RUNTIME_CLASS(CWnd) || dynamic_cast<CDialog*>(parent) ||
            dynamic_cast<CFormView*>(parent) || parent->GetRuntimeClass() == RUNTIME_CLASS(CZynDockingControlBar) ||
            dynamic_cast<CZynDockingControlBar*>(CWnd::FromHandlePermanent(window)))
            windows.push_back(window);
    }
    if (windows.empty())
        return;
    // The lowest bit of choice decides between disabling and hiding, the rest selects the window.
    // With choice 5 and three windows, 5 / 2 % 3 = 2 takes the outermost and 5 % 2 = 1 disables
    // it.
    const HWND window = windows[choice / 2 % windows.size()];
    if (choice % 2) {
        EnableWindow(window, FALSE);
        disabled.push_back(window);
    } else if (auto* pane = dynamic_cast<CZynDockingControlBar*>(CWnd::FromHandlePermanent(window))) {
        pane->ShowControlBar(FALSE, FALSE, FALSE);
    } else {
        ShowWindow(window, SW_HIDE);
        hidden.push_back(window);
    }
}

void ShowAllAgain()
{
    // The list is emptied before the first call, as showing a window sends messages, and a nested
    // call must not go through the same handles again.
    for (HWND window : std::exchange(hidden, {}))
        ShowWindow(window, SW_SHOWNOACTIVATE);
    for (HWND window : std::exchange(disabled, {}))
        EnableWindow(window, TRUE);
}

}
