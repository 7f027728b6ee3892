#include "bars/ZynDockingControlBar.h"

IMPLEMENT_SERIAL(CZynDockingControlBar, CZynControlBar, VERSIONABLE_SCHEMA | 2)

BEGIN_MESSAGE_MAP(CZynDockingControlBar, CZynControlBar)
END_MESSAGE_MAP()

CZynDockingControlBar::CZynDockingControlBar() : m_nSlideMode(m_nDefaultSlideMode) {}

CZynDockingControlBar::~CZynDockingControlBar() = default;

BOOL CZynDockingControlBar::CreateWithSize(LPCTSTR lpszCaption, CWnd* pParentWnd, int cx, int cy, BOOL bHasGripper,
                                           UINT nID, DWORD dwStyle, DWORD dwTabbedStyle, DWORD dwOptions)
{
    return {};
}

BOOL CZynDockingControlBar::Create(LPCTSTR lpszCaption, CWnd* pParentWnd, const RECT& rect, BOOL bHasGripper, UINT nID,
                                   DWORD dwStyle, DWORD dwTabbedStyle, DWORD dwOptions, CCreateContext* pContext)
{
    return {};
}

BOOL CZynDockingControlBar::CreateEx(DWORD dwExStyle, LPCTSTR lpszCaption, CWnd* pParentWnd, const RECT& rect,
                                     BOOL bHasGripper, UINT nID, DWORD dwStyle, DWORD dwTabbedStyle, DWORD dwOptions,
                                     CCreateContext* pContext)
{
    return {};
}

void CZynDockingControlBar::GetTabArea(CRect& rectTop, CRect& rectBottom) const {}

COLORREF CZynDockingControlBar::GetCaptionVisualState(int nState) const
{
    return {};
}

int CZynDockingControlBar::HitTest(CPoint point, BOOL bDetectCaption) const
{
    return {};
}

void CZynDockingControlBar::GetTabCaption(CString& strLabel, CString& strToolTip, HICON& hIcon, BOOL& bDestroyIcon) {}

void CZynDockingControlBar::GetWindowTextEx(CString& strText, int nReason) const {}

void CZynDockingControlBar::GetPaneClientRect(CRect& rect) const {}

BOOL CZynDockingControlBar::AdjustPaneLayout()
{
    return {};
}

void CZynDockingControlBar::FillBackground(CDC* pDC, CRect rect) {}

void CZynDockingControlBar::DrawCaption(CDC* pDC, CRect rectCaption) {}

CZynCaptionButton* CZynDockingControlBar::HitTestCaptionButton(CPoint point)
{
    return {};
}

void CZynDockingControlBar::ReleaseCaptionButton() {}

void CZynDockingControlBar::SetCaptionButtons() {}

void CZynDockingControlBar::SetTabLabel(LPCTSTR lpszLabel, BOOL bSetWindowText) {}

int CZynDockingControlBar::SmartDockingHitTest(CPoint point, int nSensitivity)
{
    return {};
}

CZynDockingControlBar* CZynDockingControlBar::AttachToTabWnd(CZynDockingControlBar* pTarget, int nMethod,
                                                             BOOL bActivate, CZynDockingControlBar** ppTabbedBar)
{
    return {};
}

CZynDockingControlBar* CZynDockingControlBar::CreateTabbedControlBar()
{
    return {};
}

BOOL CZynDockingControlBar::DockToControlBar(CZynDockingControlBar* pTarget, DWORD dwAlignment, LPCRECT lpRect)
{
    return {};
}

BOOL CZynDockingControlBar::DockContainer(CZynBarContainerManager& manager, DWORD dwAlignment, int nMethod)
{
    return {};
}

void CZynDockingControlBar::CopyDockingState(CZynDockingControlBar* pBar) {}

CZynMDIChildWnd* CZynDockingControlBar::CreateTabbedDocumentFrame()
{
    return {};
}

void CZynDockingControlBar::ActivateInTabWnd() {}

void CZynDockingControlBar::FitToSliderRect(CZynSlider* pSlider) {}

CZynSlider* CZynDockingControlBar::GetDefaultSlider() const
{
    return {};
}

CZynSlider* CZynDockingControlBar::CreateDefaultSlider(DWORD dwAlignment, CWnd* pDockSite, CRuntimeClass* pSliderClass)
{
    return {};
}

BOOL CZynDockingControlBar::Slide(BOOL bSlideOut, BOOL bUseTimer)
{
    return {};
}

BOOL CZynDockingControlBar::CancelAutoHideMode(CZynDockingControlBar* pTarget)
{
    return {};
}

CZynAutoHideToolBar* CZynDockingControlBar::SetAutoHideMode(BOOL bMode, DWORD dwAlignment,
                                                            CZynAutoHideToolBar* pToolBar, BOOL bUseTimer)
{
    return {};
}

BOOL CZynDockingControlBar::CheckAutoHideCondition()
{
    return {};
}

BOOL CZynDockingControlBar::CheckStopSlideCondition(BOOL bSlideOut)
{
    return {};
}

void CZynDockingControlBar::OnSlide(BOOL bSlideOut) {}

void CZynDockingControlBar::SetAutoHideButton(CZynAutoHideButton* pButton, CZynAutoHideToolBar* pToolBar) {}

BOOL CZynDockingControlBar::IsDocked() const
{
    return {};
}

BOOL CZynDockingControlBar::IsVisible() const
{
    return {};
}

BOOL CZynDockingControlBar::CanAcceptBar(CZynBaseControlBar* pBar) const
{
    return {};
}

int CZynDockingControlBar::GetCaptionHeight() const
{
    return {};
}

BOOL CZynDockingControlBar::IsInMultiMiniFrame() const
{
    return {};
}

BOOL CZynDockingControlBar::CanAutoHide() const
{
    return {};
}

void CZynDockingControlBar::EnableGripper(BOOL bEnable) {}

BOOL CZynDockingControlBar::DockToFrameWindow(DWORD dwAlignment, LPCRECT lpRect, DWORD dwFlags,
                                              CZynBaseControlBar* pRelativeBar, int nRelativeIndex, BOOL bOuterEdge)
{
    return {};
}

void CZynDockingControlBar::OnBeforeChangeParent(CWnd* pNewParent, BOOL bDelay) {}

void CZynDockingControlBar::OnAfterChangeParent(CWnd* pOldParent) {}

void CZynDockingControlBar::ShowControlBar(BOOL bShow, BOOL bDelay, BOOL bActivate) {}

void CZynDockingControlBar::UndockControlBar(BOOL bDelay) {}

void CZynDockingControlBar::OnUpdateCmdUI(CFrameWnd* pTarget, BOOL bDisableIfNoHndler) {}

void CZynDockingControlBar::OnAutoHideStateChanged(BOOL bSizeChanged) {}

CSize CZynDockingControlBar::CalcFixedLayout(BOOL bStretch, BOOL bHorz)
{
    return {};
}

void CZynDockingControlBar::DoNcPaint(CDC* pDC) {}

CZynBaseControlBar* CZynDockingControlBar::FindDockTarget(BOOL& bDone)
{
    return {};
}

BOOL CZynDockingControlBar::DockTargetHitTest(int nSensitivity, CZynBaseControlBar*& pTarget)
{
    return {};
}

BOOL CZynDockingControlBar::CanChangeState(CRect rect, int nMethod)
{
    return {};
}

void CZynDockingControlBar::ToggleAutoHide() {}

void CZynDockingControlBar::OnPressCloseButton() {}

void CZynDockingControlBar::OnMDITabbedChange(BOOL bTabbed) {}

void CZynDockingControlBar::DrawDragRect(const CRect& rect, const CRect& rectLast) {}

void CZynDockingControlBar::OnAfterDock(CZynBaseControlBar* pTarget, LPCRECT lpRect, int nMethod) {}

BOOL CZynDockingControlBar::PerformDock(CZynBaseControlBar* pTarget, LPCRECT lpRect, int nMethod)
{
    return {};
}

BOOL CZynDockingControlBar::EnterDragMode(BOOL bSetStartPoint)
{
    return {};
}

void CZynDockingControlBar::StoreRecentDockInfo() {}

void CZynDockingControlBar::Serialize(CArchive& ar) {}

BOOL CZynDockingControlBar::PreTranslateMessage(MSG* pMsg)
{
    return {};
}

int CZynDockingControlBar::OnCreate(LPCREATESTRUCT lpCreateStruct)
{
    return {};
}

void CZynDockingControlBar::OnDestroy() {}

void CZynDockingControlBar::OnClose() {}

void CZynDockingControlBar::OnNcCalcSize(BOOL bCalcValidRects, NCCALCSIZE_PARAMS* lpncsp) {}

void CZynDockingControlBar::OnNcPaint() {}

LRESULT CZynDockingControlBar::OnNcHitTest(CPoint point)
{
    return {};
}

void CZynDockingControlBar::OnNcMouseMove(UINT nHitTest, CPoint point) {}

void CZynDockingControlBar::OnNcLButtonDown(UINT nHitTest, CPoint point) {}

void CZynDockingControlBar::OnLButtonDown(UINT nFlags, CPoint point) {}

void CZynDockingControlBar::OnLButtonUp(UINT nFlags, CPoint point) {}

void CZynDockingControlBar::OnLButtonDblClk(UINT nFlags, CPoint point) {}

void CZynDockingControlBar::OnMouseMove(UINT nFlags, CPoint point) {}

void CZynDockingControlBar::OnRButtonDown(UINT nFlags, CPoint point) {}

void CZynDockingControlBar::OnCancelMode() {}

void CZynDockingControlBar::OnTimer(UINT_PTR nIDEvent) {}

void CZynDockingControlBar::OnContextMenu(CWnd* pWnd, CPoint point) {}

void CZynDockingControlBar::OnSetFocus(CWnd* pOldWnd) {}

void CZynDockingControlBar::OnSize(UINT nType, int cx, int cy) {}

BOOL CZynDockingControlBar::OnMouseWheel(UINT nFlags, short zDelta, CPoint pt)
{
    return {};
}

void CZynDockingControlBar::OnSettingChange(UINT uFlags, LPCTSTR lpszSection) {}

LRESULT CZynDockingControlBar::OnSetText(WPARAM wParam, LPARAM lParam)
{
    return {};
}

LRESULT CZynDockingControlBar::OnDpiChangedAfterParent(WPARAM wParam, LPARAM lParam)
{
    return {};
}

LRESULT CZynDockingControlBar::OnUpdateToolTips(WPARAM wParam, LPARAM lParam)
{
    return {};
}

LRESULT CZynDockingControlBar::OnChangeVisualManager(WPARAM wParam, LPARAM lParam)
{
    return {};
}

LRESULT CZynDockingControlBar::OnRedrawFrame(WPARAM wParam, LPARAM lParam)
{
    return {};
}

BOOL CZynDockingControlBar::OnNeedTipText(UINT nID, NMHDR* pNMHDR, LRESULT* pResult)
{
    return {};
}

int CZynDockingControlBar::CalcCaptionHeight() const
{
    return {};
}

COLORREF CZynDockingControlBar::GetBorderColor() const
{
    return {};
}

void CZynDockingControlBar::RefreshFrame(UINT nFlags) {}
