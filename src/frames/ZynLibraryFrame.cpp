#include "frames/ZynLibraryFrame.h"

#include "core/ZynSystemInfo.h"
#include "frames/ZynFrameSupport.h"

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

BOOL CZynLibraryFrame::ShowPopupMenu(CZynPopupMenu* pMenu)
{
    return GetFrameSupport()->OnShowPopupMenu(pMenu) && OnShowPopupMenu(pMenu);
}

BOOL CZynLibraryFrame::OnMoveMiniFrame(CZynMiniFrameWnd*)
{
    return TRUE;
}

BOOL CZynLibraryFrame::OnShowPopupMenu(CZynPopupMenu*)
{
    return TRUE;
}

BOOL CZynLibraryFrame::OnShowCustomizePopupMenu(CZynPopupMenu*, CZynBaseToolBar*)
{
    return TRUE;
}

void CZynLibraryFrame::OnClosePopupMenu(CZynPopupMenu*) {}

BOOL CZynLibraryFrame::KeepsSystemBorders()
{
    return SystemInfo().m_bKeepSystemBorders;
}
