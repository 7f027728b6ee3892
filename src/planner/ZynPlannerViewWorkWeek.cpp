#include "planner/ZynPlannerViewWorkWeek.h"

#include "planner/ZynAppointmentStorage.h"
#include "planner/ZynPlannerManagerCtrl.h"

IMPLEMENT_DYNCREATE(CZynPlannerViewWorkWeek, CZynPlannerViewDay)

CZynPlannerViewWorkWeek::CZynPlannerViewWorkWeek() {}

void CZynPlannerViewWorkWeek::OnActivate(CZynPlannerManagerCtrl* control, CZynPlannerView* previous) {}

COleDateTime CZynPlannerViewWorkWeek::CalculateDateStart(const COleDateTime& date) const
{
    return {};
}

void CZynPlannerViewWorkWeek::SetDate(const COleDateTime& date) {}

COleDateTime CZynPlannerViewWorkWeek::GetNextPageDate() const
{
    return {};
}

COleDateTime CZynPlannerViewWorkWeek::GetPrevPageDate() const
{
    return {};
}
