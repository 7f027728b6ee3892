#include "charts/renderers/ZynPieChartImpl.h"

IMPLEMENT_DYNCREATE(CZynPieChartImpl, CZynPercentChartImpl)

CZynPieChartImpl::CZynPieChartImpl(CZynChartVisualObject* chart, BOOL is3D) : CZynPercentChartImpl(chart, is3D) {}

void CZynPieChartImpl::DrawDataPoint(CZynGraphicsManager* manager, CZynChartDataPoint* point, CZynChartSeries* series,
                                     int index)
{
}

void CZynPieChartImpl::DrawSlice(CZynGraphicsManager* manager, CZynChartDataPoint* point, CZynChartSeries* series,
                                 int index, BOOL exploded, int facesLeftOut)
{
}

CZynSize CZynPieChartImpl::GetLegendKeySize(const CZynChartSeries* series, int index)
{
    return CZynPercentChartImpl::GetLegendKeySize(series, index);
}

CZynSize CZynPieChartImpl::GetLegendCellKeySize(const CZynChartLegendCellFormat& format, const CZynChartSeries* series)
{
    return CZynPercentChartImpl::GetLegendCellKeySize(format, series);
}

void CZynPieChartImpl::DrawLegendKey(CZynGraphicsManager* manager, const CZynRect& rect,
                                     const CZynChartSeriesFormat& format, CZynChartSeries* series, int index)
{
    CZynPercentChartImpl::DrawLegendKey(manager, rect, format, series, index);
}

void CZynPieChartImpl::DrawLegendCellKey(CZynGraphicsManager* manager, const CZynRect& rect,
                                         const CZynChartLegendCellFormat& format, CZynChartSeries* series)
{
    CZynPercentChartImpl::DrawLegendCellKey(manager, rect, format, series);
}

void CZynPieChartImpl::DrawSeries(CZynGraphicsManager* manager, const CZynRect& area, CZynChartSeries* series) {}

BOOL CZynPieChartImpl::HitTestDataPoint(const CZynPoint& point, CZynChartSeries* series, int index)
{
    return CZynPercentChartImpl::HitTestDataPoint(point, series, index);
}

void CZynPieChartImpl::CalcDataLabelRect(CZynGraphicsManager* manager, CZynChartDataPoint* point,
                                         const CZynRect& plotArea, CZynChartSeries* series, int index)
{
    CZynPercentChartImpl::CalcDataLabelRect(manager, point, plotArea, series, index);
}

CZynPoint CZynPieChartImpl::GetDataLabelAnchor(CZynChartDataPoint* point, CZynChartSeries* series, int index)
{
    return CZynPercentChartImpl::GetDataLabelAnchor(point, series, index);
}

void CZynPieChartImpl::CalcDataPointScreenPosition(CZynChartDataPoint* point, const CZynRect& area,
                                                   CZynChartSeries* series, int index)
{
    CZynPercentChartImpl::CalcDataPointScreenPosition(point, area, series, index);
}
