#include "frames/ZynLibraryFrame.h"

#include "bars/ZynBaseControlBar.h"
#include "bars/docking/ZynDockManager.h"
#include "bars/toolbars/ZynToolbarMenuButton.h"
#include "core/ZynSystemInfo.h"
#include "frames/ZynFrameSupport.h"
#include "ribbon/ZynRibbonBar.h"

namespace
{

HWND theActiveFrame;

}

CZynLibraryFrame* CZynLibraryFrame::Around(CWnd* pWnd)
{
    for (HWND window = AfxGetSafeHwnd(pWnd); window; window = ::GetParent(window)) {
        if (CZynLibraryFrame* frame = Of(CWnd::FromHandlePermanent(window)))
            return frame;
    }
    return nullptr;
}

CZynLibraryFrame* CZynLibraryFrame::GetActive()
{
    return Of(CWnd::FromHandlePermanent(theActiveFrame));
}

void CZynLibraryFrame::SetActive(CFrameWnd* pFrame)
{
    theActiveFrame = AfxGetSafeHwnd(pFrame);
}

BOOL CZynLibraryFrame::AddControlBar(CZynBaseControlBar* pBar, BOOL bTail)
{
    return GetDockManager()->AddControlBar(pBar, bTail);
}

BOOL CZynLibraryFrame::InsertControlBar(CZynBaseControlBar* pBar, CZynBaseControlBar* pTarget, BOOL bAfter)
{
    return GetDockManager()->InsertControlBar(pBar, pTarget, bAfter);
}

void CZynLibraryFrame::RemoveControlBar(CZynBaseControlBar* pBar, BOOL bDestroy, BOOL bAdjustLayout, BOOL bAutoHide,
                                        CZynBaseControlBar* pReplacement)
{
    GetDockManager()->RemoveControlBar(pBar, bDestroy, bAdjustLayout, bAutoHide, pReplacement);
}

CZynBaseControlBar* CZynLibraryFrame::GetControlBar(UINT nID)
{
    return GetDockManager()->FindBarById(nID, TRUE);
}

BOOL CZynLibraryFrame::ShowPopupMenu(CZynPopupMenu* pMenu)
{
    return GetFrameSupport()->OnShowPopupMenu(pMenu) && OnShowPopupMenu(pMenu);
}

BOOL CZynLibraryFrame::OnMoveMiniFrame(CZynMiniFrameWnd* pMiniFrame)
{
    return GetDockManager()->OnDragMiniFrame(pMiniFrame);
}

BOOL CZynLibraryFrame::OnShowPopupMenu(CZynPopupMenu*)
{
    return TRUE;
}

BOOL CZynLibraryFrame::OnShowCustomizePopupMenu(CZynPopupMenu*, CZynBaseToolBar*)
{
    return TRUE;
}

BOOL CZynLibraryFrame::OnDrawMenuImage(CDC* pDC, const CZynToolbarMenuButton* pButton, const CRect& rectImage)
{
    CZynRibbonBar* ribbon = GetFrameSupport()->GetRibbonBar();
    return ribbon &&
           ribbon->DrawMenuItemImage(pDC, pButton->m_nID, rectImage, pButton->IsDisabled(), pButton->IsChecked());
}

void CZynLibraryFrame::ApplyThemeLook(const CZynThemeLook& look)
{
    if (CZynRibbonBar* ribbon = GetFrameSupport()->GetRibbonBar())
        ribbon->ApplyThemeLook(look);
}

void CZynLibraryFrame::OnClosePopupMenu(CZynPopupMenu* pMenu)
{
    if (CZynFrameSupport* support = GetFrameSupport())
        support->OnClosePopupMenu(pMenu);
}

BOOL CZynLibraryFrame::KeepsSystemBorders()
{
    return SystemInfo().m_bKeepSystemBorders;
}
