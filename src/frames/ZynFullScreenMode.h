#pragma once
// A frame gives the whole work area of its monitor to its views: caption, borders and bars are away until the user
// leaves the mode by a button on the menu bar or on a small toolbar, or by Escape.

#include <memory>
#include <vector>

#include "platform/platform.h"

class CZynBaseControlBar;
class CZynBaseTabbedBar;
class CZynFrameSupport;
class CZynFullScreenToolBar;
class CZynMenuBar;

class CZynFullScreenMode
{
public:
    explicit CZynFullScreenMode(CZynFrameSupport* support);
    virtual ~CZynFullScreenMode();
    CZynFullScreenMode(const CZynFullScreenMode&) = delete;

    void ShowFullScreen(CWnd* frame);
    void RestoreState(CWnd* frame);
    void Toggle();
    BOOL IsFullScreen() const { return m_bFullScreen; }
    void ChangeMenu(CZynMenuBar& menuBar, HMENU menu); // the button that leaves the mode stays
    const CRect& GetFullScreenRect() const { return m_rectFullScreen; }
    BOOL OnGetMinMaxInfo(MINMAXINFO* info) const; // FALSE: as usual
    CZynFullScreenToolBar* GetToolBar() const { return m_pToolBar.get(); }

    // --- Set by the application
    UINT m_nCommand = UINT(-1);                  // enters and leaves the mode; -1: there is none
    BOOL m_bShowMenuBar = TRUE;                  // it stays
    BOOL m_bMenuBarButton = TRUE;                // with a button for the command
    BOOL m_bShowToolBar = TRUE;                  // where no such button is
    BOOL m_bDockMenuBar = TRUE;                  // it floats otherwise
    BOOL m_bKeepTaskbarReach = FALSE;            // room at the edge for the mouse to call a hidden taskbar
    static inline BOOL m_bSeparateState = FALSE; // what is saved during the mode doesn't touch the usual state

private:
    CZynMenuBar* GetMenuBar(CWnd* frame) const;
    BOOL InsertMenuBarButton(CZynMenuBar& menuBar) const; // FALSE: there is none
    BOOL CanEnter(CWnd* frameWnd) const;
    void HideAllBars();
    void HideBar(CZynBaseControlBar* bar);
    static BOOL HasStayingPane(CZynBaseTabbedBar* tabbedBar);
    void HideTabbedPanes(CZynBaseTabbedBar* tabbedBar);
    void ShowHiddenBars();
    static void AdjustForAutoHideTaskbars(CRect& rect);
    BOOL CreateToolBar(CWnd* frame);
    void PlaceToolBar();
    void DestroyToolBar();

    CZynFrameSupport* m_pSupport;
    std::unique_ptr<CZynFullScreenToolBar> m_pToolBar;
    BOOL m_bFullScreen = FALSE;
    BOOL m_bMenuBarWasVisible = FALSE;
    CRect m_rectFullScreen{0, 0, 0, 0};
    WINDOWPLACEMENT m_placement{};
    CString m_strSavedSection; // of the workspace, where the usual layout waits
    std::vector<HWND> m_arHidden;
};
