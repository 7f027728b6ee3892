/*
 * Declares a moving average envelope that averages true ranges and lies around the prices chosen
 * by m_nSource.
 */
#pragma once

#include "charts/formulas/ZynChartMAENVFormula.h"

// The average true range on both sides of the prices.
class CZynChartStockATRBandsFormula : public CZynChartMAENVFormula
{
    DECLARE_DYNCREATE(CZynChartStockATRBandsFormula)

public:
    explicit CZynChartStockATRBandsFormula(int source = FromClose, int period = 14, double multiplier = 2,
                                           double bandValue = 0.1);

    // FromHigh, FromLow and FromClose keep the order of the child series, because PlaceResult
    // computes the child's number from them. FromSeries takes the value of the stock series
    // itself.
    enum Source { FromSeries = 0, FromHigh = 1, FromLow = 2, FromClose = 3, FromHighAndLow = 4 };

    CZynChartValue CalculateValue(int index, CZynChartSeries* source, CZynChartValue& second) override;
    void Recalculate() override;
    void Update(int count = -1) override;
    CZynChartValue GetSourceValue(CZynChartSeries* series, int index, int valueIndex) override;
    void CopyFrom(const CZynChartBaseFormula& other) override;

    int m_nSource = FromClose;

protected:
    void PlaceResult(int index, CZynChartSeries* source, CZynChartValue& value, CZynChartValue& second) override;
};
