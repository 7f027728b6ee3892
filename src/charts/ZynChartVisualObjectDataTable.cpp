#include "charts/ZynChartVisualObject.h"

void CZynChartVisualObject::OnDrawDataTable(CZynGraphicsManager* manager, const CZynRect& rect, double headerWidth) {}

void CZynChartVisualObject::OnDrawDataTableRowHeader(CZynGraphicsManager* manager, const CZynRect& rect,
                                                     CZynChartSeries* series, int row)
{
}

void CZynChartVisualObject::OnDrawDataTableCell(CZynGraphicsManager* manager, const CZynRect& rect,
                                                CZynChartSeries* series, int index, int row)
{
}
