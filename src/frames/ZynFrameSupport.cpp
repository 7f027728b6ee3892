// The frames of the program, their life, their bars, and their place between two runs.

#include "frames/ZynFrameSupport.h"

#include <algorithm>
#include <utility>

#include "app/ZynWinApp.h"
#include "bars/ZynBaseControlBar.h"
#include "bars/ZynReBar.h"
#include "bars/docking/ZynDockManager.h"
#include "core/WindowLists.h"
#include "core/ZynClassTests.h"
#include "core/ZynCommonTools.h"
#include "core/ZynMessages.h"
#include "core/ZynSystemInfo.h"
#include "core/ZynWindowGuard.h"
#include "frames/AltKey.h"
#include "frames/LostFocus.h"
#include "frames/ZynFrameShadow.h"
#include "frames/ZynFullScreenMode.h"
#include "frames/ZynFullScreenToolBar.h"
#include "frames/ZynLibraryFrame.h"
#include "frames/ZynMDIFrameWnd.h"
#include "frames/ZynTitleBarAccessibleObject.h"
#include "menus/ZynMenuBar.h"
#include "menus/ZynPopupMenu.h"
#include "ribbon/ZynBaseRibbonElement.h"
#include "ribbon/ZynRibbonBar.h"
#include "theme/ZynVisualManager.h"

// Members are built in the order of their declaration, so the full-screen helper gets this object
// while m_Buttons and what follows it don't exist yet. Its constructor mustn't use them.
CZynFrameSupport::CZynFrameSupport(CFrameWnd* frame)
    : m_pFrame(frame), m_pFullScreen(std::make_unique<CZynFullScreenMode>(this)), m_Buttons(frame)
{
    WatchForLostFocus();
}

CZynFrameSupport::~CZynFrameSupport()
{
    // The toolbar vectors hold plain pointers to toolbars that this object owns, so their own
    // destruction would free none of them.
    DeleteOwnToolbars();
}

CZynFrameSupport* CZynFrameSupport::Of(CWnd* frameWnd)
{
    CZynLibraryFrame* frame = CZynLibraryFrame::Of(frameWnd);
    return frame ? frame->GetFrameSupport() : nullptr;
}

CZynLibraryFrame* CZynFrameSupport::GetHost() const
{
    return CZynLibraryFrame::Of(m_pFrame);
}

CZynDockManager* CZynFrameSupport::GetDockManager() const
{
    CZynLibraryFrame* host = GetHost();
    return host ? host->GetDockManager() : nullptr;
}

// --- All frames of the program

void CZynFrameSupport::AddFrame(CFrameWnd* frame)
{
    // The list keeps window handles, not objects: the frame must have its window by now, and
    // RemoveFrame must run while m_hWnd still holds the same handle.
    WindowLists::Add(WindowLists::Frame, frame->m_hWnd);
}

void CZynFrameSupport::RemoveFrame(CFrameWnd* frame)
{
    WindowLists::Remove(WindowLists::Frame, frame->m_hWnd);
    Theme().RemoveWindowCache(frame);
}

// Handles are turned back into objects through the permanent map only, so a window without a
// lasting CFrameWnd object is left out. The result is a copy, and a caller can go on looping while
// the list itself changes.
std::vector<CFrameWnd*> CZynFrameSupport::GetFrames()
{
    std::vector<CFrameWnd*> frames;
    for (HWND window : WindowLists::Frames()) {
        if (auto* frame = DYNAMIC_DOWNCAST(CFrameWnd, CWnd::FromHandlePermanent(window)))
            frames.push_back(frame);
    }
    return frames;
}

void CZynFrameSupport::EnableFrames(CFrameWnd* except, BOOL enable)
{
    std::vector<CFrameWnd*> frames = GetFrames();
    if (frames.size() < 2)
        return;
    // The exception counts only for disabling. With frames A, B and C, EnableFrames(A, FALSE)
    // disables B and C, while EnableFrames(A, TRUE) enables all three.
    for (CFrameWnd* frame : frames) {
        if (enable || frame != except)
            frame->EnableWindow(enable);
    }
}

void CZynFrameSupport::ClosePrintPreviewInAllFrames()
{
    for (CFrameWnd* frame : GetFrames()) {
        CZynFrameSupport* support = Of(frame);
        if (support && support->IsPrintPreview())
            frame->SendMessage(WM_CLOSE); // it closes its preview only
    }
}

BOOL CZynFrameSupport::IsPrintPreview() const
{
    CZynDockManager* docking = GetDockManager();
    return docking && docking->IsPrintPreview();
}

// --- Life

void CZynFrameSupport::RestorePosition(CREATESTRUCT& cs)
{
    CZynWorkspace* workspace = GetWorkspace();
    CRect rect;
    int flags = 0, show = SW_SHOWNORMAL;
    if (!IsStateSaveEnabled() || !workspace || !workspace->LoadWindowPlacement(rect, flags, show))
        return;
    // Whoever asks for a minimized or maximized start gets it.
    CWinApp* app = AfxGetApp();
    constexpr int asked[] = {SW_SHOWMINIMIZED, SW_SHOWMAXIMIZED, SW_MINIMIZE, SW_SHOWMINNOACTIVE};
    // The stored state replaces an ordinary start only. If the program was started with
    // SW_SHOWNORMAL and the frame was last maximized, m_nCmdShow becomes SW_SHOWMAXIMIZED. A frame
    // stored in any other state opens at normal size.
    if (app && std::ranges::find(asked, app->m_nCmdShow) == std::end(asked))
        app->m_nCmdShow = show == SW_SHOWMAXIMIZED ? SW_SHOWMAXIMIZED : SW_SHOWNORMAL;
    // The monitor of the last run may be gone. A rectangle that shares no pixel with the monitor
    // area found for it moves to that area's corner and keeps its size: 800 by 600 at (3000, 100)
    // goes to (0, 0) if the area is (0, 0) to (1920, 1080).
    CRect area = CZynCommonTools::GetMonitorRectFromRect(rect), common;
    if (!common.IntersectRect(rect, area))
        rect = CRect(area.TopLeft(), rect.Size());
    // An empty rectangle leaves cs as the caller filled it, but the show command above has been
    // taken over by then.
    if (rect.IsRectEmpty())
        return;
    cs.x = rect.left;
    cs.y = rect.top;
    cs.cx = rect.Width();
    cs.cy = rect.Height();
}

void CZynFrameSupport::StoreWindowPlacement()
{
    CZynWorkspace* workspace = GetWorkspace();
    WINDOWPLACEMENT placement{};
    placement.length = sizeof(placement);
    if (!workspace || !m_pFrame->GetSafeHwnd() || !m_pFrame->GetWindowPlacement(&placement))
        return;
    if (IsFullScreen()) // it is to return to the place from before
        return;
    // Out of the taskbar it would come back maximized, too.
    const BOOL isMaximized =
        placement.showCmd == SW_SHOWMAXIMIZED || (m_pFrame->IsIconic() && placement.flags & WPF_RESTORETOMAXIMIZED);
    placement.showCmd = isMaximized ? SW_SHOWMAXIMIZED : SW_SHOWNORMAL;
    CRect rect = placement.rcNormalPosition;
    // A window snapped to a screen edge has another rectangle than its normal position. With this
    // option the visible one is stored, and GetWindowRect already gives screen coordinates, so it
    // needs no shift. Maximized or minimized, the window has to fall back on the normal position.
    if (workspace->m_bUseCurrentWindowRect && !m_pFrame->IsZoomed() && !m_pFrame->IsIconic())
        m_pFrame->GetWindowRect(rect);
    else
        CZynCommonTools::AdjustRectToWorkArea(rect, FALSE); // placements count from the work area's corner
    workspace->StoreWindowPlacement(rect, int(placement.flags), int(placement.showCmd));
}

void CZynFrameSupport::OnLoadFrame()
{
    // With saved state, LoadBars makes the menu bar itself, ahead of the other bars. The second
    // branch is for frames whose state isn't kept, which would otherwise go without one.
    if (IsStateSaveEnabled() && GetWorkspace())
        GetWorkspace()->LoadState(nullptr, this);
    else if (GetWorkspace() && GetWorkspace()->m_bAutoMenuBar)
        CreateMenuBarFromMenu();
    if (m_bSecondaryFrame && GetWorkspace() && m_pFrame->GetSafeHwnd())
        GetWorkspace()->OnSecondaryFrameLoaded(m_pFrame);
    if (!m_pFrame->GetSafeHwnd())
        return;
    // A restored place shows the frame already, and panes took the focus as they were docked.
    const CView* view = m_pFrame->GetActiveView();
    // The focus moves only if it is inside this frame, so loading a frame doesn't take it from
    // another window.
    if (view && ::IsChild(m_pFrame->m_hWnd, ::GetFocus()))
        ::SetFocus(view->m_hWnd);
    if (m_pOwnMenuBar) // which came after the frame got its size
        m_pFrame->RecalcLayout();
    SystemInfo().m_bRTL = (m_pFrame->GetExStyle() & WS_EX_LAYOUTRTL) != 0;
}

void CZynFrameSupport::OnCloseFrame()
{
    m_Buttons.DeleteToolTip();
    CZynPopupMenu::CloseAllMenus(); // saving exchanges the buttons that they belong to
    CloseBackstageView();
    if (!IsStateSaveEnabled() || !GetWorkspace())
        return;
    // This has to come before the workspace saves: StoreWindowPlacement writes nothing while the
    // frame is in full screen, and the bars are to be saved as they stand outside of it.
    if (IsFullScreen())
        m_pFullScreen->RestoreState(m_pFrame);
    GetWorkspace()->OnClosingMainFrame(this); // stores the place too
}

void CZynFrameSupport::OnDestroyFrame()
{
    HideKeyboardCues(); // which Alt+F4 has shown, when the activation first goes to a floating pane of the frame
    m_Buttons.DeleteToolTip();
    // The member is null before the object is released, so nothing called on the way can reach it
    // through this frame.
    CZynBaseAccessibleObject::ReleaseAccessibleObject(std::exchange(m_pAccessible, nullptr));
    m_pShadow.reset();
}

// --- Bars

BOOL CZynFrameSupport::IsHiddenInRibbonMode(UINT command) const
{
    // The modes are bits, and all bits set means no restriction. No ribbon window counts the same,
    // so then no command is hidden.
    const UINT modes = AfxGetSafeHwnd(m_pRibbonBar) ? m_pRibbonBar->GetApplicationModes() : UINT(-1);
    if (modes == UINT(-1))
        return FALSE;
    CZynRibbonBar::Elements elements;
    m_pRibbonBar->CollectByID(command, elements);
    // One element that shares a bit with the current modes is enough to keep the command. In mode
    // 2, elements with masks 1 and 4 hide it, but another with mask 3 doesn't, as 3 & 2 is 2. A
    // command without any element isn't hidden either.
    for (int i = 0; i < elements.GetSize(); i++)
        if (elements[i]->m_nApplicationModes & modes)
            return FALSE;
    return !elements.IsEmpty();
}

void CZynFrameSupport::SetMenuBar(CZynMenuBar* menuBar)
{
    m_pMenuBar = menuBar;
    if (!menuBar)
        return;
    // The handle must be read before SetMenu(nullptr) below takes the menu off the window. That
    // call doesn't destroy the menu, so the handle kept here stays usable as the default menu.
    m_hDefaultMenu = ::GetMenu(m_pFrame->m_hWnd);
    menuBar->SetDefaultMenuId(m_nResourceId);
    menuBar->OnSetDefaultMenu(m_hDefaultMenu);
    menuBar->CreateFromMenu(m_hDefaultMenu, TRUE);
    m_pFrame->SetMenu(nullptr);
}

// It stands where the frame's menu was, and no pane docks outside of that.
class OwnMenuBar : public CZynMenuBar
{
public:
    BOOL AllowsOuterInsert() const override { return FALSE; }
};

void CZynFrameSupport::CreateMenuBarFromMenu()
{
    constexpr DWORD style = WS_CHILD | WS_VISIBLE | CBRS_TOP | CBRS_HIDE_INPLACE | CBRS_GRIPPER;
    CZynDockManager* docking = GetDockManager();
    // These tests make a repeated call harmless: once a menu bar is set or the frame's menu is
    // gone, nothing happens.
    if (m_pMenuBar || !docking || !m_pFrame->GetSafeHwnd() || !::GetMenu(m_pFrame->m_hWnd))
        return;
    // The bar is held locally until its window exists. If Create fails it is freed here, and
    // m_pOwnMenuBar stays null, which OnLoadFrame takes as no need for another layout.
    auto menuBar = std::make_unique<OwnMenuBar>();
    if (!menuBar->Create(m_pFrame, style))
        return;
    m_pOwnMenuBar = std::move(menuBar);
    m_pOwnMenuBar->SetBarStyle(m_pOwnMenuBar->GetBarStyle() | CBRS_TOOLTIPS | CBRS_FLYBY | CBRS_SIZE_DYNAMIC);
    docking->AddControlBar(m_pOwnMenuBar.get(), FALSE); // outside of all others
}

BOOL CZynFrameSupport::IsMenuBarInCaption() const
{
    return m_pMenuBar && m_pMenuBar->GetSafeHwnd() && m_pMenuBar->IsVisible() && m_pMenuBar->IsInFrameCaption();
}

void CZynFrameSupport::EnableFullScreenMode(UINT command)
{
    m_pFullScreen->m_nCommand = command;
}

void CZynFrameSupport::ShowFullScreen()
{
    m_pFullScreen->Toggle();
}

BOOL CZynFrameSupport::IsFullScreen() const
{
    return m_pFullScreen->IsFullScreen();
}

void CZynFrameSupport::SaveDockState(LPCTSTR profileName)
{
    if (CZynDockManager* docking = GetDockManager())
        docking->SaveState(profileName, m_nResourceId);
}

// This only reads the layout. ApplyDockState puts it into effect, and should follow only when this
// returns TRUE.
BOOL CZynFrameSupport::LoadDockState(LPCTSTR profileName)
{
    CZynDockManager* docking = GetDockManager();
    return m_bLoadDockState && docking && docking->LoadState(profileName, m_nResourceId);
}

void CZynFrameSupport::ApplyDockState()
{
    // The focus is noted before anything moves, as both the layout and the tabs below can change
    // it.
    const HWND focus = ::GetFocus();
    if (CZynDockManager* docking = GetDockManager())
        docking->ApplyLoadedLayout();
    m_pFrame->RecalcLayout(); // the documents get the room that panes have left
    if (auto* frame = dynamic_cast<CZynMDIFrameWnd*>(m_pFrame))
        frame->ShowTabbedPanes(focus);
    // Tabs that come to the front take the focus, but the user may be at work in the frame, or in another one. Who was
    // in a pane that is hidden now goes on in the document.
    const HWND owner = m_pFrame->GetSafeHwnd();
    // Nothing is to be put back if no window of this thread had the focus, if the frame isn't
    // shown yet, or if the focus hasn't moved.
    if (!focus || !::IsWindowVisible(owner) || ::GetFocus() == focus)
        return;
    if (::IsWindowVisible(focus))
        ::SetFocus(focus);
    else if (::GetAncestor(focus, GA_ROOTOWNER) == owner)
        ::SetFocus(owner);
}

namespace
{

CString DockStateSection()
{
    return GetWorkspace()->GetRegistryBase() + u"\\ControlBars";
}

// The class library's dock state goes with each saved layout. Where it is missing, the layout is of another program.
BOOL IsLayoutUsable()
{
    if (!GetWorkspace()->m_bUseDockState || GetWorkspace()->m_bForceDockingLayout)
        return TRUE;
    CDockState state;
    // Values that are missing read as 0, so a size of (0, 0) means that SaveClassLibraryState
    // never wrote here. A saved 1920 by 1080 makes the layout usable, even if the screen has
    // another size today.
    state.LoadState(DockStateSection());
    return state.GetScreenSize() != CSize(0, 0);
}

// No bars are put into this state. The screen size alone is the mark that IsLayoutUsable looks
// for, so both must use the same section.
void SaveClassLibraryState()
{
    CDockState state;
    state.SetScreenSize(CSize(::GetSystemMetrics(SM_CXSCREEN), ::GetSystemMetrics(SM_CYSCREEN)));
    state.SaveState(DockStateSection());
}

}

void CZynFrameSupport::SetInputMode(int mode)
{
    // The mode is stored even before the frame has a window, but then no ribbon is told of it.
    // Setting the same mode again does nothing.
    if (std::exchange(m_nInputMode, mode) == mode || !m_pFrame->GetSafeHwnd())
        return;
    CWaitCursor wait;
    for (CWnd* child = m_pFrame->GetWindow(GW_CHILD); child; child = child->GetNextWindow())
        if (auto* ribbon = DYNAMIC_DOWNCAST(CZynRibbonBar, child)) // or the ribbon's status bar
            ribbon->SetExtendedMargins(mode != 0);
}

void CZynFrameSupport::LoadBars(LPCTSTR profileName)
{
    if (GetWorkspace()->m_bAutoMenuBar)
        CreateMenuBarFromMenu();
    // While the state is read again for full screen, the input mode in use stays, rather than
    // going back to the saved one.
    if (!GetWorkspace()->m_bReloadingFullScreen)
        SetInputMode(GetWorkspace()->GetInt(u"InputMode"));
    CZynReBar::LoadBandsState(GetWorkspace()->GetRegSectionPath(), m_pFrame);
    // Toolbars, torn-off bars and the user's own come before the docking layout, so that the bars
    // exist by the time it arranges them.
    LoadToolbarStates(profileName);
    if (GetWorkspace()->m_bLoadTearOffBars)
        LoadTearOffBars();
    LoadUserToolbars();
    // Without a version nothing was saved yet, and the bars stay where the program put them.
    if (GetWorkspace()->GetDataVersion() != -1 && IsLayoutUsable() && LoadDockState(profileName))
        ApplyDockState();
}

void CZynFrameSupport::SaveBars(LPCTSTR profileName)
{
    if (!profileName) // other main windows may close with this one, and the user may have arranged theirs later
        for (CFrameWnd* frame : GetFrames())
            if (CZynFrameSupport* other = Of(frame); other && other != this && other->IsStateSaveEnabled())
                other->SaveBarsState(nullptr, 3);
    if (GetWorkspace()->m_bUseDockState)
        SaveClassLibraryState();
    GetWorkspace()->WriteInt(u"InputMode", m_nInputMode);
    SaveDockState(profileName);
    SaveToolbarStates(profileName);
    SaveUserToolbars();
    SaveTearOffBars();
    CZynReBar::SaveBandsState(GetWorkspace()->GetRegSectionPath(), m_pFrame);
}

// --- Icons of docking panes

void CZynFrameSupport::SetDockingBarsIcons(UINT bitmapId, CSize size, COLORREF transparentColor, BOOL scale,
                                           BOOL adaptToDark)
{
    // The settings are kept even without a window. With scaling on, m_nBarIconsDpi is still 0
    // then, and the first SetBarIcon loads the strip.
    m_nBarIconsId = bitmapId;
    m_sizeBarIcon = size;
    m_clrBarIconsTransparent = transparentColor;
    m_bScaleBarIcons = scale;
    m_bAdaptBarIcons = adaptToDark;
    CZynDockManager* docking = GetDockManager();
    if (!m_pFrame->GetSafeHwnd() || !docking)
        return;
    LoadBarIcons(m_pFrame);
    CObList bars;
    docking->GetControlBarList(bars, TRUE, nullptr, TRUE);
    for (POSITION position = bars.GetHeadPosition(); position;) {
        auto* bar = dynamic_cast<CZynBaseControlBar*>(bars.GetNext(position));
        if (bar && bar->IsDockingPane())
            SetBarIcon(int(CZynCommonTools::GetDpiForWindow(bar)), bar);
    }
}

BOOL CZynFrameSupport::LoadBarIcons(CWnd* window)
{
    // The old strip goes first, so a missing id or a failed load leaves no icons rather than
    // outdated ones.
    m_BarIcons.Clear();
    if (!m_nBarIconsId)
        return FALSE;
    m_BarIcons.EnableRTLMirror(FALSE);
    m_BarIcons.m_sizeImage = m_sizeBarIcon;
    m_BarIcons.m_clrTransparent = m_clrBarIconsTransparent;
    if (!m_BarIcons.Load(m_nBarIconsId))
        return FALSE;
    if (m_bAdaptBarIcons && Theme().IsDarkCaption())
        m_BarIcons.InvertLightness();
    m_nBarIconsDpi = 0;
    if (m_bScaleBarIcons) {
        // The strip has just been loaded afresh, so scaling starts from the original pixels and
        // not from a copy scaled for another monitor. The value is what SetBarIcon compares with.
        m_nBarIconsDpi = int(CZynCommonTools::GetDpiForWindow(window));
        m_BarIcons.Scale(CZynCommonTools::GetDpiScale(window), FALSE);
    }
    return TRUE;
}

void CZynFrameSupport::SetBarIcon(int dpi, CZynBaseControlBar* bar)
{
    // One strip serves all panes, at one DPI at a time. If it was scaled for 96 and this pane is
    // at 144, it is loaded again for the pane's window; a later pane at 96 loads it once more. If
    // loading fails, the pane keeps its icon.
    if (!m_nBarIconsId || !AfxGetSafeHwnd(bar) || (m_bScaleBarIcons && dpi != m_nBarIconsDpi && !LoadBarIcons(bar)))
        return;
    int image = bar->m_nIconIndex;
    // An index outside the strip gives null, which takes the icon off the pane.
    HICON icon = image >= 0 && image < m_BarIcons.GetCount() ? m_BarIcons.ExtractIcon(image) : nullptr;
    // WM_SETICON returns the icon that the pane had, and the pane doesn't free it. Since it is
    // destroyed here, a pane's small icon must never be one that others still use.
    auto* old = HICON(bar->SendMessage(WM_SETICON, ICON_SMALL, LPARAM(icon)));
    if (old)
        ::DestroyIcon(old);
}

// --- Helpers

BOOL CZynFrameSupport::GetCommandPrompt(UINT command, CString& text)
{
    // Only commands that choose a theme get a prompt here; for all others the text stays
    // untouched.
    auto* app = DYNAMIC_DOWNCAST(CZynWinApp, AfxGetApp());
    int theme = app ? app->GetThemeFromCommand(command) : -1;
    if (theme == -1)
        return FALSE;
    text = app->GetThemeDescription(theme);
    return TRUE;
}

// Where no document knows them: those that share the splitter of the active one, or take turns with it.
static void AddViewsBeside(CView* active, std::vector<HWND>& views)
{
    CWnd* top = active;
    // Splitters can be nested. From a view in an inner splitter this climbs to the outermost one,
    // whose siblings are then searched.
    while (DYNAMIC_DOWNCAST(CSplitterWnd, top->GetParent()))
        top = top->GetParent();
    // The enumeration passes a single value to its callback, and a lambda used as one can't
    // capture, so the view to skip and the list travel together.
    std::pair found(active, &views);
    const auto collect = [](HWND child, LPARAM to) -> BOOL {
        auto& [activeView, list] = *reinterpret_cast<decltype(found)*>(to);
        if (auto* view = DYNAMIC_DOWNCAST(CView, CWnd::FromHandlePermanent(child)); view && view != activeView)
            list->push_back(child);
        return TRUE;
    };
    for (HWND part = ::GetWindow(::GetParent(top->m_hWnd), GW_CHILD); part; part = ::GetWindow(part, GW_HWNDNEXT)) {
        collect(part, LPARAM(&found));
        // EnumChildWindows goes through all levels by itself, so views in nested splitters are
        // found without recursion here.
        if (DYNAMIC_DOWNCAST(CSplitterWnd, CWnd::FromHandlePermanent(part)))
            ::EnumChildWindows(part, collect, LPARAM(&found));
    }
}

void CZynFrameSupport::SendMessageToViews(UINT message, WPARAM wParam, LPARAM lParam)
{
    CView* active = m_pFrame->GetActiveView();
    CDocument* document = m_pFrame->GetActiveDocument();
    if (!active)
        return;
    // Handles are collected first, since a handler may close views while the message goes round;
    // those gone by their turn are skipped. The active view comes last: with A active beside B and
    // C, the order is B, C, A.
    std::vector<HWND> views;
    for (POSITION position = document ? document->GetFirstViewPosition() : nullptr; position;) {
        CView* view = document->GetNextView(position);
        if (view != active)
            views.push_back(view->GetSafeHwnd());
    }
    if (!document)
        AddViewsBeside(active, views);
    views.push_back(active->m_hWnd);
    for (HWND view : views) {
        if (::IsWindow(view))
            ::SendMessageW(view, message, wParam, lParam);
    }
}

void CZynFrameSupport::OnDpiChanged(int dpi, const CRect& suggestedRect)
{
    // Moving the window runs its message handlers at once, and one of them may destroy the frame
    // together with this object. After that no member may be touched.
    const CZynWindowGuard guard(m_pFrame);
    // The metrics for the new DPI must be there before the move, because the layout that it sets
    // off may ask for them.
    SystemInfo().EnsureDpiMetrics(UINT(dpi));
    if (!suggestedRect.IsRectEmpty())
        m_pFrame->SetWindowPos(nullptr, suggestedRect.left, suggestedRect.top, suggestedRect.Width(),
                               suggestedRect.Height(), SWP_NOACTIVATE | SWP_NOZORDER);
    if (!guard.IsAlive())
        return;
    CZynDockManager* docking = GetDockManager();
    if (m_bLoadingFrame) {
        for (UINT message : {WM_DPICHANGED_BEFOREPARENT, WM_DPICHANGED_AFTERPARENT}) {
            // Mini frames need a call of their own, as this one reaches child windows only. The
            // outer loop lets all of them see the first message before any gets the second.
            m_pFrame->SendMessageToDescendants(message, 0, 0, TRUE, FALSE);
            if (docking)
                docking->SendToMiniFrames(message);
        }
    }
    m_pShadow.reset(); // the next look at the theme makes it anew
    Theme().HandleDpiChange();
    // Posted, so the theme change is handled only after this call is through, while the redraw
    // below happens at once.
    m_pFrame->PostMessage(ZYLM_CHANGEVISUALMANAGER);
    m_pFrame->RedrawWindow(nullptr, nullptr, RDW_UPDATENOW | RDW_ALLCHILDREN | RDW_ERASE | RDW_INVALIDATE);
}
