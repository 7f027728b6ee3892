#pragma once

#include "charts/series/ZynChartLongSeries.h"

// A window of the newest values: each one that comes pushes the oldest out.
class CZynChartHistoricalLineSeries : public CZynChartLongSeries
{
    DECLARE_DYNCREATE(CZynChartHistoricalLineSeries)

public:
    CZynChartHistoricalLineSeries();
    CZynChartHistoricalLineSeries(CZynChartVisualObject* chart, int historySize, double initialValue = 0);

    void InitHistory(int size, BOOL fill, double value);
    virtual void AddValue(double value, BOOL redraw = TRUE);
    double GetIntervalWidth() override { return m_dblXStep; }
    BOOL IsHistorical() override { return TRUE; }

    double m_dblXStep = 1;
    double m_dblFillValue = 0;
    BOOL m_bFillWindow = TRUE;
};
