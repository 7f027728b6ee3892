#pragma once
// Resources below each other along one line of time.

#include "planner/ZynPlannerViewDay.h"

// Until it has a look of its own, it shows days by hours.
class CZynPlannerViewSchedule : public CZynPlannerViewDay
{
    DECLARE_DYNCREATE(CZynPlannerViewSchedule)
};
