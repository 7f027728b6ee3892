/*
 * Sets the label position that suits the type of a histogram and makes its value range include the
 * origin of the bars.
 */
#include "charts/series/ZynChartHistogramSeries.h"

#include "charts/series/ZynChartErrorBarsSeries.h"

IMPLEMENT_DYNCREATE(CZynChartHistogramSeries, CZynChartSeries)

CZynChartHistogramSeries::CZynChartHistogramSeries()
{
    CommonInit();
}

CZynChartHistogramSeries::CZynChartHistogramSeries(CZynChartVisualObject* chart, int type)
    : CZynChartSeries(chart, ZYN_CHART_HISTOGRAM, type)
{
    CommonInit();
}

void CZynChartHistogramSeries::CommonInit()
{
    // Needs the type, so it runs after the base constructor has stored it.
    m_format.m_dataLabelFormat.m_options.m_nPosition = m_chartType == ZYN_CHART_TYPE_SIMPLE
                                                           ? CZynChartDataLabelOptions::OutsideEnd
                                                           : CZynChartDataLabelOptions::InsideBase;
}

void CZynChartHistogramSeries::CopyFrom(const CZynChartSeries& source)
{
    CZynChartSeries::CopyFrom(source);
    const auto* histogram = DYNAMIC_DOWNCAST(CZynChartHistogramSeries, &source);
    if (!histogram)
        return;
    m_bOriginAtAxis = histogram->m_bOriginAtAxis;
    m_dblOrigin = histogram->m_dblOrigin;
    m_nBarWidthPercent = histogram->m_nBarWidthPercent;
}

void CZynChartHistogramSeries::ResetMinMaxValues()
{
    CZynChartSeries::ResetMinMaxValues();
    if (m_bOriginAtAxis || IsStackedType(m_chartType) || m_chartType == ZYN_CHART_TYPE_RANGE)
        return;
    // Has to follow the reset in the base class, which would wipe it out. With an origin of 100
    // and values from 120 to 150 the range begins at 100, so the foot of the bars is in it.
    SetMinValue(m_dblOrigin, ZYN_CHART_VALUE_Y);
    SetMaxValue(m_dblOrigin, ZYN_CHART_VALUE_Y);
}
