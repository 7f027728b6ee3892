#pragma once
// Weeks below each other, a cell for each day.

#include "planner/ZynPlannerViewDay.h"

// Until it has a look of its own, it shows days by hours.
class CZynPlannerViewMonth : public CZynPlannerViewDay
{
    DECLARE_DYNCREATE(CZynPlannerViewMonth)
};
