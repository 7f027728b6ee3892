#include "charts/renderers/ZynPyramidChartImpl.h"

IMPLEMENT_DYNCREATE(CZynPyramidChartImpl, CZynPercentChartImpl)

CZynPyramidChartImpl::CZynPyramidChartImpl(CZynChartVisualObject* chart, BOOL is3D) : CZynPercentChartImpl(chart, is3D)
{
    m_bInvertedOrder = TRUE;
}

void CZynPyramidChartImpl::DrawDataPoint(CZynGraphicsManager* manager, CZynChartDataPoint* point,
                                         CZynChartSeries* series, int index)
{
}

void CZynPyramidChartImpl::DrawSlice(CZynGraphicsManager* manager, CZynChartSeries* series, int index) {}

void CZynPyramidChartImpl::CalcDataPointScreenPosition(CZynChartDataPoint* point, const CZynRect& area,
                                                       CZynChartSeries* series, int index)
{
    CZynPercentChartImpl::CalcDataPointScreenPosition(point, area, series, index);
}

CZynPoint CZynPyramidChartImpl::GetDataLabelAnchor(CZynChartDataPoint* point, CZynChartSeries* series, int index)
{
    return CZynPercentChartImpl::GetDataLabelAnchor(point, series, index);
}

void CZynPyramidChartImpl::CalcDataLabelRect(CZynGraphicsManager* manager, CZynChartDataPoint* point,
                                             const CZynRect& plotArea, CZynChartSeries* series, int index)
{
    CZynPercentChartImpl::CalcDataLabelRect(manager, point, plotArea, series, index);
}

BOOL CZynPyramidChartImpl::HitTestDataPoint(const CZynPoint& point, CZynChartSeries* series, int index)
{
    return CZynPercentChartImpl::HitTestDataPoint(point, series, index);
}

void CZynPyramidChartImpl::DrawLegendKey(CZynGraphicsManager* manager, const CZynRect& rect,
                                         const CZynChartSeriesFormat& format, CZynChartSeries* series, int index)
{
    CZynPercentChartImpl::DrawLegendKey(manager, rect, format, series, index);
}

void CZynPyramidChartImpl::DrawLegendCellKey(CZynGraphicsManager* manager, const CZynRect& rect,
                                             const CZynChartLegendCellFormat& format, CZynChartSeries* series)
{
    CZynPercentChartImpl::DrawLegendCellKey(manager, rect, format, series);
}
