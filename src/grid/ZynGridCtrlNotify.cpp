// What the owner is told, and what follows when it doesn't take care of it.

#include "core/ZynMessages.h"
#include "core/ZynSystemInfo.h"
#include "grid/ZynGridCheckItem.h"
#include "grid/ZynGridCtrl.h"

// Carries grid events to the owner window as messages. Most are sent synchronously through
// SendToOwner, so a record on the stack lives long enough for the owner to read it; the end of an
// in-place edit is posted and needs storage that outlasts the call. For check box clicks a nonzero
// answer means the owner has dealt with it, while zero, also the result when there is no owner,
// lets the grid change the state itself.
CWnd* CZynGridCtrl::GetNotifyWnd() const
{
    return m_hWnd ? GetOwner() : nullptr;
}

LRESULT CZynGridCtrl::SendToOwner(UINT message, WPARAM wParam, LPARAM lParam)
{
    CWnd* owner = GetNotifyWnd();
    return owner && ::IsWindow(owner->m_hWnd) ? owner->SendMessage(message, wParam, lParam) : 0;
}

void CZynGridCtrl::OnItemChanged(CZynGridItem* item, int rowIndex, int column)
{
    // Accessibility clients hear of the change before the owner does, and only for a check item
    // that is the current m_refs.accItem.
    if (item && item == m_refs.accItem && DYNAMIC_DOWNCAST(CZynGridCheckItem, item))
        SystemInfo().NotifyWinEvent(EVENT_OBJECT_STATECHANGE, m_hWnd, OBJID_CLIENT, m_nAccFocus);
    CZynGridNotifyRecord record{item, rowIndex, column};
    SendToOwner(ZYLM_GRID_ITEM_CHANGED, WPARAM(GetDlgCtrlID()), LPARAM(&record));
}

void CZynGridCtrl::OnBeginInplaceEdit(CZynGridItem* item, int rowIndex, int column)
{
    CZynGridNotifyRecord record{item, rowIndex, column, m_edit.beginReason};
    SendToOwner(ZYLM_GRID_ITEM_BEGININPLACEEDIT, WPARAM(GetDlgCtrlID()), LPARAM(&record));
}

void CZynGridCtrl::OnEndInplaceEdit(CZynGridItem* item, int rowIndex, int column)
{
    // The owner reads a posted record after this method has returned, so it lives in a ring of
    // slots in the control. A slot is overwritten once the ring comes round, so the pointer is
    // good only for a while.
    CZynGridNotifyRecord& record = m_edit.posted[m_edit.nextPosted];
    m_edit.nextPosted = (m_edit.nextPosted + 1) % int(std::size(m_edit.posted));
    record = {item, rowIndex, column, m_edit.endReason};
    // The reasons may be cleared only now that endReason has been copied into the record.
    ClearBeginEditReason();
    ClearEndEditReason();
    if (CWnd* owner = GetNotifyWnd())
        owner->PostMessage(ZYLM_GRID_ITEM_ENDINPLACEEDIT, WPARAM(GetDlgCtrlID()), LPARAM(&record));
}

BOOL CZynGridCtrl::OnBeginDrag(CPoint point)
{
    // Each coordinate is cut to 16 bits, so the receiver must sign-extend them to get negative
    // values back.
    return SendToOwner(ZYLM_GRID_BEGINDRAG, WPARAM(GetDlgCtrlID()), MAKELPARAM(point.x, point.y)) != 0;
}

void CZynGridCtrl::OnColumnClick(int column)
{
    SendToOwner(ZYLM_GRID_COLUMN_CLICK, WPARAM(GetDlgCtrlID()), column);
}

BOOL CZynGridCtrl::OnRowCheckBoxClick(CZynGridRow* row)
{
    const HWND hwnd = m_hWnd;
    // Taken before the send, because the owner's handler may destroy the grid or delete the row.
    const WeakRef<CZynGridRow> target = row;
    if (SendToOwner(ZYLM_GRID_ROW_CHECKBOX_CLICK, WPARAM(GetDlgCtrlID()), LPARAM(row)))
        return TRUE;
    // Enabled is tested after the send, so a row the owner has just disabled isn't toggled.
    if (LivesAs(hwnd) && target && row->IsEnabled()) {
        row->ToggleCheck();
        const CRect rect = row->GetRect();
        RedrawWindow(&rect);
    }
    return FALSE;
}

BOOL CZynGridCtrl::OnHeaderCheckBoxClick(int column)
{
    if (SendToOwner(ZYLM_GRID_HEADERCHECKBOX_CLICK, WPARAM(GetDlgCtrlID()), column))
        return TRUE;
    if (m_hWnd)
        m_columns.SetCheckBoxState(GetNextCheckState(m_columns.GetCheckBoxState()));
    return FALSE;
}

void CZynGridCtrl::OnHeaderChanged()
{
    SendToOwner(ZYLM_GRID_HEADER_CHANGED, WPARAM(GetDlgCtrlID()), 0);
}

void CZynGridCtrl::OnHideColumnChooser()
{
    // Unlike the other messages here, this one has no control ID in wParam.
    SendToOwner(ZYLM_GRID_ON_HIDE_COLUMNCHOOSER, 0, 0);
}

void CZynGridCtrl::OnItemCommandClick(CZynGridItem* item, int rowIndex, int column, int index)
{
    // The index travels in the field that holds the reason in edit notifications.
    CZynGridNotifyRecord record{item, rowIndex, column, DWORD_PTR(index)};
    SendToOwner(ZYLM_GRID_ITEM_COMMAND_CLICK, WPARAM(GetDlgCtrlID()), LPARAM(&record));
}

void CZynGridCtrl::OnItemLinkClick(CZynGridItem* item, int link, const CString& text, const CString& target)
{
    CZynGridLinkClickRecord record{};
    record.mask = LIF_ITEMINDEX | LIF_ITEMID | LIF_URL;
    record.iLink = link;
    // lstrcpynW cuts longer text to fit and still ends it with a null.
    lstrcpynW(record.szID, text, int(std::size(record.szID)));
    lstrcpynW(record.szUrl, target, int(std::size(record.szUrl)));
    SendToOwner(ZYLM_GRID_ITEM_LINK_CLICK, WPARAM(GetDlgCtrlID()), LPARAM(&record));
}

// With images as many states as there are, but for those that stand for none and for both.
int CZynGridCtrl::GetNextCheckState(int state) const
{
    if (!m_pStateImages)
        return !state;
    const int states = m_pStateImages->GetImageCount() - !!m_bStateFirstIsEmpty - !!m_bStateLastIsMixed;
    // Four images with both flags set leave two states: 0 goes to 1, and 1 goes back to 0, as does
    // a mixed state of 2.
    return state + 1 >= states ? 0 : state + 1;
}
