/*
 * Converts between values and positions on the screen and turns drags, wheel steps and finger
 * gestures into zooming, panning and resizing of axes. A flat chart changes the ranges of its
 * axes, while a 3D chart changes only the zoom and offset of its diagram. Each drag has a begin,
 * perhaps tracking steps, and an end, with its state kept in members in between. A selection runs
 * from OnStartZoomSelection over tracking to OnEndZoomSelection; ZoomToSelection then reads the
 * rectangle that is left behind. Axis changes can reach the owner, who may destroy the chart, so
 * such loops check a weak reference.
 */
#include <algorithm>
#include <cmath>

#include "charts/ZynChartDiagram3D.h"
#include "charts/ZynChartVisualObject.h"
#include "charts/axes/ZynChartAxis.h"
#include "charts/objects/ZynChartObject.h"
#include "charts/series/ZynChartSeries.h"
#include "core/ZynGestures.h"

void CZynChartVisualObject::SetThumbnailMode(BOOL on, DWORD flags)
{
    // Only a real change touches the fonts. A second call with TRUE would otherwise save the size
    // that is already reduced, and the full size would be lost.
    if (m_bThumbnail != on) {
        // A factor below 0.01 counts as not set and becomes two thirds, so a size of 12 shrinks to
        // 8.
        const double factor = m_dblThumbnailFontFactor < 0.01 ? 2 / 3.0 : m_dblThumbnailFontFactor;
        if (on)
            m_fSavedFontSize = m_textFormatAux.GetFontSize();
        m_textFormatAux.SetFontSize(on ? float(m_fSavedFontSize * factor) : m_fSavedFontSize);
        for (CZynChartAxis* axis : GetAxes())
            axis->SetThumbnailMode(on, factor);
        for (const auto& object : m_lstChartObjects)
            object->SetThumbnailMode(on, factor);
    }
    m_bThumbnail = on;
    m_dwThumbnailFlags = flags;
    if (m_pDiagram3D)
        m_pDiagram3D->m_szMargins = {};
    SetDirty(TRUE);
}

// Returns the position of one point in the plot. Without both axes the result is the origin and
// isEmpty stays FALSE, so a caller can't tell that case by the flag.
CZynPoint CZynChartVisualObject::CalcScreenPoint(const CZynChartValueArray& values, int index, BOOL& isEmpty,
                                                 const CZynChartSeries* series)
{
    CZynChartAxis* xAxis = series ? series->GetRelatedAxis(0) : nullptr;
    CZynChartAxis* yAxis = series ? series->GetRelatedAxis(1) : nullptr;
    isEmpty = FALSE;
    if (!xAxis || !yAxis)
        return {};

    const BOOL in3D = IsChart3D();
    CZynChartValue y = GetValueAt(values, ZYN_CHART_VALUE_Y), x = GetValueAt(values, ZYN_CHART_VALUE_X);
    if (y.IsEmpty() && series->GetEmptyPointMode()) {
        isEmpty = TRUE;
        return {};
    }
    if (x.IsEmpty() || xAxis->IsIndexedMode()) {
        // An indexed axis counts from 0, but a missing X value on another axis counts from 1: the
        // point with index 2 lies at 2 on the first and at 3 on the second.
        x = xAxis->IsIndexedMode() ? index : index + 1;
        // The points come in from the first one.
        const int style = series->IsAnimating() ? series->GetAnimationStyle() : ZynAnimationNone;
        if (in3D && (style == ZynAnimationFromLeft || style == ZynAnimationFromRight))
            x = std::max(xAxis->shownMin, series->GetAnimationProgress() * x.m_dblValue);
    }
    if (in3D)
        ClampToAxisRange(yAxis, y);

    const double xPoint = xAxis->ValueToPoint(x.m_dblValue), yPoint = yAxis->ValueToPoint(y.m_dblValue);
    // For horizontal bars the X axis stands upright, so its position becomes the y of the point.
    CZynPoint point = xAxis->IsVertical() ? CZynPoint(yPoint, xPoint) : CZynPoint(xPoint, yPoint);
    if (CZynChartAxis* zAxis = in3D ? series->GetRelatedAxis(2) : nullptr) {
        CZynChartValue z = GetValueAt(values, ZYN_CHART_VALUE_Z);
        if (z.IsEmpty()) {
            const BOOL isStacked = IsStackedType(series->m_chartType);
            // Rows in depth count from 1. Series that are not stacked, or share a single row, go
            // by their place among the visible ones, so a hidden series leaves no gap. Stacked
            // ones go by their group, which puts a whole stack in one row: group 0 lies at 1.
            z = 1 + (IsSingleRow3D() || !isStacked ? FindSeriesIndex(series, TRUE) : series->m_nStackGroup);
        }
        point.z = zAxis->ValueToPoint(z.m_dblValue);
    }
    return point;
}

// Nothing is drawn through the walls: no value behind a fixed end, and none that still grows towards the lowest mark.
void CZynChartVisualObject::ClampToAxisRange(const CZynChartAxis* axis, CZynChartValue& value) const
{
    // A range that is empty or the wrong way round gives nothing to limit to, so the value stays.
    if (!IsChart3D() || !axis || !axis->clampsValues3D || axis->shownMin >= axis->shownMax)
        return;
    if (value.m_dblValue < axis->shownMin)
        value = axis->shownMin;
    if (value.m_dblValue > axis->shownMax)
        value = axis->shownMax;
}

CZynRect CZynChartVisualObject::GetZoomRect() const
{
    CZynRect rect(m_ptSelStart.x, m_ptSelEnd.x, m_ptSelStart.y, m_ptSelEnd.y);
    // The mouse may have been dragged up or to the left, so the edges are put in order first.
    rect.NormalizeRect();
    // When only one direction is selected, the other one spans the whole axes area, whatever the
    // mouse did there.
    if (m_selectionFormat.m_nDirection == CZynChartSelectionFormat::Horizontal) {
        rect.top = m_rectAxesArea.top;
        rect.bottom = m_rectAxesArea.bottom;
    } else if (m_selectionFormat.m_nDirection == CZynChartSelectionFormat::Vertical) {
        rect.left = m_rectAxesArea.left;
        rect.right = m_rectAxesArea.right;
    }
    return rect;
}

// Returns one entry for each axis, found by its axisId. Axes that are skipped leave their entry
// empty, and callers have to test for that. The entries that are filled carry their axis in
// m_pData.
CZynChartValueArray CZynChartVisualObject::ScreenToValues(const CZynPoint& point, int rounding, BOOL selectedAxesOnly,
                                                          BOOL ignoreCenter)
{
    CZynChartValueArray values(m_arAxes.size());
    const int direction = m_selectionFormat.m_nDirection;
    for (CZynChartAxis* axis : GetAxes()) {
        if (!axis->rangeComputed)
            continue;
        if (selectedAxesOnly) {
            CArray<CZynRect, const CZynRect&> panes;
            const CZynRect zoom = GetZoomRect(), pane = axis->CollectPlotRects(panes);
            const BOOL meets =
                zoom.left < pane.right && zoom.right > pane.left && zoom.top < pane.bottom && zoom.bottom > pane.top;
            // A horizontal selection says nothing about vertical axes, and the other way round, so
            // those are skipped.
            if (!meets || direction == (axis->IsVertical() ? int(CZynChartSelectionFormat::Horizontal)
                                                           : int(CZynChartSelectionFormat::Vertical)))
                continue;
        }
        int mode = rounding;
        // On a reversed axis any rounding that was asked for is replaced by one that depends on
        // ignoreCenter. An axis that isn't numeric is rounded even if none was asked for:
        // ZoomToSelection passes TRUE for one corner and FALSE for the other, so one is rounded
        // down and the other up.
        if (axis->isReversed && mode != RoundNone)
            mode = ignoreCenter ? RoundUp : RoundDown;
        else if (mode == RoundNone && !axis->IsNumeric())
            mode = ignoreCenter ? RoundDown : RoundUp;
        values[axis->axisId] = axis->PointToValue(point, mode);
        values[axis->axisId].m_pData = axis;
    }
    return values;
}

void CZynChartVisualObject::RefreshSeries()
{
    SetDirtySeries();
    SetDirty(TRUE, TRUE);
}

// --- The rectangle

void CZynChartVisualObject::OnStartZoomSelection(const CZynPoint& point)
{
    // Both ends are set first, because GetZoomRect reads them.
    m_ptSelStart = m_ptSelEnd = point;
    const CZynRect rect = GetZoomRect();
    if (m_selectionFormat.m_nDirection == CZynChartSelectionFormat::Horizontal) {
        m_ptSelStart.y = rect.top;
        m_ptSelEnd.y = rect.bottom;
    } else if (m_selectionFormat.m_nDirection == CZynChartSelectionFormat::Vertical) {
        m_ptSelStart.x = rect.left;
        m_ptSelEnd.x = rect.right;
    }
    m_bSelecting = TRUE;
}

void CZynChartVisualObject::OnTrackZoomSelection(const CZynPoint& point, BOOL redraw)
{
    // The first move starts the selection if nobody has done so, so a caller need not send the
    // start separately.
    if (!m_bSelecting) {
        OnStartZoomSelection(point);
        return;
    }
    m_ptSelEnd = point;
    // The start already lies on the top edge, so pinning the end to the bottom keeps the full
    // height.
    if (m_selectionFormat.m_nDirection == CZynChartSelectionFormat::Horizontal)
        m_ptSelEnd.y = m_rectAxesArea.bottom;
    else if (m_selectionFormat.m_nDirection == CZynChartSelectionFormat::Vertical)
        m_ptSelEnd.x = m_rectAxesArea.right;
    if (redraw)
        Redraw();
}

void CZynChartVisualObject::OnEndZoomSelection(const CZynPoint& point)
{
    // The end is taken as it is, without pinning; GetZoomRect replaces the direction that does not
    // count. Both points stay after the selection has ended, so that it can still be zoomed to.
    m_ptSelEnd = point;
    m_bSelecting = FALSE;
}

void CZynChartVisualObject::OnStartPan(const CZynPoint& point)
{
    if (!m_bEnablePan)
        return;
    // Each axis remembers where the drag began, as each turns the distance into values of its own.
    for (CZynChartAxis* axis : GetAxes())
        axis->dragPoint = point;
    m_ptPanStart = m_ptPanLast = point;
    m_bPanning = TRUE;
}

// --- The divider between parts of an axis

BOOL CZynChartVisualObject::BeginAxisResize(int axisId, BOOL atEnd, const CZynPoint& start)
{
    // A drag that was still open is dropped, even if the new one is refused below.
    m_axisResize = {};
    CZynChartAxis* axis = GetChartAxis(axisId);
    if (!axis || !m_bEnableAxisResize)
        return FALSE;
    CZynChartAxis* neighbour = atEnd ? axis->previousPart : axis->nextPart;
    if (!neighbour)
        return FALSE;
    // Keeps the offsets of both parts as they are now, so that EndAxisResize can put them back.
    m_axisResize = {axis,
                    neighbour,
                    atEnd,
                    start,
                    {axis->startOffsetPercent, axis->endOffsetPercent},
                    {neighbour->startOffsetPercent, neighbour->endOffsetPercent}};
    return TRUE;
}

BOOL CZynChartVisualObject::TrackAxisResize(const CZynPoint& point)
{
    // Bound by reference, so writing to last below changes m_axisResize itself.
    auto& [axis, neighbour, atEnd, last, offsets, neighbourOffsets] = m_axisResize;
    if (!m_bEnableAxisResize || !axis)
        return FALSE;
    const CZynPoint offset = point - last;
    // Both parts are asked before either moves. If only one moved, there would be a gap or an
    // overlap between them.
    if (!axis->CanResize(offset, atEnd) || !neighbour->CanResize(offset, !atEnd))
        return FALSE;
    axis->UpdateAxisOffsets(offset, atEnd, m_rectAxesArea);
    neighbour->UpdateAxisOffsets(offset, !atEnd, m_rectAxesArea);
    // Moves on only when the step was accepted. After a refusal the next offset is still measured
    // from the last accepted place.
    last = point;
    SetDirty(TRUE, TRUE);
    return TRUE;
}

BOOL CZynChartVisualObject::EndAxisResize(BOOL restore)
{
    // Ends the drag in any case. TRUE is returned only if there was a drag and its offsets were
    // put back.
    const AxisResize drag = std::exchange(m_axisResize, {});
    if (!restore || !drag.axis)
        return FALSE;
    drag.axis->startOffsetPercent = drag.offsets[0];
    drag.axis->endOffsetPercent = drag.offsets[1];
    drag.neighbour->startOffsetPercent = drag.neighbourOffsets[0];
    drag.neighbour->endOffsetPercent = drag.neighbourOffsets[1];
    SetDirty(TRUE, TRUE);
    return TRUE;
}

// --- The thumb of a scroll bar

BOOL CZynChartVisualObject::BeginThumbDrag(int axisId)
{
    // A drag that is under way goes on with its own axis, whichever one is asked for here.
    if (m_bThumbDragging)
        return TRUE;
    CZynChartAxis* axis = GetChartAxis(axisId);
    m_bThumbDragging = axis && m_bEnableScroll && axis->IsScrollBarVisible();
    m_pThumbAxis = m_bThumbDragging ? axis : nullptr;
    return m_bThumbDragging;
}

BOOL CZynChartVisualObject::EndThumbDrag()
{
    m_bThumbDragging = FALSE;
    m_pThumbAxis = nullptr;
    return FALSE;
}

BOOL CZynChartVisualObject::BeginThumbEndDrag(int axisId, int end, const CZynPoint& start, double grabOffset)
{
    if (m_thumbEndDrag.axis)
        return TRUE;
    CZynChartAxis* axis = GetChartAxis(axisId);
    // Pulling at an end of the thumb changes the zoom, so zooming must be enabled; moving the
    // whole thumb asks for scrolling instead.
    if (!axis || !m_bEnableZoom || !axis->thumbHandles || !axis->IsScrollBarVisible())
        return FALSE;
    m_thumbEndDrag = {axis, end, start, grabOffset};
    return TRUE;
}

void CZynChartVisualObject::EndThumbEndDrag()
{
    m_thumbEndDrag = {};
    SetDirty(TRUE, TRUE);
}

BOOL CZynChartVisualObject::IsDraggingThumbEnd(const CZynChartAxis* axis) const
{
    // While nothing is dragged the stored axis is null, so a null argument must not count as a
    // match.
    return axis && m_thumbEndDrag.axis == axis;
}

// --- Zoom

void CZynChartVisualObject::ZoomDiagram(const CZynRect& rect, BOOL out)
{
    const double factor = m_mouseConfig.m_nZoomFactor3D;
    // A factor of zero or less would divide by zero or turn the zoom around.
    if (!m_pDiagram3D || factor <= 0)
        return;
    // What lay in the middle of the rectangle comes to the middle of the diagram.
    const double zoom = out ? m_pDiagram3D->m_dblZoom / factor : m_pDiagram3D->m_dblZoom * factor;
    const double growth = zoom / m_pDiagram3D->m_dblZoom;
    const CZynPoint middle = m_rectPlotArea.CenterPoint(), wanted = rect.CenterPoint();
    CZynPoint& offset = m_pDiagram3D->m_ptOffset;
    // The offset is scaled along with the zoom. With a zoom of 1, a factor of 2, no offset, the
    // middle at 200 and the rectangle's centre at 250, x becomes (0 + 200 - 250) * 2 = -100.
    offset.x = (offset.x + middle.x - wanted.x) * growth;
    offset.y = (offset.y + middle.y - wanted.y) * growth;
    m_pDiagram3D->SetZoom(zoom);
    SetDirty(TRUE, TRUE);
}

void CZynChartVisualObject::ZoomToSelection(BOOL zoomOut)
{
    const CZynRect rect = GetZoomRect();
    // A click without a drag leaves an empty rectangle and must not zoom.
    if (!m_bEnableZoom || rect.Width() == 0 || rect.Height() == 0)
        return;
    if (IsChart3D()) {
        ZoomDiagram(rect, zoomOut);
        return;
    }
    // Values grow upwards.
    const CZynChartValueArray from = ScreenToValues({rect.left, rect.bottom}, RoundNone, TRUE, TRUE);
    const CZynChartValueArray to = ScreenToValues({rect.right, rect.top}, RoundNone, TRUE, FALSE);
    std::vector<CZynChartAxisValue> minima(from.size()), maxima(from.size());
    for (size_t i = 0; i < from.size() && i < to.size(); ++i) {
        // The axis is not part of the selection; its places in minima and maxima stay as
        // constructed.
        if (from[i].IsEmpty() || to[i].IsEmpty())
            continue;
        auto* axis = static_cast<CZynChartAxis*>(from[i].m_pData);
        // On a reversed axis the two corners come in the opposite order.
        double low = std::min(from[i].m_dblValue, to[i].m_dblValue);
        double high = std::max(from[i].m_dblValue, to[i].m_dblValue);
        const double width = high - low, shown = axis->shownMax - axis->shownMin,
                     all = axis->scrollMax - axis->scrollMin;
        if (zoomOut && shown > 0) {
            // Widens the range around the middle of the selection. With a step of 1, 0 to 100
            // shown and 40 to 60 selected, wider is 100 * (1 + 0.2) = 120 and the new range is -10
            // to 110.
            const double wider = shown * (m_mouseConfig.m_nZoomStep + width / shown);
            low += (width - wider) / 2;
            high = low + wider;
        } else if (width <= 0 || (width < all && all / width > axis->zoomLimit)) {
            low = axis->shownMin;
            high = axis->shownMax;
        }
        minima[i] = {axis, FALSE, low};
        maxima[i] = {axis, FALSE, high};
    }
    // The new ranges of all axes are handed over in one call.
    SetAxesRanges(minima, maxima);
}

void CZynChartVisualObject::ZoomByStep(int steps, const CZynPoint& point)
{
    if (!m_bEnableZoom || steps == 0)
        return;
    if (IsChart3D()) {
        constexpr double Smallest = 0.1;
        // The step gets smaller as the factor grows: with a factor of 2 each step adds 0.1, so
        // three steps back from 1 give 0.7. The lower limit keeps the zoom from reaching zero or
        // going below it.
        if (m_pDiagram3D && m_mouseConfig.m_nZoomFactor3D > 0)
            m_pDiagram3D->SetZoom(
                std::max(Smallest, m_pDiagram3D->m_dblZoom + steps / (5.0 * m_mouseConfig.m_nZoomFactor3D)));
        SetDirty(TRUE, TRUE);
        return;
    }
    const WeakRef<CZynChartVisualObject> self(this); // the owner hears of each axis
    for (CZynChartAxis* axis : GetAxes()) {
        // Tested before the axis is touched, since the Zoom of the one before may have ended the
        // chart.
        if (!self)
            return;
        if (!axis->rangeComputed)
            continue;
        CArray<CZynRect, const CZynRect&> panes;
        CZynRect area = axis->CollectPlotRects(panes);
        // The scroll bar belongs to the area of its axis, so turning the wheel over it zooms, too.
        if (axis->IsScrollBarVisible())
            area.UnionRect(area, axis->scrollBarRect);
        const CZynRect over = axis->IsZoomOverAxisOnly() ? axis->GetBounds(TRUE, TRUE, TRUE) : area;
        if (over.PtInRect(point))
            axis->Zoom(steps, point);
    }
    if (self)
        RefreshSeries();
}

void CZynChartVisualObject::UnZoomAll(BOOL redraw)
{
    if (IsChart3D()) {
        // The diagram goes back to its start even if zooming is disabled; only flat charts ask for
        // that below.
        if (m_pDiagram3D) {
            m_pDiagram3D->SetZoom(1);
            m_pDiagram3D->m_ptOffset = {};
        }
    } else {
        if (!m_bEnableZoom)
            return;
        const WeakRef<CZynChartVisualObject> self(this);
        for (CZynChartAxis* axis : GetAxes())
            if (self && axis->rangeComputed)
                axis->UnZoom();
        if (!self)
            return;
        // Switched off for this one call, so that SetDirtySeries passes over series in value array
        // mode, and then back on for later calls.
        m_bDirtyAllSeries = FALSE;
        SetDirtySeries();
        m_bDirtyAllSeries = TRUE;
    }
    SetDirty(TRUE, redraw);
}

// --- Fingers

BOOL CZynChartVisualObject::GetGestureConfig(CZynGestureConfig& config)
{
    if (m_bEnableZoom || m_bEnableClickZoom)
        config.EnableZoom(TRUE);
    // Scrolling alone is enough to offer panning, since OnGesturePan scrolls the axes.
    if (m_bEnablePan || m_bEnableScroll)
        config.EnablePan(TRUE, GC_PAN_WITH_SINGLE_FINGER_VERTICALLY | GC_PAN_WITH_SINGLE_FINGER_HORIZONTALLY |
                                   GC_PAN_WITH_GUTTER | GC_PAN_WITH_INERTIA);
    return TRUE;
}

BOOL CZynChartVisualObject::OnGestureZoom(const CZynPoint& point, double factor)
{
    // The more, the further the fingers have moved, also together.
    if (factor > 0)
        ZoomByStep(ClampToInt(factor > 1 ? (factor - 1) * 2 : (1 - 1 / factor) * 3), point);
    return TRUE;
}

BOOL CZynChartVisualObject::OnGesturePan(const CZynPoint& from, const CZynPoint& to, CZynSize& overshoot)
{
    if (IsChart3D() && m_pDiagram3D) {
        if (from == to)
            return FALSE;
        m_pDiagram3D->m_ptOffset = m_pDiagram3D->m_ptOffset + (to - from);
        SetDirty(TRUE, TRUE);
        return TRUE;
    }
    // A vertical move of more than 1 decides for the vertical axes, however far the fingers went
    // sideways. Only one direction is scrolled in each call.
    const BOOL vertical = std::abs(from.y - to.y) > 1;
    const double distance = vertical ? from.y - to.y : from.x - to.x;
    BOOL scrolled = FALSE;
    const WeakRef<CZynChartVisualObject> self(this);
    for (CZynChartAxis* axis : GetAxes())
        if (self && axis->rangeComputed && axis->IsVertical() == vertical) {
            // The difference of the values under both points: a move from where 30 lies to where
            // 20 lies scrolls by 10, which lets the content follow the finger.
            const double values = axis->PointToValue(from) - axis->PointToValue(to);
            // Scroll stands before the ||, so that it also runs for the remaining axes after one
            // has moved.
            scrolled = axis->Scroll(values, TRUE) || scrolled;
        }
    if (scrolled && self)
        RefreshSeries();
    else if (self)
        overshoot = vertical ? CZynSize(0, -distance) : CZynSize(-distance, 0);
    return TRUE;
}
