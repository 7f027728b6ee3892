#include "charts/ZynChartVisualObject.h"

void CZynChartVisualObject::EnableVisualManagerColors(BOOL enable, BOOL recursive) {}

void CZynChartVisualObject::OnChangeVisualManager() {}

void CZynChartVisualObject::OnSysColorChange() {}

BOOL CZynChartVisualObject::SetCurrentState(int state, BOOL redraw)
{
    return FALSE;
}

int CZynChartVisualObject::AddState(int from)
{
    return 0;
}

BOOL CZynChartVisualObject::RemoveState(int state)
{
    return FALSE;
}

void CZynChartVisualObject::SaveCurrentState() {}

void CZynChartVisualObject::SetStatesCount(int count) {}

int CZynChartVisualObject::GetStatesCount() const
{
    return 0;
}
