/*
 * Places points round the centre of a pair of polar axes: Y becomes a distance through the radius
 * axis, and X is the angle in degrees, or the point's index decides it where X is empty.
 * OnCalcScreenPoints lets the line series place the points first and then, in the style Sectors,
 * adds a radius and two corners to each. Without both polar axes there are no sectors, and values
 * give a default point.
 */
#include "charts/series/ZynChartPolarSeries.h"

#include <cmath>
#include <numbers>

#include "charts/ZynChartVisualObject.h"
#include "charts/axes/ZynChartAxisPolarX.h"
#include "charts/axes/ZynChartAxisPolarY.h"
#include "graphics/GeometryMath.h"

IMPLEMENT_DYNCREATE(CZynChartPolarSeries, CZynChartLineSeries)

CZynChartPolarSeries::CZynChartPolarSeries()
{
    CommonInit();
}

CZynChartPolarSeries::CZynChartPolarSeries(CZynChartVisualObject* chart)
    : CZynChartLineSeries(chart, ZYN_CHART_LINE, ZYN_CHART_TYPE_DEFAULT)
{
    m_chartCategory = ZYN_CHART_POLAR;
    CommonInit();
}

void CZynChartPolarSeries::CommonInit()
{
    m_chartType = ZYN_CHART_TYPE_SIMPLE;
    m_bClosedShape = TRUE;
}

void CZynChartPolarSeries::CopyFrom(const CZynChartSeries& source)
{
    CZynChartLineSeries::CopyFrom(source);
    const auto* polar = DYNAMIC_DOWNCAST(CZynChartPolarSeries, &source);
    if (!polar)
        return;
    m_nPointStep = polar->m_nPointStep;
    m_bClipToCircle = polar->m_bClipToCircle;
    m_nPolarStyle = polar->m_nPolarStyle;
}

void CZynChartPolarSeries::BindDefaultAxes(BOOL)
{
    if (m_pChart)
        SetRelatedAxes(m_pChart->GetChartAxis(ZynAxisPolarX), m_pChart->GetChartAxis(ZynAxisPolarY));
}

// Each point has places of its own, so each is an object.
int CZynChartPolarSeries::AddDataPoints(const std::vector<double>& y, const std::vector<double>* x,
                                        const std::vector<double>* y1, BOOL recalc)
{
    return AddDataPointObjects(y, x, y1, recalc);
}

// --- Places on the screen

static double ToRadians(double degrees)
{
    return degrees * std::numbers::pi / 180;
}

// Works from the values passed in, not from the stored point, so that GetErrorBarsAnchorPoint can
// ask for a place where no data point lies. The index matters only when X is empty.
CZynPoint CZynChartPolarSeries::GetScreenPointForValues(const CZynChartValueArray& values, int index)
{
    const auto* angles = DYNAMIC_DOWNCAST(CZynChartAxisPolarX, m_pXAxis);
    auto* radii = DYNAMIC_DOWNCAST(CZynChartAxisPolarY, m_pYAxis);
    if (!angles || !radii)
        return {};
    CZynPoint center;
    angles->GetPolarCenter(center);
    const double radius = radii->GetRadius(GetValueAt(values, ZYN_CHART_VALUE_Y).m_dblValue);
    const CZynChartValue x = GetValueAt(values, ZYN_CHART_VALUE_X);
    const double angle = x.IsEmpty() ? angles->GetAngleOfIndex(index) : x.m_dblValue;
    return angles->CalcPointOnCircle(center, radius, radius, ToRadians(angle));
}

void CZynChartPolarSeries::OnCalcScreenPoints(CZynGraphicsManager* manager, const CZynRect& area)
{
    // This has to come first: the loop below skips points that have no place yet.
    CZynChartLineSeries::OnCalcScreenPoints(manager, area);
    const auto* angles = DYNAMIC_DOWNCAST(CZynChartAxisPolarX, m_pXAxis);
    auto* radii = DYNAMIC_DOWNCAST(CZynChartAxisPolarY, m_pYAxis);
    if (m_nPolarStyle != Sectors || !angles || !radii)
        return;
    CZynPoint center;
    angles->GetPolarCenter(center);
    for (int i = 0; i < GetDataPointCount(); ++i) {
        if (IsDataPointScreenPointsEmpty(i))
            continue;
        // Screen values instead of the stored ones let a sector follow a running animation
        // together with its point.
        const CZynChartValue x = GetDataPointScreenValue(i, ZYN_CHART_VALUE_X);
        const double angle = ToRadians(x.IsEmpty() ? angles->GetAngleOfIndex(i) : x.m_dblValue);
        // The sector is centred on its point's angle, and the sign of Y1 doesn't matter: an X of
        // 90 with a Y1 of 30 or -30 reaches from 75 to 105 degrees.
        const double width = ToRadians(std::abs(GetDataPointScreenValue(i, ZYN_CHART_VALUE_Y1).m_dblValue));
        const double half = NormalizeAngleRad(width) / 2;
        const double radius = radii->GetRadius(GetDataPointScreenValue(i, ZYN_CHART_VALUE_Y).m_dblValue);
        SetDataPointScreenPoint(i, SectorRadius, {radius, radius});
        SetDataPointScreenPoint(i, SectorStart, angles->CalcPointOnCircle(center, radius, radius, angle - half));
        SetDataPointScreenPoint(i, SectorEnd, angles->CalcPointOnCircle(center, radius, radius, angle + half));
    }
}

CZynPoint CZynChartPolarSeries::GetErrorBarsAnchorPoint(int index)
{
    // Where empty values are ignored, a missing centre falls back on the place the point already
    // has. Otherwise the place is computed, with Y before X in the array because GetValueAt finds
    // them by index.
    const CZynChartValue center = GetErrorBarsCenterScreenValue(index, ZYN_CHART_VALUE_Y);
    if (center.IsEmpty() && m_bIgnoreEmptyValues)
        return GetDataPointScreenPoint(index);
    return GetScreenPointForValues({center, GetErrorBarsCenterScreenValue(index, ZYN_CHART_VALUE_X)}, index);
}

// --- Animation and mouse

int CZynChartPolarSeries::GetDefaultAnimatedValueIndex(int)
{
    // Points with angles of their own move round the centre; those spread by index have only their
    // distance to animate.
    return HasXValues() ? ZYN_CHART_VALUE_X : ZYN_CHART_VALUE_Y;
}

BOOL CZynChartPolarSeries::HitTest(const CZynPoint& point, CZynChartHitInfo* hit, DWORD mask)
{
    // Sectors take the series bit out of the mask before the line series tests; the other bits
    // pass unchanged.
    return CZynChartLineSeries::HitTest(point, hit, m_nPolarStyle == Sectors ? mask & ~ZynChartHitSeries : mask);
}
