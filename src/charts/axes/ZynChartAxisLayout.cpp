#include "charts/axes/ZynChartAxis.h"

void CZynChartAxis::SetVertical(BOOL vertical) {}

void CZynChartAxis::SwapDirection() {}

int CZynChartAxis::GetMajorTickLength(BOOL scaled) const
{
    return 0;
}

int CZynChartAxis::GetMinorTickLength(BOOL scaled) const
{
    return 0;
}

double CZynChartAxis::GetAxisThickness() const
{
    return 0;
}

void CZynChartAxis::SetScaleRatio(const CZynSize& ratio) {}

double CZynChartAxis::GetCrossValue(BOOL inScreen)
{
    return 0;
}

void CZynChartAxis::CalcAxisPos(const CZynRect& area, BOOL keepPrevious) {}

void CZynChartAxis::UpdateAxisPos(const CZynRect& area) {}

void CZynChartAxis::CalcLabelsRect(const CZynRect& area) {}

void CZynChartAxis::AdjustPlotArea(CZynRect& area, const CZynRect& outer) {}

void CZynChartAxis::CalcTitleRect(CZynGraphicsManager* manager, CZynRect& area, const CZynRect& outer, BOOL secondPass)
{
}

CZynRect CZynChartAxis::GetBounds(BOOL withLabels, BOOL withTicks, BOOL withScrollBar)
{
    return {};
}

CZynRect CZynChartAxis::GetAxisPlotRect()
{
    return {};
}
