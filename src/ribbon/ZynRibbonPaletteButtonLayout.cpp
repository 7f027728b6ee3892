// Where a gallery has its icons, how it draws them, and its menu.

#include "bars/toolbars/ZynToolBar.h"
#include "core/ZynCommonTools.h"
#include "core/ZynSystemOptions.h"
#include "core/ZynValueScope.h"
#include "drawing/ZynGlyphImages.h"
#include "frames/ZynFrameSupport.h"
#include "frames/ZynLibraryFrame.h"
#include "ribbon/ElementLoop.h"
#include "ribbon/ZynRibbonBar.h"
#include "ribbon/ZynRibbonCategory.h"
#include "ribbon/ZynRibbonGalleryCtrl.h"
#include "ribbon/ZynRibbonPaletteButton.h"
#include "ribbon/ZynRibbonPanelMenu.h"
#include "theme/ZynVisualManager.h"

namespace
{

// In unscaled units; callers pass it through Scale(). GetCellMargin() drops it for small icons,
// but GetLargeSize() and PlaceIcons() use it for those too, as space beside the whole block of
// icons.
constexpr int CellMargin = 4; // around large pictures
// LeastColumns is where Reduce() stops taking columns away, and also the width in the popup of a
// collapsed panel.
constexpr int UsualColumns = 6, SimplifiedColumns = 2, LeastColumns = 3;

}

// --- Modes

BOOL CZynRibbonPaletteButton::OpensMenuOnly() const
{
    // In the simplified ribbon the items stay on the panel just for the type SimplifiedText with
    // small icons. This reads m_bSmallIcons, so UpdateIconMode() has to run before the answer is
    // relied on.
    return (m_bSimplified && (m_nSimplifiedType != SimplifiedText || !m_bSmallIcons)) || m_bButtonMode || m_bCustom ||
           m_bHighlightSearchText || m_bListRow;
}

BOOL CZynRibbonPaletteButton::IsButtonMode() const
{
    // An empty gallery counts as a button as well, so the mode can change when items are added or
    // cleared. m_bCollapsed is the state that Reduce() ends in and SetStartMode() takes back.
    return m_nCopyKind != Original || m_nPanelRowMode != NoRow || m_pParentGroup || m_bInMenu || OpensMenuOnly() ||
           m_bCollapsed || m_nItemCount == 0;
}

int CZynRibbonPaletteButton::GetScrollButtonsMode(BOOL resolve) const
{
    // Unresolved, the caller gets the raw option, which may be AsUsual (2) and is then no truth
    // value.
    if (!resolve)
        return m_nScrollButtons;
    if (m_bSimplified || m_sizePadding.cx > 0)
        return 0;
    const CZynRibbonBar* bar = GetOwnerRibbonBar();
    // Without a ribbon bar, AsUsual means 1.
    return m_nScrollButtons == AsUsual ? int(!bar || bar->m_bPaletteScrollButtons) : m_nScrollButtons;
}

// Small ones stand in several rows without a margin.
BOOL CZynRibbonPaletteButton::UpdateIconMode()
{
    // The height of a small image where no category can tell it.
    int line = Scale(16);
    if (m_pParentCategory) {
        BOOL standard = FALSE;
        line = m_pParentCategory->GetImageSize(FALSE, GetParentWnd(), standard).cy;
    }
    // The result is also stored, since margins, columns and the button mode depend on it. With a
    // line of 16 the limit is 16 * 3 / 2 = 24: icons 24 high are small, those of 25 are large. The
    // sizing methods call this first for that reason.
    return m_bSmallIcons = GetIconSize().cy <= line * 3 / 2 || IsSmallIconsForced();
}

int CZynRibbonPaletteButton::GetCellMargin() const
{
    return m_bSmallIcons ? 0 : Scale(CellMargin);
}

BOOL CZynRibbonPaletteButton::SetStartMode(BOOL fromGroup)
{
    m_bCollapsed = FALSE;
    // Just a mark: the next GetLargeSize() that chooses columns starts again from the full number,
    // which undoes what Reduce() took away.
    m_bResetColumns = TRUE;
    return CZynRibbonButton::SetStartMode(fromGroup);
}

BOOL CZynRibbonPaletteButton::IsAlwaysLarge() const
{
    return IsButtonMode() && CZynRibbonButton::IsAlwaysLarge();
}

BOOL CZynRibbonPaletteButton::CanBeSmall()
{
    if (m_bSimplified && !m_bSmallIcons)
        return FALSE;
    return !m_bButtonMode || CZynRibbonButton::CanBeSmall();
}

BOOL CZynRibbonPaletteButton::CanReduce() const
{
    // Collapsing is the last step, so a collapsed gallery has nothing more to give until
    // SetStartMode().
    return !OpensMenuOnly() && !m_bCollapsed && m_nItemCount > 0;
}

void CZynRibbonPaletteButton::Reduce()
{
    if (m_bSimplified)
        return;
    // Large icons go from 6 columns to 5, 4 and 3, and the fourth call collapses the gallery to a
    // button. Small icons collapse at the first call.
    if (!m_bSmallIcons && m_nColumns > LeastColumns)
        m_nColumns--;
    else
        m_bCollapsed = TRUE;
}

// --- Sizes

CSize CZynRibbonPaletteButton::GetIconSize()
{
    if (m_bOwnerDraw) {
        // Sizes of drawn items are kept unscaled and scaled at each call, so they follow the DPI.
        // The small size is optional; (0, 0) means that the usual one serves both ribbons.
        const CSize size = m_bSimplified && m_sizeSmallItem != CSize(0, 0) ? m_sizeSmallItem : m_sizeItem;
        return ScaleSize(size.cx, size.cy);
    }
    const CZynImageStrip& strip = GetSet().normal;
    // Zero for a gallery without images. Callers that divide by the size or scale by it have to
    // test for that.
    return strip.GetCount() > 0 ? strip.GetImageSize(TRUE, GetParentWnd()) : CSize(0, 0);
}

CSize CZynRibbonPaletteButton::GetItemSize()
{
    CSize size = GetIconSize();
    // A check box that overlaps lies on the picture and needs no room; otherwise it widens the
    // item. The height stays as it is, even if the box is higher.
    if (m_bCheckBoxes && !m_bCheckBoxOverlaps)
        size.cx += Theme().GetCheckBoxSize().cx;
    return size;
}

CSize CZynRibbonPaletteButton::GetIconCellSize(CDC* dc, CZynRibbonPaletteIcon* icon)
{
    CSize size = GetItemSize();
    size += CSize(2 * GetCellMargin(), 2 * GetCellMargin());
    if (m_bTextItems) {
        const CSize text = GetIconTextSize(dc, icon), margins = ScaleSize(3, 3);
        // Six margins: OnDrawPaletteIcon() uses three of them before the text, one left of the
        // picture and two between picture and text, and the rest stays free on the right. At 100
        // %, a picture of 16 and a text of 50 without a cell margin give 16 + 50 + 18 = 84.
        size.cx += text.cx + 6 * margins.cx;
        size.cy = std::max(size.cy, text.cy + 2 * margins.cy);
    }
    return size;
}

int CZynRibbonPaletteButton::GetCheckedPartWidth()
{
    const int width = GetItemSize().cx + 2 * Scale(3);
    // The extra part is the selection bar and the pixel after it, as OnDrawPaletteIcon() lays them
    // out. At 100 %, an item of 16 gives 22 without the bar and 26 with it. Change both places
    // together.
    return ShowsSelectionBarInDropDown() && !m_bNoSelectionBar ? width + Scale(3) + 1 : width;
}

int CZynRibbonPaletteButton::GetMenuRowHeight()
{
    const int height = GetIconSize().cy;
    // Without pictures, a row is as high as a line of text.
    return height < 1 ? CZynCommonTools::GetTextHeight(GetParentWnd()) : height + 2 * GetCellMargin();
}

int CZynRibbonPaletteButton::GetNavigationWidth()
{
    // The glyph size has to be asked for in the DPI context of the window, so this stands before
    // GetSize().
    CZynDpiContextScope dpi(GetParentWnd());
    const int width = CZynGlyphImages::GetSize().cx;
    // With scroll buttons, three narrow buttons stand one above the other; without them "More" is
    // alone and gets double width. The simplified ribbon and a padded gallery are named here
    // because GetScrollButtonsMode() returns 0 for them, which would otherwise make the column
    // wide.
    const BOOL single = m_bHighlightSearchText || GetScrollButtonsMode(TRUE) || OpensMenuOnly() || m_bSimplified ||
                        m_sizePadding.cx > 0;
    return single ? width : 2 * width;
}

CSize CZynRibbonPaletteButton::GetLargeSize(CDC* dc)
{
    UpdateIconMode();
    // Columns are chosen once per reset. Choosing them at each measurement would undo the steps of
    // Reduce(), and the panel would never get narrower. Small icons in the usual ribbon without a
    // wanted number skip this and keep the columns they have.
    if (m_bResetColumns && (!m_bSmallIcons || m_bSimplified || m_nInitialColumns > 0)) {
        m_nColumns = m_nInitialColumns > 0 ? m_nInitialColumns : m_bSimplified ? SimplifiedColumns : UsualColumns;
        const CZynPopupMenu* popup = m_pParentMenu ? m_pParentMenu->GetPopupMenu() : nullptr;
        if (popup && !popup->IsFloaty() && !m_pParentMenu->GetCategory() && !m_pHostWnd)
            m_nColumns = LeastColumns; // in the popup of a collapsed panel
        m_bResetColumns = FALSE;
    } else if (!m_bSimplified && m_nColumns == SimplifiedColumns) {
        m_nColumns = UsualColumns; // small icons, back from the simplified ribbon
    }
    // Asked after the icon mode and the columns are settled, because the button mode depends on
    // the icon mode.
    if (IsButtonMode())
        return CZynRibbonButton::GetLargeSize(dc);
    CreateIcons();
    const CSize item = GetItemSize();
    const int margin = Scale(CellMargin);
    CSize size;
    if (m_bSmallIcons) {
        size = CSize(m_nColumns * item.cx, item.cy + 6);
        if (!m_bSimplified) {
            BOOL standard = FALSE;
            const int large =
                m_pParentCategory ? int(m_pParentCategory->GetImageSize(TRUE, GetParentWnd(), standard).cy) : Scale(32);
            // As many rows as fit into the height of two large images, but at least three. Large
            // images of 32 and items of 16 give 64 / 16 = 4 rows and a height of 4 * 16 + 6 = 70;
            // items of 24 would give 2, so 3 rows and 78 are used. The test for zero guards the
            // division.
            const int rows = item.cy > 0 ? 2 * large / item.cy : 0;
            size.cy = (rows > 2 ? rows : 3) * item.cy + 6;
        }
    } else {
        // One row of large icons. At 100 %, six items of 48 by 48 take 6 * (48 + 8) = 336 in
        // width, before the navigation is added, and 48 + 12 + 6 = 66 in height.
        size = CSize(m_nColumns * (item.cx + 2 * margin), item.cy + 3 * margin + 6);
    }
    size.cx += GetNavigationWidth() + 3 * margin;
    return size;
}

CSize CZynRibbonPaletteButton::GetMediumSize(CDC* dc)
{
    UpdateIconMode();
    return m_bSimplified && m_bSmallIcons && !IsButtonMode() ? GetLargeSize(dc) : CZynRibbonButton::GetMediumSize(dc);
}

CSize CZynRibbonPaletteButton::GetSmallSize(CDC* dc)
{
    UpdateIconMode();
    // On a panel the small size equals the large one; the gallery shrinks by Reduce(), not by a
    // smaller size.
    return IsButtonMode() ? CZynRibbonButton::GetSmallSize(dc) : GetLargeSize(dc);
}

// --- Places of the icons

void CZynRibbonPaletteButton::OnRectChanged(CDC* dc)
{
    CZynRibbonButton::OnRectChanged(dc);
    m_nScrollRange = 0;
    const CSize item = GetItemSize();
    const int margin = GetCellMargin();
    const CSize cell(item.cx + 2 * margin, item.cy + 2 * margin);
    const CRect area = GetIconArea();
    // This guards the divisions below: a gallery without a size, or one shown as a button, has
    // zero columns, and the other methods take that as "no icons on the panel".
    if (item.cx <= 0 || item.cy <= 0 || IsButtonMode() || m_rect.IsRectEmpty()) {
        m_nShownColumns = m_nShownRows = 0;
    } else {
        m_nShownColumns = std::max<int>(area.Width() / cell.cx, 0);
        // One row is shown even where the area is lower than a cell; otherwise a flat panel would
        // show nothing.
        m_nShownRows = m_nShownColumns > 0 ? std::max<int>(area.Height() / cell.cy, 1) : 0;
    }
    if (m_nShownColumns > 0)
        m_nScrollRange = std::max((m_nItemCount + m_nShownColumns - 1) / m_nShownColumns - m_nShownRows, 0);
    m_nFirstRow = 0;
    if (m_nShownColumns > 0 && m_nSelectedItem >= 0) // what is selected stays in sight
        if (const int row = m_nSelectedItem / m_nShownColumns; row >= m_nShownRows)
            m_nFirstRow = std::min(row, m_nScrollRange);
    PlaceIcons();
    PlaceNavigation();
}

CRect CZynRibbonPaletteButton::GetIconArea()
{
    CRect area = m_rect;
    area.DeflateRect(0, GetCellMargin());
    // Leaves out the strip on the right that PlaceNavigation() fills; a change of width there
    // belongs here, too.
    area.right -= Scale(6) + GetNavigationWidth();
    return area;
}

void CZynRibbonPaletteButton::PlaceIcons()
{
    const CRect area = GetIconArea();
    const int margin = GetCellMargin();
    const CSize cell = GetItemSize() + CSize(2 * margin, 2 * margin);
    // Height left over by whole rows is split above and below them.
    const int top = area.top + std::max<int>(0, (area.Height() - m_nShownRows * cell.cy) / 2);
    const int left = area.left + Scale(CellMargin) / 2;
    for (CZynBaseRibbonElement* element : Each(m_arIcons)) {
        auto* icon = DYNAMIC_DOWNCAST(CZynRibbonPaletteIcon, element);
        // Captions of groups are not palette icons and get no place on the panel.
        if (!icon)
            continue;
        icon->SetParentMenu(m_pParentMenu);
        if (icon->IsNavigationIcon()) {
            // "Up" is off at the first row and "Down" at the last possible one; with nothing to
            // scroll both are off, as 0 is then both ends. The rectangles of these icons come from
            // PlaceNavigation().
            if (!icon->IsMoreIcon())
                icon->m_bDisabled = m_bDisabled || m_nFirstRow == (icon->IsRowUpIcon() ? 0 : m_nScrollRange);
            continue;
        }
        const int column = m_nShownColumns > 0 ? icon->GetIndex() % m_nShownColumns : 0;
        // Counted from the first row in sight: with 6 columns and first row 1, item 7 comes to
        // column 1, row 0. Without columns, -1 puts the icon out of sight.
        const int row = m_nShownColumns > 0 ? icon->GetIndex() / m_nShownColumns - m_nFirstRow : -1;
        CRect rect(0, 0, 0, 0);
        // An icon scrolled out of sight keeps an empty rectangle instead of its former one, which
        // now belongs to another icon.
        if (row >= 0 && row < m_nShownRows)
            rect = CRect(CPoint(left + column * cell.cx, top + row * cell.cy), cell);
        icon->SetRect(rect);
        // Set anew at each scroll, since the same icon may be at the top now and at the bottom
        // later. In a single column an icon is at the left and at the right edge at once.
        icon->m_edges[CZynRibbonPaletteIcon::ToLeft] = column == 0;
        icon->m_edges[CZynRibbonPaletteIcon::ToRight] = column == m_nShownColumns - 1;
        icon->m_edges[CZynRibbonPaletteIcon::Above] = row == 0;
        icon->m_edges[CZynRibbonPaletteIcon::Below] = row == m_nShownRows - 1;
        icon->OnRectChanged(nullptr);
    }
}

// Letters would stay where the icons were.
void CZynRibbonPaletteButton::ScrollToRow(int row)
{
    // Not limited here: callers pass a row from 0 to m_nScrollRange. PlaceIcons() compares for
    // equality, so a row beyond the range would leave "Down" enabled.
    m_nFirstRow = row;
    PlaceIcons();
    if (CZynRibbonBar* bar = GetOwnerRibbonBar(); bar && bar->GetKeyTipLevel() >= 0)
        bar->HideKeyTips();
}

void CZynRibbonPaletteButton::PlaceNavigation()
{
    CRect area(0, 0, 0, 0);
    // Without columns the area stays empty, and so do the rectangles of the three navigation
    // icons; none of them keeps an old place.
    if (m_nShownColumns > 0) {
        area = m_rect;
        area.DeflateRect(1, 3);
        area.right -= 2;
        area.left = area.right - Scale(6) - GetNavigationWidth();
    }
    const BOOL scrolls = GetScrollButtonsMode(TRUE);
    int number = 0;
    for (int index : {CZynRibbonPaletteIcon::RowUp, CZynRibbonPaletteIcon::RowDown, CZynRibbonPaletteIcon::More}) {
        CZynRibbonPaletteIcon* icon = GetIcon(index);
        if (!icon)
            continue;
        CRect rect = area;
        if (scrolls && !area.IsRectEmpty()) {
            rect.top = area.top + number * (area.Height() / 3);
            // "More" takes what the division leaves over: a height of 64 gives 21, 21 and 22.
            rect.bottom = index == CZynRibbonPaletteIcon::More ? area.bottom : rect.top + area.Height() / 3;
        } else if (index != CZynRibbonPaletteIcon::More) {
            // Without scroll buttons "More" has the whole area and the other two get no place.
            rect.SetRectEmpty();
        }
        icon->SetRect(rect);
        number++;
    }
}

// --- Drawing

CZynRibbonPaletteButton::Images& CZynRibbonPaletteButton::GetSet()
{
    // The comparison serves as the index: 1 is the small set, taken just in the simplified ribbon
    // and if it has pictures.
    return m_images[m_bSimplified && GetSmallImages().GetCount() > 0];
}

BOOL CZynRibbonPaletteButton::UsesDisabledImages() const
{
    const CZynRibbonBar* bar = m_pHostWnd ? nullptr : GetOwnerRibbonBar();
    return m_bDisabled && bar && bar->UsesGrayDisabledImages();
}

CZynImageStrip& CZynRibbonPaletteButton::GetDrawStrip()
{
    Images& set = GetSet();
    CZynRibbonBar* bar = m_bFollowBarImageEffect && !m_pHostWnd ? GetOwnerRibbonBar() : nullptr;
    const double factor = bar ? bar->GetGalleryLuminosity() : 1.0;
    if (UsesDisabledImages()) {
        // Made at first use and kept while it has images. Whoever changes the normal strip has to
        // empty this copy, or the gallery goes on drawing the old pictures.
        if (set.disabled.GetCount() == 0) {
            set.normal.CopyTo(set.disabled);
            set.disabled.ConvertToGrayScale();
        }
        return set.disabled;
    }
    if (factor == 1.0)
        return set.normal;
    // The copy does not remember its factor, so it must be emptied when the bar's luminosity
    // changes. The bar cannot be null here: without one the factor is 1.0 and the normal strip was
    // returned above.
    if (set.tinted.GetCount() == 0) {
        set.normal.CopyTo(set.tinted);
        bar->ApplyLuminosity(set.tinted, factor);
    }
    return set.tinted;
}

CZynRibbonPaletteButton::DrawPass::DrawPass(CZynRibbonPaletteButton& gallery) : m_gallery(gallery)
{
    // Passes may be nested: OnDraw() opens one around all icons, and OnDrawPaletteIcon() opens its
    // own for icons drawn alone, as in a menu. The inner one leaves m_strip null, so its
    // destructor does not end the outer pass.
    if (gallery.m_pPassStrip || gallery.m_bOwnerDraw)
        return;
    CZynImageStrip& strip = gallery.GetDrawStrip();
    // If the strip cannot be prepared, m_pPassStrip stays null and pictures are left out, while
    // texts are still drawn.
    if (strip.PrepareDraw(m_state, gallery.GetIconSize(), FALSE, TRUE))
        gallery.m_pPassStrip = m_strip = &strip;
}

CZynRibbonPaletteButton::DrawPass::~DrawPass()
{
    if (!m_strip)
        return;
    m_strip->EndDraw(m_state);
    m_gallery.m_pPassStrip = nullptr;
}

void CZynRibbonPaletteButton::OnDraw(CDC* dc)
{
    if (m_rect.IsRectEmpty())
        return;
    if (IsButtonMode()) {
        const CZynRibbonPaletteIcon* selected = nullptr;
        if (m_bUseSelectedTexts && m_nSelectedItem >= 0) {
            CreateIcons();
            selected = GetIcon(m_nSelectedItem);
        }
        CString text = m_strText;
        if (selected) {
            text = selected->GetText().IsEmpty() ? GetIconText(selected) : selected->GetText();
            // A blank, so that the base class does not get an empty text for the button.
            if (text.IsEmpty())
                text = u" ";
        }
        // The base class draws m_strText, so the text of the selected item is lent to it for the
        // time of the call.
        CZynValueScope shown(m_strText, text);
        CZynRibbonButton::OnDraw(dc);
        return;
    }
    CRect frame = m_rect;
    frame.DeflateRect(1, 3);
    frame.right -= 2;
    Theme().DrawRibbonPaletteFrame(dc, this, frame);
    const DrawPass pass(*this);
    for (CZynBaseRibbonElement* icon : Each(m_arIcons))
        icon->OnDraw(dc);
}

BOOL CZynRibbonPaletteButton::ShowsSelectionBarInDropDown() const
{
    // Three steps: the option of this gallery, then the default for all galleries, then the theme.
    // AsUsual passes the question on to the next.
    const int mode = m_nSelectionBar == AsUsual ? m_nDefaultSelectionBar : m_nSelectionBar;
    return mode == AsUsual ? Theme().UseThemedComboDropDown(nullptr) : mode;
}

void CZynRibbonPaletteButton::OnDrawPaletteIcon(CDC* dc, CRect rect, int image, CZynRibbonPaletteIcon* icon,
                                                COLORREF text)
{
    if (m_bOwnerDraw) {
        if (auto* control = DYNAMIC_DOWNCAST(CZynRibbonGalleryCtrl, m_pHostWnd)) {
            // The host control draws the whole item, its text included. In other owner-drawn
            // galleries this method adds at most the text, because no strip is prepared for them.
            control->OnDrawItem(dc, rect, image, icon, text);
            return;
        }
        if (!m_bTextItems)
            return;
    }
    rect.DeflateRect(GetCellMargin(), GetCellMargin());
    const int textMargin = Scale(3);
    if (m_bTextItems && !m_bNoSelectionBar && ShowsSelectionBarInDropDown()) {
        CRect bar = rect;
        bar.right = bar.left + Scale(3);
        // The bar is drawn beside the selected item alone, but its room is taken from each one, so
        // that pictures and texts stay aligned.
        if (icon->GetIndex() == m_nSelectedItem)
            Theme().DrawDropDownSeparator(dc, icon, bar);
        rect.left = bar.right + 1;
    }
    const CSize size = GetIconSize();
    const DrawPass pass(*this);
    // The strip may come from the pass above or from the one that OnDraw() holds, so the member is
    // asked, not the local object. An image index out of range draws no picture but still the
    // text.
    if (m_pPassStrip && image >= 0 && image < m_pPassStrip->GetCount()) {
        CPoint place(rect.left + (rect.Width() - size.cx) / 2, rect.top + (rect.Height() - size.cy) / 2);
        if (m_bTextItems)
            place.x = rect.left + textMargin;
        const int effect = m_bItemImageEffect ? Theme().GetRibbonImageEffect(icon) : CZynImageStrip::SvgAsIs;
        // The gray strip looks disabled already; dimming it again would make it too faint.
        m_pPassStrip->Draw(dc, place, image, {.disabled = m_bDisabled && !UsesDisabledImages(), .svgMode = effect});
    }
    if (!m_bTextItems)
        return;
    const COLORREF before = text != NoColor ? dc->SetTextColor(text) : NoColor;
    // With a picture of 16 at 100 %, the text starts 25 after the left edge: 3 before the picture,
    // 16 for it and 6 behind it. GetIconCellSize() counts on the same margins.
    rect.left += 3 * textMargin + size.cx;
    DrawIconText(dc, icon, rect);
    if (text != NoColor)
        dc->SetTextColor(before);
}

CSize CZynRibbonPaletteButton::GetIconTextSize(CDC* dc, CZynRibbonPaletteIcon* icon)
{
    // Label and description are prepared just as in DrawIconText(); if the two differ, texts are
    // cut off or the column is too wide.
    CString label = icon->GetText().IsEmpty() ? GetIconText(icon) : icon->GetText();
    CString description = icon->GetDescription();
    ReplaceShortcutText(label);
    ReplaceShortcutText(description, TRUE);
    const CSize size = dc->GetTextExtent(label.IsEmpty() ? CString(u" ") : label);
    if (description.IsEmpty())
        return CSize(size.cx, size.cy + 2 * Scale(3));
    const CSize second = dc->GetTextExtent(description);
    // The wider of the two lines and the sum of their heights: lines of 15 give 15 + 15 + 6 = 36
    // at 100 %.
    return CSize(std::max(size.cx, second.cx), size.cy + second.cy + 2 * Scale(3));
}

void CZynRibbonPaletteButton::DrawIconText(CDC* dc, CZynRibbonPaletteIcon* icon, CRect rect)
{
    CString label = icon->GetText().IsEmpty() ? GetIconText(icon) : icon->GetText();
    CString description = icon->GetDescription();
    ReplaceShortcutText(label);
    ReplaceShortcutText(description, TRUE);
    constexpr UINT format = DT_SINGLELINE | DT_END_ELLIPSIS | DT_NOPREFIX;
    if (description.IsEmpty()) {
        dc->DrawText(label, rect, format | DT_VCENTER);
        return;
    }
    // DT_VCENTER centres a single line, so a pair of lines is centred by hand. In a rectangle 46
    // high, a block of 36 moves down by 5, and by 1 more.
    rect.top += std::max<int>(0, (rect.Height() - GetIconTextSize(dc, icon).cy) / 2) + Scale(1);
    // DrawText returns the height of the label, which puts the description right below it.
    rect.top += dc->DrawText(label, rect, format) + Scale(3);
    dc->DrawText(description, rect, format);
}

// The image of the button
BOOL CZynRibbonPaletteButton::HasImage(BOOL small)
{
    if (m_bUseSelectedImage && !m_bOwnerDraw)
        return m_nSelectedItem >= 0 && m_nSelectedItem < GetSet().normal.GetCount();
    return CZynRibbonButton::HasImage(small);
}

void CZynRibbonPaletteButton::DrawImage(CDC* dc, BOOL small, CRect rect)
{
    if (!m_bUseSelectedImage) {
        CZynRibbonButton::DrawImage(dc, small, rect);
        return;
    }
    const CSize size = GetIconSize();
    const CZynRibbonPaletteIcon* icon = GetIcon(m_nSelectedItem);
    // An item added with AddTextItem() may share the image of another, so its number is not always
    // the image number. Before the icons exist, the index has to do.
    const int image = icon ? icon->GetImage() : m_nSelectedItem;
    if (m_bOwnerDraw || image < 0 || image >= GetSet().normal.GetCount() || size.cx <= 0 || size.cy <= 0)
        return;
    // The smaller factor keeps the proportions: a picture of 32 by 16 in a place of 16 by 16 gets
    // 0.5 and becomes 16 by 8. Small pictures are enlarged in the same way.
    const double factor = std::min(double(rect.Width()) / size.cx, double(rect.Height()) / size.cy);
    const CSize fitted(std::min<int>(rect.Width(), int(size.cx * factor)),
                       std::min<int>(rect.Height(), int(size.cy * factor)));
    const CPoint place(rect.left + (rect.Width() - fitted.cx) / 2, rect.top + (rect.Height() - fitted.cy) / 2);
    // About half opaque when disabled, unless the strip is the gray one.
    GetDrawStrip().DrawEx(dc, CRect(place, fitted), image, CZynImageStrip::AlignStretch, CZynImageStrip::AlignStretch,
                          CRect(0, 0, 0, 0), m_bDisabled && !UsesDisabledImages() ? 127 : 255, FALSE,
                          Theme().GetRibbonImageEffect(this));
}

// --- Mouse and key tips

void CZynRibbonPaletteButton::OnClick(CPoint point)
{
    if (!m_bButtonMode && !m_pParentMenu && GetLastSelectedItem(GetMemoryKey()) < 0)
        ShowPopupMenu(); // there is no item yet that the command could be for
    else
        CZynRibbonButton::OnClick(point);
}

BOOL CZynRibbonPaletteButton::OnMouseButtonDown(CPoint point)
{
    return IsButtonMode() && CZynRibbonButton::OnMouseButtonDown(point);
}

BOOL CZynRibbonPaletteButton::OnMouseButtonUp(CPoint point)
{
    return IsButtonMode() && CZynRibbonButton::OnMouseButtonUp(point);
}

CRect CZynRibbonPaletteButton::GetKeyTipRect(CDC* dc, BOOL menu)
{
    if (IsButtonMode())
        return CZynRibbonButton::GetKeyTipRect(dc, menu);
    const CSize size = GetKeyTipSize(dc);
    if (size == CSize(0, 0) || m_rect.IsRectEmpty())
        return CRect(0, 0, 0, 0);
    CPoint place(m_rect.right - size.cx / 2, m_rect.bottom - size.cy / 2);
    // The key tip goes to "More", which opens the menu; without a visible one, to the lower right
    // corner.
    if (const CZynRibbonPaletteIcon* more = GetLastIcon(); more && !more->GetRect().IsRectEmpty())
        place = CPoint(more->GetRect().CenterPoint().x, more->GetRect().bottom - 3);
    return CRect(place, size);
}

BOOL CZynRibbonPaletteButton::OnKeyTipPressed(BOOL)
{
    // The key tip opens a menu, and a command from it may destroy this gallery. No member may be
    // touched afterwards before this reference is tested.
    const WeakRef<CZynRibbonPaletteButton> self(this);
    const BOOL done = CZynRibbonButton::OnKeyTipPressed(TRUE);
    if (self && m_bFocused)
        OnSetFocus(TRUE); // seen once Escape has closed the menu
    return done;
}

// --- The menu

void CZynRibbonPaletteButton::GetMenuElements(CZynRibbonElementArray& elements)
{
    CreateIcons();
    for (CZynBaseRibbonElement* item : Each(m_arSubItems))
        elements.Add(item);
    // Captions of groups are wanted in the menu, the navigation is not. The list borrows the
    // elements; m_arIcons goes on owning them.
    for (CZynBaseRibbonElement* element : Each(m_arIcons))
        if (auto* icon = DYNAMIC_DOWNCAST(CZynRibbonPaletteIcon, element); !icon || !icon->IsNavigationIcon())
            elements.Add(element);
}

int CZynRibbonPaletteButton::GetMenuColumns() const
{
    if (m_nIconsInMenuRow > 0)
        return m_nIconsInMenuRow;
    if (m_bSmallIcons && !m_bSimplified)
        return m_nInitialColumns > 0 ? m_nInitialColumns : 10;
    // The menu repeats the columns of the panel, but has at least 4. In button mode the count from
    // the panel is not used.
    return std::max(IsButtonMode() ? 0 : m_nShownColumns, 4);
}

// In a control, the ribbon is that of the frame around it.
CZynRibbonBar* CZynRibbonPaletteButton::FindHostRibbonBar() const
{
    if (CZynRibbonBar* bar = GetOwnerRibbonBar())
        return bar;
    const CWnd* main = AfxGetApp() ? AfxGetApp()->m_pMainWnd : nullptr;
    // The window of the host control goes first, so that a control in another frame finds the
    // ribbon of that frame before the one of the main window.
    for (const CWnd* window : {static_cast<const CWnd*>(m_pHostWnd), main})
        if (CZynLibraryFrame* frame =
                AfxGetSafeHwnd(window) ? CZynLibraryFrame::Around(const_cast<CWnd*>(window)) : nullptr)
            if (CZynRibbonBar* bar = frame->GetFrameSupport() ? frame->GetFrameSupport()->GetRibbonBar() : nullptr)
                return bar;
    return nullptr;
}

CWnd* CZynRibbonPaletteButton::GetMenuOwner(CZynRibbonBar* bar) const
{
    if (AfxGetSafeHwnd(m_pHostWnd))
        return m_pHostWnd->GetTopLevelParent();
    CWnd* owner = AfxGetSafeHwnd(bar) ? bar->GetOwnerWindow() : nullptr;
    // May still be null when there is no bar either; ShowPopupMenu() tests the handle.
    return AfxGetSafeHwnd(owner) ? owner : bar;
}

int CZynRibbonPaletteButton::GetMenuWidth()
{
    if (!m_bTextItems)
        return GetMenuColumns() * (GetItemSize().cx + 2 * GetCellMargin());
    CWnd* anchor = GetParentWnd();
    const CZynRibbonBar* bar = GetOwnerRibbonBar();
    int width = 0;
    CClientDC dc(anchor);
    // The texts are measured with the font they are shown in: the control's in a host window or
    // without a bar, else the ribbon's. The old font goes back before the context is destroyed.
    CFont* before = dc.SelectObject(m_pHostWnd || !bar ? CZynCommonTools::GetWindowFont(anchor) : bar->GetFont());
    for (CZynBaseRibbonElement* element : Each(m_arIcons))
        width = std::max<int>(width, element->GetMediumSize(&dc).cx);
    dc.SelectObject(before);
    // Room for a scroll bar is always kept, so that it does not cover the texts of a long list.
    width += CZynCommonTools::GetSystemMetricsForWindow(anchor, SM_CXVSCROLL);
    CRect client(0, 0, 0, 0);
    if (m_pHostWnd)
        m_pHostWnd->GetClientRect(client);
    // In a control the menu is at least as wide as the control, like the list of a combo box.
    return std::max<int>(width, client.Width());
}

BOOL CZynRibbonPaletteButton::ShowPopupMenu()
{
    if (IsDisabled())
        return FALSE;
    CZynRibbonBar* bar = FindHostRibbonBar();
    CWnd* anchor = GetParentWnd();
    CWnd* owner = GetMenuOwner(bar);
    if (!AfxGetSafeHwnd(anchor) || !AfxGetSafeHwnd(owner))
        return FALSE;
    // Kept as a handle, because the code called below may destroy the window and the CWnd object
    // with it; the pointer could then not even be asked.
    const HWND hwndAnchor = anchor->m_hWnd;
    const WeakRef<CZynRibbonPaletteButton> self(this);
    CZynBaseRibbonElement::ShowPopupMenu(); // the application may fill the gallery now
    if (!IsWindow(hwndAnchor) || !self)
        return FALSE;
    // After the call above, which may have replaced the items; icons made earlier could be out of
    // date.
    CreateIcons();
    if (m_nItemCount == 0 && m_arSubItems.IsEmpty())
        return FALSE;
    // Another gallery of the command may have been used since, so its choice is taken over before
    // the menu shows a selection.
    if (const int last = GetLastSelectedItem(GetMemoryKey()); last >= 0 && last != m_nSelectedItem && m_bSyncSelection)
        SelectItem(last, TRUE, FALSE);

    CZynPopupMenu* active = CZynPopupMenu::GetActiveMenu();
    // Another open menu is closed first, but not the one in which this gallery stands. SendMessage
    // returns when the closing is done, and that may have taken this gallery along, hence the
    // second test below.
    if (AfxGetSafeHwnd(active) && !::IsChild(active->m_hWnd, hwndAnchor) && active != anchor->GetParent())
        active->SendMessage(WM_CLOSE);
    if (!IsWindow(hwndAnchor) || !self)
        return FALSE;

    const BOOL buttonMode = IsButtonMode() || m_pHostWnd;
    CZynBaseRibbonElement* opener = this;
    // On a panel "More" is the part that looks pressed while the menu is open.
    if (!buttonMode && GetLastIcon())
        opener = GetLastIcon();
    const BOOL rightToLeft = CZynCommonTools::IsWindowRTL(anchor);
    CRect rect = m_rect;
    if (m_pHostWnd)
        m_pHostWnd->GetClientRect(rect);
    anchor->ClientToScreen(rect);
    CPoint place(rightToLeft ? rect.right : rect.left, rect.bottom);
    if (buttonMode && IsMenuMode()) {
        // A button inside a menu opens its gallery to the side, like a submenu; in a right-to-left
        // window, to the other side.
        place = CPoint(rightToLeft ? rect.left : rect.right, rect.top);
    } else if (!buttonMode) { // it covers what it shows already
        place.y = rect.top + 3;
        if (HasNoGroups()) {
            const CSize border = Theme().GetRibbonPaletteBorderSize(this);
            place.x += rightToLeft ? -border.cx : border.cx;
            place.y += m_bSimplified || IsMenuAbove() ? -border.cy : border.cy;
        }
    }

    auto* menu = new CZynRibbonPanelMenu(this);
    CZynPopupMenu::KeepAlive keep(menu);
    menu->GetPanelMenuBar().m_bDropDown = TRUE;
    menu->GetPanelMenuBar().m_bAllItemsAreMenu = TRUE;
    int width = GetMenuWidth();
    if (!buttonMode) {           // it covers the gallery, with its arrows if that gives no room for one more column
        constexpr int frame = 6; // of the popup
        // Never narrower than its icons need, and less than one item wider. Icons of 336 and items
        // of 48 allow 336 to 383: a gallery of 380 gives 374, one of 400 would give 394 and is
        // held at 383.
        width = std::clamp<int>(m_rect.Width() - frame, width, width + GetItemSize().cx - 1);
        menu->GetPanelMenuBar().m_nMinHeight = m_rect.Height() - 2 * frame;
    }
    menu->GetPanelMenuBar().m_sizePreferred = CSize(width, 0);
    // Before Create(), so that the opener already knows its menu when the window appears.
    opener->SetDroppedDown(menu);
    return menu->Create(owner, place.x, place.y, nullptr);
}
