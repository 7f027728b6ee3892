#include "charts/series/ZynChartHistoricalLineSeries.h"

#include <algorithm>

#include "charts/ZynChartVisualObject.h"
#include "charts/axes/ZynChartAxis.h"
#include "charts/series/ZynChartErrorBarsSeries.h"

IMPLEMENT_DYNCREATE(CZynChartHistoricalLineSeries, CZynChartLongSeries)

CZynChartHistoricalLineSeries::CZynChartHistoricalLineSeries() = default;

CZynChartHistoricalLineSeries::CZynChartHistoricalLineSeries(CZynChartVisualObject* chart, int historySize,
                                                             double initialValue)
    : CZynChartLongSeries(chart, historySize, -1)
{
    m_chartCategory = ZYN_CHART_HISTORICAL_LINE;
    InitHistory(historySize, TRUE, initialValue);
    m_dblFillValue = 0;
}

void CZynChartHistoricalLineSeries::InitHistory(int size, BOOL fill, double value)
{
    m_nBufferSize = m_nDataCount = std::max(size, 0);
    m_arDataX.resize(m_nDataCount);
    m_arDataY.resize(m_nDataCount);
    for (int i = 0; i < m_nDataCount; ++i)
        m_arDataX[i] = i;
    if (fill)
        std::fill(m_arDataY.begin(), m_arDataY.end(), value);
    m_dblFillValue = value;
    m_bFillWindow = fill;
    RecalcMinMaxValues();
    OnBufferValueAdded();
}

void CZynChartHistoricalLineSeries::SetDataPoint(double y, double, int)
{
    if (m_arDataY.empty())
        return;
    std::rotate(m_arDataY.begin(), m_arDataY.begin() + 1, m_arDataY.end());
    m_arDataY.back() = y;
    UpdateMinMaxValues(y, ZYN_CHART_VALUE_Y, m_nBufferSize - 1);
}

void CZynChartHistoricalLineSeries::AddValue(double value, BOOL redraw)
{
    SetDataPoint(value, 0, 0);
    if (m_bBufferUpdatesAxes)
        OnBufferValueAdded();
    if (m_pChart)
        m_pChart->SetDirty(TRUE, redraw);
}

int CZynChartHistoricalLineSeries::AddDataPoint(CZynChartDataPoint* added)
{
    const std::unique_ptr<CZynChartDataPoint> point(added);
    if (point)
        AddValue(point->GetValue(ZYN_CHART_VALUE_Y).m_dblValue, FALSE);
    return m_nBufferSize - 1;
}

int CZynChartHistoricalLineSeries::AddDataPoints(const std::vector<double>& y, const std::vector<double>*,
                                                 const std::vector<double>*, BOOL)
{
    for (double value : y)
        AddValue(value, FALSE);
    return int(y.size());
}

void CZynChartHistoricalLineSeries::RemoveAllDataPoints()
{
    InitHistory(m_nBufferSize, TRUE, m_bFillWindow ? m_dblFillValue : 0);
}

void CZynChartHistoricalLineSeries::EnableBuffer(BOOL enable, int size, BOOL, BOOL fill, double fillValue)
{
    if (enable && size > 0)
        InitHistory(size, fill, fillValue);
}

// The axis shows the whole window, unless it was told how much room a value has: then it follows the newest.
void CZynChartHistoricalLineSeries::OnBufferValueAdded()
{
    if (m_pXAxis && m_pXAxis->intervalMode)
        CZynChartLongSeries::OnBufferValueAdded();
    else if (m_pXAxis)
        m_pXAxis->SetScrollRange(0, m_nBufferSize - 1, TRUE);
}

void CZynChartHistoricalLineSeries::SetRelatedAxis(CZynChartAxis* axis, int which)
{
    CZynChartLongSeries::SetRelatedAxis(axis, which);
    if (!axis || which != 0)
        return;
    axis->crossingMode = CrossAtDefaultSide;
    OnBufferValueAdded();
}
