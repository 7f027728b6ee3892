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

    CZynAutoHideButton* AddAutoHideButton(CZynDockingControlBar* pane, DWORD alignment);
    // The strip is gone with its last button. FALSE: the pane has none here.
    BOOL RemoveAutoHideButton(CZynDockingControlBar* pane);
    BOOL ShowAutoHideButton(CZynDockingControlBar* pane, BOOL show);
    void RemoveAllButtons();
    void UpdateVisibility(); // it shows while one of its buttons does

    const CObList& GetButtons() const { return m_lstButtons; } // CZynAutoHideButton, owned
    int GetVisibleButtonCount() const;
    CZynAutoHideButton* FindButton(const CZynDockingControlBar* pane) const;
    CZynAutoHideButton* ButtonFromPoint(CPoint point, int& index) const; // in the client area; -1: none
    CZynAutoHideButton* GetButtonByIndex(int index) const;               // 1 is the first
    CZynDockingControlBar* GetFirstPane() const;
    void SetButtonsAlignment(DWORD alignment);

    CSize CalcSize(BOOL vertical) override;
    CSize CalcFixedLayout(BOOL stretch, BOOL horz) override;
    void DoPaint(CDC* dc) override;
    void SetGroupFlag(BOOL active) override;
    BOOL ShowDockingContextMenu(CPoint) override { return FALSE; }
    BOOL AllowShowOnBarMenu() const override { return FALSE; }

    BOOL OnSetAccData(long val) override;
    LONG GetAccChildCount() override;
    HRESULT get_accRole(VARIANT child, VARIANT* role) override;
    HRESULT get_accState(VARIANT child, VARIANT* state) override;
    HRESULT HitTestAccChild(CPoint point, VARIANT* child) override;

    static inline UINT m_nHoverDelay = 400;                 // milliseconds until a pane slides out
    static inline CRuntimeClass* m_pToolBarClass = nullptr; // null: CZynAutoHideToolBar
    static inline CRuntimeClass* m_pButtonClass = nullptr;  // null: CZynAutoHideButton

protected:
    afx_msg void OnMouseMove(UINT flags, CPoint point);
    afx_msg LRESULT OnMouseLeave(WPARAM wParam, LPARAM lParam);
    afx_msg void OnLButtonDown(UINT flags, CPoint point);
    afx_msg void OnTimer(UINT_PTR idEvent);
    afx_msg void OnNcDestroy();
    afx_msg LRESULT OnChangeVisualManager(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnDpiChangedAfterParent(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnPostedRedraw(WPARAM wParam, LPARAM lParam);
    DECLARE_MESSAGE_MAP()

private:
    void KillHoverTimer();
    void SetHotButton(CZynAutoHideButton* button);
    BOOL IsShowOnClick() const;

    CObList m_lstButtons;
    CZynAutoHideButton* m_pHotButton = nullptr;
    BOOL m_bShowPending = FALSE;
    UINT_PTR m_nHoverTimer = 0;
    BOOL m_bRecalcSizes = FALSE; // the theme has changed
    BOOL m_bTrackingLeave = FALSE;
};
