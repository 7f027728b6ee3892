/*
 * Checks the pixel effects on tiny bitmaps whose results can be worked out by hand. The greying,
 * brightness, inversion and table functions change the bitmap in place, so a test reads the same
 * Dib afterwards; rotation and icon conversion return a new bitmap, which a temporary Dib takes
 * over and deletes. The last test leaves bitmaps aside and samples tone curves, alone and as a
 * colour table.
 */
#include <gtest/gtest.h>

#include "Dib.h"
#include "drawing/BitmapEffects.h"
#include "drawing/ZynColorCurves.h"

using namespace test;

TEST(BitmapEffectsTest, GreyRespectsAlphaAndTheKey)
{
    Dib source(3, {0x80643C0A, 0, 0xFF102030});
    EXPECT_TRUE(GrayScaleBitmap(source.handle));
    DWORD pixel = source.At(0, 0);
    EXPECT_EQ(pixel >> 24, 0x80U);
    EXPECT_EQ(pixel & 255, pixel >> 16 & 255);
    // 0.299 * 100 + 0.587 * 60 + 0.114 * 10 is 66.26; the tolerance leaves room for rounding.
    EXPECT_NEAR(int(pixel & 255), 0.299 * 0x64 + 0.587 * 0x3C + 0.114 * 0x0A, 1.5);
    EXPECT_EQ(source.At(1, 0), 0U);

    Dib keyed(2, {0xFF00FF, 0x102030});
    // The pixel in the key colour stays as it is. The other gives 4.8 + 18.8 + 5.5, about 29 or
    // 0x1D, and its alpha stays 0.
    GrayScaleBitmap(keyed.handle, RGB(255, 0, 255), TRUE);
    EXPECT_EQ(keyed.At(0, 0), 0xFF00FFU);
    EXPECT_EQ(keyed.At(1, 0), 0x1D1D1DU);

    HBITMAP oneBit = CreateBitmap(4, 4, 1, 1, nullptr);
    EXPECT_FALSE(GrayScaleBitmap(oneBit));
    EXPECT_FALSE(GrayScaleBitmap(nullptr));
    DeleteObject(oneBit);
}

TEST(BitmapEffectsTest, BrightnessGoesToBlackAndWhite)
{
    struct Case {
        double factor;
        DWORD expected;
    };
    // Factor 0 changes nothing, 0.5 halves each channel (100, 150, 200 become 50, 75, 100), 1 ends
    // at black and 2 at white, all with the alpha kept.
    for (auto [factor, expected] : {Case{0, 0xFF6496C8}, {0.5, 0xFF324B64}, {1, 0xFF000000}, {2, 0xFFFFFFFF}}) {
        Dib source(1, {0xFF6496C8});
        EXPECT_TRUE(AdjustBitmapBrightness(source.handle, CLR_NONE, FALSE, factor));
        EXPECT_EQ(source.At(0, 0), expected) << factor;
    }
    Dib twice(2, {0xFF6496C8, 0x40102030});
    InvertBitmapColors(twice.handle);
    // Each channel becomes 255 minus itself: 100, 150, 200 turn into 155, 105, 55.
    EXPECT_EQ(twice.At(0, 0), 0xFF9B6937U);
    InvertBitmapColors(twice.handle);
    EXPECT_EQ(twice.At(0, 0), 0xFF6496C8U);
    EXPECT_EQ(twice.At(1, 0) >> 24, 0x40U);
}

TEST(BitmapEffectsTest, ColourTables)
{
    BYTE tables[768];
    InitIdentityColorTables(tables);
    Dib source(2, {0xFF6496C8, 0x80402010});
    Pixels before = source.Pixels();
    ApplyColorTables(source.handle, CLR_NONE, FALSE, tables);
    EXPECT_EQ(source.At(0, 0), before[0]);
    MakeColorizeTables(tables, RGB(200, 0, 0), 100);
    ApplyColorTables(source.handle, CLR_NONE, FALSE, tables, TRUE);
    EXPECT_GT(source.At(0, 0) >> 16 & 255, (source.At(0, 0) & 255) + 50); // red now
    // Bytes can't be negative, so a sum of 0 means that all three tables start at 0: black stays
    // black.
    EXPECT_EQ(tables[0] + tables[256] + tables[512], 0);
    EXPECT_EQ(tables[255], 255);
}

TEST(BitmapEffectsTest, Rotation)
{
    Dib source(2, {1, 2, 3, 4, 5, 6}); // two columns, three rows
    // Clockwise: the left column, read from the bottom, becomes the top row. FALSE turns the other
    // way.
    EXPECT_EQ(Dib(RotateBitmap(source.handle, TRUE)).Pixels(), (Pixels{5, 3, 1, 6, 4, 2}));
    EXPECT_EQ(Dib(RotateBitmap(source.handle, FALSE)).Pixels(), (Pixels{2, 4, 6, 1, 3, 5}));
    EXPECT_EQ(RotateBitmap(nullptr), nullptr);
}

TEST(BitmapEffectsTest, IconsKeepOrGetTheirAlpha)
{
    const std::uint32_t pixels[] = {0x80FF0000, 0};
    HICON icon = platform::CreateIconFromPixels(pixels, 2, 1);
    // The bitmap's colours are premultiplied: red 255 at alpha 0x80 comes out as 0x80.
    EXPECT_EQ(Dib(IconToBitmap32(icon)).Pixels(), (Pixels{0x80800000, 0}));
    DestroyIcon(icon);

    // The colours below have no alpha, so it must come from the mask: bit 0 makes the first pixel
    // opaque, bit 1 the second transparent.
    const BYTE mask[] = {0x40, 0};
    const DWORD colors[] = {0xFF0000, 0};
    ICONINFO info{TRUE, 0, 0, CreateBitmap(2, 1, 1, 1, mask), CreateBitmap(2, 1, 1, 32, colors)};
    icon = CreateIconIndirect(&info);
    EXPECT_EQ(Dib(IconToBitmap32(icon)).Pixels(), (Pixels{0xFFFF0000, 0}));
    DestroyIcon(icon);
    // CreateIconIndirect copies both bitmaps, so they remain ours to delete.
    DeleteObject(info.hbmMask);
    DeleteObject(info.hbmColor);
}

TEST(BitmapEffectsTest, Curves)
{
    CZynToneCurve curve;
    std::vector<double> values;
    EXPECT_EQ(curve.Evaluate(values), 0);
    curve.AddPoint(255, 255);
    curve.AddPoint(0, 0);
    EXPECT_EQ(curve.Evaluate(values), 2);
    ASSERT_EQ(values.size(), 256U);
    for (int i = 0; i < 256; ++i)
        EXPECT_NEAR(values[size_t(i)], i, 1e-9);
    curve.AddPoint(255, 100); // in place of the first one
    EXPECT_EQ(curve.Evaluate(values), 2);
    EXPECT_EQ(values[255], 100);

    // The new range gives 11 samples, and the earlier points no longer count: a single point makes
    // the curve flat at 40.
    curve.SetRange(0, 10, 1);
    curve.AddPoint(4, 40);
    curve.Evaluate(values);
    EXPECT_EQ(values, std::vector<double>(11, 40));
    curve.AddPoint(5, 90); // neighbours: no sample between them, and none left out
    curve.Evaluate(values);
    EXPECT_EQ(values[4], 40);
    EXPECT_EQ(values[5], 90);

    CZynColorCurves curves(256);
    curves.red.AddPoint(0, 10);
    curves.blue.AddPoint(0, 300);
    curves.BuildTable();
    // An entry is stored blue, green, red. Blue is limited from 300 to 255, and green, without
    // points, stays 0.
    EXPECT_EQ(curves.pTable[2], 10);
    EXPECT_EQ(curves.pTable[0], 255);
    EXPECT_EQ(curves.pTable[1], 0);
}
