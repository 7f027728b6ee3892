/*
 * Checks region arithmetic against a simple model, a bitset with one bit for each pixel of a 16 by
 * 16 square. Random regions and their bitsets go through the same set operations, and the results
 * have to match pixel for pixel. The later tests use the plain GDI calls on HRGN handles, where
 * the returned code tells an empty region from one rectangle and from a more complex shape. Those
 * tests own their handles and delete them at the end.
 */
#include "platform/gdi/Region.h"

#include <gtest/gtest.h>

#include <bitset>
#include <random>

#include "platform/gdi/Gdi.h"

using platform::Region;

namespace
{

constexpr int Side = 16;
using Pixels = std::bitset<Side * Side>;

// Checks the form of the region as well: a pixel met twice means that two of its rectangles
// overlap. The rectangles must stay within 0 to 16 in both directions, because the index isn't
// checked before it is used.
Pixels PixelsOf(const Region& region)
{
    Pixels pixels;
    for (const RECT& rect : region.Rects())
        for (int y = rect.top; y < rect.bottom; ++y)
            for (int x = rect.left; x < rect.right; ++x) {
                EXPECT_FALSE(pixels[size_t(y * Side + x)]) << "rectangles overlap";
                pixels.set(size_t(y * Side + x));
            }
    return pixels;
}

}

TEST(RegionTest, CombinesLikeSetsOfPixels)
{
    // The fixed seed makes a failing round come back on the next run.
    std::mt19937 random(1);
    auto number = [&](int below) { return int(random() % unsigned(below)); };
    auto shape = [&] {
        Region region;
        // number(6) is 0 to 5, so one to six rectangles go in. Exclusive or also cuts holes and
        // notches, which a union couldn't.
        for (int i = number(6); i >= 0; --i) {
            int x = number(Side), y = number(Side);
            // Never empty and never beyond the square: at x = 15, number(1) is 0 and the right
            // side becomes 16.
            region ^= Region(RECT{x, y, x + 1 + number(Side - x), y + 1 + number(Side - y)});
        }
        return region;
    };
    for (int round = 0; round < 3000; ++round) {
        Region a = shape(), b = shape();
        Pixels pa = PixelsOf(a), pb = PixelsOf(b);
        ASSERT_EQ(PixelsOf(a | b), pa | pb);
        ASSERT_EQ(PixelsOf(a & b), pa & pb);
        ASSERT_EQ(PixelsOf(a - b), pa & ~pb);
        ASSERT_EQ(PixelsOf(a ^ b), pa ^ pb);
        // Equal sets are equal regions, however they came about.
        ASSERT_TRUE((a | b) == ((a ^ b) | (a & b)));
        ASSERT_TRUE((a - b).IsEmpty() == (pa & ~pb).none());
        int x = number(Side), y = number(Side);
        ASSERT_EQ(a.Contains(x, y), pa[size_t(y * Side + x)]);
    }
}

TEST(RegionTest, GrowsFromSinglePixelsToARectangle)
{
    HRGN region = CreateRectRgn(0, 0, 0, 0);
    // Running x downwards puts each new pixel in front of the run already there. The pixels must
    // merge along the rows and the rows with one another, or the result wouldn't be a
    // SIMPLEREGION.
    for (int y = 0; y < 64; ++y)
        for (int x = 63; x >= 0; --x) {
            HRGN pixel = CreateRectRgn(x, y, x + 1, y + 1);
            CombineRgn(region, region, pixel, RGN_OR);
            DeleteObject(pixel);
        }
    RECT box;
    EXPECT_EQ(GetRgnBox(region, &box), SIMPLEREGION);
    EXPECT_EQ(box.right, 64);
    EXPECT_EQ(box.bottom, 64);
    DeleteObject(region);
}

TEST(RegionTest, NeighbouringPolygonsMeetWithoutGapOrOverlap)
{
    // A fan of triangles around a point fills its square exactly once.
    POINT corners[]{{0, 0}, {13, 0}, {40, 0}, {40, 17}, {40, 40}, {7, 40}, {0, 40}, {0, 22}, {0, 0}};
    HRGN whole = CreateRectRgn(0, 0, 0, 0);
    for (int i = 0; i < 8; ++i) {
        POINT triangle[]{{19, 23}, corners[i], corners[i + 1]};
        HRGN part = CreatePolygonRgn(triangle, 3, WINDING);
        HRGN common = CreateRectRgn(0, 0, 0, 0);
        // A pixel on an edge shared by two triangles may belong to only one of them, so a new part
        // has nothing in common with those before it.
        EXPECT_EQ(CombineRgn(common, whole, part, RGN_AND), NULLREGION);
        CombineRgn(whole, whole, part, RGN_OR);
        DeleteObject(common);
        DeleteObject(part);
    }
    HRGN square = CreateRectRgn(0, 0, 40, 40);
    EXPECT_TRUE(EqualRgn(whole, square));
    DeleteObject(whole);
    DeleteObject(square);
}

TEST(RegionTest, RoundRectEndsOnePixelEarly)
{
    HRGN region = CreateRoundRectRgn(2, 3, 13, 9, 5, 5);
    RECT box;
    EXPECT_EQ(GetRgnBox(region, &box), COMPLEXREGION);
    // Right and bottom are exclusive here: of the 13 and 9 given above, column 11 and row 7 are
    // the last ones covered.
    EXPECT_EQ(box.right, 12);
    EXPECT_EQ(box.bottom, 8);
    EXPECT_FALSE(PtInRegion(region, 2, 3));
    EXPECT_TRUE(PtInRegion(region, 2, 5));
    // Without a buffer the call only returns the number of bytes needed; the second call fills
    // them.
    DWORD size = GetRegionData(region, 0, nullptr);
    std::vector<char> buffer(size);
    auto* data = reinterpret_cast<RGNDATA*>(buffer.data());
    ASSERT_EQ(GetRegionData(region, size, data), size);
    HRGN copy = ExtCreateRegion(nullptr, size, data);
    EXPECT_TRUE(EqualRgn(region, copy));
    DeleteObject(copy);
    DeleteObject(region);
}
