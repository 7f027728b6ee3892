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

    void SetChart(CZynChartVisualObject* chart) override;
    int AddChildSeries(CZynChartSeries* child); // the series' from now on
    CZynChartSeries* GetChildSeries(int index) const;

    BOOL m_bMainSeries = FALSE;
    std::vector<std::unique_ptr<CZynChartSeries>> m_arChildSeries;
};
