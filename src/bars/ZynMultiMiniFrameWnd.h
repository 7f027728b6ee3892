/*
 * Declares a floating frame whose panes share one container manager, which the frame owns and
 * hands out by reference. The overrides cover what depends on the whole group: adding, removing
 * and replacing panes, counting them, layout, hit testing, docking, and saving and loading.
 * Private helpers serve docking, the check for an empty frame and the restoring of panes and tabs.
 * The pane that gets the focus is remembered by its window handle, apart from the containers.
 */
#pragma once
// The frame in which several panes float together, parted by sliders as they are at a frame's edge.

#include "bars/ZynMiniFrameWnd.h"

class CZynBarContainer;
class CZynBarContainerManager;
class CZynBaseTabbedBar;

class CZynMultiMiniFrameWnd : public CZynMiniFrameWnd
{
    // The macro relies on the default constructor below, as MFC creates the object empty while
    // reading an archive and only then calls Serialize.
    DECLARE_SERIAL(CZynMultiMiniFrameWnd)

public:
    CZynMultiMiniFrameWnd();
    // Must be defined where CZynBarContainerManager is a complete type, since destroying
    // m_pContainers deletes it; here it is only declared.
    ~CZynMultiMiniFrameWnd() override;

    // Dereferences the pointer without a check, so call it only while the manager exists.
    CZynBarContainerManager& GetContainerManager() const { return *m_pContainers; }
    // A null pane stores a null handle. A handle can still be tested with IsWindow after the pane
    // is destroyed, which a kept pointer could not.
    void SetLastActivePane(CWnd* pane) { m_hwndBar = AfxGetSafeHwnd(pane); } // it gets the frame's focus

    // Takes in the panes of another frame, or one pane, where the mouse is. TRUE: nothing was docked.
    virtual BOOL DockMiniFrame(CZynMiniFrameWnd* other, int method);
    virtual BOOL AddControlBarAtCursor(CWnd* pane);

    virtual BOOL AddRecentControlBar(CWnd* pane); // FALSE: it doesn't remember a place here
    virtual void DockControlBarToRecentPos(CWnd* pane);
    virtual BOOL RegisterControlBar(CWnd* pane);

    void Serialize(CArchive& ar) override;
    BOOL CanBeDockedTo(CZynBaseControlBar* target) const override;
    BOOL CanBeAttached() const override;
    void AddControlBar(CWnd* pane) override;
    // Default arguments follow the static type of the call, so keep these equal to those of the
    // base class.
    BOOL RemoveControlBar(CWnd* pane, BOOL destroy = FALSE, BOOL hideWhenEmpty = FALSE) override;
    void ReplaceControlBar(CWnd* oldBar, CWnd* newBar) override;
    void CheckGrippers() override;
    BOOL DockFrameToTarget(int kind, CZynBaseControlBar* target, int method) override;
    void DockToRecentPos() override;
    int GetControlBarCount() const override;
    int GetVisibleBarCount() const override;
    CWnd* GetControlBar() const override;
    CWnd* GetFirstVisibleBar() const override;
    CString GetCaptionText() const override;
    void CalcExpectedDockedRect(CPoint point, CRect& rect, BOOL& tab, CWnd* dragged,
                                CZynDockingControlBar*& target) override;
    CZynBaseControlBar* ControlBarFromPoint(CPoint point, int sensitivity, BOOL checkVisible) const override;
    void RecalcLayout() override;
    void AdjustLayout() override;
    void RefreshBarFrames() override;
    BOOL SaveState(LPCTSTR profileName = nullptr, UINT index = UINT(-1)) override;
    BOOL LoadState(LPCTSTR profileName = nullptr, UINT index = UINT(-1)) override;
    void RestoreLoadedBars(CZynDockManager* dockManager) override;
    void StoreRecentDockInfo(CWnd* pane) override;
    void StoreRecentContainer(CZynRecentDockInfo& info, CWnd* pane) override;
    void OnShowControlBar(CWnd* pane, BOOL show) override;
    void RemoveNonValidBars() override;
    void ConvertToTabbedDocument() override;
    BOOL ClearMaximizedBars() override;
    void StoreRecentFloatingState() override;
    void CloseMiniFrame() override;
    CZynDockingControlBar* DockAtCursor(BOOL& docked) override;

protected:
    BOOL HasRollUpBar() const override;

    afx_msg int OnCreate(LPCREATESTRUCT createStruct);
    afx_msg void OnSize(UINT type, int cx, int cy);
    afx_msg void OnSizing(UINT side, LPRECT rect);
    afx_msg void OnGetMinMaxInfo(MINMAXINFO* mmi);
    afx_msg void OnLButtonDblClk(UINT flags, CPoint point);
    afx_msg void OnSetFocus(CWnd* oldWnd);
    afx_msg LRESULT OnCheckEmptyMiniFrame(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnChangeVisualManager(WPARAM wParam, LPARAM lParam);
    DECLARE_MESSAGE_MAP()

private:
    std::vector<CZynDockingControlBar*> GetPanes() const;
    BOOL DockToEdge(); // of the frame; FALSE: the mouse isn't near one
    void FinishDocking(const std::vector<HWND>& panes);
    // Make it the last step of a method, or save the window handle first and test it before
    // touching a member again.
    void CheckEmpty(); // the frame may be gone afterwards
    void RestoreTabs(CZynBaseTabbedBar* tabbedBar, CZynDockManager* dockManager);
    void PlaceBetweenSliders(CZynBarContainer* node, CRect rect);
    void RestorePane(CZynDockingControlBar* pane);

    std::unique_ptr<CZynBarContainerManager> m_pContainers;
};
