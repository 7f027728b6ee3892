#pragma once
// A span of time as days, hours, minutes and seconds, each a field to type into or to step with the arrow keys, the
// wheel and a spin button.

#include <array>

#include "controls/ZynSpinButtonCtrl.h"
#include "platform/mfc/Controls.h"

class CZynDurationCtrl : public CButton
{
    DECLARE_DYNAMIC(CZynDurationCtrl)

public:
    // What is shown, from the left. Labels follow their values.
    enum Part { NoPart = -1, Days, DaysLabel, Hours, HoursLabel, Minutes, MinutesLabel, Seconds, SecondsLabel, Parts };

    CZynDurationCtrl();

    // Has changed by the user. The parent gets WM_COMMAND with EN_CHANGE.
    virtual void OnValueChanged();

    using CButton::Create;
    BOOL Create(DWORD dwStyle, const RECT& rect, CWnd* pParentWnd, UINT nID);

    void SetValue(int nDays, int nHours, int nMinutes, int nSeconds, BOOL bRedraw = TRUE); // each kept in its range
    void SetValue(const COleDateTimeSpan& span, BOOL bRedraw = TRUE);
    COleDateTimeSpan GetValue() const;
    int GetField(Part part) const { return m_Values[part / 2]; }
    void SetFields(BOOL bDays, BOOL bHoursAndMinutes, BOOL bSeconds); // one at least
    void SetLabels(LPCTSTR lpszDays, LPCTSTR lpszHours, LPCTSTR lpszMinutes, LPCTSTR lpszSeconds);
    int GetCurrentPart() const { return m_nCurrent; }
    CRect GetPartRect(Part part) const { return m_Rects[part]; }

    void RecalcLayout(CRect rect, BOOL bRedraw = TRUE);
    void RecalcLayout();
    void SetCurrentPart(int nPart);
    void NextPart();
    void PrevPart();
    void TypeDigit(int nDigit);
    void AddToCurrentPart(int nStep);
    void SetThemeMode(BOOL bThemeMode);

    BOOL m_bSpin = TRUE;
    BOOL m_bIndependentFields = FALSE; // steps wrap and leave the neighbours alone
    BOOL m_bAutoSize = FALSE;          // takes the size of its content

protected:
    void DrawItem(LPDRAWITEMSTRUCT lpDrawItemStruct) override;

    afx_msg void OnPaint();
    afx_msg BOOL OnEraseBkgnd(CDC*) { return TRUE; }
    afx_msg void OnSize(UINT nType, int cx, int cy);
    afx_msg void OnNcCalcSize(BOOL bCalcValidRects, NCCALCSIZE_PARAMS* lpncsp);
    afx_msg void OnNcPaint();
    afx_msg UINT OnGetDlgCode() { return DLGC_WANTARROWS | DLGC_WANTCHARS; }
    afx_msg void OnKeyDown(UINT nChar, UINT nRepCnt, UINT nFlags);
    afx_msg void OnLButtonDown(UINT nFlags, CPoint point);
    afx_msg void OnLButtonUp(UINT nFlags, CPoint point);
    afx_msg void OnLButtonDblClk(UINT nFlags, CPoint point) { OnLButtonDown(nFlags, point); }
    afx_msg BOOL OnMouseWheel(UINT nFlags, short zDelta, CPoint point);
    afx_msg BOOL OnSetCursor(CWnd* pWnd, UINT nHitTest, UINT message);
    afx_msg void OnSetFocus(CWnd* pOldWnd);
    afx_msg void OnKillFocus(CWnd* pNewWnd);
    afx_msg void OnEnable(BOOL bEnable);
    afx_msg void OnDestroy();
    afx_msg void OnVScroll(UINT nSBCode, UINT nPos, CScrollBar* pScrollBar) {} // OnSpin has heard of it
    afx_msg void OnSpin(NMHDR* pNMHDR, LRESULT* pResult);
    afx_msg LRESULT OnSetFont(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnGetFont(WPARAM, LPARAM) { return LRESULT(m_hFont); }
    afx_msg LRESULT OnPrint(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnPrintClient(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnSetControlVisualManagerMode(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnRoundedCornersAllowed(WPARAM, LPARAM) { return TRUE; }
    DECLARE_MESSAGE_MAP()

private:
    BOOL IsShown(int nPart) const;
    int GetFirstPart() const;
    int GetLastPart() const;
    int HitTest(CPoint point) const; // Part
    CString GetPartText(int nPart, BOOL bToMeasure) const;
    CFont* GetControlFont() const;
    int MeasureText(CDC& dc, const CString& strText) const;
    void RedrawPart(int nPart);
    void RedrawFrame();
    void Draw(CDC* pDC);
    BOOL CanBorrow(int nField) const; // from the fields above it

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
    BOOL m_bThemeMode;
    BOOL m_bInLayout = FALSE;
};
