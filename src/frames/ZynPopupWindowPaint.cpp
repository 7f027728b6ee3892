// How a desktop alert looks, and how it comes and goes.
#include <algorithm>

#include "core/ZynCommonTools.h"
#include "core/ZynSystemInfo.h"
#include "core/ZynToolTipParams.h"
#include "dialogs/ZynPopupDlg.h"
#include "drawing/ZynGdiPainter.h"
#include "drawing/ZynGlyphImages.h"
#include "drawing/ZynMemoryDC.h"
#include "frames/ZynDropShadowWnd.h"
#include "frames/ZynPopupWindow.h"
#include "theme/ZynVisualManager.h"

namespace
{

constexpr COLORREF None = COLORREF(-1);

struct Palette {
    COLORREF back, accent, text, buttonBorder, link, hotLink, pressedButton;
};
constexpr Palette Palettes[] = {
    {RGB(32, 32, 32), RGB(100, 149, 237), RGB(226, 226, 226), RGB(80, 80, 80), RGB(164, 212, 218), RGB(202, 236, 230),
     RGB(80, 80, 80)},
    {RGB(255, 255, 255), RGB(100, 149, 237), RGB(59, 59, 59), RGB(180, 180, 180), RGB(43, 87, 154), RGB(0, 191, 255),
     RGB(230, 230, 230)},
    {RGB(241, 241, 241), RGB(100, 149, 237), RGB(30, 30, 30), RGB(200, 200, 200), RGB(43, 87, 154), RGB(0, 191, 255),
     RGB(220, 220, 220)},
};

}

// --- Colours

void CZynPopupWindow::SetVisualStyle(int nStyle)
{
    m_nStyle = nStyle;
    const bool bPalette = nStyle >= DarkStyle && nStyle <= GrayStyle;
    const Palette palette = bPalette ? Palettes[nStyle - DarkStyle] : Palette{None, None, None, None, None, None, None};
    m_clrBack = palette.back;
    m_clrAccent = palette.accent;
    m_clrText = palette.text;
    m_clrButtonBorder = palette.buttonBorder;
    m_clrLink = palette.link;
    m_clrHotLink = palette.hotLink;
    m_clrPressedButton = palette.pressedButton;
    if (nStyle == ToolTipStyle) {
        CZynToolTipParams params;
        if (CZynVisualManager::GetInstance()->GetToolTipParams(params, 0))
            m_clrButtonBorder = params.m_clrBorder;
    }
}

void CZynPopupWindow::SetCustomColors(COLORREF clrBack, COLORREF clrAccent, COLORREF clrText, COLORREF clrButtonBorder,
                                      COLORREF clrLink, COLORREF clrHotLink, COLORREF clrPressedButton)
{
    if (SystemInfo().IsHighContrastMode() || clrBack == None || clrText == None) {
        SetVisualStyle(ThemeStyle);
        return;
    }
    m_nStyle = CustomStyle;
    m_clrBack = clrBack;
    m_clrText = clrText;
    m_clrAccent = clrAccent != None                      ? clrAccent
                  : CZynGdiPainter::IsDarkColor(clrBack) ? CZynGdiPainter::LighterColor(clrBack, 0.3)
                                                         : CZynGdiPainter::DarkerColor(clrBack, 0.1);
    m_clrButtonBorder = clrButtonBorder;
    m_clrLink = clrLink;
    m_clrHotLink = clrHotLink;
    m_clrPressedButton = clrPressedButton;
}

BOOL CZynPopupWindow::IsThemed() const
{
    return m_clrBack == None || SystemInfo().IsHighContrastMode();
}

COLORREF CZynPopupWindow::GetAccentColor()
{
    return IsThemed() || m_clrAccent == None ? CZynVisualManager::GetInstance()->GetPopupWindowBorderColor()
                                             : m_clrAccent;
}

COLORREF CZynPopupWindow::GetTextColor(BOOL bCaption)
{
    if (!IsThemed() && m_clrText != None)
        return m_clrText;
    CZynVisualManager* pManager = CZynVisualManager::GetInstance();
    return bCaption ? pManager->GetPopupWindowTextColor(this) : pManager->GetPopupDialogTextColor(m_pDialog.get());
}

COLORREF CZynPopupWindow::GetLinkColor(BOOL bHot)
{
    const COLORREF clr = bHot ? m_clrHotLink : m_clrLink;
    return !IsThemed() && clr != None ? clr : CZynVisualManager::GetInstance()->GetPopupWindowLinkColor(this, bHot);
}

// --- Painting

BOOL CZynPopupWindow::OnFillDialogBackground(CDC* pDC, CRect rect)
{
    if (IsThemed())
        return FALSE;
    pDC->FillSolidRect(rect, m_clrBack);
    return TRUE;
}

void CZynPopupWindow::OnDraw(CDC* pDC)
{
    CZynDpiContextScope dpi(this);
    CZynVisualManager* pManager = CZynVisualManager::GetInstance();
    const BOOL bThemed = IsThemed();
    const CRect rectAll(CPoint(0, 0), m_rectWindow.Size()), body = GetBodyRect();
    if (!OnFillDialogBackground(pDC, rectAll))
        pManager->DrawPopupWindowBackground(pDC, rectAll);

    CRect caption(body.left + 1, body.top + 1, body.right - 1, body.top + 1 + m_nCaptionHeight);
    COLORREF clrText = GetTextColor(TRUE);
    if (bThemed)
        clrText = pManager->DrawPopupWindowCaption(pDC, caption, this);

    const COLORREF clrBorder = bThemed ? pManager->GetPopupWindowBorderColor() : m_clrAccent;
    if (bThemed && m_nCornerRadius <= 0) {
        pManager->DrawPopupWindowBorder(pDC, body);
    } else if (bThemed) {
        pManager->DrawPopupWindowRoundedBorder(pDC, body, m_nCornerRadius);
    } else {
        CPen pen(PS_SOLID, 1, clrBorder);
        CPen* pOldPen = pDC->SelectObject(&pen);
        CGdiObject* pOldBrush = pDC->SelectStockObject(NULL_BRUSH);
        pDC->RoundRect(body, CPoint(m_nCornerRadius, m_nCornerRadius));
        pDC->SelectObject(pOldPen);
        pDC->SelectObject(static_cast<CBrush*>(pOldBrush));
    }

    POINT points[3];
    if (CalcPointer(points)) {
        // The border is open where the pointer begins.
        CRgn pointer;
        POINT inner[3] = {points[0], points[1], points[2]};
        const bool bSide = m_nPointerPosition <= PointerRight;
        const int nInward =
            m_nPointerPosition == PointerLeft || (!bSide && m_nPointerPosition <= PointerTopRight) ? 3 : -3;
        for (int i : {0, 2})
            (bSide ? inner[i].x : inner[i].y) += nInward;
        pointer.CreatePolygonRgn(inner, 3, WINDING);
        pDC->SaveDC();
        pDC->IntersectClipRect(rectAll);
        ::ExtSelectClipRgn(pDC->GetSafeHdc(), HRGN(pointer.GetSafeHandle()), RGN_AND);
        if (!OnFillDialogBackground(pDC, rectAll))
            pManager->DrawPopupWindowBackground(pDC, rectAll);
        if (bThemed && !m_bSmallCaption && m_nPointerPosition >= PointerTopLeft &&
            m_nPointerPosition <= PointerTopRight)
            pManager->DrawPopupWindowCaption(pDC, caption, this);
        pDC->RestoreDC(-1);
        CPen pen(PS_SOLID, 1, clrBorder);
        CPen* pOldPen = pDC->SelectObject(&pen);
        pDC->MoveTo(points[0]);
        pDC->LineTo(points[1]);
        pDC->LineTo(points[2]);
        pDC->SelectObject(pOldPen);
    }

    if (m_bSmallCaption) {
        if (!m_bGrip)
            return;
        const int nDot = CZynCommonTools::ScaleByDpi(1, this) + 1, nStep = 2 * nDot, nDots = 9;
        const COLORREF clrGrip =
            CZynGdiPainter::BlendColors(bThemed ? SystemInfo().m_clrBarFace : m_clrBack, clrText, 60);
        CPoint dot(caption.CenterPoint().x - (nDots * nStep - nDot) / 2,
                   caption.top + (caption.Height() - nDot) / 2 + 1);
        for (int i = 0; i < nDots; i++, dot.x += nStep)
            pDC->FillSolidRect(CRect(dot, CSize(nDot, nDot)), clrGrip);
        return;
    }
    const int nMargin = CZynCommonTools::ScaleByDpi(4, this);
    caption.left += nMargin;
    if (CWnd* pOwner = GetAlertOwner())
        if (auto hIcon = HICON(pOwner->SendMessage(WM_GETICON, ICON_SMALL))) {
            const CSize size(CZynCommonTools::GetSystemMetricsForWindow(this, SM_CXSMICON),
                             CZynCommonTools::GetSystemMetricsForWindow(this, SM_CYSMICON));
            ::DrawIconEx(pDC->GetSafeHdc(), caption.left, caption.top + (caption.Height() - size.cy) / 2, hIcon,
                         size.cx, size.cy, 0, nullptr, DI_NORMAL);
            caption.left += size.cx + nMargin;
        }
    for (CZynPopupWindowButton& button : m_Buttons)
        if (m_bButtonsInCaption && button.m_hWnd)
            caption.right -= GetButtonSize().cx;
    caption.right -= nMargin;
    CString strText;
    GetWindowText(strText);
    CFont* pFont = m_bLargeCaption ? CZynCommonTools::GetBoldFont(this) : &SystemInfo().m_fontCaption;
    CFont* pOldFont = pDC->SelectObject(pFont);
    const int nOldMode = pDC->SetBkMode(TRANSPARENT);
    const COLORREF clrOld = pDC->SetTextColor(clrText);
    pDC->DrawText(strText, caption, DT_SINGLELINE | DT_VCENTER | DT_END_ELLIPSIS | DT_NOPREFIX);
    pDC->SetTextColor(clrOld);
    pDC->SetBkMode(nOldMode);
    pDC->SelectObject(pOldFont);
}

void CZynPopupWindow::OnPaint()
{
    CPaintDC dcPaint(this);
    CZynMemoryDC buffer(dcPaint, this);
    CDC& dc = buffer.GetDC();
    if (!m_bmpPicture.GetSafeHandle()) {
        OnDraw(&dc);
        return;
    }
    CRect client;
    GetClientRect(client);
    CDC dcPicture;
    dcPicture.CreateCompatibleDC(&dc);
    CBitmap* pOld = dcPicture.SelectObject(&m_bmpPicture);
    const int x = m_bAnchoredLeft ? 0 : m_rectWindow.Width() - client.Width();
    const int y = m_bAnchoredTop ? 0 : m_rectWindow.Height() - client.Height();
    dc.BitBlt(0, 0, client.Width(), client.Height(), &dcPicture, x, y, SRCCOPY);
    dcPicture.SelectObject(pOld);
}

LRESULT CZynPopupWindow::OnPrintClient(WPARAM wParam, LPARAM lParam)
{
    if (lParam & (PRF_CLIENT | PRF_ERASEBKGND))
        OnDraw(CDC::FromHandle(HDC(wParam)));
    return 0;
}

// What is seen behind a button
LRESULT CZynPopupWindow::OnEraseChildBackground(WPARAM wParam, LPARAM lParam)
{
    CDC* pDC = CDC::FromHandle(HDC(wParam));
    CPoint offset(0, 0);
    ::MapWindowPoints(HWND(lParam), m_hWnd, &offset, 1);
    const CPoint old = pDC->OffsetWindowOrg(offset.x, offset.y);
    OnDraw(pDC);
    pDC->SetWindowOrg(old);
    return TRUE;
}

// --- Buttons

CZynPopupWindow* CZynPopupWindowButton::GetPopupWindow()
{
    for (CWnd* pWnd = GetParent(); pWnd && !m_pPopupWindow; pWnd = pWnd->GetParent())
        m_pPopupWindow = DYNAMIC_DOWNCAST(CZynPopupWindow, pWnd);
    return m_pPopupWindow;
}

void CZynPopupWindowButton::OnDraw(CDC* pTarget, CRect rect, UINT)
{
    CZynDpiContextScope dpi(this);
    CZynMemoryDC memory(*pTarget, this);
    CDC* dc = &memory.GetDC();
    CZynPopupWindow* pPopup = GetPopupWindow();
    CZynVisualManager* pManager = CZynVisualManager::GetInstance();
    if (!pPopup)
        return;
    const BOOL bOwn = pPopup->OnFillButton(dc, this, rect);
    if (!bOwn) {
        OnDrawParentBackground(dc, rect);
        if (hot || pushed)
            pManager->DrawPopupWindowButton(dc, rect, this);
    }
    if ((hot || pushed) && !pPopup->OnDrawButtonBorder(dc, this, rect))
        pManager->DrawPopupWindowButtonBorder(dc, rect, this);
    if (!bOwn && pManager->IsPopupWindowButtonThemed(this))
        return;
    // On the caption, or over the dialog
    const COLORREF clrText = pPopup->GetTextColor(GetParent() == pPopup && !pPopup->m_bSmallCaption);
    CZynGlyphImages::DrawCentered(
        dc, m_nGlyph, rect, CZynGdiPainter::IsDarkColor(clrText) ? CZynGlyphImages::Base : CZynGlyphImages::White);
}

BOOL CZynPopupWindow::OnFillButton(CDC* pDC, CZynPopupWindowButton* pButton, CRect rect)
{
    if (IsThemed())
        return FALSE;
    pDC->FillSolidRect(rect, pButton->IsPressed() && m_clrPressedButton != None ? m_clrPressedButton : m_clrBack);
    return TRUE;
}

BOOL CZynPopupWindow::OnDrawButtonBorder(CDC* pDC, CZynPopupWindowButton*, CRect rect)
{
    if (m_clrButtonBorder == None || SystemInfo().IsHighContrastMode())
        return FALSE;
    pDC->Draw3dRect(rect, m_clrButtonBorder, m_clrButtonBorder);
    return TRUE;
}

// --- Coming and going. A fade changes the window's opacity; the others show a growing part of its picture.

int CZynPopupWindow::GetEffectiveAnimation() const
{
    const CZynSystemInfo& info = SystemInfo();
    int nAnimation = m_nAnimation;
    if (nAnimation == SystemAnimation)
        nAnimation = !info.m_bMenuAnimation ? NoAnimation : info.m_bMenuFade ? Fade : Slide;
    if (nAnimation < Unfold || nAnimation > Fade || ::GetSystemMetrics(SM_REMOTESESSION))
        return NoAnimation;
    if (nAnimation == Fade && (info.m_nBitsPerPixel <= 8 || !info.IsLayeredWindowSupported()))
        return NoAnimation;
    return nAnimation;
}

void CZynPopupWindow::SetAlpha(int nAlpha)
{
    const CZynSystemInfo& info = SystemInfo();
    const BOOL bLayered = (GetExStyle() & WS_EX_LAYERED) != 0;
    if ((nAlpha == 255 && !bLayered) || !info.IsLayeredWindowSupported() || info.m_nBitsPerPixel <= 8)
        return;
    if (!bLayered)
        ModifyStyleEx(0, WS_EX_LAYERED);
    info.SetLayeredWindowAttributes(m_hWnd, 0, BYTE(nAlpha), LWA_ALPHA);
    if (m_pShadow)
        m_pShadow->SetAlpha(BYTE(nAlpha));
}

BOOL CZynPopupWindow::StartAnimation(BOOL bShow)
{
    const HWND hwnd = m_hWnd;
    KillTimer(AutoCloseTimer);
    m_bClosing = !bShow;
    m_nRunningAnimation = GetEffectiveAnimation();
    if (m_nRunningAnimation == NoAnimation) {
        if (bShow)
            StopAnimation();
        else
            SendMessage(WM_CLOSE);
        return FALSE;
    }
    const CRect rectWork = CZynCommonTools::GetMonitorRectFromRect(m_rectWindow);
    const CPoint center = m_rectWindow.CenterPoint(), middle = rectWork.CenterPoint();
    m_bAnchoredLeft = center.x < middle.x;
    m_bAnchoredTop = center.y < middle.y;
    const int nToSide = std::min<int>(center.x - rectWork.left, rectWork.right - center.x);
    const int nToEnd = std::min<int>(center.y - rectWork.top, rectWork.bottom - center.y);
    m_bSlideVertical = nToEnd <= nToSide;

    const int nStep = CZynCommonTools::ScaleByDpi(10, this);
    const CSize size = m_rectWindow.Size();
    m_sizeStep = size.cx < size.cy
                     ? CSize(nStep, std::max<int>(1, ::MulDiv(nStep, size.cy, std::max<int>(size.cx, 1))))
                     : CSize(std::max<int>(1, ::MulDiv(nStep, size.cx, std::max<int>(size.cy, 1))), nStep);
    m_nLastStep = ::GetTickCount64();
    if (m_nRunningAnimation == Fade) {
        m_nFadePercent = bShow ? 0 : 100;
        if (bShow) {
            SetAlpha(1);
            SetWindowPos(&wndTop, 0, 0, 0, 0, SWP_NOMOVE | SWP_NOSIZE | SWP_NOACTIVATE | SWP_SHOWWINDOW);
        }
    } else {
        TakePicture();
        if (m_pShadow)
            m_pShadow->ShowWindow(SW_HIDE);
        m_sizeAnimated = bShow ? CSize(0, 0) : size;
        if (m_nRunningAnimation == Slide)
            (m_bSlideVertical ? m_sizeAnimated.cx : m_sizeAnimated.cy) = m_bSlideVertical ? size.cx : size.cy;
        ShowAnimatedPart();
    }
    if (!::IsWindow(hwnd))
        return FALSE;
    SetTimer(AnimationTimer, std::max(m_nAnimationTick, 10u), nullptr);
    return TRUE;
}

void CZynPopupWindow::TakePicture()
{
    const CSize size = m_rectWindow.Size();
    m_bmpPicture.DeleteObject();
    CBitmap bitmap;
    bitmap.Attach(CZynGdiPainter::CreateDIB32(size));
    if (!bitmap.GetSafeHandle())
        return;
    CDC dc;
    dc.CreateCompatibleDC(nullptr);
    CBitmap* pOld = dc.SelectObject(&bitmap);
    SendMessage(WM_PRINT, WPARAM(dc.GetSafeHdc()), PRF_CLIENT | PRF_CHILDREN | PRF_ERASEBKGND);
    dc.SelectObject(pOld);
    m_bmpPicture.Attach(bitmap.Detach());
    m_pDialog->ShowWindow(SW_HIDE);
    for (CZynPopupWindowButton& button : m_Buttons)
        if (button.m_hWnd && m_bButtonsInCaption)
            button.ShowWindow(SW_HIDE);
    SetWindowRgn(nullptr, FALSE);
}

void CZynPopupWindow::ShowAnimatedPart()
{
    const CSize size(std::max<int>(m_sizeAnimated.cx, 1), std::max<int>(m_sizeAnimated.cy, 1));
    const CPoint point(m_bAnchoredLeft ? m_rectWindow.left : m_rectWindow.right - size.cx,
                       m_bAnchoredTop ? m_rectWindow.top : m_rectWindow.bottom - size.cy);
    SetWindowPos(&wndTop, point.x, point.y, size.cx, size.cy, SWP_NOACTIVATE | SWP_SHOWWINDOW | SWP_NOCOPYBITS);
    RedrawWindow(nullptr, nullptr, RDW_INVALIDATE | RDW_UPDATENOW);
}

void CZynPopupWindow::StepAnimation()
{
    const ULONGLONG nNow = ::GetTickCount64();
    const int nSteps = std::max(1, int(double(nNow - m_nLastStep) / std::max(m_nAnimationTick, 1u) + 0.5));
    m_nLastStep = nNow;
    const int nDirection = m_bClosing ? -nSteps : nSteps;
    const CSize size = m_rectWindow.Size();
    bool bDone;
    if (m_nRunningAnimation == Fade) {
        m_nFadePercent += 5 * nDirection;
        bDone = m_bClosing ? m_nFadePercent <= 50 : m_nFadePercent >= 100;
        if (!bDone)
            SetAlpha(std::clamp(m_nFadePercent * (m_bHovered ? 255 : m_nTransparency) / 100, 1, 255));
    } else {
        const bool bBoth = m_nRunningAnimation == Unfold;
        if (bBoth || !m_bSlideVertical)
            m_sizeAnimated.cx = std::clamp<int>(m_sizeAnimated.cx + nDirection * m_sizeStep.cx, 0, size.cx);
        if (bBoth || m_bSlideVertical)
            m_sizeAnimated.cy = std::clamp<int>(m_sizeAnimated.cy + nDirection * m_sizeStep.cy, 0, size.cy);
        bDone = m_bClosing ? m_sizeAnimated.cx <= 0 || m_sizeAnimated.cy <= 0 : m_sizeAnimated == size;
        if (!bDone)
            ShowAnimatedPart();
    }
    if (!bDone)
        return;
    if (m_bClosing) {
        KillTimer(AnimationTimer);
        SendMessage(WM_CLOSE);
    } else {
        StopAnimation();
    }
}

// The whole alert is there, whether it was coming or going.
void CZynPopupWindow::StopAnimation()
{
    KillTimer(AnimationTimer);
    m_nRunningAnimation = NoAnimation;
    m_bClosing = FALSE;
    m_bShown = TRUE;
    m_bmpPicture.DeleteObject();
    UpdateAlpha();
    UpdateRegion();
    m_pDialog->ShowWindow(SW_SHOWNOACTIVATE);
    for (CZynPopupWindowButton& button : m_Buttons)
        if (button.m_hWnd)
            button.ShowWindow(SW_SHOWNOACTIVATE);
    const HWND hwnd = m_hWnd;
    SetWindowPos(&wndTop, m_rectWindow.left, m_rectWindow.top, m_rectWindow.Width(), m_rectWindow.Height(),
                 SWP_NOACTIVATE | SWP_SHOWWINDOW);
    if (!::IsWindow(hwnd))
        return;
    if (m_pShadow)
        m_pShadow->Reposition();
    RedrawWindow(nullptr, nullptr, RDW_INVALIDATE | RDW_ERASE | RDW_ALLCHILDREN);
    if (!m_bPinned)
        StartAutoClose();
}
