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

    int Right() const { return rightToLeft ? location.x : location.x + size.cx; }
    int Left() const { return rightToLeft ? location.x - size.cx : location.x; }
    int Bottom() const { return location.y + size.cy; }
};

void CZynPopupMenu::RecalcLayout(BOOL)
{
    CZynPopupMenuBar* pBar = GetMenuBar();
    if (!m_hWnd || !pBar->m_hWnd || pBar->m_bInLayout)
        return;
    CZynDpiContextScope scope(this);
    Place place{CZynCommonTools::GetMonitorRectFromPoint(m_ptLocation),
                m_ptLocation,
                {},
                GetBorderSize(),
                IsRightToLeft() != FALSE};
    place.work.top += m_nTopOffset;
    if (m_bKeepOnScreen) {
        place.location.x = std::clamp(place.location.x, place.work.left, place.work.right);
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

void CZynPopupMenu::CalcSize(Place& place)
{
    CZynPopupMenuBar* pBar = GetMenuBar();
    const int b = place.border;
    const int nScrollBar = CZynCommonTools::GetSystemMetricsForWindow(this, SM_CXVSCROLL);
    if (m_bResizing) {
        int nRoom = place.rightToLeft ? place.location.x - place.work.left : place.work.right - place.location.x;
        m_sizeUser.cx = std::min<int>(m_sizeUser.cx, nRoom - 2 * b);
        m_sizeUser.cy =
            std::min<int>(m_sizeUser.cy, place.work.bottom - place.location.y - 2 * b - m_rectGripper.Height());
    }
    if (m_bResizing || m_bResized) {
        place.size = m_sizeUser;
    } else {
        place.size = pBar->GetPopupBarSize(FALSE);
        if (place.size.cx > pBar->m_nMinWidth)
            place.size.cx += 2 * b;
        place.size.cy += 2 * b;
        if (m_bScrollable && IsListMode())
            place.size.cx += nScrollBar;
        (m_logoSide == LogoLeft || m_logoSide == LogoRight ? place.size.cx : place.size.cy) += m_nLogoSize;
    }

    m_rectTearOff.SetRectEmpty();
    const BOOL bCustomize = CZynToolBar::m_bCustomizeMode;
    if (m_pCustomizationOwner) {
        CSize sizeFrame(GetSystemMetrics(SM_CXFRAME), GetSystemMetrics(SM_CYFRAME));
        place.size += CSize(2 * sizeFrame.cx,
                            GetSystemMetrics(SM_CYSMCAPTION) + CZynCommonTools::ScaleByDpi(5, this) + 2 * sizeFrame.cy);
    } else if (m_pParentButton && m_pParentButton->IsTearOffMenu() && !bCustomize) {
        const int nHeight = CZynCommonTools::ScaleByDpi(10, this);
        m_rectTearOff = CRect(b, b, place.size.cx - b, b + nHeight);
        place.size.cy += nHeight;
        UpdateTearOffTip();
    }

    if (m_nMaxHeight > 0 && place.size.cy > m_nMaxHeight) {
        place.size.cy = m_nMaxHeight;
        if (!m_bResized)
            place.size.cy += 2 - (m_nMaxHeight - 2 * b) % std::max(GetMenuItemHeight(), 1);
        m_bScrollable = TRUE;
    }
    if (m_bGripper) {
        const int nHeight = CZynCommonTools::ScaleByDpi(m_sizeMinUser.cx > 0 ? 12 : 9, this);
        m_rectGripper = CRect(b, 0, place.size.cx - b, nHeight);
        if (!m_bResizing && !m_bResized)
            place.size.cy += nHeight;
    }
}

// A menu without room on its side opens to the other one, and its submenus follow it.
void CZynPopupMenu::FitHorizontally(Place& place)
{
    CRect rectOwner, rectParent;
    CZynPopupMenu* pParentMenu = GetParentPopupMenu();
    const bool bTooWide =
        place.rightToLeft ? place.Left() < place.work.left : !m_bRightAlign && place.Right() > place.work.right;
    if (bTooWide || (pParentMenu && m_bFlipped)) {
        m_bFlipped = TRUE;
        m_bGrowFromRight = TRUE;
        if (pParentMenu) {
            pParentMenu->GetWindowRect(rectParent);
            if (!pParentMenu->m_pCustomizationOwner)
                rectParent.right = rectParent.left + pParentMenu->m_sizeFinal.cx;
            place.location.x = place.rightToLeft ? rectParent.right + place.size.cx : rectParent.left - place.size.cx;
            m_dropDirection = place.rightToLeft ? DropRight : DropLeft;
        } else if (m_dropDirection == DropRight && GetOwnerItemRect(rectOwner)) {
            place.location.x = place.rightToLeft ? rectOwner.right + place.size.cx : rectOwner.left - place.size.cx;
            m_dropDirection = DropLeft;
        } else {
            place.location.x =
                place.rightToLeft ? place.work.left + place.size.cx + 1 : place.work.right - place.size.cx - 1;
            m_dropDirection = DropNone;
        }
    }
    const int nLeft = std::max<int>(std::min<int>(place.Left(), place.work.right - place.size.cx), place.work.left);
    if (nLeft != place.Left()) {
        place.location.x += nLeft - place.Left();
        m_dropDirection = DropNone;
    }
}

void CZynPopupMenu::FitVertically(Place& place)
{
    if (place.Bottom() > place.work.bottom) {
        m_bGrowFromBottom = TRUE;
        m_bGripperAtTop = TRUE;
        CRect rectOwner;
        const bool bHasOwner = GetOwnerItemRect(rectOwner) != nullptr;
        CZynPopupMenu* pParentMenu = GetParentPopupMenu();
        if (bHasOwner && !pParentMenu && m_dropDirection != DropLeft && m_dropDirection != DropRight) {
            // Above its button; cut to the larger free side when it fits on neither.
            const int nAbove = rectOwner.top - place.work.top, nBelow = place.work.bottom - place.location.y;
            if (place.size.cy <= nAbove || nAbove > nBelow) {
                m_bScrollable |= place.size.cy > nAbove;
                place.size.cy = std::min<int>(place.size.cy, nAbove);
                place.location.y = rectOwner.top - place.size.cy;
                m_dropDirection = DropAbove;
            } else {
                place.size.cy = nBelow;
                m_bScrollable = TRUE;
                m_bGripperAtTop = FALSE;
            }
        } else {
            place.location.y -= place.size.cy;
            if (pParentMenu) // its last row lines up with the item that opened it
                place.location.y += 2 * place.border + GetMenuItemHeight();
        }
    }
    if (place.location.y < place.work.top) {
        place.location.y = place.work.top;
        m_dropDirection = DropNone;
    }
    if (place.Bottom() > place.work.bottom) {
        place.location.y = std::max<int>(place.work.bottom - place.size.cy, place.work.top);
        if (place.Bottom() > place.work.bottom) {
            place.size.cy = place.work.Height();
            m_bScrollable = TRUE;
        }
    }
}

void CZynPopupMenu::ApplyPlace(const Place& place)
{
    CSize size = place.size;
    if (m_bScrollable && IsListMode() && !m_wndScrollBar.m_hWnd && !m_bResizing)
        size.cx += CZynCommonTools::GetSystemMetricsForWindow(this, SM_CXVSCROLL);
    if (m_bGripper)
        m_rectGripper = CRect(
            CPoint(place.border, m_bGripperAtTop ? place.border : size.cy - place.border - m_rectGripper.Height()),
            CSize(size.cx - 2 * place.border, m_rectGripper.Height()));
    m_ptLocation = place.location;
    m_sizeFinal = size;
    const BOOL bCustomize = CZynToolBar::m_bCustomizeMode;
    if (!bCustomize)
        size += CSize(m_nShadow, m_nShadow);
    const UINT nFlags = SWP_NOACTIVATE | SWP_NOZORDER;
    if (m_pCustomizationOwner)
        SetWindowPos(nullptr, 0, 0, size.cx, size.cy, nFlags | SWP_NOMOVE);
    else
        SetWindowPos(nullptr, place.rightToLeft ? place.location.x - size.cx : place.location.x, place.location.y,
                     size.cx, size.cy, nFlags);
    if (!m_hWnd)
        return;
    UpdateBarLayout();
    UpdateScrollBar();
    if (bCustomize)
        GetMenuBar()->LayoutButtons();
    RepositionShadowWnd();
}

// --- The items inside

CRect CZynPopupMenu::GetBarArea() const
{
    CRect rect;
    GetClientRect(rect);
    if (!CZynToolBar::m_bCustomizeMode) {
        rect.bottom -= m_nShadow;
        (IsRightToLeft() ? rect.left : rect.right) += IsRightToLeft() ? m_nShadow : -m_nShadow;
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

BOOL CZynPopupMenu::IsScrollDownAvailable() const
{
    const CZynPopupMenuBar* pBar = GetMenuBar();
    if (!pBar->m_hWnd || pBar->GetCount() == 0)
        return FALSE;
    int nBottom = 0;
    for (int i = 0; i < pBar->GetCount(); ++i)
        nBottom = std::max<int>(nBottom, pBar->GetButton(i)->m_rect.bottom);
    CRect rectBar, rectArea = GetBarArea();
    pBar->GetWindowRect(rectBar);
    ScreenToClient(rectBar);
    return rectBar.top + nBottom > rectArea.bottom;
}

BOOL CZynPopupMenu::UpdateBarLayout(BOOL bFull)
{
    CZynPopupMenuBar* pBar = GetMenuBar();
    if (!m_hWnd || !pBar->m_hWnd)
        return FALSE;
    CRect rectBar = GetBarArea(), rectUp(0, 0, 0, 0), rectDown(0, 0, 0, 0);
    if (m_bScrollable && IsListMode()) {
        rectBar.right -= CZynCommonTools::GetSystemMetricsForWindow(this, SM_CXVSCROLL);
    } else if (m_bScrollable) {
        pBar->LayoutButtons();
        if (IsScrollUpAvailable()) {
            rectUp = rectBar;
            rectBar.top = rectUp.bottom = rectUp.top + m_nScrollButtonHeight;
        }
        if (IsScrollDownAvailable()) {
            rectDown = rectBar;
            rectBar.bottom = rectDown.top = rectDown.bottom - m_nScrollButtonHeight;
        }
    } else {
        StopScrolling();
    }
    const BOOL bChanged = rectUp != m_rectScrollUp || rectDown != m_rectScrollDown;
    if (bChanged || bFull) {
        InvalidateRect(m_rectScrollUp | rectUp);
        InvalidateRect(m_rectScrollDown | rectDown);
        m_rectScrollUp = rectUp;
        m_rectScrollDown = rectDown;
        m_nVisibleHeight = rectBar.Height();
        pBar->CWnd::SetWindowPos(nullptr, rectBar.left, rectBar.top, rectBar.Width(), rectBar.Height(),
                                 SWP_NOZORDER | SWP_NOACTIVATE);
    }
    pBar->LayoutButtons();
    pBar->Invalidate();
    return bChanged;
}

// Above the last items that find room together
int CZynPopupMenu::GetMaxFirstRow() const
{
    const CZynPopupMenuBar* pBar = GetMenuBar();
    int nRoom = GetBarArea().Height() - 2 - (IsListMode() ? 0 : m_nScrollButtonHeight);
    int nFirst = pBar->GetCount();
    while (nFirst > 0 && (nRoom -= pBar->GetButton(nFirst - 1)->m_rect.Height()) >= 0)
        --nFirst;
    return nFirst;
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
    const int nPage = m_nVisibleHeight / std::max(GetMenuItemHeight(), 1), nMax = GetMaxFirstRow();
    GetMenuBar()->m_nPageSize = nPage;
    SCROLLINFO info{};
    info.cbSize = sizeof info;
    info.fMask = SIF_RANGE | SIF_PAGE | SIF_POS;
    info.nMax = nMax + std::max(nPage, 1) - 1;
    info.nPage = UINT(nPage);
    info.nPos = GetMenuBar()->m_nFirstRow;
    m_wndScrollBar.SetScrollInfo(&info);
    m_wndScrollBar.EnableScrollBar(nMax > 0 ? ESB_ENABLE_BOTH : ESB_DISABLE_BOTH);
}

// --- Scrolling

void CZynPopupMenu::ScrollTo(int nFirstRow)
{
    CZynPopupMenuBar* pBar = GetMenuBar();
    nFirstRow = std::clamp(nFirstRow, 0, GetMaxFirstRow());
    if (nFirstRow == pBar->m_nFirstRow)
        return;
    pBar->m_nFirstRow = nFirstRow;
    if (m_wndScrollBar.m_hWnd)
        m_wndScrollBar.SetScrollPos(nFirstRow);
    UpdateBarLayout(FALSE);
    pBar->UpdateWindow();
}

void CZynPopupMenu::OnVScroll(UINT nSBCode, UINT nPos, CScrollBar* pScrollBar)
{
    if (!pScrollBar || pScrollBar->m_hWnd != m_wndScrollBar.m_hWnd) {
        CMiniFrameWnd::OnVScroll(nSBCode, nPos, pScrollBar);
        return;
    }
    int nRow = GetMenuBar()->m_nFirstRow;
    const int nPage = std::max(GetMenuBar()->m_nPageSize, 1);
    switch (nSBCode) {
    case SB_LINEUP: --nRow; break;
    case SB_LINEDOWN: ++nRow; break;
    case SB_PAGEUP: nRow -= nPage; break;
    case SB_PAGEDOWN: nRow += nPage; break;
    case SB_TOP: nRow = 0; break;
    case SB_BOTTOM: nRow = GetMaxFirstRow(); break;
    case SB_THUMBTRACK:
    case SB_THUMBPOSITION: nRow = int(nPos); break;
    default: return;
    }
    ScrollTo(nRow);
}

BOOL CZynPopupMenu::OnMouseWheel(UINT, short zDelta, CPoint)
{
    if (GetActiveMenu() != this || !m_bScrollable || !zDelta)
        return FALSE;
    const int nRows = std::max(std::abs(zDelta) / WHEEL_DELTA, 1);
    CloseAllSubMenus();
    ScrollTo(GetMenuBar()->m_nFirstRow + (zDelta > 0 ? -nRows : nRows));
    return TRUE;
}

void CZynPopupMenu::StartScrolling(CPoint point)
{
    if (!m_bScrollable || m_nScrollDirection)
        return;
    if (m_rectScrollUp.PtInRect(point))
        m_nScrollDirection = -1;
    else if (m_rectScrollDown.PtInRect(point))
        m_nScrollDirection = 1;
    else
        return;
    InvalidateRect(m_nScrollDirection < 0 ? m_rectScrollUp : m_rectScrollDown);
    SetTimer(TimerScroll, 80, nullptr);
}

void CZynPopupMenu::StopScrolling()
{
    if (!std::exchange(m_nScrollDirection, 0) || !m_hWnd)
        return;
    KillTimer(TimerScroll);
    InvalidateRect(m_rectScrollUp);
    InvalidateRect(m_rectScrollDown);
}

void CZynPopupMenu::OnTimer(UINT_PTR nIDEvent)
{
    if (nIDEvent == TimerAnimation) {
        StepAnimation();
        return;
    }
    if (nIDEvent != TimerScroll) {
        CMiniFrameWnd::OnTimer(nIDEvent);
        return;
    }
    CPoint point;
    GetCursorPos(&point);
    ScreenToClient(&point);
    const CRect& rectButton = m_nScrollDirection < 0 ? m_rectScrollUp : m_rectScrollDown;
    if (!rectButton.PtInRect(point)) {
        StopScrolling();
        return;
    }
    CloseAllSubMenus();
    ScrollTo(GetMenuBar()->m_nFirstRow + m_nScrollDirection);
}

void CZynPopupMenu::KeepSelectionVisible(UINT nKey)
{
    CZynPopupMenuBar* pBar = GetMenuBar();
    CZynToolbarButton* pButton = pBar->GetButton(pBar->m_nHighlighted);
    if (!m_bScrollable || !pButton)
        return;
    const int nIndex = pBar->m_nHighlighted;
    int nFirstRow = std::min(pBar->m_nFirstRow, nIndex);
    int nRoom = GetBarArea().Height() - 2 - (IsListMode() ? 0 : 2 * m_nScrollButtonHeight);
    int nHeight = 0;
    for (int i = nFirstRow; i <= nIndex; ++i)
        nHeight += pBar->GetButton(i)->m_rect.Height();
    while (nHeight > nRoom && nFirstRow < nIndex)
        nHeight -= pBar->GetButton(nFirstRow++)->m_rect.Height();
    // The caption of the first group shows with its first item.
    const bool bUpwards = nKey == VK_PRIOR || nKey == VK_HOME || nKey == VK_UP;
    if (bUpwards && nIndex == 1 && pBar->GetItemID(0) == CZynToolbarMenuButton::GroupCaption)
        nFirstRow = 0;
    ScrollTo(nFirstRow);
}

// --- The mouse beside the items

BOOL CZynPopupMenu::PreTranslateMessage(MSG* pMsg)
{
    if (AfxGetSafeHwnd(m_pTearOffTip))
        m_pTearOffTip->RelayEvent(pMsg);
    return CMiniFrameWnd::PreTranslateMessage(pMsg);
}

int CZynPopupMenu::HitTest(CPoint ptScreen) const
{
    if (HasChildDropDown())
        return HitItems;
    CRect rect;
    GetWindowRect(rect);
    if (!rect.PtInRect(ptScreen))
        return HitOutside;
    const CPoint point(ptScreen.x - rect.left, ptScreen.y - rect.top);
    const int nWidth = m_sizeFinal.cx, nHeight = m_sizeFinal.cy;
    if (IsRightToLeft() ? point.x < rect.Width() - nWidth : point.x >= nWidth)
        return HitRightShadow;
    if (point.y >= nHeight)
        return HitBottomShadow;
    if (m_rectTearOff.PtInRect(point))
        return HitTearOffBar;
    if (m_nLogoSize > 0) {
        const CRect rectBar = GetBarArea();
        if ((m_logoSide == LogoLeft && point.x < rectBar.left) ||
            (m_logoSide == LogoRight && point.x >= rectBar.right) || (m_logoSide == LogoTop && point.y < rectBar.top) ||
            (m_logoSide == LogoBottom && point.y >= rectBar.bottom))
            return HitLogo;
    }
    return HitItems;
}

LRESULT CZynPopupMenu::OnNcHitTest(CPoint point)
{
    CPoint ptClient = point;
    ScreenToClient(&ptClient);
    if (m_bGripper && m_rectGripper.PtInRect(ptClient)) {
        if (m_sizeMinUser.cx <= 0)
            return m_bGripperAtTop ? HTTOP : HTBOTTOM;
        CRect rectCorner = m_rectGripper;
        if (IsRightToLeft())
            rectCorner.right = rectCorner.left + rectCorner.Height();
        else
            rectCorner.left = rectCorner.right - rectCorner.Height();
        if (rectCorner.PtInRect(ptClient))
            return IsRightToLeft() ? (m_bGripperAtTop ? HTTOPLEFT : HTBOTTOMLEFT)
                                   : (m_bGripperAtTop ? HTTOPRIGHT : HTBOTTOMRIGHT);
    }
    return m_pCustomizationOwner ? CMiniFrameWnd::OnNcHitTest(point) : HTCLIENT;
}

void CZynPopupMenu::OnNcLButtonDown(UINT nHitTest, CPoint point)
{
    if (m_bGripper && nHitTest >= HTTOP && nHitTest <= HTBOTTOMRIGHT)
        TrackResize(nHitTest);
    else
        CMiniFrameWnd::OnNcLButtonDown(nHitTest, point);
}

void CZynPopupMenu::EnableResize(CSize sizeMin)
{
    m_bGripper = sizeMin != CSize(0, 0);
    if (!m_bGripper)
        return;
    m_sizeMinUser = sizeMin + CSize(0, CZynCommonTools::ScaleByDpi(sizeMin.cx > 0 ? 12 : 9, this));
    m_bScrollable = TRUE;
}

void CZynPopupMenu::EnableVertResize(int nMinHeight)
{
    m_sizeMinUser = CSize(0, nMinHeight);
    m_bGripper = nMinHeight != 0;
    m_bScrollable |= m_bGripper;
}

void CZynPopupMenu::TrackResize(UINT nHitTest)
{
    if (GetCapture())
        return;
    SetCapture();
    m_bResizing = GetMenuBar()->m_bResizing = TRUE;
    const int nShadow = std::exchange(m_nShadow, 0);
    if (m_pShadowWnd)
        m_pShadowWnd->ShowWindow(SW_HIDE);
    CRect rectStart;
    GetWindowRect(rectStart);
    rectStart.right = rectStart.left + m_sizeFinal.cx;
    rectStart.bottom = rectStart.top + m_sizeFinal.cy;
    m_sizeUser = m_sizeFinal;
    const HWND hwnd = m_hWnd;
    MSG msg;
    while (IsWindow(hwnd) && GetCapture() == this) {
        if (!GetMessageW(&msg, nullptr, 0, 0)) {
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
                std::max<int>(IsRightToLeft() ? rectStart.right - point.x : point.x - rectStart.left, m_sizeMinUser.cx);
        size.cy =
            std::max<int>(m_bGripperAtTop ? rectStart.bottom - point.y : point.y - rectStart.top, m_sizeMinUser.cy);
        if (size == m_sizeUser)
            continue;
        m_sizeUser = size;
        if (m_bGripperAtTop)
            m_ptLocation.y = rectStart.bottom - size.cy;
        m_bResized = TRUE;
        RecalcLayout();
        RedrawWindow(nullptr, nullptr, RDW_INVALIDATE | RDW_UPDATENOW | RDW_ALLCHILDREN);
    }
    if (!IsWindow(hwnd))
        return;
    ReleaseCapture();
    m_bResizing = GetMenuBar()->m_bResizing = FALSE;
    m_nShadow = nShadow;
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
    CZynValueScope resizing(m_bResizing, TRUE);
    CZynValueScope barResizing(GetMenuBar()->m_bResizing, TRUE);
    GetMenuBar()->LayoutButtons();
    RedrawWindow(nullptr, nullptr, RDW_INVALIDATE | RDW_UPDATENOW | RDW_FRAME | RDW_ALLCHILDREN);
    CheckShadowInsideParent(FALSE);
}
