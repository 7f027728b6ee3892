/*
 * Builds a box plot from a series of medians and four line series held as children. AddBox spreads
 * the numbers of a box over them, one point or one empty point in each, so equal indexes mean the
 * same box. CalcColumnCount counts the columns that the box series on one X axis make up.
 */
#include "charts/series/ZynChartBoxPlotSeries.h"

#include <set>

#include "charts/ZynChartVisualObject.h"
#include "charts/axes/ZynChartAxis.h"
#include "charts/series/ZynChartErrorBarsSeries.h"
#include "charts/series/ZynChartLineSeries.h"

IMPLEMENT_DYNCREATE(CZynChartBoxPlotSeries, CZynBaseChartMultiSeries)

CZynChartBoxPlotSeries::CZynChartBoxPlotSeries()
{
    CommonInit();
}

CZynChartBoxPlotSeries::CZynChartBoxPlotSeries(CZynChartVisualObject* chart)
    : CZynBaseChartMultiSeries(chart, ZYN_CHART_BOX_PLOT, ZYN_CHART_TYPE_DEFAULT)
{
    CommonInit();
    // The order has to match enum Child: whiskers, box and notch are ranges, the mean is a simple
    // line. AddChildSeries takes over the new objects.
    for (int type : {ZYN_CHART_TYPE_RANGE, ZYN_CHART_TYPE_RANGE, ZYN_CHART_TYPE_SIMPLE, ZYN_CHART_TYPE_RANGE})
        AddChildSeries(new CZynChartLineSeries(chart, ZYN_CHART_LINE, type));
    // FALSE leaves out the recalculation, since there are no points yet.
    for (int child : {Mean, Notch}) // not every box has them
        m_arChildSeries[child]->SetIgnoreEmptyValues(ZynEmptyPointsGap, FALSE);
}

void CZynChartBoxPlotSeries::CommonInit()
{
    m_bMainSeries = TRUE;
    m_nThemeColorKind = GetDefaultThemeColorKind();
    m_format.m_nLabelContent = ZYN_LABEL_CATEGORY;
    m_format.m_dataLabelFormat.m_options.m_nPosition = m_chartType == ZYN_CHART_TYPE_SIMPLE
                                                           ? CZynChartDataLabelOptions::OutsideEnd
                                                           : CZynChartDataLabelOptions::InsideBase;
}

void CZynChartBoxPlotSeries::CopyFrom(const CZynChartSeries& source)
{
    CZynBaseChartMultiSeries::CopyFrom(source);
    const auto* boxes = DYNAMIC_DOWNCAST(CZynChartBoxPlotSeries, &source);
    if (!boxes)
        return;
    m_bCustomBoxWidth = boxes->m_bCustomBoxWidth;
    m_nCustomBoxWidthPercent = boxes->m_nCustomBoxWidthPercent;
    m_bCustomBoxOffset = boxes->m_bCustomBoxOffset;
    m_nCustomBoxOffsetPercent = boxes->m_nCustomBoxOffsetPercent;
    m_nWhiskerCapPercent = boxes->m_nWhiskerCapPercent;
    // m_nColumnCount is left out, since CalcColumnCount works it out from the chart.
    m_nNotchPercent = boxes->m_nNotchPercent;
}

int CZynChartBoxPlotSeries::AddBox(const CZynChartBoxPlotData& box, const CString& category)
{
    // A range is stored as its low end and its length: quartiles 10 and 25 become 10 and 15.
    const auto addRange = [this](int child, const CZynChartValue& low, const CZynChartValue& high) {
        // A series made by the default constructor has no children, so the child can be null and
        // its numbers are dropped.
        CZynChartSeries* series = GetChildSeries(child);
        if (!series)
            return;
        // One missing end empties the whole range, yet a point is still added to keep the indexes
        // level.
        if (low.IsEmpty() || high.IsEmpty())
            series->AddEmptyDataPoint();
        else
            series->AddDataPoint(low, CZynChartValue(), high.m_dblValue - low.m_dblValue);
    };
    addRange(Whiskers, box.m_dblLowest, box.m_dblHighest);
    addRange(Box, box.m_dblLowerQuartile, box.m_dblUpperQuartile);
    addRange(Notch, box.m_notchLow, box.m_notchHigh);
    if (CZynChartSeries* mean = GetChildSeries(Mean))
        box.m_mean.IsEmpty() ? mean->AddEmptyDataPoint() : mean->AddDataPoint(box.m_mean.m_dblValue);
    return category.IsEmpty() ? AddDataPoint(box.m_dblMedian) : AddDataPoint(category, box.m_dblMedian);
}

void CZynChartBoxPlotSeries::CalcColumnCount()
{
    if (!m_pXAxis || !m_pChart)
        return;
    const BOOL isStacked = IsStackedType(m_chartType);
    std::set<int> stacks;
    int count = 0;
    for (CZynChartSeries* series : m_pChart->GetAllSeries(TRUE)) {
        const auto* boxes = DYNAMIC_DOWNCAST(CZynChartBoxPlotSeries, series);
        if (!boxes || !boxes->IsRelatedAxis(m_pXAxis) || boxes->m_bCustomBoxWidth || boxes->m_bCustomBoxOffset ||
            IsStackedType(boxes->m_chartType) != isStacked)
            continue;
        // A stacked series counts when its group is new to the set, so groups 0, 0 and 1 make 2
        // columns.
        count += !isStacked || stacks.insert(boxes->m_nStackGroup).second;
    }
    m_nColumnCount = count;
}

int CZynChartBoxPlotSeries::GetDefaultShadowAngle()
{
    return m_pXAxis && m_pXAxis->IsVertical() ? 280 : 350;
}
