#pragma once
#include "controls/ZynNcScrollBars.h"

class CZynComboBox;

// The list of a CZynComboBox, which draws and measures its items.
class CZynDropDownListBox : public CListBox
{
    DECLARE_DYNAMIC(CZynDropDownListBox)

public:
    CZynDropDownListBox() : m_ScrollBars(*this) {}

    void DrawItem(LPDRAWITEMSTRUCT lpDraw) override;
    void MeasureItem(LPMEASUREITEMSTRUCT lpMeasure) override;

    void ToggleCheck(int nIndex); // of a check combo's item

    CZynComboBox* m_pCombo = nullptr;

protected:
    void PreSubclassWindow() override;
    LRESULT WindowProc(UINT message, WPARAM wParam, LPARAM lParam) override;

    afx_msg BOOL OnEraseBkgnd(CDC* pDC);
    afx_msg void OnPaint();
    afx_msg void OnNcPaint();
    afx_msg void OnWindowPosChanging(WINDOWPOS* pPos);
    afx_msg void OnHScroll(UINT nSBCode, UINT nPos, CScrollBar* pScrollBar);
    afx_msg void OnLButtonDown(UINT nFlags, CPoint point);
    afx_msg void OnLButtonDblClk(UINT nFlags, CPoint point);
    afx_msg void OnLButtonUp(UINT nFlags, CPoint point);
    afx_msg void OnContextMenu(CWnd* pWnd, CPoint point);
    afx_msg LRESULT OnPrintClient(WPARAM wParam, LPARAM lParam);
    DECLARE_MESSAGE_MAP()

private:
    class ScrollBars : public CZynNcScrollBars
    {
    public:
        explicit ScrollBars(CZynDropDownListBox& list) : CZynNcScrollBars(&list), m_List(list) {}
        LRESULT OwnerWindowProc(UINT message, WPARAM wParam, LPARAM lParam) override;
        BOOL IsEnabled() override;
        BOOL OnThumbTrack(int nBar, int nPos) override;
        BOOL OnFillScrollBarArea(CDC* pDC, CRect rect, BOOL bHorz, COLORREF* pclrThumb) override;

    private:
        CZynDropDownListBox& m_List;
    };

    BOOL IsOwnerDraw() const { return (GetStyle() & (LBS_OWNERDRAWFIXED | LBS_OWNERDRAWVARIABLE)) != 0; }
    BOOL IsThemedAndEmpty() const;
    void FillBackground(CDC* pDC, CRect rect);
    int ItemFromPoint(CPoint point) const; // -1: none

    ScrollBars m_ScrollBars;
};
