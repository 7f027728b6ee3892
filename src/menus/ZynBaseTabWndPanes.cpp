// Tabs that hold docking panes: wrapping, detaching, and what a tabbed pane stores.

#include "core/ZynClassTests.h"
#include "core/ZynCommonTools.h"
#include "menus/ZynBaseTabWnd.h"

CWnd* CZynBaseTabWnd::CreateWrapper(CWnd* pWnd, LPCTSTR lpszLabel, BOOL bDetachable)
{
    return pWnd;
}

CWnd* CZynBaseTabWnd::GetTabWnd(int nIndex) const
{
    return GetTabWndRaw(nIndex);
}

int CZynBaseTabWnd::GetTabFromHwnd(HWND hWnd) const
{
    if (!hWnd)
        return -1;
    for (int i = 0; i < GetTabsNum(); i++)
        if (GetTabWndRaw(i)->GetSafeHwnd() == hWnd || GetTabWnd(i)->GetSafeHwnd() == hWnd)
            return i;
    return -1;
}

void CZynBaseTabWnd::OnActiveLabelChanged() {}

BOOL CZynBaseTabWnd::DetachTab(DetachMethod, int, int)
{
    return FALSE;
}

void CZynBaseTabWnd::GetTabArea(CRect& rectTop, CRect& rectBottom) const
{
    rectTop.SetRectEmpty();
    rectBottom.SetRectEmpty();
}

// --- State

void CZynBaseTabWnd::Serialize(CArchive& ar)
{
    CZynWnd::Serialize(ar);
    if (ar.IsStoring()) {
        ar << GetTabsNum();
        for (int i = 0; i < GetTabsNum(); i++) {
            const CZynTabRecord& tab = *m_tabs[i];
            CWnd* pWnd = tab.GetWnd();
            ar << tab.m_strLabel << int(tab.m_bVisible) << int(pWnd->GetSafeHwnd() ? pWnd->GetDlgCtrlID() : -1)
               << int(tab.m_bDetachable) << int(tab.m_clrText) << int(tab.m_clrBack);
        }
        ar << m_nActiveTab << int(m_location);
        return;
    }
    m_restored.clear();
    int nCount = 0;
    for (ar >> nCount; nCount > 0; nCount--) {
        CZynTabStateEntry entry;
        int nText = 0, nBack = 0;
        ar >> entry.m_strLabel >> entry.m_bVisible >> entry.m_nCtrlId >> entry.m_bDetachable >> nText >> nBack;
        entry.m_clrText = COLORREF(nText);
        entry.m_clrBack = COLORREF(nBack);
        m_restored.push_back(entry);
    }
    ar >> m_nRestoredActive >> m_nRestoredLocation;
}

void CZynBaseTabWnd::ApplyRestoredState(BOOL) {}

void CZynBaseTabWnd::RestoreActiveTab()
{
    SetActiveTab(GetTab(m_nRestoredActive) ? m_nRestoredActive : 0);
}
