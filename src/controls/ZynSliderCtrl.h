#pragma once
#include "platform/platform.h"
// A trackbar that the theme draws. It can fill its channel up to the position, run the other way, show its value beside
// itself, and have buttons at its ends that zoom in and out. Without any of that it is the system's own.

#include <vector>


class CZynSliderCtrl : public CSliderCtrl
{
    DECLARE_DYNCREATE(CZynSliderCtrl)

public:
    enum Reversed : UINT { ReversedVert = 1, ReversedHorz = 2 };
    enum FocusRectMode { FocusRectNever, FocusRectAlways, FocusRectWithCues };

    CZynSliderCtrl();

    virtual void GetSelectionRect(CRect& rect); // in client coordinates
    virtual BOOL HasLabel() { return !m_strLabelFormat.IsEmpty(); }
    virtual BOOL IsDisabled() { return GetSafeHwnd() && !IsWindowEnabled(); }
    virtual BOOL ForwardsPosChange() { return FALSE; }
    virtual void DoPaint(CDC* pDC);
    virtual void DrawNcArea(CDC* pDC);
    virtual void OnPosChanged(int nOldPos, int nNewPos) {}
    virtual void DrawChannel(CDC* pDC, BOOL bVert, CRect rect, BOOL bOnGlass);
    virtual void DrawThumb(CDC* pDC, CRect rect, BOOL bHighlighted, BOOL bPressed, BOOL bDisabled, BOOL bVert,
                           BOOL bTicksLeftTop, BOOL bTicksRightBottom, BOOL bOnGlass);
    virtual void DrawZoomButton(CDC* pDC, CRect rect, BOOL bMinus, BOOL bPressed, BOOL bHighlighted);
    virtual void OnZoomButton(BOOL bMinus);
    virtual void FormatLabel(int nValue, CString& str);
    virtual CSize GetLabelSize(CDC* pDC);
    virtual COLORREF GetLabelTextColor();
    virtual void DrawLabel(CDC* pDC, CRect rect);

    void SetZoomButtons(BOOL bShow = TRUE, UINT nRepeatDelay = 200, int nStep = 0, BOOL bRedraw = TRUE);
    // The format has one place for the number, such as "%d %%"; others are not taken. Null: no label.
    void SetLabel(LPCTSTR lpszFormat, BOOL bAfter = TRUE);
    void SetFillMode(BOOL bFill = TRUE, COLORREF clrFill = COLORREF(-1), BOOL bRedraw = TRUE);
    void SetReversed(UINT nFlags, BOOL bRedraw = TRUE);
    BOOL HasSelectionRange() const;

    BOOL m_bOnGlass = FALSE;
    BOOL m_bVisualManagerStyle;
    int m_nFocusRectMode = FocusRectWithCues;
    COLORREF m_clrFill = COLORREF(-1); // -1: the theme's
    BOOL m_bSnapSelToTicks = FALSE;
    BOOL m_bFillMode = FALSE;
    BOOL m_bTrackAnywhere = FALSE; // the thumb jumps to where the channel is pressed

protected:
    void PreSubclassWindow() override;
    BOOL PreTranslateMessage(MSG* pMsg) override;
    LRESULT WindowProc(UINT message, WPARAM wParam, LPARAM lParam) override;

    afx_msg int OnCreate(LPCREATESTRUCT lpCreateStruct);
    afx_msg BOOL OnEraseBkgnd(CDC* pDC);
    afx_msg void OnPaint();
    afx_msg void OnCancelMode();
    afx_msg void OnMouseMove(UINT nFlags, CPoint point);
    afx_msg void OnMouseLeave();
    afx_msg void OnLButtonDown(UINT nFlags, CPoint point);
    afx_msg void OnLButtonUp(UINT nFlags, CPoint point);
    afx_msg void OnTimer(UINT_PTR nIDEvent);
    afx_msg void OnKeyDown(UINT nChar, UINT nRepCnt, UINT nFlags);
    afx_msg BOOL OnMouseWheel(UINT nFlags, short zDelta, CPoint point);
    afx_msg void OnNcCalcSize(BOOL bCalcValidRects, NCCALCSIZE_PARAMS* lpncsp);
    afx_msg LRESULT OnNcHitTest(CPoint point);
    afx_msg void OnNcMouseMove(UINT nHitTest, CPoint point);
    afx_msg void OnNcLButtonDown(UINT nHitTest, CPoint point);
    afx_msg void OnNcPaint();
    afx_msg void OnEnable(BOOL bEnable);
    afx_msg LRESULT OnPrintClient(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnPrint(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnSetTicFreq(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnGetPos(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnSetPos(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnRecalcFrame(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnDpiChanged(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnSetControlAero(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnSetControlVisualManagerMode(WPARAM wParam, LPARAM lParam);
    DECLARE_MESSAGE_MAP()

private:
    enum Button { NoButton = -1, Minus, Plus }; // at the start and the end of the bar

    BOOL IsVertical() const { return (GetStyle() & TBS_VERT) != 0; }
    BOOL IsReversed() const;
    BOOL IsCustomDrawn() const;
    BOOL HasNcParts() { return m_bZoomButtons || HasLabel(); }
    void Initialize();
    void UpdateFrame(BOOL bRedraw);
    void RedrawAll() { RedrawWindow(nullptr, nullptr, RDW_FRAME | RDW_INVALIDATE | RDW_ERASE | RDW_UPDATENOW); }
    void RedrawFrame() { RedrawWindow(nullptr, nullptr, RDW_FRAME | RDW_INVALIDATE | RDW_UPDATENOW); }

    CRect GetChannel() const; // in client coordinates, also of vertical sliders
    void Mirror(CRect& rect) const;
    std::vector<int> GetTickPlaces();
    void DrawTicks(CDC* pDC, const CRect& rectThumb);
    void DrawSelectionMarks(CDC* pDC, const CRect& rectThumb, int nTicks);
    void PlaceNcParts(CRect& rectLabel);
    CFont* GetLabelFont();

    Button HitTestZoom(CPoint point) const;
    void CheckFill(int nPos);
    void CheckPos(int nOldPos);
    void NotifyScroll(int nPos, int nCode);
    BOOL MoveTo(int nPos, int nCode);
    BOOL Track(CPoint point, BOOL bFinal);
    BOOL ProcessReversedKey(UINT nKey);
    void StepByKey(BOOL bMinus);
    void StopPaging();
    void EndZoomPress();

    BOOL m_bThumbHot = FALSE;
    BOOL m_bThumbPressed = FALSE;
    BOOL m_bDragging = FALSE; // by itself, not by the system's trackbar
    BOOL m_bTrackingLeave = FALSE;
    int m_nTickFreq = 1;
    BOOL m_bZoomButtons = FALSE;
    CRect m_rectZoom[2] = {CRect(0, 0, 0, 0), CRect(0, 0, 0, 0)}; // in client coordinates, outside of it
    int m_nZoomStep = 0;                                          // 0: a page
    int m_nZoomButtonSize = 20;
    UINT m_nZoomRepeatDelay = 200;
    BOOL m_bZoomRepeated = FALSE;
    Button m_nZoomPressedHot = NoButton; // under the mouse, while one is pressed
    Button m_nZoomHot = NoButton;
    Button m_nZoomPressed = NoButton;
    BOOL m_bFrameRecalcPending = FALSE;
    int m_nLastFillPos = -1;
    BOOL m_bPainting = FALSE;
    UINT m_nReversed = 0;
    int m_nPageDir = 0;
    CString m_strLabelFormat;
    BOOL m_bLabelAfter = TRUE;
    CSize m_sizeLabel = CSize(0, 0);
};
