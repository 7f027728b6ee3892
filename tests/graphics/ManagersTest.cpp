/*
 * Runs the same drawing through the GDI, Direct2D and GDI+ managers and compares single pixels
 * with calculated values. Most pictures start white, so a red value of 255 means untouched and 0
 * means covered by black or blue. Settings such as clips, transforms and layers are stacks on the
 * manager, which the tests unwind before they look at the pixels where pending drawing could
 * matter. Transforms, layers and bitmaps with transparency are tried only with the two managers
 * that support them.
 */
#include <cmath>

#include "Canvas.h"
#include "graphics/ZynGraphicsManagerGdiPlus.h"

namespace
{

const CZynBrush Black(CZynColor(0, 0, 0));
const CZynBrush Blue(CZynColor(0, 0, 1));
constexpr int Kinds[] = {ZynGraphicsGDI, ZynGraphicsD2D, ZynGraphicsGdiPlus};
constexpr int RichKinds[] = {ZynGraphicsD2D, ZynGraphicsGdiPlus}; // with transforms and transparency

}

TEST(ManagersTest, FactoryFallsBack)
{
    std::unique_ptr<CZynGraphicsManager> manager(CZynGraphicsManager::CreateManager());
    EXPECT_EQ(manager->GetKind(), ZynGraphicsD2D);
    // An unknown kind gives null, not a fallback.
    EXPECT_FALSE(CZynGraphicsManager::CreateManager(4));
    manager.reset(CZynGraphicsManager::CreateManager(ZynGraphicsGdiPlus, FALSE));
    EXPECT_EQ(manager->GetKind(), ZynGraphicsGdiPlus);
    // Shutting down GDI+ invalidates managers that still exist. They have to refuse to draw
    // instead of calling into a library that is gone.
    CZynGraphicsManagerGdiPlus::ShutdownGdiPlus();
    EXPECT_FALSE(manager->IsValid());
    EXPECT_FALSE(manager->BeginDraw());
    // The new manager is created before reset destroys the old one, so the invalid manager is
    // deleted while GDI+ is running again.
    manager.reset(CZynGraphicsManager::CreateManager(ZynGraphicsGdiPlus, FALSE)); // starts it again
    EXPECT_TRUE(manager && manager->IsValid());
}

TEST(ManagersTest, GradientsFitEveryShapeAnew)
{
    const std::vector<CZynGradientStop> stops{{CZynColor(1, 1, 1), 0}, {CZynColor(0, 0, 0), 1}};
    CZynMatrix turn;
    turn.SetRotate(180, 0, 0, TRUE);
    turn.SetReferencePoint({DBL_MAX, DBL_MAX}); // the shape's middle
    CZynBrush turned;
    // The span from 0 to 100 is relative to the shape, not in pixels: on a rectangle 40 wide it
    // still reaches full black at the far end.
    turned.SetLinearGradient(stops, {0, 0, 0}, {100, 0, 0}, {turn});
    const CZynBrush across(CZynColor(1, 1, 1), CZynColor(0, 0, 0), ZynGradientHorizontal); // black at the right
    for (int kind : Kinds) {
        Canvas canvas(kind);
        // The same brushes are used again at another place, where a gradient kept from the first
        // rectangle would show the wrong colours.
        for (int top : {0, 20}) {
            const double left = top * 2; // the second one stands elsewhere
            canvas->FillRectangle({left, left + 40, double(top), top + 10.0}, across);
            canvas->FillRectangle({left, left + 40, top + 40.0, top + 50.0}, turned);
            for (int y : {top + 5, top + 45}) {
                // In the upper row the light end is at the left, in the turned one at the right,
                // hence the exchanged offsets 2 and 37.
                EXPECT_GT(canvas.Red(int(left) + (y < 40 ? 2 : 37), y), 225) << kind << " " << y;
                EXPECT_LT(canvas.Red(int(left) + (y < 40 ? 37 : 2), y), 30) << kind << " " << y;
            }
        }
    }
}

TEST(ManagersTest, OneResourceServesSeveralManagers)
{
    const CZynBrush brush(CZynColor(0, 0, 0), CZynColor(0, 0, 0.2), ZynGradientVertical);
    CZynTextFormat format(u"Segoe UI", 30, FW_BOLD);
    Canvas first(ZynGraphicsD2D), second(ZynGraphicsD2D), third(ZynGraphicsGDI);
    // The first canvas comes twice, so what a brush or a text format keeps for one manager must
    // still work after others have used it.
    for (Canvas* canvas : {&first, &second, &third, &first}) {
        (*canvas)->FillRectangle({0, 10, 0, 10}, brush);
        EXPECT_EQ(canvas->Red(5, 5), 0);
        (*canvas)->DrawText(u"HHHH", {0, 100, 40, 90}, format, Black);
        int ink = 0;
        // Counts the dark pixels on one row through the letters, which shows that text appeared
        // without depending on its exact shape.
        for (int x = 0; x < 100; ++x)
            ink += canvas->Red(x, 60) < 128;
        EXPECT_GT(ink, 10);
    }
}

TEST(ManagersTest, ClipsCombineAndComeOffOneByOne)
{
    struct Case {
        int mode;
        bool left, both, right, outside; // which of the areas show
    };
    // The clips span 10 to 60 and 40 to 90 and overlap from 40 to 60. The probes at x = 20, 50 and
    // 80 stand for left, both and right, and the one at y = 5 lies above both clips.
    for (const Case& c : {Case{RGN_AND, false, true, false, false}, Case{RGN_OR, true, true, true, false},
                          Case{RGN_XOR, true, false, true, false}, Case{RGN_DIFF, true, false, false, false},
                          Case{RGN_COPY, false, true, true, false}}) {
        for (int kind : Kinds) {
            Canvas canvas(kind);
            // What a clip lets through is certain when it is off again.
            auto check = [&](int clips, bool left, bool both, bool right, bool outside) {
                canvas->Clear(CZynColor(1, 1, 1));
                canvas->SetClipRect({10, 60, 20, 80});
                canvas->SetClipRect({40, 90, 20, 80}, c.mode);
                // Both clips are set each time and then taken off until the wanted number is left,
                // so this also shows what a release restores.
                for (int i = 2; i > clips; --i)
                    canvas->ReleaseClip();
                canvas->FillRectangle({0, 100, 0, 100}, Black);
                while (clips--)
                    canvas->ReleaseClip();
                EXPECT_EQ(canvas.Red(20, 50) == 0, left) << c.mode;
                EXPECT_EQ(canvas.Red(50, 50) == 0, both) << c.mode;
                EXPECT_EQ(canvas.Red(80, 50) == 0, right) << c.mode;
                EXPECT_EQ(canvas.Red(50, 5) == 0, outside) << c.mode;
            };
            check(2, c.left, c.both, c.right, c.outside);
            // With the second clip off, the first must be back in full, even after RGN_COPY, which
            // replaced it.
            check(1, true, true, false, false);
            check(0, true, true, true, true);
        }
    }
}

TEST(ManagersTest, ClipCutsSomethingOutOfEverything)
{
    for (int kind : Kinds) {
        Canvas canvas(kind);
        // With no clip before it, the difference is taken from the whole canvas, so only the
        // circle stays white.
        canvas->SetClipEllipse(CZynEllipse({50, 50}, 20, 20), RGN_DIFF);
        canvas->FillRectangle({0, 100, 0, 100}, Black);
        canvas->ReleaseClip();
        EXPECT_EQ(canvas.Red(50, 50), 255);
        EXPECT_EQ(canvas.Red(10, 10), 0);
    }
}

TEST(ManagersTest, FullCircleArcIsDrawn)
{
    for (int kind : Kinds) {
        Canvas canvas(kind);
        // Start and end of a full turn are the same point, and a single arc between them would
        // have no length. Both sides are probed to catch a half that is left out.
        canvas->DrawArc(CZynEllipse({50, 50}, 30, 30), 0, 360, FALSE, Black, 3);
        EXPECT_EQ(canvas.Red(80, 50), 0);
        EXPECT_EQ(canvas.Red(20, 50), 0);
        canvas->Clear(CZynColor(1, 1, 1));
        canvas->DrawArc(CZynEllipse({50, 50}, 30, 30), 0, 90, FALSE, Black, 3); // up and to the right
        // At 45 degrees the circle passes x = 50 + 21.2 and y = 50 - 21.2.
        EXPECT_EQ(canvas.Red(71, 28), 0);
        EXPECT_EQ(canvas.Red(20, 50), 255);
    }
}

TEST(ManagersTest, LevelLinesFillWholePixels)
{
    for (int kind : Kinds) {
        Canvas canvas(kind);
        // A level line covers whole pixels from the one that contains its start to the one that
        // contains its end, here 10 to 50, with no smoothing into the rows beside it.
        canvas->DrawLine({10.2, 20.7}, {50.9, 20.7}, Black);
        canvas->DrawLine({70.4, 30}, {70.4, 10}, Black, 2);
        for (int x = 9; x < 53; ++x)
            EXPECT_EQ(canvas.Red(x, 20), x >= 10 && x <= 50 ? 0 : 255) << x;
        EXPECT_EQ(canvas.Red(30, 19) + canvas.Red(30, 21), 510);
        // A width of 2 at x = 70.4 takes columns 69 and 70. Their neighbours stay white, and 510
        // is twice 255.
        EXPECT_EQ(canvas.Red(69, 20) + canvas.Red(70, 20), 0);
        EXPECT_EQ(canvas.Red(68, 20) + canvas.Red(71, 20), 510);
    }
}

TEST(ManagersTest, GlobalOpacityHoldsForEveryBrush)
{
    for (int kind : Kinds) {
        Canvas canvas(kind);
        // Half of black over white gives about 128. The factor belongs to the manager, so the
        // shared brush is opaque again once it is -1.
        canvas->m_opacityFactor = 0.5;
        canvas->FillRectangle({0, 10, 0, 10}, Black);
        canvas->FillEllipse(CZynEllipse({50, 50}, 20, 20), Black);
        canvas->m_opacityFactor = -1;
        canvas->FillRectangle({0, 10, 20, 30}, Black);
        EXPECT_NEAR(canvas.Red(5, 5), 128, 1);
        EXPECT_NEAR(canvas.Red(50, 50), 128, 1);
        EXPECT_EQ(canvas.Red(5, 25), 0);
    }
}

TEST(ManagersTest, OffscreenPictureHasRealTransparency)
{
    for (int kind : RichKinds) {
        Canvas canvas(kind);
        CBitmap bitmap;
        {
            // The bitmap is read after the block, when the offscreen manager is destroyed and its
            // drawing is finished.
            std::unique_ptr<CZynGraphicsManager> offscreen(canvas->CreateOffscreenManagerEx({30, 50, 30, 40}, &bitmap));
            ASSERT_TRUE(offscreen);
            // With this origin, the offscreen manager takes the coordinates of the canvas, and
            // (30, 30) is its first pixel.
            offscreen->SetOrigin({30, 30});
            offscreen->FillRectangle({30, 40, 30, 40}, CZynBrush(CZynColor(1, 0, 0), 0.5));
        }
        DIBSECTION section{};
        // The full size comes back only for a DIB section; for a plain bitmap GetObject would fill
        // in less, and there would be no pixels to read.
        ASSERT_EQ(bitmap.GetObject(sizeof section, &section), int(sizeof section));
        EXPECT_EQ(section.dsBm.bmWidth, 20);
        // A negative height means the top row comes first, so pixels[0] is the top left.
        EXPECT_EQ(section.dsBmih.biHeight, -10);
        const auto* pixels = static_cast<const DWORD*>(section.dsBm.bmBits);
        // Colours are premultiplied: opacity 0.5 gives alpha 0x80 and scales red from 0xFF to 0x80
        // as well. Pixel 15 is right of the rectangle and must stay fully transparent.
        EXPECT_EQ(pixels[0], 0x80800000u);
        EXPECT_EQ(pixels[15], 0u);
    }
}

// What an image drawn offscreen begins with is how it looks where it is put back.
TEST(ManagersTest, OffscreenImageFitsIntoThePicture)
{
    for (int kind : Kinds) {
        Canvas canvas(kind);
        canvas->FillRectangle({0, 100, 0, 50}, Blue);
        CZynImage image;
        {
            std::unique_ptr<CZynGraphicsManager> offscreen(canvas->CreateOffscreenManager({30, 70, 30, 70}, &image));
            ASSERT_TRUE(offscreen);
            // No origin is set here, so coordinates count from the corner of the image: 10 to 20
            // appears at 40 to 50 on the canvas. Beside it, the blue and white of the background
            // must be unchanged.
            offscreen->FillRectangle({10, 20, 0, 40}, Black);
        }
        canvas->DrawImage(image, {30, 30});
        EXPECT_EQ(canvas.At(35, 40), RGB(0, 0, 255)) << kind;
        EXPECT_EQ(canvas.At(45, 40), RGB(0, 0, 0)) << kind;
        EXPECT_EQ(canvas.At(35, 60), RGB(255, 255, 255)) << kind;
    }
}

TEST(ManagersTest, TransformsStackAndMirror)
{
    for (int kind : RichKinds) {
        Canvas canvas(kind);
        canvas->PushTransform();
        canvas->TranslateTransform({50, 0});
        canvas->RotateTransform(90); // counter-clockwise
        CZynPoint point(0, 10);
        canvas->TransformPoint(point);
        // The turn acts first and takes (0, 10) to (10, 0), then the shift adds 50.
        EXPECT_NEAR(point.x, 60, 1e-4);
        EXPECT_TRUE(canvas->PopTransform());
        // With one push there is one pop. Another one must report failure.
        EXPECT_FALSE(canvas->PopTransform());

        canvas->m_isRightToLeft = TRUE;
        {
            const CZynTransformScope outer(canvas.manager.get(), {0, 40, 0, 10});
            EXPECT_TRUE(outer.IsActive());
            // While one scope mirrors, an inner one stays inactive, since mirroring twice would
            // cancel out.
            EXPECT_FALSE(CZynTransformScope(canvas.manager.get(), {0, 40, 0, 10}).IsActive());
            canvas->FillRectangle({0, 10, 0, 10}, Black);
        }
        EXPECT_TRUE(canvas->m_isRightToLeft);
        // Mirrored within 0 to 40, the rectangle from 0 to 10 appears at 30 to 40.
        EXPECT_EQ(canvas.Red(35, 5), 0);
        EXPECT_EQ(canvas.Red(5, 5), 255);
    }
}

TEST(ManagersTest, LayersNest)
{
    for (int kind : RichKinds) {
        Canvas canvas(kind);
        canvas->PushLayer(CZynRectangleGeometry({0, 100, 0, 50}), 0.5);
        canvas->SetClipRect({0, 50, 0, 100});
        canvas->PushLayer(CZynEllipseGeometry(CZynEllipse({50, 50}, 45, 45)), 0.5);
        canvas->FillRectangle({0, 100, 0, 100}, Black);
        // The clip was set before the inner layer was pushed but is released while that layer is
        // open, so the manager has to keep the two in order.
        canvas->ReleaseClip(); // set below the inner layer
        canvas->PopLayer();
        canvas->PopLayer();
        // Two layers of 0.5 leave a quarter of the black: 255 * 0.75 = 191. The other probes lie
        // outside the outer layer and outside the ellipse.
        EXPECT_NEAR(canvas.Red(25, 40), 191, 2);
        EXPECT_EQ(canvas.Red(25, 70), 255);
        EXPECT_EQ(canvas.Red(1, 1), 255);
        canvas->FillRectangle({0, 100, 0, 100}, Black);
        EXPECT_EQ(canvas.Red(99, 99), 0); // nothing is left over
    }
}

TEST(ManagersTest, EffectLayersAppearWhereTheyWereDrawn)
{
    struct Copy : CZynEffectLayer {
        HBITMAP CreateEffectBitmap(HBITMAP drawn, BOOL) override
        {
            // The effect only copies, so any shift between the drawn place and the shown one comes
            // from the manager.
            return HBITMAP(CopyImage(drawn, IMAGE_BITMAP, 0, 0, LR_CREATEDIBSECTION));
        }
    };
    Canvas canvas(ZynGraphicsD2D);
    for (double left : {10.0, 60.0}) {
        auto* layer = new Copy;
        layer->m_rect = CZynRect(left, left + 20, 30, 50);
        // The layer is handed over here and not deleted by the test.
        CZynGraphicsManager* drawing = canvas->AddOffscreenLayer(layer);
        ASSERT_TRUE(drawing);
        drawing->FillRectangle({left, left + 10, 30, 50}, Blue);
    }
    // Only the layer added last is drawn now. The first one waits for the call without an
    // argument.
    canvas->FlushOffscreenLayers(1);
    EXPECT_EQ(canvas.At(65, 40), RGB(0, 0, 255));
    EXPECT_EQ(canvas.At(75, 40), RGB(255, 255, 255));
    EXPECT_EQ(canvas.At(15, 40), RGB(255, 255, 255));
    canvas->FlushOffscreenLayers();
    EXPECT_EQ(canvas.At(15, 40), RGB(0, 0, 255));
}

TEST(ManagersTest, AllDrawFiguresAlike)
{
    auto draw = [](CZynGraphicsManager& manager) {
        const CZynBrush fill(CZynColor(0.9, 0.5, 0.2), CZynColor(1, 1, 1), ZynGradientRadialTopLeft);
        manager.DrawDoughnut(CZynEllipse({50, 50}, 40, 30), 0.4, 20, 250, fill, Black, 5);
        manager.Draw3DPie(CZynEllipse({150, 50}, 40, 20), 20, 0, 360, fill, Blue, Black);
        manager.DrawPyramid({10, 90, 110, 190}, 20, fill, Blue, Black, 20, 0, -1, FALSE);
        manager.DrawSideShape({110, 190, 110, 190}, 12, 20, 20, fill, Black, 0, 80);
        CZynTextFormat format(u"Segoe UI", 14);
        format.SetDrawingAngle(20);
        manager.DrawText(u"Turned", {0, 200, 80, 120}, format, Black);
    };
    Canvas gdi(ZynGraphicsGDI, 200, 200);
    draw(*gdi.manager);
    for (int kind : RichKinds) {
        Canvas canvas(kind, 200, 200);
        draw(*canvas.manager);
        int ink = 0, different = 0;
        for (int y = 0; y < 200; ++y) {
            for (int x = 0; x < 200; ++x) {
                ink += gdi.At(x, y) != RGB(255, 255, 255);
                // Pixels must be identical, without tolerance, so smoothing by one manager alone
                // would already fail.
                different += gdi.At(x, y) != canvas.At(x, y);
            }
        }
        // Guards against three blank pictures, which would be alike too.
        EXPECT_GT(ink, 10000);
        EXPECT_EQ(different, 0) << kind;
    }
}

TEST(ManagersTest, TextSizes)
{
    for (int kind : Kinds) {
        Canvas canvas(kind);
        CZynTextFormat format(u"Segoe UI", 12);
        const CZynSize line = canvas->GetTextSize(u"Some words here", format);
        EXPECT_GT(line.cx, 50);
        format.SetWordWrap(TRUE);
        // Wrapped text has no size until a width is given. At 70 wide the words take two lines.
        EXPECT_EQ(canvas->GetTextSize(u"Some words here", format), CZynSize());
        EXPECT_NEAR(canvas->GetTextSize(u"Some words here", format, 70).cy, 2 * line.cy, 0.1);
        format.SetWordWrap(FALSE);
        format.SetDrawingAngle(90);
        // Turned upright, the text is as high as it was wide.
        EXPECT_NEAR(canvas->GetTextSize(u"Some words here", format).cy, line.cx, 0.01);
        EXPECT_EQ(canvas->GetTextSizeOf(nullptr, format), CZynSize());
    }
}

TEST(ManagersTest, ThickDotsShowAndArrowHeadsPointForward)
{
    for (int kind : Kinds) {
        Canvas canvas(kind);
        // Flat caps add nothing to a dot, so a dot without a length of its own would be invisible.
        const CZynStrokeStyle dots(ZynCapFlat, ZynCapFlat, ZynCapFlat, ZynJoinMiter, 10, ZynDashDot);
        canvas->DrawLine({10, 10}, {90, 10}, Black, 4, &dots);
        int changes = 0;
        for (int x = 1; x < 100; ++x)
            changes += (canvas.Red(x, 10) < 128) != (canvas.Red(x - 1, 10) < 128);
        // A solid line changes only twice, at its ends. Sixteen changes mean at least eight
        // separate dots.
        EXPECT_GE(changes, 16);

        // The tip is at x = 60 and the head reaches back 20. At y = 58 it is wide enough near its
        // base but not near the tip, and nothing may appear behind the base or beyond the tip.
        canvas->DrawArrowHead({10, 50}, {60, 50}, 20, Black, Black);
        EXPECT_LT(canvas.Red(50, 50), 10);
        EXPECT_LT(canvas.Red(42, 58), 10);
        EXPECT_EQ(canvas.Red(55, 58), 255);
        EXPECT_EQ(canvas.Red(36, 50), 255);
        EXPECT_EQ(canvas.Red(65, 50), 255);
    }
}

TEST(ManagersTest, DrawVectorPictures)
{
    const char document[] = "<svg xmlns='http://www.w3.org/2000/svg' width='40' height='40'>"
                            "<circle cx='20' cy='20' r='20' fill='#0000FF'/></svg>";
    for (int kind : Kinds) {
        Canvas canvas(kind);
        CZynImage image;
        // The terminating zero is part of the array but not of the picture, so it is left out.
        image.SetBuffer(reinterpret_cast<const BYTE*>(document), sizeof document - 1);
        canvas->DrawImage(image, {10, 10});
        EXPECT_EQ(canvas.At(30, 30), RGB(0, 0, 255));
        // The circle doesn't reach the corner of its picture, which must let the white canvas
        // through.
        EXPECT_EQ(canvas.At(11, 11), RGB(255, 255, 255));
        EXPECT_EQ(canvas->GetImageSize(image), CZynSize(40, 40));
    }
}
