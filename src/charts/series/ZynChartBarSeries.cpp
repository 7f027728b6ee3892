/*
 * Works out how bars share a category and how their axes and defaults follow from the chart
 * category and type. CalcColumnCount and GetEffectiveBarShape look through the other bar series of
 * the chart, so a result holds for the series and settings present at the call, and the stored
 * column count has to be computed again after a change.
 */
#include "charts/series/ZynChartBarSeries.h"

#include <set>

#include "charts/ZynChartVisualObject.h"
#include "charts/axes/ZynChartAxis.h"
#include "charts/series/ZynChartErrorBarsSeries.h"

IMPLEMENT_DYNCREATE(CZynChartBarSeries, CZynChartSeries)

CZynChartBarSeries::CZynChartBarSeries()
{
    CommonInit();
}

CZynChartBarSeries::CZynChartBarSeries(CZynChartVisualObject* chart, int category, int type)
    : CZynChartSeries(chart, category, type)
{
    CommonInit();
}

void CZynChartBarSeries::CommonInit()
{
    // The category and type set by the base constructor must be in place here. During construction
    // the virtual call reaches the version of this class, not one of a class derived from it.
    m_nThemeColorKind = GetDefaultThemeColorKind();
    m_format.m_nLabelContent = ZYN_LABEL_CATEGORY;
    m_format.m_dataLabelFormat.m_options.m_nPosition = m_chartType == ZYN_CHART_TYPE_SIMPLE
                                                           ? CZynChartDataLabelOptions::OutsideEnd
                                                           : CZynChartDataLabelOptions::InsideBase;
}

void CZynChartBarSeries::CopyFrom(const CZynChartSeries& source)
{
    CZynChartSeries::CopyFrom(source);
    const auto* bars = DYNAMIC_DOWNCAST(CZynChartBarSeries, &source);
    if (!bars)
        return;
    m_bCustomBarWidth = bars->m_bCustomBarWidth;
    m_nCustomBarWidthPercent = bars->m_nCustomBarWidthPercent;
    m_bCustomBarOffset = bars->m_bCustomBarOffset;
    m_nCustomBarOffsetPercent = bars->m_nCustomBarOffsetPercent;
}

// --- Columns of a category

void CZynChartBarSeries::CalcColumnCount()
{
    if (!m_pXAxis || !m_pChart)
        return;
    const BOOL isStacked = IsStackedType(m_chartType);
    std::set<int> stacks; // each is one column
    int count = 0;
    for (CZynChartSeries* series : m_pChart->GetAllSeries(TRUE)) {
        const auto* bars = DYNAMIC_DOWNCAST(CZynChartBarSeries, series);
        // Bars with a width or offset of their own stand outside the columns, this series
        // included, so the count can be 0.
        if (!bars || !bars->IsRelatedAxis(m_pXAxis) || bars->m_bCustomBarWidth || bars->m_bCustomBarOffset ||
            IsStackedType(bars->m_chartType) != isStacked)
            continue;
        // Side by side a series is a column of its own, while a stack counts once, when its group
        // first enters the set: three simple series give 3, stacked ones of groups 0, 0 and 1 give
        // 2.
        count += !isStacked || stacks.insert(bars->m_nStackGroup).second;
    }
    m_nColumnCount = count;
}

int CZynChartBarSeries::GetEffectiveBarShape(BOOL inherit)
{
    if (!inherit)
        return m_nBarShape;
    if (m_chartType == ZYN_CHART_TYPE_RANGE)
        return Rectangles;
    // A shape set on the series itself wins. Plain rectangles in a stack take the highest shape
    // value among bars of the same group on the same Y axis, so beside shapes 1 and 2 the plain
    // series becomes 2.
    if (m_nBarShape != Rectangles || !IsStackedType(m_chartType) || !m_pChart)
        return m_nBarShape;
    int shape = Rectangles;
    for (CZynChartSeries* series : m_pChart->GetAllSeries(TRUE)) {
        auto* bars = DYNAMIC_DOWNCAST(CZynChartBarSeries, series);
        if (bars && IsStackedType(bars->m_chartType) && bars->m_nStackGroup == m_nStackGroup &&
            bars->IsRelatedAxis(m_pYAxis))
            shape = std::max(shape, bars->m_nBarShape);
    }
    return shape;
}

// --- Lying bars

void CZynChartBarSeries::SetRelatedAxis(CZynChartAxis* axis, int which)
{
    CZynChartSeries::SetRelatedAxis(axis, which);
    // Axis 0 stands upright for lying bars and axis 1 for standing ones; a larger index leaves the
    // direction alone. The double negation below makes the flag 0 or 1, as the comparison needs.
    if (!axis || which > 1)
        return;
    // The axis at the other side goes with it.
    for (CZynChartAxis* turned : {axis, axis->GetOppositeAxis()})
        if (turned)
            turned->SetVertical((which == 0) == !!IsHorizontalBar(m_chartCategory));
}

int CZynChartBarSeries::GetDefaultShadowAngle()
{
    return m_pXAxis && m_pXAxis->IsVertical() ? 280 : 350;
}

int CZynChartBarSeries::GetDefaultThemeColorKind()
{
    switch (m_chartCategory) {
    case ZYN_CHART_BAR:
    case ZYN_CHART_BAR_ALT: return ZynGradientPipeVertical;
    case ZYN_CHART_COLUMN_3D: return ZynGradientHorizontal;
    case ZYN_CHART_BAR_3D:
    case ZYN_CHART_BAR_ALT_3D: return ZynGradientVertical;
    }
    return ZynGradientPipeHorizontal;
}

int CZynChartBarSeries::GetDefaultAnimatedValueIndex(int style)
{
    return m_chartType == ZYN_CHART_TYPE_RANGE ? int(ZYN_CHART_VALUE_Y1)
                                               : CZynChartSeries::GetDefaultAnimatedValueIndex(style);
}
