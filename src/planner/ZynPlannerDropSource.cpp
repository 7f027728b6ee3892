#include "planner/ZynPlannerDropSource.h"

void CZynPlannerDropSource::Reset() {}
