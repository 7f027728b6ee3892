#pragma once
// What every frame of the library offers to the bars, menus and panes that live in it, whatever kind of frame it is.

#include "platform/platform.h"

class CZynBaseControlBar;
class CZynBaseRibbonElement;
class CZynBaseToolBar;
class CZynDockManager;
class CZynFrameSupport;
class CZynMiniFrameWnd;
class CZynPopupMenu;
class CZynRecentFilesListBox;
class CZynStatusBar;
class CZynToolbarButton;
class CZynToolbarMenuButton;
struct CZynThemeLook;
using CZynRibbonElementArray = CArray<CZynBaseRibbonElement*, CZynBaseRibbonElement*>;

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
    static CZynLibraryFrame* Of(CWnd* window) { return dynamic_cast<CZynLibraryFrame*>(window); }
    // The frame that a window lives in: the window itself or its nearest parent (or owner, outside of it).
    static CZynLibraryFrame* Around(CWnd* owner);
    // The frame that was activated last; null when it is gone.
    static CZynLibraryFrame* GetActive();

    virtual CFrameWnd* GetFrameWnd() = 0;
    virtual CZynFrameSupport* GetFrameSupport() = 0;
    virtual CZynDockManager* GetDockManager() = 0;

    // Places docked bars and the view anew.
    virtual void AdjustDockingLayout(HDWP hdwp = nullptr) = 0;

    // A bar that lies outside the dock bars is entered at the tail (inside the others) or before them.
    BOOL AddControlBar(CZynBaseControlBar* bar, BOOL tail = TRUE);
    BOOL InsertControlBar(CZynBaseControlBar* bar, CZynBaseControlBar* target, BOOL after = TRUE);
    void RemoveControlBar(CZynBaseControlBar* bar, BOOL destroy, BOOL adjustLayout, BOOL autoHide = FALSE,
                          CZynBaseControlBar* replacement = nullptr);
    CZynBaseControlBar* GetControlBar(UINT id);

    // Called by popup menus when they appear; FALSE refuses the menu. Null: there is no menu any more.
    BOOL ShowPopupMenu(CZynPopupMenu* menu);

    // Where the user goes on when he comes back to the frame; null: where the frame wants it.
    virtual void RememberFocus(HWND focus) {}

    // A floating frame is being dragged; TRUE lets it follow the mouse.
    virtual BOOL OnMoveMiniFrame(CZynMiniFrameWnd* miniFrame);
    virtual BOOL OnCloseMiniFrame(CZynMiniFrameWnd* miniFrame) { return TRUE; }
    virtual BOOL OnCloseControlBar(CZynBaseControlBar* bar) { return TRUE; }

    virtual BOOL OnShowPopupMenu(CZynPopupMenu* menu);
    virtual BOOL OnShowCustomizePopupMenu(CZynPopupMenu* menu, CZynBaseToolBar* toolBar);
    virtual void OnClosePopupMenu(CZynPopupMenu* menu);
    virtual BOOL OnDrawMenuLogo(CDC* dc, CZynPopupMenu* menu, const CRect& logoRect) { return FALSE; }
    virtual BOOL OnDrawMenuImage(CDC* dc, const CZynToolbarMenuButton* button, const CRect& imageRect);
    virtual BOOL OnTearOffMenu(CZynPopupMenu* menu, CZynBaseControlBar* bar) { return TRUE; }

    virtual BOOL GetToolbarButtonToolTipText(CZynToolbarButton* button, CString& text) { return FALSE; }
    virtual BOOL GetMenuButtonDescription(CZynToolbarMenuButton* button, CString& text) { return FALSE; }
    virtual CSize GetCommandBadgeSize(CZynToolbarButton* button) { return CSize(-1, -1); } // -1: none
    virtual BOOL DrawCommandBadge(CDC* dc, CZynToolbarButton* button, const CRect& rect) { return FALSE; }
    // The same for a pane of a status bar; value is what the command manager keeps for the command.
    virtual CSize GetStatusBadgeSize(UINT id, int value, CZynStatusBar* bar) { return CSize(-1, -1); }
    virtual BOOL DrawStatusBadge(CDC* dc, const CRect& rect, UINT id, int value, CZynStatusBar* bar) { return FALSE; }
    virtual void OnToolbarChanged(CZynBaseToolBar* toolBar) {}

    // For the search box in a frame's caption: appends a new element, owned by who asks, for each command of toolbars
    // and menus whose text holds one of the words. TRUE: there are as many as were wanted.
    virtual BOOL SearchCommands(const CStringArray& words, CZynRibbonElementArray& results, int maximum);
    // The icon of a recent file or folder in a list, which destroys it. Null: none.
    virtual HICON GetRecentItemIcon(CZynRecentFilesListBox* list, const CString& path, int index);
    static HICON GetFileShellIcon(const CString& path);

    // The system computes and draws the sizing borders; only the caption is the library's.
    virtual BOOL KeepsSystemBorders();

    // What a theme wants beyond its drawing, for frames with a ribbon or with documents in tabs.
    virtual void ApplyThemeLook(const CZynThemeLook& look);

    // Of frames whose documents have windows of their own inside: the active one. Null for others.
    virtual CFrameWnd* GetActiveMDIChild() { return nullptr; }
    // Of such a window: menu and keys that it shares with the others of its kind.
    virtual void SetSharedMenu(HMENU menu, HACCEL accelTable) {}

    // For the windows navigator.
    virtual void GetWindowList(std::vector<CZynWindowListEntry>& list) {}
    virtual void ActivateListedWindow(HWND window) { ::SetFocus(window); }

protected:
    ~CZynLibraryFrame() = default;
    static void SetActive(CFrameWnd* frame);
};
