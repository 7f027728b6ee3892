// What changes appointments and the selection, and tells the host.
//
// The host may do anything while it is told: delete the appointment, switch the view, close the window. So after each
// message all of them are looked at again.

#include "core/ZynMessages.h"
#include "core/ZynSystemInfo.h"
#include "core/ZynValueScope.h"
#include "core/ZynWindowGuard.h"
#include "planner/ZynAppointmentStorage.h"
#include "planner/ZynPlannerManagerCtrl.h"
#include "planner/ZynPlannerView.h"
#include "planner/ZynRecurrence.h"
#include "planner/ZynRecurrenceRule.h"

namespace
{

// The answer that stops an addition, an update or a removal. Those three compare with exactly this
// value, while the begin of a change operation and the question before a selection take any
// nonzero answer as a no.
constexpr LRESULT Refused = -1;
// Has a meaning only for the removal of an occurrence: its master and all shown occurrences go
// too. For a plain appointment it counts as consent, like 0.
constexpr LRESULT WholeSeries = 1;

}

LRESULT CZynPlannerManagerCtrl::NotifyParent(UINT message, WPARAM wParam, LPARAM lParam, BOOL post)
{
    // A window set in m_pWndNotify takes the place of the parent. With notification off or a
    // window missing the result is 0, which the callers read as consent. A posted message returns
    // only whether it was queued, so post is for messages that need no answer.
    CWnd* receiver = m_pWndNotify ? m_pWndNotify : GetParent();
    if (!m_bNotifyParent || !m_hWnd || !AfxGetSafeHwnd(receiver))
        return 0;
    return post ? receiver->PostMessage(message, wParam, lParam) : receiver->SendMessage(message, wParam, lParam);
}

BOOL CZynPlannerManagerCtrl::SetChangeOperation(int operation, BOOL result)
{
    // One operation runs at a time: beginning a second one, or the same one again, returns FALSE
    // without a message. The begin is sent, because its answer decides, and the end is posted with
    // the ended operation and its result.
    if (operation == m_ChangeOperation)
        return FALSE;
    if (operation == OperationNone) {
        const int ended = std::exchange(m_ChangeOperation, OperationNone);
        NotifyParent(ZYN_PLANNER_END_CHANGE_OPERATION, WPARAM(ended), result, TRUE);
        return TRUE;
    }
    if (m_ChangeOperation != OperationNone)
        return FALSE;
    // Set before the host is asked, so that a call back from its handler finds the operation
    // running and can't begin another. A refusal sets it back.
    m_ChangeOperation = operation;
    const CZynWindowGuard window(this);
    const BOOL refused = NotifyParent(ZYN_PLANNER_BEGIN_CHANGE_OPERATION, WPARAM(operation)) != 0;
    // The members belong to the window, so the operation is not reset once the window has gone.
    if (!window.IsAlive())
        return FALSE;
    if (refused)
        m_ChangeOperation = OperationNone;
    return !refused;
}

// --- Resources

CZynAppointmentBaseMultiStorage* CZynPlannerManagerCtrl::GetMultiStorage() const
{
    // The cast checks nothing at run time: m_bMultiStorage may be set only while m_pStorage holds
    // a multi storage. Null tells the callers that there are no resources to choose from.
    return m_bMultiStorage ? static_cast<CZynAppointmentBaseMultiStorage*>(m_pStorage.get()) : nullptr;
}

UINT CZynPlannerManagerCtrl::GetCurrentResourceID() const
{
    CZynAppointmentBaseMultiStorage* storage = GetMultiStorage();
    if (!storage)
        return 0;
    // The view's own resource comes first. If the view says 2 while the storage is at 0, the
    // result is 2; if the view says 0, the storage decides.
    const UINT ofView = m_pCurrentView ? m_pCurrentView->GetCurrentResourceID() : 0;
    return ofView ? ofView : storage->GetCurrentResourceID();
}

BOOL CZynPlannerManagerCtrl::SetCurrentResourceID(UINT id, BOOL redraw, BOOL notify)
{
    CZynAppointmentBaseMultiStorage* storage = GetMultiStorage();
    if (!storage)
        return FALSE;
    const UINT before = storage->GetCurrentResourceID();
    // The storage can refuse the id before the view hears of it. A view that answers that it shows
    // all puts the storage back to 0, and only a lasting difference leads to a new query: from 0
    // to 2 and back to 0 queries nothing.
    if (!storage->SetCurrentResourceID(id))
        return FALSE;
    if (!m_pCurrentView)
        return TRUE;
    const CZynWindowGuard window(this);
    const BOOL showsAll = m_pCurrentView->SetCurrentResourceID(id, redraw, notify);
    if (window.IsGone())
        return FALSE;
    if (showsAll)
        storage->SetCurrentResourceID(0);
    if (storage->GetCurrentResourceID() != before) {
        QueryViewAppointments();
        if (window.IsGone())
            return FALSE;
        AdjustLayout(redraw);
        UpdateCalendarHighlights(nullptr, TRUE);
    }
    return TRUE;
}

CZynAppointment* CZynPlannerManagerCtrl::GetRecurrence(DWORD id, UINT resource)
{
    // With several storages a series is looked up only in that of its resource, and 0 means the
    // current one. With a single storage the resource is ignored.
    CZynAppointmentBaseMultiStorage* storage = GetMultiStorage();
    if (!storage)
        return m_pStorage->GetRecurrence(id);
    CZynAppointmentBaseStorage* own = storage->GetStorage(resource ? resource : GetCurrentResourceID());
    return own ? own->GetRecurrence(id) : nullptr;
}

int CZynPlannerManagerCtrl::RegisterRecurrenceRule(CRuntimeClass* ruleClass)
{
    return CZynRecurrenceRuleRegistrator::GetInstance().RegisterRule(ruleClass);
}

CZynRecurrenceBaseRule* CZynPlannerManagerCtrl::CreateRecurrenceRule(int id)
{
    return CZynRecurrenceRuleRegistrator::GetInstance().CreateRule(id);
}

// --- What is shown

void CZynPlannerManagerCtrl::QueryAppointments(CZynAppointmentArray& appointments, const COleDateTime& from,
                                               const COleDateTime& to)
{
    // This drops the pointers without deleting what they point to. For m_arQueryApps,
    // ClearViewAppointments has to run before, since it deletes the occurrences.
    appointments.RemoveAll();
    m_pStorage->Query(appointments, from, to);
    const int mode = m_pCurrentView ? m_pCurrentView->GetArrangeMode() : int(CZynAppointment::SortLongFirst);
    const BOOL crossDay = m_pCurrentView && m_pCurrentView->IsCrossDayAsMultiDay();
    // One storage sorts as most views want it. Several are asked one after the other.
    if (mode != CZynAppointment::SortLongFirst || crossDay || m_bMultiStorage)
        CZynAppointment::SortAppointments(appointments, mode, crossDay);
}

void CZynPlannerManagerCtrl::QueryViewAppointments()
{
    if (!m_pCurrentView)
        return;
    // Each query makes the occurrences anew and deletes the old ones, so a pointer to an
    // occurrence is invalid after this method. What has to outlast it, here the resized and the
    // dragged appointments, is found again by its key.
    const CZynWindowGuard window(this);
    InterruptEdit(*m_pCurrentView); // what is typed into an occurrence would go with it
    // Done while the old appointments still exist, because the host gets each of them in a
    // message. ClearViewAppointments empties the list without telling anyone.
    if (!window.IsGone())
        ClearAppointmentSelection(FALSE);
    if (window.IsGone())
        return;
    CZynAppointment* resized = m_pCurrentView->GetResized();
    // If the resized appointment is an occurrence, ClearViewAppointments deletes it. The guard
    // tells afterwards whether the old pointer may still be used.
    const CZynAppointmentGuard isSame(resized);
    const CZynAppointmentKey key = resized ? GetKey(resized) : CZynAppointmentKey();
    // The query brings the stored times back. If an occurrence from 9 to 10 has been pulled to 11,
    // the new object ends at 10 until it gets these times.
    CZynAppointment times; // that the mouse has given it
    if (resized) {
        times.SetAllDay(resized->IsAllDay());
        times.SetInterval(resized->GetStart(), resized->GetFinish());
    }
    ClearViewAppointments();
    QueryAppointments(m_arQueryApps, m_pCurrentView->GetDateStart(), m_pCurrentView->GetDateEnd());
    // A watched appointment reports its deletion to OnAppointmentDeleted, which keeps dead
    // pointers out of the array and the selection.
    for (CZynAppointment* appointment : m_arQueryApps)
        appointment->AddWatcher(this);
    // Resizing goes on with the new object if the query has brought one. If not, and the old
    // object still exists, the view has to let go of it; a deleted one was already reported to the
    // view by ClearViewAppointments.
    if (CZynAppointment* shown = resized ? FindShown(key) : nullptr) {
        shown->SetAllDay(times.IsAllDay());
        shown->SetInterval(times.GetStart(), times.GetFinish());
        // Selected directly and not through SelectAppointment, so the host is neither asked nor
        // told in the middle of the mouse action.
        shown->SetSelected(TRUE);
        m_lsSelectedApps.AddTail(shown);
        m_pCurrentView->GoOnResizing(shown);
    } else if (isSame) {
        m_pCurrentView->ForgetResize(resized);
    }
    for (const Dragged& dragged : m_Dragged) { // it scrolls while they are under way
        if (CZynAppointment* appointment = FindShown(dragged.key)) {
            appointment->SetSelected(TRUE);
            m_lsSelectedApps.AddTail(appointment);
        }
    }
}

void CZynPlannerManagerCtrl::ClearViewAppointments()
{
    m_lsSelectedApps.RemoveAll();
    // The member array is emptied first and the loop runs over a copy, so nothing called from it
    // finds an appointment that is about to be deleted. Places that OnAppointmentDeleted has set
    // to null are skipped.
    CZynAppointmentArray shown;
    shown.Copy(m_arQueryApps);
    m_arQueryApps.RemoveAll();
    for (CZynAppointment* appointment : shown) {
        if (!appointment)
            continue;
        // Without a watcher the deletion below no longer reaches OnAppointmentDeleted, so the view
        // is told here by hand.
        appointment->RemoveWatcher(this);
        if (m_pCurrentView)
            m_pCurrentView->OnAppointmentDeleted(appointment);
        // Occurrences belong to this control and end here. The others belong to the storage and
        // only lose their mark.
        if (appointment->IsRecurrenceClone())
            delete appointment;
        else
            appointment->SetSelected(FALSE);
    }
}

void CZynPlannerManagerCtrl::OnAppointmentDeleted(CZynAppointment* appointment)
{
    // The place becomes null and is not removed, so a loop that goes by index, like that in
    // RemoveSeries, stays in step while it deletes. Whoever walks m_arQueryApps must expect null.
    for (CZynAppointment*& shown : m_arQueryApps) {
        if (shown == appointment)
            shown = nullptr;
    }
    if (const POSITION selected = m_lsSelectedApps.Find(appointment))
        m_lsSelectedApps.RemoveAt(selected);
    if (m_pCurrentView)
        m_pCurrentView->OnAppointmentDeleted(appointment);
}

void CZynPlannerManagerCtrl::SortViewAppointments()
{
    if (m_pCurrentView)
        CZynAppointment::SortAppointments(m_arQueryApps, m_pCurrentView->GetArrangeMode(),
                                          m_pCurrentView->IsCrossDayAsMultiDay());
}

// The band above the hours has room for what it holds, so one more or less lays out all anew.
void CZynPlannerManagerCtrl::PlaceAgain(BOOL longChanged)
{
    if (!m_pCurrentView || !m_hWnd)
        return;
    if (longChanged && IsTimeGrid())
        AdjustLayout(FALSE);
    else
        m_pCurrentView->AdjustAppointments();
}

void CZynPlannerManagerCtrl::ShowChange(BOOL query, BOOL redraw, BOOL longChanged)
{
    // The order matters: the query fills the array, placing needs the new array, and drawing needs
    // the places. The query may send messages to the host, so the window is looked at again before
    // each later step. With redraw alone the array stays as it is.
    const CZynWindowGuard window(this);
    if (query)
        QueryViewAppointments();
    if (redraw && !window.IsGone())
        PlaceAgain(longChanged);
    if (redraw && !window.IsGone())
        Redraw();
    if (query && !window.IsGone())
        UpdateCalendarHighlights(nullptr, TRUE);
}

BOOL CZynPlannerManagerCtrl::IsLong(const CZynAppointment* appointment) const
{
    // The answer depends on the view: one that treats an appointment across midnight as lasting
    // several days counts it as long.
    return appointment->IsAllOrMultiDay(m_pCurrentView && m_pCurrentView->IsCrossDayAsMultiDay());
}

// --- Changes

BOOL CZynPlannerManagerCtrl::AddAppointment(CZynAppointment* appointment, BOOL query, BOOL redraw)
{
    if (!appointment)
        return FALSE;
    const CZynWindowGuard window(this);
    const CZynAppointmentGuard alive(appointment);
    // The host is asked before the storage has the appointment. Whether the appointment still
    // exists is checked before anything below touches it.
    if (NotifyParent(ZYN_PLANNER_ADD_APPOINTMENT, 0, LPARAM(appointment)) == Refused || !alive || window.IsGone())
        return FALSE;
    // 0 means that no resource was given. With a single storage GetCurrentResourceID is 0 too, and
    // nothing changes.
    if (appointment->GetResourceID() == 0)
        appointment->SetResourceID(GetCurrentResourceID());
    const BOOL isLong = IsLong(appointment); // an occurrence is gone after the next line
    if (!m_pStorage->Add(appointment))
        return FALSE;
    ShowChange(query, redraw, isLong);
    return TRUE;
}

BOOL CZynPlannerManagerCtrl::UpdateAppointment(CZynAppointment* appointment, const COleDateTime& oldStart, BOOL query,
                                               BOOL redraw)
{
    if (!appointment)
        return FALSE;
    const CZynWindowGuard window(this);
    const CZynAppointmentGuard alive(appointment);
    if (NotifyParent(ZYN_PLANNER_BEFORE_UPDATE_APPOINTMENT, 0, LPARAM(appointment)) == Refused || !alive ||
        window.IsGone() || !m_pStorage->Update(appointment, oldStart, FALSE))
        return FALSE;
    // The query below deletes this occurrence and makes it anew, so the host gets null and not a
    // pointer that is about to become invalid.
    const BOOL comesAnew = query && appointment->IsRecurrenceClone();
    NotifyParent(ZYN_PLANNER_UPDATE_APPOINTMENT, 0, comesAnew ? 0 : LPARAM(appointment));
    // From here on the result is TRUE even if the window has gone, because the storage already has
    // the change.
    if (window.IsGone())
        return TRUE;
    if (query)
        QueryViewAppointments();
    else if (m_pCurrentView)
        SortViewAppointments();
    // Without a query the array has just been sorted again, so the places are computed even if
    // nothing is to be drawn.
    if (!window.IsGone() && (redraw || !query))
        PlaceAgain(query);
    if (window.IsGone())
        return TRUE;
    if (redraw)
        Redraw();
    // Posted, so the host handles it only after this call has returned, or when somebody fetches
    // it from the queue earlier.
    NotifyParent(ZYN_PLANNER_UPDATED_ALL_APPOINTMENTS, 0, 0, TRUE);
    if (query)
        UpdateCalendarHighlights(nullptr, TRUE);
    return TRUE;
}

BOOL CZynPlannerManagerCtrl::RemoveSelectedAppointments(BOOL query, BOOL redraw)
{
    return RemoveAppointments(GetSelection(), query, redraw);
}

// Keys, because whoever is asked may delete some of them.
BOOL CZynPlannerManagerCtrl::RemoveAppointments(const std::vector<CZynAppointmentKey>& keys, BOOL query, BOOL redraw)
{
    const CZynWindowGuard window(this);
    // With three occurrences of series 7 selected, the host is asked at the first one. If it
    // answers 0, all three are removed singly. If it answers WholeSeries, the series goes at once,
    // and the other two keys find neither a shown occurrence nor a master and are skipped.
    std::map<std::pair<UINT, DWORD>, LRESULT> asked; // series, once for all of their occurrences
    BOOL longChanged = FALSE;
    for (const CZynAppointmentKey& key : keys) {
        std::unique_ptr<CZynAppointment> made;
        // A recurrence id of 0 marks a plain appointment, which the key carries itself. An
        // occurrence that is not shown is made from its master and belongs to "made".
        CZynAppointment* appointment = key.recurrence ? FindOccurrence(key, made) : key.appointment;
        if (!appointment)
            continue;
        const BOOL isOccurrence = appointment->IsRecurrenceClone();
        // Read before the host is asked, because both values are needed when the appointment may
        // already be deleted.
        const std::pair series(appointment->GetResourceID(), appointment->GetRecurrenceID());
        LRESULT answer = 0;
        if (const auto before = asked.find(series); isOccurrence && before != asked.end()) {
            answer = before->second;
        } else {
            const CZynAppointmentGuard alive(appointment);
            answer = NotifyParent(ZYN_PLANNER_REMOVE_APPOINTMENT, 0, LPARAM(appointment));
            if (window.IsGone())
                return FALSE;
            // Kept before the check for deletion: the answer holds for the rest of the series even
            // if the host has deleted this occurrence itself.
            if (isOccurrence)
                asked[series] = answer;
            if (!alive)
                continue;
        }
        if (answer == Refused)
            continue;
        longChanged |= IsLong(appointment);
        if (isOccurrence && answer == WholeSeries) {
            RemoveSeries(series.second, series.first);
        } else {
            made.release(); // it goes with the removal
            m_pStorage->Remove(appointment);
        }
    }
    m_lsSelectedApps.RemoveAll();
    ShowChange(query, redraw, longChanged);
    return TRUE;
}

void CZynPlannerManagerCtrl::RemoveSeries(DWORD id, UINT resource)
{
    if (CZynAppointment* master = GetRecurrence(id, resource))
        m_pStorage->Remove(master);
    for (INT_PTR i = 0; i < m_arQueryApps.GetSize(); ++i) {
        // Deleting a shown occurrence calls OnAppointmentDeleted, which writes null into the
        // array, so the index stays right and the size stays the same.
        CZynAppointment* shown = m_arQueryApps[i];
        if (shown && shown->IsRecurrenceClone() && shown->GetRecurrenceID() == id && shown->GetResourceID() == resource)
            delete shown; // its place becomes null
    }
}

BOOL CZynPlannerManagerCtrl::RemoveAllAppointments(BOOL redraw)
{
    // Read now, because afterwards the storage is empty in any case. The host hears of the removal
    // only if there was something to remove.
    const BOOL wasEmpty = m_pStorage->IsEmpty();
    ClearViewAppointments();
    if (!m_pStorage->RemoveAll())
        return FALSE;
    if (redraw)
        AdjustLayout(TRUE);
    const CZynWindowGuard window(this);
    if (!wasEmpty)
        NotifyParent(ZYN_PLANNER_REMOVE_ALL_APPOINTMENTS);
    if (!window.IsGone())
        UpdateCalendarHighlights(nullptr, TRUE);
    return TRUE;
}

// --- Selection

void CZynPlannerManagerCtrl::SelectAppointment(CZynAppointment* appointment, BOOL select, BOOL redraw)
{
    // Asked before and after the message, since the host may change the selection while it
    // answers. Without the second look the same appointment could enter the list twice, or be
    // looked for in vain when it is taken out.
    const auto isSelected = [this](CZynAppointment* appointment) {
        return m_lsSelectedApps.Find(appointment) != nullptr;
    };
    if (!appointment || isSelected(appointment) == (select != FALSE))
        return;
    const CZynWindowGuard window(this);
    const CZynAppointmentGuard alive(appointment);
    if (NotifyParent(ZYN_PLANNER_BEFORE_SELECT_APPOINTMENT, select, LPARAM(appointment)) || !alive || window.IsGone() ||
        isSelected(appointment) == (select != FALSE))
        return;
    appointment->SetSelected(select);
    if (select)
        m_lsSelectedApps.AddTail(appointment);
    else
        m_lsSelectedApps.RemoveAt(m_lsSelectedApps.Find(appointment));
    NotifyParent(ZYN_PLANNER_SELECT_APPOINTMENT, select, LPARAM(appointment));
    if (!window.IsAlive())
        return;
    // Child 0 would stand for the window itself, so an appointment without a child id raises no
    // event.
    if (const int child = GetAccessibleChild(appointment))
        SystemInfo().NotifyWinEvent(EVENT_OBJECT_FOCUS, m_hWnd, OBJID_CLIENT, child);
    if (redraw)
        Redraw();
}

void CZynPlannerManagerCtrl::ClearAppointmentSelection(BOOL redraw)
{
    const CZynWindowGuard window(this);
    std::vector<CZynAppointment*> selected; // now: the host may select others, or the same again
    for (POSITION position = GetFirstSelectedAppointment(); position;)
        selected.push_back(GetNextSelectedAppointment(position));
    const BOOL hadSelection = !selected.empty();
    for (; !selected.empty(); selected.pop_back()) {
        CZynAppointment* appointment = selected.back();
        // Looked up by address before it is used: one that the host has deleted or deselected
        // meanwhile is no longer in the list. It leaves the list before the message, so the host
        // already sees the new state. It can't refuse here.
        const POSITION position = m_lsSelectedApps.Find(appointment);
        if (!position)
            continue;
        m_lsSelectedApps.RemoveAt(position);
        appointment->SetSelected(FALSE);
        NotifyParent(ZYN_PLANNER_SELECT_APPOINTMENT, FALSE, LPARAM(appointment));
        if (window.IsGone())
            return;
    }
    if (redraw && hadSelection)
        Redraw();
}

std::vector<CZynAppointmentKey> CZynPlannerManagerCtrl::GetSelection() const
{
    std::vector<CZynAppointmentKey> keys;
    for (POSITION position = GetFirstSelectedAppointment(); position;)
        keys.push_back(GetKey(GetNextSelectedAppointment(position)));
    return keys;
}

CZynAppointmentKey CZynPlannerManagerCtrl::GetKey(CZynAppointment* appointment)
{
    // An occurrence is known by resource, series and date, because its object lasts only until the
    // next query. The date is that of the recurrence and not the start, which resizing changes.
    if (appointment->IsRecurrenceClone())
        return {nullptr, appointment->GetResourceID(), appointment->GetRecurrenceID(),
                appointment->GetRecurrenceDate()};
    return {appointment};
}

CZynAppointment* CZynPlannerManagerCtrl::FindShown(const CZynAppointmentKey& key) const
{
    for (CZynAppointment* shown : m_arQueryApps) {
        // The key of an occurrence holds a null pointer, which no shown plain appointment equals,
        // so the two kinds can't be mixed up.
        if (shown && (shown->IsRecurrenceClone()
                          ? shown->GetRecurrenceID() == key.recurrence && shown->GetResourceID() == key.resource &&
                                shown->GetRecurrenceDate() == key.date
                          : shown == key.appointment))
            return shown;
    }
    return nullptr;
}

CZynAppointment* CZynPlannerManagerCtrl::FindOccurrence(const CZynAppointmentKey& key,
                                                        std::unique_ptr<CZynAppointment>& made)
{
    // The result belongs to the caller only if "made" holds it. A shown occurrence leaves "made"
    // empty, and the result is null if the series is gone or has no recurrence.
    if (CZynAppointment* shown = FindShown(key))
        return shown;
    const CZynAppointment* master = GetRecurrence(key.recurrence, key.resource);
    if (master && master->GetRecurrence())
        made.reset(master->GetRecurrence()->CreateOccurrence(key.date));
    return made.get();
}

void CZynPlannerManagerCtrl::RestoreAppointmentSelection(const std::vector<CZynAppointmentKey>& keys, BOOL redraw)
{
    const CZynWindowGuard window(this);
    ClearAppointmentSelection(FALSE);
    for (const CZynAppointmentKey& key : keys) {
        if (window.IsGone())
            return;
        // A key that is no longer shown gives null, which SelectAppointment ignores. The host is
        // asked about each of the others and may refuse it.
        SelectAppointment(FindShown(key), TRUE, FALSE);
    }
    if (redraw && !window.IsGone() && GetSelectedAppointmentsCount() > 0)
        Redraw();
}

BOOL CZynPlannerManagerCtrl::EnsureVisible(CZynAppointment* appointment, BOOL redraw)
{
    const auto shown = std::find(m_arQueryApps.begin(), m_arQueryApps.end(), appointment);
    // Null is ruled out by itself, because the search would find it at the place of a deleted
    // appointment.
    if (!appointment || !m_pCurrentView || shown == m_arQueryApps.end())
        return FALSE;
    const CZynWindowGuard window(this);
    const BOOL visible = m_pCurrentView->EnsureAppointmentVisible(appointment, FALSE);
    if (redraw && window.IsAlive())
        Redraw();
    return visible;
}
