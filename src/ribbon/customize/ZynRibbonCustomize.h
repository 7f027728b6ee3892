#pragma once
// The dialog in which users arrange a ribbon and its quick access toolbar.

#include <memory>

#include "dialogs/ZynPropertySheet.h"

class CZynRibbonBar;
class CZynRibbonCustomizeQATPage;
class CZynRibbonCustomizeRibbonPage;
class CZynRibbonCustomizeToolsPage;

class CZynRibbonCustomize : public CZynPropertySheet
{
    DECLARE_DYNAMIC(CZynRibbonCustomize)

public:
    // Tabs of the user's can be sources of the toolbar's commands.
    CZynRibbonCustomize(CWnd* parent, CZynRibbonBar* bar, BOOL startWithQAT, BOOL customTabsAsSources = FALSE);
    ~CZynRibbonCustomize() override;

    CZynRibbonCustomizeQATPage* GetQATPage() const { return m_pQATPage.get(); }

private:
    std::unique_ptr<CZynRibbonCustomizeQATPage> m_pQATPage;
    std::unique_ptr<CZynRibbonCustomizeRibbonPage> m_pRibbonPage; // null: the ribbon can't be customized
    std::unique_ptr<CZynRibbonCustomizeToolsPage> m_pToolsPage;   // null: there are no user tools
};
