// The frame of a popup menu and what stands beside its items; its shadow; how it appears.
#include "core/ZynCommonTools.h"
#include "core/ZynSystemOptions.h"
#include "core/ZynValueScope.h"
#include "drawing/ZynSelectors.h"
#include "frames/ZynDropShadowWnd.h"
#include "frames/ZynLibraryFrame.h"
#include "menus/ZynPopupMenu.h"
#include "theme/ZynVisualManager.h"

void CZynPopupMenu::OnPaint()
{
    CPaintDC dc(this);
    if (m_bAnimationFinished || CZynToolBar::m_bCustomizeMode)
        DrawFrame(&dc);
    else
        DrawAnimation(&dc);
}

BOOL CZynPopupMenu::DrawFrame(CDC* pDC)
{
    CZynDpiContextScope scope(this);
    CZynVisualManager* pManager = CZynVisualManager::GetInstance();
    CRect rect;
    GetClientRect(rect);
    if (m_nShadow > 0 && !CZynToolBar::m_bCustomizeMode) {
        rect.DeflateRect(0, 0, m_nShadow, m_nShadow);
        if (IsRightToLeft())
            rect.OffsetRect(m_nShadow, 0);
        CRect rectExclude(0, 0, 0, 0);
        if (!GetParentPopupMenu() && GetOwnerItemRect(rectExclude)) {
            ScreenToClient(rectExclude);
            rectExclude.DeflateRect(0, 0, 1, 1);
        }
        pManager->DrawPopupMenuShadow(pDC, rect, m_nShadow, 100, 65, &m_bmpShadowBottom, &m_bmpShadowRight,
                                      IsRightToLeft(), rectExclude);
    }
    pManager->DrawPopupMenuBorder(pDC, rect, this);
    const int b = GetBorderSize();
    rect.DeflateRect(b, b);

    CZynPopupMenuBar* pBar = GetMenuBar();
    if (m_nLogoSize > 0) {
        CRect rectLogo = rect;
        switch (m_logoSide) {
        case LogoLeft: rectLogo.right = GetBarArea().left; break;
        case LogoRight: rectLogo.left = GetBarArea().right; break;
        case LogoTop:
            rectLogo.top += m_bGripperAtTop ? m_rectGripper.Height() : 0;
            rectLogo.bottom = rectLogo.top + m_nLogoSize;
            break;
        case LogoBottom:
            rectLogo.bottom -= m_bGripperAtTop ? 0 : m_rectGripper.Height();
            rectLogo.top = rectLogo.bottom - m_nLogoSize;
            break;
        }
        if (m_bLogoCoversImages && (m_logoSide == LogoTop || m_logoSide == LogoBottom)) {
            CRect rectImages = rectLogo;
            rectImages.right = rectLogo.left = rectLogo.left + pBar->GetGutterWidth();
            pManager->DrawBarBackground(pDC, pBar, rectImages, rectImages);
        }
        if (!DrawLogo(pDC, rectLogo))
            pDC->FillRect(rectLogo, &SystemInfo().m_brBtnFace);
    }
    if (!m_rectTearOff.IsRectEmpty())
        pManager->DrawMenuTearOffBar(pDC, m_rectTearOff, m_bTearOffPressed);
    if (!m_rectScrollUp.IsRectEmpty())
        DrawScrollButton(pDC, m_rectScrollUp, FALSE);
    if (!m_rectScrollDown.IsRectEmpty())
        DrawScrollButton(pDC, m_rectScrollDown, TRUE);
    if (m_bGripper)
        pManager->DrawMenuResizeBar(pDC, m_rectGripper, (m_sizeMinUser.cx > 0 ? 1 : 0) | (m_bGripperAtTop ? 2 : 0));
    m_bFramePainted = TRUE;
    return TRUE;
}

void CZynPopupMenu::DrawScrollButton(CDC* pDC, CRect rect, BOOL bDown)
{
    CZynVisualManager* pManager = CZynVisualManager::GetInstance();
    const BOOL bActive = m_nScrollDirection == (bDown ? 1 : -1);
    pManager->DrawBarBackground(pDC, GetMenuBar(), rect, rect);
    pManager->DrawMenuScrollButton(pDC, rect, bDown, bActive, bActive, FALSE);
}

BOOL CZynPopupMenu::DrawLogo(CDC* pDC, CRect rect)
{
    CZynLibraryFrame* pFrame = GetLibraryFrame();
    return pFrame && pFrame->OnDrawMenuLogo(pDC, this, rect);
}

void CZynPopupMenu::SetMenuLogo(int nSize, LogoSide side, BOOL bCoversImages)
{
    m_nLogoSize = nSize;
    m_logoSide = side;
    m_bLogoCoversImages = bCoversImages;
}

// --- How it appears

int CZynPopupMenu::GetEffectiveAnimation()
{
    if (m_nAnimationType == Fade && SystemInfo().m_nBitsPerPixel <= 8)
        return NoAnimation;
    if (m_nAnimationType != SystemDefault)
        return m_nAnimationType <= Fade ? m_nAnimationType : NoAnimation;
    return !SystemInfo().m_bMenuAnimation ? NoAnimation : SystemInfo().m_bMenuFade ? Fade : Slide;
}

void CZynPopupMenu::StartAnimation(int nType)
{
    m_sizeAnimated = m_sizeFinal + CSize(m_nShadow, m_nShadow);
    if (nType != Fade) {
        m_sizeAnimated.cy = GetMenuItemHeight();
        if (nType == Unfold)
            m_sizeAnimated.cx = GetMenuBar()->GetColumnWidth();
    }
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
    const ULONGLONG nNow = GetTickCount64();
    const int nSteps = int(double(nNow - m_nLastStep) / std::max(m_nAnimationSpeed, 1u) + 0.5);
    m_nLastStep = nNow;
    bool bDone = false;
    switch (GetEffectiveAnimation()) {
    case Unfold:
        m_sizeAnimated.cx += nSteps * GetMenuBar()->GetColumnWidth();
        bDone = m_sizeAnimated.cx - m_nShadow >= m_sizeFinal.cx;
        [[fallthrough]];
    case Slide:
        m_sizeAnimated.cy += nSteps * GetMenuItemHeight();
        bDone |= m_sizeAnimated.cy - m_nShadow >= m_sizeFinal.cy;
        break;
    case Fade:
        m_nFadePercent += 10 * std::max(nSteps, 1);
        bDone = m_nFadePercent >= 100;
        break;
    default: bDone = true;
    }
    if (bDone)
        StopAnimation();
    else
        RedrawWindow(nullptr, nullptr, RDW_INVALIDATE | RDW_UPDATENOW);
}

void CZynPopupMenu::StopAnimation()
{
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
void CZynPopupMenu::DrawAnimation(CDC* pDC)
{
    const CSize size = m_sizeFinal + CSize(m_nShadow, m_nShadow);
    if (!m_bmpMenu.GetSafeHandle()) {
        if (!m_bmpScreen.CreateCompatibleBitmap(pDC, size.cx, size.cy) ||
            !m_bmpMenu.CreateCompatibleBitmap(pDC, size.cx, size.cy))
            return;
        CZynBitmapDC dcScreen(HBITMAP(m_bmpScreen.m_hObject)), dcMenu(HBITMAP(m_bmpMenu.m_hObject));
        dcScreen.BitBlt(0, 0, size.cx, size.cy, pDC, 0, 0, SRCCOPY);
        dcMenu.BitBlt(0, 0, size.cx, size.cy, &dcScreen, 0, 0, SRCCOPY);
        DrawFrame(&dcMenu);
        CRect rectBar;
        GetMenuBar()->GetWindowRect(rectBar);
        ScreenToClient(rectBar);
        dcMenu.SetViewportOrg(rectBar.TopLeft());
        dcMenu.IntersectClipRect(CRect(CPoint(0, 0), rectBar.Size()));
        GetMenuBar()->DoPaint(&dcMenu);
    }
    CZynBitmapDC dcMenu(HBITMAP(m_bmpMenu.m_hObject));
    if (GetEffectiveAnimation() == Fade) {
        CZynBitmapDC dcScreen(HBITMAP(m_bmpScreen.m_hObject));
        CBitmap bmpBlend;
        if (!bmpBlend.CreateCompatibleBitmap(pDC, size.cx, size.cy))
            return;
        CZynBitmapDC dcBlend(HBITMAP(bmpBlend.m_hObject));
        dcBlend.BitBlt(0, 0, size.cx, size.cy, &dcScreen, 0, 0, SRCCOPY);
        BLENDFUNCTION blend{AC_SRC_OVER, 0, BYTE(std::min(m_nFadePercent, 100) * 255 / 100), 0};
        dcBlend.AlphaBlend(0, 0, size.cx, size.cy, &dcMenu, 0, 0, size.cx, size.cy, blend);
        pDC->BitBlt(0, 0, size.cx, size.cy, &dcBlend, 0, 0, SRCCOPY);
        return;
    }
    const int cx = std::min(m_sizeAnimated.cx, size.cx), cy = std::min(m_sizeAnimated.cy, size.cy);
    pDC->BitBlt(m_bGrowFromRight ? size.cx - cx : 0, m_bGrowFromBottom ? size.cy - cy : 0, cx, cy, &dcMenu, 0, 0,
                SRCCOPY);
}

// --- The shadow

void CZynPopupMenu::DropShadowBitmaps()
{
    m_bmpShadowRight.DeleteObject();
    m_bmpShadowBottom.DeleteObject();
}

void CZynPopupMenu::RepositionShadowWnd()
{
    if (m_pShadowWnd && m_pShadowWnd->m_hWnd && IsWindowVisible() && m_bAnimationFinished)
        m_pShadowWnd->Reposition();
}

void CZynPopupMenu::CheckShadowInsideParent(BOOL bKeepSize)
{
    CWnd* pTop = m_hWnd ? GetTopLevelParent() : nullptr;
    if (!pTop || pTop == this || m_nShadow <= 0 || m_bShadowsOverEdge)
        return;
    CRect rectMenu, rectTop;
    GetWindowRect(rectMenu);
    pTop->GetWindowRect(rectTop);
    if ((rectMenu | rectTop) == rectTop)
        return;
    m_nShadow = 0;
    if (!bKeepSize)
        SetWindowPos(nullptr, 0, 0, m_sizeFinal.cx, m_sizeFinal.cy, SWP_NOMOVE | SWP_NOZORDER | SWP_NOACTIVATE);
}

// What lies under the shadow was painted anew: the window gives the strips up for a moment and takes them in again.
void CZynPopupMenu::UpdateShadow(LPCRECT lpRectScreen)
{
    CWnd* pTop = m_hWnd ? GetTopLevelParent() : nullptr;
    if (m_nShadow <= 0 || !pTop || pTop == this || !IsWindowVisible() || !m_bAnimationFinished)
        return;
    CRect rect;
    GetWindowRect(rect);
    CRect rectRight = rect, rectBottom = rect;
    if (IsRightToLeft())
        rectRight.right = rect.left + m_nShadow + 1;
    else
        rectRight.left = rect.right - m_nShadow - 1;
    rectBottom.top = rect.bottom - m_nShadow - 1;
    if (lpRectScreen) {
        CRect rectMeet;
        if (!rectMeet.IntersectRect(rectRight, lpRectScreen) && !rectMeet.IntersectRect(rectBottom, lpRectScreen))
            return;
    }
    CZynValueScope inLayout(GetMenuBar()->m_bInLayout, TRUE);
    DropShadowBitmaps();
    const UINT nFlags = SWP_NOZORDER | SWP_NOACTIVATE | SWP_NOREDRAW | SWP_NOSENDCHANGING;
    SetWindowPos(nullptr, IsRightToLeft() ? rect.left + m_nShadow : rect.left, rect.top, m_sizeFinal.cx, m_sizeFinal.cy,
                 nFlags);
    pTop->UpdateWindow();
    SetWindowPos(nullptr, rect.left, rect.top, rect.Width(), rect.Height(), nFlags);
    RedrawWindow(nullptr, nullptr, RDW_INVALIDATE | RDW_UPDATENOW | RDW_NOCHILDREN);
}

void CZynPopupMenu::UpdateAllShadows(LPCRECT lpRectScreen)
{
    for (CZynPopupMenu* pMenu = GetActiveMenu(); pMenu && CWnd::FromHandlePermanent(pMenu->m_hWnd);
         pMenu = pMenu->GetParentPopupMenu())
        pMenu->UpdateShadow(lpRectScreen);
}

void CZynPopupMenu::OnShowWindow(BOOL bShow, UINT nStatus)
{
    CMiniFrameWnd::OnShowWindow(bShow, nStatus);
    if (!bShow)
        m_bFramePainted = FALSE;
}

void CZynPopupMenu::OnWindowPosChanged(WINDOWPOS* lpwndpos)
{
    CMiniFrameWnd::OnWindowPosChanged(lpwndpos);
    if (!m_pShadowWnd || !m_pShadowWnd->m_hWnd || m_bResizing)
        return;
    if (lpwndpos->flags & SWP_HIDEWINDOW)
        m_pShadowWnd->ShowWindow(SW_HIDE);
    else
        RepositionShadowWnd();
}
