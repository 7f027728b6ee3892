#include "charts/renderers/ZynBubbleChartImpl.h"

IMPLEMENT_DYNCREATE(CZynBubbleChartImpl, CZynBaseChartImpl)

CZynBubbleChartImpl::CZynBubbleChartImpl(CZynChartVisualObject* chart) : CZynBaseChartImpl(chart) {}

void CZynBubbleChartImpl::CalcDataLabelRect(CZynGraphicsManager* manager, CZynChartDataPoint* point,
                                            const CZynRect& plotArea, CZynChartSeries* series, int index)
{
    CZynBaseChartImpl::CalcDataLabelRect(manager, point, plotArea, series, index);
}

void CZynBubbleChartImpl::DrawMarker(CZynGraphicsManager* manager, CZynChartSeries* series, int index,
                                     CZynChartDataPoint* point, const CZynChartSeriesFormat& format,
                                     const CZynRect& clip)
{
    CZynBaseChartImpl::DrawMarker(manager, series, index, point, format, clip);
}

void CZynBubbleChartImpl::DrawLegendKey(CZynGraphicsManager* manager, const CZynRect& rect,
                                        const CZynChartSeriesFormat& format, CZynChartSeries* series, int index)
{
    CZynBaseChartImpl::DrawLegendKey(manager, rect, format, series, index);
}

void CZynBubbleChartImpl::DrawLegendCellKey(CZynGraphicsManager* manager, const CZynRect& rect,
                                            const CZynChartLegendCellFormat& format, CZynChartSeries* series)
{
    CZynBaseChartImpl::DrawLegendCellKey(manager, rect, format, series);
}

void CZynBubbleChartImpl::DrawSeries(CZynGraphicsManager* manager, const CZynRect& area, CZynChartSeries* series) {}

void CZynBubbleChartImpl::CalcDataPointScreenPosition(CZynChartDataPoint* point, const CZynRect& area,
                                                      CZynChartSeries* series, int index)
{
    CZynBaseChartImpl::CalcDataPointScreenPosition(point, area, series, index);
}

BOOL CZynBubbleChartImpl::HitTestDataPoint(const CZynPoint& point, CZynChartSeries* series, int index)
{
    return CZynBaseChartImpl::HitTestDataPoint(point, series, index);
}
