// What the mouse does to the views: selecting, resizing, scrolling, editing in place, and the preview of what is
// dragged over them.

#include "core/ZynCommonTools.h"
#include "core/ZynWindowGuard.h"
#include "menus/ZynPopupMenu.h"
#include "planner/ZynAppointmentEdit.h"
#include "planner/ZynAppointmentStorage.h"
#include "planner/ZynPlannerDates.h"
#include "planner/ZynPlannerManagerCtrl.h"
#include "planner/ZynPlannerView.h"

using Dates = CZynPlannerDates;
using Hit = CZynPlannerHit;
using Values = CZynAppointmentPropertyList;

namespace
{

// Carries a mouse action from press to release: a press selects an appointment or a time, a
// captured move resizes an edge or stretches the selected time, and the end of it stores the new
// times or starts editing in place. BeginDrag records where the drag began and how the resized
// appointment was; OnMouseMove and ApplyResize work from that, and EndDrag stores or undoes the
// change and clears the shared drag fields. For drag and drop, OnDragOver builds the preview anew
// when the place or the effect changes. Guards tell whether the view and the appointment can still
// be used after calls that may end them.
const COleDateTimeSpan OneDay(1, 0, 0, 0);
const COleDateTimeSpan OneSecond(0, 0, 0, 1);

// The order of the hit codes matters: a code from Hit::Appointment upward is treated as part of an
// appointment, and one from TopEdge upward as an edge.
BOOL IsAppointment(int hit)
{
    return hit >= Hit::Appointment;
}

BOOL IsEdge(int hit)
{
    return hit >= Hit::TopEdge;
}

CPoint GetCursorPoint(const CWnd* window)
{
    CPoint point;
    ::GetCursorPos(&point);
    window->ScreenToClient(&point);
    return point;
}

}

// --- Buttons

BOOL CZynPlannerView::OnLButtonDown(UINT flags, CPoint point)
{
    const int hit = HitTest(point);
    if (hit == Hit::Nowhere || (hit >= Hit::WeekBarStrip && hit <= Hit::Resource) ||
        (hit >= Hit::WeekCaption && hit <= Hit::DownIcon))
        return FALSE;
    const CZynPlannerViewGuard view(*this);
    const BOOL extends = (flags & (MK_SHIFT | MK_CONTROL)) != 0;
    const int selectedBefore = m_pControl->GetSelectedAppointmentsCount();
    BOOL changed = FALSE;
    m_bClickSelected = TRUE;
    if (CZynAppointment* appointment = IsAppointment(hit) ? GetAppointmentFromPoint(point) : nullptr) {
        const BOOL isSelected = appointment->IsSelected();
        // On an appointment, m_bClickSelected stays TRUE just for a click without Shift or Ctrl on
        // the one that was already selected alone. OnLButtonUp needs that to start editing, so the
        // first click selects and a later one edits.
        changed = extends || !isSelected || selectedBefore != 1;
        m_bClickSelected = !changed;
        // With a modifier the click toggles this appointment and leaves the others as they are.
        // With nothing selected there is nothing to clear, and the same call selects it.
        if (extends || selectedBefore == 0) {
            m_pControl->SelectAppointment(appointment, !isSelected, FALSE);
        } else if (changed) {
            const CZynAppointmentGuard alive(appointment);
            m_pControl->ClearAppointmentSelection(FALSE);
            if (view.IsActive() && alive)
                m_pControl->SelectAppointment(appointment, TRUE, FALSE);
        }
    } else if (!extends && selectedBefore > 0) {
        m_pControl->ClearAppointmentSelection(FALSE);
        changed = TRUE;
    }
    // Shift stretches the time from an empty place. On an appointment it has already changed which
    // appointments are selected.
    if (view.IsActive())
        SelectTimeAt(point, (flags & MK_SHIFT) && !IsAppointment(hit), changed);
    return TRUE;
}

// Makes the date and resource at the point current and selects the time there, from the old start
// if extend is set. A null date or an unchanged place leaves the selection alone, and then the
// redraw depends on what the caller asked for.
void CZynPlannerView::SelectTimeAt(CPoint point, BOOL extend, BOOL redraw)
{
    const CZynPlannerViewGuard view(*this);
    const COleDateTime date = GetDateFromPoint(point);
    const UINT resource = GetResourceFromPoint(point);
    const BOOL isSame = Dates::IsSameDay(date, m_dtCurrent) && m_dtSelStart == date && m_dtSelEnd == date &&
                        resource == m_pControl->GetCurrentResourceID();
    if (!Dates::IsNull(date) && !isSame) {
        SetCurrentDate(date);
        m_pControl->SetCurrentResourceID(resource, FALSE, TRUE);
        if (!view.IsActive())
            return;
        SetSelection(extend ? m_dtSelStart : date, date, FALSE);
        redraw = TRUE;
    }
    if (redraw)
        m_pControl->Redraw();
}

BOOL CZynPlannerView::OnLButtonUp(UINT, CPoint point)
{
    const CZynAppointment* appointment = IsAppointment(HitTest(point)) ? GetAppointmentFromPoint(point) : nullptr;
    if (!m_bClickSelected || m_pControl->m_bCaptured || m_pControl->m_bReadOnly || !appointment ||
        m_pControl->GetSelectedAppointmentsCount() != 1 || !appointment->IsSelected() ||
        !appointment->PointInInnerRect(point))
        return FALSE;
    // The place of the edit is set now, while the mouse point is known; the timer brings none.
    const_cast<CZynAppointment*>(appointment)->SetEditRectAt(point);
    StartEditTimer();
    return TRUE;
}

BOOL CZynPlannerView::OnLButtonDblClk(UINT, CPoint)
{
    // The click before this one may have started the timer, and the edit must not open in the
    // middle of a double click.
    StopEditTimer();
    return FALSE;
}

BOOL CZynPlannerView::OnRButtonDown(UINT, CPoint point)
{
    const int hit = HitTest(point);
    const BOOL ofDays = HasHeaderScrollBar(); // its captions are as good as its cells
    if (hit == Hit::Nowhere || hit == Hit::WeekBarStrip || hit == Hit::WeekCaption || (hit == Hit::Header && !ofDays))
        return FALSE;
    const CZynPlannerViewGuard view(*this);
    CZynAppointment* appointment = IsAppointment(hit) ? GetAppointmentFromPoint(point) : nullptr;
    // A right click on one of several selected appointments keeps them selected. One that wasn't
    // selected replaces the selection.
    const BOOL select = appointment && !appointment->IsSelected();
    if (select) {
        const CZynAppointmentGuard alive(appointment);
        m_pControl->ClearAppointmentSelection(FALSE);
        if (view.IsActive() && alive)
            m_pControl->SelectAppointment(appointment, TRUE, FALSE);
        if (!view.IsActive())
            return TRUE;
    }
    const COleDateTime start = GetDateFromPoint(point);
    if (Dates::IsNull(start)) {
        if (select)
            m_pControl->Redraw();
        return TRUE;
    }
    const BOOL wholeDay = hit == Hit::Header || hit == Hit::AllDayArea;
    const COleDateTime end = wholeDay ? Dates::GetDayEnd(start) : start;
    const UINT resource = GetResourceFromPoint(point);
    if (resource != m_pControl->GetCurrentResourceID()) {
        m_pControl->SetCurrentResourceID(resource, FALSE, TRUE);
        if (!view.IsActive())
            return TRUE;
    }
    SetCurrentDate(start);
    // A right click within the selected time keeps it. In a header or the all-day area both ends
    // of the day are tested, so a selection of a few hours gives way to the whole day.
    if (!IsDateInSelection(start) || !IsDateInSelection(end))
        SetSelection(start, end, FALSE);
    m_pControl->Redraw();
    return TRUE;
}

BOOL CZynPlannerView::OnSetCursor()
{
    if (m_pControl->m_bReadOnly)
        return FALSE;
    // During a resize the cursor belongs to the edge that was grabbed, even when the mouse is no
    // longer over it.
    const int hit = m_pResized ? m_nResizeHit : HitTest(GetCursorPoint(m_pControl));
    HCURSOR cursor = nullptr;
    if (hit == Hit::MoveGrip && m_pControl->m_bMoveCursor)
        cursor = CZynCommonTools::GetSizeAllCursor(m_pControl);
    else if (IsEdge(hit) && CanResize(hit))
        cursor = ::LoadCursorW(nullptr, hit <= Hit::BottomEdge ? IDC_SIZENS : IDC_SIZEWE);
    if (!cursor)
        return FALSE;
    ::SetCursor(cursor);
    return TRUE;
}

// --- Editing in place

void CZynPlannerView::StartEditTimer()
{
    if (!m_nEditTimer)
        m_nEditTimer = m_pControl->SetTimer(EditTimer, ::GetDoubleClickTime() / 3, nullptr);
}

void CZynPlannerView::StopEditTimer()
{
    // The id is cleared even if the control has no window any more, while KillTimer is called only
    // with one.
    if (std::exchange(m_nEditTimer, 0) && GetControlWindow())
        m_pControl->KillTimer(EditTimer);
}

BOOL CZynPlannerView::OnTimer(UINT_PTR id)
{
    if (id != EditTimer)
        return FALSE;
    // Windows timers repeat, so this one is stopped before the edit opens. The selection is
    // counted again because it can have changed while the timer ran.
    StopEditTimer();
    if (m_pControl->GetSelectedAppointmentsCount() == 1)
        EditAppointment(m_pControl->m_lsSelectedApps.GetHead());
    return TRUE;
}

BOOL CZynPlannerView::EditAppointment(CZynAppointment* appointment)
{
    // The tests run from left to right: the window must exist before the control is used, and
    // FindPlace must succeed before the edit rectangle is compared. An appointment whose rectangle
    // begins above the view isn't edited.
    return GetControlWindow() && !m_pControl->m_bReadOnly && CZynAppointmentEdit::FindPlace(appointment, m_pControl) &&
           appointment->GetEditRect(COleDateTime()).top >= m_rect.top && appointment->BeginEdit(m_pControl);
}

void CZynPlannerView::EndEditAppointment()
{
    if (!GetControlWindow() || !m_pControl->GetDlgItem(CZynAppointmentEdit::ChildId))
        return;
    for (CZynAppointment* appointment : m_pControl->GetViewAppointments()) {
        if (appointment && appointment->GetEdit()) {
            appointment->EndEdit(FALSE);
            return; // the list may be another one now, and there is one edit at a time
        }
    }
}

// --- Dragging with the mouse captured: an edge, or a time

BOOL CZynPlannerView::CanResize(int hit) const
{
    return IsEdge(hit) && !m_pControl->m_bReadOnly;
}

// A press on an edge that can be resized is left to BeginDrag. Where edges can't be resized, as in
// a read-only control, they drag the appointment like the rest of it.
BOOL CZynPlannerView::CanStartDrag() const
{
    if (m_pResized)
        return FALSE;
    const CPoint press = m_pControl->m_ptCaptureStart;
    const int hit = HitTest(press == CZynPlannerManagerCtrl::NoPoint ? GetCursorPoint(m_pControl) : press);
    return IsAppointment(hit) && (!IsEdge(hit) || !CanResize(hit));
}

void CZynPlannerView::BeginDrag()
{
    const auto orCursor = [this](CPoint point) {
        return point == CZynPlannerManagerCtrl::NoPoint ? GetCursorPoint(m_pControl) : point;
    };
    const CPoint press = orCursor(m_pControl->m_ptCaptureStart), now = orCursor(m_pControl->m_ptCaptureCur);
    m_nRedrawNeed = NoRedraw;
    m_bResizeChanged = FALSE;
    m_pResized = nullptr;
    // The pressed place and the present one are both kept. Their distance moves the preview in
    // LoadPreview, and IsDragUnchanged compares them to see whether the mouse is back where it
    // began.
    m_dtDragStart = GetDateFromPoint(press);
    m_dtDrag = GetDateFromPoint(now);
    m_nPressHit = HitTestArea(press);
    m_nHit = HitTestArea(now);
    m_nPressResource = GetResourceFromPoint(press);
    m_nResource = GetResourceFromPoint(now);

    const int hit = HitTest(press);
    if (!m_pControl->m_bDragDrop && IsEdge(hit) && CanResize(hit))
        m_pResized = GetAppointmentFromPoint(press);
    if (!m_pResized)
        return;
    m_nResizeHit = hit;
    m_dtResizeStart = m_pResized->GetStart();
    m_bResizeException = m_pResized->IsRecurrenceException();
    // Times and the all-day flag are saved before the first change, for ForgetResize. The start is
    // also kept by itself, as EndDrag passes it to UpdateAppointment after the appointment has a
    // new one.
    m_ResizeProperties.RemoveAll();
    m_ResizeProperties.Add(Values::Start, new CZynAppointmentProperty(m_pResized->GetStart()));
    m_ResizeProperties.Add(Values::Finish, new CZynAppointmentProperty(m_pResized->GetFinish()));
    m_ResizeProperties.Add(Values::AllDay, CZynAppointmentProperty::FromBool(m_pResized->IsAllDay()));
}

BOOL CZynPlannerView::OnMouseMove(UINT, CPoint point)
{
    const int area = HitTestArea(point);
    if (!m_pControl->m_bCaptured || area == Hit::Nowhere || area == Hit::Header)
        return FALSE;
    // An edge lies between two rows: a click that shakes a little would move it into the other one.
    if (m_pResized && !m_bResizeChanged &&
        !CZynCommonTools::IsDragDistanceExceeded(m_pControl->m_ptCaptureStart, point))
        return TRUE;
    // The area is compared before m_nHit takes the new one. Crossing between band and hours can
    // alter a resize even if the date is the same, so it must not be dropped by the test below.
    const BOOL areaChanged = IsAreaChangeDrag() && area != m_nHit;
    m_nHit = area;
    const COleDateTime date = GetDateFromPoint(point);
    if (Dates::IsNull(date) || (date == m_dtDrag && !areaChanged))
        return TRUE;
    m_dtDrag = date;
    if (m_pResized)
        ApplyResize(date, point);
    else if (!m_pControl->m_bDragDrop && m_pControl->GetSelectedAppointmentsCount() == 0)
        SetSelection(m_dtSelStart, date, TRUE);
    return TRUE;
}

void CZynPlannerView::ApplyResize(const COleDateTime& date, CPoint point)
{
    // In the band above the hours an edge goes by days, below it by rows.
    int hit = m_nResizeHit;
    // Shifting the code by the distance from TopEdge to LeftEdge turns edges moved by rows into
    // edges moved by days. The other branch shifts them back.
    if (IsAreaChangeDrag() && m_nHit == Hit::AllDayArea && hit <= Hit::BottomEdge)
        hit += Hit::LeftEdge - Hit::TopEdge;
    else if ((IsTimeAcross() || (IsAreaChangeDrag() && m_nHit == Hit::Cells)) && hit >= Hit::LeftEdge)
        hit -= Hit::LeftEdge - Hit::TopEdge;
    const BOOL byDays = hit >= Hit::LeftEdge;

    const BOOL wasAllDay = m_pResized->IsAllDay();
    // The finish of an all-day appointment names its last day, so start plus duration is used as
    // the end here, and the day is taken off again below.
    const COleDateTime oldStart = m_pResized->GetStart(), oldFinish = oldStart + m_pResized->GetDuration();
    COleDateTime start = oldStart, finish = oldFinish;
    const COleDateTime time = byDays ? Dates::GetDay(date) : date;
    // The edge stops at the opposite one, and an all-day appointment moved by days keeps at least
    // one day. The row under the mouse is included: with rows of 30 minutes, the bottom of 9:00 to
    // 10:00 dragged to the 10:30 row gives 11:00. Dragged to 8:00 it would give 8:30 and stops at
    // 9:00.
    if (hit == Hit::TopEdge || hit == Hit::LeftEdge)
        start = std::min(time, wasAllDay && byDays ? finish - OneDay : finish);
    else
        finish = std::max(time + (byDays ? OneDay : GetMinimumSpan()), wasAllDay && byDays ? start + OneDay : start);
    if (start == oldStart && finish == oldFinish)
        return;

    // What goes from midnight to midnight is all-day, and names its last day.
    const BOOL allDay = !IsTimeAcross() && start < finish && Dates::IsMidnight(start) && Dates::IsMidnight(finish);
    if (allDay)
        finish -= OneDay;
    // This is read before the change and again after it, since the long appointments need a new
    // layout when one leaves them as well as when one joins.
    const BOOL wasLong = m_pResized->IsAllOrMultiDay(IsCrossDayAsMultiDay());
    m_bResizeChanged = TRUE;
    m_bClickSelected = FALSE; // its text isn't edited when the button comes up
    m_pResized->SetAllDay(allDay);
    m_pResized->SetInterval(start, finish);
    SortAndPlace(wasLong || m_pResized->IsAllOrMultiDay(IsCrossDayAsMultiDay()));
    m_dtDrag = GetDateFromPoint(point); // rows may have moved under the mouse
}

void CZynPlannerView::SortAndPlace(BOOL longChanged)
{
    m_pControl->SortViewAppointments();
    if (longChanged && IsRelayoutOnLongChange())
        AdjustLayout(FALSE);
    else
        AdjustAppointments();
    m_pControl->Redraw();
}

void CZynPlannerView::UndoResize()
{
    if (!m_pResized || !m_bResizeChanged)
        return;
    ForgetResize(m_pResized);
    SortAndPlace(TRUE);
}

// Puts back what BeginDrag saved. The flag is cleared first, so a second call does nothing. The
// exception mark isn't in the property list and is restored separately.
void CZynPlannerView::ForgetResize(CZynAppointment* appointment)
{
    if (!std::exchange(m_bResizeChanged, FALSE))
        return;
    appointment->SetProperties(m_ResizeProperties);
    appointment->SetRecurrenceException(m_bResizeException);
}

void CZynPlannerView::EndDrag()
{
    CZynAppointment* resized = m_pResized;
    if (resized && m_bResizeChanged) {
        const CZynPlannerViewGuard view(*this);
        const CZynAppointmentGuard alive(resized);
        // A resized clone of a recurring appointment is marked as an exception before it is
        // stored. If storing fails, UndoResize brings back the old mark.
        if (resized->IsRecurrenceClone())
            resized->SetRecurrenceException(TRUE);
        const BOOL stored = m_pControl->UpdateAppointment(resized, m_dtResizeStart, FALSE, FALSE);
        if (!view.IsActive())
            return;
        // This has to come before the fields are cleared below, as UndoResize needs m_pResized,
        // the changed flag and the saved properties.
        if (alive && !stored)
            UndoResize();
        if (alive) {
            const COleDateTime start = resized->GetStart(), finish = resized->GetFinish();
            // The finish isn't part of the appointment, so a second is taken off: 9:00 to 10:00
            // selects up to 9:59:59 and not the row at 10:00. Without length it gets one row, and
            // an all-day one goes to the last second of its last day.
            const COleDateTime end = resized->IsAllDay() ? Dates::GetDayEnd(finish)
                                     : start == finish   ? finish + GetMinimumSpan() - OneSecond
                                                         : finish - OneSecond;
            SetSelection(start, end, FALSE);
        }
        AdjustAppointments();
        m_pControl->Redraw();
        m_pControl->UpdateCalendarHighlights(nullptr, TRUE);
    }
    m_pResized = nullptr;
    m_bResizeChanged = FALSE;
    m_ResizeProperties.RemoveAll();
    m_dtDragStart = m_dtDrag = COleDateTime();
    m_nPressHit = m_nHit = 0;
    m_nPressResource = m_nResource = 0;
    m_nRedrawNeed = NoRedraw;
}

// --- Scrolling

BOOL CZynPlannerView::OnMouseWheel(UINT flags, short delta, CPoint)
{
    if (m_pResized || CZynPopupMenu::GetActiveMenu())
        return FALSE;
    const int notches = CZynCommonTools::NormalizeWheelDelta(std::abs(int(delta)), TRUE);
    const CZynPlannerViewGuard view(*this);
    const BOOL sideways = (flags & MK_SHIFT) && IsScrollBarVisible(HorizontalBar) && m_HorzScroll.range > 0;
    if (!sideways && !(IsScrollBarVisible(VerticalBar) && m_VertScroll.range > 0))
        return TRUE;
    // The notches are scrolled line by line, and the loop ends as soon as one of them puts the
    // view out of use.
    for (int i = 0; i < notches && view.IsActive(); ++i) {
        if (sideways)
            OnHScroll(delta > 0 ? SB_LINEDOWN : SB_LINEUP, 0, m_pControl->GetScrollBarCtrl(SB_HORZ));
        else
            OnVScroll(delta > 0 ? SB_LINEUP : SB_LINEDOWN, 0, m_pControl->GetScrollBarCtrl(SB_VERT));
    }
    return TRUE;
}

// Updates the bar and the layout from a position that must have been changed before; the code and
// the position that come with the message aren't used.
BOOL CZynPlannerView::OnVScroll(UINT, UINT, CScrollBar* bar)
{
    const BOOL isHeader = bar && bar == m_pControl->GetHeaderScrollBarCtrl(TRUE);
    OnScrolled(isHeader ? &m_pControl->m_wndHeaderScrollBar : &m_pControl->m_wndVertScrollBar,
               isHeader ? m_HeaderScroll.position : m_VertScroll.position);
    return TRUE;
}

BOOL CZynPlannerView::OnHScroll(UINT, UINT, CScrollBar*)
{
    OnScrolled(&m_pControl->m_wndHorzScrollBar, m_HorzScroll.position);
    return TRUE;
}

void CZynPlannerView::OnScrolled(CScrollBar* bar, int position)
{
    const CZynPlannerViewGuard view(*this);
    m_pControl->InterruptEdit(*this, TRUE);
    if (!view.IsActive())
        return;
    if (AfxGetSafeHwnd(bar))
        bar->SetScrollPos(position);
    if (!m_arPreview.IsEmpty()) { // the day under the mouse is another one now
        // Scrolling changes the date under a mouse that stands still. The preview moves by the
        // difference, 30 minutes later if one row of 30 minutes goes up, and m_dtDrag takes the
        // new date so that the same step isn't added again.
        const COleDateTime before = m_dtDrag, now = GetDateFromPoint(GetCursorPoint(m_pControl));
        if (!Dates::IsNull(before) && !Dates::IsNull(now) && now != before) {
            m_dtDrag = now;
            CZynAppointment::MoveAppointments(m_arPreview, now - before, TRUE);
        }
    }
    AdjustLayout(TRUE);
    SetCursorFromMouse();
}

// Windows asks for the cursor when the mouse moves. After a scroll something else may lie under a
// still mouse, so the message is sent from here.
void CZynPlannerView::SetCursorFromMouse() const
{
    CRect client;
    m_pControl->GetClientRect(client);
    if (client.PtInRect(GetCursorPoint(m_pControl)))
        m_pControl->SendMessage(WM_SETCURSOR, WPARAM(m_pControl->m_hWnd), MAKELPARAM(HTCLIENT, WM_MOUSEMOVE));
}

// The low byte of the code is the horizontal step and the high byte the vertical one, with 0xFF
// for none. If both are given, the horizontal one is carried out. Without doScroll nothing moves,
// and the result tells whether a requested direction has a range to scroll.
BOOL CZynPlannerView::OnScroll(UINT code, UINT position, BOOL doScroll)
{
    constexpr UINT None = 0xFF;
    const UINT horizontal = LOBYTE(code), vertical = HIBYTE(code);
    if (!doScroll)
        return (horizontal != None && m_HorzScroll.range > 0) || (vertical != None && m_VertScroll.range > 0);
    return horizontal != None ? OnHScroll(horizontal, position, m_pControl->GetScrollBarCtrl(SB_HORZ))
                              : OnVScroll(vertical, position, m_pControl->GetScrollBarCtrl(SB_VERT));
}

BOOL CZynPlannerView::OnPanGesture(CPoint from, CPoint to)
{
    const CZynPlannerViewGuard view(*this);
    const BOOL upright = to.y != from.y && IsScrollBarVisible(VerticalBar) && m_VertScroll.range > 0;
    if (!upright && (to.x == from.x || !IsScrollBarVisible(HorizontalBar) || m_HorzScroll.range <= 0))
        return FALSE;
    // The division drops parts of a step: with steps of 20 pixels, 50 give 2 lines, while 15 give
    // none and the result is FALSE. Dragging down scrolls up, so the content follows the finger.
    const int lines = upright ? (to.y - from.y) / m_sizePanStep.cy : (to.x - from.x) / m_sizePanStep.cx;
    for (int i = 0; i < std::abs(lines) && view.IsActive(); ++i) {
        const UINT code = lines < 0 ? SB_LINEDOWN : SB_LINEUP;
        if (upright)
            OnVScroll(code, 0, m_pControl->GetScrollBarCtrl(SB_VERT));
        else
            OnHScroll(code, 0, m_pControl->GetScrollBarCtrl(SB_HORZ));
    }
    return lines != 0;
}

// --- What is dragged over the view

BOOL CZynPlannerView::IsDragUnchanged() const
{
    return m_dtDrag == m_dtDragStart && m_nHit == m_nPressHit && m_nResource == m_nPressResource;
}

DROPEFFECT CZynPlannerView::GetDefaultDropEffect(DWORD keyState, CPoint) const
{
    return keyState & MK_CONTROL ? DROPEFFECT_COPY : DROPEFFECT_MOVE;
}

DROPEFFECT CZynPlannerView::GetDropEffect(DWORD keyState, CPoint point) const
{
    return m_rect.PtInRect(point) ? GetDefaultDropEffect(keyState, point) : DROPEFFECT_NONE;
}

void CZynPlannerView::ClearDragPreview()
{
    // The array holds pointers to appointments that were added to the storage, so it is emptied
    // before the storage goes.
    m_arPreview.RemoveAll();
    m_pPreviewStorage.reset();
}

BOOL CZynPlannerView::NoteDragPlace(CPoint point)
{
    const COleDateTime date = GetDateFromPoint(point);
    if (Dates::IsNull(date) || date == m_dtDrag)
        return FALSE;
    m_dtDrag = date;
    return TRUE;
}

DROPEFFECT CZynPlannerView::OnDragOver(COleDataObject* data, DWORD keyState, CPoint point)
{
    m_nRedrawNeed = NoRedraw;
    const BOOL wasUnchanged = IsDragUnchanged();
    const DROPEFFECT effect = GetDropEffect(keyState, point);
    const BOOL changed = (effect && NoteDragPlace(point)) || effect != m_pControl->m_DropEffect;
    if (!changed) {
        m_nRedrawNeed = wasUnchanged != IsDragUnchanged() ? PlaceAgain : NoRedraw;
        return effect;
    }
    // The need is taken from the old preview before it is cleared, and raised below if the new one
    // needs more. It also stands when no new preview follows, so that the old one is removed from
    // the screen.
    m_nRedrawNeed = GetPreviewRedrawNeed();
    ClearDragPreview();
    if (!effect || !LoadPreview(data))
        return DROPEFFECT_NONE;
    m_nRedrawNeed = std::max(m_nRedrawNeed, GetPreviewRedrawNeed());
    return effect;
}

BOOL CZynPlannerView::LoadPreview(COleDataObject* data)
{
    const std::unique_ptr<CFile> file(data->GetFileData(CZynPlannerManagerCtrl::GetClipboardFormat()));
    const BOOL isOurs = m_pControl->m_bDragDrop; // these keep their distance to the mouse
    CZynAppointmentArray dragged;
    // Data from elsewhere are read with the date under the mouse. Appointments of this control are
    // read with a null date and moved by the drag distance: one that starts at 9:00, grabbed at
    // 10:00 and held over 14:00, shows at 13:00.
    if (!file || !CZynPlannerManagerCtrl::ReadAppointmentsFromFile(file.get(), dragged, m_pControl->GetType(),
                                                                   isOurs ? COleDateTime() : m_dtDrag,
                                                                   m_pControl->GetTimeScale()))
        return FALSE;
    if (isOurs)
        CZynAppointment::MoveAppointments(dragged, m_dtDrag - m_dtDragStart, TRUE);
    m_pPreviewStorage = std::make_unique<CZynAppointmentStorage>();
    for (CZynAppointment* appointment : dragged) {
        appointment->RemoveRecurrence(); // it stands for itself here
        appointment->SetSelected(TRUE);
        if (m_nResource)
            appointment->SetResourceID(m_nResource);
        // The move and the resource come first, as this step may replace the interval. The query
        // below then finds the appointments by their final times within the shown days.
        FitToDropPlace(appointment);
        m_pPreviewStorage->Add(appointment);
    }
    m_pPreviewStorage->Query(m_arPreview, m_dtFirst, m_dtLast);
    return TRUE;
}
