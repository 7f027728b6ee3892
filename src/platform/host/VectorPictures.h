#pragma once
// Picture files through the toolkit's decoders.

#include <cstddef>
#include <cstdint>
#include <vector>

namespace platform::host
{

struct DecodedPicture {
    int width = 0;
    int height = 0;
    double dpi = 96;
    std::vector<std::uint32_t> pixels; // premultiplied, rows from the top
};

// The first picture of a PNG, BMP, JPEG, GIF or ICO file; false when it is none or damaged.
bool DecodePicture(const std::uint8_t* data, std::size_t size, DecodedPicture& picture);

}
