/*
 * Draws with GDI calls on small canvases and compares the pixels, mostly as text with one
 * character for a pixel and a slash after each row. A table of short drawings fixes which pixels
 * lines, outlines, fills and dashes cover. The tests after it look at raster operations, pattern
 * brushes, palettes and clipping, the last with coordinates close to the limits of an int. State
 * set on a device context stays for the calls that follow, so the order of the steps within a test
 * matters.
 */
#include <gtest/gtest.h>

#include "Canvas.h"

using namespace platform::test;

namespace
{

// One row of the table: draw gets a black canvas of 6 by 6 with a white pen of one pixel selected,
// and picture is what must be there afterwards. In the pictures # is white, a dot is black, and R,
// G and B are the colours.
struct Drawing {
    const char* name;
    void (*draw)(HDC dc);
    const char* picture;
};

}

TEST(ShapesTest, CoverExactPixels)
{
    const Drawing drawings[] = {
        {"a line leaves out its last pixel", [](HDC dc) { MoveToEx(dc, 1, 1, nullptr), LineTo(dc, 4, 1); },
         "....../.###../....../....../....../....../"},
        {"backwards too", [](HDC dc) { MoveToEx(dc, 4, 1, nullptr), LineTo(dc, 1, 1); },
         "....../..###./....../....../....../....../"},
        {"steep", [](HDC dc) { MoveToEx(dc, 1, 0, nullptr), LineTo(dc, 3, 5); },
         ".#..../.#..../..#.../..#.../...#../....../"},
        {"a rectangle leaves out right and bottom",
         [](HDC dc) {
             Selected brush(dc, CreateSolidBrush(Red));
             Rectangle(dc, 1, 1, 5, 5);
         },
         "....../.####./.#RR#./.#RR#./.####./....../"},
        {"a dotted one runs on over its corners",
         [](HDC dc) {
             // The outline runs clockwise from the top left, three pixels on and three off. The
             // gap after (5,3) takes (5,4), (5,5) and (4,5), so the pattern isn't started anew at
             // a corner. The 20 pixels of the outline end with only two that are on, (0,2) and
             // (0,1).
             Selected pen(dc, CreatePen(PS_DOT, 0, White));
             SetBkMode(dc, TRANSPARENT);
             SelectObject(dc, GetStockObject(NULL_BRUSH));
             Rectangle(dc, 0, 0, 6, 6);
         },
         "###.../#....#/#....#/.....#/....../.###../"},
        {"without a pen it is one smaller",
         [](HDC dc) {
             Selected brush(dc, CreateSolidBrush(Red));
             // With no outline to draw, the fill covers columns and rows 1 to 3, not 4 as the
             // outline did above.
             Selected pen(dc, GetStockObject(NULL_PEN));
             Rectangle(dc, 1, 1, 5, 5);
         },
         "....../.RRR../.RRR../.RRR../....../....../"},
        {"a polygon's fill and outline meet",
         [](HDC dc) {
             Selected brush(dc, CreateSolidBrush(Red));
             // The outline covers the corners (5,0) and (0,5) themselves, and the fill must leave
             // no black pixel between itself and the slanted side.
             POINT points[]{{0, 0}, {5, 0}, {0, 5}};
             Polygon(dc, points, 3);
         },
         "######/#RRR#./#RR#../#R#.../##..../#...../"},
        {"an ellipse fills its box",
         [](HDC dc) {
             Selected brush(dc, CreateSolidBrush(Red));
             Ellipse(dc, 0, 0, 6, 6);
         },
         ".####./#RRRR#/#RRRR#/#RRRR#/#RRRR#/.####./"},
        {"equal ends are a whole ellipse", [](HDC dc) { Arc(dc, 0, 0, 6, 6, 3, 0, 3, 0); },
         ".####./#....#/#....#/#....#/#....#/.####./"},
        {"a frame of one pixel",
         [](HDC dc) {
             RECT rect{0, 1, 6, 4};
             FrameRect(dc, &rect, HBRUSH(GetStockObject(WHITE_BRUSH)));
         },
         "....../######/#....#/######/....../....../"},
        {"a wide line lies around its points",
         [](HDC dc) {
             LOGBRUSH brush{BS_SOLID, White, 0};
             // Three wide around y = 2 gives rows 1 to 3. The flat ends add nothing, so columns 1
             // to 4 are covered.
             Selected pen(dc, ExtCreatePen(PS_GEOMETRIC | PS_ENDCAP_FLAT, 3, &brush, 0, nullptr));
             MoveToEx(dc, 1, 2, nullptr);
             LineTo(dc, 5, 2);
         },
         "....../.####./.####./.####./....../....../"},
        {"dots",
         [](HDC dc) {
             // The background is opaque here, so the gaps are blue. The pattern goes on around the
             // bend: the gap fills (3,0) to (5,0), the next dots are (5,1) to (5,3), and (5,5) is
             // left out as the last point.
             Selected pen(dc, CreatePen(PS_DOT, 1, White));
             SetBkColor(dc, Blue);
             POINT points[]{{0, 0}, {5, 0}, {5, 5}};
             Polyline(dc, points, 3);
         },
         "###BBB/.....#/.....#/.....#/.....B/....../"},
        {"flood",
         [](HDC dc) {
             Selected white(dc, CreatePen(PS_SOLID, 1, White));
             // Keeps the inside black, which is the colour 0 that the flood spreads over.
             SelectObject(dc, GetStockObject(NULL_BRUSH));
             Rectangle(dc, 0, 0, 5, 5);
             Selected brush(dc, CreateSolidBrush(Green));
             ExtFloodFill(dc, 2, 2, 0, FLOODFILLSURFACE);
         },
         "#####./#GGG#./#GGG#./#GGG#./#####./....../"},
    };
    // The pictures must be the same for both signs of the height.
    for (int height : {6, -6})
        for (const Drawing& drawing : drawings) {
            Canvas canvas(6, height);
            // Alpha starts at 255 so that drawn pixels can be told by their 0. The check below
            // takes a pixel that isn't black for a drawn one, so an entry in the table must not
            // draw in black.
            canvas.Fill(0xFF000000);
            Selected pen(canvas.dc, CreatePen(PS_SOLID, 1, White));
            drawing.draw(canvas.dc);
            EXPECT_EQ(canvas.Text(), drawing.picture) << drawing.name;
            // What is drawn has alpha 0, the rest keeps its own.
            for (int i = 0; i < 36; ++i)
                EXPECT_EQ(canvas.bits[i] >> 24, canvas.bits[i] & 0xFFFFFF ? 0u : 255u) << drawing.name;
        }
}

// Each of the three modes undoes itself when the same shapes are drawn again, provided that both
// passes touch the same pixels equally often. Overlaps within a pass do no harm.
TEST(ShapesTest, CombiningTwiceRestores)
{
    Canvas canvas(40, 40);
    // Scattered colours with a top byte of 0. Drawing leaves alpha 0, so another value there
    // wouldn't come back.
    for (int i = 0; i < 1600; ++i)
        canvas.bits[i] = std::uint32_t(i * 2654435761u) & 0xFFFFFF;
    std::vector<std::uint32_t> before(canvas.bits, canvas.bits + 1600);
    Selected brush(canvas.dc, CreateSolidBrush(RGB(20, 90, 200)));
    Selected pen(canvas.dc, CreatePen(PS_SOLID, 3, RGB(250, 3, 77)));
    auto draw = [&] {
        POINT star[]{{20, 1}, {30, 38}, {2, 14}, {38, 14}, {9, 38}};
        Polygon(canvas.dc, star, 5);
        RoundRect(canvas.dc, 3, 4, 35, 30, 12, 9);
        Polyline(canvas.dc, star, 5);
        Rectangle(canvas.dc, 5, 5, 15, 39);
    };
    for (int rop : {R2_NOT, R2_XORPEN, R2_NOTXORPEN}) {
        SetROP2(canvas.dc, rop);
        draw();
        // Makes sure that the first pass changed something, as the comparison after the second
        // would also hold if nothing had been drawn.
        EXPECT_NE(std::vector(canvas.bits, canvas.bits + 1600), before);
        draw();
        EXPECT_EQ(std::vector(canvas.bits, canvas.bits + 1600), before) << rop;
    }
}

TEST(ShapesTest, PatternsFollowTheBrushOriginAndTheColours)
{
    Canvas canvas(4, 2);
    WORD rows[8]{0x5500, 0xAA00, 0x5500, 0xAA00, 0x5500, 0xAA00, 0x5500, 0xAA00};
    // The byte that comes first in memory holds the leftmost eight pixels. Shifted, 0x5500 becomes
    // 0x0055, whose low byte comes first on a little-endian machine: 01010101, beginning with a
    // clear bit.
    for (WORD& row : rows)
        row = WORD(row >> 8);
    HBITMAP bitmap = CreateBitmap(8, 8, 1, 1, rows);
    HBRUSH brush = CreatePatternBrush(bitmap);
    // The brush has to keep the pattern by itself, as it is used only after the bitmap is gone.
    DeleteObject(bitmap);
    SetTextColor(canvas.dc, Red);
    SetBkColor(canvas.dc, Blue);
    RECT all{0, 0, 4, 2};
    FillRect(canvas.dc, &all, brush);
    EXPECT_EQ(canvas.Text(), "RBRB/BRBR/"); // clear bits take the text colour
    // Moves the pattern one pixel to the right, which swaps the two colours in both rows.
    SetBrushOrgEx(canvas.dc, 1, 0, nullptr);
    FillRect(canvas.dc, &all, brush);
    EXPECT_EQ(canvas.Text(), "BRBR/RBRB/");
    DeleteObject(brush);
}

TEST(ShapesTest, APaletteGivesTheOneBeforeIt)
{
    HDC dc = CreateCompatibleDC(nullptr);
    LOGPALETTE record{0x300, 1, {{1, 2, 3, 0}}};
    HPALETTE palette = CreatePalette(&record);
    HPALETTE before = SelectPalette(dc, palette, FALSE);
    EXPECT_EQ(before, GetStockObject(DEFAULT_PALETTE));
    // Puts the old palette back, so that the new one is no longer selected when it is deleted.
    EXPECT_EQ(SelectPalette(dc, before, FALSE), palette);
    EXPECT_EQ(GetCurrentObject(dc, OBJ_PAL), before);
    DeleteObject(palette);
    DeleteDC(dc);
}

TEST(ShapesTest, DrawWithinTheClipOnly)
{
    Canvas canvas(5, 3);
    // Takes column 2 out of rows 1 and 2; row 0 stays whole.
    ExcludeClipRect(canvas.dc, 2, 1, 3, 3);
    RECT all{-100, -100, 100, 100};
    FillRect(canvas.dc, &all, HBRUSH(GetStockObject(WHITE_BRUSH)));
    EXPECT_EQ(canvas.Text(), "#####/##.##/##.##/");
    Selected pen(canvas.dc, CreatePen(PS_SOLID, 1, Red));
    // The ends are 4,000,000,000 apart, more than a 32-bit int can hold, yet the line must still
    // arrive in row 2 with its gap.
    MoveToEx(canvas.dc, -2000000000, 2, nullptr);
    LineTo(canvas.dc, 2000000000, 2);
    EXPECT_EQ(canvas.Text(), "#####/##.##/RR.RR/");
    EXPECT_EQ(SetPixel(canvas.dc, 2, 2, Red), CLR_INVALID);
    EXPECT_EQ(GetPixel(canvas.dc, 1, 1), White);
    SelectObject(canvas.dc, GetStockObject(NULL_PEN));
    SelectObject(canvas.dc, GetStockObject(WHITE_BRUSH));
    // The canvas lies deep inside this ellipse, so the fill paints the red row white again.
    Ellipse(canvas.dc, -900000000, -900000000, 900000000, 900000000);
    EXPECT_EQ(canvas.Text(), "#####/##.##/##.##/");
    const LOGBRUSH ink{BS_SOLID, Red, 0};
    SelectObject(canvas.dc, ExtCreatePen(PS_GEOMETRIC | PS_DASH, 3, &ink, 0, nullptr));
    // These lines pass far from the canvas and must leave it alone. The first is 1,800,000,000
    // units long, far too many to step through dash by dash in a test.
    const POINT farAway[]{{-900000000, 900000}, {900000000, 900000}, {900000, -900000000}};
    Polyline(canvas.dc, farAway, 3);
    EXPECT_EQ(canvas.Text(), "#####/##.##/##.##/");

    // The last rows of a clip can be one rectangle, though the clip as a whole isn't.
    Canvas corner(4, 3);
    // Leaves row 0 and, below it, column 0. Of the last row only the pixel at (0,2) may be filled.
    ExcludeClipRect(corner.dc, 1, 1, 4, 3);
    RECT lastRow{0, 2, 4, 3};
    FillRect(corner.dc, &lastRow, HBRUSH(GetStockObject(WHITE_BRUSH)));
    EXPECT_EQ(corner.Text(), "..../..../#.../");
}
