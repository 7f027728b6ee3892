/*
 * Checks the plain calculations behind drawing and hit testing with figures small enough to verify
 * by hand. It covers angles, distances to lines and sectors, cutting and overlapping of shapes,
 * and matrices. Several functions return their result through their arguments, overwriting the
 * input in some cases, so the tests pass copies where the original is needed again.
 */
#include "graphics/GeometryMath.h"
#include "graphics/ZynMatrix.h"
#include "support/Support.h"

TEST(GeometryMathTest, Angles)
{
    EXPECT_EQ(NormalizeAngleDeg(-30), 330);
    EXPECT_EQ(NormalizeAngleDeg(720), 0);
    EXPECT_EQ(NormalizeAngleDeg(-360), 0);
    EXPECT_TRUE(AreAnglesEqual(10, 370, FALSE, 0)); // a whole turn
    // The difference is taken in one direction from the first angle to the second: from 350 to 5
    // is 15, but from 5 to 350 is 345. The third argument reverses the direction.
    EXPECT_TRUE(AreAnglesEqual(350, 5, FALSE, 20));
    EXPECT_FALSE(AreAnglesEqual(5, 350, FALSE, 20));
    EXPECT_TRUE(AreAnglesEqual(5, 350, TRUE, 20));
}

TEST(GeometryMathTest, PointsInAndNearShapes)
{
    const CZynPoint square[] = {{0, 0}, {10, 0}, {10, 10}, {0, 10}, {0, 0}};
    for (int count : {4, 5}) { // with or without the first point again
        EXPECT_TRUE(IsPointInPolygon(square, count, {5, 5}));
        EXPECT_FALSE(IsPointInPolygon(square, count, {12, 5}));
    }
    EXPECT_EQ(HitTestSegmentPerpendicular({0, 0}, {10, 0}, {5, 1}, 2), ZynSegmentHit);
    // The point is only 1.4 away from the start, but its perpendicular misses the segment, so it
    // counts as before it and not as a hit.
    EXPECT_EQ(HitTestSegmentPerpendicular({0, 0}, {10, 0}, {-1, 1}, 2), ZynSegmentBeforeStart);
    EXPECT_EQ(HitTestSegmentPerpendicular({0, 0}, {10, 0}, {11, 1}, 2), ZynSegmentBehindEnd);
    EXPECT_EQ(HitTestSegmentPerpendicular({0, 0}, {10, 0}, {5, 3}, 2), ZynSegmentMissed);
    // The point lies on the edge from the last corner back to the first, which exists only if the
    // last argument closes the line.
    EXPECT_FALSE(IsPointNearPolyline(square, 4, {0, 5}, 1, FALSE));
    EXPECT_TRUE(IsPointNearPolyline(square, 4, {0, 5}, 1, TRUE));
    const CZynRect box(0, 20, 0, 10);
    // Rectangles are left, right, top, bottom, so the centre is (10, 5). The point is 8 of 10 to
    // the right, beyond the hole of 0.5, whereas 11 is only 0.1 out.
    EXPECT_TRUE(IsPointInPieSector(box, 0, 0, {18, 5}, 0.5));  // all the way round
    EXPECT_FALSE(IsPointInPieSector(box, 0, 0, {11, 5}, 0.5)); // in the hole
    // Angles are in radians and grow towards larger y, so the point below the centre is within 0
    // to 1.5 and its mirror image above isn't.
    EXPECT_TRUE(IsPointInPieSector(box, 0, 1.5, {16, 7}, 0));
    EXPECT_FALSE(IsPointInPieSector(box, 0, 1.5, {16, 3}, 0));
}

TEST(GeometryMathTest, SegmentWithoutRectangle)
{
    const CZynRect rect(0, 10, 0, 10);
    struct Case {
        CZynPoint from, to;
        int pieces;
        CZynPoint newFrom, newTo;
    };
    for (const Case& c : {
             Case{{-5, 5}, {15, 5}, 2, {-5, 5}, {0, 5}},
             Case{{-5, 5}, {5, 5}, 1, {-5, 5}, {0, 5}},
             Case{{5, 5}, {15, 5}, 1, {10, 5}, {15, 5}},
             Case{{2, 2}, {8, 8}, 0, {2, 2}, {8, 8}},
             Case{{-5, 0}, {-5, 9}, 1, {-5, 0}, {-5, 9}},
         }) {
        // The ends are overwritten with the first remaining piece. From -5 to 15 across a
        // rectangle from 0 to 10, they become -5 to 0, and the second piece is 10 to 15. With
        // nothing left they stay as they were.
        CZynPoint from = c.from, to = c.to, second1, second2;
        EXPECT_EQ(SubtractRectFromSegment(rect, from, to, &second1, &second2), c.pieces);
        EXPECT_EQ(from, c.newFrom);
        EXPECT_EQ(to, c.newTo);
        if (c.pieces == 2) {
            EXPECT_EQ(second1, CZynPoint(10, 5));
            EXPECT_EQ(second2, CZynPoint(15, 5));
        }
    }
}

TEST(GeometryMathTest, Overlaps)
{
    CZynPoint center;
    const CZynPolygon a({{0, 0}, {2, 0}, {2, 2}, {0, 2}}), b({{1, 1}, {3, 1}, {3, 3}, {1, 3}}),
        far({{9, 9}, {10, 9}, {10, 10}});
    EXPECT_TRUE(GetPolygonIntersectionCenter(a, b, center));
    EXPECT_EQ(center, CZynPoint(1.5, 1.5));
    EXPECT_FALSE(GetPolygonIntersectionCenter(a, far, center));

    const CZynPoint big[] = {{0, 0}, {10, 0}, {0, 10}}, small[] = {{1, 1}, {2, 1}, {1, 2}};
    CZynPoint corners[14];
    int count = 0;
    EXPECT_TRUE(IntersectTriangles(small, big, corners, count));
    // The small triangle lies wholly inside the big one, so the overlap is its own three corners.
    EXPECT_EQ(count, 3);
}

TEST(GeometryMathTest, InvertsMatricesWithZerosOnTheDiagonal)
{
    // The first element is zero, so elimination can't start without exchanging rows.
    const double original[16] = {0, 2, 0, 0, 1, 0, 0, 0, 0, 0, 5, 0, 3, 4, 0, 1};
    double inverse[16], product[16];
    // The inversion works in place, and the original is needed for the product.
    std::copy(std::begin(original), std::end(original), inverse);
    ASSERT_TRUE(InvertMatrix4x4(inverse));
    MultiplyMatrix4x4(original, inverse, product);
    // In a 4 by 4 matrix the indices divisible by 5 are the diagonal, where the product must be 1.
    for (int i = 0; i < 16; ++i)
        EXPECT_NEAR(product[i], i % 5 == 0, 1e-12);
    EXPECT_NEAR(GetDeterminant(original, 4), -10, 1e-12);
    // The second row is twice the first, so there is no inverse.
    double flat[16] = {1, 2, 0, 0, 2, 4};
    EXPECT_FALSE(InvertMatrix4x4(flat));
}

TEST(GeometryMathTest, MatrixOrderAndCentres)
{
    CZynMatrix turn;
    // The turn is about (10, 0), which carries (20, 0) to (10, 10), clockwise where y points down.
    turn.SetRotate(90, 10, 0);
    CZynPoint point(20, 0);
    turn.TransformPoint(point);
    EXPECT_NEAR(point.x, 10, 1e-12);
    EXPECT_NEAR(point.y, 10, 1e-12);

    CZynMatrix first, second;
    first.SetTranslate(5, 0);
    second.SetScale(2);
    CZynMatrix before = first, after = first;
    // By default the argument acts first: (1, 1) becomes (2, 2), then (7, 2). With TRUE it acts
    // last: (6, 1), then (12, 2).
    before.Multiply(second); // scaled, then moved
    after.Multiply(second, TRUE);
    CZynPoint a(1, 1), b(1, 1);
    before.TransformPoint(a);
    after.TransformPoint(b);
    EXPECT_EQ(a, CZynPoint(7, 2));
    EXPECT_EQ(b, CZynPoint(12, 2));
    EXPECT_FALSE(CZynMatrix().TransformPoint(a));
}
