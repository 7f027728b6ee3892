#include "bars/ZynMultiMiniFrameWnd.h"

#include "bars/ZynBaseControlBar.h"
#include "bars/docking/ZynBarContainerManager.h"

IMPLEMENT_SERIAL(CZynMultiMiniFrameWnd, CZynMiniFrameWnd, VERSIONABLE_SCHEMA | 2)

BEGIN_MESSAGE_MAP(CZynMultiMiniFrameWnd, CZynMiniFrameWnd)
END_MESSAGE_MAP()
CZynMultiMiniFrameWnd::CZynMultiMiniFrameWnd() {}
CZynMultiMiniFrameWnd::~CZynMultiMiniFrameWnd() {}
BOOL CZynMultiMiniFrameWnd::DockMiniFrame(CZynMiniFrameWnd* pOther, int nMethod)
{
    return {};
}
BOOL CZynMultiMiniFrameWnd::AddControlBarAtCursor(CWnd* pPane)
{
    return {};
}
BOOL CZynMultiMiniFrameWnd::DockPanes(int nKind, CZynBaseControlBar* pTarget, int nMethod)
{
    return {};
}
BOOL CZynMultiMiniFrameWnd::AddRecentControlBar(CWnd* pPane)
{
    return {};
}
void CZynMultiMiniFrameWnd::DockControlBarToRecentPos(CWnd* pPane) {}
BOOL CZynMultiMiniFrameWnd::RegisterControlBar(CWnd* pPane)
{
    return {};
}
void CZynMultiMiniFrameWnd::Serialize(CArchive& ar) {}
BOOL CZynMultiMiniFrameWnd::CanBeDockedTo(CZynBaseControlBar* pTarget) const
{
    return {};
}
BOOL CZynMultiMiniFrameWnd::CanBeAttached() const
{
    return {};
}
void CZynMultiMiniFrameWnd::AddControlBar(CWnd* pPane) {}
BOOL CZynMultiMiniFrameWnd::RemoveControlBar(CWnd* pPane, BOOL bDestroy, BOOL bHideWhenEmpty)
{
    return {};
}
void CZynMultiMiniFrameWnd::ReplaceControlBar(CWnd* pOldBar, CWnd* pNewBar) {}
void CZynMultiMiniFrameWnd::CheckGrippers() {}
BOOL CZynMultiMiniFrameWnd::DockFrameToTarget(int nKind, CZynBaseControlBar* pTarget, int nMethod)
{
    return {};
}
void CZynMultiMiniFrameWnd::DockToRecentPos() {}
int CZynMultiMiniFrameWnd::GetControlBarCount() const
{
    return {};
}
int CZynMultiMiniFrameWnd::GetVisibleBarCount() const
{
    return {};
}
CWnd* CZynMultiMiniFrameWnd::GetControlBar() const
{
    return {};
}
CWnd* CZynMultiMiniFrameWnd::GetFirstVisibleBar() const
{
    return {};
}
CString CZynMultiMiniFrameWnd::GetCaptionText() const
{
    return {};
}
void CZynMultiMiniFrameWnd::CalcExpectedDockedRect(CPoint point, CRect& rect, BOOL& bTab, CWnd* pDragged,
                                                   CZynDockingControlBar*& pTarget)
{
}
CZynBaseControlBar* CZynMultiMiniFrameWnd::ControlBarFromPoint(CPoint point, int nSensitivity, BOOL bCheckVisible) const
{
    return {};
}
void CZynMultiMiniFrameWnd::RecalcLayout() {}
void CZynMultiMiniFrameWnd::RefreshBarFrames() {}
BOOL CZynMultiMiniFrameWnd::SaveState(LPCTSTR lpszProfileName, UINT nIndex)
{
    return {};
}
BOOL CZynMultiMiniFrameWnd::LoadState(LPCTSTR lpszProfileName, UINT nIndex)
{
    return {};
}
void CZynMultiMiniFrameWnd::RestoreLoadedBars(CZynDockManager* pDockManager) {}
void CZynMultiMiniFrameWnd::StoreRecentDockInfo(CWnd* pPane) {}
void CZynMultiMiniFrameWnd::StoreRecentContainer(CObject* pRecentInfo, CWnd* pPane) {}
void CZynMultiMiniFrameWnd::OnShowControlBar(CWnd* pPane, BOOL bShow) {}
void CZynMultiMiniFrameWnd::RemoveNonValidBars() {}
void CZynMultiMiniFrameWnd::StartRollUpTimer() {}
void CZynMultiMiniFrameWnd::StopRollUpTimer() {}
void CZynMultiMiniFrameWnd::ConvertToTabbedDocument() {}
BOOL CZynMultiMiniFrameWnd::ClearMaximizedBars()
{
    return {};
}
void CZynMultiMiniFrameWnd::StoreRecentFloatingState() {}
void CZynMultiMiniFrameWnd::CloseMiniFrame() {}
CZynDockingControlBar* CZynMultiMiniFrameWnd::DockAtCursor(BOOL& bDocked)
{
    return {};
}
int CZynMultiMiniFrameWnd::OnCreate(LPCREATESTRUCT lpCreateStruct)
{
    return {};
}
void CZynMultiMiniFrameWnd::OnSize(UINT nType, int cx, int cy) {}
void CZynMultiMiniFrameWnd::OnSizing(UINT nSide, LPRECT lpRect) {}
void CZynMultiMiniFrameWnd::OnGetMinMaxInfo(MINMAXINFO* lpMMI) {}
void CZynMultiMiniFrameWnd::OnLButtonDblClk(UINT nFlags, CPoint point) {}
void CZynMultiMiniFrameWnd::OnSetFocus(CWnd* pOldWnd) {}
LRESULT CZynMultiMiniFrameWnd::OnCheckEmptyMiniFrame(WPARAM wParam, LPARAM lParam)
{
    return {};
}
LRESULT CZynMultiMiniFrameWnd::OnChangeVisualManager(WPARAM wParam, LPARAM lParam)
{
    return {};
}
std::vector<CZynDockingControlBar*> CZynMultiMiniFrameWnd::GetPanes() const
{
    return {};
}
BOOL CZynMultiMiniFrameWnd::HasRollUpPane() const
{
    return {};
}
void CZynMultiMiniFrameWnd::RestoreTabs(CZynDockingControlBar* pTabbedPane, CZynDockManager* pDockManager) {}
void CZynMultiMiniFrameWnd::TakeIn(CZynDockingControlBar* pPane, CZynDockManager* pDockManager) {}
