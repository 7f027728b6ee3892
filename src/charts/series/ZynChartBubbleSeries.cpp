/*
 * Lays out bubbles whose third value, Y1, gives their size. UpdateMinMaxValues gathers the range
 * of sizes by absolute value, and OnCalcScreenPoints scales a bubble against the maximum of that
 * range, so the range must be up to date before the layout. A bubble that is laid out has two
 * screen points, the centre at 0 and the size at 1.
 */
#include "charts/series/ZynChartBubbleSeries.h"

#include <algorithm>
#include <cmath>

#include "charts/ZynChartVisualObject.h"
#include "charts/axes/ZynChartAxis.h"
#include "charts/series/ZynChartErrorBarsSeries.h"

IMPLEMENT_DYNCREATE(CZynChartBubbleSeries, CZynChartSeries)

CZynChartBubbleSeries::CZynChartBubbleSeries()
{
    CommonInit();
}

CZynChartBubbleSeries::CZynChartBubbleSeries(CZynChartVisualObject* chart)
    : CZynChartSeries(chart, ZYN_CHART_BUBBLE, ZYN_CHART_TYPE_DEFAULT)
{
    CommonInit();
}

void CZynChartBubbleSeries::CommonInit()
{
    m_nThemeColorKind = GetDefaultThemeColorKind();
    m_format.m_nLabelContent = ZYN_LABEL_CATEGORY;
    CZynChartDataLabelOptions& labels = m_format.m_dataLabelFormat.m_options;
    labels.m_nPosition = CZynChartDataLabelOptions::Automatic;
    labels.m_nContent = ZYN_LABEL_Y1_VALUE;
    labels.m_dblDistance = 40; // percent of the radius
    labels.m_nKeyGap = 0;
}

void CZynChartBubbleSeries::CopyFrom(const CZynChartSeries& source)
{
    CZynChartSeries::CopyFrom(source);
    const auto* bubbles = DYNAMIC_DOWNCAST(CZynChartBubbleSeries, &source);
    if (!bubbles)
        return;
    m_dblBubbleScale = bubbles->m_dblBubbleScale;
}

void CZynChartBubbleSeries::UpdateMinMaxValues(const CZynChartValue& value, int valueIndex, int index)
{
    if (valueIndex != ZYN_CHART_VALUE_Y1 || index < 0 || index >= GetDataPointCount()) {
        CZynChartSeries::UpdateMinMaxValues(value, valueIndex, index);
        return;
    }
    // The sign is dropped because a negative size is drawn as large as its positive twin: sizes 4
    // and -8 give a maximum of 8. Hidden negatives stay out, so they do not shrink the visible
    // bubbles.
    if (value.m_dblValue >= 0 || !IsNegativeValueHidden())
        CZynChartSeries::UpdateMinMaxValues(value.IsEmpty() ? value : CZynChartValue(std::abs(value.m_dblValue)),
                                            valueIndex, index);
}

// Pixels of a major unit.
static double GetMajorUnitSize(CZynChartAxis& axis)
{
    return axis.GetUnitSize() * (axis.dateValues ? axis.majorUnit : 1);
}

void CZynChartBubbleSeries::OnCalcScreenPoints(CZynGraphicsManager* manager, const CZynRect& area)
{
    if (!m_pXAxis || !m_pYAxis || !m_pChart)
        return;
    const CZynChartValue largest = GetMaxValue(ZYN_CHART_VALUE_Y1);
    // The axis with the smaller unit sets the limit. With major units of 40 and 60 pixels and the
    // default scale of 100 the largest bubble gets 40 * 100 * 0.019 = 76 pixels.
    const double diameter =
        std::min(GetMajorUnitSize(*m_pXAxis), GetMajorUnitSize(*m_pYAxis)) * m_dblBubbleScale * 0.019;
    for (int i = 0, count = GetDataPointCount(); i < count; ++i) {
        const CZynChartDataPoint* point = GetDataPointAt(i);
        // The old points go before the tests that skip a point, so a hidden or empty bubble does
        // not keep its place from the last layout.
        RemoveDataPointScreenPoints(i);
        if (!point || !point->HasValues())
            continue;
        const CZynChartValue size = GetDataPointScreenValue(i, ZYN_CHART_VALUE_Y1);
        if (size.m_dblValue < 0 && IsNegativeValueHidden())
            continue;
        // Without any sizes all bubbles are as large as can be.
        double part = largest.IsEmpty() ? 1 : 0;
        // The size follows the value in a straight line: -8 against a maximum of 16 gives 0.5. A
        // maximum of 0 gives 0 and avoids the division, and a point without a size stays at 0 when
        // others have one.
        if (!size.IsEmpty())
            part = largest.m_dblValue > 0 ? std::abs(size.m_dblValue) / largest.m_dblValue : 0;
        BOOL isEmpty = FALSE;
        const CZynPoint center = m_pChart->CalcScreenPoint(point->GetShownValues(), i, isEmpty, this);
        if (isEmpty)
            continue;
        SetDataPointScreenPoint(i, 0, center);
        // Both parts carry the same number, an extent in pixels and not a position.
        SetDataPointScreenPoint(i, 1, {part * diameter, part * diameter});
    }
    if (m_pErrorBarsSeries)
        m_pErrorBarsSeries->OnCalcScreenPoints(manager, area);
}

BOOL CZynChartBubbleSeries::IsDataPointVisible(int index)
{
    // Keeps visibility in line with the layout, which gives hidden negatives no screen points.
    return CZynChartSeries::IsDataPointVisible(index) &&
           !(IsNegativeValueHidden() && GetDataPointValue(index, ZYN_CHART_VALUE_Y1).m_dblValue < 0);
}

int CZynChartBubbleSeries::GetDefaultAnimatedValueIndex(int style)
{
    const BOOL isWiped = style == ZynAnimationFromLeft || style == ZynAnimationFromRight;
    return isWiped ? ZYN_CHART_VALUE_X : ZYN_CHART_VALUE_Y1;
}

// Wiped bubbles come in along their axis.
void CZynChartBubbleSeries::OnAnimationValueChanged(double value)
{
    if (m_nAnimationStyle == ZynAnimationFade)
        CZynChartSeries::OnAnimationValueChanged(value);
    else
        OnAnimationStep(value, FALSE);
}

int CZynChartBubbleSeries::AddDataPoints(const std::vector<double>& y, const std::vector<double>* x,
                                         const std::vector<double>* y1, BOOL recalc)
{
    return AddDataPointObjects(y, x, y1, recalc);
}
