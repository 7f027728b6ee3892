/*
 * Checks that bitmaps of each usual depth store, describe and convert their pixels, and that
 * impossible ones are refused. Most tests draw through a device context and then read the raw
 * memory, or the other way round, so both views of a DIB section have to agree. Canvas supplies
 * ready 32-bit pictures with their context and memory; elsewhere bitmaps are made by hand and
 * freed after being deselected.
 */
#include <gtest/gtest.h>

#include <cstring>

#include "Canvas.h"
#include "platform/gdi/DeviceContext.h"

using namespace platform::test;

TEST(BitmapsTest, EveryDepthTakesDrawingAndGivesItBack)
{
    for (int bits : {1, 4, 8, 16, 24, 32})
        for (int height : {3, -3}) {
            // Up to 8 bits a pixel the colour table follows the header, so there must be room for
            // 256 entries. Entry 1 is red, as RGBQUAD stores blue, green, red; the rest are black.
            struct {
                BITMAPINFOHEADER header;
                RGBQUAD colors[256];
            } info{{sizeof(BITMAPINFOHEADER), 5, height, 1, WORD(bits)}, {{0, 0, 0, 0}, {0, 0, 255, 0}}};
            void* memory = nullptr;
            HBITMAP bitmap =
                CreateDIBSection(nullptr, reinterpret_cast<BITMAPINFO*>(&info), DIB_RGB_COLORS, &memory, nullptr, 0);
            ASSERT_TRUE(bitmap && memory) << bits;
            HDC dc = CreateCompatibleDC(nullptr);
            HGDIOBJ old = SelectObject(dc, bitmap);
            SetPixel(dc, 3, 0, Red);
            EXPECT_EQ(GetPixel(dc, 3, 0), Red) << bits;
            EXPECT_EQ(GetPixel(dc, 2, 0), 0u) << bits;
            // The first row stands first in memory only when the rows run downward.
            size_t rowBytes = (size_t(bits) * 5 + 31) / 32 * 4;
            // Rows are padded to four bytes: 5 pixels take 4 bytes at 1 bit and 16 at 24 bits. In
            // a picture stored upward the top row is the last of the three.
            auto* row = static_cast<BYTE*>(memory) + (height < 0 ? 0 : 2 * rowBytes);
            EXPECT_TRUE(std::any_of(row, row + rowBytes, [](BYTE byte) { return byte != 0; })) << bits;
            // Seen through the bits and through a copy in another depth.
            std::memset(row, 0, rowBytes);
            // Clearing the memory must show at once, so the context may keep no copy of its own.
            EXPECT_EQ(GetPixel(dc, 3, 0), 0u) << bits;
            SetPixel(dc, 1, 2, Red);
            BITMAPINFO wanted{{sizeof(BITMAPINFOHEADER), 5, -3, 1, 32}, {}};
            std::uint32_t pixels[15]{};
            EXPECT_EQ(GetDIBits(dc, bitmap, 0, 3, pixels, &wanted, DIB_RGB_COLORS), 3) << bits;
            // Row 2, column 1 of five columns is 2 * 5 + 1 = 11. The mask leaves out the top byte,
            // which is no part of the colour.
            EXPECT_EQ(pixels[11] & 0xFFFFFF, 0xFF0000u) << bits;
            SelectObject(dc, old);
            DeleteDC(dc);
            DeleteObject(bitmap);
        }
}

TEST(BitmapsTest, DescribesItself)
{
    Canvas canvas(5, -4, 24);
    DIBSECTION section{};
    ASSERT_EQ(GetObjectW(canvas.bitmap, sizeof(section), &section), int(sizeof(section)));
    // Five pixels of three bytes make 15, padded to 16. The bitmap's height is told without a
    // sign, while the header keeps the -4.
    EXPECT_EQ(section.dsBm.bmWidthBytes, 16);
    EXPECT_EQ(section.dsBm.bmHeight, 4);
    EXPECT_EQ(section.dsBmih.biHeight, -4);
    EXPECT_EQ(section.dsBm.bmBits, canvas.bits);
    // A compatible bitmap of a DIB section's device context is one, too.
    HBITMAP other = CreateCompatibleBitmap(canvas.dc, 3, 3);
    ASSERT_EQ(GetObjectW(other, sizeof(section), &section), int(sizeof(section)));
    EXPECT_EQ(section.dsBm.bmBitsPixel, 24);
    EXPECT_TRUE(section.dsBm.bmBits);
    DeleteObject(other);
    HBITMAP device = CreateBitmap(9, 2, 1, 1, nullptr);
    BITMAP record{};
    // Room for a DIBSECTION is offered, but a bitmap that is none fills only the BITMAP part. Its
    // rows are padded to two bytes, so 9 pixels of one bit take 2.
    ASSERT_EQ(GetObjectW(device, sizeof(section), &section), int(sizeof(BITMAP)));
    ASSERT_EQ(GetObjectW(device, sizeof(record), &record), int(sizeof(BITMAP)));
    EXPECT_EQ(record.bmWidthBytes, 2);
    EXPECT_FALSE(record.bmBits);
    DeleteObject(device);
}

TEST(BitmapsTest, ImpossibleOnesFailQuietly)
{
    // Besides empty sizes and unknown formats, these hold sizes whose byte count exceeds 32 bits,
    // and INT32_MIN, which has no positive counterpart.
    const std::tuple<LONG, LONG, WORD, DWORD> impossible[] = {
        {0, 5, 32, BI_RGB},
        {5, 0, 32, BI_RGB},
        {-5, 5, 32, BI_RGB},
        {5, 5, 7, BI_RGB},
        {5, 5, 8, BI_RLE8},
        {0x10000, 0x10000, 32, BI_RGB},
        {0x7FFFFFFF, 0x7FFFFFFF, 32, BI_RGB},
        {1, INT32_MIN, 32, BI_RGB},
    };
    for (auto [width, height, bits, compression] : impossible) {
        BITMAPINFO info{{sizeof(BITMAPINFOHEADER), width, height, 1, bits, compression}, {}};
        // Starts out set, so that the check below proves that a failure clears it.
        void* memory = &info;
        EXPECT_FALSE(CreateDIBSection(nullptr, &info, DIB_RGB_COLORS, &memory, nullptr, 0)) << width << ' ' << height;
        EXPECT_FALSE(memory);
    }
    // 0x40000000 pixels of 4 bytes are 2 to the power of 32, which would wrap to 0 in 32 bits.
    EXPECT_FALSE(CreateBitmap(0x40000000, 4, 1, 32, nullptr));
}

TEST(BitmapsTest, PaletteAlphaIsCopied)
{
    Canvas target(1, 1);
    Canvas source(4, 1, 8);
    RGBQUAD color{1, 2, 3, 0x40};
    EXPECT_EQ(SetDIBColorTable(source.dc, 7, 1, &color), 1u);
    *reinterpret_cast<BYTE*>(source.bits) = 7;
    // The fourth byte of the table's entry has to arrive as the top byte: {1, 2, 3, 0x40} becomes
    // 0x40030201.
    BitBlt(target.dc, 0, 0, 1, 1, source.dc, 0, 0, SRCCOPY);
    EXPECT_EQ(target.At(0, 0), 0x40030201u);
}

TEST(BitmapsTest, ALayerKeepsWhatIsDrawnOpaque)
{
    Canvas layer(8, 1);
    platform::SetPlainAlpha(layer.bitmap, true);
    RECT rect{1, 0, 3, 1};
    FillRect(layer.dc, &rect, HBRUSH(GetStockObject(BLACK_BRUSH)));
    Canvas image(1, 1);
    image.Fill(0x80800000);
    AlphaBlend(layer.dc, 5, 0, 1, 1, image.dc, 0, 0, 1, 1, {AC_SRC_OVER, 0, 255, AC_SRC_ALPHA});
    // The black fill turns opaque, so it differs from untouched pixels, which stay 0. The blended
    // pixel keeps its own alpha of 0x80.
    const std::uint32_t expected[]{0, 0xFF000000, 0xFF000000, 0, 0, 0x80800000, 0, 0};
    for (int x = 0; x < 8; ++x)
        EXPECT_EQ(layer.At(x, 0), expected[x]) << x;
}

TEST(BitmapsTest, PartOfTheLinesLeavesTheOthersAlone)
{
    Canvas canvas(2, 4);
    canvas.Fill(0xFF0000);
    const std::uint32_t lines[] = {0x00FF00, 0x00FF00, 0x0000FF, 0x0000FF}; // the second and third from below
    BITMAPINFO info{};
    info.bmiHeader = {sizeof(BITMAPINFOHEADER), 2, 4, 1, 32};
    EXPECT_EQ(SetDIBitsToDevice(canvas.dc, 0, 0, 2, 4, 0, 0, 1, 2, lines, &info, DIB_RGB_COLORS), 2);
    EXPECT_EQ(canvas.Text(), "RR/BB/GG/RR/");
}
