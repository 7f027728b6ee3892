#include "platform/mfc/Controls.h"

#include "platform/mfc/State.h"

IMPLEMENT_DYNAMIC(CStatic, CWnd)
IMPLEMENT_DYNAMIC(CButton, CWnd)
IMPLEMENT_DYNAMIC(CListBox, CWnd)
IMPLEMENT_DYNAMIC(CComboBox, CWnd)
IMPLEMENT_DYNAMIC(CEdit, CWnd)
IMPLEMENT_DYNAMIC(CScrollBar, CWnd)
IMPLEMENT_DYNAMIC(CToolTipCtrl, CWnd)

BOOL CStatic::Create(LPCTSTR lpszText, DWORD dwStyle, const RECT& rect, CWnd* pParentWnd, UINT nID)
{
    return CWnd::Create(u"STATIC", lpszText, dwStyle, rect, pParentWnd, nID);
}

BOOL CButton::Create(LPCTSTR lpszCaption, DWORD dwStyle, const RECT& rect, CWnd* pParentWnd, UINT nID)
{
    return CWnd::Create(u"BUTTON", lpszCaption, dwStyle, rect, pParentWnd, nID);
}

BOOL CListBox::Create(DWORD dwStyle, const RECT& rect, CWnd* pParentWnd, UINT nID)
{
    return CWnd::Create(u"LISTBOX", nullptr, dwStyle, rect, pParentWnd, nID);
}

BOOL CComboBox::Create(DWORD dwStyle, const RECT& rect, CWnd* pParentWnd, UINT nID)
{
    return CWnd::Create(u"COMBOBOX", nullptr, dwStyle, rect, pParentWnd, nID);
}

BOOL CEdit::Create(DWORD dwStyle, const RECT& rect, CWnd* pParentWnd, UINT nID)
{
    return CWnd::Create(u"EDIT", nullptr, dwStyle, rect, pParentWnd, nID);
}

BOOL CScrollBar::Create(DWORD dwStyle, const RECT& rect, CWnd* pParentWnd, UINT nID)
{
    return CWnd::Create(u"SCROLLBAR", nullptr, dwStyle, rect, pParentWnd, nID);
}

// --- What owner-drawn controls do themselves

BOOL CStatic::OnChildNotify(UINT message, WPARAM wParam, LPARAM lParam, LRESULT* pResult)
{
    if (message != UINT(WM_DRAWITEM))
        return CWnd::OnChildNotify(message, wParam, lParam, pResult);
    DrawItem(reinterpret_cast<LPDRAWITEMSTRUCT>(lParam));
    return TRUE;
}

BOOL CButton::OnChildNotify(UINT message, WPARAM wParam, LPARAM lParam, LRESULT* pResult)
{
    if (message != UINT(WM_DRAWITEM))
        return CWnd::OnChildNotify(message, wParam, lParam, pResult);
    DrawItem(reinterpret_cast<LPDRAWITEMSTRUCT>(lParam));
    return TRUE;
}

template <class List>
static BOOL HandleItem(List& list, UINT message, LPARAM lParam, LRESULT* result)
{
    switch (message) {
    case WM_DRAWITEM: list.DrawItem(reinterpret_cast<LPDRAWITEMSTRUCT>(lParam)); return TRUE;
    case WM_MEASUREITEM: list.MeasureItem(reinterpret_cast<LPMEASUREITEMSTRUCT>(lParam)); return TRUE;
    case WM_DELETEITEM: list.DeleteItem(reinterpret_cast<LPDELETEITEMSTRUCT>(lParam)); return TRUE;
    case WM_COMPAREITEM:
        if (result)
            *result = list.CompareItem(reinterpret_cast<LPCOMPAREITEMSTRUCT>(lParam));
        return TRUE;
    default: return FALSE;
    }
}

BOOL CListBox::OnChildNotify(UINT message, WPARAM wParam, LPARAM lParam, LRESULT* pResult)
{
    if (HandleItem(*this, message, lParam, pResult))
        return TRUE;
    if (message != UINT(WM_VKEYTOITEM) && message != UINT(WM_CHARTOITEM))
        return CWnd::OnChildNotify(message, wParam, lParam, pResult);
    // -1 lets the list go on as usual.
    LRESULT answer = CWnd::OnChildNotify(message, wParam, lParam, pResult) && pResult ? *pResult
                     : message == UINT(WM_VKEYTOITEM) ? VKeyToItem(LOWORD(wParam), HIWORD(wParam))
                                                      : CharToItem(LOWORD(wParam), HIWORD(wParam));
    if (pResult)
        *pResult = answer;
    return TRUE;
}

BOOL CComboBox::OnChildNotify(UINT message, WPARAM wParam, LPARAM lParam, LRESULT* pResult)
{
    return HandleItem(*this, message, lParam, pResult) || CWnd::OnChildNotify(message, wParam, lParam, pResult);
}

// --- Texts and places

void CListBox::GetText(int nIndex, CString& rString) const
{
    int length = GetTextLen(nIndex);
    rString.Empty();
    if (length < 0)
        return;
    GetText(nIndex, rString.GetBuffer(length + 1));
    rString.ReleaseBuffer();
}

UINT CListBox::ItemFromPoint(CPoint pt, BOOL& bOutside) const
{
    LRESULT answer = SendMessage(LB_ITEMFROMPOINT, 0, MAKELPARAM(pt.x, pt.y));
    bOutside = HIWORD(answer);
    return LOWORD(answer);
}

void CComboBox::GetLBText(int nIndex, CString& rString) const
{
    int length = GetLBTextLen(nIndex);
    rString.Empty();
    if (length < 0)
        return;
    GetLBText(nIndex, rString.GetBuffer(length + 1));
    rString.ReleaseBuffer();
}

void CEdit::GetSel(int& nStartChar, int& nEndChar) const
{
    // The message's result has no room for long texts.
    DWORD start = 0, end = 0;
    SendMessage(EM_GETSEL, WPARAM(&start), LPARAM(&end));
    nStartChar = int(start);
    nEndChar = int(end);
}

void CEdit::SetSel(int nStartChar, int nEndChar, BOOL bNoScroll)
{
    SendMessage(EM_SETSEL, WPARAM(nStartChar), nEndChar);
    if (!bNoScroll)
        SendMessage(EM_SCROLLCARET);
}

int CEdit::GetLine(int nIndex, LPTSTR lpszBuffer, int nMaxLength) const
{
    // The buffer tells its own size in its first word.
    *reinterpret_cast<WORD*>(lpszBuffer) = WORD(nMaxLength);
    return int(SendMessage(EM_GETLINE, WPARAM(nIndex), LPARAM(lpszBuffer)));
}

// --- Tooltips

BEGIN_MESSAGE_MAP(CToolTipCtrl, CWnd)
ON_MESSAGE(WM_DISABLEMODAL, &CToolTipCtrl::OnDisableModal)
ON_MESSAGE(TTM_WINDOWFROMPOINT, &CToolTipCtrl::OnWindowFromPoint)
ON_WM_ENABLE()
END_MESSAGE_MAP()

BOOL CToolTipCtrl::Create(CWnd* pParentWnd, DWORD dwStyle)
{
    return CWnd::CreateEx(0, TOOLTIPS_CLASSW, nullptr, WS_POPUP | dwStyle, CW_USEDEFAULT, CW_USEDEFAULT, CW_USEDEFAULT,
                          CW_USEDEFAULT, AfxGetSafeHwnd(pParentWnd), nullptr);
}

// Without an id of its own a tool is the window itself.
void CToolTipCtrl::FillInToolInfo(TOOLINFO& ti, CWnd* pWnd, UINT_PTR nIDTool)
{
    ti = {};
    ti.cbSize = sizeof ti;
    HWND window = AfxGetSafeHwnd(pWnd);
    if (nIDTool) {
        ti.hwnd = window;
        ti.uId = nIDTool;
    } else {
        ti.hwnd = ::GetParent(window);
        ti.uFlags = TTF_IDISHWND;
        ti.uId = UINT_PTR(window);
    }
}

BOOL CToolTipCtrl::AddTool(CWnd* pWnd, UINT nIDText, LPCRECT lpRectTool, UINT_PTR nIDTool)
{
    CString text;
    return text.LoadString(nIDText) && AddTool(pWnd, text, lpRectTool, nIDTool);
}

BOOL CToolTipCtrl::AddTool(CWnd* pWnd, LPCTSTR lpszText, LPCRECT lpRectTool, UINT_PTR nIDTool)
{
    TOOLINFO tool;
    FillInToolInfo(tool, pWnd, nIDTool);
    if (lpRectTool)
        tool.rect = *lpRectTool;
    tool.lpszText = const_cast<LPTSTR>(lpszText);
    return BOOL(SendMessage(TTM_ADDTOOLW, 0, LPARAM(&tool)));
}

void CToolTipCtrl::DelTool(CWnd* pWnd, UINT_PTR nIDTool)
{
    TOOLINFO tool;
    FillInToolInfo(tool, pWnd, nIDTool);
    SendMessage(TTM_DELTOOLW, 0, LPARAM(&tool));
}

BOOL CToolTipCtrl::HitTest(CWnd* pWnd, CPoint pt, LPTOOLINFO lpToolInfo) const
{
    TTHITTESTINFO hit{};
    hit.hwnd = AfxGetSafeHwnd(pWnd);
    hit.pt = pt;
    hit.ti.cbSize = sizeof hit.ti;
    if (!SendMessage(TTM_HITTESTW, 0, LPARAM(&hit)))
        return FALSE;
    *lpToolInfo = hit.ti;
    return TRUE;
}

void CToolTipCtrl::GetText(CString& str, CWnd* pWnd, UINT_PTR nIDTool) const
{
    constexpr int longest = 1024;
    TOOLINFO tool;
    FillInToolInfo(tool, pWnd, nIDTool);
    tool.lpszText = str.GetBuffer(longest);
    tool.lpszText[0] = 0;
    SendMessage(TTM_GETTEXTW, longest, LPARAM(&tool));
    str.ReleaseBuffer();
}

void CToolTipCtrl::UpdateTipText(LPCTSTR lpszText, CWnd* pWnd, UINT_PTR nIDTool)
{
    TOOLINFO tool;
    FillInToolInfo(tool, pWnd, nIDTool);
    tool.lpszText = const_cast<LPTSTR>(lpszText);
    SendMessage(TTM_UPDATETIPTEXTW, 0, LPARAM(&tool));
}

void CToolTipCtrl::UpdateTipText(UINT nIDText, CWnd* pWnd, UINT_PTR nIDTool)
{
    CString text;
    if (text.LoadString(nIDText))
        UpdateTipText(text, pWnd, nIDTool);
}

void CToolTipCtrl::SetToolRect(CWnd* pWnd, UINT_PTR nIDTool, LPCRECT lpRect)
{
    TOOLINFO tool;
    FillInToolInfo(tool, pWnd, nIDTool);
    tool.rect = *lpRect;
    SendMessage(TTM_NEWTOOLRECTW, 0, LPARAM(&tool));
}

CSize CToolTipCtrl::GetBubbleSize(LPTOOLINFO lpToolInfo) const
{
    return CSize(DWORD(SendMessage(TTM_GETBUBBLESIZE, 0, LPARAM(lpToolInfo))));
}

// Tips go on working while a dialog disables their owner.
LRESULT CToolTipCtrl::OnDisableModal(WPARAM, LPARAM)
{
    return FALSE;
}

void CToolTipCtrl::OnEnable(BOOL bEnable) {}

// A disabled control under the mouse still has its tip: the innermost window counts, whatever its state.
LRESULT CToolTipCtrl::OnWindowFromPoint(WPARAM, LPARAM lParam)
{
    POINT point = *reinterpret_cast<POINT*>(lParam);
    HWND window = ::WindowFromPoint(point);
    while (window) {
        POINT inside = point;
        ::ScreenToClient(window, &inside);
        HWND child = ::ChildWindowFromPointEx(window, inside, CWP_SKIPINVISIBLE);
        if (!child || child == window)
            break;
        window = child;
    }
    return LRESULT(window);
}
