/*
 * Builds the bodies of a line series in a three-dimensional chart. Layout makes a box for each
 * point, cut off at the walls, and keeps it as the shape of that point; DrawSeries then draws the
 * kept shapes and reads no data. New bodies therefore need a new layout.
 */
#include "charts/renderers/ZynLineChart3DImpl.h"

#include "charts/ZynChartDiagram3D.h"
#include "charts/ZynChartVisualObject.h"
#include "charts/axes/ZynChartAxis.h"
#include "charts/series/ZynChartSeries.h"

IMPLEMENT_DYNCREATE(CZynLineChart3DImpl, CZynLineChartImpl)

CZynLineChart3DImpl::CZynLineChart3DImpl(CZynChartVisualObject* chart) : CZynLineChartImpl(chart) {}

void CZynLineChart3DImpl::DrawSeries(CZynGraphicsManager*, const CZynRect&, CZynChartSeries*)
{
    Draw3DShapes();
}

// A flat bar to the next point, or a box where points aren't joined.
void CZynLineChart3DImpl::CalcDataPointScreenPosition(CZynChartDataPoint*, const CZynRect&, CZynChartSeries* series,
                                                      int index)
{
    if (!m_pChart || !series)
        return;
    // The old shape goes first, so an early return doesn't leave a body from the last layout.
    series->SetDataPointShape3D(nullptr, index);
    CZynChartAxis* depthAxis = series->GetRelatedAxis(2);
    if (!m_pChart->GetDiagram3D() || !series->GetRelatedAxis(0) || !depthAxis ||
        series->IsDataPointScreenPointsEmpty(index))
        return;
    const int count = series->GetLastDrawnPoint() + 1; // the others have no place, or an old one
    const BOOL isJoined = series->GetCurveType() != 0;
    const int emptyMode = series->GetEmptyPointMode();
    BOOL keep = TRUE;
    int next = index + 1;
    if (next < count && series->IsDataPointScreenPointsEmpty(next)) {
        // A gap ends a joined line here; otherwise empty points are skipped. With 4 and 5 empty,
        // point 3 leads on to 6.
        keep = emptyMode != ZynEmptyPointsGap || !isJoined;
        while (keep && next < count && series->IsDataPointScreenPointsEmpty(next))
            ++next;
    }
    // False for a joined point that leads nowhere: the last one, or one before a gap.
    keep = !isJoined || (keep && next < count);

    ProposeDepth(series);
    const double thickness = series->GetDataPointFormatOrDefault(index)->m_dblLine3DWidth * 0.01;
    const double row = GetRowDepth(series, index), depth = ScaleDepth3D(depthAxis->GetUnitSize() / 2);
    const CZynPoint from = series->GetDataPointScreenPoint(index);
    const CZynPoint to = isJoined ? series->GetDataPointScreenPoint(std::min(next, count - 1)) : from;
    // Both are fractions of the way: with a way of 40 and begin at 0.25 the piece starts 10
    // further on. If begin reaches end, nothing is left between the walls.
    const auto [begin, end] = GetPartBetweenWalls(series, from, to);
    if (begin >= end)
        return;
    const CZynPoint way = to - from;
    CZynChartShape3DCube box;
    if (!isJoined)
        box.SetBoxFromRect(
            {from.x - thickness / 2, from.x + thickness / 2, from.y - thickness / 2, from.y + thickness / 2}, row,
            depth);
    else
        box.SetBoxFromSegment(from + way * begin, from + way * end, thickness, row, depth);
    KeepShape3D(box, series, index, keep);
    series->SetDataPointScreenRect(index, box.m_sides[CZynChartShape3DCube::Left].m_rectScreen);
}
