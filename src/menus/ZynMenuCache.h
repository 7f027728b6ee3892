#pragma once
// Menus that a user has arranged: the items of each, as its bar writes them, found by the menu's handle, so that a
// popup menu or menu bar of that handle shows them as they were left.

#include <map>
#include <memory>

#include "platform/platform.h"

class CZynToolBar;

class CZynMenuCache
{
public:
    BOOL SaveMenuBar(HMENU menu, CZynToolBar& bar);
    BOOL LoadMenuBar(HMENU menu, CZynToolBar& bar);
    BOOL RemoveMenuBar(HMENU menu);
    void CleanUp() { m_files.clear(); }

    // Buttons write and read every field of theirs, whatever version the workspace's data have.
    BOOL IsActive() const { return m_bActive; }

private:
    std::map<HMENU, std::unique_ptr<CMemFile>> m_files;
    BOOL m_bActive = FALSE;
};

CZynMenuCache& GetMenuCache();
