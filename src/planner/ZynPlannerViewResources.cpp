#include "planner/ZynPlannerViewResources.h"

#include "core/ZynMessages.h"
#include "planner/ZynAppointmentStorage.h"
#include "planner/ZynPlannerDates.h"
#include "planner/ZynPlannerManagerCtrl.h"

using Dates = CZynPlannerDates;

IMPLEMENT_DYNAMIC(CZynPlannerViewResources, CZynPlannerViewDay)

CString CZynPlannerViewResources::GetName() const
{
    const Resource* current = Find(m_nCurrentResource);
    return current && !current->name.IsEmpty() ? current->name + u". " + GetOwnName() : GetOwnName();
}

void CZynPlannerViewResources::OnActivate(CZynPlannerManagerCtrl* control, CZynPlannerView* previous)
{
    m_Resources.clear(); // read when they are first placed
    CZynPlannerViewDay::OnActivate(control, previous);
}

const CZynPlannerViewResources::Resource* CZynPlannerViewResources::Find(UINT id) const
{
    const auto found = std::find_if(m_Resources.begin(), m_Resources.end(),
                                    [id](const Resource& resource) { return resource.id == id; });
    return found == m_Resources.end() ? nullptr : &*found;
}

BOOL CZynPlannerViewResources::SetCurrentResourceID(UINT id, BOOL redraw, BOOL notify)
{
    if (id == m_nCurrentResource)
        return TRUE;
    m_nCurrentResource = id;
    const CZynPlannerViewGuard view(*this);
    if (notify && m_pControl)
        m_pControl->NotifyParent(ZYN_PLANNER_RESOURCEID_CHANGED);
    if (redraw && view.IsActive())
        m_pControl->Redraw();
    return TRUE;
}

BOOL CZynPlannerViewResources::UpdateResources()
{
    std::vector<Resource> resources;
    if (CZynAppointmentBaseMultiStorage* storage = m_pControl->GetMultiStorage()) {
        CArray<UINT, UINT> ids;
        storage->GetResourceIDs(ids);
        for (const UINT id : ids) {
            Resource& resource = resources.emplace_back();
            resource.id = id;
            if (CZynAppointmentBaseResourceInfo* info = storage->GetResourceInfo(id)) {
                resource.name = info->GetDescription();
                resource.workStart = info->GetWorkStart();
                resource.workEnd = info->GetWorkEnd();
            }
        }
    }
    const auto isSame = [](const Resource& a, const Resource& b) {
        return a.id == b.id && a.name == b.name && a.workStart == b.workStart && a.workEnd == b.workEnd;
    };
    if (std::equal(resources.begin(), resources.end(), m_Resources.begin(), m_Resources.end(), isSame))
        return FALSE;
    m_Resources = std::move(resources);
    return TRUE;
}

CZynPlannerViewDay::Minutes CZynPlannerViewResources::GetWorkingMinutesOf(const Resource& resource) const
{
    if (resource.workStart < resource.workEnd)
        return {Dates::GetMinutes(resource.workStart), Dates::GetMinutes(resource.workEnd)};
    return {m_pControl->GetFirstWorkingHour(TRUE) * 60 + m_pControl->GetFirstWorkingMinute(TRUE),
            m_pControl->GetLastWorkingHour(TRUE) * 60 + m_pControl->GetLastWorkingMinute(TRUE)};
}

std::vector<CZynAppointment*> CZynPlannerViewResources::OfResource(const std::vector<CZynAppointment*>& appointments,
                                                                   UINT id)
{
    std::vector<CZynAppointment*> own;
    std::copy_if(appointments.begin(), appointments.end(), std::back_inserter(own),
                 [id](const CZynAppointment* appointment) { return appointment->GetResourceID() == id; });
    return own;
}
