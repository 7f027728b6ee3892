#pragma once
// A view made of a dialog's controls, in the theme's look.

#include "core/ZynDialogHost.h"
#include "core/ZynGestures.h"

class CZynFormView : public CFormView, public CZynDialogHost, public CZynGestureHandler
{
    DECLARE_DYNAMIC(CZynFormView)

public:
    CZynDialogSupport* GetDialogSupport() override { return nullptr; }
    CFont* GetHostFont(int nKind, const CString& strFace) override { return nullptr; }

    void SetThemedLook(BOOL bOn = TRUE); // background and texts as the theme has them
    BOOL IsThemedLook() const { return m_bThemedLook; }

    BOOL PreTranslateMessage(MSG* pMsg) override;
    void OnInitialUpdate() override;
    BOOL OnGesturePan(const CPoint& ptFrom, const CPoint& ptTo, CSize& sizeOverPan) override;

    BOOL m_bScrollToFocus = TRUE; // keys that move the focus bring its control into view
    BOOL m_bBufferedErase = FALSE;

protected:
    explicit CZynFormView(LPCTSTR lpszTemplateName) : CFormView(lpszTemplateName) {}
    explicit CZynFormView(UINT nIDTemplate) : CFormView(nIDTemplate) {}

    virtual void OnLayout() {} // after each change of size

    afx_msg HBRUSH OnCtlColor(CDC* pDC, CWnd* pWnd, UINT nCtlColor);
    afx_msg BOOL OnEraseBkgnd(CDC* pDC);
    afx_msg void OnSize(UINT nType, int cx, int cy);
    afx_msg LRESULT OnScrollOnChangeFocus(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnChangeVisualManager(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnDpiChangedBefore(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnDpiChangedAfter(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnGesture(WPARAM wParam, LPARAM lParam);
    DECLARE_MESSAGE_MAP()

private:
    BOOL m_bThemedLook = FALSE;
    BOOL m_bInitialized = FALSE;
    BOOL m_bInSize = FALSE;
    CPoint m_ptSavedScroll{0, 0};
};
