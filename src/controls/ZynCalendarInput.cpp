/*
 * Turns mouse, wheel, timer, keyboard and drop events into day numbers, in which 0 stands for no
 * day, and acts on them. A press sets the drag anchor, moves shift the drag end, and the release
 * applies the range, notifies the owner and reports a picked day. Keys move the focus day or
 * stretch the selection from it, unless PreTranslateMessage has already given them to the month
 * picker, the popup's host or the partner. Calls that reach the owner can end the window, so
 * handlers copy the handle first and test it before touching members again.
 */
#include <algorithm>

#include "controls/ZynCalendar.h"
#include "controls/ZynMonthPickerWnd.h"
#include "core/HeldKeys.h"
#include "core/KeyAsShown.h"
#include "core/WindowNesting.h"
#include "core/ZynCommonTools.h"
#include "core/ZynMessages.h"
#include "menus/ZynPopupMenu.h"

namespace
{

constexpr int SlowTicks = 10; // before a held arrow goes faster
constexpr UINT SlowArrow = 300, FastArrow = 100;
constexpr int DaysInWeek = 7, WeeksInPanel = 6;

}

// --- What lies under the mouse

CZynCalendar::DayHit CZynCalendar::HitTestDay(CPoint point) const
{
    for (int panel = 0; panel < m_nPanels; ++panel) {
        CRect rect;
        if (!GetMonthRect(panel, rect) || !rect.PtInRect(point))
            continue;
        // Cells that show no day have nDay 0 and are passed over, so a click on them finds
        // nothing.
        for (int i = 0; i < DaysInWeek * WeeksInPanel; ++i)
            if (const DayHit cell = GetCell(panel, i); cell.nDay && cell.rect.PtInRect(point))
                return cell;
    }
    return {};
}

int CZynCalendar::HitTestMonthDay(CPoint point) const
{
    const DayHit hit = HitTestDay(point);
    // Days of neighbouring months count as no day here, so a drag over them leaves the range as it
    // was.
    return hit.side == OwnMonth ? hit.nDay : 0;
}

// Gives the first day of the week under the point, which may lie in the month before. With
// weekColumn only the strip left of the days counts; without it the whole row does, so a week drag
// may stray over the days.
int CZynCalendar::HitTestWeek(CPoint point, BOOL weekColumn) const
{
    for (int panel = 0; panel < m_nPanels; ++panel) {
        CRect rect;
        if (!GetMonthRect(panel, rect) || !rect.PtInRect(point))
            continue;
        const CRect firstRect = GetDayRect(rect, 0);
        if (point.y < firstRect.top || (weekColumn && point.x >= firstRect.left))
            return 0;
        // With the first row at 60 and cells 20 high, a point at 105 is in row 2, so 14 days are
        // added to the start of the first week.
        const int row = (point.y - firstRect.top) / m_sizeCell.cy;
        const int month = m_nFirstMonth + panel;
        const int day = StartOfWeek(FirstDayOf(month)) + row * DaysInWeek;
        // A last row that has no day of this month gives 0.
        return row < WeeksInPanel && day <= LastDayOf(month) ? day : 0;
    }
    return 0;
}

int CZynCalendar::HitTestCaption(CPoint point, CRect& rect) const
{
    for (int panel = 0; panel < m_nPanels; ++panel) {
        if (!GetMonthRect(panel, rect))
            continue;
        rect.bottom = rect.top + m_nVertMargin + m_sizeCell.cy;
        // An arrow's width and a margin are cut off at both ends, which keeps the caption apart
        // from the arrows. The caller gets the rectangle for placing the month picker.
        rect.DeflateRect(m_nVertMargin + m_sizeCell.cx, 0);
        if (rect.PtInRect(point))
            return panel;
    }
    return -1;
}

// Both ends are filled in order even when FALSE is returned; the result only tells whether the
// range was widened to whole weeks.
BOOL CZynCalendar::GetDragRange(int& from, int& to) const
{
    std::tie(from, to) = std::minmax({m_nDragAnchor, m_nDragEnd});
    // Days 10 to 16 differ by 6 and stay as they are; days 10 to 17 differ by 7 and grow to full
    // weeks, if week selection is on.
    if (!m_bWeekDrag && !(m_bMultiple && m_bWeekSelection && to - from >= DaysInWeek))
        return FALSE;
    from = StartOfWeek(from);
    to = StartOfWeek(to) + DaysInWeek - 1;
    return TRUE;
}

// --- Mouse

void CZynCalendar::ScrollByUser(int months, BOOL moveSelection)
{
    // A popup deletes itself with its window, so after the scroll only this copy may be used until
    // IsWindow has confirmed it.
    const HWND hwnd = m_hWnd;
    ScrollTo(m_nFirstMonth + months, moveSelection);
    if (::IsWindow(hwnd))
        NotifyOwner(ZYLM_CALENDAR_ON_MONTHCHANGED);
}

void CZynCalendar::OnLButtonDown(UINT flags, CPoint point)
{
    const HWND hwnd = m_hWnd;
    CZynWnd::OnLButtonDown(flags, point);
    m_bSelectionChanged = FALSE;
    SetFocus();
    if (!::IsWindow(hwnd))
        return;
    // The release must arrive here even if the mouse has left the window by then.
    SetCapture();
    for (Arrow arrow : {PreviousArrow, NextArrow})
        if (m_rectArrows[arrow].PtInRect(point)) {
            // The first step is taken at once; the timer then repeats it while the button stays
            // down.
            m_pressedArrow = arrow;
            m_nArrowTicks = 0;
            SetTimer(ArrowTimer, SlowArrow, nullptr);
            arrow == NextArrow ? ScrollNext() : ScrollPrev();
            return;
        }
    CRect captionRect;
    if (const int panel = HitTestCaption(point, captionRect); panel != -1) {
        ClientToScreen(captionRect);
        const CPoint center = captionRect.CenterPoint();
        (new CZynMonthPickerWnd(this, panel))->Create(center.x, center.y); // deletes itself
        return;
    }

    m_bWeekDrag = FALSE;
    if (m_bWeekNumbers && m_bMultiple) {
        if (const int week = HitTestWeek(point, TRUE)) {
            m_bWeekDrag = TRUE;
            // The range is only drawn while it is dragged. OnLButtonUp does the selecting.
            m_nDragAnchor = m_nDragEnd = week;
            if (!(flags & MK_CONTROL))
                ClearSelectedDates(FALSE, TRUE);
            InvalidateRect(m_rectMonths);
            return;
        }
    }
    // A click on a neighbouring day scrolls the months, so its second click would hit whatever day
    // has moved under the mouse. Such a press ends the drag instead.
    if (m_SecondClick.IsThis(point)) {
        EndDrag();
        return;
    }
    const DayHit hit = HitTestDay(point);
    m_nDragAnchor = m_nDragEnd = hit.nDay;
    if (!hit.nDay)
        return;
    if (m_bMultiple && hit.side == OwnMonth) {
        // Without Ctrl the old selection goes at the press; with Ctrl it stays, and the release
        // adds to it or takes from it.
        if (!(flags & MK_CONTROL))
            ClearSelectedDates(FALSE, TRUE);
        m_bSelectionChanged = TRUE;
        InvalidateRect(m_rectMonths);
        return;
    }
    if (hit.side != OwnMonth) {
        m_SecondClick.Await(point);
        // With the drag ended, the release finds no anchor and picks nothing: the click merely
        // scrolls. Otherwise the neighbouring day is selected below and picked at the release.
        if (m_bMultiple || !m_bPickNeighbourDays)
            EndDrag();
        ScrollByUser(hit.side, FALSE);
        if (!::IsWindow(hwnd))
            return;
    }
    SelectDate(ToDate(hit.nDay), FALSE, TRUE, TRUE);
}

void CZynCalendar::OnMouseMove(UINT flags, CPoint point)
{
    CZynWnd::OnMouseMove(flags, point);
    if (!(flags & MK_LBUTTON) || !m_nDragAnchor || !m_bMultiple)
        return;
    const int day = m_bWeekDrag ? HitTestWeek(point, FALSE) : HitTestMonthDay(point);
    // Repaints only when the mouse reaches another day, not on every move.
    if (!day || day == m_nDragEnd)
        return;
    m_nDragEnd = day;
    RedrawWindow(m_rectMonths, nullptr, RDW_INVALIDATE | RDW_UPDATENOW);
}

void CZynCalendar::StopArrow()
{
    m_pressedArrow = NoArrow;
    KillTimer(ArrowTimer);
}

void CZynCalendar::OnLButtonUp(UINT flags, CPoint point)
{
    const HWND hwnd = m_hWnd;
    CZynWnd::OnLButtonUp(flags, point);
    if (::GetCapture() == hwnd)
        ReleaseCapture();
    // Comes before the test of the anchor, since a press on an arrow starts no drag but must still
    // stop its timer.
    StopArrow();
    if (!m_nDragAnchor)
        return;

    const int released = HitTestMonthDay(point);
    if (m_bMultiple) {
        int from = 0, to = 0;
        // The result can be ignored, as from and to are set either way.
        GetDragRange(from, to);
        for (int day = from; day <= to; ++day)
            if ((flags & MK_CONTROL) && IsSelected(day))
                UnselectDate(ToDate(day), FALSE, FALSE);
            else
                SelectDate(ToDate(day), TRUE, FALSE, FALSE);
        m_bSelectionChanged = TRUE;
    }
    SetFocusDay(released ? released : m_Selected.empty() ? 0 : *m_Selected.begin());
    // Must be worked out before EndDrag gives up the anchor. A drag over several days or by weeks
    // is no click and gives 0.
    const int clicked = m_nDragAnchor == m_nDragEnd && !m_bWeekDrag ? m_nDragAnchor : 0;
    EndDrag();
    m_bWeekDrag = FALSE;
    InvalidateRect(m_rectMonths);
    // The flag is taken back before the owner is told, whose answer may end the window.
    if (std::exchange(m_bSelectionChanged, FALSE) && m_bMultiple) {
        NotifySelChanged();
        if (!::IsWindow(hwnd))
            return;
    }
    if (clicked)
        OnDatePicked(ToDate(clicked));
    else if (m_bPopup && m_Selected.size() > 1 && released)
        OnDatePicked(GetDate());
}

void CZynCalendar::OnTimer(UINT_PTR idEvent)
{
    // The repaint moves today's frame, and OnPaint sets the timer for the next midnight.
    if (idEvent == MidnightTimer)
        Invalidate();
    if (idEvent != ArrowTimer) {
        CZynWnd::OnTimer(idEvent);
        return;
    }
    CPoint point;
    ::GetCursorPos(&point);
    ScreenToClient(&point);
    // Off the arrow the timer runs on without scrolling, so the scrolling resumes when the mouse
    // comes back.
    if (m_pressedArrow == NoArrow || !m_rectArrows[m_pressedArrow].PtInRect(point))
        return;
    // The eleventh tick over the arrow finds a count of 10, about 3.3 seconds after the press, and
    // sets the same timer to the shorter interval.
    if (m_nArrowTicks++ == SlowTicks)
        SetTimer(ArrowTimer, FastArrow, nullptr);
    m_pressedArrow == NextArrow ? ScrollNext() : ScrollPrev();
}

void CZynCalendar::OnCancelMode()
{
    if (::GetCapture() == m_hWnd)
        ReleaseCapture();
    StopArrow();
    // In multiple selection the range was only drawn so far, so ending the drag and repainting is
    // enough to drop it.
    if (m_nDragAnchor) {
        EndDrag();
        m_bWeekDrag = FALSE;
        Invalidate();
    }
    CZynWnd::OnCancelMode();
}

BOOL CZynCalendar::OnMouseWheel(UINT, short zDelta, CPoint)
{
    if (m_hwndMonthPicker)
        return FALSE;
    // The minus makes turning the wheel forward lead to earlier months.
    ScrollByUser(-CZynCommonTools::NormalizeWheelDelta(zDelta, TRUE));
    return TRUE;
}

BOOL CZynCalendar::OnSetCursor(CWnd* window, UINT hitTest, UINT message)
{
    if (m_bWeekNumbers && m_bMultiple && hitTest == HTCLIENT) {
        CPoint point;
        ::GetCursorPos(&point);
        ScreenToClient(&point);
        if (HitTestWeek(point, TRUE)) {
            ::SetCursor(CZynCommonTools::GetMarginCursor(this));
            return TRUE;
        }
    }
    return CZynWnd::OnSetCursor(window, hitTest, message);
}

// --- Keyboard

void CZynCalendar::OnKeyDown(UINT character, UINT repCnt, UINT flags)
{
    const int start = m_nFocusDay ? m_nFocusDay : DayOf(GetDate());
    // The key codes from VK_PRIOR to VK_DOWN are contiguous: page up, page down, end, home and the
    // four arrows.
    if (m_hwndMonthPicker || character < VK_PRIOR || character > VK_DOWN) {
        CZynWnd::OnKeyDown(character, repCnt, flags);
        return;
    }
    // With neither focus nor selection the first key moves nowhere; it selects the first day of
    // the first month shown, kept within the allowed days.
    if (!start) {
        SetDate(ToDate(std::clamp(FirstDayOf(m_nFirstMonth), m_nMinDay, m_nMaxDay)));
        return;
    }
    character = KeyAsShown(*this, character);
    const BOOL ctrl = IsKeyHeld(VK_CONTROL);
    if (character == VK_PRIOR || character == VK_NEXT || (ctrl && (character == VK_LEFT || character == VK_RIGHT))) {
        character == VK_PRIOR || character == VK_LEFT ? ScrollPrev() : ScrollNext();
        return;
    }
    const int month = MonthOf(start);
    int days = 0;
    switch (character) {
    case VK_LEFT: days = -1; break;
    case VK_RIGHT: days = 1; break;
    case VK_UP: days = -DaysInWeek; break;
    case VK_DOWN: days = DaysInWeek; break;
    // From the 17th this gives -16. On the 1st it gives 0, which ends the handling below.
    case VK_HOME: days = FirstDayOf(month) - start; break;
    case VK_END: days = LastDayOf(month) - start; break;
    }
    if (!days)
        return;
    if (m_bMultiple && IsKeyHeld(VK_SHIFT)) {
        ExtendSelection(days);
        return;
    }
    const int day = start + days;
    // A step beyond the allowed days is dropped, not shortened to the last one.
    if (day < m_nMinDay || day > m_nMaxDay)
        return;
    SetDate(ToDate(day));
}

// From the focus: a selection that ends there grows or shrinks.
void CZynCalendar::ExtendSelection(int days)
{
    if (!m_nFocusDay || m_Selected.empty())
        return;
    const int step = days > 0 ? 1 : -1;
    int focus = m_nFocusDay;
    for (int left = std::abs(days); left > 0; --left) {
        // The end the focus moves away from: going forward from 10 with 10 to 12 selected removes
        // 10, while going forward from 12 adds 13. The last remaining day is never removed, so the
        // selection turns round there.
        const int end = step > 0 ? *m_Selected.begin() : *m_Selected.rbegin();
        if (m_Selected.size() > 1 && focus == end)
            m_Selected.erase(focus);
        else if (!SelectDate(ToDate(focus + step), TRUE, FALSE, FALSE))
            break;
        // Moves only after a step that worked, so a refused day leaves the focus on the last one
        // reached.
        focus += step;
    }
    m_nFocusDay = focus;
    Invalidate();
    NotifySelChanged();
}

UINT CZynCalendar::OnGetDlgCode()
{
    // Without this a dialog would use the arrows to move between its controls.
    return DLGC_WANTARROWS;
}

void CZynCalendar::OnSetFocus(CWnd* oldWnd)
{
    CZynWnd::OnSetFocus(oldWnd);
    RedrawWindow(nullptr, nullptr, RDW_INVALIDATE | RDW_FRAME);
}

void CZynCalendar::OnKillFocus(CWnd* newWnd)
{
    CZynWnd::OnKillFocus(newWnd);
    RedrawWindow(nullptr, nullptr, RDW_INVALIDATE | RDW_FRAME);
    // A popup that loses the focus closes with no date, except to its month picker or its own
    // button for today, which belong to it.
    if (m_bPopup && !m_hwndMonthPicker && (!newWnd || newWnd->m_hWnd != m_btnToday.m_hWnd))
        OnDatePicked(CZynCommonTools::GetNullDate());
}

void CZynCalendar::OnToday()
{
    const HWND hwnd = m_hWnd;
    const COleDateTime dateToday = ToDate(DayOf(COleDateTime::GetCurrentTime()));
    SetFocus();
    // In multiple selection the button only brings today into view and picks nothing.
    if (!::IsWindow(hwnd) || !EnsureVisible(dateToday) || m_bMultiple)
        return;
    OnDatePicked(dateToday);
}

// --- What is dragged over the days is the partner's

int CZynCalendar::GetDropDay(CPoint point) const
{
    return m_bPickNeighbourDays ? HitTestDay(point).nDay : HitTestMonthDay(point);
}

void CZynCalendar::SetDropDay(int day)
{
    const int before = std::exchange(m_nDropDay, day);
    // Only the cells that lose or gain the mark are repainted.
    if (before != day) {
        RedrawDate(before);
        RedrawDate(day);
    }
}

DROPEFFECT CZynCalendar::OnDragOver(COleDataObject* data, DWORD keyState, CPoint point)
{
    SetDropDay(m_pPartner && m_pPartner->AcceptsCalendarDrop(data) ? GetDropDay(point) : 0);
    return !m_nDropDay ? DROPEFFECT_NONE : keyState & MK_CONTROL ? DROPEFFECT_COPY : DROPEFFECT_MOVE;
}

BOOL CZynCalendar::OnDrop(COleDataObject* data, DROPEFFECT effect, CPoint point)
{
    // The mark goes before the partner acts; the day is found afresh from the point.
    SetDropDay(0);
    const int day = GetDropDay(point);
    return day && m_pPartner && (effect == DROPEFFECT_COPY || effect == DROPEFFECT_MOVE) &&
           m_pPartner->OnCalendarDrop(data, effect, ToDate(day));
}

// --- Keys before all others

BOOL CZynCalendar::PreTranslateMessage(MSG* msg)
{
    if (msg->message == WM_KEYDOWN) {
        if (m_hwndMonthPicker) {
            if (msg->wParam == VK_ESCAPE)
                ::SendMessageW(m_hwndMonthPicker, WM_CANCELMODE, 0, 0);
            // While the month picker is open no key gets past it, and only Escape has an effect.
            return TRUE;
        }
        if (m_bPopup && (msg->wParam == VK_ESCAPE || msg->wParam == VK_RETURN)) {
            OnDatePicked(msg->wParam == VK_RETURN ? GetDate() : CZynCommonTools::GetNullDate());
            return TRUE;
        }
        if (m_bPopup && msg->wParam == VK_TAB) { // takes the day, and leads on from the field
            // Copied because picking may end the popup and this object with it. Afterwards the Tab
            // goes to whatever window has the focus, and no member is touched.
            MSG next = *msg;
            OnDatePicked(GetDate());
            next.hwnd = ::GetFocus();
            CWinThread* thread = AfxGetThread();
            if (next.hwnd && !(thread && thread->PreTranslateMessage(&next)))
                ::DispatchMessageW(&next);
            return TRUE;
        }
        // Without a partner the handle is null, IsWindowVisible fails on it, and the key takes the
        // usual way.
        const HWND partner = m_pPartner ? m_pPartner->GetCalendarPartnerWindow() : nullptr;
        const BOOL closesPopup = // that shows it beside the partner's window
            msg->wParam == VK_ESCAPE && ::GetAncestor(m_hWnd, GA_ROOT) != ::GetAncestor(partner, GA_ROOT);
        const BOOL isDialogs = // that leads on, or out, also from the partner itself
            (msg->wParam == VK_TAB || msg->wParam == VK_RETURN || msg->wParam == VK_ESCAPE) && IsOnDialog(this);
        if (::IsWindowVisible(partner) && !IsInCoveredDocument(partner) && !closesPopup && !isDialogs &&
            !CZynPopupMenu::GetActiveMenu()) {
            // The frame's commands come first, as in the partner itself: Ctrl+S saves after a click here, too.
            CFrameWnd* frame = GetTopLevelFrame();
            if (!frame || !frame->IsWindowEnabled() || !frame->PreTranslateMessage(msg))
                ::SendMessageW(partner, WM_KEYDOWN, msg->wParam, msg->lParam);
            return TRUE;
        }
    }
    if (msg->message == WM_LBUTTONUP && msg->hwnd == m_btnToday.m_hWnd) {
        // Whoever leaves the button before letting go goes on with the days.
        CRect rect;
        m_btnToday.GetWindowRect(rect);
        CPoint point;
        ::GetCursorPos(&point);
        if (!rect.PtInRect(point))
            SetFocus();
    }
    return CZynWnd::PreTranslateMessage(msg);
}
