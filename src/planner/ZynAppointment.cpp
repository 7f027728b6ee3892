/*
 * Holds one appointment: its times, text, colors, recurrence and the places where it is drawn.
 * Layout code stores a rectangle for each day, and CZynAppointmentPlace joins these into pieces
 * that the hit tests and edit rectangles then use. SetInterval and SetAllDay keep the times and
 * the cached time texts in step; code that writes the times directly has to clear the texts
 * itself. An all-day appointment stores the start of its last day as its finish, and many of the
 * calculations depend on that. Watchers are told when the appointment is destroyed.
 */
#include "planner/ZynAppointment.h"

#include "app/ZynWorkspace.h"
#include "core/ZynCommonTools.h"
#include "planner/OwnedObjects.h"
#include "planner/ZynAppointmentProperty.h"
#include "planner/ZynAppointmentStorage.h"
#include "planner/ZynPlannerDates.h"
#include "planner/ZynRecurrence.h"
#include "planner/ZynRecurrenceRule.h"

using Dates = CZynPlannerDates;
using Values = CZynAppointmentPropertyList;

// VERSIONABLE_SCHEMA makes MFC accept objects stored under another schema number instead of
// throwing. CreateRecurrenceClone also needs the runtime class to create objects.
IMPLEMENT_SERIAL(CZynAppointment, CObject, VERSIONABLE_SCHEMA | 1)

namespace
{

constexpr int SummaryLength = 256;       // of the text in it
constexpr int EdgeWidth = 4;             // where the mouse takes hold of an edge
constexpr int ResourceVersion = 0xA0000; // states of older versions hold no resources

const COleDateTimeSpan OneDay(1, 0, 0, 0);

CString GetTimeText(const COleDateTime& time)
{
    CString text = Dates::FormatTime(time);
    text.MakeLower();
    return text;
}

// Case counts only between texts with the same first letter: "apple" comes before "Banana", but
// "Apple" before "apple". An empty text comes first.
int CompareTexts(const CString& first, const CString& second)
{
    const auto firstLetter = [](const CString& text) { return CString(text.Left(1)).MakeUpper(); };
    const BOOL sameLetter = !first.IsEmpty() && !second.IsEmpty() && firstLetter(first) == firstLetter(second);
    return sameLetter ? first.Compare(second) : first.CompareNoCase(second);
}

}

// --- Watching

CZynAppointmentGuard::CZynAppointmentGuard(CZynAppointment* appointment) : m_pAppointment(appointment)
{
    if (appointment)
        appointment->AddWatcher(this);
}

CZynAppointmentGuard::~CZynAppointmentGuard()
{
    if (m_pAppointment)
        m_pAppointment->RemoveWatcher(this);
}

void CZynAppointment::RemoveWatcher(CZynAppointmentWatcher* watcher)
{
    const auto found = std::find(m_Watchers.begin(), m_Watchers.end(), watcher);
    if (found != m_Watchers.end())
        m_Watchers.erase(found);
}

// --- Places

template <class Piece>
void CZynAppointmentPlace<Piece>::Reset(BOOL merge)
{
    single = Piece();
    pieces.clear();
    days.clear();
    mergeDays = merge;
}

// Compares whole date values, not just days. A piece of a single day is found only by the value it
// was added with, so callers have to use the same time of day throughout, such as midnight.
template <class Piece>
int CZynAppointmentPlace<Piece>::Find(const COleDateTime& date) const
{
    if (CZynPlannerDates::IsNull(date))
        return -1;
    for (size_t i = 0; i < days.size(); ++i) {
        if (days[i].first <= date && date <= days[i].last)
            return int(i);
    }
    return -1;
}

// Falls back to single if no piece covers the date, so the caller gets a valid reference in either
// case.
template <class Piece>
const Piece& CZynAppointmentPlace<Piece>::Get(const COleDateTime& date) const
{
    const int piece = Find(date);
    return piece < 0 ? single : pieces[piece];
}

template <class Piece>
void CZynAppointmentPlace<Piece>::SetVisible(BOOL visible, const COleDateTime& date)
{
    // Without pieces or without a date the single place is meant. If there are pieces but none for
    // this date, nothing changes.
    if (pieces.empty() || CZynPlannerDates::IsNull(date))
        single.visible = visible;
    else if (const int piece = Find(date); piece >= 0)
        pieces[piece].visible = visible;
}

template <class Piece>
void CZynAppointmentPlace<Piece>::Add(const CRect& rect, const COleDateTime& date)
{
    // A day that already has a piece only gets a new rectangle. This lets a caller place a day
    // twice, and the second call neither merges nor adds anything.
    if (const int piece = Find(date); piece >= 0) {
        pieces[piece].rect = rect;
        return;
    }
    Piece added;
    added.flags = pieces.empty() ? Piece::StartsHere : Piece::EndsHere;
    if (!pieces.empty()) {
        Piece& last = pieces.back();
        // Joins a day to the last piece if it follows within one day and stands at the same
        // height. Monday at 10 to 26 and Tuesday at 10 to 26 become one piece across both; with
        // Tuesday at 11 to 27 they stay two.
        if (mergeDays && days.back().last < date && date - days.back().last <= COleDateTimeSpan(1, 0, 0, 0) &&
            last.rect.top == rect.top && last.rect.bottom == rect.bottom) {
            last.rect.UnionRect(last.rect, rect);
            last.flags |= Piece::EndsHere;
            days.back().last = date;
            return;
        }
        // The new piece is the last one now, so the one before it no longer shows an end.
        last.flags &= ~Piece::EndsHere;
    }
    added.rect = rect;
    pieces.push_back(added);
    days.push_back({date, date});
}

// Stores the rectangle of one day and then sets the end flags. Days are expected in ascending
// order, as Add compares only with the last piece. An appointment within one day needs no pieces
// and uses single alone.
template <class Piece>
void CZynAppointmentPlace<Piece>::Set(const CZynAppointment& appointment, const CRect& rect, const COleDateTime& date)
{
    const COleDateTime &start = appointment.GetStart(), &finish = appointment.GetFinish();
    if (CZynPlannerDates::IsNull(date) || CZynPlannerDates::IsSameDay(start, finish)) {
        single.rect = rect;
        return;
    }
    const BOOL isFirst = pieces.empty();
    const BOOL startsHere = CZynPlannerDates::IsSameDay(date, start);
    BOOL endsHere = CZynPlannerDates::IsSameDay(date, finish);
    const COleDateTime nextDay = date + COleDateTimeSpan(1, 0, 0, 0);

    // One that ends at midnight has nothing to show on its last day: the day before stands for both.
    if (!appointment.IsAllDay() && finish.GetHour() == 0 && finish.GetMinute() == 0 &&
        (endsHere || nextDay == finish)) {
        if (!isFirst && endsHere) {
            // The finishing day takes over the rectangle of the day before instead of its own, so
            // nothing is drawn where the appointment has no time left.
            const int before = Find(date - COleDateTimeSpan(1, 0, 0, 0));
            Add(before < 0 ? rect : CRect(pieces[before].rect), date);
        } else {
            Add(rect, date);
            // From Monday 22:00 to Wednesday 0:00, placing Tuesday also adds Wednesday with
            // Tuesday's rectangle. A later lookup by the finishing date then finds a piece.
            if (!isFirst)
                Add(pieces[Find(date)].rect, nextDay);
        }
        // Adding the finishing day may have taken the end flag from this piece; the code below
        // gives it back.
        endsHere = TRUE;
    } else {
        Add(rect, date);
    }

    const int found = Find(date);
    if (found < 0)
        return;
    DWORD& flags = pieces[found].flags;
    // The first piece shown may be the continuation of something that began before the visible
    // days, and then it must not offer an edge for changing the start.
    if (isFirst && !startsHere)
        flags &= ~Piece::StartsHere;
    if (endsHere)
        flags |= Piece::EndsHere;
    else if (!isFirst)
        flags &= ~Piece::EndsHere;
}

// The template's bodies stand in this source file, so other sources can link only to the instances
// named here. A further kind of piece needs its own line.
template struct CZynAppointmentPlace<CZynAppointmentPiece>;
template struct CZynAppointmentPlace<CZynAppointmentViewPiece>;

// --- The appointment

CZynAppointment::CZynAppointment()
{
    // The single places are visible from the start, since an appointment without pieces is shown
    // and hit through them.
    m_View.single.visible = m_Print.single.visible = TRUE;
}

CZynAppointment::CZynAppointment(const COleDateTime& start, const COleDateTime& finish, const CString& description,
                                 COLORREF backColor, COLORREF foreColor, COLORREF durationColor)
    : CZynAppointment()
{
    m_strDescription = description;
    m_clrBackground = backColor;
    m_clrForeground = foreColor;
    m_clrDuration = durationColor;
    SetInterval(start, finish);
}

CZynAppointment::~CZynAppointment()
{
    // The list is emptied before the calls. A watcher that calls RemoveWatcher in response finds
    // nothing to erase and can't disturb the loop.
    for (CZynAppointmentWatcher* watcher : std::exchange(m_Watchers, {}))
        watcher->OnAppointmentDeleted(this);
    if (m_pFiledIn)
        m_pFiledIn->Unfile(this);
    // Named with its class because a destructor can't reach an override in a derived class, whose
    // part is already gone.
    CZynAppointment::DestroyEdit();
}

// Gives "9:00-10:30" and the text on a second line. Without duration only the start is named, and
// an all-day appointment has no time line at all.
CString CZynAppointment::GetSummary() const
{
    CString text;
    if (!m_bAllDay) {
        text = GetStartText();
        if (m_dtStart != m_dtFinish)
            text += u"-" + GetFinishText();
    }
    if (!m_strDescription.IsEmpty()) {
        if (!text.IsEmpty())
            text += u"\r\n";
        text += m_strDescription.Left(SummaryLength);
    }
    return text;
}

CString CZynAppointment::GetAccDescription() const
{
    CString text = Dates::FormatDateRange(m_dtStart, m_dtStart + GetDuration()) + u".";
    if (!m_strDescription.IsEmpty())
        text += u" Subject " + m_strDescription + u".";
    if (m_bClone)
        text += u" Recurring appointment.";
    if (m_bException)
        text += u" Exception to recurring event.";
    return text;
}

CString CZynAppointment::GetAccRole() const
{
    return CString(u"Appointment");
}

void CZynAppointment::AddImage(int image, BOOL tail)
{
    // An image is listed once; adding it again doesn't move it to the other end.
    if (m_lsImages.Find(image))
        return;
    if (tail)
        m_lsImages.AddTail(image);
    else
        m_lsImages.AddHead(image);
}

// --- Times

COleDateTimeSpan CZynAppointment::GetDuration() const
{
    const COleDateTimeSpan span = m_dtFinish - m_dtStart;
    // The finish of an all-day appointment is the start of its last day, so that day has to be
    // added: Monday to Wednesday is 2 days apart but lasts 3.
    return m_bAllDay ? span + OneDay : span;
}

// The locale is asked when a text is first needed: most appointments are never seen.
const CString& CZynAppointment::GetStartText() const
{
    // An empty text means that it hasn't been made yet. After a change of the times the old text
    // would stay unless ClearTexts is called.
    if (m_strStart.IsEmpty())
        m_strStart = GetTimeText(m_dtStart);
    return m_strStart;
}

const CString& CZynAppointment::GetFinishText() const
{
    if (m_strFinish.IsEmpty())
        m_strFinish = GetTimeText(m_dtFinish);
    return m_strFinish;
}

void CZynAppointment::ClearTexts()
{
    m_strStart.Empty();
    m_strFinish.Empty();
}

// While the all-day flag is set, both times are cut to their days. The flag therefore has to be
// right before this is called.
void CZynAppointment::SetInterval(const COleDateTime& start, const COleDateTime& finish)
{
    if (start == m_dtStart && finish == m_dtFinish)
        return;
    m_dtStart = m_bAllDay ? Dates::GetDay(start) : start;
    m_dtFinish = m_bAllDay ? Dates::GetDay(finish) : finish;
    ClearTexts();
}

void CZynAppointment::SetAllDay(BOOL allDay)
{
    // Compared as truth values, since a BOOL may hold any number other than 0.
    if ((allDay != FALSE) == (m_bAllDay != FALSE))
        return;
    m_bAllDay = allDay != FALSE;
    // Only switching on changes the times. After switching off they stay at midnight, as the hours
    // from before aren't kept.
    if (m_bAllDay)
        SetInterval(Dates::GetDay(m_dtStart), Dates::GetDay(m_dtFinish));
}

BOOL CZynAppointment::IsMultiDay(BOOL crossDay) const
{
    if (m_dtFinish - m_dtStart >= OneDay)
        return TRUE;
    // With crossDay, 22:00 to 1:00 counts as lasting for days, but 22:00 to 0:00 doesn't, as it
    // has no time on the second day.
    return crossDay && !Dates::IsSameDay(m_dtStart, m_dtFinish) && !Dates::IsMidnight(m_dtFinish);
}

// Monday 22:00 to Tuesday 0:00 is on Monday only. One that starts and ends on Tuesday at 0:00 is
// still on Tuesday, since its first day counts in any case.
BOOL CZynAppointment::IsOnDate(const COleDateTime& date) const
{
    const int day = Dates::GetDayNumber(date), first = Dates::GetDayNumber(m_dtStart);
    if (day < first)
        return FALSE;
    const int last = Dates::GetDayNumber(m_dtFinish);
    // At midnight a day has not begun yet for what ends then.
    return day < last || (day == last && (m_bAllDay || day == first || !Dates::IsMidnight(m_dtFinish)));
}

// For a day it is on: Monday 22:00 to Tuesday 1:30 gives 1320 to 1440 on Monday and 0 to 90 on
// Tuesday. A day between gives 0 to 1440, and so does a day outside, so callers ask IsOnDate
// first.
CZynAppointment::Minutes CZynAppointment::GetMinutesOn(const COleDateTime& day) const
{
    constexpr int MinutesPerDay = 24 * 60;
    return {Dates::IsSameDay(m_dtStart, day) ? Dates::GetMinutes(m_dtStart) : 0,
            Dates::IsSameDay(m_dtFinish, day) ? Dates::GetMinutes(m_dtFinish) : MinutesPerDay};
}

BOOL CZynAppointment::ReachesInto(const COleDateTime& from) const
{
    // An all-day finish is the start of a day that still counts, hence >=. A timed one that ends
    // at from is over, unless it also starts there and has no duration.
    return m_bAllDay ? m_dtFinish >= Dates::GetDay(from) : m_dtFinish > from || m_dtStart >= from;
}

BOOL CZynAppointment::IsInDateRange(const COleDateTime& from, const COleDateTime& to) const
{
    // The day of to counts in full: what starts on it at 23:59 is in range, what starts at the
    // next midnight isn't.
    return m_dtStart < Dates::GetDay(to) + OneDay && ReachesInto(Dates::GetDay(from));
}

// Sorts by resource, then by start, then the longer first, then by text. SortLongFirst puts the
// day and, within it, the long ones ahead of the start. The sort is stable, so equal entries keep
// their order.
void CZynAppointment::SortAppointments(CZynAppointmentArray& appointments, int mode, BOOL crossDay)
{
    struct Key {
        UINT resource;
        int day; // only where long ones come first in it
        BOOL timed;
        DATE start;
        double duration;
        CZynAppointment* appointment;
    };
    std::vector<Key> keys;
    keys.reserve(appointments.GetSize());
    for (CZynAppointment* appointment : appointments) {
        if (!appointment)
            continue;
        const BOOL longFirst = mode == SortLongFirst;
        // In the other modes day and timed are the same for all keys, so these comparisons decide
        // nothing.
        keys.push_back({appointment->GetResourceID(), longFirst ? Dates::GetDayNumber(appointment->m_dtStart) : 0,
                        longFirst && !appointment->IsAllOrMultiDay(crossDay), appointment->m_dtStart.m_dt,
                        appointment->GetDuration().m_span, appointment});
    }
    std::stable_sort(keys.begin(), keys.end(), [](const Key& a, const Key& b) {
        if (a.resource != b.resource)
            return a.resource < b.resource;
        if (a.day != b.day)
            return a.day < b.day;
        if (a.timed != b.timed)
            return a.timed < b.timed;
        if (a.start != b.start)
            return a.start < b.start;
        if (a.duration != b.duration)
            return a.duration > b.duration;
        return CompareTexts(a.appointment->m_strDescription, b.appointment->m_strDescription) < 0;
    });
    // Null entries were left out of the keys, so the array may get shorter here.
    appointments.SetSize(INT_PTR(keys.size()));
    for (size_t i = 0; i < keys.size(); ++i)
        appointments[INT_PTR(i)] = keys[i].appointment;
}

void CZynAppointment::MoveAppointments(const CZynAppointmentArray& appointments, const COleDateTimeSpan& span,
                                       BOOL forward)
{
    if (span.GetStatus() != COleDateTimeSpan::valid)
        return;
    const COleDateTimeSpan move = forward ? span : -span;
    for (CZynAppointment* appointment : appointments) {
        // SetInterval cuts the times of all-day appointments to days: one on Monday stays there
        // when moved 6 hours forward, but goes to Sunday when moved 6 hours back.
        if (appointment)
            appointment->SetInterval(appointment->GetStart() + move, appointment->GetFinish() + move);
    }
}

// --- Values

void CZynAppointment::GetProperties(CZynAppointmentPropertyList& properties) const
{
    // SetProperties reads the same values back, and CreateRecurrenceClone copies a master through
    // this pair. A value added to only one of them would be missing in the clones.
    properties.RemoveAll();
    properties.Add(Values::Start, new CZynAppointmentProperty(m_dtStart));
    properties.Add(Values::Finish, new CZynAppointmentProperty(m_dtFinish));
    properties.Add(Values::Description, new CZynAppointmentProperty(m_strDescription));
    properties.Add(Values::BackgroundColor, new CZynAppointmentProperty(int(m_clrBackground)));
    properties.Add(Values::DurationColor, new CZynAppointmentProperty(int(m_clrDuration)));
    properties.Add(Values::ForegroundColor, new CZynAppointmentProperty(int(m_clrForeground)));
    properties.Add(Values::Images, new CZynAppointmentPropertyImages(m_lsImages));
    properties.Add(Values::AllDay, CZynAppointmentProperty::FromBool(m_bAllDay));
}

BOOL CZynAppointment::SetProperties(const CZynAppointmentPropertyList& properties)
{
    if (properties.GetCount() == 0)
        return FALSE;
    // A value that isn't in the list leaves its member as it was. The times are read before AllDay
    // so that SetAllDay can cut the new ones to days.
    properties.Read(Values::Start, m_dtStart);
    properties.Read(Values::Finish, m_dtFinish);
    if (int allDay; properties.Read(Values::AllDay, allDay))
        SetAllDay(allDay);
    // The times were written past SetInterval, so the cached texts may belong to the old ones.
    ClearTexts();
    properties.Read(Values::Description, m_strDescription);
    const auto readColor = [&properties](UINT id, COLORREF& color) {
        if (int value; properties.Read(id, value))
            color = COLORREF(value);
    };
    readColor(Values::BackgroundColor, m_clrBackground);
    readColor(Values::DurationColor, m_clrDuration);
    readColor(Values::ForegroundColor, m_clrForeground);
    if (const auto* images = DYNAMIC_DOWNCAST(CZynAppointmentPropertyImages, properties.Get(Values::Images)))
        images->GetImages(m_lsImages);
    // A changed clone no longer follows its series. The result tells the caller whether this
    // happened, not whether values were read.
    if (m_bClone)
        m_bException = TRUE;
    return m_bClone;
}

// --- Recurrence

void CZynAppointment::SetRecurrenceRule(const CZynRecurrenceBaseRule* rule)
{
    if (!rule)
        return;
    // An existing recurrence object is kept and only gets the new rule; a null rule changes
    // nothing.
    if (m_pRecurrence) {
        m_pRecurrence->SetRule(rule);
        UpdateRecurrenceTimes();
        return;
    }
    auto* recurrence = new CZynRecurrence;
    recurrence->SetRule(rule);
    SetRecurrence(recurrence);
}

// Takes ownership of the object. The recurrence held so far is deleted first, so the same object
// must not be passed again. Null only removes.
void CZynAppointment::SetRecurrence(CZynRecurrence* recurrence)
{
    RemoveRecurrence();
    if (!recurrence)
        return;
    // Set after RemoveRecurrence, which clears the flag.
    m_bRecurrence = TRUE;
    m_pRecurrence.reset(recurrence);
    recurrence->SetMaster(this);
    UpdateRecurrenceTimes();
}

void CZynAppointment::UpdateRecurrenceTimes()
{
    CZynRecurrenceBaseRule* rule = m_pRecurrence ? m_pRecurrence->GetRule() : nullptr;
    if (!rule || m_bClone)
        return;
    // The start date is corrected before it is read, so the interval begins on the date that the
    // rule settles on.
    rule->CorrectStartDate();
    // Cleared first, or SetInterval would cut the rule's times of day off.
    m_bAllDay = FALSE;
    SetInterval(rule->GetStartDate() + rule->GetStartTime(), rule->GetStartDate() + rule->GetFinishTime());
}

void CZynAppointment::RemoveRecurrence()
{
    m_pRecurrence.reset();
    m_bRecurrence = m_bClone = m_bException = FALSE;
    m_dwRecurrenceID = 0;
    m_dtRecurrence = COleDateTime();
}

// Makes the occurrence of a series on one date. The master needs a recurrence number other than 0
// and must not be a clone itself; otherwise the result is null. The caller owns the clone.
CZynAppointment* CZynAppointment::CreateRecurrenceClone(CZynAppointment* master, const COleDateTime& date)
{
    if (!master || master->m_bClone || master->m_dwRecurrenceID == 0)
        return nullptr;
    // Created through the runtime class, so a derived master gets clones of its own class.
    auto* clone = static_cast<CZynAppointment*>(master->GetRuntimeClass()->CreateObject());
    if (!clone)
        return nullptr;
    Values values;
    master->GetProperties(values);
    // Done before the clone flag is set, as SetProperties would otherwise mark it as an exception.
    // The resource isn't among the properties and is copied by itself.
    clone->SetProperties(values);
    clone->m_nResourceID = master->m_nResourceID;

    const COleDateTimeSpan span = clone->m_dtFinish - clone->m_dtStart;
    const COleDateTime start = Dates::GetDay(date) + COleDateTimeSpan(0, 0, 0, Dates::GetSeconds(clone->m_dtStart));
    COleDateTime finish = start + span;
    // Whole days from midnight to midnight become all-day. For 5 May with 24 hours, the finish
    // goes from 6 May back to 5 May, the start of its last day.
    if (span >= OneDay && Dates::IsMidnight(start) && Dates::IsMidnight(finish)) {
        clone->m_bAllDay = TRUE;
        finish -= OneDay;
    }
    clone->SetInterval(start, finish);
    clone->m_bRecurrence = clone->m_bClone = TRUE;
    clone->m_dwRecurrenceID = master->m_dwRecurrenceID;
    clone->m_dtRecurrence = date;
    clone->m_bException = FALSE;
    return clone;
}

// --- Storing

void CZynAppointment::Serialize(CArchive& archive)
{
    if (archive.IsStoring()) {
        archive << m_dtStart << m_dtFinish << m_strDescription << m_bAllDay << m_clrBackground << m_clrDuration
                << m_clrForeground << m_bRecurrence;
        if (m_bRecurrence) {
            // A clone stores only its series' number, its date and whether it is an exception. The
            // rule is stored with the master alone. Reading must follow the same order.
            archive << m_dwRecurrenceID << m_dtRecurrence << m_bClone;
            if (m_bClone)
                archive << m_bException;
            else
                archive.WriteObject(m_pRecurrence.get());
        }
        archive << m_nResourceID;
        m_lsImages.Serialize(archive);
        return;
    }

    // The object may have been in use, so whatever the archive doesn't set is put back first.
    RemoveRecurrence();
    ResetDraw();
    ResetPrint();
    m_bSelected = m_bAllDay = FALSE;
    m_nResourceID = 0;
    m_lsImages.RemoveAll();
    ClearTexts();

    // Read into a local, since SetAllDay has to see the change of the flag to cut the times to
    // days.
    BOOL allDay, isRecurrence;
    archive >> m_dtStart >> m_dtFinish >> m_strDescription >> allDay >> m_clrBackground >> m_clrDuration >>
        m_clrForeground;
    SetAllDay(allDay);
    archive >> isRecurrence;
    if (isRecurrence) {
        // Read for a master as well, to keep the archive in step, but only a clone uses them.
        DWORD id;
        COleDateTime date;
        BOOL isClone;
        archive >> id >> date >> isClone;
        if (isClone) {
            m_bRecurrence = m_bClone = TRUE;
            m_dwRecurrenceID = id;
            m_dtRecurrence = date;
            archive >> m_bException;
        } else {
            // Its storage gives it a number.
            SetRecurrence(ReadOwned<CZynRecurrence>(archive, RUNTIME_CLASS(CZynRecurrence)).release());
        }
    }
    const CZynWorkspace* workspace = GetWorkspace();
    const int version = workspace ? workspace->GetDataVersion() : -1; // -1: no state was loaded yet
    // States before ResourceVersion have no resource here. Reading one would take bytes of the
    // image list and shift all that follows. Then the resource stays 0.
    if (s_bTransfer || version == -1 || version >= ResourceVersion)
        archive >> m_nResourceID;
    m_lsImages.Serialize(archive);
}

// --- Where it stands

void CZynAppointment::SetFirstRect(const CRect& rect)
{
    (m_View.pieces.empty() ? m_View.single : m_View.pieces.front()).rect = rect;
}

BOOL CZynAppointment::IsShown() const
{
    // Once there are pieces, single no longer counts for this answer.
    if (m_View.pieces.empty())
        return m_View.single.visible;
    return std::any_of(m_View.pieces.begin(), m_View.pieces.end(), [](const auto& piece) { return piece.visible; });
}

CRect CZynAppointment::GetFirstOrLastRect(BOOL first) const
{
    CRect rect(0, 0, 0, 0);
    for (const CZynAppointmentViewPiece& piece : m_View.pieces) {
        if (!piece.visible)
            continue;
        rect = piece.rect;
        // Without the break the loop goes on, and the last visible piece remains in rect.
        if (first)
            break;
    }
    // With no visible piece, single stands in if it is visible; otherwise the result is empty.
    return rect.IsRectNull() && m_View.single.visible ? m_View.single.rect : rect;
}

// The pointer leads into the appointment's own places and is valid only until these are changed or
// reset.
const CZynAppointmentViewPiece* CZynAppointment::GetPieceAt(CPoint point) const
{
    if (m_View.pieces.empty())
        return m_View.single.visible && m_View.single.rect.PtInRect(point) ? &m_View.single : nullptr;
    for (const CZynAppointmentViewPiece& piece : m_View.pieces) {
        if (piece.visible && piece.rect.PtInRect(point))
            return &piece;
    }
    return nullptr;
}

BOOL CZynAppointment::PointInRect(CPoint point) const
{
    return GetPieceAt(point) != nullptr;
}

BOOL CZynAppointment::PointInInnerRect(CPoint point) const
{
    const CZynAppointmentViewPiece* piece = GetPieceAt(point);
    return piece && piece->innerRect.PtInRect(point);
}

void CZynAppointment::SetEditRectFromFirstPiece()
{
    for (const CZynAppointmentViewPiece& piece : m_View.pieces) {
        if (piece.visible) {
            // The rectangle for the edit is kept in single even if there are pieces; HitTestEx
            // reads it there.
            m_View.single.editRect = piece.editRect;
            return;
        }
    }
}

void CZynAppointment::SetEditRectAt(CPoint point)
{
    if (const CZynAppointmentViewPiece* piece = GetPieceAt(point))
        m_View.single.editRect = piece->editRect;
}

void CZynAppointment::DeflateForInvalidation(CRect& rect, BOOL vertical, BOOL crossDay) const
{
    // Scaled in the same way as in HitTestEx, so that the strips left out match the zones where
    // the mouse takes hold.
    const int edge = CZynCommonTools::ScaleByDpi(EdgeWidth, CZynCommonTools::GetDpiContextWnd());
    if (IsAllOrMultiDay(crossDay))
        rect.DeflateRect(edge, 0);
    else if (vertical)
        rect.DeflateRect(0, edge);
}

int CZynAppointment::HitTest(CPoint point, BOOL crossDay) const
{
    // Long ones are bars and change their times at the left and right, the others at the top and
    // bottom.
    return HitTestEx(point, IsAllOrMultiDay(crossDay) ? HorizontalEdges : VerticalEdges);
}

int CZynAppointment::HitTestEx(CPoint point, DWORD edges) const
{
    const CZynAppointmentViewPiece* piece = GetPieceAt(point);
    if (!piece)
        return HitNone;
    const CRect& rect = piece->rect;
    const BOOL single = m_View.pieces.empty();
    // Without pieces the whole appointment is in one place and has both ends. A piece offers only
    // the edges where it really starts or ends.
    const BOOL startsHere = single || (piece->flags & CZynAppointmentPiece::StartsHere);
    const BOOL endsHere = single || (piece->flags & CZynAppointmentPiece::EndsHere);
    const int edge = CZynCommonTools::ScaleByDpi(EdgeWidth, CZynCommonTools::GetDpiContextWnd());

    if (edges & VerticalEdges) {
        int top = edge, bottom = edge;
        if (m_pEdit) { // the edit keeps its own room
            // With an edge of 4 and an edit 2 below the top, the zone shrinks to 1, so a click
            // into the edit isn't taken for the edge.
            top = std::min(edge, m_View.single.editRect.top - rect.top - 1);
            bottom = std::min(edge, rect.bottom - m_View.single.editRect.bottom);
        }
        const BOOL atTop = startsHere && point.y <= rect.top + top;
        const BOOL atBottom = endsHere && point.y >= rect.bottom - bottom;
        // In a low rectangle both zones overlap: at a height of 6 and an edge of 4, offsets 2 to 4
        // are in both. Then the top wins for a single place, the bottom for a piece.
        if (atTop && (single || !atBottom))
            return HitTop;
        if (atBottom)
            return HitBottom;
    }
    if (edges & HorizontalEdges) {
        if (startsHere && point.x <= rect.left + edge)
            return HitLeft;
        if (endsHere && point.x >= rect.right - edge)
            return HitRight;
    }
    // Away from the edges, what lies left of the inner rectangle is the strip; everything else is
    // the body.
    return point.x < piece->innerRect.left ? HitStrip : HitBody;
}
