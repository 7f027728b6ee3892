#include "charts/series/ZynChartHistoricalLineSeries.h"

IMPLEMENT_DYNCREATE(CZynChartHistoricalLineSeries, CZynChartLongSeries)

CZynChartHistoricalLineSeries::CZynChartHistoricalLineSeries() = default;

CZynChartHistoricalLineSeries::CZynChartHistoricalLineSeries(CZynChartVisualObject* chart, int historySize,
                                                             double initialValue)
    : CZynChartLongSeries(chart, historySize, -1)
{
}

void CZynChartHistoricalLineSeries::InitHistory(int size, BOOL fill, double value) {}

void CZynChartHistoricalLineSeries::AddValue(double value, BOOL redraw) {}
