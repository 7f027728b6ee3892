#pragma once

#include "charts/formulas/ZynChartAdvancedFormula.h"

// The lowest value of a window.
class CZynChartMinFormula : public CZynChartAdvancedFormula
{
    DECLARE_DYNCREATE(CZynChartMinFormula)

public:
    explicit CZynChartMinFormula(int period = 14);

    CZynChartValue CalculateValue(int index, CZynChartSeries* source, CZynChartValue& second) override;
};
