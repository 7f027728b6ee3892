/*
 * Takes a frame into full screen and back. ShowFullScreen saves the window placement and the
 * workspace state, hides the bars, removes caption and borders and sizes the frame to its monitor;
 * RestoreState undoes this and then loads the saved state again. The two share m_bFullScreen,
 * which guards against entering or leaving twice, and m_arHidden, the handles of the bars to bring
 * back. Saving has to come before any bar is hidden or created, or the changed layout would be
 * saved as the usual one.
 */
#include "frames/ZynFullScreenMode.h"

#include <utility>

#include "app/ZynWorkspace.h"
#include "bars/ZynBaseTabbedBar.h"
#include "bars/ZynMiniFrameWnd.h"
#include "bars/docking/ZynDockManager.h"
#include "bars/toolbars/ZynToolbarButton.h"
#include "core/LibraryText.h"
#include "core/ZynClassTests.h"
#include "core/ZynCommonTools.h"
#include "core/ZynObjects.h"
#include "core/ZynSystemInfo.h"
#include "core/ZynValueScope.h"
#include "frames/ZynFrameSupport.h"
#include "frames/ZynFullScreenToolBar.h"
#include "frames/ZynLibraryFrame.h"
#include "menus/ZynMenuBar.h"
#include "resources/frames/Ids.h"

namespace
{
constexpr LPCTSTR SeparateSection = u"FullScreeenState";
constexpr int TaskbarStrip = 2;
constexpr int ToolBarOffset = 100;
const CRect FloatingMenuBar(300, 200, 500, 500);

void RedrawFrame(CWnd* frame)
{
    frame->RedrawWindow(nullptr, nullptr, RDW_INVALIDATE | RDW_ERASE | RDW_ALLCHILDREN | RDW_UPDATENOW);
}
}

CZynFullScreenMode::CZynFullScreenMode(CZynFrameSupport* support) : m_pSupport(support) {}

CZynFullScreenMode::~CZynFullScreenMode() = default;

CZynMenuBar* CZynFullScreenMode::GetMenuBar(CWnd* frame) const
{
    CZynFrameSupport* support = CZynFrameSupport::Of(frame);
    return support ? support->GetMenuBar() : nullptr;
}

void CZynFullScreenMode::Toggle()
{
    if (m_bFullScreen)
        RestoreState(m_pSupport->GetFrame());
    else
        ShowFullScreen(m_pSupport->GetFrame());
}

BOOL CZynFullScreenMode::OnGetMinMaxInfo(MINMAXINFO* info) const
{
    if (!m_bFullScreen)
        return FALSE;
    // Maximizing takes the first limit and resizing the second, so both get the full-screen size.
    info->ptMaxSize = info->ptMaxTrackSize = CPoint(m_rectFullScreen.Width(), m_rectFullScreen.Height());
    return TRUE;
}

// --- Entering

BOOL CZynFullScreenMode::CanEnter(CWnd* frameWnd) const
{
    CZynLibraryFrame* frame = CZynLibraryFrame::Of(frameWnd);
    if (m_nCommand == UINT(-1) || m_bFullScreen || !frame || !AfxGetSafeHwnd(frameWnd) || m_pSupport->IsPrintPreview())
        return FALSE;
    // A document window that shows nothing is nothing to fill the screen with.
    CFrameWnd* document = frame->GetActiveMDIChild();
    return !document || document->GetActiveView() || IsOfClass(document->GetWindow(GW_CHILD), "CZynDockingControlBar");
}

void CZynFullScreenMode::ShowFullScreen(CWnd* frame)
{
    m_bMenuBarWasVisible = FALSE;
    if (!CanEnter(frame))
        return;
    const HWND hwnd = frame->m_hWnd;
    CRect window;
    frame->GetWindowRect(window);
    m_placement.length = sizeof(m_placement);
    frame->GetWindowPlacement(&m_placement);
    m_rectFullScreen = CZynCommonTools::GetMonitorRectFromRect(window, TRUE);
    if (m_bKeepTaskbarReach)
        AdjustForAutoHideTaskbars(m_rectFullScreen);

    // Other frames than the main one have no state of their own there.
    if (CZynWorkspace* workspace = m_pSupport->m_bSecondaryFrame ? nullptr : GetWorkspace()) {
        m_strSavedSection = workspace->GetRegistryBase();
        // As on closing, for a program that is killed meanwhile; the bars again, for the way back.
        workspace->SaveState(nullptr, m_pSupport);
        if (workspace->m_bSaveEnabled)
            m_pSupport->SaveBars(workspace->GetRegSectionPath());
        if (m_bSeparateState)
            workspace->CleanState(SeparateSection);
    }
    // When this fails, nothing has been hidden yet and m_bFullScreen is still FALSE, so the frame
    // stays as it was.
    if (m_bShowToolBar && !CreateToolBar(frame)) // after saving: it isn't one of the program's
        return;
    CZynMenuBar* menuBar = GetMenuBar(frame);
    // Asked before HideAllBars, which may hide it; RestoreState needs the answer.
    m_bMenuBarWasVisible = menuBar && menuBar->IsVisible();
    const BOOL wasZoomed = frame->IsZoomed();
    HideAllBars();
    m_pSupport->HideCaptionAndBorder(FALSE);
    // Should the frame have been destroyed on the way, its pointer is no longer usable, so the
    // copied handle is tested.
    if (!::IsWindow(hwnd))
        return;

    // Set before the frame is sized, because OnGetMinMaxInfo gives the full-screen size only while
    // this is TRUE.
    m_bFullScreen = TRUE;
    // A maximized frame is made normal, given the new rectangle and maximized again below, so that
    // it stays zoomed but with the size from OnGetMinMaxInfo.
    if (wasZoomed)
        frame->ShowWindow(SW_SHOWNORMAL);
    frame->SetWindowPos(nullptr, m_rectFullScreen.left, m_rectFullScreen.top, m_rectFullScreen.Width(),
                        m_rectFullScreen.Height(), SWP_NOZORDER);
    PlaceToolBar();
    if (m_bShowMenuBar && menuBar) {
        const BOOL hasButton = InsertMenuBarButton(*menuBar);
        if (!m_bDockMenuBar && menuBar->CanFloat())
            menuBar->FloatControlBar(FloatingMenuBar, ZYN_DOCK_UNKNOWN);
        menuBar->ShowControlBar(TRUE, FALSE, FALSE);
        if (hasButton && m_pToolBar)
            m_pToolBar->Hide();
    }
    if (wasZoomed)
        frame->ShowWindow(SW_SHOWMAXIMIZED);
    if (!::IsWindow(hwnd))
        return;
    m_pSupport->GetFrame()->RecalcLayout();
    RedrawFrame(frame);
    frame->SetFocus();
    if (GetWorkspace())
        GetWorkspace()->m_bFullScreenLocked = TRUE;
}

BOOL CZynFullScreenMode::InsertMenuBarButton(CZynMenuBar& menuBar) const
{
    if (!menuBar.InsertCommandButton(TRUE, m_bMenuBarButton ? m_nCommand : 0))
        return FALSE;
    // A button with neither text nor image would be blank, so it gets the library's text; one that
    // has either keeps its look.
    if (const int index = menuBar.CommandToIndex(m_nCommand);
        index >= 0 && menuBar.GetButtonText(index).IsEmpty() && menuBar.GetButton(index)->GetImage() < 0)
        menuBar.SetButtonText(index, LoadLibraryText(IDS_ZYN_CLOSE_FULL_SCREEN));
    return TRUE;
}

void CZynFullScreenMode::ChangeMenu(CZynMenuBar& menuBar, HMENU menu)
{
    // CreateFromMenu fills the bar anew, so for another menu the leaving button is taken out
    // before and put in again after it.
    const BOOL isOther = m_bFullScreen && m_bShowMenuBar && menu != menuBar.GetMenuHandle();
    if (isOther)
        menuBar.RemoveInsertedCommandButton(m_nCommand);
    menuBar.CreateFromMenu(menu);
    if (isOther)
        InsertMenuBarButton(menuBar);
}

void CZynFullScreenMode::AdjustForAutoHideTaskbars(CRect& rect)
{
    const int taskbars = SystemInfo().UpdateAutoHideTaskbars();
    // Each edge with a hidden taskbar gives up two pixels, on its own: with one at the bottom
    // only, 0 to 1080 becomes 0 to 1078 and the other edges stay.
    rect.bottom -= taskbars & CZynSystemInfo::TaskbarBottom ? TaskbarStrip : 0;
    rect.top += taskbars & CZynSystemInfo::TaskbarTop ? TaskbarStrip : 0;
    rect.left += taskbars & CZynSystemInfo::TaskbarLeft ? TaskbarStrip : 0;
    rect.right -= taskbars & CZynSystemInfo::TaskbarRight ? TaskbarStrip : 0;
}

// --- The bars

void CZynFullScreenMode::HideBar(CZynBaseControlBar* bar)
{
    // A bar that was hidden before must not be recorded, or ShowHiddenBars would bring up what the
    // user had closed; panes in auto-hide mode count though invisible.
    if (!AfxGetSafeHwnd(bar) || (!bar->IsVisible() && !bar->IsAutoHideMode()))
        return;
    // A handle, as the bar may be destroyed during the mode; ShowHiddenBars skips those that no
    // longer lead to a bar.
    m_arHidden.push_back(bar->m_hWnd);
    bar->Hide();
}

BOOL CZynFullScreenMode::HasStayingPane(CZynBaseTabbedBar* tabbedBar)
{
    CObList panes;
    tabbedBar->GetPaneList(panes);
    for (auto* pane : ObjectsOf<CZynBaseControlBar>(panes)) {
        if (!pane->HideWithFrameBars())
            return TRUE;
    }
    return FALSE;
}

void CZynFullScreenMode::HideTabbedPanes(CZynBaseTabbedBar* tabbedBar)
{
    CObList panes;
    tabbedBar->GetPaneList(panes);
    for (auto* pane : ObjectsOf<CZynBaseControlBar>(panes)) {
        if (pane->HideWithFrameBars())
            HideBar(pane);
    }
}

void CZynFullScreenMode::HideAllBars()
{
    m_arHidden.clear();
    CZynDockManager* docking = m_pSupport->GetDockManager();
    if (!docking)
        return;
    CZynMenuBar* menuBar = m_pSupport->GetMenuBar();
    CZynValueScope autoHide(CZynDockingControlBar::m_bAutoHideVisibility, TRUE);
    CObList bars;
    docking->GetControlBarList(bars, TRUE);
    for (auto* bar : ObjectsOf<CZynBaseControlBar>(bars)) {
        auto* tabbed = dynamic_cast<CZynBaseTabbedBar*>(bar);
        // Left alone are the leaving toolbar, panes shown as documents, the auto-hide bars and a
        // menu bar that is to stay.
        if (!dynamic_cast<CZynControlBar*>(bar) || bar == m_pToolBar.get() || bar->IsMDITabbed() ||
            IsOfClass(bar, {"CZynAutoHideDockBar", "CZynAutoHideToolBar"}) || (bar == menuBar && m_bShowMenuBar))
            continue;
        // Of three tabbed panes with one that stays, the other two are hidden and the tabbed bar
        // remains. Bars that aren't docking panes are hidden here without asking
        // HideWithFrameBars.
        if (tabbed && HasStayingPane(tabbed))
            HideTabbedPanes(tabbed);
        else if (!bar->IsDockingPane() || bar->HideWithFrameBars())
            HideBar(bar);
    }
    // Toolbars that float, or that the program placed itself, aren't among them.
    CZynToolBar::ForEachToolBar([&](CZynToolBar& bar) {
        // The walk can meet toolbars of other frames, too, hence the test of the frame. Those
        // hidden by the first pass are no longer visible, so HideBar doesn't record them twice.
        const bool isPlaced = bar.GetParentDockBar() || bar.GetParentMiniFrame(TRUE) || &bar == menuBar;
        if (isPlaced && bar.GetTopLevelFrame() == m_pSupport->GetFrame() && &bar != m_pToolBar.get() &&
            !(&bar == menuBar && m_bShowMenuBar) && bar.HideWithFrameBars() &&
            !IsOfClass(&bar, {"CZynDropDownToolBar", "CZynPopupMenuBar"}))
            HideBar(&bar);
    });
}

void CZynFullScreenMode::ShowHiddenBars()
{
    CZynValueScope autoHide(CZynDockingControlBar::m_bAutoHideVisibility, TRUE);
    for (HWND hwnd : std::exchange(m_arHidden, {})) {
        if (auto* bar = WindowOf<CZynBaseControlBar>(hwnd))
            bar->ShowControlBar(TRUE, FALSE, FALSE);
    }
}

// --- The toolbar

BOOL CZynFullScreenMode::CreateToolBar(CWnd* frame)
{
    auto toolBar = std::make_unique<CZynFullScreenToolBar>();
    if (!toolBar->Create(frame, WS_CHILD | CBRS_TOP | CBRS_GRIPPER | CBRS_HIDE_INPLACE, AFX_IDW_TOOLBAR))
        return FALSE;
    CZynToolbarButton button(m_nCommand, CZynToolbarButton::NoImage, LoadLibraryText(IDS_ZYN_CLOSE_FULL_SCREEN), FALSE,
                             TRUE);
    button.m_bText = TRUE;
    button.m_bImage = FALSE;
    toolBar->InsertButton(button);
    toolBar->SetWindowText(LoadLibraryText(IDS_ZYN_FULL_SCREEN));
    toolBar->EnableDocking(0);
    m_pToolBar = std::move(toolBar);
    return TRUE;
}

void CZynFullScreenMode::PlaceToolBar()
{
    if (!m_pToolBar || !m_pToolBar->GetSafeHwnd())
        return;
    // If the scaled offset is 100 and the monitor begins at 0, 0, the toolbar is floated in the
    // rectangle from 100, 100 to 300, 300.
    const int offset = CZynCommonTools::ScaleByDpi(ToolBarOffset, m_pToolBar.get());
    m_pToolBar->ModifyStyle(0, WS_VISIBLE); // hidden bars don't float
    m_pToolBar->FloatControlBar(
        CRect(m_rectFullScreen.TopLeft() + CPoint(offset, offset), CSize(2 * offset, 2 * offset)), ZYN_DOCK_UNKNOWN);
}

void CZynFullScreenMode::DestroyToolBar()
{
    // The member is null before the window goes, while the local keeps the object alive until its
    // window is destroyed.
    const auto toolBar = std::exchange(m_pToolBar, nullptr);
    if (!toolBar || !toolBar->GetSafeHwnd())
        return;
    if (CZynMiniFrameWnd* miniFrame = toolBar->GetParentMiniFrame(TRUE))
        miniFrame->DestroyWindow();
    else
        toolBar->DestroyWindow();
}

// --- Leaving

void CZynFullScreenMode::RestoreState(CWnd* frame)
{
    CZynWorkspace* workspace = GetWorkspace();
    // The flag is cleared first, so that OnGetMinMaxInfo no longer imposes the full-screen size
    // while the old placement comes back; a frame that isn't in the mode skips to the end.
    if (m_nCommand != UINT(-1) && std::exchange(m_bFullScreen, FALSE) && AfxGetSafeHwnd(frame)) {
        const HWND hwnd = frame->m_hWnd;
        CZynMenuBar* menuBar = GetMenuBar(frame);
        DestroyToolBar();
        if (menuBar)
            menuBar->RemoveInsertedCommandButton(m_nCommand);
        if (frame->IsZoomed())
            frame->ShowWindow(SW_SHOWNORMAL);
        m_pSupport->HideCaptionAndBorder(TRUE);
        // Holds the show state as well as the normal rectangle, so a frame that was maximized on
        // entering is maximized again.
        frame->SetWindowPlacement(&m_placement);
        ShowHiddenBars();
        if (workspace && ::IsWindow(hwnd) && !m_pSupport->m_bSecondaryFrame) {
            // Bars that were moved in the meantime go back, too, but not what the program keeps itself.
            workspace->SaveCustomState();
            CZynValueScope reloading(workspace->m_bReloadingFullScreen, TRUE);
            workspace->LoadState(m_strSavedSection, m_pSupport);
        }
        if (!::IsWindow(hwnd))
            return;
        // A ribbon that is the frame's caption has come back.
        frame->SetWindowPos(nullptr, 0, 0, 0, 0,
                            SWP_NOMOVE | SWP_NOSIZE | SWP_NOZORDER | SWP_NOACTIVATE | SWP_FRAMECHANGED);
        m_pSupport->GetFrame()->RecalcLayout();
        menuBar = GetMenuBar(frame);
        // A menu bar hidden for the mode is shown again unless it is in hidden mode; one in hidden
        // mode that was shown for the mode is hidden.
        if (menuBar && !m_bShowMenuBar && m_bMenuBarWasVisible)
            menuBar->ShowControlBar(!menuBar->IsHiddenMode(), FALSE, FALSE);
        else if (menuBar && menuBar->IsHiddenMode())
            menuBar->Hide();
        m_pSupport->OnChangeVisualManager();
        RedrawFrame(frame);
        frame->SetFocus();
    }
    if (workspace)
        workspace->m_bFullScreenLocked = FALSE;
}
