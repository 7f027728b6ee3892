#pragma once
#include <vector>

#include "platform/platform.h"

// Hands out the command ids of toolbars that submenus are torn off into. Such a submenu carries its id before its text,
// between two characters that no text holds.
class CZynTearOffIds
{
public:
    CZynTearOffIds(UINT nFirst, UINT nLast);

    UINT GetFreeID(); // 0: all are in use
    void SetInUse(UINT nID, BOOL bInUse);
    void SetupMenu(HMENU hMenu); // gives every submenu an id that is marked as one to be torn off
    void Reset(HMENU hMenu);     // null: all ids

    static UINT Parse(CString& strText); // takes the id out of a text; 0 when it has none
    static void Build(UINT nID, CString& strText);

private:
    int* FindUses(UINT nID); // null: not of this range

    UINT m_nFirst;
    std::vector<int> m_uses;
};

// Menus can't be torn off until an application gives a range. The workspace takes it back at its end.
void EnableTearOffMenus(UINT nFirst, UINT nLast);
void DisableTearOffMenus();
CZynTearOffIds* GetTearOffIds(); // null while it is off
