#pragma once
// A span of time as days, hours, minutes and seconds, each a field to type into or to step with the arrow keys, the
// wheel and a spin button.

#include <array>

#include "controls/ZynControlLook.h"
#include "controls/ZynSpinButtonCtrl.h"
#include "platform/mfc/Controls.h"

class CZynDurationCtrl : public CButton, public CZynControlLook
{
    DECLARE_DYNAMIC(CZynDurationCtrl)

public:
    // What is shown, from the left. Labels follow their values.
    enum Part { NoPart = -1, Days, DaysLabel, Hours, HoursLabel, Minutes, MinutesLabel, Seconds, SecondsLabel, Parts };

    CZynDurationCtrl();

    // Has changed by the user. The parent gets WM_COMMAND with EN_CHANGE.
    virtual void OnValueChanged();

    using CButton::Create;
    BOOL Create(DWORD style, const RECT& rect, CWnd* parentWnd, UINT id);

    void SetValue(int days, int hours, int minutes, int seconds, BOOL redraw = TRUE); // each kept in its range
    void SetValue(const COleDateTimeSpan& span, BOOL redraw = TRUE);
    COleDateTimeSpan GetValue() const;
    int GetField(Part part) const { return m_Values[part / 2]; }
    void SetFields(BOOL days, BOOL hoursAndMinutes, BOOL seconds); // one at least
    void SetLabels(LPCTSTR days, LPCTSTR hours, LPCTSTR minutes, LPCTSTR seconds);
    int GetCurrentPart() const { return m_nCurrent; }
    CRect GetPartRect(Part part) const { return m_Rects[part]; }

    void RecalcLayout(CRect rect, BOOL redraw = TRUE);
    void RecalcLayout();
    void SetCurrentPart(int part);
    void NextPart();
    void PrevPart();
    void TypeDigit(int digit);
    void AddToCurrentPart(int step);
    void SetThemeMode(BOOL themeMode);

    BOOL m_bSpin = TRUE;
    BOOL m_bIndependentFields = FALSE; // steps wrap and leave the neighbours alone
    BOOL m_bAutoSize = FALSE;          // takes the size of its content

protected:
    void DrawItem(LPDRAWITEMSTRUCT drawItemStruct) override;
    void PreSubclassWindow() override; // a control of a dialog template isn't sized any more
    void OnLookChanged(LookChange change) override;

    afx_msg void OnPaint();
    afx_msg BOOL OnEraseBkgnd(CDC*) { return TRUE; }
    afx_msg void OnSize(UINT type, int cx, int cy);
    afx_msg void OnNcCalcSize(BOOL calcValidRects, NCCALCSIZE_PARAMS* lpncsp);
    afx_msg void OnNcPaint();
    afx_msg UINT OnGetDlgCode() { return DLGC_WANTARROWS | DLGC_WANTCHARS; }
    afx_msg void OnKeyDown(UINT character, UINT repCnt, UINT flags);
    afx_msg void OnLButtonDown(UINT flags, CPoint point);
    afx_msg void OnLButtonUp(UINT flags, CPoint point);
    afx_msg void OnLButtonDblClk(UINT flags, CPoint point) { OnLButtonDown(flags, point); }
    afx_msg BOOL OnMouseWheel(UINT flags, short zDelta, CPoint point);
    afx_msg BOOL OnSetCursor(CWnd* window, UINT hitTest, UINT message);
    afx_msg void OnSetFocus(CWnd* oldWnd);
    afx_msg void OnKillFocus(CWnd* newWnd);
    afx_msg void OnEnable(BOOL enable);
    afx_msg void OnDestroy();
    afx_msg void OnVScroll(UINT sbCode, UINT pos, CScrollBar* scrollBar) {} // OnSpin has heard of it
    afx_msg void OnSpin(NMHDR* nmhdr, LRESULT* result);
    afx_msg LRESULT OnSetFont(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnGetFont(WPARAM, LPARAM) { return LRESULT(m_hFont); }
    afx_msg LRESULT OnPostedFrame(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnPrint(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnPrintClient(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnRoundedCornersAllowed(WPARAM, LPARAM) { return TRUE; }
    afx_msg LRESULT OnGetTraits(WPARAM wParam, LPARAM lParam);
    DECLARE_MESSAGE_MAP()

private:
    BOOL IsShown(int part) const;
    int GetFirstPart() const;
    int GetLastPart() const;
    int HitTest(CPoint point) const; // Part
    CString GetPartText(int part, BOOL toMeasure) const;
    CFont* GetControlFont() const;
    int MeasureText(CDC& dc, const CString& text) const;
    void RedrawPart(int part);
    void RedrawFrame();
    void Draw(CDC* dc);
    BOOL CanBorrow(int field) const; // from the fields above it

    std::array<int, 4> m_Values{}; // days, hours, minutes, seconds
    std::array<CString, 4> m_Labels;
    std::array<CRect, Parts> m_Rects;
    BOOL m_bDays = TRUE;
    BOOL m_bHoursAndMinutes = TRUE;
    BOOL m_bSeconds = TRUE;
    CZynSpinButtonCtrl m_wndSpin;
    int m_nTyped = -1; // the first digit
    int m_nCurrent = NoPart;
    HFONT m_hFont = nullptr; // the caller's
    BOOL m_bInLayout = FALSE;
};
