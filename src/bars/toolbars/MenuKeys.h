#pragma once
#include "menus/ZynPopupMenu.h"

// Whether the keys are meant for an open menu, though the focus has stayed in a field of a toolbar.
inline bool AreKeysForMenu(HWND field)
{
    const CZynPopupMenu* menu = CZynPopupMenu::GetActiveMenu();
    return menu && !menu->IsFloaty() && !menu->HandlesKeys() && !menu->KeepsOwnerFocus() &&
           !::IsChild(menu->m_hWnd, field);
}

// The editor of a cell or a label ends as it loses the focus: afterwards the keys go back to what it stood in.
inline void FocusBar(CWnd& bar)
{
    const HWND window = bar.m_hWnd, focus = ::GetFocus(), around = ::GetParent(focus);
    ::SetFocus(window);
    if (focus && !::IsWindow(focus) && ::IsWindow(around) && ::GetFocus() == window)
        ::SendMessageW(window, WM_SETFOCUS, WPARAM(around), 0); // what it remembers
}
