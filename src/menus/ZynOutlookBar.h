#pragma once
#include "bars/ZynBaseTabbedBar.h"
#include "bars/ZynDockingCBWrapper.h"
#include "menus/ZynOutlookBarPane.h"

class CZynOutlookWnd;

// Makes a page of a window that is no docking pane, so that it can be moved to another shortcut bar.
class CZynOutlookBarDockingPane : public CZynDockingCBWrapper
{
    DECLARE_SERIAL(CZynOutlookBarDockingPane)

public:
    CZynOutlookBarDockingPane();
};

// The shortcut bar: a docked pane with pages of large buttons. It remembers the pages that a user has made.
class CZynOutlookBar : public CZynBaseTabbedBar
{
    DECLARE_SERIAL(CZynOutlookBar)

public:
    CZynOutlookBar();
    ~CZynOutlookBar() override;

    // With ZYN_BAR_RESIZE it docks to its frame at once.
    virtual BOOL Create(LPCTSTR lpszCaption, CWnd* pParentWnd, const RECT& rect, UINT nID, DWORD dwStyle,
                        DWORD dwOptions = ZYN_BAR_RESIZE, DWORD dwExStyle = 0);
    CZynOutlookWnd* GetOutlookWnd() const;
    void SetCaptionFont(CFont* pFont); // of the page buttons; stays the caller's; null: the usual one
    CFont* GetCaptionFont() const { return m_pCaptionFont; }

    // The look of a navigation pane; with only a toolbar no page has a button.
    void EnableNavigationPane(BOOL bEnable = TRUE, BOOL bToolBarOnly = FALSE);
    BOOL IsNavigationPane() const { return m_bNavigationPane; }
    BOOL IsToolBarOnly() const { return m_bNavigationPane && m_bToolBarOnly; }

    // Pages that come back with the bar's state. Their ids lie in a range of their own.
    static constexpr int FirstCustomPageId = 0xF000, CustomPageIds = 100;
    CZynOutlookBarPane* AddCustomPage(LPCTSTR lpszTitle); // owned by the bar; null when there are too many
    BOOL RemoveCustomPage(CZynOutlookBarPane* pPage);
    const CObList& GetCustomPages() const { return m_lstCustomPages; }

    // --- For derived bars
    virtual BOOL UsesCommandLabels() const { return FALSE; } // labels of pages are translated as those of the toolbox
    virtual BOOL CanAnimatePage(int nPage) const { return TRUE; }
    virtual void OnPageActivated() {}
    virtual void OnScrollPage(BOOL bDown) {} // by the scroll buttons of the tab window

    // --- As panes do
    BOOL AllowsOuterInsert() const override { return FALSE; }
    BOOL CanAcceptBar(CZynBaseControlBar* pBar) const override;
    BOOL LoadState(LPCTSTR lpszProfileName = nullptr, int nIndex = -1, UINT uiID = UINT(-1)) override;
    BOOL SaveState(LPCTSTR lpszProfileName = nullptr, int nIndex = -1, UINT uiID = UINT(-1)) override;
    void GetBarName(CString& strName) const override { strName = m_strBarName; }
    void GetTabArea(CRect& rectTop, CRect& rectBottom) const override;
    COLORREF GetCaptionVisualState(int nState) const override;
    int SmartDockingHitTest(CPoint point, int nSensitivity) override;
    void GetTabCaption(CString& strLabel, CString& strToolTip, HICON& hIcon, BOOL& bDestroyIcon) override;
    BOOL AllowsMDITabbing() const override { return FALSE; }
    BOOL LoadsTabStates() const override { return !m_bNavigationPane; }
    BOOL RestoresTabLabels() const override { return !m_bNavigationPane; }
    BOOL GetCaptionFollowsTab() const override { return m_bNavigationPane || m_bCaptionFollowsTab; }
    BOOL DestroyWhenEmpty() const override { return CanFloat(); }
    BOOL DetachControlBar(CWnd* pBar, int nTab, int nMethod, BOOL bHide = FALSE) override;

protected:
    afx_msg int OnCreate(LPCREATESTRUCT lpCreateStruct);
    afx_msg void OnPaint();
    DECLARE_MESSAGE_MAP()

private:
    CString GetCustomPagesKey(LPCTSTR lpszProfileName, int nIndex, UINT uiID) const;
    CZynOutlookBarPane* CreateCustomPage(int nId, LPCTSTR lpszTitle, LPCTSTR lpszProfileName, BOOL bLoad);
    CZynOutlookBarPane* FindCustomPage(int nId) const;
    CString GetPageTitle(CZynOutlookBarPane& page) const;

    CObList m_lstCustomPages{10}; // owned
    CString m_strBarName;
    CFont* m_pCaptionFont = nullptr;
    BOOL m_bNavigationPane = FALSE;
    BOOL m_bToolBarOnly = FALSE;
};
