// What the row passes on to its items: mouse, editing.

#include "core/ZynMessages.h"
#include "grid/ZynGridCtrl.h"

// --- Editing

BOOL CZynGridRow::OnClickValue(LPPOINT point)
{
    if (!ShowsItems() || !m_pGrid || !m_pGrid->IsEditEnabled())
        return FALSE;
    if (point) {
        int column = -1;
        CZynGridItem* item = nullptr;
        // If the point misses the row, its merged cells are asked one by one and the first that
        // contains the point is taken.
        if (!HitTest(*point, column, item, nullptr)) // a block of cells goes on below its row
            for (CZynGridItem* candidate : m_items)
                if (!item && candidate->GetMerged())
                    item = candidate->HitTest(*point, nullptr);
        return item && item->CanBeEdited() && OpenEditor(*item, point);
    }
    // Without a point the grid's current item in this row is edited. If there is none, the row's
    // first item gets selected and is used.
    CZynGridItem* item = GetMainItem(m_pGrid->GetCurSelItem(this));
    if (!item)
        item = m_pGrid->SelectRowFirstItem(this);
    // A VT_BOOL value passes even where the item doesn't allow editing, so it can still be reached
    // from here.
    if (!item || !item->CanBeEdited() || (!item->GetAllowEdit() && item->GetValue().vt != VT_BOOL))
        return FALSE;
    return OpenEditor(*item, nullptr);
}

// A block of cells is edited in its first row, whichever of them was meant.
BOOL CZynGridRow::OpenEditor(CZynGridItem& item, LPPOINT point)
{
    // OnEdit can run code that removes the row, hence the weak reference. The state goes to the
    // item's row, which needn't be this one when a merged cell is meant.
    const WeakRef<CZynGridRow> row = item.GetRow();
    const BOOL editing = item.OnEdit(point);
    if (!row)
        return FALSE;
    row->m_bEditing = editing;
    row->m_nEditState = NothingPending;
    return editing;
}

BOOL CZynGridRow::UpdateEditedValue()
{
    const WeakRef<CZynGridRow> self = this;
    for (CZynGridItem* item : m_items)
        if (item->GetInPlaceWnd()) {
            // A refused value leaves the editing state as it was. After an accepted one the row
            // may be gone, so m_nEditState is written only if it still exists.
            if (!item->OnUpdateValue())
                return FALSE;
            if (self)
                m_nEditState = Accepted;
            return TRUE;
        }
    // With no editor open there is no text to take over; the grid is told of a change to its
    // current item if that is in this row.
    CZynGridItem* item = m_pGrid ? m_pGrid->GetCurSelItem(this) : nullptr;
    if (item && item->GetRow() == this)
        m_pGrid->OnItemChanged(item, m_nIndex, item->GetColumn());
    return TRUE;
}

BOOL CZynGridRow::OnEndEdit()
{
    // The flag is cleared before any item is told, so a nested call finds nothing left to end.
    const BOOL editing = std::exchange(m_bEditing, FALSE);
    const WeakRef<CZynGridRow> self = this;
    // An item that ends its editing may remove the row or change its items. The row is therefore
    // checked before m_items is touched in each round, and an index is used as iterators could
    // become invalid.
    for (size_t i = 0; editing && self && i < m_items.size(); ++i)
        if (m_items[i]->IsEditing() || m_items[i]->GetInPlaceWnd())
            m_items[i]->OnEndEdit();
    return TRUE;
}

// Whether a text stands in an editor that its item hasn't got.
BOOL CZynGridRow::OnUpdateValue()
{
    // Texts are compared only in a state such as Accepted. The first difference sets
    // NothingPending, and later calls then return TRUE without looking at the editors again.
    if (m_nEditState == NothingPending)
        return TRUE;
    if (m_nEditState == Cancelled || !m_bEditing)
        return FALSE;
    for (CZynGridItem* item : m_items) {
        CString text;
        if (!item->GetInPlaceWnd())
            continue;
        item->GetInPlaceWnd()->GetWindowText(text);
        if (text != item->FormatItem()) {
            m_nEditState = NothingPending;
            return TRUE;
        }
    }
    return FALSE;
}

CZynGridItem* CZynGridRow::GetCurrentItem() const
{
    // During editing the edited item counts, which can differ from the selected one. An item of
    // another row gives null, and the callers below then treat this row as having nothing to do.
    CZynGridItem* item = !m_pGrid               ? nullptr
                         : m_pGrid->IsEditing() ? m_pGrid->m_refs.editedItem
                                                : m_pGrid->GetCurSelItem();
    return item && item->GetRow() == this ? item : nullptr;
}

BOOL CZynGridRow::CanEndEdit(CWnd* newFocus)
{
    CZynGridItem* item = GetCurrentItem();
    return !item || item->OnKillFocus(newFocus);
}

BOOL CZynGridRow::ValidateEdit()
{
    CZynGridItem* item = GetCurrentItem();
    return !item || !item->GetInPlaceWnd() || item->OnEditKillFocus();
}

void CZynGridRow::OnSelectCombo()
{
    CZynGridItem* item = GetCurrentItem();
    if (item && item->GetInPlaceCombo())
        item->OnSelectComboText();
}

void CZynGridRow::OnCloseCombo()
{
    if (CZynGridItem* item = GetCurrentItem())
        item->OnCloseCombo();
}

BOOL CZynGridRow::OnEditChanged(UINT ch)
{
    CZynGridItem* item = GetCurrentItem();
    return item && item->OnUpdateInPlaceText(ch);
}

template <class Get>
static CWnd* FirstWnd(const std::vector<CZynGridItem*>& items, Get get)
{
    // A window object whose handle is gone doesn't count, and the search goes on to the next item.
    for (const CZynGridItem* item : items)
        if (CWnd* wnd = get(item); wnd && wnd->m_hWnd)
            return wnd;
    return nullptr;
}

CWnd* CZynGridRow::GetInPlaceWnd() const
{
    return m_bEditing ? FirstWnd(m_items, [](const CZynGridItem* item) { return item->GetInPlaceWnd(); }) : nullptr;
}

CWnd* CZynGridRow::GetInPlaceCombo() const
{
    return m_bEditing ? FirstWnd(m_items, [](const CZynGridItem* item) { return item->GetInPlaceCombo(); }) : nullptr;
}

CWnd* CZynGridRow::GetInPlaceSpin() const
{
    return m_bEditing ? FirstWnd(m_items, [](const CZynGridItem* item) { return item->GetInPlaceSpin(); }) : nullptr;
}

// --- Mouse

CZynGridItem* CZynGridRow::RelayMouseMessage(UINT message, CPoint point)
{
    int column = -1;
    CZynGridItem* item = nullptr;
    // The result isn't needed: after a miss the item is still null.
    HitTest(point, column, item, nullptr);
    return item && item->RelayMouseMessage(message, point) ? item : nullptr;
}

BOOL CZynGridRow::OnDblClk(CPoint point)
{
    int column = -1;
    CZynGridItem* item = nullptr;
    HitTest(point, column, item, nullptr);
    if (!m_pGrid)
        return FALSE;
    CZynGridCtrl& grid = *m_pGrid;
    // The handle and the item's ID are taken before the owner is called, because afterwards the
    // pointers may be stale. The window is looked up first, then the ID must still lead to the
    // same item; only then is the item used.
    const HWND hwnd = grid.m_hWnd;
    const CZynGridItemID id = item ? item->GetID() : CZynGridItemID();
    if (grid.SendToOwner(ZYLM_GRID_ITEM_DBLCLICK, 0, LPARAM(item)))
        return TRUE;
    // The owner may have removed the row, or the grid.
    return item && CWnd::FromHandlePermanent(hwnd) && grid.GetItemByID(id) == item && item->OnDblClk(point);
}

BOOL CZynGridRow::OnRightClick(CPoint point, BOOL selChanged)
{
    int column = -1;
    CZynGridItem* item = nullptr;
    // While the row is being edited there is no hit test, so the item stays null and the answer is
    // FALSE.
    if (!m_bEditing)
        HitTest(point, column, item, nullptr);
    return item && item->OnRightClick(point, selChanged);
}
