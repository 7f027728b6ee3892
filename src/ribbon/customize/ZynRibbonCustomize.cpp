/*
 * Puts together the sheet from up to three pages: the toolbar's is there in any case, the ribbon's
 * and the tools' only if the bar and the application support them. The sheet's members own the
 * pages.
 */
#include "ribbon/customize/ZynRibbonCustomize.h"

#include "app/ZynUserToolsManager.h"
#include "core/ZynCommonTools.h"
#include "core/ZynResourceScope.h"
#include "core/ZynSystemInfo.h"
#include "ribbon/ZynRibbonBar.h"
#include "ribbon/customize/ZynRibbonCustomizeQATPage.h"
#include "ribbon/customize/ZynRibbonCustomizeRibbonPage.h"
#include "ribbon/customize/ZynRibbonCustomizeToolsPage.h"

IMPLEMENT_DYNAMIC(CZynRibbonCustomize, CZynPropertySheet)

CZynRibbonCustomize::CZynRibbonCustomize(CWnd* parent, CZynRibbonBar* bar, BOOL startWithQAT, BOOL customTabsAsSources)
    : CZynPropertySheet(AfxGetAppName(), parent)
{
    constexpr int navigationWidth = 150;
    m_psh.dwFlags |= PSH_NOAPPLYNOW;
    const CZynResourceScope scope;
    m_pQATPage = std::make_unique<CZynRibbonCustomizeQATPage>(bar);
    m_pQATPage->m_bCustomTabs = customTabsAsSources;
    AddPage(m_pQATPage.get());
    if (bar->IsCustomizationEnabled()) {
        m_pRibbonPage = std::make_unique<CZynRibbonCustomizeRibbonPage>(bar);
        AddPage(m_pRibbonPage.get());
        // Index 1 is the ribbon's page only because it is added second; another order of pages
        // needs other numbers here.
        SetActivePage(startWithQAT ? 0 : 1);
    }
    if (GetUserToolsManager()) {
        m_pToolsPage = std::make_unique<CZynRibbonCustomizeToolsPage>(bar);
        AddPage(m_pToolsPage.get());
    }
    SetLook(LookList, CZynCommonTools::ScaleByDpi(navigationWidth, parent));
    m_Support.FollowTheme();
}

// Defined here because the header only declares the page classes, and unique_ptr needs them
// complete to delete them.
CZynRibbonCustomize::~CZynRibbonCustomize() = default;
