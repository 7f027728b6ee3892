/*
 * Turns an item and its flags into a new set of selected ranges. Apply sorts out the flags, hands
 * over to Add, Extend or Remove or sets the ranges itself, and returns those that the caller has
 * to be told about. Ranges name their edge columns by number, but columns may be displayed in
 * another order, so they are compared by the positions that Space gives. OnInsertColumn,
 * FollowRows and OnHideColumn carry the selection along when the grid changes. The active item is
 * the fixed end for Extend, and m_pieces says how many ranges at the end it replaces.
 */
#include "grid/ZynGridSelection.h"

#include <algorithm>

using Space = CZynGridSelection::Space;

static CZynGridRange WholeRange(const Space& space)
{
    // Needs at least one row and one shown column; Apply clears the selection before it gets here
    // without them.
    return {space.GetColumnAtPosition(0), 0, space.GetColumnAtPosition(space.GetColumnCount() - 1),
            space.GetRowCount() - 1};
}

// The block between two cells, whichever of them comes first. Where one names a whole row or column, so does the block.
static CZynGridRange Between(const Space& space, CZynGridItemID first, CZynGridItemID second, BOOL rows, BOOL columns)
{
    // Begins with the whole grid and narrows it. Left and right go by what is displayed: with the
    // columns shown as 2, 0, 1, a block from 1 to 2 has 2 at its left and 1 at its right.
    CZynGridRange range = WholeRange(space);
    if (!rows) {
        range.m_nLeft = first.m_nColumn;
        range.m_nRight = second.m_nColumn;
        if (space.GetColumnPosition(range.m_nLeft) > space.GetColumnPosition(range.m_nRight))
            std::swap(range.m_nLeft, range.m_nRight);
    }
    if (!columns) {
        range.m_nTop = std::min(first.m_nRow, second.m_nRow);
        range.m_nBottom = std::max(first.m_nRow, second.m_nRow);
    }
    return range;
}

BOOL CZynGridSelection::GetPositions(const Space& space, const CZynGridRange& range, int& first, int& last)
{
    first = space.GetColumnPosition(range.m_nLeft);
    last = space.GetColumnPosition(range.m_nRight);
    if (first > last)
        std::swap(first, last);
    // After the swap the lower position is in first, so one test finds a hidden column at either
    // edge.
    return first >= 0;
}

BOOL CZynGridSelection::IsInRange(const Space& space, const CZynGridRange& range, CZynGridItemID id)
{
    if (id.IsNull() || !range.IsValid() || (id.m_nRow >= 0 && !range.HasRow(id.m_nRow))) // most of many end here
        return FALSE;
    int first = 0, last = 0;
    if (!GetPositions(space, range, first, last))
        return FALSE;
    const BOOL fullWidth = first == 0 && last == space.GetColumnCount() - 1;
    const BOOL fullHeight = range.m_nTop == 0 && range.m_nBottom == space.GetRowCount() - 1;
    if (id.IsWholeGrid())
        return fullWidth && fullHeight;
    // A whole row is inside only if the range has the full width, a whole column only if it has
    // the full height.
    if (id.m_nColumn < 0 ? !fullWidth : !fullHeight && id.m_nRow < 0)
        return FALSE;
    // A hidden column has position -1 and so lies before any range.
    const int position = space.GetColumnPosition(id.m_nColumn);
    return id.m_nColumn < 0 || (position >= first && position <= last);
}

BOOL CZynGridSelection::Contains(const Space& space, CZynGridItemID id) const
{
    return std::ranges::any_of(m_ranges, [&](const CZynGridRange& range) { return IsInRange(space, range, id); });
}

void CZynGridSelection::SetRanges(std::vector<CZynGridRange> ranges)
{
    m_ranges = std::move(ranges);
    // New ranges have no pieces that belong together, so Extend will replace just the last one.
    m_pieces = 1;
}

void CZynGridSelection::Clear()
{
    SetRanges({});
    m_active = m_last = {};
}

void CZynGridSelection::OnInsertColumn(int column)
{
    // After an insertion at 2, column 2 is 3 and column 1 stays. A negative number, which names no
    // column, stays too.
    const auto shift = [column](int& number) { number += number >= column; };
    for (CZynGridRange& range : m_ranges) {
        shift(range.m_nLeft);
        shift(range.m_nRight);
    }
    shift(m_active.m_nColumn);
    shift(m_last.m_nColumn);
}

// Each cell that is drawn is looked for in all ranges.
constexpr size_t MaxFollowed = 1000;

// Builds the new ranges aside and takes them over once all rows are found. The active and the last
// item follow after that, so on FALSE the selection may be changed in part and can't be relied on.
BOOL CZynGridSelection::FollowRows(const std::vector<int>& places, int count)
{
    const auto find = [&](int row) { return row >= 0 && row < int(places.size()) ? places[size_t(row)] : -1; };
    std::vector<CZynGridRange> ranges;
    std::vector<int> rows;
    size_t last = 0; // where the pieces of the last one begin
    for (const CZynGridRange& range : m_ranges) {
        // True for the first of the pieces at the end: of five ranges with two pieces, the one
        // with index 3.
        if (size_t(&range - m_ranges.data()) + m_pieces == m_ranges.size())
            last = ranges.size();
        // Whole columns grow or shrink with the grid, so new rows are selected as well.
        if (m_active.m_nRow < 0 && range.m_nTop == 0 && range.m_nBottom == int(places.size()) - 1) { // whole columns
            ranges.emplace_back(range.m_nLeft, 0, range.m_nRight, count - 1);
            continue;
        }
        rows.clear();
        for (int row = range.m_nTop; row <= range.m_nBottom; ++row)
            rows.push_back(find(row));
        // Sorting brings a -1 to the front, so one look tells whether a row is gone. It also puts
        // neighbours side by side: rows now at 3, 4 and 7 become the ranges 3 to 4 and 7 to 7.
        std::ranges::sort(rows);
        if (rows.empty() || rows.front() < 0)
            return FALSE;
        for (size_t i = 0; i < rows.size(); ++i) { // others may have come between them
            if (i && rows[i] == rows[i - 1] + 1)
                ranges.back().m_nBottom = rows[i];
            else
                ranges.emplace_back(range.m_nLeft, rows[i], range.m_nRight, rows[i]);
        }
        if (ranges.size() > MaxFollowed)
            return FALSE;
    }
    m_ranges = std::move(ranges);
    // All that came from the last range counts as its pieces, so Extend replaces them together.
    m_pieces = m_ranges.size() - last;
    for (CZynGridItemID* id : {&m_active, &m_last}) {
        if (id->m_nRow >= 0 && (id->m_nRow = find(id->m_nRow)) < 0)
            return FALSE;
    }
    return !m_ranges.empty();
}

void CZynGridSelection::OnHideColumn(const Space& space, int column)
{
    const int position = space.GetColumnPosition(column), count = space.GetColumnCount();
    if (position < 0)
        return;
    // A range loses the column only at its edge: positions 2 to 4 become 3 to 4 when 2 is hidden.
    // One that has no other column is erased, and one with the column inside needs no change.
    std::erase_if(m_ranges, [&](CZynGridRange& range) {
        int first = 0, last = 0;
        if (!GetPositions(space, range, first, last) || (first != position && last != position))
            return false;
        range.m_nLeft = space.GetColumnAtPosition(first + (first == position));
        range.m_nRight = space.GetColumnAtPosition(last - (last == position));
        return first == last;
    });
    // The next column, or the one before if the last is hidden.
    const int neighbour = space.GetColumnAtPosition(position + 1 < count ? position + 1 : position - 1);
    for (CZynGridItemID* id : {&m_active, &m_last})
        if (id->m_nColumn == column)
            id->m_nColumn = neighbour;
    // If only the hidden column was selected, the active row's cell beside it is selected instead.
    if (m_ranges.empty() && m_active.m_nRow >= 0 && neighbour >= 0)
        m_ranges.emplace_back(neighbour, m_active.m_nRow, neighbour, m_active.m_nRow);
    else if (m_ranges.empty())
        Clear();
}

void CZynGridSelection::Add(const Space& space, CZynGridItemID id, DWORD flags, BOOL wholeRows)
{
    m_active = m_last = id;
    CZynGridRange range =
        Between(space, id, id, (flags & SM_ROW) || wholeRows || id.m_nColumn < 0, (flags & SM_COLUMN) || id.m_nRow < 0);
    // Grown before the search, so that any cell of a merged one gives the same range and isn't
    // added twice.
    space.GrowOverMergedCells(range);
    if (std::ranges::find(m_ranges, range) == m_ranges.end())
        m_ranges.push_back(range);
    m_pieces = 1;
}

void CZynGridSelection::Extend(const Space& space, CZynGridItemID id, DWORD flags, BOOL wholeRows)
{
    // Without an active item the new one is both ends. From the whole grid it goes on from the
    // first cell displayed.
    if (m_active.IsNull())
        m_active = id;
    else if (m_active.IsWholeGrid())
        m_active = {0, space.GetColumnAtPosition(0)};
    m_last = id;
    const BOOL rows = (flags & SM_ROW) || wholeRows || m_active.m_nColumn < 0 || id.m_nColumn < 0;
    const BOOL columns = (flags & SM_COLUMN) || m_active.m_nRow < 0 || id.m_nRow < 0;
    CZynGridRange range = Between(space, m_active, id, rows, columns);
    space.GrowOverMergedCells(range);
    // The last range is replaced, not added to, so a selection can also shrink back towards the
    // active item. The smaller of both counts is taken because the list may be empty.
    m_ranges.resize(m_ranges.size() - std::min(m_pieces, m_ranges.size()));
    m_ranges.push_back(range);
    m_pieces = 1;
}

// What is left of each range stands around the hole: above, beside and below it.
void CZynGridSelection::Remove(const Space& space, CZynGridItemID id, DWORD flags, BOOL wholeRows)
{
    CZynGridRange hole =
        Between(space, id, id, (flags & SM_ROW) || wholeRows || id.m_nColumn < 0, (flags & SM_COLUMN) || id.m_nRow < 0);
    space.GrowOverMergedCells(hole);
    int holeFirst = 0, holeLast = 0;
    GetPositions(space, hole, holeFirst, holeLast);

    std::vector<CZynGridRange> left;
    for (const CZynGridRange& range : m_ranges) {
        int first = 0, last = 0;
        // A range that the hole doesn't touch, or with an edge column that is hidden, is kept as
        // it is.
        if (!GetPositions(space, range, first, last) || last < holeFirst || first > holeLast ||
            range.m_nBottom < hole.m_nTop || range.m_nTop > hole.m_nBottom) {
            left.push_back(range);
            continue;
        }
        const auto keep = [&](int firstPosition, int top, int lastPosition, int bottom) {
            if (firstPosition <= lastPosition && top <= bottom)
                left.emplace_back(space.GetColumnAtPosition(firstPosition), top,
                                  space.GetColumnAtPosition(lastPosition), bottom);
        };
        // From rows 2 to 6 at positions 1 to 4, a hole in row 4 at positions 2 to 3 leaves four
        // ranges: rows 2 to 3 and 5 to 6 in full width, and in row 4 positions 1 and 4. Parts
        // without rows or columns are dropped by keep.
        const int top = std::max(range.m_nTop, hole.m_nTop);
        const int bottom = std::min(range.m_nBottom, hole.m_nBottom);
        keep(first, range.m_nTop, last, hole.m_nTop - 1);
        keep(first, top, holeFirst - 1, bottom);
        keep(holeLast + 1, top, last, bottom);
        keep(first, hole.m_nBottom + 1, last, range.m_nBottom);
    }
    SetRanges(std::move(left));
}

CZynGridSelection::Change CZynGridSelection::Apply(const Space& space, CZynGridItemID id, DWORD flags, BOOL wholeRows)
{
    if (!id.IsWholeGrid()) {
        if (id.m_nRow == -2)
            id.m_nRow = 0;
        if (id.m_nColumn == -2)
            id.m_nColumn = 0;
    }
    // Adding or extending alone means selecting too; without this the tests below would turn it
    // away.
    if (flags == SM_ADD || flags == SM_EXTEND)
        flags |= SM_SELECT;
    constexpr DWORD again = SM_ALL | SM_ROW | SM_COLUMN | SM_SELECT | SM_BY_USER | SM_EXTEND_FROM_ANCHOR | SM_TOGGLE;
    // The same item again changes nothing, unless a flag asks for more. No flags at all means
    // clearing, so that goes on.
    if (id == m_last && flags && !(flags & again))
        return {};
    if (!space.GetRowCount() || !space.GetColumnCount())
        flags = 0;

    // Copied before anything changes. All old ranges count as gone at first; some cases below cut
    // that down.
    Change change{m_ranges, TRUE};
    const auto clear = [&] {
        const BOOL hadAny = !m_ranges.empty() || !m_active.IsNull() || !m_last.IsNull();
        Clear();
        change.changed = hadAny;
        return change;
    };
    if (!flags)
        return clear();
    if ((flags & SM_ALL) || id.IsWholeGrid()) {
        // An active item is kept when everything is selected.
        if (m_active.IsNull())
            m_active = CZynGridItemID::WholeGrid();
        m_last = CZynGridItemID::WholeGrid();
        SetRanges({WholeRange(space)});
        return change;
    }
    if (id.IsNull())
        return clear();
    if (flags & SM_SET_ACTIVE) {
        // The active item can move only within what is selected, and no range changes.
        const BOOL moves = id != m_active && Contains(space, id);
        if (moves)
            m_active = id;
        return {{}, moves};
    }
    // An item that isn't selected goes on from here and is selected by the other flags.
    if ((flags & SM_TOGGLE) && Contains(space, id)) {
        Remove(space, id, flags, wholeRows);
        return change;
    }
    // Extending from the anchor is allowed without a flag to select; it then becomes a plain
    // extension.
    if (!(flags & (SM_SELECT | SM_BY_USER | SM_TOGGLE))) {
        if (!(flags & SM_EXTEND_FROM_ANCHOR))
            return {};
        flags |= SM_EXTEND;
    }
    if (flags & SM_SINGLE) {
        m_ranges.clear();
        Add(space, id, flags, wholeRows);
    } else if (flags & SM_EXTEND) {
        // Only the pieces that Extend replaces are gone; the other ranges stay.
        change.gone.assign(m_ranges.end() - ptrdiff_t(std::min(m_pieces, m_ranges.size())), m_ranges.end());
        Extend(space, id, flags, wholeRows);
    } else if (flags & SM_ADD) {
        change.gone.clear();
        Add(space, id, flags, wholeRows);
    } else {
        return {};
    }
    return change;
}
