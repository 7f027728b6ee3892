// Device contexts whose x runs from the right: what is drawn is turned over, letters and pictures are not.

#include <gtest/gtest.h>

#include "platform/gdi/BufferedPaint.h"
#include "platform/gdi/Icons.h"
#include "platform/gdi/ImageLists.h"
#include "platform/gdi/PageSurface.h"
#include "platform/gdi/Printing.h"
#include "platform/gdi/Text.h"
#include "tests/platform/gdi/Canvas.h"

using namespace platform::test;

namespace
{

// A canvas whose context has its layout set from the start. Layout 0 makes it an ordinary one,
// which lets one loop cover both directions.
struct Mirrored : Canvas {
    Mirrored(int width, int height, DWORD layout = LAYOUT_RTL) : Canvas(width, height) { SetLayout(dc, layout); }
};

void Paint(HDC dc, const RECT& rect, COLORREF color)
{
    HBRUSH brush = CreateSolidBrush(color);
    FillRect(dc, &rect, brush);
    DeleteObject(brush);
}

TEST(MirroringTest, AreasAndLinesAreCountedFromTheRight)
{
    Mirrored canvas(8, 2);
    Paint(canvas.dc, {0, 0, 2, 1}, Red);
    SetPixel(canvas.dc, 3, 1, Blue);
    const Selected pen(canvas.dc, CreatePen(PS_SOLID, 1, Green));
    MoveToEx(canvas.dc, 4, 0, nullptr);
    LineTo(canvas.dc, 7, 0);
    // In a width of 8, column x lands on 7 - x. The rectangle from 0 to 2 fills columns 6 and 7,
    // the blue pixel goes from 3 to 4, and the line from 4 to 7 covers columns 3, 2 and 1, leaving
    // out its end point as usual.
    EXPECT_EQ(canvas.Text(), ".GGG..RR/....B.../");
    EXPECT_EQ(GetPixel(canvas.dc, 0, 0), Red);
    POINT corner{2, 0};
    LPtoDP(canvas.dc, &corner, 1);
    // The turn happens after the mapping to device coordinates, so LPtoDP does not show it.
    EXPECT_EQ(corner.x, 2) << "what is given in device coordinates, as regions are, runs the same way";
}

TEST(MirroringTest, ClipsRunAlongAndStayWhenTheLayoutChanges)
{
    Mirrored canvas(8, 1);
    // Columns 1 to 4 from the right are columns 4 to 7 of the bitmap.
    IntersectClipRect(canvas.dc, 1, 0, 4, 1);
    Paint(canvas.dc, {0, 0, 8, 1}, Red);
    EXPECT_EQ(canvas.Text(), "....RRR./");
    // The clip stays on the same pixels when the direction changes, so its box now starts at 4 as
    // counted from the left.
    SetLayout(canvas.dc, 0);
    Paint(canvas.dc, {0, 0, 8, 1}, Blue);
    EXPECT_EQ(canvas.Text(), "....BBB./");
    RECT box;
    GetClipBox(canvas.dc, &box);
    EXPECT_EQ(box.left, 4);
}

TEST(MirroringTest, OriginsAndScalesWorkOnTop)
{
    Mirrored canvas(8, 1);
    SetViewportOrgEx(canvas.dc, 2, 0, nullptr);
    // The origin is applied before the turn: logical 0 becomes 2, and 7 - 2 = 5.
    Paint(canvas.dc, {0, 0, 1, 1}, Red);
    SetMapMode(canvas.dc, MM_ANISOTROPIC);
    SetWindowExtEx(canvas.dc, 1, 1, nullptr);
    SetViewportExtEx(canvas.dc, 2, 1, nullptr);
    // With the scale doubled, 1 to 2 becomes 2 * 1 + 2 = 4 to 6, which is turned to columns 2 and
    // 3.
    Paint(canvas.dc, {1, 0, 2, 1}, Blue);
    EXPECT_EQ(canvas.Text(), "..BB.R../");
}

TEST(MirroringTest, PicturesAreTurnedBetweenALayoutAndTheOtherOnly)
{
    Canvas plain(3, 1);
    plain.At(0, 0) = 0xFF0000;
    plain.At(1, 0) = 0x00FF00;
    struct Case {
        const char* what;
        DWORD source, target, rop;
        const char* expected;
    };
    // The source is red, green, black. At x = 1 in a width of 6 it covers columns 1 to 3 on a
    // plain target and 2 to 4 on a mirrored one. It is turned over exactly when the two layouts
    // differ, unless the target's layout or the raster operation forbids it. The place on the
    // target is mirrored in either case.
    constexpr Case cases[] = {
        {"plain to plain", 0, 0, SRCCOPY, ".RG.../"},
        {"plain to mirrored", 0, LAYOUT_RTL, SRCCOPY, "...GR./"},
        {"mirrored to mirrored", LAYOUT_RTL, LAYOUT_RTL, SRCCOPY, "..RG../"},
        {"mirrored to plain", LAYOUT_RTL, 0, SRCCOPY, "..GR../"},
        {"the target keeps them", 0, LAYOUT_RTL | LAYOUT_BITMAPORIENTATIONPRESERVED, SRCCOPY, "..RG../"},
        {"the call keeps them", 0, LAYOUT_RTL, SRCCOPY | NOMIRRORBITMAP, "..RG../"},
    };
    for (const Case& each : cases) {
        Mirrored target(6, 1, each.target);
        // All cases share the source context, so its layout is set anew each time.
        SetLayout(plain.dc, each.source);
        BitBlt(target.dc, 1, 0, 3, 1, plain.dc, 0, 0, each.rop);
        EXPECT_EQ(target.Text(), each.expected) << each.what;
        target.Fill(0);
        // The sizes are equal, so stretching must give the same result as the plain copy.
        StretchBlt(target.dc, 1, 0, 3, 1, plain.dc, 0, 0, 3, 1, each.rop);
        EXPECT_EQ(target.Text(), each.expected) << each.what;
    }
}

// Blending and copying with a key place the picture from the right but do not turn it, unlike the
// plain copy between the same two layouts.
TEST(MirroringTest, PicturesWithAlphaOrAKeyStayReadable)
{
    Canvas plain(3, 1);
    plain.At(0, 0) = 0xFFFF0000;
    plain.At(1, 0) = 0xFF00FF00;
    for (const bool hasKey : {false, true}) {
        Mirrored target(6, 1);
        // Black is the key, so the third pixel is left out; in the other branch its alpha of zero
        // does the same.
        if (hasKey)
            TransparentBlt(target.dc, 1, 0, 3, 1, plain.dc, 0, 0, 3, 1, RGB(0, 0, 0));
        else
            AlphaBlend(target.dc, 1, 0, 3, 1, plain.dc, 0, 0, 3, 1, {AC_SRC_OVER, 0, 255, AC_SRC_ALPHA});
        EXPECT_EQ(target.Text(), "..RG../") << hasKey;
    }
}

// What is drawn beforehand is drawn as in the window, and copied as it is.
TEST(MirroringTest, CompatibleContextsInheritTheLayout)
{
    Mirrored window(6, 1);
    HDC memory = CreateCompatibleDC(window.dc);
    EXPECT_EQ(GetLayout(memory), DWORD(LAYOUT_RTL));
    HBITMAP bitmap = CreateCompatibleBitmap(window.dc, 4, 1);
    HGDIOBJ old = SelectObject(memory, bitmap);
    Paint(memory, {0, 0, 4, 1}, White);
    // The memory context mirrors within the width of its own bitmap: logical 0 is column 3 of 4.
    Paint(memory, {0, 0, 1, 1}, Red);
    BitBlt(window.dc, 0, 0, 4, 1, memory, 0, 0, SRCCOPY);
    // Both sides are mirrored, so the pixels are copied as they lie, and red ends up at the right
    // end of the window, where drawing directly would have put it.
    EXPECT_EQ(window.Text(), "..###R/");
    // The old bitmap goes back first, so that the new one is no longer selected when it is
    // deleted.
    SelectObject(memory, old);
    DeleteObject(bitmap);
    DeleteDC(memory);

    HDC own = CreateCompatibleDC(nullptr);
    // With no context to inherit from, the layout starts as left to right.
    EXPECT_EQ(GetLayout(own), 0u);
    DeleteDC(own);
}

TEST(MirroringTest, PaintBuffersRunAsTheirTarget)
{
    Mirrored window(8, 1);
    const RECT area{1, 0, 5, 1};
    HDC dc = nullptr;
    HPAINTBUFFER buffer = BeginBufferedPaint(window.dc, &area, BPBF_TOPDOWNDIB, nullptr, &dc);
    ASSERT_TRUE(buffer);
    // The buffer is painted with the window's coordinates, not with ones that start at its own
    // corner.
    Paint(dc, area, White);
    Paint(dc, {1, 0, 2, 1}, Red);
    EndBufferedPaint(buffer, TRUE);
    // 1 to 5 from the right is columns 3 to 6, and the red pixel at 1 lands on 7 - 1 = 6.
    EXPECT_EQ(window.Text(), "...###R./");
}

// The same letters, where the turned ones would be.
TEST(MirroringTest, TextStaysReadable)
{
    struct Case {
        const char* what;
        int angle;
        int x, y;
        UINT align;
    };
    constexpr int width = 80, height = 80;
    constexpr Case cases[] = {{"along the line", 0, 5, 10, TA_LEFT},
                              {"aligned at its end", 0, 60, 10, TA_RIGHT},
                              {"upwards", 900, 20, 70, TA_LEFT},
                              {"slanted", 300, 10, 50, TA_LEFT}};
    for (const Case& each : cases) {
        Canvas plain(width, height);
        Mirrored mirrored(width, height);
        RECT ink[2]{};
        Canvas* canvases[] = {&plain, &mirrored};
        for (int i = 0; i < 2; ++i) {
            LOGFONT font{};
            font.lfHeight = -16;
            // Angles are in tenths of a degree, so 900 is straight up.
            font.lfEscapement = font.lfOrientation = each.angle;
            const Selected selected(canvases[i]->dc, CreateFontIndirectW(&font));
            SetTextColor(canvases[i]->dc, White);
            SetBkMode(canvases[i]->dc, TRANSPARENT);
            SetTextAlign(canvases[i]->dc, each.align);
            TextOutW(canvases[i]->dc, each.x, each.y, u"Fr7", 3);
            // Starts inside out, so the first lit pixel sets all four sides. If nothing was drawn
            // the box stays that way, and the check for left before right fails.
            RECT& box = ink[i] = {width, height, 0, 0};
            for (int y = 0; y < height; ++y)
                for (int x = 0; x < width; ++x)
                    if (canvases[i]->At(x, y) & 0xFFFFFF)
                        box = {std::min<LONG>(box.left, x), std::min<LONG>(box.top, y),
                               std::max<LONG>(box.right, x + 1), std::max<LONG>(box.bottom, y + 1)};
        }
        ASSERT_LT(ink[0].left, ink[0].right) << each.what;
        // Ink that ends at column 30 of the plain canvas should begin near 80 - 30 = 50 on the
        // mirrored one.
        EXPECT_NEAR(ink[1].left, width - ink[0].right, 4) << each.what; // the letters have other gaps on either side
        // Shifts the plain ink onto the mirrored one. With turned letters the pixels would differ
        // at any shift.
        const int dx = ink[1].left - ink[0].left, dy = ink[1].top - ink[0].top;
        int different = 0;
        for (int y = ink[0].top; y < ink[0].bottom; ++y)
            for (int x = ink[0].left; x < ink[0].right; ++x)
                different += plain.At(x, y) != mirrored.At(x + dx, y + dy);
        EXPECT_EQ(different, 0) << each.what;
    }
}

TEST(MirroringTest, TextRunsAndUnderlinesMeet)
{
    Canvas plain(60, 24);
    Mirrored mirrored(60, 24);
    for (Canvas* canvas : {&plain, static_cast<Canvas*>(&mirrored)}) {
        SetTextColor(canvas->dc, White);
        SetBkMode(canvas->dc, TRANSPARENT);
        RECT rect{0, 0, 60, 24};
        // The left of a mirrored context is the right edge of the bitmap, so both calls aim at the
        // same place. The ampersand underlines the letter after it, and that line has to move
        // along with the text.
        DrawTextW(canvas->dc, u"Wide &i", -1, &rect, (canvas == &plain ? DT_RIGHT : DT_LEFT) | DT_SINGLELINE);
    }
    EXPECT_EQ(mirrored.Text(), plain.Text()) << "the underlined letter too";
}

// Hebrew in a mirrored window begins at the right, English at the left, whatever stands around them.
TEST(MirroringTest, EachTextReadsInItsOwnDirection)
{
    auto draw = [](HDC dc, const WCHAR* text) { // at the right end
        SetTextColor(dc, White);
        SetBkMode(dc, TRANSPARENT);
        RECT rect{0, 0, 90, 20};
        DrawTextW(dc, text, -1, &rect, (GetLayout(dc) ? DT_LEFT : DT_RIGHT) | DT_SINGLELINE);
    };
    Mirrored latin(90, 20), hebrew(90, 20);
    Canvas plainLatin(90, 20), plainHebrew(90, 20);
    draw(latin.dc, u"Open...");
    // The dots show the direction: they must stay to the right of the English word in the mirrored
    // window too.
    draw(plainLatin.dc, u"Open...");
    EXPECT_EQ(latin.Text(), plainLatin.Text());
    draw(hebrew.dc, u"\u05D0\u05D1...");
    // A plain context needs to be told to read from the right; a mirrored one is expected to do so
    // by itself for Hebrew.
    SetTextAlign(plainHebrew.dc, TA_RTLREADING);
    draw(plainHebrew.dc, u"\u05D0\u05D1...");
    EXPECT_EQ(hebrew.Text(), plainHebrew.Text());
}

TEST(MirroringTest, IconsAndImageListsSayWhetherTheyTurn)
{
    std::uint32_t pixels[] = {0xFFFF0000, 0xFF00FF00};
    HBITMAP bitmap = CreateBitmap(2, 1, 1, 32, pixels);
    HBITMAP mask = CreateBitmap(2, 1, 1, 1, nullptr);
    ICONINFO info{TRUE, 0, 0, mask, bitmap};
    HICON icon = CreateIconIndirect(&info);
    Mirrored canvas(4, 1);
    // The icon occupies columns 2 and 3 either way. It is turned over unless DI_NOMIRROR is given.
    DrawIconEx(canvas.dc, 0, 0, icon, 2, 1, 0, nullptr, DI_NORMAL);
    EXPECT_EQ(canvas.Text(), "..GR/");
    DrawIconEx(canvas.dc, 0, 0, icon, 2, 1, 0, nullptr, DI_NORMAL | DI_NOMIRROR);
    EXPECT_EQ(canvas.Text(), "..RG/");
    DestroyIcon(icon);

    // For image lists the choice belongs to the list instead: images of one created with
    // ILC_MIRROR keep their direction.
    for (const UINT flags : {0u, UINT(ILC_MIRROR)}) {
        HIMAGELIST list = ImageList_Create(2, 1, ILC_COLOR32 | flags, 1, 1);
        // The icon kept its own copy, so the bitmap is still free to be used here and is deleted
        // only after both lists are done.
        ImageList_Add(list, bitmap, nullptr);
        canvas.Fill(0);
        ImageList_Draw(list, 0, canvas.dc, 0, 0, ILD_NORMAL);
        EXPECT_EQ(canvas.Text(), flags ? "..RG/" : "..GR/");
        ImageList_Destroy(list);
    }
    DeleteObject(bitmap);
    DeleteObject(mask);
}

// Drawn on paper: a mark at the beginning, a line and a word.
std::string Printed(bool isMirrored)
{
    constexpr int width = 120, height = 24;
    Canvas output(width, height);
    HDC printer = CreateDCW(nullptr, u"PDF file", nullptr, nullptr);
    const int all = GetDeviceCaps(printer, HORZRES);
    // Shrinks the width of the printed page to the 120 columns of the canvas. If the page were
    // 1200 units wide, the scale would be 0.1 and 10 columns would be 100 units.
    const double scale = double(width) / all;
    HDC page = platform::CreatePreviewDC(printer, output.dc, {0, 0}, {scale, scale});
    auto size = [&](int pixels) { return int(pixels / scale); };
    SetLayout(page, isMirrored ? DWORD(LAYOUT_RTL) : 0);
    // Takes columns counted from the right edge. A mirrored page uses them directly, while a plain
    // one subtracts them from the page width, so both describe the same spot.
    auto from = [&](int left, int right) { // the same place on the sheet
        return isMirrored ? RECT{size(left), 0, size(right), size(height)}
                          : RECT{all - size(right), 0, all - size(left), size(height)};
    };
    Paint(page, from(0, 10), Red);
    const RECT line = from(2, 30);
    const Selected pen(page, CreatePen(PS_SOLID, size(2), Blue));
    const POINT ends[] = {{line.left, size(20)}, {line.right, size(20)}};
    Polyline(page, ends, 2);
    const Selected font(page, CreateFontW(-size(14), 0, 0, 0, 400, 0, 0, 0, 0, 0, 0, 0, 0, u"Arial"));
    SetTextColor(page, White);
    SetBkMode(page, TRANSPARENT);
    RECT room = from(20, 110);
    // Both variants push the word against the right side of the sheet, which is the left for a
    // mirrored page.
    DrawTextW(page, u"Fr7", -1, &room, DT_SINGLELINE | (isMirrored ? DT_LEFT : DT_RIGHT));
    DeleteDC(page);
    DeleteDC(printer);
    return output.Text();
}

TEST(MirroringTest, PagesOfPrintersRunAlong)
{
    // The two calls differ in layout and coordinates but describe one sheet, so the pictures must
    // agree pixel by pixel.
    EXPECT_EQ(Printed(true), Printed(false));
}

TEST(MirroringTest, SavedStateBringsTheLayoutBack)
{
    Canvas canvas(4, 1);
    SaveDC(canvas.dc);
    SetLayout(canvas.dc, LAYOUT_RTL);
    Paint(canvas.dc, {0, 0, 1, 1}, Red);
    // -1 goes back to the latest saved state. Red was drawn at 0 from the right and stays in
    // column 3; blue, at the same coordinates, now lands in column 0.
    RestoreDC(canvas.dc, -1);
    Paint(canvas.dc, {0, 0, 1, 1}, Blue);
    EXPECT_EQ(canvas.Text(), "B..R/");
}

}
