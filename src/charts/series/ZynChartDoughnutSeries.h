#pragma once

#include "charts/series/ZynChartPieSeries.h"

class CZynChartDoughnutSeries : public CZynChartPieSeries
{
    DECLARE_DYNCREATE(CZynChartDoughnutSeries)

public:
    CZynChartDoughnutSeries();
    CZynChartDoughnutSeries(CZynChartVisualObject* chart, int category);

    double GetExplodeOffset() override;
    int GetHoleSizePercent() override { return m_nHoleSizePercent; }
    void AdjustRingRadii(double& radiusX, double& radiusY) override;
    BOOL IsAltDoughnut() override;

    int m_nHoleSizePercent = 50; // of the radius
};
