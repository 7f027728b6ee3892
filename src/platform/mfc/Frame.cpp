// Frames: how they come to be, their views, their layout and their end.
#include "platform/mfc/Frames.h"

#include "platform/mfc/State.h"
#include "platform/system/Modules.h"

IMPLEMENT_DYNCREATE(CFrameWnd, CWnd)

const CRect CFrameWnd::rectDefault(CW_USEDEFAULT, CW_USEDEFAULT, 0, 0);

CFrameWnd::CFrameWnd()
{
    m_pNextFrameWnd = std::exchange(AfxGetThreadState()->m_pFirstFrame, this);
}

CFrameWnd::~CFrameWnd()
{
    _AFX_THREAD_STATE* state = AfxGetThreadState();
    if (state->m_pRoutingFrame == this)
        state->m_pRoutingFrame = nullptr;
    for (CFrameWnd** link = &state->m_pFirstFrame; *link; link = &(*link)->m_pNextFrameWnd)
        if (*link == this) {
            *link = m_pNextFrameWnd;
            break;
        }
}

// --- Creation

BOOL CFrameWnd::PreCreateWindow(CREATESTRUCT& cs)
{
    if (!cs.lpszClass) {
        AfxDeferRegisterClass(AFX_WNDFRAMEORVIEW_REG);
        cs.lpszClass = u"AfxFrameOrView";
    }
    if (cs.style & FWS_ADDTOTITLE)
        cs.style |= FWS_PREFIXTITLE;
    cs.dwExStyle |= WS_EX_CLIENTEDGE;
    return TRUE;
}

BOOL CFrameWnd::Create(LPCTSTR lpszClassName, LPCTSTR lpszWindowName, DWORD dwStyle, const RECT& rect, CWnd* pParentWnd,
                       LPCTSTR lpszMenuName, DWORD dwExStyle, CCreateContext* pContext)
{
    HMENU menu = nullptr;
    if (lpszMenuName) {
        menu = ::LoadMenuW(AfxFindResourceHandle(lpszMenuName, RT_MENU), lpszMenuName);
        if (!menu) {
            PostNcDestroy();
            return FALSE;
        }
    }
    m_strTitle = lpszWindowName;
    // Without a place of its own a frame gets one from the system, which reads width and height differently then.
    int width = rect.right - rect.left, height = rect.bottom - rect.top;
    if (rect.left == CW_USEDEFAULT)
        width = height = CW_USEDEFAULT;
    if (CreateEx(dwExStyle, lpszClassName, lpszWindowName, dwStyle, rect.left, rect.top, width, height,
                 AfxGetSafeHwnd(pParentWnd), menu, pContext))
        return TRUE;
    ::DestroyMenu(menu);
    return FALSE;
}

LPCTSTR CFrameWnd::GetIconWndClass(DWORD dwDefaultStyle, UINT nIDResource)
{
    LPCTSTR name = MAKEINTRESOURCEW(nIDResource);
    HICON icon = ::LoadIconW(AfxFindResourceHandle(name, RT_GROUP_ICON), name);
    if (!icon)
        return nullptr;
    CREATESTRUCT cs{};
    cs.style = LONG(dwDefaultStyle);
    PreCreateWindow(cs);
    WNDCLASS windowClass;
    if (!cs.lpszClass || !::GetClassInfoW(AfxGetInstanceHandle(), cs.lpszClass, &windowClass) ||
        windowClass.hIcon == icon)
        return nullptr;
    return AfxRegisterWndClass(windowClass.style, windowClass.hCursor, windowClass.hbrBackground, icon);
}

BOOL CFrameWnd::LoadFrame(UINT nIDResource, DWORD dwDefaultStyle, CWnd* pParentWnd, CCreateContext* pContext)
{
    m_nIDHelp = nIDResource;
    CString texts;
    if (texts.LoadString(nIDResource))
        AfxExtractSubString(m_strTitle, texts, 0);
    LPCTSTR windowClass = GetIconWndClass(dwDefaultStyle, nIDResource);
    LPCTSTR name = MAKEINTRESOURCEW(nIDResource);
    bool hasMenu = FindResourceW(AfxFindResourceHandle(name, RT_MENU), name, RT_MENU);
    CString title = m_strTitle;
    if (!Create(windowClass, title, dwDefaultStyle, rectDefault, pParentWnd, hasMenu ? name : nullptr, 0, pContext))
        return FALSE;
    m_hMenuDefault = ::GetMenu(m_hWnd);
    LoadAccelTable(name);
    if (!pContext) // else whoever made the context goes on
        SendMessageToDescendants(WM_INITIALUPDATE, 0, 0, TRUE, TRUE);
    return TRUE;
}

BOOL CFrameWnd::LoadAccelTable(LPCTSTR lpszResourceName)
{
    m_hAccelTable = ::LoadAcceleratorsW(AfxFindResourceHandle(lpszResourceName, RT_ACCELERATOR), lpszResourceName);
    return m_hAccelTable != nullptr;
}

int CFrameWnd::OnCreate(LPCREATESTRUCT lpCreateStruct)
{
    return OnCreateHelper(lpCreateStruct, static_cast<CCreateContext*>(lpCreateStruct->lpCreateParams));
}

int CFrameWnd::OnCreateHelper(LPCREATESTRUCT lpcs, CCreateContext* pContext)
{
    if (CWnd::OnCreate(lpcs) == -1 || !OnCreateClient(lpcs, pContext))
        return -1;
    PostMessage(WM_SETMESSAGESTRING, AFX_IDS_IDLEMESSAGE);
    RecalcLayout();
    return 0;
}

BOOL CFrameWnd::OnCreateClient(LPCREATESTRUCT lpcs, CCreateContext* pContext)
{
    return !pContext || !pContext->m_pNewViewClass || CreateView(pContext, AFX_IDW_PANE_FIRST);
}

CWnd* CFrameWnd::CreateView(CCreateContext* pContext, UINT nID)
{
    auto* view = static_cast<CWnd*>(pContext->m_pNewViewClass->CreateObject());
    if (!view)
        return nullptr;
    if (!view->Create(nullptr, nullptr, WS_CHILD | WS_VISIBLE | WS_BORDER, CRect(), this, nID, pContext))
        return nullptr; // the object went with its window
    // One sunken edge is enough.
    if (view->GetExStyle() & WS_EX_CLIENTEDGE)
        ModifyStyleEx(WS_EX_CLIENTEDGE, 0, SWP_FRAMECHANGED);
    return view;
}

void CFrameWnd::InitialUpdateFrame(CDocument* pDoc, BOOL bMakeVisible)
{
    CView* view = nullptr;
    if (!GetActiveView()) {
        view = DYNAMIC_DOWNCAST(CView, GetDescendantWindow(AFX_IDW_PANE_FIRST, TRUE));
        if (view)
            SetActiveView(view, FALSE);
    }
    if (bMakeVisible) {
        HWND window = m_hWnd;
        SendMessageToDescendants(WM_INITIALUPDATE, 0, 0, TRUE, TRUE);
        if (view)
            view->OnActivateFrame(WA_INACTIVE, this);
        // The program's start says how the first frame shall appear, and only that one.
        CWinApp* app = AfxGetApp();
        ActivateFrame(app && app->m_pMainWnd == this ? std::exchange(app->m_nCmdShow, -1) : -1);
        if (FromHandlePermanent(window) != this)
            return;
        if (view)
            view->OnActivateView(TRUE, view, view);
    }
    if (pDoc)
        pDoc->UpdateFrameCounts();
    OnUpdateFrameTitle(TRUE);
}

void CFrameWnd::ActivateFrame(int nCmdShow)
{
    if (nCmdShow == -1) {
        if (!IsWindowVisible())
            nCmdShow = SW_SHOWNORMAL;
        else if (IsIconic())
            nCmdShow = SW_RESTORE;
    }
    auto toFront = [this, nCmdShow] {
        bool staysSmall = nCmdShow == SW_SHOWMINIMIZED || nCmdShow == SW_SHOWMINNOACTIVE || nCmdShow == SW_MINIMIZE ||
                          nCmdShow == SW_HIDE || nCmdShow == SW_SHOWNA || nCmdShow == SW_SHOWNOACTIVATE;
        if (!staysSmall && m_hWnd)
            ::BringWindowToTop(::GetLastActivePopup(m_hWnd));
    };
    HWND window = m_hWnd;
    toFront();
    if (nCmdShow == -1)
        return;
    ::ShowWindow(window, nCmdShow);
    if (FromHandlePermanent(window) == this)
        toFront();
}

// --- Views and documents

CDocument* CFrameWnd::GetActiveDocument()
{
    CView* view = GetActiveView();
    return view ? view->GetDocument() : nullptr;
}

void CFrameWnd::SetActiveView(CView* pViewNew, BOOL bNotify)
{
    CView* old = m_pViewActive;
    if (pViewNew == old)
        return;
    m_pViewActive = nullptr;
    if (old)
        old->OnActivateView(FALSE, pViewNew, old);
    // The old view may have activated another one, which then holds.
    if (m_pViewActive)
        return;
    m_pViewActive = pViewNew;
    if (pViewNew && bNotify)
        pViewNew->OnActivateView(TRUE, pViewNew, old);
}

// --- Title and menu

void CFrameWnd::OnUpdateFrameTitle(BOOL bAddToTitle)
{
    if (!(GetStyle() & FWS_ADDTOTITLE))
        return;
    CDocument* document = GetActiveDocument();
    UpdateFrameTitleForDocument(bAddToTitle && document ? document->GetTitle().GetString() : nullptr);
}

void CFrameWnd::UpdateFrameTitleForDocument(LPCTSTR lpszDocName)
{
    CString title = m_strTitle;
    if (lpszDocName && m_strTitle.IsEmpty()) {
        title = lpszDocName;
    } else if (lpszDocName) {
        CString name(lpszDocName);
        if (m_nWindow > 0) {
            CString number;
            number.Format(u":%d", m_nWindow);
            name += number;
        }
        title = GetStyle() & FWS_PREFIXTITLE ? name + u" - " + m_strTitle : m_strTitle + u" - " + name;
    }
    CString old;
    GetWindowText(old);
    if (old != title)
        SetWindowText(title);
}

void CFrameWnd::OnUpdateFrameMenu(HMENU hMenuAlt)
{
    CDocument* document = GetActiveDocument();
    if (!hMenuAlt && document)
        hMenuAlt = document->GetDefaultMenu();
    ::SetMenu(m_hWnd, hMenuAlt ? hMenuAlt : m_hMenuDefault);
}

void CFrameWnd::DelayUpdateFrameMenu(HMENU hMenuAlt)
{
    m_hMenuAlt = hMenuAlt;
    m_nIdleFlags |= idleMenu;
}

// --- Layout

void CWnd::RepositionBars(UINT nIDFirst, UINT nIDLast, UINT nIDLeftOver, UINT nFlag, LPRECT lpRectParam,
                          LPCRECT lpRectClient, BOOL bStretch)
{
    UINT mode = nFlag & ~UINT(reposNoPosLeftOver);
    AFX_SIZEPARENTPARAMS layout{};
    layout.bStretch = bStretch;
    if (lpRectClient)
        layout.rect = *lpRectClient;
    else
        GetClientRect(&layout.rect);
    if (mode != reposQuery)
        layout.hDWP = ::BeginDeferWindowPos(8);

    std::vector<HWND> children;
    for (HWND child = ::GetTopWindow(m_hWnd); child; child = ::GetWindow(child, GW_HWNDNEXT))
        children.push_back(child);
    HWND leftOver = nullptr;
    for (HWND child : children) {
        UINT id = WORD(::GetDlgCtrlID(child));
        if (id == nIDLeftOver)
            leftOver = child;
        else if (id >= nIDFirst && id <= nIDLast && FromHandlePermanent(child))
            ::SendMessageW(child, WM_SIZEPARENT, 0, LPARAM(&layout));
    }

    if (mode == reposQuery) {
        if (bStretch)
            *lpRectParam = layout.rect;
        else
            *lpRectParam = {0, 0, layout.sizeTotal.cx, layout.sizeTotal.cy};
        return;
    }
    if (nIDLeftOver && leftOver) {
        CRect rect(layout.rect);
        if (mode == reposExtra)
            rect.DeflateRect(lpRectParam);
        if (!(nFlag & reposNoPosLeftOver)) {
            FromHandle(leftOver)->CalcWindowRect(&rect);
            layout.hDWP = ::DeferWindowPos(layout.hDWP, leftOver, nullptr, rect.left, rect.top, rect.Width(),
                                           rect.Height(), SWP_NOACTIVATE | SWP_NOZORDER);
        }
    }
    ::EndDeferWindowPos(layout.hDWP);
}

void CFrameWnd::RecalcLayout(BOOL bNotify)
{
    if (m_bInRecalcLayout)
        return;
    HWND window = m_hWnd;
    m_bInRecalcLayout = TRUE;
    m_nIdleFlags &= ~UINT(idleLayout | idleNotify);
    RepositionBars(0, 0xFFFF, AFX_IDW_PANE_FIRST, reposExtra, &m_rectBorder);
    if (FromHandlePermanent(window) == this)
        m_bInRecalcLayout = FALSE;
}

BOOL CFrameWnd::NegotiateBorderSpace(UINT nBorderCmd, LPRECT lpRectBorder)
{
    if (nBorderCmd == borderGet) {
        RepositionBars(0, 0xFFFF, AFX_IDW_PANE_FIRST, reposQuery, lpRectBorder);
        return TRUE;
    }
    if (nBorderCmd != borderSet)
        return TRUE;
    CRect border = lpRectBorder ? *lpRectBorder : CRect();
    bool changes = m_rectBorder != border;
    m_rectBorder = border;
    return changes;
}

void CFrameWnd::OnSetPreviewMode(BOOL bPreview, CPrintPreviewState* pState)
{
    // The preview takes the first pane's place, so the pane gets another id for as long.
    UINT from = bPreview ? pState->nIDMainPane : AFX_IDW_PANE_SAVE;
    UINT to = bPreview ? AFX_IDW_PANE_SAVE : pState->nIDMainPane;

    DWORD shown = 0;
    for (int bit = 0; bit < 32; ++bit) {
        HWND bar = ::GetDlgItem(m_hWnd, AFX_IDW_CONTROLBAR_FIRST + bit);
        if (!bar)
            continue;
        if (::GetWindowLongPtrW(bar, GWL_STYLE) & WS_VISIBLE)
            shown |= 1u << bit;
        bool show = bPreview ? bit == AFX_IDW_STATUS_BAR - AFX_IDW_CONTROLBAR_FIRST && (shown & 1u << bit)
                             : (pState->dwStates >> bit) & 1;
        ::ShowWindow(bar, show ? SW_SHOWNA : SW_HIDE);
    }

    HWND pane = ::GetDlgItem(m_hWnd, int(from));
    if (bPreview) {
        pState->dwStates = shown;
        pState->hMenu = ::GetMenu(m_hWnd);
        pState->hAccelTable = std::exchange(m_hAccelTable, nullptr);
        pState->pViewActiveOld = GetActiveView();
        m_lpfnCloseProc = pState->lpfnCloseProc;
        ::SetMenu(m_hWnd, nullptr);
        if (pane)
            ::ShowWindow(pane, SW_HIDE);
    } else {
        m_lpfnCloseProc = nullptr;
        m_hAccelTable = pState->hAccelTable;
        ::SetMenu(m_hWnd, pState->hMenu);
        if (pane)
            ::ShowWindow(pane, SW_SHOW);
    }
    if (pane)
        ::SetWindowLongPtrW(pane, GWLP_ID, LONG_PTR(to));
    Invalidate();
    RecalcLayout();
}

// --- The end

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
        if (!document && !app->SaveAllModified())
            return;
        app->HideApplication();
        app->CloseAllDocuments(FALSE);
        // A main frame that shows a document went with it.
        if (FromHandlePermanent(window) != this)
            return;
        document = GetActiveDocument();
    }

    if (document && document->m_bAutoDelete) {
        bool hasOtherFrame = false;
        POSITION position = document->GetFirstViewPosition();
        while (position && !hasOtherFrame)
            hasOtherFrame = document->GetNextView(position)->GetParentFrame() != this;
        if (!hasOtherFrame) {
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
    CWinApp* app = AfxGetApp();
    return !app || app->m_pMainWnd != this || app->SaveAllModified();
}

void CFrameWnd::OnEndSession(BOOL bEnding)
{
    CWinApp* app = AfxGetApp();
    if (!bEnding || !app || app->m_pMainWnd != this)
        return;
    app->CloseAllDocuments(TRUE);
    app->ExitInstance();
}
