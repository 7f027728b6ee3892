// A cell as it is drawn and printed. Derived items replace single steps.

#include <algorithm>
#include <cmath>

#include "core/ZynSystemInfo.h"
#include "core/ZynValueScope.h"
#include "drawing/NoColor.h"
#include "drawing/ReadableColor.h"
#include "drawing/ZynGdiPainter.h"
#include "drawing/ZynGlyphImages.h"
#include "grid/ZynGridCtrl.h"
#include "grid/ZynGridMergedRange.h"
#include "theme/ZynVisualManager.h"

using Painter = CZynGdiPainter;

// Draws a cell on the screen and on paper, and measures it for tips and column widths. On the
// screen OnDrawValue leads: background, colour scale, data bar, images, text and adornment follow
// in that order, and the images, buttons and adornment narrow the rectangle that is left for the
// text. In a merged block, alignment and text flags come from the main item. Drawing also leaves
// results behind, such as m_bTruncated for the tooltip and m_nTextStart for the adornment. The
// button rectangle is kept in m_rectButton, where empty means that no button is shown. This
// constant stands for "no colour given", on which callers fall back to another one.
static constexpr COLORREF None = NoColor;

// --- Where things stand

int CZynGridItem::GetAlign()
{
    // The item's own alignment wins, then that of its column; an item with a negative column takes
    // the grid's default.
    switch (m_dwFlags & HorzAlignMask) {
    case AlignCenter: return HDF_CENTER;
    case AlignRight: return HDF_RIGHT;
    case AlignLeft: return HDF_LEFT;
    default: break;
    }
    CZynGridCtrl* grid = GetGrid();
    if (!grid)
        return HDF_LEFT;
    return m_nColumn >= 0 ? grid->GetColumnsInfo()->GetColumnAlign(m_nColumn) : grid->GetDefaultItemAlign();
}

static UINT GetTextFormat(int align, DWORD flags)
{
    UINT format = DT_NOPREFIX | DT_END_ELLIPSIS;
    const int side = align & HDF_JUSTIFYMASK;
    format |= side == HDF_CENTER ? DT_CENTER : side == HDF_RIGHT ? DT_RIGHT : DT_LEFT;
    // Top needs no flag, since DT_TOP is zero.
    if (!(flags & CZynGridItem::AlignTop))
        format |= flags & CZynGridItem::AlignBottom ? DT_BOTTOM : DT_VCENTER;
    if (!(flags & CZynGridItem::MultiLine))
        format |= DT_SINGLELINE;
    else if (flags & CZynGridItem::WordWrap)
        format |= DT_WORDBREAK;
    return format;
}

BOOL CZynGridItem::CanSpillText()
{
    return !GetMerged() && !(m_dwFlags & MultiLine) && !GetHyperlinkText();
}

void CZynGridItem::OnPosSizeChanged(CRect)
{
    // The button's rectangle is derived from the cell's, so it would stay at the old place if the
    // cell moved without this.
    if (IsButtonAlwaysVisible())
        AdjustButtonRect();
}

void CZynGridItem::Select(BOOL select)
{
    m_bSelected = select != FALSE;
    // Other methods take a filled m_rectButton as a sign that the button is shown, so a cell that
    // loses the selection must empty it, unless its button is always visible.
    if (IsButtonAlwaysVisible() || (select && HasButton() && IsCurrent()))
        AdjustButtonRect();
    else
        m_rectButton.SetRectEmpty();
}

BOOL CZynGridItem::IsSelected() const
{
    // The grid's selection is what counts; the item's own flag is used only while it belongs to no
    // grid.
    CZynGridCtrl* grid = GetGrid();
    return grid ? grid->IsItemSelected(GetID()) : m_bSelected;
}

// --- Value

void CZynGridItem::OnDrawValue(CDC* dc, CRect rect)
{
    CZynGridCtrl* grid = GetGrid();
    if (!grid)
        return;
    // The fill decides the text colour too, since only it knows what ground was painted. None
    // keeps the colour that the device context has.
    const COLORREF textColor = OnFillBackground(dc, rect);
    const COLORREF oldColor = dc->GetTextColor();
    if (textColor != None)
        dc->SetTextColor(textColor);
    if (!m_bEnabled || !m_pRow->IsEnabled() || grid->IsDisabledLook())
        KeepTextReadable(dc, rect, FALSE); // also where it is selected
    // Images, bar and text all stay left of command buttons. Other buttons narrow only the text,
    // further down, so that fills and bars run on beneath them.
    if (!m_rectButton.IsRectEmpty()) {
        AdjustButtonRect();
        if (HasCommandButtons())
            rect.right = std::min(rect.right, m_rectButton.left - 1);
    }
    if (!m_bEditing) {
        // The scale covers the background just painted, so the text colour is fitted to the new
        // ground. OnFillColor hands that ground over in m_clrFilledScale, which is cleared at once
        // so that it can't affect the next cell.
        if (OnFillColor(dc, rect)) {
            dc->SetTextColor(ReadableColor(dc->GetTextColor(), grid->m_clrFilledScale));
            grid->m_clrFilledScale = None;
        }
        OnDrawDataBar(dc, rect);
    }
    // Takes the room of icon and image off the rectangle, so it must run before the text margins
    // are applied.
    OnDrawImage(dc, rect);
    rect.DeflateRect(grid->GetScaledTextMarginX(), grid->GetScaledTextMarginY());
    ++rect.bottom; // the line below the cell belongs to its margin, or letters lose their feet

    CZynGridItem* main = GetMergedMainItem();
    CZynGridItem& shown = main ? *main : *this;
    const int align = shown.GetAlign();
    UINT format = GetTextFormat(align, shown.m_dwFlags);
    // Centered text keeps the full width, so it doesn't jump aside when the button appears.
    if (!m_rectButton.IsRectEmpty() && !(format & DT_CENTER))
        rect.right = std::min(rect.right, m_rectButton.left);
    HFONT oldFont = nullptr;
    if (grid->ShowsAsLink(this))
        oldFont =
            HFONT(::SelectObject(dc->m_hDC, m_pRow->IsBold() ? grid->GetSecondBoldFont() : grid->GetSecondFont()));
    if (format & DT_RIGHT) {
        TEXTMETRIC metrics{};
        dc->GetTextMetrics(&metrics);
        if (metrics.tmItalic) // leans out of its rectangle
            format |= DT_NOCLIP;
    }
    // Must come before the text is drawn, as it narrows the rectangle by the room that the
    // adornment needs.
    MeasureAdornment(dc, rect);
    const CString& label = GetLabel();
    CZynValueScope highlight(grid->m_draw.highlight, m_dwHighlight);
    // An empty label never counts as cut off, so GetValueTooltip gives no tip for it.
    m_bTruncated = !label.IsEmpty() && grid->DrawItemText(dc, &shown, label, rect, format);
    // Needs the width that DrawItemText has just measured. Centered text 40 wide in a rectangle
    // from 10 to 110 starts at (10 + 110 - 40) / 2 = 40. For text at the right, the right edge is
    // kept instead of the start.
    m_nTextStart = format & DT_RIGHT    ? rect.right
                   : format & DT_CENTER ? (rect.left + rect.right - grid->m_draw.lastTextWidth) / 2
                                        : rect.left;
    if (oldFont)
        ::SelectObject(dc->m_hDC, oldFont);
    // Relies on m_nTextStart and the last text width, so it follows the text; it also comes before
    // the old colour returns, since it is drawn in the text's colour.
    if (GetExtras().adornment)
        DrawAdornment(dc, rect, dc->GetTextColor());
    dc->SetTextColor(oldColor);
}

// Between the text and what stands behind it
static int GetAdornmentSpacing(CZynGridCtrl& grid)
{
    return grid.IsPrinting() ? grid.ToPrinterX(grid.GetScaledSpacing()) : grid.GetScaledSpacing();
}

// Room at the right of the text, if enough is left for that.
int CZynGridItem::MeasureAdornment(CDC* dc, CRect& textRect, BOOL printing)
{
    CZynGridItemAdornment* adornment = GetExtras().adornment;
    CZynGridCtrl* grid = GetGrid();
    if (!adornment || !grid || (printing && !adornment->m_bPrint))
        return 0;
    // At least one pixel must remain for the text. With an adornment 16 wide and a spacing of 4, a
    // rectangle of 20 stays as it is and 0 is returned, while one of 21 shrinks to 1.
    const int width = adornment->GetSize(dc).cx + GetAdornmentSpacing(*grid);
    if (textRect.Width() <= width)
        return 0;
    textRect.right -= width;
    return width;
}

void CZynGridItem::DrawAdornment(CDC* dc, CRect rect, COLORREF textColor)
{
    CZynGridCtrl* grid = GetGrid();
    if (!grid)
        return;
    // The caller makes sure that there is an adornment; it isn't tested here.
    Extras& extras = MakeExtras();
    const CSize size = extras.adornment->GetSize(dc);
    // Beside left-aligned text the adornment follows the last letter. Otherwise it follows the
    // right edge, which MeasureAdornment has already moved inwards to make room.
    const BOOL atLeft = (GetAlign() & HDF_JUSTIFYMASK) == HDF_LEFT;
    const int textEnd = atLeft ? m_nTextStart + grid->m_draw.lastTextWidth : int(rect.right);
    const CPoint corner(textEnd + GetAdornmentSpacing(*grid), (rect.top + rect.bottom - size.cy) >> 1);
    extras.adornment->Draw(dc, CRect(corner, size), textColor);
    extras.adornmentEnd = corner.x + size.cx;
}

// The cell up to its lines, which are drawn over it.
COLORREF CZynGridItem::OnFillBackground(CDC* dc, CRect rect)
{
    CZynGridCtrl* grid = GetGrid();
    if (!grid || grid->IsPrinting())
        return None;
    CZynVisualManager* theme = CZynVisualManager::GetInstance();
    const CZynGridColors& colors = grid->GetColorTheme();
    const BOOL grayed = !m_bEnabled || !m_pRow->IsEnabled() || grid->IsDisabledLook();
    // Gray outranks the item's own text colour, so disabled cells look alike whatever colour they
    // were given.
    const COLORREF own = grayed ? SystemInfo().m_clrGrayText : m_clrText;
    const COLORREF plain = own != None ? own : grid->GetTextColor();
    // A colour from the theme is used only if the cell has none of its own and the theme really
    // names one.
    const auto choose = [&](COLORREF color) { return own != None || color == None ? plain : color; };

    rect.left -= m_bLeftShift;
    const BOOL hasColumnLines = grid->m_bGridLines && !grid->m_bItemGridLines;
    // The rectangle ends before the lines at its right and bottom. One pixel is added where no
    // column lines stand there, or a gap would show between neighbouring cells.
    rect.bottom += !(hasColumnLines && GetMerged()); // else the lines are there already
    rect.right += !hasColumnLines;

    if (hasColumnLines && (GetMerged() || IsTextSpilled()))
        grid->OnFillBackground(dc, rect); // over the lines of the columns that it covers

    // From here on the first ground that applies wins: selection, the item's own colour, current
    // or edited cell, highlighted row, even or odd row, and last the theme's plain ground.
    const BOOL selected = grid->IsWholeRowSelection() ? m_pRow->IsSelectedOrCurrent() : IsSelected();
    const BOOL showsSelection = selected && !m_bEditing && ShowsSelection() && m_pRow->IsSelectable() &&
                                grid->m_rectAnimationStart.IsRectEmpty();
    // With whole row selection no single cell is current. Otherwise the cell with the keyboard is
    // left out of the selection fill and gets the ground of an edited cell, which sets it apart
    // from the rest of the selection.
    const BOOL isCurrent = !grid->IsWholeRowSelection() && !grid->IsTreeLike() && grid->HasGridFocus() &&
                           grid->IsEditEnabled() && IsCurrent();
    if (showsSelection && !isCurrent) {
        const COLORREF text = grid->OnFillSelItem(dc, rect, this);
        // OnFillColor will paint the colour scale over the selection afterwards, and light text
        // made for the selection would be hard to read on that.
        if (text != None && GetColorScaleValue() >= 0 && Painter::IsLightColor(text))
            return RGB(0, 0, 0);
        if (own != None && text == None && !grayed) // it was chosen for the cell's ground, which isn't seen now
            return ReadableColor(dc, rect, own);
        return grayed || text == None ? plain : text;
    }
    if (m_clrBack != None) {
        dc->FillSolidRect(&rect, m_clrBack);
        return own != None ? own : ReadableColor(plain, m_clrBack); // a theme's text may be made for the dark
    }
    // A marked sort column skips the even and odd row colours, so that the theme can show the
    // mark.
    const BOOL sorted = grid->m_bMarkSortedColumn && grid->GetColumnsInfo()->GetColumnSortState(m_nColumn) != 0;
    if (isCurrent || m_bEditing) {
        // A background brush of the grid replaces the theme's fill here, and the text then stays
        // in its plain colour.
        if (HBRUSH(grid->m_brBackground.GetSafeHandle()))
            dc->FillRect(&rect, &grid->m_brBackground);
        else
            return choose(theme->FillGridItemSelection(grid, dc, rect, selected, TRUE, sorted));
        return plain;
    }
    const CZynGridColorData& rowColors = grid->IsEvenRow(GetID()) ? colors.m_EvenColors : colors.m_OddColors;
    // Draw answers whether it painted anything. If these colours aren't set, control goes on to
    // the row colours below.
    if (m_pRow->IsSelectedOrCurrent() && !grid->IsCurrentRow(m_pRow) && colors.m_HighlightedRowColors.Draw(dc, rect))
        return choose(colors.m_HighlightedRowColors.m_clrText);
    if (!sorted && rowColors.Draw(dc, rect))
        return choose(rowColors.m_clrText);
    return choose(theme->FillGridItemSelection(grid, dc, rect, FALSE, FALSE, sorted));
}

// The one that the keyboard works with, or a part of the block that it belongs to
BOOL CZynGridItem::IsCurrent()
{
    CZynGridCtrl* grid = GetGrid();
    // In virtual mode the current item is looked up within this item's row, so the row itself has
    // to be tested as well, or each row would find a current cell.
    CZynGridItem* current = grid && m_pRow ? grid->GetCurSelItem(grid->IsVirtualMode() ? m_pRow : nullptr) : nullptr;
    if (!current || (grid->IsVirtualMode() && !grid->IsCurrentRow(m_pRow)))
        return FALSE;
    // Cells of one block share the same merged range, so comparing the two is enough.
    return current == this || (GetMerged() && current->GetMerged() == GetMerged());
}

// --- Conditional formats

BOOL CZynGridItem::GetBackgroundColor(COLORREF& color, BOOL forSelection)
{
    CZynGridCtrl* grid = GetGrid();
    // A negative value means no colour scale, and one above 100 counts as 100.
    const int value = std::min(GetColorScaleValue(), 100);
    if (value < 0 || !grid)
        return FALSE;
    const CZynGridColors& colors = grid->GetColorTheme();
    COLORREF low = colors.m_clrScaleLow, middle = colors.m_clrScaleMiddle, high = colors.m_clrScaleHigh;
    // The theme's colours are used only if both ends are given; one end alone is replaced together
    // with the other. A missing middle is mixed from the two ends below.
    if (low == None || high == None) {
        if (grid->IsVisualManagerStyle()) {
            Theme().GetGridItemDecorColors(grid, low, middle, high);
        } else {
            low = RGB(250, 149, 150);
            middle = RGB(255, 235, 132);
            high = RGB(99, 190, 123);
        }
    }
    if (middle == None)
        middle = Painter::InterpolateColor(low, high, 0.5);
    // The last two arguments add up to 50 on both halves. Value 20 passes 30 for low and 20 for
    // middle, value 80 passes 30 for high and 20 for middle. At 50 the end colour gets 0, so the
    // halves meet in the middle colour.
    color = value < 50 ? Painter::BlendColorsHSV(low, middle, 1, 50 - value, value)
                       : Painter::BlendColorsHSV(high, middle, 1, value - 50, 100 - value);
    if (!grid->IsVisualManagerStyle() && Painter::IsDarkColor(SystemInfo().m_clrWindow))
        color = Painter::DarkerColor(color, 0.5);
    // The scale hides the selection's fill, so a selected cell is told apart by a darker shade.
    if (forSelection && IsSelected())
        color = Painter::DarkerColor(color, 0.1);
    return TRUE;
}

BOOL CZynGridItem::OnFillColor(CDC* dc, CRect rect)
{
    COLORREF color = None;
    if (!GetBackgroundColor(color, TRUE))
        return FALSE;
    dc->FillSolidRect(&rect, color);
    // The grid exists here, since GetBackgroundColor returns FALSE without one.
    GetGrid()->m_clrFilledScale = color;
    return TRUE;
}

void CZynGridItem::OnDrawDataBar(CDC* dc, CRect rect)
{
    CZynGridCtrl* grid = GetGrid();
    const int value = GetDataBarValue();
    if (value < 1 || value > 100 || !grid)
        return;
    rect.DeflateRect(1, 1);
    // Even the smallest value shows a pixel: 1 percent of 60 is 0 in whole numbers and becomes 1,
    // while 50 percent gives 30.
    rect.right = rect.left + std::max(1, rect.Width() * value / 100);
    // The column's own bar colours come first, then the theme's, and a frame drawn by the theme if
    // neither paints.
    const CZynGridColorData* own = grid->GetColumnDataBarColors(m_nColumn);
    if (own && own->Draw(dc, rect))
        return;
    if (!grid->GetColorTheme().m_DataBarColors.Draw(dc, rect))
        Theme().DrawGridItemFrame(grid, dc, rect);
}

int CZynGridItem::OnDrawColumnImage(CDC* dc, CRect& rect)
{
    CZynGridCtrl* grid = GetGrid();
    const int value = GetIconSetValue();
    BOOL reversed = FALSE, atRight = FALSE;
    CZynImageStrip* icons = grid && value >= 0 ? grid->GetColumnIconStrip(m_nColumn, &reversed, &atRight) : nullptr;
    const int count = icons ? icons->GetCount() : 0;
    if (!count)
        return 0;
    // Splits 0 to 100 evenly among the icons. With three, 33 gives 99 / 100 = 0, 34 gives 1, and
    // 100 gives 3, which is clamped to 2. Reversed order turns 0 into 2.
    int icon = std::clamp(value * count / 100, 0, count - 1);
    if (reversed)
        icon = count - 1 - icon;
    const int margin = int(std::ceil(grid->GetScaledImageMargin() * grid->GetScale()));
    CRect iconRect = rect;
    iconRect.DeflateRect(margin, 0);
    grid->DrawStripImage(dc, iconRect, icons, icon, atRight ? CZynImageStrip::AlignFar : CZynImageStrip::AlignNear,
                         CZynImageStrip::AlignCenter, grid->GetScale());
    // Rounded up, so that a scaled icon can't reach into the text.
    const int width = margin + int(std::ceil(icons->GetImageSize(TRUE).cx * grid->GetScale()));
    if (atRight)
        rect.right -= width;
    else
        rect.left += width;
    return width;
}

int CZynGridItem::GetShownImage()
{
    CZynGridCtrl* grid = GetGrid();
    const DWORD asked = GetExtras().imageCallbacks;
    // The selection is looked up only if a selected image exists or is asked for.
    const BOOL selected = GetSelectedImage() >= 0 || (asked & AskSelectedImage) ? IsSelected() : FALSE;
    if (selected && (asked & AskSelectedImage) && grid)
        return grid->OnItemImage(this, TRUE);
    if (selected && GetSelectedImage() >= 0)
        return GetSelectedImage();
    // A callback goes before the stored image, as it does above for selected cells.
    return (asked & AskImage) && grid ? grid->OnItemImage(this, FALSE) : m_nImage;
}

void CZynGridItem::OnDrawImage(CDC* dc, CRect& rect)
{
    CZynGridCtrl* grid = GetGrid();
    if (!grid)
        return;
    // The icon of an icon set comes first, and the cell's image then goes into what is left.
    // Values above 100 show no icon here, negative ones are sorted out in OnDrawColumnImage.
    if (GetIconSetValue() <= 100 && !m_bEditing)
        OnDrawColumnImage(dc, rect);
    const int image = GetShownImage();
    const CSize size = image < 0 ? CSize(0, 0) : grid->GetImageSize();
    const int margin = grid->GetScaledImageMargin();
    // An image that doesn't fit is left out whole, and the rectangle stays as it is, so the text
    // gets the room.
    if (size.cx <= 0 || size.cy <= 0 || rect.Width() < size.cx + margin)
        return;
    CZynGridItem* main = GetMergedMainItem();
    const int align = (main ? main : this)->GetAlign();
    const BOOL atRight = (align & HDF_BITMAP_ON_RIGHT) != 0;
    // Only an image without text is centered; beside a label it would stand on the letters.
    const BOOL centered = !atRight && (align & HDF_JUSTIFYMASK) == HDF_CENTER && GetLabel().IsEmpty();
    CRect imageRect = rect;
    imageRect.DeflateRect(margin, 0);
    if (CImageList* images = grid->GetImageList()) {
        const int x = atRight    ? imageRect.right - size.cx
                      : centered ? (imageRect.left + imageRect.right - size.cx) / 2
                                 : imageRect.left;
        // Overlays count from 1, so 0 and below mean none.
        const int overlay = GetOverlayImage();
        images->Draw(dc, image, CPoint(x, (rect.top + rect.bottom - size.cy + 1) >> 1),
                     overlay > 0 ? INDEXTOOVERLAYMASK(UINT(overlay)) : ILD_NORMAL);
    } else {
        grid->DrawStripImage(dc, imageRect, &grid->GetImages(), image,
                             atRight    ? CZynImageStrip::AlignFar
                             : centered ? CZynImageStrip::AlignCenter
                                        : CZynImageStrip::AlignNear,
                             CZynImageStrip::AlignCenter, grid->GetImageScale());
    }
    if (atRight)
        rect.right -= size.cx + margin;
    else
        rect.left += size.cx + margin;
}

// --- Buttons

BOOL CZynGridItem::HasCommandButtons()
{
    return GetCommandImages(FALSE) != nullptr;
}

BOOL CZynGridItem::HasButton()
{
    // Asks whether the cell has a button at all, not whether it is shown now; that is told by
    // m_rectButton.
    return HasCommandButtons() || (m_dwFlags & (OptionsList | BrowseButton)) != 0;
}

static int GetCommandWidth(CZynGridCtrl& grid, const CZynImageStrip& images)
{
    // The half rounds to the nearest pixel: an image of 17 with margins of 2 at a scale of 1.5
    // gives 31.5 and so 32. Drawing and hit testing both use this width and so agree.
    return int((images.GetImageSize(TRUE).cx + 2 * grid.GetScaledImageMargin()) * grid.GetScale() + 0.5);
}

int CZynGridItem::GetButtonWidth(CZynGridCtrl* grid)
{
    if (!grid)
        return 0;
    CZynImageStrip* images = GetCommandImages(FALSE);
    return images ? images->GetCount() * GetCommandWidth(*grid, *images) : grid->GetButtonWidth();
}

void CZynGridItem::AdjustButtonRect()
{
    CZynGridCtrl* grid = GetGrid();
    // Emptied first, so that each early return below leaves the cell without a button.
    m_rectButton.SetRectEmpty();
    if (!grid || !grid->IsEditEnabled())
        return;
    const CRect rect = GetMerged() ? GetMergedCellsRect() : m_rect;
    if (rect.IsRectEmpty())
        return;
    m_rectButton = rect;
    // In a narrow cell the button is cut at the cell's left edge and doesn't reach into its
    // neighbour.
    m_rectButton.left = std::max(rect.left, rect.right - GetButtonWidth(grid) + 3);
}

void CZynGridItem::HighlightCommandButton(CPoint point)
{
    CZynGridCtrl* grid = GetGrid();
    const int button = GetCommandButtonAt(point);
    // Mouse moves over the same button end here without a redraw. A point outside all buttons
    // gives -1, which takes the highlight away.
    if (!grid || button == GetExtras().hotCommandButton)
        return;
    MakeExtras().hotCommandButton = button;
    grid->RedrawWindow(&m_rectButton, nullptr, RDW_INVALIDATE | RDW_ERASE | RDW_UPDATENOW);
}

void CZynGridItem::ResetCommandButtonHighlight()
{
    if (GetExtras().hotCommandButton < 0)
        return;
    MakeExtras().hotCommandButton = -1;
    Redraw();
}

int CZynGridItem::GetCommandButtonAt(CPoint point)
{
    CZynGridCtrl* grid = GetGrid();
    CZynImageStrip* images = GetCommandImages(FALSE);
    if (!grid || !images || !m_rectButton.PtInRect(point))
        return -1;
    // Counted from the right, as the buttons are laid out from there. With three buttons of 20 and
    // a right edge of 100, x = 99 gives 0 and so button 2, x = 79 gives 20 / 20 = 1 and so button
    // 1.
    const int fromRight = (m_rectButton.right - 1 - point.x) / std::max(1, GetCommandWidth(*grid, *images));
    return std::max(images->GetCount() - 1 - fromRight, -1);
}

void CZynGridItem::DrawCommandButtons(CDC* dc, CRect rect)
{
    CZynGridCtrl* grid = GetGrid();
    CZynImageStrip* images = GetCommandImages(FALSE);
    CZynImageStrip* hotImages = GetCommandImages(TRUE);
    // Both pointers are used untested: OnDrawButton calls this only with a grid and command
    // images.
    const int width = GetCommandWidth(*grid, *images);
    // Each button cuts its width off the right of what remains, so the last image stands at the
    // right edge.
    for (int button = images->GetCount() - 1; button >= 0; --button) {
        CRect cell = rect;
        cell.left = rect.right - width;
        rect.right = cell.left;
        CZynImageStrip* strip = hotImages && button == GetExtras().hotCommandButton ? hotImages : images;
        const CSize size = strip->GetImageSize(TRUE);
        // The smallest of the three factors keeps the proportions, fits the button and never
        // enlarges the image beyond the grid's scale.
        const double scale =
            std::min({double(cell.Width()) / size.cx, double(cell.Height()) / size.cy, grid->GetScale()});
        const CSize drawn(int(size.cx * scale), int(size.cy * scale));
        const CPoint corner((cell.left + cell.right - drawn.cx) / 2, (cell.top + cell.bottom - drawn.cy) >> 1);
        strip->DrawEx(dc, CRect(corner, drawn), button, CZynImageStrip::AlignStretch, CZynImageStrip::AlignStretch,
                      CRect(0, 0, 0, 0), m_bEnabled ? 255 : 127);
    }
}

void CZynGridItem::OnDrawButton(CDC* dc, CRect rect)
{
    CZynGridCtrl* grid = GetGrid();
    if (!grid || rect.IsRectEmpty())
        return;
    if (HasCommandButtons()) {
        DrawCommandButtons(dc, rect);
        return;
    }
    CZynVisualManager* theme = CZynVisualManager::GetInstance();
    const CZynSystemInfo& info = SystemInfo();
    const BOOL themed = grid->IsVisualManagerStyle();
    const BOOL hot = grid->m_mouse.hotButton == this;
    // An item with both flags gets the drop button, not the dots.
    if (m_dwFlags & OptionsList) {
        if (themed) {
            theme->DrawComboDropButton(dc, rect, !m_bEnabled, m_bButtonPressed, hot, nullptr);
            return;
        }
        // Plain drawing follows only if the system's themed look isn't available for the button.
        if (theme->DrawThemedDropButton(dc, rect, !m_bEnabled, m_bButtonPressed, hot))
            return;
        dc->FillSolidRect(&rect, info.m_clrBtnFace);
        CZynGlyphImages::DrawCentered(dc, theme->GetDropArrowGlyph(FALSE), rect,
                                      m_bEnabled ? CZynGlyphImages::Base : CZynGlyphImages::Gray);
        dc->Draw3dRect(&rect, info.m_clrBtnHilite, info.m_clrBtnDkShadow);
        rect.DeflateRect(1, 1);
        dc->Draw3dRect(&rect, info.m_clrBtnLight, info.m_clrBtnShadow);
        return;
    }
    dc->FillSolidRect(&rect, themed ? info.m_clrBarFace : info.m_clrBtnFace);
    const COLORREF oldColor = dc->SetTextColor(!m_bEnabled ? info.m_clrGrayText
                                               : themed    ? info.m_clrBarText
                                                           : info.m_clrBtnText);
    dc->DrawText(u"...", &rect, DT_CENTER | DT_VCENTER | DT_SINGLELINE);
    dc->SetTextColor(oldColor);
    const COLORREF line = themed ? info.m_clrBarShadow : info.m_clrBtnShadow;
    dc->Draw3dRect(&rect, line, line);
}

// --- Lines

void CZynGridItem::GetBorders(CRect& sides)
{
    // These are flags for the four sides, not distances. Right and bottom are enough, since the
    // other two lines come from the nebouring cells.
    sides.SetRect(0, 0, 1, 1);
}

BOOL CZynGridItem::GetBorderFlags(CRect& sides)
{
    sides.SetRectEmpty();
    CZynGridCtrl* grid = GetGrid();
    // Lines are drawn cell by cell only in this mode; FALSE tells OnDrawBorders to draw none.
    if (!grid || !grid->m_bGridLines || !grid->m_bItemGridLines)
        return FALSE;
    GetBorders(sides);
    return TRUE;
}

void CZynGridItem::OnDrawBorders(CDC* dc, CRect rect)
{
    CZynGridCtrl* grid = GetGrid();
    CRect sides(0, 0, 0, 0);
    if (!grid || !grid->m_hWnd || !GetBorderFlags(sides))
        return;
    const int left = rect.left - m_bLeftShift;
    // LineTo leaves out its end point, so the callers add 1 to reach the corner. The old pen goes
    // back after each line, as the grid's pens mustn't stay selected.
    const auto line = [dc](CPen& pen, int fromX, int fromY, int toX, int toY) {
        CPen* oldPen = dc->SelectObject(&pen);
        dc->MoveTo(fromX, fromY);
        dc->LineTo(toX, toY);
        dc->SelectObject(oldPen);
    };
    if (sides.right)
        line(grid->m_penVertLine, rect.right, rect.top, rect.right, rect.bottom + 1);
    if (sides.left)
        line(grid->m_penVertLine, left, rect.top, left, rect.bottom + 1);
    if (sides.top)
        line(grid->m_penHorzLine, left, rect.top, rect.right + 1, rect.top);
    if (sides.bottom)
        line(grid->m_penHorzLine, left, rect.bottom, rect.right + 1, rect.bottom);
}

// --- On paper

void CZynGridItem::OnPrintValue(CDC* dc, CRect rect)
{
    CZynGridCtrl* grid = GetGrid();
    if (!grid || !grid->IsPrinting())
        return;
    // Serves twice: an empty result skips cells that aren't on this page, and otherwise it is
    // handed on with the text as the part on the page.
    CRect seen;
    if (!seen.IntersectRect(rect, grid->m_print.pageRect))
        return;
    rect.DeflateRect(grid->ToPrinterX(grid->GetScaledTextMarginX()), 0);
    const COLORREF oldColor = dc->SetTextColor(grid->m_print.text);
    CZynGridItem* main = GetMergedMainItem();
    CZynGridItem& shown = main ? *main : *this;
    // Narrows the rectangle before the text is printed. Its answer also decides whether the
    // adornment is printed, as it is 0 for one that isn't meant for paper or doesn't fit.
    const BOOL hasAdornment = MeasureAdornment(dc, rect, TRUE) > 0;
    grid->DoDrawText(dc, GetLabel(), rect, GetTextFormat(shown.GetAlign(), shown.m_dwFlags), &seen);
    m_nTextStart = rect.left; // on the paper
    if (hasAdornment)
        DrawAdornment(dc, rect, grid->m_print.text);
    dc->SetTextColor(oldColor);
}

void CZynGridItem::OnPrintBorders(CDC* dc, CRect rect)
{
    CZynGridCtrl* grid = GetGrid();
    if (!grid || !grid->IsPrinting() || !grid->m_bGridLines)
        return;
    // IntersectRect and the comparisons below need left before right and top before bottom.
    rect.NormalizeRect();
    const CRect& page = grid->m_print.pageRect;
    CRect part;
    if (!part.IntersectRect(rect, page))
        return;
    const auto line = [dc](int fromX, int fromY, int toX, int toY) {
        dc->MoveTo(fromX, fromY);
        dc->LineTo(toX, toY);
    };
    // An edge is drawn only where it lies on this page. A cell that starts on the page before has
    // no line at the top here, so it looks continued rather than closed.
    if (rect.top >= page.top)
        line(part.left, rect.top, part.right, rect.top);
    if (rect.bottom <= page.bottom)
        line(part.left, rect.bottom, part.right, rect.bottom);
    if (rect.left >= page.left)
        line(rect.left, part.top, rect.left, part.bottom);
    if (rect.right <= page.right)
        line(rect.right, part.top, rect.right, part.bottom);
}

// --- Texts that are measured, tips

int CZynGridItem::GetImageRoom()
{
    CZynGridCtrl* grid = GetGrid();
    return grid && GetShownImage() >= 0 && grid->GetImageSize().cx > 0
               ? int(grid->GetImageSize().cx) + grid->GetScaledImageMargin()
               : 0;
}

BOOL CZynGridItem::CalcTextSize(CDC* dc, CRect& rect, BOOL rightOnly)
{
    CZynGridCtrl* grid = GetGrid();
    CZynGridItem* main = GetMergedMainItem();
    CZynGridItem& shown = main ? *main : *this;
    // Only single-line text at the left is measured. On FALSE the caller's rectangle is unchanged.
    if (!grid || (shown.GetAlign() & HDF_JUSTIFYMASK) != HDF_LEFT || (shown.m_dwFlags & MultiLine))
        return FALSE;
    CString text = GetLabel();
    if (grid->m_bTrimText)
        text.TrimLeft();
    // A line break counts as a blank, as the text is measured in a single line.
    text.Replace('\n', ' ');
    CRect textRect = rect;
    textRect.left += GetImageRoom();
    textRect.DeflateRect(grid->GetScaledTextMarginX(), grid->GetScaledTextMarginY());
    const int width = dc->GetTextExtent(text).cx;
    // The text's width, but no more than the cell offers; if nothing is left, there is nothing to
    // show.
    textRect.right = std::min(textRect.right, textRect.left + LONG(width));
    if (textRect.IsRectEmpty())
        return FALSE;
    // Here only the right edge moves in to the end of the text, and the other three sides stay
    // those of the cell. Otherwise the result is a box close around the text.
    if (rightOnly) {
        rect.right = std::min(rect.right, textRect.right + grid->GetScaledTextMarginY());
        return TRUE;
    }
    rect = textRect;
    rect.InflateRect(grid->ScaleByDpi(2), grid->GetScaledTextMarginY());
    return TRUE;
}

int CZynGridItem::GetContentWidth(CDC* dc)
{
    CZynGridCtrl* grid = GetGrid();
    if (!grid)
        return 0;
    // Adds up what OnDrawValue takes off the cell: both text margins, the image and the button if
    // there is one. The button counts even while it is hidden, so the text still fits when it
    // appears.
    return int(dc->GetTextExtent(GetLabel()).cx) + 2 * grid->GetScaledTextMarginX() + 1 + GetImageRoom() +
           (HasButton() ? GetButtonWidth(grid) : 0);
}

CString CZynGridItem::GetValueTooltip()
{
    // Depends on the last drawing, which noted whether the label was cut off.
    return m_bTruncated ? FormatItem() : CString();
}

CRect CZynGridItem::GetTooltipRect()
{
    CRect rect = GetMerged() ? GetMergedCellsRect() : GetRect();
    // Starts behind the image, where the text begins, but never beyond the cell's right edge.
    rect.left = std::min(rect.right, rect.left + LONG(GetImageRoom()));
    return rect;
}
