#pragma once
// How bitmaps of any depth store their pixels, and the way to and from 0xAARRGGBB.

#include <cstddef>
#include <cstdint>
#include <optional>
#include <vector>

#include "platform/gdi/Gdi.h"

namespace platform
{

struct PixelFormat {
    int bitsPixel = 32;
    DWORD masks[3]{0xFF0000, 0xFF00, 0xFF}; // red, green, blue; of 16 and 32 bits
    std::vector<std::uint32_t> colors;      // up to 8 bits

    // Of a bitmap's own, without a palette given; nothing for depths that don't exist.
    static std::optional<PixelFormat> Of(int bitsPixel);
    // What a BITMAPINFO describes; nothing for compressed or broken ones.
    static std::optional<PixelFormat> Of(const BITMAPINFO& info);

    bool IsDirect() const { return bitsPixel == 32 && masks[0] == 0xFF0000 && masks[1] == 0xFF00 && masks[2] == 0xFF; }
    std::size_t RowBytes(int width, std::size_t alignment) const;
    void Read(const BYTE* row, int x, int count, std::uint32_t* pixels) const;
    // Palettes get the nearest colour; a pixel that has its colour already stays as it is.
    void Write(BYTE* row, int x, int count, const std::uint32_t* pixels) const;
};

}
