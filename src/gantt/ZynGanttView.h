#pragma once
// A view that a Gantt control fills. What the control tells its parent comes here as virtual functions.

#include "frames/ZynControlView.h"
#include "gantt/ZynGanttChart.h"
#include "gantt/ZynGanttControl.h"

class CZynGanttView : public CZynControlView
{
    DECLARE_DYNCREATE(CZynGanttView)

public:
    CZynGanttControl& GetGanttControl() { return *static_cast<CZynGanttControl*>(GetControl()); }

    void OnInitialUpdate() override; // makes the control's grid and chart; there are none before

protected:
    // The grid, not the chart.
    BOOL OnPreparePrinting(CPrintInfo* info) override;
    void OnBeginPrinting(CDC* dc, CPrintInfo* info) override;
    void OnPrint(CDC* dc, CPrintInfo* info) override;
    void OnEndPrinting(CDC* dc, CPrintInfo* info) override;
    // For programs that print by CZynControlView, the grid with the chart beside it.
    PrintedRows GetPrintedRows() override;
    void ShowFromRow(int row) override;

    // They become the control's; null: the usual ones.
    virtual CZynGanttChart* OnCreateChart() { return nullptr; }
    virtual CZynGanttGrid* OnCreateGrid() { return nullptr; }

    // Not 0: nothing more happens.
    virtual LRESULT OnChartClick(UINT keys, CPoint point) { return 0; }
    virtual LRESULT OnItemClick(UINT keys, CZynGanttItem* item) { return 0; }
    virtual LRESULT OnHeaderClick(UINT keys, CPoint point) { return 0; }
    virtual LRESULT OnChartDblClick(UINT keys, CPoint point) { return 0; }
    virtual LRESULT OnItemDblClick(UINT keys, CZynGanttItem* item) { return 0; }
    virtual LRESULT OnHeaderDblClick(UINT keys, CPoint point) { return 0; }
    virtual BOOL OnItemMoving(CZynGanttItemChange& change) { return TRUE; }   // FALSE refuses
    virtual BOOL OnItemResizing(CZynGanttItemChange& change) { return TRUE; } // likewise
    virtual BOOL OnScaleChanging(BOOL zoomIn) { return FALSE; }               // TRUE refuses
    virtual void OnScaleChanged() {}
    virtual void OnStorageChanged(const CZynGanttStorageNotification& notification) {}
    virtual void OnStorageConnectionAdded(const CZynGanttConnection& link) {}
    virtual void OnStorageConnectionRemoved(const CZynGanttConnection& link) {}
    virtual LRESULT OnWriteItemToGrid(CZynGanttGridItemInfo& info) { return 0; }
    virtual LRESULT OnReadItemFromGrid(CZynGanttGridItemInfo& info) { return 0; }

    CWnd* CreateControl(UINT id) override;
    LRESULT OnStoreWritten(WPARAM, LPARAM) override;
    LRESULT WindowProc(UINT message, WPARAM wParam, LPARAM lParam) override;
};
