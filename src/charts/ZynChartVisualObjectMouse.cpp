#include "charts/ZynChartVisualObject.h"

BOOL CZynChartVisualObject::NotifyMouseEvent(UINT message, int button, const CZynPoint& point, BOOL noHitTest)
{
    return FALSE;
}

BOOL CZynChartVisualObject::OnMouseDown(int button, const CZynPoint& point)
{
    return FALSE;
}

void CZynChartVisualObject::OnMouseUp(int button, const CZynPoint& point) {}

void CZynChartVisualObject::OnMouseMove(const CZynPoint& point) {}

BOOL CZynChartVisualObject::OnMouseWheel(const CZynPoint& point, short delta)
{
    return FALSE;
}

void CZynChartVisualObject::OnCancelMode() {}

void CZynChartVisualObject::OnMouseLeave() {}

BOOL CZynChartVisualObject::OnKeyboardDown(UINT key, UINT repeat, UINT flags)
{
    return FALSE;
}

BOOL CZynChartVisualObject::OnSetCursor(const CZynPoint& point)
{
    return FALSE;
}

BOOL CZynChartVisualObject::GetToolTip(const CZynPoint& point, CString& text, CString& description)
{
    return FALSE;
}
