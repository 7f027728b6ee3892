// The mouse: what a press means, what it becomes when it is held or moved.

#include <algorithm>
#include <cmath>
#include <cstdlib>

#include "controls/ZynToolTipCtrl.h"
#include "controls/ZynTooltipFactory.h"
#include "core/ZynCommonTools.h"
#include "core/ZynWindowGuard.h"
#include "grid/ZynGridCtrl.h"
#include "menus/ZynPopupMenu.h"

// How far the mouse may stray before a click is a drag.
constexpr int dragDistance = 5;

// The two directions are tested on their own: 5 pixels across and 5 down is still a click, 6 in
// either direction is a drag. Both points must be in the same coordinates.
static BOOL HasMoved(CPoint from, CPoint to)
{
    return std::abs(to.x - from.x) > dragDistance || std::abs(to.y - from.y) > dragDistance;
}

// A grid that lives inside the open menu goes on scrolling and showing tips, while one behind it
// does not.
BOOL CZynGridCtrl::IsInActivePopup()
{
    const CZynPopupMenu* menu = CZynPopupMenu::GetActiveMenu();
    return menu && ::IsChild(menu->GetSafeHwnd(), m_hWnd);
}

// A selection that was pressed and may yet be dragged away does not count here. Callers that care
// test m_rangeDrag.pending themselves.
BOOL CZynGridCtrl::IsMouseBusy() const
{
    return m_columnDrag.column >= 0 || m_mouse.resizing || m_mouse.selecting;
}

// --- Choosing

DWORD CZynGridCtrl::GetClickMode(BOOL extended) const
{
    // Ctrl goes before Shift, so both together add instead of extending. In single selection
    // neither adds nor extends, unless the caller asks for the extended modes, as the headers do.
    const BOOL ctrl = IsCtrlDown(), shift = IsShiftDown();
    const DWORD toggle = ctrl && m_bToggleOnCtrlClick ? DWORD(SM_TOGGLE) : 0;
    if (m_bSingleSelection && !extended)
        return SM_BY_USER | SM_SINGLE | toggle;
    return SM_BY_USER | toggle | (ctrl ? SM_ADD : shift ? SM_EXTEND : SM_SINGLE);
}

// The window is painted once the press is done with. FALSE: the grid has gone.
BOOL CZynGridCtrl::SelectByMouse(CZynGridItemID id, DWORD mode, CZynGridItem* item)
{
    const HWND hwnd = m_hWnd;
    // These marks describe the press to whatever SetCurSel calls. If the grid has gone by then,
    // they are left alone, as writing them would touch a dead object.
    m_mouse.inHandler = TRUE;
    m_mouse.source = 1;
    m_refs.underMouse = m_virtual.on ? nullptr : item;
    SetCurSel(id, mode, TRUE);
    if (!LivesAs(hwnd))
        return FALSE;
    m_refs.underMouse = nullptr;
    m_mouse.source = 0;
    m_mouse.inHandler = FALSE;
    // Painting may run the owner's code as well, so the window is checked a second time.
    UpdateWindow();
    return LivesAs(hwnd);
}

// The button may have been released while the owner handled the new selection. Then the mouse is
// not captured and FALSE comes back, as no release would follow to end the selecting.
BOOL CZynGridCtrl::StartSelectItems()
{
    if (!IsMouseHeld())
        return FALSE;
    SetCapture();
    m_mouse.selectPause = FALSE;
    m_mouse.selecting = TRUE;
    return TRUE;
}

void CZynGridCtrl::StopSelectItems()
{
    // The flags are cleared before the capture is released, because ReleaseCapture sends a message
    // at once and its handler must find no selecting under way. A pending click is left alone, and
    // OnLButtonUp still looks at it afterwards.
    m_mouse.selecting = m_mouse.selectPause = FALSE;
    m_mouse.selectHeader = 0;
    KillTimer(SelectTimer);
    if (GetCapture() == this)
        ReleaseCapture();
}

void CZynGridCtrl::ScrollTowards(CPoint point)
{
    // At the bottom and right, scrolling starts one row height inside the area. With a bottom at
    // 400 and rows of 20, that is from 380 on. At the top and left the mouse must reach the edge
    // of the frozen part.
    const int edge = m_nRowHeight;
    const CRect& area = m_areas.rows;
    const int top = std::max(area.top, m_areas.frozenRows.bottom);
    const int left = std::max(int(area.left), GetFrozenAreaRight());
    // The timer must not start another step while this one scrolls, so it is paused until the end
    // of the method.
    m_mouse.selectPause = m_scroll.dragging = TRUE;
    // Selecting by column headers (2) has no use for vertical scrolling, and selecting by row
    // headers (1) none for horizontal.
    if (m_mouse.selectHeader != 2) {
        if (point.y >= area.bottom - edge)
            OnVScroll(SB_LINEDOWN, 0, nullptr);
        else if (point.y < top + edge && m_scroll.vertPos > 0 && point.y <= top)
            OnVScroll(SB_LINEUP, 0, nullptr);
    }
    if (m_mouse.selectHeader != 1) {
        if (point.x >= area.right - edge)
            OnHScroll(SB_LINERIGHT, 0, nullptr);
        else if (point.x <= left && m_scroll.horzPos > 0)
            OnHScroll(SB_LINELEFT, 0, nullptr);
    }
    m_mouse.selectPause = m_scroll.dragging = FALSE;
}

void CZynGridCtrl::OnDragSelect(CPoint point)
{
    const HWND hwnd = m_hWnd;
    const CRect area = m_mouse.selectHeader == 1   ? m_areas.rowHeader
                       : m_mouse.selectHeader == 2 ? m_areas.header
                                                   : m_areas.rows;
    // Scrolling comes first, so that the hit test below finds the cells as they now stand under
    // the mouse.
    ScrollTowards(point);
    if (!LivesAs(hwnd) || area.IsRectEmpty())
        return;
    // A mouse outside the area counts as being on its nearest edge. The right and bottom edges are
    // not part of a rectangle: for an area from 0 to 300, a point at 450 becomes 299. The test for
    // an empty area above is needed, as clamp demands a lower limit that is not above the upper
    // one.
    point.x = std::clamp(point.x, area.left, area.right - 1);
    point.y = std::clamp(point.y, area.top, area.bottom - 1);
    CZynGridItemID id;
    CZynGridItem* item = nullptr;
    if (m_mouse.selectHeader == 1) {
        CZynGridRow* row = HitTestRowHeader(point);
        id = {row ? row->GetIndex() : -1, -1};
    } else if (m_mouse.selectHeader == 2) {
        id = {-1, m_columns.HitTestColumn(point, FALSE, 0)};
    } else {
        HitTest(point, id, item);
        // Beside and below the cells the last ones count
        if (id.IsNull())
            id = {m_nLastVisible, m_selection.GetLast().m_nColumn};
        // The hit is on a row as a whole, but the selection started in a cell. The last visible
        // column makes it a range of cells up to the end of that row.
        if (id.m_nColumn < 0 && m_selection.GetActive().m_nColumn >= 0)
            id.m_nColumn = m_columns.GetLastVisibleColumn();
    }
    // Both the timer and small moves come here again and again. Nothing is done until another cell
    // is reached.
    if (id.IsNull() || id == m_selection.GetLast())
        return;
    if (SelectByMouse(id, SM_EXTEND | SM_EXTEND_FROM_ANCHOR, item))
        if (CZynGridRow* row = id.m_nRow >= 0 ? GetRow(id.m_nRow) : nullptr)
            EnsureVisible(row, FALSE);
}

// --- Headers

void CZynGridCtrl::OnHeaderClick(int column, CPoint point, int area)
{
    if (area == ZynGridHeaderHitCheckBox) {
        OnHeaderCheckBoxClick(column);
        return;
    }
    CRect rect(0, 0, 0, 0);
    m_columns.GetColumnRect(column, rect);
    if (area == ZynGridHeaderHitButton) {
        OnColumnButtonClick(column, GetColumnButtonRect(rect, column));
        return;
    }
    const BOOL withKeys = IsCtrlDown() || IsShiftDown();
    // If headers can both be moved and selected, a plain press drags the column and a press with
    // Ctrl or Shift selects it. If they can only be moved or do neither, the press goes to the
    // drag code.
    if (!(m_nHeaderFlags & ZynGridHeaderSelect) || (!withKeys && (m_nHeaderFlags & ZynGridHeaderMove))) {
        m_columnDrag.start = point;
        BeginColumnDrag(column, rect, FALSE, FALSE);
        return;
    }
    if (SelectByMouse({-1, column}, GetClickMode(TRUE), nullptr)) {
        m_mouse.selectHeader = 2;
        // StartPendingClick resets the header marks, so they are set after it. In the other order
        // the release would be taken for a click in a cell.
        StartPendingClick(point, FALSE);
        m_mouse.pendingHeader = TRUE;
        m_mouse.pressedColumn = column;
        StartSelectItems();
    }
}

void CZynGridCtrl::OnRowHeaderClick(CZynGridRow* row, CPoint point, CRect rect)
{
    // Rows that are already selected may be dragged away, so this is tried before the selection
    // changes. If the drag cannot be armed, the press goes on as an ordinary one.
    if ((m_nRowHeaderFlags & ZynGridRowHeaderDrag) && !IsCtrlDown() && IsRowSelected(row->GetIndex(), TRUE) &&
        m_bDragSelection && ArmSelectionDrag(point))
        return;
    if (m_nRowHeaderFlags & ZynGridRowHeaderSelect)
        OnRowHeaderSelect(row, point, rect);
    else
        row->OnClickName(point);
}

void CZynGridCtrl::OnRowHeaderSelect(CZynGridRow* row, CPoint point, CRect)
{
    // The number is taken and compared first, because SelectByMouse moves the active cell and the
    // owner may remove the row meanwhile. The row is not used after that call.
    const int index = row->GetIndex();
    const BOOL changed = index != m_selection.GetActive().m_nRow;
    if (!SelectByMouse({index, -1}, GetClickMode(TRUE) | SM_ROW, nullptr))
        return;
    m_mouse.selectHeader = 1;
    // The click is started first and marked as one of a row header afterwards, since starting it
    // clears that mark.
    StartPendingClick(point, changed);
    m_mouse.pendingRowHeader = TRUE;
    StartSelectItems();
}

void CZynGridCtrl::OnRowHeaderDblClk(CZynGridRow* row, CPoint point, CRect)
{
    row->OnDblClk(point);
}

// --- Column widths

int CZynGridCtrl::HitTestDivider(CPoint point) const
{
    // Within the rows a divider counts only if the grid extends the header's hits that far. The
    // point is then lifted to the top of the header, where the columns can be tested.
    const BOOL inRows = m_areas.rows.PtInRect(point);
    if (inRows && !IsHeaderHitExtended())
        return -1;
    if (inRows && !m_areas.header.IsRectEmpty())
        point.y = m_areas.header.top;
    return m_columns.HitTestColumn(point, TRUE, ScaleByDpi(m_nDividerTolerance));
}

// Shows where the column would end if the button were released now. A negative x takes the line
// away.
void CZynGridCtrl::TrackColumnResize(int x)
{
    CRect& line = m_mouse.resizeLine;
    const auto invalidate = [&] { InvalidateRect(&line, FALSE); };
    if (x < 0) {
        invalidate();
        line.SetRectEmpty();
        return;
    }
    CRect rect(0, 0, 0, 0);
    m_columns.GetColumnRect(m_mouse.resizedColumn, rect);
    const int left = rect.left + GetLeftOffset(m_mouse.resizedColumn);
    int width = x - left;
    // The line follows the width that is allowed, not the mouse. With a left edge at 100, a least
    // width of 20 and the mouse at 110, the line stands at 120.
    m_columns.ClampColumnWidth(m_mouse.resizedColumn, width);
    x = left + width;
    // The column itself moves here, so no line is drawn. An empty rectangle still keeps x, from
    // which EndColumnResize works out the width.
    if (m_bLiveColumnResize && !m_columns.m_bAutoSize) {
        ResizeColumn(m_mouse.resizedColumn, x - left);
        AdjustAreas();
        line.SetRect(x, 0, x, 0);
        return;
    }
    // The old place is invalidated before the line moves and the new one after it, otherwise the
    // former line would stay on screen.
    invalidate();
    line.SetRect(x, m_areas.header.top, x + 1, m_areas.rows.bottom);
    invalidate();
    UpdateWindow();
}

void CZynGridCtrl::EndColumnResize(BOOL accept)
{
    // Position and rectangle are read before TrackColumnResize(-1) empties the line. The resizing
    // mark is cleared before the capture is released, as that sends a message at once.
    const int column = m_mouse.resizedColumn;
    const int x = m_mouse.resizeLine.left;
    CRect rect(0, 0, 0, 0);
    m_columns.GetColumnRect(column, rect);
    TrackColumnResize(-1);
    m_mouse.resizing = FALSE;
    if (GetCapture() == this)
        ReleaseCapture();
    // A live resize has already changed the column, so cancelling has to put the former width
    // back. Without it there is just the line to remove.
    if (!accept && m_bLiveColumnResize && !m_columns.m_bAutoSize) {
        ResizeColumn(column, m_mouse.widthBeforeResize);
        AdjustAreas();
    }
    // The same left edge is used as while tracking: with the column at 100, no offset and the line
    // at 180, the width is 80. Less than one pixel changes nothing.
    const int width = x - rect.left - GetLeftOffset(column);
    if (!accept || width < 1)
        return;
    const HWND hwnd = m_hWnd;
    ResizeColumn(column, width);
    AdjustAreas();
    // The owner is told the width that the column really has, which may differ from the one asked
    // for.
    if (LivesAs(hwnd))
        OnColumnWidthChanged(column, m_columns.GetColumnWidth(column));
}

// --- Clicks that wait: held, they are none

void CZynGridCtrl::StartPendingClick(CPoint point, BOOL selChanged)
{
    // A press held for 200 milliseconds is no longer a click in a cell. The kind of click is reset
    // here, so callers that need a header click or a button click must set their mark after this
    // call.
    constexpr UINT holdTime = 200;
    m_mouse.pending = TRUE;
    m_mouse.pendingPoint = point;
    m_mouse.pendingSelChanged = selChanged;
    m_mouse.pendingInButton = m_mouse.pendingRowHeader = m_mouse.pendingHeader = FALSE;
    SetTimer(ClickTimer, holdTime, nullptr);
}

void CZynGridCtrl::DropPendingClick()
{
    KillTimer(ClickTimer);
    m_mouse.pending = m_mouse.pendingHeader = m_mouse.pendingRowHeader = FALSE;
    m_mouse.pressedColumn = -1;
}

void CZynGridCtrl::OnTimer(UINT_PTR id)
{
    if (id == ClickTimer) {
        const BOOL keepsHeader = m_mouse.pendingHeader || m_mouse.pendingRowHeader;
        // A Windows timer repeats until it is killed, and this one is meant to fire once.
        KillTimer(ClickTimer);
        m_mouse.pending = m_mouse.pending && keepsHeader; // a header's click may take its time
    } else if (id != SelectTimer) {
        Default();
    } else if (!m_mouse.selecting || m_bSingleSelection) {
        // A tick may still come after the selecting has ended. The timer then stops itself.
        KillTimer(SelectTimer);
    } else if (!m_mouse.selectPause) {
        // The position is asked for anew, because a mouse at rest sends no moves. This keeps the
        // grid scrolling while it is held still beyond the edge.
        CPoint point;
        ::GetCursorPos(&point);
        ScreenToClient(&point);
        OnDragSelect(point);
    }
}

void CZynGridCtrl::DoClickValue(CZynGridItem* item, UINT message, CPoint point, BOOL selChanged, BOOL inButton)
{
    CZynGridRow* row = GetCurSelRow();
    if (!row || !item)
        return;
    const HWND hwnd = m_hWnd;
    // Opening the editor may run code that removes the item or the grid. Both are checked before
    // the click is passed on.
    const WeakRef<CZynGridItem> target = item;
    DWORD selection = 0;
    // A click that has just moved the selection opens the editor only if the grid edits on the
    // first click. Otherwise a second click on the cell is needed. The item must belong to the
    // current row.
    if (IsEditEnabled() && item->GetRow() == row && item->CanBeEdited() && (!selChanged || IsEditFirstClick())) {
        SetBeginEditReason(ZynGridBeginByClick);
        if (EditItem(row, &point) && LivesAs(hwnd))
            SetEditSelection(selection = GetEditSelectionMode(m_refs.editedItem, ZynGridBeginByClick));
    }
    if (!LivesAs(hwnd) || !target)
        return;
    if (inButton)
        item->OnClickButton(point);
    else if (item->RelayMouseMessage(message, point) && selection && LivesAs(hwnd))
        SetEditSelection(selection); // again, as the click has moved the caret
}

// A press outside an open editor ends it first. FALSE: that is all it does.
BOOL CZynGridCtrl::LeaveEditor(CPoint point)
{
    m_edit.interrupted = std::nullopt; // the user goes on where he clicks
    CZynGridItem* item = m_refs.editedItem;
    if (!item)
        return TRUE;
    // The button of the edited cell belongs to the editor. It gets the press and the editor is not
    // ended here.
    if (item->GetButtonRect().PtInRect(point)) {
        item->OnClickButton(point);
        return FALSE;
    }
    const HWND hwnd = m_hWnd;
    SetEndEditReason(ZynGridEndByMouse);
    // If the value is not accepted, the editor stays open and the press is used up with a beep.
    // TRUE comes back only if the grid is still there.
    if (EndEditItem(TRUE))
        return LivesAs(hwnd);
    ::MessageBeep(UINT(-1));
    return FALSE;
}

// --- The left button

void CZynGridCtrl::OnLButtonDown(UINT flags, CPoint point)
{
    Default();
    const CZynWindowValueScope byUser(this, m_edit.byUser, TRUE);
    const HWND hwnd = m_hWnd;
    // The point is kept in screen coordinates, because the window or its cells may shift before
    // OnMouseMove compares it with the later position.
    m_mouse.pressPoint = point;
    ClientToScreen(&m_mouse.pressPoint);
    m_mouse.secondClick.Await(m_mouse.pressPoint);
    // The editor is asked first, as it may refuse to close. The split boxes come next and can take
    // the press for themselves.
    if (!LeaveEditor(point) || m_splitBoxes.OnMouseDown(point))
        return;
    ClearHotItem(TRUE);
    m_nFilterFocusColumn = -1;
    // The mark tells code run by the change of focus that a press is being handled. It is taken
    // back only if the grid has survived.
    m_mouse.inHandler = TRUE;
    SetFocus();
    if (!LivesAs(hwnd))
        return;
    m_mouse.inHandler = FALSE;
    // The parts around the rows are tried first, and PressInRows sees just what they leave.
    if (!PressAroundRows(point) && LivesAs(hwnd))
        PressInRows(point);
}

// Group-by box, dividers, the selection's border, headers. TRUE: one of them has the press.
BOOL CZynGridCtrl::PressAroundRows(CPoint point)
{
    CRect rect(0, 0, 0, 0);
    if (const int grouped = HitTestGroupByBox(point, &rect); grouped >= 0) {
        m_columnDrag.start = point;
        BeginColumnDrag(m_columns.GetGroupColumn(grouped), rect, TRUE, FALSE);
        return TRUE;
    }
    // Dividers reach into the captions on both sides, so they are tested before the headers. Over
    // a column that cannot be stretched the press is used up without effect.
    if (const int column = HitTestDivider(point); column >= 0) {
        if (!IsMouseHeld() || !m_columns.CanStretchColumn(column))
            return TRUE;
        SetCapture();
        m_mouse.resizing = TRUE;
        m_mouse.resizedColumn = column;
        // This width is needed if a live resize is cancelled.
        m_mouse.widthBeforeResize = m_columns.GetColumnWidth(column);
        m_columns.GetColumnRect(column, rect);
        TrackColumnResize(rect.right);
        return TRUE;
    }
    if (m_bDragSelectionBorder && HitTestSelectionBorder(point)) {
        ArmSelectionDrag(point);
        return TRUE;
    }
    int area = 0;
    if (const int column = m_columns.HitTestColumn(point, FALSE, 0, &area); column >= 0) {
        OnHeaderClick(column, point, area);
        return TRUE;
    }
    if (m_areas.selectAll.PtInRect(point)) {
        if (!m_bSingleSelection)
            SelectAll();
        return TRUE;
    }
    if (CZynGridRow* row = HitTestRowHeader(point, &rect)) {
        // In single selection a row that cannot be selected ignores the press on its header, but
        // the press still ends here and does not reach the rows.
        if (!m_bSingleSelection || row->IsSelectable())
            OnRowHeaderClick(row, point, rect);
        return TRUE;
    }
    return FALSE;
}

void CZynGridCtrl::PressInRows(CPoint point)
{
    const HWND hwnd = m_hWnd;
    CZynGridItemID id;
    CZynGridItem* item = nullptr;
    int area = -1;
    CZynGridRow* row = HitTest(point, id, item, &area);
    // No row within the area means the empty space below or beside the cells. That press goes on,
    // as it may clear the selection.
    if (!row && !m_areas.rows.PtInRect(point))
        return;
    if (row && m_bSingleSelection && !row->IsSelectable())
        return;
    const BOOL onCheckBox = item && area == ZynGridHitItem && item->HitTestCheckBox(point);
    const BOOL inButton = item && item->GetButtonRect().PtInRect(point);
    const BOOL wasSelected = !id.IsNull() && IsItemSelected(id);
    // In empty space the grid's setting decides. On a cell the selection is kept when check clicks
    // do not select and the press is on the row's check box, or on a cell's check box that was
    // already selected.
    const BOOL keepSelection =
        id.IsNull() ? !m_bClearOnEmptyClick
                    : !m_bCheckClickSelects && (area == ZynGridHitCheckBox || (onCheckBox && wasSelected));
    const BOOL canDrag = m_bDragSelection && (!IsCtrlDown() || !m_bToggleOnCtrlClick) && !inButton &&
                         area != ZynGridHitExpandBox && area != ZynGridHitCheckBox;
    m_mouse.pendingSelChanged = FALSE;
    // When dragging goes first, a selected cell must not be selected again, as that would shrink a
    // range the user wants to drag. If it turns out to be a click, ClickInSelection selects on
    // release.
    if (canDrag && IsDragBeforeSelect() && wasSelected && !IsShiftDown() && ArmSelectionDrag(point))
        return;

    const CZynGridItemID before = m_selection.GetActive();
    const WeakRef<CZynGridRow> pressed = row;
    if (!keepSelection) {
        DWORD mode = id.IsNull() ? 0 : GetClickMode(FALSE);
        if (mode && id.m_nColumn < 0)
            mode |= SM_ROW;
        if (!SelectByMouse(id, mode, item))
            return;
    } else if (onCheckBox && !GetCurSelItem()) {
        SetCurSel(id, SM_SET_ACTIVE);
    }
    if (!LivesAs(hwnd))
        return;
    const BOOL selChanged = !keepSelection && before != m_selection.GetActive();
    // The weak reference tells whether the row has survived the owner's code. Virtual rows are
    // fetched again by their number instead.
    const WeakRef<CZynGridRow> target = m_virtual.on ? GetRow(id.m_nRow) : pressed.Get();
    if (!target) // the owner has removed it
        return;
    row = target;
    // Within a merged block the click goes to the main cell, whichever part of the block was hit.
    item = row->GetMainItem(row->GetItem(id.m_nColumn));
    if (canDrag && !IsDragBeforeSelect() && IsItemSelected(id) &&
        (m_bSingleSelection || (!IsCtrlDown() && !IsShiftDown())) && ArmSelectionDrag(point)) {
        // ClickInSelection needs this later, since by the time of the release the active cell no
        // longer shows that the press has changed it.
        m_mouse.pendingSelChanged = selChanged;
        return;
    }

    const CPoint scrolledBefore(m_scroll.horzPos, int(m_scroll.vertPos));
    EnsureVisible(row, FALSE);
    if (!LivesAs(hwnd) || !target)
        return;
    // The point has to stay on the same cell after scrolling. If the vertical position goes from
    // 100 to 140, the cells move up by 40 and a press at y 200 becomes 160.
    point += scrolledBefore - CPoint(m_scroll.horzPos, int(m_scroll.vertPos));

    switch (area) {
    case ZynGridHitCheckBox: OnRowCheckBoxClick(row); return;
    case ZynGridHitExpandBox: ExpandRow(row, !row->IsExpanded()); return;
    case ZynGridHitRow:
        // The press on the row's name may run code that ends the grid, so it is checked before the
        // mouse is captured.
        row->OnClickName(point);
        if (LivesAs(hwnd))
            StartSelectItems();
        return;
    default: break;
    }
    // A row without a cell at this place handles the press itself.
    if (!item) {
        row->RelayMouseMessage(WM_LBUTTONDOWN, point);
        return;
    }
    if (!row->IsEnabled() || !item->IsEnabled())
        return;
    const CZynGridItemID active = m_selection.GetActive();
    if (!keepSelection && active != id) { // extended, or taken out of the selection
        if (IsShiftDown())
            StartSelectItems();
        return;
    }
    // Buttons and check boxes react to the press itself, and in single selection there is no range
    // to drag. Elsewhere the click waits until it is known not to be the start of a selection.
    if (inButton || m_bSingleSelection || onCheckBox) {
        DoClickValue(item, WM_LBUTTONDOWN, point, selChanged, inButton);
        return;
    }
    StartPendingClick(point, selChanged);
    StartSelectItems();
}

void CZynGridCtrl::OnLButtonUp(UINT flags, CPoint point)
{
    Default();
    const HWND hwnd = m_hWnd;
    // What the press has started decides what the release means. Column drag and resizing use it
    // up completely.
    if (m_columnDrag.column >= 0) {
        EndColumnDrag(point, TRUE);
        return;
    }
    if (m_mouse.resizing) {
        EndColumnResize(TRUE);
        return;
    }
    if (m_mouse.selecting) {
        // The capture is given up before the click is carried out, so that an editor or a popup
        // opened by it does not find the mouse still held by the grid.
        StopSelectItems();
        if (m_mouse.pending)
            FinishPendingClick(point);
    } else if (m_rangeDrag.pending) {
        ClickInSelection(point);
    } else if (CZynGridItem* item = m_bSingleSelection ? GetCurSelItem() : nullptr;
               item && item->IsEnabled() && item->GetHyperlinkText()) {
        item->RelayMouseMessage(WM_LBUTTONUP, point);
    }
    // After a selection of several ranges the release is not a click on a row's name.
    if (!LivesAs(hwnd) || GetSelectionRangeCount() > 1)
        return;
    CZynGridItemID id;
    CZynGridItem* item = nullptr;
    int area = -1;
    if (CZynGridRow* row = HitTest(point, id, item, &area); row && area == ZynGridHitRow)
        row->OnClickNameUp(point);
}

void CZynGridCtrl::FinishPendingClick(CPoint point)
{
    // DropPendingClick clears the marks in m_mouse, so they are read from this copy.
    const auto mouse = m_mouse;
    const HWND hwnd = m_hWnd;
    DropPendingClick();
    CRect rect;
    if (mouse.pendingRowHeader) {
        // The header under the release counts, not the one that was pressed. Released elsewhere,
        // the mouse does nothing more.
        if (CZynGridRow* row = HitTestRowHeader(point, &rect))
            OnRowHeaderPlainClick(row, rect);
        return;
    }
    if (mouse.pendingHeader) {
        if (const int column = m_columns.HitTestColumn(point, FALSE, 0); column >= 0)
            OnColumnClick(column);
        return;
    }
    const WeakRef<CZynGridItem> item = GetCurSelItem();
    if (!item)
        return;
    // The cell gets the press that was held back and then its release, both at the point where the
    // button went down. A button has done its work with the first.
    DoClickValue(item, WM_LBUTTONDOWN, mouse.pendingPoint, mouse.pendingSelChanged, mouse.pendingInButton);
    if (LivesAs(hwnd) && item && !mouse.pendingInButton)
        item->RelayMouseMessage(WM_LBUTTONUP, mouse.pendingPoint);
}

// The selection was pressed, but not dragged away: a click after all.
void CZynGridCtrl::ClickInSelection(CPoint point)
{
    const HWND hwnd = m_hWnd;
    CancelSelectionDrag();
    CRect rect;
    if (CZynGridRow* row = HitTestRowHeader(point, &rect)) {
        // The number is read before the call, because the row may be removed by it.
        const int index = row->GetIndex();
        OnRowHeaderPlainClick(row, rect);
        if (LivesAs(hwnd))
            SetCurSel(index, -1, SM_SINGLE | SM_SELECT);
        return;
    }
    CZynGridItemID id;
    CZynGridItem* hit = nullptr;
    HitTest(point, id, hit);
    // This compares the active cell before SelectByMouse moves it. A change noted when the button
    // went down counts too, so the click is not taken for a second one that opens the editor.
    const BOOL selChanged = m_mouse.pendingSelChanged || m_selection.GetActive() != id;
    if (!SelectByMouse(id, SM_SINGLE | SM_BY_USER, hit))
        return;
    const WeakRef<CZynGridItem> item = GetCurSelItem();
    if (!item || !item->IsEnabled())
        return;
    DoClickValue(item, WM_LBUTTONDOWN, point, selChanged, FALSE);
    if (LivesAs(hwnd) && item)
        item->RelayMouseMessage(WM_LBUTTONUP, point);
}

void CZynGridCtrl::OnLButtonDblClk(UINT flags, CPoint point)
{
    Default();
    const CZynWindowValueScope byUser(this, m_edit.byUser, TRUE);
    const HWND hwnd = m_hWnd;
    m_mouse.secondClick = {};
    m_mouse.pressPoint = point;
    ClientToScreen(&m_mouse.pressPoint);
    if (IsMouseBusy() || !LeaveEditor(point) || m_splitBoxes.OnDoubleClick(point))
        return;
    // Only a divider in the header fits the column. In the rows, where dividers may count for
    // resizing, a double click belongs to the cell.
    if (const int column = m_areas.header.PtInRect(point) ? HitTestDivider(point) : -1; column >= 0) {
        BestFitColumn(column);
        return;
    }
    CRect rect;
    if (CZynGridRow* row = HitTestRowHeader(point, &rect)) {
        OnRowHeaderDblClk(row, point, rect);
        return;
    }
    CZynGridItemID id;
    CZynGridItem* item = nullptr;
    int area = -1;
    CZynGridRow* row = HitTest(point, id, item, &area);
    if (!row) { // the second click on a header is one more click
        if (!m_areas.rows.PtInRect(point))
            OnLButtonDown(flags, point);
        return;
    }
    // The first click did not make this row current, or the row has changed since. The second is
    // then treated as a first one.
    if (!IsCurrentRow(row)) {
        PressInRows(point);
        return;
    }
    if (m_bExpandOnDblClick && row->CanExpand()) {
        if (area != ZynGridHitExpandBox && area != ZynGridHitCheckBox) // the first click was enough for these
            ExpandRow(row, !row->IsExpanded());
        return;
    }
    // The second press on an expand box toggles like any other, so two quick clicks open and close
    // the row. This comes before the test for a disabled row, which can thus still be expanded.
    if (area == ZynGridHitExpandBox) {
        ExpandRow(row, !row->IsExpanded());
        return;
    }
    if (!row->IsEnabled())
        return;
    if (area == ZynGridHitCheckBox) {
        OnRowCheckBoxClick(row);
        return;
    }
    // The editor may be refused or may remove the row. The owner hears of the double click if the
    // row is still there and still current.
    const WeakRef<CZynGridRow> target = row;
    SetBeginEditReason(ZynGridBeginByDblClick);
    if (EditItem(row) && LivesAs(hwnd))
        SetEditSelection(GetEditSelectionMode(m_refs.editedItem, ZynGridBeginByDblClick));
    if (LivesAs(hwnd) && target && IsCurrentRow(row))
        row->OnDblClk(point);
}

// --- The right button

void CZynGridCtrl::OnRButtonDown(UINT flags, CPoint point)
{
    Default();
    const HWND hwnd = m_hWnd;
    if (IsMouseBusy() || !LeaveEditor(point))
        return;
    SetFocus();
    // The change of focus may have ended the grid, so it is checked before the divider is looked
    // for.
    if (!LivesAs(hwnd) || HitTestDivider(point) >= 0)
        return;
    if (const int column = m_columns.HitTestColumn(point, FALSE, 0); column >= 0) {
        OnHeaderRightClick(column);
        return;
    }
    CZynGridItemID id;
    CZynGridItem* item = nullptr;
    int area = -1;
    CZynGridRow* row = HitTest(point, id, item, &area);
    if ((!row && !m_areas.rows.PtInRect(point)) || (row && !row->IsSelectable()))
        return;
    // A right press inside the selection leaves it as it is, so that a menu can act on the whole
    // of it. Elsewhere the pressed cell is selected first.
    const BOOL keep = id.IsNull() ? !m_bClearOnEmptyClick : IsItemSelected(id);
    const WeakRef<CZynGridRow> pressed = row;
    if (!keep && !SelectByMouse(id, id.IsNull() ? 0 : GetClickMode(FALSE), item))
        return;
    const WeakRef<CZynGridRow> target = m_virtual.on ? GetRow(id.m_nRow) : pressed.Get();
    EnsureVisible(target, FALSE);
    // If the owner has moved the active cell or the row is gone, the press no longer belongs to
    // this row.
    if (!LivesAs(hwnd) || !target || id != m_selection.GetActive())
        return;
    row = target;
    if (area == ZynGridHitRow)
        row->OnRightClickName(point);
    else if (area == ZynGridHitItem)
        row->OnRightClick(point, !keep);
}

void CZynGridCtrl::OnRButtonUp(UINT flags, CPoint point)
{
    // Pressing the right button during a drag does nothing, and its release breaks the drag off.
    if (IsMouseBusy())
        CancelMouse();
    Default();
}

// Whatever the mouse was doing comes to nothing.
void CZynGridCtrl::CancelMouse()
{
    if (m_columnDrag.column >= 0)
        EndColumnDrag(CPoint(-1, -1), FALSE);
    if (m_mouse.resizing)
        EndColumnResize(FALSE);
    if (m_mouse.selecting) {
        // The waiting click goes first, since StopSelectItems does not remove it and its timer.
        DropPendingClick();
        StopSelectItems();
    }
}

// --- Moving

void CZynGridCtrl::OnMouseMove(UINT flags, CPoint point)
{
    Default();
    if (m_columnDrag.column >= 0) {
        CPoint screenPoint = point;
        ClientToScreen(&screenPoint);
        MoveColumnDrag(screenPoint);
        return;
    }
    if (m_mouse.resizing) {
        TrackColumnResize(point.x);
        return;
    }
    if (m_mouse.selecting) {
        CPoint screenPoint = point; // the cells may have moved under the hand
        ClientToScreen(&screenPoint);
        // As long as the click waits, a small tremble does not end it. After the hold time has
        // dropped it, the slightest move selects.
        if (m_bSingleSelection || (m_mouse.pending && !HasMoved(m_mouse.pressPoint, screenPoint)))
            return;
        constexpr UINT scrollTime = 100;
        DropPendingClick();
        const HWND hwnd = m_hWnd;
        OnDragSelect(point);
        // The timer is set after the first step, as that step may have ended the selecting. It
        // goes on scrolling every 100 milliseconds while the mouse rests.
        if (LivesAs(hwnd) && m_mouse.selecting)
            SetTimer(SelectTimer, scrollTime, nullptr);
        return;
    }
    if (m_rangeDrag.pending) {
        // If the drag is not carried out, the pending state is removed so that the release is not
        // taken for a click.
        if (HasMoved(m_rangeDrag.start, point) && !StartSelectionDrag(point))
            CancelSelectionDrag();
        return;
    }
    // Windows reports the leaving once per request. The mark is cleared in OnMouseLeave, and the
    // next move asks again.
    if (!m_mouse.trackingLeave)
        m_mouse.trackingLeave = CZynCommonTools::TrackMouseLeave(this);
    TrackHotHeader(point);
    TrackHotItem(point);
}

void CZynGridCtrl::TrackHotHeader(CPoint point)
{
    int area = ZynGridHeaderHitDivider;
    const int column = m_columns.HitTestColumn(point, FALSE, 0, &area);
    const int hot = column >= 0 && area == ZynGridHeaderHitCaption ? column : -1;
    const int hotButton = column >= 0 && area == ZynGridHeaderHitButton ? column : -1;
    // Most moves stay on the same header, and repainting for them would flicker.
    if (hot == m_columns.GetHighlightColumn() && hotButton == m_columns.GetHighlightButtonColumn())
        return;
    m_columns.SetHighlightColumn(hot, hotButton);
    // The tip still belongs to the header just left.
    if (m_pToolTip && m_pToolTip->GetSafeHwnd())
        m_pToolTip->Pop();
    InvalidateRect(&m_areas.header, FALSE);
}

void CZynGridCtrl::TrackHotItem(CPoint point)
{
    const BOOL tracksCommands = m_bTrackLinks && m_mouse.hasCommandButtons;
    CZynGridItemID id;
    CZynGridItem* item = nullptr;
    CZynGridRow* row = nullptr;
    // Within the highlighted row the answer would be the same, so the hit test is saved unless
    // command buttons need the exact cell.
    if (tracksCommands || (m_bTrackHotRow && !m_mouse.hotRect.PtInRect(point)))
        row = HitTest(point, id, item);
    if (tracksCommands) {
        CZynGridItem* hot = item && item->HasCommandButtons() ? item : nullptr;
        // The former cell loses its highlight here, as it gets no further moves once the mouse is
        // over another one.
        if (CZynGridItem* previous = std::exchange(m_refs.hotCommandButton, hot); previous && previous != hot)
            previous->ResetCommandButtonHighlight();
        if (hot)
            hot->HighlightCommandButton(point);
    }
    CZynGridItem* current = GetCurSelItem();
    const CZynGridItem* hotButton = current && current->GetButtonRect().PtInRect(point) ? current : nullptr;
    // The old pointer is merely compared and not followed, so it does no harm if its item has been
    // removed since.
    if (std::exchange(m_mouse.hotButton, hotButton) != hotButton && current) {
        CRect button = current->GetButtonRect();
        button.InflateRect(1, 1); // with its frame
        InvalidateRect(&button, FALSE);
    }
    if (!m_bTrackHotRow || m_mouse.hotRect.PtInRect(point))
        return;
    // The row header belongs to the row, so the highlight also starts from there and reaches to
    // its left edge.
    if (!row)
        row = HitTestRowHeader(point);
    ClearHotItem(TRUE);
    if (!row)
        return;
    m_mouse.hotRect = row->GetRect();
    if (!m_areas.rowHeader.IsRectEmpty())
        m_mouse.hotRect.left = m_areas.rowHeader.left;
    m_mouse.hotID = {row->GetIndex(), id.m_nColumn};
    InvalidateRect(&m_mouse.hotRect, FALSE);
}

void CZynGridCtrl::ClearHotItem(BOOL redraw)
{
    if (!m_bTrackHotRow || m_mouse.hotRect.IsRectEmpty())
        return;
    // The rectangle is copied before it is emptied. It is enlarged by 2 pixels so that no rest of
    // a frame is left on the neighbours.
    CRect rect = m_mouse.hotRect;
    m_mouse.hotRect.SetRectEmpty();
    m_mouse.hotID = {};
    rect.InflateRect(2, 2);
    if (redraw && m_hWnd)
        InvalidateRect(&rect, FALSE);
}

void CZynGridCtrl::OnMouseLeave()
{
    m_mouse.trackingLeave = FALSE;
    if (m_columns.GetHighlightColumn() >= 0 || m_columns.GetHighlightButtonColumn() >= 0) {
        m_columns.SetHighlightColumn(-1);
        InvalidateRect(&m_areas.header, FALSE);
    }
    if (CZynGridItem* hot = std::exchange(m_refs.hotCommandButton, nullptr))
        hot->ResetCommandButtonHighlight();
    if (std::exchange(m_mouse.hotButton, nullptr))
        if (CZynGridItem* current = GetCurSelItem())
            current->Redraw();
    ClearHotItem(TRUE);
    Default();
}

BOOL CZynGridCtrl::OnSetCursor(CWnd* wnd, UINT hitTest, UINT message)
{
    if (hitTest != HTCLIENT || wnd != this)
        return BOOL(Default());
    CPoint point;
    ::GetCursorPos(&point);
    ScreenToClient(&point);
    if (m_splitBoxes.OnSetCursor(point))
        return TRUE;
    // The tests follow the order of a press: split boxes, dividers, the selection's border, then
    // the cells. A divider that cannot be stretched shows no sizing cursor.
    if (const int column = m_rangeDrag.pending ? -1 : HitTestDivider(point);
        column >= 0 && m_columns.CanStretchColumn(column)) {
        ::SetCursor(CZynCommonTools::GetSizingCursor(TRUE, this));
        return TRUE;
    }
    if (m_bDragSelectionBorder && HitTestSelectionBorder(point)) {
        ::SetCursor(CZynCommonTools::GetSizeAllCursor(this));
        return TRUE;
    }
    CZynGridItemID id;
    CZynGridItem* item = nullptr;
    int area = -1;
    CZynGridRow* row = m_rangeDrag.pending || IsMouseBusy() ? nullptr : HitTest(point, id, item, &area);
    if (row && row->OnSetCursor(point))
        return TRUE;
    const BOOL inDrag = item && m_bDragSelection && IsItemSelected(id);
    // In a selection that can be dragged the cell's own cursor is shown over links alone. Buttons
    // are left to the default.
    if (item && area == ZynGridHitItem && !item->GetButtonRect().PtInRect(point) &&
        (!inDrag || item->HitTestLink(point) >= 0) && item->OnSetCursor())
        return TRUE;
    return BOOL(Default());
}

BOOL CZynGridCtrl::OnMouseWheel(UINT flags, short delta, CPoint point)
{
    // While another menu is open, the wheel is used up so that the grid behind it does not move.
    if (CZynPopupMenu::GetActiveMenu() && !IsInActivePopup())
        return TRUE;
    if (m_pToolTip && m_pToolTip->GetSafeHwnd())
        m_pToolTip->Pop();
    if (IsMouseBusy() || !delta)
        return TRUE;
    if ((flags & MK_CONTROL) && m_bWheelZoom && m_dMaxScale > m_dMinScale) {
        ScreenToClient(&point);
        // The zoom keeps this point in place, measured from the corner of the rows. In an area 900
        // wide, a mouse less than 300 from the left counts as 0.
        CPoint anchor(point.x - m_areas.rows.left, point.y - m_areas.rows.top);
        if (anchor.x < m_areas.rows.Width() / 3)
            anchor.x = 0; // the first column stays where it is
        SetScale(m_dScale + (delta < 0 ? -0.1 : 0.1), TRUE, anchor.x, anchor.y);
        return TRUE;
    }
    // With nothing to scroll the message goes on, as the default handling passes it to the parent
    // window.
    if (!GetMaxVScrollPos())
        return BOOL(Default());
    // The three lines stay in force if the system call fails.
    UINT linesPerNotch = 3;
    ::SystemParametersInfoW(SPI_GETWHEELSCROLLLINES, 0, &linesPerNotch, 0);
    if (linesPerNotch == WHEEL_PAGESCROLL) {
        OnVScroll(delta > 0 ? SB_PAGEUP : SB_PAGEDOWN, 0, nullptr);
        return TRUE;
    }
    // A rest from the other direction would swallow part of the first turn back.
    if ((m_scroll.wheelRest > 0) != (delta > 0))
        m_scroll.wheelRest = 0;
    // Fine wheels send less than a notch. With 3 lines per notch, a delta of 60 gives 1.5: one
    // line is scrolled and 0.5 kept. The next 60 gives 2.0 and scrolls two.
    const double lines = double(delta) / WHEEL_DELTA * linesPerNotch + m_scroll.wheelRest;
    const int whole = int(lines);
    m_scroll.wheelRest = float(lines - whole);
    // From this many lines on, the position is set in one jump instead of line by line. Turning up
    // gives a positive count, hence the minus.
    if (m_nWheelLineLimit >= 0 && std::abs(whole) >= m_nWheelLineLimit) {
        SetVScrollPos(m_scroll.vertPos - LONGLONG(whole) * m_nRowHeight);
        return TRUE;
    }
    // Scrolling may run code that destroys the window, so the handle is tested before another
    // line.
    for (int line = std::abs(whole); line > 0 && m_hWnd; --line)
        OnVScroll(delta > 0 ? SB_LINEUP : SB_LINEDOWN, 0, nullptr);
    return TRUE;
}

// --- Tips

void CZynGridCtrl::RelayToToolTips(MSG* msg)
{
    // The ordinary tip gets messages for the grid's own window only. The one in place may also see
    // those of child windows and asks back through the function passed to it.
    if (m_pToolTip && m_pToolTip->GetSafeHwnd() && msg->hwnd == m_hWnd)
        m_pToolTip->RelayEvent(msg);
    if (m_bInplaceToolTips && m_wndInplaceToolTip.GetSafeHwnd())
        m_wndInplaceToolTip.RelayEvent(msg, [this](CPoint point) { return ShowItemToolTip(point); });
}

void CZynGridCtrl::TrackItemToolTip(CPoint point)
{
    // FALSE from ShowItemToolTip means that there is nothing to show here, so a tip left from
    // another cell is taken down.
    if (m_wndInplaceToolTip.GetSafeHwnd() && !ShowItemToolTip(point))
        m_wndInplaceToolTip.Deactivate();
}

// The whole text of what is cut off under the mouse
BOOL CZynGridCtrl::ShowItemToolTip(CPoint point)
{
    if (!m_bInplaceToolTips || IsMouseBusy() || m_refs.editedItem ||
        (CZynPopupMenu::GetActiveMenu() && !IsInActivePopup()))
        return FALSE;
    CZynGridItemID id;
    CZynGridItem* item = nullptr;
    CZynGridRow* row = HitTest(point, id, item);
    if (!row)
        return FALSE;
    CString text = item ? item->GetValueTooltip() : row->GetTooltipText();
    CRect rect = item ? item->GetTooltipRect() : row->GetNameRect();
    // The text may belong to a cell that is partly scrolled out. The tip covers the visible part,
    // and without one there is no tip.
    if (text.IsEmpty() || !rect.IntersectRect(rect, m_areas.rows))
        return FALSE;
    // Look, margin, line mode and font are set before Show, so that they apply to this text and
    // not to the next.
    m_wndInplaceToolTip.m_bVisualManagerLook = m_bVisualManagerStyle;
    m_wndInplaceToolTip.m_nMargin = GetScaledTextMarginX();
    m_wndInplaceToolTip.m_bMultiLine =
        row->GetLines() > 1 || (item && (item->GetItemFlags() & CZynGridItem::MultiLine));
    m_wndInplaceToolTip.SendMessage(WM_SETFONT, WPARAM(GetGridFont()), FALSE);
    ClientToScreen(&rect);
    return m_wndInplaceToolTip.Show(rect, text, FALSE);
}

LRESULT CZynGridCtrl::OnUpdateToolTips(WPARAM wParam, LPARAM lParam)
{
    // The wParam holds a set of flags for the kinds of controls concerned, and the tip is built
    // again only if grids are among them.
    if (wParam & CZynTooltipFactory::Grids)
        CreateToolTip();
    return 0;
}

BOOL CZynGridCtrl::OnNeedToolTipText(UINT, NMHDR* notify, LRESULT* result)
{
    if (!m_pToolTip || notify->hwndFrom != m_pToolTip->GetSafeHwnd())
        return FALSE;
    // The notification carries no mouse position, so it is asked for here.
    CPoint point;
    ::GetCursorPos(&point);
    ScreenToClient(&point);
    m_strToolTip.Empty();
    m_strToolTipDescription.Empty();
    int area = 0;
    if (const int column = m_columns.HitTestColumn(point, FALSE, 0, &area); column >= 0) {
        if (area == ZynGridHeaderHitButton)
            GetColumnButtonToolTip(column, m_strToolTip);
        else
            GetHeaderToolTip(column, m_strToolTip, m_strToolTipDescription);
    } else if (m_bRowsToolTip && !(m_refs.editedItem && m_refs.editedItem->IsComboDroppedDown())) {
        CZynGridItemID id;
        CZynGridItem* item = nullptr;
        CZynGridRow* row = HitTest(point, id, item);
        // The text of the cell comes first, and that of the row is used when the cell supplies
        // none.
        if (row && !GetItemToolTip(row, id, m_strToolTip, m_strToolTipDescription))
            GetRowToolTip(row, m_strToolTip, m_strToolTipDescription);
    }
    if (m_strToolTip.IsEmpty())
        return FALSE;
    if (auto* tip = dynamic_cast<CZynToolTipCtrl*>(m_pToolTip); tip && !m_strToolTipDescription.IsEmpty())
        tip->SetDescription(m_strToolTipDescription);
    // The tip gets a pointer, not a copy. The text is therefore kept in a member, which outlives
    // this call, where a local string would leave the pointer dangling.
    reinterpret_cast<NMTTDISPINFOW*>(notify)->lpszText = const_cast<LPWSTR>(m_strToolTip.GetString());
    *result = 0;
    return TRUE;
}
