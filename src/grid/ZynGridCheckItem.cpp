#include "grid/ZynGridCheckItem.h"

#include "grid/ZynGridCtrl.h"

IMPLEMENT_SERIAL(CZynGridCheckItem, CZynGridItem, VERSIONABLE_SCHEMA | 1)

CZynGridCheckItem::CZynGridCheckItem(BOOL checked, DWORD data, int style)
    : CZynGridItem(COleVariant(checked != FALSE), data), m_nStyle(style)
{
    AllowEdit(FALSE);
    SetItemFlags(0, OptionsList);
}

BOOL CZynGridCtrl::ToggleCheckItems(CZynGridItem* clicked)
{
    return FALSE;
}

int CZynGridCheckItem::GetState()
{
    return 0;
}

void CZynGridCheckItem::SetState(int state, BOOL redraw) {}

BOOL CZynGridCheckItem::Toggle()
{
    return FALSE;
}

void CZynGridCheckItem::SetText(LPCTSTR text) {}

void CZynGridCheckItem::SetStyle(int style, BOOL threeState) {}

void CZynGridCheckItem::SetColors(COLORREF onColor, COLORREF offColor) {}
