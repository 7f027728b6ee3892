/*
 * Checks colour arithmetic against values known in advance, sends colours through two hue models
 * and back, and finally recolours whole bitmaps from one tone to another. Recolouring changes the
 * pixels in place where a bitmap has its bits in memory, and otherwise exchanges the bitmap, which
 * is why callers pass a handle variable that may change.
 */
#include <gtest/gtest.h>

#include "core/ZynSystemInfo.h"
#include "drawing/ZynGdiPainter.h"

using P = CZynGdiPainter;

constexpr COLORREF None = COLORREF(-1);

TEST(ZynGdiPainterColorsTest, Arithmetic)
{
    // BlendColors gives its percentage to the first colour, 255 * 0.33 = 84, but InterpolateColor
    // gives its fraction to the second, 255 * 0.25 = 63. Scaling to 150 percent cuts 99 to 148 and
    // stops at 255 for 200. A channel of 0 can't grow by a factor, and ScaleColorChannels turns it
    // into 128.
    struct {
        COLORREF result, expected;
    } const cases[] = {
        {P::HLSToRGB(0, 0.5, 1), RGB(255, 0, 0)},
        {P::HLSToRGB(0, 0.5, 0), RGB(128, 128, 128)},
        {P::HLSToRGBDeg(0, 0.5, 0), RGB(127, 127, 127)}, // greys aren't rounded here
        {P::HLSToRGBDeg(240, 0.5, 1), RGB(0, 0, 255)},
        {P::HSVToRGB(0, 1, 1), RGB(255, 0, 0)},
        {P::HSVToRGB(120, 1, 1), RGB(0, 255, 0)},
        {P::LighterColor(0, 0.1), RGB(50, 50, 50)},
        {P::LighterColor(0, 0.2), RGB(51, 51, 51)},
        {P::ScaleColorChannels(RGB(0, 100, 200), 1.5, 1.5, 1.5), RGB(128, 150, 255)},
        {P::ScaleColorPercent(RGB(10, 99, 200), 150), RGB(15, 148, 255)},
        {P::BlendColors(RGB(255, 0, 10), RGB(0, 255, 20), 33), RGB(84, 170, 16)},
        {P::InterpolateColor(RGB(0, 100, 200), RGB(255, 0, 100), 0.25), RGB(63, 75, 175)},
        {P::ContrastingGray(0, None, 0.8), RGB(204, 204, 204)},
        {P::ContrastingGray(RGB(255, 255, 255), None, 0.8), RGB(51, 51, 51)},
        {P::ContrastingGray(0, RGB(255, 255, 255), 0.8), None},
        {P::InvertLightness(RGB(255, 255, 255)), RGB(0, 0, 0)},
        {P::AdjustColorSlightly(None), None},
    };
    for (size_t i = 0; i < std::size(cases); ++i)
        EXPECT_EQ(cases[i].result, cases[i].expected) << "case " << i << std::hex << " " << cases[i].result;
}

TEST(ZynGdiPainterColorsTest, EveryColorSurvivesTheWayThroughItsHue)
{
    for (int r = 0; r < 256; r += 5)
        for (int g = 0; g < 256; g += 5)
            for (int b = 0; b < 256; b += 5) {
                double h, s, l;
                P::RGBToHSL(RGB(r, g, b), &h, &s, &l);
                // The orders differ: RGBToHSL hands out the saturation before the lightness, and
                // HLSToRGB takes the lightness first.
                ASSERT_EQ(P::HLSToRGB(h, l, s), RGB(r, g, b));
                P::RGBToHSV(RGB(r, g, b), &h, &s, &l);
                ASSERT_EQ(P::HSVToRGB(h, s, l), RGB(r, g, b));
            }
    double h, s, v;
    P::RGBToHSV(RGB(128, 128, 128), &h, &s, &v);
    // A grey has no hue of its own and reports 60, while black reports -1.
    EXPECT_EQ(h, 60);
    P::RGBToHSV(0, &h, &s, &v);
    EXPECT_EQ(h, -1);
}

TEST(ZynGdiPainterColorsTest, Brightness)
{
    EXPECT_TRUE(P::IsDarkColor(RGB(142, 142, 142)));
    EXPECT_FALSE(P::IsDarkColor(RGB(143, 143, 143)));
    EXPECT_TRUE(P::IsVeryLightColor(RGB(230, 230, 230)));
    EXPECT_TRUE(P::ColorsMatch(RGB(10, 20, 30), RGB(10, 20, 30)));
    EXPECT_FALSE(P::ColorsMatch(RGB(10, 20, 30), RGB(10, 21, 30)));
    // The red channels differ by 25, just within 0.1 * 255 = 25.5.
    EXPECT_TRUE(P::ColorsMatch(RGB(10, 20, 30), RGB(35, 20, 30), 0.1));
    EXPECT_TRUE(P::ColorsDiffer(RGB(255, 255, 255), 0, 0.25));
}

TEST(ZynGdiPainterColorsTest, BitmapsTakeTheTone)
{
    const COLORREF blue = RGB(0, 0, 200), red = RGB(200, 0, 0);
    auto make = [](int depth, void** bits) {
        BITMAPINFO info{{sizeof(BITMAPINFOHEADER), 3, 1, 1, WORD(depth), BI_RGB}, {}};
        return CreateDIBSection(nullptr, &info, DIB_RGB_COLORS, bits, nullptr, 0);
    };
    BYTE* bits = nullptr;
    HBITMAP bitmap = make(24, reinterpret_cast<void**>(&bits));
    const BYTE pixels24[] = {200, 0, 0, 0, 200, 0, 255, 0, 255}; // blue, green, and the key colour
    std::copy(std::begin(pixels24), std::end(pixels24), bits);
    ASSERT_TRUE(P::AdaptBitmapColors(bitmap, blue, red, TRUE, RGB(255, 0, 255)));
    // The bytes of a pixel are stored blue first, so RGB gets them in reverse. Green has another
    // hue than the source tone and stays.
    EXPECT_EQ(RGB(bits[2], bits[1], bits[0]), red);
    EXPECT_EQ(RGB(bits[5], bits[4], bits[3]), RGB(0, 200, 0));
    EXPECT_EQ(RGB(bits[8], bits[7], bits[6]), RGB(255, 0, 255));
    DeleteObject(bitmap);

    std::uint32_t* pixels = nullptr;
    bitmap = make(32, reinterpret_cast<void**>(&pixels));
    pixels[0] = 0x80000064; // half-transparent blue, multiplied by its alpha
    pixels[1] = 0x000000C8;
    ASSERT_TRUE(P::AdaptBitmapColors(bitmap, blue, red));
    EXPECT_EQ(pixels[0] >> 24, 0x80u);
    // Blue 0x64 at alpha 0x80 is about 200 before the multiplication, which is the source tone.
    // The tolerance leaves room for rounding on the way there and back.
    EXPECT_NEAR(pixels[0] >> 16 & 0xFF, 0x64, 2);
    EXPECT_EQ(pixels[0] & 0xFFFF, 0u);
    // With alpha 0 the pixel is left alone, although its blue matches the source tone.
    EXPECT_EQ(pixels[1], 0x000000C8u);
    DeleteObject(bitmap);

    // Without bits in memory the bitmap is replaced.
    bitmap = CreateBitmap(2, 1, 1, 32, nullptr);
    HDC dc = CreateCompatibleDC(nullptr);
    HGDIOBJ old = SelectObject(dc, bitmap);
    SetPixel(dc, 0, 0, blue);
    // GDI can't delete a bitmap while it is selected into a context, so it has to be taken out
    // before it can be replaced.
    SelectObject(dc, old);
    HBITMAP before = bitmap;
    ASSERT_TRUE(P::AdaptBitmapColors(bitmap, blue, red));
    EXPECT_NE(bitmap, before);
    // A type of 0 means that the handle is no longer valid: the call has deleted the old bitmap,
    // and the caller owns the new one.
    EXPECT_EQ(GetObjectType(before), 0u);
    SelectObject(dc, bitmap);
    EXPECT_EQ(GetPixel(dc, 0, 0), red);
    DeleteDC(dc);
    DeleteObject(bitmap);
}
