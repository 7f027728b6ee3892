#include "bars/ZynBaseControlBar.h"

#include "bars/ZynBaseTabbedBar.h"
#include "bars/ZynDockingCBWrapper.h"
#include "bars/ZynMiniFrameWnd.h"
#include "bars/docking/ZynDockBar.h"
#include "bars/docking/ZynDockBarRow.h"
#include "bars/docking/ZynDockManager.h"
#include "core/ZynClassTests.h"
#include "core/ZynCommonTools.h"
#include "core/ZynMessages.h"
#include "core/ZynRegistry.h"
#include "drawing/ZynPaintDC.h"
#include "frames/ZynLibraryFrame.h"
#include "menus/ZynBaseTabWnd.h"
#include "theme/ZynVisualManager.h"

IMPLEMENT_DYNAMIC(CZynBaseControlBar, CZynWnd)

BEGIN_MESSAGE_MAP(CZynBaseControlBar, CZynWnd)
ON_WM_PAINT()
ON_WM_ERASEBKGND()
ON_WM_SETTINGCHANGE()
ON_MESSAGE(WM_IDLEUPDATECMDUI, &CZynBaseControlBar::OnIdleUpdateCmdUI)
ON_MESSAGE(WM_HELPHITTEST, &CZynBaseControlBar::OnHelpHitTest)
ON_MESSAGE(WM_INITDIALOG, &CZynBaseControlBar::OnInitDialogMessage)
ON_MESSAGE(WM_SETICON, &CZynBaseControlBar::OnSetIcon)
ON_MESSAGE(WM_PRINT, &CZynBaseControlBar::OnPrint)
ON_MESSAGE(WM_PRINTCLIENT, &CZynBaseControlBar::OnPrintClient)
END_MESSAGE_MAP()

CZynBaseControlBar::~CZynBaseControlBar()
{
    DestroyThemedIcons();
}

void CZynBaseControlBar::DestroyThemedIcons()
{
    for (HICON* pIcon : {&m_hThemedIcon, &m_hThemedLargeIcon}) {
        if (*pIcon)
            DestroyIcon(*pIcon);
        *pIcon = nullptr;
    }
}

BOOL CZynBaseControlBar::IsParentDialog() const
{
    CWnd* pParent = GetSafeHwnd() ? GetParent() : nullptr;
    return pParent && pParent->IsKindOf(RUNTIME_CLASS(CDialog));
}

BOOL CZynBaseControlBar::IsHorizontal() const
{
    return (GetCurrentAlignment() & (CBRS_ALIGN_TOP | CBRS_ALIGN_BOTTOM)) != 0;
}

BOOL CZynBaseControlBar::IsDocked() const
{
    CZynMiniFrameWnd* pMiniFrame = GetParentMiniFrame();
    return !pMiniFrame || pMiniFrame->GetControlBarCount() != 1;
}

BOOL CZynBaseControlBar::IsTabbed() const
{
    return GetSafeHwnd() && DYNAMIC_DOWNCAST(CZynBaseTabWnd, GetParent());
}

BOOL CZynBaseControlBar::IsVisible() const
{
    if (!GetSafeHwnd())
        return FALSE;
    if (!IsTabbed())
        return CZynDockManager::IsRestoringLayout() ? m_bRecentVisible : (GetStyle() & WS_VISIBLE) != 0;
    HWND hwndTab;
    CZynBaseTabWnd* pTabWnd = GetParentTabWnd(hwndTab);
    if (!pTabWnd || !pTabWnd->IsWindowVisible())
        return FALSE;
    int nTab = pTabWnd->GetTabFromHwnd(hwndTab);
    return nTab >= 0 && pTabWnd->IsTabVisible(nTab);
}

CFrameWnd* CZynBaseControlBar::GetDockSiteFrameWnd() const
{
    if (!m_pDockSite && GetSafeHwnd()) {
        CWnd* pParent = GetParent();
        if (pParent && (pParent->IsKindOf(RUNTIME_CLASS(CDialog)) || IsOfClass(pParent, "CZynAppBarWnd")) &&
            pParent == AfxGetMainWnd())
            CZynCommonTools::m_bDialogApp = TRUE;
    }
    return m_pDockSite;
}

int CZynBaseControlBar::GetDockingMode() const
{
    return m_nDockingMode ? m_nDockingMode : m_nDefaultDockingMode;
}

HICON CZynBaseControlBar::GetBarIcon(BOOL bLarge)
{
    HICON hIcon = GetSafeHwnd() ? GetIcon(bLarge) : nullptr;
    if (!hIcon || !CZynVisualManager::GetInstance()->UseThemedIcons())
        return hIcon;
    HICON& hThemed = bLarge ? m_hThemedLargeIcon : m_hThemedIcon;
    if (!hThemed)
        hThemed = CZynCommonTools::CreateGrayIcon(hIcon);
    return hThemed ? hThemed : hIcon;
}

BOOL CZynBaseControlBar::CanFloat() const
{
    if (IsTabbed()) {
        HWND hwndTab;
        CZynBaseTabWnd* pTabWnd = GetParentTabWnd(hwndTab);
        int nTab = pTabWnd ? pTabWnd->GetTabFromHwnd(hwndTab) : -1;
        if (nTab >= 0)
            return pTabWnd->IsTabDetachable(nTab);
    }
    return (m_dwControlBarStyle & ZYN_BAR_FLOAT) != 0;
}

void CZynBaseControlBar::SetBarAlignment(DWORD dwAlignment)
{
    m_dwBarStyle = (m_dwBarStyle & ~DWORD(CBRS_ALIGN_ANY)) | dwAlignment;
}

void CZynBaseControlBar::ShowControlBar(BOOL bShow, BOOL bDelay, BOOL bActivate)
{
    if (!GetSafeHwnd())
        return;
    HWND hwnd = m_hWnd;
    int nCmdShow = bShow ? SW_SHOWNOACTIVATE : SW_HIDE;
    CZynBaseTabbedBar* pTabbedBar = GetParentTabbedBar();
    HWND hwndTab;
    if (IsFloating() && !IsTabbed()) {
        CZynMiniFrameWnd* pMiniFrame = GetParentMiniFrame();
        HWND hwndFrame = AfxGetSafeHwnd(pMiniFrame);
        ShowWindow(nCmdShow);
        if (::IsWindow(hwndFrame)) {
            ::ShowWindow(hwndFrame, nCmdShow);
            PostMessageW(hwndFrame, ZYNMSG_CHECKEMPTYMINIFRAME, 0, 0);
        }
    } else if (m_pParentDockBar) {
        m_pParentDockBar->ShowBarInRow(this, bShow, bDelay, bActivate);
    } else if (pTabbedBar) {
        BOOL bOnlyTab = bShow && !pTabbedBar->IsWindowVisible() && pTabbedBar->GetTabsNum() > 1;
        pTabbedBar->ShowTab(this, bShow, bDelay, bActivate);
        if (bOnlyTab || !::IsWindow(hwnd))
            return;
        if (pTabbedBar->GetVisibleTabsNum() == 0)
            pTabbedBar->ShowControlBar(bShow, bDelay, bActivate);
    } else if (CZynBaseTabWnd* pTabWnd = GetParentTabWnd(hwndTab)) {
        pTabWnd->ShowTab(pTabWnd->GetTabFromHwnd(hwndTab), bShow, !bDelay, FALSE);
    } else {
        ShowWindow(nCmdShow);
        if (!bDelay && ::IsWindow(hwnd))
            AdjustDockingLayout();
    }
    if (::IsWindow(hwnd) && m_pDockBarRow)
        m_pDockBarRow->FixLayout(nullptr);
}

CZynMiniFrameWnd* CZynBaseControlBar::GetParentMiniFrame(BOOL) const
{
    for (CWnd* pWnd = GetSafeHwnd() ? GetParent() : nullptr; pWnd; pWnd = pWnd->GetParent())
        if (auto* pMiniFrame = DYNAMIC_DOWNCAST(CZynMiniFrameWnd, pWnd))
            return pMiniFrame;
    return nullptr;
}

CString CZynBaseControlBar::GetStateKey(LPCTSTR lpszSection, LPCTSTR lpszKeyName, LPCTSTR lpszProfileName, int nIndex,
                                        UINT uiID) const
{
    CString strKey;
    if (nIndex == -1)
        nIndex = GetSafeHwnd() ? GetDlgCtrlID() : -1;
    strKey.Format(u"%s%s-%d", LPCTSTR(GetRegistryPath(lpszSection, lpszProfileName)), lpszKeyName, nIndex);
    if (uiID != UINT(-1))
        strKey.AppendFormat(u"%x", uiID);
    return strKey;
}

BOOL CZynBaseControlBar::LoadState(LPCTSTR lpszProfileName, int nIndex, UINT uiID)
{
    CZynRegistryHolder holder;
    CZynRegistry& registry = holder.GetRegistry(FALSE, TRUE);
    if (!registry.Open(GetStateKey(u"ZynBaseControlBars", u"ZynBaseControlBar", lpszProfileName, nIndex, uiID)))
        return FALSE;
    registry.Read(u"IsVisible", m_bRecentVisible);
    m_bRestoredFromRegistry = TRUE;
    DestroyThemedIcons();
    return TRUE;
}

BOOL CZynBaseControlBar::SaveState(LPCTSTR lpszProfileName, int nIndex, UINT uiID)
{
    CZynRegistryHolder holder;
    CZynRegistry& registry = holder.GetRegistry();
    return registry.CreateKey(
               GetStateKey(u"ZynBaseControlBars", u"ZynBaseControlBar", lpszProfileName, nIndex, uiID)) &&
           registry.Write(u"IsVisible", IsVisible());
}

HDWP CZynBaseControlBar::MoveWindow(CRect rect, BOOL bRepaint, HDWP hdwp)
{
    CWnd* pReference = GetParentMiniFrame();
    if (!pReference)
        pReference = GetParent();
    CRect rectNow;
    GetWindowRect(rectNow);
    if (pReference)
        pReference->ScreenToClient(rectNow);
    if (rect == rectNow)
        return hdwp;
    if (!hdwp) {
        CWnd::MoveWindow(rect, bRepaint);
        return nullptr;
    }
    return DeferWindowPos(hdwp, m_hWnd, nullptr, rect.left, rect.top, rect.Width(), rect.Height(),
                          SWP_NOACTIVATE | SWP_NOZORDER);
}

HDWP CZynBaseControlBar::SetWindowPos(const CWnd* pInsertAfter, int x, int y, int cx, int cy, UINT nFlags, HDWP hdwp)
{
    if (!hdwp) {
        CWnd::SetWindowPos(pInsertAfter, x, y, cx, cy, nFlags);
        return nullptr;
    }
    HDWP hNew = DeferWindowPos(hdwp, m_hWnd, AfxGetSafeHwnd(pInsertAfter), x, y, cx, cy, nFlags);
    if (hNew)
        return hNew;
    SetWindowPos(pInsertAfter, x, y, cx, cy, nFlags, nullptr);
    return hdwp;
}

void CZynBaseControlBar::CopyState(CZynBaseControlBar* pBar)
{
    m_dwEnabledAlignment = pBar->m_dwEnabledAlignment;
    m_bRecentVisible = pBar->m_bRecentVisible;
    m_bRestoredFromRegistry = pBar->m_bRestoredFromRegistry;
    m_pDockSite = pBar->m_pDockSite;
    m_rectBar = pBar->m_rectBar;
    m_dwBarStyle = pBar->m_dwBarStyle;
    m_dwControlBarStyle = pBar->m_dwControlBarStyle;
    m_bInDialog = pBar->UsesDialogColors();
}

BOOL CZynBaseControlBar::OnShowControlBarMenu(CWnd* pFrame, CPoint point)
{
    if (!AfxGetSafeHwnd(pFrame) ||
        !pFrame->SendMessage(ZYLTOOLBAR_POPUPMENU, WPARAM(AfxGetSafeHwnd(this)), MAKELPARAM(point.x, point.y)))
        return FALSE;
    CZynDockManager* pDockManager = CZynCommonTools::GetDockManager(GetParentFrame());
    return pDockManager && pDockManager->ShowBarsMenu(point);
}

BOOL CZynBaseControlBar::CreateBarWindow(DWORD dwExStyle, LPCTSTR lpszClassName, LPCTSTR lpszWindowName, DWORD dwStyle,
                                         const RECT& rect, CWnd* pParentWnd, UINT nID, DWORD dwOptions,
                                         CCreateContext* pContext)
{
    m_bInDialog = pParentWnd && pParentWnd->IsKindOf(RUNTIME_CLASS(CDialog));
    m_dwBarStyle |= dwStyle;
    m_dwControlBarStyle = dwOptions;
    if (m_lpszTemplate) {
        CREATESTRUCT create{};
        create.lpszName = lpszWindowName;
        create.style = dwStyle | WS_CHILD;
        create.hMenu = HMENU(UINT_PTR(nID));
        create.hInstance = AfxGetInstanceHandle();
        create.hwndParent = AfxGetSafeHwnd(pParentWnd);
        if (!PreCreateWindow(create) || !CreateDlg(m_lpszTemplate, pParentWnd))
            return FALSE;
        SetClassLongPtrW(m_hWnd, GCLP_HBRBACKGROUND, LONG_PTR(GetSysColorBrush(COLOR_BTNFACE)));
        SetDlgCtrlID(nID);
        CRect rectWindow;
        GetWindowRect(rectWindow);
        m_sizeTemplate = rectWindow.Size();
    } else if (!CWnd::CreateEx(dwExStyle, lpszClassName, lpszWindowName, dwStyle, rect, pParentWnd, nID, pContext)) {
        return FALSE;
    }
    m_pDockSite = pParentWnd && pParentWnd->IsFrameWnd() ? static_cast<CFrameWnd*>(pParentWnd)
                                                         : CZynSystemInfo::FindParentFrame(pParentWnd);
    m_bInDialog = IsParentDialog();
    return TRUE;
}

CSize CZynBaseControlBar::CalcFixedLayout(BOOL bStretch, BOOL bHorz)
{
    return CSize(bStretch && bHorz ? 32767 : 0, bStretch && !bHorz ? 32767 : 0);
}

void CZynBaseControlBar::DoPaint(CDC* pDC)
{
    CRect rectClient, rectClip;
    GetClientRect(rectClient);
    pDC->GetClipBox(rectClip);
    CZynVisualManager::GetInstance()->DrawBarBackground(pDC, this, rectClient, rectClip, FALSE);
}

BOOL CZynBaseControlBar::AdjustDockingLayout(HDWP hdwp)
{
    if (CZynMiniFrameWnd* pMiniFrame = GetParentMiniFrame())
        pMiniFrame->RecalcLayout();
    else if (CZynLibraryFrame* pFrame = CZynLibraryFrame::Of(GetDockSiteFrameWnd());
             pFrame && !CZynCommonTools::m_bDialogApp)
        pFrame->AdjustDockingLayout(hdwp);
    return TRUE;
}

CFont* CZynBaseControlBar::SelectDefaultFont(CDC* pDC)
{
    if (m_hFont && GetObjectType(m_hFont) == OBJ_FONT)
        return static_cast<CFont*>(pDC->SelectObject(CFont::FromHandle(m_hFont)));
    return pDC->SelectObject(m_bInDialog ? CZynCommonTools::GetDefaultGuiFont(this)
                                         : CZynCommonTools::GetRegularFont(this));
}

void CZynBaseControlBar::OnDrawCaptionText(CDC* pDC, const CString& strText, CRect rect)
{
    pDC->DrawText(strText, rect, DT_SINGLELINE | DT_VCENTER | DT_END_ELLIPSIS);
}

// --- Neighbours

CZynBaseTabWnd* CZynBaseControlBar::GetParentTabWnd(HWND& hwndTab) const
{
    hwndTab = m_hWnd;
    CWnd* pParent = GetSafeHwnd() ? GetParent() : nullptr;
    if (DYNAMIC_DOWNCAST(CZynDockingCBWrapper, pParent)) {
        hwndTab = pParent->m_hWnd;
        pParent = pParent->GetParent();
    }
    if (auto* pTabbedBar = DYNAMIC_DOWNCAST(CZynBaseTabbedBar, pParent))
        return pTabbedBar->GetTabWnd();
    return DYNAMIC_DOWNCAST(CZynBaseTabWnd, pParent);
}

CZynBaseTabWnd* CZynBaseControlBar::GetParentTabWnd() const
{
    HWND hwndTab;
    return GetParentTabWnd(hwndTab);
}

CZynBaseTabbedBar* CZynBaseControlBar::GetParentTabbedBar() const
{
    CZynBaseTabWnd* pTabWnd = GetParentTabWnd();
    return pTabWnd ? DYNAMIC_DOWNCAST(CZynBaseTabbedBar, pTabWnd->GetParent()) : nullptr;
}

CZynDockManager* CZynBaseControlBar::GetDockSiteManager() const
{
    CZynLibraryFrame* pFrame = CZynLibraryFrame::Of(GetDockSiteFrameWnd());
    return pFrame && !CZynCommonTools::m_bDialogApp ? pFrame->GetDockManager() : nullptr;
}

void CZynBaseControlBar::AddToDockSite(CZynBaseControlBar* pBar, BOOL bAtTail)
{
    if (CZynDockManager* pManager = GetDockSiteManager())
        pManager->AddControlBar(pBar, bAtTail);
}

void CZynBaseControlBar::TakeOutOfDockManager(CZynBaseControlBar* pBar, BOOL bDestroy, BOOL bAdjustLayout,
                                              BOOL bAutoHide, CZynBaseControlBar* pReplacement)
{
    if (CZynDockManager* pManager = GetDockSiteManager())
        pManager->RemoveControlBar(pBar, bDestroy, bAdjustLayout, bAutoHide, pReplacement);
}

BOOL CZynBaseControlBar::IsPointNearDockSite(CPoint point, DWORD& dwAlignment, BOOL& bOuterEdge) const
{
    dwAlignment = 0;
    bOuterEdge = FALSE;
    CZynDockManager* pManager = GetDockSiteManager();
    return !pManager || pManager->IsPointNearDockSite(point, dwAlignment, bOuterEdge);
}

CZynBaseControlBar* CZynBaseControlBar::ControlBarFromPoint(CPoint point, int nSensitivity, BOOL bExact,
                                                            CRuntimeClass* pClass) const
{
    CZynDockManager* pManager = GetDockSiteManager();
    return pManager ? pManager->BarFromPoint(point, nSensitivity, bExact, pClass) : nullptr;
}

BOOL CZynBaseControlBar::InsertIntoDockSite(CZynBaseControlBar* pBar, CZynBaseControlBar* pTarget, BOOL bAfter)
{
    CZynDockManager* pManager = GetDockSiteManager();
    return !pManager || pManager->InsertControlBar(pBar, pTarget, bAfter);
}

void CZynBaseControlBar::DockAtDockSite(CZynBaseControlBar* pBar, BOOL bUseDockSite)
{
    CFrameWnd* pFrame = bUseDockSite ? GetDockSiteFrameWnd() : CZynSystemInfo::FindParentFrame(this);
    if (CZynLibraryFrame* pLibraryFrame = CZynLibraryFrame::Of(pFrame))
        pLibraryFrame->GetDockManager()->DockControlBar(pBar);
}

// --- Messages

void CZynBaseControlBar::Serialize(CArchive& ar)
{
    if (ar.IsStoring()) {
        ar << GetCurrentAlignment() << IsVisible();
    } else {
        DWORD dwAlignment = 0;
        ar >> dwAlignment >> m_bRecentVisible;
        m_dwBarStyle |= dwAlignment;
    }
}

BOOL CZynBaseControlBar::PreTranslateMessage(MSG* pMsg)
{
    if (CZynWnd::PreTranslateMessage(pMsg))
        return TRUE;
    CFrameWnd* pTop = GetTopLevelFrame();
    if (pTop && pTop->m_bHelpMode)
        return FALSE;
    CWnd* pOwner = GetOwner();
    CFrameWnd* pFrame = pOwner && pOwner->IsFrameWnd() ? static_cast<CFrameWnd*>(pOwner)
                                                       : CZynSystemInfo::FindParentFrame(pOwner ? pOwner : GetParent());
    while (pFrame) {
        HWND hwndFrame = pFrame->GetSafeHwnd();
        if (pFrame->PreTranslateMessage(pMsg))
            return TRUE;
        if (!::IsWindow(hwndFrame))
            break;
        pFrame = pFrame->GetParentFrame();
    }
    return ::IsWindow(m_hWnd) && PreTranslateInput(pMsg);
}

// A tooltip's question that nobody answered.
static BOOL LacksTipText(const NMHDR* pNMHDR)
{
    if (int(pNMHDR->code) != int(TTN_NEEDTEXTW))
        return FALSE;
    auto* pText = reinterpret_cast<const NMTTDISPINFO*>(pNMHDR);
    return !pText->hinst && (!pText->lpszText || !*pText->lpszText);
}

LRESULT CZynBaseControlBar::WindowProc(UINT message, WPARAM wParam, LPARAM lParam)
{
    // What the bar's controls report is first the bar's business, then its owner's.
    switch (message) {
    case WM_DRAWITEM:
    case WM_MEASUREITEM:
    case WM_DELETEITEM:
    case WM_VKEYTOITEM:
    case WM_CHARTOITEM:
    case WM_COMPAREITEM:
    case WM_NOTIFY:
    case WM_COMMAND: {
        LRESULT lResult = 0;
        if (OnWndMsg(message, wParam, lParam, &lResult))
            return lResult;
        CWnd* pOwner = GetSafeHwnd() ? GetOwner() : nullptr;
        if (!pOwner)
            break;
        lResult = pOwner->SendMessage(message, wParam, lParam);
        if (message != WM_NOTIFY || !LacksTipText(reinterpret_cast<NMHDR*>(lParam)))
            return lResult;
        break;
    }
    default: break;
    }
    return CZynWnd::WindowProc(message, wParam, lParam);
}

static CCriticalSection& PaintSection()
{
    static CCriticalSection section;
    return section;
}

CZynBaseControlBar::PaintLock::PaintLock() : m_bLocked(m_bSerializePaint)
{
    if (m_bLocked)
        PaintSection().Lock();
}

CZynBaseControlBar::PaintLock::~PaintLock()
{
    if (m_bLocked)
        PaintSection().Unlock();
}

void CZynBaseControlBar::OnPaint()
{
    PaintLock lock;
    CZynPaintDC dc(this);
    if (GetStyle() & WS_VISIBLE)
        DoPaint(&dc);
}

void CZynBaseControlBar::OnSettingChange(UINT uFlags, LPCTSTR lpszSection)
{
    CZynWnd::OnSettingChange(uFlags, lpszSection);
}

LRESULT CZynBaseControlBar::OnIdleUpdateCmdUI(WPARAM wParam, LPARAM)
{
    if (!IsWindowVisible() || (m_pParentDockBar && !m_pParentDockBar->IsWindowVisible()))
        return 0;
    CWnd* pOwner = GetOwner();
    CFrameWnd* pTarget =
        pOwner && pOwner->IsFrameWnd() ? static_cast<CFrameWnd*>(pOwner) : CZynSystemInfo::FindParentFrame(this);
    if (pTarget)
        OnUpdateCmdUI(pTarget, BOOL(wParam));
    return 0;
}

LRESULT CZynBaseControlBar::OnHelpHitTest(WPARAM, LPARAM lParam)
{
    INT_PTR nTool = OnToolHitTest(CPoint(DWORD(lParam)), nullptr);
    if (nTool != -1)
        return 0x10000 + nTool;
    WORD wID = LOWORD(GetDlgCtrlID());
    return wID ? 0x50000 + wID : 0;
}

LRESULT CZynBaseControlBar::OnInitDialogMessage(WPARAM, LPARAM)
{
    Default();
    if (m_lpszTemplate && !ExecuteDlgInit(m_lpszTemplate))
        return FALSE;
    return UpdateData(FALSE);
}

LRESULT CZynBaseControlBar::OnSetIcon(WPARAM, LPARAM)
{
    CSize sizeOld = CZynCommonTools::GetIconSize(GetIcon(FALSE));
    LRESULT lResult = Default();
    DestroyThemedIcons();
    HICON hIcon = GetIcon(FALSE);
    BOOL bSizeChanged = CZynCommonTools::GetIconSize(hIcon) != sizeOld;
    HWND hwndTab;
    if (CZynBaseTabWnd* pTabWnd = GetParentTabWnd(hwndTab)) {
        int nTab = pTabWnd->GetTabFromHwnd(hwndTab);
        pTabWnd->SetTabHicon(nTab, hIcon);
        CRect rectTab;
        if (bSizeChanged) {
            pTabWnd->RecalcTabsHeight();
            pTabWnd->RecalcLayout();
            pTabWnd->RedrawWindow();
        } else if (pTabWnd->GetTabRect(nTab, rectTab)) {
            pTabWnd->RedrawWindow(rectTab, nullptr, RDW_UPDATENOW | RDW_ERASE | RDW_INVALIDATE);
        }
    }
    if (IsAutoHideMode())
        OnAutoHideStateChanged(bSizeChanged);
    return lResult;
}

LRESULT CZynBaseControlBar::OnPrint(WPARAM wParam, LPARAM lParam)
{
    if (lParam & PRF_NONCLIENT)
        DoNcPaint(CDC::FromHandle(HDC(wParam)));
    return Default();
}

LRESULT CZynBaseControlBar::OnPrintClient(WPARAM wParam, LPARAM lParam)
{
    if (lParam & PRF_ERASEBKGND)
        SendMessage(WM_ERASEBKGND, wParam);
    if (lParam & PRF_CLIENT)
        DoPaint(CDC::FromHandle(HDC(wParam)));
    return Default();
}
