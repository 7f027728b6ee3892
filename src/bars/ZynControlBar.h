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
    virtual BOOL Create(DWORD dwStyle, const RECT& rect, CWnd* pParentWnd, UINT nID, DWORD dwOptions = 0,
                        CCreateContext* pContext = nullptr);
    virtual BOOL CreateEx(DWORD dwExStyle, LPCTSTR lpszClassName, DWORD dwStyle, const RECT& rect, CWnd* pParentWnd,
                          UINT nID, DWORD dwOptions = 0, CCreateContext* pContext = nullptr);

    // --- Size

    virtual void GetMinSize(CSize& size) const { size = m_sizeMin; }
    void SetMinSize(CSize size) { m_sizeMin = size; }
    virtual int GetResizeStep() const { return 10; }
    virtual int GetLengthLimit() const { return -1; } // none
    virtual int GetAvailableExpandLength() const;
    virtual int GetAvailableShrinkLength() const;
    virtual CSize GetPopupBarSize(BOOL bVertical) { return CSize(0, 0); } // of its contents
    virtual CSize AdjustBarRect(CRect rect, BOOL bForce = FALSE); // on the screen; answers the change
    virtual int StretchBar(int nDelta, HDWP& hdwp);               // answers the change
    virtual CSize CalcSizeChange(CRect rect) const;
    virtual void FitToFixedLayout(BOOL bRecalc = TRUE);
    // Space around the bar in its row. The mode tells where the bar stands in it: 1 at its end, 2 in its middle.
    virtual CSize GetExtraBorderSize(int& nMode) const
    {
        nMode = 0;
        return CSize(0, 0);
    }
    void SetBorders(int nLeft = 0, int nTop = 0, int nRight = 0, int nBottom = 0, int nGap = 0);
    void SetBorders(const CRect& rect, int nGap = 0);
    CRect GetBorders() const { return CRect(m_nLeftBorder, m_nTopBorder, m_nRightBorder, m_nBottomBorder); }
    void CalcInsideRect(CRect& rect, BOOL bHorz) const;

    // The place that the bar wants in its parent; neighbours may hold its window elsewhere.
    const CRect& GetBarRect() const { return m_rectBar; }
    void SetBarRect(const CRect& rect) { m_rectBar = rect; }
    void RefreshBarRect(); // it wants to be where it is
    void OffsetBarRect(int dx, int dy);

    // --- What it is

    virtual BOOL IsInDragMode() const { return m_bInDrag; }
    virtual BOOL AllowsSharedRow() const { return !m_bExclusiveRow; }
    virtual void CopyControlBarState(CZynControlBar* pBar);
    virtual BOOL AllowShowOnBarMenu() const { return TRUE; }
    virtual void GetBarName(CString& strName) const;
    virtual void SetGroupFlag(BOOL bActive) { m_bGroupActive = bActive; }
    virtual void SetExclusiveRow(BOOL bExclusive = TRUE) { m_bExclusiveRow = bExclusive; }
    virtual BOOL IsExclusiveRow() const { return m_bExclusiveRow; }
    virtual BOOL IsInternal() const { return FALSE; }
    UINT GetControlID() const { return m_nControlID; }
    CPoint GetDragStartPoint() const { return m_ptDragStart; } // where it was taken, in its client area
    void SetDragStartPoint(CPoint point) { m_ptDragStart = point; }

    // --- Docking and floating

    virtual void AttachToDockBar(CZynDockBar* pDockBar, int nMethod);
    virtual BOOL DockControlBarAt(CZynBaseControlBar* pTarget);
    virtual CZynBaseControlBar* FindDockTarget(BOOL& bDone);
    virtual BOOL DockTargetHitTest(int nSensitivity, CZynBaseControlBar*& pTarget);
    virtual BOOL DockToRecentPos(CZynDockManager* pDockManager);
    virtual void OnBeforeToggleDocking();
    virtual BOOL CanChangeState(CRect rect, int nMethod) { return TRUE; }
    virtual void OnAfterFloat();
    virtual void ToggleAutoHide() {}
    virtual void OnPressCloseButton();
    virtual void OnMDITabbedChange(BOOL bTabbed) {}
    virtual BOOL ShowDockingContextMenu(CPoint point);
    void OnDockingMenuCommand(int nCommand); // DockingCommand
    virtual BOOL OnBeforeShowDockingMenu(CMenu& menu) { return TRUE; }
    virtual BOOL OnBeforeDockingMenuCommand(int nCommand) { return TRUE; }
    virtual void GetCaptionText(UINT nStringID, CString& strText) const;
    virtual void StartDragAtCurrentPoint() { EnterDragMode(FALSE); }
    virtual void DrawDragRect(const CRect& rect, const CRect& rectLast) {}
    virtual BOOL OnBeforeDock(CZynBaseControlBar* pTarget, LPCRECT lpRect, int nMethod);
    virtual void OnAfterDock(CZynBaseControlBar* pTarget, LPCRECT lpRect, int nMethod) {}
    virtual void OnBeforeStretch(int& nDelta) {}
    virtual void OnAfterStretch(int nDelta) {}
    virtual void MoveToParent(CWnd* pNewParent, int nMethod);
    virtual void SetDragMode(BOOL bDrag) { m_bInDrag = bDrag; }
    virtual BOOL PerformDock(CZynBaseControlBar* pTarget, LPCRECT lpRect, int nMethod);
    virtual BOOL EnterDragMode(BOOL bSetStartPoint);
    virtual void StoreRecentDockInfo();

    void MoveAcrossDockBar(int nDelta);
    BOOL IsPointBefore(CPoint point) const; // of the dock bar's client area

    // --- As other bars do

    BOOL IsTabbed() const override;
    BOOL IsResizable() const override { return FALSE; }
    BOOL CanDockTo(CZynBaseControlBar* pDockBar) const override;
    CWnd* GetMDITabHost() override;
    BOOL DockToWindow(CZynBaseControlBar* pTarget, LPCRECT lpRect, int nMethod) override;
    BOOL FloatControlBar(CRect rect, int nMethod, BOOL bShow = TRUE) override;
    void AdjustLayout() override;
    CZynMiniFrameWnd* CreateDefaultMiniFrame(CRect rect) override;
    void OnBeforeChangeParent(CWnd* pNewParent, BOOL bDelay = FALSE) override;
    void OnAfterChangeParent(CWnd* pOldParent) override;
    BOOL LoadState(LPCTSTR lpszProfileName = nullptr, int nIndex = -1, UINT uiID = UINT(-1)) override;
    BOOL SaveState(LPCTSTR lpszProfileName = nullptr, int nIndex = -1, UINT uiID = UINT(-1)) override;
    void UndockControlBar(BOOL bDelay = FALSE) override;
    void OnChangeRTL(BOOL bRTL) override;
    BOOL OnSetAccData(long lVal) override;

    // Equal elements of a bar without windows of their own, zeroed. FALSE: the old ones stay.
    BOOL AllocElements(int nCount, int nElementSize);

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
    afx_msg void OnLButtonDown(UINT nFlags, CPoint point);
    afx_msg void OnLButtonUp(UINT nFlags, CPoint point);
    afx_msg void OnMouseMove(UINT nFlags, CPoint point);
    afx_msg void OnLButtonDblClk(UINT nFlags, CPoint point);
    afx_msg void OnContextMenu(CWnd* pWnd, CPoint point);
    afx_msg void OnCancelMode();
    afx_msg void OnChar(UINT nChar, UINT nRepCnt, UINT nFlags);
    afx_msg void OnDestroy();
    afx_msg void OnNcDestroy();
    DECLARE_MESSAGE_MAP()

    void EndDrag(); // gives the mouse back
    void DestroyLeftMiniFrame();
    void RefreshRecentDockedRect();
    static BOOL IsMenuOpen(); // or the toolbars are being customized
    // "Finish the drag" comes as a button-up that no mouse sent.
    static constexpr WPARAM ButtonUpByCode = 0xFFFF;

    int m_nElements = 0;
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
    BOOL m_bDragFromFloat = FALSE;
};
