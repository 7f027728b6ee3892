/*
 * Loads small SVG texts, most of them 40 by 40 units, changes or copies the pictures, draws them
 * and compares chosen pixels with worked-out colours. Pixels are 0xAARRGGBB with the colour
 * already multiplied by alpha, and 0 means that nothing was drawn there. Colour changes and
 * mirroring stay in the picture until it is loaded anew, while the target rectangle and the
 * disabled look count for one drawing only. Failures are checked through return values, empty
 * sizes and the collected error text.
 */
#include <gtest/gtest.h>

#include "Svg.h"

using namespace test;

namespace
{

// As a window shows it: on white.
std::vector<DWORD> Show(CZynSVGImage& image, const CRect& rect, BOOL disabled = FALSE)
{
    // The two samples, at x = 2 and x = 17, lie in the left and right half of the 20 pixel
    // surface. Their alpha byte is cut off, so only the colour is compared.
    Dib surface(20, 20, White);
    CDC dc;
    dc.CreateCompatibleDC(nullptr);
    HGDIOBJ old = SelectObject(dc, surface.handle);
    EXPECT_TRUE(image.Draw(&dc, rect, disabled));
    // The old bitmap goes back first, so that the surface is no longer selected into the context
    // when both are destroyed.
    SelectObject(dc, old);
    return {surface.At(2, 10) & 0xFFFFFF, surface.At(17, 10) & 0xFFFFFF};
}

const std::string Halves = Svg("<rect width='20' height='40' fill='red'/><rect x='20' width='20' height='40' "
                               "fill='#0000ff'/>");

}

TEST(ZynSVGImageTest, ExportsKeepTheirAlpha)
{
    CZynSVGImage image = Load(Svg("<rect width='40' height='40' fill='red' opacity='0.5'/>"));
    // Half of 255 rounds to 0x80 for alpha, and red is multiplied by it, so it is 0x80 too.
    EXPECT_EQ(Draw(image, 8).At(4, 4), 0x80800000U);
    const Dib opaque(image.ExportToBitmapAtSize({8, 8}, RGB(255, 255, 255)));
    BITMAP size{};
    GetObjectW(opaque.handle, sizeof size, &size);
    EXPECT_EQ(size.bmBitsPixel, 24);
    CZynDibBits bits;
    bits.Attach(opaque.handle);
    // Rows of a 24 bit bitmap hold three bytes a pixel, blue first, so 4 * 3 + 0 is the blue of
    // pixel 4 and + 2 its red. Half red over white leaves red at 255 and brings blue down to about
    // 127.
    EXPECT_NEAR(bits.Row(4)[4 * 3 + 0], 127, 1);
    EXPECT_EQ(bits.Row(4)[4 * 3 + 2], 255);

    // In an icon the colour is whole again.
    HICON icon = image.ExtractIcon({16, 16});
    ICONINFO info{};
    ASSERT_TRUE(GetIconInfo(icon, &info));
    EXPECT_EQ(Dib(info.hbmColor).At(8, 8), 0x80FF0000U);
    // GetIconInfo makes new bitmaps that its caller must delete. The colour one was handed to Dib
    // above, which leaves the mask.
    DeleteObject(info.hbmMask);
    DestroyIcon(icon);
}

TEST(ZynSVGImageTest, LightPartsOfAMonochromeIconStayOpen)
{
    CZynSVGImage image = Load(Svg("<rect width='40' height='40' fill='#222'/><rect x='20' width='20' height='40' "
                                  "fill='white'/>"));
    image.ConvertToMonochrome();
    const Dib picture = Draw(image, 8);
    // The dark half turns to solid white. The light half becomes white at alpha 1 of 255, which is
    // almost clear but not 0.
    EXPECT_EQ(picture.At(2, 4), 0xFFFFFFFFU);
    EXPECT_EQ(picture.At(6, 4), 0x01010101U);
}

TEST(ZynSVGImageTest, EveryDrawingIsFresh)
{
    CZynSVGImage image = Load(Halves);
    const CRect rect(0, 0, 20, 20);
    using Colors = std::vector<DWORD>;
    EXPECT_EQ(Show(image, rect), Colors({0xFF0000, 0x0000FF}));
    // Left and right are swapped in the rectangle, which mirrors this drawing. The next line draws
    // upright again to show that the flip didn't stay in the picture.
    EXPECT_EQ(Show(image, {20, 0, 0, 20}), Colors({0x0000FF, 0xFF0000}));
    EXPECT_EQ(Show(image, rect), Colors({0xFF0000, 0x0000FF}));
    const Colors gray = Show(image, rect, TRUE);
    // Equal blue and red bytes are the sign of gray here. ReplaceColor below still finds pure red,
    // so the disabled look hasn't touched the stored colours.
    EXPECT_EQ(gray[0] & 255, gray[0] >> 16);
    image.ReplaceColor(RGB(255, 0, 0), RGB(0, 255, 0));
    EXPECT_EQ(Show(image, rect), Colors({0x00FF00, 0x0000FF}));
    image.InvertColors();
    // Changes add up: green from the replacement inverts to 0xFF00FF, and blue to 0xFFFF00.
    EXPECT_EQ(Show(image, rect), Colors({0xFF00FF, 0xFFFF00}));
    image.Clear();
    CDC dc;
    dc.CreateCompatibleDC(nullptr);
    EXPECT_FALSE(image.Draw(&dc, rect));
}

TEST(ZynSVGImageTest, MirroringTurnsLeftToRightAndBack)
{
    for (const std::string frame : {"viewBox='0 0 40 40'", "viewBox='-20 0 40 40'", "width='40' height='40'"}) {
        // The rectangle must start at the left edge of the view box, which is -20 in the second
        // frame. Its mirror axis is then x = 0 rather than 20, so a mirror that ignored the origin
        // would fail.
        const std::string left = frame.find("-20") == std::string::npos ? "0" : "-20";
        CZynSVGImage image = Load(Svg("<rect x='" + left + "' width='20' height='40' fill='red'/>", frame));
        image.Mirror();
        EXPECT_EQ(Draw(image).At(10, 20), 0U) << frame;
        EXPECT_EQ(Draw(image).At(30, 20), Red) << frame;
        image.Mirror();
        EXPECT_EQ(Draw(image).At(10, 20), Red) << frame;
    }
}

TEST(ZynSVGImageTest, CopiesShowSymbolsOnlyWhereTheyAreUsed)
{
    // The symbol draws nothing in its own place, hence the clear pixel at (5, 5). Through the use
    // element its 10 units are stretched to 20 and cover 20 to 40, hence black at (30, 30).
    CZynSVGImage image = Load(Svg("<symbol id='s' viewBox='0 0 10 10'><rect width='10' height='10'/></symbol>"
                                  "<use href='#s' x='20' y='20' width='20' height='20'/>"));
    CZynSVGImage copy(image);
    for (CZynSVGImage* picture : {&image, &copy}) {
        const Dib drawn = Draw(*picture);
        EXPECT_EQ(drawn.At(5, 5), 0U);
        EXPECT_EQ(drawn.At(30, 30), Black);
    }
}

TEST(ZynSVGImageTest, MasksHideTheSameInEveryColour)
{
    // This closes the mask with a black left half, which hides, after each text below has given it
    // a white right half, which shows. If a colour change reached the mask, inverting would swap
    // the visible side.
    const std::string rest = "<rect width='20' height='40'/></mask><rect width='40' height='40' mask='url(#m)'/>";
    const std::string masks[] = {
        "<mask id='m'><rect x='20' width='20' height='40' fill='white'/>" + rest,
        "<linearGradient id='g'><stop stop-color='white'/></linearGradient>"
        "<mask id='m'><rect x='20' width='20' height='40' fill='url(#g)'/>" +
            rest,
    };
    const std::function<void(CZynSVGImage&)> changes[] = {
        [](CZynSVGImage& image) { image.MakeDarker(0.5); },
        [](CZynSVGImage& image) { image.MakeLighter(0.5); },
        [](CZynSVGImage& image) { image.ConvertToGrayScale(0.5); },
        [](CZynSVGImage& image) { image.ReplaceColor(RGB(255, 255, 255), 0); },
        [](CZynSVGImage& image) { image.AdaptColors(RGB(255, 255, 255), RGB(0, 0, 255)); },
        [](CZynSVGImage& image) { image.InvertColors(); },
    };
    for (const std::string& masked : masks) {
        for (const auto& change : changes) {
            CZynSVGImage image = Load(Svg(masked));
            change(image);
            const Dib drawn = Draw(image);
            // Only alpha is compared, as each change leaves another colour. The pointer difference
            // prints the index of the change that failed.
            EXPECT_EQ(drawn.At(10, 20) >> 24, 0U) << masked << &change - changes;
            EXPECT_EQ(drawn.At(30, 20) >> 24, 255U) << masked << &change - changes;
        }
    }
}

TEST(ZynSVGImageTest, ColoursAreChangedOnceAndForThisPictureOnly)
{
    CZynSVGImage image = Load(Svg("<linearGradient id='g'><stop stop-color='red'/><stop offset='1' stop-color='lime'/>"
                                  "</linearGradient><rect width='40' height='40' fill='url(#g)'/>"));
    // The results of this mapping are themselves inputs: lime becomes red, and red becomes blue.
    // Applied twice, the right end would turn from lime to blue, so red there proves a single
    // pass.
    image.ChangeColors([](COLORREF color) {
        return color == RGB(0, 255, 0) ? RGB(255, 0, 0) : color == RGB(255, 0, 0) ? RGB(0, 0, 255) : color;
    });
    EXPECT_GT(Draw(image).At(0, 20) & 255, 240U);
    EXPECT_GT(Draw(image).At(39, 20) >> 16 & 255, 240U);

    image.InvertColors();
    image.ConvertToMonochrome();
    const std::string black = Svg("<rect width='40' height='40'/>");
    // Loading anew must drop the changes made just before, or this black would come out in another
    // colour.
    image.LoadFromBuffer(black.data(), UINT(black.size()));
    EXPECT_EQ(Draw(image).At(20, 20), Black);
}

TEST(ZynSVGImageTest, DarkLooksChangeEverythingButMasks)
{
    const std::string mask = "<defs><mask id='m'><rect width='40' height='40' fill='white'/></mask></defs>";
    // Black without saying so, in a group, through a gradient and behind a mask that two shapes share.
    CZynSVGImage image = Load(Svg(mask + "<linearGradient id='g'><stop/></linearGradient>"
                                         "<rect width='10' height='40'/>"
                                         "<g fill='black'><rect x='10' width='10' height='40'/></g>"
                                         "<rect x='20' width='10' height='40' fill='url(#g)' mask='url(#m)'/>"
                                         "<rect x='30' width='10' height='40' mask='url(#m)'/>"));
    // Were the shared white mask inverted along with the shapes, it would turn black and the last
    // two bands would vanish.
    image.InvertLightness();
    const Dib drawn = Draw(image);
    // The samples at 5, 15, 25 and 35 are the middles of the four bands.
    for (int x = 5; x < 40; x += 10)
        EXPECT_EQ(drawn.At(x, 20), White) << x;
}

TEST(ZynSVGImageTest, SomeElementsOnly)
{
    CZynSVGImage image = Load(Svg("<g id='a'><rect width='20' height='40'/></g><rect x='20' width='20' height='40'/>"));
    // Once an id is listed, changes reach only that element and what it contains: the group's
    // black turns white, and the rectangle outside stays black.
    image.GetDocument().m_recolorIds.AddTail(u"a");
    image.InvertColors();
    const Dib drawn = Draw(image);
    EXPECT_EQ(drawn.At(10, 20), White);
    EXPECT_EQ(drawn.At(30, 20), Black);
}

TEST(ZynSVGImageTest, SizesComeFromTheContentWhereTheyMust)
{
    auto sizeOf = [](CZynSVGImage& image, double scale) {
        const Dib drawn(image.ExportToBitmap(scale));
        // It starts zeroed, so an export without a bitmap is seen as a size of (0, 0).
        BITMAP size{};
        GetObjectW(drawn.handle, sizeof size, &size);
        return CSize(size.bmWidth, std::abs(size.bmHeight));
    };
    // A width and height of 0 give way to the bounds of the content, 12 by 8, which scale 2 makes
    // 24 by 16.
    CZynSVGImage content = Load(Svg("<rect width='12' height='8'/>", "width='0' height='0'"));
    EXPECT_EQ(sizeOf(content, 2), CSize(24, 16));
    CZynSVGImage nothing = Load(Svg("", ""));
    EXPECT_EQ(sizeOf(nothing, 1), CSize(0, 0));
    EXPECT_EQ(Errors(nothing), "CZynSVGImage::ExportToBitmap: SVG size is not specified.\n");
    CZynSVGImage huge = Load(Svg("<rect width='1' height='1'/>", "width='1e9' height='1e9'"));
    EXPECT_EQ(sizeOf(huge, 1), CSize(0, 0));

    // Centred where it keeps its proportions.
    CZynSVGImage narrow = Load(Svg("<rect width='10' height='20' fill='red'/>", "width='10' height='20'"));
    // A picture of 10 by 20 fits a 40 by 40 target at scale 2, so it is 20 wide with 10 clear
    // pixels on each side. Pixel 9 is the last clear one and 10 the first red one.
    const Dib drawn = Draw(narrow);
    EXPECT_EQ(drawn.At(9, 20), 0U);
    EXPECT_EQ(drawn.At(10, 39), Red);
    EXPECT_EQ(drawn.At(30, 20), 0U);
}

TEST(ZynSVGImageTest, ReadsWhatProgramsWrite)
{
    CZynSVGImage image = Load("<?xml version='1.0' standalone='no'?>"
                              "<!DOCTYPE svg PUBLIC '-//W3C//DTD SVG 1.1//EN' 'http://x/svg11.dtd' "
                              "[<!ENTITY ns 'http://www.w3.org/2000/svg'><!ENTITY color 'red'>]>"
                              "<svg xmlns='&ns;' xmlns:other='x' width='40' height='40'><other:view/>"
                              "<rect width='40' height='40' fill='&color;'/></svg>");
    // Both the namespace and the fill come from entities declared in the DOCTYPE, so red appears
    // only if they are expanded. The unknown element is reported and skipped without stopping the
    // rest.
    EXPECT_EQ(Draw(image).At(20, 20), Red);
    EXPECT_EQ(Errors(image), "CZynSVGImage: Unsupported element: other:view\n");

    EXPECT_FALSE(image.LoadFromBuffer("<svg>", 5));
    EXPECT_NE(Errors(image), "");
    EXPECT_FALSE(image.LoadFromFile(u"/nowhere/at.svg"));
    // Only the start is compared, since the reason that follows isn't fixed by this test.
    EXPECT_TRUE(Errors(image).starts_with("CZynSVGImage: Cannot open /nowhere/at.svg file. Reason: ")) << Errors(image);
}
