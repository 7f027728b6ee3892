// What windows offer beside messages: places, relatives, scrolling, tooltips, data of dialogs.
#include "platform/mfc/Wnd.h"

#include "platform/com/Clipboard.h"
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

BOOL CWnd::ModifyStyle(HWND window, DWORD remove, DWORD add, UINT flags)
{
    return ChangeStyle(window, GWL_STYLE, remove, add, flags);
}

BOOL CWnd::ModifyStyleEx(HWND window, DWORD remove, DWORD add, UINT flags)
{
    return ChangeStyle(window, GWL_EXSTYLE, remove, add, flags);
}

void CWnd::GetWindowText(CString& rString) const
{
    int length = ::GetWindowTextLengthW(m_hWnd);
    ::GetWindowTextW(m_hWnd, rString.GetBuffer(length + 1), length + 1);
    rString.ReleaseBuffer();
}

int CWnd::GetDlgItemText(int id, CString& rString) const
{
    rString.Empty();
    HWND item = ::GetDlgItem(m_hWnd, id);
    if (!item)
        return 0;
    FromHandle(item)->GetWindowText(rString);
    return rString.GetLength();
}

void CWnd::SetFont(CFont* font, BOOL redraw)
{
    SendMessage(WM_SETFONT, WPARAM(font ? font->m_hObject : nullptr), redraw);
}

BOOL CWnd::SetWindowPos(const CWnd* wndInsertAfter, int x, int y, int cx, int cy, UINT flags)
{
    return ::SetWindowPos(m_hWnd, AfxGetSafeHwnd(wndInsertAfter), x, y, cx, cy, flags);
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

BOOL CWnd::UpdateLayeredWindow(CDC* dstDC, POINT* pptDst, SIZE* psize, CDC* srcDC, POINT* pptSrc, COLORREF crKey,
                               BLENDFUNCTION* pblend, DWORD flags)
{
    return ::UpdateLayeredWindow(m_hWnd, dstDC ? dstDC->m_hDC : nullptr, pptDst, psize, srcDC ? srcDC->m_hDC : nullptr,
                                 pptSrc, crKey, pblend, flags);
}

void CWnd::ClientToScreen(LPRECT rect) const
{
    ::MapWindowPoints(m_hWnd, nullptr, reinterpret_cast<POINT*>(rect), 2);
}

void CWnd::ScreenToClient(LPRECT rect) const
{
    ::MapWindowPoints(nullptr, m_hWnd, reinterpret_cast<POINT*>(rect), 2);
}

void CWnd::CalcWindowRect(LPRECT clientRect, UINT adjustType)
{
    // Edges outside the border don't count for a window that only asks how far its border reaches.
    DWORD exStyle = GetExStyle();
    if (adjustType == adjustBorder)
        exStyle &= ~WS_EX_CLIENTEDGE;
    ::AdjustWindowRectEx(clientRect, GetStyle(), FALSE, exStyle);
}

void CWnd::CenterWindow(CWnd* alternateOwner)
{
    DWORD style = GetStyle();
    HWND center = AfxGetSafeHwnd(alternateOwner);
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

BOOL CWnd::OpenClipboard()
{
    return ::OpenClipboard(m_hWnd);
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

static CFrameWnd* FrameOfCommand()
{
    const _AFX_THREAD_STATE* state = AfxGetThreadState();
    CFrameWnd* frame = state->m_pFirstFrame;
    while (frame && frame != state->m_pRoutingFrame) // it may have closed, as the command wanted
        frame = frame->m_pNextFrameWnd;
    return frame;
}

HWND CWnd::GetSafeOwner_(HWND parent, HWND* wndTop)
{
    HWND owner = parent;
    if (!owner) {
        const CWnd* asking = FrameOfCommand();
        // It comes by itself: over the frame where the user works, maybe in its pane or dialog. He goes on there
        // afterwards.
        for (HWND active = ::GetActiveWindow(); active && !asking; active = ::GetWindow(active, GW_OWNER)) {
            asking = dynamic_cast<CFrameWnd*>(CWnd::FromHandlePermanent(active));
            if (dynamic_cast<const CMiniFrameWnd*>(asking))
                asking = nullptr;
        }
        owner = AfxGetSafeHwnd(asking ? asking : AfxGetMainWnd());
    }
    while (owner && (::GetWindowLongPtrW(owner, GWL_STYLE) & WS_CHILD))
        owner = ::GetParent(owner);

    if (!parent && owner)
        owner = ::GetLastActivePopup(owner);
    if (wndTop) {
        // Disabling the owner isn't enough when a window above it would stay alive: the frame, or a dialog over it.
        HWND top = nullptr;
        for (HWND next = owner; next; next = ::GetParent(next))
            if (::IsWindowEnabled(next))
                top = next;
        const bool disable = top && top != owner;
        if (disable)
            ::EnableWindow(top, FALSE);
        if (disable && !::IsWindow(owner)) // it was a menu, which has closed now
            owner = ::GetLastActivePopup(top);
        *wndTop = disable ? top : nullptr;
    }
    return owner;
}

CWnd* CWnd::GetSafeOwner(CWnd* parent, HWND* wndTop)
{
    return FromHandle(GetSafeOwner_(AfxGetSafeHwnd(parent), wndTop));
}

CWnd* CWnd::GetDescendantWindow(HWND window, int id, BOOL onlyPerm)
{
    if (HWND child = ::GetDlgItem(window, id)) {
        // An empty-handed child may still hold the one that is meant.
        if (::GetTopWindow(child))
            if (CWnd* inner = GetDescendantWindow(child, id, onlyPerm))
                return inner;
        CWnd* object = onlyPerm ? FromHandlePermanent(child) : FromHandle(child);
        if (object)
            return object;
    }
    for (HWND child = ::GetTopWindow(window); child; child = ::GetWindow(child, GW_HWNDNEXT))
        if (CWnd* found = GetDescendantWindow(child, id, onlyPerm))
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

int CWnd::GetCheckedRadioButton(int idFirst, int idLast) const
{
    for (int id = idFirst; id <= idLast; ++id)
        if (IsDlgButtonChecked(id))
            return id;
    return 0;
}

// --- Scrolling. A bar beside the window keeps the state when there is one.

CScrollBar* CWnd::GetScrollBarCtrl(int bar) const
{
    return nullptr;
}

int CWnd::GetScrollPos(int barIndex) const
{
    CScrollBar* bar = barIndex == SB_CTL ? nullptr : GetScrollBarCtrl(barIndex);
    return bar ? bar->GetScrollPos() : ::GetScrollPos(m_hWnd, barIndex);
}

int CWnd::SetScrollPos(int barIndex, int pos, BOOL redraw)
{
    CScrollBar* bar = barIndex == SB_CTL ? nullptr : GetScrollBarCtrl(barIndex);
    return bar ? bar->SetScrollPos(pos, redraw) : ::SetScrollPos(m_hWnd, barIndex, pos, redraw);
}

void CWnd::GetScrollRange(int barIndex, int* minPos, int* maxPos) const
{
    if (CScrollBar* bar = barIndex == SB_CTL ? nullptr : GetScrollBarCtrl(barIndex))
        bar->GetScrollRange(minPos, maxPos);
    else
        ::GetScrollRange(m_hWnd, barIndex, minPos, maxPos);
}

void CWnd::SetScrollRange(int barIndex, int minPos, int maxPos, BOOL redraw)
{
    if (CScrollBar* bar = barIndex == SB_CTL ? nullptr : GetScrollBarCtrl(barIndex))
        bar->SetScrollRange(minPos, maxPos, redraw);
    else
        ::SetScrollRange(m_hWnd, barIndex, minPos, maxPos, redraw);
}

BOOL CWnd::SetScrollInfo(int barIndex, LPSCROLLINFO scrollInfo, BOOL redraw)
{
    scrollInfo->cbSize = sizeof(SCROLLINFO);
    HWND window = m_hWnd;
    if (barIndex != SB_CTL) {
        if (CScrollBar* bar = GetScrollBarCtrl(barIndex)) {
            window = bar->m_hWnd;
            barIndex = SB_CTL;
        }
    }
    ::SetScrollInfo(window, barIndex, scrollInfo, redraw);
    return TRUE;
}

BOOL CWnd::GetScrollInfo(int barIndex, LPSCROLLINFO scrollInfo, UINT mask)
{
    scrollInfo->cbSize = sizeof(SCROLLINFO);
    scrollInfo->fMask = mask;
    HWND window = m_hWnd;
    if (barIndex != SB_CTL) {
        if (CScrollBar* bar = GetScrollBarCtrl(barIndex)) {
            window = bar->m_hWnd;
            barIndex = SB_CTL;
        }
    }
    return ::GetScrollInfo(window, barIndex, scrollInfo);
}

int CWnd::GetScrollLimit(int bar)
{
    int minimum = 0, maximum = 0;
    GetScrollRange(bar, &minimum, &maximum);
    SCROLLINFO info{};
    if (GetScrollInfo(bar, &info, SIF_PAGE))
        maximum -= std::max(int(info.nPage) - 1, 0);
    return maximum;
}

void CWnd::ShowScrollBar(UINT barIndex, BOOL show)
{
    CScrollBar* bar = barIndex == SB_CTL ? nullptr : GetScrollBarCtrl(int(barIndex));
    if (bar)
        bar->ShowWindow(show ? SW_SHOW : SW_HIDE);
    else
        ::ShowScrollBar(m_hWnd, int(barIndex), show);
}

void CWnd::EnableScrollBarCtrl(int barIndex, BOOL enable)
{
    if (barIndex == SB_BOTH) {
        EnableScrollBarCtrl(SB_HORZ, enable);
        EnableScrollBarCtrl(SB_VERT, enable);
    } else if (CScrollBar* bar = GetScrollBarCtrl(barIndex)) {
        bar->EnableWindow(enable);
    } else {
        ::ShowScrollBar(m_hWnd, barIndex, enable);
    }
}

void CWnd::ScrollWindow(int xAmount, int yAmount, LPCRECT area, LPCRECT clipRect)
{
    if (IsWindowVisible() || area || clipRect) {
        ::ScrollWindow(m_hWnd, xAmount, yAmount, area, clipRect);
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

int CWnd::ScrollWindowEx(int dx, int dy, LPCRECT scrollRect, LPCRECT clipRect, CRgn* prgnUpdate, LPRECT updateRect,
                         UINT flags)
{
    return ::ScrollWindowEx(m_hWnd, dx, dy, scrollRect, clipRect, prgnUpdate ? HRGN(*prgnUpdate) : nullptr, updateRect,
                            flags);
}

// --- Focus, activation, help

void CWnd::OnSetFocus(CWnd* oldWnd)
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

BOOL CWnd::OnHelpInfo(HELPINFO* helpInfo)
{
    // The innermost window that knows about help gets the request.
    const HWND window = m_hWnd;
    if (!(GetStyle() & WS_CHILD)) {
        CWnd* main = AfxGetMainWnd();
        if (main && ::GetKeyState(VK_SHIFT) >= 0 && ::GetKeyState(VK_CONTROL) >= 0 && ::GetKeyState(VK_MENU) >= 0 &&
            (main->SendMessage(WM_COMMAND, ID_HELP) || !::IsWindow(window)))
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

void CWnd::WinHelp(DWORD_PTR data, UINT cmd)
{
    if (CWinApp* app = AfxGetApp())
        app->WinHelp(data, cmd);
}

void CWnd::HtmlHelp(DWORD_PTR data, UINT cmd)
{
    WinHelp(data, cmd);
}

void CWnd::BeginModalState()
{
    ::EnableWindow(m_hWnd, FALSE);
}

void CWnd::EndModalState()
{
    ::EnableWindow(m_hWnd, TRUE);
}

int CWnd::MessageBox(LPCTSTR text, LPCTSTR caption, UINT type)
{
    return ::MessageBoxW(m_hWnd, text, caption ? caption : AfxGetAppName(), type);
}

CPoint CWnd::GetCaretPos()
{
    CPoint position;
    ::GetCaretPos(&position);
    return position;
}

// --- Tooltips

BOOL CWnd::EnableToolTips(BOOL enable)
{
    bool wasOn = m_nFlags & WF_TOOLTIPS;
    m_nFlags = enable ? m_nFlags | WF_TOOLTIPS : m_nFlags & ~WF_TOOLTIPS;
    if (!enable && wasOn && AfxGetThreadState()->m_hLastToolTipWindow == m_hWnd)
        CancelToolTips(TRUE);
    return wasOn;
}

void CWnd::CancelToolTips(BOOL keys)
{
    _AFX_THREAD_STATE* state = AfxGetThreadState();
    CToolTipCtrl* tip = state->m_pToolTip;
    if (!tip || !::IsWindow(tip->m_hWnd))
        return;
    tip->Activate(FALSE);
    state->m_hLastToolTipWindow = nullptr;
    state->m_nLastToolTipHit = -1;
}

INT_PTR CWnd::OnToolHitTest(CPoint point, TOOLINFO* ti) const
{
    HWND child = ::ChildWindowFromPointEx(m_hWnd, point, CWP_SKIPINVISIBLE);
    if (!child || child == m_hWnd)
        return -1;
    int id = ::GetDlgCtrlID(child);
    if (ti) {
        ti->hwnd = m_hWnd;
        ti->uId = UINT_PTR(child);
        ti->uFlags |= TTF_IDISHWND;
        ti->lpszText = LPSTR_TEXTCALLBACKW;
    }
    return id;
}

void CWnd::FilterToolTipMessage(MSG* msg)
{
    UINT message = msg->message;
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
    const HWND window = m_hWnd;
    INT_PTR hit = OnToolHitTest(point, &tool);
    LPWSTR ownText = tool.lpszText && tool.lpszText != LPSTR_TEXTCALLBACKW ? tool.lpszText : nullptr;
    if (!::IsWindow(window)) { // whoever was asked for the text has closed it
        std::free(ownText);
        return;
    }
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
        state->m_hLastToolTipWindow = window;
        state->m_nLastToolTipHit = hit;
    }
    std::free(ownText);
    if (hit != -1 && state->m_pToolTip)
        state->m_pToolTip->RelayEvent(msg);
}
