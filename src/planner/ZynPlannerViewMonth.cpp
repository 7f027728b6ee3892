#include "planner/ZynPlannerViewMonth.h"

#include "planner/ZynAppointmentStorage.h"
#include "planner/ZynPlannerManagerCtrl.h"

IMPLEMENT_DYNCREATE(CZynPlannerViewMonth, CZynPlannerViewDay)
