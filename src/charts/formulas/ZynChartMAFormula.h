#pragma once

#include "charts/formulas/ZynChartAdvancedFormula.h"

// A moving average.
class CZynChartMAFormula : public CZynChartAdvancedFormula
{
    DECLARE_DYNCREATE(CZynChartMAFormula)

public:
    explicit CZynChartMAFormula(int kind = ZYN_MA_SIMPLE, int period = 14);

    CZynChartValue CalculateValue(int index, CZynChartSeries* source, CZynChartValue& second) override;
    void CopyFrom(const CZynChartBaseFormula& other) override;

    int m_nKind = ZYN_MA_SIMPLE;
};
