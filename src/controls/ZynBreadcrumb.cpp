/*
 * Makes an edit control class behave as a breadcrumb bar, so that it can be created directly or
 * take over an edit field of a dialog. WindowProc creates the implementation object at the first
 * message and offers it the later ones; what that leaves unhandled goes to MFC. The item methods
 * talk to it by sending BRCM messages to their own window, and its notifications come back by
 * reflection. Paths are built from item texts by GetItemPath and read by SelectPath under the same
 * quoting rules, which lets the in-place edit show a path and take one back.
 */
#include "controls/ZynBreadcrumb.h"

#include <string>

#include "bars/toolbars/MenuKeys.h"
#include "controls/ZynEdit.h"
#include "controls/ZynTooltipFactory.h"
#include "core/ZynCommonTools.h"
#include "core/ZynMessages.h"
#include "core/ZynSystemInfo.h"

IMPLEMENT_DYNAMIC(CZynBreadcrumb, CEdit)

namespace
{

// Links the edit made in BeginEdit with the EN_KILLFOCUS entry of the message map.
constexpr UINT EditId = 4097;

// In quotes where it could be taken for several.
CString Quoted(CString text, TCHAR chSeparator)
{
    // An empty name is quoted too, since NextName would take a bare one for the end of the path.
    if (!text.IsEmpty() && text.Find(chSeparator) < 0 && text.Find(u'"') < 0)
        return text;
    // Quotes inside the name are doubled, so a"b is written as "a""b" and NextName can tell them
    // from the closing one.
    text.Replace(u"\"", u"\"\"");
    return u"\"" + text + u"\"";
}

// The next name of the path; FALSE at its end.
BOOL NextName(std::u16string_view& path, TCHAR chSeparator, CString& shownName)
{
    // Takes the name and its separator off the front of path, so repeated calls walk through it.
    // With a backslash as separator, "x\y"\z gives x\y first and then z.
    std::u16string name;
    BOOL quoted = FALSE, any = FALSE;
    while (!path.empty()) {
        char16_t ch = path.front();
        path.remove_prefix(1);
        if (ch == u'"') {
            any = TRUE;
            // Two quotes in a row within quotes stand for one in the name; any other quote opens
            // or closes the quoting and is dropped.
            if (quoted && !path.empty() && path.front() == u'"') {
                name += ch;
                path.remove_prefix(1);
            } else {
                quoted = !quoted;
            }
        } else if (ch == chSeparator && !quoted) {
            break;
        } else {
            name += ch;
        }
    }
    shownName = name.c_str();
    // Having seen a quote is enough, so "" is a valid empty name. Without one an empty name ends
    // the path: a\\b gives a and then FALSE, and b is never reached.
    return any || !name.empty();
}

}

// Reflected entries handle what the control sends to its parent. With the plain form the parent's
// own handler isn't asked; the EX form of NM_KEYDOWN lets the notification go on when the handler
// returns FALSE.
BEGIN_MESSAGE_MAP(CZynBreadcrumb, CEdit)
ON_WM_STYLECHANGING()
ON_NOTIFY_REFLECT(BRCN_INITIALIZE, &CZynBreadcrumb::OnInitialize)
ON_NOTIFY_REFLECT_EX(NM_KEYDOWN, &CZynBreadcrumb::OnKeyDownNotify)
ON_NOTIFY_REFLECT(NM_RETURN, &CZynBreadcrumb::OnReturnNotify)
ON_NOTIFY_REFLECT(BRCN_SELCHANGED, &CZynBreadcrumb::OnSelChangedNotify)
ON_NOTIFY_REFLECT(NM_CLICK, &CZynBreadcrumb::OnClickNotify)
ON_NOTIFY_REFLECT(NM_RCLICK, &CZynBreadcrumb::OnRightClickNotify)
ON_NOTIFY_REFLECT(BRCN_BEGINEDIT, &CZynBreadcrumb::OnBeginEditNotify)
ON_NOTIFY_REFLECT(BRCN_GETCHILDREN, &CZynBreadcrumb::OnGetChildrenNotify)
ON_CONTROL(EN_KILLFOCUS, EditId, &CZynBreadcrumb::OnKillEditFocus)
ON_WM_SETCURSOR()
ON_WM_DESTROY()
ON_WM_CONTEXTMENU()
ZYN_CONTROL_LOOK_MESSAGES()
ON_REGISTERED_MESSAGE(ZYLM_ROUNDED_CORNERS_ALLOWED, &CZynBreadcrumb::OnRoundedCornersAllowed)
END_MESSAGE_MAP()

CZynBreadcrumb::CZynBreadcrumb() = default;

CZynBreadcrumb::~CZynBreadcrumb()
{
    CZynTooltipFactory::DeleteToolTip(m_pToolTip);
}

// --- Window

BOOL CZynBreadcrumb::Create(const RECT& rect, CWnd* parentWnd, UINT id, DWORD style, DWORD exStyle)
{
    // Tells PreSubclassWindow and WindowProc, which both run during CreateEx, that the styles are
    // a breadcrumb's already and need no translation from those of an edit.
    m_bCreating = TRUE;
    BOOL created =
        CreateEx(exStyle, SystemInfo().RegisterWindowClass(u"ZynBreadcrumb"), nullptr, style, rect, parentWnd, id);
    m_bCreating = FALSE;
    if (created)
        UpdateToolTip();
    return created;
}

void CZynBreadcrumb::PreSubclassWindow()
{
    CEdit::PreSubclassWindow();
    if (m_bCreating)
        return;
    CZynCommonTools::GetParentDialogFont(m_hWnd, m_hDialogFont, FALSE);
    // Only the general window styles mean the same for both kinds of control. The ES bits would be
    // read as BRCS bits, so they are dropped and the two that matter are translated: a field
    // without ES_READONLY becomes BRCS_EDITABLE.
    constexpr DWORD kept = WS_CHILD | WS_VISIBLE | WS_DISABLED | WS_BORDER | WS_GROUP | WS_TABSTOP;
    DWORD edit = GetStyle(), style = edit & kept;
    style |= (edit & ES_WANTRETURN ? BRCS_WANTALLKEYS : 0) | (edit & ES_READONLY ? 0 : BRCS_EDITABLE);
    ::SetWindowLongPtrW(m_hWnd, GWL_STYLE, LONG_PTR(style));
    SetWindowPos(nullptr, 0, 0, 0, 0, SWP_NOSIZE | SWP_NOMOVE | SWP_NOZORDER | SWP_NOACTIVATE);
}

// A field in a mirrored dialog isn't mirrored itself, and only reads from the right. This is none any more.
void CZynBreadcrumb::OnStyleChanging(int styleType, LPSTYLESTRUCT styles)
{
    constexpr DWORD ofField = WS_EX_RIGHT | WS_EX_RTLREADING | WS_EX_LEFTSCROLLBAR;
    // All three bits have to be set; a field that is merely right-aligned is left alone. The new
    // style is changed before it takes effect, so the window gets the mirrored layout instead.
    if (styleType == GWL_EXSTYLE && (styles->styleNew & ofField) == ofField)
        styles->styleNew = (styles->styleNew & ~ofField) | WS_EX_LAYOUTRTL;
    CEdit::OnStyleChanging(styleType, styles);
}

LRESULT CZynBreadcrumb::WindowProc(UINT message, WPARAM wParam, LPARAM lParam)
{
    // The last message is excepted, or a window that is going away would get a new implementation.
    if (!m_pImpl && message != UINT(WM_NCDESTROY)) {
        // Has to be set before the next steps: they send messages that come back into this method,
        // and these must find it there.
        m_pImpl = std::make_unique<CZynBreadcrumbImpl>(this);
        // Sets the extended style to its present value just to have OnStyleChanging called for a
        // field that was taken over.
        if (!m_bCreating)
            ::SetWindowLongPtrW(m_hWnd, GWL_EXSTYLE, LONG_PTR(GetExStyle())); // which is another one for it
        InitializeRoot();
        // A first message outside the BRCM range goes straight to MFC. A breadcrumb message goes
        // on below, because only the implementation can answer it.
        if (message < BRCM_SETITEM || message > BRCM_ISMENUOPEN)
            return CWnd::WindowProc(message, wParam, lParam);
    }
    BOOL handled = FALSE;
    LRESULT result = m_pImpl ? m_pImpl->HandleMessage(message, wParam, lParam, handled) : 0;
    if (handled)
        return result;
    // The implementation has seen this message above and is released before MFC lets go of the
    // window.
    if (message == UINT(WM_NCDESTROY))
        m_pImpl.reset();
    return CWnd::WindowProc(message, wParam, lParam);
}

CFont* CZynBreadcrumb::GetOwnFont()
{
    return CZynCommonTools::ValidateFont(m_hDialogFont) && m_hDialogFont ? CFont::FromHandle(m_hDialogFont)
                                                                         : CZynCommonTools::GetWindowFont(this);
}

void CZynBreadcrumb::OnDestroy()
{
    // The edit is a child window, so it is closed here while its parent still exists, and its
    // object is deleted with it.
    EndEdit();
    m_hDialogFont = nullptr;
    CEdit::OnDestroy();
}

BOOL CZynBreadcrumb::OnSetCursor(CWnd* window, UINT hitTest, UINT message)
{
    // The edit chooses its own cursor; over the crumbs the arrow replaces the text cursor of the
    // underlying edit class.
    if (m_pEdit)
        return CEdit::OnSetCursor(window, hitTest, message);
    ::SetCursor(::LoadCursorW(nullptr, IDC_ARROW));
    return TRUE;
}

void CZynBreadcrumb::OnLookChanged(LookChange change)
{
    if (change == ToolTipsChanged)
        UpdateToolTip();
    if (change == ThemeChanged)
        RedrawWindow(nullptr, nullptr, RDW_FRAME | RDW_INVALIDATE);
}

void CZynBreadcrumb::UpdateToolTip()
{
    if (!m_bToolTips)
        return;
    CZynTooltipFactory::CreateToolTip(m_pToolTip, this, CZynTooltipFactory::Controls);
    HWND hwndNew = AfxGetSafeHwnd(m_pToolTip);
    // Nothing to do if the implementation has this tooltip window already, or if there is none on
    // either side.
    if (HWND(SendMessage(BRCM_GETTOOLTIPS)) == hwndNew)
        return;
    SendMessage(BRCM_SETTOOLTIPS); // lets go of the old one
    SendMessage(BRCM_SETTOOLTIPS, WPARAM(hwndNew));
}

// --- Items

HBREADCRUMBITEM CZynBreadcrumb::InsertItem(LPCTSTR text, HBREADCRUMBITEM parent, int image, LPARAM lParam, BOOL dynamic)
{
    BRCITEMINFO info{};
    info.hParent = parent;
    info.pszText = const_cast<LPTSTR>(text);
    info.iImage = image;
    info.lParam = lParam;
    info.bDynamicChildren = dynamic;
    return HBREADCRUMBITEM(SendMessage(BRCM_INSERTITEM, 0, LPARAM(&info)));
}

CString CZynBreadcrumb::GetItemText(HBREADCRUMBITEM item)
{
    BRCITEMINFO info{};
    info.mask = BRCIF_TEXT;
    // Asked twice: the first call, without a buffer, yields the size in cchTextMax, the second
    // fills a buffer of that size. An item that can't be read gives an empty string.
    if (!SendMessage(BRCM_GETITEM, WPARAM(item), LPARAM(&info)))
        return CString();
    std::u16string text(size_t(info.cchTextMax), 0);
    info.pszText = text.data();
    SendMessage(BRCM_GETITEM, WPARAM(item), LPARAM(&info));
    // Copied up to the first null, so unused room at the end of the buffer isn't part of the text.
    return text.c_str();
}

void CZynBreadcrumb::SetItemText(HBREADCRUMBITEM item, LPCTSTR text)
{
    BRCITEMINFO info{};
    info.mask = BRCIF_TEXT;
    info.pszText = const_cast<LPTSTR>(text);
    SendMessage(BRCM_SETITEM, WPARAM(item), LPARAM(&info));
}

LPARAM CZynBreadcrumb::GetItemData(HBREADCRUMBITEM item) const
{
    BRCITEMINFO info{};
    info.mask = BRCIF_PARAM;
    SendMessage(BRCM_GETITEM, WPARAM(item), LPARAM(&info));
    // Still 0 from the initialization if the item couldn't be read.
    return info.lParam;
}

HBREADCRUMBITEM CZynBreadcrumb::GetParentItem(HBREADCRUMBITEM item) const
{
    BRCITEMINFO info{};
    info.mask = BRCIF_PARENT;
    SendMessage(BRCM_GETITEM, WPARAM(item), LPARAM(&info));
    // Null for an item without a parent, which ends the walk up in GetItemPath.
    return info.hParent;
}

HBREADCRUMBITEM CZynBreadcrumb::FindChild(HBREADCRUMBITEM item, const CString& text) const
{
    for (int i = 0, count = GetChildCount(item); i < count; i++) {
        HBREADCRUMBITEM child = GetChild(item, i);
        // Upper and lower case count as the same, and the first match wins.
        if (child && child->m_strText.CompareNoCase(text) == 0)
            return child;
    }
    return nullptr;
}

BOOL CZynBreadcrumb::ReloadItem(HBREADCRUMBITEM item)
{
    BRCITEMINFO info{};
    info.mask = BRCIF_DYNAMIC;
    // Items with fixed children are refused, since nothing would bring those back once they are
    // deleted.
    if (!SendMessage(BRCM_GETITEM, WPARAM(item), LPARAM(&info)) || !info.bDynamicChildren)
        return FALSE;
    // The children move up after each deletion, so the first one is taken until none is left.
    while (HBREADCRUMBITEM child = GetChild(item, 0))
        DeleteItem(child);
    OnGetChildren(item);
    return TRUE;
}

// --- Paths

CString CZynBreadcrumb::GetSelectedPath(TCHAR chSeparator)
{
    return GetItemPath(GetSelectedItem(), chSeparator);
}

CString CZynBreadcrumb::GetItemPath(HBREADCRUMBITEM item, TCHAR chSeparator)
{
    CString path;
    // Walks from the item up to the root and puts each name in front of what it has so far.
    for (BOOL first = TRUE; item; item = GetParentItem(item)) {
        CString text = GetItemText(item);
        // A root without a name is left out: with C and D below it the path is C\D, while a root
        // called PC gives PC\C\D. Nameless items further down are kept, as a pair of quotes.
        if (!GetParentItem(item) && text.IsEmpty())
            break;
        path = first ? Quoted(text, chSeparator) : Quoted(text, chSeparator) + chSeparator + path;
        first = FALSE;
    }
    return path;
}

BOOL CZynBreadcrumb::SelectPath(const CString& fullPath, TCHAR chSeparator)
{
    std::u16string path = LPCTSTR(fullPath);
    // Only a view into the string above, which must therefore live until the last name is read.
    std::u16string_view rest = path;
    HBREADCRUMBITEM root = GetRootItem(), item = root;
    CString name;
    if (!NextName(rest, chSeparator, name))
        return FALSE;
    // A path may start with the root itself or with one of its children, which matches what
    // GetItemPath writes for named and nameless roots. The root's name has to match exactly,
    // including case.
    if (name != GetItemText(root) && !(item = FindChild(root, name)))
        return FALSE;
    while (NextName(rest, chSeparator, name)) {
        HBREADCRUMBITEM child = FindChild(item, name);
        // With partial paths allowed, the deepest item found is selected: A\B\X without an X
        // selects B. Otherwise one unknown name fails the whole path and the selection stays as it
        // was.
        if (!child && !m_bPartialPath)
            return FALSE;
        if (!child)
            break;
        item = child;
    }
    SelectItem(item);
    return TRUE;
}

// --- Typing

BOOL CZynBreadcrumb::DrawMenuItemImage(CDC* dc, UINT command, const CRect& rect)
{
    // Menu commands count from 1 and images from 0, so command 1 asks for image 0.
    BRCDRAWIMAGE image{dc->GetSafeHdc(), int(command) - 1, rect};
    return BOOL(SendMessage(BRCM_DRAWMENUIMAGE, 0, LPARAM(&image)));
}

CZynEdit* CZynBreadcrumb::CreateInPlaceEdit(CWnd* parent, const RECT& rect, UINT id)
{
    auto* edit = new CZynEdit;
    edit->m_bVisualManagerStyle = m_bVisualManagerStyle;
    // Created hidden, as BeginEdit sets its font and text before it is shown. DestroyInPlaceEdit
    // must be able to free whatever is returned here.
    if (edit->Create(WS_CHILD | ES_WANTRETURN | ES_AUTOHSCROLL, rect, parent, id))
        return edit;
    delete edit;
    return nullptr;
}

void CZynBreadcrumb::DestroyInPlaceEdit(CZynEdit* edit)
{
    delete edit;
}

// Its border shows whether the focus is in it or in its edit.
static void RedrawFrame(CWnd& breadcrumb)
{
    if (breadcrumb.m_hWnd)
        breadcrumb.RedrawWindow(nullptr, nullptr, RDW_FRAME | RDW_INVALIDATE | RDW_ERASE);
}

void CZynBreadcrumb::BeginEdit()
{
    // There is only ever one edit; a second request leaves the open one and its text alone.
    if (m_pEdit || !IsWindowEnabled() || !IsWindowVisible()) // a bar that is too narrow hides it
        return;
    CRect rect;
    SendMessage(BRCM_GETEDITRECT, 0, LPARAM(LPRECT(rect)));
    CFont* font = GetFont() ? GetFont() : GetOwnFont();
    // The font has to be selected to be measured, and the old one goes back before the device
    // context is released.
    CClientDC dc(this);
    CFont* oldFont = dc.SelectObject(font);
    TEXTMETRIC metrics{};
    dc.GetTextMetrics(&metrics);
    dc.SelectObject(oldFont);
    // A single-line edit writes at its top, so the field itself is shrunk to centre the text. A
    // height of 24 with text of 17 leaves 7: 3 are cut above and 4 below.
    int free = rect.Height() - int(metrics.tmHeight);
    if (free > 1)
        rect.DeflateRect(0, free / 2, 0, free - free / 2);
    m_pEdit = CreateInPlaceEdit(this, rect, EditId);
    if (!m_pEdit)
        return;
    m_pEdit->SetFont(font);
    m_pEdit->SetWindowText(GetSelectedPath());
    // All is selected, so that typing replaces the path.
    m_pEdit->SetSel(0, -1);
    m_pEdit->ShowWindow(SW_SHOW);
    m_pEdit->SetFocus();
    RedrawFrame(*this);
}

void CZynBreadcrumb::EndEdit()
{
    // The member is cleared first: destroying an edit that has the focus sends EN_KILLFOCUS back
    // to this control, and a nested call must find nothing left to end.
    CZynEdit* edit = std::exchange(m_pEdit, nullptr);
    if (!edit)
        return;
    // The window may be gone already while the object still has to be freed.
    if (edit->m_hWnd)
        edit->DestroyWindow();
    DestroyInPlaceEdit(edit);
    RedrawFrame(*this);
}

BOOL CZynBreadcrumb::PreTranslateMessage(MSG* msg)
{
    if (msg->message != UINT(WM_KEYDOWN))
        return CEdit::PreTranslateMessage(msg);
    if (!m_pEdit) {
        if (msg->hwnd != m_hWnd || msg->wParam != VK_SPACE)
            return CEdit::PreTranslateMessage(msg);
        // Handing the key over here keeps it from the dialog's own key handling.
        WindowProc(msg->message, msg->wParam, msg->lParam); // no button of the dialog is meant
        return TRUE;
    }
    if (msg->hwnd != m_pEdit->m_hWnd || AreKeysForMenu(msg->hwnd))
        return CEdit::PreTranslateMessage(msg);
    // Leaves the selection as it was. The key is used up, so it doesn't close the dialog around
    // the control as well.
    if (msg->wParam == VK_ESCAPE) {
        EndEdit();
        SetFocus();
        return TRUE;
    }
    if (msg->wParam == VK_RETURN) {
        // The text is fetched before EndEdit destroys the field. If either check refuses it, the
        // edit stays open for correction; Return is used up in both cases and never reaches the
        // default button.
        CString text;
        m_pEdit->GetWindowText(text);
        if (IsPathTextValid(text) && ValidatePath(text)) {
            EndEdit();
            SetFocus();
            SelectPath(text);
        }
        return TRUE;
    }
    return CZynCommonTools::ProcessEditKey(m_pEdit, UINT(msg->wParam), TRUE) || CEdit::PreTranslateMessage(msg);
}

// --- What the crumbs tell

void CZynBreadcrumb::OnInitialize(NMHDR*, LRESULT* result)
{
    // WindowProc does the same when it creates the implementation.
    InitializeRoot();
    *result = 0;
}

BOOL CZynBreadcrumb::OnKeyDownNotify(NMHDR* nmhdr, LRESULT* result)
{
    auto* key = reinterpret_cast<NMKEY*>(nmhdr);
    *result = OnKeyDown(key->nVKey, key->uFlags);
    // A key that OnKeyDown answers with 0 is passed on to the parent's handler.
    return *result != 0;
}

void CZynBreadcrumb::OnReturnNotify(NMHDR*, LRESULT* result)
{
    OnReturn();
    *result = 0;
}

void CZynBreadcrumb::OnSelChangedNotify(NMHDR*, LRESULT* result)
{
    OnSelectionChanged(GetSelectedItem());
    *result = 0;
}

void CZynBreadcrumb::OnClickNotify(NMHDR* nmhdr, LRESULT* result)
{
    auto* mouse = reinterpret_cast<NMBRCMOUSE*>(nmhdr);
    OnClick(mouse->pt.x, mouse->pt.y, mouse->part, mouse->hItem);
    *result = 0;
}

void CZynBreadcrumb::OnRightClickNotify(NMHDR* nmhdr, LRESULT* result)
{
    auto* mouse = reinterpret_cast<NMBRCMOUSE*>(nmhdr);
    OnRightClick(mouse->pt.x, mouse->pt.y, mouse->part, mouse->hItem);
    *result = 0;
}

void CZynBreadcrumb::OnBeginEditNotify(NMHDR*, LRESULT* result)
{
    BeginEdit();
    *result = 0;
}

void CZynBreadcrumb::OnGetChildrenNotify(NMHDR* nmhdr, LRESULT* result)
{
    // ReloadItem calls the same method directly once it has emptied an item.
    OnGetChildren(reinterpret_cast<NMBRCITEM*>(nmhdr)->hItem);
    *result = 1;
}
