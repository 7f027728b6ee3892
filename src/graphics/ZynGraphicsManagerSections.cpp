// Sections of funnels, pyramids and cones.

#include <algorithm>
#include <array>
#include <cfloat>
#include <cmath>
#include <set>

#include "graphics/GeometryMath.h"
#include "graphics/ZynGraphicsManager.h"

void CZynGraphicsManager::DrawSideShape(const CZynRect& rect, double depth, double neckHeight, double neckWidth,
                                        const CZynBrush& fill, const CZynBrush& line, double sectionTop,
                                        double sectionBottom, const CZynBrush& top, double lineWidth,
                                        const CZynStrokeStyle* style)
{
    if (rect.left == rect.right || rect.top == rect.bottom)
        return;
    const double width = rect.Width();
    const double fullHeight = rect.Height();
    const double x = rect.CenterPoint().x;
    const double neck = std::min(neckWidth, width) / 2;
    neckHeight = std::min(neckHeight, fullHeight);

    // The edges of a round body bend out of the rectangle: it gets that much smaller.
    const bool isRound = depth >= 1;
    constexpr double LeastBend = 5;
    const double upperBend = isRound ? std::max(depth / 2 * sectionTop / fullHeight, LeastBend) : 0;
    const double lowerBend = isRound ? std::max(depth / 2 * sectionBottom / fullHeight, LeastBend) : 0;
    double bodyTop = rect.top;
    double bodyBottom = rect.bottom;
    if (isRound) {
        bodyTop += depth / 2;
        bodyBottom -= depth / 2;
        const double ratio = (bodyBottom - bodyTop) / fullHeight;
        sectionTop *= ratio;
        sectionBottom *= ratio;
        neckHeight *= ratio;
    }
    const double neckTop = bodyBottom - neckHeight;
    auto halfWidthAt = [&](double y) {
        if (y >= neckTop)
            return neck;
        return neck + (width / 2 - neck) * (neckTop - y) / (neckTop - bodyTop);
    };
    const double y1 = bodyTop + sectionTop;
    const double y2 = bodyTop + sectionBottom;
    const double upper = halfWidthAt(y1);
    const double lower = halfWidthAt(y2);
    const bool hasShoulder = y1 < neckTop && y2 > neckTop;

    CZynComplexGeometry body({x - upper, y1});
    if (isRound && upper > 0)
        body.AddArc({x + upper, y1}, {upper, upperBend}, FALSE);
    else
        body.AddLine({x + upper, y1});
    if (hasShoulder)
        body.AddLine({x + neck, neckTop});
    body.AddLine({x + lower, y2});
    if (isRound && lower > 0)
        body.AddArc({x - lower, y2}, {lower, lowerBend}, TRUE);
    else
        body.AddLine({x - lower, y2});
    if (hasShoulder)
        body.AddLine({x - neck, neckTop});

    if (isRound && fill.GetOpacity() < 1) // the far edge shows through
        DrawEllipse({{x, y2}, lower, lowerBend}, line, lineWidth, style);
    FillGeometry(body, fill);
    DrawGeometry(body, line, lineWidth, style);
    if (isRound && upper > 0) {
        const CZynEllipse lid({x, y1}, upper, upperBend);
        FillEllipse(lid, top.IsFullyEmpty() ? fill : top);
        DrawEllipse(lid, line, lineWidth, style);
    }
}

namespace
{

// The line around what is hidden behind a translucent body.
CZynBrush Faint(const CZynBrush& line, double fillOpacity)
{
    CZynBrush faint(line);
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
    const double width = rect.Width();
    const double height = rect.Height();
    const double x = rect.CenterPoint().x;
    depth = std::min({depth, height / 2 - 1, width / 2 - 1});
    const bool isSolid = depth != 0 || !side.IsFullyEmpty();
    if (isSolid && depth <= 4)
        depth = 0.005;
    skew = std::clamp(skew, -width / 2, width / 2);

    const double base = depth >= 1 ? rect.bottom - depth : rect.bottom;
    const double upperY = sectionTop > 0 ? rect.top + sectionTop : rect.top;
    const double lowerY = sectionBottom >= 0 ? rect.top + sectionBottom : base;
    auto partAt = [&](double y) { return 1 - (rect.bottom - y) / height; };
    const double upper = partAt(upperY);
    const double lower = partAt(lowerY);

    if (!isSolid) {
        const CZynPolygonGeometry face({{x - width * upper / 2, upperY},
                                        {x + width * upper / 2, upperY},
                                        {x + width * lower / 2, lowerY},
                                        {x - width * lower / 2, lowerY}});
        FillGeometry(face, fill);
        DrawGeometry(face, line, lineWidth, style);
        return;
    }
    const CZynBrush& lid = top.IsFullyEmpty() ? fill : top;

    if (conical) {
        const CZynEllipse small({x, upperY - depth * upper / 2}, width * upper / 2, depth * upper / 2);
        const CZynEllipse large({x, lowerY - depth * lower / 2}, width * lower / 2, depth * lower / 2);
        // Seen as circles, the outline touches both where the radius stands on it.
        const double distance = (large.center.y - small.center.y) * width / depth;
        const double sine = distance > 0 ? (large.radiusX - small.radiusX) / distance : 1;
        if (fill.GetOpacity() < 1)
            DrawEllipse(large, Faint(line, fill.GetOpacity()), lineWidth, style);
        if (sine >= 1) { // from so far above the body hides behind its base
            FillEllipse(large, fill);
            DrawEllipse(large, line, lineWidth, style);
        } else {
            const double cosine = std::sqrt(1 - sine * sine);
            auto touch = [&](const CZynEllipse& ellipse, int direction) {
                return CZynPoint(x + direction * ellipse.radiusX * cosine, ellipse.center.y - ellipse.radiusY * sine);
            };
            CZynComplexGeometry body(touch(small, -1));
            body.AddLine(touch(large, -1));
            body.AddArc(touch(large, 1), {large.radiusX, large.radiusY}, FALSE, sine > 0);
            body.AddLine(touch(small, 1));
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

    // Left, front, right and back corner of both levels.
    constexpr CZynPoint Corners[] = {{-0.5, 0}, {0, 0.5}, {0.5, 0}, {0, -0.5}};
    double angle = 0;
    if (std::abs(skew - width / 2) > FLT_EPSILON)
        angle = NormalizeAngleDeg(std::asin(2 * skew / width) * 57.29577951308232);
    std::array<CZynPoint, 8> points;
    for (int i = 0; i < 8; ++i) {
        const double part = i < 4 ? lower : upper;
        const double y = i < 4 ? lowerY : upperY;
        CZynMatrix matrix;
        matrix.SetRotate(angle);
        matrix.Multiply(CZynMatrix(width * part, 0, 0, depth * part, x, y - depth * part / 2), TRUE);
        points[i] = Corners[i % 4];
        matrix.TransformPoint(points[i]);
    }

    // The faces that turn towards the viewer run counter-clockwise on the screen.
    std::vector<std::array<int, 4>> seen;
    std::set<std::pair<int, int>> edges;
    std::set<std::pair<int, int>> hidden;
    for (int i = 0; i < 4; ++i) {
        const int next = (i + 1) % 4;
        const std::array<int, 4> face{i, next, next + 4, i + 4};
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
    std::sort(seen.begin(), seen.end(), [&](const auto& a, const auto& b) { return points[a[0]].x < points[b[0]].x; });

    auto drawEdges = [&](const std::set<std::pair<int, int>>& which, const CZynBrush& brush) {
        for (const auto& [from, to] : which) {
            if (points[from].DistanceTo(points[to]) > 0.01)
                DrawLine(points[from], points[to], brush, lineWidth, style);
        }
    };
    auto fillFace = [&](const std::array<int, 4>& face, const CZynBrush& brush) {
        DrawPolygonEx({points[face[0]], points[face[1]], points[face[2]], points[face[3]]}, brush, CZynBrush());
    };
    if (fill.GetOpacity() < 1) {
        for (const auto& edge : edges)
            hidden.erase(edge);
        drawEdges(hidden, Faint(line, fill.GetOpacity()));
    }
    const CZynBrush& second = side.IsFullyEmpty() ? fill : side;
    for (size_t i = 0; i < seen.size(); ++i)
        fillFace(seen[i], i == 0 ? fill : i == 1 ? second : lid);
    if (upper > 0 && depth >= 1) {
        fillFace({4, 5, 6, 7}, lid);
        for (int i = 0; i < 4; ++i)
            edges.insert(std::minmax(4 + i, 4 + (i + 1) % 4));
    }
    drawEdges(edges, line);
}
