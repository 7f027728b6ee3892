#include "planner/ZynPlannerViewWeek.h"

#include "planner/ZynAppointmentStorage.h"
#include "planner/ZynPlannerManagerCtrl.h"

IMPLEMENT_DYNCREATE(CZynPlannerViewWeek, CZynPlannerViewDay)
