#include "platform/gdi/Rows.h"

#include <algorithm>
#include <cstring>

// These loops carry the whole drawing speed: they are optimised in every build, and run on the widest vectors there
// are.
#pragma GCC optimize("O3")
#if defined(__x86_64__) && defined(__GNUC__) && !defined(__clang__) && !defined(__SANITIZE_ADDRESS__)
#define WIDE __attribute__((target_clones("avx2", "default")))
#else
#define WIDE
#endif

namespace platform::rows
{

namespace
{

constexpr Pixel Even = 0x00FF00FF;

// Every byte of a pixel times factor / 255, rounded.
inline __attribute__((always_inline)) Pixel Scale(Pixel pixel, Pixel factor)
{
    Pixel even = (pixel & Even) * factor + 0x800080;
    Pixel odd = (pixel >> 8 & Even) * factor + 0x800080;
    even = (even + (even >> 8 & Even)) >> 8 & Even;
    odd = (odd + (odd >> 8 & Even)) & ~Even;
    return even | odd;
}

inline __attribute__((always_inline)) Pixel AddSaturated(Pixel a, Pixel b)
{
    Pixel even = (a & Even) + (b & Even);
    Pixel odd = (a >> 8 & Even) + (b >> 8 & Even);
    Pixel evenFull = even & 0x01000100, oddFull = odd & 0x01000100;
    even |= evenFull - (evenFull >> 8);
    odd |= oddFull - (oddFull >> 8);
    return (even & Even) | (odd & Even) << 8;
}

}

WIDE void Fill(Pixel* to, int count, Pixel value)
{
    for (int i = 0; i < count; ++i)
        to[i] = value;
}

WIDE void Copy(Pixel* to, const Pixel* from, int count, Pixel keep, Pixel set)
{
    if (keep == 0xFFFFFFFF && !set) {
        std::memmove(to, from, size_t(count) * sizeof(Pixel));
        return;
    }
#pragma GCC ivdep
    for (int i = 0; i < count; ++i)
        to[i] = (from[i] & keep) | set;
}

WIDE void CopyExcept(Pixel* __restrict to, const Pixel* __restrict from, int count, Pixel key, Pixel keep, Pixel set)
{
    for (int i = 0; i < count; ++i)
        to[i] = (from[i] & 0xFFFFFF) == key ? to[i] : (from[i] & keep) | set;
}

WIDE void BlendOver(Pixel* __restrict to, const Pixel* __restrict from, int count, BYTE opacity, Pixel keep)
{
    if (opacity == 255) {
        for (int i = 0; i < count; ++i)
            to[i] = AddSaturated(from[i], Scale(to[i], 255 - (from[i] >> 24))) & keep;
        return;
    }
    for (int i = 0; i < count; ++i) {
        Pixel source = Scale(from[i], opacity);
        to[i] = AddSaturated(source, Scale(to[i], 255 - (source >> 24))) & keep;
    }
}

WIDE void Mix(Pixel* __restrict to, const Pixel* __restrict from, int count, BYTE opacity, Pixel keep)
{
    Pixel rest = 255 - opacity;
    for (int i = 0; i < count; ++i) {
        Pixel a = from[i], b = to[i];
        Pixel even = (a & Even) * opacity + (b & Even) * rest + 0x800080;
        Pixel odd = (a >> 8 & Even) * opacity + (b >> 8 & Even) * rest + 0x800080;
        even = (even + (even >> 8 & Even)) >> 8 & Even;
        odd = (odd + (odd >> 8 & Even)) & ~Even;
        to[i] = (even | odd) & keep;
    }
}

WIDE void BlendMask(Pixel* __restrict to, const std::uint8_t* __restrict mask, int count, Pixel color, Pixel keep)
{
    for (int i = 0; i < count; ++i) {
        Pixel cover = mask[i], rest = 255 - cover, under = to[i];
        Pixel even = (color & Even) * cover + (under & Even) * rest + 0x800080;
        Pixel odd = (color >> 8 & Even) * cover + (under >> 8 & Even) * rest + 0x800080;
        even = (even + (even >> 8 & Even)) >> 8 & Even;
        odd = (odd + (odd >> 8 & Even)) & ~Even;
        to[i] = cover ? (even | odd) & keep : under;
    }
}

WIDE static void CombineAll(Pixel* to, const Pixel* source, const Pixel* pattern, int count, BYTE rop, Pixel keep,
                            Pixel set)
{
    Pixel terms[8];
    for (int i = 0; i < 8; ++i)
        terms[i] = rop >> i & 1 ? 0xFFFFFFFF : 0;
#pragma GCC ivdep
    for (int i = 0; i < count; ++i) {
        Pixel p = pattern[i], s = source[i], d = to[i];
        Pixel withoutPattern = (~s & ((~d & terms[0]) | (d & terms[1]))) | (s & ((~d & terms[2]) | (d & terms[3])));
        Pixel withPattern = (~s & ((~d & terms[4]) | (d & terms[5]))) | (s & ((~d & terms[6]) | (d & terms[7])));
        to[i] = (((~p & withoutPattern) | (p & withPattern)) & keep) | set;
    }
}

void Combine(Pixel* to, const Pixel* source, const Pixel* pattern, int count, BYTE rop, Pixel keep, Pixel set)
{
    CombineAll(to, source ? source : to, pattern ? pattern : to, count, rop, keep, set);
}

WIDE void Pick(Pixel* to, const Pixel* from, const Share* shares, int count)
{
    for (int i = 0; i < count; ++i)
        to[i] = from[shares[i].first];
}

WIDE void Join(Pixel* to, const Pixel* from, const Share* shares, int count, const std::uint16_t* weights)
{
    using Bytes = std::uint8_t __attribute__((vector_size(8)));
    using Words = std::uint16_t __attribute__((vector_size(16)));
    for (int i = 0; i < count; ++i) {
        const Pixel* pixel = from + shares[i].first;
        const std::uint16_t* weight = weights + size_t(shares[i].weights) * 4;
        int left = shares[i].count;
        Words sums{};
        for (; left >= 2; left -= 2, pixel += 2, weight += 8) {
            Bytes bytes;
            Words factors;
            std::memcpy(&bytes, pixel, sizeof(bytes));
            std::memcpy(&factors, weight, sizeof(factors));
            sums += __builtin_convertvector(bytes, Words) * factors;
        }
        if (left) {
            Bytes bytes{};
            Words factors{};
            std::memcpy(&bytes, pixel, sizeof(Pixel));
            std::memcpy(&factors, weight, sizeof(factors) / 2);
            sums += __builtin_convertvector(bytes, Words) * factors;
        }
        Pixel result = 0;
        for (int channel = 0; channel < 4; ++channel)
            result |= Pixel(std::uint16_t(sums[channel] + sums[channel + 4] + 128) >> 8) << channel * 8;
        to[i] = result;
    }
}

WIDE void Between(Pixel* __restrict to, const Pixel* first, const Pixel* second, int count, int secondWeight)
{
    Pixel a = Pixel(256 - secondWeight), b = Pixel(secondWeight);
    for (int i = 0; i < count; ++i) {
        Pixel even = ((first[i] & Even) * a + (second[i] & Even) * b + 0x800080) >> 8 & Even;
        Pixel odd = ((first[i] >> 8 & Even) * a + (second[i] >> 8 & Even) * b + 0x800080) & ~Even;
        to[i] = even | odd;
    }
}

WIDE void AddWeighted(std::uint16_t* __restrict sums, const Pixel* __restrict from, int count, std::uint16_t weight)
{
    auto* bytes = reinterpret_cast<const std::uint8_t*>(from);
    for (int i = 0; i < count * 4; ++i)
        sums[i] = std::uint16_t(sums[i] + bytes[i] * weight);
}

WIDE void HighBytes(Pixel* __restrict to, const std::uint16_t* __restrict sums, int count)
{
    auto* bytes = reinterpret_cast<std::uint8_t*>(to);
    for (int i = 0; i < count * 4; ++i)
        bytes[i] = std::uint8_t(sums[i] >> 8);
}

}
