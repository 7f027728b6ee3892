#include "charts/series/ZynChartSeries.h"

CZynBaseChartImpl* CZynChartSeries::GetChartImpl()
{
    return nullptr;
}

CZynBaseChartImpl* CZynChartSeries::CreateChartImpl(int category)
{
    return nullptr;
}

BOOL CZynChartSeries::CanChangeCategory(ZynChartCategory category)
{
    return FALSE;
}

CZynChartSeries* CZynChartSeries::ChangeCategory(ZynChartCategory category, ZynChartType type, BOOL recalc, BOOL redraw)
{
    return this;
}
