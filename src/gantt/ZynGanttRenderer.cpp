/*
 * Paints items and links on a device context that the caller hands over in a
 * CZynGanttItemDrawData, along with the bar, the clip rectangle and the colours. DrawItem picks
 * one of three looks; DrawShadow reuses the bracket and diamond shapes, so an override of either
 * changes body and shadow together. Translucent layers go through DrawTranslucent and stay within
 * clipRect. Links come as routes that count from the corner of the source's bar and are drawn one
 * segment at a time.
 */
#include "gantt/ZynGanttRenderer.h"

#include <algorithm>

#include "core/ZynCommonTools.h"
#include "core/ZynSystemInfo.h"
#include "drawing/ZynAlphaDC.h"
#include "drawing/ZynGdiPainter.h"
#include "drawing/ZynSelectors.h"
#include "gantt/ZynGanttItem.h"
#include "gantt/ZynGanttItemStorage.h"
#include "theme/ZynVisualManager.h"

IMPLEMENT_DYNCREATE(CZynGanttRenderer, CObject)

namespace
{

// For the window that is drawn on.
int S(int pixels)
{
    return CZynCommonTools::ScaleByDpi(pixels, nullptr);
}

// Draws over the part of the rectangle that is being painted; what it leaves stays as it was.
template <class Draw>
void DrawTranslucent(const CZynGanttItemDrawData& data, const CRect& rect, double opacity, Draw draw)
{
    // An empty clipRect, which a new CZynGanttItemDrawData has, leaves no overlap, and nothing is
    // drawn.
    CRect area;
    if (!area.IntersectRect(rect, data.clipRect))
        return;
    CZynAlphaDC dc(*data.dc, area, opacity);
    draw(dc);
}

// Collects a shape as a GDI path and then clips to it. Calls between the constructor and Close are
// recorded, not painted; after Close, painting reaches only the inside of the shape.
class PathClip
{
public:
    explicit PathClip(CDC& dc) : m_dc(dc), m_saved(&dc) { dc.BeginPath(); }
    void Close()
    {
        m_dc.EndPath();
        // RGN_AND narrows the clip region in force; RGN_COPY would replace it and let the fill
        // spill out of the part being painted.
        m_dc.SelectClipPath(RGN_AND);
    }

private:
    CDC& m_dc;
    SavedDC m_saved;
};

}

CZynGanttItemDrawData::CZynGanttItemDrawData(CZynGanttItem* item, CDC* dc)
    : item(item), dc(dc), fillColor(SystemInfo().m_clrBtnFace), progressColor(SystemInfo().m_clrBtnShadow),
      borderColor(SystemInfo().m_clrWindowFrame)
{
}

void CZynGanttRenderer::DrawItem(CZynGanttItemDrawData& data)
{
    // The order counts: an item that is both milestone and group is drawn as a milestone, here as
    // in DrawShadow.
    if (data.item->IsMilestone())
        DrawMilestone(data);
    else if (data.item->IsGroup())
        DrawGroup(data);
    else
        DrawTask(data);
}

void CZynGanttRenderer::DrawShadow(CZynGanttItemDrawData& data)
{
    constexpr double Faint = 0.12;
    CRect rect = data.barRect;
    if (data.item->IsSelected())
        return;
    if (data.item->IsMilestone()) {
        rect.OffsetRect(S(4), S(2));
        return DrawTranslucent(data, rect, Faint, [&](CDC& dc) {
            CZynPenSelector pen(dc, data.fillColor);
            CZynBrushSelector brush(dc, data.fillColor);
            DrawDiamond(dc, rect);
        });
    }
    if (data.item->IsGroup()) {
        rect.OffsetRect(S(4), S(3));
        return DrawTranslucent(data, rect, Faint, [&](CDC& dc) {
            PathClip shape(dc);
            DrawGroupShape(dc, CRect(rect.left, rect.top, rect.right + 1, rect.bottom + 1));
            shape.Close();
            dc.FillSolidRect(rect, data.fillColor);
        });
    }
    constexpr int Smallest = 7, Depth = 5;
    rect.OffsetRect(-1, -1);
    if (rect.Width() >= Smallest && rect.Height() >= Smallest)
        CZynGdiPainter(*data.dc).DrawShadow(rect, Depth, 100, 64);
}

// The part that is done, and the rest.
void CZynGanttRenderer::FillParts(CZynGanttItemDrawData& data, const CRect& rect, double shade, BOOL divided)
{
    CZynVisualManager* theme = CZynVisualManager::GetInstance();
    const double progress = data.item->GetProgress();
    const int done = int(progress * rect.Width());
    // A part of a pixel or less is not drawn by itself; the whole bar takes one colour. On tiny
    // bars the progress decides: 2 pixels at 0.6 give done = 1, and 0.6 > 0.5 picks the progress
    // colour.
    if (done >= rect.Width() - 1 || done <= 1) {
        const BOOL isDone = done > 1 || progress > 0.5;
        return theme->FillGanttBar(data.item, data.dc, rect, isDone ? data.progressColor : data.fillColor, shade);
    }
    CRect left = rect, right = rect;
    left.right = right.left = rect.left + done;
    theme->FillGanttBar(data.item, data.dc, left, data.progressColor, shade);
    // The line takes the first column of the rest: 80 pixels at 0.25 give 20 done, 1 of line and
    // 59 to go.
    if (divided)
        data.dc->FillSolidRect(right.left++, rect.top, 1, rect.Height(), data.borderColor);
    theme->FillGanttBar(data.item, data.dc, right, data.fillColor, shade);
}

void CZynGanttRenderer::DrawTask(CZynGanttItemDrawData& data)
{
    CRect inner = data.barRect;
    inner.DeflateRect(1, 1);
    if (!inner.IsRectEmpty())
        FillParts(data, inner, 0.6, TRUE);
    CZynPenSelector pen(*data.dc, data.borderColor);
    // The outline comes last and must not fill, or RoundRect would cover the parts just painted.
    CZynBrushSelector hollow(*data.dc);
    data.dc->RoundRect(data.barRect, CPoint(S(6), S(6)));
}

void CZynGanttRenderer::DrawGroup(CZynGanttItemDrawData& data)
{
    {
        // The clip has to end with this block: the outline runs along the edge of the shape, where
        // the clip would cut into it.
        PathClip shape(*data.dc);
        DrawGroupShape(*data.dc, data.barRect);
        shape.Close();
        FillParts(data, data.barRect, 0.36, FALSE);
    }
    CZynPenSelector pen(*data.dc, data.borderColor);
    DrawGroupShape(*data.dc, data.barRect);
}

void CZynGanttRenderer::DrawMilestone(CZynGanttItemDrawData& data)
{
    CZynPenSelector pen(*data.dc, data.borderColor);
    // A diamond is not divided; at 0.99 it still has the fill colour.
    CZynBrushSelector brush(*data.dc, data.item->GetProgress() >= 1 ? data.progressColor : data.fillColor);
    DrawDiamond(*data.dc, data.barRect);
}

void CZynGanttRenderer::DrawSelection(CZynGanttItemDrawData& data)
{
    const BOOL isMilestone = data.item->IsMilestone();
    CRect rect = data.barRect;
    rect.InflateRect(S(isMilestone ? 4 : 3), S(isMilestone ? 4 : 3));
    DrawTranslucent(data, rect, 0.37, [&](CDC& dc) {
        CZynPenSelector pen(dc, data.borderColor);
        CZynBrushSelector brush(dc, data.fillColor);
        const int corner = std::min(rect.Height(), 10);
        if (isMilestone)
            DrawDiamond(dc, rect);
        else
            dc.RoundRect(rect, CPoint(corner, corner));
    });
}

// --- Shapes

void CZynGanttRenderer::DrawGroupShape(CDC& dc, const CRect& rect)
{
    // Lines only, ending where they began, so that the same calls serve as an outline and as a
    // path for PathClip.
    const int left = rect.left, right = rect.right, top = rect.top + 1, bottom = rect.bottom - 1;
    int y = (top + bottom) / 2;
    // Short bars have flatter feet.
    y = std::max(y, bottom - std::max(0, (right - left - 1) / 2));
    // Each foot is a slope as wide as it is high. A bar of 40 by 20 gets feet of 9; at a width of
    // 9 they shrink to 4, so that they don't cross. At a width of 2 the foot is 0 and a plain box
    // remains.
    const int foot = bottom - y;
    dc.MoveTo(left, bottom);
    if (foot > 0) {
        dc.LineTo(left + foot, y);
        dc.LineTo(right - foot, y);
    }
    for (const CPoint& point : {CPoint(right, bottom), CPoint(right, top), CPoint(left, top), CPoint(left, bottom)})
        dc.LineTo(point);
}

void CZynGanttRenderer::DrawDiamond(CDC& dc, const CRect& rect)
{
    const CPoint center = rect.CenterPoint();
    // Only the height counts, so the diamond is as wide as it is tall on any bar: a height of 20
    // gives 9 pixels each way.
    const int extent = rect.Height() / 2 - 1;
    const POINT corners[] = {{center.x - extent, center.y},
                             {center.x, center.y - extent},
                             {center.x + extent, center.y},
                             {center.x, center.y + extent}};
    dc.Polygon(corners, 4);
}

// --- Links

void CZynGanttRenderer::DrawConnection(CZynGanttItemDrawData& data, const CZynGanttConnection& link)
{
    CZynPenSelector pen(*data.dc, data.fillColor);
    CZynBrushSelector brush(*data.dc, data.fillColor);
    const CPoint corner = data.barRect.TopLeft();
    for (size_t i = 1; i < link.route.size(); ++i)
        DrawConnectionSegment(data, corner + link.route[i - 1], corner + link.route[i], i == 1,
                              i + 1 == link.route.size());
}

void CZynGanttRenderer::DrawConnectionSegment(CZynGanttItemDrawData& data, CPoint from, CPoint to, BOOL first,
                                              BOOL last)
{
    const int distance = std::max(std::abs(from.x - to.x), std::abs(from.y - to.y)); // lines are level or upright
    if (distance < 1)
        return;
    CDC& dc = *data.dc;
    // LineTo leaves out its end pixel. Drawn backwards, a segment paints the corner it leads to
    // and leaves out the one that the segment before has painted.
    dc.MoveTo(to);
    dc.LineTo(from);
    if (first && distance > 4)
        dc.Rectangle(from.x, from.y - 1, from.x + 2, from.y + 2);
    if (!last || distance < 6)
        return;
    const int length = S(4), side = S(2);
    // One of the two is 0, so swapping them gives the direction across the line. Going down to
    // (50, 30) without scaling, base is (50, 26) and the other corners are (52, 26) and (48, 26).
    const int dx = from.x < to.x ? 1 : from.x > to.x ? -1 : 0, dy = dx ? 0 : from.y < to.y ? 1 : -1;
    const CPoint base(to.x - dx * length, to.y - dy * length);
    const POINT arrow[] = {to, {base.x + dy * side, base.y + dx * side}, {base.x - dy * side, base.y - dx * side}};
    dc.Polygon(arrow, 3);
}
