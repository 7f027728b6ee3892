/*
 * Converts between times and pixels, cuts the calendar into periods, picks header units by the
 * width of their text and lays out the lines of links. The scale rests on delta, the time that one
 * pixel covers: ChooseUnits measures with it and sets the two intervals that SnapTime reads, so it
 * has to run again when delta or the font changes. CZynGanttRoute uses none of this state.
 */
#include "gantt/ZynGanttTimeScale.h"

#include <algorithm>
#include <array>
#include <cmath>

#include "gantt/ZynGanttItemStorage.h"

namespace
{

// Equal minutes give equal spans, which the comparison of intervals in ChooseUnits relies on. 90
// becomes 1 hour and 30 minutes.
COleDateTimeSpan Minutes(int minutes)
{
    return COleDateTimeSpan(minutes / 1440, minutes / 60 % 24, minutes % 60, 0);
}

// Month must not exceed 28 days, since GetPeriod takes a longer unit for a year.
constexpr int Hour = 60, Day = 24 * Hour, Month = 28 * Day, Year = 365 * Day;

// From the finest to the coarsest; of one kind the longer text first.
struct Unit {
    int minutes;
    // Only compared for equality. One, two and four hours share a kind, so the upper header never
    // shows hours above hours.
    int kind;
    const char16_t* dateFormat;
    // A CZynGanttChartHeader::TimeFormat.
    int timeFlag;
};
constexpr Unit Units[] = {
    {15, 16, u"", 3},       {15, 16, u"", 2},       {30, 16, u"", 3},
    {30, 16, u"", 2},       {Hour, 10, u"", 3},     {Hour, 10, u"", 1},
    {2 * Hour, 10, u"", 3}, {2 * Hour, 10, u"", 1}, {4 * Hour, 10, u"", 3},
    {4 * Hour, 10, u"", 1}, {Day, 5, u"Long", 0},   {Day, 5, u"Short", 0},
    {Day, 5, u"d MMM", 0},  {Day, 5, u"dd", 0},     {Month, 3, u"MMMM yyyy", 0},
    {Month, 3, u"MMMM", 0}, {Month, 3, u"MMM", 0},  {Month, 3, u"MM", 0},
    {Year, 1, u"yyyy", 0},
};
constexpr int Coarsest = int(std::size(Units)) - 1;

void Take(CZynGanttChartHeader& header, const Unit& unit)
{
    header.unit = Minutes(unit.minutes);
    header.dateFormat = unit.dateFormat;
    header.timeFlag = unit.timeFlag;
}

CString FormatDate(const COleDateTime& time, const CString& format)
{
    SYSTEMTIME system;
    WCHAR buffer[256] = {};
    if (format.IsEmpty() || !time.GetAsSystemTime(system))
        return {};
    // These two words select the user's own formats, whose flags GetDateFormatW accepts only with
    // a null picture.
    const BOOL isLong = format.CompareNoCase(u"Long") == 0, isShort = format.CompareNoCase(u"Short") == 0;
    ::GetDateFormatW(LOCALE_USER_DEFAULT,
                     isLong    ? DATE_LONGDATE
                     : isShort ? DATE_SHORTDATE
                               : 0,
                     &system, isLong || isShort ? nullptr : LPCTSTR(format), buffer, int(std::size(buffer)));
    return buffer;
}

CString FormatTime(const COleDateTime& time, int flag)
{
    SYSTEMTIME system;
    WCHAR buffer[256] = {};
    if (flag == CZynGanttChartHeader::NoTime || !time.GetAsSystemTime(system))
        return {};
    const DWORD flags = flag == CZynGanttChartHeader::HoursOnly         ? TIME_NOMINUTESORSECONDS
                        : flag == CZynGanttChartHeader::HoursAndMinutes ? TIME_NOSECONDS
                                                                        : 0;
    ::GetTimeFormatW(LOCALE_USER_DEFAULT, flags, &system, flag == CZynGanttChartHeader::MinutesOnly ? u"mm" : nullptr,
                     buffer, int(std::size(buffer)));
    return buffer;
}

}

CString CZynGanttChartHeader::Format(const COleDateTime& time) const
{
    return FormatDate(time, dateFormat) + FormatTime(time, timeFlag);
}

CString CZynGanttHeaderCell::GetText() const
{
    // Spans are floating-point days; the small addition keeps a week that comes out as 6.9999999
    // at 7.
    const LONG days = LONG(length.GetTotalDays() + 1e-6);
    if (days >= 365)
        return FormatDate(start, u"yyyy");
    if (days >= 28)
        return FormatDate(start, u"MMMM yyyy");
    const CString day = FormatDate(start, u"Long");
    if (days == 7)
        return day + u" - " + FormatDate(start + length, u"Long");
    return days > 0 ? day : day + u" " + FormatTime(start, CZynGanttChartHeader::HoursAndMinutes);
}

// --- Times and pixels

int CZynGanttTimeScale::GetPixels(const COleDateTimeSpan& span) const
{
    constexpr double Limit = 1 << 24; // further away nothing is drawn
    // Clamped before the cast, because a double outside the range of int has no defined result
    // there.
    return delta.m_span > 0 ? int(std::clamp(span.m_span / delta.m_span, -Limit, Limit)) : 0;
}

int CZynGanttTimeScale::TimeToX(const COleDateTime& time) const
{
    // Written as a negation so that NaN ends here too.
    if (!(delta.m_span > 0))
        return -1;
    constexpr double Limit = 1 << 24;
    // Rounds to the nearest pixel on both sides of the leftmost time: -2.4 becomes floor(-1.9) =
    // -2, where a bare cast would give -1.
    return left + int(std::floor(std::clamp((time - leftMostTime).m_span / delta.m_span, -Limit, Limit) + 0.5));
}

COleDateTime CZynGanttTimeScale::XToTime(int x) const
{
    return leftMostTime + COleDateTimeSpan(delta.m_span * (x - left));
}

COleDateTime CZynGanttTimeScale::SnapTime(const COleDateTime& time) const
{
    const CZynGanttPeriod major = GetPeriod(majorInterval, time), minor = GetPeriod(minorInterval, time);
    COleDateTime nearest = major.start;
    // With days and hours as intervals, 10:40 is compared with both midnights, 10:00 and 11:00,
    // and goes to 11:00. On a tie the earlier candidate stays.
    for (const COleDateTime& line : {major.end, minor.start, minor.end}) {
        if (std::abs((line - time).m_span) < std::abs((nearest - time).m_span))
            nearest = line;
    }
    return nearest;
}

// Goes by ranges, so the unit need not match the period: two hours give a block of four, 28 days a
// calendar month, and anything under an hour, zero included, a quarter hour. The end is also the
// start of the next period.
CZynGanttPeriod CZynGanttTimeScale::GetPeriod(const COleDateTimeSpan& unit, const COleDateTime& time)
{
    const int year = time.GetYear(), month = time.GetMonth(), day = time.GetDay(), hour = time.GetHour();
    const COleDateTime midnight(year, month, day, 0, 0, 0);
    const LONG days = unit.GetDays(), hours = unit.GetHours();
    auto lasting = [](const COleDateTime& start, int minutes) {
        return CZynGanttPeriod{start, start + Minutes(minutes)};
    };
    if (days > 28)
        return {COleDateTime(year, 1, 1, 0, 0, 0), COleDateTime(year + 1, 1, 1, 0, 0, 0)};
    if (days > 7)
        return {COleDateTime(year, month, 1, 0, 0, 0),
                COleDateTime(month == 12 ? year + 1 : year, month % 12 + 1, 1, 0, 0, 0)};
    // GetDayOfWeek is 1 on Sundays, so weeks begin there: a Wednesday, 4, goes back three days.
    if (days > 1)
        return lasting(midnight - COleDateTimeSpan(time.GetDayOfWeek() - 1, 0, 0, 0), 7 * Day);
    if (days == 1 || hours > 4)
        return lasting(midnight, Day);
    // Integer division drops the remainder: 14 / 4 * 4 is 12, for the block from 12:00 to 16:00.
    if (hours > 1)
        return lasting(COleDateTime(year, month, day, hour / 4 * 4, 0, 0), 4 * Hour);
    if (hours == 1)
        return lasting(COleDateTime(year, month, day, hour, 0, 0), Hour);
    return lasting(COleDateTime(year, month, day, hour, time.GetMinute() / 15 * 15, 0), 15);
}

void CZynGanttTimeScale::ChooseUnits(CZynGanttChartHeader& upper, CZynGanttChartHeader& lower, const TEXTMETRIC& font,
                                     int margin)
{
    if (!(delta.m_span > 0))
        return;
    const COleDateTime sample(1980, 11, 30, 23, 59, 59); // long in most languages
    // Leaves the tried unit in the header, which is therefore set once this returns true. The unit
    // and the real cell must both be wide enough.
    auto fits = [&](CZynGanttChartHeader& header, const Unit& unit, int charWidth) {
        Take(header, unit);
        const int length = header.Format(sample).GetLength();
        const CZynGanttPeriod cell = GetPeriod(header.unit, sample); // half hours are drawn as quarters
        return GetPixels(header.unit) >= length * charWidth + font.tmOverhang + margin &&
               GetPixels(cell.end - cell.start) >= length * font.tmAveCharWidth;
    };
    int found = 0;
    // The lower header is measured with a width nearer to the average: a widest character of 15
    // and an average of 6 make 9. The upper one has to fit with the full 15.
    while (found <= Coarsest && !fits(lower, Units[found], (font.tmMaxCharWidth + 2 * font.tmAveCharWidth) / 3))
        ++found;
    // Only years fit, or not even they; the lower header holds years either way. The upper unit of
    // zero has no width, so ForEachPeriod visits nothing for it.
    if (found >= Coarsest) {
        upper.unit = COleDateTimeSpan();
        upper.dateFormat.Empty();
        upper.timeFlag = CZynGanttChartHeader::NoTime;
        majorInterval = Minutes(Year);
        minorInterval = COleDateTimeSpan();
        return;
    }
    Take(upper, Units[found]);
    // If nothing coarser fits, the upper header keeps the last unit tried, the year.
    for (int i = found; i <= Coarsest; ++i) {
        if (Units[i].kind != Units[found].kind && fits(upper, Units[i], font.tmMaxCharWidth))
            break;
    }
    minorInterval = lower.unit;
    const int dayWidth = GetPixels(Minutes(Day));
    majorInterval = Minutes(dayWidth > 240 ? Hour : dayWidth > 8 ? Day : dayWidth >= 4 ? 7 * Day : Month);
    if (dayWidth < 4)
        minorInterval = Minutes(Year);
    // With 20 pixels a day and days below, both intervals would be a day, so the major one takes
    // the upper header's unit.
    if (majorInterval == minorInterval)
        majorInterval = upper.unit;
    // Below 4 pixels a day the major interval is a month and the minor one a year until this swap.
    if (majorInterval < minorInterval)
        std::swap(majorInterval, minorInterval);
}

// --- Links

std::vector<CPoint> CZynGanttRoute::Make(int type, const CRect& source, const CRect& target, BOOL toMilestone,
                                         int rowHeight, double dpiScale)
{
    auto scaled = [dpiScale](int pixels) { return int(std::lround(pixels * dpiScale)); };
    const int stub = scaled(5);
    const BOOL leavesLeft = type == CZynGanttConnection::StartToStart || type == CZynGanttConnection::StartToFinish;
    const BOOL entersLeft = type == CZynGanttConnection::StartToStart || type == CZynGanttConnection::FinishToStart;
    const BOOL isBelow = source.bottom < target.top;
    const int x = leavesLeft ? source.left : source.right - 1;
    const int y = (source.top + source.bottom) / 2;
    const int endY = isBelow ? target.top - 1 : target.bottom;
    int endX = entersLeft ? target.left + stub : target.right - scaled(6);
    // Milestones and narrow bars are entered in the middle: unscaled, a bar from 100 to 107 gives
    // 105, which is past 104, so 103.
    if (toMilestone || endX < target.left + 2 || endX > target.right - scaled(3))
        endX = (target.left + target.right) / 2;

    const int side = leavesLeft ? -1 : 1;
    const int ahead = (endX - x) * side; // how far the target lies in the direction that the line leaves in
    // Either way the turn lies at least a stub outside the source's end. For a target close by it
    // goes two stubs past endX, so that the stretch back doesn't shrink to nothing.
    const int turn = ahead < -stub ? x + side * stub : endX + side * 2 * stub;
    std::vector<CPoint> route;
    // Unscaled, from a bar (0, 0, 100, 20) finish to start: a target (150, 30, 200, 50) gives (99,
    // 10), (155, 10), (155, 29). With its left at 20, its right at 120 and rows of 30, the line
    // folds back: (99, 10), (104, 10), (104, 22), (25, 22), (25, 29).
    if (ahead >= stub || turn == endX) {
        route = {{x, y}, {endX, y}, {endX, endY}};
    } else {
        const int between = y + (rowHeight - stub) / 2 * (isBelow ? 1 : -1);
        route = {{x, y}, {turn, y}, {turn, between}, {endX, between}, {endX, endY}};
    }
    // DrawConnection adds this corner again, so the route still holds after both bars have moved
    // by the same distance.
    for (CPoint& point : route)
        point -= source.TopLeft();
    return route;
}
