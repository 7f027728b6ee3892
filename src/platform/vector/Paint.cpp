/*
 * Computes the colours that fill shapes, row by row, as premultiplied 32-bit pixels. The makers of
 * a Paint invert the matrix once; Fetch then leads each pixel's centre back to a place in a
 * gradient's colour table or in a picture. Costly results are kept in mutable members that const
 * methods fill: an image's half and its opacity, a table's scaled copies, a paint's strip. Images
 * and tables are asked for theirs while a Paint is made, and Prepare fills the strip, so it has to
 * run before several threads fetch from the same Paint.
 */
#include "platform/vector/Paint.h"

#include <algorithm>
#include <cmath>

#include "platform/vector/Blend.h"

// Colours are fetched for every pixel of a gradient: optimised in every build, on the widest vectors there are.
#pragma GCC optimize("O3")
#if defined(__x86_64__) && defined(__GNUC__) && !defined(__clang__) && !defined(__SANITIZE_ADDRESS__)
#define WIDE __attribute__((target_clones("avx2", "default")))
#else
#define WIDE
#endif

namespace platform::vector
{

// --- Pictures

bool Image::IsOpaque() const
{
    // -1 means not yet known, otherwise 0 or 1. A picture without pixels counts as opaque.
    if (m_isOpaque < 0)
        m_isOpaque = std::all_of(pixels.begin(), pixels.end(), [](std::uint32_t pixel) { return pixel >> 24 == 255; });
    return m_isOpaque;
}

// Has to follow every change to the pixels. It also frees the chain of halves, so a Paint made
// earlier, whose m_level may point to one of them, must not be used afterwards.
void Image::Changed()
{
    m_isOpaque = -1;
    m_half = nullptr;
}

const Image& Image::Half() const
{
    if (m_half)
        return *m_half;
    // Odd sizes round up: a width of 5 gives 3, and the last column then takes its pixel twice,
    // since `next` is held at 4.
    auto half = std::make_unique<Image>((width + 1) / 2, (height + 1) / 2);
    for (int y = 0; y < half->height; ++y) {
        const std::uint32_t* upper = Row(2 * y);
        const std::uint32_t* lower = Row(std::min(2 * y + 1, height - 1));
        for (int x = 0; x < half->width; ++x) {
            int next = std::min(2 * x + 1, width - 1);
            std::uint32_t four[4] = {upper[2 * x], upper[next], lower[2 * x], lower[next]};
            // Two channels are summed in one number, 16 bits apart. Four times 255 and the 2 for
            // rounding make 1022, which cannot spill into the neighbour.
            std::uint32_t even = 0x020002;
            std::uint32_t odd = 0x020002;
            for (std::uint32_t pixel : four) {
                even += pixel & 0xFF00FF;
                odd += pixel >> 8 & 0xFF00FF;
            }
            // The shift moves low bits of the upper channel into the lower one's space; the mask
            // removes them.
            half->Row(y)[x] = (even >> 2 & 0xFF00FF) | (odd >> 2 & 0xFF00FF) << 8;
        }
    }
    m_half = std::move(half);
    return *m_half;
}

// --- Colours

namespace
{

using Channels = float __attribute__((vector_size(16))); // red, green, blue, alpha

Channels ChannelsOf(const D2D1_COLOR_F& color)
{
    return Channels{color.r, color.g, color.b, color.a};
}

// Expects straight alpha and premultiplies. Red 1 with alpha 0.5 gives 0.5 * 255 + 0.5 = 128 for
// both red and alpha, so 0x80800000.
std::uint32_t ToPixel(Channels color)
{
    // Written so that a NaN fails the comparison and becomes 0.
    color = color > 0 ? color : Channels{};
    color = color < 1 ? color : Channels{1, 1, 1, 1};
    const float alpha = color[3];
    // With 1 in its place, the multiplication below yields alpha itself and not its square.
    color[3] = 1;
    using Numbers = int __attribute__((vector_size(16)));
    const Numbers pixel = __builtin_convertvector(color * alpha * 255 + 0.5f, Numbers);
    // Alpha is shifted as an unsigned number, because 255 << 24 does not fit into an int.
    return std::uint32_t(pixel[3]) << 24 | std::uint32_t(pixel[0] << 16 | pixel[1] << 8 | pixel[2]);
}

}

// The opacity goes into alpha alone; the colours follow when they are premultiplied.
std::uint32_t ToPixel(const D2D1_COLOR_F& color, float opacity)
{
    return ToPixel(Channels{color.r, color.g, color.b, color.a * opacity});
}

// Needs at least one stop: the code below reads the first and the last without asking. Colours are
// mixed with straight alpha and premultiplied only when they are stored.
ColorTable::ColorTable(const D2D1_GRADIENT_STOP* stops, int count, D2D1_EXTEND_MODE extend) : extend(extend)
{
    // Stops may come in any order; equal places make a hard edge, in the order given.
    std::vector<D2D1_GRADIENT_STOP> sorted(stops, stops + count);
    std::stable_sort(sorted.begin(), sorted.end(), [](auto& a, auto& b) { return a.position < b.position; });
    m_colors.resize(Size);
    size_t next = 0;
    for (int i = 0; i < Size; ++i) {
        // Each entry stands for the middle of its stretch, so entry 0 is taken at 0.5 / 1024.
        const float place = (i + 0.5f) / Size;
        // Passes all stops at or before the place, so `next` lies strictly beyond it and the
        // division below has no zero divisor.
        while (next < sorted.size() && sorted[next].position <= place)
            ++next;
        // Before the first stop its colour holds, after the last stop that one's. In between they
        // are mixed: with stops at 0.2 and 0.6, the place 0.3 lies a quarter of the way.
        Channels color = ChannelsOf(sorted[next < sorted.size() ? next : next - 1].color);
        if (next > 0 && next < sorted.size()) {
            const D2D1_GRADIENT_STOP& from = sorted[next - 1];
            const Channels start = ChannelsOf(from.color);
            color = start + (color - start) * ((place - from.position) / (sorted[next].position - from.position));
        }
        m_colors[i] = ToPixel(color);
        m_isOpaque = m_isOpaque && m_colors[i] >> 24 == 255;
    }
    // What lies outside has the first and the last colour, even where others stand at the same place.
    if (extend == D2D1_EXTEND_MODE_CLAMP && sorted.front().position >= 0 && sorted.back().position <= 1) {
        // With clamping, entry 0 also serves every place below 0. For red and then blue at 0 the
        // loop has skipped the red, and it is put back here.
        m_colors.front() = ToPixel(ChannelsOf(sorted.front().color));
        m_colors.back() = ToPixel(ChannelsOf(sorted.back().color));
        m_isOpaque = m_isOpaque && m_colors.front() >> 24 == 255 && m_colors.back() >> 24 == 255;
    }
}

const std::uint32_t* ColorTable::Colors(float opacity) const
{
    if (opacity >= 1)
        return m_colors.data();
    // Rounds to 256 levels, which bounds the number of copies: an opacity of 0.5 becomes 128.
    const unsigned amount = unsigned(std::clamp(opacity, 0.0f, 1.0f) * 255 + 0.5f);
    // Adding to a map leaves the other vectors where they are, so pointers given out earlier stay
    // good.
    std::vector<std::uint32_t>& scaled = m_scaled[amount];
    if (scaled.empty()) {
        scaled.resize(Size);
        std::transform(m_colors.begin(), m_colors.end(), scaled.begin(),
                       [amount](std::uint32_t color) { return Scale(color, amount); });
    }
    return scaled.data();
}

// --- Paints

Paint Paint::Solid(std::uint32_t color)
{
    Paint paint;
    paint.m_color = color;
    paint.m_isOpaque = color >> 24 == 255;
    return paint;
}

Paint Paint::Linear(std::shared_ptr<const ColorTable> table, float opacity, const Matrix& matrix, Point start,
                    Point end)
{
    Matrix inverse;
    // A matrix that flattens everything cannot be inverted; the transparent colour makes
    // IsNothing() true.
    if (!Invert(matrix, inverse))
        return Solid(0);
    Paint paint;
    paint.m_kind = Kind::Linear;
    paint.m_isOpaque = table->IsOpaque() && opacity >= 1;
    // Has to come before the move. The pointer leads into the table, which m_table keeps alive.
    paint.m_colors = table->Colors(opacity);
    paint.m_table = std::move(table);
    // Only one coordinate counts: how far along the line from start to end.
    const double dx = double(end.x) - start.x;
    const double dy = double(end.y) - start.y;
    const double square = dx * dx + dy * dy;
    if (square > 0) {
        // Projects onto the line and divides by its squared length. With no transformation, start
        // (10, 0) and end (30, 0), _11 is 20 / 400 = 0.05 and _31 is -0.5, so x = 20 lies at 0.5.
        paint.m_matrix = {float((inverse._11 * dx + inverse._12 * dy) / square),
                          0,
                          float((inverse._21 * dx + inverse._22 * dy) / square),
                          0,
                          float(((inverse._31 - start.x) * dx + (inverse._32 - start.y) * dy) / square),
                          0};
    } else {
        // Start and end coincide, so all pixels get place 1: the last colour, or with wrapping the
        // first, as ColorAt turns 1 into 0.
        paint.m_matrix = {0, 0, 0, 0, 1, 0};
    }
    // Less than a step of the table from one side of a large screen to the other.
    auto isNothing = [](float step) { return std::abs(step) < 1e-7f; };
    // Rows means that each row has one colour, Columns that all rows are alike. When neither
    // coordinate counts, Rows wins and ColorOfRow can answer.
    paint.m_axis = isNothing(paint.m_matrix._11)   ? Axis::Rows
                   : isNothing(paint.m_matrix._21) ? Axis::Columns
                                                   : Axis::None;
    return paint;
}

Paint Paint::Radial(std::shared_ptr<const ColorTable> table, float opacity, const Matrix& matrix, Point center,
                    Point originOffset, float radiusX, float radiusY)
{
    Matrix inverse;
    if (!Invert(matrix, inverse))
        return Solid(0);
    Paint paint;
    paint.m_isOpaque = table->IsOpaque() && opacity >= 1;
    paint.m_colors = table->Colors(opacity);
    paint.m_table = std::move(table);
    // Put this way round, the test catches NaN too. Without an area, all pixels lie at place 1.
    if (!(radiusX > 0 && radiusY > 0)) {
        paint.m_kind = Kind::Linear;
        paint.m_matrix = {0, 0, 0, 0, 1, 0};
        return paint;
    }
    paint.m_kind = Kind::Radial;
    // Turns the ellipse into a circle of radius 1 around 0. With centre (50, 50) and radii 20 and
    // 10, the point (70, 50) comes to (1, 0).
    paint.m_matrix = Multiply(inverse, {1 / radiusX, 0, 0, 1 / radiusY, -center.x / radiusX, -center.y / radiusY});
    // The origin stays inside the circle: outside, some places would have no colour.
    paint.m_focus = {originOffset.x / radiusX, originOffset.y / radiusY};
    const float away = std::hypot(paint.m_focus.x, paint.m_focus.y);
    // Staying below 1 also keeps 1 - f^2, by which FetchRadial divides, above 0: at the limit it
    // is 0.0199.
    constexpr float Most = 0.99f;
    if (away > Most)
        paint.m_focus = {paint.m_focus.x * Most / away, paint.m_focus.y * Most / away};
    return paint;
}

Paint Paint::Picture(std::shared_ptr<const Image> image, const RECT& part, float opacity, const Matrix& matrix,
                     bool smooth, bool isTiled)
{
    Matrix inverse;
    // The part has to lie within the image, as later reads are confined to the part and not
    // checked against the picture's size.
    if (!image || part.left >= part.right || part.top >= part.bottom || !Invert(matrix, inverse))
        return Solid(0);
    Paint paint;
    paint.m_kind = Kind::Picture;
    paint.m_isOpaque = opacity >= 1 && image->IsOpaque();
    paint.m_opacity = unsigned(std::clamp(opacity, 0.0f, 1.0f) * 255 + 0.5f);
    paint.m_smooth = smooth;
    paint.m_isTiled = isTiled;
    paint.m_part = part;
    // The plain pointer outlasts the move below, because m_image takes over the same object; the
    // halves belong to it as well.
    paint.m_level = image.get();
    // Four neighbours are too few for a picture that shrinks a lot.
    for (double shrink = ScaleOf(inverse);
         smooth && shrink >= 1.9 && paint.m_level->width > 1 && paint.m_level->height > 1; shrink /= 2) {
        RECT& r = paint.m_part;
        // A tile of odd size has no exact half: 5 pixels would become 3, and the pattern would
        // repeat at the wrong distance.
        if (isTiled && ((r.right - r.left) % 2 || (r.bottom - r.top) % 2))
            break;
        // Rounds outwards so that nothing is lost: columns 3 up to 10 become 1 up to 5. The matrix
        // is halved along with it. A shrink of 5 goes through 2.5 to 1.25, two halvings.
        r = {r.left / 2, r.top / 2, (r.right + 1) / 2, (r.bottom + 1) / 2};
        inverse = Multiply(inverse, {0.5f, 0, 0, 0.5f, 0, 0});
        paint.m_level = &paint.m_level->Half();
    }
    paint.m_image = std::move(image);
    paint.m_matrix = inverse;
    return paint;
}

// Wrapping takes -0.25 to 0.75; mirroring takes 1.25 to 0.75 and -0.25 to 0.25.
std::uint32_t Paint::ColorAt(double place) const
{
    switch (m_table->extend) {
    case D2D1_EXTEND_MODE_WRAP: place -= std::floor(place); break;
    case D2D1_EXTEND_MODE_MIRROR:
        place -= 2 * std::floor(place / 2);
        place = place > 1 ? 2 - place : place;
        break;
    default: break;
    }
    // The limit of 1 comes before the conversion, since a far place would overflow the int. Place
    // 1 itself would give 1024 and is held at 1023.
    return m_colors[place > 0 ? std::min(int(std::min(place, 1.0) * ColorTable::Size), ColorTable::Size - 1) : 0];
}

// Covers the whole area, so fetches inside it find the strip long enough and only read. Other
// kinds of paint have nothing to prepare.
void Paint::Prepare(const RECT& area) const
{
    if (m_axis == Axis::Rows)
        FetchStrip(area.top, area.bottom - area.top, m_matrix._21);
    else if (m_axis == Axis::Columns)
        FetchStrip(area.left, area.right - area.left, m_matrix._11);
}

// On false the colour is 0 and means nothing; the row then has to be fetched.
bool Paint::ColorOfRow(int y, std::uint32_t& color) const
{
    color = m_kind == Kind::Solid ? m_color : m_axis == Axis::Rows ? *FetchStrip(y, 1, m_matrix._21) : 0;
    return m_kind == Kind::Solid || m_axis == Axis::Rows;
}

// Callers have to read from the returned pointer: where it leads into the strip or the picture,
// the buffer stays unwritten.
const std::uint32_t* Paint::Fetch(int x, int y, int count, std::uint32_t* buffer) const
{
    switch (m_kind) {
    case Kind::Solid: std::fill_n(buffer, count, m_color); break;
    case Kind::Linear:
        if (m_axis == Axis::Columns)
            return FetchStrip(x, count, m_matrix._11);
        FetchLinear((x + 0.5) * m_matrix._11 + (y + 0.5) * m_matrix._21 + m_matrix._31, m_matrix._11, count, buffer);
        break;
    case Kind::Radial: FetchRadial(x, y, count, buffer); break;
    case Kind::Picture:
        // A picture merely moved by whole pixels needs no sampling, smooth or not. Its own row
        // serves, as long as the run lies entirely inside the part.
        if (m_matrix._11 == 1 && m_matrix._22 == 1 && m_matrix._12 == 0 && m_matrix._21 == 0 && m_opacity == 255 &&
            m_matrix._31 == std::floor(m_matrix._31) && m_matrix._32 == std::floor(m_matrix._32)) {
            const int left = x + int(m_matrix._31);
            const int top = y + int(m_matrix._32);
            if (left >= m_part.left && left + count <= m_part.right && top >= m_part.top && top < m_part.bottom)
                return m_level->Row(top) + left;
        }
        FetchPicture(x, y, count, buffer);
        break;
    }
    return buffer;
}

namespace
{

// FindPlaces writes this many places at each call, so arrays need the full size even when fewer
// pixels are left.
constexpr int PlacesChunk = 64;

WIDE void FindPlaces(float start, float step, int first, std::int32_t* places)
{
    constexpr float Last = ColorTable::Size - 1;
    for (int i = 0; i < PlacesChunk; ++i) {
        // Multiplied anew for each pixel, as adding up the steps would add up their rounding
        // errors.
        float place = start + float(first + i) * step;
        // Limited before the conversion to an integer, which far places would overflow.
        place = place < Last ? place : Last;
        places[i] = std::int32_t(place > 0 ? place : 0);
    }
}

}

void Paint::FetchLinear(double start, double step, int count, std::uint32_t* buffer) const
{
    if (m_table->extend != D2D1_EXTEND_MODE_CLAMP) {
        for (int i = 0; i < count; ++i)
            buffer[i] = ColorAt(start + i * step);
        return;
    }
    std::int32_t places[PlacesChunk];
    for (int first = 0; first < count; first += PlacesChunk) {
        // From here on the unit is a table entry: a start of 0.5 becomes 512.
        FindPlaces(float(start * ColorTable::Size), float(step * ColorTable::Size), first, places);
        const int size = std::min(PlacesChunk, count - first);
        for (int i = 0; i < size; ++i)
            buffer[first + i] = m_colors[places[i]];
    }
}

// The result is good until the strip grows, which may move it.
const std::uint32_t* Paint::FetchStrip(int from, int count, float step) const
{
    const int end = m_stripStart + int(m_strip.size());
    if (m_strip.empty() || from < m_stripStart || from + count > end) {
        // Further calls will ask for what is beside it.
        const int more = 32 + int(m_strip.size()) / 2;
        // Keeps the old range and adds a margin at both ends: the first request, for 50 pixels
        // from 100, fills 68 up to 182.
        const int newEnd = (m_strip.empty() ? from + count : std::max(from + count, end)) + more;
        m_stripStart = (m_strip.empty() ? from : std::min(from, m_stripStart)) - more;
        m_strip.resize(newEnd - m_stripStart);
        // Computes everything anew, since the entries shift when the start moves.
        FetchLinear((m_stripStart + 0.5) * step + m_matrix._31, step, int(m_strip.size()), m_strip.data());
    }
    return m_strip.data() + (from - m_stripStart);
}

namespace
{

// Where pixels lie on their way from the focus to the circle. For a pixel at d from the focus f that is
// (f d + sqrt((f d)^2 + d^2 (1 - f^2))) / (1 - f^2)
struct RadialRow {
    float x, y;         // from the focus to the first pixel
    float stepX, stepY; // to the next one
    float focusX, focusY;
    float rest; // 1 - f^2
    // Table size divided by `rest`, so one multiplication does the formula's division and leads to
    // table entries.
    float scale;
};

WIDE void FindPlaces(const RadialRow& row, int first, std::int32_t* places)
{
    const RadialRow r = row;
    for (int i = 0; i < PlacesChunk; ++i) {
        const float dx = r.x + float(first + i) * r.stepX;
        const float dy = r.y + float(first + i) * r.stepY;
        const float dot = dx * r.focusX + dy * r.focusY;
        // With the focus at (0.5, 0), the point (1, 0) has d = (0.5, 0): (0.25 + 0.5) * 1024 /
        // 0.75 = 1024, the end of the table. The root is at least as large as |dot|, so no place
        // is negative.
        const float place = (dot + std::sqrt(dot * dot + (dx * dx + dy * dy) * r.rest)) * r.scale;
        // 1e9 still fits into 32 bits.
        places[i] = std::int32_t(place < 1e9f ? place : 1e9f);
    }
}

}

void Paint::FetchRadial(int x, int y, int count, std::uint32_t* buffer) const
{
    RadialRow row;
    row.focusX = m_focus.x;
    row.focusY = m_focus.y;
    row.x = (x + 0.5f) * m_matrix._11 + (y + 0.5f) * m_matrix._21 + m_matrix._31 - m_focus.x;
    row.y = (x + 0.5f) * m_matrix._12 + (y + 0.5f) * m_matrix._22 + m_matrix._32 - m_focus.y;
    row.stepX = m_matrix._11;
    row.stepY = m_matrix._12;
    row.rest = 1 - m_focus.x * m_focus.x - m_focus.y * m_focus.y;
    row.scale = ColorTable::Size / row.rest;
    std::int32_t places[PlacesChunk];
    for (int first = 0; first < count; first += PlacesChunk) {
        FindPlaces(row, first, places);
        const int size = std::min(PlacesChunk, count - first);
        std::uint32_t* colors = buffer + first;
        if (m_table->extend == D2D1_EXTEND_MODE_CLAMP) {
            for (int i = 0; i < size; ++i)
                colors[i] = m_colors[std::min(places[i], ColorTable::Size - 1)];
        } else {
            // Dividing by 1024 is exact, so ColorAt finds the same entry again after wrapping or
            // mirroring.
            for (int i = 0; i < size; ++i)
                colors[i] = ColorAt(double(places[i]) / ColorTable::Size);
        }
    }
}

std::uint32_t Paint::PixelAt(int x, int y) const
{
    const int width = m_part.right - m_part.left;
    const int height = m_part.bottom - m_part.top;
    // The remainder keeps the sign of the dividend: in a tile 5 wide that starts at 0, x = -1
    // gives -1 and then 4.
    if (m_isTiled) {
        x = (x - m_part.left) % width;
        y = (y - m_part.top) % height;
        return m_level->Row(m_part.top + (y < 0 ? y + height : y))[m_part.left + (x < 0 ? x + width : x)];
    }
    return m_level->Row(
        std::clamp<int>(y, m_part.top, m_part.bottom - 1))[std::clamp<int>(x, m_part.left, m_part.right - 1)];
}

void Paint::FetchPicture(int x, int y, int count, std::uint32_t* buffer) const
{
    // 16 bits below the pixel.
    auto fixed = [](double value) { return std::int64_t(std::clamp(value, -1e9, 1e9) * 65536); };
    // Smoothing measures from pixel centres: 3.5 becomes 3.0, which is pixel 3 without any share
    // of its neighbour.
    const double half = m_smooth ? 0.5 : 0;
    std::int64_t px = fixed((x + 0.5) * m_matrix._11 + (y + 0.5) * m_matrix._21 + m_matrix._31 - half);
    std::int64_t py = fixed((x + 0.5) * m_matrix._12 + (y + 0.5) * m_matrix._22 + m_matrix._32 - half);
    const std::int64_t stepX = fixed(m_matrix._11);
    const std::int64_t stepY = fixed(m_matrix._12);
    for (int i = 0; i < count; ++i, px += stepX, py += stepY) {
        // The shift rounds down for negative numbers too, so -0.25 lies in pixel -1 with a
        // fraction of 0.75.
        const int left = int(px >> 16);
        const int top = int(py >> 16);
        if (!m_smooth) {
            buffer[i] = PixelAt(left, top);
            continue;
        }
        // The upper eight bits of the fraction, as the right neighbour's share of 256: 0.25 gives
        // 64.
        const unsigned right = px >> 8 & 255;
        const unsigned lower = py >> 8 & 255;
        std::uint32_t p00, p10, p01, p11;
        // Only when all four neighbours lie inside the part may they be read directly.
        if (left >= m_part.left && left + 1 < m_part.right && top >= m_part.top && top + 1 < m_part.bottom) {
            const std::uint32_t* row = m_level->Row(top) + left;
            p00 = row[0];
            p10 = row[1];
            p01 = row[m_level->width];
            p11 = row[m_level->width + 1];
        } else {
            p00 = PixelAt(left, top);
            p10 = PixelAt(left + 1, top);
            p01 = PixelAt(left, top + 1);
            p11 = PixelAt(left + 1, top + 1);
        }
        // Mixes two channels at a time with shares that add up to 256. 100 and 200 with part 64
        // give (19200 + 12800 + 128) >> 8 = 125. The sums stay below 65536, so no channel spills
        // over.
        auto mix = [](std::uint32_t a, std::uint32_t b, unsigned part) {
            std::uint32_t even = ((a & 0xFF00FF) * (256 - part) + (b & 0xFF00FF) * part + 0x800080) >> 8 & 0xFF00FF;
            // These channels were moved down by 8 first, so the product already stands in their
            // final place and needs only the mask.
            std::uint32_t odd =
                ((a >> 8 & 0xFF00FF) * (256 - part) + (b >> 8 & 0xFF00FF) * part + 0x800080) & 0xFF00FF00;
            return even | odd;
        };
        buffer[i] = mix(mix(p00, p10, right), mix(p01, p11, right), lower);
    }
    // Pixels are premultiplied, so the opacity scales all four channels.
    if (m_opacity != 255) {
        for (int i = 0; i < count; ++i)
            buffer[i] = Scale(buffer[i], m_opacity);
    }
}

}
