#pragma once
// Several pixels at once. The size is that of the processor's vectors for which the including source is compiled.

#include <cstring>

#include "platform/vector/Blend.h"

// Functions on such vectors are always compiled in place, so it doesn't matter how they would be passed.
#pragma GCC diagnostic ignored "-Wpsabi"

#define INLINE inline __attribute__((always_inline))

namespace platform::vector
{

using Pixel = std::uint32_t;

// Four and eight pixels, and their channels. The compiler takes no vector whose size depends on a parameter.
template <int Count>
struct Vectors;
template <>
struct Vectors<4> {
    using Pixels = Pixel __attribute__((vector_size(16)));
    using Words = std::uint16_t __attribute__((vector_size(16)));
    using Bytes = std::uint8_t __attribute__((vector_size(16)));
    using Coverage = std::uint8_t __attribute__((vector_size(4)));
};
template <>
struct Vectors<8> {
    using Pixels = Pixel __attribute__((vector_size(32)));
    using Words = std::uint16_t __attribute__((vector_size(32)));
    using Bytes = std::uint8_t __attribute__((vector_size(32)));
    using Coverage = std::uint8_t __attribute__((vector_size(8)));
};
template <int Count>
using Group = typename Vectors<Count>::Pixels;
template <int Count>
using Words = typename Vectors<Count>::Words;
template <int Count>
using Bytes = typename Vectors<Count>::Bytes;

template <int Count>
INLINE Group<Count> Load(const Pixel* from)
{
    Group<Count> value;
    std::memcpy(&value, from, sizeof value);
    return value;
}

// Every channel times a factor of at most 255, which stands in both halves of each pixel.
template <int Count>
INLINE Group<Count> Times(const Group<Count>& pixels, const Group<Count>& factor)
{
    const Words<Count> times = Words<Count>(factor);
    Words<Count> even = (Words<Count>(pixels) & 255) * times + 128;
    Words<Count> odd = (Words<Count>(pixels) >> 8) * times + 128;
    return Group<Count>(((even + (even >> 8)) >> 8) | ((odd + (odd >> 8)) & 0xFF00));
}

// Pixels may hold more colour than alpha allows, so sums can run over.
template <int Count>
INLINE void Over(Pixel* to, const Group<Count>& colors, AlphaRule rule)
{
    const Group<Count> alpha = colors >> 24;
    const Bytes<Count> under = Bytes<Count>(Times<Count>(Load<Count>(to), 0x00FF00FF - (alpha | alpha << 16)));
    const Bytes<Count> room = ~under;
    const Bytes<Count> more = Bytes<Count>(colors);
    const Group<Count> result = (Group<Count>(under + (more < room ? more : room)) & rule.keep) | rule.set;
    std::memcpy(to, &result, sizeof result);
}

INLINE void OverOne(Pixel* to, Pixel color, AlphaRule rule)
{
    *to = (AddSaturated(Scale(*to, 255 - (color >> 24)), color) & rule.keep) | rule.set;
}

// The coverage of each pixel in both of its halves.
template <int Count>
INLINE Group<Count> Spread(const std::uint8_t* coverage)
{
    typename Vectors<Count>::Coverage bytes;
    std::memcpy(&bytes, coverage, sizeof bytes);
    return __builtin_convertvector(bytes, Group<Count>) * 0x10001;
}

}
