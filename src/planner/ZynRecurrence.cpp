/*
 * Keeps a rule together with the occurrences that deviate from it, and builds appointments from
 * both on request. SetException files the differences under the rule's day, CreateOccurrence lays
 * them over a clone of the master, and Query collects what falls into a range. Exceptions make
 * sense only for the rule they were filed under, so a new rule drops them. Without a master no
 * occurrences are made.
 */
#include "planner/ZynRecurrence.h"

#include <cmath>

#include "planner/OwnedObjects.h"
#include "planner/ZynAppointment.h"
#include "planner/ZynPlannerDates.h"
#include "planner/ZynRecurrenceRule.h"

using Values = CZynAppointmentPropertyList;

IMPLEMENT_SERIAL(CZynRecurrence, CObject, VERSIONABLE_SCHEMA | 1)

namespace
{

BOOL IsInterval(const COleDateTime& start, const COleDateTime& finish)
{
    // The number is tested once more in a newly made date, apart from the status that came with
    // it.
    const auto isDate = [](const COleDateTime& date) {
        return date.GetStatus() == COleDateTime::valid && COleDateTime(date.m_dt).GetStatus() == COleDateTime::valid;
    };
    return isDate(start) && isDate(finish) && start <= finish;
}

}

// Defined here because the header only declares the rule class, and deleting it through the
// unique_ptr needs the full type.
CZynRecurrence::CZynRecurrence() = default;
CZynRecurrence::~CZynRecurrence() = default;

CZynRecurrenceBaseRule* CZynRecurrence::SetRule(const CZynRecurrenceBaseRule* rule)
{
    // Null changes nothing. The clone is made before the old rule is deleted, so the object's own
    // rule may be passed in.
    if (rule) {
        m_pRule.reset(rule->Clone());
        RemoveAllExceptions();
    }
    return m_pRule.get();
}

// --- Exceptions

CZynRecurrence::Exception* CZynRecurrence::FindException(const COleDateTime& date) const
{
    // The key is compared exactly: a date with a time of day doesn't find the exception of that
    // day.
    const auto found = m_Exceptions.find(date.m_dt);
    return found == m_Exceptions.end() ? nullptr : found->second.get();
}

CZynRecurrence::Exception& CZynRecurrence::FileException(const COleDateTime& date)
{
    auto& exception = m_Exceptions[date.m_dt];
    if (!exception)
        exception = std::make_unique<Exception>();
    return *exception;
}

void CZynRecurrence::RemoveAllExceptions()
{
    m_Exceptions.clear();
}

void CZynRecurrence::SetException(const COleDateTime& date, const CZynAppointmentPropertyList& properties, BOOL deleted)
{
    if (deleted) {
        // A deletion needs neither master nor rule. The entry stays as a marker, so that Query
        // skips the day.
        Exception& exception = FileException(date);
        exception.deleted = TRUE;
        exception.properties.RemoveAll();
        return;
    }
    if (!m_pMaster || !m_pRule)
        return;

    // What the occurrence looked like before: the master, changed by what is noted already.
    const Exception* noted = FindException(date);
    Values before;
    m_pMaster->GetProperties(before);
    COleDateTime start, finish;
    properties.Read(Values::Start, start);
    properties.Read(Values::Finish, finish);
    // The master's own start lies on another day than most occurrences, so the times are compared
    // with the rule's times on this day. In a series from 9:00 to 10:00, 9:00 to 10:00 on the
    // given date is no change.
    BOOL timesChanged = start != date + m_pRule->GetStartTime() || finish != date + m_pRule->GetFinishTime();
    if (noted) {
        // Times noted earlier count as changed for good, so moving an occurrence back to the
        // rule's hours is noted too.
        for (POSITION position = noted->properties.GetStartPosition(); position;) {
            UINT id;
            CZynAppointmentBaseProperty* property;
            noted->properties.GetNextProperty(position, id, property);
            if (id == Values::Start || id == Values::Finish)
                timesChanged = TRUE;
            else
                before.Set(id, property->Clone());
        }
    }

    const auto hasChanged = [timesChanged](UINT id, const CZynAppointmentBaseProperty& now,
                                           const CZynAppointmentBaseProperty& then) -> BOOL {
        // Start and finish are noted together, even if only one of them has moved.
        if (id == Values::Start || id == Values::Finish)
            return timesChanged;
        // Occurrences of whole days are all-day by themselves. One that has got hours has to say that it isn't.
        return (id == Values::AllDay && timesChanged) || now.IsNotEqual(then);
    };
    Values changes;
    // Properties that the caller didn't pass are left as they were.
    for (POSITION position = before.GetStartPosition(); position;) {
        UINT id;
        CZynAppointmentBaseProperty* then;
        before.GetNextProperty(position, id, then);
        const CZynAppointmentBaseProperty* now = properties.Get(id);
        if (now && hasChanged(id, *now, *then))
            changes.Set(id, now->Clone());
    }
    // Saving an occurrence without changes must not make an exception of it.
    if (changes.GetCount() == 0)
        return;
    Exception& exception = FileException(date);
    // Kept beside the properties so that Query can test the range without building the occurrence.
    exception.start = start;
    exception.finish = finish;
    for (POSITION position = changes.GetStartPosition(); position;) {
        UINT id;
        CZynAppointmentBaseProperty* property;
        changes.GetNextProperty(position, id, property);
        exception.properties.Set(id, property->Clone());
    }
}

// --- Occurrences

CZynAppointment* CZynRecurrence::CreateOccurrence(const COleDateTime& date)
{
    const Exception* exception = FindException(date);
    if (!m_pMaster || (exception && exception->deleted))
        return nullptr;
    // The clone comes first, then the noted properties replace what it took from the master.
    CZynAppointment* occurrence = CZynAppointment::CreateRecurrenceClone(m_pMaster, date);
    if (occurrence && exception)
        occurrence->SetProperties(exception->properties);
    return occurrence;
}

void CZynRecurrence::Query(CZynAppointmentArray& appointments, const COleDateTime& from, const COleDateTime& to)
{
    appointments.RemoveAll();
    // Exceptions are judged by their own times, since one may have been moved far from the rule's
    // day. The walk along the rule below leaves them out, so none appears twice.
    for (const auto& [date, exception] : m_Exceptions) {
        if (exception->deleted || exception->start > to || exception->finish < from)
            continue;
        if (CZynAppointment* occurrence = CreateOccurrence(COleDateTime(date)))
            appointments.Add(occurrence);
    }
    if (!m_pRule || !m_pMaster)
        return;

    // Those of earlier days reach in as long as they last, each begun day of them.
    const double length = CZynPlannerDates::GetSeconds(m_pMaster->GetStart()) / 86400.0 +
                          (m_pMaster->GetFinish() - m_pMaster->GetStart()).GetTotalDays();
    // From 22:00 to 2:00 the length is 22/24 + 4/24, about 1.08, which rounds up to 2 begun days
    // and looks back 1. From 9:00 to 10:00 it looks back 0.
    const int lookBack = std::max(int(std::ceil(length)) - 1, 0);
    const COleDateTime first = CZynPlannerDates::GetDay(from) - COleDateTimeSpan(lookBack, 0, 0, 0);
    COleDateTime date = m_pRule->GetStartDate();
    // A pattern rule finds nothing for a day before its start, so the walk begins at the start
    // date unless that is too early.
    if (date < first)
        date = m_pRule->GetOccurrenceFrom(first);
    while (!CZynPlannerDates::IsNull(date) && date <= to) {
        if (!IsException(date)) {
            // Looking back goes by whole days, so an occurrence may have ended before the range.
            // The unique_ptr deletes those that aren't handed over.
            std::unique_ptr<CZynAppointment> occurrence(CreateOccurrence(date));
            if (occurrence && occurrence->ReachesInto(from))
                appointments.Add(occurrence.release());
        }
        const COleDateTime next = m_pRule->GetNextDate(date);
        // A rule that stays or goes back would loop forever; the null date ends the walk.
        date = next > date ? next : COleDateTime();
    }
}

// --- Stored with the master

void CZynRecurrence::Serialize(CArchive& archive)
{
    if (archive.IsStoring()) {
        // This order is the stored format. Deleted exceptions have no property list, which the
        // loading loop relies on.
        archive.WriteObject(m_pRule.get());
        archive << int(m_Exceptions.size());
        for (const auto& [date, exception] : m_Exceptions) {
            archive << COleDateTime(date) << exception->start << exception->finish << exception->deleted;
            if (!exception->deleted)
                archive.WriteObject(&exception->properties);
        }
        return;
    }

    RemoveAllExceptions();
    // The rule has to come before the exceptions, because SetRule clears them. It keeps a clone,
    // and the object read is deleted at the end of this statement.
    SetRule(ReadOwned<CZynRecurrenceBaseRule>(archive, RUNTIME_CLASS(CZynRecurrenceBaseRule)).get());
    int count;
    archive >> count;
    while (count-- > 0) {
        COleDateTime date, start, finish;
        BOOL deleted;
        archive >> date >> start >> finish >> deleted;
        // A damaged date must not become a key or reach the comparisons in Query. Entries without
        // times hold equal default dates and pass.
        if (!IsInterval(date, date) || !IsInterval(start, finish))
            AfxThrowArchiveException(CArchiveException::genericException, archive.m_strFileName);
        Exception& exception = FileException(date);
        exception.start = start;
        exception.finish = finish;
        exception.deleted = deleted;
        if (deleted)
            continue;
        const auto properties = ReadOwned<Values>(archive, RUNTIME_CLASS(CZynAppointmentPropertyList));
        if (properties)
            exception.properties.CopyFrom(*properties);
    }
}
