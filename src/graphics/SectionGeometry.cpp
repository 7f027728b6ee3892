/*
 * Works out the shape of one slice of a funnel, pyramid or cone, cut from a rectangle between a
 * top and a bottom distance. The constructors do the arithmetic and keep edges or corners;
 * GetOutline turns these into a polygon, end ellipses where the body has them, and a point on
 * either side. Contains then tests a point against that result. Each call builds a new outline, so
 * one already fetched doesn't follow later changes to the section.
 */
#include "graphics/SectionGeometry.h"

#include <algorithm>
#include <cfloat>
#include <cmath>

#include "graphics/GeometryMath.h"
#include "graphics/ZynMatrix.h"

// The polygon has straight ends, so the bulge of a round end is found only through its ellipse.
BOOL SectionOutline::Contains(const CZynPoint& point) const
{
    return body.PtInPolygon(point) || (!upper.IsNull() && upper.PtInEllipse(point)) ||
           (!lower.IsNull() && lower.PtInEllipse(point));
}

// --- Funnels

FunnelSection::FunnelSection(const CZynRect& rect, double depth, double neckHeight, double neckWidth, double top,
                             double bottom)
    : isRound(depth >= 1), neck(std::min(neckWidth, rect.Width()) / 2), bodyTop(rect.top), halfWidth(rect.Width() / 2)
{
    // The edges of a round body bend out of the rectangle: it gets that much smaller.
    const double leastBend = 0.35 * depth;
    const double height = rect.Height();
    // The bend grows with the distance from the top but keeps a minimum: depth 20 and height 100
    // give 7 at distance 0 and 10 at distance 100.
    const double upperBend = isRound ? std::max(depth / 2 * top / height, leastBend) : 0;
    const double lowerBend = isRound ? std::max(depth / 2 * bottom / height, leastBend) : 0;
    // Distances shrink with the body: height 100 and depth 20 give a ratio of 0.8, so a top of 50
    // lies 40 below bodyTop.
    const double bodyHeight = isRound ? height - depth : height, ratio = bodyHeight / height;
    if (isRound)
        bodyTop += depth / 2;
    // GetHalfWidth reads neckTop and bodyTop, so both must be final before the edges are made.
    neckTop = bodyTop + bodyHeight - std::min(neckHeight, height) * ratio;

    const double x = rect.CenterPoint().x, y1 = bodyTop + top * ratio, y2 = bodyTop + bottom * ratio;
    upper = {{x, y1}, GetHalfWidth(y1), upperBend};
    lower = {{x, y2}, GetHalfWidth(y2), lowerBend};
    hasShoulder = y1 < neckTop && y2 > neckTop;
}

// Testing for the neck first also avoids dividing by zero when the neck takes the whole height.
// Halfway down, a halfWidth of 50 and a neck of 10 give 30.
double FunnelSection::GetHalfWidth(double y) const
{
    if (y >= neckTop)
        return neck;
    return neck + (halfWidth - neck) * (neckTop - y) / (neckTop - bodyTop);
}

SectionOutline FunnelSection::GetOutline() const
{
    const double x = upper.center.x, y1 = upper.center.y, y2 = lower.center.y;
    SectionOutline outline;
    // The points run round the body from the upper left, so each shoulder must go in between the
    // ends of its own side.
    outline.body = {{x - upper.radiusX, y1}, {x + upper.radiusX, y1}};
    if (hasShoulder)
        outline.body.Add({x + neck, neckTop});
    outline.body.Append({{x + lower.radiusX, y2}, {x - lower.radiusX, y2}});
    if (hasShoulder)
        outline.body.Add({x - neck, neckTop});
    outline.upper = upper;
    outline.lower = lower;
    const double middle = (y1 + y2) / 2, half = GetHalfWidth(middle);
    outline.left = {x - half, middle};
    outline.right = {x + half, middle};
    return outline;
}

// --- Pyramids and cones

PyramidSection::PyramidSection(const CZynRect& rect, double wantedDepth, double skew, double top, double bottom,
                               BOOL solid, BOOL conical)
    : isConical(conical)
{
    const double width = rect.Width(), height = rect.Height(), x = rect.CenterPoint().x;
    depth = std::min({wantedDepth, height / 2 - 1, width / 2 - 1});
    isSolid = depth != 0 || solid;
    // This also catches a negative depth from a tiny rectangle; the value stays above zero for the
    // division by depth below.
    if (isSolid && depth <= 4)
        depth = 0.005;
    skew = std::clamp(skew, -width / 2, width / 2);

    const double base = depth >= 1 ? rect.bottom - depth : rect.bottom;
    const double upperY = top > 0 ? rect.top + top : rect.top, lowerY = bottom >= 0 ? rect.top + bottom : base;
    // The share of the full size reached at each end: 0 at the tip, 0.25 a quarter of the way
    // down.
    const double upperPart = 1 - (rect.bottom - upperY) / height, lowerPart = 1 - (rect.bottom - lowerY) / height;

    constexpr CZynPoint Corners[] = {{-0.5, 0}, {0, 0.5}, {0.5, 0}, {0, -0.5}};
    double angle = 0;
    // A skew of a quarter of the width gives asin(0.5), or 30 degrees. At half the width the
    // square would have made a quarter turn and look unturned, so the angle stays 0.
    if (isSolid && !conical && std::abs(skew - width / 2) > FLT_EPSILON)
        angle = NormalizeAngleDeg(std::asin(2 * skew / width) * 57.29577951308232);
    for (int i = 0; i < 8; ++i) {
        const double part = i < 4 ? lowerPart : upperPart, y = i < 4 ? lowerY : upperY;
        CZynMatrix matrix;
        matrix.SetRotate(angle);
        matrix.Multiply(CZynMatrix(width * part, 0, 0, depth * part, x, y - depth * part / 2), TRUE);
        corners[i] = Corners[i % 4];
        matrix.TransformPoint(corners[i]);
    }

    upper = {{x, upperY - depth * upperPart / 2}, width * upperPart / 2, depth * upperPart / 2};
    lower = {{x, lowerY - depth * lowerPart / 2}, width * lowerPart / 2, depth * lowerPart / 2};
    // Seen as circles, the outline touches both where the radius stands on it.
    const double distance = depth > 0 ? (lower.center.y - upper.center.y) * width / depth : 0;
    // For circles of radius 40 and 0 whose centres are 360 apart this is 0.11.
    sine = distance > 0 ? (lower.radiusX - upper.radiusX) / distance : 1;
}

static double Cross(const CZynPoint& a, const CZynPoint& b, const CZynPoint& c)
{
    return (b.x - a.x) * (c.y - a.y) - (b.y - a.y) * (c.x - a.x);
}

// The polygon around points.
static CZynPolygon GetHull(std::vector<CZynPoint> points)
{
    std::sort(points.begin(), points.end(),
              [](const CZynPoint& a, const CZynPoint& b) { return a.x != b.x ? a.x < b.x : a.y < b.y; });
    std::vector<CZynPoint> hull;
    for (int pass = 0; pass < 2; ++pass) {
        const size_t start = hull.size();
        for (const CZynPoint& point : points) {
            // Zero counts as no left turn, so points on a straight edge and repeated ones, such as
            // four corners meeting at the tip, are dropped.
            while (hull.size() >= start + 2 && Cross(hull[hull.size() - 2], hull.back(), point) <= 0)
                hull.pop_back();
            hull.push_back(point);
        }
        hull.pop_back(); // the other half begins with it
        std::reverse(points.begin(), points.end());
    }
    return CZynPointsArray(hull.data(), int(hull.size()));
}

SectionOutline PyramidSection::GetOutline() const
{
    SectionOutline outline;
    if (isSolid && isConical) {
        const double cosine = std::sqrt(std::max(0.0, 1 - sine * sine));
        const auto touch = [&](const CZynEllipse& ellipse, int direction) {
            return CZynPoint(ellipse.center.x + direction * ellipse.radiusX * cosine,
                             ellipse.center.y - ellipse.radiusY * sine);
        };
        outline.body = {touch(lower, -1), touch(lower, 1), touch(upper, 1), touch(upper, -1)};
        outline.upper = upper;
        outline.lower = lower;
        outline.left = (touch(lower, -1) + touch(upper, -1)) / 2;
        outline.right = (touch(lower, 1) + touch(upper, 1)) / 2;
        return outline;
    }
    outline.body = GetHull({corners.begin(), corners.end()});
    // After a turn any corner may be outermost, so it is searched for below; index 4 from there is
    // the matching corner above.
    const auto [lowerLeft, lowerRight] = std::minmax_element(
        corners.begin(), corners.begin() + 4, [](const CZynPoint& a, const CZynPoint& b) { return a.x < b.x; });
    outline.left = (*lowerLeft + lowerLeft[4]) / 2;
    outline.right = (*lowerRight + lowerRight[4]) / 2;
    return outline;
}
