#pragma once
// A trackbar that the theme draws. It can fill its channel up to the position, run the other way, show its value beside
// itself, and have buttons at its ends that zoom in and out. Without any of that it is the system's own.

#include <vector>

#include "controls/ZynControlLook.h"
#include "drawing/NoColor.h"
#include "platform/platform.h"

class CZynSliderCtrl : public CSliderCtrl, public CZynControlLook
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
    virtual void DoPaint(CDC* paintDC);
    virtual void DrawNcArea(CDC* paintDC);
    virtual void OnPosChanged(int oldPos, int newPos) {}
    virtual void DrawChannel(CDC* dc, BOOL vert, CRect rect, BOOL onGlass);
    virtual void DrawThumb(CDC* dc, CRect rect, BOOL highlighted, BOOL pressed, BOOL disabled, BOOL vert,
                           BOOL ticksLeftTop, BOOL ticksRightBottom, BOOL onGlass);
    virtual void DrawZoomButton(CDC* dc, CRect rect, BOOL minus, BOOL pressed, BOOL highlighted);
    virtual void OnZoomButton(BOOL minus);
    virtual void FormatLabel(int value, CString& str);
    virtual CSize GetLabelSize(CDC* dc);
    virtual COLORREF GetLabelTextColor();
    virtual void DrawLabel(CDC* dc, CRect rect);

    void SetZoomButtons(BOOL show = TRUE, UINT repeatDelay = 200, int step = 0, BOOL redraw = TRUE);
    // The format has one place for the number, such as "%d %%"; others are not taken. Null: no label.
    void SetLabel(LPCTSTR labelFormat, BOOL after = TRUE);
    void SetFillMode(BOOL fill = TRUE, COLORREF fillColor = NoColor, BOOL redraw = TRUE);
    void SetReversed(UINT flags, BOOL redraw = TRUE);
    BOOL HasSelectionRange() const;

    int m_nFocusRectMode = FocusRectWithCues;
    COLORREF m_clrFill = NoColor; // -1: the theme's
    BOOL m_bSnapSelToTicks = FALSE;
    BOOL m_bFillMode = FALSE;
    BOOL m_bTrackAnywhere = FALSE; // the thumb jumps to where the channel is pressed

protected:
    void OnLookChanged(LookChange change) override;
    void PreSubclassWindow() override;
    BOOL PreTranslateMessage(MSG* msg) override;
    LRESULT WindowProc(UINT message, WPARAM wParam, LPARAM lParam) override;

    afx_msg int OnCreate(LPCREATESTRUCT createStruct);
    afx_msg BOOL OnEraseBkgnd(CDC* dc);
    afx_msg void OnPaint();
    afx_msg void OnCancelMode();
    afx_msg void OnMouseMove(UINT flags, CPoint point);
    afx_msg void OnMouseLeave();
    afx_msg void OnLButtonDown(UINT flags, CPoint point);
    afx_msg void OnLButtonUp(UINT flags, CPoint point);
    afx_msg void OnTimer(UINT_PTR idEvent);
    afx_msg void OnKeyDown(UINT character, UINT repCnt, UINT flags);
    afx_msg BOOL OnMouseWheel(UINT flags, short zDelta, CPoint point);
    afx_msg void OnNcCalcSize(BOOL calcValidRects, NCCALCSIZE_PARAMS* lpncsp);
    afx_msg LRESULT OnNcHitTest(CPoint point);
    afx_msg void OnNcMouseMove(UINT hitTest, CPoint point);
    afx_msg void OnNcLButtonDown(UINT hitTest, CPoint point);
    afx_msg void OnNcPaint();
    afx_msg void OnEnable(BOOL enable);
    afx_msg LRESULT OnPrintClient(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnPrint(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnSetTicFreq(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnSetRange(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnGetPos(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnSetPos(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnRecalcFrame(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnDpiChanged(WPARAM wParam, LPARAM lParam);
    DECLARE_MESSAGE_MAP()

private:
    enum Button { NoButton = -1, Minus, Plus }; // at the start and the end of the bar

    BOOL IsVertical() const { return (GetStyle() & TBS_VERT) != 0; }
    BOOL IsReversed() const;
    BOOL IsCustomDrawn() const;
    BOOL HasNcParts() { return m_bZoomButtons || HasLabel(); }
    void Initialize();
    void UpdateFrame(BOOL redraw);
    void RedrawAll() { RedrawWindow(nullptr, nullptr, RDW_FRAME | RDW_INVALIDATE | RDW_ERASE | RDW_UPDATENOW); }
    void RedrawFrame() { RedrawWindow(nullptr, nullptr, RDW_FRAME | RDW_INVALIDATE | RDW_UPDATENOW); }

    CRect GetChannel() const; // in client coordinates, also of vertical sliders
    void Mirror(CRect& rect) const;
    std::vector<int> GetTickPlaces();
    void DrawTicks(CDC* dc, const CRect& thumbRect);
    void DrawSelectionMarks(CDC* dc, const CRect& thumbRect, int ticks);
    void PlaceNcParts(CRect& labelRect);
    CFont* GetLabelFont();

    Button HitTestZoom(CPoint point) const;
    void CheckFill(int pos);
    void CheckPos(int oldPos);
    void NotifyScroll(int pos, int code);
    BOOL MoveTo(int pos, int code);
    BOOL Track(CPoint point, BOOL isFinal);
    BOOL ProcessReversedKey(UINT key);
    void StepByKey(BOOL minus);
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
