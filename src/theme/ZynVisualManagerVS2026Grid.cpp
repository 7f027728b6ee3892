// Grid, Gantt chart, gauges, code editor.

#include "core/ZynCommonTools.h"
#include "core/ZynToolTipParams.h"
#include "core/ZynValueScope.h"
#include "editor/ZynEditCtrl.h"
#include "grid/ZynGridCtrl.h"
#include "grid/ZynGridView.h"
#include "theme/ControlColors.h"
#include "theme/DrawTools.h"
#include "theme/ZynVisualManagerVS2026.h"

using namespace theme;
using Painter = CZynGdiPainter;

// "Light" and "Dark" keep to grey where the others bring in their background's colour.
bool CZynVisualManagerVS2026::IsColorful() const
{
    // Low colour is ruled out here, so callers that test IsColorful need no low colour test of
    // their own. It says nothing about light or dark: a colourful theme can be either, and callers
    // ask IsDarkTheme separately.
    return !IsLowColor() && m_nAccentIndex != 0 && m_nAccentIndex != DarkAccent;
}

// Grid

BOOL CZynVisualManagerVS2026::FillGridColorRecord(CZynGridCtrl* grid, CZynGridColors& colors)
{
    // Base fills the whole record first and its result is returned in any case; the code below
    // replaces single colours and leaves the others as Base set them.
    const BOOL result = Base::FillGridColorRecord(grid, colors);
    if (IsLowColor() || GetBackgroundColor() == None)
        return result;
    const bool isColorful = IsColorful();
    if (IsDarkTheme()) {
        colors.m_clrText = colors.m_EvenColors.m_clrText = colors.m_OddColors.m_clrText = RGB(214, 214, 214);
        colors.m_clrBackground = m_clrBarCaptionActive;
        colors.m_OddColors.m_clrBack = colors.m_GroupColors.m_clrBack = m_clrToolbarDark;
        colors.m_HeaderColors.m_clrBack = Painter::LighterColor(m_clrToolbarDark, 0.3);
        colors.m_clrHorzLine = colors.m_clrVertLine =
            isColorful ? Painter::LighterColor(m_clrBarBorderBlue, 0.15) : RGB(80, 80, 80);
        // The selections are steps from the hot button colour: the active row is 0.2 lighter, a
        // selected group 0.1, and an inactive row has the colour itself.
        colors.m_SelColors.m_clrBack = Painter::LighterColor(m_clrButtonHot, 0.2);
        colors.m_InactiveSelColors.m_clrBack = m_clrButtonHot; // a darker one is lost among the rows
        colors.m_HeaderSelColors.m_clrBack = Painter::LighterColor(m_clrButtonPressed, 0.08);
        colors.m_GroupSelColors.m_clrBack = Painter::LighterColor(m_clrButtonHot, 0.1);
    } else {
        colors.m_HeaderColors.m_clrBack = m_clrToolbarDark;
        colors.m_HeaderSelColors.m_clrBack = m_clrButtonPressed;
        colors.m_OddColors.m_clrBack = m_clrBarCaptionActive;
        colors.m_clrHorzLine = colors.m_clrVertLine = m_clrBarBorderBlue;
        // Colourful light themes select with a darker hot colour and so need the dark text. The
        // plain one keeps Base's selection and only sets off the offset column, 0.08 darker than
        // the header assigned above.
        if (isColorful) {
            colors.m_SelColors.m_clrText = colors.m_GroupSelColors.m_clrText = RGB(60, 60, 60);
            colors.m_SelColors.m_clrBack = Painter::DarkerColor(m_clrButtonHot, 0.18);
            colors.m_GroupSelColors.m_clrBack = Painter::DarkerColor(m_clrButtonHot, 0.075);
        } else {
            colors.m_OffsetColors.m_clrBack = Painter::DarkerColor(colors.m_HeaderColors.m_clrBack, 0.08);
        }
    }
    // Must follow both branches, because it derives from the selection colours they have just set.
    // It also replaces the inactive selection chosen for dark themes, so in colourful ones active
    // and inactive rows share a ground, while inactive groups become 0.08 darker than active ones.
    if (isColorful) {
        colors.m_OffsetColors.m_clrBack = m_clrButtonPressed;
        colors.m_OffsetColors.m_clrBorder = m_clrBarBorderBlue;
        colors.m_InactiveSelColors.m_clrBack = colors.m_SelColors.m_clrBack;
        colors.m_InactiveGroupSelColors.m_clrBack = Painter::DarkerColor(colors.m_GroupSelColors.m_clrBack, 0.08);
    }
    // Comes last to pick up the final text colour: the light grey in dark themes, Base's in light
    // ones.
    colors.m_clrPreviewText = colors.m_clrText;
    return result;
}

COLORREF CZynVisualManagerVS2026::FillGridGroupByArea(CDC* dc, CRect rect)
{
    if (!IsColorful())
        return Base::FillGridGroupByArea(dc, rect);
    // The returned colour is the one for text on this ground, so the two have to be changed
    // together.
    Fill(dc, rect, m_clrDockDark);
    return SystemInfo().m_clrBarText;
}

COLORREF CZynVisualManagerVS2026::FillGridGroupByItem(CDC* dc, CRect rect)
{
    // In colourful dark themes nothing is painted: the item shows the ground that
    // FillGridGroupByArea has left and only gets a text colour.
    return IsColorful() && IsDarkTheme() ? SystemInfo().m_clrBarText : Base::FillGridGroupByItem(dc, rect);
}

COLORREF CZynVisualManagerVS2026::GetGridGroupByTextColor()
{
    if (!IsColorful())
        return Base::GetGridGroupByTextColor();
    return IsDarkTheme() ? Painter::LighterColor(m_clrPushButtonBorder, 0.2) : m_clrBarBorderBlue;
}

void CZynVisualManagerVS2026::DrawGridColumnBox(CDC* dc, CRect rect, CZynGridCtrl* grid)
{
    // The outline is the colour of the group-by text, so both change together. A missing grid, or
    // one that does not follow the visual manager, is left to Base.
    if (IsColorful() && grid && grid->IsVisualManagerStyle())
        Box(dc, rect, m_clrToolbarDark, GetGridGroupByTextColor());
    else
        Base::DrawGridColumnBox(dc, rect, grid);
}

HBRUSH CZynVisualManagerVS2026::GetGridCaptionRowBrush(CZynGridCtrl* grid)
{
    // The handle belongs to a brush that the manager holds as a member, so it is valid only as
    // long as that brush is.
    return IsColorful() && grid && grid->IsVisualManagerStyle() ? Handle(m_brToolbarComboButton)
                                                                : Base::GetGridCaptionRowBrush(grid);
}

void CZynVisualManagerVS2026::DrawGridSelectAllMark(CZynGridCtrl* grid, CDC* dc, CRect rect, BOOL selected)
{
    // Unless the theme is both colourful and dark, the separator colour is set to itself and Base
    // draws as usual.
    const bool lighter = IsColorful() && IsDarkTheme();
    CZynValueScope<COLORREF> line(m_clrSeparator,
                                  lighter ? Painter::LighterColor(m_clrButtonHot, 0.3) : m_clrSeparator);
    Base::DrawGridSelectAllMark(grid, dc, rect, selected);
}

void CZynVisualManagerVS2026::DrawGridFilterButton(CZynGridCtrl* grid, CDC* dc, CRect rect, BOOL hot, BOOL pressed)
{
    // In colourful themes an idle button gets nothing at all; a box appears only when it is hot or
    // pressed, with pressed going first.
    if (!IsColorful()) {
        Base::DrawGridFilterButton(grid, dc, rect, hot, pressed);
    } else if (hot || pressed) {
        rect.DeflateRect(1, 1);
        Box(dc, rect, pressed ? m_clrButtonPressed : m_clrButtonHot, m_clrFocusBorder);
    }
}

// These three have accents too pale for a bar.
void CZynVisualManagerVS2026::DrawGridItemFrame(CZynGridCtrl* grid, CDC* dc, CRect rect)
{
    enum { IcyMint = 4, Bubblegum = 10, SunnyDay = 11 };
    // The numbers are accent indexes and must stay in step with the order of the themes.
    // HasChosenAccent sends even these three back to Base.
    const bool isPale = m_nAccentIndex == IcyMint || m_nAccentIndex == Bubblegum || m_nAccentIndex == SunnyDay;
    if (IsLowColor() || !isPale || HasChosenAccent())
        Base::DrawGridItemFrame(grid, dc, rect);
    else
        Box(dc, rect, Painter::LighterColor(m_clrButtonHot, 0.09), Painter::DarkerColor(m_clrButtonHot, 0.1));
}

COLORREF CZynVisualManagerVS2026::GetGridViewBorderColor(CZynGridView* view, BOOL active)
{
    // Asked before the colour tests, so that a grid view with a marked focus agrees with the other
    // views even in plain or low colour themes.
    if (CZynCommonTools::IsFocusedViewHighlighted(view)) // as all views of its frame
        return active ? GetViewBorderColor(view) : GetViewBorderColor2(view);
    if (!IsColorful())
        return Base::GetGridViewBorderColor(view, active);
    if (!active)
        return m_clrButtonPressed;
    return IsDarkTheme() ? Painter::LighterColor(m_clrBarBorderBlue, 0.15) : m_clrBarBorderBlue;
}

// Gantt chart

void CZynVisualManagerVS2026::GetGanttChartColors(CZynGanttChart* chart, CZynGanttChartColors& colors, COLORREF scheme)
{
    using Colors = CZynGanttChartColors;
    // Runs first and for every scheme; the entries not named below keep its colours.
    Base::GetGanttChartColors(chart, colors, scheme);
    // A scheme passed by the caller wins over the theme, so only an unset one is recoloured.
    if (!IsColorful() || scheme != UnsetColor)
        return;
    const bool dark = IsDarkTheme();
    auto& c = colors.colors;
    c[Colors::Background] = dark ? m_clrToolbarDark : m_clrWindowBack;
    c[Colors::WorkingDay] = dark ? Painter::LighterColor(m_clrToolbarDark, 0.2) : m_clrWindowBack;
    c[Colors::NonWorkingDay] =
        dark ? Painter::DarkerColor(m_clrToolbarDark, 0.08) : Painter::SetColorLightness(m_clrToolbarDark, 0.95);
    c[Colors::Task] = m_clrAccentHot;
    const bool hotIsDark = Painter::IsDarkColor(m_clrAccentHot);
    // Keeps the completed part apart from the task bar, which has the hot accent. If one of the
    // two accents is dark and the other light, the plain accent will do. If both are dark it is
    // made 0.2 lighter, and if both are light 0.3 darker.
    c[Colors::Completed] = hotIsDark == m_bAccentLight ? m_clrAccentColor
                           : hotIsDark                 ? Painter::LighterColor(m_clrAccentColor, 0.2)
                                                       : Painter::DarkerColor(m_clrAccentColor, 0.3);
    c[Colors::MajorLine] = c[Colors::MinorLine] = m_clrButtonHot;
    c[Colors::Link] = SystemInfo().m_clrBarDkShadow;
}

COLORREF CZynVisualManagerVS2026::GetGanttScrollAreaColor()
{
    return IsColorful() ? m_clrButtonPressed : Base::GetGanttScrollAreaColor();
}

COLORREF CZynVisualManagerVS2026::GetGanttScrollAreaLineColor()
{
    return IsColorful() ? m_clrBarBorderBlue : Base::GetGanttScrollAreaLineColor();
}

// Gauges

namespace
{

// Both kinds of gauges name the same parts.
template <class Colors>
void SetGaugeColors(Colors& colors, COLORREF face, COLORREF line, COLORREF from, COLORREF to)
{
    // Works by the enumerators' names, not their values, so the two colour types may number their
    // parts differently. Each must have Face, Frame, FrameOutline and TickMarkOutline.
    auto& b = colors.brushes;
    b[Colors::Face] = CZynBrush(CZynColor(face));
    b[Colors::Frame] = CZynBrush(CZynColor(from), CZynColor(to), ZynGradientDiagonalDown);
    b[Colors::FrameOutline] = b[Colors::TickMarkOutline] = CZynBrush(CZynColor(line));
}

}

COLORREF CZynVisualManagerVS2026::GetGaugeLineColor()
{
    // Dark themes lighten the button border by a step, while light ones set its lightness outright
    // to 0.7, however dark the border is.
    return IsDarkTheme() ? Painter::LighterColor(m_clrPushButtonBorder, 0.3)
                         : Painter::SetColorLightness(m_clrPushButtonBorder, 0.7);
}

COLORREF CZynVisualManagerVS2026::GetGaugeFrameColor()
{
    return IsDarkTheme() ? Painter::LighterColor(m_clrPushButtonFace, 0.2)
                         : Painter::DarkerColor(m_clrPushButtonFace, 0.03);
}

void CZynVisualManagerVS2026::GetCircularGaugeColors(CZynGaugeColors& colors)
{
    // Base has to go first, or it could overwrite the parts set below; parts that are not set keep
    // its brushes.
    Base::GetCircularGaugeColors(colors);
    if (!IsColorful())
        return;
    const COLORREF line = GetGaugeLineColor();
    SetGaugeColors(colors, m_clrBarCaptionActive, line, SystemInfo().m_clrBarHilite, GetGaugeFrameColor());
    // The cap is set here and not in SetGaugeColors, which linear gauges use as well. Fill and
    // outline get the same colour, so the cap has no visible edge.
    colors.brushes[CZynGaugeColors::Cap] = colors.brushes[CZynGaugeColors::CapOutline] = CZynBrush(CZynColor(line));
}

void CZynVisualManagerVS2026::GetLinearGaugeColors(CZynLinearGaugeColors& colors)
{
    Base::GetLinearGaugeColors(colors);
    if (IsColorful())
        SetGaugeColors(colors, m_clrBarCaptionActive, GetGaugeLineColor(), SystemInfo().m_clrBarHilite,
                       GetGaugeFrameColor());
}

void CZynVisualManagerVS2026::GetIndicatorColors(CZynNumericIndicatorColors& colors, BOOL digital)
{
    using Colors = CZynNumericIndicatorColors;
    Base::GetIndicatorColors(colors, digital);
    if (!IsColorful())
        return;
    const COLORREF frame = Painter::SetColorLightness(m_clrPushButtonBorder, IsDarkTheme() ? 0.3 : 0.7);
    // Goes by the caption colour itself and not by the theme, so the face moves away from that
    // ground in either case: 0.3 lighter on a dark one, 0.05 darker on a light one.
    const COLORREF face = Painter::IsDarkColor(m_clrBarCaptionActive)
                              ? Painter::LighterColor(m_clrBarCaptionActive, 0.3)
                              : Painter::DarkerColor(m_clrBarCaptionActive, 0.05);
    colors.brushes[Colors::Outline] = colors.brushes[Colors::Separator] = CZynBrush(CZynColor(frame));
    // The gradient runs from the face to a shade 0.1 darker; digital only changes its direction.
    colors.brushes[Colors::Fill] = CZynBrush(CZynColor(face), CZynColor(Painter::DarkerColor(face, 0.1)),
                                             digital ? ZynGradientDiagonalDown : ZynGradientCenterVertical);
}

// Code editor

COLORREF CZynVisualManagerVS2026::GetEditorBackColor(CZynEditCtrl* editor)
{
    // The fixed grey is for light themes alone; dark ones share Base's ground with low colour.
    return IsLowColor() || IsDarkTheme() ? Base::GetEditorBackColor(editor) : RGB(230, 231, 232);
}

COLORREF CZynVisualManagerVS2026::GetEditorGutterColor(CZynEditCtrl* editor)
{
    if (IsLowColor())
        return Base::GetEditorGutterColor(editor);
    // Without a selection margin the gutter takes the caption's text colour instead of a grey. A
    // null editor is treated the same way.
    if (!editor || !editor->HasSelectionMargin())
        return m_clrBarCaptionTextActive;
    return IsDarkTheme() ? RGB(128, 128, 128) : RGB(144, 144, 144);
}

COLORREF CZynVisualManagerVS2026::GetEditorLineNumberColor(CZynEditCtrl* editor)
{
    if (IsLowColor())
        return Base::GetEditorLineNumberColor(editor);
    return IsDarkTheme() ? RGB(224, 224, 224) : RGB(0, 0, 0);
}

BOOL CZynVisualManagerVS2026::GetToolTipParams(CZynToolTipParams& params, int kind)
{
    // Base is called in low colour too and may have changed params by then; FALSE is returned all
    // the same. Its values are replaced only when it succeeds.
    if (!Base::GetToolTipParams(params, kind) || IsLowColor())
        return FALSE;
    params.m_clrText = m_clrBarCaptionTextActive;
    params.m_clrFill = m_clrBarCaptionActive;
    params.m_clrFillGradient = None;
    // The dark accent is tested before the dark theme in general, as the second test would
    // otherwise take it in and give it a border derived from the dock colour.
    params.m_clrBorder = m_nAccentIndex == DarkAccent ? RGB(70, 70, 70)
                         : IsDarkTheme()              ? Painter::LighterColor(m_clrDockLight, 0.2, TRUE)
                                                      : m_clrButtonPressed;
    return TRUE;
}
