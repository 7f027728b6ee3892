/*
 * Declares a chart series that owns a list of further series and overrides the calls that change
 * points, ranges, axes, scale or animation, so that one object can answer for the group. A box
 * plot shows the use: it holds the medians itself and puts the other numbers of a box into its
 * children, one point in each, so that an index means the same box throughout.
 */
#pragma once

// A series whose points need several series; it keeps them in step.

#include "charts/series/ZynChartSeries.h"

class CZynBaseChartMultiSeries : public CZynChartSeries
{
    DECLARE_DYNCREATE(CZynBaseChartMultiSeries)

public:
    CZynBaseChartMultiSeries();
    CZynBaseChartMultiSeries(CZynChartVisualObject* chart, int category, int type);
    ~CZynBaseChartMultiSeries() override;

    int AddChildSeries(CZynChartSeries* child); // the series' from now on
    CZynChartSeries* GetChildSeries(int index) const;

    using CZynChartSeries::CopyFrom;
    void CopyFrom(const CZynChartSeries& source) override;
    void SetChart(CZynChartVisualObject* chart) override;
    void SetScaleRatio(const CZynSize& ratio) override;
    void RecalcMinMaxValues() override;
    void ResetMinMaxValues() override;
    void UpdateMinMaxValues(const CZynChartValue& value, int valueIndex, int index) override;
    CZynChartValue GetMinValue(int valueIndex) override;
    CZynChartValue GetMaxValue(int valueIndex) override;
    void SetIgnoreEmptyValues(int mode, BOOL recalc = TRUE) override;
    void OnCalcScreenPoints(CZynGraphicsManager* manager, const CZynRect& area) override;
    int AddEmptyDataPoint(double x, DWORD_PTR userData = 0, const CZynChartSeriesFormat* format = nullptr) override;
    int AddEmptyDataPoint(DWORD_PTR userData = 0, const CZynChartSeriesFormat* format = nullptr) override;
    int AddEmptyDataPoint(const CString& category, DWORD_PTR userData = 0,
                          const CZynChartSeriesFormat* format = nullptr) override;
    void SetDataPointCount(int count) override;
    int RemoveDataPoints(int start, int count, BOOL freeExtra = FALSE) override;
    void RemoveAllDataPoints() override;
    void EnableBuffer(BOOL enable, int size, BOOL wraps = FALSE, BOOL fill = FALSE, double fillValue = 0) override;
    void SetRelatedAxis(CZynChartAxis* axis, int which) override;
    void SetIndexedX(BOOL indexed) override;
    BOOL StartAnimation(double duration, int style = 0, int transition = 0, int valueIndex = -1) override;

    BOOL m_bMainSeries = FALSE; // children leave the axes alone
    // The position identifies the child: the box plot reads it through its enum Child, so
    // inserting or reordering entries would send numbers to the wrong child.
    std::vector<std::unique_ptr<CZynChartSeries>> m_arChildSeries;
};
