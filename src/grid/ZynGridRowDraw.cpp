// A row as the grid's painting and printing ask for it, part by part.

#include <algorithm>

#include "core/ZynSystemInfo.h"
#include "drawing/NoColor.h"
#include "drawing/ReadableColor.h"
#include "drawing/ZynGlyphImages.h"
#include "grid/ZynGridCtrl.h"
#include "theme/ZynVisualManager.h"

// Left of the first item; a group's whole line.
void CZynGridRow::OnFillLeftOffset(CDC* dc, CRect rect, BOOL groupLine)
{
    CZynVisualManager* theme = CZynVisualManager::GetInstance();
    const CZynGridColors& colors = m_pGrid->GetColorTheme();
    const BOOL current = m_pGrid->IsCurrentRow(this);
    // The current row takes the selection's colours only if these have a background; otherwise it
    // looks like any other group.
    const CZynGridColorData& own =
        current && colors.m_GroupSelColors.m_clrBack != NoColor ? colors.m_GroupSelColors : colors.m_GroupColors;
    // Draw returning FALSE means that these colours painted nothing, and the theme fills the area
    // instead.
    if (!own.Draw(dc, rect, FALSE))
        theme->FillGridRowArea(m_pGrid, dc, rect);
    if (!groupLine || !m_bGroup)
        return;
    CRect line(rect.left, rect.bottom - 1, rect.right, rect.bottom);
    // The line grows by a pixel above and below: with a bottom of 20 it goes from 19-20 to 18-21.
    line.InflateRect(0, 1);
    theme->DrawGridGroupRowLine(m_pGrid, dc, line);
}

void CZynGridRow::OnDrawCaption(CDC* dc, CRect rect)
{
    // Only rows without visible cells, and automatic groups, have a caption of their own to draw.
    if (ShowsItems() && !IsAutoGroup()) {
        OnDrawCustom(dc, rect);
        return;
    }
    const CZynGridColors& colors = m_pGrid->GetColorTheme();
    const BOOL selected = IsSelectedOrCurrent();
    // An unselected caption gets no ground here, just its text.
    if (selected) {
        const CZynGridColorData& own =
            m_pGrid->HasGridFocus() ? colors.m_GroupSelColors : colors.m_InactiveGroupSelColors;
        if (!own.Draw(dc, rect, FALSE))
            Theme().FillGridGroupRow(m_pGrid, dc, rect, TRUE);
    }
    const COLORREF textColor =
        m_pGrid->IsDisabledLook() ? SystemInfo().m_clrGrayText : m_pGrid->GetGroupTextColor(selected);
    // Either way oldColor holds the colour from before, so that the last line can restore it even
    // if nothing was set here.
    const COLORREF oldColor = textColor == NoColor ? dc->GetTextColor() : dc->SetTextColor(textColor);
    if (m_pGrid->HasRowCheckBoxes() && HasCheckBox())
        rect.left += m_pGrid->GetRowStateAreaWidth();
    rect.left += m_pGrid->GetScaledTextMarginX();
    const CString name = GetRowName();
    // This comes after the text colour has been set and before the text is drawn, since it may
    // work on the colour in the device context. The disabled look keeps its grey.
    if (!m_pGrid->IsDisabledLook())
        KeepTextReadable(dc, rect);
    dc->DrawText(name, &rect, DT_SINGLELINE | DT_VCENTER | DT_NOPREFIX | DT_END_ELLIPSIS);
    dc->SetTextColor(oldColor);
}

void CZynGridRow::OnDrawExpandBox(CDC* dc, CRect rect)
{
    // Beside cells the selection's ground reaches the box only where whole rows are selected.
    const BOOL cells = ShowsItems() && !IsAutoGroup();
    const BOOL isFilled =
        !cells || (m_pGrid->IsWholeRowSelection() && (m_pGrid->HasGridFocus() || !SystemInfo().IsHighContrastMode()));
    // A row marked as expanded that has no subrows is passed on as not expanded.
    m_pGrid->OnDrawExpandBox({dc, rect, m_bExpanded && !m_subRows.empty(), isFilled && IsSelectedOrCurrent()});
}

void CZynGridRow::OnDrawRowGlyph(CDC* dc, CRect rect)
{
    if (m_pGrid->IsPrinting())
        return;
    // The glyph is a centred square of 9 scaled pixels, made smaller where the area is too narrow
    // or too low for it.
    const int side = std::min({m_pGrid->ScaleByDpi(9), rect.Width(), rect.Height()});
    const CPoint corner((rect.left + rect.right - side) / 2, (rect.top + rect.bottom - side) >> 1);
    rect.SetRect(corner.x, corner.y, corner.x + side, corner.y + side);
    // An image drawn by the grid takes precedence; the triangle is for when there is none.
    if (m_pGrid->OnDrawRowPointerImage(dc, this, rect))
        return;
    // Halves are rounded down before they are doubled, which keeps the tip exactly in the middle.
    // A side of 9 at left 5 and top 5 gives the corners (7, 5), (11, 9) and (7, 13).
    const CPoint triangle[] = {{rect.left + side / 4, rect.top},
                               {rect.left + side / 4 + side / 2, rect.top + side / 2},
                               {rect.left + side / 4, rect.top + side / 2 * 2}};
    const COLORREF color = m_pGrid->GetRowHeaderTextColor();
    CBrush brush(color == NoColor ? m_pGrid->GetTextColor() : color);
    CPen pen(PS_SOLID, 1, color == NoColor ? m_pGrid->GetTextColor() : color);
    CBrush* oldBrush = dc->SelectObject(&brush);
    CPen* oldPen = dc->SelectObject(&pen);
    dc->Polygon(triangle, int(std::size(triangle)));
    // The old pen and brush must be back before the local ones are destroyed, as GDI objects
    // shouldn't be deleted while selected.
    dc->SelectObject(oldPen);
    dc->SelectObject(oldBrush);
}

// --- Items

// The part of the rows that an item may be drawn in: scrolled columns end at the frozen ones.
CRect CZynGridRow::GetItemClip(CZynGridItem& item, const CRect& clipRect) const
{
    CRect clip = clipRect;
    // Without frozen columns or horizontal scrolling no cell can lie under the frozen ones, and a
    // frozen cell may use the whole clip.
    if (m_pGrid->GetFrozenColumnCount() && m_pGrid->GetHScrollPos() &&
        !m_pGrid->m_columns.IsFrozenColumn(item.m_nColumn))
        clip.left = std::max(clip.left, LONG(m_pGrid->GetFrozenAreaRight()));
    return clip;
}

// The cell that the keyboard works with isn't filled as other selected ones are. Between groups and among several
// selected ranges it has no border either.
static const CZynGridItem* FindBareItem(CZynGridCtrl& grid, CZynGridRow* row)
{
    // Null is the usual result: one selected range outside of groups is enough for it. Otherwise
    // the item returned here gets the theme's focus frame in OnDrawItems, provided the grid has
    // the focus, allows editing and isn't printing.
    const BOOL borderShown = !grid.IsGroupActive() && grid.GetSelectionRangeCount() < 2;
    if (borderShown || !grid.IsSelectionBorderShown() || grid.IsTreeLike() || !grid.HasGridFocus() ||
        !grid.IsEditEnabled() || grid.IsPrinting() || !grid.IsCurrentRow(row))
        return nullptr;
    const CZynGridItem* item = grid.GetCurSelItem(grid.IsVirtualMode() ? row : nullptr);
    // A cell being edited is left out, so no frame is drawn for it.
    return item && !item->IsEditing() ? item : nullptr;
}

void CZynGridRow::OnDrawItems(CDC* dc, CRect clipRect)
{
    // Places must be settled first, because the rectangles and the text spill below depend on
    // them. The bold font is also selected before CalcTextSpill, so that text is measured in the
    // font it is drawn in.
    EnsurePlaced();
    const HFONT oldFont = m_bBold ? m_pGrid->SelectBoldFont(dc) : nullptr;
    CalcTextSpill(dc);
    const CZynGridItem* bare = FindBareItem(*m_pGrid, this);
    for (CZynGridItem* item : m_items) {
        // A merged cell reaches beyond this row, so it is handed to the grid rather than drawn
        // with its neighbours.
        if (item->GetMerged()) {
            m_pGrid->QueueMergedItem(item);
            continue;
        }
        const CZynGridItem::Extras& extras = item->GetExtras();
        CRect rect = item->m_rect;
        // A spillLeft of -1 means that the cell isn't drawn at all; positive spill values are
        // edges that replace the cell's own. A cell from 100 to 150 with a spillRight of 230 is
        // drawn from 100 to 230.
        if (rect.IsRectEmpty() || extras.spillLeft == -1)
            continue;
        if (extras.spillRight > 0)
            rect.right = extras.spillRight;
        if (extras.spillLeft > 0)
            rect.left = extras.spillLeft;
        CRect clip = GetItemClip(*item, clipRect);
        // The extra pixels leave room for the borders: 100 to 230 becomes 99 to 231. If nothing of
        // that is inside the clip, the cell is skipped before any drawing.
        CRect drawn(rect.left - 1, rect.top, rect.right + 1, rect.bottom + 1); // with its lines
        if (!clip.IntersectRect(clip, drawn))
            continue;
        // IntersectClipRect can only narrow the clip. Without saving and restoring around each
        // cell, the next one would be cut to this one's area.
        const int saved = dc->SaveDC();
        dc->IntersectClipRect(&clip);
        // Later parts cover earlier ones: value, borders, button and at last the focus frame.
        item->OnDrawValue(dc, rect);
        if (m_pGrid->m_bGridLines && m_pGrid->m_bItemGridLines)
            item->OnDrawBorders(dc, rect);
        if (item->HasButton() && !item->m_rectButton.IsRectEmpty())
            item->OnDrawButton(dc, item->m_rectButton);
        if (item == bare)
            Theme().DrawGridFocusFrame(dc, rect, m_pGrid);
        dc->RestoreDC(saved);
    }
    if (oldFont)
        dc->SelectObject(CFont::FromHandle(oldFont));
}

// --- On paper

void CZynGridRow::PrintText(CDC* dc, CRect rect, const CString& text)
{
    const int margin = m_pGrid->ToPrinterX(m_pGrid->GetScaledTextMarginX());
    rect.DeflateRect(margin, 0);
    // The rectangle is cut to the page here, so the ellipsis appears at the page's edge and a text
    // wholly outside is dropped.
    if (text.IsEmpty() || !rect.IntersectRect(rect, m_pGrid->m_print.pageRect))
        return;
    const COLORREF oldColor = dc->SetTextColor(m_pGrid->m_print.text);
    const HFONT oldFont = m_pGrid->SelectBoldFont(dc);
    dc->DrawText(text, &rect, DT_SINGLELINE | DT_VCENTER | DT_NOPREFIX | DT_END_ELLIPSIS);
    dc->SelectObject(CFont::FromHandle(oldFont));
    dc->SetTextColor(oldColor);
}

void CZynGridRow::OnPrintName(CDC* dc, CRect rect)
{
    if (m_pGrid->HasRowCheckBoxes() && HasCheckBox())
        rect.left += m_pGrid->m_print.checkBoxSize;
    PrintText(dc, rect, GetRowName());
}

void CZynGridRow::OnPrintItems(CDC* dc, CRect rect)
{
    // An automatic group with a single item prints none of its cells here.
    if (IsAutoGroup() && m_items.size() == 1)
        return;
    EnsurePlaced();
    const HFONT oldFont = m_bBold ? m_pGrid->SelectBoldFont(dc) : nullptr;
    CalcTextSpill(dc);
    const CZynGridPrintPage& page = m_pGrid->m_print.page;
    // The page holds display positions, both ends included, and each is turned into its column
    // first, as columns may be shown in another order than they are numbered in.
    for (int position = page.m_nFirstColumn; position <= page.m_nLastColumn; ++position) {
        CZynGridItem* item = GetItem(m_pGrid->m_columns.GetColumnAtPosition(position));
        if (!item || item->m_rect.IsRectEmpty() || item->GetExtras().spillLeft == -1)
            continue;
        if (item->GetMerged()) {
            m_pGrid->QueueMergedItem(item);
            continue;
        }
        CRect itemRect = item->m_rect;
        if (item->GetExtras().spillRight > 0)
            itemRect.right = item->GetExtras().spillRight;
        if (item->GetExtras().spillLeft > 0)
            itemRect.left = item->GetExtras().spillLeft;
        item->OnPrintValue(dc, itemRect);
        item->OnPrintBorders(dc, itemRect);
    }
    CalcTextSpill(dc, TRUE);
    if (oldFont)
        dc->SelectObject(CFont::FromHandle(oldFont));
}

// --- Editors

HBRUSH CZynGridRow::OnCtlColor(CDC* dc, UINT)
{
    const CZynGridColors& colors = m_pGrid->GetColorTheme();
    if (colors.m_clrText != NoColor)
        dc->SetTextColor(colors.m_clrText);
    // The background colour is set along with the brush so that the ground behind the editor's
    // text matches the rest. A group's brush comes first, then the grid's, and at last the first
    // item's own; an empty row has none to offer.
    if (m_bGroup && HBRUSH(m_pGrid->m_brLeftOffset.GetSafeHandle())) {
        dc->SetBkColor(colors.m_GroupColors.m_clrBack);
        return HBRUSH(m_pGrid->m_brLeftOffset.GetSafeHandle());
    }
    if (HBRUSH(m_pGrid->m_brBackground.GetSafeHandle())) {
        dc->SetBkColor(colors.m_clrBackground);
        return HBRUSH(m_pGrid->m_brBackground.GetSafeHandle());
    }
    return m_items.empty() ? nullptr : m_items.front()->GetEditBrush(dc);
}
