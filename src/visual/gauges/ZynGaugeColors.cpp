// The built-in colours of dials and straight gauges.

#include "theme/ZynVisualManager.h"
#include "visual/gauges/ZynCircularGaugeImpl.h"

namespace
{

// Themes 0 to 4 are columns of the tables below. 5 lies just past them and leaves the colours to
// the visual manager.
constexpr int BuiltInThemes = 5, ThemeOfVisualManager = 5;

// A single number, as in {0x00BFFF}, leaves gradient at ZynGradientNone and gives a solid colour.
// The gradient decides, not second, so black can still be the end of a gradient.
struct Paint {
    DWORD first;
    DWORD second = 0;
    int gradient = ZynGradientNone;
};

// The paints stand in theme order. One left out would be filled with zeros and come out solid
// black, so each row needs all five.
struct Row {
    int brush;
    Paint paints[BuiltInThemes];
};

using Dial = CZynGaugeColors;
using Linear = CZynLinearGaugeColors;

constexpr int Down = ZynGradientDiagonalDown, Corner = ZynGradientRadialTopLeft, Top = ZynGradientRadialTop;

// A brush without a row keeps its former colours when a theme is applied. FrameInverted has none
// because SetTheme derives it from Frame.
const Row DialRows[] = {
    {Dial::Pointer, {{0x00BFFF}, {0x696969}, {0x8B4513}, {0xFAEBD7}, {0xB22222}}},
    {Dial::PointerOutline, {{0x4682B4}, {0xA9A9A9}, {0x800000}, {0xA9A9A9}, {0x800000}}},
    {Dial::Text, {{0x708090}, {0x808080}, {0x8B0000}, {0xFAEBD7}, {0x808080}}},
    {Dial::Frame,
     {{0xB0C4DE, 0xF0FFFF, Down},
      {0xC0C0C0, 0xFFFFFF, Down},
      {0xCD853F, 0xFAFAD2, Down},
      {0x000000, 0xD3D3D3, Down},
      {0xD3D3D3, 0xFFFFFF, Down}}},
    {Dial::FrameOutline, {{0xB0C4DE}, {0xA9A9A9}, {0xB8860B}, {0xA9A9A9}, {0xA9A9A9}}},
    {Dial::Face,
     {{0xCADEFC, 0xFFFFFF, Down},
      {0xD3D3D3, 0xFFFFFF, Down},
      {0xF5DEB3, 0xFFFFFF, Down},
      {0x2F4F4F},
      {0xF5F5F5, 0xFFFFFF, Corner}}},
    {Dial::Cap,
     {{0xCADEFC, 0xFFFFFF, Top},
      {0xD3D3D3, 0xFFFFFF, Top},
      {0xDEB887, 0xFFFFFF, Top},
      {0xA9A9A9, 0xFFFFFF, Top},
      {0xDCDCDC, 0xFFFFFF, Top}}},
    {Dial::CapOutline, {{0xB0C4DE}, {0xC0C0C0}, {0xDEB887}, {0xA9A9A9}, {0xC0C0C0}}},
    {Dial::TickMark,
     {{0x708090, 0xFFFFFF, Corner},
      {0xD3D3D3, 0xFFFFFF, Corner},
      {0xB8860B, 0xF5DEB3, Corner},
      {0xA9A9A9},
      {0xD3D3D3, 0xFFFFFF, Corner}}},
    {Dial::TickMarkOutline, {{0x708090}, {0x808080}, {0xB8860B}, {0xFAEBD7}, {0x808080}}},
};

// Not simply a part of the dial table: the frame of theme 2 starts at 0xEEE8AA here and at
// 0xCD853F there.
const Row LinearRows[] = {
    {Linear::Pointer, {{0x00BFFF}, {0x696969}, {0x8B4513}, {0xFAEBD7}, {0xB22222}}},
    {Linear::PointerOutline, {{0x4682B4}, {0xA9A9A9}, {0x800000}, {0xA9A9A9}, {0x800000}}},
    {Linear::Text, {{0x708090}, {0x808080}, {0x8B0000}, {0xFAEBD7}, {0x808080}}},
    {Linear::Frame,
     {{0xB0C4DE, 0xF0FFFF, Down},
      {0xC0C0C0, 0xFFFFFF, Down},
      {0xEEE8AA, 0xFAFAD2, Down},
      {0x000000, 0xD3D3D3, Down},
      {0xD3D3D3, 0xFFFFFF, Down}}},
    {Linear::FrameOutline, {{0xB0C4DE}, {0xA9A9A9}, {0xDAA520}, {0xA9A9A9}, {0xA9A9A9}}},
    {Linear::Face,
     {{0xCADEFC, 0xFFFFFF, Down},
      {0xD3D3D3, 0xFFFFFF, Down},
      {0xF5DEB3, 0xFFFFFF, Down},
      {0x2F4F4F},
      {0xF5F5F5, 0xFFFFFF, Corner}}},
    {Linear::TickMark,
     {{0xC9D6E8, 0xFFFFFF, Corner},
      {0xD3D3D3, 0xFFFFFF, Corner},
      {0xDAA520, 0xF5DEB3, Corner},
      {0xA9A9A9},
      {0xD3D3D3, 0xFFFFFF, Corner}}},
    {Linear::TickMarkOutline, {{0x708090}, {0x808080}, {0xDAA520}, {0xFAEBD7}, {0x808080}}},
};

// Taking the array by reference lets one function serve both tables, whatever their length. The
// theme is not checked here, so callers must pass 0 to 4.
template <class Colors, size_t Count>
void Apply(const Row (&rows)[Count], int theme, Colors& colors)
{
    // In theme 3, for example, the dial's Frame becomes a gradient from 0x000000 to 0xD3D3D3, but
    // its Face the solid 0x2F4F4F.
    for (const Row& row : rows) {
        const Paint& paint = row.paints[theme];
        if (paint.gradient)
            colors.brushes[row.brush].SetColors(CZynColor::FromRRGGBB(paint.first), CZynColor::FromRRGGBB(paint.second),
                                                paint.gradient);
        else
            colors.brushes[row.brush].SetColor(CZynColor::FromRRGGBB(paint.first));
    }
}

}

void CZynGaugeColors::SetTheme(int theme, CZynCircularGaugeImpl* gauge)
{
    // Emptied first, so that the test at the end can tell whether the visual manager or the gauge
    // has supplied this brush.
    brushes[FrameInverted].Empty();
    fromVisualManager = theme == ThemeOfVisualManager;
    // A theme outside 0 to 5 takes neither branch and leaves the table's brushes as they were.
    if (fromVisualManager)
        Theme().GetCircularGaugeColors(*this);
    else if (theme >= 0 && theme < BuiltInThemes)
        Apply(DialRows, theme, *this);
    // Comes before the inverted frame is derived, so that a frame changed by the gauge is carried
    // over into it.
    if (gauge)
        gauge->AdjustColorTheme(*this, theme);
    const CZynBrush& frame = brushes[Frame];
    if (brushes[FrameInverted].IsFullyEmpty()) // the light falls on its inner side the other way round
        brushes[FrameInverted].SetColors(frame.GetColor2(), frame.GetColor(), frame.GetGradientType(),
                                         frame.GetOpacity());
}

// Straight gauges get no adjustment by the gauge and no inverted frame, so this ends with the
// table or the visual manager.
void CZynLinearGaugeColors::SetTheme(int theme)
{
    fromVisualManager = theme == ThemeOfVisualManager;
    if (fromVisualManager)
        Theme().GetLinearGaugeColors(*this);
    else if (theme >= 0 && theme < BuiltInThemes)
        Apply(LinearRows, theme, *this);
}
