/*
 * Checks how a color turns into text and into a COLORREF, and what the operations that change it
 * do at the limits. Channels and alpha are doubles from 0 to 1, so most expectations here turn on
 * whether a value is rounded, truncated or clamped on its way to 0 to 255.
 */
#include <set>

#include "graphics/ZynColor.h"
#include "support/Support.h"

TEST(ZynColorTest, TextForm)
{
    struct Case {
        CZynColor color;
        LPCTSTR text;
    };
    // With alpha 0 the text is empty only if the channels are 0 too, otherwise it is "Empty". For
    // 0.3 the numbers show 76.5 cut to 76, which is 4c. Fuchsia is found at 254 and Magenta at
    // 255, so neither name hides the other.
    for (const Case& c : {
             Case{{0, 0, 0, 0}, u""},
             Case{{0.2, 0, 0, 0}, u"Empty"},
             Case{{0, 0, 0, 1}, u"Black"},
             Case{{1, 1, 1, 0.255}, u"White ,a: 25%"},
             Case{{1, 1, 1, 0.29}, u"White ,a: 28%"},       // truncated, not rounded
             Case{{0.5, 0.5, 0.5, 1}, u"Gray"},             // rounded to 128 for the name
             Case{{0.3, 0.3, 0.3, 1}, u"r:4c, g:4c, b:4c"}, // and truncated for the numbers
             Case{{25 / 255.0, 25 / 255.0, 112 / 255.0}, u"Midnight Blue"},
             Case{{254 / 255.0, 0, 254 / 255.0}, u"Fuchsia"},
             Case{{1, 0, 1}, u"Magenta"},
         })
        EXPECT_EQ(c.color.ToString(), c.text);
}

TEST(ZynColorTest, EveryNamedColorHasItsOwnName)
{
    EXPECT_EQ(CZynColor::InitNamedColors().size(), 140u);
    // Asked a second time on purpose: the table must not grow.
    EXPECT_EQ(CZynColor::InitNamedColors().size(), 140u);
    EXPECT_EQ(CZynColor::GetColorNames().size(), 140u);
}

TEST(ZynColorTest, ChannelsRoundAndStayInRange)
{
    // 127.5 is rounded up to 128, and values outside 0 to 1 are clamped to 0 and 255.
    EXPECT_EQ(CZynColor(127.5 / 255, -0.3, 1.2).ToCOLORREF(), RGB(128, 0, 255));
    for (int i = 0; i < 256; ++i)
        ASSERT_EQ(CZynColor(RGB(i, 255 - i, i)).ToCOLORREF(), RGB(i, 255 - i, i));
    // Red is the high byte here, whereas a COLORREF keeps it in the low one.
    EXPECT_EQ(CZynColor::FromRRGGBB(0x102030).ToCOLORREF(), RGB(0x10, 0x20, 0x30));
}

TEST(ZynColorTest, OperationsLeaveNoColorAlone)
{
    CZynColor none;
    none.MakeLighter();
    none.InvertColor();
    none.ConvertToGrayscale();
    none.MakeMonochrome();
    EXPECT_FALSE(none.AdaptColors(RGB(255, 0, 0), RGB(0, 0, 255)));
    EXPECT_TRUE(none.IsEmpty());

    CZynColor dark(RGB(0, 0, 100), 0.5), light(RGB(100, 150, 200)), same = light;
    dark.MakeMonochrome();
    // A dark color becomes white, and its alpha of 0.5 is replaced by 1.
    EXPECT_EQ(dark, CZynColor(1, 1, 1, 1));
    light.MakeLighter(-0.2);
    same.MakeDarker(0.2);
    EXPECT_EQ(light, same);
}

TEST(ZynColorTest, AdaptMovesOnlyNearHues)
{
    CZynColor orange(RGB(230, 120, 20), 0.7);
    // Orange lies at a hue of about 29 degrees and the first color at about 19, near enough to be
    // turned. The green below is 120 degrees away from red and stays.
    EXPECT_TRUE(orange.AdaptColors(RGB(255, 80, 0), RGB(0, 80, 255)));
    EXPECT_GT(orange.b, orange.r); // turned towards blue
    EXPECT_EQ(orange.a, 0.7);
    CZynColor green(RGB(0, 200, 0));
    EXPECT_FALSE(green.AdaptColors(RGB(255, 0, 0), RGB(0, 0, 255)));
    EXPECT_EQ(green.ToCOLORREF(), RGB(0, 200, 0));
}
