// The items of breadcrumbs.
#include "controls/ZynBreadcrumbImpl.h"

#include <algorithm>

#include "controls/ZynBreadcrumb.h"
#include "core/ZynValueScope.h"

namespace
{

constexpr DWORD InvalidParameter = 87, InvalidIndex = 1413;

void CopyOut(const CString& str, LPWSTR pszBuffer, int& cchMax)
{
    if (pszBuffer)
        ::lstrcpynW(pszBuffer, str, cchMax);
    else
        cchMax = str.GetLength() + 1;
}

}

CZynBreadcrumbImpl::CZynBreadcrumbImpl(CZynBreadcrumb* pOwner) : m_pOwner(pOwner)
{
    m_pSelected = GetRoot();
}

LRESULT CZynBreadcrumbImpl::HandleMessage(UINT message, WPARAM wParam, LPARAM lParam, BOOL& bHandled)
{
    bHandled = TRUE;
    if (message >= BRCM_SETITEM && message <= BRCM_ISMENUOPEN)
        return HandleItems(message, wParam, lParam, bHandled);
    switch (message) {
    case WM_GETTEXTLENGTH: return m_pOwner->GetSelectedPath().GetLength();
    case WM_GETTEXT:
        if (!wParam || !lParam)
            return 0;
        ::lstrcpynW(LPWSTR(lParam), m_pOwner->GetSelectedPath(), int(wParam));
        return CString(LPWSTR(lParam)).GetLength();
    case WM_SETTEXT: return m_pOwner->SelectPath(LPCTSTR(lParam));
    case WM_DESTROY:
        RemoveTools();
        DeleteAll();
        bHandled = FALSE;
        return 0;
    default: return HandleInput(message, wParam, lParam, bHandled);
    }
}

LRESULT CZynBreadcrumbImpl::HandleItems(UINT message, WPARAM wParam, LPARAM lParam, BOOL& bHandled)
{
    auto exchange = [this](auto& value, auto newValue) {
        auto old = std::exchange(value, newValue);
        m_pOwner->Invalidate();
        return LRESULT(old);
    };
    switch (message) {
    case BRCM_SETITEM: {
        CZynBreadcrumbItem* pItem = Find(LPARAM(wParam));
        return pItem && SetItem(*pItem, *reinterpret_cast<const BRCITEMINFO*>(lParam));
    }
    case BRCM_GETITEM: {
        CZynBreadcrumbItem* pItem = Find(LPARAM(wParam));
        return pItem && GetItem(*pItem, *reinterpret_cast<BRCITEMINFO*>(lParam));
    }
    case BRCM_INSERTITEM: return LRESULT(InsertItem(*reinterpret_cast<const BRCITEMINFO*>(lParam)));
    case BRCM_DELETEITEM: {
        CZynBreadcrumbItem* pItem = Find(lParam);
        return pItem && DeleteItem(pItem);
    }
    case BRCM_GETCHILDCOUNT: {
        CZynBreadcrumbItem* pItem = Find(lParam);
        if (!pItem)
            return 0;
        RequestChildren(pItem);
        return LRESULT(ChildrenOf(pItem).size());
    }
    case BRCM_GETCHILD: {
        CZynBreadcrumbItem* pItem = Find(lParam);
        if (!pItem)
            return 0;
        std::vector<CZynBreadcrumbItem*> children = ChildrenOf(pItem);
        if (wParam < children.size())
            return LRESULT(children[wParam]);
        ::SetLastError(InvalidIndex);
        return 0;
    }
    case BRCM_GETROOT: return LRESULT(GetRoot());
    case BRCM_DELETEALL:
        DeleteAll();
        LayOutLater();
        return 1;
    case BRCM_SELECTITEM: {
        CZynBreadcrumbItem *pItem = Find(lParam), *pOld = m_pSelected;
        if (pItem)
            SelectItem(pItem);
        return pItem ? LRESULT(pOld) : 0;
    }
    case BRCM_GETSELECTED: ValidateSelection(); return LRESULT(m_pSelected);
    case BRCM_SETTEXTCOLOR: return exchange(m_clrText, COLORREF(lParam));
    case BRCM_GETTEXTCOLOR: return LRESULT(m_clrText);
    case BRCM_SETBKCOLOR: return exchange(m_clrBack, COLORREF(lParam));
    case BRCM_GETBKCOLOR: return LRESULT(m_clrBack);
    case BRCM_SETHIGHLIGHTCOLOR: return exchange(m_clrHighlight, COLORREF(lParam));
    case BRCM_GETHIGHLIGHTCOLOR: return LRESULT(m_clrHighlight);
    case BRCM_SETHIGHLIGHTTEXTCOLOR: return exchange(m_clrHighlightText, COLORREF(lParam));
    case BRCM_GETHIGHLIGHTTEXTCOLOR: return LRESULT(m_clrHighlightText);
    case BRCM_SETPROGRESS: return exchange(m_nProgress, int(wParam));
    case BRCM_GETPROGRESS: return m_nProgress;
    case BRCM_SETIMAGELIST: LayOutLater(); return exchange(m_hImages, HIMAGELIST(lParam));
    case BRCM_GETIMAGELIST: return LRESULT(m_hImages);
    case BRCM_SETRIGHTMARGIN: LayOutLater(); return exchange(m_nRightMargin, int(wParam));
    case BRCM_GETRIGHTMARGIN: return wParam ? GetRightMargin() : m_nRightMargin;
    case BRCM_SETTOOLTIPS:
        if (::IsWindow(m_hwndToolTips)) {
            ::SendMessageW(m_hwndToolTips, TTM_POP, 0, 0);
            RemoveTools();
            return LRESULT(std::exchange(m_hwndToolTips, nullptr));
        }
        m_hwndToolTips = HWND(wParam);
        LayOutLater();
        return 0;
    case BRCM_GETTOOLTIPS: return LRESULT(m_hwndToolTips);
    case BRCM_HITTEST: {
        auto& mouse = *reinterpret_cast<NMBRCMOUSE*>(lParam);
        mouse = DescribePoint(mouse.pt);
        mouse.hdr.code = UINT(NM_CLICK);
        return 1;
    }
    case BRCM_GETEDITRECT: {
        CRect rect;
        m_pOwner->GetClientRect(rect);
        if (!m_rectIcon.IsRectEmpty())
            rect.left = m_rectIcon.right + 2;
        *reinterpret_cast<RECT*>(lParam) = rect;
        return 1;
    }
    case BRCM_DRAWMENUIMAGE: {
        const auto& image = *reinterpret_cast<const BRCDRAWIMAGE*>(lParam);
        if (!m_hImages || image.index < 0 || size_t(image.index) >= m_menuItems.size())
            return FALSE;
        CSize size = GetImageSize();
        CRect rect = image.rect;
        return ::ImageList_Draw(m_hImages, m_menuItems[size_t(image.index)]->m_nImage, image.hdc,
                                rect.left + std::max(0, (rect.Width() - int(size.cx)) / 2),
                                rect.top + std::max(0, (rect.Height() - int(size.cy)) / 2), ILD_TRANSPARENT);
    }
    case BRCM_ISMENUOPEN: return m_bMenuOpen;
    default: bHandled = FALSE; return 0;
    }
}

// --- Notifications

LRESULT CZynBreadcrumbImpl::Notify(NMHDR& header, int nCode)
{
    CWnd* pParent = m_pOwner->GetParent();
    if (!AfxGetSafeHwnd(pParent))
        return 0;
    header = {m_pOwner->m_hWnd, UINT_PTR(m_pOwner->GetDlgCtrlID()), UINT(nCode)};
    return pParent->SendMessage(WM_NOTIFY, header.idFrom, LPARAM(&header));
}

void CZynBreadcrumbImpl::NotifySelection()
{
    if (m_bNotifying)
        return;
    CZynValueScope notifying(m_bNotifying, TRUE);
    NMHDR header{};
    Notify(header, BRCN_SELCHANGED);
}

// --- Tree

CZynBreadcrumbItem* CZynBreadcrumbImpl::Find(LPARAM handle)
{
    for (CZynBreadcrumbItem& item : m_items) {
        if (LPARAM(&item) == handle && !item.m_bDeleted)
            return &item;
    }
    ::SetLastError(InvalidParameter);
    return nullptr;
}

CZynBreadcrumbItem* CZynBreadcrumbImpl::GetRoot()
{
    if (m_items.empty()) {
        m_items.emplace_front();
        m_items.front().m_pOwner = m_pOwner;
        m_items.front().m_strText = u".";
    }
    return &m_items.front();
}

std::vector<CZynBreadcrumbItem*> CZynBreadcrumbImpl::ChildrenOf(const CZynBreadcrumbItem* pItem)
{
    std::vector<CZynBreadcrumbItem*> children;
    for (CZynBreadcrumbItem& item : m_items) {
        if (item.m_pParent == pItem && !item.m_bDeleted)
            children.push_back(&item);
    }
    return children;
}

BOOL CZynBreadcrumbImpl::IsOnPath(const CZynBreadcrumbItem* pItem) const
{
    const CZynBreadcrumbItem* pStep = m_pSelected;
    while (pStep && pStep != pItem)
        pStep = pStep->m_pParent;
    return pStep != nullptr;
}

BOOL CZynBreadcrumbImpl::GetItem(CZynBreadcrumbItem& item, BRCITEMINFO& info) const
{
    if (info.mask & BRCIF_TEXT)
        CopyOut(item.m_strText, info.pszText, info.cchTextMax);
    if (info.mask & BRCIF_TOOLTIP)
        CopyOut(item.m_strToolTip, info.pszToolTip, info.cchToolTipMax);
    if (info.mask & BRCIF_PARENT)
        info.hParent = item.m_pParent;
    if (info.mask & BRCIF_IMAGE)
        info.iImage = item.m_nImage;
    if (info.mask & BRCIF_DYNAMIC)
        info.bDynamicChildren = item.m_bDynamic;
    if (info.mask & BRCIF_PARAM)
        info.lParam = item.m_lParam;
    return TRUE;
}

BOOL CZynBreadcrumbImpl::SetItem(CZynBreadcrumbItem& item, const BRCITEMINFO& info)
{
    if (info.mask & BRCIF_TEXT)
        item.m_strText = info.pszText;
    if (info.mask & BRCIF_TOOLTIP)
        item.m_strToolTip = info.pszToolTip;
    if (info.mask & BRCIF_IMAGE)
        item.m_nImage = info.iImage;
    if (info.mask & BRCIF_PARAM)
        item.m_lParam = info.lParam;
    if (info.mask & BRCIF_DYNAMIC) {
        if (info.bDynamicChildren && !item.m_bDynamic) {
            item.m_bDynamic = TRUE;
            item.m_bLoaded = FALSE;
        } else if (!info.bDynamicChildren && item.m_bDynamic) {
            CollapseItem(&item); // they are asked for again
        }
        if (IsOnPath(&item) && &item != m_pSelected)
            SelectItem(&item);
        RemoveDeleted();
    }
    LayOutLater();
    return (info.mask & ~BRCIF_PARENT) != 0;
}

CZynBreadcrumbItem* CZynBreadcrumbImpl::InsertItem(const BRCITEMINFO& info)
{
    CZynBreadcrumbItem *pRoot = GetRoot(), *pParent = info.hParent ? Find(LPARAM(info.hParent)) : nullptr;
    CZynBreadcrumbItem& item = m_items.emplace_back();
    item.m_pOwner = m_pOwner;
    item.m_pParent = pParent ? pParent : pRoot;
    item.m_strText = info.pszText;
    item.m_strToolTip = info.pszToolTip;
    item.m_nImage = info.iImage;
    item.m_lParam = info.lParam;
    item.m_bDynamic = info.bDynamicChildren;
    LayOutLater();
    return &item;
}

void CZynBreadcrumbImpl::MarkDeleted(CZynBreadcrumbItem* pItem)
{
    pItem->m_bDeleted = TRUE;
    for (CZynBreadcrumbItem* pChild : ChildrenOf(pItem))
        MarkDeleted(pChild);
}

// The owner of their data is told.
void CZynBreadcrumbImpl::RemoveDeleted()
{
    std::list<CZynBreadcrumbItem> gone;
    for (auto item = m_items.begin(); item != m_items.end();) {
        auto next = std::next(item);
        if (item->m_bDeleted)
            gone.splice(gone.end(), m_items, item);
        item = next;
    }
    auto isGone = [](const CZynBreadcrumbItem* pItem) { return pItem && pItem->m_bDeleted; };
    std::erase_if(m_crumbs, [&](const Crumb& crumb) { return isGone(crumb.m_pItem); });
    std::erase_if(m_menuItems, isGone);
    if (isGone(m_pPressed))
        m_pPressed = nullptr;
    for (const CZynBreadcrumbItem& item : gone) {
        CWnd* pParent = m_pOwner->GetParent();
        if (!item.m_lParam || !AfxGetSafeHwnd(pParent))
            continue;
        DELETEITEMSTRUCT deleted{};
        deleted.CtlID = UINT(m_pOwner->GetDlgCtrlID());
        deleted.itemID = UINT(-1);
        deleted.hwndItem = m_pOwner->m_hWnd;
        deleted.itemData = ULONG_PTR(item.m_lParam);
        pParent->SendMessage(WM_DELETEITEM, deleted.CtlID, LPARAM(&deleted));
    }
}

BOOL CZynBreadcrumbImpl::DeleteItem(CZynBreadcrumbItem* pItem)
{
    BOOL bOnPath = IsOnPath(pItem);
    MarkDeleted(pItem);
    BOOL bSelected = ValidateSelection();
    RemoveDeleted();
    if (!bSelected)
        m_pSelected = GetRoot();
    if (bOnPath || !bSelected) {
        LayOutLater();
        NotifySelection();
    }
    return TRUE;
}

void CZynBreadcrumbImpl::DeleteAll()
{
    for (CZynBreadcrumbItem& item : m_items)
        item.m_bDeleted = TRUE;
    m_pSelected = nullptr;
    RemoveDeleted();
}

// --- Selection

// While the selected item is gone its parent takes its place.
BOOL CZynBreadcrumbImpl::ValidateSelection()
{
    while (m_pSelected && m_pSelected->m_bDeleted)
        m_pSelected = m_pSelected->m_pParent;
    if (m_pSelected)
        return TRUE;
    if (m_items.empty() || !m_items.front().m_bDeleted)
        m_pSelected = GetRoot();
    return FALSE;
}

void CZynBreadcrumbImpl::SelectItem(CZynBreadcrumbItem* pItem)
{
    if (pItem == m_pSelected)
        return;
    m_pSelected = pItem;
    CollapseSiblings(pItem);
    RemoveDeleted();
    ValidateSelection();
    LayOutLater();
    NotifySelection();
}

// What isn't seen any more is read anew when it is wanted again.
void CZynBreadcrumbImpl::CollapseSiblings(CZynBreadcrumbItem* pItem)
{
    for (CZynBreadcrumbItem* pSibling : ChildrenOf(pItem->m_pParent ? pItem->m_pParent : GetRoot())) {
        if (!IsOnPath(pSibling))
            CollapseItem(pSibling);
    }
}

BOOL CZynBreadcrumbImpl::CollapseItem(CZynBreadcrumbItem* pItem)
{
    std::vector<CZynBreadcrumbItem*> children = ChildrenOf(pItem);
    BOOL bAll = TRUE;
    for (CZynBreadcrumbItem* pChild : children)
        bAll = CollapseItem(pChild) && bAll;
    if (children.empty())
        pItem->m_bLoaded = FALSE;
    if (!bAll || children.empty())
        return bAll;
    if (!pItem->m_bDynamic || !pItem->m_bLoaded)
        return FALSE;
    pItem->m_bLoaded = FALSE;
    for (CZynBreadcrumbItem* pChild : children)
        MarkDeleted(pChild);
    return TRUE;
}

void CZynBreadcrumbImpl::RequestChildren(CZynBreadcrumbItem* pItem)
{
    if (!pItem->m_bDynamic || pItem->m_bLoaded || m_bRequesting)
        return;
    CZynValueScope requesting(m_bRequesting, TRUE);
    NMBRCITEM note{};
    note.hItem = pItem;
    BOOL bAnswered = Notify(note.hdr, BRCN_GETCHILDREN) != 0;
    if (!Find(LPARAM(pItem)))
        return;
    pItem->m_bLoaded = TRUE;
    if (bAnswered && IsOnPath(pItem) && !m_bInLayout)
        LayOutLater();
}
