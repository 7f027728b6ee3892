/*
 * Confirming writes the edited tools back to the manager, if there is one, and then lays out and
 * redraws the ribbon, provided that it has a window.
 */
#include "ribbon/customize/ZynRibbonCustomizeToolsPage.h"

#include "ribbon/ZynRibbonBar.h"

CZynRibbonCustomizeToolsPage::CZynRibbonCustomizeToolsPage(CZynRibbonBar* bar)
    : m_tools(*GetUserToolsManager()), m_pRibbonBar(bar)
{
}

void CZynRibbonCustomizeToolsPage::OnOK()
{
    CZynToolsPage::OnOK();
    if (CZynUserToolsManager* manager = GetUserToolsManager())
        manager->SetUserTools(m_tools.GetUserTools());
    if (!AfxGetSafeHwnd(m_pRibbonBar))
        return;
    m_pRibbonBar->ForceRecalcLayout();
    m_pRibbonBar->RedrawWindow();
}
