/*
 * Measures and draws a user's picture or initials with the name beside it. GetPictureSize serves
 * both the layout and OnDraw, so the two agree on the room for the picture. OnDraw has the picture
 * or the initials rendered once at that size into m_rendered and draws from there until the size,
 * the picture, the font or the visual manager changes. With neither picture nor usable initials,
 * the user icon is drawn directly and nothing is kept.
 */
#include "ribbon/ZynRibbonUserAccountButton.h"

#include <memory>

#include "core/ZynCommonTools.h"
#include "core/ZynDpiMetrics.h"
#include "drawing/Rects.h"
#include "drawing/ZynGdiPainter.h"
#include "drawing/ZynSelectors.h"
#include "graphics/ZynBrush.h"
#include "graphics/ZynGraphicsManager.h"
#include "graphics/ZynTextFormat.h"
#include "ribbon/ZynRibbonBar.h"
#include "theme/ZynVisualManager.h"

IMPLEMENT_DYNCREATE(CZynRibbonUserAccountButton, CZynRibbonButton)

CZynRibbonUserAccountButton::CZynRibbonUserAccountButton(UINT id, LPCTSTR text, const CZynImage& picture)
    : CZynRibbonButton(id, text), m_Picture(picture)
{
}

void CZynRibbonUserAccountButton::SetPicture(const CZynImage& picture)
{
    m_Picture = picture;
    // OnDraw renders again only for an empty strip or another size, so a new picture of the same
    // size would not show without this.
    m_rendered.Clear();
    Redraw();
}

void CZynRibbonUserAccountButton::OnChangeVisualManager()
{
    CZynRibbonButton::OnChangeVisualManager();
    // Initials without colours of their own take them from the theme, so what was rendered under
    // the old one is stale.
    m_rendered.Clear();
}

void CZynRibbonUserAccountButton::CopyFrom(const CZynBaseRibbonElement& other)
{
    CZynRibbonButton::CopyFrom(other);
    const auto* button = DYNAMIC_DOWNCAST(CZynRibbonUserAccountButton, &other);
    if (!button)
        return;
    m_Picture = button->m_Picture;
    m_strInitials = button->m_strInitials;
    m_clrInitialsBack = button->m_clrInitialsBack;
    m_clrInitialsText = button->m_clrInitialsText;
    m_bRound = button->m_bRound;
    m_bPictureOnLeft = button->m_bPictureOnLeft;
    // The rendered bitmap isn't copied; it is made again at the first drawing, at the size this
    // button then has.
    m_rendered.Clear();
}

// --- Size

CSize CZynRibbonUserAccountButton::GetImageSize(BOOL)
{
    return ScaleSize(16, 16);
}

CString CZynRibbonUserAccountButton::GetShownName()
{
    // Measuring and drawing both take the name from here, so the width fits the capitals. The
    // stored text keeps its own case.
    CString name = m_strText;
    if (m_bTabRowElement && Theme().IsMenuBarTextUpperCase())
        name.MakeUpper();
    return name;
}

int CZynRibbonUserAccountButton::GetNameWidth(CDC* dc)
{
    // Measured in the font that the device context holds, which the caller must have selected.
    return m_strText.IsEmpty() ? 0 : int(dc->GetTextExtent(GetShownName()).cx);
}

CSize CZynRibbonUserAccountButton::GetPictureSize(int height) const
{
    // A picture or initials fill a square as high as the button less its padding: 30 less 6 gives
    // 24 x 24. The icon keeps its 16 x 16, scaled, at any height.
    const int side = height - m_sizePadding.cy;
    return !m_Picture.IsEmpty() || HasInitials() ? CSize(side, side) : ScaleSize(16, 16);
}

CSize CZynRibbonUserAccountButton::GetMediumSize(CDC* dc)
{
    CZynRibbonBar* bar = GetOwnerRibbonBar();
    // While the bar is collapsed the button takes no room outside a popup, and OnDraw then leaves
    // at once for the empty rectangle.
    if (bar && bar->IsAutoHideCollapsed() && !IsInPopup())
        return CSize(0, 0);
    const int margin = Scale(3);
    if (IsQATCopy() || IsInCompactPanelRow())
        return CZynRibbonButton::GetSmallSize(dc);
    const int height = m_bCaptionElement && bar ? bar->GetCaptionHeight() : CalcMediumSize(dc).cy;
    const int name = m_strText.IsEmpty() ? 0 : GetNameWidth(dc) + 3 * margin;
    // With margin 3, padding 6, a picture of 24 and a name of 50, this is 6 + 24 + 59 + 3 = 92.
    // OnDraw takes 6 off each side, and of the 80 left, picture, gap and name use 77.
    return CSize(m_sizePadding.cx + GetPictureSize(height).cx + name + margin, height);
}

// --- Drawing

HCURSOR CZynRibbonUserAccountButton::GetCursor() const
{
    return LooksLikeLink() && !IsDroppedDown() && !IsDisabled()
               ? CZynCommonTools::GetDpiMetrics(GetParentWnd())->GetHandCursor()
               : nullptr;
}

void CZynRibbonUserAccountButton::DrawImage(CDC* dc, BOOL, CRect rect)
{
    const CWnd* host = GetParentWnd();
    HICON icon = CZynCommonTools::GetDpiMetrics(host)->GetUserIcon();
    if (!icon)
        return;
    // Only the light icon is made here, so only it is destroyed below. If making it fails, the
    // ordinary icon is drawn.
    HICON light = UsesLightImages() ? CZynImageStrip::CreateMonochromeIcon(icon, TRUE) : nullptr;
    CZynCommonTools::DrawIconAligned(dc, light ? light : icon, rect, CZynCommonTools::AlignCenter,
                                     CZynCommonTools::AlignCenter, host, IsDisabled());
    if (light)
        DestroyIcon(light);
}

// The answer is the colour of the name.
COLORREF CZynRibbonUserAccountButton::DrawBackground(CDC* dc)
{
    CZynVisualManager& theme = *CZynVisualManager::GetInstance();
    // Returns before any background is filled, so a disabled button shows what lies beneath it.
    if (IsDisabled())
        return theme.GetRibbonDisabledColor(TRUE);
    // A name outside the caption looks like a link and gets no background. In the caption, a
    // button that isn't highlighted takes the caption's text colour, which depends on whether the
    // window is active; a highlighted one keeps the colour that goes with its fill.
    COLORREF color = LooksLikeLink() ? NoColor : OnFillBackground(dc);
    CZynRibbonBar* bar = GetOwnerRibbonBar();
    if (m_bCaptionElement && bar && !IsHighlighted())
        color = theme.GetRibbonCaptionTextColor(bar, theme.IsWindowActiveCached(bar->GetTopLevelFrame()));
    return color;
}

void CZynRibbonUserAccountButton::OnDraw(CDC* dc)
{
    if (m_rect.IsRectEmpty())
        return;
    if (IsMenuMode()) {
        CZynRibbonButton::OnDraw(dc);
        return;
    }
    CZynDpiContextScope dpi(GetParentWnd());
    const int margin = Scale(3);
    CRect content = Shrunk(m_rect, margin + m_sizePadding.cx / 2, m_sizePadding.cy / 2);
    const CSize size = GetPictureSize(m_rect.Height());
    const COLORREF color = DrawBackground(dc);

    // The picture is cut from the content first, and the name is placed in what remains. Without a
    // name, the picture is centred instead.
    CRect picture = m_strText.IsEmpty() ? Centered(CSize(size.cx, content.Height()), content)
                    : m_bPictureOnLeft  ? CutLeft(content, size.cx)
                                        : CutRight(content, size.cx);
    if (!m_strText.IsEmpty()) {
        CRect name = Moved(content, m_bPictureOnLeft ? margin : 0, m_bTabRowElement ? Scale(2) : 0);
        name.right = name.left + GetNameWidth(dc);
        const BOOL underlined = LooksLikeLink() && !IsDisabled() && (IsHighlighted() || IsFocused());
        CZynFontSelector font(*dc, underlined ? CZynCommonTools::GetUnderlineFont(GetParentWnd()) : GetFont());
        DrawElementText(dc, GetShownName(), name, DT_SINGLELINE | DT_VCENTER | DT_CENTER | DT_NOPREFIX, color);
    }

    if (m_Picture.IsEmpty() && !HasInitials()) {
        DrawImage(dc, TRUE, picture);
    } else {
        // An empty strip also means that the last rendering failed, so it is tried again at each
        // drawing.
        if (m_rendered.GetCount() == 0 || m_rendered.m_sizeImage != size)
            RenderPicture(size);
        // A disabled button shows its picture at about half opacity, 127 of 255.
        m_rendered.DrawEx(dc, picture, 0, CZynImageStrip::AlignCenter, CZynImageStrip::AlignCenter, CRect(0, 0, 0, 0),
                          IsDisabled() ? 127 : 255);
    }
    if (IsFocused())
        DrawFocusFrame(dc, m_rect);
}

void CZynRibbonUserAccountButton::RenderPicture(CSize size)
{
    // Cleared before anything can fail, so that each early return leaves an empty strip and not
    // the old picture.
    m_rendered.Clear();
    std::unique_ptr<CZynGraphicsManager> manager(CZynGraphicsManager::CreateManager());
    if (!manager || size.cx <= 0 || size.cy <= 0)
        return;
    // These rectangles take left, right, top, bottom, unlike a CRect.
    const CZynRect area(0, size.cx, 0, size.cy);
    CBitmap bitmap;
    std::unique_ptr<CZynGraphicsManager> graphics(manager->CreateOffscreenManagerEx(area, &bitmap));
    if (!graphics)
        return;

    // Circles need more air around them than pictures, and both more in the caption.
    const CWnd* host = GetParentWnd();
    const int inset = int(CZynCommonTools::ScaleDoubleByDpi(!m_bCaptionElement ? 1.5 : HasInitials() ? 6 : 4.5, host));
    const int least = Scale(16);
    // The drawn part doesn't shrink below 16, scaled. For initials in the caption at normal scale
    // the inset is 6: a side of 24 would leave 12, so the edge becomes 4, the circle 16 and the
    // font small; a side of 30 leaves 18 and keeps the edge of 6.
    const BOOL small = size.cx - 2 * inset <= least;
    const double edge = small ? (size.cx - least) / 2.0 : inset;
    const CZynRect rect(edge, size.cx - edge, edge, size.cy - edge);
    if (m_bRound)
        graphics->SetClipEllipse(CZynEllipse(rect));
    if (HasInitials()) {
        DrawInitials(*graphics, rect, small);
    } else {
        const CZynSize whole = m_Picture.GetSize(graphics.get());
        // Takes the largest centred square, so the picture isn't stretched: of 200 x 100, x runs
        // from 50 to 150 and y from 0 to 100.
        const double side = std::min(whole.cx, whole.cy), x = (whole.cx - side) / 2, y = (whole.cy - side) / 2;
        graphics->DrawImage(m_Picture, rect.TopLeft(), rect.Size(), 1, 2, CZynRect(x, x + side, y, y + side));
    }
    if (m_bRound)
        graphics->ReleaseClip();
    graphics.reset(); // finishes the bitmap
    if (bitmap.GetSafeHandle()) {
        // Detach keeps the local CBitmap from deleting the handle that the strip now uses.
        m_rendered.SetBitmap(HBITMAP(bitmap.Detach()));
        m_rendered.SetSingleImage();
    }
}

void CZynRibbonUserAccountButton::DrawInitials(CZynGraphicsManager& graphics, const CZynRect& rect, BOOL smallFont)
{
    // UnsetColor asks for the theme's colour here, whereas NoColor makes HasInitials false, so
    // RenderPicture doesn't come here with it. The text colour is derived from this one and has to
    // follow it.
    const COLORREF back = m_clrInitialsBack == UnsetColor ? Theme().GetRibbonDisabledColor(FALSE) : m_clrInitialsBack;
    const COLORREF text = m_clrInitialsText == UnsetColor ? CZynGdiPainter::ContrastingGray(back) : m_clrInitialsText;
    // Fills the whole rectangle; the circle comes from the clip that RenderPicture has set.
    graphics.FillRectangle(rect, CZynBrush(CZynColor(back)));
    LOGFONT font{};
    const CWnd* host = GetParentWnd();
    (smallFont ? CZynCommonTools::GetSmallFont(host) : CZynCommonTools::GetRegularFont(host))->GetLogFont(&font);
    CZynTextFormat format(font);
    format.SetTextAlignment(ZynTextCenter);
    format.SetParagraphAlignment(ZynParagraphCenter);
    graphics.DrawText(m_strInitials, rect, format, CZynBrush(CZynColor(text)));
}
