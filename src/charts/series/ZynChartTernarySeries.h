#pragma once

#include "charts/series/ZynChartLineSeries.h"

// Points with three components that make a whole.
class CZynChartTernarySeries : public CZynChartLineSeries
{
    DECLARE_DYNCREATE(CZynChartTernarySeries)

public:
    CZynChartTernarySeries();
    explicit CZynChartTernarySeries(CZynChartVisualObject* chart);

    double GetComponentPercent(int index, int valueIndex);
    int GetDefaultLabelContent() override { return 778; }
    void BindDefaultAxes(BOOL primary) override;

    BOOL m_bPercentTooltip = TRUE;

private:
    void CommonInit();
};
