/*
 * Draws faces and lines with the 3D engines and reads the pixels back from a canvas. An engine
 * paints only between AttachManager and DetachManager, and the canvas is left with its own opacity
 * factor afterwards. The OpenGL engine decides by depth what is in front, whatever the order of
 * the calls, while with the plain engine the face drawn later covers the earlier one.
 */
#include "graphics/ZynEngine3D.h"
#include "Canvas.h"

TEST(ZynEngine3DTest, KindsAndModes)
{
    std::unique_ptr<CZynEngine3D> engine(CreateEngine3D(ZynEngine3DOpenGL, 1));
    EXPECT_TRUE(engine->IsHardware());
    EXPECT_FALSE(engine->DrawsThroughManager());
    EXPECT_EQ(engine->GetMode(), 1);
    // An unknown kind falls back to the plain engine, which reports mode 0 although 1 was asked
    // for.
    engine.reset(CreateEngine3D(7, 1));
    EXPECT_FALSE(engine->IsHardware());
    EXPECT_TRUE(engine->DrawsThroughManager());
    EXPECT_EQ(engine->GetMode(), 0);
}

// The same faces in both orders: two that run through each other, with an edge line, over a ground that stays.
TEST(ZynEngine3DTest, DepthDecidesWhatIsInFront)
{
    const CZynBrush red(CZynColor(1, 0, 0)), blue(CZynColor(0, 0, 1)), black(CZynColor(0, 0, 0)),
        glass(CZynColor(1, 1, 1), 0.5);
    for (const bool isRedFirst : {false, true}) {
        Canvas canvas(ZynGraphicsD2D);
        canvas->FillRectangle({0, 100, 0, 100}, CZynBrush(CZynColor(0, 1, 0)));
        std::unique_ptr<CZynEngine3D> engine(CreateEngine3D(ZynEngine3DOpenGL, 1));
        const CZynRect area(10.5, 90, 10.5, 90);
        // The depth range from -1 to 1 takes in every z used below.
        engine->SetTargetRect(area, -1, 1);
        engine->AttachManager(canvas.manager.get());
        for (const bool isRed : {isRedFirst, !isRedFirst}) {
            // Red comes nearer to the right, blue to the left.
            const double left = isRed ? 1 : -1;
            // A smaller z is nearer. Depth runs evenly from x 20 to x 80, so the faces cross at x
            // 50. At x 30 red is at about 0.67 and blue at -0.67, so blue shows; at x 60 it is the
            // other way round.
            engine->DrawQuadrangle({20, 20, left}, {80, 20, -left}, {80, 80, -left}, {20, 80, left}, isRed ? red : blue,
                                   black, 1, TRUE, isRed);
        }
        // At depth 0 the line shows only above the faces, which begin at y 20, and inside the
        // target, which begins at 10.5: black at y 15, still ground at y 5.
        engine->DrawLine({30, 0, 0}, {30, 100, 0}, black, 4);                             // behind blue
        engine->FillPolygon(CZynPolygon({{60, 30, 0}, {70, 30, 0}, {70, 40, 0}}), glass); // over all that is there
        engine->DetachManager(area, canvas.manager.get());
        EXPECT_EQ(canvas.At(30, 50), RGB(0, 0, 255)) << isRedFirst;
        EXPECT_EQ(canvas.At(60, 50), RGB(255, 0, 0)) << isRedFirst;
        // Red is nearer than the glass here, at about -0.63 against 0, yet half of the white lies
        // over it: 255 stays and 0 becomes 128.
        EXPECT_EQ(canvas.At(69, 32), RGB(255, 128, 128)) << isRedFirst;
        EXPECT_EQ(canvas.At(30, 15), RGB(0, 0, 0));
        EXPECT_EQ(canvas.At(15, 50), RGB(0, 255, 0));
        EXPECT_EQ(canvas.At(30, 5), RGB(0, 255, 0)); // outside the target
        EXPECT_LT(canvas.Red(80, 50), 140);          // the edge, over its own face
        EXPECT_EQ(canvas->m_opacityFactor, -1);
    }
}

TEST(ZynEngine3DTest, DrawsOnlyBetweenAttachAndDetach)
{
    for (int kind : {ZynGraphicsGDI, ZynGraphicsD2D}) {
        Canvas canvas(kind);
        const CZynBrush black(CZynColor(0, 0, 0));
        const CZynPolygon polygon{{10, 10, 5}, {90, 10, 5}, {90, 90, 5}, {10, 90, 5}};
        CZynEngine3D engine;
        // Without a manager, drawing and switching the antialiasing must do nothing, so the canvas
        // stays white.
        engine.FillPolygon(polygon, black);
        EXPECT_FALSE(engine.SetAntialiasing(FALSE));
        EXPECT_TRUE(canvas->IsAntialiasing());
        EXPECT_EQ(canvas.Red(50, 50), 255);

        // Set before attaching. Black at half opacity over white then gives about 128.
        engine.m_opacityFactor = 0.5;
        engine.AttachManager(canvas.manager.get());
        engine.DrawLines({}, black);
        engine.FillPolygon({}, black);
        EXPECT_EQ(canvas.Red(50, 50), 255);
        engine.FillPolygon(polygon, black);
        EXPECT_NEAR(canvas.Red(50, 50), 128, 2);
        engine.DetachManager({}, canvas.manager.get());
        EXPECT_EQ(canvas->m_opacityFactor, -1);
        // If this still painted, the pixel would drop to about 64.
        engine.FillPolygon(polygon, black);
        EXPECT_NEAR(canvas.Red(50, 50), 128, 2);
    }
}

// A turned box: three faces that meet in the middle, then a nearer face over them.
TEST(ZynEngine3DTest, FacesMeetWithoutSeamAndNearHidesFar)
{
    for (int kind : {ZynGraphicsGDI, ZynGraphicsD2D}) {
        Canvas canvas(kind);
        const CZynBrush blue(CZynColor(0, 0, 1));
        const CZynPoint middle(50.3, 47.6),
            corners[] = {{12.5, 30.2}, {48.1, 8.4}, {88.7, 28.9}, {86.2, 72.3}, {51.6, 93.1}, {14.9, 70.8}};
        CZynEngine3D engine;
        engine.AttachManager(canvas.manager.get());
        // The faces start at corners 0, 2 and 4, and each takes the next two. The remainder closes
        // the ring, as the last face uses 4, 5 and 0. The empty line brush leaves the edges
        // undrawn.
        for (int i = 0; i < 6; i += 2)
            engine.DrawQuadrangle(middle, corners[i], corners[i + 1], corners[(i + 2) % 6], blue, CZynBrush());
        // Where two smoothed edges meet, the white ground could shine through. Pure blue has no
        // red, so any seam would show as red in this area.
        for (int y = 35; y < 65; ++y) {
            for (int x = 30; x < 70; ++x)
                ASSERT_LE(canvas.Red(x, y), 12) << kind << ": " << x << ", " << y;
        }
        engine.DrawQuadrangle({40, 40}, {60, 40}, {60, 60}, {40, 60}, CZynBrush(CZynColor(1, 0, 0)), blue, 1, TRUE,
                              FALSE);
        EXPECT_EQ(canvas.At(50, 50), RGB(255, 0, 0));
        // A pixel on the left border: the blue line brush is passed, but the last argument keeps
        // the edge from being drawn.
        EXPECT_EQ(canvas.At(40, 50), RGB(255, 0, 0));
        engine.DetachManager({}, nullptr);
    }
}
