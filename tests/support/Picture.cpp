/*
 * Takes pictures of the screen, a window or a device context, and reads, cuts, saves and compares
 * them. Pixels are 32-bit numbers with red in bits 16 to 23, green in 8 to 15 and blue in 0 to 7,
 * row by row from the top without gaps, so y * width + x finds each one. Pictures of the screen
 * are taken after Settle(), so that outstanding painting is in them.
 */
#include "support/Picture.h"

#include <png.h>

#include <cstdlib>
#include <filesystem>

#include "platform/host/Host.h"
#include "support/Hand.h"

namespace test
{

Picture TakeArea(const RECT& rect)
{
    Picture picture{rect.right - rect.left, rect.bottom - rect.top, {}};
    picture.pixels.resize(size_t(picture.width) * picture.height);
    platform::host::CopyScreen(rect, picture.pixels.data(), picture.width);
    return picture;
}

COLORREF Picture::At(int x, int y) const
{
    // No colour made by RGB() has this value, as those leave the top byte 0.
    if (x < 0 || y < 0 || x >= width || y >= height)
        return COLORREF(-1);
    // COLORREF has red in the lowest byte, the other way round: the pixel 0xFF102030 becomes
    // 0x302010.
    std::uint32_t pixel = pixels[size_t(y) * width + x];
    return RGB(pixel >> 16 & 255, pixel >> 8 & 255, pixel & 255);
}

Picture Picture::Part(const RECT& rect) const
{
    Picture part{rect.right - rect.left, rect.bottom - rect.top, {}};
    // The part keeps the size asked for; what lies outside this picture is filled with 0.
    for (int y = rect.top; y < rect.bottom; ++y)
        for (int x = rect.left; x < rect.right; ++x)
            part.pixels.push_back(x >= 0 && y >= 0 && x < width && y < height ? pixels[size_t(y) * width + x] : 0);
    return part;
}

bool Picture::Save(const std::string& file, int scale) const
{
    // The variable PICTURES names the folder, otherwise it is the one for temporary files. It has
    // to exist, as it isn't made here.
    const char* folder = std::getenv("PICTURES");
    auto path = (folder ? std::filesystem::path(folder) : std::filesystem::temp_directory_path()) / file;
    std::vector<png_byte> bytes;
    for (int y = 0; y < height * scale; ++y)
        for (int x = 0; x < width * scale; ++x) {
            // The division repeats each pixel: at scale 3 the columns 0 to 2 all show column 0.
            std::uint32_t pixel = pixels[size_t(y / scale) * width + x / scale];
            bytes.insert(bytes.end(), {png_byte(pixel >> 16), png_byte(pixel >> 8), png_byte(pixel)});
        }
    png_image image{};
    image.version = PNG_IMAGE_VERSION;
    image.width = png_uint_32(width * scale);
    image.height = png_uint_32(height * scale);
    image.format = PNG_FORMAT_RGB;
    // The first 0 keeps the 8-bit values as they are, the second says that rows follow each other
    // without padding.
    return png_image_write_to_file(&image, path.c_str(), 0, bytes.data(), 0, nullptr) != 0;
}

Picture TakeScreen()
{
    // Starts at the origin and grows, with negative edges too: screens from -1280 to 0 and from 0
    // to 1920 give a width of 3200.
    RECT all{};
    for (const auto& screen : platform::host::Screens()) {
        all.left = std::min(all.left, screen.rect.left);
        all.top = std::min(all.top, screen.rect.top);
        all.right = std::max(all.right, screen.rect.right);
        all.bottom = std::max(all.bottom, screen.rect.bottom);
    }
    Settle();
    return TakeArea(all);
}

Picture TakeWindow(HWND window)
{
    // Comes before the rectangle is read, as the window may still move or grow.
    Settle();
    RECT rect{};
    GetWindowRect(window, &rect);
    return TakeArea(rect);
}

Picture TakeDC(HDC dc, int width, int height)
{
    Picture picture{width, height, {}};
    for (int y = 0; y < height; ++y)
        for (int x = 0; x < width; ++x) {
            COLORREF color = GetPixel(dc, x, y);
            picture.pixels.push_back(0xFF000000 | GetRValue(color) << 16 | GetGValue(color) << 8 | GetBValue(color));
        }
    return picture;
}

int Differences(const Picture& a, const Picture& b, int tolerance)
{
    // Pictures of different size count as wholly different, by the larger area.
    if (a.width != b.width || a.height != b.height)
        return std::max(a.width * a.height, b.width * b.height);
    int count = 0;
    // A pixel counts once, however many of its colours differ, and the top byte is left out. With
    // a tolerance of 2, 100 and 102 are equal, 100 and 103 are not.
    for (size_t index = 0; index < a.pixels.size(); ++index)
        for (int shift = 0; shift < 24; shift += 8)
            if (std::abs(int(a.pixels[index] >> shift & 255) - int(b.pixels[index] >> shift & 255)) > tolerance) {
                ++count;
                break;
            }
    return count;
}

}
