// Where a row and its parts stand, and which of them lies under a point.

#include <algorithm>

#include "grid/ZynGridCtrl.h"
#include "grid/ZynGridMergedRange.h"

// Empty for a row without a grid, so the rectangles built on it below come out empty too.
CRect CZynGridRow::GetRect() const
{
    return m_pGrid ? m_pGrid->GetRowRect(this) : CRect(0, 0, 0, 0);
}

BOOL CZynGridRow::IsFilteredOut()
{
    if (!m_pGrid)
        return FALSE;
    if (m_nFilterPass != m_pGrid->m_nFilterPass) { // asked once for each layout
        // Noted before the filter is asked: a call that comes back here from within the filter
        // gets the earlier answer and doesn't ask again.
        m_nFilterPass = m_pGrid->m_nFilterPass;
        // A row that is shown stays so while it is typed in, whatever the filter would say. One
        // that was filtered out already is asked about again, so it can come back.
        m_bFiltered = (m_bFiltered || !m_pGrid->IsTypedIn(*this)) && m_pGrid->IsRowFilteredOut(this);
    }
    return m_bFiltered;
}

BOOL CZynGridRow::IsVisible()
{
    return AreAllParentsExpanded() && !IsFilteredOut();
}

// --- Items

void CZynGridRow::EnsurePlaced()
{
    if (!m_pGrid || m_nPlacement == m_pGrid->m_nPlacement)
        return;
    // Set before the items are placed, so that a handler that asks for a place on the way doesn't
    // start it all over.
    m_nPlacement = m_pGrid->m_nPlacement;
    int y = GetRect().top;
    Repos(y);
}

// Moves the row to y and leaves in y where the next one begins, so that rows can be placed one
// after another with the same variable. All items get their rectangles first; only then are they
// and the row told.
void CZynGridRow::Repos(int& y)
{
    if (!m_pGrid)
        return;
    CZynGridCtrl& grid = *m_pGrid;
    CRect rowRect = GetRect();
    const BOOL shown = !rowRect.IsRectEmpty();
    if (shown)
        rowRect.OffsetRect(0, y - rowRect.top);
    const BOOL printing = grid.IsPrinting();
    const int treeColumn = grid.GetTreeColumn();
    const int scrolled = printing ? grid.m_print.page.m_nOffset : grid.m_scroll.horzPos;

    // All rectangles are emptied at first, so an item whose column is hidden or has no width ends
    // up without one. The old ones are kept under the same index for ItemPlaced.
    std::vector<CRect> oldRects;
    oldRects.reserve(m_items.size());
    for (CZynGridItem* item : m_items) {
        oldRects.push_back(item->m_rect);
        item->m_rect.SetRectEmpty();
    }
    const CZynGridColumnsInfo& columns = grid.m_columns;
    const int count = shown && ShowsItems() ? columns.GetColumnIterationCount() : 0;
    int x = grid.GetAreas().rows.left;
    // GetNextColumn moves next on; position counts the columns passed, and by it the frozen ones
    // are told from the others.
    for (int next = 0, position = 0; next != count; ++position) {
        const int column = columns.GetNextColumn(next);
        if (column < 0)
            break;
        const int width = grid.GetShownColumnWidth(column);
        // x runs on as if nothing were scrolled. With the rows' left at 0, widths of 100 and 80,
        // one frozen column and 30 scrolled, the first item begins at 0 and the second at 70. On
        // the screen the second ends at 149, one short of 150, for the line.
        const int left = position < grid.GetFrozenColumnCount() && !printing ? x : x - scrolled;
        // Comes before the test for an item, since a column without one takes up its width all the
        // same.
        x += width;
        CZynGridItem* item = GetItem(column);
        if (!item || width < 1)
            continue;
        int itemLeft = left;
        if (column == treeColumn)
            itemLeft += GetTreeWidth();
        const int line = !printing; // at the right and below
        CRect rect(itemLeft, rowRect.top, left + width - line, rowRect.bottom - line);
        // Where the tree's part fills the whole column, no room is left and the item stays without
        // a place.
        if (rect.left < rect.right) {
            OnAdjustItemRect(&rect, item);
            item->m_rect = rect;
        }
    }
    y += rowRect.Height();
    for (size_t i = 0; i < m_items.size(); ++i)
        ItemPlaced(*m_items[i], oldRects[i]);
    OnPosChanged(rowRect);
}

// What the tree's column holds before its item: pointer, levels, check box.
int CZynGridRow::GetTreeWidth()
{
    int width = m_pGrid->GetRowPointerWidth() + m_pGrid->GetRowIndent(this);
    // Check box and state image share one room, so it is added once even if the grid has both.
    if (m_pGrid->HasRowCheckBoxes() || m_pGrid->HasStateImages())
        width += m_pGrid->IsPrinting() ? m_pGrid->m_print.checkBoxSize : m_pGrid->GetRowStateAreaWidth();
    return width;
}

void CZynGridRow::ItemPlaced(CZynGridItem& item, const CRect& oldRect)
{
    // A merged item is redrawn even if its own rectangle is the same as before; the others are
    // told only of a real change.
    if (item.GetMerged())
        item.RedrawMerged();
    else if (item.m_rect != oldRect)
        item.OnPosSizeChanged(oldRect);
    // The grid's selection decides; the item's own flag is brought in line with it here.
    const BOOL selected = m_pGrid->IsItemSelected(item.GetID());
    if (selected != BOOL(item.m_bSelected) || (selected && oldRect.IsRectEmpty()))
        item.Select(selected); // selected before it had a place, it has no button yet
    else if (!item.m_rectButton.IsRectEmpty())
        item.AdjustButtonRect();
}

void CZynGridRow::UpdateItemButtons()
{
    for (CZynGridItem* item : m_items) {
        // An empty button rectangle means that no button is shown, and such an item is passed
        // over.
        if (!item->HasButton() || item->m_rectButton.IsRectEmpty())
            continue;
        item->AdjustButtonRect();
        m_pGrid->InvalidateRect(&item->m_rectButton, FALSE);
    }
}

BOOL CZynGridRow::HasCommandButtonItems()
{
    return std::ranges::any_of(m_items, [](CZynGridItem* item) { return item->HasCommandButtons(); });
}

BOOL CZynGridRow::IsSelectedOrCurrent() const
{
    // Without a grid only the row's own flag counts.
    return m_bSelected || (m_pGrid && (m_pGrid->IsCurrentRow(this) || m_pGrid->IsRowSelected(m_nIndex)));
}

void CZynGridRow::RedrawRow()
{
    if (!m_pGrid || !m_pGrid->m_hWnd)
        return;
    const int line = m_pGrid->ScaleByDpi(2);
    CRect rect = GetRect();
    if (rect.IsRectEmpty())
        return;
    // The rectangle is widened to the window's left edge and to the right end of the rows' area,
    // and by the width of a line above and below, which is 2 before scaling.
    rect.left = 0; // with its header
    rect.right = std::max(rect.right, m_pGrid->GetRowsArea().right);
    rect.InflateRect(0, line);
    const CRect& area = m_pGrid->GetRowsArea();
    if (rect.bottom > area.top && rect.top < area.bottom) // a program may tick many thousand rows at once
        m_pGrid->InvalidateRect(&rect, FALSE);
    // A merged cell can reach into other rows, so it is redrawn by its own rectangle, even when
    // this row itself is scrolled out of view.
    if (m_pGrid->m_mergedRanges.empty())
        return;
    for (CZynGridItem* item : m_items)
        if (item->GetMerged())
            m_pGrid->InvalidateRect(GetItemRect(item), FALSE);
}

// --- Parts beside the items

BOOL CZynGridRow::HasExpandBox()
{
    if (!m_pGrid || !m_pGrid->HasExpandButtons() || !CanExpand())
        return FALSE;
    // One sub-row is enough to tell: when its displayed parent is another row, the branch isn't
    // shown under this one.
    if (!m_subRows.empty() && m_subRows.front()->GetParentRow() != this)
        return FALSE; // they stand in groups
    return m_pGrid->HasExpandBox(this);
}

BOOL CZynGridRow::HasCheckBox()
{
    return m_pGrid && m_pGrid->HasRowCheckBoxes();
}

// Where the tree begins: at the row's left, unless another column has it. Groups that stay, and frozen columns, don't
// follow the scroll bar.
CRect CZynGridRow::GetTreeRect()
{
    CRect rect = GetRect();
    if (!m_pGrid || rect.IsRectEmpty())
        return rect;
    const CZynGridColumnsInfo& columns = m_pGrid->m_columns;
    const int treeColumn = m_pGrid->GetTreeColumn();
    const BOOL printing = m_pGrid->IsPrinting();
    // Shifting by the scroll position undoes the scrolling: with the bar at 40, a left edge at -40
    // is at 0 again. Paper has no scroll bar, so printing leaves the rectangle alone.
    if (!printing && ((!ShowsItems() || IsAutoGroup()) && m_pGrid->m_bFixedGroupRows))
        rect.OffsetRect(m_pGrid->m_scroll.horzPos, 0);
    else if (!printing && columns.IsFrozenColumn(treeColumn))
        rect.OffsetRect(m_pGrid->m_scroll.horzPos, 0);
    // Adds up the columns displayed before the tree's. With widths of 60 and 90 the tree begins
    // 150 further right. For the printer each width is converted by itself before it is added.
    if (!IsAutoGroup() && treeColumn != columns.GetFirstVisibleColumn())
        for (int position = 0; position < columns.GetColumnPosition(treeColumn); ++position) {
            const int width = columns.GetColumnWidth(columns.GetColumnAtPosition(position));
            rect.left += printing ? m_pGrid->ToPrinterX(width) : width;
        }
    return rect;
}

CRect CZynGridRow::GetRowHeaderRect(int offset)
{
    CRect rect = GetTreeRect();
    // This return also covers a row without a grid, whose rectangle is empty, so m_pGrid can be
    // used below.
    if (rect.IsRectEmpty())
        return rect;
    rect.right = std::min(rect.right, rect.left + LONG(m_pGrid->GetRowPointerWidth() + offset));
    return rect;
}

CRect CZynGridRow::GetCaptionRect(int offset)
{
    CRect rect = GetTreeRect();
    if (rect.IsRectEmpty())
        return rect;
    const int box = HasExpandBox() ? m_pGrid->GetButtonWidth() : 0;
    // Pointer and expand box share the room before the caption, so the wider one counts. With an
    // offset of 32, a pointer of 12 and a box of 16 the caption begins 48 behind the tree's left.
    rect.left = std::min(rect.right, rect.left + LONG(offset + std::max(m_pGrid->GetRowPointerWidth(), box)));
    return rect;
}

// A square at the end of the room for the row's level
CRect CZynGridRow::GetExpandBoxRect(int offset)
{
    CRect rect = GetTreeRect();
    // A row without a box gets an empty rectangle, which holds no point, so HitTest needs no test
    // of its own.
    if (rect.IsRectEmpty() || !HasExpandBox())
        return CRect(0, 0, 0, 0);
    rect.left += offset;
    rect.right = std::min(rect.right, rect.left + LONG(m_pGrid->GetExpandBoxWidth()));
    return rect;
}

CRect CZynGridRow::GetCheckBoxRect(int offset)
{
    CRect rect = GetTreeRect();
    if (rect.IsRectEmpty())
        return rect;
    // The left edge has to be set first, for the right one is measured from it. Both stop at the
    // row's end. Whether the row has a check box isn't asked here.
    rect.left = std::min(rect.right, rect.left + LONG(offset + m_pGrid->GetRowPointerWidth()));
    rect.right = std::min(rect.right, rect.left + LONG(m_pGrid->GetRowStateAreaWidth()));
    return rect;
}

CRect CZynGridRow::GetNameRect()
{
    if (!m_pGrid)
        return CRect(0, 0, 0, 0);
    const int indent = m_pGrid->GetRowIndent(this);
    CRect rect = GetCaptionRect(indent);
    if (m_pGrid->HasRowCheckBoxes())
        rect.left += m_pGrid->GetRowStateAreaWidth();
    // In a narrow row the check box may leave no room, and then the left edge has passed the right
    // one.
    return rect.left < rect.right ? rect : CRect(0, 0, 0, 0);
}

// Goes from the smallest part to the largest: expand box, check box, item, and at last the row
// itself. The first that holds the point wins, so the order matters where they overlap.
CZynGridRow* CZynGridRow::HitTest(CPoint point, int& column, CZynGridItem*& item, int* area)
{
    // Set before any return, so the caller never reads old values; they stay like this for a hit
    // beside the items.
    column = -1;
    item = nullptr;
    CRect rect = GetRect();
    const BOOL cells = ShowsItems() && !IsAutoGroup();
    if (m_pGrid && !cells) // they are drawn as far as there is room
        rect.right = std::max(rect.right, m_pGrid->GetRowsArea().right);
    // The lower edge belongs to the next row, so that a point between two rows hits one of them
    // only.
    if (!m_pGrid || rect.IsRectEmpty() || point.y < rect.top || point.y >= rect.bottom || point.x > rect.right)
        return nullptr;
    const auto found = [&](int where) {
        if (area)
            *area = where;
        return this;
    };
    BOOL inTree = TRUE;
    // In a row with cells the boxes can be hit only up to the right edge of the tree's column. A
    // row without cells has them anywhere along its width.
    if (cells) {
        CRect treeRect(0, 0, 0, 0);
        m_pGrid->m_columns.GetColumnRect(m_pGrid->GetTreeColumn(), treeRect);
        inTree = point.x < treeRect.right;
    }
    if (inTree) {
        const int indent = m_pGrid->GetRowIndent(this);
        if (GetExpandBoxRect(indent).PtInRect(point))
            return found(ZynGridHitExpandBox);
        if (m_pGrid->HasRowCheckBoxes() && HasCheckBox() && GetCheckBoxRect(indent).PtInRect(point))
            return found(ZynGridHitCheckBox);
    }
    if (cells)
        for (CZynGridItem* candidate : m_items)
            if (CZynGridItem* hit = GetMainItem(candidate)->HitTest(point, area)) {
                // For a merged cell the column is that of its top left item, not the one under the
                // point.
                column = hit->GetMerged() ? hit->GetMerged()->GetTopLeft().m_nColumn : hit->GetColumn();
                item = hit;
                return this;
            }
    return m_pGrid->IsPointOutsideRows(point) ? nullptr : found(ZynGridHitRow);
}

// --- Texts that go on in empty cells beside theirs

void CZynGridRow::CalcTextSpill(CDC* dc, BOOL reset)
{
    // Takes back what the last call left. In these fields 0 means no spill, -1 that a neighbour's
    // text lies over the item, and another value is the edge up to which the item's own text may
    // go. The items must have their places already, and the dc its font.
    for (CZynGridItem* item : m_items)
        if (item->m_pExtras)
            item->m_pExtras->spillLeft = item->m_pExtras->spillRight = 0;
    if (reset || !m_pGrid || !m_pGrid->m_bTextSpill)
        return;
    const CZynGridColumnsInfo& columns = m_pGrid->m_columns;
    std::vector<CZynGridItem*> items; // as they are displayed; null where there is none
    // Begins behind the frozen columns, so no text runs into or out of them.
    for (int position = std::max(0, m_pGrid->GetFrozenColumnCount()); position < columns.GetColumnCount(TRUE);
         ++position)
        items.push_back(GetItem(columns.GetColumnAtPosition(position)));
    const int margins = 2 * m_pGrid->GetScaledTextMarginX();
    const auto isFree = [](CZynGridItem* item) { // check boxes and colours have no text, but are to be seen
        return item && !item->m_rect.IsRectEmpty() && !item->IsEditing() && item->GetExtras().spillLeft != -1 &&
               item->GetLabel().IsEmpty() && item->GetImage() < 0 && item->CanSpillText();
    };
    for (int i = 0; i < int(items.size()); ++i) {
        CZynGridItem* item = items[size_t(i)];
        if (!item || item->m_rect.IsRectEmpty() || item->GetLabel().IsEmpty() || !item->CanSpillText())
            continue;
        // A text of 130 with margins of 8 in an item 100 wide misses 38. Aligned left, all 38 are
        // wanted on the right; centred, it is 19 on each side.
        int missing = dc->GetTextExtent(item->GetLabel()).cx + margins - item->m_rect.Width();
        if (missing <= 0)
            continue;
        const int align = item->GetAlign() & HDF_JUSTIFYMASK;
        int left = align == HDF_LEFT ? 0 : align == HDF_RIGHT ? missing : missing / 2;
        int right = missing - left;
        // Walks away from the item until there is room enough or a cell isn't free. A neighbour is
        // taken whole: if 38 are missing and it is 60 wide, the text may go up to its far edge.
        const auto take = [&](int step, int& room, int CZynGridItem::Extras::*edge) {
            for (int j = i + step; room > 0 && j >= 0 && j < int(items.size()) && isFree(items[size_t(j)]); j += step) {
                CZynGridItem& neighbour = *items[size_t(j)];
                // Marked as taken, so isFree refuses it to later items. Of two texts beside one
                // empty cell, the one displayed first gets it.
                neighbour.MakeExtras().spillLeft = neighbour.MakeExtras().spillRight = -1;
                item->MakeExtras().*edge = step > 0 ? neighbour.m_rect.right : neighbour.m_rect.left;
                room -= neighbour.m_rect.Width();
            }
        };
        take(1, right, &CZynGridItem::Extras::spillRight);
        take(-1, left, &CZynGridItem::Extras::spillLeft);
    }
}
