/*
 * Loads short SVG texts, draws them in memory and compares single pixels with what the geometry
 * demands. Points are chosen just inside and just outside an expected edge, so that a wrong scale,
 * position or clip changes at least one of them. A pixel of 0 means that nothing was painted
 * there, as the background is transparent. Where smoothing or fonts affect the result, the tests
 * allow a tolerance or look at whole rows instead.
 */
#include <gtest/gtest.h>

#include <cmath>

#include "Svg.h"

using namespace test;

TEST(ZynSVGDrawingTest, ViewBoxesAndUses)
{
    // Twice the size, in the top left corner of the taller picture.
    CZynSVGImage box = Load(Svg("<rect width='24' height='24' fill='red'/>", "viewBox='0 0 24 24' width='48' "
                                                                             "height='96'"));
    // The scale is the smaller of 48 / 24 and 96 / 24, which is 2, so the square covers rows 0 to
    // 47. Were it centred, it would cover rows 24 to 71, and (47, 49) would be red.
    Dib tall(box.ExportToBitmap());
    EXPECT_EQ(tall.Pixels().size(), 48U * 96);
    EXPECT_EQ(tall.At(47, 47), Red);
    EXPECT_EQ(tall.At(47, 49), 0U);

    const std::string symbol = "<symbol id='s' viewBox='0 0 10 5'><rect width='10' height='5' fill='red'/></symbol>";
    EXPECT_EQ(PixelOf(symbol, 5, 2), 0U); // only through a use
    const std::string used = symbol + "<use xlink:href='#s' x='10' y='20' width='20' height='20'/>";
    // The view box of 10 x 5 fits into 20 x 20 at scale 2 and becomes 20 x 10, placed at the top:
    // columns 10 to 29, rows 20 to 29.
    EXPECT_EQ(PixelOf(used, 29, 29), Red);
    EXPECT_EQ(PixelOf(used, 29, 31), 0U);
    // The transform and the y of the use add up, which puts the square at (20, 20). It has no fill
    // of its own and takes the blue of the use.
    EXPECT_EQ(PixelOf("<defs><g id='g'><rect width='10' height='10'/></g></defs>"
                      "<use href='#g' fill='blue' transform='translate(20)' y='20'/>",
                      25, 25),
              Blue);
    // A letter as programs write it that draw their texts: scaled by itself, moved by its use.
    const std::string letter = "<defs><path id='a' d='M0 0H1000V1000H0Z' transform='scale(0.01)' fill='red'/></defs>";
    // 1000 units times 0.01 make 10, and x='20' is not scaled with them, so the square covers
    // columns 20 to 29.
    EXPECT_EQ(PixelOf(letter + "<use href='#a' x='20'/>", 25, 5), Red);
    // The use stands before its target. That leaves a message, but loading still succeeds.
    CZynSVGImage early = Load(Svg("<use href='#later'/><rect id='later' width='1' height='1'/>"));
    EXPECT_EQ(Errors(early), "cannot create used element: later\n");
}

TEST(ZynSVGDrawingTest, ClipsEndWhereTheyShould)
{
    // The first clip keeps columns below 20; the second is 10 x 10 scaled to 40 x 20 and keeps
    // rows below 20. The red square is cut by both. The blue one shows that the inner clip ended
    // with its shape, the lime one that the outer ended with its group.
    CZynSVGImage image = Load(Svg("<clipPath id='left'><rect width='20' height='40'/></clipPath>"
                                  "<clipPath id='top'><rect width='10' height='10' transform='scale(4 2)'/></clipPath>"
                                  "<g clip-path='url(#left)'>"
                                  "<rect width='40' height='40' fill='red' clip-path='url(#top)'/>"
                                  "<rect y='30' width='40' height='10' fill='blue'/></g>"
                                  "<rect x='30' y='30' width='10' height='10' fill='lime'/>"));
    const Dib drawn = Draw(image);
    EXPECT_EQ(drawn.At(19, 19), Red);
    EXPECT_EQ(drawn.At(21, 19), 0U);
    EXPECT_EQ(drawn.At(19, 21), 0U);
    EXPECT_EQ(drawn.At(10, 35), Blue);
    EXPECT_EQ(drawn.At(25, 35), 0U);
    EXPECT_EQ(drawn.At(35, 35), Lime);
}

TEST(ZynSVGDrawingTest, MasksLetThrough)
{
    CZynSVGImage image = Load(Svg("<mask id='m'><rect width='20' height='40' fill='white' fill-opacity='0.5'/></mask>"
                                  "<rect width='40' height='20' fill='red' mask='url(#m)'/>"
                                  "<rect y='20' width='40' height='20' fill='red'/>"));
    const Dib drawn = Draw(image);
    // White at half opacity lets half of 255 through. To the right of column 20 the mask is empty
    // and hides everything, while the second rectangle has no mask.
    EXPECT_NEAR(int(drawn.At(10, 10) >> 24), 128, 1);
    EXPECT_EQ(drawn.At(30, 10), 0U);
    EXPECT_EQ(drawn.At(30, 30), Red);
}

TEST(ZynSVGDrawingTest, MasksFadeFromWhiteToBlack)
{
    // The last stop names no colour and is therefore black. For greys the luminance equals the
    // grey value, so the alpha falls evenly from left to right: 243 at column 2, 128 at 20 and 20
    // at 37.
    CZynSVGImage image = Load(Svg("<linearGradient id='g'><stop stop-color='white'/><stop offset='1'/></linearGradient>"
                                  "<mask id='m'><rect width='40' height='40' fill='url(#g)'/></mask>"
                                  "<rect width='40' height='40' fill='red' mask='url(#m)'/>"));
    const Dib drawn = Draw(image);
    for (int x : {2, 20, 37})
        EXPECT_NEAR(int(drawn.At(x, 20) >> 24), 255 - x * 255 / 40, 6);
}

TEST(ZynSVGDrawingTest, AHiddenLayerHidesWhatIsOpaqueInIt)
{
    // The opacity of the group applies to its finished content, so a child cannot undo it.
    EXPECT_EQ(PixelOf("<g style='opacity:0'><rect width='40' height='40' style='fill-opacity:1'/></g>", 20, 20), 0U);
}

TEST(ZynSVGDrawingTest, IconsThatSayOnlyTheirHeightKeepTheirProportions)
{
    // All three come to 8 x 16: 1em counts as 16, and a missing side follows from the proportion
    // 200 to 400.
    for (const char* size : {"height='1em'", "width='8'", "height='16' width='8'"}) {
        CZynSVGImage image =
            Load(Svg("<rect width='200' height='400' fill='red'/>", std::string("viewBox='0 0 200 400' ") + size));
        EXPECT_EQ(image.GetWidth(), 8) << size;
        EXPECT_EQ(image.GetHeight(), 16) << size;
        EXPECT_EQ(Draw(image).At(20, 38), Red) << size;
    }
}

TEST(ZynSVGDrawingTest, StepsOfAShadowBecomeOneAlsoInACopy)
{
    const std::string shape = "<rect x='10' y='10' width='10' height='10' fill='red' filter='url(#f)'/>";
    // The single element and the three separate steps have to look the same: the shape at 10 to 20
    // stays red on top, its blue shadow lies at 20 to 30, and there is nothing beyond. The small
    // blur touches only the edges, far from the pixels that are read.
    for (const std::string steps :
         {"<feDropShadow dx='10' dy='10' stdDeviation='0.5' flood-color='blue'/>",
          "<feOffset dx='10' dy='10'/><feGaussianBlur stdDeviation='0.5'/><feFlood flood-color='blue'/>"}) {
        CZynSVGImage image = Load(Svg("<filter id='f'>" + steps + "</filter>" + shape));
        // The copy is drawn as well, since it has to carry the filter along and not just compare
        // equal.
        CZynSVGImage copy(image);
        EXPECT_TRUE(copy.GetDocument().IsEqual(image.GetDocument()));
        for (CZynSVGImage* one : {&image, &copy}) {
            const Dib drawn = Draw(*one);
            EXPECT_EQ(drawn.At(15, 15), Red);
            EXPECT_EQ(drawn.At(25, 25), Blue);
            EXPECT_EQ(drawn.At(35, 35), 0U);
        }
    }
}

TEST(ZynSVGDrawingTest, FilterSteps)
{
    const std::string shape = "<rect x='10' y='10' width='20' height='20' fill='#c08040' filter='url(#f)'/>";
    // Each step is judged by the pixel in the middle of the shape. The small flood does not reach
    // it, and an offset of 4 still covers it. The luminance of #c08040 is 0.2125 * 192 + 0.7154 *
    // 128 + 0.0721 * 64, about 137, which is within 2 of 0x88. The transfer sets red to 0 and blue
    // to 255 and leaves green. An order of 65536 by 65536 has 2^32 entries, more than 32 bits can
    // count.
    const struct {
        std::string step;
        DWORD color;
    } cases[] = {
        {"<feFlood flood-color='blue' width='5' height='5'/>", 0},
        {"<feFlood flood-color='blue'/>", Blue},
        {"<feOffset dx='4'/>", 0xFFC08040},
        {"<feColorMatrix type='luminanceToAlpha'/>", 0x88000000},
        {"<feColorMatrix values='0 0 0 0 0  0 0 0 0 1  0 0 0 0 0  0 0 0 1 0'/>", Lime},
        {"<feComponentTransfer><feFuncR type='linear' slope='0'/><feFuncB type='table' tableValues='1 1'/>"
         "</feComponentTransfer>",
         0xFF0080FF},
        {"<feConvolveMatrix order='3' kernelMatrix='0 0 0 0 1 0 0 0 0'/>", 0xFFC08040},
        {"<feConvolveMatrix order='65536 65536'/>", 0xFFC08040}, // refused
        {"<feDiffuseLighting lighting-color='lime'><feDistantLight elevation='90'/></feDiffuseLighting>", Lime},
        {"<feSpecularLighting/>", 0xFFC08040}, // no light, no change
    };
    for (const auto& [step, color] : cases) {
        const DWORD pixel = PixelOf("<filter id='f'>" + step + "</filter>" + shape, 20, 20);
        // Compares the four channels one by one, as a small difference in a high byte would be a
        // huge one between whole numbers.
        for (int shift = 0; shift < 32; shift += 8)
            EXPECT_NEAR(int(pixel >> shift & 255), int(color >> shift & 255), 2) << step << " " << std::hex << pixel;
    }
}

TEST(ZynSVGDrawingTest, MarkersStandOnTheEnds)
{
    // The marker is 8 x 8 with the middle of its right edge as the reference point. Turned along
    // the downward path, that edge lies on the end at (20, 30), and the square covers columns 16
    // to 23 and rows 22 to 29. The path itself paints nothing, yet its marker shows.
    CZynSVGImage image = Load(Svg("<defs><marker id='m' viewBox='0 0 10 10' refX='10' refY='5' markerWidth='8' "
                                  "markerHeight='8' transform='translate(0)'>"
                                  "<rect width='10' height='10' fill='red'/></marker></defs>"
                                  "<path d='M20 0V30' stroke='none' fill='none' marker-end='url(#m)'/>"));
    // Drawing must not change the document, or the second picture would differ.
    for (int i = 0; i < 2; ++i) { // the second time as the first
        const Dib drawn = Draw(image);
        EXPECT_EQ(drawn.At(20, 29), Red);
        EXPECT_EQ(drawn.At(17, 23), Red);
        EXPECT_EQ(drawn.At(23, 23), Red);
        EXPECT_EQ(drawn.At(20, 31), 0U);
        EXPECT_EQ(drawn.At(20, 20), 0U);
    }
}

TEST(ZynSVGDrawingTest, GradientsTakeOverWhatTheyLack)
{
    const std::string rect = "<rect width='40' height='40' fill='url(#g)'/>";
    // Two stops at the same offset make a hard edge in the middle. The text also closes the
    // gradient, so whoever uses it writes only the opening tag.
    const std::string stops = "<stop stop-color='red'/><stop offset='0.5' stop-color='red'/>"
                              "<stop offset='0.5' stop-color='blue'/></linearGradient>";
    // From a later one, also places that are given in user units.
    const std::string later = "<linearGradient id='g' xlink:href='#h'/>" + rect +
                              "<linearGradient id='h' gradientUnits='userSpaceOnUse' x1='0' x2='20'>" + stops;
    // The edge lies halfway between 0 and 20, at column 10. Stops, units and places all come from
    // the gradient that is defined later.
    EXPECT_EQ(PixelOf(later, 8, 20), Red);
    EXPECT_EQ(PixelOf(later, 12, 20), Blue);
    // Turned about the middle of each shape.
    const std::string turned = "<linearGradient id='g' gradientTransform='rotate(90 0.5 0.5)'>" + stops +
                               "<rect x='20' y='10' width='20' height='20' fill='url(#g)'/>";
    // After the turn red is above and blue below, with the edge at row 20. The points lie on
    // opposite sides, so without the turn both colours would be swapped.
    EXPECT_EQ(PixelOf(turned, 38, 18), Red);
    EXPECT_EQ(PixelOf(turned, 22, 22), Blue);
    // Small numbers are user units, too.
    const std::string small = "<linearGradient id='g' gradientUnits='userSpaceOnUse' x1='1' x2='31'>" + stops + rect;
    // From 1 to 31 the edge is at 16; the 1 is a place and not a fraction of the shape.
    EXPECT_EQ(PixelOf(small, 14, 20), Red);
    EXPECT_EQ(PixelOf(small, 17, 20), Blue);
}

TEST(ZynSVGDrawingTest, TextStaysInItsBounds)
{
    CZynSVGImage image = Load(Svg("<g id='g'><text x='60' y='40' text-anchor='middle' font-family='x' "
                                  "font-size='20'>ab<tspan fill='red' font-size='10'>cd</tspan> ef</text></g>",
                                  "width='120' height='60'"));
    const Dib drawn(image.ExportToBitmap());
    // The bounds of the whole group, whose units equal pixels because the picture is drawn at its
    // own size.
    const CZynRect bounds = image.GetDocument().GetChild(0)->GetBoundingRect();
    EXPECT_FALSE(bounds.IsRectEmpty());
    EXPECT_GT(bounds.bottom, 40) << "letters reach below the baseline";
    // Even the faintest pixel counts. Those inside are counted too, since an empty drawing would
    // also have none outside.
    int inside = 0, outside = 0;
    for (int y = 0; y < 60; ++y) {
        for (int x = 0; x < 120; ++x) {
            if (drawn.At(x, y))
                ++(bounds.PtInRect(CZynPoint(x, y)) ? inside : outside);
        }
    }
    EXPECT_GT(inside, 50);
    EXPECT_EQ(outside, 0);
}

namespace
{

// The lowest row in which a text leaves anything, and the highest.
std::pair<int, int> RowsOfInk(const std::string& text)
{
    CZynSVGImage image = Load(Svg(text));
    const Dib drawn = Draw(image);
    // These values remain when nothing is painted, so no ink gives -1 and 40. Rows are visited
    // downwards, so the last one with ink stays in the first place.
    std::pair<int, int> rows{-1, 40};
    for (int y = 0; y < 40; ++y) {
        for (int x = 0; x < 40; ++x) {
            // Only pixels that are more than half opaque count, which keeps smoothed edges from
            // shifting the result by a row.
            if (drawn.At(x, y) >> 24 > 128)
                rows = {y, std::min(rows.second, y)};
        }
    }
    return rows;
}

}

TEST(ZynSVGDrawingTest, TextStandsOnItsBaseline)
{
    // An H has no descender, so its last row is 29, right above a baseline at 30.
    EXPECT_NEAR(RowsOfInk("<text x='2' y='30' font-family='x' font-size='20'>H</text>").first, 29, 1);
    // A large letter after a small one stands on the same baseline.
    EXPECT_NEAR(
        RowsOfInk("<text x='2' y='30' font-family='x' font-size='10'>H<tspan font-size='20'>H</tspan></text>").first,
        29, 1);
    // The place is given by the outer tspan and has to reach the one nested in it.
    EXPECT_NEAR(
        RowsOfInk("<text font-family='x' font-size='20'><tspan x='2' y='30'><tspan>H</tspan></tspan></text>").first, 29,
        1);
    const auto [bottom, top] =
        RowsOfInk("<text x='2' y='20' font-family='x' font-size='20' dominant-baseline='middle'>H</text>");
    // Here the given y is the middle of the letter, so the mean of both rows is compared.
    EXPECT_NEAR((bottom + top) / 2, 20, 3);
    // A hanging baseline puts the top of the letter at y, hence the look at the highest row.
    EXPECT_NEAR(
        RowsOfInk("<text x='2' y='5' font-family='x' font-size='20' dominant-baseline='hanging'>H</text>").second, 6,
        3);
}

TEST(ZynSVGDrawingTest, FiltersReachAllThatIsPainted)
{
    // In each case the area of the filter has to be taken from what is really painted. The moved
    // square covers 20 to 36 in both directions, so (28, 28) is its middle.
    const std::string blur = "<filter id='f'><feGaussianBlur stdDeviation='0.5'/></filter>";
    // Parts of a group that are moved, a thick line, and a level one.
    EXPECT_EQ(
        PixelOf(blur + "<g filter='url(#f)'><g transform='translate(20 20)'><rect width='16' height='16'/></g></g>", 28,
                28),
        Black);
    // Half of the stroke, 6 units, lies outside the square of 15 to 25, so paint begins at 9.
    // Column 11 belongs to the stroke alone.
    EXPECT_EQ(PixelOf(blur + "<rect x='15' y='15' width='10' height='10' fill='none' stroke='#000' stroke-width='12' "
                             "filter='url(#f)'/>",
                      11, 20),
              Black);
    // The path has no height; only its stroke gives the filter an area, rows 16 to 23.
    EXPECT_EQ(PixelOf(blur + "<path d='M4 20H36' stroke='#000' stroke-width='8' filter='url(#f)'/>", 20, 20), Black);
}

TEST(ZynSVGDrawingTest, LightsStandWhereTheyStoodAtEveryScale)
{
    const std::string lit =
        "<filter id='f'><feDiffuseLighting lighting-color='white'><fePointLight x='20' y='20' z='20'/>"
        "</feDiffuseLighting></filter><rect x='10' y='10' width='20' height='20' filter='url(#f)'/>";
    // The light stands 20 units above the middle and shines straight down there, so the middle is
    // almost white. The other point is 5 units to the side at each size; the cosine is 20 /
    // hypot(20, 5), about 0.97, which gives 247.
    for (int size : {40, 60, 120}) {
        CZynSVGImage image = Load(Svg(lit));
        const Dib drawn = Draw(image, size);
        EXPECT_GT(drawn.At(size / 2, size / 2) & 255, 230u) << size;
        EXPECT_NEAR(int(drawn.At(size * 3 / 8, size / 2) & 255), int(255 * 20 / std::hypot(20, 5)), 12) << size;
    }
}

// Files that would never end, or fill the memory.
TEST(ZynSVGDrawingTest, HostilePicturesEndQuickly)
{
    // Each group uses the one before it twice, so the last would unfold into 2^59 squares.
    std::string doubling = "<g id='g0'><rect width='1' height='1'/></g>";
    for (int i = 1; i < 60; ++i) {
        const std::string use = "<use href='#g" + std::to_string(i - 1) + "'/>";
        doubling += "<g id='g" + std::to_string(i) + "'>" + use + use + "</g>";
    }
    // Twenty groups inside each other, each with twenty enormous blurs, around a square of a
    // billion units.
    std::string filters = "<filter id='f'>";
    for (int i = 0; i < 20; ++i)
        filters += "<feGaussianBlur stdDeviation='1e9'/>";
    filters += "</filter>";
    for (int i = 0; i < 20; ++i)
        filters += "<g filter='url(#f)'>";
    filters += "<rect width='1e9' height='1e9'/>";
    for (int i = 0; i < 20; ++i)
        filters += "</g>";
    // The first five contents refer to themselves, directly or in a circle, through gradients,
    // markers, masks, clips and uses; the last two are finite but far too large to carry out in
    // full.
    for (const std::string& content : {
             std::string(
                 "<linearGradient id='a' href='#b'/><linearGradient id='b' href='#a'/>"
                 "<linearGradient id='c' href='#c'/><rect width='9' height='9' fill='url(#a)' stroke='url(#c)'/>"),
             std::string("<marker id='m'><path d='M0 0L9 9' marker-end='url(#m)' stroke='red'/></marker>"
                         "<path d='M0 0L9 9' marker-end='url(#m)'/>"),
             std::string("<mask id='m'><rect width='9' height='9' mask='url(#m)'/></mask>"
                         "<rect width='9' height='9' mask='url(#m)'/>"),
             std::string("<clipPath id='c' clip-path='url(#c)'><rect width='9' height='9' clip-path='url(#c)'/>"
                         "</clipPath><rect width='9' height='9' clip-path='url(#c)'/>"),
             std::string("<g id='x'><use href='#x'/><use href='#x'/></g>"),
             doubling,
             filters,
         }) {
        // Beyond a successful load nothing is compared: the test passes when each step returns.
        // Recolouring, copying and drawing the copy each have to cope with the same content.
        CZynSVGImage image = Load(Svg(content, "id='root' width='40' height='40'"));
        image.MakeDarker();
        Draw(image);
        CZynSVGImage copy(image);
        Draw(copy);
    }
}
