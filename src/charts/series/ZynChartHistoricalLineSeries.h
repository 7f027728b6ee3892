/*
 * Declares a series of constant length that takes the add and set calls of the long series as
 * "append the newest".
 */
#pragma once

#include "charts/series/ZynChartLongSeries.h"

// A window of the newest values: each one that comes pushes the oldest out.
class CZynChartHistoricalLineSeries : public CZynChartLongSeries
{
    DECLARE_DYNCREATE(CZynChartHistoricalLineSeries)

public:
    CZynChartHistoricalLineSeries();
    CZynChartHistoricalLineSeries(CZynChartVisualObject* chart, int historySize, double initialValue = 0);

    // Sets length and places anew; value is remembered even if fill is FALSE.
    void InitHistory(int size, BOOL fill, double value);
    virtual void AddValue(double value, BOOL redraw = TRUE);
    // Only tells how wide an interval is: the X values stay 0, 1, 2 whatever the step.
    double GetIntervalWidth() override { return m_dblXStep; }
    BOOL IsHistorical() override { return TRUE; }

    void SetDataPoint(double y, double x, int index) override; // the newest, wherever
    using CZynChartLongSeries::AddDataPoint;
    // Deletes the point and returns the last index, even for null.
    int AddDataPoint(CZynChartDataPoint* point) override;
    // X, Y1 and recalc are ignored. The count returned includes values that later ones have
    // already pushed out.
    int AddDataPoints(const std::vector<double>& y, const std::vector<double>* x = nullptr,
                      const std::vector<double>* y1 = nullptr, BOOL recalc = TRUE) override;
    void RemoveAllDataPoints() override;
    void EnableBuffer(BOOL enable, int size, BOOL wraps, BOOL fill, double fillValue) override;
    void OnBufferValueAdded() override;
    void SetRelatedAxis(CZynChartAxis* axis, int which) override;

    using CZynChartLongSeries::CopyFrom;
    void CopyFrom(const CZynChartSeries& source) override;

    double m_dblXStep = 1;
    double m_dblFillValue = 0;
    // FALSE makes RemoveAllDataPoints fill with 0 instead of m_dblFillValue.
    BOOL m_bFillWindow = TRUE;

private:
    void ReplaceValues(std::vector<double> x, std::vector<double> y) override;
};
