#include "planner/ZynPlannerViewMulti.h"

#include "planner/ZynAppointmentStorage.h"
#include "planner/ZynPlannerManagerCtrl.h"

IMPLEMENT_DYNCREATE(CZynPlannerViewMulti, CZynPlannerViewDay)

CZynPlannerViewMulti::CZynPlannerViewMulti() {}

CString CZynPlannerViewMulti::GetName() const
{
    return {};
}

BOOL CZynPlannerViewMulti::SetCurrentResourceID(UINT id, BOOL redraw, BOOL notify)
{
    return {};
}

BOOL CZynPlannerViewMulti::UpdateResources()
{
    return {};
}

UINT CZynPlannerViewMulti::GetResourceFromPoint(CPoint point) const
{
    return {};
}

CRect CZynPlannerViewMulti::GetDayRect(const COleDateTime& date) const
{
    return {};
}

void CZynPlannerViewMulti::AdjustLayoutRects(CDC* dc, const CRect& client) {}

void CZynPlannerViewMulti::AdjustDayRects() {}

void CZynPlannerViewMulti::AdjustAppointments() {}

void CZynPlannerViewMulti::AdjustCaptionFormat(CDC* dc) {}

int CZynPlannerViewMulti::HitTestArea(CPoint point) const
{
    return {};
}

void CZynPlannerViewMulti::OnDrawClient(CDC* dc, const CRect& rect) {}

void CZynPlannerViewMulti::DrawDayCaptions(CDC* dc, const CRect& rect) {}

void CZynPlannerViewMulti::DrawAllDayArea(CDC* dc, const CRect& rect) {}

void CZynPlannerViewMulti::DrawDurationBars(CDC* dc) {}

void CZynPlannerViewMulti::DrawResourceCaptions(CDC* dc, const CRect& rect) {}

void CZynPlannerViewMulti::AddToolTips() {}

CString CZynPlannerViewMulti::GetToolTipText(CPoint point) const
{
    return {};
}
