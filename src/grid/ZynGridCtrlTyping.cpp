// Who types goes on where he was, whatever has closed his editor.
//
// New rows leave his cell open. All else closes it, and m_edit.interrupted keeps his text. After a message, a dialog or
// another size of the grid (GoOnWhenBack), the cell opens again by itself; after scrolling, sorting, a filter
// (PauseEdit), or a program that reads the table (EndEditItem), with his next key. Both is done by GoOnTyping. Keys
// that move, a click, or another cell that is selected mean that he has left it.

#include "grid/ZynGridCtrl.h"
#include "grid/ZynGridDateTimeItem.h"

std::optional<CZynGridCtrl::EditingState::Typing> CZynGridCtrl::GetTyping() const
{
    CZynGridItem* item = m_edit.ending || m_edit.byUser ? nullptr : m_refs.editedItem;
    CWnd* edit = item ? item->GetInPlaceWnd() : nullptr;
    if (!edit || (edit->GetStyle() & ES_READONLY))
        return std::nullopt;
    EditingState::Typing typing;
    typing.item = item;
    typing.firstValue = m_edit.firstValue ? *m_edit.firstValue : COleVariant(item->GetValue());
    typing.time = ::GetTickCount();
    if (const auto* picker = dynamic_cast<CZynGridInPlaceDateTimeCtrl*>(edit)) {
        typing.firstValue = picker->m_firstValue;
        typing.hadValue = picker->m_bHadValue;
        typing.date = picker->GetTyping();
        typing.isChanged = picker->m_bChosen; // also where what he has typed so far stood there before
    } else {
        typing.text = InterruptedTyping(*edit);
        typing.isChanged = BOOL(edit->SendMessage(EM_GETMODIFY));
    }
    return typing;
}

void CZynGridCtrl::EditingState::Typing::NoteTaken()
{
    isChanged = isChanged || item->GetValue() != firstValue;
    taken = item->FormatItem();
}

void CZynGridCtrl::GoOnWhenBack(std::optional<EditingState::Typing> typing)
{
    if (!typing || !typing->item || m_refs.editedItem)
        return;
    typing->NoteTaken();
    m_edit.interrupted = std::move(typing);
    if (::GetFocus() == m_hWnd) // else once it is here
        PostMessage(WM_COMMAND, MAKEWPARAM(EditId, TypingGoesOn), LPARAM(m_hWnd));
}

void CZynGridCtrl::WaitForNextKey(BOOL accepted, DWORD endReason)
{
    EditingState::Typing& typing = *m_edit.interrupted;
    if (!accepted)
        typing.item = nullptr;
    if (!typing.item)
        return;
    typing.NoteTaken();
    if (endReason && !typing.isChanged)
        m_edit.interrupted = std::nullopt; // it looks selected now: what is typed replaces its text
    else
        typing.firstValue = typing.item->GetValue(); // the program may have stored it: Escape keeps it
}

BOOL CZynGridCtrl::PauseEdit(DWORD endReason)
{
    const HWND hwnd = m_hWnd;
    const auto typing = GetTyping();
    SetEndEditReason(endReason);
    EndEditItem(TRUE);
    if (hwnd && !LivesAs(hwnd))
        return FALSE;
    if (typing && m_edit.interrupted)
        m_edit.interrupted->firstValue = typing->firstValue; // nobody has read what was taken
    return TRUE;
}

BOOL CZynGridCtrl::HasPausedText() const
{
    const auto& typing = m_edit.interrupted;
    return typing && typing->waits && typing->item && typing->isChanged;
}

// Half a text may not match the filters yet. Its row stays for the rest.
BOOL CZynGridCtrl::IsTypedIn(const CZynGridRow& row) const
{
    const BOOL isClosed = m_edit.ending || (HasPausedText() && ::GetFocus() == m_hWnd);
    const CZynGridItem* item = m_refs.editedItem;
    if (isClosed)
        item = m_edit.interrupted ? m_edit.interrupted->item.Get() : nullptr;
    return item && item->GetRow() == &row;
}

// The row that he typed in was made anew, and is selected again.
void CZynGridCtrl::FindPausedText()
{
    CZynGridItem* item = m_refs.currentItem;
    auto& typing = m_edit.interrupted;
    if (!item || !typing || typing->item || typing->taken.IsEmpty() || item->FormatItem() != typing->taken)
        return;
    typing->item = item;
    if (std::exchange(item->GetRow()->m_bFiltered, FALSE)) // with half its text
        PostLayout();
}

BOOL CZynGridCtrl::GoOnTyping()
{
    if (!m_edit.interrupted || ::GetFocus() != m_hWnd) // the next message has come up
        return FALSE;
    const WeakRef<CZynGridItem> item = m_edit.interrupted->item;
    if (!item || GetItemByID(item->GetID()) != item || !IsRowShown(item->GetRow()) ||
        item->FormatItem() != m_edit.interrupted->taken) {
        m_edit.interrupted->waits = TRUE; // the rest of the text belongs into no other cell
        return FALSE;
    }
    const auto typing = m_edit.interrupted;
    const HWND hwnd = m_hWnd;
    const auto drop = [&] {
        if (LivesAs(hwnd))
            m_edit.interrupted = std::nullopt;
        return FALSE;
    };
    if (GetCurSelItemID().IsNull()) // new rows clear the selection
        SetCurSel(item->GetID(), SM_SINGLE | SM_SELECT);
    if (!LivesAs(hwnd) || !item)
        return drop();
    if (GetCurSelItem() != item && !(IsTreeLike() && GetCurSelRow() == item->GetRow())) // there, rows are selected
        return drop();
    if (typing->waits)
        EnsureVisible(item->GetRow());
    if (!LivesAs(hwnd) || !item || !EditItem(item->GetRow()) || !LivesAs(hwnd) || !item || m_refs.editedItem != item)
        return drop();
    m_edit.firstValue = typing->firstValue;
    CWnd* edit = item->GetInPlaceWnd();
    if (auto* picker = dynamic_cast<CZynGridInPlaceDateTimeCtrl*>(edit)) {
        picker->m_firstValue = typing->firstValue;
        picker->m_bHadValue = typing->hadValue;
        picker->GoOnTyping(typing->date);
    } else if (edit) {
        typing->text.GoOnIn(*edit);
    }
    return LivesAs(hwnd) && item && m_refs.editedItem == item && item->GetInPlaceWnd();
}

BOOL CZynGridCtrl::GoOnTyping(UINT ch)
{
    if (!GoOnTyping())
        return FALSE;
    CZynGridItem* item = m_refs.editedItem;
    if (dynamic_cast<CZynDateTimeCtrl*>(item->GetInPlaceWnd()))
        item->OnUpdateInPlaceText(ch);
    else
        item->GetInPlaceWnd()->SendMessage(WM_CHAR, ch);
    return TRUE;
}

// What was taken in between goes back as well.
void CZynGridCtrl::CancelEdit()
{
    SetEndEditReason(ZynGridEndByEscape);
    const HWND hwnd = m_hWnd;
    const WeakRef<CZynGridItem> item = m_refs.editedItem;
    const COleVariant first = m_edit.firstValue ? *m_edit.firstValue : COleVariant(item->GetValue());
    if (item->GetValue() == first) {
        EndEditItem(FALSE);
        return;
    }
    const BOOL isText = first.vt == VT_BSTR; // which owners may take from the editor, as those of trees do
    if (isText)
        item->GetInPlaceWnd()->SetWindowText(first.bstrVal);
    if (!EndEditItem(isText) && LivesAs(hwnd))
        EndEditItem(FALSE);
    if (!LivesAs(hwnd) || !item || item->GetValue() == first)
        return;
    item->SetValue(first);
    item->OnItemChanged();
}
