/*
 * Declares the common base of band formulas, which adds a width and an opacity to the period and
 * output settings of its base class.
 */
#pragma once

#include "charts/formulas/ZynChartAdvancedFormula.h"

// A band on both sides of an average.
class CZynChartAdvancedBandsFormula : public CZynChartAdvancedFormula
{
    DECLARE_DYNAMIC(CZynChartAdvancedBandsFormula)

public:
    CZynChartAdvancedBandsFormula();

    void SetPercent(double percent, BOOL recalculate = FALSE);
    // A multiplier of 2 is stored as 200 percent.
    void SetMultiplier(double multiplier, BOOL recalculate = FALSE) { SetPercent(multiplier * 100, recalculate); }
    CZynChartSeries* CreateFormulaSeries(CZynChartVisualObject* chart, const CString& name, CZynChartSeries* source,
                                         CZynChartAxis* yAxis = nullptr, CZynChartAxis* xAxis = nullptr) override;
    void CopyFrom(const CZynChartBaseFormula& other) override;

    // 100 percent is a multiplier of 1.
    double m_dblPercent = 100;
    double m_dblBandValue = 0.1; // the opacity of the band
};
