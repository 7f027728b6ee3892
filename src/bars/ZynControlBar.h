#pragma once
#include <memory>
#include <vector>

#include "bars/ZynBaseControlBar.h"
#include "bars/ZynRecentDockInfo.h"

class CZynDragFrameImpl;

// A bar that the user can drag: it lies in a row of a dock bar or floats, and knows its way back.
class CZynControlBar : public CZynBaseControlBar
{
    DECLARE_DYNCREATE(CZynControlBar)

public:
    CZynControlBar();
    ~CZynControlBar() override;

    // The docking menu's commands.
    enum DockingCommand : int {
        CommandFloating = -102,
        CommandDocking = -103,
        CommandAutoHide = -104,
        CommandHide = -105,
        CommandTabbedDocument = -106,
    };

    using CWnd::Create;
    using CWnd::CreateEx;
    virtual BOOL Create(DWORD style, const RECT& rect, CWnd* parentWnd, UINT id, DWORD options = 0,
                        CCreateContext* context = nullptr);
    virtual BOOL CreateEx(DWORD exStyle, LPCTSTR className, DWORD style, const RECT& rect, CWnd* parentWnd, UINT id,
                          DWORD options = 0, CCreateContext* context = nullptr);

    // --- Size

    virtual void GetMinSize(CSize& size) const { size = m_sizeMin; }
    void SetMinSize(CSize size) { m_sizeMin = size; }
    virtual int GetResizeStep() const { return 10; }
    virtual int GetLengthLimit() const { return -1; } // none
    virtual int GetAvailableExpandLength() const;
    virtual int GetAvailableShrinkLength() const;
    virtual CSize GetPopupBarSize(BOOL vertical) { return CSize(0, 0); } // of its contents
    virtual CSize AdjustBarRect(CRect rect, BOOL force = FALSE);         // on the screen; answers the change
    virtual int StretchBar(int delta, HDWP& hdwp);                       // answers the change
    virtual CSize CalcSizeChange(CRect rect) const;
    virtual void FitToFixedLayout(BOOL recalc = TRUE);
    // Space around the bar in its row. The mode tells where the bar stands in it: 1 at its end, 2 in its middle.
    virtual CSize GetExtraBorderSize(int& mode) const
    {
        mode = 0;
        return CSize(0, 0);
    }
    void SetBorders(int left = 0, int top = 0, int right = 0, int bottom = 0, int gap = 0);
    void SetBorders(const CRect& rect, int gap = 0);
    CRect GetBorders() const { return CRect(m_nLeftBorder, m_nTopBorder, m_nRightBorder, m_nBottomBorder); }
    void CalcInsideRect(CRect& rect, BOOL horz) const;

    // The place that the bar wants in its parent; neighbours may hold its window elsewhere.
    const CRect& GetBarRect() const { return m_rectBar; }
    void SetBarRect(const CRect& rect) { m_rectBar = rect; }
    void RefreshBarRect(); // it wants to be where it is
    void OffsetBarRect(int dx, int dy);

    // --- What it is

    virtual BOOL IsInDragMode() const { return m_bInDrag; }
    virtual BOOL AllowsSharedRow() const { return !m_bExclusiveRow; }
    virtual void CopyControlBarState(CZynControlBar* bar);
    virtual BOOL AllowShowOnBarMenu() const { return TRUE; }
    virtual void GetBarName(CString& name) const;
    virtual void SetGroupFlag(BOOL active) { m_bGroupActive = active; }
    virtual void SetExclusiveRow(BOOL exclusive = TRUE) { m_bExclusiveRow = exclusive; }
    virtual BOOL IsExclusiveRow() const { return m_bExclusiveRow; }
    virtual BOOL IsInternal() const { return FALSE; }
    UINT GetControlID() const { return m_nControlID; }
    CPoint GetDragStartPoint() const { return m_ptDragStart; } // where it was taken, in its client area
    void SetDragStartPoint(CPoint point) { m_ptDragStart = point; }

    // --- Docking and floating

    virtual void AttachToDockBar(CZynDockBar* dockBar, int method);
    virtual BOOL DockControlBarAt(CZynBaseControlBar* target);
    virtual CZynBaseControlBar* FindDockTarget(BOOL& done);
    virtual BOOL DockTargetHitTest(int sensitivity, CZynBaseControlBar*& target);
    virtual BOOL DockToRecentPos(CZynDockManager* dockManager);
    virtual void OnBeforeToggleDocking();
    virtual BOOL CanChangeState(CRect rect, int method) { return TRUE; }
    virtual void OnAfterFloat();
    virtual void ToggleAutoHide() {}
    virtual void OnPressCloseButton();
    virtual void OnMDITabbedChange(BOOL tabbed) {}
    // Whether it stands where it can leave and come back to. A bar that a frame merely holds at its edge would be lost.
    virtual BOOL HasDockingPlace() const;
    virtual BOOL ShowDockingContextMenu(CPoint point);
    void OnDockingMenuCommand(int command); // DockingCommand
    virtual BOOL OnBeforeShowDockingMenu(CMenu& menu) { return TRUE; }
    virtual BOOL OnBeforeDockingMenuCommand(int command) { return TRUE; }
    virtual void GetCaptionText(UINT stringID, CString& text) const;
    virtual void StartDragAtCurrentPoint() { EnterDragMode(FALSE); }
    virtual void DrawDragRect(const CRect& rect, const CRect& lastRect) {}
    virtual BOOL OnBeforeDock(CZynBaseControlBar* target, LPCRECT rect, int method);
    virtual void OnAfterDock(CZynBaseControlBar* target, LPCRECT rect, int method) {}
    virtual void OnBeforeStretch(int& delta) {}
    virtual void OnAfterStretch(int delta) {}
    virtual void MoveToParent(CWnd* newParent, int method);
    virtual void SetDragMode(BOOL drag) { m_bInDrag = drag; }
    virtual BOOL PerformDock(CZynBaseControlBar* target, LPCRECT area, int method);
    virtual BOOL EnterDragMode(BOOL setStartPoint);
    virtual void StoreRecentDockInfo();

    void MoveAcrossDockBar(int delta);
    BOOL IsPointBefore(CPoint point) const; // of the dock bar's client area

    // --- As other bars do

    BOOL IsTabbed() const override;
    BOOL IsResizable() const override { return FALSE; }
    BOOL CanDockTo(CZynBaseControlBar* dockBar) const override;
    CWnd* GetMDITabHost() override;
    BOOL DockToWindow(CZynBaseControlBar* target, LPCRECT rect, int method) override;
    BOOL FloatControlBar(CRect rect, int method, BOOL show = TRUE) override;
    void AdjustLayout() override;
    CZynMiniFrameWnd* CreateDefaultMiniFrame(CRect rect) override;
    void OnBeforeChangeParent(CWnd* newParent, BOOL delay = FALSE) override;
    void OnAfterChangeParent(CWnd* oldParent) override;
    BOOL LoadState(LPCTSTR profileName = nullptr, int index = -1, UINT id = UINT(-1)) override;
    BOOL SaveState(LPCTSTR profileName = nullptr, int index = -1, UINT id = UINT(-1)) override;
    void UndockControlBar(BOOL delay = FALSE) override;
    void OnChangeRTL(BOOL rtl) override;
    BOOL OnSetAccData(long val) override;

    // Equal elements of a bar without windows of their own, zeroed. FALSE: the old ones stay.
    BOOL AllocElements(int count, int elementSize);

    // Docked panes that were hidden together keep their strips together.
    BOOL m_bGroupStart = TRUE;
    BOOL m_bGroupEnd = TRUE;
    BOOL m_bGroupActive = TRUE;

    int m_nMRUWidth = 32767; // in a row; 32767: none yet
    int m_nPinState = 0;     // of its floating frame
    BOOL m_bMaximized = FALSE;
    BOOL m_bWasFloating = FALSE;              // when its state was stored
    CRect m_rectRecentDockedRead{0, 0, 0, 0}; // as stored
    CRuntimeClass* m_pMiniFrameClass;
    CZynRecentDockInfo m_recentDockInfo;

    static inline BOOL m_bRemoveRegionOnFloat = FALSE;
    static inline BOOL m_bDeleteInapplicableItems = FALSE; // from the docking menu, where they are greyed otherwise

protected:
    afx_msg int OnMouseActivate(CWnd* desktopWnd, UINT hitTest, UINT message);
    afx_msg void OnLButtonDown(UINT flags, CPoint point);
    afx_msg void OnLButtonUp(UINT flags, CPoint point);
    afx_msg void OnMouseMove(UINT flags, CPoint point);
    afx_msg void OnLButtonDblClk(UINT flags, CPoint point);
    afx_msg void OnContextMenu(CWnd* window, CPoint point);
    afx_msg void OnCancelMode();
    afx_msg void OnChar(UINT character, UINT repCnt, UINT flags);
    afx_msg void OnDestroy();
    afx_msg void OnNcDestroy();
    DECLARE_MESSAGE_MAP()

    void EndDrag(); // gives the mouse back
    void DestroyLeftMiniFrame();
    void RefreshRecentDockedRect();
    static BOOL IsMenuOpen(); // or the toolbars are being customized
    // "Finish the drag" comes as a button-up that no mouse sent.
    static constexpr WPARAM ButtonUpByCode = 0xFFFF;

    std::vector<BYTE> m_elements;
    int m_nLeftBorder = 6;
    int m_nTopBorder = 2;
    int m_nRightBorder = 6;
    int m_nBottomBorder = 2;
    int m_nGap = 0;
    CRect m_rectDrag{0, 0, 0, 0}; // on the screen
    BOOL m_bCaptured = FALSE;
    UINT m_nControlID = 0;
    CPoint m_ptDragStart{0, 0};
    BOOL m_bToggled = FALSE; // by a double click, whose last button-up is still to come
    BOOL m_bInDrag = FALSE;
    std::unique_ptr<CZynDragFrameImpl> m_pDragFrame;
    HWND m_hwndLeftMiniFrame = nullptr; // lives on until the drag ends
    BOOL m_bExclusiveRow = FALSE;
    CSize m_sizeMin{1, 1};
};
