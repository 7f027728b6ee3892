#include "frames/ZynFrameWnd.h"

#include "bars/ZynBaseControlBar.h"
#include "bars/ZynSlider.h"
#include "bars/docking/ZynDockManager.h"
#include "bars/toolbars/ZynToolBar.h"
#include "core/ZynClassTests.h"
#include "core/ZynCommonTools.h"
#include "core/ZynMessages.h"
#include "core/ZynSystemInfo.h"
#include "core/ZynUILanguageManager.h"
#include "core/ZynValueScope.h"
#include "core/ZynWinApp.h"
#include "frames/ZynFrameShadow.h"
#include "menus/ZynPopupMenu.h"
#include "theme/ZynVisualManager.h"

IMPLEMENT_DYNCREATE(CZynFrameWnd, CFrameWnd)

BEGIN_MESSAGE_MAP(CZynFrameWnd, CFrameWnd)
ON_WM_CREATE()
ON_WM_CLOSE()
ON_WM_DESTROY()
ON_WM_ACTIVATE()
ON_WM_ACTIVATEAPP()
ON_WM_MENUCHAR()
ON_WM_SIZE()
ON_WM_SIZING()
ON_MESSAGE(WM_EXITSIZEMOVE, &CZynFrameWnd::OnExitSizeMove)
ON_WM_GETMINMAXINFO()
ON_WM_WINDOWPOSCHANGING()
ON_WM_WINDOWPOSCHANGED()
ON_WM_NCPAINT()
ON_WM_NCACTIVATE()
ON_WM_NCMOUSEMOVE()
ON_WM_NCHITTEST()
ON_WM_NCCALCSIZE()
ON_WM_STYLECHANGING()
ON_WM_STYLECHANGED()
ON_MESSAGE(WM_SETTEXT, &CZynFrameWnd::OnSetText)
ON_MESSAGE(WM_DWMCOMPOSITIONCHANGED, &CZynFrameWnd::OnCompositionChanged)
ON_MESSAGE(WM_NCMOUSELEAVE, &CZynFrameWnd::OnMouseLeave)
ON_MESSAGE(WM_MOUSELEAVE, &CZynFrameWnd::OnMouseLeave)
ON_MESSAGE(WM_GETOBJECT, &CZynFrameWnd::OnGetObject)
ON_WM_SYSCOMMAND()
ON_WM_ENABLE()
ON_WM_SETTINGCHANGE()
ON_WM_SYSCOLORCHANGE()
ON_MESSAGE(WM_IDLEUPDATECMDUI, &CZynFrameWnd::OnIdleUpdateCmdUI)
ON_MESSAGE(WM_DPICHANGED, &CZynFrameWnd::OnDpiChanged)
ON_MESSAGE(WM_THEMECHANGED, &CZynFrameWnd::OnThemeChanged)
ON_REGISTERED_MESSAGE(ZYLM_CHANGEVISUALMANAGER, &CZynFrameWnd::OnChangeVisualManager)
ON_REGISTERED_MESSAGE(ZYLM_ON_CONTROLBAR_DPI_CHANGED, &CZynFrameWnd::OnControlBarDpiChanged)
ON_UPDATE_COMMAND_UI(ID_VIEW_TOOLBAR, &CZynFrameWnd::OnUpdateControlBarMenu)
ON_UPDATE_COMMAND_UI(ID_VIEW_STATUS_BAR, &CZynFrameWnd::OnUpdateControlBarMenu)
ON_UPDATE_COMMAND_UI(ID_VIEW_REBAR, &CZynFrameWnd::OnUpdateControlBarMenu)
ON_COMMAND_EX(ID_VIEW_TOOLBAR, &CZynFrameWnd::OnBarCheck)
ON_COMMAND_EX(ID_VIEW_STATUS_BAR, &CZynFrameWnd::OnBarCheck)
ON_COMMAND_EX(ID_VIEW_REBAR, &CZynFrameWnd::OnBarCheck)
END_MESSAGE_MAP()

CZynFrameWnd::CZynFrameWnd() : m_Support(this), m_pDockManager(std::make_unique<CZynDockManager>()) {}

CZynFrameWnd::~CZynFrameWnd() = default;

// --- Life

BOOL CZynFrameWnd::PreCreateWindow(CREATESTRUCT& cs)
{
    m_pDockManager->Create(this);
    m_Support.RestorePosition(cs);
    return CFrameWnd::PreCreateWindow(cs);
}

BOOL CZynFrameWnd::LoadFrame(UINT nIDResource, DWORD dwDefaultStyle, CWnd* pParentWnd, CCreateContext* pContext)
{
    CZynValueScope<BOOL> loading(m_Support.m_bLoadingFrame, TRUE);
    m_Support.m_nResourceId = nIDResource;
    m_Support.LoadToolbarParameters();
    if (!CFrameWnd::LoadFrame(nIDResource, dwDefaultStyle, pParentWnd, pContext))
        return FALSE;
    m_Support.OnLoadFrame();
    return TRUE;
}

int CZynFrameWnd::OnCreate(LPCREATESTRUCT lpCreateStruct)
{
    if (CFrameWnd::OnCreate(lpCreateStruct) == -1)
        return -1;
    SystemInfo().m_bRTL = (GetExStyle() & WS_EX_LAYOUTRTL) != 0;
    CZynImageStrip::SetRTL(SystemInfo().m_bRTL);
    m_Support.RememberStyles();
    CZynFrameSupport::AddFrame(this);
    m_Support.LoadBarIcons(this);
    ApplyTheme();
    return 0;
}

void CZynFrameWnd::ActivateFrame(int nCmdShow)
{
    BOOL first = !IsWindowVisible() && nCmdShow != SW_HIDE;
    CZynValueScope<BOOL> loading(m_Support.m_bLoadingFrame, first || m_Support.m_bLoadingFrame);
    CFrameWnd::ActivateFrame(nCmdShow);
}

void CZynFrameWnd::OnClose()
{
    if (IsPrintPreview()) { // only the preview closes
        if (CView* view = GetActiveView())
            view->SendMessage(WM_COMMAND, AFX_ID_PREVIEW_CLOSE);
        return;
    }
    HWND frame = m_hWnd;
    m_bClosing = TRUE;
    m_Support.OnCloseFrame();
    CFrameWnd::OnClose();
    if (FromHandlePermanent(frame) == this)
        m_bClosing = FALSE;
}

void CZynFrameWnd::OnDestroy()
{
    if (m_bInDestroy)
        return;
    m_bInDestroy = TRUE;
    if (m_hAccelTable)
        ::DestroyAcceleratorTable(std::exchange(m_hAccelTable, nullptr));
    // Bars go before the sliders beside them.
    std::vector<HWND> bars, sliders;
    for (HWND child = ::GetWindow(m_hWnd, GW_CHILD); child; child = ::GetWindow(child, GW_HWNDNEXT)) {
        BOOL slider = IsOfClass(FromHandlePermanent(child), "CZynSlider");
        (slider ? sliders : bars).push_back(child);
    }
    bars.insert(bars.end(), sliders.begin(), sliders.end());
    for (HWND child : bars) {
        if (::IsWindow(child) && ::GetParent(child) == m_hWnd)
            ::DestroyWindow(child);
    }
    m_Support.OnDestroyFrame();
    CZynFrameSupport::RemoveFrame(this);
    CFrameWnd::OnDestroy();
}

// --- Layout

void CZynFrameWnd::AdjustDockingLayout(HDWP hdwp)
{
    if (m_pDockManager->IsInLayout() || !GetSafeHwnd())
        return;
    m_pDockManager->AdjustDockingLayout(hdwp);
    AdjustClientArea();
}

void CZynFrameWnd::AdjustClientArea()
{
    CWnd* view = GetDlgItem(AFX_IDW_PANE_FIRST);
    if (!view)
        return;
    CRect rect = m_pDockManager->GetClientBounds();
    rect.DeflateRect(m_rectBorder);
    DWORD clip = WS_CLIPSIBLINGS | (IsOfClass(view, {"CSplitterWnd", "CFormView"}) ? 0 : WS_CLIPCHILDREN);
    view->ModifyStyle(0, clip);
    view->SetWindowPos(&CWnd::wndBottom, rect.left, rect.top, rect.Width(), rect.Height(), SWP_NOACTIVATE);
}

void CZynFrameWnd::RecalcLayout(BOOL bNotify)
{
    if (m_bInRecalcLayout || !GetSafeHwnd())
        return;
    HWND frame = m_hWnd;
    m_bInRecalcLayout = TRUE;
    m_nIdleFlags &= ~UINT(idleLayout | idleNotify);
    if (!IsIconic()) {
        m_pDockManager->RecalcLayout(bNotify);
        if (::IsWindow(frame))
            AdjustClientArea();
    }
    if (FromHandlePermanent(frame) == this)
        m_bInRecalcLayout = FALSE;
}

void CZynFrameWnd::OnSize(UINT nType, int cx, int cy)
{
    HWND frame = m_hWnd;
    m_bMinimized = nType == SIZE_MINIMIZED;
    CRect window;
    GetWindowRect(window);
    WINDOWPOS position{m_hWnd, nullptr, window.left, window.top, window.Width(), window.Height(), SWP_FRAMECHANGED};
    m_Support.OnFramePosChanged(&position);
    m_Support.UpdateCaption();
    m_pDockManager->HideMiniFrames(!m_bMinimized);

    BOOL maximized = nType == SIZE_MAXIMIZED;
    if (m_bMinimized || maximized || m_bMaximized) {
        CFrameWnd::OnSize(nType, cx, cy);
        if (!m_bMinimized && FromHandlePermanent(frame) == this) {
            RecalcLayout();
            m_bMaximized = maximized;
        }
        return;
    }
    m_pDockManager->SuspendLayout(TRUE);
    CFrameWnd::OnSize(nType, cx, cy);
    if (FromHandlePermanent(frame) != this)
        return;
    m_pDockManager->SuspendLayout(FALSE);
    AdjustDockingLayout();
}

void CZynFrameWnd::OnSizing(UINT fwSide, LPRECT pRect)
{
    CFrameWnd::OnSizing(fwSide, pRect);
    AdjustDockingLayout();
}

LRESULT CZynFrameWnd::OnExitSizeMove(WPARAM, LPARAM)
{
    RecalcLayout();
    m_pDockManager->RelayoutDockBarRows();
    return Default();
}

void CZynFrameWnd::ShowControlBars(BOOL bShow)
{
    m_pDockManager->HideBarsForInPlace(!bShow);
    AdjustDockingLayout();
}

void CZynFrameWnd::SyncBarsWithOtherFrames()
{
    if (GetWorkspace() && GetWorkspace()->m_nMultiFrameCommand)
        m_Support.SyncBarsWithOtherFrames();
}

BOOL CZynFrameWnd::NegotiateBorderSpace(UINT nBorderCmd, LPRECT lpRectBorder)
{
    switch (nBorderCmd) {
    case borderGet: *lpRectBorder = m_pDockManager->GetClientBounds(); return TRUE;
    case borderSet: return CFrameWnd::NegotiateBorderSpace(nBorderCmd, lpRectBorder);
    default: return TRUE;
    }
}

// --- Commands and input

BOOL CZynFrameWnd::PreTranslateMessage(MSG* pMsg)
{
    BOOL goesOn = TRUE;
    return m_Support.PreTranslateMessage(pMsg, goesOn) || (goesOn && CFrameWnd::PreTranslateMessage(pMsg));
}

BOOL CZynFrameWnd::OnCommand(WPARAM wParam, LPARAM lParam)
{
    UINT command = LOWORD(wParam);
    if (lParam && !::IsWindow(HWND(lParam)))
        return TRUE;                      // its control is gone
    if (HIWORD(wParam) == 1 && !lParam) { // from a key
        CZynToolBar::AddCommandUsage(command);
        if (m_bPaneCycling && (command == ID_NEXT_PANE || command == ID_PREV_PANE) &&
            m_Support.CyclePanes(command == ID_PREV_PANE))
            return TRUE;
        if (m_Support.ProcessKeyboard(VK_ESCAPE))
            return TRUE;
    }
    return !CZynToolBar::m_bCustomizeMode && CFrameWnd::OnCommand(wParam, lParam);
}

BOOL CZynFrameWnd::OnCmdMsg(UINT nID, int nCode, void* pExtra, AFX_CMDHANDLERINFO* pHandlerInfo)
{
    HWND frame = m_hWnd;
    if (CFrameWnd::OnCmdMsg(nID, nCode, pExtra, pHandlerInfo) || FromHandlePermanent(frame) != this)
        return TRUE;
    if (pHandlerInfo || (nCode != CN_COMMAND && nCode != CN_UPDATE_COMMAND_UI))
        return FALSE;
    return m_pDockManager->OnBarsMenuCommand(nID, nCode, static_cast<CCmdUI*>(pExtra));
}

void CZynFrameWnd::OnUpdateControlBarMenu(CCmdUI* pCmdUI)
{
    CZynBaseControlBar* bar = m_pDockManager->FindBarById(pCmdUI->m_nID, TRUE);
    if (bar)
        pCmdUI->SetCheck(bar->IsVisible());
    else
        pCmdUI->ContinueRouting();
}

BOOL CZynFrameWnd::OnBarCheck(UINT nID)
{
    CZynBaseControlBar* bar = m_pDockManager->FindBarById(nID, TRUE);
    if (!bar)
        return FALSE;
    bar->ShowControlBar(!bar->IsVisible(), FALSE, FALSE);
    return TRUE;
}

LRESULT CZynFrameWnd::OnMenuChar(UINT nChar, UINT nFlags, CMenu* pMenu)
{
    constexpr LRESULT taken = 0xFFFF0002;
    return m_Support.TranslateMenuChar(nChar) ? taken : CFrameWnd::OnMenuChar(nChar, nFlags, pMenu);
}

void CZynFrameWnd::GetMessageString(UINT nID, CString& rMessage) const
{
    constexpr UINT firstInternal = 0xFFFFFF88; // commands that stand for something else than a text
    if (nID >= firstInternal)
        return;
    CFrameWnd::GetMessageString(nID, rMessage);
    if (rMessage.IsEmpty())
        const_cast<CZynFrameWnd*>(this)->m_Support.GetCommandPrompt(nID, rMessage);
}

void CZynFrameWnd::WinHelp(DWORD_PTR dwData, UINT nCmd)
{
    if (dwData == 0 && m_bContextHelp)
        EnterContextHelp();
    else
        CFrameWnd::WinHelp(dwData, nCmd);
}

void CZynFrameWnd::EnterContextHelp()
{
    m_bContextHelp = TRUE;
    BOOL enters = !m_bHelpMode && CanEnterHelpMode();
    if (enters)
        CZynToolBar::InstallHelpModeHook(TRUE);
    HWND frame = m_hWnd;
    CFrameWnd::OnContextHelp();
    if (enters)
        CZynToolBar::InstallHelpModeHook(FALSE);
    if (FromHandlePermanent(frame) == this)
        m_bContextHelp = FALSE;
}

LRESULT CZynFrameWnd::OnIdleUpdateCmdUI(WPARAM wParam, LPARAM lParam)
{
    m_pDockManager->SendToMiniFrames(WM_IDLEUPDATECMDUI, wParam, lParam);
    if (m_bHighlightFocusedView && CZynVisualManager::GetInstance()->HighlightFocusedViewBorder()) {
        CView* view = GetActiveView();
        HWND focus = ::GetFocus();
        BOOL focused = view && focus && (view->m_hWnd == focus || ::IsChild(view->m_hWnd, focus));
        if (view && std::exchange(m_bActiveViewFocused, focused) != focused)
            view->SendMessage(WM_NCPAINT);
    }
    return CFrameWnd::OnIdleUpdate(wParam, lParam);
}

// --- Title and menu

void CZynFrameWnd::OnUpdateFrameTitle(BOOL bAddToTitle)
{
    CString before, after;
    GetWindowText(before);
    CFrameWnd::OnUpdateFrameTitle(bAddToTitle);
    GetWindowText(after);
    if (before != after && IsWindowVisible())
        m_Support.RedrawCaption();
}

void CZynFrameWnd::OnUpdateFrameMenu(HMENU hMenuAlt)
{
    CFrameWnd::OnUpdateFrameMenu(hMenuAlt);
    if (m_Support.GetMenuBar() && GetMenu())
        SetMenu(nullptr);
}

void CZynFrameWnd::DelayUpdateFrameMenu(HMENU hMenuAlt)
{
    OnUpdateFrameMenu(hMenuAlt);
    CFrameWnd::DelayUpdateFrameMenu(hMenuAlt);
}

// --- Print preview

BOOL CZynFrameWnd::IsPrintPreview() const
{
    return m_pDockManager->IsPrintPreview();
}

void CZynFrameWnd::OnSetPreviewMode(BOOL bPreview, CPrintPreviewState* pState)
{
    DWORD states = pState->dwStates; // the dock manager remembers the bars itself
    m_pDockManager->SetPrintPreviewMode(bPreview, pState);
    CZynFrameShadow* shadow = m_Support.GetFrameShadow();
    if (shadow)
        shadow->Show(FALSE);
    CFrameWnd::OnSetPreviewMode(bPreview, pState);
    if (shadow && shadow == m_Support.GetFrameShadow())
        shadow->Show(TRUE);
    pState->dwStates = states;
    AdjustDockingLayout();
    RecalcLayout();
}

// --- Activation, place and the system's settings

void CZynFrameWnd::OnActivate(UINT nState, CWnd* pWndOther, BOOL bMinimized)
{
    HWND frame = m_hWnd;
    CFrameWnd::OnActivate(nState, pWndOther, bMinimized);
    if (FromHandlePermanent(frame) != this)
        return;
    if (nState == WA_INACTIVE) {
        if (!CZynToolBar::m_bCustomizeMode)
            m_Support.OnDeactivateFrame();
        m_Support.UpdateShadowActive(FALSE);
        return;
    }
    SetActive(this);
    if (nState == WA_CLICKACTIVE)
        UpdateWindow();
    if (!bMinimized)
        m_Support.UpdateShadowActive(TRUE);
}

void CZynFrameWnd::OnActivateApp(BOOL bActive, DWORD dwThreadID)
{
    CFrameWnd::OnActivateApp(bActive, dwThreadID);
    m_pDockManager->HideMiniFramesOnDeactivate(bActive);
    m_Support.OnActivateApp(bActive);
}

void CZynFrameWnd::OnGetMinMaxInfo(MINMAXINFO* lpMMI)
{
    Default();
    m_Support.OnGetMinMaxInfo(lpMMI);
}

void CZynFrameWnd::OnWindowPosChanging(WINDOWPOS* lpwndpos)
{
    CFrameWnd::OnWindowPosChanging(lpwndpos);
    if (m_bInPosChanging)
        return;
    CZynValueScope<BOOL> changing(m_bInPosChanging, TRUE);
    m_Support.AdjustMaxSize(lpwndpos);
}

void CZynFrameWnd::OnWindowPosChanged(WINDOWPOS* lpwndpos)
{
    HWND frame = m_hWnd;
    CFrameWnd::OnWindowPosChanged(lpwndpos);
    if (FromHandlePermanent(frame) != this)
        return;
    m_Support.OnFramePosChanged(lpwndpos);
    if (CZynFrameShadow* shadow = m_Support.GetFrameShadow())
        shadow->Reposition();
}

void CZynFrameWnd::OnEnable(BOOL bEnable)
{
    CZynPopupMenu* menu = CZynPopupMenu::GetActiveMenu();
    if (!bEnable && menu && !CZynToolBar::m_bCustomizeMode)
        menu->SendMessage(WM_CLOSE);
    CFrameWnd::OnEnable(bEnable);
}

void CZynFrameWnd::OnSettingChange(UINT uFlags, LPCTSTR lpszSection)
{
    CFrameWnd::OnSettingChange(uFlags, lpszSection);
    SystemInfo().OnSettingChange(lpszSection, this);
}

void CZynFrameWnd::OnSysColorChange()
{
    CFrameWnd::OnSysColorChange();
    SystemInfo().UpdateSysColors();
    CZynVisualManager::GetInstance()->SetupColors();
    CZynVisualManager::RedrawAllWindows(TRUE);
}

void CZynFrameWnd::OnSysCommand(UINT nID, LPARAM lParam)
{
    m_Support.OnSysCommand(nID);
    CFrameWnd::OnSysCommand(nID, lParam);
}

LRESULT CZynFrameWnd::OnDpiChanged(WPARAM wParam, LPARAM lParam)
{
    LRESULT result = Default();
    if (CZynSystemInfo::IsPerMonitorDpiAwareV2()) {
        auto* suggested = reinterpret_cast<const RECT*>(lParam);
        m_Support.OnDpiChanged(HIWORD(wParam), suggested ? CRect(*suggested) : CRect(0, 0, 0, 0));
        ApplyTheme();
    }
    return result;
}

LRESULT CZynFrameWnd::OnControlBarDpiChanged(WPARAM wParam, LPARAM lParam)
{
    m_Support.SetBarIcon(int(wParam), reinterpret_cast<CZynBaseControlBar*>(lParam));
    return 0;
}

// --- Theme, and the part of the window that it draws

LRESULT CZynFrameWnd::ApplyTheme()
{
    HWND frame = m_hWnd;
    m_pDockManager->SendToMiniFrames(ZYLM_CHANGEVISUALMANAGER);
    m_pDockManager->SendToBars(ZYLM_CHANGEVISUALMANAGER);
    m_Support.OnChangeVisualManager();
    if (FromHandlePermanent(frame) == this)
        m_Support.SendMessageToViews(ZYLM_CHANGEVISUALMANAGER);
    return 0;
}

LRESULT CZynFrameWnd::OnChangeVisualManager(WPARAM, LPARAM)
{
    return ApplyTheme();
}

LRESULT CZynFrameWnd::OnThemeChanged(WPARAM, LPARAM)
{
    LRESULT result = Default();
    CZynVisualManager::GetInstance()->SetupColors();
    ApplyTheme();
    return result;
}

LRESULT CZynFrameWnd::OnCompositionChanged(WPARAM, LPARAM)
{
    ApplyTheme();
    return 0;
}

void CZynFrameWnd::OnNcPaint()
{
    if (!m_Support.OnNcPaint())
        Default();
}

BOOL CZynFrameWnd::OnNcActivate(BOOL bActive)
{
    return m_Support.OnNcActivate(bActive) || CFrameWnd::OnNcActivate(bActive);
}

void CZynFrameWnd::OnNcMouseMove(UINT nHitTest, CPoint point)
{
    if (!m_Support.OnNcMouseMove(nHitTest, point))
        CFrameWnd::OnNcMouseMove(nHitTest, point);
}

LRESULT CZynFrameWnd::OnNcHitTest(CPoint point)
{
    UINT hit = m_Support.OnNcHitTest(point);
    return hit ? LRESULT(hit) : CFrameWnd::OnNcHitTest(point);
}

void CZynFrameWnd::OnNcCalcSize(BOOL bCalcValidRects, NCCALCSIZE_PARAMS* lpncsp)
{
    BOOL systemFirst = KeepsSystemBorders();
    if (systemFirst)
        CFrameWnd::OnNcCalcSize(bCalcValidRects, lpncsp);
    if (!m_Support.OnNcCalcSize(bCalcValidRects, lpncsp) && !systemFirst)
        CFrameWnd::OnNcCalcSize(bCalcValidRects, lpncsp);
}

void CZynFrameWnd::OnStyleChanging(int nStyleType, LPSTYLESTRUCT lpStyleStruct)
{
    if (m_Support.OnStyleChanging(nStyleType, lpStyleStruct))
        PostMessage(ZYLM_CHANGEVISUALMANAGER);
    CFrameWnd::OnStyleChanging(nStyleType, lpStyleStruct);
}

void CZynFrameWnd::OnStyleChanged(int nStyleType, LPSTYLESTRUCT lpStyleStruct)
{
    if (m_Support.OnStyleChanged(nStyleType, lpStyleStruct))
        PostMessage(ZYLM_CHANGEVISUALMANAGER);
    CFrameWnd::OnStyleChanged(nStyleType, lpStyleStruct);
}

LRESULT CZynFrameWnd::OnSetText(WPARAM, LPARAM)
{
    LRESULT result = Default();
    m_Support.RedrawCaption();
    return result;
}

LRESULT CZynFrameWnd::OnMouseLeave(WPARAM, LPARAM)
{
    m_Support.OnNcMouseLeave();
    return Default();
}

LRESULT CZynFrameWnd::OnGetObject(WPARAM wParam, LPARAM lParam)
{
    LRESULT result = m_Support.OnGetObject(wParam, lParam);
    return result ? result : Default();
}

void CZynFrameWnd::GetWindowList(std::vector<CZynWindowListEntry>& list)
{
    CView* view = GetActiveView();
    if (!view)
        return;
    CZynWindowListEntry entry;
    entry.m_hWnd = view->m_hWnd;
    GetWindowText(entry.m_strTitle);
    if (CDocument* document = GetActiveDocument())
        entry.m_strPath = document->GetPathName();
    entry.m_hIcon = HICON(SendMessage(WM_GETICON, ICON_SMALL));
    list.push_back(entry);
}
