/*
 * Wraps the messages of a date and time picker, turning its SYSTEMTIME into a CTime or
 * COleDateTime and back, with GDT_NONE for a picker that holds no date.
 */
#include "platform/mfc/DateTimeCtrl.h"

IMPLEMENT_DYNAMIC(CDateTimeCtrl, CWnd)

BOOL CDateTimeCtrl::Create(DWORD style, const RECT& rect, CWnd* parentWnd, UINT id)
{
    return CWnd::Create(DATETIMEPICK_CLASSW, nullptr, style, rect, parentWnd, id);
}

// Leaves time untouched unless the answer is GDT_VALID, so test the answer first.
DWORD CDateTimeCtrl::GetTime(CTime& time) const
{
    SYSTEMTIME value{};
    auto answer = DWORD(SendMessage(DTM_GETSYSTEMTIME, 0, LPARAM(&value)));
    if (answer == GDT_VALID)
        time = CTime(value);
    return answer;
}

BOOL CDateTimeCtrl::GetTime(COleDateTime& time) const
{
    SYSTEMTIME value{};
    if (DWORD(SendMessage(DTM_GETSYSTEMTIME, 0, LPARAM(&value))) != GDT_VALID) {
        time.SetStatus(COleDateTime::null);
        return FALSE;
    }
    time = COleDateTime(value);
    return TRUE;
}

BOOL CDateTimeCtrl::SetTime(const CTime* time)
{
    SYSTEMTIME value{};
    if (time && !time->GetAsSystemTime(value))
        return FALSE;
    return BOOL(SendMessage(DTM_SETSYSTEMTIME, time ? GDT_VALID : GDT_NONE, LPARAM(&value)));
}

BOOL CDateTimeCtrl::SetTime(const COleDateTime& time)
{
    SYSTEMTIME value{};
    // Only the null status empties the picker; a time that can't be converted returns FALSE before
    // anything is sent.
    bool isNone = time.GetStatus() == COleDateTime::null;
    if (!isNone && !time.GetAsSystemTime(value))
        return FALSE;
    return BOOL(SendMessage(DTM_SETSYSTEMTIME, isNone ? GDT_NONE : GDT_VALID, LPARAM(&value)));
}
