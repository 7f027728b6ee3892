/*
 * Lets a host supply a curve as a plain function, called with x, the series and a user number.
 */
#pragma once

#include "charts/formulas/ZynChartTrendFormula.h"

// A curve that the host computes.
class CZynChartVirtualFormula : public CZynChartTrendFormula
{
    DECLARE_DYNCREATE(CZynChartVirtualFormula)

public:
    CZynChartVirtualFormula();

    using Callback = CZynChartValue (*)(double x, CZynChartSeries* series, int userData);

    CZynChartValue GetValueAt(double x) override;
    void CopyFrom(const CZynChartBaseFormula& other) override;

    // Null leaves the series as the sole source.
    Callback m_pfnCallback = nullptr;
};
