/*
 * Holds the scroll state of a dialog and the calls with which derived dialogs drive it. Content is
 * either measured by the virtual GetContentSize or handed over through SetContentSize, after which
 * UpdateScrollBars brings range and position into line.
 */
#pragma once
// A dialog that may be smaller than what stands on it: its template has scroll bars, and the control that gets the
// focus comes into view.

#include "controls/ZynNcScrollBars.h"
#include "dialogs/ZynDialog.h"

class CZynScrollDialog : public CZynDialog
{
    DECLARE_DYNAMIC(CZynScrollDialog)

public:
    explicit CZynScrollDialog(UINT idTemplate, CWnd* parentWnd = nullptr)
        : CZynDialog(idTemplate, parentWnd), m_ScrollBars(*this)
    {
    }

    void GetScrollOffset(CPoint& point) override { point = m_ptScroll; }
    BOOL PreTranslateMessage(MSG* msg) override;
    BOOL RestorePlacement(const WINDOWPLACEMENT* placement) override;

    // FALSE keeps Tab, arrow and mnemonic keys from scrolling.
    BOOL m_bScrollToFocus = TRUE;

protected:
    virtual void GetContentSize(CSize& size);
    void SetContentSize(CSize size); // for dialogs that lay themselves out
    void UpdateScrollBars();
    void ScrollTo(CPoint point);

    BOOL OnInitDialog() override;
    LRESULT WindowProc(UINT message, WPARAM wParam, LPARAM lParam) override;
    afx_msg void OnSize(UINT type, int cx, int cy);
    afx_msg void OnHScroll(UINT sbCode, UINT pos, CScrollBar* scrollBar);
    afx_msg void OnVScroll(UINT sbCode, UINT pos, CScrollBar* scrollBar);
    afx_msg BOOL OnMouseWheel(UINT flags, short zDelta, CPoint point);
    afx_msg LRESULT OnScrollOnChangeFocus(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnDpiChanged(WPARAM wParam, LPARAM lParam);
    DECLARE_MESSAGE_MAP()

private:
    class ScrollBars : public CZynNcScrollBars
    {
    public:
        explicit ScrollBars(CZynScrollDialog& dialog) : CZynNcScrollBars(&dialog), m_dialog(dialog) {}
        // Goes straight to CDialog. The dialog's own WindowProc would lead back into the scroll
        // bars.
        LRESULT OwnerWindowProc(UINT message, WPARAM wParam, LPARAM lParam) override
        {
            return m_dialog.CDialog::WindowProc(message, wParam, lParam);
        }
        BOOL OnFillScrollBarArea(CDC* dc, CRect rect, BOOL horz, COLORREF* thumb) override;

    private:
        CZynScrollDialog& m_dialog;
    };

    void FitIntoScreen();
    int GetStep(UINT code, int pos, int now, int range) const;

    ScrollBars m_ScrollBars;
    // Content less client area, not below zero; m_ptScroll is kept between zero and this.
    CSize m_sizeRange = CSize(0, 0); // what doesn't fit
    CPoint m_ptScroll = CPoint(0, 0);
    // Zero until it is measured or set; resizing leaves the bars alone until then.
    CSize m_sizeContent = CSize(0, 0);
};
