/*
 * Draws nine-part skins and frame shadows into small pictures and checks their pixels. A renderer
 * gets its bitmap and margins through Create, can then be scaled or rotated, and draws one of its
 * states into a rectangle. The target pictures start out empty, so a 0 in an expected result marks
 * a pixel that was left alone. Right-to-left layout is a static switch, so the tests that turn it
 * on turn it off again for those that follow.
 */
#include "Picture.h"
#include "core/ZynSystemInfo.h"
#include "core/ZynValueScope.h"
#include "drawing/ZynImageStrip.h"
#include "drawing/ZynShadowRenderer.h"
#include "support/Support.h"

using test::Dib;
using test::Pixels;

namespace
{

// Each part has its own shade, and D differs from the other corners so that turns and flips can be
// told apart.
constexpr DWORD C = 0xFF101010, H = 0xFF202020, V = 0xFF303030, M = 0xFF404040, D = 0xFF505050;

// Corners C, and D at the bottom right; horizontal sides H, vertical ones V, M inside.
const std::initializer_list<DWORD> Skin{C, H, C, V, M, V, C, H, D};

CZynRendererSpec SpecOf(const Dib& picture)
{
    // The image of one state is 3 by 3 pixels with margins of one pixel, which leaves a single
    // pixel to be stretched.
    return CZynRendererSpec(picture.handle, CLR_DEFAULT, CRect(0, 0, 3, 3), CRect(1, 1, 1, 1));
}

Pixels DrawSkin(CZynControlRenderer& renderer, int width, int height, UINT index = 0)
{
    DibPicture picture(width, height);
    renderer.Draw(&picture, CRect(0, 0, width, height), index);
    return picture.Pixels();
}

}

TEST(ZynControlRendererTest, CornersKeepTheirSizeAndTheRestStretches)
{
    const Dib skin(3, Skin);
    CZynControlRenderer renderer;
    ASSERT_TRUE(renderer.Create(SpecOf(skin)));
    EXPECT_EQ(DrawSkin(renderer, 5, 4), (Pixels{C, H, H, H, C, V, M, M, M, V, V, M, M, M, V, C, H, H, H, D}));
    EXPECT_EQ(DrawSkin(renderer, 2, 3), (Pixels{C, C, V, V, C, D}));
    EXPECT_EQ(DrawSkin(renderer, 2, 2), (Pixels{0, 0, 0, 0})); // no room

    // With two sides only, the top row and the left column stay empty, except for the corners that
    // also belong to the right or the bottom side.
    renderer.m_nFrameParts = CZynControlRenderer::FrameRight | CZynControlRenderer::FrameBottom;
    EXPECT_EQ(DrawSkin(renderer, 4, 4), (Pixels{0, 0, 0, C, 0, M, M, V, 0, M, M, V, C, H, H, D}));

    // Also after it was scaled.
    renderer.m_nFrameParts = CZynControlRenderer::FrameAll;
    ASSERT_TRUE(renderer.Create(SpecOf(skin)));
    EXPECT_FALSE(renderer.Scale(1));
    ASSERT_TRUE(renderer.Scale(3));
    EXPECT_EQ(renderer.m_Params.rectCorners, CRect(3, 3, 3, 3));
    EXPECT_EQ(renderer.m_Params.rectInter, CRect(3, 3, 6, 6));
    const Pixels large = DrawSkin(renderer, 12, 12);
    // Scaling may mix neighbouring shades, which lie 16 apart, hence the tolerance of 24. C and D
    // are 64 apart and can't be confused.
    EXPECT_NEAR(int(large[0] & 255), int(C & 255), 24);
    EXPECT_NEAR(int(large[12 * 12 - 1] & 255), int(D & 255), 24);
    EXPECT_NEAR(int(large[12 * 6 + 6] & 255), int(M & 255), 24);
}

TEST(ZynControlRendererTest, StatesStandOneBelowTheOther)
{
    const DWORD X = 0xFF0000FF;
    const Dib skin(3, {C, H, C, V, M, V, C, H, D, X, X, X, X, X, X, X, X, X});
    CZynControlRenderer renderer;
    ASSERT_TRUE(renderer.Create(SpecOf(skin)));
    // State 1 starts three rows further down, one image height below state 0.
    EXPECT_EQ(DrawSkin(renderer, 3, 3, 1), Pixels(9, X));
    EXPECT_EQ(DrawSkin(renderer, 3, 3, 0), Pixels(Skin));
}

TEST(ZynControlRendererTest, SkinsTurnAndFlipWithTheirMargins)
{
    const Dib skin(3, {C, H, C, V, M, V, C, H, D});
    CZynRendererSpec spec = SpecOf(skin);
    CZynControlRenderer renderer;
    ASSERT_TRUE(renderer.Create(spec, TRUE));
    EXPECT_EQ(DrawSkin(renderer, 3, 3), (Pixels{C, H, D, V, M, V, C, H, C}));

    ASSERT_TRUE(renderer.Create(spec));
    // A quarter turn clockwise takes D from the bottom right to the bottom left.
    renderer.Rotate();
    EXPECT_EQ(DrawSkin(renderer, 3, 3), (Pixels{C, V, C, H, M, H, D, V, C}));
    renderer.Rotate(FALSE);
    EXPECT_EQ(DrawSkin(renderer, 3, 3), Pixels(Skin));

    // In right-to-left layout the picture is mirrored once, whereever it comes from.
    CZynImageStrip::SetRTL();
    ASSERT_TRUE(renderer.Create(spec));
    EXPECT_TRUE(renderer.m_bMirror);
    Dib well(CZynImageStrip::CopyBitmap(renderer.m_Images.m_hbmImageWell));
    EXPECT_EQ(well.Pixels(), (Pixels{C, H, C, V, M, V, D, H, C}));
    CZynImageStrip::SetRTL(FALSE);
}

TEST(ZynControlRendererTest, WhatCannotBeLoadedIsReported)
{
    CZynControlRenderer renderer, copy;
    EXPECT_TRUE(renderer.Create(CZynRendererSpec()));
    EXPECT_FALSE(renderer.Create(CZynRendererSpec(9999, CRect(0, 0, 3, 3), CRect(1, 1, 1, 1))));
    EXPECT_FALSE(renderer.Create(CZynRendererSpec(u"nowhere.png", CRect(0, 0, 3, 3), CRect(1, 1, 1, 1))));
    EXPECT_FALSE(renderer.CopyTo(renderer));
    // Drawing must still be possible after the failed calls. What it draws is not checked.
    DrawSkin(renderer, 5, 5);
}

TEST(ZynControlRendererTest, ShadowsWithoutAColorFollowTheTheme)
{
    CZynShadowRenderer shadow;
    // One renderer serves all three calls, so a shadow kept from the former theme would show up in
    // the next result. Pixel (26, 15) lies in the strip of five columns, 25 to 29, that the shadow
    // takes up at the right.
    const auto draw = [&](COLORREF face) {
        const CZynValueScope theme(SystemInfo().m_clrBarFace, face);
        EXPECT_TRUE(shadow.CreateShadow(5));
        DibPicture target(30, 30);
        shadow.DrawFrame(&target, CRect(0, 0, 30, 30));
        return target.At(26, 15);
    };
    const auto light = draw(RGB(240, 240, 240));
    EXPECT_NE(draw(RGB(200, 30, 30)), light);
    EXPECT_EQ(draw(RGB(240, 240, 240)), light);
}

TEST(ZynControlRendererTest, ShadowsLieOnTheRightAndBelow)
{
    CZynShadowRenderer shadow;
    EXPECT_FALSE(shadow.CreateShadow(0));
    ASSERT_TRUE(shadow.CreateShadow(5, RGB(255, 255, 255), 0, 100));
    const HBITMAP picture = shadow.m_Images.m_hbmImageWell;
    EXPECT_TRUE(shadow.CreateShadow(5, RGB(255, 255, 255), 0, 100));
    EXPECT_EQ(HBITMAP(shadow.m_Images.m_hbmImageWell), picture); // drawn once

    DibPicture target(30, 30);
    shadow.DrawFrame(&target, CRect(0, 0, 30, 30));
    const auto alpha = [&](int x, int y) { return target.At(x, y) >> 24; };
    EXPECT_EQ(alpha(2, 15), 0u);
    EXPECT_EQ(alpha(15, 2), 0u);
    EXPECT_GT(alpha(25, 15), alpha(27, 15)); // weaker towards the outside
    EXPECT_GT(alpha(27, 15), alpha(29, 15));
    // The strips below and at the right must mirror each other across the diagonal.
    for (int i = 0; i < 30; ++i)
        EXPECT_EQ(alpha(i, 27), alpha(27, i));

    CZynImageStrip::SetRTL();
    DibPicture mirrored(30, 30);
    // The shadow is not created again after the switch, so drawing itself has to move it to the
    // left side.
    shadow.DrawFrame(&mirrored, CRect(0, 0, 30, 30));
    EXPECT_EQ(mirrored.At(27, 15) >> 24, 0u);
    EXPECT_GT(mirrored.At(2, 15) >> 24, 0u);
    CZynImageStrip::SetRTL(FALSE);
}
