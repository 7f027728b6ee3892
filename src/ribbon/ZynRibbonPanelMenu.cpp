#include "ribbon/ZynRibbonPanelMenu.h"

#include "ribbon/ZynRibbonBar.h"
#include "ribbon/ZynRibbonCategory.h"
#include "theme/ZynVisualManager.h"

IMPLEMENT_DYNCREATE(CZynRibbonPanelMenu, CZynPopupMenu)

BEGIN_MESSAGE_MAP(CZynRibbonPanelMenu, CZynPopupMenu)
ON_WM_KEYDOWN()
END_MESSAGE_MAP()

BOOL CZynRibbonPanelMenu::IsScrollDownAvailable() const
{
    const CZynRibbonPanel* panel = m_wndRibbonBar.GetPanel();
    return panel && panel->m_bOverflow;
}

BOOL CZynRibbonPanelMenu::DrawFrame(CDC* dc)
{
    const BOOL drawn = CZynPopupMenu::DrawFrame(dc);
    if (CZynRibbonPanel* panel = m_wndRibbonBar.GetPanel())
        panel->OnDrawExtras(dc, &m_wndRibbonBar);
    return drawn;
}

int CZynRibbonPanelMenu::GetBorderSize() const
{
    return m_wndRibbonBar.m_bDropDown ? CZynPopupMenu::GetBorderSize()
                                      : CZynVisualManager::GetInstance()->GetRibbonPanelMenuFlag();
}

void CZynRibbonPanelMenu::UpdateCommandUI()
{
    CFrameWnd* target = GetMenuFrame();
    if (!target)
        return;
    CZynRibbonCmdUI update;
    if (CZynRibbonCategory* category = m_wndRibbonBar.GetCategory())
        category->OnUpdateCmdUI(&update, target, TRUE);
    else if (CZynRibbonPanel* panel = m_wndRibbonBar.GetPanel())
        panel->OnUpdateCmdUI(&update, target, TRUE);
}

void CZynRibbonPanelMenu::OnKeyDown(UINT character, UINT repCnt, UINT flags)
{
    KeepAlive keep(this);
    CZynRibbonBar* bar = m_wndRibbonBar.GetRibbonBar();
    if (character == VK_F1 && GetKeyState(VK_CONTROL) < 0 && m_wndRibbonBar.GetCategory() && bar &&
        bar->IsMinimized()) {
        PostMessage(WM_CLOSE);
        bar->ToggleMinimize();
        return;
    }
    if (!m_wndRibbonBar.OnKey(character) && m_hWnd)
        CZynPopupMenu::OnKeyDown(character, repCnt, flags);
}
