#include "grid/ZynGridDateTimeItem.h"

#include "grid/ZynGridCtrl.h"

IMPLEMENT_SERIAL(CZynGridDateTimeItem, CZynGridItem, VERSIONABLE_SCHEMA | 1)

CZynGridDateTimeItem::CZynGridDateTimeItem() : CZynGridItem(COleVariant(COleDateTime(DATE(0)))) {}

void CZynGridInPlaceDateTimeCtrl::OnDateChanged() {}

void CZynGridInPlaceDateTimeCtrl::OnListClosed() {}

void CZynGridInPlaceDateTimeCtrl::OnCalendarClosed(const COleDateTime& date) {}

void CZynGridDateTimeItem::SetDateTimeFlags(UINT flags)
{
    if (flags == m_nDateTimeFlags)
        return;
    m_nDateTimeFlags = flags;
    SetLabelDirty();
    Redraw();
}

void CZynGridDateTimeItem::SetEmptyText(LPCTSTR text)
{
    m_strEmpty = text;
    SetLabelDirty();
    Redraw();
}

CString CZynGridDateTimeItem::FormatItem()
{
    const COleVariant& value = GetValue();
    if (!m_bHasValue || value.vt != VT_DATE)
        return m_strEmpty;
    const BOOL date = (m_nDateTimeFlags & ShowDate) != 0, time = (m_nDateTimeFlags & ShowTime) != 0;
    const DWORD part = date == time ? 0 : date ? VAR_DATEVALUEONLY : VAR_TIMEVALUEONLY;
    return COleDateTime(value.date).Format(part, LANG_USER_DEFAULT);
}
