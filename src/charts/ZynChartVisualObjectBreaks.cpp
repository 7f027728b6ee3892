// The mark across the plot where an axis leaves values out.

#include <algorithm>

#include "charts/ZynChartVisualObject.h"
#include "charts/axes/ZynChartAxis.h"
#include "graphics/ZynGraphicsManager.h"

namespace
{

// The order counts: Gap and Zigzag bound the accepted styles, and those above Box have shaped
// edges.
enum Style { Gap = 1, Lines = 2, Box = 3, Waves = 4, Zigzag = 5 };

// One edge of the band: every second point lies lower.
CZynPointsArray GetEdge(double from, double to, double across, double amplitude, double half, BOOL isUpright)
{
    CZynPointsArray points;
    double shift = 0;
    // Runs past the end by up to two steps, so the edge spans the full length wherever the last
    // step falls. From 0 to 10 with steps of 4, the points lie at 0, 4, 8, 12 and 16; the caller
    // clips the excess.
    for (double along = from; along <= to + 2 * half; along += half) {
        points.Add(isUpright ? CZynPoint(across + shift, along) : CZynPoint(along, across + shift));
        shift = shift == 0 ? amplitude : 0;
    }
    return points;
}

}

void CZynChartVisualObject::OnDrawScaleBreak(const CZynChartScaleBreakMark& mark)
{
    CZynGraphicsManager* manager = mark.manager;
    if (!manager || !mark.axis || mark.style < Gap || mark.style > Zigzag)
        return;
    CZynRect band = mark.band;
    band.top = std::max(band.top, mark.limit.top);
    if (band.top >= band.bottom)
        return;
    const BOOL isLevel = mark.axis->IsVertical(); // the band runs across the axis
    // The fill runs on over the whole chart, so that gradients go through.
    const auto clear = [&](const CZynRect& rect) {
        if (rect.IsRectEmpty())
            return;
        manager->SetClipRect(rect);
        manager->FillRectangle(m_rect, *mark.fill);
        manager->ReleaseClip();
    };
    const auto drawLine = [&](double x1, double y1, double x2, double y2) {
        manager->DrawLineXY(x1, y1, x2, y2, *mark.line, mark.lineWidth, mark.strokeStyle);
    };

    const double thickness = isLevel ? band.Height() : band.Width();
    // Waves and zigzags need some thickness. At 2 the amplitude below would be 0, and so would the
    // step, and GetEdge would never end; bands up to 3 get plain lines instead.
    switch (mark.style > Box && thickness <= 3 ? int(Lines) : mark.style) {
    case Gap: clear({band.left - 1, band.right + 1, band.top, band.bottom}); return;
    case Lines:
        if (isLevel) {
            clear({band.left - 2, band.right + 2, band.top, band.bottom});
            drawLine(band.left - 0.5, band.top, band.right + 0.5, band.top);
            drawLine(band.left - 0.5, band.bottom, band.right + 0.5, band.bottom);
        } else {
            clear({band.left, band.right, band.top - 2, band.bottom + 2});
            drawLine(band.left, band.top - 0.5, band.left, band.bottom + 0.5);
            drawLine(band.right, band.top - 0.5, band.right, band.bottom + 0.5);
        }
        return;
    case Box:
        clear(band);
        manager->DrawRectangle(band, *mark.line, mark.lineWidth, mark.strokeStyle);
        return;
    }

    // A thickness of 10 gives an amplitude of 4, with steps of 16 for waves and 4 for zigzags.
    const double amplitude = thickness / 2 - 1, half = mark.style == Waves ? amplitude * 4 : amplitude;
    const double from = (isLevel ? band.left : band.top) - 1, to = (isLevel ? band.right : band.bottom) + 1;
    const double near = isLevel ? band.top : band.left, far = (isLevel ? band.bottom : band.right) - 1;
    // Both edges start in the same phase and so run parallel, which keeps the gap equally wide all
    // along.
    CZynPointsArray upper = GetEdge(from, to, near, amplitude, half, !isLevel);
    CZynPointsArray lower = GetEdge(from, to, far, amplitude, half, !isLevel);
    const BOOL isCurve = mark.style == Waves && upper.GetSize() > 2;
    if (isCurve)
        for (CZynPointsArray* edge : {&upper, &lower})
            *edge = CZynSplineGeometry(*edge, CZynSplineGeometry::ChordLength, FALSE).GetPoints();
    // The outline goes along the upper edge and back along the lower one; without the reversal its
    // sides would cross.
    CZynPointsArray back = lower;
    std::reverse(back.begin(), back.end());
    CZynComplexGeometry region;
    region.AddPoints(upper, isCurve);
    region.AddPoints(back, isCurve);

    CZynRect room = band;
    // The far edge swings beyond the band, so the room is widened across it by the amplitude and
    // the line width.
    room.InflateRect(isLevel ? 1 : amplitude + mark.lineWidth, isLevel ? amplitude + mark.lineWidth : 1);
    manager->SetClipGeometry(region);
    manager->FillRectangle(room, *mark.fill);
    manager->ReleaseClip();
    // The strokes are clipped to the room and not to the region, which would cut off the half of
    // each line outside it.
    manager->SetClipRect(room);
    for (const CZynPointsArray* edge : {&upper, &lower})
        manager->DrawGeometry(
            CZynPolygonGeometry(*edge, FALSE, isCurve ? CZynPolygonGeometry::Bezier : CZynPolygonGeometry::Straight),
            *mark.line, mark.lineWidth, mark.strokeStyle);
    manager->ReleaseClip();
}
