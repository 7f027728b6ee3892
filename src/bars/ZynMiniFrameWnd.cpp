#include "bars/ZynMiniFrameWnd.h"

#include "bars/ZynBaseControlBar.h"

IMPLEMENT_SERIAL(CZynMiniFrameWnd, CWnd, VERSIONABLE_SCHEMA | 2)

BEGIN_MESSAGE_MAP(CZynMiniFrameWnd, CWnd)
END_MESSAGE_MAP()
CZynMiniFrameWnd::CZynMiniFrameWnd() {}
CZynMiniFrameWnd::~CZynMiniFrameWnd() {}
BOOL CZynMiniFrameWnd::Create(LPCTSTR lpszTitle, DWORD dwStyle, const RECT& rect, CWnd* pParentWnd,
                              CCreateContext* pContext)
{
    return {};
}
BOOL CZynMiniFrameWnd::CreateEx(DWORD dwExStyle, LPCTSTR lpszTitle, DWORD dwStyle, const RECT& rect, CWnd* pParentWnd,
                                CCreateContext* pContext)
{
    return {};
}
void CZynMiniFrameWnd::AddControlBar(CWnd* pBar) {}
BOOL CZynMiniFrameWnd::RemoveControlBar(CWnd* pBar, BOOL bDestroy, BOOL bHideWhenEmpty)
{
    return {};
}
void CZynMiniFrameWnd::ReplaceControlBar(CWnd* pOldBar, CWnd* pNewBar) {}
int CZynMiniFrameWnd::GetControlBarCount() const
{
    return {};
}
int CZynMiniFrameWnd::GetVisibleBarCount() const
{
    return {};
}
CWnd* CZynMiniFrameWnd::GetControlBar() const
{
    return {};
}
CWnd* CZynMiniFrameWnd::GetFirstVisibleBar() const
{
    return {};
}
CZynBaseControlBar* CZynMiniFrameWnd::ControlBarFromPoint(CPoint point, int nSensitivity, BOOL bCheckVisible) const
{
    return {};
}
void CZynMiniFrameWnd::RemoveNonValidBars() {}
CString CZynMiniFrameWnd::GetCaptionText() const
{
    return {};
}
int CZynMiniFrameWnd::GetDockingMode() const
{
    return {};
}
CZynBaseControlBar* CZynMiniFrameWnd::GetFirstBar() const
{
    return {};
}
CRect CZynMiniFrameWnd::GetBorderSize() const
{
    return {};
}
CRect CZynMiniFrameWnd::GetCaptionRect() const
{
    return {};
}
UINT CZynMiniFrameWnd::HitTest(CPoint point, BOOL bDetectCaption) const
{
    return {};
}
void CZynMiniFrameWnd::SizeToControlBar() {}
void CZynMiniFrameWnd::RecalcLayout() {}
void CZynMiniFrameWnd::AdjustLayout() {}
void CZynMiniFrameWnd::MoveFrameBy(int dx, int dy) {}
BOOL CZynMiniFrameWnd::UsesNativeFrame() const
{
    return {};
}
void CZynMiniFrameWnd::RecalcCaptionHeight() {}
void CZynMiniFrameWnd::ApplyMinTrackSize(CSize sizeMinBar, MINMAXINFO* pInfo) const {}
BOOL CZynMiniFrameWnd::UpdateFrameShadow(BOOL bShow)
{
    return {};
}
void CZynMiniFrameWnd::DrawBorders(CDC* pDC) {}
void CZynMiniFrameWnd::DrawCaptionButtons(CDC* pDC) {}
void CZynMiniFrameWnd::UpdateShadowColor() {}
CString CZynMiniFrameWnd::GetDrawnCaptionText() const
{
    return {};
}
void CZynMiniFrameWnd::Maximize() {}
void CZynMiniFrameWnd::Restore() {}
BOOL CZynMiniFrameWnd::IsMaximized() const
{
    return {};
}
BOOL CZynMiniFrameWnd::IsCursorInside() const
{
    return {};
}
BOOL CZynMiniFrameWnd::IsCursorOutside() const
{
    return {};
}
void CZynMiniFrameWnd::StartRollUpTimer() {}
void CZynMiniFrameWnd::StopRollUpTimer() {}
void CZynMiniFrameWnd::CheckRollState() {}
void CZynMiniFrameWnd::SetCaptionButtons(DWORD dwFlags) {}
POSITION CZynMiniFrameWnd::AddCaptionButton(UINT nHit)
{
    return {};
}
void CZynMiniFrameWnd::OnTrackCaptionButtons(CPoint point) {}
void CZynMiniFrameWnd::StopCaptionButtonsTracking() {}
void CZynMiniFrameWnd::OnPressCaptionButton(UINT nHit) {}
CZynCaptionButton* CZynMiniFrameWnd::FindCaptionButton(UINT nHit) const
{
    return {};
}
CZynCaptionButton* CZynMiniFrameWnd::CaptionButtonFromPoint(CPoint point) const
{
    return {};
}
void CZynMiniFrameWnd::RemoveAllCaptionButtons() {}
void CZynMiniFrameWnd::RepositionCaptionButtons() {}
void CZynMiniFrameWnd::RedrawCaptionButton(CZynCaptionButton* pButton) {}
void CZynMiniFrameWnd::UpdateTooltips(BOOL bForce) {}
void CZynMiniFrameWnd::UpdateTooltipRects() {}
int CZynMiniFrameWnd::GetCaptionButtonsWidth() const
{
    return {};
}
BOOL CZynMiniFrameWnd::IsCustomizeLocked() const
{
    return {};
}
void CZynMiniFrameWnd::EnterDragMode(CWnd* pCaptureOwner) {}
void CZynMiniFrameWnd::OnCapture(BOOL bCaptured) {}
void CZynMiniFrameWnd::StoreRecentFloatingState() {}
BOOL CZynMiniFrameWnd::CanBeDockedTo(CZynBaseControlBar* pTarget) const
{
    return {};
}
BOOL CZynMiniFrameWnd::CanBeAttached() const
{
    return {};
}
BOOL CZynMiniFrameWnd::IsDockingPossible()
{
    return {};
}
void CZynMiniFrameWnd::CalcExpectedDockedRect(CPoint point, CRect& rect, BOOL& bTab, CWnd* pDragged,
                                              CZynDockingControlBar*& pTarget)
{
}
CZynDockingControlBar* CZynMiniFrameWnd::DockControlBarOnDrop(BOOL& bDocked)
{
    return {};
}
CZynDockingControlBar* CZynMiniFrameWnd::DockAtCursor(BOOL& bDocked)
{
    return {};
}
BOOL CZynMiniFrameWnd::DockFrameToTarget(int nKind, CZynBaseControlBar* pTarget, int nMethod)
{
    return {};
}
void CZynMiniFrameWnd::DockToRecentPos() {}
void CZynMiniFrameWnd::ConvertToTabbedDocument() {}
BOOL CZynMiniFrameWnd::CanMoveWithCursor()
{
    return {};
}
void CZynMiniFrameWnd::CancelDrag() {}
void CZynMiniFrameWnd::SetDockingTimer(UINT nInterval) {}
void CZynMiniFrameWnd::KillDockingTimer() {}
BOOL CZynMiniFrameWnd::StartTearOff(CZynPopupMenu* pMenu)
{
    return {};
}
BOOL CZynMiniFrameWnd::CanClose()
{
    return {};
}
void CZynMiniFrameWnd::CloseMiniFrame() {}
void CZynMiniFrameWnd::Serialize(CArchive& ar) {}
void CZynMiniFrameWnd::RestoreLoadedBars(CZynDockManager* pDockManager) {}
BOOL CZynMiniFrameWnd::SaveState(LPCTSTR lpszProfileName, UINT nIndex)
{
    return {};
}
BOOL CZynMiniFrameWnd::LoadState(LPCTSTR lpszProfileName, UINT nIndex)
{
    return {};
}
void CZynMiniFrameWnd::UpdateFloatingRegister(CWnd* pBar, BOOL bAdd) {}
CZynBaseControlBar* CZynMiniFrameWnd::FindFloatingBar(UINT nID)
{
    return {};
}
void CZynMiniFrameWnd::GetFloatingBars(CObList& lstBars, const CRuntimeClass* pClass, BOOL bWithTabs) {}
void CZynMiniFrameWnd::RedrawAll(UINT nFlags) {}
void CZynMiniFrameWnd::AdjustRectForFrame(CRect& rect, CWnd* pBar) {}
CZynDockManager* CZynMiniFrameWnd::GetDockManager() const
{
    return {};
}
BOOL CZynMiniFrameWnd::PreCreateWindow(CREATESTRUCT& cs)
{
    return {};
}
BOOL CZynMiniFrameWnd::PreTranslateMessage(MSG* pMsg)
{
    return {};
}
BOOL CZynMiniFrameWnd::OnNotify(WPARAM wParam, LPARAM lParam, LRESULT* pResult)
{
    return {};
}
int CZynMiniFrameWnd::OnCreate(LPCREATESTRUCT lpCreateStruct)
{
    return {};
}
void CZynMiniFrameWnd::OnDestroy() {}
void CZynMiniFrameWnd::OnNcDestroy() {}
BOOL CZynMiniFrameWnd::OnNcCreate(LPCREATESTRUCT lpCreateStruct)
{
    return {};
}
void CZynMiniFrameWnd::OnNcCalcSize(BOOL bCalcValidRects, NCCALCSIZE_PARAMS* lpncsp) {}
void CZynMiniFrameWnd::OnNcPaint() {}
LRESULT CZynMiniFrameWnd::OnNcHitTest(CPoint point)
{
    return {};
}
BOOL CZynMiniFrameWnd::OnNcActivate(BOOL bActive)
{
    return {};
}
void CZynMiniFrameWnd::OnNcMouseMove(UINT nHitTest, CPoint point) {}
BOOL CZynMiniFrameWnd::OnSetCursor(CWnd* pWnd, UINT nHitTest, UINT message)
{
    return {};
}
int CZynMiniFrameWnd::OnMouseActivate(CWnd* pDesktopWnd, UINT nHitTest, UINT message)
{
    return {};
}
void CZynMiniFrameWnd::OnSetFocus(CWnd* pOldWnd) {}
void CZynMiniFrameWnd::OnSettingChange(UINT uFlags, LPCTSTR lpszSection) {}
void CZynMiniFrameWnd::OnShowWindow(BOOL bShow, UINT nStatus) {}
void CZynMiniFrameWnd::OnWindowPosChanging(WINDOWPOS* lpwndpos) {}
void CZynMiniFrameWnd::OnWindowPosChanged(WINDOWPOS* lpwndpos) {}
void CZynMiniFrameWnd::OnSize(UINT nType, int cx, int cy) {}
void CZynMiniFrameWnd::OnSizing(UINT nSide, LPRECT lpRect) {}
void CZynMiniFrameWnd::OnMoving(UINT nSide, LPRECT lpRect) {}
LRESULT CZynMiniFrameWnd::OnExitSizeMove(WPARAM wParam, LPARAM lParam)
{
    return {};
}
void CZynMiniFrameWnd::OnGetMinMaxInfo(MINMAXINFO* lpMMI) {}
void CZynMiniFrameWnd::OnLButtonDown(UINT nFlags, CPoint point) {}
void CZynMiniFrameWnd::OnLButtonUp(UINT nFlags, CPoint point) {}
void CZynMiniFrameWnd::OnLButtonDblClk(UINT nFlags, CPoint point) {}
void CZynMiniFrameWnd::OnMouseMove(UINT nFlags, CPoint point) {}
void CZynMiniFrameWnd::OnChar(UINT nChar, UINT nRepCnt, UINT nFlags) {}
void CZynMiniFrameWnd::OnCancelMode() {}
void CZynMiniFrameWnd::OnContextMenu(CWnd* pWnd, CPoint point) {}
void CZynMiniFrameWnd::OnClose() {}
void CZynMiniFrameWnd::OnTimer(UINT_PTR nIDEvent) {}
LRESULT CZynMiniFrameWnd::OnCheckEmptyMiniFrame(WPARAM wParam, LPARAM lParam)
{
    return {};
}
LRESULT CZynMiniFrameWnd::OnFloatStatus(WPARAM wParam, LPARAM lParam)
{
    return {};
}
LRESULT CZynMiniFrameWnd::OnIdleUpdateCmdUI(WPARAM wParam, LPARAM lParam)
{
    return {};
}
LRESULT CZynMiniFrameWnd::OnUpdateTooltips(WPARAM wParam, LPARAM lParam)
{
    return {};
}
LRESULT CZynMiniFrameWnd::OnChangeVisualManager(WPARAM wParam, LPARAM lParam)
{
    return {};
}
LRESULT CZynMiniFrameWnd::OnDpiChanged(WPARAM wParam, LPARAM lParam)
{
    return {};
}
LRESULT CZynMiniFrameWnd::OnNcUahDraw(WPARAM wParam, LPARAM lParam)
{
    return {};
}
CZynControlBar* CZynMiniFrameWnd::GetHostedBar() const
{
    return {};
}
CZynToolBar* CZynMiniFrameWnd::GetHostedToolBar() const
{
    return {};
}
CZynDockingControlBar* CZynMiniFrameWnd::GetFirstPane() const
{
    return {};
}
void CZynMiniFrameWnd::SetCaptionActive(BOOL bActive) {}
void CZynMiniFrameWnd::RedrawFrame() {}
void CZynMiniFrameWnd::ToggleMaximize() {}
void CZynMiniFrameWnd::EndDrag() {}
void CZynMiniFrameWnd::MoveToRecentFloatRect() {}
CRect CZynMiniFrameWnd::GetFrameBorder() const
{
    return {};
}
CSize CZynMiniFrameWnd::GetSystemFrame(CSize& sizeOdd) const
{
    return {};
}
CRect CZynMiniFrameWnd::GetCaptionTextRect() const
{
    return {};
}
void CZynMiniFrameWnd::PaintFrame(CDC* pDC) {}
void CZynMiniFrameWnd::DragTo(CPoint point) {}
BOOL CZynMiniFrameWnd::ShowSmartPlaces(CPoint point, CZynDockManager* pDockManager)
{
    return {};
}
void CZynMiniFrameWnd::MoveWithCursor(CPoint point) {}
BOOL CZynMiniFrameWnd::DropOnButton(CPoint point)
{
    return {};
}
BOOL CZynMiniFrameWnd::DropAsTabbedDocument()
{
    return {};
}
void CZynMiniFrameWnd::ShowToolbarOptions(CZynCaptionButton* pButton) {}
CString CZynMiniFrameWnd::GetTooltipText(CZynCaptionButton* pButton) const
{
    return {};
}
void CZynMiniFrameWnd::SizeToolbar(UINT nSide, CRect& rect) {}
