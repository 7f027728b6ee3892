/*
 * Keeps the table level with the chart: heights, scroll position, expanded rows and edited cells
 * pass through the control that GetGanttControl finds. A request for a layout only sets
 * m_bLayoutPending; LayOut does the work at the next painting, or earlier when SetCurSel or
 * EditItem needs the rows in place. The control then hears of changed heights through SyncLayout.
 * Since laying out or selecting may destroy the window, several methods ask a guard before they go
 * on.
 */
#include "gantt/ZynGanttGrid.h"

#include "core/ZynMessages.h"
#include "core/ZynValueScope.h"
#include "core/ZynWindowGuard.h"
#include "gantt/ZynGanttChart.h"
#include "gantt/ZynGanttControl.h"
#include "gantt/ZynGanttItem.h"

IMPLEMENT_DYNCREATE(CZynGanttGridRow, CZynGridRow)
IMPLEMENT_DYNCREATE(CZynGanttGrid, CZynGridCtrl)

BEGIN_MESSAGE_MAP(CZynGanttGrid, CZynGridCtrl)
ON_WM_CREATE()
ON_WM_PAINT()
ON_MESSAGE(WM_DPICHANGED_AFTERPARENT, &CZynGanttGrid::OnDpiChanged)
END_MESSAGE_MAP()

// --- Rows

BOOL CZynGanttGridRow::IsVisible()
{
    const auto* grid = DYNAMIC_DOWNCAST(CZynGanttGrid, GetGrid());
    const CZynGanttControl* control = grid ? grid->GetGanttControl() : nullptr;
    const CZynGanttItem* item = control ? control->GetItemByRow(grid->GetRowPosition(this)) : nullptr;
    return (!item || item->IsVisible()) && CZynGridRow::IsVisible();
}

void CZynGanttGridRow::OnExpand(BOOL expand)
{
    if (auto* grid = DYNAMIC_DOWNCAST(CZynGanttGrid, GetGrid()))
        grid->OnExpandRow(this, expand);
}

// --- The grid

int CZynGanttGrid::OnCreate(LPCREATESTRUCT createStruct)
{
    if (CZynGridCtrl::OnCreate(createStruct) == -1)
        return -1;
    EnableScrollBars(FALSE, TRUE, TRUE); // rows end where the chart's do
    EnableHeader(TRUE, ZynGridHeaderMove);
    EnableWholeRowSelection(TRUE);
    return 0;
}

CZynGanttControl* CZynGanttGrid::GetGanttControl() const
{
    // The window two levels up is tried; the parent counts only when it has no parent itself. Any
    // other nesting gives null, and the callers here check for that.
    CWnd* parent = GetParent();
    CWnd* above = parent ? parent->GetParent() : nullptr; // a splitter lies between
    return DYNAMIC_DOWNCAST(CZynGanttControl, above ? above : parent);
}

void CZynGanttGrid::SetFixedHeights(int headerHeight, int rowHeight)
{
    if (headerHeight == m_nHeaderHeight && rowHeight == m_nRowHeight)
        return;
    m_nHeaderHeight = headerHeight;
    m_nRowHeight = rowHeight;
    m_bRowsFitImages = FALSE;
    // Zoomed, its own height may lie between two whole ones.
    if (!m_nCustomRowHeight || std::abs(m_nCustomRowHeight * GetScale() - rowHeight) >= 1) {
        // Custom heights are kept unscaled, so the wanted pixels are divided by the scale and
        // rounded. At scale 1.5 a height of 25 gives 17, which comes back as 25.5; that is less
        // than a pixel off, so asking for 25 again leaves the 17 alone.
        const int height = int(rowHeight / GetScale() + 0.5);
        SetCustomRowHeights(height, height);
    }
    AdjustLayout();
}

LRESULT CZynGanttGrid::OnDpiChanged(WPARAM wParam, LPARAM lParam)
{
    // The base class moves m_nDpi on, so the old value has to be read first. From 96 to 144 a
    // fixed height of 20 becomes 30, and 0 stays 0, still meaning the table's own height.
    const int oldDpi = m_nDpi;
    const LRESULT result = CZynGridCtrl::OnDpiChanged(wParam, lParam);
    for (int* height : {&m_nHeaderHeight, &m_nRowHeight})
        *height = oldDpi ? MulDiv(*height, m_nDpi, oldDpi) : *height;
    return result;
}

void CZynGanttGrid::GetHeights(int& headerHeight, int& rowHeight) const
{
    headerHeight = GetGroupByBoxHeight() + GetHeaderArea().Height() + GetFilterBarArea().Height(); // all above the rows
    rowHeight = GetRowHeight();
}

void CZynGanttGrid::GetOwnHeaderHeights(int& above, int& filterBar)
{
    CRect client;
    GetClientRect(client);
    // With the fixed height at 0, GetHeaderRect leaves the base class's rectangle as it is, so the
    // natural height is measured.
    const CZynValueScope free(m_nHeaderHeight, 0);
    above = GetGroupByBoxHeight() + GetHeaderRect(nullptr, client).Height();
    filterBar = GetFilterBarArea().Height();
}

CRect CZynGanttGrid::GetHeaderRect(CDC* dc, const CRect& clientRect)
{
    CRect rect = CZynGridCtrl::GetHeaderRect(dc, clientRect);
    if (m_nHeaderHeight > 0 && !IsPrinting()) {
        // The fixed height covers everything above the rows, so the other parts are taken off it.
        // With 60 fixed, 20 for the others and 24 for the header by itself, the header gets 40.
        // With 40 fixed it keeps its 24; the sum is then 44, and OnPaint reports the difference to
        // the control.
        const int others = GetGroupByBoxHeight() + GetFilterBarRect(nullptr, clientRect).Height();
        rect.bottom = rect.top + (others ? std::max(m_nHeaderHeight - others, rect.Height()) : m_nHeaderHeight);
    }
    return rect;
}

void CZynGanttGrid::AdjustLayout()
{
    m_bLayoutPending = TRUE;
    if (m_hWnd)
        Invalidate();
}

void CZynGanttGrid::LayOut()
{
    int oldHeader = 0, oldRow = 0, header = 0, row = 0;
    GetHeights(oldHeader, oldRow);
    const int oldFilterBar = GetFilterBarArea().Height();
    // Cleared before the layout runs, so that a request made during it is kept for the next round.
    m_bLayoutPending = FALSE;
    const CZynWindowGuard guard(this);
    if (m_bRowsDirty)
        KeepSelection([this] { CZynGridCtrl::AdjustLayout(); });
    else
        CZynGridCtrl::AdjustLayout();
    if (!guard.IsAlive())
        return;
    GetHeights(header, row);
    CZynGanttControl* control = GetGanttControl();
    if (control && (header != oldHeader || row != oldRow || GetFilterBarArea().Height() != oldFilterBar))
        control->SyncLayout(this);
    // The previous state counts as well: when a filter has just been switched off, the chart needs
    // one more drawing to bring its rows back.
    const BOOL wasFiltered = std::exchange(m_bFilteredRows, IsFilterActive());
    if (control && control->GetChart() && (wasFiltered || m_bFilteredRows))
        control->GetChart()->RedrawAll(); // it leaves the same rows out
}

void CZynGanttGrid::KeepSelection(const std::function<void()>& change)
{
    const CZynWindowGuard guard(this);
    const Selection before = GetSelection();
    {
        // In a nested call the inner scope puts back TRUE, not FALSE, so the inner call returns
        // below and only the outermost one reports.
        const CZynWindowValueScope keeping(this, m_bKeepsSelection, TRUE);
        change();
        if (guard.IsAlive())
            SetSelection(before);
    }
    if (!guard.IsAlive() || m_bKeepsSelection)
        return;
    const Selection now = GetSelection();
    if (now.rows != before.rows || now.current != before.current)
        SendToOwner(ZYLM_GRID_SEL_CHANGED, 0, LPARAM(this));
}

CZynGanttGrid::Selection CZynGanttGrid::GetSelection()
{
    Selection selection;
    for (int i = 0; GetSelectionRangeCount() && i < GetRowCount(); ++i) {
        // Rows are remembered by their data, as places and row objects may differ after the
        // change.
        if (const CZynGridRow* row = GetRowAt(i); row && IsRowSelected(row->GetIndex()))
            selection.rows.insert(row->GetData());
    }
    selection.current = GetCurSelRow() ? GetCurSelRow()->GetData() : 0;
    selection.column = GetCurSelItemID().m_nColumn;
    return selection;
}

void CZynGanttGrid::SetSelection(const Selection& selection)
{
    if (GetSelection() == selection)
        return;
    const CZynWindowGuard guard(this);
    const auto isSelected = [&](int place) {
        CZynGridRow* row = GetRowAt(place);
        return row && selection.rows.contains(row->GetData()) &&
               (!row->IsFilteredOut() || m_edit.interrupted); // with half its name, which is still being typed
    };
    const auto select = [&](int place) {
        SetCurSel(place, selection.column, SM_SELECT | (GetSelectionRangeCount() ? SM_ADD : SM_SINGLE));
    };
    int currentPlace = -1;
    // Selects run by run. With rows 2, 3, 4 and 7 wanted it selects 2, extends to 4, then adds 7.
    // The inner loop stops at an unwanted place or past the last row, where it relies on GetRowAt
    // giving null.
    for (int i = 0; guard.IsAlive() && !selection.rows.empty() && i < GetRowCount(); ++i) {
        const int first = i;
        for (; isSelected(i); ++i)
            currentPlace = GetRowAt(i)->GetData() == selection.current ? i : currentPlace;
        if (i > first)
            select(first);
        if (guard.IsAlive() && i > first + 1)
            SetCurSel(i - 1, selection.column, SM_SELECT | SM_EXTEND);
    }
    // Done last, since the runs above leave the current row wherever the last of them ended.
    if (guard.IsAlive() && currentPlace >= 0)
        select(currentPlace);
}

// The layout that is still to come would take the selection away again, and close what is edited there.
BOOL CZynGanttGrid::SetCurSel(CZynGridItemID id, DWORD flags, BOOL redraw)
{
    // The handle is noted first because LayOut can destroy the window. A null id names no row and
    // needs no layout, and a call from inside a layout must not start another.
    const HWND hwnd = m_hWnd;
    if (hwnd && m_bLayoutPending && m_bRowsDirty && !m_bInLayout && !id.IsNull())
        LayOut();
    return (!hwnd || LivesAs(hwnd)) && CZynGridCtrl::SetCurSel(id, flags, redraw);
}

void CZynGanttGrid::OnPaint()
{
    if (m_bLayoutPending)
        LayOut();
    // What was laid out while the table followed the chart has not been told yet.
    int header = 0, row = 0;
    GetHeights(header, row);
    const BOOL isOther =
        (m_nHeaderHeight > 0 && header != m_nHeaderHeight) || (m_nRowHeight > 0 && row != m_nRowHeight);
    CZynGanttControl* control = GetGanttControl();
    if (control && isOther)
        control->SyncLayout(this);
    if (control && control->GetChart() && control->GetChart()->GetVScrollPos() != GetVScrollPos())
        control->SyncVScroll(this, GetVScrollPos()); // rows of another height lie elsewhere
    CZynGridCtrl::OnPaint();
}

// --- What the user does

// Where its cell stands now: at another scale the user goes on before it is painted.
BOOL CZynGanttGrid::EditItem(CZynGridRow* row, LPPOINT point)
{
    const CZynWindowGuard guard(this);
    // Laying out can delete the row, so it is held weakly and tested before the base class gets
    // it.
    const WeakRef<CZynGridRow> target = row;
    if (m_bLayoutPending && !m_bRowsDirty)
        LayOut();
    return guard.IsAlive() && target && CZynGridCtrl::EditItem(row, point);
}

void CZynGanttGrid::OnItemChanged(CZynGridItem* item, int rowIndex, int column)
{
    // The base class may let handlers run that delete the item; then nothing is passed on to the
    // control.
    const WeakRef<CZynGridItem> target = item;
    CZynGridCtrl::OnItemChanged(item, rowIndex, column);
    if (CZynGanttControl* control = target ? GetGanttControl() : nullptr)
        control->ReadItemFromGrid(item, rowIndex, column);
}

void CZynGanttGrid::OnVScrollDone(LONGLONG position, LONGLONG previous)
{
    CZynGridCtrl::OnVScrollDone(position, previous);
    if (CZynGanttControl* control = GetGanttControl())
        control->SyncVScroll(this, position);
}

void CZynGanttGrid::OnExpandRow(CZynGridRow* row, BOOL expand)
{
    if (CZynGanttControl* control = GetGanttControl())
        control->SyncExpand(this, row, expand);
}
