#pragma once
// A docking pane that shows a dialog's controls. Where it is too small for them, they scroll.

#include "bars/ZynDockingControlBar.h"
#include "core/ZynDialogHost.h"
#include "dialogs/ZynDialogSupport.h"

class CZynDialogBar : public CZynDockingControlBar, public CZynDialogHost
{
    DECLARE_SERIAL(CZynDialogBar)

public:
    CZynDialogBar() : m_Support(this) {}

    using CZynDockingControlBar::Create;
    virtual BOOL Create(LPCTSTR lpszCaption, CWnd* pParentWnd, BOOL bHasGripper, LPCTSTR lpszTemplate, DWORD dwStyle,
                        UINT nID, DWORD dwTabbedStyle = ZYN_TABS_REGULAR, DWORD dwOptions = ZYN_BAR_ALL);
    BOOL Create(LPCTSTR lpszCaption, CWnd* pParentWnd, BOOL bHasGripper, UINT nIDTemplate, DWORD dwStyle, UINT nID,
                DWORD dwTabbedStyle = ZYN_TABS_REGULAR, DWORD dwOptions = ZYN_BAR_ALL)
    {
        return Create(lpszCaption, pParentWnd, bHasGripper, MAKEINTRESOURCEW(nIDTemplate), dwStyle, nID, dwTabbedStyle,
                      dwOptions);
    }

    void SetThemedLook(BOOL bOn = TRUE, const CList<int, int>* pExcludedIds = nullptr);
    void EnableScrolling(BOOL bEnable = TRUE) { m_bScrolling = bEnable; } // before it is made
    void EnableControlsLayout(BOOL bEnable = TRUE, CRuntimeClass* pLayoutClass = nullptr)
    {
        m_Support.EnableControlsLayout(bEnable, pLayoutClass, FALSE);
    }
    CSize GetContentSize() const { return m_sizeContent; }
    CSize GetScrollRange() const { return m_sizeScrollRange; }
    virtual void ScrollBy(int dx, int dy);
    virtual void UpdateSizeGrip() { m_Support.UpdateSizeGrip(); }

    CZynDialogSupport* GetDialogSupport() override { return &m_Support; }
    CFont* GetHostFont(int nKind, const CString& strFace) override { return m_Support.GetDerivedFont(nKind, strFace); }

    BOOL PreTranslateMessage(MSG* pMsg) override;
    BOOL AdjustPaneLayout() override;
    void FillBackground(CDC* pDC, CRect rect) override;
    void DoPaint(CDC* pDC) override { OnEraseBkgnd(pDC); } // labels rely on a fresh ground, with or without an erase
    void UpdateScrollBars() override;
    BOOL CanScrollHorizontally(BOOL bLeft) const override;
    BOOL CanScrollVertically(BOOL bUp) const override;
    void ScrollContent(WORD wCode) override;
    CSize GetScrollOffset() const override { return m_sizeScroll; }
    BOOL OnGesturePan(const CPoint& ptFrom, const CPoint& ptTo, CSize& sizeOverPan) override;

protected:
    virtual BOOL OnInitDialog() { return TRUE; }
    LRESULT WindowProc(UINT message, WPARAM wParam, LPARAM lParam) override;
    BOOL OnCommand(WPARAM wParam, LPARAM lParam) override;

    afx_msg int OnCreate(LPCREATESTRUCT lpCreateStruct);
    afx_msg LRESULT OnInitDialogMessage(WPARAM wParam, LPARAM lParam);
    afx_msg void OnSize(UINT nType, int cx, int cy);
    afx_msg BOOL OnEraseBkgnd(CDC* pDC);
    afx_msg HBRUSH OnCtlColor(CDC* pDC, CWnd* pWnd, UINT nCtlColor);
    afx_msg void OnWindowPosChanging(WINDOWPOS* lpwndpos);
    afx_msg void OnLButtonDown(UINT nFlags, CPoint point);
    afx_msg void OnLButtonDblClk(UINT nFlags, CPoint point);
    afx_msg LRESULT OnDpiChangedBeforeParent(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnDpiChangedAfterParent(WPARAM wParam, LPARAM lParam);
    DECLARE_MESSAGE_MAP()

    CZynDialogSupport m_Support;

private:
    BOOL IsOnCaption(CPoint point, BOOL bScrollButtonsOnly) const;
    int GetScrollButtonSize() const;
    UINT GetScrollDirections() const;
    void RefreshFrame();
    BOOL EraseThemed(CDC* pDC, const CRect& rect);

    CString m_strTemplate;
    BOOL m_bScrolling = TRUE;
    BOOL m_bInUpdate = FALSE;
    CSize m_sizeContent = CSize(0, 0);
    CSize m_sizeScroll = CSize(0, 0);      // how far it has scrolled
    CSize m_sizeScrollRange = CSize(0, 0); // how far it can; 0 where everything has room
};
