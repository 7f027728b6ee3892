/*
 * Hosts a tiles control as the content of a view. CreateControl builds the control and ties the
 * tiles' split boxes to the view, GetTiles reaches the tiles again through GetControl, and
 * printing is passed on.
 */
#include "visual/tiles/ZynWinUITilesView.h"

#include "visual/tiles/ZynWinUITilesCtrl.h"

IMPLEMENT_DYNCREATE(CZynWinUITilesView, CZynControlView)

CWnd* CZynWinUITilesView::CreateControl(UINT id)
{
    auto* control = new CZynWinUITilesCtrl;
    if (m_bVisualManagerColors)
        control->GetTiles()->EnableVisualManagerColors(TRUE);
    if (!control->CreateCtrl(CRect(0, 0, 0, 0), this, id)) {
        delete control;
        return nullptr;
    }
    control->GetTiles()->m_splitBoxes.AttachToPane(this);
    return control;
}

CZynWinUITiles* CZynWinUITilesView::GetTiles() const
{
    auto* control = DYNAMIC_DOWNCAST(CZynWinUITilesCtrl, GetControl());
    return control ? control->GetTiles() : nullptr;
}

void CZynWinUITilesView::OnPrint(CDC* dc, CPrintInfo* info)
{
    if (auto* control = DYNAMIC_DOWNCAST(CZynWinUITilesCtrl, GetControl())) {
        // Set anew at each call, so a preview doesn't decide how the paper is printed.
        control->m_bPrintAsBitmap = info->m_bPreview;
        control->DoPrint(dc, info);
    }
}
