#pragma once
// Days by hours for each resource: what the views share that show all resources of a planner at once.

#include "planner/ZynPlannerViewDay.h"

class CZynPlannerViewResources : public CZynPlannerViewDay
{
    DECLARE_DYNAMIC(CZynPlannerViewResources)

public:
    CString GetName() const override; // after that of the current resource
    void OnActivate(CZynPlannerManagerCtrl* control, CZynPlannerView* previous) override;
    UINT GetCurrentResourceID() const override { return m_CurrentResourceID; }
    BOOL SetCurrentResourceID(UINT id, BOOL redraw, BOOL notify) override;
    BOOL UpdateResources() override;
    void AdjustLayout(BOOL redraw) override;

protected:
    // Rows stand below each other in the schedule, else as columns side by side.
    struct ScheduleResourceRow {
        UINT ResourceID = 0;
        CString Name;
        COleDateTime WorkStart;
        COleDateTime WorkEnd;
        BOOL IsNameCut = FALSE;
        std::vector<CRect> DayRects; // one for each day
    };

    virtual CString GetOwnName() const = 0;
    const ScheduleResourceRow* Find(UINT id) const;
    Minutes GetWorkingMinutesOf(const ScheduleResourceRow& resource) const;
    static std::vector<CZynAppointment*> OfResource(const std::vector<CZynAppointment*>& appointments, UINT id);

    UINT m_CurrentResourceID = 0;
    std::vector<ScheduleResourceRow> m_arRows;
};
