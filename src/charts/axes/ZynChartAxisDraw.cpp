#include "charts/axes/ZynChartAxis.h"

void CZynChartAxis::OnDraw(CZynGraphicsManager* manager, const CZynRect& rect) {}

void CZynChartAxis::OnDrawAxisLine(CZynGraphicsManager* manager) {}

void CZynChartAxis::OnDrawMajorGridLines(CZynGraphicsManager* manager, const CZynRect& rect) {}

void CZynChartAxis::OnDrawMinorGridLines(CZynGraphicsManager* manager, const CZynRect& rect) {}

void CZynChartAxis::OnDrawAxisLabels(CZynGraphicsManager* manager, const CZynRect& rect) {}

void CZynChartAxis::OnFillInterlace(CZynGraphicsManager* manager, const CZynRect& rect) {}

void CZynChartAxis::OnDrawScrollBar(CZynGraphicsManager* manager, const CZynRect& rect) {}

void CZynChartAxis::DrawScrollBar(CZynGraphicsManager* manager) {}
