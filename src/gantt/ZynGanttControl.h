#pragma once
// A Gantt chart with a table of its items, side by side in a splitter and kept in step: rows, heights, scrolling,
// collapsed groups and values. The chart's storage has the items; the table only shows them.

#include <optional>

#include "controls/ZynSplitterWnd.h"
#include "core/ZynWnd.h"
#include "gantt/ZynGanttItemStorage.h"

class CZynGanttChart;
class CZynGanttGrid;
class CZynGanttItem;
class CZynGridItem;
class CZynGridRow;

// What ZYLM_GANTT_CTRL_READITEMFROMGRID and ZYLM_GANTT_CTRL_WRITEITEMTOGRID bring.
struct CZynGanttGridItemInfo {
    CZynGridRow* row;
    CZynGanttItem* item;
};

class CZynGanttControl : public CZynWnd
{
    DECLARE_DYNCREATE(CZynGanttControl)

public:
    ~CZynGanttControl() override;

    virtual BOOL Create(DWORD style, const RECT& rect, CWnd* parent, UINT id);
    virtual int CreateControls(); // 0, or -1. A view calls it when it is first shown, else it comes with the window

    CZynSplitterWnd& GetSplitter() { return m_wndSplitter; }
    CZynGanttGrid* GetGrid() const { return m_pGrid; }
    CZynGanttChart* GetChart() const { return m_pChart; }

    // --- Columns of the table; -1: none. Each shows one thing
    void SetNameColumn(int column);
    void SetStartColumn(int column, UINT flags = DateAndTime); // of CZynGridDateTimeItem
    void SetFinishColumn(int column, UINT flags = DateAndTime);
    void SetProgressColumn(int column, BOOL showBar = FALSE);

    virtual CZynGanttItem* GetItemByRow(int rowIndex) const; // null: there is none
    virtual int GetRowByItem(const CZynGanttItem* item) const;
    BOOL IsRowFilteredOut(int rowIndex) const;
    virtual void UpdateGrid(); // all rows anew
    virtual void AdjustLayout();
    void UpdateChartHeights(); // from the table
    LRESULT WriteItemToGrid(CZynGanttItem* item, CZynGridRow* row);

    void EnableVisualManagerStyle(BOOL enable);
    void SetScrollBarsStyle(int style);

    virtual BOOL LoadState(LPCTSTR profile, int id);
    virtual BOOL SaveState(LPCTSTR profile, int id);

    // --- One side tells what has happened, the other follows. What that reports back is no news.
    virtual void SyncLayout(CWnd* sender);
    virtual void SyncVScroll(CWnd* sender, LONGLONG offset);
    virtual void SyncItemSelection(CWnd* sender, CZynGanttItem* item, BOOL selected);
    virtual void SyncItemVisibility(CWnd* sender, CZynGanttItem* item, BOOL visible);
    virtual LRESULT SyncStorageChange(CWnd* sender, const CZynGanttStorageNotification& notification);
    virtual void SyncExpand(CWnd* sender, CZynGridRow* row, BOOL expand);
    virtual void ReadItemFromGrid(CZynGridItem* gridItem, int rowIndex, int column);

    LONG GetAccChildCount() override;
    HRESULT get_accChild(VARIANT child, IDispatch** ppChild) override;
    HRESULT get_accName(VARIANT child, BSTR* name) override;
    HRESULT accHitTest(LONG x, LONG y, VARIANT* child) override;

    BOOL m_bRestoreLeftMostTime = FALSE; // LoadState brings back the time that was in view

protected:
    static constexpr UINT DateAndTime = 6;

    virtual CZynGanttGrid* CreateGrid(); // the owner may bring its own
    virtual CZynGanttChart* CreateChart();

    LRESULT WindowProc(UINT message, WPARAM wParam, LPARAM lParam) override;

    afx_msg int OnCreate(LPCREATESTRUCT createStruct);
    afx_msg void OnDestroy();
    afx_msg void OnSize(UINT type, int cx, int cy);
    afx_msg void OnPaint();
    afx_msg BOOL OnEraseBkgnd(CDC*) { return TRUE; }
    afx_msg void OnSetFocus(CWnd* oldWnd);
    afx_msg LRESULT OnSetFont(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnGetFont(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnChangeVisualManager(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnStorageChanged(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnGridSelChanged(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnGridEditEnded(WPARAM wParam, LPARAM lParam);
    DECLARE_MESSAGE_MAP()

private:
    enum Side { Neither, GridSide, ChartSide };
    class SyncScope; // claims a side for the length of a scope

    void SetColumn(int& role, int column, CRuntimeClass* itemClass, BOOL sameLook = TRUE);
    void ShowSubItems(const CZynGridRow& row, BOOL show);
    void SetItemsVisible(const std::vector<CZynGanttItem*>& items, BOOL visible);
    void TakeStart(CZynGanttItem& item, const COleDateTime& start, BOOL isTyping);
    void PauseTyping();
    void MakeGridRows(const CZynGanttItemStorageBase& storage);
    CZynGridRow* CreateGridRow(const CZynGanttItem* item);
    void InsertGridRow(const CZynGanttStorageNotification& notification);
    void SyncVisibility(CZynGanttItem* item, CZynGridRow* row);
    void RemoveGridRows(const CZynGanttStorageNotification& notification);

    CWnd* m_pOwner = nullptr;
    CZynSplitterWnd m_wndSplitter;
    CZynGanttGrid* m_pGrid = nullptr; // both owned
    CZynGanttChart* m_pChart = nullptr;
    int m_nNameColumn = -1;
    int m_nStartColumn = -1;
    int m_nFinishColumn = -1;
    int m_nProgressColumn = -1;
    BOOL m_bShowProgressBar = FALSE;
    int m_nStartFlags = DateAndTime;
    int m_nFinishFlags = DateAndTime;
    CZynGanttItem* m_pTypedItem = nullptr;     // whose date is being typed; it may be gone
    std::optional<COleDateTime> m_typedFinish; // its own one, while the start has passed that
    int m_nSyncSide = Neither;
    const CZynGanttItem* m_pReadItem = nullptr; // whose cell the user has changed, while the owner hears of it
    CZynGanttItem* m_pPausedItem = nullptr;     // whose text is taken before all rows are made anew
    unsigned m_nGridPass = 0;                   // counts how often all rows were made
};
