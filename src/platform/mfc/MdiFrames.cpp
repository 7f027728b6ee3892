/*
 * Runs the main frame of a multiple-document program and the child windows inside it. The frame
 * creates the MDICLIENT window that holds the children; keys and commands go to the active child
 * first and to the frame after it. When a child is activated, OnMDIActivate tells its view and
 * then has the frame show the menu and title that belong to the new state. Handlers called along
 * the way may destroy windows, so several methods keep a handle and look it up again before they
 * touch the object.
 */
#include "platform/mfc/MdiFrames.h"

#include "platform/mfc/State.h"

IMPLEMENT_DYNCREATE(CMDIFrameWnd, CFrameWnd)
IMPLEMENT_DYNCREATE(CMDIChildWnd, CFrameWnd)

BEGIN_MESSAGE_MAP(CMDIFrameWnd, CFrameWnd)
ON_WM_SETFOCUS()
ON_WM_ERASEBKGND()
ON_COMMAND(ID_WINDOW_NEW, &CMDIFrameWnd::OnWindowNew)
ON_UPDATE_COMMAND_UI(ID_WINDOW_NEW, &CMDIFrameWnd::OnUpdateMDIWindowCmd)
ON_UPDATE_COMMAND_UI_RANGE(ID_WINDOW_ARRANGE, ID_WINDOW_TILE_VERT, &CMDIFrameWnd::OnUpdateMDIWindowCmd)
ON_COMMAND_EX_RANGE(ID_WINDOW_ARRANGE, ID_WINDOW_TILE_VERT, &CMDIFrameWnd::OnMDIWindowCmd)
END_MESSAGE_MAP()

BEGIN_MESSAGE_MAP(CMDIChildWnd, CFrameWnd)
ON_WM_CREATE()
ON_WM_MOUSEACTIVATE()
ON_MESSAGE(WM_MDIACTIVATE, &CMDIChildWnd::OnMDIActivateMessage)
END_MESSAGE_MAP()

// --- The frame

BOOL CMDIFrameWnd::OnCreateClient(LPCREATESTRUCT lpcs, CCreateContext*)
{
    // A menu without such a popup gives null, and the client is then created without a list of its
    // documents.
    HMENU windows = GetWindowMenuPopup(lpcs->hMenu);
    return CreateClient(lpcs, windows ? CMenu::FromHandle(windows) : nullptr);
}

BOOL CMDIFrameWnd::CreateClient(LPCREATESTRUCT createStruct, CMenu* windowMenu)
{
    constexpr DWORD bars = WS_HSCROLL | WS_VSCROLL; // a frame that has them means its documents
    // The scroll bars the frame was asked for go to the client instead, and ModifyStyle then takes
    // them off the frame.
    const DWORD style = WS_CHILD | WS_VISIBLE | WS_CLIPCHILDREN | WS_CLIPSIBLINGS | MDIS_ALLCHILDSTYLES |
                        (DWORD(createStruct->style) & bars);
    ModifyStyle(bars, 0, SWP_FRAMECHANGED);
    // The client appends the open documents to this popup and numbers their items upwards from
    // AFX_IDM_FIRST_MDICHILD.
    CLIENTCREATESTRUCT wishes{windowMenu ? windowMenu->m_hMenu : nullptr, AFX_IDM_FIRST_MDICHILD};
    m_hWndMDIClient = ::CreateWindowExW(WS_EX_CLIENTEDGE, u"MDICLIENT", nullptr, style, 0, 0, 0, 0, m_hWnd,
                                        HMENU(UINT_PTR(AFX_IDW_PANE_FIRST)), AfxGetInstanceHandle(), &wishes);
    if (m_hWndMDIClient) // one sunken edge is enough
        ModifyStyleEx(WS_EX_CLIENTEDGE, 0, SWP_FRAMECHANGED);
    return m_hWndMDIClient != nullptr;
}

HMENU CMDIFrameWnd::GetWindowMenuPopup(HMENU menuBar)
{
    // A null menu starts the loop at -1, so it never runs. The search goes from the last popup to
    // the first, and the first hit wins.
    for (int item = menuBar ? ::GetMenuItemCount(menuBar) - 1 : -1; item >= 0; --item) {
        HMENU popup = ::GetSubMenu(menuBar, item);
        for (int i = popup ? ::GetMenuItemCount(popup) - 1 : -1; i >= 0; --i) {
            UINT id = ::GetMenuItemID(popup, i);
            // An item that opens a submenu has no command ID: GetMenuItemID gives UINT(-1) for it.
            if (id >= AFX_IDM_WINDOW_FIRST && id <= AFX_IDM_WINDOW_LAST)
                return popup;
        }
    }
    return nullptr;
}

CMDIChildWnd* CMDIFrameWnd::MDIGetActive(BOOL* maximized) const
{
    BOOL ignored;
    // The client writes the maximized state through lParam, so a caller who doesn't ask for it
    // gets a local to fill. The answer is null when no child is active, and also when the active
    // window isn't a CMDIChildWnd.
    auto active = HWND(::SendMessageW(m_hWndMDIClient, WM_MDIGETACTIVE, 0, LPARAM(maximized ? maximized : &ignored)));
    return DYNAMIC_DOWNCAST(CMDIChildWnd, CWnd::FromHandlePermanent(active));
}

CMenu* CMDIFrameWnd::MDISetMenu(CMenu* frameMenu, CMenu* windowMenu)
{
    // The message answers with the menu that was replaced, and that is what the caller gets.
    return CMenu::FromHandle(
        HMENU(::SendMessageW(m_hWndMDIClient, WM_MDISETMENU, WPARAM(frameMenu ? frameMenu->m_hMenu : nullptr),
                             LPARAM(windowMenu ? windowMenu->m_hMenu : nullptr))));
}

CFrameWnd* CMDIFrameWnd::GetActiveFrame()
{
    CMDIChildWnd* active = MDIGetActive();
    // Falls back to the frame itself, so the result is never null.
    return active ? static_cast<CFrameWnd*>(active) : this;
}

BOOL CMDIFrameWnd::PreTranslateMessage(MSG* msg)
{
    if (CWnd::PreTranslateMessage(msg))
        return TRUE;
    // Only keyboard messages can be accelerators; the rest leave here before the client is asked
    // for its active child.
    if (msg->message < UINT(WM_KEYFIRST) || msg->message > UINT(WM_KEYLAST))
        return FALSE;
    CMDIChildWnd* active = MDIGetActive();
    if (active && active->PreTranslateMessage(msg))
        return TRUE;
    // The active document has had its turn, so its keys win over the frame's. The system's own MDI
    // keys, such as Ctrl+F4 and Ctrl+F6, come last.
    HACCEL keys = GetDefaultAccelerator();
    return (keys && ::TranslateAcceleratorW(m_hWnd, keys, msg)) || ::TranslateMDISysAccel(m_hWndMDIClient, msg);
}

BOOL CMDIFrameWnd::OnCmdMsg(UINT id, int code, void* extra, AFX_CMDHANDLERINFO* handlerInfo)
{
    // The child's handlers may close this frame and still return FALSE. The handle is kept so that
    // the lookup below can tell, without touching a member, whether this object still has its
    // window; if not, the command counts as handled.
    HWND window = m_hWnd;
    if (CMDIChildWnd* active = MDIGetActive(); active && active->OnCmdMsg(id, code, extra, handlerInfo))
        return TRUE;
    return (window && FromHandlePermanent(window) != this) || CFrameWnd::OnCmdMsg(id, code, extra, handlerInfo);
}

BOOL CMDIFrameWnd::OnCommand(WPARAM wParam, LPARAM lParam)
{
    if (CFrameWnd::OnCommand(wParam, lParam))
        return TRUE;
    // A nonzero lParam means a control sent the message. IDs from 0xF000 up belong to the system:
    // SC_RESTORE, 0xF120, goes on to Default(), while an ordinary command such as 0x8001 is
    // returned as unhandled.
    if (lParam || LOWORD(wParam) < 0xF000)
        return FALSE;
    Default(); // a document from the window menu, or a command of a maximized one
    return TRUE;
}

void CMDIFrameWnd::OnUpdateFrameTitle(BOOL addToTitle)
{
    // A frame without FWS_ADDTOTITLE keeps its title as it is.
    if (!(GetStyle() & FWS_ADDTOTITLE))
        return;
    CMDIChildWnd* active = addToTitle ? MDIGetActive() : nullptr;
    CDocument* document = active ? active->GetActiveDocument() : nullptr;
    // The document's title comes first, then the child window's own, and with no active child the
    // name is empty and is passed on as null.
    CString name = document ? document->GetTitle() : active ? active->GetTitle() : CString();
    // The frame takes over the active window's number, or -1 without one, before the title is
    // built.
    m_nWindow = active ? active->m_nWindow : -1;
    UpdateFrameTitleForDocument(name.IsEmpty() ? nullptr : name.GetString());
}

HMENU CMDIFrameWnd::GetMenuToShow(HMENU menuAlt)
{
    CMDIChildWnd* active = MDIGetActive();
    CDocument* document = active ? active->GetActiveDocument() : nullptr;
    // The first menu found wins: the caller's, the active document's, the one shared by its kind,
    // and last the frame's default. With no document open and a null menuAlt, that is
    // m_hMenuDefault.
    HMENU menu = menuAlt;
    if (!menu && document)
        menu = document->GetDefaultMenu();
    if (!menu && active)
        menu = active->m_hMenuShared;
    return menu ? menu : m_hMenuDefault;
}

void CMDIFrameWnd::OnUpdateFrameMenu(HMENU menuAlt)
{
    HMENU menu = GetMenuToShow(menuAlt);
    ::SendMessageW(m_hWndMDIClient, WM_MDISETMENU, WPARAM(menu), LPARAM(GetWindowMenuPopup(menu)));
}

LRESULT CMDIFrameWnd::DefWindowProc(UINT msg, WPARAM wParam, LPARAM lParam)
{
    // DefFrameProc would answer WM_SIZE by stretching the client over the whole frame, bars
    // included.
    if (msg == UINT(WM_SIZE)) // the bars decide what is left for the documents
        return CFrameWnd::DefWindowProc(msg, wParam, lParam);
    return ::DefFrameProcW(m_hWnd, m_hWndMDIClient, msg, wParam, lParam);
}

// The frame itself takes no typing; the client hands the focus on to its active child.
void CMDIFrameWnd::OnSetFocus(CWnd*)
{
    ::SetFocus(m_hWndMDIClient);
}

void CMDIFrameWnd::OnUpdateMDIWindowCmd(CCmdUI* cmdUI)
{
    // Serves the new-window command as well as the arranging ones, since both need an open
    // document.
    cmdUI->Enable(MDIGetActive() != nullptr);
}

BOOL CMDIFrameWnd::OnMDIWindowCmd(UINT id)
{
    switch (id) {
    case ID_WINDOW_ARRANGE: MDIIconArrange(); return TRUE;
    case ID_WINDOW_CASCADE: MDICascade(); return TRUE;
    case ID_WINDOW_TILE_HORZ: MDITile(MDITILE_HORIZONTAL); return TRUE;
    case ID_WINDOW_TILE_VERT: MDITile(MDITILE_VERTICAL); return TRUE;
    // FALSE lets the command travel on to other handlers.
    default: return FALSE;
    }
}

void CMDIFrameWnd::OnWindowNew()
{
    // Opens another window on the same document, with the active child as the model for the new
    // frame. Without a document or a template the command does nothing.
    CMDIChildWnd* active = MDIGetActive();
    CDocument* document = active ? active->GetActiveDocument() : nullptr;
    CDocTemplate* documentTemplate = document ? document->GetDocTemplate() : nullptr;
    if (!documentTemplate)
        return;
    if (CFrameWnd* frame = documentTemplate->CreateNewFrame(document, active))
        documentTemplate->InitialUpdateFrame(frame, document);
}

// --- The documents' windows

BOOL CMDIChildWnd::PreCreateWindow(CREATESTRUCT& cs)
{
    CFrameWnd::PreCreateWindow(cs);
    cs.dwExStyle &= ~DWORD(WS_EX_CLIENTEDGE); // the view has one
    return TRUE;
}

BOOL CMDIChildWnd::Create(LPCTSTR className, LPCTSTR windowName, DWORD style, const RECT& rect, CMDIFrameWnd* parentWnd,
                          CCreateContext* context)
{
    // The main window is only used if it is a CMDIFrameWnd; otherwise the parent stays null and
    // the call fails below.
    if (!parentWnd)
        parentWnd = DYNAMIC_DOWNCAST(CMDIFrameWnd, AfxGetMainWnd());
    if (!parentWnd || !parentWnd->m_hWndMDIClient) {
        // No window exists yet, so no destruction will bring the clean-up; it is run by hand. As
        // it may delete the object, a caller should drop the pointer after FALSE.
        PostNcDestroy();
        return FALSE;
    }
    if (windowName)
        m_strTitle = windowName;
    CREATESTRUCT cs{};
    cs.lpszClass = className;
    cs.lpszName = windowName;
    cs.style = LONG(style | WS_CHILD);
    cs.x = rect.left;
    cs.y = rect.top;
    // With CW_USEDEFAULT on the left a difference would mean nothing, so the system picks the size
    // as well. Otherwise a rect of 10, 20, 310, 220 gives 300 by 200.
    cs.cx = rect.left == CW_USEDEFAULT ? CW_USEDEFAULT : rect.right - rect.left;
    cs.cy = rect.left == CW_USEDEFAULT ? CW_USEDEFAULT : rect.bottom - rect.top;
    // A document's window is a child of the client, not of the frame.
    cs.hwndParent = parentWnd->m_hWndMDIClient;
    cs.hInstance = AfxGetInstanceHandle();
    cs.lpCreateParams = context;
    if (!PreCreateWindow(cs)) {
        PostNcDestroy();
        return FALSE;
    }

    // Built after PreCreateWindow, which may have changed class, style or position. The context
    // travels in lParam, where OnCreate picks it up.
    MDICREATESTRUCT create{
        cs.lpszClass, cs.lpszName, cs.hInstance, cs.x, cs.y, cs.cx, cs.cy, DWORD(cs.style), LPARAM(cs.lpCreateParams)};
    HWND window;
    bool wasAttached;
    {
        // The hook ties this object to the window while it is being created, so that OnCreate
        // already arrives here.
        platform::CreationHook hook(this);
        window = HWND(::SendMessageW(cs.hwndParent, WM_MDICREATE, 0, LPARAM(&create)));
        wasAttached = hook.WasUsed();
    }
    // Once attached, a window that fails runs the clean-up through its own destruction, and a
    // second one here would be too many. From here on the return value relies on a local alone.
    if (!wasAttached)
        PostNcDestroy();
    return window != nullptr;
}

BOOL CMDIChildWnd::LoadFrame(UINT idResource, DWORD defaultStyle, CWnd* parentWnd, CCreateContext* context)
{
    m_nIDHelp = idResource;
    CString texts;
    if (texts.LoadString(idResource))
        AfxExtractSubString(m_strTitle, texts, 0);
    LPCTSTR windowClass = GetIconWndClass(defaultStyle, idResource);
    // A copy, because Create assigns m_strTitle from the very text it is given.
    CString title = m_strTitle;
    // The window starts hidden, whatever the style says, and ActivateFrame shows it later.
    // parentWnd must be null or a CMDIFrameWnd, as the cast doesn't check.
    return Create(windowClass, title, defaultStyle & ~DWORD(WS_VISIBLE), rectDefault,
                  static_cast<CMDIFrameWnd*>(parentWnd), context);
}

int CMDIChildWnd::OnCreate(LPCREATESTRUCT createStruct)
{
    // For a window made with WM_MDICREATE, lpCreateParams points to the MDICREATESTRUCT, and the
    // context is one step further in its lParam.
    auto* create = static_cast<const MDICREATESTRUCT*>(createStruct->lpCreateParams);
    auto* context = reinterpret_cast<CCreateContext*>(create->lParam);
    // What OnCreateClient makes may take the focus, and the main frame then asks for the menu.
    if (auto* documents = context ? DYNAMIC_DOWNCAST(CMultiDocTemplate, context->m_pNewDocTemplate) : nullptr)
        SetHandles(documents->m_hMenuShared, documents->m_hAccelTable);
    return OnCreateHelper(createStruct, context);
}

void CMDIChildWnd::SetHandles(HMENU menu, HACCEL accel)
{
    m_hMenuShared = menu;
    m_hAccelShared = accel;
}

BOOL CMDIChildWnd::PreTranslateMessage(MSG* msg)
{
    if (CWnd::PreTranslateMessage(msg))
        return TRUE;
    CMDIFrameWnd* frame = GetMDIFrame();
    if (!frame || msg->message < UINT(WM_KEYFIRST) || msg->message > UINT(WM_KEYLAST))
        return FALSE;
    // The frame takes the command: it asks this document first, and has more to ask after it.
    CDocument* document = GetActiveDocument();
    // The document's own keys replace those of its window; the two tables are not combined.
    HACCEL keys = document ? document->GetDefaultAccelerator() : nullptr;
    if (!keys)
        keys = GetDefaultAccelerator();
    return keys && ::TranslateAcceleratorW(frame->m_hWnd, keys, msg);
}

CMDIFrameWnd* CMDIChildWnd::GetMDIFrame() const
{
    // Two steps up: the parent is the client, and the client's parent is the frame.
    HWND client = ::GetParent(m_hWnd);
    return DYNAMIC_DOWNCAST(CMDIFrameWnd, FromHandlePermanent(::GetParent(client)));
}

BOOL CMDIChildWnd::DestroyWindow()
{
    HWND window = m_hWnd;
    if (!window)
        return FALSE;
    CMDIFrameWnd* frame = GetMDIFrame();
    if (!frame)
        return CFrameWnd::DestroyWindow();
    // MDIDestroy may take this object with it, so everything used after it is a local.
    HWND main = frame->m_hWnd;
    // A field that refuses its text can't take the focus back, and complain again and again. EnableWindow would disable
    // floating panes, too.
    ModifyStyle(0, WS_DISABLED);
    MDIDestroy();
    // The frame may have gone too; if it is still there, its title must stop naming the closed
    // document.
    if (FromHandlePermanent(main) == frame)
        frame->OnUpdateFrameTitle(TRUE);
    return !::IsWindow(window);
}

void CMDIChildWnd::ActivateFrame(int cmdShow)
{
    BOOL maximized = FALSE;
    CMDIFrameWnd* frame = GetMDIFrame();
    CMDIChildWnd* active = frame ? frame->MDIGetActive(&maximized) : nullptr;
    DWORD style = GetStyle();
    if (cmdShow == -1) {
        // While another document is maximized, this one opens maximized as well, if it can. A
        // window that is already visible and not an icon keeps -1, so it is only activated.
        if (active && active != this && maximized && (style & WS_MAXIMIZEBOX))
            cmdShow = SW_SHOWMAXIMIZED;
        else if (IsIconic())
            cmdShow = SW_RESTORE;
        else if (!(style & WS_VISIBLE))
            cmdShow = style & WS_MAXIMIZE ? SW_SHOWMAXIMIZED : SW_SHOWNORMAL;
    }
    HWND window = m_hWnd;
    if (cmdShow != -1)
        ::ShowWindow(window, cmdShow);
    // Showing the window runs handlers that may destroy it. A minimized or hidden window isn't
    // made the active one.
    if (frame && FromHandlePermanent(window) == this && cmdShow != SW_SHOWMINIMIZED && cmdShow != SW_HIDE)
        frame->MDIActivate(this);
}

void CMDIChildWnd::OnUpdateFrameTitle(BOOL addToTitle)
{
    if (CMDIFrameWnd* frame = GetMDIFrame())
        frame->OnUpdateFrameTitle(addToTitle);
    CDocument* document = addToTitle ? GetActiveDocument() : nullptr;
    if (!(GetStyle() & FWS_ADDTOTITLE) || !document)
        return;
    CString title = document->GetTitle(), old;
    // The second window on "Report", with m_nWindow 2, becomes "Report:2"; zero or less adds
    // nothing.
    if (m_nWindow > 0)
        title.AppendFormat(u":%d", m_nWindow);
    GetWindowText(old);
    // Setting an unchanged text would only redraw the caption.
    if (old != title)
        SetWindowText(title);
}

CWnd* CMDIChildWnd::GetMessageBar()
{
    CMDIFrameWnd* frame = GetMDIFrame();
    return frame ? frame->GetMessageBar() : nullptr;
}

LRESULT CMDIChildWnd::DefWindowProc(UINT msg, WPARAM wParam, LPARAM lParam)
{
    return ::DefMDIChildProcW(m_hWnd, msg, wParam, lParam);
}

int CMDIChildWnd::OnMouseActivate(CWnd* desktopWnd, UINT hitTest, UINT message)
{
    int answer = CFrameWnd::OnMouseActivate(desktopWnd, hitTest, message);
    CMDIFrameWnd* frame = GetMDIFrame();
    // A refusal from the base class stands, and a child that is already active needs no more work.
    if (answer == MA_NOACTIVATE || answer == MA_NOACTIVATEANDEAT || !frame || frame->MDIGetActive() == this)
        return answer;
    frame->MDIActivate(this);
    // Activation can fail, so the client is asked again; if another child is still active, the
    // click is swallowed.
    return frame->MDIGetActive() == this ? answer : MA_NOACTIVATEANDEAT; // the user has to stay where he was
}

LRESULT CMDIChildWnd::OnMDIActivateMessage(WPARAM wParam, LPARAM lParam)
{
    // A child gets the window losing activation in wParam and the one gaining it in lParam, so the
    // two change places here.
    OnMDIActivate(HWND(lParam) == m_hWnd, CWnd::FromHandle(HWND(lParam)), CWnd::FromHandle(HWND(wParam)));
    return 0;
}

void CMDIChildWnd::OnMDIActivate(BOOL activate, CWnd*, CWnd*)
{
    HWND window = m_hWnd;
    CMDIFrameWnd* frame = GetMDIFrame();
    if (CView* view = GetActiveView()) {
        HWND viewWindow = view->m_hWnd;
        view->OnActivateView(activate, view, view);
        // OnActivateView may destroy the view or this window, so both are looked up by handle
        // before further use.
        if (FromHandlePermanent(viewWindow) == view)
            view->OnActivateFrame(activate ? WA_ACTIVE : WA_INACTIVE, this);
    }
    if (!frame || FromHandlePermanent(window) != this)
        return;
    // The next document brings its own menu and title; without one the frame's come back.
    if (activate || !frame->MDIGetActive()) {
        frame->OnUpdateFrameMenu(nullptr);
        frame->OnUpdateFrameTitle(TRUE);
    }
}
