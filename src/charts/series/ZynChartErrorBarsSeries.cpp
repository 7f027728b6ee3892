/*
 * Measures, places and animates the two ends of the error bars that belong to a parent series. The
 * ends are values of its own, while centres, X values and the mapping to the screen are asked of
 * the parent, so measuring and placing do nothing without one. Ranges are widened from the stored
 * values, but the layout uses the shown ones, which OnAnimationStep replaces while the bars grow.
 * The layout leaves each end in a fixed slot of its point.
 */
#include "charts/series/ZynChartErrorBarsSeries.h"

#include <cmath>

#include "charts/ZynChartVisualObject.h"
#include "charts/axes/ZynChartAxis.h"
#include "charts/renderers/ZynLineChartImpl.h"

IMPLEMENT_DYNCREATE(CZynChartErrorBarsSeries, CZynChartSeries)

CZynChartErrorBarsSeries::CZynChartErrorBarsSeries()
{
    m_chartType = ZYN_CHART_TYPE_RANGE;
}

CZynChartErrorBarsSeries::CZynChartErrorBarsSeries(CZynChartVisualObject* chart)
    : CZynChartSeries(chart, ZYN_CHART_BUBBLE, ZYN_CHART_TYPE_RANGE)
{
}

void CZynChartErrorBarsSeries::SetErrorBarFlags(int flags)
{
    constexpr int All = ZYN_ERROR_BAR_MINUS | ZYN_ERROR_BAR_PLUS | ZYN_ERROR_BAR_CAPS;
    // Only -1 stands for all; other numbers are stored as they come, so 0 leaves no bars.
    m_nErrorBarFlags = flags == -1 ? All : flags;
}

CZynBaseChartImpl* CZynChartErrorBarsSeries::CreateChartImpl(int)
{
    m_pChartImpl = std::make_unique<CZynLineChartImpl>(m_pChart);
    return m_pChartImpl.get();
}

namespace
{

// A logarithmic axis has no place for 0 and what lies below.
BOOL IsBelowAxis(const CZynChartSeries& source, double value)
{
    CZynChartAxis* axis = source.GetRelatedAxis(1);
    return value <= 0 && axis && axis->IsLogScale();
}

// Ties the flag that switches an end on to the value it is read from and the slot of the screen
// points it goes to.
struct End {
    int flag, valueIndex, screenPoint;
};
constexpr End Ends[] = {{ZYN_ERROR_BAR_PLUS, ZYN_CHART_VALUE_Y, 0}, {ZYN_ERROR_BAR_MINUS, ZYN_CHART_VALUE_Y1, 1}};

}

// --- Values

CZynChartValue CZynChartErrorBarsSeries::GetDataPointValue(int index, int valueIndex)
{
    if (!m_pParentSeries || index < 0 || index >= GetDataPointCount())
        return {};
    // The ends are stored here; X and the rest come from the parent.
    if (valueIndex == ZYN_CHART_VALUE_Y || valueIndex == ZYN_CHART_VALUE_Y1)
        return CZynChartSeries::GetDataPointValue(index, valueIndex);
    return m_pParentSeries->GetErrorBarsCenterValue(index, valueIndex);
}

void CZynChartErrorBarsSeries::UpdateMinMaxValues(const CZynChartValue& value, int valueIndex, int index)
{
    if (!std::isfinite(value.m_dblValue) || !m_pParentSeries || (value.IsEmpty() && m_bIgnoreEmptyValues))
        return;
    const CZynChartDataPoint* point = GetDataPointAt(index);
    // The value handed in only starts this: both ends are read from the stored point, so they must
    // be there before the call. Ends at 12 and 8 widen the range of Y to 8..12, and the lower one
    // needs no call of its own.
    if (valueIndex == ZYN_CHART_VALUE_Y && point) {
        CZynChartAxis* axis = m_pParentSeries->GetRelatedAxis(1);
        m_bRangeLogarithmic = axis && axis->IsLogScale();
        for (const End& end : Ends) {
            const CZynChartValue own = point->GetValue(end.valueIndex);
            // An end that is switched off, empty or has no place on a logarithmic axis must not
            // stretch the range.
            if ((m_nErrorBarFlags & end.flag) && !own.IsEmpty() && std::isfinite(own.m_dblValue) &&
                !IsBelowAxis(*m_pParentSeries, own.m_dblValue))
                WidenRange(own.m_dblValue, valueIndex, index);
        }
        return;
    }
    if (valueIndex == ZYN_CHART_VALUE_Y1)
        return; // an end, not a value of its own
    const CZynChartValue center = m_pParentSeries->GetErrorBarsCenterValue(index, valueIndex);
    if (!center.IsEmpty())
        WidenRange(center.m_dblValue, valueIndex, index);
}

// --- Places on the screen

void CZynChartErrorBarsSeries::OnCalcScreenPoints(CZynGraphicsManager*, const CZynRect&)
{
    if (!m_pXAxis || !m_pYAxis || !m_pParentSeries)
        return;
    for (int i = GetFirstDrawnPoint(), last = GetLastDrawnPoint(); i <= last; ++i) {
        CZynChartDataPoint* point = GetDataPointAt(i);
        if (point && point->HasValues())
            CalcErrorBarScreenPoints(i,
                                     {m_pParentSeries->GetErrorBarsCenterScreenValue(i, ZYN_CHART_VALUE_Y),
                                      m_pParentSeries->GetDataPointScreenValue(i, ZYN_CHART_VALUE_X)},
                                     point);
    }
}

void CZynChartErrorBarsSeries::CalcErrorBarScreenPoints(int index, const CZynChartValueArray& center,
                                                        CZynChartDataPoint* point)
{
    if (!point || !m_pParentSeries)
        return;
    // All points share this one centre, so after a layout it holds that of the last point that had
    // one. An empty centre counts only if the parent has a mode for empty points.
    if (!m_pParentSeries->GetEmptyPointMode() || !GetValueAt(center, ZYN_CHART_VALUE_Y).IsEmpty())
        m_centerPoint.m_arScreenPoints.SetAtGrow(0, m_pParentSeries->GetScreenPointForValues(center, index));
    // Ends that have since been switched off or emptied would otherwise stay from the layout
    // before.
    point->m_arScreenPoints.RemoveAll();
    const CZynChartValue x = GetValueAt(center, ZYN_CHART_VALUE_X);
    for (const End& end : Ends) {
        CZynChartValue value = GetValueAt(point->GetShownValues(), end.valueIndex);
        if (value.IsEmpty() || !(m_nErrorBarFlags & end.flag))
            continue;
        // IsBelowAxis is true only if there is an axis, so the pointer can be used here without
        // another test.
        if (IsBelowAxis(*m_pParentSeries, value.m_dblValue))
            value = m_pParentSeries->GetRelatedAxis(1)->shownMin; // the bar goes on to the end of the axis
        point->m_arScreenPoints.SetAtGrow(end.screenPoint, m_pParentSeries->GetScreenPointForValues({value, x}, index));
    }
}

// --- Look and movement

// Without a colour of their own the bars have that of the texts: they are seen on a column and beside it.
const CZynChartSeriesFormat* CZynChartErrorBarsSeries::GetColors(CZynChartSeriesBrushes& brushes, int index)
{
    const CZynChartSeriesFormat* format = CZynChartSeries::GetColors(brushes, index);
    // A line brush that was set is left alone; only a fully empty one is replaced by that of the
    // theme.
    if (format && format->m_seriesFormat.m_outlineFormat.m_brLine.IsFullyEmpty())
        brushes.brushes[ZynSeriesLine] = &m_pChart->m_theme.GetBrush(ZynBrushAxisLabelText);
    return format;
}

// Each step begins with the values themselves.
void CZynChartErrorBarsSeries::OnAnimationStep(double factor, BOOL reset)
{
    for (const auto& point : m_arDataPoints) {
        if (!point)
            continue;
        if (reset || !point->HasValues()) {
            // Without screen values GetShownValues goes back to the stored ones.
            point->m_arScreenValues.clear();
            continue;
        }
        // Starting from the stored values keeps the factors from multiplying: steps of 0.5 and
        // 0.75 give 0.75 of the value, not 0.375.
        point->m_arScreenValues = point->m_arValues;
        for (int i = 0; i < int(point->m_arScreenValues.size()); ++i) {
            const BOOL isEnd = i == ZYN_CHART_VALUE_Y || i == ZYN_CHART_VALUE_Y1;
            // Animating Y moves both ends together: 12 and 8 become 6 and 4 at a factor of 0.5.
            if (m_nAnimatedValueIndex == ZYN_CHART_VALUE_Y ? isEnd : i == m_nAnimatedValueIndex)
                point->m_arScreenValues[i].m_dblValue *= factor;
        }
    }
}
