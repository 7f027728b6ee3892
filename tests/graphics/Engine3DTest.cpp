/*
 * Draws flat faces through a 3D engine onto a Canvas and judges the result by its pixels. The
 * engine draws only while a manager is attached, and its own opacity then applies to what it
 * draws. Detaching ends this and resets the manager's opacity.
 */
#include "Canvas.h"
#include "graphics/ZynEngine3D.h"

TEST(Engine3DTest, FallsBackToThePlainEngine)
{
    std::unique_ptr<CZynEngine3D> engine(CreateEngine3D(ZynEngine3DOpenGL, 3));
    EXPECT_FALSE(engine->IsHardware());
    EXPECT_EQ(engine->GetMode(), 0);
    EXPECT_TRUE(engine->DrawsThroughManager());
}

TEST(Engine3DTest, DrawsOnlyBetweenAttachAndDetach)
{
    for (int kind : {ZynGraphicsGDI, ZynGraphicsD2D}) {
        Canvas canvas(kind);
        const CZynBrush black(CZynColor(0, 0, 0));
        const CZynPolygon polygon{{10, 10, 5}, {90, 10, 5}, {90, 90, 5}, {10, 90, 5}};
        CZynEngine3D engine;
        // Without a manager this must leave the canvas white, and the antialiasing setting must be
        // refused without touching the canvas's manager.
        engine.FillPolygon(polygon, black);
        EXPECT_FALSE(engine.SetAntialiasing(FALSE));
        EXPECT_TRUE(canvas->IsAntialiasing());
        EXPECT_EQ(canvas.Red(50, 50), 255);

        engine.m_opacityFactor = 0.5;
        engine.AttachManager(canvas.manager.get());
        // Empty shapes are legal and draw nothing.
        engine.DrawLines({}, black);
        engine.FillPolygon({}, black);
        EXPECT_EQ(canvas.Red(50, 50), 255);
        engine.FillPolygon(polygon, black);
        EXPECT_NEAR(canvas.Red(50, 50), 128, 2);
        // Detaching sets the manager's opacity back to -1. The fill after it must not arrive: a
        // second half-transparent layer would darken 128 to about 64.
        engine.DetachManager({}, canvas.manager.get());
        EXPECT_EQ(canvas->m_opacityFactor, -1);
        engine.FillPolygon(polygon, black);
        EXPECT_NEAR(canvas.Red(50, 50), 128, 2);
    }
}

// A turned box: three faces that meet in the middle, then a nearer face over them.
TEST(Engine3DTest, FacesMeetWithoutSeamAndNearHidesFar)
{
    for (int kind : {ZynGraphicsGDI, ZynGraphicsD2D}) {
        Canvas canvas(kind);
        const CZynBrush blue(CZynColor(0, 0, 1));
        // The fractional corners make the shared edges run through pixels, where two smoothed
        // edges would let the white background shine through.
        const CZynPoint middle(50.3, 47.6),
            corners[] = {{12.5, 30.2}, {48.1, 8.4}, {88.7, 28.9}, {86.2, 72.3}, {51.6, 93.1}, {14.9, 70.8}};
        CZynEngine3D engine;
        engine.AttachManager(canvas.manager.get());
        // Each face takes three neighbouring corners and the middle. The remainder closes the
        // ring: i = 4 takes corners 4, 5 and 0.
        for (int i = 0; i < 6; i += 2)
            engine.DrawQuadrangle(middle, corners[i], corners[i + 1], corners[(i + 2) % 6], blue, CZynBrush());
        for (int y = 35; y < 65; ++y) {
            for (int x = 30; x < 70; ++x)
                ASSERT_LE(canvas.Red(x, y), 12) << kind << ": " << x << ", " << y;
        }
        engine.DrawQuadrangle({40, 40}, {60, 40}, {60, 60}, {40, 60}, CZynBrush(CZynColor(1, 0, 0)), blue, 1, TRUE,
                              FALSE);
        EXPECT_EQ(canvas.At(50, 50), RGB(255, 0, 0));
        // This pixel lies on the left edge of the near face and must be pure red, with no blue
        // mixed in.
        EXPECT_EQ(canvas.At(40, 50), RGB(255, 0, 0));
        engine.DetachManager({}, nullptr);
    }
}
