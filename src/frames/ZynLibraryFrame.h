#pragma once
// What every frame of the library offers to the bars, menus and panes that live in it, whatever kind of frame it is.

#include "platform/platform.h"

class CZynBaseControlBar;
class CZynBaseToolBar;
class CZynDockManager;
class CZynFrameSupport;
class CZynMiniFrameWnd;
class CZynPopupMenu;
class CZynStatusBar;
class CZynToolbarButton;
class CZynToolbarMenuButton;
struct CZynThemeLook;

// A window that the user can go to by the windows navigator.
struct CZynWindowListEntry {
    HWND m_hWnd = nullptr;
    CString m_strTitle;
    CString m_strPath;
    HICON m_hIcon = nullptr;
    LPARAM m_lData = 0;
};

class CZynLibraryFrame
{
public:
    static CZynLibraryFrame* Of(CWnd* pWnd) { return dynamic_cast<CZynLibraryFrame*>(pWnd); }
    // The frame that a window lives in: the window itself or its nearest parent (or owner, outside of it).
    static CZynLibraryFrame* Around(CWnd* pWnd);
    // The frame that was activated last; null when it is gone.
    static CZynLibraryFrame* GetActive();

    virtual CFrameWnd* GetFrameWnd() = 0;
    virtual CZynFrameSupport* GetFrameSupport() = 0;
    virtual CZynDockManager* GetDockManager() = 0;

    // Places docked bars and the view anew.
    virtual void AdjustDockingLayout(HDWP hdwp = nullptr) = 0;

    // A bar that lies outside the dock bars is entered at the tail (inside the others) or before them.
    BOOL AddControlBar(CZynBaseControlBar* pBar, BOOL bTail = TRUE);
    BOOL InsertControlBar(CZynBaseControlBar* pBar, CZynBaseControlBar* pTarget, BOOL bAfter = TRUE);
    void RemoveControlBar(CZynBaseControlBar* pBar, BOOL bDestroy, BOOL bAdjustLayout, BOOL bAutoHide = FALSE,
                          CZynBaseControlBar* pReplacement = nullptr);
    CZynBaseControlBar* GetControlBar(UINT nID);

    // Called by popup menus when they appear; FALSE refuses the menu. Null: there is no menu any more.
    BOOL ShowPopupMenu(CZynPopupMenu* pMenu);

    // A floating frame is being dragged; TRUE lets it follow the mouse.
    virtual BOOL OnMoveMiniFrame(CZynMiniFrameWnd* pMiniFrame);
    virtual BOOL OnCloseMiniFrame(CZynMiniFrameWnd* pMiniFrame) { return TRUE; }
    virtual BOOL OnCloseControlBar(CZynBaseControlBar* pBar) { return TRUE; }

    virtual BOOL OnShowPopupMenu(CZynPopupMenu* pMenu);
    virtual BOOL OnShowCustomizePopupMenu(CZynPopupMenu* pMenu, CZynBaseToolBar* pToolBar);
    virtual void OnClosePopupMenu(CZynPopupMenu* pMenu);
    virtual BOOL OnDrawMenuLogo(CDC* pDC, CZynPopupMenu* pMenu, const CRect& rectLogo) { return FALSE; }
    virtual BOOL OnDrawMenuImage(CDC* pDC, const CZynToolbarMenuButton* pButton, const CRect& rectImage);
    virtual BOOL OnTearOffMenu(CZynPopupMenu* pMenu, CZynBaseControlBar* pBar) { return TRUE; }

    virtual BOOL GetToolbarButtonToolTipText(CZynToolbarButton* pButton, CString& strText) { return FALSE; }
    virtual BOOL GetMenuButtonDescription(CZynToolbarMenuButton* pButton, CString& strText) { return FALSE; }
    virtual CSize GetCommandBadgeSize(CZynToolbarButton* pButton) { return CSize(-1, -1); } // -1: none
    virtual BOOL DrawCommandBadge(CDC* pDC, CZynToolbarButton* pButton, const CRect& rect) { return FALSE; }
    // The same for a pane of a status bar; nValue is what the command manager keeps for the command.
    virtual CSize GetStatusBadgeSize(UINT nID, int nValue, CZynStatusBar* pBar) { return CSize(-1, -1); }
    virtual BOOL DrawStatusBadge(CDC* pDC, const CRect& rect, UINT nID, int nValue, CZynStatusBar* pBar)
    {
        return FALSE;
    }
    virtual void OnToolbarChanged(CZynBaseToolBar* pToolBar) {}

    // The system computes and draws the sizing borders; only the caption is the library's.
    virtual BOOL KeepsSystemBorders();

    // What a theme wants beyond its drawing, for frames with a ribbon or with documents in tabs.
    virtual void ApplyThemeLook(const CZynThemeLook& look);

    // Of frames whose documents have windows of their own inside: the active one. Null for others.
    virtual CFrameWnd* GetActiveMDIChild() { return nullptr; }
    // Of such a window: menu and keys that it shares with the others of its kind.
    virtual void SetSharedMenu(HMENU hMenu, HACCEL hAccelTable) {}

    // For the windows navigator.
    virtual void GetWindowList(std::vector<CZynWindowListEntry>& list) {}
    virtual void ActivateListedWindow(HWND hWnd) { ::SetFocus(hWnd); }

protected:
    ~CZynLibraryFrame() = default;
    static void SetActive(CFrameWnd* pFrame);
};
