#pragma once
// A scroll bar control that the theme draws, or its owner, or its own set of colours.

#include "controls/ZynScrollBarImpl.h"
#include "drawing/NoColor.h"

// -1: not set. Copied into m_Colors as a whole; then UpdateCustomColors derives what is left open.
struct CZynScrollBarColors {
    COLORREF clrTrack = NoColor;
    COLORREF clrTrackPressed = NoColor;
    COLORREF clrCompactTrack = NoColor;
    COLORREF clrTrackBorder = NoColor;
    COLORREF clrThumb = NoColor;
    COLORREF clrThumbPressed = NoColor;
    COLORREF clrThumbBorder = NoColor;
    COLORREF clrThumbPressedBorder = NoColor;
    COLORREF clrCompactThumb = NoColor;
    BOOL bAutoHotColors = FALSE; // those under the mouse come from the thumb's
    BOOL bGradient = FALSE;
    COLORREF clrThumbHot = NoColor;
    COLORREF clrThumbGradient = NoColor;
    COLORREF clrThumbHotGradient = NoColor;
    COLORREF clrThumbPressedGradient = NoColor;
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
    COLORREF clrCompactThumb = NoColor; // whoever erases may set it
};

class CZynScrollBar : public CScrollBar
{
    DECLARE_DYNCREATE(CZynScrollBar)

public:
    enum DrawMode { SystemDraw, ThemeDraw, OwnerDraw, OwnColors = 4 };

    CZynScrollBar();

    virtual void DoPaint(CDC* dc);
    virtual BOOL SendScrollCommand() { return m_Impl.SendScrollCommand(this); }
    virtual int HitTest(POINT* point); // on the screen; a part of CZynScrollBarImpl

    BOOL UseSystemScrollBar() const;
    void UpdateCustomColors();
    void Place(const CRect& rect); // in its parent, where it isn't there yet
    // The fill that the part got.
    COLORREF FillCustomPart(CDC* dc, CRect rect, BOOL horz, BOOL highlighted, BOOL pressed, BOOL disabled);
    BOOL IsRightToLeft() const;
    // As if the user dragged from one point of the screen to the other; FALSE when it doesn't begin on the bar.
    BOOL DoDrag(POINT fromPoint, POINT toPoint);

    CZynScrollBarImpl& GetImpl() { return m_Impl; }

    BOOL m_bAutoDestroy = FALSE; // the object goes with its window
    BOOL m_bOnGlass = FALSE;
    int m_nDrawMode = ThemeDraw;
    CZynScrollBarColors m_Colors; // of OwnColors
    BOOL m_bRTL = FALSE;          // while there is no window to ask

protected:
    BOOL PreTranslateMessage(MSG* msg) override;
    LRESULT WindowProc(UINT message, WPARAM wParam, LPARAM lParam) override;
    void PostNcDestroy() override;

    afx_msg void OnPaint();
    afx_msg BOOL OnEraseBkgnd(CDC* dc);
    afx_msg void OnCancelMode();
    afx_msg void OnLButtonDown(UINT flags, CPoint point);
    afx_msg void OnLButtonUp(UINT flags, CPoint point);
    afx_msg void OnLButtonDblClk(UINT flags, CPoint point);
    afx_msg void OnRButtonUp(UINT flags, CPoint point);
    afx_msg void OnMouseMove(UINT flags, CPoint point);
    afx_msg void OnMouseLeave();
    afx_msg void OnTimer(UINT_PTR idEvent);
    afx_msg LRESULT OnPrintClient(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnSetControlAero(WPARAM wParam, LPARAM lParam);
    DECLARE_MESSAGE_MAP()

private:
    // Its parts are drawn as the draw mode has it.
    class Bar : public CZynScrollBarImpl
    {
    public:
        explicit Bar(CZynScrollBar& wnd) : CZynScrollBarImpl(FALSE), m_Wnd(wnd) {}
        void DrawThumb(CDC* dc, CRect rect, BOOL horz, BOOL highlighted, BOOL pressed, BOOL disabled) override;
        void DrawCompactThumb(CDC* dc, CRect rect, BOOL horz) override;
        void DrawArrow(CDC* dc, CRect rect, BOOL horz, BOOL highlighted, BOOL pressed, BOOL first,
                       BOOL disabled) override;
        void DrawTrack(CDC* dc, CRect rect, BOOL horz, BOOL highlighted, BOOL pressed, BOOL first,
                       BOOL disabled) override;
        CZynScrollBar* GetScrollBarCtrl() override { return &m_Wnd; }

    private:
        CZynScrollBar& m_Wnd;
    };

    LRESULT TellOwner(UINT message, CZynScrollBarDrawInfo& info);
    void DrawCustomArrow(CDC* dc, CRect rect, BOOL horz, BOOL highlighted, BOOL pressed, BOOL first, BOOL disabled);
    BOOL DrawCustomTrack(CDC* dc, CRect rect, BOOL pressed, BOOL disabled);
    BOOL ChangesPicture(const SCROLLINFO& before, const SCROLLINFO& wanted) const;

    Bar m_Impl;
};
