#include "menus/ZynTearOffIds.h"

#include <memory>

namespace
{

constexpr TCHAR Mark = 1; // before and after the id

std::unique_ptr<CZynTearOffIds> theIds;

}

void EnableTearOffMenus(UINT nFirst, UINT nLast)
{
    theIds = std::make_unique<CZynTearOffIds>(nFirst, nLast);
}

void DisableTearOffMenus()
{
    theIds.reset();
}

CZynTearOffIds* GetTearOffIds()
{
    return theIds.get();
}

CZynTearOffIds::CZynTearOffIds(UINT nFirst, UINT nLast)
    : m_nFirst(nFirst), m_uses(nFirst && nLast >= nFirst ? nLast - nFirst + 1 : 0)
{
}

int* CZynTearOffIds::FindUses(UINT nID)
{
    return nID >= m_nFirst && nID - m_nFirst < m_uses.size() ? &m_uses[nID - m_nFirst] : nullptr;
}

UINT CZynTearOffIds::GetFreeID()
{
    auto free = std::find(m_uses.begin(), m_uses.end(), 0);
    if (free == m_uses.end())
        return 0;
    *free = 1;
    return m_nFirst + UINT(free - m_uses.begin());
}

void CZynTearOffIds::SetInUse(UINT nID, BOOL bInUse)
{
    if (int* pUses = FindUses(nID))
        *pUses = std::max(*pUses + (bInUse ? 1 : -1), 0);
}

void CZynTearOffIds::SetupMenu(HMENU hMenu)
{
    BOOL bFree = TRUE;
    for (int i = 0, nCount = GetMenuItemCount(hMenu); i < nCount; ++i) {
        HMENU hSubMenu = GetSubMenu(hMenu, i);
        if (!hSubMenu)
            continue;
        CString strText;
        CMenu::FromHandle(hMenu)->GetMenuString(UINT(i), strText, MF_BYPOSITION);
        const UINT nState = GetMenuState(hMenu, UINT(i), MF_BYPOSITION) & 0xFF; // the rest counts the submenu's items
        if (bFree && (nState & MF_MENUBARBREAK) && (strText.IsEmpty() || strText[0] != Mark)) {
            const UINT nID = GetFreeID();
            bFree = nID != 0;
            if (bFree) {
                Build(nID, strText);
                ModifyMenuW(hMenu, UINT(i), MF_BYPOSITION | MF_POPUP | (nState & ~UINT(MF_POPUP)), UINT_PTR(hSubMenu),
                            strText);
            }
        }
        SetupMenu(hSubMenu);
    }
}

void CZynTearOffIds::Reset(HMENU hMenu)
{
    if (!hMenu) {
        std::fill(m_uses.begin(), m_uses.end(), 0);
        return;
    }
    for (int i = 0, nCount = GetMenuItemCount(hMenu); i < nCount; ++i) {
        CString strText;
        CMenu::FromHandle(hMenu)->GetMenuString(UINT(i), strText, MF_BYPOSITION);
        if (int* pUses = FindUses(Parse(strText)))
            *pUses = 0;
        if (HMENU hSubMenu = GetSubMenu(hMenu, i))
            Reset(hSubMenu);
    }
}

UINT CZynTearOffIds::Parse(CString& strText)
{
    if (strText.IsEmpty() || strText[0] != Mark)
        return 0;
    UINT nID = 0;
    for (int i = 1; i < strText.GetLength() && strText[i] >= u'0' && strText[i] <= u'9'; ++i)
        nID = nID * 10 + UINT(strText[i] - u'0');
    strText = strText.Mid(strText.ReverseFind(Mark) + 1);
    return nID;
}

void CZynTearOffIds::Build(UINT nID, CString& strText)
{
    CString strTagged;
    strTagged.Format(u"%c%u%c", Mark, nID, Mark);
    strText = strTagged + strText;
}
