#pragma once
// Days by hours for each resource: what the views share that show all resources of a planner at once.

#include "planner/ZynPlannerViewDay.h"

class CZynPlannerViewResources : public CZynPlannerViewDay
{
    DECLARE_DYNAMIC(CZynPlannerViewResources)

public:
    CString GetName() const override; // after that of the current resource
    void OnActivate(CZynPlannerManagerCtrl* control, CZynPlannerView* previous) override;
    UINT GetCurrentResourceID() const override { return m_nCurrentResource; }
    BOOL SetCurrentResourceID(UINT id, BOOL redraw, BOOL notify) override;
    BOOL UpdateResources() override;

protected:
    struct Resource {
        UINT id = 0;
        CString name;
        COleDateTime workStart;
        COleDateTime workEnd;
        BOOL nameCut = FALSE;
        std::vector<CRect> rects; // one for each day
    };

    virtual CString GetOwnName() const = 0;
    const Resource* Find(UINT id) const;
    Minutes GetWorkingMinutesOf(const Resource& resource) const;
    static std::vector<CZynAppointment*> OfResource(const std::vector<CZynAppointment*>& appointments, UINT id);

    UINT m_nCurrentResource = 0;
    std::vector<Resource> m_Resources;
};
