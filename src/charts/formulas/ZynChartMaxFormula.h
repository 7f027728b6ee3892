#pragma once

#include "charts/formulas/ZynChartAdvancedFormula.h"

// The highest value of a window.
class CZynChartMaxFormula : public CZynChartAdvancedFormula
{
    DECLARE_DYNCREATE(CZynChartMaxFormula)

public:
    explicit CZynChartMaxFormula(int period = 14);

    CZynChartValue CalculateValue(int index, CZynChartSeries* source, CZynChartValue& second) override;
};
