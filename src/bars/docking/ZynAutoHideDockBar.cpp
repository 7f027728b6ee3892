#include "bars/docking/ZynAutoHideDockBar.h"

IMPLEMENT_DYNCREATE(CZynAutoHideDockBar, CZynDockBar)

BEGIN_MESSAGE_MAP(CZynAutoHideDockBar, CZynDockBar)
END_MESSAGE_MAP()

POSITION CZynAutoHideDockBar::DockControlBar(CZynControlBar* pToolBar, int nMethod, LPCRECT lpRect)
{
    return {};
}

void CZynAutoHideDockBar::RepositionBars(const CRect& rectNewClient) {}

void CZynAutoHideDockBar::UnpinGroup(CZynControlBar* pToolBar) {}

BOOL CZynAutoHideDockBar::CanAcceptBar(CZynBaseControlBar* pBar) const
{
    return {};
}

void CZynAutoHideDockBar::OnPaint() {}
