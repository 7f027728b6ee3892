#include "grid/ZynGridDateTimeItem.h"

#include "grid/ZynGridCtrl.h"

IMPLEMENT_SERIAL(CZynGridDateTimeItem, CZynGridItem, VERSIONABLE_SCHEMA | 1)

CZynGridDateTimeItem::CZynGridDateTimeItem() : CZynGridItem(COleVariant(COleDateTime(DATE(0)))) {}

void CZynGridInPlaceDateTimeCtrl::OnDateChanged() {}

void CZynGridInPlaceDateTimeCtrl::OnListClosed() {}

void CZynGridInPlaceDateTimeCtrl::OnCalendarClosed(const COleDateTime& date) {}

void CZynGridDateTimeItem::SetDateTimeFlags(UINT flags) {}

void CZynGridDateTimeItem::SetEmptyText(LPCTSTR text) {}
