#include "charts/legend/ZynChartLegendCell.h"

IMPLEMENT_DYNCREATE(CZynChartLegendCell, CObject)

CZynChartLegendCellFormat::CZynChartLegendCellFormat() = default;

CZynChartLegendCell::CZynChartLegendCell() = default;

CZynChartLegendCell::CZynChartLegendCell(CZynChartVisualObject* chart, CZynChartSeries* series, int dataPoint, int kind)
    : m_nKind(kind), m_pChart(chart), m_pSeries(series), m_nDataPoint(dataPoint)
{
    UpdateFormat();
}

void CZynChartLegendCell::Reset() {}

void CZynChartLegendCell::SetScaleRatio(const CZynSize& ratio) {}

void CZynChartLegendCell::OnDraw(CZynGraphicsManager* manager, const CZynRect& rect) {}

CZynSize CZynChartLegendCell::CalcSize(CZynGraphicsManager* manager)
{
    return {};
}

void CZynChartLegendCell::UpdateFormat() {}

CZynSize CZynChartLegendCell::OnCalcCustomSize(CZynGraphicsManager* manager)
{
    return {};
}

void CZynChartLegendCell::OnFillBackground(CZynGraphicsManager* manager, const CZynRect& rect) {}

void CZynChartLegendCell::OnDrawCustom(CZynGraphicsManager* manager, const CZynRect& rect) {}
