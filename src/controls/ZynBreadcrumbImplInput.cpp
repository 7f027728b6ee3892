// Mouse, keys and menus of breadcrumbs.
#include <algorithm>
#include <utility>

#include "app/ZynContextMenuManager.h"
#include "controls/ZynBreadcrumb.h"
#include "controls/ZynBreadcrumbImpl.h"
#include "core/KeyAsShown.h"
#include "core/ZynCommonTools.h"
#include "core/ZynValueScope.h"
#include "core/ZynWindowGuard.h"
#include "drawing/ZynPaintDC.h"
#include "menus/ZynPopupMenu.h"

namespace
{

constexpr UINT_PTR MenuTimer = 1; // while a menu is open: the mouse may go on to another crumb
constexpr UINT MenuInterval = 50;
constexpr int MostHiddenItems = 19;

BOOL IsCrumbPart(int part)
{
    return part == BRCHT_ITEMTEXT || part == BRCHT_ITEMARROW;
}

}

LRESULT CZynBreadcrumbImpl::HandleInput(UINT message, WPARAM wParam, LPARAM lParam, BOOL& handled)
{
    // Used for button messages only; in others lParam isn't a point. The coordinates are signed:
    // with the mouse captured, 0xFFFF is -1, left of the window.
    CPoint point(GET_X_LPARAM(lParam), GET_Y_LPARAM(lParam));
    NMHDR header{};
    const CZynWindowGuard guard(m_pOwner); // this object goes with the window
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
    case WM_ENABLE: m_pOwner->RedrawWindow(nullptr, nullptr, RDW_INVALIDATE | RDW_FRAME); break;
    case WM_SETFONT:
        // Setting the same font again neither lays out nor notifies.
        if (std::exchange(m_hFont, HFONT(wParam)) != HFONT(wParam)) {
            LayOutLater();
            Notify(header, NM_FONTCHANGED);
        }
        return 0;
    case WM_GETFONT: return LRESULT(m_hFont);
    // With the style, Enter, Tab and Escape come here too; without it a dialog keeps them for
    // itself.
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
        // Windows reports the leaving once for each request, so WM_MOUSELEAVE clears the flag and
        // the next move asks again.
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
        // One timer has two uses. While a menu is open, and takes the mouse messages, each tick
        // looks where the mouse is; after it has closed, a tick opens the menu of the next crumb.
        if (m_bMenuOpen)
            UpdateHot();
        else
            ReopenMenu();
        return 0;
    case WM_KEYDOWN: handled = OnKey(UINT(wParam), lParam); return 0;
    case WM_SETFOCUS:
        Notify(header, NM_SETFOCUS);
        if (!guard.IsAlive())
            return 0;
        // A crumb that is hot already, perhaps under the mouse, keeps its place.
        if (!IsCrumbPart(m_nHotPart))
            SetFirstHot();
        m_pOwner->RedrawWindow(nullptr, nullptr, RDW_FRAME | RDW_INVALIDATE);
        return 0;
    case WM_KILLFOCUS:
        Notify(header, NM_KILLFOCUS);
        if (!guard.IsAlive())
            return 0;
        SetHot(HotNone, BRCHT_CLIENT);
        m_pOwner->RedrawWindow(nullptr, nullptr, RDW_FRAME | RDW_INVALIDATE);
        return 0;
    case WM_COMMAND:
        // Commands from menus have no lParam and count from 1: with three entries 1 to 3 are
        // valid, and command 1 is entry 0. The item is taken out before the list is cleared.
        if (!lParam && wParam >= 1 && wParam <= m_menuItems.size()) {
            CZynBreadcrumbItem* item = m_menuItems[wParam - 1];
            m_menuItems.clear();
            SelectItem(item);
            return 0;
        }
        break;
    }
    handled = FALSE;
    return 0;
}

// --- Mouse

NMBRCMOUSE CZynBreadcrumbImpl::DescribePoint(CPoint point) const
{
    NMBRCMOUSE mouse{};
    int index = HotNone;
    mouse.hdr = {m_pOwner->m_hWnd, UINT_PTR(m_pOwner->GetDlgCtrlID()), 0};
    mouse.part = HitTest(point, index);
    // The overflow button is -1 and no hit is -2, so only indexes from 0 have an item to report.
    if (index >= 0) {
        mouse.hItem = m_crumbs[size_t(index)].m_pItem;
        mouse.lParam = mouse.hItem->m_lParam;
    }
    mouse.pt = point;
    return mouse;
}

void CZynBreadcrumbImpl::SetHot(int index, int part)
{
    // With three crumbs -1 to 2 are valid, -1 being the overflow button; HotNone is not.
    BOOL valid = index >= HotOverflow && index < int(m_crumbs.size());
    if (m_bMenuOpen) {
        if (!valid || index == m_nHot)
            return;
        // Set before the menu is cancelled: ShowMenu is still waiting further up the stack and
        // reads it once tracking ends, to start the timer that opens the next menu.
        m_bReopenMenu = TRUE;
        CancelMenu();
    }
    if (!valid && IsCrumbPart(part))
        part = BRCHT_CLIENT;
    // Mouse moves and timer ticks come here again and again; without this each would repaint.
    if (index == m_nHot && part == m_nHotPart)
        return;
    InvalidateIndex(m_nHot);
    m_nHot = index;
    m_nHotPart = part;
    InvalidateIndex(index);
    if (!valid && ::IsWindow(m_hwndToolTips))
        ::SendMessageW(m_hwndToolTips, TTM_POP, 0, 0);
}

void CZynBreadcrumbImpl::UpdateHot()
{
    if (!m_pOwner->IsWindowEnabled()) { // the mouse may leave meanwhile
        SetHot(HotNone, BRCHT_CLIENT);
        return;
    }
    CPoint point;
    ::GetCursorPos(&point);
    // Over the open menu or another window nothing changes, so that the way from a crumb into its
    // menu doesn't close it.
    if (m_bMenuOpen && ::WindowFromPoint(point) != m_pOwner->m_hWnd)
        return;
    m_pOwner->ScreenToClient(&point);
    int index = HotNone, part = HitTest(point, index);
    BOOL overPressed = index >= 0 && m_crumbs[size_t(index)].m_pItem == m_pPressed;
    // While the button is held, only the crumb it went down on can be hot.
    if (m_pPressed && !m_bMenuOpen && !overPressed) {
        SetHot(HotNone, BRCHT_CLIENT);
        return;
    }
    // The keyboard's place stays while the mouse is beside the crumbs.
    BOOL beside = part == BRCHT_CLIENT || part == BRCHT_IMAGE || part == BRCHT_EDITAREA || part == BRCHT_NOWHERE;
    if (beside && ::GetFocus() == m_pOwner->m_hWnd && IsCrumbPart(m_nHotPart))
        return;
    SetHot(index, part);
}

void CZynBreadcrumbImpl::OnPress(CPoint point)
{
    const CZynWindowGuard guard(m_pOwner);
    m_pOwner->SetFocus();
    if (!guard.IsAlive())
        return;
    m_bPressSeen = TRUE;
    // Remembered before anything else happens, so that a press on an arrow while a menu is open
    // doesn't open one again. OnRelease uses it too, for the edit area.
    m_bMenuWasOpen = m_bMenuOpen;
    NMBRCMOUSE mouse = DescribePoint(point);
    Notify(mouse.hdr, NM_LDOWN);
    if (!guard.IsAlive())
        return;
    if (mouse.part == BRCHT_OVERFLOW && !m_bMenuWasOpen)
        m_bOverflowPressed = TRUE;
    // With the capture the release arrives here even outside the window, and m_pPressed is
    // cleared.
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
    // Kept in a local variable because handlers may destroy the window, and this object with it;
    // after that no member may be read.
    HWND hwnd = m_pOwner->m_hWnd;
    if (::GetCapture() == hwnd)
        ::ReleaseCapture();
    CZynBreadcrumbItem* pressed = std::exchange(m_pPressed, nullptr);
    m_bOverflowPressed = FALSE;
    m_pOwner->Invalidate();
    // A release without a press here is no click. The exchange stands first so that the flag is
    // cleared even while a menu is open.
    if (!std::exchange(m_bPressSeen, FALSE) || m_bMenuOpen)
        return;
    NMBRCMOUSE mouse = DescribePoint(point);
    if (Notify(mouse.hdr, NM_CLICK) || !::IsWindow(hwnd))
        return;
    NMHDR header{};
    // The press and the release must be on the text of the same crumb. Pressed on A and let go on
    // B, nothing is selected.
    if (mouse.part == BRCHT_ITEMTEXT && mouse.hItem == pressed) {
        SelectItem(pressed);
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
    // The rectangles may be out of date while a layout is pending, and the choice below depends on
    // them.
    RecalcLayout();
    if (!m_rectOverflow.IsRectEmpty())
        SetHot(HotOverflow, BRCHT_OVERFLOW);
    else if (!m_crumbs.empty())
        SetHot(0, m_crumbs[0].m_rectText.IsRectEmpty() ? BRCHT_ITEMARROW : BRCHT_ITEMTEXT);
}

BOOL CZynBreadcrumbImpl::OnKey(UINT virtKey, LPARAM lParam)
{
    HWND hwnd = m_pOwner->m_hWnd;
    NMKEY key{};
    key.nVKey = virtKey;
    key.uFlags = UINT(lParam);
    NMHDR header{};
    if (Notify(key.hdr, NM_KEYDOWN) || !::IsWindow(hwnd))
        return TRUE;
    // Looked up after the notification, as its handler may have changed the crumbs, and checked
    // because m_nHot can be beyond the last one.
    CZynBreadcrumbItem* hot = m_nHot >= 0 && m_nHot < int(m_crumbs.size()) ? m_crumbs[size_t(m_nHot)].m_pItem : nullptr;
    switch (KeyAsShown(*m_pOwner, virtKey)) {
    case VK_RETURN:
        Notify(header, NM_RETURN);
        if (!::IsWindow(hwnd))
            return TRUE;
        // Selecting the selected item would do nothing, so Enter opens its menu instead. With no
        // hot crumb Enter goes to the root.
        if (hot && hot == m_pSelected)
            ShowItemMenu(hot);
        else
            SelectItem(hot ? hot : GetRoot());
        return TRUE;
    case VK_UP:
    case VK_DOWN:
        if (m_nHot == HotOverflow)
            ShowOverflowMenu();
        else if (hot)
            ShowItemMenu(hot);
        return TRUE;
    case VK_SPACE:
    case VK_F2:
        if (!(m_pOwner->GetStyle() & BRCS_EDITABLE) || m_bMenuOpen)
            return TRUE;
        SetHot(HotNone, BRCHT_CLIENT);
        Notify(header, BRCN_BEGINEDIT);
        return TRUE;
    case VK_LEFT:
        // With three crumbs 2 goes to 1 and 1 to 0. From 0 it goes to the overflow button if there
        // is one, else round to 2; from the overflow button or from no place it also goes to 2.
        if (m_nHot == 0 && !m_rectOverflow.IsRectEmpty())
            SetHot(HotOverflow, BRCHT_OVERFLOW);
        else
            SetHot(m_nHot >= 1 ? m_nHot - 1 : int(m_crumbs.size()) - 1, BRCHT_ITEMTEXT);
        return TRUE;
    case VK_RIGHT:
        // The overflow button, -1, goes on to 0. HotNone has to be kept out, as -2 + 1 would be
        // the overflow button. After the last crumb it starts again at the first place.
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
    CZynBreadcrumbItem* root = GetRoot();
    return !root->m_strText.IsEmpty() && (m_pSelected == root || m_pOwner->GetStyle() & BRCS_SHOWROOTALWAYS);
}

void CZynBreadcrumbImpl::AppendToMenu(CMenu& menu, CZynBreadcrumbItem* item, BOOL isDefault)
{
    // Added first, so that the size of the list is the command: the first entry gets 1. 0 has to
    // stay free, as it means that nothing was chosen.
    m_menuItems.push_back(item);
    CString text = item->m_strText;
    // A single & would underline the next letter: "R&D" has to be given as "R&&D" to be shown as
    // it is.
    text.Replace(u"&", u"&&");
    menu.AppendMenu(MF_STRING, m_menuItems.size(), text);
    if (isDefault)
        ::SetMenuDefaultItem(menu.m_hMenu, UINT(m_menuItems.size()), FALSE);
}

void CZynBreadcrumbImpl::AppendChildrenToMenu(CMenu& menu, CZynBreadcrumbItem* item)
{
    if (item->m_bLoaded)
        m_pOwner->OnUpdateChildren(item);
    RequestChildren(item);
    std::vector<CZynBreadcrumbItem*> children = ChildrenOf(item);
    // The separator is added only where there are entries on both sides of it.
    if (!children.empty() && menu.GetMenuItemCount())
        menu.AppendMenu(MF_SEPARATOR);
    for (CZynBreadcrumbItem* child : children)
        AppendToMenu(menu, child, IsOnPath(child));
}

// The items that found no room, the nearest first, and what is under the root.
void CZynBreadcrumbImpl::ShowOverflowMenu()
{
    CMenu menu;
    menu.CreatePopupMenu();
    m_menuItems.clear();
    int left = MostHiddenItems;
    // Counts steps up the path, not entries: items whose text is on the screen use up the 19 as
    // well, and what lies further up is left out.
    for (CZynBreadcrumbItem* item = m_pSelected; item && left-- > 0; item = item->m_pParent) {
        BOOL shown = std::ranges::any_of(
            m_crumbs, [item](const Crumb& crumb) { return crumb.m_pItem == item && !crumb.m_rectText.IsRectEmpty(); });
        if (!shown && !item->m_strText.IsEmpty())
            AppendToMenu(menu, item, FALSE);
    }
    AppendChildrenToMenu(menu, GetRoot());
    m_bOverflowPressed = TRUE;
    HWND hwnd = m_pOwner->m_hWnd;
    ShowMenu(menu, m_rectOverflow.left);
    if (::IsWindow(hwnd))
        m_bOverflowPressed = FALSE;
}

void CZynBreadcrumbImpl::ShowItemMenu(CZynBreadcrumbItem* item)
{
    auto crumb = std::ranges::find(m_crumbs, item, &Crumb::m_pItem);
    // Worked out before the children are asked for, because their arrival can ask for a new
    // layout.
    int x = crumb == m_crumbs.end() ? 0 : crumb->m_rectArrow.left - CZynCommonTools::ScaleByDpi(18, m_pOwner);
    CMenu menu;
    menu.CreatePopupMenu();
    m_menuItems.clear();
    // A root whose text isn't on the screen is offered in its own menu, so that it can still be
    // selected.
    if (!item->m_pParent && (crumb == m_crumbs.end() || crumb->m_rectText.IsRectEmpty()) && !item->m_strText.IsEmpty())
        AppendToMenu(menu, item, FALSE);
    AppendChildrenToMenu(menu, item);
    m_pPressed = item;
    HWND hwnd = m_pOwner->m_hWnd;
    ShowMenu(menu, x);
    if (::IsWindow(hwnd))
        m_pPressed = nullptr;
}

void CZynBreadcrumbImpl::ShowMenu(CMenu& menu, int x)
{
    HWND hwnd = m_pOwner->m_hWnd;
    CRect windowRect;
    m_pOwner->GetWindowRect(windowRect);
    CPoint point(x, 0);
    m_pOwner->ClientToScreen(&point);
    // Menus open one pixel below the window, border included, while x comes from the client area.
    point.y = windowRect.bottom + 1;
    RemoveTools();
    m_bMenuOpen = TRUE;
    m_pOwner->RedrawWindow();
    NMBRCMENU note{};
    note.hMenu = menu.m_hMenu;
    note.pt = point;
    UINT command = 0;
    // The order matters: the handler gets the menu first and may add entries or refuse it, then
    // the window is checked, and only then is it known whether the menu is empty.
    if (!Notify(note.hdr, BRCN_DROPDOWN) && ::IsWindow(hwnd) && menu.GetMenuItemCount()) {
        m_pOwner->SetTimer(MenuTimer, MenuInterval, nullptr);
        if (CZynContextMenuManager* menus = GetContextMenuManager()) {
            CZynValueScope escape(menus->m_bCloseOnEscape, TRUE);
            command = menus->TrackPopupMenu(menu.m_hMenu, point.x, point.y, m_pOwner);
        } else {
            // Gives back the chosen command, or 0 if the menu was closed without a choice.
            command = UINT(menu.TrackPopupMenu(TPM_LEFTBUTTON | TPM_RETURNCMD, point.x, point.y, m_pOwner));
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
    // Sent only after m_bMenuOpen is cleared, so that the selection isn't made in the menu state.
    // The next menu waits for the timer instead of opening here, so this one's caller can first
    // clear its pressed state.
    if (command)
        m_pOwner->SendMessage(WM_COMMAND, command);
    else if (m_bReopenMenu)
        m_pOwner->SetTimer(MenuTimer, MenuInterval, nullptr);
}

// The mouse went on to another crumb, whose menu takes the place of the one before.
void CZynBreadcrumbImpl::ReopenMenu()
{
    // The timer repeats, but one tick is enough here; ShowMenu starts it again for the new menu.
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
    // ShowMenu tracks either through the manager or with a plain menu, so both ways are ended. Its
    // own clearing up follows when tracking returns.
    m_pOwner->SendMessage(WM_CANCELMODE);
    if (GetContextMenuManager())
        GetContextMenuManager()->CancelTracking();
    if (CZynPopupMenu* menu = CZynPopupMenu::GetActiveMenu())
        menu->CloseMenu();
}
