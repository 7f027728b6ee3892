#pragma once
// The list of months that opens over a calendar's caption as long as the mouse button is held; released on a month, the
// calendar shows it there.

#include <memory>

#include "platform/platform.h"

class CZynCalendar;
class CZynDropShadowWnd;

class CZynMonthPickerWnd : public CMiniFrameWnd
{
    DECLARE_DYNAMIC(CZynMonthPickerWnd)

public:
    CZynMonthPickerWnd(CZynCalendar* calendar, int panel);
    ~CZynMonthPickerWnd() override;

    using CMiniFrameWnd::Create;
    virtual BOOL Create(int x, int y); // on the screen: where its middle comes to lie

protected:
    BOOL PreTranslateMessage(MSG* msg) override;

    afx_msg int OnCreate(LPCREATESTRUCT createStruct);
    afx_msg void OnPaint();
    afx_msg BOOL OnEraseBkgnd(CDC* dc) { return TRUE; }
    afx_msg void OnMouseMove(UINT flags, CPoint point);
    afx_msg void OnLButtonUp(UINT flags, CPoint point);
    afx_msg void OnTimer(UINT_PTR idEvent);
    afx_msg void OnCancelMode();
    afx_msg int OnMouseActivate(CWnd* desktopWnd, UINT hitTest, UINT message);
    afx_msg void OnSize(UINT type, int cx, int cy);
    afx_msg void OnNcDestroy();
    afx_msg LRESULT OnGetBorderColor(WPARAM wParam, LPARAM lParam);
    DECLARE_MESSAGE_MAP()

private:
    BOOL IsRowEnabled(int row) const;
    void Scroll(int months);
    void Close();

    CZynCalendar* m_pCalendar;
    int m_nPanel;
    int m_nTopMonth;
    int m_nRowHeight = 1;
    int m_nSelectedRow;
    CString m_strMonths[12];
    std::unique_ptr<CZynDropShadowWnd> m_pShadowWnd;
};
