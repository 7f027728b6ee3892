/*
 * Finds out which part of an axis lies under a point and describes it in a hit record. HitTest
 * goes through the parts in a fixed order, limited by the mask, and the first match wins where
 * areas overlap. It relies on rectangles and line ends that layout and drawing have stored, so
 * these must be up to date. Grid lines are asked for separately and depend on the last drawing.
 */
#include <cmath>

#include "charts/ZynChartVisualObject.h"
#include "charts/axes/ZynChartAxis.h"
#include "graphics/GeometryMath.h"

// Returns TRUE in any case, so a caller can report and return in one statement. The record may be
// null if just the answer is wanted.
BOOL CZynChartAxis::ReportHit(CZynChartHitInfo* hit, DWORD kind, int index, double distance) const
{
    if (hit) {
        hit->m_nHitKind = kind;
        hit->m_nIndex1 = axisId;
        hit->m_nIndex2 = index;
        hit->m_dblValue1 = distance;
    }
    return TRUE;
}

BOOL CZynChartAxis::HitTest(const CZynPoint& point, CZynChartHitInfo* hit, DWORD mask)
{
    // Breaks come before the test for visibility, so they are found on a hidden axis too. With a
    // single segment there is no break to look for.
    if ((mask & ZynChartHitScaleBreak) && GetVisibleSegmentCount() > 1 && GetAxisPlotRect().PtInRect(point)) {
        CZynChartAxisScaleBreak found;
        int index = -1;
        if (GetScaleBreakAtPoint(point, found, index)) {
            ReportHit(hit, ZynChartHitScaleBreak, index, found.fromValue);
            if (hit)
                hit->m_dblValue2 = found.toValue;
            return TRUE;
        }
    }
    if (!IsAxisVisible())
        return FALSE;
    if ((mask & ZynChartHitAxisName) && titleShown && !titleRect.IsRectEmpty() && titleRect.PtInRect(point))
        return ReportHit(hit, ZynChartHitAxisName);
    if ((mask & ZynChartHitAxis) && HitTestAxisLabels(point))
        return ReportHit(hit, ZynChartHitAxis);

    if (IsScrollBarVisible()) {
        // The thumb lies within the bar and has to be tested first. At its two ends the record
        // gets the distance from the point to the edge: 103 on a thumb that starts at 100 gives 3.
        // The start of an upright thumb is its bottom.
        if ((mask & ZynChartHitScrollThumb) && !thumbRect.IsRectEmpty() && thumbRect.PtInRect(point)) {
            const BOOL vertical = IsVertical();
            if (!thumbStartHandleRect.IsRectEmpty() && thumbStartHandleRect.PtInRect(point))
                return ReportHit(hit, ZynChartHitScrollThumb, 0,
                                 vertical ? thumbRect.bottom - point.y : point.x - thumbRect.left);
            if (!thumbEndHandleRect.IsRectEmpty() && thumbEndHandleRect.PtInRect(point))
                return ReportHit(hit, ZynChartHitScrollThumb, 1,
                                 vertical ? point.y - thumbRect.top : thumbRect.right - point.x);
            return ReportHit(hit, ZynChartHitScrollThumb);
        }
        if ((mask & ZynChartHitScrollBar) && !scrollBarRect.IsRectEmpty() && scrollBarRect.PtInRect(point))
            return ReportHit(hit, ZynChartHitScrollBar);
    }
    if ((mask & ZynChartHitAxis) && (HitTestAxisLine(point, 4) || HitTestAxisShape(point)))
        return ReportHit(hit, ZynChartHitAxis);

    // The gap between two parts of a split axis.
    if (!(mask & ZynChartHitPaneDivider) || (startOffsetPercent == 0 && endOffsetPercent == 0) || !ownerChart ||
        !ownerChart->m_bEnableAxisResize)
        return FALSE;
    const CZynRect pane = GetAxisPlotRect();
    const BOOL vertical = IsVertical();
    if (vertical ? point.x < pane.left || point.x > pane.right : point.y < pane.top || point.y > pane.bottom)
        return FALSE;
    // Both distances are positive outside the pane. With its top at 200, a point at y = 196 lies 4
    // beyond the end of an upright axis. Index 1 stands for the end, 0 for the start.
    const double beyondEnd = vertical ? pane.top - point.y : point.x - pane.right;
    const double beforeStart = vertical ? point.y - pane.bottom : pane.left - point.x;
    const double margin = partHitMargin + GetAxisPartGap();
    if (endOffsetPercent != 0 && beyondEnd >= 0 && beyondEnd <= margin)
        return ReportHit(hit, ZynChartHitPaneDivider, 1);
    if (startOffsetPercent != 0 && beforeStart >= 0 && beforeStart <= margin)
        return ReportHit(hit, ZynChartHitPaneDivider, 0);
    return FALSE;
}

BOOL CZynChartAxis::HitTestGridLines(const CZynPoint& point, CZynChartHitInfo* hit)
{
    if (!IsAxisVisible())
        return FALSE;
    const auto hits = [&point](const std::vector<CRect>& lines) {
        for (const CRect& line : lines)
            if (CZynRect(line).PtInRect(point))
                return true;
        return false;
    };
    // Major lines go first, as minor ones may lie on the same values.
    if (majorGridShown && hits(majorGridRects))
        return ReportHit(hit, ZynChartHitGridLine, 1);
    if (minorGridShown && hits(minorGridRects))
        return ReportHit(hit, ZynChartHitGridLine, 0);
    return FALSE;
}

BOOL CZynChartAxis::HitTestAxisLine(const CZynPoint& point, double tolerance)
{
    return IsAxisVisible() && IsPointNearSegment(lineStart, lineEnd, point, tolerance) == ZynSegmentHit;
}

BOOL CZynChartAxis::HitTestAxisShape(const CZynPoint& point)
{
    return HitTestAxisLine(point, GetMajorTickLength());
}

BOOL CZynChartAxis::HitTestAxisLabels(const CZynPoint& point)
{
    return HasLabels() && !labelsRect.IsRectEmpty() && labelsRect.PtInRect(point);
}
