// The system's own icons and cursors. Each is a few flat shapes, drawn at the size that is asked for.

#include <algorithm>
#include <cmath>

#include "platform/gdi/Icon.h"

namespace platform
{

namespace
{

// Coordinates run from 0 to 32 across the picture whatever its real size, with y growing
// downwards.
struct Spot {
    double x, y;
};

double Length(double x, double y)
{
    return std::hypot(x, y);
}

// Shapes answer how far a spot lies outside of them, negative within; lengths are 32nds of the picture.
auto Circle(Spot center, double radius)
{
    return [=](Spot at) { return Length(at.x - center.x, at.y - center.y) - radius; };
}

// A line with round ends: the distance to the nearest point of the segment, less half the width.
auto Stroke(Spot from, Spot to, double width)
{
    return [=](Spot at) {
        double x = to.x - from.x, y = to.y - from.y, length = x * x + y * y;
        // The clamp keeps the nearest point on the segment. For a stroke from (16, 16) to (16,
        // 18.5), the spot (16, 20) gives 10 / 6.25 = 1.6, held to 1, so the distance is taken from
        // the lower end. A stroke without length becomes a dot instead of dividing by zero.
        double along = length > 0 ? std::clamp(((at.x - from.x) * x + (at.y - from.y) * y) / length, 0.0, 1.0) : 0;
        return Length(at.x - from.x - along * x, at.y - from.y - along * y) - width / 2;
    };
}

// Measures from a box shrunk by `corner` and then takes `corner` off again, which rounds the
// corners without moving the sides.
auto Box(double left, double top, double right, double bottom, double corner = 0)
{
    return [=](Spot at) {
        double x = std::abs(at.x - (left + right) / 2) - (right - left) / 2 + corner;
        double y = std::abs(at.y - (top + bottom) / 2) - (bottom - top) / 2 + corner;
        // The first term counts outside the shrunk box, the second within it. In the middle of
        // Box(2, 4, 30, 28, 2), x is -12 and y is -10, so the result is 0 - 10 - 2 = -12, the way
        // to the upper or lower side.
        return Length(std::max(x, 0.0), std::max(y, 0.0)) + std::min(std::max(x, y), 0.0) - corner;
    };
}

auto Polygon(std::vector<Spot> corners)
{
    return [corners = std::move(corners)](Spot at) {
        double nearest = 1e9;
        bool isInside = false;
        // `j` trails `i` and starts at the last corner, so the outline closes itself.
        for (size_t i = 0, j = corners.size() - 1; i < corners.size(); j = i++) {
            Spot a = corners[i], b = corners[j];
            nearest = std::min(nearest, Stroke(a, b, 0)(at));
            // Counts the edges to the right of the spot; an odd number means it is inside. The
            // first test holds only when the ends have different y, so the division never meets a
            // zero, and a corner shared by two edges isn't counted twice.
            if ((a.y > at.y) != (b.y > at.y) && at.x < (b.x - a.x) * (at.y - a.y) / (b.y - a.y) + a.x)
                isInside = !isInside;
        }
        return isInside ? -nearest : nearest;
    };
}

// Moves the edge outwards, or inwards for a negative distance. Growing a polygon also rounds its
// corners, as the distance outside is measured from the corner point.
template <class Shape>
auto Grown(Shape shape, double distance)
{
    return [=](Spot at) { return shape(at) - distance; };
}

template <class First, class Second>
auto Both(First first, Second second) // where they overlap
{
    return [=](Spot at) { return std::max(first(at), second(at)); };
}

// The nearest shape decides, so a spot within one of them is within the whole.
template <class First, class... Others>
auto Joined(First first, Others... others)
{
    return [=](Spot at) { return std::min({first(at), others(at)...}); };
}

// A canvas that starts out transparent. Each Fill paints over what earlier ones left, so the order
// of calls is the order of layers; Finish turns the result into a Picture and leaves the sketch as
// it was.
class Sketch
{
public:
    explicit Sketch(int size) : m_size(size), m_scale(size / 32.0) { m_colors.resize(size_t(size) * size_t(size)); }

    template <class Shape>
    Sketch& Fill(Shape shape, std::uint32_t color)
    {
        for (int y = 0; y < m_size; ++y)
            for (int x = 0; x < m_size; ++x) {
                // The middle of the pixel is converted to 32nds for the shape, and the answer back
                // to pixels, so that edges are equally soft at every size. At size 64 the first
                // pixel asks for 0.25, and a distance of 1 counts as 2 pixels.
                double distance = shape(Spot{(x + 0.5) / m_scale, (y + 0.5) / m_scale}) * m_scale;
                // An edge fades over one pixel: full cover from -0.5 inwards, half on the edge
                // itself, none from 0.5 outwards.
                double cover = std::clamp(0.5 - distance, 0.0, 1.0);
                if (cover <= 0)
                    continue;
                Color& under = m_colors[size_t(y) * size_t(m_size) + size_t(x)];
                for (int i = 0; i < 3; ++i)
                    under.channels[i] = (color >> (16 - 8 * i) & 255) * cover + under.channels[i] * (1 - cover);
                under.alpha = cover + under.alpha * (1 - cover);
            }
        return *this;
    }

    // The hot spot is given in 32nds too and is cut down to a whole pixel: 16 becomes 24 at size
    // 48, and 1 becomes 1.5 and then 1.
    Picture Finish(Spot hotSpot = {16, 16}) const
    {
        Picture picture{m_size, m_size, {}, true, {LONG(hotSpot.x * m_scale), LONG(hotSpot.y * m_scale)}};
        picture.pixels.reserve(m_colors.size());
        for (const Color& color : m_colors) {
            std::uint32_t pixel = std::uint32_t(std::lround(color.alpha * 255)) << 24;
            // Pixels of a Picture aren't premultiplied, so the alpha is divided out again. The
            // test in the loop condition keeps untouched pixels from dividing by zero.
            for (int i = 0; i < 3 && color.alpha > 0; ++i)
                pixel |= std::uint32_t(std::clamp(std::lround(color.channels[i] / color.alpha), 0L, 255L))
                         << (16 - 8 * i);
            picture.pixels.push_back(pixel);
        }
        return picture;
    }

private:
    struct Color {
        double channels[3]{}; // premultiplied
        double alpha = 0;
    };
    int m_size;
    double m_scale;
    std::vector<Color> m_colors;
};

constexpr std::uint32_t Blue = 0x0078D4, DarkBlue = 0x005A9E, Red = 0xD13438, DarkRed = 0xA4262C, Amber = 0xF2A900,
                        DarkAmber = 0xC28700, Ink = 0x3B3A39, Gray = 0x8A8886, Pale = 0xF3F2F1, White = 0xFFFFFF;

// Paints the whole shape in the edge colour and then covers all but its outermost unit, so the
// edge lies within the shape and adds nothing to its size.
template <class Shape>
Sketch& Outlined(Sketch& sketch, Shape shape, std::uint32_t fill, std::uint32_t edge)
{
    return sketch.Fill(shape, edge).Fill(Grown(shape, -1), fill);
}

Sketch& QuestionMark(Sketch& sketch, std::uint32_t color)
{
    // Three quarters of a ring, and a stem below it.
    auto ring = [](Spot at) {
        double distance = std::abs(Length(at.x - 16, at.y - 12) - 4) - 1.5;
        // The second value is above zero only where y is over 12 and x under 16, and the maximum
        // then puts the spot outside.
        return std::max(distance, std::min(at.y - 12, 16 - at.x)); // without its lower left
    };
    // The first circle rounds the cut end of the ring at its left; the last one is the dot.
    return sketch.Fill(ring, color)
        .Fill(Stroke({16, 16}, {16, 18.5}, 3), color)
        .Fill(Circle({12, 12}, 1.5), color)
        .Fill(Circle({16, 23.5}, 1.9), color);
}

// A double arrow around the middle; `turn` in quarter turns of 45 degrees.
auto DoubleArrow(int turn)
{
    // A turn of 1 leads from upper left to lower right, 2 is upright, and 3 leads from upper right
    // to lower left.
    double angle = turn * M_PI / 4, cosine = std::cos(angle), sine = std::sin(angle);
    auto place = [=](double x, double y) { return Spot{16 + x * cosine - y * sine, 16 + x * sine + y * cosine}; };
    return Polygon({place(-10, 0), place(-5, -5), place(-5, -1.5), place(5, -1.5), place(5, -5), place(10, 0),
                    place(5, 5), place(5, 1.5), place(-5, 1.5), place(-5, 5)});
}

// Black with a white rim one unit wide, so that it shows on light and dark ground. The rim has to
// be painted first, as it is the whole grown shape.
template <class Shape>
Picture Pointer(int size, Shape shape, Spot hotSpot = {16, 16})
{
    Sketch sketch(size);
    return sketch.Fill(Grown(shape, 1), White).Fill(shape, 0).Finish(hotSpot);
}

// The given spot is the tip. Callers put it at 1.5, which leaves room for the rim of one unit.
auto ArrowAt(double x, double y)
{
    return Polygon({{x, y},
                    {x, y + 17},
                    {x + 4, y + 13},
                    {x + 7, y + 19.5},
                    {x + 9.5, y + 18.3},
                    {x + 6.6, y + 12},
                    {x + 12, y + 12}});
}

}

// The numbers are those of IDI_APPLICATION and so on.
std::optional<Picture> DrawStandardIcon(int number, int size)
{
    Sketch sketch(size);
    switch (number) {
    case 32512:   // application
    case 32517: { // the system's mark, which is a window here too
        Outlined(sketch, Box(2, 4, 30, 28, 2), Pale, Gray);
        // The strip down to y = 11 cuts the inner box, which gives a title bar with round upper
        // corners and a straight lower edge.
        sketch.Fill(Both(Box(3, 5, 29, 29, 1), Box(0, 0, 32, 11)), Blue);
        sketch.Fill(Box(7, 15, 25, 17), Gray).Fill(Box(7, 20, 19, 22), Gray);
        return sketch.Finish();
    }
    case 32513:
        Outlined(sketch, Circle({16, 16}, 14), Red, DarkRed);
        sketch.Fill(Stroke({11, 11}, {21, 21}, 3), White).Fill(Stroke({21, 11}, {11, 21}, 3), White);
        return sketch.Finish();
    case 32514: Outlined(sketch, Circle({16, 16}, 14), Blue, DarkBlue); return QuestionMark(sketch, White).Finish();
    case 32515:
        // Growing by 2 rounds the corners of the triangle; its peak moves from y = 5 to y = 3.
        Outlined(sketch, Grown(Polygon({{16, 5}, {28, 27}, {4, 27}}), 2), Amber, DarkAmber);
        sketch.Fill(Stroke({16, 12}, {16, 19.5}, 3), Ink).Fill(Circle({16, 24}, 1.9), Ink);
        return sketch.Finish();
    case 32516:
        Outlined(sketch, Circle({16, 16}, 14), Blue, DarkBlue);
        sketch.Fill(Stroke({16, 14.5}, {16, 22.5}, 3), White).Fill(Circle({16, 9.5}, 1.9), White);
        return sketch.Finish();
    case 32518: {
        auto shield = Polygon({{16, 2},
                               {20, 4.5},
                               {28, 6},
                               {28, 15},
                               {25.5, 21},
                               {21, 26.5},
                               {16, 30},
                               {11, 26.5},
                               {6.5, 21},
                               {4, 15},
                               {4, 6},
                               {12, 4.5}});
        Outlined(sketch, shield, Blue, DarkBlue);
        // Two opposite quarters turn amber; the others keep the blue below. The shrunk shield
        // spares the dark edge.
        sketch.Fill(Both(Grown(shield, -1), Box(16, 0, 32, 16)), Amber);
        sketch.Fill(Both(Grown(shield, -1), Box(0, 16, 16, 32)), Amber);
        return sketch.Finish();
    }
    }
    // An unknown number gives no picture, not an empty one.
    return {};
}

// Those of IDC_ARROW and so on.
std::optional<Picture> DrawStandardCursor(int number, int size)
{
    // The same numbers mean other pictures here than for icons: 32512 is the arrow, not the
    // application.
    switch (number) {
    case 32512: return Pointer(size, ArrowAt(1.5, 1.5), {1, 1});
    case 32513:
        // The short bars stop half a unit from the middle on either side, which leaves a small
        // notch at both ends of the stem.
        return Pointer(size, Joined(Box(15, 7, 17, 25), Box(12, 6, 15.5, 8), Box(16.5, 6, 20, 8), Box(12, 24, 15.5, 26),
                                    Box(16.5, 24, 20, 26)));
    case 32514: return Pointer(size, [](Spot at) { return std::abs(Length(at.x - 16, at.y - 16) - 8) - 2; });
    case 32515: return Pointer(size, Joined(Box(15, 5, 17, 27), Box(5, 15, 27, 17)));
    case 32516:
        return Pointer(size, Polygon({{16, 4}, {22, 10}, {17.5, 10}, {17.5, 27}, {14.5, 27}, {14.5, 10}, {10, 10}}),
                       {16, 4});
    case 32642: return Pointer(size, DoubleArrow(1));
    case 32643: return Pointer(size, DoubleArrow(3));
    case 32644: return Pointer(size, DoubleArrow(0));
    case 32645: return Pointer(size, DoubleArrow(2));
    case 32640:
    case 32646: return Pointer(size, Joined(DoubleArrow(0), DoubleArrow(2)));
    case 32648:
        return Pointer(size, Joined([](Spot at) { return std::abs(Length(at.x - 16, at.y - 16) - 8) - 1.3; },
                                    Stroke({10.5, 10.5}, {21.5, 21.5}, 2.6)));
    case 32649: {
        // The first stroke is the pointing finger. It reaches up to 7 - 1.6 = 5.4, and the hot
        // spot (12, 6) sits at its tip.
        auto hand = Joined(Stroke({12.5, 7}, {12.5, 18}, 3.2), Stroke({16, 13}, {16, 18}, 3.2),
                           Stroke({19.3, 13.8}, {19.3, 18}, 3.2), Stroke({22.5, 15}, {22.5, 19}, 3.2),
                           Stroke({8.5, 17}, {12, 22}, 3.2), Box(10.9, 16, 24.1, 25.5, 3));
        Sketch sketch(size);
        // The other way round from Pointer: white with a black rim.
        return sketch.Fill(Grown(hand, 1), 0).Fill(hand, White).Finish({12, 6});
    }
    case 32650: {
        Sketch sketch(size);
        auto ring = [](Spot at) { return std::abs(Length(at.x - 22, at.y - 10) - 4.5) - 1.3; };
        return sketch.Fill(Grown(ArrowAt(1.5, 1.5), 1), White)
            .Fill(ArrowAt(1.5, 1.5), 0)
            .Fill(Grown(ring, 1), White)
            .Fill(ring, Blue)
            .Finish({1, 1});
    }
    case 32651: {
        Sketch sketch(size);
        sketch.Fill(Grown(ArrowAt(1.5, 1.5), 1), White).Fill(ArrowAt(1.5, 1.5), 0);
        sketch.Fill(Circle({22, 10}, 7), White).Fill(Circle({22, 10}, 6), Blue);
        sketch.Fill(Stroke({22, 6.5}, {22, 10.5}, 2), White).Fill(Circle({22, 13.3}, 1.2), White);
        return sketch.Finish({1, 1});
    }
    }
    return {};
}

}
