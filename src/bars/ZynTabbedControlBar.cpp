#include "bars/ZynTabbedControlBar.h"

#include <algorithm>

#include "core/ZynMessages.h"
#include "menus/ZynTabWnd.h"
#include "theme/ZynVisualManager.h"

IMPLEMENT_SERIAL(CZynTabbedControlBar, CZynBaseTabbedBar, VERSIONABLE_SCHEMA | 1)

BEGIN_MESSAGE_MAP(CZynTabbedControlBar, CZynBaseTabbedBar)
ON_WM_CREATE()
ON_WM_DESTROY()
END_MESSAGE_MAP()

int CZynTabbedControlBar::OnCreate(LPCREATESTRUCT lpCreateStruct)
{
    if (CZynBaseTabbedBar::OnCreate(lpCreateStruct) == -1)
        return -1;
    CObject* pObject = (m_pTabWndClass ? m_pTabWndClass : RUNTIME_CLASS(CZynTabWnd))->CreateObject();
    auto* pTabWnd = DYNAMIC_DOWNCAST(CZynTabWnd, pObject);
    if (!pTabWnd) {
        delete pObject;
        return -1;
    }
    if (!m_bTabsAlwaysTop)
        pTabWnd->SetExtendLastTab(CZynTabWnd::ExtendAsThemed);
    if (!pTabWnd->Create(CZynTabWnd::Style(m_nDefaultTabStyle), CRect(0, 0, lpCreateStruct->cx, lpCreateStruct->cy),
                         this, 101, m_bTabsAlwaysTop ? CZynBaseTabWnd::Top : CZynBaseTabWnd::Bottom)) {
        delete pTabWnd;
        return -1;
    }
    m_pTabWnd = pTabWnd;
    pTabWnd->m_bActivateOnRightButton = TRUE;
    pTabWnd->m_bDestroyTabWnd = TRUE;
    pTabWnd->ClearImageList();
    pTabWnd->SetSingleTabHidden(TRUE);
    ApplyTabSettings();
    m_arLiving.push_back(m_hWnd);
    return 0;
}

void CZynTabbedControlBar::OnDestroy()
{
    std::erase(m_arLiving, m_hWnd);
    CZynBaseTabbedBar::OnDestroy();
}

void CZynTabbedControlBar::ApplyTabSettings()
{
    auto* pTabWnd = DYNAMIC_DOWNCAST(CZynTabWnd, m_pTabWnd);
    if (!AfxGetSafeHwnd(pTabWnd))
        return;
    CZynVisualManager* pManager = CZynVisualManager::GetInstance();
    const int nThemeStyle = pManager->GetTabbedBarTabStyle();
    pTabWnd->ModifyTabStyle(CZynTabWnd::Style(nThemeStyle == -1 ? m_nDefaultTabStyle : nThemeStyle));
    pTabWnd->SetDrawFrame(pManager->GetTabbedBarFlag());
    pTabWnd->SetLabelsUpperCase(pManager->IsCaptionTextUpperCase());
    pTabWnd->EnableAutoColor(m_bTabsAutoColor);
    pTabWnd->SetAutoColors(m_bTabsAutoColor ? m_arTabAutoColors : std::vector<COLORREF>());
}

void CZynTabbedControlBar::ResetTabs()
{
    const std::vector<HWND> arLiving = m_arLiving;
    for (HWND hwnd : arLiving)
        if (auto* pBar = DYNAMIC_DOWNCAST(CZynTabbedControlBar, CWnd::FromHandlePermanent(hwnd))) {
            pBar->ApplyTabSettings();
            pBar->m_pTabWnd->RecalcLayout();
        }
}

BOOL CZynTabbedControlBar::AreTabsAtBottom() const
{
    return m_pTabWnd && m_pTabWnd->m_location == CZynBaseTabWnd::Bottom;
}

void CZynTabbedControlBar::GetTabArea(CRect& rectTop, CRect& rectBottom) const
{
    CZynBaseTabbedBar::GetTabArea(rectTop, rectBottom);
    if (!AfxGetSafeHwnd(m_pTabWnd))
        return;
    CRect& rect = AreTabsAtBottom() ? rectBottom : rectTop;
    rect = m_pTabWnd->GetTabsRect();
    m_pTabWnd->ClientToScreen(rect);
}

BOOL CZynTabbedControlBar::DetachControlBar(CWnd* pBar, int nTab, int nMethod, BOOL bHide)
{
    return GetTabsNum() > 1 && CZynBaseTabbedBar::DetachControlBar(pBar, nTab, nMethod, bHide);
}

BOOL CZynTabbedControlBar::FloatTab(CWnd* pBar, int nTab)
{
    return GetTabsNum() > 0 && CZynBaseTabbedBar::FloatTab(pBar, nTab);
}

void CZynTabbedControlBar::OnPressCloseButton()
{
    if (!m_pTabWnd)
        return;
    HWND hwnd = m_hWnd;
    CFrameWnd* pFrame = GetTopLevelFrame();
    if ((pFrame && pFrame->SendMessage(ZYLM_ON_PRESS_CLOSE_BUTTON, 0, LPARAM(m_pTabWnd->GetActiveWnd()))) ||
        !::IsWindow(hwnd))
        return;
    if (GetVisibleTabsNum() == 1)
        CZynBaseTabbedBar::OnPressCloseButton();
    else
        m_pTabWnd->ShowTab(m_pTabWnd->GetActiveTab(), FALSE, TRUE, FALSE);
}
