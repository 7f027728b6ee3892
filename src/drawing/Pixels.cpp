/*
 * Turns rows of pixel bytes into floats, forms weighted sums of floats and turns them back into
 * bytes. Weigh mixes whole rows, with one weight for each row; Axis mixes neighbours within a
 * line, with weights that its constructor works out once and that are only read afterwards. The
 * wide loops take the bulk of a row, and narrower ones go on from the index where those stopped.
 */
#include "drawing/Pixels.h"

#include <algorithm>
#include <cstring>

#ifdef __SSE2__
#include <emmintrin.h>
#endif

// These loops are optimised in every build, and run on the widest vectors there are.
#pragma GCC optimize("O3")
#if defined(__x86_64__) && defined(__GNUC__) && !defined(__clang__) && !defined(__SANITIZE_ADDRESS__)
#define WIDE __attribute__((target_clones("avx512f", "avx2", "default")))
#define WIDE_SUMS __attribute__((target_clones("avx512f", "fma", "default")))
#else
#define WIDE
#define WIDE_SUMS
#endif

namespace pixels
{

#ifdef __SSE2__
// Four pixels; packing saturates on the way.
static inline __m128i PackFour(const float* channels)
{
    // The same rounding as in ToByte: 6.998 becomes 7.0019 and is cut to 7.
    const __m128 nudge = _mm_set1_ps(float(Nudge));
    auto pixel = [&](int i) { return _mm_cvttps_epi32(_mm_add_ps(_mm_loadu_ps(channels + i * 4), nudge)); };
    // The signed packing to 16 bits comes before the unsigned one to 8 bits: 300 passes the first
    // and ends as 255, -5 ends as 0. What is not a number converts to the lowest int and so ends
    // as 0, too.
    return _mm_packus_epi16(_mm_packs_epi32(pixel(0), pixel(1)), _mm_packs_epi32(pixel(2), pixel(3)));
}
#endif

WIDE void Unpack(const BYTE* __restrict bytes, int bytesPerPixel, int count, float* __restrict channels)
{
    // Bytes and floats lie in the same order here, so one flat loop over all channels will do.
    if (bytesPerPixel == 4) {
        for (int i = 0; i < count * 4; ++i)
            channels[i] = float(bytes[i]);
        return;
    }
    for (int i = 0; i < count; ++i) {
        for (int c = 0; c < 3; ++c)
            channels[i * 4 + c] = float(bytes[i * 3 + c]);
        channels[i * 4 + 3] = 255;
    }
}

void Pack(const float* __restrict channels, int count, int bytesPerPixel, BYTE* __restrict bytes)
{
    // Alpha is dropped: bytes 3, 4 and 5 come from floats 4, 5 and 6, and float 7 is skipped.
    if (bytesPerPixel == 3) {
        for (int i = 0; i < count; ++i)
            for (int c = 0; c < 3; ++c)
                bytes[i * 3 + c] = ToByte(channels[i * 4 + c]);
        return;
    }
    int i = 0;
#ifdef __SSE2__
    for (; i + 4 <= count; i += 4)
        _mm_storeu_si128(reinterpret_cast<__m128i*>(bytes + i * 4), PackFour(channels + i * 4));
#endif
    // Here i changes from pixels to channels: with 6 pixels the loop above ends at 4, and this one
    // runs from 16 to 23. Without SSE2 it does the whole row.
    for (i *= 4; i < count * 4; ++i)
        bytes[i] = ToByte(channels[i]);
}

void PackPremultiplied(const float* __restrict channels, int count, BYTE* __restrict bytes)
{
    int i = 0;
#ifdef __SSE2__
    // Gathers over the whole row by how much colours exceed their alpha, so that one test at the
    // end is enough.
    __m128i excess = _mm_setzero_si128();
    for (; i + 4 <= count; i += 4) {
        __m128i pixels = PackFour(channels + i * 4), alpha = _mm_srli_epi32(pixels, 24);
        // Copies alpha, now the lowest byte, into all four bytes of its pixel: 0x80 becomes
        // 0x8080, then 0x80808080.
        alpha = _mm_or_si128(alpha, _mm_slli_epi32(alpha, 8));
        alpha = _mm_or_si128(alpha, _mm_slli_epi32(alpha, 16));
        // This subtraction stops at zero, so a byte is set only where a colour is above its alpha.
        excess = _mm_or_si128(excess, _mm_subs_epu8(pixels, alpha));
        _mm_storeu_si128(reinterpret_cast<__m128i*>(bytes + i * 4), pixels);
    }
    // All 16 bits of the mask are set when no byte exceeded. Otherwise every pixel stored so far
    // is gone through, as excess does not tell which one it was; ClampToAlpha leaves the others
    // alone.
    if (_mm_movemask_epi8(_mm_cmpeq_epi8(excess, _mm_setzero_si128())) != 0xFFFF) // seldom
        for (int done = 0; done < i; ++done)
            ClampToAlpha(bytes + done * 4);
#endif
    for (; i < count; ++i) {
        for (int c = 0; c < 4; ++c)
            bytes[i * 4 + c] = ToByte(channels[i * 4 + c]);
        ClampToAlpha(bytes + i * 4);
    }
}

WIDE void UnpackAlpha(const BYTE* __restrict bytes, int count, float* __restrict alpha)
{
    for (int i = 0; i < count; ++i)
        alpha[i] = float(bytes[i * 4 + 3]);
}

// Sums of a block stay in registers while all rows go by. Several at once keep the processor busy.
template <class Vector, int Count>
inline __attribute__((always_inline)) int WeighBlocks(float* to, const float* const* from, const float* weights,
                                                      int taps, int i, int count)
{
    constexpr int Floats = sizeof(Vector) / sizeof(float);
    // Takes only whole blocks and returns the first index left over, so that a call with smaller
    // blocks can go on from there.
    for (; i + Count * Floats <= count; i += Count * Floats) {
        Vector sums[Count]{};
        for (int t = 0; t < taps; ++t)
            for (int k = 0; k < Count; ++k)
                sums[k] += *reinterpret_cast<const Vector*>(from[t] + i + k * Floats) * weights[t];
        for (int k = 0; k < Count; ++k)
            *reinterpret_cast<Vector*>(to + i + k * Floats) = sums[k];
    }
    return i;
}

WIDE_SUMS void Weigh(float* __restrict to, const float* const* from, const float* weights, int taps, int count)
{
    using OnePixel = float __attribute__((vector_size(16), aligned(4), may_alias));
    using TwoPixels = float __attribute__((vector_size(32), aligned(4), may_alias));
    using FourPixels = float __attribute__((vector_size(64), aligned(4), may_alias));
    // Blocks of 64, 16 and 4 floats: a count of 103 brings i to 64, then 96, then 100, and the
    // last loop does the remaining three. The vector types are declared with the alignment of a
    // float, so rows may begin at any float.
    int i = WeighBlocks<FourPixels, 4>(to, from, weights, taps, 0, count);
    i = WeighBlocks<TwoPixels, 2>(to, from, weights, taps, i, count);
    i = WeighBlocks<OnePixel, 1>(to, from, weights, taps, i, count);
    for (; i < count; ++i) {
        float sum = 0;
        for (int t = 0; t < taps; ++t)
            sum += from[t][i] * weights[t];
        to[i] = sum;
    }
}

namespace
{

// Several lines at once share the loading of the weights.
template <int Lines>
inline __attribute__((always_inline)) void ApplyLines(const float* from, size_t fromStep, float* to, size_t toStep,
                                                      const int* first, const float* weights, int taps, int count)
{
    using TwoPixels = float __attribute__((vector_size(32), aligned(4), may_alias));
    using OnePixel = float __attribute__((vector_size(16), aligned(4), may_alias));
    // The weights advance by four floats for each tap, because ApplyLines reads m_wideWeights,
    // where each weight stands four times.
    for (int i = 0; i < count; ++i, weights += taps * 4, to += 4) {
        const float* at = from + size_t(first[i]) * 4;
        TwoPixels sums[Lines]{};
        int t = 0;
        // Two neighbouring pixels are weighed at once: the lower half of a sum gathers the even
        // taps, the upper half the odd ones. The halves are added after the loop.
        for (; t + 2 <= taps; t += 2) {
            TwoPixels weight = *reinterpret_cast<const TwoPixels*>(weights + t * 4);
            for (int k = 0; k < Lines; ++k)
                sums[k] += *reinterpret_cast<const TwoPixels*>(at + k * fromStep + t * 4) * weight;
        }
        for (int k = 0; k < Lines; ++k) {
            Channels sum = __builtin_shufflevector(sums[k], sums[k], 0, 1, 2, 3) +
                           __builtin_shufflevector(sums[k], sums[k], 4, 5, 6, 7);
            // An odd number of taps leaves one over. It is read as a single pixel, since a pair
            // would reach beyond the end of the weights at the last place.
            if (t < taps)
                sum += *reinterpret_cast<const OnePixel*>(at + k * fromStep + t * 4) *
                       *reinterpret_cast<const OnePixel*>(weights + t * 4);
            *reinterpret_cast<OnePixel*>(to + k * toStep) = sum;
        }
    }
}

WIDE_SUMS void ApplyWide(const float* from, size_t fromStep, float* to, size_t toStep, int lines, const int* first,
                         const float* weights, int taps, int count)
{
    for (; lines >= 4; lines -= 4, from += 4 * fromStep, to += 4 * toStep)
        ApplyLines<4>(from, fromStep, to, toStep, first, weights, taps, count);
    for (; lines > 0; --lines, from += fromStep, to += toStep)
        ApplyLines<1>(from, fromStep, to, toStep, first, weights, taps, count);
}

}

// Entries must name places below length and pixels below sourceLength. Each m_first starts at
// sourceLength, so that any such pixel is lower and takes its place.
Axis::Axis(int sourceLength, int length, const std::vector<Entry>& entries) : m_first(size_t(length), sourceLength)
{
    std::vector<int> last(static_cast<size_t>(length));
    for (const Entry& entry : entries) {
        int& first = m_first[size_t(entry.place)];
        first = std::min(first, entry.pixel);
        last[size_t(entry.place)] = std::max(last[size_t(entry.place)], entry.pixel);
    }
    // From the back, so that no place starts after the next one: starts of 2, 1, 3 become 1, 1, 3.
    // A place without entries takes the start of its successor.
    for (size_t i = m_first.size(); i-- > 1;)
        m_first[i - 1] = std::min(m_first[i - 1], m_first[i]);
    // Counted only now, as a lowered start makes the span longer. The widest span becomes the
    // number of taps for all places.
    for (size_t i = 0; i < m_first.size(); ++i)
        m_taps = std::max(m_taps, last[i] - m_first[i] + 1);
    // Moves windows back that would run over the end of the source: with 10 pixels and 4 taps, a
    // start of 8 becomes 6. The order of the starts survives this.
    for (int& first : m_first)
        first = std::clamp(first, 0, sourceLength - m_taps);
    // Taps without an entry keep the weight 0, and entries for the same place and pixel add up.
    m_weights.resize(size_t(length) * size_t(m_taps));
    for (const Entry& entry : entries)
        m_weights[size_t(entry.place) * size_t(m_taps) + size_t(entry.pixel - m_first[size_t(entry.place)])] +=
            float(entry.weight);
    for (float weight : m_weights)
        m_wideWeights.insert(m_wideWeights.end(), 4, weight);
}

void Axis::ApplyToLines(const float* from, size_t fromStep, float* to, size_t toStep, int lines) const
{
    ApplyWide(from, fromStep, to, toStep, lines, m_first.data(), m_wideWeights.data(), m_taps, Length());
}

void Axis::Apply(const float* from, float* to, int channels) const
{
    // With a single line the steps are never needed, hence the zeros.
    if (channels == 4) {
        ApplyToLines(from, 0, to, 0, 1);
        return;
    }
    for (int i = 0; i < Length(); ++i) {
        const float *at = from + m_first[size_t(i)], *weights = Weights(i);
        float sum = 0;
        for (int t = 0; t < m_taps; ++t)
            sum += at[t] * weights[t];
        to[i] = sum;
    }
}

}
