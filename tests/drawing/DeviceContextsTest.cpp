/*
 * Draws through helper contexts and compares the pixels that arrive in the target picture.
 * CZynMemoryDC and CZynAlphaDC collect the drawing and hand it to the target when they go out of
 * scope, so the inner braces decide when a result can be read. The selector classes work the same
 * way in reverse: their destructors put back what was selected before. Each test reads the pixels
 * straight from the bitmap under its DibPicture.
 */
#include <gtest/gtest.h>

#include "Picture.h"
#include "drawing/ZynAlphaDC.h"
#include "drawing/ZynMemoryDC.h"
#include "drawing/ZynSelectors.h"

namespace
{

using Picture = DibPicture;

// All of this lies within (10, 5) to (32, 19), the rectangle that the buffered test covers.
// Anything drawn outside it could be missing from the buffered picture.
void DrawSomething(CDC& dc)
{
    dc.FillSolidRect(12, 8, 10, 6, RGB(200, 100, 0));
    CZynPenSelector pen(dc, RGB(0, 0, 255));
    dc.MoveTo(10, 5);
    dc.LineTo(30, 18);
    dc.SetPixel(29, 5, RGB(1, 2, 3));
}

}

TEST(DeviceContextsTest, BufferedDrawingEqualsDirectDrawing)
{
    Picture direct(40, 20);
    DrawSomething(direct);
    // Both ways of buffering must give the same pixels, with and without a shifted origin. The
    // switch is static, so it is set back after the loops for whatever runs later.
    for (BOOL useSystem : {FALSE, TRUE})
        for (CPoint origin : {CPoint(0, 0), CPoint(-4, 7)}) {
            CZynMemoryDC::m_bUseBufferedPaint = useSystem;
            Picture buffered(40, 20);
            Picture expected(40, 20);
            buffered.SetViewportOrg(origin);
            expected.SetViewportOrg(origin);
            DrawSomething(expected);
            {
                // Away from the corner: the picture must not get lost.
                CZynMemoryDC memory(buffered, CRect(10, 5, 32, 19));
                ASSERT_TRUE(memory.IsMemDC());
                DrawSomething(memory.GetDC());
                // Nothing may reach the target before the buffer is destroyed at the closing
                // brace.
                EXPECT_NE(buffered.Pixels(), expected.Pixels());
            }
            EXPECT_EQ(buffered.Pixels(), expected.Pixels()) << useSystem;
        }
    CZynMemoryDC::m_bUseBufferedPaint = TRUE;
}

TEST(DeviceContextsTest, OnlyTheClippedPartIsPresented)
{
    Picture picture(20, 10, 0x00FFFFFF);
    picture.IntersectClipRect(5, 2, 9, 6);
    {
        CZynMemoryDC memory(picture, CRect(0, 0, 20, 10));
        memory.GetDC().FillSolidRect(0, 0, 20, 10, RGB(255, 0, 0));
    }
    auto pixels = picture.Pixels();
    // The whole picture is filled, but the clip from (5, 2) to (9, 6) lets 4 * 4 = 16 pixels
    // through.
    EXPECT_EQ(std::ranges::count(pixels, 0x00FF0000u), 16);
    EXPECT_EQ(picture.At(5, 2), 0x00FF0000u);
}

TEST(DeviceContextsTest, TranslucentDrawingLeavesTheRestAlone)
{
    // The backgrounds have alpha 0, full alpha, and nothing at all.
    for (DWORD background : {0x00204060u, 0xFF204060u, 0u}) {
        Picture picture(30, 20, background), image(1, 1, 0xFF00FF00);
        {
            CZynAlphaDC alpha(picture, CRect(2, 3, 28, 18), 0.5);
            EXPECT_EQ(picture.At(6, 6), background);
            alpha.FillSolidRect(5, 5, 4, 4, RGB(0, 0, 0)); // black counts as drawn, too
            // So does what brings its own alpha.
            CZynGdiPainter::DrawAlpha(&alpha, CRect(15, 5, 19, 9), &image, CRect(0, 0, 1, 1));
        }
        int changed = 0;
        for (int y = 0; y < 20; ++y)
            for (int x = 0; x < 30; ++x) {
                bool isDrawn = y >= 5 && y < 9 && ((x >= 5 && x < 9) || (x >= 15 && x < 19));
                EXPECT_TRUE(isDrawn || picture.At(x, y) == background) << x << ' ' << y;
                changed += picture.At(x, y) != background;
            }
        // Two blocks of 4 * 4 pixels. Over background 0, half-strength black has no colour to
        // show, so that block counts as changed through its alpha alone.
        EXPECT_EQ(changed, 32);
        // Row 6 crosses both blocks: x = 6 is in the black one, x = 16 in the green one. Over
        // 0x204060 the black leaves blue at 0x60 / 2 = 48, and the green gives (64 + 255) / 2 =
        // 159.
        auto channel = [&](int x, int shift) { return int(picture.At(x, 6) >> shift & 255); };
        EXPECT_NEAR(channel(6, 0), int(background & 255) / 2, 1);
        EXPECT_NEAR(channel(16, 8), int((background >> 8 & 255) + 255) / 2, 1);
        EXPECT_NEAR(channel(16, 16), int(background >> 16 & 255) / 2, 1);
    }
}

TEST(DeviceContextsTest, TranslucentDrawingFollowsTheTargetsOrigin)
{
    Picture picture(10, 10), opaque(10, 10, 0x00FFFFFF);
    // Logical (100, 50) is now the top left pixel, so the point set at (103, 54) must arrive at
    // (3, 4).
    picture.SetWindowOrg(100, 50);
    {
        CZynAlphaDC alpha(picture, CRect(102, 53, 106, 57), 1);
        alpha.SetPixel(103, 54, RGB(255, 0, 0));
    }
    EXPECT_EQ(picture.At(3, 4) & 0xFFFFFF, 0xFF0000u);
    auto pixels = picture.Pixels();
    // The other 99 of the 100 pixels are still 0, alpha included.
    EXPECT_EQ(std::ranges::count(pixels, 0u), 99);
    {
        CZynAlphaDC alpha(opaque, CRect(0, 0, 5, 10), 1);
        // Now the whole rectangle is presented with full alpha: its untouched pixels arrive as
        // opaque black, while column 5, just outside, keeps its old value.
        alpha.SetOpaque();
        alpha.SetPixel(1, 1, RGB(255, 255, 255));
    }
    EXPECT_EQ(opaque.At(1, 1), 0xFFFFFFFFu);
    EXPECT_EQ(opaque.At(2, 1), 0xFF000000u);
    EXPECT_EQ(opaque.At(5, 1), 0x00FFFFFFu);
}

TEST(DeviceContextsTest, SelectorsPutEverythingBack)
{
    Picture picture(4, 4);
    HGDIOBJ pen = ::GetCurrentObject(picture, OBJ_PEN), brush = ::GetCurrentObject(picture, OBJ_BRUSH);
    {
        CZynPenSelector outer(picture, RGB(1, 1, 1));
        HGDIOBJ outerPen = ::GetCurrentObject(picture, OBJ_PEN);
        {
            // Nested selectors must be destroyed in reverse order, as scopes ensure, since each
            // puts back the object it found.
            CZynPenSelector inner(picture, RGB(2, 2, 2));
            CZynBrushSelector fill(picture, RGB(3, 3, 3));
            CZynTextColorSelector colors(picture, 0xFF000000, RGB(9, 9, 9));
            EXPECT_EQ(picture.GetTextColor(), 0u);
            EXPECT_EQ(picture.GetBkColor(), RGB(9, 9, 9));
            EXPECT_NE(::GetCurrentObject(picture, OBJ_PEN), outerPen);
        }
        EXPECT_EQ(::GetCurrentObject(picture, OBJ_PEN), outerPen);
    }
    EXPECT_EQ(::GetCurrentObject(picture, OBJ_PEN), pen);
    EXPECT_EQ(::GetCurrentObject(picture, OBJ_BRUSH), brush);
    EXPECT_EQ(picture.GetBkColor(), RGB(255, 255, 255));
}
