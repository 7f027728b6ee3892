#include "bars/docking/ZynDockManager.h"

#include "bars/docking/ZynSmartDockingManager.h"

CZynDockManager::CZynDockManager() {}
CZynDockManager::~CZynDockManager() {}
BOOL CZynDockManager::Create(CFrameWnd* pFrame)
{
    return {};
}
BOOL CZynDockManager::AddControlBar(CObject* pBar, BOOL bAtTail, BOOL bAutoHide, BOOL bBeforeOuter)
{
    return {};
}
BOOL CZynDockManager::InsertControlBar(CObject* pBar, CObject* pTarget, BOOL bAfter)
{
    return {};
}
void CZynDockManager::RemoveControlBar(CObject* pBar, BOOL bDestroy, BOOL bAdjustLayout, BOOL bAutoHide,
                                       CObject* pReplacement)
{
}
void CZynDockManager::GetControlBarList(CObList& lstBars, BOOL bWithAutoHide, const CRuntimeClass* pClass,
                                        BOOL bWithTabs)
{
}
CZynBaseControlBar* CZynDockManager::BarFromPointWithEdge(CPoint point, int nSensitivity, DWORD& dwAlignment,
                                                          const CRuntimeClass* pClass,
                                                          const CZynBaseControlBar* pExclude)
{
    return {};
}
CZynBaseControlBar* CZynDockManager::BarFromPoint(CPoint point, int nSensitivity, BOOL bExact,
                                                  const CRuntimeClass* pClass, BOOL bVisibleOnly,
                                                  const CZynBaseControlBar* pExclude)
{
    return {};
}
CZynMiniFrameWnd* CZynDockManager::MiniFrameFromPoint(CPoint point, const CZynMiniFrameWnd* pExclude, BOOL bMultiOnly)
{
    return {};
}
BOOL CZynDockManager::AddMiniFrame(CZynMiniFrameWnd* pMiniFrame)
{
    return {};
}
BOOL CZynDockManager::RemoveMiniFrame(CZynMiniFrameWnd* pMiniFrame)
{
    return {};
}
CZynBaseControlBar* CZynDockManager::FindBarById(UINT nID, BOOL bMiniFrames)
{
    return {};
}
CZynDockBar* CZynDockManager::FindDockBarByAlignment(DWORD dwAlignment, BOOL bFromHead)
{
    return {};
}
CZynDockBar* CZynDockManager::FindDockBarOfBar(CZynBaseControlBar* pBar)
{
    return {};
}
void CZynDockManager::RelayoutDockBarRows() {}
BOOL CZynDockManager::RecalcLayout(BOOL bNotify)
{
    return {};
}
void CZynDockManager::AdjustDockingLayout(HDWP hdwp) {}
void CZynDockManager::RefreshBarFrames() {}
BOOL CZynDockManager::ClampDockRect(CRect& rect, DWORD dwAlignment)
{
    return {};
}
void CZynDockManager::BringBarsToTop(DWORD dwAlignment, BOOL bSkipOwnBars) {}
void CZynDockManager::SortMiniFramesByZOrder() {}
BOOL CZynDockManager::SendToMiniFrames(UINT nMessage, WPARAM wParam, LPARAM lParam)
{
    return {};
}
BOOL CZynDockManager::SendToBars(UINT nMessage, WPARAM wParam, LPARAM lParam)
{
    return {};
}
void CZynDockManager::RedrawMiniFrames() {}
void CZynDockManager::LockUpdate(BOOL bLock) {}
void CZynDockManager::DockControlBar(CZynBaseControlBar* pBar, UINT nDockBarID, LPCRECT lpRect) {}
CZynAutoHideToolBar* CZynDockManager::AutoHideControlBar(CZynDockingControlBar* pPane, CZynAutoHideToolBar* pToolBar)
{
    return {};
}
void CZynDockManager::HideAutoHideBars(CZynBaseControlBar* pExcept, BOOL bImmediately) {}
void CZynDockManager::AlignAutoHideBar(CZynSlider* pSlider, BOOL bVisible) {}
BOOL CZynDockManager::IsPointNearDockSite(CPoint point, DWORD& dwAlignment, BOOL& bAtInnerBounds)
{
    return {};
}
int CZynDockManager::HitTestDockTarget(CPoint point, int nSensitivity, DWORD dwEnabledAlignment,
                                       CZynBaseControlBar*& pTarget, const CZynBaseControlBar* pExclude,
                                       const CZynBaseControlBar* pDragged)
{
    return {};
}
void CZynDockManager::CalcDockingRect(CWnd* pDragged, CPoint point, CRect& rect, BOOL& bTab,
                                      CZynDockingControlBar*& pTarget)
{
}
BOOL CZynDockManager::OnDragMiniFrame(CZynMiniFrameWnd* pMiniFrame)
{
    return {};
}
void CZynDockManager::SetPrintPreviewMode(BOOL bPreview, CPrintPreviewState* pState) {}
BOOL CZynDockManager::HideBarsForInPlace(BOOL bHide)
{
    return {};
}
void CZynDockManager::HideMiniFramesOnDeactivate(BOOL bShow) {}
void CZynDockManager::HideMiniFrames(BOOL bShow) {}
void CZynDockManager::AddMDITabbedPane(CZynBaseControlBar* pPane) {}
void CZynDockManager::RemoveMDITabbedPane(CZynBaseControlBar* pPane) {}
void CZynDockManager::EnableBarsMenu(BOOL bEnable, UINT nCustomizeID, const CString& strCustomize,
                                     BOOL bWithoutToolbars, BOOL bWithRebarBands)
{
}
void CZynDockManager::BuildBarsMenu(CMenu& menu, BOOL bWithoutToolbars) {}
BOOL CZynDockManager::ShowBarsMenu(CPoint point)
{
    return {};
}
BOOL CZynDockManager::OnBarsMenuCommand(UINT nID, int nCode, CCmdUI* pCmdUI)
{
    return {};
}
BOOL CZynDockManager::SaveState(LPCTSTR lpszProfileName, UINT nFrameID)
{
    return {};
}
BOOL CZynDockManager::LoadState(LPCTSTR lpszProfileName, UINT nFrameID)
{
    return {};
}
BOOL CZynDockManager::ApplyLoadedLayout()
{
    return {};
}
void CZynDockManager::Serialize(CArchive& ar) {}
CZynSmartDockingManager* CZynDockManager::GetSmartDockingManager()
{
    return {};
}
CZynSmartDockingManager* CZynDockManager::GetActiveSmartDocking() const
{
    return {};
}
void CZynDockManager::StopSmartDocking() {}
void CZynDockManager::SetDockingMode(int nMode, int nMarkerTheme) {}
BOOL CZynDockManager::IsHostingInPlace() const
{
    return {};
}
CFrameWnd* CZynDockManager::GetMenuFrame() const
{
    return {};
}
CRect CZynDockManager::AlignBarRect(CRect rectWorking, CRect rectBar, DWORD dwAlignment, BOOL bHorz,
                                    BOOL bResizable) const
{
    return {};
}
void CZynDockManager::FitAutoHideDockBars(CZynAutoHideDockBar* pDockBar) {}
BOOL CZynDockManager::PlaceBars(HDWP& hdwp, CRect& rectWorking)
{
    return {};
}
CRect CZynDockManager::CalcFrameEdgeRect(CWnd* pDragged, DWORD dwAlignment, BOOL bAtInnerBounds)
{
    return {};
}
BOOL CZynDockManager::HoverOver(CWnd* pTarget, int nKind, int nDelay, CZynMiniFrameWnd* pMiniFrame)
{
    return {};
}
void CZynDockManager::ListInBarsMenu(CMenu& menu, CZynBaseControlBar* pBar, BOOL& bSeparator) {}
void CZynDockManager::HideForPreview(CObList& lstBars, BOOL bPanesStay) {}
CString CZynDockManager::GetStateKey(LPCTSTR lpszProfileName, UINT nFrameID) const
{
    return {};
}
std::vector<CZynBaseControlBar*> CZynDockManager::GetBarsWithState()
{
    return {};
}
void CZynDockManager::StoreLayout(CArchive& ar) {}
void CZynDockManager::ReadLayout(CArchive& ar) {}
void CZynDockManager::DropLoaded() {}
