#pragma once
// Which image belongs to a command, so that it looks the same on every toolbar, in every menu and pane.

#include "platform/platform.h"

class CZynCommandManager
{
public:
    virtual ~CZynCommandManager() = default;

    int GetCmdImage(UINT cmd, BOOL userImage = FALSE) const; // -1: none
    // A command has an image of its own or one that the user chose, never both: the first to come stays.
    // Menu bars take it as they are made, so it is set before the frame is loaded.
    void SetCmdImage(UINT cmd, int image, BOOL userImage);
    void ClearUserCmdImage(UINT cmd) { m_mapUserImages.RemoveKey(cmd); }
    void ClearAllCmdImages();

    // How a command's menu items are shown: with the text alone, or with a chosen image (negative: the usual one).
    void EnableMenuItemImage(UINT cmd, BOOL enable, int userImage = -1);
    BOOL IsMenuItemWithoutImage(UINT cmd) const { return m_lstWithoutImages.Find(cmd) != nullptr; }
    int GetMenuUserImage(UINT cmd) const;

    BOOL LoadState(LPCTSTR profileName = nullptr);
    BOOL SaveState(LPCTSTR profileName = nullptr);

    // Commands drawn as numbered glyphs, or by the frame itself.
    CMap<UINT, UINT, int, int> m_mapGlyphs;
    CMap<UINT, UINT, COLORREF, COLORREF> m_mapGlyphColors;
    CMap<UINT, UINT, int, int> m_mapCustomDraw;
    int m_nHighestBadge = 99;

private:
    CString GetKey(LPCTSTR profileName) const;

    CMap<UINT, UINT, int, int> m_mapDefaultImages;
    CMap<UINT, UINT, int, int> m_mapUserImages;
    CList<UINT, UINT> m_lstWithoutImages;
    CMap<UINT, UINT, int, int> m_mapMenuUserImages;
};

CZynCommandManager* GetCommandManager(); // never null
int GetCmdImage(UINT cmd, BOOL userImage = FALSE);

// Commands whose meaning the framework fixes. Users can't place them elsewhere, change them or give them keys.
BOOL IsReservedCommand(UINT cmdID);
