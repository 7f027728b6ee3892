#pragma once
#include <array>

#include "bars/ZynCaptionButton.h"
#include "bars/ZynControlBar.h"

class CZynAutoHideButton;
class CZynAutoHideToolBar;
class CZynBarContainerManager;
class CZynSlider;

// How a pane stands among the tabs of others (style of its tabs).
enum CZynTabbedPaneStyle : DWORD {
    ZYN_TABS_REGULAR = 0x20,
    ZYN_TABS_OUTLOOK = 0x40,
};

// A pane with a caption, whose window fills it: docked at an edge of the frame, beside other panes or with them in
// tabs, floating, as a document, or hidden at the edge until the mouse points at its button.
class CZynDockingControlBar : public CZynControlBar
{
    DECLARE_SERIAL(CZynDockingControlBar)

public:
    CZynDockingControlBar();
    ~CZynDockingControlBar() override;

    using CZynControlBar::Create;
    using CZynControlBar::CreateEx;
    virtual BOOL CreateWithSize(LPCTSTR caption, CWnd* parentWnd, int cx, int cy, BOOL hasGripper, UINT id, DWORD style,
                                DWORD tabbedStyle = ZYN_TABS_REGULAR, DWORD options = ZYN_BAR_ALL);
    virtual BOOL Create(LPCTSTR caption, CWnd* parentWnd, const RECT& rect, BOOL hasGripper, UINT id, DWORD style,
                        DWORD tabbedStyle = ZYN_TABS_REGULAR, DWORD options = ZYN_BAR_ALL,
                        CCreateContext* context = nullptr);
    virtual BOOL CreateEx(DWORD exStyle, LPCTSTR caption, CWnd* parentWnd, const RECT& rect, BOOL hasGripper, UINT id,
                          DWORD style, DWORD tabbedStyle = ZYN_TABS_REGULAR, DWORD options = ZYN_BAR_ALL,
                          CCreateContext* context = nullptr);

    // --- Caption, buttons and content

    virtual void GetTabArea(CRect& topRect, CRect& bottomRect) const; // on the screen
    enum CaptionState { CaptionInactive, CaptionActive, CaptionAsIs };
    virtual COLORREF GetCaptionVisualState(int state) const; // the border's colour; -1 none
    virtual int HitTest(CPoint point, BOOL detectCaption = FALSE) const;
    virtual void GetTabCaption(CString& label, CString& toolTip, HICON& icon, BOOL& destroyIcon);
    virtual void GetWindowTextEx(CString& text, int reason) const;
    virtual void GetPaneClientRect(CRect& rect) const;
    virtual BOOL AdjustPaneLayout();
    virtual void OnPressButton(UINT hit) {}
    virtual BOOL IsCaptionButtonShown(UINT hit, BOOL& enabled) const { return TRUE; }
    virtual void FillBackground(CDC* dc, CRect rect);
    virtual void DrawCaption(CDC* dc, CRect captionRect);
    virtual CZynCaptionButton* HitTestCaptionButton(CPoint point); // on the screen; makes it hot
    virtual void ReleaseCaptionButton();
    virtual void SetCaptionButtons();
    virtual void UpdateScrollBars() {}
    virtual BOOL CanScrollHorizontally(BOOL left) const { return FALSE; }
    virtual BOOL CanScrollVertically(BOOL up) const { return FALSE; }
    // The high byte tells how to scroll up and down, the low one left and right, as SB_ codes; 0xFF not at all.
    virtual void ScrollContent(WORD code) {}
    virtual CSize GetScrollOffset() const { return CSize(0, 0); }
    BOOL IsActive() const { return m_bActive; }
    BOOL HasGripper() const { return m_bHasGripper; }
    int GetGripperHeight() const { return m_nCaptionHeight; } // also while somebody else shows its caption
    void SetFocusChild(CWnd* window);                         // fills the pane
    void SetTabLabel(LPCTSTR label, BOOL setWindowText = FALSE);
    CString GetTabLabel() const { return m_strTabLabel; }

    // --- Docking, floating, tabs

    virtual BOOL CanBeDockedAsTab() const { return TRUE; }
    enum SmartHit { SmartHitNone = 0, SmartHitSide = 2, SmartHitTab = 3 };
    virtual int SmartDockingHitTest(CPoint point, int sensitivity);
    // Answers this pane, or the tabbed pane when the tab could not be added; null when nothing has moved.
    virtual CZynDockingControlBar* AttachToTabWnd(CZynDockingControlBar* target, int method, BOOL activate = TRUE,
                                                  CZynDockingControlBar** tabbedBar = nullptr);
    virtual CZynDockingControlBar* CreateTabbedControlBar();
    virtual BOOL DockToControlBar(CZynDockingControlBar* target, DWORD alignment, LPCRECT rect = nullptr);
    virtual BOOL DockContainer(CZynBarContainerManager& manager, DWORD alignment, int method);
    virtual void OnAfterDockDefault() { OnAfterDock(nullptr, nullptr, ZYN_DOCK_UNKNOWN); }
    virtual BOOL DockToRecentPosDefault() { return PerformDock(nullptr, nullptr, ZYN_DOCK_RECENT_PANE); }
    virtual void CopyDockingState(CZynDockingControlBar* bar);
    virtual CZynMDIChildWnd* CreateTabbedDocumentFrame();
    virtual BOOL AllowsMDITabbing() const { return TRUE; }
    virtual void ActivateInTabWnd();
    void StoreRecentTabInfo(); // a tab remembers whom it belonged to
    virtual void FitToSliderRect(CZynSlider* slider);
    CZynSlider* GetDefaultSlider() const; // null once its window is gone
    HWND GetDefaultSliderWnd() const { return m_hwndDefaultSlider; }
    void SetDefaultSlider(HWND hwndSlider); // the old one lets the pane go
    static CZynSlider* CreateDefaultSlider(DWORD alignment, CWnd* dockSite, CRuntimeClass* sliderClass = nullptr);

    // --- Auto-hide

    virtual BOOL GetAutoHideValue() const { return m_bAutoHideAll; }
    virtual BOOL Slide(BOOL slideOut, BOOL useTimer = TRUE);
    virtual BOOL CancelAutoHideMode(CZynDockingControlBar* target = nullptr);
    virtual CZynAutoHideToolBar* SetAutoHideMode(BOOL mode, DWORD alignment, CZynAutoHideToolBar* toolBar = nullptr,
                                                 BOOL useTimer = TRUE);
    virtual BOOL IsAutoHideAllowedGlobally() const { return m_bAutoHideVisibility; }
    virtual BOOL IsAutoHideClosed() const { return !m_bSlidingIn; }
    enum SlideMode { SlideMove = 1, SlideStretch = 2 };
    virtual int GetSlideState() const { return m_nSlideMode; }
    virtual BOOL CheckAutoHideCondition();
    virtual BOOL CheckStopSlideCondition(BOOL slideOut);
    virtual void OnSlide(BOOL slideOut);
    void SetAutoHideButton(CZynAutoHideButton* button, CZynAutoHideToolBar* toolBar);
    CZynAutoHideButton* GetAutoHideButton() const { return m_pAutoHideButton; }
    CZynAutoHideToolBar* GetAutoHideToolBar() const { return m_pAutoHideToolBar; }
    void SetKeepSlidOut(BOOL keep) { m_bKeepSlidOut = keep; }
    BOOL IsKeptSlidOut() const { return m_bKeepSlidOut; }
    BOOL IsSliding() const { return m_bSliding; }
    BOOL IsSlidOut() const { return (GetStyle() & WS_VISIBLE) && !m_bSlidingIn; } // or on its way there
    void EnableAutoHideAll(BOOL enable = TRUE) { m_bAutoHideAll = enable; }
    void SetSlideMode(int mode) { m_nSlideMode = mode; }

    // --- As other bars do

    BOOL IsDocked() const override;
    BOOL HasDockingPlace() const override;
    BOOL IsResizable() const override { return TRUE; }
    BOOL IsVisible() const override;
    BOOL CanAcceptBar(CZynBaseControlBar* bar) const override;
    BOOL CanBeAttached() const override { return TRUE; }
    int GetCaptionHeight() const override;
    BOOL IsInMultiMiniFrame() const override;
    BOOL CanAutoHide() const override;
    BOOL IsAutoHideMode() const override { return m_bAutoHideMode; }
    BOOL IsDockingPane() const override { return TRUE; }
    void EnableGripper(BOOL enable) override;
    BOOL DockToFrameWindow(DWORD alignment, LPCRECT area = nullptr, DWORD flags = 1,
                           CZynBaseControlBar* relativeBar = nullptr, int relativeIndex = -1,
                           BOOL outerEdge = FALSE) override;
    void OnBeforeChangeParent(CWnd* newParent, BOOL delay = FALSE) override;
    void OnAfterChangeParent(CWnd* oldParent) override;
    void ShowControlBar(BOOL show, BOOL delay, BOOL activate) override;
    void UndockControlBar(BOOL delay = FALSE) override;
    void OnUpdateCmdUI(CFrameWnd* target, BOOL disableIfNoHndler) override;
    void OnAutoHideStateChanged(BOOL sizeChanged = FALSE) override;
    CSize CalcFixedLayout(BOOL stretch, BOOL horz) override;
    void DoNcPaint(CDC* dc) override;
    CZynBaseControlBar* FindDockTarget(BOOL& done) override;
    BOOL DockTargetHitTest(int sensitivity, CZynBaseControlBar*& target) override;
    BOOL CanChangeState(CRect rect, int method) override;
    void ToggleAutoHide() override;
    void OnPressCloseButton() override;
    void OnMDITabbedChange(BOOL tabbed) override;
    void StartDragAtCurrentPoint() override {}
    void DrawDragRect(const CRect& rect, const CRect& lastRect) override;
    void OnAfterDock(CZynBaseControlBar* target, LPCRECT rect, int method) override;
    BOOL PerformDock(CZynBaseControlBar* target, LPCRECT rect, int method) override;
    BOOL EnterDragMode(BOOL setStartPoint) override;
    void StoreRecentDockInfo() override;
    void Serialize(CArchive& ar) override;
    BOOL PreTranslateMessage(MSG* msg) override;

    CRuntimeClass* m_pTabbedBarClass = nullptr; // null: CZynTabbedControlBar
    int m_nDockPercent = 50;                    // of the container that it shares with other panes
    BOOL m_bExcludedFromLayout = FALSE;         // the container measures its panes without this one

    // --- What all panes share; an application sets it before it makes one

    static inline int m_nCaptionVertMargin = 2;
    static inline int m_nCaptionButtonMargin = 2;
    static inline BOOL m_bHideInapplicableButtons = TRUE; // they are greyed otherwise
    static inline BOOL m_bCaptionMenuButton = FALSE;      // a button for the docking menu; by theme
    static inline UINT m_nScrollRepeatInterval = 50;
    static inline UINT m_nAutoHideCheckInterval = 700;
    static inline UINT m_nSlideInterval = 1;
    static inline int m_nSlideSteps = 12;
    static inline BOOL m_bNoSlideAnimation = FALSE;
    static inline int m_nDefaultSlideMode = SlideMove;
    static inline BOOL m_bAutoHideVisibility = FALSE; // panes answer for their buttons; while bars are laid out
    static inline BOOL m_bFloatAtWindowSize = TRUE;   // a pane dragged out keeps its size
    static inline BOOL m_bRestoreSliderSize = FALSE;

protected:
    afx_msg int OnCreate(LPCREATESTRUCT createStruct);
    afx_msg void OnDestroy();
    afx_msg void OnClose();
    afx_msg void OnNcCalcSize(BOOL calcValidRects, NCCALCSIZE_PARAMS* lpncsp);
    afx_msg void OnNcPaint();
    afx_msg LRESULT OnNcHitTest(CPoint point);
    afx_msg void OnNcMouseMove(UINT hitTest, CPoint point);
    afx_msg void OnNcLButtonDown(UINT hitTest, CPoint point);
    afx_msg void OnLButtonDown(UINT flags, CPoint point);
    afx_msg void OnLButtonUp(UINT flags, CPoint point);
    afx_msg void OnLButtonDblClk(UINT flags, CPoint point);
    afx_msg void OnMouseMove(UINT flags, CPoint point);
    afx_msg void OnRButtonDown(UINT flags, CPoint point);
    afx_msg void OnCancelMode();
    afx_msg void OnTimer(UINT_PTR idEvent);
    afx_msg void OnContextMenu(CWnd* window, CPoint point);
    afx_msg void OnSetFocus(CWnd* oldWnd);
    afx_msg void OnSize(UINT type, int cx, int cy);
    afx_msg BOOL OnMouseWheel(UINT flags, short zDelta, CPoint pt);
    afx_msg void OnSettingChange(UINT flags, LPCTSTR section);
    afx_msg LRESULT OnSetText(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnDpiChangedAfterParent(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnUpdateToolTips(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnChangeVisualManager(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnRedrawFrame(WPARAM wParam, LPARAM lParam);
    afx_msg BOOL OnNeedTipText(UINT id, NMHDR* nmhdr, LRESULT* result);
    DECLARE_MESSAGE_MAP()

    CObArray m_arrButtons; // CZynCaptionButton, owned
    BOOL m_bHasGripper = FALSE;
    CWnd* m_pFocusChild = nullptr;

private:
    enum Timer : UINT_PTR { TimerSlideIn = 1, TimerSlideOut = 2, TimerCheckAutoHide = 3, TimerScroll = 6 };
    enum ScrollButton { ScrollUp, ScrollDown, ScrollLeft, ScrollRight };

    int CalcCaptionHeight() const;
    void FollowResolution(UINT old, UINT dpi);
    void PlaceFocusChild();
    COLORREF GetBorderColor() const; // -1: there is none
    void RefreshFrame(UINT flags = 0);
    void DrawBorder(CDC* dc, CRect rect, COLORREF borderColor) const;
    CRect GetWindowBox() const; // the window's rectangle in its own coordinates
    CRect GetCaptionRect() const;
    CPoint ScreenToWindow(CPoint point) const;
    void LayoutCaptionButtons(const CRect& captionRect);
    void LayoutScrollButtons(const CRect& rect);
    void TakeScrollButtons(CRect& rect) const;
    UINT ScrollButtonsState() const;
    void UpdateToolTipRects();
    CZynCaptionButton* FindCaptionButton(UINT hit) const; // scroll buttons too
    CZynCaptionButton* CaptionButtonFromPoint(CPoint point) const;
    void RedrawCaptionButton(CZynCaptionButton* button);
    void OnClickCaptionButton(CZynCaptionButton* button);
    void OnClickPin();
    void ScrollByButton(UINT hit, BOOL toEnd);
    void ApplyScrolling(WORD code);
    CZynDockingControlBar* GetTabOwner() const; // the pane that holds this one's tab, or the pane itself
    void DragImmediately(UINT flags, CPoint point);
    BOOL DockToRecentPlace(LPCRECT rect);
    CFrameWnd* GetDockFrame() const;
    struct SlideAxis;
    SlideAxis GetSlideAxis() const;
    void PrepareSlideOut(CZynSlider* slider);
    void PlaceSliding(const CRect& rect, const CRect& sliderRect); // in the frame
    BOOL IsAutoHideButtonVisible() const;
    void ShowAutoHidden(BOOL show, BOOL delay, BOOL activate);
    void StopTimer(UINT_PTR& timer);

    std::array<CZynPaneScrollButton, 4> m_scrollButtons;
    BOOL m_bCaptionDrag = FALSE;
    BOOL m_bEntered = FALSE; // the mouse has been inside since the button went down
    BOOL m_bPrepareToFloat = FALSE;
    int m_nCaptionHeight = 0;
    int m_nCaptionOffset = 0;
    BOOL m_bActive = FALSE;
    CRect m_rectPartialPaint{0, 0, 0, 0};
    CRect m_rectCreated{0, 0, 0, 0};
    HWND m_hwndDefaultSlider = nullptr;
    UINT m_nHotButton = 0;
    UINT m_nPressedButton = 0;
    BOOL m_bButtonCapture = FALSE;
    CToolTipCtrl* m_pToolTip = nullptr;
    CString m_strTabLabel;

    UINT m_nDpi = 0; // that its sizes are for

    BOOL m_bAutoHideAll = TRUE;
    BOOL m_bAutoHideMode = FALSE;
    UINT_PTR m_nCheckTimer = 0;
    UINT_PTR m_nSlideTimer = 0;
    int m_nSlideTicks = 0;
    int m_nSlideStep = 0;
    CRect m_rectSlidOut{0, 0, 0, 0};
    BOOL m_bSliding = FALSE;
    BOOL m_bKeepSlidOut = FALSE;
    BOOL m_bSlidingIn = FALSE;
    int m_nSlideMode;
    CZynAutoHideButton* m_pAutoHideButton = nullptr;
    CZynAutoHideToolBar* m_pAutoHideToolBar = nullptr;
};
