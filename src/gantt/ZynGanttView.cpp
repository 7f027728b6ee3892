/*
 * Fills the view with a Gantt control and turns what the control reports into virtual calls.
 * CreateControl supplies the bare window and OnInitialUpdate has it build its parts; printing and
 * scrolling use the grid and chart without a test, so they have to come later. WindowProc picks
 * the handler by message number and unpacks wParam and lParam for it.
 */
#include "gantt/ZynGanttView.h"

#include "core/ZynMessages.h"
#include "gantt/ZynGanttGrid.h"
#include "grid/ZynGridPrinting.h"
#include "grid/ZynGridView.h"

IMPLEMENT_DYNCREATE(CZynGanttView, CZynControlView)

CWnd* CZynGanttView::CreateControl(UINT id)
{
    auto control = std::make_unique<CZynGanttControl>();
    // When Create fails, the unique_ptr still owns the object and deletes it; on success the bare
    // pointer goes to the caller.
    return control->Create(WS_CHILD | WS_VISIBLE, CRect(0, 0, 1, 1), this, id) ? control.release() : nullptr;
}

void CZynGanttView::OnInitialUpdate()
{
    CZynControlView::OnInitialUpdate();
    GetGanttControl().CreateControls(); // once
}

LRESULT CZynGanttView::OnStoreWritten(WPARAM, LPARAM)
{
    // This may run before the control or its grid exists; then there is no edit to end.
    CZynGanttGrid* grid = GetControl() ? GetGanttControl().GetGrid() : nullptr;
    if (grid && grid->IsEditing())
        grid->EndEditItem(TRUE);
    return 0;
}

BOOL CZynGanttView::OnPreparePrinting(CPrintInfo* info)
{
    return PrepareGridPrinting(this, GetGanttControl().GetGrid(), info);
}

void CZynGanttView::OnBeginPrinting(CDC* dc, CPrintInfo* info)
{
    BeginGridPrinting(GetGanttControl().GetGrid(), dc, info);
}

void CZynGanttView::OnPrint(CDC* dc, CPrintInfo* info)
{
    PrintGridPage(GetGanttControl().GetGrid(), dc, info);
}

void CZynGanttView::OnEndPrinting(CDC* dc, CPrintInfo* info)
{
    EndGridPrinting(GetGanttControl().GetGrid(), dc, info);
}

CZynGanttView::PrintedRows CZynGanttView::GetPrintedRows()
{
    // 600 pixels of rows at 20 each are 30 rows, and scroll position 130 makes row 6 the first,
    // though half of it is scrolled away. The row height is a divisor and must not be 0.
    const CZynGanttChart& chart = *GetGanttControl().GetChart();
    const int height = chart.GetRowHeight();
    CRect client;
    GetGanttControl().GetClientRect(client);
    return {int(chart.GetTotalRowsHeight() / height), height, client.Height() - chart.GetChartRect().Height(),
            int(chart.GetVScrollPos() / height)};
}

void CZynGanttView::ShowFromRow(int row)
{
    GetGanttControl().GetGrid()->LayOut(); // it may have another size
    // Widened before multiplying, because 150,000,000 rows of 20 pixels exceed an int.
    GetGanttControl().GetChart()->SetVScrollPos(LONGLONG(row) * GetGanttControl().GetChart()->GetRowHeight());
}

LRESULT CZynGanttView::WindowProc(UINT message, WPARAM wParam, LPARAM lParam)
{
    // No return here: the base class gets this message too, through the range test below.
    if (message == WM_IDLEUPDATECMDUI && GetControl())
        HideCoveredGridWindows(this, GetGanttControl().GetGrid());
    constexpr UINT FirstRegistered = 0xC000;
    if (message < FirstRegistered)
        return CZynControlView::WindowProc(message, wParam, lParam);

    const UINT keys = UINT(wParam);
    // The casts to short keep coordinates left of or above the origin negative: 0xFFFB becomes -5.
    const CPoint point(short(LOWORD(lParam)), short(HIWORD(lParam)));
    auto* item = reinterpret_cast<CZynGanttItem*>(lParam);
    if (message == ZYLM_GANTT_CONTROL_CREATE_CHART)
        return LRESULT(OnCreateChart());
    if (message == ZYLM_GANTT_CONTROL_CREATE_GRID)
        return LRESULT(OnCreateGrid());
    if (message == ZYLM_GANTT_CHART_CLICK)
        return OnChartClick(keys, point);
    if (message == ZYLM_GANTT_HEADER_CLICK)
        return OnHeaderClick(keys, point);
    if (message == ZYLM_GANTT_ITEM_CLICK)
        return OnItemClick(keys, item);
    if (message == ZYLM_GANTT_CHART_DBLCLICK)
        return OnChartDblClick(keys, point);
    if (message == ZYLM_GANTT_HEADER_DBLCLICK)
        return OnHeaderDblClick(keys, point);
    if (message == ZYLM_GANTT_ITEM_DBLCLICK)
        return OnItemDblClick(keys, item);
    if (message == ZYLM_GANTT_SCALE_CHANGING)
        return OnScaleChanging(int(wParam) == 1) != 0;
    if (message == ZYLM_GANTT_SCALE_CHANGED) {
        OnScaleChanged();
        return 0;
    }
    // Below, lParam is dereferenced, so 0 goes to the base class. The click tests must stay above,
    // since there 0 is the valid point (0, 0).
    if (!lParam)
        return CZynControlView::WindowProc(message, wParam, lParam);
    // The handler's TRUE allows the move, but the control gets the opposite: 0 goes on, 1 refuses.
    if (message == ZYLM_GANTT_ITEM_MOVING)
        return !OnItemMoving(*reinterpret_cast<CZynGanttItemChange*>(lParam));
    if (message == ZYLM_GANTT_CHART_ITEM_RESIZING)
        return !OnItemResizing(*reinterpret_cast<CZynGanttItemChange*>(lParam));
    if (message == ZYLM_GANTT_CTRL_WRITEITEMTOGRID)
        return OnWriteItemToGrid(*reinterpret_cast<CZynGanttGridItemInfo*>(lParam));
    if (message == ZYLM_GANTT_CTRL_READITEMFROMGRID)
        return OnReadItemFromGrid(*reinterpret_cast<CZynGanttGridItemInfo*>(lParam));
    if (message == ZYLM_NM_GANTT_STORAGECHANGED)
        OnStorageChanged(*reinterpret_cast<const CZynGanttStorageNotification*>(lParam));
    else if (message == ZYLM_NM_GANTT_LINKADDED)
        OnStorageConnectionAdded(*reinterpret_cast<const CZynGanttConnection*>(lParam));
    else if (message == ZYLM_NM_GANTT_LINKREMOVED)
        OnStorageConnectionRemoved(*reinterpret_cast<const CZynGanttConnection*>(lParam));
    else
        return CZynControlView::WindowProc(message, wParam, lParam);
    return 0;
}
