// Mouse, keys and scrolling in the schedule, and what is dragged over it.

#include <cmath>

#include "core/HeldKeys.h"
#include "planner/ZynPlannerDates.h"
#include "planner/ZynPlannerManagerCtrl.h"
#include "planner/ZynPlannerViewSchedule.h"

using Dates = CZynPlannerDates;
using Hit = CZynPlannerHit;

namespace
{

const COleDateTimeSpan OneDay(1, 0, 0, 0);

}

// --- Mouse

// A name takes two clicks while appointments are selected: the first one only gives them up.
BOOL CZynPlannerViewSchedule::OnLButtonDown(UINT flags, CPoint point)
{
    // Only names are handled here. A click on the name that is already current changes nothing,
    // but still counts as handled.
    if (HitTest(point) != Hit::Resource)
        return CZynPlannerViewResources::OnLButtonDown(flags, point);
    if (m_pControl->GetSelectedAppointmentsCount() > 0) {
        m_pControl->ClearAppointmentSelection(TRUE);
        return TRUE;
    }
    const UINT resource = GetResourceFromPoint(point);
    if (resource != m_pControl->GetCurrentResourceID())
        m_pControl->SetCurrentResourceID(resource, TRUE, TRUE);
    return TRUE;
}

// Handles the pointer while the mouse is captured for a selection or a resize. Other movement, and
// drag and drop, goes straight to CZynPlannerView.
BOOL CZynPlannerViewSchedule::OnMouseMove(UINT flags, CPoint point)
{
    if (!m_pControl->m_bCaptured || m_pControl->m_bDragDrop)
        return CZynPlannerView::OnMouseMove(flags, point);
    const int area = HitTestArea(point);
    // A selection under way stays as it is while the pointer is over the names.
    if (area == Hit::Resource)
        return TRUE;
    if (area == Hit::Header && !m_pResized)
        return CZynPlannerViewResources::OnMouseMove(flags, point); // whole days
    if (m_pControl->m_bDragScroll && area != Hit::Header) {
        // Half a step inside either side starts the scrolling: with steps of 40 pixels, the outer
        // 20.
        const int edge = m_nStepWidth / 2;
        // Scrolling can end the use of this view. The guard tells so afterwards, and the method
        // then returns without touching its members.
        const CZynPlannerViewGuard view(*this);
        // The low byte is the horizontal code and the high one the vertical, as in MFC; 0xFF is no
        // scroll code and leaves that direction alone.
        if (point.x > m_rect.left && point.x < m_rect.left + edge)
            OnScroll(MAKEWORD(SB_LINELEFT, 0xFF), 0, TRUE);
        else if (point.x > m_rect.right - edge && point.x < m_rect.right)
            OnScroll(MAKEWORD(SB_LINERIGHT, 0xFF), 0, TRUE);
        if (!view.IsActive())
            return TRUE;
    }
    return CZynPlannerView::OnMouseMove(flags, point);
}

BOOL CZynPlannerViewSchedule::CanResize(int hit) const
{
    // Relies on the order of the hit values: those below LeftEdge are refused before the base
    // class is asked.
    return hit >= Hit::LeftEdge && CZynPlannerView::CanResize(hit);
}

// --- Scrolling, by pixels; the thumb goes by whole steps and lanes

BOOL CZynPlannerViewSchedule::MoveScroll(Scroll& scroll, UINT code, UINT position, const CScrollBar* bar,
                                         int line) const
{
    // The highest position, counted as Windows scroll bars do: a range of 499 with a page of 200
    // ends at 300.
    const int before = scroll.position, end = std::max(scroll.range - scroll.page + 1, 0);
    switch (code) {
    case SB_LINEUP: scroll.position -= line; break;
    case SB_LINEDOWN: scroll.position += line; break;
    case SB_THUMBTRACK:
        scroll.position = int(position);
        if (SCROLLINFO info{sizeof info, SIF_TRACKPOS}; AfxGetSafeHwnd(bar)) {
            if (const_cast<CScrollBar*>(bar)->GetScrollInfo(&info, SIF_TRACKPOS)) // the message has only 16 bits
                scroll.position = info.nTrackPos;
            // The thumb is rounded down to a whole line, except at the end, which need not be a
            // multiple. With lines of 40 and an end of 310, 130 becomes 120, but 310 stays and the
            // last pixels can be reached.
            if (scroll.position < end)
                scroll.position -= scroll.position % line;
        }
        break;
    case SB_THUMBPOSITION:
        // Tracking has already moved the view when a real bar reports the final place.
        // ScrollToPixel passes no bar, and its position is taken below to the pixel.
        if (bar) // it is there already
            return FALSE;
        scroll.position = int(position);
        break;
    default: return scroll.Move(code, position);
    }
    scroll.Clamp();
    // FALSE for a position that did not change, which keeps OnVScroll and OnHScroll from calling
    // the base class.
    return scroll.position != before;
}

BOOL CZynPlannerViewSchedule::OnVScroll(UINT code, UINT position, CScrollBar* bar)
{
    return MoveScroll(m_VertScroll, code, position, bar, m_nRowHeight) &&
           CZynPlannerView::OnVScroll(code, position, bar);
}

BOOL CZynPlannerViewSchedule::OnHScroll(UINT code, UINT position, CScrollBar* bar)
{
    return MoveScroll(m_HorzScroll, code, position, bar, m_nStepWidth) &&
           CZynPlannerView::OnHScroll(code, position, bar);
}

void CZynPlannerViewSchedule::ScrollToPixel(int position, BOOL vertical)
{
    // A negative place becomes 0 before the change to unsigned. Too high a one is left to the
    // Clamp in MoveScroll.
    const UINT wanted = UINT(std::max(position, 0));
    if (vertical)
        OnVScroll(SB_THUMBPOSITION, wanted, nullptr);
    else
        OnHScroll(SB_THUMBPOSITION, wanted, nullptr);
}

// Scrolls sideways by the least that shows the whole step: with the view ending at 800, a step
// from 820 to 860 moves it by 60. TRUE means that the time could be placed, not that anything
// moved.
BOOL CZynPlannerViewSchedule::EnsureTimeVisible(const COleDateTime& time, BOOL)
{
    if (time.GetStatus() != COleDateTime::valid || m_nStepWidth < 1)
        return FALSE;
    const int left = GetX(GetTimeScale().GetStepStart(time)), right = left + m_nStepWidth;
    if (left < m_rect.left)
        ScrollToPixel(m_HorzScroll.position + left - m_rect.left, FALSE);
    else if (right > m_rect.right)
        ScrollToPixel(m_HorzScroll.position + right - m_rect.right, FALSE);
    return TRUE;
}

BOOL CZynPlannerViewSchedule::EnsureAppointmentVisible(CZynAppointment* appointment, BOOL)
{
    const CZynPlannerViewGuard view(*this);
    const CZynAppointmentGuard alive(appointment);
    CRect place = appointment->GetSinglePiece().rect;
    if (place.IsRectEmpty())
        return FALSE;
    // Upwards it goes one pixel further, so that the line above the appointment is seen too.
    if (place.top < m_rect.top || place.bottom > m_rect.bottom)
        ScrollToPixel(m_VertScroll.position +
                          (place.top < m_rect.top ? place.top - 1 - m_rect.top : place.bottom - m_rect.bottom),
                      TRUE);
    if (!view.IsActive() || !alive)
        return FALSE;
    // Read again, because the scrolling above may have moved the piece.
    place = appointment->GetSinglePiece().rect;
    // One edge in sight is enough. An appointment that covers the view with both edges outside
    // counts as not seen.
    const BOOL isEdgeSeen = (place.left >= m_rect.left && place.left < m_rect.right) ||
                            (place.right > m_rect.left && place.right <= m_rect.right);
    if (!isEdgeSeen) {
        // In a view from 100 to 900, an appointment from 950 to 1050 is moved until its end is at
        // 900. One from 950 to 1950 is too wide for that, so its start goes to 100.
        const BOOL toEnd = place.left >= m_rect.right && place.Width() <= m_rect.Width();
        ScrollToPixel(m_HorzScroll.position + (toEnd ? place.right - m_rect.right : place.left - m_rect.left), FALSE);
    }
    return TRUE;
}

// --- Keys: left and right through time, up and down through the resources

BOOL CZynPlannerViewSchedule::OnKeyDown(UINT key, UINT, UINT)
{
    // During a resize any key cancels it and does nothing else.
    if (m_pResized) {
        m_pControl->SendMessage(WM_CANCELMODE);
        return TRUE;
    }
    const CZynPlannerTimeScale scale = GetTimeScale();
    // The end of the selection is the one the keys move. The start follows it unless Shift is
    // held.
    COleDateTime start = scale.GetStepStart(m_dtSelStart), end = scale.GetStepStart(m_dtSelEnd);
    switch (key) {
    case VK_PRIOR:
    case VK_UP: SelectNextRow(FALSE); return TRUE;
    case VK_NEXT:
    case VK_DOWN: SelectNextRow(TRUE); return TRUE;
    case VK_HOME:
    case VK_END: end = GetEdgeOfWork(key == VK_END, IsKeyHeld(VK_CONTROL)); break;
    case VK_LEFT:
    case VK_RIGHT: end = GetNextStep(end, key == VK_RIGHT); break;
    default: return FALSE;
    }
    if (!IsKeyHeld(VK_SHIFT))
        start = end;
    if (!Dates::IsSameDay(end, m_dtCurrent))
        SetCurrentDate(end);
    SetSelection(start, end, FALSE);
    // The guard is set before the scrolling, so Redraw is left out if the view is no longer active
    // after it.
    const CZynPlannerViewGuard view(*this);
    EnsureTimeVisible(end, FALSE);
    if (view.IsActive())
        m_pControl->Redraw();
    return TRUE;
}

// From the last hour of a day to the first one of the next, as far as days are shown.
COleDateTime CZynPlannerViewSchedule::GetNextStep(const COleDateTime& time, BOOL forward) const
{
    const CZynPlannerTimeScale scale = GetTimeScale();
    const auto firstOf = [&](const COleDateTime& day) {
        return Dates::GetDay(day) + COleDateTimeSpan(0, scale.firstHour, 0, 0);
    };
    // The start of the last step of a day. With hours 8 to 17 and steps of 30 minutes this is
    // 17:30, and a step forward from there lands on 8:00 of the next day.
    const auto lastOf = [&](const COleDateTime& day) {
        return Dates::GetDay(day) + COleDateTimeSpan(0, scale.lastHour + 1, 0, 0) - GetMinimumSpan();
    };
    COleDateTime next = forward ? time + GetMinimumSpan() : time - GetMinimumSpan();
    if (forward && next > lastOf(time))
        next = firstOf(time + OneDay);
    else if (!forward && next < firstOf(time))
        next = lastOf(time - OneDay);
    // At either end of the days shown the time stays where it is.
    return std::clamp(next, firstOf(m_dtFirst), lastOf(m_dtLast));
}

void CZynPlannerViewSchedule::SelectNextRow(BOOL down)
{
    if (!HasSeveralRows()) {
        // With a single row there is nothing to choose, so the keys scroll by one line.
        OnVScroll(down ? SB_LINEDOWN : SB_LINEUP, 0, m_pControl->GetScrollBarCtrl(SB_VERT));
        return;
    }
    const int row = FindResourceRow(m_pControl->GetCurrentResourceID());
    // Stops at the first and last row instead of going round.
    const int next = std::clamp(row + (down ? 1 : -1), 0, int(m_arRows.size()) - 1);
    if (next == row)
        return;
    const CZynPlannerViewGuard view(*this);
    m_pControl->SetCurrentResourceID(m_arRows[next].ResourceID, FALSE, TRUE);
    // Changing the resource may replace the view or its rows, so both are checked before the index
    // is used.
    if (!view.IsActive() || next >= int(m_arRows.size()))
        return;
    const CRect& cell = m_arRows[next].DayRects.front();
    if (cell.top < m_rect.top || cell.bottom > m_rect.bottom)
        ScrollToPixel(m_VertScroll.position +
                          (cell.top < m_rect.top ? cell.top - m_rect.top : cell.bottom - m_rect.bottom),
                      TRUE);
    if (view.IsActive())
        m_pControl->Redraw();
}

// --- What is dragged over the view

DROPEFFECT CZynPlannerViewSchedule::GetDropEffect(DWORD keyState, CPoint point) const
{
    const int area = HitTestArea(point);
    // Names are allowed as a target, since NoteDragPlace gives an appointment dropped there a
    // resource and keeps its time.
    return area == Hit::Nowhere || area == Hit::Header ? DROPEFFECT_NONE : GetDefaultDropEffect(keyState, point);
}

// Over a name it keeps its time.
BOOL CZynPlannerViewSchedule::NoteDragPlace(CPoint point)
{
    const BOOL keepsTime = m_pControl->m_bDragDrop && HitTestArea(point) == Hit::Resource;
    const COleDateTime date = keepsTime ? m_dtDragStart : GetDateFromPoint(point);
    const UINT resource = GetResourceFromPoint(point);
    // A point without a date is no move; m_dtDrag keeps the last good one.
    const BOOL moved = !Dates::IsNull(date) && date != m_dtDrag;
    if (moved)
        m_dtDrag = date;
    m_nHit = Hit::Cells;
    // The exchange stands on the left of || so that the new resource is stored even if the time
    // has moved as well.
    return std::exchange(m_nResource, resource) != resource || moved;
}

// An all-day appointment that moves by hours becomes one of 24 hours.
void CZynPlannerViewSchedule::FitToDropPlace(CZynAppointment* appointment) const
{
    if (!appointment->IsAllDay())
        return;
    // In a drag and drop the distance from the start of the drag counts, otherwise the time of day
    // at the place itself.
    const COleDateTimeSpan moved =
        m_pControl->m_bDragDrop ? m_dtDrag - m_dtDragStart : m_dtDrag - Dates::GetDay(m_dtDrag);
    // The span is a floating-point number of days, so the seconds are rounded before whole days
    // are taken off: 30 hours leave 6.
    const int seconds = int(std::llround(moved.GetTotalSeconds())) % (24 * 60 * 60);
    if (seconds == 0)
        return;
    // A remainder below zero is turned into a time of day: 6 hours back become 18 hours.
    const COleDateTimeSpan shift(0, 0, 0, seconds < 0 ? seconds + 24 * 60 * 60 : seconds);
    // Both ends are read before the all-day flag is cleared. One day on the 5th, shifted by 9
    // hours, runs from the 5th 9:00 to the 6th 9:00.
    const COleDateTime start = appointment->GetStart() + shift, finish = appointment->GetFinish() + OneDay + shift;
    appointment->SetAllDay(FALSE);
    appointment->SetInterval(start, finish);
}
