#include "charts/renderers/ZynBarChartImpl.h"

IMPLEMENT_DYNCREATE(CZynBarChartImpl, CZynBaseChartImpl)

CZynBarChartImpl::CZynBarChartImpl(CZynChartVisualObject* chart) : CZynBaseChartImpl(chart) {}

CZynRect CZynBarChartImpl::CalcBarRect(const CZynPoint& position, const CZynPoint& base, int index, int count,
                                       double width, BOOL vertical)
{
    return {};
}

BOOL CZynBarChartImpl::IsReversedOrder(CZynChartSeries* series)
{
    return FALSE;
}

void CZynBarChartImpl::CalcDataLabelRect(CZynGraphicsManager* manager, CZynChartDataPoint* point,
                                         const CZynRect& plotArea, CZynChartSeries* series, int index)
{
    CZynBaseChartImpl::CalcDataLabelRect(manager, point, plotArea, series, index);
}

void CZynBarChartImpl::DrawLegendKey(CZynGraphicsManager* manager, const CZynRect& rect,
                                     const CZynChartSeriesFormat& format, CZynChartSeries* series, int index)
{
    CZynBaseChartImpl::DrawLegendKey(manager, rect, format, series, index);
}

void CZynBarChartImpl::DrawLegendCellKey(CZynGraphicsManager* manager, const CZynRect& rect,
                                         const CZynChartLegendCellFormat& format, CZynChartSeries* series)
{
    CZynBaseChartImpl::DrawLegendCellKey(manager, rect, format, series);
}

void CZynBarChartImpl::DrawSeries(CZynGraphicsManager* manager, const CZynRect& area, CZynChartSeries* series) {}

void CZynBarChartImpl::CalcDataPointScreenPosition(CZynChartDataPoint* point, const CZynRect& area,
                                                   CZynChartSeries* series, int index)
{
    CZynBaseChartImpl::CalcDataPointScreenPosition(point, area, series, index);
}

CZynPoint CZynBarChartImpl::GetDataLabelAnchor(CZynChartDataPoint* point, CZynChartSeries* series, int index)
{
    return CZynBaseChartImpl::GetDataLabelAnchor(point, series, index);
}

BOOL CZynBarChartImpl::HitTestDataPoint(const CZynPoint& point, CZynChartSeries* series, int index)
{
    return CZynBaseChartImpl::HitTestDataPoint(point, series, index);
}

CZynPoint CZynBarChartImpl::TransformScreenPoint(const CZynPoint& point, CZynChartSeries* series, int index,
                                                 BOOL isDataPoint)
{
    return CZynBaseChartImpl::TransformScreenPoint(point, series, index, isDataPoint);
}
