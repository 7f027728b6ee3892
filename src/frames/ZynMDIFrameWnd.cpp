/*
 * Runs an MDI main frame and the frames torn off from it, which are of the same class and told
 * apart by m_bDetached. Display calls go to m_pClientArea, which wraps the MDI client window and
 * holds the tabs, so OnCreateClient must have subclassed it first. Detached frames turn to the
 * main one for opening documents and searching commands, then attach the resulting child to
 * themselves. Opening a popup menu refills m_WindowCommands, which OnCommand later uses to
 * activate the chosen window. Many steps can destroy windows, so handles are kept and tested again
 * before objects are used.
 */
#include "frames/ZynMDIFrameWnd.h"

#include <algorithm>
#include <set>
#include <utility>

#include "app/ZynContextMenuManager.h"
#include "app/ZynThemeLook.h"
#include "bars/ZynDockingControlBar.h"
#include "bars/docking/ZynDockManager.h"
#include "bars/toolbars/ZynToolBar.h"
#include "bars/toolbars/ZynToolbarMenuButton.h"
#include "core/LibraryText.h"
#include "core/ZynCommonTools.h"
#include "core/ZynMessages.h"
#include "core/ZynObjects.h"
#include "core/ZynRegistry.h"
#include "core/ZynSystemInfo.h"
#include "core/ZynUILanguageManager.h"
#include "core/ZynValueScope.h"
#include "core/ZynWindowGuard.h"
#include "dialogs/customize/ZynMenuPage.h"
#include "dialogs/customize/ZynToolbarCustomize.h"
#include "frames/StoreField.h"
#include "frames/ZynFullScreenMode.h"
#include "frames/ZynMDIChildWnd.h"
#include "frames/ZynMainClientAreaWnd.h"
#include "frames/ZynWindowsDialog.h"
#include "menus/ZynMenuBar.h"
#include "menus/ZynPopupMenu.h"
#include "menus/ZynPopupMenuBar.h"
#include "resources/bars/Ids.h"
#include "ribbon/ZynRibbonBar.h"

namespace
{

// The entries take the offsets 0 to 8 from AFX_IDM_FIRST_MDICHILD, and offset 9 is left for the
// item that opens the dialog. Nine also keeps the access keys to one digit, 1 to 9.
constexpr size_t MaxListed = 9;
constexpr UINT MoreWindowsCommand = AFX_IDM_FIRST_MDICHILD + MaxListed;
constexpr UINT TabbedDocumentCommand = UINT(-106);

}

IMPLEMENT_DYNCREATE(CZynMDIFrameWnd, CMDIFrameWnd)

BEGIN_MESSAGE_MAP(CZynMDIFrameWnd, CZynFrameBase<CMDIFrameWnd>)
ON_WM_CLOSE()
ON_WM_ENDSESSION()
ON_WM_DESTROY()
ON_WM_NCACTIVATE()
ON_WM_ACTIVATE()
ON_WM_ENABLE()
ON_WM_WINDOWPOSCHANGED()
ON_WM_CONTEXTMENU()
ON_COMMAND(ID_WINDOW_NEW, &CZynMDIFrameWnd::OnWindowNew)
ON_MESSAGE(WM_IDLEUPDATECMDUI, &CZynMDIFrameWnd::OnIdleUpdateCmdUI)
ON_REGISTERED_MESSAGE(ZYLM_CHANGEVISUALMANAGER, &CZynMDIFrameWnd::OnChangeVisualManager)
ON_REGISTERED_MESSAGE(ZYLM_SYNC_FRAME_OPTIONS, &CZynMDIFrameWnd::OnSyncFrameOptions)
ON_REGISTERED_MESSAGE(ZYLM_ON_GET_TAB_TOOLTIP, &CZynMDIFrameWnd::OnGetTabToolTip)
ON_REGISTERED_MESSAGE(ZYLM_REACTIVATE_DETACHED_FRAME, &CZynMDIFrameWnd::OnReactivateDetachedFrame)
ON_REGISTERED_MESSAGE(ZYLM_RESET_DETACHED_FRAME, &CZynMDIFrameWnd::OnResetDetachedFrame)
ON_REGISTERED_MESSAGE(ZYLM_POST_ACTIVATE_MDI_TEAR_OFF_FRAME, &CZynMDIFrameWnd::OnPostActivateTearOff)
END_MESSAGE_MAP()

CZynMDIFrameWnd::CZynMDIFrameWnd() : m_pClientArea(std::make_unique<CZynMainClientAreaWnd>()) {}

// Defined where ZynMainClientAreaWnd.h is included, because the owning pointer needs the complete
// type to delete the client area.
CZynMDIFrameWnd::~CZynMDIFrameWnd() = default;

// --- How the documents are shown

BOOL CZynMDIFrameWnd::OnCreateClient(LPCREATESTRUCT lpcs, CCreateContext* context)
{
    // With a null menu the system has no window menu in which to keep its own list of children.
    // The base class hands it the frame's window menu instead. A detached frame always goes the
    // first way, whatever the system settings say.
    const BOOL ownList = m_bDetached || !SystemInfo().m_bMdiWindowMenu;
    if (!(ownList ? CreateClient(lpcs, nullptr) : CMDIFrameWnd::OnCreateClient(lpcs, context)))
        return FALSE;
    // The MDI client exists only after one of the two calls above has filled m_hWndMDIClient. If
    // subclassing fails, the creation of the frame fails too.
    return m_pClientArea->SubclassWindow(m_hWndMDIClient);
}

BOOL CZynMDIFrameWnd::AreMDITabs() const
{
    return m_pClientArea->ShowsTabs();
}

// Everything is attached first, whether the tabs go on or off. The guard is asked afterwards
// because this frame's window may be gone by then, and the client area must not be switched in
// that case.
void CZynMDIFrameWnd::EnableMDITabs(BOOL enable, const CZynMdiTabSettings& settings)
{
    const CZynWindowGuard guard(this);
    AttachEverything();
    if (!guard.IsGone())
        m_pClientArea->ShowMdiTabs(enable, settings);
}

// Unlike EnableMDITabs, this attaches everything only when the groups are switched off, so
// detached frames can stay while settings change. The main frame then syncs them; a detached one
// doesn't, which keeps the call from going round in circles.
void CZynMDIFrameWnd::EnableMDITabbedGroups(BOOL enable, const CZynMdiTabSettings& settings)
{
    const CZynWindowGuard guard(this);
    if (!enable)
        AttachEverything();
    if (!guard.IsGone())
        m_pClientArea->ShowTabGroups(enable, settings);
    if (!guard.IsGone() && !m_bDetached)
        SyncDetachedFrames();
}

CZynTabWnd* CZynMDIFrameWnd::CreateTabGroupWnd()
{
    return new CZynTabWnd;
}

// The theme overrides five fields in a copy of the current settings, so the others keep what the
// program chose. The copy is applied to the mode that is on already; with neither groups nor tabs
// on, the theme doesn't switch one on.
void CZynMDIFrameWnd::ApplyThemeLook(const CZynThemeLook& look)
{
    CZynLibraryFrame::ApplyThemeLook(look);
    if (!look.m_bApplyMDITabLook)
        return;
    CZynMdiTabSettings settings = m_pClientArea->GetSettings();
    settings.m_nStyle = look.m_nMDITabStyle;
    settings.m_nCloseButtons = look.m_nMDITabValue1;
    settings.m_bAutoColor = look.m_nMDITabValue2;
    settings.m_bBoldActiveTab = look.m_nMDITabValue5;
    settings.m_bPageFrame = look.m_nMDITabValue6;
    if (m_pClientArea->IsTabGroups())
        m_pClientArea->ShowTabGroups(TRUE, settings);
    else if (m_pClientArea->IsMdiTabs())
        m_pClientArea->ShowMdiTabs(TRUE, settings);
    if (!m_bDetached)
        SyncDetachedFrames();
}

LRESULT CZynMDIFrameWnd::OnChangeVisualManager(WPARAM wParam, LPARAM lParam)
{
    // Kept before the base class runs, as m_hWnd can't be read once the frame object has gone with
    // its window.
    const HWND frame = m_hWnd;
    const LRESULT result = CZynFrameBase<CMDIFrameWnd>::OnChangeVisualManager(wParam, lParam);
    if (!::IsWindow(frame))
        return result;
    std::vector<CZynTabWnd*> tabs = m_pClientArea->GetGroups();
    // The single tab window isn't taken from the list of groups, so it is added by hand. Depending
    // on the mode some of these have no window yet, hence the test for a handle in the loop.
    tabs.push_back(&m_pClientArea->GetTabWnd());
    for (CZynTabWnd* window : tabs) {
        if (window->GetSafeHwnd())
            window->SendMessage(ZYLM_CHANGEVISUALMANAGER);
    }
    return result;
}

void CZynMDIFrameWnd::AdjustClientArea()
{
    // Layout can be asked for before OnCreateClient has subclassed the MDI client; there is
    // nothing to place then.
    if (!m_pClientArea->GetSafeHwnd())
        return;
    CRect rect = GetDockManager()->GetClientBounds();
    rect.DeflateRect(m_rectBorder);
    m_pClientArea->CalcWindowRect(rect);
}

BOOL CZynMDIFrameWnd::OnShowMDITabContextMenu(CPoint point, DWORD allowedItems, BOOL)
{
    CZynContextMenuManager* menus = GetContextMenuManager();
    // FALSE tells OnContextMenu that no menu was shown, so that it passes the click to the base
    // class. Once the menu has been up the answer is TRUE, also when the user chose nothing.
    if (!(allowedItems & CZynMainClientAreaWnd::BackToPane) || !menus)
        return FALSE;
    CMenu menu;
    menu.CreatePopupMenu();
    menu.AppendMenu(MF_STRING | MF_CHECKED, TabbedDocumentCommand, LoadLibraryText(IDS_ZYN_DOCKING_TABBED));
    // The menu runs its own message loop, in which this frame can be destroyed. The handle on the
    // stack tells whether members may still be used.
    const HWND hwnd = m_hWnd;
    const UINT command = UINT(menus->TrackPopupMenu(menu, point.x, point.y, this));
    if (command == TabbedDocumentCommand && ::IsWindow(hwnd))
        TabbedDocumentToControlBar(m_pClientArea->GetActiveChild());
    return TRUE;
}

void CZynMDIFrameWnd::OnContextMenu(CWnd* window, CPoint point)
{
    auto* tabs = dynamic_cast<CZynTabWnd*>(window);
    CPoint client = point;
    if (tabs)
        tabs->ScreenToClient(&client);
    // The order of the tests matters: client is in the tab window's coordinates only if there is
    // one, and the menu is offered only for a point on a tab. The menu itself gets the screen
    // point.
    if (!tabs || !tabs->IsMDITabGroup() || tabs->GetTabFromPoint(client) == -1 ||
        !OnShowMDITabContextMenu(point, DWORD(m_pClientArea->GetTabGroupMenuFlags()), FALSE))
        CZynFrameBase::OnContextMenu(window, point);
}

void CZynMDIFrameWnd::OnSetPreviewMode(BOOL preview, CPrintPreviewState* state)
{
    // The tabs come back without activation, so that leaving the preview doesn't move the
    // activation to them.
    if (m_pClientArea->IsMdiTabs())
        m_pClientArea->GetTabWnd().ShowWindow(preview ? SW_HIDE : SW_SHOWNOACTIVATE);
    CZynFrameBase::OnSetPreviewMode(preview, state);
}

// --- The menu follows the active document

void CZynMDIFrameWnd::OnUpdateFrameMenu(HMENU menuAlt)
{
    CZynMenuBar* menuBar = m_Support.GetMenuBar();
    if (m_bDetached) {
        SetMenu(nullptr);
    } else if (menuBar) {
        HMENU menu = GetMenuToShow(menuAlt);
        SetMenu(nullptr);
        // No menu and the frame's default menu both mean the menu bar's own default, which may
        // differ from m_hMenuDefault.
        menu = menu && menu != m_hMenuDefault ? menu : menuBar->GetDefaultMenu();
        const CZynToolbarCustomize* customize = CZynToolbarCustomize::GetOpenSheet();
        if (!customize || !customize->GetMenuPage()->SelectMenu(menu)) // the page that shows it keeps changes
            m_Support.GetFullScreenMode().ChangeMenu(*menuBar, menu);
        // The maximized state is passed on again after the change of menu, so that the bar's
        // buttons fit the active child.
        OnChildChanged();
    } else if (m_Support.HasMenuInBar()) {
        SetMenu(nullptr);
    } else {
        CMDIFrameWnd::OnUpdateFrameMenu(menuAlt);
    }
}

void CZynMDIFrameWnd::OnChildChanged()
{
    BOOL maximized = FALSE;
    CMDIChildWnd* active = MDIGetActive(&maximized);
    // Without an active child the flag means nothing, and the bars below would otherwise get a
    // maximized state with no window to go with it.
    maximized = maximized && active;
    if (!AreMDITabs()) // one sunken edge is enough
        m_pClientArea->ModifyStyleEx(maximized ? WS_EX_CLIENTEDGE : 0, maximized ? 0 : WS_EX_CLIENTEDGE,
                                     SWP_FRAMECHANGED);
    CZynMenuBar* menuBar = m_Support.GetMenuBar();
    if (menuBar && menuBar->GetSafeHwnd())
        menuBar->SetMaximizeMode(maximized, active);
    // The ribbon gets the child's system buttons only without tabs, while the menu bar above is
    // told of the maximized state in either case.
    if (CZynRibbonBar* ribbon = m_Support.GetRibbonBar())
        ribbon->SetMDIChildSystemButtons(maximized && !AreMDITabs(), active);
}

// --- Documents

void CZynMDIFrameWnd::ActivateChild(CMDIChildWnd* childWnd)
{
    const HWND child = AfxGetSafeHwnd(childWnd);
    if (!child)
        return;
    // Activation runs handlers of both documents, which may close this one or activate another.
    // The focus is set only if the child still exists and really became the active one.
    MDIActivate(childWnd);
    if (::IsWindow(child) && MDIGetActive() == childWnd)
        childWnd->SetFocus();
}

// TRUE says that the command reached the document manager, not that a document was made: OnFileNew
// returns nothing, and the user may cancel the choice of a template.
BOOL CZynMDIFrameWnd::CreateNewDocument()
{
    CWinApp* app = AfxGetApp();
    if (!app || !app->m_pDocManager)
        return FALSE;
    app->m_pDocManager->OnFileNew();
    return TRUE;
}

namespace
{

// Looks at the first view only, so for a document with several windows this is the frame of
// whichever view comes first. Null for a null document, one without views, or a view outside an
// MDI child.
CMDIChildWnd* FrameOf(CDocument* document)
{
    POSITION position = document ? document->GetFirstViewPosition() : nullptr;
    CView* view = position ? document->GetNextView(position) : nullptr;
    return view ? DYNAMIC_DOWNCAST(CMDIChildWnd, view->GetParentFrame()) : nullptr;
}

CDocument* OpenStoredDocument(LPCTSTR name)
{
    // A file that is gone since isn't worth a message at the program's start.
    return ::GetFileAttributesW(name) == INVALID_FILE_ATTRIBUTES ? nullptr : AfxGetApp()->OpenDocumentFile(name);
}

}

// The main frame opens the document itself. A detached frame lets the main one do it and then
// takes the child over; the test against this keeps it from calling itself. If the child can't be
// attached the result is null, though the document isn't closed here.
CMDIChildWnd* CZynMDIFrameWnd::CreateNewWindow(LPCTSTR name, CObject* object)
{
    if (!m_bDetached)
        return FrameOf(OpenStoredDocument(name));
    auto* main = dynamic_cast<CZynMDIFrameWnd*>(AfxGetApp()->m_pMainWnd);
    CMDIChildWnd* child = main && main != this ? main->CreateNewWindow(name, object) : nullptr;
    // New documents may open in the frame that was active last, which is this one.
    return AfxGetSafeHwnd(child) && (child->GetMDIFrame() == this || AttachChild(child)) ? child : nullptr;
}

static CZynMDIFrameWnd* opener = nullptr; // the frame that was torn off, while the main one opens its windows

// Opens a further window on the document, even if it has one. Called on a detached frame D, it
// sets opener to D and calls the main frame; that one makes the window and attaches it to opener,
// so to D. Back in D, isHere confirms this or tries the attaching once more. If the main frame
// calls D in turn, the test of opener makes D do the work itself instead of asking again.
CMDIChildWnd* CZynMDIFrameWnd::OpenDocumentWindow(LPCTSTR name, CObject* object)
{
    auto* main = m_bDetached && opener != this ? dynamic_cast<CZynMDIFrameWnd*>(AfxGetApp()->m_pMainWnd) : nullptr;
    if (main && main != this) { // which knows what the object means
        const CZynValueScope<CZynMDIFrameWnd*> scope(opener, this);
        const HWND active = AfxGetSafeHwnd(main->MDIGetActive());
        CMDIChildWnd* child = main->OpenDocumentWindow(name, object);
        const BOOL isHere = AfxGetSafeHwnd(child) && (child->GetMDIFrame() == this || AttachChild(child));
        if (::IsWindow(active)) // the window may have passed through the main frame
            ::SendMessageW(main->m_hWndMDIClient, WM_MDIACTIVATE, WPARAM(active), 0);
        return isHere ? child : nullptr;
    }
    CDocument* document = OpenStoredDocument(name);
    CMDIChildWnd* first = FrameOf(document);
    CDocTemplate* documentTemplate = document ? document->GetDocTemplate() : nullptr;
    if (!first || !documentTemplate)
        return nullptr;
    // The existing frame serves as the model from which the template makes another window on the
    // same document, which is why a document without a first frame ends above.
    CFrameWnd* frame = documentTemplate->CreateNewFrame(document, first);
    if (frame)
        documentTemplate->InitialUpdateFrame(frame, document);
    auto* child = dynamic_cast<CMDIChildWnd*>(frame);
    CZynMDIFrameWnd* const owner = opener ? opener : this;
    if (child && child->GetMDIFrame() != owner)
        owner->AttachChild(child);
    return child;
}

void CZynMDIFrameWnd::OnWindowNew()
{
    BOOL maximized = FALSE;
    CMDIChildWnd* active = MDIGetActive(&maximized);
    CMDIFrameWnd::OnWindowNew();
    CMDIChildWnd* made = MDIGetActive();
    // The new child takes over the maximized state of the one that was active before. If the base
    // class made no window, the active child is unchanged and is left alone.
    if (maximized && made && made != active && !made->IsZoomed())
        MDIMaximize(made);
}

// A frame that was torn off has the main one's commands.
BOOL CZynMDIFrameWnd::SearchCommands(const CStringArray& words, CZynRibbonElementArray& results, int maximum)
{
    CZynLibraryFrame* main = GetMainOfDetached();
    return main ? main->SearchCommands(words, results, maximum)
                : CZynLibraryFrame::SearchCommands(words, results, maximum);
}

void CZynMDIFrameWnd::GetWindowList(std::vector<CZynWindowListEntry>& list)
{
    for (CWnd* each : m_pClientArea->GetChildren()) {
        auto* child = dynamic_cast<CZynMDIChildWnd*>(each);
        // The child's own style is tested and not IsWindowVisible, which would also be false for a
        // shown document while its frame is hidden.
        if (!child || !(child->GetStyle() & WS_VISIBLE) || !child->CanShowOnWindowsList())
            continue;
        CZynWindowListEntry entry;
        entry.m_hWnd = child->m_hWnd;
        child->GetDocumentInfo(entry);
        list.push_back(entry);
    }
}

// The handle comes from a list that may be out of date. The frame is restored and brought to the
// front before its child, and as these steps send messages, the child's handle is tested again
// before each use.
void CZynMDIFrameWnd::ActivateListedWindow(HWND window)
{
    auto* child = WindowOf<CMDIChildWnd>(window);
    if (!child)
        return;
    if (IsIconic())
        ShowWindow(SW_RESTORE);
    SetForegroundWindow();
    if (::IsWindow(window) && ::IsIconic(window))
        ::ShowWindow(window, SW_RESTORE);
    if (::IsWindow(window))
        ActivateChild(child);
}

// --- The window menu

void CZynMDIFrameWnd::EnableWindowsDialog(UINT command, LPCTSTR text, BOOL always)
{
    // With a command of 0 the menu falls back on its own item, which appears only when the list is
    // full. The always flag counts only together with a command.
    m_nWindowsDialogCommand = command;
    m_strWindowsDialog = text;
    m_bAlwaysWindowsDialog = always;
}

void CZynMDIFrameWnd::ShowWindowsDialog()
{
    CZynWindowsDialog dialog(this);
    dialog.DoModal();
}

// Those of the frame that the user works in come first, its active one before all.
std::vector<CZynMDIFrameWnd::ListedWindow> CZynMDIFrameWnd::GetListedWindows()
{
    // Falls back on this frame if there is no command frame. The loop then leaves out the one
    // already in front, so no frame is listed twice.
    std::vector<CZynMDIFrameWnd*> frames{GetCommandFrame() ? GetCommandFrame() : this};
    for (CFrameWnd* each : CZynFrameSupport::GetFrames())
        if (auto* frame = dynamic_cast<CZynMDIFrameWnd*>(each); frame && frame != frames.front())
            frames.push_back(frame);
    std::vector<ListedWindow> windows;
    const HWND active = AfxGetSafeHwnd(frames.front()->MDIGetActive());
    for (CZynMDIFrameWnd* frame : frames) {
        std::vector<CZynWindowListEntry> list;
        frame->GetWindowList(list);
        for (const CZynWindowListEntry& entry : list) {
            const ListedWindow window{frame->m_hWnd, entry.m_hWnd};
            // The active window goes to the front and the others keep their order. With a1, a2 and
            // a3 in the first frame, a2 active, and b1 in another, the result is a2, a1, a3, b1.
            windows.insert(entry.m_hWnd == active ? windows.begin() : windows.end(), window);
        }
    }
    return windows;
}

void CZynMDIFrameWnd::AddWindowList(CZynPopupMenu& menu)
{
    CZynPopupMenuBar* bar = menu.GetMenuBar();
    HMENU source = menu.GetMenuHandle();
    BOOL isWindowMenu = FALSE;
    for (int i = source ? ::GetMenuItemCount(source) - 1 : -1; i >= 0; i--) {
        const UINT id = ::GetMenuItemID(source, i);
        // A menu counts as the window menu if it has at least one of the standard window commands
        // at its top level. A submenu reports UINT(-1), which lies above the range, and a null
        // source leaves the loop unentered.
        isWindowMenu |= id >= AFX_IDM_WINDOW_FIRST && id <= AFX_IDM_WINDOW_LAST;
    }
    if (!isWindowMenu)
        return;
    // The system's list, which it keeps in the same menu, knows this frame only.
    for (UINT id = AFX_IDM_FIRST_MDICHILD; id <= MoreWindowsCommand; id++)
        if (const int index = bar->CommandToIndex(id); index >= 0)
            bar->RemoveButton(index);

    const std::vector<ListedWindow> windows = GetListedWindows();
    const size_t count = std::min(windows.size(), MaxListed);
    const CMDIChildWnd* active = (GetCommandFrame() ? GetCommandFrame() : this)->MDIGetActive();
    // A separator is put in only between existing items and at least one window, and not behind
    // one that already ends the menu.
    if (count && bar->GetCount() && !(bar->GetButton(bar->GetCount() - 1)->m_nStyle & CZynToolbarButton::Separator))
        menu.InsertSeparator();
    for (size_t i = 0; i < count; i++) {
        const UINT command = AFX_IDM_FIRST_MDICHILD + UINT(i);
        CString title, text;
        CWnd::FromHandle(windows[i].child)->GetWindowText(title);
        // A single ampersand would be taken for an access key. The second window, titled R&D,
        // becomes "&2 R&&D" and is shown as "2 R&D" with the 2 underlined.
        title.Replace(u"&", u"&&");
        text.Format(u"&%d %s", int(i + 1), title.GetString());
        CZynToolbarMenuButton button(command, nullptr, -1, text);
        if (windows[i].child == AfxGetSafeHwnd(active))
            button.SetStyle(button.m_nStyle | CZynToolbarButton::Checked);
        menu.InsertItem(button);
        // Both handles are kept, since the window may belong to another frame, which then has to
        // do the activation.
        m_WindowCommands[command] = windows[i];
    }
    // True from nine windows on. Eight give eight entries and no further item unless
    // m_bAlwaysWindowsDialog asks for it; twelve give nine entries and the item for the dialog.
    const BOOL isCut = count == MaxListed;
    if (m_nWindowsDialogCommand) {
        // The search by command avoids a second item where the menu's own resource already has it.
        if ((isCut || m_bAlwaysWindowsDialog) && bar->CommandToIndex(m_nWindowsDialogCommand) < 0) {
            // A copy is translated, so the stored text stays the source for a later change of
            // language.
            CString text = m_strWindowsDialog;
            GetUILanguageManager()->TranslateString(text, CZynUILanguageManager::MessageString);
            menu.InsertItem(CZynToolbarMenuButton(m_nWindowsDialogCommand, nullptr, -1, text));
        }
    } else if (isCut) {
        menu.InsertItem(CZynToolbarMenuButton(MoreWindowsCommand, nullptr, -1, u"&More Windows..."));
    }
}

BOOL CZynMDIFrameWnd::OnShowPopupMenu(CZynPopupMenu* menu)
{
    // Cleared for every popup, also in customize mode where no list is added, so that a command
    // can't lead to a window from an earlier menu.
    m_WindowCommands.clear();
    if (menu && !CZynToolBar::m_bCustomizeMode)
        AddWindowList(*menu);
    CZynLibraryFrame* main = GetMainOfDetached();
    return main ? main->OnShowPopupMenu(menu) : CZynLibraryFrame::OnShowPopupMenu(menu);
}

BOOL CZynMDIFrameWnd::ActivateFromMenu(UINT command)
{
    // The test for a nonzero command matters when no dialog command is set: both would be 0 and
    // command 0 would open the dialog.
    if (command == MoreWindowsCommand || (command && command == m_nWindowsDialogCommand)) {
        ShowWindowsDialog();
        return TRUE;
    }
    auto found = m_WindowCommands.find(command);
    // The frame may have been closed since the menu was filled, so its handle is looked up again.
    // FALSE lets OnCommand go on with the usual routing.
    auto* frame = found == m_WindowCommands.end() ? nullptr : WindowOf<CZynMDIFrameWnd>(found->second.frame);
    if (!frame)
        return FALSE;
    frame->ActivateListedWindow(found->second.child);
    return TRUE;
}

// --- Input

BOOL CZynMDIFrameWnd::PreTranslateMessage(MSG* msg)
{
    const BOOL isKey = msg->message >= UINT(WM_KEYFIRST) && msg->message <= UINT(WM_KEYLAST);
    CWnd* capture = isKey ? CWnd::GetCapture() : nullptr;
    // While a tab is dragged the keys have nothing to say, but for the one that gives it up.
    if (isKey && CZynMainClientAreaWnd::IsTabDragActive() && dynamic_cast<CZynTabWnd*>(capture)) {
        if (msg->message == UINT(WM_KEYDOWN) && msg->wParam == VK_ESCAPE)
            capture->SendMessage(WM_CANCELMODE);
        // Swallows all keys during the drag, releases and characters included, so neither
        // accelerators nor the document get them.
        return TRUE;
    }
    if (capture && msg->message == UINT(WM_KEYDOWN) && msg->wParam == VK_F4 && ::GetKeyState(VK_CONTROL) < 0)
        capture->SendMessage(WM_CANCELMODE); // the document that goes may hold the mouse
    if (msg->message == WM_LBUTTONDOWN)
        OnPressBeforeActivation(*msg);
    return CZynFrameBase::PreTranslateMessage(msg);
}

BOOL CZynMDIFrameWnd::OnCommand(WPARAM wParam, LPARAM lParam)
{
    // A zero lParam means a menu or an accelerator; a control sends its handle there, and its
    // identifier must not be mistaken for a window in the list.
    if (!lParam && ActivateFromMenu(LOWORD(wParam)))
        return TRUE;
    // What a command asks for comes over the detached document that it is about, also where the main frame handles it.
    std::optional<CPushRoutingFrame> asking;
    // The optional keeps this frame pushed until the function returns. In the main frame it stays
    // empty.
    if (m_bDetached)
        asking.emplace(this);
    return CZynFrameBase::OnCommand(wParam, lParam);
}

// --- Docking panes as documents

CZynMDIChildWnd* CZynMDIFrameWnd::CreateTabbedDocumentChild(CZynDockingControlBar* pane)
{
    CZynMDIChildWnd* child = pane ? pane->CreateTabbedDocumentFrame() : nullptr;
    if (!child)
        return nullptr;
    LPCTSTR windowClass = AfxRegisterWndClass(CS_DBLCLKS, ::LoadCursorW(nullptr, IDC_ARROW), HBRUSH(COLOR_BTNFACE + 1),
                                              pane->GetBarIcon(FALSE));
    if (!child->Create(windowClass, nullptr, WS_CHILD | WS_OVERLAPPEDWINDOW, rectDefault, this))
        return nullptr; // the object went with it
    // The pane is put in before the activation, so that the child is not activated empty.
    child->HostPane(pane);
    child->ActivateFrame();
    return child;
}

BOOL CZynMDIFrameWnd::TabbedDocumentToControlBar(CZynMDIChildWnd* childWnd)
{
    CZynDockingControlBar* pane = childWnd ? childWnd->GetHostedPane() : nullptr;
    if (!pane)
        return FALSE;
    // Both handles are taken now, because docking, showing and closing below can each destroy one
    // of the windows.
    const HWND child = childWnd->m_hWnd, paneWindow = pane->m_hWnd;
    // The pane has to leave the child first: a window's children are destroyed with it, so the
    // WM_CLOSE at the end would take the pane along. In between, the dock manager moves it from
    // its tabbed panes to its control bars, before it is docked where it was last.
    childWnd->ReleasePane();
    pane->SetMDITabbed(FALSE);
    if (CZynDockManager* dockManager = pane->GetDockSiteManager()) {
        dockManager->RemoveMDITabbedPane(pane);
        dockManager->AddControlBar(pane);
    }
    pane->DockToRecentPosDefault();
    if (::IsWindow(paneWindow))
        pane->ShowControlBar(TRUE, FALSE, TRUE);
    if (::IsWindow(child))
        ::SendMessageW(child, WM_CLOSE, 0, 0);
    return TRUE;
}

void CZynMDIFrameWnd::ShowTabbedPanes(HWND focus)
{
    // The handles are held in a vector of this function's own and looked up one by one, since
    // making a child for one pane can change the manager's list or destroy another pane.
    const std::vector<HWND> panes = GetDockManager()->GetMDITabbedPanes();
    HWND active = AfxGetSafeHwnd(MDIGetActive());
    for (HWND hwnd : panes)
        if (auto* pane = WindowOf<CZynDockingControlBar>(hwnd);
            pane && pane->GetParent() == this && pane->GetRecentVisibleState()) {
            const HWND child = AfxGetSafeHwnd(CreateTabbedDocumentChild(pane));
            // Creating a child activates it, so the loop remembers which one should end up active:
            // the child that holds the focus window, or else the one active before. A failed
            // creation gives a null child, for which IsChild is false.
            active = ::IsChild(child, focus) ? child : active;
        }
    if (auto* child = WindowOf<CMDIChildWnd>(active); child && child != MDIGetActive())
        MDIActivate(child); // whoever writes there would go on under the pane
}

// --- From run to run

BOOL CZynMDIFrameWnd::SaveMDIState(LPCTSTR profileName)
{
    // The main frame saves for all frames, itself under index 0 and the detached ones from 1 on. A
    // detached frame therefore has nothing to do and reports success.
    if (m_bDetached)
        return TRUE;
    if (!m_pClientArea->SaveState(profileName, 0, FALSE))
        return FALSE;
    CZynRegistryHolder holder;
    CZynRegistry& registry = holder.GetRegistry(FALSE, FALSE);
    // Deletes the keys 1, 2 and so on until one isn't there. If three detached frames were saved
    // last time and one is left now, keys 2 and 3 would otherwise bring two of them back at the
    // next start.
    for (int n = 1; registry.DeleteKey(CZynMainClientAreaWnd::GetStateKey(profileName, n)); n++) {
    }
    int index = 1;
    if (m_pClientArea->IsDetachAllowed()) // from the lowest up
        for (HWND window = ::GetWindow(m_hWnd, GW_HWNDLAST); window; window = ::GetWindow(window, GW_HWNDPREV))
            if (auto* frame = WindowOf<CZynMDIFrameWnd>(window); frame && frame->m_bDetached)
                frame->m_pClientArea->SaveState(profileName, index++, TRUE);
    return TRUE;
}

BOOL CZynMDIFrameWnd::LoadMDIState(LPCTSTR profileName)
{
    // Asked before anything is loaded, because opening documents and frames can move the
    // activation.
    const BOOL wasActive = ::GetActiveWindow() == m_hWnd;
    if (!m_pClientArea->LoadState(profileName, 0, FALSE))
        return FALSE;
    CZynRegistryHolder holder;
    CZynRegistry& registry = holder.GetRegistry(FALSE, TRUE);
    // The numbers must have no gap, as the first missing key ends the loop. SaveMDIState numbers
    // from the lowest frame up, so loading in that order rebuilds the stacking, the last one on
    // top.
    for (int n = 1;
         m_pClientArea->IsDetachAllowed() && registry.KeyExists(CZynMainClientAreaWnd::GetStateKey(profileName, n));
         n++) {
        CZynMDIFrameWnd* frame = DetachChild(nullptr, CRect(0, 0, 0, 0));
        if (!frame)
            break;
        frame->m_pDocumentExtraClass = m_pDocumentExtraClass;
        frame->m_pClientArea->LoadState(profileName, n, TRUE);
        // If none of a frame's documents could be opened again, the empty frame is removed.
        if (!frame->m_pClientArea->HasTabs())
            frame->DestroyWindow();
        else // its documents have opened in the one before it, which came to the top
            frame->SetWindowPos(&wndTop, 0, 0, 0, 0, SWP_NOMOVE | SWP_NOSIZE | SWP_NOACTIVATE);
    }
    // Who starts the program goes on in its main frame, unless that would cover a document that was torn off.
    const auto lieApart = [this](CZynMDIFrameWnd* frame) {
        CRect main, other;
        GetWindowRect(main);
        frame->GetWindowRect(other);
        // IntersectRect is false for an empty intersection, so frames that merely touch at an edge
        // count as apart.
        return !CRect().IntersectRect(main, other);
    };
    if (wasActive && GetLastActiveDetachedFrame() && std::ranges::all_of(GetDetachedFrames(), lieApart))
        SetActiveWindow();
    return TRUE;
}

// Several windows, and no other frame has one.
static BOOL HasAllWindowsIn(CDocument* document, CZynMDIFrameWnd* frame)
{
    // A set, because several views can share one frame. A split window with two views counts once
    // and gives FALSE; two windows of the document in this frame give TRUE.
    std::set<CFrameWnd*> windows;
    for (POSITION position = document->GetFirstViewPosition(); position;) {
        CFrameWnd* window = document->GetNextView(position)->GetParentFrame();
        auto* child = dynamic_cast<CMDIChildWnd*>(window);
        if (!child || child->GetMDIFrame() != frame)
            return FALSE;
        windows.insert(window);
    }
    return windows.size() > 1;
}

void CZynMDIFrameWnd::OnClose()
{
    // Saved before the base class closes the documents, while the tabs are still there to be
    // written down.
    if (!IsPrintPreview() && m_bSaveDocuments && !m_bDetached)
        SaveMDIState();
    if (!m_bDetached || IsPrintPreview()) {
        CZynFrameBase::OnClose();
        return;
    }
    // An unfinished entry is dealt with before the documents are asked, so that it can still keep
    // the frame open. This may run the program's handlers, hence the tests of m_hWnd that follow.
    if (const HWND field = ::GetFocus(); ::IsChild(m_hWnd, field)) {
        if (!LeaveField(field) && StaysForRefusedText(m_hWnd, field))
            return;
        if (m_hWnd)
            SetFocus();
    } else if (StaysForOpenText(*this)) {
        return;
    }
    if (!m_hWnd)
        return;
    // Its documents may want to be saved; one refusal keeps the frame. Where several windows show a document, none of
    // them asks, as the others stay usually.
    std::set<CDocument*> asked;
    std::optional<CPushRoutingFrame> asking(this); // over its own window
    for (CWnd* each : m_pClientArea->GetChildren()) {
        auto* child = dynamic_cast<CMDIChildWnd*>(each);
        CDocument* document = child ? child->GetActiveDocument() : nullptr;
        // For a document with two windows, both here, the first child asks through SaveModified;
        // for the second the insert fails and CanCloseFrame agrees without asking, as there is
        // another window. A document with one window gives FALSE here, and CanCloseFrame asks for
        // it.
        const BOOL goes = document && asked.insert(document).second && HasAllWindowsIn(document, this);
        if (document && !(goes ? document->SaveModified() : document->CanCloseFrame(child))) {
            SetForegroundWindow();
            return;
        }
    }
    // Ended here and not at the closing brace, because DestroyWindow below deletes this frame and
    // the routing must not point to it any longer.
    asking.reset();
    // Who has worked here goes on in the main frame, not in a floating pane that happens to lie above it.
    CWnd* main = AfxGetApp() ? AfxGetApp()->m_pMainWnd : nullptr;
    // Done while this window still exists; after its destruction the system would choose the next
    // active window itself.
    if (::GetActiveWindow() == m_hWnd && main && main->IsWindowVisible() && !main->IsIconic())
        main->SetActiveWindow();
    if (m_hWnd)
        DestroyWindow();
}

void CZynMDIFrameWnd::OnEndSession(BOOL ending)
{
    // The process may be ended as soon as this message has been answered, so the state is written
    // first. If the session goes on after all, ending is FALSE and nothing is saved.
    if (ending && m_bSaveDocuments && !m_bDetached)
        SaveMDIState();
    CZynFrameBase::OnEndSession(ending);
}

// The program hides its main window when all documents are saved. Some have got their names only now.
void CZynMDIFrameWnd::OnWindowPosChanged(WINDOWPOS* lpwndpos)
{
    // IsClosing tells this from a plain hiding of the window. What OnClose saved is written again,
    // now with the names just given.
    if ((lpwndpos->flags & SWP_HIDEWINDOW) && IsClosing() && m_bSaveDocuments && !m_bDetached)
        SaveMDIState();
    CZynFrameBase::OnWindowPosChanged(lpwndpos);
}

void CZynMDIFrameWnd::OnDestroy()
{
    if (!m_bDetached) {
        for (CZynMDIFrameWnd* frame : GetDetachedFrames())
            frame->DestroyWindow();
    } else { // documents that show nowhere else go with it
        // Handles are collected first, since destroying one child changes the client area's list
        // and may take other children along. Each is looked up again before its turn.
        std::vector<HWND> children;
        for (CWnd* each : m_pClientArea->GetChildren())
            children.push_back(each->m_hWnd);
        for (HWND childWindow : children) {
            auto* child = WindowOf<CMDIChildWnd>(childWindow);
            if (child)
                child->DestroyWindow();
        }
    }
    CZynFrameBase::OnDestroy();
}
