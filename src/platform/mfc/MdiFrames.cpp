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
    HMENU windows = GetWindowMenuPopup(lpcs->hMenu);
    return CreateClient(lpcs, windows ? CMenu::FromHandle(windows) : nullptr);
}

BOOL CMDIFrameWnd::CreateClient(LPCREATESTRUCT lpCreateStruct, CMenu* pWindowMenu)
{
    constexpr DWORD bars = WS_HSCROLL | WS_VSCROLL; // a frame that has them means its documents
    const DWORD style = WS_CHILD | WS_VISIBLE | WS_CLIPCHILDREN | WS_CLIPSIBLINGS | MDIS_ALLCHILDSTYLES |
                        (DWORD(lpCreateStruct->style) & bars);
    ModifyStyle(bars, 0, SWP_FRAMECHANGED);
    CLIENTCREATESTRUCT wishes{pWindowMenu ? pWindowMenu->m_hMenu : nullptr, AFX_IDM_FIRST_MDICHILD};
    m_hWndMDIClient = ::CreateWindowExW(WS_EX_CLIENTEDGE, u"MDICLIENT", nullptr, style, 0, 0, 0, 0, m_hWnd,
                                        HMENU(UINT_PTR(AFX_IDW_PANE_FIRST)), AfxGetInstanceHandle(), &wishes);
    if (m_hWndMDIClient) // one sunken edge is enough
        ModifyStyleEx(WS_EX_CLIENTEDGE, 0, SWP_FRAMECHANGED);
    return m_hWndMDIClient != nullptr;
}

HMENU CMDIFrameWnd::GetWindowMenuPopup(HMENU hMenuBar)
{
    for (int item = hMenuBar ? ::GetMenuItemCount(hMenuBar) - 1 : -1; item >= 0; --item) {
        HMENU popup = ::GetSubMenu(hMenuBar, item);
        for (int i = popup ? ::GetMenuItemCount(popup) - 1 : -1; i >= 0; --i) {
            UINT id = ::GetMenuItemID(popup, i);
            if (id >= AFX_IDM_WINDOW_FIRST && id <= AFX_IDM_WINDOW_LAST)
                return popup;
        }
    }
    return nullptr;
}

CMDIChildWnd* CMDIFrameWnd::MDIGetActive(BOOL* pbMaximized) const
{
    BOOL ignored;
    auto active =
        HWND(::SendMessageW(m_hWndMDIClient, WM_MDIGETACTIVE, 0, LPARAM(pbMaximized ? pbMaximized : &ignored)));
    return DYNAMIC_DOWNCAST(CMDIChildWnd, CWnd::FromHandlePermanent(active));
}

CMenu* CMDIFrameWnd::MDISetMenu(CMenu* pFrameMenu, CMenu* pWindowMenu)
{
    return CMenu::FromHandle(
        HMENU(::SendMessageW(m_hWndMDIClient, WM_MDISETMENU, WPARAM(pFrameMenu ? pFrameMenu->m_hMenu : nullptr),
                             LPARAM(pWindowMenu ? pWindowMenu->m_hMenu : nullptr))));
}

CFrameWnd* CMDIFrameWnd::GetActiveFrame()
{
    CMDIChildWnd* active = MDIGetActive();
    return active ? static_cast<CFrameWnd*>(active) : this;
}

BOOL CMDIFrameWnd::PreTranslateMessage(MSG* pMsg)
{
    if (CWnd::PreTranslateMessage(pMsg))
        return TRUE;
    if (pMsg->message < UINT(WM_KEYFIRST) || pMsg->message > UINT(WM_KEYLAST))
        return FALSE;
    CMDIChildWnd* active = MDIGetActive();
    if (active && active->PreTranslateMessage(pMsg))
        return TRUE;
    HACCEL keys = GetDefaultAccelerator();
    return (keys && ::TranslateAcceleratorW(m_hWnd, keys, pMsg)) || ::TranslateMDISysAccel(m_hWndMDIClient, pMsg);
}

BOOL CMDIFrameWnd::OnCmdMsg(UINT nID, int nCode, void* pExtra, AFX_CMDHANDLERINFO* pHandlerInfo)
{
    HWND window = m_hWnd;
    if (CMDIChildWnd* active = MDIGetActive(); active && active->OnCmdMsg(nID, nCode, pExtra, pHandlerInfo))
        return TRUE;
    return (window && FromHandlePermanent(window) != this) || CFrameWnd::OnCmdMsg(nID, nCode, pExtra, pHandlerInfo);
}

BOOL CMDIFrameWnd::OnCommand(WPARAM wParam, LPARAM lParam)
{
    if (CFrameWnd::OnCommand(wParam, lParam))
        return TRUE;
    if (lParam || LOWORD(wParam) < 0xF000)
        return FALSE;
    Default(); // a document from the window menu, or a command of a maximized one
    return TRUE;
}

void CMDIFrameWnd::OnUpdateFrameTitle(BOOL bAddToTitle)
{
    if (!(GetStyle() & FWS_ADDTOTITLE))
        return;
    CMDIChildWnd* active = bAddToTitle ? MDIGetActive() : nullptr;
    CDocument* document = active ? active->GetActiveDocument() : nullptr;
    CString name = document ? document->GetTitle() : active ? active->GetTitle() : CString();
    m_nWindow = active ? active->m_nWindow : -1;
    UpdateFrameTitleForDocument(name.IsEmpty() ? nullptr : name.GetString());
}

HMENU CMDIFrameWnd::GetMenuToShow(HMENU hMenuAlt)
{
    CMDIChildWnd* active = MDIGetActive();
    CDocument* document = active ? active->GetActiveDocument() : nullptr;
    HMENU menu = hMenuAlt;
    if (!menu && document)
        menu = document->GetDefaultMenu();
    if (!menu && active)
        menu = active->m_hMenuShared;
    return menu ? menu : m_hMenuDefault;
}

void CMDIFrameWnd::OnUpdateFrameMenu(HMENU hMenuAlt)
{
    HMENU menu = GetMenuToShow(hMenuAlt);
    ::SendMessageW(m_hWndMDIClient, WM_MDISETMENU, WPARAM(menu), LPARAM(GetWindowMenuPopup(menu)));
}

LRESULT CMDIFrameWnd::DefWindowProc(UINT nMsg, WPARAM wParam, LPARAM lParam)
{
    return ::DefFrameProcW(m_hWnd, m_hWndMDIClient, nMsg, wParam, lParam);
}

void CMDIFrameWnd::OnSetFocus(CWnd*)
{
    ::SetFocus(m_hWndMDIClient);
}

void CMDIFrameWnd::OnUpdateMDIWindowCmd(CCmdUI* pCmdUI)
{
    pCmdUI->Enable(MDIGetActive() != nullptr);
}

BOOL CMDIFrameWnd::OnMDIWindowCmd(UINT nID)
{
    switch (nID) {
    case ID_WINDOW_ARRANGE: MDIIconArrange(); return TRUE;
    case ID_WINDOW_CASCADE: MDICascade(); return TRUE;
    case ID_WINDOW_TILE_HORZ: MDITile(MDITILE_HORIZONTAL); return TRUE;
    case ID_WINDOW_TILE_VERT: MDITile(MDITILE_VERTICAL); return TRUE;
    default: return FALSE;
    }
}

void CMDIFrameWnd::OnWindowNew()
{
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

BOOL CMDIChildWnd::Create(LPCTSTR lpszClassName, LPCTSTR lpszWindowName, DWORD dwStyle, const RECT& rect,
                          CMDIFrameWnd* pParentWnd, CCreateContext* pContext)
{
    if (!pParentWnd)
        pParentWnd = DYNAMIC_DOWNCAST(CMDIFrameWnd, AfxGetMainWnd());
    if (!pParentWnd || !pParentWnd->m_hWndMDIClient) {
        PostNcDestroy();
        return FALSE;
    }
    if (lpszWindowName)
        m_strTitle = lpszWindowName;
    CREATESTRUCT cs{};
    cs.lpszClass = lpszClassName;
    cs.lpszName = lpszWindowName;
    cs.style = LONG(dwStyle | WS_CHILD);
    cs.x = rect.left;
    cs.y = rect.top;
    cs.cx = rect.left == CW_USEDEFAULT ? CW_USEDEFAULT : rect.right - rect.left;
    cs.cy = rect.left == CW_USEDEFAULT ? CW_USEDEFAULT : rect.bottom - rect.top;
    cs.hwndParent = pParentWnd->m_hWndMDIClient;
    cs.hInstance = AfxGetInstanceHandle();
    cs.lpCreateParams = pContext;
    if (!PreCreateWindow(cs)) {
        PostNcDestroy();
        return FALSE;
    }

    MDICREATESTRUCT create{
        cs.lpszClass, cs.lpszName, cs.hInstance, cs.x, cs.y, cs.cx, cs.cy, DWORD(cs.style), LPARAM(cs.lpCreateParams)};
    HWND window;
    bool wasAttached;
    {
        platform::CreationHook hook(this);
        window = HWND(::SendMessageW(cs.hwndParent, WM_MDICREATE, 0, LPARAM(&create)));
        wasAttached = hook.WasUsed();
    }
    if (!wasAttached)
        PostNcDestroy();
    return window != nullptr;
}

BOOL CMDIChildWnd::LoadFrame(UINT nIDResource, DWORD dwDefaultStyle, CWnd* pParentWnd, CCreateContext* pContext)
{
    m_nIDHelp = nIDResource;
    CString texts;
    if (texts.LoadString(nIDResource))
        AfxExtractSubString(m_strTitle, texts, 0);
    LPCTSTR windowClass = GetIconWndClass(dwDefaultStyle, nIDResource);
    CString title = m_strTitle;
    return Create(windowClass, title, dwDefaultStyle & ~DWORD(WS_VISIBLE), rectDefault,
                  static_cast<CMDIFrameWnd*>(pParentWnd), pContext);
}

int CMDIChildWnd::OnCreate(LPCREATESTRUCT lpCreateStruct)
{
    auto* create = static_cast<const MDICREATESTRUCT*>(lpCreateStruct->lpCreateParams);
    auto* context = reinterpret_cast<CCreateContext*>(create->lParam);
    if (OnCreateHelper(lpCreateStruct, context) == -1)
        return -1;
    if (auto* documents = context ? DYNAMIC_DOWNCAST(CMultiDocTemplate, context->m_pNewDocTemplate) : nullptr)
        SetHandles(documents->m_hMenuShared, documents->m_hAccelTable);
    return 0;
}

void CMDIChildWnd::SetHandles(HMENU hMenu, HACCEL hAccel)
{
    m_hMenuShared = hMenu;
    m_hAccelShared = hAccel;
}

BOOL CMDIChildWnd::PreTranslateMessage(MSG* pMsg)
{
    if (CWnd::PreTranslateMessage(pMsg))
        return TRUE;
    CMDIFrameWnd* frame = GetMDIFrame();
    if (!frame || pMsg->message < UINT(WM_KEYFIRST) || pMsg->message > UINT(WM_KEYLAST))
        return FALSE;
    // The frame takes the command: it asks this document first, and has more to ask after it.
    CDocument* document = GetActiveDocument();
    HACCEL keys = document ? document->GetDefaultAccelerator() : nullptr;
    if (!keys)
        keys = GetDefaultAccelerator();
    return keys && ::TranslateAcceleratorW(frame->m_hWnd, keys, pMsg);
}

CMDIFrameWnd* CMDIChildWnd::GetMDIFrame() const
{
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
    HWND main = frame->m_hWnd;
    MDIDestroy();
    if (FromHandlePermanent(main) == frame)
        frame->OnUpdateFrameTitle(TRUE);
    return !::IsWindow(window);
}

void CMDIChildWnd::ActivateFrame(int nCmdShow)
{
    BOOL maximized = FALSE;
    CMDIFrameWnd* frame = GetMDIFrame();
    CMDIChildWnd* active = frame ? frame->MDIGetActive(&maximized) : nullptr;
    DWORD style = GetStyle();
    if (nCmdShow == -1) {
        if (active && active != this && maximized && (style & WS_MAXIMIZEBOX))
            nCmdShow = SW_SHOWMAXIMIZED;
        else if (IsIconic())
            nCmdShow = SW_RESTORE;
        else if (!(style & WS_VISIBLE))
            nCmdShow = style & WS_MAXIMIZE ? SW_SHOWMAXIMIZED : SW_SHOWNORMAL;
    }
    HWND window = m_hWnd;
    if (nCmdShow != -1)
        ::ShowWindow(window, nCmdShow);
    if (frame && FromHandlePermanent(window) == this && nCmdShow != SW_SHOWMINIMIZED && nCmdShow != SW_HIDE)
        frame->MDIActivate(this);
}

void CMDIChildWnd::OnUpdateFrameTitle(BOOL bAddToTitle)
{
    if (CMDIFrameWnd* frame = GetMDIFrame())
        frame->OnUpdateFrameTitle(bAddToTitle);
    CDocument* document = bAddToTitle ? GetActiveDocument() : nullptr;
    if (!(GetStyle() & FWS_ADDTOTITLE) || !document)
        return;
    CString title = document->GetTitle(), old;
    if (m_nWindow > 0)
        title.AppendFormat(u":%d", m_nWindow);
    GetWindowText(old);
    if (old != title)
        SetWindowText(title);
}

CWnd* CMDIChildWnd::GetMessageBar()
{
    CMDIFrameWnd* frame = GetMDIFrame();
    return frame ? frame->GetMessageBar() : nullptr;
}

LRESULT CMDIChildWnd::DefWindowProc(UINT nMsg, WPARAM wParam, LPARAM lParam)
{
    return ::DefMDIChildProcW(m_hWnd, nMsg, wParam, lParam);
}

int CMDIChildWnd::OnMouseActivate(CWnd* pDesktopWnd, UINT nHitTest, UINT message)
{
    int answer = CFrameWnd::OnMouseActivate(pDesktopWnd, nHitTest, message);
    CMDIFrameWnd* frame = GetMDIFrame();
    if (answer != MA_NOACTIVATE && answer != MA_NOACTIVATEANDEAT && frame && frame->MDIGetActive() != this)
        frame->MDIActivate(this);
    return answer;
}

LRESULT CMDIChildWnd::OnMDIActivateMessage(WPARAM wParam, LPARAM lParam)
{
    OnMDIActivate(HWND(lParam) == m_hWnd, CWnd::FromHandle(HWND(lParam)), CWnd::FromHandle(HWND(wParam)));
    return 0;
}

void CMDIChildWnd::OnMDIActivate(BOOL bActivate, CWnd*, CWnd*)
{
    HWND window = m_hWnd;
    CMDIFrameWnd* frame = GetMDIFrame();
    if (CView* view = GetActiveView()) {
        HWND viewWindow = view->m_hWnd;
        view->OnActivateView(bActivate, view, view);
        if (FromHandlePermanent(viewWindow) == view)
            view->OnActivateFrame(bActivate ? WA_ACTIVE : WA_INACTIVE, this);
    }
    if (!frame || FromHandlePermanent(window) != this)
        return;
    // The next document brings its own menu and title; without one the frame's come back.
    if (bActivate || !frame->MDIGetActive()) {
        frame->OnUpdateFrameMenu(nullptr);
        frame->OnUpdateFrameTitle(TRUE);
    }
}
