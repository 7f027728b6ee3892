#pragma once
// A tab control that the theme draws, with the arrows that scroll its tabs.

#include "controls/ZynControlLook.h"
#include "controls/ZynSpinButtonCtrl.h"
#include "platform/platform.h"

class CZynTabCtrl : public CTabCtrl, public CZynControlLook
{
    DECLARE_DYNCREATE(CZynTabCtrl)

public:
    CZynTabCtrl();

    virtual void DrawTabs(CDC* dc, CRect rect, BOOL printing);
    virtual void DrawTabContent(CDC* dc, int tab, CRect rect, const CString& text, int image, BOOL ownerDraw,
                                BOOL selected, BOOL hot, BOOL pressed, BOOL highlighted, BOOL separator);
    void ClearHotTab();

    BOOL m_bShowFocusRect = FALSE;
    BOOL m_bParentBackground = FALSE; // the page is framed only; TRUE for controls of the same dialog on it

protected:
    void PreSubclassWindow() override;
    void OnLookChanged(LookChange change) override;
    afx_msg BOOL OnEraseBkgnd(CDC* dc);
    afx_msg void OnPaint();
    afx_msg void OnNcPaint();
    afx_msg void OnMouseMove(UINT flags, CPoint point);
    afx_msg void OnMouseLeave();
    afx_msg void OnRButtonDown(UINT flags, CPoint point);
    afx_msg void OnCancelMode();
    afx_msg void OnScrollTabs(NMHDR* nmhdr, LRESULT* result);
    afx_msg LRESULT OnPrint(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnPrintClient(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnRedrawArrows(WPARAM wParam, LPARAM lParam);
    DECLARE_MESSAGE_MAP()

private:
    BOOL IsVertical() const { return (GetStyle() & TCS_VERTICAL) != 0; }
    BOOL IsFarSide() const { return (GetStyle() & TCS_BOTTOM) != 0; }
    CRect GetBody(CRect rect) const; // and m_rectTabs is what it leaves
    void DrawTab(CDC* dc, int tab, CRect rect);
    void DrawTabText(CDC* dc, CRect rect, const CString& text);
    int HitTestTab(CPoint point) const;
    void RedrawTab(int tab);
    void RedrawFrame() { RedrawWindow(nullptr, nullptr, RDW_FRAME | RDW_INVALIDATE | RDW_ERASE | RDW_UPDATENOW); }

    CZynSpinButtonCtrl m_wndArrows;
    CRect m_rectTabs = CRect(0, 0, 0, 0);
    int m_nHotTab = -1;
    BOOL m_bTrackingLeave = FALSE;
    CRect m_rectArrows = CRect(0, 0, 0, 0); // while they are to be seen
};
