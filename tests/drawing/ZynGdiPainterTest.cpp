/*
 * Draws into small DIB pictures and reads single pixels back, for gradients, effects on existing
 * pixels, shapes, edges, shadows and bitmap conversions. Colours go in as COLORREF, with red in
 * the lowest byte, and are read as 0xAARRGGBB, so Red comes back as 0xFF0000 below its alpha. The
 * alpha switch and the kind of graphics are static settings, which the tests change through value
 * scopes within a loop.
 */
#include <cmath>

#include <gtest/gtest.h>

#include <cmath>

#include "Picture.h"
#include "core/ZynSystemInfo.h"
#include "core/ZynValueScope.h"
#include "graphics/ZynGraphicsManager.h"

namespace
{

constexpr COLORREF None = COLORREF(-1), Black = 0, White = RGB(255, 255, 255), Red = RGB(255, 0, 0);

}

TEST(ZynGdiPainterTest, GradientsRunFromTheirStartToTheirFinish)
{
    DibPicture picture(100, 100);
    CZynGdiPainter painter(picture);
    painter.FillGradient(CRect(0, 0, 100, 100), Black, RGB(128, 64, 255));
    EXPECT_EQ(picture.At(50, 99), 0u); // the start lies at the bottom
    // The last step stops short of the finish, at 63/64 of it: 128 gives 126 (0x7E), 64 gives 63
    // (0x3F) and 255 gives 251 (0xFB).
    EXPECT_EQ(picture.At(50, 0), 0x7E3FFBu);
    painter.FillGradient(CRect(0, 0, 100, 100), Black, RGB(128, 64, 255), FALSE);
    EXPECT_EQ(picture.At(0, 50), 0u);
    EXPECT_EQ(picture.At(99, 50), 0x7E3FFBu);
    // Flat parts that leave no room for a gradient.
    painter.FillGradient(CRect(0, 0, 100, 10), Red, White, FALSE, 60, 50);
    // The flat parts of 60 and 50 add up to more than 100, so the two colours share the width and
    // both ends must keep their own.
    EXPECT_EQ(picture.At(49, 5), 0xFF0000u);
    EXPECT_EQ(picture.At(99, 5), 0xFFFFFFu);
}

TEST(ZynGdiPainterTest, GradientsAtAnyAngleCoverEveryPixel)
{
    for (BOOL alpha : {FALSE, TRUE})
        for (int angle = 0; angle <= 360; angle += 15) {
            CZynValueScope correct(CZynGdiPainter::m_bAlphaCorrect, alpha);
            // The fill value can't come out of a gradient between two reds, so a pixel that still
            // has it was not painted. That shows gaps inside the rectangle as well as paint
            // outside it.
            DibPicture picture(60, 34, 0x12345678);
            CZynGdiPainter(picture).FillAngleGradient(CRect(5, 2, 55, 32), RGB(200, 0, 0), RGB(255, 0, 0), angle);
            for (int y = 0; y < 34; ++y)
                for (int x = 0; x < 60; ++x) {
                    bool isInside = CRect(5, 2, 55, 32).PtInRect(CPoint(x, y));
                    DWORD pixel = picture.At(x, y);
                    ASSERT_EQ(pixel != 0x12345678, isInside) << angle;
                    // With the alpha switch on, painted pixels must be opaque; with it off, their
                    // top byte is 0.
                    ASSERT_TRUE(!isInside || pixel >> 24 == (alpha ? 255u : 0u)) << angle;
                }
        }
}

TEST(ZynGdiPainterTest, EffectsSkipTheTransparentColour)
{
    DibPicture picture(4, 1);
    // The effects change the picture in place, so each one starts from these four pixels again:
    // the key colour, an ordinary colour, one that is nearly white, and black.
    auto reset = [&] {
        const DWORD pixels[]{0x00FF00FF, 0x00402010, 0x00FEFDFE, 0x00000000};
        for (int x = 0; x < 4; ++x)
            picture.At(x, 0) = pixels[x];
    };
    CZynGdiPainter painter(picture);
    CRect all(0, 0, 4, 1);
    reset();
    EXPECT_TRUE(painter.HighlightRect(all, 50, RGB(255, 0, 255), 0, White));
    EXPECT_EQ(picture.At(0, 0), 0x00FF00FFu);
    // Half way to white, 0x40 becomes 0xA0, 0x20 becomes 0x90 and 0x10 becomes 0x88. Changed
    // pixels also turn opaque, while skipped ones keep all four bytes.
    EXPECT_EQ(picture.At(1, 0), 0xFFA09088u);
    reset();
    EXPECT_TRUE(painter.HighlightRect(all, 150));
    // Without a colour to blend with, the percentage scales the channels: 0x40 * 1.5 = 0x60.
    EXPECT_EQ(picture.At(1, 0), 0xFF603018u);
    EXPECT_EQ(picture.At(3, 0), 0xFF808080u); // black brightens, too
    reset();
    EXPECT_TRUE(painter.HighlightRect(all, 50, None, 4, Black)); // all that is nearly white
    // None has 255 in each colour byte, so with a tolerance of 4 it matches this pixel, whose
    // channels are at most 2 below white.
    EXPECT_EQ(picture.At(2, 0), 0x00FEFDFEu);
    EXPECT_EQ(picture.At(1, 0), 0xFF201008u);
    // Blending towards a colour can't go beyond 100 percent, so 120 is refused.
    EXPECT_FALSE(painter.HighlightRect(all, 120, None, 0, White));
    reset();
    EXPECT_TRUE(painter.GrayRect(all, 100, RGB(255, 0, 255)));
    EXPECT_EQ(picture.At(0, 0), 0x00FF00FFu);
    EXPECT_EQ(picture.At(1, 0), 0xFF282828u);
    reset();
    EXPECT_TRUE(painter.InvertRectLightness(all));
    EXPECT_EQ(picture.At(3, 0), 0xFFFFFFFFu);
}

TEST(ZynGdiPainterTest, MirrorsOnlyWhatCanBeSeenWhole)
{
    DibPicture picture(5, 2);
    for (int x = 0; x < 5; ++x)
        picture.At(x, 0) = DWORD(x);
    // The rectangle ends one column outside the picture, so nothing may move. The next one fits,
    // and columns 1 and 4 change places.
    CZynGdiPainter(picture).MirrorRect(CRect(1, 0, 6, 1));
    EXPECT_EQ(picture.At(1, 0), 1u);
    CZynGdiPainter(picture).MirrorRect(CRect(1, 0, 5, 1));
    EXPECT_EQ(picture.At(1, 0), 4u);
    EXPECT_EQ(picture.At(0, 0), 0u);
    CZynGdiPainter(picture).MirrorRect(CRect(0, 0, 5, 2), FALSE);
    EXPECT_EQ(picture.At(1, 1), 4u);
}

TEST(ZynGdiPainterTest, ShapesAreOpaqueAndSmoothAtTheirEdges)
{
    DibPicture picture(30, 30);
    CZynGdiPainter painter(picture);
    painter.DrawRect(CRect(0, 0, 4, 4), None, Red);
    EXPECT_EQ(picture.At(3, 3), 0xFFFF0000u);
    EXPECT_EQ(picture.At(1, 1), 0u);
    painter.DrawLineAlpha(0, 5, 4, 5, Red, PS_DOT);
    EXPECT_EQ(picture.At(1, 5), 0xFFFF0000u);
    EXPECT_EQ(picture.At(2, 5), 0u);
    painter.DrawEllipse(CRect(5, 5, 25, 25), Red, None);
    for (int y = 5; y < 25; ++y)
        for (int x = 5; x < 25; ++x) {
            // The circle has radius 10 around (14.5, 14.5), counted in pixel centres. Only pixels
            // between 8.5 and 10.5 from there may be partly covered.
            double distance = std::hypot(x - 14.5, y - 14.5);
            DWORD alpha = picture.At(x, y) >> 24;
            EXPECT_TRUE(distance > 8.5 || alpha == 255) << x << ' ' << y;
            EXPECT_TRUE(distance < 10.5 || alpha == 0) << x << ' ' << y;
            EXPECT_EQ(picture.At(x, y), picture.At(29 - x, y));
            EXPECT_EQ(picture.At(x, y), picture.At(y, x));
        }
}

TEST(ZynGdiPainterTest, RoundRectsLookAlikeOnEveryWay)
{
    for (int kind : {ZynGraphicsD2D, ZynGraphicsGDI}) {
        CZynValueScope graphics(CZynGraphicsManager::m_defaultKind, kind);
        // The graphics object is shared between painters, so one of the former kind has to go
        // before the new kind can take effect. The release after the loop does the same for the
        // tests that follow.
        CZynGdiPainter::ReleaseSharedGraphics();
        DibPicture picture(30, 20);
        CZynGdiPainter(picture).DrawRoundRect(CRect(2, 2, 28, 18), CSize(10, 10), Red, RGB(0, 0, 255));
        EXPECT_EQ(picture.At(2, 2) >> 24, 0u) << kind;
        EXPECT_EQ(picture.At(15, 10), 0xFFFF0000u) << kind;
        EXPECT_EQ(picture.At(15, 2), 0xFF0000FFu) << kind;
        EXPECT_EQ(picture.At(27, 10), 0xFF0000FFu) << kind;
        EXPECT_EQ(picture.At(28, 10), 0u) << kind;
        for (int y = 0; y < 20; ++y)
            for (int x = 0; x < 30; ++x) {
                // Half a turn around the middle of the rectangle, (14.5, 9.5), must give the same
                // picture, up to small differences in smoothing.
                for (int shift : {0, 8, 16, 24})
                    EXPECT_NEAR(int(picture.At(x, y) >> shift & 255), int(picture.At(29 - x, 19 - y) >> shift & 255), 2)
                        << kind << ' ' << x << ' ' << y;
            }
    }
    CZynGdiPainter::ReleaseSharedGraphics();
}

TEST(ZynGdiPainterTest, RoundImagesHaveEmptyCorners)
{
    DibPicture source(12, 8, 0xFFFF0000);
    test::Dib round(CZynGdiPainter::CreateRoundImage(source.Bitmap()));
    // The result is a square with the shorter side of the source: 8 * 8 = 64 pixels.
    ASSERT_EQ(round.Pixels().size(), 64u);
    EXPECT_EQ(round.At(0, 0) >> 24, 0u);
    EXPECT_EQ(round.At(4, 4), 0xFFFF0000u);
    EXPECT_EQ(CZynGdiPainter::CreateRoundImage(nullptr), nullptr);
}

TEST(ZynGdiPainterTest, EdgesStayWithinTheirRectangle)
{
    for (BOOL alpha : {FALSE, TRUE}) {
        DibPicture picture(12, 12, 0x00808080);
        CRect rect(2, 2, 10, 10);
        EXPECT_TRUE(
            CZynGdiPainter(picture).DrawEdge(rect, EDGE_SUNKEN, BF_RECT | BF_ADJUST, alpha, White, Red, White, Black));
        EXPECT_EQ(rect, CRect(4, 4, 8, 8));
        auto pixels = picture.Pixels();
        // The edge is two pixels wide. Of 144 pixels, the 64 of the rectangle may change, except
        // for the 4 by 4 left inside, so 96 keep their grey.
        EXPECT_EQ(std::ranges::count(pixels, 0x00808080u), 144 - 64 + 16);
    }
}

TEST(ZynGdiPainterTest, ShadowsLieBesideTheirRectangle)
{
    DibPicture right(40, 40, 0x00FFFFFF), left(40, 40, 0x00FFFFFF), again(40, 40, 0x00FFFFFF);
    CBitmap below, side;
    CZynGdiPainter(right).DrawShadow(CRect(10, 10, 30, 30), 4, 100, 60, &below, &side, None, TRUE);
    CZynGdiPainter(left).DrawShadow(CRect(10, 10, 30, 30), 4, 100, 60, nullptr, nullptr, None, FALSE);
    // The first call has filled both bitmaps, and this one gets them back. Drawing from them must
    // give the same pixels.
    CZynGdiPainter(again).DrawShadow(CRect(10, 10, 30, 30), 4, 100, 60, &below, &side, None, TRUE);
    EXPECT_EQ(right.Pixels(), again.Pixels());
    EXPECT_NE(right.At(30, 25), 0x00FFFFFFu);
    EXPECT_NE(right.At(20, 30), 0x00FFFFFFu);
    for (int y = 0; y < 40; ++y)
        for (int x = 0; x < 40; ++x) {
            // The left shadow is the mirror image of the right one, as the rectangle lies in the
            // middle of the 40 columns.
            EXPECT_EQ(right.At(x, y), left.At(39 - x, y));
            EXPECT_TRUE(!CRect(10, 10, 30, 30).PtInRect(CPoint(x, y)) || right.At(x, y) == 0x00FFFFFF);
        }
}

TEST(ZynGdiPainterTest, BitmapsGetTheAlphaOfTheirTransparentColour)
{
    DibPicture source(2, 3, 0x00FF00FF); // rows from the top
    source.At(0, 0) = 0x80000040;
    HBITMAP copy = CZynGdiPainter::BitmapTo32bpp(source.Bitmap());
    DibPicture shown(2, 3);
    // The picture lends its context to the copy. Its former bitmap goes back in afterwards, since
    // the copy can't be deleted while it is selected.
    HGDIOBJ old = ::SelectObject(shown, copy);
    EXPECT_EQ(shown.GetPixel(0, 0), RGB(0, 0, 0x40)); // not upside down
    ::SelectObject(shown, old);
    ::DeleteObject(copy);

    HBITMAP flat = CZynGdiPainter::CreateDIB24(CSize(2, 1));
    CDC dc;
    dc.CreateCompatibleDC(nullptr);
    old = ::SelectObject(dc, flat);
    dc.SetPixel(0, 0, RGB(255, 0, 255));
    ::SelectObject(dc, old);
    copy = CZynGdiPainter::BitmapTo32bpp(flat, RGB(255, 0, 255));
    DIBSECTION section{};
    ::GetObjectW(copy, sizeof(section), &section);
    auto* pixels = static_cast<DWORD*>(section.dsBm.bmBits);
    // The key colour becomes fully transparent and loses its colour, too. The other pixel, black
    // in the source, gets alpha 255.
    EXPECT_EQ(pixels[0], 0u);
    EXPECT_EQ(pixels[1], 0xFF000000u);
    ::DeleteObject(flat);
    ::DeleteObject(copy);
}
