#pragma once
#include "frames/ZynScrollView.h"

// An area larger than its window.
class CView11 : public CZynScrollView
{
    DECLARE_DYNCREATE(CView11)

public:
    void OnInitialUpdate() override;
    BOOL OnFillScrollBarArea(CDC* pDC, CRect rect, BOOL bHorz, COLORREF* pclrThumb) override;

protected:
    void OnDraw(CDC* pDC) override;

    afx_msg BOOL OnEraseBkgnd(CDC* pDC) { return TRUE; }
    afx_msg void OnNcPaint();
    DECLARE_MESSAGE_MAP()
};
