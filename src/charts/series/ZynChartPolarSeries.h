#pragma once

#include "charts/series/ZynChartLineSeries.h"

class CZynChartPolarSeries : public CZynChartLineSeries
{
    DECLARE_DYNCREATE(CZynChartPolarSeries)

public:
    enum PolarStyle { Points = 0, Sectors = 1 };

    CZynChartPolarSeries();
    explicit CZynChartPolarSeries(CZynChartVisualObject* chart);

    BOOL IsIndexedX() const override { return FALSE; }
    int GetDefaultAnimationStyle() override { return 2; }
    void BindDefaultAxes(BOOL primary) override;

    int m_nPointStep = 1;
    BOOL m_bClipToCircle = FALSE;
    int m_nPolarStyle = Points;
};
