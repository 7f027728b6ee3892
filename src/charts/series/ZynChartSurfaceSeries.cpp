/*
 * Turns a flat list of points into a surface's grid and keeps its height levels, brushes, legend
 * entries and mouse hits. The row size, found from the X values, gives the list its second
 * dimension. The colour mode and level count decide the brushes for fills and lines and their
 * darker side copies. Polygons hold bare pointers to these brushes, so ResetShapes3D must hand out
 * new pointers whenever it rebuilds them. Hit testing relies on the screen corners that the last
 * layout left in the triangles.
 */
#include "charts/series/ZynChartSurfaceSeries.h"

#include <algorithm>
#include <cmath>

#include "charts/ZynChartDiagram3D.h"
#include "charts/ZynChartFormats.h"
#include "charts/ZynChartVisualObject.h"
#include "charts/axes/ZynChartAxis.h"
#include "charts/renderers/ZynSurfaceChart3DImpl.h"
#include "drawing/ZynGdiPainter.h"
#include "graphics/GeometryMath.h"
#include "platform/base/String.h"

IMPLEMENT_DYNCREATE(CZynChartSurfaceSeries, CZynChartSeries)

CZynChartSurfaceSeries::CZynChartSurfaceSeries()
{
    CommonInit();
}

CZynChartSurfaceSeries::CZynChartSurfaceSeries(CZynChartVisualObject* chart)
    : CZynChartSeries(chart, ZYN_CHART_SURFACE_3D, ZYN_CHART_TYPE_DEFAULT)
{
    CommonInit();
}

CZynChartSurfaceSeries::~CZynChartSurfaceSeries() = default;

void CZynChartSurfaceSeries::CommonInit()
{
    CZynChartSurfaceSeries::ResetShapes3D();
}

void CZynChartSurfaceSeries::CopyFrom(const CZynChartSeries& source)
{
    CZynChartSeries::CopyFrom(source);
    const auto* surface = DYNAMIC_DOWNCAST(CZynChartSurfaceSeries, &source);
    if (surface == this)
        return;
    // The copied points may form another grid, so the old size goes before the search. A source of
    // another class has only its X values to tell the width; a surface hands over its own size
    // below.
    m_nRowSize = -1;
    FindRowSize();
    if (surface) {
        m_nRowSize = surface->m_nRowSize;
        m_strLevelLabelFormat = surface->m_strLevelLabelFormat;
        m_arCustomColors = surface->m_arCustomColors;
        m_nLevels = surface->m_nLevels;
        m_nColorMode = surface->m_nColorMode;
        m_bRangeLabels = surface->m_bRangeLabels;
        m_nShading = surface->m_nShading;
        m_nFrameStyle = surface->m_nFrameStyle;
        m_brFrame = surface->m_brFrame;
        m_bNoFill = surface->m_bNoFill;
        m_dblFlatLevel = surface->m_dblFlatLevel;
        m_bFlat = surface->m_bFlat;
        m_dblOpacity = surface->m_dblOpacity;
        m_bOpaqueFrame = surface->m_bOpaqueFrame;
        m_nLevelRangeMode = surface->m_nLevelRangeMode;
        m_dblLevelRangeMin = surface->m_dblLevelRangeMin;
        m_dblLevelRangeMax = surface->m_dblLevelRangeMax;
        m_bJoinedLegendKeys = surface->m_bJoinedLegendKeys;
        m_dblHitRadius = surface->m_dblHitRadius;
    }
    // Has to come last, as the brushes depend on the mode, level count, opacity and colours just
    // copied.
    ResetShapes3D();
}

void CZynChartSurfaceSeries::SetChart(CZynChartVisualObject* chart)
{
    CZynChartSeries::SetChart(chart);
    ResetShapes3D(); // the levels have the colours of its theme
}

// --- Points come row after row. X falls back where the second row begins.

int CZynChartSurfaceSeries::AddDataPoint(CZynChartDataPoint* point)
{
    // Read before the point goes in, for afterwards the maximum could include the new X. With X of
    // 0, 1, 2 and then 0, the new 0 lies below the maximum 2 and the row size becomes 4 - 1 = 3.
    const CZynChartValue previousMaximum = m_nRowSize == -1 ? GetMaxValue(ZYN_CHART_VALUE_X) : CZynChartValue();
    const int index = CZynChartSeries::AddDataPoint(point);
    if (m_nRowSize == -1 && !previousMaximum.IsEmpty() &&
        GetDataPointValue(index, ZYN_CHART_VALUE_X).m_dblValue < previousMaximum.m_dblValue)
        m_nRowSize = GetDataPointCount() - 1;
    return index;
}

int CZynChartSurfaceSeries::AddDataPoints(const std::vector<double>& y, const std::vector<double>* x,
                                          const std::vector<double>* y1, BOOL recalc)
{
    // Goes through AddDataPointObjects so that the row size is looked for after this way of adding
    // too.
    return AddDataPointObjects(y, x, y1, recalc);
}

int CZynChartSurfaceSeries::AddDataPointObjects(const std::vector<double>& y, const std::vector<double>* x,
                                                const std::vector<double>* y1, BOOL recalc)
{
    const int added = CZynChartSeries::AddDataPointObjects(y, x, y1, recalc);
    FindRowSize();
    return added;
}

void CZynChartSurfaceSeries::OnDataChanged(int change)
{
    if (GetDataPointCount() == 0)
        m_nRowSize = -1; // the next grid may be wider or narrower
    else if (change == PointsReplaced)
        FindRowSize();
}

// The index of the first X smaller than the one before it is the number of points in a row. A size
// already known makes the count 0 and stays. Equal X values do not end a row, and a single row
// leaves the size at -1, for which no triangles are made.
void CZynChartSurfaceSeries::FindRowSize()
{
    double previous = -DBL_MAX;
    for (int i = 0, count = m_nRowSize == -1 ? GetDataPointCount() : 0; i < count; ++i) {
        const double x = GetDataPointValue(i, ZYN_CHART_VALUE_X).m_dblValue;
        if (x < previous) {
            m_nRowSize = i;
            return;
        }
        previous = x;
    }
}

// --- Levels

void CZynChartSurfaceSeries::SetLevelCount(int count)
{
    // At least one level must remain, since the count is a divisor wherever levels are spaced. 0
    // becomes 1 and 1000 becomes 256.
    count = std::clamp(count, 1, 256);
    if (count == m_nLevels)
        return;
    m_nLevels = count;
    ResetShapes3D();
}

// Without a related axis, axis mode falls back to the series' own lowest and highest values. The
// two ends may be equal, so callers must guard their divisions.
void CZynChartSurfaceSeries::GetLevelRange(double& minimum, double& maximum)
{
    const CZynChartAxis* axis = GetRelatedAxis(1);
    if (m_nLevelRangeMode == ZYN_SURFACE_RANGE_CUSTOM) {
        minimum = m_dblLevelRangeMin;
        maximum = m_dblLevelRangeMax;
    } else if (m_nLevelRangeMode == ZYN_SURFACE_RANGE_AXIS && axis) {
        minimum = axis->shownMin;
        maximum = axis->shownMax;
    } else {
        minimum = GetMinValue(ZYN_CHART_VALUE_Y).m_dblValue;
        maximum = GetMaxValue(ZYN_CHART_VALUE_Y).m_dblValue;
    }
}

// The highest value of all has a level of its own.
int CZynChartSurfaceSeries::GetDataPointLevel(int index)
{
    double minimum, maximum;
    GetLevelRange(minimum, maximum);
    const double value = GetDataPointValue(index, ZYN_CHART_VALUE_Y).m_dblValue;
    // With a range of 0 to 100 and 16 levels, 50 gives 8 and 100 gives 16, one past the last band.
    // Values outside are not pulled in: 150 gives 24, which has no brush.
    return maximum == minimum ? -1 : ClampToInt((value - minimum) / (maximum - minimum) * m_nLevels);
}

static const CZynBrush* GetBrush(const std::vector<std::unique_ptr<CZynBrush>>& brushes, int level)
{
    // Levels arrive unchecked, such as -1 for an empty range, so one without a brush gives null.
    return level >= 0 && level < int(brushes.size()) ? brushes[level].get() : nullptr;
}

const CZynBrush* CZynChartSurfaceSeries::GetLevelFillBrush(int level) const
{
    return GetBrush(m_arFillBrushes, level);
}

const CZynBrush* CZynChartSurfaceSeries::GetLevelLineBrush(int level) const
{
    return GetBrush(m_arLineBrushes, level);
}

const CZynBrush* CZynChartSurfaceSeries::GetLevelFillSideBrush(int level) const
{
    return GetBrush(m_arFillSideBrushes, level);
}

const CZynBrush* CZynChartSurfaceSeries::GetLevelLineSideBrush(int level) const
{
    return GetBrush(m_arLineSideBrushes, level);
}

// --- Colours

void CZynChartSurfaceSeries::ClearLevelBrushes()
{
    // Deletes the brushes that polygons point to; AssignPolygonBrushes must run on them before
    // their pointers are used again.
    m_arFillBrushes.clear();
    m_arLineBrushes.clear();
    m_arFillSideBrushes.clear();
    m_arLineSideBrushes.clear();
}

void CZynChartSurfaceSeries::ResetShapes3D()
{
    CZynChartSeriesBrushes own;
    // Leaving before anything is cleared keeps the present brushes and the polygons' pointers to
    // them valid.
    if (!CZynChartSeries::GetColors(own, -1))
        return;
    ClearLevelBrushes();
    std::vector<CZynColor> fills, lines;
    // Custom mode without any colours falls through to the last branch and looks like the palette.
    if (m_nColorMode == ZYN_SURFACE_COLORS_CUSTOM && !m_arCustomColors.empty()) {
        fills = lines = m_arCustomColors;
        for (CZynColor& color : lines)
            color.MakeDarker(0.1);
    } else if (m_nColorMode == ZYN_SURFACE_COLORS_SERIES) {
        fills = {own[ZynSeriesFill].GetColor()};
        lines = {own[ZynSeriesLine].GetColor()};
    } else {
        // Spectrum mode makes its own hues; there these colours only keep MakeLevelBrushes from
        // returning at an empty list.
        for (int i = 0; i < (m_nColorMode == ZYN_SURFACE_COLORS_SINGLE ? 1 : 5); ++i) {
            CZynChartSeriesBrushes theme;
            m_pChart->m_theme.GetSeriesColors(theme, i, 0);
            fills.push_back(theme[ZynSeriesFill].GetColor());
            lines.push_back(theme[ZynSeriesLine].GetColor());
        }
    }
    MakeLevelBrushes(fills, m_dblOpacity, FALSE);
    MakeLevelBrushes(lines, m_bOpaqueFrame ? m_dblOpacity : 1, TRUE);
    // After a drop in the level count a polygon may hold a level that is gone. It gets null here
    // until the next layout cuts the surface anew.
    for (CZynSurfacePolygon& polygon : m_arPolygons)
        AssignPolygonBrushes(polygon);
}

// Each colour stands for some levels, the lower ones darker and the higher ones lighter.
static CZynColor GetPaletteColor(const std::vector<CZynColor>& colors, int level, int levels)
{
    const int count = int(colors.size());
    // The extra level at the top can equal the number of colours, hence the min.
    if (count >= levels)
        return colors[std::min(level, count - 1)];
    // With 5 colours and 16 levels a group has 3 levels: 0 to 2 take the first colour, 9 to 11 the
    // fourth, and from 12 on the min holds the index at the last one.
    int group = levels / count;
    const int index = std::min(level / group, count - 1);
    if (index == count - 1)
        group = std::max(group, levels - group * index);
    CZynColor color = colors[index];
    const int place = level % group, middle = group / 2;
    if (place < middle)
        color.MakeDarker(0.1 * (middle - place));
    else if (place > middle)
        color.MakeLighter(0.1 * (group - place));
    return color;
}

void CZynChartSurfaceSeries::MakeLevelBrushes(const std::vector<CZynColor>& colors, double opacity, BOOL line)
{
    if (colors.empty())
        return;
    auto& brushes = line ? m_arLineBrushes : m_arFillBrushes;
    auto& sides = line ? m_arLineSideBrushes : m_arFillSideBrushes;
    const double last = std::max(m_nLevels - 1, 1);
    // Runs one past the last band, because GetDataPointLevel gives m_nLevels for the maximum
    // itself; GetLevelLabel subtracts that brush again. Brushes are appended, so the lists must be
    // empty before the call.
    for (int level = 0; level <= m_nLevels; ++level) {
        auto brush = std::make_unique<CZynBrush>();
        switch (m_nColorMode) {
        case ZYN_SURFACE_COLORS_SINGLE:
        case ZYN_SURFACE_COLORS_SERIES: {
            CZynColor color = colors[0];
            // Only the hue and saturation of the base colour survive. With 16 levels a fill's
            // lightness is 0.05 at level 0, 0.475 at level 8 and 0.9 at level 16, before the final
            // lightening; lines get half. A single level keeps the colour as it is.
            if (m_nLevels > 1) {
                double h, s, l;
                CZynGdiPainter::RGBToHSL(color.ToCOLORREF(), &h, &s, &l);
                l = (0.05 + 0.85 * level / m_nLevels) / (line ? 2 : 1);
                // The argument order changes here: lightness comes before saturation.
                color = CZynColor(CZynGdiPainter::HLSToRGB(h, l, s));
            }
            brush->SetColor(color, opacity);
            if (m_nLevels > 1)
                brush->MakeLighter(0.1);
            break;
        }
        case ZYN_SURFACE_COLORS_SPECTRUM: {
            // With 16 levels the hue falls from 15 / 15 = 1 at level 0 to 0 at level 15. Level 16
            // would give -1 / 15 and is held at 0.
            const double hue = std::clamp((m_nLevels - level - 1) / last, 0.0, 1.0);
            brush->SetColor(CZynColor(CZynGdiPainter::HLSToRGB(hue, line ? 0.4 : 0.5, 0.75)), opacity);
            break;
        }
        default: brush->SetColor(GetPaletteColor(colors, level, m_nLevels), opacity); break;
        }
        // Must be copied before the move below, which leaves brush null.
        sides.push_back(std::make_unique<CZynBrush>(*brush));
        sides.back()->MakeDarker(0.25);
        brushes.push_back(std::move(brush));
    }
}

// The polygon borrows its brushes. Each has an allocation of its own, so the pointers survive
// growth of the lists, but not their clearing.
void CZynChartSurfaceSeries::AssignPolygonBrushes(CZynSurfacePolygon& polygon)
{
    polygon.m_pFill = GetLevelFillBrush(polygon.m_nLevel);
    polygon.m_pLine = GetLevelLineBrush(polygon.m_nLevel);
    polygon.m_pFillSide = GetLevelFillSideBrush(polygon.m_nLevel);
    polygon.m_pLineSide = GetLevelLineSideBrush(polygon.m_nLevel);
}

const CZynChartSeriesFormat* CZynChartSurfaceSeries::GetColors(CZynChartSeriesBrushes& brushes, int index)
{
    const CZynChartSeriesFormat* format = CZynChartSeries::GetColors(brushes, index);
    if (!format || index < 0)
        return format;
    const CZynChartElementFormat& own = format->m_seriesFormat;
    const int level = GetDataPointLevel(index);
    const auto take = [&](int which, const CZynBrush& ownBrush, const CZynBrush* levelBrush) {
        // A colour set in a point's own format wins. The level's brush steps in where the point
        // uses the series' format or has left that brush empty.
        if (levelBrush && (format == &m_format || ownBrush.IsFullyEmpty()))
            brushes.brushes[which] = levelBrush;
    };
    take(ZynSeriesFill, own.m_brFill, GetLevelFillBrush(level));
    take(ZynSeriesLine, own.m_outlineFormat.m_brLine, GetLevelLineBrush(level));
    take(ZynSeriesSide, own.m_brAux[1], GetLevelFillSideBrush(level));
    return format;
}

// --- Legend: an entry for each level

void CZynChartSurfaceSeries::GetLevelLabel(int level, CString& text)
{
    const int levels = int(m_arFillBrushes.size()) - 1;
    if (levels < 1)
        return;
    double minimum, maximum;
    GetLevelRange(minimum, maximum);
    const double step = (maximum - minimum) / levels;
    // What is left of a 0 after adding up steps is no number to be shown.
    const auto clean = [step](double value) { return std::abs(value) < std::abs(step) * 1e-6 ? 0 : value; };
    // From 0 to 80 with 16 levels the step is 5, so level 3 runs from 15 to 20.
    const double low = clean(minimum + level * step), high = clean(minimum + (level + 1) * step);
    // The values are doubles, so a format that is not for real numbers is replaced by the default.
    const CString format = platform::IsNumberFormat(m_strLevelLabelFormat, platform::NumberFormat::Real)
                               ? m_strLevelLabelFormat
                               : CString(u"%.2G");
    text.Format(format, low);
    if (m_bRangeLabels) {
        CString end;
        end.Format(format, high);
        text += u" - " + end;
    }
}

void CZynChartSurfaceSeries::GetLegendLabel(int entry, CString& text)
{
    if (entry >= 0 && entry < int(m_arLegendLabels.size()))
        text = m_arLegendLabels[entry];
}

void CZynChartSurfaceSeries::ClearLegendEntries()
{
    // The three lists are parallel and must grow and shrink together, since the rectangle methods
    // check an entry against the key rectangles only.
    m_arLegendKeyRects.clear();
    m_arLegendLabelRects.clear();
    m_arLegendLabels.clear();
}

void CZynChartSurfaceSeries::AddLegendEntry(const CZynRect& key, const CZynRect& label, const CString& text)
{
    m_arLegendKeyRects.push_back(key);
    m_arLegendLabelRects.push_back(label);
    m_arLegendLabels.push_back(text);
}

void CZynChartSurfaceSeries::GetLegendEntryRects(int entry, CZynRect& key, CZynRect& label) const
{
    if (entry < 0 || entry >= int(m_arLegendKeyRects.size()))
        return;
    key = m_arLegendKeyRects[entry];
    label = m_arLegendLabelRects[entry];
}

void CZynChartSurfaceSeries::SetLegendEntryRects(int entry, const CZynRect& key, const CZynRect& label)
{
    if (entry < 0 || entry >= int(m_arLegendKeyRects.size()))
        return;
    m_arLegendKeyRects[entry] = key;
    m_arLegendLabelRects[entry] = label;
}

int CZynChartSurfaceSeries::GetLegendEntryCount()
{
    // With the colour scale the count is 0 until AddLegendEntry has been called; otherwise the
    // series is a single entry.
    const BOOL isScale =
        m_pChart && m_pChart->m_bLegendColorScale && m_pChart->m_nChartCategory == ZYN_CHART_SURFACE_3D;
    return isScale ? int(m_arLegendLabels.size()) : 1;
}

// --- Mouse

BOOL CZynChartSurfaceSeries::HitTestDataPoint(const CZynPoint& point, CZynChartHitInfo* hit)
{
    const CZynSurfaceChart3DImpl* renderer = m_pChart ? m_pChart->GetSurfaceRenderer() : nullptr;
    if (!m_bVisible || !renderer || !renderer->HasContent() || !m_pChart->GetDiagram3D())
        return FALSE;
    int found = -1;
    // Where triangles overlap on the screen, the one with the least m_dblMinDepth wins.
    for (int i = 0; i < int(m_arTriangles.size()); ++i) {
        const CZynSurfaceTriangle& triangle = m_arTriangles[i];
        if (!triangle.m_bInvalid && IsPointInPolygon(triangle.m_screen.data(), 3, point) &&
            (found < 0 || triangle.m_dblMinDepth < m_arTriangles[found].m_dblMinDepth))
            found = i;
    }
    if (found < 0)
        return FALSE;
    const CZynSurfaceTriangle& triangle = m_arTriangles[found];
    int index = triangle.m_nCellPoint;
    // With a radius of 0 a hit anywhere in the cell reports the cell's first point.
    if (m_dblHitRadius != 0) {
        const int cell = index;
        // Same order as m_screen, so that i picks the matching point. With rows of 5, cell point 7
        // has the corners 7, 13, 12 in the first half and 7, 8, 13 in the second.
        const int corners[] = {cell, triangle.m_bFirstOfCell ? cell + m_nRowSize + 1 : cell + 1,
                               triangle.m_bFirstOfCell ? cell + m_nRowSize : cell + m_nRowSize + 1};
        // Starting at the radius lets one comparison both limit and narrow the search. If no
        // corner is near enough, the test fails although the mouse is on the surface.
        double nearest = m_dblHitRadius;
        index = -1;
        for (int i = 0; i < 3; ++i) {
            const double distance = std::hypot(triangle.m_screen[i].x - point.x, triangle.m_screen[i].y - point.y);
            if (distance <= nearest) {
                nearest = distance;
                index = corners[i];
            }
        }
        if (index < 0)
            return FALSE;
    }
    if (hit) {
        hit->m_nHitKind = ZynChartHitDataPoint;
        hit->m_nIndex2 = index;
        // An index into m_arTriangles, which holds only until the surface is cut again.
        hit->m_nShapeIndex = found;
    }
    return TRUE;
}
