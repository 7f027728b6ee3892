// Which days are shown and in what way, and the calendar beside them.

#include <algorithm>
#include <set>

#include "core/ZynMessages.h"
#include "core/ZynRedrawLocker.h"
#include "core/ZynValueScope.h"
#include "core/ZynWindowGuard.h"
#include "planner/ZynAppointmentStorage.h"
#include "planner/ZynPlannerDates.h"
#include "planner/ZynPlannerManagerCtrl.h"
#include "planner/ZynPlannerManagerView.h"
#include "planner/ZynPlannerView.h"

using Dates = CZynPlannerDates;

namespace
{

// Given to the redraw lockers; 0 in its place asks for no drawing.
constexpr UINT DrawAtOnce = RDW_INVALIDATE | RDW_UPDATENOW | RDW_ALLCHILDREN;
constexpr int DaysInWeek = 7;

COleDateTimeSpan GetTimeOfDay(const COleDateTime& time)
{
    return COleDateTimeSpan(0, 0, 0, Dates::GetSeconds(time));
}

}

// --- What the view knows

COleDateTime CZynPlannerManagerCtrl::GetDate() const
{
    // Before there is a view, this and the getters below answer with a default date, and
    // GetViewDuration with 0, so a loop over the days does nothing.
    return m_pCurrentView ? m_pCurrentView->GetDate() : COleDateTime();
}

COleDateTime CZynPlannerManagerCtrl::GetDateStart() const
{
    return m_pCurrentView ? m_pCurrentView->GetDateStart() : COleDateTime();
}

COleDateTime CZynPlannerManagerCtrl::GetDateEnd() const
{
    return m_pCurrentView ? m_pCurrentView->GetDateEnd() : COleDateTime();
}

int CZynPlannerManagerCtrl::GetViewDuration() const
{
    return m_pCurrentView ? m_pCurrentView->GetDayCount() : 0;
}

COleDateTime CZynPlannerManagerCtrl::GetSelectionStart() const
{
    return m_pCurrentView ? m_pCurrentView->GetSelectionStart() : COleDateTime();
}

COleDateTime CZynPlannerManagerCtrl::GetSelectionEnd() const
{
    return m_pCurrentView ? m_pCurrentView->GetSelectionEnd() : COleDateTime();
}

COleDateTime CZynPlannerManagerCtrl::GetDefaultSelection(const COleDateTime& day) const
{
    const int step = Dates::GetTimeStepMinutes(GetTimeScale());
    // The minutes are rounded down to a row: a view that begins at 8:45 with steps of 30 gives 45
    // / 30 * 30 = 30, so 8:30 is selected.
    return Dates::GetDay(day) +
           COleDateTimeSpan(0, GetFirstViewHour(FALSE), GetFirstViewMinute(FALSE) / step * step, 0);
}

void CZynPlannerManagerCtrl::CarrySelectionTo(const COleDateTime& day, const COleDateTime& oldStart,
                                              const COleDateTime& oldEnd)
{
    // Keeps the time of day and the length: 10:00 to 11:30 on a Monday becomes 10:00 to 11:30 on
    // the new day. A negative length keeps a backward selection backward, which is why the test
    // below takes the smaller and the larger end. If either falls outside the shown days, the
    // default selection replaces both.
    COleDateTime start = Dates::GetDay(day) + GetTimeOfDay(oldStart);
    COleDateTime end = start + (oldEnd - oldStart);
    if (std::min(start, end) < GetDateStart() || std::max(start, end) > GetDateEnd())
        start = end = GetDefaultSelection(day);
    m_pCurrentView->SetSelection(start, end, FALSE);
}

// --- Another view

void CZynPlannerManagerCtrl::ActivateView(int type, CZynPlannerView* previous)
{
    // Read while the old view is still the current one.
    const UINT resource = GetCurrentResourceID();
    m_Type = type;
    m_pCurrentView = m_pViews[type].get();
    if (CZynAppointmentBaseMultiStorage* storage = GetMultiStorage(); storage && resource) {
        // A view of all resources needs them all.
        storage->SetCurrentResourceID(m_pCurrentView->SetCurrentResourceID(resource, FALSE, FALSE) ? 0 : resource);
    }
    // Comes last, when the type, the current view and the storage's resource already fit together.
    m_pCurrentView->OnActivate(this, previous);
}

void CZynPlannerManagerCtrl::SetType(int type, BOOL redraw)
{
    if (type == m_Type || type < 0 || type >= TypeCount || (type == TypeMulti && !m_bMultiStorage))
        return;
    // Only the type is remembered then; the steps below all need a view.
    if (!m_pCurrentView) { // there is no window yet
        m_Type = type;
        return;
    }
    const CZynWindowGuard window(this);
    CZynRedrawLocker locker(this, redraw ? DrawAtOnce : 0);
    // Selection, dates and times are read before the old view is deactivated, as the new one is to
    // take them over.
    const auto selected = GetSelection();
    CZynPlannerView* before = m_pCurrentView;
    const COleDateTime first = before->GetDateStart(), last = before->GetDateEnd();
    COleDateTime start = before->GetSelectionStart(), end = before->GetSelectionEnd();
    const int oldType = m_Type;
    before->OnDeactivate(this);
    if (!window.IsAlive() || m_pCurrentView != before) // the host, told of what was edited, has chosen another one
        return;
    ActivateView(type, before);
    // The same question again: activating may have closed the window or led to yet another type,
    // and then the rest is no longer this call's business.
    if (!window.IsAlive() || m_Type != type)
        return;

    if (IsTimeGrid()) {
        const auto showsDaysFreely = [](int type) { return type == TypeDay || type == TypeSchedule; };
        // Only between the multi view and the day or schedule view is the shown interval carried
        // over, since these can show the same run of days. In other changes the new view keeps the
        // days it came up with.
        if ((showsDaysFreely(oldType) && type == TypeMulti) || (oldType == TypeMulti && showsDaysFreely(type)))
            m_pCurrentView->SetDateInterval(first, last);
        const auto isShown = [this](const COleDateTime& time) {
            return time >= GetDateStart() && time <= GetDateEnd();
        };
        // Both ends have to be visible. A selection that is only partly shown is replaced by the
        // default one on the first day.
        if (!isShown(start) || !isShown(end))
            start = end = GetDefaultSelection(GetDateStart());
        m_pCurrentView->SetSelection(start, end, FALSE);
    }
    RestoreAppointmentSelection(selected, FALSE);
    if (!window.IsAlive())
        return;
    // Ends the lock before the calendar and the parent are told, so they meet a control that is no
    // longer locked.
    locker.Unlock();
    UpdateCalendarSelection(nullptr, FALSE);
    UpdateCalendarHighlights(nullptr, TRUE);
    NotifyParent(ZYN_PLANNER_TYPE_CHANGED, WPARAM(oldType), type);
}

// --- Other days

void CZynPlannerManagerCtrl::SetDate(const COleDateTime& newDate, BOOL redraw)
{
    const COleDateTime date = Dates::GetDay(newDate);
    // The same day again, at whatever time, changes nothing and notifies nobody.
    if (!m_pCurrentView || date == GetDate())
        return;
    const CZynWindowGuard window(this);
    const BOOL isShown = m_pCurrentView->GetDayIndex(date) >= 0;
    if (!IsTimeGrid()) {
        // A page may show days of the next one: a page for May can include 1 June. If June's page
        // would begin on another day, SetDate turns to it; if the first day stays the same, only
        // the selection moves.
        if (isShown && m_pCurrentView->CalculateDateStart(date) == Dates::GetDay(GetDateStart())) {
            ClearAppointmentSelection(FALSE);
            if (!window.IsAlive())
                return;
            m_pCurrentView->SetCurrentDate(date);
            m_pCurrentView->SetSelection(date, date, TRUE);
        } else {
            m_pCurrentView->SetDate(date);
        }
        if (window.IsAlive())
            OnDateChanged();
        return;
    }

    CZynRedrawLocker locker(this, redraw ? DrawAtOnce : 0);
    // Read before the view changes its days, to be carried over below.
    const COleDateTime start = GetSelectionStart(), end = GetSelectionEnd();
    if (isShown) {
        m_pCurrentView->SetCurrentDate(date);
    } else {
        m_pCurrentView->SetDate(date);
        if (!window.IsAlive())
            return;
        if (date > GetDateEnd()) // a weekend, of which the working week is shown
            m_pCurrentView->SetCurrentDate(GetDateStart());
    }
    // Uses GetDate() and not the date asked for, which the lines above may have replaced by the
    // first day shown.
    CarrySelectionTo(GetDate(), start, end);
    locker.Unlock();
    OnDateChanged();
}

void CZynPlannerManagerCtrl::SetDateInterval(const COleDateTime& firstDate, const COleDateTime& lastDate, BOOL redraw)
{
    if (!m_pCurrentView)
        return;
    // The two dates may come in either order.
    const COleDateTime first = Dates::GetDay(std::min(firstDate, lastDate));
    const COleDateTime last = Dates::GetDayEnd(std::max(firstDate, lastDate));
    // The difference of the day numbers, one less than the number of days: the 3rd to the 9th is 9
    // - 3 = 6 for a week of seven days.
    const int days = Dates::GetDayNumber(last) - Dates::GetDayNumber(first);
    // The setting counts Sunday as 0, the date functions as 1, hence the + 1.
    const COleDateTime weekStart = Dates::GetWeekStart(first, GetFirstDayOfWeek() + 1);
    const CZynWindowGuard window(this);
    // Detached meanwhile, because SetType would update the calendar for a state that is only
    // halfway there.
    const WeakRef<CZynCalendar> calendar = std::exchange(m_pCalendar, nullptr); // it follows at the end, once
    {
        CZynRedrawLocker locker(this, redraw ? DrawAtOnce : 0);
        // Only a whole week that begins on the first day of the week gets a week view. Seven days
        // from another day on are shown as days.
        if (days == DaysInWeek - 1 && first == weekStart && m_Type != TypeSchedule) {
            SetType(m_bUseFullWeek ? TypeFullWeek : TypeWeek, FALSE);
            const COleDateTime monday =
                weekStart + Dates::Days((DaysInWeek + 2 - weekStart.GetDayOfWeek()) % DaysInWeek);
            if (window.IsAlive()) {
                const COleDateTime start = GetSelectionStart(), end = GetSelectionEnd();
                m_pCurrentView->SetDate(monday);
                if (window.IsAlive() && IsTimeGrid())
                    CarrySelectionTo(monday, start, end);
            }
        } else if ((days >= DaysInWeek && m_Type != TypeSchedule) || days >= 2 * DaysInWeek) {
            // Reached with eight days or more, but in the schedule only with fifteen or more, as
            // it can show up to two weeks itself.
            SetType(TypeMonth, FALSE);
            if (window.IsAlive())
                m_pCurrentView->SetDateInterval(first, last);
        } else {
            // The multi view and the schedule stay as they are; others change to the day view.
            if (m_Type != TypeMulti && m_Type != TypeSchedule)
                SetType(TypeDay, FALSE);
            if (window.IsAlive()) {
                const COleDateTime start = GetSelectionStart(), end = GetSelectionEnd();
                m_pCurrentView->SetDateInterval(first, last);
                if (window.IsAlive())
                    CarrySelectionTo(first, start, end);
            }
        }
        if (!window.IsAlive())
            return;
    }
    // Put back before OnDateChanged, which then brings the calendar up to date in one go. If the
    // window is gone, this line isn't reached.
    m_pCalendar = calendar;
    OnDateChanged();
}

void CZynPlannerManagerCtrl::OnDateChanged()
{
    // The calendar follows first, so it already shows the new dates when the parent hears of them.
    SyncCalendar(nullptr, TRUE);
    NotifyParent(ZYN_PLANNER_DATE_CHANGED);
}

void CZynPlannerManagerCtrl::OnSelectTimeInterval(const COleDateTime& start, const COleDateTime& finish)
{
    if (auto* host = DYNAMIC_DOWNCAST(CZynPlannerManagerView, GetParent()))
        host->OnSelectTimeInterval(start, finish);
}

// --- The calendar

namespace
{

CZynCalendar* Choose(CZynCalendar* given, CZynCalendar* attached)
{
    // A calendar that is passed in goes before the attached one. One without a window counts as
    // none, so callers need just one test for null.
    CZynCalendar* calendar = given ? given : attached;
    return AfxGetSafeHwnd(calendar) ? calendar : nullptr;
}

}

void CZynPlannerManagerCtrl::UpdateCalendarSelection(CZynCalendar* given, BOOL redraw)
{
    CZynCalendar* calendar = Choose(given, m_pCalendar);
    if (!calendar || !m_pCurrentView)
        return;
    COleDateTime start = Dates::GetDay(GetDateStart());
    if (!IsTimeGrid()) {
        const BOOL weekendAtEnd = m_Type == TypeWeek || m_pCurrentView->IsCompressWeekend();
        const int firstDay = GetFirstDayOfWeek() + 1;
        // Where the weekend stands at the end, a week can't begin with Sunday: day 1 becomes 2,
        // Monday, to match what the view shows.
        start = Dates::GetWeekStart(start, weekendAtEnd && firstDay == 1 ? 2 : firstDay);
    }
    CList<DATE, DATE> wanted, selected;
    for (int day = 0; day < GetViewDuration(); ++day)
        wanted.AddTail(start.m_dt + day);
    calendar->GetSelectedDates(selected);
    // Comparing the count and both ends is enough for distinct days in order: as many days between
    // the same ends as in an unbroken run leave no room for a gap.
    const BOOL isSame = selected.GetCount() == wanted.GetCount() && !selected.IsEmpty() &&
                        selected.GetHead() == wanted.GetHead() && selected.GetTail() == wanted.GetTail();
    if (!isSame) {
        if (calendar->SetSelectedDates(wanted, FALSE, redraw)) {
            // The chosen day's month, but none that only the end of several weeks reaches: paging goes there, too.
            const COleDateTime middle = start + COleDateTimeSpan(std::max(GetViewDuration() / 2, 7), 0, 0, 0);
            // Five weeks from 29 April have their middle 35 / 2 = 17 days on, at 16 May. If 1 June
            // is chosen there, the earlier date wins and May stays in sight. For a single week the
            // middle lies 7 days on.
            calendar->EnsureVisible(std::min(GetDate(), middle));
        } else {
            calendar->SelectDate(GetDate(), FALSE, FALSE, TRUE); // it takes fewer days
        }
    } else if (redraw)
        calendar->RedrawWindow();
}

void CZynPlannerManagerCtrl::UpdateCalendarHighlights(CZynCalendar* given, BOOL redraw)
{
    CZynCalendar* calendar = Choose(given, m_pCalendar);
    if (!calendar)
        return;
    COleDateTime first, last;
    calendar->GetVisibleDates(first, last);
    CZynAppointmentArray appointments;
    // The last visible day is queried to its end, so its later appointments count, too.
    QueryAppointments(appointments, first, Dates::GetDayEnd(last));
    // Holds each day once and in order, however many appointments fall on it.
    std::set<int> days;
    for (CZynAppointment* appointment : appointments) {
        if (!appointment->IsAllDay()) {
            // Cut down to the visible days: an appointment from 28 March to 3 April marks only the
            // 1st to the 3rd if April is visible. All-day ones mark nothing.
            const int firstDay = std::max(Dates::GetDayNumber(appointment->GetStart()), Dates::GetDayNumber(first));
            const int lastDay = std::min(Dates::GetDayNumber(appointment->GetFinish()), Dates::GetDayNumber(last));
            for (int day = firstDay; day <= lastDay; ++day) {
                // Lying between start and finish isn't enough; the appointment has the last word
                // on each day.
                if (appointment->IsOnDate(COleDateTime(DATE(day))))
                    days.insert(day);
            }
        }
        // Clones from the query belong to this method and are deleted after their last use. The
        // others are not, as they live on elsewhere.
        if (appointment->IsRecurrenceClone())
            delete appointment;
    }
    CArray<DATE, DATE> marked;
    for (const int day : days)
        marked.Add(day);
    calendar->SetMarkedDates(marked, redraw);
}

void CZynPlannerManagerCtrl::SyncCalendar(CZynCalendar* given, BOOL redraw)
{
    CZynCalendar* calendar = Choose(given, m_pCalendar);
    if (!calendar)
        return;
    // Neither step redraws, so that the calendar is drawn once at the end.
    UpdateCalendarSelection(calendar, FALSE);
    HighlightNewMonths(*calendar);
    if (redraw)
        calendar->RedrawWindow();
}

void CZynPlannerManagerCtrl::HighlightNewMonths(CZynCalendar& calendar)
{
    COleDateTime first, last;
    calendar.GetVisibleDates(first, last);
    // Querying appointments is the costly part, so it is skipped while the same dates are visible.
    // A change to the appointments themselves doesn't show here; for that UpdateCalendarHighlights
    // is called directly.
    if (first == m_dtCalendarFirst && last == m_dtCalendarLast)
        return;
    // Stored before the update, so a call that comes back here during it finds the same dates and
    // stops.
    m_dtCalendarFirst = first;
    m_dtCalendarLast = last;
    UpdateCalendarHighlights(&calendar, FALSE);
}

void CZynPlannerManagerCtrl::OnCalendarLaidOut()
{
    // A new layout can show more or fewer months without a change of date, and the marks have to
    // follow.
    if (CZynCalendar* calendar = Choose(nullptr, m_pCalendar))
        HighlightNewMonths(*calendar);
}
