#include "charts/formulas/ZynChartVirtualFormula.h"

IMPLEMENT_DYNCREATE(CZynChartVirtualFormula, CZynChartTrendFormula)

CZynChartVirtualFormula::CZynChartVirtualFormula() = default;

CZynChartValue CZynChartVirtualFormula::GetValueAt(double x)
{
    return {};
}

void CZynChartVirtualFormula::CopyFrom(const CZynChartBaseFormula& other) {}
