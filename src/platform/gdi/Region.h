#pragma once
// A set of pixels as bands of spans: exact, cheap to combine, and good for regions built pixel by pixel.

#include <span>
#include <vector>

#include "platform/base/Types.h"

namespace platform
{

class Region
{
public:
    Region() = default;
    explicit Region(const RECT& rect);

    // The rectangles, from top to bottom and from left to right; those of one band share top and bottom.
    std::span<const RECT> Rects() const { return m_rects; }
    const RECT& Bounds() const { return m_bounds; }
    bool IsEmpty() const { return m_rects.empty(); }
    bool IsRect() const { return m_rects.size() == 1; }
    bool Contains(int x, int y) const;
    bool Intersects(const RECT& rect) const;

    void Offset(int dx, int dy);
    void Turn(int edge); // mirrors it: what began at x ends at edge - x
    // Adds a band below everything; of the spans, which run from left to right and don't touch, only left and right
    // count.
    void Append(int top, int bottom, std::span<const RECT> spans);
    Region& operator|=(const Region& other);
    Region& operator&=(const Region& other);
    Region& operator-=(const Region& other);
    Region& operator^=(const Region& other);
    bool operator==(const Region& other) const;

private:
    std::vector<RECT> m_rects;
    RECT m_bounds{};
};

inline Region operator|(Region a, const Region& b)
{
    return a |= b;
}
inline Region operator&(Region a, const Region& b)
{
    return a &= b;
}
inline Region operator-(Region a, const Region& b)
{
    return a -= b;
}
inline Region operator^(Region a, const Region& b)
{
    return a ^= b;
}

}
