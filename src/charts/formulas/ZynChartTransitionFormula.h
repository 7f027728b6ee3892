/*
 * Declares the ways of combining and the formula that applies them across its input series, with a
 * virtual method and a callback as ways to compute a point differently.
 */
#pragma once

#include "charts/formulas/ZynChartBaseFormula.h"

enum ZynTransitionType {
    ZYN_TRANSITION_NONE = -1,
    ZYN_TRANSITION_SUM = 0,
    ZYN_TRANSITION_DIFFERENCE = 1,
    ZYN_TRANSITION_MAXIMUM = 2,
    ZYN_TRANSITION_MINIMUM = 3,
    ZYN_TRANSITION_PRODUCT = 4,
    ZYN_TRANSITION_QUOTIENT = 5,
    ZYN_TRANSITION_AVERAGE = 6,
    ZYN_TRANSITION_ABSOLUTE_DIFFERENCE = 7,
};

// Each point is made from the points of several series.
class CZynChartTransitionFormula : public CZynChartBaseFormula
{
    DECLARE_DYNCREATE(CZynChartTransitionFormula)

public:
    CZynChartTransitionFormula();

    using Callback = CZynChartValueArray (*)(const std::vector<CZynChartValueArray>& inputs, int index,
                                             CZynChartSeries* series, int userData);

    // Returning TRUE makes the array the whole content of the point, and neither the callback nor
    // the transition type is used for it. FALSE discards what was written to the array.
    virtual BOOL OnCalculatePoint(const std::vector<CZynChartValueArray>& inputs, int index,
                                  CZynChartValueArray& values)
    {
        return FALSE;
    }
    void Recalculate() override;
    void CopyFrom(const CZynChartBaseFormula& other) override;

    Callback m_pfnCallback = nullptr;
    int m_nTransitionType = ZYN_TRANSITION_NONE;

private:
    CZynChartValue CombineValues(const std::vector<CZynChartValueArray>& inputs) const;
};
