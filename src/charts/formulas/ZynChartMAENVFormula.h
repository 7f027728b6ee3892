#pragma once

#include "charts/formulas/ZynChartAdvancedBandsFormula.h"

// An envelope of a moving average.
class CZynChartMAENVFormula : public CZynChartAdvancedBandsFormula
{
    DECLARE_DYNCREATE(CZynChartMAENVFormula)

public:
    explicit CZynChartMAENVFormula(int kind = ZYN_MA_SIMPLE, int period = 20, double percent = 2.5,
                                   double bandValue = 0.1);

    CZynChartValue CalculateValue(int index, CZynChartSeries* source, CZynChartValue& second) override;
    void CopyFrom(const CZynChartBaseFormula& other) override;

    int m_nKind = ZYN_MA_SIMPLE;

protected:
    void PlaceResult(int index, CZynChartSeries* source, CZynChartValue& value, CZynChartValue& second) override;
};
