#include "controls/ZynShellView.h"

#include <algorithm>

#include "controls/ZynShellBreadcrumb.h"
#include "controls/ZynShellList.h"
#include "core/ZynCommonTools.h"

IMPLEMENT_DYNCREATE(CZynShellView, CZynListView)

CZynShellView::CZynShellView()
{
    m_bTabCycling = TRUE;
}

CZynListCtrl* CZynShellView::CreateListCtrl()
{
    return new CZynShellList;
}

CZynShellList* CZynShellView::GetShellList() const
{
    return DYNAMIC_DOWNCAST(CZynShellList, GetControl());
}

DWORD CZynShellView::GetListCtrlStyle()
{
    return WS_CHILD | WS_VISIBLE | LVS_REPORT | LVS_SHOWSELALWAYS | (m_bMultipleSelection ? 0 : LVS_SINGLESEL);
}

CWnd* CZynShellView::CreateControl(UINT nID)
{
    CWnd* pControl = CZynListView::CreateControl(nID);
    auto* pList = DYNAMIC_DOWNCAST(CZynShellList, pControl);
    if (!AfxGetSafeHwnd(pList))
        return pControl;
    pList->SetSortAfterFill();
    pList->m_bOwnerForEnum = m_bOwnerForEnum;
    if (m_bChangeNotifications)
        pList->RegisterNotifications();
    if (m_nHiddenItems == Yes ||
        (m_nHiddenItems == AsTheUserLikes && CZynShellServices::GetExplorerSetting(CZynShellServices::SettingHidden)))
        pList->SetEnumFlags(pList->GetEnumFlags() | SHCONTF_INCLUDEHIDDEN);
    if (m_nThumbnails == Yes || (m_nThumbnails == AsTheUserLikes &&
                                 !CZynShellServices::GetExplorerSetting(CZynShellServices::SettingIconsOnly)))
        pList->EnableThumbnails();
    return pControl;
}

CWnd* CZynShellView::CreateTopControl(UINT nID, int& nHeight)
{
    if (!m_bBreadcrumb)
        return CZynListView::CreateTopControl(nID, nHeight);
    auto* pBreadcrumb = new CZynShellBreadcrumb;
    pBreadcrumb->m_bVisualManagerStyle = TRUE;
    if (!pBreadcrumb->Create(CRect(0, 0, 0, 0), this, nID,
                             WS_CHILD | WS_VISIBLE | WS_BORDER | WS_TABSTOP | BRCS_EDITABLE)) {
        delete pBreadcrumb;
        return nullptr;
    }
    pBreadcrumb->SetShellList(GetShellList(), TRUE);
    if (m_bChangeNotifications)
        pBreadcrumb->EnableShellNotifications();
    constexpr int SmallestText = 16;
    double dblScale = CZynCommonTools::GetDpiScale(this);
    int nText = int(CZynCommonTools::GetTextHeight(this) / dblScale + 0.5);
    nHeight = std::max(nText, SmallestText) * 3 / 2;
    return pBreadcrumb;
}

void CZynShellView::OnInitialUpdate()
{
    CZynListView::OnInitialUpdate();
    // The folder that the breadcrumb was sent to before there was a document.
    if (auto* pBreadcrumb = DYNAMIC_DOWNCAST(CZynShellBreadcrumb, GetTopControl()))
        pBreadcrumb->SelectItem(pBreadcrumb->GetSelectedItem());
}

BOOL CZynShellView::OnNotify(WPARAM wParam, LPARAM lParam, LRESULT* pResult)
{
    auto* pNote = reinterpret_cast<NMLISTVIEW*>(lParam);
    CZynShellList* pList = GetShellList();
    if (AfxGetSafeHwnd(pList) && pNote->hdr.hwndFrom == pList->m_hWnd && int(pNote->hdr.code) == LVN_ITEMCHANGED &&
        pNote->uChanged & LVIF_STATE && (pNote->uNewState | pNote->uOldState) & LVIS_SELECTED)
        OnSelectionChanged();
    return CZynListView::OnNotify(wParam, lParam, pResult);
}
