#pragma once
// The time side of a Gantt chart: a row for each visible item, headers with the calendar, bars, links and scroll bars.
// The mouse selects, moves and stretches bars; whoever owns the window hears of it before, and may refuse.

#include "controls/ZynScrollBar.h"
#include "core/ZynWnd.h"
#include "gantt/ZynGanttItemStorage.h"
#include "gantt/ZynGanttRenderer.h"
#include "gantt/ZynGanttTimeScale.h"
#include "grid/ZynGridRowLayout.h"
#include "theme/ControlColors.h"

class CZynGanttAccHeader;
class CZynGanttControl;
class CZynGanttGrid;
class CZynGanttItem;

// A move or another length that is offered to the window's owner, who may change the times.
struct CZynGanttItemChange {
    CZynGanttItem* item;
    COleDateTime start;
    COleDateTime finish;
};

class CZynGanttChart : public CZynWnd
{
    DECLARE_DYNCREATE(CZynGanttChart)

public:
    CZynGanttChart();
    ~CZynGanttChart() override;

    virtual BOOL Create(DWORD style, const RECT& rect, CWnd* parent, UINT id);

    // --- Items

    CZynGanttItemStorageBase* GetStorage() const { return m_pStorage.get(); } // null without a window
    void AddItem(CZynGanttItem* item);
    CZynGanttConnection* AddConnection(CZynGanttItem* source, CZynGanttItem* target,
                                       int type = CZynGanttConnection::FinishToStart);
    virtual BOOL IsWorkingDay(const CZynGanttItem* item, const COleDateTime& date) const; // null: an empty row

    // --- Place

    virtual int GetItemRowHeight(const CZynGanttItem* item) const; // 0: hidden; beside a table others are alike
    virtual int GetItemBarHeight(const CZynGanttItem* item) const;
    virtual CRect GetItemRowRect(const CZynGanttItem* item) const; // empty without a row
    virtual CRect GetItemBarRect(const CZynGanttItem* item) const;
    virtual CRect GetChartRect() const { return m_rectChart; } // without headers and scroll bars
    LONGLONG GetTotalRowsHeight() const { return m_rows.GetTotalHeight(); }
    virtual void RecalcLayout();
    virtual void RedrawAll(); // and lays out anew

    int GetRowHeight() const { return m_nRowHeight; }
    void SetRowHeight(int height, BOOL keeps = TRUE);    // keeps: whatever the font
    void GetHeaderHeights(int& upper, int& lower) const; // without a table that needs more
    void SetHeaderHeights(int upper, int lower);         // at least a line of text
    BOOL IsHeaderVisible(int index) const { return IsHeader(index) && m_headers[index].visible; }
    void ShowHeader(int index, BOOL show);
    void SetHeaderAtTop(int index, BOOL top);
    void SetShowEmptyRows(BOOL show);
    BOOL IsShowingEmptyRows() const { return m_bShowEmptyRows; }

    // --- Time

    int TimeToX(const COleDateTime& time) const { return m_scale.TimeToX(time); }
    COleDateTime XToTime(int x) const { return m_scale.XToTime(x); }
    COleDateTime SnapTime(const COleDateTime& time) const { return m_scale.SnapTime(time); }
    const COleDateTimeSpan& GetTimeDelta() const { return m_scale.delta; } // of a pixel
    const COleDateTime& GetLeftMostTime() const { return m_scale.leftMostTime; }
    void SetTimeDelta(const COleDateTimeSpan& delta, BOOL keepCentre);
    void SetLeftMostTime(const COleDateTime& time);
    void ShowTimeRange(const COleDateTime& start, const COleDateTime& finish);
    void GetVisibleRange(COleDateTime* start, COleDateTime* end) const;
    BOOL IsTimeVisible(const COleDateTime& time) const;
    void ZoomIn(); // not beyond 12 hours for a pixel, where ShowTimeRange may lead
    void ZoomOut();
    virtual void UpdateScale();
    virtual CZynGanttPeriod GetScrollRange() const;

    LONGLONG GetVScrollPos() const { return m_nVertOffset; } // in pixels
    void SetVScrollPos(LONGLONG offset);
    void SetScrollBarsStyle(int style); // CZynScrollBar::DrawMode

    // --- Look

    virtual CZynGanttChartColors GetColors();
    COLORREF GetColorScheme() const { return m_clrScheme; }
    void SetColorScheme(COLORREF scheme);
    BOOL IsVisualManagerStyle() const { return m_bVisualManagerStyle; }

    // --- Mouse

    CZynGanttItem* HitTestItem(CPoint point) const;
    BOOL HitTestResize(CPoint point, CZynGanttItem** item) const;
    BOOL HitTestHeader(CPoint point, CZynGanttHeaderCell& cell) const;
    // A press may begin a drag: what is selected already stays so.
    void SelectItem(CZynGanttItem* item, UINT keys, BOOL press);
    virtual LRESULT OnClick(UINT keys, int x, int y); // not 0: nothing more happens
    virtual LRESULT OnDblClick(UINT keys, int x, int y);
    virtual void MoveSelectedItems(const COleDateTimeSpan& delta);
    virtual void ResizeSelectedItems(const COleDateTimeSpan& delta);
    virtual BOOL GetItemTooltip(const CZynGanttItem* item, CString& text, CString& description) const;

    // What it sends to its control or, without one, to its parent.
    virtual BOOL IsGanttMessage(UINT message) const;
    virtual CZynGanttControl* GetGanttControl() const;
    virtual CWnd* GetNotifyTarget() const;

    BOOL m_bReadOnly = FALSE; // nothing is dragged
    BOOL m_bShowToolTips = TRUE;
    CZynGanttChartColors m_userColors; // what is set here replaces the theme's

    // --- Accessibility: rows, the two headers, the two scroll bars

    LONG GetAccChildCount() override;
    HRESULT get_accChild(VARIANT child, IDispatch** ppChild) override;
    HRESULT get_accName(VARIANT child, BSTR* name) override;
    HRESULT get_accRole(VARIANT child, VARIANT* role) override;
    HRESULT get_accState(VARIANT child, VARIANT* state) override;
    HRESULT HitTestAccChild(CPoint point, VARIANT* child) override;
    BOOL OnSetAccData(long child) override;

    CScrollBar* GetScrollBarCtrl(int bar) const override;

protected:
    friend class CZynGanttAccHeader;

    // Whoever derives returns other ones; they become the chart's.
    virtual CZynGanttItemStorageBase* CreateStorage();
    virtual CZynGanttRenderer* CreateRenderer();

    virtual void OnDraw(CDC* dc);
    virtual void DrawChart(CDC* dc);
    virtual void DrawHeader(CDC* dc, int index);
    virtual void DrawHeaderCell(CDC* dc, const CZynGanttHeaderCell& cell);
    virtual void DrawHeaderText(CDC* dc, const CZynGanttHeaderCell& cell, const CString& text);
    virtual void DrawRow(CDC* dc, const CRect& row, const CZynGanttItem* item);
    virtual void FillChartArea(CDC* dc, const CRect& rect);
    virtual void SetItemColors(CZynGanttItemDrawData& data);
    virtual void CalcItemMove(CZynGanttItemChange& change, const COleDateTimeSpan& delta, BOOL snap) const;
    virtual void CalcItemResize(CZynGanttItemChange& change, const COleDateTimeSpan& delta, BOOL snap) const;

    BOOL PreCreateWindow(CREATESTRUCT& cs) override;
    BOOL PreTranslateMessage(MSG* message) override;
    BOOL OnGesturePan(const CPoint& from, const CPoint& to, CSize& overshoot) override;

    afx_msg int OnCreate(LPCREATESTRUCT createStruct);
    afx_msg void OnDestroy();
    afx_msg void OnSize(UINT type, int cx, int cy);
    afx_msg void OnPaint();
    afx_msg BOOL OnEraseBkgnd(CDC*) { return TRUE; }
    afx_msg LRESULT OnPrintClient(WPARAM wParam, LPARAM lParam);
    afx_msg void OnHScroll(UINT code, UINT pos, CScrollBar* bar);
    afx_msg void OnVScroll(UINT code, UINT pos, CScrollBar* bar);
    afx_msg BOOL OnMouseWheel(UINT flags, short delta, CPoint point);
    afx_msg void OnLButtonDown(UINT keys, CPoint point);
    afx_msg void OnLButtonUp(UINT keys, CPoint point);
    afx_msg void OnLButtonDblClk(UINT keys, CPoint point) { OnDblClick(keys, point.x, point.y); }
    afx_msg void OnRButtonDown(UINT keys, CPoint point);
    afx_msg void OnRButtonDblClk(UINT keys, CPoint point) { OnDblClick(keys, point.x, point.y); }
    afx_msg void OnMButtonDown(UINT keys, CPoint point);
    afx_msg void OnMouseMove(UINT keys, CPoint point);
    afx_msg void OnMouseLeave();
    afx_msg void OnContextMenu(CWnd* window, CPoint point);
    afx_msg void OnCancelMode();
    afx_msg BOOL OnSetCursor(CWnd* window, UINT hitTest, UINT message);
    afx_msg void OnSettingChange(UINT flags, LPCTSTR section);
    afx_msg LRESULT OnSetFont(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnDpiChanged(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnStorageChanged(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnLinkChanged(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnUpdateToolTips(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnEraseCompactScrollBar(WPARAM wParam, LPARAM lParam);
    afx_msg BOOL OnNeedTipText(UINT id, NMHDR* nmhdr, LRESULT* result);
    DECLARE_MESSAGE_MAP()

private:
    enum MouseState { Idle, Pressed, Panning, Moving, Resizing };
    enum Update { UpdateLayout = 1, UpdateRows = 2 };

    static BOOL IsHeader(int index) { return index == 0 || index == 1; }
    int S(int pixels) const;
    void RequestUpdate(int what);
    void PlaceHeaders(CZynGanttGrid* table); // null: there is none beside it
    void RebuildRows();
    void UpdateDataRange();
    void WidenDataRange(const CZynGanttItem& item);
    void PlaceScrollBars(int width, int height, int barWidth, int barHeight);
    void UpdateScrollBars();
    LONGLONG GetMaxVScrollPos() const;
    CRect GetRowRect(int row) const;
    CRect GetBarRect(const CZynGanttItem& item, const CRect& row) const;
    int GetLowestHeaderTextHeight() const;
    int GetOwnRowHeight() const;
    void DrawGridLines(CDC* dc, const CRect& area, const COleDateTimeSpan& interval, COLORREF color, int style);
    void DrawConnections(CDC* dc, const CRect& area, const CZynGanttChartColors& colors, int first, int last);
    void DrawGhosts(CDC* dc, const CRect& area, int first, int last);
    template <class Propose>
    void ChangeSelectedItems(UINT message, Propose propose);
    LRESULT Send(UINT message, WPARAM wParam, LPARAM lParam) const;
    BOOL HasSelectedItems() const;
    void EndDrag();
    void SetHot(CZynGanttItem* item, const CZynGanttHeaderCell& cell);
    CZynGanttAccHeader* GetAccHeader(int index);

    std::unique_ptr<CZynGanttItemStorageBase> m_pStorage;
    std::unique_ptr<CZynGanttRenderer> m_pRenderer;
    CZynGanttAccHeader* m_accHeaders[2] = {}; // released, not deleted: readers may keep them
    CZynGanttTimeScale m_scale;
    CZynGanttChartHeader m_headers[2]; // the coarse one and the fine one
    CRect m_headerRects[2];
    CRect m_rectChart = CRect(0, 0, 0, 0);
    CZynGridRowLayout m_rows; // of all items
    LONGLONG m_nVertOffset = 0;
    CZynGanttPeriod m_dataRange;
    CZynGanttPeriod m_wantedRange; // to be shown once the window has a size
    BOOL m_bRangeWanted = FALSE;

    int m_nDpi = 0;
    int m_nRowHeight = 0;
    BOOL m_bCustomRowHeight = FALSE;
    BOOL m_bShowEmptyRows = FALSE;
    COLORREF m_clrScheme = CLR_DEFAULT;

    CZynScrollBar m_wndHorzBar;
    CZynScrollBar m_wndVertBar;
    BOOL m_bThumbDragged = FALSE; // it keeps its size
    int m_nPending = UpdateLayout | UpdateRows;
    BOOL m_bInLayout = FALSE;

    CToolTipCtrl* m_pToolTip = nullptr;
    int m_nMouseState = Idle;
    CPoint m_ptPress;
    int m_nDragOffset = 0;
    CZynGanttItem* m_pAnchor = nullptr; // of a selected range
    CZynGanttItem* m_pHotItem = nullptr;
    CZynGanttHeaderCell m_hotCell;
};
