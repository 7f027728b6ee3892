#include "menus/ZynBaseTabWnd.h"

#include "core/ZynCommonTools.h"
#include "theme/ZynVisualManager.h"

IMPLEMENT_DYNAMIC(CZynBaseTabWnd, CWnd)

BOOL CZynBaseTabWnd::IsSlantedTab() const
{
    int style = GetTabStyle();
    return style == 5 || (style == 4 && CZynVisualManager::GetInstance()->IsTabStyleSupported());
}

BOOL CZynBaseTabWnd::IsInPropertySheet() const
{
    if (!m_bIsDlgControl || !GetSafeHwnd())
        return FALSE;
    CRuntimeClass* sheet = CZynCommonTools::FindRuntimeClass("CZynPropertySheet");
    return sheet && GetParent() && GetParent()->IsKindOf(sheet);
}

COLORREF CZynBaseTabWnd::GetActiveTabTextColor() const
{
    return SystemInfo().m_clrWindowText;
}

CRect CZynBaseTabWnd::GetTabImageRect(int, CRect tab, CSize image, BOOL narrow) const
{
    int margin = CZynCommonTools::ScaleByDpi(m_nTabMargin, this);
    int width = narrow ? std::min(int(image.cx), tab.Width() - 2 * margin) : int(image.cx);
    int left = tab.left + margin;
    int top = tab.top + (tab.Height() - image.cy) / 2;
    return CRect(left, top, left + width, top + image.cy);
}

CRect CZynBaseTabWnd::GetTabTextRect(int, CRect tab, CRect image) const
{
    int margin = CZynCommonTools::ScaleByDpi(m_nTabMargin, this);
    tab.DeflateRect(margin, 0);
    if (!image.IsRectEmpty())
        tab.left = image.right + margin;
    return tab;
}
