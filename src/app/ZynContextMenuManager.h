#pragma once
// The application's context menus, each under its resource's id and under a name. They open as themed popup menus, and
// users may arrange them; that is kept with the rest of the workspace.

#include <map>

#include "platform/platform.h"

class CZynPopupMenu;

class CZynContextMenuManager : public CObject
{
public:
    CZynContextMenuManager();
    ~CZynContextMenuManager() override;

    // Loads the menu of a resource, whose first submenu is the context menu. The name is what users see of it.
    BOOL AddMenu(LPCTSTR name, UINT menuResId);
    BOOL AddMenu(LPCTSTR name, UINT menuResId, HMENU menu); // which the manager owns from now on
    void GetMenuNames(CStringList& listOfNames) const;
    HMENU GetMenuByName(LPCTSTR name, UINT* puiOrigResID = nullptr) const;

    // With ownMessage the owner gets the commands, else its frame. Null: there is no menu, or a dialog was to be
    // asked for the commands of its own frame.
    virtual CZynPopupMenu* ShowPopupMenu(HMENU hmenuPopup, int x, int y, CWnd* wndOwner, BOOL ownMessage = FALSE,
                                         BOOL autoDestroy = TRUE, BOOL rightAlign = FALSE);
    virtual BOOL ShowPopupMenu(UINT menuResId, int x, int y, CWnd* wndOwner, BOOL ownMessage = FALSE,
                               BOOL rightAlign = FALSE);
    // Returns when the menu is gone: the chosen command, or 0.
    virtual UINT TrackPopupMenu(HMENU hmenuPopup, int x, int y, CWnd* wndOwner, BOOL rightAlign = FALSE);
    void CancelTracking() { m_bCancelTracking = m_bTracking; }
    BOOL IsTracking() const { return m_bTracking; }
    void SetLastCommand(UINT command) { m_nLastCommand = command; }

    virtual BOOL SaveState(LPCTSTR profileName = nullptr);
    virtual BOOL LoadState(LPCTSTR profileName = nullptr);
    virtual BOOL ResetState();

    BOOL m_bKeepActivePopup = FALSE;    // an open menu stays when another is shown
    BOOL m_bCloseOnRightButton = FALSE; // these three: of tracked menus
    BOOL m_bWatchOwner = FALSE;
    BOOL m_bCloseOnEscape = FALSE;
    CRuntimeClass* m_pMenuClass = nullptr; // null: CZynPopupMenu

private:
    static void DeleteButtons(CObList& buttons);
    static void CopyButtons(const CObList& from, CObList& to);
    BOOL EndsTracking(const MSG& msg) const;

    std::map<UINT, HMENU> m_Menus;
    std::map<CString, HMENU> m_MenuNames;
    std::map<UINT, CObList> m_MenuDefaultItems;
    UINT m_nLastCommand = 0;
    BOOL m_bTrackMode = FALSE; // a tracked menu is being made
    BOOL m_bTracking = FALSE;
    BOOL m_bCancelTracking = FALSE;
};

CZynContextMenuManager* GetContextMenuManager(); // null while there is none

// In the theme's look, or in the system's where there is no manager. The chosen command, or 0, when the menu is gone.
UINT TrackContextMenu(HMENU menu, CPoint point, CWnd* owner, BOOL rightAlign = FALSE);
void ShowSystemMenu(CWnd* window, CPoint point); // of a frame or dialog, which gets the command
