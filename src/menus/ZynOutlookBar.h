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
    virtual BOOL Create(LPCTSTR caption, CWnd* parentWnd, const RECT& rect, UINT id, DWORD style,
                        DWORD options = ZYN_BAR_RESIZE, DWORD exStyle = 0);
    CZynOutlookWnd* GetOutlookWnd() const;
    void SetCaptionFont(CFont* font); // of the page buttons; stays the caller's; null: the usual one
    CFont* GetCaptionFont() const { return m_pCaptionFont; }

    // The look of a navigation pane; with only a toolbar no page has a button.
    void EnableNavigationPane(BOOL enable = TRUE, BOOL toolBarOnly = FALSE);
    BOOL IsNavigationPane() const { return m_bNavigationPane; }
    BOOL IsToolBarOnly() const { return m_bNavigationPane && m_bToolBarOnly; }

    // Pages that come back with the bar's state. Their ids lie in a range of their own.
    static constexpr int FirstCustomPageId = 0xF000, CustomPageIds = 100;
    CZynOutlookBarPane* AddCustomPage(LPCTSTR title); // owned by the bar; null when there are too many
    BOOL RemoveCustomPage(CZynOutlookBarPane* page);
    const CObList& GetCustomPages() const { return m_lstCustomPages; }

    // --- For derived bars
    virtual BOOL UsesCommandLabels() const { return FALSE; } // labels of pages are translated as those of the toolbox
    virtual BOOL CanAnimatePage(int page) const { return TRUE; }
    virtual void OnPageActivated() {}
    virtual void OnScrollPage(BOOL down) {} // by the scroll buttons of the tab window

    // --- As panes do
    BOOL AllowsOuterInsert() const override { return FALSE; }
    BOOL CanFocus() const override; // as its page does: buttons take no keys
    BOOL CanAcceptBar(CZynBaseControlBar* bar) const override;
    BOOL LoadState(LPCTSTR profileName = nullptr, int index = -1, UINT id = UINT(-1)) override;
    BOOL SaveState(LPCTSTR profileName = nullptr, int index = -1, UINT id = UINT(-1)) override;
    void GetBarName(CString& name) const override { name = m_strBarName; }
    void GetTabArea(CRect& topRect, CRect& bottomRect) const override;
    COLORREF GetCaptionVisualState(int state) const override;
    int SmartDockingHitTest(CPoint point, int sensitivity) override;
    void GetTabCaption(CString& label, CString& toolTip, HICON& icon, BOOL& destroyIcon) override;
    BOOL AllowsMDITabbing() const override { return FALSE; }
    BOOL LoadsTabStates() const override { return !m_bNavigationPane; }
    BOOL GetCaptionFollowsTab() const override { return m_bNavigationPane || m_bCaptionFollowsTab; }
    BOOL DestroyWhenEmpty() const override { return CanFloat(); }
    BOOL DetachControlBar(CWnd* bar, int tab, int method, BOOL hide = FALSE) override;

protected:
    afx_msg int OnCreate(LPCREATESTRUCT createStruct);
    afx_msg void OnPaint();
    DECLARE_MESSAGE_MAP()

private:
    CString GetCustomPagesKey(LPCTSTR profileName, int index, UINT id) const;
    CZynOutlookBarPane* CreateCustomPage(int id, LPCTSTR title, LPCTSTR profileName, BOOL load);
    CZynOutlookBarPane* FindCustomPage(int id) const;
    CString GetPageTitle(CZynOutlookBarPane& page) const;

    CObList m_lstCustomPages{10}; // owned
    CString m_strBarName;
    CFont* m_pCaptionFont = nullptr;
    BOOL m_bNavigationPane = FALSE;
    BOOL m_bToolBarOnly = FALSE;
};
