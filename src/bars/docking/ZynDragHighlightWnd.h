#pragma once
// Shows where something dragged would land: a translucent rectangle, a frame, or the outline of a pane with a tab.

#include "drawing/NoColor.h"
#include "platform/platform.h"

class CZynDragHighlightWnd : public CWnd
{
public:
    enum Shape { FilledRect, RectFrame, FilledTab, TabFrame };

    // Without a colour it takes the shadow of buttons. An opacity below 255 lightens the colour.
    explicit CZynDragHighlightWnd(int shape = FilledRect, COLORREF clr = UnsetColor, BYTE alpha = 255);

    // Shown at once unless the rectangle is empty. With autoDestroy the object goes with its window.
    BOOL Create(LPCRECT area, CWnd* wndOwner, BOOL autoDestroy);
    BOOL ShowAt(CRect rect, int shape, HWND hwndTarget = nullptr); // on the screen; FALSE: it is there
    BOOL Hide();
    int GetShape() const { return m_nShape; }

    CWnd* m_pWndToUpdate = nullptr; // painted anew as soon as the highlight is gone

protected:
    void PostNcDestroy() override;
    afx_msg void OnPaint();
    afx_msg void OnSize(UINT type, int cx, int cy);
    DECLARE_MESSAGE_MAP()

private:
    void ApplyShape();
    void AddShape(CRgn& rgn, int inset) const;

    HWND m_hwndTarget = nullptr;
    int m_nShape;
    BYTE m_nAlpha;
    CBrush m_brFill;
    CRect m_rectLast{0, 0, 0, 0};
    BOOL m_bAutoDestroy = TRUE;
};
