// The items of breadcrumbs.
#include "controls/ZynBreadcrumbImpl.h"

#include <algorithm>

#include "controls/ZynBreadcrumb.h"
#include "core/ZynValueScope.h"
#include "core/ZynWindowGuard.h"

namespace
{

// Left as the last error: the first by Find for a handle that is no item, the second by
// BRCM_GETCHILD for an index past the last child.
constexpr DWORD InvalidParameter = 87, InvalidIndex = 1413;

// cchMax counts the closing null both ways. With a buffer the text is cut to cchMax - 1
// characters; without one the size to allocate comes back, so "abc" gives 4.
void CopyOut(const CString& str, LPWSTR buffer, int& cchMax)
{
    if (buffer)
        ::lstrcpynW(buffer, str, cchMax);
    else
        cchMax = str.GetLength() + 1;
}

}

CZynBreadcrumbImpl::CZynBreadcrumbImpl(CZynBreadcrumb* owner) : m_pOwner(owner)
{
    m_pSelected = GetRoot();
}

LRESULT CZynBreadcrumbImpl::HandleMessage(UINT message, WPARAM wParam, LPARAM lParam, BOOL& handled)
{
    handled = TRUE;
    // The item messages are one block from 0x2400 to 0x241F. A number in it without a case, such
    // as 0x2404, comes back from HandleItems with handled FALSE and never reaches HandleInput.
    if (message >= BRCM_SETITEM && message <= BRCM_ISMENUOPEN)
        return HandleItems(message, wParam, lParam, handled);
    switch (message) {
    case WM_GETTEXTLENGTH: return m_pOwner->GetSelectedPath().GetLength();
    case WM_GETTEXT:
        if (!wParam || !lParam)
            return 0;
        ::lstrcpynW(LPWSTR(lParam), m_pOwner->GetSelectedPath(), int(wParam));
        // Counted in the buffer, because the copy may have been cut: a path of 10 characters in a
        // buffer of 5 gives 4.
        return CString(LPWSTR(lParam)).GetLength();
    case WM_SETTEXT: return m_pOwner->SelectPath(LPCTSTR(lParam));
    case WM_DESTROY:
        // The window still exists here, so RemoveDeleted can name it to the parent in
        // WM_DELETEITEM.
        RemoveTools();
        DeleteAll();
        handled = FALSE;
        return 0;
    default: return HandleInput(message, wParam, lParam, handled);
    }
}

LRESULT CZynBreadcrumbImpl::HandleItems(UINT message, WPARAM wParam, LPARAM lParam, BOOL& handled)
{
    auto exchange = [this](auto& value, auto newValue) {
        auto old = std::exchange(value, newValue);
        m_pOwner->Invalidate();
        return LRESULT(old);
    };
    switch (message) {
    case BRCM_SETITEM: {
        CZynBreadcrumbItem* item = Find(LPARAM(wParam));
        return item && SetItem(*item, *reinterpret_cast<const BRCITEMINFO*>(lParam));
    }
    case BRCM_GETITEM: {
        CZynBreadcrumbItem* item = Find(LPARAM(wParam));
        return item && GetItem(*item, *reinterpret_cast<BRCITEMINFO*>(lParam));
    }
    case BRCM_INSERTITEM: return LRESULT(InsertItem(*reinterpret_cast<const BRCITEMINFO*>(lParam)));
    case BRCM_DELETEITEM: {
        CZynBreadcrumbItem* item = Find(lParam);
        return item && DeleteItem(item);
    }
    case BRCM_GETCHILDCOUNT: {
        CZynBreadcrumbItem* item = Find(lParam);
        if (!item)
            return 0;
        // Dynamic children are brought in by this message. BRCM_GETCHILD lists only those already
        // there, so the count has to be asked first.
        RequestChildren(item);
        return LRESULT(ChildrenOf(item).size());
    }
    case BRCM_GETCHILD: {
        CZynBreadcrumbItem* item = Find(lParam);
        if (!item)
            return 0;
        std::vector<CZynBreadcrumbItem*> children = ChildrenOf(item);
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
        // The old selection must be read before SelectItem changes it. That call may collapse the
        // old item away, so the handle returned may no longer be good.
        CZynBreadcrumbItem *item = Find(lParam), *oldItem = m_pSelected;
        if (item)
            SelectItem(item);
        return item ? LRESULT(oldItem) : 0;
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
        // Only pt is read from the caller's record; the rest is overwritten. hItem stays null
        // where no crumb is hit.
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
        // Centred: an image 16 wide in a rectangle of 24 starts 4 in. A larger one starts at the
        // edge, as max stops a negative offset.
        return ::ImageList_Draw(m_hImages, m_menuItems[size_t(image.index)]->m_nImage, image.hdc,
                                rect.left + std::max(0, (rect.Width() - int(size.cx)) / 2),
                                rect.top + std::max(0, (rect.Height() - int(size.cy)) / 2), ILD_TRANSPARENT);
    }
    case BRCM_ISMENUOPEN: return m_bMenuOpen;
    default: handled = FALSE; return 0;
    }
}

// --- Notifications

LRESULT CZynBreadcrumbImpl::Notify(NMHDR& header, int code)
{
    CWnd* parent = m_pOwner->GetParent();
    if (!AfxGetSafeHwnd(parent))
        return 0;
    // The header has to be the first member of a larger record such as NMBRCITEM, because the
    // parent gets its address as that of the whole. The handler has run when SendMessage returns
    // and may have changed the tree.
    header = {m_pOwner->m_hWnd, UINT_PTR(m_pOwner->GetDlgCtrlID()), UINT(code)};
    return parent->SendMessage(WM_NOTIFY, header.idFrom, LPARAM(&header));
}

void CZynBreadcrumbImpl::NotifySelection()
{
    // A handler that selects another item while it is being told causes no second notification, so
    // the two can't call each other without end.
    if (m_bNotifying)
        return;
    CZynWindowValueScope notifying(m_pOwner, m_bNotifying, TRUE);
    NMHDR header{};
    Notify(header, BRCN_SELCHANGED);
}

// --- Tree

CZynBreadcrumbItem* CZynBreadcrumbImpl::Find(LPARAM handle)
{
    // Addresses are compared and the handle itself is never followed, so one whose item is gone
    // can be passed in. Items marked as deleted count as unknown even before they are removed.
    for (CZynBreadcrumbItem& item : m_items) {
        if (LPARAM(&item) == handle && !item.m_bDeleted)
            return &item;
    }
    ::SetLastError(InvalidParameter);
    return nullptr;
}

CZynBreadcrumbItem* CZynBreadcrumbImpl::GetRoot()
{
    // The root is whatever stands first in the list. New items go to the end and removal keeps the
    // order, so it stays first until it is deleted itself; after that an empty list gets a new
    // one.
    if (m_items.empty()) {
        m_items.emplace_front();
        m_items.front().m_pOwner = m_pOwner;
        m_items.front().m_strText = u".";
    }
    return &m_items.front();
}

std::vector<CZynBreadcrumbItem*> CZynBreadcrumbImpl::ChildrenOf(const CZynBreadcrumbItem* entry)
{
    // The result is a separate list in the order of insertion, so callers may mark items while
    // they walk through it.
    std::vector<CZynBreadcrumbItem*> children;
    for (CZynBreadcrumbItem& item : m_items) {
        if (item.m_pParent == entry && !item.m_bDeleted)
            children.push_back(&item);
    }
    return children;
}

BOOL CZynBreadcrumbImpl::IsOnPath(const CZynBreadcrumbItem* item) const
{
    // Climbs from the selected item to the root, so both ends count as on the path. With nothing
    // selected the answer is FALSE.
    const CZynBreadcrumbItem* step = m_pSelected;
    while (step && step != item)
        step = step->m_pParent;
    return step != nullptr;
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
        // Children below this item may just have been marked, the selected one among them. The
        // selection moves up here before they are removed, or it would point to a freed item.
        if (IsOnPath(&item) && &item != m_pSelected)
            SelectItem(&item);
        RemoveDeleted();
    }
    LayOutLater();
    // An item can't be moved to another parent: a mask of BRCIF_PARENT alone changes nothing and
    // gives FALSE, while 0x03 leaves 0x02 and gives TRUE.
    return (info.mask & ~BRCIF_PARENT) != 0;
}

CZynBreadcrumbItem* CZynBreadcrumbImpl::InsertItem(const BRCITEMINFO& info)
{
    // GetRoot comes before the new item is added. In an empty list the new item would otherwise
    // stand first and be taken for the root. A parent that is null or unknown means the root; the
    // mask is not looked at.
    CZynBreadcrumbItem *root = GetRoot(), *parent = info.hParent ? Find(LPARAM(info.hParent)) : nullptr;
    CZynBreadcrumbItem& item = m_items.emplace_back();
    item.m_pOwner = m_pOwner;
    item.m_pParent = parent ? parent : root;
    item.m_strText = info.pszText;
    item.m_strToolTip = info.pszToolTip;
    item.m_nImage = info.iImage;
    item.m_lParam = info.lParam;
    item.m_bDynamic = info.bDynamicChildren;
    LayOutLater();
    return &item;
}

void CZynBreadcrumbImpl::MarkDeleted(CZynBreadcrumbItem* item)
{
    // Only marks the item and all below it. The memory stays until RemoveDeleted, so pointers such
    // as m_pSelected can still be followed upwards in between.
    item->m_bDeleted = TRUE;
    for (CZynBreadcrumbItem* child : ChildrenOf(item))
        MarkDeleted(child);
}

// The owner of their data is told.
void CZynBreadcrumbImpl::RemoveDeleted()
{
    // The items leave the tree before the parent hears of them, but keep their addresses and live
    // to the end of this method, so the checks below can still read their flags. m_pSelected is
    // not looked after here; callers see to it.
    std::list<CZynBreadcrumbItem> gone;
    for (auto item = m_items.begin(); item != m_items.end();) {
        auto next = std::next(item);
        if (item->m_bDeleted)
            gone.splice(gone.end(), m_items, item);
        item = next;
    }
    auto isGone = [](const CZynBreadcrumbItem* entry) { return entry && entry->m_bDeleted; };
    std::erase_if(m_crumbs, [&](const Crumb& crumb) { return isGone(crumb.m_pItem); });
    std::erase_if(m_menuItems, isGone);
    if (isGone(m_pPressed))
        m_pPressed = nullptr;
    for (const CZynBreadcrumbItem& item : gone) {
        CWnd* parent = m_pOwner->GetParent();
        if (!item.m_lParam || !AfxGetSafeHwnd(parent))
            continue;
        DELETEITEMSTRUCT deleted{};
        deleted.CtlID = UINT(m_pOwner->GetDlgCtrlID());
        deleted.itemID = UINT(-1);
        deleted.hwndItem = m_pOwner->m_hWnd;
        deleted.itemData = ULONG_PTR(item.m_lParam);
        parent->SendMessage(WM_DELETEITEM, deleted.CtlID, LPARAM(&deleted));
    }
}

BOOL CZynBreadcrumbImpl::DeleteItem(CZynBreadcrumbItem* item)
{
    // Asked before ValidateSelection moves m_pSelected up. With root > A > B selected, deleting A
    // makes the root the selection, and only this value still tells that the path has changed.
    BOOL onPath = IsOnPath(item);
    MarkDeleted(item);
    BOOL selected = ValidateSelection();
    RemoveDeleted();
    // Happens when the root itself was deleted. GetRoot can make a new one only now, as the old
    // one stood first in the list until RemoveDeleted.
    if (!selected)
        m_pSelected = GetRoot();
    if (onPath || !selected) {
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
    // A root that is marked but not yet removed still stands first and must not be selected.
    // m_pSelected then stays null, and the caller sets it after the removal.
    if (m_items.empty() || !m_items.front().m_bDeleted)
        m_pSelected = GetRoot();
    return FALSE;
}

void CZynBreadcrumbImpl::SelectItem(CZynBreadcrumbItem* item)
{
    if (item == m_pSelected)
        return;
    // Set first, because CollapseSiblings uses the new path to tell what may go.
    m_pSelected = item;
    CollapseSiblings(item);
    RemoveDeleted();
    ValidateSelection();
    LayOutLater();
    NotifySelection();
}

// What isn't seen any more is read anew when it is wanted again.
void CZynBreadcrumbImpl::CollapseSiblings(CZynBreadcrumbItem* item)
{
    // The root has no siblings, so its children are taken instead: selecting it collapses every
    // branch that can be brought back.
    for (CZynBreadcrumbItem* sibling : ChildrenOf(item->m_pParent ? item->m_pParent : GetRoot())) {
        if (!IsOnPath(sibling))
            CollapseItem(sibling);
    }
}

// Works from the bottom up and returns TRUE if nothing below the item is left. Dynamic A with a
// loaded child B loses B, but if B isn't dynamic and has a child, B answers FALSE and A keeps it.
// Items are only marked; the caller has to call RemoveDeleted.
BOOL CZynBreadcrumbImpl::CollapseItem(CZynBreadcrumbItem* item)
{
    std::vector<CZynBreadcrumbItem*> children = ChildrenOf(item);
    BOOL all = TRUE;
    // The call stands before "&& all" so that the remaining children are collapsed even after one
    // has answered FALSE.
    for (CZynBreadcrumbItem* child : children)
        all = CollapseItem(child) && all;
    if (children.empty())
        item->m_bLoaded = FALSE;
    if (!all || children.empty())
        return all;
    // Children that weren't brought in by a request can't be had again by one, so they stay.
    if (!item->m_bDynamic || !item->m_bLoaded)
        return FALSE;
    item->m_bLoaded = FALSE;
    for (CZynBreadcrumbItem* child : children)
        MarkDeleted(child);
    return TRUE;
}

void CZynBreadcrumbImpl::RequestChildren(CZynBreadcrumbItem* item)
{
    // One request at a time. Another made while the handler runs does nothing, and its item stays
    // unloaded, so a later one still asks.
    if (!item->m_bDynamic || item->m_bLoaded || m_bRequesting)
        return;
    CZynValueScope requesting(m_bRequesting, TRUE);
    NMBRCITEM note{};
    note.hItem = item;
    BOOL answered = Notify(note.hdr, BRCN_GETCHILDREN) != 0;
    // The handler may have deleted the item; Find can tell without following the pointer.
    if (!Find(LPARAM(item)))
        return;
    // Set even if the handler brought nothing, so an empty place isn't asked for again until it is
    // collapsed.
    item->m_bLoaded = TRUE;
    if (answered && IsOnPath(item) && !m_bInLayout)
        LayOutLater();
}
