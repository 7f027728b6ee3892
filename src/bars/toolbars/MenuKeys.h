#pragma once
#include "menus/ZynPopupMenu.h"

// Whether the keys are meant for an open menu, though the focus has stayed in a field of a toolbar.
inline bool AreKeysForMenu(HWND field)
{
    const CZynPopupMenu* menu = CZynPopupMenu::GetActiveMenu();
    return menu && !menu->IsFloaty() && !menu->HandlesKeys() && !menu->KeepsOwnerFocus() &&
           !::IsChild(menu->m_hWnd, field);
}
