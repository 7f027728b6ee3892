#include "platform/vector/Blend.h"

#include <algorithm>
#include <cstring>

// Each of these runs in the widest form that the processor has.
#if defined(__x86_64__) && !defined(__SANITIZE_ADDRESS__)
#define FOR_EACH_PROCESSOR __attribute__((target_clones("avx2", "default")))
#else
#define FOR_EACH_PROCESSOR
#endif

// Everything that takes or returns vectors is inlined, so it never crosses a border between processors.
#pragma GCC diagnostic ignored "-Wpsabi"

namespace platform::vector
{

namespace
{

// Four pixels, with 16 bits for each channel.
using Channels = std::int16_t __attribute__((vector_size(32)));
using Wide = std::uint16_t __attribute__((vector_size(32)));
using Bytes = std::uint8_t __attribute__((vector_size(16)));

#define INLINE [[gnu::always_inline]] inline

INLINE Wide Load(const std::uint32_t* pixels)
{
    Bytes bytes;
    std::memcpy(&bytes, pixels, sizeof bytes);
    return __builtin_convertvector(bytes, Wide);
}

INLINE Wide Divide255(Wide value)
{
    value += 128;
    return (value + (value >> 8)) >> 8;
}

INLINE Wide Repeat(std::uint32_t color)
{
    std::uint32_t four[4] = {color, color, color, color};
    return Load(four);
}

INLINE Wide AlphaOf(Wide colors)
{
    return __builtin_shufflevector(colors, colors, 3, 3, 3, 3, 7, 7, 7, 7, 11, 11, 11, 11, 15, 15, 15, 15);
}

INLINE Wide Spread(const std::uint8_t* coverage)
{
    std::uint32_t four[4] = {coverage[0] * 0x01010101u, coverage[1] * 0x01010101u, coverage[2] * 0x01010101u,
                             coverage[3] * 0x01010101u};
    return Load(four);
}

// Pixels may hold more colour than alpha allows, so sums can run over.
INLINE void Store(std::uint32_t* pixels, Wide sum, AlphaRule rule)
{
    sum = sum > 255 ? Wide{} + 255 : sum;
    Bytes bytes = __builtin_convertvector(sum, Bytes);
    using Pixels = std::uint32_t __attribute__((vector_size(16)));
    Pixels result = (Pixels(bytes) & rule.keep) | rule.set;
    std::memcpy(pixels, &result, sizeof result);
}

INLINE void Over(std::uint32_t* pixels, Wide colors, AlphaRule rule)
{
    Store(pixels, colors + Divide255(Load(pixels) * (255 - AlphaOf(colors))), rule);
}

// Up to four values, the others 0. Written out because calls for a few bytes cost more than the work.
template <class Value>
INLINE void CopyRest(Value* target, const Value* source, int count)
{
    target[0] = source[0];
    if (count > 1)
        target[1] = source[1];
    if (count > 2)
        target[2] = source[2];
}

}

void FillRow(std::uint32_t* pixels, int count, std::uint32_t color, AlphaRule rule)
{
    std::fill_n(pixels, count, (color & rule.keep) | rule.set);
}

FOR_EACH_PROCESSOR
void BlendRow(std::uint32_t* pixels, int count, std::uint32_t color, std::uint8_t coverage, AlphaRule rule)
{
    color = Scale(color, coverage);
    if (color >> 24 == 255)
        return FillRow(pixels, count, color, rule);
    const Wide colors = Repeat(color);
    const Wide rest = 255 - AlphaOf(colors);
    int i = 0;
    for (; i + 4 <= count; i += 4)
        Store(pixels + i, colors + Divide255(Load(pixels + i) * rest), rule);
    if (i < count) {
        std::uint32_t last[4] = {};
        CopyRest(last, pixels + i, count - i);
        Store(last, colors + Divide255(Load(last) * rest), rule);
        CopyRest(pixels + i, last, count - i);
    }
}

FOR_EACH_PROCESSOR
void BlendRow(std::uint32_t* pixels, int count, std::uint32_t color, const std::uint8_t* coverage, AlphaRule rule)
{
    const Wide colors = Repeat(color);
    int i = 0;
    for (; i + 4 <= count; i += 4)
        Over(pixels + i, Divide255(colors * Spread(coverage + i)), rule);
    if (i < count) {
        std::uint32_t last[4] = {};
        std::uint8_t lastCoverage[4] = {};
        CopyRest(last, pixels + i, count - i);
        CopyRest(lastCoverage, coverage + i, count - i);
        Over(last, Divide255(colors * Spread(lastCoverage)), rule);
        CopyRest(pixels + i, last, count - i);
    }
}

FOR_EACH_PROCESSOR
void BlendRow(std::uint32_t* pixels, int count, const std::uint32_t* colors, std::uint8_t coverage, AlphaRule rule)
{
    const Wide amount = Wide{} + coverage;
    int i = 0;
    for (; i + 4 <= count; i += 4)
        Over(pixels + i, Divide255(Load(colors + i) * amount), rule);
    if (i < count) {
        std::uint32_t last[4] = {};
        std::uint32_t lastColors[4] = {};
        CopyRest(last, pixels + i, count - i);
        CopyRest(lastColors, colors + i, count - i);
        Over(last, Divide255(Load(lastColors) * amount), rule);
        CopyRest(pixels + i, last, count - i);
    }
}

FOR_EACH_PROCESSOR
void BlendRow(std::uint32_t* pixels, int count, const std::uint32_t* colors, const std::uint8_t* coverage,
              AlphaRule rule)
{
    int i = 0;
    for (; i + 4 <= count; i += 4)
        Over(pixels + i, Divide255(Load(colors + i) * Spread(coverage + i)), rule);
    if (i < count) {
        std::uint32_t last[4] = {};
        std::uint32_t lastColors[4] = {};
        std::uint8_t lastCoverage[4] = {};
        CopyRest(last, pixels + i, count - i);
        CopyRest(lastColors, colors + i, count - i);
        CopyRest(lastCoverage, coverage + i, count - i);
        Over(last, Divide255(Load(lastColors) * Spread(lastCoverage)), rule);
        CopyRest(pixels + i, last, count - i);
    }
}

}
