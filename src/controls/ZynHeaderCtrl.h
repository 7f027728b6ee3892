#pragma once
// The titles over the columns of a list, drawn by the theme: with images, check boxes, arrows on the sorted columns and
// titles of several lines.

#include <map>
#include <set>

#include "platform/platform.h"

class CZynHeaderCtrl : public CHeaderCtrl
{
    DECLARE_DYNAMIC(CZynHeaderCtrl)

public:
    CZynHeaderCtrl();

    // A negative column clears all. Several columns stay sorted only where that is allowed and bAdd asks for it.
    void SetSortColumn(int nColumn, BOOL bAscending = TRUE, BOOL bAdd = FALSE);
    int GetColumnState(int nColumn) const; // 1 ascending, -1 descending, 0 not sorted
    void EnableMultipleSort(BOOL bEnable = TRUE) { m_bMultipleSort = bEnable; }
    BOOL IsMultipleSort() const { return m_bMultipleSort; }

    void SetColumnTextColor(int nColumn, COLORREF clr);
    COLORREF GetColumnTextColor(int nColumn) const; // 0xFF000000: the theme's
    void SetColumnTopAligned(int nColumn, BOOL bTop = TRUE);
    BOOL IsColumnTopAligned(int nColumn) const { return m_TopAlignedColumns.contains(nColumn); }
    void SetLineCount(int nLines, BOOL bWordBreak = TRUE);
    int GetLineCount() const { return m_nLineCount; }

    // The colours of buttons instead of those of bars.
    BOOL UsesButtonColors() const { return m_bInDialog || !m_bVisualManagerStyle; }

    BOOL m_bVisualManagerStyle;
    BOOL m_bHotTracking = TRUE;

protected:
    virtual void OnDrawItem(CDC* pDC, int iItem, CRect rect, BOOL bIsPressed, BOOL bIsHot); // -1: behind the last one
    virtual void OnFillBackground(CDC* pDC);
    virtual void OnDrawSortArrow(CDC* pDC, CRect rectArrow);
    virtual void OnDraw(CDC* pDC);
    void PreSubclassWindow() override;

    afx_msg int OnCreate(LPCREATESTRUCT lpCreateStruct);
    afx_msg BOOL OnEraseBkgnd(CDC*) { return TRUE; }
    afx_msg void OnPaint();
    afx_msg LRESULT OnPrintClient(WPARAM wParam, LPARAM lParam);
    afx_msg void OnLButtonDown(UINT nFlags, CPoint point);
    afx_msg void OnLButtonUp(UINT nFlags, CPoint point);
    afx_msg void OnMouseMove(UINT nFlags, CPoint point);
    afx_msg LRESULT OnMouseLeave(WPARAM wParam, LPARAM lParam);
    afx_msg void OnCancelMode();
    afx_msg void OnDestroy();
    afx_msg LRESULT OnSetFont(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnLayout(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnSetControlVMMode(WPARAM wParam, LPARAM lParam);
    afx_msg BOOL OnBeginTrack(NMHDR* pNMHDR, LRESULT* pResult);
    afx_msg BOOL OnEndTrack(NMHDR* pNMHDR, LRESULT* pResult);
    DECLARE_MESSAGE_MAP()

private:
    void Init();
    CFont* GetTextFont();
    void MeasureText();
    void SetHotItem(int nItem);
    BOOL IsMultiLine() const { return m_nLineCount > 1 && m_nTextHeight > 0; }
    void DrawArrowOf(CDC* pDC, int nItem, CRect& rect, BOOL bPressed);
    void DrawCheckOf(CDC* pDC, const HDITEM& item, CRect& rect, BOOL bTop, BOOL bPressed, BOOL bHot);
    void DrawPictureOf(CDC* pDC, const HDITEM& item, CRect& rect, int nTextWidth, BOOL bTop);
    void DrawTextOf(CDC* pDC, int nItem, const HDITEM& item, const CString& strText, CRect rect, BOOL bPressed,
                    BOOL bHot);

    std::map<int, int> m_SortStates;
    std::map<int, COLORREF> m_TextColors;
    std::set<int> m_TopAlignedColumns;
    BOOL m_bIsMousePressed = FALSE;
    BOOL m_bSystemPrints = FALSE; // the system draws its parts into this control's picture
    BOOL m_bMultipleSort = FALSE;
    BOOL m_bAscending = TRUE; // of the arrow that is being drawn
    int m_nHotItem = -1;
    BOOL m_bTracked = FALSE;
    BOOL m_bResizing = FALSE; // a column
    BOOL m_bInDialog = FALSE;
    HFONT m_hFont = nullptr;
    int m_nLineCount = 1;
    BOOL m_bWordBreak = TRUE;
    int m_nTextHeight = -1;
};
