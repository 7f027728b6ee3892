#pragma once
// The table beside a Gantt chart: row n shows item n. Its heights are the chart's, and what the user changes in it goes
// to the items by way of the control.

#include <functional>
#include <unordered_set>

#include "grid/ZynGridCtrl.h"

class CZynGanttControl;

class CZynGanttGridRow : public CZynGridRow
{
    DECLARE_DYNCREATE(CZynGanttGridRow)

public:
    using CZynGridRow::CZynGridRow;

    BOOL IsVisible() override; // its item decides, too
    void OnExpand(BOOL expand) override;
};

class CZynGanttGrid : public CZynGridCtrl
{
    DECLARE_DYNCREATE(CZynGanttGrid)

public:
    void SetFixedHeights(int headerHeight, int rowHeight); // 0: its own
    void GetHeights(int& headerHeight, int& rowHeight) const;
    void GetOwnHeaderHeights(int& above, int& filterBar); // what they need, whatever the chart's are
    virtual CZynGanttControl* GetGanttControl() const;
    virtual void OnExpandRow(CZynGridRow* row, BOOL expand);

    void AdjustLayout() override; // at the next painting
    void LayOut();                // now
    // Rows are made anew, or laid out, and those with the same data are selected afterwards. Nobody hears of it unless
    // some have gone.
    void KeepSelection(const std::function<void()>& change);
    BOOL IsKeepingSelection() const { return m_bKeepsSelection; }
    BOOL EditItem(CZynGridRow* row, LPPOINT point = nullptr) override;
    void PauseTyping() { PauseEdit(0); }
    using CZynGridCtrl::SetCurSel;
    BOOL SetCurSel(CZynGridItemID id, DWORD flags = 0, BOOL redraw = TRUE) override;
    void OnItemChanged(CZynGridItem* item, int rowIndex, int column) override;
    void OnVScrollDone(LONGLONG position, LONGLONG previous) override;
    CZynGridRow* NewRow() override { return new CZynGanttGridRow; }
    CZynGridRow* CreateCaptionRow(LPCTSTR caption) override { return new CZynGanttGridRow(CString(caption)); }
    CRect GetHeaderRect(CDC* dc, const CRect& clientRect) override;

    // Rows stand in the order of the items, all of them.
    BOOL IsSortActive() const override { return FALSE; }
    void SetSortColumn(int column, BOOL ascending, BOOL add) override {}
    void ToggleSortColumn(int column) override {}
    BOOL CanGroupByColumn(int column) override { return FALSE; }
    BOOL DeleteSelectedRows() override { return FALSE; }
    BOOL Paste() override { return FALSE; }
    BOOL CanCut() override { return FALSE; }
    BOOL CanClear() override { return FALSE; }
    BOOL CanPaste() override { return FALSE; }
    BOOL Clear(BOOL confirm) override { return FALSE; }
    int CanDropData(COleDataObject* data, DWORD keyState, CPoint point) override { return 0; }

protected:
    afx_msg int OnCreate(LPCREATESTRUCT createStruct);
    afx_msg void OnPaint();
    afx_msg LRESULT OnDpiChanged(WPARAM wParam, LPARAM lParam);
    DECLARE_MESSAGE_MAP()

private:
    struct Selection {
        std::unordered_set<DWORD_PTR> rows;
        DWORD_PTR current = 0; // the one that the keyboard works with
        int column = -1;
        bool operator==(const Selection&) const = default;
    };
    Selection GetSelection();
    void SetSelection(const Selection& selection);

    int m_nHeaderHeight = 0;
    int m_nRowHeight = 0;
    BOOL m_bLayoutPending = TRUE;
    BOOL m_bKeepsSelection = FALSE;
    BOOL m_bFilteredRows = FALSE; // when it was laid out last
};
