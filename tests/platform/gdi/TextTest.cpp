/*
 * Tests measuring and drawing text, mostly by holding one against the other: ink must lie within
 * the measured extent, and a calculated rectangle must give the same picture as the one it came
 * from. Page supplies a white canvas with a font and returns its pixels or the bounds of its ink.
 * Widths are mostly compared with other measured widths rather than with fixed numbers, while
 * heights count in lines of LineHeight. Draw leaves its result on the page, so Ink can be asked
 * for it afterwards.
 */
#include <gtest/gtest.h>

#include <algorithm>
#include <string>

#include "Canvas.h"
#include "platform/host/Fonts.h"
#include "platform/platform.h"

using namespace platform::test;

namespace
{

class TextTest : public testing::Test
{
protected:
    // Runs before each test of the fixture, so they all start with the same setting of the face.
    void SetUp() override { platform::host::UseFixedFace({}); }
};

// A white canvas with the interface's usual font.
class Page : public Canvas
{
public:
    // The escapement is in tenths of a degree, counterclockwise: 900 makes text run upwards. The
    // font is selected into the dc of the base class, which is already constructed when m_font is.
    Page(int width = 200, int height = 60, int escapement = 0)
        : Canvas(width, height), width(width), height(height),
          m_font(dc, CreateFontW(-12, 0, escapement, 0, FW_NORMAL, 0, 0, 0, DEFAULT_CHARSET, 0, 0, 0, 0, u"Segoe UI"))
    {
        Clear();
        SetBkMode(dc, TRANSPARENT);
    }

    void Clear() { Fill(0xFFFFFF); }

    // What isn't white; empty when nothing is.
    RECT Ink()
    {
        // Starts inside out, so the first pixel found sets all four sides. On a blank page it
        // stays that way, with left and top greater than right and bottom.
        RECT ink{width, height, 0, 0};
        for (int y = 0; y < height; ++y)
            for (int x = 0; x < width; ++x)
                if ((At(x, y) & 0xFFFFFF) != 0xFFFFFF)
                    ink = {std::min<LONG>(ink.left, x), std::min<LONG>(ink.top, y), std::max<LONG>(ink.right, x + 1),
                           std::max<LONG>(ink.bottom, y + 1)};
        return ink;
    }

    // Takes the rectangle by value, so the caller's own stays as it was. With DT_CALCRECT nothing
    // is drawn and only the rectangle changes.
    RECT Calculate(std::u16string_view text, UINT format, RECT rect = {})
    {
        DrawTextW(dc, text.data(), int(text.size()), &rect, format | DT_CALCRECT);
        return rect;
    }

    // Clears the page first, so the returned pixels, row by row, depend on this call alone and two
    // results can be compared as a whole.
    std::vector<std::uint32_t> Draw(std::u16string_view text, UINT format, RECT rect)
    {
        Clear();
        DrawTextW(dc, text.data(), int(text.size()), &rect, format);
        std::vector<std::uint32_t> pixels;
        for (int y = 0; y < height; ++y)
            for (int x = 0; x < width; ++x)
                pixels.push_back(At(x, y));
        return pixels;
    }

    const int width, height;

private:
    Selected m_font;
};

// The height in pixels of one line in the font of Page. The baseline lies 12 below the top, which
// leaves 3 for descenders.
constexpr int LineHeight = 15;

}

TEST_F(TextTest, InkLiesWhereItIsMeasured)
{
    Page page;
    const std::u16string text = u"Hamburg";
    SIZE size{};
    GetTextExtentPoint32W(page.dc, text.data(), int(text.size()), &size);
    // Where the text's box begins, relative to the point (100, 30) given to TextOutW.
    struct Case {
        UINT align;
        int left, top;
    };
    const Case cases[] = {{TA_LEFT | TA_TOP, 0, 0},
                          {TA_RIGHT | TA_TOP, -size.cx, 0},
                          {TA_CENTER | TA_TOP, -size.cx / 2, 0},
                          {TA_LEFT | TA_BOTTOM, 0, -LineHeight},
                          {TA_LEFT | TA_BASELINE, 0, -12}};
    for (const Case& expected : cases) {
        page.Clear();
        SetTextAlign(page.dc, expected.align);
        TextOutW(page.dc, 100, 30, text.data(), int(text.size()));
        RECT ink = page.Ink();
        EXPECT_GE(ink.left, 100 + expected.left);
        EXPECT_LE(ink.right, 100 + expected.left + size.cx);
        // The tail of the g reaches the last row of the line, so the bottom is exact: 45 with
        // TA_TOP, 30 with TA_BOTTOM and 33 with TA_BASELINE.
        EXPECT_EQ(ink.bottom, 30 + expected.top + LineHeight); // the g
    }
}

TEST_F(TextTest, CalculatedRectanglesHoldTheText)
{
    Page page;
    const std::u16string text = u"The quick brown fox jumps";
    RECT line = page.Calculate(text, DT_SINGLELINE);
    EXPECT_EQ(line.bottom, LineHeight);

    // Broken into words: no wider than allowed, and as high as its lines; a single long word widens it.
    RECT box = page.Calculate(text, DT_WORDBREAK, {0, 0, 100, 0});
    EXPECT_LE(box.right, 100);
    EXPECT_EQ(box.bottom, 2 * LineHeight);
    // The exact width still holds the text on one line; one pixel less breaks it.
    EXPECT_EQ(page.Calculate(text, DT_WORDBREAK, {0, 0, line.right, 0}).bottom, LineHeight);
    EXPECT_EQ(page.Calculate(text, DT_WORDBREAK, {0, 0, line.right - 1, 0}).bottom, 2 * LineHeight);
    RECT word = page.Calculate(u"Donaudampfschiff", DT_SINGLELINE);
    EXPECT_EQ(page.Calculate(u"a Donaudampfschiff b", DT_WORDBREAK, {0, 0, 40, 0}).right, word.right);
    // DT_EDITCONTROL allows a break inside the long word, so the box stays within the 40 given.
    EXPECT_LE(page.Calculate(u"a Donaudampfschiff b", DT_WORDBREAK | DT_EDITCONTROL, {0, 0, 40, 0}).right, 40);

    // Without blanks between any two signs, but no line begins with a full stop.
    const int four = page.Calculate(u"\u4E00\u4E8C\u4E09\u56DB", DT_SINGLELINE).right;
    // Four signs would fit, but then the full stop would begin the second line. The fourth sign
    // goes down with it, which leaves three on each line and makes the box three signs wide.
    box = page.Calculate(u"\u4E00\u4E8C\u4E09\u56DB\u3002\u4E94", DT_WORDBREAK, {0, 0, four, 0});
    EXPECT_EQ(box.right, page.Calculate(u"\u4E00\u4E8C\u4E09", DT_SINGLELINE).right);
    EXPECT_EQ(box.bottom, 2 * LineHeight);

    // Line ends of every kind.
    EXPECT_EQ(page.Calculate(u"a\nb\r\nc\rd", 0).bottom, 4 * LineHeight);
    // On a single line the line end doesn't break.
    EXPECT_EQ(page.Calculate(u"a\nb", DT_SINGLELINE).bottom, LineHeight);
}

TEST_F(TextTest, EllipsesAgreeWithTheCalculatedWidth)
{
    Page page;
    const std::u16string text = u"/home/anna/a rather long path/report.txt";
    int whole = page.Calculate(text, DT_SINGLELINE).right;
    for (UINT ellipsis : {DT_END_ELLIPSIS, DT_WORD_ELLIPSIS, DT_PATH_ELLIPSIS}) {
        UINT format = DT_SINGLELINE | DT_NOPREFIX | ellipsis;
        // Goes from 30 to 233, from widths that cut the text to ones that may hold it whole.
        for (int width = 30; width < 240; width += 7) {
            RECT calculated = page.Calculate(text, format, {0, 0, width, 20});
            EXPECT_LE(calculated.right, width);
            // Text that fits must not be shortened: either the width is too small or the whole
            // text is measured.
            EXPECT_TRUE(width < whole || calculated.right == whole);
            // What is drawn in the calculated rectangle is what was drawn in the given one.
            EXPECT_EQ(page.Draw(text, format, calculated), page.Draw(text, format, {0, 0, width, 20}));
        }
        EXPECT_EQ(page.Calculate(text, format).right, whole); // no width given: all of it
    }
    // DT_MODIFYSTRING writes the shortened text back, so this has to be an array that can be
    // written to. The length of -1 means up to the terminating zero.
    WCHAR changed[64] = u"/home/anna/a rather long path/report.txt";
    RECT rect{0, 0, 120, 20};
    DrawTextExW(page.dc, changed, -1, &rect, DT_SINGLELINE | DT_PATH_ELLIPSIS | DT_MODIFYSTRING, nullptr);
    EXPECT_TRUE(std::u16string(changed).ends_with(u".../report.txt"));
}

TEST_F(TextTest, AccessKeysAreUnderlinedAndTakeNoRoom)
{
    Page page;
    EXPECT_EQ(page.Calculate(u"&File && &more", DT_SINGLELINE).right,
              page.Calculate(u"File & more", DT_SINGLELINE | DT_NOPREFIX).right);
    const RECT rect{0, 0, 200, 20};
    // The reference without an underline: hiding the prefix must give the same picture, showing it
    // a different one.
    auto plain = page.Draw(u"File", DT_SINGLELINE, rect);
    EXPECT_EQ(page.Draw(u"&File", DT_SINGLELINE | DT_HIDEPREFIX, rect), plain);
    EXPECT_NE(page.Draw(u"&File", DT_SINGLELINE, rect), plain);
    // Draws only the underline. The returned pixels aren't needed, as Ink reads them from the
    // page: one row high, starting at the left under the F.
    page.Draw(u"&File", DT_SINGLELINE | DT_PREFIXONLY, rect);
    EXPECT_EQ(page.Ink().bottom - page.Ink().top, 1);
    EXPECT_EQ(page.Ink().left, 0);
}

TEST_F(TextTest, TabsStopAtMultiplesOfTheirDistance)
{
    Page page;
    TEXTMETRIC metrics{};
    GetTextMetricsW(page.dc, &metrics);
    // Without a distance of its own, a tab stops at multiples of eight average characters. "a long
    // word" reaches past the first stop, so its b stands at the second.
    int stop = 8 * metrics.tmAveCharWidth, b = page.Calculate(u"b", DT_SINGLELINE).right;
    EXPECT_EQ(page.Calculate(u"a\tb", DT_EXPANDTABS).right, stop + b);
    EXPECT_EQ(page.Calculate(u"a long word\tb", DT_EXPANDTABS).right, 2 * stop + b);

    const int distance = 50;
    EXPECT_EQ(LOWORD(GetTabbedTextExtentW(page.dc, u"a\tb", 3, 1, &distance)), 50 + b);
    // A run that continues a line counts its stops from the line's start.
    EXPECT_EQ(LOWORD(TabbedTextOutW(page.dc, 30, 0, u"a\tb", 3, 1, &distance, 0)), 20 + b);
}

TEST_F(TextTest, ClippingAndAlpha)
{
    Page page;
    // White with an alpha that text doesn't leave behind, so a pixel that was written shows even
    // if it is still white.
    page.Fill(0x80FFFFFF);
    RECT clip{5, 0, 20, 10};
    ExtTextOutW(page.dc, 0, 0, ETO_CLIPPED, &clip, u"Hamburg", 7, nullptr);
    int touched = 0;
    for (int y = 0; y < page.height; ++y)
        for (int x = 0; x < page.width; ++x) {
            bool isInside = x >= 5 && x < 20 && y < 10;
            if (page.At(x, y) == 0x80FFFFFF)
                continue;
            ++touched;
            EXPECT_TRUE(isInside) << x << ',' << y;
            EXPECT_EQ(page.At(x, y) >> 24, 0U); // text leaves no alpha
        }
    // Without this the loop would also pass if nothing had been drawn at all.
    EXPECT_GT(touched, 20);
}

TEST_F(TextTest, TurnedTextIsTheSameTextTurned)
{
    // One page runs to the right, one upwards and one downwards.
    Page page(60, 60), up(60, 60, 900), down(60, 60, 2700);
    TextOutW(page.dc, 0, 0, u"Turned", 6);
    TextOutW(up.dc, 0, 60, u"Turned", 6);
    TextOutW(down.dc, 60, 0, u"Turned", 6);
    for (int y = 0; y < 60; ++y)
        for (int x = 0; x < 60; ++x) {
            // Turning takes (x, y) to (y, 59 - x) on the upward page and to (59 - y, x) on the
            // downward one; (10, 3) becomes (3, 49) and (56, 10). The 6 allows for small
            // differences in the smoothed edges.
            ASSERT_NEAR(int(page.At(x, y) & 255), int(up.At(y, 59 - x) & 255), 6) << x << ',' << y;
            ASSERT_NEAR(int(page.At(x, y) & 255), int(down.At(59 - y, x) & 255), 6) << x << ',' << y;
        }
    // Measured as if it ran to the right.
    SIZE turned{}, plain{};
    GetTextExtentPoint32W(up.dc, u"Turned", 6, &turned);
    GetTextExtentPoint32W(page.dc, u"Turned", 6, &plain);
    EXPECT_EQ(turned.cx, plain.cx);
    EXPECT_EQ(turned.cy, plain.cy);
}

TEST_F(TextTest, RightToLeftTextIsJoinedAndReversed)
{
    Page page(300, 30);
    auto width = [&](std::u16string_view text) { return page.Calculate(text, DT_SINGLELINE | DT_NOPREFIX).right; };
    // Joined letters are narrower than the same letters standing alone.
    int alone = width(u"\u0645 \u0631 \u062D \u0628 \u0627") - 4 * width(u" ");
    EXPECT_LT(width(u"\u0645\u0631\u062D\u0628\u0627"), alone);
    // Latin words keep their width beside it.
    EXPECT_EQ(width(u"Hello \u05E9\u05DC\u05D5\u05DD"), width(u"Hello ") + width(u"\u05E9\u05DC\u05D5\u05DD"));
    // Alef is drawn first and stands rightmost.
    auto both = page.Draw(u"\u05D0\u05DC", DT_SINGLELINE, {0, 0, 300, 30});
    // The override sign must take no room. Lamed then stands at the left and alef to its right,
    // just where the natural order puts them.
    auto reversed = page.Draw(u"\u202D\u05DC\u05D0", DT_SINGLELINE, {0, 0, 300, 30}); // forced to run rightward
    EXPECT_EQ(both, reversed);
}

TEST_F(TextTest, ScaledDeviceContextsMeasureInTheirOwnUnits)
{
    Canvas canvas(400, 60);
    // Has to come before the extents, which have no effect in the default mapping mode.
    SetMapMode(canvas.dc, MM_ANISOTROPIC);
    SetWindowExtEx(canvas.dc, 100, 100, nullptr);
    SetViewportExtEx(canvas.dc, 300, 300, nullptr);
    Selected font(canvas.dc, CreateFontW(-12, 0, 0, 0, 400, 0, 0, 0, DEFAULT_CHARSET, 0, 0, 0, 0, u"Arial"));
    SIZE size{};
    GetTextExtentPoint32W(canvas.dc, u"Hamburg", 7, &size);
    // The scale is 300 / 100 = 3, so the word covers about 141 pixels but measures about 47 in
    // logical units.
    EXPECT_NEAR(size.cx, 47, 3);
    EXPECT_NEAR(size.cy, 14, 1);
}

TEST_F(TextTest, LettersJoinAnOpenPath)
{
    platform::test::Canvas canvas(60, 60);
    LOGFONT record{};
    record.lfHeight = -50;
    HFONT font = CreateFontIndirectW(&record);
    HGDIOBJ old = SelectObject(canvas.dc, font);
    // Until EndPath the text only adds its outlines to the path. The brush is needed only when
    // FillPath paints them.
    BeginPath(canvas.dc);
    TextOutW(canvas.dc, 5, 0, u"I", 1);
    EndPath(canvas.dc);
    EXPECT_EQ(canvas.Text().find_first_not_of("./"), std::string::npos) << "nothing is drawn yet";
    platform::test::Selected brush(canvas.dc, CreateSolidBrush(platform::test::Red));
    EXPECT_TRUE(FillPath(canvas.dc));
    std::string text = canvas.Text();
    EXPECT_GT(std::ranges::count(text, 'R'), 100);
    // The font must be out of the device context before it is deleted.
    SelectObject(canvas.dc, old);
    DeleteObject(font);
}
