// Rows with a value in common stand under a row of the grid's own, one level for each column that is grouped by.

#include <algorithm>

#include "grid/ZynGridCtrl.h"

// --- State

// Numbers change with the groups, the row doesn't.
void CZynGridCtrl::RegroupRows(BOOL keepSelection)
{
    // A weak reference, because the layout can reach the owner, who may delete the row; it is null
    // then and the selection is left alone.
    WeakRef<CZynGridRow> row = keepSelection && !m_virtual.on ? GetCurSelRow() : nullptr;
    // Group rows are made anew with the groups, so there would be no such row to come back to.
    if (row && row->IsAutoGroup())
        row = nullptr;
    const int column = GetCurSelItemID().m_nColumn;
    // Marks the rows for AdjustLayout, which brings them into their new order; until then the
    // row's index is still the old one.
    m_bRowsDirty = TRUE;
    AdjustLayout();
    if (!row)
        return;
    // If the column isn't visible now, the whole row is selected.
    SetCurSel(CZynGridItemID(row->GetIndex(), m_columns.IsColumnVisible(column) ? column : -1), SM_SELECT | SM_SINGLE);
}

int CZynGridCtrl::InsertGroupByColumn(int position, int column, BOOL keepSelection)
{
    const int result = m_columns.InsertGroupColumn(position, column);
    if (result >= 0)
        RegroupRows(keepSelection);
    return result;
}

BOOL CZynGridCtrl::RemoveGroupByColumn(int column, BOOL keepSelection)
{
    if (m_columns.RemoveGroupColumn(column))
        RegroupRows(keepSelection);
    // Also TRUE if the column wasn't grouped by; the rows are left as they are then.
    return TRUE;
}

void CZynGridCtrl::EnableGroupByBox(BOOL enable)
{
    const HWND hwnd = m_hWnd;
    EndEditItem(TRUE);
    if (hwnd && !LivesAs(hwnd))
        return;
    m_bGroupByBox = enable;
    AdjustLayout();
}

// --- The box above the header

CRect CZynGridCtrl::GetGroupByBoxArea() const
{
    if (!m_bGroupByBox || !m_hWnd)
        return CRect(0, 0, 0, 0);
    CRect rect;
    GetClientRect(&rect);
    // A grid lower than the box shows just the part that fits.
    rect.bottom = std::min(rect.bottom, rect.top + LONG(m_areas.groupByHeight));
    return rect;
}

int CZynGridCtrl::GetGroupByItemRect(int position, CRect& rect, CDC* dc)
{
    rect.SetRectEmpty();
    const int column = m_columns.GetGroupColumn(position);
    if (column < 0)
        return -1;
    CRect area = GetGroupByBoxArea();
    area.left += ScaleByDpi(9);
    area.top += ScaleByDpi(7);
    const int margin = ScaleByDpi(3);
    int left = area.left;
    int top = area.top;
    const auto boxWidth = [&](int groupColumn) {
        return dc->GetTextExtent(m_columns.GetColumnName(groupColumn)).cx + ScaleByDpi(49) + margin;
    };
    // At a scale of 1, after boxes 100 and 120 wide, the third one begins at 9 + 104 + 124 = 237
    // and 7 + 20 = 27.
    for (int i = 0; i < position; ++i) { // each to the right of the one before, and lower
        left += boxWidth(m_columns.GetGroupColumn(i)) + ScaleByDpi(4);
        top += ScaleByDpi(10);
    }
    rect.SetRect(left, top, left + boxWidth(column), top + m_nBaseRowHeight + margin);
    rect.right = std::min(rect.right, area.right);
    rect.bottom = std::min(rect.bottom, area.bottom);
    return column;
}

// --- The rows

int CZynGridCtrl::CompareGroups(CZynGridRow* row1, CZynGridRow* row2, int column)
{
    // GroupRows takes a result of 0 as the same group, so this must give 0 for rows that belong
    // together, and not just an order. An id of -1 stands for none.
    const int id1 = GetRowGroupId(row1, column);
    const int id2 = GetRowGroupId(row2, column);
    if (id1 == -1 && id2 == -1) {
        const BOOL has1 = row1->GetItem(column) != nullptr;
        const BOOL has2 = row2->GetItem(column) != nullptr;
        // The sort direction plays no part here: without the cell in row1 and with it in row2, the
        // result is 0 - 1 = -1.
        return has1 == has2 ? CompareRows(row1, row2, column) : has1 - has2; // those without the cell come first
    }
    // Ids 3 and 5 give -2, or 2 if the column's sort state is negative.
    return m_columns.GetColumnSortState(column) < 0 ? id2 - id1 : id1 - id2;
}

CString CZynGridCtrl::GetGroupCaption(int column, CZynGridItem* item)
{
    CString caption;
    caption.Format(u"%s: %s", m_columns.GetColumnName(column), item->GetLabel().GetString());
    return caption;
}

BOOL CZynGridCtrl::GetGroupRowText(CZynGridRow* row, CString& text)
{
    if (!row->IsAutoGroup() || !row->GetItemCount())
        return FALSE;
    text = row->GetItem(0)->FormatItem();
    return !text.IsEmpty();
}

// Collapsed and selected like the group that its row was in before, if there was one at this level
void CZynGridCtrl::TakeOverGroup(CZynGridRow& group, CZynGridRow* oldGroup, int levelsBelow)
{
    // A row knows its innermost group; the outer ones are reached through their parents, one step
    // for each level below the wanted one.
    for (; oldGroup && levelsBelow > 0; --levelsBelow)
        oldGroup = oldGroup->GetParentRow();
    const BOOL isKnown = oldGroup && oldGroup->IsAutoGroup();
    // A group without a predecessor starts expanded.
    group.m_bExpanded = !isKnown || oldGroup->IsExpanded();
    // Moved, not copied: if an old group is split in two, the first new one takes the value and
    // the second gets -1.
    if (isKnown)
        group.m_nLaidOut = std::exchange(oldGroup->m_nLaidOut, -1);
}

CZynGridRow* CZynGridCtrl::MakeGroupRow(CZynGridRow* row, int column)
{
    const int id = GetRowGroupId(row, column);
    CZynGridItem* item = row->GetItem(column);
    const CString caption = id != -1 ? GetGroupIdCaption(id, column) : item ? GetGroupCaption(column, item) : CString();
    CZynGridRow* group = CreateCaptionRow(caption);
    group->m_bGroup = TRUE;
    group->m_nFlags |= CZynGridRow::AutoGroup;
    group->SetOwnerGrid(this);
    // DropGroupRows releases what is in this list, so each group made here has to be entered.
    m_groupRows.push_back(group);
    return group;
}

// Sorting brings the rows of a group together; one walk over them then puts a new group row
// wherever a row differs from the one before. sorted receives each group directly before its
// contents. At least one column must be grouped by, or open.back() would have nothing to return.
void CZynGridCtrl::GroupRows(std::vector<CZynGridRow*> rows, std::vector<CZynGridRow*>& sorted)
{
    // Captions belong to no group; they stand behind all of them.
    const auto captions =
        std::stable_partition(rows.begin(), rows.end(), [](CZynGridRow* row) { return row->ShowsItems(); });
    m_groupLevels.assign(rows.size(), -1);
    // These two members belong to the sort: the levels start as -1, for unknown, and the pointer
    // leads into rows, which therefore must not grow or shrink before the sort is through.
    m_pGroupedRows = rows.data();
    SortByKeys({rows.begin(), captions}, 0);
    const std::vector<int> knownLevels = std::exchange(m_groupLevels, {});

    const int levels = m_columns.GetGroupColumnCount();
    std::vector<CZynGridRow*> open; // the groups that the last row stands in
    int known = 0;                  // of them, those with a row that had a group before; new rows say nothing
    sorted.reserve(rows.size() + rows.size() / 4);
    CZynGridRow* previous = nullptr;
    for (auto next = rows.begin(); next != captions; ++next) {
        CZynGridRow* row = *next;
        // A known level says how many outer groups the row shares with the one before. Where it is
        // -1, the two rows are compared level by level until they differ.
        int level = std::max(0, knownLevels[size_t(next - rows.begin())]);
        while (previous && knownLevels[size_t(next - rows.begin())] < 0 && level < levels &&
               !CompareGroups(previous, row, m_columns.GetGroupColumn(level)))
            ++level;
        CZynGridRow* oldGroup = row->m_pGroupParent;
        // Closes the groups that the row isn't in. With two levels and one shared, open shrinks to
        // its outer group, and the loop below makes one new group under it.
        open.resize(size_t(level));
        known = std::min(known, level);
        for (; level < levels; ++level) {
            CZynGridRow* group = MakeGroupRow(row, m_columns.GetGroupColumn(level));
            if (!open.empty()) {
                group->m_pParent = open.back();
                open.back()->m_subRows.push_back(group);
                open.back()->ChangeDescendants(1);
            }
            open.push_back(group);
            sorted.push_back(group);
        }
        // Each open group takes its state from its first row that had a group before. With two
        // levels, the outer one looks one parent up from oldGroup and the inner one takes oldGroup
        // itself.
        for (; oldGroup && known < levels; ++known)
            TakeOverGroup(*open[size_t(known)], oldGroup, levels - 1 - known);
        row->m_pGroupParent = open.back();
        open.back()->m_subRows.push_back(row);
        open.back()->ChangeDescendants(1);
        sorted.push_back(row);
        previous = row;
    }
    sorted.insert(sorted.end(), captions, rows.end());
}

// Putting aside comes before the new groups are made, so TakeOverGroup can still read the old
// ones. Apart from DropAllGroups, the other modes release just those put aside and leave the
// current groups alone.
void CZynGridCtrl::DropGroupRows(int mode)
{
    if (mode == PutGroupsAside) { // their rows still know them, for the groups to come
        m_oldGroupRows.insert(m_oldGroupRows.end(), m_groupRows.begin(), m_groupRows.end());
        m_groupRows.clear();
        return;
    }
    std::vector<CZynGridRow*> groups = std::exchange(m_oldGroupRows, {});
    if (mode == DropAllGroups) {
        groups.insert(groups.end(), m_groupRows.begin(), m_groupRows.end());
        m_groupRows.clear();
    }
    for (CZynGridRow* group : groups)
        for (CZynGridRow* row : group->m_subRows)
            if (row->m_pGroupParent == group)
                row->m_pGroupParent = nullptr;
    // A second loop, because m_subRows holds inner groups too, and the first one must not read a
    // group that has been released. The list is emptied so that a group goes without its rows.
    for (CZynGridRow* group : groups) {
        group->m_subRows.clear();
        ReleaseRow(group);
    }
}
