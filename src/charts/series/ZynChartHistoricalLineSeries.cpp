/*
 * Keeps a window of fixed length in the arrays of the long series and shifts it by one place for
 * each new value. X is just the place in the window, 0 for the oldest, so only Y moves.
 * InitHistory sets up size, places and filling; the ways of adding values end in SetDataPoint, and
 * OnBufferValueAdded then fits the axis to the window.
 */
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
    // InitHistory has stored the initial value here. Setting it back to 0 makes
    // RemoveAllDataPoints fill with 0 instead.
    m_dblFillValue = 0;
}

void CZynChartHistoricalLineSeries::CopyFrom(const CZynChartSeries& source)
{
    CZynChartLongSeries::CopyFrom(source);
    const auto* line = DYNAMIC_DOWNCAST(CZynChartHistoricalLineSeries, &source);
    if (!line || line == this)
        return;
    m_nBufferSize = line->m_nBufferSize;
    m_dblXStep = line->m_dblXStep;
    m_dblFillValue = line->m_dblFillValue;
    m_bFillWindow = line->m_bFillWindow;
}

// The window holds the newest of them, and no more than there are.
void CZynChartHistoricalLineSeries::ReplaceValues(std::vector<double>, std::vector<double> y)
{
    // A window of 3 given 5 values keeps the last 3; given 2 it shrinks to 2. Without values it
    // stays as it was.
    const size_t size = std::min(y.size(), size_t(std::max(m_nBufferSize, 1)));
    if (size == 0)
        return;
    InitHistory(int(size), TRUE, 0);
    std::copy(y.end() - size, y.end(), m_arDataY.begin());
}

void CZynChartHistoricalLineSeries::InitHistory(int size, BOOL fill, double value)
{
    m_nBufferSize = m_nDataCount = std::max(size, 0);
    m_arDataX.resize(m_nDataCount);
    m_arDataY.resize(m_nDataCount);
    for (int i = 0; i < m_nDataCount; ++i)
        m_arDataX[i] = i;
    // Without filling, the values at the front are kept when the window shrinks, and places added
    // at the end are 0.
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
    // The oldest value must be reported before it is overwritten, since it may have been the end
    // of the range.
    LoseRange(m_arDataY.front(), ZYN_CHART_VALUE_Y);
    // The shift gives each value another index, so no group found before still fits.
    m_groups.Forget();
    // 1, 2, 3 becomes 2, 3, 1, and then the 1 is overwritten by the new value.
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
    // Takes ownership: the point is deleted on return, and only its Y is kept.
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
    // The window keeps its length; removing means filling it anew.
    InitHistory(m_nBufferSize, TRUE, m_bFillWindow ? m_dblFillValue : 0);
}

void CZynChartHistoricalLineSeries::EnableBuffer(BOOL enable, int size, BOOL, BOOL fill, double fillValue)
{
    // The buffer can't be switched off: a call with enable FALSE or without a size changes
    // nothing.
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
    // Only the X axis, which is 0 here, is told of the window, and at once, without waiting for
    // the next value.
    axis->crossingMode = CrossAtDefaultSide;
    OnBufferValueAdded();
}
