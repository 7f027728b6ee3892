// No formula calculates anything yet: every series that shows one stays empty.

#include "charts/formulas/ZynChartBaseFormula.h"

IMPLEMENT_DYNAMIC(CZynChartBaseFormula, CObject)

CZynChartBaseFormula::CZynChartBaseFormula() = default;

CZynChartBaseFormula::~CZynChartBaseFormula() = default;

void CZynChartBaseFormula::CopyFrom(const CZynChartBaseFormula& other) {}

CZynChartSeries* CZynChartBaseFormula::GetInputSeries(int index) const
{
    return nullptr;
}

int CZynChartBaseFormula::FindInputSeries(const CZynChartSeries* series) const
{
    return -1;
}

void CZynChartBaseFormula::SetInputSeries(CZynChartSeries* series) {}

void CZynChartBaseFormula::AddInputSeries(CZynChartSeries* series) {}

void CZynChartBaseFormula::RemoveInputSeries(const CZynChartSeries* series, CZynChartSeries* successor) {}

void CZynChartBaseFormula::SetSeries(CZynChartSeries* series) {}
