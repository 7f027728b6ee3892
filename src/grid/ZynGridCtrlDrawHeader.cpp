// Everything around the rows: column header, row header, select-all box, group-by box, filter bar.

#include <algorithm>
#include <cmath>

#include "core/TranslatedText.h"
#include "core/ZynCommonTools.h"
#include "core/ZynSystemInfo.h"
#include "drawing/NoColor.h"
#include "drawing/ReadableColor.h"
#include "drawing/ZynGlyphImages.h"
#include "grid/ZynGridCtrl.h"
#include "grid/ZynGridFilterBar.h"
#include "resources/grid/Ids.h"
#include "theme/ZynVisualManager.h"

// Paints the strips around the rows: column headers, row headers, the box that selects everything,
// the group-by box and the filter bar. A row header or select-all cell is described by a
// CZynGridHeaderPart, filled by OnFillHeaderPart and then given its lines by OnDrawHeaderPart; a
// column header gets both from OnDrawHeaderPart. Colours set in m_colors are tried first, and the
// theme steps in where a Draw call reports that it painted nothing. Painters that narrow the clip
// region save the DC before and restore it at the end, since a clip can only shrink.
static constexpr COLORREF None = NoColor;

// --- Columns

void CZynGridCtrl::OnDrawHeader(CDC* dc)
{
    const CRect& header = m_areas.header;
    if (header.IsRectEmpty())
        return;
    const int saved = dc->SaveDC();
    dc->IntersectClipRect(&header);
    SelectGridFont(dc);
    OnFillHeaderBackground(dc, header);
    // Zero means no limit. Only when the grid is scrolled sideways can other columns slide under
    // the frozen ones, so only then is the frozen edge needed.
    const int frozenRight = m_scroll.horzPos ? GetFrozenAreaRight() : 0;
    const auto draw = [&](int column) {
        CRect rect(0, 0, 0, 0);
        m_columns.GetColumnRect(column, rect);
        CRect seen;
        if (rect.IsRectEmpty() || !seen.IntersectRect(rect, header))
            return;
        // Saved for each column, because IntersectClipRect only narrows: the limit set for a
        // scrolling column would otherwise still cut a frozen one drawn later.
        const int beforeColumn = dc->SaveDC();
        if (frozenRight && !m_columns.IsFrozenColumn(column))
            dc->IntersectClipRect(frozenRight, header.top, header.right, header.bottom);
        if (column < m_columns.GetColumnCount())
            OnDrawHeaderItem(dc, rect, column);
        else
            OnDrawHeaderItemBorder(dc, rect, column);
        dc->RestoreDC(beforeColumn);
    };
    draw(m_columns.GetColumnCount()); // what is left behind the last one
    for (int position = 0; position < m_columns.GetColumnCount(TRUE); ++position)
        draw(m_columns.GetColumnAtPosition(position));
    dc->RestoreDC(saved);
}

void CZynGridCtrl::OnFillHeaderBackground(CDC* dc, CRect rect)
{
    if (!m_colors.m_HeaderColors.Draw(dc, rect, FALSE))
        Theme().FillGridHeaderBackground(this, dc, rect);
}

// Describes one column header, or the space behind the last one, and hands it to OnDrawHeaderPart.
// An index from the column count upwards becomes -1, and the tests for state and selection are
// skipped for it.
void CZynGridCtrl::OnDrawHeaderItemBorder(CDC* dc, CRect rect, int column)
{
    CZynGridHeaderPart part;
    part.m_rect = rect;
    part.m_nColumn = column < m_columns.GetColumnCount() ? column : -1;
    if (part.m_nColumn >= 0) {
        // A click still pending on this header shows it pressed; once a column is being dragged
        // (m_columnDrag.column is 0 or more) the pressed look goes. Pressed wins over highlighted.
        const BOOL isPressed = m_mouse.pendingHeader && m_mouse.pressedColumn == column && m_columnDrag.column < 0;
        part.m_nState = isPressed                                  ? CZynGridHeaderPart::Pressed
                        : m_columns.GetHighlightColumn() == column ? CZynGridHeaderPart::Highlighted
                                                                   : CZynGridHeaderPart::Normal;
        part.m_bSelected = m_bHighlightSelHeaders && !m_bWholeRowSelection && IsColumnSelected(column);
    }
    GetHeaderPartMargins(part.m_rectOuter, part.m_rectInner, part);
    OnDrawHeaderPart(dc, part);
}

// Adds the lines, and for column headers the fill too. Row headers and the select-all box must
// have been through OnFillHeaderPart before, because only their edges are painted here.
void CZynGridCtrl::OnDrawHeaderPart(CDC* dc, const CZynGridHeaderPart& part)
{
    using Part = CZynGridHeaderPart;
    const BOOL pressed = part.m_nState == Part::Pressed;
    if (part.m_nKind != Part::ColumnHeader) {
        if (m_colors.m_clrHorzLine != None) // like the cells, but for the edge towards them
            DrawRowHeaderLines(dc, part);
        else if (part.m_nKind == Part::RowHeader)
            Theme().DrawGridRowHeaderBorder(this, dc, part.m_rect, pressed);
        else
            Theme().DrawGridSelectAllBorder(this, dc, part.m_rect, pressed);
        return;
    }
    // Nothing but the fill comes from the colours; the theme draws the lines around it.
    const CZynGridColorData* choices[] = {part.m_bSelected ? &m_colors.m_HeaderSelColors : nullptr,
                                          pressed ? &m_colors.m_PressedHeaderColors : nullptr,
                                          part.m_nState == Part::Highlighted ? &m_colors.m_HotHeaderColors : nullptr};
    // The choices are tried in order: selected, pressed, highlighted. The first that paints stops
    // the rest, so a selected header under the mouse shows the highlight colours only if
    // m_HeaderSelColors painted nothing.
    BOOL filled = FALSE;
    for (const CZynGridColorData* colors : choices)
        filled = filled || (colors && colors->Draw(dc, part.m_rect, FALSE));
    if (part.m_bSelected && !filled)
        Theme().FillGridSelectedHeader(this, dc, part.m_rect);
    Theme().DrawGridHeaderItemBorder(this, dc, part.m_rect, pressed && !filled);
}

// Draws the bottom and the right edge by hand. LineTo leaves out its end point, so for a rect of
// 0, 0, 20, 10 the lines cover x 0 to 19 at y 9, and y 0 to 9 at x 19.
void CZynGridCtrl::DrawRowHeaderLines(CDC* dc, const CZynGridHeaderPart& part)
{
    CPen pen(PS_SOLID, 1, Theme().GetGridLineStyleColor(this));
    const CRect& rect = part.m_rect;
    CPen* oldPen = dc->SelectObject(part.m_nKind == CZynGridHeaderPart::RowHeader ? &m_penHorzLine : &pen);
    dc->MoveTo(rect.left, rect.bottom - 1);
    dc->LineTo(rect.right, rect.bottom - 1);
    dc->SelectObject(&pen);
    dc->MoveTo(rect.right - 1, rect.top);
    dc->LineTo(rect.right - 1, rect.bottom);
    dc->SelectObject(oldPen);
}

// The rects hold four margins, not positions. The range test relies on the order of the kinds,
// from ColumnHeader up to SelectAllBox; a kind outside it gets no margins.
void CZynGridCtrl::GetHeaderPartMargins(CRect& outer, CRect& inner, const CZynGridHeaderPart& part)
{
    const BOOL known =
        part.m_nKind >= CZynGridHeaderPart::ColumnHeader && part.m_nKind <= CZynGridHeaderPart::SelectAllBox;
    outer = known ? CRect(1, 1, 1, 0) : CRect(0, 0, 0, 0);
    inner = known ? CRect(0, 0, 0, 1) : CRect(0, 0, 0, 0);
}

// Goes down a chain until one step yields a colour: selected, highlighted, normal, theme, system.
// A selected and highlighted column whose m_HeaderSelColors has no text colour thus takes that of
// m_HotHeaderColors. In the group-by box the first three are skipped. A disabled look overrides
// whatever was found.
COLORREF CZynGridCtrl::GetHeaderTextColor(BOOL selected, BOOL inGroupBox, int column)
{
    const BOOL hot = column >= 0 && column == m_columns.GetHighlightColumn();
    const auto set = [&](const CZynGridColorData& colors) { return colors.m_clrText; };
    COLORREF color = None;
    if (!inGroupBox) {
        if (selected)
            color = set(m_colors.m_HeaderSelColors);
        if (color == None && hot)
            color = set(m_colors.m_HotHeaderColors);
        if (color == None)
            color = set(m_colors.m_HeaderColors);
    }
    if (color == None)
        color = Theme().GetGridHeaderItemColor(this, selected, inGroupBox);
    if (color == None)
        color = m_bVisualManagerStyle ? SystemInfo().m_clrBarText : SystemInfo().m_clrBtnText;
    return IsDisabledLook() ? SystemInfo().m_clrGrayText : color;
}

void CZynGridCtrl::OnDrawSortArrow(CDC* dc, CRect rect, BOOL ascending)
{
    Theme().DrawGridSortArrow(dc, rect, ascending, this);
}

void CZynGridCtrl::OnDrawHeaderItem(CDC* dc, CRect rect, int column)
{
    m_columns.DrawColumn(dc, column, rect, ScaleByDpi(2) + GetScaledTextMarginX(), ScaleByDpi(5));
}

// --- Row header

void CZynGridCtrl::OnFillRowHeaderArea(CDC* dc, CRect rect)
{
    OnFillBackground(dc, rect);
}

void CZynGridCtrl::OnDrawRowHeaderItem(CDC* dc, CZynGridRow* row)
{
    if (m_areas.rowHeader.IsRectEmpty() || !row->IsSelectable())
        return;
    const CRect rowRect = row->GetRect();
    CZynGridHeaderPart part;
    part.m_nKind = CZynGridHeaderPart::RowHeader;
    part.m_nState = IsHotRow(row) ? CZynGridHeaderPart::Highlighted : CZynGridHeaderPart::Normal;
    part.m_bSelected = m_bHighlightSelHeaders && IsRowSelected(row->GetIndex());
    part.m_pRow = row;
    part.m_rect.SetRect(m_areas.rowHeader.left, rowRect.top, m_areas.rowHeader.right, rowRect.bottom);
    // A row may reach above or below the visible area, so its cell is clipped to it. Once
    // scrolled, rows after the frozen ones are also kept below the frozen block, or they would
    // paint over it.
    CRect clip(part.m_rect.left, m_areas.rows.top, part.m_rect.right, m_areas.rows.bottom);
    if (!m_areas.frozenRows.IsRectEmpty() && m_scroll.vertPos && row->GetIndex() >= m_nFrozenRows)
        clip.top = m_areas.frozenRows.bottom;
    const int saved = dc->SaveDC();
    dc->IntersectClipRect(&clip);
    GetHeaderPartMargins(part.m_rectOuter, part.m_rectInner, part);
    OnFillHeaderPart(dc, part);
    OnDrawHeaderPart(dc, part);
    // Text takes precedence: with m_bRowHeaderText set, the current row gets no glyph from here.
    if (m_bRowHeaderText)
        OnDrawRowHeaderText(dc, part.m_rect, row, part.m_bSelected);
    else if (m_bCurrentRowPointer && IsCurrentRow(row))
        row->OnDrawRowGlyph(dc, part.m_rect);
    dc->RestoreDC(saved);
}

// A selected row header tries m_OffsetColors, then m_HeaderSelColors, and skips the plain header
// colours; an unselected one tries the hot colours if highlighted, then m_HeaderColors. If none
// paints, the theme does, and there highlighted cells get the same fill as selected ones.
void CZynGridCtrl::OnFillHeaderPart(CDC* dc, const CZynGridHeaderPart& part)
{
    if (part.m_nKind == CZynGridHeaderPart::SelectAllBox) {
        if (!m_colors.m_HeaderColors.Draw(dc, part.m_rect, FALSE))
            Theme().FillGridSelectAllBox(this, dc, part.m_rect, part.m_nState == CZynGridHeaderPart::Pressed);
        return;
    }
    if (part.m_bSelected && (m_colors.m_OffsetColors.Draw(dc, part.m_rect, FALSE) ||
                             m_colors.m_HeaderSelColors.Draw(dc, part.m_rect, FALSE)))
        return;
    const BOOL hot = part.m_nState == CZynGridHeaderPart::Highlighted;
    if (!part.m_bSelected && ((hot && m_colors.m_HotHeaderColors.Draw(dc, part.m_rect, FALSE)) ||
                              m_colors.m_HeaderColors.Draw(dc, part.m_rect, FALSE)))
        return;
    if (part.m_bSelected || hot)
        Theme().FillGridSelectedHeader(this, dc, part.m_rect, FALSE);
    else
        Theme().FillGridRowHeader(this, dc, part.m_rect);
}

// Returns FALSE when no glyph is set and nothing was drawn. The background is not painted here;
// its colour only picks the glyph variant that goes with it.
BOOL CZynGridCtrl::OnDrawRowPointerImage(CDC* dc, CZynGridRow*, CRect rect)
{
    if (m_nCurrentRowGlyph < 0)
        return FALSE;
    const COLORREF back = m_bRowHeader ? m_colors.m_HeaderColors.m_clrBack : m_colors.m_clrBackground;
    CZynGlyphImages::DrawCentered(dc, m_nCurrentRowGlyph, rect,
                                  CZynGlyphImages::VariantForBackground(back == None ? GetBackgroundColor() : back));
    return TRUE;
}

CString CZynGridCtrl::GetRowHeaderText(int rowIndex)
{
    CString text;
    if (rowIndex >= 0)
        text.Format(u"%d", rowIndex + 1);
    return text;
}

void CZynGridCtrl::OnDrawRowHeaderText(CDC* dc, CRect rect, CZynGridRow* row, BOOL selected)
{
    const COLORREF color = GetHeaderTextColor(selected, FALSE, -1);
    const COLORREF oldColor = dc->SetTextColor(color);
    UINT format = DT_CENTER | DT_SINGLELINE | DT_NOPREFIX | DT_END_ELLIPSIS;
    rect.DeflateRect(GetScaledTextMarginX(), 0);
    if (row->GetLines() > 1)
        rect.DeflateRect(0, GetScaledTextMarginY());
    else
        format |= DT_VCENTER;
    dc->DrawText(GetRowHeaderText(row->GetIndex()), &rect, format);
    dc->SetTextColor(oldColor);
}

void CZynGridCtrl::OnDrawSelectAllBox(CDC* dc)
{
    if (m_areas.selectAll.IsRectEmpty())
        return;
    CZynGridHeaderPart part;
    part.m_nKind = CZynGridHeaderPart::SelectAllBox;
    part.m_rect = m_areas.selectAll;
    part.m_bSelected = IsWholeGridSelected();
    GetHeaderPartMargins(part.m_rectOuter, part.m_rectInner, part);
    OnFillHeaderPart(dc, part);
    OnDrawHeaderPart(dc, part);
    if (!m_bSelectAllMarker)
        return;
    CRect rect = part.m_rect;
    rect.DeflateRect(ScaleByDpi(5), ScaleByDpi(5));
    // The mark is a square in the lower right corner, as large as the smallest of the three
    // allows. If ScaleByDpi(5) gives 5, a box of 0, 0, 30, 20 shrinks to 5, 5, 25, 15; with a
    // button width of 15 or more the side is 10 and the mark runs from x 15 to 25.
    const int side = std::min({rect.Width(), rect.Height(), m_nButtonWidth - ScaleByDpi(5)});
    if (side <= 0)
        return;
    rect.left = rect.right - side;
    rect.top = rect.bottom - side;
    Theme().DrawGridSelectAllMark(this, dc, rect, part.m_bSelected);
}

// --- Group-by box

void CZynGridCtrl::OnDrawGroupByBox(CDC* dc, CRect rect)
{
    if (!m_bGroupByBox)
        return;
    const int saved = dc->SaveDC();
    dc->IntersectClipRect(&rect);
    SelectGridFont(dc);
    const COLORREF areaText = Theme().FillGridGroupByArea(dc, rect);
    if (!m_columns.GetGroupColumnCount()) {
        const CString hint = LoadTranslatedText(IDS_GRID_GROUP_BY);
        const int margin = ScaleByDpi(3);
        rect.DeflateRect(ScaleByDpi(5), ScaleByDpi(5));
        // The hint's box hugs its text but stays inside the area: a text 100 wide and 14 high with
        // a margin of 3 gives 106 by 20. It is measured in the grid font, so SelectGridFont has to
        // come first.
        rect.bottom = std::min(rect.bottom, rect.top + dc->GetTextExtent(hint).cy + 2 * margin);
        rect.right = std::min(rect.right, rect.left + dc->GetTextExtent(hint).cx + 2 * margin);
        const COLORREF text = Theme().FillGridGroupByItem(dc, rect);
        dc->SetTextColor(ReadableColor(dc, rect, text == None ? areaText : text));
        rect.DeflateRect(margin, 0);
        dc->DrawText(hint, &rect, DT_SINGLELINE | DT_VCENTER | DT_NOPREFIX | DT_END_ELLIPSIS);
        dc->RestoreDC(saved);
        return;
    }
    CPen pen(PS_SOLID, 1, Theme().GetGridGroupByTextColor());
    CRect previous(0, 0, 0, 0);
    for (int position = 0; position < m_columns.GetGroupColumnCount(); ++position) {
        CRect box(0, 0, 0, 0);
        const int column = GetGroupByItemRect(position, box, dc);
        if (column < 0)
            break;
        if (position > 0) { // from the box above down and over to this one
            CPen* oldPen = dc->SelectObject(&pen);
            // With scaled distances of 5 and 4, a box ending at 85, 25 and one starting at x 90
            // are joined by a line from 80, 25 down to 80, 29 and across to x 90.
            const int x = previous.right - ScaleByDpi(5);
            const int y = previous.bottom + ScaleByDpi(4);
            dc->MoveTo(x, previous.bottom);
            dc->LineTo(x, y);
            dc->LineTo(box.left, y);
            dc->SelectObject(oldPen);
        }
        m_columns.DrawColumn(dc, column, box, ScaleByDpi(2) + GetScaledTextMarginX(), ScaleByDpi(5), FALSE, FALSE,
                             TRUE);
        previous = box;
    }
    dc->RestoreDC(saved);
}

// --- Filter bar

void CZynGridCtrl::OnDrawFilterBar(CDC* dc)
{
    CRect bar = m_areas.filterBar;
    const int saved = dc->SaveDC();
    dc->IntersectClipRect(&bar);
    if (!m_areas.rowHeader.IsRectEmpty()) {
        CZynGridHeaderPart part;
        part.m_nKind = CZynGridHeaderPart::RowHeader;
        part.m_rect.SetRect(m_areas.rowHeader.left, bar.top, m_areas.rowHeader.right, bar.bottom);
        OnFillHeaderPart(dc, part);
        OnDrawHeaderPart(dc, part);
        if (m_bFilterIcon)
            CZynCommonTools::DrawSearchIcon(dc, part.m_rect.left, part.m_rect.top, part.m_rect.right,
                                            part.m_rect.bottom, IsWindowEnabled(), this, TRUE, m_bVisualManagerStyle);
        bar.left = m_areas.rowHeader.right;
    }
    // Either colour may be None: the grid's own background and m_penHorzLine then take over.
    const COLORREF back = m_pFilterOptions->m_colors[0];
    const COLORREF line = m_pFilterOptions->m_colors[2];
    if (back == None)
        OnFillBackground(dc, bar);
    else
        dc->FillSolidRect(&bar, back);
    CPen ownPen;
    if (line != None)
        ownPen.CreatePen(PS_SOLID, 1, line);
    CPen* oldPen = dc->SelectObject(line == None ? &m_penHorzLine : &ownPen);
    dc->MoveTo(bar.left, bar.bottom - 1);
    dc->LineTo(bar.right, bar.bottom - 1);
    // The bottom line is drawn in any case, the lines between the fields only when the grid shows
    // lines.
    for (int position = 0; m_bGridLines && position < m_columns.GetColumnCount(TRUE); ++position) {
        CRect rect(0, 0, 0, 0);
        m_columns.GetColumnRect(m_columns.GetColumnAtPosition(position), rect);
        dc->MoveTo(rect.right - 1, bar.top); // between the fields
        dc->LineTo(rect.right - 1, bar.bottom);
    }
    dc->SelectObject(oldPen);
    dc->RestoreDC(saved);
}
