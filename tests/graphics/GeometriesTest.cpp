/*
 * Checks geometries in three ways: by the whole-pixel outline they yield, by the points a spline
 * or shape calculates, and by hit tests through a Direct2D manager. Groups refer to their member
 * geometries, so later changes to a member show in the group. Shapes have to be built before their
 * points are read, and built again after a change.
 */
#include "graphics/ZynGraphicsManager.h"
#include "graphics/ZynShapeGeometry.h"
#include "support/Support.h"

namespace
{

// The points of successive figures stand in one list, and the second list says how many belong to
// each: a triangle and a rectangle give 3 and 4.
std::pair<std::vector<POINT>, std::vector<int>> Outline(const CZynGeometry& geometry)
{
    std::pair<std::vector<POINT>, std::vector<int>> result;
    geometry.GetPathPoints(result.first, result.second);
    return result;
}

}

TEST(GeometriesTest, OutlinesInWholePixels)
{
    // Coordinates are rounded, with halves going up: 0.5 becomes 1 and 2.6 becomes 3. The open
    // path must give no points.
    const CZynPolygonGeometry closed({{0.5, 0.5}, {1.4, 2.6}}), open({{0, 0}, {9, 9}, {9, 0}}, FALSE);
    auto [points, counts] = Outline(closed);
    ASSERT_EQ(points.size(), 2u);
    EXPECT_EQ(points[0].x, 1);
    EXPECT_EQ(points[1].y, 3);
    EXPECT_TRUE(Outline(open).first.empty());

    CZynPolygonGeometry three({{0, 0}, {9, 0}, {9, 9}}), four({{20, 0}, {29, 0}, {29, 9}, {20, 9}});
    CZynGeometryGroup group;
    group.AddGeometry(&three);
    group.AddGeometry(&four);
    EXPECT_EQ(Outline(group).second, (std::vector<int>{3, 4}));

    // An arc with a radius of zero has no area and must leave no figure.
    CZynComplexGeometry flat({0, 0});
    flat.AddArc({10, 0}, {0, 5});
    EXPECT_TRUE(Outline(flat).second.empty());
}

TEST(GeometriesTest, OutlineOfATurnedArcRunsAlongIt)
{
    // Half an ellipse that stands on end: 30 to the side, 10 high before it was turned.
    CZynComplexGeometry path({0, 0});
    // The ends are 60 apart, just the long axis once it is turned upright, so the arc bulges
    // sideways by the short radius of 10. Ignoring the angle would give another width.
    path.AddArc({0, 60}, {30, 10}, TRUE, FALSE, 90);
    LONG left = 0, right = 0;
    for (const POINT& point : Outline(path).first) {
        left = std::min(left, point.x);
        right = std::max(right, point.x);
    }
    EXPECT_NEAR(right - left, 10, 1);
}

TEST(GeometriesTest, CurvesOfAnySizeHaveFewPoints)
{
    CZynComplexGeometry arc({0, 0}), bezier({0, 0});
    // Radii of 3 can't span this distance, so the arc has to be enlarged. The number of points
    // must stay bounded rather than grow with the size.
    arc.AddArc({2e8, 0}, {3, 3});
    bezier.AddBezier({0, 2e8}, {2e8, 2e8}, {2e8, 0});
    for (const CZynComplexGeometry* curve : {&arc, &bezier}) {
        const std::vector<POINT> points = Outline(*curve).first;
        EXPECT_LT(points.size(), 5000u);
        EXPECT_EQ(points.back().x, 200'000'000);
        // Evenly spread along it.
        EXPECT_NEAR(points[points.size() / 2].x, 1e8, 1e6);
    }
}

TEST(GeometriesTest, HitTestsFollowTheTrueShape)
{
    std::unique_ptr<CZynGraphicsManager> manager(CZynGraphicsManager::CreateManager(ZynGraphicsD2D, FALSE));
    auto hits = [&](const CZynGeometry& geometry, double x, double y) {
        return manager->IsPointInGeometry(geometry, {x, y}) != FALSE;
    };
    EXPECT_TRUE(hits(CZynRectangleGeometry({10, 20, 10, 20}), 11, 19));
    EXPECT_TRUE(hits(CZynEllipseGeometry(CZynEllipse({50, 50}, 20, 10)), 65, 50));
    // 15/20 squared plus 8/10 squared is 1.2, so the point is outside the ellipse though inside
    // its bounding box.
    EXPECT_FALSE(hits(CZynEllipseGeometry(CZynEllipse({50, 50}, 20, 10)), 65, 58));
    EXPECT_FALSE(hits(CZynRoundedRectangleGeometry({CZynRect(0, 20, 0, 20), 10, 10}), 1, 1));
    // A curve's control points aren't its corners.
    const CZynPolygonGeometry curve({{0, 0}, {0, 100}, {100, 100}, {100, 0}}, TRUE, CZynPolygonGeometry::Bezier);
    // Halfway along, the curve reaches y = 75. So 60 is inside, while 90 is outside although the
    // square of control points contains it.
    EXPECT_TRUE(hits(curve, 50, 60));
    EXPECT_FALSE(hits(curve, 50, 90));
    // Between two figures there is nothing.
    CZynRectangleGeometry a({0, 10, 0, 10}), b({30, 40, 0, 10});
    CZynGeometryGroup group;
    group.AddGeometry(&a);
    group.AddGeometry(&b);
    EXPECT_TRUE(hits(group, 35, 5));
    EXPECT_FALSE(hits(group, 20, 5));
    a.Offset({15, 0}); // the group follows its members
    EXPECT_TRUE(hits(group, 20, 5));
}

TEST(GeometriesTest, SplinesRunThroughTheirPoints)
{
    // Three pieces of three points each and the start make 10, so the given points stand at
    // indices 0, 3, 6 and 9. Two points are too few, and setting them empties the list.
    CZynSplineGeometry spline({{0, 0}, {10, 5}, {20, 0}, {30, 5}}, CZynSplineGeometry::ChordLength, FALSE);
    ASSERT_EQ(spline.GetPoints().GetSize(), 10);
    EXPECT_EQ(spline.GetPoints()[3], CZynPoint(10, 5));
    EXPECT_EQ(spline.GetPoints()[9], CZynPoint(30, 5));
    spline.SetPoints({{0, 0}, {1, 1}});
    EXPECT_TRUE(spline.GetPoints().IsEmpty());
}

TEST(GeometriesTest, ShapesAreMadeAnewWhenTheyChange)
{
    CZynShapeStarGeometry star;
    star.SetSides(5);
    star.SetSize({100, 100});
    CZynPointsArray points;
    ASSERT_TRUE(star.BuildShape());
    star.GetPoints(points);
    ASSERT_EQ(points.GetSize(), 10);
    EXPECT_NEAR(points[0].y, -100, 1e-9); // a corner at the top
    // An inner corner lies halfway to the side of the pentagon: 100 * cos(36°) / 2 = 40.45.
    EXPECT_NEAR(CZynPoint().DistanceTo(points[1]), 40.45, 0.01);
    // The angle is brought into one turn, and the built path is dropped, so BuildShape is due
    // again.
    star.SetAngle(370);
    EXPECT_EQ(star.GetAngle(), 10);
    EXPECT_TRUE(star.IsEmptyPath());

    CZynShapeBasicGeometry ellipse;
    ellipse.SetShapeType(CZynShapeBasicGeometry::Ellipse);
    ellipse.SetSize({10, 5});
    ellipse.BuildShape();
    ellipse.GetPoints(points);
    // Four Bezier pieces of three points each, and the start.
    EXPECT_EQ(points.GetSize(), 13);
    // An unknown type can be set; it is building that fails.
    ellipse.SetShapeType(7);
    EXPECT_FALSE(ellipse.BuildShape());
}
