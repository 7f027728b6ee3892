#pragma once
#include <vector>

#include "platform/platform.h"

// Hands out the command ids of toolbars that submenus are torn off into. Such a submenu carries its id before its text,
// between two characters that no text holds.
class CZynTearOffIds
{
public:
    CZynTearOffIds(UINT first, UINT last);

    UINT GetFreeID(); // 0: all are in use
    void SetInUse(UINT id, BOOL inUse);
    BOOL Contains(UINT id) { return FindUses(id) != nullptr; }
    void SetupMenu(HMENU menu); // gives every submenu an id that is marked as one to be torn off
    void Reset(HMENU menu);     // null: all ids

    static UINT Parse(CString& text); // takes the id out of a text; 0 when it has none
    static void Build(UINT id, CString& text);

private:
    int* FindUses(UINT id); // null: not of this range

    UINT m_nFirst;
    std::vector<int> m_uses;
};

// Menus can't be torn off until an application gives a range, and then only those that their resource marks with
// MENUBARBREAK. The workspace takes the range back at its end.
void EnableTearOffMenus(UINT first, UINT last);
void DisableTearOffMenus();
CZynTearOffIds* GetTearOffIds(); // null while it is off
