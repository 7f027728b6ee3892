/*
 * Turns a theme number, or a handful of base colours, into the brushes for a chart's parts and its
 * series. Build looks up a table row, SetBaseColors derives the part brushes from it in an order
 * where later ones copy earlier ones, and SetWallColors adds the walls and the floor. Up to five
 * base series colours then go into a list, which makes further, darker shades only when a higher
 * index is asked for. GetSeriesColors hands out pointers into the list's records. Building the
 * list again destroys those records, so the pointers must be fetched anew afterwards.
 */
#include "charts/ZynChartTheme.h"

#include <algorithm>
#include <cmath>

#include "core/ZynSystemInfo.h"
#include "drawing/ReadableColor.h"
#include "theme/ControlColors.h"
#include "theme/ZynVisualManager.h"

namespace
{

// 0xRRGGBB; a colour that a kind leaves to the others.
constexpr DWORD None = 0xFF000000;
// Black, lightened by 0.3.
constexpr DWORD LightenedBlack = 0xFE000000;

constexpr DWORD White = 0xFFFFFF, Black = 0x000000, DimGray = 0x696969, Gray = 0x808080, DarkGray = 0xA9A9A9,
                Silver = 0xC0C0C0, LightGray = 0xD3D3D3, WhiteSmoke = 0xF5F5F5, LightBlue = 0xADD8E6,
                SteelBlue = 0x4682B4, LightSteelBlue = 0xB0C4DE, SlateGray = 0x708090, LightSlateGray = 0x778899,
                DarkSlateGray = 0x2F4F4F, CadetBlue = 0x5F9EA0, DarkSeaGreen = 0x8FBC8F, SeaGreen = 0x2E8B57,
                MediumSeaGreen = 0x3CB371, Green = 0x008000, DarkGreen = 0x006400, Olive = 0x808000,
                OliveDrab = 0x6B8E23, DarkOliveGreen = 0x556B2F, YellowGreen = 0x9ACD32, DarkKhaki = 0xBDB76B,
                Khaki = 0xF0E68C, Goldenrod = 0xDAA520, DarkGoldenrod = 0xB8860B, PaleGoldenrod = 0xEEE8AA,
                SandyBrown = 0xF4A460, BurlyWood = 0xDEB887, Peru = 0xCD853F, Sienna = 0xA0522D, Brown = 0xA52A2A,
                Maroon = 0x800000, DarkRed = 0x8B0000, Red = 0xFF0000, IndianRed = 0xCD5C5C, RosyBrown = 0xBC8F8F,
                LightCoral = 0xF08080, PeachPuff = 0xFFDAB9, DarkSalmon = 0xE9967A, Orange = 0xFFA500,
                DarkOrange = 0xFF8C00, DarkBlue = 0x00008B, RoyalBlue = 0x4169E1, DodgerBlue = 0x1E90FF,
                LightSkyBlue = 0x87CEFA, Teal = 0x008080, BlueViolet = 0x8A2BE2, DarkViolet = 0x9400D3,
                Violet = 0xEE82EE, Purple = 0x800080, MediumPurple = 0x9370DB, Thistle = 0xD8BFD8, SlateBlue = 0x6A5ACD,
                DarkSlateBlue = 0x483D8B;

// A None colour marks a slot that the kind leaves out; a None second colour keeps the marker that
// follows from the first. Slots missing from a table row get these defaults, so kind 6, with its
// single entry, has four empty ones.
struct SeriesColor {
    DWORD color = None;
    DWORD second = None; // of markers
};

// SetBaseColors replaces what is None here: text and selection come from lines, the plot area from
// the band. The ratio sets how bands stand out: a dark kind lightens the plot area or background
// by it, a light one gives it to the band brush along with the line colour.
struct Kind {
    DWORD background, lines, text, selection, plotArea;
    double ratio;
    BOOL dark;
    BOOL flat;
    std::array<SeriesColor, 5> series;
};

// clang-format off
#define FLAT_KIND White, DimGray, None, LightBlue, None, 0.04, FALSE, TRUE

// A row's position is the kind's number, so a new row belongs at the end and KindCount has to grow
// with it. A row put in the middle would renumber those after it and could move the grey kind away
// from GrayKind.
const Kind Kinds[] = {
    // 0
    {White, Black, None, LightBlue, None, 0.04, FALSE, FALSE, {{{RoyalBlue, LightSkyBlue}, {IndianRed}, {DarkOliveGreen}, {BlueViolet}, {Goldenrod}}}},
    {White, DarkKhaki, DarkSlateBlue, None, None, 0.06, FALSE, FALSE, {{{CadetBlue, 0x00CED1}, {RosyBrown}, {DarkSeaGreen}, {SlateBlue}, {Peru}}}},
    {White, DarkSlateGray, Black, None, None, 0.04, FALSE, FALSE, {{{SlateGray, 0xB0E0E6}, {CadetBlue}, {Goldenrod}, {DarkSeaGreen}, {DodgerBlue}}}},
    {White, DarkOliveGreen, None, None, None, 0.04, FALSE, FALSE, {{{DarkGreen, MediumSeaGreen}, {DarkOliveGreen}, {DarkKhaki}, {DarkSlateGray}, {OliveDrab}}}},
    {White, CadetBlue, DarkBlue, None, None, 0.04, FALSE, FALSE, {{{DodgerBlue, 0x87CEEB}, {CadetBlue}, {Teal}, {SteelBlue}, {SlateGray}}}},
    // 5
    {White, DarkGoldenrod, DarkRed, None, None, 0.06, FALSE, FALSE, {{{DarkGoldenrod, SandyBrown}, {SandyBrown}, {BurlyWood}, {Goldenrod}, {DarkSalmon}}}},
    {White, DarkGoldenrod, DarkRed, None, None, 0.06, FALSE, FALSE, {{{RosyBrown, PeachPuff}}}},
    {Black, Sienna, Goldenrod, None, LightenedBlack, 0.2, TRUE, FALSE, {{{DarkGoldenrod, SandyBrown}, {SandyBrown}, {BurlyWood}, {Goldenrod}, {DarkSalmon}}}},
    {White, Black, None, None, None, 0.04, FALSE, FALSE, {{{DarkRed, DarkOrange}, {Goldenrod}, {CadetBlue}, {DarkGreen}, {DarkViolet}}}},
    {WhiteSmoke, Black, None, None, None, 0.04, FALSE, FALSE, {{{Gray}, {Silver}, {DimGray}, {DarkGray}, {LightGray}}}},
    // 10
    {White, SteelBlue, None, None, None, 0.06, FALSE, FALSE, {{{LightSlateGray, LightSteelBlue}, {BurlyWood}, {Teal}, {DarkSeaGreen}, {LightSteelBlue}}}},
    {Black, Brown, LightCoral, None, LightenedBlack, 0.2, TRUE, FALSE, {{{IndianRed, 0xFFA07A}, {DimGray}, {0xB22222}, {Gray}, {Red}}}},
    {White, SeaGreen, DarkGreen, None, None, 0.06, FALSE, FALSE, {{{RosyBrown, PeachPuff}, {CadetBlue}, {DarkSlateGray}, {Goldenrod}, {DarkSlateBlue}}}},
    {White, Goldenrod, DarkGoldenrod, None, None, 0.06, FALSE, FALSE, {{{Red, Orange}, {DodgerBlue}, {Green}, {Goldenrod}, {0xDB7093}}}},
    {WhiteSmoke, Violet, Purple, None, None, 0.06, FALSE, FALSE, {{{BlueViolet, 0xDA70D6}, {0xFF69B4}, {MediumPurple}, {Violet}, {Thistle}}}},
    // 15
    {WhiteSmoke, SteelBlue, Teal, None, None, 0.05, FALSE, FALSE, {{{DarkViolet, 0xFE00FE}, {OliveDrab}, {Maroon}, {0x0000FF}, {Orange}}}},
    {White, SteelBlue, DimGray, None, None, 0.04, FALSE, FALSE, {{{LightSlateGray, LightSteelBlue}, {DimGray}, {SlateGray}, {SteelBlue}, {LightSteelBlue}}}},
    {White, SteelBlue, DimGray, None, None, 0.04, FALSE, FALSE, {{{LightSlateGray, LightSteelBlue}, {Gray}, {DarkSeaGreen}, {DarkKhaki}, {LightSteelBlue}}}},
    {PaleGoldenrod, DarkOliveGreen, None, None, 0xFFFACD, 0.05, FALSE, FALSE, {{{Olive, Khaki}, {DarkOliveGreen}, {DarkSeaGreen}, {DarkKhaki}, {SlateGray}}}},
    {White, DarkOliveGreen, None, None, None, 0.04, FALSE, FALSE, {{{Maroon, Peru}, {Goldenrod}, {LightSlateGray}, {Sienna}, {OliveDrab}}}},
    // 20
    {Black, DarkOliveGreen, YellowGreen, None, Black, 0.095, TRUE, FALSE, {{{YellowGreen}, {MediumSeaGreen}, {Green}, {0x32CD32}, {DarkGreen}}}},
    {Black, SlateGray, CadetBlue, None, Black, 0.095, TRUE, FALSE, {{{0x00BFFF}, {DodgerBlue}, {0x6495ED}, {SteelBlue}, {DarkSlateGray}}}},
    {FLAT_KIND, {{{0x5B9BD5}, {0xED7D31}, {0x70AD47}, {0xA5A5A5}, {0xFFC000}}}},
    {FLAT_KIND, {{{0xED7D31}, {0xFFC000}, {0x70AD47}, {0x9E480E}, {0x636363}}}},
    {FLAT_KIND, {{{0x70AD47}, {0x4472C4}, {0xFFC000}, {0x43682B}, {0x264478}}}},
    // 25
    {FLAT_KIND, {{{0x0072C6}, {0xFF8057}, {MediumSeaGreen}, {0xA300C0}, {0xA5A5A5}}}},
    {FLAT_KIND, {{{0x31B6FD}, {0xF5C040}, {0x5BD078}, {0x25DBD2}, {0xCCCCCC}}}},
    {FLAT_KIND, {{{0x727CA3}, {0x9FB8CD}, {0xD2DA7A}, {0xFADA7A}, {0xB88472}}}},
    {FLAT_KIND, {{{0x6076B4}, {0x9C5252}, {0xE68422}, {0x846648}, {0x63891F}}}},
    {FLAT_KIND, {{{0x3891A7}, {0xFEB80A}, {0xC32D2E}, {0x84AA33}, {0x964305}}}},
    // 30
    {FLAT_KIND, {{{0x71B23C}, {0xAB88B2}, {0x41C6C1}, {0x90E952}, {0x925ACA}}}},
    {FLAT_KIND, {{{0x6AB0FF}, {0xEAABA8}, {0x00BEB6}, {LightGray}, {0xFF9000}}}},
    {FLAT_KIND, {{{0x48D1FE}, {0x58847E}, {0x9B4083}, {0x7D7D7D}}}},
    {FLAT_KIND, {{{0x5B9BD5}, {0xA5A5A5}, {0x4472C4}}}},
    {FLAT_KIND, {{{0x6656C9}, {0x028BF4}, {0x12D2B1}, {0x016A95}, {0x2AB3EB}}}},
    // 35
    {FLAT_KIND, {{{0xCDB6E8}, {0x6CA7A3}, {0xE9B8BA}, {0xE8DCDD}, {0xFFAB11}}}},
    {White, 0x626B7A, 0x60697B, 0xBACBDD, None, 0.04, FALSE, TRUE, {{{0x98B8CE}, {0xD2BCBE}, {0xB2A79F}, {0x9BB0B6}, {0xAEABBE}}}},
    {White, 0x78462D, 0x373535, 0xCFAC4E, None, 0.04, FALSE, TRUE, {{{0xD9937A}, {0x9CC992}, {0x7CA3B4}, {0xCFAC4E}, {0x757E83}}}},
    {White, 0x3B577C, None, 0x92A9E5, None, 0.04, FALSE, TRUE, {{{0x8EAAF4}, {0xAEB2D6}, {0xADCAF6}, {0x7489AF}, {0x10A4DC}}}},
};
// clang-format on
static_assert(std::size(Kinds) == CZynChartTheme::KindCount);

// The grey kind outlines two of its series darker than follows from their colour.
constexpr int GrayKind = 9;

CZynColor WithLuminance(CZynColor color, double luminance)
{
    color.SetLuminance(luminance);
    return color;
}

// The empty colour is what tells SetBaseColors to derive one. Both special values have a top byte
// that isn't zero, so no 0xRRGGBB colour can equal them.
CZynColor ToColor(DWORD value)
{
    if (value == None)
        return {};
    return value == LightenedBlack ? Lighter(CZynColor(0, 0, 0), 0.3) : CZynColor::FromRRGGBB(value);
}

// Overwrites three neighbouring brushes from first on, in the order of GetSolidSides, so the enum
// entries for bottom, side and top have to follow one another. The chart's and the series' arrays
// have different types, hence the template.
template <class Brushes>
void MakeSides(Brushes& brushes, int front, int first)
{
    const std::array<CZynBrush, 3> sides = GetSolidSides(brushes[front]);
    std::copy(sides.begin(), sides.end(), &brushes[first]);
}

// Derives a series' brushes from one base colour. An empty line colour becomes the base darkened
// by 0.1; an empty outline3D, which is used for the label text only, becomes the base darkened by
// 0.2.
void SetSeriesColor(CZynChartSeriesColors& colors, const CZynColor& base, const CZynColor& outline3D = CZynColor(),
                    const CZynColor& line = CZynColor())
{
    auto& brushes = colors.m_brushes;
    const CZynColor lighter = Lighter(base, 0.3);
    // The gradient type of -1 holds only until GetSeriesColorRecord puts in the one that the
    // series asks for.
    brushes[ZynSeriesFill].SetColors(base, lighter, -1);
    MakeSides(brushes, ZynSeriesFill, ZynSeriesBottom);
    const CZynColor lineColor = line.IsEmpty() ? Darker(base, 0.1) : line;
    for (int index : {ZynSeriesLine, ZynSeriesDark, ZynSeriesLabelLine})
        brushes[index].SetColor(lineColor);
    brushes[ZynSeriesLight].SetColors(base, lighter, ZynGradientDiagonalDown);
    brushes[ZynSeriesLight].MakeLighter(0.15);
    brushes[ZynSeriesLabel].SetColor(WithLuminance(base, 0.97));
    // The marker and its line start as copies, so the fill and the series line must be complete by
    // now.
    brushes[ZynSeriesMarker] = brushes[ZynSeriesFill];
    brushes[ZynSeriesMarker].MakeDarker(0.2);
    brushes[ZynSeriesMarkerLine] = brushes[ZynSeriesLine];
    brushes[ZynSeriesMarkerLine].MakeDarker(0.2);
    brushes[ZynSeriesLabelText].SetColor(outline3D.IsEmpty() ? Darker(base, 0.2) : outline3D);
}

// Has to run after SetSeriesColor, which writes both of these brushes too.
void SetMarkerColor(CZynChartSeriesColors& colors, const CZynColor& color)
{
    colors.m_brushes[ZynSeriesMarker].SetColors(color, Lighter(color, 0.5), -1);
    colors.m_brushes[ZynSeriesMarkerLine].SetColor(Darker(color, 0.1));
}

// Those that a series' own gradient reaches.
constexpr int BodyBrushes[] = {ZynSeriesFill, ZynSeriesBottom, ZynSeriesSide, ZynSeriesTop, ZynSeriesMarker};

BOOL HasImage(const CZynBrush& brush)
{
    return brush.GetImage() != nullptr;
}

}

std::array<CZynBrush, 3> GetSolidSides(const CZynBrush& front)
{
    // Each side starts as a copy of the whole front brush, so whatever else the brush holds goes
    // along and just the shade differs. MakeSides depends on the order of the three.
    std::array<CZynBrush, 3> sides{front, front, front};
    sides[0].MakeLighter(0.25);
    sides[1].MakeDarker(0.15);
    sides[2].MakeDarker(0.25);
    return sides;
}

// --- Colour sets

BOOL CZynChartColors::CopyColors(CZynChartColors& target, const CZynChartColors& source, BOOL skipEmptySource,
                                 BOOL skipEmptyTarget)
{
    BOOL copied = FALSE;
    // Copying a set onto itself changes nothing and gives FALSE as well.
    if (&target == &source)
        return copied;
    target.m_brLegendEntry.CopyFrom(source.m_brLegendEntry, skipEmptySource, skipEmptyTarget);
    target.m_brLegendEntryLine.CopyFrom(source.m_brLegendEntryLine, skipEmptySource, skipEmptyTarget);
    for (int i = 0; i < ZynChartBrushCount; ++i)
        copied = target.m_brushes[i].CopyFrom(source.m_brushes[i], skipEmptySource, skipEmptyTarget);
    return copied;
}

// --- Colours of series

void CZynChartSeriesColorList::RemoveAll()
{
    m_records.clear();
    m_nBaseCount = 0;
}

void CZynChartSeriesColorList::Build(const std::array<CZynChartSeriesColors, 5>& base, double step)
{
    RemoveAll();
    m_dblStep = step;
    for (const CZynChartSeriesColors& colors : base) {
        // The first set with neither fill nor line ends the base, even if a later one has colours.
        // Kind 6 thus gets a base of one, and each further series is a darker shade of that.
        if (colors.m_brushes[ZynSeriesFill].IsFullyEmpty() && colors.m_brushes[ZynSeriesLine].IsFullyEmpty())
            break;
        auto copy = std::make_unique<CZynChartSeriesColors>(colors);
        if (copy->m_brushes[ZynSeriesLine].IsFullyEmpty())
            copy->m_brushes[ZynSeriesLine] = copy->m_brushes[ZynSeriesFill];
        // Sides that the set came with are replaced, so whoever fills in m_baseSeriesColors by
        // hand needs to give only the fill.
        MakeSides(copy->m_brushes, ZynSeriesFill, ZynSeriesBottom);
        m_records.push_back(std::move(copy));
        ++m_nBaseCount;
    }
}

int CZynChartSeriesColorList::GetSeriesColorRecord(int index, int gradientType)
{
    if (m_nBaseCount == 0 || index < 0)
        return -1;
    // Slots between the old end and index stay null until their own series asks, so code that
    // walks m_records must test for null. Growing moves just the unique_ptrs; the brushes that
    // were handed out stay at their addresses.
    if (index >= int(m_records.size()))
        m_records.resize(index + 1);
    // An existing record is changed in place: colours and opacity stay, only the gradient type is
    // replaced, and pointers handed out earlier see it too. Base records always take this path,
    // since Build has made them.
    if (m_records[index]) {
        for (int i : BodyBrushes) {
            CZynBrush& brush = m_records[index]->m_brushes[i];
            if (brush.GetGradientType() != gradientType)
                brush.SetColors(CZynColor(brush.GetColor()), CZynColor(brush.GetColor2()), gradientType,
                                brush.GetOpacity());
        }
        return index;
    }

    // With five base colours and a step of 0.15, series 7 copies record 2 and gets 0.15 darker, as
    // 7 / 5 is 1 in whole numbers; series 12 copies the same record and gets 0.3 darker. From
    // series 35 on, 7 * 0.15 = 1.05 wraps round to 0.05.
    auto copy = std::make_unique<CZynChartSeriesColors>(*m_records[index % m_nBaseCount]);
    auto& brushes = copy->m_brushes;
    // Beyond that all would be black: the shades begin again.
    const double darker = std::fmod(index / m_nBaseCount * m_dblStep, 1);
    CZynBrush& fill = brushes[ZynSeriesFill];
    fill.SetColors(CZynColor(fill.GetColor()), CZynColor(fill.GetColor2()), gradientType, fill.GetOpacity());
    fill.MakeDarker(darker);
    // The sides come from the fill after it was darkened. That is why they aren't in the list
    // below, where they would be darkened a second time.
    MakeSides(brushes, ZynSeriesFill, ZynSeriesBottom);
    CZynBrush& marker = brushes[ZynSeriesMarker];
    marker.SetColors(CZynColor(marker.GetColor()), CZynColor(marker.GetColor2()), gradientType, marker.GetOpacity());
    for (int i : {ZynSeriesLine, ZynSeriesMarker, ZynSeriesMarkerLine, ZynSeriesLight, ZynSeriesDark, ZynSeriesLabel,
                  ZynSeriesLabelLine, ZynSeriesLabelText})
        brushes[i].MakeDarker(darker);
    // The loop darkened the label brush too. This brings back the luminance that SetSeriesColor
    // gave it, so labels are equally pale in each round.
    brushes[ZynSeriesLabel].SetLuminance(0.97);
    m_records[index] = std::move(copy);
    return index;
}

// --- The theme

CZynChartTheme::CZynChartTheme(int kind)
{
    Build(kind);
}

void CZynChartTheme::Build(int kind)
{
    m_nThemeKind = kind;
    m_brLegendEntry.Empty();
    m_brLegendEntryLine.Empty();
    m_baseSeriesColors = {};
    m_dblSeriesColorStep = 0.15;
    m_bFlatColors = FALSE;
    // A number outside the table, such as -1, is accepted: the chart brushes stay as they were,
    // the legend entry brushes are empty, and there are no series colours, so GetSeriesColors
    // leaves its argument alone.
    if (kind >= 0 && kind < KindCount) {
        const Kind& row = Kinds[kind];
        SetBaseColors(ToColor(row.background), ToColor(row.lines), ToColor(row.text), ToColor(row.selection),
                      ToColor(row.plotArea), row.ratio, row.dark);
        m_bFlatColors = row.flat;
        for (size_t i = 0; i < row.series.size(); ++i) {
            const SeriesColor& color = row.series[i];
            if (color.color == None)
                continue;
            // Silver and LightGray get DarkGray lines and DimGray label texts in place of slightly
            // darkened tones of themselves.
            if (kind == GrayKind && (i == 1 || i == 4))
                SetSeriesColor(m_baseSeriesColors[i], ToColor(color.color), ToColor(DimGray), ToColor(DarkGray));
            else
                SetSeriesColor(m_baseSeriesColors[i], ToColor(color.color));
            if (color.second != None)
                SetMarkerColor(m_baseSeriesColors[i], ToColor(color.second));
        }
    }
    // The list keeps copies, so a later change to m_baseSeriesColors shows only after the list is
    // built again.
    m_lstSeriesColors.Build(m_baseSeriesColors, m_dblSeriesColorStep);
}

void CZynChartTheme::SetOpacity(double opacity)
{
    // Reaches the records that exist now and leaves lines and labels as they are. A shade made
    // later copies its base record and so takes over this opacity.
    for (auto& record : m_lstSeriesColors.m_records)
        if (record)
            for (int i : BodyBrushes)
                record->m_brushes[i].SetOpacity(opacity);
    m_dblOpacity = opacity;
}

void CZynChartTheme::GetSeriesColors(CZynChartSeriesBrushes& brushes, int index, int gradientType)
{
    // The lookup comes first even if no brush needs filling, because it also brings the record's
    // gradient type up to date. A brush with content is kept, and that includes a pointer from an
    // earlier call.
    const int record = m_lstSeriesColors.GetSeriesColorRecord(index, gradientType);
    if (record < 0)
        return;
    for (int i = 0; i < ZynSeriesBrushCount; ++i)
        if (!brushes.brushes[i] || brushes.brushes[i]->IsFullyEmpty())
            brushes.brushes[i] = &m_lstSeriesColors.m_records[record]->m_brushes[i];
}

void CZynChartTheme::SetBaseColors(const CZynColor& background, const CZynColor& lines, const CZynColor& text,
                                   const CZynColor& selection, const CZynColor& plotArea, double ratio, BOOL dark)
{
    CZynChartThemeColors colors;
    colors.background = background;
    colors.line = lines;
    colors.text = text;
    colors.selection = selection;
    colors.plotArea = plotArea;
    colors.ratio = ratio;
    // With the visual manager's colours on, the ratio and dark arguments don't count: the ratio is
    // preset to 0.04, and darkness comes from the manager and the system. High contrast counts as
    // dark unless it is the light scheme, which wins even over a dark theme.
    if (m_bVisualManagerColors) {
        colors.ratio = 0.04;
        CZynVisualManager* theme = CZynVisualManager::GetInstance();
        theme->GetChartThemeColors(colors);
        const CZynSystemInfo& system = SystemInfo();
        dark = (theme->IsDarkTheme() || system.m_bHighContrast) && !system.m_bHighContrastLight;
    }
    // This fallback precedes ReadableColor, so that a missing text colour goes in as the line
    // colour and not as an empty one.
    if (colors.text.IsEmpty())
        colors.text = colors.line;
    if (m_bVisualManagerColors)
        colors.text = CZynColor(ReadableColor(colors.text.ToCOLORREF(), colors.background.ToCOLORREF()));

    auto& brushes = m_brushes;
    const BOOL ownPlotArea = !colors.plotArea.IsEmpty();
    brushes[ZynBrushChartArea].SetColor(colors.background);
    brushes[ZynBrushChartAreaLine].Empty();

    for (int i : {ZynBrushAxisLine, ZynBrushMajorGrid, ZynBrushMinorGrid})
        brushes[i].SetColor(colors.line);
    // Grid lines step back by getting darker in a dark chart and paler in a light one, where the
    // fixed luminances make them equally pale whatever the line colour is.
    if (dark) {
        for (int i : {ZynBrushAxisLine, ZynBrushMajorGrid, ZynBrushMinorGrid})
            brushes[i].MakeDarker(0.2);
        brushes[ZynBrushBand].SetColor(Lighter(ownPlotArea ? colors.plotArea : colors.background, colors.ratio));
    } else {
        brushes[ZynBrushAxisLine].MakeLighter(0.2);
        brushes[ZynBrushMajorGrid].SetLuminance(0.85);
        brushes[ZynBrushMinorGrid].SetLuminance(0.9);
        brushes[ZynBrushBand].SetColor(colors.line, colors.ratio);
    }
    if (ownPlotArea) {
        brushes[ZynBrushPlotArea].SetColor(colors.plotArea);
        brushes[ZynBrushPlainBand].SetColor(Lighter(colors.plotArea, 0.1));
    } else {
        // Needs the band brush from above: the plot area is the band with its luminance raised to
        // 0.99, just short of white.
        brushes[ZynBrushPlotArea] = brushes[ZynBrushBand];
        brushes[ZynBrushPlotArea].SetLuminance(0.99);
        brushes[ZynBrushPlainBand].SetColor(WithLuminance(colors.line, 0.97));
    }
    brushes[ZynBrushWallBand] = brushes[ZynBrushBand];
    brushes[ZynBrushPlainWallBand] = brushes[ZynBrushPlainBand];
    // The bands on walls are the normal ones, slightly shifted. Kind 7, dark with a ratio of 0.2,
    // lightens them by 0.1; a light kind darkens them by 0.04 whatever its ratio.
    for (int i : {ZynBrushWallBand, ZynBrushPlainWallBand}) {
        if (dark)
            brushes[i].MakeLighter(colors.ratio * 0.5);
        else
            brushes[i].MakeDarker(0.04);
    }
    // Reads the plot area brush, so it can't move above the lines that set it.
    SetWallColors(dark);

    brushes[ZynBrushPlotAreaLine] = brushes[ZynBrushMajorGrid];
    // These are emptied and not just skipped, because the theme may be built again after something
    // has filled them.
    for (int i : {ZynBrushTitle, ZynBrushTitleLine, ZynBrushObjectLine, ZynBrushAxisLabel, ZynBrushAxisLabelLine,
                  ZynBrushAxisName, ZynBrushAxisNameLine})
        brushes[i].Empty();
    for (int i :
         {ZynBrushTitleText, ZynBrushObjectText, ZynBrushLegendText, ZynBrushAxisLabelText, ZynBrushAxisNameText})
        brushes[i].SetColor(colors.text);
    const CZynColor area = brushes[ZynBrushPlotArea].GetColor();
    brushes[ZynBrushObject].SetColor(area, 0.75);
    brushes[ZynBrushLegend].SetColor(area, 0.75);
    brushes[ZynBrushLegendLine] = brushes[ZynBrushMajorGrid];

    // Without a selection colour the line colour serves, raised to a luminance of 0.8 so that even
    // black lines give a pale selection.
    if (colors.selection.IsEmpty()) {
        brushes[ZynBrushSelection].SetColor(colors.line, 0.5);
        brushes[ZynBrushSelection].SetLuminance(0.8);
    } else {
        brushes[ZynBrushSelection].SetColor(colors.selection, 0.5);
    }
    brushes[ZynBrushSelectionLine] = brushes[ZynBrushSelection];
    brushes[ZynBrushSelectionLine].MakeDarker(0.5);

    // If either end of the gradient is missing, both are replaced, so that the pair always belongs
    // together. The thumbs below use the two ends in opposite order.
    if (colors.gradientA.IsEmpty() || colors.gradientB.IsEmpty()) {
        colors.gradientA = brushes[ZynBrushSelection].GetColor();
        colors.gradientB = WithLuminance(colors.gradientA, 0.97);
    }
    brushes[ZynBrushVerticalThumb].SetColors(colors.gradientB, colors.gradientA, ZynGradientHorizontal);
    brushes[ZynBrushHorizontalThumb].SetColors(colors.gradientA, colors.gradientB, ZynGradientVertical);
}

void CZynChartTheme::SetWallColors(BOOL dark)
{
    auto& brushes = m_brushes;
    // With an image the walls and the floor stay image brushes and are only shaded; otherwise they
    // become gradients between a darker and a lighter tone of the plot area.
    const CZynBrush source = brushes[ZynBrushPlotArea];
    CZynColor darker = Darker(source.GetColor(), 0.1);
    const CZynColor lighter = Lighter(source.GetColor(), 0.1);
    const BOOL image = HasImage(source);
    CZynBrush &side = brushes[ZynBrushSideWall], &back = brushes[ZynBrushBackWall], &floor = brushes[ZynBrushFloor];
    if (image) {
        side = back = source;
        side.MakeDarker(0.1);
        back.MakeLighter(0.1);
    } else {
        side.SetColors(darker, lighter, ZynGradientRadialTopRight);
        back = side;
    }
    // The back wall already has its copy, so only the side wall shifts here. The change to darker
    // reaches just the floor and the side wall's bottom: in a light chart it is the plot area's
    // colour darkened by 0.1 and then by 0.12.
    if (dark) {
        side.MakeLighter(0.015);
        darker.MakeLighter(0.12);
    } else {
        side.MakeDarker(0.015);
        darker.MakeDarker(0.12);
    }
    if (image)
        floor = source;
    else
        floor.SetColors(darker, lighter, ZynGradientRadialBottomLeft);

    // This has to precede the lines below: they replace the bottoms of both walls, while the
    // floor's bottom stays as made here and is only darkened.
    MakeSides(brushes, ZynBrushSideWall, ZynBrushSideWallBottom);
    MakeSides(brushes, ZynBrushBackWall, ZynBrushBackWallBottom);
    MakeSides(brushes, ZynBrushFloor, ZynBrushFloorBottom);
    if (image) {
        brushes[ZynBrushSideWallBottom] = brushes[ZynBrushBackWallBottom] = source;
    } else {
        brushes[ZynBrushSideWallBottom].SetColor(darker);
        brushes[ZynBrushBackWallBottom].SetColor(lighter);
    }
    brushes[ZynBrushSideWallBottom].MakeLighter(0.1);
    brushes[ZynBrushBackWallBottom].MakeLighter(0.1);
    brushes[ZynBrushFloorBottom].MakeDarker(0.07);
}
