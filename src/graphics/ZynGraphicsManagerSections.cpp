// Sections of funnels, pyramids and cones.

#include <algorithm>
#include <array>
#include <cmath>
#include <set>

#include "graphics/SectionGeometry.h"
#include "graphics/ZynGraphicsManager.h"

// The body is one closed outline, from the upper left across to the right, down that side, back
// along the bottom and up the left. The upper ellipse is painted afterwards as the lid.
void CZynGraphicsManager::DrawSideShape(const CZynRect& rect, double depth, double neckHeight, double neckWidth,
                                        const CZynBrush& fill, const CZynBrush& line, double sectionTop,
                                        double sectionBottom, const CZynBrush& top, double lineWidth,
                                        const CZynStrokeStyle* style)
{
    if (rect.left == rect.right || rect.top == rect.bottom)
        return;
    const FunnelSection section(rect, depth, neckHeight, neckWidth, sectionTop, sectionBottom);
    const CZynEllipse &upper = section.upper, &lower = section.lower;
    const double x = upper.center.x;
    const auto at = [&](double offset, double y) { return CZynPoint(x + offset, y); };

    CZynComplexGeometry body(at(-upper.radiusX, upper.center.y));
    // Counter-clockwise from left to right follows the near half of the ellipse. The body thus
    // ends where the lid begins, and the two don't overlap when they are translucent.
    if (section.isRound && upper.radiusX > 0)
        body.AddArc(at(upper.radiusX, upper.center.y), {upper.radiusX, upper.radiusY}, FALSE);
    else
        body.AddLine(at(upper.radiusX, upper.center.y));
    // The corner where the sides meet the neck. The left side needs the same corner on its way up,
    // or the shape would lose its symmetry.
    if (section.hasShoulder)
        body.AddLine(at(section.neck, section.neckTop));
    body.AddLine(at(lower.radiusX, lower.center.y));
    // Clockwise from right to left is again the near half, so the bottom bulges downwards.
    if (section.isRound && lower.radiusX > 0)
        body.AddArc(at(-lower.radiusX, lower.center.y), {lower.radiusX, lower.radiusY}, TRUE);
    else
        body.AddLine(at(-lower.radiusX, lower.center.y));
    if (section.hasShoulder)
        body.AddLine(at(-section.neck, section.neckTop));

    if (section.isRound && fill.GetOpacity() < 1) // the far edge shows through
        DrawEllipse(lower, line, lineWidth, style);
    FillGeometry(body, fill);
    DrawGeometry(body, line, lineWidth, style);
    if (section.isRound && upper.radiusX > 0) {
        FillEllipse(upper, top.IsFullyEmpty() ? fill : top);
        DrawEllipse(upper, line, lineWidth, style);
    }
}

namespace
{

// The line around what is hidden behind a translucent body.
CZynBrush Faint(const CZynBrush& line, double fillOpacity)
{
    CZynBrush faint(line);
    // The more solid the body, the fainter the line: a fill of 0.6 and a line of 1 give 0.2.
    faint.SetOpacity((1 - fillOpacity) * line.GetOpacity() * 0.5);
    return faint;
}

}

void CZynGraphicsManager::DrawPyramid(const CZynRect& rect, double depth, const CZynBrush& fill, const CZynBrush& side,
                                      const CZynBrush& line, double skew, double sectionTop, double sectionBottom,
                                      BOOL conical, const CZynBrush& top, double lineWidth,
                                      const CZynStrokeStyle* style)
{
    if (rect.left == rect.right || rect.top == rect.bottom)
        return;
    const PyramidSection section(rect, depth, skew, sectionTop, sectionBottom, !side.IsFullyEmpty(), conical);
    // Corners 0 to 3 go round the base and 4 to 7 round the top, with corner i + 4 above corner i.
    // The faces below depend on this order.
    const std::array<CZynPoint, 8>& points = section.corners;
    if (!section.isSolid) {
        const CZynPolygonGeometry face({points[4], points[6], points[2], points[0]});
        FillGeometry(face, fill);
        DrawGeometry(face, line, lineWidth, style);
        return;
    }
    const CZynBrush& lid = top.IsFullyEmpty() ? fill : top;

    if (conical) {
        const CZynEllipse &small = section.upper, &large = section.lower;
        const double sine = section.sine;
        if (fill.GetOpacity() < 1)
            DrawEllipse(large, Faint(line, fill.GetOpacity()), lineWidth, style);
        // This case must be split off first, as the square root below would get a negative number
        // for a sine above 1.
        if (sine >= 1) { // from so far above the body hides behind its base
            FillEllipse(large, fill);
            DrawEllipse(large, line, lineWidth, style);
        } else {
            const double cosine = std::sqrt(1 - sine * sine);
            // The point where a straight side meets an ellipse, with direction -1 for left and 1
            // for right. A sine of 0.5 puts it half the vertical radius above the centre and about
            // 0.87 of the horizontal radius out.
            auto touch = [&](const CZynEllipse& ellipse, int direction) {
                return CZynPoint(ellipse.center.x + direction * ellipse.radiusX * cosine,
                                 ellipse.center.y - ellipse.radiusY * sine);
            };
            CZynComplexGeometry body(touch(small, -1));
            body.AddLine(touch(large, -1));
            // The arc passes through the bottom. With a positive sine both its ends lie above the
            // centre, so it is more than half the ellipse.
            body.AddArc(touch(large, 1), {large.radiusX, large.radiusY}, FALSE, sine > 0);
            body.AddLine(touch(small, 1));
            // When the cone ends in a tip, both touching points are the same and there is no arc
            // to add.
            if (!small.IsNull())
                body.AddArc(touch(small, -1), {small.radiusX, small.radiusY}, TRUE, sine > 0);
            FillGeometry(body, fill);
            DrawGeometry(body, line, lineWidth, style);
        }
        if (!small.IsNull()) {
            FillEllipse(small, lid);
            DrawEllipse(small, line, lineWidth, style);
        }
        return;
    }

    // The faces that turn towards the viewer run counter-clockwise on the screen.
    std::vector<std::array<int, 4>> seen;
    std::set<std::pair<int, int>> edges;
    // An edge between a seen and an unseen face lands in both sets. The smaller corner number
    // comes first in each pair, so an edge that two faces share is stored once.
    std::set<std::pair<int, int>> hidden;
    for (int i = 0; i < 4; ++i) {
        const int next = (i + 1) % 4;
        const std::array<int, 4> face{i, next, next + 4, i + 4};
        // Twice the signed area. As y grows downwards, counter-clockwise is negative: (0,0),
        // (0,10), (10,10), (10,0) gives -200. The limit of -0.5 leaves out faces seen almost from
        // their edge.
        double area = 0;
        for (int k = 0; k < 4; ++k) {
            const CZynPoint& a = points[face[k]];
            const CZynPoint& b = points[face[(k + 1) % 4]];
            area += a.x * b.y - b.x * a.y;
        }
        const bool isSeen = area < -0.5;
        if (isSeen)
            seen.push_back(face);
        for (int k = 0; k < 4; ++k)
            (isSeen ? edges : hidden).insert(std::minmax(face[k], face[(k + 1) % 4]));
    }
    // From left to right by the first base corner, as the position decides the brush: the leftmost
    // face gets the fill and the next one the side.
    std::sort(seen.begin(), seen.end(), [&](const auto& a, const auto& b) { return points[a[0]].x < points[b[0]].x; });

    auto drawEdges = [&](const std::set<std::pair<int, int>>& which, const CZynBrush& brush) {
        for (const auto& [from, to] : which) {
            // Edges without length, such as those of a top that shrank to a point, are passed
            // over.
            if (points[from].DistanceTo(points[to]) > 0.01)
                DrawLine(points[from], points[to], brush, lineWidth, style);
        }
    };
    auto fillFace = [&](const std::array<int, 4>& face, const CZynBrush& brush) {
        // Faces are filled without a line. Their edges are drawn at the end, once each, even where
        // two faces meet.
        DrawPolygonEx({points[face[0]], points[face[1]], points[face[2]], points[face[3]]}, brush, CZynBrush());
    };
    if (fill.GetOpacity() < 1) {
        // What a seen face also has belongs to the full outline. The rest is drawn before the
        // faces, so that it shows through them.
        for (const auto& edge : edges)
            hidden.erase(edge);
        drawEdges(hidden, Faint(line, fill.GetOpacity()));
    }
    const CZynBrush& second = side.IsFullyEmpty() ? fill : side;
    for (size_t i = 0; i < seen.size(); ++i)
        fillFace(seen[i], i == 0 ? fill : i == 1 ? second : lid);
    if (section.upper.radiusX > 0 && section.depth >= 1) {
        fillFace({4, 5, 6, 7}, lid);
        // The pair refers to two temporaries, so it has to go into the set within this statement.
        for (int i = 0; i < 4; ++i)
            edges.insert(std::minmax(4 + i, 4 + (i + 1) % 4));
    }
    drawEdges(edges, line);
}
