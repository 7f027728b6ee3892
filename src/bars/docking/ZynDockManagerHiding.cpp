// Bars that the frame hides for a while, panes shown as documents, and the menu that lists the frame's bars.

#include <algorithm>

#include "bars/ZynBaseTabbedBar.h"
#include "bars/ZynMiniFrameWnd.h"
#include "bars/ZynSlider.h"
#include "bars/docking/ZynAutoHideDockBar.h"
#include "bars/docking/ZynDockManager.h"
#include "bars/toolbars/ZynToolBar.h"
#include "core/ZynClassTests.h"
#include "core/ZynCommonTools.h"
#include "core/ZynObjects.h"
#include "core/ZynUILanguageManager.h"
#include "core/ZynValueScope.h"
#include "menus/ZynPopupMenu.h"

// --- Print preview

void CZynDockManager::SetPrintPreviewMode(BOOL bPreview, CPrintPreviewState*)
{
    if (bPreview == m_bPrintPreview)
        return;
    m_bPrintPreview = bPreview;
    if (bPreview) {
        m_arPreviewHidden.clear();
        HideForPreview(m_lstAutoHide);
        HideForPreview(m_lstBars);
        for (auto* pMiniFrame : ObjectsOf<CZynMiniFrameWnd>(m_lstMiniFrames)) {
            if (!pMiniFrame->IsWindowVisible())
                continue;
            pMiniFrame->ShowWindow(SW_HIDE);
            m_arPreviewHidden.push_back(pMiniFrame->m_hWnd);
        }
    } else {
        for (HWND hwnd : std::exchange(m_arPreviewHidden, {})) {
            if (auto* pBar = WindowOf<CZynBaseControlBar>(hwnd))
                pBar->ShowControlBar(TRUE, TRUE, FALSE);
            else if (::IsWindow(hwnd))
                ::ShowWindow(hwnd, SW_SHOWNOACTIVATE);
        }
    }
    // A frame whose menu is a bar lays itself out for the room that this one leaves.
    if (!m_bMenuBarHidden || !AfxGetSafeHwnd(m_pDockSite))
        return;
    m_bMenuBarHidden = bPreview;
    CRect rect;
    m_pDockSite->GetClientRect(rect);
    m_pDockSite->SendMessage(WM_SIZE, m_pDockSite->IsZoomed() ? SIZE_MAXIMIZED : SIZE_RESTORED,
                             MAKELPARAM(rect.Width(), rect.Height()));
}

void CZynDockManager::HideForPreview(const CObList& lstBars)
{
    for (auto* pBar : ObjectsOf<CZynBaseControlBar>(lstBars)) {
        if (!lstBars.Find(pBar) || !AfxGetSafeHwnd(pBar) || !pBar->IsVisible() || !pBar->HideWithFrameBars())
            continue;
        const BOOL bStays =
            !m_bHideAllInPreview && (dynamic_cast<CZynDockingControlBar*>(pBar) ||
                                     dynamic_cast<CZynAutoHideDockBar*>(pBar) || dynamic_cast<CZynSlider*>(pBar));
        if (bStays)
            continue;
        pBar->ShowControlBar(FALSE, TRUE, FALSE);
        m_arPreviewHidden.push_back(pBar->m_hWnd);
        m_bMenuBarHidden |= IsOfClass(pBar, "CZynFrameMenuBar");
    }
}

// --- An object edited in place brings its own bars

BOOL CZynDockManager::HideBarsForInPlace(BOOL bHide)
{
    if (bHide == m_bInPlaceHidden)
        return FALSE;
    {
        CZynValueScope locked(m_bLayoutLocked, TRUE);
        CZynValueScope autoHide(CZynDockingControlBar::m_bAutoHideVisibility, TRUE);
        if (bHide) {
            m_arInPlaceHidden.clear();
            CObList lstBars;
            GetControlBarList(lstBars, TRUE, nullptr, TRUE);
            for (auto* pBar : ObjectsOf<CZynBaseControlBar>(lstBars)) {
                if (!AfxGetSafeHwnd(pBar) || !(pBar->GetBarStyle() & CBRS_HIDE_INPLACE) ||
                    (!pBar->IsVisible() && !pBar->IsAutoHideMode()))
                    continue;
                m_arInPlaceHidden.push_back(pBar->m_hWnd);
                pBar->ShowControlBar(FALSE, TRUE, FALSE);
            }
        } else {
            for (HWND hwnd : std::exchange(m_arInPlaceHidden, {}))
                if (auto* pBar = WindowOf<CZynBaseControlBar>(hwnd))
                    pBar->ShowControlBar(TRUE, TRUE, FALSE);
        }
    }
    m_bInPlaceHidden = bHide;
    AdjustDockingLayout();
    return FALSE;
}

// --- Floating frames

void CZynDockManager::HideFloating(BOOL bShow, std::vector<HWND>& arHidden, BOOL bToolbarsOnly)
{
    if (bShow) {
        for (HWND hwnd : std::exchange(arHidden, {})) {
            auto* pMiniFrame = WindowOf<CZynMiniFrameWnd>(hwnd);
            if (pMiniFrame && pMiniFrame->GetControlBarCount() > 0)
                pMiniFrame->ShowWindow(SW_SHOWNOACTIVATE);
        }
        return;
    }
    for (auto* pMiniFrame : ObjectsOf<CZynMiniFrameWnd>(m_lstMiniFrames)) {
        if (!pMiniFrame->IsWindowVisible() ||
            (bToolbarsOnly && !dynamic_cast<CZynBaseToolBar*>(pMiniFrame->GetFirstBar())))
            continue;
        pMiniFrame->ShowWindow(SW_HIDE);
        if (std::find(arHidden.begin(), arHidden.end(), pMiniFrame->m_hWnd) == arHidden.end())
            arHidden.push_back(pMiniFrame->m_hWnd);
    }
}

void CZynDockManager::HideMiniFramesOnDeactivate(BOOL bShow)
{
    if (!m_pDockSite || (!bShow && m_nHideFloatingOnDeactivate == KeepFloating))
        return;
    const BOOL bToolbarsOnly =
        m_nHideFloatingOnDeactivate == HideFloatingToolbars && !IsOfClass(m_pDockSite, "CZynMDIChildWnd");
    HideFloating(bShow, m_arDeactivationHidden, bToolbarsOnly);
}

void CZynDockManager::HideMiniFrames(BOOL bShow)
{
    HideFloating(bShow, m_arHiddenMiniFrames, FALSE);
}

// --- Panes shown as documents

void CZynDockManager::AddMDITabbedPane(CZynBaseControlBar* pPane)
{
    const HWND hwnd = AfxGetSafeHwnd(pPane);
    if (hwnd && std::find(m_arMDITabbed.begin(), m_arMDITabbed.end(), hwnd) == m_arMDITabbed.end())
        m_arMDITabbed.push_back(hwnd);
}

void CZynDockManager::RemoveMDITabbedPane(CZynBaseControlBar* pPane)
{
    std::erase(m_arMDITabbed, AfxGetSafeHwnd(pPane));
}

// --- The menu of bars

void CZynDockManager::EnableBarsMenu(BOOL bEnable, UINT nCustomizeID, const CString& strCustomize,
                                     BOOL bWithoutToolbars, BOOL bWithRebarBands)
{
    m_bBarsMenu = bEnable;
    m_nCustomizeID = nCustomizeID;
    m_strCustomize = strCustomize;
    m_bBarsMenuWithoutToolbars = bWithoutToolbars;
    m_bBarsMenuWithRebarBands = bWithRebarBands;
}

void CZynDockManager::BuildBarsMenu(CMenu& menu, BOOL bWithoutToolbars)
{
    m_mapBarsMenu.clear();
    CObList lstBars;
    GetControlBarList(lstBars, TRUE);
    const std::vector<CZynBaseControlBar*> arBars = ObjectsOf<CZynBaseControlBar>(lstBars);
    for (const bool bToolbars : {false, true}) {
        if (bToolbars && bWithoutToolbars)
            break;
        BOOL bSeparator = bToolbars && menu.GetMenuItemCount() > 0;
        for (CZynBaseControlBar* pBar : arBars)
            if (bToolbars == (dynamic_cast<CZynToolBar*>(pBar) != nullptr))
                ListInBarsMenu(menu, pBar, bSeparator);
    }
    BOOL bSeparator = FALSE;
    for (HWND hwnd : m_arMDITabbed)
        ListInBarsMenu(menu, WindowOf<CZynBaseControlBar>(hwnd), bSeparator);
    if (!m_nCustomizeID)
        return;
    if (menu.GetMenuItemCount() > 0)
        menu.AppendMenu(MF_SEPARATOR);
    menu.AppendMenu(MF_STRING, m_nCustomizeID, m_strCustomize);
}

void CZynDockManager::ListInBarsMenu(CMenu& menu, CZynBaseControlBar* pListed, BOOL& bSeparator)
{
    auto* pBar = dynamic_cast<CZynControlBar*>(pListed);
    if (!AfxGetSafeHwnd(pBar))
        return;
    if (dynamic_cast<CZynBaseTabbedBar*>(pBar) && !IsOfClass(pBar, "CZynOutlookBar")) {
        for (CZynBaseControlBar* pTab : GetTabs(pBar))
            ListInBarsMenu(menu, pTab, bSeparator);
        return;
    }
    const UINT nID = UINT(pBar->GetDlgCtrlID());
    if (m_mapBarsMenu.count(nID) || !pBar->AllowShowOnBarMenu() || !pBar->CanBeClosed())
        return;
    CString strName;
    pBar->GetBarName(strName);
    GetUILanguageManager()->TranslateString(strName, CZynUILanguageManager::ControlBar,
                                            reinterpret_cast<void*>(UINT_PTR(nID)));
    if (std::exchange(bSeparator, FALSE))
        menu.AppendMenu(MF_SEPARATOR);
    menu.AppendMenu(MF_STRING, nID, strName);
    m_mapBarsMenu[nID] = pBar->m_hWnd;
}

BOOL CZynDockManager::ShowBarsMenu(CPoint point)
{
    CFrameWnd* pFrame = AfxGetSafeHwnd(m_pDockSite) ? m_pDockSite->GetTopLevelFrame() : nullptr;
    if (!m_bBarsMenu || m_bPrintPreview || !pFrame)
        return FALSE;
    CMenu menu;
    menu.CreatePopupMenu();
    BuildBarsMenu(menu, m_bBarsMenuWithoutToolbars);
    if (menu.GetMenuItemCount() == 0)
        return FALSE;
    m_bBarsMenuOpen = TRUE;
    auto* pPopupMenu = new CZynPopupMenu;
    return pPopupMenu->Create(pFrame, point.x, point.y, HMENU(menu.Detach()));
}

BOOL CZynDockManager::OnBarsMenuCommand(UINT nID, int nCode, CCmdUI* pCmdUI)
{
    const auto entry = m_mapBarsMenu.find(nID);
    if (!m_bBarsMenu || entry == m_mapBarsMenu.end())
        return FALSE;
    auto* pBar = WindowOf<CZynBaseControlBar>(entry->second);
    if (!pBar)
        return FALSE;
    if (nCode == CN_UPDATE_COMMAND_UI) {
        if (!m_bBarsMenuOpen || !pCmdUI)
            return FALSE;
        pCmdUI->Enable(TRUE);
        pCmdUI->SetCheck(pBar->IsVisible() ? 1 : 0);
        return TRUE;
    }
    if (nCode != CN_COMMAND)
        return FALSE;
    m_mapBarsMenu.clear();
    pBar->ShowControlBar(!pBar->IsVisible(), FALSE, TRUE);
    if (CFrameWnd* pFrame = m_pDockSite->GetTopLevelFrame())
        pFrame->RecalcLayout(TRUE);
    else
        RecalcLayout(TRUE);
    return TRUE;
}
