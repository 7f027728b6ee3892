/*
 * Paints small scenes through Direct2D, reads pixels back and compares them with values worked out
 * by hand or with a second scene painted another way. A Scene arrives with its drawing pass
 * already open, so tests end the pass without beginning one and call BeginDraw only to start
 * another. Most pixel checks follow EndDraw, but some look at the result while the pass is still
 * open. The geometry tests need no scene: they write a figure through a sink, close the sink and
 * only then ask for points or bounds.
 */
#include <algorithm>
#include <cfloat>
#include <cmath>

#include "Scene.h"

using namespace test;

namespace
{

// Serves as the content bounds of a layer, so that only the mask, if there is one, limits what the
// layer shows.
constexpr D2D1_RECT_F Everything{-FLT_MAX, -FLT_MAX, FLT_MAX, FLT_MAX};

// Layers as callers push them: everything inside the mask, as opaque as asked.
void PushLayer(ID2D1RenderTarget& target, ID2D1Geometry* mask, float opacity, ID2D1Brush* brush = nullptr)
{
    // This reference ends when the function returns, while the layer is still pushed. The target
    // therefore has to hold on to the layer until it comes off.
    CComPtr<ID2D1Layer> layer;
    target.CreateLayer(nullptr, &layer);
    target.PushLayer({Everything, mask, D2D1_ANTIALIAS_MODE_PER_PRIMITIVE, D2D1_IDENTITY_MATRIX, opacity, brush,
                      D2D1_LAYER_OPTIONS_NONE},
                     layer);
}

CComPtr<ID2D1EllipseGeometry> Ellipse(float x, float y, float rx, float ry)
{
    CComPtr<ID2D1EllipseGeometry> ellipse;
    Factory().CreateEllipseGeometry({{x, y}, rx, ry}, &ellipse);
    return ellipse;
}

}

// Half opaque colour lands on a bitmap expected to start out black, so the colour bytes agree in
// both modes: 255 * 0.5 gives 128 and 192 * 0.5 gives 96. Only the top byte differs, being 255
// where alpha is ignored and 128 where it is kept.
TEST(Direct2DTest, AlphaModeDecidesAboutTheAlphaByte)
{
    for (auto [mode, alpha] :
         {std::pair(D2D1_ALPHA_MODE_IGNORE, 255u), std::pair(D2D1_ALPHA_MODE_PREMULTIPLIED, 128u)}) {
        Scene scene(9, 9, mode);
        // The rectangle overhangs the bitmap by two pixels on each side, so the outermost pixels
        // are fully covered too and every pixel can be held to the same values.
        scene.target->FillRectangle({-2, -2, 11, 11}, scene.Brush(1, 192 / 255.0f, 128 / 255.0f, 0.5f));
        scene.target->EndDraw();
        for (int y = 0; y < 9; ++y) {
            for (int x = 0; x < 9; ++x) {
                EXPECT_EQ(scene.At(x, y) >> 24, alpha);
                EXPECT_NEAR(scene.Red(x, y), 128, 1);
                EXPECT_NEAR(scene.Green(x, y), 96, 1);
            }
        }
    }
}

// Each fill has to blend with what the device context holds at that moment, not with a copy taken
// at BeginDraw. The second GDI fill wipes out the blue, so green at one half over red 200 gives
// (100, 128, 0). A stale copy would give about (50, 128, 64).
TEST(Direct2DTest, ComposesOverWhatGdiHasPainted)
{
    Scene scene(20, 20);
    scene.target->EndDraw();
    HBRUSH red = CreateSolidBrush(RGB(200, 0, 0));
    const RECT all{0, 0, 20, 20};
    FillRect(scene.dc, &all, red);
    scene.target->BeginDraw();
    scene.target->FillRectangle({0, 0, 20, 10}, scene.Brush(0, 0, 1, 0.5f));
    FillRect(scene.dc, &all, red); // others may paint while the pass is open
    scene.target->FillRectangle({0, 0, 20, 10}, scene.Brush(0, 1, 0, 0.5f));
    scene.target->EndDraw();
    DeleteObject(red);
    EXPECT_EQ(GetPixel(scene.dc, 5, 5), RGB(100, 128, 0));
    // Row 15 lies below both translucent rectangles and shows that pixels they don't cover keep
    // what GDI painted.
    EXPECT_EQ(GetPixel(scene.dc, 5, 15), RGB(200, 0, 0));
}

TEST(Direct2DTest, RespectsTheClipOfTheDeviceContext)
{
    Scene scene(20, 20);
    scene.Clear(1, 1, 1);
    scene.target->EndDraw();
    // The hole is cut between two passes, so the second BeginDraw has to heed a clip that was not
    // there during the first.
    ExcludeClipRect(scene.dc, 5, 5, 15, 15);
    scene.target->BeginDraw();
    scene.target->FillEllipse({{10, 10}, 9, 9}, scene.Brush(0, 0, 0));
    scene.target->EndDraw();
    // Both points lie inside the circle, which spans 1 to 19 in each direction. Row 3 is above the
    // hole and turns black, while (10, 10) is inside it and stays white.
    EXPECT_EQ(scene.Red(10, 3), 0);
    EXPECT_EQ(scene.Red(10, 10), 255);
}

// The sign of the height is the only difference between the two scenes. At takes the same
// coordinates for both, so any mismatch comes from how rows are addressed or painted.
TEST(Direct2DTest, RowOrderMakesNoDifference)
{
    Scene up(60, 40);
    Scene down(60, -40);
    for (Scene* scene : {&up, &down}) {
        scene->Clear(1, 1, 1);
        // Tilting everything gives slanted, partly covered edges, where a difference between the
        // two row orders would show soonest.
        scene->target->SetTransform({0.9f, 0.3f, -0.3f, 0.9f, 12, 2});
        scene->target->FillEllipse({{20, 14}, 15, 8}, scene->Brush(1, 0, 0, 0.7f));
        scene->target->DrawLine({2, 3}, {40, 25}, scene->Brush(0, 0, 1), 3, nullptr);
        scene->target->EndDraw();
    }
    for (int y = 0; y < 40; ++y) {
        for (int x = 0; x < 60; ++x)
            ASSERT_EQ(up.At(x, y), down.At(x, y)) << x << ", " << y;
    }
}

// Nine triangles share a centre and meet along slanted edges. Blending two halves of a pixel one
// after the other would leave 0.5 * 0.5 of the white, about 64, so the limit of 3 demands that
// shares of neighbours add up.
TEST(Direct2DTest, NeighboursShowNoSeam)
{
    Scene scene(100, 100);
    scene.Clear(1, 1, 1);
    auto black = scene.Brush(0, 0, 0);
    constexpr int Slices = 9;
    auto corner = [](int i) {
        // At radius 90 the outer side of each triangle stays about 84 from the centre, beyond the
        // farthest corner of the bitmap at about 71. Thus the whole bitmap is covered and only the
        // inner edges can let white through.
        const float angle = 0.3f + i * 6.2831853f / Slices;
        return D2D1_POINT_2F{50.3f + 90 * std::cos(angle), 49.6f + 90 * std::sin(angle)};
    };
    for (int i = 0; i < Slices; ++i)
        scene.target->FillGeometry(Figure({{50.3f, 49.6f}, corner(i), corner(i + 1)}), black);
    scene.target->EndDraw();
    for (int y = 0; y < 100; ++y) {
        for (int x = 0; x < 100; ++x) {
            const bool isMiddle = std::abs(x - 50) < 2 && std::abs(y - 49) < 2; // where all corners meet
            ASSERT_LE(scene.Red(x, y), isMiddle ? 24 : 3) << x << ", " << y;
        }
    }
}

// Strips 3.4 high meet between pixel rows, for instance at 5.4, where row 5 belongs to one strip
// by 0.4 and to the next by 0.6. Blended separately they would leave 0.24 of the white, about 61.
TEST(Direct2DTest, StackedNeighboursShowNoSeam)
{
    Scene scene(400, 40);
    scene.Clear(1, 1, 1);
    auto black = scene.Brush(0, 0, 0);
    for (float y = 2; y < 36; y += 3.4f) {
        scene.target->FillRectangle({0, y, 200, y + 3.4f}, black);
        // The right half repeats the strip as a general figure, so both ways of filling are held
        // to the same limit, as is the joint between them at x = 200.
        scene.target->FillGeometry(Figure({{200, y}, {400, y}, {400, y + 3.4f}, {200, y + 3.4f}}), black);
    }
    scene.target->EndDraw();
    for (int y = 2; y < 36; ++y) {
        for (int x = 0; x < 400; ++x)
            ASSERT_LE(scene.Red(x, y), 3) << x << ", " << y;
    }
}

// Heights of 1e30 fit no integer type, so coordinates have to be limited before they become pixel
// rows. The sides at 10 and 20 must stay in place all the same.
TEST(Direct2DTest, FiguresMayReachBeyondAllNumbersOfPixels)
{
    Scene scene(30, 10);
    scene.Clear(1, 1, 1);
    scene.target->FillGeometry(Figure({{10, -1e30f}, {20, -1e30f}, {20, 1e30f}, {10, 1e30f}}), scene.Brush(0, 0, 0));
    scene.target->EndDraw();
    EXPECT_EQ(scene.Red(5, 5), 255);
    EXPECT_EQ(scene.Red(15, 5), 0);
    EXPECT_EQ(scene.Red(25, 5), 255);
}

TEST(Direct2DTest, WhatLiesAboveHidesWhatIsBelow)
{
    // The second figure covers the same part of the edge's pixels as the first: nothing of the first may remain.
    Scene scene(20, 20);
    scene.Clear(1, 1, 1);
    // The top edge at 4.5 halves row 4. Red leaves green at 128 there, and black halves that to
    // 64. If the two coverages were added up as for neighbours, no white would remain and green
    // would be 0.
    auto figure = Figure({{2, 4.5f}, {18, 4.5f}, {18, 15}, {2, 15}});
    scene.target->FillGeometry(figure, scene.Brush(1, 0, 0));
    scene.target->FillGeometry(figure, scene.Brush(0, 0, 0));
    scene.target->EndDraw();
    EXPECT_NEAR(scene.Green(10, 4), 64, 2); // half black over half red over white
    EXPECT_NEAR(scene.Red(10, 4), 128, 2);
    EXPECT_EQ(scene.Red(10, 5), 0);
}

// The layer is pushed first and popped first, although the clip pushed after it is still on.
// Neither may take the other off.
TEST(Direct2DTest, ClipsAndLayersComeOffInAnyOrder)
{
    Scene scene(40, 40);
    scene.Clear(1, 1, 1);
    auto black = scene.Brush(0, 0, 0);
    // The ellipse is a temporary that is released at the end of this statement, so the pushed
    // layer has to keep its mask alive.
    PushLayer(*scene.target, Ellipse(20, 20, 15, 15), 0.5f);
    scene.target->PushAxisAlignedClip({0, 0, 20, 40}, D2D1_ANTIALIAS_MODE_PER_PRIMITIVE);
    scene.target->FillRectangle({0, 0, 40, 40}, black);
    // Inside the layer the second fill changes nothing, as black is already opaque there. Opacity
    // is applied once on popping, giving 128; fading each fill by itself would give about 64.
    scene.target->FillRectangle({0, 0, 40, 40}, black); // the layer is translucent as a whole
    scene.target->PopLayer();
    // The three points are inside both shapes, inside the ellipse but right of the clip, and
    // outside the ellipse. They are read before EndDraw, so the popped layer must already show.
    EXPECT_NEAR(scene.Red(10, 20), 128, 1);
    EXPECT_EQ(scene.Red(30, 20), 255);
    EXPECT_EQ(scene.Red(1, 1), 255);
    // The clip is still there.
    scene.target->FillRectangle({0, 0, 40, 4}, black);
    EXPECT_EQ(scene.Red(10, 2), 0);
    EXPECT_EQ(scene.Red(30, 2), 255);
    scene.target->PopAxisAlignedClip();
    scene.target->PopAxisAlignedClip(); // one too many
    // No layer is left by now, so this pop is surplus as well. The fill that follows reaches x =
    // 30, outside the former clip, and proves that drawing goes on unrestricted.
    scene.target->PopLayer();
    scene.target->FillRectangle({0, 36, 40, 40}, black);
    EXPECT_EQ(scene.Red(30, 38), 0);
    scene.target->EndDraw();
}

// The clip is pushed while everything is moved by 10, so it covers 10 to 20 on the bitmap. Going
// back to the identity must not shift it, and the pixels on both sides of its borders pin that
// down.
TEST(Direct2DTest, ClipKeepsTheTransformOfItsPush)
{
    Scene scene(40, 40);
    scene.Clear(1, 1, 1);
    scene.target->SetTransform({1, 0, 0, 1, 10, 10});
    scene.target->PushAxisAlignedClip({0, 0, 10, 10}, D2D1_ANTIALIAS_MODE_PER_PRIMITIVE);
    scene.target->SetTransform(D2D1_IDENTITY_MATRIX);
    scene.target->FillRectangle({-1e30f, -1e30f, 1e30f, 1e30f}, scene.Brush(0, 0, 0));
    scene.target->EndDraw();
    EXPECT_EQ(scene.Red(9, 15), 255);
    EXPECT_EQ(scene.Red(10, 10), 0);
    EXPECT_EQ(scene.Red(19, 19), 0);
    EXPECT_EQ(scene.Red(20, 19), 255);
}

// The same shapes are painted with and without a clip from 10.5 to 30.5. Pixels 11 to 29 lie
// wholly inside and must agree, pixels below 10 or above 30 stay white, and the half covered ring
// at 10 and 30 is left out of the loop.
TEST(Direct2DTest, ClipBetweenPixelsChangesItsEdgesOnly)
{
    Scene free(40, 40), clipped(40, 40);
    clipped.Clear(1, 1, 1);
    free.Clear(1, 1, 1);
    const D2D1_RECT_F clip{10.5f, 10.5f, 30.5f, 30.5f};
    clipped.target->PushAxisAlignedClip(clip, D2D1_ANTIALIAS_MODE_PER_PRIMITIVE);
    for (Scene* scene : {&free, &clipped}) {
        const auto brush = scene->Brush(0, 0, 0, 0.6f);
        scene->target->FillRectangle({2, 2, 38, 20}, brush);
        scene->target->FillRectangle({12.3f, 18.2f, 25.6f, 28.7f}, brush);
        scene->target->DrawLine({5, 8}, {33, 37}, brush, 3);
    }
    clipped.target->PopAxisAlignedClip();
    free.target->EndDraw();
    clipped.target->EndDraw();
    const auto isIn = [](int place, int from, int to) { return place >= from && place < to; };
    for (int y = 0; y < 40; ++y)
        for (int x = 0; x < 40; ++x) {
            if (isIn(x, 11, 30) && isIn(y, 11, 30)) {
                // One step of difference is allowed for rounding, as a clip with soft edges may
                // blend by another route.
                EXPECT_NEAR(clipped.Red(x, y), free.Red(x, y), 1) << x << ", " << y;
            } else if (!isIn(x, 10, 31) || !isIn(y, 10, 31)) {
                EXPECT_EQ(clipped.Red(x, y), 255) << x << ", " << y;
            }
        }
    // One ring pixel is checked as the mean of white and the unclipped result. Only the first
    // rectangle reaches it: 255 * 0.4 is 102 in the free scene, so about 178 is expected here.
    EXPECT_NEAR(clipped.Red(25, 10), (255 + free.Red(25, 10)) / 2, 1);
}

// The brush's alpha grows from 0 to 1 over 100 pixels and scales the black in the layer. Pixel 50
// has its centre at 50.5, so 0.495 of the white remains, about 126.
TEST(Direct2DTest, OpacityBrushFadesALayer)
{
    Scene scene(100, 10);
    scene.Clear(1, 1, 1);
    const D2D1_GRADIENT_STOP stops[] = {{0, {0, 0, 0, 0}}, {1, {0, 0, 0, 1}}};
    CComPtr<ID2D1GradientStopCollection> collection;
    CComPtr<ID2D1LinearGradientBrush> fade;
    scene.target->CreateGradientStopCollection(stops, 2, D2D1_GAMMA_2_2, D2D1_EXTEND_MODE_CLAMP, &collection);
    scene.target->CreateLinearGradientBrush({{0, 0}, {100, 0}}, nullptr, collection, &fade);
    // Without a mask and at full opacity, only the brush decides how much of the layer shows.
    PushLayer(*scene.target, nullptr, 1, fade);
    scene.target->FillRectangle({0, 0, 100, 10}, scene.Brush(0, 0, 0));
    scene.target->EndDraw(); // what was not taken off is finished
    EXPECT_NEAR(scene.Red(0, 5), 255, 3);
    EXPECT_NEAR(scene.Red(50, 5), 127, 3);
    EXPECT_NEAR(scene.Red(99, 5), 0, 3);
}

// Two circles around (50, 50) with radii 40 and 20 split the plane into middle, ring and outside.
// Each mode is described by which of the first two it keeps; the outside is never part of the
// result.
TEST(Direct2DTest, GeometriesCombine)
{
    auto big = Ellipse(50, 50, 40, 40);
    auto small = Ellipse(50, 50, 20, 20);
    struct Case {
        D2D1_COMBINE_MODE mode;
        BOOL middle, ring;
    };
    for (const Case& c : {Case{D2D1_COMBINE_MODE_UNION, TRUE, TRUE}, Case{D2D1_COMBINE_MODE_INTERSECT, TRUE, FALSE},
                          Case{D2D1_COMBINE_MODE_XOR, FALSE, TRUE}, Case{D2D1_COMBINE_MODE_EXCLUDE, FALSE, TRUE}}) {
        CComPtr<ID2D1PathGeometry> result;
        CComPtr<ID2D1GeometrySink> sink;
        Factory().CreatePathGeometry(&result);
        result->Open(&sink);
        ASSERT_EQ(big->CombineWithGeometry(small, c.mode, nullptr, 0.25f, sink), S_OK);
        sink->Close();
        auto contains = [&](float x, float y) {
            BOOL inside = FALSE;
            result->FillContainsPoint({x, y}, nullptr, 0.25f, &inside);
            return inside;
        };
        EXPECT_EQ(contains(50, 50), c.middle) << c.mode;
        // (50, 20) is 30 away from the centre, thus between the two radii.
        EXPECT_EQ(contains(50, 20), c.ring) << c.mode;
        EXPECT_FALSE(contains(5, 5)) << c.mode;
        // Only the outlines of both are left, no lines between.
        BOOL onLine = TRUE;
        // The point is on the left of the ring, about 30 from the centre and clear of both
        // outlines, so only a leftover dividing line could touch it. Starting from TRUE makes the
        // check fail if the call writes nothing.
        result->StrokeContainsPoint({20, 50.2f}, 1, nullptr, nullptr, 0.25f, &onLine);
        EXPECT_FALSE(onLine) << c.mode;
        D2D1_RECT_F bounds;
        result->GetBounds(nullptr, &bounds);
        // The big circle begins at 50 - 40 = 10, the small one at 50 - 20 = 30, and only the
        // intersection loses the big outline.
        EXPECT_NEAR(bounds.left, c.mode == D2D1_COMBINE_MODE_INTERSECT ? 30 : 10, 0.3) << c.mode;
    }
}

TEST(Direct2DTest, CrossingAndTouchingFiguresCombine)
{
    // Area is estimated by counting the pixel centres inside a 40 by 40 field. Centres lie at
    // halves, so none falls on the whole-numbered sides of the squares and their counts are exact.
    auto area = [](ID2D1Geometry* geometry) {
        int inside = 0;
        for (int y = 0; y < 40; ++y) {
            for (int x = 0; x < 40; ++x) {
                BOOL contains = FALSE;
                geometry->FillContainsPoint({x + 0.5f, y + 0.5f}, nullptr, 0.1f, &contains);
                inside += contains;
            }
        }
        return inside;
    };
    auto combined = [&](ID2D1Geometry* a, ID2D1Geometry* b, D2D1_COMBINE_MODE mode) {
        CComPtr<ID2D1PathGeometry> result;
        CComPtr<ID2D1GeometrySink> sink;
        Factory().CreatePathGeometry(&result);
        result->Open(&sink);
        a->CombineWithGeometry(b, mode, nullptr, 0.1f, sink);
        sink->Close();
        return area(result);
    };
    auto square = Figure({{0, 0}, {20, 0}, {20, 20}, {0, 20}});
    auto beside = Figure({{20, 0}, {40, 0}, {40, 20}, {20, 20}});
    auto bow = Figure({{0, 0}, {20, 20}, {20, 0}, {0, 20}}); // crosses itself in the middle
    // The squares share only the side at x = 20: 400 + 400 centres in the union, none in common. A
    // square combined with itself by XOR must vanish, although all its edges coincide.
    EXPECT_EQ(combined(square, beside, D2D1_COMBINE_MODE_UNION), 800);
    EXPECT_EQ(combined(square, beside, D2D1_COMBINE_MODE_INTERSECT), 0);
    EXPECT_EQ(combined(square, square, D2D1_COMBINE_MODE_XOR), 0);
    const int bowArea = area(bow);
    // The bow consists of two triangles of 100 each. Its diagonals run straight through pixel
    // centres, 20 on each, which may count either way; hence the tolerance.
    EXPECT_NEAR(bowArea, 200, 20);
    EXPECT_NEAR(combined(square, bow, D2D1_COMBINE_MODE_EXCLUDE), 400 - bowArea, 20);
}

// Taking a rounded box away from its copy moved down and to the right leaves a narrow strip.
// Nearly coincident edges are hard to combine, so a hundred sizes and positions are tried, with
// radii from 1 to 9 and shifts from 1 to 4.
TEST(Direct2DTest, WhatAMovedFigureLeavesUncoveredIsNarrow)
{
    for (int seed = 0; seed < 100; ++seed) {
        const float left = 10.3f + seed * 0.37f, width = 30 + seed * 0.61f, height = 22 + seed * 0.43f;
        const float radius = 1 + seed % 9, moved = 1 + seed % 4;
        const auto make = [&](float offset) {
            CComPtr<ID2D1RoundedRectangleGeometry> box;
            Factory().CreateRoundedRectangleGeometry(
                {{left + offset, 10 + offset, left + width + offset, 10 + height + offset}, radius, radius}, &box);
            return box;
        };
        CComPtr<ID2D1PathGeometry> shadow;
        CComPtr<ID2D1GeometrySink> sink;
        Factory().CreatePathGeometry(&shadow);
        shadow->Open(&sink);
        ASSERT_EQ(make(moved)->CombineWithGeometry(make(0), D2D1_COMBINE_MODE_EXCLUDE, nullptr, 0.25f, sink), S_OK);
        sink->Close();
        for (float share = 0.1f; share < 1; share += 0.1f) {
            BOOL under = TRUE, beside = FALSE;
            // This point runs along the diagonal of the unmoved box, which was taken away, so the
            // result must not contain it.
            shadow->FillContainsPoint({left + width * share, 10 + height * share}, nullptr, 0.25f, &under);
            // Half the shift beyond the unmoved box's right edge is the middle of the strip. For
            // seed 0 the edges are at 40.3 and 41.3 and the point is at 40.8.
            shadow->FillContainsPoint({left + width + moved / 2, 20 + (height - 20) * share}, nullptr, 0.25f, &beside);
            EXPECT_FALSE(under) << seed << " " << share;
            EXPECT_TRUE(beside) << seed << " " << share;
        }
    }
}

TEST(Direct2DTest, LinesHaveTheirOwnEnds)
{
    // The line runs from 20 to 40; how far ink reaches beyond depends on the end.
    auto reach = [](D2D1_CAP_STYLE start, D2D1_CAP_STYLE end) {
        CComPtr<ID2D1StrokeStyle> style;
        Factory().CreateStrokeStyle(
            {start, end, D2D1_CAP_STYLE_FLAT, D2D1_LINE_JOIN_MITER, 10, D2D1_DASH_STYLE_SOLID, 0}, nullptr, 0, &style);
        Scene scene(60, 20);
        scene.Clear(1, 1, 1);
        scene.target->DrawLine({20, 10}, {40, 10}, scene.Brush(0, 0, 0), 10, style);
        scene.target->EndDraw();
        // Adds up partial coverage along a row, so the sum is the length of the ink in pixels even
        // where the cap's edge is soft.
        auto ink = [&](int from, int to, int y) {
            double sum = 0;
            for (int x = from; x < to; ++x)
                sum += (255 - scene.Red(x, y)) / 255.0;
            return std::round(sum);
        };
        // Row 9 runs next to the axis of the line and row 5 along its rim, which tells the shapes
        // of the caps apart.
        return std::array{ink(0, 20, 9), ink(0, 20, 5), ink(40, 60, 9), ink(40, 60, 5)};
    };
    EXPECT_EQ(reach(D2D1_CAP_STYLE_FLAT, D2D1_CAP_STYLE_SQUARE), (std::array{0.0, 0.0, 5.0, 5.0}));
    // With a half width of 5, the round cap reaches about 5 near the axis and sqrt(25 - 4.5 *
    // 4.5), about 2, at the rim. The triangle loses one pixel per row, 4.5 and 0.5, which round to
    // 5 and 1.
    EXPECT_EQ(reach(D2D1_CAP_STYLE_ROUND, D2D1_CAP_STYLE_TRIANGLE), (std::array{5.0, 2.0, 5.0, 1.0}));
}

// A plain upright line and a path with an additional point on the same line must give identical
// bits, whichever way each is drawn. Translucent colour would reveal any pixel painted twice.
TEST(Direct2DTest, UprightLinesLookLikeThoseWithAPointOnTheWay)
{
    for (const auto cap : {D2D1_CAP_STYLE_FLAT, D2D1_CAP_STYLE_ROUND, D2D1_CAP_STYLE_TRIANGLE}) {
        CComPtr<ID2D1StrokeStyle> style;
        Factory().CreateStrokeStyle({cap, cap, cap, D2D1_LINE_JOIN_MITER, 10, D2D1_DASH_STYLE_SOLID, 0}, nullptr, 0,
                                    &style);
        // The cases are a line straddling two columns, one filling a single column between
        // fractional ends, and a wide one whose ends lie outside the bitmap. In each, 12.4 lies
        // between top and bottom, so the additional point makes no bend.
        for (const auto& [x, top, bottom, width] :
             {std::array{20.0f, 5.0f, 30.0f, 1.0f}, {20.5f, 5.3f, 30.8f, 1.0f}, {9.3f, -7.0f, 50.0f, 4.4f}}) {
            Scene line(40, 40), bent(40, 40);
            line.Clear(0, 0, 0.5f);
            bent.Clear(0, 0, 0.5f);
            line.target->DrawLine({x, bottom}, {x, top}, line.Brush(1, 0.6f, 0, 0.7f), width, style);
            bent.target->DrawGeometry(Figure({{x, bottom}, {x, 12.4f}, {x, top}}, false), bent.Brush(1, 0.6f, 0, 0.7f),
                                      width, style);
            line.target->EndDraw();
            bent.target->EndDraw();
            for (int i = 0; i < 40 * 40; ++i)
                EXPECT_EQ(line.bits[i], bent.bits[i]) << cap << " " << x << ": " << i % 40 << ", " << i / 40;
        }
    }
}

// Dots have no length of their own and follow each other at two line widths; the square caps give
// them their ink. Starting at 0.5 they fill pixels 0, 2, 4 and so on, with the odd ones left
// white.
TEST(Direct2DTest, ThinDottedLineIsSeen)
{
    CComPtr<ID2D1StrokeStyle> dots;
    Factory().CreateStrokeStyle({D2D1_CAP_STYLE_FLAT, D2D1_CAP_STYLE_FLAT, D2D1_CAP_STYLE_SQUARE, D2D1_LINE_JOIN_MITER,
                                 10, D2D1_DASH_STYLE_DOT, 0},
                                nullptr, 0, &dots);
    Scene scene(40, 5);
    scene.Clear(1, 1, 1);
    scene.target->DrawLine({0.5f, 2.5f}, {39.5f, 2.5f}, scene.Brush(0, 0, 0), 1, dots);
    scene.target->EndDraw();
    // The first and last pixels are left out, as the ends of the line have caps of their own.
    for (int x = 2; x < 38; ++x)
        EXPECT_EQ(scene.Red(x, 2), x % 2 ? 255 : 0) << x;
}

TEST(Direct2DTest, LongSeriesKeepsItsPeaks)
{
    // Many points in each column: the few that stick out must still be drawn.
    CComPtr<ID2D1PathGeometry> path;
    CComPtr<ID2D1GeometrySink> sink;
    Factory().CreatePathGeometry(&path);
    path->Open(&sink);
    sink->BeginFigure({0, 50}, D2D1_FIGURE_BEGIN_HOLLOW);
    // A thousand points share each pixel column and wobble between 50 and 51. Just two leave the
    // band, at x = 50.5 up to 10 and at x = 70.5 down to 90, so thinning out the points carelessly
    // would lose them.
    for (int i = 1; i < 100000; ++i)
        sink->AddLine({i / 1000.0f, i == 50500 ? 10.0f : i == 70500 ? 90.0f : 50.0f + i % 2});
    sink->EndFigure(D2D1_FIGURE_END_OPEN);
    sink->Close();
    Scene scene(100, 100);
    scene.Clear(1, 1, 1);
    scene.target->DrawGeometry(path, scene.Brush(0, 0, 0), 1, nullptr);
    scene.target->EndDraw();
    auto darkest = [&](int y) {
        int least = 255;
        for (int x = 0; x < 100; ++x)
            least = std::min(least, scene.Red(x, y));
        return least;
    };
    // Rows 15 and 85 are crossed by the two spikes alone. Row 5 is beyond the upper peak and must
    // stay white, so the sharp turn may not shoot out far.
    EXPECT_LT(darkest(15), 160);
    EXPECT_LT(darkest(85), 160);
    EXPECT_EQ(darkest(5), 255);
}

TEST(Direct2DTest, ArcsReachTheirEnd)
{
    // The arc runs from (10, 50) to (50, 50), a chord of 40. The bounds show which side it bulges
    // to and how far.
    auto bounds = [](D2D1_SIZE_F radii, D2D1_SWEEP_DIRECTION direction, D2D1_ARC_SIZE size) {
        CComPtr<ID2D1PathGeometry> path;
        CComPtr<ID2D1GeometrySink> sink;
        Factory().CreatePathGeometry(&path);
        path->Open(&sink);
        sink->BeginFigure({10, 50}, D2D1_FIGURE_BEGIN_FILLED);
        sink->AddArc({{50, 50}, radii, 0, direction, size});
        sink->EndFigure(D2D1_FIGURE_END_OPEN);
        sink->Close();
        D2D1_RECT_F rect;
        path->GetBounds(nullptr, &rect);
        return rect;
    };
    // Half a circle whichever radius: one that is too small grows.
    for (float radius : {20.0f, 5.0f}) {
        // Radius 20 just spans the chord and rises to 50 - 20 = 30. Radius 5 can't reach the end
        // and is scaled up to 20, giving the same bounds.
        const D2D1_RECT_F above = bounds({radius, radius}, D2D1_SWEEP_DIRECTION_CLOCKWISE, D2D1_ARC_SIZE_SMALL);
        EXPECT_NEAR(above.top, 30, 0.01);
        EXPECT_NEAR(above.bottom, 50, 0.01);
    }
    const D2D1_RECT_F large = bounds({25, 25}, D2D1_SWEEP_DIRECTION_COUNTER_CLOCKWISE, D2D1_ARC_SIZE_LARGE);
    EXPECT_NEAR(large.bottom, 90, 0.01); // the centre lies 15 below, the edge 25 further
    // More than half the circle is drawn, including its leftmost and rightmost points, so the
    // width is the full diameter of 2 * 25.
    EXPECT_NEAR(large.right - large.left, 50, 0.01);
}

// The origin is the centre moved by 20, so (70, 50). To the right the rim is at 90 and halfway is
// 80; to the left it is at 10 and halfway is 40. The blue background would show wherever the brush
// painted nothing.
TEST(Direct2DTest, RadialGradientIsBrightAtItsOrigin)
{
    Scene scene(100, 100);
    scene.Clear(0, 0, 1);
    const D2D1_GRADIENT_STOP stops[] = {{0, {1, 1, 1, 1}}, {1, {0, 0, 0, 1}}};
    CComPtr<ID2D1GradientStopCollection> collection;
    CComPtr<ID2D1RadialGradientBrush> brush;
    scene.target->CreateGradientStopCollection(stops, 2, D2D1_GAMMA_2_2, D2D1_EXTEND_MODE_CLAMP, &collection);
    scene.target->CreateRadialGradientBrush({{50, 50}, {20, 0}, 40, 40}, nullptr, collection, &brush);
    scene.target->FillRectangle({0, 0, 100, 100}, brush);
    scene.target->EndDraw();
    EXPECT_GT(scene.Red(70, 50), 245);
    EXPECT_NEAR(scene.Red(80, 50), 128, 8); // halfway to the near rim
    EXPECT_NEAR(scene.Red(40, 50), 128, 8); // halfway to the far one
    EXPECT_EQ(scene.At(2, 2), 0xFF000000);  // the last colour goes on outside
}

// Of two stops at the same offset, the outer one colours only what lies beyond the gradient and
// the inner one starts or ends the blend. Here that gives red before 40, plain blue up to 60 and
// green after it, so the order within the array matters.
TEST(Direct2DTest, TwoStopsAtOneEndColourWhatLiesOutside)
{
    Scene scene(100, 10);
    const D2D1_GRADIENT_STOP stops[] = {{0, {1, 0, 0, 1}}, {0, {0, 0, 1, 1}}, {1, {0, 0, 1, 1}}, {1, {0, 1, 0, 1}}};
    CComPtr<ID2D1GradientStopCollection> collection;
    CComPtr<ID2D1LinearGradientBrush> brush;
    scene.target->CreateGradientStopCollection(stops, 4, D2D1_GAMMA_2_2, D2D1_EXTEND_MODE_CLAMP, &collection);
    scene.target->CreateLinearGradientBrush({{40, 0}, {60, 0}}, nullptr, collection, &brush);
    scene.target->FillRectangle({0, 0, 100, 10}, brush);
    scene.target->EndDraw();
    EXPECT_EQ(scene.At(20, 5), 0xFFFF0000);
    EXPECT_EQ(scene.At(50, 5), 0xFF0000FF);
    EXPECT_EQ(scene.At(80, 5), 0xFF00FF00);
}

// One fill of the whole area must match twenty strips of 25 rows bit by bit, across, diagonally
// and downwards. The colour of a pixel may therefore depend on its place alone, not on where or
// how large a fill is.
TEST(Direct2DTest, LargeGradientsLookLikeSmallOnes)
{
    constexpr int Width = 700, Height = 500, Part = 25;
    for (const D2D1_POINT_2F end : {D2D1_POINT_2F{Width, 0}, {Width, Height}, {0, Height}}) {
        auto paint = [end](Scene& scene, int rows) {
            const D2D1_GRADIENT_STOP stops[] = {{0, {1, 0, 0, 1}}, {1, {0, 1, 0, 0.5f}}};
            CComPtr<ID2D1GradientStopCollection> collection;
            CComPtr<ID2D1LinearGradientBrush> brush;
            scene.target->CreateGradientStopCollection(stops, 2, D2D1_GAMMA_2_2, D2D1_EXTEND_MODE_CLAMP, &collection);
            scene.target->CreateLinearGradientBrush({{0, 0}, end}, nullptr, collection, &brush);
            // Strips meet on whole pixel rows, so no soft edges disturb the comparison. With rows
            // equal to Height the loop runs once.
            for (int y = 0; y < Height; y += rows)
                scene.target->FillRectangle({0, float(y), Width, float(y + rows)}, brush);
            scene.target->EndDraw();
        };
        Scene whole(Width, Height), pieces(Width, Height);
        paint(whole, Height);
        paint(pieces, Part);
        EXPECT_TRUE(std::equal(whole.bits, whole.bits + Width * Height, pieces.bits)) << end.x << ' ' << end.y;
        EXPECT_GT(whole.Red(1, 1), 250);
        EXPECT_LT(whole.Red(Width - 1, Height - 1), 5);
    }
}

// The bitmap is drawn after both the offscreen target it came from and that target's parent scene
// are gone, so it must own or share its pixels independently of them.
TEST(Direct2DTest, BitmapsOutliveTheirTarget)
{
    CComPtr<ID2D1Bitmap> picture;
    {
        Scene scene(10, 10);
        CComPtr<ID2D1BitmapRenderTarget> offscreen;
        const D2D1_SIZE_F size{8, 6};
        const D2D1_PIXEL_FORMAT format{DXGI_FORMAT_B8G8R8A8_UNORM, D2D1_ALPHA_MODE_PREMULTIPLIED};
        ASSERT_EQ(scene.target->CreateCompatibleRenderTarget(&size, nullptr, &format,
                                                             D2D1_COMPATIBLE_RENDER_TARGET_OPTIONS_NONE, &offscreen),
                  S_OK);
        offscreen->BeginDraw();
        // Only the left four of eight columns are painted. The rest stays different from red, so
        // sampling from it would be noticed.
        offscreen->FillRectangle({0, 0, 4, 6}, scene.Brush(1, 0, 0));
        offscreen->EndDraw();
        offscreen->GetBitmap(&picture);
    }
    Scene scene(20, 20);
    scene.Clear(1, 1, 1);
    const D2D1_RECT_F left{2, 2, 10, 14}; // twice as large, its left half only
    const D2D1_RECT_F part{0, 0, 4, 6};
    scene.target->DrawBitmap(picture, &left, 1, D2D1_BITMAP_INTERPOLATION_MODE_LINEAR, &part);
    scene.target->EndDraw();
    EXPECT_EQ(scene.At(2, 2), 0xFFFF0000);
    // Pixel 9 has its centre at source position (9.5 - 2) / 2 = 3.75. Linear interpolation would
    // mix in a quarter of column 4, so sampling has to stop at the border of the requested part.
    EXPECT_EQ(scene.At(9, 13), 0xFFFF0000); // nothing of the other half at the edge
    EXPECT_EQ(scene.At(10, 10), 0xFFFFFFFF);
}
