#pragma once
// Dates and times as the user's locale writes them, and weeks as it counts them. Nothing is kept: a changed setting
// holds at once.

#include "platform/platform.h"

class CZynPlannerDates
{
public:
    // 0 and valid stands for no date.
    static BOOL IsNull(const COleDateTime& date) { return date.GetStatus() == COleDateTime::valid && date.m_dt == 0; }
    static COleDateTimeSpan Days(int count) { return COleDateTimeSpan(count, 0, 0, 0); }
    static BOOL IsSameDay(const COleDateTime& date1, const COleDateTime& date2);
    static COleDateTime GetDay(const COleDateTime& date);    // its midnight
    static COleDateTime GetDayEnd(const COleDateTime& date); // its last second
    static int GetDayNumber(const COleDateTime& date);       // the whole part of its value
    static int GetSeconds(const COleDateTime& date);         // of the day
    static int GetMinutes(const COleDateTime& date) { return GetSeconds(date) / 60; }
    static BOOL IsMidnight(const COleDateTime& date) { return GetSeconds(date) == 0; }

    // firstDay: 1 is Sunday.
    static COleDateTime GetWeekStart(const COleDateTime& date, int firstDay);
    static int GetWeekNumber(const COleDateTime& date, int firstDay, int rule);

    static CString FormatTime(const COleDateTime& time, DWORD flags = TIME_NOSECONDS, BOOL localeFormat = FALSE,
                              LCID locale = LOCALE_USER_DEFAULT);
    static CString FormatDate(const COleDateTime& date, const CString& format, LCID locale = LOCALE_USER_DEFAULT);
    static CString FormatDateRange(const COleDateTime& start, const COleDateTime& end);
    // For captions. yearDigits: 2, 4 or none.
    static CString GetDateCaptionFormat(int order, BOOL leadingZero, BOOL shortMonth, int yearDigits);
    static CString GetDateFormat(BOOL longDate);                                               // the locale's
    static CString GetDayName(int day, BOOL shortName, LCID locale = LOCALE_USER_DEFAULT);     // 0 is Monday
    static CString GetMonthName(int month, BOOL shortName, LCID locale = LOCALE_USER_DEFAULT); // 0 is January

    static CString GetAmPmText(BOOL am);
    static CString GetTimeSeparator();
    static CString GetDateSeparator();
    static BOOL Is24HourFormat();
    static int GetDateOrder(BOOL shortDate); // 0 month first, 1 day first, 2 year first
    static BOOL IsDayFirst(BOOL shortDate) { return GetDateOrder(shortDate) == 1; }
    static BOOL IsYearFirst(BOOL shortDate) { return GetDateOrder(shortDate) == 2; }
    static BOOL IsDayLeadingZero();
    static int GetFirstDayOfWeek();  // the locale's; 1 is Sunday
    static int GetFirstWeekOfYear(); // the locale's rule

    static int GetTimeStepMinutes(int timeScale); // of a row
    static int RoundHalfUp(double value);
};
