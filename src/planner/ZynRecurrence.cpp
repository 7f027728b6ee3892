#include "planner/ZynRecurrence.h"

#include "planner/ZynAppointment.h"
#include "planner/ZynRecurrenceRule.h"

IMPLEMENT_SERIAL(CZynRecurrence, CObject, VERSIONABLE_SCHEMA | 1)

CZynRecurrence::CZynRecurrence() {}

CZynRecurrence::~CZynRecurrence() {}

void CZynRecurrence::Query(CZynAppointmentArray& appointments, const COleDateTime& from, const COleDateTime& to) {}

CZynAppointment* CZynRecurrence::CreateOccurrence(const COleDateTime& date)
{
    return {};
}

CZynRecurrenceBaseRule* CZynRecurrence::SetRule(const CZynRecurrenceBaseRule* rule)
{
    return {};
}

void CZynRecurrence::SetException(const COleDateTime& date, const CZynAppointmentPropertyList& properties, BOOL deleted)
{
}

CZynRecurrence::Exception* CZynRecurrence::FindException(const COleDateTime& date) const
{
    return {};
}

void CZynRecurrence::RemoveAllExceptions() {}

void CZynRecurrence::Serialize(CArchive& archive) {}

CZynRecurrence::Exception& CZynRecurrence::FileException(const COleDateTime& date)
{
    static CZynRecurrence::Exception value;
    return value;
}
