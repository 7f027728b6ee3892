/*
 * Joins a docking pane with a dialog host. Docking, caption and scroll buttons come from the base
 * pane, while fonts, size grip and the layout of controls are passed on to one support object that
 * knows the pane by pointer. Scrolling works through overrides that the base calls: it asks
 * whether the content can move in a direction when it places its buttons, and has the scroll bars
 * updated when its size changes.
 */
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
    // Declaring Create here would hide the base's overloads of that name, which is why they are
    // brought in first.
    virtual BOOL Create(LPCTSTR caption, CWnd* parentWnd, BOOL hasGripper, LPCTSTR docTemplate, DWORD style, UINT id,
                        DWORD tabbedStyle = ZYN_TABS_REGULAR, DWORD options = ZYN_BAR_ALL);
    // Packs the number into a string pointer and calls the virtual overload, so a class that
    // overrides that one is reached from here too.
    BOOL Create(LPCTSTR caption, CWnd* parentWnd, BOOL hasGripper, UINT idTemplate, DWORD style, UINT id,
                DWORD tabbedStyle = ZYN_TABS_REGULAR, DWORD options = ZYN_BAR_ALL)
    {
        return Create(caption, parentWnd, hasGripper, MAKEINTRESOURCEW(idTemplate), style, id, tabbedStyle, options);
    }

    void SetThemedLook(BOOL on = TRUE, const CList<int, int>* excludedIds = nullptr);
    void EnableScrolling(BOOL enable = TRUE) { m_bScrolling = enable; } // before it is made
    void EnableControlsLayout(BOOL enable = TRUE, CRuntimeClass* layoutClass = nullptr)
    {
        m_Support.EnableControlsLayout(enable, layoutClass, FALSE);
    }
    CSize GetContentSize() const { return m_sizeContent; }
    CSize GetScrollRange() const { return m_sizeScrollRange; }
    virtual void ScrollBy(int dx, int dy);
    virtual void UpdateSizeGrip() { m_Support.UpdateSizeGrip(); }

    CZynDialogSupport* GetDialogSupport() override { return &m_Support; }
    CFont* GetHostFont(int kind, const CString& face) override { return m_Support.GetDerivedFont(kind, face); }

    BOOL PreTranslateMessage(MSG* msg) override;
    BOOL AdjustPaneLayout() override;
    void AdjustLayoutRect(CRect& rect) override;
    // The base also calls this while it paints the frame, with the box of the whole window, so the
    // rectangle is not always the client area.
    void FillBackground(CDC* dc, CRect rect) override;
    void DoPaint(CDC* dc) override { OnEraseBkgnd(dc); } // labels rely on a fresh ground, with or without an erase
    // Called by the base's OnSize between two readings of which buttons are shown; a change made
    // here therefore leads to a new frame.
    void UpdateScrollBars() override;
    // Decides, with the vertical one, which scroll buttons the base shows; the base asks only
    // where the pane has room for three buttons each way.
    BOOL CanScrollHorizontally(BOOL left) const override;
    BOOL CanScrollVertically(BOOL up) const override;
    void ScrollContent(WORD scrollCode) override;
    CSize GetScrollOffset() const override { return m_sizeScroll; }
    BOOL OnGesturePan(const CPoint& fromPoint, const CPoint& toPoint, CSize& overPanSize) override;

protected:
    virtual BOOL OnInitDialog() { return TRUE; }
    LRESULT WindowProc(UINT message, WPARAM wParam, LPARAM lParam) override;
    BOOL OnCommand(WPARAM wParam, LPARAM lParam) override;

    afx_msg int OnCreate(LPCREATESTRUCT createStruct);
    afx_msg LRESULT OnInitDialogMessage(WPARAM wParam, LPARAM lParam);
    afx_msg void OnSize(UINT type, int cx, int cy);
    afx_msg BOOL OnEraseBkgnd(CDC* dc);
    afx_msg HBRUSH OnCtlColor(CDC* dc, CWnd* window, UINT ctlColor);
    afx_msg void OnWindowPosChanging(WINDOWPOS* lpwndpos);
    afx_msg void OnLButtonDown(UINT flags, CPoint point);
    afx_msg void OnLButtonDblClk(UINT flags, CPoint point);
    afx_msg LRESULT OnDpiChangedBeforeParent(WPARAM wParam, LPARAM lParam);
    DECLARE_MESSAGE_MAP()

    CZynDialogSupport m_Support;

private:
    BOOL IsOnCaption(CPoint point, BOOL scrollButtonsOnly) const;
    int GetScrollButtonSize() const;
    UINT GetScrollDirections() const;
    void RefreshFrame();
    void ScaleContent();
    void ScrollToFocus();
    BOOL EraseThemed(CDC* dc, const CRect& rect);

    CString m_strTemplate;
    BOOL m_bScrolling = TRUE;
    BOOL m_bInUpdate = FALSE;
    CSize m_sizeContent = CSize(0, 0);
    CSize m_sizeMade = CSize(0, 0); // the content's at first, and at which resolution
    UINT m_nMadeDpi = 0;
    CSize m_sizeScroll = CSize(0, 0);      // how far it has scrolled
    CSize m_sizeScrollRange = CSize(0, 0); // how far it can; 0 where everything has room
};
