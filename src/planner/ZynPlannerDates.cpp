/*
 * Turns date values into day numbers, seconds and text. GetDayNumber and GetSeconds round to whole
 * seconds in the same way, and the other day and time helpers build on them so that they agree
 * about midnight. Texts come from the system's formatting calls, fed with pictures put together
 * from the locale's settings. Years before 1601 take their own path through FormatEarlyDate.
 */
#include "planner/ZynPlannerDates.h"

#include <cmath>

#include "core/ZynCommonTools.h"

namespace
{

constexpr int SecondsPerDay = 24 * 60 * 60;

// Empty when the locale gives no answer; GetLocaleChoice and GetDateFormat test for that.
CString GetLocaleText(LCTYPE type, LCID locale = LOCALE_USER_DEFAULT)
{
    char16_t text[100] = {};
    GetLocaleInfoW(locale, type, text, int(std::size(text)));
    return CString(text);
}

// The first letter tells, where the locale answers with a number.
char16_t GetLocaleChoice(LCTYPE type, LCID locale = LOCALE_USER_DEFAULT)
{
    const CString text = GetLocaleText(type, locale);
    return text.IsEmpty() ? char16_t(0) : text[0];
}

// Makes text literal inside a format picture, so that its letters aren't taken for fields. A quote
// within it is doubled: h'm becomes 'h''m'.
CString Quoted(const CString& text)
{
    CString quoted = text;
    quoted.Replace(u"'", u"''");
    return u"'" + quoted + u"'";
}

CString Number(int value, int digits)
{
    CString text;
    text.Format(u"%0*d", digits, value);
    return text;
}

// The system formats no years before 1601.
CString FormatEarlyDate(const COleDateTime& date, const CString& format, LCID locale)
{
    CString text;
    for (int i = 0; i < format.GetLength();) {
        const char16_t letter = format[i];
        int count = 1;
        // A run of one letter is one field, and its length picks the form.
        while (i + count < format.GetLength() && format[i + count] == letter)
            ++count;
        i += count;
        if (letter == u'd') {
            // One or two letters give the number, three the short name, four the full one.
            // COleDateTime counts Sunday as 1, GetDayName Monday as 0: Sunday gives (1 + 5) % 7 =
            // 6, Monday (2 + 5) % 7 = 0.
            if (count <= 2)
                text += Number(date.GetDay(), count);
            else if (count <= 4)
                text += CZynPlannerDates::GetDayName((date.GetDayOfWeek() + 5) % 7, count == 3, locale);
        } else if (letter == u'M') {
            if (count <= 2)
                text += Number(date.GetMonth(), count);
            else if (count <= 4)
                text += CZynPlannerDates::GetMonthName(date.GetMonth() - 1, count == 3, locale);
        } else if (letter == u'y') {
            // For 1588, y gives 8, yy gives 88 and three to five letters give 1588.
            if (count <= 2)
                text += Number(date.GetYear() % (count == 1 ? 10 : 100), count);
            else if (count <= 5)
                text += Number(date.GetYear(), 4);
        } else {
            text += CString(letter, count);
        }
    }
    return text;
}

}

int CZynPlannerDates::GetDayNumber(const COleDateTime& date)
{
    if (date.m_dt >= 0)
        return int(std::llround(date.m_dt * SecondsPerDay) / SecondsPerDay);
    return int(COleDateTime(date.GetYear(), date.GetMonth(), date.GetDay(), 0, 0, 0).m_dt);
}

// Takes -1.25, which is 6:00 on 29 December 1899, as 1.25 days and gives 21600. A time within half
// a second of the next midnight gives 0, which fits the day that GetDayNumber then reports.
int CZynPlannerDates::GetSeconds(const COleDateTime& date)
{
    // Before 1900 the fraction counts away from zero.
    return int(std::llround(std::abs(date.m_dt) * SecondsPerDay) % SecondsPerDay);
}

COleDateTime CZynPlannerDates::GetDay(const COleDateTime& date)
{
    return COleDateTime(DATE(GetDayNumber(date)));
}

// The end is inclusive, so a range that is built with it doesn't touch the next day.
COleDateTime CZynPlannerDates::GetDayEnd(const COleDateTime& date)
{
    return GetDay(date) + COleDateTimeSpan(0, 23, 59, 59);
}

BOOL CZynPlannerDates::IsSameDay(const COleDateTime& date1, const COleDateTime& date2)
{
    return GetDayNumber(date1) == GetDayNumber(date2);
}

// The shared helper counts weekdays from 0, so Sunday goes in as 0 and not as 1.
COleDateTime CZynPlannerDates::GetWeekStart(const COleDateTime& date, int firstDay)
{
    COleDateTime start;
    CZynCommonTools::GetWeekStart(start, date, firstDay - 1);
    return start;
}

int CZynPlannerDates::GetWeekNumber(const COleDateTime& date, int firstDay, int rule)
{
    return CZynCommonTools::GetWeekNumber(date, firstDay - 1, rule);
}

// --- Texts

CString CZynPlannerDates::FormatTime(const COleDateTime& time, DWORD flags, BOOL localeFormat, LCID locale)
{
    // The time fields are filled in separately below, so a time keeps its hours even when its date
    // is too early to be converted.
    SYSTEMTIME systemTime = {};
    if (time.GetYear() > 1600)
        time.GetAsSystemTime(systemTime);
    systemTime.wHour = WORD(time.GetHour());
    systemTime.wMinute = WORD(time.GetMinute());
    systemTime.wSecond = WORD(time.GetSecond());

    char16_t text[260] = {};
    if (localeFormat) {
        GetTimeFormatW(locale, flags, &systemTime, nullptr, text, int(std::size(text)));
        return CString(text);
    }

    // Builds a picture from the locale's settings, leaving out what the flags exclude. With 12
    // hours, no leading zero and a colon, 14:05 gets h':'mm'PM' and reads 2:05PM; with 24 hours
    // and a leading zero it gets HH':'mm.
    const BOOL is24Hours = (flags & TIME_FORCE24HOURFORMAT) || GetLocaleChoice(LOCALE_ITIME, locale) == u'1';
    const int hourDigits = GetLocaleChoice(LOCALE_ITLZERO, locale) == u'1' ? 2 : 1;
    const CString separator = Quoted(GetLocaleText(LOCALE_STIME, locale));
    CString picture(is24Hours ? u'H' : u'h', hourDigits);
    if (!(flags & TIME_NOMINUTESORSECONDS)) {
        picture += separator + u"mm";
        if (!(flags & TIME_NOSECONDS))
            picture += separator + u"ss";
    }
    if (!is24Hours && !(flags & TIME_NOTIMEMARKER)) {
        // Midnight has hour 0 and so takes the morning marker, noon the other one.
        const CString marker = GetLocaleText(systemTime.wHour < 12 ? LOCALE_S1159 : LOCALE_S2359, locale);
        if (!marker.IsEmpty()) {
            const BOOL inFront = GetLocaleChoice(LOCALE_ITIMEMARKPOSN, locale) == u'1';
            picture = inFront ? Quoted(marker) + picture : picture + Quoted(marker);
        }
    }
    GetTimeFormatW(locale, flags, &systemTime, picture, text, int(std::size(text)));
    return CString(text);
}

CString CZynPlannerDates::FormatDate(const COleDateTime& date, const CString& format, LCID locale)
{
    SYSTEMTIME systemTime = {};
    if (date.GetYear() <= 1600 || !date.GetAsSystemTime(systemTime))
        return FormatEarlyDate(date, format, locale);
    char16_t text[260] = {};
    GetDateFormatW(locale, 0, &systemTime, format, text, int(std::size(text)));
    return CString(text);
}

// The end repeats the date when it falls on another day. Month first and with 12 hours, a range
// within one day reads "May 3   9:00AM - 10:30AM".
CString CZynPlannerDates::FormatDateRange(const COleDateTime& start, const COleDateTime& end)
{
    const CString day(IsDayLeadingZero() ? u"dd" : u"d");
    const CString format = (IsDayFirst(TRUE) ? day + u" MMM" : u"MMM " + day) + u"   ";
    CString text = FormatDate(start, format) + FormatTime(start) + u" - ";
    if (!IsSameDay(start, end))
        text += FormatDate(end, format);
    return text + FormatTime(end);
}

// With short months and four digits, order 0 gives "MMM d, yyyy", order 1 "d MMM yyyy" and order 2
// "yyyy MMM d". Without a year, order 2 reads like order 0.
CString CZynPlannerDates::GetDateCaptionFormat(int order, BOOL leadingZero, BOOL shortMonth, int yearDigits)
{
    const CString day(leadingZero ? u"dd" : u"d");
    const CString month(shortMonth ? u"MMM" : u"MMMM");
    const CString dayAndMonth = order == 1 ? day + u" " + month : month + u" " + day;
    if (yearDigits != 2 && yearDigits != 4)
        return dayAndMonth;
    const CString year(u'y', yearDigits);
    if (order == 2)
        return year + u" " + month + u" " + day;
    return dayAndMonth + (order == 1 ? u" " : u", ") + year;
}

CString CZynPlannerDates::GetDateFormat(BOOL longDate)
{
    const CString format = GetLocaleText(longDate ? LOCALE_SLONGDATE : LOCALE_SSHORTDATE);
    return format.IsEmpty() ? GetDateCaptionFormat(GetDateOrder(FALSE), FALSE, FALSE, 4) : format;
}

// The system's constants for the names run on from Monday, so the index is simply added. It isn't
// checked: callers must keep to 0 to 6, and to 0 to 11 for months.
CString CZynPlannerDates::GetDayName(int day, BOOL shortName, LCID locale)
{
    return GetLocaleText((shortName ? LOCALE_SABBREVDAYNAME1 : LOCALE_SDAYNAME1) + day, locale);
}

CString CZynPlannerDates::GetMonthName(int month, BOOL shortName, LCID locale)
{
    return GetLocaleText((shortName ? LOCALE_SABBREVMONTHNAME1 : LOCALE_SMONTHNAME1) + month, locale);
}

// --- The locale's choices

CString CZynPlannerDates::GetAmPmText(BOOL am)
{
    return GetLocaleText(am ? LOCALE_S1159 : LOCALE_S2359);
}

CString CZynPlannerDates::GetTimeSeparator()
{
    return GetLocaleText(LOCALE_STIME);
}

CString CZynPlannerDates::GetDateSeparator()
{
    return GetLocaleText(LOCALE_SDATE);
}

BOOL CZynPlannerDates::Is24HourFormat()
{
    return GetLocaleChoice(LOCALE_ITIME) == u'1';
}

// An empty or unexpected answer counts as month first.
int CZynPlannerDates::GetDateOrder(BOOL shortDate)
{
    const char16_t order = GetLocaleChoice(shortDate ? LOCALE_IDATE : LOCALE_ILDATE);
    return order == u'1' || order == u'2' ? order - u'0' : 0;
}

BOOL CZynPlannerDates::IsDayLeadingZero()
{
    return GetLocaleChoice(LOCALE_IDAYLZERO) == u'1';
}

int CZynPlannerDates::GetFirstDayOfWeek()
{
    const char16_t day = GetLocaleChoice(LOCALE_IFIRSTDAYOFWEEK); // 0 is Monday
    // Moves from the locale's Monday-based digit to one where Sunday is 1: Monday 0 gives 8 % 7 +
    // 1 = 2, Sunday 6 gives 14 % 7 + 1 = 1.
    return ((day ? day - u'0' : 0) + 8) % 7 + 1;
}

int CZynPlannerDates::GetFirstWeekOfYear()
{
    const char16_t rule = GetLocaleChoice(LOCALE_IFIRSTWEEKOFYEAR);
    return rule ? rule - u'0' : 0;
}

// The scale is an index into the table: 0 gives an hour, 3 a quarter of one. An index outside it
// counts as an hour.
int CZynPlannerDates::GetTimeStepMinutes(int timeScale)
{
    constexpr int minutes[] = {60, 30, 20, 15, 10, 6, 5, 4, 3, 2, 1};
    return timeScale >= 0 && timeScale < int(std::size(minutes)) ? minutes[timeScale] : 60;
}

// Halves go up below zero as well: 2.5 gives 3 and -2.5 gives -2, where std::round would give -3.
int CZynPlannerDates::RoundHalfUp(double value)
{
    return int(std::floor(value + 0.5));
}
