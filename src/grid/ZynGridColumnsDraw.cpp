// A column's header as it is drawn, on paper as well.

#include <algorithm>

#include "core/ZynCommonTools.h"
#include "drawing/NoColor.h"
#include "drawing/ZynGdiPainter.h"
#include "drawing/ZynGlyphImages.h"
#include "grid/ZynGridCtrl.h"
#include "theme/ZynVisualManager.h"

using Painter = CZynGdiPainter;

// The sort arrow is a bit flatter than its room.
static CRect Flatten(CRect rect)
{
    // Takes 13.4 % of the width, rounded down, from the top and again from the bottom. A room of
    // 30 by 30 loses 4 on both sides and becomes 30 by 22.
    rect.DeflateRect(0, int(rect.Width() * 0.134));
    return rect;
}

// Turns the header alignment into flags for drawing text; what is neither centred nor right counts
// as left. DT_NOPREFIX keeps an ampersand in a name from being taken as an underline mark.
static UINT GetTextFormat(const CZynGridColumnInfo& column)
{
    const int side = column.m_nAlign & HDF_JUSTIFYMASK;
    return DT_NOPREFIX | DT_END_ELLIPSIS |
           (side == HDF_CENTER  ? DT_CENTER
            : side == HDF_RIGHT ? DT_RIGHT
                                : DT_LEFT) |
           (column.m_bWrapText ? DT_WORDBREAK : DT_SINGLELINE);
}

// A narrow column gives its name the margins, too, before the name is cut.
static int GetNameMargin(CDC* dc, const CZynGridColumnInfo& column, const CRect& rect, int margin)
{
    // With a margin of 8, a name of 90 in a room of 100 gets 5 on both sides, and one of 120 gets
    // 1. The lower bound is min(1, margin) because clamp needs it to be no greater than the upper
    // one, also when the margin is 0.
    const int free = int(rect.Width()) - int(dc->GetTextExtent(column.m_strName).cx);
    return column.m_bWrapText ? margin : std::clamp(free / 2, std::min(1, margin), margin);
}

// The result of DoDrawText is kept as the column's truncated flag, which GetColumnTooltip reads
// later. The tooltip thus depends on the last time the header was drawn.
void CZynGridCtrl::OnDrawHeaderItemText(CDC* dc, CRect rect, int column)
{
    if (const CZynGridColumnInfo* info = m_columns.GetColumn(column))
        m_columns.SetColumnTextTruncated(column,
                                         DoDrawText(dc, info->m_strName, rect, GetTextFormat(*info) | DT_VCENTER));
}

// Draws from the outside in: frame, check box, filter button or sort arrow, image, then the name.
// What has been placed is taken off the content rectangle, so the order decides what is left for
// the name.
void CZynGridColumnsInfo::DrawColumn(CDC* dc, int column, CRect rect, int textMargin, int arrowMargin, BOOL printing,
                                     BOOL noSortArrow, BOOL inGroupBox)
{
    if (!m_pGrid)
        return;
    CZynGridCtrl& grid = *m_pGrid;
    if (printing)
        dc->Draw3dRect(&rect, grid.m_print.headerLine, grid.m_print.headerLine);
    else if (inGroupBox)
        Theme().DrawGridColumnBox(dc, rect, &grid);
    else
        grid.OnDrawHeaderItemBorder(dc, rect, column);
    // Looked up after the frame is drawn, so an index without a column still gets its frame.
    CZynGridColumnInfo* info = GetColumn(column);
    if (!info)
        return;

    CRect content = rect;
    const BOOL isFirst = column == GetFirstVisibleColumn();
    if (!printing && !inGroupBox) {
        content.left += grid.GetLeftOffset(column);
        if (isFirst && m_bCheckBox) {
            CRect box = content;
            box.right = box.left + grid.GetRowStateAreaWidth();
            content.left = box.right;
            grid.OnDrawCheckBox(dc, box, m_nCheckBoxState, FALSE, FALSE, grid.IsWindowEnabled(), 2, 0);
        }
    }
    const BOOL isDragged = column == grid.GetDraggedColumn();
    const BOOL isSelected =
        !inGroupBox && grid.m_bHighlightSelHeaders && !grid.IsWholeRowSelection() && grid.IsColumnSelected(column);
    const COLORREF textColor = m_bDrawingDragImage
                                   ? Theme().GetGridPanelTextColor(&grid)
                                   : grid.GetHeaderTextColor(isSelected, inGroupBox, inGroupBox ? -1 : column);
    // In both cases this is the colour the DC came with, and it is put back at the end. NoColor
    // and printing leave the DC's colour in use.
    const COLORREF oldColor = textColor == NoColor || printing ? dc->GetTextColor() : dc->SetTextColor(textColor);

    // At the right end the filter button, else the sort arrow
    int sort = GetColumnSortState(column);
    if (!sort && inGroupBox && IsGroupColumn(column))
        sort = 1; // groups stand in order by themselves
    // The arrow is as wide as a button without its margins: a button of 20 with margins of 5 gives
    // 10, and the content must then be at least 20 wide for it to be drawn.
    const int arrow = grid.GetButtonWidth() - 2 * arrowMargin;
    int end = rect.right;
    if (!isDragged && !inGroupBox && grid.HasColumnFilterButton(column)) {
        const CRect button = grid.GetColumnButtonRect(rect, column);
        grid.OnDrawColumnButton(dc, button, column, !noSortArrow);
        // An empty button rectangle takes no room from the name.
        if (!button.IsRectEmpty())
            end = button.left - 1;
    } else if (sort && !noSortArrow && arrow > 0 && content.Width() - 2 * arrowMargin >= arrow) {
        CRect arrowRect = rect;
        arrowRect.DeflateRect(arrowMargin, arrowMargin);
        arrowRect.left = arrowRect.right - arrow;
        grid.OnDrawSortArrow(dc, Flatten(arrowRect), sort > 0);
        // With rect from 0 to 100, a margin of 5 and an arrow of 10, the arrow starts at 85 and
        // the content ends at 84.
        end = arrowRect.left - 1;
    }
    // Keeps the width from becoming negative when the button or arrow reaches over the left end of
    // the content.
    content.right = std::max(content.left, LONG(end));

    if (info->m_nImage >= 0 && (!inGroupBox || m_bDrawingDragImage))
        DrawColumnImage(dc, *info, content, textMargin, inGroupBox);
    if (isDragged && !inGroupBox) {
        // Inverts what has been drawn so far. The name comes later, so its colour has to be
        // inverted separately.
        Painter(*dc).InvertRectLightness(rect);
        dc->SetTextColor(Painter::InvertLightness(dc->GetTextColor(), FALSE));
    }
    if (!info->m_bHideName || inGroupBox) {
        content.DeflateRect(GetNameMargin(dc, *info, content, textMargin), 0);
        // Drawn directly and not through OnDrawHeaderItemText, which would overwrite the truncated
        // flag of the header with that of the group box.
        if (inGroupBox)
            grid.DoDrawText(dc, info->m_strName, content,
                            DT_LEFT | DT_SINGLELINE | DT_VCENTER | DT_NOPREFIX | DT_END_ELLIPSIS);
        else
            grid.OnDrawHeaderItemText(dc, content, column);
    }
    dc->SetTextColor(oldColor);
}

// Beside the text, as the column aligns both; takes its room from the text.
void CZynGridColumnsInfo::DrawColumnImage(CDC* dc, const CZynGridColumnInfo& info, CRect& rect, int textMargin,
                                          BOOL inGroupBox)
{
    const CSize size = m_pGrid->GetHeaderImageSize();
    const int margin = m_pGrid->GetScaledImageMargin();
    // An image that doesn't fit is left out, and the text keeps the whole rectangle.
    if (size.cx <= 0 || size.cy <= 0 || rect.Width() < size.cx + margin)
        return;
    const int room = rect.Width() - size.cx;
    int textWidth = 0;
    // Wrapped text may fill any width, so it counts as taking all the room and the image stays at
    // the left margin.
    if (info.m_bWrapText && !inGroupBox)
        textWidth = room;
    else if (!info.m_bHideName)
        textWidth = std::min(room, int(dc->GetTextExtent(info.m_strName).cx) + 2 * textMargin);
    const int free = std::max(0, room - textWidth);
    const int side = info.m_nAlign & HDF_JUSTIFYMASK;
    // For a rectangle from 0 to 100, an image of 16, a margin of 3 and a text of 50 with its
    // margins, 34 are free. The image starts at 3 when left, 20 when centred and 34 when right.
    int x = rect.left + margin + (side == HDF_CENTER ? free / 2 : side == HDF_RIGHT ? std::max(0, free - margin) : 0);
    const BOOL onRight = (info.m_nAlign & HDF_BITMAP_ON_RIGHT) != 0;
    if (onRight)
        x = std::max(x, std::min(x + textWidth, int(rect.right) - margin - int(size.cx)));
    const CPoint corner(x, (rect.top + rect.bottom - size.cy) / 2);
    if (CImageList* images = m_pGrid->GetImageList()) {
        images->Draw(dc, info.m_nImage, corner, ILD_NORMAL);
    } else {
        CRect imageRect(corner, size);
        m_pGrid->DrawStripImage(dc, imageRect, &m_pGrid->GetHeaderImages(), info.m_nImage, CZynImageStrip::AlignNear,
                                CZynImageStrip::AlignNear, m_pGrid->GetHeaderImageScale());
    }
    // Centred and right text aligns itself in what remains, so there the rectangle loses just the
    // image's width. Left text has to start right behind the image, its margin included.
    if (onRight)
        rect.right -= size.cx;
    else
        rect.left = side == HDF_LEFT ? x + size.cx : rect.left + size.cx;
}

void CZynGridColumnsInfo::PrintColumn(CDC* dc, int column, CRect rect, CRect clipRect)
{
    const CZynGridColumnInfo* info = GetColumn(column);
    if (!m_pGrid || !info)
        return;
    CZynGridCtrl& grid = *m_pGrid;
    const int margin = grid.ToPrinterX(grid.GetScaledTextMarginX());
    CRect textRect = rect;
    const int sort = GetColumnSortState(column);
    if (sort) {
        CRect arrow = rect;
        // A header may be several rows high. Limiting the height to one row keeps the arrow at the
        // top and, as its width follows from its height, small.
        arrow.bottom = std::min(arrow.bottom, arrow.top + LONG(grid.GetRowHeight()));
        const int arrowMargin = grid.ToPrinterX(grid.ScaleByDpi(5));
        arrow.DeflateRect(arrowMargin, arrowMargin);
        arrow.left = std::max(arrow.left, arrow.right - arrow.Height());
        arrow = Flatten(arrow);
        // The text makes room for the arrow even when the arrow lies outside the clip rectangle,
        // so the name is laid out alike in every clipped part.
        textRect.right = std::min(textRect.right, arrow.left);
        CRect seen;
        if (!arrow.IsRectEmpty() && seen.IntersectRect(arrow, clipRect))
            CZynGlyphImages::DrawCentered(dc, sort > 0 ? CZynGlyphImages::Up : CZynGlyphImages::Down, arrow,
                                          CZynGlyphImages::VariantForText(grid.m_print.text), arrow.Size());
    }
    textRect.DeflateRect(GetNameMargin(dc, *info, textRect, margin), 0);
    const COLORREF oldColor = dc->SetTextColor(grid.m_print.text);
    grid.DoDrawText(dc, info->m_strName, textRect, GetTextFormat(*info) | DT_VCENTER, &clipRect);
    dc->SetTextColor(oldColor);
    // The left edge counts as inside and the right one as outside, so a line where two clip
    // rectangles meet is drawn for one of them.
    if (rect.left >= clipRect.left && rect.left < clipRect.right) {
        dc->MoveTo(rect.left, rect.top);
        dc->LineTo(rect.left, rect.bottom);
    }
}

// The name is offered as a tooltip when it was cut at the last drawing; otherwise both strings
// come back empty.
void CZynGridColumnsInfo::GetColumnTooltip(int column, CString& text, CString& description)
{
    text.Empty();
    description.Empty();
    if (GetColumnTextTruncated(column))
        text = GetColumnName(column);
}
