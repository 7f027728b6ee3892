/*
 * Draws each point of a percent series as a band cut from a pyramid or funnel, flat or with depth,
 * and finds the places of its labels and hits. All of it comes from screen points stored in the
 * series: 2 and 3 are corners of the figure, and 1 holds where the band begins and ends, measured
 * down from the top of the figure. They have to be set before these methods can give a result.
 * Labels outside and the hit test share one outline, built from the same depth, skew and span as
 * the drawing.
 */
#include "charts/renderers/ZynPyramidChartImpl.h"

#include <algorithm>
#include <cmath>

#include "charts/ZynChartVisualObject.h"
#include "charts/series/ZynChartPyramidSeries.h"
#include "graphics/SectionGeometry.h"
#include "graphics/ZynGraphicsManager.h"

IMPLEMENT_DYNCREATE(CZynPyramidChartImpl, CZynPercentChartImpl)

CZynPyramidChartImpl::CZynPyramidChartImpl(CZynChartVisualObject* chart, BOOL is3D) : CZynPercentChartImpl(chart, is3D)
{
    m_bInvertedOrder = TRUE;
}

// --- Drawing

void CZynPyramidChartImpl::DrawDataPoint(CZynGraphicsManager* manager, CZynChartDataPoint*, CZynChartSeries* series,
                                         int index)
{
    // The data point is not passed on, since the slice reads its colours and places from the
    // series by index.
    DrawSlice(manager, series, index);
}

// The whole figure that the band is cut from, not the band itself, which
// CalcDataPointScreenPosition works out.
CZynRect CZynPyramidChartImpl::GetFigure(CZynChartSeries& series, int index)
{
    const CZynPoint topLeft = series.GetDataPointScreenPoint(index, 2);
    const CZynPoint bottomRight = series.GetDataPointScreenPoint(index, 3);
    return {topLeft.x, bottomRight.x, topLeft.y, bottomRight.y};
}

// A share of the height: 200 high with 20 percent gives 40. Callers take 0 to mean flat, so a
// percentage of 0 looks flat in 3D too.
double CZynPyramidChartImpl::GetDepth(const CZynChartPyramidSeries& series, const CZynRect& figure) const
{
    return Is3D() ? figure.Height() * series.m_nDepthPercent / 100 : 0;
}

// Half the width times the sine of the rotation: 200 wide at 30 degrees gives 50, and a negative
// angle the same to the other side. The drawing and the outline both have to use this value, or
// hits and labels leave the shape.
static double GetSkew(const CZynChartPyramidSeries& series, const CZynRect& figure)
{
    return figure.Width() / 2 * std::sin(series.m_dblRotation * 3.14159265358979323846 / 180);
}

void CZynPyramidChartImpl::DrawSlice(CZynGraphicsManager* manager, CZynChartSeries* series, int index)
{
    auto* pyramid = DYNAMIC_DOWNCAST(CZynChartPyramidSeries, series);
    CZynChartSeriesBrushes brushes;
    // A null format stands for three cases at once: another kind of series, no manager, or no
    // colours.
    const CZynChartSeriesFormat* format = pyramid && manager ? series->GetColors(brushes, index) : nullptr;
    if (!format || series->IsDataPointScreenPointsEmpty(index))
        return;
    const CZynChartLineFormat& outline = format->m_seriesFormat.m_outlineFormat;
    const double width = outline.GetScaledWidth();
    // Without a width the line gets an empty brush. That one is a temporary, kept alive by the
    // reference until the function ends.
    const CZynBrush &fill = brushes[ZynSeriesFill], &line = width > 0 ? brushes[ZynSeriesLine] : CZynBrush();
    const CZynRect figure = GetFigure(*series, index);
    const CZynPoint span = series->GetDataPointScreenPoint(index, 1);
    const double depth = GetDepth(*pyramid, figure);
    if (depth <= 0) {
        manager->DrawPyramidFlat(figure, fill, line, span.x, span.y, width, &outline.m_strokeStyle);
        return;
    }
    // Copies, because MakeDarker changes the brush it is called on, and the plain fill is still
    // needed beside them.
    CZynBrush shaded = fill, lid = fill;
    shaded.MakeDarker(0.3);
    lid.MakeDarker(0.1);
    manager->DrawPyramid(figure, depth, shaded, fill, line, GetSkew(*pyramid, figure), span.x, span.y,
                         pyramid->m_bFunnel, lid, width, &outline.m_strokeStyle);
}

void CZynPyramidChartImpl::DrawLegendKey(CZynGraphicsManager* manager, const CZynRect& rect,
                                         const CZynChartSeriesFormat&, CZynChartSeries* series, int index)
{
    // The key is a plain box, not a small pyramid, and is coloured by series and index; the format
    // passed in is not used.
    DrawLegendBox(manager, rect, series, index);
}

void CZynPyramidChartImpl::DrawLegendCellKey(CZynGraphicsManager* manager, const CZynRect& rect,
                                             const CZynChartLegendCellFormat& format, CZynChartSeries*)
{
    DrawLegendCellBox(manager, rect, format);
}

// --- Places

void CZynPyramidChartImpl::CalcDataPointScreenPosition(CZynChartDataPoint*, const CZynRect&, CZynChartSeries* series,
                                                       int index)
{
    // Cleared first, so that a point without places does not keep the rectangle of an earlier
    // layout.
    series->SetDataPointScreenRect(index, {});
    if (series->IsDataPointScreenPointsEmpty(index))
        return;
    CZynRect band = GetFigure(*series, index);
    const CZynPoint span = series->GetDataPointScreenPoint(index, 1);
    // The bottom has to come first, as both edges are measured from the top of the figure. With a
    // top of 100 and a span from 30 to 80 the band reaches from 130 to 180; in the other order the
    // bottom would be 210.
    band.bottom = band.top + span.y;
    band.top += span.x;
    series->SetDataPointScreenRect(index, band);
}

// Takes the same values as DrawSlice, and has to follow when those change. It does not check for
// empty points, so callers have to.
SectionOutline CZynPyramidChartImpl::GetOutline(CZynChartPyramidSeries& series, int index)
{
    const CZynRect figure = GetFigure(series, index);
    const CZynPoint span = series.GetDataPointScreenPoint(index, 1);
    const double depth = GetDepth(series, figure);
    return PyramidSection(figure, depth, GetSkew(series, figure), span.x, span.y, depth > 0, series.m_bFunnel)
        .GetOutline();
}

// Labels with an angle to the left stand there, the others at the right.
static BOOL IsAtLeft(CZynChartSeries* series, int index)
{
    // So -10 and 190 are at the left, 0 and 179 at the right.
    const double angle = series->GetDataPointLabelAngle(index);
    return angle < 0 || angle >= 180;
}

CZynPoint CZynPyramidChartImpl::GetDataLabelAnchor(CZynChartDataPoint* point, CZynChartSeries* series, int index)
{
    auto* pyramid = DYNAMIC_DOWNCAST(CZynChartPyramidSeries, series);
    if (!point || !pyramid)
        return {};
    const int position = series->GetDataPointFormatOrDefault(index)->m_dataLabelFormat.m_options.m_nPosition;
    // Labels within the band are tied to the middle of its rectangle. Only the two outside
    // positions need the outline, whose side points lie on the slanted edge.
    if (position != CZynChartDataLabelOptions::Automatic && position != CZynChartDataLabelOptions::OutsideEnd)
        return series->GetDataPointScreenRect(index).CenterPoint();
    const SectionOutline outline = GetOutline(*pyramid, index);
    return IsAtLeft(series, index) ? outline.left : outline.right;
}

void CZynPyramidChartImpl::CalcDataLabelRect(CZynGraphicsManager* manager, CZynChartDataPoint* point,
                                             const CZynRect& plotArea, CZynChartSeries* series, int index)
{
    using Options = CZynChartDataLabelOptions;
    CZynSize size;
    CZynPoint anchor;
    auto* pyramid = DYNAMIC_DOWNCAST(CZynChartPyramidSeries, series);
    // Fills in size and anchor; when it fails there is no label to place.
    if (!pyramid || !PrepareDataLabel(manager, point, plotArea, series, index, size, anchor))
        return;
    const double distance = series->GetDataPointLabelDistance(index);
    const CZynRect slice = series->GetDataPointScreenRect(index);
    const int position = series->GetDataPointFormatOrDefault(index)->m_dataLabelFormat.m_options.m_nPosition;
    switch (position) {
    case Options::InsideEnd:
    case Options::InsideBase: {
        // Inside, the distance is a percentage of the height of the band, while outside it is a
        // length. A band 80 high with a distance of 10 moves the label by 8. A label 20 high can
        // move by 60 at most, and one higher than the band stays at the edge.
        const double away = slice.Height() * distance / 100, room = std::max(slice.Height() - size.cy, 0.0);
        const double top = std::min(away, room);
        const CZynPoint corner(slice.CenterPoint().x - size.cx / 2,
                               position == Options::InsideEnd ? slice.top + top : slice.bottom - top - size.cy);
        const CZynRect label(corner, size);
        PlaceDataLabel(label, label.CenterPoint(), series, index);
        break;
    }
    case Options::Automatic:
    case Options::OutsideEnd: {
        const BOOL atLeft = IsAtLeft(series, index);
        // With the anchor at 300, a distance of 10 and a width of 50, a label at the left covers
        // 240 to 290, and one at the right begins at 310.
        double left = atLeft ? anchor.x - distance - size.cx : anchor.x + distance;
        if (pyramid->m_bRendererOption) {
            // In a column at the edge, all beginning at the same place.
            const CZynRect cell = series->GetAxesRect();
            // At the right the cached size of the series replaces the width of this label, which
            // would give each label another left edge. The height still follows the anchor.
            left = atLeft ? cell.left + distance : cell.right - distance - series->GetCachedSize().cx;
        }
        PlaceDataLabel({CZynPoint(left, anchor.y - size.cy / 2), size}, anchor, series, index);
        break;
    }
    // The base gets the original arguments and works out size and anchor by itself.
    default: CZynPercentChartImpl::CalcDataLabelRect(manager, point, plotArea, series, index); break;
    }
}

BOOL CZynPyramidChartImpl::HitTestDataPoint(const CZynPoint& point, CZynChartSeries* series, int index)
{
    auto* pyramid = DYNAMIC_DOWNCAST(CZynChartPyramidSeries, series);
    if (!pyramid)
        return CZynPercentChartImpl::HitTestDataPoint(point, series, index);
    const CZynChartDataPoint* dataPoint = series->GetDataPointAt(index);
    // The check for empty points has to come before the outline, which reads them. The outline
    // follows the slanted sides, so a corner of the band's rectangle outside them is no hit.
    return dataPoint && dataPoint->HasValues() && !series->IsDataPointScreenPointsEmpty(index) &&
           GetOutline(*pyramid, index).Contains(point);
}
