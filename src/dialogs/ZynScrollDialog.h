#pragma once
// A dialog that may be smaller than what stands on it: its template has scroll bars, and the control that gets the
// focus comes into view.

#include "controls/ZynNcScrollBars.h"
#include "dialogs/ZynDialog.h"

class CZynScrollDialog : public CZynDialog
{
    DECLARE_DYNAMIC(CZynScrollDialog)

public:
    explicit CZynScrollDialog(UINT nIDTemplate, CWnd* pParentWnd = nullptr)
        : CZynDialog(nIDTemplate, pParentWnd), m_ScrollBars(*this)
    {
    }

    void GetScrollOffset(CPoint& point) override { point = m_ptScroll; }
    BOOL PreTranslateMessage(MSG* pMsg) override;
    BOOL RestorePlacement(const WINDOWPLACEMENT* pPlacement) override;

    BOOL m_bScrollToFocus = TRUE;

protected:
    virtual void GetContentSize(CSize& size) { size = m_Support.GetDesignClientSize(); }
    void SetContentSize(CSize size); // for dialogs that lay themselves out
    void UpdateScrollBars();
    void ScrollTo(CPoint point);

    BOOL OnInitDialog() override;
    LRESULT WindowProc(UINT message, WPARAM wParam, LPARAM lParam) override;
    afx_msg void OnSize(UINT nType, int cx, int cy);
    afx_msg void OnHScroll(UINT nSBCode, UINT nPos, CScrollBar* pScrollBar);
    afx_msg void OnVScroll(UINT nSBCode, UINT nPos, CScrollBar* pScrollBar);
    afx_msg BOOL OnMouseWheel(UINT nFlags, short zDelta, CPoint point);
    afx_msg LRESULT OnScrollOnChangeFocus(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnDpiChanged(WPARAM wParam, LPARAM lParam);
    DECLARE_MESSAGE_MAP()

private:
    class ScrollBars : public CZynNcScrollBars
    {
    public:
        explicit ScrollBars(CZynScrollDialog& dialog) : CZynNcScrollBars(&dialog), m_dialog(dialog) {}
        LRESULT OwnerWindowProc(UINT message, WPARAM wParam, LPARAM lParam) override
        {
            return m_dialog.CDialog::WindowProc(message, wParam, lParam);
        }
        BOOL OnFillScrollBarArea(CDC* pDC, CRect rect, BOOL bHorz, COLORREF* pclrThumb) override;

    private:
        CZynScrollDialog& m_dialog;
    };

    int GetStep(UINT nCode, int nPos, int nNow, int nRange) const;

    ScrollBars m_ScrollBars;
    CSize m_sizeRange = CSize(0, 0); // what doesn't fit
    CPoint m_ptScroll = CPoint(0, 0);
    CSize m_sizeContent = CSize(0, 0);
};
