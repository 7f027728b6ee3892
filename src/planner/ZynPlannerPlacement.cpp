#include "planner/ZynPlannerPlacement.h"

COleDateTime CZynPlannerTimeScale::GetStepStart(const COleDateTime& time) const
{
    return {};
}

COleDateTime CZynPlannerTimeScale::GetStepEnd(const COleDateTime& time) const
{
    return {};
}

void CZynPlannerPlacement::PlaceInColumns(std::span<CRect> rects, int left, int right, int gap) {}

void CZynPlannerPlacement::PlaceInRows(std::span<CRect> rects, int rowStep) {}
