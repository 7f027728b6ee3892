#include "frames/ZynLibraryFrame.h"

#include "bars/ZynBaseControlBar.h"
#include "bars/docking/ZynDockManager.h"
#include "bars/toolbars/ZynToolbarMenuButton.h"
#include "core/ZynSystemInfo.h"
#include "frames/ZynFrameSupport.h"
#include "menus/ZynPopupMenu.h"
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

void CZynLibraryFrame::SetActive(CFrameWnd* frame)
{
    theActiveFrame = AfxGetSafeHwnd(frame);
}

BOOL CZynLibraryFrame::AddControlBar(CZynBaseControlBar* bar, BOOL tail)
{
    return GetDockManager()->AddControlBar(bar, tail);
}

BOOL CZynLibraryFrame::InsertControlBar(CZynBaseControlBar* bar, CZynBaseControlBar* target, BOOL after)
{
    return GetDockManager()->InsertControlBar(bar, target, after);
}

void CZynLibraryFrame::RemoveControlBar(CZynBaseControlBar* bar, BOOL destroy, BOOL adjustLayout, BOOL autoHide,
                                        CZynBaseControlBar* replacement)
{
    GetDockManager()->RemoveControlBar(bar, destroy, adjustLayout, autoHide, replacement);
}

CZynBaseControlBar* CZynLibraryFrame::GetControlBar(UINT id)
{
    return GetDockManager()->FindBarById(id, TRUE);
}

BOOL CZynLibraryFrame::ShowPopupMenu(CZynPopupMenu* menu)
{
    return GetFrameSupport()->OnShowPopupMenu(menu) && OnShowPopupMenu(menu);
}

BOOL CZynLibraryFrame::OnMoveMiniFrame(CZynMiniFrameWnd* miniFrame)
{
    return GetDockManager()->OnDragMiniFrame(miniFrame);
}

BOOL CZynLibraryFrame::OnShowPopupMenu(CZynPopupMenu* menu)
{
    if (AfxGetSafeHwnd(menu))
        SystemInfo().NotifyWinEvent(EVENT_SYSTEM_MENUPOPUPSTART, menu->m_hWnd, OBJID_WINDOW, 0);
    return TRUE;
}

BOOL CZynLibraryFrame::OnShowCustomizePopupMenu(CZynPopupMenu*, CZynBaseToolBar*)
{
    return TRUE;
}

BOOL CZynLibraryFrame::OnDrawMenuImage(CDC* dc, const CZynToolbarMenuButton* button, const CRect& imageRect)
{
    CZynRibbonBar* ribbon = GetFrameSupport()->GetRibbonBar();
    return ribbon && ribbon->DrawMenuItemImage(dc, button->m_nID, imageRect, button->IsDisabled(), button->IsChecked());
}

void CZynLibraryFrame::ApplyThemeLook(const CZynThemeLook& look)
{
    if (CZynRibbonBar* ribbon = GetFrameSupport()->GetRibbonBar())
        ribbon->ApplyThemeLook(look);
}

void CZynLibraryFrame::OnClosePopupMenu(CZynPopupMenu* menu)
{
    if (AfxGetSafeHwnd(menu))
        SystemInfo().NotifyWinEvent(EVENT_SYSTEM_MENUPOPUPEND, menu->m_hWnd, OBJID_WINDOW, 0);
    if (CZynFrameSupport* support = GetFrameSupport())
        support->OnClosePopupMenu(menu);
}

BOOL CZynLibraryFrame::KeepsSystemBorders()
{
    return SystemInfo().m_bKeepSystemBorders;
}
