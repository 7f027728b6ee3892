/*
 * Works out where each slice of a pie lies on the screen. OnCalcScreenPoints takes the area of the
 * axes, leaves room for labels and exploded slices, and turns the rest into two radii and a wall
 * height, from which CalcSlices stores seven screen points per slice. GetDistance and
 * OnDataLabelMouse read those points back, so they need a finished layout. A drag changes the
 * start angle and the tilt, which the next layout uses.
 */
#include "charts/series/ZynChartPieSeries.h"

#include <algorithm>
#include <cmath>

#include "charts/ZynChartDiagram3D.h"
#include "charts/ZynChartVisualObject.h"
#include "charts/renderers/ZynPieChartImpl.h"
#include "charts/series/ZynChartErrorBarsSeries.h"
#include "graphics/GeometryMath.h"

IMPLEMENT_DYNCREATE(CZynChartPieSeries, CZynChartPercentSeries)

static constexpr double Pi = 3.14159265358979323846;

CZynChartPieSeries::CZynChartPieSeries()
{
    CommonInit();
}

CZynChartPieSeries::CZynChartPieSeries(CZynChartVisualObject* chart, int category)
    : CZynChartPercentSeries(chart, category)
{
    CommonInit();
}

void CZynChartPieSeries::CommonInit()
{
    m_strDefaultName = u"Pie Series";
    m_bColorEachPoint = m_bLegendPerPoint = TRUE;
    m_nThemeColorKind = ZynGradientDiagonalDown;
    m_format.m_nLabelContent = ZYN_LABEL_CATEGORY;
    CZynChartDataLabelOptions& labels = m_format.m_dataLabelFormat.m_options;
    labels.m_nPosition = CZynChartDataLabelOptions::OutsideEnd;
    labels.m_nContent = ZYN_LABEL_CATEGORY | ZYN_LABEL_PERCENT;
    labels.m_dblDistance = 20; // percent of half the radius
    labels.m_nKeyGap = 0;
}

void CZynChartPieSeries::CopyFrom(const CZynChartSeries& source)
{
    CZynChartPercentSeries::CopyFrom(source);
    const auto* pie = DYNAMIC_DOWNCAST(CZynChartPieSeries, &source);
    if (!pie)
        return;
    m_dblExplodeOffset = pie->m_dblExplodeOffset;
    m_nStartAngle = pie->m_nStartAngle;
    m_dblAngle3D = pie->m_dblAngle3D;
    m_nHeightPercent = pie->m_nHeightPercent;
    m_bFitRect = pie->m_bFitRect;
}

double CZynChartPieSeries::GetDataPointExplodeOffset(int index)
{
    return IsAltDoughnut() ? 0 : GetDataPointValue(index, ZYN_CHART_VALUE_Y1).m_dblValue;
}

void CZynChartPieSeries::GetPieRect(CZynRect& rect, const CZynRect& cell, BOOL outsideLabels, double labelRoom)
{
    rect = cell;
    if (m_pChart && m_pChart->m_bThumbnail)
        return;
    CZynSize margin(cell.Width() / 20, cell.Height() / 20);
    // The margin comes off both sides: 30 of room and a label 90 wide ask for 120, but a cell 400
    // wide gives up no more than 100 a side and keeps 200.
    if (outsideLabels)
        margin = {labelRoom + m_sizeCached.cx, labelRoom + m_sizeCached.cy};
    // Half of the room stays with the pie: labels that are too wide for the rest have several lines.
    constexpr double Most = 0.25;
    rect.DeflateRect(std::min(margin.cx, cell.Width() * Most), std::min(margin.cy, cell.Height() * Most));
}

void CZynChartPieSeries::OnCalcScreenPoints(CZynGraphicsManager* manager, const CZynRect&)
{
    ResetCachedSize();
    const auto* renderer = DYNAMIC_DOWNCAST(CZynPieChartImpl, m_pChart && manager ? GetChartImpl() : nullptr);
    if (!renderer)
        return;
    const BOOL is3D = renderer->Is3D(), isThumbnail = m_pChart->m_bThumbnail;
    MeasureCaption(manager);
    const CZynRect cell = GetAxesRect();
    const LabelRoom labels = MeasureLabels(manager);
    const double ratio = (m_pChart->m_szScaleRatio.cx + m_pChart->m_szScaleRatio.cy) / 2;
    // The distance is a percentage of half the cell's shorter side, with the chart's scale divided
    // out: 20 at scale 1 in a cell of 400 by 300 is 30, plus the padding.
    const double reserve =
        labels.distance / (ratio > 0 ? ratio : 1) / 100 * std::min(cell.Width(), cell.Height()) / 2 + labels.padding;
    double exploded = GetExplodeOffset();
    // The slice pushed out furthest decides how much the pie shrinks, so that it still ends inside
    // the rectangle.
    for (int i : GetPieces(FALSE))
        exploded = std::max(exploded, GetExplodeOffset() + GetDataPointExplodeOffset(i));
    if (isThumbnail)
        exploded = 0;

    CZynRect rect;
    GetPieRect(rect, cell, labels.isOutside, reserve);
    rect.DeflateRect(exploded, exploded);
    const double width = std::max(rect.Width(), 0.0), height = std::max(rect.Height(), 0.0);
    CZynPoint center = rect.CenterPoint();
    if (IsAnimating() && GetAnimationStyle() == ZynAnimationGrow)
        center.y = rect.top + height * GetAnimationProgress() / 2;

    // Depth is the wall's share of the radius, 0.2 at 100 percent. A tilt of 90 degrees looks
    // straight down, so a flat pie uses Pi / 2.
    const double depth = m_nHeightPercent * 0.002, tilt = is3D ? m_dblAngle3D * Pi / 180 : Pi / 2;
    double radiusX, radiusY, wall;
    if (m_bFitRect) {
        radiusX = width / 2;
        radiusY = height / 2 - (is3D ? height * depth / 2 : 0);
        AdjustRingRadii(radiusX, radiusY);
        wall = is3D ? std::max(radiusY * depth, 5.0) : 0;
    } else {
        // Room is the height needed for a radius of 1: the wall and both vertical radii. At 45
        // degrees and depth 0.2 it is 0.141 + 1.414, so a height of 300 allows a radius of 193,
        // 136 vertically, and a wall of 27.
        const double room = (is3D ? std::cos(tilt) * depth : 0) + 2 * std::sin(tilt);
        radiusX = std::min(width / 2, room > 0 ? height / room : 0);
        radiusY = std::sin(tilt) * radiusX;
        AdjustRingRadii(radiusX, radiusY);
        wall = is3D ? depth * std::cos(tilt) * radiusX : 0;
        center.y -= wall / 2; // the wall hangs below
    }
    // GetDistance divides by the radii, so neither may be zero.
    CalcSlices(center, std::max(radiusX, 0.1), std::max(radiusY, 0.1), wall);
}

// Angles are radians clockwise from twelve o'clock, hence sine for x and minus cosine for y.
// Readers rely on the order of the points: 3 has the radii, 4 the slice's own centre, 5 the wall,
// 6 the centre that all slices share.
void CZynChartPieSeries::CalcSlices(const CZynPoint& center, double radiusX, double radiusY, double height)
{
    for (int i = 0; i < GetDataPointCount(); ++i)
        RemoveDataPointScreenPoints(i);
    const BOOL isSweeping =
        IsAnimating() && (GetAnimationStyle() == ZynAnimationFromLeft || GetAnimationStyle() == ZynAnimationFromRight);
    const double exploded = m_pChart->m_bThumbnail ? 0 : GetExplodeOffset();
    double start = m_nStartAngle * Pi / 180;
    for (int i : GetPieces(FALSE)) {
        double sweep = GetPiecePercent(i) / 100 * 2 * Pi;
        if (isSweeping)
            sweep *= GetAnimationProgress();
        // Even a slice of 0 percent ends beyond its start. The next one begins at this end, so
        // slices stay joined while an animation widens them.
        const double end = start + std::max(sweep, double(FLT_EPSILON)), middle = (start + end) / 2;
        const double offset = exploded + (m_pChart->m_bThumbnail ? 0 : GetDataPointExplodeOffset(i));
        const CZynPoint own(center.x + offset * std::sin(middle), center.y - offset * std::cos(middle));
        const auto rim = [&](double angle) {
            return CZynPoint(own.x + radiusX * std::sin(angle), own.y - radiusY * std::cos(angle));
        };
        const CZynPoint points[] = {rim(start), rim(end),         {start, end}, {radiusX, radiusY},
                                    own,        {height, height}, center};
        for (int which = 0; which < int(std::size(points)); ++which)
            SetDataPointScreenPoint(i, which, points[which]);
        start = end;
    }
}

// Measures, in radii, from the slice's centre to the nearest point of the rectangle. Raising the
// top by the wall lets a rectangle below meet the wall's lower edge: with a vertical radius of 50
// and a wall of 20, a top 60 below the centre gives 40 / 50 = 0.8.
double CZynChartPieSeries::GetDistance(int index, const CZynRect& rect)
{
    const CZynPoint radii = GetDataPointScreenPoint(index, 3), center = GetDataPointScreenPoint(index, 4);
    const double wall = GetDataPointScreenPoint(index, 5).y; // it hangs below
    const double x = std::clamp(center.x, rect.left, rect.right) - center.x;
    const double y = std::clamp(center.y, rect.top - wall, rect.bottom) - center.y;
    return std::hypot(x / radii.x, y / radii.y);
}

// --- Movement

// The pie opens like a fan; the renderer does the rest.
void CZynChartPieSeries::OnAnimationValueChanged(double)
{
    if (m_pChart)
        m_pChart->SetDirty(TRUE, TRUE);
}

BOOL CZynChartPieSeries::OnDataLabelMouse(CZynChartRotationRecord& drag)
{
    const std::vector<int> pieces = GetPieces(FALSE);
    if (pieces.empty())
        return FALSE;
    if (drag.mask & CZynChartRotationRecord::Turn) {
        const CZynPoint center = GetDataPointScreenPoint(pieces[0], 6);
        const auto getAngle = [&](const CZynPoint& point) {
            return std::atan2(point.y - center.y, point.x - center.x) * 180 / Pi;
        };
        // With y growing downwards atan2 runs clockwise, too. Going from 179 to -179 degrees
        // differs by -358, which becomes a turn of 2.
        double turn = NormalizeAngleDeg(getAngle(drag.current) - getAngle(drag.last));
        if (turn > 180)
            turn -= 360;
        // Small steps add up.
        m_turnRest += turn;
        // The start angle is in whole degrees: three moves of 0.4 make 1.2, of which 1 is applied
        // and 0.2 waits.
        const int whole = int(m_turnRest);
        m_turnRest -= whole;
        m_nStartAngle = int(NormalizeAngleDeg(m_nStartAngle + whole));
    }
    if ((drag.mask & CZynChartRotationRecord::Tilt) && !m_bFitRect)
        m_dblAngle3D = std::clamp(m_dblAngle3D + (drag.current.y - drag.last.y) * 0.2, 1.0, 90.0);
    return TRUE;
}
