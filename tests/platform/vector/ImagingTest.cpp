/*
 * Checks decoding, copying, converting and scaling of pictures through the WIC interfaces. Small
 * files are kept as byte arrays; Decode turns one into a frame, or null if it can't be read, and
 * Pixels copies a source into one number for each pixel, which tests compare with known colours.
 * Tests that need a damaged or odd file change a few bytes in a copy of an array. One test goes
 * the other way and takes its picture from the GDI bitmap of a Scene.
 */
#include <cstring>

#include "Scene.h"

using namespace test;

namespace
{

// Created on the first call and shared from then on; the static holds the reference.
IWICImagingFactory& Imaging()
{
    static CComPtr<IWICImagingFactory> factory = [] {
        CComPtr<IWICImagingFactory> made;
        made.CoCreateInstance(CLSID_WICImagingFactory);
        return made;
    }();
    return *factory;
}

// Three by two pixels: red, green, blue; white, half red, nothing.
constexpr BYTE Png[] = {
    0x89, 0x50, 0x4E, 0x47, 0x0D, 0x0A, 0x1A, 0x0A, 0x00, 0x00, 0x00, 0x0D, 0x49, 0x48, 0x44, 0x52, 0x00,
    0x00, 0x00, 0x03, 0x00, 0x00, 0x00, 0x02, 0x08, 0x06, 0x00, 0x00, 0x00, 0x9D, 0x74, 0x66, 0x1A, 0x00,
    0x00, 0x00, 0x19, 0x49, 0x44, 0x41, 0x54, 0x78, 0xDA, 0x63, 0xF8, 0xCF, 0xC0, 0xF0, 0x1F, 0x0C, 0x19,
    0xFE, 0x03, 0x49, 0x10, 0x60, 0x60, 0x68, 0x60, 0x00, 0x02, 0x00, 0xA5, 0xF6, 0x0B, 0x76, 0x9A, 0xC5,
    0x43, 0xB6, 0x00, 0x00, 0x00, 0x00, 0x49, 0x45, 0x4E, 0x44, 0xAE, 0x42, 0x60, 0x82,
};
// DecodesPictures expects two pixels from it, red and then green. Another test changes the byte at
// 22 in a copy, so the layout of this array matters there.
constexpr BYTE Bmp[] = {
    0x42, 0x4D, 0x3E, 0x00, 0x00, 0x00, 0x00, 0x00, 0x00, 0x00, 0x36, 0x00, 0x00, 0x00, 0x28, 0x00,
    0x00, 0x00, 0x02, 0x00, 0x00, 0x00, 0x01, 0x00, 0x00, 0x00, 0x01, 0x00, 0x18, 0x00, 0x00, 0x00,
    0x00, 0x00, 0x08, 0x00, 0x00, 0x00, 0x00, 0x00, 0x00, 0x00, 0x00, 0x00, 0x00, 0x00, 0x00, 0x00,
    0x00, 0x00, 0x00, 0x00, 0x00, 0x00, 0x00, 0x00, 0xFF, 0x00, 0xFF, 0x00, 0x00, 0x00,
};
// DecodesPictures expects red as its first pixel. PhotographsMayBeLarge writes over the bytes 6 to
// 9 of a copy.
constexpr BYTE Gif[] = {
    0x47, 0x49, 0x46, 0x38, 0x39, 0x61, 0x01, 0x00, 0x01, 0x00, 0x80, 0x00, 0x00, 0xFF, 0x00, 0x00, 0x00, 0x00,
    0x00, 0x2C, 0x00, 0x00, 0x00, 0x00, 0x01, 0x00, 0x01, 0x00, 0x00, 0x02, 0x02, 0x44, 0x01, 0x00, 0x3B,
};
// 8 x 16, to be turned by a quarter
constexpr BYTE Photograph[] = {
    0xFF, 0xD8, 0xFF, 0xE1, 0x00, 0x22, 0x45, 0x78, 0x69, 0x66, 0x00, 0x00, 0x49, 0x49, 0x2A, 0x00, 0x08, 0x00,
    0x00, 0x00, 0x01, 0x00, 0x12, 0x01, 0x03, 0x00, 0x01, 0x00, 0x00, 0x00, 0x06, 0x00, 0x00, 0x00, 0x00, 0x00,
    0x00, 0x00, 0xFF, 0xDB, 0x00, 0x43, 0x00, 0x50, 0x37, 0x3C, 0x46, 0x3C, 0x32, 0x50, 0x46, 0x41, 0x46, 0x5A,
    0x55, 0x50, 0x5F, 0x78, 0xC8, 0x82, 0x78, 0x6E, 0x6E, 0x78, 0xF5, 0xAF, 0xB9, 0x91, 0xC8, 0xFF, 0xFF, 0xFF,
    0xFF, 0xFF, 0xFF, 0xFF, 0xFF, 0xFF, 0xFF, 0xFF, 0xFF, 0xFF, 0xFF, 0xFF, 0xFF, 0xFF, 0xFF, 0xFF, 0xFF, 0xFF,
    0xFF, 0xFF, 0xFF, 0xFF, 0xFF, 0xFF, 0xFF, 0xFF, 0xFF, 0xFF, 0xFF, 0xFF, 0xFF, 0xFF, 0xFF, 0xFF, 0xFF, 0xFF,
    0xC0, 0x00, 0x0B, 0x08, 0x00, 0x10, 0x00, 0x08, 0x01, 0x01, 0x11, 0x00, 0xFF, 0xC4, 0x00, 0x14, 0x00, 0x01,
    0x00, 0x00, 0x00, 0x00, 0x00, 0x00, 0x00, 0x00, 0x00, 0x00, 0x00, 0x00, 0x00, 0x00, 0x00, 0x00, 0xFF, 0xC4,
    0x00, 0x14, 0x10, 0x01, 0x00, 0x00, 0x00, 0x00, 0x00, 0x00, 0x00, 0x00, 0x00, 0x00, 0x00, 0x00, 0x00, 0x00,
    0x00, 0x00, 0xFF, 0xDA, 0x00, 0x08, 0x01, 0x01, 0x00, 0x00, 0x3F, 0x00, 0x0F, 0xFF, 0xD9,
};

// Gives the first frame, or null for data that no decoder takes. The frame outlives the stream,
// the decoder and the bytes, so it has to carry its pixels itself.
CComPtr<IWICBitmapSource> Decode(const BYTE* data, size_t size)
{
    CComPtr<IWICStream> stream;
    CComPtr<IWICBitmapDecoder> decoder;
    CComPtr<IWICBitmapFrameDecode> frame;
    Imaging().CreateStream(&stream);
    // A private copy, so that the bytes can be wiped below while the frame is still in use. A
    // frame that read from them later would give wrong pixels in the tests.
    std::vector<BYTE> copy(data, data + size);
    stream->InitializeFromMemory(copy.data(), DWORD(size));
    // On failure frame stays null, and that is what the caller checks.
    if (SUCCEEDED(Imaging().CreateDecoderFromStream(stream, nullptr, WICDecodeMetadataCacheOnLoad, &decoder)))
        decoder->GetFrame(0, &frame);
    std::fill(copy.begin(), copy.end(), BYTE(0)); // the stream doesn't copy; the decoder is done with it
    return frame;
}

// Needs a source with 32 bits for each pixel, as the rows are packed at width * 4 bytes. Three by
// two pixels make a stride of 12 and 24 bytes in all. Blue comes first in memory, so a number
// reads 0xAARRGGBB.
std::vector<std::uint32_t> Pixels(IWICBitmapSource* source)
{
    UINT width = 0, height = 0;
    source->GetSize(&width, &height);
    std::vector<std::uint32_t> pixels(size_t(width) * height);
    source->CopyPixels(nullptr, width * 4, UINT(pixels.size() * 4), reinterpret_cast<BYTE*>(pixels.data()));
    return pixels;
}

}

TEST(ImagingTest, PhotographsStandUpright)
{
    UINT width = 0, height = 0;
    CComPtr<IWICBitmapSource> picture = Decode(Photograph, sizeof Photograph);
    ASSERT_TRUE(picture);
    picture->GetSize(&width, &height);
    // The sides are swapped against the 8 x 16 of the file: the frame already has the turn
    // applied, so callers needn't look at the orientation.
    EXPECT_EQ(width, 16u);
    EXPECT_EQ(height, 8u);
}

TEST(ImagingTest, PhotographsMayBeLarge)
{
    BYTE large[sizeof Gif];
    std::ranges::copy(Gif, large);
    const WORD size[] = {9000, 4000}; // with one pixel that says something
    // Puts the new width and height in place of the old ones, while the pixel data stay as short
    // as they were. At 4 bytes a pixel this picture would take 144 million bytes; the test asks
    // for its size alone.
    std::memcpy(large + 6, size, sizeof size);
    UINT width = 0, height = 0;
    CComPtr<IWICBitmapSource> picture = Decode(large, sizeof large);
    ASSERT_TRUE(picture);
    picture->GetSize(&width, &height);
    EXPECT_EQ(width, 9000u);
}

TEST(ImagingTest, DecodesPictures)
{
    auto png = Decode(Png, sizeof Png);
    ASSERT_TRUE(png);
    // Colours come premultiplied: red at half alpha is 0x80800000 and not 0x80FF0000, and a pixel
    // with no alpha is 0 throughout.
    EXPECT_EQ(Pixels(png), (std::vector<std::uint32_t>{0xFFFF0000, 0xFF00FF00, 0xFF0000FF, 0xFFFFFFFF, 0x80800000, 0}));
    auto bmp = Decode(Bmp, sizeof Bmp);
    ASSERT_TRUE(bmp);
    EXPECT_EQ(Pixels(bmp), (std::vector<std::uint32_t>{0xFFFF0000, 0xFF00FF00}));
    auto gif = Decode(Gif, sizeof Gif);
    ASSERT_TRUE(gif);
    EXPECT_EQ(Pixels(gif)[0], 0xFFFF0000);
}

TEST(ImagingTest, DamagedDataGiveNoPicture)
{
    // The cuts go from no data at all to half the file. A header that can be read isn't enough to
    // get a frame.
    for (size_t size : {size_t(0), size_t(8), size_t(20), sizeof Png / 2})
        EXPECT_FALSE(Decode(Png, size)) << size;
    // Well-formed text, 41 characters without the closing zero, but not a picture made of pixels.
    EXPECT_FALSE(Decode(reinterpret_cast<const BYTE*>("<svg xmlns='http://www.w3.org/2000/svg'/>"), 41));
}

TEST(ImagingTest, ABitmapThatEndsEarlyShowsNothingOfTheMemory)
{
    BYTE cut[sizeof Bmp];
    std::ranges::copy(Bmp, cut);
    cut[22] = 64; // rows, of which it has one
    // Each pass fills and frees 512 bytes, as many as the decoded picture of 2 x 64 pixels needs.
    // Memory that the decoder took over without clearing could then show up as 0xABABABAB.
    for (int i = 0; i < 16; ++i)
        std::vector<BYTE>(64 * 2 * 4, BYTE(0xAB)); // what the next picture gets
    auto bmp = Decode(cut, sizeof cut);
    ASSERT_TRUE(bmp);
    const auto pixels = Pixels(bmp);
    // The 63 rows that the file lacks must be opaque black. Rows are stored from the bottom up, so
    // the one that is there comes last, with green at its end.
    EXPECT_EQ(std::ranges::count(pixels, 0xFF000000), 63 * 2);
    EXPECT_EQ(pixels.back(), 0xFF00FF00);
}

TEST(ImagingTest, CopyStaysInTheBuffer)
{
    CComPtr<IWICBitmap> bitmap;
    Imaging().CreateBitmap(4, 4, GUID_WICPixelFormat32bppPBGRA, WICBitmapCacheOnLoad, &bitmap);
    BYTE buffer[64];
    // Four rows of 16 bytes fill the buffer exactly. The calls after it each break one limit: a
    // byte too few in the buffer, then a stride shorter than a row.
    EXPECT_EQ(bitmap->CopyPixels(nullptr, 16, 64, buffer), S_OK);
    EXPECT_EQ(bitmap->CopyPixels(nullptr, 16, 63, buffer), E_INVALIDARG);
    EXPECT_EQ(bitmap->CopyPixels(nullptr, 15, 64, buffer), E_INVALIDARG);
    // Starts at x = 2 and is 3 wide, so it ends at 5 in a bitmap that is 4 wide. The buffer would
    // be large enough; the rectangle is what has to be refused.
    const WICRect outside{2, 2, 3, 1};
    EXPECT_EQ(bitmap->CopyPixels(&outside, 16, 64, buffer), E_INVALIDARG);
}

TEST(ImagingTest, BitmapsComeUprightWhateverTheirRowOrder)
{
    // 2 stores the bottom row first, -2 the top row.
    for (int height : {2, -2}) {
        Scene scene(1, height);
        // Ends the drawing that the Scene began, before GDI writes to the same bitmap.
        scene.target->EndDraw();
        // GDI counts y from the top in either row order, so red is the upper pixel both times.
        SetPixel(scene.dc, 0, 0, RGB(255, 0, 0));
        SetPixel(scene.dc, 0, 1, RGB(0, 0, 255));
        CComPtr<IWICBitmap> bitmap;
        CComPtr<IWICFormatConverter> converter;
        // SetPixel leaves the alpha byte at 0. Ignoring alpha makes the pixels opaque, which gives
        // the 0xFF at the front of the expected values.
        Imaging().CreateBitmapFromHBITMAP(scene.bitmap, nullptr, WICBitmapIgnoreAlpha, &bitmap);
        Imaging().CreateFormatConverter(&converter);
        converter->Initialize(bitmap, GUID_WICPixelFormat32bppPBGRA, WICBitmapDitherTypeNone, nullptr, 0,
                              WICBitmapPaletteTypeCustom);
        EXPECT_EQ(Pixels(converter), (std::vector<std::uint32_t>{0xFFFF0000, 0xFF0000FF}));
        // The target takes nothing but premultiplied pixels: callers convert and try again.
        CComPtr<ID2D1Bitmap> native;
        EXPECT_TRUE(FAILED(scene.target->CreateBitmapFromWicBitmap(bitmap, nullptr, &native)));
        EXPECT_EQ(scene.target->CreateBitmapFromWicBitmap(converter, nullptr, &native), S_OK);
    }
}

TEST(ImagingTest, ScalerResizes)
{
    auto png = Decode(Png, sizeof Png);
    CComPtr<IWICBitmapScaler> scaler;
    Imaging().CreateBitmapScaler(&scaler);
    // Each pixel of the 3 x 2 picture grows to about 10 x 10. The first pixel of the result is the
    // outer corner of the red one, far enough from its neighbours to stay pure red even with cubic
    // smoothing.
    ASSERT_EQ(scaler->Initialize(png, 30, 20, WICBitmapInterpolationModeCubic), S_OK);
    const std::vector<std::uint32_t> pixels = Pixels(scaler);
    ASSERT_EQ(pixels.size(), 600u);
    EXPECT_EQ(pixels[0], 0xFFFF0000);
    EXPECT_TRUE(FAILED(scaler->Initialize(png, 0, 20, WICBitmapInterpolationModeCubic)));
}
