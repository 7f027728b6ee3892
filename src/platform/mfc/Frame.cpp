// Frames: how they come to be, their views, their layout and their end.
#include "platform/mfc/Frames.h"

#include "platform/mfc/Printing.h"
#include "platform/mfc/State.h"
#include "platform/system/Modules.h"

// Builds a frame window and its view, keeps track of the active view, composes title and menu,
// lays the bars out around the first pane and closes the frame along with its document. Creation
// runs from LoadFrame through Create to OnCreate, which makes a view if the context names a class;
// InitialUpdateFrame afterwards activates and shows the result. A print preview exchanges menu,
// keys and first pane for a while, and a set m_lpfnCloseProc tells the other methods that it is
// running. Many calls in here can destroy the frame, so the window handle is copied first and
// FromHandlePermanent is compared with this before members are used again.
IMPLEMENT_DYNCREATE(CFrameWnd, CWnd)

const CRect CFrameWnd::rectDefault(CW_USEDEFAULT, CW_USEDEFAULT, 0, 0);

CFrameWnd::CFrameWnd()
{
    // The frame becomes the head of the thread's list and the former head its successor, so the
    // newest frame comes first.
    m_pNextFrameWnd = std::exchange(AfxGetThreadState()->m_pFirstFrame, this);
}

CFrameWnd::~CFrameWnd()
{
    _AFX_THREAD_STATE* state = AfxGetThreadState();
    if (state->m_pRoutingFrame == this)
        state->m_pRoutingFrame = nullptr;
    // The walk goes over the links, not the frames, so removing the head needs no case of its own.
    // With A, B, C in the list and B going, link is the address of A's m_pNextFrameWnd, which then
    // points to C.
    for (CFrameWnd** link = &state->m_pFirstFrame; *link; link = &(*link)->m_pNextFrameWnd)
        if (*link == this) {
            *link = m_pNextFrameWnd;
            break;
        }
}

// --- Creation

BOOL CFrameWnd::PreCreateWindow(CREATESTRUCT& cs)
{
    // A class name that is already set stays. GetIconWndClass counts on the name being filled in
    // here when it passes an empty structure.
    if (!cs.lpszClass) {
        AfxDeferRegisterClass(AFX_WNDFRAMEORVIEW_REG);
        cs.lpszClass = u"AfxFrameOrView";
    }
    if (cs.style & FWS_ADDTOTITLE)
        cs.style |= FWS_PREFIXTITLE;
    cs.dwExStyle |= WS_EX_CLIENTEDGE;
    return TRUE;
}

// Until a window exists the menu belongs to this method, which therefore destroys it when CreateEx
// fails; afterwards the window ends it. If the menu cannot be loaded, there is no window whose end
// would lead to PostNcDestroy, so that is called directly.
BOOL CFrameWnd::Create(LPCTSTR className, LPCTSTR windowName, DWORD style, const RECT& rect, CWnd* parentWnd,
                       LPCTSTR menuName, DWORD exStyle, CCreateContext* context)
{
    HMENU menu = nullptr;
    if (menuName) {
        menu = ::LoadMenuW(AfxFindResourceHandle(menuName, RT_MENU), menuName);
        if (!menu) {
            PostNcDestroy();
            return FALSE;
        }
    }
    m_strTitle = windowName;
    // Without a place of its own a frame gets one from the system, which reads width and height differently then.
    int width = rect.right - rect.left, height = rect.bottom - rect.top;
    if (rect.left == CW_USEDEFAULT)
        width = height = CW_USEDEFAULT;
    if (CreateEx(exStyle, className, windowName, style, rect.left, rect.top, width, height, AfxGetSafeHwnd(parentWnd),
                 menu, context))
        return TRUE;
    ::DestroyMenu(menu);
    return FALSE;
}

// Gives the name of a class that equals the frame's usual one except for the icon. The answer is
// nullptr if the resource has no icon, the usual class is unknown or it has this icon already;
// PreCreateWindow then picks the class.
LPCTSTR CFrameWnd::GetIconWndClass(DWORD defaultStyle, UINT idResource)
{
    LPCTSTR name = MAKEINTRESOURCEW(idResource);
    HICON icon = ::LoadIconW(AfxFindResourceHandle(name, RT_GROUP_ICON), name);
    if (!icon)
        return nullptr;
    CREATESTRUCT cs{};
    cs.style = LONG(defaultStyle);
    // This call creates nothing; it only finds out which class the frame would use, so that a
    // derived class that names its own keeps its style, cursor and background.
    PreCreateWindow(cs);
    WNDCLASS windowClass;
    if (!cs.lpszClass || !::GetClassInfoW(AfxGetInstanceHandle(), cs.lpszClass, &windowClass) ||
        windowClass.hIcon == icon)
        return nullptr;
    return AfxRegisterWndClass(windowClass.style, windowClass.hCursor, windowClass.hbrBackground, icon);
}

// One id stands for the title text, icon, menu, accelerators and help topic. If one of these
// resources is missing the frame does without it; only a failed Create makes the result FALSE.
BOOL CFrameWnd::LoadFrame(UINT idResource, DWORD defaultStyle, CWnd* parentWnd, CCreateContext* context)
{
    m_nIDHelp = idResource;
    CString texts;
    if (texts.LoadString(idResource))
        AfxExtractSubString(m_strTitle, texts, 0);
    LPCTSTR windowClass = GetIconWndClass(defaultStyle, idResource);
    LPCTSTR name = MAKEINTRESOURCEW(idResource);
    // Asked beforehand because Create treats a menu name it cannot load as a failure, while a
    // frame without a menu is allowed here.
    bool hasMenu = FindResourceW(AfxFindResourceHandle(name, RT_MENU), name, RT_MENU);
    // Create assigns its windowName to m_strTitle, so it is handed a copy and not the buffer of
    // the very string it overwrites.
    CString title = m_strTitle;
    if (!Create(windowClass, title, defaultStyle, rectDefault, parentWnd, hasMenu ? name : nullptr, 0, context))
        return FALSE;
    // OnUpdateFrameMenu falls back to this menu, and OnDestroy hangs it on the window again.
    m_hMenuDefault = ::GetMenu(m_hWnd);
    LoadAccelTable(name);
    if (!context) // else whoever made the context goes on
        SendMessageToDescendants(WM_INITIALUPDATE, 0, 0, TRUE, TRUE);
    return TRUE;
}

BOOL CFrameWnd::LoadAccelTable(LPCTSTR resourceName)
{
    m_hAccelTable = ::LoadAcceleratorsW(AfxFindResourceHandle(resourceName, RT_ACCELERATOR), resourceName);
    return m_hAccelTable != nullptr;
}

int CFrameWnd::OnCreate(LPCREATESTRUCT createStruct)
{
    return OnCreateHelper(createStruct, static_cast<CCreateContext*>(createStruct->lpCreateParams));
}

// The answer -1 to WM_CREATE makes the system give the window up, and CreateEx in Create fails
// with it.
int CFrameWnd::OnCreateHelper(LPCREATESTRUCT lpcs, CCreateContext* context)
{
    if (CWnd::OnCreate(lpcs) == -1 || !OnCreateClient(lpcs, context))
        return -1;
    // Posted, not sent, so that it arrives after creation is through and a derived OnCreate has
    // had the chance to make its status bar.
    PostMessage(WM_SETMESSAGESTRING, AFX_IDS_IDLEMESSAGE);
    RecalcLayout();
    return 0;
}

BOOL CFrameWnd::OnCreateClient(LPCREATESTRUCT lpcs, CCreateContext* context)
{
    // No context or no view class is no error, the frame just stays without a view. Creation stops
    // only if a view was wanted and could not be made.
    return !context || !context->m_pNewViewClass || CreateView(context, AFX_IDW_PANE_FIRST);
}

CWnd* CFrameWnd::CreateView(CCreateContext* context, UINT id)
{
    auto* view = static_cast<CWnd*>(context->m_pNewViewClass->CreateObject());
    if (!view)
        return nullptr;
    // The empty rectangle will do, as OnCreateHelper calls RecalcLayout right after this and the
    // first pane gets its place there.
    if (!view->Create(nullptr, nullptr, WS_CHILD | WS_VISIBLE | WS_BORDER, CRect(), this, id, context))
        return nullptr; // the object went with its window
    // One sunken edge is enough.
    if (view->GetExStyle() & WS_EX_CLIENTEDGE)
        ModifyStyleEx(WS_EX_CLIENTEDGE, 0, SWP_FRAMECHANGED);
    return view;
}

// The first pane is made active without notice at first, because OnActivateView is to come after
// the window is on the screen. A view that was already active is left in its role, and view then
// stays null.
void CFrameWnd::InitialUpdateFrame(CDocument* doc, BOOL makeVisible)
{
    CView* view = nullptr;
    if (!GetActiveView()) {
        view = DYNAMIC_DOWNCAST(CView, GetDescendantWindow(AFX_IDW_PANE_FIRST, TRUE));
        if (view)
            SetActiveView(view, FALSE);
    }
    if (makeVisible) {
        HWND window = m_hWnd;
        // Has to be read before ActivateFrame, which changes the answer.
        const BOOL isNew = !IsWindowVisible();
        // The views get their initial update while the window is still as it was, so they are
        // filled before ActivateFrame shows them.
        SendMessageToDescendants(WM_INITIALUPDATE, 0, 0, TRUE, TRUE);
        if (view)
            view->OnActivateFrame(WA_INACTIVE, this);
        // The program's start says how the first frame shall appear, and only that one.
        CWinApp* app = AfxGetApp();
        // The exchange leaves -1 behind, with which ActivateFrame chooses by itself from then on.
        const int show = app && app->m_pMainWnd == this ? std::exchange(app->m_nCmdShow, -1) : -1;
        ActivateFrame(show);
        if (FromHandlePermanent(window) != this)
            return;
        if (view)
            view->OnActivateView(TRUE, view, view);
        else if ((isNew || show != -1) && GetActiveView() && ::IsChild(m_hWnd, ::GetFocus()))
            GetActiveView()->SetFocus(); // a pane that was docked meanwhile has it
    }
    if (doc)
        doc->UpdateFrameCounts();
    OnUpdateFrameTitle(TRUE);
}

// With -1 a hidden frame is shown normally, a minimized one is restored, and for one that is
// already visible cmdShow stays -1, which means it is only brought to the front.
void CFrameWnd::ActivateFrame(int cmdShow)
{
    if (cmdShow == -1) {
        if (!IsWindowVisible())
            cmdShow = SW_SHOWNORMAL;
        else if (IsIconic())
            cmdShow = SW_RESTORE;
    }
    // The lambda copies cmdShow, so it must stand below the choice above.
    auto toFront = [this, cmdShow] {
        bool staysSmall = cmdShow == SW_SHOWMINIMIZED || cmdShow == SW_SHOWMINNOACTIVE || cmdShow == SW_MINIMIZE ||
                          cmdShow == SW_HIDE || cmdShow == SW_SHOWNA || cmdShow == SW_SHOWNOACTIVATE;
        // If the frame has a dialog open, the dialog is raised; the frame itself would come up and
        // not take input.
        if (!staysSmall && m_hWnd)
            ::BringWindowToTop(::GetLastActivePopup(m_hWnd));
    };
    HWND window = m_hWnd;
    toFront();
    if (cmdShow == -1)
        return;
    ::ShowWindow(window, cmdShow);
    // ShowWindow runs handlers that may destroy the frame, and the lambda reads m_hWnd through
    // this.
    if (FromHandlePermanent(window) == this)
        toFront();
}

// --- Views and documents

CDocument* CFrameWnd::GetActiveDocument()
{
    CView* view = GetActiveView();
    return view ? view->GetDocument() : nullptr;
}

void CFrameWnd::SetActiveView(CView* viewNew, BOOL notify)
{
    // A print preview whose place another view takes comes to its end: without being active it hears neither keys nor
    // its buttons.
    const bool endsPreview = m_lpfnCloseProc && viewNew && !viewNew->IsKindOf(RUNTIME_CLASS(CPreviewView)) &&
                             DYNAMIC_DOWNCAST(CPreviewView, m_pViewActive);
    if (endsPreview)
        m_lpfnCloseProc(this);
    // Read after the close procedure has run, since that may have changed the active view itself.
    CView* old = m_pViewActive;
    if (viewNew == old)
        return;
    // Cleared before the old view is told, so that a pointer found afterwards can only come from a
    // nested call. Going from A to B, if A activates C while it is being told, C stays and B hears
    // nothing.
    m_pViewActive = nullptr;
    if (old)
        old->OnActivateView(FALSE, viewNew, old);
    // The old view may have activated another one, which then holds.
    if (m_pViewActive)
        return;
    m_pViewActive = viewNew;
    if (endsPreview)
        OnUpdateFrameTitle(TRUE); // the view that was printed may be gone, and the document's name with it
    if (viewNew && notify)
        viewNew->OnActivateView(TRUE, viewNew, old);
}

// --- Title and menu

void CFrameWnd::OnUpdateFrameTitle(BOOL addToTitle)
{
    if (!(GetStyle() & FWS_ADDTOTITLE))
        return;
    CDocument* document = GetActiveDocument();
    UpdateFrameTitleForDocument(addToTitle && document ? document->GetTitle().GetString() : nullptr);
}

// With m_strTitle "Editor", the document "Notes" and m_nWindow 2 the title is "Notes:2 - Editor"
// under FWS_PREFIXTITLE and "Editor - Notes:2" without it. An empty m_strTitle gives "Notes"
// alone, without a number, and a null docName gives "Editor".
void CFrameWnd::UpdateFrameTitleForDocument(LPCTSTR docName)
{
    CString title = m_strTitle;
    if (docName && m_strTitle.IsEmpty()) {
        title = docName;
    } else if (docName) {
        CString name(docName);
        if (m_nWindow > 0) {
            CString number;
            number.Format(u":%d", m_nWindow);
            name += number;
        }
        title = GetStyle() & FWS_PREFIXTITLE ? name + u" - " + m_strTitle : m_strTitle + u" - " + name;
    }
    CString old;
    GetWindowText(old);
    // Setting an equal text would repaint the caption for nothing.
    if (old != title)
        SetWindowText(title);
}

// The given menu goes first, then that of the active document, then the one from creation. SetMenu
// does not destroy the menu it replaces, so the default can come back later.
void CFrameWnd::OnUpdateFrameMenu(HMENU menuAlt)
{
    CDocument* document = GetActiveDocument();
    if (!menuAlt && document)
        menuAlt = document->GetDefaultMenu();
    ::SetMenu(m_hWnd, menuAlt ? menuAlt : m_hMenuDefault);
}

// Only notes the wish; OnIdleUpdate carries it out. Of several calls before the next idle time the
// last one counts.
void CFrameWnd::DelayUpdateFrameMenu(HMENU menuAlt)
{
    m_hMenuAlt = menuAlt;
    m_nIdleFlags |= idleMenu;
}

// --- Layout

void CWnd::RepositionBars(UINT idFirst, UINT idLast, UINT idLeftOver, UINT flag, LPRECT paramRect, LPCRECT clientRect,
                          BOOL stretch)
{
    UINT mode = flag & ~UINT(reposNoPosLeftOver);
    // Each bar answers WM_SIZEPARENT by cutting its strip off layout.rect, so the next one sees
    // what is left. From 800 by 600, a toolbar 30 high at the top and a status bar 20 high at the
    // bottom leave the rows 30 to 580.
    AFX_SIZEPARENTPARAMS layout{};
    layout.bStretch = stretch;
    if (clientRect)
        layout.rect = *clientRect;
    else
        GetClientRect(&layout.rect);
    // For a query hDWP stays null, which tells the bars to measure without moving.
    if (mode != reposQuery)
        layout.hDWP = ::BeginDeferWindowPos(8);

    // Listed before the first one is asked, as a handler may change the z-order that this walk
    // follows. That order also decides which bar takes its strip first.
    std::vector<HWND> children;
    for (HWND child = ::GetTopWindow(m_hWnd); child; child = ::GetWindow(child, GW_HWNDNEXT))
        children.push_back(child);
    HWND leftOver = nullptr;
    for (HWND child : children) {
        // Cut to 16 bits so that a sign-extended id compares like a plain one: 0xFFFFE800 becomes
        // 0xE800.
        UINT id = WORD(::GetDlgCtrlID(child));
        if (id == idLeftOver)
            leftOver = child;
        else if (id >= idFirst && id <= idLast && FromHandlePermanent(child))
            ::SendMessageW(child, WM_SIZEPARENT, 0, LPARAM(&layout));
    }

    if (mode == reposQuery) {
        if (stretch)
            *paramRect = layout.rect;
        else
            *paramRect = {0, 0, layout.sizeTotal.cx, layout.sizeTotal.cy};
        return;
    }
    if (idLeftOver && leftOver) {
        CRect rect(layout.rect);
        // paramRect holds four border widths here, not a place: {0, 25, 0, 0} lowers the top edge
        // by 25 and leaves the other sides.
        if (mode == reposExtra)
            rect.DeflateRect(paramRect);
        if (!(flag & reposNoPosLeftOver)) {
            FromHandle(leftOver)->CalcWindowRect(&rect);
            layout.hDWP = ::DeferWindowPos(layout.hDWP, leftOver, nullptr, rect.left, rect.top, rect.Width(),
                                           rect.Height(), SWP_NOACTIVATE | SWP_NOZORDER);
        }
    }
    ::EndDeferWindowPos(layout.hDWP);
}

void CFrameWnd::RecalcLayout(BOOL notify)
{
    // Moving the children sends size messages that can ask for a layout again; such a nested call
    // ends here.
    if (m_bInRecalcLayout)
        return;
    HWND window = m_hWnd;
    m_bInRecalcLayout = TRUE;
    // Cleared before the work, so that a request made during the layout is kept for the next idle
    // time.
    m_nIdleFlags &= ~UINT(idleLayout | idleNotify);
    RepositionBars(0, 0xFFFF, AFX_IDW_PANE_FIRST, reposExtra, &m_rectBorder);
    if (FromHandlePermanent(window) == this)
        m_bInRecalcLayout = FALSE;
}

// A get returns the room inside the bars, a set stores the widths and tells whether they changed,
// and any other command is simply granted. A null rectangle stands for no border. The new widths
// show at the next RecalcLayout.
BOOL CFrameWnd::NegotiateBorderSpace(UINT borderCmd, LPRECT borderRect)
{
    if (borderCmd == borderGet) {
        RepositionBars(0, 0xFFFF, AFX_IDW_PANE_FIRST, reposQuery, borderRect);
        return TRUE;
    }
    if (borderCmd != borderSet)
        return TRUE;
    CRect border = borderRect ? *borderRect : CRect();
    bool changes = m_rectBorder != border;
    m_rectBorder = border;
    return changes;
}

void CFrameWnd::OnSetPreviewMode(BOOL preview, CPrintPreviewState* state)
{
    // The preview takes the first pane's place, so the pane gets another id for as long.
    UINT from = preview ? state->nIDMainPane : AFX_IDW_PANE_SAVE;
    UINT to = preview ? AFX_IDW_PANE_SAVE : state->nIDMainPane;

    DWORD shown = 0;
    // Bit n stands for the bar with the id AFX_IDW_CONTROLBAR_FIRST + n, so the bar with n = 2 is
    // kept as the value 4.
    for (int bit = 0; bit < 32; ++bit) {
        HWND bar = ::GetDlgItem(m_hWnd, AFX_IDW_CONTROLBAR_FIRST + bit);
        if (!dynamic_cast<CDialogBar*>(FromHandlePermanent(bar))) // others know themselves what a preview leaves
            continue;
        if (::GetWindowLongPtrW(bar, GWL_STYLE) & WS_VISIBLE)
            shown |= 1u << bit;
        // On entering, the status bar alone remains, provided it was visible. On leaving, the bits
        // saved in dwStates decide, so a bar that was hidden before stays hidden.
        bool show = preview ? bit == AFX_IDW_STATUS_BAR - AFX_IDW_CONTROLBAR_FIRST && (shown & 1u << bit)
                            : (state->dwStates >> bit) & 1;
        ::ShowWindow(bar, show ? SW_SHOWNA : SW_HIDE);
    }

    HWND pane = ::GetDlgItem(m_hWnd, int(from));
    if (preview) {
        // What is stored here is read back in the other branch, so leaving needs the same state
        // object as entering.
        state->dwStates = shown;
        state->hMenu = ::GetMenu(m_hWnd);
        state->hAccelTable = std::exchange(m_hAccelTable, nullptr);
        state->pViewActiveOld = GetActiveView();
        m_lpfnCloseProc = state->lpfnCloseProc;
        ::SetMenu(m_hWnd, nullptr);
        if (pane)
            ::ShowWindow(pane, SW_HIDE);
    } else {
        m_lpfnCloseProc = nullptr;
        m_hAccelTable = state->hAccelTable;
        ::SetMenu(m_hWnd, state->hMenu);
        if (pane)
            ::ShowWindow(pane, SW_SHOW);
    }
    // The id decides who gets the room, since RepositionBars gives it to the child with
    // AFX_IDW_PANE_FIRST. It has to be changed before RecalcLayout below.
    if (pane)
        ::SetWindowLongPtrW(pane, GWLP_ID, LONG_PTR(to));
    Invalidate();
    RecalcLayout();
}

// --- The end

static bool HasOtherFrame(const CDocument& document, const CFrameWnd* frame)
{
    // Several views in the one given frame, as in a splitter, do not count as another frame.
    POSITION position = document.GetFirstViewPosition();
    while (position) { // views whose window has gone are in none
        const CFrameWnd* other = document.GetNextView(position)->GetParentFrame();
        if (other && other != frame)
            return true;
    }
    return false;
}

// Those in further windows of the program end with the main one.
static bool MayCloseOthers(const CWinApp& app, const CDocument* asked)
{
    // The first refusal ends the round. The document in asked is passed over because its user has
    // already answered; null passes over none.
    for (POSITION kinds = app.GetFirstDocTemplatePosition(); kinds;) {
        const CDocTemplate* kind = app.GetNextDocTemplate(kinds);
        for (POSITION documents = kind->GetFirstDocPosition(); documents;) {
            CDocument* document = kind->GetNextDoc(documents);
            if (document != asked && !document->SaveModified())
                return false;
        }
    }
    return true;
}

// All who may refuse are asked before anything is destroyed: the close procedure of a preview, the
// active document and, for the main frame, the other documents too.
void CFrameWnd::OnClose()
{
    if (m_lpfnCloseProc && !m_lpfnCloseProc(this))
        return;
    HWND window = m_hWnd;
    CDocument* document = GetActiveDocument();
    if (document && !document->CanCloseFrame(this))
        return;

    CWinApp* app = AfxGetApp();
    if (app && app->m_pMainWnd == this) {
        // CanCloseFrame asks about saving only in the last frame of a document. If another frame
        // shows it as well, the question is still open and asked stays null, so that
        // MayCloseOthers puts it.
        const CDocument* asked = document && !HasOtherFrame(*document, this) ? document : nullptr;
        if (document ? !MayCloseOthers(*app, asked) : !app->SaveAllModified())
            return;
        app->HideApplication();
        app->CloseAllDocuments(FALSE);
        // A main frame that shows a document went with it.
        if (FromHandlePermanent(window) != this)
            return;
        // Fetched again, as the former pointer may belong to a document that has just been closed.
        document = GetActiveDocument();
    }

    if (document && document->m_bAutoDelete) {
        // In the last frame the document closes and takes its frames along, so this object may be
        // gone and DestroyWindow must not follow. Otherwise the document is only told, and this
        // window alone ends.
        if (!HasOtherFrame(*document, this)) {
            document->OnCloseDocument();
            return;
        }
        document->PreCloseFrame(this);
    }
    DestroyWindow();
}

void CFrameWnd::OnDestroy()
{
    // The window ends only the menu that hangs on it.
    if (m_hMenuDefault && ::GetMenu(m_hWnd) != m_hMenuDefault)
        ::SetMenu(m_hWnd, m_hMenuDefault);
    CWnd::OnDestroy();
}

BOOL CFrameWnd::OnQueryEndSession()
{
    // Nothing that a preview hid for a while is to be remembered as hidden.
    if (m_lpfnCloseProc)
        m_lpfnCloseProc(this);
    CWinApp* app = AfxGetApp();
    if (!app || app->m_pMainWnd != this)
        return TRUE;
    // What is being written in a cell becomes its value when the focus leaves it.
    const HWND frame = m_hWnd, field = ::GetFocus(), around = ::GetParent(field);
    ::SetFocus(nullptr);
    if (FromHandlePermanent(frame) != this)
        return TRUE;
    // The focus goes back unless a handler has put it elsewhere: to the field if it is still
    // visible, else to its former parent, else to the frame. The parent was taken beforehand
    // because a destroyed field could no longer name it.
    if (field && !::GetFocus())
        ::SetFocus(::IsWindowVisible(field) ? field : ::IsWindow(around) ? around : frame);
    return app->SaveAllModified();
}

void CFrameWnd::OnEndSession(BOOL ending)
{
    CWinApp* app = AfxGetApp();
    // With ending FALSE somebody has refused, and the program goes on.
    if (!ending || !app || app->m_pMainWnd != this)
        return;
    app->CloseAllDocuments(TRUE);
    // The system may end the process once this message is answered, so the cleanup cannot wait for
    // the message loop to finish.
    app->ExitInstance();
}
