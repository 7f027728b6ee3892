/*
 * Declares a grid view that answers registered messages and menu commands, and keeps for each view
 * object two cell ranges, a row and a column for the chart, and a filled flag.
 */
#pragma once
#include "grid/ZynGridTypes.h"
#include "grid/ZynGridView.h"

// A multiplication table with bars, colours, merged cells, a chart and a link.
class CView2 : public CZynGridView
{
    DECLARE_DYNCREATE(CView2)

public:
    void OnInitialUpdate() override;
    BOOL PreTranslateMessage(MSG* msg) override;

protected:
    afx_msg LRESULT OnChangeVisualManager(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnGridItemLinkClick(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnFilterBarChanged(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnHeaderChanged(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnFindResult(WPARAM wParam, LPARAM lParam);
    afx_msg void OnDestroy();
    afx_msg void OnContextMenu(CWnd* wnd, CPoint point);
    // Takes the command ID, the form that ON_COMMAND_RANGE calls, so one handler can serve several
    // commands.
    afx_msg void OnEditCommand(UINT command);
    afx_msg void OnUpdateEditCommand(CCmdUI* cmdUI);
    afx_msg void OnColumnChooser();
    afx_msg void OnUpdateColumnChooser(CCmdUI* cmdUI);
    DECLARE_MESSAGE_MAP()

private:
    void AddRows();
    CZynGridRange GetBlock(const CZynGridRange& whole) const;
    void MergeRanges(BOOL redraw);
    void UnmergeRange(const CZynGridRange& whole, BOOL redraw);
    void UnmergeRanges();

    CZynGridRange m_rangeChart;
    CZynGridRange m_rangeText;
    // Starts at -1, which is no valid index, so that row 0 can be told from unset.
    int m_nChartRow = -1;
    int m_nChartColumn = -1;
    BOOL m_bFilled = FALSE;
};
