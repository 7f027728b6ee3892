#include "charts/formulas/ZynChartTransitionFormula.h"

IMPLEMENT_DYNCREATE(CZynChartTransitionFormula, CZynChartBaseFormula)

CZynChartTransitionFormula::CZynChartTransitionFormula() = default;

void CZynChartTransitionFormula::Recalculate() {}

void CZynChartTransitionFormula::CopyFrom(const CZynChartBaseFormula& other) {}
