// The floating frame as a window: its bar, its size and its saved state.

#include "bars/ZynMiniFrameWnd.h"

#include <algorithm>

#include "bars/ZynBaseTabbedBar.h"
#include "bars/ZynCaptionButton.h"
#include "bars/docking/ZynDockManager.h"
#include "bars/toolbars/ZynToolBar.h"
#include "core/ZynClassTests.h"
#include "core/ZynCommonTools.h"
#include "core/ZynMessages.h"
#include "core/ZynObjects.h"
#include "core/ZynTooltipFactory.h"
#include "drawing/ZynGdiPainter.h"
#include "frames/ZynFrameShadow.h"
#include "frames/ZynLibraryFrame.h"
#include "theme/ZynVisualManager.h"

namespace
{

constexpr UINT KeepPlace = SWP_NOMOVE | SWP_NOSIZE | SWP_NOZORDER | SWP_NOACTIVATE;

std::map<UINT, HWND>& FloatingBars()
{
    static std::map<UINT, HWND> bars;
    return bars;
}

std::vector<HWND>& MiniFrames()
{
    static std::vector<HWND> frames;
    return frames;
}

} // namespace

IMPLEMENT_SERIAL(CZynMiniFrameWnd, CWnd, VERSIONABLE_SCHEMA | 2)

BEGIN_MESSAGE_MAP(CZynMiniFrameWnd, CWnd)
ON_WM_CREATE()
ON_WM_DESTROY()
ON_WM_NCDESTROY()
ON_WM_NCCREATE()
ON_WM_NCCALCSIZE()
ON_WM_NCPAINT()
ON_WM_NCHITTEST()
ON_WM_NCACTIVATE()
ON_WM_NCMOUSEMOVE()
ON_WM_SETCURSOR()
ON_WM_MOUSEACTIVATE()
ON_WM_ERASEBKGND()
ON_WM_SETFOCUS()
ON_WM_SETTINGCHANGE()
ON_WM_SHOWWINDOW()
ON_WM_WINDOWPOSCHANGING()
ON_WM_WINDOWPOSCHANGED()
ON_WM_SIZE()
ON_WM_SIZING()
ON_WM_MOVING()
ON_WM_GETMINMAXINFO()
ON_WM_LBUTTONDOWN()
ON_WM_LBUTTONUP()
ON_WM_LBUTTONDBLCLK()
ON_WM_MOUSEMOVE()
ON_WM_CHAR()
ON_WM_CANCELMODE()
ON_WM_CONTEXTMENU()
ON_WM_CLOSE()
ON_WM_TIMER()
ON_MESSAGE(WM_EXITSIZEMOVE, &CZynMiniFrameWnd::OnExitSizeMove)
ON_MESSAGE(WM_FLOATSTATUS, &CZynMiniFrameWnd::OnFloatStatus)
ON_MESSAGE(WM_IDLEUPDATECMDUI, &CZynMiniFrameWnd::OnIdleUpdateCmdUI)
ON_MESSAGE(WM_DPICHANGED, &CZynMiniFrameWnd::OnDpiChanged)
ON_REGISTERED_MESSAGE(ZYNMSG_CHECKEMPTYMINIFRAME, &CZynMiniFrameWnd::OnCheckEmptyMiniFrame)
ON_REGISTERED_MESSAGE(ZYLM_UPDATETOOLTIPS, &CZynMiniFrameWnd::OnUpdateTooltips)
ON_REGISTERED_MESSAGE(ZYLM_CHANGEVISUALMANAGER, &CZynMiniFrameWnd::OnChangeVisualManager)
END_MESSAGE_MAP()

CZynMiniFrameWnd::CZynMiniFrameWnd()
{
    RecalcCaptionHeight();
}

CZynMiniFrameWnd::~CZynMiniFrameWnd()
{
    DestroyOwnWindow();
    RemoveAllCaptionButtons();
}

// --- The window

BOOL CZynMiniFrameWnd::PreCreateWindow(CREATESTRUCT& cs)
{
    cs.style |= MFS_SYNCACTIVE;
    return CWnd::PreCreateWindow(cs);
}

BOOL CZynMiniFrameWnd::Create(LPCTSTR lpszTitle, DWORD dwStyle, const RECT& rect, CWnd* pParentWnd,
                              CCreateContext* pContext)
{
    return CreateEx(0, lpszTitle, dwStyle, rect, pParentWnd, pContext);
}

BOOL CZynMiniFrameWnd::CreateEx(DWORD dwExStyle, LPCTSTR lpszTitle, DWORD dwStyle, const RECT& rect, CWnd* pParentWnd,
                                CCreateContext* pContext)
{
    if (CZynCommonTools::IsWindowRTL(pParentWnd))
        dwExStyle |= WS_EX_LAYOUTRTL;
    m_hwndDockSite = AfxGetSafeHwnd(pParentWnd);
    if (!CWnd::CreateEx(dwExStyle, SystemInfo().RegisterWindowClass(u"ZynMiniFrame"), lpszTitle, dwStyle | WS_POPUP,
                        rect, pParentWnd, 0, pContext))
        return FALSE;
    if (pParentWnd) {
        CZynDockManager* pDockManager = GetDockManager();
        if (!dynamic_cast<CFrameWnd*>(pParentWnd) || !pDockManager) {
            DestroyWindow();
            return FALSE;
        }
        pDockManager->AddMiniFrame(this);
    }
    m_dragFrame.Init(this);
    return TRUE;
}

int CZynMiniFrameWnd::OnCreate(LPCREATESTRUCT lpCreateStruct)
{
    if (CWnd::OnCreate(lpCreateStruct) == -1)
        return -1;
    if (UsesNativeFrame())
        ModifyStyle(0, WS_CAPTION);
    RecalcCaptionHeight();
    MiniFrames().push_back(m_hWnd);
    CZynTooltipFactory::CreateToolTip(m_pToolTip, this, CZynTooltipFactory::MiniFrames);
    return 0;
}

void CZynMiniFrameWnd::OnDestroy()
{
    EndDrag();
    KillDockingTimer();
    if (m_nRollUpTimer)
        KillTimer(std::exchange(m_nRollUpTimer, 0));
    if (CZynDockManager* pDockManager = GetDockManager())
        pDockManager->RemoveMiniFrame(this);
    std::erase(MiniFrames(), m_hWnd);
    CZynTooltipFactory::DeleteToolTip(m_pToolTip);
    m_pShadow.reset();
    CWnd::OnDestroy();
}

void CZynMiniFrameWnd::OnNcDestroy()
{
    CWnd::OnNcDestroy();
    if (!m_bInDestructor)
        delete this;
}

void CZynMiniFrameWnd::DestroyOwnWindow()
{
    m_bInDestructor = TRUE;
    if (m_hWnd)
        DestroyWindow();
}

CZynDockManager* CZynMiniFrameWnd::GetDockManager() const
{
    return m_pDockManager ? m_pDockManager : CZynCommonTools::GetDockManager(GetDockSite());
}

BOOL CZynMiniFrameWnd::UsesNativeFrame() const
{
    return SystemInfo().m_bNativeMiniFrames;
}

// It looks active as long as its owner does.
BOOL CZynMiniFrameWnd::OnNcCreate(LPCREATESTRUCT lpCreateStruct)
{
    if (!CWnd::OnNcCreate(lpCreateStruct))
        return FALSE;
    if (GetStyle() & MFS_SYNCACTIVE) {
        CWnd* pTopLevel = GetTopLevelParent();
        CWnd* pForeground = GetForegroundWindow();
        const BOOL bActive =
            pTopLevel && (pTopLevel == pForeground || (pForeground == pTopLevel->GetLastActivePopup() &&
                                                       pForeground->SendMessage(WM_FLOATSTATUS, FS_SYNCACTIVE)));
        SendMessage(WM_FLOATSTATUS, bActive ? FS_ACTIVATE : FS_DEACTIVATE);
    }
    return TRUE;
}

LRESULT CZynMiniFrameWnd::OnFloatStatus(WPARAM wParam, LPARAM)
{
    const BOOL bSync = (GetStyle() & MFS_SYNCACTIVE) && (wParam & FS_SYNCACTIVE);
    if (wParam & (FS_SHOW | FS_HIDE))
        SetWindowPos(nullptr, 0, 0, 0, 0, KeepPlace | (wParam & FS_SHOW ? SWP_SHOWWINDOW : SWP_HIDEWINDOW));
    if (wParam & (FS_ENABLE | FS_DISABLE))
        EnableWindow((wParam & FS_ENABLE) != 0);
    if ((wParam & (FS_ACTIVATE | FS_DEACTIVATE)) && (GetStyle() & MFS_SYNCACTIVE)) {
        ModifyStyle(MFS_SYNCACTIVE, 0);
        SendMessage(WM_NCACTIVATE, (wParam & FS_ACTIVATE) != 0);
        ModifyStyle(0, MFS_SYNCACTIVE);
    }
    return bSync;
}

// --- The hosted bar

CZynControlBar* CZynMiniFrameWnd::GetHostedBar() const
{
    return WindowOf<CZynControlBar>(m_hwndBar);
}

CZynToolBar* CZynMiniFrameWnd::GetHostedToolBar() const
{
    return WindowOf<CZynToolBar>(m_hwndBar);
}

CZynDockingControlBar* CZynMiniFrameWnd::GetFirstPane() const
{
    return dynamic_cast<CZynDockingControlBar*>(GetFirstVisibleBar());
}

CZynBaseControlBar* CZynMiniFrameWnd::GetFirstBar() const
{
    return dynamic_cast<CZynBaseControlBar*>(GetControlBar());
}

void CZynMiniFrameWnd::AddControlBar(CWnd* pBar)
{
    auto* pToolBar = dynamic_cast<CZynToolBar*>(pBar);
    m_bHostsToolbar = pToolBar != nullptr;
    if (!AfxGetSafeHwnd(pBar) || m_hwndBar == pBar->m_hWnd)
        return;
    m_hwndBar = pBar->m_hWnd;
    SetWindowText(GetCaptionText());
    SetIcon(pBar->GetIcon(FALSE), FALSE);
    SetIcon(pBar->GetIcon(TRUE), TRUE);
    UpdateFloatingRegister(pBar, TRUE);

    auto* pControlBar = dynamic_cast<CZynBaseControlBar*>(pBar);
    if (pControlBar && pControlBar->CanBeClosed())
        SetCaptionButtons(CloseButton | (pToolBar && pToolBar->HasVisibleCustomizeButton() ? DWORD(MenuButton) : 0));
    else if (!m_bHostsToolbar)
        SetCaptionButtons(m_dwCaptionButtons);
    else if (IsOfClass(pBar, "CZynMenuBar") && pToolBar->HasVisibleCustomizeButton())
        SetCaptionButtons(MenuButton);
    StartRollUpTimer();
}

BOOL CZynMiniFrameWnd::RemoveControlBar(CWnd* pBar, BOOL bDestroy, BOOL bHideWhenEmpty)
{
    m_bHideWhenEmpty = bHideWhenEmpty;
    UpdateFloatingRegister(pBar, FALSE);
    if (m_hwndBar == AfxGetSafeHwnd(pBar))
        m_hwndBar = nullptr;
    StopRollUpTimer();
    if (const int nCount = GetControlBarCount())
        return nCount;
    if (bDestroy)
        DestroyWindow();
    else
        PostMessage(ZYNMSG_CHECKEMPTYMINIFRAME);
    return FALSE;
}

void CZynMiniFrameWnd::ReplaceControlBar(CWnd* pOldBar, CWnd* pNewBar)
{
    UpdateFloatingRegister(pOldBar, FALSE);
    if (m_hwndBar == AfxGetSafeHwnd(pOldBar))
        m_hwndBar = AfxGetSafeHwnd(pNewBar);
    UpdateFloatingRegister(pNewBar, TRUE);
    StartRollUpTimer();
}

LRESULT CZynMiniFrameWnd::OnCheckEmptyMiniFrame(WPARAM, LPARAM)
{
    if (GetControlBarCount() > 0)
        return 0;
    if (m_bHideWhenEmpty)
        ShowWindow(SW_HIDE);
    else
        DestroyWindow();
    return 0;
}

int CZynMiniFrameWnd::GetControlBarCount() const
{
    return ::IsWindow(m_hwndBar) ? 1 : 0;
}

int CZynMiniFrameWnd::GetVisibleBarCount() const
{
    return ::IsWindow(m_hwndBar) && (::GetWindowLongW(m_hwndBar, GWL_STYLE) & WS_VISIBLE) ? 1 : 0;
}

CWnd* CZynMiniFrameWnd::GetControlBar() const
{
    return CWnd::FromHandlePermanent(m_hwndBar);
}

CWnd* CZynMiniFrameWnd::GetFirstVisibleBar() const
{
    return GetVisibleBarCount() == 1 ? CZynMiniFrameWnd::GetControlBar() : nullptr;
}

CZynBaseControlBar* CZynMiniFrameWnd::ControlBarFromPoint(CPoint point, int, BOOL bCheckVisible) const
{
    CZynBaseControlBar* pBar = GetFirstBar();
    if (!pBar || (bCheckVisible && !pBar->IsVisible()))
        return nullptr;
    CRect rect;
    pBar->GetWindowRect(rect);
    return rect.PtInRect(point) ? pBar : nullptr;
}

void CZynMiniFrameWnd::RemoveNonValidBars()
{
    CWnd* pBar = CWnd::FromHandlePermanent(m_hwndBar);
    auto* pTabbedBar = dynamic_cast<CZynBaseTabbedBar*>(pBar);
    if (!pBar || (pBar->GetDlgCtrlID() == -1 && (!pTabbedBar || pTabbedBar->GetTabsNum() == 0)))
        m_hwndBar = nullptr;
}

CString CZynMiniFrameWnd::GetCaptionText() const
{
    CString strText;
    CWnd* pBar = CWnd::FromHandlePermanent(m_hwndBar);
    if (auto* pPane = dynamic_cast<CZynDockingControlBar*>(pBar))
        pPane->GetWindowTextEx(strText, 0);
    else if (pBar)
        pBar->GetWindowText(strText);
    return strText;
}

int CZynMiniFrameWnd::GetDockingMode() const
{
    const CZynBaseControlBar* pBar = GetFirstBar();
    return pBar ? pBar->GetDockingMode() : CZynBaseControlBar::m_nDefaultDockingMode;
}

BOOL CZynMiniFrameWnd::CanBeAttached() const
{
    const CZynControlBar* pBar = GetHostedBar();
    return pBar && pBar->CanBeAttached();
}

BOOL CZynMiniFrameWnd::CanBeDockedTo(CZynBaseControlBar* pTarget) const
{
    CZynControlBar* pBar = GetHostedBar();
    return pBar && pTarget && pTarget->CanAcceptBar(pBar);
}

// --- All floating bars

void CZynMiniFrameWnd::UpdateFloatingRegister(CWnd* pBar, BOOL bAdd)
{
    if (!AfxGetSafeHwnd(pBar))
        return;
    const auto update = [bAdd](CWnd* pWnd) {
        const UINT nID = UINT(pWnd->GetDlgCtrlID());
        if (nID == UINT(-1))
            return;
        if (bAdd)
            FloatingBars()[nID] = pWnd->m_hWnd;
        else
            FloatingBars().erase(nID);
    };
    auto* pTabbedBar = dynamic_cast<CZynBaseTabbedBar*>(pBar);
    if (pBar->GetDlgCtrlID() != -1 || !pTabbedBar) {
        update(pBar);
        return;
    }
    for (int nTab = 0; nTab < pTabbedBar->GetTabsNum(); ++nTab)
        if (CWnd* pTab = pTabbedBar->GetTabBar(nTab, FALSE); AfxGetSafeHwnd(pTab))
            update(pTab);
}

CZynBaseControlBar* CZynMiniFrameWnd::FindFloatingBar(UINT nID)
{
    const auto entry = FloatingBars().find(nID);
    return entry != FloatingBars().end() ? WindowOf<CZynBaseControlBar>(entry->second) : nullptr;
}

void CZynMiniFrameWnd::GetFloatingBars(CObList& lstBars, const CRuntimeClass* pClass, BOOL bWithTabs)
{
    for (const auto& [nID, hwnd] : FloatingBars()) {
        auto* pBar = WindowOf<CZynBaseControlBar>(hwnd);
        if (auto* pTabbedBar = dynamic_cast<CZynBaseTabbedBar*>(pBar); pTabbedBar && bWithTabs)
            pTabbedBar->GetPaneList(lstBars, pClass);
        else if (pBar && (!pClass || pBar->GetRuntimeClass() == pClass))
            lstBars.AddTail(pBar);
    }
}

void CZynMiniFrameWnd::RedrawAll(UINT nFlags)
{
    for (HWND hwnd : std::vector(MiniFrames()))
        if (::IsWindow(hwnd))
            ::RedrawWindow(hwnd, nullptr, nullptr,
                           RDW_FRAME | RDW_UPDATENOW | RDW_ALLCHILDREN | RDW_ERASE | RDW_INVALIDATE | nFlags);
}

void CZynMiniFrameWnd::AdjustRectForFrame(CRect& rect, CWnd* pBar)
{
    CRect rectFrame(0, 0, 0, 0);
    CZynSystemInfo::AdjustWindowRectForDpi(rectFrame, WS_POPUP | WS_VISIBLE | WS_CAPTION, FALSE, WS_EX_WINDOWEDGE,
                                           CZynCommonTools::GetDpiForWindow(pBar));
    const int nOwnBorder = dynamic_cast<CZynToolBar*>(pBar) ? 3 : 4;
    rect.InflateRect(std::min(-rectFrame.left, rectFrame.right) - nOwnBorder,
                     std::min(-rectFrame.top, rectFrame.bottom) - nOwnBorder - 1);
}

// --- Size

CRect CZynMiniFrameWnd::GetBorderSize() const
{
    const int nWidth = m_bHostsToolbar ? 3 : 4;
    return CRect(nWidth, nWidth, nWidth, nWidth);
}

CRect CZynMiniFrameWnd::GetFrameBorder() const
{
    return IsMaximized() ? CRect(0, 0, 0, 0) : GetBorderSize();
}

// With WS_CAPTION the system would take its own frame away as well; the client area is the same in both cases.
void CZynMiniFrameWnd::OnNcCalcSize(BOOL, NCCALCSIZE_PARAMS* lpncsp)
{
    const CRect rectBorder = GetFrameBorder();
    RECT& rect = lpncsp->rgrc[0];
    rect.left += rectBorder.left;
    rect.top += rectBorder.top + m_nCaptionHeight;
    rect.right = std::max(rect.left, rect.right - rectBorder.right);
    rect.bottom = std::max(rect.top, rect.bottom - rectBorder.bottom);
}

void CZynMiniFrameWnd::RecalcCaptionHeight()
{
    CZynVisualManager* pManager = CZynVisualManager::GetInstance();
    m_nCaptionHeight = pManager->UseLargeCaptionFont()
                           ? CZynCommonTools::GetMediumTextHeight(this)
                           : CZynCommonTools::GetSystemMetricsForWindow(this, SM_CYSMCAPTION);
    m_nCaptionHeight += pManager->GetBarCaptionPadding().cy;
    m_nCaptionHeight = std::max<int>(m_nCaptionHeight, CZynCaptionButton(HitClose, this).GetSize(this).cy);
    m_sizeMinTrack = CSize(m_nCaptionHeight + 15, m_nCaptionHeight + 15);
}

void CZynMiniFrameWnd::SizeToControlBar()
{
    CZynControlBar* pBar = GetHostedBar();
    if (!pBar)
        return;
    const CSize size = pBar->CalcFixedLayout(FALSE, TRUE);
    RecalcCaptionHeight();
    const CRect rectBorder = GetFrameBorder();
    SetWindowPos(nullptr, 0, 0, size.cx + rectBorder.left + rectBorder.right,
                 size.cy + rectBorder.top + rectBorder.bottom + m_nCaptionHeight,
                 SWP_NOMOVE | SWP_NOZORDER | SWP_NOACTIVATE);
}

void CZynMiniFrameWnd::RecalcLayout()
{
    CZynControlBar* pBar = GetHostedBar();
    if (!pBar)
        return;
    CRect rect;
    GetClientRect(rect);
    BOOL bTooSmall = FALSE;
    if (m_bMinSizes) {
        CSize sizeMin;
        pBar->GetMinSize(sizeMin);
        bTooSmall = sizeMin.cx > rect.Width() || sizeMin.cy > rect.Height();
        rect.right = std::max<int>(rect.right, sizeMin.cx);
        rect.bottom = std::max<int>(rect.bottom, sizeMin.cy);
    }
    pBar->SetWindowPos(nullptr, 0, 0, rect.Width(), rect.Height(), SWP_NOZORDER | SWP_NOACTIVATE | SWP_FRAMECHANGED,
                       nullptr);
    pBar->RedrawWindow(nullptr, nullptr, RDW_UPDATENOW | RDW_ERASE | RDW_INVALIDATE);
    if (bTooSmall)
        SizeToControlBar();
}

void CZynMiniFrameWnd::AdjustLayout()
{
    if (CZynControlBar* pBar = GetHostedBar()) {
        if (dynamic_cast<CZynDockingControlBar*>(pBar))
            static_cast<CZynDockingControlBar*>(pBar)->AdjustPaneLayout();
        SizeToControlBar();
    }
}

void CZynMiniFrameWnd::MoveFrameBy(int dx, int dy)
{
    CRect rect;
    GetWindowRect(rect);
    rect.OffsetRect(dx, dy);
    MoveWindow(rect, TRUE);
}

void CZynMiniFrameWnd::OnSize(UINT nType, int cx, int cy)
{
    CWnd::OnSize(nType, cx, cy);
    CZynControlBar* pBar = GetHostedBar();
    if (pBar && !m_bRolledUp)
        RecalcLayout();
    RepositionCaptionButtons();
    RedrawFrame();
}

void CZynMiniFrameWnd::OnSizing(UINT nSide, LPRECT lpRect)
{
    CWnd::OnSizing(nSide, lpRect);
    if (m_bRolledUp || !GetHostedToolBar())
        return;
    CRect rect(lpRect);
    SizeToolbar(nSide, rect);
    *lpRect = rect;
}

// A toolbar takes the sizes that its buttons allow: the frame follows them, not the mouse.
void CZynMiniFrameWnd::SizeToolbar(UINT nSide, CRect& rect)
{
    CRect rectOld;
    GetWindowRect(rectOld);
    CZynToolBar* pToolBar = GetHostedToolBar();
    const BOOL bAlongX = nSide == WMSZ_LEFT || nSide == WMSZ_RIGHT;
    if (IsOfClass(pToolBar, "CZynTabbedToolbar")) {
        rect = rectOld;
        return;
    }
    if (bAlongX ? rect.Width() == rectOld.Width() : rect.Height() == rectOld.Height())
        return;

    const CRect rectBorder = GetFrameBorder();
    CRect rectBar;
    pToolBar->GetWindowRect(rectBar);
    const CSize sizeNew =
        bAlongX ? pToolBar->CalcSize(rect.Width() - rectBorder.left - rectBorder.right, FALSE)
                : pToolBar->CalcSize(rect.Height() - m_nCaptionHeight - rectBorder.top - rectBorder.bottom, TRUE);
    const CSize change = sizeNew - rectBar.Size();
    rect = rectOld;
    if (change == CSize(0, 0))
        return;
    if (nSide == WMSZ_RIGHT || nSide == WMSZ_TOPRIGHT || nSide == WMSZ_BOTTOMRIGHT)
        rect.right += change.cx;
    else
        rect.left -= change.cx;
    if (nSide == WMSZ_LEFT || nSide == WMSZ_RIGHT || nSide == WMSZ_BOTTOM || nSide == WMSZ_BOTTOMLEFT ||
        nSide == WMSZ_BOTTOMRIGHT)
        rect.bottom += change.cy;
    else
        rect.top -= change.cy;
}

LRESULT CZynMiniFrameWnd::OnExitSizeMove(WPARAM, LPARAM)
{
    if (HWND hwnd = std::exchange(m_hwndRestoreFocus, nullptr); ::IsWindow(hwnd))
        ::SetFocus(hwnd);
    CRect rect;
    GetClientRect(rect);
    CZynToolBar* pToolBar = GetHostedToolBar();
    const CZynControlBar* pBar = GetHostedBar();
    if (pToolBar && pBar && std::abs(pBar->m_nMRUWidth - rect.Width()) > 2) {
        pToolBar->SizeToolBar(rect.Width());
        pToolBar->AdjustSizeImmediate();
    }
    return 0;
}

void CZynMiniFrameWnd::ApplyMinTrackSize(CSize sizeMinBar, MINMAXINFO* pInfo) const
{
    const CRect rectBorder = GetFrameBorder();
    const int nWidth = std::max<int>(sizeMinBar.cx, GetCaptionButtonsWidth()) + rectBorder.left + rectBorder.right;
    const int nHeight = sizeMinBar.cy + m_nCaptionHeight + rectBorder.top + rectBorder.bottom;
    pInfo->ptMinTrackSize.x = std::max<int>(m_sizeMinTrack.cx, nWidth);
    pInfo->ptMinTrackSize.y = std::max<int>(m_sizeMinTrack.cy, nHeight);
}

void CZynMiniFrameWnd::OnGetMinMaxInfo(MINMAXINFO* lpMMI)
{
    if (const CZynControlBar* pBar = GetHostedBar(); pBar && !m_bRolledUp) {
        CSize sizeMin;
        pBar->GetMinSize(sizeMin);
        ApplyMinTrackSize(sizeMin, lpMMI);
    }
    CWnd::OnGetMinMaxInfo(lpMMI);
}

void CZynMiniFrameWnd::OnWindowPosChanging(WINDOWPOS* lpwndpos)
{
    lpwndpos->flags |= SWP_NOACTIVATE;
    if (!(lpwndpos->flags & SWP_NOMOVE)) {
        CRect rect;
        GetWindowRect(rect);
        const CSize size = lpwndpos->flags & SWP_NOSIZE ? rect.Size() : CSize(lpwndpos->cx, lpwndpos->cy);
        rect = CRect(CPoint(lpwndpos->x, lpwndpos->y), size);
        CZynCommonTools::ClampRectToMonitor(
            rect, CRect(m_nCaptionHeight, m_nCaptionHeight, m_nCaptionHeight, m_nCaptionHeight));
        lpwndpos->x = rect.left;
        lpwndpos->y = rect.top;
    }
    CWnd::OnWindowPosChanging(lpwndpos);
}

void CZynMiniFrameWnd::OnWindowPosChanged(WINDOWPOS* lpwndpos)
{
    CWnd::OnWindowPosChanged(lpwndpos);
    if (m_pShadow)
        m_pShadow->Reposition();
}

void CZynMiniFrameWnd::Maximize()
{
    if (IsMaximized())
        return;
    GetWindowRect(m_rectRestore);
    const CRect rect = CZynCommonTools::GetMonitorRectFromPoint(m_rectRestore.TopLeft());
    if (CZynCaptionButton* pButton = FindCaptionButton(HitMaximize))
        pButton->m_nHit = HitRestore;
    SetWindowPos(&wndTop, rect.left, rect.top, rect.Width(), rect.Height(), SWP_NOACTIVATE | SWP_FRAMECHANGED);
}

void CZynMiniFrameWnd::Restore()
{
    if (m_rectRestore.IsRectEmpty())
        return;
    if (CZynCaptionButton* pButton = FindCaptionButton(HitRestore))
        pButton->m_nHit = HitMaximize;
    const CRect rect = std::exchange(m_rectRestore, CRect(0, 0, 0, 0));
    SetWindowPos(nullptr, rect.left, rect.top, rect.Width(), rect.Height(),
                 SWP_NOACTIVATE | SWP_NOZORDER | SWP_FRAMECHANGED);
}

BOOL CZynMiniFrameWnd::IsMaximized() const
{
    return FindCaptionButton(HitRestore) != nullptr;
}

void CZynMiniFrameWnd::ToggleMaximize()
{
    if (IsMaximized())
        Restore();
    else
        Maximize();
}

// --- Rolling up to the caption

BOOL CZynMiniFrameWnd::IsCursorInside() const
{
    CPoint point;
    ::GetCursorPos(&point);
    CRect rect;
    GetWindowRect(rect);
    return rect.PtInRect(point) && ::GetAncestor(::WindowFromPoint(point), GA_ROOT) == m_hWnd;
}

BOOL CZynMiniFrameWnd::IsCursorOutside() const
{
    if (m_bPinned)
        return FALSE;
    CPoint point;
    ::GetCursorPos(&point);
    CRect rect;
    GetWindowRect(rect);
    const int nMargin = CZynCommonTools::ScaleByDpi(2, this);
    rect.InflateRect(nMargin, nMargin);
    return !rect.PtInRect(point);
}

BOOL CZynMiniFrameWnd::HasRollUpBar() const
{
    const CZynControlBar* pBar = GetHostedBar();
    return pBar && (pBar->GetControlBarStyle() & ZYN_BAR_ROLLUP);
}

void CZynMiniFrameWnd::StartRollUpTimer()
{
    if (m_nRollUpTimer || !HasRollUpBar())
        return;
    m_nRollUpTimer = SetTimer(RollUpTimer, m_nRollUpInterval, nullptr);
    SetCaptionButtons(m_dwCaptionButtons | PinButton);
}

void CZynMiniFrameWnd::StopRollUpTimer()
{
    if (!m_nRollUpTimer || HasRollUpBar())
        return;
    KillTimer(std::exchange(m_nRollUpTimer, 0));
    SetCaptionButtons(m_dwCaptionButtons & ~PinButton);
}

void CZynMiniFrameWnd::CheckRollState()
{
    const CZynDockManager* pDockManager = GetDockManager();
    if (pDockManager && pDockManager->IsUpdateLocked())
        return;
    CRect rect, rectClient;
    GetWindowRect(rect);
    GetClientRect(rectClient);
    constexpr UINT nFlags = SWP_NOMOVE | SWP_NOZORDER | SWP_NOACTIVATE;
    if (m_bRolledUp && IsCursorInside()) {
        m_bRolledUp = FALSE;
        SetWindowPos(nullptr, 0, 0, rect.Width(), m_nUnrolledHeight, nFlags);
    } else if (!m_bRolledUp && IsCursorOutside()) {
        m_bRolledUp = TRUE;
        m_nUnrolledHeight = rect.Height();
        SetWindowPos(nullptr, 0, 0, rect.Width(), rect.Height() - rectClient.Height(), nFlags);
    }
}

// --- Look

BOOL CZynMiniFrameWnd::UpdateFrameShadow(BOOL bShow)
{
    CZynSystemInfo& info = SystemInfo();
    const int nCorner = info.IsHighContrastMode() ? 1 : info.m_nMiniFrameCornerType;
    const BOOL bSystemCorners = info.SetWindowCornerType(m_hWnd, nCorner);
    CZynVisualManager* pManager = CZynVisualManager::GetInstance();
    pManager->ApplyDwmFrameColors(this, IsCaptionActive());
    if (bSystemCorners)
        return FALSE;
    if (pManager->IsFrameSkinned() && !m_pShadow && info.m_bFrameShadows) {
        const int nSize = CZynCommonTools::ScaleByDpi(m_bHostsToolbar ? 4 : 6, this);
        m_pShadow = std::make_unique<CZynFrameShadow>(this, FALSE);
        if (!m_pShadow->Create(CSize(nSize, nSize), 0, m_bHostsToolbar ? 75 : 100, 2.0, m_bHostsToolbar ? 0 : 0.65)) {
            m_pShadow.reset();
            return FALSE;
        }
        UpdateShadowColor();
    }
    if (m_pShadow && bShow) {
        m_pShadow->Reposition();
        m_pShadow->Show(TRUE);
    }
    return TRUE;
}

void CZynMiniFrameWnd::UpdateShadowColor()
{
    if (m_pShadow)
        m_pShadow->UpdateShadow(IsCaptionActive() ? COLORREF(-1) : RGB(192, 192, 192));
    CZynVisualManager::GetInstance()->ApplyDwmFrameColors(this, IsCaptionActive());
}

void CZynMiniFrameWnd::OnShowWindow(BOOL bShow, UINT nStatus)
{
    CWnd::OnShowWindow(bShow, nStatus);
    if (bShow)
        UpdateFrameShadow(TRUE);
    else
        m_pShadow.reset();
}

void CZynMiniFrameWnd::OnSettingChange(UINT uFlags, LPCTSTR lpszSection)
{
    CWnd::OnSettingChange(uFlags, lpszSection);
    RecalcCaptionHeight();
}

LRESULT CZynMiniFrameWnd::OnChangeVisualManager(WPARAM wParam, LPARAM lParam)
{
    CZynCommonTools::UpdateClassBackground(this);
    RecalcCaptionHeight();
    if (::IsWindow(m_hwndBar)) {
        ::SendMessageW(m_hwndBar, ZYLM_CHANGEVISUALMANAGER, wParam, lParam);
        if (::IsWindow(m_hwndBar))
            SendMessageToDescendants(m_hwndBar, ZYLM_CHANGEVISUALMANAGER, wParam, lParam, TRUE, TRUE);
    }
    m_pShadow.reset();
    UpdateFrameShadow(IsWindowVisible());
    SetWindowPos(nullptr, 0, 0, 0, 0, KeepPlace | SWP_FRAMECHANGED);
    RepositionCaptionButtons();
    RedrawWindow(nullptr, nullptr, RDW_FRAME | RDW_UPDATENOW | RDW_ALLCHILDREN | RDW_ERASE | RDW_INVALIDATE);
    return 0;
}

LRESULT CZynMiniFrameWnd::OnDpiChanged(WPARAM wParam, LPARAM lParam)
{
    const LRESULT lResult = Default();
    if (!CZynSystemInfo::IsPerMonitorDpiAwareV2())
        return lResult;
    SystemInfo().EnsureDpiMetrics(HIWORD(wParam));
    const CRect rect(reinterpret_cast<const RECT*>(lParam));
    SetWindowPos(nullptr, rect.left, rect.top, rect.Width(), rect.Height(), SWP_NOZORDER | SWP_NOACTIVATE);
    m_pShadow.reset();
    SendMessage(ZYLM_CHANGEVISUALMANAGER);
    return lResult;
}

// --- Saved state

void CZynMiniFrameWnd::Serialize(CArchive& ar)
{
    CWnd::Serialize(ar);
    if (ar.IsStoring()) {
        CRect rect;
        GetWindowRect(rect);
        if (IsMaximized())
            rect = m_rectRestore;
        if (m_bRolledUp)
            rect.bottom = rect.top + m_nUnrolledHeight;
        CWnd* pBar = GetControlBar();
        ar << (UsesNativeFrame() ? GetStyle() & ~DWORD(WS_CAPTION) : GetStyle());
        ar << rect << IsWindowVisible() << (pBar ? UINT(pBar->GetDlgCtrlID()) : 0u) << m_dwCaptionButtons << m_bPinned;
        return;
    }

    DWORD dwStyle, dwCaptionButtons;
    CRect rect;
    BOOL bVisible;
    ar >> dwStyle >> rect >> bVisible >> m_nLoadedBarID >> dwCaptionButtons >> m_bPinned;
    CFrameWnd* pFrame = CZynDockManager::GetLoadingFrame();
    if (!Create(u"", dwStyle & ~DWORD(WS_CHILD | WS_VISIBLE), rect, pFrame))
        AfxThrowArchiveException(CArchiveException::none);
    m_dwCaptionButtons = dwCaptionButtons;
    if (!CRect().IntersectRect(rect, CZynCommonTools::GetMonitorRectFromPoint(rect.TopLeft()))) {
        CZynCommonTools::AdjustRectToWorkArea(rect, TRUE);
        SetWindowPos(nullptr, rect.left, rect.top, 0, 0, SWP_NOSIZE | SWP_NOZORDER | SWP_NOACTIVATE);
    }
    if (bVisible)
        ShowWindow(SW_SHOWNOACTIVATE);
}

void CZynMiniFrameWnd::RestoreLoadedBars(CZynDockManager* pDockManager)
{
    CWnd* pDockSite = GetDockSite();
    auto* pBar =
        m_nLoadedBarID ? dynamic_cast<CZynControlBar*>(pDockManager->FindBarById(m_nLoadedBarID, TRUE)) : nullptr;
    if (!pBar || !pBar->CanFloat() || !AfxGetSafeHwnd(pBar) || !pDockSite) {
        DestroyWindow();
        return;
    }
    auto* pPane = dynamic_cast<CZynDockingControlBar*>(pBar);
    if (pBar->IsTabbed()) {
        CZynBaseTabbedBar* pTabbedBar = pBar->GetParentTabbedBar();
        pBar->SetParent(pDockSite);
        if (pTabbedBar)
            pTabbedBar->RemoveControlBar(pBar);
        if (pPane)
            pPane->EnableGripper(TRUE);
        pBar->ShowWindow(SW_SHOWNOACTIVATE);
    }
    if (pPane && pPane->IsAutoHideMode())
        pPane->SetAutoHideMode(FALSE, CBRS_ALIGN_ANY, nullptr, TRUE);
    const DWORD dwCaptionButtons = m_dwCaptionButtons;
    if (CZynMiniFrameWnd* pOldFrame = pBar->GetParentMiniFrame(TRUE))
        pOldFrame->RemoveControlBar(pBar, FALSE, FALSE);
    else
        pBar->UndockControlBar(TRUE);
    CWnd* pOldParent = pBar->GetParent();
    pBar->SetParent(this);
    pBar->SetParentDockBar(nullptr);
    pBar->OnAfterChangeParent(pOldParent);
    pBar->SetCurrentBarStyle(pBar->GetCurrentBarStyle() | CBRS_FLOATING);
    AddControlBar(pBar);

    CRect rect;
    GetClientRect(rect);
    pBar->SetWindowPos(&wndTop, 0, 0, rect.Width(), rect.Height(), SWP_NOACTIVATE, nullptr);
    if (CZynToolBar* pToolBar = GetHostedToolBar()) {
        pToolBar->SizeToolBar(rect.Width());
        SizeToControlBar();
    }
    SetWindowPos(nullptr, 0, 0, 0, 0, KeepPlace | SWP_FRAMECHANGED);
    pBar->ShowControlBar(pBar->GetRecentVisibleState(), FALSE, FALSE);
    SetCaptionButtons(dwCaptionButtons);
    RecalcLayout();
}

BOOL CZynMiniFrameWnd::SaveState(LPCTSTR lpszProfileName, UINT)
{
    Restore();
    CZynControlBar* pBar = GetHostedBar();
    return !pBar || pBar->SaveState(lpszProfileName);
}

BOOL CZynMiniFrameWnd::LoadState(LPCTSTR lpszProfileName, UINT)
{
    CZynControlBar* pBar = GetHostedBar();
    return !pBar || pBar->LoadState(lpszProfileName);
}
