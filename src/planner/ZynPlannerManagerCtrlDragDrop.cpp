// Dragging appointments out of the planner, and dropping them on it or on the calendar beside it.
//
// Nothing is lost on the way: what moves within the planner stays the object it is; what goes elsewhere is added there
// first and removed here after it.

#include <algorithm>

#include "core/ZynCommonTools.h"
#include "core/ZynMessages.h"
#include "planner/ChangeOperationScope.h"
#include "planner/ZynAppointmentProperty.h"
#include "planner/ZynAppointmentStorage.h"
#include "planner/ZynPlannerDates.h"
#include "planner/ZynPlannerManagerCtrl.h"
#include "planner/ZynPlannerView.h"
#include "planner/ZynRecurrence.h"

using Dates = CZynPlannerDates;

namespace
{

// The host's answer to ZYN_PLANNER_BEFORE_UPDATE_APPOINTMENT has three outcomes in MoveInTime and
// MoveToResource: this value forbids the move, 0 lets it through and
// ZYN_PLANNER_UPDATE_APPOINTMENT follows, any other value lets it through without that second
// message.
constexpr LRESULT Refused = -1;
}

// --- As the source

BOOL CZynPlannerManagerCtrl::IsDragStartAllowed() const
{
    return !m_bDragDrop && m_pCurrentView && GetSelectedAppointmentsCount() > 0 &&
           CZynCommonTools::IsDragDistanceExceeded(m_ptCaptureStart, m_ptCaptureCur) && m_pCurrentView->CanStartDrag();
}

// Only resets the flags. The captured mouse is StopCapture's business, so OnLButtonUp and
// OnCancelMode call both.
void CZynPlannerManagerCtrl::StopDragDrop()
{
    m_bDragDrop = FALSE;
    m_DropEffect = DROPEFFECT_NONE;
}

// Runs the whole drag, from the press to the clean-up. DoDragDrop returns only after the drop or a
// cancel, so OnDragOver, OnDrop and OnCalendarDrop of this same object run inside that call and
// find m_bDragDrop set. That flag is how they tell their own appointments from those of another
// planner.
void CZynPlannerManagerCtrl::StartDragDrop()
{
    if (!IsDragStartAllowed())
        return;
    // Declared before anything changes, so that the drag and a drop on this planner count as one
    // operation for the host.
    ChangeOperationScope operation(*this, OperationDrag);
    if (!operation.IsAlive())
        return;
    const auto leaving = GetLeavingSelection();
    COleDataSource data;
    if (!operation.IsStarted() || leaving.empty() || !PutIntoDrag(data)) {
        StopCapture(); // this press leads to nothing any more
        return;
    }

    // Each note pairs the key with a guard, because the appointments may be deleted or loaded anew
    // while the drag is on. The bare pointer in the key may be used only while the guard says so.
    m_Dragged.clear();
    for (const CZynAppointmentKey& key : leaving)
        m_Dragged.push_back({key, std::make_unique<CZynAppointmentGuard>(key.appointment)});
    m_bDragDrop = TRUE;
    m_bDropCancelled = m_bDroppedHere = FALSE;
    m_DropEffect = DROPEFFECT_NONE;
    // Cleared before ReleaseCapture, so that a StopCapture called from now on returns at once and
    // leaves m_ptCaptureStart alone.
    m_bCaptured = FALSE; // but the point of the press stays known
    ReleaseCapture();
    m_pCurrentView->BeginDrag();
    // A read-only planner offers copies only, so no target can ask for a move that would have to
    // remove something here.
    const DROPEFFECT effect =
        data.DoDragDrop(m_bReadOnly ? DROPEFFECT_COPY : DROPEFFECT_COPY | DROPEFFECT_MOVE, nullptr, &m_DropSource);
    // The modal loop of the drag has handled any number of messages, and one of them may have
    // destroyed the control. No member may be touched before this check.
    if (!operation.IsAlive())
        return;
    FinishDrag(effect, operation);
}

BOOL CZynPlannerManagerCtrl::PutIntoDrag(COleDataSource& data)
{
    // Writing to the shared files can throw when memory runs out. The caller then treats the drag
    // as one that never began.
    try {
        CSharedFile file;
        if (!SerializeSelected(&file))
            return FALSE;
        // Detach hands the memory over to the data source, which frees it. The file must not be
        // used afterwards.
        data.CacheGlobalData(GetClipboardFormat(), file.Detach());
        // Another program's planner moves them, too: only planners can read this, and they take all or nothing.
        const DWORD preferred = DROPEFFECT_MOVE;
        CSharedFile effect;
        effect.Write(&preferred, sizeof preferred);
        data.CacheGlobalData(CLIPFORMAT(::RegisterClipboardFormatW(u"Preferred DropEffect")), effect.Detach());
        return TRUE;
    } catch (CException* exception) {
        // MFC throws its exceptions as pointers, and whoever catches one has to release it this
        // way.
        exception->Delete();
        return FALSE;
    }
}

// Cleans up after DoDragDrop and removes here what was moved elsewhere. After a cancel the effect
// is DROPEFFECT_NONE: nothing is removed, the host gets no ZYN_PLANNER_DRAG_APPOINTMENTS, and the
// operation counts as unchanged.
void CZynPlannerManagerCtrl::FinishDrag(DROPEFFECT effect, ChangeOperationScope& operation)
{
    const BOOL dropped = effect == DROPEFFECT_MOVE || effect == DROPEFFECT_COPY;
    // Must be worked out from m_bDroppedHere: after a move within this planner the effect is
    // DROPEFFECT_MOVE too, but the appointments already stand in their new place and removing them
    // would lose them.
    const BOOL leaves = effect == DROPEFFECT_MOVE && !m_bDroppedHere;
    StopDragDrop();
    m_ptCaptureStart = m_ptCaptureCur = NoPoint;
    if (m_pCurrentView) {
        m_pCurrentView->EndDrag();
        m_pCurrentView->ClearDragPreview();
    }
    // Taken out of the member first, so that nothing called during the removal finds notes of a
    // drag that is over.
    auto dragged = std::exchange(m_Dragged, {});
    if (leaves) {
        std::vector<CZynAppointmentKey> keys;
        for (const Dragged& one : dragged) {
            // An occurrence is found by its recurrence, so its key is good even when the object
            // has gone. A single appointment is known by its pointer alone and counts only while
            // it lives.
            if (one.key.recurrence || *one.alive)
                keys.push_back(one.key);
        }
        RemoveAppointments(keys, TRUE, FALSE);
    }
    if (!operation.IsAlive())
        return;
    m_bDropCancelled = FALSE;
    AdjustLayout(TRUE);
    if (dropped)
        NotifyParent(ZYN_PLANNER_DRAG_APPOINTMENTS, effect);
    if (!operation.IsAlive())
        return;
    operation.SetChanged(dropped);
    NotifyParent(ZYN_PLANNER_UPDATED_ALL_APPOINTMENTS, 0, 0, TRUE);
}

// --- Over the planner

DROPEFFECT CZynPlannerManagerCtrl::OnDragEnter(COleDataObject* data, DWORD keyState, CPoint point)
{
    return OnDragOver(data, keyState, point);
}

DROPEFFECT CZynPlannerManagerCtrl::OnDragOver(COleDataObject* data, DWORD keyState, CPoint point)
{
    if (m_bReadOnly || !m_pCurrentView)
        return DROPEFFECT_NONE;
    // A recurring one is gone when its recurrence can't be found any more, whatever became of the
    // occurrence object. A single one is gone with its object.
    const auto isGone = [this](const Dragged& one) {
        return one.key.recurrence ? !GetRecurrence(one.key.recurrence, one.key.resource) : !*one.alive;
    };
    DROPEFFECT effect = m_pCurrentView->OnDragOver(data, keyState, point);
    if (m_bDragDrop && effect == DROPEFFECT_MOVE && std::ranges::all_of(m_Dragged, isGone)) {
        m_pCurrentView->ClearDragPreview(); // they were loaded anew: nothing would move
        effect = DROPEFFECT_NONE;
    }
    // The stored effect is exchanged on each call, and drawing is done only if it differs from the
    // last one or the view asks for it. The mouse may rest here for long, and each call would
    // redraw otherwise.
    const int need = m_pCurrentView->GetRedrawNeed();
    if (std::exchange(m_DropEffect, effect) != effect || need != CZynPlannerView::NoRedraw) {
        if (need == CZynPlannerView::LayOutAgain)
            AdjustLayout(FALSE);
        else
            m_pCurrentView->AdjustAppointments();
        Redraw();
    }
    return effect;
}

void CZynPlannerManagerCtrl::OnDragLeave()
{
    m_DropEffect = DROPEFFECT_NONE;
    if (!m_pCurrentView)
        return;
    m_pCurrentView->ClearDragPreview();
    AdjustLayout(TRUE);
}

DROPEFFECT CZynPlannerManagerCtrl::OnDragScroll(DWORD keyState, CPoint point)
{
    return m_pCurrentView ? m_pCurrentView->OnDragScroll(keyState, point) : DROPEFFECT_NONE;
}

CRect CZynPlannerManagerCtrl::GetDragScrollRect() const
{
    return m_pCurrentView ? m_pCurrentView->GetDragScrollRect() : CRect(0, 0, 0, 0);
}

CRect CZynPlannerManagerCtrl::GetDragScrollInsets() const
{
    return m_bDragScroll && m_pCurrentView ? m_pCurrentView->GetDragScrollInsets() : CRect(0, 0, 0, 0);
}

// --- The drop

struct CZynPlannerManagerCtrl::DropPlace {
    // With a drop in the view this is the date and time under the mouse, with one on the calendar
    // the bare day.
    COleDateTime date;     // where the first of them goes when they come from elsewhere
    // A distance, not a target, so that several appointments keep their spacing. Used only while
    // m_bDragDrop is set.
    COleDateTimeSpan move; // for those of this planner
    UINT resource = 0;     // 0: each keeps its own
    BOOL ofView = FALSE;   // hours and band are told apart
    int type = TypeWeek;   // as ReadAppointments takes it
};

BOOL CZynPlannerManagerCtrl::OnDrop(COleDataObject* data, DROPEFFECT effect, CPoint point)
{
    // A move back to where it began is no drop at all: the host isn't asked and nothing is stored.
    // A copy to the same place is still made.
    if (!m_pCurrentView || m_bReadOnly ||
        (m_bDragDrop && effect == DROPEFFECT_MOVE && m_pCurrentView->IsDragUnchanged()))
        return FALSE;
    DropPlace place;
    place.date = m_pCurrentView->GetDragDate();
    // Measured from the point of the press, not from the start of the appointment. Pressed at
    // 10:00 and dropped at 11:30, the move is 1:30, so one from 9:00 to 10:30 goes to 10:30 to
    // 12:00 before FitToDropPlace adjusts it.
    place.move = place.date - m_pCurrentView->GetDragStartDate();
    place.resource = m_pCurrentView->GetResourceFromPoint(point);
    place.ofView = TRUE;
    place.type = m_Type;
    return TakeDrop(data, effect, place);
}

BOOL CZynPlannerManagerCtrl::AcceptsCalendarDrop(COleDataObject* data)
{
    return !m_bReadOnly && IsPlannerDataAvailable(data);
}

BOOL CZynPlannerManagerCtrl::OnCalendarDrop(COleDataObject* data, DROPEFFECT effect, const COleDateTime& date)
{
    if (m_bReadOnly || !m_pCurrentView)
        return FALSE;
    DropPlace place;
    place.date = Dates::GetDay(date);
    // Moves by whole days, so the hours stay. With appointments on 3 June 14:00 and 5 June 9:00
    // dropped on 10 June, the earliest day is 3 June and the move is 7 days: they go to 10 June
    // 14:00 and 12 June 9:00.
    if (m_bDragDrop) {
        COleDateTime first;
        for (const Dragged& one : m_Dragged) {
            std::unique_ptr<CZynAppointment> made;
            const CZynAppointment* appointment = Resolve(one, made);
            if (appointment && (Dates::IsNull(first) || appointment->GetStart() < first))
                first = appointment->GetStart();
        }
        place.move = place.date - Dates::GetDay(first);
    }
    const CZynWindowGuard window(this);
    const BOOL done = TakeDrop(data, effect, place);
    if (done && window.IsAlive())
        SetDate(date, TRUE);
    return done;
}

// Both ways to drop meet here. It sets m_dtDrop around the call and resets it whatever comes of
// the drop, unless the control has gone.
BOOL CZynPlannerManagerCtrl::TakeDrop(COleDataObject* data, DROPEFFECT effect, const DropPlace& place)
{
    if (effect != DROPEFFECT_MOVE && effect != DROPEFFECT_COPY)
        return FALSE;
    const CZynWindowGuard window(this);
    m_dtDrop = place.date; // for the host, while it is asked
    const BOOL done = AskAndDrop(data, effect, place);
    if (window.IsAlive())
        m_dtDrop = COleDateTime();
    return done;
}

// A drop from elsewhere opens an operation of its own. One from this planner happens inside the
// operation StartDragDrop has opened, so the begin and end messages are sent by hand.
BOOL CZynPlannerManagerCtrl::AskAndDrop(COleDataObject* data, DROPEFFECT effect, const DropPlace& place)
{
    const CZynWindowGuard window(this);
    if (!m_bDragDrop) {
        ChangeOperationScope operation(*this, OperationDrop);
        const BOOL done = operation.IsStarted() && AddDropped(data, effect, place);
        operation.SetChanged(done);
        if (operation.IsAlive())
            FinishDrop(done, place);
        return done;
    }

    // The drag goes on being the running operation; the host hears of the drop all the same.
    if (NotifyParent(ZYN_PLANNER_BEGIN_CHANGE_OPERATION, OperationDrop) || !window.IsAlive()) {
        if (window.IsAlive())
            m_bDropCancelled = TRUE;
        return FALSE;
    }
    const BOOL done = effect == DROPEFFECT_MOVE ? MoveDropped(place) : AddDropped(data, effect, place);
    if (!window.IsAlive())
        return done;
    // Tells FinishDrag, which runs later, to remove nothing. It is set even if the move failed,
    // since the appointments are then still in their old place.
    m_bDroppedHere = TRUE;
    FinishDrop(done, place);
    if (window.IsAlive())
        NotifyParent(ZYN_PLANNER_END_CHANGE_OPERATION, OperationDrop, done);
    return done;
}

// Puts the planner in order after either kind of drop. A failed one only takes the preview away; a
// successful one selects the place of the drop and loads the appointments anew.
void CZynPlannerManagerCtrl::FinishDrop(BOOL done, const DropPlace& place)
{
    m_DropEffect = DROPEFFECT_NONE;
    m_pCurrentView->ClearDragPreview();
    if (!done) {
        AdjustLayout(TRUE);
        return;
    }
    const CZynWindowGuard window(this);
    // Remembered before the selection changes, so that the host hears of another resource or date
    // only if there is one.
    const UINT resource = GetCurrentResourceID();
    const COleDateTime date = GetDate();
    if (place.resource)
        SetCurrentResourceID(place.resource, FALSE, FALSE);
    if (place.ofView) { // as a click there does
        m_pCurrentView->SetCurrentDate(place.date);
        m_pCurrentView->SetSelection(place.date, place.date, FALSE);
    }
    QueryViewAppointments();
    if (!window.IsAlive())
        return;
    AdjustLayout(TRUE);
    UpdateCalendarHighlights(nullptr, TRUE);
    NotifyParent(ZYN_PLANNER_UPDATED_ALL_APPOINTMENTS, 0, 0, TRUE);
    NotifyParent(ZYN_PLANNER_DROP_APPOINTMENTS);
    if (window.IsAlive() && resource != GetCurrentResourceID())
        NotifyParent(ZYN_PLANNER_RESOURCEID_CHANGED);
    if (window.IsAlive() && place.ofView && date != GetDate())
        OnDateChanged();
}

// Copies, and what comes from another planner. That one removes what was moved, so all of it must have arrived.
BOOL CZynPlannerManagerCtrl::AddDropped(COleDataObject* data, DROPEFFECT effect, const DropPlace& place)
{
    const std::unique_ptr<CFile> file(data->GetFileData(GetClipboardFormat()));
    CZynAppointmentArray read;
    // Appointments from elsewhere are laid out from place.date while reading. Those of this
    // planner are read with their own times, which MoveAppointments then shifts by the same
    // distance as a move would.
    if (!file || !ReadAppointmentsFromFile(file.get(), read, place.type, m_bDragDrop ? COleDateTime() : place.date,
                                           GetTimeScale()))
        return FALSE;
    if (m_bDragDrop)
        CZynAppointment::MoveAppointments(read, place.move, TRUE);

    const CZynWindowGuard window(this);
    std::vector<std::unique_ptr<CZynAppointmentGuard>> guards;
    std::vector<CZynAppointment*> added;
    BOOL refused = FALSE;
    for (CZynAppointment* appointment : read) {
        // A move is all or nothing, so after the first refusal the rest is deleted unseen. A copy
        // goes on with the next one.
        if (!window.IsAlive() || (refused && effect == DROPEFFECT_MOVE)) {
            delete appointment;
            continue;
        }
        // The copy of an occurrence stands alone: it must not remain tied to the recurrence it was
        // taken from.
        if (appointment->IsRecurrenceClone())
            appointment->RemoveRecurrence();
        if (place.resource || !m_bMultiStorage || GetCurrentResourceID())
            appointment->SetResourceID(place.resource); // while all are shown, it stays with its own
        if (place.ofView)
            m_pCurrentView->FitToDropPlace(appointment);
        if (TakeIn(appointment)) {
            added.push_back(appointment);
            guards.push_back(std::make_unique<CZynAppointmentGuard>(appointment));
        } else {
            refused = TRUE;
        }
    }
    if (!window.IsAlive())
        return FALSE;
    if (!refused || effect != DROPEFFECT_MOVE)
        return !added.empty();
    // Takes back a move that was refused in part. If the third of three is refused, the first two
    // are removed again and FALSE makes the other planner keep all three. Had it been a copy, the
    // two would stay and the answer be TRUE.
    for (size_t i = 0; i < added.size(); ++i) {
        if (*guards[i])
            NotifyParent(ZYN_PLANNER_REMOVE_APPOINTMENT, 0, LPARAM(added[i]));
        if (!window.IsAlive())
            return FALSE;
        // Asked again, as the host may have deleted the appointment while it was told of the
        // removal.
        if (*guards[i])
            m_pStorage->Remove(added[i]);
    }
    return FALSE;
}

// The appointment behind a note of the drag. An occurrence that is scrolled out of sight is made anew.
CZynAppointment* CZynPlannerManagerCtrl::Resolve(const Dragged& dragged, std::unique_ptr<CZynAppointment>& made)
{
    if (!dragged.key.recurrence)
        return *dragged.alive ? dragged.key.appointment : nullptr;
    return FindOccurrence(dragged.key, made);
}

// Moves one after the other and answers TRUE if at least one has moved. Those that are gone or
// refused are passed over and don't stop the rest.
BOOL CZynPlannerManagerCtrl::MoveDropped(const DropPlace& place)
{
    const CZynWindowGuard window(this);
    BOOL moved = FALSE;
    // The notes are used up here: OnDragOver and FinishDrag find an empty list afterwards.
    const auto dragged = std::exchange(m_Dragged, {});
    for (const Dragged& one : dragged) {
        std::unique_ptr<CZynAppointment> made;
        CZynAppointment* appointment = Resolve(one, made);
        if (!appointment)
            continue;
        const BOOL staysWithResource = !place.resource || appointment->GetResourceID() == place.resource;
        moved |= staysWithResource ? MoveInTime(*appointment, place) : MoveToResource(appointment, made, place);
        if (!window.IsAlive())
            return moved;
    }
    return moved;
}

void CZynPlannerManagerCtrl::SetDropTimes(CZynAppointment& appointment, const DropPlace& place) const
{
    appointment.SetInterval(appointment.GetStart() + place.move, appointment.GetFinish() + place.move);
    if (place.ofView)
        m_pCurrentView->FitToDropPlace(&appointment);
}

// The host sees the new times and may refuse them.
BOOL CZynPlannerManagerCtrl::MoveInTime(CZynAppointment& appointment, const DropPlace& place)
{
    const CZynWindowGuard window(this);
    const CZynAppointmentGuard alive(&appointment);
    // The storage is given the old start along with the appointment, which has its new times by
    // then. So it must be read before SetDropTimes.
    const COleDateTime oldStart = appointment.GetStart();
    const BOOL wasException = appointment.IsRecurrenceException();
    CZynAppointmentPropertyList before;
    appointment.GetProperties(before);
    SetDropTimes(appointment, place);
    // An occurrence moved by itself departs from its recurrence. It is marked before the host is
    // asked, so that the host sees it as it will be stored.
    if (appointment.IsRecurrenceClone())
        appointment.SetRecurrenceException(TRUE);

    const LRESULT answer = NotifyParent(ZYN_PLANNER_BEFORE_UPDATE_APPOINTMENT, 0, LPARAM(&appointment));
    if (!window.IsAlive() || !alive)
        return FALSE;
    if (answer == Refused || !m_pStorage->Update(&appointment, oldStart, FALSE)) {
        // Refused by the host or the storage, the appointment gets everything back, the exception
        // mark included, so that the view shows it where it was.
        appointment.SetProperties(before);
        appointment.SetRecurrenceException(wasException);
        return FALSE;
    }
    if (answer == 0)
        NotifyParent(ZYN_PLANNER_UPDATE_APPOINTMENT, 0, appointment.IsRecurrenceClone() ? 0 : LPARAM(&appointment));
    return TRUE;
}

// A copy, which the host sees in its new place, goes to the other resource, then the old one goes.
BOOL CZynPlannerManagerCtrl::MoveToResource(CZynAppointment* appointment, std::unique_ptr<CZynAppointment>& made,
                                            const DropPlace& place)
{
    const CZynWindowGuard window(this);
    const CZynAppointmentGuard alive(appointment);
    // Made by its runtime class, so that the copy of a derived appointment is of the derived class
    // too.
    std::unique_ptr<CZynAppointment> copy(
        static_cast<CZynAppointment*>(appointment->GetRuntimeClass()->CreateObject()));
    if (!copy)
        return FALSE;
    CZynAppointmentPropertyList values;
    appointment->GetProperties(values);
    copy->SetProperties(values);
    copy->SetResourceID(place.resource);
    SetDropTimes(*copy, place);
    const LRESULT answer = NotifyParent(ZYN_PLANNER_BEFORE_UPDATE_APPOINTMENT, 0, LPARAM(copy.get()));
    if (!window.IsAlive() || !alive || answer == Refused)
        return FALSE;
    // Added before the old one is removed: if the storage refuses, the copy is freed by its
    // pointer and the old appointment hasn't been touched.
    if (!m_pStorage->Add(copy.get()))
        return FALSE;
    CZynAppointment* added = copy.release();
    if (appointment == made.get())
        made.release(); // it goes with the removal
    m_pStorage->Remove(appointment);
    if (answer == 0)
        NotifyParent(ZYN_PLANNER_UPDATE_APPOINTMENT, 0, LPARAM(added));
    return TRUE;
}
