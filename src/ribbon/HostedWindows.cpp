#include "ribbon/HostedWindows.h"

#include "core/FocusedField.h"
#include "core/WindowNesting.h"
#include "ribbon/ZynRibbonBar.h"

namespace ribbon
{

namespace
{

HWND g_focusBefore = nullptr; // where the user was before he came to a ribbon
HWND g_viewBefore = nullptr;  // was the active one then
HWND g_owingBar = nullptr;    // which gives it back when its frame is active again
FocusedField g_fieldBefore;   // of the ribbon itself, where Alt was pressed

HWND ActiveViewOf(const CZynRibbonBar& bar)
{
    CFrameWnd* frame = bar.GetFrame();
    return AfxGetSafeHwnd(frame ? frame->GetActiveFrame()->GetActiveView() : nullptr);
}

void Remember(const CZynRibbonBar& bar, HWND focus)
{
    g_focusBefore = focus;
    g_viewBefore = ActiveViewOf(bar);
    g_fieldBefore = {};
}

}

BOOL IsOnBar(HWND window, HWND frame)
{
    BOOL isOnBar = FALSE;
    for (; window && window != frame; window = ::GetParent(window)) // of a floating one it is the frame, too
        isOnBar = isOnBar || DYNAMIC_DOWNCAST(CZynControlBar, CWnd::FromHandlePermanent(window));
    return window && isOnBar;
}

BOOL HoldsWindow(const CZynRibbonElementArray& elements, HWND window)
{
    for (int i = 0; i < elements.GetSize(); i++)
        if (window && AfxGetSafeHwnd(elements[i]->GetHostedWindow()) == window)
            return TRUE;
    return FALSE;
}

void LeaveEditOnClick(const CZynRibbonElementArray& elements, const MSG* msg)
{
    const HWND focus = ::GetFocus();
    if (!focus || IsWithin(focus, msg->hwnd))
        return;
    for (int i = 0; i < elements.GetSize(); i++) {
        if (AfxGetSafeHwnd(elements[i]->GetHostedWindow()) != focus)
            continue;
        CPoint cursor;
        ::GetCursorPos(&cursor);
        if (CWnd* host = elements[i]->GetParentWnd(); AfxGetSafeHwnd(host))
            host->ScreenToClient(&cursor);
        elements[i]->OnClickOutside(cursor);
        return;
    }
}

void TakeFocusFrom(const CZynRibbonBar* bar, const CWnd* window)
{
    if (AfxGetSafeHwnd(bar) && AfxGetSafeHwnd(window) && window != bar && !bar->IsChild(window))
        Remember(*bar, window->m_hWnd);
}

BOOL HasLostFocus(const CZynRibbonBar* bar)
{
    if (!AfxGetSafeHwnd(bar))
        return FALSE;
    const HWND focus = ::GetFocus(), window = AfxGetSafeHwnd(bar->GetTopLevelParent());
    if (!focus)
        return ::GetActiveWindow() != window;
    return IsWithin(window, focus) && !IsWithin(*bar, focus);
}

void FocusBar(CZynRibbonBar& bar)
{
    const HWND window = bar.m_hWnd, focus = ::GetFocus(), around = ::GetParent(focus);
    const FocusedField field(::IsChild(window, focus) ? focus : nullptr);
    ::SetFocus(window);
    if (!::IsWindow(window) || !focus || focus == window)
        return;
    if (field.window)
        g_fieldBefore = field;
    else
        Remember(bar, ::IsWindow(focus) ? focus : around);
}

void GiveFocusBack(const CZynRibbonBar* bar)
{
    if (!AfxGetSafeHwnd(bar))
        return;
    CWnd* home = bar->GetFrame() ? bar->GetTopLevelFrame() : bar->GetParent();
    if (!home)
        return;
    const FocusedField field = std::exchange(g_fieldBefore, {});
    if (::GetFocus() == bar->m_hWnd && ::IsChild(*bar, field.window) && ::IsWindowVisible(field.window)) {
        field.GoOn();
        return;
    }
    // A frame would give the focus to its document, where what is typed next may replace the selected cell.
    const BOOL isHere = bar->GetFrame() ? IsOnBar(g_focusBefore, *home) : ::IsChild(*home, g_focusBefore);
    // Who has opened a document goes on there; not so in the next one, when he has closed his.
    const BOOL isClosed = g_viewBefore && !::IsWindow(g_viewBefore);
    const BOOL hasOpened = !isClosed && ActiveViewOf(*bar) != g_viewBefore;
    if (isHere && !hasOpened && ::IsWindowVisible(g_focusBefore))
        ::SetFocus(g_focusBefore);
    else
        home->SetFocus();
}

void GiveFocusBackLater(const CZynRibbonBar* bar)
{
    g_owingBar = AfxGetSafeHwnd(bar);
}

void GiveOwedFocusBack(const CZynRibbonBar* bar)
{
    if (g_owingBar && g_owingBar == AfxGetSafeHwnd(bar)) {
        g_owingBar = nullptr;
        GiveFocusBack(bar);
    }
}

}
