// Grid and Gantt chart.

#include "gantt/ZynGanttChart.h"
#include "grid/ZynGridCtrl.h"
#include "theme/ControlColors.h"
#include "theme/DrawTools.h"
#include "theme/ZynVisualManager.h"

using Painter = CZynGdiPainter;
using namespace theme;

namespace
{

// It wears the bars' colours instead of the system's.
bool HasBarLook(const CZynGridCtrl* grid)
{
    // Without a grid the answer is no, so FaceBrush and ShadowColor then give the system's button
    // colours.
    return grid && grid->IsVisualManagerStyle();
}

CBrush* FaceBrush(const CZynGridCtrl* grid)
{
    return HasBarLook(grid) ? &SystemInfo().m_brBarFace : &SystemInfo().m_brBtnFace;
}

COLORREF ShadowColor(const CZynGridCtrl* grid)
{
    return HasBarLook(grid) ? SystemInfo().m_clrBarShadow : SystemInfo().m_clrBtnShadow;
}

// The light colour goes first and the dark one second, which makes the box stand out. Passed the
// other way round, as for pressed buttons, it would look sunken.
void Raise(CDC* dc, const CRect& rect)
{
    Frame(dc, rect, SystemInfo().m_clrBtnHilite, SystemInfo().m_clrBtnDkShadow);
}

}

void CZynVisualManager::FillGridBackground(CDC* dc, CRect rect)
{
    dc->FillRect(rect, &SystemInfo().m_brWindow);
}

void CZynVisualManager::DrawGridExpandBox(CDC* dc, CRect rect, BOOL expanded, COLORREF color)
{
    DrawTreeExpandBox(dc, rect, expanded, color);
}

// --- Headers

void CZynVisualManager::FillGridHeaderBackground(CZynGridCtrl*, CDC* dc, CRect rect)
{
    dc->FillRect(rect, &SystemInfo().m_brBtnFace);
}

// The column header, the row header and the select-all box share Raise, so a change there shows in
// all three and in the filter button and the Gantt header cells too.
BOOL CZynVisualManager::DrawGridHeaderItemBorder(CZynGridCtrl*, CDC* dc, CRect rect, BOOL)
{
    Raise(dc, rect);
    return TRUE;
}

void CZynVisualManager::FillGridRowHeader(CZynGridCtrl*, CDC* dc, CRect rect)
{
    dc->FillRect(rect, &SystemInfo().m_brBtnFace);
}

BOOL CZynVisualManager::DrawGridRowHeaderBorder(CZynGridCtrl*, CDC* dc, CRect rect, BOOL)
{
    Raise(dc, rect);
    return TRUE;
}

void CZynVisualManager::FillGridSelectAllBox(CZynGridCtrl*, CDC* dc, CRect rect, BOOL)
{
    dc->FillRect(rect, &SystemInfo().m_brBtnFace);
}

BOOL CZynVisualManager::DrawGridSelectAllBorder(CZynGridCtrl*, CDC* dc, CRect rect, BOOL)
{
    Raise(dc, rect);
    return TRUE;
}

// The mark is the filled triangle of DrawGridHeaderSeparatorLine in the button shadow colour.
void CZynVisualManager::DrawGridSelectAllMark(CZynGridCtrl* grid, CDC* dc, CRect rect, BOOL)
{
    DrawGridHeaderSeparatorLine(grid, dc, rect, SystemInfo().m_clrBtnShadow);
}

// Fills the lower right half of rect as a triangle rather than drawing a line. A rect from 0, 0 to
// 10, 10 gives the corners 10, 0 and 10, 10 and 0, 10.
void CZynVisualManager::DrawGridHeaderSeparatorLine(CZynGridCtrl*, CDC* dc, CRect rect, COLORREF color)
{
    POINT corner[] = {{rect.right, rect.top}, {rect.right, rect.bottom}, {rect.left, rect.bottom}};
    CRgn triangle;
    triangle.CreatePolygonRgn(corner, 3, WINDING);
    CBrush brush(color);
    dc->FillRgn(&triangle, &brush);
}

// The header control's arrow passes 0 where this passes 1, but DrawSortArrow does not use that
// argument, so both look the same.
void CZynVisualManager::DrawGridSortArrow(CDC* dc, CRect rect, BOOL ascending, CZynGridCtrl*)
{
    DrawSortArrow(dc, rect, ascending, 1);
}

// Paints the ground and returns the text colour that goes with it, so the caller should write with
// the result and not with a colour of its own.
COLORREF CZynVisualManager::FillGridSelectedHeader(CZynGridCtrl*, CDC* dc, CRect rect, BOOL)
{
    if (IsHighContrast()) {
        Fill(dc, rect, SystemInfo().m_clrBtnShadow);
        return SystemInfo().m_clrBtnText;
    }
    const COLORREF fill = GetSliderChannelColor(FALSE);
    Fill(dc, rect, fill);
    // The text is derived from the fill, with the bars' text colour as a second input, so it
    // follows when the slider channel colour changes.
    return Painter::ContrastingGray(fill, SystemInfo().m_clrBarText);
}

void CZynVisualManager::DrawGridFilterButton(CZynGridCtrl*, CDC* dc, CRect rect, BOOL, BOOL)
{
    // rect is a copy, so the caller's rectangle keeps its size. The margin of one pixel shows the
    // header's ground around the button.
    rect.DeflateRect(1, 1);
    Raise(dc, rect);
}

// --- Grouping

COLORREF CZynVisualManager::FillGridGroupByArea(CDC* dc, CRect rect)
{
    dc->FillRect(rect, &SystemInfo().m_brBtnFace);
    return SystemInfo().m_clrBtnText;
}

// Returns the shadow colour, where FillGridGroupByArea returns a text colour for the same ground.
COLORREF CZynVisualManager::FillGridGroupByItem(CDC* dc, CRect rect)
{
    dc->FillRect(rect, &SystemInfo().m_brBtnFace);
    return SystemInfo().m_clrBtnShadow;
}

COLORREF CZynVisualManager::GetGridGroupByTextColor()
{
    return SystemInfo().m_clrBarText;
}

// The theme's header part needs both an open theme and the loaded drawing function. Without
// either, a plain face with a frame takes its place.
void CZynVisualManager::DrawGridColumnBox(CDC* dc, CRect rect, CZynGridCtrl*)
{
    if (m_hThemeHeader && m_pfDrawThemeBackground) {
        m_pfDrawThemeBackground(m_hThemeHeader, dc->GetSafeHdc(), 1, 1, rect, nullptr);
        return;
    }
    dc->FillRect(rect, &SystemInfo().m_brBtnFace);
    Frame(dc, rect, IsLowColor() ? SystemInfo().m_clrBtnDkShadow : SystemInfo().m_clrBtnShadow);
}

// Being grayed outranks the selection. A selected row gets the highlight's text colour only while
// the grid has the focus or no grid is given; otherwise it gets the link colour.
COLORREF CZynVisualManager::GetGridGroupRowTextColor(CZynGridCtrl* grid, BOOL selected)
{
    const CZynSystemInfo& info = SystemInfo();
    if (grid && grid->IsGrayed())
        return ShadowColor(grid);
    if (!selected)
        return info.m_clrWindowText;
    return !grid || grid->HasGridFocus() ? info.m_clrTextHilite : info.m_clrHotLinkText;
}

void CZynVisualManager::DrawGridGroupRowLine(CZynGridCtrl* grid, CDC* dc, CRect rect)
{
    Fill(dc, rect, ShadowColor(grid));
}

COLORREF CZynVisualManager::FillGridGroupRow(CZynGridCtrl* grid, CDC* dc, CRect rect, BOOL selected)
{
    // This has to stay the same focus test as in GetGridGroupRowTextColor. If they differ,
    // highlight text could land on the plain face, or link text on the highlight.
    const BOOL marked = selected && (!grid || grid->HasGridFocus());
    dc->FillRect(rect, marked ? &SystemInfo().m_brHilite : FaceBrush(grid));
    return GetGridGroupRowTextColor(grid, selected);
}

// Goes through GetGridCaptionRowBrush for its ground, so that method alone decides the colour.
// FromHandle only wraps the handle for this call and does not take the brush over.
COLORREF CZynVisualManager::DrawGridCaptionRow(CZynGridCtrl* grid, CDC* dc, CRect rect)
{
    const CZynSystemInfo& info = SystemInfo();
    dc->FillRect(rect, CBrush::FromHandle(GetGridCaptionRowBrush(grid)));
    Line(dc, rect.left, rect.top, rect.right, rect.top, IsHighContrast() ? info.m_clrBtnFace : info.m_clrBarText);
    // A rectangle's bottom row lies outside it, so the last row that belongs to the caption is
    // bottom - 1.
    Line(dc, rect.left, rect.bottom - 1, rect.right, rect.bottom - 1,
         IsHighContrast() ? info.m_clrWindowText : info.m_clrBarShadow);
    return info.m_clrBarText;
}

HBRUSH CZynVisualManager::GetGridCaptionRowBrush(CZynGridCtrl*)
{
    return HBRUSH(SystemInfo().m_brBarFace.GetSafeHandle());
}

// --- Rows and cells

COLORREF CZynVisualManager::GetGridLineColor(CZynGridCtrl* grid)
{
    const CZynSystemInfo& info = SystemInfo();
    // With 256 colours or fewer a slightly darker face may have no colour of its own, so the
    // shadow colour is used as it is.
    if (info.m_nBitsPerPixel <= 8)
        return ShadowColor(grid);
    return Painter::ScaleColorPercent(HasBarLook(grid) ? info.m_clrBarFace : info.m_clrBtnFace, 94);
}

// A colour set on the grid itself wins. None, which also stands for a missing grid, leads to the
// bars' window colour scaled by 0.97. Sorted columns are filled with this colour too.
COLORREF CZynVisualManager::GetGridEvenRowColor(CZynGridCtrl* grid)
{
    if (const COLORREF own = grid ? grid->GetEvenRowColor() : None; own != None)
        return own;
    return Painter::ScaleColorChannels(SystemInfo().m_clrBarWindow, 0.97, 0.97, 0.97);
}

void CZynVisualManager::FillGridRowArea(CZynGridCtrl*, CDC* dc, CRect rect)
{
    dc->FillRect(rect, &SystemInfo().m_brWindow);
}

// Selected cells get the highlight's text colour only with few colours, where
// FillGridItemSelection uses the highlight brush even without the focus.
COLORREF CZynVisualManager::GetGridItemTextColor(CZynGridCtrl* grid, BOOL selected)
{
    if (!selected && grid && grid->IsVisualManagerStyle() && IsDarkTheme())
        return GetWindowTextColor();
    return selected && IsLowColor() ? SystemInfo().m_clrTextHilite : SystemInfo().m_clrBtnText;
}

// The cases are tried in order: the active cell, a selection on the highlight brush, a selection
// on the plain face, a sorted column. The result is the text colour for the ground, or None if
// this method names none. A cell that is none of these is not painted at all.
COLORREF CZynVisualManager::FillGridItemSelection(CZynGridCtrl* grid, CDC* dc, CRect rect, BOOL selected, BOOL active,
                                                  BOOL sorted)
{
    // Comes before the selection, so the active cell keeps the window's ground even inside a
    // selected range.
    if (active) {
        dc->FillRect(rect, &SystemInfo().m_brWindow);
        return None;
    }
    if (selected && (!grid || grid->HasGridFocus() || IsLowColor())) {
        dc->FillRect(rect, &SystemInfo().m_brHilite);
        return SystemInfo().m_clrTextHilite;
    }
    if (selected) {
        dc->FillRect(rect, FaceBrush(grid));
        return HasBarLook(grid) ? SystemInfo().m_clrBarText : SystemInfo().m_clrBtnText;
    }
    // Reached only by cells that are not selected. In high contrast the tint is left out.
    if (sorted && !IsHighContrast())
        Fill(dc, rect, GetGridEvenRowColor(grid));
    return None;
}

void CZynVisualManager::DrawGridLine(CDC* dc, CPoint from, CPoint to, CZynGridCtrl* grid)
{
    Line(dc, from.x, from.y, to.x, to.y, GetGridLineStyleColor(grid));
}

COLORREF CZynVisualManager::GetGridLineStyleColor(CZynGridCtrl*)
{
    return IsHighContrast() ? SystemInfo().m_clrBtnDkShadow : SystemInfo().m_clrBarShadow;
}

void CZynVisualManager::DrawGridFocusFrame(CDC* dc, CRect rect, CZynGridCtrl*)
{
    Frame(dc, rect, SystemInfo().m_clrBtnDkShadow);
    // The second frame lies one pixel further in and makes the focus two pixels thick.
    rect.DeflateRect(1, 1);
    Frame(dc, rect, SystemInfo().m_clrBtnDkShadow);
}

// Judges the ground first: the bars' window colour for a grid without the bar look, the bars' face
// otherwise or without a grid. The two greens of the gradient follow from that.
void CZynVisualManager::DrawGridItemFrame(CZynGridCtrl* grid, CDC* dc, CRect rect)
{
    const CZynSystemInfo& info = SystemInfo();
    const BOOL onDark = Painter::IsDarkColor(grid && !HasBarLook(grid) ? info.m_clrBarWindow : info.m_clrBarFace);
    const COLORREF first = onDark ? RGB(44, 116, 69) : RGB(99, 195, 132);
    const COLORREF second = onDark ? RGB(60, 160, 95) : RGB(113, 222, 150);
    Painter(*dc).FillGradient(rect, first, second, FALSE);
    // The outline takes the green that stands off more from the ground: the lighter one on dark,
    // the darker one on light.
    Frame(dc, rect, onDark ? second : first);
}

// Sets fixed colours, red for low, yellow for the middle and green for high, whatever the theme.
void CZynVisualManager::GetGridItemDecorColors(CZynGridCtrl*, COLORREF& low, COLORREF& middle, COLORREF& high)
{
    low = RGB(250, 149, 150);
    middle = RGB(255, 235, 132);
    high = RGB(99, 190, 123);
}

COLORREF CZynVisualManager::GetGridBorderColor()
{
    return SystemInfo().m_clrBarDkShadow;
}

COLORREF CZynVisualManager::GetGridPanelTextColor(CZynGridCtrl*)
{
    return SystemInfo().m_clrBarText;
}

COLORREF CZynVisualManager::GetGridTreeLineColor(CZynGridCtrl*)
{
    return IsHighContrast() ? SystemInfo().m_clrWindowText : SystemInfo().m_clrBarShadow;
}

COLORREF CZynVisualManager::GetGridHyperlinkColor(CZynGridCtrl* grid, CZynGridItem*)
{
    return GetLinkButtonColor(grid, FALSE, FALSE);
}

// An unselected item looks like a column box and names no text colour. A selected one leaves a
// margin of one pixel unpainted around the highlight.
COLORREF CZynVisualManager::DrawColumnChooserItem(CDC* dc, CZynGridCtrl* grid, CRect rect, BOOL selected)
{
    if (!selected) {
        DrawGridColumnBox(dc, rect, grid);
        return None;
    }
    rect.DeflateRect(1, 1);
    dc->FillRect(rect, &SystemInfo().m_brHilite);
    return SystemInfo().m_clrTextHilite;
}

COLORREF CZynVisualManager::GetGridViewBorderColor(CZynGridView*, BOOL active)
{
    return active ? SystemInfo().m_clrBarShadow : SystemInfo().m_clrBarLight;
}

// --- Gantt chart

void CZynVisualManager::GetGanttChartColors(CZynGanttChart*, CZynGanttChartColors& colors, COLORREF scheme)
{
    using Colors = CZynGanttChartColors;
    const CZynSystemInfo& info = SystemInfo();
    // Runs before the assignments below, so that the theme's own entries win over what Derive puts
    // there. Without a scheme it starts from the bars' window colour.
    colors.Derive(scheme == UnsetColor ? info.m_clrBarWindow : scheme);
    auto& c = colors.colors;
    // These two follow the theme even when the chart has a scheme colour.
    c[Colors::Background] = c[Colors::WorkingDay] = info.m_clrBarWindow;
    c[Colors::Task] = RGB(65, 105, 225);
    c[Colors::Completed] = RGB(74, 210, 74);
    c[Colors::MajorLine] = info.m_clrBarShadow;
    c[Colors::MinorLine] = info.m_clrBarLight;
    c[Colors::Shadow] = m_clrBarShadowCopy;
    c[Colors::Selection] = c[Colors::SelectionOutline] = info.m_clrHilite;
    if (IsHighContrast()) { // lines, links and bars cross days off too, so these stay near the others
        c[Colors::NonWorkingDay] = Painter::BlendColors(info.m_clrBarWindow, info.m_clrBarText, 75);
        c[Colors::Group] = info.m_clrBarText;
    }
}

void CZynVisualManager::FillGanttChartArea(CZynGanttChart*, CDC* dc, CRect rect, COLORREF color)
{
    Fill(dc, rect, color);
}

// Fills only run, not the whole row; the choice between working and other days comes from the
// chart's colour table.
void CZynVisualManager::FillGanttRowArea(CZynGanttChart*, CDC* dc, CRect, CRect run, const CZynGanttChartColors& colors,
                                         BOOL nonWorking)
{
    Fill(dc, run, colors.colors[nonWorking ? CZynGanttChartColors::NonWorkingDay : CZynGanttChartColors::WorkingDay]);
}

void CZynVisualManager::DrawGanttHeaderCell(CZynGanttChart*, CDC* dc, const CZynGanttHeaderCell& cell, BOOL)
{
    dc->FillRect(cell.cellRect, &SystemInfo().m_brBarFace);
    Raise(dc, cell.cellRect);
}

// In the part of the cell that is seen.
void CZynVisualManager::DrawGanttHeaderText(CZynGanttChart* chart, CDC* dc, const CZynGanttHeaderCell& cell,
                                            const CString& text, BOOL highlighted)
{
    CRect rect;
    // Text is placed in the overlap of cell and header. A cell of 0 to 100 under a header starting
    // at 30 gets its text from 30 on, and a cell with no overlap gets none.
    if (!rect.IntersectRect(cell.cellRect, cell.headerRect))
        return;
    // Centred text needs only one pixel at the left, other text starts 5 scaled units in.
    const int margin = (cell.header->textFormat & DT_CENTER) ? 1 : CZynCommonTools::ScaleByDpi(5, chart);
    rect.DeflateRect(margin, 2, 2, 2);
    // Selected before the text is measured, since GetTextExtent uses the DC's current font. The
    // selector must also live until DrawText is done.
    CZynFontSelector font(*dc, chart ? chart->GetFont() : nullptr, GetGanttHeaderTextColor(highlighted));
    // A number that is cut tells something else.
    if (rect.right <= rect.left || ((cell.header->textFormat & DT_CENTER) && dc->GetTextExtent(text).cx > rect.Width()))
        return;
    // DT_NOPREFIX shows an ampersand as it is. DT_VCENTER works only together with DT_SINGLELINE.
    dc->DrawText(text, rect, cell.header->textFormat | DT_SINGLELINE | DT_VCENTER | DT_NOPREFIX);
}

COLORREF CZynVisualManager::GetGanttHeaderTextColor(BOOL highlighted)
{
    return highlighted ? SystemInfo().m_clrHotLinkText : SystemInfo().m_clrBarText;
}

COLORREF CZynVisualManager::GetGanttScrollAreaColor()
{
    return SystemInfo().m_clrBarFace;
}

COLORREF CZynVisualManager::GetGanttScrollAreaLineColor()
{
    return SystemInfo().m_clrBarShadow;
}

// The bar has one flat colour; the last argument has no effect on it.
void CZynVisualManager::FillGanttBar(CZynGanttItem*, CDC* dc, CRect rect, COLORREF color, double)
{
    Fill(dc, rect, color);
}
