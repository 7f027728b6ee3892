#include "planner/ZynPlannerViewSchedule.h"

#include "planner/ZynAppointmentStorage.h"
#include "planner/ZynPlannerManagerCtrl.h"

IMPLEMENT_DYNCREATE(CZynPlannerViewSchedule, CZynPlannerViewDay)
