#include "drawing/Pixels.h"

#include <algorithm>
#include <cstring>

#ifdef __SSE2__
#include <emmintrin.h>
#endif

// These loops are optimised in every build, and run on the widest vectors there are.
#pragma GCC optimize("O3")
#if defined(__x86_64__) && defined(__GNUC__) && !defined(__clang__) && !defined(__SANITIZE_ADDRESS__)
#define WIDE __attribute__((target_clones("avx2", "default")))
#define WIDE_SUMS __attribute__((target_clones("fma", "default")))
#else
#define WIDE
#define WIDE_SUMS
#endif

namespace pixels
{

WIDE void Unpack(const BYTE* __restrict bytes, int bytesPerPixel, int count, float* __restrict channels)
{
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
    if (bytesPerPixel == 3) {
        for (int i = 0; i < count; ++i)
            for (int c = 0; c < 3; ++c)
                bytes[i * 3 + c] = ToByte(channels[i * 4 + c]);
        return;
    }
    int i = 0;
#ifdef __SSE2__
    const __m128 nudge = _mm_set1_ps(float(Nudge));
    auto four = [&](int at) { return _mm_cvttps_epi32(_mm_add_ps(_mm_loadu_ps(channels + at), nudge)); };
    for (; i + 16 <= count * 4; i += 16) { // packing saturates on the way
        __m128i low = _mm_packs_epi32(four(i), four(i + 4)), high = _mm_packs_epi32(four(i + 8), four(i + 12));
        _mm_storeu_si128(reinterpret_cast<__m128i*>(bytes + i), _mm_packus_epi16(low, high));
    }
#endif
    for (; i < count * 4; ++i)
        bytes[i] = ToByte(channels[i]);
}

namespace
{

WIDE bool ExceedsAlpha(const std::uint32_t* __restrict pixels, int count)
{
    std::uint32_t borrowed = 0; // the top bit, when a colour was larger than its alpha
    for (int i = 0; i < count; ++i) {
        std::uint32_t pixel = pixels[i], alpha = pixel >> 24;
        borrowed |= (alpha - (pixel & 255)) | (alpha - (pixel >> 8 & 255)) | (alpha - (pixel >> 16 & 255));
    }
    return borrowed >> 31;
}

}

void ClampRowToAlpha(BYTE* bytes, int count)
{
    if (ExceedsAlpha(reinterpret_cast<const std::uint32_t*>(bytes), count))
        for (int i = 0; i < count; ++i)
            ClampToAlpha(bytes + i * 4);
}

WIDE void UnpackAlpha(const BYTE* __restrict bytes, int count, float* __restrict alpha)
{
    for (int i = 0; i < count; ++i)
        alpha[i] = float(bytes[i * 4 + 3]);
}

WIDE_SUMS void Weigh(float* __restrict to, const float* const* from, const float* weights, int taps, int count)
{
    // Sums of a block stay in registers while all rows go by.
    using Eight = float __attribute__((vector_size(32), aligned(4), may_alias));
    int i = 0;
    for (; i + 32 <= count; i += 32) {
        Eight a{}, b{}, c{}, d{};
        for (int t = 0; t < taps; ++t) {
            auto* row = reinterpret_cast<const Eight*>(from[t] + i);
            float weight = weights[t];
            a += row[0] * weight;
            b += row[1] * weight;
            c += row[2] * weight;
            d += row[3] * weight;
        }
        auto* result = reinterpret_cast<Eight*>(to + i);
        result[0] = a;
        result[1] = b;
        result[2] = c;
        result[3] = d;
    }
    for (; i + 4 <= count; i += 4) {
        Channels sum{};
        for (int t = 0; t < taps; ++t) {
            Channels four;
            std::memcpy(&four, from[t] + i, sizeof four);
            sum += four * weights[t];
        }
        std::memcpy(to + i, &sum, sizeof sum);
    }
    for (; i < count; ++i) {
        float sum = 0;
        for (int t = 0; t < taps; ++t)
            sum += from[t][i] * weights[t];
        to[i] = sum;
    }
}

namespace
{

WIDE_SUMS void ApplyWide(const float* __restrict from, float* __restrict to, const int* first, const float* weights,
                         int taps, int count)
{
    using Eight = float __attribute__((vector_size(32), aligned(4), may_alias));
    for (int i = 0; i < count; ++i, weights += taps * 4) {
        const float* at = from + size_t(first[i]) * 4;
        Eight a{}, b{};
        int t = 0;
        for (; t + 4 <= taps; t += 4) {
            a += *reinterpret_cast<const Eight*>(at + t * 4) * *reinterpret_cast<const Eight*>(weights + t * 4);
            b += *reinterpret_cast<const Eight*>(at + t * 4 + 8) * *reinterpret_cast<const Eight*>(weights + t * 4 + 8);
        }
        a += b;
        Channels sum{a[0] + a[4], a[1] + a[5], a[2] + a[6], a[3] + a[7]};
        for (; t < taps; ++t) {
            Channels pixel, weight;
            std::memcpy(&pixel, at + t * 4, sizeof pixel);
            std::memcpy(&weight, weights + t * 4, sizeof weight);
            sum += pixel * weight;
        }
        std::memcpy(to + size_t(i) * 4, &sum, sizeof sum);
    }
}

}

Axis::Axis(int sourceLength, int length, const std::vector<Entry>& entries) : m_first(size_t(length), sourceLength)
{
    std::vector<int> last(static_cast<size_t>(length));
    for (const Entry& entry : entries) {
        int& first = m_first[size_t(entry.place)];
        first = std::min(first, entry.pixel);
        last[size_t(entry.place)] = std::max(last[size_t(entry.place)], entry.pixel);
    }
    for (size_t i = 0; i < m_first.size(); ++i)
        m_taps = std::max(m_taps, last[i] - m_first[i] + 1);
    for (int& first : m_first)
        first = std::clamp(first, 0, sourceLength - m_taps);
    m_weights.resize(size_t(length) * size_t(m_taps));
    for (const Entry& entry : entries)
        m_weights[size_t(entry.place) * size_t(m_taps) + size_t(entry.pixel - m_first[size_t(entry.place)])] +=
            float(entry.weight);
    for (float weight : m_weights)
        m_wideWeights.insert(m_wideWeights.end(), 4, weight);
}

void Axis::Apply(const float* from, float* to, int channels) const
{
    if (channels == 4) {
        ApplyWide(from, to, m_first.data(), m_wideWeights.data(), m_taps, Length());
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
