#pragma once
// The small frame in which a toolbar or a pane floats. It draws its own caption, follows the mouse, and docks its bar
// where it is dropped.

#include <memory>
#include <vector>

#include "bars/docking/ZynDragFrameImpl.h"
#include "platform/platform.h"

class CZynBaseControlBar;
class CZynCaptionButton;
class CZynControlBar;
class CZynDockingControlBar;
class CZynDockManager;
class CZynFrameShadow;
class CZynPopupMenu;
class CZynRecentDockInfo;
class CZynToolBar;

class CZynMiniFrameWnd : public CWnd
{
    DECLARE_SERIAL(CZynMiniFrameWnd)

public:
    // What a release of the mouse would do now.
    enum DockKind { DockNone, DockAtBar, DockAsTab };

    enum CaptionButtonFlags : DWORD {
        PinButton = 0x1,
        CloseButton = 0x2,
        AutoHideButton = 0x4,
        MaximizeButton = 0x8,
        MenuButton = 0x10,
    };
    // The hit codes of these buttons.
    enum CaptionHit : UINT {
        HitAutoHide = 8,
        HitPin = 9,
        HitClose = 20,
        HitMenu = 25,
        HitMaximize = 26,
        HitRestore = 27,
    };

    CZynMiniFrameWnd();
    ~CZynMiniFrameWnd() override;

    using CWnd::Create;
    using CWnd::CreateEx;
    virtual BOOL Create(LPCTSTR lpszTitle, DWORD dwStyle, const RECT& rect, CWnd* pParentWnd,
                        CCreateContext* pContext = nullptr);
    virtual BOOL CreateEx(DWORD dwExStyle, LPCTSTR lpszTitle, DWORD dwStyle, const RECT& rect, CWnd* pParentWnd,
                          CCreateContext* pContext = nullptr);

    // --- The hosted bar

    virtual void AddControlBar(CWnd* pBar);
    // Answers whether bars are left. The empty frame goes at once or soon after; or it hides and waits for the bar.
    virtual BOOL RemoveControlBar(CWnd* pBar, BOOL bDestroy = FALSE, BOOL bHideWhenEmpty = FALSE);
    virtual void ReplaceControlBar(CWnd* pOldBar, CWnd* pNewBar);
    virtual int GetControlBarCount() const;
    virtual int GetVisibleBarCount() const;
    virtual CWnd* GetControlBar() const;
    virtual CWnd* GetFirstVisibleBar() const;
    virtual CZynBaseControlBar* ControlBarFromPoint(CPoint point, int nSensitivity, BOOL bCheckVisible) const;
    virtual void OnShowControlBar(CWnd* pBar, BOOL bShow) {}
    virtual void RemoveNonValidBars();
    virtual void CheckGrippers() {}
    virtual void RefreshBarFrames() {}
    virtual BOOL ClearMaximizedBars() { return FALSE; }
    virtual CString GetCaptionText() const;
    virtual int GetDockingMode() const;
    CZynBaseControlBar* GetFirstBar() const;

    // --- Size, caption and border

    virtual int GetCaptionHeight() const { return m_nCaptionHeight; }
    virtual CRect GetBorderSize() const;  // the widths of the four sides
    virtual CRect GetCaptionRect() const; // in the window's coordinates
    virtual UINT HitTest(CPoint point, BOOL bDetectCaption) const;
    virtual void SizeToControlBar();
    virtual void RecalcLayout();
    virtual void AdjustLayout();
    virtual void MoveFrameBy(int dx, int dy);
    virtual BOOL UsesNativeFrame() const;
    virtual void RecalcCaptionHeight();
    virtual void ApplyMinTrackSize(CSize sizeMinBar, MINMAXINFO* pInfo) const;
    virtual BOOL UpdateFrameShadow(BOOL bShow);
    virtual void DrawBorders(CDC* pDC);
    virtual void DrawCaptionButtons(CDC* pDC);
    void UpdateShadowColor();
    CString GetDrawnCaptionText() const;

    void Maximize(); // over the monitor's work area
    void Restore();
    BOOL IsMaximized() const;

    virtual BOOL IsCursorInside() const;
    virtual BOOL IsCursorOutside() const; // never while it is pinned
    virtual void StartRollUpTimer();
    virtual void StopRollUpTimer();
    virtual void CheckRollState();
    BOOL IsPinned() const { return m_bPinned; }
    void SetPinned(BOOL bPinned) { m_bPinned = bPinned; }
    BOOL IsRolledUp() const { return m_bRolledUp; }

    // --- Caption buttons

    virtual void SetCaptionButtons(DWORD dwFlags); // CaptionButtonFlags
    virtual POSITION AddCaptionButton(UINT nHit);
    virtual void OnTrackCaptionButtons(CPoint point);
    virtual void StopCaptionButtonsTracking();
    virtual void OnPressCaptionButton(UINT nHit); // one that the frame itself has no use for
    DWORD GetCaptionButtons() const { return m_dwCaptionButtons; }
    CZynCaptionButton* FindCaptionButton(UINT nHit) const;
    CZynCaptionButton* CaptionButtonFromPoint(CPoint point) const;
    void RemoveAllCaptionButtons();
    void RepositionCaptionButtons();
    void RedrawCaptionButton(CZynCaptionButton* pButton);
    void UpdateTooltips(BOOL bForce);
    void UpdateTooltipRects();
    int GetCaptionButtonsWidth() const;
    BOOL IsCustomizeLocked() const;

    // --- Dragging and docking

    virtual void EnterDragMode(CWnd* pCaptureOwner = nullptr);
    virtual void OnCapture(BOOL bCaptured);
    virtual void StoreRecentFloatingState();
    virtual BOOL CanBeDockedTo(CZynBaseControlBar* pTarget) const;
    virtual BOOL CanBeAttached() const;
    virtual BOOL IsDockingPossible();
    virtual void CalcExpectedDockedRect(CPoint point, CRect& rect, BOOL& bTab, CWnd* pDragged,
                                        CZynDockingControlBar*& pTarget);
    // Docks the dragged bar where the mouse is. Answers the pane it went into, or the bar itself.
    virtual CZynDockingControlBar* DockControlBarOnDrop(BOOL& bDocked);
    virtual CZynDockingControlBar* DockAtCursor(BOOL& bDocked);
    // The dock manager's verdict on a drag. TRUE: it keeps floating.
    virtual BOOL DockFrameToTarget(int nKind, CZynBaseControlBar* pTarget, int nMethod);
    virtual void DockToRecentPos();
    virtual void ConvertToTabbedDocument();
    virtual void StoreRecentDockInfo(CWnd* pBar) {}
    virtual void StoreRecentContainer(CZynRecentDockInfo& info, CWnd* pBar) {}
    BOOL CanMoveWithCursor(); // the dock site may hold it back
    void CancelDrag();
    void SetDockingTimer(UINT nInterval);
    void KillDockingTimer();
    BOOL IsInDrag() const { return m_bInDrag; }
    void SkipNextMouseMove() { m_bSkipMouseMove = TRUE; }
    BOOL StartTearOff(CZynPopupMenu* pMenu); // FALSE: the user let it be

    virtual BOOL CanClose();
    virtual void CloseMiniFrame();

    // --- Saved state

    void Serialize(CArchive& ar) override;
    virtual void RestoreLoadedBars(CZynDockManager* pDockManager);
    virtual BOOL SaveState(LPCTSTR lpszProfileName = nullptr, UINT nIndex = UINT(-1));
    virtual BOOL LoadState(LPCTSTR lpszProfileName = nullptr, UINT nIndex = UINT(-1));

    // --- All floating bars, by their ids

    static void UpdateFloatingRegister(CWnd* pBar, BOOL bAdd);
    static CZynBaseControlBar* FindFloatingBar(UINT nID);
    static void GetFloatingBars(CObList& lstBars, const CRuntimeClass* pClass = nullptr, BOOL bWithTabs = FALSE);
    static void RedrawAll(UINT nFlags = 0);
    // Enlarges the rectangle of a docked bar by the frame it gets when it floats.
    static void AdjustRectForFrame(CRect& rect, CWnd* pBar);

    CZynDockManager* GetDockManager() const;                              // of the frame that it belongs to
    CZynDockManager* GetOwnDockManager() const { return m_pDockManager; } // null: as its frame's
    void SetDockManager(CZynDockManager* pDockManager) { m_pDockManager = pDockManager; }
    CWnd* GetDockSite() const { return CWnd::FromHandlePermanent(m_hwndDockSite); }

    DockKind GetPendingDock() const { return m_pendingDock; }
    const CRect& GetRecentFloatRect() const { return m_rectRecentFloat; }
    void SetRecentFloatRect(const CRect& rect) { m_rectRecentFloat = rect; }

    CPoint m_ptDragStart{0, 0}; // on the screen
    BOOL m_bToolbarNeedsResize = FALSE;

    static inline UINT m_nRollUpInterval = 400;     // milliseconds between two looks at the mouse
    static inline BOOL m_bMinSizes = FALSE;         // floating panes keep their minimum size
    static inline BOOL m_bInDocking = FALSE;        // a dropped bar is being docked
    static inline BOOL m_bSmartDockingHint = FALSE; // a mouse move of a drag is being handled

protected:
    BOOL PreCreateWindow(CREATESTRUCT& cs) override;
    BOOL PreTranslateMessage(MSG* pMsg) override;
    BOOL OnNotify(WPARAM wParam, LPARAM lParam, LRESULT* pResult) override;

    afx_msg int OnCreate(LPCREATESTRUCT lpCreateStruct);
    afx_msg void OnDestroy();
    afx_msg void OnNcDestroy();
    afx_msg BOOL OnNcCreate(LPCREATESTRUCT lpCreateStruct);
    afx_msg void OnNcCalcSize(BOOL bCalcValidRects, NCCALCSIZE_PARAMS* lpncsp);
    afx_msg void OnNcPaint();
    afx_msg LRESULT OnNcHitTest(CPoint point);
    afx_msg BOOL OnNcActivate(BOOL bActive);
    afx_msg void OnNcMouseMove(UINT nHitTest, CPoint point);
    afx_msg BOOL OnSetCursor(CWnd* pWnd, UINT nHitTest, UINT message);
    afx_msg int OnMouseActivate(CWnd* pDesktopWnd, UINT nHitTest, UINT message);
    afx_msg BOOL OnEraseBkgnd(CDC* pDC) { return TRUE; }
    afx_msg void OnSetFocus(CWnd* pOldWnd);
    afx_msg void OnSettingChange(UINT uFlags, LPCTSTR lpszSection);
    afx_msg void OnShowWindow(BOOL bShow, UINT nStatus);
    afx_msg void OnWindowPosChanging(WINDOWPOS* lpwndpos);
    afx_msg void OnWindowPosChanged(WINDOWPOS* lpwndpos);
    afx_msg void OnSize(UINT nType, int cx, int cy);
    afx_msg void OnSizing(UINT nSide, LPRECT lpRect);
    afx_msg void OnMoving(UINT nSide, LPRECT lpRect);
    afx_msg LRESULT OnExitSizeMove(WPARAM wParam, LPARAM lParam);
    afx_msg void OnGetMinMaxInfo(MINMAXINFO* lpMMI);
    afx_msg void OnLButtonDown(UINT nFlags, CPoint point);
    afx_msg void OnLButtonUp(UINT nFlags, CPoint point);
    afx_msg void OnLButtonDblClk(UINT nFlags, CPoint point);
    afx_msg void OnMouseMove(UINT nFlags, CPoint point);
    afx_msg void OnChar(UINT nChar, UINT nRepCnt, UINT nFlags);
    afx_msg void OnCancelMode();
    afx_msg void OnContextMenu(CWnd* pWnd, CPoint point);
    afx_msg void OnClose();
    afx_msg void OnTimer(UINT_PTR nIDEvent);
    afx_msg LRESULT OnCheckEmptyMiniFrame(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnFloatStatus(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnIdleUpdateCmdUI(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnUpdateTooltips(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnChangeVisualManager(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnDpiChanged(WPARAM wParam, LPARAM lParam);
    DECLARE_MESSAGE_MAP()

    // For destructors: the window goes while the object still answers its messages.
    void DestroyOwnWindow();
    virtual BOOL HasRollUpBar() const;
    CZynControlBar* GetHostedBar() const;
    CZynToolBar* GetHostedToolBar() const;
    CZynDockingControlBar* GetFirstPane() const;
    BOOL IsCaptionActive() const { return m_bCaptionActive && !m_bHostsToolbar; }
    void SetCaptionActive(BOOL bActive);
    void RedrawFrame(); // caption and border
    void ToggleMaximize();
    void EndDrag();
    void MoveToRecentFloatRect();

    HWND m_hwndBar = nullptr;
    BOOL m_bHostsToolbar = TRUE;
    DWORD m_dwCaptionButtons = 0;
    CObList m_lstCaptionButtons; // owned; the first stands furthest to the right
    CToolTipCtrl* m_pToolTip = nullptr;
    CZynDragFrameImpl m_dragFrame;
    DockKind m_pendingDock = DockNone;
    CZynDockingControlBar* m_pPendingTarget = nullptr;
    CRect m_rectRestore{0, 0, 0, 0}; // while it is maximized
    CRect m_rectRecentFloat{0, 0, 100, 100};
    UINT m_nLoadedBarID = 0;
    BOOL m_bPinned = FALSE;
    BOOL m_bRolledUp = FALSE;
    int m_nUnrolledHeight = 0;

private:
    enum { DockingTimer = 4, RollUpTimer = 5 };

    CRect GetFrameBorder() const; // none while it is maximized
    CRect GetCaptionTextRect() const;
    void PaintFrame(CDC* pDC);
    void DragTo(CPoint point);
    BOOL ShowSmartPlaces(CPoint point, CZynDockManager* pDockManager);
    void MoveWithCursor(CPoint point);
    BOOL DropOnButton(CPoint point);
    BOOL DropAsTabbedDocument();
    CString GetTooltipText(CZynCaptionButton* pButton) const;
    void SizeToolbar(UINT nSide, CRect& rect);

    BOOL m_bInDestructor = FALSE;
    int m_nCaptionHeight = 0;
    CSize m_sizeMinTrack{0, 0};
    BOOL m_bCaptionActive = FALSE;
    BOOL m_bSkipMouseMove = FALSE;
    BOOL m_bInDrag = FALSE;
    BOOL m_bMoved = FALSE; // since the button went down
    CPoint m_ptLast{-1, -1};
    UINT m_nPressedButton = 0;
    UINT m_nHotButton = 0;
    CRect m_rectRedraw{0, 0, 0, 0}; // the one button that is painted anew
    UINT_PTR m_nDockingTimer = 0;
    UINT_PTR m_nRollUpTimer = 0;
    BOOL m_bHideWhenEmpty = FALSE;
    HWND m_hwndDockSite = nullptr;
    HWND m_hwndCaptureOwner = nullptr; // goes when the drag ends
    HWND m_hwndRestoreFocus = nullptr;
    CZynDockManager* m_pDockManager = nullptr; // null: the dock site's
    std::unique_ptr<CZynFrameShadow> m_pShadow;
};
