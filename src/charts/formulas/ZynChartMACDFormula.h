#pragma once

#include "charts/formulas/ZynChartAdvancedFormula.h"

// The difference of two exponential averages.
class CZynChartMACDFormula : public CZynChartAdvancedFormula
{
    DECLARE_DYNCREATE(CZynChartMACDFormula)

public:
    explicit CZynChartMACDFormula(int fast = 12, int slow = 26, BOOL percentage = FALSE);

    void SetPeriods(int fast, int slow, BOOL recalculate = FALSE);
    CZynChartValue CalculateValue(int index, CZynChartSeries* source, CZynChartValue& second) override;
    void CopyFrom(const CZynChartBaseFormula& other) override;

    int m_nFastPeriod = 12;
    int m_nSlowPeriod = 26;
    BOOL m_bPercentage = FALSE;
    double m_dblFastSmoothing = 2 / 13.0;
    double m_dblSlowSmoothing = 2 / 27.0;
};
