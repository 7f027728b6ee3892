#pragma once
// A note as a control. Its window's text is the body; what doesn't fit shows in a tip over the sign in its corner. It
// tells its owner of clicks on links (ZYLM_INFOBOX_LINK_CLICKED).

#include "controls/ZynInfoBoxImpl.h"
#include "controls/ZynStatic.h"

class CZynInfoBoxCtrl : public CZynStatic
{
    DECLARE_DYNCREATE(CZynInfoBoxCtrl)

public:
    CZynInfoBoxCtrl() : m_Box(this) {}

    void SetCaption(const CString& caption, HICON icon = nullptr); // the icon is the caller's
    // In place of the window's text, where that is only the first part. Setting the window's text ends it.
    void SetFullText(const CString& text);

    void OnDraw(CDC* dc) override;
    BOOL IsCustomDrawn() override { return TRUE; }

    CZynInfoBoxImpl m_Box;

protected:
    void PreSubclassWindow() override;
    BOOL PreTranslateMessage(MSG* msg) override;

    afx_msg void OnDestroy();
    afx_msg BOOL OnSetCursor(CWnd* window, UINT hitTest, UINT message);
    afx_msg void OnLButtonDown(UINT flags, CPoint point);
    afx_msg void OnLButtonUp(UINT flags, CPoint point);
    afx_msg void OnSetFocus(CWnd* oldWnd);
    afx_msg void OnKillFocus(CWnd* newWnd);
    afx_msg LRESULT OnUpdateToolTips(WPARAM wParam, LPARAM lParam);
    afx_msg BOOL OnToolTipText(UINT id, NMHDR* nmhdr, LRESULT* result);
    afx_msg LRESULT OnSetText(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnGetText(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnGetTextLength(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnDpiChanged(WPARAM wParam, LPARAM lParam);
    DECLARE_MESSAGE_MAP()

private:
    BOOL NotifyLink();
    void ShowFocus(BOOL focused);

    CString m_strCaption;
    HICON m_hIcon = nullptr;
    CString m_strFullText;
    CRect m_rectToolTip = CRect(0, 0, 0, 0);
};
