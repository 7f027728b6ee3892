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

int CZynTabbedControlBar::OnCreate(LPCREATESTRUCT createStruct)
{
    if (CZynBaseTabbedBar::OnCreate(createStruct) == -1)
        return -1;
    CObject* object = (m_pTabWndClass ? m_pTabWndClass : RUNTIME_CLASS(CZynTabWnd))->CreateObject();
    auto* tabWnd = DYNAMIC_DOWNCAST(CZynTabWnd, object);
    if (!tabWnd) {
        delete object;
        return -1;
    }
    if (!m_bTabsAlwaysTop)
        tabWnd->SetExtendLastTab(CZynTabWnd::ExtendAsThemed);
    if (!tabWnd->Create(CZynTabWnd::Style(m_nDefaultTabStyle), CRect(0, 0, createStruct->cx, createStruct->cy), this,
                        101, m_bTabsAlwaysTop ? CZynBaseTabWnd::Top : CZynBaseTabWnd::Bottom)) {
        delete tabWnd;
        return -1;
    }
    m_pTabWnd = tabWnd;
    tabWnd->m_bActivateOnRightButton = TRUE;
    tabWnd->m_bDestroyTabWnd = TRUE;
    tabWnd->ClearImageList();
    tabWnd->SetSingleTabHidden(TRUE);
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
    auto* tabWnd = DYNAMIC_DOWNCAST(CZynTabWnd, m_pTabWnd);
    if (!AfxGetSafeHwnd(tabWnd))
        return;
    CZynVisualManager* manager = CZynVisualManager::GetInstance();
    const int themeStyle = manager->GetTabbedBarTabStyle();
    tabWnd->ModifyTabStyle(CZynTabWnd::Style(themeStyle == -1 ? m_nDefaultTabStyle : themeStyle));
    tabWnd->SetDrawFrame(manager->GetTabbedBarFlag());
    tabWnd->SetLabelsUpperCase(manager->IsCaptionTextUpperCase());
    tabWnd->EnableAutoColor(m_bTabsAutoColor);
    tabWnd->SetAutoColors(m_bTabsAutoColor ? m_arTabAutoColors : std::vector<COLORREF>());
}

void CZynTabbedControlBar::ResetTabs()
{
    const std::vector<HWND> living = m_arLiving;
    for (HWND hwnd : living)
        if (auto* bar = DYNAMIC_DOWNCAST(CZynTabbedControlBar, CWnd::FromHandlePermanent(hwnd))) {
            bar->ApplyTabSettings();
            bar->m_pTabWnd->RecalcLayout();
        }
}

BOOL CZynTabbedControlBar::AreTabsAtBottom() const
{
    return m_pTabWnd && m_pTabWnd->m_location == CZynBaseTabWnd::Bottom;
}

void CZynTabbedControlBar::GetTabArea(CRect& topRect, CRect& bottomRect) const
{
    CZynBaseTabbedBar::GetTabArea(topRect, bottomRect);
    if (!AfxGetSafeHwnd(m_pTabWnd))
        return;
    CRect& rect = AreTabsAtBottom() ? bottomRect : topRect;
    rect = m_pTabWnd->GetTabsRect();
    m_pTabWnd->ClientToScreen(rect);
}

BOOL CZynTabbedControlBar::DetachControlBar(CWnd* bar, int tab, int method, BOOL hide)
{
    return GetTabsNum() > 1 && CZynBaseTabbedBar::DetachControlBar(bar, tab, method, hide);
}

BOOL CZynTabbedControlBar::FloatTab(CWnd* bar, int tab)
{
    return GetTabsNum() > 0 && CZynBaseTabbedBar::FloatTab(bar, tab);
}

void CZynTabbedControlBar::OnPressCloseButton()
{
    if (!m_pTabWnd)
        return;
    HWND hwnd = m_hWnd;
    CFrameWnd* frame = GetTopLevelFrame();
    if ((frame && frame->SendMessage(ZYLM_ON_PRESS_CLOSE_BUTTON, 0, LPARAM(m_pTabWnd->GetActiveWnd()))) ||
        !::IsWindow(hwnd))
        return;
    if (GetVisibleTabsNum() == 1)
        CZynBaseTabbedBar::OnPressCloseButton();
    else
        m_pTabWnd->ShowTab(m_pTabWnd->GetActiveTab(), FALSE, TRUE, FALSE);
}
