#include "charts/series/ZynBaseChartMultiSeries.h"

#include "charts/series/ZynChartErrorBarsSeries.h"

IMPLEMENT_DYNCREATE(CZynBaseChartMultiSeries, CZynChartSeries)

CZynBaseChartMultiSeries::CZynBaseChartMultiSeries() = default;

CZynBaseChartMultiSeries::CZynBaseChartMultiSeries(CZynChartVisualObject* chart, int category, int type)
    : CZynChartSeries(chart, category, type)
{
}

CZynBaseChartMultiSeries::~CZynBaseChartMultiSeries() = default;

void CZynBaseChartMultiSeries::SetChart(CZynChartVisualObject* chart)
{
    CZynChartSeries::SetChart(chart);
    for (const auto& child : m_arChildSeries)
        child->SetChart(chart);
}

int CZynBaseChartMultiSeries::AddChildSeries(CZynChartSeries* child)
{
    if (!child)
        return -1;
    child->m_pParentSeries = this;
    m_arChildSeries.emplace_back(child);
    return int(m_arChildSeries.size()) - 1;
}

CZynChartSeries* CZynBaseChartMultiSeries::GetChildSeries(int index) const
{
    return index >= 0 && index < int(m_arChildSeries.size()) ? m_arChildSeries[index].get() : nullptr;
}
