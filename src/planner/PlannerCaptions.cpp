/*
 * Builds the texts for hours, days and weeks from the locale's date order and time format, the
 * style flags and the room there is. Some methods only offer formats, from long to short, and
 * leave the choice to the caller. Others measure with the device context and return the finished
 * text. Nothing is kept between calls.
 */
#include "planner/PlannerCaptions.h"

#include "planner/ZynPlannerDates.h"
#include "planner/ZynPlannerManagerCtrl.h"
#include "theme/ZynVisualManager.h"

using Dates = CZynPlannerDates;
using Style = CZynPlannerStyle;

namespace
{

constexpr int DaysInWeek = 7;
constexpr int CaptionMargin = 4;

CString GetWeekRange(CDC* dc, const COleDateTime& first, int length)
{
    const COleDateTime last = first + Dates::Days(DaysInWeek - 1);
    // Half as much again as the sample is needed for month names: a sample of 80 asks for a length
    // of 120, and below that the month becomes a number.
    const BOOL isShort = dc->GetTextExtent(u"AAA 00 - AAA 00").cx * 3 / 2 > length;
    const CString month(isShort ? u"M" : u"MMM"), separator = isShort ? Dates::GetDateSeparator() : CString(u" ");
    const BOOL dayFirst = Dates::IsDayFirst(TRUE), sameMonth = first.GetMonth() == last.GetMonth();
    const CString whole = dayFirst ? u"d" + separator + month : month + separator + u"d", day(u"d");
    // Within one month its name appears once, beside the outer date: "3 - 9 May" with the day
    // first, "May 3 - 9" with the month first. Across two months both dates have it.
    return Dates::FormatDate(first, sameMonth && dayFirst ? day : whole) + u" - " +
           Dates::FormatDate(last, sameMonth && !dayFirst ? day : whole);
}

// A week that begins on a Sunday may be shown from Monday on. Its last day belongs to the next one then.
CString GetWeekNumbers(const COleDateTime& first, int firstDay, int rule, BOOL weekendTogether)
{
    constexpr int Sunday = 1;
    const int number = Dates::GetWeekNumber(first, firstDay, rule);
    CString text;
    text.Format(u"%d", number);
    // firstDay counts from 1 for Sunday here; GetWeekBarText adds the 1 to the control's value.
    if (weekendTogether && firstDay == Sunday) {
        const int next = Dates::GetWeekNumber(first + Dates::Days(DaysInWeek), firstDay, rule);
        if (next != number)
            text.AppendFormat(u" - %d", next);
    }
    return text;
}

}

PlannerCaptions::HourLabel PlannerCaptions::GetHourLabel(int hour, DWORD style, DWORD draw, BOOL isNamed)
{
    const BOOL is24Hours = Dates::Is24HourFormat(), small = (style & Style::SmallHours) != 0;
    const BOOL withMinutes = (draw & CZynPlannerDraw::MinutesWithHour) != 0;
    // On a 12-hour clock 0, 12 and 24 become 12, and 13 becomes 1. On a 24-hour clock 24 becomes
    // 0.
    const int number = is24Hours ? hour % 24 : hour % 12 ? hour % 12 : 12;
    HourLabel label;
    label.number.Format(u"%d", number);
    if (!is24Hours && (number == 12 || isNamed || (withMinutes && !small))) {
        label.behind = Dates::GetAmPmText(hour % 24 < 12);
        if (!withMinutes)
            label.behind.MakeLower();
        label.whole = label.number + u" " + label.behind;
    } else {
        label.behind = small ? u"" : u"00";
        // Without a morning or afternoon text, 9 reads "9:00", or just "9" with SmallHours.
        label.whole = label.number + (small ? CString() : Dates::GetTimeSeparator() + label.behind);
    }
    return label;
}

void PlannerCaptions::GetDayFormats(CStringArray& formats, DWORD style)
{
    if (style & Style::SplitCaptions) {
        formats.Add(u"d\ndddd");
        formats.Add(u"d\nddd");
        // With two-line captions the bare number is not offered, so the weekday remains even in
        // the shortest format.
        if (!(style & Style::TwoLineDayCaptions))
            formats.Add(u"d");
        return;
    }
    GetWeekFormats(formats, FALSE);
    const CString separator = Dates::GetDateSeparator();
    // Replaces the shortest format, "ddd d", by a numeric date. GetWeekFormats has just added its
    // entries, so there is a last one to replace.
    formats[formats.GetUpperBound()] = Dates::IsDayFirst(TRUE) ? u"d" + separator + u"M" : u"M" + separator + u"d";
}

CString PlannerCaptions::GetFormatOf(const COleDateTime& day, const CString& format, DWORD style, DWORD draw)
{
    constexpr DWORD twoLines = Style::SplitCaptions | Style::TwoLineDayCaptions;
    const BOOL beginsWithNumber = format == u"d" || format.Left(2) == u"d\n";
    if ((style & twoLines) != twoLines || !(draw & CZynPlannerDraw::MonthOnFirst) || day.GetDay() != 1 ||
        !beginsWithNumber)
        return format;
    // Only the leading "d" is exchanged and the rest is kept: "d\ndddd" becomes "d MMM\ndddd"
    // where the day comes first.
    return (Dates::IsDayFirst(FALSE) ? u"d MMM" : u"MMM d") + format.Mid(1);
}

void PlannerCaptions::GetWeekFormats(CStringArray& formats, BOOL split)
{
    if (split) {
        for (LPCWSTR format : {u"d\ndddd", u"d\nddd", u"d"})
            formats.Add(format);
        return;
    }
    const BOOL dayFirst = Dates::IsDayFirst(TRUE);
    for (LPCWSTR format : {dayFirst ? u"dddd d MMMM" : u"dddd MMMM d", dayFirst ? u"dddd d MMM" : u"dddd MMM d",
                           dayFirst ? u"ddd d MMM" : u"ddd MMM d", u"ddd d"})
        formats.Add(format);
}

CString PlannerCaptions::GetDayInMonth(CDC* dc, const COleDateTime& day, BOOL isFirstCell, BOOL split, int width)
{
    if (!isFirstCell && day.GetDay() != 1)
        return Dates::FormatDate(day, u"d");
    const BOOL newYear = day.GetDay() == 1 && day.GetMonth() == 1;
    const int order = Dates::GetDateOrder(FALSE);
    std::vector<CString> formats;
    if (!split)
        formats.push_back(Dates::GetDateCaptionFormat(order, FALSE, FALSE, newYear ? 4 : 0));
    formats.push_back(Dates::GetDateCaptionFormat(order, FALSE, TRUE, newYear ? 2 : 0));
    if (newYear)
        formats.push_back(Dates::GetDateCaptionFormat(order, FALSE, TRUE, 0));
    // The candidates run from long to short, and the first that fits into the width less the
    // margin wins. On 1 January there is one more to fall back on. If none fits, the bare number
    // is returned without measuring.
    for (const CString& format : formats) {
        const CString text = Dates::FormatDate(day, format);
        if (dc->GetTextExtent(text).cx <= width - CaptionMargin)
            return text;
    }
    return Dates::FormatDate(day, u"d");
}

CString PlannerCaptions::GetWeekendName(const COleDateTime& saturday)
{
    return Dates::FormatDate(saturday, u"ddd") + u"/" + Dates::FormatDate(saturday + Dates::Days(1), u"ddd");
}

CString PlannerCaptions::GetWeekBarText(CDC* dc, int style, const COleDateTime& first, int length,
                                        CZynPlannerManagerCtrl& control, BOOL weekendTogether)
{
    // The clamp keeps the theme from answering OfTheme again, which would otherwise end up at the
    // host's hook below.
    if (style == OfTheme)
        style = std::clamp(Theme().GetPlannerMonthStyle(), int(DateRanges), int(TextOfHost));
    if (style == DateRanges)
        return GetWeekRange(dc, first, length);
    if (style == WeekNumbers)
        return GetWeekNumbers(first, control.GetFirstDayOfWeek() + 1, control.GetFirstWeekOfYear(), weekendTogether);
    CString text;
    // The hook gets the time from the first day to the end of the seventh. If it leaves the text
    // alone, the bar stays empty.
    control.OnViewHook(first, Dates::GetDayEnd(first + Dates::Days(DaysInWeek - 1)), text);
    return text;
}
