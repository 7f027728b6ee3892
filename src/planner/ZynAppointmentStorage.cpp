#include "planner/ZynAppointmentStorage.h"

#include "planner/ZynAppointmentProperty.h"
#include "planner/ZynPlannerDates.h"
#include "planner/ZynRecurrence.h"

IMPLEMENT_DYNAMIC(CZynAppointmentBaseStorage, CObject)
IMPLEMENT_DYNCREATE(CZynAppointmentStorage, CZynAppointmentBaseStorage)
IMPLEMENT_DYNAMIC(CZynAppointmentBaseResourceInfo, CObject)
IMPLEMENT_DYNCREATE(CZynAppointmentResourceInfo, CZynAppointmentBaseResourceInfo)
IMPLEMENT_DYNAMIC(CZynAppointmentBaseMultiStorage, CZynAppointmentBaseStorage)
IMPLEMENT_DYNCREATE(CZynAppointmentMultiStorage, CZynAppointmentBaseMultiStorage)

// --- Filing

CZynAppointmentStorage::~CZynAppointmentStorage()
{
    CZynAppointmentStorage::RemoveAll();
}

void CZynAppointmentStorage::File(CZynAppointment* appointment)
{
    appointment->m_pFiledIn = this;
    appointment->m_dwFiledID = appointment->IsRecurrence() ? appointment->GetRecurrenceID() : 0;
    if (appointment->m_dwFiledID) {
        m_Recurrences[appointment->m_dwFiledID] = appointment;
        return;
    }
    const COleDateTime &start = appointment->GetStart(), &finish = appointment->GetFinish();
    appointment->m_nFiledDay = CZynPlannerDates::GetDayNumber(start);
    m_Days[appointment->m_nFiledDay].push_back(appointment);
    if (!CZynPlannerDates::IsSameDay(start, finish)) {
        appointment->m_nFiledSpan = int(m_Spans.size());
        m_Spans.push_back({start.m_dt, finish.m_dt, 0, appointment});
    }
}

void CZynAppointmentStorage::Unfile(CZynAppointment* appointment)
{
    appointment->m_pFiledIn = nullptr;
    if (appointment->m_dwFiledID) {
        m_Recurrences.erase(appointment->m_dwFiledID);
        return;
    }
    const auto day = m_Days.find(appointment->m_nFiledDay);
    std::erase(day->second, appointment);
    if (day->second.empty())
        m_Days.erase(day);
    if (appointment->m_nFiledSpan >= 0)
        m_Spans[std::exchange(appointment->m_nFiledSpan, -1)].appointment = nullptr;
}

void CZynAppointmentStorage::Delete(CZynAppointment* appointment)
{
    if (m_bAutoDelete)
        delete appointment;
}

void CZynAppointmentStorage::SortSpans()
{
    if (m_nSortedSpans == m_Spans.size())
        return;
    const auto isEarlier = [](const Span& a, const Span& b) { return a.start < b.start; };
    const auto added = m_Spans.begin() + ptrdiff_t(m_nSortedSpans);
    std::stable_sort(added, m_Spans.end(), isEarlier);
    std::inplace_merge(m_Spans.begin(), added, m_Spans.end(), isEarlier);
    std::erase_if(m_Spans, [](const Span& span) { return !span.appointment; });
    DATE latest = 0;
    for (size_t i = 0; i < m_Spans.size(); ++i) {
        latest = i ? std::max(latest, m_Spans[i].finish) : m_Spans[i].finish;
        m_Spans[i].latestFinish = latest;
        m_Spans[i].appointment->m_nFiledSpan = int(i);
    }
    m_nSortedSpans = m_Spans.size();
}

// --- Changes

BOOL CZynAppointmentStorage::Add(CZynAppointment* appointment)
{
    if (!appointment || appointment->m_pFiledIn)
        return FALSE;
    if (appointment->IsRecurrence()) {
        if (AddRecurrence(appointment))
            return TRUE;
        appointment->RemoveRecurrence(); // its series is gone: it stands for itself
    }
    File(appointment);
    return TRUE;
}

BOOL CZynAppointmentStorage::Update(CZynAppointment* appointment, const COleDateTime& oldDate, BOOL force)
{
    if (!appointment)
        return FALSE;
    if (appointment->IsRecurrence() && UpdateRecurrence(appointment, oldDate))
        return TRUE;
    if (!appointment->m_pFiledIn)
        return force && Add(appointment);
    appointment->m_pFiledIn->Unfile(appointment); // another storage's, when its resource has changed
    return Add(appointment);
}

BOOL CZynAppointmentStorage::Remove(CZynAppointment* appointment)
{
    if (!appointment)
        return FALSE;
    if (appointment->IsRecurrence() && RemoveRecurrence(appointment))
        return TRUE;
    if (appointment->m_pFiledIn != this)
        return FALSE;
    Unfile(appointment);
    Delete(appointment);
    return TRUE;
}

BOOL CZynAppointmentStorage::RemoveAll()
{
    RemoveRecurrences();
    const auto days = std::exchange(m_Days, {});
    m_Spans.clear();
    m_nSortedSpans = 0;
    for (const auto& [day, appointments] : days) {
        for (CZynAppointment* appointment : appointments) {
            appointment->m_pFiledIn = nullptr;
            appointment->m_nFiledSpan = -1;
        }
    }
    for (const auto& [day, appointments] : days) {
        for (CZynAppointment* appointment : appointments)
            Delete(appointment);
    }
    return TRUE;
}

// --- Series

CZynAppointment* CZynAppointmentStorage::GetRecurrence(DWORD id)
{
    const auto found = m_Recurrences.find(id);
    return found == m_Recurrences.end() ? nullptr : found->second;
}

CZynRecurrence* CZynAppointmentStorage::GetRecurrenceOf(const CZynAppointment* occurrence)
{
    const CZynAppointment* master = GetRecurrence(occurrence->GetRecurrenceID());
    return master ? master->GetRecurrence() : nullptr;
}

BOOL CZynAppointmentStorage::AddRecurrence(CZynAppointment* appointment)
{
    if (appointment->IsRecurrenceClone()) {
        if (!UpdateRecurrence(appointment, COleDateTime()))
            return FALSE;
        delete appointment; // the series makes it anew
        return TRUE;
    }
    DWORD id = appointment->GetRecurrenceID();
    if (id == 0 || m_Recurrences.count(id))
        id = m_dwLastRecurrenceID + 1;
    appointment->SetRecurrenceID(id);
    m_dwLastRecurrenceID = std::max(m_dwLastRecurrenceID, id);
    File(appointment);
    return TRUE;
}

BOOL CZynAppointmentStorage::UpdateRecurrence(CZynAppointment* appointment, const COleDateTime& oldDate)
{
    if (!appointment->IsRecurrenceClone())
        return appointment->m_pFiledIn == this && appointment->m_dwFiledID; // else it has just become one
    CZynRecurrence* recurrence = GetRecurrenceOf(appointment);
    if (!recurrence)
        return FALSE;
    CZynAppointmentPropertyList properties;
    appointment->GetProperties(properties);
    recurrence->SetException(appointment->GetRecurrenceDate(), properties, FALSE);
    return TRUE;
}

BOOL CZynAppointmentStorage::RemoveRecurrence(CZynAppointment* appointment)
{
    if (appointment->IsRecurrenceClone()) {
        if (CZynRecurrence* recurrence = GetRecurrenceOf(appointment))
            recurrence->SetException(appointment->GetRecurrenceDate(), CZynAppointmentPropertyList(), TRUE);
        delete appointment;
        return TRUE;
    }
    if (appointment->m_pFiledIn == this) {
        Unfile(appointment);
        Delete(appointment);
    }
    return TRUE;
}

BOOL CZynAppointmentStorage::RemoveRecurrences()
{
    const auto masters = std::exchange(m_Recurrences, {});
    for (const auto& [id, master] : masters)
        master->m_pFiledIn = nullptr;
    for (const auto& [id, master] : masters)
        Delete(master);
    return TRUE;
}

// --- Questions

void CZynAppointmentStorage::Query(CZynAppointmentArray& appointments, const COleDateTime& from, const COleDateTime& to)
{
    appointments.RemoveAll();
    CZynAppointmentArray occurrences;
    for (const auto& [id, master] : m_Recurrences) {
        if (!master->GetRecurrence())
            continue;
        master->GetRecurrence()->Query(occurrences, from, to);
        appointments.Append(occurrences);
    }

    const int firstDay = CZynPlannerDates::GetDayNumber(from), lastDay = CZynPlannerDates::GetDayNumber(to);
    for (auto day = m_Days.lower_bound(firstDay); day != m_Days.end() && day->first <= lastDay; ++day) {
        for (CZynAppointment* appointment : day->second)
            appointments.Add(appointment);
    }

    SortSpans();
    auto span = std::partition_point(m_Spans.begin(), m_Spans.end(),
                                     [firstDay](const Span& span) { return span.start < firstDay; });
    while (span != m_Spans.begin() && (--span)->latestFinish >= firstDay) {
        if (span->appointment && span->appointment->ReachesInto(from))
            appointments.Add(span->appointment);
    }
    CZynAppointment::SortAppointments(appointments, CZynAppointment::SortLongFirst, FALSE);
}

void CZynAppointmentStorage::QueryAll(CZynAppointmentArray& appointments)
{
    for (const auto& [day, ofDay] : m_Days) {
        for (CZynAppointment* appointment : ofDay)
            appointments.Add(appointment);
    }
    for (const auto& [id, master] : m_Recurrences)
        appointments.Add(master);
}

// --- Several resources

CZynAppointmentMultiStorage::~CZynAppointmentMultiStorage()
{
    for (const auto& [id, resource] : std::exchange(m_Resources, {}))
        Delete(resource);
}

void CZynAppointmentMultiStorage::Delete(const Resource& resource)
{
    if (resource.bAutoDelete) {
        delete resource.pStorage;
        delete resource.pInfo;
    }
}

CZynAppointmentBaseStorage* CZynAppointmentMultiStorage::GetStorageOf(const CZynAppointment* appointment)
{
    const UINT id = appointment ? appointment->GetResourceID() : 0;
    return appointment ? GetStorage(id ? id : m_nCurrentResourceID) : nullptr;
}

BOOL CZynAppointmentMultiStorage::Add(CZynAppointment* appointment)
{
    CZynAppointmentBaseStorage* storage = GetStorageOf(appointment);
    if (!storage)
        return FALSE;
    if (appointment->GetResourceID() == 0)
        appointment->SetResourceID(m_nCurrentResourceID);
    return storage->Add(appointment);
}

BOOL CZynAppointmentMultiStorage::Update(CZynAppointment* appointment, const COleDateTime& oldDate, BOOL force)
{
    CZynAppointmentBaseStorage* storage = GetStorageOf(appointment);
    return storage && storage->Update(appointment, oldDate, force);
}

BOOL CZynAppointmentMultiStorage::Remove(CZynAppointment* appointment)
{
    CZynAppointmentBaseStorage* storage = GetStorageOf(appointment);
    return storage && storage->Remove(appointment);
}

BOOL CZynAppointmentMultiStorage::RemoveAll()
{
    if (m_nCurrentResourceID) {
        CZynAppointmentBaseStorage* storage = GetStorage(m_nCurrentResourceID);
        return storage && storage->RemoveAll();
    }
    for (const auto& [id, resource] : m_Resources)
        resource.pStorage->RemoveAll();
    return TRUE;
}

void CZynAppointmentMultiStorage::Query(CZynAppointmentArray& appointments, const COleDateTime& from,
                                        const COleDateTime& to)
{
    if (m_nCurrentResourceID) {
        if (CZynAppointmentBaseStorage* storage = GetStorage(m_nCurrentResourceID))
            storage->Query(appointments, from, to);
        return;
    }
    CZynAppointmentArray found;
    for (const auto& [id, resource] : m_Resources) {
        resource.pStorage->Query(found, from, to);
        appointments.Append(found);
    }
}

void CZynAppointmentMultiStorage::QueryAll(CZynAppointmentArray& appointments)
{
    for (const auto& [id, resource] : m_Resources) {
        if (m_nCurrentResourceID == 0 || m_nCurrentResourceID == id)
            resource.pStorage->QueryAll(appointments);
    }
}

BOOL CZynAppointmentMultiStorage::IsEmpty()
{
    if (m_nCurrentResourceID) {
        CZynAppointmentBaseStorage* storage = GetStorage(m_nCurrentResourceID);
        return storage && storage->IsEmpty();
    }
    return m_Resources.empty();
}

CZynAppointment* CZynAppointmentMultiStorage::GetRecurrence(DWORD id)
{
    CZynAppointmentBaseStorage* storage = GetStorage(m_nCurrentResourceID);
    return storage ? storage->GetRecurrence(id) : nullptr;
}

BOOL CZynAppointmentMultiStorage::AddStorage(UINT id, CZynAppointmentBaseStorage* storage,
                                             CZynAppointmentBaseResourceInfo* info, BOOL autoDelete)
{
    if (id == 0 || !storage || m_Resources.count(id))
        return FALSE;
    m_Resources[id] = {storage, info, autoDelete};
    if (m_Resources.size() == 1)
        m_nCurrentResourceID = id;
    return TRUE;
}

BOOL CZynAppointmentMultiStorage::RemoveStorage(UINT id)
{
    const auto found = m_Resources.find(id);
    if (found == m_Resources.end())
        return FALSE;
    const Resource resource = found->second;
    m_Resources.erase(found);
    if (m_nCurrentResourceID == id)
        m_nCurrentResourceID = 0;
    Delete(resource);
    return TRUE;
}

CZynAppointmentBaseStorage* CZynAppointmentMultiStorage::GetStorage(UINT id)
{
    const auto found = m_Resources.find(id);
    return found == m_Resources.end() ? nullptr : found->second.pStorage;
}

void CZynAppointmentMultiStorage::GetResourceIDs(CArray<UINT, UINT>& ids)
{
    ids.RemoveAll();
    for (const auto& [id, resource] : m_Resources)
        ids.Add(id);
}

CZynAppointmentBaseResourceInfo* CZynAppointmentMultiStorage::GetResourceInfo(UINT id)
{
    const auto found = m_Resources.find(id);
    return found == m_Resources.end() ? nullptr : found->second.pInfo;
}

BOOL CZynAppointmentMultiStorage::SetCurrentResourceID(UINT id)
{
    if (id && !HasResource(id))
        return FALSE;
    m_nCurrentResourceID = id;
    return TRUE;
}
