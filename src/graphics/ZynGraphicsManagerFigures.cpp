// Flat figures made of the primitives: polygons, bevels, arrow heads, check boxes, tabs.

#include <algorithm>
#include <cmath>
#include <numbers>

#include "graphics/ZynGraphicsManager.h"

namespace
{

CZynRect Truncated(const CZynRect& rect)
{
    return {std::trunc(rect.left), std::trunc(rect.right), std::trunc(rect.top), std::trunc(rect.bottom)};
}

// The largest square in the middle, and its size.
int SquareIn(const CZynRect& rect, CZynRect& square)
{
    // The fraction is dropped: 20.7 by 15.9 at the origin yields a size of 15, with left =
    // trunc(2.85) = 2 and top = trunc(0.45) = 0.
    const int size = int(std::min(rect.Width(), rect.Height()));
    const double left = std::trunc(rect.left + (rect.Width() - size) / 2);
    const double top = std::trunc(rect.top + (rect.Height() - size) / 2);
    square = CZynRect(left, left + size, top, top + size);
    return size;
}

constexpr int SmallestGlyph = 4;

}

// The dark colour is relative to the input, while the light one gets a fixed luminance. As dark is
// written first, color must not refer to the same object as dark.
void GetBevelColors(const CZynColor& color, CZynColor& light, CZynColor& dark)
{
    dark = Darker(color, 0.1);
    light = color;
    light.SetLuminance(0.97);
}

// The outline is laid over the fill as separate edges, so the stroke style's caps, not its joins,
// shape the corners. The modulo closes the figure: with 4 points, i = 3 joins point 3 to point 0.
void CZynGraphicsManager::DrawPolygon(const CZynPoint* points, int count, const CZynBrush& fill, const CZynBrush& line,
                                      double lineWidth, const CZynStrokeStyle* style)
{
    if (!points || count < 3)
        return;
    if (!fill.IsFullyEmpty())
        FillGeometry(CZynPolygonGeometry(CZynPointsArray(points, count)), fill);
    if (line.IsFullyEmpty())
        return;
    for (int i = 0; i < count; ++i)
        DrawLine(points[i], points[(i + 1) % count], line, lineWidth, style);
}

void CZynGraphicsManager::DrawBeveledRectangle(const CZynRect& rect, const CZynBrush& brush, int bevel, BOOL drawBorder)
{
    if (brush.IsFullyEmpty())
        return;
    CZynRect work = Truncated(rect);
    const double side = std::min(rect.Width(), rect.Height());
    // A negative bevel is derived from the shorter side: 100 gives 6, 30 is raised to 3 and 200 is
    // cut to 10. A given one is limited to half that side, so opposite bevels don't overlap.
    if (bevel < 0)
        bevel = std::clamp(int(side / 15), 3, 10);
    else
        bevel = std::min(bevel, int(side / 2));
    // The border takes over the outermost unit of the bevel, so the face keeps its place.
    if (drawBorder) {
        --bevel;
        work.DeflateRect(1, 1);
    }

    const CZynColor color(brush.GetColor().ToCOLORREF());
    const CZynColor light = Lighter(color, 0.23);
    const CZynColor dark = Darker(color, 0.2);
    const double opacity = brush.GetOpacity();
    CZynRect face = work;
    face.DeflateRect(bevel, bevel);
    FillRectangle(face, CZynBrush(dark, light, ZynGradientVertical, opacity));

    const CZynBrush top(Lighter(light, 0.23), opacity);
    const CZynBrush bottom(Darker(dark, 0.1), opacity);
    const CZynBrush sides(Darker(dark, 1.0 / 15), Darker(light, 1.0 / 15), ZynGradientVertical, opacity);
    // With work from 0 to 100 and a bevel of 6, the face covers 6 to 94, the first ring 5 to 95
    // and the last 0 to 100. The side strips leave out the top and bottom rows, so that corners
    // aren't painted twice, which would show at an opacity below 1.
    for (int i = 1; i <= bevel; ++i) {
        // From the face outward.
        const CZynRect ring(work.left + bevel - i, work.right - bevel + i, work.top + bevel - i,
                            work.bottom - bevel + i);
        FillRectangle({ring.left, ring.right, ring.top, ring.top + 1}, top);
        FillRectangle({ring.left, ring.right, ring.bottom - 1, ring.bottom}, bottom);
        FillRectangle({ring.left, ring.left + 1, ring.top + 1, ring.bottom - 1}, sides);
        FillRectangle({ring.right - 1, ring.right, ring.top + 1, ring.bottom - 1}, sides);
    }
    if (drawBorder) {
        CZynRect border = rect;
        if (m_kind != ZynGraphicsGDI)
            border.DeflateRect(0, 0, 1, 1);
        DrawRectangle(border, CZynBrush(Darker(dark, 0.2), opacity));
    }
}

void CZynGraphicsManager::FillGeometryBevel(const CZynBrush& brush, const CZynGeometry& outer,
                                            const CZynGeometry& inner)
{
    CZynColor light, dark;
    GetBevelColors(brush.GetColor(), light, dark);
    // The outer shape is filled whole and the inner one laid over it, so the rim between them is
    // what shows as the bevel.
    FillGeometry(outer, CZynBrush(dark, light, ZynGradientDiagonalDown, brush.GetOpacity()));
    FillGeometry(inner, CZynBrush(brush.GetColor(), light, ZynGradientVertical, brush.GetOpacity()));
}

namespace
{

// The angle is in degrees, measured between the axis and one edge. From (0, 0) to (100, 0) with
// length 10, angle 45 and position 0, the apex is (100, 0), left is (90, -10) and right is (90,
// 10).
struct ArrowHead {
    ArrowHead(const CZynPoint& from, const CZynPoint& to, double length, double angle, int position)
        : direction(std::atan2(to.y - from.y, to.x - from.x)), apex(to)
    {
        // Position 1 moves the apex half a length past the end point, which centres the head on
        // it; 2 moves it a whole length, so the base stands there. Other values leave the apex on
        // the end point.
        if (position == 1 || position == 2)
            apex = At(to, length * position / 2, 0);
        // The clamp keeps the cosine away from zero at 90 degrees. Dividing by it puts the base
        // exactly one length behind the apex at any angle.
        const double half = std::clamp(angle, 1.0, 85.0) * std::numbers::pi / 180;
        const double reach = -length / std::cos(half);
        left = At(apex, reach, half);
        right = At(apex, reach, -half);
    }
    CZynPoint At(const CZynPoint& origin, double distance, double turn) const
    {
        return origin + CZynPoint(std::cos(direction + turn), std::sin(direction + turn)) * distance;
    }

    double direction;
    CZynPoint apex, left, right;
};

}

void CZynGraphicsManager::DrawArrowHead(const CZynPoint& from, const CZynPoint& to, double length,
                                        const CZynBrush& fill, const CZynBrush& line, double angle, int position,
                                        double lineWidth, const CZynStrokeStyle* style)
{
    const ArrowHead head(from, to, length, angle, position);
    const CZynPolygonGeometry path({head.apex, head.left, head.right});
    FillGeometry(path, fill);
    DrawGeometry(path, line, lineWidth, style);
}

void CZynGraphicsManager::DrawNotchedArrowHead(const CZynPoint& from, const CZynPoint& to, double length,
                                               const CZynBrush& fill, const CZynBrush& line, double angle, int position,
                                               double lineWidth, const CZynStrokeStyle* style)
{
    const ArrowHead head(from, to, length, angle, position);
    // The notch lies on the axis, a quarter of the length in front of the base, and must stand
    // between left and right in the list.
    const CZynPolygonGeometry path({head.apex, head.left, head.At(head.apex, -0.75 * length, 0), head.right});
    FillGeometry(path, fill);
    DrawGeometry(path, line, lineWidth, style);
}

void CZynGraphicsManager::DrawQuadrangle(const CZynPoint& p1, const CZynPoint& p2, const CZynPoint& p3,
                                         const CZynPoint& p4, const CZynBrush& fill, const CZynBrush& line,
                                         double lineWidth)
{
    const CZynPoint points[] = {p1, p2, p3, p4};
    DrawPolygon(points, 4, fill, line, lineWidth);
}

void CZynGraphicsManager::DrawCheckBox(const CZynRect& rect, int state, const CZynColor& color, const CZynBrush& fill)
{
    CZynRect box;
    const int size = SquareIn(rect, box);
    if (size < SmallestGlyph)
        return;
    if (!fill.IsFullyEmpty())
        FillRectangle(box, fill);
    const double pen = std::max(size * 0.1, 1.0);
    const CZynBrush ink(color);
    if (state == 1) {
        CZynRect inner = box;
        // The inset grows with the pen: a box of 20 has a pen of 2 and an inset of floor(5.5) = 5,
        // which leaves 10 for the tick.
        const double inset = std::floor(pen * 2.5 + 0.5);
        inner.DeflateRect(inset, inset);
        const CZynPoint center = inner.CenterPoint();
        const CZynStrokeStyle round(ZynCapRound, ZynCapRound, ZynCapRound, ZynJoinRound);
        DrawLines({{inner.left, center.y}, {center.x, inner.bottom}, {inner.right, inner.top}}, ink, pen, &round);
    }
    if (m_kind != ZynGraphicsGDI)
        box.DeflateRect(0, 0, 1, 1);
    DrawRectangle(box, ink, pen);
}

void CZynGraphicsManager::DrawRadioButton(const CZynRect& rect, BOOL on, const CZynColor& color, const CZynBrush& fill)
{
    CZynRect box;
    const int size = SquareIn(rect, box);
    if (size < SmallestGlyph)
        return;
    if (!fill.IsFullyEmpty())
        FillEllipse(box, fill);
    const double pen = std::max(size * 0.1, 1.0);
    const CZynBrush ink(color);
    if (on) {
        CZynRect inner = box;
        // A box of 20 gives an inset of floor(4.5) = 4 and a dot 12 wide.
        const double inset = std::floor(pen * 2 + 0.5);
        inner.DeflateRect(inset, inset);
        FillEllipse(inner, ink);
    }
    DrawEllipse(box, ink, pen);
}

// The outline gets no segment along the open side. For x from 0 to 100, y from 0 to 30, radius 5,
// line width 2, both feet and roundedAtY1 set, it passes (0, 30), (5, 25), (5, 5), (10, 0), (90,
// 0), (95, 5), (95, 25) and (101, 30).
void CZynGraphicsManager::DrawOpenRoundedRect(double x1, double x2, double y1, double y2, const CZynSize& radius,
                                              const CZynBrush& line, const CZynBrush& fill, double lineWidth,
                                              BOOL noLeftFoot, BOOL noRightFoot, BOOL roundedAtY1)
{
    double closed = roundedAtY1 ? y1 : y2;
    double open = roundedAtY1 ? y2 : y1;
    const double side = roundedAtY1 ? 1 : -1; // from the closed side to the open one
    // An antialiased line of odd whole width, centred on a whole coordinate, would blur over half
    // pixels on both sides; the half-unit shift prevents that.
    if (IsAntialiasing() && int(lineWidth) == lineWidth && int(lineWidth) % 2) {
        x1 += 0.5;
        x2 -= 0.5;
        closed += 0.5;
        open -= 0.5;
    }
    CZynSize corner = radius;
    // Two feet and two corners take four radii across, so a radius of 5 needs a width above 20;
    // otherwise the corners are square and the feet are left out.
    if (!(x2 - x1 > 4 * corner.cx))
        corner = CZynSize();
    const bool isRound = corner.cx != 0 && corner.cy != 0;
    // Signed, so that closed + rise and open - rise both lie between the two sides whichever way
    // up the figure is.
    const double rise = side * corner.cy;

    CZynComplexGeometry path({x1, open}, FALSE);
    if (isRound) {
        if (!noLeftFoot) {
            x1 += corner.cx;
            path.AddArc({x1, open - rise}, corner, !roundedAtY1);
        }
        path.AddLine({x1, closed + rise});
        path.AddArc({x1 + corner.cx, closed}, corner, roundedAtY1);
        if (!noRightFoot)
            x2 -= corner.cx;
        path.AddLine({x2 - corner.cx, closed});
        path.AddArc({x2, closed + rise}, corner, roundedAtY1);
    } else {
        path.AddLine({x1, closed});
        path.AddLine({x2, closed});
    }
    if (!isRound || noRightFoot) {
        path.AddLine({x2, open});
    } else {
        path.AddLine({x2, open - rise});
        path.AddArc({x2 + corner.cx + 1, open}, corner, !roundedAtY1);
    }

    if (!fill.IsFullyEmpty()) {
        // The strip along the open side belongs to the tab: it hides the line that the tab stands on.
        CZynRectangleGeometry strip({x1 - corner.cx, x2 + corner.cx, open, open + side * lineWidth});
        // The feet have moved x1 and x2 inward by now, so the strip's extra radius on each side
        // reaches out to their tips again.
        CZynGeometryGroup group;
        group.AddGeometry(&path);
        group.AddGeometry(&strip);
        FillGeometry(group, fill);
    }
    const CZynStrokeStyle style(ZynCapSquare, ZynCapSquare, ZynCapSquare);
    DrawGeometry(path, line, lineWidth, &style);
}
