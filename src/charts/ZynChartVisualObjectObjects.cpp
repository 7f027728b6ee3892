#include "charts/ZynChartVisualObject.h"

void CZynChartVisualObject::AddChartObject(CZynChartObject* object, BOOL redraw) {}

void CZynChartVisualObject::RemoveChartObject(CZynChartObject* object, BOOL redraw) {}

void CZynChartVisualObject::RemoveAllChartObjects() {}

void CZynChartVisualObject::RemoveAllAttachedObjects() {}

BOOL CZynChartVisualObject::AddRelatedLegend(CZynChartLegendVisualObject* legend)
{
    return FALSE;
}

void CZynChartVisualObject::RemoveRelatedLegend(CZynChartLegendVisualObject* legend, BOOL redraw) {}

void CZynChartVisualObject::UpdateRelatedLegends() {}
