#pragma once
#include "platform/platform.h"

// The page that the program opens with.
class CPanoplyView : public CView
{
    DECLARE_DYNCREATE(CPanoplyView)

protected:
    void OnDraw(CDC* pDC) override;
    afx_msg BOOL OnEraseBkgnd(CDC* pDC) { return TRUE; } // drawn whole, through a buffer

    DECLARE_MESSAGE_MAP()

private:
    void DrawSamples(CDC& dc, CPoint corner);
    int Scale(int value);
};
