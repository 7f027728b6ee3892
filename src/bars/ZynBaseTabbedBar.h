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
    explicit CZynBaseTabbedBar(BOOL bAutoDestroy = FALSE);
    ~CZynBaseTabbedBar() override;

    virtual CZynBaseTabWnd* GetTabWnd() const { return m_pTabWnd; }
    virtual int GetTabsNum() const;
    virtual int GetVisibleTabsNum() const;
    virtual BOOL DestroyWhenEmpty() const { return TRUE; } // the pane goes with its last tab
    virtual BOOL LoadsTabStates() const { return TRUE; }   // tabs load their own state with the pane's
    virtual BOOL RestoresTabLabels() const { return TRUE; }

    // FALSE for a tabbed pane: its tabs came over, and it is gone.
    virtual BOOL AddTab(CWnd* pBar, BOOL bVisible = TRUE, BOOL bSetActive = TRUE, BOOL bDetachable = TRUE);
    // The tab becomes a bar of its own, which floats or follows the mouse.
    virtual BOOL DetachControlBar(CWnd* pBar, int nTab, int nMethod, BOOL bHide = FALSE);
    virtual BOOL FloatTab(CWnd* pBar, int nTab);
    // FALSE: there is no such tab, or it was the last and the pane is gone.
    virtual BOOL RemoveControlBar(CWnd* pBar);
    virtual BOOL ShowTab(CWnd* pBar, BOOL bShow, BOOL bDelay, BOOL bActivate);
    virtual CWnd* FindTabBarById(UINT nID) const;
    virtual CWnd* GetTabBar(int nTab, BOOL bUnwrap = TRUE) const;
    virtual CWnd* GetFirstVisibleTab(int& nTab) const;
    virtual void ApplyRestoredTabInfo(BOOL bUseIds = FALSE);
    virtual void SerializeTabWnd(CArchive& ar);
    virtual void SaveTabInfo(CArchive& ar);
    static void LoadTabInfo(CArchive& ar, CList<UINT, UINT>& lstIds);
    virtual void SetCaptionFollowsTab(BOOL bFollow) { m_bCaptionFollowsTab = bFollow; }
    virtual BOOL GetCaptionFollowsTab() const { return m_bCaptionFollowsTab; }
    virtual void GetPaneList(CObList& lstPanes, const CRuntimeClass* pClass = nullptr) const;
    virtual void OnActiveTabChanged(int nTab) {}
    BOOL IsAutoDestroy() const { return m_bAutoDestroy; }
    void SetAutoDestroy(BOOL bAutoDestroy = TRUE) { m_bAutoDestroy = bAutoDestroy; }
    const CArray<UINT, UINT>& GetTabIds() const { return m_arTabIds; }

    HICON GetBarIcon(BOOL bLarge) override;
    BOOL FloatControlBar(CRect rect, int nMethod, BOOL bShow = TRUE) override;
    void AdjustLayout() override;
    BOOL LoadState(LPCTSTR lpszProfileName = nullptr, int nIndex = -1, UINT uiID = UINT(-1)) override;
    BOOL SaveState(LPCTSTR lpszProfileName = nullptr, int nIndex = -1, UINT uiID = UINT(-1)) override;
    void GetMinSize(CSize& size) const override;
    void OnMDITabbedChange(BOOL bTabbed) override;
    BOOL PerformDock(CZynBaseControlBar* pTarget, LPCRECT lpRect, int nMethod) override;
    void StoreRecentDockInfo() override;
    CZynAutoHideToolBar* SetAutoHideMode(BOOL bMode, DWORD dwAlignment, CZynAutoHideToolBar* pToolBar = nullptr,
                                         BOOL bUseTimer = TRUE) override;
    BOOL AdjustPaneLayout() override;
    void Serialize(CArchive& ar) override;

    static inline BOOL m_bSizeFollowsTab = FALSE;
    static inline BOOL m_bFloatAtTabSize = TRUE; // a tab dragged out keeps the size of its pane

protected:
    afx_msg void OnSize(UINT nType, int cx, int cy);
    afx_msg void OnNcDestroy();
    afx_msg void OnSetFocus(CWnd* pOldWnd);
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
