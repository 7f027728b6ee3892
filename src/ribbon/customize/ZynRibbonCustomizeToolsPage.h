#pragma once
// The programs that the user added. The page changes a copy of them, which counts when it is confirmed.

#include "app/ZynUserToolsManager.h"
#include "dialogs/customize/ZynToolsPage.h"

class CZynRibbonBar;

class CZynRibbonCustomizeToolsPage : public CZynToolsPage
{
public:
    explicit CZynRibbonCustomizeToolsPage(CZynRibbonBar* bar);

    void OnOK() override;

protected:
    CZynUserToolsManager* GetTools() override { return &m_tools; }

private:
    CZynUserToolsManager m_tools;
    CZynRibbonBar* m_pRibbonBar; // null: none shows them
};
