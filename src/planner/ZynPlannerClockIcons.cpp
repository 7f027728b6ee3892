#include "planner/ZynPlannerClockIcons.h"

IMPLEMENT_DYNCREATE(CZynPlannerClockIcons, CObject)

void CZynPlannerClockIcons::DrawIcon(CDC* dc, CPoint point, int hour, int minute) {}

void CZynPlannerClockIcons::DrawTime(CDC* dc, CPoint point, const COleDateTime& time) {}

CSize CZynPlannerClockIcons::GetIconSize()
{
    return {};
}

void CZynPlannerClockIcons::Reset() {}

BOOL CZynPlannerClockIcons::Build()
{
    return {};
}
