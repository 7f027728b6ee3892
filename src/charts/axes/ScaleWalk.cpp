/*
 * Hands out the marks of an axis one per call, on a linear, logarithmic or broken scale. The
 * constructor picks the scale and the first mark, Start lays out a linear stretch with steps no
 * denser than the pixels allow, and Next computes each value from its index until the bound or the
 * count ends the stretch. With breaks, Next goes on to the next shown segment by itself.
 */
#include "charts/axes/ScaleWalk.h"

#include <algorithm>
#include <cmath>

// Takes the first step of the list that is long enough and fits the unit: at least 0.01 days, 864
// seconds, gives 900 seconds. If that doesn't fit twice, longer ones can't either, so the search
// ends with 0.
double GetRoundTime(double least, double unit, double range)
{
    for (const double seconds : {1, 5, 15, 30, 60, 300, 900, 1800, 3600, 10800, 21600, 43200, 86400}) {
        const double time = seconds / 86400, units = unit > 0 ? time / unit : 1;
        if (time >= least * (1 - 1e-6) && std::abs(units - std::round(units)) < 1e-3)
            return 2 * time <= range ? time : 0;
    }
    return 0;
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
        // With base 10, exponents 0 to 3 give 5, one more than the marks 1, 10, 100 and 1000; the
        // bound stops the fifth.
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
        // With 24 parts, a start of 10.51 goes back to 252 / 24, or 10.5. The 1e-3 keeps a start
        // on the hour from slipping to the one before.
        from = std::floor(from * parts + 1e-3) / parts;
        if (step == axis.majorUnit)
            step = 1 / parts;
    } else if (axis.firstLabelRounded && axis.majorUnit > 0) {
        from = axis.RoundToUnit(from, axis.majorUnit, 1) - axis.majorUnit;
    }
    Start(from, axis.shownMax, step);
    if (axis.intervalMode)
        m_bound += extraUnits;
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
    // On a date axis of 400 pixels, 365 days have room for 50 marks, so a step of 1 becomes 8
    // days, counted from the first day so that scrolling doesn't shift them. Steps of 29 minutes
    // become 30.
    if (count > pixels) {
        m_step *= std::ceil(count / pixels);
        if (const double time = m_axis.dateValues ? GetRoundTime(m_step, 0, to - from) : 0) {
            m_step = time; // wherever the readings are
            m_start = std::ceil(from / time - 1e-3) * time;
        } else if (m_axis.dateValues && m_step > 1) { // whole days, from the first one on
            m_step = std::ceil(m_step - 1e-6);
            const double first = m_axis.GetFirstDay();
            m_start = first + std::max(std::ceil((from - first) / m_step - 1e-3), 0.0) * m_step;
        }
    }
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
        // A unit passed to the constructor only selects the minor unit here; its size isn't used.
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
        } else {
            value = m_start + m_index * m_step;
            // Rounding leaves about 5.6e-17 for -0.3 + 3 * 0.1, which has to count as 0.
            if (std::abs(value) < m_step * 1e-9)
                value = 0;
        }
        isFirstOfSegment = m_index == 0;
        // A step too small to change the number ends the stretch. The first mark is exempt, as the
        // previous value may belong to another segment.
        if (value <= m_bound && (m_index == 0 || value > previous))
            return TRUE;
    }
    return segment && NextSegment() && Next();
}
