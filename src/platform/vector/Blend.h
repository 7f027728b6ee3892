#pragma once
// Lays rows of premultiplied colours over rows of pixels.

#include <cstdint>

namespace platform::vector
{

// What happens to the alpha byte: it is kept as computed, or it is the same everywhere.
struct AlphaRule {
    std::uint32_t keep = 0xFFFFFFFF;
    std::uint32_t set = 0;

    bool operator==(const AlphaRule&) const = default;
};

void FillRow(std::uint32_t* pixels, int count, std::uint32_t color, AlphaRule rule);
// A colour, everywhere with the same coverage or with one for each pixel.
void BlendRow(std::uint32_t* pixels, int count, std::uint32_t color, std::uint8_t coverage, AlphaRule rule);
void BlendRow(std::uint32_t* pixels, int count, std::uint32_t color, const std::uint8_t* coverage, AlphaRule rule);
// A colour for each pixel.
void BlendRow(std::uint32_t* pixels, int count, const std::uint32_t* colors, std::uint8_t coverage, AlphaRule rule);
void BlendRow(std::uint32_t* pixels, int count, const std::uint32_t* colors, const std::uint8_t* coverage,
              AlphaRule rule);

// The colour as `coverage` leaves it; all four channels.
inline std::uint32_t Scale(std::uint32_t color, unsigned coverage)
{
    std::uint32_t even = (color & 0xFF00FF) * coverage + 0x800080;
    std::uint32_t odd = (color >> 8 & 0xFF00FF) * coverage + 0x800080;
    even = (even + (even >> 8 & 0xFF00FF)) >> 8 & 0xFF00FF;
    odd = (odd + (odd >> 8 & 0xFF00FF)) & 0xFF00FF00;
    return even | odd;
}

// Channel by channel, 255 at most.
inline std::uint32_t AddSaturated(std::uint32_t a, std::uint32_t b)
{
    std::uint32_t even = (a & 0xFF00FF) + (b & 0xFF00FF);
    std::uint32_t odd = (a >> 8 & 0xFF00FF) + (b >> 8 & 0xFF00FF);
    const std::uint32_t evenFull = even & 0x01000100;
    const std::uint32_t oddFull = odd & 0x01000100;
    return ((even | (evenFull - (evenFull >> 8))) & 0xFF00FF) | ((odd | (oddFull - (oddFull >> 8))) & 0xFF00FF) << 8;
}

}
