/*
 * Draws font glyphs on a canvas, as cached coverage masks or, when they are large or antialiasing
 * is off, as filled paths. Draw chooses the way; for a mask it rounds the pen to quarter pixels
 * and looks in a cache of its thread. On a miss the outline becomes a Path, is flattened and swept
 * into bytes. Small upright text has its heights fitted to the pixels on the way. The cache
 * outlives the painters, so its key must hold everything that changes a mask.
 */
#include "platform/vector/Glyphs.h"

#include <algorithm>
#include <cmath>
#include <cstring>
#include <unordered_map>

namespace platform::vector
{

namespace
{

// From here on a glyph is filled like any other shape.
constexpr double LargestMask = 100;
// Small letters stand on whole pixels with their feet and heads, or they look blurred.
constexpr double LargestFitted = 36;

// The matrix is stored multiplied by the font size, so size 12 at scale 2 shares its masks with
// size 24 at scale 1.
struct Key {
    const host::FontFace* face;
    std::uint32_t glyph;
    std::uint32_t step; // quarters of a pixel
    float matrix[4];

    // Comparing bytes keeps equality in step with the hash. 0 and -0 count as different, which
    // only costs a second mask.
    bool operator==(const Key& other) const { return std::memcmp(this, &other, sizeof *this) == 0; }
};
// 8 + 4 + 4 + 16 bytes leave no padding, whose stray bytes would spoil comparison and hash. A new
// field also needs more words in KeyHash.
static_assert(std::has_unique_object_representations_v<decltype(Key::step)> && sizeof(Key) == 32);

struct KeyHash {
    size_t operator()(const Key& key) const
    {
        std::uint64_t words[4];
        std::memcpy(words, &key, sizeof words);
        std::uint64_t hash = 0;
        // The multiplication carries bits upward and the shift folds them back down, so the high
        // bits of a word reach the low bits of the result too. The comma keeps both steps inside
        // the loop.
        for (std::uint64_t word : words)
            hash = (hash ^ word) * 0x9E3779B97F4A7C15, hash ^= hash >> 32;
        return hash;
    }
};

// The corner is counted from the pen's whole pixel, so top is negative for what stands above the
// baseline. Coverage has one byte for each pixel, row by row without gaps.
struct Glyph {
    int left = 0, top = 0;
    int width = 0, height = 0;
    std::vector<std::uint8_t> coverage;
};

class MaskWriter final : public SpanSink
{
public:
    MaskWriter(Glyph& glyph) : m_glyph(glyph) {}
    void Run(int y, int x, int length, std::uint8_t coverage) override { std::memset(At(x, y), coverage, length); }
    void Mask(int y, int x, int length, const std::uint8_t* coverage, const Sides*) override
    {
        std::memcpy(At(x, y), coverage, length);
    }

private:
    std::uint8_t* At(int x, int y)
    {
        // There is no range check, so spans must stay inside the box given to the rasterizer. With
        // left -1, top -9 and width 6, pixel (1, -7) is at 2 * 6 + 2 = 14.
        return &m_glyph.coverage[size_t(y - m_glyph.top) * m_glyph.width + (x - m_glyph.left)];
    }
    Glyph& m_glyph;
};

Glyph MakeMask(const Path& path, const Matrix& matrix)
{
    Polylines lines;
    path.Flatten(matrix, 0.05, lines);
    constexpr int Most = int(LargestMask) * 8;
    const RECT box = PixelsOf(lines.Bounds(), {-Most, -Most, Most, Most});
    Glyph glyph{box.left, box.top, box.right - box.left, box.bottom - box.top, {}};
    glyph.coverage.resize(size_t(glyph.width) * glyph.height);
    // Blanks such as the space end here; Draw still caches the empty result.
    if (glyph.coverage.empty())
        return glyph;
    // Kept from call to call for reuse, one for each thread so that no lock is needed.
    thread_local Rasterizer rasterizer;
    rasterizer.Begin(box, true);
    for (const Polylines::Figure& figure : lines.figures)
        rasterizer.AddFigure(lines.PointsOf(figure), figure.count);
    MaskWriter writer(glyph);
    rasterizer.Sweep(true, writer);
    return glyph;
}

// Moves the heights that letters share to whole pixels. Strokes that lie there keep their thickness; what is between
// them gives way. `pixels` is the em's height.
class HeightFitter
{
public:
    HeightFitter(const host::FaceDesign& design, double pixels)
    {
        const double unit = pixels / std::max(1, design.unitsPerEm);
        const double small = design.xHeight * unit;
        const double tall = design.capHeight * unit;
        const double smallFitted = std::max(1.0, std::round(small));
        const double tallFitted = std::max(smallFitted + 1, std::round(tall));
        const double overshoot = pixels * 0.025; // round letters reach a little further than straight ones
        const double stroke = std::min(pixels * 0.08, smallFitted / 4);
        // Makes sure that the heights added below rise strictly, or Fit would divide by zero or
        // run backwards. Otherwise the table stays empty and Fit changes nothing. For an em of 16
        // pixels with small letters 8.32 and capitals 11.52 high, the stroke is 1.28 and the
        // overshoot 0.4; 8.32 > 5.12 and 11.52 > 11.28 hold, so the heights go to 8 and 12.
        if (!(small > 4 * stroke && tall > small + 2 * stroke + overshoot))
            return;
        Add(-overshoot, 0);
        Add(0, 0);
        Add(stroke, stroke);
        Add(small - stroke, smallFitted - stroke);
        Add(small, smallFitted);
        Add(small + overshoot, smallFitted);
        Add(tall - stroke, tallFitted - stroke);
        Add(tall, tallFitted);
        Add(tall + overshoot, tallFitted);
    }
    // Upward from the baseline, in pixels.
    double Fit(double y) const
    {
        if (m_count == 0 || y <= m_from[0])
            return y;
        int i = 1;
        while (i < m_count && y > m_from[i])
            ++i;
        // Above the last entry everything moves by the same amount as that entry.
        if (i == m_count)
            return y - m_from[i - 1] + m_to[i - 1];
        // Interpolates between neighbours. In the example above, 4.16 lies halfway between 1.28
        // and 7.04, which go to 1.28 and 6.72, so it becomes 4.
        return m_to[i - 1] + (y - m_from[i - 1]) * (m_to[i] - m_to[i - 1]) / (m_from[i] - m_from[i - 1]);
    }

private:
    void Add(double from, double to)
    {
        m_from[m_count] = from;
        m_to[m_count++] = to;
    }
    // Room for exactly the nine Add calls of the constructor.
    double m_from[9];
    double m_to[9];
    int m_count = 0;
};

}

GlyphPainter::GlyphPainter(Canvas& canvas, const Matrix& matrix, float size, const Paint& paint)
    : m_canvas(canvas), m_matrix(matrix), m_size(size), m_paint(paint)
{
    m_isUpright = matrix._12 == 0 && matrix._21 == 0 && matrix._11 > 0 && matrix._22 > 0;
    // Measures the em along its longer transformed axis: size 20 at scale 6 gives 120 pixels,
    // which is too large for a mask.
    m_isLarge = size * std::max(std::hypot(matrix._11, matrix._12), std::hypot(matrix._21, matrix._22)) > LargestMask;
}

// In the matrix' units, from the pen.
Path GlyphPainter::Outline(const host::FontFace& face, std::uint32_t glyph) const
{
    const host::GlyphOutline& outline = face.Outline(glyph);
    const float unit = m_size / std::max(1, face.Design().unitsPerEm);
    const double pixels = m_size * m_matrix._22;
    const bool fits = m_isUpright && pixels <= LargestFitted && !face.Design().symbols;
    const HeightFitter fitter(face.Design(), pixels);
    auto map = [&](host::GlyphOutline::Point point) {
        const float y = point.y * unit;
        // Here y points down, so it is negated to a height, scaled to pixels, fitted and taken
        // back. At scale 2, y = -4.16 is 8.32 pixels high, is fitted to 8 and returns as -4.
        return Point{point.x * unit, fits ? float(-fitter.Fit(-y * m_matrix._22) / m_matrix._22) : y};
    };

    Path path;
    path.isWinding = true;
    bool isOpen = false;
    Point last{};
    // Advances by as many points as each verb uses, so verbs and points must match.
    const host::GlyphOutline::Point* next = outline.points.data();
    for (host::GlyphOutline::Verb verb : outline.verbs) {
        switch (verb) {
        case host::GlyphOutline::Move:
            // Contours have no closing verb; the next Move or the end of the outline closes them.
            if (std::exchange(isOpen, true))
                path.End(true);
            path.Begin(last = map(*next++));
            break;
        case host::GlyphOutline::Line: path.LineTo(last = map(*next++)); break;
        case host::GlyphOutline::Quad: {
            const Point control = map(next[0]);
            const Point end = map(next[1]);
            next += 2;
            // Raises the quadratic curve to a cubic one of the same shape, with controls two
            // thirds of the way to the old one: 0, 3, 6 gives 2 and 4.
            path.CurveTo({last.x + (control.x - last.x) * 2 / 3, last.y + (control.y - last.y) * 2 / 3},
                         {end.x + (control.x - end.x) * 2 / 3, end.y + (control.y - end.y) * 2 / 3}, end);
            last = end;
            break;
        }
        case host::GlyphOutline::Cubic:
            path.CurveTo(map(next[0]), map(next[1]), last = map(next[2]));
            next += 3;
            break;
        }
    }
    if (isOpen)
        path.End(true);
    return path;
}

void GlyphPainter::Draw(const host::FontFace& face, std::uint32_t glyph, Point pen)
{
    const Point place = Map(m_matrix, pen);
    Matrix shape{m_matrix._11, m_matrix._12, m_matrix._21, m_matrix._22, 0, 0};
    if (m_isLarge || !m_canvas.IsAntialias()) {
        shape._31 = place.x;
        shape._32 = place.y;
        m_canvas.FillPath(Outline(face, glyph), shape, m_paint);
        return;
    }
    // Keeps the conversions to int below in range; written so that NaN fails as well.
    if (!(std::abs(place.x) < 1e6f && std::abs(place.y) < 1e6f))
        return;
    // Counts in quarter pixels, rounded to the nearest. 10.3 gives 41, which is pixel 10 and step
    // 1; -0.3 gives -1, which is pixel -1 and step 3, that is -0.25.
    const int x = int(std::floor(place.x * 4 + 0.5f));
    // Upright text stands with its baseline on the pixels.
    const int y = m_isUpright ? int(std::floor(place.y + 0.5f)) * 4 : int(std::floor(place.y * 4 + 0.5f));

    thread_local std::unordered_map<Key, Glyph, KeyHash> masks;
    constexpr size_t MostMasks = 20000;
    const Key key{&face,
                  glyph,
                  std::uint32_t((x & 3) | (y & 3) << 2),
                  {shape._11 * m_size, shape._12 * m_size, shape._21 * m_size, shape._22 * m_size}};
    auto found = masks.find(key);
    if (found == masks.end()) {
        // A full cache is emptied as a whole, before the new mask goes in, so the reference taken
        // below stays valid.
        if (masks.size() >= MostMasks)
            masks.clear();
        // Only the fraction goes into the mask; whole pixels are added when drawing, so one mask
        // serves every place with the same fraction.
        shape._31 = (x & 3) / 4.0f;
        shape._32 = (y & 3) / 4.0f;
        found = masks.emplace(key, MakeMask(Outline(face, glyph), shape)).first;
    }
    const Glyph& mask = found->second;
    if (mask.width)
        m_canvas.DrawMask((x >> 2) + mask.left, (y >> 2) + mask.top,
                          {mask.coverage.data(), mask.width, mask.width, mask.height}, m_paint);
}

}
