// How a desktop alert looks, and how it comes and goes.
#include <algorithm>

#include "core/WindowNesting.h"
#include "core/ZynCommonTools.h"
#include "core/ZynSystemInfo.h"
#include "core/ZynToolTipParams.h"
#include "dialogs/ZynPopupDlg.h"
#include "drawing/ZynGdiPainter.h"
#include "drawing/ZynGlyphImages.h"
#include "drawing/ZynMemoryDC.h"
#include "drawing/ZynSelectors.h"
#include "frames/ZynDropShadowWnd.h"
#include "frames/ZynPopupWindow.h"
#include "theme/ZynVisualManager.h"

namespace
{

// SetVisualStyle fills this by position, so the order of the fields is also the order of the
// colours in each row of Palettes.
struct Palette {
    COLORREF back, accent, text, buttonBorder, link, hotLink, pressedButton;
};
// The rows follow DarkStyle, LightStyle and GrayStyle, because SetVisualStyle takes row style -
// DarkStyle: LightStyle is 2 and DarkStyle 1, which gives row 1. A style put between them needs
// its row at the same place.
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

void CZynPopupWindow::SetVisualStyle(int style)
{
    m_nStyle = style;
    // A style without a palette sets all the colours to NoColor, which also wipes what an earlier
    // call had set; IsThemed() then answers TRUE.
    const bool hasPalette = style >= DarkStyle && style <= GrayStyle;
    const Palette palette = hasPalette ? Palettes[style - DarkStyle]
                                       : Palette{NoColor, NoColor, NoColor, NoColor, NoColor, NoColor, NoColor};
    m_clrBack = palette.back;
    m_clrAccent = palette.accent;
    m_clrText = palette.text;
    m_clrButtonBorder = palette.buttonBorder;
    m_clrLink = palette.link;
    m_clrHotLink = palette.hotLink;
    m_clrPressedButton = palette.pressedButton;
    // m_clrBack stays NoColor here, so the alert still counts as themed. The border colour works
    // all the same, since OnDrawButtonBorder looks at m_clrButtonBorder and not at IsThemed().
    if (style == ToolTipStyle) {
        CZynToolTipParams params;
        if (Theme().GetToolTipParams(params, 0))
            m_clrButtonBorder = params.m_clrBorder;
    }
}

void CZynPopupWindow::SetCustomColors(COLORREF backColor, COLORREF accentColor, COLORREF textColor,
                                      COLORREF buttonBorderColor, COLORREF linkColor, COLORREF hotLinkColor,
                                      COLORREF pressedButtonColor)
{
    // Going through SetVisualStyle resets all seven colours, so nothing of an earlier custom set
    // is left beside the theme's.
    if (SystemInfo().IsHighContrastMode() || backColor == NoColor || textColor == NoColor) {
        SetVisualStyle(ThemeStyle);
        return;
    }
    m_nStyle = CustomStyle;
    m_clrBack = backColor;
    m_clrText = textColor;
    // An accent that was not given is made from the ground: lighter on a dark one, darker on a
    // light one. The other colours may stay NoColor, because the methods that use them have their
    // own fallback.
    m_clrAccent = accentColor != NoColor                   ? accentColor
                  : CZynGdiPainter::IsDarkColor(backColor) ? CZynGdiPainter::LighterColor(backColor, 0.3)
                                                           : CZynGdiPainter::DarkerColor(backColor, 0.1);
    m_clrButtonBorder = buttonBorderColor;
    m_clrLink = linkColor;
    m_clrHotLink = hotLinkColor;
    m_clrPressedButton = pressedButtonColor;
}

BOOL CZynPopupWindow::IsThemed() const
{
    // The ground alone decides. High contrast is asked at each call, so switching it on brings the
    // theme's colours back without touching the stored ones.
    return m_clrBack == NoColor || SystemInfo().IsHighContrastMode();
}

COLORREF CZynPopupWindow::GetAccentColor()
{
    return IsThemed() || m_clrAccent == NoColor ? Theme().GetPopupWindowBorderColor() : m_clrAccent;
}

COLORREF CZynPopupWindow::GetTextColor(BOOL caption)
{
    if (!IsThemed() && m_clrText != NoColor)
        return m_clrText;
    CZynVisualManager* manager = CZynVisualManager::GetInstance();
    return caption ? manager->GetPopupWindowTextColor(this) : manager->GetPopupDialogTextColor(m_pDialog.get());
}

COLORREF CZynPopupWindow::GetLinkColor(BOOL hot)
{
    const COLORREF clr = hot ? m_clrHotLink : m_clrLink;
    // The hot and the normal colour fall back on their own: if just one of them was given, the
    // other still comes from the theme.
    return !IsThemed() && clr != NoColor ? clr : Theme().GetPopupWindowLinkColor(this, hot);
}

// --- Painting

BOOL CZynPopupWindow::OnFillDialogBackground(CDC* dc, CRect rect)
{
    if (IsThemed())
        return FALSE;
    dc->FillSolidRect(rect, m_clrBack);
    return TRUE;
}

// Draws the whole alert at the size of m_rectWindow and not of the client area, which is smaller
// while an animation runs. OnPaint, OnPrintClient and OnEraseChildBackground share it, so the
// picture of the animation and the ground behind the buttons match the window.
void CZynPopupWindow::OnDraw(CDC* dc)
{
    CZynDpiContextScope dpi(this);
    CZynVisualManager* manager = CZynVisualManager::GetInstance();
    const BOOL themed = IsThemed();
    const CRect allRect(CPoint(0, 0), m_rectWindow.Size()), body = GetBodyRect();
    if (!OnFillDialogBackground(dc, allRect))
        manager->DrawPopupWindowBackground(dc, allRect);

    // One pixel is left free on three sides, so that the caption does not lie under the border.
    CRect caption(body.left + 1, body.top + 1, body.right - 1, body.top + 1 + m_nCaptionHeight);
    COLORREF textColor = GetTextColor(TRUE);
    // The theme's caption drawing returns the text colour that suits it; this replaces the general
    // one for the grip and the title below.
    if (themed)
        textColor = manager->DrawPopupWindowCaption(dc, caption, this);

    const COLORREF borderColor = themed ? manager->GetPopupWindowBorderColor() : m_clrAccent;
    if (themed && m_nCornerRadius <= 0) {
        manager->DrawPopupWindowBorder(dc, body);
    } else if (themed) {
        manager->DrawPopupWindowRoundedBorder(dc, body, m_nCornerRadius);
    } else {
        CPen pen(PS_SOLID, 1, borderColor);
        CPen* oldPen = dc->SelectObject(&pen);
        // The hollow brush keeps the ground and the caption that are already painted inside the
        // outline. The old pen goes back before `pen` is destroyed, since a selected pen cannot be
        // deleted.
        CGdiObject* oldBrush = dc->SelectStockObject(NULL_BRUSH);
        dc->RoundRect(body, CPoint(m_nCornerRadius, m_nCornerRadius));
        dc->SelectObject(oldPen);
        dc->SelectObject(static_cast<CBrush*>(oldBrush));
    }

    POINT points[3];
    if (CalcPointer(points)) {
        // The border is open where the pointer begins.
        CRgn pointer;
        POINT inner[3] = {points[0], points[1], points[2]};
        const bool side = m_nPointerPosition <= PointerRight;
        const int inward =
            m_nPointerPosition == PointerLeft || (!side && m_nPointerPosition <= PointerTopRight) ? 3 : -3;
        // Only the two ends of the base move, 3 pixels into the body, so that the filling covers
        // the border between them. For PointerLeft a base at x = 10 moves to 13; for PointerRight
        // one at x = 200 moves to 197.
        for (int i : {0, 2})
            (side ? inner[i].x : inner[i].y) += inward;
        pointer.CreatePolygonRgn(inner, 3, WINDING);
        // The clipping to the pointer holds just for the filling. RestoreDC takes it away before
        // the two slanted sides are drawn, which would otherwise be cut at the edge of the region.
        dc->SaveDC();
        dc->IntersectClipRect(allRect);
        ::ExtSelectClipRgn(dc->GetSafeHdc(), HRGN(pointer.GetSafeHandle()), RGN_AND);
        if (!OnFillDialogBackground(dc, allRect))
            manager->DrawPopupWindowBackground(dc, allRect);
        // A pointer at the top reaches into the caption, and the filling has just painted over
        // that piece; drawing the caption again within the clipping closes the notch.
        if (themed && !m_bSmallCaption && m_nPointerPosition >= PointerTopLeft && m_nPointerPosition <= PointerTopRight)
            manager->DrawPopupWindowCaption(dc, caption, this);
        dc->RestoreDC(-1);
        const CZynPenSelector pen(*dc, borderColor);
        dc->MoveTo(points[0]);
        dc->LineTo(points[1]);
        dc->LineTo(points[2]);
    }

    if (m_bSmallCaption) {
        if (!m_bGrip)
            return;
        // With a scaled unit of 1 a dot is 2 pixels wide and the step 4. Nine dots take 9 * 4 - 2
        // = 34 pixels, so the row begins 17 to the left of the centre.
        const int dotSize = CZynCommonTools::ScaleByDpi(1, this) + 1, step = 2 * dotSize, dots = 9;
        const COLORREF gripColor =
            CZynGdiPainter::BlendColors(themed ? SystemInfo().m_clrBarFace : m_clrBack, textColor, 60);
        CPoint dot(caption.CenterPoint().x - (dots * step - dotSize) / 2,
                   caption.top + (caption.Height() - dotSize) / 2 + 1);
        for (int i = 0; i < dots; i++, dot.x += step)
            dc->FillSolidRect(CRect(dot, CSize(dotSize, dotSize)), gripColor);
        return;
    }
    const int margin = CZynCommonTools::ScaleByDpi(4, this);
    caption.left += margin;
    // The icon is the owner's and is not destroyed here. Without an owner window or an icon the
    // title simply begins further left.
    if (CWnd* owner = GetAlertOwner())
        if (auto icon = HICON(owner->SendMessage(WM_GETICON, ICON_SMALL))) {
            const CSize size(CZynCommonTools::GetSystemMetricsForWindow(this, SM_CXSMICON),
                             CZynCommonTools::GetSystemMetricsForWindow(this, SM_CYSMICON));
            ::DrawIconEx(dc->GetSafeHdc(), caption.left, caption.top + (caption.Height() - size.cy) / 2, icon, size.cx,
                         size.cy, 0, nullptr, CZynCommonTools::GetDrawIconFlags(this));
            caption.left += size.cx + margin;
        }
    // Only buttons that exist and stand in the caption take room from the title; the others lie
    // over the dialog.
    for (CZynPopupWindowButton& button : m_Buttons)
        if (m_bButtonsInCaption && button.m_hWnd)
            caption.right -= GetButtonSize().cx;
    caption.right -= margin;
    CString text;
    GetWindowText(text);
    CFont* font = m_bLargeCaption ? CZynCommonTools::GetBoldFont(this) : &SystemInfo().m_fontCaption;
    const CZynFontSelector selector(*dc, font, textColor);
    dc->DrawText(text, caption, DT_SINGLELINE | DT_VCENTER | DT_END_ELLIPSIS | DT_NOPREFIX);
}

void CZynPopupWindow::OnPaint()
{
    CPaintDC paintDC(this);
    CZynMemoryDC buffer(paintDC, this);
    CDC& dc = buffer.GetDC();
    // A picture exists only while the alert unfolds or slides. Without one, also when TakePicture
    // could not make it, the alert is drawn directly.
    if (!m_bmpPicture.GetSafeHandle()) {
        OnDraw(&dc);
        return;
    }
    CRect client;
    GetClientRect(client);
    CDC pictureDC;
    pictureDC.CreateCompatibleDC(&dc);
    CBitmap* old = pictureDC.SelectObject(&m_bmpPicture);
    // The part is taken from the side where the window is anchored, so the picture seems to stand
    // still while the window uncovers it. An alert 300 wide, anchored at the right with 100
    // showing, copies from x = 200; in a mirrored window the choice turns round.
    const int x = m_bAnchoredLeft != m_bRTL ? 0 : m_rectWindow.Width() - client.Width(); // x may begin at the right
    const int y = m_bAnchoredTop ? 0 : m_rectWindow.Height() - client.Height();
    dc.BitBlt(0, 0, client.Width(), client.Height(), &pictureDC, x, y, SRCCOPY);
    pictureDC.SelectObject(old);
}

LRESULT CZynPopupWindow::OnPrintClient(WPARAM wParam, LPARAM lParam)
{
    // OnDraw paints ground and content in one go, so either flag brings the whole. The children
    // print themselves.
    if (lParam & (PRF_CLIENT | PRF_ERASEBKGND))
        OnDraw(CDC::FromHandle(HDC(wParam)));
    return 0;
}

// What is seen behind a button
LRESULT CZynPopupWindow::OnEraseChildBackground(WPARAM wParam, LPARAM lParam)
{
    CDC* dc = CDC::FromHandle(HDC(wParam));
    CPoint offset(0, 0);
    ::MapWindowPoints(HWND(lParam), m_hWnd, &offset, 1);
    // The DC is the child's, so its origin is moved until the alert's drawing falls into place:
    // for a button at (200, 5) the alert's point (200, 5) lands on the button's corner. The old
    // origin is put back because the child goes on drawing with it.
    const CPoint old = dc->OffsetWindowOrg(offset.x, offset.y);
    OnDraw(dc);
    dc->SetWindowOrg(old);
    return TRUE;
}

// --- Buttons

CZynPopupWindow* CZynPopupWindowButton::GetPopupWindow()
{
    // Looked up at the first call that finds an alert and then kept, so a later change of parent
    // would go unnoticed.
    if (!m_pPopupWindow)
        m_pPopupWindow = WindowAround<CZynPopupWindow>(::GetParent(m_hWnd));
    return m_pPopupWindow;
}

void CZynPopupWindowButton::OnDraw(CDC* target, CRect rect, UINT)
{
    CZynDpiContextScope dpi(this);
    CZynMemoryDC memory(*target, this);
    CDC* dc = &memory.GetDC();
    CZynPopupWindow* popup = GetPopupWindow();
    CZynVisualManager* manager = CZynVisualManager::GetInstance();
    if (!popup)
        return;
    // The alert is asked first. If it has filled the ground itself, the theme's button face is
    // left out and the glyph is drawn in any case; otherwise a theme that calls the button themed
    // gets no glyph on top.
    const BOOL own = popup->OnFillButton(dc, this, rect);
    if (!own) {
        OnDrawParentBackground(dc, rect);
        if (hot || pushed)
            manager->DrawPopupWindowButton(dc, rect, this);
    }
    if ((hot || pushed) && !popup->OnDrawButtonBorder(dc, this, rect))
        manager->DrawPopupWindowButtonBorder(dc, rect, this);
    if (!own && manager->IsPopupWindowButtonThemed(this))
        return;
    // On the caption, or over the dialog
    const COLORREF textColor = popup->GetTextColor(GetParent() == popup && !popup->m_bSmallCaption);
    CZynGlyphImages::DrawCentered(dc, m_nGlyph, rect, CZynGlyphImages::VariantForText(textColor));
}

BOOL CZynPopupWindow::OnFillButton(CDC* dc, CZynPopupWindowButton* button, CRect rect)
{
    if (IsThemed())
        return FALSE;
    // Without a colour for the pressed state the button keeps the alert's ground, and only its
    // border shows the press.
    dc->FillSolidRect(rect, button->IsPressed() && m_clrPressedButton != NoColor ? m_clrPressedButton : m_clrBack);
    return TRUE;
}

BOOL CZynPopupWindow::OnDrawButtonBorder(CDC* dc, CZynPopupWindowButton*, CRect rect)
{
    if (m_clrButtonBorder == NoColor || SystemInfo().IsHighContrastMode())
        return FALSE;
    dc->Draw3dRect(rect, m_clrButtonBorder, m_clrButtonBorder);
    return TRUE;
}

// --- Coming and going. A fade changes the window's opacity; the others show a growing part of its picture.

int CZynPopupWindow::GetEffectiveAnimation() const
{
    // SystemAnimation follows the user's settings for menus: none, fade or slide. What cannot be
    // shown well becomes NoAnimation and not another kind: Fade on an 8-bit screen makes the alert
    // appear at once.
    const CZynSystemInfo& info = SystemInfo();
    int animation = m_nAnimation;
    if (animation == SystemAnimation)
        animation = !info.m_bMenuAnimation ? NoAnimation : info.m_bMenuFade ? Fade : Slide;
    if (animation < Unfold || animation > Fade || ::GetSystemMetrics(SM_REMOTESESSION))
        return NoAnimation;
    if (animation == Fade && (info.m_nBitsPerPixel <= 8 || !info.IsLayeredWindowSupported()))
        return NoAnimation;
    return animation;
}

void CZynPopupWindow::SetAlpha(int alpha)
{
    const CZynSystemInfo& info = SystemInfo();
    const BOOL layered = (GetExStyle() & WS_EX_LAYERED) != 0;
    // The layered style is added only when some transparency is first needed. After that the
    // window stays layered, and 255 has to be set like any other value, or the last transparency
    // would remain.
    if ((alpha == 255 && !layered) || !info.IsLayeredWindowSupported() || info.m_nBitsPerPixel <= 8)
        return;
    if (!layered)
        ModifyStyleEx(0, WS_EX_LAYERED);
    info.SetLayeredWindowAttributes(m_hWnd, 0, BYTE(alpha), LWA_ALPHA);
    if (m_pShadow)
        m_pShadow->SetAlpha(BYTE(alpha));
}

// Begins to show or to close the alert. On TRUE the timer leads to StepAnimation, which ends in
// StopAnimation or in WM_CLOSE. After FALSE a caller must not touch the object before it knows
// that the window still exists.
BOOL CZynPopupWindow::StartAnimation(BOOL show)
{
    // The object deletes itself with its window, so the handle is kept in a local variable that
    // can still be tested when the members are gone.
    const HWND hwnd = m_hWnd;
    KillTimer(AutoCloseTimer);
    m_bClosing = !show;
    m_nRunningAnimation = GetEffectiveAnimation();
    if (m_nRunningAnimation == NoAnimation) {
        if (show)
            StopAnimation();
        else
            SendMessage(WM_CLOSE);
        return FALSE;
    }
    const CRect workRect = CZynCommonTools::GetMonitorRectFromRect(m_rectWindow);
    const CPoint center = m_rectWindow.CenterPoint(), middle = workRect.CenterPoint();
    // The alert grows out of the corner nearest to it: with its centre right of and below the
    // monitor's middle both flags are FALSE, and the lower right corner stays fixed.
    m_bAnchoredLeft = center.x < middle.x;
    m_bAnchoredTop = center.y < middle.y;
    // It slides away from the nearer edge. With its centre 150 pixels from the side and 50 from
    // the bottom, 50 <= 150 makes it slide vertically.
    const int toSide = std::min<int>(center.x - workRect.left, workRect.right - center.x);
    const int toEnd = std::min<int>(center.y - workRect.top, workRect.bottom - center.y);
    m_bSlideVertical = toEnd <= toSide;

    const int step = CZynCommonTools::ScaleByDpi(10, this);
    const CSize size = m_rectWindow.Size();
    // The shorter side moves by `step` and the longer one in proportion, so both finish together:
    // 300 x 100 with a step of 10 gives (30, 10), which is ten steps each way.
    m_sizeStep = size.cx < size.cy ? CSize(step, std::max<int>(1, ::MulDiv(step, size.cy, std::max<int>(size.cx, 1))))
                                   : CSize(std::max<int>(1, ::MulDiv(step, size.cx, std::max<int>(size.cy, 1))), step);
    m_nLastStep = ::GetTickCount64();
    if (m_nRunningAnimation == Fade) {
        m_nFadePercent = show ? 0 : 100;
        if (show) {
            // The opacity is set before the window is shown; the other way round the full alert
            // would flash up first.
            SetAlpha(1);
            SetWindowPos(&wndTop, 0, 0, 0, 0, SWP_NOMOVE | SWP_NOSIZE | SWP_NOACTIVATE | SWP_SHOWWINDOW);
        }
    } else {
        TakePicture();
        if (m_pShadow)
            m_pShadow->ShowWindow(SW_HIDE);
        m_sizeAnimated = show ? CSize(0, 0) : size;
        // A slide has its full extent across the direction of movement from the start; only the
        // other one grows or shrinks.
        if (m_nRunningAnimation == Slide)
            (m_bSlideVertical ? m_sizeAnimated.cx : m_sizeAnimated.cy) = m_bSlideVertical ? size.cx : size.cy;
        ShowAnimatedPart();
    }
    if (!::IsWindow(hwnd))
        return FALSE;
    SetTimer(AnimationTimer, std::max(m_nAnimationTick, 10u), nullptr);
    return TRUE;
}

// Takes the picture while the children are still visible, as WM_PRINT has to reach them. If no
// bitmap can be made, children and region stay as they are and OnPaint goes on drawing directly.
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
    CBitmap* old = dc.SelectObject(&bitmap);
    SendMessage(WM_PRINT, WPARAM(dc.GetSafeHdc()), PRF_CLIENT | PRF_CHILDREN | PRF_ERASEBKGND);
    dc.SelectObject(old);
    // The member is set only when the picture is complete, because OnPaint takes its presence as
    // the sign to use it. The children are hidden next, or they would cover the picture, and the
    // region goes because it was cut for the whole window.
    m_bmpPicture.Attach(bitmap.Detach());
    m_pDialog->ShowWindow(SW_HIDE);
    for (CZynPopupWindowButton& button : m_Buttons)
        if (button.m_hWnd && m_bButtonsInCaption)
            button.ShowWindow(SW_HIDE);
    SetWindowRgn(nullptr, FALSE);
}

void CZynPopupWindow::ShowAnimatedPart()
{
    // One pixel is the least, so the window keeps a size even at the first step.
    const CSize size(std::max<int>(m_sizeAnimated.cx, 1), std::max<int>(m_sizeAnimated.cy, 1));
    const CPoint point(m_bAnchoredLeft ? m_rectWindow.left : m_rectWindow.right - size.cx,
                       m_bAnchoredTop ? m_rectWindow.top : m_rectWindow.bottom - size.cy);
    const UINT order = m_bClosing ? SWP_NOZORDER : 0; // a newer one in the same corner stays in front
    SetWindowPos(&wndTop, point.x, point.y, size.cx, size.cy, SWP_NOACTIVATE | SWP_SHOWWINDOW | SWP_NOCOPYBITS | order);
    RedrawWindow(nullptr, nullptr, RDW_INVALIDATE | RDW_UPDATENOW);
}

void CZynPopupWindow::StepAnimation()
{
    const ULONGLONG now = ::GetTickCount64();
    // Late timer messages are made up for: with a tick of 30 and 95 ms gone, 95 / 30 + 0.5 is
    // 3.67, so three steps are taken at once and the duration stays about the same.
    const int steps = std::max(1, int(double(now - m_nLastStep) / std::max(m_nAnimationTick, 1u) + 0.5));
    m_nLastStep = now;
    const int direction = m_bClosing ? -steps : steps;
    const CSize size = m_rectWindow.Size();
    bool done;
    if (m_nRunningAnimation == Fade) {
        // Coming takes 20 steps of 5 percent. Going ends at 50 percent, after 10 steps. The
        // percentage applies to the opacity wanted at the end: 40 percent of 200 is 80.
        m_nFadePercent += 5 * direction;
        done = m_bClosing ? m_nFadePercent <= 50 : m_nFadePercent >= 100;
        if (!done)
            SetAlpha(std::clamp(m_nFadePercent * (m_bHovered ? 255 : m_nTransparency) / 100, 1, 255));
    } else {
        const bool both = m_nRunningAnimation == Unfold;
        if (both || !m_bSlideVertical)
            m_sizeAnimated.cx = std::clamp<int>(m_sizeAnimated.cx + direction * m_sizeStep.cx, 0, size.cx);
        if (both || m_bSlideVertical)
            m_sizeAnimated.cy = std::clamp<int>(m_sizeAnimated.cy + direction * m_sizeStep.cy, 0, size.cy);
        // Closing is over as soon as one side has shrunk to nothing, while coming needs both sides
        // at full size.
        done = m_bClosing ? m_sizeAnimated.cx <= 0 || m_sizeAnimated.cy <= 0 : m_sizeAnimated == size;
        if (!done)
            ShowAnimatedPart();
    }
    if (!done)
        return;
    if (m_bClosing) {
        // The timer goes first, so that no further step comes while the alert closes. Nothing of
        // the object is used after WM_CLOSE, which may have deleted it.
        KillTimer(AnimationTimer);
        SendMessage(WM_CLOSE);
    } else {
        StopAnimation();
    }
}

// The whole alert is there, whether it was coming or going.
void CZynPopupWindow::StopAnimation()
{
    // The picture must be gone before the window is redrawn, or OnPaint would copy it instead of
    // drawing. Region and children, which TakePicture took away, come back before the window gets
    // its full size.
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
    SystemInfo().NotifyWinEvent(EVENT_OBJECT_SHOW, hwnd, OBJID_CLIENT, CHILDID_SELF); // it never gets the focus
    // Only now has the window its final place, which the shadow, hidden since the start of the
    // animation, has to follow.
    if (m_pShadow)
        m_pShadow->Reposition();
    RedrawWindow(nullptr, nullptr, RDW_INVALIDATE | RDW_ERASE | RDW_ALLCHILDREN);
    // The time until it closes by itself counts from here, so the animation does not shorten it.
    if (!m_bPinned)
        StartAutoClose();
}
