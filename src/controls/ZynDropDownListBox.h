#pragma once
#include "controls/ZynNcScrollBars.h"

class CZynComboBox;

// The list of a CZynComboBox, which draws and measures its items.
class CZynDropDownListBox : public CListBox
{
    DECLARE_DYNAMIC(CZynDropDownListBox)

public:
    CZynDropDownListBox() : m_ScrollBars(*this) {}

    void DrawItem(LPDRAWITEMSTRUCT draw) override;
    void MeasureItem(LPMEASUREITEMSTRUCT measure) override;

    void ToggleCheck(int index); // of a check combo's item

    CZynComboBox* m_pCombo = nullptr;

protected:
    void PreSubclassWindow() override;
    LRESULT WindowProc(UINT message, WPARAM wParam, LPARAM lParam) override;

    afx_msg BOOL OnEraseBkgnd(CDC* dc);
    afx_msg void OnPaint();
    afx_msg void OnNcPaint();
    afx_msg void OnWindowPosChanging(WINDOWPOS* pos);
    afx_msg void OnHScroll(UINT sbCode, UINT pos, CScrollBar* scrollBar);
    afx_msg void OnLButtonDown(UINT flags, CPoint point);
    afx_msg void OnLButtonDblClk(UINT flags, CPoint point);
    afx_msg void OnLButtonUp(UINT flags, CPoint point);
    afx_msg void OnContextMenu(CWnd* window, CPoint point);
    afx_msg LRESULT OnPrintClient(WPARAM wParam, LPARAM lParam);
    DECLARE_MESSAGE_MAP()

private:
    class ScrollBars : public CZynNcScrollBars
    {
    public:
        explicit ScrollBars(CZynDropDownListBox& list) : CZynNcScrollBars(&list), m_List(list) {}
        LRESULT OwnerWindowProc(UINT message, WPARAM wParam, LPARAM lParam) override;
        BOOL IsEnabled() override;
        BOOL OnThumbTrack(int bar, int pos) override;
        BOOL OnFillScrollBarArea(CDC* dc, CRect rect, BOOL horz, COLORREF* thumb) override;

    private:
        CZynDropDownListBox& m_List;
    };

    BOOL IsOwnerDraw() const { return (GetStyle() & (LBS_OWNERDRAWFIXED | LBS_OWNERDRAWVARIABLE)) != 0; }
    BOOL IsThemedAndEmpty() const;
    BOOL DrawsPlainItems() const;
    void PaintItems(CDC* dc);
    void FillBackground(CDC* dc, CRect rect);
    int ItemFromPoint(CPoint point) const; // -1: none

    ScrollBars m_ScrollBars;
};
