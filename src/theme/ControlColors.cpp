/*
 * Fills the brush and colour sets of indicators, switches and Gantt charts. The two constructors
 * set built-in brushes first and only then pass the object to the current theme, so what the theme
 * assigns wins. The Gantt set has no such call: it is computed from one base colour.
 */
#include "theme/ControlColors.h"

#include "drawing/ZynGdiPainter.h"
#include "theme/ZynVisualManager.h"

using Painter = CZynGdiPainter;

using theme::Solid;

CZynNumericIndicatorColors::CZynNumericIndicatorColors(BOOL digital, BOOL fromVisualManager)
    : fromVisualManager(fromVisualManager)
{
    const CZynColor khaki(189 / 255.0, 183 / 255.0, 107 / 255.0, 0.8);
    if (digital) {
        brushes[Fill] = CZynBrush(khaki, CZynColor(RGB(238, 232, 170)), ZynGradientDiagonalDown);
        for (const int brush : {Separator, Digit, Decimal, Sign, Dot})
            brushes[size_t(brush)] = Solid(RGB(47, 79, 79));
    } else {
        brushes[Fill] =
            CZynBrush(CZynColor(RGB(255, 255, 255)), CZynColor(RGB(211, 211, 211)), ZynGradientCenterVertical);
        brushes[Separator] = Solid(RGB(192, 192, 192));
        brushes[Decimal] = Solid(RGB(139, 0, 0));
        brushes[Digit] = brushes[Sign] = brushes[Dot] = Solid(RGB(70, 130, 180));
    }
    brushes[Outline] = Solid(RGB(169, 169, 169));
    if (fromVisualManager)
        Theme().GetIndicatorColors(*this, digital);
}

CZynSwitchColors::CZynSwitchColors(BOOL fromVisualManager, CWnd* control, BOOL controlLook)
    : fromVisualManager(fromVisualManager), controlLook(controlLook)
{
    // Only these two brushes get a starting value; the others reach the theme default constructed,
    // and the grey set below is skipped.
    if (fromVisualManager) {
        brushes[Fill] = Solid(RGB(255, 255, 255));
        brushes[TrackOutline] = Solid(RGB(0, 0, 0));
        Theme().GetSwitchColors(*this, control);
        return;
    }
    // ThumbOn, ThumbOnOutline and OnOutline are left default constructed in this set.
    brushes[Fill] = Solid(RGB(245, 245, 245));
    brushes[TrackOutline] = brushes[ThumbOutline] = Solid(RGB(128, 128, 128));
    brushes[Thumb] = Solid(RGB(169, 169, 169));
    brushes[FillOn] = Solid(RGB(30, 144, 255));
    brushes[FillOff] = Solid(RGB(192, 192, 192));
    brushes[LabelOn] = Solid(RGB(255, 255, 255));
    brushes[LabelOff] = Solid(RGB(105, 105, 105));
    brushes[Focus] = Solid(RGB(211, 211, 211));
}

void CZynGanttChartColors::Derive(COLORREF base)
{
    double hue, saturation, lightness;
    Painter::RGBToHSL(base, &hue, &saturation, &lightness);
    // The floor leaves room for the darkest shade: a base of lightness 0.4 is raised to 0.85, so
    // free days get 0.8, completed parts 0.65 and tasks 0.35.
    lightness = std::max(lightness, 0.85);
    // The way back takes lightness before saturation, unlike the call above.
    const auto shade = [&](double darker) { return Painter::HLSToRGB(hue, lightness - darker, saturation); };
    colors[WorkingDay] = shade(0);
    colors[NonWorkingDay] = shade(0.05);
    colors[Task] = shade(0.5);
    colors[Completed] = shade(0.2);
    // Reads the WorkingDay colour, so that must be set before the first mix. Background, Group and
    // both selection colours keep what they had.
    const auto mix = [&](COLORREF other, double position) {
        return Painter::InterpolateColor(colors[WorkingDay], other, position);
    };
    colors[Link] = mix(RGB(0, 0, 0), 0.85);
    colors[MajorLine] = mix(RGB(192, 192, 192), 0.75);
    colors[MinorLine] = mix(RGB(64, 64, 64), 0.75);
    colors[Shadow] = mix(RGB(32, 32, 32), 0.8);
}
