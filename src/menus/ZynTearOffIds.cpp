/*
 * Keeps a use count for every id of the range and ties ids to submenus by writing them into the
 * menu text. SetupMenu walks a menu tree, takes an id from GetFreeID and has Build put it before
 * the text; Reset reads it back through Parse and clears its count. One shared object in theIds
 * serves the program between EnableTearOffMenus and DisableTearOffMenus.
 */
#include "menus/ZynTearOffIds.h"

#include <memory>

namespace
{

constexpr TCHAR Mark = 1; // before and after the id

std::unique_ptr<CZynTearOffIds> theIds;

}

void EnableTearOffMenus(UINT first, UINT last)
{
    // A second call replaces the object, so its counts start at zero and pointers got earlier are
    // dead.
    theIds = std::make_unique<CZynTearOffIds>(first, last);
}

void DisableTearOffMenus()
{
    theIds.reset();
}

CZynTearOffIds* GetTearOffIds()
{
    return theIds.get();
}

CZynTearOffIds::CZynTearOffIds(UINT first, UINT last)
    : m_nFirst(first), m_uses(first && last >= first ? last - first + 1 : 0)
{
}

int* CZynTearOffIds::FindUses(UINT id)
{
    return id >= m_nFirst && id - m_nFirst < m_uses.size() ? &m_uses[id - m_nFirst] : nullptr;
}

UINT CZynTearOffIds::GetFreeID()
{
    auto free = std::find(m_uses.begin(), m_uses.end(), 0);
    if (free == m_uses.end())
        return 0;
    *free = 1;
    return m_nFirst + UINT(free - m_uses.begin());
}

void CZynTearOffIds::SetInUse(UINT id, BOOL inUse)
{
    // An id used twice needs two releases before GetFreeID hands it out again.
    if (int* uses = FindUses(id))
        *uses = std::max(*uses + (inUse ? 1 : -1), 0);
}

void CZynTearOffIds::SetupMenu(HMENU menu)
{
    BOOL free = TRUE;
    for (int i = 0, count = GetMenuItemCount(menu); i < count; ++i) {
        HMENU subMenu = GetSubMenu(menu, i);
        if (!subMenu)
            continue;
        CString text;
        CMenu::FromHandle(menu)->GetMenuString(UINT(i), text, MF_BYPOSITION);
        const UINT state = GetMenuState(menu, UINT(i), MF_BYPOSITION) & 0xFF; // the rest counts the submenu's items
        // Text that already begins with the mark is skipped, so a second pass takes no new id for
        // it.
        if (free && (state & MF_MENUBARBREAK) && (text.IsEmpty() || text[0] != Mark)) {
            const UINT id = GetFreeID();
            free = id != 0;
            if (free) {
                Build(id, text);
                ModifyMenuW(menu, UINT(i), MF_BYPOSITION | MF_POPUP | (state & ~UINT(MF_POPUP)), UINT_PTR(subMenu),
                            text);
            }
        }
        SetupMenu(subMenu);
    }
}

void CZynTearOffIds::Reset(HMENU menu)
{
    if (!menu) {
        std::fill(m_uses.begin(), m_uses.end(), 0);
        return;
    }
    for (int i = 0, count = GetMenuItemCount(menu); i < count; ++i) {
        CString text;
        CMenu::FromHandle(menu)->GetMenuString(UINT(i), text, MF_BYPOSITION);
        // Parse strips only this copy; the menu keeps its tag.
        if (int* uses = FindUses(Parse(text)))
            *uses = 0;
        if (HMENU subMenu = GetSubMenu(menu, i))
            Reset(subMenu);
    }
}

// For mark, 205, mark, "Zoom" it returns 205 and leaves "Zoom"; text without a leading mark stays
// unchanged.
UINT CZynTearOffIds::Parse(CString& text)
{
    if (text.IsEmpty() || text[0] != Mark)
        return 0;
    UINT id = 0;
    for (int i = 1; i < text.GetLength() && text[i] >= u'0' && text[i] <= u'9'; ++i)
        id = id * 10 + UINT(text[i] - u'0');
    text = text.Mid(text.ReverseFind(Mark) + 1);
    return id;
}

void CZynTearOffIds::Build(UINT id, CString& text)
{
    CString tagged;
    tagged.Format(u"%c%u%c", Mark, id, Mark);
    text = tagged + text;
}
