/*
 * Declares a scroll view that paints its own ground and border.
 */
#pragma once
#include "frames/ZynScrollView.h"

// An area larger than its window.
class CView11 : public CZynScrollView
{
    DECLARE_DYNCREATE(CView11)

public:
    void OnInitialUpdate() override;
    BOOL OnFillScrollBarArea(CDC* dc, CRect rect, BOOL horz, COLORREF* thumb) override;

protected:
    void OnDraw(CDC* paintDC) override;

    // OnDraw fills the whole client area; erasing before it would flicker.
    afx_msg BOOL OnEraseBkgnd(CDC* dc) { return TRUE; }
    afx_msg void OnNcPaint();
    DECLARE_MESSAGE_MAP()
};
