#pragma once
#include <vector>

#include "bars/ZynDockingControlBar.h"

class CZynBaseTabWnd;

// A docking pane that holds others in tabs. Derived classes make the tab window.
class CZynBaseTabbedBar : public CZynDockingControlBar
{
    DECLARE_DYNAMIC(CZynBaseTabbedBar)

public:
    // With auto-destroy the object goes with its window.
    explicit CZynBaseTabbedBar(BOOL autoDestroy = FALSE);
    ~CZynBaseTabbedBar() override;

    virtual CZynBaseTabWnd* GetTabWnd() const { return m_pTabWnd; }
    virtual int GetTabsNum() const;
    virtual int GetVisibleTabsNum() const;
    virtual BOOL DestroyWhenEmpty() const { return TRUE; } // the pane goes with its last tab
    virtual BOOL LoadsTabStates() const { return TRUE; }   // tabs load their own state with the pane's

    // FALSE for a tabbed pane: its tabs came over, and it is gone.
    virtual BOOL AddTab(CWnd* bar, BOOL visible = TRUE, BOOL setActive = TRUE, BOOL detachable = TRUE);
    // The tab becomes a bar of its own, which floats or follows the mouse.
    virtual BOOL DetachControlBar(CWnd* bar, int tab, int method, BOOL hide = FALSE);
    virtual BOOL FloatTab(CWnd* bar, int tab);
    // FALSE: there is no such tab, or it was the last and the pane is gone.
    virtual BOOL RemoveControlBar(CWnd* bar);
    virtual BOOL ShowTab(CWnd* bar, BOOL show, BOOL delay, BOOL activate);
    virtual CWnd* FindTabBarById(UINT id) const;
    virtual CWnd* GetTabBar(int tab, BOOL unwrap = TRUE) const;
    virtual CWnd* GetFirstVisibleTab(int& tab) const;
    virtual void ApplyRestoredTabInfo(BOOL useIds = FALSE);
    virtual void SerializeTabWnd(CArchive& ar);
    virtual void SaveTabInfo(CArchive& ar);
    static void LoadTabInfo(CArchive& ar, CList<UINT, UINT>& ids);
    virtual void SetCaptionFollowsTab(BOOL follow);
    virtual BOOL GetCaptionFollowsTab() const { return m_bCaptionFollowsTab; }
    void TakeCaptionOf(int tab);
    virtual void GetPaneList(CObList& panes, const CRuntimeClass* runtimeClass = nullptr) const;
    virtual void OnActiveTabChanged(int tab) {}
    CZynDockingControlBar* FindPinnedTab() const; // one that was pinned away, and returns with its neighbours
    BOOL IsWaitingForTabs() const;                // it has had none yet
    BOOL IsAutoDestroy() const { return m_bAutoDestroy; }
    void SetAutoDestroy(BOOL autoDestroy = TRUE) { m_bAutoDestroy = autoDestroy; }
    const CArray<UINT, UINT>& GetTabIds() const { return m_arTabIds; }

    HICON GetBarIcon(BOOL large) override;
    BOOL FloatControlBar(CRect rect, int method, BOOL show = TRUE) override;
    void ShowControlBar(BOOL show, BOOL delay, BOOL activate) override;
    void AdjustLayout() override;
    BOOL LoadState(LPCTSTR profileName = nullptr, int index = -1, UINT id = UINT(-1)) override;
    BOOL SaveState(LPCTSTR profileName = nullptr, int index = -1, UINT id = UINT(-1)) override;
    void GetMinSize(CSize& size) const override;
    void OnMDITabbedChange(BOOL tabbed) override;
    BOOL PerformDock(CZynBaseControlBar* target, LPCRECT rect, int method) override;
    void StoreRecentDockInfo() override;
    CZynAutoHideToolBar* SetAutoHideMode(BOOL mode, DWORD alignment, CZynAutoHideToolBar* toolBar = nullptr,
                                         BOOL useTimer = TRUE) override;
    BOOL AdjustPaneLayout() override;
    void Serialize(CArchive& ar) override;

    static inline BOOL m_bSizeFollowsTab = FALSE;
    static inline BOOL m_bFloatAtTabSize = TRUE; // a tab dragged out keeps the size of its pane

protected:
    afx_msg void OnSize(UINT type, int cx, int cy);
    afx_msg void OnNcDestroy();
    afx_msg void OnSetFocus(CWnd* oldWnd);
    afx_msg BOOL OnEraseBkgnd(CDC*) { return TRUE; }
    afx_msg LRESULT OnChangeActiveTab(WPARAM wParam, LPARAM lParam);
    DECLARE_MESSAGE_MAP()

    void TakeTabsOf(CZynBaseTabbedBar& source);
    void ActivateVisibleTab(); // when none is active, and shows the pane
    std::vector<CZynDockingControlBar*> ReleaseDetachableTabs();

    BOOL m_bAutoDestroy;
    CZynBaseTabWnd* m_pTabWnd = nullptr; // destroyed with the pane's window
    BOOL m_bCaptionFollowsTab = TRUE;
    CArray<UINT, UINT> m_arTabIds; // as they were before the state is loaded
    BOOL m_bShowingTab = FALSE;
};
