// From values to points and back.

#include <cmath>

#include "charts/ZynChartDiagram3D.h"
#include "charts/ZynChartVisualObject.h"
#include "charts/axes/ZynChartAxis.h"

// Positive where the values grow upwards or to the right: start and end change places on a reversed axis.
double CZynChartAxis::GetAxisSize(BOOL in3D)
{
    // Screen y grows downwards, so a vertical axis subtracts its end from its start to get a
    // positive size for upward values.
    if (!IsChart3D())
        return IsVertical() ? lineStart.y - lineEnd.y : lineEnd.x - lineStart.x;
    if (!in3D)
        return sceneLength;
    // Here the scene coordinates keep their sign, unlike sceneLength above, which is the same for
    // whichever component the axis has.
    const int component = GetComponentIndex();
    if (component == ZYN_CHART_VALUE_Z)
        return sceneEnd.z - sceneStart.z;
    if (component != ZYN_CHART_VALUE_Y && component != ZYN_CHART_VALUE_X)
        return sceneLength;
    return IsVertical() ? sceneEnd.y - sceneStart.y : sceneEnd.x - sceneStart.x;
}

BOOL CZynChartAxis::IsChart3D() const
{
    return ownerChart && ownerChart->IsChart3D();
}

// The width of one category in axis values. Half of it is what the conversions add or take off to
// reach the middle between two tick marks.
double CZynChartAxis::GetBaseUnitSize()
{
    return dateValues ? majorUnit : 1;
}

double CZynChartAxis::GetUnitSize()
{
    if (majorUnit == 0)
        return 0;
    // Without a unit count the size is measured by placing two values one major unit apart and
    // dividing by that unit. A zero unit has already left above, so the division holds.
    if (shownUnitCount == 0)
        return std::abs(ValueToPoint(majorUnit) - ValueToPoint(0)) / majorUnit;
    const double length = std::abs(GetAxisSize(TRUE));
    if (shownUnitCount == 1)
        return length / majorUnit;
    // With dates a unit spans majorUnit base steps: a length of 600 with 12 units of 3 gives 50
    // per unit and about 16.7 per step.
    const double unit = length / shownUnitCount;
    return dateValues ? unit / majorUnit : unit;
}

// The ends may come in either order, so reversed axes need no case of their own.
static BOOL IsBetween(double value, double end1, double end2, double tolerance = 0)
{
    return value >= std::min(end1, end2) - tolerance && value <= std::max(end1, end2) + tolerance;
}

// Looks only at the coordinate along the axis; how far the point lies to its side doesn't matter.
// The slack of 0.01 absorbs rounding from earlier conversions.
BOOL CZynChartAxis::IsPointOnAxis(const CZynPoint& point) const
{
    return IsVertical() ? IsBetween(point.y, lineStart.y, lineEnd.y, 0.01)
                        : IsBetween(point.x, lineStart.x, lineEnd.x, 0.01);
}

// Takes a scene coordinate, not an axis value, and allows no slack at the ends. The cast is there
// because GetComponentIndex isn't const.
BOOL CZynChartAxis::IsValueInBox3D(double coordinate) const
{
    if (const_cast<CZynChartAxis*>(this)->GetComponentIndex() == ZYN_CHART_VALUE_Z)
        return IsBetween(coordinate, sceneStart.z, sceneEnd.z);
    return IsVertical() ? IsBetween(coordinate, sceneStart.y, sceneEnd.y)
                        : IsBetween(coordinate, sceneStart.x, sceneEnd.x);
}

// --- Values to points

double CZynChartAxis::ValueToPoint(double value, BOOL noCenter, BOOL raw)
{
    // A box has one scale for both sides.
    if (CZynChartAxis* shown = isSecondary && IsChart3D() ? GetOppositeAxis() : nullptr)
        return shown->ValueToPoint(value, noCenter, raw);
    if (HasScaleBreaks())
        return ValueToPointWithBreaks(value, noCenter);

    // Distances below count from lineStart in the direction of growing values, which on the screen
    // means a falling y.
    const double start = IsVertical() ? lineStart.y : lineStart.x;
    const auto alongLine = [&](double distance) { return IsVertical() ? start - distance : start + distance; };

    const BOOL isLog = IsLogScale();
    // Zero has no logarithm, so a logarithmic range that begins at 0 is taken to begin at 1. The
    // other conversions here do the same and must stay in step.
    double low = isLog && shownMin == 0 ? 1 : shownMin, high = shownMax;
    if (!noCenter && IsDisplayDataBetweenTickMarks())
        value += GetBaseUnitSize() / 2;
    // With fixed intervals the position depends on the width per point and not on the end of the
    // range: width 40, 2 points per interval and scale 1 put value 3 at 60 when the range begins
    // at 0. It therefore comes before the test for an empty range.
    if (intervalMode && !intervalLinear)
        return alongLine((value - low) * intervalWidth * GetScaleAlong() / pointsPerInterval);
    if (high == low)
        return start;
    // raw tells that the value still needs its logarithm; otherwise it is one already and only the
    // range is converted. In a range of 10 to 1000, a raw 100 lands in the middle. A raw value of
    // zero or less stays on the linear formula.
    if (isLog && (value > 0 || !raw)) {
        if (raw)
            value = GetLogValue(value, TRUE);
        low = GetLogValue(low, TRUE);
        high = GetLogValue(high, TRUE);
        if (high == low)
            return start;
    }

    // In a range of 0 to 200 on a size of 400, value 50 gives 100. On a reversed flat axis the
    // size is negative, and that alone turns the direction.
    const double distance = (value - low) * GetAxisSize(TRUE) / (high - low);
    if (!IsChart3D())
        return alongLine(distance);
    // The scene's corners don't change places on a reversed axis, so there the distance is taken
    // back from sceneEnd.
    const CZynPoint& base = isReversed ? sceneEnd : sceneStart;
    const double origin = GetComponentIndex() == ZYN_CHART_VALUE_Z ? base.z : IsVertical() ? base.y : base.x;
    return isReversed ? origin - distance : origin + distance;
}

// Gives a screen point in both cases: a 3D chart places the coordinate in the scene and projects
// it, a flat one takes the other coordinate from lineStart. Without a chart or diagram the point
// is a default one.
CZynPoint CZynChartAxis::PointFromValue(double value, BOOL noCenter, BOOL onWall, BOOL raw)
{
    if (!ownerChart)
        return {};
    const double coordinate = ValueToPoint(value, noCenter, raw);
    if (IsChart3D()) {
        const CZynChartDiagram3D* diagram = ownerChart->GetDiagram3D();
        return diagram ? diagram->ProjectPoint(GetPoint3D(coordinate, onWall)) : CZynPoint();
    }
    return IsVertical() ? CZynPoint(lineStart.x, coordinate) : CZynPoint(coordinate, lineStart.y);
}

// Places the lower limit plus the span and measures from lineStart, without the half unit. In a
// range of 100 to 300 on 400 pixels, a span of 50 becomes value 150 and so 100 pixels. The sign of
// the span is dropped.
double CZynChartAxis::ValueSpanToSize(double span)
{
    const double low = IsLogScale() && shownMin == 0 ? 1 : shownMin;
    if (shownMax - low <= 0)
        return 0;
    const CZynPoint point = PointFromValue(std::abs(span) + low, TRUE);
    return IsVertical() ? lineStart.y - point.y : point.x - lineStart.x;
}

// Works like ValueToPoint, but the caller chooses length and centring. The given start counts only
// when the range is empty; otherwise the origin comes from the scene.
double CZynChartAxis::ValueToScene(double value, const CZynPoint& start, double length, BOOL center, int component,
                                   BOOL raw)
{
    double low = IsLogScale() && shownMin == 0 ? 1 : shownMin, high = shownMax;
    if (high == low)
        return IsVertical() ? start.y : start.x;
    if (center)
        value += GetBaseUnitSize() / 2;
    if (IsLogScale() && raw && value > 0) {
        value = GetLogValue(value, TRUE);
        low = GetLogValue(low, TRUE);
        high = GetLogValue(high, TRUE);
    }
    // For components other than X, Y and Z the origin stays 0, so the result is a distance rather
    // than a place.
    double origin = 0;
    if (component == ZYN_CHART_VALUE_Z)
        origin = sceneStart.z;
    else if (component == ZYN_CHART_VALUE_Y || component == ZYN_CHART_VALUE_X)
        origin = IsVertical() ? sceneStart.y : sceneStart.x;
    return high == low ? origin : origin + (value - low) * length / (high - low);
}

// --- Points to values

// From where the values begin, in the direction in which they grow.
static double GetDistance(const CZynChartAxis& axis, const CZynPoint& point)
{
    const double distance = axis.IsVertical() ? axis.lineStart.y - point.y : point.x - axis.lineStart.x;
    // A reversed axis has its lineStart at the other side, so the plain difference would be
    // negative for points on the axis.
    return axis.isReversed ? -distance : distance;
}

// The inverse of ValueToPoint, with optional rounding to units. An empty range or an axis without
// length gives 0.
double CZynChartAxis::PointToValue(const CZynPoint& point, int rounding)
{
    if (HasScaleBreaks())
        return PointToValueWithBreaks(point, rounding);

    const BOOL isLog = IsLogScale();
    double low = isLog && shownMin == 0 ? 1 : shownMin, high = shownMax, unit = majorUnit;
    double step = majorUnitMultiple != 0 ? majorUnitMultiple : majorUnit;
    if (isLog) {
        low = GetLogValue(low, TRUE);
        high = GetLogValue(high, TRUE);
        unit = GetLogValue(unit, TRUE);
        step = GetLogValue(step, TRUE);
    }
    const double size = std::abs(GetAxisSize());
    if (high == low || size == 0)
        return 0;

    // Takes off the half unit that ValueToPoint adds for centred data.
    const double center = IsDisplayDataBetweenTickMarks() ? GetBaseUnitSize() / 2 : 0;
    double offset = GetDistance(*this, point);
    if (intervalMode && !intervalLinear) {
        offset = offset * pointsPerInterval / (intervalWidth * GetScaleAlong()) - center;
    } else {
        // Rounding counts from the lower limit, not from zero. With a limit of 5, unit and step of
        // 10 and an offset of 27, down gives 25, nearest and up give 35. Up from exactly 20 moves
        // on to 30.
        offset = offset * (high - low) / size - center;
        if (rounding == RoundDown && unit != 0)
            offset = unit * std::trunc(offset / unit);
        else if (rounding == RoundNearest && step != 0)
            offset = step * std::trunc(offset / step + 0.5);
        else if (rounding == RoundUp && unit != 0)
            offset = unit * (std::trunc(offset / unit) + 1);
    }
    return isLog ? GetLogValue(offset + low, FALSE) : offset + low;
}

double CZynChartAxis::PointToValueInScrollRange(const CZynPoint& point, int rounding)
{
    // This lowest double marks an axis without a scroll range; otherwise the axis length stands
    // for the whole scroll range, not just the shown part.
    if (scrollMin == -DBL_MAX)
        return PointToValue(point, rounding);
    const double range = scrollMax - scrollMin, size = std::abs(GetAxisSize());
    if (range == 0 || size == 0)
        return 0;
    // Indexes are whole, so the caller's rounding is overruled.
    if (IsIndexedMode())
        rounding = RoundDown;
    const double center = IsDisplayDataBetweenTickMarks() ? GetBaseUnitSize() / 2 : 0;
    const double offset = GetDistance(*this, point) * range / size - center;
    if (rounding == RoundNone || majorUnit == 0)
        return scrollMin + offset;
    return scrollMin + majorUnit * (std::trunc(offset / majorUnit) + (rounding == RoundDown ? 0 : 1));
}
