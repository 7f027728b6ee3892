// The whole picture: ground, rows from the first one that is seen, what stands above and beside them. All of it appears
// at once.

#include <algorithm>
#include <cmath>

#include "core/ZynCommonTools.h"
#include "core/ZynSystemInfo.h"
#include "drawing/NoColor.h"
#include "drawing/ReadableColor.h"
#include "drawing/ZynGdiPainter.h"
#include "drawing/ZynGlyphImages.h"
#include "drawing/ZynMemoryDC.h"
#include "drawing/ZynPaintDC.h"
#include "grid/ZynGridCtrl.h"
#include "theme/ZynVisualManager.h"

using Painter = CZynGdiPainter;

// A colour equal to this counts as not set; the code then falls back to a colour of the theme or
// the system.
static constexpr COLORREF None = NoColor;

// LineTo leaves out its end point, so callers pass the first pixel that is not painted: from x 10
// to x 20 covers 10 to 19. The old pen goes back in because a pen must not be deleted while a DC
// still holds it.
static void Line(CDC* dc, CPen& pen, int fromX, int fromY, int toX, int toY)
{
    CPen* oldPen = dc->SelectObject(&pen);
    dc->MoveTo(fromX, fromY);
    dc->LineTo(toX, toY);
    dc->SelectObject(oldPen);
}

// --- The window

void CZynGridCtrl::OnPaint()
{
    CZynPaintDC dc(this);
    OnDraw(&dc);
}

// The DC to draw on arrives in wParam. FromHandle wraps it for the moment, so nothing here has to
// release it.
LRESULT CZynGridCtrl::OnPrintClient(WPARAM wParam, LPARAM lParam)
{
    if (lParam & PRF_CLIENT)
        OnDraw(CDC::FromHandle(HDC(wParam)));
    return 0;
}

LRESULT CZynGridCtrl::OnPrint(WPARAM wParam, LPARAM lParam)
{
    // The default handling runs first, so that the grid's own border goes over whatever border
    // that has drawn.
    const LRESULT result = Default();
    if ((lParam & PRF_NONCLIENT) && (GetStyle() & WS_BORDER)) {
        CRect rect;
        GetWindowRect(&rect);
        // A window DC counts from the window's own corner, not the screen's: a window at (300,
        // 200) to (700, 500) becomes (0, 0) to (400, 300).
        rect.OffsetRect(-rect.TopLeft());
        OnDrawBorder(CDC::FromHandle(HDC(wParam)), rect);
    }
    return result;
}

// Paints the whole client area, for WM_PAINT and for printing into a foreign DC alike. Grounds
// come first, then the rows and their overlays under a clip, then the bands, the group-by box and
// the headers around them. m_draw.clip holds the part of the rows to be painted and lets OnDrawRow
// skip the rest.
void CZynGridCtrl::OnDraw(CDC* paintDC)
{
    // The layout has to be settled before anything reads m_areas or the rows' rectangles.
    if (m_bRowsDirty)
        AdjustLayout();
    CRect clientRect;
    GetClientRect(&clientRect);
    if (clientRect.IsRectEmpty())
        return;
    m_draw.clip.SetRectEmpty();
    // The target is asked, not the buffer, since it knows which part needs painting. An empty box
    // doesn't end the drawing: the rows are then painted in full.
    paintDC->GetClipBox(&m_draw.clip);
    if (m_draw.clip.IsRectEmpty())
        m_draw.clip = m_areas.rows;

    CZynMemoryDC buffer(*paintDC, clientRect);
    CDC* dc = &buffer.GetDC();
    // Undone before the split boxes are drawn, so that they don't inherit the grid's font, text
    // colour and background mode.
    const int saved = dc->SaveDC();
    CRect ground = clientRect;
    // The ground begins where the headers end: with a group-by box of 30 and a header of 20 pixels
    // it starts 50 below the client's top.
    ground.left += m_areas.rowHeader.Width();
    ground.top += m_areas.groupByHeight + m_areas.header.Height();
    OnFillBackground(dc, ground);
    // A header rectangle can have a height but no width. Its strip lies above the ground filled so
    // far and would otherwise stay unpainted.
    if (m_areas.header.IsRectEmpty() && m_areas.header.Height() > 0) // a Gantt chart beside it has headers, it hasn't
        OnFillBackground(dc,
                         CRect(clientRect.left, ground.top - m_areas.header.Height(), clientRect.right, ground.top));
    if (m_areas.vertBarShown && m_areas.horzBarShown) {
        // In a very low grid the header reaches down beside the lower bar.
        const int barTop = clientRect.bottom - CZynCommonTools::GetSystemMetricsForWindow(this, SM_CYHSCROLL);
        DrawScrollBarCorner(dc, CRect(m_areas.rows.right, std::min(int(m_areas.rows.bottom), barTop), clientRect.right,
                                      clientRect.bottom));
    }
    if (!m_areas.rowHeader.IsRectEmpty())
        OnFillRowHeaderArea(dc, m_areas.rowHeader);
    if (m_bFilterBar && !m_areas.filterBar.IsRectEmpty())
        OnDrawFilterBar(dc);

    SelectGridFont(dc);
    // This is the colour the rows start with; OnDrawRow replaces it for a disabled row and
    // restores it afterwards.
    dc->SetTextColor(IsDisabledLook() ? SystemInfo().m_clrGrayText : GetTextColor());
    dc->SetBkMode(TRANSPARENT);
    CRect rows = m_areas.rows;
    // The row headers lie left of m_areas.rows but are drawn along with the rows, so the clip has
    // to take them in.
    rows.left = clientRect.left;
    // IntersectRect stores the narrowed clip and tells whether anything is left. When just the
    // column header needs painting, the rows are passed over altogether.
    if (m_draw.clip.IntersectRect(m_draw.clip, rows)) {
        const int beforeRows = dc->SaveDC();
        dc->IntersectClipRect(&m_draw.clip);
        OnDrawList(dc);
        // From here on everything lies over the cells, so the rows have to be finished first.
        OnDrawFreezeLines(dc);
        OnDrawSelectionBorder(dc);
        if (m_columnDrag.column >= 0) {
            OnDrawColumnDropMarker(dc);
            OnDrawColumnDragFrame(dc);
        }
        OnDrawRangeDrag(dc);
        DrawEditFrame(dc);
        // The bands, the group-by box and the column header lie outside the rows' clip and would
        // be cut off if it stayed.
        dc->RestoreDC(beforeRows);
    }
    OnFillTopBand(dc);
    OnFillBottomBand(dc);
    if (m_areas.groupByHeight)
        OnDrawGroupByBox(dc, CRect(clientRect.left, clientRect.top, clientRect.right,
                                   std::min(clientRect.bottom, clientRect.top + LONG(m_areas.groupByHeight))));
    OnDrawSelectAllBox(dc);
    OnDrawHeader(dc);
    // Inverting works on the pixels already there, so the line has to come after both rows and
    // header. Drawing anything over it later would break it up.
    if (!m_mouse.resizeLine.IsRectEmpty())
        dc->InvertRect(&m_mouse.resizeLine);
    dc->RestoreDC(saved);
    m_splitBoxes.Draw(dc);
    CRect seen; // nothing where another document covers the grid
    // A chooser that is wanted but not on the screen yet is opened from here, once some part of
    // the grid can really be painted.
    if (m_chooser.visible && !IsColumnChooserVisible() && paintDC->GetClipBox(&seen) != NULLREGION)
        ShowColumnChooser(TRUE, m_chooser.themed, m_chooser.resizable);
}

// The corner follows the drawing mode of the vertical bar, so that both look like one piece. A
// themed bar whose theme leaves scroll bars to the system gets a plain system colour.
void CZynGridCtrl::DrawScrollBarCorner(CDC* dc, const CRect& rect)
{
    if (m_wndVertBar.m_nDrawMode == CZynScrollBar::OwnColors)
        dc->FillSolidRect(&rect, m_wndVertBar.m_Colors.clrTrack);
    else if (m_wndVertBar.m_nDrawMode == CZynScrollBar::ThemeDraw && Theme().DrawsOwnScrollBars())
        Theme().DrawScrollBarTrack(dc, &m_wndVertBar, rect, FALSE, FALSE, FALSE, FALSE, FALSE);
    else
        dc->FillSolidRect(&rect, m_bSystemBackground ? SystemInfo().m_clrBtnFace : SystemInfo().m_clrWindow);
}

void CZynGridCtrl::OnFillBackground(CDC* dc, CRect rect)
{
    // A brush set for this grid goes before the theme's ground.
    if (HBRUSH(m_brBackground.GetSafeHandle()))
        dc->FillRect(&rect, &m_brBackground);
    else
        Theme().FillGridBackground(dc, rect);
}

void CZynGridCtrl::OnFillTopBand(CDC* dc)
{
    if (const CRect rect = GetTopBandRect(); !rect.IsRectEmpty())
        dc->FillRect(&rect, &SystemInfo().m_brWindow);
}

void CZynGridCtrl::OnFillBottomBand(CDC* dc)
{
    if (const CRect rect = GetBottomBandRect(); !rect.IsRectEmpty())
        dc->FillRect(&rect, &SystemInfo().m_brWindow);
}

// A border colour set for the grid wins in every state. Without one, the theme draws the border,
// except around a themed grid that lacks the focus, which gets a plain shadow line.
void CZynGridCtrl::OnDrawBorder(CDC* dc, CRect rect)
{
    if (m_colors.m_clrBorder == None && (!m_bVisualManagerStyle || m_bFocused)) { // as other controls show the focus
        Theme().DrawControlBorder(dc, rect, this, FALSE);
        return;
    }
    const CZynSystemInfo& info = SystemInfo();
    const COLORREF outer = m_colors.m_clrBorder == None ? info.m_clrBarShadow : m_colors.m_clrBorder;
    dc->Draw3dRect(&rect, outer, outer);
}

// --- Rows

void CZynGridCtrl::DrawEmptyText(CDC* dc)
{
    const CString& text = m_bNothingToShow ? m_strNoMatch : m_strEmpty;
    if (text.IsEmpty())
        return;
    CRect rect = m_areas.rows;
    // Three rows down, but at most a third of the way: with rows of 20 pixels the text starts 60
    // down in an area of 300, and 40 down in one of 120.
    rect.top += std::min(3 * m_nRowHeight, rect.Height() / 3);
    rect.DeflateRect(3 * GetScaledTextMarginX(), 0);
    const COLORREF oldColor = dc->SetTextColor(m_bNothingToShow ? Theme().GetGridBorderColor() : GetTextColor());
    KeepTextReadable(dc, rect);
    dc->DrawText(text, &rect, DT_CENTER | DT_WORDBREAK);
    dc->SetTextColor(oldColor);
}

void CZynGridCtrl::DrawColumnLines(CDC* dc, int top, int bottom)
{
    // x follows the scrolled positions; frozen columns get the scroll offset added back. With
    // rows.left 40, horzPos 30 and no left offsets, a frozen first column of 100 gives x 110 and
    // its line at 139. A second, scrolled one of 80 gives x 190 and its line at 189.
    int x = m_areas.rows.left - m_scroll.horzPos;
    for (int position = 0; position < m_columns.GetColumnCount(TRUE); ++position) {
        const int column = m_columns.GetColumnAtPosition(position);
        x += m_columns.GetColumnWidth(column) + GetLeftOffset(column);
        const int shown = position < GetFrozenColumnCount() ? x + m_scroll.horzPos : x;
        // A scrolled column whose right edge lies under the frozen ones gets no line, since it
        // would run through their cells.
        if (shown > m_areas.rows.left && (position < GetFrozenColumnCount() || shown > GetFrozenAreaRight()))
            Line(dc, m_penVertLine, shown - 1, top, shown - 1, bottom);
    }
}

void CZynGridCtrl::OnDrawList(CDC* dc)
{
    if (m_nRowHeight < 1)
        return;
    // An empty grid without a text for that case goes on and still gets its column lines.
    if ((IsGridEmpty() || m_bNothingToShow) && !(m_bNothingToShow ? m_strNoMatch : m_strEmpty).IsEmpty()) {
        DrawEmptyText(dc);
        return;
    }
    // Here the lines run through the full height, below the last row too. When the cells have
    // lines of their own, these would double them.
    if (m_bGridLines && !m_bItemGridLines)
        DrawColumnLines(dc, m_areas.rows.top, m_areas.rows.bottom);

    std::vector<int> selected; // their headers stand above their neighbours'
    const auto drawRows = [&](int from, int to) {
        for (int place = from; place >= 0 && place <= to; ++place) {
            // The number of shown places before a hidden one is also the index of the next shown
            // one. With 0, 1 and 4 shown, place 2 gives a count of 2, and the shown place with
            // index 2 is 4.
            if (!m_layout.IsShown(place)) { // on to the next one that is
                place = m_layout.GetShown(m_layout.GetShownCount(0, place));
                if (place < 0 || place > to)
                    return;
            }
            CZynGridRow* row = GetRowAt(place);
            // OnDrawRow answers FALSE as soon as a row starts below the clip, and the rows after
            // it lie lower still. The return leaves just this run, so the scrolled rows are drawn
            // even when the frozen ones stop early.
            if (!row || !OnDrawRow(dc, row))
                return;
            if (IsRowSelected(place))
                selected.push_back(place);
            else
                OnDrawRowHeaderItem(dc, row);
        }
    };
    // Without frozen rows the upper end is -1 and nothing is drawn here. The minimum keeps the run
    // inside a grid with fewer rows than are to be frozen.
    drawRows(0, std::min(m_nFrozenRows, m_layout.GetCount()) - 1);
    drawRows(m_nFirstVisible, m_nLastVisible);
    for (const int place : selected)
        if (CZynGridRow* row = GetRowAt(place))
            OnDrawRowHeaderItem(dc, row);
    // OnDrawRow keeps the current row here while it draws; after the pass there is none.
    m_refs.drawnRow = nullptr;
    OnDrawMergedItems(dc);
}

// FALSE means that this row and those below it are out of sight, so the caller may stop. A row
// that is skipped for another reason gives TRUE. This relies on rows coming from top to bottom.
BOOL CZynGridCtrl::OnDrawRow(CDC* dc, CZynGridRow* row)
{
    m_refs.drawnRow = row;
    const CRect rowRect = row->GetRect();
    if (rowRect.IsRectEmpty())
        return TRUE;
    if (rowRect.top >= m_draw.clip.bottom)
        return FALSE;
    CRect clip = m_draw.clip;
    // Once the grid is scrolled, other rows slide under the frozen ones, and both kinds are cut at
    // the frozen rows' lower edge. If that is at 60, a scrolled row from 50 to 70 is painted from
    // 60 on.
    if (!m_areas.frozenRows.IsRectEmpty() && m_scroll.vertPos) {
        if (row->GetIndex() < m_nFrozenRows)
            clip.bottom = std::min(clip.bottom, m_areas.frozenRows.bottom);
        else
            clip.top = std::max(clip.top, m_areas.frozenRows.bottom);
    }
    if (rowRect.bottom <= clip.top || clip.top >= clip.bottom)
        return TRUE;
    const int saved = dc->SaveDC();
    // The clip starts at rows.left, so nothing here can run into the row header, which
    // OnDrawRowHeaderItem paints after this call.
    clip.IntersectRect(clip, CRect(m_areas.rows.left, rowRect.top, clip.right, rowRect.bottom));
    dc->IntersectClipRect(&clip);
    if (!row->IsEnabled())
        dc->SetTextColor(SystemInfo().m_clrGrayText);

    // A row without cells gets one continuous ground and a bold caption instead.
    const BOOL cells = row->ShowsItems() && !row->IsAutoGroup();
    const int indent = GetRowIndent(row);
    CRect left = row->GetRowHeaderRect(indent);
    // Check boxes and state images stand beside the item too, so the strip must reach to the end
    // of their box or they would have no ground of their own.
    if (left.Height() > 0 && (m_bRowCheckBoxes || m_pStateImages))
        left.right = std::max(left.right, row->GetCheckBoxRect(indent).right);
    if (!left.IsRectEmpty()) {
        OnFillLeftOffset(dc, left, row, FALSE);
        if (m_bTreeLines)
            OnDrawTreeLines(dc, row, left);
    }
    if (!cells)
        DrawGroupGround(dc, row, rowRect, left.left + indent);
    if (cells)
        row->OnDrawItems(dc, clip);
    // Expand box, caption and check box stand on the ground painted above, so they have to follow
    // it.
    DrawRowTree(dc, row, left, indent, cells);
    DrawRowLine(dc, row, rowRect);
    if (m_bFocusRect && m_bFocused && m_bWholeRowSelection && IsCurrentRow(row))
        DrawRowFocus(dc, rowRect, indent);
    dc->RestoreDC(saved);
    return TRUE;
}

// The ground of a row without cells, from its level to the last column
void CZynGridCtrl::DrawGroupGround(CDC* dc, CZynGridRow* row, CRect rect, int left)
{
    // Fixed group rows don't move sideways: adding the scroll offset cancels the one in the row's
    // rectangle, so a left edge of -30 at offset 30 is back at 0.
    if (m_bFixedGroupRows)
        rect.OffsetRect(m_scroll.horzPos, 0);
    rect.left = std::max(LONG(left), m_areas.rows.left);
    // Where the columns end before the window does, the ground still goes on to the edge of the
    // rows' area.
    rect.right = std::max(rect.right, m_areas.rows.right);
    if (rect.left < rect.right)
        row->OnFillLeftOffset(dc, rect, !m_bNoRowAreaFill && Theme().UseGridClassicLook());
}

// What stands in the row's first column beside its item
void CZynGridCtrl::DrawRowTree(CDC* dc, CZynGridRow* row, const CRect& left, int indent, BOOL cells)
{
    const int saved = dc->SaveDC();
    if (cells) {
        CRect column(0, 0, 0, 0);
        m_columns.GetColumnRect(GetTreeColumn(), column);
        // What belongs to the tree column must not run into the next column. If that column
        // scrolls, the frozen area is cut out too, as the column can lie beneath it.
        dc->IntersectClipRect(m_areas.rows.left, m_areas.rows.top, column.right, m_areas.rows.bottom);
        if (GetFrozenColumnCount() && !m_columns.IsFrozenColumn(GetTreeColumn()))
            dc->ExcludeClipRect(m_areas.rows.left, m_areas.rows.top, GetFrozenAreaRight(), m_areas.rows.bottom);
    }
    if (row->HasExpandBox())
        row->OnDrawExpandBox(dc, row->GetExpandBoxRect(indent));
    const BOOL hasBoxes = m_bRowCheckBoxes || m_pStateImages;
    const int pointer = GetRowPointerWidth();
    // The pointer shares its place with the boxes and gives way to them. It is drawn here when
    // there is no row header, or when that header is used for text.
    if (m_bCurrentRowPointer && (!m_bRowHeader || m_bRowHeaderText) && cells && pointer > 0 && !hasBoxes &&
        !row->HasExpandBox() && IsCurrentRow(row) && !left.IsRectEmpty())
        row->OnDrawRowGlyph(
            dc, CRect(std::max(left.left, left.right - LONG(pointer)), left.top, left.right, left.bottom - 1));
    if (const CRect caption = row->GetCaptionRect(indent); !caption.IsRectEmpty()) {
        CRect rect = caption;
        --rect.bottom; // its line
        rect.left = std::max(rect.left, m_areas.rows.left);
        if (!cells)
            rect.right = std::max(rect.right, m_areas.rows.right);
        // Rows with cells leave oldFont null, and that is also the sign below that there is no
        // font to put back.
        const HFONT oldFont = cells ? nullptr : SelectBoldFont(dc);
        row->OnDrawCaption(dc, rect);
        if (oldFont)
            ::SelectObject(dc->m_hDC, oldFont);
    }
    if (hasBoxes && row->HasCheckBox()) {
        // OnDrawCheckBox moves the rectangle it is given, so it gets a variable of its own. The 2
        // centres the box from side to side.
        CRect box = row->GetCheckBoxRect(indent);
        OnDrawCheckBox(dc, box, row->GetCheck(), FALSE, FALSE, row->IsEnabled(), 2, 0);
    }
    dc->RestoreDC(saved);
}

// Where the row's own ground begins: behind the levels of its groups
int CZynGridCtrl::GetRowLineLeft(CZynGridRow* row)
{
    const CRect left = row->GetRowHeaderRect(GetRowIndent(row));
    const BOOL behindPointer = IsGroupActive() && row->ShowsItems() && !row->IsAutoGroup();
    // Inside groups a row with cells starts behind its whole left strip, any other row at its own
    // level. Neither goes left of the rows' area.
    return std::max(m_areas.rows.left, behindPointer ? left.right : left.left + LONG(GetRowIndent(row)));
}

// Below the row, as far to the left as it or the next one goes
void CZynGridCtrl::DrawRowLine(CDC* dc, CZynGridRow* row, const CRect& rowRect)
{
    if (!m_bGridLines)
        return;
    const BOOL cells = row->ShowsItems() && !row->IsAutoGroup();
    const int place = row->m_nLaidOut;
    // A next place equal to this one means there is no neighbour to look at, as is the case for
    // virtual rows.
    const int next = m_virtual.on ? place : m_layout.Step(place, 1, TRUE);
    int left = GetRowLineLeft(row);
    // The line also closes off the next row's top. If this row starts at 40 and a group follows at
    // 20, the line begins at 20.
    if (CZynGridRow* nextRow = next == place ? nullptr : GetRowAt(next))
        left = std::min(left, GetRowLineLeft(nextRow));
    int right = cells ? int(rowRect.right) : std::max(int(rowRect.right), int(m_areas.rows.right));
    CZynGridItem* first = cells && m_bItemGridLines ? row->GetItem(GetTreeColumn()) : nullptr;
    if (first && !first->GetRect().IsRectEmpty())
        right = first->GetRect().left; // the cells have their own
    if (left < right)
        Line(dc, m_penHorzLine, left, rowRect.bottom - 1, right, rowRect.bottom - 1);
}

void CZynGridCtrl::DrawRowFocus(CDC* dc, CRect rect, int indent)
{
    // The lowest pixel line belongs to the grid line, so the frame stays above it.
    --rect.bottom;
    rect.left += indent;
    const COLORREF back = m_colors.m_SelColors.m_clrBack;
    // The frame has to stand out from the selection: its ground with inverted lightness, or the
    // selection's text colour if there is no ground. With neither set, the system's focus
    // rectangle is used, which inverts what lies beneath it.
    const COLORREF color = back == None ? m_colors.m_SelColors.m_clrText : Painter::InvertLightness(back);
    if (color == None)
        dc->DrawFocusRect(&rect);
    else
        Painter(*dc).DrawRect(rect, None, color);
}

// Picks the ground beside the row's first item: group colours, then the selection, then
// highlighted, then even or odd colours. The highlight applies to rows that are selected but not
// current. Draw reports whether it has painted, and a FALSE leads on to the next choice.
void CZynGridCtrl::OnFillLeftOffset(CDC* dc, CRect rect, CZynGridRow* row, BOOL lines)
{
    if (rect.IsRectEmpty())
        return;
    const BOOL cells = row->ShowsItems() && !row->IsAutoGroup();
    if (!cells || IsGroupActive()) { // the groups' ground goes on beside their rows
        if (!m_colors.m_GroupColors.Draw(dc, rect, FALSE))
            Theme().FillGridRowArea(this, dc, rect);
    } else if (m_bWholeRowSelection && row->IsSelectedOrCurrent()) {
        if (m_bFocused || !SystemInfo().IsHighContrastMode()) // else the cells have frames only
            OnFillSelItem(dc, rect, nullptr);
    } else if (!row->IsSelectedOrCurrent() || IsCurrentRow(row) || !m_colors.m_HighlightedRowColors.Draw(dc, rect)) {
        (IsEvenRow({row->GetIndex(), -1}) ? m_colors.m_EvenColors : m_colors.m_OddColors).Draw(dc, rect);
    }
    if (lines)
        Line(dc, m_penVertLine, rect.right - 1, rect.top, rect.right - 1, rect.bottom);
}

// Tries one look after another and stops at the first that paints: theme, tint, frame, inactive
// colours, selection colours, and the theme's plain selection last. Returns the text colour that
// goes with it; None means that this look sets none. The item is null when the strip beside the
// cells is filled.
COLORREF CZynGridCtrl::OnFillSelItem(CDC* dc, CRect rect, CZynGridItem* item)
{
    COLORREF text = None;
    if (m_bVisualManagerStyle && OnFillSelItemThemed(dc, rect, item, text))
        return text;
    if (m_bSelItemTint && item && item->GetItemBackColor() != None) {
        const COLORREF back = item->GetItemBackColor();
        const auto tint = [&](COLORREF color) {
            // A light ground gets darker and a dark one lighter, so the change shows on both. The
            // text is shifted in the same direction, as the ground decides it.
            return Painter::IsLightColor(back) ? Painter::DarkerColor(color, m_dSelItemTint)
                                               : Painter::LighterColor(color, m_dSelItemTint);
        };
        dc->FillSolidRect(&rect, tint(back));
        return item->GetItemTextColor() == None ? None : tint(item->GetItemTextColor());
    }
    if (item && !m_bFocused && SystemInfo().IsHighContrastMode()) { // a filled cell would look as if keys went there
        const CRect frame(rect.left, rect.top, rect.right - 1, rect.bottom - 1); // inside the cell's lines
        dc->Draw3dRect(&frame, SystemInfo().m_clrHilite, SystemInfo().m_clrHilite);
        return SystemInfo().m_clrWindowText;
    }
    // Without inactive colours a grid that lacks the focus falls through to the normal selection
    // colours.
    if (!m_bFocused && m_colors.m_InactiveSelColors.Draw(dc, rect))
        return m_colors.m_InactiveSelColors.m_clrText;
    if (m_colors.m_SelColors.Draw(dc, rect))
        return m_colors.m_SelColors.m_clrText;
    return Theme().FillGridItemSelection(this, dc, rect, TRUE, FALSE, FALSE);
}

void CZynGridCtrl::OnDrawTreeLines(CDC* dc, CZynGridRow* row, CRect rect)
{
    const BOOL atRoot = IsTreeLike() && GetHierarchyOffset() > 0; // joins the items of the first level too
    if (!atRoot && !row->GetParentRow() && !row->HasExpandBox())
        return;
    const int step = GetLevelOffset();
    const int middle = (rect.top + rect.bottom) >> 1;
    // Lines at the root need a column of their own, so every level moves one step to the right.
    const int level = row->GetHierarchyLevel() + (atRoot != FALSE);
    // The middle of the column before the item. With a step of 16, rect.left 0 and level 2 this is
    // 24; the item itself begins at 32.
    const int center = rect.left + step * (level - 1) + step / 2;
    if (row->GetParentRow() || atRoot) {
        // Nothing stands above the very first row shown, so its vertical line starts at the middle
        // instead of coming in from the top.
        const BOOL isFirst = !row->GetParentRow() && GetRowPosition(row) == m_layout.GetShown(0);
        const CRect box = row->HasExpandBox() ? row->GetExpandBoxRect(GetRowIndent(row)) : CRect(0, 0, 0, 0);
        // The line may run to the middle of the expand box, because DrawRowTree draws the box over
        // it later.
        Line(dc, m_penTreeLine, center, middle,
             box.IsRectEmpty() ? rect.left + step * level : (box.left + box.right) / 2, middle);
        // With another sibling below, the line goes on to the row's lower edge. Otherwise it ends
        // at the middle; the added 1 is there because the end point isn't painted, and the corner
        // would lack a pixel.
        Line(dc, m_penTreeLine, center, isFirst ? middle : int(rect.top) - 1, center,
             row->HasNextSibling(TRUE) ? rect.bottom : middle + 1);
    }
    int x = center - step;
    for (CZynGridRow* parent = row->GetParentRow(); parent && (atRoot || parent->GetParentRow());
         parent = parent->GetParentRow()) {
        // Each ancestor has its own column, one step further left on the way up. Its line passes
        // through this row just when another sibling of that ancestor follows below.
        if (parent->HasNextSibling(TRUE))
            Line(dc, m_penTreeLine, x, rect.top - 1, x, rect.bottom);
        x -= step;
    }
    if (row->GetSubItemsCount() && row->IsExpanded()) { // down to the first child
        // This is the centre that the children will compute for themselves one level deeper: with
        // step 16 and level 2 it is 40. Both halves meet there.
        const int below = rect.left + step * level + step / 2;
        Line(dc, m_penTreeLine, below, middle, below, rect.bottom);
    }
}

// --- Over the rows

void CZynGridCtrl::OnDrawFreezeLines(CDC* dc)
{
    // Until the grid is scrolled sideways nothing lies beneath the frozen columns, so they need no
    // dividing line.
    if (GetFrozenColumnCount() && m_scroll.horzPos) {
        const int x = GetFrozenAreaRight() - 1;
        const int saved = dc->SaveDC();
        // With virtual rows the start is -1 and the loop doesn't run, so the line goes down
        // unbroken.
        for (int place = m_virtual.on ? -1 : m_nFirstVisible; place >= 0 && place <= m_nLastVisible;
             place = GetNextVisibleRow(place)) {
            CZynGridRow* row = GetRowAt(place);
            if (!row || (row->ShowsItems() && !row->IsAutoGroup()))
                continue;
            CRect rect = row->GetRect(); // it would strike through the group's text
            // The part of a group row that lies under the frozen rows must not leave a gap in the
            // line beside them.
            rect.top = std::max(rect.top, m_areas.rows.top + m_areas.frozenRows.Height());
            if (rect.top < rect.bottom)
                dc->ExcludeClipRect(x, rect.top, x + 1, rect.bottom);
        }
        Theme().DrawGridLine(dc, {x, m_areas.header.IsRectEmpty() ? m_areas.rows.top : m_areas.header.top},
                             {x, m_areas.rows.bottom}, this);
        dc->RestoreDC(saved);
    }
    if (!m_areas.frozenRows.IsRectEmpty()) {
        const int left = m_areas.rowHeader.IsRectEmpty() ? m_areas.rows.left : m_areas.rowHeader.left;
        const int y = m_areas.frozenRows.bottom - 1;
        Theme().DrawGridLine(dc, {left, y}, {m_areas.rows.right, y}, this);
    }
}

void CZynGridCtrl::OnDrawSelectionBorder(CDC* dc)
{
    if (IsPrinting() || IsGroupActive() || m_rectSelBorder.IsRectEmpty() || m_rectSelBorderVisible.IsRectEmpty())
        return;
    CRect rect = m_rectSelBorder;
    CRect clip = m_rectSelBorderVisible;
    // The visible part is known for the final place alone. While the frame moves, it is clipped to
    // the whole rows' area, with two more pixels on the left.
    if (!m_rectAnimationStart.IsRectEmpty()) { // on its way
        rect = CZynCommonTools::InterpolateRect(m_rectAnimationStart, rect, m_animation.GetValue());
        clip = m_areas.rows;
        clip.left -= 2;
    }
    const int saved = dc->SaveDC();
    dc->IntersectClipRect(&clip);
    Theme().DrawGridFocusFrame(dc, rect, this);
    dc->RestoreDC(saved);
}

// An open editor fills its cell. Between groups no other border shows where it is.
void CZynGridCtrl::DrawEditFrame(CDC* dc)
{
    CZynGridItem* item = m_refs.editedItem;
    // The selection border already marks the cell when it is shown, but OnDrawSelectionBorder
    // draws nothing while groups are active, so the frame is needed then.
    if (!item || (IsSelectionBorderShown() && !IsGroupActive()))
        return;
    CRect rect = item->GetShownRect();
    if (!m_columns.IsFrozenColumn(item->GetColumn())) // else it may be scrolled away in part
        rect.left = std::max(rect.left, std::max(m_areas.rows.left, LONG(GetFrozenAreaRight())));
    // The editor covers the cell to its edges, so the frame goes one pixel outside.
    rect.InflateRect(1, 1);
    const COLORREF color = Theme().GetAccentColor();
    dc->Draw3dRect(&rect, color, color);
}

void CZynGridCtrl::OnDrawColumnDropMarker(CDC* dc)
{
    if (m_rectDropMarker.IsRectEmpty())
        return;
    const CRect& rect = m_rectDropMarker;
    const int middle = (rect.top + rect.bottom) >> 1;
    for (const int offset : {0, 1}) {
        Line(dc, m_penDropLine, rect.left, middle + offset, rect.right, middle + offset);
        Line(dc, m_penDropLine, rect.left + offset, rect.top, rect.left + offset, rect.bottom);
        Line(dc, m_penDropLine, rect.right - 1 - offset, rect.top, rect.right - 1 - offset, rect.bottom);
    }
}

static void DrawBand(CDC* dc, const CRect& rect, int width)
{
    // MFC keeps this brush and shares it, so it must not be deleted here.
    CBrush* halftone = CDC::GetHalftoneBrush();
    CRect inner = rect;
    inner.DeflateRect(width, width);
    const int saved = dc->SaveDC();
    // With the inside cut out of the clip, filling the whole rectangle paints just a band along
    // its edges.
    dc->ExcludeClipRect(&inner);
    dc->FillRect(&rect, halftone);
    dc->RestoreDC(saved);
}

void CZynGridCtrl::OnDrawColumnDragFrame(CDC* dc)
{
    if (!m_rectDragFrame.IsRectEmpty())
        DrawBand(dc, m_rectDragFrame, 3);
}

// Where dragged cells or rows would go
void CZynGridCtrl::OnDrawRangeDrag(CDC* dc)
{
    if (!m_rangeDrag.targetRect.IsRectEmpty())
        DrawBand(dc, m_rangeDrag.targetRect, 3);
    if (!m_rangeDrag.insertLine.IsRectEmpty())
        dc->FillSolidRect(&m_rangeDrag.insertLine, SystemInfo().m_clrBtnDkShadow);
}

// --- Signs that items and rows share

CSize CZynGridCtrl::FitSizeToRect(CSize size, const CRect& rect, BOOL square)
{
    // Both sides take the same factor, which keeps the proportions; adding 0.5 rounds to the
    // nearest pixel.
    const auto scale = [&size](double factor) {
        size.cx = LONG(size.cx * factor + 0.5);
        size.cy = LONG(size.cy * factor + 0.5);
    };
    if (m_dScale != 1)
        scale(m_dScale);
    // The tests build on each other, the height being checked after the width has shrunk it. At
    // zoom 2, 16 x 16 in a space of 24 x 20 goes to 32 x 32, then 24 x 24, then 20 x 20.
    if (size.cx > rect.Width() && size.cx > 0)
        scale(double(rect.Width()) / size.cx);
    if (size.cy > rect.Height() && size.cy > 0)
        scale(double(rect.Height()) / size.cy);
    if (square)
        size.cx = size.cy = std::min(size.cx, size.cy);
    return size;
}

// Shifts round alike on both sides of the window's edge, over which all this is scrolled.
static CRect PlaceBox(const CRect& rect, CSize size, int horzAlign, UINT vertAlign)
{
    // A shift rounds down for negative values too, where a division would round towards zero. A
    // box of 16 in a cell from 0 to 21 starts at 2; with the cell scrolled to -20 it starts at
    // -18, still 2 inside, while dividing would give -17.
    const int x = horzAlign == 0   ? rect.left
                  : horzAlign == 1 ? rect.right - size.cx
                                   : (rect.left + rect.right - size.cx) >> 1;
    // The added 1 puts an odd pixel above the box: 13 pixels in a height of 20 leave 4 above and 3
    // below.
    const int y = vertAlign == CZynGridItem::AlignTop      ? rect.top
                  : vertAlign == CZynGridItem::AlignBottom ? rect.bottom - size.cy
                                                           : (rect.top + rect.bottom - size.cy + 1) >> 1;
    return CRect(CPoint(x, y), size);
}

// The rectangle comes in as the space available and goes out as the place of the box, even where
// nothing gets drawn. Callers that still need the space have to pass a copy.
void CZynGridCtrl::OnDrawCheckBox(CDC* dc, CRect& rect, int state, BOOL highlighted, BOOL pressed, BOOL enabled,
                                  int horzAlign, UINT vertAlign)
{
    // Without a window there is nothing to ask, and the caller's word stands.
    enabled = enabled && (!m_hWnd || IsWindowEnabled());
    if (m_pStateImages) {
        const int margin = int(std::ceil(GetScaledImageMargin() * m_dScale));
        CSize size = GetStateImageSize();
        size -= CSize(2 * margin, 2 * margin);
        rect.DeflateRect(margin, 0);
        rect = PlaceBox(rect, size, horzAlign, vertAlign);
        // If the list starts with an empty image, the states are one further on: state 1 is image
        // 2.
        const int image = state + (m_bStateFirstIsEmpty != FALSE);
        // An image list draws in its own size, so any other zoom goes by way of an icon, which can
        // be stretched. The extracted icon belongs to the caller and is destroyed at once. A
        // negative state draws nothing.
        if (state >= 0 && m_dScale == 1) {
            m_pStateImages->Draw(dc, image, rect.TopLeft(), ILD_NORMAL);
        } else if (HICON icon = state >= 0 ? m_pStateImages->ExtractIcon(image) : nullptr) {
            ::DrawIconEx(dc->m_hDC, rect.left, rect.top, icon, rect.Width(), rect.Height(), 0, nullptr,
                         CZynCommonTools::GetDrawIconFlags(this));
            ::DestroyIcon(icon);
        }
        return;
    }
    CZynVisualManager& theme = Theme();
    enum { CheckBox, Switch, RadioButton };
    // The margin shrinks with the zoom but doesn't grow with it: 4 pixels stay 4 at zoom 2 and
    // become 2 at zoom 0.5.
    rect.DeflateRect(int(GetScaledImageMargin() * std::min(m_dScale, 1.0)), 0);
    const CSize size = m_draw.checkStyle == Switch ? theme.GetToggleSwitchSize() : theme.GetCheckBoxSize();
    // Check boxes and radio buttons are forced to be square; a switch keeps its own proportions.
    rect = PlaceBox(rect, FitSizeToRect(size, rect, m_draw.checkStyle != Switch), horzAlign, vertAlign);
    if (m_dScale > 1 && m_draw.checkStyle != Switch)
        rect.DeflateRect(int(m_dScale - 1), int(m_dScale - 1));
    if (rect.IsRectEmpty())
        return;
    switch (m_draw.checkStyle) {
    case Switch:
        theme.DrawToggleSwitch(dc, rect, state != 0, highlighted, pressed, enabled, m_draw.checkOn, m_draw.checkOff);
        break;
    case RadioButton:
        // The themed drawing works at normal size and may answer FALSE; the theme's own drawing
        // then takes over.
        if (m_dScale != 1)
            theme.DrawZoomedRadioButton(dc, rect, highlighted, state != 0, enabled, pressed);
        else if (!theme.DrawThemedRadioButton(dc, rect, highlighted, state != 0, enabled, pressed))
            theme.DrawRadioButton(dc, rect, state != 0, highlighted, pressed, enabled);
        break;
    default:
        // Naming the base class bypasses any override in the current theme and calls the base
        // drawing directly.
        if (m_dScale != 1) // the system's own boxes have one size only
            theme.CZynVisualManager::DrawCheckBox(dc, rect, state, highlighted, pressed, enabled);
        else if (!theme.DrawThemedCheckBox(dc, rect, highlighted, state, enabled, pressed))
            theme.DrawCheckBox(dc, rect, state, highlighted, pressed, enabled);
        break;
    }
}

void CZynGridCtrl::OnDrawExpandBox(const CZynGridExpandBox& box)
{
    if (IsPrinting()) {
        PrintExpandBox(box);
        return;
    }
    if (box.m_rect.IsRectEmpty())
        return;
    // Nine pixels at normal resolution, but no more than the box has room for in either direction,
    // so the sign stays square.
    const int side = std::min({ScaleByDpi(9), box.m_rect.Width(), box.m_rect.Height()});
    const CRect rect = PlaceBox(box.m_rect, CSize(side, side), 2, 0);
    const COLORREF color = Theme().GetGridItemTextColor(this, box.m_bSelected);
    switch (GetExpandBoxStyle()) {
    case TriangleExpandBox:
        CZynGlyphImages::DrawCentered(box.m_pDC,
                                      box.m_bExpanded ? CZynGlyphImages::LargeDown : CZynGlyphImages::LargeRight, rect,
                                      CZynGlyphImages::VariantForBackground(color, TRUE));
        break;
    case ThemeExpandBox: Theme().DrawGridExpandBox(box.m_pDC, rect, box.m_bExpanded, color); break;
    default: Theme().DrawTreeExpandBox(box.m_pDC, rect, box.m_bExpanded, color); break;
    }
}

// FALSE means that nothing was drawn and the rectangle is unchanged, so the caller can use the
// space otherwise. After drawing, the rectangle is where the image stands.
BOOL CZynGridCtrl::DrawStripImage(CDC* dc, CRect& rect, CZynImageStrip* images, int image, int horzAlign, int vertAlign,
                                  double zoom)
{
    if (!images || image < 0 || image >= images->GetCount())
        return FALSE;
    const CSize whole = images->GetImageSize(TRUE);
    const CSize size(int(whole.cx * zoom + 0.5), int(whole.cy * zoom + 0.5));
    // Height alone decides whether the image fits; the width isn't checked. At zoom 1.5 an image
    // of 16 x 16 needs a height of 24.
    if (size.cx < 2 || size.cy < 2 || rect.Height() < size.cy)
        return FALSE;
    rect = CZynCommonTools::AlignRect(rect, size,
                                      horzAlign == CZynImageStrip::AlignFar      ? CZynCommonTools::AlignRight
                                      : horzAlign == CZynImageStrip::AlignCenter ? CZynCommonTools::AlignCenter
                                                                                 : CZynCommonTools::AlignNear,
                                      vertAlign == CZynImageStrip::AlignFar      ? CZynCommonTools::AlignBottom
                                      : vertAlign == CZynImageStrip::AlignCenter ? CZynCommonTools::AlignCenter
                                                                                 : CZynCommonTools::AlignNear);
    // The rectangle already has the zoomed size, so stretching to it brings about the zoom.
    return images->DrawEx(dc, rect, image, CZynImageStrip::AlignStretch, CZynImageStrip::AlignStretch);
}

// --- Conditional formats of columns

const CZynGridColorData* CZynGridCtrl::GetColumnDataBarColors(int column) const
{
    auto found = m_dataBarColors.find(column);
    // Column -1 holds the colours for all columns without an entry of their own. Null means that
    // neither is set.
    if (found == m_dataBarColors.end())
        found = m_dataBarColors.find(-1);
    return found == m_dataBarColors.end() ? nullptr : &found->second;
}

void CZynGridCtrl::SetColumnDataBarColors(int column, const CZynGridColorData& colors)
{
    // Replaces what the column had; with -1 it sets the default that GetColumnDataBarColors falls
    // back to.
    m_dataBarColors[column] = colors;
    if (m_hWnd)
        Invalidate(FALSE);
}

// Looks for the column's own icons, then those of column -1, then takes the grid's common strip.
// In that last case reversed and atRight are left as they were, so callers must set them
// beforehand. The strip stays the grid's property.
CZynImageStrip* CZynGridCtrl::GetColumnIconStrip(int column, BOOL* reversed, BOOL* atRight)
{
    auto found = m_iconSets.find(column);
    if (found == m_iconSets.end() || !found->second.icons)
        found = m_iconSets.find(-1);
    if (found == m_iconSets.end() || !found->second.icons)
        return &m_icons;
    if (reversed)
        *reversed = found->second.reversed;
    if (atRight)
        *atRight = found->second.atRight;
    return found->second.icons.get();
}

void CZynGridCtrl::SetColumnIconStrip(int column, std::unique_ptr<CZynImageStrip> icons, BOOL reversed, BOOL atRight)
{
    // The grid takes over the strip and destroys the one it replaces, so pointers from
    // GetColumnIconStrip to the old one end here. A null strip sends the column back to the
    // default icons.
    m_iconSets[column] = {std::move(icons), reversed, atRight};
    if (m_hWnd)
        Invalidate(FALSE);
}

// --- Scroll bars that lie over the grid

LRESULT CZynGridCtrl::OnEraseCompactScrollBar(WPARAM wParam, LPARAM lParam)
{
    auto* info = reinterpret_cast<CZynScrollBarDrawInfo*>(lParam);
    // 0 tells the sender that nothing was painted, 1 at the end that the ground is done.
    if (!info || !info->pDC)
        return 0;
    CDC* dc = info->pDC;
    const CRect& rect = info->rect;
    OnFillBackground(dc, rect);
    // The bar lies over the grid, so what it covers is painted again beneath it. Of the two bars
    // just the vertical one can stand beside the group-by box and the header.
    if (!info->bHorz) {
        const auto part = [&](int top, int bottom) {
            CRect partRect = rect; // in the bar, which begins at the top
            partRect.top += top;
            // A bar shorter than the header must not be painted beyond its own end.
            partRect.bottom = std::min(rect.bottom, rect.top + LONG(bottom));
            return partRect;
        };
        if (m_areas.groupByHeight)
            Theme().FillGridGroupByArea(dc, part(0, m_areas.groupByHeight));
        if (!m_areas.header.IsRectEmpty() && IsScrollBarBesideHeader()) {
            CRect header = part(m_areas.header.top, m_areas.header.bottom);
            // Widening the part moves the border's left and right sides 4 pixels out of the bar,
            // so the header seems to run on beneath it.
            header.InflateRect(4, 0);
            OnFillHeaderBackground(dc, header);
            OnDrawHeaderItemBorder(dc, header, -1);
        }
    }
    // On a ground of the grid's own the usual thumb might not show. The line colour is tried
    // first, then the text colour, and the first that differs enough is taken; if neither does,
    // the thumb colour stays as it came.
    if (m_colors.m_clrBackground != None && !m_bVisualManagerStyle)
        for (const COLORREF color : {m_colors.m_clrHorzLine, GetTextColor()})
            if (color != None && Painter::ColorsDiffer(color, m_colors.m_clrBackground, 0.25)) {
                info->clrCompactThumb = color;
                break;
            }
    return 1;
}
