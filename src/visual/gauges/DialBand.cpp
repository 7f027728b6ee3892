/*
 * Builds the outline of a band between two angles and paints it. At turns angles and radii into
 * points, and Draw joins the outer arc, the inner one and the edges between them into one
 * geometry, with whole rings treated apart.
 */
#include "visual/gauges/DialBand.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "core/ZynValueScope.h"

namespace
{

// The slack lets a turn that rounding left a hair short of 360 degrees still count as whole.
constexpr double WholeTurn = 360 - 1e-6;

}

CZynPoint DialBand::At(const CZynPoint& center, double radius, double angle)
{
    const double radians = angle * std::numbers::pi / 180;
    // Drawing coordinates grow downwards, hence the minus: 90 degrees at radius 10 round (50, 50)
    // is (50, 40).
    return {center.x + radius * std::cos(radians), center.y - radius * std::sin(radians)};
}

BOOL DialBand::IsRing() const
{
    return std::abs(finishAngle - startAngle) >= WholeTurn;
}

void DialBand::Draw(CZynGraphicsManager& manager, const CZynBrush& fill, const CZynBrush& outline,
                    double lineWidth) const
{
    if (IsEmpty())
        return;
    const double holeStart = std::max(inner, 0.0), holeFinish = std::max(innerFinish, 0.0);
    const BOOL isClockwise = finishAngle < startAngle;
    const BOOL isRing = IsRing();
    // A whole ring is drawn in two halves, which an arc can't be in one: its ends would be one point.
    const double finish = isRing ? startAngle + (isClockwise ? -180 : 180) : finishAngle;
    // The hole of a ring that grows or shrinks passes through the mean radius halfway round.
    const double middleInner = isRing ? (holeStart + holeFinish) / 2 : holeFinish;
    // Two arcs fit between the same ends. From 225 to -45 degrees the sweep is 270, so the longer
    // one is meant.
    const BOOL isLarge = !isRing && std::abs(finish - startAngle) > 180;

    CZynComplexGeometry shape(At(center, outer, startAngle), !isRing);
    auto arc = [&](double radius, double angle, double radii, BOOL clockwise) {
        shape.AddArc(At(center, radius, angle), {radii, radii}, clockwise, isLarge);
    };
    arc(outer, finish, outer, isClockwise);
    if (isRing)
        arc(outer, startAngle, outer, isClockwise);
    if (holeStart > 0 || holeFinish > 0) {
        shape.AddLine(At(center, isRing ? holeStart : holeFinish, isRing ? startAngle : finish));
        if (isRing) {
            arc(middleInner, finish, (holeStart + middleInner) / 2, !isClockwise);
            arc(holeStart, startAngle, (holeStart + middleInner) / 2, !isClockwise);
        } else {
            arc(holeStart, startAngle, (holeStart + holeFinish) / 2, !isClockwise);
        }
    } else if (!isRing) {
        shape.AddLine(center);
    }

    if (!fill.IsFullyEmpty()) {
        CZynValueScope whole(manager.m_rectBrushReference, Circle(center, outer).GetRect());
        manager.FillGeometry(shape, fill);
    }
    if (outline.IsFullyEmpty())
        return;
    // The geometry of a ring with a hole contains the line that joins both edges, which would show
    // as a seam. Circles have none.
    if (!isRing)
        return manager.DrawGeometry(shape, outline, lineWidth);
    manager.DrawEllipse(Circle(center, outer), outline, lineWidth);
    if (holeStart > 0)
        manager.DrawEllipse(Circle(center, holeStart), outline, lineWidth);
}
