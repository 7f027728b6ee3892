#include "planner/ZynPlannerViewWeekDays.h"

#include "planner/ZynAppointmentStorage.h"
#include "planner/ZynPlannerManagerCtrl.h"

IMPLEMENT_DYNCREATE(CZynPlannerViewWeekDays, CZynPlannerViewWorkWeek)

CZynPlannerViewWeekDays::CZynPlannerViewWeekDays() {}

COleDateTime CZynPlannerViewWeekDays::CalculateDateStart(const COleDateTime& date) const
{
    return {};
}
