#include "planner/ZynAppointmentStorage.h"

IMPLEMENT_DYNAMIC(CZynAppointmentBaseStorage, CObject)

IMPLEMENT_DYNCREATE(CZynAppointmentStorage, CZynAppointmentBaseStorage)

CZynAppointmentStorage::~CZynAppointmentStorage() {}

BOOL CZynAppointmentStorage::Add(CZynAppointment* appointment)
{
    return {};
}

BOOL CZynAppointmentStorage::Update(CZynAppointment* appointment, const COleDateTime& oldDate, BOOL force)
{
    return {};
}

BOOL CZynAppointmentStorage::Remove(CZynAppointment* appointment)
{
    return {};
}

BOOL CZynAppointmentStorage::RemoveAll()
{
    return {};
}

void CZynAppointmentStorage::Query(CZynAppointmentArray& appointments, const COleDateTime& from, const COleDateTime& to)
{
}

void CZynAppointmentStorage::QueryAll(CZynAppointmentArray& appointments) {}

CZynAppointment* CZynAppointmentStorage::GetRecurrence(DWORD id)
{
    return {};
}

BOOL CZynAppointmentStorage::AddRecurrence(CZynAppointment* appointment)
{
    return {};
}

BOOL CZynAppointmentStorage::UpdateRecurrence(CZynAppointment* appointment, const COleDateTime& oldDate)
{
    return {};
}

BOOL CZynAppointmentStorage::RemoveRecurrence(CZynAppointment* appointment)
{
    return {};
}

BOOL CZynAppointmentStorage::RemoveRecurrences()
{
    return {};
}

void CZynAppointmentStorage::File(CZynAppointment* appointment) {}

void CZynAppointmentStorage::Unfile(CZynAppointment* appointment) {}

void CZynAppointmentStorage::Delete(CZynAppointment* appointment) {}

void CZynAppointmentStorage::SortSpans() {}

IMPLEMENT_DYNAMIC(CZynAppointmentBaseResourceInfo, CObject)

IMPLEMENT_DYNCREATE(CZynAppointmentResourceInfo, CZynAppointmentBaseResourceInfo)

IMPLEMENT_DYNAMIC(CZynAppointmentBaseMultiStorage, CZynAppointmentBaseStorage)

IMPLEMENT_DYNCREATE(CZynAppointmentMultiStorage, CZynAppointmentBaseMultiStorage)

CZynAppointmentMultiStorage::~CZynAppointmentMultiStorage() {}

BOOL CZynAppointmentMultiStorage::Add(CZynAppointment* appointment)
{
    return {};
}

BOOL CZynAppointmentMultiStorage::Update(CZynAppointment* appointment, const COleDateTime& oldDate, BOOL force)
{
    return {};
}

BOOL CZynAppointmentMultiStorage::Remove(CZynAppointment* appointment)
{
    return {};
}

BOOL CZynAppointmentMultiStorage::RemoveAll()
{
    return {};
}

void CZynAppointmentMultiStorage::Query(CZynAppointmentArray& appointments, const COleDateTime& from,
                                        const COleDateTime& to)
{
}

void CZynAppointmentMultiStorage::QueryAll(CZynAppointmentArray& appointments) {}

BOOL CZynAppointmentMultiStorage::IsEmpty()
{
    return {};
}

CZynAppointment* CZynAppointmentMultiStorage::GetRecurrence(DWORD id)
{
    return {};
}

BOOL CZynAppointmentMultiStorage::AddStorage(UINT id, CZynAppointmentBaseStorage* storage,
                                             CZynAppointmentBaseResourceInfo* info, BOOL autoDelete)
{
    return {};
}

BOOL CZynAppointmentMultiStorage::RemoveStorage(UINT id)
{
    return {};
}

CZynAppointmentBaseStorage* CZynAppointmentMultiStorage::GetStorage(UINT id)
{
    return {};
}

void CZynAppointmentMultiStorage::GetResourceIDs(CArray<UINT, UINT>& ids) {}

CZynAppointmentBaseResourceInfo* CZynAppointmentMultiStorage::GetResourceInfo(UINT id)
{
    return {};
}

BOOL CZynAppointmentMultiStorage::SetCurrentResourceID(UINT id)
{
    return {};
}

void CZynAppointmentMultiStorage::Delete(const Resource& resource) {}

CZynAppointmentBaseStorage* CZynAppointmentMultiStorage::GetStorageOf(const CZynAppointment* appointment)
{
    return {};
}
