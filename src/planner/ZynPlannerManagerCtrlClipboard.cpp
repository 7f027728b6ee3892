// Appointments as data: on the clipboard, and what a drag carries.

#include <cmath>

#include "core/TranslatedText.h"
#include "core/ZynClipboard.h"
#include "core/ZynValueScope.h"
#include "planner/ChangeOperationScope.h"
#include "planner/OwnedObjects.h"
#include "planner/ZynAppointmentEdit.h"
#include "planner/ZynPlannerDates.h"
#include "planner/ZynPlannerManagerCtrl.h"
#include "planner/ZynPlannerViewDay.h"
#include "resources/customize/Ids.h"

using Dates = CZynPlannerDates;

namespace
{

constexpr int ArchiveBuffer = 4096;
// Bounds the count that ReadAppointments finds in the data, before anything is read on the
// strength of it.
constexpr ULONGLONG LeastAppointmentSize = 50; // of a stored one
// Stands for a view that isn't by hours; ReadAppointments then aligns to whole hours, or to days
// in week and month views.
constexpr int NoTimeScale = -1;

// What the calendar can't show can't be taken over either.
BOOL IsSound(const CZynAppointment& appointment)
{
    // The number is tested apart from its status: an infinite one or a NaN is refused even if the
    // status says valid.
    const auto isDate = [](const COleDateTime& date) {
        return date.GetStatus() == COleDateTime::valid && std::isfinite(date.m_dt) &&
               COleDateTime(date.m_dt).GetStatus() == COleDateTime::valid;
    };
    // Start and finish may be equal, but not the wrong way round.
    return isDate(appointment.GetStart()) && isDate(appointment.GetFinish()) &&
           isDate(appointment.GetRecurrenceDate()) && appointment.GetStart() <= appointment.GetFinish();
}

// Takes over the exception: it is deleted here, so the caller must not use it afterwards.
void ReportFailure(CException* exception)
{
    exception->Delete();
    AfxMessageBox(LoadTranslatedText(IDS_INTERNAL_ERROR), MB_OK);
}

}

CLIPFORMAT CZynPlannerManagerCtrl::GetClipboardFormat()
{
    // Registered once per process. Windows gives the same number for the same name in each program
    // of a session, which lets them exchange appointments. It is 0 if registering failed, hence
    // the test in IsCopyEnabled.
    static const auto format = CLIPFORMAT(::RegisterClipboardFormatW(u"ZynPlannerManagerClpFmt"));
    return format;
}

BOOL CZynPlannerManagerCtrl::IsPlannerDataAvailable(COleDataObject* data)
{
    return data && data->IsDataAvailable(GetClipboardFormat());
}

// --- Writing

BOOL CZynPlannerManagerCtrl::WriteAppointments(CArchive& archive, const CZynAppointmentArray& appointments)
{
    // Collected first, because the number of appointments is stored ahead of them and must count
    // just those that may leave. If none may, nothing is written.
    std::vector<CZynAppointment*> leaving;
    for (CZynAppointment* appointment : appointments) {
        if (appointment && appointment->CanTransfer())
            leaving.push_back(appointment);
    }
    if (leaving.empty())
        return FALSE;
    // ReadAppointments reads an int here; both sides have to keep to the same type and order.
    archive << int(leaving.size());
    for (CZynAppointment* appointment : leaving)
        archive.WriteObject(appointment);
    return TRUE;
}

BOOL CZynPlannerManagerCtrl::WriteAppointmentsToFile(CFile* file, const CZynAppointmentArray& appointments)
{
    CArchive archive(file, CArchive::store, ArchiveBuffer);
    const BOOL written = WriteAppointments(archive, appointments);
    // Writes out what is still in the buffer. Copy takes the file's length right after this and
    // would otherwise miss the end of the data.
    archive.Close();
    return written;
}

// Uses the same test as WriteAppointments, so Cut removes just what Copy has written. Keys are
// kept instead of pointers, to find the appointments again later.
std::vector<CZynAppointmentKey> CZynPlannerManagerCtrl::GetLeavingSelection() const
{
    std::vector<CZynAppointmentKey> keys;
    for (POSITION position = GetFirstSelectedAppointment(); position;) {
        CZynAppointment* appointment = GetNextSelectedAppointment(position);
        if (appointment->CanTransfer())
            keys.push_back(GetKey(appointment));
    }
    return keys;
}

BOOL CZynPlannerManagerCtrl::SerializeSelected(CFile* file)
{
    CZynAppointmentArray selected;
    for (POSITION position = GetFirstSelectedAppointment(); position;)
        selected.Add(GetNextSelectedAppointment(position));
    return WriteAppointmentsToFile(file, selected);
}

// --- Reading. Other programs may have written it.

BOOL CZynPlannerManagerCtrl::ReadAppointments(CArchive& archive, CZynAppointmentArray& appointments, int type,
                                              const COleDateTime& date, int timeScale)
{
    appointments.RemoveAll();
    // Owns what has been read so far. If a later appointment is damaged or the archive throws, the
    // earlier ones are freed and the caller's array stays empty.
    std::vector<std::unique_ptr<CZynAppointment>> read;
    const CZynValueScope transfer(CZynAppointment::s_bTransfer, TRUE);
    try {
        int count;
        archive >> count;
        // With 1000 bytes left a count above 1000 / 50 = 20 can't be true and is refused before
        // the loop starts.
        if (count < 1 || ULONGLONG(count) > archive.GetBytesLeft() / LeastAppointmentSize)
            return FALSE;
        while (count-- > 0) {
            auto appointment = ReadOwned<CZynAppointment>(archive, RUNTIME_CLASS(CZynAppointment));
            if (appointment && !IsSound(*appointment))
                return FALSE;
            // An empty object is skipped and doesn't spoil the rest; if there was nothing else,
            // the test after the loop gives FALSE.
            if (appointment)
                read.push_back(std::move(appointment));
        }
    } catch (CException* exception) {
        exception->Delete();
        return FALSE;
    }
    // From here on the caller owns the appointments.
    for (auto& appointment : read)
        appointments.Add(appointment.release());
    if (appointments.IsEmpty())
        return FALSE;

    // The first of them comes to the date. Views by hours keep what is left of its row, others its time of day.
    if (!Dates::IsNull(date)) {
        // They needn't be stored in order of time, so the earliest start is looked for.
        COleDateTime first = appointments[0]->GetStart();
        for (CZynAppointment* appointment : appointments)
            first = std::min(first, appointment->GetStart());
        const int step = type == TypeWeek || type == TypeMonth ? 24 * 60
                         : timeScale == NoTimeScale            ? 60
                                                               : Dates::GetTimeStepMinutes(timeScale);
        // Rounds the earliest start down to its row. With steps of 30 minutes 10:47 is minute 647,
        // and 647 / 30 * 30 = 630, or 10:30; moved to 14:00, it begins at 14:17. With a step of a
        // whole day the division gives 0, so the move is counted from midnight and 10:47 remains
        // if the date is one.
        first = Dates::GetDay(first) + COleDateTimeSpan(0, 0, Dates::GetMinutes(first) / step * step, 0);
        // One span for all of them, which keeps their distances from each other.
        CZynAppointment::MoveAppointments(appointments, date - first, TRUE);
    }
    return TRUE;
}

BOOL CZynPlannerManagerCtrl::ReadAppointmentsFromFile(CFile* file, CZynAppointmentArray& appointments, int type,
                                                      const COleDateTime& date, int timeScale)
{
    CArchive archive(file, CArchive::load, ArchiveBuffer);
    return ReadAppointments(archive, appointments, type, date, timeScale);
}

// --- Commands. While a text is edited in place they are the edit's.

CWnd* CZynPlannerManagerCtrl::GetInPlaceEdit() const
{
    // Null without a window, or while no text is being edited.
    return m_hWnd ? GetDlgItem(CZynAppointmentEdit::ChildId) : nullptr;
}

BOOL CZynPlannerManagerCtrl::IsCopyEnabled()
{
    // During an edit the answer is yes whatever is selected, as the edit handles the command
    // itself.
    return GetInPlaceEdit() || (GetClipboardFormat() && GetSelectedAppointmentsCount() > 0);
}

BOOL CZynPlannerManagerCtrl::IsCutEnabled()
{
    return !m_bReadOnly && IsCopyEnabled();
}

BOOL CZynPlannerManagerCtrl::IsPasteEnabled()
{
    // The edit wants text, the calendar its own format.
    return !m_bReadOnly && ::IsClipboardFormatAvailable(GetInPlaceEdit() ? CF_TEXT : GetClipboardFormat());
}

BOOL CZynPlannerManagerCtrl::Copy()
{
    if (CWnd* edit = GetInPlaceEdit()) {
        // FALSE although the edit may well have copied: the result speaks of appointments only.
        edit->SendMessage(WM_COPY);
        return FALSE;
    }
    if (!IsCopyEnabled())
        return FALSE;
    try {
        CMemFile file;
        if (!SerializeSelected(&file))
            return FALSE;
        std::vector<BYTE> data(size_t(file.GetLength()));
        file.SeekToBegin();
        file.Read(data.data(), UINT(data.size()));

        CString text;
        for (POSITION position = GetFirstSelectedAppointment(); position;) {
            const CZynAppointment* appointment = GetNextSelectedAppointment(position);
            // The text covers the same appointments as the data: those that may not leave add no
            // line, nor do those without a description.
            const CString line = appointment->CanTransfer() ? appointment->GetDescription() : CString();
            if (!line.IsEmpty())
                text += (text.IsEmpty() ? CString() : CString(u"\r\n")) + line;
        }

        CZynClipboard clipboard(AfxGetSafeHwnd(AfxGetMainWnd()));
        // The appointments decide about success. The text is an extra for other programs, and
        // whether it arrives doesn't change the result.
        if (!clipboard.Put(GetClipboardFormat(), data.data(), data.size()))
            return FALSE;
        if (!text.IsEmpty())
            clipboard.PutText(text);
        return TRUE;
    } catch (CException* exception) {
        ReportFailure(exception);
        return FALSE;
    }
}

BOOL CZynPlannerManagerCtrl::Cut()
{
    if (CWnd* edit = GetInPlaceEdit()) {
        edit->SendMessage(WM_CUT);
        return FALSE;
    }
    if (!IsCutEnabled())
        return FALSE;
    ChangeOperationScope operation(*this, OperationCut);
    if (!operation.IsStarted())
        return FALSE;
    const auto leaving = GetLeavingSelection(); // what isn't on the clipboard stays here
    // Nothing is removed unless the copy succeeded, so a failure here loses no appointment.
    if (!Copy())
        return FALSE;
    RemoveAppointments(leaving, TRUE, TRUE);
    operation.SetChanged(TRUE);
    return TRUE;
}

BOOL CZynPlannerManagerCtrl::Paste(const COleDateTime& date)
{
    if (CWnd* edit = GetInPlaceEdit()) {
        edit->SendMessage(WM_PASTE);
        return FALSE;
    }
    if (!IsPasteEnabled() || !m_pCurrentView)
        return FALSE;
    ChangeOperationScope operation(*this, OperationPaste);
    if (!operation.IsStarted())
        return FALSE;
    try {
        COleDataObject data;
        data.AttachClipboard();
        const std::unique_ptr<CFile> file(data.GetFileData(GetClipboardFormat()));
        // A selection may run backwards, with its end before its start; the earlier of the two is
        // where pasting begins if no date was given.
        const COleDateTime selected = std::min(GetSelectionStart(), GetSelectionEnd());
        const BOOL pasted = file && PasteFromFile(file.get(), Dates::IsNull(date) ? selected : date);
        // Pasting can end with the control gone. After that neither its members nor the operation
        // may be touched.
        if (!operation.IsAlive())
            return FALSE;
        if (pasted)
            UpdateCalendarHighlights(nullptr, TRUE);
        operation.SetChanged(pasted);
        return pasted;
    } catch (CException* exception) {
        ReportFailure(exception);
        return FALSE;
    }
}

BOOL CZynPlannerManagerCtrl::PasteFromFile(CFile* file, const COleDateTime& date)
{
    // Only day views and those derived from them have rows of hours, so only they pass on a time
    // scale.
    const BOOL byHours = m_pCurrentView && m_pCurrentView->IsKindOf(RUNTIME_CLASS(CZynPlannerViewDay));
    CZynAppointmentArray pasted;
    if (!ReadAppointmentsFromFile(file, pasted, m_Type, date, byHours ? GetTimeScale() : NoTimeScale))
        return FALSE;
    const CZynWindowGuard window(this);
    BOOL added = FALSE, isLong = FALSE;
    for (CZynAppointment* appointment : pasted) {
        // A clone is one occurrence of a series; without its recurrence it is added as an
        // appointment by itself.
        if (appointment->IsRecurrenceClone())
            appointment->RemoveRecurrence();
        // Once the window is gone, nobody takes the remaining appointments. The loop goes on so
        // that each of them is deleted.
        if (window.IsGone()) {
            delete appointment;
            continue;
        }
        if (!m_bMultiStorage || GetCurrentResourceID())
            appointment->SetResourceID(0); // the current one; while all are shown, it stays with its own
        // Asked before TakeIn, which may delete the appointment.
        const BOOL ofBand = IsLong(appointment);
        if (TakeIn(appointment)) {
            added = TRUE;
            isLong |= ofBand;
        }
    }
    // During a drag the result is returned without a new query and layout.
    if (!window.IsAlive() || m_bDragDrop)
        return added;
    QueryViewAppointments();
    PlaceAgain(isLong);
    Redraw();
    return added;
}

// Adds what came from elsewhere; one that is refused is gone.
BOOL CZynPlannerManagerCtrl::TakeIn(CZynAppointment* appointment)
{
    // A refused appointment may have been deleted by AddAppointment already. The guard tells, so
    // that it is deleted once and not twice.
    const CZynAppointmentGuard alive(appointment);
    if (AddAppointment(appointment, FALSE, FALSE))
        return TRUE;
    if (alive)
        delete appointment;
    return FALSE;
}
