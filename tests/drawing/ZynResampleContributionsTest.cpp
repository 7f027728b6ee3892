/*
 * Checks the weights by which source pixels are mixed into a target pixel, and ResampleBitmap with
 * pictures whose result can be foretold. Flat colours must stay exactly the same, ramps must keep
 * their place, and a part of a bitmap must not take in what lies beside it.
 */
#include <gtest/gtest.h>

#include "Dib.h"
#include "drawing/ZynResampleContributions.h"

using namespace test;

TEST(ZynResampleContributionsTest, WeightsAreSharesAndEdgesAreReflected)
{
    // The box includes one of its two edges and not the other, so a pixel exactly between two
    // places is not counted twice.
    EXPECT_EQ(BoxFilter(-0.5), 0);
    EXPECT_EQ(BoxFilter(0.5), 1);
    for (int filter = ResampleBox; filter <= ResampleMitchell; ++filter)
        for (auto [from, to] : {std::pair(16, 24), {24, 16}, {3, 50}, {50, 3}, {1, 7}}) {
            CZynResampleContributions table;
            table.Build(from, to, 0, from, filter);
            ASSERT_EQ(table.m_nCount, to);
            for (int i = 0; i < to; ++i) {
                double sum = 0;
                for (int k = 0; k < table.m_pLists[i].nCount; ++k) {
                    sum += table.m_pLists[i].pEntries[k].dWeight;
                    if (from > 7) { // wide filters overshoot tiny pictures more than once
                        EXPECT_GE(table.m_pLists[i].pEntries[k].nPixel, 0);
                        EXPECT_LT(table.m_pLists[i].pEntries[k].nPixel, from);
                    }
                }
                EXPECT_NEAR(sum, 1, 1e-9) << filter << ' ' << from << ' ' << to;
            }
        }
    CZynResampleContributions table;
    table.Build(0, 5, 0, 0, ResampleBox);
    EXPECT_EQ(table.m_nCount, 0);
}

TEST(ZynResampleContributionsTest, FlatPicturesStayFlatToTheirEdges)
{
    // The weights of a pixel add up to 1, so one colour must come out unchanged; a lost share or a
    // rounding error would show, above all at the edges.
    for (DWORD pixel : {0xFFC8641EU, 0x80402010U, 0xFFFFFFFFU})
        for (auto [from, to] : {std::pair(16, 24), {16, 20}, {32, 16}, {100, 33}, {2, 9}, {1, 4}}) {
            Dib source(from, from, pixel), target(to, to), expected(to, to, pixel);
            ASSERT_TRUE(ResampleBitmap(target.handle, CRect(0, 0, to, to), source.handle, CRect(0, 0, from, from)));
            EXPECT_EQ(target.Pixels(), expected.Pixels()) << std::hex << pixel << ' ' << from << ' ' << to;
        }
}

// Large ones are done in parts, by several threads.
TEST(ZynResampleContributionsTest, EveryPixelStaysInItsPlace)
{
    for (auto [from, to] : {std::pair(800, 190), {500, 600}}) {
        Dib source(from, from), target(to, to);
        // Green rises with x and blue with y, so a misplaced or swapped part shows. From 800 to
        // 190, source column 400 has 400 x 255 / 800 = 127, and so should target column 95: 95 x
        // 255 / 190 = 127.
        for (int y = 0; y < from; ++y)
            for (int x = 0; x < from; ++x)
                source.At(x, y) = 0xFF000000 | DWORD(x * 255 / from) << 8 | DWORD(y * 255 / from);
        ASSERT_TRUE(ResampleBitmap(target.handle, CRect(0, 0, to, to), source.handle, CRect(0, 0, from, from)));
        for (int y = 0; y < to; ++y)
            for (int x = 0; x < to; ++x) {
                ASSERT_NEAR(int(target.At(x, y) >> 8 & 255), x * 255 / to, 2) << x << ',' << y;
                ASSERT_NEAR(int(target.At(x, y) & 255), y * 255 / to, 2) << x << ',' << y;
            }
    }
}

// Images of a strip stand side by side: none may show in its neighbour.
TEST(ZynResampleContributionsTest, PartsDontMix)
{
    Dib source(32, 16, 0xFF00FF00), target(48, 24, 0xFF123456);
    for (int y = 0; y < 16; ++y)
        for (int x = 16; x < 32; ++x)
            source.At(x, y) = 0xFFFF0000;
    // Just the red cell is enlarged, into the right half. A filter reaching left of x = 16 would
    // mix green into its edge.
    ASSERT_TRUE(ResampleBitmap(target.handle, CRect(24, 0, 48, 24), source.handle, CRect(16, 0, 32, 16)));
    for (int y = 0; y < 24; ++y)
        for (int x = 0; x < 48; ++x)
            ASSERT_EQ(target.At(x, y), x < 24 ? 0xFF123456 : 0xFFFF0000) << x << ',' << y;
    // The right edge 49 lies outside a target 48 wide.
    EXPECT_FALSE(ResampleBitmap(target.handle, CRect(24, 0, 49, 24), source.handle, CRect(0, 0, 16, 16)));
}

TEST(ZynResampleContributionsTest, ColoursStayWithinTheirAlpha)
{
    Dib source(8, 8), target(21, 21);
    for (int i = 0; i < 8; ++i)
        source.At(i, i) = 0xFFFF00FF;
    ResampleBitmap(target.handle, CRect(0, 0, 21, 21), source.handle, CRect(0, 0, 8, 8));
    // Premultiplied red or blue above alpha is no valid pixel. Hard edges against transparent
    // ground are where a filter overshoots.
    for (DWORD pixel : target.Pixels())
        EXPECT_LE(std::max(pixel >> 16 & 255, pixel & 255), pixel >> 24);
}

// The tables of the last picture serve the next one.
TEST(ZynResampleContributionsTest, OneSideMayFitTheLastPictureAndTheOtherNot)
{
    // The order matters: from 16 by 15 to 16 by 400 the width stays and the height changes, so a
    // table kept for one side must not be taken for the other.
    for (const CSize from : {CSize(16, 16), {32, 32}, {16, 15}, {16, 400}, {32, 16}}) {
        const CSize to(from.cx * 3 / 2, from.cy * 3 / 2);
        Dib source(from.cx, from.cy, 0xFF204060), target(to.cx, to.cy), expected(to.cx, to.cy, 0xFF204060);
        ASSERT_TRUE(ResampleBitmap(target.handle, CRect(CPoint(), to), source.handle, CRect(CPoint(), from)));
        EXPECT_EQ(target.Pixels(), expected.Pixels()) << from.cx << ' ' << from.cy;
    }
}
