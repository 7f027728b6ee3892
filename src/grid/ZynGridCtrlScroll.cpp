// Scrolling, in pixels. A step moves what is seen and draws the strip that it uncovers, however many rows there are.

#include <cstdlib>

#include "core/ZynCommonTools.h"
#include "grid/ZynGridCtrl.h"
#include "menus/ZynPopupMenu.h"

// Keeps the grid's two scroll positions within their ranges and turns bar messages, drags near an
// edge, finger pans and requests to show a row or a cell into new ones. These ways end in
// SetVScrollPos or SetHScrollPos, which pause the open edit, store the position in m_scroll, shift
// the rows, let ScrollRows renew the picture and then place the bar and the editor.
// UpdateScrollBars takes pages and totals from the areas, the row layout and the columns, so it
// has to run after these have changed. Rows may disappear on the way, since owners are told, and
// EnsureVisible therefore looks again after each step.
CScrollBar* CZynGridCtrl::GetScrollBarCtrl(int bar) const
{
    const CZynScrollBar& wndBar = bar == SB_HORZ ? m_wndHorzBar : m_wndVertBar;
    // MFC's own SetScrollPos and GetScrollInfo ask this method for the control that stands in for
    // a window's bar, and they want a pointer that isn't const. Null means that there is no such
    // control yet.
    return wndBar.GetSafeHwnd() ? const_cast<CZynScrollBar*>(&wndBar) : nullptr;
}

// --- Ranges

LONGLONG CZynGridCtrl::GetTotalRowsHeight()
{
    return m_layout.GetTotalHeight();
}

// Adds up how far shown rows exceed their standard height, which is m_nLargeRowHeight for groups
// and m_nRowHeight for others. Lower rows don't make up for higher ones: with a standard of 20,
// heights of 20, 35 and 15 give 15.
LONGLONG CZynGridCtrl::GetExtraRowsHeight()
{
    if (m_virtual.on)
        return 0;
    LONGLONG extra = 0;
    for (int place = 0; place < m_layout.GetCount(); ++place)
        if (CZynGridRow* row = m_layout.IsShown(place) ? GetRowAt(place) : nullptr)
            extra += std::max(0, m_layout.GetHeight(place) - (row->IsGroup() ? m_nLargeRowHeight : m_nRowHeight));
    return extra;
}

// Whole rows in virtual mode, but for the last step, which brings the last row into view.
LONGLONG CZynGridCtrl::AlignVScrollPos(LONGLONG position) const
{
    position = std::clamp(position, LONGLONG(0), GetMaxVScrollPos());
    // With rows of 20 and a greatest position of 130, 57 becomes 40, but 130 stays, though it is
    // no multiple of 20.
    if (m_virtual.on && m_nRowHeight > 0 && position < GetMaxVScrollPos())
        position -= position % m_nRowHeight;
    return position;
}

static void SetBar(CZynScrollBar& wndBar, LONGLONG total, LONGLONG page, LONGLONG position)
{
    if (!wndBar.GetSafeHwnd())
        return;
    SCROLLINFO info{sizeof(SCROLLINFO), SIF_RANGE | SIF_PAGE | SIF_POS};
    // Content that fits gets an empty range and a disabled bar. Otherwise Windows lets the thumb
    // go up to nMax - nPage + 1: a total of 1000 and a page of 300 give nMax 999 and a last
    // position of 700, which is total minus page.
    const BOOL scrolls = total > page;
    info.nMax = scrolls ? int(total) - 1 : 0;
    info.nPage = scrolls ? UINT(page) : 0;
    info.nPos = int(position);
    wndBar.SetScrollInfo(&info, TRUE);
    // The mouse keeps it while the list is emptied and filled again.
    if (scrolls || ::GetCapture() != wndBar.m_hWnd)
        wndBar.EnableWindow(scrolls);
}

// Corrects stored positions that the new sizes have left out of range. It only tells the
// OnScrollPosChanged methods of that; unlike SetVScrollPos it shifts no rows, moves no picture and
// doesn't touch an open edit.
void CZynGridCtrl::UpdateScrollBars()
{
    const LONGLONG frozenHeight = m_areas.frozenRows.Height();
    // Frozen rows are taken from the page and from the total, as they never scroll. An area 400
    // high with 40 frozen and 1000 in all gives a page of 360 and a total of 960, hence 600 to
    // travel.
    m_scroll.vertPage = std::max(0, m_areas.rows.Height() - int(frozenHeight));
    m_scroll.vertTotal = std::max(LONGLONG(0), GetTotalRowsHeight() - frozenHeight);
    const int frozenWidth = GetFrozenColumnCount() ? m_columns.GetFrozenWidth() : 0;
    m_scroll.horzPage = std::max(0, m_areas.rows.Width() - frozenWidth);
    // Columns that size themselves to the area leave nothing to scroll; a total of 0 makes SetBar
    // disable the bar.
    m_scroll.horzTotal = m_columns.m_bAutoSize ? 0 : std::max(0, m_columns.GetTotalWidth() - frozenWidth);

    const LONGLONG vertPos = AlignVScrollPos(m_scroll.vertPos);
    // The exchange runs before the call begins, so the method that is told finds the new position
    // stored and gets the old one as its argument.
    if (vertPos != m_scroll.vertPos)
        OnVScrollPosChanged(vertPos, std::exchange(m_scroll.vertPos, vertPos));
    const int horzPos = std::clamp(m_scroll.horzPos, 0, GetMaxHScrollPos());
    if (horzPos != m_scroll.horzPos)
        OnHScrollPosChanged(horzPos, std::exchange(m_scroll.horzPos, horzPos));

    // A bar counts in int, while the height is a LONGLONG, so the bar gets everything divided by
    // this unit. A total of 5000000000 gives unit 3, and the bar sees 1666666666; OnVScroll
    // multiplies the thumb's place by the unit again. Up to INT_MAX - 1 the unit is 1.
    m_scroll.unit = m_scroll.vertTotal / INT_MAX + 1;
    SetBar(m_wndVertBar, m_scroll.vertTotal / m_scroll.unit, m_scroll.vertPage / m_scroll.unit,
           m_scroll.vertPos / m_scroll.unit);
    SetBar(m_wndHorzBar, m_scroll.horzTotal, m_scroll.horzPage, m_scroll.horzPos);
}

int CZynGridCtrl::GetWheelScrollLines(int direction)
{
    const BOOL vert = direction == SB_VERT;
    // A step set on the grid itself goes before the system's. An amount of zero or less from the
    // system counts as one line below, so that a step is never empty or backwards.
    if (const int own = vert ? m_nVertStep : m_nHorzStep; own > 0)
        return own;
    const int lines = CZynCommonTools::GetWheelScrollAmount(vert, 1);
    return lines > 0 ? lines : 1;
}

// --- Scrolling

BOOL CZynGridCtrl::IsMouseScrolling() const
{
    // Tells whether the mouse is busy with something that a bar message must not disturb;
    // OnVScroll and OnHScroll ignore their messages then. Selecting stops counting while
    // selectPause is set, which is how AutoScroll gets through.
    return m_mouse.resizing || (m_columnDrag.column >= 0 && !m_columnDrag.scrolling) ||
           (m_mouse.selecting && !m_mouse.selectPause);
}

// Returns TRUE only if the position has changed. The order matters: the edit is paused while the
// cells still stand at their old places, and the rows are shifted before anything that is measured
// by them.
BOOL CZynGridCtrl::SetVScrollPos(LONGLONG position)
{
    // Aligned before it is compared, so that in virtual mode a move of less than a row doesn't
    // disturb the edit: with rows of 20, a wish for 55 at position 40 is no move.
    position = AlignVScrollPos(position);
    if (position == m_scroll.vertPos)
        return FALSE;
    if (!PauseEdit(ZynGridEndByScrolling)) // a text that is refused stays in its editor, which moves with the cell
        return FALSE;
    ClearHotItem(TRUE);
    // Clamped once more, in case the range became another one while the edit was paused.
    const LONGLONG previous = std::exchange(m_scroll.vertPos, AlignVScrollPos(position));
    OnVScrollPosChanged(m_scroll.vertPos, previous);
    // Keeps the difference of two LONGLONG positions within an int. A jump that is cut here is
    // still far more than a screenful, so ScrollRows paints everything instead of moving it.
    constexpr LONGLONG far = 1 << 29;
    const int dy = int(std::clamp(previous - m_scroll.vertPos, -far, far));
    OffsetRows(0, dy);
    // Built from the row rectangles, so it can only be taken after OffsetRows.
    m_rectSelBorder = GetSelectionBorderRect();
    ScrollRows(0, dy);
    SetScrollPos(SB_VERT, int(m_scroll.vertPos / m_scroll.unit)); // may paint what lies below the bar
    OnVScrollDone(m_scroll.vertPos, previous);
    RepositionInplaceEditor();
    UpdateWindow();
    return TRUE;
}

// Works like SetVScrollPos, but to the pixel and without a unit. The filter bar is placed again as
// well, because it goes along with the columns.
BOOL CZynGridCtrl::SetHScrollPos(int position)
{
    position = std::clamp(position, 0, GetMaxHScrollPos());
    if (position == m_scroll.horzPos)
        return FALSE;
    if (!PauseEdit(ZynGridEndByLayout))
        return FALSE;
    ClearHotItem(FALSE);
    const int previous = std::exchange(m_scroll.horzPos, std::clamp(position, 0, GetMaxHScrollPos()));
    OnHScrollPosChanged(m_scroll.horzPos, previous);
    OffsetRows(previous - m_scroll.horzPos, 0);
    m_rectSelBorder = GetSelectionBorderRect();
    ScrollRows(previous - m_scroll.horzPos, 0);
    SetScrollPos(SB_HORZ, m_scroll.horzPos);
    OnHScrollDone(m_scroll.horzPos, previous);
    RepositionInplaceEditor();
    RepositionFilterBar();
    UpdateWindow();
    return TRUE;
}

// Renews the picture after the rows were shifted by dx or dy. Callers give one of them as zero;
// with dx set, dy isn't looked at.
void CZynGridCtrl::ScrollRows(int dx, int dy)
{
    if (!m_hWnd)
        return;
    // A border caught between two cells is part of the picture and belongs to neither place, so
    // the animation ends first, and below the rows are painted anew instead of moved.
    const BOOL borderMoves = m_animation.IsRunning();
    if (borderMoves) {
        m_animation.Stop();
        OnSelectionAnimationFinished();
    }
    if (dx) { // header, filter bar and rows go together
        const CRect& rows = m_areas.rows;
        CRect clientRect;
        GetClientRect(&clientRect);
        const CRect rect(m_areas.rowHeader.left, m_areas.groupByHeight, clientRect.right, clientRect.bottom);
        InvalidateRect(&rect, FALSE);
        // The band under the rows begins at the window's left edge, which the rectangle above,
        // starting at the row header, may not reach.
        if (m_nBottomBand)
            InvalidateRect(CRect(clientRect.left, rows.bottom, clientRect.right, clientRect.bottom), FALSE);
        return;
    }
    CRect rect = m_areas.rows;
    if (m_bRowHeader)
        rect.left = m_areas.rowHeader.left;
    rect.top = std::max(rect.top, m_areas.frozenRows.bottom);
    // The selection's border reaches over the edge of frozen rows.
    CRect edge(0, 0, 0, 0);
    // Without frozen rows the rectangle stays empty and InvalidateRect marks nothing; only a null
    // pointer would mean the whole window.
    if (!m_areas.frozenRows.IsRectEmpty())
        edge.SetRect(rect.left, rect.top - 2, rect.right, rect.top + 2);
    InvalidateRect(&edge, FALSE);
    // An editor that is still open would leave its picture behind, a border on its way as well.
    if (std::abs(dy) >= rect.Height() || m_bNothingToShow || m_refs.editedItem || borderMoves) {
        InvalidateRect(&rect, FALSE);
        return;
    }
    // The rectangle is also the clip, so the frozen rows aren't painted over. Windows marks the
    // uncovered strip by itself: in a view of 400, a step of 60 keeps 340 and leaves 60 to paint.
    ScrollWindow(0, dy, &rect, &rect);
    // Moving down has copied the border's remains at the edge dy lower, so they are marked there.
    // Moving up has pushed them out of the clip, and the strip at the edge itself is marked again.
    edge.OffsetRect(0, std::max(dy, 0));
    InvalidateRect(&edge, FALSE);
}

// Turns a code into a position and leaves the limits to SetVScrollPos. AutoScroll calls it as
// well, without a bar. Codes that aren't listed, such as SB_ENDSCROLL, do nothing.
void CZynGridCtrl::OnVScroll(UINT code, UINT pos, CScrollBar* scrollBar)
{
    if (IsMouseScrolling())
        return;
    if (scrollBar && scrollBar->m_hWnd != m_wndVertBar.m_hWnd) // an editor's spin control
        return;
    const int line = m_nRowHeight * (m_scroll.dragging ? GetWheelScrollLines(SB_VERT) : 1);
    int page = m_scroll.vertPage;
    // A page is cut to whole rows, but has at least one: 390 with rows of 20 gives 380.
    if (m_virtual.on && m_nRowHeight > 0)
        page = std::max(page / m_nRowHeight, 1) * m_nRowHeight;
    LONGLONG position = m_scroll.vertPos;
    switch (code) {
    case SB_LINEUP: position -= line; break;
    case SB_LINEDOWN: position += line; break;
    case SB_PAGEUP: position -= page; break;
    case SB_PAGEDOWN: position += page; break;
    case SB_TOP: position = 0; break;
    // Lies beyond the last position on purpose; AlignVScrollPos brings it back.
    case SB_BOTTOM: position = m_scroll.vertTotal; break;
    case SB_THUMBTRACK:
    case SB_THUMBPOSITION: {
        SCROLLINFO info{sizeof(SCROLLINFO), SIF_TRACKPOS};
        const BOOL tracked = scrollBar && GetScrollInfo(SB_VERT, &info, SIF_TRACKPOS); // pos has 16 bits only
        position = LONGLONG(tracked ? info.nTrackPos : int(pos)) * m_scroll.unit;
        break;
    }
    default: return;
    }
    // In virtual mode a line up from the very end must not stay on the row that it has cut.
    if (m_virtual.on && code == SB_LINEDOWN)
        position = std::max(position, m_scroll.vertPos);
    SetVScrollPos(position);
}

void CZynGridCtrl::OnHScroll(UINT code, UINT pos, CScrollBar* scrollBar)
{
    if (IsMouseScrolling())
        return;
    // A sideways line is as wide as a base row is high, and at least one pixel.
    const int line = std::max(1, m_nBaseRowHeight) * (m_scroll.dragging ? GetWheelScrollLines(SB_HORZ) : 1);
    int position = m_scroll.horzPos;
    switch (code) {
    case SB_LINELEFT: position -= line; break;
    case SB_LINERIGHT: position += line; break;
    case SB_PAGELEFT: position -= m_scroll.horzPage; break;
    case SB_PAGERIGHT: position += m_scroll.horzPage; break;
    case SB_LEFT: position = 0; break;
    case SB_RIGHT: position = m_scroll.horzTotal; break;
    case SB_THUMBTRACK:
    case SB_THUMBPOSITION: {
        SCROLLINFO info{sizeof(SCROLLINFO), SIF_TRACKPOS};
        const BOOL tracked = scrollBar && GetScrollInfo(SB_HORZ, &info, SIF_TRACKPOS);
        position = tracked ? info.nTrackPos : int(pos);
        break;
    }
    default: return;
    }
    SetHScrollPos(position);
}

// What is dragged over the edge, on its way to a row or to another list, scrolls nothing.
static BOOL HasRested(HWND window, BOOL nearEdge)
{
    constexpr DWORD restTime = 200, pauseTime = 500; // without a call: it was elsewhere meanwhile
    static HWND restsIn;
    static DWORD since, last;
    const DWORD now = ::GetTickCount();
    // The static values are shared by all grids, as there is one mouse. The wait begins again in
    // another window or after a gap in the calls. Near the edge from tick 1000 on, with regular
    // calls, the answer turns TRUE at 1200. Unsigned subtraction stays right when the tick count
    // starts over.
    if (restsIn != window || now - last > pauseTime)
        since = now;
    // Leaving the edge forgets the window, so that coming back starts a new wait.
    restsIn = nearEdge ? window : nullptr;
    last = now;
    return nearEdge && now - since >= restTime;
}

// Scrolls by one step if the point has rested near an edge, and tells whether anything moved. It
// has to be called while the point is away from the edges too, because HasRested learns only
// thereby that the rest has ended.
BOOL CZynGridCtrl::AutoScroll(CPoint point)
{
    CRect rect = m_areas.rows;
    const int edge = m_nRowHeight;
    if (rect.Width() < edge || rect.Height() < edge)
        return FALSE;
    // The edges at the top and on the left begin behind what is frozen, where the moving part
    // starts.
    rect.top += m_areas.frozenRows.Height();
    rect.left = std::max(rect.left, LONG(GetFrozenAreaRight()));
    const LONGLONG vertPos = m_scroll.vertPos;
    const int horzPos = m_scroll.horzPos;
    // Where both edges cover the point, down goes before up. Down isn't checked against the end
    // here: the position then stays as it is and the result is FALSE.
    const int vert = point.y > rect.bottom - edge               ? SB_LINEDOWN
                     : point.y < rect.top + edge && vertPos > 0 ? SB_LINEUP
                                                                : -1;
    const int horz = point.x > rect.right - edge                 ? SB_LINERIGHT
                     : point.x < rect.left + edge && horzPos > 0 ? SB_LINELEFT
                                                                 : -1;
    if (!HasRested(m_hWnd, vert >= 0 || horz >= 0))
        return FALSE;
    // Set while the handlers run: dragging makes them take a wheel's step instead of one line, and
    // selectPause lets them pass IsMouseScrolling.
    CZynValueScope dragging(m_scroll.dragging, TRUE);
    CZynValueScope pause(m_mouse.selectPause, TRUE);
    if (vert >= 0)
        OnVScroll(UINT(vert), 0, nullptr);
    if (horz >= 0)
        OnHScroll(UINT(horz), 0, nullptr);
    return vertPos != m_scroll.vertPos || horzPos != m_scroll.horzPos;
}

// --- Into view

void CZynGridCtrl::EnsureVisible(CZynGridRow* row, BOOL expandParents)
{
    if (!row || !m_hWnd || m_nRowHeight <= 0)
        return;
    // Expanding, laying out and scrolling tell the owner, who may remove the row, or the grid.
    const WeakRef<CZynGridRow> target = row;
    // Goes from the nearest parent outwards. The next parent is asked for only while the last one
    // still exists after its expansion.
    if (expandParents)
        for (WeakRef<CZynGridRow> parent = row->GetParentRow(); parent;
             parent = parent ? parent->GetParentRow() : nullptr)
            ExpandRow(parent, TRUE);
    if (target && m_bRowsDirty) // it has no place yet
        AdjustLayout();
    if (target && m_bRowsDirty) // nor now, beside a Gantt chart
        CZynGridCtrl::AdjustLayout();
    if (!target)
        return;
    const int place = row->m_nLaidOut;
    CRect rect = GetRowRectAt(place);
    if (rect.IsRectEmpty())
        return;
    const int border = IsSelectionBorderShown() && row == m_refs.currentRow ? 2 : 0;
    rect.InflateRect(0, border);
    CRect band = m_areas.rows;
    // Frozen rows are in view anyway and need no vertical scrolling.
    if (place >= m_nFrozenRows) {
        band.top += m_areas.frozenRows.Height();
        // A row above the band, or one higher than the band, is put at its top. One that ends
        // below it moves up by what is missing. In virtual mode m_nRowHeight - 1 is added, since
        // AlignVScrollPos rounds down: from 100, with rows of 20 and 10 missing, 129 becomes 120,
        // where 110 would fall back to 100.
        if (rect.top < band.top || rect.Height() > band.Height())
            SetVScrollPos(m_scroll.vertPos + rect.top - band.top);
        else if (rect.bottom > band.bottom) // whole rows: the next one
            SetVScrollPos(m_scroll.vertPos + rect.bottom - band.bottom + (m_virtual.on ? m_nRowHeight - 1 : 0));
    }
    if (!target || m_bWholeRowSelection)
        return;
    // In a selection of several cells the last one is followed, so that the end that is being
    // moved stays in view.
    const CZynGridItemID id =
        m_edit.inChar || m_bSingleSelection || GetLastSelItemID().IsNull() ? GetCurSelItemID() : GetLastSelItemID();
    if (id.m_nColumn < 0) {
        EnsureColumnVisible(-1);
        return;
    }
    CZynGridItem* item = GetItemByID(id);
    CRect itemRect = item ? item->GetRect() : CRect(0, 0, 0, 0);
    if (const CRect block = item ? item->GetMergedCellsRect() : CRect(0, 0, 0, 0);
        !block.IsRectEmpty() && block.Width() <= band.right - std::max(band.left, LONG(GetFrozenAreaRight())))
        itemRect = block; // its text begins in another column
    if (item && EnsureHorzVisible(id.m_nColumn, itemRect.left, itemRect.right, item) && target && item->HasButton())
        item->Redraw();
}

void CZynGridCtrl::EnsureColumnVisible(int column, CZynGridItem* item)
{
    if (column == -1)
        column = m_columns.GetFirstVisibleColumn();
    if (column < 0 || column >= m_columns.GetColumnCount())
        return;
    CRect rect(0, 0, 0, 0);
    m_columns.GetColumnRect(column, rect);
    EnsureHorzVisible(column, rect.left, rect.right, item);
}

// Returns TRUE only if it has scrolled. left and right are in window coordinates at the present
// position.
BOOL CZynGridCtrl::EnsureHorzVisible(int column, int left, int right, CZynGridItem* item)
{
    if (left >= right || m_columns.IsFrozenColumn(column))
        return FALSE;
    CRect band = m_areas.rows;
    if (band.IsRectEmpty() && column == m_columns.GetFirstVisibleColumn())
        return FALSE; // it will be seen as it is, and the row's pointer before it
    band.left = std::max(band.left, LONG(GetFrozenAreaRight()));
    if (item && column == GetTreeColumn()) { // its boxes belong to it
        const int box = m_nButtonWidth + ScaleByDpi(1);
        CZynGridRow* row = item->GetRow();
        if (m_bRowCheckBoxes)
            left -= box;
        if (row && row->HasExpandBox())
            left -= box;
    }
    if (item && IsSelectionBorderShown() && right - left + 4 <= band.Width()) { // with the border around it
        left -= GetFrozenColumnCount() ? 2 : 0;                                 // else there is room beside the rows
        right += 2;
    }
    if (left >= band.left && right <= band.right)
        return FALSE;
    int position = m_scroll.horzPos;
    // What fits moves by the least that is needed. With a band from 100 to 500, a cell from 480 to
    // 560 adds 60 to the position, and one from 60 to 140 takes 40 away.
    if (right - left <= band.Width())
        position += left < band.left ? left - band.left : right - band.right;
    else if (left <= band.left && right >= band.right)
        return FALSE; // as much of it as there is room for
    else
        switch (m_columns.GetColumnScrollAlign(column)) {
        case 1: position += right - band.right; break;
        // Brings the two middles together: a column from 200 to 800 in a band from 100 to 500
        // moves by (1000 - 600) / 2 = 200.
        case 2: position += (left + right - band.left - band.right) / 2; break;
        default: position += left - band.left; break;
        }
    return SetHScrollPos(position);
}

// Puts the row right below the frozen ones. With rows of 20 and two frozen, row 10 gives 200 - 40
// = 160; a frozen row gives zero or less and so the beginning.
void CZynGridCtrl::ScrollToRow(int rowIndex)
{
    if (m_bRowsDirty)
        AdjustLayout();
    SetVScrollPos(m_layout.GetTop(rowIndex) - m_layout.GetTop(m_nFrozenRows));
}

void CZynGridCtrl::ExpandRow(CZynGridRow* row, BOOL expand)
{
    if (row)
        row->Expand(expand);
}

// --- Fingers

// A menu that is open closes first, unless the grid stands in it.
static BOOL ClosesMenu(CZynGridCtrl& grid)
{
    CZynPopupMenu* menu = CZynPopupMenu::GetActiveMenu();
    if (!menu || grid.IsInActivePopup())
        return FALSE;
    menu->SendMessage(WM_CLOSE);
    return TRUE;
}

// The content follows the finger along the axis of the greater movement; equal ones count as
// horizontal. A finger that goes up by 30 adds 30 to the position.
BOOL CZynGridCtrl::OnGesturePan(const CPoint& fromPoint, const CPoint& toPoint, CSize& overPanSize)
{
    if (ClosesMenu(*this))
        return TRUE;
    const CSize delta = fromPoint - toPoint;
    if (std::abs(delta.cy) > std::abs(delta.cx)) {
        const LONGLONG wanted = m_scroll.vertPos + delta.cy;
        // What goes beyond the limits is handed back with its sign turned: a wish for -20 gives
        // 20. The result says whether there is such a rest.
        overPanSize.cy = LONG(std::clamp(wanted, LONGLONG(0), GetMaxVScrollPos()) - wanted);
        SetVScrollPos(wanted);
    } else {
        const int wanted = m_scroll.horzPos + int(delta.cx);
        overPanSize.cx = std::clamp(wanted, 0, GetMaxHScrollPos()) - wanted;
        SetHScrollPos(wanted);
    }
    return overPanSize.cx || overPanSize.cy;
}

BOOL CZynGridCtrl::OnGestureZoom(const CPoint& center, double zoomFactor)
{
    if (ClosesMenu(*this))
        return TRUE;
    if (!m_bWheelZoom)
        return FALSE;
    // Counted from the corner of the rows' area, not of the window. The factor is relative, so it
    // is multiplied by the present scale.
    const CSize anchor = center - m_areas.rows.TopLeft();
    SetScale(zoomFactor * m_dScale, TRUE, anchor.cx, anchor.cy);
    return TRUE;
}
