/*
 * Holds the work of the control classes that takes more than one message: creating windows,
 * answering owner-draw requests, copying texts and describing tooltip tools. Requests that a
 * control sends to its parent arrive here in OnChildNotify, which unpacks them and calls a virtual
 * method that a derived class can override. Texts are read in two steps, length first and then
 * characters. Tooltip methods that name a tool build its description with FillInToolInfo, so the
 * window and id given to AddTool must be given again to find that tool later.
 */
#include "platform/mfc/Controls.h"

#include "platform/mfc/State.h"

IMPLEMENT_DYNAMIC(CStatic, CWnd)
IMPLEMENT_DYNAMIC(CButton, CWnd)
IMPLEMENT_DYNAMIC(CListBox, CWnd)
IMPLEMENT_DYNAMIC(CComboBox, CWnd)
IMPLEMENT_DYNAMIC(CEdit, CWnd)
IMPLEMENT_DYNAMIC(CRichEditCtrl, CWnd)
IMPLEMENT_DYNAMIC(CIPAddressCtrl, CWnd)
IMPLEMENT_DYNAMIC(CScrollBar, CWnd)
IMPLEMENT_DYNAMIC(CToolTipCtrl, CWnd)

BOOL CStatic::Create(LPCTSTR text, DWORD style, const RECT& rect, CWnd* parentWnd, UINT id)
{
    return CWnd::Create(u"STATIC", text, style, rect, parentWnd, id);
}

BOOL CButton::Create(LPCTSTR caption, DWORD style, const RECT& rect, CWnd* parentWnd, UINT id)
{
    return CWnd::Create(u"BUTTON", caption, style, rect, parentWnd, id);
}

BOOL CListBox::Create(DWORD style, const RECT& rect, CWnd* parentWnd, UINT id)
{
    return CWnd::Create(u"LISTBOX", nullptr, style, rect, parentWnd, id);
}

BOOL CComboBox::Create(DWORD style, const RECT& rect, CWnd* parentWnd, UINT id)
{
    return CWnd::Create(u"COMBOBOX", nullptr, style, rect, parentWnd, id);
}

BOOL CEdit::Create(DWORD style, const RECT& rect, CWnd* parentWnd, UINT id)
{
    return CWnd::Create(u"EDIT", nullptr, style, rect, parentWnd, id);
}

BOOL CRichEditCtrl::Create(DWORD style, const RECT& rect, CWnd* parentWnd, UINT id)
{
    return CWnd::Create(RICHEDIT_CLASSW, nullptr, style, rect, parentWnd, id);
}

void CRichEditCtrl::GetSel(LONG& startChar, LONG& endChar) const
{
    // A CHARRANGE carries both ends in full 32 bits, so long texts need no special care. It starts
    // at zero in case the message writes nothing.
    CHARRANGE range{};
    SendMessage(EM_EXGETSEL, 0, LPARAM(&range));
    startChar = range.cpMin;
    endChar = range.cpMax;
}

void CRichEditCtrl::SetSel(LONG startChar, LONG endChar)
{
    // The range 0 to -1 selects the whole text.
    CHARRANGE range{startChar, endChar};
    SendMessage(EM_EXSETSEL, 0, LPARAM(&range));
}

BOOL CIPAddressCtrl::Create(DWORD style, const RECT& rect, CWnd* parentWnd, UINT id)
{
    return CWnd::Create(WC_IPADDRESSW, nullptr, style, rect, parentWnd, id);
}

int CIPAddressCtrl::GetAddress(BYTE& field0, BYTE& field1, BYTE& field2, BYTE& field3) const
{
    // The first field sits in the highest byte: 0x01020304 gives 1, 2, 3 and 4. The return value
    // is the number of fields filled in, which tells a blank field from a typed 0.
    DWORD address = 0;
    int filled = GetAddress(address);
    field0 = BYTE(address >> 24);
    field1 = BYTE(address >> 16);
    field2 = BYTE(address >> 8);
    field3 = BYTE(address);
    return filled;
}

BOOL CScrollBar::Create(DWORD style, const RECT& rect, CWnd* parentWnd, UINT id)
{
    return CWnd::Create(u"SCROLLBAR", nullptr, style, rect, parentWnd, id);
}

// --- What owner-drawn controls do themselves

BOOL CStatic::OnChildNotify(UINT message, WPARAM wParam, LPARAM lParam, LRESULT* result)
{
    // TRUE marks the request as handled even if DrawItem is not overridden and draws nothing.
    // Other messages take the base class's way.
    if (message != UINT(WM_DRAWITEM))
        return CWnd::OnChildNotify(message, wParam, lParam, result);
    DrawItem(reinterpret_cast<LPDRAWITEMSTRUCT>(lParam));
    return TRUE;
}

BOOL CButton::OnChildNotify(UINT message, WPARAM wParam, LPARAM lParam, LRESULT* result)
{
    if (message != UINT(WM_DRAWITEM))
        return CWnd::OnChildNotify(message, wParam, lParam, result);
    DrawItem(reinterpret_cast<LPDRAWITEMSTRUCT>(lParam));
    return TRUE;
}

// CListBox and CComboBox share these four virtual methods but no base class that declares them,
// hence a template. FALSE means that the message is none of the four and the caller must deal with
// it.
template <class List>
static BOOL HandleItem(List& list, UINT message, LPARAM lParam, LRESULT* result)
{
    switch (message) {
    case WM_DRAWITEM: list.DrawItem(reinterpret_cast<LPDRAWITEMSTRUCT>(lParam)); return TRUE;
    case WM_MEASUREITEM: list.MeasureItem(reinterpret_cast<LPMEASUREITEMSTRUCT>(lParam)); return TRUE;
    case WM_DELETEITEM: list.DeleteItem(reinterpret_cast<LPDELETEITEMSTRUCT>(lParam)); return TRUE;
    case WM_COMPAREITEM:
        // The order of two items can only be told through result, so without it CompareItem is not
        // called at all.
        if (result)
            *result = list.CompareItem(reinterpret_cast<LPCOMPAREITEMSTRUCT>(lParam));
        return TRUE;
    default: return FALSE;
    }
}

BOOL CListBox::OnChildNotify(UINT message, WPARAM wParam, LPARAM lParam, LRESULT* result)
{
    // Item requests end here and never reach the base class. Only the two key messages below may
    // be answered by either side.
    if (HandleItem(*this, message, lParam, result))
        return TRUE;
    if (message != UINT(WM_VKEYTOITEM) && message != UINT(WM_CHARTOITEM))
        return CWnd::OnChildNotify(message, wParam, lParam, result);
    // -1 lets the list go on as usual.
    LRESULT answer = CWnd::OnChildNotify(message, wParam, lParam, result) && result ? *result
                     : message == UINT(WM_VKEYTOITEM) ? VKeyToItem(LOWORD(wParam), HIWORD(wParam))
                                                      : CharToItem(LOWORD(wParam), HIWORD(wParam));
    // The base class's answer wins if it handled the key and left one in result. Otherwise the
    // virtual method decides, with the key from the low word and the caret's item from the high
    // word.
    if (result)
        *result = answer;
    return TRUE;
}

BOOL CComboBox::OnChildNotify(UINT message, WPARAM wParam, LPARAM lParam, LRESULT* result)
{
    // A combo box has no virtual methods for keys, so everything but the four item requests goes
    // to the base class.
    return HandleItem(*this, message, lParam, result) || CWnd::OnChildNotify(message, wParam, lParam, result);
}

// --- Texts and places

void CListBox::GetText(int index, CString& rString) const
{
    // A bad index gives a length of -1. The string is emptied before that is tested, so the caller
    // gets an empty text and not an old one.
    int length = GetTextLen(index);
    rString.Empty();
    if (length < 0)
        return;
    // The extra character is for the terminator, which ReleaseBuffer then looks for to set the
    // string's length.
    GetText(index, rString.GetBuffer(length + 1));
    rString.ReleaseBuffer();
}

UINT CListBox::ItemFromPoint(CPoint pt, BOOL& outside) const
{
    // The point goes out in two 16-bit halves, and the answer comes back the same way: the item in
    // the low word, and in the high word whether the point lies outside the client area.
    LRESULT answer = SendMessage(LB_ITEMFROMPOINT, 0, MAKELPARAM(pt.x, pt.y));
    outside = HIWORD(answer);
    return LOWORD(answer);
}

void CComboBox::GetLBText(int index, CString& rString) const
{
    // Works like CListBox::GetText: a bad index leaves the string empty.
    int length = GetLBTextLen(index);
    rString.Empty();
    if (length < 0)
        return;
    GetLBText(index, rString.GetBuffer(length + 1));
    rString.ReleaseBuffer();
}

void CEdit::GetSel(int& startChar, int& endChar) const
{
    // The message's result has no room for long texts.
    DWORD start = 0, end = 0;
    SendMessage(EM_GETSEL, WPARAM(&start), LPARAM(&end));
    startChar = int(start);
    endChar = int(end);
}

void CEdit::SetSel(int startChar, int endChar, BOOL noScroll)
{
    // Setting the selection does not scroll by itself, so bringing the caret into view takes a
    // second message. The range 0 to -1 selects everything.
    SendMessage(EM_SETSEL, WPARAM(startChar), endChar);
    if (!noScroll)
        SendMessage(EM_SCROLLCARET);
}

// The buffer needs room for at least one WORD, even for an empty line. The message adds no
// terminator: callers must use the returned count to end the text.
int CEdit::GetLine(int index, LPTSTR buffer, int maxLength) const
{
    // The buffer tells its own size in its first word.
    *reinterpret_cast<WORD*>(buffer) = WORD(maxLength);
    return int(SendMessage(EM_GETLINE, WPARAM(index), LPARAM(buffer)));
}

// --- Tooltips

BEGIN_MESSAGE_MAP(CToolTipCtrl, CWnd)
ON_MESSAGE(WM_DISABLEMODAL, &CToolTipCtrl::OnDisableModal)
ON_MESSAGE(TTM_WINDOWFROMPOINT, &CToolTipCtrl::OnWindowFromPoint)
ON_WM_ENABLE()
END_MESSAGE_MAP()

BOOL CToolTipCtrl::Create(CWnd* parentWnd, DWORD style)
{
    // As a popup the tip is owned by the parent window but not clipped to it, so it can reach
    // beyond its edges.
    return CWnd::CreateEx(0, TOOLTIPS_CLASSW, nullptr, WS_POPUP | style, CW_USEDEFAULT, CW_USEDEFAULT, CW_USEDEFAULT,
                          CW_USEDEFAULT, AfxGetSafeHwnd(parentWnd), nullptr);
}

// Without an id of its own a tool is the window itself.
void CToolTipCtrl::FillInToolInfo(TOOLINFO& ti, CWnd* owner, UINT_PTR idTool)
{
    // Callers pass an uninitialised structure. Clearing it leaves no stray flags, rectangle or
    // text; anything further must be set after this call.
    ti = {};
    ti.cbSize = sizeof ti;
    HWND window = AfxGetSafeHwnd(owner);
    if (idTool) {
        // A tool with an id is an area inside the window, so it also needs a rectangle.
        ti.hwnd = window;
        ti.uId = idTool;
    } else {
        // Here the window's handle serves as the id and the parent as the owner. The flag tells
        // the control to read uId as a handle, and the tool then covers the whole window.
        ti.hwnd = ::GetParent(window);
        ti.uFlags = TTF_IDISHWND;
        ti.uId = UINT_PTR(window);
    }
}

BOOL CToolTipCtrl::AddTool(CWnd* window, UINT idText, LPCRECT toolRect, UINT_PTR idTool)
{
    CString text;
    // If the string cannot be loaded, no tool is added and the result is FALSE.
    return text.LoadString(idText) && AddTool(window, text, toolRect, idTool);
}

BOOL CToolTipCtrl::AddTool(CWnd* window, LPCTSTR text, LPCRECT toolRect, UINT_PTR idTool)
{
    TOOLINFO tool;
    FillInToolInfo(tool, window, idTool);
    if (toolRect)
        tool.rect = *toolRect;
    // The text may be LPSTR_TEXTCALLBACKW, a marker and no real pointer, so it must not be read
    // here. No TTF_SUBCLASS is set either: the control learns of mouse moves through RelayEvent.
    tool.lpszText = const_cast<LPTSTR>(text);
    return BOOL(SendMessage(TTM_ADDTOOLW, 0, LPARAM(&tool)));
}

void CToolTipCtrl::DelTool(CWnd* window, UINT_PTR idTool)
{
    TOOLINFO tool;
    FillInToolInfo(tool, window, idTool);
    SendMessage(TTM_DELTOOLW, 0, LPARAM(&tool));
}

BOOL CToolTipCtrl::HitTest(CWnd* window, CPoint pt, LPTOOLINFO toolInfo) const
{
    // The point is in client coordinates of the window. On a miss toolInfo stays untouched.
    TTHITTESTINFO hit{};
    hit.hwnd = AfxGetSafeHwnd(window);
    hit.pt = pt;
    hit.ti.cbSize = sizeof hit.ti;
    if (!SendMessage(TTM_HITTESTW, 0, LPARAM(&hit)))
        return FALSE;
    *toolInfo = hit.ti;
    return TRUE;
}

void CToolTipCtrl::GetText(CString& str, CWnd* window, UINT_PTR idTool) const
{
    constexpr int longest = 1024;
    TOOLINFO tool;
    FillInToolInfo(tool, window, idTool);
    tool.lpszText = str.GetBuffer(longest);
    // If the control writes nothing, as for an unknown tool, this terminator makes the result an
    // empty string; ReleaseBuffer would otherwise measure whatever was in the buffer.
    tool.lpszText[0] = 0;
    SendMessage(TTM_GETTEXTW, longest, LPARAM(&tool));
    str.ReleaseBuffer();
}

void CToolTipCtrl::UpdateTipText(LPCTSTR text, CWnd* window, UINT_PTR idTool)
{
    TOOLINFO tool;
    FillInToolInfo(tool, window, idTool);
    tool.lpszText = const_cast<LPTSTR>(text);
    SendMessage(TTM_UPDATETIPTEXTW, 0, LPARAM(&tool));
}

void CToolTipCtrl::UpdateTipText(UINT idText, CWnd* window, UINT_PTR idTool)
{
    CString text;
    // If the string cannot be loaded, the tool keeps its present text.
    if (text.LoadString(idText))
        UpdateTipText(text, window, idTool);
}

void CToolTipCtrl::SetToolRect(CWnd* window, UINT_PTR idTool, LPCRECT rect)
{
    TOOLINFO tool;
    FillInToolInfo(tool, window, idTool);
    // The rectangle is read unchecked, so unlike the one for AddTool it must not be null.
    tool.rect = *rect;
    SendMessage(TTM_NEWTOOLRECTW, 0, LPARAM(&tool));
}

CSize CToolTipCtrl::GetBubbleSize(LPTOOLINFO toolInfo) const
{
    // The size comes packed, with the width in the low word: 0x00140064 is 100 wide and 20 high.
    // The cast picks the CSize constructor that splits it.
    return CSize(DWORD(SendMessage(TTM_GETBUBBLESIZE, 0, LPARAM(toolInfo))));
}

// Tips go on working while a dialog disables their owner.
LRESULT CToolTipCtrl::OnDisableModal(WPARAM, LPARAM)
{
    return FALSE;
}

// The message map sends WM_ENABLE here, where it ends, so the control itself does not react to
// being enabled or disabled.
void CToolTipCtrl::OnEnable(BOOL enable) {}

// A disabled control under the mouse still has its tip: the innermost window counts, whatever its state.
LRESULT CToolTipCtrl::OnWindowFromPoint(WPARAM, LPARAM lParam)
{
    // The point is in screen coordinates. WindowFromPoint passes over disabled controls and gives
    // their parent, which is why the search goes on downwards from there.
    POINT point = *reinterpret_cast<POINT*>(lParam);
    HWND window = ::WindowFromPoint(point);
    while (window) {
        // ScreenToClient overwrites its point, so each level starts again from the screen
        // position.
        POINT inside = point;
        ::ScreenToClient(window, &inside);
        // Only invisible children are skipped, so disabled ones are found. The window itself comes
        // back when no child is at the point, and null when the point is outside; both end the
        // search.
        HWND child = ::ChildWindowFromPointEx(window, inside, CWP_SKIPINVISIBLE);
        if (!child || child == window)
            break;
        window = child;
    }
    return LRESULT(window);
}
