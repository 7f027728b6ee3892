#pragma once
// The titles over the columns of a list, drawn by the theme: with images, check boxes, arrows on the sorted columns and
// titles of several lines.

#include <map>
#include <set>

#include "controls/ZynControlLook.h"
#include "drawing/NoColor.h"
#include "platform/platform.h"

class CZynHeaderCtrl : public CHeaderCtrl, public CZynControlLook
{
    DECLARE_DYNAMIC(CZynHeaderCtrl)

public:
    CZynHeaderCtrl();

    // A negative column clears all. Several columns stay sorted only where that is allowed and add asks for it.
    void SetSortColumn(int column, BOOL ascending = TRUE, BOOL add = FALSE);
    int GetColumnState(int column) const; // 1 ascending, -1 descending, 0 not sorted
    void EnableMultipleSort(BOOL enable = TRUE) { m_bMultipleSort = enable; }
    BOOL IsMultipleSort() const { return m_bMultipleSort; }

    void SetColumnTextColor(int column, COLORREF clr);
    COLORREF GetColumnTextColor(int column) const; // UnsetColor: the theme's
    void SetColumnTopAligned(int column, BOOL top = TRUE);
    BOOL IsColumnTopAligned(int column) const { return m_TopAlignedColumns.contains(column); }
    void SetLineCount(int lines, BOOL wordBreak = TRUE);
    int GetLineCount() const { return m_nLineCount; }

    // The colours of buttons instead of those of bars.
    BOOL UsesButtonColors() const { return !m_bVisualManagerStyle; }

    BOOL m_bHotTracking = TRUE;

protected:
    virtual void OnDrawItem(CDC* dc, int itemIndex, CRect rect, BOOL isPressed, BOOL isHot); // -1: behind the last one
    virtual void OnFillBackground(CDC* dc);
    virtual void OnDrawSortArrow(CDC* dc, CRect arrowRect);
    virtual void OnDraw(CDC* dc);
    void PreSubclassWindow() override;

    afx_msg int OnCreate(LPCREATESTRUCT createStruct);
    afx_msg BOOL OnEraseBkgnd(CDC*) { return TRUE; }
    afx_msg void OnPaint();
    afx_msg LRESULT OnPrintClient(WPARAM wParam, LPARAM lParam);
    afx_msg void OnLButtonDown(UINT flags, CPoint point);
    afx_msg void OnLButtonUp(UINT flags, CPoint point);
    afx_msg void OnMouseMove(UINT flags, CPoint point);
    afx_msg LRESULT OnMouseLeave(WPARAM wParam, LPARAM lParam);
    afx_msg void OnCancelMode();
    afx_msg void OnDestroy();
    afx_msg LRESULT OnSetFont(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnLayout(WPARAM wParam, LPARAM lParam);
    afx_msg BOOL OnBeginTrack(NMHDR* nmhdr, LRESULT* result);
    afx_msg BOOL OnEndTrack(NMHDR* nmhdr, LRESULT* result);
    DECLARE_MESSAGE_MAP()

private:
    void Init();
    CFont* GetTextFont();
    void MeasureText();
    void SetHotItem(int item);
    BOOL IsMultiLine() const { return m_nLineCount > 1 && m_nTextHeight > 0; }
    void DrawArrowOf(CDC* dc, int item, CRect& rect, BOOL pressed);
    void DrawCheckOf(CDC* dc, const HDITEM& item, CRect& rect, BOOL top, BOOL pressed, BOOL hot);
    void DrawPictureOf(CDC* dc, const HDITEM& item, CRect& rect, int textWidth, BOOL top);
    void DrawTextOf(CDC* dc, int itemIndex, const HDITEM& item, const CString& text, CRect rect, BOOL pressed,
                    BOOL hot);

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
