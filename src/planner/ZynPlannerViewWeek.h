#pragma once
// The seven days of a week as cells.

#include "planner/ZynPlannerViewDay.h"

// Until it has a look of its own, it shows days by hours.
class CZynPlannerViewWeek : public CZynPlannerViewDay
{
    DECLARE_DYNCREATE(CZynPlannerViewWeek)
};
