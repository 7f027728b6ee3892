/*
 * Draws small SVG fragments and compares single pixels to settle which of several competing style
 * sources wins: attributes, style attributes, style sheets and parents. It also covers opacity on
 * gradients, inherited stroke settings, the order of transforms and the choice of a font family.
 * Most cases need only a fragment and one pixel, while those for gradients and fonts load a
 * picture to draw it twice or to ask its document.
 */
#include <gtest/gtest.h>

#include "Svg.h"

using namespace test;

TEST(ZynSVGStylingTest, WhoDecidesTheColour)
{
    // The rectangle fills the whole picture, so the pixel in the middle shows its colour alone,
    // and 0 means it wasn't painted.
    const std::string rect = "width='40' height='40'";
    // A fill attribute is expected to win over the rule of a single class, yet with class='a b'
    // the rule for b wins over it. In the last case both opacities multiply to 0.25, which gives
    // 0x40 for alpha and for the premultiplied red.
    const struct {
        std::string content;
        DWORD color;
    } cases[] = {
        {"<rect " + rect + "/>", Black},
        {"<g fill='red'><rect " + rect + "/></g>", Red},
        {"<g fill='none'><rect " + rect + "/></g>", 0},
        {"<g fill='red'><rect fill='none' " + rect + "/></g>", 0},
        {"<g color='blue'><rect fill='currentColor' " + rect + "/></g>", Blue},
        {"<rect fill='currentColor' " + rect + "/>", Black},
        {"<rect fill='red' style='fill:blue' " + rect + "/>", Blue},
        {"<rect fill='red' style='xfill:blue;stroke:none' " + rect + "/>", Red},
        // An earlier colour is gone for good.
        {"<rect fill='red' style='fill:none' " + rect + "/>", 0},
        {"<rect fill='red' style='fill : currentColor' color='lime' " + rect + "/>", Lime},
        {"<g fill='blue'><rect fill='red' style='fill:inherit' " + rect + "/></g>", Blue},
        {"<style>.a{fill:red}</style><rect class='a' " + rect + "/>", Red},
        {"<style>.a{fill:red}</style><rect class='a' fill='blue' " + rect + "/>", Blue},
        {"<style>.a{fill:red}.b{fill:lime}</style><rect class='a b' fill='blue' " + rect + "/>", Lime},
        {"<style>#x, circle { fill : red ; }</style><rect id='x' " + rect + "/>", Red},
        {"<style>/* rect{} */ rect{fill:red}</style><rect " + rect + "/>", Red},
        {"<style>@import url(x.css); .a{fill:red}</style><rect class='a' " + rect + "/>", Red},
        {"<style>.a{fill:red} rect{fill:blue}</style><rect class='a' " + rect + "/>", Red},
        {"<style>rect{fill:blue}</style><style>.a{stroke:red}</style><rect " + rect + "/>", Blue},
        {"<defs><style>.a{color:lime}</style></defs><rect class='a' fill='currentColor' " + rect + "/>", Lime},
        {"<g style='display:none'><rect " + rect + "/></g>", 0},
        {"<rect visibility='hidden' style='display:inline' " + rect + "/>", Black},
        {"<rect fill='red' opacity='0' fill-opacity='1' " + rect + "/>", 0},
        {"<rect fill='transparent' opacity='0.5' " + rect + "/>", 0},
        {"<rect fill='red' fill-opacity='50%' opacity='0.5' " + rect + "/>", 0x40400000},
    };
    for (const auto& [content, color] : cases)
        EXPECT_EQ(PixelOf(content, 20, 20), color) << content;
}

TEST(ZynSVGStylingTest, FillAndStrokeShareAGradient)
{
    CZynSVGImage image = Load(Svg("<linearGradient id='g'><stop stop-color='red'/><stop offset='1' stop-color='red'/>"
                                  "</linearGradient>"
                                  "<rect x='10' y='10' width='20' height='20' fill='url(#g)' fill-opacity='0.25' "
                                  "stroke='url(#g)' stroke-opacity='0.75' stroke-width='4'/>"
                                  "<rect x='36' width='4' height='4' fill='url(#g)'/>"));
    // The second round shows that drawing leaves no opacity behind in the shared gradient. The
    // third rectangle, which sets none, must stay solid red both times.
    for (int i = 0; i < 2; ++i) {
        const Dib drawn = Draw(image);
        EXPECT_NEAR(int(drawn.At(20, 20) >> 24), 64, 1);
        // The stroke is 4 wide around x = 10 and so covers 8 to 12. Pixel 9 lies outside the fill
        // and shows the stroke alone: 0.75 of 255 is 191.
        EXPECT_NEAR(int(drawn.At(9, 20) >> 24), 191, 1);
        EXPECT_EQ(drawn.At(37, 1), Red);
    }
}

TEST(ZynSVGStylingTest, StrokesInheritWhatTheyLeaveOpen)
{
    // Dashes of 4 and 4 units; the group's round caps reach 2 units into the gaps.
    const std::string line = "<path d='M0 20H40' stroke='red' stroke-width='4' ";
    // Pixel 5 lies in the first gap, from 4 to 8, so it stays clear unless a round cap reaches it
    // or the dashes are switched off.
    EXPECT_EQ(PixelOf("<g stroke-dasharray='4'>" + line + "/></g>", 5, 20), 0U);
    EXPECT_GT(PixelOf("<g stroke-linecap='round'>" + line + "stroke-dasharray='4'/></g>", 5, 20) >> 24, 200U);
    EXPECT_EQ(PixelOf("<g stroke-linecap='round'>" + line + "stroke-linecap='butt' stroke-dasharray='4'/></g>", 5, 20),
              0U);
    EXPECT_EQ(PixelOf("<g stroke-dasharray='4'>" + line + "stroke-dasharray='none'/></g>", 5, 20), Red);
}

TEST(ZynSVGStylingTest, TransformsRunTogether)
{
    // The minus sign alone parts 20 from -5. Both moves add up to (20, 5), so the square covers 20
    // to 30 by 5 to 15.
    EXPECT_EQ(PixelOf("<rect width='10' height='10' fill='red' transform='translate(20-5) translate(0,10)'/>", 25, 10),
              Red);
    // Turning by 90 degrees about (10, 10) takes (x, y) to (20 - y, x), so the rectangle lands on
    // 10 to 20 by 0 to 4.
    EXPECT_EQ(PixelOf("<rect width='4' height='10' fill='red' transform='rotate(90, 10 10)'/>", 15, 2), Red);
    // The scale makes the 4 units 8, and the matrix doubles them to 16 and adds 10, so the square
    // reaches from 10 to 26. Without the scale it would end at 18 and miss the pixel.
    EXPECT_EQ(PixelOf("<rect width='4' height='4' fill='red' transform='matrix(2 0 0 2 10 10),scale(2)'/>", 25, 25),
              Red);
}

TEST(ZynSVGStylingTest, FontsAreKnownByQuotedNamesAndInLists)
{
    // Quotes and blanks around a name must go, the first name of a list is taken, and the generic
    // serif stands for a real font.
    const struct {
        std::string families;
        LPCTSTR chosen;
    } cases[] = {
        {"Arial", u"Arial"},
        {"&quot;Arial&quot;", u"Arial"},
        {" &quot;Courier New&quot; , serif", u"Courier New"},
        {"serif", u"Times New Roman"},
    };
    for (const auto& [families, chosen] : cases) {
        // Each family is given once as an attribute and once in a style, since both must lead to
        // the same font.
        for (const std::string& said : {"font-family='" + families + "'", "style='font-family:" + families + "'"}) {
            CZynSVGImage image = Load(Svg("<text id='t' font-size='9' " + said + ">A</text>"));
            const CZynSVGBase* text = image.GetDocument().FindById(u"t");
            ASSERT_TRUE(text);
            EXPECT_EQ(text->GetTextFormat().GetFontFamily(), CString(chosen)) << said;
        }
    }
}
