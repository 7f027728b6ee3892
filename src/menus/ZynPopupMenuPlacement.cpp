// Where a popup menu appears, how big it is, and how its items scroll.
#include "core/ZynCommonTools.h"
#include "core/ZynSystemOptions.h"
#include "core/ZynValueScope.h"
#include "drawing/ZynGlyphImages.h"
#include "frames/ZynDropShadowWnd.h"
#include "menus/ZynPopupMenu.h"
#include "theme/ZynVisualManager.h"

// --- Size and place

struct CZynPopupMenu::Place {
    CRect work;      // of the monitor
    CPoint location; // the left corner, or the right one when the menu runs from right to left
    CSize size;
    int border;
    bool rightToLeft;

    // With location.x at 500 and a width of 200, a menu running from right to left covers 300 to
    // 500, any other 500 to 700.
    int Right() const { return rightToLeft ? location.x : location.x + size.cx; }
    int Left() const { return rightToLeft ? location.x - size.cx : location.x; }
    int Bottom() const { return location.y + size.cy; }
};

// Gathers the monitor, the wanted corner and the size in a Place, lets the Fit methods shift or
// cut it, and only then touches the window. The size has to be known before fitting. While the bar
// is in its own layout the call does nothing, which stops the two from calling each other without
// end.
void CZynPopupMenu::RecalcLayout(BOOL)
{
    CZynPopupMenuBar* bar = GetMenuBar();
    if (!m_hWnd || !bar->m_hWnd || bar->m_bInLayout)
        return;
    CZynDpiContextScope scope(this);
    CRect ownerRect; // a maximized window's first items begin beside its monitor
    Place place{GetOwnerItemRect(ownerRect) ? CZynCommonTools::GetMonitorRectFromRect(ownerRect)
                                            : CZynCommonTools::GetMonitorRectFromPoint(m_ptLocation),
                m_ptLocation,
                {},
                GetBorderSize(),
                IsRightToLeft() != FALSE};
    place.work.top += m_nTopOffset;
    if (m_bKeepOnScreen) {
        place.location.x = std::clamp(place.location.x, place.work.left, place.work.right);
        // A menu with a parent button keeps its height on the screen for now; FitVertically needs
        // it as it is to choose between above and below.
        if (!m_pParentButton)
            place.location.y = std::clamp(place.location.y, place.work.top, place.work.bottom);
    }
    CalcSize(place);
    if (m_bKeepOnScreen) {
        FitHorizontally(place);
        FitVertically(place);
    }
    ApplyPlace(place);
    ++m_nPlacements;
}

// Adds up the full size without the shadow: the bar's own size or the user's, then borders, logo,
// frame or tear-off bar, height limit and grip. It also sets the rectangles of the tear-off bar
// and the grip, and may turn scrolling on.
void CZynPopupMenu::CalcSize(Place& place)
{
    CZynPopupMenuBar* bar = GetMenuBar();
    const int b = place.border;
    const int scrollBar = CZynCommonTools::GetSystemMetricsForWindow(this, SM_CXVSCROLL);
    // While the user drags, the size ends at the monitor's edge: with the corner at 1700, the work
    // area's right at 1920 and a border of 3, the width is at most 214.
    if (m_bResizing) {
        int room = place.rightToLeft ? place.location.x - place.work.left : place.work.right - place.location.x;
        m_sizeUser.cx = std::min<int>(m_sizeUser.cx, room - 2 * b);
        m_sizeUser.cy =
            std::min<int>(m_sizeUser.cy, place.work.bottom - place.location.y - 2 * b - m_rectGripper.Height());
    }
    if (m_bResizing || m_bResized) {
        place.size = m_sizeUser;
    } else {
        place.size = bar->GetPopupBarSize(FALSE);
        // A bar no wider than the minimum gets no extra width for the borders.
        if (place.size.cx > bar->m_nMinWidth)
            place.size.cx += 2 * b;
        place.size.cy += 2 * b;
        if (m_bScrollable && IsListMode())
            place.size.cx += scrollBar;
        (m_logoSide == LogoLeft || m_logoSide == LogoRight ? place.size.cx : place.size.cy) += m_nLogoSize;
    }

    // GetBarArea subtracts this rectangle's height, so one left from an earlier layout would cost
    // the items room.
    m_rectTearOff.SetRectEmpty();
    const BOOL customize = CZynToolBar::m_bCustomizeMode;
    // In this case the window has a caption and a sizing frame, which need room around the items.
    if (m_pCustomizationOwner) {
        CSize frameSize(GetSystemMetrics(SM_CXFRAME), GetSystemMetrics(SM_CYFRAME));
        place.size += CSize(2 * frameSize.cx,
                            GetSystemMetrics(SM_CYSMCAPTION) + CZynCommonTools::ScaleByDpi(5, this) + 2 * frameSize.cy);
    } else if (m_pParentButton && m_pParentButton->IsTearOffMenu() && !customize) {
        const int height = CZynCommonTools::ScaleByDpi(10, this);
        m_rectTearOff = CRect(b, b, place.size.cx - b, b + height);
        place.size.cy += height;
        UpdateTearOffTip();
    }

    if (m_nMaxHeight > 0 && place.size.cy > m_nMaxHeight && !m_bResized) { // the user may want it higher
        // Cuts to whole rows, plus the 2 pixels that GetMaxFirstRow also sets aside. With a limit
        // of 300, a border of 3 and rows of 22, 294 % 22 is 8 and the height becomes 294: 6 for
        // the borders, 13 rows, and 2.
        place.size.cy = m_nMaxHeight + 2 - (m_nMaxHeight - 2 * b) % std::max(GetMenuItemHeight(), 1);
        m_bScrollable = TRUE;
    }
    if (m_bGripper) {
        const int height = CZynCommonTools::ScaleByDpi(m_sizeMinUser.cx > 0 ? 12 : 9, this);
        // Only the width and height count yet; ApplyPlace sets the vertical position once it is
        // known at which edge the grip lies.
        m_rectGripper = CRect(b, 0, place.size.cx - b, height);
        // A size dragged by the user already contains the grip.
        if (!m_bResizing && !m_bResized)
            place.size.cy += height;
    }
}

// A menu without room on its side opens to the other one, and its submenus follow it.
void CZynPopupMenu::FitHorizontally(Place& place)
{
    CRect ownerRect, parentRect;
    CZynPopupMenu* parentMenu = GetParentPopupMenu();
    const bool tooWide =
        place.rightToLeft ? place.Left() < place.work.left : !m_bRightAlign && place.Right() > place.work.right;
    // A submenu that has once been flipped stays on that side at later layouts, even if there is
    // room again.
    if (tooWide || (parentMenu && m_bFlipped)) {
        m_bFlipped = TRUE;
        m_bGrowFromRight = TRUE;
        if (parentMenu) {
            parentMenu->GetWindowRect(parentRect);
            if (!parentMenu->m_pCustomizationOwner)
                parentRect.right = parentRect.left + parentMenu->m_sizeFinal.cx;
            // From left to right, a submenu 200 wide whose parent begins at 600 goes to 400, so
            // that it ends where the parent begins.
            place.location.x = place.rightToLeft ? parentRect.right + place.size.cx : parentRect.left - place.size.cx;
            m_dropDirection = place.rightToLeft ? DropRight : DropLeft;
        } else if (m_dropDirection == DropRight && GetOwnerItemRect(ownerRect)) {
            // A menu that opened beside its item moves to the item's other side.
            place.location.x = place.rightToLeft ? ownerRect.right + place.size.cx : ownerRect.left - place.size.cx;
            m_dropDirection = DropLeft;
        } else {
            // With no item to turn around, the menu is pushed to one pixel inside the monitor's
            // edge. DropNone marks a menu that no longer lies against its item.
            place.location.x =
                place.rightToLeft ? place.work.left + place.size.cx + 1 : place.work.right - place.size.cx - 1;
            m_dropDirection = DropNone;
        }
    }
    // Holds for both directions. If the menu is wider than the work area, its left edge wins.
    const int left = std::max<int>(std::min<int>(place.Left(), place.work.right - place.size.cx), place.work.left);
    if (left != place.Left()) {
        place.location.x += left - place.Left();
        m_dropDirection = DropNone;
    }
}

// Looks for another place only if the menu reaches below the work area: above its button, or
// raised from its point. The two checks at the end hold for each result, so that the top edge is
// kept first and the height is cut last.
void CZynPopupMenu::FitVertically(Place& place)
{
    if (place.Bottom() > place.work.bottom) {
        m_bGrowFromBottom = TRUE;
        // The menu now hangs from its lower edge, so the edge that the user can drag is the upper
        // one.
        m_bGripperAtTop = TRUE;
        CRect ownerRect;
        const bool hasOwner = GetOwnerItemRect(ownerRect) != nullptr;
        CZynPopupMenu* parentMenu = GetParentPopupMenu();
        if (hasOwner && !parentMenu && m_dropDirection != DropLeft && m_dropDirection != DropRight) {
            // Above its button; cut to the larger free side when it fits on neither.
            const int above = ownerRect.top - place.work.top, below = place.work.bottom - place.location.y;
            // With 700 free above and 318 below, a menu 800 high fits on neither side; the upper
            // one is larger, so it is cut to 700 and scrolls.
            if (place.size.cy <= above || above > below) {
                // Has to be decided before the next line cuts the height.
                m_bScrollable |= place.size.cy > above;
                place.size.cy = std::min<int>(place.size.cy, above);
                place.location.y = ownerRect.top - place.size.cy;
                m_dropDirection = DropAbove;
            } else {
                place.size.cy = below;
                m_bScrollable = TRUE;
                // It stays below its button after all, with a fixed top edge, and the grip goes
                // back to the bottom.
                m_bGripperAtTop = FALSE;
            }
        } else {
            // The lower edge moves to the point where the menu would have begun. For a submenu at
            // 1000, 300 high, with a border of 3 and rows of 22, the next step gives 728 and a
            // bottom at 1028.
            place.location.y -= place.size.cy;
            if (parentMenu) // its last row lines up with the item that opened it
                place.location.y += 2 * place.border + GetMenuItemHeight();
        }
    }
    if (place.location.y < place.work.top) {
        place.location.y = place.work.top;
        m_dropDirection = DropNone;
    }
    if (place.Bottom() > place.work.bottom) {
        // If the menu is higher than the work area, this puts it at the very top and the bottom
        // still sticks out; then the height is cut to the work area and the rest scrolls.
        place.location.y = std::max<int>(place.work.bottom - place.size.cy, place.work.top);
        if (place.Bottom() > place.work.bottom) {
            place.size.cy = place.work.Height();
            m_bScrollable = TRUE;
        }
    }
}

// Stores the result and moves the window, then arranges what is inside. m_sizeFinal never includes
// the shadow, while the window does outside customize mode; HitTest, TrackResize and the animation
// rely on that difference.
void CZynPopupMenu::ApplyPlace(const Place& place)
{
    CSize size = place.size;
    CPoint location = place.location;
    // The scroll bar makes the list wider after it was placed, so it may have to move: a list at
    // 1710 and 200 wide becomes 217 with a bar of 17, and goes to 1703 on a work area ending at
    // 1920.
    if (m_bScrollable && IsListMode() && !m_wndScrollBar.m_hWnd && !m_bResizing) {
        size.cx += CZynCommonTools::GetSystemMetricsForWindow(this, SM_CXVSCROLL);
        // Only its height has shown that it scrolls: the list was placed without the bar.
        if (m_bKeepOnScreen && place.rightToLeft)
            location.x = std::max<int>(location.x, std::min<int>(place.work.left + size.cx, place.work.right));
        else if (m_bKeepOnScreen)
            location.x = std::min<int>(location.x, std::max<int>(place.work.right - size.cx, place.work.left));
    }
    // The height comes from CalcSize; the edge was settled by FitVertically.
    if (m_bGripper)
        m_rectGripper = CRect(
            CPoint(place.border, m_bGripperAtTop ? place.border : size.cy - place.border - m_rectGripper.Height()),
            CSize(size.cx - 2 * place.border, m_rectGripper.Height()));
    m_ptLocation = location;
    // Stored before the window changes, as messages sent during SetWindowPos may already ask for
    // it.
    m_sizeFinal = size;
    const BOOL customize = CZynToolBar::m_bCustomizeMode;
    if (!customize)
        size += CSize(m_nShadow, m_nShadow);
    const UINT flags = SWP_NOACTIVATE | SWP_NOZORDER;
    if (m_pCustomizationOwner)
        SetWindowPos(nullptr, 0, 0, size.cx, size.cy, flags | SWP_NOMOVE);
    else
        SetWindowPos(nullptr, place.rightToLeft ? location.x - size.cx : location.x, location.y, size.cx, size.cy,
                     flags);
    // Those messages may also have destroyed the window.
    if (!m_hWnd)
        return;
    Invalidate(); // its edges, above all
    // The order matters: UpdateBarLayout sets m_nVisibleHeight, from which UpdateScrollBar works
    // out the page.
    UpdateBarLayout();
    UpdateScrollBar();
    if (customize)
        GetMenuBar()->LayoutButtons();
    RepositionShadowWnd();
}

// --- The items inside

CRect CZynPopupMenu::GetBarArea() const
{
    // What remains of the client area for the items, scroll buttons and scroll bar. A client area
    // of 205 by 305 with a shadow of 5, a border of 3 and a grip of 9 at the bottom leaves 3 to
    // 197 across and 3 to 288 down.
    CRect rect;
    GetClientRect(rect);
    if (!CZynToolBar::m_bCustomizeMode) {
        rect.bottom -= m_nShadow;
        rect.right -= m_nShadow; // which is the screen's left in a mirrored menu
    }
    rect.DeflateRect(GetBorderSize(), GetBorderSize());
    switch (m_logoSide) {
    case LogoLeft: rect.left += m_nLogoSize; break;
    case LogoRight: rect.right -= m_nLogoSize; break;
    case LogoTop: rect.top += m_nLogoSize; break;
    case LogoBottom: rect.bottom -= m_nLogoSize; break;
    }
    rect.top += m_rectTearOff.Height();
    (m_bGripperAtTop ? rect.top : rect.bottom) += m_bGripperAtTop ? m_rectGripper.Height() : -m_rectGripper.Height();
    return rect;
}

BOOL CZynPopupMenu::IsScrollUpAvailable() const
{
    return GetMenuBar()->m_nFirstRow > 0;
}

// Reads the rectangles of the items, so they must have been laid out; UpdateBarLayout sees to that
// first.
BOOL CZynPopupMenu::IsScrollDownAvailable() const
{
    const CZynPopupMenuBar* bar = GetMenuBar();
    if (!bar->m_hWnd || bar->GetCount() == 0)
        return FALSE;
    int bottom = 0;
    for (int i = 0; i < bar->GetCount(); ++i)
        bottom = std::max<int>(bottom, bar->GetButton(i)->m_rect.bottom);
    CRect barRect, areaRect = GetBarArea();
    bar->GetWindowRect(barRect);
    ScreenToClient(barRect);
    // The items' rectangles are relative to the bar, the area to the menu, so the bar's position
    // is added before comparing.
    return barRect.top + bottom > areaRect.bottom;
}

// Divides the bar area between the items and either a scroll bar or the two scroll buttons. The
// result tells whether a scroll button came, went or moved. Without full, the bar's window is
// moved only in that case, which keeps scrolling row by row cheap.
BOOL CZynPopupMenu::UpdateBarLayout(BOOL full)
{
    CZynPopupMenuBar* bar = GetMenuBar();
    if (!m_hWnd || !bar->m_hWnd)
        return FALSE;
    CRect barRect = GetBarArea(), upRect(0, 0, 0, 0), downRect(0, 0, 0, 0);
    if (m_bScrollable && IsListMode()) {
        barRect.right -= CZynCommonTools::GetSystemMetricsForWindow(this, SM_CXVSCROLL);
    } else if (m_bScrollable) {
        bar->LayoutButtons();
        if (IsScrollUpAvailable()) {
            upRect = barRect;
            // The button takes the top strip of the area and the bar begins where it ends; an
            // unused button keeps an empty rectangle, which no point can hit.
            barRect.top = upRect.bottom = upRect.top + m_nScrollButtonHeight;
        }
        if (IsScrollDownAvailable()) {
            downRect = barRect;
            barRect.bottom = downRect.top = downRect.bottom - m_nScrollButtonHeight;
        }
    } else {
        StopScrolling();
    }
    const BOOL changed = upRect != m_rectScrollUp || downRect != m_rectScrollDown;
    if (changed || full) {
        // Old and new place together, so that a button that went away is erased too.
        InvalidateRect(m_rectScrollUp | upRect);
        InvalidateRect(m_rectScrollDown | downRect);
        m_rectScrollUp = upRect;
        m_rectScrollDown = downRect;
        m_nVisibleHeight = barRect.Height();
        bar->CWnd::SetWindowPos(nullptr, barRect.left, barRect.top, barRect.Width(), barRect.Height(),
                                SWP_NOZORDER | SWP_NOACTIVATE);
    }
    // Once more after the move, since the buttons may have changed the bar's height.
    bar->LayoutButtons();
    bar->Invalidate();
    return changed;
}

// Above the last items that find room together
int CZynPopupMenu::GetMaxFirstRow() const
{
    const CZynPopupMenuBar* bar = GetMenuBar();
    // One scroll button is set aside: at the end of the menu the upper one shows, but not the
    // lower. With ten items of 22 and a room of 100, four fit and the result is 6. If all fit, or
    // there are none, it is 0.
    int room = GetBarArea().Height() - 2 - (IsListMode() ? 0 : m_nScrollButtonHeight);
    int first = bar->GetCount();
    while (first > 0 && (room -= bar->GetButton(first - 1)->m_rect.Height()) >= 0)
        --first;
    return first;
}

void CZynPopupMenu::UpdateScrollBar()
{
    if (!m_bScrollable || !IsListMode() || !m_hWnd)
        return;
    CRect rect = GetBarArea();
    rect.left = rect.right - CZynCommonTools::GetSystemMetricsForWindow(this, SM_CXVSCROLL);
    if (m_wndScrollBar.m_hWnd)
        m_wndScrollBar.SetWindowPos(nullptr, rect.left, rect.top, rect.Width(), rect.Height(),
                                    SWP_NOZORDER | SWP_NOACTIVATE);
    else
        m_wndScrollBar.Create(WS_CHILD | WS_VISIBLE | SBS_VERT, rect, this, 1);
    // Needs the visible height from UpdateBarLayout; the lower limit of 1 guards the division.
    const int page = m_nVisibleHeight / std::max(GetMenuItemHeight(), 1), max = GetMaxFirstRow();
    GetMenuBar()->m_nPageSize = page;
    SCROLLINFO info{};
    info.cbSize = sizeof info;
    info.fMask = SIF_RANGE | SIF_PAGE | SIF_POS;
    // A Windows scroll bar stops at nMax - nPage + 1. With a last first row of 6 and a page of 4,
    // nMax is 9 and the thumb stops at 6.
    info.nMax = max + std::max(page, 1) - 1;
    info.nPage = UINT(page);
    info.nPos = GetMenuBar()->m_nFirstRow;
    m_wndScrollBar.SetScrollInfo(&info);
    // A list that fits entirely keeps its bar, but disabled, so its width does not change.
    m_wndScrollBar.EnableScrollBar(max > 0 ? ESB_ENABLE_BOTH : ESB_DISABLE_BOTH);
}

// --- Scrolling

void CZynPopupMenu::ScrollTo(int firstRow)
{
    CZynPopupMenuBar* bar = GetMenuBar();
    // Callers may pass rows beyond either end; the wheel, the timer and the scroll bar just add or
    // subtract.
    firstRow = std::clamp(firstRow, 0, GetMaxFirstRow());
    if (firstRow == bar->m_nFirstRow)
        return;
    bar->m_nFirstRow = firstRow;
    if (m_wndScrollBar.m_hWnd)
        m_wndScrollBar.SetScrollPos(firstRow);
    // The new first row may make a scroll button come or go, and then the bar changes its size as
    // well.
    UpdateBarLayout(FALSE);
    bar->UpdateWindow();
}

void CZynPopupMenu::OnVScroll(UINT sbCode, UINT pos, CScrollBar* scrollBar)
{
    if (!scrollBar || scrollBar->m_hWnd != m_wndScrollBar.m_hWnd) {
        CMiniFrameWnd::OnVScroll(sbCode, pos, scrollBar);
        return;
    }
    int row = GetMenuBar()->m_nFirstRow;
    // A list lower than one row has a page of 0 and would not move at all.
    const int page = std::max(GetMenuBar()->m_nPageSize, 1);
    switch (sbCode) {
    case SB_LINEUP: --row; break;
    case SB_LINEDOWN: ++row; break;
    case SB_PAGEUP: row -= page; break;
    case SB_PAGEDOWN: row += page; break;
    case SB_TOP: row = 0; break;
    case SB_BOTTOM: row = GetMaxFirstRow(); break;
    case SB_THUMBTRACK:
    case SB_THUMBPOSITION: row = int(pos); break;
    // This includes the end of a scroll, where the row has already been set.
    default: return;
    }
    ScrollTo(row);
}

BOOL CZynPopupMenu::OnMouseWheel(UINT, short zDelta, CPoint point)
{
    if (GetActiveMenu() != this || !m_bScrollable || !zDelta)
        return FALSE;
    // A turn of 360 gives 3 rows, and anything smaller than one notch still gives 1. Turning the
    // wheel forward is positive and leads to lower rows.
    const int rows = std::max(std::abs(zDelta) / WHEEL_DELTA, 1);
    // A submenu would stay where it is while the item that opened it moves away.
    CloseAllSubMenus();
    CZynPopupMenuBar* bar = GetMenuBar();
    ScrollTo(bar->m_nFirstRow + (zDelta > 0 ? -rows : rows));
    CRect client;
    bar->GetClientRect(client);
    // The wheel message gives screen coordinates, a mouse move those of the bar.
    bar->ScreenToClient(&point);
    if (client.PtInRect(point)) // another item is under the mouse now
        bar->SendMessage(WM_MOUSEMOVE, 0, MAKELPARAM(point.x, point.y));
    return TRUE;
}

void CZynPopupMenu::StartScrolling(CPoint point)
{
    // A running scroll is not started again, so further mouse moves over the button do not reset
    // its timer.
    if (!m_bScrollable || m_nScrollDirection)
        return;
    if (m_rectScrollUp.PtInRect(point))
        m_nScrollDirection = -1;
    else if (m_rectScrollDown.PtInRect(point))
        m_nScrollDirection = 1;
    else
        return;
    // DrawScrollButton takes the active look from m_nScrollDirection, which is set by now. The
    // first row moves with the first tick, not here.
    InvalidateRect(m_nScrollDirection < 0 ? m_rectScrollUp : m_rectScrollDown);
    SetTimer(TimerScroll, 80, nullptr);
}

void CZynPopupMenu::StopScrolling()
{
    // The direction is reset even without a window. As it is gone afterwards, both buttons are
    // repainted below.
    if (!std::exchange(m_nScrollDirection, 0) || !m_hWnd)
        return;
    KillTimer(TimerScroll);
    InvalidateRect(m_rectScrollUp);
    InvalidateRect(m_rectScrollDown);
}

void CZynPopupMenu::OnTimer(UINT_PTR idEvent)
{
    if (idEvent == TimerAnimation) {
        StepAnimation();
        return;
    }
    if (idEvent != TimerScroll) {
        CMiniFrameWnd::OnTimer(idEvent);
        return;
    }
    CPoint point;
    GetCursorPos(&point);
    ScreenToClient(&point);
    const CRect& buttonRect = m_nScrollDirection < 0 ? m_rectScrollUp : m_rectScrollDown;
    // Also ends the scrolling at the last row: the button vanishes there, and its empty rectangle
    // contains no point.
    if (!buttonRect.PtInRect(point)) {
        StopScrolling();
        return;
    }
    CloseAllSubMenus();
    ScrollTo(GetMenuBar()->m_nFirstRow + m_nScrollDirection);
}

void CZynPopupMenu::KeepSelectionVisible(UINT key)
{
    CZynPopupMenuBar* bar = GetMenuBar();
    CZynToolbarButton* button = bar->GetButton(bar->m_nHighlighted);
    if (!m_bScrollable || !button)
        return;
    const int index = bar->m_nHighlighted;
    // An item above the visible rows becomes the first one itself.
    int firstRow = std::min(bar->m_nFirstRow, index);
    // Room for both buttons is set aside, since either may show after the scroll.
    int room = GetBarArea().Height() - 2 - (IsListMode() ? 0 : 2 * m_nScrollButtonHeight);
    int height = 0;
    for (int i = firstRow; i <= index; ++i)
        height += bar->GetButton(i)->m_rect.Height();
    // Drops rows at the top until the item fits. From row 2 to item 7, six rows of 22 make 132;
    // with a room of 100 two are dropped and row 4 comes first. The item itself stays, even if it
    // is higher than the room.
    while (height > room && firstRow < index)
        height -= bar->GetButton(firstRow++)->m_rect.Height();
    // The caption of the first group shows with its first item.
    const bool upwards = key == VK_PRIOR || key == VK_HOME || key == VK_UP;
    if (upwards && index == 1 && bar->GetItemID(0) == CZynToolbarMenuButton::GroupCaption)
        firstRow = 0;
    ScrollTo(firstRow);
}

// --- The mouse beside the items

BOOL CZynPopupMenu::PreTranslateMessage(MSG* msg)
{
    // The tooltip control learns of mouse moves only through the messages relayed to it.
    if (AfxGetSafeHwnd(m_pTearOffTip))
        m_pTearOffTip->RelayEvent(msg);
    return CMiniFrameWnd::PreTranslateMessage(msg);
}

int CZynPopupMenu::HitTest(CPoint screenPoint) const
{
    // While a submenu is open, every point counts as being on the items, even one outside the
    // window.
    if (HasChildDropDown())
        return HitItems;
    CRect rect;
    GetWindowRect(rect);
    if (!rect.PtInRect(screenPoint))
        return HitOutside;
    const CPoint point(screenPoint.x - rect.left, screenPoint.y - rect.top);
    const int width = m_sizeFinal.cx, height = m_sizeFinal.cy;
    // The part of the window beyond m_sizeFinal is shadow. In a window 205 wide with a menu of
    // 200, that is x from 200 on, or x below 5 in a mirrored menu.
    if (IsRightToLeft() ? point.x < rect.Width() - width : point.x >= width)
        return HitRightShadow;
    if (point.y >= height)
        return HitBottomShadow;
    if (m_rectTearOff.PtInRect(point))
        return HitTearOffBar;
    if (m_nLogoSize > 0) {
        const CRect barRect = GetBarArea();
        if ((m_logoSide == LogoLeft && point.x < barRect.left) ||
            (m_logoSide == LogoRight && point.x >= barRect.right) || (m_logoSide == LogoTop && point.y < barRect.top) ||
            (m_logoSide == LogoBottom && point.y >= barRect.bottom))
            return HitLogo;
    }
    return HitItems;
}

LRESULT CZynPopupMenu::OnNcHitTest(CPoint point)
{
    CPoint clientPoint = point;
    ScreenToClient(&clientPoint);
    if (m_bGripper && m_rectGripper.PtInRect(clientPoint)) {
        // Without a minimum width just the height can change, and the whole strip drags its edge.
        if (m_sizeMinUser.cx <= 0)
            return m_bGripperAtTop ? HTTOP : HTBOTTOM;
        CRect cornerRect = m_rectGripper; // mirrored, as the window is
        // A square as wide as the grip is high: with a grip from 3 to 197 and 12 high, it begins
        // at 185. The rest of the strip does not resize.
        cornerRect.left = cornerRect.right - cornerRect.Height();
        if (cornerRect.PtInRect(clientPoint))
            return IsRightToLeft() ? (m_bGripperAtTop ? HTTOPLEFT : HTBOTTOMLEFT)
                                   : (m_bGripperAtTop ? HTTOPRIGHT : HTBOTTOMRIGHT);
    }
    // All else is client area, the shadow included, so the menu receives ordinary mouse messages
    // there. In customization the base class finds the caption and frame.
    return m_pCustomizationOwner ? CMiniFrameWnd::OnNcHitTest(point) : HTCLIENT;
}

void CZynPopupMenu::OnNcLButtonDown(UINT hitTest, CPoint point)
{
    // The range covers the top and bottom edges with their corners, but neither side edge. The
    // base class is not called for them, so the system's own sizing does not start.
    if (m_bGripper && hitTest >= HTTOP && hitTest <= HTBOTTOMRIGHT)
        TrackResize(hitTest);
    else
        CMiniFrameWnd::OnNcLButtonDown(hitTest, point);
}

void CZynPopupMenu::EnableResize(CSize minSize)
{
    m_bGripper = minSize != CSize(0, 0);
    if (!m_bGripper)
        return;
    // The caller gives the size without the grip. The heights 12 and 9 must match those in
    // CalcSize.
    m_sizeMinUser = minSize + CSize(0, CZynCommonTools::ScaleByDpi(minSize.cx > 0 ? 12 : 9, this));
    // The user can make the menu lower than its items.
    m_bScrollable = TRUE;
}

void CZynPopupMenu::EnableVertResize(int minHeight)
{
    // A width of 0 is what marks a menu that changes only in height, for the hit test, the grip's
    // height and its look.
    m_sizeMinUser = CSize(0, minHeight);
    m_bGripper = minHeight != 0;
    m_bScrollable |= m_bGripper;
}

// Runs its own message loop from the press on the grip until the button is released, the capture
// is lost or the window is gone. Each change goes through m_sizeUser and RecalcLayout, which may
// shorten it again at the monitor's edge. m_bResized stays set, so later layouts keep the size.
void CZynPopupMenu::TrackResize(UINT hitTest)
{
    if (GetCapture())
        return;
    SetCapture();
    m_bResizing = GetMenuBar()->m_bResizing = TRUE;
    // Without its shadow the window is exactly as large as the menu during the drag.
    const int shadow = std::exchange(m_nShadow, 0);
    if (m_pShadowWnd)
        m_pShadowWnd->ShowWindow(SW_HIDE);
    CRect startRect;
    GetWindowRect(startRect);
    // The window still has its strips here; they are cut off so that distances from startRect are
    // sizes of the menu itself.
    if (IsRightToLeft())
        startRect.left = startRect.right - m_sizeFinal.cx;
    else
        startRect.right = startRect.left + m_sizeFinal.cx;
    startRect.bottom = startRect.top + m_sizeFinal.cy;
    m_sizeUser = m_sizeFinal;
    // A copy, because the loop has to test the window after the menu object may be gone.
    const HWND hwnd = m_hWnd;
    MSG msg;
    while (IsWindow(hwnd) && GetCapture() == this) {
        if (!GetMessageW(&msg, nullptr, 0, 0)) {
            // The quit message was meant for the outer loop and is posted again for it.
            PostQuitMessage(int(msg.wParam));
            break;
        }
        if (msg.message == WM_LBUTTONUP)
            break;
        if (msg.message != WM_MOUSEMOVE) {
            DispatchMessageW(&msg);
            continue;
        }
        CPoint point;
        GetCursorPos(&point);
        CSize size = m_sizeUser;
        if (m_sizeMinUser.cx > 0)
            size.cx =
                std::max<int>(IsRightToLeft() ? startRect.right - point.x : point.x - startRect.left, m_sizeMinUser.cx);
        size.cy =
            std::max<int>(m_bGripperAtTop ? startRect.bottom - point.y : point.y - startRect.top, m_sizeMinUser.cy);
        if (size == m_sizeUser)
            continue;
        m_sizeUser = size;
        // With the grip at the top the lower edge stays fixed: a bottom at 800 and the pointer at
        // 500 give a height of 300 and a top at 500.
        if (m_bGripperAtTop)
            m_ptLocation.y = startRect.bottom - size.cy;
        m_bResized = TRUE;
        RecalcLayout();
        RedrawWindow(nullptr, nullptr, RDW_INVALIDATE | RDW_UPDATENOW | RDW_ALLCHILDREN);
    }
    // Nothing of this object may be used once its window has been destroyed.
    if (!IsWindow(hwnd))
        return;
    ReleaseCapture();
    m_bResizing = GetMenuBar()->m_bResizing = FALSE;
    // The flags and the shadow must be back before RecalcLayout, or the window would get no room
    // for its strips. The old shadow bitmaps belong to the former size.
    m_nShadow = shadow;
    DropShadowBitmaps();
    RecalcLayout();
    CheckShadowInsideParent(FALSE);
    RedrawWindow(nullptr, nullptr, RDW_INVALIDATE | RDW_ALLCHILDREN);
}

void CZynPopupMenu::OnSize(UINT, int, int)
{
    Default(); // a frame would lay out its bars
}

void CZynPopupMenu::RecalcItemLayout()
{
    // Both flags stay up until the end, so that if CheckShadowInsideParent shrinks the window,
    // OnWindowPosChanged leaves the shadow window alone.
    CZynValueScope resizing(m_bResizing, TRUE);
    CZynValueScope barResizing(GetMenuBar()->m_bResizing, TRUE);
    GetMenuBar()->LayoutButtons();
    RedrawWindow(nullptr, nullptr, RDW_INVALIDATE | RDW_UPDATENOW | RDW_FRAME | RDW_ALLCHILDREN);
    CheckShadowInsideParent(FALSE);
}
