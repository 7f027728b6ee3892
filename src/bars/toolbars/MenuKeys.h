#pragma once
#include "core/WindowNesting.h"
#include "menus/ZynPopupMenu.h"

// Whether the keys are meant for an open menu, though the focus has stayed in a field of a toolbar.
inline bool AreKeysForMenu(HWND field)
{
    const CZynPopupMenu* menu = CZynPopupMenu::GetActiveMenu();
    return menu && !menu->IsFloaty() && !menu->HandlesKeys() && !menu->KeepsOwnerFocus() &&
           !::IsChild(menu->m_hWnd, field);
}

// By Tab. FALSE: the bar has no other one, and a dialog leads on to its own.
inline BOOL FocusNextField(CWnd& field)
{
    CWnd* next = field.GetParent()->GetNextDlgTabItem(&field);
    if ((!next || next == &field) && IsOnDialog(&field))
        return FALSE;
    if (next)
        next->SetFocus();
    return TRUE;
}

// To the document, or the dialog that the bar is on.
inline void GoBackFromField(CWnd& field)
{
    CWnd* dialog = DialogWindowAround(&field);
    if (CWnd* around = dialog ? dialog : field.GetTopLevelFrame())
        around->SetFocus();
}

// Afterwards the keys go back to where the user was. The bar can't always see that for itself: the editor of a cell or
// a label ends as it loses the focus, and a frame gives it to its own panes first where a floating one is left.
inline void FocusBar(CWnd& bar)
{
    const HWND window = bar.m_hWnd, focus = ::GetFocus(), around = ::GetParent(focus);
    const CWnd* top = CWnd::FromHandlePermanent(::GetAncestor(focus, GA_ROOT));
    const bool isElsewhere =
        top && top->m_hWnd != ::GetAncestor(window, GA_ROOT) && !top->IsKindOf(RUNTIME_CLASS(CZynPopupMenu));
    ::SetFocus(window);
    const HWND last = ::IsWindow(focus) ? focus : around;
    if ((last != focus || isElsewhere) && ::IsWindow(last) && ::GetFocus() == window)
        ::SendMessageW(window, WM_SETFOCUS, WPARAM(last), 0);
}
