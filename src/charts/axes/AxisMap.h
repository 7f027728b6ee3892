/*
 * Maps values to points with one multiplication on a linear axis; a logarithmic scale, breaks or
 * an empty range leave each value to the axis.
 */
#pragma once

#include "charts/axes/ZynChartAxis.h"

// Values to points along an axis, without asking it for each of a million.
class AxisMap
{
public:
    explicit AxisMap(CZynChartAxis& axis)
        : m_axis(axis), m_isLinear(!axis.IsLogScale() && !axis.HasScaleBreaks() && axis.shownMax > axis.shownMin),
          m_low(axis.shownMin), m_start(axis.ValueToPoint(m_low))
    {
        // The slope is taken once, so a new range or size needs a new map.
        if (m_isLinear)
            m_step = (axis.ValueToPoint(axis.shownMax) - m_start) / (axis.shownMax - m_low);
    }
    double operator()(double value) const
    {
        return m_isLinear ? m_start + (value - m_low) * m_step : m_axis.ValueToPoint(value);
    }
    BOOL IsLinear() const { return m_isLinear; }

private:
    CZynChartAxis& m_axis;
    BOOL m_isLinear;
    double m_low, m_start, m_step = 0;
};
