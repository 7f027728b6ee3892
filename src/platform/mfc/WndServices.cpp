// What windows offer beside messages: places, relatives, scrolling, tooltips, data of dialogs.
#include "platform/mfc/Wnd.h"

#include "platform/mfc/State.h"

// --- Styles, text, places

static BOOL ChangeStyle(HWND window, int index, DWORD remove, DWORD add, UINT flags)
{
    auto old = DWORD(::GetWindowLongPtrW(window, index));
    DWORD style = (old & ~remove) | add;
    if (style == old)
        return FALSE;
    ::SetWindowLongPtrW(window, index, LONG_PTR(style));
    if (flags)
        ::SetWindowPos(window, nullptr, 0, 0, 0, 0, SWP_NOSIZE | SWP_NOMOVE | SWP_NOZORDER | SWP_NOACTIVATE | flags);
    return TRUE;
}

BOOL CWnd::ModifyStyle(HWND hWnd, DWORD dwRemove, DWORD dwAdd, UINT nFlags)
{
    return ChangeStyle(hWnd, GWL_STYLE, dwRemove, dwAdd, nFlags);
}

BOOL CWnd::ModifyStyleEx(HWND hWnd, DWORD dwRemove, DWORD dwAdd, UINT nFlags)
{
    return ChangeStyle(hWnd, GWL_EXSTYLE, dwRemove, dwAdd, nFlags);
}

void CWnd::GetWindowText(CString& rString) const
{
    int length = ::GetWindowTextLengthW(m_hWnd);
    ::GetWindowTextW(m_hWnd, rString.GetBuffer(length + 1), length + 1);
    rString.ReleaseBuffer();
}

int CWnd::GetDlgItemText(int nID, CString& rString) const
{
    rString.Empty();
    HWND item = ::GetDlgItem(m_hWnd, nID);
    if (!item)
        return 0;
    FromHandle(item)->GetWindowText(rString);
    return rString.GetLength();
}

void CWnd::SetFont(CFont* pFont, BOOL bRedraw)
{
    SendMessage(WM_SETFONT, WPARAM(pFont ? pFont->m_hObject : nullptr), bRedraw);
}

BOOL CWnd::SetWindowPos(const CWnd* pWndInsertAfter, int x, int y, int cx, int cy, UINT nFlags)
{
    return ::SetWindowPos(m_hWnd, AfxGetSafeHwnd(pWndInsertAfter), x, y, cx, cy, nFlags);
}

BOOL CWnd::GetWindowPlacement(WINDOWPLACEMENT* lpwndpl) const
{
    lpwndpl->length = sizeof(WINDOWPLACEMENT);
    return ::GetWindowPlacement(m_hWnd, lpwndpl);
}

BOOL CWnd::SetWindowPlacement(const WINDOWPLACEMENT* lpwndpl)
{
    WINDOWPLACEMENT placement = *lpwndpl;
    placement.length = sizeof placement;
    return ::SetWindowPlacement(m_hWnd, &placement);
}

BOOL CWnd::UpdateLayeredWindow(CDC* pDCDst, POINT* pptDst, SIZE* psize, CDC* pDCSrc, POINT* pptSrc, COLORREF crKey,
                               BLENDFUNCTION* pblend, DWORD dwFlags)
{
    return ::UpdateLayeredWindow(m_hWnd, pDCDst ? pDCDst->m_hDC : nullptr, pptDst, psize,
                                 pDCSrc ? pDCSrc->m_hDC : nullptr, pptSrc, crKey, pblend, dwFlags);
}

void CWnd::ClientToScreen(LPRECT lpRect) const
{
    ::MapWindowPoints(m_hWnd, nullptr, reinterpret_cast<POINT*>(lpRect), 2);
}

void CWnd::ScreenToClient(LPRECT lpRect) const
{
    ::MapWindowPoints(nullptr, m_hWnd, reinterpret_cast<POINT*>(lpRect), 2);
}

void CWnd::CalcWindowRect(LPRECT lpClientRect, UINT nAdjustType)
{
    // Edges outside the border don't count for a window that only asks how far its border reaches.
    DWORD exStyle = GetExStyle();
    if (nAdjustType == adjustBorder)
        exStyle &= ~WS_EX_CLIENTEDGE;
    ::AdjustWindowRectEx(lpClientRect, GetStyle(), FALSE, exStyle);
}

void CWnd::CenterWindow(CWnd* pAlternateOwner)
{
    DWORD style = GetStyle();
    HWND center = AfxGetSafeHwnd(pAlternateOwner);
    if (!center) {
        center = style & WS_CHILD ? ::GetParent(m_hWnd) : ::GetWindow(m_hWnd, GW_OWNER);
        if (center && !(style & WS_CHILD)) {
            // A frame of another frame's may name a better one.
            if (auto better = HWND(::SendMessageW(center, WM_QUERYCENTERWND, 0, 0)))
                center = better;
        }
    }

    CRect own, area, around;
    GetWindowRect(&own);
    if (style & WS_CHILD) {
        ::GetClientRect(::GetParent(m_hWnd), &area);
        ::GetClientRect(center, &around);
        ::MapWindowPoints(center, ::GetParent(m_hWnd), reinterpret_cast<POINT*>(&around), 2);
    } else {
        if (center && (!::IsWindowVisible(center) || ::IsIconic(center)))
            center = nullptr;
        MONITORINFO monitor{};
        monitor.cbSize = sizeof monitor;
        HWND reference = center ? center : AfxGetSafeHwnd(AfxGetMainWnd());
        ::GetMonitorInfoW(::MonitorFromWindow(reference, MONITOR_DEFAULTTOPRIMARY), &monitor);
        area = monitor.rcWork;
        around = area;
        if (center)
            ::GetWindowRect(center, &around);
    }

    // The upper left corner wins where the window is larger than the area.
    CPoint place = around.CenterPoint() - CSize(own.Width() / 2, own.Height() / 2);
    place.x = std::max<int>(std::min<int>(place.x, area.right - own.Width()), area.left);
    place.y = std::max<int>(std::min<int>(place.y, area.bottom - own.Height()), area.top);
    SetWindowPos(nullptr, place.x, place.y, -1, -1, SWP_NOSIZE | SWP_NOZORDER | SWP_NOACTIVATE);
}

// --- Relatives

BOOL CWnd::IsFrameWnd() const
{
    return IsKindOf(RUNTIME_CLASS(CFrameWnd));
}

CWnd* CWnd::GetParentOwner() const
{
    HWND parent = m_hWnd;
    while ((::GetWindowLongPtrW(parent, GWL_STYLE) & WS_CHILD) && ::GetParent(parent))
        parent = ::GetParent(parent);
    return FromHandle(parent);
}

CWnd* CWnd::GetTopLevelParent() const
{
    HWND top = m_hWnd;
    while (HWND parent = ::GetParent(top))
        top = parent;
    return FromHandle(top);
}

CWnd* CWnd::GetTopLevelOwner() const
{
    HWND top = ::GetAncestor(m_hWnd, GA_ROOT);
    while (HWND owner = ::GetWindow(top, GW_OWNER))
        top = owner;
    return FromHandle(top);
}

CFrameWnd* CWnd::GetParentFrame() const
{
    for (HWND parent = ::GetParent(m_hWnd); parent; parent = ::GetParent(parent))
        if (auto* frame = DYNAMIC_DOWNCAST(CFrameWnd, FromHandlePermanent(parent)))
            return frame;
    return nullptr;
}

CFrameWnd* CWnd::GetTopLevelFrame() const
{
    if (!m_hWnd)
        return nullptr;
    auto* frame = IsFrameWnd() ? const_cast<CFrameWnd*>(static_cast<const CFrameWnd*>(this)) : GetParentFrame();
    while (frame) {
        CFrameWnd* outer = frame->GetParentFrame();
        if (!outer)
            break;
        frame = outer;
    }
    return frame;
}

HWND CWnd::GetSafeOwner_(HWND hParent, HWND* phWndTop)
{
    HWND owner = hParent;
    if (!owner) {
        CFrameWnd* routing = AfxGetThreadState()->m_pRoutingFrame;
        owner = AfxGetSafeHwnd(routing ? routing : AfxGetMainWnd());
    }
    while (owner && (::GetWindowLongPtrW(owner, GWL_STYLE) & WS_CHILD))
        owner = ::GetParent(owner);

    HWND top = owner;
    for (HWND next = owner; next; next = ::GetParent(next))
        top = next;
    if (!hParent && owner)
        owner = ::GetLastActivePopup(owner);
    if (phWndTop) {
        // Disabling the owner isn't enough when a window above it would stay alive.
        bool disable = top && ::IsWindowEnabled(top) && top != owner;
        if (disable)
            ::EnableWindow(top, FALSE);
        *phWndTop = disable ? top : nullptr;
    }
    return owner;
}

CWnd* CWnd::GetSafeOwner(CWnd* pParent, HWND* phWndTop)
{
    return FromHandle(GetSafeOwner_(AfxGetSafeHwnd(pParent), phWndTop));
}

CWnd* CWnd::GetDescendantWindow(HWND hWnd, int nID, BOOL bOnlyPerm)
{
    if (HWND child = ::GetDlgItem(hWnd, nID)) {
        // An empty-handed child may still hold the one that is meant.
        if (::GetTopWindow(child))
            if (CWnd* inner = GetDescendantWindow(child, nID, bOnlyPerm))
                return inner;
        CWnd* object = bOnlyPerm ? FromHandlePermanent(child) : FromHandle(child);
        if (object)
            return object;
    }
    for (HWND child = ::GetTopWindow(hWnd); child; child = ::GetWindow(child, GW_HWNDNEXT))
        if (CWnd* found = GetDescendantWindow(child, nID, bOnlyPerm))
            return found;
    return nullptr;
}

BOOL CWnd::IsTopParentActive() const
{
    HWND top = AfxGetSafeHwnd(GetTopLevelParent());
    return top && ::GetForegroundWindow() == ::GetLastActivePopup(top);
}

void CWnd::ActivateTopParent()
{
    HWND active = ::GetForegroundWindow();
    if (active == m_hWnd || ::IsChild(active, m_hWnd))
        return;
    if (CWnd* top = GetTopLevelParent())
        top->SetForegroundWindow();
}

int CWnd::GetCheckedRadioButton(int nIDFirst, int nIDLast) const
{
    for (int id = nIDFirst; id <= nIDLast; ++id)
        if (IsDlgButtonChecked(id))
            return id;
    return 0;
}

// --- Scrolling. A bar beside the window keeps the state when there is one.

CScrollBar* CWnd::GetScrollBarCtrl(int nBar) const
{
    return nullptr;
}

int CWnd::GetScrollPos(int nBar) const
{
    CScrollBar* bar = nBar == SB_CTL ? nullptr : GetScrollBarCtrl(nBar);
    return bar ? bar->GetScrollPos() : ::GetScrollPos(m_hWnd, nBar);
}

int CWnd::SetScrollPos(int nBar, int nPos, BOOL bRedraw)
{
    CScrollBar* bar = nBar == SB_CTL ? nullptr : GetScrollBarCtrl(nBar);
    return bar ? bar->SetScrollPos(nPos, bRedraw) : ::SetScrollPos(m_hWnd, nBar, nPos, bRedraw);
}

void CWnd::GetScrollRange(int nBar, int* lpMinPos, int* lpMaxPos) const
{
    if (CScrollBar* bar = nBar == SB_CTL ? nullptr : GetScrollBarCtrl(nBar))
        bar->GetScrollRange(lpMinPos, lpMaxPos);
    else
        ::GetScrollRange(m_hWnd, nBar, lpMinPos, lpMaxPos);
}

void CWnd::SetScrollRange(int nBar, int nMinPos, int nMaxPos, BOOL bRedraw)
{
    if (CScrollBar* bar = nBar == SB_CTL ? nullptr : GetScrollBarCtrl(nBar))
        bar->SetScrollRange(nMinPos, nMaxPos, bRedraw);
    else
        ::SetScrollRange(m_hWnd, nBar, nMinPos, nMaxPos, bRedraw);
}

BOOL CWnd::SetScrollInfo(int nBar, LPSCROLLINFO lpScrollInfo, BOOL bRedraw)
{
    lpScrollInfo->cbSize = sizeof(SCROLLINFO);
    HWND window = m_hWnd;
    if (nBar != SB_CTL) {
        if (CScrollBar* bar = GetScrollBarCtrl(nBar)) {
            window = bar->m_hWnd;
            nBar = SB_CTL;
        }
    }
    ::SetScrollInfo(window, nBar, lpScrollInfo, bRedraw);
    return TRUE;
}

BOOL CWnd::GetScrollInfo(int nBar, LPSCROLLINFO lpScrollInfo, UINT nMask)
{
    lpScrollInfo->cbSize = sizeof(SCROLLINFO);
    lpScrollInfo->fMask = nMask;
    HWND window = m_hWnd;
    if (nBar != SB_CTL) {
        if (CScrollBar* bar = GetScrollBarCtrl(nBar)) {
            window = bar->m_hWnd;
            nBar = SB_CTL;
        }
    }
    return ::GetScrollInfo(window, nBar, lpScrollInfo);
}

int CWnd::GetScrollLimit(int nBar)
{
    int minimum = 0, maximum = 0;
    GetScrollRange(nBar, &minimum, &maximum);
    SCROLLINFO info{};
    if (GetScrollInfo(nBar, &info, SIF_PAGE))
        maximum -= std::max(int(info.nPage) - 1, 0);
    return maximum;
}

void CWnd::ShowScrollBar(UINT nBar, BOOL bShow)
{
    CScrollBar* bar = nBar == SB_CTL ? nullptr : GetScrollBarCtrl(int(nBar));
    if (bar)
        bar->ShowWindow(bShow ? SW_SHOW : SW_HIDE);
    else
        ::ShowScrollBar(m_hWnd, int(nBar), bShow);
}

void CWnd::EnableScrollBarCtrl(int nBar, BOOL bEnable)
{
    if (nBar == SB_BOTH) {
        EnableScrollBarCtrl(SB_HORZ, bEnable);
        EnableScrollBarCtrl(SB_VERT, bEnable);
    } else if (CScrollBar* bar = GetScrollBarCtrl(nBar)) {
        bar->EnableWindow(bEnable);
    } else {
        ::ShowScrollBar(m_hWnd, nBar, bEnable);
    }
}

void CWnd::ScrollWindow(int xAmount, int yAmount, LPCRECT lpRect, LPCRECT lpClipRect)
{
    if (IsWindowVisible() || lpRect || lpClipRect) {
        ::ScrollWindow(m_hWnd, xAmount, yAmount, lpRect, lpClipRect);
        return;
    }
    // Nothing to copy in a hidden window, but its children still go along.
    for (HWND child = ::GetTopWindow(m_hWnd); child; child = ::GetWindow(child, GW_HWNDNEXT)) {
        CRect rect;
        ::GetWindowRect(child, &rect);
        ScreenToClient(&rect);
        ::SetWindowPos(child, nullptr, rect.left + xAmount, rect.top + yAmount, 0, 0,
                       SWP_NOSIZE | SWP_NOACTIVATE | SWP_NOZORDER);
    }
}

int CWnd::ScrollWindowEx(int dx, int dy, LPCRECT lpRectScroll, LPCRECT lpRectClip, CRgn* prgnUpdate,
                         LPRECT lpRectUpdate, UINT flags)
{
    return ::ScrollWindowEx(m_hWnd, dx, dy, lpRectScroll, lpRectClip, prgnUpdate ? HRGN(*prgnUpdate) : nullptr,
                            lpRectUpdate, flags);
}

// --- Focus, activation, help

void CWnd::OnSetFocus(CWnd* pOldWnd)
{
    Default();
}

LRESULT CWnd::OnActivateTopLevel(WPARAM wParam, LPARAM lParam)
{
    // Whatever hangs in the air over the window goes with its activation.
    if (wParam == WA_INACTIVE)
        CancelToolTips();
    return 0;
}

BOOL CWnd::OnHelpInfo(HELPINFO* lpHelpInfo)
{
    // The innermost window that knows about help gets the request.
    if (!(GetStyle() & WS_CHILD)) {
        CWnd* main = AfxGetMainWnd();
        if (main && ::GetKeyState(VK_SHIFT) >= 0 && ::GetKeyState(VK_CONTROL) >= 0 && ::GetKeyState(VK_MENU) >= 0 &&
            main->SendMessage(WM_COMMAND, ID_HELP))
            return TRUE;
    }
    return BOOL(Default());
}

void CWnd::OnHelp()
{
    // Asks from the focus outward who has a topic of its own.
    for (HWND window = ::GetLastActivePopup(AfxGetSafeHwnd(GetTopLevelParent())); window; window = ::GetParent(window))
        if (::SendMessageW(window, WM_COMMANDHELP, 0, 0))
            return;
    SendMessage(WM_COMMAND, ID_DEFAULT_HELP);
}

void CWnd::OnHelpIndex()
{
    WinHelp(0, HELP_INDEX);
}

void CWnd::OnHelpFinder()
{
    WinHelp(0, HELP_FINDER);
}

void CWnd::OnHelpUsing()
{
    WinHelp(0, HELP_HELPONHELP);
}

void CWnd::WinHelp(DWORD_PTR dwData, UINT nCmd)
{
    if (CWinApp* app = AfxGetApp())
        app->WinHelp(dwData, nCmd);
}

void CWnd::HtmlHelp(DWORD_PTR dwData, UINT nCmd)
{
    WinHelp(dwData, nCmd);
}

void CWnd::BeginModalState()
{
    ::EnableWindow(m_hWnd, FALSE);
}

void CWnd::EndModalState()
{
    ::EnableWindow(m_hWnd, TRUE);
}

int CWnd::MessageBox(LPCTSTR lpszText, LPCTSTR lpszCaption, UINT nType)
{
    return ::MessageBoxW(m_hWnd, lpszText, lpszCaption ? lpszCaption : AfxGetAppName(), nType);
}

CPoint CWnd::GetCaretPos()
{
    CPoint position;
    ::GetCaretPos(&position);
    return position;
}

// --- Tooltips

BOOL CWnd::EnableToolTips(BOOL bEnable)
{
    bool wasOn = m_nFlags & WF_TOOLTIPS;
    m_nFlags = bEnable ? m_nFlags | WF_TOOLTIPS : m_nFlags & ~WF_TOOLTIPS;
    if (!bEnable && wasOn && AfxGetThreadState()->m_hLastToolTipWindow == m_hWnd)
        CancelToolTips(TRUE);
    return wasOn;
}

void CWnd::CancelToolTips(BOOL bKeys)
{
    _AFX_THREAD_STATE* state = AfxGetThreadState();
    CToolTipCtrl* tip = state->m_pToolTip;
    if (!tip || !::IsWindow(tip->m_hWnd))
        return;
    tip->Activate(FALSE);
    state->m_hLastToolTipWindow = nullptr;
    state->m_nLastToolTipHit = -1;
}

INT_PTR CWnd::OnToolHitTest(CPoint point, TOOLINFO* pTI) const
{
    HWND child = ::ChildWindowFromPointEx(m_hWnd, point, CWP_SKIPINVISIBLE);
    if (!child || child == m_hWnd)
        return -1;
    int id = ::GetDlgCtrlID(child);
    if (pTI) {
        pTI->hwnd = m_hWnd;
        pTI->uId = UINT_PTR(child);
        pTI->uFlags |= TTF_IDISHWND;
        pTI->lpszText = LPSTR_TEXTCALLBACKW;
    }
    return id;
}

void CWnd::FilterToolTipMessage(MSG* pMsg)
{
    UINT message = pMsg->message;
    bool isMouse = message >= UINT(WM_MOUSEFIRST) && message <= UINT(WM_MOUSELAST);
    bool isFrameMouse = message >= UINT(WM_NCMOUSEMOVE) && message <= UINT(WM_NCMBUTTONDBLCLK);
    if (!isMouse && !isFrameMouse) {
        if (message == UINT(WM_KEYDOWN) || message == UINT(WM_SYSKEYDOWN))
            CancelToolTips(TRUE);
        return;
    }
    bool isMove = message == UINT(WM_MOUSEMOVE) || message == UINT(WM_NCMOUSEMOVE);
    bool buttonDown = ::GetKeyState(VK_LBUTTON) < 0 || ::GetKeyState(VK_RBUTTON) < 0 || ::GetKeyState(VK_MBUTTON) < 0;
    if (!isMove || buttonDown) {
        CancelToolTips();
        return;
    }

    _AFX_THREAD_STATE* state = AfxGetThreadState();
    CPoint point;
    ::GetCursorPos(&point);
    ScreenToClient(&point);
    TOOLINFO tool{};
    tool.cbSize = sizeof tool;
    INT_PTR hit = OnToolHitTest(point, &tool);
    LPWSTR ownText = tool.lpszText && tool.lpszText != LPSTR_TEXTCALLBACKW ? tool.lpszText : nullptr;
    if (hit != state->m_nLastToolTipHit || state->m_hLastToolTipWindow != m_hWnd) {
        if (!state->m_pToolTip)
            state->m_pToolTip = new CToolTipCtrl;
        CToolTipCtrl* tip = state->m_pToolTip;
        // The control follows its owner to the end, so each window with tips gets a fresh one.
        if (!::IsWindow(tip->m_hWnd) || ::GetWindow(tip->m_hWnd, GW_OWNER) != AfxGetSafeHwnd(GetParentOwner())) {
            if (::IsWindow(tip->m_hWnd))
                tip->DestroyWindow();
            tip->Create(GetParentOwner(), TTS_ALWAYSTIP);
        }
        TOOLINFO old{};
        old.cbSize = sizeof old;
        while (tip->SendMessage(TTM_ENUMTOOLSW, 0, LPARAM(&old)))
            tip->SendMessage(TTM_DELTOOLW, 0, LPARAM(&old));
        if (hit != -1) {
            if (!(tool.uFlags & TTF_IDISHWND) && !tool.uId)
                tool.uId = UINT_PTR(hit);
            tool.hwnd = m_hWnd;
            tip->SendMessage(TTM_ADDTOOLW, 0, LPARAM(&tool));
            tip->Activate(TRUE);
            ::SetWindowPos(tip->m_hWnd, HWND_TOP, 0, 0, 0, 0, SWP_NOACTIVATE | SWP_NOSIZE | SWP_NOMOVE);
        } else {
            tip->Activate(FALSE);
        }
        state->m_hLastToolTipWindow = m_hWnd;
        state->m_nLastToolTipHit = hit;
    }
    std::free(ownText);
    if (hit != -1 && state->m_pToolTip)
        state->m_pToolTip->RelayEvent(pMsg);
}
