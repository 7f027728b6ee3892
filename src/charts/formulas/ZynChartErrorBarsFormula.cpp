#include "charts/formulas/ZynChartErrorBarsFormula.h"

IMPLEMENT_DYNCREATE(CZynChartErrorBarsFormula, CZynChartBaseFormula)

CZynChartErrorBarsFormula::CZynChartErrorBarsFormula() = default;

void CZynChartErrorBarsFormula::Recalculate() {}

void CZynChartErrorBarsFormula::CopyFrom(const CZynChartBaseFormula& other) {}
