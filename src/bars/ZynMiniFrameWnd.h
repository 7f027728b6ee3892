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
    virtual BOOL Create(LPCTSTR title, DWORD style, const RECT& rect, CWnd* parentWnd,
                        CCreateContext* context = nullptr);
    virtual BOOL CreateEx(DWORD exStyle, LPCTSTR title, DWORD style, const RECT& rect, CWnd* parentWnd,
                          CCreateContext* context = nullptr);

    // --- The hosted bar

    virtual void AddControlBar(CWnd* bar);
    // Answers whether bars are left. The empty frame goes at once or soon after; or it hides and waits for the bar.
    virtual BOOL RemoveControlBar(CWnd* bar, BOOL destroy = FALSE, BOOL hideWhenEmpty = FALSE);
    virtual void ReplaceControlBar(CWnd* oldBar, CWnd* newBar);
    virtual int GetControlBarCount() const;
    virtual int GetVisibleBarCount() const;
    virtual CWnd* GetControlBar() const;
    virtual CWnd* GetFirstVisibleBar() const;
    virtual CZynBaseControlBar* ControlBarFromPoint(CPoint point, int sensitivity, BOOL checkVisible) const;
    virtual void OnShowControlBar(CWnd* bar, BOOL show) {}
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
    virtual UINT HitTest(CPoint point, BOOL detectCaption) const;
    virtual void SizeToControlBar();
    virtual void RecalcLayout();
    virtual void AdjustLayout();
    BOOL IsBehindResolution() const; // its owner has been told of another one, it will be next
    virtual void MoveFrameBy(int dx, int dy);
    virtual BOOL UsesNativeFrame() const;
    virtual void RecalcCaptionHeight();
    virtual void ApplyMinTrackSize(CSize minBarSize, MINMAXINFO* info) const;
    virtual BOOL UpdateFrameShadow(BOOL show);
    virtual void DrawBorders(CDC* dc);
    virtual void DrawCaptionButtons(CDC* dc);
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
    void SetPinned(BOOL pinned) { m_bPinned = pinned; }
    BOOL IsRolledUp() const { return m_bRolledUp; }

    // --- Caption buttons

    virtual void SetCaptionButtons(DWORD flags); // CaptionButtonFlags
    virtual POSITION AddCaptionButton(UINT hit);
    virtual void OnTrackCaptionButtons(CPoint point);
    virtual void StopCaptionButtonsTracking();
    virtual void OnPressCaptionButton(UINT hit); // one that the frame itself has no use for
    DWORD GetCaptionButtons() const { return m_dwCaptionButtons; }
    CZynCaptionButton* FindCaptionButton(UINT hit) const;
    CZynCaptionButton* CaptionButtonFromPoint(CPoint point) const;
    void RemoveAllCaptionButtons();
    void RepositionCaptionButtons();
    void RedrawCaptionButton(CZynCaptionButton* button);
    void UpdateTooltips(BOOL force);
    void UpdateTooltipRects();
    int GetCaptionButtonsWidth() const;
    BOOL IsCustomizeLocked() const;

    // --- Dragging and docking

    virtual void EnterDragMode(CWnd* captureOwner = nullptr);
    virtual void OnCapture(BOOL captured);
    virtual void StoreRecentFloatingState();
    virtual BOOL CanBeDockedTo(CZynBaseControlBar* target) const;
    virtual BOOL CanBeAttached() const;
    virtual BOOL IsDockingPossible();
    virtual void CalcExpectedDockedRect(CPoint point, CRect& rect, BOOL& tab, CWnd* dragged,
                                        CZynDockingControlBar*& target);
    // Docks the dragged bar where the mouse is. Answers the pane it went into, or the bar itself.
    virtual CZynDockingControlBar* DockControlBarOnDrop(BOOL& docked);
    virtual CZynDockingControlBar* DockAtCursor(BOOL& docked);
    // The dock manager's verdict on a drag. TRUE: it keeps floating.
    virtual BOOL DockFrameToTarget(int kind, CZynBaseControlBar* target, int method);
    virtual void DockToRecentPos();
    virtual void ConvertToTabbedDocument();
    virtual void StoreRecentDockInfo(CWnd* bar) {}
    virtual void StoreRecentContainer(CZynRecentDockInfo& info, CWnd* bar) {}
    BOOL CanMoveWithCursor(); // the dock site may hold it back
    void CancelDrag();
    void SetDockingTimer(UINT interval);
    void KillDockingTimer();
    BOOL IsInDrag() const { return m_bInDrag; }
    void SkipNextMouseMove() { m_bSkipMouseMove = TRUE; }
    BOOL StartTearOff(CZynPopupMenu* menu); // FALSE: the user let it be

    virtual BOOL CanClose();
    virtual void CloseMiniFrame();

    // --- Saved state

    void Serialize(CArchive& ar) override;
    virtual void RestoreLoadedBars(CZynDockManager* dockManager);
    virtual BOOL SaveState(LPCTSTR profileName = nullptr, UINT index = UINT(-1));
    virtual BOOL LoadState(LPCTSTR profileName = nullptr, UINT index = UINT(-1));

    // --- All floating bars, by their ids

    static void UpdateFloatingRegister(CWnd* bar, BOOL add);
    // Of one frame.
    static CZynBaseControlBar* FindFloatingBar(UINT id, const CFrameWnd* dockSite);
    static void GetFloatingBars(CObList& bars, const CFrameWnd* dockSite, const CRuntimeClass* runtimeClass = nullptr,
                                BOOL withTabs = FALSE);
    static void RedrawAll(UINT flags = 0);
    // The user is in a floating pane or toolbar of the frame. Bars and borders of that leave him there when he clicks
    // them, as they do where the pane is docked.
    static BOOL HasKeysOver(const CWnd* frame);
    // Enlarges the rectangle of a docked bar by the frame it gets when it floats.
    static void AdjustRectForFrame(CRect& rect, CWnd* bar);

    CZynDockManager* GetDockManager() const;                              // of the frame that it belongs to
    CZynDockManager* GetOwnDockManager() const { return m_pDockManager; } // null: as its frame's
    void SetDockManager(CZynDockManager* dockManager) { m_pDockManager = dockManager; }
    CWnd* GetDockSite() const { return CWnd::FromHandlePermanent(m_hwndDockSite); }

    DockKind GetPendingDock() const { return m_pendingDock; }
    const CRect& GetRecentFloatRect() const { return m_rectRecentFloat; }
    void SetRecentFloatRect(const CRect& rect) { m_rectRecentFloat = rect; }

    CPoint m_ptDragStart{0, 0}; // on the screen
    BOOL m_bToolbarNeedsResize = FALSE;

    static inline UINT m_nRollUpInterval = 400;     // milliseconds between two looks at the mouse
    static inline BOOL m_bInDocking = FALSE;        // a dropped bar is being docked
    static inline BOOL m_bSmartDockingHint = FALSE; // a mouse move of a drag is being handled

protected:
    BOOL PreCreateWindow(CREATESTRUCT& cs) override;
    void PostNcDestroy() override; // the object goes with its window, also when there never was one
    BOOL PreTranslateMessage(MSG* msg) override;
    BOOL OnNotify(WPARAM wParam, LPARAM lParam, LRESULT* result) override;

    afx_msg int OnCreate(LPCREATESTRUCT createStruct);
    afx_msg void OnDestroy();
    afx_msg BOOL OnNcCreate(LPCREATESTRUCT createStruct);
    afx_msg void OnNcCalcSize(BOOL calcValidRects, NCCALCSIZE_PARAMS* lpncsp);
    afx_msg void OnNcPaint();
    afx_msg LRESULT OnNcHitTest(CPoint point);
    afx_msg BOOL OnNcActivate(BOOL active);
    afx_msg void OnActivate(UINT state, CWnd* wndOther, BOOL minimized);
    afx_msg void OnNcMouseMove(UINT hitTest, CPoint point);
    afx_msg int OnMouseActivate(CWnd* desktopWnd, UINT hitTest, UINT message);
    afx_msg BOOL OnEraseBkgnd(CDC* dc) { return TRUE; }
    afx_msg void OnSetFocus(CWnd* oldWnd);
    afx_msg void OnSettingChange(UINT flags, LPCTSTR section);
    afx_msg void OnShowWindow(BOOL show, UINT status);
    afx_msg void OnWindowPosChanging(WINDOWPOS* lpwndpos);
    afx_msg void OnWindowPosChanged(WINDOWPOS* lpwndpos);
    afx_msg void OnSize(UINT type, int cx, int cy);
    afx_msg void OnSizing(UINT side, LPRECT area);
    afx_msg void OnMoving(UINT side, LPRECT rect);
    afx_msg LRESULT OnExitSizeMove(WPARAM wParam, LPARAM lParam);
    afx_msg void OnGetMinMaxInfo(MINMAXINFO* mmi);
    afx_msg void OnLButtonDown(UINT flags, CPoint point);
    afx_msg void OnLButtonUp(UINT flags, CPoint point);
    afx_msg void OnLButtonDblClk(UINT flags, CPoint point);
    afx_msg void OnMouseMove(UINT flags, CPoint point);
    afx_msg void OnChar(UINT character, UINT repCnt, UINT flags);
    afx_msg LRESULT OnMenuChar(UINT character, UINT flags, CMenu* menu);
    afx_msg void OnCancelMode();
    afx_msg void OnContextMenu(CWnd* window, CPoint point);
    afx_msg void OnClose();
    afx_msg void OnTimer(UINT_PTR idEvent);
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
    void SetCaptionActive(BOOL active);
    void RedrawFrame(); // caption and border
    void ToggleMaximize();
    void EndDrag();
    void MoveToRecentFloatRect();
    void FocusPane(CZynBaseControlBar* pane); // or what had the focus when the user turned elsewhere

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
    void PaintFrame(CDC* dc);
    void DragTo(CPoint point);
    BOOL ShowSmartPlaces(CPoint point, CZynDockManager* dockManager);
    void MoveWithCursor(CPoint point);
    BOOL DropOnButton(CPoint point);
    BOOL DropAsTabbedDocument();
    CString GetTooltipText(CZynCaptionButton* button) const;
    void SizeToolbar(UINT side, CRect& rect);

    BOOL m_bKeepObject = FALSE; // somebody else deletes it
    UINT m_nDpi = 0;            // that its size is for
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
    HWND m_hwndPaneFocus = nullptr;            // when the user turned elsewhere
    BOOL m_bActiveAsIcon = FALSE;              // once its frame is no icon any more
    CZynDockManager* m_pDockManager = nullptr; // null: the dock site's
    std::unique_ptr<CZynFrameShadow> m_pShadow;
};
