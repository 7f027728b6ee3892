/*
 * Measures, lays out and searches a ribbon button, with its texts, icons and the items of its
 * menu. MeasureText fills the text sizes that the size methods then read, so it has to run before
 * them; OnRectChanged chooses between the large and the small layout. The size methods also set
 * m_sizeMargin, so the margin depends on which of them ran last. Changes of text, theme or
 * resolution clear the cached sizes or icons, and most modes are handed on to the items in
 * m_arSubItems.
 */
#include "ribbon/ZynRibbonButton.h"

#include <cmath>

#include "core/ZynCommonTools.h"
#include "core/ZynSystemInfo.h"
#include "core/ZynValueScope.h"
#include "drawing/ZynGlyphImages.h"
#include "menus/ZynPopupMenu.h"
#include "ribbon/ElementCopies.h"
#include "ribbon/ElementLoop.h"
#include "ribbon/ZynRibbonBar.h"
#include "ribbon/ZynRibbonButtonsGroup.h"
#include "ribbon/ZynRibbonCategory.h"
#include "ribbon/ZynRibbonPanel.h"
#include "theme/ZynVisualManager.h"

// Creating by class name needs the constructor without arguments. The class information is also
// what DYNAMIC_DOWNCAST in GetOriginalButton checks.
IMPLEMENT_DYNCREATE(CZynRibbonButton, CZynBaseRibbonElement)

CZynRibbonButton::CZynRibbonButton()
{
    // Already scaled when stored, so OnChangeDPI has to convert it by the ratio of the two
    // resolutions.
    m_nMenuArrowGap = Scale(2);
    m_sizeMargin = GetDefaultMargins();
}

CZynRibbonButton::CZynRibbonButton(UINT id, LPCTSTR text, int smallImage, int largeImage, BOOL alwaysDescription,
                                   int simplifiedType, BOOL hideInFullMode)
    : CZynRibbonButton()
{
    m_nID = id;
    m_nSmallImage = smallImage;
    m_nLargeImage = largeImage;
    m_bAlwaysDescription = alwaysDescription;
    m_nSimplifiedType = simplifiedType;
    m_bHideInFullMode = hideInFullMode;
    // The class is named because a virtual call in a constructor would not reach an override of a
    // derived class anyway.
    CZynRibbonButton::SetText(text);
}

CZynRibbonButton::CZynRibbonButton(UINT id, LPCTSTR text, HICON smallIcon, BOOL alwaysDescription, HICON largeIcon,
                                   BOOL destroyIcons, BOOL alphaIcons, int simplifiedType, BOOL hideInFullMode,
                                   HICON simplifiedIcon)
    : CZynRibbonButton(id, text, -1, -1, alwaysDescription, simplifiedType, hideInFullMode)
{
    m_hSmallIcon = smallIcon;
    m_hLargeIcon = largeIcon;
    m_hSimplifiedIcon = simplifiedIcon;
    m_bDestroyIcons = destroyIcons;
    m_bAlphaIcons = alphaIcons;
    // Tells OnRectChanged that there is no small icon beside the large one, which lowers the room
    // it asks for from 32 to 16.
    m_bLargeIconOnly = !smallIcon && largeIcon;
}

CZynRibbonButton::CZynRibbonButton(UINT id, HICON icon, LPCTSTR text, BOOL destroyIcons, BOOL alphaIcons,
                                   int simplifiedType, BOOL hideInFullMode)
    : CZynRibbonButton(id, text, -1, -1, FALSE, simplifiedType, hideInFullMode)
{
    // The one icon takes the place of the large one, and the flag below marks it as serving for
    // both sizes.
    m_hLargeIcon = icon;
    m_bDestroyIcons = destroyIcons;
    m_bAlphaIcons = alphaIcons;
    m_bLargeIconOnly = TRUE;
}

CZynRibbonButton::~CZynRibbonButton()
{
    // The popup is closed while the items of the menu still exist; they are discarded right after.
    CZynRibbonButton::ClosePopupDialog();
    for (int i = 0; i < m_arSubItems.GetSize(); i++)
        ribbon::Discard(m_arSubItems[i]);
    // A menu handle that the button does not own is left to whoever gave it.
    if (m_bOwnsMenuHandle && m_hMenu)
        DestroyMenu(m_hMenu);
    DropCachedIcons();
    ReleaseGivenIcons();
}

// Null if the button is no copy, or if its original is of another class.
CZynRibbonButton* CZynRibbonButton::GetOriginalButton() const
{
    return DYNAMIC_DOWNCAST(CZynRibbonButton, GetOriginal());
}

// Cached icons belong to the button and are destroyed whatever m_bDestroyIcons says. Each handle
// is set to null first, so calling this twice does no harm.
void CZynRibbonButton::DropCachedIcons()
{
    for (HICON* icon : {&m_hCachedIcon, &m_hCachedLargeIcon, &m_hCachedSimplifiedIcon})
        if (HICON old = std::exchange(*icon, nullptr))
            DestroyIcon(old);
}

void CZynRibbonButton::ReleaseGivenIcons()
{
    // The handles are forgotten in any case, but destroyed only if the button was given ownership
    // of them.
    for (HICON* icon : {&m_hSmallIcon, &m_hLargeIcon, &m_hSimplifiedIcon})
        if (HICON old = std::exchange(*icon, nullptr); old && m_bDestroyIcons)
            DestroyIcon(old);
}

void CZynRibbonButton::SetImageIndex(int index, BOOL large)
{
    int& own = large ? m_nLargeImage : m_nSmallImage;
    if (own == index)
        return;
    own = index;
    // The cached icons were made from the old index and would still be shown.
    DropCachedIcons();
}

// --- Texts

void CZynRibbonButton::SetText(LPCTSTR text)
{
    const CString before = m_strText;
    CZynBaseRibbonElement::SetText(text);
    // Done even if the text is the same, so a call with the same text forces a new measurement.
    m_sizeText = m_sizeLargeText = CSize(0, 0);
    CZynRibbonButton::UpdateShortcutText();
    // Copies are told only of a real change.
    if (m_strText == before)
        return;
    CString name = m_strText;
    // Copies carry the name without its marks: "&Paste" becomes "Paste" in them. A copy that has
    // this name already is skipped, which saves a layout of its bar.
    CZynCommonTools::RemoveAmpersands(name, FALSE);
    ribbon::ForEachCopy(*this, [&name](CZynRibbonButton& copy) {
        if (copy.m_strText == name)
            return;
        copy.SetText(name);
        // The width of the toolbar depends on the names only while it shows labels, so otherwise
        // no new layout is needed.
        if (CZynRibbonBar* bar = copy.GetOwnerRibbonBar(); AfxGetSafeHwnd(bar) && bar->HasQuickAccessToolbarLabels())
            bar->PostRecalcLayout();
    });
}

// Notes where a large text may be broken.
void CZynRibbonButton::UpdateShortcutText()
{
    // The break chosen earlier belongs to the old text; CalcLargeText chooses again from the
    // places collected here.
    m_nTextBreak = -1;
    m_arTextBreaks.RemoveAll();
    CString text = m_strText;
    ReplaceShortcutText(text);
    // Leading spaces are no place for a break, as the first line would be empty. "Paste Special
    // Now" gives 5 and 13. The places count in the text with its ampersands, which is why
    // CalcLargeText has to use that form, too.
    int start = 0;
    while (start < text.GetLength() && text[start] == u' ')
        start++;
    for (int i = start; i < text.GetLength(); i++)
        if (text[i] == u' ')
            m_arTextBreaks.Add(i);
    for (int i = 0; i < m_arSubItems.GetSize(); i++)
        m_arSubItems[i]->UpdateShortcutText();
}

void CZynRibbonButton::SetDescription(LPCTSTR text)
{
    CZynBaseRibbonElement::SetDescription(text);
    // Only a description that is always shown is part of the size that MeasureText works out.
    if (m_bAlwaysDescription)
        ResetCachedSizes();
}

CString CZynRibbonButton::GetToolTipText()
{
    // A button that shows its description needs no tip to repeat it. A copy does not count as
    // explaining itself and keeps the tip.
    const BOOL explained = m_bAlwaysDescription && !m_strDescription.IsEmpty() && !m_bCustom;
    return explained && !GetOriginal() ? CString() : CZynBaseRibbonElement::GetToolTipText();
}

// As it is drawn; on one line ampersands are left to the drawing.
CString CZynRibbonButton::GetShownText(BOOL prefixes)
{
    CString text = m_strText;
    ReplaceShortcutText(text);
    if (m_bTabRowElement && Theme().IsMenuBarTextUpperCase())
        text.MakeUpper();
    // With prefixes the ampersands stay, so the places in m_arTextBreaks still fit the text.
    // Changing to upper case keeps them valid as well.
    if (!prefixes && !m_bNoPrefix)
        CZynCommonTools::RemoveAmpersands(text);
    return text;
}

// --- Sizes

CSize CZynRibbonButton::GetDefaultMargins() const
{
    if (!m_bMainPanelElement)
        return ScaleSize(3, 3);
    const CSize margins = ScaleSize(m_bMainPanelImage ? 15 : 30, 5);
    return CSize(margins.cx + m_nMainPanelMargin, margins.cy);
}

BOOL CZynRibbonButton::IsAlwaysLarge() const
{
    // The const_cast is needed because CanBeLarge and CanBeSmall are not const. A button with a
    // large image and no small one has to be large, except in the simplified mode.
    auto* self = const_cast<CZynRibbonButton*>(this);
    return CZynBaseRibbonElement::IsAlwaysLarge() || (!m_bSimplified && self->CanBeLarge() && !self->CanBeSmall());
}

BOOL CZynRibbonButton::CanBeLarge()
{
    return GetImageSize(FALSE) != CSize(0, 0);
}

BOOL CZynRibbonButton::CanBeSmall()
{
    return GetImageSize(TRUE) != CSize(0, 0);
}

BOOL CZynRibbonButton::CanBeStretched()
{
    return CanBeLarge();
}

void CZynRibbonButton::SetPadding(CSize padding)
{
    CZynBaseRibbonElement::SetPadding(padding);
    for (int i = 0; i < m_arSubItems.GetSize(); i++)
        m_arSubItems[i]->SetPadding(padding);
}

void CZynRibbonButton::ResetCachedSizes()
{
    m_sizeText = m_sizeLargeText = CSize(0, 0);
}

// The first and the last of a group have a narrower frame, as the group draws its own around them.
int CZynRibbonButton::GetGroupPadding() const
{
    if (!m_pParentGroup || m_bSimplified)
        return 0;
    // At 100 % the buttons at the two ends get 1 and those between them 2.
    return Scale(m_nLocationInGroup == FirstInGroup || m_nLocationInGroup == LastInGroup ? 1 : 2);
}

int CZynRibbonButton::GetArrowAreaWidth()
{
    return HasMenuArrowArea() || HasMenuArea() ? GetMenuAreaWidth() : 0;
}

int CZynRibbonButton::GetExtraMenuWidth()
{
    if (!m_bInMenu || IsQATCopy())
        return 0;
    // A badge 16 wide gives 6 + 3 + 16 = 25 at 100 %; without a badge it is 6.
    return Scale(6) + (HasBadge() ? Scale(3) + GetBadgeSize().cx : 0);
}

int CZynRibbonButton::GetTextImageGap()
{
    return m_bMainPanelElement ? m_sizeMargin.cx / 3 : m_sizeMargin.cx;
}

int CZynRibbonButton::GetMenuAreaWidth()
{
    // A row in a menu has its arrow as wide as a menu glyph with 10 around it. Without a bar to
    // scale by, the width of the base class is used.
    if (m_bInMenu && !m_bLargeLayout && !m_bListRow && !IsQATCopy())
        if (CZynRibbonBar* bar = GetOwnerRibbonBar()) {
            CZynDpiContextScope dpi(bar);
            return CZynGlyphImages::GetSize().cx + CZynCommonTools::ScaleByDpi(10, bar);
        }
    return CZynBaseRibbonElement::GetMenuAreaWidth();
}

void CZynRibbonButton::MeasureText(CDC* dc)
{
    if (m_strText.IsEmpty() || IsMainButton()) {
        m_sizeText = m_sizeLargeText = CSize(0, 0);
        return;
    }
    const BOOL large = GetImageSize(FALSE) != CSize(0, 0);
    // Sizes of (0, 0) mean not measured yet. The large text is missing for good in a button
    // without a large image, so it is not waited for there.
    if (m_sizeText != CSize(0, 0) && (!large || m_sizeLargeText != CSize(0, 0)))
        return;

    const CString text = GetShownText();
    CFont* own = GetBackstagePage() ? Theme().GetRibbonButtonFont(this) : nullptr;
    CFont* before = own ? dc->SelectObject(own) : nullptr;
    m_sizeText = dc->GetTextExtent(text);
    // The own font is taken back before the description and the large text are measured, so these
    // are measured in the font of the caller.
    if (before)
        dc->SelectObject(before);

    if (m_bAlwaysDescription && !m_strDescription.IsEmpty()) {
        // The description stands below, in two lines at most: it widens the button until that is enough.
        CString description = m_strDescription;
        ReplaceShortcutText(description, TRUE);
        const UINT format = DT_CALCRECT | DT_WORDBREAK | (m_bNoPrefix ? UINT(DT_NOPREFIX) : 0);
        CRect rect;
        int height = 0;
        // Starts at the width of the text and grows by 10, staying below ten times that width. A
        // text 80 wide tries 80, 90 and so on up to 790. If even the last is too narrow, the
        // height is limited below.
        for (int width = std::max(int(m_sizeText.cx), 1); width < 10 * std::max(int(m_sizeText.cx), 1); width += 10) {
            rect.SetRect(0, 0, width, 10000);
            height = dc->DrawText(description, rect, format);
            if (height <= 2 * m_sizeText.cy)
                break;
        }
        const int line = m_sizeText.cy;
        m_sizeText.cx = std::max(m_sizeText.cx, LONG(rect.Width()));
        // A line of 15, a margin of 3 and a description of two lines give 15 + 6 + 30 = 51. A
        // description of one line gives 36, and a longer one counts as two lines.
        m_sizeText.cy = line + 2 * m_sizeMargin.cy + std::min(2 * line, height);
    }
    m_sizeLargeText = large ? CalcLargeText(dc) : CSize(0, 0);
}

// The image of a collapsed panel stands in a box.
int CZynRibbonButton::GetLargeImageHeight()
{
    return IsDefaultPanelButton() ? Scale(32) : int(GetImageSize(FALSE).cy);
}

// On two lines, broken where the button becomes narrowest. The arrow stands after the second.
CSize CZynRibbonButton::CalcLargeText(CDC* dc)
{
    m_nTextBreak = -1;
    // An empty text still needs room if an arrow has to stand below the image.
    if (m_strText.IsEmpty() && !HasMenu() && !IsDefaultPanelButton())
        return CSize(0, 0);
    const CString text = GetShownText(TRUE);
    // Measures a part as it will be seen, without ampersands and without the spaces at its ends.
    auto width = [&](CString part) {
        if (!m_bNoPrefix)
            CZynCommonTools::RemoveAmpersands(part);
        part.Trim();
        return int(dc->GetTextExtent(part).cx);
    };
    const int line = dc->GetTextExtent(u"A", 1).cy;
    const int arrow = HasMenuArrowArea() || IsDefaultPanelButton() ? GetMenuAreaWidth() : 0;
    int narrowest = width(text);
    if (!m_bOneLineText) {
        int best = INT_MAX;
        for (int i = 0; i < m_arTextBreaks.GetSize(); i++) {
            const int at = m_arTextBreaks[i];
            // The arrow counts for the second line only: parts of 30 and 40 with an arrow of 10
            // need max(30, 50) = 50. Of equal widths the first break is kept.
            const int broken = std::max(width(text.Left(at)), width(text.Mid(at + 1)) + arrow);
            if (broken < best) {
                best = broken;
                m_nTextBreak = at;
            }
        }
        // Once there is a place to break, the broken width is used even if the arrow makes it
        // wider than the whole text. The unbroken width is for texts on one line.
        if (m_nTextBreak >= 0)
            narrowest = best;
    }
    // An odd width is rounded down to an even one, 51 to 50. The height is two lines even if the
    // text fills one, so large buttons side by side keep the same height.
    return CSize(narrowest - narrowest % 2, 2 * line);
}

void CZynRibbonButton::OnRectChanged(CDC* dc)
{
    CZynBaseRibbonElement::OnRectChanged(dc);
    const BOOL hasLarge = GetImageSize(FALSE) != CSize(0, 0);
    // The order of the cases decides: the main button is always large, and a small place such as
    // the toolbar goes before the wish to be large.
    if (IsMainButton()) {
        m_bLargeLayout = TRUE;
    } else if (IsQATCopy() || IsInCompactPanelRow() || m_bListRow || m_bSimplified || !hasLarge) {
        m_bLargeLayout = FALSE;
    } else if (IsLarge()) {
        m_bLargeLayout = TRUE;
        if (m_hSmallIcon || m_bLargeIconOnly) {
            // A large icon that does not fit into the rectangle would be cut, so the button falls
            // back to the small layout.
            const int icon = Scale(m_bLargeIconOnly ? 16 : 32);
            m_bLargeLayout = m_rect.Width() >= icon && m_rect.Height() >= icon;
        }
    } else {
        // Not asked to be large, but with nothing to show in the small layout: the large image is
        // used. Copies and custom buttons stay small.
        m_bLargeLayout = !m_bCustom && !GetOriginal() && GetImageSize(TRUE) == CSize(0, 0);
    }
    const CSize large = ScaleSize(5, 1);
    if (m_bLargeLayout)
        m_sizeMargin = large;
    else if (m_sizeMargin == large)
        m_sizeMargin = GetDefaultMargins();
}

CSize CZynRibbonButton::GetLargeSize(CDC* dc)
{
    if (IsQATCopy() || IsInCompactPanelRow())
        return GetSmallSize(dc);
    if (!CanBeLarge() || m_bListRow)
        return GetMediumSize(dc);
    const CSize image = GetImageSize(FALSE);
    if (IsMainButton())
        return image;

    // At 100 % an image of 32, a horizontal margin of 3 and a text of 60 give 34 + 9 + 60 + 3 =
    // 106, before arrow, menu, group and padding. The text goes beside the image, so the height is
    // that of the taller one.
    if (m_bTextOnRight) {
        m_sizeMargin = CSize(m_sizeMargin.cx, Scale(5));
        const CSize box(image.cx + 2, image.cy + 2);
        int width = box.cx + 3 * m_sizeMargin.cx + GetArrowAreaWidth() + GetExtraMenuWidth();
        if (m_sizeText.cx > 0) {
            width += m_sizeText.cx + m_sizeMargin.cx;
            if (HasDefaultCommand())
                width += m_nMenuArrowGap;
        }
        const int height = std::max(m_sizeText.cy, box.cy) + 2 * m_sizeMargin.cy;
        return CSize(width + GetGroupPadding() + m_sizePadding.cx, height + m_sizePadding.cy);
    }

    m_sizeMargin = ScaleSize(5, 1);
    int width = image.cx + 2 * m_sizeMargin.cx;
    if (IsDefaultPanelButton())
        width += 2 * (1 + m_sizeMargin.cx);
    // With an image of 32 and margins of 5 the width is 42; a text of 50 widens it to 55.
    width = std::max(width, Scale(5) + int(m_sizeLargeText.cx));
    if (IsDefaultPanelButton())
        width += Scale(2);
    width += GetExtraMenuWidth();

    int height = GetLargeImageHeight();
    if (m_sizeLargeText.cy > 0 || !m_strText.IsEmpty()) {
        TEXTMETRIC metrics;
        dc->GetTextMetrics(&metrics);
        // The wider gap is for fonts of at least 15 pixels at 100 %. With an image of 32 and two
        // lines of 15 it gives max(5 + 32 + 1, 6 + 30) = 38 under the image, 70 in all.
        const int gap = metrics.tmHeight >= 15 && CZynCommonTools::GetDpiScale(GetParentWnd()) == 1.0 ? 5 : 1;
        height += std::max(gap + int(image.cy) + 1, Scale(6) + int(m_sizeLargeText.cy));
    } else if (HasMenu()) {
        height += Scale(20);
    }
    return CSize(width + GetGroupPadding() + m_sizePadding.cx, height + m_sizePadding.cy);
}

CSize CZynRibbonButton::GetSmallSize(CDC*)
{
    CSize image = GetImageSize(TRUE);
    if (IsMainButton())
        return CSize(image.cx + m_sizePadding.cx, image.cy + m_sizePadding.cy);
    int extra = 0;
    // In these rows the margins are fixed and neither group nor menu adds to the width. A button
    // without an image still gets a box of 16 so that it can be hit.
    if (IsQATCopy() || IsInCompactPanelRow() || IsInIntermediatePanelRow()) {
        m_sizeMargin = ScaleSize(3, 3);
        if (CZynCommonTools::GetDpiScale(GetParentWnd()) != 1.0)
            m_sizeMargin.cy--;
        if (image == CSize(0, 0))
            image = ScaleSize(16, 16);
    } else {
        m_sizeMargin = GetDefaultMargins();
        extra = GetGroupPadding() + GetExtraMenuWidth();
    }
    if (m_bSimplified)
        if (const CSize least = ScaleSize(20, 20); image.cx < least.cx && image.cy < least.cy)
            image = least;
    int arrow = GetArrowAreaWidth();
    // With a margin of 3 the arrow part of a button with its own command gets 2 more for the
    // division. Otherwise the arrow moves 2 into the margin of the image, as both are one area.
    if (arrow > 0)
        arrow += HasDefaultCommand() ? 1 + m_sizeMargin.cx / 2 : -(m_sizeMargin.cx / 2 + 1);
    return CSize(m_sizePadding.cx + arrow + 2 * m_sizeMargin.cx + extra + image.cx,
                 image.cy + 2 * m_sizeMargin.cy + m_sizePadding.cy);
}

CSize CZynRibbonButton::CalcMediumSize(CDC* dc)
{
    if (IsQATCopy() || IsInCompactPanelRow())
        return GetSmallSize(dc);
    m_sizeMargin = GetDefaultMargins();
    const int arrow = GetArrowAreaWidth(), group = GetGroupPadding();
    CSize image = GetImageSize(TRUE);
    // Keeps buttons without an image as high as their neighbours with a small one at least.
    image.cy = std::max(int(image.cy), Scale(16));
    int width = image.cx + 2 * m_sizeMargin.cx + group + arrow + GetExtraMenuWidth();
    if (m_sizeText.cx > 0) {
        width += m_sizeText.cx;
        // A button in a group with a text alone has nothing to set the text apart from, so it gets
        // no gap. With an image of 16, margins of 3 and a text of 40, one without group or arrow
        // is 16 + 6 + 40 + 4 = 66 wide.
        if (arrow > 0 || image.cx > 0 || group == 0)
            width += GetTextImageGap() + 1;
    }
    int height = std::max(m_sizeText.cy, image.cy) + 2 * m_sizeMargin.cy;
    if (GetBackstagePage() || (m_bMainPanelElement && Theme().IsRibbonButtonFlat()))
        height += 2 * Scale(5);
    return CSize(width + m_sizePadding.cx, height + m_sizePadding.cy);
}

// --- Modes, for the items of its menu, too

void CZynRibbonButton::SetParentRibbonBar(CZynRibbonBar* bar)
{
    CZynBaseRibbonElement::SetParentRibbonBar(bar);
    for (int i = 0; i < m_arSubItems.GetSize(); i++)
        m_arSubItems[i]->SetParentRibbonBar(bar);
}

void CZynRibbonButton::SetParentCategory(CZynRibbonCategory* category)
{
    CZynBaseRibbonElement::SetParentCategory(category);
    for (int i = 0; i < m_arSubItems.GetSize(); i++) {
        CZynBaseRibbonElement* item = m_arSubItems[i];
        item->SetParentCategory(category);
        // Computed anew with each parent category. An item without a large image is shown as a
        // menu row, and in the simplified mode each one is; menus kept as handles have no such
        // rows.
        item->m_bInMenu = !m_bKeepMenuHandles && !m_bKeepMenuHandle && (m_bSimplified || !item->CanBeLarge());
    }
}

void CZynRibbonButton::SetParentMenu(CZynRibbonPanelMenuBar* menuBar)
{
    CZynBaseRibbonElement::SetParentMenu(menuBar);
    if (CZynBaseRibbonElement* page = GetBackstagePage())
        page->SetParentMenu(menuBar);
}

void CZynRibbonButton::GiveUp()
{
    CZynBaseRibbonElement::GiveUp();
    // The popup goes before the items are given up, as it may still show them.
    ClosePopupDialog();
    for (int i = 0; i < m_arSubItems.GetSize(); i++)
        m_arSubItems[i]->GiveUp();
}

void CZynRibbonButton::SetApplicationModes(UINT mask, BOOL deep)
{
    CZynBaseRibbonElement::SetApplicationModes(mask, deep);
    // Without deep the loop ends at once and the items keep their own modes.
    for (int i = 0; deep && i < m_arSubItems.GetSize(); i++)
        m_arSubItems[i]->SetApplicationModes(mask, deep);
}

void CZynRibbonButton::SetSimplifiedMode(BOOL on)
{
    // A button that shows its description stays in the full form. The changed value is what the
    // items get below, so the menu of such a button is not simplified either.
    if (m_bAlwaysDescription && !m_strDescription.IsEmpty())
        on = FALSE;
    CZynBaseRibbonElement::SetSimplifiedMode(on);
    DropCachedIcons();
    for (int i = 0; i < m_arSubItems.GetSize(); i++)
        m_arSubItems[i]->SetSimplifiedMode(on);
}

void CZynRibbonButton::SetHighlightSearchText(BOOL on)
{
    CZynBaseRibbonElement::SetHighlightSearchText(on);
    for (int i = 0; i < m_arSubItems.GetSize(); i++)
        m_arSubItems[i]->SetHighlightSearchText(on);
}

// Icons and sizes made for the old resolution are dropped, and the margins start again from the
// defaults. OnRectChanged sets those of the large layout again when it next runs.
void CZynRibbonButton::OnChangeDPI(UINT oldDpi, UINT newDpi)
{
    CZynBaseRibbonElement::OnChangeDPI(oldDpi, newDpi);
    for (int i = 0; i < m_arSubItems.GetSize(); i++)
        m_arSubItems[i]->OnChangeDPI(oldDpi, newDpi);
    DropCachedIcons();
    ResetCachedSizes();
    m_nMenuArrowGap = CZynCommonTools::ScaleByDpiRatio(m_nMenuArrowGap, oldDpi, newDpi);
    SetMargins(GetDefaultMargins());
}

void CZynRibbonButton::OnChangeVisualManager()
{
    DropCachedIcons();
    ResetCachedSizes();
    for (int i = 0; i < m_arSubItems.GetSize(); i++)
        m_arSubItems[i]->OnChangeVisualManager();
}

void CZynRibbonButton::ReleaseCachedImages()
{
    DropCachedIcons();
}

void CZynRibbonButton::SetCustom()
{
    CZynBaseRibbonElement::SetCustom();
    for (int i = 0; i < m_arSubItems.GetSize(); i++)
        m_arSubItems[i]->SetCustom();
}

BOOL CZynRibbonButton::IsHiddenByCustomization() const
{
    if (CZynBaseRibbonElement::IsHiddenByCustomization())
        return TRUE;
    // A button with its own command is of use without its menu, and a menu of user tools may be
    // empty for now.
    if (m_arSubItems.IsEmpty() || HasDefaultCommand() || m_bUserTools)
        return FALSE;
    // A menu without items is no use.
    for (int i = 0; i < m_arSubItems.GetSize(); i++)
        if (!m_arSubItems[i]->IsSeparator() && !m_arSubItems[i]->IsHiddenByCustomization())
            return FALSE;
    return TRUE;
}

// --- Search

CZynBaseRibbonElement* CZynRibbonButton::FindByID(UINT id)
{
    // The button itself goes before its items, and among these the first that answers is returned.
    if (CZynBaseRibbonElement* own = CZynBaseRibbonElement::FindByID(id))
        return own;
    return FirstAnswer(m_arSubItems, &CZynBaseRibbonElement::FindByID, id);
}

CZynBaseRibbonElement* CZynRibbonButton::FindByIDNonCustom(UINT id)
{
    if (CZynBaseRibbonElement* own = CZynBaseRibbonElement::FindByIDNonCustom(id))
        return own;
    return FirstAnswer(m_arSubItems, &CZynBaseRibbonElement::FindByIDNonCustom, id);
}

CZynBaseRibbonElement* CZynRibbonButton::FindByData(DWORD_PTR data)
{
    if (CZynBaseRibbonElement* own = CZynBaseRibbonElement::FindByData(data))
        return own;
    return FirstAnswer(m_arSubItems, &CZynBaseRibbonElement::FindByData, data);
}

// Unlike FindByID this does not stop at the first match: the button and its items can all end up
// in the array.
void CZynRibbonButton::CollectByID(UINT id, CZynRibbonElementArray& elements)
{
    CZynBaseRibbonElement::CollectByID(id, elements);
    for (int i = 0; i < m_arSubItems.GetSize(); i++)
        m_arSubItems[i]->CollectByID(id, elements);
}

void CZynRibbonButton::FindByText(const CString& text, CZynRibbonElementArray& elements)
{
    CZynBaseRibbonElement::FindByText(text, elements);
    for (int i = 0; i < m_arSubItems.GetSize(); i++)
        m_arSubItems[i]->FindByText(text, elements);
}

void CZynRibbonButton::CollectElements(CZynRibbonElementArray& elements)
{
    CZynBaseRibbonElement::CollectElements(elements);
    for (int i = 0; i < m_arSubItems.GetSize(); i++)
        m_arSubItems[i]->CollectElements(elements);
}

void CZynRibbonButton::AddCommandToList(CZynCommandIdList& commands)
{
    CZynBaseRibbonElement::AddCommandToList(commands);
    for (int i = 0; i < m_arSubItems.GetSize(); i++)
        m_arSubItems[i]->AddCommandToList(commands);
}

// A menu is found by its items.
BOOL CZynRibbonButton::BuildSearchResults(const CStringArray& words, CZynRibbonElementArray& results, int maximum,
                                          BOOL inDescriptions, BOOL allWords)
{
    if (m_nPopupDialog || m_bUserTools)
        return FALSE;
    const INT_PTR before = results.GetSize();
    const BOOL full = CZynBaseRibbonElement::BuildSearchResults(words, results, maximum, inDescriptions, allWords);
    // The button was found by its own text, so its items are not searched.
    if (results.GetSize() > before)
        return full;
    for (int i = 0; i < m_arSubItems.GetSize(); i++) {
        CZynRibbonElementArray found;
        // Asked only whether it matches: the item goes into a list of its own with room for one,
        // and the button is what the results get in its place.
        m_arSubItems[i]->BuildSearchResults(words, found, 1, inDescriptions, allWords);
        if (found.IsEmpty())
            continue;
        // A button that is in the results from an earlier search is not added twice. TRUE tells
        // the caller that the maximum is reached and it can stop.
        for (int n = 0; n < results.GetSize(); n++)
            if (results[n] == this)
                return results.GetSize() >= maximum;
        results.Add(this);
        return results.GetSize() >= maximum;
    }
    return FALSE;
}
