// Makes cursor files from the SVG pictures in a folder, each in the sizes of the usual resolutions:
//
//     ninja -C build cursors && build/cursors resources/drawing/cursors
//
// The attribute data-hotspot of the picture says which point of its 32 x 32 is the one that points.

#include <algorithm>
#include <cstdio>
#include <filesystem>
#include <fstream>
#include <sstream>

#include "drawing/ZynDibBits.h"
#include "svg/ZynSVGImage.h"

namespace
{

constexpr int Units = 32;

void Put(std::string& file, std::uint32_t value, int bytes)
{
    for (int i = 0; i < bytes; ++i)
        file += char(value >> 8 * i);
}

// A bitmap with straight alpha, from the bottom up, and an empty mask.
std::string DrawPicture(CZynSVGImage& svg, int size)
{
    HBITMAP bitmap = svg.ExportToBitmapAtSize(CSize(size, size));
    CZynDibBits bits;
    if (!bits.Attach(bitmap))
        return {};
    std::string picture;
    for (std::uint32_t value : {40, size, 2 * size})
        Put(picture, value, 4);
    Put(picture, 1, 2);
    Put(picture, 32, 2);
    picture.append(24, '\0');
    for (int y = size - 1; y >= 0; --y) {
        const BYTE* pixel = bits.Row(y);
        for (int x = 0; x < size; ++x, pixel += 4) {
            for (int i = 0; i < 3; ++i)
                picture += char(pixel[3] ? std::min(pixel[i] * 255 / pixel[3], 255) : 0);
            picture += char(pixel[3]);
        }
    }
    picture.append(size_t((size + 31) / 32 * 4 * size), '\0');
    ::DeleteObject(bitmap);
    return picture;
}

bool MakeCursor(const std::filesystem::path& path)
{
    std::stringstream text;
    text << std::ifstream(path).rdbuf();
    const std::string source = text.str();
    const size_t at = source.find("data-hotspot=\"");
    int x = 0, y = 0;
    CZynSVGImage svg;
    if (at == source.npos || std::sscanf(source.c_str() + at, "data-hotspot=\"%d %d\"", &x, &y) != 2 ||
        !svg.LoadFromBuffer(source.data(), UINT(source.size())))
        return false;

    const int sizes[]{32, 48, 64};
    std::string file, pictures;
    Put(file, 0, 2);
    Put(file, 2, 2); // a cursor
    Put(file, std::size(sizes), 2);
    for (int size : sizes) {
        const std::string picture = DrawPicture(svg, size);
        Put(file, std::uint32_t(size), 1);
        Put(file, std::uint32_t(size), 1);
        Put(file, 0, 2);
        Put(file, std::uint32_t(x * size / Units), 2);
        Put(file, std::uint32_t(y * size / Units), 2);
        Put(file, std::uint32_t(picture.size()), 4);
        Put(file, std::uint32_t(6 + 16 * std::size(sizes) + pictures.size()), 4);
        pictures += picture;
    }
    std::ofstream(std::filesystem::path(path).replace_extension(".cur"), std::ios::binary) << file << pictures;
    return true;
}

}

int main(int argc, char** argv)
{
    if (argc != 2) {
        std::fputs("usage: cursors FOLDER\n", stderr);
        return 2;
    }
    for (const auto& entry : std::filesystem::directory_iterator(argv[1])) {
        if (entry.path().extension() == ".svg" && !MakeCursor(entry.path())) {
            std::fprintf(stderr, "%s can't be read, or has no data-hotspot\n", entry.path().c_str());
            return 1;
        }
    }
    return 0;
}
