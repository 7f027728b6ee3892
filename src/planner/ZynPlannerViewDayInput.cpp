// Selecting times by mouse and keyboard in days by hours, and scrolling them.

#include "core/HeldKeys.h"
#include "core/ZynCommonTools.h"
#include "menus/ZynPopupMenu.h"
#include "planner/ZynPlannerDates.h"
#include "planner/ZynPlannerManagerCtrl.h"
#include "planner/ZynPlannerViewDay.h"

using Dates = CZynPlannerDates;
using Hit = CZynPlannerHit;

namespace
{

// Turns keys, clicks, mouse moves and scrolling in a grid of days by hours into a time selection
// or a scroll position, and fits dragged appointments to the place they are over. Keys and mouse
// work out a start and an end and hand them to SetSelection, which widens them to whole rows and
// passes them to the base view. The start is the anchor and may be later than the end. Steps that
// can put the view out of use, such as changing the current date, are followed by a test of a
// guard before the work goes on.
const COleDateTimeSpan OneDay(1, 0, 0, 0);
const COleDateTimeSpan OneSecond(0, 0, 0, 1);

// The last second of a row or a day, as selections end.
BOOL IsEnd(const COleDateTime& time)
{
    return time.GetSecond() == 59;
}

BOOL IsAboveHours(int area)
{
    // Depends on the numeric order of the hit codes: a code placed between Header and Resource
    // counts as a place where whole days are selected.
    return area >= Hit::Header && area <= Hit::Resource;
}

}

// --- The selected time: whole rows, from the first second to the last

void CZynPlannerViewDay::SetSelection(const COleDateTime& start, const COleDateTime& end, BOOL redraw)
{
    const CZynPlannerTimeScale scale = GetTimeScale();
    COleDateTime first = std::min(start, end), last = std::max(start, end);
    // Equal times are a single row and need aligning only if they are its end. With rows of 30
    // minutes, 10:00 and 10:00 become 10:00:00 to 10:29:59, and 11:00 and 10:00 become 10:00:00 to
    // 11:29:59.
    if (first != last) {
        first = scale.GetStepStart(first);
        last = IsEnd(last) ? scale.GetStepEnd(last) : scale.GetStepStart(last);
    } else if (IsEnd(first)) {
        first = scale.GetStepStart(first);
    }
    if (!IsEnd(last))
        last += GetMinimumSpan() - OneSecond;
    for (size_t i = 0; i < m_arWholeDays.size(); ++i) {
        const COleDateTime day = GetDay(int(i));
        m_arWholeDays[i] = first <= day && last >= Dates::GetDayEnd(day);
    }
    // The direction is kept, so a backward selection starts at the last second of its anchor row,
    // such as 11:29:59. If it is later extended forward, GetStepStart takes that back to 11:00 and
    // the anchor row stays selected.
    const BOOL backwards = end < start;
    CZynPlannerView::SetSelection(backwards ? last : first, backwards ? first : last, redraw);
}

BOOL CZynPlannerViewDay::IsDateInSelection(const COleDateTime& date) const
{
    // COleDateTime holds a floating-point number, and adding spans can leave a row a fraction
    // before the start. The first row is therefore also matched by its day and GetSeconds.
    const COleDateTime first = std::min(m_dtSelStart, m_dtSelEnd);
    return (Dates::IsSameDay(date, first) && Dates::GetSeconds(date) == Dates::GetSeconds(first)) ||
           CZynPlannerView::IsDateInSelection(date);
}

// --- Keys

BOOL CZynPlannerViewDay::OnKeyDown(UINT key, UINT, UINT)
{
    if (m_pResized) {
        m_pControl->SendMessage(WM_CANCELMODE);
        return TRUE;
    }
    const CZynPlannerTimeScale scale = GetTimeScale();
    // Row ends become row starts, so that moves add whole rows or days and SetSelection widens the
    // result again. With rows of 30 minutes a whole day becomes 00:00 and 23:30, and both moved by
    // a day select a whole day again.
    const auto opening = [&scale](const COleDateTime& time) { return IsEnd(time) ? scale.GetStepStart(time) : time; };
    COleDateTime start = opening(m_dtSelStart), end = opening(m_dtSelEnd);
    const COleDateTime first = std::min(m_dtSelStart, m_dtSelEnd), last = std::max(m_dtSelStart, m_dtSelEnd);
    const BOOL isWholeDay = first == Dates::GetDay(first) && last == Dates::GetDayEnd(last);
    BOOL bothMove = !IsKeyHeld(VK_SHIFT), scrolls = key != VK_PRIOR && key != VK_NEXT;
    // Today may be in a weekend that isn't shown. Keys that stay on a day then stay on the selected one.
    if (GetDayIndex(m_dtCurrent) < 0 && (key == VK_PRIOR || key == VK_NEXT || key == VK_HOME || key == VK_END))
        SetCurrentDate(end);
    switch (key) {
    case VK_PRIOR:
    case VK_NEXT: end = ScrollPage(key == VK_NEXT, end); break;
    case VK_HOME:
    case VK_END: end = GetEdgeOfWork(key == VK_END, IsKeyHeld(VK_CONTROL)); break;
    case VK_LEFT:
    case VK_RIGHT: {
        const BOOL forward = key == VK_RIGHT;
        // The end that is furthest in the direction of the key decides whether the page turns. The
        // step is then the distance between two page starts, 7 days if the next page starts a week
        // later.
        const COleDateTime edge = forward ? std::max(start, end) : std::min(start, end);
        const BOOL atEdge = Dates::IsSameDay(edge, forward ? m_dtLast : m_dtFirst);
        const COleDateTimeSpan move = !atEdge   ? (forward ? OneDay : -OneDay)
                                      : forward ? GetNextPageDate() - Dates::GetDay(m_dtFirst)
                                                : GetPrevPageDate() - Dates::GetDay(m_dtFirst);
        end += move;
        if (bothMove || atEdge)
            start += move;
        // The start has had its own move. Setting it to the end below would shrink a selection of
        // several rows or days to one row.
        bothMove = FALSE;
        scrolls = !isWholeDay;
        break;
    }
    case VK_UP:
    case VK_DOWN: end = isWholeDay && bothMove ? GetEdgeOfWork(FALSE, FALSE) : GetNextRow(end, key == VK_DOWN); break;
    default: return FALSE;
    }
    if (bothMove)
        start = end;

    const CZynPlannerViewGuard view(*this);
    // The current date and the page come before the selection. If either step puts this view out
    // of use, the key counts as handled and nothing more is selected or drawn.
    if (!Dates::IsSameDay(end, m_dtCurrent)) {
        SetCurrentDate(end);
        if (GetDayIndex(end) < 0)
            ShowPageOf(end);
        if (!view.IsActive())
            return TRUE;
    }
    SetSelection(start, end, FALSE);
    if (scrolls)
        EnsureTimeVisible(end, FALSE);
    if (view.IsActive())
        m_pControl->Redraw();
    return TRUE;
}

// A page further; at the end of the hours that are shown their last row.
COleDateTime CZynPlannerViewDay::ScrollPage(BOOL down, const COleDateTime& from)
{
    const int before = m_VertScroll.position;
    OnVScroll(down ? SB_PAGEDOWN : SB_PAGEUP, 0, m_pControl->GetScrollBarCtrl(SB_VERT));
    const CZynPlannerTimeScale scale = GetTimeScale();
    const int first = scale.firstHour * 60, last = (scale.lastHour + 1) * 60 - scale.minutes;
    // An unchanged position means that there is nothing further to scroll, so the outer row is
    // taken. With hours 0 to 23 and rows of 30 minutes the last is 24 * 60 - 30 = 1410, or 23:30.
    if (m_VertScroll.position == before)
        return m_dtCurrent + COleDateTimeSpan(0, 0, down ? last : first, 0);
    // The page is counted in rows: 16 rows of 30 minutes are 480 minutes. From 20:00 down that
    // gives 1680, which the clamp cuts to 1410.
    const int page = (down ? 1 : -1) * m_VertScroll.page * scale.minutes;
    return Dates::GetDay(from) + COleDateTimeSpan(0, 0, std::clamp(Dates::GetMinutes(from) + page, first, last), 0);
}

// The first or the last row of the working day, or of all hours that are shown.
COleDateTime CZynPlannerViewDay::GetEdgeOfWork(BOOL last, BOOL allHours) const
{
    const int step = GetTimeScale().minutes;
    int minutes = last ? m_pControl->GetLastViewHour(allHours) * 60 + m_pControl->GetLastViewMinute(allHours)
                       : m_pControl->GetFirstViewHour(allHours) * 60 + m_pControl->GetFirstViewMinute(allHours);
    if (last)
        minutes -= 1; // the row that ends then
    // Integer division goes down to the start of a row. With rows of 30 minutes, work that ends at
    // 17:00 gives 1019 / 30 * 30 = 990, or 16:30.
    return m_dtCurrent + COleDateTimeSpan(0, 0, minutes / step * step, 0);
}

COleDateTime CZynPlannerViewDay::GetNextRow(const COleDateTime& from, BOOL down) const
{
    const CZynPlannerTimeScale scale = GetTimeScale();
    const COleDateTime next = down ? from + GetMinimumSpan() : from - GetMinimumSpan();
    const COleDateTime day = Dates::GetDay(from), first = Dates::GetDay(m_dtFirst);
    const COleDateTime firstRow = day + COleDateTimeSpan(0, scale.firstHour, 0, 0);
    const COleDateTime lastRow = day + COleDateTimeSpan(0, scale.lastHour + 1, 0, 0) - GetMinimumSpan();
    if (next >= firstRow && next <= lastRow)
        return next;
    const BOOL turnsPage = GetDayCount() > 1 && Dates::IsSameDay(day, down ? m_dtLast : m_dtFirst);
    if (!turnsPage)
        return down ? lastRow : firstRow;
    // The distance is added to the row itself, so the time of day stays. With pages a week apart,
    // the last row of a Sunday leads to the same row of the next Sunday.
    return from + ((down ? GetNextPageDate() : GetPrevPageDate()) - first);
}

void CZynPlannerViewDay::ShowPageOf(const COleDateTime& date)
{
    const int days = GetDayCount();
    m_dtFirst = CalculateDateStart(date);
    // The first day counts too, hence days - 1: seven days from a Monday end on Sunday.
    m_dtLast = Dates::GetDayEnd(m_dtFirst + COleDateTimeSpan(days - 1, 0, 0, 0));
    const CZynPlannerViewGuard view(*this);
    QueryAppointments();
    if (view.IsActive())
        AdjustLayout(FALSE);
}

// --- Mouse. Above the hours it selects whole days.

BOOL CZynPlannerViewDay::OnLButtonDown(UINT flags, CPoint point)
{
    const int hit = HitTest(point);
    const BOOL isIcon = (hit == Hit::UpIcon || hit == Hit::DownIcon) && !(flags & MK_SHIFT);
    if (!IsAboveHours(hit) && !isIcon)
        return CZynPlannerView::OnLButtonDown(flags, point);

    const CZynPlannerViewGuard view(*this);
    const BOOL hadSelection = m_pControl->GetSelectedAppointmentsCount() > 0;
    m_pControl->ClearAppointmentSelection(FALSE);
    if (!view.IsActive())
        return TRUE;
    const COleDateTime day = Dates::GetDay(GetDateFromPoint(point));
    const UINT resource = GetResourceFromPoint(point);
    COleDateTime start = day, end = Dates::GetDayEnd(day);
    // With Shift the day of the old start is the anchor. Going back from Wednesday to Monday gives
    // Wednesday 23:59:59 and Monday 00:00:00, which covers both days whole.
    if (flags & MK_SHIFT) {
        const COleDateTime anchor = Dates::GetDay(m_dtSelStart);
        start = anchor < day ? anchor : Dates::GetDayEnd(anchor);
        end = anchor < day ? end : day;
    }
    const BOOL isSame = day == m_dtCurrent && m_dtSelStart == start && m_dtSelEnd == end &&
                        resource == m_pControl->GetCurrentResourceID();
    if (!isSame) {
        SetCurrentDate(day);
        m_pControl->SetCurrentResourceID(resource, FALSE, TRUE);
        if (!view.IsActive())
            return TRUE;
        SetSelection(start, end, FALSE);
    }
    if (!isSame || hadSelection)
        m_pControl->Redraw();
    return TRUE;
}

BOOL CZynPlannerViewDay::OnMouseMove(UINT flags, CPoint point)
{
    if (!m_pControl->m_bCaptured || m_pControl->m_bDragDrop)
        return CZynPlannerView::OnMouseMove(flags, point);
    const int area = HitTestArea(point);
    if (IsAboveHours(area) && !m_pResized) {
        const COleDateTime day = GetDateFromPoint(point);
        if ((day == m_dtDrag && area == m_nHit) || m_pControl->GetSelectedAppointmentsCount() > 0)
            return TRUE;
        m_dtDrag = day;
        m_nHit = area;
        const COleDateTime anchor = Dates::GetDay(m_dtSelStart);
        if (anchor <= day)
            SetSelection(anchor, Dates::GetDayEnd(day), TRUE);
        else
            SetSelection(Dates::GetDayEnd(anchor), day, TRUE);
        return TRUE;
    }
    // Half a row at the top and the bottom scrolls, 10 pixels with rows of 20. The low byte 0xFF
    // tells OnScroll that there is no horizontal step. The base method then finds the time under
    // the mouse in the scrolled rows.
    if (m_pControl->m_bDragScroll) {
        const int edge = m_nRowHeight / 2;
        const CZynPlannerViewGuard view(*this);
        if (point.y >= m_rect.top && point.y < m_rect.top + edge)
            OnScroll(MAKEWORD(0xFF, SB_LINEUP), 0, TRUE);
        else if (point.y < m_rect.bottom && point.y >= m_rect.bottom - edge)
            OnScroll(MAKEWORD(0xFF, SB_LINEDOWN), 0, TRUE);
        if (!view.IsActive())
            return TRUE;
    }
    return CZynPlannerView::OnMouseMove(flags, point);
}

BOOL CZynPlannerViewDay::CanScrollBand(CPoint point) const
{
    return m_pControl->m_bHeaderScrollBar && m_HeaderScroll.range > 0 && HitTestArea(point) == Hit::AllDayArea;
}

BOOL CZynPlannerViewDay::OnMouseWheel(UINT flags, short delta, CPoint screenPoint)
{
    if (m_pResized || CZynPopupMenu::GetActiveMenu())
        return FALSE;
    CPoint point = screenPoint;
    m_pControl->ScreenToClient(&point);
    if (!CanScrollBand(point) || ((flags & MK_SHIFT) && m_HorzScroll.range > 0))
        return CZynPlannerView::OnMouseWheel(flags, delta, screenPoint);
    const int notches = CZynCommonTools::NormalizeWheelDelta(std::abs(int(delta)), TRUE);
    ScrollTo(m_HeaderScroll.position + (delta > 0 ? -notches : notches), TRUE);
    return TRUE;
}

BOOL CZynPlannerViewDay::OnPanGesture(CPoint from, CPoint to)
{
    if (!CanScrollBand(from))
        return CZynPlannerView::OnPanGesture(from, to);
    const int lines = (to.y - from.y) / m_sizePanStep.cy;
    return lines != 0 && ScrollTo(m_HeaderScroll.position - lines, TRUE);
}

// Move has to change the stored position first, as the base method just reads it to update the bar
// and the layout. When Move returns FALSE the base method isn't called.
BOOL CZynPlannerViewDay::OnVScroll(UINT code, UINT position, CScrollBar* bar)
{
    const BOOL ofBand = bar && bar == m_pControl->GetHeaderScrollBarCtrl(TRUE);
    return (ofBand ? m_HeaderScroll : m_VertScroll).Move(code, position) &&
           CZynPlannerView::OnVScroll(code, position, bar);
}

// --- What is dragged over the view

CRect CZynPlannerViewDay::GetDragScrollRect() const
{
    CRect rect = m_rect;
    rect.left -= m_rectTimeBar.Width();
    return rect;
}

CRect CZynPlannerViewDay::GetDragScrollInsets() const
{
    return CRect(0, m_nRowHeight / 2, 0, m_nRowHeight / 2);
}

DROPEFFECT CZynPlannerViewDay::GetDropEffect(DWORD keyState, CPoint point) const
{
    return HitTestArea(point) == Hit::Nowhere ? DROPEFFECT_NONE : GetDefaultDropEffect(keyState, point);
}

// Unlike the base method, this also reports a change of area or resource, as both affect what
// LoadPreview makes of the appointments.
BOOL CZynPlannerViewDay::NoteDragPlace(CPoint point)
{
    const COleDateTime date = GetDateFromPoint(point);
    const UINT resource = GetResourceFromPoint(point);
    const int hit = HitTestArea(point);
    const int area = IsAboveHours(hit) ? int(Hit::AllDayArea) : int(Hit::Cells); // there are two places for it
    const BOOL changed = date != m_dtDrag || area != m_nHit || resource != m_nResource;
    m_dtDrag = date;
    m_nHit = area;
    m_nResource = resource;
    return changed;
}

// Between the band and the hours an appointment changes its kind. What stays on its side keeps its length.
void CZynPlannerViewDay::FitToDropPlace(CZynAppointment* appointment) const
{
    const BOOL toBand = m_nHit == Hit::AllDayArea, isLong = appointment->IsAllOrMultiDay(FALSE);
    if (toBand == isLong || (m_pControl->m_bDragDrop && m_nHit == m_nPressHit))
        return;
    appointment->SetAllDay(toBand);
    // Start and finish are equal. In the band that is a single day, since an all-day appointment
    // names its last day as its finish; among the hours it is an appointment without length.
    appointment->SetInterval(m_dtDrag, m_dtDrag);
}

// OnDragOver asks for this before and after it replaces the preview, so an appointment that leaves
// the band counts as well as one that enters it.
int CZynPlannerViewDay::GetPreviewRedrawNeed() const
{
    const auto& preview = GetPreview();
    const BOOL inBand = m_nHit == Hit::AllDayArea || m_nPressHit == Hit::AllDayArea ||
                        std::any_of(preview.begin(), preview.end(), [](const CZynAppointment* appointment) {
                            return appointment->IsAllOrMultiDay(FALSE);
                        });
    return inBand ? LayOutAgain : PlaceAgain;
}
