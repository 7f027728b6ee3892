#pragma once
// A row of stars that shows a rating and lets the user choose one. The parent gets BN_CLICKED for a new rating and
// ZYLM_ON_HIGHLIGHTRATING while the mouse moves over the stars.

#include "controls/ZynControlLook.h"
#include "drawing/NoColor.h"
#include "drawing/ZynImageStrip.h"

class CZynRatingCtrl : public CButton, public CZynControlLook
{
    DECLARE_DYNCREATE(CZynRatingCtrl)

public:
    enum Align { AlignLeft = 0, AlignRight = 2, AlignCenter = 6 };
    enum FocusRectMode { FocusRectNever, FocusRectAlways, FocusRectWithCues };

    CZynRatingCtrl();

    virtual void DrawStars(CDC* dc, CRect clientRect, BOOL disabled);
    virtual int HitTestStar(CRect clientRect, POINT point); // a rating, 0 for none, -1 beside the stars
    virtual BOOL UpdateHighlight(CRect clientRect, POINT point);
    virtual BOOL HandleKey(UINT character); // TRUE: there is a new rating
    virtual HRESULT GetAccValue(VARIANT varChild, BSTR* value);
    virtual HRESULT GetAccRole(VARIANT varChild, VARIANT* pvarRole);
    virtual void DoPaint(CDC* paintDC);
    virtual CSize GetStarSize(); // with the space round it
    virtual int GetStarMargin();
    virtual void DrawStar(CDC* dc, CRect cellRect, BOOL on, int index, BOOL disabled);

    BOOL SetRating(int rating, BOOL redraw = TRUE);
    void SetReadOnly(BOOL readOnly = TRUE, BOOL redraw = TRUE);
    BOOL SetFractionalRating(double rating, BOOL redraw = TRUE); // shown while it is read-only
    void SetAlignment(int alignment, BOOL redraw = TRUE);
    void UpdateStarImages();

    int m_nFocusRectMode = FocusRectWithCues;
    int m_nAlignment = AlignLeft;
    BOOL m_bReadOnly = FALSE;
    BOOL m_bHandCursor = TRUE;
    BOOL m_bAllowZero = FALSE; // the user may take a rating back
    int m_nRating = 0;
    double m_dblRating = 0;
    int m_nMinRating = 0;
    int m_nStars = 5;
    int m_nHighlighted = -1; // -1: the mouse isn't there
    int m_nStarMargin = 4;   // at 96 DPI
    COLORREF m_clrOn = UnsetColor;
    COLORREF m_clrOff = UnsetColor;

protected:
    void OnLookChanged(LookChange change) override;
    void PreSubclassWindow() override;

    afx_msg BOOL OnEraseBkgnd(CDC* dc) { return TRUE; }
    afx_msg void OnPaint();
    afx_msg int OnCreate(LPCREATESTRUCT createStruct);
    afx_msg void OnCancelMode();
    afx_msg void OnMouseMove(UINT flags, CPoint point);
    afx_msg void OnMouseLeave();
    afx_msg void OnLButtonDown(UINT flags, CPoint point);
    afx_msg void OnLButtonUp(UINT flags, CPoint point);
    afx_msg void OnKeyDown(UINT character, UINT repCnt, UINT flags);
    afx_msg void OnSetFocus(CWnd* oldWnd);
    afx_msg void OnKillFocus(CWnd* newWnd);
    afx_msg BOOL OnSetCursor(CWnd* window, UINT hitTest, UINT message);
    afx_msg void OnEnable(BOOL enable);
    afx_msg UINT OnGetDlgCode();
    afx_msg LRESULT OnPrintClient(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnDpiChanged(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnGetTraits(WPARAM wParam, LPARAM lParam);
    DECLARE_MESSAGE_MAP()

private:
    enum Notification { Clicked = 1, Highlighted = 2 };

    CRect GetStarsArea(const CRect& clientRect);
    CRect GetClient() const;
    void Notify(UINT what, BOOL redraw = TRUE);
    void DrawRow(CDC* dc, const CRect& areaRect, int on, BOOL disabled);

    BOOL m_bTrackingLeave = FALSE;
    BOOL m_bCaptured = FALSE;
    CRect m_rectStars = CRect(0, 0, 0, 0);
    CZynImageStrip m_ImagesOn;
    CZynImageStrip m_ImagesOff;
};
