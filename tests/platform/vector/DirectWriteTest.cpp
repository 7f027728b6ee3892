/*
 * Checks how text is measured, wrapped, trimmed, aligned and drawn through the DirectWrite
 * interfaces. Some tests ask a layout for its metrics alone; the others draw black text on a white
 * Scene and find the dark pixels with InkOf, which ties the numbers of a layout to what lands in
 * the bitmap. The factory is shared, while formats, layouts and scenes are made anew in each test.
 * A Scene is already drawing when it is made, so a test clears it, draws and calls EndDraw before
 * it looks at pixels.
 */
#include <cfloat>
#include <string>

#include "Scene.h"

using namespace test;

namespace
{

// Made on the first call and kept in a static, so callers get a reference that they neither hold
// nor release.
IDWriteFactory& Writer()
{
    static CComPtr<IDWriteFactory> factory = [] {
        CComPtr<IDWriteFactory> made;
        DWriteCreateFactory(DWRITE_FACTORY_TYPE_ISOLATED, IID_IDWriteFactory, reinterpret_cast<IUnknown**>(&made));
        return made;
    }();
    return *factory;
}

// The size is in device independent pixels, not points. Each call makes a new format, so a test
// can change wrapping or alignment without touching the format of another.
CComPtr<IDWriteTextFormat> Format(float size, const WCHAR* family = u"Segoe UI")
{
    CComPtr<IDWriteTextFormat> format;
    Writer().CreateTextFormat(family, nullptr, DWRITE_FONT_WEIGHT_NORMAL, DWRITE_FONT_STYLE_NORMAL,
                              DWRITE_FONT_STRETCH_NORMAL, size, u"en-US", &format);
    return format;
}

// With the default width of FLT_MAX a line ends only at a line break in the text. Trimming has to
// be set before GetMetrics, as the width is that of the trimmed text.
DWRITE_TEXT_METRICS Measure(std::u16string_view text, IDWriteTextFormat* format, float width = FLT_MAX,
                            bool trims = false, float height = FLT_MAX)
{
    CComPtr<IDWriteTextLayout> layout;
    Writer().CreateTextLayout(text.data(), UINT(text.size()), format, width, height, &layout);
    if (trims)
        layout->SetTrimming({DWRITE_TRIMMING_GRANULARITY_CHARACTER, 0, 0}, nullptr);
    DWRITE_TEXT_METRICS metrics{};
    layout->GetMetrics(&metrics);
    return metrics;
}

// The first and the last row and column with ink.
RECT InkOf(const Scene& scene)
{
    // Starts inside out, so that the first dark pixel sets all four edges. A scene without ink
    // keeps left above right, which a caller can test for.
    RECT ink{scene.width, scene.height, 0, 0};
    for (int y = 0; y < scene.height; ++y) {
        for (int x = 0; x < scene.width; ++x) {
            // Right and bottom lie one past the ink: a single dark pixel at (3, 4) gives {3, 4, 4,
            // 5}. Red alone is enough for black on white, and smoothed edge pixels lighter than
            // half don't count.
            if (scene.Red(x, y) < 128)
                ink = {std::min<LONG>(ink.left, x), std::min<LONG>(ink.top, y), std::max<LONG>(ink.right, x + 1),
                       std::max<LONG>(ink.bottom, y + 1)};
        }
    }
    return ink;
}

}

TEST(DirectWriteTest, UnknownFamilyIsReplaced)
{
    EXPECT_TRUE(Format(12, u"No Such Family"));
    CComPtr<IDWriteTextFormat> format;
    // A size of 0 must be refused, unlike a family that isn't there.
    EXPECT_TRUE(
        FAILED(Writer().CreateTextFormat(u"Segoe UI", nullptr, DWRITE_FONT_WEIGHT_NORMAL, DWRITE_FONT_STYLE_NORMAL,
                                         DWRITE_FONT_STRETCH_NORMAL, 0, u"", &format)));
}

TEST(DirectWriteTest, WidthLeavesOutBlanksAtTheEnd)
{
    auto format = Format(12);
    const DWRITE_TEXT_METRICS plain = Measure(u"Total", format);
    const DWRITE_TEXT_METRICS blanks = Measure(u"Total   ", format);
    EXPECT_EQ(plain.width, blanks.width);
    // The three blanks must still be counted in the other width; at this size they take more than
    // 5 together.
    EXPECT_GT(blanks.widthIncludingTrailingWhitespace, plain.width + 5);
    // Twice the size gives twice the width only if the advances of the letters aren't rounded to
    // whole pixels.
    EXPECT_NEAR(Measure(u"Total", Format(24)).width, 2 * plain.width, 0.01);
    EXPECT_NEAR(Measure(u"Total\nTotal", format).height, 2 * plain.height, 0.01);
}

TEST(DirectWriteTest, TextFitsTheWidthItWasMeasuredWith)
{
    // An uneven size gives a width with a fraction, which shows up any rounding between measuring
    // and breaking lines.
    auto format = Format(11.3f);
    const std::u16string text = u"Several words that stand on one line, and 1,234.56";
    const float width = Measure(text, format).width;
    // The measured width goes back in unchanged. If the line breaker found the text even slightly
    // wider, the last word would drop to a second line.
    EXPECT_EQ(Measure(text, format, width).lineCount, 1u);
    EXPECT_EQ(Measure(text, format, width - 5).lineCount, 2u);
    // A word longer than the line breaks inside.
    EXPECT_GT(Measure(u"Incomprehensibilities", format, 30).lineCount, 2u);
}

TEST(DirectWriteTest, TrimmedTextEndsInTheBox)
{
    auto format = Format(12);
    // Without this the text would wrap into the narrow box and there would be nothing to trim.
    format->SetWordWrapping(DWRITE_WORD_WRAPPING_NO_WRAP);
    const std::u16string text = u"A label that is much too long";
    const float full = Measure(text, format).width;
    EXPECT_LE(Measure(text, format, full / 2, true).width, full / 2);
    // The lower bound makes sure that trimming keeps about as much text as fits, and doesn't just
    // drop it all.
    EXPECT_GT(Measure(text, format, full / 2, true).width, full / 3);
    // Text that fits exactly must not be trimmed.
    EXPECT_EQ(Measure(text, format, full, true).width, full);
}

TEST(DirectWriteTest, TheDotsOfTrimmedTextAreSeenInEveryScript)
{
    auto format = Format(24);
    format->SetWordWrapping(DWRITE_WORD_WRAPPING_NO_WRAP);
    for (const std::u16string text : {u"HHHHHHHHHHHHHHHH", u"םםםםםםםםםםםםםםםםםםם"}) {
        CComPtr<IDWriteTextLayout> layout;
        // At size 24 both strings are far wider than 150, so both get trimmed.
        Writer().CreateTextLayout(text.data(), UINT(text.size()), format, 150, 50, &layout);
        layout->SetTrimming({DWRITE_TRIMMING_GRANULARITY_CHARACTER, 0, 0}, nullptr);
        DWRITE_TEXT_METRICS metrics{};
        layout->GetMetrics(&metrics);
        Scene scene(200, 50);
        scene.Clear(1, 1, 1);
        scene.target->DrawTextLayout({0, 0}, layout, scene.Brush(0, 0, 0));
        scene.target->EndDraw();
        // The measured width counts the dots. If they weren't drawn, the ink would end well short
        // of it.
        EXPECT_NEAR(InkOf(scene).right, metrics.width, 5);
    }
}

TEST(DirectWriteTest, UniformSpacingPutsTheBaselineOnTheBottomEdge)
{
    auto format = Format(20);
    DWRITE_LINE_SPACING_METHOD method;
    float spacing, baseline;
    format->GetLineSpacing(&method, &spacing, &baseline);
    EXPECT_EQ(spacing, 0);
    EXPECT_EQ(baseline, 0);
    // Uniform spacing with the zeros just read gives a line without height, whose baseline is at
    // its top. Far alignment puts that line at the bottom of the box, so the baseline lands on y =
    // 40. H and E have nothing below the baseline: their last row is 39, and InkOf gives 40.
    format->SetLineSpacing(DWRITE_LINE_SPACING_METHOD_UNIFORM, spacing, baseline);
    format->SetParagraphAlignment(DWRITE_PARAGRAPH_ALIGNMENT_FAR);
    Scene scene(60, 60);
    scene.Clear(1, 1, 1);
    scene.target->DrawText(u"HE", 2, format, {5, 0, 60, 40}, scene.Brush(0, 0, 0));
    scene.target->EndDraw();
    EXPECT_EQ(InkOf(scene).bottom, 40);
}

TEST(DirectWriteTest, AlignsInTheBoxAndInEndlessOnes)
{
    struct Case {
        DWRITE_TEXT_ALIGNMENT alignment;
        float left, right;
    };
    for (const Case& c : {Case{DWRITE_TEXT_ALIGNMENT_LEADING, 10, 0}, Case{DWRITE_TEXT_ALIGNMENT_TRAILING, 0, 90},
                          Case{DWRITE_TEXT_ALIGNMENT_CENTER, 50, 50}, Case{DWRITE_TEXT_ALIGNMENT_CENTER, FLT_MAX, 0}}) {
        auto format = Format(16);
        format->SetTextAlignment(c.alignment);
        Scene scene(100, 30);
        scene.Clear(1, 1, 1);
        // A left of FLT_MAX picks the box without end. Its middle is out of reach, so centred text
        // has to stay at the left edge, as leading text does.
        const bool isEndless = c.left == FLT_MAX;
        scene.target->DrawText(u"HIH", 3, format, {10, 0, isEndless ? FLT_MAX : 90, isEndless ? FLT_MAX : 30},
                               scene.Brush(0, 0, 0));
        scene.target->EndDraw();
        const RECT ink = InkOf(scene);
        // A blank scene would give left 100 and right 0; stop before comparing such edges.
        ASSERT_LT(ink.left, ink.right);
        // The box runs from 10 to 90, so its middle is 50. The pixel between 10 and 11, or 89 and
        // 90, is the small gap beside the stem of the H.
        if (c.alignment == DWRITE_TEXT_ALIGNMENT_LEADING || isEndless)
            EXPECT_NEAR(ink.left, 11, 2);
        else if (c.alignment == DWRITE_TEXT_ALIGNMENT_TRAILING)
            EXPECT_NEAR(ink.right, 89, 2);
        else
            EXPECT_NEAR((ink.left + ink.right) / 2.0, 50, 1);
    }
}

TEST(DirectWriteTest, LayoutKeepsTheFormatOfItsBirth)
{
    auto format = Format(12);
    CComPtr<IDWriteTextLayout> layout;
    Writer().CreateTextLayout(u"Text", 4, format, 200, 50, &layout);
    // The layout took its settings when it was created, so a later change to the format must not
    // move its text.
    format->SetTextAlignment(DWRITE_TEXT_ALIGNMENT_TRAILING);
    DWRITE_TEXT_METRICS metrics{};
    layout->GetMetrics(&metrics);
    EXPECT_EQ(metrics.left, 0);
    layout->SetTextAlignment(DWRITE_TEXT_ALIGNMENT_TRAILING);
    layout->GetMetrics(&metrics);
    // The short word now ends at 200, which leaves more than half of the width free before it.
    EXPECT_GT(metrics.left, 100);
}

TEST(DirectWriteTest, UnderlineAndClip)
{
    auto format = Format(16);
    format->SetWordWrapping(DWRITE_WORD_WRAPPING_NO_WRAP);
    CComPtr<IDWriteTextLayout> layout;
    Writer().CreateTextLayout(u"HHHHHHHHHHHH", 12, format, 50, 30, &layout);
    layout->SetUnderline(TRUE, {0, 12});
    Scene scene(200, 30);
    scene.Clear(1, 1, 1);
    // The layout is 50 wide and starts at x = 5, so the clip cuts at 55. The unwrapped text would
    // run on past it.
    scene.target->DrawTextLayout({5, 2}, layout, scene.Brush(0, 0, 0), D2D1_DRAW_TEXT_OPTIONS_CLIP);
    scene.target->EndDraw();
    const RECT ink = InkOf(scene);
    EXPECT_LE(ink.right, 55);
    int lines = 0; // rows that are dark all the way
    for (int y = 0; y < 30; ++y) {
        bool isLine = true;
        // The gaps between the letters break up the rows of the H, their crossbars too. Just the
        // underline is dark from the first ink to the clip, and it must be one row thick.
        for (int x = ink.left; x < 55; ++x)
            isLine = isLine && scene.Red(x, y) < 40;
        lines += isLine;
    }
    EXPECT_EQ(lines, 1);
}
