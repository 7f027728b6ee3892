#include "planner/ZynPlannerDates.h"

BOOL CZynPlannerDates::IsSameDay(const COleDateTime& date1, const COleDateTime& date2)
{
    return {};
}

COleDateTime CZynPlannerDates::GetDay(const COleDateTime& date)
{
    return {};
}

COleDateTime CZynPlannerDates::GetDayEnd(const COleDateTime& date)
{
    return {};
}

BOOL CZynPlannerDates::IsMidnight(const COleDateTime& date)
{
    return {};
}

COleDateTime CZynPlannerDates::GetWeekStart(const COleDateTime& date, int firstDay)
{
    return {};
}

int CZynPlannerDates::GetWeekNumber(const COleDateTime& date, int firstDay, int rule)
{
    return {};
}

CString CZynPlannerDates::FormatTime(const COleDateTime& time, DWORD flags, BOOL localeFormat, LCID locale)
{
    return {};
}

CString CZynPlannerDates::FormatDate(const COleDateTime& date, const CString& format, LCID locale)
{
    return {};
}

CString CZynPlannerDates::FormatDateRange(const COleDateTime& start, const COleDateTime& end)
{
    return {};
}

CString CZynPlannerDates::GetDateCaptionFormat(int order, BOOL leadingZero, BOOL shortMonth, int yearDigits)
{
    return {};
}

CString CZynPlannerDates::GetDayName(int day, BOOL shortName, LCID locale)
{
    return {};
}

CString CZynPlannerDates::GetMonthName(int month, BOOL shortName, LCID locale)
{
    return {};
}

CString CZynPlannerDates::GetAmPmText(BOOL am)
{
    return {};
}

CString CZynPlannerDates::GetTimeSeparator()
{
    return {};
}

CString CZynPlannerDates::GetDateSeparator()
{
    return {};
}

BOOL CZynPlannerDates::Is24HourFormat()
{
    return {};
}

int CZynPlannerDates::GetDateOrder(BOOL shortDate)
{
    return {};
}

BOOL CZynPlannerDates::IsDayLeadingZero()
{
    return {};
}

int CZynPlannerDates::GetFirstDayOfWeek()
{
    return {};
}

int CZynPlannerDates::GetFirstWeekOfYear()
{
    return {};
}

int CZynPlannerDates::GetTimeStepMinutes(int timeScale)
{
    return {};
}

int CZynPlannerDates::RoundHalfUp(double value)
{
    return {};
}
