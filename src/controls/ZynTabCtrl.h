#pragma once
#include "platform/platform.h"
// A tab control that the theme draws, with the arrows that scroll its tabs.

#include "controls/ZynSpinButtonCtrl.h"

class CZynTabCtrl : public CTabCtrl
{
    DECLARE_DYNCREATE(CZynTabCtrl)

public:
    CZynTabCtrl();

    virtual void DrawTabs(CDC* pDC, CRect rect, BOOL bPrinting);
    virtual void DrawTabContent(CDC* pDC, int nTab, CRect rect, const CString& strText, int nImage, BOOL bOwnerDraw,
                                BOOL bSelected, BOOL bHot, BOOL bPressed, BOOL bHighlighted, BOOL bSeparator);
    void ClearHotTab();

    BOOL m_bVisualManagerStyle;
    BOOL m_bShowFocusRect = FALSE;
    BOOL m_bParentBackground = FALSE; // the page is framed only

protected:
    afx_msg BOOL OnEraseBkgnd(CDC* pDC);
    afx_msg void OnPaint();
    afx_msg void OnNcPaint();
    afx_msg void OnMouseMove(UINT nFlags, CPoint point);
    afx_msg void OnMouseLeave();
    afx_msg void OnRButtonDown(UINT nFlags, CPoint point);
    afx_msg void OnCancelMode();
    afx_msg void OnScrollTabs(NMHDR* pNMHDR, LRESULT* pResult);
    afx_msg LRESULT OnPrint(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnPrintClient(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnRedrawArrows(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnSetControlVisualManagerMode(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnChangeVisualManager(WPARAM wParam, LPARAM lParam);
    DECLARE_MESSAGE_MAP()

private:
    BOOL IsVertical() const { return (GetStyle() & TCS_VERTICAL) != 0; }
    BOOL IsFarSide() const { return (GetStyle() & TCS_BOTTOM) != 0; }
    CRect GetBody(CRect rect) const; // and m_rectTabs is what it leaves
    void DrawTab(CDC* pDC, int nTab, CRect rect);
    void DrawTabText(CDC* pDC, CRect rect, const CString& strText);
    int HitTestTab(CPoint point) const;
    void RedrawTab(int nTab);
    void RedrawFrame() { RedrawWindow(nullptr, nullptr, RDW_FRAME | RDW_INVALIDATE | RDW_ERASE | RDW_UPDATENOW); }

    CZynSpinButtonCtrl m_wndArrows;
    CRect m_rectTabs = CRect(0, 0, 0, 0);
    int m_nHotTab = -1;
    BOOL m_bTrackingLeave = FALSE;
    CRect m_rectArrows = CRect(0, 0, 0, 0); // while they are to be seen
};
