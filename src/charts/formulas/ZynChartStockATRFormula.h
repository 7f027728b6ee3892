#pragma once

#include "charts/formulas/ZynChartMAFormula.h"

// The average true range of a stock series.
class CZynChartStockATRFormula : public CZynChartMAFormula
{
    DECLARE_DYNCREATE(CZynChartStockATRFormula)

public:
    explicit CZynChartStockATRFormula(int period = 14, int kind = ZYN_MA_SMOOTHED);

    CZynChartValue GetSourceValue(CZynChartSeries* series, int index, int valueIndex) override;
};
