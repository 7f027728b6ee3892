/*
 * Draws a long series as one scatter or one polyline from the screen points the series keeps,
 * instead of point by point. CalcScreenPositions leaves the calculation to the series, and
 * DrawSeries hands the finished points to the graphics manager in a single call, so the positions
 * have to be calculated first. Markers and data labels are switched off by empty overrides. The
 * legend key is a short line sample.
 */
#include "charts/renderers/ZynLongDataChartImpl.h"

#include <algorithm>

#include "charts/ZynChartVisualObject.h"
#include "charts/legend/ZynChartLegendCell.h"
#include "charts/series/ZynChartLongSeries.h"
#include "graphics/ZynGraphicsManager.h"

IMPLEMENT_DYNCREATE(CZynLongDataChartImpl, CZynBaseChartImpl)

CZynLongDataChartImpl::CZynLongDataChartImpl(CZynChartVisualObject* chart) : CZynBaseChartImpl(chart) {}

void CZynLongDataChartImpl::CalcScreenPositions(CZynGraphicsManager* manager, const CZynRect& area,
                                                CZynChartSeries* series)
{
    if (series)
        series->OnCalcScreenPoints(manager, area);
}

void CZynLongDataChartImpl::DrawSeries(CZynGraphicsManager* manager, const CZynRect&, CZynChartSeries* series)
{
    auto* data = DYNAMIC_DOWNCAST(CZynChartLongSeries, series);
    CZynChartSeriesBrushes brushes;
    // A null series or one of another class gives a null data and with it a null format, so the
    // test of format below covers both. The index is -1 because no single point is meant.
    const CZynChartSeriesFormat* format = data ? data->GetColors(brushes, -1) : nullptr;
    if (!format || !m_pChart || data->GetScreenPoints().IsEmpty())
        return;
    if (data->m_bScatterMode) {
        // The point size is at least 1 before scaling: a minimum distance of 0.25 at a ratio of 2
        // gives 2, not 0.5.
        const double size = std::max(data->m_dblMinPointDistance, 1.0) * GetLargerRatio(m_pChart->m_szScaleRatio);
        if (!brushes[ZynSeriesFill].IsFullyEmpty())
            manager->DrawScatter(data->GetScreenPoints(), brushes[ZynSeriesFill], size);
        return;
    }
    if (brushes[ZynSeriesLine].IsFullyEmpty())
        return;
    // Moved to whole pixels the line would tremble.
    const BOOL snaps = std::exchange(CZynGraphicsManager::m_bSnapLinesToPixels, FALSE);
    const CZynChartLineFormat& line = format->m_seriesFormat.m_outlineFormat;
    const BOOL isPlain = IsDefaultStrokeStyle(line.m_strokeStyle); // then corners have no tips
    manager->DrawLines(data->GetScreenPoints(), brushes[ZynSeriesLine], line.GetScaledWidth(),
                       isPlain ? nullptr : &line.m_strokeStyle);
    // The flag is static and thus shared by all drawing, so it gets back the value it had before.
    // A return between the exchange and this line would leave snapping off for whatever is drawn
    // next.
    CZynGraphicsManager::m_bSnapLinesToPixels = snaps;
}

// Left empty on purpose of the override: the base class version does not run for these series,
// whatever their format asks for.
void CZynLongDataChartImpl::DrawMarkers(CZynGraphicsManager*, CZynChartSeries*, const CZynRect&) {}

void CZynLongDataChartImpl::DrawDataLabels(CZynGraphicsManager*, CZynChartSeries*) {}

// --- Legend

CZynSize CZynLongDataChartImpl::GetLegendKeySize(const CZynChartSeries*, int)
{
    // Without a chart the key keeps its unscaled 28 by 9; at a ratio of 1.5 it becomes 42 by 13.5.
    const CZynSize ratio = m_pChart ? m_pChart->m_szScaleRatio : CZynSize(1, 1);
    return {28 * ratio.cx, 9 * ratio.cy};
}

CZynSize CZynLongDataChartImpl::GetLegendCellKeySize(const CZynChartLegendCellFormat& format, const CZynChartSeries*)
{
    return {28 * format.m_szScaleRatio.cx, 9 * format.m_szScaleRatio.cy};
}

void CZynLongDataChartImpl::DrawLegendKey(CZynGraphicsManager* manager, const CZynRect& rect,
                                          const CZynChartSeriesFormat&, CZynChartSeries* series, int index)
{
    DrawLegendLine(manager, rect, series, index);
}

void CZynLongDataChartImpl::DrawLegendCellKey(CZynGraphicsManager* manager, const CZynRect& rect,
                                              const CZynChartLegendCellFormat& format, CZynChartSeries*)
{
    // Keeps the sample visible and inside its key: at a ratio of 1 a width of 0 is drawn as 1 and
    // a width of 12 as 7.
    DrawLegendCellLine(manager, rect, format,
                       std::clamp(format.m_keyLineFormat.m_dblWidth, 1.0, 7 * GetLargerRatio(format.m_szScaleRatio)));
}
