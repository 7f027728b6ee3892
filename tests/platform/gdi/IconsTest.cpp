/*
 * Tests icons, cursors and bitmap files from their bytes to the drawn pixels. Small helpers build
 * the input in memory: two icons of two pixels, one with alpha and one with a mask, and a complete
 * icon file assembled field by field. The cases follow transparency through drawing, copying and
 * conversion to bitmaps, then feed cut and altered files to the reader. The rest load standard
 * pictures by number and size, and write bitmap files to the temporary folder to load them back,
 * including run-length packed ones.
 */
#include <gtest/gtest.h>

#include <cstring>
#include <fstream>
#include <random>
#include <string>

#include "Canvas.h"
#include "platform/gdi/Icon.h"
#include "platform/platform.h"

using namespace platform;
using namespace platform::test;

namespace
{

// A 2 x 1 picture: half transparent red, and a hole.
HICON HalfRed()
{
    const std::uint32_t pixels[] = {0x80FF0000, 0};
    return CreateIconFromPixels(pixels, 2, 1);
}

// The same from a mask: red, and a hole.
HICON MaskedRed()
{
    const std::uint32_t pixels[] = {0x00FF0000, 0};
    // One bit for each pixel, the highest first: 0x40 is 01 in binary, so the first pixel is solid
    // and the second a hole. Rows take whole words, hence the second byte.
    const BYTE mask[] = {0x40, 0};
    ICONINFO info{TRUE, 0, 0, CreateBitmap(2, 1, 1, 1, mask), CreateBitmap(2, 1, 1, 32, pixels)};
    // The icon gets copies of both bitmaps, so they are deleted here and the icon lives on.
    HICON icon = CreateIconIndirect(&info);
    DeleteObject(info.hbmMask);
    DeleteObject(info.hbmColor);
    return icon;
}

// Writes the lowest bytes of a value, the least significant first, as these files store numbers:
// 0x0204 with size 4 becomes 04 02 00 00.
void Append(std::vector<BYTE>& bytes, std::uint32_t value, int size)
{
    for (int i = 0; i < size; ++i)
        bytes.push_back(BYTE(value >> 8 * i));
}

// A file with one 4 x 2 picture of 8 bits: colours 0 to 7, the last column left out.
std::vector<BYTE> PaletteIcon(bool isCursor = false)
{
    std::vector<BYTE> picture;
    for (std::uint32_t value : {40U, 4U, 4U}) // header, width, height with the mask
        Append(picture, value, 4);
    Append(picture, 1, 2);
    Append(picture, 8, 2);
    // No compression, sizes left at zero, and 8 palette entries in use.
    for (std::uint32_t value : {0U, 0U, 0U, 0U, 8U, 0U})
        Append(picture, value, 4);
    // Entry i is i times 0x102030, so a pixel's colour tells its index: entry 1 is 0x102030 and
    // entry 4 is 0x4080C0.
    for (std::uint32_t i = 0; i < 8; ++i)
        Append(picture, i * 0x102030, 4);
    for (BYTE index : {4, 5, 6, 0, 0, 1, 2, 0}) // the lower row comes first
        picture.push_back(index);
    // The mask has one bit for each pixel and rows of four bytes. 0x10 sets the fourth bit, which
    // cuts out the last column.
    for (int row = 0; row < 2; ++row)
        Append(picture, 0x10, 4);

    std::vector<BYTE> file;
    // Reserved, the kind (1 for icons, 2 for cursors) and the number of pictures.
    for (std::uint32_t value : {0U, isCursor ? 2U : 1U, 1U})
        Append(file, value, 2);
    // Width 4, height 2, and two zero bytes, all written as one number.
    Append(file, 0x0204, 4);
    Append(file, 3, 2); // planes, or the hot spot
    Append(file, 1, 2);
    Append(file, std::uint32_t(picture.size()), 4);
    // The picture starts after the 6 bytes of the file header and the 16 of this entry.
    Append(file, 22, 4);
    file.insert(file.end(), picture.begin(), picture.end());
    return file;
}

}

TEST(IconsTest, AlphaIsBlendedAndMasksLeaveNone)
{
    Canvas canvas(2, -1);
    HICON half = HalfRed(), masked = MaskedRed();
    canvas.Fill(0);
    DrawIconEx(canvas.dc, 0, 0, half, 0, 0, 0, nullptr, DI_NORMAL);
    // The canvas holds colours multiplied by alpha: 0xFF * 0x80 / 0xFF = 0x80.
    EXPECT_EQ(canvas.At(0, 0), 0x80800000U); // premultiplied
    EXPECT_EQ(canvas.At(1, 0), 0U);
    canvas.Fill(0xFF0000FF);
    DrawIconEx(canvas.dc, 0, 0, half, 0, 0, 0, nullptr, DI_NORMAL);
    // Half of red and the remaining 127 / 255 of blue; the alpha adds up to 0x80 + 0x7F = 0xFF.
    EXPECT_EQ(canvas.At(0, 0), 0xFF80007FU);
    canvas.Fill(0xFF0000FF);
    DrawIconEx(canvas.dc, 0, 0, masked, 0, 0, 0, nullptr, DI_NORMAL);
    // An icon with a mask writes its colour with a zero top byte, even over an opaque pixel. The
    // hole keeps the old value, top byte included.
    EXPECT_EQ(canvas.At(0, 0), 0x00FF0000U);
    EXPECT_EQ(canvas.At(1, 0), 0xFF0000FFU);
    DrawIconEx(canvas.dc, 0, 0, masked, 0, 0, 0, nullptr, DI_MASK);
    // The mask alone is drawn black where the icon is solid and white where it has its hole.
    EXPECT_EQ(canvas.Text(), ".#/");
    DestroyIcon(half);
    DestroyIcon(masked);
}

TEST(IconsTest, AlphaSurvivesBitmapsAndCopies)
{
    HICON icon = HalfRed();
    ICONINFO info{};
    ASSERT_TRUE(GetIconInfo(icon, &info));
    HICON again = CreateIconIndirect(&info), copy = CopyIcon(again);
    // The copy must not depend on the icon it was made from.
    DestroyIcon(again);
    IconPixels pixels = PixelsOfIcon(copy);
    ASSERT_EQ(pixels.width, 2);
    EXPECT_EQ(pixels.pixels[0], 0x80FF0000U);
    // A hole only needs its alpha to be zero; its colour is not promised.
    EXPECT_EQ(pixels.pixels[1] >> 24, 0U);
    EXPECT_FALSE(DrawIcon(nullptr, 0, 0, again));
    EXPECT_EQ(PixelsOfIcon(again).pixels, nullptr);
    EXPECT_FALSE(DestroyIcon(again));
    // GetIconInfo hands out new bitmaps, which belong to the caller.
    DeleteObject(info.hbmColor);
    DeleteObject(info.hbmMask);
    DestroyIcon(copy);
    DestroyIcon(icon);
}

TEST(IconsTest, ReadsFilesWithPalettesAndMasks)
{
    auto pictures = ReadIconFile(PaletteIcon(true));
    ASSERT_EQ(pictures.size(), 1U);
    const Picture& picture = pictures[0];
    ASSERT_EQ(picture.width, 4);
    ASSERT_EQ(picture.height, 2);
    EXPECT_FALSE(picture.hasAlpha);
    EXPECT_EQ(picture.pixels[1], 0xFF102030U);
    // Rows come out from the top although the file stores them from the bottom, so the fifth pixel
    // is the first of the row that was written first, index 4.
    EXPECT_EQ(picture.pixels[4], 0xFF4080C0U);
    EXPECT_EQ(picture.pixels[3] >> 24, 0U);
    // For a cursor the two fields that hold planes and bits in an icon are the hot spot, here 3
    // and 1.
    EXPECT_EQ(picture.hotSpot.x, 3);
    EXPECT_EQ(picture.hotSpot.y, 1);
}

// Icon files come from anywhere. Whatever they hold, reading ends and stays within the data.
TEST(IconsTest, DamagedFilesAreRefused)
{
    const std::vector<BYTE> sound = PaletteIcon();
    // Each shorter length has to be refused, from the empty file to one that lacks just the last
    // byte of the mask.
    for (size_t length = 0; length < sound.size(); ++length) {
        std::vector<BYTE> cut(sound.begin(), sound.begin() + std::ptrdiff_t(length));
        EXPECT_TRUE(ReadIconFile(cut).empty()) << length;
    }
    // A fixed seed makes each run alter the same bytes, so a failure can be repeated.
    std::mt19937 random(1);
    for (int i = 0; i < 20000; ++i) {
        std::vector<BYTE> file = sound;
        // The first 90 bytes are the 22 of the file header and entry, the 40 of the picture header
        // and 7 palette entries, where a change affects sizes and offsets.
        for (int change = 0; change < 3; ++change)
            file[random() % 90] = BYTE(random());
        for (const Picture& picture : ReadIconFile(file))
            ASSERT_EQ(picture.pixels.size(), size_t(picture.width) * size_t(picture.height));
    }
    std::vector<BYTE> huge = sound; // a picture of two billion pixels in 100 bytes
    const std::uint32_t sizes[] = {0x7FFF, 0xFFFE};
    // Offset 26 is the width in the picture header, past 22 bytes of directory and the 4 of the
    // header's own size. The height follows it and counts the mask too, so 0xFFFE stands for 32767
    // rows.
    std::memcpy(huge.data() + 26, sizes, sizeof sizes);
    EXPECT_TRUE(ReadIconFile(huge).empty());
}

TEST(IconsTest, StandardIconsAreSharedAndSharpInEverySize)
{
    HICON icon = LoadIconW(nullptr, IDI_WARNING);
    EXPECT_EQ(icon, LoadIconW(nullptr, IDI_EXCLAMATION));
    // A standard icon is shared, so destroying it must leave it usable for others.
    DestroyIcon(icon);
    EXPECT_EQ(PixelsOfIcon(icon).width, GetSystemMetrics(SM_CXICON)); // still there
    for (int size : {16, 24, 48}) {
        HANDLE loaded = LoadImageW(nullptr, IDI_ERROR, IMAGE_ICON, size, size, 0);
        EXPECT_EQ(PixelsOfIcon(HICON(loaded)).width, size);
    }
    EXPECT_EQ(PixelsOfIcon(LoadCursorW(nullptr, IDC_HAND)).standardCursor, 32649);
    EXPECT_EQ(LoadIconW(nullptr, MAKEINTRESOURCEW(32600)), nullptr);
}

TEST(IconsTest, BitmapFilesKeepTheirDepthAndFollowTheSystemColours)
{
    std::vector<BYTE> file = {'B', 'M'};
    // 14 bytes of file header, 40 of picture header, two palette entries and one row padded to
    // four bytes.
    Append(file, 14 + 40 + 8 + 4, 4);
    Append(file, 0, 4);
    Append(file, 14 + 40 + 8, 4);
    for (std::uint32_t value : {40U, 2U, 1U})
        Append(file, value, 4);
    Append(file, 1, 2);
    Append(file, 1, 2);
    for (std::uint32_t value : {0U, 0U, 0U, 0U, 2U, 0U})
        Append(file, value, 4);
    Append(file, 0xC0C0C0, 4);
    Append(file, 0x123456, 4);
    // 0x40 is 01 in binary: the first pixel takes the light grey of entry 0, the second takes
    // entry 1.
    Append(file, 0x40, 4);
    std::string path = testing::TempDir() + "icons_test.bmp";
    std::ofstream(path, std::ios::binary)
        .write(reinterpret_cast<const char*>(file.data()), std::streamsize(file.size()));

    // Widens the path byte by byte, which is right for plain ASCII paths.
    std::u16string name(path.begin(), path.end());
    UINT flags = LR_LOADFROMFILE | LR_CREATEDIBSECTION | LR_LOADMAP3DCOLORS;
    auto bitmap = HBITMAP(LoadImageW(nullptr, name.c_str(), IMAGE_BITMAP, 0, 0, flags));
    DIBSECTION section{};
    // The full size comes back only for a bitmap made as a DIB section; an ordinary one would fill
    // the shorter BITMAP record.
    ASSERT_EQ(GetObjectW(bitmap, sizeof section, &section), int(sizeof section));
    EXPECT_EQ(section.dsBmih.biBitCount, 1);
    // LR_LOADMAP3DCOLORS replaces the grey 0xC0C0C0 by the face colour of controls and leaves
    // other palette entries alone.
    EXPECT_EQ(ReadBitmap(bitmap).pixels[0] & 0xFFFFFF, ToPixel(GetSysColor(COLOR_3DFACE)));
    EXPECT_EQ(ReadBitmap(bitmap).pixels[1] & 0xFFFFFF, 0x123456U);
    DeleteObject(bitmap);
    std::remove(path.c_str());
    EXPECT_EQ(LoadImageW(nullptr, name.c_str(), IMAGE_BITMAP, 0, 0, flags), nullptr);
    EXPECT_EQ(LoadImageW(nullptr, u"/", IMAGE_BITMAP, 0, 0, flags), nullptr) << "a folder";
}

TEST(IconsTest, BitmapFilesMayBePackedByRunLengths)
{
    // Five pixels by three, from the bottom: a run, single pixels, a step over one pixel, and a run beyond the edge.
    const std::vector<BYTE> packed[] = {
        {5, 1, 0, 0, 0, 3, 1, 2, 3, 0, 0, 2, 1, 0, 1, 2, 0, 0, 9, 3, 0, 1},
        {5, 0x11, 0, 0, 0, 3, 0x12, 0x30, 0, 2, 1, 0, 1, 0x20, 0, 0, 9, 0x33, 0, 1},
    };
    // From the top: the run of 9 cut off at the edge, then 1, 2, 3, the skipped pixel left at 0
    // and a 2, then the first run.
    const std::vector<std::uint32_t> expected = {3, 3, 3, 3, 3, 1, 2, 3, 0, 2, 1, 1, 1, 1, 1};
    for (WORD depth : {8, 4}) {
        const std::vector<BYTE>& bits = packed[depth == 4];
        std::vector<BYTE> file = {'B', 'M'};
        for (std::uint32_t value : {0U, 0U, 14U + 40 + 16, 40U, 5U, 3U})
            Append(file, value, 4);
        Append(file, 1, 2);
        Append(file, depth, 2);
        // The last four values are the palette, in which each colour equals its index, so the
        // loaded pixels can be compared with indexes.
        for (std::uint32_t value :
             {DWORD(depth == 8 ? BI_RLE8 : BI_RLE4), DWORD(bits.size()), 0U, 0U, 4U, 0U, 0U, 1U, 2U, 3U})
            Append(file, value, 4);
        file.insert(file.end(), bits.begin(), bits.end());
        const std::string path = testing::TempDir() + "icons_test_packed.bmp";
        std::ofstream(path, std::ios::binary)
            .write(reinterpret_cast<const char*>(file.data()), std::streamsize(file.size()));
        const std::u16string name(path.begin(), path.end());
        for (UINT flags : {0U, UINT(LR_CREATEDIBSECTION)}) {
            auto bitmap = HBITMAP(LoadImageW(nullptr, name.c_str(), IMAGE_BITMAP, 0, 0, LR_LOADFROMFILE | flags));
            ASSERT_TRUE(bitmap);
            std::vector<std::uint32_t> pixels = ReadBitmap(bitmap).pixels;
            for (std::uint32_t& pixel : pixels)
                pixel &= 0xFFFFFF;
            EXPECT_EQ(pixels, expected) << depth;
            DeleteObject(bitmap);
        }
        std::remove(path.c_str());
    }
}
