/*
 * Checks that bitmaps survive being written as PNG and read again, in memory and through files.
 * Saved turns a bitmap into PNG bytes, which the tests load as they are, cut short, altered or
 * with a chunk put in. Two rules run through the tests: a load that fails leaves the bitmap that
 * was there, and a save that fails leaves the old file.
 */
#include <gtest/gtest.h>

#include <cstring>
#include <fstream>
#include <memory>

#include <sys/resource.h>

#include "Dib.h"
#include "drawing/ZynPngBitmap.h"
#include "platform/gdi/Icon.h"

using namespace test;

namespace
{

// Attach only lends the handle to the PNG object. Detach takes it back before that object ends, so
// the caller still owns the bitmap. The buffer is an array from SaveToBuffer, freed by owner after
// the vector has copied it.
std::vector<BYTE> Saved(HBITMAP handle)
{
    CZynPngBitmap png;
    png.Attach(handle);
    BYTE* data = nullptr;
    UINT size = png.SaveToBuffer(data);
    std::unique_ptr<BYTE[]> owner(data);
    png.Detach();
    return {data, data + size};
}

}

TEST(ZynPngBitmapTest, AlphaBecomesStraightAndSurvives)
{
    Dib source(3, {0x80000040, 0x00123456, 0xFF102030, 0x01010000, 0xFFFFFFFF, 0x40404040});
    std::vector<BYTE> data = Saved(source.handle);
    CZynPngBitmap loaded;
    ASSERT_TRUE(loaded.LoadFromBuffer(data.data(), UINT(data.size())));
    Dib copy{HBITMAP(loaded.Detach())};
    // Colours are divided by their alpha: 0x40 at alpha 0x80 gives 64 x 255 / 128 = 127.5, rounded
    // to 0x80. With alpha 0 the colour is lost and the pixel becomes 0, whatever it was.
    EXPECT_EQ(copy.Pixels(), (Pixels{0x80000080, 0, 0xFF102030, 0x01FF0000, 0xFFFFFFFF, 0x40FFFFFF}));
}

TEST(ZynPngBitmapTest, OpaquePicturesOfOddWidth)
{
    HBITMAP bitmap = CZynGdiPainter::CreateDIB24({5, 3});
    CZynDibBits bits;
    ASSERT_TRUE(bits.Attach(bitmap));
    // Five pixels are 15 bytes, but a DIB pads its rows to 16, so just the 15 are filled and
    // compared. The largest value is 2 x 50 + 14 = 114, so no byte overflows and no two are alike.
    for (int y = 0; y < 3; ++y)
        for (int x = 0; x < 15; ++x)
            bits.Row(y)[x] = BYTE(y * 50 + x);
    std::vector<BYTE> data = Saved(bitmap);
    CZynPngBitmap loaded;
    ASSERT_TRUE(loaded.LoadFromBuffer(data.data(), UINT(data.size())));
    CZynDibBits copy;
    ASSERT_TRUE(copy.Attach(loaded));
    ASSERT_EQ(copy.m_nBytesPerPixel, 3);
    for (int y = 0; y < 3; ++y)
        EXPECT_EQ(std::memcmp(copy.Row(y), bits.Row(y), 15), 0);
    DeleteObject(bitmap);
}

TEST(ZynPngBitmapTest, DamagedFilesLeaveTheOldBitmap)
{
    Dib source(40, 40, 0xFF336699);
    std::vector<BYTE> data = Saved(source.handle);
    CZynPngBitmap loaded;
    ASSERT_TRUE(loaded.LoadFromBuffer(data.data(), UINT(data.size())));
    HBITMAP before = loaded;
    for (size_t length : {size_t(0), size_t(7), size_t(20), size_t(40), data.size() / 2, data.size() - 20})
        EXPECT_FALSE(loaded.LoadFromBuffer(data.data(), UINT(length))) << length;
    // Starts behind the eight bytes of the signature. A new object is used for each try, so the
    // bitmap in loaded stays the one to compare at the end.
    for (size_t i = 8; i < data.size(); ++i) {
        std::vector<BYTE> damaged = data;
        damaged[i] ^= 0x55;
        CZynPngBitmap other;
        other.LoadFromBuffer(damaged.data(), UINT(damaged.size())); // whatever comes, it ends well
    }
    std::vector<BYTE> giant = data; // 2 billion pixels a side
    // Bytes 16 to 23 are width and height in the header, behind the signature, the chunk's length
    // and its type.
    std::memset(giant.data() + 16, 0x7F, 8);
    EXPECT_FALSE(loaded.LoadFromBuffer(giant.data(), UINT(giant.size())));
    const BYTE jpeg[] = {0xFF, 0xD8, 0xFF, 0xE0, 0, 16, 'J', 'F', 'I', 'F'};
    EXPECT_FALSE(loaded.LoadFromBuffer(jpeg, sizeof jpeg));
    EXPECT_EQ(HBITMAP(loaded), before);
}

// A length of two billion in a file of a hundred bytes costs nobody two billion bytes.
TEST(ZynPngBitmapTest, TextsAreNotReadHoweverLongTheyClaimToBe)
{
    Dib source(4, 4, 0xFF336699);
    const std::vector<BYTE> sound = Saved(source.handle);
    // 8 bytes of signature, then the header chunk: 4 for its length, 4 for its type, 13 of data
    // and 4 of checksum.
    constexpr size_t AfterHeader = 33;
    auto with = [&](const std::vector<BYTE>& chunk) {
        std::vector<BYTE> data = sound;
        data.insert(data.begin() + AfterHeader, chunk.begin(), chunk.end());
        return data;
    };
    // This is the highest use so far and does not fall again, so the test compares its growth.
    auto peak = [] {
        rusage usage{};
        getrusage(RUSAGE_SELF, &usage);
        return usage.ru_maxrss; // in kilobytes
    };
    const std::vector<BYTE> greedy = with({0x7F, 0xFF, 0xFF, 0xF0, 't', 'E', 'X', 't'});
    const long before = peak();
    CZynPngBitmap loaded;
    EXPECT_FALSE(loaded.LoadFromBuffer(greedy.data(), UINT(greedy.size())));
    EXPECT_TRUE(platform::ReadIconFile(greedy).empty());
    EXPECT_LT(peak() - before, 200'000);

    // A real one does no harm.
    const std::vector<BYTE> titled = with({0, 0, 0, 3, 't', 'E', 'X', 't', 'A', 0, 'B', 0xDF, 0x6A, 0xC4, 0x13});
    EXPECT_TRUE(loaded.LoadFromBuffer(titled.data(), UINT(titled.size())));
    EXPECT_EQ(platform::ReadIconFile(titled).size(), 1u);
}

TEST(ZynPngBitmapTest, AFailedSaveKeepsTheFile)
{
    std::string path = testing::TempDir() + "png_test.png";
    std::ofstream(path) << "precious";
    std::u16string name(path.begin(), path.end());
    CZynPngBitmap png;
    png.Attach(CreateBitmap(4, 4, 1, 8, nullptr)); // eight bits can't be saved
    EXPECT_FALSE(png.SaveToFile(name.c_str()));
    std::string text;
    std::ifstream(path) >> text;
    EXPECT_EQ(text, "precious");

    Dib source(2, {0xFF102030, 0xFF405060});
    CZynPngBitmap sound, loaded;
    sound.Attach(source.handle);
    EXPECT_TRUE(sound.SaveToFile(name.c_str()));
    sound.Detach();
    ASSERT_TRUE(loaded.LoadFromFile(name.c_str()));
    EXPECT_EQ(Dib(HBITMAP(loaded.Detach())).Pixels(), source.Pixels());
    std::remove(path.c_str());
    EXPECT_FALSE(loaded.LoadFromFile(name.c_str()));
}

TEST(ZynPngBitmapTest, TheExceptionsTextIsCutToTheBuffer)
{
    CZynPngException exception(CString(u"Read Error"));
    WCHAR text[5];
    // Five places hold four letters and the terminating zero, which the string built from text
    // relies on.
    EXPECT_TRUE(exception.GetErrorMessage(text, 5));
    EXPECT_EQ(std::u16string(text), u"Read");
    EXPECT_FALSE(exception.GetErrorMessage(nullptr, 5));
    EXPECT_FALSE(exception.GetErrorMessage(text, 0));
}
