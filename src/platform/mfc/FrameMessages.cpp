// What frames do with commands, menus, texts for the status bar, activation and help.
#include "platform/com/Clipboard.h"
#include "platform/mfc/Frames.h"
#include "platform/mfc/State.h"

namespace
{
// After DragAcceptFiles of the frame.
BOOL OpenDroppedFiles(CCmdTarget* target, AfxMsgCall& call)
{
    const auto files = HDROP(call.wParam);
    static_cast<CFrameWnd*>(target)->SetActiveWindow();
    // With the index 0xFFFFFFFF the call returns the number of files, which sets the size of the
    // list.
    std::vector<CString> names(DragQueryFileW(files, 0xFFFFFFFF, nullptr, 0));
    for (UINT i = 0; i < names.size(); ++i) {
        const UINT length = DragQueryFileW(files, i, nullptr, 0);
        // The length comes without the terminating null, hence the one more: a path of 12
        // characters needs room for 13.
        DragQueryFileW(files, i, names[i].GetBuffer(int(length)), length + 1);
        names[i].ReleaseBuffer();
    }
    // Opening starts after all names are copied, because it may show dialogs and handle other
    // messages; from here on the loop needs neither the drop nor the frame.
    for (const CString& name : names)
        AfxGetApp()->OpenDocumentFile(name);
    return TRUE;
}
}

// This entry leads to a free function that receives the frame as its target, so the class needs no
// member for it.
#define ON_DROPPED_FILES() {AfxMsgKind::Window, WM_DROPFILES, 0, 0, 0, nullptr, &OpenDroppedFiles},

// The map of a derived class is searched before this one, and a message without an entry here goes
// on to the map of CWnd.
BEGIN_MESSAGE_MAP(CFrameWnd, CWnd)
ON_DROPPED_FILES()
ON_WM_CREATE()
ON_WM_DESTROY()
ON_WM_CLOSE()
ON_WM_INITMENUPOPUP()
ON_WM_MENUSELECT()
ON_WM_SETFOCUS()
ON_WM_SIZE()
ON_WM_ERASEBKGND()
ON_WM_ACTIVATE()
ON_WM_NCACTIVATE()
ON_WM_SYSCOMMAND()
ON_WM_QUERYENDSESSION()
ON_WM_ENDSESSION()
ON_WM_ENABLE()
ON_WM_HSCROLL()
ON_WM_VSCROLL()
ON_WM_SETCURSOR()
ON_MESSAGE(WM_SETMESSAGESTRING, &CFrameWnd::OnSetMessageString)
ON_MESSAGE(WM_POPMESSAGESTRING, &CFrameWnd::OnPopMessageString)
ON_MESSAGE(WM_HELPPROMPTADDR, &CFrameWnd::OnHelpPromptAddr)
ON_MESSAGE(WM_IDLEUPDATECMDUI, &CFrameWnd::OnIdleUpdate)
ON_MESSAGE(WM_EXITHELPMODE, &CFrameWnd::OnExitHelpMode)
ON_MESSAGE(WM_COMMANDHELP, &CFrameWnd::OnCommandHelp)
ON_MESSAGE(WM_HELPHITTEST, &CFrameWnd::OnHelpHitTest)
ON_MESSAGE(WM_ACTIVATETOPLEVEL, &CFrameWnd::OnActivateTopLevel)
ON_UPDATE_COMMAND_UI(ID_INDICATOR_CAPS, &CFrameWnd::OnUpdateKeyIndicator)
ON_UPDATE_COMMAND_UI(ID_INDICATOR_NUM, &CFrameWnd::OnUpdateKeyIndicator)
ON_UPDATE_COMMAND_UI(ID_INDICATOR_SCRL, &CFrameWnd::OnUpdateKeyIndicator)
ON_UPDATE_COMMAND_UI(ID_INDICATOR_KANA, &CFrameWnd::OnUpdateKeyIndicator)
END_MESSAGE_MAP()

// --- Commands: the active view, the frame, the application

BOOL CFrameWnd::OnCmdMsg(UINT id, int code, void* extra, AFX_CMDHANDLERINFO* handlerInfo)
{
    // Names this frame as the routing one for as long as the method runs. The destructor of the
    // frame clears that entry should a handler destroy it.
    CPushRoutingFrame routing(this);
    HWND window = m_hWnd;
    CView* view = GetActiveView();
    if (view && view->OnCmdMsg(id, code, extra, handlerInfo))
        return TRUE;
    // The view's handler may have closed the frame. TRUE then keeps the caller from offering the
    // command to anybody else. A frame that never had a window goes on normally.
    if (window && FromHandlePermanent(window) != this)
        return TRUE; // nobody is left to ask
    if (CWnd::OnCmdMsg(id, code, extra, handlerInfo))
        return TRUE;
    CWinApp* app = AfxGetApp();
    return app && app->OnCmdMsg(id, code, extra, handlerInfo);
}

BOOL CFrameWnd::OnCommand(WPARAM wParam, LPARAM lParam)
{
    UINT id = LOWORD(wParam);
    CFrameWnd* top = GetTopLevelFrame();
    bool isHelp = id == ID_HELP || id == ID_CONTEXT_HELP || id == ID_DEFAULT_HELP;
    // A message with lParam set comes from a control and is passed on. The help commands are
    // exempt because ID_DEFAULT_HELP, sent just below, arrives in this method again and would
    // otherwise be caught without end.
    if (top && top->m_bHelpMode && !lParam && !isHelp) {
        // While help is asked for, a command tells what it would do.
        if (!SendMessage(WM_COMMANDHELP, 0, LPARAM(HID_BASE_COMMAND + id)))
            SendMessage(WM_COMMAND, ID_DEFAULT_HELP);
        return TRUE;
    }
    return CWnd::OnCommand(wParam, lParam);
}

BOOL CFrameWnd::PreTranslateMessage(MSG* msg)
{
    if (CWnd::PreTranslateMessage(msg))
        return TRUE;
    // Only keyboard messages can match an accelerator, so everything else is spared the search.
    if (msg->message < UINT(WM_KEYFIRST) || msg->message > UINT(WM_KEYLAST))
        return FALSE;
    CDocument* document = GetActiveDocument();
    // The document's table replaces that of the frame, they are not joined: a key that stands only
    // in the frame's table does nothing here while the document has its own.
    HACCEL keys = document ? document->GetDefaultAccelerator() : nullptr;
    if (!keys)
        keys = GetDefaultAccelerator();
    return keys && ::TranslateAcceleratorW(m_hWnd, keys, msg);
}

// --- Menus

void CFrameWnd::OnInitMenuPopup(CMenu* popupMenu, UINT index, BOOL sysMenu)
{
    if (sysMenu || !popupMenu)
        return;
    // Kept apart because a handler may destroy the menu, which is checked after each update.
    HMENU menu = popupMenu->m_hMenu;
    CCmdUI state;
    state.m_pMenu = popupMenu;
    state.m_nIndexMax = popupMenu->GetMenuItemCount();
    for (state.m_nIndex = 0; state.m_nIndex < state.m_nIndexMax; ++state.m_nIndex) {
        state.m_nID = popupMenu->GetMenuItemID(int(state.m_nIndex));
        // Separators have the id 0.
        if (state.m_nID == 0)
            continue;
        state.m_pSubMenu = nullptr;
        if (state.m_nID == UINT(-1)) {
            // A popup is asked about by its first command, and never turns grey by itself.
            state.m_pSubMenu = popupMenu->GetSubMenu(int(state.m_nIndex));
            if (!state.m_pSubMenu)
                continue;
            // If the popup begins with a separator or another popup, there is no command to ask
            // about and it stays as it is.
            state.m_nID = state.m_pSubMenu->GetMenuItemID(0);
            if (state.m_nID == 0 || state.m_nID == UINT(-1))
                continue;
            state.DoUpdate(this, FALSE);
        } else {
            // The second argument greys an item that nobody handles. Ids from 0xF000 up belong to
            // the system menu and are left out of this.
            state.DoUpdate(this, m_bAutoMenuEnable && state.m_nID < 0xF000);
        }
        if (!::IsMenu(menu))
            return;

        // A handler may have put items in or taken some out.
        UINT count = popupMenu->GetMenuItemCount();
        // After a removal the index goes back by as many items, so that none that moved up is
        // missed. With 10 items, index 5 and two removed, it falls to 3 and the loop goes on with
        // 4. The minimum keeps the unsigned index from dropping below zero. Items that carry the
        // id just handled are then stepped over, so their handler does not run again.
        if (count < state.m_nIndexMax) {
            state.m_nIndex -= std::min(state.m_nIndexMax - count, state.m_nIndex);
            while (state.m_nIndex < count && popupMenu->GetMenuItemID(int(state.m_nIndex)) == state.m_nID)
                ++state.m_nIndex;
        }
        // After an insertion the larger count makes the loop visit the new items behind the index
        // too.
        state.m_nIndexMax = count;
    }
}

void CFrameWnd::OnMenuSelect(UINT itemID, UINT flags, HMENU sysMenu)
{
    CFrameWnd* top = GetTopLevelFrame();
    // These two values together are how the system reports that the menu was closed.
    if (flags == 0xFFFF && !sysMenu) {
        // The menu is closed; the bar must not go on explaining it, nor an item that was chosen as soon as selected.
        for (MSG late; ::PeekMessageW(&late, m_hWnd, WM_SETMESSAGESTRING, WM_SETMESSAGESTRING, PM_REMOVE);) {
        }
        m_nFlags &= ~WF_NOPOPMSG;
        m_nIDTracking = top && top->m_bHelpMode ? AFX_IDS_HELPMODEMESSAGE : AFX_IDS_IDLEMESSAGE;
        SendMessage(WM_SETMESSAGESTRING, m_nIDTracking);
        return;
    }
    // The id 0 leads to an empty text in OnSetMessageString. Commands of the system menu are 16
    // apart, so 0xF060 becomes AFX_IDS_SCFIRST + 6.
    if (itemID == 0 || (flags & (MF_SEPARATOR | MF_POPUP | MF_MENUBREAK | MF_MENUBARBREAK)))
        m_nIDTracking = 0;
    else if (itemID >= 0xF000 && itemID < 0xF1F0)
        m_nIDTracking = ((itemID - 0xF000) >> 4) + AFX_IDS_SCFIRST; // commands of the system menu
    else if (itemID >= AFX_IDM_FIRST_MDICHILD)
        m_nIDTracking = AFX_IDS_MDICHILD;
    else
        m_nIDTracking = itemID;
    // While the flag is set OnPopMessageString does nothing, so the text for the selected item
    // stays until OnSetMessageString clears it.
    if (top)
        top->m_nFlags |= WF_NOPOPMSG;
    // The text is posted and only when it changes, which keeps quick moves through a menu from
    // being held up by the bar.
    if (m_nIDTracking != m_nIDLastMessage)
        PostMessage(WM_SETMESSAGESTRING, m_nIDTracking);
}

// --- Texts for the status bar

void CFrameWnd::GetMessageString(UINT id, CString& rMessage) const
{
    CString text;
    if (text.LoadString(id))
        AfxExtractSubString(rMessage, text, 0); // the second line is the tooltip
    else
        rMessage.Empty();
}

// A text in lParam goes before an id in wParam, and with neither the bar is emptied. The answer is
// the id that was shown before, so a sender can put it back.
LRESULT CFrameWnd::OnSetMessageString(WPARAM wParam, LPARAM lParam)
{
    UINT last = m_nIDLastMessage;
    m_nFlags &= ~WF_NOPOPMSG;
    if (CWnd* bar = GetMessageBar()) {
        CString text;
        if (lParam)
            text = reinterpret_cast<LPCTSTR>(lParam);
        else if (wParam)
            GetMessageString(UINT(wParam), text);
        bar->SetWindowText(text);
        // The bar may belong to an outer frame, which then knows what it shows.
        if (CFrameWnd* owner = bar->GetParentFrame())
            owner->m_nIDLastMessage = UINT(wParam);
    }
    // Once both are equal OnIdleUpdate has nothing left to show; a menu selection makes them
    // differ again.
    m_nIDLastMessage = UINT(wParam);
    m_nIDTracking = UINT(wParam);
    return last;
}

LRESULT CFrameWnd::OnPopMessageString(WPARAM wParam, LPARAM lParam)
{
    return m_nFlags & WF_NOPOPMSG ? 0 : SendMessage(WM_SETMESSAGESTRING, wParam, lParam);
}

LRESULT CFrameWnd::OnHelpPromptAddr(WPARAM, LPARAM)
{
    CWinApp* app = AfxGetApp();
    // The asker gets the address, not the value, so it can also change the context. The
    // application's field is preferred, so all frames share it.
    return LRESULT(app ? &app->m_dwPromptContext : &m_dwPromptContext);
}

void CFrameWnd::OnUpdateKeyIndicator(CCmdUI* cmdUI)
{
    int key = cmdUI->m_nID == ID_INDICATOR_CAPS   ? VK_CAPITAL
              : cmdUI->m_nID == ID_INDICATOR_NUM  ? VK_NUMLOCK
              : cmdUI->m_nID == ID_INDICATOR_SCRL ? VK_SCROLL
                                                  : VK_KANA;
    // The low bit of GetKeyState tells whether the key is switched on. A key that is merely held
    // down has the high bit and does not count.
    cmdUI->Enable(::GetKeyState(key) & 1);
}

LRESULT CFrameWnd::OnIdleUpdate(WPARAM, LPARAM)
{
    HWND window = m_hWnd;
    // Fetched and cleared in one step, so that whatever the calls below request is left for the
    // next round.
    UINT due = std::exchange(m_nIdleFlags, 0);
    // The menu comes before the layout, since a menu bar that appears or goes changes the room for
    // the panes.
    if (due & idleMenu)
        OnUpdateFrameMenu(m_hMenuAlt);
    if (due & idleTitle)
        OnUpdateFrameTitle(TRUE);
    if (due & idleLayout) {
        RecalcLayout((due & idleNotify) != 0);
        ::UpdateWindow(window);
    }
    // Any of the updates may have closed the frame, so it is checked before its members are read.
    if (FromHandlePermanent(window) == this && m_nIDTracking != m_nIDLastMessage)
        SetMessageText(m_nIDTracking);
    return 0;
}

// --- Size, focus, scrolling

void CFrameWnd::OnSize(UINT type, int cx, int cy)
{
    CWnd::OnSize(type, cx, cy);
    // A minimized frame has no room to share out, and restoring it brings another WM_SIZE.
    if (type != UINT(SIZE_MINIMIZED))
        RecalcLayout();
}

BOOL CFrameWnd::OnEraseBkgnd(CDC* dc)
{
    return m_pViewActive || CWnd::OnEraseBkgnd(dc); // the view covers the frame and paints itself
}

void CFrameWnd::OnSetFocus(CWnd* oldWnd)
{
    // A hidden view is not given the focus; the frame then keeps it.
    if (m_pViewActive && (m_pViewActive->GetStyle() & WS_VISIBLE))
        m_pViewActive->SetFocus();
    else
        CWnd::OnSetFocus(oldWnd);
}

void CFrameWnd::OnHScroll(UINT sbCode, UINT pos, CScrollBar* scrollBar)
{
    // The untouched parameters of the current message go on, so the view gets the scroll code,
    // position and bar just as they came. OnVScroll does the same.
    const MSG* message = GetCurrentMessage();
    if (CView* view = GetActiveView())
        view->SendMessage(WM_HSCROLL, message->wParam, message->lParam);
}

void CFrameWnd::OnVScroll(UINT sbCode, UINT pos, CScrollBar* scrollBar)
{
    const MSG* message = GetCurrentMessage();
    if (CView* view = GetActiveView())
        view->SendMessage(WM_VSCROLL, message->wParam, message->lParam);
}

void CFrameWnd::OnSysCommand(UINT id, LPARAM lParam)
{
    CFrameWnd* top = GetTopLevelFrame();
    // The system uses the low four bits for itself, so they are masked off: 0xF012 counts as
    // 0xF010.
    if ((id & 0xFFF0) == SC_CONTEXTHELP) {
        SendMessage(WM_COMMAND, ID_CONTEXT_HELP);
        return;
    }
    if (top && top->m_bHelpMode) {
        UINT command = id & 0xFFF0;
        // The topic is numbered like the status text in OnMenuSelect, so both speak of the same
        // command.
        if (!SendMessage(WM_COMMANDHELP, 0, LPARAM(HID_BASE_COMMAND + ((command - 0xF000) >> 4) + AFX_IDS_SCFIRST)))
            SendMessage(WM_COMMAND, ID_DEFAULT_HELP);
        return;
    }
    CWnd::OnSysCommand(id, lParam);
}

// --- Activation. A frame looks active as long as one of its own floating windows is.

void CFrameWnd::OnActivate(UINT state, CWnd* wndOther, BOOL minimized)
{
    HWND window = m_hWnd;
    // Taken before the base class runs, as its handler may move the activation on.
    HWND activeWindow = ::GetActiveWindow();
    CWnd::OnActivate(state, wndOther, minimized);
    if (FromHandlePermanent(window) != this)
        return; // whoever lost the focus may have closed it

    CFrameWnd* top = GetStyle() & WS_CHILD ? this : GetTopLevelFrame();
    // Depending on the state, this is the window that becomes active, which is wndOther when the
    // frame is being left.
    CWnd* active = state == UINT(WA_INACTIVE) ? wndOther : this;
    // When the user clicks a floating toolbar of this frame, state is WA_INACTIVE and wndOther the
    // toolbar. Its top-level frame is this one and it answers FS_SYNCACTIVE, so the frame goes on
    // looking active.
    bool stays = top == active || (active && active->m_hWnd && top == active->GetTopLevelFrame() &&
                                   active->SendMessage(WM_FLOATSTATUS, FS_SYNCACTIVE));
    // Must be set before the notification below, which sends WM_NCACTIVATE, and OnNcActivate reads
    // this flag.
    top->m_nFlags = stays ? top->m_nFlags | WF_STAYACTIVE : top->m_nFlags & ~WF_STAYACTIVE;
    NotifyFloatingWindows(stays ? FS_ACTIVATE : FS_DEACTIVATE);
    if (FromHandlePermanent(window) != this)
        return;

    CView* view = GetActiveView();
    // A frame without a view of its own uses that of its active child frame.
    if (!view)
        view = GetActiveFrame()->GetActiveView();
    if (!view)
        return;
    // OnActivateView may destroy the view, so its handle is kept for the check that follows.
    HWND viewWindow = view->m_hWnd;
    // A field in a floating pane may have taken the focus back, as its text is refused: the two would go on forever.
    if (state != UINT(WA_INACTIVE) && !minimized && ::GetActiveWindow() == activeWindow)
        view->OnActivateView(TRUE, view, view);
    if (FromHandlePermanent(viewWindow) == view)
        view->OnActivateFrame(state, this);
}

BOOL CFrameWnd::OnNcActivate(BOOL active)
{
    // The order matters: a frame that is to stay active is drawn so, but a disabled one is drawn
    // inactive in spite of the flag.
    if (m_nFlags & WF_STAYACTIVE)
        active = TRUE;
    if (!IsWindowEnabled())
        active = FALSE;
    // Called directly with the changed value, since Default would pass on the one from the
    // message.
    return BOOL(DefWindowProc(WM_NCACTIVATE, WPARAM(active), GetCurrentMessage()->lParam));
}

LRESULT CFrameWnd::OnActivateTopLevel(WPARAM wParam, LPARAM lParam)
{
    CWnd::OnActivateTopLevel(wParam, lParam);
    const bool isActive = wParam != WPARAM(WA_INACTIVE);
    if (!isActive)
        ExitHelpMode();
    // One of its floating windows was left for another frame or program, or is come to from there.
    const HWND* windows = reinterpret_cast<HWND*>(lParam);
    // If the first window is the frame itself, OnActivate has dealt with it; this branch is for a
    // floating window that answers FS_SYNCACTIVE.
    if (windows && windows[0] != m_hWnd && ::SendMessageW(windows[0], WM_FLOATSTATUS, FS_SYNCACTIVE, 0)) {
        m_nFlags = isActive ? m_nFlags | WF_STAYACTIVE : m_nFlags & ~WF_STAYACTIVE;
        NotifyFloatingWindows(isActive ? FS_ACTIVATE : FS_DEACTIVATE);
    }
    return 0;
}

namespace
{

// All top-level windows that belong to the frame, with what they own in turn.
std::vector<HWND> OwnedWindows(HWND frame)
{
    std::vector<HWND> owned;
    for (HWND window = ::GetTopWindow(nullptr); window; window = ::GetWindow(window, GW_HWNDNEXT)) {
        HWND owner = ::GetWindow(window, GW_OWNER);
        // Ownership is followed upward: a dialog owned by a floating bar that the frame owns leads
        // to the bar and then to the frame, and is included. A null frame yields an empty list.
        // The list is finished before callers act, so they may hide windows or change their order.
        while (owner && owner != frame)
            owner = ::GetWindow(owner, GW_OWNER);
        if (owner)
            owned.push_back(window);
    }
    return owned;
}

}

void CFrameWnd::NotifyFloatingWindows(DWORD flags)
{
    // A child frame speaks for itself, any other through its top-level frame.
    CFrameWnd* parent = GetStyle() & WS_CHILD ? this : GetTopLevelFrame();
    HWND window = parent->m_hWnd;
    HWND own = m_hWnd;
    if (flags & (FS_ACTIVATE | FS_DEACTIVATE)) {
        // Marks the time in which the caption is being redrawn, and is removed only if the frame
        // has outlived the message.
        m_nFlags |= WF_KEEPMINIACTIVE;
        ::SendMessageW(window, WM_NCACTIVATE, (flags & FS_ACTIVATE) && ::IsWindowEnabled(window), 0);
        if (FromHandlePermanent(own) == this)
            m_nFlags &= ~WF_KEEPMINIACTIVE;
    }
    for (HWND owned : OwnedWindows(window))
        ::SendMessageW(owned, WM_FLOATSTATUS, flags, 0);
}

void CFrameWnd::ShowOwnedWindows(BOOL show)
{
    for (HWND owned : OwnedWindows(m_hWnd)) {
        CWnd* object = FromHandlePermanent(owned);
        if (!object)
            continue;
        // Of the two bits only WS_VISIBLE may be set, so a disabled window stays where it is.
        // WF_TEMPHIDE notes what was hidden here, and showing later brings back just those, not
        // what the user had closed.
        if (!show && (object->GetStyle() & (WS_VISIBLE | WS_DISABLED)) == WS_VISIBLE) {
            object->ShowWindow(SW_HIDE);
            object->m_nFlags |= WF_TEMPHIDE;
        } else if (show && (object->m_nFlags & WF_TEMPHIDE)) {
            object->m_nFlags &= ~WF_TEMPHIDE;
            // Shown without activation, so that the returning windows do not take it from one
            // another.
            object->ShowWindow(SW_SHOWNOACTIVATE);
        }
    }
}

void CFrameWnd::OnEnable(BOOL enable)
{
    // Whoever enables the frame while this flag is set finds it disabled again at once. That call
    // brings a second WM_ENABLE, with FALSE, through this method.
    if (enable && (m_nFlags & WF_STAYDISABLED)) {
        EnableWindow(FALSE);
        ::SetFocus(nullptr);
        return;
    }
    // A modal dialog disables only its owner; what floats around that must not stay alive.
    if (!enable && !InModalState()) {
        // Notes that this disabling opened the modal state, so that enabling closes that one and
        // not a state that somebody else began.
        m_nFlags |= WF_MODALDISABLE;
        BeginModalState();
    } else if (enable && (m_nFlags & WF_MODALDISABLE)) {
        m_nFlags &= ~WF_MODALDISABLE;
        EndModalState();
        // While disabled the caption was drawn inactive by OnNcActivate; now it is drawn active
        // again.
        if (m_nFlags & WF_STAYACTIVE)
            SendMessage(WM_NCACTIVATE, TRUE);
    }
    NotifyFloatingWindows(enable ? FS_ENABLE : FS_DISABLE);
}

void CFrameWnd::BeginModalState()
{
    // Only the first of several nested calls disables anything, the others just count.
    if (m_cModalStack++ > 0)
        return;
    for (HWND owned : OwnedWindows(AfxGetSafeHwnd(GetTopLevelFrame()))) {
        // Menus and tips answer that they need not be disabled.
        if (::IsWindowEnabled(owned) && FromHandlePermanent(owned) &&
            !(::GetWindowLongPtrW(owned, GWL_STYLE) & WS_CHILD) && !::SendMessageW(owned, WM_DISABLEMODAL, 0, 0)) {
            ::EnableWindow(owned, FALSE);
            // Remembers those disabled here, so that windows that were disabled before remain so
            // after EndModalState.
            m_disabledWindows.push_back(owned);
        }
    }
}

void CFrameWnd::EndModalState()
{
    // A call without a beginning is ignored. After two beginnings the first end takes the count
    // from 2 to 1 and returns, the second reaches 0 and enables the windows.
    if (m_cModalStack == 0 || --m_cModalStack > 0)
        return;
    // The list is emptied before the first window is enabled, as the messages this sends could
    // begin a new modal state and add to it.
    for (HWND window : std::exchange(m_disabledWindows, {}))
        if (::IsWindow(window))
            ::EnableWindow(window, TRUE);
}

// --- Help

void CFrameWnd::OnHelp()
{
    CWnd::OnHelp();
}

BOOL CFrameWnd::OnSetCursor(CWnd* window, UINT hitTest, UINT message)
{
    CFrameWnd* top = GetTopLevelFrame();
    if (!top || !top->m_bHelpMode)
        return CWnd::OnSetCursor(window, hitTest, message);
    ::SetCursor(afxData.hcurHelp);
    // A child window asks its parent before setting its own cursor, and TRUE stops it from doing
    // so.
    return TRUE;
}

void CFrameWnd::OnContextHelp()
{
    // Prevents a second loop inside the first one.
    if (m_bHelpMode || !CanEnterHelpMode())
        return;
    HWND window = m_hWnd;
    m_bHelpMode = TRUE;
    CWinApp* app = AfxGetApp();
    if (app)
        app->m_bHelpMode = TRUE;
    SetMessageText(UINT(AFX_IDS_HELPMODEMESSAGE));
    ::SetCursor(afxData.hcurHelp);

    MSG message;
    // The method keeps control with a message loop of its own until the mode is left or the frame
    // destroyed; both can happen inside any message handled here.
    while (FromHandlePermanent(window) == this && m_bHelpMode) {
        // Zero means WM_QUIT, which this loop has now used up. It is posted again so that the
        // outer loop ends too.
        if (!::GetMessageW(&message, nullptr, 0, 0)) {
            ::PostQuitMessage(int(message.wParam));
            break;
        }
        ProcessHelpMessage(message);
    }
    if (FromHandlePermanent(window) == this)
        ExitHelpMode();
}

void CFrameWnd::ProcessHelpMessage(MSG& message)
{
    if (message.message == UINT(WM_EXITHELPMODE) ||
        (message.message == UINT(WM_KEYDOWN) && message.wParam == WPARAM(VK_ESCAPE))) {
        ExitHelpMode();
        return;
    }
    bool isClick = message.message == UINT(WM_LBUTTONDOWN) || message.message == UINT(WM_NCLBUTTONDOWN);
    if (isClick) {
        // From the thing that was hit outward, until somebody knows a topic.
        for (HWND window = message.hwnd; window; window = ::GetParent(window)) {
            // A fresh copy for each window, because ScreenToClient overwrites it and message.pt is
            // in screen coordinates.
            POINT point = message.pt;
            ::ScreenToClient(window, &point);
            LRESULT topic = ::SendMessageW(window, WM_HELPHITTEST, 0, MAKELPARAM(point.x, point.y));
            if (!topic)
                continue;
            // Ends the loop in OnContextHelp after this click, which is not dispatched. A click
            // for which no window knows a topic is handled as usual.
            ExitHelpMode();
            if (!SendMessage(WM_COMMANDHELP, 0, topic))
                SendMessage(WM_COMMAND, ID_DEFAULT_HELP);
            return;
        }
    }
    // Menus and bars go on working; their commands are then explained instead of done.
    ::TranslateMessage(&message);
    ::DispatchMessageW(&message);
}

void CFrameWnd::ExitHelpMode()
{
    if (!m_bHelpMode)
        return;
    // Cleared first, so that a nested call returns at once and the waiting loop sees the end.
    m_bHelpMode = FALSE;
    if (CWinApp* app = AfxGetApp())
        app->m_bHelpMode = FALSE;
    if (::GetCapture() == m_hWnd)
        ::ReleaseCapture();
    SetMessageText(UINT(AFX_IDS_IDLEMESSAGE));
    // Wakes that loop if the mode was left by a sent message while it waits in GetMessage, where
    // it would not look at the flag.
    PostMessage(WM_KICKIDLE);
}

LRESULT CFrameWnd::OnExitHelpMode(WPARAM, LPARAM)
{
    ExitHelpMode();
    return 0;
}

LRESULT CFrameWnd::OnCommandHelp(WPARAM wParam, LPARAM lParam)
{
    // Without a given topic the tracked command is explained, else the frame's own resource. If
    // there is neither, the answer is FALSE and the callers turn to ID_DEFAULT_HELP.
    if (lParam == 0)
        lParam = IsTracking() ? LPARAM(HID_BASE_COMMAND + m_nIDTracking)
                              : LPARAM(m_nIDHelp ? HID_BASE_RESOURCE + m_nIDHelp : 0);
    if (lParam == 0)
        return FALSE;
    WinHelp(DWORD_PTR(lParam));
    return TRUE;
}

LRESULT CFrameWnd::OnHelpHitTest(WPARAM, LPARAM)
{
    // Zero lets the search in ProcessHelpMessage go on to the parent window.
    return m_nIDHelp ? HID_BASE_RESOURCE + m_nIDHelp : 0;
}
