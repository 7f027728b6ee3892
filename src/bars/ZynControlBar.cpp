#include "bars/ZynControlBar.h"

#include "bars/ZynMiniFrameWnd.h"
#include "bars/docking/ZynDragFrameImpl.h"

IMPLEMENT_DYNCREATE(CZynControlBar, CZynBaseControlBar)

BEGIN_MESSAGE_MAP(CZynControlBar, CZynBaseControlBar)
END_MESSAGE_MAP()

CZynControlBar::CZynControlBar()
    : m_pMiniFrameClass(RUNTIME_CLASS(CZynMiniFrameWnd)), m_recentDockInfo(this),
      m_pDragFrame(std::make_unique<CZynDragFrameImpl>())
{
}

CZynControlBar::~CZynControlBar() = default;

BOOL CZynControlBar::Create(DWORD dwStyle, const RECT& rect, CWnd* pParentWnd, UINT nID, DWORD dwOptions,
                            CCreateContext* pContext)
{
    return {};
}

BOOL CZynControlBar::CreateEx(DWORD dwExStyle, LPCTSTR lpszClassName, DWORD dwStyle, const RECT& rect, CWnd* pParentWnd,
                              UINT nID, DWORD dwOptions, CCreateContext* pContext)
{
    return {};
}

int CZynControlBar::GetAvailableExpandLength() const
{
    return {};
}

int CZynControlBar::GetAvailableShrinkLength() const
{
    return {};
}

CSize CZynControlBar::AdjustBarRect(CRect rect, BOOL bForce)
{
    return {};
}

int CZynControlBar::StretchBar(int nDelta, HDWP& hdwp)
{
    return {};
}

CSize CZynControlBar::CalcSizeChange(CRect rect) const
{
    return {};
}

void CZynControlBar::FitToFixedLayout(BOOL bRecalc) {}

void CZynControlBar::SetBorders(int nLeft, int nTop, int nRight, int nBottom, int nGap) {}

void CZynControlBar::SetBorders(const CRect& rect, int nGap) {}

void CZynControlBar::CalcInsideRect(CRect& rect, BOOL bHorz) const {}

void CZynControlBar::RefreshBarRect() {}

void CZynControlBar::CopyControlBarState(CZynControlBar* pBar) {}

void CZynControlBar::GetBarName(CString& strName) const {}

void CZynControlBar::AttachToDockBar(CZynDockBar* pDockBar, int nMethod) {}

BOOL CZynControlBar::DockControlBarAt(CZynBaseControlBar* pTarget)
{
    return {};
}

CZynBaseControlBar* CZynControlBar::FindDockTarget(BOOL& bDone)
{
    return {};
}

BOOL CZynControlBar::DockTargetHitTest(int nSensitivity, CZynBaseControlBar*& pTarget)
{
    return {};
}

BOOL CZynControlBar::DockToRecentPos(CZynDockManager* pDockManager)
{
    return {};
}

void CZynControlBar::OnBeforeToggleDocking() {}

void CZynControlBar::OnAfterFloat() {}

void CZynControlBar::OnPressCloseButton() {}

BOOL CZynControlBar::ShowDockingContextMenu(CPoint point)
{
    return {};
}

void CZynControlBar::GetCaptionText(UINT nStringID, CString& strText) const {}

BOOL CZynControlBar::OnBeforeDock(CZynBaseControlBar* pTarget, LPCRECT lpRect, int nMethod)
{
    return {};
}

void CZynControlBar::MoveToParent(CWnd* pNewParent, int nMethod) {}

BOOL CZynControlBar::PerformDock(CZynBaseControlBar* pTarget, LPCRECT lpRect, int nMethod)
{
    return {};
}

BOOL CZynControlBar::EnterDragMode(BOOL bSetStartPoint)
{
    return {};
}

void CZynControlBar::StoreRecentDockInfo() {}

void CZynControlBar::MoveAcrossDockBar(int nDelta) {}

BOOL CZynControlBar::IsPointBefore(CPoint point) const
{
    return {};
}

BOOL CZynControlBar::IsTabbed() const
{
    return {};
}

BOOL CZynControlBar::CanDockTo(CZynBaseControlBar* pDockBar) const
{
    return {};
}

CWnd* CZynControlBar::GetMDITabHost()
{
    return {};
}

BOOL CZynControlBar::DockToWindow(CZynBaseControlBar* pTarget, LPCRECT lpRect, int nMethod)
{
    return {};
}

BOOL CZynControlBar::FloatControlBar(CRect rect, int nMethod, BOOL bShow)
{
    return {};
}

void CZynControlBar::AdjustLayout() {}

CZynMiniFrameWnd* CZynControlBar::CreateDefaultMiniFrame(CRect rect)
{
    return {};
}

void CZynControlBar::OnBeforeChangeParent(CWnd* pNewParent, BOOL bDelay) {}

void CZynControlBar::OnAfterChangeParent(CWnd* pOldParent) {}

BOOL CZynControlBar::LoadState(LPCTSTR lpszProfileName, int nIndex, UINT uiID)
{
    return {};
}

BOOL CZynControlBar::SaveState(LPCTSTR lpszProfileName, int nIndex, UINT uiID)
{
    return {};
}

void CZynControlBar::UndockControlBar(BOOL bDelay) {}

void CZynControlBar::OnChangeRTL(BOOL bRTL) {}

BOOL CZynControlBar::OnSetAccData(long lVal)
{
    return {};
}

BOOL CZynControlBar::AllocElements(int nCount, int nElementSize)
{
    return {};
}

void CZynControlBar::OnLButtonDown(UINT nFlags, CPoint point) {}

void CZynControlBar::OnLButtonUp(UINT nFlags, CPoint point) {}

void CZynControlBar::OnMouseMove(UINT nFlags, CPoint point) {}

void CZynControlBar::OnLButtonDblClk(UINT nFlags, CPoint point) {}

void CZynControlBar::OnContextMenu(CWnd* pWnd, CPoint point) {}

void CZynControlBar::OnCancelMode() {}

void CZynControlBar::OnChar(UINT nChar, UINT nRepCnt, UINT nFlags) {}

void CZynControlBar::OnDestroy() {}

void CZynControlBar::OnNcDestroy() {}

void CZynControlBar::DestroyLeftMiniFrame() {}
