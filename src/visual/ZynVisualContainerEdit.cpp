// Editing: objects are selected, moved, sized, copied and drawn by the user. While the mouse drags, only the frames
// around the selected objects move; the objects follow when it lets go, between two messages to the window's owner.

#include <algorithm>
#include <cmath>

#include "core/HeldKeys.h"
#include "core/ZynCommonTools.h"
#include "core/ZynMessages.h"
#include "core/ZynSystemInfo.h"
#include "visual/ZynBaseVisualObject.h"
#include "visual/ZynVisualContainer.h"
#include "visual/ZynVisualContainerLayout.h"

namespace
{

// The points keep their order, so a drag to the left or upwards gives a negative width or height.
// Callers that need an upright rectangle normalize it themselves.
CZynRect RectBetween(const CZynPoint& a, const CZynPoint& b)
{
    return {a.x, b.x, a.y, b.y};
}

BOOL MovesLeft(int hit)
{
    return hit == ZynHitLeft || hit == ZynHitTopLeft || hit == ZynHitBottomLeft;
}
BOOL MovesRight(int hit)
{
    return hit == ZynHitRight || hit == ZynHitTopRight || hit == ZynHitBottomRight;
}
BOOL MovesTop(int hit)
{
    return hit == ZynHitTop || hit == ZynHitTopLeft || hit == ZynHitTopRight;
}
BOOL MovesBottom(int hit)
{
    return hit == ZynHitBottom || hit == ZynHitBottomLeft || hit == ZynHitBottomRight;
}

// Sizes count without their sign, so a rectangle that is turned over can be large enough too. A
// least size with a zero or negative side is replaced as a whole: {20, 0} asks for 1 by 1, not for
// 20 by 1.
BOOL IsLargeEnough(const CZynRect& rect, CZynSize least)
{
    if (least.cx <= 0 || least.cy <= 0)
        least = {1, 1};
    return std::abs(rect.Width()) >= least.cx && std::abs(rect.Height()) >= least.cy;
}

// What a handle does to a rectangle.
CZynRect Dragged(CZynRect rect, int hit, double dx, double dy, BOOL keepsShape)
{
    if (hit == ZynHitMove) {
        rect.OffsetRect(dx, dy);
        return rect;
    }
    // A corner changes width and height by the same amount: at the top left a drag by 10 and 4
    // becomes 10 and 10, and 100 by 60 shrinks to 90 by 50. At the other two corners the signs are
    // opposite, because there the rectangle grows to the right while it grows upwards, or to the
    // left while it grows downwards.
    if (keepsShape) {
        if (hit == ZynHitTopLeft || hit == ZynHitBottomRight)
            dx = dy = std::abs(dy) < std::abs(dx) ? dx : dy;
        else if (hit == ZynHitTopRight || hit == ZynHitBottomLeft)
            std::abs(dy) <= std::abs(dx) ? dx = -dy : dy = -dx;
    }
    rect.left += MovesLeft(hit) ? dx : 0;
    rect.right += MovesRight(hit) ? dx : 0;
    rect.top += MovesTop(hit) ? dy : 0;
    rect.bottom += MovesBottom(hit) ? dy : 0;
    // An edge has only one direction, so the other side of the rectangle follows it. The left edge
    // dragged by -5 widens the rectangle by 5, and the bottom goes down by 5 as well.
    if (keepsShape) {
        rect.bottom += hit == ZynHitLeft ? -dx : hit == ZynHitRight ? dx : 0;
        rect.right += hit == ZynHitTop ? -dy : hit == ZynHitBottom ? dy : 0;
    }
    return rect;
}

// The nearer multiple, of two as near the lower one.
double Snapped(double value, double step)
{
    // With a step of 10, 15 gives ceil(1.0) = 1 and so 10, while 16 gives ceil(1.1) = 2 and so 20.
    // The step must not be zero.
    return std::ceil(value / step - 0.5) * step;
}

}

// --- Selection

void CZynVisualContainer::SetEditMode(BOOL edit, UINT options)
{
    // This has to come before the flag changes: ClearSelection does nothing outside edit mode, and
    // OnMouseLeave needs the selection to put the frames back. The owner gets no message about the
    // lost selection from here.
    if (!edit) {
        if (IsTracking())
            OnMouseLeave();
        ClearSelection(FALSE);
    }
    m_bEditMode = edit;
    m_nEditOptions = options;
    m_cache.Destroy();
    if (AfxGetSafeHwnd(m_pOwnerWnd))
        m_pOwnerWnd->Invalidate(FALSE); // the windows among the objects come and go with it
}

// The index counts in the order of selecting, not in that of the container's objects. Outside the
// range the answer is null.
CZynBaseVisualObject* CZynVisualContainer::GetSelected(int index) const
{
    return index >= 0 && index < int(m_selection.size()) ? m_selection[index] : nullptr;
}

// With add, an object that is selected already is taken out again; without add it stays, and so do
// the others. The owner isn't told here: callers compare before and after and call OnSelChanged
// themselves.
void CZynVisualContainer::Select(CZynBaseVisualObject* object, BOOL add)
{
    if (!m_bEditMode || !object || !IsObject(object))
        return;
    if (!object->m_bSelected) {
        if (!add || (m_nEditOptions & ZynEditSingleSelection))
            ClearSelection(FALSE);
        object->SetSelected(TRUE);
        m_selection.push_back(object);
        // InvalidateTrackers walks m_selection, so the object has to be in the list by now.
        InvalidateTrackers();
    } else if (add) {
        // Here the order is the reverse: once the object has left the list, its frame would no
        // longer be part of the area that is repainted.
        InvalidateTrackers();
        object->SetSelected(FALSE);
        std::erase(m_selection, object);
    }
}

void CZynVisualContainer::ClearSelection(BOOL updateNow)
{
    if (!m_bEditMode || m_selection.empty())
        return;
    // The frames are only found while the objects are still in the list.
    InvalidateTrackers();
    for (CZynBaseVisualObject* object : m_selection)
        object->SetSelected(FALSE);
    m_selection.clear();
    if (updateNow && AfxGetSafeHwnd(m_pOwnerWnd))
        m_pOwnerWnd->UpdateWindow();
}

// Only the list changes. The object keeps its m_bSelected, and nothing is repainted. An object
// that isn't in the list does no harm.
void CZynVisualContainer::RemoveFromSelection(CZynBaseVisualObject* object)
{
    std::erase(m_selection, object);
}

void CZynVisualContainer::OnSelChanged()
{
    if (!AfxGetSafeHwnd(m_pOwnerWnd))
        return;
    // For accessibility the children of a window count from 1, since 0 stands for the window
    // itself; hence the + 1. Only the object that was selected first is announced, and with an
    // empty selection none is.
    if (!m_selection.empty())
        SystemInfo().NotifyWinEvent(EVENT_OBJECT_FOCUS, m_pOwnerWnd->m_hWnd, OBJID_CLIENT,
                                    IndexOf(m_selection.front()) + 1);
    SendToOwner(ZYLM_CONTAINER_SELCHANGED);
}

// The two messages enclose a change, and only the second says whether anything changed. The owner
// may react to either by destroying the container, so callers hold a WeakRef and look at it before
// they touch a member again.
void CZynVisualContainer::NotifyParent(BOOL afterMove, BOOL changed)
{
    if (afterMove)
        SendToOwner(ZYLM_CONTAINER_OBJECT_MOVED, WPARAM(changed));
    else
        SendToOwner(ZYLM_CONTAINER_BEFORE_OBJECT_MOVE);
}

// --- A press

BOOL CZynVisualContainer::OnEditMouseDown(int button, const CZynPoint& point, CZynBaseVisualObject* object)
{
    BOOL selectionChanged = FALSE;
    if (button == ZynMouseLeft && object && !m_bInsertMode) {
        const BOOL wasSelected = object->m_bSelected;
        // With ZynEditCopyByCtrl a press on a selected object leaves the selection alone, because
        // Ctrl then means copying and must not take the object out.
        if (!wasSelected || !(m_nEditOptions & ZynEditCopyByCtrl))
            Select(object, IsKeyHeld(VK_CONTROL));
        selectionChanged = object->m_bSelected != wasSelected;
        m_nTrackingHitCode = object->HitTest(ToContent(point));
    } else if (button == ZynMouseLeft || (button == ZynMouseRight && !object)) {
        selectionChanged = !m_selection.empty();
        ClearSelection(FALSE);
        m_nTrackingHitCode = 0;
    }
    // A press beside all objects is followed only if a rubber band could select several, or if
    // something is to be drawn.
    const BOOL tracks =
        button == ZynMouseLeft && (object || m_bInsertMode || !(m_nEditOptions & ZynEditSingleSelection));
    if (tracks) {
        // Until the mouse has passed the threshold this is a click, and letting go moves nothing.
        m_bDragging = FALSE;
        m_ptTracking = m_ptTrackingStart = point;
        if (m_bInsertMode)
            m_pInserted = CreateNewObject(point);
        if (m_pInserted) {
            m_pInserted->m_pOwnerWnd = m_pOwnerWnd;
            m_pInserted->SetRect({ToContent(point), CZynSize(1, 1)});
        }
    }
    // The message goes out last; after it only the local result is read.
    if (selectionChanged)
        OnSelChanged();
    return tracks;
}

// With snapping, half a cell has to be passed: on a grid of 10 by 10 the mouse must go more than
// 5. Otherwise the system's own drag distance counts.
CZynSize CZynVisualContainer::GetDragThreshold() const
{
    if ((m_nEditOptions & ZynEditGrid) && (m_nEditOptions & ZynEditSnapToGrid)) {
        const CZynSize grid = GetGridSize();
        return {grid.cx / 2, grid.cy / 2};
    }
    return {double(::GetSystemMetrics(SM_CXDRAG)), double(::GetSystemMetrics(SM_CYDRAG))};
}

// --- The mouse drags

void CZynVisualContainer::OnEditMouseMove(const CZynPoint& point)
{
    const CZynSize threshold = GetDragThreshold();
    // Once set, this holds until EndTracking, so the mouse may come back to where it began without
    // ending the drag. The distance is taken from m_ptMouseDown, which scrolling doesn't shift,
    // unlike m_ptTrackingStart.
    m_bDragging = m_bDragging || std::abs(point.x - m_ptMouseDown.x) > threshold.cx ||
                  std::abs(point.y - m_ptMouseDown.y) > threshold.cy;
    if (!m_bDragging)
        return;
    ScrollWhileTracking(point); // paints the frames where they have been until now
    // Called here for the place that the frames and the band are leaving, and again at the end for
    // the one they have come to.
    InvalidateTrackers();
    m_ptTracking = point;
    if (m_nTrackingHitCode)
        MoveTrackers(point.x, point.y);
    else
        ::SetCursor(::LoadCursorW(nullptr, IDC_CROSS));
    if (m_pInserted) {
        CZynRect rect = RectBetween(ToContent(m_ptTrackingStart), ToContent(point));
        // An object that may turn over, such as a line, keeps the direction in which it was drawn.
        if (!(m_pInserted->m_dwEditOptions & ZynEditMayTurnOver))
            rect.NormalizeRect();
        m_pInserted->SetRect(rect);
    }
    InvalidateTrackers();
}

// Beyond the view's edge there may be more. What is dragged began in the content, not in the view.
BOOL CZynVisualContainer::ScrollWhileTracking(const CZynPoint& point)
{
    if (!m_bScrollBars)
        return FALSE;
    const CZynPoint before = m_ptScrollOffset;
    if (m_barVert.IsShown() && (point.y > m_rect.bottom || point.y < m_rect.top))
        m_barVert.Step(point.y > m_rect.bottom);
    if (m_barHorz.IsShown() && (point.x > m_rect.right || point.x < m_rect.left))
        m_barHorz.Step(point.x > m_rect.right);
    // The start is kept in the view's coordinates, so it has to move against the scrolling. If a
    // step raises the offset by 20, a start at 100 becomes 80, which is the same place in the
    // content.
    m_ptTrackingStart -= m_ptScrollOffset - before;
    return m_ptScrollOffset != before;
}

// Lines ask where the objects at their ends go, so these go first.
std::vector<CZynBaseVisualObject*> CZynVisualContainer::GetMovedSelection() const
{
    // This is a copy, so callers can go on with it while m_selection changes. Its pointers may
    // outlive their objects, though, and after calls that could remove one they are checked with
    // IsObject. Within both groups the order of selecting is kept.
    std::vector<CZynBaseVisualObject*> moved = m_selection;
    std::stable_partition(moved.begin(), moved.end(),
                          [](const CZynBaseVisualObject* object) { return !object->IsConnector(); });
    return moved;
}

void CZynVisualContainer::MoveTrackers(double x, double y)
{
    if (!m_nTrackingHitCode || !IsTracking())
        return;
    // Each frame is worked out from the object's own rectangle and the whole way since the start,
    // not from the last frame, so nothing adds up from move to move.
    for (CZynBaseVisualObject* object : GetMovedSelection()) {
        const CZynRect rect = Dragged(object->m_rect, m_nTrackingHitCode, x - m_ptTrackingStart.x,
                                      y - m_ptTrackingStart.y, object->m_dwEditOptions & ZynEditKeepsShape);
        // If the new size is too small, the frame stays at the last one that was accepted. A mere
        // move has no such limit.
        if (m_nTrackingHitCode == ZynHitMove || IsLargeEnough(rect, object->GetMinSize()))
            object->CalcTrackers(rect);
    }
}

// The band is in the view's coordinates and upright. It is empty while a handle is dragged, while
// an object is drawn and before the threshold is passed, so callers can use it without asking what
// kind of drag is going on.
CZynRect CZynVisualContainer::GetRubberBand() const
{
    if (!IsTracking() || !m_bDragging || m_nTrackingHitCode || m_pInserted)
        return {};
    CZynRect band = RectBetween(m_ptTrackingStart, m_ptTracking);
    band.NormalizeRect();
    return band;
}

// One area around all frames and handles is repainted, then the band and the object being drawn.
// If the 4 is scaled to 6 and the zoom is 2, the area grows by 6 - 4 + 2 = 4. It depends on the
// current state, so a change needs one call before it and one after.
void CZynVisualContainer::InvalidateTrackers()
{
    CZynRect area;
    for (const CZynBaseVisualObject* object : m_selection) {
        CZynRect rect = object->m_rectTracker;
        rect.NormalizeRect();
        area.UnionRect(area, rect);
        for (const auto& [hit, handle] : object->m_trackers)
            area.UnionRect(area, handle);
    }
    // Handles of lines grow with the desktop's scale, what is drawn around them with the zoom.
    if (const double more = CZynCommonTools::ScaleByDpi(4, m_pOwnerWnd) - 4 + GetZoom(); !area.Size().IsEmpty())
        area.InflateRect(more, more);
    InvalidateContent(area);
    InvalidateContent(ToContentRect(GetRubberBand()));
    if (m_pInserted)
        InvalidateContent(m_pInserted->GetRedrawArea(m_pInserted->m_rect));
}

// --- It lets go

void CZynVisualContainer::OnEditMouseUp()
{
    // The press wasn't followed, so there is only its place to forget.
    if (!IsTracking()) {
        m_ptMouseDown = NoPoint();
        return;
    }
    // This must precede EndTracking, after which there is no band left to tell what to repaint.
    InvalidateTrackers();
    const WeakRef<CZynVisualContainer> self(this);
    BOOL selectionChanged = FALSE;
    if (m_nTrackingHitCode) {
        if (m_bDragging)
            FinishMove();
    } else if (m_bInsertMode) {
        selectionChanged = FinishInserting(RectBetween(ToContent(m_ptTrackingStart), ToContent(m_ptTracking)));
    } else {
        selectionChanged = SelectBand(ToContentRect(GetRubberBand()));
    }
    if (!self)
        return;
    // Not earlier, because SnapToGrid and MoveObject still read the handle, and FinishInserting
    // reads m_bDragging. The owner then hears of the selection when the drag is over.
    EndTracking();
    if (selectionChanged)
        OnSelChanged();
}

// Only the state of the drag is reset. Frames and an unfinished object have to be dealt with
// before.
void CZynVisualContainer::EndTracking()
{
    m_ptTracking = m_ptTrackingStart = m_ptMouseDown = NoPoint();
    m_nTrackingHitCode = 0;
    m_bDragging = FALSE;
}

BOOL CZynVisualContainer::SelectBand(const CZynRect& band)
{
    BOOL changed = FALSE;
    for (int i = 0; !band.IsRectEmpty() && i < GetCount(); ++i) {
        CZynRect rect = m_arObjects[i]->m_rect;
        rect.NormalizeRect();
        // It is enough that the band touches the object.
        if (!m_arObjects[i]->m_bVisible || !rect.IntersectRect(band))
            continue;
        // Adding would take out an object that is selected already, but the press that began the
        // band has cleared the selection.
        Select(m_arObjects[i], TRUE);
        changed = TRUE;
    }
    return changed;
}

// The mode is for one object. A mere click draws none.
BOOL CZynVisualContainer::FinishInserting(CZynRect rect)
{
    m_bInsertMode = FALSE;
    // The container lets go of the object first. From here on it is either added or released, but
    // not both.
    CZynBaseVisualObject* object = std::exchange(m_pInserted, nullptr);
    if (!object)
        return FALSE;
    if (!(object->m_dwEditOptions & ZynEditMayTurnOver))
        rect.NormalizeRect();
    if (!m_bDragging || !ValidateNewObject(object, rect)) {
        CZynBaseVisualObject::Release(object);
        return FALSE;
    }
    const Placing placing(this);
    object->SetRect(rect);
    AddObject(object);
    // The new object replaces the selection, and the TRUE makes the caller tell the owner.
    Select(object, FALSE);
    return TRUE;
}

void CZynVisualContainer::FinishMove()
{
    if (m_selection.empty())
        return;
    const WeakRef<CZynVisualContainer> self(this);
    // The owner hears of it while the objects are still at their old places. The selection is read
    // again below, since the owner may have changed it.
    NotifyParent(FALSE, FALSE);
    if (!self)
        return;
    // Ctrl counts when the button is let go, not when it was pressed, and only for moving: sizing
    // makes no copies.
    const BOOL copy = (m_nEditOptions & ZynEditCopyByCtrl) && m_nTrackingHitCode == ZynHitMove && IsKeyHeld(VK_CONTROL);
    std::vector<CZynBaseVisualObject*> moved = GetMovedSelection();
    if (copy) // an object that is copied forgets where it was dragged to
        std::stable_partition(moved.begin(), moved.end(), [](const auto* object) { return object->IsConnector(); });
    BOOL changed = FALSE;
    {
        // The block ends this before the owner gets the second message.
        const Placing placing(this);
        for (CZynBaseVisualObject* object : moved) {
            if (IsObject(object) && MoveObject(object, copy))
                changed = TRUE;
        }
        for (CZynBaseVisualObject* object : GetMovedSelection()) {
            if (copy && object->IsConnector())
                object->CalcTrackers(object->m_rect); // the objects at its ends are back by now
        }
    }
    if (self)
        NotifyParent(TRUE, changed);
    if (self)
        AdjustLayout(FALSE);
}

BOOL CZynVisualContainer::SnapToGrid(CZynRect& rect) const
{
    if (!(m_nEditOptions & ZynEditGrid) || !(m_nEditOptions & ZynEditSnapToGrid))
        return FALSE;
    const CZynSize grid = GetGridSize();
    const CZynRect before = rect;
    const int hit = m_nTrackingHitCode;
    // A move snaps the top left corner and keeps the size: on a grid of 10, an object from 23 to
    // 58 goes to 20 to 55. Sizing snaps only the edges that the handle moves, so the opposite ones
    // stay put.
    if (hit == ZynHitMove) {
        rect = {{Snapped(rect.left, grid.cx), Snapped(rect.top, grid.cy)}, rect.Size()};
    } else {
        if (MovesLeft(hit))
            rect.left = Snapped(rect.left, grid.cx);
        if (MovesRight(hit))
            rect.right = Snapped(rect.right, grid.cx);
        if (MovesTop(hit))
            rect.top = Snapped(rect.top, grid.cy);
        if (MovesBottom(hit))
            rect.bottom = Snapped(rect.bottom, grid.cy);
    }
    return rect != before;
}

// FALSE: the object is where it was.
BOOL CZynVisualContainer::MoveObject(CZynBaseVisualObject* object, BOOL copy)
{
    CZynRect rect = object->m_rectTracker;
    if (rect.Size().IsEmpty())
        return FALSE;
    if (!(object->m_dwEditOptions & ZynEditMayTurnOver))
        rect.NormalizeRect();
    CZynRect snapped = rect;
    // If snapping would make the object too small, the size from the drag is kept as it is.
    if (object->CanTrack() && SnapToGrid(snapped) &&
        (m_nTrackingHitCode == ZynHitMove || IsLargeEnough(snapped, object->GetMinSize())))
        rect = snapped;
    // A bit of it stays in reach.
    constexpr double Reach = 2;
    // If the view begins at 0 and the object's right edge is at -30, it is pushed by 32, so that
    // the edge ends at 2. There is no such limit to the right and below.
    rect.OffsetRect(std::max(0.0, m_rect.left + Reach - rect.right), std::max(0.0, m_rect.top + Reach - rect.bottom));

    // The comparison comes first, so a drag that ends where it began makes no copy. When a copy
    // was made, the original's frame goes back and the answer is FALSE; if none could be made, the
    // object itself is moved.
    if (rect == object->m_rect || (copy && CreateObjectCopy(object, rect))) {
        object->CalcTrackers(object->m_rect);
        return FALSE;
    }
    PlaceObject(object, rect);
    return TRUE;
}

// The object is invalidated twice, for the area it leaves and for the one it takes. The layout is
// told in between, when the new rectangle is set.
void CZynVisualContainer::PlaceObject(CZynBaseVisualObject* object, const CZynRect& rect)
{
    InvalidateObject(object);
    object->SetRect(rect);
    if (m_pLayout)
        m_pLayout->UpdateObject(object);
    InvalidateObject(object);
}

void CZynVisualContainer::InvalidateObject(CZynBaseVisualObject* object)
{
    InvalidateContent(object->GetRedrawArea(object->m_rect));
    InvalidateTrackers();
}

// --- Keyboard

BOOL CZynVisualContainer::OnKeyboardDown(UINT key, UINT repeat, UINT flags)
{
    if (m_bEditMode) {
        // While a frame is being dragged, keys reach neither the selection nor the objects.
        if (IsTracking() && m_nTrackingHitCode)
            return FALSE;
        if ((m_nEditOptions & ZynEditArrowKeys) && OnEditKey(key))
            return TRUE;
        // The keys are reported as used without doing anything. Escape and Tab are left to the
        // window.
        if (m_nEditOptions & ZynEditEatsKeys)
            return key != VK_ESCAPE && key != VK_TAB;
    }
    // The object that last took a press has the keyboard, and its answer is final. If it is hidden
    // or disabled, the others are asked in turn until one takes the key.
    if (m_pKeyboard && m_pKeyboard->m_bVisible && m_pKeyboard->m_bEnabled)
        return m_pKeyboard->OnKeyboardDown(key, repeat, flags);
    for (int i = 0; i < GetCount(); ++i) {
        if (m_arObjects[i]->OnKeyboardDown(key, repeat, flags))
            return TRUE;
    }
    return FALSE;
}

BOOL CZynVisualContainer::OnKeyboardUp(UINT key, UINT repeat, UINT flags)
{
    if (m_bEditMode && ((IsTracking() && m_nTrackingHitCode) || (m_nEditOptions & ZynEditEatsKeys)))
        return FALSE;
    for (int i = 0; i < GetCount(); ++i) {
        if (m_arObjects[i]->OnKeyboardUp(key, repeat, flags))
            return TRUE;
    }
    return FALSE;
}

// Arrows move what is selected by a pixel, with Shift they size it.
BOOL CZynVisualContainer::OnEditKey(UINT key)
{
    const double dx = key == VK_LEFT ? -1 : key == VK_RIGHT ? 1 : 0;
    const double dy = key == VK_UP ? -1 : key == VK_DOWN ? 1 : 0;
    // Other keys, or arrows without a selection, go on to the rest of OnKeyboardDown.
    if ((!dx && !dy) || m_selection.empty())
        return FALSE;
    const WeakRef<CZynVisualContainer> self(this);
    NotifyParent(FALSE, FALSE);
    // The container is gone, so the caller must return at once; TRUE makes it do so.
    if (!self)
        return TRUE;
    const BOOL changed = MoveSelectionBy(dx, dy, IsKeyHeld(VK_SHIFT));
    if (self)
        NotifyParent(TRUE, changed);
    if (self)
        AdjustLayout(FALSE);
    return TRUE;
}

// As the mouse would: first the frames, then the objects.
BOOL CZynVisualContainer::MoveSelectionBy(double dx, double dy, BOOL sizes)
{
    std::vector<CZynBaseVisualObject*> moved;
    // All frames are set before the first object is placed, since lines take their ends from the
    // frames of other objects. Objects that are hidden or locked against this change are passed
    // over.
    for (CZynBaseVisualObject* object : GetMovedSelection()) {
        const DWORD options = object->m_dwEditOptions;
        if (!object->m_bVisible || (options & ZynEditNoKeyboard) ||
            (options & (sizes ? ZynEditNoHandles : ZynEditNoMove)))
            continue;
        // Sizing moves the right or the bottom edge, so Shift with Left makes the object narrower
        // by 1 and Shift with Up makes it lower by 1.
        const int hit = !sizes ? ZynHitMove : dx ? ZynHitRight : ZynHitBottom;
        const CZynRect rect = Dragged(object->m_rect, hit, dx, dy, options & ZynEditKeepsShape);
        if (sizes && !IsLargeEnough(rect, object->GetMinSize()))
            continue;
        object->CalcTrackers(rect);
        moved.push_back(object);
    }
    const Placing placing(this);
    for (CZynBaseVisualObject* object : moved) {
        // The frame is taken as it is: unlike the mouse, the keys don't snap to the grid.
        if (IsObject(object))
            PlaceObject(object, object->m_rectTracker);
    }
    return !moved.empty();
}
