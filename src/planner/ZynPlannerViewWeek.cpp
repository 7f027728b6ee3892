#include "planner/ZynPlannerViewWeek.h"

#include "planner/ZynAppointmentStorage.h"

IMPLEMENT_DYNCREATE(CZynPlannerViewWeek, CZynPlannerViewDay)
