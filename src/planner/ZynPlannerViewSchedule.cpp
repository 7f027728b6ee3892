#include "planner/ZynPlannerViewSchedule.h"

#include "planner/ZynAppointmentStorage.h"

IMPLEMENT_DYNCREATE(CZynPlannerViewSchedule, CZynPlannerViewDay)
