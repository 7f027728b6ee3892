#include "charts/ZynChartVisualObject.h"

void CZynChartVisualObject::ArrangeDataLabels(CZynGraphicsManager* manager) {}

CRect CZynChartVisualObject::CalcLabelRect(const CZynPoint& anchor, const CSize& size, int angle, int distance,
                                           BOOL horizontalOnly)
{
    return {};
}
