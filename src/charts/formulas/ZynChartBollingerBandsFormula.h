#pragma once

#include "charts/formulas/ZynChartAdvancedBandsFormula.h"

class CZynChartBollingerBandsFormula : public CZynChartAdvancedBandsFormula
{
    DECLARE_DYNCREATE(CZynChartBollingerBandsFormula)

public:
    explicit CZynChartBollingerBandsFormula(double multiplier = 2, int period = 20, double bandValue = 0.1);

    CZynChartValue CalculateValue(int index, CZynChartSeries* source, CZynChartValue& second) override;
};
