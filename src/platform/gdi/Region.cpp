/*
 * Keeps a set of pixels as rectangles sorted into bands and computes unions, intersections,
 * differences and exclusive ors of such sets. A combination sweeps both lists downwards in strips,
 * lets CombineSpans sweep the edges within each strip, and hands the outcome to a Builder that
 * joins equal neighbouring bands. The binary searches and the comparison rely on that order, so
 * whatever changes the rectangles must keep it and renew the bounds as well. Right and bottom
 * edges are exclusive throughout.
 */
#include "platform/gdi/Region.h"

#include <algorithm>
#include <limits>

namespace platform
{

namespace
{

enum class Operation { Or, And, Minus, Xor };

// Answers false for a pixel in neither set, whatever the operation. The sweeps depend on it: gaps
// yield nothing, and the last span is closed once both inputs have ended.
bool Holds(Operation operation, bool inFirst, bool inSecond)
{
    switch (operation) {
    case Operation::Or: return inFirst || inSecond;
    case Operation::And: return inFirst && inSecond;
    case Operation::Minus: return inFirst && !inSecond;
    default: return inFirst != inSecond;
    }
}

using RectList = std::vector<RECT>;
using Span = std::span<const RECT>;

// Needs a valid `start`, as its top is read without a check. The end is one past the band's last
// rectangle.
size_t BandEnd(Span rects, size_t start)
{
    size_t end = start + 1;
    while (end < rects.size() && rects[end].top == rects[start].top)
        ++end;
    return end;
}

// Takes bands from top to bottom and joins those that continue the one above, so that equal sets have equal rects.
class Builder
{
public:
    // Finds where the last band of an already filled list begins, so that Add can go on from
    // there. An empty list leaves the index at 0.
    explicit Builder(RectList& rects) : m_rects(rects), m_lastBand(rects.size())
    {
        while (m_lastBand && rects[m_lastBand - 1].top == rects.back().top)
            --m_lastBand;
    }

    // Of the spans only left and right are used. They must not point into the list being built,
    // since push_back may move it.
    void Add(Span spans, LONG top, LONG bottom)
    {
        if (spans.empty() || top >= bottom)
            return;
        // Spans [2,8) for rows 5 to 9 below a band 0 to 5 with the same span just stretch that
        // band to 0 to 9.
        if (Continues(spans, top)) {
            for (size_t i = m_lastBand; i < m_rects.size(); ++i)
                m_rects[i].bottom = bottom;
            return;
        }
        m_lastBand = m_rects.size();
        for (const RECT& span : spans)
            m_rects.push_back({span.left, top, span.right, bottom});
    }

private:
    bool Continues(Span spans, LONG top) const
    {
        if (m_rects.size() - m_lastBand != spans.size() || m_rects.empty() || m_rects.back().bottom != top)
            return false;
        return std::equal(spans.begin(), spans.end(), m_rects.begin() + std::ptrdiff_t(m_lastBand),
                          [](const RECT& a, const RECT& b) { return a.left == b.left && a.right == b.right; });
    }

    RectList& m_rects;
    size_t m_lastBand;
};

// Walks the edges of both lists from left to right and starts or ends a result span where the
// outcome changes. The spans of each list must be sorted and apart. Top and bottom stay 0, as
// Builder sets them.
void CombineSpans(Span first, Span second, Operation operation, RectList& result)
{
    result.clear();
    constexpr LONG end = std::numeric_limits<LONG>::max();
    size_t i = 0, j = 0;
    bool inFirst = false, inSecond = false, inResult = false;
    // The next edge of a list: the right one while inside a span, else the left one. A finished
    // list answers the largest LONG, so the other one decides.
    auto edge = [](Span spans, size_t index, bool inside) {
        return index == spans.size() ? end : inside ? spans[index].right : spans[index].left;
    };
    while (i < first.size() || j < second.size()) {
        LONG a = edge(first, i, inFirst), b = edge(second, j, inSecond);
        LONG x = std::min(a, b);
        // Both lists take their edge at x before the outcome is looked at, so touching spans
        // merge: [0,5) or [5,9) changes nothing at 5 and gives [0,9). The index moves on only when
        // a span is left.
        if (a == x && i < first.size()) {
            i += inFirst;
            inFirst = !inFirst;
        }
        if (b == x && j < second.size()) {
            j += inSecond;
            inSecond = !inSecond;
        }
        bool holds = Holds(operation, inFirst, inSecond);
        if (holds == inResult)
            continue;
        inResult = holds;
        if (holds)
            result.push_back({x, 0, x, 0});
        else
            result.back().right = x;
    }
}

// Cuts the height into strips in which neither input changes. Bands 0 to 10 and 5 to 15 give the
// strips 0 to 5, 5 to 10 and 10 to 15.
void CombineBands(Span first, Span second, Operation operation, Builder& builder)
{
    RectList spans;
    size_t i = 0, j = 0;
    LONG y = std::numeric_limits<LONG>::min();
    while (i < first.size() || j < second.size()) {
        Span a, b;
        LONG bottom = std::numeric_limits<LONG>::max();
        LONG top = bottom;
        // Fetches the band that covers y. One that starts further down leaves `band` empty and
        // just offers its top as the next place to go.
        auto look = [&](Span rects, size_t index, Span& band) {
            if (index == rects.size())
                return;
            if (rects[index].top > y) {
                top = std::min(top, rects[index].top);
                return;
            }
            top = y;
            band = rects.subspan(index, BandEnd(rects, index) - index);
            bottom = std::min(bottom, band[0].bottom);
        };
        look(first, i, a);
        look(second, j, b);
        // Nothing covers y, so the sweep jumps to the nearest band below.
        if (a.empty() && b.empty()) {
            y = top;
            continue;
        }
        // A band of the other one that begins further down ends this strip.
        if (a.empty() && i < first.size())
            bottom = std::min(bottom, first[i].top);
        if (b.empty() && j < second.size())
            bottom = std::min(bottom, second[j].top);
        CombineSpans(a, b, operation, spans);
        builder.Add(spans, y, bottom);
        // A band is left behind only when the strip reached its bottom; otherwise its rest takes
        // part in the next strip.
        if (!a.empty() && a[0].bottom == bottom)
            i += a.size();
        if (!b.empty() && b[0].bottom == bottom)
            j += b.size();
        y = bottom;
    }
}

// Adds in LONGLONG, so that a sum beyond the range of LONG stops at the limit instead of
// overflowing.
LONG AddClamped(LONG value, int distance)
{
    return LONG(std::clamp<LONGLONG>(LONGLONG(value) + distance, std::numeric_limits<LONG>::min(),
                                     std::numeric_limits<LONG>::max()));
}

// Only the bands that the second set reaches or touches are worked on: regions grow by many small pieces.
void Combine(RectList& rects, Span other, const RECT& otherBounds, Operation operation)
{
    // Strict here and inclusive below, so that bands which merely touch are included and can be
    // joined. For a second set from 10 to 20, a band ending at 10 is reworked and one ending at 9
    // is not.
    auto above = [&](const RECT& rect) { return rect.bottom < otherBounds.top; };
    auto notBelow = [&](const RECT& rect) { return rect.top <= otherBounds.bottom; };
    auto from = std::partition_point(rects.begin(), rects.end(), above);
    auto to = std::partition_point(from, rects.end(), notBelow);
    RectList changed;
    Builder builder(changed);
    CombineBands(Span(from, to), other, operation, builder);
    // Overwrites as many old rectangles as possible, then removes the surplus or inserts the rest,
    // so the tail moves at most once.
    size_t old = size_t(to - from), common = std::min(old, changed.size());
    std::copy_n(changed.begin(), common, from);
    if (old > common)
        rects.erase(from + std::ptrdiff_t(common), to);
    else
        rects.insert(to, changed.begin() + std::ptrdiff_t(common), changed.end());
}

// The order gives top and bottom at once, but any band may reach furthest left or right. No
// rectangles give all zeros.
RECT BoundsOf(Span rects)
{
    if (rects.empty())
        return {};
    RECT bounds{rects[0].left, rects.front().top, rects[0].right, rects.back().bottom};
    for (const RECT& rect : rects) {
        bounds.left = std::min(bounds.left, rect.left);
        bounds.right = std::max(bounds.right, rect.right);
    }
    return bounds;
}

}

// An empty or reversed rectangle gives the empty region, with zero bounds.
Region::Region(const RECT& rect)
{
    if (rect.left >= rect.right || rect.top >= rect.bottom)
        return;
    m_rects.push_back(rect);
    m_bounds = rect;
}

bool Region::Contains(int x, int y) const
{
    // Skips what ends above y or, in the band of y, left of x. The first one left is the sole
    // candidate, and the checks after it rule out gaps between bands and between spans.
    auto rect = std::partition_point(m_rects.begin(), m_rects.end(),
                                     [&](const RECT& r) { return r.bottom <= y || (r.top <= y && r.right <= x); });
    return rect != m_rects.end() && rect->top <= y && rect->left <= x;
}

// Sharing just an edge is no intersection. The zero bounds of an empty region answer false too,
// which `&=` and `-=` use.
bool Region::Intersects(const RECT& rect) const
{
    if (rect.left >= rect.right || rect.top >= rect.bottom)
        return false;
    auto first =
        std::partition_point(m_rects.begin(), m_rects.end(), [&](const RECT& r) { return r.bottom <= rect.top; });
    for (; first != m_rects.end() && first->top < rect.bottom; ++first)
        if (first->left < rect.right && first->right > rect.left)
            return true;
    return false;
}

void Region::Offset(int dx, int dy)
{
    bool isClamped = false;
    auto move = [&](RECT& rect) {
        rect = {AddClamped(rect.left, dx), AddClamped(rect.top, dy), AddClamped(rect.right, dx),
                AddClamped(rect.bottom, dy)};
        isClamped |= rect.left >= rect.right || rect.top >= rect.bottom;
    };
    for (RECT& rect : m_rects)
        move(rect);
    // Clamping can squeeze a rectangle at the limit to nothing, and empty ones must not stay in
    // the list.
    if (isClamped)
        std::erase_if(m_rects, [](const RECT& r) { return r.left >= r.right || r.top >= r.bottom; });
    m_bounds = BoundsOf(m_rects);
}

void Region::Turn(int edge)
{
    // Mirroring reverses left and right, so each band is reversed first. With edge 10, [0,2) and
    // [5,9) become [1,5) and [8,10), again in order.
    for (size_t band = 0; band < m_rects.size();) {
        const size_t end = BandEnd(m_rects, band);
        std::reverse(m_rects.begin() + std::ptrdiff_t(band), m_rects.begin() + std::ptrdiff_t(end));
        band = end;
    }
    for (RECT& rect : m_rects)
        rect = {edge - rect.right, rect.top, edge - rect.left, rect.bottom};
    m_bounds = BoundsOf(m_rects);
}

void Region::Append(int top, int bottom, std::span<const RECT> spans)
{
    if (spans.empty() || top >= bottom)
        return;
    RECT band{spans.front().left, top, spans.back().right, bottom};
    // The zero bounds of an empty region must not take part in the minimum and maximum, or the
    // origin would be drawn in.
    if (m_rects.empty())
        m_bounds = band;
    m_bounds = {std::min(m_bounds.left, band.left), m_bounds.top, std::max(m_bounds.right, band.right), bottom};
    Builder(m_rects).Add(spans, top, bottom);
}

Region& Region::operator|=(const Region& other)
{
    if (other.IsEmpty())
        return *this;
    if (IsEmpty())
        return *this = other;
    if (this == &other)
        return *this;
    // A union never shrinks, so its bounds follow from the two old ones without a scan. Empty
    // operands were dealt with above, as their zero bounds would falsify this.
    Combine(m_rects, other.m_rects, other.m_bounds, Operation::Or);
    m_bounds = {std::min(m_bounds.left, other.m_bounds.left), std::min(m_bounds.top, other.m_bounds.top),
                std::max(m_bounds.right, other.m_bounds.right), std::max(m_bounds.bottom, other.m_bounds.bottom)};
    return *this;
}

Region& Region::operator&=(const Region& other)
{
    if (this == &other || IsEmpty())
        return *this;
    // Combine would keep the bands outside the other region's reach, which have to vanish here;
    // hence a fresh list.
    RectList result;
    if (Intersects(other.m_bounds)) {
        Builder builder(result);
        CombineBands(m_rects, other.m_rects, Operation::And, builder);
    }
    m_rects = std::move(result);
    m_bounds = BoundsOf(m_rects);
    return *this;
}

Region& Region::operator-=(const Region& other)
{
    if (this == &other)
        return *this = Region();
    // Also covers an empty `other`.
    if (!Intersects(other.m_bounds))
        return *this;
    Combine(m_rects, other.m_rects, other.m_bounds, Operation::Minus);
    m_bounds = BoundsOf(m_rects);
    return *this;
}

Region& Region::operator^=(const Region& other)
{
    if (this == &other)
        return *this = Region();
    if (other.IsEmpty())
        return *this;
    if (IsEmpty())
        return *this = other;
    Combine(m_rects, other.m_rects, other.m_bounds, Operation::Xor);
    // Common parts cancel out, so the bounds may shrink and are computed anew.
    m_bounds = BoundsOf(m_rects);
    return *this;
}

bool Region::operator==(const Region& other) const
{
    // Comparing the lists is enough because Builder joins bands with equal spans. The bounds
    // follow from the rectangles.
    return std::equal(m_rects.begin(), m_rects.end(), other.m_rects.begin(), other.m_rects.end(),
                      [](const RECT& a, const RECT& b) {
                          return a.left == b.left && a.top == b.top && a.right == b.right && a.bottom == b.bottom;
                      });
}

}
