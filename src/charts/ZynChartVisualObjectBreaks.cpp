#include "charts/ZynChartVisualObject.h"

void CZynChartVisualObject::OnDrawScaleBreak(const CZynChartScaleBreakMark& mark) {}
