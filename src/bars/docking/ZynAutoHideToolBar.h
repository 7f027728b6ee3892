#pragma once
// Holds the buttons of auto-hidden panes at an edge of the frame. Pointing at a button slides its pane out.

#include "bars/ZynControlBar.h"

class CZynAutoHideButton;
class CZynDockingControlBar;

class CZynAutoHideToolBar : public CZynControlBar
{
    DECLARE_DYNCREATE(CZynAutoHideToolBar)

public:
    CZynAutoHideToolBar() = default;
    ~CZynAutoHideToolBar() override;

    CZynAutoHideButton* AddAutoHideButton(CZynDockingControlBar* pPane, DWORD dwAlignment);
    // The strip is gone with its last button. FALSE: the pane has none here.
    BOOL RemoveAutoHideButton(CZynDockingControlBar* pPane);
    BOOL ShowAutoHideButton(CZynDockingControlBar* pPane, BOOL bShow);
    void RemoveAllButtons();
    void UpdateVisibility(); // it shows while one of its buttons does

    const CObList& GetButtons() const { return m_lstButtons; } // CZynAutoHideButton, owned
    int GetVisibleButtonCount() const;
    CZynAutoHideButton* FindButton(const CZynDockingControlBar* pPane) const;
    CZynAutoHideButton* ButtonFromPoint(CPoint point, int& nIndex) const; // in the client area; -1: none
    CZynAutoHideButton* GetButtonByIndex(int nIndex) const;               // 1 is the first
    CZynDockingControlBar* GetFirstPane() const;
    void SetButtonsAlignment(DWORD dwAlignment);
    void SetCurrentButton(CZynAutoHideButton* pButton) { m_pCurrentButton = pButton; }

    CSize CalcSize(BOOL bVertical) override;
    CSize CalcFixedLayout(BOOL bStretch, BOOL bHorz) override;
    void DoPaint(CDC* pDC) override;
    void SetGroupFlag(BOOL bActive) override;
    BOOL ShowDockingContextMenu(CPoint) override { return FALSE; }
    BOOL AllowShowOnBarMenu() const override { return FALSE; }

    BOOL OnSetAccData(long lVal) override;
    HRESULT get_accChildCount(LONG* pCount) override;
    HRESULT get_accRole(VARIANT child, VARIANT* pRole) override;
    HRESULT get_accState(VARIANT child, VARIANT* pState) override;
    HRESULT accHitTest(LONG x, LONG y, VARIANT* pChild) override;

    static inline UINT m_nHoverDelay = 400;                 // milliseconds until a pane slides out
    static inline CRuntimeClass* m_pToolBarClass = nullptr; // null: CZynAutoHideToolBar
    static inline CRuntimeClass* m_pButtonClass = nullptr;  // null: CZynAutoHideButton

protected:
    afx_msg void OnMouseMove(UINT nFlags, CPoint point);
    afx_msg LRESULT OnMouseLeave(WPARAM wParam, LPARAM lParam);
    afx_msg void OnLButtonDown(UINT nFlags, CPoint point);
    afx_msg void OnTimer(UINT_PTR nIDEvent);
    afx_msg void OnNcDestroy();
    afx_msg LRESULT OnChangeVisualManager(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnDpiChangedAfterParent(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnPostedRedraw(WPARAM wParam, LPARAM lParam);
    DECLARE_MESSAGE_MAP()

private:
    void KillHoverTimer();
    void SetHotButton(CZynAutoHideButton* pButton);
    BOOL IsShowOnClick() const;

    CObList m_lstButtons;
    CZynAutoHideButton* m_pCurrentButton = nullptr;
    CZynAutoHideButton* m_pHotButton = nullptr;
    BOOL m_bShowPending = FALSE;
    UINT_PTR m_nHoverTimer = 0;
    BOOL m_bRecalcSizes = FALSE; // the theme has changed
    BOOL m_bTrackingLeave = FALSE;
};
