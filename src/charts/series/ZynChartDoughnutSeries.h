#pragma once

#include "charts/series/ZynChartPieSeries.h"

class CZynChartDoughnutSeries : public CZynChartPieSeries
{
    DECLARE_DYNCREATE(CZynChartDoughnutSeries)

public:
    CZynChartDoughnutSeries();
    CZynChartDoughnutSeries(CZynChartVisualObject* chart, int category);

    using CZynChartPieSeries::CopyFrom;
    void CopyFrom(const CZynChartSeries& source) override;
    int GetHoleSizePercent() override;
    void AdjustRingRadii(double& radiusX, double& radiusY) override;
    BOOL IsAltDoughnut() override; // a ring around the one before

    int m_nHoleSizePercent = 50; // of the radius

private:
    // How many rings are around this one, and how many there are in all; FALSE when it stands alone.
    BOOL GetRing(int& outside, int& count);
};
