// Where the mouse goes: to the scroll bars, to whoever has taken it, to the object below it, and last to editing.

#include <algorithm>
#include <cmath>

#include "core/ZynMessages.h"
#include "drawing/NoColor.h"
#include "visual/ZynBaseVisualObject.h"
#include "visual/ZynVisualContainer.h"

namespace
{

// Rounding down matters left of and above zero: -0.5 becomes -1, whereas a plain cast would give 0
// and count the point as inside.
CPoint ToPixel(const CZynPoint& point)
{
    return {int(std::floor(point.x)), int(std::floor(point.y))};
}

void ShowCross()
{
    ::SetCursor(::LoadCursorW(nullptr, IDC_CROSS));
}

}

// Objects get content coordinates, mirrored where they ask for it. In edit mode they aren't
// mirrored, which agrees with OnEditMouseDown, where the hit test uses ToContent alone.
CZynPoint CZynVisualContainer::ToObject(const CZynBaseVisualObject& object, const CZynPoint& point) const
{
    CZynPoint inside = ToContent(point);
    if (!m_bEditMode)
        inside.x = object.MirrorX(inside.x);
    return inside;
}

CZynBaseVisualObject* CZynVisualContainer::GetObjectAt(const CPoint& point)
{
    // The rectangles compared below have to be up to date.
    EnsureLayout();
    const CZynPoint place(point);
    // Scroll bars within the view cover the objects, so a point on them belongs to none. Bars in
    // the window's frame take nothing from the view.
    if (!m_bNcScrollBars) {
        if (m_splitBoxes.HitTestSplitBox(point))
            return nullptr;
        for (const CZynRect& rect : {m_barVert.GetRect(), m_barHorz.GetRect(), m_rectCorner}) {
            if (!rect.IsRectEmpty() && rect.PtInRect(place))
                return nullptr;
        }
    }
    const CZynPoint inside = ToContent(place);
    // For as long as this is set, a selected object wins even if another lies above it. OnMouseUp
    // and OnMouseLeave end it.
    if (m_bSelectedFirst) {
        for (CZynBaseVisualObject* object : m_selection) {
            if (object->HitTest(inside) != ZynHitNothing)
                return object;
        }
    }
    constexpr double Reach = 14; // more than any tolerance
    // From the last to the first, so that of two overlapping objects the later one is found.
    for (int i = GetCount(); i-- > 0;) {
        CZynBaseVisualObject* object = m_arObjects[i];
        const CZynRect& rect = object->m_rect;
        // A cheap test that spares most objects the exact one. Rectangles may be turned over,
        // hence the minimum and maximum: one from 50 to 20 is near between 6 and 64.
        const BOOL isNear = inside.x >= std::min(rect.left, rect.right) - Reach &&
                            inside.x <= std::max(rect.left, rect.right) + Reach &&
                            inside.y >= std::min(rect.top, rect.bottom) - Reach &&
                            inside.y <= std::max(rect.top, rect.bottom) + Reach;
        // Handles stand out from the object.
        if ((isNear || !object->m_trackers.empty()) && object->m_bVisible &&
            object->HitTest(ToObject(*object, place)) != ZynHitNothing)
            return object;
    }
    return nullptr;
}

// --- Buttons

BOOL CZynVisualContainer::OnMouseDown(int button, const CZynPoint& point)
{
    if (button == ZynMouseLeft && m_splitBoxes.OnMouseDown(ToPixel(point)))
        return FALSE; // the splitter has the mouse
    // Set before the object is asked, because the drag threshold is measured from here.
    m_ptMouseDown = point;
    CZynBaseVisualObject* object = GetObjectAt(ToPixel(point));
    const WeakRef<CZynVisualContainer> self(this);
    if (object && object->OnMouseDown(button, ToObject(*object, point))) {
        // The handler may have destroyed the container or removed the object, so both are checked
        // before the pointers are kept.
        if (self && IsObject(object))
            m_pPressed = m_pKeyboard = object;
        return TRUE;
    }
    if (!self)
        return TRUE;
    // The object refused the press but is gone by now; editing must not get its pointer.
    if (object && !IsObject(object))
        object = nullptr;
    if (button == ZynMouseLeft && !m_bNcScrollBars && (m_barVert.OnMouseDown(point) || m_barHorz.OnMouseDown(point)))
        return TRUE;
    // Editing comes last: objects that take the press themselves can't be dragged by it.
    return m_bEditMode && OnEditMouseDown(button, point, object);
}

void CZynVisualContainer::OnMouseUp(int button, const CZynPoint& point)
{
    m_bSelectedFirst = FALSE;
    // A pressed bar takes the release for itself, and neither objects nor editing hear of it.
    if (m_barVert.IsPressed() || m_barHorz.IsPressed()) {
        for (CZynVisualScrollBar* bar : {&m_barVert, &m_barHorz}) {
            bar->m_ptRelease = point;
            bar->OnMouseUp();
        }
        return;
    }
    // The pointer is cleared before the call, so whatever the handler does, no old one is left
    // behind. If no object was pressed, one that is tracking on its own gets the release.
    CZynBaseVisualObject* taker = std::exchange(m_pPressed, nullptr);
    for (int i = 0; !taker && i < GetCount(); ++i) {
        if (m_arObjects[i]->IsTracking())
            taker = m_arObjects[i];
    }
    if (taker)
        return taker->OnMouseUp(button, ToObject(*taker, point));
    const WeakRef<CZynVisualContainer> self(this);
    // While the container itself is tracking, the object below isn't told, since the release ends
    // the drag.
    if (CZynBaseVisualObject* object = IsTracking() ? nullptr : GetObjectAt(ToPixel(point)))
        object->OnMouseUp(button, ToObject(*object, point));
    if (self && m_bEditMode)
        OnEditMouseUp();
}

BOOL CZynVisualContainer::OnMouseDblClick(int button, const CZynPoint& point)
{
    if (button == ZynMouseLeft && m_splitBoxes.OnDoubleClick(ToPixel(point)))
        return TRUE;
    CZynBaseVisualObject* object = GetObjectAt(ToPixel(point));
    return object && object->OnMouseDblClick(button, ToObject(*object, point));
}

// --- Moves

void CZynVisualContainer::OnMouseMove(const CZynPoint& point)
{
    // While a thumb is dragged, nothing else sees the mouse.
    if (m_barHorz.DragThumbTo(point) || m_barVert.DragThumbTo(point))
        return;
    m_barVert.OnMouseMove(point);
    m_barHorz.OnMouseMove(point);
    if (m_bInsertMode && !IsTracking())
        return ShowCross();

    // The pressed object gets the moves even when the mouse has left it.
    if (m_pPressed)
        return m_pPressed->OnMouseMove(ToObject(*m_pPressed, point));
    const WeakRef<CZynVisualContainer> self(this);
    for (int i = 0; i < GetCount(); ++i) {
        CZynBaseVisualObject* object = m_arObjects[i];
        if (object->IsTracking())
            return object->OnMouseMove(ToObject(*object, point));
    }
    if (IsTracking())
        return OnEditMouseMove(point);

    CZynBaseVisualObject* below = GetObjectAt(ToPixel(point));
    // The objects that the mouse has left are told before the one it has come to. Each call may
    // destroy the container, so it is checked before the loop goes on.
    for (int i = 0; i < GetCount(); ++i) {
        CZynBaseVisualObject* object = m_arObjects[i];
        if (object == below || !object->m_bHover)
            continue;
        object->m_bHover = FALSE;
        object->OnCancelMode();
        if (!self)
            return;
    }
    // The calls above may have removed the object that was found before them.
    if (below && IsObject(below)) {
        below->m_bHover = TRUE;
        below->OnMouseMove(ToObject(*below, point));
    }
}

void CZynVisualContainer::OnCancelMode()
{
    m_barVert.OnMouseLeave();
    m_barHorz.OnMouseLeave();
    const WeakRef<CZynVisualContainer> self(this);
    for (int i = 0; self && i < GetCount(); ++i) {
        // The flag is cleared before the call, so the object is told once, and the container isn't
        // touched through it afterwards without a check.
        if (std::exchange(m_arObjects[i]->m_bHover, FALSE))
            m_arObjects[i]->OnCancelMode();
    }
}

// This gives up whatever is going on, and SetEditMode uses it for that when editing ends in the
// middle of a drag.
void CZynVisualContainer::OnMouseLeave()
{
    m_bSelectedFirst = FALSE;
    m_pPressed = nullptr;
    m_barVert.OnMouseUp();
    m_barHorz.OnMouseUp();
    const WeakRef<CZynVisualContainer> self(this);
    for (int i = 0; self && i < GetCount(); ++i)
        m_arObjects[i]->OnMouseLeave();
    if (!self || !IsTracking())
        return;
    // Nothing was moved, and no object has come into being.
    InvalidateTrackers();
    // The unfinished object isn't among the container's objects yet, so it has to be released
    // here.
    if (CZynBaseVisualObject* unfinished = std::exchange(m_pInserted, nullptr)) {
        m_bInsertMode = FALSE;
        CZynBaseVisualObject::Release(unfinished);
    }
    // The frames return to the objects' own rectangles, with the lines last, because they look at
    // the objects at their ends.
    for (CZynBaseVisualObject* object : GetMovedSelection())
        object->CalcTrackers(object->m_rect);
    EndTracking();
    InvalidateTrackers(); // they are back where they were
}

BOOL CZynVisualContainer::OnSetCursor(const CZynPoint& point)
{
    if (m_bInsertMode) {
        ShowCross();
        return TRUE;
    }
    if (m_splitBoxes.OnSetCursor(ToPixel(point)))
        return TRUE;
    CZynBaseVisualObject* object = GetObjectAt(ToPixel(point));
    return object && object->OnSetCursor(ToObject(*object, point));
}

// --- The wheel zooms about the mouse, or scrolls

BOOL CZynVisualContainer::OnMouseWheel(const CZynPoint& point, short delta)
{
    if (m_bZoomByWheel && ::GetKeyState(VK_CONTROL) < 0) {
        constexpr double Step = 0.1;
        const double previous = GetZoom();
        // Each message is one step however far the wheel turned, so 1.0 becomes 1.1 or 0.9 within
        // the limits.
        const double zoom = std::clamp(previous + (delta < 0 ? -Step : Step), m_dblMinZoom, m_dblMaxZoom);
        // At the limit nothing changes, but the wheel is still used up, so that it doesn't start
        // to scroll.
        if (CZynSize(zoom, zoom) == m_szScaleRatio)
            return TRUE;
        // This has to be read before the scale changes.
        const CZynPoint below = ToContent(point);
        SetScaleRatio({zoom, zoom});
        // The place below the mouse stays there. From zoom 1 to 1.1, with the mouse at 50 above
        // content 200, the new offset is 200 * 1.1 - 50 = 170, and the same place, now at 220, is
        // again at 50.
        ScrollTo(below * (zoom / previous) - point, FALSE);
        Redraw();
        SendToOwner(ZYLM_CONTAINER_SCALE_CHANGED);
        return TRUE;
    }
    if (m_bScrollBars && (m_barVert.CanScroll() || m_barHorz.CanScroll())) {
        // It goes sideways with Shift, or when there is nothing to scroll up or down.
        const BOOL sideways = !m_barVert.CanScroll() || (m_barHorz.CanScroll() && ::GetKeyState(VK_SHIFT) < 0);
        CZynVisualScrollBar& bar = sideways ? m_barHorz : m_barVert;
        // A delta of 360 makes three steps. A smaller one than WHEEL_DELTA, as from a touchpad,
        // still makes one.
        const int notches = std::max(1, std::abs(int(delta)) / WHEEL_DELTA);
        for (int i = 0; i < notches; ++i)
            bar.Step(delta < 0);
        return TRUE;
    }
    // Objects get the wheel only when the container can't scroll.
    CZynBaseVisualObject* object = GetObjectAt(ToPixel(point));
    return object && object->OnMouseWheel(ToObject(*object, point), delta);
}

// --- What the object below the mouse has to say

BOOL CZynVisualContainer::GetToolTip(const CZynPoint& point, CString& text, CString& description)
{
    // Without an object the answer is FALSE and both texts stay as they were.
    CZynBaseVisualObject* object = GetObjectAt(ToPixel(point));
    return object && object->GetToolTip(ToObject(*object, point), text, description);
}

COLORREF CZynVisualContainer::GetThemeColorAt(const CZynPoint& point, int kind)
{
    CZynBaseVisualObject* object = GetObjectAt(ToPixel(point));
    return object ? object->GetThemeColor(ToObject(*object, point), kind) : NoColor;
}

// --- Buttons that are held: of the scroll bars, or of an object

void CZynVisualContainer::SetAutoRepeat(const CZynRect& rect, int timerId, int option)
{
    m_rectAutoRepeat = rect;
    m_nAutoRepeatTimerId = timerId;
    m_nAutoRepeatOption = option;
}

// Like the timer's id below, this comes from the pressed object if there is one, so the two belong
// together. The object's rectangle has to be converted first, the container's own is returned as
// it is.
CZynRect CZynVisualContainer::GetAutoRepeatRect() const
{
    return m_pPressed ? m_pPressed->ToWindow(m_pPressed->m_rectAutoRepeat) : m_rectAutoRepeat;
}

int CZynVisualContainer::GetAutoRepeatTimerId() const
{
    return m_pPressed ? m_pPressed->m_nAutoRepeatTimerId : m_nAutoRepeatTimerId;
}

// A pressed object decides for itself what the timer means. For a pressed bar the id gives the
// direction: NextButton steps forward, any other back.
void CZynVisualContainer::OnAutoRepeat(int timerId, const CZynPoint& point)
{
    if (m_pPressed)
        return m_pPressed->IsScrollPoint(timerId, ToObject(*m_pPressed, point));
    for (CZynVisualScrollBar* bar : {&m_barVert, &m_barHorz}) {
        if (bar->IsPressed())
            return bar->Step(timerId == CZynVisualScrollBar::NextButton);
    }
}

// --- Fingers

BOOL CZynVisualContainer::OnGestureZoom(const CZynPoint& point, double factor)
{
    // The container doesn't zoom by itself here; without an object that takes the gesture the
    // answer is FALSE. The next three gestures work the same way.
    CZynBaseVisualObject* object = GetObjectAt(ToPixel(point));
    return object && object->OnGestureZoom(ToObject(*object, point), factor);
}

BOOL CZynVisualContainer::OnGestureRotate(const CZynPoint& point, double radians)
{
    CZynBaseVisualObject* object = GetObjectAt(ToPixel(point));
    return object && object->OnGestureRotate(ToObject(*object, point), radians);
}

BOOL CZynVisualContainer::OnGestureTwoFingerTap(const CZynPoint& point)
{
    CZynBaseVisualObject* object = GetObjectAt(ToPixel(point));
    return object && object->OnGestureTwoFingerTap(ToObject(*object, point));
}

BOOL CZynVisualContainer::OnGesturePressAndTap(const CZynPoint& point, long delta)
{
    CZynBaseVisualObject* object = GetObjectAt(ToPixel(point));
    return object && object->OnGesturePressAndTap(ToObject(*object, point), delta);
}

// The content follows the finger; what it can't follow is the overshoot.
BOOL CZynVisualContainer::OnGesturePan(const CZynPoint& from, const CZynPoint& to, CZynSize& overshoot)
{
    // The object where the finger was is asked first, not the one it has come to.
    CZynBaseVisualObject* object = GetObjectAt(ToPixel(from));
    if (object && object->OnGesturePan(ToObject(*object, from), ToObject(*object, to), overshoot))
        return TRUE;
    if (!m_barVert.CanScroll() && !m_barHorz.CanScroll())
        return FALSE;
    // A finger that drags a thumb moves it along the bar, which is the other way round from
    // pulling the content.
    if (m_barVert.DragThumb(from, to) || m_barHorz.DragThumb(from, to))
        return TRUE;
    // The offset goes against the finger: from 100 to 80 adds 20.
    const CZynPoint wanted = m_ptScrollOffset + from - to;
    ScrollTo(wanted, TRUE);
    // If the finger pulls down by 30 at the very top, -30 was wanted; ScrollTo stops at 0, and the
    // overshoot is 30. A direction that can't scroll reports none.
    overshoot = {m_barHorz.CanScroll() ? m_ptScrollOffset.x - wanted.x : 0,
                 m_barVert.CanScroll() ? m_ptScrollOffset.y - wanted.y : 0};
    return TRUE;
}

// --- Scroll bars in the window's frame

void CZynVisualContainer::OnNcMouseMove(const CZynPoint& screenPoint)
{
    if (!m_bNcScrollBars || !m_bScrollBars || !AfxGetSafeHwnd(m_pOwnerWnd))
        return;
    // The bars compare with the window's client coordinates, but this point comes in those of the
    // screen.
    CPoint point = ToPixel(screenPoint);
    m_pOwnerWnd->ScreenToClient(&point);
    m_barVert.OnMouseMove(point);
    m_barHorz.OnMouseMove(point);
}

BOOL CZynVisualContainer::OnNcMouseDown(int button, const CZynPoint& point)
{
    // The splitter is asked before the bars, as it is within the view.
    return m_bNcScrollBars && m_bScrollBars && button == ZynMouseLeft && !m_splitBoxes.OnMouseDown(ToPixel(point)) &&
           (m_barVert.OnMouseDown(point) || m_barHorz.OnMouseDown(point));
}

BOOL CZynVisualContainer::OnNcMouseDblClick(int button, const CZynPoint& point)
{
    return m_bNcScrollBars && button == ZynMouseLeft && m_splitBoxes.OnDoubleClick(ToPixel(point));
}

void CZynVisualContainer::OnNcMouseUp(int, const CZynPoint& point)
{
    // Both bars get the release, whichever was pressed and whatever the button. The place is
    // stored first, so that it is there when OnMouseUp runs.
    for (CZynVisualScrollBar* bar : {&m_barVert, &m_barHorz}) {
        bar->m_ptRelease = point;
        bar->OnMouseUp();
    }
}
