// Grid, Gantt chart and code editor.

#include "drawing/ReadableColor.h"
#include "editor/ZynEditCtrl.h"
#include "grid/ZynGridCtrl.h"
#include "theme/ControlColors.h"
#include "theme/DrawTools.h"
#include "theme/ZynVisualManager2016.h"

using namespace theme;
using Painter = CZynGdiPainter;

// The white scheme looks as its base; so do grids that don't wear the bars' colours.
bool CZynVisualManager2016::HasOwnLook(const CZynGridCtrl* grid) const
{
    // A null grid gives false, so code behind a true result may use the pointer without testing it
    // again. Low colour gives false as well, which spares callers that check.
    return !IsLowColor() && m_nScheme != White && grid && grid->IsVisualManagerStyle();
}

// The classic look is bound to low colour alone. The scheme has no say here, so White with full
// colour answers FALSE too.
BOOL CZynVisualManager2016::UseGridClassicLook()
{
    return IsLowColor();
}

HBRUSH CZynVisualManager2016::GetGridCaptionRowBrush(CZynGridCtrl* grid)
{
    // In a dark scheme, a grid without the bars' colours gets the window brush. The brush belongs
    // to the system info, so a caller may fill with it but must not delete it. A null grid takes
    // the inherited brush.
    if (!IsLowColor() && IsDarkTheme() && grid && !grid->IsVisualManagerStyle())
        return HBRUSH(SystemInfo().m_brWindow.GetSafeHandle());
    return CZynVisualManagerVS2012::GetGridCaptionRowBrush(grid);
}

COLORREF CZynVisualManager2016::GetGridGroupByTextColor()
{
    // No grid is passed in, so the scheme alone decides, by the same test as in
    // FillGridGroupByArea. Text and ground have to switch together, or the text may end up on a
    // ground it wasn't chosen for.
    return IsLowColor() || m_nScheme == White ? Base::GetGridGroupByTextColor() : SystemInfo().m_clrBarShadow;
}

void CZynVisualManager2016::FillGridRowArea(CZynGridCtrl* grid, CDC* dc, CRect rect)
{
    // FillRect leaves out the bottom edge, so the area grows by one pixel row. A row from 100 to
    // 120 is painted through y = 120. The inherited painting gets the larger area as well.
    rect.bottom++;
    if (HasOwnLook(grid))
        dc->FillRect(rect, &m_brEditBack);
    else
        Base::FillGridRowArea(grid, dc, rect);
}

COLORREF CZynVisualManager2016::FillGridItemSelection(CZynGridCtrl* grid, CDC* dc, CRect rect, BOOL selected,
                                                      BOOL active, BOOL sorted)
{
    // Only a selected item that isn't the active one is painted here. The active item and
    // unselected ones keep the inherited look. Past this line the grid can't be null, because
    // HasOwnLook has tested it.
    if (!HasOwnLook(grid) || !selected || active)
        return Base::FillGridItemSelection(grid, dc, rect, selected, active, sorted);
    // The selection stays visible when the grid loses the focus, but in the plain colour of the
    // bars. The text colour returned below is the same in both cases.
    Fill(dc, rect, grid->HasGridFocus() ? m_clrMenuItemHighlight : SystemInfo().m_clrBarFace);
    return SystemInfo().m_clrBarText;
}

// Headers

void CZynVisualManager2016::FillGridHeaderBackground(CZynGridCtrl* grid, CDC* dc, CRect rect)
{
    // HasOwnLook already rules out low colour and White, so the dark test just parts the remaining
    // schemes. A light one keeps the inherited header.
    if (HasOwnLook(grid) && IsDarkTheme())
        Fill(dc, rect, SystemInfo().m_clrBarWindow);
    else
        Base::FillGridHeaderBackground(grid, dc, rect);
}

BOOL CZynVisualManager2016::DrawGridHeaderItemBorder(CZynGridCtrl* grid, CDC* dc, CRect rect, BOOL pressed)
{
    // The inherited border is drawn for each grid, before the look is known. Its result counts
    // only for grids without the bars' colours; for the others it is painted over or added to
    // below.
    const BOOL result = Base::DrawGridHeaderItemBorder(grid, dc, rect, pressed);
    if (!HasOwnLook(grid))
        return result;
    // The fill covers the whole item, inherited border included, so it has to come before the line
    // below.
    if (pressed && IsDarkTheme())
        Fill(dc, rect, SystemInfo().m_clrBarLight);
    // The bottom of a rectangle lies just outside it, so the line runs at bottom - 1. With a
    // bottom of 24 it is drawn at y = 23, the last row of the item.
    Line(dc, rect.left, rect.bottom - 1, rect.right, rect.bottom - 1, SystemInfo().m_clrBarShadow);
    return FALSE;
}

BOOL CZynVisualManager2016::DrawGridRowHeaderBorder(CZynGridCtrl* grid, CDC* dc, CRect rect, BOOL pressed)
{
    if (!HasOwnLook(grid))
        return Base::DrawGridRowHeaderBorder(grid, dc, rect, pressed);
    // The pressed ground goes first, since the border drawn next must lie on top of it. In a light
    // scheme a pressed row header gets no fill of its own here.
    if (pressed && IsDarkTheme())
        Fill(dc, rect, SystemInfo().m_clrBarDkShadow);
    return CZynVisualManagerVS2012::DrawGridRowHeaderBorder(grid, dc, rect, pressed);
}

void CZynVisualManager2016::FillGridSelectAllBox(CZynGridCtrl* grid, CDC* dc, CRect rect, BOOL pressed)
{
    // Unlike the row headers, this box shows the pressed state in light schemes too, because the
    // fill doesn't ask for a dark theme.
    if (HasOwnLook(grid))
        Fill(dc, rect, pressed ? SystemInfo().m_clrBarDkShadow : SystemInfo().m_clrBarWindow);
    else
        Base::FillGridSelectAllBox(grid, dc, rect, pressed);
}

// The group-by box

COLORREF CZynVisualManager2016::FillGridGroupByArea(CDC* dc, CRect rect)
{
    // Without a grid to ask, HasOwnLook can't be used. A grid that doesn't wear the bars' colours
    // therefore gets this ground as well.
    if (IsLowColor() || m_nScheme == White)
        return Base::FillGridGroupByArea(dc, rect);
    Fill(dc, rect, IsDarkTheme() ? m_clrWindowBack : m_clrCaptionBarBack);
    return SystemInfo().m_clrBarText;
}

void CZynVisualManager2016::DrawGridColumnBox(CDC* dc, CRect rect, CZynGridCtrl* grid)
{
    const CZynSystemInfo& info = SystemInfo();
    // The order of the tests matters: low colour and White leave first, so the dark test sees full
    // colour only. The dark box is a little lighter than the group-by area it stands on, which
    // FillGridGroupByArea paints in m_clrWindowBack.
    if (IsLowColor() || m_nScheme == White)
        Base::DrawGridColumnBox(dc, rect, grid);
    else if (IsDarkTheme())
        Box(dc, rect, Painter::LighterColor(m_clrWindowBack, 0.1), info.m_clrBarLight);
    else
        Box(dc, rect, info.m_clrBarFace, info.m_clrBarShadow);
}

// Lines

void CZynVisualManager2016::DrawGridFocusFrame(CDC* dc, CRect rect, CZynGridCtrl* grid)
{
    if (IsLowColor()) {
        Base::DrawGridFocusFrame(dc, rect, grid);
        return;
    }
    // The conjunction is evaluated before the choice, so m_clrHighlightDn needs both DarkGray and
    // a grid without the bars' colours. Each other case uses the colour of disabled text.
    const COLORREF color = m_nScheme == DarkGray && !HasOwnLook(grid) ? m_clrHighlightDn : m_clrTextDisabled;
    Frame(dc, rect, color);
    // The second frame lies one pixel further in, which makes the border two pixels thick. For a
    // cell of 50 by 20 at the origin, the inner frame runs from (1, 1) to (49, 19). The rectangle
    // is a copy, so the caller's stays as it was.
    rect.DeflateRect(1, 1);
    Frame(dc, rect, color);
}

COLORREF CZynVisualManager2016::GetGridLineStyleColor(CZynGridCtrl* grid)
{
    // Low colour needs no test here because HasOwnLook is false then.
    if (m_nScheme == DarkGray && HasOwnLook(grid))
        return SystemInfo().m_clrBtnDkShadow;
    // Here the test for low colour is needed: HasOwnLook is false in low colour too, so its
    // negation would let that case through.
    if (!IsLowColor() && m_nScheme == Black && !HasOwnLook(grid))
        return SystemInfo().m_clrBtnShadow;
    return Base::GetGridLineStyleColor(grid);
}

COLORREF CZynVisualManager2016::DrawGridCaptionRow(CZynGridCtrl* grid, CDC* dc, CRect rect)
{
    if (IsLowColor())
        return Base::DrawGridCaptionRow(grid, dc, rect);
    // This isn't HasOwnLook: a grid with the manager's style counts in White as well. The same
    // flag picks line and text, so the two always match. A null grid gets the button colours.
    const bool barLook = grid && grid->IsVisualManagerStyle();
    const COLORREF line = barLook ? m_clrHighlight : SystemInfo().m_clrBtnLight;
    ::FillRect(dc->GetSafeHdc(), rect, GetGridCaptionRowBrush(grid));
    // The right, top and bottom edges get a line and the left edge none. They are drawn after the
    // fill, which would otherwise cover them.
    Line(dc, rect.right - 1, rect.top, rect.right - 1, rect.bottom, line);
    Line(dc, rect.left, rect.top, rect.right, rect.top, line);
    Line(dc, rect.left, rect.bottom - 1, rect.right, rect.bottom - 1, line);
    return barLook ? SystemInfo().m_clrBarText : SystemInfo().m_clrBtnText;
}

BOOL CZynVisualManager2016::FillGridColorRecord(CZynGridCtrl* grid, CZynGridColors& colors)
{
    // The inherited colours are filled in first and then partly replaced. Fields that aren't set
    // below keep their inherited values, and the inherited result is returned in each case.
    const BOOL result = Base::FillGridColorRecord(grid, colors);
    if (IsLowColor())
        return result;
    const CZynSystemInfo& info = SystemInfo();
    const bool dark = IsDarkTheme();
    colors.m_clrBackground = m_clrWindowBack;
    colors.m_EvenColors = {};
    // Odd rows are set off from the window ground, lighter in Black and darker elsewhere. The
    // contrast test for selected rows reads this colour later, so it must be set before.
    colors.m_OddColors.m_clrBack =
        m_nScheme == Black ? Painter::LighterColor(m_clrWindowBack, 0.35) : Painter::DarkerColor(m_clrWindowBack, 0.04);
    // White takes the window ground and the striped rows from here and leaves all other colours as
    // inherited.
    if (m_nScheme == White)
        return result;
    // The record is cleared before its colours are set, so nothing inherited survives in the
    // fields not named here. Without a fourth argument the border is None.
    const auto set = [](CZynGridColorData& data, COLORREF back, COLORREF text, COLORREF border = None) {
        data = {};
        data.m_clrBack = back;
        data.m_clrText = text;
        data.m_clrBorder = border;
    };
    set(colors.m_GroupColors, dark ? info.m_clrBarLight : info.m_clrBarFace,
        dark ? RGB(255, 255, 255) : info.m_clrBarText);
    // This copies the finished group colours. A change to them has to stand above this line to
    // reach the offset area too.
    colors.m_OffsetColors = colors.m_GroupColors;
    // Selected rows stand out from every second one, too.
    constexpr double Distinct = 1.3;
    // In a dark scheme the highlight can come close to the odd rows. A contrast of 1.2 counts as
    // lost and the highlight is lightened by 0.4; at 1.3 or more it is used unchanged.
    const BOOL isLost = dark && GetContrast(m_clrHighlight, colors.m_OddColors.m_clrBack) < Distinct;
    set(colors.m_SelColors, isLost ? Painter::LighterColor(m_clrHighlight, 0.4) : m_clrHighlight, info.m_clrBarText);
    const COLORREF group = m_nScheme == DarkGray ? Painter::LighterColor(info.m_clrBarLight, 0.2)
                           : m_nScheme == Black  ? Painter::LighterColor(m_clrCaptionBar, 0.2)
                                                 : Painter::DarkerColor(info.m_clrBarLight, 0.1);
    set(colors.m_GroupSelColors, group, info.m_clrBarText, m_clrAccentText);
    colors.m_HeaderSelColors = colors.m_GroupSelColors;
    // The header colours are changed field by field and not through the helper, so their inherited
    // text colour stays.
    colors.m_HeaderColors.m_clrBorder = info.m_clrBarShadow;
    if (dark) {
        colors.m_HeaderColors.m_clrBack = info.m_clrBarFace;
        // In dark schemes the horizontal and vertical line colours are both None; light ones keep
        // the inherited lines.
        colors.m_clrHorzLine = colors.m_clrVertLine = None;
    }
    return result;
}

// Gantt chart

void CZynVisualManager2016::GetGanttChartColors(CZynGanttChart* chart, CZynGanttChartColors& colors, COLORREF scheme)
{
    using Colors = CZynGanttChartColors;
    // Fills the whole table first. Entries not assigned below, and all entries in low colour and
    // White, stay as inherited.
    Base::GetGanttChartColors(chart, colors, scheme);
    if (IsLowColor() || m_nScheme == White)
        return;
    const CZynSystemInfo& info = SystemInfo();
    // UnsetColor means that the chart has no colour of its own. Any other value changes the days
    // off in light schemes, and the lines that are derived from them.
    const bool dark = IsDarkTheme(), isOwn = scheme != UnsetColor;
    auto& c = colors.colors;
    c[Colors::Background] = m_nScheme == Black ? m_clrWindowBack : info.m_clrBarHilite;
    c[Colors::WorkingDay] = Painter::BlendColorsHSV(info.m_clrBarLight, info.m_clrBarHilite, 1, 1, 1);
    // A chart's own colour shows in light schemes only, as a very light tint of it. In the other
    // cases days off are a darker working day, so the working day must be set before.
    c[Colors::NonWorkingDay] = isOwn && !dark ? Painter::SetColorLightness(scheme, 0.9)
                                              : Painter::DarkerColor(c[Colors::WorkingDay], dark ? 0.15 : 0.08);
    c[Colors::Task] = m_clrAccentHot;
    const bool hotIsDark = Painter::IsDarkColor(m_clrAccentHot);
    // The completed part lies next to the task colour and has to differ from it. If the hot accent
    // is dark and the accent is flagged light, or the other way round, the plain accent will do.
    // If both are dark the completed part is lightened by 0.2, if both are light it is darkened by
    // 0.3.
    c[Colors::Completed] = hotIsDark == m_bAccentLight ? m_clrAccentColor
                           : hotIsDark                 ? Painter::LighterColor(m_clrAccentColor, 0.2)
                                                       : Painter::DarkerColor(m_clrAccentColor, 0.3);
    c[Colors::MajorLine] = dark ? m_clrSeparator : ShadeColor(c[Colors::NonWorkingDay], TRUE);
    // Minor lines are weaker than major ones unless the chart has its own colour. Then both get
    // the strong shade and look alike.
    c[Colors::MinorLine] = dark ? m_clrSeparator : ShadeColor(c[Colors::NonWorkingDay], isOwn);
    // On a light ground a light accent would hardly show, so selection and outline are both
    // darkened by 0.2.
    const bool deeper = !dark && m_bAccentLight;
    c[Colors::Selection] = deeper ? Painter::DarkerColor(m_clrAccentColor, 0.2) : m_clrAccentHot;
    c[Colors::SelectionOutline] = deeper ? Painter::DarkerColor(m_clrAccentText, 0.2) : m_clrAccentText;
}

COLORREF CZynVisualManager2016::ShadeColor(COLORREF color, BOOL strong)
{
    // The smaller percentage is the stronger shade: 85 for strong lines, 95 for faint ones.
    return Painter::ScaleColorPercent(color, strong ? 85 : 95);
}

// Code editor

HBRUSH CZynVisualManager2016::GetEditorBackBrush(CZynEditCtrl* editor)
{
    // The handle is that of a brush the manager keeps, so the caller must not delete it.
    return IsLowColor() || m_nScheme == White ? Base::GetEditorBackBrush(editor) : Handle(m_brWindowBack);
}

COLORREF CZynVisualManager2016::GetEditorTextColor(CZynEditCtrl* editor)
{
    return IsLowColor() || m_nScheme == White ? Base::GetEditorTextColor(editor) : SystemInfo().m_clrBarText;
}

COLORREF CZynVisualManager2016::GetEditorGutterColor(CZynEditCtrl* editor)
{
    if (IsLowColor() || m_nScheme == White)
        return Base::GetEditorGutterColor(editor);
    const COLORREF color = m_nScheme == DarkGray ? SystemInfo().m_clrBarShadow : SystemInfo().m_clrBarText;
    // A null editor is treated like one without a selection margin and gets the unchanged colour.
    if (!editor || !editor->HasSelectionMargin())
        return color;
    // Beside a selection margin the numbers step back: 0.3 darker in Black, 0.3 lighter in the
    // other schemes that get here.
    return m_nScheme == Black ? Painter::DarkerColor(color, 0.3) : Painter::LighterColor(color, 0.3);
}

COLORREF CZynVisualManager2016::GetEditorLineNumberColor(CZynEditCtrl* editor)
{
    const CZynSystemInfo& info = SystemInfo();
    if (IsLowColor() || m_nScheme == White)
        return Base::GetEditorLineNumberColor(editor);
    // Only the lightness is fixed, 0.8 in Black and 0.05 elsewhere; the colour it starts from is
    // still that of the scheme.
    return Painter::SetColorLightness(m_nScheme == DarkGray ? info.m_clrBarShadow : info.m_clrBarText,
                                      m_nScheme == Black ? 0.8 : 0.05);
}

COLORREF CZynVisualManager2016::GetEditorCurrentLineColor(CZynEditCtrl* editor)
{
    // DarkGray is the one scheme with its own colour, slightly darker than the window ground so
    // that the line shows on it.
    return IsLowColor() || m_nScheme != DarkGray ? Base::GetEditorCurrentLineColor(editor)
                                                 : Painter::DarkerColor(m_clrWindowBack, 0.08);
}
