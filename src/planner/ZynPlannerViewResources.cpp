/*
 * Keeps the list of resources that a view shows at the same time, and which of them is the current
 * one. A layout first reads the list from the control's storage, unless another layout is still
 * running, and then lets the day view do its own work. The kept rows are replaced only if
 * something differs, so their rectangles survive an unchanged reading. Derived views supply their
 * own name and place the rows, and can pick out the appointments of one row with OfResource.
 */
#include "planner/ZynPlannerViewResources.h"

#include "core/ZynMessages.h"
#include "planner/ZynAppointmentStorage.h"
#include "planner/ZynPlannerDates.h"
#include "planner/ZynPlannerManagerCtrl.h"

using Dates = CZynPlannerDates;

IMPLEMENT_DYNAMIC(CZynPlannerViewResources, CZynPlannerViewDay)

CString CZynPlannerViewResources::GetName() const
{
    const ScheduleResourceRow* current = Find(m_CurrentResourceID);
    return current && !current->Name.IsEmpty() ? current->Name + u". " + GetOwnName() : GetOwnName();
}

void CZynPlannerViewResources::OnActivate(CZynPlannerManagerCtrl* control, CZynPlannerView* previous)
{
    m_arRows.clear(); // read when they are first placed
    CZynPlannerViewDay::OnActivate(control, previous);
}

const CZynPlannerViewResources::ScheduleResourceRow* CZynPlannerViewResources::Find(UINT id) const
{
    // The pointer that is returned leads into m_arRows, so it must not be kept across
    // UpdateResources or OnActivate, which replace or empty the rows.
    const auto found = std::find_if(m_arRows.begin(), m_arRows.end(),
                                    [id](const ScheduleResourceRow& resource) { return resource.ResourceID == id; });
    return found == m_arRows.end() ? nullptr : &*found;
}

BOOL CZynPlannerViewResources::SetCurrentResourceID(UINT id, BOOL redraw, BOOL notify)
{
    if (id == m_CurrentResourceID)
        return TRUE;
    m_CurrentResourceID = id;
    // A parent that is notified may switch to another view. The guard therefore exists before the
    // notification and is asked before the control is redrawn.
    const CZynPlannerViewGuard view(*this);
    if (notify && m_pControl)
        m_pControl->NotifyParent(ZYN_PLANNER_RESOURCEID_CHANGED);
    if (redraw && view.IsActive())
        m_pControl->Redraw();
    return TRUE;
}

BOOL CZynPlannerViewResources::UpdateResources()
{
    std::vector<ScheduleResourceRow> resources;
    if (CZynAppointmentBaseMultiStorage* storage = m_pControl->GetMultiStorage()) {
        CArray<UINT, UINT> ids;
        storage->GetResourceIDs(ids);
        for (const UINT id : ids) {
            ScheduleResourceRow& resource = resources.emplace_back();
            resource.ResourceID = id;
            if (CZynAppointmentBaseResourceInfo* info = storage->GetResourceInfo(id)) {
                resource.Name = info->GetDescription();
                resource.WorkStart = info->GetWorkStart();
                resource.WorkEnd = info->GetWorkEnd();
            }
        }
    }
    const auto isSame = [](const ScheduleResourceRow& a, const ScheduleResourceRow& b) {
        return a.ResourceID == b.ResourceID && a.Name == b.Name && a.WorkStart == b.WorkStart && a.WorkEnd == b.WorkEnd;
    };
    // Order counts as well as content: the same resources in another sequence are a change.
    // Without a change the old rows stay, together with their DayRects and IsNameCut.
    const bool changed = !std::equal(resources.begin(), resources.end(), m_arRows.begin(), m_arRows.end(), isSame);
    if (changed) {
        for (ScheduleResourceRow& row : resources)
            row.DayRects.resize(m_arDayRects.size()); // it may be drawn before the next layout
        m_arRows = std::move(resources);
    }
    // If the current resource has gone, the first row takes its place, or 0 if there are no rows.
    // The parent isn't notified of this.
    if (!Find(m_CurrentResourceID))
        m_CurrentResourceID = m_arRows.empty() ? 0 : m_arRows.front().ResourceID;
    // The view shows all of them, but the first one that is added becomes the storage's current one.
    CZynAppointmentBaseMultiStorage* storage = m_pControl->GetMultiStorage();
    // The appointments are queried again only if the storage had a current resource to give up,
    // not at every layout.
    if (storage && storage->GetCurrentResourceID()) {
        storage->SetCurrentResourceID(0);
        QueryAppointments();
    }
    return changed;
}

void CZynPlannerViewResources::AdjustLayout(BOOL redraw)
{
    const CZynPlannerViewGuard view(*this);
    // The rows must not be exchanged while a layout is placing them. Reading them can query
    // appointments, so whether the view is still active is checked once more before the layout
    // goes on.
    if (view.IsActive() && !m_bInLayout)
        UpdateResources();
    if (view.IsActive())
        CZynPlannerViewDay::AdjustLayout(redraw);
}

CZynPlannerViewDay::Minutes CZynPlannerViewResources::GetWorkingMinutesOf(const ScheduleResourceRow& resource) const
{
    // Hours from 9:30 to 17:00 give 570 and 1020. Equal times, as in a row without resource info,
    // or reversed ones fall back to the working hours of the control.
    if (resource.WorkStart < resource.WorkEnd)
        return {Dates::GetMinutes(resource.WorkStart), Dates::GetMinutes(resource.WorkEnd)};
    return {m_pControl->GetFirstWorkingHour(TRUE) * 60 + m_pControl->GetFirstWorkingMinute(TRUE),
            m_pControl->GetLastWorkingHour(TRUE) * 60 + m_pControl->GetLastWorkingMinute(TRUE)};
}

std::vector<CZynAppointment*> CZynPlannerViewResources::OfResource(const std::vector<CZynAppointment*>& appointments,
                                                                   UINT id)
{
    std::vector<CZynAppointment*> own;
    // The order of the input is kept, and only the pointers are copied.
    std::copy_if(appointments.begin(), appointments.end(), std::back_inserter(own),
                 [id](const CZynAppointment* appointment) { return appointment->GetResourceID() == id; });
    return own;
}
