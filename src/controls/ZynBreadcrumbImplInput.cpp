// Mouse, keys and menus of breadcrumbs.
#include <algorithm>
#include <utility>

#include "controls/ZynBreadcrumb.h"
#include "controls/ZynBreadcrumbImpl.h"
#include "core/ZynCommonTools.h"
#include "core/ZynContextMenuManager.h"
#include "core/ZynValueScope.h"
#include "drawing/ZynPaintDC.h"
#include "menus/ZynPopupMenu.h"

namespace
{

constexpr UINT_PTR MenuTimer = 1; // while a menu is open: the mouse may go on to another crumb
constexpr UINT MenuInterval = 50;
constexpr int MostHiddenItems = 19;

BOOL IsCrumbPart(int nPart)
{
    return nPart == BRCHT_ITEMTEXT || nPart == BRCHT_ITEMARROW;
}

}

LRESULT CZynBreadcrumbImpl::HandleInput(UINT message, WPARAM wParam, LPARAM lParam, BOOL& bHandled)
{
    CPoint point(GET_X_LPARAM(lParam), GET_Y_LPARAM(lParam));
    NMHDR header{};
    switch (message) {
    case WM_PAINT: {
        CZynPaintDC dc(m_pOwner);
        Draw(&dc);
        return 0;
    }
    case WM_ERASEBKGND: return 0;
    case WM_NCPAINT: {
        CWindowDC dc(m_pOwner);
        DrawBorder(&dc);
        return 0;
    }
    case WM_PRINTCLIENT:
        if (lParam & PRF_CLIENT)
            Draw(CDC::FromHandle(HDC(wParam)));
        return 0;
    case WM_SIZE: LayOutLater(); break;
    case WM_STYLECHANGED:
        if (wParam == WPARAM(GWL_STYLE))
            LayOutLater();
        return 0;
    case WM_ENABLE: m_pOwner->Invalidate(); break;
    case WM_SETFONT:
        if (std::exchange(m_hFont, HFONT(wParam)) != HFONT(wParam)) {
            LayOutLater();
            Notify(header, NM_FONTCHANGED);
        }
        return 0;
    case WM_GETFONT: return LRESULT(m_hFont);
    case WM_GETDLGCODE:
        return m_pOwner->GetStyle() & BRCS_WANTALLKEYS ? DLGC_WANTALLKEYS : DLGC_WANTARROWS | DLGC_WANTCHARS;

    case WM_LBUTTONDOWN:
    case WM_LBUTTONDBLCLK: OnPress(point); return 0;
    case WM_LBUTTONUP: OnRelease(point); return 0;
    case WM_RBUTTONDOWN:
    case WM_RBUTTONUP: {
        NMBRCMOUSE mouse = DescribePoint(point);
        Notify(mouse.hdr, message == UINT(WM_RBUTTONDOWN) ? NM_RDOWN : NM_RCLICK);
        return 0;
    }
    case WM_MOUSEMOVE:
        if (!m_bTracked) {
            TRACKMOUSEEVENT leaving{sizeof(TRACKMOUSEEVENT), TME_LEAVE, m_pOwner->m_hWnd, 0};
            m_bTracked = ::TrackMouseEvent(&leaving);
        }
        UpdateHot();
        return 0;
    case WM_MOUSELEAVE:
        m_bTracked = FALSE;
        UpdateHot();
        return 0;
    case WM_TIMER:
        if (m_bMenuOpen)
            UpdateHot();
        else
            ReopenMenu();
        return 0;
    case WM_KEYDOWN: bHandled = OnKey(UINT(wParam), lParam); return 0;
    case WM_SETFOCUS:
        Notify(header, NM_SETFOCUS);
        if (!IsCrumbPart(m_nHotPart))
            SetFirstHot();
        m_pOwner->RedrawWindow(nullptr, nullptr, RDW_FRAME | RDW_INVALIDATE);
        return 0;
    case WM_KILLFOCUS:
        Notify(header, NM_KILLFOCUS);
        SetHot(HotNone, BRCHT_CLIENT);
        m_pOwner->RedrawWindow(nullptr, nullptr, RDW_FRAME | RDW_INVALIDATE);
        return 0;
    case WM_COMMAND:
        if (!lParam && wParam >= 1 && wParam <= m_menuItems.size()) {
            CZynBreadcrumbItem* pItem = m_menuItems[wParam - 1];
            m_menuItems.clear();
            SelectItem(pItem);
            return 0;
        }
        break;
    }
    bHandled = FALSE;
    return 0;
}

// --- Mouse

NMBRCMOUSE CZynBreadcrumbImpl::DescribePoint(CPoint point) const
{
    NMBRCMOUSE mouse{};
    int nIndex = HotNone;
    mouse.hdr = {m_pOwner->m_hWnd, UINT_PTR(m_pOwner->GetDlgCtrlID()), 0};
    mouse.part = HitTest(point, nIndex);
    if (nIndex >= 0) {
        mouse.hItem = m_crumbs[size_t(nIndex)].m_pItem;
        mouse.lParam = mouse.hItem->m_lParam;
    }
    mouse.pt = point;
    return mouse;
}

void CZynBreadcrumbImpl::SetHot(int nIndex, int nPart)
{
    BOOL bValid = nIndex >= HotOverflow && nIndex < int(m_crumbs.size());
    if (m_bMenuOpen) {
        if (!bValid || nIndex == m_nHot)
            return;
        m_bReopenMenu = TRUE;
        CancelMenu();
    }
    if (!bValid && IsCrumbPart(nPart))
        nPart = BRCHT_CLIENT;
    if (nIndex == m_nHot && nPart == m_nHotPart)
        return;
    InvalidateIndex(m_nHot);
    m_nHot = nIndex;
    m_nHotPart = nPart;
    InvalidateIndex(nIndex);
    if (!bValid && ::IsWindow(m_hwndToolTips))
        ::SendMessageW(m_hwndToolTips, TTM_POP, 0, 0);
}

void CZynBreadcrumbImpl::UpdateHot()
{
    if (!m_pOwner->IsWindowEnabled())
        return;
    CPoint point;
    ::GetCursorPos(&point);
    if (m_bMenuOpen && ::WindowFromPoint(point) != m_pOwner->m_hWnd)
        return;
    m_pOwner->ScreenToClient(&point);
    int nIndex = HotNone, nPart = HitTest(point, nIndex);
    BOOL bOverPressed = nIndex >= 0 && m_crumbs[size_t(nIndex)].m_pItem == m_pPressed;
    if (m_pPressed && !m_bMenuOpen && !bOverPressed) {
        SetHot(HotNone, BRCHT_CLIENT);
        return;
    }
    // The keyboard's place stays while the mouse is beside the crumbs.
    BOOL bBeside = nPart == BRCHT_CLIENT || nPart == BRCHT_IMAGE || nPart == BRCHT_EDITAREA || nPart == BRCHT_NOWHERE;
    if (bBeside && ::GetFocus() == m_pOwner->m_hWnd && IsCrumbPart(m_nHotPart))
        return;
    SetHot(nIndex, nPart);
}

void CZynBreadcrumbImpl::OnPress(CPoint point)
{
    m_pOwner->SetFocus();
    m_bMenuWasOpen = m_bMenuOpen;
    NMBRCMOUSE mouse = DescribePoint(point);
    Notify(mouse.hdr, NM_LDOWN);
    if (mouse.part == BRCHT_OVERFLOW && !m_bMenuWasOpen)
        m_bOverflowPressed = TRUE;
    if (mouse.part == BRCHT_ITEMTEXT)
        m_pOwner->SetCapture();
    if (mouse.part == BRCHT_ITEMTEXT || (mouse.part == BRCHT_ITEMARROW && !m_bMenuWasOpen))
        m_pPressed = mouse.hItem;
    m_pOwner->Invalidate();
    // Menus open at once, as menus do.
    if (mouse.part == BRCHT_ITEMARROW && !m_bMenuWasOpen)
        ShowItemMenu(mouse.hItem);
    else if (mouse.part == BRCHT_OVERFLOW && !m_bMenuWasOpen)
        ShowOverflowMenu();
}

void CZynBreadcrumbImpl::OnRelease(CPoint point)
{
    HWND hwnd = m_pOwner->m_hWnd;
    if (::GetCapture() == hwnd)
        ::ReleaseCapture();
    CZynBreadcrumbItem* pPressed = std::exchange(m_pPressed, nullptr);
    m_bOverflowPressed = FALSE;
    m_pOwner->Invalidate();
    if (m_bMenuOpen)
        return;
    NMBRCMOUSE mouse = DescribePoint(point);
    if (Notify(mouse.hdr, NM_CLICK) || !::IsWindow(hwnd))
        return;
    NMHDR header{};
    if (mouse.part == BRCHT_ITEMTEXT && mouse.hItem == pPressed) {
        SelectItem(pPressed);
    } else if (mouse.part == BRCHT_EDITAREA && !m_bMenuWasOpen) {
        SetHot(HotNone, BRCHT_CLIENT);
        Notify(header, BRCN_BEGINEDIT);
    }
    if (::IsWindow(hwnd))
        UpdateHot();
}

// --- Keys

void CZynBreadcrumbImpl::SetFirstHot()
{
    RecalcLayout();
    if (!m_rectOverflow.IsRectEmpty())
        SetHot(HotOverflow, BRCHT_OVERFLOW);
    else if (!m_crumbs.empty())
        SetHot(0, m_crumbs[0].m_rectText.IsRectEmpty() ? BRCHT_ITEMARROW : BRCHT_ITEMTEXT);
}

BOOL CZynBreadcrumbImpl::OnKey(UINT nKey, LPARAM lParam)
{
    HWND hwnd = m_pOwner->m_hWnd;
    NMKEY key{};
    key.nVKey = nKey;
    key.uFlags = UINT(lParam);
    NMHDR header{};
    if (Notify(key.hdr, NM_KEYDOWN) || !::IsWindow(hwnd))
        return TRUE;
    CZynBreadcrumbItem* pHot =
        m_nHot >= 0 && m_nHot < int(m_crumbs.size()) ? m_crumbs[size_t(m_nHot)].m_pItem : nullptr;
    switch (nKey) {
    case VK_RETURN:
        Notify(header, NM_RETURN);
        if (!::IsWindow(hwnd))
            return TRUE;
        if (pHot && pHot == m_pSelected)
            ShowItemMenu(pHot);
        else
            SelectItem(pHot ? pHot : GetRoot());
        return TRUE;
    case VK_UP:
    case VK_DOWN:
        if (m_nHot == HotOverflow)
            ShowOverflowMenu();
        else if (pHot)
            ShowItemMenu(pHot);
        return TRUE;
    case VK_SPACE:
    case VK_F2:
        if (!(m_pOwner->GetStyle() & BRCS_EDITABLE) || m_bMenuOpen)
            return TRUE;
        SetHot(HotNone, BRCHT_CLIENT);
        Notify(header, BRCN_BEGINEDIT);
        return TRUE;
    case VK_LEFT:
        if (m_nHot == 0 && !m_rectOverflow.IsRectEmpty())
            SetHot(HotOverflow, BRCHT_OVERFLOW);
        else
            SetHot(m_nHot >= 1 ? m_nHot - 1 : int(m_crumbs.size()) - 1, BRCHT_ITEMTEXT);
        return TRUE;
    case VK_RIGHT:
        if (m_nHot != HotNone && m_nHot + 1 < int(m_crumbs.size()))
            SetHot(m_nHot + 1, BRCHT_ITEMTEXT);
        else
            SetFirstHot();
        return TRUE;
    default: return FALSE;
    }
}

// --- Menus

BOOL CZynBreadcrumbImpl::IsRootShown()
{
    CZynBreadcrumbItem* pRoot = GetRoot();
    return !pRoot->m_strText.IsEmpty() && (m_pSelected == pRoot || m_pOwner->GetStyle() & BRCS_SHOWROOTALWAYS);
}

void CZynBreadcrumbImpl::AppendToMenu(CMenu& menu, CZynBreadcrumbItem* pItem, BOOL bDefault)
{
    m_menuItems.push_back(pItem);
    CString strText = pItem->m_strText;
    strText.Replace(u"&", u"&&");
    menu.AppendMenu(MF_STRING, m_menuItems.size(), strText);
    if (bDefault)
        ::SetMenuDefaultItem(menu.m_hMenu, UINT(m_menuItems.size()), FALSE);
}

void CZynBreadcrumbImpl::AppendChildrenToMenu(CMenu& menu, CZynBreadcrumbItem* pItem)
{
    RequestChildren(pItem);
    std::vector<CZynBreadcrumbItem*> children = ChildrenOf(pItem);
    if (!children.empty() && menu.GetMenuItemCount())
        menu.AppendMenu(MF_SEPARATOR);
    for (CZynBreadcrumbItem* pChild : children)
        AppendToMenu(menu, pChild, IsOnPath(pChild));
}

// The items that found no room, the nearest first, and what is under the root.
void CZynBreadcrumbImpl::ShowOverflowMenu()
{
    CMenu menu;
    menu.CreatePopupMenu();
    m_menuItems.clear();
    int nLeft = MostHiddenItems;
    for (CZynBreadcrumbItem* pItem = m_pSelected; pItem && nLeft-- > 0; pItem = pItem->m_pParent) {
        BOOL bShown = std::ranges::any_of(m_crumbs, [pItem](const Crumb& crumb) {
            return crumb.m_pItem == pItem && !crumb.m_rectText.IsRectEmpty();
        });
        if (!bShown && !pItem->m_strText.IsEmpty())
            AppendToMenu(menu, pItem, FALSE);
    }
    AppendChildrenToMenu(menu, GetRoot());
    m_bOverflowPressed = TRUE;
    HWND hwnd = m_pOwner->m_hWnd;
    ShowMenu(menu, m_rectOverflow.left);
    if (::IsWindow(hwnd))
        m_bOverflowPressed = FALSE;
}

void CZynBreadcrumbImpl::ShowItemMenu(CZynBreadcrumbItem* pItem)
{
    auto crumb = std::ranges::find(m_crumbs, pItem, &Crumb::m_pItem);
    int x = crumb == m_crumbs.end() ? 0 : crumb->m_rectArrow.left - CZynCommonTools::ScaleByDpi(18, m_pOwner);
    CMenu menu;
    menu.CreatePopupMenu();
    m_menuItems.clear();
    if (!pItem->m_pParent && (crumb == m_crumbs.end() || crumb->m_rectText.IsRectEmpty()) &&
        !pItem->m_strText.IsEmpty())
        AppendToMenu(menu, pItem, FALSE);
    AppendChildrenToMenu(menu, pItem);
    m_pPressed = pItem;
    HWND hwnd = m_pOwner->m_hWnd;
    ShowMenu(menu, x);
    if (::IsWindow(hwnd))
        m_pPressed = nullptr;
}

void CZynBreadcrumbImpl::ShowMenu(CMenu& menu, int x)
{
    HWND hwnd = m_pOwner->m_hWnd;
    CRect rectWindow;
    m_pOwner->GetWindowRect(rectWindow);
    CPoint point(x, 0);
    m_pOwner->ClientToScreen(&point);
    point.y = rectWindow.bottom + 1;
    RemoveTools();
    m_bMenuOpen = TRUE;
    m_pOwner->RedrawWindow();
    NMBRCMENU note{};
    note.hMenu = menu.m_hMenu;
    note.pt = point;
    UINT nCommand = 0;
    if (!Notify(note.hdr, BRCN_DROPDOWN) && ::IsWindow(hwnd) && menu.GetMenuItemCount()) {
        m_pOwner->SetTimer(MenuTimer, MenuInterval, nullptr);
        if (CZynContextMenuManager* pMenus = GetContextMenuManager()) {
            CZynValueScope escape(pMenus->m_bCloseOnEscape, TRUE);
            nCommand = pMenus->TrackPopupMenu(menu.m_hMenu, point.x, point.y, m_pOwner);
        } else {
            nCommand = UINT(menu.TrackPopupMenu(TPM_LEFTBUTTON | TPM_RETURNCMD, point.x, point.y, m_pOwner));
        }
        if (!::IsWindow(hwnd))
            return;
        m_pOwner->KillTimer(MenuTimer);
        Notify(note.hdr, BRCN_MENUCLOSED);
    }
    if (!::IsWindow(hwnd))
        return;
    m_bMenuOpen = FALSE;
    AddTools();
    m_pOwner->Invalidate();
    if (nCommand)
        m_pOwner->SendMessage(WM_COMMAND, nCommand);
    else if (m_bReopenMenu)
        m_pOwner->SetTimer(MenuTimer, MenuInterval, nullptr);
}

// The mouse went on to another crumb, whose menu takes the place of the one before.
void CZynBreadcrumbImpl::ReopenMenu()
{
    m_pOwner->KillTimer(MenuTimer);
    if (!std::exchange(m_bReopenMenu, FALSE))
        return;
    UpdateHot();
    if (m_nHot == HotOverflow)
        ShowOverflowMenu();
    else if (m_nHot >= 0 && m_nHot < int(m_crumbs.size()))
        ShowItemMenu(m_crumbs[size_t(m_nHot)].m_pItem);
}

void CZynBreadcrumbImpl::CancelMenu()
{
    if (!m_bMenuOpen)
        return;
    m_pOwner->SendMessage(WM_CANCELMODE);
    if (GetContextMenuManager())
        GetContextMenuManager()->CancelTracking();
    if (CZynPopupMenu* pMenu = CZynPopupMenu::GetActiveMenu())
        pMenu->CloseMenu();
}
