/*
 * Fills, copies, blends and resamples runs of 32-bit pixels; no loop here checks bounds, so the
 * caller answers for its ranges. The weighted loops split each pixel into even and odd bytes, give
 * each byte a 16-bit lane, compute there and merge again. The blend helpers come as a vector and a
 * scalar overload, chosen by the tag that ForEachBlock hands to its step, and both must round
 * alike or the ends of a row would differ in colour. BlendOver asks for the processor's features
 * itself; functions marked WIDE leave that to the compiler's clones.
 */
#include "platform/gdi/Rows.h"

#include <cstring>

// These loops carry the whole drawing speed: they are optimised in every build, and run on the widest vectors there
// are. Vectors of eight pixels are written out; where the processor has only narrower ones, the compiler splits them.
#pragma GCC optimize("O3")
#pragma GCC diagnostic ignored "-Wpsabi"
#if defined(__x86_64__) && defined(__GNUC__) && !defined(__clang__) && !defined(__SANITIZE_ADDRESS__)
#define WIDE __attribute__((target_clones("avx2", "default")))
#define DISPATCH
#include <immintrin.h>
#else
#define WIDE
#endif
// Forced inlining puts a helper's body into each clone of its WIDE caller, where it is compiled
// for that clone's instruction set.
#define INLINE inline __attribute__((always_inline))

namespace platform::rows
{

namespace
{

using Pixels = Pixel __attribute__((vector_size(32)));
using Words = std::uint16_t __attribute__((vector_size(32)));
using Bytes = std::uint8_t __attribute__((vector_size(32)));
constexpr int Block = 8;

// A single pixel goes through the same code as a block of them, so that both give the same colours.
struct One {
    using Value = Pixel;
    static constexpr int count = 1;
};
struct Many {
    using Value = Pixels;
    static constexpr int count = Block;
};

template <class Value>
INLINE Value Load(const Pixel* from)
{
    Value value;
    std::memcpy(&value, from, sizeof(value));
    return value;
}

template <class Value>
INLINE void Store(Pixel* to, const Value& value)
{
    std::memcpy(to, &value, sizeof(value));
}

// Every byte times its factor / 255, rounded. The factor stands in both halves of each pixel.
INLINE void Scale(Pixels& pixels, const Pixels& factor)
{
    // A lane holds at most 255 * 255 + 128 = 65153, and 65407 with the high byte added, so 16 bits
    // suffice. 200 scaled by 128 gives 25728, plus 100 is 25828, whose high byte is 100, from
    // 100.39. Odd results already stand in the high byte, so they are masked and not shifted.
    Words even = Words(pixels) & 255, odd = Words(pixels) >> 8, times = Words(factor);
    even = even * times + 128;
    odd = odd * times + 128;
    pixels = Pixels(((even + (even >> 8)) >> 8) | ((odd + (odd >> 8)) & 0xFF00));
}

constexpr Pixel Even = 0x00FF00FF;

INLINE void Scale(Pixel& pixel, Pixel factor)
{
    // The factor may come repeated in both halves, as the vector code needs it. Here one
    // multiplication reaches both lanes, so the upper copy has to go.
    factor &= 255;
    Pixel even = (pixel & Even) * factor + 0x800080, odd = (pixel >> 8 & Even) * factor + 0x800080;
    pixel = ((even + (even >> 8 & Even)) >> 8 & Even) | ((odd + (odd >> 8 & Even)) & ~Even);
}

INLINE void AddSaturated(Pixels& to, const Pixels& more)
{
    // ~a is 255 - a, the most that still fits: 200 + 100 has room for 55 and stops at 255.
    Bytes a = Bytes(to), b = Bytes(more), room = ~a;
    to = Pixels(a + (b < room ? b : room));
}

INLINE void AddSaturated(Pixel& to, Pixel more)
{
    // A lane's sum is at most 510, so bit 8 tells that it ran over. 200 + 100 = 0x12C has it set;
    // 0x100 - 0x01 = 0xFF is then or-ed in and gives 255.
    Pixel even = (to & Even) + (more & Even), odd = (to >> 8 & Even) + (more >> 8 & Even);
    Pixel evenFull = even & 0x01000100, oddFull = odd & 0x01000100;
    to = ((even | (evenFull - (evenFull >> 8))) & Even) | ((odd | (oddFull - (oddFull >> 8))) & Even) << 8;
}

// first * weight + second * (255 - weight), over 255.
INLINE void Interpolate(Pixels& first, const Pixels& second, const Pixels& weight)
{
    // The weights make 255, so the sum fits a lane even with the rounding. Weight 255 gives back
    // first exactly, 0 gives second.
    Words w = Words(weight), rest = 255 - w;
    Words even = (Words(first) & 255) * w + (Words(second) & 255) * rest + 128;
    Words odd = (Words(first) >> 8) * w + (Words(second) >> 8) * rest + 128;
    first = Pixels(((even + (even >> 8)) >> 8) | ((odd + (odd >> 8)) & 0xFF00));
}

INLINE void Interpolate(Pixel& first, Pixel second, Pixel weight)
{
    weight &= 255;
    Pixel rest = 255 - weight;
    Pixel even = (first & Even) * weight + (second & Even) * rest + 0x800080;
    Pixel odd = (first >> 8 & Even) * weight + (second >> 8 & Even) * rest + 0x800080;
    first = ((even + (even >> 8 & Even)) >> 8 & Even) | ((odd + (odd >> 8 & Even)) & ~Even);
}

// step(size, i) works on the pixels from i on: blocks first, then the rest one by one.
template <class Step>
INLINE void ForEachBlock(const Pixel* to, int count, Step step)
{
    // `to` only serves to find the alignment; step does its own loads and stores. At most seven
    // single pixels precede the first aligned block, provided the pointer is aligned to whole
    // pixels.
    int i = 0;
    if (count >= 16 * Block) // worth to write whole blocks of memory
        for (; reinterpret_cast<std::uintptr_t>(to + i) % sizeof(Pixels); ++i)
            step(One(), i);
    for (; i + Block <= count; i += Block)
        step(Many(), i);
    for (; i < count; ++i)
        step(One(), i);
}

}

namespace
{

INLINE void FillRow(Pixel* to, int count, const Pixels& block)
{
    if (count < Block) {
        for (int i = 0; i < count; ++i)
            to[i] = block[0];
        return;
    }
    // Whole blocks between the first and the last one, which may overlap them.
    Store(to, block);
    Store(to + count - Block, block);
    Pixel* end = to + count - Block;
    // Goes on to the next 32-byte boundary, one to eight pixels away. Five pixels past a boundary
    // the step is 3, and those three are covered by the first block already.
    to += Block - (reinterpret_cast<std::uintptr_t>(to) / sizeof(Pixel)) % Block;
#pragma GCC unroll 4
    for (; to < end; to += Block)
        Store(to, block);
}

// Short runs, and those that overlap, are left to memmove.
INLINE bool IsPlainCopy(const Pixel* to, const Pixel* from, int count)
{
    // The subtraction wraps when `to` stands before `from`, so one unsigned comparison covers both
    // directions. For 8 pixels, 32 bytes, a shift of 16 bytes gives 48 or 16, both below 64, and
    // means overlap; a shift of 32 onwards gives 64 and passes.
    auto distance = reinterpret_cast<std::uintptr_t>(to) - reinterpret_cast<std::uintptr_t>(from);
    return count >= Block && distance + size_t(count) * sizeof(Pixel) >= 2 * size_t(count) * sizeof(Pixel);
}

INLINE void CopyRow(Pixel* to, const Pixel* from, int count)
{
    // Both ends are written before the middle is read, so the runs must not overlap, and count
    // must be at least Block.
    Store(to, Load<Pixels>(from));
    Store(to + count - Block, Load<Pixels>(from + count - Block));
    int i = int(Block - (reinterpret_cast<std::uintptr_t>(to) / sizeof(Pixel)) % Block);
    for (; i < count - Block; i += Block)
        Store(to + i, Load<Pixels>(from + i));
}

INLINE void CopyRow(Pixel* to, const Pixel* from, int count, Pixel keep, Pixel set)
{
#pragma GCC ivdep
    for (int i = 0; i < count; ++i)
        to[i] = (from[i] & keep) | set;
}

}

WIDE void Fill(Pixel* to, int count, Pixel value)
{
    FillRow(to, count, value - Pixels{});
}

WIDE void Fill(Pixel* base, std::ptrdiff_t stride, const RECT* rects, std::size_t count, Pixel value)
{
    Pixels block = value - Pixels{};
    for (const RECT* rect = rects; rect != rects + count; ++rect) {
        Pixel* to = base + rect->left + rect->top * stride;
        for (int y = rect->top; y < rect->bottom; ++y, to += stride)
            FillRow(to, rect->right - rect->left, block);
    }
}

WIDE void Copy(Pixel* to, const Pixel* from, int count, Pixel keep, Pixel set)
{
    if (keep != 0xFFFFFFFF || set)
        CopyRow(to, from, count, keep, set);
    else if (IsPlainCopy(to, from, count))
        CopyRow(to, from, count);
    else
        std::memmove(to, from, size_t(count) * sizeof(Pixel));
}

WIDE void Copy(Pixel* to, std::ptrdiff_t toStride, const Pixel* from, std::ptrdiff_t fromStride, int width, int height,
               Pixel keep)
{
    // Equal strides keep the distance between the runs the same in each row, so testing the first
    // row is enough. memmove settles overlap within a row only; the sign of the strides has to put
    // the rows in the right order.
    if (keep != 0xFFFFFFFF)
        for (; height > 0; --height, to += toStride, from += fromStride)
            CopyRow(to, from, width, keep, 0);
    else if (width >= Block && (toStride != fromStride || IsPlainCopy(to, from, width))) // one picture has one stride
        for (; height > 0; --height, to += toStride, from += fromStride)
            CopyRow(to, from, width);
    else
        for (; height > 0; --height, to += toStride, from += fromStride)
            std::memmove(to, from, size_t(width) * sizeof(Pixel));
}

WIDE void CopyExcept(Pixel* __restrict to, const Pixel* __restrict from, int count, Pixel key, Pixel keep, Pixel set)
{
    // The key is compared with the low 24 bits, so its top byte must be zero to match at all. A
    // skipped pixel is written back unchanged, which spares the loop a branch.
    for (int i = 0; i < count; ++i)
        to[i] = (from[i] & 0xFFFFFF) == key ? to[i] : (from[i] & keep) | set;
}

#ifdef DISPATCH
namespace
{

// The most used loop of all: with the processor's own multiplication and saturation it takes a third less time. Does
// all whole blocks of each row.
__attribute__((target("avx2"))) void BlendOverWide(Pixel* to, std::ptrdiff_t toStride, const Pixel* from,
                                                   std::ptrdiff_t fromStride, int width, int height, BYTE opacity,
                                                   Pixel keep)
{
    // Multiplying by 257 and keeping the high 16 bits equals (x + (x >> 8)) >> 8, the rounding in
    // Scale. The two must agree, since BlendOverAny finishes the rows begun here.
    const __m256i low = _mm256_set1_epi16(255), half = _mm256_set1_epi16(128), per255 = _mm256_set1_epi16(257);
    // Copies the alpha, byte 3 of each pixel, into both of its 16-bit halves; -1 gives zero. The
    // shuffle stays within 128 bits, so the indices repeat.
    const __m256i spread = _mm256_setr_epi8(3, -1, 3, -1, 7, -1, 7, -1, 11, -1, 11, -1, 15, -1, 15, -1, 3, -1, 3, -1, 7,
                                            -1, 7, -1, 11, -1, 11, -1, 15, -1, 15, -1);
    const __m256i kept = _mm256_set1_epi32(int(keep)), fade = _mm256_set1_epi16(opacity);
    auto scale = [&](__m256i pixels, __m256i factor) __attribute__((always_inline, target("avx2")))
    {
        __m256i even = _mm256_mullo_epi16(_mm256_and_si256(pixels, low), factor);
        __m256i odd = _mm256_mullo_epi16(_mm256_srli_epi16(pixels, 8), factor);
        even = _mm256_mulhi_epu16(_mm256_add_epi16(even, half), per255);
        odd = _mm256_mulhi_epu16(_mm256_add_epi16(odd, half), per255);
        return _mm256_or_si256(even, _mm256_slli_epi16(odd, 8));
    };
    for (; height > 0; --height, to += toStride, from += fromStride)
        for (int i = 0; i + Block <= width; i += Block) {
            __m256i source = _mm256_loadu_si256(reinterpret_cast<const __m256i*>(from + i));
            auto* place = reinterpret_cast<__m256i*>(to + i);
            if (opacity != 255)
                source = scale(source, fade);
            __m256i rest = _mm256_xor_si256(_mm256_shuffle_epi8(source, spread), low);
            __m256i result = _mm256_adds_epu8(source, scale(_mm256_loadu_si256(place), rest));
            _mm256_storeu_si256(place, _mm256_and_si256(result, kept));
        }
}

}
#endif

WIDE static void BlendOverAny(Pixel* to, const Pixel* from, int count, BYTE opacity, Pixel keep)
{
    Pixel fade = opacity * 0x10001u;
    ForEachBlock(
        to, count, [&](auto size, int i) __attribute__((always_inline)) {
            using Value = typename decltype(size)::Value;
            Value source = Load<Value>(from + i), result = Load<Value>(to + i);
            if (opacity != 255)
                Scale(source, fade - Value{});
            Value alpha = source >> 24;
            // Both halves become 255 - alpha, without a borrow between them. An opaque source
            // gives 0 and so replaces the destination; alpha 0 leaves it whole before the source
            // is added.
            Scale(result, 0x00FF00FF - (alpha | alpha << 16));
            AddSaturated(result, source);
            Store(to + i, result & keep);
        });
}

void BlendOver(Pixel* to, const Pixel* from, int count, BYTE opacity, Pixel keep)
{
    BlendOver(to, 0, from, 0, count, 1, opacity, keep);
}

void BlendOver(Pixel* to, std::ptrdiff_t toStride, const Pixel* from, std::ptrdiff_t fromStride, int width, int height,
               BYTE opacity, Pixel keep)
{
#ifdef DISPATCH
    static const bool isWide = __builtin_cpu_supports("avx2");
    if (isWide) {
        // Whole blocks of all rows go first, then the strip to their right: a width of 21 gives 16
        // here and leaves 5. The strides span full rows and do not change.
        const int whole = width / Block * Block;
        BlendOverWide(to, toStride, from, fromStride, whole, height, opacity, keep);
        to += whole;
        from += whole;
        width -= whole;
        if (!width)
            return;
    }
#endif
    for (; height > 0; --height, to += toStride, from += fromStride)
        BlendOverAny(to, from, width, opacity, keep);
}

WIDE void Mix(Pixel* to, const Pixel* from, int count, BYTE opacity, Pixel keep)
{
    Pixel weight = opacity * 0x10001u;
    ForEachBlock(
        to, count, [&](auto size, int i) __attribute__((always_inline)) {
            using Value = typename decltype(size)::Value;
            Value source = Load<Value>(from + i);
            Interpolate(source, Load<Value>(to + i), weight - Value{});
            Store(to + i, source & keep);
        });
}

WIDE void BlendMask(Pixel* to, const std::uint8_t* mask, int count, Pixel color, Pixel keep)
{
    using EightBytes = std::uint8_t __attribute__((vector_size(8)));
    int i = 0;
    for (; i + Block <= count; i += Block) {
        EightBytes bytes;
        std::memcpy(&bytes, mask + i, sizeof(bytes));
        Pixels cover = __builtin_convertvector(bytes, Pixels), under = Load<Pixels>(to + i), result = color - Pixels{};
        Interpolate(result, under, cover | cover << 16);
        // A pixel without cover gets its old value back unmasked; applying keep to it could change
        // bits that should stay.
        Store(to + i, cover != 0 ? result & keep : under);
    }
    for (; i < count; ++i) {
        if (!mask[i])
            continue;
        Pixel result = color;
        Interpolate(result, to[i], mask[i]);
        to[i] = result & keep;
    }
}

WIDE static void CombineAll(Pixel* to, const Pixel* source, const Pixel* pattern, int count, BYTE rop, Pixel keep,
                            Pixel set)
{
    // Bit i of rop is the answer for pattern * 4 + source * 2 + destination. Spread to full masks,
    // the bits let the loop work on 32 pixel bits at once. 0xCC sets terms 2, 3, 6 and 7, those
    // with a source bit, and so yields the source.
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
    // A missing operand is read from the destination, just to have readable pixels. This fits
    // codes that do not depend on it, whose terms are equal for both of its values.
    CombineAll(to, source ? source : to, pattern ? pattern : to, count, rop, keep, set);
}

WIDE void Pick(Pixel* to, const Pixel* from, const Share* shares, int count)
{
    for (int i = 0; i < count; ++i)
        to[i] = from[shares[i].first];
}

WIDE void Join(Pixel* to, const Pixel* from, const Share* shares, int count, const std::uint16_t* weights)
{
    using TwoPixels = std::uint8_t __attribute__((vector_size(8)));
    using Sums = std::uint16_t __attribute__((vector_size(16)));
    for (int i = 0; i < count; ++i) {
        const Pixel* pixel = from + shares[i].first;
        const std::uint16_t* weight = weights + size_t(shares[i].weights) * 4;
        int left = shares[i].count;
        Sums sums{};
        // Two pixels a step. For an odd count the last step loads one pixel and leaves the other
        // zero, so the source is not read past its end; the four surplus weights belong to the
        // next share or are the closing zeros, and multiply zeros.
        for (; left > 0; left -= 2, pixel += 2, weight += 8) {
            TwoPixels bytes{};
            Sums factors;
            std::memcpy(&factors, weight, sizeof(factors));
            if (left > 1)
                std::memcpy(&bytes, pixel, sizeof(bytes));
            else
                std::memcpy(&bytes, pixel, sizeof(Pixel));
            sums += __builtin_convertvector(bytes, Sums) * factors;
        }
        // The two pixels' sums stand in separate halves; swapping and adding joins them. Weights
        // of 256 in all give at most 65280 + 128, which fits.
        Sums other = __builtin_shuffle(sums, Sums{4, 5, 6, 7, 0, 1, 2, 3});
        TwoPixels result = __builtin_convertvector((sums + other + 128) >> 8, TwoPixels);
        std::memcpy(to + i, &result, sizeof(Pixel));
    }
}

WIDE void Between(Pixel* to, const Pixel* first, const Pixel* second, int count, int secondWeight)
{
    // secondWeight runs from 0 to 256, so the division is a shift. 100 and 200 with a weight of 64
    // give 19200 + 12800 + 128 = 32128, and so 125.
    std::uint16_t a = std::uint16_t(256 - secondWeight), b = std::uint16_t(secondWeight);
    int i = 0;
    for (; i + Block <= count; i += Block) {
        Words upper = Words(Load<Pixels>(first + i)), lower = Words(Load<Pixels>(second + i));
        Words even = ((upper & 255) * a + (lower & 255) * b + 128) >> 8;
        Words odd = ((upper >> 8) * a + (lower >> 8) * b + 128) & 0xFF00;
        Store(to + i, Pixels(even | odd));
    }
    for (; i < count; ++i) {
        Pixel even = ((first[i] & Even) * a + (second[i] & Even) * b + 0x800080) >> 8 & Even;
        Pixel odd = ((first[i] >> 8 & Even) * a + (second[i] >> 8 & Even) * b + 0x800080) & ~Even;
        to[i] = even | odd;
    }
}

WIDE void JoinRows(Pixel* to, const Pixel* from, std::ptrdiff_t stride, int rows, int count,
                   const std::uint16_t* weights)
{
    int i = 0;
    for (; i + Block <= count; i += Block) {
        // 128 is the rounding half. Each strip of eight columns goes down through all rows before
        // the next; weights of more than 256 in all could overflow a lane.
        Words even = Words{} + 128, odd = even;
        const Pixel* pixel = from + i;
        for (int row = 0; row < rows; ++row, pixel += stride) {
            Words values = Words(Load<Pixels>(pixel));
            even += (values & 255) * weights[row];
            odd += (values >> 8) * weights[row];
        }
        Store(to + i, Pixels((even >> 8) | (odd & 0xFF00)));
    }
    for (; i < count; ++i) {
        Pixel even = 0x800080, odd = 0x800080;
        for (int row = 0; row < rows; ++row) {
            Pixel pixel = from[i + row * stride];
            even += (pixel & Even) * weights[row];
            odd += (pixel >> 8 & Even) * weights[row];
        }
        to[i] = (even >> 8 & Even) | (odd & ~Even);
    }
}

}
