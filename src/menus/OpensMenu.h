#pragma once
#include "bars/toolbars/ZynToolbarMenuButton.h"

// Whether an item of a menu is there to open another one. Palettes, calendars and lists have a command as well.
inline bool OpensMenu(const CZynToolbarMenuButton& item)
{
    return item.IsSubMenu() ||
           (item.HasCommand() && (item.m_bDrawArrow || item.m_bMenuOnly) && !item.HasSplitInPopup());
}

// A combo box paints its face on the menu, and opens by a press as it does on a toolbar.
inline bool IsField(const CZynToolbarButton* button)
{
    return button && button->GetHwnd() && !button->IsKindOf(RUNTIME_CLASS(CZynToolbarMenuButton));
}
