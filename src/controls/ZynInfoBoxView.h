#pragma once
// A view that shows one note in its middle.

#include "controls/ZynInfoBoxImpl.h"

class CZynInfoBoxView : public CView
{
    DECLARE_DYNCREATE(CZynInfoBoxView)

public:
    CZynInfoBoxView();

    virtual void OnBeforeDrawInfoBox() {} // the last moment to change the texts
    virtual void OnClickLink(CPoint point) {}
    virtual void OnDrawInfoBox(CDC* dc, CRect rect);
    void SetHorzMargin(int margin, BOOL redraw = TRUE); // at 96 DPI

    BOOL PreTranslateMessage(MSG* msg) override;

    CString m_strCaption; // the application's title at first
    CString m_strBody;
    COLORREF m_clrBackground = CZynInfoBoxImpl::Themed;

protected:
    void OnDraw(CDC* dc) override;
    BOOL OnPreparePrinting(CPrintInfo* info) override;
    void OnPrint(CDC* dc, CPrintInfo* info) override;

    afx_msg void OnNcPaint();
    afx_msg BOOL OnEraseBkgnd(CDC* dc) { return TRUE; }
    afx_msg BOOL OnSetCursor(CWnd* window, UINT hitTest, UINT message);
    afx_msg void OnLButtonUp(UINT flags, CPoint point);
    afx_msg void OnFilePrintPreview();
    afx_msg LRESULT OnDpiChanged(WPARAM wParam, LPARAM lParam);
    DECLARE_MESSAGE_MAP()

    CZynInfoBoxImpl m_Box;

private:
    int m_nHorzMargin = 0;
};
