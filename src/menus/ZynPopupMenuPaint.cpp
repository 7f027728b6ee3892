// The frame of a popup menu and what stands beside its items; its shadow; how it appears.
#include "core/ZynCommonTools.h"
#include "core/ZynSystemOptions.h"
#include "core/ZynValueScope.h"
#include "drawing/ZynSelectors.h"
#include "frames/ZynDropShadowWnd.h"
#include "frames/ZynLibraryFrame.h"
#include "menus/ZynPopupMenu.h"
#include "theme/ZynVisualManager.h"

// Paints a popup menu's frame, plays its opening animation and keeps the shadow strips at its
// right and bottom in step with what lies beneath. Until m_bAnimationFinished is set, painting
// shows a prepared picture of the menu; after that the frame is drawn directly and the bar, a
// child window, paints the items. StartAnimation hides the bar and sets a timer, each tick
// enlarges m_sizeAnimated or m_nFadePercent, and StopAnimation brings the bar back. The window
// measures m_sizeFinal plus m_nShadow, so the code that paints, hides or renews the shadow has to
// agree on both values.
void CZynPopupMenu::OnPaint()
{
    CPaintDC dc(this);
    if (m_bAnimationFinished || CZynToolBar::m_bCustomizeMode)
        DrawFrame(&dc);
    else
        DrawAnimation(&dc);
}

BOOL CZynPopupMenu::DrawFrame(CDC* dc)
{
    CZynDpiContextScope scope(this);
    CZynVisualManager* manager = CZynVisualManager::GetInstance();
    CRect rect;
    GetClientRect(rect);
    // The client area includes the shadow strips, so the frame has to end before them. In
    // customize mode ApplyPlace adds no strips, and nothing is taken off.
    if (m_nShadow > 0 && !CZynToolBar::m_bCustomizeMode) {
        rect.DeflateRect(0, 0, m_nShadow, m_nShadow);
        CRect excludeRect(0, 0, 0, 0);
        if (!GetParentPopupMenu() && GetOwnerItemRect(excludeRect)) {
            ScreenToClient(excludeRect);
            excludeRect.DeflateRect(0, 0, 1, 1);
        }
        // Everything is mirrored along with the menu.
        manager->DrawPopupMenuShadow(dc, rect, m_nShadow, 100, 65, &m_bmpShadowBottom, &m_bmpShadowRight, FALSE,
                                     excludeRect);
    }
    manager->DrawPopupMenuBorder(dc, rect, this);
    const int b = GetBorderSize();
    rect.DeflateRect(b, b);

    CZynPopupMenuBar* bar = GetMenuBar();
    // At the sides the logo fills what GetBarArea leaves free; at the top and bottom it is
    // m_nLogoSize high and keeps clear of the grip if that lies on the same edge.
    if (m_nLogoSize > 0) {
        CRect logoRect = rect;
        switch (m_logoSide) {
        case LogoLeft: logoRect.right = GetBarArea().left; break;
        case LogoRight: logoRect.left = GetBarArea().right; break;
        case LogoTop:
            logoRect.top += m_bGripperAtTop ? m_rectGripper.Height() : 0;
            logoRect.bottom = logoRect.top + m_nLogoSize;
            break;
        case LogoBottom:
            logoRect.bottom -= m_bGripperAtTop ? 0 : m_rectGripper.Height();
            logoRect.top = logoRect.bottom - m_nLogoSize;
            break;
        }
        // A strip as wide as the gutter is painted like the bar, and the logo begins where it
        // ends: with a gutter of 24, a logo from 3 to 203 leaves 3 to 27 to the strip and starts
        // at 27.
        if (m_bLogoCoversImages && (m_logoSide == LogoTop || m_logoSide == LogoBottom)) {
            CRect imagesRect = logoRect;
            imagesRect.right = logoRect.left = logoRect.left + bar->GetGutterWidth();
            manager->DrawBarBackground(dc, bar, imagesRect, imagesRect);
        }
        if (!DrawLogo(dc, logoRect))
            dc->FillRect(logoRect, &SystemInfo().m_brBarFace);
    }
    if (!m_rectTearOff.IsRectEmpty())
        manager->DrawMenuTearOffBar(dc, m_rectTearOff, m_bTearOffPressed);
    if (!m_rectScrollUp.IsRectEmpty())
        DrawScrollButton(dc, m_rectScrollUp, FALSE);
    if (!m_rectScrollDown.IsRectEmpty())
        DrawScrollButton(dc, m_rectScrollDown, TRUE);
    // The style is made of two bits: 1 for a menu that can also change its width, 2 for a grip at
    // the top. A corner grip at the top gives 3.
    if (m_bGripper)
        DrawResizeBar(dc, m_rectGripper, (m_sizeMinUser.cx > 0 ? 1 : 0) | (m_bGripperAtTop ? 2 : 0));
    return TRUE;
}

void CZynPopupMenu::DrawResizeBar(CDC* dc, const CRect& rect, int gripperStyle)
{
    Theme().DrawMenuResizeBar(dc, rect, gripperStyle);
}

void CZynPopupMenu::DrawScrollButton(CDC* dc, CRect rect, BOOL down)
{
    CZynVisualManager* manager = CZynVisualManager::GetInstance();
    // m_nScrollDirection is -1, 0 or 1, so at rest neither button is drawn active.
    const BOOL active = m_nScrollDirection == (down ? 1 : -1);
    manager->DrawBarBackground(dc, GetMenuBar(), rect, rect);
    manager->DrawMenuScrollButton(dc, rect, down, active, active, FALSE);
}

BOOL CZynPopupMenu::DrawLogo(CDC* dc, CRect rect)
{
    CZynLibraryFrame* frame = GetLibraryFrame();
    // FALSE, also when there is no library frame, makes DrawFrame fill the logo's place with the
    // bar face colour.
    return frame && frame->OnDrawMenuLogo(dc, this, rect);
}

void CZynPopupMenu::SetMenuLogo(int size, LogoSide side, BOOL coversImages)
{
    m_nLogoSize = size;
    m_logoSide = side;
    m_bLogoCoversImages = coversImages;
}

// --- How it appears

int CZynPopupMenu::GetEffectiveAnimation()
{
    // A fade set for this menu is dropped on displays with 8 bits per pixel or fewer.
    if (m_nAnimationType == Fade && SystemInfo().m_nBitsPerPixel <= 8)
        return NoAnimation;
    // A value above Fade counts as no animation; the system's settings decide just for
    // SystemDefault.
    if (m_nAnimationType != SystemDefault)
        return m_nAnimationType <= Fade ? m_nAnimationType : NoAnimation;
    return !SystemInfo().m_bMenuAnimation ? NoAnimation : SystemInfo().m_bMenuFade ? Fade : Slide;
}

void CZynPopupMenu::StartAnimation(int type)
{
    // Needs m_sizeFinal from the layout. A fade keeps the full size throughout, a slide starts
    // with full width and one row, and an unfolding menu with one column and one row.
    m_sizeAnimated = m_sizeFinal + CSize(m_nShadow, m_nShadow);
    if (type != Fade) {
        m_sizeAnimated.cy = GetMenuItemHeight();
        if (type == Unfold)
            m_sizeAnimated.cx = GetMenuBar()->GetColumnWidth();
    }
    // The bar is a child window and would cover the picture that DrawAnimation shows in its place.
    GetMenuBar()->ShowWindow(SW_HIDE);
    SetTimer(TimerAnimation, m_nAnimationSpeed, nullptr);
    m_nLastStep = GetTickCount64();
}

// By the time that has passed: a slow machine takes larger steps, not longer.
void CZynPopupMenu::StepAnimation()
{
    if (m_bAnimationFinished) {
        KillTimer(TimerAnimation);
        return;
    }
    const ULONGLONG now = GetTickCount64();
    // Rounded to the nearest step: 70 ms at a speed of 30 give 2.33 and so 2 steps, 80 ms give 3.
    // The lower limit of 1 prevents a division by zero.
    const int steps = int(double(now - m_nLastStep) / std::max(m_nAnimationSpeed, 1u) + 0.5);
    m_nLastStep = now;
    bool done = false;
    switch (GetEffectiveAnimation()) {
    case Unfold:
        m_sizeAnimated.cx += steps * GetMenuBar()->GetColumnWidth();
        done = m_sizeAnimated.cx - m_nShadow >= m_sizeFinal.cx;
        // Unfolding grows in height as well, and is over as soon as either direction has reached
        // its final size, which is why the next case adds to done instead of setting it.
        [[fallthrough]];
    case Slide:
        m_sizeAnimated.cy += steps * GetMenuItemHeight();
        done |= m_sizeAnimated.cy - m_nShadow >= m_sizeFinal.cy;
        break;
    case Fade:
        // At least one step for each tick, so a fade from 0 needs no more than ten ticks.
        m_nFadePercent += 10 * std::max(steps, 1);
        done = m_nFadePercent >= 100;
        break;
    default: done = true;
    }
    if (done)
        StopAnimation();
    else
        RedrawWindow(nullptr, nullptr, RDW_INVALIDATE | RDW_UPDATENOW);
}

void CZynPopupMenu::StopAnimation()
{
    // A second call does nothing. The flag has to be set before the calls below:
    // RepositionShadowWnd does nothing without it, and OnPaint would go on drawing the animation.
    if (std::exchange(m_bAnimationFinished, TRUE) || !m_hWnd)
        return;
    KillTimer(TimerAnimation);
    m_bmpMenu.DeleteObject();
    m_bmpScreen.DeleteObject();
    GetMenuBar()->ShowWindow(SW_SHOWNOACTIVATE);
    RepositionShadowWnd();
    RedrawWindow(nullptr, nullptr, RDW_INVALIDATE | RDW_UPDATENOW | RDW_ALLCHILDREN);
}

// The menu is drawn once, with its shadow, over what lies below the window; each step shows more of that.
void CZynPopupMenu::DrawAnimation(CDC* dc)
{
    const CSize size = m_sizeFinal + CSize(m_nShadow, m_nShadow);
    // m_bmpMenu doubles as the sign that both pictures exist; StopAnimation deletes them.
    if (!m_bmpMenu.GetSafeHandle()) {
        if (!m_bmpScreen.CreateCompatibleBitmap(dc, size.cx, size.cy) ||
            !m_bmpMenu.CreateCompatibleBitmap(dc, size.cx, size.cy))
            return;
        CZynBitmapDC screenDC(HBITMAP(m_bmpScreen.m_hObject)), menuDC(HBITMAP(m_bmpMenu.m_hObject));
        // Must come before any drawing, while the window still shows what lies beneath it.
        screenDC.BitBlt(0, 0, size.cx, size.cy, dc, 0, 0, SRCCOPY);
        menuDC.BitBlt(0, 0, size.cx, size.cy, &screenDC, 0, 0, SRCCOPY);
        DrawFrame(&menuDC);
        CRect barRect;
        GetMenuBar()->GetWindowRect(barRect);
        ScreenToClient(barRect);
        // The bar paints from its own origin, so the origin moves to its place in the menu. The
        // clip rectangle is given in those shifted coordinates and has to come second.
        menuDC.SetViewportOrg(barRect.TopLeft());
        menuDC.IntersectClipRect(CRect(CPoint(0, 0), barRect.Size()));
        GetMenuBar()->DoPaint(&menuDC);
    }
    CZynBitmapDC menuDC(HBITMAP(m_bmpMenu.m_hObject));
    if (GetEffectiveAnimation() == Fade) {
        CZynBitmapDC screenDC(HBITMAP(m_bmpScreen.m_hObject));
        CBitmap blendBitmap;
        if (!blendBitmap.CreateCompatibleBitmap(dc, size.cx, size.cy))
            return;
        CZynBitmapDC blendDC(HBITMAP(blendBitmap.m_hObject));
        // Each step starts from the clean screen copy; blending over the previous step would add
        // up the percentages.
        blendDC.BitBlt(0, 0, size.cx, size.cy, &screenDC, 0, 0, SRCCOPY);
        // 50 percent become an alpha of 127, and the limit of 100 keeps the product within a byte.
        BLENDFUNCTION blend{AC_SRC_OVER, 0, BYTE(std::min(m_nFadePercent, 100) * 255 / 100), 0};
        blendDC.AlphaBlend(0, 0, size.cx, size.cy, &menuDC, 0, 0, size.cx, size.cy, blend);
        dc->BitBlt(0, 0, size.cx, size.cy, &blendDC, 0, 0, SRCCOPY);
        return;
    }
    // The last step may overshoot the picture. Growing from the right, a part 60 wide of a picture
    // 200 wide is put at 140, but is still taken from the picture's top left corner.
    const int cx = std::min(m_sizeAnimated.cx, size.cx), cy = std::min(m_sizeAnimated.cy, size.cy);
    dc->BitBlt(m_bGrowFromRight ? size.cx - cx : 0, m_bGrowFromBottom ? size.cy - cy : 0, cx, cy, &menuDC, 0, 0,
               SRCCOPY);
}

// --- The shadow

void CZynPopupMenu::DropShadowBitmaps()
{
    // UpdateShadow and TrackResize call this before a repaint, so that DrawPopupMenuShadow is not
    // handed bitmaps made for an earlier background or size.
    m_bmpShadowRight.DeleteObject();
    m_bmpShadowBottom.DeleteObject();
}

void CZynPopupMenu::RepositionShadowWnd()
{
    if (m_pShadowWnd && m_pShadowWnd->m_hWnd && IsWindowVisible() && m_bAnimationFinished)
        m_pShadowWnd->Reposition();
}

void CZynPopupMenu::CheckShadowInsideParent(BOOL keepSize)
{
    CWnd* top = m_hWnd ? GetTopLevelParent() : nullptr;
    if (!top || top == this || m_nShadow <= 0 || m_bShadowsOverEdge)
        return;
    CRect menuRect, topRect;
    GetWindowRect(menuRect);
    top->GetWindowRect(topRect);
    // The union equals the parent's rectangle exactly when the menu, strips included, lies inside
    // it. Otherwise the shadow goes; keepSize leaves the window's size to the caller.
    if ((menuRect | topRect) == topRect)
        return;
    m_nShadow = 0;
    if (!keepSize)
        SetWindowPos(nullptr, 0, 0, m_sizeFinal.cx, m_sizeFinal.cy, SWP_NOMOVE | SWP_NOZORDER | SWP_NOACTIVATE);
}

// What lies under the shadow was painted anew: the window gives the strips up for a moment and takes them in again.
void CZynPopupMenu::UpdateShadow(LPCRECT screenRect)
{
    CWnd* top = m_hWnd ? GetTopLevelParent() : nullptr;
    if (m_nShadow <= 0 || !top || top == this || !IsWindowVisible() || !m_bAnimationFinished)
        return;
    CRect rect;
    GetWindowRect(rect);
    CRect rightRect = rect, bottomRect = rect;
    // In a mirrored menu the strip lies at the screen's left. Both strips are tested one pixel
    // wider than the shadow; without a screenRect there is no test at all.
    if (IsRightToLeft())
        rightRect.right = rect.left + m_nShadow + 1;
    else
        rightRect.left = rect.right - m_nShadow - 1;
    bottomRect.top = rect.bottom - m_nShadow - 1;
    if (screenRect) {
        CRect meetRect;
        if (!meetRect.IntersectRect(rightRect, screenRect) && !meetRect.IntersectRect(bottomRect, screenRect))
            return;
    }
    // RecalcLayout returns at once while this flag is set, so the two size changes below cannot
    // start a new layout.
    CZynValueScope inLayout(GetMenuBar()->m_bInLayout, TRUE);
    DropShadowBitmaps();
    const UINT flags = SWP_NOZORDER | SWP_NOACTIVATE | SWP_NOREDRAW | SWP_NOSENDCHANGING;
    SetWindowPos(nullptr, IsRightToLeft() ? rect.left + m_nShadow : rect.left, rect.top, m_sizeFinal.cx, m_sizeFinal.cy,
                 flags);
    // The parent must paint the uncovered strips now, before the next call covers them again.
    top->UpdateWindow();
    SetWindowPos(nullptr, rect.left, rect.top, rect.Width(), rect.Height(), flags);
    RedrawWindow(nullptr, nullptr, RDW_INVALIDATE | RDW_UPDATENOW | RDW_NOCHILDREN);
}

void CZynPopupMenu::UpdateAllShadows(LPCRECT screenRect)
{
    // From the innermost menu outwards, ending at the first one that has no window.
    for (CZynPopupMenu* menu = GetActiveMenu(); menu && CWnd::FromHandlePermanent(menu->m_hWnd);
         menu = menu->GetParentPopupMenu())
        menu->UpdateShadow(screenRect);
}

void CZynPopupMenu::OnWindowPosChanged(WINDOWPOS* lpwndpos)
{
    CMiniFrameWnd::OnWindowPosChanged(lpwndpos);
    // During a resize the shadow window stays as it is: TrackResize has hidden it, and following
    // each step would show it again.
    if (!m_pShadowWnd || !m_pShadowWnd->m_hWnd || m_bResizing)
        return;
    if (lpwndpos->flags & SWP_HIDEWINDOW)
        m_pShadowWnd->ShowWindow(SW_HIDE);
    else
        RepositionShadowWnd();
}
