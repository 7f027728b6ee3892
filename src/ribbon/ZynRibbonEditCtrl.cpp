/*
 * Lets the user type into a rich edit window that lies in the box of a ribbon element, and keeps
 * the element's m_strEditText in step with that window. Typing arrives in OnChange, which
 * refreshes the suggestions and then calls the element's OnEditChange. Enter, the loss of the
 * focus and a spin step end in the element's Commit. PreTranslateMessage sees the keys before the
 * bar and the frame do. Handlers called on the way can destroy the window or the element, so many
 * methods keep the HWND or a WeakRef and ask it before they touch a member again.
 */
#include "ribbon/ZynRibbonEditCtrl.h"

#include "app/ZynContextMenuManager.h"
#include "core/AccessibleParts.h"
#include "core/ZynCommonTools.h"
#include "core/ZynValueScope.h"
#include "drawing/ReadableColor.h"
#include "drawing/Rects.h"
#include "drawing/ZynGlyphImages.h"
#include "drawing/ZynSelectors.h"
#include "ribbon/HostedWindows.h"
#include "ribbon/ZynRibbonBar.h"
#include "ribbon/ZynRibbonFloaty.h"
#include "ribbon/ZynRibbonPanel.h"
#include "ribbon/ZynRibbonPanelMenuBar.h"
#include "theme/ZynVisualManager.h"

IMPLEMENT_DYNAMIC(CZynRibbonEditCtrl, CRichEditCtrl)
IMPLEMENT_DYNAMIC(CZynRibbonEditDropDownList, CZynDropDownList)

BEGIN_MESSAGE_MAP(CZynRibbonEditCtrl, CRichEditCtrl)
ON_WM_SETFOCUS()
ON_WM_KILLFOCUS()
ON_WM_PAINT()
ON_WM_CONTEXTMENU()
ON_WM_CHAR()
ON_WM_MOUSELEAVE()
ON_WM_DESTROY()
ON_MESSAGE(WM_GETOBJECT, &CZynRibbonEditCtrl::OnGetObject)
ON_CONTROL_REFLECT(EN_CHANGE, &CZynRibbonEditCtrl::OnChange)
ZYN_CONTROL_LOOK_MESSAGES()
END_MESSAGE_MAP()

namespace
{

constexpr int SuggestionLines = 15; // at most; the user can make the list lower
constexpr int MinSuggestionLines = 2;
constexpr UINT SteppedMessage = WM_USER + 1001; // posted: the text is the one after the step

}

// --- The edit

// No label stands before the window: its element knows its name.
class CZynRibbonEditCtrl::Access : public CZynBaseAccessibleObject
{
public:
    explicit Access(CZynRibbonEditCtrl& edit) : m_edit(&edit) {}
    void Detach() { m_edit = nullptr; } // a screen reader may keep it

    CWnd* GetParentWnd() const override { return m_edit; }
    BOOL SetAccData(CWnd* parent, CZynAccessibilityData& data) override
    {
        // The element fills in the data as if for itself; the role is overwritten afterwards,
        // because this window is the text field and nothing else.
        m_edit->m_owner.SetAccData(parent, data);
        data.m_nRole = ROLE_SYSTEM_TEXT;
        if (CWnd::GetFocus() == m_edit)
            data.m_nState |= STATE_SYSTEM_FOCUSABLE | STATE_SYSTEM_FOCUSED;
        return TRUE;
    }
    HRESULT get_accParent(IDispatch** parent) override
    {
        if (!parent)
            return E_INVALIDARG;
        *parent = nullptr;
        return AnswerWindow(m_edit ? ::GetParent(m_edit->m_hWnd) : nullptr, parent);
    }
    HRESULT accLocation(LONG* left, LONG* top, LONG* width, LONG* height, VARIANT) override
    {
        CRect rect(0, 0, 0, 0);
        // AfxGetSafeHwnd accepts null, so after Detach the rectangle simply stays empty.
        if (AfxGetSafeHwnd(m_edit))
            m_edit->GetClientRect(&rect);
        return AnswerLocation(m_edit, rect, left, top, width, height);
    }

private:
    CZynRibbonEditCtrl* m_edit;
};

LRESULT CZynRibbonEditCtrl::OnGetObject(WPARAM wParam, LPARAM lParam)
{
    // The cast matters in 64-bit programs: OBJID_CLIENT is a negative 32-bit number, and lParam
    // may arrive without its sign extended.
    if (LONG(lParam) != OBJID_CLIENT || !SystemInfo().m_bAccessibilitySupport)
        return Default();
    if (!m_pAccess)
        m_pAccess = new Access(*this);
    return CZynBaseAccessibleObject::Serve(m_pAccess, wParam);
}

CZynRibbonEditCtrl::~CZynRibbonEditCtrl()
{
    // A screen reader can hold the object longer than the edit lives, so it is detached before
    // this reference to it is given up.
    if (m_pAccess) {
        m_pAccess->Detach();
        CZynBaseAccessibleObject::ReleaseAccessibleObject(std::exchange(m_pAccess, nullptr));
    }
    CloseSuggestions();
    // The window has to go here, while the object is still a CZynRibbonEditCtrl. In the destructor
    // of a base class the message map of this class is no longer reached, and OnDestroy wouldn't
    // bring back the frame's keys.
    DestroyWindow();
}

BOOL CZynRibbonEditCtrl::CreateIn(CWnd* host, DWORD style, CFont* font)
{
    ::LoadLibraryW(u"RICHED20.DLL"); // makes the class known, and stays
    constexpr DWORD usual = WS_CHILD | WS_TABSTOP | ES_AUTOHSCROLL | ES_WANTRETURN;
    if (!CreateEx(0, RICHEDIT_CLASSW, nullptr, usual | style, CRect(0, 0, 0, 0), host, m_owner.GetID()))
        return FALSE;
    // A rich edit accepts a new text mode only while it is empty, so this comes right after the
    // creation. Plain text also means that pasted text loses its formatting.
    SendMessage(EM_SETTEXTMODE, TM_PLAINTEXT);
    // A rich edit sends EN_CHANGE only if its event mask asks for it; without this line OnChange
    // would not run.
    SetEventMask(GetEventMask() | ENM_CHANGE);
    if (font)
        SetFont(font);
    return TRUE;
}

CString CZynRibbonEditCtrl::GetText() const
{
    CString text;
    GetWindowText(text);
    return text;
}

void CZynRibbonEditCtrl::ReplaceText(const CString& text)
{
    // OnChange returns at once while the flag is set, so a caller that needs the new text in
    // m_strEditText stores it there itself, as TakeSuggestion does. A text equal to the present
    // one isn't set again, which leaves the caret and the selection where they are.
    CZynValueScope replacing(m_bReplacing, TRUE);
    if (GetText() != text)
        SetWindowText(text);
}

void CZynRibbonEditCtrl::OnLookChanged(LookChange)
{
    if (m_hWnd)
        Invalidate();
}

void CZynRibbonEditCtrl::OnDestroy()
{
    // For an edit that is destroyed while the keys that OnSetFocus has put away are still away.
    m_frameKeys.BringBack();
    CRichEditCtrl::OnDestroy();
}

// --- Typing

void CZynRibbonEditCtrl::OnChange()
{
    if (m_bReplacing)
        return;
    const CString text = GetText();
    const BOOL wasEmpty = m_owner.m_strEditText.IsEmpty();
    m_owner.m_strEditText = text;
    // Only the step between empty and not empty counts here: the first "a" in an empty box gets
    // in, going on to "ab" doesn't.
    if (text.IsEmpty() != wasEmpty) {
        m_owner.ShowClearButton();
        m_owner.Redraw();
    }
    const WeakRef<CZynRibbonEdit> owner(&m_owner); // this window goes with it
    UpdateSuggestions();
    if (owner)
        owner->OnEditChange();
}

// What is completed stays selected, so that the next letter replaces it.
void CZynRibbonEditCtrl::OnChar(UINT character, UINT repeat, UINT flags)
{
    const HWND window = m_hWnd;
    CRichEditCtrl::OnChar(character, repeat, flags);
    // Control characters complete nothing. Backspace, which is 8, would otherwise bring back the
    // letters it has just removed.
    if (!::IsWindow(window) || !m_owner.m_bInlineCompletion || character < u' ')
        return;
    LONG start = 0, end = 0;
    GetSel(start, end);
    const CString typed = GetText();
    CString whole;
    // Completes only at the end of the text. With "Ar" typed, the caret is at 2 and the length is
    // 2; if the whole is "Arial", the box then shows it with "ial" selected, from 2 to the end.
    // With the caret moved back to 1, nothing is completed.
    if (start != typed.GetLength() || m_owner.FindAutoCompleteItem(typed, whole) < 0)
        return;
    ReplaceText(whole);
    SetSel(start, -1);
    // ReplaceText has kept OnChange quiet, so the completed text is stored and reported here.
    m_owner.m_strEditText = whole;
    m_owner.OnEditChange();
}

BOOL CZynRibbonEditCtrl::PreTranslateMessage(MSG* msg)
{
    if (m_bMenuOpen || !IsWindowEnabled() || msg->hwnd != m_hWnd)
        return CRichEditCtrl::PreTranslateMessage(msg);
    switch (msg->message) {
    case WM_LBUTTONDOWN:
        CloseSuggestions();
        // An edit that has the focus gets the click and sets its caret. Without the focus the
        // click is swallowed, since the edit would answer it with a caret and so undo the
        // selection.
        if (::GetFocus() == m_hWnd)
            break;
        if (CloseOtherMenus())
            m_owner.OnSetFocus(TRUE); // the first click selects all
        return TRUE;
    case WM_MOUSEMOVE: OnMove(); break;
    case WM_SYSKEYDOWN: // Alt and an arrow open and close the list
        if ((msg->wParam != VK_DOWN && msg->wParam != VK_UP) || !m_owner.HasMenu())
            break;
        if (CZynRibbonBar* bar = m_owner.GetOwnerRibbonBar())
            bar->OnSysKeyDown(nullptr, UINT(msg->wParam), 0); // Alt doesn't lead to the key tips
        // Treated like F4, which toggles: either arrow opens a closed list and closes an open one.
        return OnKey(VK_F4);
    case WM_KEYDOWN:
        if (OnKey(UINT(msg->wParam)))
            return TRUE;
        // These keys take the usual way: Tab, so that the focus can move on, and all others if the
        // frame's accelerators are kept, so that the frame can match them.
        if (msg->wParam == VK_TAB || m_owner.m_bKeepAccelerators)
            break;
        // The bar and the frame hand keys to open menus and to key tips, but who types goes on typing.
        ::TranslateMessage(msg);
        ::DispatchMessageW(msg);
        return TRUE;
    }
    return CRichEditCtrl::PreTranslateMessage(msg);
}

// As any click beside them does. FALSE: the window went with one.
BOOL CZynRibbonEditCtrl::CloseOtherMenus()
{
    const HWND window = m_hWnd;
    if (m_owner.IsInPopup()) { // which stays
        CZynRibbonFloaty* floaty = CZynRibbonFloaty::GetCurrent();
        if (floaty && m_owner.GetParentWnd() == floaty->GetMenuBar())
            floaty->CloseContextMenu();
        // The qualified name calls the base element's answer to a click and passes by the override
        // in CZynRibbonEdit.
        m_owner.CZynBaseRibbonElement::OnMouseButtonDown(CPoint(0, 0));
        return ::IsWindow(window);
    }
    while (CZynPopupMenu* menu = CZynPopupMenu::GetActiveMenu()) {
        menu->SendMessage(WM_CLOSE);
        if (!::IsWindow(window))
            return FALSE;
        // Closing one menu can make another one active, so the loop asks again each time. A menu
        // that is still active after WM_CLOSE ends it; otherwise it would never finish.
        if (CZynPopupMenu::GetActiveMenu() == menu)
            break;
    }
    return TRUE;
}

BOOL CZynRibbonEditCtrl::OnKey(UINT key)
{
    const HWND window = m_hWnd;
    // The element has the first say. TRUE is also the answer when the window is gone, because
    // PreTranslateMessage would go on to use members of a destroyed object after FALSE.
    if (m_owner.OnProcessKey(key) || !::IsWindow(window))
        return TRUE;
    const BOOL alt = ::GetKeyState(VK_MENU) < 0;
    switch (key) {
    case VK_TAB:
        // Tab takes over the marked suggestion, as Enter does, but sends nothing itself. FALSE
        // lets the key go on, and the command goes out in OnKillFocus when the focus moves.
        if (m_pSuggestions && m_pSuggestions->GetCurSel() >= 0)
            OnListKey(VK_RETURN);
        CloseSuggestions();
        // The walk through the ribbon goes on from here.
        m_owner.m_bFocused = TRUE;
        if (auto* bar = DYNAMIC_DOWNCAST(CZynRibbonBar, GetParent())) // else the popup gets the focus
            bar->SkipKeyTipsOnFocus();
        return FALSE;
    case VK_RETURN: return OnEnter();
    case VK_ESCAPE: return OnEscape();
    case VK_F4:
        if (!m_owner.HasMenu())
            return FALSE;
        if (m_owner.IsDroppedDown())
            m_owner.ClosePopupMenu();
        else
            m_owner.DropDown();
        return TRUE;
    case VK_DOWN:
    case VK_UP:
    case VK_PRIOR:
    case VK_NEXT:
        // An open list gets the arrows and page keys first. Only if there is none does Down open
        // something: the element's own menu or, without one, the suggestions.
        if (OnListKey(key))
            return TRUE;
        if (key == VK_DOWN && m_owner.HasMenu()) {
            m_owner.DropDown();
            return TRUE;
        }
        // Unlike UpdateSuggestions, this asks for suggestions with an empty box, too.
        if (CStringList texts;
            key == VK_DOWN && m_owner.m_bSuggestions && m_owner.OnFillAutoCompleteList(GetText(), texts)) {
            if (::IsWindow(window))
                ShowSuggestions(texts);
            return TRUE;
        }
        // FALSE leaves the key to the edit; it is used up only if asking for the suggestions has
        // destroyed the window.
        return !::IsWindow(window);
    }
    return !alt && CZynCommonTools::ProcessEditKey(this, key, !(GetStyle() & ES_READONLY));
}

// To the list that is open below the box.
BOOL CZynRibbonEditCtrl::OnListKey(UINT key)
{
    CZynPopupMenu* list = m_pSuggestions ? m_pSuggestions : m_owner.GetPopupMenu();
    if (!AfxGetSafeHwnd(list))
        return FALSE;
    // The key can close the list while SendMessage is still running in it, so the list is held
    // until the call is over.
    CZynPopupMenu::KeepAlive keep(list);
    list->SendMessage(WM_KEYDOWN, key);
    return TRUE;
}

BOOL CZynRibbonEditCtrl::OnEnter()
{
    auto* list = DYNAMIC_DOWNCAST(CZynDropDownList, m_pSuggestions ? static_cast<CZynPopupMenu*>(m_pSuggestions)
                                                                   : m_owner.GetPopupMenu());
    // An item marked in the element's own list ends the matter here. A marked suggestion, on the
    // other hand, is only taken into the box below, and Commit then sends the text as if it had
    // been typed.
    if (list && list->GetCurSel() >= 0 && !m_pSuggestions)
        return OnListKey(VK_RETURN);               // the choice sends the command
    const WeakRef<CZynRibbonEdit> owner(&m_owner); // this window goes with it
    const HWND window = m_hWnd;
    if (list && list->GetCurSel() >= 0)
        OnListKey(VK_RETURN);
    if (::IsWindow(window))
        CloseSuggestions();
    if (owner && owner->IsDroppedDown())
        owner->ClosePopupMenu();
    // Commit has to come before LeaveEdit, after which nothing is sent. Both can run handlers that
    // remove the element, hence the new question before each step.
    if (owner)
        owner->Commit(CZynRibbonEdit::EnterPressed);
    if (owner)
        owner->LeaveEdit();
    return TRUE;
}

// First the list goes, then what was typed.
BOOL CZynRibbonEditCtrl::OnEscape()
{
    // One Escape does one thing. If "x" was in the box and "ab" has been typed with suggestions
    // showing, the first Escape closes the list and the second brings back "x".
    if (m_pSuggestions) {
        CloseSuggestions();
        return TRUE;
    }
    if (m_owner.IsDroppedDown()) {
        m_owner.ClosePopupMenu();
        return TRUE;
    }
    // The popup that holds the edit doesn't count as a menu above it: when that one is the active
    // menu, Escape is meant for the text.
    const CZynPopupMenu* host = m_owner.m_pParentMenu ? m_owner.m_pParentMenu->GetPopupMenu() : nullptr;
    if (CZynPopupMenu* menu = CZynPopupMenu::GetActiveMenu(); menu && menu != host) { // it lies above
        CZynPopupMenu::KeepAlive keep(menu);
        menu->SendMessage(WM_KEYDOWN, VK_ESCAPE);
        return TRUE;
    }
    const WeakRef<CZynRibbonEdit> owner(&m_owner);
    // A copy, because TakeText gets it by reference, and the member may change or go with this
    // object during the call.
    const CString before = m_strBefore;
    ReplaceText(before);
    if (owner)
        owner->TakeText(before);
    if (owner)
        owner->LeaveEdit();
    return TRUE;
}

// --- Suggestions

void CZynRibbonEditCtrl::UpdateSuggestions()
{
    if (!m_owner.m_bSuggestions || m_owner.m_bListRow)
        return;
    CStringList texts;
    const CString text = GetText();
    const HWND window = m_hWnd;
    const BOOL any = !text.IsEmpty() && m_owner.OnFillAutoCompleteList(text, texts);
    if (!::IsWindow(window)) // the program has removed the edit
        return;
    // An empty text closes the list without asking for suggestions. If "a" and then "ab" find the
    // same items, the open list stays and only its highlighting is renewed; a new list is built
    // when the items differ.
    if (!any) {
        CloseSuggestions();
    } else if (m_pSuggestions && m_pSuggestions->HasSameItems(texts)) {
        m_pSuggestions->Highlight(text);
        m_pSuggestions->RedrawWindow(nullptr, nullptr, RDW_INVALIDATE | RDW_ERASE | RDW_ALLCHILDREN | RDW_UPDATENOW);
    } else {
        ShowSuggestions(texts);
    }
}

void CZynRibbonEditCtrl::ShowSuggestions(const CStringList& texts)
{
    CloseSuggestions();
    auto* list = new CZynRibbonEditDropDownList(*this);
    CZynPopupMenu::KeepAlive keep(list);
    // Stored before Track, so that the keys find the list as soon as it is open. The list isn't
    // deleted here: it goes with its window, and its destructor clears this pointer.
    m_pSuggestions = list;
    list->Highlight(GetText());
    for (POSITION pos = texts.GetHeadPosition(); pos;)
        list->AddString(texts.GetNext(pos));

    const int line = CZynCommonTools::GetTextHeight(this);
    list->SetMaxHeight(SuggestionLines * line);
    if (int(texts.GetCount()) > SuggestionLines)
        list->EnableVertResize(MinSuggestionLines * line);
    CRect box = m_owner.GetBoxRect();
    GetParent()->ClientToScreen(box);
    list->SetWidth(box.Width());
    // In a mirrored window the box begins at its right end, so the list is given that corner.
    const BOOL mirrored = CZynCommonTools::IsWindowRTL(GetParent());
    list->Track(CPoint(mirrored ? box.right : box.left, box.bottom), GetParent());
}

void CZynRibbonEditCtrl::CloseSuggestions()
{
    // The member is cleared first, so a call that comes back here during DestroyWindow finds
    // nothing to do. Detach then keeps the dying list from reaching for the edit.
    CZynRibbonEditDropDownList* list = std::exchange(m_pSuggestions, nullptr);
    if (!list)
        return;
    list->Detach();
    if (list->m_hWnd)
        list->DestroyWindow();
}

void CZynRibbonEditCtrl::TakeSuggestion(const CString& text)
{
    // Nothing stays selected, and the caret goes to the end so that typing can continue. OnChange
    // is silent meanwhile, so the choice doesn't open a new list of suggestions.
    ReplaceText(text);
    SetSel(text.GetLength(), text.GetLength());
    m_owner.m_strEditText = text;
    m_owner.OnEditChange();
}

CZynRibbonEditDropDownList::CZynRibbonEditDropDownList(CZynRibbonEditCtrl& edit)
    : CZynDropDownList(&edit), m_pEdit(&edit)
{
}

CZynRibbonEditDropDownList::~CZynRibbonEditDropDownList()
{
    // For a list that closes by itself, whose pointer in the edit would otherwise dangle. The
    // comparison leaves the pointer to a newer list alone.
    if (m_pEdit && m_pEdit->m_pSuggestions == this)
        m_pEdit->m_pSuggestions = nullptr;
}

BOOL CZynRibbonEditDropDownList::HasSameItems(const CStringList& texts) const
{
    // The order counts, too: the same texts in another order make a different list. GetNext moves
    // pos on, and the loop moves index with it.
    if (GetCount() != int(texts.GetCount()))
        return FALSE;
    int index = 0;
    for (POSITION pos = texts.GetHeadPosition(); pos; ++index) {
        CString text;
        GetItemText(index, text);
        if (text != texts.GetNext(pos))
            return FALSE;
    }
    return TRUE;
}

void CZynRibbonEditDropDownList::Highlight(const CString& typed)
{
    // To be called only before Detach, which clears m_pEdit.
    const CZynRibbonEdit& owner = m_pEdit->m_owner;
    if (owner.m_clrSuggestionText == NoColor && owner.m_clrSuggestionFill == NoColor)
        return;
    auto resolve = [](COLORREF color, BOOL back) {
        return color == UnsetColor ? Theme().GetFindHighlightColor(back) : color;
    };
    // The whole text is one entry, without the blanks around it: " new york " marks "new york",
    // not two words. Blanks alone give no entry.
    CStringArray words;
    if (const CString word = CString(typed).Trim(); !word.IsEmpty())
        words.Add(word);
    SetHighlightWords(words, resolve(owner.m_clrSuggestionText, FALSE), resolve(owner.m_clrSuggestionFill, TRUE));
}

void CZynRibbonEditDropDownList::OnChooseItem(UINT command)
{
    CZynDropDownList::OnChooseItem(command);
    CString text;
    GetItemText(CommandToIndex(command), text);
    // After Detach the choice has no edit to go to and is dropped.
    if (m_pEdit && m_pEdit->m_hWnd)
        m_pEdit->TakeSuggestion(text);
}

CFont* CZynRibbonEditDropDownList::GetMenuFont() const
{
    return m_pEdit && m_pEdit->m_hWnd ? m_pEdit->GetFont() : CZynDropDownList::GetMenuFont();
}

// --- Focus

void CZynRibbonEditCtrl::OnSetFocus(CWnd* oldWindow)
{
    const HWND window = m_hWnd;
    ribbon::TakeFocusFrom(m_owner.GetOwnerRibbonBar(), oldWindow);
    CRichEditCtrl::OnSetFocus(oldWindow);
    if (!::IsWindow(window))
        return;
    // From here on ShowsPrompt answers FALSE, so the prompt makes room for the caret at the next
    // paint.
    m_owner.m_bEditing = TRUE;
    if (m_owner.m_pParentMenu)
        m_owner.m_pParentMenu->PopTooltip();
    else if (CZynRibbonBar* bar = m_owner.GetOwnerRibbonBar())
        bar->HideToolTip();
    // Each arrival of the focus starts afresh: its loss will send the command again, and Escape
    // will return to the text of this moment.
    m_bSendOnKillFocus = TRUE;
    m_strBefore = m_owner.m_strEditText;
    // A read-only edit takes no typing, so the frame keeps its keys then.
    if (!m_owner.m_bKeepAccelerators && !(GetStyle() & ES_READONLY))
        m_frameKeys.PutAway(*this);
    const WeakRef<CZynRibbonEdit> owner(&m_owner);
    owner->OnEditSetFocus();
    if (owner)
        owner->Redraw();
}

void CZynRibbonEditCtrl::OnKillFocus(CWnd* newWindow)
{
    const HWND window = m_hWnd;
    // Stands before the early returns below, so the frame gets its keys back even when the edit is
    // just being destroyed.
    m_frameKeys.BringBack();
    CRichEditCtrl::OnKillFocus(newWindow);
    if (!::IsWindow(window) || m_owner.m_pEdit.get() != this) // it goes together with its window
        return;
    CloseSuggestions();
    if (newWindow && newWindow == m_owner.m_pClear.get())
        return; // it gives the focus back
    const WeakRef<CZynRibbonEdit> owner(&m_owner);
    SetSel(0, 0);
    m_owner.m_bEditing = m_owner.m_bFocused = FALSE;
    // The flag is cleared before Commit runs. If the handler moves the focus again, with a message
    // box for instance, the command doesn't go out twice. m_bEditing is off by then, so the
    // handler finds the editing finished.
    if (std::exchange(m_bSendOnKillFocus, FALSE) && !m_owner.IsCommandSearchBox())
        owner->Commit(CZynRibbonEdit::FocusLost);
    if (owner)
        owner->OnEditKillFocus();
    if (owner && owner->m_bExpanded)
        owner->ToggleExpanded();
    if (owner)
        owner->Redraw();
}

// --- Mouse. The element lights up when the mouse is over its edit, too.

void CZynRibbonEditCtrl::OnMove()
{
    m_owner.OnMoveInWindow();
    // Windows reports the leaving once per request, so one request is made until OnMouseLeave
    // clears the flag.
    if (std::exchange(m_bTracked, TRUE))
        return;
    TRACKMOUSEEVENT track{sizeof(track), TME_LEAVE, m_hWnd, 0};
    SystemInfo().TrackMouseEvent(&track);
}

void CZynRibbonEditCtrl::OnMouseLeave()
{
    m_bTracked = FALSE;
    // The mouse can go from the edit straight out of the host, which then gets no WM_MOUSELEAVE of
    // its own.
    if (CWnd* host = GetParent())
        host->SendMessage(WM_MOUSELEAVE);
}

void CZynRibbonEditCtrl::OnContextMenu(CWnd*, CPoint point)
{
    CZynRibbonBar* bar = m_owner.GetOwnerRibbonBar();
    if (!bar)
        return;
    const HWND window = m_hWnd;
    CloseSuggestions();
    // Until the call returns, PreTranslateMessage leaves all messages to the base class. A command
    // of the menu can remove the edit, so the window is checked before the flag is reset.
    m_bMenuOpen = TRUE;
    bar->OnShowEditContextMenu(this, point.x, point.y);
    if (::IsWindow(window))
        m_bMenuOpen = FALSE;
}

// --- Drawing

BOOL CZynRibbonEditCtrl::ShowsPrompt() const
{
    // In a disabled field it would look like a text, and like an enabled field.
    return IsWindowEnabled() && !m_owner.m_strPrompt.IsEmpty() && m_owner.m_strEditText.IsEmpty() &&
           !m_owner.m_bEditing;
}

BOOL CZynRibbonEditCtrl::IsHot() const
{
    return IsWindowEnabled() && (m_owner.IsHighlighted() || m_owner.IsFocused() || m_owner.IsDroppedDown());
}

COLORREF CZynRibbonEditCtrl::GetGround()
{
    // The spin buttons use this colour as well, so that they and the edit look like one box.
    const CZynRibbonPanel* panel = m_owner.GetParentPanel();
    return Theme().GetRibbonEditBackColor(this, IsHot(), panel && panel->IsHot(), !IsWindowEnabled());
}

void CZynRibbonEditCtrl::OnPaint()
{
    const BOOL hot = IsHot();
    const COLORREF back = GetGround();
    const COLORREF text = Theme().GetRibbonEditTextColor(this, hot, !IsWindowEnabled());
    CHARFORMAT format{};
    format.dwMask = CFM_COLOR;
    format.crTextColor = text == NoColor ? SystemInfo().m_clrWindowText : text;
    // The theme's colour is adjusted to the ground it will stand on; a disabled edit is held to a
    // contrast of its own.
    format.crTextColor =
        ReadableColor(format.crTextColor, back, IsWindowEnabled() ? ReadableContrast : DisabledContrast);
    SetDefaultCharFormat(format);
    SetBackgroundColor(FALSE, back);
    // The edit paints itself in Default, with its own BeginPaint. A CPaintDC made before that
    // would validate the window and leave it nothing to paint, so it is made only for the prompt.
    if (!ShowsPrompt()) {
        Default();
        return;
    }
    CPaintDC dc(this);
    DrawPrompt(&dc, hot, back);
}

void CZynRibbonEditCtrl::DrawPrompt(CDC* dc, BOOL hot, COLORREF back)
{
    CRect rect;
    GetClientRect(rect);
    dc->FillSolidRect(rect, back);
    // A copy, so that the element's own prompt keeps its form when the shortcut is put in.
    CString prompt = m_owner.m_strPrompt;
    m_owner.ReplaceShortcutText(prompt, TRUE);
    const COLORREF color = ReadableColor(Theme().GetRibbonEditPromptColor(this, hot, FALSE), back);
    CZynFontSelector font(*dc, GetFont(), color);
    // The prompt stands where the typed text will: right goes before centre, and 0 is left.
    const UINT align = GetStyle() & ES_RIGHT || GetExStyle() & WS_EX_RIGHT ? UINT(DT_RIGHT)
                       : GetStyle() & ES_CENTER                            ? UINT(DT_CENTER)
                                                                           : 0;
    dc->DrawText(prompt, rect, DT_SINGLELINE | DT_VCENTER | DT_END_ELLIPSIS | DT_NOPREFIX | align);
}

// --- Spin buttons

BEGIN_MESSAGE_MAP(CZynRibbonEditSpinButton, CZynSpinButtonCtrl)
ON_NOTIFY_REFLECT(UDN_DELTAPOS, &CZynRibbonEditSpinButton::OnStep)
ON_MESSAGE(SteppedMessage, &CZynRibbonEditSpinButton::OnStepped)
END_MESSAGE_MAP()

BOOL CZynRibbonEditSpinButton::CreateIn(CWnd* host, CZynRibbonEditCtrl& edit, int minimum, int maximum)
{
    insideEdit = useTheme = TRUE;
    // UDS_SETBUDDYINT makes the control write the number into the edit by itself, and
    // UDS_NOTHOUSANDS keeps 1000 from becoming "1,000". UDS_ARROWKEYS lets the up and down arrows
    // step, too.
    if (!Create(WS_CHILD | UDS_ARROWKEYS | UDS_SETBUDDYINT | UDS_NOTHOUSANDS, CRect(0, 0, 0, 0), host, m_owner.GetID()))
        return FALSE;
    SetBuddy(&edit);
    SetRange32(minimum, maximum);
    return TRUE;
}

BOOL CZynRibbonEditSpinButton::PreTranslateMessage(MSG* msg)
{
    // These buttons cover a part of the box, so the element wouldn't notice the mouse there
    // without being told.
    if (msg->message == WM_MOUSEMOVE)
        m_owner.OnMoveInWindow();
    else if (msg->message == WM_MOUSELEAVE)
        GetParent()->SendMessage(WM_MOUSELEAVE);
    return CZynSpinButtonCtrl::PreTranslateMessage(msg);
}

void CZynRibbonEditSpinButton::OnDraw(CDC* dc)
{
    // Fetched at each drawing, since it changes with the highlight. The element's edit must exist
    // as long as these buttons can be drawn.
    backColor = m_owner.m_pEdit->GetGround();
    CZynSpinButtonCtrl::OnDraw(dc);
}

// The text follows once this has returned.
void CZynRibbonEditSpinButton::OnStep(NMHDR* header, LRESULT* result)
{
    // UDN_DELTAPOS comes before the change: on a step from 5 to 6 the edit still says "5" here and
    // "6" when the posted message arrives. OnSpin may destroy this object, so the handle is kept;
    // posting to a dead one merely fails.
    const HWND window = m_hWnd;
    *result = 0;
    m_owner.OnSpin(reinterpret_cast<NMUPDOWN*>(header));
    ::PostMessageW(window, SteppedMessage, 0, 0);
}

LRESULT CZynRibbonEditSpinButton::OnStepped(WPARAM, LPARAM)
{
    CString text;
    if (CWnd* edit = GetBuddy())
        edit->GetWindowText(text);
    // Stored first, so that a handler that asks GetEditText finds the new number. No member is
    // used after Commit, which may remove the element.
    m_owner.m_strEditText = text;
    m_owner.Commit(CZynRibbonEdit::SpinStep);
    return 0;
}

// --- The button that empties the text

BEGIN_MESSAGE_MAP(CZynRibbonEditClearButton, CZynButton)
ON_CONTROL_REFLECT(BN_CLICKED, &CZynRibbonEditClearButton::OnClicked)
END_MESSAGE_MAP()

BOOL CZynRibbonEditClearButton::CreateIn(CWnd* host)
{
    // The id stands for no command; the click is reflected back to OnClicked.
    return Create(nullptr, WS_CHILD | BS_PUSHBUTTON, CRect(0, 0, 0, 0), host, UINT(-1));
}

// It lies flat in the box.
BOOL CZynRibbonEditClearButton::PreTranslateMessage(MSG* msg)
{
    if (msg->message == WM_MOUSEMOVE)
        m_owner.OnMoveInWindow();
    return CZynButton::PreTranslateMessage(msg);
}

void CZynRibbonEditClearButton::OnDraw(CDC* dc, CRect rect, UINT)
{
    CZynVisualManager& theme = *CZynVisualManager::GetInstance();
    const COLORREF back = theme.GetRibbonEditBackColor(nullptr, m_owner.IsHighlighted(), FALSE, !IsWindowEnabled());
    dc->FillSolidRect(rect, back);
    // Without the mouse over it or a press, only the glyph shows on the ground of the box.
    if (hot || IsPressed())
        theme.DrawRibbonHostedButton(dc, this, rect);
    CZynDpiContextScope dpi(this);
    CZynGlyphImages::DrawCentered(dc, CZynGlyphImages::Close, rect, CZynGlyphImages::VariantForBackground(back));
}

void CZynRibbonEditClearButton::OnClicked()
{
    const WeakRef<CZynRibbonEdit> owner(&m_owner);
    // The focus goes back to the edit before the text is emptied, so the user can type on at once.
    // Its handlers may remove the element, which is why the reference isn't used again.
    owner->OnSetFocus(TRUE);
    if (owner)
        owner->TakeText(CString());
}
