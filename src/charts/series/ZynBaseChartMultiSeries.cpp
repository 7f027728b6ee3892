#include "charts/series/ZynBaseChartMultiSeries.h"

IMPLEMENT_DYNCREATE(CZynBaseChartMultiSeries, CZynChartSeries)

CZynBaseChartMultiSeries::CZynBaseChartMultiSeries() = default;

CZynBaseChartMultiSeries::CZynBaseChartMultiSeries(CZynChartVisualObject* chart, int category, int type)
    : CZynChartSeries(chart, category, type)
{
}

CZynBaseChartMultiSeries::~CZynBaseChartMultiSeries() = default;

int CZynBaseChartMultiSeries::AddChildSeries(CZynChartSeries* child)
{
    return -1;
}

CZynChartSeries* CZynBaseChartMultiSeries::GetChildSeries(int index) const
{
    return nullptr;
}
