/*
 * Draws the points of a funnel series as sections with a neck and gives the outline of the same
 * sections. Both take the figure, the depth, the neck and the span from the same places, so a
 * change to one has to be made in the other. The second screen point holds the two numbers of the
 * span, not a place.
 */
#include "charts/renderers/ZynFunnelChartImpl.h"

#include "charts/ZynChartVisualObject.h"
#include "charts/series/ZynChartFunnelSeries.h"
#include "graphics/SectionGeometry.h"
#include "graphics/ZynGraphicsManager.h"

IMPLEMENT_DYNCREATE(CZynFunnelChartImpl, CZynPyramidChartImpl)

CZynFunnelChartImpl::CZynFunnelChartImpl(CZynChartVisualObject* chart, BOOL is3D) : CZynPyramidChartImpl(chart, is3D)
{
    // These fields belong to the base class, so they can be set only after its constructor has
    // run.
    m_bInvertedOrder = FALSE;
    m_bFunnel = TRUE;
}

void CZynFunnelChartImpl::DrawDataPoint(CZynGraphicsManager* manager, CZynChartDataPoint*, CZynChartSeries* series,
                                        int index)
{
    DrawFunnelSlice(manager, series, index);
}

void CZynFunnelChartImpl::DrawFunnelSlice(CZynGraphicsManager* manager, CZynChartSeries* series, int index)
{
    auto* funnel = DYNAMIC_DOWNCAST(CZynChartFunnelSeries, series);
    CZynChartSeriesBrushes brushes;
    // Stays null for another type of series or without a manager, so the next test covers these
    // cases too.
    const CZynChartSeriesFormat* format = funnel && manager ? series->GetColors(brushes, index) : nullptr;
    if (!format || series->IsDataPointScreenPointsEmpty(index))
        return;
    const CZynChartLineFormat& outline = format->m_seriesFormat.m_outlineFormat;
    const double width = outline.GetScaledWidth();
    const CZynRect figure = GetFigure(*series, index);
    const CZynPoint span = series->GetDataPointScreenPoint(index, 1);
    CZynBrush lid = brushes[ZynSeriesFill];
    lid.MakeDarker(0.2);
    // The series keeps half the width of the neck: 15 is passed on as 30. Without an outline width
    // the line gets an empty brush.
    manager->DrawSideShape(figure, GetDepth(*funnel, figure), funnel->m_dblNeckHeight, 2 * funnel->m_dblNeckHalfWidth,
                           brushes[ZynSeriesFill], width > 0 ? brushes[ZynSeriesLine] : CZynBrush(), span.x, span.y,
                           lid, width, &outline.m_strokeStyle);
}

SectionOutline CZynFunnelChartImpl::GetOutline(CZynChartPyramidSeries& series, int index)
{
    const auto* funnel = DYNAMIC_DOWNCAST(CZynChartFunnelSeries, &series);
    if (!funnel)
        return CZynPyramidChartImpl::GetOutline(series, index);
    const CZynRect figure = GetFigure(series, index);
    const CZynPoint span = series.GetDataPointScreenPoint(index, 1);
    return FunnelSection(figure, GetDepth(series, figure), funnel->m_dblNeckHeight, 2 * funnel->m_dblNeckHalfWidth,
                         span.x, span.y)
        .GetOutline();
}
