/*
 * Keeps the floor from which an unstacked three-dimensional area rises and works it into the range
 * of the Y values. Adding a point, changing one or updating the range passes the Y value through
 * LowerOrigin, which can move the floor down but not up, so it stays low after the lowest point is
 * gone. A reset starts the range at the floor.
 */
#include "charts/series/ZynChartAreaSeries.h"

#include "charts/series/ZynChartErrorBarsSeries.h"

IMPLEMENT_DYNCREATE(CZynChartAreaSeries, CZynChartSeries)

CZynChartAreaSeries::CZynChartAreaSeries()
{
    CommonInit();
}

CZynChartAreaSeries::CZynChartAreaSeries(CZynChartVisualObject* chart, int category, int type)
    : CZynChartSeries(chart, category, type)
{
    CommonInit();
}

CZynChartAreaSeries::CZynChartAreaSeries(CZynChartVisualObject* chart, const CString& name, const CZynColor& color,
                                         int category, int type)
    : CZynChartSeries(chart, name, color, category, type)
{
    CommonInit();
}

// Only three-dimensional areas that stand for themselves have a floor of their own.
BOOL CZynChartAreaSeries::HasOrigin() const
{
    return m_chartCategory == ZYN_CHART_AREA_3D && !IsStackedType(m_chartType);
}

void CZynChartAreaSeries::LowerOrigin(const CZynChartValue& value)
{
    if (HasOrigin() && !value.IsEmpty() && value.m_dblValue < m_originValue.m_dblValue)
        m_originValue = value.m_dblValue;
}

int CZynChartAreaSeries::AddDataPoint(CZynChartDataPoint* point)
{
    // The floor moves before the base class takes the point, so a range reset during that call
    // would already start from the new floor.
    if (point)
        LowerOrigin(point->GetValue(ZYN_CHART_VALUE_Y));
    return CZynChartSeries::AddDataPoint(point);
}

BOOL CZynChartAreaSeries::SetDataPointValue(int index, double value, int valueIndex)
{
    if (valueIndex == ZYN_CHART_VALUE_Y)
        LowerOrigin(value);
    return CZynChartSeries::SetDataPointValue(index, value, valueIndex);
}

void CZynChartAreaSeries::RecalcMinMaxValues()
{
    CZynChartSeries::RecalcMinMaxValues();
    // Here the floor comes second, because the minimum is known after the recalculation.
    LowerOrigin(GetMinValue(ZYN_CHART_VALUE_Y));
}

void CZynChartAreaSeries::ResetMinMaxValues()
{
    CZynChartSeries::ResetMinMaxValues();
    if (m_originValue.IsEmpty() || IsStackedType(m_chartType) || m_chartType == ZYN_CHART_TYPE_RANGE)
        return;
    // Both ends start at the floor and later values widen them: a floor of 0 and points from 5 to
    // 9 give a range of 0 to 9, so the base of the area stays inside.
    SetMinValue(m_originValue.m_dblValue, ZYN_CHART_VALUE_Y);
    SetMaxValue(m_originValue.m_dblValue, ZYN_CHART_VALUE_Y);
}

void CZynChartAreaSeries::UpdateMinMaxValues(const CZynChartValue& value, int valueIndex, int index)
{
    if (valueIndex == ZYN_CHART_VALUE_Y)
        LowerOrigin(value);
    CZynChartSeries::UpdateMinMaxValues(value, valueIndex, index);
}

int CZynChartAreaSeries::GetDefaultAnimationStyle()
{
    return m_chartCategory == ZYN_CHART_AREA_3D ? ZynAnimationGrow : ZynAnimationFromLeft;
}

void CZynChartAreaSeries::CommonInit()
{
    m_nThemeColorKind = ZynGradientDiagonalDown;
}
