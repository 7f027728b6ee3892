// A tab's new name, typed where the old one stands.

#include "bars/ZynBaseTabbedBar.h"
#include "controls/ZynEdit.h"
#include "core/InterruptedTyping.h"
#include "core/ZynCommonTools.h"
#include "core/ZynMessages.h"
#include "core/ZynWindowGuard.h"
#include "menus/ZynBaseTabWnd.h"
#include "menus/ZynPopupMenu.h"

BOOL CZynBaseTabWnd::StartRenameTab(int index)
{
    CRect rect;
    if (!IsRenameEnabled() || !GetTabRect(index, rect) || rect.IsRectEmpty() || !GetSafeHwnd())
        return FALSE;
    EndRename();
    EnsureVisible(index);
    GetTabRect(index, rect);
    const int tabId = m_tabs[index]->m_nTabId;
    {
        CZynWindowValueScope edited(this, m_nEditedTabId, tabId);
        CalcEditRect(rect);
    }
    if (rect.IsRectEmpty())
        return FALSE;
    CString text = GetTabLabel(index);
    OnBeforeRename(index, text);
    if (!m_bNoPrefix) // labels take their ampersands for keys; the user means what is typed
        CZynCommonTools::RemoveAmpersands(text);
    m_strNameBefore = text;
    auto edit = std::make_unique<CZynEdit>();
    DWORD style = WS_CHILD | WS_VISIBLE | ES_AUTOHSCROLL | (IsImageBesideLabel() ? 0 : ES_CENTER);
    if (!edit->Create(style, rect, this, EditId))
        return FALSE;
    m_pEdit = std::move(edit);
    m_nEditedTabId = tabId;
    m_pEdit->SetFont(GetTabFont());
    m_pEdit->SetWindowText(text);
    m_pEdit->SetSel(0, -1);
    m_pEdit->SetFocus();
    if (!m_pEdit)
        return FALSE; // whoever lost the focus has ended it
    ::SetCursor(::LoadCursorW(nullptr, IDC_ARROW));
    SetCapture();
    return TRUE;
}

BOOL CZynBaseTabWnd::RenameTab()
{
    if (!m_pEdit)
        return FALSE;
    CZynWindowValueScope taking(this, m_bTakingName, TRUE); // whoever hears of it may set the focus
    CString text;
    m_pEdit->GetWindowText(text);
    HWND window = m_hWnd;
    const int tabId = m_nEditedTabId, index = GetTabByID(tabId);
    if (text.IsEmpty() || !OnRenameTab(index, text)) {
        if (text != m_strNameBefore)
            return FALSE;
        EndRename();
        return TRUE;
    }
    CWnd* parent = GetParent();
    BOOL done = parent && parent->SendMessage(ZYLM_ON_RENAME_TAB, index, LPARAM(LPCTSTR(text)));
    if (!::IsWindow(window))
        return TRUE;
    if (!done && text != m_strNameBefore) {
        if (!m_bNoPrefix && CZynCommonTools::m_bStripMnemonics)
            text.Replace(u"&", u"&&");
        SetTabLabel(GetTabByID(tabId), text); // it may stand elsewhere now, or be gone
    }
    EndRename();
    return TRUE;
}

void CZynBaseTabWnd::EndRename()
{
    if (!m_pEdit)
        return;
    std::unique_ptr<CZynEdit> edit = std::move(m_pEdit);
    m_nEditedTabId = -1;
    if (::GetCapture() == m_hWnd)
        ::ReleaseCapture();
    edit->DestroyWindow();
    CZynBaseTabbedBar* pane = ::GetFocus() == m_hWnd ? GetTabbedPane() : nullptr;
    if (pane && pane->IsWindowVisible())
        pane->SetFocus(); // the tabs of a shortcut bar know no keys, but its page does
}

void CZynBaseTabWnd::PlaceEdit()
{
    if (!m_pEdit)
        return;
    CRect rect;
    if (!GetTabRect(GetTabByID(m_nEditedTabId), rect) || rect.IsRectEmpty())
        return EndRename();
    CalcEditRect(rect);
    m_pEdit->SetFont(GetTabFont());
    m_pEdit->MoveWindow(rect);
}

// Back from a message, a menu or another program, the user goes on with the name.
void CZynBaseTabWnd::OnEditSetFocus()
{
    if (m_pEdit)
        SetCapture();
}

void CZynBaseTabWnd::OnEditKillFocus()
{
    if (!m_pEdit || m_bTakingName || IsTypingInterrupted(*m_pEdit))
        return;
    if (::IsChild(::GetFocus(), *m_pEdit))
        return; // what it lies in only hands the focus on
    if (!RenameTab())
        EndRename();
}

// The click that ends the renaming is for what it hits, too.
static void PassOn(const MSG& click, CPoint point)
{
    const HWND target = ::WindowFromPoint(point);
    if (!target || ::SendMessageW(target, WM_NCHITTEST, 0, MAKELPARAM(point.x, point.y)) != HTCLIENT)
        return;
    ::SendMessageW(target, WM_MOUSEACTIVATE, WPARAM(::GetAncestor(target, GA_ROOT)),
                   MAKELPARAM(HTCLIENT, click.message));
    ::ScreenToClient(target, &point);
    ::PostMessageW(target, click.message, click.wParam, MAKELPARAM(point.x, point.y));
}

BOOL CZynBaseTabWnd::PreTranslateMessage(MSG* msg)
{
    if (!m_pEdit || !m_pEdit->GetSafeHwnd() || CZynPopupMenu::GetActiveMenu())
        return CZynWnd::PreTranslateMessage(msg);

    auto commit = [this] {
        if (!RenameTab())
            ::MessageBeep(UINT(-1));
    };
    switch (msg->message) {
    case WM_SYSKEYUP: EndRename(); return TRUE;
    case WM_KEYDOWN:
        if (msg->wParam == VK_RETURN || msg->wParam == VK_TAB) {
            commit();
            return TRUE;
        }
        if (msg->wParam == VK_ESCAPE) {
            EndRename();
            return TRUE;
        }
        // Frames have commands for the keys of the clipboard.
        if (msg->hwnd == m_pEdit->m_hWnd && CZynCommonTools::ProcessEditKey(m_pEdit.get(), UINT(msg->wParam), TRUE))
            return TRUE;
        [[fallthrough]];
    case WM_KEYUP:
    case WM_CHAR:
        if (msg->hwnd == m_pEdit->m_hWnd)
            return FALSE; // the queue brings it there, after it was translated
        m_pEdit->SendMessage(msg->message, msg->wParam, msg->lParam);
        return TRUE;
    case WM_LBUTTONDOWN:
    case WM_LBUTTONUP:
    case WM_LBUTTONDBLCLK:
    case WM_RBUTTONDOWN:
    case WM_RBUTTONUP:
    case WM_MBUTTONDOWN:
    case WM_NCLBUTTONDOWN:
    case WM_NCRBUTTONDOWN:
    case WM_MOUSEMOVE: {
        BOOL client = msg->message != WM_NCLBUTTONDOWN && msg->message != WM_NCRBUTTONDOWN;
        CPoint point(short(LOWORD(msg->lParam)), short(HIWORD(msg->lParam)));
        if (client)
            ::ClientToScreen(msg->hwnd, &point);
        const CPoint screenPoint = point;
        m_pEdit->ScreenToClient(&point);
        CRect rect;
        m_pEdit->GetClientRect(rect);
        if (rect.PtInRect(point) || msg->message == WM_MOUSEMOVE || msg->message == WM_LBUTTONUP ||
            msg->message == WM_RBUTTONUP) {
            if (msg->message == WM_RBUTTONUP)
                ::ReleaseCapture(); // its menu needs the mouse
            const CZynWindowGuard tabs(this);
            m_pEdit->SendMessage(msg->message, msg->wParam, MAKELPARAM(point.x, point.y));
            if (!tabs.IsGone() && m_pEdit && ::GetCapture() != m_hWnd && ::GetCapture() != m_pEdit->m_hWnd)
                SetCapture(); // the edit has given it away
            return TRUE;
        }
        const CZynWindowGuard tabs(this);
        commit();
        if (client && !tabs.IsGone() && !m_pEdit)
            PassOn(*msg, screenPoint);
        return TRUE;
    }
    }
    return CZynWnd::PreTranslateMessage(msg);
}
