/*
 * Runs bitmap operations on tiny pictures of premultiplied 0xAARRGGBB pixels and compares the
 * results with values that can be worked out by hand. An operation is set up first and then
 * applied with Process, whose bitmap is wrapped in a Dib for reading. Many tests set up the same
 * object several times, so a new setting must not be coloured by the one before. Fractions are cut
 * off and not rounded: half of 255 gives 127.
 */
#include <gtest/gtest.h>

#include <chrono>
#include <cmath>

#include "Dib.h"
#include "drawing/ZynConvolveOperation.h"
#include "drawing/ZynLightingOperation.h"

using namespace test;

TEST(ZynBitmapOperationTest, CopiesMoveTheResultAndNotThePixels)
{
    Dib source(2, {0x80400000, 0xFF0000FF});
    CZynBitmapOperation copy(CZynRect(10, 12, 20, 21), CZynPoint(3, -1));
    // Rectangles are given as left, right, top, bottom, so the offset leads to 10 + 3, 12 + 3, 20
    // - 1 and 21 - 1.
    copy.UpdateRegion();
    EXPECT_EQ(copy.rcResult, CZynRect(13, 15, 19, 20));
    EXPECT_EQ(Dib(copy.Process(source.handle, FALSE)).Pixels(), source.Pixels());
    EXPECT_EQ(copy.Process(nullptr, FALSE), nullptr);

    copy.nMode = CZynBitmapOperation::AlphaOnly;
    // Only the alpha of the source counts in this mode: 0x80 halved is 0x40, 0xFF halved is 0x7F,
    // and the premultiplied red gets the same number. The blue of the second pixel is lost.
    copy.SetColor(CZynColor(1, 0, 0, 0.5));
    EXPECT_EQ(Dib(copy.Process(source.handle, FALSE)).Pixels(), (Pixels{0x40400000, 0x7F7F0000}));
}

TEST(ZynBitmapOperationTest, FloodAndCombination)
{
    Dib source(2, {0x64000000, 0xC8000000});
    CZynFloodOperation flood;
    flood.SetColor(CZynColor(1, 0, 0, 0.5));
    EXPECT_EQ(Dib(flood.Process(source.handle, FALSE)).Pixels(), (Pixels{0x7F7F0000, 0x7F7F0000}));

    struct Case {
        int combine;
        DWORD result;
    };
    // The upper bitmap is changed in place. The first mode gives it the lower alpha, 100 instead
    // of 200, so its colours 200, 100, 100 shrink to 100, 50, 50. Multiplying gives 200 * 100 /
    // 255 = 78 and 100 * 100 / 255 = 39. The union adds what shines through from below, 200 + 100
    // * 55 / 255 = 221, and the black below leaves the colours alone.
    for (auto [combine, expected] : {Case{CZynBitmapOperation::CombineSourceAlpha, 0x64643232},
                                     {CZynBitmapOperation::CombineMultiply, 0x4E4E2727},
                                     {CZynBitmapOperation::CombineUnion, 0xDDC86464}}) {
        Dib under(1, {0x64000000}), result(1, {0xC8C86464});
        flood.nCombine = combine;
        flood.CombineWithSource(under.handle, result.handle, FALSE);
        EXPECT_EQ(result.At(0, 0), expected) << combine;
    }
}

TEST(ZynBitmapOperationTest, ColourMatrices)
{
    Dib source(3, {0x00000000, 0x80402010, 0xFFFFFFFF});
    CZynColorMatrixOperation colors;
    colors.SetType(CZynColorMatrixOperation::Matrix);
    EXPECT_EQ(Dib(colors.Process(source.handle, FALSE)).Pixels(), source.Pixels());
    const double full = 1;
    colors.SetType(CZynColorMatrixOperation::Saturate, &full);
    EXPECT_EQ(Dib(colors.Process(source.handle, FALSE)).Pixels(), source.Pixels());
    colors.SetType(CZynColorMatrixOperation::LuminanceToAlpha);
    EXPECT_EQ(Dib(colors.Process(source.handle, FALSE)).At(2, 0), 0xFF000000U);
    const double none = 0;
    colors.SetType(CZynColorMatrixOperation::Saturate, &none);
    DWORD gray = Dib(colors.Process(source.handle, FALSE)).At(1, 0);
    EXPECT_EQ(gray & 255, gray >> 16 & 255);
    // Half the alpha: the colours follow, being premultiplied.
    const double half[20] = {1, 0, 0, 0, 0, 0, 1, 0, 0, 0, 0, 0, 1, 0, 0, 0, 0, 0, 0.5, 0};
    // The factors form four rows of five, for red, green, blue and alpha. Only the 0.5 in the
    // alpha row differs from the identity.
    colors.SetType(CZynColorMatrixOperation::Matrix, half);
    EXPECT_EQ(Dib(colors.Process(source.handle, FALSE)).At(1, 0), 0x40201008U);
}

TEST(ZynBitmapOperationTest, TransferTables)
{
    using Function = CZynTransferFunction;
    struct Case {
        Function function;
        int at127, at128, at255;
    };
    // A table without values and a linear function without its intercept change nothing. With the
    // intercept, 128 gives 64 + 63.75, cut to 127. Two discrete steps meet between 127 and 128, as
    // 127 * 2 / 255 is still below 1. The gamma case squares: 127 * 127 / 255 = 63.
    const Case cases[] = {
        {{Function::Identity, {}}, 127, 128, 255},        {{Function::Table, {0, 1}}, 127, 128, 255},
        {{Function::Table, {1, 0}}, 128, 127, 0},         {{Function::Table, {}}, 127, 128, 255},
        {{Function::Discrete, {0, 1}}, 0, 255, 255},      {{Function::Linear, {0.5}}, 127, 128, 255},
        {{Function::Linear, {0.5, 0.25}}, 127, 127, 191}, {{Function::Gamma, {1, 2, 0}}, 63, 64, 255},
    };
    for (const Case& expected : cases) {
        BYTE table[256];
        expected.function.BuildTable(table);
        EXPECT_EQ(table[127], expected.at127) << expected.function.nType;
        EXPECT_EQ(table[128], expected.at128) << expected.function.nType;
        EXPECT_EQ(table[255], expected.at255) << expected.function.nType;
    }
    Dib source(2, {0x80402010, 0});
    CZynComponentTransferOperation invert;
    const Function plain, inverted{Function::Table, {1, 0}};
    invert.SetFunctions(inverted, inverted, inverted, plain);
    // The true colours are inverted, so under alpha 0x80 a channel becomes its distance from 0x80,
    // for example 0x80 - 0x20 = 0x60. The empty pixel stays empty.
    EXPECT_EQ(Dib(invert.Process(source.handle, FALSE)).Pixels(), (Pixels{0x80406070, 0}));
}

TEST(ZynBitmapOperationTest, ConvolutionAveragesAndShifts)
{
    CZynEdgeIndexTable table;
    // The entries stand for positions -1 to 4 of a line of four pixels. Past the ends, the first
    // mode repeats the edge pixel, the second wraps around, and the third reflects without
    // repeating the edge.
    const int modes[][6] = {{0, 0, 1, 2, 3, 3}, {3, 0, 1, 2, 3, 0}, {1, 0, 1, 2, 3, 2}};
    for (int mode = 0; mode < 3; ++mode) {
        table.Build(4, 3, mode, -1);
        for (int i = 0; i < 6; ++i)
            EXPECT_EQ(table[i], modes[mode][i]) << mode << ' ' << i;
    }

    Dib source(3, {0x09, 0, 0, 0, 0x5A, 0, 0, 0, 0});
    const double ones[9] = {1, 1, 1, 1, 1, 1, 1, 1, 1};
    CZynConvolveOperation average(CZynRect(0, 3, 0, 3));
    average.SetKernel(ones, 3);
    EXPECT_EQ(average.rcResult, CZynRect(-1, 4, -1, 4));
    EXPECT_EQ(Dib(average.Process(source.handle, FALSE)).At(1, 1), 0x0BU); // 99 / 9
    // A divisor of 0 is replaced by the sum of the kernel, here 9. The bias adds 127.5, so blue
    // becomes 11 + 127.5, cut to 138 or 0x8A, and the empty channels show the bias alone.
    average.SetKernel(ones, 3, 3, 0, 0.5);
    EXPECT_EQ(Dib(average.Process(source.handle, FALSE)).At(1, 1), 0x7F7F7F8AU);
    // The kernel's right cell: each pixel takes its right neighbour.
    const double right[3] = {0, 0, 1};
    average.SetKernel(right, 3, 1, 1, 0, 0);
    // With the target in column 0 the kernel reaches two pixels to the right and none to the left.
    EXPECT_EQ(average.GetExtents(), CZynRect(0, 2, 0, 0));
    average.SetKernel(right, 3, 1);
    EXPECT_EQ(Dib(average.Process(source.handle, FALSE)).At(0, 1), 0x5AU);
}

TEST(ZynBitmapOperationTest, BlurKeepsFlatAreasAndTheAmountOfInk)
{
    CZynGaussianBlurOperation blur(CZynRect(0, 100, 0, 100));
    blur.SetStdDeviation(1);
    EXPECT_EQ(blur.kernel.nCols, 5);
    EXPECT_TRUE(blur.bSeparable);
    blur.SetStdDeviation(1, 3);
    EXPECT_EQ(blur.kernel.nCols, 5);
    // The kernel reaches two deviations to either side of its middle: 2 * 2 * 1 + 1 = 5 columns, 2
    // * 2 * 3 + 1 = 13 rows.
    EXPECT_EQ(blur.kernel.nRows, 13);

    Dib flat(100, 100, 0xC8966432);
    for (double deviation : {0.0, 1.0, 4.0, 12.0, 40.0}) {
        blur.SetStdDeviation(deviation);
        // The comparison includes the border, which must not fade although the kernel reaches
        // beyond it.
        EXPECT_EQ(Dib(blur.Process(flat.handle, FALSE)).Pixels(), flat.Pixels()) << deviation;
    }

    // Wide blurs take another way, and must look the same where the ways meet.
    Dib square(100, 100);
    for (int y = 35; y < 65; ++y)
        for (int x = 35; x < 65; ++x)
            square.At(x, y) = 0xFF0000FF;
    blur.SetStdDeviation(7.999);
    Pixels narrow = Dib(blur.Process(square.handle, FALSE)).Pixels();
    blur.SetStdDeviation(8);
    Pixels wide = Dib(blur.Process(square.handle, FALSE)).Pixels();
    double sum = 0;
    for (size_t i = 0; i < wide.size(); ++i) {
        ASSERT_NEAR(int(wide[i] >> 24), int(narrow[i] >> 24), 3) << i % 100 << ',' << i / 100;
        sum += wide[i] >> 24;
    }
    // The square holds 30 * 30 = 900 opaque pixels. It stands 35 pixels from the edges, more than
    // the 16 that two deviations reach, so hardly any ink can leave the picture.
    EXPECT_NEAR(sum / (255 * 900), 1, 0.03);
}

TEST(ZynBitmapOperationTest, HugeDeviationsEndSoon)
{
    Dib source(200, 200, 0xFF00FF00);
    auto start = std::chrono::steady_clock::now();
    CZynGaussianBlurOperation blur(CZynRect(0, 200, 0, 200));
    for (double deviation : {1e3, 1e9, 1e300, double(INFINITY)}) {
        blur.SetStdDeviation(deviation);
        // The result area grows with the deviation, so its growth needs a limit that holds for
        // infinity, too.
        EXPECT_LT(blur.rcResult.Width(), 1000);
        EXPECT_EQ(Dib(blur.Process(source.handle, FALSE)).At(5, 5), 0xFF00FF00U);
    }
    std::vector<double> values(1);
    CZynConvolveOperation convolve;
    convolve.SetKernel(values.data(), 1000000, 1000000); // refused before its values are looked at
    EXPECT_EQ(Dib(convolve.Process(source.handle, FALSE)).At(5, 5), 0xFF00FF00U);
    EXPECT_LT(std::chrono::steady_clock::now() - start, std::chrono::seconds(10));
}

TEST(ZynBitmapOperationTest, DropShadowIsTheShapeInOneColour)
{
    Dib source(20, 20);
    for (int y = 5; y < 15; ++y)
        for (int x = 5; x < 15; ++x)
            source.At(x, y) = 0xFFFFFFFF;
    CZynGaussianBlurOperation shadow;
    shadow.SetDropShadow(1, CZynColor(0, 0, 1, 0.5));
    Dib result(shadow.Process(source.handle, TRUE));
    EXPECT_EQ(result.At(10, 10), 0x7F00007FU);
    EXPECT_EQ(result.At(0, 0), 0U);
    // This pixel lies just left of the square, where the shadow fades. Pure blue, premultiplied,
    // equals its alpha.
    DWORD edge = result.At(4, 10);
    EXPECT_GT(edge >> 24, 10U);
    EXPECT_EQ(edge & 0xFFFFFF, edge >> 24);
}

TEST(ZynBitmapOperationTest, Lights)
{
    Dib flat(4, 4, 0xFF000000);
    CZynLightingOperation lighting;
    const CZynColor white(1, 1, 1);
    auto at = [&](int x, int y) { return Dib(lighting.Process(flat.handle, FALSE)).At(x, y); };
    // Alpha serves as the height of the surface, so equal alpha is flat ground. A light at
    // elevation 90 gives its full colour there, and one at elevation 0 gives black.
    lighting.SetDiffuse(CZynDistantLight(CZynColor(1, 0.5, 0), 0, 90), 1, 1);
    EXPECT_EQ(at(1, 1), 0xFFFF7F00U);
    lighting.SetDiffuse(CZynDistantLight(white, 0, 0), 1, 1);
    EXPECT_EQ(at(1, 1), 0xFF000000U);
    lighting.SetSpecular(CZynDistantLight(white, 0, 90), 100.0 / 255, 1, 1);
    // Diffuse results are opaque, but specular light has an alpha of its own: 100 in all four
    // channels.
    EXPECT_EQ(at(0, 3), 0x64646464U);

    // Straight above one corner; a narrow cone leaves the others dark.
    CZynPoint above(0, 0, 2), below(0, 0, 0);
    lighting.SetDiffuse(CZynSpotLight(white, above, below), 1, 0);
    EXPECT_EQ(at(0, 0), 0xFFFFFFFFU);
    DWORD open = at(3, 0);
    lighting.SetDiffuse(CZynPointLight(white, above), 1, 0);
    EXPECT_EQ(at(3, 0), open);
    lighting.SetDiffuse(CZynSpotLight(white, above, below, 1, 30), 1, 0);
    EXPECT_EQ(at(0, 0), 0xFFFFFFFFU);
    // Seen from the light at height 2, this pixel lies atan(3 / 2), about 56 degrees, off the axis
    // and so outside the cone of 30.
    EXPECT_EQ(at(3, 0), 0xFF000000U);
    EXPECT_EQ(CZynSpotLight(white, above, below, 1, -30).dLimitingConeAngle, 90);

    // A slope that rises to the right is lit from the left.
    Dib slope(4, 4);
    for (int y = 0; y < 4; ++y)
        for (int x = 0; x < 4; ++x)
            slope.At(x, y) = DWORD(x * 60) << 24;
    auto lit = [&](double azimuth) {
        lighting.SetDiffuse(CZynDistantLight(white, azimuth, 45), 1, 5);
        return Dib(lighting.Process(slope.handle, FALSE)).At(1, 1) & 255;
    };
    EXPECT_GT(lit(180), lit(0) + 50);

    Dib line(1, 4, 0xFF000000);
    EXPECT_EQ(lighting.Process(line.handle, FALSE), nullptr);
}
