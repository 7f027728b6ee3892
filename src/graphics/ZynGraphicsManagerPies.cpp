// Pies, rings and tori.

#include <algorithm>
#include <cmath>
#include <numbers>

#include "graphics/GeometryMath.h"
#include "graphics/ZynGraphicsManager.h"

namespace
{

constexpr double Degree = std::numbers::pi / 180;

CZynPoint PointAt(const CZynPoint& center, double rx, double ry, double angle)
{
    // Angles are in degrees and grow counter-clockwise on the screen. As y grows downwards the
    // sine is subtracted: around (100, 100) with radii of 50, 90 degrees gives (100, 50).
    return {center.x + rx * std::cos(angle * Degree), center.y - ry * std::sin(angle * Degree)};
}

// A part of a ring between two angles; without a hole a slice that reaches the centre.
void MakeSector(CZynComplexGeometry& path, const CZynEllipse& outer, double innerX, double innerY, double start,
                double finish)
{
    // From 0 to 270 the arc must take the long way round, which its end points alone can't tell.
    const BOOL isLarge = std::abs(finish - start) >= 180;
    const BOOL isClockwise = start > finish;
    // With no hole the inner radii are 0, so the path starts at the centre itself and needs
    // nothing after the outer arc.
    const bool hasHole = innerX != 0 && innerY != 0;
    path.SetStart(PointAt(outer.center, innerX, innerY, start));
    path.AddLine(PointAt(outer.center, outer.radiusX, outer.radiusY, start));
    path.AddArc(PointAt(outer.center, outer.radiusX, outer.radiusY, finish), {outer.radiusX, outer.radiusY},
                isClockwise, isLarge);
    if (hasHole) {
        path.AddLine(PointAt(outer.center, innerX, innerY, finish));
        // This arc runs back from finish to start, so its direction is the reverse of the outer
        // one's.
        path.AddArc(PointAt(outer.center, innerX, innerY, start), {innerX, innerY}, !isClockwise, isLarge);
    }
}

bool IsFullRing(double start, double finish)
{
    return AreAnglesEqual(start, finish, TRUE, 0.1) != FALSE;
}

CZynPoint Exploded(const CZynPoint& center, double offset, double start, double finish)
{
    // The slice moves along the middle of its angles, by the same distance whatever the ellipse's
    // proportions: from 0 to 90 with an offset of 10 it goes about 7.07 right and 7.07 up.
    return offset == 0 ? center : PointAt(center, offset, offset, (start + finish) / 2);
}

bool HasImage(const CZynBrush& brush)
{
    return brush.GetImage() && !brush.GetImage()->IsEmpty();
}

// An ellipse with a hole, filled as one.
struct Ring {
    Ring(const CZynEllipse& outer, double innerX, double innerY)
        : outside(outer), inside(CZynEllipse(outer.center, innerX, innerY))
    {
        // With winding off, the area that lies inside both ellipses counts as outside, which makes
        // the hole.
        group.SetWinding(FALSE);
        // The group is given the addresses of its neighbours in the struct. They are declared
        // before it, so they are built first and destroyed last.
        group.AddGeometry(&outside);
        group.AddGeometry(&inside);
    }
    CZynEllipseGeometry outside, inside;
    CZynGeometryGroup group;
};

}

// The hole is a fraction of the radii: 0.5 in an ellipse of 100 by 60 leaves a hole of 50 by 30. A
// full ring is drawn from ellipses and ignores the offset; a slice is built as a path around its
// moved centre.
void CZynGraphicsManager::DrawDoughnut(const CZynEllipse& ellipse, double hole, double start, double finish,
                                       const CZynBrush& fill, const CZynBrush& line, double offset, double lineWidth,
                                       const CZynStrokeStyle* style)
{
    if (ellipse.radiusX < 1 || ellipse.radiusY < 1)
        return;
    const double innerX = ellipse.radiusX * hole;
    const double innerY = ellipse.radiusY * hole;
    // While the shadow is on, a bevelled fill goes through the plain FillGeometry instead.
    const bool isBevel = fill.GetGradientType() == ZynGradientBevel && !m_isShadowOn;
    constexpr double Bevel = 0.04;

    if (IsFullRing(start, finish)) {
        if (innerX != 0 && innerY != 0) {
            const Ring ring(ellipse, innerX, innerY);
            if (isBevel) {
                // The raised face is 4% smaller outside, 96 for a radius of 100, while the hole
                // keeps its size, so the bevel runs along the outer edge only.
                const Ring face({ellipse.center, ellipse.radiusX * (1 - Bevel), ellipse.radiusY * (1 - Bevel)}, innerX,
                                innerY);
                FillGeometryBevel(fill, ring.group, face.group);
            } else {
                FillGeometry(ring.group, fill);
            }
            DrawEllipse({ellipse.center, innerX, innerY}, line, lineWidth, style);
        } else {
            FillEllipse(ellipse, fill);
        }
        DrawEllipse(ellipse, line, lineWidth, style);
        return;
    }
    if (std::abs(finish - start) < 0.1)
        return;

    CZynEllipse moved = ellipse;
    // Only the copy moves. The original ellipse is still needed for the gradient's rectangle.
    moved.center = Exploded(ellipse.center, offset, start, finish);
    CZynComplexGeometry path;
    MakeSector(path, moved, innerX, innerY, start, finish);
    // All slices share the gradient of the whole pie.
    if (!HasImage(fill))
        m_rectBrushReference = ellipse.GetRect();
    if (isBevel) {
        // The inset is taken from the smaller radius and used for both, so radii of 100 and 50
        // each lose 2.
        const double inset = Bevel * std::min(ellipse.radiusX, ellipse.radiusY);
        CZynComplexGeometry face;
        MakeSector(face, {moved.center, moved.radiusX - inset, moved.radiusY - inset}, innerX, innerY, start, finish);
        FillGeometryBevel(fill, path, face);
    } else {
        FillGeometry(path, fill);
    }
    DrawGeometry(path, line, lineWidth, style);
    // The rectangle is a member that outlives this call. It has to be emptied after the outline,
    // or later brushes would still refer to this pie.
    m_rectBrushReference.SetRectEmpty();
}

namespace
{

// The part of a wall that stands between two angles, from the edge at the top down by the depth.
void MakeWall(CZynComplexGeometry& path, const CZynPoint& center, double rx, double ry, double from, double to,
              double depth)
{
    const CZynPoint down(0, depth);
    const CZynPoint first = PointAt(center, rx, ry, from);
    const CZynPoint last = PointAt(center, rx, ry, to);
    // The angles must rise from `from` to `to`, as the upper arc is always drawn counter-clockwise
    // and the lower one back clockwise.
    const BOOL isLarge = to - from >= 180;
    path.SetStart(first);
    path.AddArc(last, {rx, ry}, FALSE, isLarge);
    path.AddLine(last + down);
    path.AddArc(first + down, {rx, ry}, TRUE, isLarge);
}

// Degrees, with from below to. The values may pass 360, as they stay on the scale of the sector
// they were cut from.
struct Span {
    double from, to;
};

// What a sector (from < to) has of a half of the circle that begins at `half`; there can be two pieces.
std::vector<Span> PartsInHalf(double from, double to, double half)
{
    std::vector<Span> parts;
    // The half is tried one turn back, as it is and one turn on, since a sector may pass 360. From
    // 170 to 370 with a half at 0 gives 170 to 180 and 360 to 370. Slivers up to 0.01 degrees, as
    // where a sector just touches the half, are dropped.
    for (double turn = half - 360; turn <= half + 360; turn += 360) {
        const Span part{std::max(from, turn), std::min(to, turn + 180)};
        if (part.to - part.from > 0.01)
            parts.push_back(part);
    }
    return parts;
}

}

// Paints from back to front, each step covering what lies behind it: the cut faces, the far side
// of the inner wall, the near cuts again, the near side of the outer wall and last the top. The
// bits in `parts` choose among them, so a caller can draw one ring in several calls.
void CZynGraphicsManager::Draw3DDoughnut(const CZynEllipse& ellipse, double hole, double height, double start,
                                         double finish, const CZynBrush& fill, const CZynBrush& side,
                                         const CZynBrush& line, double offset, int parts, double lineWidth,
                                         const CZynStrokeStyle* style)
{
    if (ellipse.radiusX < 1 || ellipse.radiusY < 1)
        return;
    const double depth = height + 0.5;
    // A height up to 1.5 gives a depth of 2 at most and is drawn flat. The negated test sends a
    // NaN height the same way.
    if (!(depth > 2))
        return DrawDoughnut(ellipse, hole, start, finish, fill, line, offset, lineWidth, style);

    const bool isFull = IsFullRing(start, finish);
    if (!isFull && std::abs(finish - start) < 0.1)
        return;
    CZynBrush wall(side);
    // With a bevelled fill the walls get a gradient made from the side's colour, but with the
    // opacity of the fill.
    if (fill.GetGradientType() == ZynGradientBevel) {
        CZynColor light, dark;
        GetBevelColors(side.GetColor(), light, dark);
        wall.SetColors(dark, light, ZynGradientDiagonalDown, fill.GetOpacity());
    }
    CZynEllipse top = ellipse;
    if (!isFull)
        top.center = Exploded(ellipse.center, offset, start, finish);
    const double innerX = top.radiusX * hole;
    const double innerY = top.radiusY * hole;
    const CZynPoint down(0, depth);

    // Counter-clockwise from a to b.
    const double a = isFull ? 0 : NormalizeAngleDeg(std::min(start, finish));
    // The end isn't wrapped, so b stays above a: from 330 to 420 keeps b at 420, and PartsInHalf
    // finds the piece beyond 360 on its next turn.
    const double b = isFull ? 360 : a + std::abs(finish - start);
    const bool isReversed = start > finish;

    // The faces where the ring was cut. One that is seen from its edge isn't drawn.
    auto outerPoint = [&](double angle) { return PointAt(top.center, top.radiusX, top.radiusY, angle); };
    auto drawCut = [&](double angle) {
        const CZynPoint outer = outerPoint(angle);
        const CZynPoint inner = PointAt(top.center, innerX, innerY, angle);
        if (std::abs(outer.x - top.center.x) > 2)
            DrawPolygonEx({inner, outer, outer + down, inner + down}, wall, line, lineWidth, style);
    };
    struct Cut {
        double angle;
        bool isWanted;
    };
    std::vector<Cut> cuts;
    if (!isFull) {
        cuts = {{start, (parts & CutFaceStart) != 0}, {finish, (parts & CutFaceFinish) != 0}};
        // The cut that lies higher on the screen is further away and must be painted first. Each
        // keeps its own flag, so the swap can't mix up the start and finish bits.
        if (outerPoint(finish).y <= outerPoint(start).y)
            std::swap(cuts[0], cuts[1]);
        for (const Cut& cut : cuts) {
            if (cut.isWanted)
                drawCut(cut.angle);
        }
    }

    auto drawWall = [&](double rx, double ry, const Span& part) {
        CZynComplexGeometry path;
        MakeWall(path, top.center, rx, ry, part.from, part.to, depth);
        FillGeometry(path, wall);
        DrawGeometry(path, line, lineWidth, style);
    };
    // Through the hole the far side of its wall is seen.
    if ((parts & InnerWall) && innerX != 0 && innerY != 0) {
        // The half from 0 to 180 is the far one. Its pieces share one gradient rectangle, which
        // spans the whole hole and reaches down to the wall's lowest points at the left and right.
        const std::vector<Span> seen = PartsInHalf(a, b, 0);
        if (!HasImage(wall) && !seen.empty())
            m_rectBrushReference =
                CZynRect(top.center.x - innerX, top.center.x + innerX, top.center.y - innerY, top.center.y + depth);
        for (const Span& part : seen)
            drawWall(innerX, innerY, part);
        m_rectBrushReference.SetRectEmpty();
        // Cuts at or below the centre stand in front of the wall just painted, so they are painted
        // once more. A full ring has no cuts and skips this.
        for (const Cut& cut : cuts) {
            if (cut.isWanted && outerPoint(cut.angle).y >= top.center.y)
                drawCut(cut.angle);
        }
    }
    // Of the outer wall the near side is seen. The piece at the finish has its own bit, unless there is only one.
    const std::vector<Span> front = PartsInHalf(a, b, 180);
    for (size_t i = 0; i < front.size(); ++i) {
        // Comparing doubles exactly works here because PartsInHalf passes a and b through
        // unchanged. From 200 to 550 there are two pieces: 200 to 360 touches the start, 540 to
        // 550 the finish. In a reversed slice b is the start.
        const bool touchesStart = isReversed ? front[i].to == b : front[i].from == a;
        const bool touchesFinish = isReversed ? front[i].from == a : front[i].to == b;
        const int part = touchesFinish && !touchesStart ? OuterWallFinish : OuterWallStart;
        if (parts & part)
            drawWall(top.radiusX, top.radiusY, front[i]);
    }

    // This takes the original ellipse, not `top`: DrawDoughnut applies the offset itself, and the
    // slice would otherwise move twice.
    if (parts & TopFace)
        DrawDoughnut(ellipse, hole, start, finish, fill, line, offset, lineWidth, style);
}

// --- Tori

namespace
{

// A ring with a round body, seen from above at a slant.
struct Torus {
    // Fits the tube into the ellipse, flattening it to at most three quarters of its width. Radii
    // of 100 by 100 with a thickness of 30 give ry 75 and tube 30, then an outer edge of 99.69 by
    // 67.5 and an inner one of 60.31 by 37.5. The centre plays no part in these sizes.
    Torus(const CZynEllipse& ellipse, double thickness) : center(ellipse.center)
    {
        const double rx = ellipse.radiusX;
        const double ry = std::min(ellipse.radiusY, rx * 0.75);
        tube = std::min({thickness, rx * 0.5, ry * 0.75});
        const double across = tube * rx / ry;
        const double middleY = (ry + tube) / 2;
        const double middleX = rx - (rx - across) / 3;
        const double half = tube * middleY / middleX;
        outerX = middleX + half;
        outerY = middleY + tube / 2;
        innerX = middleX - half;
        innerY = middleY - tube / 2;
    }

    // The tube's cross-section at an angle in radians, as it is seen.
    struct Section {
        CZynPoint center;
        double rx, ry;
        CZynPoint outer, inner; // its outermost and innermost points
    };
    Section At(double angle) const
    {
        const double s = std::sin(angle);
        const double c = std::cos(angle);
        // The far side looks thinner than the near one: a tube of 30 gives 25 at 90 degrees and 35
        // at 270.
        const double height = tube - tube * s / 6;
        // The width shrinks to nothing at 90 and 270 degrees, where the section is seen from its
        // edge.
        const double width = height * std::abs(c);
        const double half = (height - height * std::abs(s) / 4) / 2;
        const CZynPoint middle(center.x + c * innerX + c * height / 2, center.y - s * (outerY + innerY) / 2);
        // Points away from the torus's centre, so adding it gives the outermost point and
        // subtracting it the innermost.
        const CZynPoint reach(c * width / 2, -s * half);
        return {middle, width / 2, half, middle + reach, middle - reach};
    }

    CZynPoint center;
    double tube, outerX, outerY, innerX, innerY;
};

void MakeSlice(CZynComplexGeometry& path, const Torus& torus, double from, double to)
{
    // In radians, nearly 3 degrees. The curve is made of straight lines, out along the outer edge
    // and back along the inner one; a quarter turn takes 32 steps.
    constexpr double Step = 0.05;
    const int steps = std::max(1, int(std::ceil((to - from) / Step)));
    auto angleOf = [&](int i) { return from + (to - from) * i / steps; };
    path.SetStart(torus.At(from).outer);
    for (int i = 1; i <= steps; ++i)
        path.AddLine(torus.At(angleOf(i)).outer);
    for (int i = steps; i >= 0; --i)
        path.AddLine(torus.At(angleOf(i)).inner);
}

}

// An image fills the body in one piece; other fills are built up from thin shaded slices. The ends
// of an open tube come last, over the body.
void CZynGraphicsManager::DrawTorus(const CZynEllipse& ellipse, double thickness, double start, double finish,
                                    const CZynBrush& fill, const CZynBrush& second, const CZynBrush& line,
                                    double offset, int parts)
{
    if (ellipse.radiusX < 1 || ellipse.radiusY < 1)
        return;
    if (!(thickness > 2))
        return DrawDoughnut(ellipse, 0.5, start, finish, fill, line, offset);
    const bool isFull = IsFullRing(start, finish);
    if (!isFull && std::abs(finish - start) < 0.1)
        return;

    Torus torus(ellipse, thickness);
    // The centre can be moved after construction, as At reads it on each call.
    if (!isFull)
        torus.center = Exploded(ellipse.center, offset, start, finish);
    CZynBrush outline(line);
    outline.SetLuminance(0.8);
    // The body needs rising angles for MakeSlice. The caps below use start and finish as given, so
    // that each bit stays with its own end.
    const double from = isFull ? 0 : std::min(start, finish);
    const double to = isFull ? 360 : std::max(start, finish);

    if (HasImage(fill)) {
        // In one piece.
        if (isFull) {
            const Ring ring({torus.center, torus.outerX, torus.outerY}, torus.innerX, torus.innerY);
            FillGeometry(ring.group, fill);
            DrawEllipse({torus.center, torus.outerX, torus.outerY}, outline);
            DrawEllipse({torus.center, torus.innerX, torus.innerY}, outline);
        } else if (parts & (OuterWallStart | OuterWallFinish)) {
            CZynComplexGeometry path;
            MakeSlice(path, torus, from * Degree, to * Degree);
            FillGeometry(path, fill);
            DrawGeometry(path, outline);
        }
    } else if (isFull || (parts & (OuterWallStart | OuterWallFinish))) {
        // Thin slices, each shaded across the tube: lit along the top, darker where it turns away.
        CZynColor edge = fill.GetColor();
        edge.MakeDarker(0.35);
        CZynColor body = fill.GetColor();
        CZynColor light = second.IsEmpty() ? fill.GetColor() : second.GetColor();
        light.SetLuminance(0.9);
        constexpr double Step = 3;
        // No slice is wider than 3 degrees: 90 degrees make 30 slices, 100 make 34 slightly
        // narrower ones.
        const int count = std::max(1, int(std::ceil((to - from) / Step)));
        for (int i = 0; i < count; ++i) {
            const double a = (from + (to - from) * i / count) * Degree;
            const double b = (from + (to - from) * (i + 1) / count) * Degree;
            // The gradient runs from the outer to the inner point of the section in the middle of
            // the slice, so the shading turns with the tube.
            const Torus::Section section = torus.At((a + b) / 2);
            constexpr int Absolute = CZynGradientPoint::AbsoluteX | CZynGradientPoint::AbsoluteY;
            // The light comes from above: it falls on the outside of the far half and on the inside of the near one.
            const double lit = 0.5 - 0.25 * std::sin((a + b) / 2);
            // The brightest stop lies at 0.25 at the top of the screen, 0.5 at the sides and 0.75
            // at the bottom. The stops around it stay in order and within 0 to 1: at the bottom
            // they are 0.375, 0.75 and 1.
            CZynBrush shaded;
            shaded.SetLinearGradient({{edge, 0}, {body, lit * 0.5}, {light, lit}, {body, lit + 0.25}, {edge, 1}},
                                     {section.outer.x, section.outer.y, Absolute},
                                     {section.inner.x, section.inner.y, Absolute});
            shaded.SetOpacity(fill.GetOpacity());
            CZynComplexGeometry path;
            MakeSlice(path, torus, a, b);
            // The slices get no outline, which would show every joint.
            FillGeometry(path, shaded);
        }
    }
    if (isFull)
        return;
    // The ends of the tube.
    const std::pair<int, double> caps[] = {{CutFaceStart, start}, {CutFaceFinish, finish}};
    for (const auto& [part, angle] : caps) {
        const Torus::Section section = torus.At(angle * Degree);
        // Near 90 and 270 degrees a cap is too thin to draw: with a tube of 30, 88 degrees gives
        // an rx of about 0.44.
        if (!(parts & part) || section.rx < 1)
            continue;
        const CZynEllipse cap(section.center, section.rx, section.ry);
        FillEllipse(cap, outline);
        DrawEllipse(cap, line);
    }
}
