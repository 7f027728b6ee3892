#pragma once
// The inner loops of everything that computes pictures: they work on rows, in floats, four channels a pixel in the
// order blue, green, red, alpha.

#include <algorithm>
#include <vector>

#include "platform/platform.h"

// A premultiplied colour never exceeds its alpha; one that does is brought down in proportion.
inline void ClampToAlpha(BYTE* pixel)
{
    BYTE alpha = pixel[3];
    BYTE most = std::max({pixel[0], pixel[1], pixel[2]});
    if (alpha == 255 || most <= alpha)
        return;
    for (int i = 0; i < 3; ++i)
        pixel[i] = BYTE(pixel[i] * alpha / most);
}

namespace pixels
{

// Sums that should give a whole number come out a hair below it; without this, cutting off the fraction would lose one.
constexpr double Nudge = 1.0 / 256;

inline BYTE ToByte(double value)
{
    return value > 0 ? value < 255 ? BYTE(value + Nudge) : 255 : 0; // not a number: 0
}

// One pixel as four floats at once.
using Channels = float __attribute__((vector_size(16)));

// Pixels of 3 bytes get alpha 255.
void Unpack(const BYTE* bytes, int bytesPerPixel, int count, float* channels);
void Pack(const float* channels, int count, int bytesPerPixel, BYTE* bytes);
void PackPremultiplied(const float* channels, int count, BYTE* bytes); // with ClampToAlpha
// One channel only.
void UnpackAlpha(const BYTE* bytes, int count, float* alpha);

// to[i] = from[0][i] * weights[0] + from[1][i] * weights[1] + ...
void Weigh(float* to, const float* const* from, const float* weights, int taps, int count);

// How a line of pixels becomes another one: each pixel of the result is a weighted sum of neighbours in the source.
class Axis
{
public:
    Axis() = default;
    // `entries` holds (place in the result, pixel of the source, weight), by place.
    struct Entry {
        int place, pixel;
        double weight;
    };
    Axis(int sourceLength, int length, const std::vector<Entry>& entries);

    int Length() const { return int(m_first.size()); }
    int Taps() const { return m_taps; } // the same for all places
    // Never less than that of the place before.
    int First(int place) const { return m_first[size_t(place)]; }
    const float* Weights(int place) const { return m_weights.data() + size_t(place) * size_t(m_taps); }

    // Lines of 1 or 4 channels.
    void Apply(const float* from, float* to, int channels) const;
    // Lines of 4 channels, which begin so many floats behind one another.
    void ApplyToLines(const float* from, size_t fromStep, float* to, size_t toStep, int lines) const;

private:
    int m_taps = 0;
    std::vector<int> m_first;
    std::vector<float> m_weights;
    std::vector<float> m_wideWeights; // each four times, once for each channel
};

}
