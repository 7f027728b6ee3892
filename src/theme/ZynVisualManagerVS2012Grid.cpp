// Grid and Gantt chart.

#include "gantt/ZynGanttTimeScale.h"
#include "grid/ZynGridCtrl.h"
#include "theme/ControlColors.h"
#include "theme/DrawTools.h"
#include "theme/ZynVisualManagerVS2012.h"

using namespace theme;
using Painter = CZynGdiPainter;

namespace
{

// Without a grid the answer is false, so callers that test this first needn't check the pointer
// and fall back to the look of the base theme.
bool HasBarLook(const CZynGridCtrl* grid)
{
    return grid && grid->IsVisualManagerStyle();
}

}

// The rows look as in the base theme.

void CZynVisualManagerVS2012::DrawGridGroupRowLine(CZynGridCtrl* grid, CDC* dc, CRect rect)
{
    // The qualified name goes straight to CZynVisualManager and skips what the themes in between
    // do for these rows. The two methods below do the same.
    CZynVisualManager::DrawGridGroupRowLine(grid, dc, rect);
}

COLORREF CZynVisualManagerVS2012::FillGridGroupRow(CZynGridCtrl* grid, CDC* dc, CRect rect, BOOL selected)
{
    return CZynVisualManager::FillGridGroupRow(grid, dc, rect, selected);
}

COLORREF CZynVisualManagerVS2012::FillGridItemSelection(CZynGridCtrl* grid, CDC* dc, CRect rect, BOOL selected,
                                                        BOOL active, BOOL sorted)
{
    return CZynVisualManager::FillGridItemSelection(grid, dc, rect, selected, active, sorted);
}

// Headers

void CZynVisualManagerVS2012::FillGridHeaderBackground(CZynGridCtrl* grid, CDC* dc, CRect rect)
{
    if (IsLowColor() || !HasBarLook(grid))
        CZynVisualManager::FillGridHeaderBackground(grid, dc, rect);
    else
        dc->FillRect(rect, &SystemInfo().m_brBarFace);
}

// Row headers and the box in the corner share the ground of the column headers, so the three areas
// can't drift apart in colour.
void CZynVisualManagerVS2012::FillGridRowHeader(CZynGridCtrl* grid, CDC* dc, CRect rect)
{
    FillGridHeaderBackground(grid, dc, rect);
}

void CZynVisualManagerVS2012::FillGridSelectAllBox(CZynGridCtrl* grid, CDC* dc, CRect rect, BOOL)
{
    FillGridHeaderBackground(grid, dc, rect);
}

// Draws a pressed header's fill and then the lines over it. The ground of a header at rest is left
// as it is, so it has to be painted before.
BOOL CZynVisualManagerVS2012::DrawGridHeaderItemBorder(CZynGridCtrl* grid, CDC* dc, CRect rect, BOOL pressed)
{
    constexpr UINT FullHeightLines = 0x100;
    if (IsLowColor() || !grid)
        return CZynVisualManager::DrawGridHeaderItemBorder(grid, dc, rect, pressed);
    CZynSystemInfo& info = SystemInfo();
    const bool barLook = HasBarLook(grid);
    if (pressed) {
        // The last column is left out, because the separator runs there and, when shortened, lets
        // the header's normal ground show above and below it.
        const CRect inside(rect.left, rect.top, rect.right - 1, rect.bottom);
        if (barLook)
            dc->FillRect(inside, &m_brHighlightDn);
        else
            Fill(dc, inside, info.m_clrBtnLight);
    }
    // Leaves a fifth of the height free at either end: a header 20 high gets a separator from 4 to
    // 16. With the flag set the gap is 0 and the separators of neighbouring rows can meet.
    const int gap = grid->GetHeaderFlags() & FullHeightLines ? 0 : rect.Height() / 5;
    Line(dc, rect.right - 1, rect.top + gap, rect.right - 1, rect.bottom - gap, m_clrSeparator);
    const COLORREF line = barLook ? info.m_clrBarShadow : info.m_clrBtnShadow;
    // A header in the bar look goes without the upper line; the other look has one above and one
    // below.
    if (!barLook)
        Line(dc, rect.left, rect.top, rect.right, rect.top, line);
    Line(dc, rect.left, rect.bottom - 1, rect.right, rect.bottom - 1, line);
    return FALSE;
}

BOOL CZynVisualManagerVS2012::DrawGridRowHeaderBorder(CZynGridCtrl* grid, CDC* dc, CRect rect, BOOL pressed)
{
    if (IsLowColor())
        return CZynVisualManager::DrawGridRowHeaderBorder(grid, dc, rect, pressed);
    const COLORREF shadow = SystemInfo().m_clrBarShadow; // the line above is that of the row before
    Line(dc, rect.left, rect.bottom - 1, rect.right - 1, rect.bottom - 1, m_clrSeparator);
    // The side lines come after the separator, so they run through at the left corner; on the
    // right the separator stops one pixel short.
    Line(dc, rect.left, rect.top, rect.left, rect.bottom, shadow);
    Line(dc, rect.right - 1, rect.top, rect.right - 1, rect.bottom, shadow);
    return FALSE;
}

BOOL CZynVisualManagerVS2012::DrawGridSelectAllBorder(CZynGridCtrl* grid, CDC* dc, CRect rect, BOOL pressed)
{
    if (IsLowColor())
        return CZynVisualManager::DrawGridSelectAllBorder(grid, dc, rect, pressed);
    Frame(dc, rect, m_clrSeparator);
    return FALSE;
}

void CZynVisualManagerVS2012::DrawGridSortArrow(CDC* dc, CRect rect, BOOL ascending, CZynGridCtrl* grid)
{
    if (IsLowColor()) {
        Base::DrawGridSortArrow(dc, rect, ascending, grid);
        return;
    }
    // The arrow follows the text colour that is selected into the DC, so the caller must set that
    // before. Text brighter than 178 is taken as a sign of a dark header and gives a white arrow.
    const bool onDark = Painter::ColorBrightness(dc->GetTextColor()) > 178;
    CZynGlyphImages::DrawCentered(dc, ascending ? CZynGlyphImages::LargeUp : CZynGlyphImages::LargeDown, rect,
                                  onDark ? CZynGlyphImages::White : CZynGlyphImages::DarkGray);
}

COLORREF CZynVisualManagerVS2012::FillGridSelectedHeader(CZynGridCtrl* grid, CDC* dc, CRect rect, BOOL horizontal)
{
    // Goes back to the XP theme and skips the managers between it and this one.
    return CZynVisualManagerXP::FillGridSelectedHeader(grid, dc, rect, horizontal);
}

// The group-by box

COLORREF CZynVisualManagerVS2012::FillGridGroupByItem(CDC* dc, CRect rect)
{
    if (IsLowColor())
        return CZynVisualManager::FillGridGroupByItem(dc, rect);
    dc->FillRect(rect, &SystemInfo().m_brBarFace);
    // Fill and text colour belong together: the caller gets the colour that is readable on the
    // ground just painted.
    return SystemInfo().m_clrBarText;
}

COLORREF CZynVisualManagerVS2012::GetGridGroupByTextColor()
{
    return IsLowColor() ? CZynVisualManager::GetGridGroupByTextColor() : m_clrSeparator;
}

void CZynVisualManagerVS2012::DrawGridColumnBox(CDC* dc, CRect rect, CZynGridCtrl* grid)
{
    if (IsLowColor()) {
        CZynVisualManager::DrawGridColumnBox(dc, rect, grid);
        return;
    }
    dc->FillRect(rect, &m_brMenuBack);
    DrawScaledFrameRect(dc, rect, m_clrSeparator, None, grid, 0);
}

// Lines and cells

COLORREF CZynVisualManagerVS2012::GetGridLineColor(CZynGridCtrl* grid)
{
    // In the Dark scheme the lines take the dark shadow, in the others the highlight colour. Grids
    // without the bar look keep the base theme's lines.
    if (IsLowColor() || !HasBarLook(grid))
        return CZynVisualManager::GetGridLineColor(grid);
    return m_nColorScheme == Dark ? SystemInfo().m_clrBarDkShadow : m_clrHighlight;
}

void CZynVisualManagerVS2012::DrawGridFilterButton(CZynGridCtrl* grid, CDC* dc, CRect rect, BOOL hot, BOOL pressed)
{
    if (IsLowColor()) {
        Base::DrawGridFilterButton(grid, dc, rect, hot, pressed);
        return;
    }
    // The box stays one pixel inside the cell, so that the lines around it remain visible. A
    // button at rest gets no box, and pressed wins if both flags are set.
    rect.DeflateRect(1, 1);
    if (hot || pressed)
        Box(dc, rect, pressed ? m_clrHighlightDn : m_clrHighlight, m_clrHighlightBorder);
}

void CZynVisualManagerVS2012::DrawGridFocusFrame(CDC* dc, CRect rect, CZynGridCtrl* grid)
{
    if (IsLowColor()) {
        CZynVisualManager::DrawGridFocusFrame(dc, rect, grid);
        return;
    }
    Frame(dc, rect, SystemInfo().m_clrBarDkShadow);
    // The second frame lies directly inside the first, which makes the focus stronger than a
    // single line.
    rect.DeflateRect(1, 1);
    Frame(dc, rect, SystemInfo().m_clrBarDkShadow);
}

void CZynVisualManagerVS2012::DrawGridItemFrame(CZynGridCtrl* grid, CDC* dc, CRect rect)
{
    if (IsLowColor() || IsBlue()) {
        CZynVisualManager::DrawGridItemFrame(grid, dc, rect);
        return;
    }
    // Text is to be read on it: a fill on the ground's side, and a frame that stands out a little.
    const bool onDark = m_nColorScheme == Dark;
    COLORREF fill = m_clrAccentHot;
    // The accent colour is kept if it is already on the theme's side. A light accent in the Dark
    // scheme is darkened by half, and a dark accent in another scheme is lightened by half, so the
    // text colour of the theme stays readable on it.
    if (onDark != bool(Painter::IsDarkColor(fill)))
        fill = onDark ? Painter::DarkerColor(fill, 0.5) : Painter::LighterColor(fill, 0.5);
    Box(dc, rect, fill, onDark ? Painter::LighterColor(fill, 0.3) : Painter::DarkerColor(fill, 0.2));
}

void CZynVisualManagerVS2012::GetGridItemDecorColors(CZynGridCtrl* grid, COLORREF& low, COLORREF& middle,
                                                     COLORREF& high)
{
    // The base theme must fill the three colours first: the loop at the end lightens what it finds
    // in them. On a dark window they are replaced by fixed dark tones instead.
    CZynVisualManager::GetGridItemDecorColors(grid, low, middle, high);
    if (IsLowColor())
        return;
    if (Painter::IsDarkColor(m_clrWindowBack)) {
        low = RGB(50, 0, 0);
        middle = RGB(174, 112, 0);
        high = RGB(0, 100, 0);
        return;
    }
    for (COLORREF* color : {&low, &middle, &high})
        *color = Painter::LighterColor(*color, 0.2);
}

COLORREF CZynVisualManagerVS2012::GetGridTreeLineColor(CZynGridCtrl* grid)
{
    // A dark grid in the bar look keeps the base theme's line colour, others take the bar's
    // shadow.
    if (IsLowColor() || (IsDarkTheme() && HasBarLook(grid)))
        return CZynVisualManager::GetGridTreeLineColor(grid);
    return SystemInfo().m_clrBarShadow;
}

// Starts from the record of the 2008 theme and overwrites parts of it, so entries that aren't set
// here keep that theme's values. The entries build on each other: background, even rows, odd rows,
// groups, then the selection.
BOOL CZynVisualManagerVS2012::FillGridColorRecord(CZynGridCtrl* grid, CZynGridColors& colors)
{
    const BOOL result = CZynVisualManagerVS2008::FillGridColorRecord(grid, colors);
    if (IsLowColor())
        return result;
    const CZynSystemInfo& info = SystemInfo();
    const bool isTree = grid && grid->IsTreeLike(), dark = m_nColorScheme == Dark;
    // Removes any gradient left by the base theme, so the fill is flat. If no border is given the
    // one in the record stays.
    const auto set = [](CZynGridColorData& data, COLORREF back, COLORREF text, COLORREF border = None) {
        data.m_clrBack = back;
        data.m_clrText = text;
        data.m_clrGradient = None;
        if (border != None)
            data.m_clrBorder = border;
    };
    const COLORREF text = info.m_clrBarText, shadow = info.m_clrBarShadow;
    colors.m_clrBackground = isTree ? GetTreeCtrlItemBackColor(grid, nullptr, FALSE, FALSE) : info.m_clrBarLight;
    colors.m_clrText = text;

    COLORREF even = colors.m_clrBackground;
    if (!isTree) {
        even = Painter::BlendColorsHSV(info.m_clrBarFace, info.m_clrBarHilite, 1, 1, 1);
        if (dark)
            even = Painter::DarkerColor(even, 0.17);
    }
    // The second colour is derived from the first so that the stripes stay close. A tree's rows
    // differ by 0.35 in Dark and 0.05 otherwise; a plain grid takes the light bar colour in Dark
    // and Blue, and elsewhere a tone darker by just 0.01.
    const COLORREF odd = isTree ? dark ? Painter::LighterColor(even, 0.35) : Painter::DarkerColor(even, 0.05)
                         : dark || IsBlue() ? info.m_clrBarLight
                                            : Painter::DarkerColor(even, 0.01);
    set(colors.m_EvenColors, even, text);
    set(colors.m_OddColors, odd, text);
    set(colors.m_GroupColors, info.m_clrBarFace, text, shadow);
    // Copies the group colours, so it has to come after they are set. A selected group then looks
    // like any other while the grid is inactive.
    colors.m_InactiveGroupSelColors = colors.m_GroupColors;
    set(colors.m_OffsetColors, info.m_clrBarLight, text, shadow);
    // With None there is no own back colour for headers. In the Blue scheme this and the line
    // colours are the last changes, and the selection keeps the colours of the 2008 theme.
    colors.m_HeaderColors.m_clrBack = None;
    colors.m_clrHorzLine = colors.m_clrVertLine = shadow;
    if (IsBlue())
        return result;
    // Outside Dark the accent is raised to a lightness of 0.9, a pale tint of the same hue. The
    // text is computed from this colour and then reused for selected groups and headers, so
    // m_SelColors must be set first.
    const COLORREF selection = dark ? m_clrAccentHot : Painter::SetColorLightness(m_clrAccentColor, 0.9);
    set(colors.m_SelColors, selection, Painter::ContrastingGray(selection));
    set(colors.m_GroupSelColors, selection, colors.m_SelColors.m_clrText, shadow);
    set(colors.m_HeaderColors, None, text, shadow);
    set(colors.m_HeaderSelColors, selection, colors.m_SelColors.m_clrText, shadow);
    return result;
}

BOOL CZynVisualManagerVS2012::IsGridHeaderFlat()
{
    return m_nColorScheme != Light;
}

COLORREF CZynVisualManagerVS2012::GetGridHyperlinkColor(CZynGridCtrl* grid, CZynGridItem* item)
{
    // A special colour is needed just for a selected item in the Dark scheme, where the link
    // stands on the selection's colour. In other cases the base theme's link colour stays.
    if (IsLowColor() || m_nColorScheme != Dark || !item || !item->IsSelected())
        return CZynVisualManager::GetGridHyperlinkColor(grid, item);
    const COLORREF selection = grid ? grid->GetColorTheme().m_SelColors.m_clrBack : None; // later themes have their own
    // The fallback is the colour that FillGridColorRecord uses for the selection in this scheme,
    // so the contrast is right also without a grid.
    return Painter::ContrastingGray(selection == None ? m_clrAccentHot : selection);
}

// Gantt chart

void CZynVisualManagerVS2012::GetGanttChartColors(CZynGanttChart* chart, CZynGanttChartColors& colors, COLORREF scheme)
{
    using Colors = CZynGanttChartColors;
    // The base theme fills the table first, and entries not assigned below keep its values. In low
    // colour and in Blue its table is used unchanged.
    Base::GetGanttChartColors(chart, colors, scheme);
    if (IsLowColor() || IsBlue())
        return;
    const CZynSystemInfo& info = SystemInfo();
    const bool dark = IsDarkTheme(), isOwn = scheme != UnsetColor;
    const bool hotIsDark = Painter::IsDarkColor(m_clrAccentHot), accentIsDark = !m_bAccentLight;
    auto& c = colors.colors;
    c[Colors::Background] = info.m_clrBarLight;
    c[Colors::WorkingDay] = Painter::BlendColorsHSV(info.m_clrBarFace, info.m_clrBarHilite, 1, 1, 1);
    // A scheme of the caller's own tints the days off with a pale version of it, except in a dark
    // theme. Without one they are the working day's colour, slightly darker, so that entry must be
    // set before.
    c[Colors::NonWorkingDay] = dark    ? info.m_clrBarLight
                               : isOwn ? Painter::SetColorLightness(scheme, 0.9)
                                       : Painter::DarkerColor(c[Colors::WorkingDay], 0.05);
    c[Colors::Task] = m_clrAccentColor;
    // If one of the two accents is dark and the other light they can be told apart and the hot one
    // is used as it is. If both are dark it is made lighter by 0.2, if both are light darker by
    // 0.3.
    c[Colors::Completed] = hotIsDark != accentIsDark ? m_clrAccentHot
                           : hotIsDark               ? Painter::LighterColor(m_clrAccentHot, 0.2)
                                                     : Painter::DarkerColor(m_clrAccentHot, 0.3);
    constexpr double Distinct = 1.5; // or nobody would see how far a task is
    // Shifting the colour may not be enough. At a contrast of 1.2, for example, the completed part
    // becomes the task's colour lightened by 0.4 instead.
    if (GetContrast(c[Colors::Completed], c[Colors::Task]) < Distinct)
        c[Colors::Completed] = Painter::LighterColor(c[Colors::Task], 0.4);
    // Reads the colour of the days off when it is called, so it can't be used before that entry is
    // set. In a dark theme the percentage has no effect and both kinds of line look the same.
    const auto line = [&](int percent) {
        return dark ? m_clrSeparator : Painter::ScaleColorPercent(c[Colors::NonWorkingDay], percent);
    };
    c[Colors::MajorLine] = line(85);
    // With the caller's own scheme the minor lines get the same 85 percent as the major ones;
    // otherwise they are at 95, closer to the ground.
    c[Colors::MinorLine] = line(isOwn ? 85 : 95);
    c[Colors::Link] = info.m_clrBarDkShadow;
    c[Colors::Shadow] = m_clrBarShadowCopy;
    // A light accent on a light chart would leave the selection pale, so both its colours are made
    // darker.
    const bool deeper = !dark && m_bAccentLight;
    c[Colors::Selection] = deeper ? Painter::DarkerColor(m_clrAccentColor, 0.2) : m_clrAccentActive;
    c[Colors::SelectionOutline] = deeper ? Painter::DarkerColor(m_clrAccentText, 0.2) : m_clrAccentColor;
}

void CZynVisualManagerVS2012::DrawGanttHeaderCell(CZynGanttChart*, CDC* dc, const CZynGanttHeaderCell& cell, BOOL)
{
    const CRect& rect = cell.cellRect;
    const COLORREF line = GetGanttScrollAreaLineColor();
    Fill(dc, rect, GetGanttScrollAreaColor());
    // Draws just the right and lower lines; the left and upper ones come from the neighbouring
    // cells, which avoids double lines between them.
    Line(dc, rect.right - 1, rect.top, rect.right - 1, rect.bottom, line);
    Line(dc, rect.left, rect.bottom - 1, rect.right, rect.bottom - 1, line);
}

void CZynVisualManagerVS2012::FillGanttBar(CZynGanttItem*, CDC* dc, CRect rect, COLORREF color, double)
{
    // The bar is one flat colour; the last parameter is ignored.
    Fill(dc, rect, color);
}
