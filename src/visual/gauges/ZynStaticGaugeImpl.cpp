#include "visual/gauges/ZynStaticGaugeImpl.h"

IMPLEMENT_DYNAMIC(CZynStaticGaugeImpl, CZynGaugeImpl)

void CZynStaticGaugeImpl::SetOpacity(double opacity, BOOL redraw)
{
    m_dblOpacity = opacity;
    SetDirty(TRUE, redraw);
}

void CZynStaticGaugeImpl::SetOutlineBrush(const CZynBrush& brush, BOOL redraw)
{
    m_brOutline = brush;
    OnOutlineBrushChanged();
    SetDirty(TRUE, redraw);
}

void CZynStaticGaugeImpl::SetDrawFlags(DWORD passes, BOOL redraw)
{
    m_dwDrawFlags = passes;
    SetDirty(TRUE, redraw);
}

void CZynStaticGaugeImpl::StartFlash(UINT, UINT) {}

void CZynStaticGaugeImpl::StopFlash() {}

BOOL CZynStaticGaugeImpl::StartScroll(double, double, BOOL, DWORD, int, const CZynAnimationController::Parameters*)
{
    return FALSE;
}

void CZynStaticGaugeImpl::StopScroll(BOOL) {}
