/*
 * Gives a view its place between a frame and a document. Creation may hand it a CCreateContext,
 * through which it joins its document; OnPaint and the picture for WM_PRINTCLIENT both go through
 * OnPrepareDC and then OnDraw. A command is offered to the view's own handlers first and to the
 * document after them, while a mouse press decides which view the frame holds to be active.
 * Handlers may destroy the view on the way, so OnCmdMsg and OnMouseActivate keep the handle and
 * ask whether it still names this object.
 */
#include "platform/mfc/DocumentMessages.h"
#include "platform/mfc/State.h"

IMPLEMENT_DYNAMIC(CView, CWnd)

// A picture of the view: what it paints on the screen goes into another device context. Views made of a control leave
// it to the control.
static BOOL PrintView(CCmdTarget* target, AfxMsgCall& call)
{
    auto* view = static_cast<CView*>(target);
    const WNDPROC own = *view->GetSuperWndProcAddr();
    CDC* dc = CDC::FromHandle(HDC(call.wParam));
    if ((own && own != &::DefWindowProcW) || !dc)
        return FALSE;
    const int saved = dc->SaveDC();
    // The caller's origin is put aside and added again below, for OnPrepareDC may set one
    // outright. With a caller's origin of (10, 20) and a view that sets (0, -100), drawing starts
    // at (10, -80).
    const CPoint origin = dc->SetViewportOrg(0, 0);
    view->OnPrepareDC(dc); // a scrolled view moves the origin
    dc->OffsetViewportOrg(origin.x, origin.y);
    view->OnDraw(dc);
    dc->RestoreDC(saved);
    return TRUE;
}

BEGIN_MESSAGE_MAP(CView, CWnd)
{AfxMsgKind::Window, UINT(WM_PRINTCLIENT), 0, 0, 0, nullptr, &PrintView},
    ON_WM_CREATE() ON_WM_DESTROY() ON_WM_PAINT() ON_WM_MOUSEACTIVATE()
        ON_MESSAGE(WM_INITIALUPDATE, &CView::OnInitialUpdateMessage)
            ON_UPDATE_COMMAND_UI(ID_WINDOW_SPLIT, &CView::OnUpdateSplitCmd)
                ON_COMMAND_EX(ID_WINDOW_SPLIT, &CView::OnSplitCmd)
                    ON_UPDATE_COMMAND_UI(ID_NEXT_PANE, &CView::OnUpdateNextPaneMenu)
                        ON_COMMAND_EX(ID_NEXT_PANE, &CView::OnNextPaneCmd)
                            ON_UPDATE_COMMAND_UI(ID_PREV_PANE, &CView::OnUpdateNextPaneMenu)
                                ON_COMMAND_EX(ID_PREV_PANE, &CView::OnNextPaneCmd) END_MESSAGE_MAP()

CView::~CView()
{
    if (m_pDocument)
        m_pDocument->RemoveView(this);
}

BOOL CView::PreCreateWindow(CREATESTRUCT& cs)
{
    if (!cs.lpszClass) {
        AfxDeferRegisterClass(AFX_WNDFRAMEORVIEW_REG);
        cs.lpszClass = u"AfxFrameOrView";
    }
    // The flat border is traded for a sunken edge; with both bits the view would have two borders.
    if (cs.style & WS_BORDER) {
        cs.dwExStyle |= WS_EX_CLIENTEDGE;
        cs.style &= ~LONG(WS_BORDER);
    }
    return TRUE;
}

int CView::OnCreate(LPCREATESTRUCT lpcs)
{
    if (CWnd::OnCreate(lpcs) == -1)
        return -1;
    // The creation parameter has to be a CCreateContext or null, for the cast checks nothing.
    auto* context = static_cast<CCreateContext*>(lpcs->lpCreateParams);
    if (context && context->m_pCurrentDoc)
        context->m_pCurrentDoc->AddView(this);
    return 0;
}

void CView::OnDestroy()
{
    // Done while the window still has its parents, so that the frame can be found and doesn't keep
    // a view that is going.
    CFrameWnd* frame = GetParentFrame();
    if (frame && frame->GetActiveView() == this)
        frame->SetActiveView(nullptr);
    CWnd::OnDestroy();
}

void CView::CalcWindowRect(LPRECT clientRect, UINT adjustType)
{
    CWnd::CalcWindowRect(clientRect, adjustType);
    if (adjustType != adjustOutside)
        return;
    // A client area 200 wide with a bar of 17 becomes 217 wide, besides what the base has added
    // for the border.
    if (GetStyle() & WS_VSCROLL)
        clientRect->right += afxData.cxVScroll;
    if (GetStyle() & WS_HSCROLL)
        clientRect->bottom += afxData.cyHScroll;
}

// --- Commands: the view, then its document

BOOL CView::OnCmdMsg(UINT id, int code, void* extra, AFX_CMDHANDLERINFO* handlerInfo)
{
    HWND window = m_hWnd;
    // Before all handlers, for the program may have its own.
    const bool saves = id == ID_FILE_SAVE || id == ID_FILE_SAVE_AS || id == ID_FILE_CLOSE;
    // A handlerInfo means that somebody only asks who would handle the command, and then nothing
    // may be stored.
    if (saves && code == CN_COMMAND && !handlerInfo && window) {
        if (m_pDocument)
            platform::StoreWritten(*m_pDocument); // also in windows that aren't active
        else
            SendMessage(WM_STOREWRITTEN);
        // Storing may have closed this view. The command then counts as handled, and no member is
        // read any more.
        if (FromHandlePermanent(window) != this)
            return TRUE;
    }
    if (CWnd::OnCmdMsg(id, code, extra, handlerInfo))
        return TRUE;
    // The handle is compared before m_pDocument is read, since a handler that declined the command
    // may still have ended the view.
    if ((window && FromHandlePermanent(window) != this) || !m_pDocument)
        return FALSE;
    // The destructor puts the outer view back, also after an exception, so routing inside routing
    // keeps its order.
    struct Routing { // the document can ask whose command it is
        explicit Routing(CView* view) : outer(std::exchange(AfxGetThreadState()->m_pRoutingView, view)) {}
        ~Routing() { AfxGetThreadState()->m_pRoutingView = outer; }
        CView* outer;
    } routing(this);
    return m_pDocument->OnCmdMsg(id, code, extra, handlerInfo);
}

// --- Contents

void CView::OnInitialUpdate()
{
    OnUpdate(nullptr, 0, nullptr);
}

LRESULT CView::OnInitialUpdateMessage(WPARAM, LPARAM)
{
    OnInitialUpdate();
    return 0;
}

void CView::OnUpdate(CView* sender, LPARAM hint, CObject* hintObject)
{
    Invalidate(TRUE);
}

void CView::OnPaint()
{
    CPaintDC dc(this);
    OnPrepareDC(&dc);
    OnDraw(&dc);
}

// --- Activation

void CView::OnActivateView(BOOL activate, CView* activateView, CView* deactiveView)
{
    // One of its controls may have the focus back, and a cell that is being edited would close.
    if (activate && IsTopParentActive() && !IsChild(GetFocus()))
        SetFocus();
}

int CView::OnMouseActivate(CWnd* desktopWnd, UINT hitTest, UINT message)
{
    HWND window = m_hWnd;
    int answer = CWnd::OnMouseActivate(desktopWnd, hitTest, message);
    CFrameWnd* frame = GetParentFrame();
    if (answer == MA_NOACTIVATE || answer == MA_NOACTIVATEANDEAT || !frame)
        return answer;
    // Goes on if the top window being activated is the view's frame, lies in it, or is its
    // top-level frame.
    if (desktopWnd != frame && !frame->IsChild(desktopWnd) && desktopWnd != frame->GetTopLevelFrame())
        return answer;
    // A view on a tab stays the active one where its tabs are pressed, which lie in a view, too.
    CPoint point;
    ::GetCursorPos(&point);
    ScreenToClient(&point);
    CView* view = frame->GetActiveView();
    const HWND pressed = ::ChildWindowFromPointEx(m_hWnd, point, CWP_SKIPINVISIBLE);
    // The active view stays so if the child under the mouse contains it and it is visible;
    // otherwise this view takes its place.
    if (!view || pressed == m_hWnd || !::IsChild(pressed, view->m_hWnd) || !view->IsWindowVisible())
        view = this;
    // Controls in the view keep the focus; only then is the view itself active.
    HWND focus = ::GetFocus();
    // If the view is active already but the focus lies outside this window, it is told directly,
    // which lets OnActivateView fetch the focus.
    if (frame->GetActiveView() == view && focus != m_hWnd && !::IsChild(m_hWnd, focus))
        view->OnActivateView(TRUE, view, view);
    else
        frame->SetActiveView(view);
    // If activation has ended this view, the click is swallowed, for its target is gone.
    return FromHandlePermanent(window) == this ? answer : MA_NOACTIVATEANDEAT;
}

// --- Splitters around the view

CSplitterWnd* CView::GetParentSplitter(const CWnd* window, BOOL anyState)
{
    // The walk starts at the window itself, so without anyState a minimised window finds no
    // splitter, but the window is never taken for its own splitter.
    for (HWND parent = window->m_hWnd; parent; parent = ::GetParent(parent)) {
        if (!anyState && ::IsIconic(parent))
            return nullptr;
        if (parent != window->m_hWnd)
            if (auto* splitter = DYNAMIC_DOWNCAST(CSplitterWnd, FromHandlePermanent(parent)))
                return splitter;
    }
    return nullptr;
}

CScrollBar* CView::GetScrollBarCtrl(int bar) const
{
    // Panes of one row or column share a bar of the splitter.
    if (GetStyle() & (bar == SB_HORZ ? WS_HSCROLL : WS_VSCROLL))
        return nullptr;
    CSplitterWnd* splitter = GetParentSplitter(this, TRUE);
    int row, column;
    if (!splitter || !splitter->IsChildPane(const_cast<CView*>(this), &row, &column))
        return nullptr;
    // A pane in row 1 and column 0 gets the first horizontal bar, shared by its column, and the
    // second vertical one, shared by its row.
    UINT id = bar == SB_HORZ ? UINT(AFX_IDW_HSCROLL_FIRST + column) : UINT(AFX_IDW_VSCROLL_FIRST + row);
    return static_cast<CScrollBar*>(splitter->GetDlgItem(int(id)));
}

void CView::OnUpdateSplitCmd(CCmdUI* cmdUI)
{
    CSplitterWnd* splitter = GetParentSplitter(this, FALSE);
    cmdUI->Enable(splitter && !splitter->IsTracking());
}

BOOL CView::OnSplitCmd(UINT id)
{
    CSplitterWnd* splitter = GetParentSplitter(this, FALSE);
    // The comma makes the answer TRUE whatever DoKeyboardSplit returns; FALSE leaves the command
    // to others.
    return splitter && !splitter->IsTracking() && (splitter->DoKeyboardSplit(), TRUE);
}

void CView::OnUpdateNextPaneMenu(CCmdUI* cmdUI)
{
    CSplitterWnd* splitter = GetParentSplitter(this, FALSE);
    // One handler serves both commands, and the id tells the direction: TRUE means backwards.
    cmdUI->Enable(splitter && splitter->CanActivateNext(cmdUI->m_nID == ID_PREV_PANE));
}

BOOL CView::OnNextPaneCmd(UINT id)
{
    CSplitterWnd* splitter = GetParentSplitter(this, FALSE);
    if (!splitter)
        return FALSE;
    splitter->ActivateNext(id == ID_PREV_PANE);
    return TRUE;
}
