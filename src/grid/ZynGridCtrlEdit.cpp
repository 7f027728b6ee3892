// Editing in place as the grid sees it: when it begins, how it ends, what becomes of a text that is refused.

#include "controls/ZynMaskEdit.h"
#include "core/ZynCommonTools.h"
#include "core/ZynWindowGuard.h"
#include "grid/ZynGridCtrl.h"
#include "grid/ZynGridView.h"

BOOL CZynGridCtrl::EditItem(CZynGridRow* row, LPPOINT point)
{
    const HWND hwnd = m_hWnd;
    const WeakRef<CZynGridRow> target = row;
    ClearEndEditReason();
    if (!hwnd || !row || !EndEditItem(TRUE) || !LivesAs(hwnd) || !target)
        return FALSE;
    m_edit.interrupted = std::nullopt;
    m_edit.firstValue = std::nullopt;
    if (!row->GetItemCount() || !row->OnClickValue(point) || !LivesAs(hwnd) || !target)
        return FALSE;
    row->RedrawRow();
    return TRUE;
}

static BOOL IsLeftByUser(DWORD endReason)
{
    return endReason && endReason != ZynGridEndBySelection && endReason != ZynGridEndByLayout &&
           endReason != ZynGridEndByScrolling;
}

// The user scrolls, or the program adds or sorts rows, or reads them: nobody has left the cell.
static BOOL IsPause(DWORD endReason)
{
    return !endReason || endReason == ZynGridEndByLayout || endReason == ZynGridEndByScrolling;
}

// What was typed is taken or dropped. A text that is refused stays in its editor, and nothing has ended.
BOOL CZynGridCtrl::EndEditItem(BOOL accept)
{
    if (m_edit.ending)
        return TRUE;
    if (!m_refs.editedItem) {
        ClearEndEditReason();
        return TRUE;
    }
    const HWND hwnd = m_hWnd;
    const DWORD reason = m_edit.endReason;
    m_edit.interrupted = IsPause(reason) ? GetTyping() : std::nullopt;
    if (m_edit.interrupted)
        m_edit.interrupted->waits = TRUE;
    m_edit.ending = TRUE;
    const BOOL accepted = !accept || m_refs.editedItem->GetRow()->UpdateEditedValue();
    if (!LivesAs(hwnd))
        return TRUE;
    if (!accepted && m_refs.editedItem && IsLeftByUser(m_edit.endReason)) {
        EnsureVisible(m_refs.editedItem->GetRow()); // or nothing would tell what keeps him here
        if (!LivesAs(hwnd))
            return TRUE;
    }
    if (accepted && m_refs.editedItem) { // else the owner has removed its row
        const HWND focus = ::GetFocus();
        const BOOL hadFocus = ::IsChild(hwnd, focus);
        m_refs.editedItem->GetRow()->OnEndEdit();
        if (!LivesAs(hwnd))
            return TRUE;
        m_refs.editedItem = nullptr;
        if (hadFocus || (focus && !::IsWindow(focus))) // a calendar that was open has gone with its editor
            SetFocus();
        if (!LivesAs(hwnd))
            return TRUE;
    }
    m_edit.ending = FALSE;
    ClearEndEditReason();
    if (accepted)
        ClearBeginEditReason();
    if (!accepted)
        m_edit.interrupted = std::nullopt;
    else if (m_edit.interrupted)
        WaitForNextKey(accept, reason);
    CWnd* refused = accepted || !m_refs.editedItem ? nullptr : m_refs.editedItem->GetInPlaceWnd();
    if (refused && ::GetFocus() == hwnd) // after a message that said why
        refused->SetFocus();
    return accepted;
}

BOOL CZynGridCtrl::IsEditing()
{
    return m_refs.editedItem != nullptr;
}

void CZynGridCtrl::ClickCurItemButton(CPoint point)
{
    if (m_refs.editedItem)
        m_refs.editedItem->OnClickButton(point);
}

// An editor that can't be closed goes with its cell, and out of sight with it.
void CZynGridCtrl::RepositionInplaceEditor()
{
    CZynGridItem* item = m_refs.editedItem;
    CWnd* edit = item ? item->GetInPlaceWnd() : nullptr;
    if (!edit || !edit->m_hWnd)
        return;
    CRect editRect(0, 0, 0, 0), spinRect(0, 0, 0, 0);
    item->CalcEditRects(editRect, spinRect);
    const CRect& area = m_areas.rows;
    const BOOL seen = editRect.top >= area.top && editRect.bottom <= area.bottom && editRect.left < editRect.right;
    const auto place = [seen](CWnd* wnd, const CRect& rect) {
        wnd->SetWindowPos(nullptr, rect.left, rect.top, rect.Width(), rect.Height(),
                          SWP_NOACTIVATE | SWP_NOZORDER | SWP_NOCOPYBITS | // the rows have moved over its picture
                              (seen ? SWP_SHOWWINDOW : SWP_HIDEWINDOW));
    };
    CRect before, list;
    edit->GetWindowRect(&before);
    ScreenToClient(&before);
    place(edit, editRect);
    if (CWnd* combo = item->GetInPlaceCombo()) {
        combo->GetWindowRect(&list);
        ScreenToClient(&list);
        list.OffsetRect(editRect.TopLeft() - before.TopLeft());
        combo->SetWindowPos(nullptr, list.left, list.top, 0, 0, SWP_NOSIZE | SWP_NOACTIVATE | SWP_NOZORDER);
    }
    if (CWnd* spin = item->GetInPlaceSpin())
        place(spin, spinRect);
}

// --- Keys that begin and end it

BOOL CZynGridCtrl::IsShiftDown() const
{
    return !m_bIgnoreShift && ::GetKeyState(VK_SHIFT) < 0;
}

BOOL CZynGridCtrl::IsCtrlDown() const
{
    return !m_bIgnoreCtrl && ::GetKeyState(VK_CONTROL) < 0;
}

BOOL CZynGridCtrl::IsNonEditKey(UINT key, UINT, UINT)
{
    return (key == 0x29 && IsCtrlDown()) || (key == VK_SPACE && (IsShiftDown() || IsCtrlDown()));
}

BOOL CZynGridCtrl::CanBeginEditByKey(UINT key, UINT repeat, UINT flags)
{
    return !IsNonEditKey(key, repeat, flags) && key != VK_ESCAPE && key != VK_TAB;
}

BOOL CZynGridCtrl::IsEndEditKey(UINT key, UINT, UINT)
{
    return key == VK_ESCAPE || key == VK_F4 || (key == VK_RETURN && !IsShiftDown() && !IsCtrlDown());
}

DWORD CZynGridCtrl::GetEndEditReason(UINT key)
{
    switch (key) {
    case VK_TAB: return ZynGridEndByTab;
    case VK_RETURN: return ZynGridEndByEnter;
    case VK_LEFT: return ZynGridEndByLeft;
    case VK_RIGHT: return ZynGridEndByRight;
    case VK_UP: return ZynGridEndByUp;
    case VK_DOWN: return ZynGridEndByDown;
    case VK_HOME: return ZynGridEndByHome;
    case VK_END: return ZynGridEndByEnd;
    default: return 0;
    }
}

// Ctrl+Tab leads to the next document or page: what is typed then must not land in the old one.
static BOOL IsCtrlTabOfParents(CWnd* window)
{
    while (window && !window->IsKindOf(RUNTIME_CLASS(CMDIFrameWnd)) && !window->IsKindOf(RUNTIME_CLASS(CPropertySheet)))
        window = window->GetParent();
    return window != nullptr;
}

// A key in an open editor. TRUE: it isn't the editor's any more.
BOOL CZynGridCtrl::OnInplaceEditKeyDown(CZynGridRow* row, MSG* msg)
{
    const HWND hwnd = m_hWnd;
    const UINT key = UINT(msg->wParam);
    CZynGridItem* item = m_refs.editedItem;
    if (!item || item->GetRow() != row)
        return FALSE;
    if (item->OnEditKey(key))
        return TRUE;
    if (key == VK_TAB && IsCtrlDown() && IsCtrlTabOfParents(this))
        return FALSE;
    BOOL listOpen = item->IsComboDroppedDown();
    if (key == VK_ESCAPE && listOpen)
        return FALSE; // closes the list first
    if (key == VK_ESCAPE) {
        CancelEdit();
        return TRUE;
    }
    if (listOpen && (key == VK_RETURN || (key == VK_TAB && item->GetInPlaceCombo()))) { // takes what the list has
        const WeakRef<CZynGridRow> target = row;
        row->OnSelectCombo();
        if (CWnd* combo = target ? row->GetInPlaceCombo() : nullptr)
            combo->SendMessage(CB_SHOWDROPDOWN, FALSE);
        if (key == VK_RETURN || !LivesAs(hwnd) || !target || m_refs.editedItem != item)
            return TRUE;
        listOpen = FALSE; // Tab goes on to the next cell
    }
    if (key == VK_F4 && !IsCtrlDown() && IsEndEditKey(key, 0, 0)) { // with Ctrl it closes the document
        if (!listOpen)
            item->OpenList();
        return TRUE;
    }
    // An editor that takes no text leaves the arrows to the grid.
    const DWORD reason = GetEndEditReason(key);
    const BOOL readOnly = (item->GetInPlaceWnd()->GetStyle() & ES_READONLY) != 0;
    if (!reason || listOpen || (key != VK_TAB && !readOnly && !IsEndEditKey(key, 0, 0))) {
        // A new line: dialogs and panes would take Enter.
        CWnd* edit = item->GetInPlaceWnd();
        if (key == VK_RETURN && !IsCtrlDown() && msg->hwnd == edit->m_hWnd && (edit->GetStyle() & ES_MULTILINE)) {
            edit->SendMessage(WM_CHAR, VK_RETURN);
            return TRUE;
        }
        // Frames have commands for the same keys.
        return !listOpen && msg->hwnd == item->GetInPlaceWnd()->m_hWnd && ProcessInPlaceEditKey(key);
    }
    SetEndEditReason(reason, IsShiftDown(), IsCtrlDown());
    const DWORD direction = GetMoveDirection(m_edit.endReason);
    if (!EndEditItem(TRUE)) {
        ::MessageBeep(UINT(-1));
        return TRUE;
    }
    if (!LivesAs(hwnd))
        return TRUE;
    SetFocus();
    if (direction && LivesAs(hwnd))
        MoveSelectionByFlags(direction);
    return TRUE;
}

BOOL CZynGridCtrl::ProcessInPlaceEditKey(UINT key)
{
    CZynGridItem* item = m_refs.editedItem;
    CWnd* edit = item ? item->GetInPlaceWnd() : nullptr;
    if (!edit || (key == 'Z' && !edit->SendMessage(EM_CANUNDO)))
        return FALSE; // what was chosen from a list is for the document to undo
    return CZynCommonTools::ProcessEditKey(edit, key, item->IsAllowEdit());
}

// --- Text and reasons

DWORD CZynGridCtrl::GetEditSelectionMode(CZynGridItem*, DWORD reason)
{
    return reason & 0x80010 ? SelectAllText : 0;
}

void CZynGridCtrl::SetEditSelection(DWORD mode)
{
    CWnd* edit = m_refs.editedItem ? m_refs.editedItem->GetInPlaceWnd() : nullptr;
    if (!edit || !edit->IsKindOf(RUNTIME_CLASS(CEdit)))
        return;
    const auto* masked = DYNAMIC_DOWNCAST(CZynMaskEdit, edit);
    const int length = masked ? masked->GetInputEnd() : edit->GetWindowTextLength();
    switch (mode) {
    case SelectAllText: edit->SendMessage(EM_SETSEL, 0, -1); break;
    case CaretAtStart: edit->SendMessage(EM_SETSEL, 0, 0); break;
    case CaretAtEnd:
        edit->SendMessage(EM_SETSEL, WPARAM(length), length);
        edit->SendMessage(EM_SCROLLCARET); // the end of a text that is longer than its cell
        break;
    }
}

void CZynGridCtrl::ClearItemValue(CZynGridItem* item)
{
    item->IsValueEqual(COleVariant(u""));
}

static DWORD WithKeys(DWORD reason, BOOL shift, BOOL ctrl)
{
    return reason | (shift ? DWORD(ZynGridWithShift) : 0) | (ctrl ? DWORD(ZynGridWithCtrl) : 0);
}

void CZynGridCtrl::SetBeginEditReason(DWORD reason, BOOL shift, BOOL ctrl)
{
    m_edit.beginReason = WithKeys(reason, shift, ctrl);
}

BOOL CZynGridCtrl::SetEndEditReason(DWORD reason, BOOL shift, BOOL ctrl)
{
    if (m_edit.endReason || !m_refs.editedItem)
        return FALSE;
    m_edit.endReason = WithKeys(reason, shift, ctrl);
    return TRUE;
}

// --- What the editors tell

void CZynGridCtrl::OnComboSelEndOk()
{
    if (m_refs.editedItem)
        m_refs.editedItem->GetRow()->OnSelectCombo();
}

void CZynGridCtrl::OnComboCloseUp()
{
    if (m_refs.editedItem)
        m_refs.editedItem->GetRow()->OnCloseCombo();
}

// Editors have windows of their own: lists, calendars, dialogs.
static BOOL BelongsTo(HWND window, HWND grid)
{
    while (window && window != grid)
        window = ::GetParent(window);
    return window != nullptr;
}

// What was typed is refused: the user has to write something else. Of two grids that both want the focus back, and in
// a window that isn't seen any more, the text goes instead.
static void ReturnFocus(CZynGridCtrl& grid, CWnd* edit)
{
    static BOOL isReturning = FALSE;
    if (isReturning || !grid.IsWindowVisible()) {
        grid.EndEditItem(FALSE);
        return;
    }
    const CZynValueScope returning(isReturning, TRUE);
    edit->SetFocus();
}

void CZynGridCtrl::OnEditorLostFocus()
{
    const HWND newFocus = ::GetFocus();
    CZynGridItem* item = m_refs.editedItem;
    if (!item || m_edit.ending || BelongsTo(newFocus, m_hWnd))
        return;
    const HWND hwnd = m_hWnd;
    if (!item->GetRow()->ValidateEdit())
        return;
    SetEndEditReason(ZynGridEndByFocus);
    const BOOL ended = EndEditItem(TRUE);
    if (!LivesAs(hwnd))
        return;
    if (ended)
        OnKillFocus(newFocus ? CWnd::FromHandle(newFocus) : nullptr);
    else if (CWnd* edit = m_refs.editedItem ? m_refs.editedItem->GetInPlaceWnd() : nullptr)
        ReturnFocus(*this, edit);
}

void CZynGridCtrl::OnComboKillFocus()
{
    OnEditorLostFocus();
}

// Of a view, which takes the typed text when its document is saved meanwhile.
static BOOL IsLeftForOtherProgram(const CZynGridCtrl& grid)
{
    const auto* view = dynamic_cast<CZynGridView*>(grid.GetParent());
    return view && view->GetDocument() && !::GetFocus() && !::GetForegroundWindow() && grid.IsWindowVisible();
}

void CZynGridCtrl::OnEditKillFocus()
{
    CWnd* edit = m_refs.editedItem && !m_edit.ending ? m_refs.editedItem->GetInPlaceWnd() : nullptr;
    if (edit && !(edit->GetStyle() & ES_READONLY) && IsLeftForOtherProgram(*this)) {
        edit->SetFocus(); // gets it when the user comes back, who goes on typing
        return;
    }
    const HWND hwnd = m_hWnd;
    const BOOL isSaved = !::GetFocus() && ::GetForegroundWindow(); // its frame takes the focus away for a moment
    auto typing = edit && (isSaved || IsTypingInterrupted(*edit)) ? GetTyping() : std::nullopt;
    OnEditorLostFocus();
    if (isSaved && typing && typing->item)
        typing->firstValue = typing->item->GetValue(); // so Escape keeps it
    if (LivesAs(hwnd))
        GoOnWhenBack(typing);
}

void CZynGridCtrl::OnDateTimeKillFocus()
{
    OnEditKillFocus();
}

void CZynGridCtrl::OnDatePicked()
{
    const CZynWindowValueScope byUser(this, m_edit.byUser, TRUE); // his next key is for the cell, not for its editor
    const CWnd* edit = m_refs.editedItem ? m_refs.editedItem->GetInPlaceWnd() : nullptr;
    if (edit && edit->m_hWnd == HWND(GetCurrentMessage()->lParam))
        EndEditItem(TRUE);
}
