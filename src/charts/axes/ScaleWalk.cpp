#include "charts/axes/ScaleWalk.h"

#include <algorithm>
#include <chrono>
#include <cmath>

// Dates in steps that the axis has taken from them are marked where the points stand.
static BOOL FollowsDates(const CZynChartAxis& axis)
{
    return axis.dateValues && axis.firstLabelRounded && !axis.majorUnitFixed && axis.majorUnitMultiple == 0 &&
           !axis.intervalMode && axis.majorUnit > 1;
}

static constexpr double Month = 365.25 / 12;

// Months, quarters and years aren't equally long. 0: the steps are.
static int GetMonths(double unit)
{
    const int months = ClampToInt(std::round(unit / Month));
    return std::abs(unit - months * Month) < 2.5 ? months : 0;
}

ScaleWalk::ScaleWalk(CZynChartAxis& axis, double extraUnits, double unit) : m_axis(axis), m_ownUnit(unit)
{
    if (axis.HasScaleBreaks()) {
        m_nextSegment = axis.segmentList.begin();
        NextSegment();
        return;
    }

    if (axis.IsLogScale()) {
        m_isLog = TRUE;
        m_start = axis.GetLogValue(axis.shownMin, TRUE);
        if (!axis.IsFixedMinimum())
            m_start = std::floor(m_start + 1e-9);
        end = axis.shownMax;
        m_bound = end * (1 + 1e-9);
        const double last = axis.GetLogValue(end, TRUE);
        m_count = ClampToInt(std::min(last - m_start + 2, 1000.0));
        return;
    }

    double step = unit > 0 ? unit : axis.intervalMode ? axis.pointsPerInterval : axis.GetMajorUnit();
    if (!(step > 0))
        step = 1;
    double from = axis.shownMin;
    // Hours and minutes are parts of a day, which decimals only come near to.
    const double parts = axis.dateValues && axis.majorUnit > 0 ? std::round(1 / axis.majorUnit) : 0;
    if (axis.firstLabelRounded && parts > 1 && std::abs(parts * axis.majorUnit - 1) < 1e-4) {
        from = std::floor(from * parts + 1e-3) / parts;
        if (step == axis.majorUnit)
            step = 1 / parts;
    } else if (FollowsDates(axis)) {
        m_firstDate = axis.rangeSaved ? axis.savedRange.rangeMin : axis.rangeMin;
        from = m_firstDate + (std::floor((from - m_firstDate) / axis.majorUnit) - 1) * axis.majorUnit;
        m_months = unit > 0 ? 0 : GetMonths(axis.majorUnit);
    } else if (axis.firstLabelRounded && axis.majorUnit > 0) {
        from = axis.RoundToUnit(from, axis.majorUnit, 1) - axis.majorUnit;
    }
    Start(from, axis.shownMax, step);
    if (axis.intervalMode)
        m_bound += extraUnits;
    if (m_months > 0) {
        if (m_step > axis.majorUnit * 1.5) { // there are too many months for a mark each
            const int least = ClampToInt(std::ceil(m_step / Month));
            m_months = least <= 3 ? 3 : least <= 6 ? 6 : (least + 11) / 12 * 12;
        }
        m_start = std::floor((axis.shownMin - m_firstDate) / (m_months * Month)) - 1;
        m_count += 2;
    }
}

// On the same day of each month.
double ScaleWalk::GetDate(int index) const
{
    using namespace std::chrono;
    constexpr sys_days Origin = year(1899) / December / 30;
    const double day = std::floor(m_firstDate);
    const year_month_day first = Origin + days(ClampToInt(day)),
                         next = first + months(m_months * (ClampToInt(m_start) + index));
    const year_month_day last = next.year() / next.month() / std::chrono::last;
    const BOOL isLast = first.day() == (first.year() / first.month() / std::chrono::last).day();
    return (sys_days(isLast || !next.ok() ? last : next) - Origin).count() + m_firstDate - day;
}

void ScaleWalk::Start(double from, double to, double step)
{
    m_start = from;
    end = to;
    m_index = -1;
    m_step = step;
    m_bound = to + std::max(m_axis.GetValueTolerance(), step * 1e-6);

    // Marks closer than a pixel can't be told apart, and a line for each day of a year would hide the ground.
    const double pixels = std::max(std::abs(m_axis.GetAxisSize()) / (m_axis.dateValues ? 8 : 1), 1.0);
    const double count = (to - from) / step;
    if (count > pixels)
        m_step *= std::ceil(count / pixels);
    m_count = ClampToInt(std::min((to - from) / m_step + 2, pixels + 2)) +
              (m_axis.intervalMode ? m_axis.pointsPerInterval : 0);
    unit = m_step;
}

BOOL ScaleWalk::NextSegment()
{
    while (m_nextSegment != m_axis.segmentList.end()) {
        const CZynChartAxisSegment& next = *m_nextSegment++;
        if (!next.isShown)
            continue;
        segment = &next;
        double step = m_ownUnit > 0 ? next.minorUnit : next.majorUnit;
        const double from = next.shownLow == ZynUnset ? next.lowValue : next.shownLow;
        const double to = next.shownHigh == ZynUnset ? next.highValue : next.shownHigh;
        if (!(step > 0))
            step = to > from ? to - from : 1;
        Start(from, to, step);
        return TRUE;
    }
    return FALSE;
}

BOOL ScaleWalk::Next()
{
    const double previous = value;
    if (++m_index < m_count) {
        if (m_isLog) {
            // The first mark is the lowest value, whatever power it is.
            value = m_index == 0 ? m_axis.shownMin : std::pow(m_axis.majorUnit, m_start + m_index);
            unit = value * (m_axis.majorUnit - 1);
        } else if (m_months > 0) {
            value = GetDate(m_index);
            unit = GetDate(m_index + 1) - value;
        } else {
            value = m_start + m_index * m_step;
            if (std::abs(value) < m_step * 1e-9)
                value = 0;
        }
        isFirstOfSegment = m_index == 0;
        if (value <= m_bound && (m_index == 0 || value > previous))
            return TRUE;
    }
    return segment && NextSegment() && Next();
}
