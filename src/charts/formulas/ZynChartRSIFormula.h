/*
 * Declares a formula that calculates a value for an index of a source series and carries a kind of
 * moving average, simple by default.
 */
#pragma once

#include "charts/formulas/ZynChartAdvancedFormula.h"

// The relative strength index.
class CZynChartRSIFormula : public CZynChartAdvancedFormula
{
    DECLARE_DYNCREATE(CZynChartRSIFormula)

public:
    CZynChartRSIFormula();

    CZynChartValue CalculateValue(int index, CZynChartSeries* source, CZynChartValue& second) override;
    void CopyFrom(const CZynChartBaseFormula& other) override;

    int m_nKind = ZYN_MA_SIMPLE;
};
