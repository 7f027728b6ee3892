// Mouse, keys, timers and tooltips: what all views have in common. The view gets each message first and does the rest.

#include "controls/ZynTooltipFactory.h"
#include "core/HeldKeys.h"
#include "core/KeyAsShown.h"
#include "core/ZynCommonTools.h"
#include "core/ZynMessages.h"
#include "core/ZynRedrawLocker.h"
#include "core/ZynSystemInfo.h"
#include "core/ZynWindowGuard.h"
#include "planner/ZynAppointmentEdit.h"
#include "planner/ZynPlannerDates.h"
#include "planner/ZynPlannerManagerCtrl.h"
#include "planner/ZynPlannerManagerView.h"
#include "planner/ZynPlannerView.h"

using Hit = CZynPlannerHit;

namespace
{

constexpr int DaysInWeek = 7;

// Tells of another current date when a message has led to one.
class DateWatch
{
public:
    explicit DateWatch(CZynPlannerManagerCtrl& control)
        : m_control(control), m_window(&control), m_date(control.GetDate())
    {
    }
    BOOL IsAlive() const { return m_window.IsAlive(); }
    // To be called once the message is done, with the object made before it began, since the
    // constructor notes the date to compare with. Does nothing if the control was destroyed
    // meanwhile.
    void Report()
    {
        if (IsAlive() && m_control.GetDate() != m_date)
            m_control.OnDateChanged();
    }

private:
    CZynPlannerManagerCtrl& m_control;
    CZynWindowGuard m_window;
    COleDateTime m_date;
};

}

// --- Questions to the view

int CZynPlannerManagerCtrl::HitTest(CPoint point) const
{
    // Without a view each of these three questions is answered by Nowhere, so callers needn't
    // check for one first.
    return m_pCurrentView ? m_pCurrentView->HitTest(point) : Hit::Nowhere;
}

int CZynPlannerManagerCtrl::HitTestArea(CPoint point) const
{
    return m_pCurrentView ? m_pCurrentView->HitTestArea(point) : Hit::Nowhere;
}

int CZynPlannerManagerCtrl::HitTestAppointment(CPoint point) const
{
    return m_pCurrentView ? m_pCurrentView->HitTestAppointment(point) : Hit::Nowhere;
}

// --- The captured mouse

void CZynPlannerManagerCtrl::StartCapture(CPoint point)
{
    // A second press during a capture changes nothing: the first point stays the start of the
    // drag.
    if (m_bCaptured)
        return;
    m_ptCaptureStart = m_ptCaptureCur = point;
    m_pCurrentView->BeginDrag();
    // The window that had the mouse before is kept, and StopCapture gives it back.
    m_pWndPrevCapture = SetCapture();
    m_bCaptured = TRUE;
}

void CZynPlannerManagerCtrl::StopCapture()
{
    if (!m_bCaptured)
        return;
    // Cleared before ReleaseCapture, which sends WM_CAPTURECHANGED at once. Code run by that
    // message finds the capture over, and a nested StopCapture returns.
    m_bCaptured = FALSE;
    ReleaseCapture();
    if (CWnd* before = std::exchange(m_pWndPrevCapture, nullptr); AfxGetSafeHwnd(before) && before != this)
        before->SetCapture();
    const CZynWindowGuard window(this);
    if (m_pCurrentView)
        m_pCurrentView->EndDrag();
    // The points go last, so that EndDrag can still see where the press began. FinishDrag resets
    // them itself, because after a drag m_bCaptured is already clear and this method returns
    // early.
    if (window.IsAlive())
        m_ptCaptureStart = m_ptCaptureCur = NoPoint;
}

// --- Buttons

void CZynPlannerManagerCtrl::OnLButtonDown(UINT flags, CPoint point)
{
    DateWatch date(*this);
    SetFocus();
    // SetFocus sends messages to this window and the one losing the focus. What they set off may
    // destroy the control or take its view away.
    if (!date.IsAlive() || !m_pCurrentView)
        return;
    const int hit = HitTest(point);
    // Relies on the order of the hit values: captions and arrows must lie together from DayCaption
    // to DownIcon, with the arrows at the end from UpIcon on.
    if (hit >= Hit::DayCaption && hit <= Hit::DownIcon) {
        const UINT message = hit == Hit::DayCaption    ? ZYN_PLANNER_DAYCAPTION_CLICK
                             : hit == Hit::WeekCaption ? ZYN_PLANNER_WEEKCAPTION_CLICK
                                                       : ZYN_PLANNER_ICONUPDOWN_CLICK;
        // For an arrow the host is told which one, for a caption it gets 0. An answer other than 0
        // means it has dealt with the click, and the view doesn't see it.
        if (NotifyParent(message, hit >= Hit::UpIcon ? hit : 0) || !date.IsAlive() || !m_pCurrentView)
            return;
        if (m_bCaptionClickSwitch && !IsTimeGrid()) {
            ShowWhatWasClicked(hit, point);
            return;
        }
    }
    const BOOL handled = m_pCurrentView->OnLButtonDown(flags, point);
    if (!date.IsAlive())
        return;
    // Only a press the view has taken starts a capture, and with it a possible drag or selection
    // of time.
    if (handled)
        StartCapture(point);
    else
        CZynWnd::OnLButtonDown(flags, point);
    date.Report();
}

// A click on a caption or an arrow of weeks and months goes to that week or day.
void CZynPlannerManagerCtrl::ShowWhatWasClicked(int hit, CPoint point)
{
    const CZynWindowGuard window(this);
    {
        CZynRedrawLocker locker(this, RDW_INVALIDATE | RDW_ERASE | RDW_UPDATENOW | RDW_ALLCHILDREN);
        // Only the month has week bars to look for. In other views, or beside the bars, -1 leads
        // on to the day under the mouse.
        const int week =
            hit == Hit::WeekCaption && m_Type == TypeMonth ? m_pCurrentView->GetWeekBarFromPoint(point) : -1;
        if (week >= 0) {
            // Bars are counted from 0 at the first day shown. If that is 3 June, bar 2 gives 3 + 2
            // * 7, so 17 June, and six days more make 23 June the last.
            const COleDateTime first =
                CZynPlannerDates::GetDay(GetDateStart()) + COleDateTimeSpan(week * DaysInWeek, 0, 0, 0);
            SetDateInterval(first, first + COleDateTimeSpan(DaysInWeek - 1, 0, 0, 0), TRUE);
        } else if (const COleDateTime day = m_pCurrentView->GetDateFromPoint(point); !CZynPlannerDates::IsNull(day)) {
            // The type changes first, so that the date is set in the day view. SetType may cost
            // the control its life, hence the check before going on.
            SetType(TypeDay, FALSE);
            if (window.IsAlive())
                SetDate(day, TRUE);
        }
        if (!window.IsAlive())
            return;
        // The click has put another view under the mouse. The second half of a double click would
        // hit whatever stands there now, so it is ignored until the timer, at twice the
        // double-click time, clears the flag.
        m_bIgnoreDblClk = TRUE;
        SetTimer(DoubleClickTimer, 2 * ::GetDoubleClickTime(), nullptr);
    }
}

void CZynPlannerManagerCtrl::OnMouseMove(UINT flags, CPoint point)
{
    const CZynWindowGuard window(this);
    if (m_bCaptured) {
        m_ptCaptureCur = point;
        // A press with Ctrl has taken a selected appointment out of the selection. Who goes on means to copy it.
        if ((flags & MK_LBUTTON) && (flags & MK_CONTROL) && m_pCurrentView && m_pCurrentView->CanStartDrag() &&
            CZynCommonTools::IsDragDistanceExceeded(m_ptCaptureStart, m_ptCaptureCur)) {
            // Looks at the point of the press, as the mouse has already moved away and may be over
            // another appointment.
            CZynAppointment* pressed = m_pCurrentView->GetAppointmentFromPoint(m_ptCaptureStart);
            if (pressed && !pressed->IsSelected())
                SelectAppointment(pressed, TRUE, FALSE);
        }
        // StartDragDrop comes back only when the drag is over. The window is therefore checked
        // once more before the view gets the move.
        if (window.IsAlive() && (flags & MK_LBUTTON) && IsDragStartAllowed())
            StartDragDrop();
    }
    if (window.IsAlive() && (!m_pCurrentView || !m_pCurrentView->OnMouseMove(flags, point)))
        CZynWnd::OnMouseMove(flags, point);
}

void CZynPlannerManagerCtrl::OnLButtonUp(UINT flags, CPoint point)
{
    if (!m_pCurrentView) {
        CZynWnd::OnLButtonUp(flags, point);
        return;
    }
    const CZynWindowGuard window(this);
    // Capture and dates are noted before StopDragDrop and StopCapture end the drag they belong to.
    const BOOL wasCaptured = m_bCaptured;
    COleDateTime start = m_pCurrentView->GetDragStartDate(), end = m_pCurrentView->GetDragDate();
    StopDragDrop();
    StopCapture();
    if (!window.IsAlive() || !m_pCurrentView)
        return;
    if (!m_pCurrentView->OnLButtonUp(flags, point))
        CZynWnd::OnLButtonUp(flags, point);
    // Time counts as selected only after a captured press that ended at another date or time than
    // it began, and with no appointment selected.
    if (!window.IsAlive() || !wasCaptured || start == end || GetSelectedAppointmentsCount() > 0)
        return;
    // The mouse may have gone upwards or back in time. The host gets the earlier end first either
    // way.
    if (end < start)
        std::swap(start, end);
    // In a time grid both dates are the beginnings of rows, and the last row belongs to the
    // selection. With a minimum span of 30 minutes, 9:00 to 10:30 becomes 9:00 to 11:00. Elsewhere
    // the end stays the last day touched.
    if (IsTimeGrid())
        end += m_pCurrentView->GetMinimumSpan();
    OnSelectTimeInterval(start, end);
}

void CZynPlannerManagerCtrl::OnLButtonDblClk(UINT flags, CPoint point)
{
    if (m_bIgnoreDblClk)
        return;
    const CZynWindowGuard window(this);
    if (!m_pCurrentView || !m_pCurrentView->OnLButtonDblClk(flags, point))
        CZynWnd::OnLButtonDblClk(flags, point);
    if (window.IsAlive())
        NotifyParent(ZYN_PLANNER_LBUTTONDBLCLK, flags, MAKELPARAM(point.x, point.y));
}

void CZynPlannerManagerCtrl::OnRButtonDown(UINT flags, CPoint point)
{
    DateWatch date(*this);
    SetFocus();
    if (!date.IsAlive())
        return;
    if (!m_pCurrentView || !m_pCurrentView->OnRButtonDown(flags, point))
        CZynWnd::OnRButtonDown(flags, point);
    date.Report();
}

BOOL CZynPlannerManagerCtrl::OnSetCursor(CWnd* window, UINT hitTest, UINT message)
{
    if (window == this && hitTest == HTCLIENT && m_pCurrentView && m_pCurrentView->OnSetCursor())
        return TRUE;
    return CZynWnd::OnSetCursor(window, hitTest, message);
}

// The host shows the menu. One asked for by the keyboard opens at what is selected.
void CZynPlannerManagerCtrl::OnContextMenu(CWnd* window, CPoint point)
{
    auto* host = DYNAMIC_DOWNCAST(CZynPlannerManagerView, GetParent());
    if (!host)
        return;
    // Windows sends -1, -1 when the menu was asked for by the keyboard. A real point is passed on
    // as it is.
    if (point == CPoint(-1, -1) && m_pCurrentView) {
        const CRect& view = m_pCurrentView->GetRect();
        CRect rect(0, 0, 0, 0);
        if (GetSelectedAppointmentsCount() > 0) {
            const CRect ofAppointment = m_lsSelectedApps.GetHead()->GetFirstOrLastRect(TRUE);
            // The part in sight decides. If the appointment is wholly outside the view, there is
            // no such part and its own rectangle is used.
            if (!rect.IntersectRect(ofAppointment, view))
                rect = ofAppointment;
        } else {
            const CRect ofTime = m_pCurrentView->GetDayRect(GetSelectionStart());
            // If the selected time is scrolled away, the menu opens at the top of the view, still
            // in the column of that day.
            if (!rect.IntersectRect(ofTime, view))
                rect = CRect(ofTime.left, view.top, ofTime.right, view.bottom);
        }
        // With nothing to go by, the point stays -1, -1, so the host can still tell that the
        // keyboard asked.
        if (!rect.IsRectNull()) {
            point = rect.TopLeft();
            ClientToScreen(&point);
        }
    }
    host->SendMessage(WM_CONTEXTMENU, WPARAM(AfxGetSafeHwnd(window)), MAKELPARAM(point.x, point.y));
}

// --- Wheel, scroll bars, fingers

BOOL CZynPlannerManagerCtrl::OnMouseWheel(UINT flags, short delta, CPoint point)
{
    if (!m_pCurrentView)
        return CZynWnd::OnMouseWheel(flags, delta, point);
    DateWatch date(*this);
    const BOOL handled = m_pCurrentView->OnMouseWheel(flags, delta, point);
    // An unhandled turn of the wheel is answered by FALSE without a look at the date.
    if (handled)
        date.Report();
    return handled;
}

void CZynPlannerManagerCtrl::OnVScroll(UINT code, UINT position, CScrollBar* bar)
{
    DateWatch date(*this);
    if (m_pCurrentView)
        m_pCurrentView->OnVScroll(code, position, bar);
    date.Report();
}

void CZynPlannerManagerCtrl::OnHScroll(UINT code, UINT position, CScrollBar* bar)
{
    if (m_pCurrentView)
        m_pCurrentView->OnHScroll(code, position, bar);
}

// Under a drag.
BOOL CZynPlannerManagerCtrl::OnScroll(UINT code, UINT position, BOOL doScroll)
{
    if (!m_pCurrentView)
        return FALSE;
    DateWatch date(*this);
    const BOOL handled = m_pCurrentView->OnScroll(code, position, doScroll);
    date.Report();
    return handled;
}

BOOL CZynPlannerManagerCtrl::OnGesturePan(const CPoint& fromPoint, const CPoint& toPoint, CSize&)
{
    if (!m_pCurrentView)
        return FALSE;
    DateWatch date(*this);
    // The scroll bars compare with points on the screen, the view with its own, so both kinds are
    // needed.
    CPoint from = fromPoint, to = toPoint;
    ClientToScreen(&from);
    ClientToScreen(&to);
    // The first that takes the pan ends the search: the vertical bar, then that of the header, and
    // only then the view.
    if (m_wndVertScrollBar.DoDrag(from, to) || m_wndHeaderScrollBar.DoDrag(from, to))
        return TRUE;
    const BOOL handled = m_pCurrentView->OnPanGesture(fromPoint, toPoint);
    if (handled)
        date.Report();
    return handled;
}

// --- Keys

UINT CZynPlannerManagerCtrl::OnGetDlgCode()
{
    // In a dialog the arrows would otherwise move the focus to the next control and never reach
    // OnKeyDown.
    return CZynWnd::OnGetDlgCode() | DLGC_WANTARROWS | DLGC_WANTCHARS;
}

// The view has the first word. What it leaves goes to Tab and F2, then to the base class. The host
// hears of the key at the end in each case, unless the control has gone.
void CZynPlannerManagerCtrl::OnKeyDown(UINT key, UINT repeat, UINT flags)
{
    DateWatch date(*this);
    if (m_pCurrentView) {
        const COleDateTime start = GetSelectionStart(), end = GetSelectionEnd();
        // Only the view gets the translated key. The comparisons below and the message to the host
        // use the key as it was pressed.
        const BOOL handled = m_pCurrentView->OnKeyDown(KeyAsShown(*this, key), repeat, flags);
        if (!date.IsAlive())
            return;
        if (handled || key == VK_TAB || IsTextKey(key))
            m_Interrupted.reset(); // he has gone on
        if (handled) {
            // The range takes in Page Up, Page Down, End, Home and the four arrows, whose codes
            // follow one another.
            const BOOL moves = (key >= VK_PRIOR && key <= VK_DOWN);
            // A selection of time that has really moved replaces the selected appointments, and
            // screen readers are told of the new focus. At the edge, where nothing moves, both are
            // left alone.
            if (moves && (start != GetSelectionStart() || end != GetSelectionEnd())) {
                ClearAppointmentSelection(TRUE);
                if (!date.IsAlive())
                    return;
                SystemInfo().NotifyWinEvent(EVENT_OBJECT_FOCUS, m_hWnd, OBJID_CLIENT, GetAccessibleTime());
            }
        } else if (key == VK_TAB && GetViewAppointmentsCount() > 0) {
            SelectNextAppointment(!IsKeyHeld(VK_SHIFT));
        } else if (key != VK_F2 || !EditSelectedAppointment()) {
            CZynWnd::OnKeyDown(key, repeat, flags);
        }
        date.Report();
    } else {
        CZynWnd::OnKeyDown(key, repeat, flags);
    }
    if (date.IsAlive())
        NotifyParent(ZYN_PLANNER_KEYDOWN, key, MAKELPARAM(repeat, flags));
}

// Goes round all appointments that can be seen.
void CZynPlannerManagerCtrl::SelectNextAppointment(BOOL forward)
{
    const int count = GetViewAppointmentsCount(), step = forward ? 1 : -1;
    // These stand just outside the array, so that the first step lands on an end. With 5
    // appointments, going forward gives (-1 + 1 + 5) % 5 = 0 and going back gives (5 - 1 + 5) % 5
    // = 4. They also serve if the selected one isn't in the list.
    int index = forward ? -1 : count; // before the first, behind the last
    if (GetSelectedAppointmentsCount() > 0) {
        CZynAppointment* from = forward ? m_lsSelectedApps.GetTail() : m_lsSelectedApps.GetHead();
        for (int i = 0; i < count; ++i) {
            if (m_arQueryApps[i] == from)
                index = i;
        }
    }
    CZynAppointment* next = nullptr;
    // At most one full round, so the loop ends even if none is shown. Adding count keeps the
    // remainder from being negative when going back from 0.
    for (int tries = 0; tries < count && !next; ++tries) {
        index = (index + step + count) % count;
        CZynAppointment* candidate = m_arQueryApps[index];
        if (candidate && candidate->IsShown())
            next = candidate;
    }
    if (!next || (next->IsSelected() && GetSelectedAppointmentsCount() == 1))
        return;
    // Each of the next steps can reach the host, which may delete the appointment or the window.
    // Hence the guards are asked again before each.
    const CZynWindowGuard window(this);
    const CZynAppointmentGuard alive(next);
    ClearAppointmentSelection(FALSE);
    const UINT resource = window.IsAlive() ? m_pCurrentView->GetCurrentResourceID() : 0;
    if (resource && alive && next->GetResourceID() != resource) // other views would show nothing else from now on
        SetCurrentResourceID(next->GetResourceID(), FALSE, TRUE);
    if (window.IsAlive() && alive)
        SelectAppointment(next, TRUE, TRUE);
    if (window.IsAlive() && alive)
        EnsureVisible(next, TRUE);
}

// FALSE lets the caller pass the key on. TRUE comes back even if the window or the appointment was
// lost on the way, since the key has been used then.
BOOL CZynPlannerManagerCtrl::EditSelectedAppointment()
{
    if (GetSelectedAppointmentsCount() == 0 || m_bReadOnly)
        return FALSE;
    CZynAppointment* appointment = m_lsSelectedApps.GetHead();
    const CZynWindowGuard window(this);
    const CZynAppointmentGuard alive(appointment);
    // Only one can be edited, so the selection shrinks to its first appointment.
    if (GetSelectedAppointmentsCount() > 1) {
        ClearAppointmentSelection(FALSE);
        if (window.IsAlive() && alive)
            SelectAppointment(appointment, TRUE, TRUE);
    }
    if (!window.IsAlive() || !alive)
        return TRUE;
    EnsureVisible(appointment, TRUE);
    if (!window.IsAlive() || !alive)
        return TRUE;
    UpdateWindow(); // drawing finds out where the text stands
    appointment->SetEditRectFromFirstPiece();
    return m_pCurrentView->EditAppointment(appointment);
}

// By a message, a new look, new appointments or scrolling. What was typed is taken, and the user goes on with it
// afterwards, or once he types the next letter.
void CZynPlannerManagerCtrl::InterruptEdit(CZynPlannerView& view, BOOL waits)
{
    const auto* edit = dynamic_cast<CZynAppointmentEdit*>(GetInPlaceEdit());
    CZynAppointment* appointment = edit ? edit->GetAppointment() : nullptr;
    // No edit, or one of another kind: the view just ends it, and there is nothing to remember.
    if (!appointment)
        return view.EndEditAppointment();
    // All of this must be read before EndEditAppointment, which does away with the edit control.
    // The appointment is noted by key and start, as the object itself may be replaced before the
    // typing goes on.
    Typing typing{GetKey(appointment), appointment->GetStart(), edit->GetFirstText(),
                  InterruptedTyping(*GetInPlaceEdit()), CString()};
    const CZynWindowGuard window(this);
    const CZynAppointmentGuard alive(appointment);
    view.EndEditAppointment();
    if (window.IsGone() || !alive)
        return;
    // Read after the end of the edit, so it is the text as it was really taken. OnTypingGoesOn
    // compares with it to see whether somebody has changed the description since.
    typing.taken = appointment->GetDescription();
    typing.waits = waits;
    m_Interrupted = typing;
    // Without the focus nothing is posted now. WindowProc does it when the focus comes back.
    if (::GetFocus() == m_hWnd)
        PostTypingGoesOn();
}

void CZynPlannerManagerCtrl::PostTypingGoesOn()
{
    // Posted and not sent, so that whatever interrupted the edit is finished before it opens
    // again. What waits for the user's next letter is left to PreTranslateMessage.
    if (m_Interrupted && !m_Interrupted->waits)
        PostMessage(WM_COMMAND, MAKEWPARAM(CZynAppointmentEdit::ChildId, TypingGoesOn), LPARAM(m_hWnd));
}

void CZynPlannerManagerCtrl::OnTypingGoesOn()
{
    if (GetInPlaceEdit()) // of the next appointment
        m_Interrupted.reset();
    // Without the focus the note is kept, not thrown away: the next WM_SETFOCUS tries again.
    if (!m_Interrupted || ::GetFocus() != m_hWnd) // the next message has come up
        return;
    // Taken out first. The steps below may interrupt an edit or come back here, and mustn't find
    // the same note twice.
    const Typing typing = *std::exchange(m_Interrupted, std::nullopt);
    const CZynWindowGuard window(this);
    const int selected = GetSelectedAppointmentsCount();
    // After scrolling, the appointment may be out of sight. Its start is used to go back there,
    // but only if the user has selected nothing else meanwhile.
    if (typing.waits && selected == 0 && !FindShown(typing.key)) // other weeks have come into sight
        SetDate(typing.date, TRUE);
    if (!window.IsAlive())
        return;
    CZynAppointment* appointment = FindShown(typing.key);
    // Gives up, with the note already used, if the appointment isn't found, its text has changed,
    // or the user has selected something else.
    if (!appointment || appointment->GetDescription() != typing.taken || selected > 1 ||
        (selected == 1 && !appointment->IsSelected()))
        return;
    if (selected == 0) // new appointments were asked for
        SelectAppointment(appointment, TRUE, TRUE);
    if (!window.IsAlive() || !EditSelectedAppointment() || !window.IsAlive())
        return;
    // The first text comes from before the interruption, so the edit still knows what stood there
    // originally and not just what was taken in between.
    if (auto* edit = dynamic_cast<CZynAppointmentEdit*>(GetInPlaceEdit())) {
        edit->SetFirstText(typing.firstText);
        typing.text.GoOnIn(*edit);
    }
}

BOOL CZynPlannerManagerCtrl::PreTranslateMessage(MSG* msg)
{
    if (m_nToolTipCount > 0 && AfxGetSafeHwnd(m_pToolTip))
        m_pToolTip->RelayEvent(msg);
    // After scrolling. Who hasn't written anything means the appointment by the keys that aren't letters.
    const BOOL waits = m_Interrupted && m_Interrupted->waits && msg->hwnd == m_hWnd;
    CWnd* reopened = nullptr;
    // Characters below the space, such as Backspace, Tab and Enter, don't open the edit as
    // WM_CHAR. As keys they do, but only if something had been written, which shows in the taken
    // text differing from the first.
    if (waits && ((msg->message == WM_CHAR && msg->wParam >= VK_SPACE) ||
                  (msg->message == WM_KEYDOWN && IsTextKey(UINT(msg->wParam)) &&
                   m_Interrupted->taken != m_Interrupted->firstText))) {
        const CZynWindowGuard window(this);
        OnTypingGoesOn();
        if (!window.IsAlive())
            return TRUE;
        reopened = GetInPlaceEdit();
    }
    if (msg->message == WM_KEYDOWN && GetSelectedAppointmentsCount() == 1) {
        CEdit* edit = m_lsSelectedApps.GetHead()->GetEdit();
        if (edit && CZynCommonTools::ProcessEditKey(edit, UINT(msg->wParam), TRUE))
            return TRUE;
    }
    // The key was meant for the control, but belongs to the edit just opened. Redirecting the
    // message there keeps the first letter from being lost.
    if (reopened) {
        msg->hwnd = reopened->m_hWnd;
        return reopened->PreTranslateMessage(msg);
    }
    return CZynWnd::PreTranslateMessage(msg);
}

LRESULT CZynPlannerManagerCtrl::WindowProc(UINT message, WPARAM wParam, LPARAM lParam)
{
    // Escape, or another button during a capture, gives it up. Escape is swallowed, while the
    // button's own message still goes on below.
    if (m_bCaptured) {
        const BOOL givesUp = message == WM_KEYDOWN && (wParam == VK_ESCAPE || wParam == VK_CANCEL);
        const CZynWindowGuard window(this);
        if (givesUp && !m_bDragDrop)
            m_pCurrentView->UndoResize();
        // The range runs from the left double click over all messages of the right button to the
        // double click of the middle one. Plain moves and the left button's press and release lie
        // below it and don't cancel.
        if (givesUp || (message >= WM_LBUTTONDBLCLK && message <= WM_MBUTTONDBLCLK))
            SendMessage(WM_CANCELMODE);
        if (!window.IsAlive())
            return 0;
        if (givesUp)
            return 0; // the key has done its work
    }
    const BOOL editLosesFocus = message == WM_COMMAND && HIWORD(wParam) == EN_KILLFOCUS;
    if (message == WM_SETFOCUS || message == WM_KILLFOCUS || message == WM_ENABLE || editLosesFocus) {
        RedrawWindow(nullptr, nullptr, RDW_INVALIDATE | RDW_FRAME); // the border shows it
        if (CView* view = DYNAMIC_DOWNCAST(CView, GetParent()))     // it may have the border in its place
            view->RedrawWindow(nullptr, nullptr, RDW_INVALIDATE | RDW_FRAME | RDW_NOCHILDREN);
    }
    // Has to come before PostTypingGoesOn: when the focus arrives from beside, the note is dropped
    // and the old edit stays closed.
    if (message == WM_LBUTTONDOWN || message == WM_RBUTTONDOWN ||
        (message == WM_SETFOCUS && ComesFromBeside(this, CWnd::FromHandle(HWND(wParam)))))
        m_Interrupted.reset(); // the user has gone on elsewhere
    if (message == WM_SETFOCUS)
        PostTypingGoesOn();
    return CZynWnd::WindowProc(message, wParam, lParam);
}

void CZynPlannerManagerCtrl::OnCancelMode()
{
    m_bIgnoreDblClk = FALSE;
    const CZynWindowGuard window(this);
    // What is being typed is ended first. This can destroy the control, so nothing else is touched
    // before the check.
    if (m_pCurrentView)
        m_pCurrentView->EndEditAppointment();
    if (!window.IsAlive())
        return;
    // Needs m_bCaptured, so it must run before StopCapture clears it. During a drag there is no
    // resizing to undo.
    if (m_pCurrentView && m_bCaptured && !m_bDragDrop)
        m_pCurrentView->UndoResize();
    StopDragDrop();
    StopCapture();
    if (window.IsAlive())
        CZynWnd::OnCancelMode();
}

// --- Timers

void CZynPlannerManagerCtrl::WaitForMidnight()
{
    constexpr int DaySeconds = 24 * 60 * 60;
    // One second more than is left, so that the timer doesn't fire while it is still the old day.
    // At 23:59:30 there are 86400 - 86370 = 30 seconds left, and it is set to 31000 milliseconds.
    const int seconds = DaySeconds - CZynPlannerDates::GetSeconds(COleDateTime::GetCurrentTime());
    SetTimer(MidnightTimer, UINT(seconds + 1) * 1000, nullptr);
}

void CZynPlannerManagerCtrl::OnTimer(UINT_PTR id)
{
    if (id == MidnightTimer) {
        // Set anew each time, since the interval just used was only the rest of one day. The same
        // id replaces the old timer.
        WaitForMidnight();
        Redraw();
        return;
    }
    // Serves once per click on a caption. The view gets the message all the same.
    if (id == DoubleClickTimer) {
        m_bIgnoreDblClk = FALSE;
        KillTimer(DoubleClickTimer);
    }
    if (!m_pCurrentView || !m_pCurrentView->OnTimer(id))
        CZynWnd::OnTimer(id);
}

LRESULT CZynPlannerManagerCtrl::OnTimeChange(WPARAM, LPARAM)
{
    // The rest of the day was counted by the old clock.
    WaitForMidnight();
    // A time grid moves its marker for the current time just as if its own timer had fired. Other
    // views are drawn again.
    if (IsTimeGrid() && m_pCurrentView)
        return m_pCurrentView->OnTimer(CZynPlannerView::TimeMarkerTimer);
    Redraw();
    return 0;
}

// --- Tooltips

int CZynPlannerManagerCtrl::UpdateToolTips()
{
    // The tools are bound to fixed rectangles, so old ones must go before new ones are added, and
    // also when tooltips are switched off.
    ClearToolTips();
    if (!m_bShowToolTip || !AfxGetSafeHwnd(m_pToolTip) || !m_pCurrentView)
        return 0;
    m_pCurrentView->AddToolTips();
    for (CZynAppointment* appointment : m_arQueryApps) {
        if (appointment)
            AddAppointmentToolTip(appointment);
    }
    // The number of appointments, not of tools: an appointment may have several pieces or no tool
    // at all.
    return GetViewAppointmentsCount();
}

void CZynPlannerManagerCtrl::AddAppointmentToolTip(CZynAppointment* appointment)
{
    const CZynDpiContextScope resolution(this);
    const BOOL crossDay = m_pCurrentView->IsCrossDayAsMultiDay();
    const auto add = [&](const CZynAppointmentViewPiece& piece) {
        // Unless tooltips are always wanted, a piece gets one only if its drawing has left a
        // state.
        if (!piece.visible || (!m_bToolTipAlways && !piece.drawState))
            return;
        CRect rect = piece.rect;
        // Otherwise the tool is cut to the visible part of the view. All-day and multi-day
        // appointments aren't cut.
        if (!m_bToolTipFullRect) {
            if (!appointment->IsAllOrMultiDay(crossDay))
                rect.IntersectRect(piece.rect, m_pCurrentView->GetRect());
            appointment->DeflateForInvalidation(rect, IsTimeGrid() && m_Type != TypeSchedule, crossDay);
        }
        AddToolTip(rect);
    };
    // An appointment without pieces in its list is drawn as a single one, which is asked for
    // instead.
    if (appointment->GetViewPieces().empty())
        add(appointment->GetSinglePiece());
    for (const CZynAppointmentViewPiece& piece : appointment->GetViewPieces())
        add(piece);
}

void CZynPlannerManagerCtrl::AddToolTip(const CRect& rect)
{
    if (!rect.IsRectEmpty() && AfxGetSafeHwnd(m_pToolTip))
        m_pToolTip->AddTool(this, LPSTR_TEXTCALLBACKW, rect, UINT_PTR(++m_nToolTipCount));
}

void CZynPlannerManagerCtrl::ClearToolTips()
{
    if (AfxGetSafeHwnd(m_pToolTip)) {
        for (; m_nToolTipCount > 0; --m_nToolTipCount)
            m_pToolTip->DelTool(this, UINT_PTR(m_nToolTipCount));
    }
    // Also when the tooltip window has gone and took its tools along, so that numbering starts
    // from 1 again.
    m_nToolTipCount = 0;
}

BOOL CZynPlannerManagerCtrl::OnNeedToolTipText(UINT, NMHDR* header, LRESULT* result)
{
    *result = 0;
    if (!m_bShowToolTip || m_nToolTipCount == 0 || !m_pCurrentView || header->hwndFrom != AfxGetSafeHwnd(m_pToolTip))
        return FALSE;
    CPoint point;
    ::GetCursorPos(&point);
    ScreenToClient(&point);
    // Kept in a member because the tooltip goes on using the pointer after this method has
    // returned. The text is found by the place of the mouse, not by the number of the tool.
    m_strToolTip = m_pCurrentView->GetToolTipText(point);
    if (m_strToolTip.IsEmpty())
        return FALSE;
    reinterpret_cast<NMTTDISPINFO*>(header)->lpszText = m_strToolTip.GetBuffer();
    // Sent with each text, so the tooltip follows the control's current font.
    m_pToolTip->SendMessage(WM_SETFONT, WPARAM(SendMessage(WM_GETFONT)), TRUE);
    return TRUE;
}

LRESULT CZynPlannerManagerCtrl::OnUpdateToolTips(WPARAM wParam, LPARAM)
{
    // The old window must lose its tools before CreateToolTip replaces it. Afterwards they are all
    // added to the new one.
    if (m_pToolTip && (wParam & CZynTooltipFactory::Planners)) {
        ClearToolTips();
        CreateToolTip();
        UpdateToolTips();
    }
    return 0;
}
