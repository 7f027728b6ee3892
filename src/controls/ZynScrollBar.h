#pragma once
// A scroll bar control that the theme draws, or its owner, or its own set of colours.

#include "controls/ZynScrollBarImpl.h"

// -1: not set. Copied into m_Colors as a whole; then UpdateCustomColors derives what is left open.
struct CZynScrollBarColors {
    COLORREF clrTrack = COLORREF(-1);
    COLORREF clrTrackPressed = COLORREF(-1);
    COLORREF clrCompactTrack = COLORREF(-1);
    COLORREF clrTrackBorder = COLORREF(-1);
    COLORREF clrThumb = COLORREF(-1);
    COLORREF clrThumbPressed = COLORREF(-1);
    COLORREF clrThumbBorder = COLORREF(-1);
    COLORREF clrThumbPressedBorder = COLORREF(-1);
    COLORREF clrCompactThumb = COLORREF(-1);
    BOOL bAutoHotColors = FALSE; // those under the mouse come from the thumb's
    BOOL bGradient = FALSE;
    COLORREF clrThumbHot = COLORREF(-1);
    COLORREF clrThumbGradient = COLORREF(-1);
    COLORREF clrThumbHotGradient = COLORREF(-1);
    COLORREF clrThumbPressedGradient = COLORREF(-1);
};

// What ZYLM_ON_DRAW_SCROLLBAR and ZYLM_ON_ERASE_COMPACT_SCROLLBAR carry in lParam.
struct CZynScrollBarDrawInfo {
    enum { Track, Arrow, Thumb };

    CDC* pDC = nullptr;
    CZynScrollBar* pScrollBar = nullptr;
    int nPart = Track;
    CRect rect;
    BOOL bFirst = FALSE; // the first arrow, the track before the thumb
    BOOL bHorz = FALSE;
    BOOL bHighlighted = FALSE;
    BOOL bPressed = FALSE;
    BOOL bDisabled = FALSE;
    BOOL bCompact = FALSE;
    COLORREF clrCompactThumb = COLORREF(-1); // whoever erases may set it
};

class CZynScrollBar : public CScrollBar
{
    DECLARE_DYNCREATE(CZynScrollBar)

public:
    enum DrawMode { SystemDraw, ThemeDraw, OwnerDraw, OwnColors = 4 };

    CZynScrollBar();

    virtual void DoPaint(CDC* pDC);
    virtual BOOL SendScrollCommand() { return m_Impl.SendScrollCommand(this); }
    virtual int HitTest(POINT* pPoint); // on the screen; a part of CZynScrollBarImpl

    BOOL UseSystemScrollBar() const;
    void UpdateCustomColors();
    // The fill that the part got.
    COLORREF FillCustomPart(CDC* pDC, CRect rect, BOOL bHorz, BOOL bHighlighted, BOOL bPressed, BOOL bDisabled);
    BOOL IsRightToLeft() const;
    // As if the user dragged from one point of the screen to the other; FALSE when it doesn't begin on the bar.
    BOOL DoDrag(POINT ptFrom, POINT ptTo);

    CZynScrollBarImpl& GetImpl() { return m_Impl; }

    BOOL m_bAutoDestroy = FALSE; // the object goes with its window
    BOOL m_bOnGlass = FALSE;
    int m_nDrawMode = ThemeDraw;
    CZynScrollBarColors m_Colors; // of OwnColors
    BOOL m_bRTL = FALSE;          // while there is no window to ask

protected:
    BOOL PreTranslateMessage(MSG* pMsg) override;
    LRESULT WindowProc(UINT message, WPARAM wParam, LPARAM lParam) override;
    void PostNcDestroy() override;

    afx_msg void OnPaint();
    afx_msg BOOL OnEraseBkgnd(CDC* pDC);
    afx_msg void OnCancelMode();
    afx_msg void OnLButtonDown(UINT nFlags, CPoint point);
    afx_msg void OnLButtonUp(UINT nFlags, CPoint point);
    afx_msg void OnLButtonDblClk(UINT nFlags, CPoint point);
    afx_msg void OnRButtonUp(UINT nFlags, CPoint point);
    afx_msg void OnMouseMove(UINT nFlags, CPoint point);
    afx_msg void OnMouseLeave();
    afx_msg void OnTimer(UINT_PTR nIDEvent);
    afx_msg LRESULT OnPrintClient(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnSetControlAero(WPARAM wParam, LPARAM lParam);
    DECLARE_MESSAGE_MAP()

private:
    // Its parts are drawn as the draw mode has it.
    class Bar : public CZynScrollBarImpl
    {
    public:
        explicit Bar(CZynScrollBar& wnd) : CZynScrollBarImpl(FALSE), m_Wnd(wnd) {}
        void DrawThumb(CDC* pDC, CRect rect, BOOL bHorz, BOOL bHighlighted, BOOL bPressed, BOOL bDisabled) override;
        void DrawCompactThumb(CDC* pDC, CRect rect, BOOL bHorz) override;
        void DrawArrow(CDC* pDC, CRect rect, BOOL bHorz, BOOL bHighlighted, BOOL bPressed, BOOL bFirst,
                       BOOL bDisabled) override;
        void DrawTrack(CDC* pDC, CRect rect, BOOL bHorz, BOOL bHighlighted, BOOL bPressed, BOOL bFirst,
                       BOOL bDisabled) override;
        CZynScrollBar* GetScrollBarCtrl() override { return &m_Wnd; }

    private:
        CZynScrollBar& m_Wnd;
    };

    LRESULT TellOwner(UINT message, CZynScrollBarDrawInfo& info);
    void DrawCustomArrow(CDC* pDC, CRect rect, BOOL bHorz, BOOL bHighlighted, BOOL bPressed, BOOL bFirst,
                         BOOL bDisabled);
    BOOL DrawCustomTrack(CDC* pDC, CRect rect, BOOL bPressed, BOOL bDisabled);
    BOOL ChangesPicture(const SCROLLINFO& before, const SCROLLINFO& wanted) const;

    Bar m_Impl;
};
