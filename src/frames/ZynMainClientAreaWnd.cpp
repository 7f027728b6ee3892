/*
 * Keeps the documents of an MDI frame in step with their tabs, whether they are framed, share one
 * strip, have tabs in the caption or lie in tab groups. The child windows are the source:
 * RefreshTabs compares them with the tabs and adds, updates or removes tabs. CalcWindowRect then
 * gives strip and documents their places. A switch between these ways first stores the tab order
 * in m_TabsBefore, which the next refresh of a strip uses up. Many calls let other code run that
 * may close this window, hence the guards and handle tests after them.
 */
#include "frames/ZynMainClientAreaWnd.h"

#include <algorithm>

#include "bars/ZynDockingControlBar.h"
#include "bars/docking/ZynDragHighlightWnd.h"
#include "core/FramePlaces.h"
#include "core/WindowNesting.h"
#include "core/WorkingFocus.h"
#include "core/ZynCommonTools.h"
#include "core/ZynMessages.h"
#include "core/ZynObjects.h"
#include "core/ZynSystemInfo.h"
#include "core/ZynValueScope.h"
#include "core/ZynWindowGuard.h"
#include "frames/StoreField.h"
#include "frames/ZynMDIChildWnd.h"
#include "frames/ZynMDIFrameWnd.h"
#include "frames/ZynMdiTabDragWnd.h"
#include "ribbon/ZynRibbonBar.h"
#include "ribbon/ZynRibbonEdit.h"
#include "theme/ZynVisualManager.h"

namespace
{

constexpr UINT RefreshMessage = WM_USER + 101;
// For moving a document without activating it or changing its place in the Z order, from which
// GetChildren takes its order.
constexpr UINT InPlace = SWP_NOACTIVATE | SWP_NOZORDER;

enum Focus : int { Elsewhere, Inside, Itself }; // some themes mark only the window that has it itself

int FocusOf(const CWnd& window)
{
    const HWND focus = GetWorkingFocus();
    return focus == window.m_hWnd ? Itself : ::IsChild(window.m_hWnd, focus) ? Inside : Elsewhere;
}

}

IMPLEMENT_DYNAMIC(CZynMainClientAreaWnd, CWnd)

BEGIN_MESSAGE_MAP(CZynMainClientAreaWnd, CWnd)
ON_WM_ERASEBKGND()
ON_WM_NCPAINT()
ON_MESSAGE(WM_NCACTIVATE, &CZynMainClientAreaWnd::OnNcActivateMessage)
ON_MESSAGE(WM_MDISETMENU, &CZynMainClientAreaWnd::OnMDISetMenu)
ON_MESSAGE(WM_MDICASCADE, &CZynMainClientAreaWnd::OnMDIArrange)
ON_MESSAGE(WM_MDITILE, &CZynMainClientAreaWnd::OnMDIArrange)
ON_MESSAGE(WM_MDIICONARRANGE, &CZynMainClientAreaWnd::OnMDIArrange)
ON_MESSAGE(WM_MDINEXT, &CZynMainClientAreaWnd::OnMDINext)
ON_MESSAGE(WM_MDIDESTROY, &CZynMainClientAreaWnd::OnMDIDestroy)
ON_MESSAGE(RefreshMessage, &CZynMainClientAreaWnd::OnRefresh)
ON_MESSAGE(WM_IDLEUPDATECMDUI, &CZynMainClientAreaWnd::OnIdleUpdateCmdUI)
ON_MESSAGE(WM_DPICHANGED_AFTERPARENT, &CZynMainClientAreaWnd::OnDpiChangedAfterParent)
ON_REGISTERED_MESSAGE(ZYLM_GETDRAGBOUNDS, &CZynMainClientAreaWnd::OnGetDragBounds)
ON_REGISTERED_MESSAGE(ZYLM_ON_DRAGCOMPLETE, &CZynMainClientAreaWnd::OnDragComplete)
ON_REGISTERED_MESSAGE(ZYLM_ON_TABGROUPMOUSEMOVE, &CZynMainClientAreaWnd::OnTabGroupMouseMove)
ON_REGISTERED_MESSAGE(ZYLM_ON_MOVETABCOMPLETE, &CZynMainClientAreaWnd::OnMoveTabComplete)
ON_REGISTERED_MESSAGE(ZYLM_ON_CANCELTABMOVE, &CZynMainClientAreaWnd::OnCancelTabMove)
END_MESSAGE_MAP()

CZynMainClientAreaWnd::CZynMainClientAreaWnd() = default;

// Groups in use and spare ones both belong to this object, so each is destroyed as a window and
// then deleted. A drag that is still going on ends first, while the groups exist.
CZynMainClientAreaWnd::~CZynMainClientAreaWnd()
{
    EndTabDrag();
    for (auto* groups : {&m_Groups, &m_SpareGroups}) {
        for (CZynTabWnd* group : *groups) {
            group->DestroyWindow();
            delete group;
        }
    }
}

// The strip is created at once but stays hidden, so that ShowMdiTabs can apply settings to it at
// any time. CalcWindowRect shows it when it is in use.
void CZynMainClientAreaWnd::PreSubclassWindow()
{
    CWnd::PreSubclassWindow();
    m_ScrollBars.ReadStyles();
    CreateTabGroupWnd(&m_wndTabs);
    m_wndTabs.ShowWindow(SW_HIDE);
    m_wndTabs.SetActiveDocumentGroup(TRUE);
}

// Null when the parent isn't a CZynMDIFrameWnd; callers test for that.
CZynMDIFrameWnd* CZynMainClientAreaWnd::GetMDIFrame() const
{
    return WindowOf<CZynMDIFrameWnd>(::GetParent(m_hWnd));
}

void CZynMainClientAreaWnd::RelayoutFrame()
{
    if (CFrameWnd* frame = GetParentFrame(); frame && !m_bUpdatesLocked)
        frame->RecalcLayout();
}

// --- Scroll bars of the theme

LRESULT CZynMainClientAreaWnd::ScrollBars::OwnerWindowProc(UINT message, WPARAM wParam, LPARAM lParam)
{
    // The qualified call goes past this class's own WindowProc, which would hand the message to
    // ProcessMessage once more and so never come to an end.
    return m_Client.CWnd::WindowProc(message, wParam, lParam);
}

BOOL CZynMainClientAreaWnd::ScrollBars::IsEnabled()
{
    return (SystemInfo().m_dwThemedScrollBarKinds & ZYN_SCROLLBARS_MDICLIENT) != 0;
}

// What is being written beside the documents belongs to the one that is still active.
static BOOL IsWrittenBeside(const CWnd* active, HWND field)
{
    // Edit controls answer WM_GETDLGCODE with DLGC_HASSETSEL. A field whose parent is in a grid
    // counts whatever it answers, and one inside the active document doesn't count at all.
    return active && field && !::IsChild(active->m_hWnd, field) &&
           ((::SendMessageW(field, WM_GETDLGCODE, 0, 0) & DLGC_HASSETSEL) || IsInGrid(::GetParent(field)));
}

// So does the text of a ribbon's field that the focus has just left: its command is posted.
static void StoreRibbonField(CWnd* owner)
{
    CZynLibraryFrame* frame = CZynLibraryFrame::Of(owner);
    const CZynRibbonBar* ribbon = frame ? frame->GetFrameSupport()->GetRibbonBar() : nullptr;
    if (!AfxGetSafeHwnd(ribbon))
        return;
    // The first look leaves the command in the queue, because it may belong to something other
    // than a ribbon's edit field and must then keep its turn. Only for such a field is it taken
    // out and dispatched now, before the active document changes.
    MSG command;
    if (::PeekMessageW(&command, *owner, WM_COMMAND, WM_COMMAND, PM_NOREMOVE) &&
        DYNAMIC_DOWNCAST(CZynRibbonEdit, ribbon->FindOriginal(LOWORD(command.wParam))) &&
        ::PeekMessageW(&command, *owner, WM_COMMAND, WM_COMMAND, PM_REMOVE))
        ::DispatchMessageW(&command);
}

// Has pending text stored while the old document is still active, and tells WindowProc which
// window should have the focus after the message. Null means that the focus is left to the message
// itself.
HWND CZynMainClientAreaWnd::StoreWrittenBeside(UINT message, CPoint point)
{
    const CWnd* const active = GetActiveChild();
    // Both are read before the field is left, as the parent is where the focus goes if the field
    // has vanished by then.
    const HWND field = ::GetFocus(), around = ::GetParent(field);
    const BOOL isPress = message == WM_PARENTNOTIFY;
    HWND next = nullptr;
    if (IsWrittenBeside(active, field)) {
        // Tabs take the focus to their documents themselves, and give it back where they only close one.
        const BOOL isOnStrip = isPress && dynamic_cast<CZynTabWnd*>(ChildWindowFromPoint(point));
        // A change of tab, or a press on something other than the strip, takes the user to the
        // document. With WM_MDIACTIVATE, WM_MDICREATE, WM_MDIDESTROY or a press on the strip, the
        // field itself is the one to go back to.
        const BOOL leadsOn = message == ZYLM_ON_CHANGING_ACTIVE_TAB || (isPress && !isOnStrip);
        next = leadsOn ? active->m_hWnd : field;
        // The field's owner acts on the text here and may close this window, so m_hWnd is tested
        // from here on.
        LeaveField(field);
        if (m_hWnd && next != field) // the user stays here, though the field was for a detached document
            GetParentFrame()->SendMessage(ZYLM_RESET_DETACHED_FRAME);
        if (!::IsWindowVisible(next))
            next = around;
    } else if (message == WM_MDIDESTROY && active && !::IsChild(active->m_hWnd, field) &&
               WindowAround<CZynDockingControlBar>(field)) {
        next = field; // a list of files, where he has deleted one
    }
    // A press inside the active document leads to no other one, so a posted command can wait for
    // its turn in the queue.
    if (m_hWnd && (!isPress || ChildWindowFromPoint(point) != GetActiveChild()))
        StoreRibbonField(GetParentFrame());
    return next;
}

// Each message passes here in a fixed order: text beside the documents is stored, the theme's
// scroll bars get their chance, then the usual handlers run, and last the focus is put right.
// Storing has to come first, since afterwards another document may be active and would receive the
// text.
LRESULT CZynMainClientAreaWnd::WindowProc(UINT message, WPARAM wParam, LPARAM lParam)
{
    // WM_PARENTNOTIFY also tells of children that are created or destroyed; what remains are
    // presses of mouse buttons.
    const BOOL isPress = message == WM_PARENTNOTIFY && LOWORD(wParam) != WM_CREATE && LOWORD(wParam) != WM_DESTROY;
    const BOOL isSwitch = message == WM_MDIACTIVATE || message == WM_MDICREATE || message == WM_MDIDESTROY ||
                          message == ZYLM_ON_CHANGING_ACTIVE_TAB;
    const FocusedField before(isSwitch ? ::GetFocus() : nullptr);
    const HWND next = isSwitch || isPress ? StoreWrittenBeside(message, CPoint(lParam)) : nullptr;
    if (!m_hWnd)
        return 0;
    BOOL handled = FALSE;
    LRESULT result = m_ScrollBars.ProcessMessage(message, wParam, lParam, &handled);
    if (!handled)
        result = CWnd::WindowProc(message, wParam, lParam);
    // Who works beside a document that closes doesn't go on in the one behind it.
    if (next && (!::GetFocus() || (message == WM_MDIDESTROY && ::IsWindowVisible(next))))
        next == before.window ? before.GoOn() : void(::SetFocus(next));
    return result;
}

// --- The documents

std::vector<CWnd*> CZynMainClientAreaWnd::GetChildren() const
{
    // The documents from the topmost down, without the tab groups, which are children of the same
    // window. The handle is tested first because GetTopWindow with null would walk the windows of
    // the desktop.
    std::vector<CWnd*> children;
    for (HWND child = GetSafeHwnd() ? ::GetTopWindow(m_hWnd) : nullptr; child;
         child = ::GetWindow(child, GW_HWNDNEXT)) {
        CWnd* window = FromHandlePermanent(child);
        if (window && !dynamic_cast<CZynTabWnd*>(window))
            children.push_back(window);
    }
    return children;
}

std::vector<CWnd*> CZynMainClientAreaWnd::GetChildrenForTabs() const
{
    std::vector<CWnd*> children = GetChildren();
    std::ranges::reverse(children); // the oldest lies lowest
    // Unknown documents all get the index of the end, and the stable sort leaves them oldest first
    // behind the known ones. With A, B, C, D from oldest to newest and C, A remembered, the keys
    // are 1, 2, 0, 2 and the result is C, A, B, D.
    std::ranges::stable_sort(children, {}, [&](CWnd* child) {
        return std::ranges::find(m_TabsBefore, child->m_hWnd) - m_TabsBefore.begin();
    });
    return children;
}

// Must run before a switch removes the tabs, since their order, which the user may have changed,
// can't be told from the windows.
void CZynMainClientAreaWnd::RememberTabs()
{
    std::vector<CZynTabContainer*> all(m_Groups.begin(), m_Groups.end());
    if (!m_bTabGroups)
        all.assign(1, GetTabsInUse(TRUE));
    std::vector<HWND> children;
    for (CZynTabContainer* tabs : all)
        for (int tab = 0; tabs && tab < tabs->GetRealTabsNum(); tab++)
            children.push_back(AfxGetSafeHwnd(tabs->GetTabWndRaw(tab)));
    // Framed documents have no tabs to read, and the earlier list is kept then. So the order
    // survives ShowMdiTabs(FALSE) followed later by ShowMdiTabs(TRUE).
    if (!children.empty())
        m_TabsBefore = std::move(children);
}

CZynMDIChildWnd* CZynMainClientAreaWnd::GetActiveChild() const
{
    return GetSafeHwnd() ? WindowOf<CZynMDIChildWnd>(HWND(::SendMessageW(m_hWnd, WM_MDIGETACTIVE, 0, 0))) : nullptr;
}

// Several documents when the active group has a selection, otherwise the active one alone. The
// result is empty when there is no active document of type CZynMDIChildWnd either.
std::vector<CZynMDIChildWnd*> CZynMainClientAreaWnd::GetSelectedChildren()
{
    std::vector<CZynMDIChildWnd*> children;
    std::vector<int> tabs;
    CZynTabWnd* group = GetActiveTabGroup();
    if (m_bTabGroups && group && group->GetSelectedTabs(tabs)) {
        for (int tab : tabs)
            if (auto* child = dynamic_cast<CZynMDIChildWnd*>(group->GetTabWndRaw(tab)))
                children.push_back(child);
    }
    if (CZynMDIChildWnd* active = GetActiveChild(); active && children.empty())
        children.push_back(active);
    return children;
}

// Without a group it closes the documents of the whole window. The handles are gathered beforehand
// because each WM_CLOSE may remove tabs or take other documents along; those that are gone are
// skipped. A document that refuses to close doesn't stop the rest.
void CZynMainClientAreaWnd::CloseChildren(CZynTabWnd* group)
{
    std::vector<HWND> children;
    if (group) {
        for (int tab = group->GetTabsNum() - 1; tab >= 0; tab--)
            children.push_back(AfxGetSafeHwnd(group->GetTabWndRaw(tab)));
    } else {
        for (CWnd* child : GetChildren())
            children.push_back(child->m_hWnd);
    }
    for (HWND child : children) {
        if (::IsWindow(child))
            ::SendMessageW(child, WM_CLOSE, 0, 0);
    }
}

// The document beside the active one in the order of the tabs, going round at the ends. With three
// tabs and the last one active, the next is tab 3, which is outside 0 to 2: a single strip goes on
// at tab 0, tab groups at the first tab of the following group.
HWND CZynMainClientAreaWnd::GetNeighbourChild(BOOL previous)
{
    CZynTabWnd* group = m_bTabGroups ? GetActiveTabGroup() : nullptr;
    CZynTabContainer* tabs = m_bTabGroups ? group : GetTabsInUse(TRUE);
    if (!tabs || !tabs->GetRealTabsNum())
        return nullptr;
    const int count = tabs->GetRealTabsNum();
    int tab = tabs->GetActiveTab() + (previous ? -1 : 1);
    if (tab >= 0 && tab < count)
        return AfxGetSafeHwnd(tabs->GetTabWndRaw(tab));
    if (!group)
        return AfxGetSafeHwnd(tabs->GetTabWndRaw(tab < 0 ? count - 1 : 0));
    if (tab < 0) {
        // The step back from the first group leads to the last tab of the last one. A group that
        // exists is in m_Groups, so front and back are valid.
        group = group == m_Groups.front() ? m_Groups.back() : GetPreviousTabGroup(group);
        return AfxGetSafeHwnd(group->GetTabWndRaw(group->GetRealTabsNum() - 1));
    }
    group = group == m_Groups.back() ? m_Groups.front() : GetNextTabGroup(group);
    return AfxGetSafeHwnd(group->GetTabWndRaw(0));
}

// --- Ways to show them

CZynTabContainer* CZynMainClientAreaWnd::GetTabsInUse(BOOL onlyWhenShown)
{
    // Caption tabs take precedence over the strip. Without onlyWhenShown the strip is returned
    // even while it is hidden, which is enough for resetting its icons.
    if (m_pCaptionTabs)
        return m_pCaptionTabs;
    return m_wndTabs.GetSafeHwnd() && (!onlyWhenShown || m_bMdiTabs) ? &m_wndTabs : nullptr;
}

BOOL CZynMainClientAreaWnd::HasTabs()
{
    if (m_bTabGroups)
        return std::ranges::any_of(m_Groups, [](CZynTabWnd* group) { return group->GetRealTabsNum() > 0; });
    CZynTabContainer* tabs = GetTabsInUse(TRUE);
    return tabs && tabs->GetRealTabsNum() > 0;
}

void CZynMainClientAreaWnd::SetClientEdge(BOOL edge)
{
    // SWP_FRAMECHANGED makes the system work out the client area anew; a changed style alone
    // wouldn't move the border.
    ModifyStyleEx(edge ? 0 : WS_EX_CLIENTEDGE, edge ? WS_EX_CLIENTEDGE : 0, SWP_FRAMECHANGED);
}

void CZynMainClientAreaWnd::ShowChildrenAsTabs(BOOL tabs)
{
    for (CWnd* child : GetChildren()) {
        auto* own = dynamic_cast<CZynMDIChildWnd*>(child);
        if (own && own->CanShowOnMDITabs())
            own->ShowAsTab(tabs);
    }
}

// Turns the single strip on or off. Tab groups and caption tabs give way when it is turned on,
// because only one of the three is in use at a time. Turning it off when it isn't on does nothing.
void CZynMainClientAreaWnd::ShowMdiTabs(BOOL show, const CZynMdiTabSettings& settings)
{
    if (!GetSafeHwnd() || (!show && !m_bMdiTabs))
        return;
    RememberTabs();
    const CZynWindowGuard guard(this); // the frame hears of each tab that becomes active
    if (show && m_bTabGroups)
        ShowTabGroups(FALSE, settings);
    if (!guard.IsAlive())
        return;
    if (show)
        m_pCaptionTabs = nullptr;
    // Set before the refresh, since GetTabsInUse(TRUE) gives the strip only while this is on. When
    // it is turned off the refresh finds no strip and leaves m_TabsBefore alone.
    m_bMdiTabs = show;
    m_Settings = settings;
    ResetIcons(m_Icons, &m_wndTabs);
    ApplyTabSettings(m_wndTabs, settings);
    if (!show)
        m_wndTabs.RemoveAllTabs();
    if (!guard.IsAlive())
        return;
    ShowChildrenAsTabs(show);
    SetClientEdge(!show);
    RefreshTabs(TRUE);
    if (!guard.IsAlive())
        return;
    m_wndTabs.RecalcLayout(); // the icons are back, and need their room beside the same names
    RelayoutFrame();
    GetParent()->RedrawWindow(nullptr, nullptr, RDW_INVALIDATE | RDW_ERASE | RDW_FRAME | RDW_ALLCHILDREN);
}

// Moves the tabs into a caption, or with null takes them away from there. It may also be called
// before this window exists; then only the host is noted and its icons are reset.
void CZynMainClientAreaWnd::AttachCaptionTabs(CZynTabContainer* host)
{
    if (host == m_pCaptionTabs)
        return;
    RememberTabs();
    const CZynWindowGuard guard(this);
    if (host) {
        // Documents in detached frames come back while tabs are still shown here: AttachEverything
        // does nothing once both the strip and the groups are off.
        if (auto* frame = dynamic_cast<CZynMDIFrameWnd*>(GetParent()))
            frame->AttachEverything();
        if (!guard.IsGone())
            ShowMdiTabs(FALSE, m_Settings);
        if (!guard.IsGone())
            ShowTabGroups(FALSE, m_Settings);
    }
    if (!guard.IsGone())
        m_pCaptionTabs = host;
    ResetIcons(m_Icons, host);
    if (GetSafeHwnd()) {
        ShowChildrenAsTabs(host != nullptr);
        SetClientEdge(!host);
        RefreshTabs(TRUE);
        RelayoutFrame();
    }
}

void CZynMainClientAreaWnd::ApplyTabSettings(CZynTabWnd& tabs, const CZynMdiTabSettings& settings)
{
    // A theme may prescribe the style of the tabs; -1 leaves it to the settings.
    const int themeStyle = Theme().GetMdiTabStyle();
    const auto style = CZynTabWnd::Style(themeStyle == -1 ? settings.m_nStyle : themeStyle);
    if (tabs.GetTabStyle() != style)
        tabs.ModifyTabStyle(style);
    tabs.SetLocation(CZynBaseTabWnd::Location(settings.m_nLocation));
    tabs.SetStripCloseButton(settings.m_bStripCloseButton);
    // The plain switch counts only while m_nCloseButtons is 0. With 0 and the switch on the value
    // is 1; with 2 it stays 2, whatever the switch says.
    const int closeButtons =
        settings.m_nCloseButtons ? settings.m_nCloseButtons : int(settings.m_bActiveTabCloseButton != 0);
    tabs.EnableTabCloseButtons(CZynTabWnd::CloseButtons(closeButtons));
    tabs.AutoHideScrollButtons(settings.m_bAutoHideScrollButtons && !settings.m_bTabList);
    tabs.EnableTabListMenu(settings.m_bTabList, settings.m_nTabListGlyph);
    tabs.EnableAutoColor(settings.m_bAutoColor);
    tabs.SetDarkColorVariant(settings.m_bDarkColors);
    tabs.EnableTabSwap(settings.m_bTabSwap);
    tabs.SetTabBorderSize(settings.m_nBorderSize, FALSE);
    tabs.SetTooltipCallbackMode(settings.m_bToolTipCallback);
    tabs.SetNewTabLabel(settings.m_strNewTabLabel.IsEmpty() ? CString(u"+") : settings.m_strNewTabLabel);
    tabs.EnableNewTab(settings.m_bNewTab);
    tabs.HideNoTabs();
    tabs.SetDrawFrame(settings.m_bPageFrame);
    tabs.SetDrawTopLine();
    tabs.SetLabelsNoPrefix(TRUE, FALSE);
    tabs.SetActiveTabBoldFont(settings.m_bBoldActiveTab);
    tabs.SetMediumFont(settings.m_bMediumFont);
    tabs.EnableMultipleSelection(settings.m_bMultipleSelection);
    tabs.SetExtraTabHeight(settings.m_nExtraHeight);
    tabs.SetHighButtons(settings.m_bHighButtons);
    tabs.m_insertPosition = CZynBaseTabWnd::InsertPosition(settings.m_nInsertPosition);
    // Tabs here merely stand for documents, which are windows of the MDI client. Hiding,
    // destroying or deleting them along with a tab would interfere with the client's own handling
    // of them.
    tabs.m_bHideInactiveWnd = FALSE;
    tabs.m_bDestroyTabWnd = tabs.m_bDeleteTabWnd = FALSE;
    tabs.m_bActivateOnRightButton = TRUE;
    tabs.m_bActivateLastVisible = settings.m_bActivateLastVisible;
    tabs.m_bCloseOnMiddleClick = settings.m_bCloseOnMiddleClick;
}

// --- Icons on tabs

CZynMainClientAreaWnd::Icons& CZynMainClientAreaWnd::IconsOf(CZynTabContainer* tabs)
{
    // The strip and the caption tabs share one list, as just one of them is in use at a time; each
    // group has its own, made when it is first asked for.
    if (tabs == &m_wndTabs || tabs == m_pCaptionTabs)
        return m_Icons;
    std::unique_ptr<Icons>& icons = m_GroupIcons[tabs];
    if (!icons)
        icons = std::make_unique<Icons>();
    return *icons;
}

// The tabs let go of the list before it is deleted. The indexes go with it, for they would point
// to pictures that a new list doesn't have.
void CZynMainClientAreaWnd::ResetIcons(Icons& icons, CZynTabContainer* tabs)
{
    if (tabs)
        tabs->ClearImageList();
    icons.list.DeleteImageList();
    icons.indexes.clear();
}

// Returns the place of the document's icon in the list of these tabs, or -1 for none. Documents
// with the same icon handle share one picture, so ten documents of one type may need just one
// entry.
int CZynMainClientAreaWnd::GetIconIndex(CZynTabContainer* tabs, CWnd* child)
{
    if (!m_Settings.m_bIcons)
        return -1;
    auto* own = dynamic_cast<CZynMDIChildWnd*>(child);
    BOOL destroy = FALSE;
    HICON icon = own ? own->GetFrameIcon() : CZynCommonTools::GetWindowSmallIcon(child, destroy);
    if (!icon)
        return -1;
    Icons& icons = IconsOf(tabs);
    auto known = icons.indexes.find(icon);
    if (known == icons.indexes.end()) {
        const CSize size = CZynCommonTools::GetSmallIconSize(this);
        if (!icons.list.GetSafeHandle())
            icons.list.Create(size.cx, size.cy, ILC_COLOR32 | ILC_MASK | ILC_MIRROR, 0, 1);
        known = icons.indexes.emplace(icon, icons.list.Add(icon)).first;
        // The list is handed over with its first picture and keeps its handle after that.
        // ResetIcons empties it, so the next picture counts as the first again.
        if (icons.list.GetImageCount() == 1)
            tabs->SetImageList(icons.list.GetSafeHandle());
    }
    // Read before the entry is erased, which makes the iterator invalid. The picture itself stays
    // in the list, so the index is good even after the icon is destroyed.
    const int index = known->second;
    if (destroy) {
        icons.indexes.erase(known); // its handle may come again for another picture
        ::DestroyIcon(icon);
    }
    return index;
}

// --- Tabs

BOOL CZynMainClientAreaWnd::UpdateTab(CZynTabContainer& tabs, int tab, CWnd* child)
{
    auto* own = dynamic_cast<CZynMDIChildWnd*>(child);
    BOOL resized = FALSE;
    CString label, old;
    if (own)
        label = own->GetFrameText();
    else
        child->GetWindowText(label);
    tabs.GetTabLabel(tab, old);
    if (label != old)
        resized = tabs.SetTabLabel(tab, label);
    const int image = GetIconIndex(&tabs, child);
    if (image != tabs.GetTabIcon(tab))
        resized = tabs.SetTabIcon(tab, image) || resized;
    if (!own)
        return resized;
    if (const COLORREF color = own->GetTabBackgroundColor(); color != NoColor && color != tabs.GetTabBkColor(tab))
        tabs.SetTabBkColor(tab, color);
    if (const COLORREF color = own->GetTabTextColor(); color != tabs.GetTabTextColor(tab))
        tabs.SetTabTextColor(tab, color);
    return resized;
}

int CZynMainClientAreaWnd::AddChildTab(CZynTabContainer& tabs, CWnd* child)
{
    auto* own = dynamic_cast<CZynMDIChildWnd*>(child);
    CString label;
    if (own)
        label = own->GetFrameText();
    else
        child->GetWindowText(label);
    auto* strip = dynamic_cast<CZynTabWnd*>(&tabs);
    // Documents that had a tab before the switch come here in their remembered order and are
    // inserted again; new ones go through AddTab. Tabs that aren't a CZynTabWnd take everything
    // through AddTab.
    const BOOL isBack = strip && std::ranges::find(m_TabsBefore, child->m_hWnd) != m_TabsBefore.end();
    const int tab = isBack ? strip->InsertTab(child, label, -1, -1, TRUE) : tabs.AddTab(child, label, -1, TRUE);
    if (tab >= 0)
        UpdateTab(tabs, tab, child);
    return tab;
}

// Brings the tabs into line with the documents. It may be called at any time: it does nothing
// while updates are locked, and calls that come back from its own changes end at m_bRefreshing.
void CZynMainClientAreaWnd::RefreshTabs(BOOL ensureActiveVisible)
{
    if (m_bTabGroups) {
        RefreshTabGroups(ensureActiveVisible);
        return;
    }
    CZynTabContainer* tabs = GetTabsInUse(TRUE);
    if (m_bUpdatesLocked || m_bRefreshing || !tabs || !GetSafeHwnd())
        return;
    const BOOL hadTabs = tabs->GetRealTabsNum() > 0;
    BOOL changed = FALSE;
    const CZynWindowGuard guard(this);
    {
        const CZynWindowValueScope refreshing(this, m_bRefreshing, TRUE);
        for (CWnd* child : GetChildrenForTabs()) {
            auto* own = dynamic_cast<CZynMDIChildWnd*>(child);
            // The style bit is tested rather than IsWindowVisible, which would also fail while the
            // frame is hidden and so cost every document its tab.
            const BOOL shown =
                (child->GetStyle() & WS_VISIBLE) && (!own || (own->CanShowOnMDITabs() && !own->IsClosing()));
            const int tab = tabs->GetTabFromHwnd(child->m_hWnd);
            if (tab >= 0 && shown) {
                const BOOL resized = UpdateTab(*tabs, tab, child);
                changed |= resized;
                // A new name or icon can push the active tab out of view, so it is brought back
                // then even if the caller didn't ask.
                ensureActiveVisible |= resized && child == GetActiveChild();
            } else if (tab >= 0) {
                changed |= tabs->RemoveTab(tab);
            } else if (shown) {
                changed |= AddChildTab(*tabs, child) >= 0;
            }
            if (!guard.IsAlive())
                return;
        }
        // The remembered order has served. If it stayed, a document opened later could be taken
        // for one that comes back.
        m_TabsBefore.clear();
    }
    if (CZynMDIChildWnd* active = GetActiveChild())
        ActivateChildTab(active->m_hWnd);
    if (!guard.IsAlive())
        return;
    const BOOL hasTabs = tabs->GetRealTabsNum() > 0;
    // A new layout is needed when a tab came, went or changed its size. The second test covers the
    // step between no tabs and some.
    if (changed || hadTabs != hasTabs) {
        if (!m_pCaptionTabs)
            m_wndTabs.RecalcLayout(); // an icon takes room, too
        RelayoutFrame();
    }
    if (ensureActiveVisible)
        tabs->EnsureVisible(tabs->GetActiveTab());
    if (hadTabs != hasTabs)
        RedrawWindow(nullptr, nullptr, RDW_FRAME | RDW_ERASE | RDW_INVALIDATE);
}

// Marks the tab of a document that has become active; the document itself is not activated here.
// With groups, the one that was active before also loses its selection and its mark.
void CZynMainClientAreaWnd::ActivateChildTab(HWND childWindow)
{
    if (m_bUpdatesLocked)
        return;
    if (!m_bTabGroups) {
        CZynTabContainer* tabs = GetTabsInUse(TRUE);
        const int tab = tabs ? tabs->GetTabFromHwnd(childWindow) : -1;
        if (tab >= 0 && tab != tabs->GetActiveTab())
            tabs->SetActiveTab(tab);
        return;
    }
    auto* child = WindowOf<CZynMDIChildWnd>(childWindow);
    CZynTabWnd* group = child ? child->GetTabGroup() : nullptr;
    // The group that the document remembers is checked against the existing ones before it is
    // used.
    const int tab = IsTabGroup(group) ? group->GetTabFromHwnd(childWindow) : -1;
    if (tab < 0)
        return;
    CZynTabWnd* previous = GetActiveTabGroup();
    if (previous && previous != group) {
        previous->ClearSelection();
        previous->SetActiveDocumentGroup(FALSE);
        previous->Invalidate(); // its label isn't bold any more
    }
    group->SetActiveDocumentGroup(TRUE);
    if (group->GetActiveTab() != tab)
        group->SetActiveTab(tab);
    // Checked again, because setting the active tab may have led to changes in the groups.
    if (previous != group && IsTabGroup(group))
        group->Invalidate();
}

// Takes a document off all tabs while its window still exists, before it is destroyed or moves to
// another frame. A group left empty is removed, and if it was the active one, the document shown
// in a neighbouring group becomes active.
void CZynMainClientAreaWnd::ForgetChild(CZynMDIChildWnd* child)
{
    const HWND childWindow = child->m_hWnd;
    const CZynWindowGuard guard(this); // without its tab another one becomes active, and tells of it
    CZynTabWnd* group = IsTabGroup(child->GetTabGroup()) ? child->GetTabGroup() : nullptr;
    child->SetTabGroup(nullptr);
    for (CZynTabContainer* tabs : {static_cast<CZynTabContainer*>(&m_wndTabs), m_pCaptionTabs}) {
        const int tab = tabs ? tabs->GetTabFromHwnd(childWindow) : -1;
        if (tab >= 0)
            tabs->RemoveTab(tab);
        if (!guard.IsAlive())
            return;
    }
    const int tab = IsTabGroup(group) ? group->GetTabFromHwnd(childWindow) : -1;
    if (tab < 0)
        return;
    const BOOL wasActive = group->IsActiveDocumentGroup();
    group->RemoveTab(tab);
    if (!guard.IsAlive() || !IsTabGroup(group) || group->GetRealTabsNum() > 0)
        return;
    // Looked up while the empty group still has its place in the order. Of A, B and C, when C
    // empties there is no next one and A is taken; the only group has no neighbour, and nothing is
    // activated.
    CZynTabWnd* neighbour = GetNextTabGroup(group);
    if (!neighbour && m_Groups.size() > 1)
        neighbour = m_Groups.front();
    RemoveTabGroup(group);
    CWnd* next = neighbour ? neighbour->GetActiveWnd() : nullptr;
    if (wasActive && AfxGetSafeHwnd(next))
        SendMessage(WM_MDIACTIVATE, WPARAM(next->m_hWnd));
}

// --- Places

void CZynMainClientAreaWnd::CalcWindowRect(LPRECT clientRect, UINT)
{
    // Places strip, window and documents itself instead of merely working out a rectangle, and
    // gives back the area that the window really got. The rectangle is in coordinates of the
    // parent.
    if (m_bLayoutLocked || !GetSafeHwnd())
        return;
    CRect area(clientRect), before, after;
    GetClientRect(before);
    const BOOL strip = m_bMdiTabs && m_wndTabs.GetSafeHwnd();
    if (strip) {
        // This window lies in the page of the strip, and above it.
        if (::GetWindow(m_wndTabs.m_hWnd, GW_HWNDPREV) != m_hWnd)
            SetWindowPos(&wndBottom, 0, 0, 0, 0, SWP_NOMOVE | SWP_NOSIZE | SWP_NOACTIVATE);
        m_wndTabs.SetWindowPos(&wndBottom, area.left, area.top, area.Width(), area.Height(),
                               SWP_NOACTIVATE | SWP_SHOWWINDOW);
        // The page comes in coordinates of the strip and has to be turned into those of the
        // parent, in which this window is placed.
        area = m_wndTabs.GetPageArea();
        m_wndTabs.MapWindowPoints(GetParent(), area);
    } else if (m_wndTabs.GetSafeHwnd()) {
        m_wndTabs.ShowWindow(SW_HIDE);
    }
    // Bars may take more room than the frame has; a width of -5 becomes 0 here. With a strip the Z
    // order stays as arranged above.
    SetWindowPos(&wndBottom, area.left, area.top, std::max(0, area.Width()), std::max(0, area.Height()),
                 SWP_NOACTIVATE | (strip ? SWP_NOZORDER : 0));
    *clientRect = area;
    GetClientRect(after);
    if (CZynMDIFrameWnd* frame = GetMDIFrame())
        frame->OnSizeMDIClient(before, after);
    if (m_bTabGroups)
        LayoutTabGroups(after);
    else if (CZynTabContainer* tabs = GetTabsInUse(TRUE))
        FitChildren(*tabs);
}

// Makes each document with a tab fill the client area. Documents with a system menu still have
// their own frame and are left alone, as are those that have another parent at the moment.
void CZynMainClientAreaWnd::FitChildren(CZynTabContainer& tabs)
{
    CRect client;
    GetClientRect(client);
    for (int tab = 0; tab < tabs.GetRealTabsNum(); tab++) {
        CWnd* child = tabs.GetTabWndRaw(tab);
        if (!AfxGetSafeHwnd(child) || (child->GetStyle() & WS_SYSMENU) || child->GetParent() != this)
            continue;
        if (child->IsIconic())
            child->ShowWindow(SW_SHOWNOACTIVATE);
        // The rectangle grows by the document's borders, which then lie outside and are cut off.
        // With borders of 2 pixels, 0, 0, 800, 600 becomes -2, -2, 802, 602, and the inside fills
        // the area exactly.
        CRect rect = client;
        ::AdjustWindowRectEx(rect, child->GetStyle(), FALSE, child->GetExStyle());
        child->SetWindowPos(nullptr, rect.left, rect.top, rect.Width(), rect.Height(), InPlace);
    }
}

// --- Messages of the documents' window

LRESULT CZynMainClientAreaWnd::OnMDISetMenu(WPARAM wParam, LPARAM lParam)
{
    // A frame that shows its menu in a bar has none of the system's; detached frames have none at all.
    CZynMDIFrameWnd* frame = GetMDIFrame();
    const BOOL keeps = frame && !frame->IsDetachedFrame() && !frame->GetFrameSupport()->HasMenuInBar();
    // With 0 for the menu the system leaves that of the frame as it is. The window menu in lParam
    // is passed on in either case.
    return DefWindowProc(WM_MDISETMENU, keeps ? wParam : 0, lParam);
}

LRESULT CZynMainClientAreaWnd::OnMDIArrange(WPARAM, LPARAM)
{
    // Cascading or tiling would pull the documents out of the places that FitChildren or the
    // groups gave them.
    return ShowsTabs() ? 0 : Default();
}

// With tabs the order is that of the tabs, not the system's Z order. A nonzero lParam asks for the
// previous document. If there is just one, the neighbour is the document itself and nothing
// happens.
LRESULT CZynMainClientAreaWnd::OnMDINext(WPARAM wParam, LPARAM lParam)
{
    if (!ShowsTabs())
        return Default();
    const HWND next = GetNeighbourChild(lParam != 0);
    if (next && next != HWND(wParam))
        SendMessage(WM_MDIACTIVATE, WPARAM(next));
    return 0;
}

LRESULT CZynMainClientAreaWnd::OnMDIDestroy(WPARAM wParam, LPARAM)
{
    CZynMDIFrameWnd* frame = GetMDIFrame();
    // Kept in variables because this window may be gone after the calls below.
    const HWND hwnd = m_hWnd, child = HWND(wParam);
    const std::vector<CWnd*> children = GetChildren();
    const BOOL isLast = children.size() == 1 && children[0]->m_hWnd == child;
    // Posted, so that the document is destroyed before its detached frame begins to close.
    if (frame && frame->IsDetachedFrame() && !frame->IsClosing() && isLast)
        frame->PostMessage(WM_CLOSE);
    const BOOL isClosing = frame && frame->IsClosing() && !frame->IsWindowVisible(); // else the user may refuse still
    // The tab goes while the document's window can still be found by its handle. When the whole
    // frame closes this is skipped, since activating one neighbour after another would be in vain.
    if (auto* own = WindowOf<CZynMDIChildWnd>(child); own && !isClosing)
        ForgetChild(own);
    if (!::IsWindow(hwnd))
        return 0;
    const LRESULT result = DefWindowProc(WM_MDIDESTROY, wParam, 0);
    if (::IsWindow(hwnd) && !isClosing && ShowsTabs())
        RelayoutFrame();
    return result;
}

LRESULT CZynMainClientAreaWnd::OnRefresh(WPARAM, LPARAM)
{
    RefreshTabs();
    return 0;
}

// --- Looks

BOOL CZynMainClientAreaWnd::OnEraseBkgnd(CDC* dc)
{
    CZynMDIChildWnd* active = m_bTabGroups ? GetActiveChild() : nullptr;
    if (active && active->IsWindowVisible())
        return TRUE; // groups and documents cover everything
    CZynMDIFrameWnd* frame = GetMDIFrame();
    if (frame && frame->OnEraseMDIClientBackground(dc))
        return TRUE;
    CRect client;
    GetClientRect(client);
    // The frame was asked first, then the theme; the system's background is drawn when neither has
    // done it.
    return Theme().DrawMdiClientBackground(dc, this, client) || CWnd::OnEraseBkgnd(dc);
}

void CZynMainClientAreaWnd::OnNcPaint()
{
    if (CZynCommonTools::GetBorderType(this) == 0) {
        Default();
        return;
    }
    if (GetStyle() & (WS_HSCROLL | WS_VSCROLL)) // the system's, where the theme has none
        Default();
    CWindowDC dc(this);
    CRect window;
    GetWindowRect(window);
    // A window DC starts at the window's corner, so the rectangle in screen coordinates is moved
    // to 0, 0. The client area is then cut out, or the border would be drawn across the documents.
    window.OffsetRect(-window.TopLeft());
    dc.ExcludeClipRect(ClientInFrame(*this));
    Theme().DrawControlBorder(&dc, window, this, FALSE);
    // Remembered for OnIdleUpdateCmdUI, which has the border painted again when the focus state
    // differs from this.
    m_nBorderFocus = FocusOf(*this);
}

LRESULT CZynMainClientAreaWnd::OnNcActivateMessage(WPARAM, LPARAM)
{
    const HWND hwnd = m_hWnd;
    // The system may draw its own border here, so the theme's is painted over it afterwards.
    const LRESULT result = Default();
    if (::IsWindow(hwnd) && CZynCommonTools::GetBorderType(this) != 0)
        SendMessage(WM_NCPAINT);
    return result;
}

LRESULT CZynMainClientAreaWnd::OnIdleUpdateCmdUI(WPARAM, LPARAM)
{
    // Spare groups aren't kept once the settings no longer reuse them. Each leaves the list before
    // its window is destroyed, so the list holds no dead group, and the object itself is deleted
    // later.
    while (!m_Settings.m_bReuseGroups && !m_SpareGroups.empty()) {
        CZynTabWnd* const group = m_SpareGroups.back();
        m_SpareGroups.pop_back();
        group->DestroyWindow();
        DeleteLater(group);
    }
    const int focus = FocusOf(*this);
    const BOOL focused = focus != Elsewhere;
    // Groups and strip hear only whether the focus is somewhere in here, the border also where.
    // When it goes from a document to this window itself, Inside becomes Itself: the tabs aren't
    // told, but the border is painted again.
    if (std::exchange(m_bFocused, focused) != focused) {
        for (CZynTabWnd* group : m_Groups)
            group->SetDocumentAreaFocused(focused);
        m_wndTabs.SetDocumentAreaFocused(focused);
    }
    if (m_nBorderFocus != focus && CZynCommonTools::GetBorderType(this) != 0)
        SendMessage(WM_NCPAINT);
    return Default();
}

LRESULT CZynMainClientAreaWnd::OnDpiChangedAfterParent(WPARAM, LPARAM)
{
    const LRESULT result = Default();
    // The lists were created for the old icon size, which can't be changed afterwards. They are
    // thrown away, and RefreshTabs fills new ones as it updates each tab.
    ResetIcons(m_Icons, GetTabsInUse());
    for (CZynTabWnd* group : m_Groups) {
        group->ResetIconImages();
        ResetIcons(IconsOf(group), group);
    }
    RefreshTabs(TRUE);
    return result;
}
