// What the user does with a chart. The operations themselves stand in ZynChartVisualObjectZoom.cpp.

#include <cmath>

#include "charts/ZynChartDiagram3D.h"
#include "charts/ZynChartVisualObject.h"
#include "charts/axes/ZynChartAxis.h"
#include "charts/objects/ZynChartObject.h"
#include "charts/series/ZynChartSeries.h"
#include "core/TranslatedText.h"
#include "core/ZynCommonTools.h"
#include "core/ZynDpiMetrics.h"
#include "core/ZynMessages.h"
#include "core/ZynWindowGuard.h"
#include "resources/charts/Ids.h"

namespace
{

// NoButton goes with tracking messages, which no button has caused.
enum { LeftButton = 0, NoButton = -1 };

BOOL IsKeyDown(int key)
{
    // Key 0 means that no key is needed and counts as held; a negative one never does. Callers
    // that want a key really pressed must test for > 0 first. The high bit of GetAsyncKeyState
    // tells that the key is down now.
    return key == 0 || (key > 0 && (GetAsyncKeyState(key) & 0x8000));
}

BOOL HasWindow(const CWnd* window)
{
    return window && window->GetSafeHwnd();
}

}

// Tells the notification window about the mouse. TRUE means that the receiver has dealt with the
// event or that the chart or its window is gone, so a caller has to return at once without
// touching a member.
BOOL CZynChartVisualObject::NotifyMouseEvent(UINT message, int button, const CZynPoint& point, BOOL noHitTest)
{
    CWnd* window = GetNotificationWnd();
    if (!window)
        return FALSE;
    // With noHitTest the caller has already filled m_lastHit, and searching again would overwrite
    // it.
    if (!noHitTest) {
        m_lastHit = {}; // a chart that waits for its layout finds nothing
        // Twice a single bit less one gives that bit and all below it, as 8 gives 15.
        constexpr DWORD Everything = ZynChartHitSeries * 2 - 1;
        HitTestWithMask(ToWindow(point), &m_lastHit, Everything);
    }
    // Set after the search because the reset above clears the whole record.
    m_lastHit.m_ptHit = point;
    m_lastHit.m_nMouseButton = button;
    // The receiver may destroy the chart or its window while SendMessage runs. Both are watched
    // from before the call, and the result is evaluated from left to right, so they are looked at
    // only after it has returned.
    const WeakRef<CZynChartVisualObject> self(this);
    const CZynWindowGuard guard(m_pOwnerWnd);
    return window->SendMessage(message, m_nId, LPARAM(&m_lastHit)) != 0 || !guard.IsAlive() || !self;
}

// Offers the press in a fixed order: to the receiver of the message, the scroll bar, a pane
// divider, zooming and panning, and last the 3D diagram. The first to take it ends the search.
// TRUE means that a scroll bar or a drag has it; a press left to a click or to the diagram gives
// FALSE.
BOOL CZynChartVisualObject::OnMouseDown(int button, const CZynPoint& point)
{
    const WeakRef<CZynChartVisualObject> self(this); // whoever hears of a scrolled axis may take the chart away
    CZynBaseVisualObject::OnMouseDown(button, point);
    if (!HasWindow(m_pOwnerWnd) || NotifyMouseEvent(ZYLM_ON_CHART_MOUSE_DOWN, button, point) || m_bThumbnail)
        return FALSE;
    CZynChartHitInfo hit;
    if (button == LeftButton && m_bEnableScroll && HitTestWithMask(ToWindow(point), &hit, ZynChartHitDataTable - 1)) {
        CZynChartAxis* axis = GetChartAxis(hit.m_nIndex1);
        if (hit.m_nHitKind == ZynChartHitScrollBar && axis) {
            // ScrollTo may end the life of the chart, so self is tested before the series are
            // refreshed.
            if (axis->ScrollTo(axis->PointToValueInScrollRange(point)) && self)
                RefreshSeries();
            return TRUE;
        }
        // An index of -1 is the thumb as a whole, which scrolls; any other names the end that was
        // gripped, which changes the visible range.
        if (hit.m_nHitKind == ZynChartHitScrollThumb)
            return hit.m_nIndex2 == -1 ? BeginThumbDrag(hit.m_nIndex1)
                                       : BeginThumbEndDrag(hit.m_nIndex1, hit.m_nIndex2, point, hit.m_dblValue1);
    }
    if (button == LeftButton && m_bEnableAxisResize && HitTestWithMask(ToWindow(point), &hit, ZynChartHitPaneDivider) &&
        hit.m_nHitKind == ZynChartHitPaneDivider) {
        BeginAxisResize(hit.m_nIndex1, hit.m_nIndex2 == 1, point);
        return TRUE;
    }
    const CZynChartMouseConfig& config = m_mouseConfig;
    // When a plain click zooms, the press must not begin a selection or a pan. A press during a
    // running selection begins nothing new either.
    if (m_bSelecting || (m_bEnableClickZoom && config.m_nClickInKey == 0))
        return FALSE; // the click acts when it ends

    if (HasAxisSeries()) {
        // Keys are compared with 0 here since IsKeyDown(0) is TRUE. Without a key, zooming depends
        // on m_bEnableZoom and selecting on m_bSelectionNoKey instead.
        const BOOL mayZoom = (config.m_nZoomKey > 0 && IsKeyDown(config.m_nZoomKey)) ||
                             (config.m_nZoomOutKey > 0 && IsKeyDown(config.m_nZoomOutKey)) ||
                             (config.m_nRectangleKey > 0 && IsKeyDown(config.m_nRectangleKey)) ||
                             (config.m_nZoomKey == 0 && m_bEnableZoom) ||
                             (config.m_nRectangleKey == 0 && m_bSelectionNoKey);
        if (mayZoom && (button == config.m_nZoomButton || button == config.m_nRectangleButton)) {
            OnStartZoomSelection(point);
            return TRUE;
        }
        if (button == config.m_nPanButton && m_bEnablePan && IsKeyDown(config.m_nPanKey)) {
            OnStartPan(point);
            return TRUE;
        }
    }
    if (button == LeftButton && m_pDiagram3D)
        m_pDiagram3D->OnMouseDown(point); // flat pies turn, too
    return FALSE;
}

void CZynChartVisualObject::OnMouseUp(int button, const CZynPoint& point)
{
    // Done before the message goes out, because a receiver that handles it ends this method and
    // the diagram would go on turning.
    if (m_pDiagram3D && m_pDiagram3D->IsRotating())
        m_pDiagram3D->StopRotation();
    if (!HasWindow(m_pOwnerWnd) || NotifyMouseEvent(ZYLM_ON_CHART_MOUSE_UP, button, point) || m_bThumbnail)
        return;
    // Has to be read before the flag is cleared. A pan that has moved must not count as a click as
    // well; one released where it began still may.
    const BOOL panned = m_bPanning && point != m_ptPanStart;
    m_bPanning = FALSE;
    EndThumbDrag();
    if (m_thumbEndDrag.axis)
        EndThumbEndDrag();
    // FALSE finishes the resize; the places that give it up pass TRUE.
    if (m_axisResize.axis)
        EndAxisResize(FALSE);
    if (!HasAxisSeries())
        return;

    const CZynChartMouseConfig& config = m_mouseConfig;
    if (m_bSelecting) {
        // Releasing some other button leaves the selection running.
        if (button != config.m_nZoomButton && button != config.m_nRectangleButton)
            return;
        OnEndZoomSelection(point);
        // The key for zooming out wins when both keys are held. If neither applies, the selection
        // just disappears without a zoom.
        const BOOL out = config.m_nZoomOutKey > 0 && IsKeyDown(config.m_nZoomOutKey);
        if (m_bEnableZoom && button == config.m_nZoomButton && (out || IsKeyDown(config.m_nZoomKey))) {
            ZoomToSelection(out);
            SetDirtySeries();
        }
        m_ptSelStart = m_ptSelEnd = {};
        SetDirty(TRUE, TRUE);
        return;
    }
    if (!m_bEnableClickZoom || panned)
        return;
    CZynChartHitInfo hit;
    // A release on the scroll bar belongs to scrolling and must not zoom as well.
    if (HitTestWithMask(ToWindow(point), &hit, ZynChartHitScrollBar | ZynChartHitScrollThumb) &&
        (hit.m_nHitKind == ZynChartHitScrollBar || hit.m_nHitKind == ZynChartHitScrollThumb))
        return;
    // Zooming in is tested first. If both directions share a button and zooming in needs no key,
    // zooming out is never reached.
    if (button == config.m_nClickInButton && IsKeyDown(config.m_nClickInKey))
        ZoomByStep(config.m_nZoomStep, point);
    else if (button == config.m_nClickOutButton && IsKeyDown(config.m_nClickOutKey))
        ZoomByStep(-config.m_nZoomStep, point);
}

// Tracking comes first and works without the capture. After that a drag goes on only while the
// owner window has the capture, and just one of the operations gets the movement.
void CZynChartVisualObject::OnMouseMove(const CZynPoint& point)
{
    // The hit test fills m_lastHit, so the message is sent without another search.
    if (m_dwTrackingHitMask != 0 && HitTest(ToWindow(point), &m_lastHit) &&
        (m_lastHit.m_nHitKind & m_dwTrackingHitMask) &&
        NotifyMouseEvent(ZYLM_ON_CHART_MOUSE_TRACK, NoButton, point, TRUE))
        return;
    if (!HasWindow(m_pOwnerWnd) || CWnd::GetCapture() != m_pOwnerWnd) {
        if (m_pDiagram3D)
            m_pDiagram3D->OnMouseMove(point);
        return;
    }
    const WeakRef<CZynChartVisualObject> self(this);
    if (m_bSelecting) {
        OnTrackZoomSelection(point, TRUE);
    } else if (m_axisResize.axis) {
        TrackAxisResize(point);
    } else if (m_bPanning) {
        PanTo(point);
    } else if (m_bThumbDragging && m_pThumbAxis) {
        if (m_pThumbAxis->ScrollTo(m_pThumbAxis->PointToValueInScrollRange(point)) && self)
            RefreshSeries();
    } else if (m_thumbEndDrag.axis) {
        // Dragging the handle may take the chart away, so its members are written only after self
        // has been tested.
        if (m_thumbEndDrag.axis->DragThumbHandle(m_thumbEndDrag.end, point, m_thumbEndDrag.grabOffset) && self) {
            m_thumbEndDrag.start = point;
            RefreshSeries();
        }
    } else if (m_pDiagram3D) {
        m_pDiagram3D->OnMouseMove(point);
    }
}

void CZynChartVisualObject::PanTo(const CZynPoint& point)
{
    if (IsChart3D()) {
        if (!m_pDiagram3D)
            return;
        // The diagram is shifted by the distance since the last movement, not since the start of
        // the pan, so m_ptPanLast must follow each time.
        m_pDiagram3D->m_ptOffset = m_pDiagram3D->m_ptOffset + (point - m_ptPanLast);
        m_ptPanLast = point;
        SetDirty(TRUE, TRUE);
        return;
    }
    BOOL scrolled = FALSE;
    const WeakRef<CZynChartVisualObject> self(this);
    for (CZynChartAxis* axis : GetAxes()) {
        if (!axis->HasVisibleSeries())
            continue;
        // How far the axis must scroll for the gripped value to be under the mouse again: gripped
        // at 30 with the mouse now at 25, it moves by 5.
        const double distance = axis->PointToValue(axis->dragPoint) - axis->PointToValue(point);
        // Where the axis doesn't scroll, its dragPoint stays, and the next movement is still
        // measured from there.
        if (distance == 0 || !axis->Scroll(distance, TRUE))
            continue;
        if (!self)
            return;
        // The other coordinate belongs to the other axes.
        (axis->IsVertical() ? axis->dragPoint.y : axis->dragPoint.x) = axis->IsVertical() ? point.y : point.x;
        scrolled = TRUE;
    }
    // Kept up to date for flat charts, too, though their axes measure from their own dragPoint.
    m_ptPanLast = point;
    if (scrolled)
        RefreshSeries();
}

// The 3D diagram is asked first. Otherwise the wheel zooms or scrolls by its mode. TRUE means the
// wheel was used, even if no axis could move.
BOOL CZynChartVisualObject::OnMouseWheel(const CZynPoint& point, short delta)
{
    if (IsChart3D() && m_pDiagram3D && m_pDiagram3D->OnMouseWheel(point, delta)) {
        SetDirty(TRUE, TRUE);
        return TRUE;
    }
    const CZynChartMouseConfig& config = m_mouseConfig;
    if ((!HasAxisSeries() && !IsChart3D()) || !HasWindow(m_pOwnerWnd) || !m_bEnableScroll ||
        config.m_nWheelMode == CZynChartMouseConfig::WheelOff || delta == 0)
        return FALSE;
    const double steps = CZynChartMouseConfig::GetWheelSteps(delta);
    const WeakRef<CZynChartVisualObject> self(this);

    if (config.m_nWheelMode == CZynChartMouseConfig::WheelZooms) {
        // The product is cut to a whole number: a step of 25 with half a wheel step gives 12.
        ZoomByStep(int(config.m_nZoomStep * steps), point);
    } else {
        // The wheel moves the horizontal axes unless the configured key is held. If none is
        // configured it never moves the vertical ones.
        const BOOL vertical = config.m_nWheelKey > 0 && IsKeyDown(config.m_nWheelKey);
        if (IsChart3D()) {
            // Ten units for each wheel step, so two steps shift the diagram by 20.
            if (m_pDiagram3D)
                (vertical ? m_pDiagram3D->m_ptOffset.y : m_pDiagram3D->m_ptOffset.x) += 10 * steps;
            SetDirty(TRUE, TRUE);
        } else {
            BOOL scrolled = FALSE;
            for (CZynChartAxis* axis : GetAxes()) {
                CArray<CZynRect, const CZynRect&> panes;
                // The self test stands first so that no axis is asked anything after a scroll has
                // taken the chart away. Only axes whose plot area is under the mouse scroll.
                if (self && axis->IsVertical() == vertical && axis->HasVisibleSeries() &&
                    axis->CollectPlotRects(panes).PtInRect(point) && axis->Scroll(steps, FALSE))
                    scrolled = TRUE;
            }
            if (scrolled && self)
                RefreshSeries();
        }
    }
    // The chart has moved under a resting mouse, so something else may be there now and the
    // tracking receiver is told again.
    if (self && m_dwTrackingHitMask != 0 && HitTest(ToWindow(point), &m_lastHit) &&
        (m_lastHit.m_nHitKind & m_dwTrackingHitMask))
        NotifyMouseEvent(ZYLM_ON_CHART_MOUSE_TRACK, NoButton, point, TRUE);
    return TRUE;
}

void CZynChartVisualObject::OnCancelMode()
{
    if (m_dwTrackingHitMask == 0)
        return;
    // Tells the tracking receiver that nothing is under the mouse any more. The TRUE below keeps a
    // new search from replacing this result.
    m_lastHit.m_nHitKind = ZynChartHitNothing;
    NotifyMouseEvent(ZYLM_ON_CHART_MOUSE_TRACK, NoButton, {-1, -1}, TRUE);
}

void CZynChartVisualObject::OnMouseLeave()
{
    // The capture went to somebody else: what was begun is given up.
    if (m_pDiagram3D)
        m_pDiagram3D->StopRotation();
    m_bPanning = FALSE;
    EndThumbDrag();
    if (m_thumbEndDrag.axis)
        EndThumbEndDrag();
    if (m_axisResize.axis)
        EndAxisResize(TRUE);
    if (m_bSelecting) {
        // The flag is cleared directly and not through OnEndZoomSelection, so nothing is zoomed.
        m_bSelecting = FALSE;
        m_ptSelStart = m_ptSelEnd = {};
        SetDirty(TRUE, TRUE);
    }
}

BOOL CZynChartVisualObject::OnKeyboardDown(UINT key, UINT, UINT)
{
    // Escape is taken only while a pane is being resized; otherwise the key is left to others.
    if (key != VK_ESCAPE || !m_axisResize.axis)
        return FALSE;
    EndAxisResize(TRUE);
    ::SetCursor(::LoadCursorW(nullptr, IDC_ARROW));
    return TRUE;
}

// The cursor announces what a press at this place would do. The first axis whose area holds the
// point decides, and FALSE leaves the cursor to the caller.
BOOL CZynChartVisualObject::OnSetCursor(const CZynPoint& point)
{
    CZynBaseVisualObject::OnSetCursor(point);
    const auto show = [](HCURSOR cursor) {
        ::SetCursor(cursor);
        return TRUE;
    };
    const auto hand = [] { return ::LoadCursorW(nullptr, IDC_HAND); };
    const BOOL in3D = IsChart3D();
    if (m_pDiagram3D && m_pDiagram3D->IsRotating() &&
        (m_pDiagram3D->m_dwMouseRotationMask & CZynChartDiagram3D::MouseShowsHand))
        return show(hand());
    if (!(m_bEnableClickZoom || m_bEnableZoom || m_bEnablePan || m_bEnableAxisResize) || !HasWindow(m_pOwnerWnd))
        return FALSE;

    CZynChartHitInfo hit;
    for (CZynChartAxis* axis : GetAxes()) {
        if (!axis->HasVisibleSeries() && !in3D)
            continue;
        CArray<CZynRect, const CZynRect&> panes;
        // A 3D chart has no panes to look at here, so its whole rectangle serves for each axis.
        CZynRect area = in3D ? m_rect : axis->CollectPlotRects(panes);
        // The bar is added to the area so that the ends of its thumb are found below.
        if (!in3D && axis->IsScrollBarVisible())
            area.UnionRect(area, axis->scrollBarRect);
        if (!area.PtInRect(point)) {
            // Outside the area only a divider between panes matters.
            if (m_bEnableAxisResize && axis->HitTest(point, &hit, ZynChartHitPaneDivider))
                return show(CZynCommonTools::GetSizingCursor(!axis->IsVertical(), m_pOwnerWnd));
            continue;
        }
        const BOOL onBar = !in3D && axis->HitTest(point, &hit, ZynChartHitScrollBar | ZynChartHitScrollThumb);
        if (onBar && hit.m_nHitKind == ZynChartHitScrollThumb && hit.m_nIndex2 >= 0 && axis->thumbHandles)
            return show(CZynCommonTools::GetSizingCursor(!axis->IsVertical(), m_pOwnerWnd));
        // Over the bar no magnifier is shown, since OnMouseUp doesn't zoom there.
        if (m_bEnableClickZoom)
            return onBar ? FALSE : show(CZynCommonTools::GetMagnifyCursor(m_pOwnerWnd));
        if (m_bEnablePan && (in3D || axis->CanScroll()))
            return show(hand());
        // The area is the same for all axes in 3D, so asking the others would change nothing.
        if (in3D)
            return FALSE;
    }
    return FALSE;
}

// --- Tips

BOOL CZynChartVisualObject::GetToolTip(const CZynPoint& point, CString& text, CString& description)
{
    // FALSE means that there are no tips now, while TRUE with both texts empty means that nothing
    // at this point has one.
    if (m_dwToolTipHitMask == 0 || (m_pDiagram3D && m_pDiagram3D->IsRotating()))
        return FALSE;
    text.Empty();
    description.Empty();
    CZynChartHitInfo hit;
    if (!HitTestWithMask(ToWindow(point), &hit, m_dwToolTipHitMask))
        return TRUE;
    switch (hit.m_nHitKind) {
    case ZynChartHitAxis:
        if (CZynChartAxis* axis = GetChartAxis(hit.m_nIndex1)) {
            CString value;
            double at = axis->PointToValue(point);
            if (axis->axisId == ZynAxisPolarX && !axis->IsNumeric())
                at = axis->PointToValue(point, RoundNearest) + 1; // spokes count from 0, their names from 1
            axis->FormatAxisValue(at, value);
            description.Format(LoadTranslatedText(IDS_ZYN_CHART_TIP_VALUE), LPCTSTR(value));
            // The title is compared with that of a newly made axis to learn whether somebody has
            // set it.
            if (axis->titleShown || axis->titleText != CZynChartAxis().titleText)
                text.Format(LoadTranslatedText(IDS_ZYN_CHART_TIP_AXIS), LPCTSTR(axis->titleText));
            else // nobody has named it
                std::swap(text, description);
        }
        break;
    case ZynChartHitDataPoint:
    case ZynChartHitDataTable:
    case ZynChartHitSeries: {
        CZynChartSeries* series = hit.m_nIndex1 >= 0 ? GetSeries(hit.m_nIndex1) : nullptr;
        // Points and cells of the data table need an index; only a hit on the series as a whole
        // may come without one.
        if (!series || !series->m_bVisible || (hit.m_nIndex2 < 0 && hit.m_nHitKind != ZynChartHitSeries))
            break;
        const BOOL result = series->GetDataPointTooltip(hit.m_nIndex2, text, description);
        // A lone space keeps the heading from being empty when the series gives only a
        // description. The data table is left as it is.
        if (result && text.IsEmpty() && hit.m_nHitKind != ZynChartHitDataTable)
            text = u" ";
        return result;
    }
    case ZynChartHitChartObject:
        if (hit.m_pObject)
            hit.m_pObject->GetToolTip(point, text, description);
        break;
    case ZynChartHitScaleBreak:
        // The description joins both ends of the break as the axis formats them, such as 100 -
        // 900.
        if (CZynChartAxis* axis = GetChartAxis(hit.m_nIndex1)) {
            CString from, to;
            axis->FormatAxisValue(hit.m_dblValue1, from);
            axis->FormatAxisValue(hit.m_dblValue2, to);
            text = u"Axis Scale Break";
            description = from + u" - " + to;
        }
        break;
    }
    return TRUE;
}
