/*
 * Checks how pixels travel between device contexts: raster operations, one-bit masks, overlapping
 * copies, stretching, halftone shrinking, alpha blending and colour keys. Source and target are
 * mostly small Canvas pictures, filled directly in memory, copied by one call and compared as
 * pixels or as text with a letter for each pixel. Expected values are worked out apart from the
 * call, so rounding, clipping and the direction of rows all count. Clip regions, stretch modes and
 * colours belong to a context and stay set for later calls on it.
 */
#include <gtest/gtest.h>

#include <array>

#include "Canvas.h"
#include "platform/gdi/PageSurface.h"

using namespace platform::test;

TEST(CopyingTest, RasterOperationsFollowTheirTable)
{
    // Bits that take all eight combinations of pattern, source and target.
    constexpr std::uint32_t P = 0xF0F0F0, S = 0xCCCCCC, D = 0xAAAAAA;
    // Each expected value is the operation written as a formula over P, S and D. As the three
    // constants cover all eight combinations of bits, a wrong entry in an operation's table must
    // show.
    const std::pair<DWORD, std::uint32_t> operations[] = {
        {SRCCOPY, S},
        {SRCPAINT, S | D},
        {SRCAND, S & D},
        {SRCINVERT, S ^ D},
        {SRCERASE, S & ~D},
        {NOTSRCCOPY, ~S},
        {PATCOPY, P},
        {PATINVERT, P ^ D},
        {DSTINVERT, ~D},
        {WHITENESS, 0xFFFFFFFF},
        {BLACKNESS, 0},
        {MERGECOPY, S & P},
        {0x00B8074A, (P & ~S) | (D & S)}, // the brush where the mask is black
        {0x00E20746, (P & S) | (D & ~S)}, // the brush where the mask is white
    };
    for (auto [rop, expected] : operations) {
        Canvas source(3, 3), target(3, 3);
        source.Fill(S);
        target.Fill(D);
        Selected brush(target.dc, CreateSolidBrush(RGB(0xF0, 0xF0, 0xF0)));
        EXPECT_TRUE(BitBlt(target.dc, 1, 1, 1, 1, source.dc, 0, 0, rop));
        EXPECT_EQ(target.At(1, 1) & 0xFFFFFF, expected & 0xFFFFFF) << std::hex << rop;
        // The neighbour outside the one-pixel rectangle keeps its old value.
        EXPECT_EQ(target.At(2, 1), D) << std::hex << rop;
    }
}

TEST(CopyingTest, OneBitTakesTheColoursOfBothSides)
{
    Canvas source(3, 1), target(3, 1);
    source.At(0, 0) = 0xFF0000;
    source.At(1, 0) = 0x00FF00;
    HDC mask = CreateCompatibleDC(nullptr);
    HBITMAP bitmap = CreateBitmap(3, 1, 1, 1, nullptr);
    HGDIOBJ old = SelectObject(mask, bitmap);
    SetBkColor(source.dc, Red);
    BitBlt(mask, 0, 0, 3, 1, source.dc, 0, 0, SRCCOPY); // the background's colour becomes white
    SetBkColor(source.dc, Green);
    // The mask is 1, 0, 0 after the first copy. This one finds green and adds its bit by OR,
    // giving 1, 1, 0; a plain copy would have lost the first.
    BitBlt(mask, 0, 0, 3, 1, source.dc, 0, 0, SRCPAINT);
    SetTextColor(target.dc, Blue);
    SetBkColor(target.dc, Red);
    BitBlt(target.dc, 0, 0, 3, 1, mask, 0, 0, SRCCOPY); // black becomes the text's, white the background's
    EXPECT_EQ(target.Text(), "RRB/");
    SelectObject(mask, old);
    DeleteDC(mask);
    DeleteObject(bitmap);
}

TEST(CopyingTest, ScrollsOverItself)
{
    for (int height : {9, -9})
        for (int dx : {-2, 0, 3})
            for (int dy : {-1, 0, 2}) {
                Canvas canvas(12, height), expected(12, height);
                for (int i = 0; i < 108; ++i)
                    canvas.bits[i] = expected.bits[i] = std::uint32_t(i);
                // Built from the canvas before it is copied onto itself, so it shows the result as
                // if the source had been read whole first. The shifts keep the target in columns 1
                // to 11 and rows 2 to 8, inside the picture.
                for (int y = 3; y < 7; ++y)
                    for (int x = 3; x < 9; ++x)
                        expected.At(x + dx, y + dy) = canvas.At(x, y);
                BitBlt(canvas.dc, 3 + dx, 3 + dy, 6, 4, canvas.dc, 3, 3, SRCCOPY);
                EXPECT_TRUE(std::equal(canvas.bits, canvas.bits + 108, expected.bits)) << dx << ' ' << dy;
            }
    // With a hole in the clip the pieces must not feed on each other.
    Canvas canvas(8, 1);
    for (int x = 0; x < 8; ++x)
        canvas.At(x, 0) = std::uint32_t(x);
    ExcludeClipRect(canvas.dc, 4, 0, 5, 1);
    BitBlt(canvas.dc, 1, 0, 7, 1, canvas.dc, 0, 0, SRCCOPY);
    // Pixels take the old value of their left neighbour, except 0, which is no target, and 4,
    // which is clipped. Pixel 5 therefore gets 4.
    for (int x = 0; x < 8; ++x)
        EXPECT_EQ(canvas.At(x, 0), std::uint32_t(x == 4 ? 4 : x ? x - 1 : 0));
}

TEST(CopyingTest, StretchesAndMirrors)
{
    Canvas source(3, 2), target(6, 4);
    std::array<std::uint32_t, 6> colors{0xFF0000, 0x00FF00, 0x0000FF, 0xFFFFFF, 0, 0xFF0000};
    for (int i = 0; i < 6; ++i)
        source.At(i % 3, i / 3) = colors[size_t(i)];
    StretchBlt(target.dc, 0, 0, 6, 4, source.dc, 0, 0, 3, 2, SRCCOPY);
    EXPECT_EQ(target.Text(), "RRGGBB/RRGGBB/##..RR/##..RR/");
    StretchBlt(target.dc, 1, 0, -3, 2, source.dc, 0, 0, 3, 2, SRCCOPY); // the pixels 1, 0 and -1
    EXPECT_EQ(target.Text(), "GRGGBB/.#GGBB/##..RR/##..RR/");
    // A negative height runs upward from row 2: the source's first row lands in row 2 and its
    // second in row 1, in columns 3 to 5.
    StretchBlt(target.dc, 3, 2, 3, -2, source.dc, 0, 0, 3, 2, SRCCOPY);
    EXPECT_EQ(target.Text(), "GRGGBB/.#G#.R/##.RGB/##..RR/");
    // Beyond the source's edge the target stays.
    target.Fill(0);
    // The source starts at column -1 and row 1, so only target columns 1 to 3 of the first row
    // have pixels to take.
    BitBlt(target.dc, 0, 0, 6, 4, source.dc, -1, 1, SRCCOPY);
    EXPECT_EQ(target.Text(), ".#.R../....../....../....../");
}

TEST(CopyingTest, HalftoneKeepsFlatPicturesFlat)
{
    for (int size : {1, 2, 5, 16, 31, 100}) {
        Canvas source(16, 16), target(size, size);
        // Whatever the ratio, averaging equal pixels must give exactly the same value, with no
        // loss by rounding, in the top byte too.
        source.Fill(0x80402010);
        SetStretchBltMode(target.dc, HALFTONE);
        StretchBlt(target.dc, 0, 0, size, size, source.dc, 0, 0, 16, 16, SRCCOPY);
        for (int i = 0; i < size * size; ++i)
            ASSERT_EQ(target.bits[i], 0x80402010u) << size;
    }
    Canvas source(4, 1), half(2, 1), twice(8, 1);
    for (int x = 0; x < 4; ++x)
        source.At(x, 0) = x < 2 ? 0x000000 : 0xFF00FF;
    SetStretchBltMode(half.dc, HALFTONE);
    // Source pixels 1 and 2 go over one to one, so black and magenta must not mix. Magenta has no
    // letter of its own and reads as '?'.
    StretchBlt(half.dc, 0, 0, 2, 1, source.dc, 1, 0, 2, 1, SRCCOPY);
    EXPECT_EQ(half.Text(), ".?/");
    SetStretchBltMode(twice.dc, HALFTONE);
    StretchBlt(twice.dc, 0, 0, 8, 1, source.dc, 0, 0, 4, 1, SRCCOPY);
    // The centre of pixel 3 falls on (3 + 0.5) / 2 - 0.5 = 1.25 in the source, so a quarter of 255
    // gives 0x40; pixel 4 falls on 1.75 and gives 0xBF.
    EXPECT_EQ(twice.At(3, 0), 0x400040u); // a quarter of the way between the two middle pixels
    EXPECT_EQ(twice.At(4, 0), 0xBF00BFu);
}

TEST(CopyingTest, BlendsPremultipliedPixels)
{
    auto blend = [](std::uint32_t from, std::uint32_t to, BYTE opacity, BYTE format) {
        Canvas source(40, 1), target(40, 1); // long enough for vectors and their rest
        source.Fill(from);
        target.Fill(to);
        EXPECT_TRUE(AlphaBlend(target.dc, 0, 0, 40, 1, source.dc, 0, 0, 40, 1, {AC_SRC_OVER, 0, opacity, format}));
        // Pixels handled in groups and those left over at the end must come out alike.
        for (int x = 1; x < 40; ++x)
            EXPECT_EQ(target.At(x, 0), target.At(0, 0));
        return target.At(0, 0);
    };
    EXPECT_EQ(blend(0xFF102030, 0xFFFFFFFF, 255, AC_SRC_ALPHA), 0xFF102030u);
    EXPECT_EQ(blend(0x00000000, 0x12345678, 255, AC_SRC_ALPHA), 0x12345678u);
    // The target is weighted by 255 - 128 = 127: its blue becomes 0x7F and its alpha 127 + 128 =
    // 255. The source's red is added as it is, being multiplied already.
    EXPECT_EQ(blend(0x80400000, 0xFF0000FF, 255, AC_SRC_ALPHA), 0xFF40007Fu);
    EXPECT_EQ(blend(0x00FF8000, 0x00808080, 255, AC_SRC_ALPHA), 0x00FFFF80u); // more colour than alpha: saturates
    EXPECT_EQ(blend(0xFFFFFFFF, 0xFF000000, 128, AC_SRC_ALPHA), 0xFF808080u);
    // With format 0 the source's alpha does not decide the weight, only the opacity does. The
    // alpha byte is still blended: 0 from the source and 127 of 255 from the target give 0x7F.
    EXPECT_EQ(blend(0x00FFFFFF, 0xFF000000, 128, 0), 0x7F808080u);
    Canvas source(4, 4), target(4, 4);
    // Four columns from column 1 reach past the source's edge; AlphaBlend refuses this, while
    // BitBlt leaves the target as it was there.
    EXPECT_FALSE(AlphaBlend(target.dc, 0, 0, 4, 4, source.dc, 1, 0, 4, 4, {AC_SRC_OVER, 0, 255, AC_SRC_ALPHA}));
}

TEST(CopyingTest, AlphaSurvivesCopiesBetweenDIBsOnly)
{
    Canvas source(2, 2), target(2, -2);
    source.Fill(0x80402010);
    HDC device = CreateCompatibleDC(nullptr);
    HDC screen = platform::CreateWindowDC({});
    // Made for a window's context, this is a device bitmap and not a DIB section, so the top byte
    // is lost on the way through it.
    HBITMAP bitmap = CreateCompatibleBitmap(screen, 2, 2);
    HGDIOBJ old = SelectObject(device, bitmap);
    BitBlt(target.dc, 0, 0, 2, 2, source.dc, 0, 0, SRCCOPY);
    EXPECT_EQ(target.At(1, 1), 0x80402010u);
    BitBlt(device, 0, 0, 2, 2, source.dc, 0, 0, SRCCOPY);
    BitBlt(target.dc, 0, 0, 2, 2, device, 0, 0, SRCCOPY);
    EXPECT_EQ(target.At(1, 1), 0x00402010u);
    SelectObject(device, old);
    DeleteObject(bitmap);
    DeleteDC(device);
    platform::DestroyWindowDC(screen);
}

TEST(CopyingTest, LeavesTheTransparentColourOut)
{
    Canvas source(3, 1), target(6, 1);
    source.At(0, 0) = 0xFF0000;
    source.At(1, 0) = 0x00FF00;
    target.Fill(0xFFFFFF);
    EXPECT_TRUE(TransparentBlt(target.dc, 0, 0, 6, 1, source.dc, 0, 0, 3, 1, Green));
    // Each source pixel covers two: the green one leaves the white target showing, and the black
    // one is copied like any other colour.
    EXPECT_EQ(target.Text(), "RR##../");
}

TEST(CopyingTest, LargePicturesShrinkAsTheirPartsDo)
{
    constexpr int Width = 1200, Height = 900, Small = 300;
    Canvas source(Width, -Height), whole(Small, -Small), parts(Small, -Small);
    for (int y = 0; y < Height; ++y)
        for (int x = 0; x < Width; ++x)
            source.At(x, y) = std::uint32_t(x * 77 ^ y * 1031) & 0xFFFFFF;
    auto shrink = [&](const Canvas& to) {
        SetStretchBltMode(to.dc, HALFTONE);
        StretchBlt(to.dc, 0, 0, Small, Small, source.dc, 0, 0, Width, Height, SRCCOPY);
    };
    shrink(whole);
    for (int top = 0; top < Small; top += 10) {
        // IntersectClipRect can only make the clip smaller, so the last strip's clip must go
        // first, or nothing would be left to draw.
        SelectClipRgn(parts.dc, nullptr);
        IntersectClipRect(parts.dc, 0, top, Small, top + 10);
        shrink(parts);
    }
    // A pixel's value must not depend on which part of the picture is drawn: thirty strips of ten
    // rows have to equal the single call bit for bit.
    EXPECT_TRUE(std::equal(whole.bits, whole.bits + Small * Small, parts.bits));
}

TEST(CopyingTest, ThinLinesOfPicturesAreSeenInAReducedPage)
{
    constexpr int Size = 64, Ratio = 8;
    Canvas picture(Size, -Size), shown(Size / Ratio, -Size / Ratio);
    // One white line in each eight rows: at an eighth of the size each shown row covers exactly
    // one, which is missed if only some other row of the eight is sampled.
    for (int y = 0; y < Size; y += Ratio)
        std::fill_n(&picture.At(0, y), Size, 0xFFFFFFu);
    HDC printer = CreateDCW(nullptr, u"PDF file", nullptr, nullptr);
    HDC page = platform::CreatePreviewDC(printer, shown.dc, {0, 0}, {1. / Ratio, 1. / Ratio});
    BitBlt(page, 0, 0, Size, Size, picture.dc, 0, 0, SRCCOPY);
    // The preview was made from the printer's context, so it is deleted before it.
    DeleteDC(page);
    DeleteDC(printer);
    // The lines may come out grey, which reads as '?', but no shown pixel may be plain black.
    EXPECT_EQ(shown.Text().find('.'), std::string::npos) << shown.Text();
}
