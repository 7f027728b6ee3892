// How a ribbon button paints itself, and its images: from the strips of its category or group, or icons of its own.

#include "bars/toolbars/ZynToolBar.h"
#include "bars/toolbars/ZynToolbarMenuButton.h"
#include "core/ZynCommandManager.h"
#include "core/ZynCommonTools.h"
#include "core/ZynValueScope.h"
#include "dialogs/ZynDialogSupport.h"
#include "drawing/NoColor.h"
#include "drawing/Rects.h"
#include "drawing/ZynGdiPainter.h"
#include "drawing/ZynGlyphImages.h"
#include "drawing/ZynImageStrip.h"
#include "frames/ZynLibraryFrame.h"
#include "ribbon/ZynRibbonBar.h"
#include "ribbon/ZynRibbonButtonsGroup.h"
#include "ribbon/ZynRibbonCategory.h"
#include "ribbon/ZynRibbonPanelMenuBar.h"
#include "theme/ZynVisualManager.h"

namespace
{

// An ID that isn't in the map counts as 0, just like one stored with 0, so callers need a single
// test to see that nothing is registered for it.
int Lookup(const CMap<UINT, UINT, int, int>& map, UINT id)
{
    int value = 0;
    return map.Lookup(id, value) ? value : 0;
}

// Null when the button has no ribbon bar or the bar has no window yet; AfxGetSafeHwnd takes a null
// pointer, too. Both badge methods go on without a frame then.
CZynLibraryFrame* GetHostFrame(const CZynBaseRibbonElement& element)
{
    CZynRibbonBar* bar = element.GetOwnerRibbonBar();
    return AfxGetSafeHwnd(bar) ? CZynLibraryFrame::Of(bar->GetTopLevelFrame()) : nullptr;
}
}

// --- Images

CSize CZynRibbonButton::GetImageSize(BOOL small)
{
    // Asked before the original is, so the flag of the copy itself counts. The size of a large
    // image is reported though the button has none to draw.
    if (BOOL standard = FALSE; m_bRoomForImage && !small && m_pParentCategory)
        return m_pParentCategory->GetImageSize(TRUE, GetParentWnd(), standard);
    if (CZynRibbonButton* original = GetOriginalButton()) {
        // Source and menu state choose the window to scale by and the strip to measure below, so a
        // copy lends its own to the original for this call.
        CZynValueScope source(original->m_nImageSource, m_nImageSource);
        CZynValueScope inMenu(original->m_bInMenu, m_bInMenu);
        return original->GetImageSize(small);
    }
    // A simplified ribbon has no large images. From here on a request for the large one is
    // answered with the small index and the small strips.
    if (m_bSimplified)
        small = TRUE;
    if (m_bMainPanelElement && !m_bMainPanelImage)
        return CSize(0, 0);

    // With an image source set, as DrawInCustomizeList does, the size follows the DPI context
    // window in place of the button's parent.
    const CWnd* window = m_nImageSource ? CZynCommonTools::GetDpiContextWnd() : GetParentWnd();
    auto scaled = [window](int size) { return CSize(CZynCommonTools::ScalePointByDpi(size, size, window)); };
    // Icons given to the button come before images by index, in the order simplified icon, large
    // icon alone, small icon. Their sizes are fixed before scaling: 20 in a simplified ribbon,
    // otherwise 16 or 32. A large icon alone has no large size, so it is never laid out at 32.
    if (m_bSimplified && m_hSimplifiedIcon)
        return scaled(20);
    if (m_bLargeIconOnly)
        return small ? scaled(m_bSimplified ? 20 : 16) : CSize(0, 0);
    if (m_hSmallIcon)
        return scaled(m_bSimplified ? 20 : small ? 16 : 32);
    CZynRibbonBar* bar = GetOwnerRibbonBar();
    if (m_bCustom && bar)
        return bar->GetCommandImageSize(this, small);

    const int index = small ? m_nSmallImage : m_nLargeImage;
    if (index < 0)
        return CSize(0, 0);
    // Images of the group take precedence over those of the category. Their size depends on the
    // simplified state, not on whether a small or a large one was asked for.
    if (m_pParentGroup && m_pParentGroup->HasImages())
        return m_pParentGroup->GetImageSize(m_bSimplified);
    // An index beyond the end of the strip counts as no image: with 10 images, index 9 has a size
    // and index 10 gives an empty one.
    if (!m_pParentCategory ||
        index >= m_pParentCategory->GetImages(small ? CZynRibbonCategory::SmallImages : CZynRibbonCategory::LargeImages)
                     .m_iCount)
        return CSize(0, 0);
    if (small && m_bInMenu) // of the usual size, in a simplified ribbon, too
        return m_pParentCategory->GetImages(CZynRibbonCategory::SmallImages)
            .GetImageSize(TRUE, const_cast<CWnd*>(window));
    BOOL standard = FALSE;
    return m_pParentCategory->GetImageSize(!small, const_cast<CWnd*>(window), standard);
}

// Follows the order of GetImageSize, but looks at the sign of an index alone and not at the length
// of the strip. Where the image must really be there, as in OnDraw, the size is compared with an
// empty one instead.
BOOL CZynRibbonButton::HasImage(BOOL small)
{
    if (CZynRibbonButton* original = GetOriginalButton())
        return original->HasImage(small);
    if (m_bSimplified && m_hSimplifiedIcon)
        return TRUE;
    if (m_bLargeIconOnly)
        return small;
    if (m_hSmallIcon)
        return TRUE;
    // The image of a customized copy is found by the bar through its command, so the indices say
    // nothing about it; a size that isn't empty does.
    if (m_bCustom)
        return GetImageSize(small) != CSize(0, 0);
    return (small ? m_nSmallImage : m_nLargeImage) >= 0;
}

CSize CZynRibbonButton::GetCurrentImageSize(BOOL& isLarge)
{
    isLarge = FALSE;
    if (!HasTooltipImage())
        return CSize(0, 0);
    if (m_hSmallIcon)
        return GetImageSize(!m_bUseLargeImage);
    // Reported as large, though the size is that of the small form, the only one such a button
    // has. DrawTooltipImage makes up for this when it picks the image.
    if (m_bLargeIconOnly) {
        isLarge = TRUE;
        return GetImageSize(TRUE);
    }
    // Without a large index the small image stands in, even if the large one is wanted.
    isLarge = m_bUseLargeImage && m_nLargeImage >= 0;
    return GetImageSize(!isLarge);
}

// The result is a new icon which the caller must destroy, or null if there is no image. Handles
// given to the button are copied, so that destroying the result leaves them intact.
HICON CZynRibbonButton::CreateIcon(BOOL large)
{
    if (!HasImage(!large))
        return nullptr;
    if (CZynRibbonButton* original = GetOriginalButton())
        return original->CreateIcon(large);
    // A small request takes the small icon, a large one the large icon, and either falls back to
    // the icon that exists. With a large icon alone, the small request thus returns a copy of the
    // large one.
    if (HICON given = m_hSmallIcon && !large ? m_hSmallIcon : m_hLargeIcon ? m_hLargeIcon : m_hSmallIcon)
        return CopyIcon(given);
    const int index = large ? m_nLargeImage : m_nSmallImage;
    if (index < 0)
        return nullptr;
    if (m_pParentGroup && m_pParentGroup->HasImages())
        return m_pParentGroup->ExtractIcon(index, m_bSimplified);
    if (!m_pParentCategory)
        return nullptr;
    return m_pParentCategory->GetImages(large ? CZynRibbonCategory::LargeImages : CZynRibbonCategory::SmallImages)
        .ExtractIcon(index);
}

HICON CZynRibbonButton::CreateImageIcon()
{
    if (CZynRibbonButton* original = GetOriginalButton()) {
        // GetLightIcon sets the wish for a large image on the copy, so it must be handed on, or
        // the original would choose by its own flags.
        CZynValueScope large(original->m_bUseLargeImage, m_bUseLargeImage);
        CZynValueScope simplified(original->m_bUseSimplifiedImage, m_bUseSimplifiedImage);
        return original->CreateImageIcon();
    }
    if (m_hSimplifiedIcon && (m_bSimplified || m_bUseSimplifiedImage))
        return CopyIcon(m_hSimplifiedIcon);
    return CreateIcon(m_bUseLargeImage && m_nLargeImage >= 0);
}

// Themes with dark grounds want images in white.
BOOL CZynRibbonButton::UsesLightImages()
{
    if (m_bDrawingInList || m_bHighlightSearchText)
        return FALSE;
    CZynVisualManager& look = Theme();
    const CZynRibbonBar* bar = GetOwnerRibbonBar();
    // A setting of the bar for the place overrules the theme; without a bar, or with ThemeDecides,
    // the theme's answer stands.
    const auto decide = [bar](CZynRibbonBar::ImagePlace place, BOOL theme) {
        const auto setting = bar ? bar->m_lightImages[place] : CZynRibbonBar::ThemeDecides;
        return setting == CZynRibbonBar::ThemeDecides ? theme : BOOL(setting == CZynRibbonBar::WhiteImages);
    };
    // The first place that fits decides, so the order of these tests matters: a toolbar copy
    // inside a popup panel is treated as part of the popup. In high contrast mode the backstage
    // rule is skipped and the later ones are tried.
    if (m_bMainPanelElement && bar && bar->IsBackstageMode() && !SystemInfo().IsHighContrastMode())
        return decide(CZynRibbonBar::InBackstage, look.UseLightImagesInBackstage(this));
    if (IsInPopupPanel()) // white ones of the toolbar don't suit the popup's ground
        return !(bar && bar->m_lightImages[CZynRibbonBar::OnToolbar] == CZynRibbonBar::NormalImages) &&
               look.UseLightImagesDefault();
    if (IsQATCopy())
        return decide(CZynRibbonBar::OnToolbar, look.UseLightImagesInPanelMenu(this));
    if (m_bTabRowElement)
        return decide(CZynRibbonBar::InTabRow, look.UseLightImagesInTabRow(this));
    // While the backstage view is open over a white dialog background, caption images keep their
    // colours whatever the bar is set to.
    if (IsCaptionButton() || m_bCaptionElement)
        return !(bar && bar->IsBackstageMode() && look.UseWhiteDialogBackground()) &&
               decide(CZynRibbonBar::InCaption, look.UseLightImagesOnRibbonButton(this));
    if (m_bOnStatusBar)
        return decide(CZynRibbonBar::OnStatusBar, look.UseLightImagesInRibbonStatusBar(this));
    // Ordinary buttons in the panels end here with FALSE; of the rest, just the button of a
    // collapsed panel can turn white.
    return IsDefaultPanelButton() && decide(CZynRibbonBar::OnCollapsedPanel, look.UseLightImagesOnBar(this));
}

// Makes the white icon on first use and keeps it in the original, so that all copies share one
// handle. The caller must not destroy it. Null means there is no image to convert, and DrawImage
// then goes on with its usual ways.
HICON CZynRibbonButton::GetLightIcon(BOOL small)
{
    // A pointer to the member, since the slot is chosen by the state of this button but read and
    // written in the keeper, which may be another one.
    HICON CZynRibbonButton::*slot = m_bSimplified ? &CZynRibbonButton::m_hCachedSimplifiedIcon
                                    : small       ? &CZynRibbonButton::m_hCachedIcon
                                                  : &CZynRibbonButton::m_hCachedLargeIcon;
    CZynRibbonButton* original = GetOriginalButton();
    CZynRibbonButton& keeper = original ? *original : *this;
    if (keeper.*slot)
        return keeper.*slot;
    // CreateImageIcon takes no size; it reads this flag. Without setting it, a small icon could
    // end up in the slot for large ones.
    CZynValueScope large(m_bUseLargeImage, !small);
    if (HICON plain = CreateImageIcon()) {
        const BOOL usual = small && (m_bSimplified || GetImageSize(TRUE) == ScaleSize(16, 16));
        keeper.*slot = CZynImageStrip::CreateMonochromeIcon(plain, usual);
        // The monochrome icon is a separate one, so the coloured copy made by CreateImageIcon has
        // done its work and would leak otherwise.
        DestroyIcon(plain);
    }
    return keeper.*slot;
}

// Tries the sources in turn: a white icon, the original, the bar for customized copies, icons
// given to the button, and last the strips of group or category. White icons come first because
// they depend on where this copy stands, which the original doesn't know.
void CZynRibbonButton::DrawImage(CDC* dc, BOOL small, CRect rect)
{
    // Rows of a list and simplified buttons draw nothing if they lack the small image. Customized
    // copies are let through in a simplified ribbon, as the bar supplies their image.
    if ((m_bListRow || (m_bSimplified && !m_bCustom)) && !HasImage(small || m_bSimplified))
        return;
    const BOOL disabled = IsDisabled() && !DrawsEnabledWhenDisabled();
    // The system's selection may have the very colour of an image.
    const BOOL selected = m_bDrawingInList && !m_bDrawingTooltipImage && m_bHighlighted &&
                          !CZynDialogSupport::AreDialogsThemed() &&
                          CZynGdiPainter::IsDarkColor(SystemInfo().m_clrHilite);
    // Images shown from another source, as in the list of commands, keep their colours unless the
    // selection is dark; the place of the button in the ribbon doesn't matter there.
    if (selected || (!m_nImageSource && UsesLightImages()))
        if (HICON icon = GetLightIcon(small)) {
            DrawGivenIcon(dc, icon, small, TRUE, rect, disabled);
            return;
        }
    if (CZynRibbonButton* original = GetOriginalButton()) {
        // The images belong to the original; how they look to its copy.
        CZynValueScope s1(original->m_bDisabled, m_bDisabled);
        CZynValueScope s2(original->m_bHighlighted, m_bHighlighted);
        CZynValueScope s3(original->m_bPressed, m_bPressed);
        CZynValueScope s4(original->m_bChecked, m_bChecked);
        CZynValueScope s5(original->m_nCopyKind, m_nCopyKind);
        CZynValueScope s6(original->m_nImageSource, m_nImageSource);
        CZynValueScope s7(original->m_bSimplified, m_bSimplified);
        CZynValueScope s8(original->m_rect, m_rect);
        CZynValueScope s9(original->m_bDrawingInList, m_bDrawingInList);
        CZynValueScope s10(original->m_bDrawingTooltipImage, m_bDrawingTooltipImage);
        CZynValueScope s11(original->m_bInMenu, m_bInMenu);
        original->DrawImage(dc, small, rect);
        return;
    }
    CZynRibbonBar* bar = GetOwnerRibbonBar();
    if (m_bCustom && bar) {
        bar->DrawCommandImage(dc, this, rect, small);
        return;
    }
    // The large icon appears twice: first for a large request, and last as the fallback for a
    // button that has no small one, which then gets it scaled down.
    HICON icon = m_bSimplified && m_hSimplifiedIcon ? m_hSimplifiedIcon
                 : !small && m_hLargeIcon           ? m_hLargeIcon
                 : m_hSmallIcon                     ? m_hSmallIcon
                                                    : m_hLargeIcon;
    if (icon) {
        DrawGivenIcon(dc, icon, small, FALSE, rect, disabled);
        return;
    }
    // A large request without a large index falls back to the small one; if that is -1, too,
    // nothing is drawn.
    const BOOL large = !small && !m_bSimplified && m_nLargeImage >= 0;
    const int index = large ? m_nLargeImage : m_nSmallImage;
    if (index < 0 || rect.IsRectEmpty())
        return;
    if (m_pParentGroup && m_pParentGroup->HasImages())
        m_pParentGroup->DrawItemImage(dc, rect, this, index);
    else if (m_pParentCategory)
        m_pParentCategory->DrawImage(dc, rect, this, large, index, FALSE);
}

void CZynRibbonButton::DrawGivenIcon(CDC* dc, HICON icon, BOOL small, BOOL cached, CRect rect, BOOL disabled)
{
    const int size = m_bSimplified ? 20 : small ? 16 : 32;
    // White icons are made from strips as well, whose images may differ from 16 and 32 pixels. For
    // them the size reported by the button is used, so that they cover the same place as the
    // coloured image.
    const CSize own = cached && !m_bSimplified ? GetImageSize(small) : CSize(0, 0); // as the application wants them
    // An image source makes the icon fill the whole rectangle; otherwise its own size comes first,
    // then the scaled standard one.
    const CSize wanted = m_nImageSource ? rect.Size() : own.cx > 0 ? own : ScaleSize(size, size);
    // Outside of simplified ribbons and lists the rectangle has been placed by the caller already,
    // so the icon starts at its top left corner: a 16 pixel icon in a 24 pixel place isn't
    // centred.
    const CRect place = m_bSimplified || m_nImageSource ? Centered(wanted, rect) : CRect(rect.TopLeft(), wanted);
    const UINT flags = CZynCommonTools::GetDrawIconFlags(GetParentWnd());
    if (disabled && cached) { // a gray one would be as white as before
        constexpr BYTE faded = 110;
        CZynImageStrip image;
        image.m_bRTLMirror = FALSE;
        image.m_sizeImage = CZynCommonTools::GetIconSize(icon);
        image.AddIcon(icon, TRUE);
        image.DrawEx(dc, place, 0, CZynImageStrip::AlignStretch, CZynImageStrip::AlignStretch, CRect(0, 0, 0, 0),
                     faded);
        return;
    }
    if (disabled) {
        // If no gray icon can be made, the coloured one is drawn below rather than none.
        if (HICON gray = CZynCommonTools::CreateGrayIcon(icon)) {
            DrawIconEx(dc->GetSafeHdc(), place.left, place.top, gray, wanted.cx, wanted.cy, 0, nullptr, flags);
            DestroyIcon(gray);
            return;
        }
    }
    DrawIconEx(dc->GetSafeHdc(), place.left, place.top, icon, wanted.cx, wanted.cy, 0, nullptr, flags);
}

void CZynRibbonButton::DrawTooltipImage(CDC* dc, CRect rect)
{
    // The tooltip shows the plain image, whatever state the button is in. Setting m_bDrawingInList
    // makes UsesLightImages say no, and m_bDrawingTooltipImage rules out the white image for a
    // dark selection.
    CZynValueScope disabled(m_bDisabled, FALSE), highlighted(m_bHighlighted, FALSE), checked(m_bChecked, FALSE);
    CZynValueScope drawing(m_bDrawingTooltipImage, TRUE), inList(m_bDrawingInList, TRUE);
    BOOL large = FALSE;
    GetCurrentImageSize(large);
    // A large icon alone reports itself as large but is measured as small, so it must be drawn as
    // small to fit the rectangle.
    DrawImage(dc, !large || m_bLargeIconOnly, rect);
}

// --- The button

COLORREF CZynRibbonButton::OnFillBackground(CDC* dc)
{
    return Theme().FillRibbonButton(dc, this);
}

void CZynRibbonButton::OnDrawBorder(CDC* dc)
{
    // A button with a menu gets the border of an enabled one, since the menu can be opened even if
    // the command is disabled.
    CZynValueScope disabled(m_bDisabled, HasMenu() ? FALSE : m_bDisabled);
    Theme().DrawRibbonButtonBorder(dc, this);
    if (m_bFocused && m_bChecked) // many themes show both alike
        DrawFocusFrame(dc, Shrunk(m_rect, 2, 2));
}

void CZynRibbonButton::OnDrawMenuArrow(CDC* dc, CRect rect)
{
    if (!rect.IsRectEmpty())
        Theme().DrawRibbonMenuArrow(dc, this, rect);
}

// IsSplit tests whether m_rectCommand is empty. OnDraw calls this before it computes the parts, or
// a button that has lost its menu or command would still count as split.
void CZynRibbonButton::ResetSplit()
{
    m_rectMenu.SetRectEmpty();
    m_rectCommand.SetRectEmpty();
    m_bMenuBelow = FALSE;
}

CRect CZynRibbonButton::PlaceImage(CSize image, BOOL textShown) const
{
    CRect inner = m_rect;
    inner.DeflateRect(m_sizeMargin);
    if (IsMainButton())
        return Centered(image, m_rect);
    // The image is centred across the button and moves up only if text or an arrow needs the room
    // below. With the top at 0 and a margin of 3 it then starts at 4; alone, it stays centred
    // vertically, too.
    if (m_bLargeLayout && !m_bTextOnRight) {
        CRect place = Centered(image, m_rect);
        if (textShown && (m_sizeLargeText.cy > 0 || !m_strText.IsEmpty() || HasMenuArrowArea()))
            place.MoveToY(m_rect.top + m_sizeMargin.cy + 1);
        return place;
    }
    CRect place = Centered(image, inner);
    // Beside text the image starts after the margin and half the padding: with the left edge at
    // 100, a margin of 3 and a padding of 4, at 105. A simplified toolbar copy without an arrow
    // stays centred.
    if (!(m_bSimplified && IsQATCopy() && !HasMenuArrowArea()))
        place.MoveToX(inner.left + m_sizePadding.cx / 2);
    return place;
}

// Works out state and parts first, then paints background, image, text, arrow, border and badge in
// this order. The theme receives the button itself, so its flags and rectangles must be final
// before OnFillBackground is called.
void CZynRibbonButton::OnDraw(CDC* dc)
{
    if (m_rect.IsRectEmpty())
        return;
    CZynDpiContextScope dpi(GetParentWnd());
    if (m_bInMenu && !IsQATCopy() && !m_bLargeLayout && !m_bListRow) {
        DrawAsMenuItem(dc);
        return;
    }

    const BOOL arrowArea = HasMenuArrowArea() || HasMenuArea(), split = arrowArea && HasDefaultCommand();
    // The scopes set most flags to the value they have; they are there to restore them on return,
    // because the lines below change them just for this painting.
    CZynValueScope s1(m_bDisabled, m_bDisabled), s2(m_bHighlighted, m_bHighlighted);
    CZynValueScope s3(m_bDroppedDown, m_bDroppedDown && !m_bHideDroppedDownLook);
    CZynValueScope s4(m_bMenuHot, m_bMenuHot), s5(m_bCommandHot, m_bCommandHot);
    if (m_bDisabled && arrowArea) {
        // With a command of its own the button stays gray and loses its highlight.
        if (HasCommand() && !IsDefaultPanelButton())
            m_bHighlighted = FALSE;
        else if (!m_bKeepEnabledLook)
            m_bDisabled = FALSE; // its menu still opens
    }
    if (IsFocused())
        m_bHighlighted = m_bMenuHot = m_bCommandHot = TRUE;

    // The arrow stands at the right, or below the text of a large button.
    ResetSplit();
    CRect arrow(0, 0, 0, 0);
    if (arrowArea) {
        const int width = GetMenuAreaWidth();
        arrow = m_rect;
        // For a right edge of 100, a width of 10 and a gap of 2, the arrow area starts at 88, or
        // at 86 if there is no text. The parts of a split button meet at 87.
        arrow.left = arrow.right - width - m_nMenuArrowGap - (m_sizeText.cx == 0 && !IsQATCopy() ? 2 : 0);
        if (split) {
            m_rectMenu = m_rectCommand = m_rect;
            m_rectMenu.left = m_rectCommand.right = m_rect.right - (m_nMenuArrowGap + width + 1);
        }
    }

    const BOOL textShown = !IsMainButton() && !IsQATCopy() && !IsInCompactPanelRow() && !m_bCompact;
    CSize image = GetImageSize(!m_bLargeLayout);
    // A toolbar copy or an element of a compact row without an image would be blank, as it shows
    // no text either. It gets a triangle in the place of a small image.
    const BOOL placeholder = image == CSize(0, 0) && (IsQATCopy() || IsInCompactPanelRow());
    if (placeholder)
        image = ScaleSize(16, 16);
    // Without an image the rectangle is empty and lies at the top left corner. DrawSideText sees
    // from its zero width that the text may start at the margin.
    const CRect imageRect =
        image == CSize(0, 0) ? CRect(m_rect.left, m_rect.top, m_rect.left, m_rect.top) : PlaceImage(image, textShown);
    const BOOL textBelow = m_bLargeLayout && !m_bTextOnRight;
    // Replaces the split at the right that was set above: the image runs the command, and all that
    // lies more than 3 scaled pixels below it, text included, opens the menu.
    if (split && textBelow) {
        m_bMenuBelow = TRUE;
        m_rectMenu = m_rectCommand = m_rect;
        m_rectMenu.top = m_rectCommand.bottom = imageRect.bottom + Scale(3);
    }

    const COLORREF color = IsMainButton() ? NoColor : OnFillBackground(dc);
    if (IsMenuMode() && IsChecked() && image != CSize(0, 0)) {
        CRect frame = imageRect;
        frame.InflateRect(1, 1);
        Theme().DrawRibbonButtonCheckFrame(dc, frame);
    }
    if (placeholder)
        Theme().DrawDropTriangle(dc, imageRect, IsDisabled());
    else if (image != CSize(0, 0))
        DrawImage(dc, !m_bLargeLayout, imageRect);

    if (textShown) {
        COLORREF textColor = color;
        if (IsDisabled()) {
            const COLORREF disabled =
                IsSecondaryCopy() ? Theme().GetRibbonDisabledTextColor(TRUE) : Theme().GetRibbonDisabledColor(TRUE);
            // A colour that the theme returned with the background wins, even for a disabled
            // button.
            if (color == NoColor && disabled != NoColor)
                textColor = disabled;
        }
        if (textBelow) {
            DrawLargeText(dc, textColor);
            // DrawLargeText has drawn the arrow itself. An empty rectangle keeps OnDrawMenuArrow
            // from drawing a second one and leaves the badge the full width.
            arrow.SetRectEmpty();
        } else {
            DrawSideText(dc, imageRect, arrow, textColor);
        }
    } else if (textBelow && !arrow.IsRectEmpty()) {
        arrow = CRect(m_rect.left, imageRect.bottom, m_rect.right, m_rect.bottom);
    }
    if (!IsMainButton()) {
        OnDrawMenuArrow(dc, arrow);
        OnDrawBorder(dc);
    }
    DrawOwnBadge(dc, arrow);
}

// The text to the right of the image, perhaps with the description below.
void CZynRibbonButton::DrawSideText(CDC* dc, const CRect& image, CRect& arrow, COLORREF color)
{
    if (m_strText.IsEmpty())
        return;
    const CString text = GetShownText(!m_bMainPanelElement);
    CRect rect = m_rect;
    // In a menu with an image column the text starts behind it whether or not this item has an
    // image, so that all lines up: with a margin of 3 and a column of 16, 25 pixels from the left.
    rect.left = m_nMenuImageWidth > 0 ? m_rect.left + 3 * m_sizeMargin.cx + m_nMenuImageWidth
                : image.Width() > 0   ? image.right + GetTextImageGap()
                                      : m_rect.left + m_sizeMargin.cx + m_sizePadding.cx / 2;
    rect.right = arrow.IsRectEmpty() ? m_rect.right : arrow.left;
    if (m_bTabRowElement)
        rect.OffsetRect(0, Scale(2));
    if (m_bHighlightSearchText)
        rect.left += m_sizePadding.cx;
    UINT format = DT_SINGLELINE | DT_END_ELLIPSIS | (m_bNoPrefix ? UINT(DT_NOPREFIX) : 0);

    if (!m_bAlwaysDescription || m_strDescription.IsEmpty()) {
        // A font of its own is used on backstage pages. The previous one must be selected again
        // afterwards, because the caller goes on using the device context.
        CFont* own = GetBackstagePage() ? Theme().GetRibbonButtonFont(this) : nullptr;
        CFont* before = own ? dc->SelectObject(own) : nullptr;
        DrawElementText(dc, text, rect, format | DT_VCENTER, color);
        if (before)
            dc->SelectObject(before);
        return;
    }
    // Title and description are centred as one block, no taller than the button: a block of 40 in
    // a height of 60 starts 10 below the top.
    const int height = std::min(int(m_sizeText.cy), int(m_rect.Height()));
    rect.top = m_rect.top + (m_rect.Height() - height) / 2;
    // DrawElementText returns the height of the title, which puts the description right below it,
    // one margin apart.
    rect.top += DrawElementText(dc, text, rect, format, color) + m_sizeMargin.cy;
    rect.right -= m_sizeMargin.cx;
    CString description = m_strDescription;
    ReplaceShortcutText(description, TRUE);
    DrawElementText(dc, description, rect, DT_WORDBREAK | DT_END_ELLIPSIS | DT_NOPREFIX, color);
}

// Centred below the image on one line or two; the arrow stands after the second, or in its place.
void CZynRibbonButton::DrawLargeText(CDC* dc, COLORREF color)
{
    const BOOL literal = m_bNoPrefix || IsDefaultPanelButton(), hasArrow = HasMenuArrowArea() || IsDefaultPanelButton();
    const UINT format = DT_CENTER | DT_SINGLELINE | (literal ? UINT(DT_NOPREFIX) : 0);
    const CSize glyph = CZynGlyphImages::GetSize();
    const int lineHeight = dc->GetTextExtent(u"A", 1).cy;
    CRect line = m_rect;
    line.top += Scale(5) + GetLargeImageHeight() + (IsDefaultPanelButton() ? Scale(2) : 0);
    line.bottom = line.top + lineHeight;
    CString text = GetShownText(TRUE);

    CString second;
    // The break is the index of a blank, which is dropped: "Paste Special" with a break at 5
    // becomes "Paste" and "Special". An index outside the text leaves it on one line.
    if (m_nTextBreak >= 0 && m_nTextBreak < text.GetLength()) {
        second = text.Mid(m_nTextBreak + 1);
        text = text.Left(m_nTextBreak);
        // The second line is drawn with DT_NOPREFIX, so ampersands that mark a key would show up
        // as characters.
        if (!literal)
            CZynCommonTools::RemoveAmpersands(second);
    }
    if (!text.IsEmpty()) {
        const BOOL cut = m_bOneLineText && dc->GetTextExtent(text).cx > line.Width();
        DrawElementText(dc, text, line, format | (cut ? UINT(DT_END_ELLIPSIS) : 0), color);
        // Moves on after a single line as well, so that the arrow of a text without a second line
        // takes that line's place.
        line.OffsetRect(0, lineHeight);
    }
    if (!second.IsEmpty()) {
        const int width = dc->GetTextExtent(second).cx;
        if (hasArrow)
            line.right -= glyph.cx;
        DrawElementText(dc, second, line, format | DT_NOPREFIX, color);
        if (!hasArrow)
            return;
        // The arrow follows the centred text, but stays 2 pixels off the right edge. In a button
        // from 0 to 60 with an 8 pixel glyph, the line ends at 52; a text 30 wide covers 11 to 41,
        // and the arrow starts at 42. The limit would be 50.
        const int x = std::min((line.left + line.right + width) / 2 + 1, m_rect.right - 2 - glyph.cx);
        OnDrawMenuArrow(dc, CRect(x, line.top + 1, x + glyph.cx, line.bottom + 1));
    } else if (hasArrow) {
        line.bottom = std::min(line.bottom, m_rect.bottom);
        OnDrawMenuArrow(dc, Centered(glyph, line));
    }
}

// An item of a popup looks as in all menus; only its image comes from the ribbon.
void CZynRibbonButton::DrawAsMenuItem(CDC* dc)
{
    // A temporary item of the ordinary menus draws ground, text and arrow. It is told to have no
    // image, which is added on top afterwards from the ribbon's own sources.
    CZynToolbarMenuButton item;
    constexpr UINT anyCommand = 1; // without one, items look as if they opened a menu
    item.m_nID = HasSubItems() ? UINT(CZynToolbarMenuButton::SubMenu) : m_nID ? m_nID : anyCommand;
    item.m_strText = m_strText;
    ReplaceShortcutText(item.m_strText);
    item.m_bText = TRUE;
    item.m_bImage = FALSE;
    item.m_bDrawArrow = HasMenu();
    const CSize image = GetImageSize(TRUE);
    const BOOL hasImage = image != CSize(0, 0);
    // The check mark is for items without an image; the others get a frame around the image
    // further down, so the state isn't shown twice.
    item.m_nStyle = (IsChecked() && !hasImage ? UINT(CZynToolbarButton::Checked) : 0) |
                    (IsDisabled() ? UINT(CZynToolbarButton::Disabled) : 0);
    item.OnChangeParentWnd(GetParentWnd());
    const CRect rect = m_rect;
    item.SetRect(rect);
    item.DrawMenuItem(dc, rect, nullptr, FALSE, IsHighlighted() || IsFocused() || IsDroppedDown(), TRUE);

    if (hasImage) {
        // The column is as wide as in other menus, so images line up with theirs, and one of a
        // different size is centred in it.
        const int margin = Theme().GetMenuImageMargin(), width = CZynToolBar::GetMenuImageSize(GetParentWnd()).cx;
        CRect place(rect.left + margin, rect.top, rect.left + 2 * margin + width, rect.bottom);
        place = Centered(image, place);
        if (IsChecked()) {
            CRect frame = place;
            frame.InflateRect(2, 2);
            Theme().DrawRibbonButtonCheckFrame(dc, frame);
        }
        DrawImage(dc, TRUE, place);
    }
    DrawOwnBadge(dc, CRect(0, 0, 0, 0));
}

// --- Badges of the command

BOOL CZynRibbonButton::HasBadge() const
{
    return HasCommand() && (Lookup(GetCommandManager()->m_mapGlyphs, m_nID) > 0 ||
                            Lookup(GetCommandManager()->m_mapCustomDraw, m_nID) != 0);
}

CSize CZynRibbonButton::GetBadgeSize()
{
    if (!HasBadge())
        return CSize(0, 0);
    // A number is measured by the theme alone. The frame is asked just for badges it draws itself,
    // and its answer of (-1, -1) leaves the size to the theme.
    if (CZynLibraryFrame* frame = Lookup(GetCommandManager()->m_mapGlyphs, m_nID) > 0 ? nullptr : GetHostFrame(*this)) {
        CZynToolbarButton button(m_nID, CZynToolbarButton::NoImage);
        if (const CSize size = frame->GetCommandBadgeSize(&button); size != CSize(-1, -1))
            return size;
    }
    return Theme().GetBadgeSize(m_rect.Size());
}

void CZynRibbonButton::DrawBadge(CDC* dc, CRect rect)
{
    // A number wins over a badge drawn by the frame if both are registered. Lookup leaves the
    // colour unset when the command has none, and the theme gets it that way.
    if (const int number = Lookup(GetCommandManager()->m_mapGlyphs, m_nID); number > 0) {
        COLORREF color = UnsetColor;
        GetCommandManager()->m_mapGlyphColors.Lookup(m_nID, color);
        Theme().DrawBadge(dc, rect, number, color);
    } else if (CZynLibraryFrame* frame = GetHostFrame(*this)) {
        CZynToolbarButton button(m_nID, CZynToolbarButton::NoImage);
        frame->DrawCommandBadge(dc, &button, rect);
    }
}

void CZynRibbonButton::DrawOwnBadge(CDC* dc, const CRect& arrow)
{
    if (!HasBadge())
        return;
    // The badge belongs to the command, so it keeps to that part of a split button, and otherwise
    // to the left of the arrow.
    CRect area = IsSplit() ? m_rectCommand : m_rect;
    if (!IsSplit() && !arrow.IsRectEmpty())
        area.right = arrow.left;
    area.DeflateRect(Scale(1), Scale(1));
    const int vertical = IsMenuMode()     ? CZynCommonTools::AlignCenter
                         : m_bLargeLayout ? CZynCommonTools::AlignNear
                                          : CZynCommonTools::AlignBottom;
    DrawBadge(dc, CZynCommonTools::AlignRect(area, GetBadgeSize(), CZynCommonTools::AlignRight, vertical));
}

// --- In lists of commands

void CZynRibbonButton::DrawInCustomizeList(CDC* dc, const CString& text, CRect rect, int imageWidth, BOOL selected)
{
    CZynValueScope disabled(m_bDisabled, m_bListDisabledLook), inList(m_bDrawingInList, TRUE);
    // A source that is set already is kept, since 2 selects the check and radio marks below; 0
    // becomes 1, which makes the image methods treat the button as shown outside of the ribbon.
    CZynValueScope highlighted(m_bHighlighted, selected), source(m_nImageSource, m_nImageSource ? m_nImageSource : 1);
    CRect column(rect.left, rect.top, rect.left + imageWidth, rect.bottom);
    column.DeflateRect(1, 0);
    if (m_nImageSource == 2 && m_nQATType == QATCheckBox)
        Theme().DrawRibbonCheckMark(dc, column, 1);
    else if (m_nImageSource == 2 && m_nQATType == QATRadioButton)
        Theme().DrawRibbonRadioMark(dc, column);
    else if (const CSize image = GetImageSize(TRUE); image != CSize(0, 0))
        DrawImage(dc, TRUE, Centered(image, column));
    else if (m_bListMarker)
        Theme().DrawDropTriangle(dc, column, m_bDisabled);

    if (HasMenuArrowArea()) {
        CRect arrow = rect;
        // The arrow gets a square at the right end: in a row from 0 to 200 that is 20 high, it
        // starts at 180, and the text ends there.
        arrow.left = arrow.right - arrow.Height();
        // Dark text tells that the ground is light, so the glyph suits selected rows, too, without
        // asking for the background.
        const BOOL onLight = CZynGdiPainter::IsDarkColor(dc->GetTextColor()); // whatever the list marks items with
        CZynGlyphImages::DrawCentered(dc, CZynGlyphImages::Right, arrow,
                                      CZynGlyphImages::VariantForBackground(onLight ? RGB(255, 255, 255) : 0));
        rect.right = arrow.left;
    }
    // The image column is left free even if nothing was drawn in it, which keeps the texts of all
    // rows aligned.
    rect.left += imageWidth;
    rect.DeflateRect(Scale(3), 0);
    dc->DrawText(text, rect, GetListTextFormat());
}
