// Cells that are shown as one.

#include <algorithm>

#include "grid/ZynGridCtrl.h"
#include "grid/ZynGridMergedRange.h"

// --- Merging

// From the first row to the last one, from the column that is displayed first to the last one.
BOOL CZynGridCtrl::PrepareMerge(CZynGridRange& range, BOOL merge)
{
    // With virtual rows, while blocks are not shown or merging is locked, the request is refused
    // before an open editor is touched.
    if (m_virtual.on || !AreBlocksShown() || m_bMergeLocked || !range.IsValid())
        return FALSE;
    const HWND hwnd = m_hWnd;
    if (hwnd && m_bRowsDirty)
        AdjustLayout(); // the range means the rows as they are numbered next
    // An open editor is ended first. That may run the owner's code, which can destroy the window,
    // so the handle taken above is checked before members are used again.
    SetEndEditReason(ZynGridEndByScrolling);
    EndEditItem(TRUE);
    if (hwnd && !LivesAs(hwnd))
        return FALSE;
    // A hidden column at the edge leaves the others.
    const auto inward = [this](int& column, int other) {
        // Steps through column numbers, not display positions. With column 2 hidden, a range from
        // 2 to 5 starts at 3. The walk ends at the other edge even if that one is hidden too, so
        // it cannot run out of the range.
        while (column != other && !m_columns.IsColumnVisible(column))
            column += column < other ? 1 : -1;
    };
    inward(range.m_nLeft, range.m_nRight);
    inward(range.m_nRight, range.m_nLeft);
    // Columns can be displayed in another order than they are numbered, so the edges are compared
    // as positions and then turned back into column numbers. If columns 4 and 1 are displayed
    // first and second, a range given as 1 to 4 becomes 4 to 1.
    int first = 0, last = 0;
    if (!RangeToPositions(range, first, last))
        return FALSE;
    const CZynGridRange given(m_columns.GetColumnAtPosition(first), std::min(range.m_nTop, range.m_nBottom),
                              m_columns.GetColumnAtPosition(last), std::max(range.m_nTop, range.m_nBottom));
    range = given;
    // Here a range that would have to grow is a refusal: rows 2 to 4 over a block in rows 4 to 6
    // would become 2 to 6. The owner is asked first and can say no.
    return OnBeforeMerge(range, merge) && !ExtendRangeToMergedCells(range); // no block is cut
}

// Returns the cell at the top left, which stands for the block, or null if nothing was merged.
// PrepareMerge puts the edges in order, so m_nTop and m_nLeft mean the upper row and the column
// displayed first, whichever way the range was given.
CZynGridItem* CZynGridCtrl::MergeRange(const CZynGridRange& wanted, BOOL redraw)
{
    CZynGridRange range = wanted;
    CZynGridRow* firstRow = PrepareMerge(range, TRUE) ? GetRowAt(range.m_nTop) : nullptr;
    CZynGridItem* main = firstRow ? firstRow->GetItem(range.m_nLeft) : nullptr;
    if (!main)
        return nullptr;
    auto* merged = new CZynGridMergedRange(TRUE, &m_mergedRanges);
    merged->SetRange(range);
    // The member columns are kept by number, because later moves and hiding change what lies
    // between the edges. UpdateMergedRange takes the front one as the left edge and the back one
    // as the right edge.
    merged->m_columns = GetColumnsInRange(range);
    SetMergedInRange(range, merged);
    // The reference held by this method is given up after the cells have been tied to the block.
    // Released before SetMergedInRange, the block could be gone before a cell holds it.
    merged->Release();
    OnAfterMerge(range, TRUE);
    if (redraw)
        AdjustLayout();
    return main;
}

// Blocks that lie wholly inside the range are dissolved, several at once if need be. A range that
// cuts through a shown block is refused by PrepareMerge. Without a block in it the call still
// returns TRUE.
BOOL CZynGridCtrl::UnmergeRange(const CZynGridRange& wanted, BOOL redraw)
{
    CZynGridRange range = wanted;
    if (!PrepareMerge(range, FALSE))
        return FALSE;
    SetMergedInRange(range, nullptr);
    OnAfterMerge(range, FALSE);
    if (redraw)
        AdjustLayout();
    return TRUE;
}

// Ties the cells of the range to a block, or frees them when merged is null. Rows and cells that
// do not exist are passed over.
void CZynGridCtrl::SetMergedInRange(const CZynGridRange& range, CZynGridMergedRange* merged)
{
    // A hidden column is not among those of the range, yet its cells still belong to the block.
    // For a block of columns 1, 2 and 3 with 2 hidden, the range yields 1 and 3, and the block's
    // own list adds 2. Columns listed twice do no harm, as freeing a cell again changes nothing.
    // The blocks are read before the first cell is freed.
    std::vector<int> columns = GetColumnsInRange(range);
    if (!merged) // with the members that are hidden
        for (const CZynGridMergedRange* block : m_mergedRanges)
            if (std::ranges::find(columns, block->GetRange().m_nLeft) != columns.end() &&
                range.HasRow(block->GetRange().m_nTop))
                columns.insert(columns.end(), block->m_columns.begin(), block->m_columns.end());
    for (int place = range.m_nTop; place <= range.m_nBottom; ++place)
        if (CZynGridRow* row = GetRowAt(place))
            for (const int column : columns)
                if (CZynGridItem* item = row->GetItem(column))
                    item->SetMerged(merged);
}

// Grows the range until no shown block crosses its edge and returns TRUE if it has become larger.
// The top row must not lie below the bottom one, as the rows are compared as they stand.
BOOL CZynGridCtrl::ExtendRangeToMergedCells(CZynGridRange& range)
{
    int first = 0, last = 0;
    if (m_mergedRanges.empty() || !range.IsValid() || !RangeToPositions(range, first, last))
        return FALSE;
    const CZynGridRange before = range;
    // One pass is not enough, since growing may reach a block that was already passed. Take
    // columns 1 to 3, rows 1 to 2, with block A in columns 3 to 4, rows 5 to 6, listed before
    // block B in columns 1 to 2, rows 2 to 5. A is skipped, B stretches the rows to 5, and the
    // next pass takes in A.
    for (BOOL grown = TRUE; grown;) {
        grown = FALSE;
        for (const CZynGridMergedRange* merged : m_mergedRanges) {
            const CZynGridRange& block = merged->GetRange();
            int blockFirst = 0, blockLast = 0;
            if (!merged->IsShown() || !RangeToPositions(block, blockFirst, blockLast) || blockLast < first ||
                blockFirst > last || block.m_nBottom < range.m_nTop || block.m_nTop > range.m_nBottom)
                continue;
            // A block that is wholly inside adds nothing. Without this test grown would be set in
            // each pass and the loop would not end.
            if (blockFirst >= first && blockLast <= last && block.m_nTop >= range.m_nTop &&
                block.m_nBottom <= range.m_nBottom)
                continue;
            UnionRange(range, block);
            // The union may have moved the edges, and the blocks that follow in this pass are
            // compared with the new positions.
            RangeToPositions(range, first, last);
            grown = TRUE;
        }
    }
    return range != before;
}

// The item may be null and is then looked up by row and column. The range has a meaning only when
// the result is not null.
CZynGridMergedRange* CZynGridCtrl::GetMergedRangeOfItem(int rowIndex, int column, CZynGridItem* item,
                                                        CZynGridRange& range)
{
    if (m_virtual.on)
        return nullptr;
    if (!item)
        item = GetItemByID({rowIndex, column});
    return item && item->GetMergedCellRange(range) ? item->GetMerged() : nullptr;
}

// --- After a layout

// Rows may have come, gone or moved. A block holds together as long as its rows do; empty cells that came between them
// belong to it.
void CZynGridCtrl::UpdateMergedRange(CZynGridMergedRange& merged)
{
    const auto placeOf = [this](const CZynGridItem* item) { return GetRowPosition(item->GetRow()); };
    std::vector<int> places;
    for (const CZynGridItem* item : merged.m_left)
        places.push_back(placeOf(item));
    // After sorting, a row without a place, which has a negative position, comes first. Testing
    // the front is therefore enough to leave the block as it was.
    std::ranges::sort(places);
    if (places.empty() || places.front() < 0)
        return;
    const int left = merged.m_columns.front();
    // The block starts at the row of its main cell, even if other rows of it have moved above that
    // one. Those are not reached by the walk below, which goes downwards.
    const int first = merged.m_pMainItem ? placeOf(merged.m_pMainItem) : places.front();
    const auto isFree = [&](int place) {
        const CZynGridRow* row = GetRowAt(place);
        return std::ranges::all_of(merged.m_columns, [row](int column) {
            CZynGridItem* item = row->GetItem(column);
            return !item || (!item->m_pMerged && item->GetLabel().IsEmpty() && item->GetImage() < 0);
        });
    };
    // With rows at 3, 4 and 7 and the main cell at 3, row 4 joins directly. Row 7 joins only if
    // rows 5 and 6 are free in the member columns. With text in row 5 the block ends at 4.
    int last = first;
    for (auto next = std::ranges::upper_bound(places, first); next != places.end(); ++next) {
        int between = last + 1;
        while (between < *next && isFree(between))
            ++between;
        if (between < *next)
            break;
        last = *next;
    }
    if (last - first + 1 != int(places.size())) {
        CZynGridMergedRange* block = &merged;
        // Cells that are let go give up their hold on the block. This reference keeps it alive
        // until the rows that remain have been set.
        block->AddRef();
        const auto set = [&](int place, CZynGridMergedRange* range) {
            for (const int column : block->m_columns)
                if (CZynGridItem* item = GetRowAt(place)->GetItem(column); item && item->m_pMerged != range)
                    item->SetMerged(range);
        };
        for (const int place : places)
            if (place < first || place > last)
                set(place, nullptr);
        for (int place = first; place <= last; ++place)
            set(place, block);
        block->Release(); // the block itself stays, with the items of its first row
    }
    merged.m_pMainItem = GetRowAt(first)->GetItem(left);
    merged.m_range = {left, first, merged.m_columns.back(), last};
}

void CZynGridCtrl::UpdateMergedRanges()
{
    if (m_mergedRanges.empty())
        return;
    const BOOL inOrder = AreBlocksShown();
    // The loop runs over a copy, so that a change of the list while cells are regrouped cannot
    // upset it.
    const std::vector<CZynGridMergedRange*> ranges(m_mergedRanges.begin(), m_mergedRanges.end());
    for (CZynGridMergedRange* merged : ranges) {
        if (inOrder)
            UpdateMergedRange(*merged);
        // The edges follow the members that are visible, in display order. When the whole block is
        // hidden, the edges stay as they were.
        std::vector<int> members = merged->m_columns;
        std::erase_if(members, [this](int column) { return !m_columns.IsColumnVisible(column); });
        std::ranges::sort(members, {}, [this](int column) { return m_columns.GetColumnPosition(column); });
        if (!members.empty()) {
            merged->m_range.m_nLeft = members.front();
            merged->m_range.m_nRight = members.back();
        }
        const std::vector<int> columns = GetColumnsInRange(merged->GetRange());
        // A block is shown as one only if exactly its visible members stand between its edges.
        // With members 1, 2 and 3, hiding 2 leaves 1 and 3 on both sides and the block is shown.
        // Moving column 5 in between 1 and 2 breaks it up on screen, though the cells stay tied.
        merged->m_bShown = inOrder && !columns.empty() && std::ranges::is_permutation(columns, members);
    }
}

void CZynGridCtrl::PlaceMergedRange(CZynGridMergedRange& merged)
{
    if (merged.m_nPlacement == m_nPlacement)
        return;
    // The rectangle is worked out once per placement. The mark is set before the item is told, so
    // a call that comes back here ends at once.
    merged.m_nPlacement = m_nPlacement;
    const CRect oldRect = merged.m_rect;
    merged.m_rect = GetBlockRect(merged.m_range);
    if (merged.m_rect != oldRect && merged.m_pMainItem)
        merged.m_pMainItem->OnPosSizeChanged(oldRect);
}

// --- Drawing

void CZynGridCtrl::QueueMergedItem(CZynGridItem* item)
{
    // Several cells of one block may arrive here in a paint. The one whose mark makes the block
    // claimed is queued, and the later ones end at the first test, so the block is drawn once.
    CZynGridMergedRange* merged = item->GetMerged();
    if (!merged || merged->IsClaimed())
        return;
    merged->MarkPainted(item->m_rect, item->GetID());
    if (merged->IsClaimed())
        m_refs.mergedQueue.push_back(item);
}

void CZynGridCtrl::DrawMergedItem(CDC* dc, CZynGridItem& item, const CRect& rect, const CRect& clip)
{
    CRect seen;
    CRect withLines = rect;
    // Lines are drawn around the cell, so one pixel more on each side counts as seen.
    withLines.InflateRect(1, 1);
    if (!seen.IntersectRect(withLines, clip))
        return;
    // The saved state brings back both the clip region and the font, which are changed below.
    const int saved = dc->SaveDC();
    dc->IntersectClipRect(&seen);
    if (item.GetRow()->IsBold())
        SelectBoldFont(dc);
    item.OnDrawValue(dc, rect);
    if (m_bGridLines)
        item.OnDrawBorders(dc, rect);
    CRect button = item.m_rectButton;
    if (item.HasButton() && !button.IsRectEmpty()) {
        // The button's place is stored for the unshifted block and has to move along with the part
        // being drawn. If the block starts at 100 and the part at 60, a button at 150 is drawn at
        // 110.
        button.OffsetRect(rect.TopLeft() - item.GetMergedCellsRect().TopLeft());
        item.OnDrawButton(dc, button);
    }
    dc->RestoreDC(saved);
}

void CZynGridCtrl::OnDrawMergedItems(CDC* dc)
{
    // The queue is taken out before drawing starts, so an item queued meanwhile is not lost in the
    // list being walked. The explicit clear is needed because a moved vector need not be empty.
    const std::vector<CZynGridItem*> queue = std::move(m_refs.mergedQueue);
    m_refs.mergedQueue.clear();
    for (CZynGridItem* queued : queue) {
        CZynGridMergedRange* merged = queued->GetMerged();
        if (!merged)
            continue;
        // The claim is given back before the exits below. Otherwise the block would not be queued
        // in the next paint.
        merged->ResetPainted();
        CZynGridItem* item = merged->GetMainItem();
        if (!item)
            continue;
        const CRect rect = item->GetMergedCellsRect();
        if (IsPrinting()) {
            // Paper has no frozen areas, so the block is printed whole. No saved state is used
            // here, hence the old font is put back by hand.
            const HFONT oldFont = item->GetRow()->IsBold() ? SelectBoldFont(dc) : nullptr;
            item->OnPrintValue(dc, rect);
            item->OnPrintBorders(dc, rect);
            if (oldFont)
                dc->SelectObject(CFont::FromHandle(oldFont));
            continue;
        }
        // What is scrolled moves under what is frozen.
        const int frozenRight = m_scroll.horzPos ? GetFrozenAreaRight() : 0;
        const int frozenBottom = m_scroll.vertPos ? int(m_areas.frozenRows.bottom) : 0;
        const BOOL inFrozenColumns = frozenRight && m_columns.IsFrozenColumn(merged->GetRange().m_nLeft);
        const BOOL inFrozenRows = frozenBottom && merged->GetRange().m_nTop < m_nFrozenRows;
        // A block that starts in frozen columns and frozen rows can need four parts. One that
        // starts in the scrolled area has no frozen part, and that turn is skipped.
        for (const BOOL right : {FALSE, TRUE})
            for (const BOOL below : {FALSE, TRUE}) {
                if ((!right && !inFrozenColumns) || (!below && !inFrozenRows))
                    continue;
                CRect clip = m_areas.rows;
                if (!right)
                    clip.right = frozenRight;
                else if (frozenRight)
                    clip.left = frozenRight;
                if (!below)
                    clip.bottom = frozenBottom;
                else if (frozenBottom)
                    clip.top = frozenBottom;
                CRect part = rect;
                // The rectangle of a block that starts in the frozen area is unscrolled, so its
                // scrolled part is shifted. At a horizontal position of 40, the right part is
                // drawn 40 pixels further left and clipped at the frozen edge. The 64-bit vertical
                // position is limited so that the cast to int and the offset stay in range.
                part.OffsetRect(right && inFrozenColumns ? -m_scroll.horzPos : 0,
                                below && inFrozenRows ? -int(std::min(m_scroll.vertPos, LONGLONG(1 << 29))) : 0);
                if (clip.IntersectRect(clip, m_draw.clip))
                    DrawMergedItem(dc, *item, part, clip);
            }
    }
}
