/*
 * Finds the brushes with which a series or one of its points is drawn, and changes these looks.
 * GetColors collects pointers to the brushes of the format, lets the theme complete them and
 * settles the opacity of the fill. A point shares the format of the series until a setter asks
 * GetDataPointFormat to create one; from then on it holds a copy that later changes of the series
 * don't reach. SetReadableColors therefore carries its colours into these copies itself.
 * GetBrushesForDark later recognises the same brushes by their colour.
 */
#include "charts/ZynChartVisualObject.h"
#include "charts/series/ZynChartSeries.h"
#include "charts/shapes3d/ZynChartShape3D.h"

// --- Colours

const CZynChartSeriesFormat* CZynChartSeries::GetColors(CZynChartSeriesBrushes& brushes, int index)
{
    // The pointers handed out lead into the format and into the caller's own brushes object, so
    // they hold only as long as both live and the point keeps its format. Without a chart there is
    // no theme, and the result is null.
    if (!m_pChart)
        return nullptr;
    // An index of -1 asks for the series itself. GetDataPointFormat falls back to the format of
    // the series instead of null, so its result can be dereferenced.
    const CZynChartSeriesFormat& format = index == -1 ? m_format : *GetDataPointFormat(index, FALSE);
    // A point's colour index counts only while each point has its own colour; otherwise -1 leads
    // to the index of the series further down.
    const int pointColor = index >= 0 && IsColorEachPoint() ? GetDataPointColorIndex(index) : -1;

    auto& all = brushes.brushes;
    all.fill(nullptr);
    all[ZynSeriesFill] = &format.m_seriesFormat.m_brFill;
    all[ZynSeriesLine] = &format.m_seriesFormat.m_outlineFormat.m_brLine;
    for (int i = 0; i < 3; ++i)
        all[ZynSeriesBottom + i] = &format.m_seriesFormat.m_brAux[i];
    all[ZynSeriesMarker] = &format.m_markerFormat.m_brFill;
    all[ZynSeriesMarkerLine] = &format.m_markerFormat.m_outlineFormat.m_brLine;
    all[ZynSeriesLabel] = &format.m_dataLabelFormat.m_brFill;
    all[ZynSeriesLabelLine] = &format.m_dataLabelFormat.m_outlineFormat.m_brLine;
    all[ZynSeriesLabelText] = &format.m_dataLabelFormat.m_brText;

    const CZynBrush& front = format.m_seriesFormat.m_brFill;
    // A solid with a front colour of its own gets sides that match it, but only where the format
    // sets none. They lie in the caller's object because the pointers to them must outlast this
    // method.
    if (m_pChart->IsChart3D() && !front.IsFullyEmpty()) {
        brushes.sides = GetSolidSides(front);
        for (int i = 0; i < 3; ++i)
            if (all[ZynSeriesBottom + i]->IsFullyEmpty())
                all[ZynSeriesBottom + i] = &brushes.sides[i];
    }

    CZynChartTheme& theme = m_pChart->m_theme;
    theme.GetSeriesColors(brushes, pointColor >= 0 ? pointColor : m_nColorIndex, GetThemeColorKind());
    // Only an opacity from 0 to 1 counts as set, so the default of -1 takes that of the theme.
    const double opacity = format.m_dblOption >= 0 && format.m_dblOption <= 1 ? format.m_dblOption : theme.m_dblOpacity;
    // The opacity is changed in a copy, since the brush found may belong to the format or to the
    // theme. The entry must then point to the copy, or the change wouldn't be seen.
    brushes.fill = brushes[ZynSeriesFill];
    if (brushes.fill.GetOpacity() != opacity)
        brushes.fill.SetOpacity(opacity);
    all[ZynSeriesFill] = &brushes.fill;
    return &format;
}

// One colour gives the whole look: outlines a little darker, the label's fill much lighter, and
// the markers filled like the body. Points with a format of their own keep their colours.
void CZynChartSeries::SetSeriesColor(const CZynColor& color)
{
    if (color.IsEmpty())
        return;
    int gradient = ZynGradientNone;
    double opacity = 1;
    if (m_pChart) {
        // Only the kind of gradient and the opacity are taken from the theme, so the colour index
        // of 0 serves for every series.
        CZynChartSeriesBrushes brushes;
        m_pChart->m_theme.GetSeriesColors(brushes, 0, GetThemeColorKind());
        if (const CZynBrush* fill = brushes.brushes[ZynSeriesFill]) {
            gradient = fill->GetGradientType();
            opacity = fill->GetOpacity();
        }
    }
    CZynColor dark = color, light = color;
    dark.MakeDarker(0.1);
    light.MakeLighter(0.5);
    m_format.m_seriesFormat.m_brFill.SetColors(color, light, gradient, opacity);
    m_format.m_seriesFormat.m_outlineFormat.m_brLine.SetColor(dark);
    m_format.m_markerFormat.m_brFill = m_format.m_seriesFormat.m_brFill;
    m_format.m_markerFormat.m_outlineFormat.m_brLine.SetColor(dark);
    m_format.m_dataLabelFormat.m_outlineFormat.m_brLine.SetColor(dark);
    m_format.m_dataLabelFormat.m_brFill.SetColor(light);
}

// SetReadableColors and GetBrushesForDark both work on this list, so a brush added here is
// coloured by one and found by the other. The pointers lead into the format of the series.
std::array<CZynBrush*, 4> CZynChartSeries::GetThinBrushes()
{
    return {&m_format.m_seriesFormat.m_outlineFormat.m_brLine, &m_format.m_markerFormat.m_brFill,
            &m_format.m_markerFormat.m_outlineFormat.m_brLine, &m_format.m_dataLabelFormat.m_brText};
}

// An empty colour comes back when the series has no chart.
CZynColor CZynChartSeries::GetColorOnDark()
{
    CZynChartSeriesBrushes brushes;
    if (!GetColors(brushes, -1))
        return {};
    CZynColor color = brushes[ZynSeriesFill].GetColor();
    color.MakeLighter(0.3);
    return color;
}

// Emptying gives the brushes back to the theme, and that is all that happens when onDark is FALSE,
// because the colour is then empty.
void CZynChartSeries::SetReadableColors(BOOL onDark)
{
    for (CZynBrush* brush : GetThinBrushes())
        brush->Empty();
    if (const CZynColor color = onDark ? GetColorOnDark() : CZynColor(); !color.IsEmpty()) {
        for (CZynBrush* brush : GetThinBrushes())
            if (brush != &m_format.m_markerFormat.m_brFill || !IsColorEachPoint()) // else the points would look alike
                brush->SetColor(color);
    }
    // Points with copied formats would otherwise keep the colours from before.
    for (size_t i = 0; i < m_arDataPoints.size(); ++i)
        ResetDataPointFormatColors(int(i));
}

// The colour is worked out anew, so brushes are found only while the fill is the same as when
// SetReadableColors set them. A brush that got the very same colour in another way is found too.
std::vector<CZynBrush*> CZynChartSeries::GetBrushesForDark()
{
    std::vector<CZynBrush*> found;
    const CZynColor color = GetColorOnDark();
    for (CZynBrush* brush : GetThinBrushes())
        if (!brush->IsFullyEmpty() && brush->GetColor() == color)
            found.push_back(brush);
    return found;
}

// Turns a gradient by a quarter. Pipes also exchange their two colours, so a horizontal pipe from
// A to B becomes a vertical one from B to A, and a second call restores it. Other kinds of
// gradient stay as they are.
static void FlipGradient(CZynBrush& brush)
{
    static constexpr std::pair<int, int> Pairs[] = {
        {ZynGradientVertical, ZynGradientHorizontal},
        {ZynGradientCenterVertical, ZynGradientCenterHorizontal},
        {ZynGradientPipeHorizontal, ZynGradientPipeVertical},
    };
    if (brush.IsFullyEmpty())
        return;
    const int type = brush.GetGradientType();
    const CZynColor first = brush.GetColor(), second = brush.GetColor2();
    for (const auto& [a, b] : Pairs)
        if (type == a || type == b) {
            const BOOL exchange = a == ZynGradientPipeHorizontal;
            brush.SetColors(exchange ? second : first, exchange ? first : second, type == a ? b : a,
                            brush.GetOpacity());
            return;
        }
}

void CZynChartSeries::FlipFillGradients()
{
    // Only formats that points own are turned here. Asking GetDataPointFormat instead would turn
    // the shared one once for each point.
    for (const auto& point : m_arDataPoints)
        if (point && point->m_pFormat)
            FlipGradient(point->m_pFormat->m_seriesFormat.m_brFill);
    FlipGradient(m_format.m_seriesFormat.m_brFill);
}

// A theme with flat colours overrules the kind of the series.
int CZynChartSeries::GetThemeColorKind() const
{
    return m_pChart && m_pChart->m_theme.m_bFlatColors ? int(ZynGradientNone) : m_nThemeColorKind;
}

BOOL CZynChartSeries::IsColorEachPoint()
{
    return m_bColorEachPoint && !m_bBufferMode;
}

void CZynChartSeries::SetColorEachPoint(BOOL set, BOOL redraw)
{
    if (set)
        MakePointObjects(); // that keep their colours and places in the legend
    // The legend follows the same switch, and a label content chosen earlier is replaced by the
    // default.
    m_bColorEachPoint = m_bLegendPerPoint = set;
    m_format.m_nLabelContent = GetDefaultLabelContent();
    if (m_pChart) {
        m_pChart->UpdateSeriesColorIndexes();
        m_pChart->SetDirty(TRUE, redraw);
    }
}

BOOL CZynChartSeries::SetDataPointColorIndex(int index, int colorIndex)
{
    CZynChartDataPoint* point = GetDataPointAt(index);
    if (point)
        point->SetColorIndex(colorIndex);
    return point != nullptr;
}

int CZynChartSeries::GetDataPointColorIndex(int index)
{
    const CZynChartDataPoint* point = GetDataPointAt(index);
    return point ? point->GetColorIndex() : m_nColorIndex;
}

// --- Curve and shadow

void CZynChartSeries::SetCurveType(int type)
{
    m_format.m_nShowLine = type;
    MarkChartDirty();
}

// The default type reads as a line, while the format keeps the default.
int CZynChartSeries::GetCurveType() const
{
    return m_format.m_nShowLine == ZynCurveDefault ? int(ZynCurveLine) : m_format.m_nShowLine;
}

int CZynChartSeries::GetShadowAngle()
{
    return m_format.m_shadow.m_nAngle < 0 ? GetDefaultShadowAngle() : m_format.m_shadow.m_nAngle;
}

// Both transparencies are multiplied as opacities: a fill of 0.5 and a shadow transparency of 60
// give 1 - 0.5 * 0.4 = 0.8, thus 80.
int CZynChartSeries::GetShadowTransparency()
{
    const double opacity = m_pChart ? m_pChart->m_theme.m_dblOpacity : m_format.m_seriesFormat.m_brFill.GetOpacity();
    // The small part keeps 35 percent from becoming 34.
    return int((1 - opacity * (100 - m_format.m_shadow.m_nTransparency) * 0.01) * 100 + 1e-9);
}

// --- Looks of single points

CZynChartSeriesFormat* CZynChartSeries::GetDataPointFormat(int index, BOOL create)
{
    // The result is never null. An index without a point, and value arrays without a format of
    // their own, get the format of the series, so what a setter then changes applies to the whole
    // series.
    CZynChartDataPoint* point = GetDataPointAt(index);
    if (!point)
        return &m_format;
    // The copy starts with the present look of the series, so the first change of a point alters
    // nothing else about it.
    if (!point->m_pFormat && create && !IsValueArrayMode())
        point->m_pFormat = std::make_unique<CZynChartSeriesFormat>(m_format);
    return point->m_pFormat ? point->m_pFormat.get() : &m_format;
}

const CZynChartSeriesFormat* CZynChartSeries::GetDataPointFormatOrDefault(int index)
{
    return GetDataPointFormat(index, FALSE);
}

void CZynChartSeries::ResetDataPointFormatColors(int index)
{
    // Only brushes are copied back; marker shapes, sizes and label options of the point stay.
    CZynChartDataPoint* point = GetDataPointAt(index);
    if (!point || !point->m_pFormat)
        return;
    CZynChartSeriesFormat& own = *point->m_pFormat;
    own.m_markerFormat.m_brFill = m_format.m_markerFormat.m_brFill;
    own.m_markerFormat.m_outlineFormat.m_brLine = m_format.m_markerFormat.m_outlineFormat.m_brLine;
    own.m_seriesFormat.m_brFill = m_format.m_seriesFormat.m_brFill;
    own.m_seriesFormat.m_outlineFormat.m_brLine = m_format.m_seriesFormat.m_outlineFormat.m_brLine;
    own.m_dataLabelFormat.m_brFill = m_format.m_dataLabelFormat.m_brFill;
    own.m_dataLabelFormat.m_outlineFormat.m_brLine = m_format.m_dataLabelFormat.m_outlineFormat.m_brLine;
    own.m_dataLabelFormat.m_brText = m_format.m_dataLabelFormat.m_brText;
    // This must follow the copying of the fill, from which the first side takes its colour.
    own.m_seriesFormat.m_brAux[0] = own.m_seriesFormat.m_brFill;
    own.m_seriesFormat.m_brAux[0].SetOpacity(0.2);
}

void CZynChartSeries::SetDataPointMarkerShown(int index, BOOL show)
{
    // As in the setters below, TRUE gives the point its own format with the first change, so its
    // neighbours keep their look.
    GetDataPointFormat(index, TRUE)->m_markerFormat.m_bShowMarker = show;
    MarkChartDirty();
}

void CZynChartSeries::SetDataPointMarkerSize(int index, int size)
{
    GetDataPointFormat(index, TRUE)->m_markerFormat.m_nMarkerSize = size;
    MarkChartDirty();
}

void CZynChartSeries::SetDataPointMarkerOptions(int index, int shape, BOOL show, int size)
{
    CZynChartMarkerFormat& format = GetDataPointFormat(index, TRUE)->m_markerFormat;
    format.m_nMarkerShape = shape;
    format.m_bShowMarker = show;
    format.m_nMarkerSize = size;
    MarkChartDirty();
}

void CZynChartSeries::ShowDataPointLabel(int index, BOOL show)
{
    GetDataPointFormat(index, TRUE)->m_dataLabelFormat.m_options.m_bShown = show;
    MarkChartDirty();
}

// The angle goes into the format, which GetDataPointLabelAngle asks only when the point's
// m_nLabelAngle is -1.
void CZynChartSeries::SetDataPointLabelAngle(int index, double angle)
{
    GetDataPointFormat(index, TRUE)->m_dataLabelFormat.m_options.m_dblAngle = angle;
    MarkChartDirty();
}

void CZynChartSeries::SetDataPointLabelOption(int index, int content)
{
    GetDataPointFormat(index, TRUE)->m_dataLabelFormat.m_options.m_nContent = content;
    MarkChartDirty();
}

void CZynChartSeries::SetDataPointLabelStyle(int index, int position)
{
    GetDataPointFormat(index, TRUE)->m_dataLabelFormat.m_options.m_nPosition = position;
    MarkChartDirty();
}
