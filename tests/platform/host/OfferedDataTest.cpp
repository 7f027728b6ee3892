// What other programs put on the clipboard, in the types that are read here.
#include <gtest/gtest.h>

#include <QMimeData>
#include <algorithm>

namespace platform::host
{
std::vector<std::string> TypesIn(const QMimeData& data);
std::vector<std::uint8_t> BytesIn(const QMimeData& data, const std::string& type);
}

using namespace Qt::StringLiterals;

TEST(OfferedDataTest, PicturesOfOtherTypesComeAsPng)
{
    // One red pixel, as old programs offer it
    const QByteArray bitmap = QByteArray::fromHex("424d3a000000000000003600000028000000010000000100000001001800"
                                                  "0000000004000000000000000000000000000000000000000000ff00");
    QMimeData data;
    data.setData(u"image/bmp"_s, bitmap);
    EXPECT_EQ(std::ranges::count(platform::host::TypesIn(data), "image/png"), 1);
    const std::vector<std::uint8_t> png = platform::host::BytesIn(data, "image/png");
    // The PNG signature alone takes eight bytes, so a real picture is longer. It has to be an
    // ASSERT, because the next check reads bytes 1 to 3 through plain iterators.
    ASSERT_GT(png.size(), 8u);
    EXPECT_EQ(std::string(png.begin() + 1, png.begin() + 4), "PNG");
    // Offering a PNG as well must not cost the type that was really there.
    EXPECT_EQ(platform::host::BytesIn(data, "image/bmp").size(), size_t(bitmap.size()));

    // Now there is a PNG beside the bitmap. It is listed once, and its seven bytes come through
    // untouched although they are no picture, so nothing was converted over them.
    data.setData(u"image/png"_s, "its own");
    EXPECT_EQ(std::ranges::count(platform::host::TypesIn(data), "image/png"), 1);
    EXPECT_EQ(platform::host::BytesIn(data, "image/png").size(), 7u);

    data.clear();
    // A picture type that can't be decoded promises no PNG.
    data.setData(u"image/unheard-of"_s, "?");
    EXPECT_EQ(platform::host::TypesIn(data), std::vector<std::string>{"image/unheard-of"});
}
