/*
 * Hands the background and border of a button to the visual manager's main panel drawing when its
 * parent panel is a main panel; on another panel, or with none, the button is drawn like an
 * ordinary one.
 */
#include "ribbon/ZynRibbonMainPanelButton.h"

#include "ribbon/ZynRibbonPanel.h"
#include "theme/ZynVisualManager.h"

IMPLEMENT_DYNCREATE(CZynRibbonMainPanelButton, CZynRibbonButton)

COLORREF CZynRibbonMainPanelButton::OnFillBackground(CDC* dc)
{
    const CZynRibbonPanel* panel = GetParentPanel();
    return panel && panel->IsMainPanel() ? Theme().FillRibbonMainPanelButton(dc, this)
                                         : CZynRibbonButton::OnFillBackground(dc);
}

void CZynRibbonMainPanelButton::OnDrawBorder(CDC* dc)
{
    const CZynRibbonPanel* panel = GetParentPanel();
    if (panel && panel->IsMainPanel())
        Theme().DrawRibbonMainPanelButtonBorder(dc, this);
    else
        CZynRibbonButton::OnDrawBorder(dc);
}
