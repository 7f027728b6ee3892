#include "charts/formulas/ZynChartAdvancedFormula.h"

IMPLEMENT_DYNAMIC(CZynChartAdvancedFormula, CZynChartBaseFormula)

CZynChartAdvancedFormula::CZynChartAdvancedFormula() = default;

CZynChartSeries* CZynChartAdvancedFormula::CreateFormulaSeries(CZynChartVisualObject* chart, const CString& name,
                                                               CZynChartSeries* source, CZynChartAxis* yAxis,
                                                               CZynChartAxis* xAxis)
{
    return nullptr;
}

void CZynChartAdvancedFormula::Update(int count) {}

CZynChartValue CZynChartAdvancedFormula::GetSourceValue(CZynChartSeries* series, int index, int valueIndex)
{
    return {};
}

void CZynChartAdvancedFormula::SetPeriod(int period, BOOL recalculate) {}

void CZynChartAdvancedFormula::Recalculate() {}

void CZynChartAdvancedFormula::CopyFrom(const CZynChartBaseFormula& other) {}
