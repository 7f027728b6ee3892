// The frames of the program, their life, their bars, and their place between two runs.

#include "frames/ZynFrameSupport.h"

#include <algorithm>
#include <utility>

#include "bars/ZynBaseControlBar.h"
#include "bars/ZynReBar.h"
#include "bars/docking/ZynDockManager.h"
#include "core/ZynClassTests.h"
#include "core/ZynCommonTools.h"
#include "core/ZynMessages.h"
#include "core/ZynSystemInfo.h"
#include "core/ZynTitleBarAccessibleObject.h"
#include "core/ZynWinApp.h"
#include "frames/ZynFrameShadow.h"
#include "frames/ZynFullScreenMode.h"
#include "frames/ZynFullScreenToolBar.h"
#include "frames/ZynLibraryFrame.h"
#include "menus/ZynMenuBar.h"
#include "theme/WindowLists.h"
#include "theme/ZynVisualManager.h"

CZynFrameSupport::CZynFrameSupport(CFrameWnd* pFrame)
    : m_pFrame(pFrame), m_pFullScreen(std::make_unique<CZynFullScreenMode>(this)), m_Buttons(pFrame)
{
}

CZynFrameSupport::~CZynFrameSupport()
{
    DeleteOwnToolbars();
}

CZynFrameSupport* CZynFrameSupport::Of(CWnd* pFrame)
{
    CZynLibraryFrame* frame = CZynLibraryFrame::Of(pFrame);
    return frame ? frame->GetFrameSupport() : nullptr;
}

CZynLibraryFrame* CZynFrameSupport::GetHost() const
{
    return CZynLibraryFrame::Of(m_pFrame);
}

CZynDockManager* CZynFrameSupport::GetDockManager() const
{
    CZynLibraryFrame* host = GetHost();
    return host ? host->GetDockManager() : nullptr;
}

// --- All frames of the program

void CZynFrameSupport::AddFrame(CFrameWnd* pFrame)
{
    WindowLists::Add(WindowLists::Frame, pFrame->m_hWnd);
}

void CZynFrameSupport::RemoveFrame(CFrameWnd* pFrame)
{
    CZynVisualManager::GetInstance()->RemoveWindowCache(pFrame);
}

std::vector<CFrameWnd*> CZynFrameSupport::GetFrames()
{
    std::vector<CFrameWnd*> frames;
    for (HWND window : WindowLists::Frames()) {
        if (auto* frame = DYNAMIC_DOWNCAST(CFrameWnd, CWnd::FromHandlePermanent(window)))
            frames.push_back(frame);
    }
    return frames;
}

void CZynFrameSupport::EnableFrames(CFrameWnd* pExcept, BOOL bEnable)
{
    std::vector<CFrameWnd*> frames = GetFrames();
    if (frames.size() < 2)
        return;
    for (CFrameWnd* frame : frames) {
        if (bEnable || frame != pExcept)
            frame->EnableWindow(bEnable);
    }
}

void CZynFrameSupport::ClosePrintPreviewInAllFrames()
{
    for (CFrameWnd* frame : GetFrames()) {
        CZynFrameSupport* support = Of(frame);
        if (support && support->IsPrintPreview())
            frame->SendMessage(WM_CLOSE); // it closes its preview only
    }
}

BOOL CZynFrameSupport::IsPrintPreview() const
{
    CZynDockManager* docking = GetDockManager();
    return docking && docking->IsPrintPreview();
}

// --- Life

void CZynFrameSupport::RestorePosition(CREATESTRUCT& cs)
{
    CZynWorkspace* workspace = GetWorkspace();
    CRect rect;
    int flags = 0, show = SW_SHOWNORMAL;
    if (!IsStateSaveEnabled() || !workspace || !workspace->LoadWindowPlacement(rect, flags, show))
        return;
    // Whoever asks for a minimized or maximized start gets it.
    CWinApp* app = AfxGetApp();
    constexpr int asked[] = {SW_SHOWMINIMIZED, SW_SHOWMAXIMIZED, SW_MINIMIZE, SW_SHOWMINNOACTIVE};
    if (app && std::ranges::find(asked, app->m_nCmdShow) == std::end(asked))
        app->m_nCmdShow = show == SW_SHOWMAXIMIZED ? SW_SHOWMAXIMIZED : SW_SHOWNORMAL;
    CRect area = CZynCommonTools::GetMonitorRectFromRect(rect), common;
    if (!common.IntersectRect(rect, area))
        rect = CRect(area.TopLeft(), rect.Size());
    if (rect.IsRectEmpty())
        return;
    cs.x = rect.left;
    cs.y = rect.top;
    cs.cx = rect.Width();
    cs.cy = rect.Height();
}

void CZynFrameSupport::StoreWindowPlacement()
{
    CZynWorkspace* workspace = GetWorkspace();
    WINDOWPLACEMENT placement{};
    placement.length = sizeof(placement);
    if (!workspace || !m_pFrame->GetSafeHwnd() || !m_pFrame->GetWindowPlacement(&placement))
        return;
    if (placement.showCmd != SW_SHOWMAXIMIZED)
        placement.showCmd = SW_SHOWNORMAL;
    CRect rect = placement.rcNormalPosition;
    if (workspace->m_bUseCurrentWindowRect && !m_pFrame->IsZoomed() && !m_pFrame->IsIconic())
        m_pFrame->GetWindowRect(rect);
    else
        CZynCommonTools::AdjustRectToWorkArea(rect, FALSE); // placements count from the work area's corner
    workspace->StoreWindowPlacement(rect, int(placement.flags), int(placement.showCmd));
}

void CZynFrameSupport::OnLoadFrame()
{
    if (IsStateSaveEnabled() && GetWorkspace())
        GetWorkspace()->LoadState(nullptr, this);
    else if (GetWorkspace() && GetWorkspace()->m_bAutoMenuBar)
        CreateMenuBarFromMenu();
    if (!m_pFrame->GetSafeHwnd())
        return;
    SystemInfo().m_bRTL = (m_pFrame->GetExStyle() & WS_EX_LAYOUTRTL) != 0;
}

void CZynFrameSupport::OnCloseFrame()
{
    m_Buttons.DeleteToolTip();
    if (!IsStateSaveEnabled() || !GetWorkspace())
        return;
    if (IsFullScreen())
        m_pFullScreen->RestoreState(m_pFrame);
    GetWorkspace()->OnClosingMainFrame(this); // stores the place too
}

void CZynFrameSupport::OnDestroyFrame()
{
    m_Buttons.DeleteToolTip();
    CZynBaseAccessibleObject::ReleaseAccessibleObject(std::exchange(m_pAccessible, nullptr));
    m_pShadow.reset();
}

// --- Bars

void CZynFrameSupport::SetMenuBar(CZynMenuBar* pMenuBar)
{
    m_pMenuBar = pMenuBar;
    if (!pMenuBar)
        return;
    m_hDefaultMenu = ::GetMenu(m_pFrame->m_hWnd);
    pMenuBar->SetDefaultMenuId(m_nResourceId);
    pMenuBar->OnSetDefaultMenu(m_hDefaultMenu);
    pMenuBar->CreateFromMenu(m_hDefaultMenu, TRUE);
    m_pFrame->SetMenu(nullptr);
}

void CZynFrameSupport::CreateMenuBarFromMenu()
{
    constexpr DWORD style = WS_CHILD | WS_VISIBLE | CBRS_TOP | CBRS_HIDE_INPLACE | CBRS_GRIPPER;
    CZynDockManager* docking = GetDockManager();
    if (m_pMenuBar || !docking || !m_pFrame->GetSafeHwnd() || !::GetMenu(m_pFrame->m_hWnd))
        return;
    auto menuBar = std::make_unique<CZynMenuBar>();
    if (!menuBar->Create(m_pFrame, style))
        return;
    m_pOwnMenuBar = std::move(menuBar);
    m_pOwnMenuBar->SetBarStyle(m_pOwnMenuBar->GetBarStyle() | CBRS_TOOLTIPS | CBRS_FLYBY | CBRS_SIZE_DYNAMIC);
    docking->AddControlBar(m_pOwnMenuBar.get(), FALSE); // outside of all others
}

BOOL CZynFrameSupport::IsMenuBarInCaption() const
{
    return m_pMenuBar && m_pMenuBar->GetSafeHwnd() && m_pMenuBar->IsVisible() && m_pMenuBar->IsInFrameCaption();
}

void CZynFrameSupport::EnableFullScreenMode(UINT nCommand)
{
    m_pFullScreen->m_nCommand = nCommand;
}

void CZynFrameSupport::ShowFullScreen()
{
    m_pFullScreen->Toggle();
}

BOOL CZynFrameSupport::IsFullScreen() const
{
    return m_pFullScreen->IsFullScreen();
}

void CZynFrameSupport::SaveDockState(LPCTSTR lpszProfileName)
{
    if (CZynDockManager* docking = GetDockManager())
        docking->SaveState(lpszProfileName, m_nResourceId);
}

BOOL CZynFrameSupport::LoadDockState(LPCTSTR lpszProfileName)
{
    CZynDockManager* docking = GetDockManager();
    return m_bLoadDockState && docking && docking->LoadState(lpszProfileName, m_nResourceId);
}

void CZynFrameSupport::ApplyDockState()
{
    if (CZynDockManager* docking = GetDockManager())
        docking->ApplyLoadedLayout();
}

namespace
{

CString DockStateSection()
{
    return GetWorkspace()->GetRegistryBase() + u"\\ControlBars";
}

// The class library's dock state goes with each saved layout. Where it is missing, the layout is of another program.
BOOL IsLayoutUsable()
{
    if (!GetWorkspace()->m_bUseDockState || GetWorkspace()->m_bForceDockingLayout)
        return TRUE;
    CDockState state;
    state.LoadState(DockStateSection());
    return state.GetScreenSize() != CSize(0, 0);
}

void SaveClassLibraryState()
{
    CDockState state;
    state.SetScreenSize(CSize(::GetSystemMetrics(SM_CXSCREEN), ::GetSystemMetrics(SM_CYSCREEN)));
    state.SaveState(DockStateSection());
}

}

void CZynFrameSupport::LoadBars(LPCTSTR lpszProfileName)
{
    if (GetWorkspace()->m_bAutoMenuBar)
        CreateMenuBarFromMenu();
    m_nInputMode = GetWorkspace()->GetInt(u"InputMode");
    CZynReBar::LoadBandsState(GetWorkspace()->GetRegSectionPath(), m_pFrame);
    LoadToolbarStates(lpszProfileName);
    if (GetWorkspace()->m_bLoadTearOffBars)
        LoadTearOffBars();
    LoadUserToolbars();
    // Without a version nothing was saved yet, and the bars stay where the program put them.
    if (GetWorkspace()->GetDataVersion() != -1 && IsLayoutUsable() && LoadDockState(lpszProfileName))
        ApplyDockState();
}

void CZynFrameSupport::SaveBars(LPCTSTR lpszProfileName)
{
    if (GetWorkspace()->m_bUseDockState)
        SaveClassLibraryState();
    GetWorkspace()->WriteInt(u"InputMode", m_nInputMode);
    SaveDockState(lpszProfileName);
    SaveToolbarStates(lpszProfileName);
    SaveUserToolbars();
    SaveTearOffBars();
    CZynReBar::SaveBandsState(GetWorkspace()->GetRegSectionPath(), m_pFrame);
}

// --- Icons of docking panes

void CZynFrameSupport::SetDockingBarsIcons(UINT nBitmapId, CSize size, COLORREF clrTransparent, BOOL bScale,
                                           BOOL bAdaptToDark)
{
    m_nBarIconsId = nBitmapId;
    m_sizeBarIcon = size;
    m_clrBarIconsTransparent = clrTransparent;
    m_bScaleBarIcons = bScale;
    m_bAdaptBarIcons = bAdaptToDark;
    CZynDockManager* docking = GetDockManager();
    if (!m_pFrame->GetSafeHwnd() || !docking)
        return;
    LoadBarIcons(m_pFrame);
    CObList bars;
    docking->GetControlBarList(bars, TRUE, nullptr, TRUE);
    for (POSITION position = bars.GetHeadPosition(); position;) {
        auto* bar = dynamic_cast<CZynBaseControlBar*>(bars.GetNext(position));
        if (bar && bar->IsDockingPane())
            SetBarIcon(int(CZynCommonTools::GetDpiForWindow(bar)), bar);
    }
}

BOOL CZynFrameSupport::LoadBarIcons(CWnd* pWnd)
{
    m_BarIcons.Clear();
    if (!m_nBarIconsId)
        return FALSE;
    m_BarIcons.m_sizeImage = m_sizeBarIcon;
    m_BarIcons.m_clrTransparent = m_clrBarIconsTransparent;
    if (!m_BarIcons.Load(m_nBarIconsId))
        return FALSE;
    if (m_bAdaptBarIcons && CZynVisualManager::GetInstance()->IsDarkCaption())
        m_BarIcons.InvertLightness();
    m_nBarIconsDpi = 0;
    if (m_bScaleBarIcons) {
        m_nBarIconsDpi = int(CZynCommonTools::GetDpiForWindow(pWnd));
        m_BarIcons.Scale(CZynCommonTools::GetDpiScale(pWnd), FALSE);
    }
    return TRUE;
}

void CZynFrameSupport::SetBarIcon(int nDpi, CZynBaseControlBar* pBar)
{
    if (!m_nBarIconsId || !AfxGetSafeHwnd(pBar) || (m_bScaleBarIcons && nDpi != m_nBarIconsDpi && !LoadBarIcons(pBar)))
        return;
    int image = pBar->m_nIconIndex;
    HICON icon = image >= 0 && image < m_BarIcons.GetCount() ? m_BarIcons.ExtractIcon(image) : nullptr;
    auto* old = HICON(pBar->SendMessage(WM_SETICON, ICON_SMALL, LPARAM(icon)));
    if (old)
        ::DestroyIcon(old);
}

// --- Helpers

BOOL CZynFrameSupport::GetCommandPrompt(UINT nCommand, CString& strText)
{
    auto* app = DYNAMIC_DOWNCAST(CZynWinApp, AfxGetApp());
    int theme = app ? app->GetThemeFromCommand(nCommand) : -1;
    if (theme == -1)
        return FALSE;
    strText = app->GetThemeDescription(theme);
    return TRUE;
}

void CZynFrameSupport::SendMessageToViews(UINT message, WPARAM wParam, LPARAM lParam)
{
    CView* active = m_pFrame->GetActiveView();
    CDocument* document = m_pFrame->GetActiveDocument();
    if (!active)
        return;
    std::vector<HWND> views;
    for (POSITION position = document ? document->GetFirstViewPosition() : nullptr; position;) {
        CView* view = document->GetNextView(position);
        if (view != active)
            views.push_back(view->GetSafeHwnd());
    }
    views.push_back(active->m_hWnd);
    for (HWND view : views) {
        if (::IsWindow(view))
            ::SendMessageW(view, message, wParam, lParam);
    }
}

void CZynFrameSupport::OnDpiChanged(int nDpi, const CRect& rectSuggested)
{
    SystemInfo().EnsureDpiMetrics(UINT(nDpi));
    if (!rectSuggested.IsRectEmpty())
        m_pFrame->SetWindowPos(nullptr, rectSuggested.left, rectSuggested.top, rectSuggested.Width(),
                               rectSuggested.Height(), SWP_NOACTIVATE | SWP_NOZORDER);
    CZynDockManager* docking = GetDockManager();
    if (m_bLoadingFrame) {
        for (UINT message : {WM_DPICHANGED_BEFOREPARENT, WM_DPICHANGED_AFTERPARENT}) {
            m_pFrame->SendMessageToDescendants(message, 0, 0, TRUE, FALSE);
            if (docking)
                docking->SendToMiniFrames(message);
        }
    }
    m_pShadow.reset(); // the next look at the theme makes it anew
    CZynVisualManager::GetInstance()->HandleDpiChange();
    m_pFrame->RedrawWindow(nullptr, nullptr, RDW_UPDATENOW | RDW_ALLCHILDREN | RDW_ERASE | RDW_INVALIDATE);
    m_pFrame->PostMessage(ZYLM_CHANGEVISUALMANAGER);
}

// Views and docking panes take the focus in turn.
BOOL CZynFrameSupport::CyclePanes(BOOL bPrevious)
{
    std::vector<CWnd*> panes;
    CWnd* view = m_pFrame->GetActiveView();
    panes.push_back(view ? view : m_pFrame);
    if (CZynDockManager* docking = GetDockManager()) {
        CObList bars;
        docking->GetControlBarList(bars, FALSE, nullptr, TRUE);
        for (POSITION position = bars.GetHeadPosition(); position;) {
            auto* bar = dynamic_cast<CZynBaseControlBar*>(bars.GetNext(position));
            if (bar && bar->IsDockingPane() && bar->CanFocus() && bar->GetSafeHwnd() && bar->IsWindowVisible())
                panes.push_back(bar);
        }
    }
    HWND focus = ::GetFocus();
    auto present = std::ranges::find_if(
        panes, [focus](CWnd* pane) { return pane->m_hWnd == focus || ::IsChild(pane->m_hWnd, focus); });
    if (panes.size() < 2 || present == panes.end())
        return FALSE;
    size_t next = size_t(present - panes.begin()) + (bPrevious ? panes.size() - 1 : 1);
    panes[next % panes.size()]->SetFocus();
    return TRUE;
}
