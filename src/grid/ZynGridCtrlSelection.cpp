// What is selected. Items learn it when they are seen, so that a column of a million rows is selected at once.

#include <algorithm>

#include "core/ZynMessages.h"
#include "drawing/NoColor.h"
#include "grid/ZynGridCtrl.h"
#include "grid/ZynGridMergedRange.h"

namespace
{

// Changes the selection, tells the owner about it and answers what is selected. SetCurSel lets
// CZynGridSelection work out the new ranges on a copy, with GridSpace lending it the grid's rows,
// columns and merged cells; then it ends an edit, passes old and new ranges to SelectRange and
// sends the message. m_selection holds numbers, and UpdateCurrentItem derives the pointers in
// m_refs from them. Owners may select again, remove rows or destroy the window during these calls,
// hence the checks after them. A selection put aside rests in m_pDeselectedRow until FollowRows or
// SelectAgain. Drawing, the border and clearing build on the same ranges.
struct GridSpace final : CZynGridSelection::Space {
    // The const is cast away so that questions such as IsItemSelected, which are const themselves,
    // can build one.
    explicit GridSpace(const CZynGridCtrl& grid) : grid(const_cast<CZynGridCtrl&>(grid)) {}
    int GetRowCount() const override { return grid.GetDisplayRowCount(); }
    int GetColumnCount() const override { return grid.GetColumnCount(TRUE); }
    int GetColumnPosition(int column) const override { return grid.GetColumnsInfo()->GetColumnPosition(column); }
    int GetColumnAtPosition(int position) const override
    {
        return grid.GetColumnsInfo()->GetColumnAtPosition(position);
    }
    void GrowOverMergedCells(CZynGridRange& range) const override { grid.ExtendRangeToMergedCells(range); }

    CZynGridCtrl& grid;
};

}

// --- Changing it

BOOL CZynGridCtrl::SetCurSel(CZynGridItemID id, DWORD flags, BOOL redraw)
{
    // Kept to find out after each call to the owner whether the window still lives. A grid without
    // a window has none to lose, so isOver then looks at the number only.
    const HWND hwnd = m_hWnd;
    // Outside a layout a new selection takes the place of the one that was put aside.
    if (!m_bInLayout)
        m_pDeselectedRow = nullptr;
    // Remembered for UpdateSelectionBorder below: a change that interrupts a moving border gets no
    // new animation.
    const BOOL wasAnimated = m_animation.IsRunning();
    if (wasAnimated) {
        m_animation.Stop();
        OnSelectionAnimationFinished();
    }
    const GridSpace space(*this);
    // Worked out on a copy, so that each early return up to the assignment below leaves the
    // present selection as it was.
    CZynGridSelection next = m_selection;
    CZynGridSelection::Change change = next.Apply(space, id, flags, m_bWholeRowSelection);
    if (!change.changed)
        return FALSE;
    // A text that was refused has stayed open while a layout put the selection aside.
    const BOOL isBack =
        IsEditing() && m_selection.GetActive().IsNull() && next.GetActive() == m_refs.editedItem->GetID();
    if (!m_bInLayout && IsEditing() && !isBack) {
        if (next.GetActive() == m_selection.GetActive() && next.GetRanges() == m_selection.GetRanges())
            return FALSE; // he types in the cell that the program selects
        // The reason is given before the edit ends. If the text is refused, the selection stays
        // where it is.
        SetEndEditReason(ZynGridEndBySelection);
        if (!EndEditItem(TRUE) || (hwnd && !LivesAs(hwnd)))
            return FALSE;
        next = m_selection; // the owner may have changed it meanwhile
        change = next.Apply(space, id, flags, m_bWholeRowSelection);
    }
    // A handler that selects something itself raises the number. If this call has 7 and finds 8
    // after a notice, the inner call has done the whole work, and this one stops without undoing
    // it.
    const unsigned number = ++m_nSelChanges;
    const auto isOver = [&] { return (hwnd && !LivesAs(hwnd)) || number != m_nSelChanges; };
    OnBeforeSelChange();
    if (isOver())
        return TRUE;
    m_refs.previousRow = m_refs.currentRow;
    const int oldPlace = m_selection.GetActive().m_nRow;
    // In virtual mode m_refs holds no rows, so the active cell has to say whether there was a
    // selection.
    const BOOL hadRow = m_refs.currentRow || (m_virtual.on && !m_selection.GetActive().IsNull());
    // The old ranges are let go while m_selection still holds them, so an owner who asks meanwhile
    // gets the old state.
    for (const CZynGridRange& range : change.gone) {
        SelectRange(range, FALSE, redraw);
        if (isOver())
            return TRUE;
    }
    m_selection = std::move(next);
    UpdateCurrentItem();
    FindPausedText();
    // A copy, because an owner who selects something during the loop replaces the ranges in
    // m_selection.
    const std::vector<CZynGridRange> ranges = m_selection.GetRanges();
    for (const CZynGridRange& range : ranges) {
        SelectRange(range, TRUE, redraw);
        if (isOver())
            return TRUE;
    }
    // Rows get their own call only where the selection is always one whole row.
    if (m_bWholeRowSelection && m_bSingleSelection && !m_bInLayout)
        TellRows();
    if (isOver())
        return TRUE;

    if (redraw && m_hWnd) {
        if (m_refs.previousRow)
            m_refs.previousRow->RedrawRow();
        if (m_refs.currentRow)
            m_refs.currentRow->RedrawRow();
        if (m_virtual.on) // their pointers
            for (const int place : {oldPlace, m_selection.GetActive().m_nRow})
                if (CZynGridRow* row = m_layout.IsShown(place) ? GetVirtualRow(place) : nullptr)
                    row->RedrawRow();
        InvalidateRect(&m_areas.selectAll, FALSE);
    }
    UpdateSelectionBorder(redraw, !wasAnimated && (flags & SM_BY_USER));
    if (m_bInLayout) { // told when the grid stands again
        m_bSelChangedInLayout = m_bSelChangedInLayout || hadRow;
        return TRUE;
    }
    if (redraw && m_hWnd && !m_mouse.inHandler)
        UpdateWindow();
    // Going from nothing to nothing isn't worth a message.
    if (hadRow || m_refs.currentRow || !m_selection.GetActive().IsNull()) {
        SendToOwner(ZYLM_GRID_SEL_CHANGED, 0, LPARAM(this));
        if (isOver())
            return TRUE;
    }
    // Caret and accessibility come after the owner's message, so they aren't moved to a cell that
    // he has just left again.
    PlaceInputCaret();
    NotifyAccFocus(m_refs.currentRow, m_refs.currentItem);
    return TRUE;
}

// Clears the selection, but remembers its row and column for later.
void CZynGridCtrl::PutSelectionAside()
{
    const HWND hwnd = m_hWnd;
    // If nothing is current, the row already put aside is kept, so a second call in a row doesn't
    // lose it.
    const WeakRef<CZynGridRow> row = m_refs.currentRow ? m_refs.currentRow : m_pDeselectedRow.Get();
    if (m_refs.currentRow) {
        m_nDeselectedColumn = m_selection.GetActive().m_nColumn;
        m_bDeselectedRemoved = FALSE;
    }
    SetCurSel(CZynGridItemID(), 0, FALSE);
    // Set only now, because SetCurSel drops it outside a layout. If the window is gone, the
    // members aren't touched any more.
    if (LivesAs(hwnd))
        m_pDeselectedRow = row;
}

// Who removes rows one after the other goes on at the next one, or at the last.
void CZynGridCtrl::LeaveDeselectedRow(const std::unordered_set<const CZynGridRow*>& going)
{
    if (!m_pDeselectedRow || !going.contains(m_pDeselectedRow))
        return;
    const int place = GetRowPosition(m_pDeselectedRow);
    // Walks from the row's place in steps of one, past rows that are going, automatic groups and
    // invisible rows, until it finds a row or runs out of them.
    const auto find = [&](int step) {
        CZynGridRow* row = GetRowAt(place);
        for (int next = place; row && (going.contains(row) || row->IsAutoGroup() || !row->IsVisible());)
            row = GetRowAt(next += step);
        return row;
    };
    // If rows 3 and 4 of 0 to 6 go and 3 was put aside, 5 takes over; if 3 to 6 go, it is 2. If
    // nothing is left, the result is null.
    CZynGridRow* next = find(1);
    m_pDeselectedRow = next ? next : find(-1);
    // Makes SelectAgain leave the new row unselected; it is only the place from which to go on.
    m_bDeselectedRemoved = TRUE;
}

// Carries a selection over to new row numbers without telling the owner. places gives the new
// place for each old one, and a negative number for a row that has none. On a return at the gone
// row m_selection isn't touched.
BOOL CZynGridCtrl::FollowRows(CZynGridSelection selection, const std::vector<int>& places)
{
    if (m_pDeselectedRow && m_pDeselectedRow->IsFilteredOut()) { // by its new text. Nobody would see what is selected
        LeaveDeselectedRow({m_pDeselectedRow});
        return FALSE;
    }
    const CZynGridItemID active = selection.GetActive();
    const BOOL isWhole = selection.FollowRows(places, GetDisplayRowCount());
    if (!isWhole) { // of several, the current one stays
        // Looked up with the old active cell, saved before the copy was changed. With places of 0,
        // -1 and 1, an active row 2 becomes 1, while an active row 1 ends in FALSE.
        const int place = active.m_nRow >= 0 && active.m_nRow < int(places.size()) ? places[size_t(active.m_nRow)] : -1;
        if (place < 0)
            return FALSE;
        selection.Clear();
        selection.Apply(GridSpace(*this), {place, active.m_nColumn}, SM_SINGLE | SM_SELECT, m_bWholeRowSelection);
    }
    m_selection = std::move(selection);
    // The selection is back, so SelectAgain has nothing left to do.
    m_pDeselectedRow = nullptr;
    UpdateCurrentItem();
    return isWhole;
}

// Selects the row that was put aside, as a new single selection.
void CZynGridCtrl::SelectAgain()
{
    if (m_bDeselectedRemoved)
        return;
    // Taken out first, so it is used once, whether or not the conditions below hold.
    CZynGridRow* row = std::exchange(m_pDeselectedRow, nullptr);
    // Does nothing if something else was selected meanwhile, or if the grid no longer finds this
    // very row under its number.
    if (row && m_selection.GetActive().IsNull() && GetRow(row->GetIndex()) == row && row->IsVisible())
        SetCurSel(row->GetIndex(), m_nDeselectedColumn, SM_SINGLE | SM_SELECT);
}

// Tells the grid, then the old row, then the new one. Each call may remove a row or select
// another, so both are held weakly, and the new row hears of it only if it is still current.
void CZynGridCtrl::TellRows()
{
    const WeakRef<CZynGridRow> row = m_refs.currentRow;
    const WeakRef<CZynGridRow> oldRow = m_refs.previousRow;
    OnSelChangedRows(row, oldRow);
    if (oldRow)
        oldRow->OnSelChanged(FALSE);
    if (row && m_refs.currentRow == row)
        row->OnSelChanged(TRUE);
}

void CZynGridCtrl::UpdateCurrentItem()
{
    const auto find = [this](CZynGridItemID id, BOOL last, CZynGridRow*& row, CZynGridItem*& item) {
        row = nullptr;
        item = nullptr;
        // Rows on demand aren't held by pointer; GetCurSelRow fetches them by number when they are
        // asked for.
        if (m_virtual.on)
            return;
        // A selection of everything has no cell of its own. Its first visible cell stands for the
        // active one and its last for the end; where whole rows are selected, column -1 stands for
        // the row.
        if (id.IsWholeGrid()) {
            id = last ? CZynGridItemID(GetDisplayRowCount() - 1, m_columns.GetLastVisibleColumn())
                      : CZynGridItemID(0, m_columns.GetFirstVisibleColumn());
            if (m_bWholeRowSelection)
                id.m_nColumn = -1;
        }
        row = GetRow(id.m_nRow);
        item = row ? row->GetItem(id.m_nColumn) : nullptr;
    };
    find(m_selection.GetActive(), FALSE, m_refs.currentRow, m_refs.currentItem);
    find(m_selection.GetLast(), TRUE, m_refs.lastRow, m_refs.lastItem);
}

// The edit in this column ends first, while the column still has its place in the selection.
void CZynGridCtrl::OnHideColumn(int column)
{
    if (m_refs.editedItem && m_refs.editedItem->GetColumn() == column) {
        SetEndEditReason(ZynGridEndByLayout);
        EndEditItem(TRUE);
    }
    m_selection.OnHideColumn(GridSpace(*this), column);
    // Rows that wait for a layout can't be found by number yet.
    if (!m_bRowsDirty)
        UpdateCurrentItem();
}

// Tells the owner before and after, whatever is in view. Only items of rows that are seen get the
// mark; during a layout none do.
void CZynGridCtrl::SelectRange(const CZynGridRange& range, BOOL select, BOOL redraw)
{
    const HWND hwnd = m_hWnd;
    OnBeforeSelectRange(range, select);
    // The owner may have destroyed the window in the notice before.
    if (hwnd && !LivesAs(hwnd))
        return;
    if (range.IsValid() && m_hWnd && !m_bInLayout) {
        // Worked out once for all rows, in the order in which the columns stand.
        const std::vector<int> columns = GetColumnsInRange(range);
        ForEachSeenRow([&](CZynGridRow* row) {
            if (!range.HasRow(row->GetIndex()))
                return;
            for (const int column : columns)
                if (CZynGridItem* item = row->GetItem(column))
                    item->Select(select);
        });
        if (redraw)
            InvalidateRange(range);
    }
    OnAfterSelectRange(range, select);
}

// The frozen rows and those that are scrolled into view
void CZynGridCtrl::ForEachSeenRow(const std::function<void(CZynGridRow* row)>& call)
{
    const auto walk = [&](int from, int to) {
        for (int place = from; place <= to; ++place)
            if (CZynGridRow* row = m_layout.IsShown(place) ? GetRowAt(place) : nullptr)
                call(row);
    };
    // There may be fewer rows than are to be frozen, hence the smaller number.
    walk(0, std::min(m_nFrozenRows, GetDisplayRowCount()) - 1);
    // Starts behind the frozen rows, so that none is visited twice: with 2 frozen and rows 1 to 10
    // in view, the walks go over 0 to 1 and 2 to 10.
    if (m_nFirstVisible >= 0)
        walk(std::max(m_nFirstVisible, m_nFrozenRows), m_nLastVisible);
}

// The owner's answer isn't used, so he can't prevent the change here.
void CZynGridCtrl::OnBeforeSelectRange(const CZynGridRange& range, BOOL select)
{
    CZynGridRangeNotify notify{{}, {range.m_nTop, range.m_nLeft}, {range.m_nBottom, range.m_nRight}, select};
    NotifyRange(notify, ZYN_GRN_RANGE_CHANGING);
}

void CZynGridCtrl::OnAfterSelectRange(const CZynGridRange& range, BOOL select)
{
    const HWND hwnd = m_hWnd;
    CZynGridRangeNotify notify{{}, {range.m_nTop, range.m_nLeft}, {range.m_nBottom, range.m_nRight}, select};
    NotifyRange(notify, ZYN_GRN_RANGE_CHANGED);
    if (!hwnd || !LivesAs(hwnd))
        return;
    // Both headers are painted whole again, even if the change wasn't to be redrawn.
    InvalidateRect(&m_areas.header, FALSE);
    InvalidateRect(&m_areas.rowHeader, FALSE);
}

LRESULT CZynGridCtrl::NotifyRange(CZynGridRangeNotify& notify, UINT code)
{
    if (!m_hWnd || m_bInLayout) // rows have no numbers then
        return 0;
    // Receivers of WM_NOTIFY read an NMHDR at the address in lParam, so the header must stay the
    // first member of the structure.
    notify.m_hdr = {m_hWnd, UINT_PTR(GetDlgCtrlID()), code};
    return SendToOwner(WM_NOTIFY, notify.m_hdr.idFrom, LPARAM(&notify));
}

// Null clears the selection. A row's number is read only after the layout, which may give it
// another one.
void CZynGridCtrl::SelectRow(CZynGridRow* row, BOOL redraw)
{
    if (!row) {
        SetCurSel(CZynGridItemID(), 0, redraw);
        return;
    }
    const WeakRef<CZynGridRow> target = row; // the owner hears of a selection that the layout ends
    if (m_bRowsDirty)
        AdjustLayout(); // numbers it
    if (target && m_bRowsDirty)
        CZynGridCtrl::AdjustLayout(); // beside a Gantt chart the other one waits for the next painting
    if (target)
        SelectRowByIndex(row->GetIndex(), redraw);
}

// Column -1 stands for the whole row. The result is TRUE even if nothing has changed.
BOOL CZynGridCtrl::SelectRowByIndex(int rowIndex, BOOL redraw)
{
    SetCurSel(rowIndex, -1, SM_SINGLE | SM_SELECT, redraw);
    return TRUE;
}

// Row -1 stands for the whole column.
BOOL CZynGridCtrl::SelectColumn(int column, BOOL redraw)
{
    SetCurSel(-1, column, SM_SINGLE | SM_SELECT, redraw);
    return TRUE;
}

BOOL CZynGridCtrl::SelectAll(BOOL redraw)
{
    const HWND hwnd = m_hWnd;
    // Selected without drawing and then painted once as a whole, rather than range by range.
    SetCurSel(CZynGridItemID(), SM_ALL, FALSE);
    if (redraw && hwnd && LivesAs(hwnd))
        RedrawWindow();
    return TRUE;
}

// --- Asking

CZynGridRow* CZynGridCtrl::GetCurSelRow()
{
    if (m_virtual.on)
        return GetVirtualRow(GetCurSelRowIndex());
    // In a merged block the main item's row answers, which can be another one than the row of the
    // active cell.
    CZynGridItem* main = m_refs.currentItem ? m_refs.currentItem->GetMergedMainItem() : nullptr;
    return main ? main->GetRow() : m_refs.currentRow;
}

// For a selection of everything the first row answers.
int CZynGridCtrl::GetCurSelRowIndex() const
{
    const CZynGridItemID id = m_selection.GetActive();
    return id.IsWholeGrid() ? 0 : id.m_nRow;
}

// The id is set even if there is no row. In a merged block it becomes that of the main item, so
// that row and id may belong to different rows of the block.
CZynGridRow* CZynGridCtrl::GetCurSel(CZynGridItemID& id)
{
    id = m_selection.GetActive();
    CZynGridRow* row = GetCurSelRow();
    CZynGridItem* item = row ? row->GetItem(id.m_nColumn) : nullptr;
    if (CZynGridItem* main = item ? item->GetMergedMainItem() : nullptr)
        id = main->GetID();
    return row;
}

CZynGridItem* CZynGridCtrl::GetCurSelItem(CZynGridRow* row)
{
    // Without a row the current item answers, or the main item of its block. With a row, or in
    // virtual mode, it is the item in the active column, without a look at merged cells.
    if (!row && !m_virtual.on) {
        CZynGridItem* main = m_refs.currentItem ? m_refs.currentItem->GetMergedMainItem() : nullptr;
        return main ? main : m_refs.currentItem;
    }
    if (!row)
        row = GetCurSelRow();
    const CZynGridItemID id = m_selection.GetActive();
    return row ? row->GetItem(id.IsWholeGrid() ? m_columns.GetFirstVisibleColumn() : id.m_nColumn) : nullptr;
}

BOOL CZynGridCtrl::IsCurrentRow(const CZynGridRow* row) const
{
    // Rows on demand may be other objects each time, so they are compared by number.
    return m_virtual.on ? row->GetIndex() == GetCurSelRowIndex() : row == m_refs.currentRow;
}

CZynGridItem* CZynGridCtrl::GetItemByID(CZynGridItemID id)
{
    CZynGridRow* row = GetRow(id.m_nRow);
    return row ? row->GetItem(id.m_nColumn) : nullptr;
}

// Only true cells pass; the -1 that stands for a whole row or column doesn't.
BOOL CZynGridCtrl::IsValidItemID(CZynGridItemID id) const
{
    return id.m_nRow >= 0 && id.m_nRow < GetDisplayRowCount() && id.m_nColumn >= 0 && id.m_nColumn < GetColumnCount();
}

BOOL CZynGridCtrl::IsItemInRange(const CZynGridRange& range, CZynGridItemID id) const
{
    return CZynGridSelection::IsInRange(GridSpace(*this), range, id);
}

BOOL CZynGridCtrl::IsItemSelected(CZynGridItemID id) const
{
    return m_selection.Contains(GridSpace(*this), id);
}

// One selected cell is enough, unless allItems asks for a range over the full width.
BOOL CZynGridCtrl::IsRowSelected(int rowIndex, BOOL allItems) const
{
    return std::ranges::any_of(m_selection.GetRanges(), [&](const CZynGridRange& range) {
        return range.HasRow(rowIndex) && (!allItems || IsFullWidth(range));
    });
}

BOOL CZynGridCtrl::IsColumnSelected(int column, BOOL allItems) const
{
    // A column without a position, such as a hidden one, is never selected.
    const int position = m_columns.GetColumnPosition(column);
    return position >= 0 && std::ranges::any_of(m_selection.GetRanges(), [&](const CZynGridRange& range) {
               int first = 0, last = 0;
               return RangeToPositions(range, first, last) && position >= first && position <= last &&
                      (!allItems || IsFullHeight(range));
           });
}

// Compared by position, not by index, since columns may stand in another order.
BOOL CZynGridCtrl::IsFullWidth(const CZynGridRange& range) const
{
    int first = 0, last = 0;
    return RangeToPositions(range, first, last) && first == 0 && last == GetColumnCount(TRUE) - 1;
}

BOOL CZynGridCtrl::IsFullHeight(const CZynGridRange& range) const
{
    return range.m_nTop == 0 && range.m_nBottom == GetDisplayRowCount() - 1;
}

// One range has to cover everything alone; two halves side by side don't count.
BOOL CZynGridCtrl::IsWholeGridSelected() const
{
    return std::ranges::any_of(m_selection.GetRanges(),
                               [&](const CZynGridRange& range) { return IsFullHeight(range) && IsFullWidth(range); });
}

BOOL CZynGridCtrl::HasFullWidthRange() const
{
    return std::ranges::any_of(m_selection.GetRanges(), [&](const CZynGridRange& range) { return IsFullWidth(range); });
}

// Hands out a copy, which stays as it is when the selection changes.
BOOL CZynGridCtrl::GetSelectionRange(int number, CZynGridRange& range) const
{
    if (number < 0 || number >= GetSelectionRangeCount())
        return FALSE;
    range = m_selection.GetRanges()[size_t(number)];
    return TRUE;
}

// Counts shown cells, with a merged block as one. A range of 3 rows and 4 columns that holds the
// top left cell of a block of 2 by 2 gives 12 - 3 = 9.
int CZynGridCtrl::GetSelectedItemCount()
{
    LONGLONG count = 0;
    for (const CZynGridRange& range : m_selection.GetRanges()) {
        int first = 0, last = 0;
        if (!range.IsValid() || !RangeToPositions(range, first, last))
            continue;
        // Multiplied as LONGLONG: 1000000 rows and 3000 columns are more than an int holds. The
        // sum is cut to INT_MAX at the end.
        count += LONGLONG(m_layout.GetShownCount(range.m_nTop, range.m_nBottom + 1)) * (last - first + 1);
        for (const CZynGridMergedRange* merged : m_mergedRanges) // one cell each
            if (merged->IsShown() && IsItemInRange(range, merged->GetTopLeft()))
                count -= CountCells(merged->GetRange()) - 1;
    }
    return int(std::min(count, LONGLONG(INT_MAX)));
}

// Counts by the same rule as GetSelectedItemCount, shown rows times positions, so what is taken
// off there for a block matches what was added.
int CZynGridCtrl::CountCells(const CZynGridRange& range) const
{
    int first = 0, last = 0;
    return RangeToPositions(range, first, last)
               ? m_layout.GetShownCount(range.m_nTop, range.m_nBottom + 1) * (last - first + 1)
               : 0;
}

void CZynGridCtrl::GetSelectedItems(CList<CZynGridItem*, CZynGridItem*>& items)
{
    // Rows on demand would all have to be fetched, so the list stays empty.
    if (m_virtual.on)
        return;
    struct Collector final : RangeWalk {
        explicit Collector(CList<CZynGridItem*, CZynGridItem*>& items) : items(items) {}
        void OnItem(CZynGridItem* item, CZynGridRow*, int) override
        {
            // Of a merged block only the part that is met first goes into the list; its main item
            // serves as the key. The set lives on from range to range, so a block that two ranges
            // touch comes once.
            if (CZynGridItem* main = item->GetMergedMainItem()) {
                if (!blocks.insert(main).second)
                    return;
            }
            items.AddTail(item);
        }
        CList<CZynGridItem*, CZynGridItem*>& items;
        std::unordered_set<CZynGridItem*> blocks;
    } collector(items);
    for (const CZynGridRange& range : m_selection.GetRanges())
        ForEachItemInRange(range, collector);
}

// --- Ranges

BOOL CZynGridCtrl::RangeToPositions(const CZynGridRange& range, int& first, int& last) const
{
    return CZynGridSelection::GetPositions(GridSpace(*this), range, first, last);
}

// Goes by position, since a range names its edge columns by index. If the columns stand as 2, 0,
// 1, a range from 2 to 0 covers positions 0 and 1 and gives 2 and 0.
std::vector<int> CZynGridCtrl::GetColumnsInRange(const CZynGridRange& range) const
{
    std::vector<int> columns;
    int first = 0, last = 0;
    if (RangeToPositions(range, first, last))
        for (int position = first; position <= last; ++position)
            columns.push_back(m_columns.GetColumnAtPosition(position));
    return columns;
}

// Makes the smallest range that holds both. Left and right are compared by position and turned
// back into indices; if one of the two has no positions, the columns stay as they are.
void CZynGridCtrl::UnionRange(CZynGridRange& range, const CZynGridRange& other) const
{
    if (!range.IsValid()) {
        range = other;
        return;
    }
    int first = 0, last = 0, otherFirst = 0, otherLast = 0;
    if (RangeToPositions(range, first, last) && RangeToPositions(other, otherFirst, otherLast)) {
        range.m_nLeft = m_columns.GetColumnAtPosition(std::min(first, otherFirst));
        range.m_nRight = m_columns.GetColumnAtPosition(std::max(last, otherLast));
    }
    // The other range may be upside down, so both of its ends are looked at.
    range.m_nTop = std::min({range.m_nTop, other.m_nTop, other.m_nBottom});
    range.m_nBottom = std::max({range.m_nBottom, other.m_nTop, other.m_nBottom});
}

// Owners hear of what is done to the items and may remove rows meanwhile.
void CZynGridCtrl::ForEachItemInRange(CZynGridRange range, RangeWalk& walk)
{
    const HWND hwnd = m_hWnd;
    // The columns and the limits are fixed before the first call. The range itself came by value,
    // so a change of the selection can't alter it under the loop.
    const std::vector<int> columns = GetColumnsInRange(range);
    const int top = std::max(0, std::min(range.m_nTop, range.m_nBottom));
    const int bottom = std::min(std::max(range.m_nTop, range.m_nBottom), GetDisplayRowCount() - 1);
    // The row is looked at again for every item, as the walk may have removed it with the one
    // before. The result is FALSE once the window is gone, which ends the loop.
    const auto walkRow = [&](const WeakRef<CZynGridRow>& row) {
        if (row)
            walk.OnBeginRow(row);
        for (const int column : columns)
            if (CZynGridItem* item = row ? row->GetItem(column) : nullptr)
                walk.OnItem(item, row, column);
        if (row)
            walk.OnEndRow(row);
        return !hwnd || LivesAs(hwnd);
    };
    if (m_virtual.on) {
        // Fetched one at a time, so that a long range doesn't ask for all of its rows at once.
        for (int place = top; place <= bottom && walkRow(GetVirtualRow(place)); ++place) {
        }
        return;
    }
    // All rows are gathered before the first is handled. Going by place instead would miss rows,
    // since the places shift when one is removed.
    std::vector<WeakRef<CZynGridRow>> rows;
    for (int place = top; place <= bottom; ++place)
        if (m_layout.IsShown(place))
            rows.emplace_back(GetRowAt(place));
    for (size_t i = 0; i < rows.size() && walkRow(rows[i]); ++i) {
    }
}

CRect CZynGridCtrl::GetRangeRect(const CZynGridRange& range, BOOL withRowHeader)
{
    CRect rect = GetBlockRect(range);
    // An empty rectangle stays empty, so a range that isn't seen doesn't turn into a piece of the
    // row header.
    if (withRowHeader && !rect.IsRectEmpty() && m_areas.rowHeader.Width() > 0)
        rect.left = std::min(rect.left, m_areas.rowHeader.left);
    return rect;
}

void CZynGridCtrl::InvalidateRange(const CZynGridRange& range)
{
    if (!m_hWnd)
        return;
    CRect rect = GetBlockRect(range);
    if (rect.IsRectEmpty())
        return;
    // Groups show their selection as far as they go, texts where they go on; and what stands before the cells may have
    // its colour, too.
    if (m_bWholeRowSelection || IsGroupActive() || m_bTextSpill ||
        m_colors.m_HighlightedRowColors.m_clrBack != NoColor) {
        rect.left = m_areas.rows.left;
        rect.right = m_areas.rows.right;
    }
    if (IsItemInRange(range, {range.m_nTop, GetTreeColumn()})) // its cells begin at their levels
        rect.left = m_areas.rows.left;
    // The rectangle is in one piece, while frozen and scrolled cells are apart on the screen, so
    // all rows are marked.
    if (m_columns.IsFrozenColumn(range.m_nLeft) || range.m_nTop < m_nFrozenRows)
        rect = m_areas.rows; // in two or four parts
    // The border stands up to two pixels outside the cells.
    rect.InflateRect(2, 2);
    InvalidateRect(&rect, FALSE);
}

// --- The border

// In one piece, even where frozen rows or columns part it: what is frozen stands right, what is scrolled follows.
CRect CZynGridCtrl::GetBlockRect(const CZynGridRange& range) const
{
    int first = 0, last = 0;
    if (!range.IsValid() || !RangeToPositions(range, first, last))
        return CRect(0, 0, 0, 0);
    const BOOL printing = IsPrinting();
    // A print has its own layout; positions on the screen don't count in it.
    const CZynGridRowLayout& layout = printing ? m_print.layout : m_layout;
    // Finds the first and last shown rows of the range by counting those before them. If rows 3
    // and 4 are hidden, the range 3 to 6 has three shown rows before it, so it begins at place 5
    // and ends at 6. For 3 to 4 the bottom would be 2, above the top, and the result is empty.
    const int top = layout.GetShown(layout.GetShownCount(0, range.m_nTop));
    const int bottom = layout.GetShown(layout.GetShownCount(0, range.m_nBottom + 1) - 1);
    if (top < 0 || top > bottom)
        return CRect(0, 0, 0, 0);
    CRect rect = GetRowRectAt(top);
    rect.bottom = GetRowRectAt(bottom).bottom;
    // The bottom row has been moved up by scrolling while the frozen top has not. Adding the
    // position gives the block its full height; GetSelectionBorderRect takes it off again. The
    // limit keeps it within a LONG.
    if (!printing && top < m_nFrozenRows && bottom >= m_nFrozenRows)
        rect.bottom += LONG(std::min(m_scroll.vertPos, LONGLONG(1 << 29)));

    // Adds up the widths from the row's left edge, in the order of positions; left and right fall
    // out on the way.
    int x = rect.left;
    for (int position = 0; position <= last; ++position) {
        if (position == first)
            rect.left = x;
        x += const_cast<CZynGridCtrl*>(this)->GetShownColumnWidth(m_columns.GetColumnAtPosition(position));
    }
    rect.right = x - !printing; // its lines stand around it
    rect.bottom -= !printing;
    // Rows on demand are alike: one in view has been asked for already.
    const int seen = m_virtual.on && m_nRowHeight > 0 ? int(m_scroll.vertPos / m_nRowHeight) : -1;
    CZynGridRow* topRow = GetRowAt(seen < 0 ? top : seen);
    CZynGridRow* bottomRow = seen < 0 ? GetRowAt(bottom) : topRow;
    // Cells of the tree column begin behind the indent. The smaller one of the first and last row
    // is taken.
    if (m_columns.GetColumnAtPosition(first) == GetTreeColumn() && topRow && bottomRow) // else gone since the layout
        rect.left += std::min(topRow->GetTreeWidth(), bottomRow->GetTreeWidth());
    // The row rectangles are shifted with the columns, but a frozen column stands still, so the
    // position is added again. If the range goes on into scrolled columns, its right edge is then
    // too far out until it is cut.
    if (!printing && first < GetFrozenColumnCount())
        rect.OffsetRect(m_scroll.horzPos, 0);
    return rect;
}

// Returns the whole border and sets m_rectSelBorderVisible to the part that isn't covered, so both
// always belong together. Only a selection of exactly one range has a border.
CRect CZynGridCtrl::GetSelectionBorderRect()
{
    m_rectSelBorderVisible.SetRectEmpty();
    const std::vector<CZynGridRange>& ranges = m_selection.GetRanges();
    if (!IsSelectionBorderShown() || ranges.size() != 1)
        return CRect(0, 0, 0, 0);
    const CZynGridRange& range = ranges.front();
    CRect rect = GetBlockRect(range);
    if (rect.IsRectEmpty())
        return rect;
    // Each part shows the edges that it has.
    constexpr int outside = 10;
    CRect clip = m_areas.rows;
    clip.InflateRect(2, 0, 0, 0);
    // Serves one axis, where edge is the end of the frozen part. A range that begins behind it is
    // clipped there. One that begins before it and ends behind it gets the scrolled distance taken
    // off its end; one that is frozen altogether stays as it is.
    const auto cut = [&](BOOL begins, BOOL ends, int edge, LONGLONG scrolled, LONG& last, LONG& clipFirst,
                         LONG& clipLast) {
        if (!edge || !scrolled)
            return;
        if (!begins) {
            clipFirst = edge;
        } else if (!ends) {
            // With the edge at 100 and the end at 160, a scroll of 30 gives 130. A scroll of 80
            // would give 80, so the end stops at 100: nothing of the scrolled part is seen. The
            // end is then moved out to 110 and clipped at 100, so no closing line appears there.
            last = LONG(std::max(last - scrolled, LONGLONG(edge)));
            if (last == edge) {
                clipLast = edge;
                last += outside;
            }
        }
    };
    cut(m_columns.IsFrozenColumn(range.m_nLeft), m_columns.IsFrozenColumn(range.m_nRight), GetFrozenAreaRight(),
        m_scroll.horzPos, rect.right, clip.left, clip.right);
    cut(range.m_nTop < m_nFrozenRows, range.m_nBottom < m_nFrozenRows, m_areas.frozenRows.bottom, m_scroll.vertPos,
        rect.bottom, clip.top, clip.bottom);
    rect.InflateRect(2, 1, 2, 2);
    // The returned rectangle isn't clipped; where the two differ, a part of the border is out of
    // view.
    m_rectSelBorderVisible.IntersectRect(rect, clip);
    return rect;
}

BOOL CZynGridCtrl::HitTestSelectionBorder(CPoint point)
{
    // The border is a frame: the point has to be in the visible part, but not in what is left
    // after two pixels are taken off each side.
    CRect inner = m_rectSelBorder;
    inner.DeflateRect(2, 2);
    return m_rectSelBorderVisible.PtInRect(point) && !inner.PtInRect(point);
}

void CZynGridCtrl::UpdateSelectionBorder(BOOL redraw, BOOL animate)
{
    // Both are saved first, since GetSelectionBorderRect sets the visible one as well.
    const CRect oldRect = m_rectSelBorder;
    const CRect oldVisible = m_rectSelBorderVisible;
    m_rectSelBorder = GetSelectionBorderRect();
    if (!redraw || !m_hWnd)
        return;
    // A running animation paints the old and the new place itself, so nothing needs marking.
    if (animate && StartSelectionAnimation(oldRect, oldVisible))
        return;
    InvalidateRect(&oldVisible, FALSE);
    InvalidateRect(&m_rectSelBorderVisible, FALSE);
}

// The border moves from cell to cell, where both of them are seen whole.
BOOL CZynGridCtrl::StartSelectionAnimation(const CRect& oldRect, const CRect& oldVisible)
{
    // A rectangle that equals its visible part is seen whole, and this is asked of both ends. A
    // merged block counts as one item and can take part.
    if (!m_nAnimationDuration || IsGroupActive() || oldRect.IsRectEmpty() || m_rectSelBorder.IsRectEmpty() ||
        oldRect == m_rectSelBorder || oldRect != oldVisible || m_rectSelBorder != m_rectSelBorderVisible ||
        GetSelectedItemCount() != 1)
        return FALSE;
    m_rectAnimationStart = oldRect;
    // One area that holds the border at both ends and on its way, with room around it; each step
    // paints all of it.
    m_rectAnimated.UnionRect(oldRect, m_rectSelBorder);
    m_rectAnimated.InflateRect(ScaleByDpi(10), ScaleByDpi(10));
    // The controller wants seconds: 250 milliseconds become 0.25.
    return m_animation.Start(0, 1, m_nAnimationDuration / 1000.0, CZynAnimationController::SmoothStop);
}

// Zero turns the animation off; more than a second is cut to one.
void CZynGridCtrl::SetSelectionAnimationDuration(UINT milliseconds)
{
    m_nAnimationDuration = std::min(milliseconds, 1000u);
}

void CZynGridCtrl::OnSelectionAnimationStep()
{
    // Paints at once, not at the next WM_PAINT, so that each step is seen.
    if (m_hWnd)
        RedrawWindow(&m_rectAnimated);
}

// Also called by hand right after Stop, in SetCurSel and ScrollRows. The rectangles are emptied
// before the final painting, hence the copy.
void CZynGridCtrl::OnSelectionAnimationFinished()
{
    const CRect rect = m_rectAnimated;
    m_rectAnimationStart.SetRectEmpty();
    m_rectAnimated.SetRectEmpty();
    if (!m_hWnd)
        return;
    InvalidateRect(&rect, FALSE);
    if (CZynGridItem* item = GetCurSelItem(); item && item->IsEditing())
        item->ShowInPlaceEdit();
}

// --- Acting on it

namespace
{

// Whether all items may be emptied or replaced; the user is asked at the first one that holds something.
struct Clearing final : CZynGridCtrl::RangeWalk {
    void OnItem(CZynGridItem* item, CZynGridRow* row, int) override
    {
        // Of a merged block only the top left cell counts, so that it isn't handled once per cell.
        // Automatic groups have nothing of their own to clear.
        const CZynGridMergedRange* merged = item->GetMerged();
        if ((merged && item->GetID() != merged->GetTopLeft()) || row->IsAutoGroup())
            return;
        if (merged && merged->GetMainItem())
            item = merged->GetMainItem(); // its column may be hidden
        // One cell that can't be edited makes the whole walk fail, except a link that the grid
        // allows to be passed over.
        if (!item->IsAllowEdit()) {
            if (!item->GetHyperlinkText() || !grid.CanSkipLinkItem(item))
                failed = TRUE;
            return;
        }
        const COleVariant& value = item->GetValue();
        // SysStringLen takes a null string as length 0. A number 0 is a value, so it does lead to
        // the question.
        const BOOL isEmpty = value.vt == VT_EMPTY || (value.vt == VT_BSTR && !SysStringLen(value.bstrVal));
        if (ask && !asked && !isEmpty) {
            // The item may disappear while the question is open. That counts as a refusal, as
            // there is nothing left to go on with.
            const WeakRef<CZynGridItem> target = item;
            asked = TRUE;
            refused = !(replacePrompt ? grid.ConfirmReplace() : grid.ConfirmClear()) || !target;
        }
        // After a refusal or a failure the remaining items are left alone, but those already
        // emptied stay empty.
        if (refused || failed)
            return;
        // Set for empty items as well, and before the clearing, so that a mere check gets the same
        // answer.
        found = TRUE;
        if (!clear)
            return;
        item->Redraw();
        if (!item->ResetValue(FALSE))
            failed = TRUE;
    }

    CZynGridCtrl& grid;
    // FALSE makes the walk a check that changes nothing.
    BOOL clear;
    BOOL ask;
    BOOL replacePrompt;
    BOOL asked = FALSE;
    BOOL refused = FALSE;
    BOOL failed = FALSE;
    BOOL found = FALSE;

    Clearing(CZynGridCtrl& grid, BOOL clear, BOOL ask, BOOL replacePrompt)
        : grid(grid), clear(clear), ask(ask), replacePrompt(replacePrompt)
    {
    }
};

}

// Shared by ClearRange and CheckRangeForReplace. It succeeds only if at least one item could be
// changed, none failed and the user didn't refuse.
BOOL CZynGridCtrl::WalkToClear(const CZynGridRange& range, BOOL clear, BOOL confirm, BOOL* asked, BOOL replacePrompt)
{
    if (m_bReadOnly)
        return FALSE;
    const auto touches = [&](const CZynGridMergedRange* merged) {
        return merged->IsShown() && IsItemInRange(range, merged->GetTopLeft());
    };
    // With several items selected, a merged block in the range rules it out; a single block
    // selected alone is allowed.
    if (GetSelectedItemCount() > 1 && std::ranges::any_of(m_mergedRanges, touches))
        return FALSE;
    // asked goes along from range to range of one action, so the user confirms only once.
    Clearing clearing(*this, clear, confirm && !(asked && *asked), replacePrompt);
    ForEachItemInRange(range, clearing);
    // A refusal isn't noted here; the caller sees it in the result.
    if (asked && clearing.asked && !clearing.refused)
        *asked = TRUE;
    return clearing.found && !clearing.failed && !clearing.refused;
}

BOOL CZynGridCtrl::ClearRange(const CZynGridRange& range, BOOL redraw, BOOL confirm, BOOL* asked)
{
    const HWND hwnd = m_hWnd;
    const BOOL cleared = WalkToClear(range, TRUE, confirm, asked, FALSE);
    // Resetting values may have told the owner, so the window is looked at before it is painted.
    if (redraw && hwnd && LivesAs(hwnd))
        UpdateWindow();
    return cleared;
}

BOOL CZynGridCtrl::CheckRangeForReplace(const CZynGridRange& range, BOOL confirm, BOOL* asked, BOOL replacePrompt)
{
    // The same walk without clearing, so that the user is asked before anything is replaced.
    return WalkToClear(range, FALSE, confirm, asked, replacePrompt);
}

// Later ranges keep their rows; what is left of the earlier ones stands beside them.
BOOL CZynGridCtrl::NormalizeSelection()
{
    std::vector<CZynGridRange> taken;
    const std::vector<CZynGridRange>& ranges = m_selection.GetRanges();
    // Goes from the last range to the first, so that taken holds the later ones when an earlier
    // one is cut.
    for (auto range = ranges.rbegin(); range != ranges.rend(); ++range) {
        // A range without rows of its own, such as a whole column, can't be split. The selection
        // is set only at the end, so it is unchanged here.
        if (range->m_nTop < 0 || range->m_nBottom < range->m_nTop)
            return FALSE;
        std::vector<CZynGridRange> pieces{*range};
        for (const CZynGridRange& other : taken) {
            std::vector<CZynGridRange> left;
            for (const CZynGridRange& piece : pieces) {
                // Cuts away the rows of the other range, whatever its columns. From 2 to 9 without
                // 4 to 6, 2 to 3 and 7 to 9 are left. If the two don't meet, one part is empty and
                // the other is the whole piece.
                CZynGridRange above = piece, below = piece;
                above.m_nBottom = std::min(piece.m_nBottom, other.m_nTop - 1);
                below.m_nTop = std::max(piece.m_nTop, other.m_nBottom + 1);
                for (const CZynGridRange& part : {above, below})
                    if (part.m_nTop <= part.m_nBottom)
                        left.push_back(part);
            }
            pieces = std::move(left);
        }
        taken.insert(taken.end(), pieces.begin(), pieces.end());
    }
    m_selection.SetRanges(std::move(taken));
    return TRUE;
}

// Returns how many rows RemoveRows has taken out. The ranges are made free of common rows first,
// so that no row is found in two of them.
int CZynGridCtrl::RemoveSelectedRows(BOOL redraw)
{
    if (m_virtual.on || !NormalizeSelection())
        return 0;
    // Nobody means rows that a filter hides, between others or in a group.
    std::vector<CZynGridRow*> rows;
    // An automatic group can't be removed itself, so it stands for its rows, through all levels of
    // such groups. Filtered rows are left out, and so is everything below a filtered group.
    const auto add = [&rows](const auto& self, CZynGridRow* row) -> void {
        if (!row || row->IsFilteredOut())
            return;
        if (!row->IsAutoGroup())
            rows.push_back(row);
        else
            for (CZynGridRow* subRow : row->GetSubRows())
                self(self, subRow);
    };
    for (const CZynGridRange& range : m_selection.GetRanges()) {
        // Tells whether the range holds a real row. If it has captions only, an open group stands
        // for all of its rows too; a closed one does in both cases.
        BOOL hasRows = FALSE;
        for (int place = range.m_nTop; place <= range.m_nBottom && !hasRows; ++place)
            hasRows = GetRowAt(place) && !GetRowAt(place)->IsAutoGroup();
        for (int place = range.m_nTop; place <= range.m_nBottom; ++place) {
            // The caption of an open group that lies between selected rows doesn't stand for the rest of it.
            CZynGridRow* row = GetRowAt(place);
            if (row && !(hasRows && row->IsAutoGroup() && row->IsExpanded()))
                add(add, row);
        }
    }
    const HWND hwnd = m_hWnd;
    // Removal starts only after all ranges have been read, because it changes the places that they
    // name.
    const int count = RemoveRows(rows, FALSE);
    if (redraw && count > 0 && hwnd && LivesAs(hwnd))
        AdjustLayout();
    return count;
}
