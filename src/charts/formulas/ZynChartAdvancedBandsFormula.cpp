#include "charts/formulas/ZynChartAdvancedBandsFormula.h"

IMPLEMENT_DYNAMIC(CZynChartAdvancedBandsFormula, CZynChartAdvancedFormula)

CZynChartAdvancedBandsFormula::CZynChartAdvancedBandsFormula() = default;

void CZynChartAdvancedBandsFormula::SetPercent(double percent, BOOL recalculate) {}

CZynChartSeries* CZynChartAdvancedBandsFormula::CreateFormulaSeries(CZynChartVisualObject* chart, const CString& name,
                                                                    CZynChartSeries* source, CZynChartAxis* yAxis,
                                                                    CZynChartAxis* xAxis)
{
    return nullptr;
}

void CZynChartAdvancedBandsFormula::CopyFrom(const CZynChartBaseFormula& other) {}
