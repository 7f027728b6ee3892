/*
 * Keeps a grid's columns with their order on the screen, sorting, grouping, widths and places in
 * the header. A column is named by its index in m_columns; m_shown lists the visible indices from
 * left to right, and m_nPosition mirrors that list, so UpdateShown has to follow a change of order
 * or visibility. Widths come from CalcColumnWidth or, with m_bAutoSize, from the shares
 * RecalcColumnsWidth last stored. Many setters ask the grid for a new layout, while the calls for
 * sorting and grouping and ResizeColumn leave that to their caller. The grid pointer may be null.
 */
#include "grid/ZynGridColumnsInfo.h"

#include <algorithm>
#include <cmath>

#include "grid/ZynGridCtrl.h"

IMPLEMENT_DYNCREATE(CZynHeaderItem, CObject)
IMPLEMENT_DYNCREATE(CZynMergedHeaderItem, CZynHeaderItem)

template <class Value>
static BOOL Change(Value& value, const Value& wanted)
{
    // The setters use the result to post a layout just when the value really differs.
    if (value == wanted)
        return FALSE;
    value = wanted;
    return TRUE;
}

CZynGridColumnInfo::~CZynGridColumnInfo()
{
    // The column owns its filter field: the window goes first, then the object.
    if (m_pFilterEdit) {
        m_pFilterEdit->DestroyWindow();
        delete m_pFilterEdit;
    }
    CZynBaseAccessibleObject::ReleaseAccessibleObject(m_pAccHeader);
    CZynBaseAccessibleObject::ReleaseAccessibleObject(m_pAccFilter);
}

CZynGridColumnsInfo::CZynGridColumnsInfo() = default;

CZynGridColumnsInfo::~CZynGridColumnsInfo()
{
    CZynBaseAccessibleObject::ReleaseAccessibleObject(m_pAccHeader);
}

// --- Columns

int CZynGridColumnsInfo::InsertColumn(int position, LPCTSTR name, int width, int image, BOOL hideName)
{
    const int count = GetColumnCount();
    if (position < 0 || position > count)
        return -1;
    auto column = std::make_unique<CZynGridColumnInfo>();
    column->m_nWidth = width;
    column->m_strName = name;
    column->m_nImage = image;
    // A name can be hidden only where an image stands in for it.
    column->m_bHideName = hideName && image != -1;
    column->m_pGrid = m_pGrid;
    m_columns.insert(m_columns.begin() + position, std::move(column));
    // These lists hold indices, and those from the new position on have moved up by one. Inserting
    // at 1 turns 0, 1, 2 into 0, 2, 3.
    for (std::vector<int>* columns : {&m_shown, &m_groupColumns, &m_sortPriority})
        for (int& other : *columns)
            if (other >= position)
                ++other;
    // In an order of its own the new column goes to the right end. Otherwise UpdateShown builds
    // the list from the indices.
    if (m_bOwnOrder)
        m_shown.push_back(position);
    UpdateShown();
    if (m_pGrid)
        m_pGrid->PostLayout(TRUE);
    return position;
}

void CZynGridColumnsInfo::DeleteAllColumns()
{
    // The local owns the old columns until the method returns, so they are destroyed after the
    // lists and the grid have been brought up to date.
    const auto going = std::exchange(m_columns, {}); // their filter fields may give the grid the focus
    m_groupColumns.clear();
    m_sortPriority.clear();
    m_nSorted = 0;
    // Must come before UpdateShown, which in an own order would look up the old indices in the now
    // empty m_columns.
    m_bOwnOrder = FALSE;
    m_nHighlighted = m_nHighlightedButton = -1;
    UpdateShown();
    OnColumnsChanged();
}

// Brings m_shown and the positions stored in the columns back into agreement. An own order keeps
// its sequence and loses the hidden columns; else the visible ones follow by index. It doesn't add
// columns to an own order, so callers append those first.
void CZynGridColumnsInfo::UpdateShown()
{
    const auto isHidden = [this](int column) { return !m_columns[size_t(column)]->m_bVisible; };
    if (m_bOwnOrder) {
        std::erase_if(m_shown, isHidden);
    } else {
        m_shown.clear();
        for (int column = 0; column < GetColumnCount(); ++column)
            if (!isHidden(column))
                m_shown.push_back(column);
    }
    // Clears them all first, so hidden columns end up with -1.
    for (const auto& column : m_columns)
        column->m_nPosition = -1;
    for (int position = 0; position < int(m_shown.size()); ++position)
        m_columns[size_t(m_shown[size_t(position)])]->m_nPosition = position;
}

int CZynGridColumnsInfo::GetColumnCount(BOOL visibleOnly) const
{
    return int(visibleOnly ? m_shown.size() : m_columns.size());
}

int CZynGridColumnsInfo::FindColumn(const CZynGridColumnInfo* column) const
{
    const auto found = std::ranges::find(m_columns, column, &std::unique_ptr<CZynGridColumnInfo>::get);
    return found == m_columns.end() ? -1 : int(found - m_columns.begin());
}

CZynGridColumnInfo* CZynGridColumnsInfo::GetColumn(int column) const
{
    return column >= 0 && column < int(m_columns.size()) ? m_columns[size_t(column)].get() : nullptr;
}

LPCTSTR CZynGridColumnsInfo::GetColumnName(int column) const
{
    const CZynGridColumnInfo* info = GetColumn(column);
    return info ? info->m_strName.GetString() : nullptr;
}

void CZynGridColumnsInfo::SetColumnName(int column, LPCTSTR name)
{
    CZynGridColumnInfo* info = GetColumn(column);
    if (info && Change(info->m_strName, CString(name)) && m_pGrid)
        m_pGrid->PostLayout(TRUE);
}

BOOL CZynGridColumnsInfo::GetColumnTextHidden(int column) const
{
    const CZynGridColumnInfo* info = GetColumn(column);
    return info && info->m_bHideName;
}

int CZynGridColumnsInfo::GetColumnScrollAlign(int column) const
{
    const CZynGridColumnInfo* info = GetColumn(column);
    return info ? info->m_nScrollAlign : 0;
}

int CZynGridColumnsInfo::GetColumnAlign(int column) const
{
    const CZynGridColumnInfo* info = GetColumn(column);
    return info ? info->m_nAlign : HDF_LEFT;
}

void CZynGridColumnsInfo::SetColumnAlign(int column, int align)
{
    CZynGridColumnInfo* info = GetColumn(column);
    if (info && Change(info->m_nAlign, align) && m_pGrid)
        m_pGrid->PostLayout(TRUE);
}

BOOL CZynGridColumnsInfo::GetColumnTextWrap(int column) const
{
    const CZynGridColumnInfo* info = GetColumn(column);
    return info && info->m_bWrapText;
}

void CZynGridColumnsInfo::SetColumnTextWrap(int column, BOOL wrap)
{
    CZynGridColumnInfo* info = GetColumn(column);
    if (info && Change(info->m_bWrapText, wrap) && m_pGrid)
        m_pGrid->PostLayout(TRUE);
}

BOOL CZynGridColumnsInfo::GetColumnTextTruncated(int column) const
{
    const CZynGridColumnInfo* info = GetColumn(column);
    return info && info->m_bTruncated;
}

BOOL CZynGridColumnsInfo::SetColumnTextTruncated(int column, BOOL truncated)
{
    CZynGridColumnInfo* info = GetColumn(column);
    if (info)
        info->m_bTruncated = truncated; // told as the header is drawn
    return info != nullptr;
}

int CZynGridColumnsInfo::GetColumnImage(int column) const
{
    const CZynGridColumnInfo* info = GetColumn(column);
    return info ? info->m_nImage : -1;
}

void CZynGridColumnsInfo::SetColumnImage(int column, int image)
{
    CZynGridColumnInfo* info = GetColumn(column);
    if (info && Change(info->m_nImage, image) && m_pGrid)
        m_pGrid->PostLayout(TRUE);
}

BOOL CZynGridColumnsInfo::IsColumnVisible(int column) const
{
    const CZynGridColumnInfo* info = GetColumn(column);
    return info && info->m_bVisible;
}

BOOL CZynGridColumnsInfo::IsColumnFixedWidth(int column) const
{
    const CZynGridColumnInfo* info = GetColumn(column);
    // An unknown column counts as fixed, so callers won't try to resize it.
    return !info || info->m_bFixedWidth;
}

void CZynGridColumnsInfo::SetColumnFixedWidth(int column, BOOL fixed)
{
    if (CZynGridColumnInfo* info = GetColumn(column))
        info->m_bFixedWidth = fixed;
}

BOOL CZynGridColumnsInfo::SetColumnFilterEdit(int column, CWnd* edit)
{
    CZynGridColumnInfo* info = GetColumn(column);
    // A field must already have its window. Null is accepted and takes the field off the column.
    if (!info || (edit && !edit->m_hWnd))
        return FALSE;
    info->m_pFilterEdit = edit;
    return TRUE;
}

CWnd* CZynGridColumnsInfo::GetColumnFilterEdit(int column) const
{
    const CZynGridColumnInfo* info = GetColumn(column);
    return info ? info->m_pFilterEdit : nullptr;
}

// --- The order on the screen

int CZynGridColumnsInfo::GetNextColumn(int& position) const
{
    // Steps the caller's position on with each column returned. At the end it gives -1 and leaves
    // the position alone, so a loop can run until the result is negative.
    return position >= 0 && position < int(m_shown.size()) ? m_shown[size_t(position++)] : -1;
}

int CZynGridColumnsInfo::GetColumnPosition(int column) const
{
    const CZynGridColumnInfo* info = GetColumn(column);
    return info ? info->m_nPosition : -1;
}

int CZynGridColumnsInfo::GetColumnAtPosition(int position) const
{
    // The position is this method's own copy, so the step forward doesn't reach the caller.
    return GetNextColumn(position);
}

int CZynGridColumnsInfo::GetColumnsOrder(int* columns, int count) const
{
    const int written = int(m_shown.size());
    // A negative count asks for all visible columns; the array must then have room for as many.
    count = count < 0 ? written : std::min(count, written);
    std::copy_n(m_shown.begin(), count, columns);
    return count;
}

int CZynGridColumnsInfo::GetColumnsOrder(CArray<int, int>& columns) const
{
    columns.SetSize(INT_PTR(m_shown.size()), GetColumnCount());
    return GetColumnsOrder(columns.GetData());
}

// The new position counts without the column itself. With 0, 1, 2, 3 shown, moving column 0 to
// position 2 first leaves 1, 2, 3 and then gives 1, 2, 0, 3. A hidden column has no position and
// is refused.
BOOL CZynGridColumnsInfo::ChangeColumnOrder(int newPosition, int column)
{
    const int position = GetColumnPosition(column);
    if (position < 0 || newPosition < 0 || newPosition >= int(m_shown.size()))
        return FALSE;
    m_bOwnOrder = TRUE;
    m_shown.erase(m_shown.begin() + position);
    m_shown.insert(m_shown.begin() + newPosition, column);
    UpdateShown();
    OnColumnsChanged();
    return TRUE;
}

BOOL CZynGridColumnsInfo::SetColumnVisible(int column, BOOL show)
{
    CZynGridColumnInfo* info = GetColumn(column);
    if (!info)
        return FALSE;
    // Compares truth values, as two BOOLs can both be true and yet differ.
    if (!info->m_bVisible != !show) {
        // The grid is told while the column still has its position and width.
        if (!show && m_pGrid)
            m_pGrid->OnHideColumn(column);
        // Rows that are selected whole stay so. One column alone can't tell its cells from rows.
        std::vector<CZynGridRange> ranges;
        std::vector<size_t> wholeRows;
        if (show && m_pGrid && !m_shown.empty() &&
            (m_shown.size() > 1 || m_pGrid->m_bWholeRowSelection || m_pGrid->GetCurSelItemID().m_nColumn < 0))
            ranges = m_pGrid->m_selection.GetRanges();
        // Has to be found out before the column appears: with it, a range over the old columns
        // would no longer span the full width.
        for (size_t i = 0; i < ranges.size(); ++i)
            if (m_pGrid->IsFullWidth(ranges[i]))
                wholeRows.push_back(i);
        info->m_bVisible = show;
        if (show && m_bOwnOrder)
            m_shown.push_back(column);
        UpdateShown();
        // Stretches those ranges to the new outer columns, which may include the one just shown.
        // The other ranges stay as they were.
        for (const size_t i : wholeRows) {
            ranges[i].m_nLeft = m_shown.front();
            ranges[i].m_nRight = m_shown.back();
        }
        if (!wholeRows.empty())
            m_pGrid->m_selection.SetRanges(std::move(ranges));
    }
    OnColumnsChanged();
    return TRUE;
}

BOOL CZynGridColumnsInfo::IsFrozenColumn(int column) const
{
    const int position = GetColumnPosition(column);
    return position >= 0 && position < m_nFrozenCount;
}

// Adds up the visible columns left of a position, with their left offsets. A position beyond the
// end gives the width of all. Needs a grid as soon as a column is counted, which both callers make
// sure of.
int CZynGridColumnsInfo::GetWidthBefore(int position) const
{
    int width = 0;
    for (int i = 0; i < std::min(position, int(m_shown.size())); ++i) {
        const int column = m_shown[size_t(i)];
        width += GetColumnWidth(column) + m_pGrid->GetLeftOffset(column);
    }
    return width;
}

void CZynGridColumnsInfo::UpdateFrozenColumnsWidth()
{
    m_nFrozenWidth = m_pGrid && m_nFrozenCount > 0 ? GetWidthBefore(m_nFrozenCount) : 0;
}

// --- Sorting and grouping

int CZynGridColumnsInfo::GetColumnSortState(int column) const
{
    const CZynGridColumnInfo* info = GetColumn(column);
    return info ? info->m_nSortState : 0;
}

void CZynGridColumnsInfo::SetSortColumn(int column, BOOL ascending, BOOL add)
{
    // Runs before the column is looked up, so an invalid index without add simply clears the
    // sorting.
    if (!add || !m_bMultipleSort)
        RemoveSorting();
    CZynGridColumnInfo* info = GetColumn(column);
    if (!info)
        return;
    // Adds 1 for a column that wasn't sorted and 0 for one that just changes direction, so
    // m_nSorted stays the number of sorted columns.
    m_nSorted += !info->m_nSortState;
    info->m_nSortState = ascending ? 1 : -1;
}

BOOL CZynGridColumnsInfo::RemoveSortColumn(int column)
{
    CZynGridColumnInfo* info = GetColumn(column);
    if (!info || !info->m_nSortState)
        return FALSE;
    // The column may stay in m_sortPriority, as GetSortAndGroupColumns skips entries without a
    // sort state.
    info->m_nSortState = 0;
    --m_nSorted;
    return TRUE;
}

void CZynGridColumnsInfo::RemoveSorting()
{
    for (const auto& column : m_columns)
        column->m_nSortState = 0;
    m_nSorted = 0;
}

int CZynGridColumnsInfo::GetSortColumn() const
{
    // With multiple sorting there is no single answer, so the loop doesn't start and the result is
    // -1.
    for (int column = 0; column < GetColumnCount() && !m_bMultipleSort; ++column)
        if (GetColumnSortState(column))
            return column;
    return -1;
}

// Lists the keys by weight: group columns, then sorted ones by priority, then by screen order, and
// last the hidden ones by index. With a negative count the array must hold all keys, which can be
// more than there are columns.
int CZynGridColumnsInfo::GetSortAndGroupColumns(int* columns, int count) const
{
    std::vector<int> keys = m_groupColumns;
    // Looks for duplicates behind the groups only, so a column that is both grouped and sorted
    // appears twice. With group 2, sorted columns 0 and 2 and priority 2, the keys are 2, 2, 0.
    const auto addSorted = [&](int column) {
        if (GetColumnSortState(column) &&
            std::find(keys.begin() + INT_PTR(m_groupColumns.size()), keys.end(), column) == keys.end())
            keys.push_back(column);
    };
    std::ranges::for_each(m_sortPriority, addSorted);
    std::ranges::for_each(m_shown, addSorted);
    for (int column = 0; column < GetColumnCount(); ++column)
        addSorted(column);
    count = count < 0 ? int(keys.size()) : std::min(count, int(keys.size()));
    std::copy_n(keys.begin(), count, columns);
    return count;
}

int CZynGridColumnsInfo::GetGroupColumn(int position) const
{
    return position >= 0 && position < GetGroupColumnCount() ? m_groupColumns[size_t(position)] : -1;
}

int CZynGridColumnsInfo::GetGroupColumnPos(int column) const
{
    const auto found = std::ranges::find(m_groupColumns, column);
    return found == m_groupColumns.end() ? -1 : int(found - m_groupColumns.begin());
}

int CZynGridColumnsInfo::InsertGroupColumn(int position, int column)
{
    if (position < 0 || position > GetGroupColumnCount() || !GetColumn(column))
        return -1;
    const int oldPosition = GetGroupColumnPos(column);
    m_groupColumns.insert(m_groupColumns.begin() + position, column);
    // The insertion has moved the old entry up by one if it stood at or behind the new position.
    // Moving 5 to the front of 3, 5 gives 5, 3, 5, and the entry at 1 + 1 is erased.
    if (oldPosition >= 0)
        m_groupColumns.erase(m_groupColumns.begin() + oldPosition + (oldPosition >= position));
    return position;
}

BOOL CZynGridColumnsInfo::RemoveGroupColumn(int column)
{
    return std::erase(m_groupColumns, column) > 0;
}

// --- Widths

int CZynGridColumnsInfo::GetColumnWidth(int column) const
{
    const CZynGridColumnInfo* info = GetColumn(column);
    if (!info || !info->m_bVisible)
        return 0;
    // The share from the last RecalcColumnsWidth; a changed m_nWidth shows up here after the next
    // one.
    if (m_bAutoSize)
        return info->m_nActualWidth;
    int width = 0;
    BOOL bestFit = FALSE;
    return CalcColumnWidth(column, width, bestFit, TRUE);
}

BOOL CZynGridColumnsInfo::SetColumnWidth(int column, int width)
{
    CZynGridColumnInfo* info = GetColumn(column);
    if (info && Change(info->m_nWidth, width) && m_pGrid)
        m_pGrid->PostLayout(TRUE);
    return info != nullptr;
}

// Gives the width both as result and in the parameter. The grid's best width wins unless the
// column has a fixed or explicitly used width, and a negative best width means there is none.
// Without a grid the stored width is returned as it is.
int CZynGridColumnsInfo::CalcColumnWidth(int column, int& width, BOOL& bestFit, BOOL scale) const
{
    bestFit = FALSE;
    width = 0;
    const CZynGridColumnInfo* info = GetColumn(column);
    if (!info)
        return 0;
    width = info->m_nWidth;
    if (!m_pGrid)
        return width;
    if (!info->m_bUseWidth && !info->m_bFixedWidth)
        if (const int best = m_pGrid->CalcColumnBestWidth(column); best >= 0) {
            bestFit = TRUE;
            return width = best;
        }
    // Widths that share the grid's room are left out, as they count by their ratio. Otherwise 75
    // at a scale of 1.5 gives 112.5 and is rounded to 113.
    if (scale && m_bScale && !m_bAutoSize && m_pGrid->GetScale() != 1)
        width = int(width * m_pGrid->GetScale() + 0.5);
    return width;
}

int CZynGridColumnsInfo::GetColumnMinWidth(int column) const
{
    return m_pGrid ? m_pGrid->GetColumnMinWidth(column) : 0;
}

// Takes a width as seen on the screen and stores it so that the next calculation leads back to it.
// The width isn't checked here; ClampColumnWidth does that.
BOOL CZynGridColumnsInfo::ResizeColumn(int column, int width)
{
    CZynGridColumnInfo* info = GetColumn(column);
    if (!info)
        return FALSE;
    if (!m_bAutoSize) {
        const double scale = m_pGrid && m_bScale ? m_pGrid->GetScale() : 1;
        // Rounded up, so scaling it again doesn't fall below the wanted width: 100 at 1.5 is
        // stored as 67 and shown as 101.
        info->m_nWidth = scale == 1 ? width : int(std::ceil(width / scale));
        return TRUE;
    }
    const auto keepActualWidths = [this] {
        for (int shown : m_shown)
            m_columns[size_t(shown)]->m_nWidth = m_columns[size_t(shown)]->m_nActualWidth;
    };
    // The widths on the screen become the wanted ones first. Otherwise the columns left of this
    // one, which don't stretch in this run, would jump back to their older widths.
    keepActualWidths();
    info->m_nWidth = width;
    // Only columns right of the start column give or take room. A hidden column has no position to
    // start from, so -1 lets all of them stretch.
    RecalcColumnsWidth(m_nTotalWidth, info->m_bVisible ? column : -1);
    keepActualWidths();
    return TRUE;
}

BOOL CZynGridColumnsInfo::ClampColumnWidth(int column, int& width) const
{
    if (!m_bAutoSize) {
        width = std::max(width, GetColumnMinWidth(column));
        return TRUE;
    }
    int minimum = 0, maximum = 0;
    // When the column can't be resized, the width stays untouched and the caller gets FALSE.
    if (!GetColumnResizeLimits(column, minimum, maximum))
        return FALSE;
    width = std::max(std::min(width, maximum), minimum);
    return TRUE;
}

BOOL CZynGridColumnsInfo::GetColumnResizeLimits(int column, int& minimum, int& maximum) const
{
    const CZynGridColumnInfo* info = GetColumn(column);
    if (!m_bAutoSize || !info || !m_pGrid)
        return FALSE;
    // Both limits are filled in although the result is FALSE, so they can still be read as the
    // present width.
    if (info->m_bFixedWidth) {
        minimum = maximum = GetColumnWidth(column);
        return FALSE;
    }
    minimum = GetColumnMinWidth(column);
    // Starts from the room RecalcColumnsWidth also shares out. With 400 of it, a column of 150 on
    // the left and one on the right that can shrink to 20, the maximum is 230.
    maximum = m_nTotalWidth - m_pGrid->ScaleByDpi(2) - m_pGrid->GetLeftOffset(m_pGrid->GetTreeColumn());
    for (int shown : m_shown) {
        const CZynGridColumnInfo& other = *m_columns[size_t(shown)];
        if (shown == column)
            continue;
        const BOOL gives = CanStretchColumn(shown) && other.m_nPosition > info->m_nPosition;
        // A stretching column to the right can be pushed down to its minimum. The others count in
        // full, with the larger of their wanted and actual widths.
        maximum -= gives ? GetColumnMinWidth(shown) : std::max(other.m_nWidth, other.m_nActualWidth);
    }
    if (minimum < maximum)
        return TRUE;
    // Leaves a valid pair of limits when there is no room to move.
    maximum = minimum;
    return FALSE;
}

// Columns that fill the grid share what is left in the ratio of their widths; those up to the start column stay.
void CZynGridColumnsInfo::RecalcColumnsWidth(int totalWidth, int startColumn)
{
    if (!m_pGrid)
        return;
    const int leftOffset = m_pGrid->GetLeftOffset(m_pGrid->GetTreeColumn());
    if (!m_bAutoSize) {
        // Without automatic sizes the total follows from the columns, and the given total width
        // isn't used.
        m_nTotalWidth = leftOffset;
        for (int column : m_shown)
            m_nTotalWidth += GetColumnWidth(column);
        UpdateFrozenColumnsWidth();
        return;
    }

    struct Share {
        CZynGridColumnInfo* info;
        int width;
        int minimum;
        BOOL stretches;
    };
    std::vector<Share> shares;
    // Is -1 for a start column that is hidden or invalid; all positions lie behind that.
    const int startPosition = GetColumnPosition(startColumn);
    int sum = 0, minSum = 0, fixedSum = 0;
    for (int column : m_shown) {
        CZynGridColumnInfo* info = GetColumn(column);
        Share share{info, 0, GetColumnMinWidth(column), FALSE};
        BOOL bestFit = FALSE;
        // Taken without the grid's scale, since the ratio below fits the widths to the room.
        CalcColumnWidth(column, share.width, bestFit, FALSE);
        share.stretches = CanStretchColumn(column) && info->m_nPosition > startPosition && !bestFit;
        sum += share.width;
        // The least the columns can need: the minimum of those that stretch and the full width of
        // the rest.
        minSum += share.stretches ? share.minimum : share.width;
        fixedSum += share.stretches ? 0 : share.width;
        shares.push_back(share);
    }
    const int available = totalWidth - m_pGrid->ScaleByDpi(2) - leftOffset;
    // There is too little room, or the minimums alone exceed the wanted widths. Stretching columns
    // get their minimum, and the sum may be wider than the grid.
    if (minSum >= available || minSum > sum) {
        for (const Share& share : shares)
            share.info->m_nActualWidth = share.stretches ? share.minimum : share.width;
    } else if (sum != fixedSum) {
        // With 700 available, a fixed column of 100 and stretching ones of 100 and 200, the ratio
        // is 600 / 300 = 2, which gives 200 and 400. The sums differ here, so the divisor isn't 0
        // and at least one column stretches.
        const float ratio = float(available - fixedSum) / float(sum - fixedSum);
        int total = 0;
        CZynGridColumnInfo* first = nullptr;
        CZynGridColumnInfo* last = nullptr;
        for (const Share& share : shares) {
            share.info->m_nActualWidth = share.width;
            if (share.stretches) {
                const int width = int(float(std::max(share.width, share.minimum)) * ratio);
                // The minimum is enforced once more, as a ratio below 1 can push the product under
                // it.
                share.info->m_nActualWidth = std::max(width, share.minimum);
                first = first ? first : share.info;
                last = share.info;
            }
            total += share.info->m_nActualWidth;
        }
        // Rounding down leaves a few pixels over. Three columns of 50 in a room of 100 get 33
        // each, and the first takes the missing 1. When the columns grow, the last one takes it.
        if (available > total)
            (available < sum ? first : last)->m_nActualWidth += available - total;
    } else {
        // No width can be shared out, so the columns keep theirs and may leave part of the grid
        // empty.
        for (const Share& share : shares)
            share.info->m_nActualWidth = share.width;
    }
    m_nTotalWidth = totalWidth;
    // Comes last because it adds up the actual widths just stored.
    UpdateFrozenColumnsWidth();
}

// Looks at the column with index 0, wherever it stands on the screen. TRUE tells the caller that
// the stored width was raised.
BOOL CZynGridColumnsInfo::EnsureFirstColumnMinWidth()
{
    CZynGridColumnInfo* info = GetColumn(0);
    const int minimum = GetColumnMinWidth(0);
    if (!info || info->m_nWidth >= minimum)
        return FALSE;
    info->m_nWidth = minimum;
    return TRUE;
}

// --- The header

void CZynGridColumnsInfo::GetColumnRect(int column, CRect& rect) const
{
    rect.SetRectEmpty();
    const BOOL isRest = column == GetColumnCount();
    const int position = isRest ? int(m_shown.size()) : GetColumnPosition(column);
    if (!m_pGrid || position < 0)
        return;
    CRect header = m_pGrid->GetHeaderArea();
    if (header.IsRectEmpty()) { // without one, columns stand where the rows have them
        header.left = m_pGrid->GetRowsArea().left;
        header.right = m_pGrid->GetRowsArea().right;
    }
    rect = header;
    rect.left += GetWidthBefore(position);
    // Frozen columns stay in place, and the others, with the space behind them, move with the
    // horizontal scroll position.
    if (position >= m_nFrozenCount)
        rect.left -= m_pGrid->GetHScrollPos();
    rect.right = isRest ? header.right + 2 : rect.left + GetColumnWidth(column) + m_pGrid->GetLeftOffset(column);
}

// Walks the visible columns from the left and decides at the first one that isn't wholly left of
// the point. The area is filled in only when a column is returned.
int CZynGridColumnsInfo::HitTestColumn(CPoint point, BOOL dividerOnly, int delta, int* area) const
{
    if (!m_pGrid || !m_pGrid->GetHeaderArea().PtInRect(point))
        return -1;
    const int frozenRight = m_nFrozenCount > 0 ? m_pGrid->GetFrozenAreaRight() : 0;
    for (int column : m_shown) {
        CRect rect;
        GetColumnRect(column, rect);
        // Also passes over columns that have scrolled out of sight behind the frozen ones, which
        // would otherwise claim points there.
        if (rect.right + delta < point.x || (!IsFrozenColumn(column) && rect.right + delta < frozenRight))
            continue;
        // A divider belongs to the column on its left, on both sides of the line. With right edges
        // at 100 and 180 and a delta of 3, 97 to 103 hit the first column's divider and 104 lies
        // in the second column.
        if (std::abs(point.x - rect.right) <= delta) {
            if (area)
                *area = ZynGridHeaderHitDivider;
            return column;
        }
        // The point lies inside this column, so no later divider can be meant.
        if (dividerOnly)
            return -1;
        if (!area)
            return column;
        const int boxLeft = rect.left + m_pGrid->GetLeftOffset(column);
        // The check box takes the same strip DrawColumn gives it: in the first visible column,
        // behind the left offset.
        if (m_bCheckBox && column == GetFirstVisibleColumn() && point.x >= boxLeft &&
            point.x < boxLeft + m_pGrid->GetRowStateAreaWidth())
            *area = ZynGridHeaderHitCheckBox;
        else
            *area = m_pGrid->GetColumnButtonRect(rect, column).PtInRect(point) ? ZynGridHeaderHitButton
                                                                               : ZynGridHeaderHitCaption;
        return column;
    }
    return -1;
}

void CZynGridColumnsInfo::SetCheckBoxState(int state)
{
    m_nCheckBoxState = state;
    if (m_pGrid && m_pGrid->m_hWnd)
        m_pGrid->Invalidate(FALSE);
}

// Just stores the two columns; the caller has to repaint the header.
void CZynGridColumnsInfo::SetHighlightColumn(int column, int buttonColumn)
{
    m_nHighlighted = column;
    m_nHighlightedButton = buttonColumn;
}

// The common end of changes to the set or order of columns. The stored positions must be up to
// date by now, as the grid and its column chooser are told from here.
void CZynGridColumnsInfo::OnColumnsChanged()
{
    if (!m_pGrid)
        return;
    if (m_nSorted > 1) // the columns' order tells which one counts first
        m_pGrid->m_bRowsDirty = TRUE;
    m_pGrid->PostLayout(TRUE);
    m_pGrid->UpdateColumnChooser();
    if (m_pGrid->m_hWnd)
        m_pGrid->OnHeaderChanged();
}
