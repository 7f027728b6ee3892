// Rows under rows.

#include <algorithm>
#include <optional>
#include <utility>

#include "grid/ZynGridCtrl.h"

void CZynGridRow::ChangeDescendants(int count)
{
    // The row itself and all those above it count what stands below them. HasNextSibling skips a
    // branch by this number, so it has to be right after each change to the tree.
    for (CZynGridRow* row = this; row && count; row = row->m_pParent)
        row->m_nDescendants += count;
}

BOOL CZynGridRow::InsertSubItem(CZynGridRow* row, CZynGridRow* after, BOOL redraw, BOOL first)
{
    // A row stands under one other, and not under itself.
    if (!m_bGroup || !row || row == this || row->m_pParent || IsSubItemOf(row))
        return FALSE;
    // The sub-row that is to stand before the new one: the given one, or the one that it is under.
    while (after && after->m_pParent != this)
        after = after->m_pParent;
    // Behind a given sub-row, or else at the front or the end. The last sub-row is compared first,
    // so that adding behind it needs no search.
    auto place = first ? m_subRows.begin() : m_subRows.end();
    if (after && (m_subRows.empty() || m_subRows.back() != after))
        place = std::ranges::find(m_subRows, after) + 1;
    else if (after)
        place = m_subRows.end();

    // The grid's list comes first: if it refuses the row, nothing in the tree has been touched
    // yet. With this row at 4 and three descendants, a new last sub-row goes to 8, a first one to
    // 5.
    if (m_pGrid) {
        const CZynGridRowList& rows = m_pGrid->m_rows;
        const int own = rows.Find(this);
        const int position = after ? rows.GetSubtreeEnd(rows.Find(after)) : first ? own + 1 : rows.GetSubtreeEnd(own);
        if (own >= 0 && m_pGrid->InsertRowAt(position, row, redraw) < 0)
            return FALSE;
    }
    m_subRows.insert(place, row);
    row->m_pParent = this;
    row->SetOwnerGrid(m_pGrid);
    // The new row may bring a branch of its own: with two descendants it adds 3 here and to each
    // row above.
    ChangeDescendants(1 + row->m_nDescendants);
    m_bReloadSubItems = FALSE;
    return TRUE;
}

CZynGridRow* CZynGridRow::GetSubItem(int position) const
{
    return position >= 0 && position < int(m_subRows.size()) ? m_subRows[size_t(position)] : nullptr;
}

CZynGridRow* CZynGridRow::GetSubItemAt(int number, BOOL recursive) const
{
    if (!recursive)
        return GetSubItem(number);
    int total = 0;
    for (CZynGridRow* subRow : m_subRows) {
        total += 1 + subRow->m_nDescendants;
        if (total >= number)
            return subRow;
    }
    return m_subRows.empty() ? nullptr : m_subRows.back();
}

void CZynGridRow::GetSubItems(CZynGridRowPtrList& rows, BOOL recursive) const
{
    // Each row comes right before its own branch, as in the grid's list.
    for (CZynGridRow* subRow : m_subRows) {
        rows.AddTail(subRow);
        if (recursive)
            subRow->GetSubItems(rows, TRUE);
    }
}

BOOL CZynGridRow::IsSubItemOf(const CZynGridRow* row) const
{
    for (const CZynGridRow* parent = GetParentRow(); parent; parent = parent->GetParentRow())
        if (parent == row)
            return TRUE;
    return FALSE;
}

BOOL CZynGridRow::IsParentOf(const CZynGridRow* row) const
{
    return row && row->IsSubItemOf(this);
}

CZynGridRow* CZynGridRow::FindSubItemByData(DWORD_PTR data) const
{
    // Searches each branch to its end before the next sub-row, so the topmost of several matches
    // is found.
    for (CZynGridRow* subRow : m_subRows) {
        if (subRow->m_dwData == data)
            return subRow;
        if (CZynGridRow* found = subRow->FindSubItemByData(data))
            return found;
    }
    return nullptr;
}

CZynGridRow* CZynGridRow::FindSubItemById(int index) const
{
    for (CZynGridRow* subRow : m_subRows) {
        if (subRow->m_nIndex == index)
            return subRow;
        if (CZynGridRow* found = subRow->FindSubItemById(index))
            return found;
    }
    return nullptr;
}

// As the rows are displayed, where groups take the place of the tree.
BOOL CZynGridRow::HasNextSibling(BOOL visibleOnly) const
{
    if (!m_pGrid || m_nLaidOut < 0)
        return FALSE;
    // Skips the row's own branch: laid out at 5 with three descendants, the next one to look at is
    // 9. While groups are active, only a group row has a branch to skip.
    const int under = m_pGrid->IsGroupActive() && !IsAutoGroup() ? 0 : m_nDescendants;
    int next = m_nLaidOut + 1 + under;
    if (visibleOnly) {
        const CZynGridRowLayout& layout = m_pGrid->GetRowLayout();
        // The number of shown rows before that place is also the index of the first one shown from
        // there on.
        next = layout.GetShown(layout.GetShownCount(0, next));
    }
    const CZynGridRow* row = m_pGrid->GetRowListInUse().GetAt(next);
    return row && row->GetParentRow() == GetParentRow();
}

BOOL CZynGridRow::HasUnfilteredSubItems()
{
    return std::ranges::any_of(m_subRows, [](CZynGridRow* subRow) { return !subRow->IsFilteredOut(); });
}

BOOL CZynGridRow::AreAllParentsExpanded() const
{
    for (const CZynGridRow* parent = GetParentRow(); parent; parent = parent->GetParentRow())
        if (!parent->m_bExpanded)
            return FALSE;
    return TRUE;
}

int CZynGridRow::GetHierarchyLevel()
{
    int level = 0;
    for (const CZynGridRow* parent = GetParentRow(); parent; parent = parent->GetParentRow())
        ++level;
    return level;
}

// --- Expanding

void CZynGridRow::SetSubItemsOnDemand(BOOL on)
{
    m_bSubItemsOnDemand = on;
    // Rows that are there already aren't asked for again.
    m_bReloadSubItems = on && m_subRows.empty();
    if (!on)
        return;
    // InsertSubItem takes rows only under a group. An empty row is closed as well, because Expand
    // does nothing for one that is open already.
    m_bGroup = TRUE;
    if (m_subRows.empty())
        m_bExpanded = FALSE;
}

void CZynGridRow::LoadSubItems()
{
    const BOOL selected = IsSelectedOrCurrent();
    // The handler may delete this row, so self is tested before any member is touched again.
    const WeakRef<CZynGridRow> self = this;
    m_pGrid->OnLoadSubItems(this);
    if (!self || m_subRows.empty())
        return;
    if (m_pGrid->HasRowCheckBoxes()) {
        // A checked row hands its state down to the new rows. Otherwise they decide, and this row
        // and those above are worked out from them.
        if (m_nCheck == 1)
            SetSubItemsCheck(1, TRUE);
        else
            m_subRows.front()->UpdateParentsCheck(TRUE);
    }
    m_pGrid->AdjustLayout(); // new rows end the selection
    if (self && selected)
        m_pGrid->SelectRow(this);
}

void CZynGridRow::UnloadSubItems()
{
    const BOOL selected = IsSelectedOrCurrent();
    const WeakRef<CZynGridRow> self = this;
    // A copy is passed, since the row's own list changes while they are removed.
    m_pGrid->RemoveRows(std::vector(m_subRows), FALSE);
    if (!self)
        return;
    if (m_pGrid->HasRowCheckBoxes())
        m_nCheck = 0;
    // The next Expand loads them anew.
    m_bReloadSubItems = TRUE;
    m_pGrid->AdjustLayout();
    if (self && selected)
        m_pGrid->SelectRow(this);
}

void CZynGridRow::Expand(BOOL expand)
{
    // Compared as true or false, since a BOOL may hold any number.
    if (!m_bExpanded == !expand)
        return;
    std::optional<CWaitCursor> waiting;
    if (!m_pGrid || m_pGrid->m_bWaitCursor)
        waiting.emplace();
    const WeakRef<CZynGridRow> self = this;
    if (expand && m_bReloadSubItems && m_subRows.empty() && m_pGrid)
        LoadSubItems();
    // Without sub-rows there is nothing to open, even after loading, and the state stays as it
    // was.
    if (!self || m_subRows.empty())
        return;
    // Cleared before UnloadSubItems, which sets it again.
    m_bReloadSubItems = FALSE;
    OnExpand(expand);
    if (!self)
        return;
    m_bExpanded = expand;
    if (!m_pGrid)
        return;
    // Closing a row that loads on demand drops its sub-rows. UnloadSubItems lays out the grid
    // itself.
    if (!expand && m_bSubItemsOnDemand)
        UnloadSubItems();
    else if (m_pGrid->m_hWnd)
        m_pGrid->AdjustLayout();
}

// --- Check boxes

BOOL CZynGridRow::SetCheck(int state)
{
    if (!m_pGrid || !m_pGrid->HasRowCheckBoxes())
        return FALSE;
    // Redrawn only on a change; the result is TRUE either way.
    if (std::exchange(m_nCheck, state) != state)
        RedrawRow();
    return TRUE;
}

void CZynGridRow::ToggleCheck()
{
    if (!m_pGrid)
        m_nCheck = !m_nCheck;
    else if (HasCheckBox())
        m_nCheck = m_pGrid->GetNextCheckState(m_nCheck);
    RedrawRow();
}

void CZynGridRow::SetSubItemsCheck(int state, BOOL recursive)
{
    for (CZynGridRow* subRow : m_subRows) {
        subRow->SetCheck(state);
        if (recursive)
            subRow->SetSubItemsCheck(state, TRUE);
    }
}

void CZynGridRow::UpdateParentsCheck(BOOL allowMixed)
{
    // Goes from the nearest parent upwards, since each state is worked out from sub-rows that must
    // be up to date by then.
    for (CZynGridRow* parent = m_pParent; parent && m_pGrid; parent = parent->m_pParent)
        parent->SetCheck(m_pGrid->CalcCombinedCheckState(parent->m_subRows, allowMixed));
}
