/*
 * Gives the frames of the library their common behaviour: finding the frame around a window,
 * passing bars on to the dock manager, answering popup menus and searching commands. GetFrameWnd,
 * GetFrameSupport and GetDockManager, which each kind of frame implements, lead to the objects
 * that do the work. A menu goes through ShowPopupMenu and OnShowPopupMenu when it opens and
 * through OnClosePopupMenu when it closes. The active frame is one handle shared by all frames.
 */
#include "frames/ZynLibraryFrame.h"

#include "bars/ZynBaseControlBar.h"
#include "bars/docking/ZynDockManager.h"
#include "bars/toolbars/ZynToolbarMenuButton.h"
#include "core/ZynSystemInfo.h"
#include "frames/ZynFrameSupport.h"
#include "menus/ZynMenuBar.h"
#include "menus/ZynPopupMenu.h"
#include "ribbon/ZynRibbonBar.h"
#include "ribbon/ZynRibbonButton.h"

namespace
{

// A handle instead of a pointer: once the window is gone, GetActive finds no object for it and
// returns null.
HWND theActiveFrame;

}

CZynLibraryFrame* CZynLibraryFrame::Around(CWnd* owner)
{
    // For a popup window GetParent gives the owner, so the way leads out of floating windows, too.
    // Windows with no permanent MFC object are passed over.
    for (HWND window = AfxGetSafeHwnd(owner); window; window = ::GetParent(window)) {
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
    // The frame's support is asked first; if it refuses, OnShowPopupMenu isn't called and no
    // screen reader is told.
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
    // The focus hasn't moved, but readers were in the menu.
    if (CWnd* bar = menu ? menu->GetParentToolBar() : nullptr; menu && (!bar || bar->m_hWnd == ::GetFocus()))
        SystemInfo().NotifyWinEvent(EVENT_OBJECT_FOCUS, ::GetFocus(), OBJID_CLIENT, CHILDID_SELF);
    if (CZynFrameSupport* support = GetFrameSupport())
        support->OnClosePopupMenu(menu);
}

BOOL CZynLibraryFrame::SearchCommands(const CStringArray& words, CZynRibbonElementArray& results, int maximum)
{
    CZynToolbarButton::SearchResults found;
    BOOL isFull = FALSE, hasMenuBar = FALSE;
    const auto search = [&](const CZynToolBar& bar) {
        // MatchesSearch answers TRUE once the maximum is reached; isFull then ends this loop and
        // lets later bars pass unsearched.
        for (int i = 0; i < bar.GetCount() && !isFull; ++i)
            isFull = bar.GetButton(i)->MatchesSearch(words, found, CString(), maximum);
    };
    CZynToolBar::ForEachToolBar([&](CZynToolBar& bar) {
        if (CZynSystemInfo::FindParentFrame(&bar) != GetFrameWnd())
            return;
        hasMenuBar = hasMenuBar || bar.IsKindOf(RUNTIME_CLASS(CZynMenuBar));
        search(bar);
    });
    // Searched on its own only if the walk didn't meet a menu bar of this frame, as its commands
    // would be found twice otherwise.
    const CZynMenuBar* menuBar = hasMenuBar ? nullptr : GetFrameSupport()->GetMenuBar();
    if (menuBar)
        search(*menuBar);
    for (INT_PTR i = 0; i < found.GetSize(); ++i)
        results.Add(found[i]);
    return isFull;
}

HICON CZynLibraryFrame::GetRecentItemIcon(CZynRecentFilesListBox*, const CString& path, int)
{
    return GetFileShellIcon(path);
}

HICON CZynLibraryFrame::GetFileShellIcon(const CString& path)
{
    // Zeroed, so that a failed call yields a null icon. An icon that is found belongs to the
    // caller, who must destroy it.
    SHFILEINFO info{};
    ::SHGetFileInfoW(path, 0, &info, sizeof info, SHGFI_ICON | SHGFI_SHELLICONSIZE);
    return info.hIcon;
}

BOOL CZynLibraryFrame::KeepsSystemBorders()
{
    return SystemInfo().m_bKeepSystemBorders;
}
