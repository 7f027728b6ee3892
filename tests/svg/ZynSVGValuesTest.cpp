/*
 * Feeds short attribute texts to the SVG value parsers and compares the results with values worked
 * out by hand. Colours and lengths run through tables whose failures print the text at fault, so a
 * new case is one more row.
 */
#include <gtest/gtest.h>

#include "svg/ZynSVGValues.h"

TEST(ZynSVGValuesTest, Colours)
{
    const CZynColor red(1, 0, 0), none;
    // Channels are cut, not rounded: 50% of 255 is 127.5 and gives 127. A channel of 300 keeps its
    // low eight bits, 300 - 256 = 44, while an alpha of 7 counts as opaque.
    const struct {
        svg::Text text;
        CZynColor color;
    } cases[] = {
        {u"#F00", red},
        {u" #ff0000 ", red},
        {u"rgb(255,0,0)", red},
        {u"rgb(100%, 0%, 0%)", red},
        {u"RED", red},
        {u"fuchsia", CZynColor(1, 0, 1)},
        {u"hsl(0,100%,50%)", red},
        {u"rgba(0,0,255,0.5)", CZynColor(0, 0, 1, 0.5)},
        {u"rgba(0,0,255,50%)", CZynColor(0, 0, 1, 0.5)},
        {u"rgba(0,0,255,7)", CZynColor(0, 0, 1)},
        {u"rgb(50%,0,0)", CZynColor(RGB(127, 0, 0))},
        {u"rgb(300,0,0)", CZynColor(RGB(44, 0, 0))},
        {u"DarkGrey", CZynColor(RGB(169, 169, 169))},
        {u"hsl(0,0%,1%)", CZynColor(RGB(2, 2, 2))},
        {u"ButtonFace", CZynColor(GetSysColor(COLOR_BTNFACE))},
        {u"black", CZynColor(0, 0, 0)},
        {u"#ff000080", none},
        {u"#ff00", none},
        {u"#xyzxyz", none},
        {u"rgb(1,2)", none},
        {u"WindowFrame", none},
        {u"none", none},
        {u"", none},
    };
    for (const auto& [text, color] : cases)
        EXPECT_EQ(svg::ParseColor(text).ToString(), color.ToString()) << platform::ToUtf8(text);
}

TEST(ZynSVGValuesTest, Lengths)
{
    // Units go by 96 pixels to the inch, so 3 pt is 3 * 96 / 72 = 4. Empty text returns the second
    // argument, 7, while "auto" and an overflowing exponent give 0.
    const struct {
        svg::Text text;
        double value;
    } cases[] = {{u"12px", 12},   {u"2in", 192}, {u"1em", 16},    {u"25.4mm", 96}, {u"-1.5e2", -150},
                 {u"1E-2", 0.01}, {u"50%", 50},  {u".5", 0.5},    {u"auto", 0},    {u"", 7},
                 {u"1,5", 1.5},   {u"3 pt", 4},  {u"1e99999", 0}, {u"+4", 4},      {u"72pt", 96}};
    for (const auto& [text, value] : cases)
        EXPECT_NEAR(svg::ParseLength(text, 7), value, 1e-9) << platform::ToUtf8(text);
}

TEST(ZynSVGValuesTest, NumbersPartWhereTheyMust)
{
    auto split = [](svg::Text text) {
        std::string all;
        for (const svg::Text word : svg::SplitNumbers(text))
            all += platform::ToUtf8(word) + "|";
        return all;
    };
    // A sign or a second point opens a new number, but the sign behind an e stays with its
    // exponent.
    EXPECT_EQ(split(u"10-5.5.5"), "10|-5.5|.5|");
    EXPECT_EQ(split(u"M1e-3,2 z"), "M|1e-3|2|z|");
    EXPECT_EQ(split(u" 5% , -.1\n"), "5%|-.1|");
    EXPECT_EQ(split(u""), "");
}

TEST(ZynSVGValuesTest, References)
{
    EXPECT_EQ(svg::ExtractUrlId(u"url(#grad1) red"), u"grad1");
    EXPECT_EQ(svg::ExtractUrlId(u"url('#grad1')"), u"grad1");
    EXPECT_EQ(svg::ExtractUrlId(u"url(#)"), u"");
    EXPECT_EQ(svg::ExtractUrlId(u"url(#open"), u"");
    EXPECT_EQ(svg::ExtractUrlId(u"#grad1"), u"");
}
