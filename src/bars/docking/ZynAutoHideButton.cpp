#include "bars/docking/ZynAutoHideButton.h"

#include "core/ZynAccessible.h"

IMPLEMENT_DYNCREATE(CZynAutoHideButton, CObject)

BOOL CZynAutoHideButton::Create(CZynAutoHideToolBar* pToolBar, CZynDockingControlBar* pPane, DWORD dwAlignment)
{
    return {};
}

void CZynAutoHideButton::OnDraw(CDC* pDC) {}

void CZynAutoHideButton::OnFillBackground(CDC* pDC, CRect rect) {}

void CZynAutoHideButton::OnDrawBorder(CDC* pDC, CRect rect, CRect rectBorderWidths) {}

void CZynAutoHideButton::UnpinPane(CZynDockingControlBar* pLeader) {}

BOOL CZynAutoHideButton::GetAccessibilityData(long nReserved, CZynAccessibilityData& data)
{
    return {};
}

CSize CZynAutoHideButton::GetTextSize()
{
    return {};
}

CSize CZynAutoHideButton::CalcSize(BOOL bIgnoreRow)
{
    return {};
}

void CZynAutoHideButton::ShowPane(BOOL bShow) {}
