#include "charts/series/ZynChartSeries.h"

#include "charts/formulas/ZynChartBaseFormula.h"
#include "charts/renderers/ZynBaseChartImpl.h"
#include "charts/series/ZynChartErrorBarsSeries.h"
#include "charts/shapes3d/ZynChartShape3D.h"

IMPLEMENT_DYNCREATE(CZynChartSeries, CZynVisualDataObject)

CZynChartSeries::CZynChartSeries() = default;

CZynChartSeries::CZynChartSeries(CZynChartVisualObject* chart, int category, int type)
    : m_chartCategory(category), m_chartType(type), m_pChart(chart)
{
}

CZynChartSeries::CZynChartSeries(CZynChartVisualObject* chart, const CString& name, const CZynColor& color,
                                 int category, int type)
    : CZynChartSeries(chart, category, type)
{
    m_strName = name;
    SetSeriesColor(color);
}

CZynChartSeries::~CZynChartSeries() = default;

void CZynChartSeries::CopyFrom(const CZynChartSeries& source) {}

void CZynChartSeries::GetName(CString& name) const
{
    name = m_strName;
}

void CZynChartSeries::SetChart(CZynChartVisualObject* chart) {}

void CZynChartSeries::SetScaleRatio(const CZynSize& ratio) {}
