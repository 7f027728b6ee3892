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
    auto* first = dynamic_cast<CZynGridCheckItem*>(clicked);
    if (!first || !first->Toggle())
        return FALSE;
    if (!m_nCheckSelectionMode)
        return TRUE;
    CList<CZynGridItem*, CZynGridItem*> items;
    GetSelectedItems(items);
    for (POSITION position = items.GetHeadPosition(); position;) {
        auto* item = dynamic_cast<CZynGridCheckItem*>(items.GetNext(position));
        if (!item || item == first)
            continue;
        if (m_nCheckSelectionMode != 1)
            item->Toggle();
        else if (item->IsEnabled() && !item->IsReadOnly())
            item->SetState(first->GetState(), TRUE);
    }
    return TRUE;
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
