// Keys: they move the current item, extend the selection, open groups and editors.

#include <algorithm>

#include "bars/toolbars/MenuKeys.h"
#include "controls/ZynHyperlinkText.h"
#include "core/HeldKeys.h"
#include "core/KeyAsShown.h"
#include "core/ZynValueScope.h"
#include "core/ZynWindowGuard.h"
#include "frames/AltKey.h"
#include "grid/ZynGridCtrl.h"
#include "grid/ZynGridMergedRange.h"
#include "menus/ZynPopupMenu.h"

// In a dialog, the arrows would otherwise move the focus and letters would be tried as mnemonics.
// Tab and Enter aren't asked for here.
UINT CZynGridCtrl::OnGetDlgCode()
{
    return DLGC_WANTARROWS | DLGC_WANTCHARS;
}

// --- Moving

CZynGridItemID CZynGridCtrl::GetMovingEnd(BOOL extend) const
{
    // An extension goes on from the item it reached last, a plain move from the active one. If the
    // whole grid is selected, the way starts at row 0 in the first visible column, so callers get
    // a real row.
    const CZynGridItemID id = extend ? m_selection.GetLast() : m_selection.GetActive();
    return id.IsWholeGrid() ? CZynGridItemID(0, m_columns.GetFirstVisibleColumn()) : id;
}

void CZynGridCtrl::MoveTo(int place, int column, BOOL extend, BOOL redraw)
{
    SetCurSel(place, column, SM_SELECT | (extend ? SM_EXTEND : SM_SINGLE), redraw);
}

void CZynGridCtrl::SelectFirstRow()
{
    const HWND hwnd = m_hWnd;
    // A row that was deselected because it was removed is taken up again if it has come back: it
    // must stand at its own index, be shown and be selectable. The reference is weak because
    // MoveTo can let others delete the row.
    const WeakRef<CZynGridRow> next = m_bDeselectedRemoved ? m_pDeselectedRow.Get() : nullptr;
    if (next && GetRow(next->GetIndex()) == next && IsRowShown(next) && next->IsSelectable()) {
        MoveTo(next->GetIndex(), m_nDeselectedColumn, FALSE);
        if (LivesAs(hwnd) && next)
            EnsureVisible(next, FALSE);
        return;
    }
    // Starting from -1 means before the first row. When nothing is selectable the step returns -1,
    // and place 0 is passed on instead.
    MoveTo(std::max(0, StepToSelectable(-1, TRUE)), m_columns.GetFirstVisibleColumn(), FALSE);
    if (LivesAs(hwnd))
        SetVScrollPos(0);
}

// The next shown row that can be selected; -1: there is none.
int CZynGridCtrl::StepToSelectable(int place, BOOL forward) const
{
    const int count = GetDisplayRowCount();
    while (true) {
        // Hidden rows are skipped by counting shown ones instead of testing place after place.
        // With places 0 to 4 and only 2 hidden, going forward from 2 finds two shown rows before
        // it, so number 2, which is place 3. Going back from 1 gives number 0, place 0. A place
        // below 0 begins with the first shown row, and the row count with forward off begins with
        // the last.
        const int shownBefore = m_layout.GetShownCount(0, std::clamp(place, 0, count));
        const int number = place < 0 ? 0 : forward ? shownBefore + m_layout.IsShown(place) : shownBefore - 1;
        place = number < 0 ? -1 : m_layout.GetShown(number);
        if (place < 0)
            return -1;
        const CZynGridRow* row = GetRowAt(place);
        // A row that can't be selected starts another turn from its own place. A place without a
        // row object ends the search with -1.
        if (!row || const_cast<CZynGridRow*>(row)->IsSelectable())
            return row ? place : -1;
    }
}

// From a block of merged cells the way goes on behind it.
CZynGridRange CZynGridCtrl::GetBlockAt(CZynGridItemID id)
{
    // The range is first set to the one cell, as left, top, right, bottom, so callers have a range
    // to step from even where the lookup writes nothing.
    CZynGridRange range(id.m_nColumn, id.m_nRow, id.m_nColumn, id.m_nRow);
    GetMergedRangeOfItem(id.m_nRow, id.m_nColumn, nullptr, range);
    return range;
}

void CZynGridCtrl::MoveVert(BOOL down, BOOL extend)
{
    const CZynGridItemID id = GetMovingEnd(extend);
    const HWND hwnd = m_hWnd;
    if (id.m_nRow < 0) {
        SelectFirstRow();
        return;
    }
    const CZynGridRange block = GetBlockAt(id);
    // A block over rows 3 to 6 is left from row 6 when going down and from row 3 when going up, so
    // the next places tried are 7 and 2, not rows inside the block.
    const int place = StepToSelectable(down ? block.m_nBottom : block.m_nTop, down);
    if (place < 0) {
        // Above the first selectable row there may still be rows that can't be selected, such as
        // headings, so the grid scrolls to its top. Only a plain move, not an extension, goes on
        // into the filter field.
        if (!down)
            SetVScrollPos(0);
        const int column = id.m_nColumn >= 0 ? id.m_nColumn : m_columns.GetFirstVisibleColumn();
        if (!down && !extend && LivesAs(hwnd) && m_columns.GetColumnFilterEdit(column))
            SetFilterBarFocus(column); // the fields stand above the first row
        return;
    }
    MoveTo(place, id.m_nColumn, extend);
    // The row is looked up again by its place, because the change of selection may have replaced
    // rows or closed the window.
    if (CZynGridRow* row = LivesAs(hwnd) ? GetRow(place) : nullptr)
        EnsureVisible(row, FALSE);
}

void CZynGridCtrl::MoveHorz(BOOL right, BOOL extend)
{
    const CZynGridItemID id = GetMovingEnd(extend);
    const HWND hwnd = m_hWnd;
    // Without a current row the side keys don't select anything; they scroll to one end or the
    // other.
    if (id.m_nRow < 0) {
        SetHScrollPos(right ? GetMaxHScrollPos() : 0);
        return;
    }
    int first = 0, last = 0;
    if (id.m_nColumn < 0 || !RangeToPositions(GetBlockAt(id), first, last)) { // a whole row
        if (right)
            MoveTo(id.m_nRow, m_columns.GetFirstVisibleColumn(), extend);
        return;
    }
    // Steps go by the position of columns, not by their index, as the two can differ. A merged
    // block at positions 2 to 4 is left to 5 or to 1.
    const int column = m_columns.GetColumnAtPosition(right ? last + 1 : first - 1);
    // At the right end the grid only scrolls. At the left end it first scrolls to 0; when
    // SetHScrollPos returns FALSE there, the next step goes to column -1, the whole row. An
    // extension stops short of that.
    if (column < 0) {
        if (right)
            SetHScrollPos(GetMaxHScrollPos());
        else if (!SetHScrollPos(0) && !extend)
            MoveTo(id.m_nRow, -1, FALSE);
        return;
    }
    MoveTo(id.m_nRow, column, extend);
    if (CZynGridRow* row = LivesAs(hwnd) ? GetRow(id.m_nRow) : nullptr)
        EnsureVisible(row, FALSE);
}

void CZynGridCtrl::MovePage(BOOL down, BOOL extend)
{
    const CZynGridItemID id = GetMovingEnd(extend);
    const HWND hwnd = m_hWnd;
    if (id.m_nRow < 0) {
        SelectFirstRow();
        return;
    }
    if (m_scroll.vertPage <= 0 && m_areas.rows.Height() <= 0)
        return;
    // Frozen rows take no part in paging. A page is at least one row high, so a very low window
    // still moves.
    const int page = std::max(m_nRowHeight, m_areas.rows.Height() - m_areas.frozenRows.Height());
    const LONGLONG top = m_layout.GetTop(id.m_nRow);
    const LONGLONG bottom = top + m_layout.GetHeight(id.m_nRow);
    // One row of the old page stays in view. With rows of 20, a page of 200 and the current row at
    // 400, down looks at 580 and up at 239, nine rows away each. The max and min make a row taller
    // than the page give way to its neighbour.
    int place = m_layout.FindAt(down ? std::max(bottom, top + page - m_nRowHeight)
                                     : std::min(top - 1, bottom + m_nRowHeight - page - 1));
    // The page went past the end of the rows, so the last or the first shown one is taken.
    if (place < 0)
        place = down ? m_layout.GetShown(m_layout.GetShownCount() - 1) : m_layout.GetShown(0);
    if (CZynGridRow* row = GetRowAt(place); row && !row->IsSelectable()) {
        // The way back is tried first, so that the jump doesn't grow beyond a page. Only when
        // nothing selectable lies there does the search go further on.
        const int beside = StepToSelectable(place, !down);
        place = beside < 0 ? StepToSelectable(place, down) : beside;
    }
    if (place < 0)
        return;
    MoveTo(place, id.m_nColumn, extend);
    if (CZynGridRow* row = LivesAs(hwnd) ? GetRow(place) : nullptr)
        EnsureVisible(row, FALSE);
}

BOOL CZynGridCtrl::SelectFirstOrLastColumn(BOOL first, BOOL extend, BOOL redraw)
{
    const CZynGridItemID id = GetMovingEnd(extend);
    const int column = first ? m_columns.GetFirstVisibleColumn() : m_columns.GetLastVisibleColumn();
    if (m_bWholeRowSelection || id.m_nRow < 0 || column < 0)
        return FALSE;
    const HWND hwnd = m_hWnd;
    MoveTo(id.m_nRow, column, extend, redraw);
    // TRUE tells the caller that the key was used up, although the grid is gone and none of its
    // members may be read.
    if (!LivesAs(hwnd))
        return TRUE;
    SetHScrollPos(first ? 0 : GetMaxHScrollPos());
    if (CZynGridRow* row = GetRow(id.m_nRow))
        EnsureVisible(row, FALSE);
    return TRUE;
}

BOOL CZynGridCtrl::SelectFirstOrLastRow(BOOL first, BOOL extend, BOOL redraw)
{
    const CZynGridItemID id = GetMovingEnd(extend);
    // Both starts lie outside the rows, at -1 and at the row count, so the first and last rows
    // themselves are candidates.
    const int place = first ? StepToSelectable(-1, TRUE) : StepToSelectable(GetDisplayRowCount(), FALSE);
    if (place < 0)
        return FALSE;
    // Only a null id gets the first visible column. A whole row has column -1, which is kept, so
    // it stays a whole row at the new place.
    const int column = id.IsNull() ? m_columns.GetFirstVisibleColumn() : id.m_nColumn;
    const HWND hwnd = m_hWnd;
    MoveTo(place, column, extend, redraw);
    if (!LivesAs(hwnd))
        return TRUE;
    SetVScrollPos(first ? 0 : GetMaxVScrollPos());
    if (!m_bWholeRowSelection && column >= 0)
        EnsureColumnVisible(column, GetCurSelItem());
    return TRUE;
}

enum MoveDirection : DWORD { // the bits of MoveSelectionByFlags
    MoveUp = 0x1,
    MoveDown = 0x2,
    MoveLeft = 0x4,
    MoveRight = 0x8,
    MoveBack = 0x10, // on to the row before or after it
    MoveOn = 0x20,
    MoveToPreviousRow = 0x100,
    MoveToNextRow = 0x200,
    MoveHome = 0x400,
    MoveEnd = 0x800
};

DWORD CZynGridCtrl::GetMoveDirection(DWORD reason)
{
    // This bit decides before the table does, and Shift turns it round. In the table the first
    // match wins: 0xC0 contains both 0x80 and 0x40 and gives MoveRight.
    if ((reason & 0x20) == 0x20)
        return reason & ZynGridWithShift ? MoveUp | MoveBack : MoveDown | MoveOn;
    const struct {
        DWORD bit;
        DWORD direction;
    } directions[] = {{0x80, MoveRight}, {0x40, MoveLeft},   {0x100, MoveUp},
                      {0x200, MoveDown}, {0x4000, MoveHome}, {0x8000, MoveEnd}};
    for (const auto& entry : directions)
        if (reason & entry.bit)
            return entry.direction;
    return 0;
}

BOOL CZynGridCtrl::MoveSelectionByFlags(DWORD direction)
{
    const HWND hwnd = m_hWnd;
    const CZynGridItemID before = m_selection.GetActive();
    const auto hasMoved = [&] { return LivesAs(hwnd) && m_selection.GetActive() != before; };
    // The move is made by a simulated key, so it takes the same path as a real one. The two flags
    // stand only during that call: for Shift+Tab, Shift is still held down and OnGridKey would
    // otherwise extend the selection. If the grid dies meanwhile, they are left alone.
    const auto press = [&](UINT key) {
        m_bIgnoreShift = m_bIgnoreCtrl = TRUE;
        OnKeyDown(KeyAsShown(*this, key), 1, 0);
        if (LivesAs(hwnd))
            m_bIgnoreShift = m_bIgnoreCtrl = FALSE;
    };
    const auto isAtEdge = [&](int column) { return m_selection.GetActive().m_nColumn == column; };
    // Without an active column, cell steps make no sense. Tab arrives as MoveDown | MoveOn, 0x22;
    // the mask leaves 0x2, and so it goes down one row.
    if (before.m_nColumn < 0)
        direction &= MoveUp | MoveDown | MoveToPreviousRow | MoveToNextRow | MoveHome | MoveEnd;
    const int firstColumn = m_columns.GetFirstVisibleColumn();
    const int lastColumn = m_columns.GetLastVisibleColumn();
    if (direction & (MoveBack | MoveOn)) { // from the last cell of a row to the first one of the next
        const BOOL on = (direction & MoveOn) != 0;
        // Inside a row, Tab is just a side key. At the edge it takes two steps: from row 3 in the
        // last column, down leads to row 4 in the same column, then MoveTo goes to its first one.
        // If down found no other row, the second step is left out and the selection stays.
        if (!m_bWholeRowSelection && !isAtEdge(on ? lastColumn : firstColumn)) {
            press(on ? VK_RIGHT : VK_LEFT);
        } else {
            press(on ? VK_DOWN : VK_UP);
            if (hasMoved() && !m_bWholeRowSelection && m_selection.GetActive().m_nRow != before.m_nRow)
                MoveTo(m_selection.GetActive().m_nRow, on ? firstColumn : lastColumn, FALSE);
            if (hasMoved())
                EnsureColumnVisible(m_selection.GetActive().m_nColumn, GetCurSelItem());
        }
    } else if (direction & MoveLeft) {
        press(VK_LEFT);
    } else if (direction & MoveRight) {
        press(VK_RIGHT);
    } else if (direction & (MoveUp | MoveToPreviousRow)) {
        press(VK_UP);
    } else if (direction & (MoveDown | MoveToNextRow)) {
        press(VK_DOWN);
    } else if (direction & MoveHome) {
        press(VK_HOME);
    } else if (direction & MoveEnd) {
        press(VK_END);
    }
    return hasMoved();
}

CZynGridItem* CZynGridCtrl::SelectRowFirstItem(CZynGridRow* row)
{
    const HWND hwnd = m_hWnd;
    if (!row) {
        SelectFirstRow();
        return LivesAs(hwnd) ? GetCurSelItem() : nullptr;
    }
    // A current item in this row is kept. Without any visible column there is nothing to select,
    // and the result is null.
    if (CZynGridItem* item = GetCurSelItem(row); item || m_columns.GetFirstVisibleColumn() < 0)
        return item;
    // The selection may delete the row, so it is asked for its item only while the weak reference
    // still holds.
    const WeakRef<CZynGridRow> target = row;
    SetCurSel(row->GetIndex(), m_columns.GetFirstVisibleColumn(), SM_SET_ACTIVE);
    return LivesAs(hwnd) && target ? GetCurSelItem(target) : nullptr;
}

// --- Keys

BOOL CZynGridCtrl::OnSpaceKey(CZynGridRow* row, BOOL shift, BOOL ctrl)
{
    const CZynGridItemID last = m_selection.GetLast();
    // Shift and Ctrl together select everything, Shift alone the row and Ctrl alone the column.
    // Where only whole rows or single items can be selected, the modifiers are ignored and Space
    // acts as usual.
    if ((shift || ctrl) && !m_bWholeRowSelection && !m_bSingleSelection) {
        if (shift && ctrl && !m_selection.GetActive().IsNull())
            SetCurSel(m_selection.GetActive(), SM_ALL);
        else if (!last.IsNull())
            SetCurSel(last, SM_EXTEND | SM_SELECT | (shift ? SM_ROW : SM_COLUMN));
        return TRUE;
    }
    CZynGridItem* item = GetCurSelItem();
    if (IsCheckItem(item) && IsEditEnabled()) {
        ToggleCheckItems(item);
        return TRUE;
    }
    // A cell with its own check box that can't be edited doesn't pass Space on to the check box of
    // the row.
    if (m_bRowCheckBoxes && row && row->IsEnabled() && row->HasCheckBox() && !IsCheckItem(item)) {
        OnRowCheckBoxClick(row);
        return TRUE;
    }
    // FALSE lets OnKeyDown give the key to the default handling.
    return item && item->ClickLink(-1);
}

BOOL CZynGridCtrl::OnHomeOrEndKey(BOOL home, BOOL extend, BOOL ctrl)
{
    const HWND hwnd = m_hWnd;
    if (m_selection.GetActive().IsNull())
        SelectFirstRow();
    if (!LivesAs(hwnd))
        return TRUE;
    // With whole rows selected there are no cells to move between, so Home and End go to the first
    // and last row even without Ctrl.
    if (m_bWholeRowSelection)
        return SelectFirstOrLastRow(home, extend);
    if (!ctrl)
        return SelectFirstOrLastColumn(home, extend);
    // With Ctrl it takes two moves, column and row. Both are made without drawing, and one redraw
    // follows, so the cell between them isn't seen.
    SelectFirstOrLastColumn(home, extend, FALSE);
    if (LivesAs(hwnd))
        SelectFirstOrLastRow(home, extend, FALSE);
    if (LivesAs(hwnd))
        RedrawWindow();
    return TRUE;
}

// Left and right open and close what they stand on before they leave it.
BOOL CZynGridCtrl::OnSideKey(CZynGridRow* row, BOOL right, BOOL extend, BOOL ctrl)
{
    if (ctrl)
        return SelectFirstOrLastColumn(!right, extend);
    // Right opens a closed row and left closes an open one. Where cells can be selected this holds
    // only in the first visible column, in group rows or where there is no current item; elsewhere
    // the keys must stay free to move between cells.
    const BOOL opens = row && row->CanExpand() && !row->IsExpanded() == !!right &&
                       (m_bWholeRowSelection || row->IsAutoGroup() || !row->ShowsItems() || !GetCurSelItem() ||
                        m_selection.GetActive().m_nColumn == m_columns.GetFirstVisibleColumn());
    if (opens && !extend) {
        const HWND hwnd = m_hWnd;
        ExpandRow(row, right);
        if (LivesAs(hwnd) && !m_bWholeRowSelection)
            EnsureColumnVisible(-1);
        return TRUE;
    }
    // Whole rows have no neighbours beside them, so right goes down and left goes up.
    if (m_bWholeRowSelection) {
        MoveVert(right, extend);
        return TRUE;
    }
    CZynGridItem* item = GetCurSelItem();
    // A cell with several links first lets the key walk through them. When ProcessKey returns
    // FALSE, the key leaves the cell.
    if (CZynHyperlinkText* links = item ? item->GetHyperlinkText() : nullptr; links && links->GetLinkCount() > 1)
        if (links->ProcessKey(right ? VK_RIGHT : VK_LEFT, FALSE)) {
            item->Redraw();
            return TRUE;
        }
    MoveHorz(right, extend);
    return TRUE;
}

BOOL CZynGridCtrl::EditByKey(CZynGridRow* row, DWORD reason)
{
    const HWND hwnd = m_hWnd;
    const WeakRef<CZynGridRow> target = row;
    if (!row || !row->IsEnabled())
        return FALSE;
    // The flag covers the two calls that bring the cell into view. Each of them may end the grid,
    // and then the flag must not be reset.
    m_edit.inChar = TRUE;
    EnsureVisible(row, TRUE);
    if (!LivesAs(hwnd))
        return FALSE;
    if (m_bWholeRowSelection && target && IsEditEnabled()) // the call above has left the columns where they are
        if (CZynGridItem* item = GetCurSelItem(row); item && item->CanBeEdited() && item->GetAllowEdit())
            EnsureColumnVisible(item->GetColumn(), item);
    if (!LivesAs(hwnd))
        return FALSE;
    m_edit.inChar = FALSE;
    if (!target || !IsRowShown(row)) // nobody would see what is typed
        return FALSE;
    SetBeginEditReason(reason);
    if (!EditItem(row) || !LivesAs(hwnd))
        return FALSE;
    const DWORD selection = GetEditSelectionMode(m_refs.editedItem, reason);
    SetEditSelection(selection ? selection : DWORD(CaretAtEnd)); // typing goes on where the text ends
    return TRUE;
}

void CZynGridCtrl::OpenListByKey(CZynGridRow* row, DWORD reason)
{
    // The editor may have ended again through a change of focus, so the edited item is checked
    // even after a successful start.
    if (!EditByKey(row, reason))
        return;
    if (m_refs.editedItem)
        m_refs.editedItem->OpenList();
}

// The result says whether the key was used up; on FALSE, OnKeyDown hands it to the default
// handling. Some keys are used up even when nothing happens, as Enter on a row that can't expand.
BOOL CZynGridCtrl::OnGridKey(UINT key)
{
    const BOOL ctrl = IsCtrlDown(), shift = IsShiftDown();
    const BOOL extend = shift && !m_bSingleSelection;
    CZynGridRow* row = GetCurSelRow();
    const BOOL canExpand = row && row->CanExpand() && !row->IsEditing();
    switch (key) {
    case VK_TAB:
        // The filter fields come first while one of them has the focus. Otherwise Tab goes from
        // cell to cell, or from row to row when a whole row is selected.
        if (m_bFilterBar && m_nFilterFocusColumn >= 0)
            MoveFilterBarFocus(shift);
        else if (!row || GetCurSelItem())
            MoveSelectionByFlags(shift ? MoveUp | MoveBack : MoveDown | MoveOn);
        else
            MoveSelectionByFlags(shift ? MoveToPreviousRow : MoveToNextRow);
        return TRUE;
    case VK_RETURN:
        if (canExpand)
            ExpandRow(row, !row->IsExpanded());
        return TRUE;
    case VK_SPACE: return OnSpaceKey(row, shift, ctrl);
    case VK_PRIOR:
    case VK_NEXT: MovePage(key == VK_NEXT, extend); return TRUE;
    case VK_HOME:
    case VK_END: OnHomeOrEndKey(key == VK_HOME, extend, ctrl); return TRUE;
    case VK_LEFT:
    case VK_RIGHT: OnSideKey(row, key == VK_RIGHT, extend, ctrl); return TRUE;
    case VK_UP:
    case VK_DOWN:
        if (ctrl)
            SelectFirstOrLastRow(key == VK_UP, extend);
        else
            MoveVert(key == VK_DOWN, extend);
        return TRUE;
    case 'A':
        if (ctrl && !m_bSingleSelection)
            SetCurSel(m_selection.GetActive(), SM_ALL);
        // A plain A isn't used up. Ctrl+A is, even where only one item can be selected and nothing
        // changes.
        return ctrl;
    case VK_ADD:
    case VK_SUBTRACT:
        // Add acts only on a closed row and Subtract only on an open one, so a repeated key
        // doesn't toggle it.
        if (canExpand && row->IsExpanded() == (key == VK_SUBTRACT))
            ExpandRow(row, key == VK_ADD);
        return canExpand;
    case VK_F2: return EditByKey(row, ZynGridBeginByF2);
    case VK_F4: OpenListByKey(row, ZynGridBeginByF4); return TRUE;
    default: return FALSE;
    }
}

void CZynGridCtrl::OnKeyDown(UINT key, UINT repeat, UINT flags)
{
    // Escape ends a column drag or a resize. During these, and while the mouse selects, other keys
    // go to the default handling, since a change of selection would cross the mouse's work.
    if (key == VK_ESCAPE && (m_columnDrag.column >= 0 || m_mouse.resizing)) {
        CancelMouse();
        return;
    }
    const BOOL busy = m_columnDrag.column >= 0 || m_mouse.resizing || m_mouse.selecting;
    if (busy || IsGridEmpty()) {
        Default();
        return;
    }
    const HWND hwnd = m_hWnd;
    const CZynWindowValueScope byUser(this, m_edit.byUser, TRUE);
    // The old source is put back only if the window still lives; after its end the members must
    // not be touched.
    const int source = std::exchange(m_mouse.source, 2);
    const BOOL handled = OnGridKey(KeyAsShown(*this, key));
    if (!LivesAs(hwnd))
        return;
    m_mouse.source = source;
    if (handled || key == VK_ESCAPE)
        m_edit.interrupted = std::nullopt; // he has gone on
    if (!handled)
        Default();
}

void CZynGridCtrl::OnChar(UINT ch, UINT repeat, UINT flags)
{
    Default();
    // Characters below Space, such as Enter with 13 or Escape with 27, never begin an edit. AltGr
    // reports Ctrl as down too, so only Ctrl alone is turned away.
    if (m_columnDrag.column >= 0 || m_mouse.resizing || m_mouse.selecting || !CanBeginEditByKey(ch, repeat, flags) ||
        (IsCtrlDown() && IsControlAlone()) || IsGridEmpty() || ch < VK_SPACE)
        return;
    const HWND hwnd = m_hWnd;
    if (GoOnTyping(ch) || !LivesAs(hwnd))
        return;
    if (!GetCurSelRow()) {
        constexpr DWORD Pause = 1000; // then another text begins
        const DWORD now = ::GetTickCount();
        // The time is renewed with each letter, so the pause counts from the last one: letters at
        // 0, 900 and 1800 ms are all dropped, while one after a gap of 1000 ms selects the first
        // item. The unsigned difference holds when the tick count wraps.
        if (m_edit.interrupted && now - std::exchange(m_edit.interrupted->time, now) < Pause)
            return; // its cell has gone, and the first one isn't meant
        SelectRowFirstItem(nullptr);
    }
    CZynGridRow* row = LivesAs(hwnd) ? GetCurSelRow() : nullptr;
    // Space has already ticked the row as a key, so its character must not open an editor as well.
    if (!row || (ch == VK_SPACE && m_bRowCheckBoxes && row->HasCheckBox() && !IsCheckItem(GetCurSelItem())))
        return;
    if (EditByKey(row, ZynGridBeginByChar) && m_refs.editedItem) // a change of the focus may have ended it again
        m_refs.editedItem->GetRow()->OnEditChanged(ch);
}

// --- Before the windows get them

BOOL CZynGridCtrl::OnEditorMessage(MSG* msg)
{
    // The caller must have made sure that an item is being edited. TRUE means that the message
    // goes no further.
    CZynGridItem* item = m_refs.editedItem;
    CZynGridRow* row = item->GetRow();
    CWnd* edit = item->GetInPlaceWnd();
    if (!row->IsEnabled() || !edit)
        return FALSE;
    if (msg->message == WM_KEYDOWN)
        return OnInplaceEditKeyDown(row, msg);
    // A read-only editor gets no characters at all: printable ones go to the row, the others are
    // dropped.
    if (msg->message == WM_CHAR && msg->hwnd == edit->m_hWnd && (edit->GetStyle() & ES_READONLY)) {
        if (msg->wParam >= VK_SPACE && !(IsCtrlDown() && IsControlAlone()))
            row->OnEditChanged(UINT(msg->wParam)); // chooses an option
        return TRUE;
    }
    // The first click may have created the editor. Windows then sees the second one in a new
    // window and sends a plain button press, so the grid recognises the pair itself.
    const auto isSecond = [&] { return msg->message == WM_LBUTTONDOWN && m_mouse.secondClick.IsThis(msg->pt); };
    if (msg->hwnd != edit->m_hWnd || (msg->message != WM_LBUTTONDBLCLK && !isSecond()))
        return FALSE;
    const HWND hwnd = m_hWnd, editHwnd = msg->hwnd;
    CPoint point = msg->pt;
    ScreenToClient(&point);
    // The row's handler may close the editor or the grid, hence the copied handles. Using the
    // message up keeps it from a window that is gone.
    if (row->OnDblClk(point) || !LivesAs(hwnd) || !::IsWindow(editHwnd))
        return TRUE;
    if (edit->IsKindOf(RUNTIME_CLASS(CEdit)))
        msg->message = WM_LBUTTONDBLCLK; // selects a word
    return FALSE;
}

// Who opens a menu of the frame by keys, or one of the ribbon, leaves the focus in the cell, where Enter and Escape
// would end the edit. The grid's own popups get their keys from it.
static BOOL IsKeyForBarMenu(const MSG& msg)
{
    if (msg.message != WM_KEYDOWN || !AreKeysForMenu(msg.hwnd))
        return FALSE;
    const CZynPopupMenu* menu = CZynPopupMenu::GetActiveMenu();
    return menu->GetParentToolBar() || menu->GetParentRibbonElement();
}

// These would tick, open or close the row.
static BOOL IsRowKey(UINT key)
{
    return key == VK_SPACE || key == VK_ADD || key == VK_SUBTRACT;
}

BOOL CZynGridCtrl::PreTranslateMessage(MSG* msg)
{
    if (m_columnDrag.column >= 0 || m_mouse.resizing || m_mouse.selecting)
        return CZynWnd::PreTranslateMessage(msg);
    const CZynWindowValueScope byUser(this, m_edit.byUser, TRUE);
    RelayToToolTips(msg);
    const HWND hwnd = m_hWnd;
    // This comes before the current row is asked for, so that the key acts on the selection it
    // leaves.
    if ((msg->message == WM_KEYDOWN || msg->message == WM_SYSKEYDOWN) && msg->hwnd == hwnd)
        SelectAgain();
    if (!LivesAs(hwnd))
        return TRUE;
    // Typing after a pause goes back into the editor: the message gets the editor's handle and
    // then takes the path of editor messages below. Space, Add and Subtract count as text here
    // unless Ctrl is down. GoOnTyping stands last because it acts and may run only when all the
    // rest holds.
    if (msg->message == WM_KEYDOWN && msg->hwnd == hwnd && !CZynPopupMenu::GetActiveMenu() && HasPausedText() &&
        (IsTextKey(UINT(msg->wParam)) || (IsRowKey(UINT(msg->wParam)) && !IsCtrlDown())) && GoOnTyping())
        msg->hwnd = m_refs.editedItem->GetInPlaceWnd()->m_hWnd;
    if (!LivesAs(hwnd))
        return TRUE;
    CZynGridRow* row = GetCurSelRow();
    if (msg->message == WM_SYSKEYDOWN && row && row->IsEnabled() && !IsShiftDown() && // with Shift programs indent rows
        (msg->wParam == VK_DOWN || msg->wParam == VK_RIGHT)) {
        TellFrameOfAltKey(*this);
        OpenListByKey(row, msg->wParam == VK_DOWN ? ZynGridBeginByAltDown : ZynGridBeginByAltRight);
        return TRUE;
    }
    // Of the messages sent to the grid's own window, only key presses reach the editor's handling;
    // those of other windows all do.
    if (m_refs.editedItem && (msg->hwnd != m_hWnd || msg->message == WM_KEYDOWN) && !IsKeyForBarMenu(*msg) &&
        OnEditorMessage(msg))
        return TRUE;
    if (!LivesAs(hwnd))
        return TRUE;
    const BOOL menuIsOpen = CZynPopupMenu::GetActiveMenu() && !IsInActivePopup();
    if (msg->message == WM_KEYDOWN && msg->hwnd == m_hWnd && row && !m_refs.editedItem && !menuIsOpen) {
        CZynGridItem* item = GetCurSelItem();
        if (msg->wParam == VK_RETURN && item && item->ClickLink(-1))
            return TRUE;
        // ClickLink above may have closed the grid or changed the row, so both are checked before
        // the row is used.
        if (LivesAs(hwnd) && row == GetCurSelRow() && row->IsEnabled() && row->OnKeyDown(UINT(msg->wParam)))
            return TRUE;
    }
    // TRUE for a dead grid stops the message from being dispatched to its window.
    return LivesAs(hwnd) ? CZynWnd::PreTranslateMessage(msg) : TRUE;
}
