#pragma once

#include "charts/formulas/ZynChartAdvancedFormula.h"

// Where the value stands between the lowest and the highest of a window.
class CZynChartStochasticFormula : public CZynChartAdvancedFormula
{
    DECLARE_DYNCREATE(CZynChartStochasticFormula)

public:
    CZynChartStochasticFormula();

    void SetRangePeriod(int count, BOOL recalculate = FALSE);
    void SetSmoothingPeriod(int count, BOOL recalculate = FALSE);
    CZynChartValue CalculateValue(int index, CZynChartSeries* source, CZynChartValue& second) override;
    void CopyFrom(const CZynChartBaseFormula& other) override;

    int m_nRangePeriod = 5;
    int m_nSmoothingPeriod = 3;
};
