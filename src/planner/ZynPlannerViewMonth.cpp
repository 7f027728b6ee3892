#include "planner/ZynPlannerViewMonth.h"

#include "planner/ZynAppointmentStorage.h"

IMPLEMENT_DYNCREATE(CZynPlannerViewMonth, CZynPlannerViewDay)
