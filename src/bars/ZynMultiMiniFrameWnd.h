#pragma once
// The frame in which several panes float together, parted by sliders as they are at a frame's edge.

#include "bars/ZynMiniFrameWnd.h"

class CZynBarContainer;
class CZynBarContainerManager;
class CZynBaseTabbedBar;

class CZynMultiMiniFrameWnd : public CZynMiniFrameWnd
{
    DECLARE_SERIAL(CZynMultiMiniFrameWnd)

public:
    CZynMultiMiniFrameWnd();
    ~CZynMultiMiniFrameWnd() override;

    CZynBarContainerManager& GetContainerManager() const { return *m_pContainers; }
    void SetLastActivePane(CWnd* pPane) { m_hwndBar = AfxGetSafeHwnd(pPane); } // it gets the frame's focus

    // Takes in the panes of another frame, or one pane, where the mouse is. TRUE: nothing was docked.
    virtual BOOL DockMiniFrame(CZynMiniFrameWnd* pOther, int nMethod);
    virtual BOOL AddControlBarAtCursor(CWnd* pPane);

    virtual BOOL AddRecentControlBar(CWnd* pPane); // FALSE: it doesn't remember a place here
    virtual void DockControlBarToRecentPos(CWnd* pPane);
    virtual BOOL RegisterControlBar(CWnd* pPane);

    void Serialize(CArchive& ar) override;
    BOOL CanBeDockedTo(CZynBaseControlBar* pTarget) const override;
    BOOL CanBeAttached() const override;
    void AddControlBar(CWnd* pPane) override;
    BOOL RemoveControlBar(CWnd* pPane, BOOL bDestroy = FALSE, BOOL bHideWhenEmpty = FALSE) override;
    void ReplaceControlBar(CWnd* pOldBar, CWnd* pNewBar) override;
    void CheckGrippers() override;
    BOOL DockFrameToTarget(int nKind, CZynBaseControlBar* pTarget, int nMethod) override;
    void DockToRecentPos() override;
    int GetControlBarCount() const override;
    int GetVisibleBarCount() const override;
    CWnd* GetControlBar() const override;
    CWnd* GetFirstVisibleBar() const override;
    CString GetCaptionText() const override;
    void CalcExpectedDockedRect(CPoint point, CRect& rect, BOOL& bTab, CWnd* pDragged,
                                CZynDockingControlBar*& pTarget) override;
    CZynBaseControlBar* ControlBarFromPoint(CPoint point, int nSensitivity, BOOL bCheckVisible) const override;
    void RecalcLayout() override;
    void AdjustLayout() override;
    void RefreshBarFrames() override;
    BOOL SaveState(LPCTSTR lpszProfileName = nullptr, UINT nIndex = UINT(-1)) override;
    BOOL LoadState(LPCTSTR lpszProfileName = nullptr, UINT nIndex = UINT(-1)) override;
    void RestoreLoadedBars(CZynDockManager* pDockManager) override;
    void StoreRecentDockInfo(CWnd* pPane) override;
    void StoreRecentContainer(CZynRecentDockInfo& info, CWnd* pPane) override;
    void OnShowControlBar(CWnd* pPane, BOOL bShow) override;
    void RemoveNonValidBars() override;
    void ConvertToTabbedDocument() override;
    BOOL ClearMaximizedBars() override;
    void StoreRecentFloatingState() override;
    void CloseMiniFrame() override;
    CZynDockingControlBar* DockAtCursor(BOOL& bDocked) override;

protected:
    BOOL HasRollUpBar() const override;

    afx_msg int OnCreate(LPCREATESTRUCT lpCreateStruct);
    afx_msg void OnSize(UINT nType, int cx, int cy);
    afx_msg void OnSizing(UINT nSide, LPRECT lpRect);
    afx_msg void OnGetMinMaxInfo(MINMAXINFO* lpMMI);
    afx_msg void OnLButtonDblClk(UINT nFlags, CPoint point);
    afx_msg void OnSetFocus(CWnd* pOldWnd);
    afx_msg LRESULT OnCheckEmptyMiniFrame(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnChangeVisualManager(WPARAM wParam, LPARAM lParam);
    DECLARE_MESSAGE_MAP()

private:
    std::vector<CZynDockingControlBar*> GetPanes() const;
    BOOL DockToEdge(); // of the frame; FALSE: the mouse isn't near one
    void FinishDocking(const std::vector<HWND>& arPanes);
    void CheckEmpty(); // the frame may be gone afterwards
    void RestoreTabs(CZynBaseTabbedBar* pTabbedBar, CZynDockManager* pDockManager);
    void PlaceBetweenSliders(CZynBarContainer* pNode, CRect rect);
    void RestorePane(CZynDockingControlBar* pPane);

    std::unique_ptr<CZynBarContainerManager> m_pContainers;
};
