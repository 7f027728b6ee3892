#include "charts/renderers/ZynSurfaceChart3DImpl.h"

IMPLEMENT_DYNCREATE(CZynSurfaceChart3DImpl, CZynBaseChartImpl)

CZynSurfaceChart3DImpl::CZynSurfaceChart3DImpl(CZynChartVisualObject* chart) : CZynBaseChartImpl(chart) {}

void CZynSurfaceChart3DImpl::DrawCell(CZynEngine3D* engine, OrderEntry& entry, int pass) {}

void CZynSurfaceChart3DImpl::CalcScreenPositions(CZynGraphicsManager* manager, const CZynRect& area,
                                                 CZynChartSeries* series)
{
    CZynBaseChartImpl::CalcScreenPositions(manager, area, series);
}

void CZynSurfaceChart3DImpl::DrawLegendKey(CZynGraphicsManager* manager, const CZynRect& rect,
                                           const CZynChartSeriesFormat& format, CZynChartSeries* series, int index)
{
    CZynBaseChartImpl::DrawLegendKey(manager, rect, format, series, index);
}

void CZynSurfaceChart3DImpl::DrawSeries(CZynGraphicsManager* manager, const CZynRect& area, CZynChartSeries* series) {}

void CZynSurfaceChart3DImpl::Collect3DShapes(CPtrList& back, CPtrList& drawing)
{
    CZynBaseChartImpl::Collect3DShapes(back, drawing);
}
