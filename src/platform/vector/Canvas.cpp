/*
 * Draws paths, rectangles, strokes and masks with a Paint into a pixel buffer, under a stack of
 * clips and layers. SetTarget comes first; each push or pop then runs Update, which settles the
 * buffer, the clip and the area that drawing uses. Shapes become lines, the rasterizer turns those
 * into rows of coverage, and Filler cuts the rows to the clip and blends them. Simple rectangles
 * and upright lines take shorter ways. Filler also remembers edge pixels, so that neighbouring
 * figures join without a seam. A layer collects its content in an image of its own, which PopLayer
 * draws onto what lies below.
 */
#include "platform/vector/Canvas.h"

#include <algorithm>
#include <cmath>
#include <cstring>
#include <utility>

#include "platform/base/Rects.h"
#include "platform/host/Workers.h"
#include "platform/vector/PixelVectors.h"

namespace platform::vector
{

namespace
{

// How far straight pieces may be from the curves they stand for, in pixels.
constexpr double Tolerance = 0.1;

// So many edge pixels are remembered; further ones replace them. Neither those of a row nor those of a column share a
// place, and others only far from each other.
constexpr int EdgeShift = 14;
// A power of two, so that unsigned overflow in the slot's computation, as with a negative y, does
// not disturb the remainder.
constexpr unsigned EdgeCount = 1 << EdgeShift;
// Odd, hence without a common factor with EdgeCount, so the rows of a column get different slots:
// at x = 0, row 1 goes to 10125 and row 2 to 20250 - 16384 = 3866.
constexpr unsigned EdgeStep = 10125;

// Takes `out` away from the pixel and puts `in` in its place.
std::uint32_t Exchange(std::uint32_t pixel, std::uint32_t out, std::uint32_t in)
{
    // Works on one channel at a time: 200 with 60 out and 100 in gives 240. Both shares are
    // rounded, so the result can miss the range by a little and is clamped, or it would spill into
    // the next channel.
    auto channel = [&](int shift) {
        int value = int(pixel >> shift & 255) - int(out >> shift & 255) + int(in >> shift & 255);
        return std::uint32_t(std::clamp(value, 0, 255)) << shift;
    };
    return channel(0) | channel(8) | channel(16) | channel(24);
}

}

// What PopLayer needs to draw the layer. Mask and opacity paint are copies, because they are used
// long after the call to PushLayer has returned.
struct Canvas::Layer {
    // The place of the image in the target's coordinates.
    RECT area{};
    std::shared_ptr<Image> image; // null: only a clip
    bool hasMask = false;
    Path mask;
    Matrix maskMatrix{};
    bool antialiasMask = true;
    float opacity = 1;
    bool hasOpacityPaint = false;
    Paint opacityPaint;
};

// Takes rows of coverage and paints them.
class Canvas::Filler final : public SpanSink
{
public:
    // The paint is kept by reference and must outlive the filler. For figures whose direction is
    // reversed, m_turn rotates the side bits by four of eight places, which is half a turn.
    Filler(Canvas& canvas, const Paint& paint, bool isReversed = false)
        : m_canvas(canvas), m_paint(paint), m_turn(isReversed ? 4 : 0)
    {
    }

    void Run(int y, int x, int length, std::uint8_t coverage) override
    {
        // A soft clip edge gives each pixel its own coverage, so the single value is spread over a
        // row first. m_soft starts at x, hence the index from - x.
        if (IsOnSoftEdge(y, x, length)) {
            m_soft.assign(length, coverage);
            Soften(y, x, length);
            return Pieces(y, x, length,
                          [&](int from, int count) { Blend(y, from, count, &m_soft[from - x], nullptr); });
        }
        Pieces(y, x, length, [&](int from, int count) { Blend(y, from, count, coverage); });
    }

    void Mask(int y, int x, int length, const std::uint8_t* coverage, const Sides* sides) override
    {
        if (IsOnSoftEdge(y, x, length)) {
            m_soft.assign(coverage, coverage + length);
            Soften(y, x, length);
            coverage = m_soft.data();
        }
        constexpr int Short = 16, Long = 64; // an edge along a row
        // BlendPlain neither cuts to a list of rectangles nor fetches colours, so it needs a
        // single clip rectangle and a plain paint.
        if (length <= (sides ? Long : Short) && m_paint.IsPlain() && m_canvas.m_clip.size() == 1)
            return BlendPlain(y, x, length, coverage, sides);
        Pieces(y, x, length, [&](int from, int count) {
            Blend(y, from, count, coverage + (from - x), sides ? sides + (from - x) : nullptr);
        });
    }

    // A run that may lie along an edge.
    void Level(int y, int x, int length, std::uint8_t coverage, Sides side)
    {
        const bool isWithinRow = side & Opposite(side); // where thousands may lie, and no seam is seen
        if (coverage == 255 || isWithinRow)
            return Run(y, x, length, coverage);
        // The two arrays are filled once and serve each part: a length of 600 is drawn as 256, 256
        // and 88. As memset counts bytes, Sides has to be one byte wide.
        constexpr int Part = 256;
        std::uint8_t levels[Part];
        Sides sides[Part];
        std::memset(levels, coverage, std::min(length, Part));
        std::memset(sides, side, std::min(length, Part));
        for (; length > 0; x += Part, length -= Part)
            Mask(y, x, std::min(length, Part), levels, sides);
    }

private:
    template <class Draw>
    void Pieces(int y, int x, int length, Draw draw)
    {
        // With one rectangle the span is taken as lying inside it already, since m_area has been
        // cut by it.
        if (m_canvas.m_clip.size() == 1)
            return draw(x, length);
        for (const RECT& rect : m_canvas.m_clip) {
            // Relies on the rectangles being sorted by their top: the first one that begins below
            // this row ends the search.
            if (rect.top > y)
                break;
            int from = std::max(x, int(rect.left));
            int end = std::min(x + length, int(rect.right));
            if (y < rect.bottom && from < end)
                draw(from, end - from);
        }
    }

    // Spans wholly inside a soft clip need no softening and keep the quick way.
    bool IsOnSoftEdge(int y, int x, int length) const
    {
        return m_canvas.m_isClipSoft && !m_canvas.IsInsideClip({float(x), float(y), float(x + length), float(y + 1)});
    }

    // The clip's edges run through pixels.
    void Soften(int y, int x, int length)
    {
        // The length of the pixel that lies within the clip. With the left edge at 10.25, pixel 10
        // gets 0.75; in a row that is half inside, the part is 0.375, and a coverage of 255
        // becomes 96.
        auto inside = [](double low, double high, int pixel) {
            return std::clamp(std::min(high, pixel + 1.0) - std::max(low, double(pixel)), 0.0, 1.0);
        };
        const Box& box = m_canvas.m_clipBox;
        const double row = inside(box.top, box.bottom, y);
        for (int i = 0; i < length; ++i) {
            double part = row * inside(box.left, box.right, x + i);
            if (part < 1)
                m_soft[i] = std::uint8_t(m_soft[i] * part + 0.5);
        }
    }

    void Blend(int y, int x, int count, std::uint8_t coverage)
    {
        std::uint32_t* pixels = m_canvas.m_pixels.Row(y) + x;
        const AlphaRule rule = m_canvas.m_pixels.rule;
        std::uint32_t color;
        // Succeeds when one colour serves the whole row, so no colours have to be fetched.
        if (m_paint.ColorOfRow(y, color))
            return BlendRow(pixels, count, color, coverage, rule);
        const std::uint32_t* colors = Colors(y, x, count);
        // Nothing of the old pixel remains, so the colours are stored without blending, apart from
        // the alpha rule of the target.
        if (coverage == 255 && m_paint.IsOpaque()) {
            for (int i = 0; i < count; ++i)
                pixels[i] = (colors[i] & rule.keep) | rule.set;
            return;
        }
        BlendRow(pixels, count, colors, coverage, rule);
    }

    void Blend(int y, int x, int count, const std::uint8_t* coverage, const Sides* sides)
    {
        std::uint32_t* pixels = m_canvas.m_pixels.Row(y) + x;
        const AlphaRule rule = m_canvas.m_pixels.rule;
        std::uint32_t color;
        const bool isPlain = m_paint.ColorOfRow(y, color);
        const std::uint32_t* colors = isPlain ? nullptr : Colors(y, x, count);
        if (!sides) {
            if (isPlain)
                BlendRow(pixels, count, color, coverage, rule);
            else
                BlendRow(pixels, count, colors, coverage, rule);
            return;
        }
        // Only pixels that the edge runs through can be shared with another figure.
        constexpr int Part = 64;
        // Blending overwrites the pixels, but Fit and RememberEight need the values from before,
        // so they are saved in parts that fit a small array.
        for (int start = 0; start < count; start += Part) {
            const int end = std::min(count, start + Part);
            std::uint32_t before[Part];
            std::copy(pixels + start, pixels + end, before);
            if (isPlain)
                BlendRow(pixels + start, end - start, color, coverage + start, rule);
            else
                BlendRow(pixels + start, end - start, colors + start, coverage + start, rule);
            for (int first = start; first < end; first += 8) {
                std::uint64_t partial = PartialBytes(coverage + first, end - first);
                // All eight can only be partial when eight are left, since PartialBytes counts the
                // lacking ones as 0. So RememberEight never reads past the span.
                if (partial == AllPartial && RememberEight(pixels + first, before + (first - start), x + first, y,
                                                           coverage + first, sides + first))
                    continue;
                // Each marked byte has just its top bit set, so the lowest set bit divided by 8 is
                // the pixel's index: bit 15 belongs to pixel 1. The step clears that bit.
                for (; partial; partial &= partial - 1) {
                    const int i = first + __builtin_ctzll(partial) / 8;
                    Fit(pixels[i], before[i - start], x + i, y, colors ? colors[i] : color, coverage[i], sides[i]);
                }
            }
        }
    }

    // The same for the usual case, a plain colour in the few pixels of an edge.
    void BlendPlain(int y, int x, int count, const std::uint8_t* coverage, const Sides* sides)
    {
        std::uint32_t* pixels = m_canvas.m_pixels.Row(y) + x;
        const AlphaRule rule = m_canvas.m_pixels.rule;
        std::uint32_t color;
        // The result needs no check, as Mask comes here with plain paints only.
        m_paint.ColorOfRow(y, color);
        // The pixel as it looks where the colour covers it fully, for the comparison below.
        const std::uint32_t there = (color & rule.keep) | rule.set;
        int i = 0;
        for (; i + 4 <= count; i += 4) {
            std::uint32_t four;
            std::memcpy(&four, coverage + i, sizeof four);
            if (!four)
                continue;
            const Group<4> before = Load<4>(pixels + i);
            // Subtracting an empty group spreads the one colour over four pixels.
            Over<4>(pixels + i, Times<4>(color - Group<4>{}, Spread<4>(coverage + i)), rule);
            if (!sides)
                continue;
            // Nothing shines through where the colour was there already.
            const auto changed = __builtin_convertvector(before != there, Vectors<4>::Coverage);
            std::uint32_t partial;
            std::memcpy(&partial, &changed, sizeof partial);
            constexpr std::uint32_t Low = 0x7F7F7F7F;
            auto nonZero = [](std::uint32_t v) { return ((v & Low) + Low) | v; };
            // The same marks as in PartialBytes, for four bytes, and limited to the pixels that
            // had another colour before.
            for (partial &= nonZero(four) & nonZero(~four) & ~Low; partial; partial &= partial - 1) {
                const int k = __builtin_ctz(partial) / 8;
                Fit(pixels[i + k], before[k], x + i + k, y, color, coverage[i + k], sides[i + k]);
            }
        }
        // The last one to three pixels, one at a time.
        for (; i < count; ++i) {
            if (!coverage[i])
                continue;
            const std::uint32_t before = pixels[i];
            OverOne(pixels + i, Scale(color, coverage[i]), rule);
            if (sides && coverage[i] != 255)
                Fit(pixels[i], before, x + i, y, color, coverage[i], sides[i]);
        }
    }

    // The highest bit of each byte that is neither 0 nor 255.
    static constexpr std::uint64_t AllPartial = 0x8080808080808080;
    static std::uint64_t PartialBytes(const std::uint8_t* bytes, int count)
    {
        std::uint64_t value = 0;
        if (count >= 8) {
            std::memcpy(&value, bytes, 8);
        } else {
            for (int i = 0; i < count; ++i)
                value |= std::uint64_t(bytes[i]) << 8 * i;
        }
        constexpr std::uint64_t Low = 0x7F7F7F7F7F7F7F7F;
        // Adding 0x7F to the lower seven bits carries into the top bit if one of them is set, and
        // never beyond the byte; the OR adds bytes with only the top bit set. Applied to the value
        // and its complement, this excludes 0 and 255: 1 is marked, while 255 has the complement 0
        // and is not.
        auto nonZero = [](std::uint64_t v) { return ((v & Low) + Low) | v; };
        return nonZero(value) & nonZero(~value) & ~Low;
    }

    // Tells apart the pixels that share a slot. The pass is part of it, so a new pass makes older
    // entries stale without clearing the table. The two lowest bits separate x from x + 16384,
    // which falls on the same slot.
    std::uint32_t KeyOf(int x, int y) const { return m_canvas.m_pass << 18 | (y & 0xFFFF) << 2 | (x >> EdgeShift & 3); }

    // Edges along a row are long, and mostly the first ones there. False: one may be shared with another figure.
    bool RememberEight(const std::uint32_t* pixels, const std::uint32_t* before, int x, int y,
                       const std::uint8_t* coverage, const Sides* sides)
    {
        if (std::equal(before, before + 8, pixels))
            return true; // nothing shines through where the colour was there already
        const unsigned place = (y * EdgeStep + x) % EdgeCount;
        const std::uint32_t key = KeyOf(x, y);
        // The eight pixels must have consecutive slots and one key; near the end of the table or
        // where x crosses a multiple of 16384, Fit handles them singly.
        if (place > EdgeCount - 8 || key != KeyOf(x + 7, y))
            return false;
        EdgePixel* edges = &m_canvas.m_edges[place];
        bool isKnown = false;
        for (int i = 0; i < 8; ++i)
            isKnown |= edges[i].key == key;
        // Written only if none of the eight was known, so an entry that Fit could still join to is
        // never lost here.
        for (int i = 0; i < 8 && !isKnown; ++i)
            edges[i] = {key, before[i], pixels[i], coverage[i], Sides(sides[i] << m_turn | sides[i] >> m_turn)};
        return !isKnown;
    }

    // Two figures side by side share the pixels along their edge. Drawn one after the other, the second would cover
    // part of the first's share, and what lies below both would shine through as a thin line. So where the edges face
    // each other and leave room for both, the second takes its share from what lies below.
    void Fit(std::uint32_t& pixel, std::uint32_t before, int x, int y, std::uint32_t color, unsigned coverage,
             Sides side)
    {
        side = Sides(side << m_turn | side >> m_turn);
        EdgePixel& edge = m_canvas.m_edges[(y * EdgeStep + x) % EdgeCount];
        const std::uint32_t key = KeyOf(x, y);
        // The entry counts only if the pixel hasn't been painted over since. The sum may exceed
        // 255 by two, because both coverages are rounded: 128 and 128 still fit.
        if (edge.key == key && edge.after == before && edge.coverage + coverage <= 257 &&
            DoFace(side, Sides(edge.sides))) {
            const AlphaRule rule = m_canvas.m_pixels.rule;
            const std::uint32_t share = Scale(color, coverage);
            // Two black halves on white show the effect. The first, with coverage 128, leaves 127.
            // The second takes 128 of the white away and adds black, which gives -1, clamped to 0.
            // Plain blending would leave 63, a grey line.
            pixel = (Exchange(before, Scale(edge.under, share >> 24), share) & rule.keep) | rule.set;
            // The entry goes on with the sums, so a third figure meeting in this pixel can join
            // too.
            edge.after = pixel;
            edge.coverage += coverage;
            edge.sides |= side;
            return;
        }
        // No partner here: the blended pixel stays, and the entry starts anew with this figure.
        edge = {key, before, pixel, std::uint16_t(coverage), side};
    }

    // Within an eighth of the circle.
    static bool DoFace(Sides a, Sides b)
    {
        // The byte is doubled so that the shifts by one place wrap round: bits 7 and 0 are
        // neighbours as well.
        const unsigned facing = Opposite(b) * 0x0101u;
        return a & (facing | facing << 1 | facing >> 1 | facing >> 7);
    }

    const std::uint32_t* Colors(int y, int x, int count)
    {
        // Callers must read through the returned pointer. The buffer grows a little beyond the
        // need, so that slightly longer rows don't resize it again.
        if (m_buffer.size() < size_t(count))
            m_buffer.resize(count + 64);
        return m_paint.Fetch(x, y, count, m_buffer.data());
    }

    Canvas& m_canvas;
    const Paint& m_paint;
    // Either 0 or 4; with 0, the two shifts leave the sides unchanged.
    const int m_turn;
    std::vector<std::uint32_t> m_buffer;
    std::vector<std::uint8_t> m_soft;
};

// --- Target, clips and layers

// A canvas is often for one small picture only, and new tables would cost more than drawing it. So canvases leave their
// own to the next ones, and no two of them count the same passes.
struct Canvas::Tables {
    Rasterizer rasterizer;
    std::vector<EdgePixel> edges;
};
struct Canvas::Spare {
    // The flag needs no destructor, so canvases destroyed later on this thread can still read it.
    ~Spare() { isOver = true; }

    std::vector<Tables> tables;
    static thread_local bool isOver; // canvases may live longer than what their thread keeps
};
thread_local bool Canvas::Spare::isOver = false;
thread_local Canvas::Spare Canvas::s_spare;
thread_local std::uint32_t Canvas::s_passes = 0;

Canvas::Canvas()
{
    // Without spare tables the canvas starts with an empty m_edges, which is given its size when a
    // figure first needs it.
    if (Spare::isOver || s_spare.tables.empty())
        return;
    m_rasterizer = std::move(s_spare.tables.back().rasterizer);
    m_edges = std::move(s_spare.tables.back().edges);
    s_spare.tables.pop_back();
}

Canvas::~Canvas()
{
    constexpr size_t MaxSpare = 4;
    // Empty edges mean that no table was ever made here, so there is nothing worth keeping. At
    // most four sets wait per thread.
    if (!Spare::isOver && !m_edges.empty() && s_spare.tables.size() < MaxSpare)
        s_spare.tables.push_back({std::move(m_rasterizer), std::move(m_edges)});
}

// The clip rectangles are not copied, so they must stay valid while this target is drawn to, and
// they must be sorted by top for Filler. Clips and layers still open are dropped without being
// drawn; Finish has to come before if they should show.
void Canvas::SetTarget(const Pixels& pixels, std::span<const RECT> clip)
{
    m_target = pixels;
    m_targetClip = clip;
    m_entries.clear();
    m_changed = {};
    Update();
}

void Canvas::Finish()
{
    // Looking at the kind of the last entry makes each pop take exactly that one, so layers are
    // closed from the innermost outwards.
    while (!m_entries.empty()) {
        if (m_entries.back().isLayer)
            PopLayer();
        else
            PopClip();
    }
}

// Works out where drawing goes and what cuts it.
void Canvas::Update()
{
    // Another buffer or clip may apply from here on, so remembered edges must not match any more.
    m_pass = ++s_passes;
    m_pixels = m_target;
    m_clip = m_targetClip;
    size_t first = 0;
    for (size_t i = 0; i < m_entries.size(); ++i) {
        // The last layer with an image wins. Clips pushed before it are left out here, since they
        // cut the image when it is drawn.
        if (Layer* layer = m_entries[i].layer.get(); layer && layer->image) {
            // The base is moved so that target coordinates work for the image as well. With left
            // 10, top 5 and width 100 it lies 510 pixels before the data, and pixel (10, 5) is the
            // first one.
            m_pixels = {layer->image->pixels.data() - std::ptrdiff_t(layer->area.top) * layer->image->width -
                            layer->area.left,
                        layer->image->width,
                        layer->area,
                        {}};
            // The span points into the layer, which has its own allocation and so stays put when
            // m_entries grows.
            m_clip = {&layer->area, 1};
            first = i + 1;
        }
    }
    const RECT& area = m_pixels.area;
    m_clipBox = {float(area.left), float(area.top), float(area.right), float(area.bottom)};
    // A single rectangle is merged into the box; with several, Filler cuts each row to them.
    if (m_clip.size() == 1) {
        const RECT& clip = m_clip[0];
        m_clipBox =
            vector::Intersect(m_clipBox, {float(clip.left), float(clip.top), float(clip.right), float(clip.bottom)});
    }
    for (size_t i = first; i < m_entries.size(); ++i)
        m_clipBox = vector::Intersect(m_clipBox, m_entries[i].clip);
    if (m_clip.empty() || m_clipBox.IsEmpty())
        m_clipBox = {};
    m_area = PixelsOf(m_clipBox, area);
    auto isWhole = [](float value) { return value == std::floor(value); };
    // One edge at a fraction of a pixel is enough to send spans that cross the box through Soften.
    m_isClipSoft =
        !(isWhole(m_clipBox.left) && isWhole(m_clipBox.top) && isWhole(m_clipBox.right) && isWhole(m_clipBox.bottom));
}

namespace
{

// Edges that miss a pixel's border by no more than rounding lie on it.
Box Settle(const Box& box)
{
    // The limit is 1/512, about 0.00195: 9.999 becomes 10, and 9.99 stays.
    auto settle = [](float value) {
        float whole = std::round(value);
        return std::abs(value - whole) < 1 / 512.0f ? whole : value;
    };
    return {settle(box.left), settle(box.top), settle(box.right), settle(box.bottom)};
}

}

void Canvas::PushClip(const Box& box)
{
    Box clip = Settle(box);
    // Without antialiasing the clip gets whole pixels, so it never softens what it cuts.
    if (!m_antialias)
        clip = {std::round(clip.left), std::round(clip.top), std::round(clip.right), std::round(clip.bottom)};
    m_entries.push_back({false, clip, nullptr});
    Update();
}

void Canvas::PopClip()
{
    // Takes the latest clip even if a layer was pushed after it.
    auto entry = std::find_if(m_entries.rbegin(), m_entries.rend(), [](const Entry& entry) { return !entry.isLayer; });
    if (entry == m_entries.rend())
        return;
    // The base of a reverse iterator lies one element further on, so stepping first gives the
    // entry that was found.
    m_entries.erase(std::next(entry).base());
    Update();
}

void Canvas::PushLayer(const LayerOptions& options)
{
    auto layer = std::make_unique<Layer>();
    Box box = Settle(options.bounds);
    bool isRectangle = !options.mask;
    if (options.mask) {
        const Box mask = Settle(options.mask->Bounds(options.maskMatrix));
        // A rectangle that is rotated or skewed has to be cut as a path, like other masks.
        isRectangle = options.mask->IsRectangle() && IsAxisAligned(options.maskMatrix);
        box = vector::Intersect(box, mask);
    }
    if (box.IsEmpty())
        box = {};
    // Where only a rectangle is cut out, drawing can go straight to its place.
    if (!isRectangle || options.opacity < 1 || options.opacityPaint) {
        layer->area = Bounds(box);
        layer->image = std::make_shared<Image>(std::max<int>(0, layer->area.right - layer->area.left),
                                               std::max<int>(0, layer->area.bottom - layer->area.top));
        layer->opacity = options.opacity;
        if (options.mask) {
            layer->hasMask = true;
            layer->mask = *options.mask;
            layer->maskMatrix = options.maskMatrix;
            layer->antialiasMask = options.antialiasMask;
        }
        if (options.opacityPaint) {
            layer->hasOpacityPaint = true;
            layer->opacityPaint = *options.opacityPaint;
        }
    }
    // The entry is pushed even when there is no image, so that PopLayer finds its partner; its box
    // then acts as a clip.
    m_entries.push_back({true, box, std::move(layer)});
    Update();
}

void Canvas::PopLayer()
{
    auto found = std::find_if(m_entries.rbegin(), m_entries.rend(), [](const Entry& entry) { return entry.isLayer; });
    if (found == m_entries.rend())
        return;
    auto entry = std::next(found).base();
    std::unique_ptr<Layer> layer = std::move(entry->layer);
    // What was pushed after it doesn't cut the layer's picture.
    std::vector<Entry> later(std::make_move_iterator(entry + 1), std::make_move_iterator(m_entries.end()));
    m_entries.erase(entry, m_entries.end());
    // With the layer's entry gone, this switches drawing back to what lies below, so it must run
    // before Composite.
    Update();
    if (layer->image)
        Composite(*layer);
    if (!later.empty()) {
        std::move(later.begin(), later.end(), std::back_inserter(m_entries));
        Update();
    }
}

void Canvas::Composite(Layer& layer)
{
    const RECT& area = layer.area;
    if (IsEmpty(area))
        return;
    Image& image = *layer.image;
    // The image's pixels are scaled row by row with the alpha of the opacity paint; its colours
    // play no part.
    if (layer.hasOpacityPaint) {
        std::vector<std::uint32_t> buffer(image.width);
        for (int y = 0; y < image.height; ++y) {
            const std::uint32_t* colors = layer.opacityPaint.Fetch(area.left, area.top + y, image.width, buffer.data());
            std::uint32_t* pixels = image.Row(y);
            for (int x = 0; x < image.width; ++x)
                pixels[x] = Scale(pixels[x], colors[x] >> 24);
        }
    }
    // The matrix only moves the image to its area, and the layer's opacity is applied by the
    // paint.
    const Paint paint = Paint::Picture(layer.image, {0, 0, image.width, image.height}, layer.opacity,
                                       {1, 0, 0, 1, float(area.left), float(area.top)}, false, false);
    // The mask has its own antialiasing setting, which replaces the canvas's for this one drawing
    // and is put back at the end.
    const bool antialias = std::exchange(m_antialias, layer.antialiasMask);
    if (layer.hasMask)
        FillPath(layer.mask, layer.maskMatrix, paint);
    else
        FillPixels(Common(area, m_area), paint);
    m_antialias = antialias;
}

// --- Drawing

void Canvas::AddChanged(const RECT& rect)
{
    // Drawing into a layer doesn't touch the target yet; Composite reports the area once the layer
    // gets there.
    if (m_pixels.base != m_target.base)
        return;
    if (IsEmpty(m_changed))
        m_changed = rect;
    else
        m_changed = {std::min(m_changed.left, rect.left), std::min(m_changed.top, rect.top),
                     std::max(m_changed.right, rect.right), std::max(m_changed.bottom, rect.bottom)};
}

RECT Canvas::TakeChanged()
{
    // Handing the area out also empties it, so the next call tells only what was drawn in between.
    return std::exchange(m_changed, {});
}

void Canvas::Clear(std::uint32_t color)
{
    for (const RECT& clip : m_clip) {
        // The list of rectangles may reach beyond m_area, so each is cut to it, and one lying
        // outside gives a width of 0 at most.
        const RECT rect = Common(clip, m_area);
        for (int y = rect.top; y < rect.bottom; ++y)
            FillRow(m_pixels.Row(y) + rect.left, std::max<int>(0, rect.right - rect.left), color, m_pixels.rule);
    }
    // The remembered edges have been wiped out, and a new pass keeps later figures from joining to
    // them.
    m_pass = ++s_passes;
    if (!IsEmpty(m_area))
        AddChanged(m_area);
}

void Canvas::FillPixels(const RECT& rect, const Paint& paint)
{
    if (IsEmpty(rect))
        return;
    AddChanged(rect);
    // Done once before the rows are shared out, as the fillers on all threads read the same paint.
    paint.Prepare(rect);
    const int width = rect.right - rect.left, height = rect.bottom - rect.top;
    // Each share of rows gets a filler of its own, because a filler has buffers. Runs with full
    // coverage don't touch the table of edges, so the threads don't meet there.
    host::ShareRows(height, std::int64_t(width) * height, [&](int top, int bottom) {
        Filler filler(*this, paint);
        for (int y = rect.top + top; y < rect.top + bottom; ++y)
            filler.Run(y, rect.left, width, 255);
    });
}

// True when the box covers whole pixels only.
bool Canvas::ToPixelRect(const Box& box, RECT& rect) const
{
    // Cutting comes first, so a fraction that the clip removes doesn't count. The rectangle is set
    // even when the result is false.
    const Box cut = vector::Intersect(box, m_clipBox);
    rect = {LONG(std::lrint(cut.left)), LONG(std::lrint(cut.top)), LONG(std::lrint(cut.right)),
            LONG(std::lrint(cut.bottom))};
    auto isNear = [](float value, int whole) { return std::abs(value - whole) < 1 / 512.0f; };
    return !m_antialias || (isNear(cut.left, rect.left) && isNear(cut.top, rect.top) && isNear(cut.right, rect.right) &&
                            isNear(cut.bottom, rect.bottom));
}

namespace
{

// The same coverage as the rasterizer finds where edges lie between two pixels.
constexpr int One = 256;

int PartOf(float low, float high, int pixel)
{
    // Both ends are rounded to 256ths separately, so two boxes meeting at one place add up to
    // exactly 256. From 2.25 to 5, pixel 2 gets 256 - 64 = 192.
    const auto fixed = [pixel](float place) { return int(std::lrint(std::clamp(place - pixel, 0.0f, 1.0f) * One)); };
    return fixed(high) - fixed(low);
}

std::uint8_t CoverageOf(int width, int height)
{
    // Scales the area of at most 256 * 256 to 255, rounding to the nearest: 192 by 256 gives 191.
    return std::uint8_t((2 * width * height * 255 + One * One) / (2 * One * One));
}

}

// With edges between two pixels.
void Canvas::FillSoftRectangle(const Box& box, const Paint& paint)
{
    const RECT rect = Bounds(box);
    if (IsEmpty(rect))
        return;
    // Filler looks edges up in this table without checking its size.
    if (m_edges.empty())
        m_edges.resize(EdgeCount);
    paint.Prepare(rect);
    constexpr Sides Left = 1 << 6, Right = 1 << 2, Top = 1 << 0, Bottom = 1 << 4; // the edges run round clockwise
    const Box cut = vector::Intersect(box, m_clipBox);
    // A row consists of a first pixel, an even middle and a last pixel. If the box is only one
    // pixel wide, the first one carries both upright edges and the last is left out.
    const int last = rect.right - 1, firstWidth = PartOf(cut.left, cut.right, rect.left),
              lastWidth = PartOf(cut.left, cut.right, last);
    Filler filler(*this, paint);
    for (int y = rect.top; y < rect.bottom; ++y) {
        const int height = PartOf(cut.top, cut.bottom, y);
        const std::uint8_t first = CoverageOf(firstWidth, height), end = CoverageOf(lastWidth, height);
        // Set only in rows that the edge runs through: with the top at 3.5, row 3 has it and row 4
        // does not.
        const Sides level = Sides((cut.top > y ? Top : 0) | (cut.bottom < y + 1 ? Bottom : 0));
        const Sides sides = Sides(level | (last == rect.left ? Left | Right : Left));
        filler.Mask(y, rect.left, 1, &first, &sides);
        if (const std::uint8_t inside = CoverageOf(One, height); inside > 0 && last - rect.left > 1)
            filler.Level(y, rect.left + 1, last - rect.left - 1, inside, level);
        const Sides right = Sides(level | Right);
        if (last > rect.left)
            filler.Mask(y, last, 1, &end, &right);
    }
    AddChanged(rect);
}

void Canvas::FillRectangle(const Box& box, const Matrix& matrix, const Paint& paint)
{
    if (paint.IsNothing())
        return;
    const Box mapped = MapBox(matrix, box);
    // The short ways need a box that stays upright, no sheet for this paint, and a soft clip that
    // doesn't touch it. The box is rounded outwards for that test, so that partly covered pixels
    // count.
    if (IsAxisAligned(matrix) && !SheetFor(paint) &&
        (!m_isClipSoft || IsInsideClip({std::floor(mapped.left), std::floor(mapped.top), std::ceil(mapped.right),
                                        std::ceil(mapped.bottom)}))) {
        RECT rect;
        if (ToPixelRect(mapped, rect)) {
            rect = Common(rect, m_area);
            if (IsEmpty(rect))
                return;
            paint.Prepare(rect);
            std::uint32_t color;
            // The direct loop below cuts to no list of rectangles and needs one colour per row;
            // other cases go to FillPixels.
            if (m_clip.size() != 1 || !paint.ColorOfRow(rect.top, color))
                return FillPixels(rect, paint);
            AddChanged(rect);
            // The colour is asked for again in each row, as it may change downwards.
            for (int y = rect.top; y < rect.bottom && paint.ColorOfRow(y, color); ++y)
                BlendRow(m_pixels.Row(y) + rect.left, rect.right - rect.left, color, std::uint8_t(255), m_pixels.rule);
            return;
        }
        return FillSoftRectangle(mapped, paint);
    }
    Path path;
    path.AddRectangle(box);
    FillPath(path, matrix, paint);
}

void Canvas::FillPath(const Path& path, const Matrix& matrix, const Paint& paint)
{
    if (paint.IsNothing() || IsEmpty(m_area))
        return;
    // Clearing keeps the storage, so later paths needn't allocate it again.
    m_lines.points.clear();
    m_lines.figures.clear();
    path.Flatten(matrix, Tolerance, m_lines);
    FillLines(m_lines, path.isWinding, paint);
}

void Canvas::FillLines(const Polylines& lines, bool winding, const Paint& paint)
{
    const RECT box = Bounds(lines.Bounds());
    if (IsEmpty(box))
        return;
    // A sheet may take the figure over; if it declines, the figure is rasterized here.
    if (Sheet* sheet = SheetFor(paint); sheet && sheet->Fill(lines, winding, paint.PlainColor()))
        return;
    if (m_edges.empty())
        m_edges.resize(EdgeCount);
    m_rasterizer.Begin(box, m_antialias, true);
    for (const Polylines::Figure& figure : lines.figures) {
        if (figure.isFilled)
            m_rasterizer.AddFigure(lines.PointsOf(figure), figure.count);
    }
    // Made only after the figures were added, because their direction is known from then on.
    Filler filler(*this, paint, m_rasterizer.IsReversed());
    m_rasterizer.Sweep(winding, filler);
    AddChanged(box);
}

namespace
{

// Hands the edges on to the rasterizer.
class StrokeEdges final : public EdgeSink
{
public:
    // Without a matrix the points are taken as pixels already.
    StrokeEdges(Rasterizer& rasterizer, const Matrix* matrix) : m_rasterizer(rasterizer), m_matrix(matrix) {}
    void Edge(Point from, Point to) override
    {
        if (m_matrix)
            m_rasterizer.AddLine(Map(*m_matrix, from), Map(*m_matrix, to));
        else
            m_rasterizer.AddLine(from, to);
    }

private:
    Rasterizer& m_rasterizer;
    const Matrix* m_matrix;
};

// A long series of values has many points in each column of pixels. Of those, the first, the highest, the lowest and
// the last show; the line through them covers the same pixels.
void DropHidden(Polylines& lines, double columns)
{
    // Shorter figures are copied as they are.
    constexpr size_t Worthwhile = 1000;
    std::vector<Point>& points = lines.points;
    // Points are compacted in place. The write position never overtakes the reading, which relies
    // on the figures lying one after the other in the array.
    size_t end = 0;
    for (Polylines::Figure& figure : lines.figures) {
        const size_t start = end;
        const size_t last = figure.first + figure.count;
        for (size_t i = figure.first; i < last;) {
            size_t next = i + 1;
            if (figure.count >= Worthwhile) {
                const double column = std::floor(points[i].x * columns);
                size_t low = i, high = i;
                for (; next < last && std::floor(points[next].x * columns) == column; ++next) {
                    if (points[next].y < points[low].y)
                        low = next;
                    if (points[next].y > points[high].y)
                        high = next;
                }
                // Four points or fewer would gain nothing.
                if (next - i > 4) {
                    // Copied out first, since writing may already overwrite them. The highest and
                    // lowest keep their order along the line, or it would run back and forth
                    // differently.
                    const Point kept[4] = {points[i], points[std::min(low, high)], points[std::max(low, high)],
                                           points[next - 1]};
                    for (Point point : kept)
                        points[end++] = point;
                    i = next;
                    continue;
                }
            }
            for (; i < next; ++i)
                points[end++] = points[i];
        }
        figure.first = start;
        figure.count = end - start;
    }
    points.resize(end);
}

}

void Canvas::StrokePath(const Path& path, const Matrix& matrix, float width, const StrokeStyle& style,
                        const Paint& paint)
{
    // Written this way round, the test also turns away a width that is not a number.
    if (paint.IsNothing() || IsEmpty(m_area) || !(width > 0))
        return;
    m_lines.points.clear();
    m_lines.figures.clear();
    const double scale = ScaleOf(matrix);
    // If the matrix scales all directions alike, the lines can be stroked in pixels with a scaled
    // width. Otherwise the width depends on direction, so the stroke is built in the path's
    // coordinates and its edges are mapped afterwards.
    if (IsSimilarity(matrix)) {
        path.Flatten(matrix, Tolerance, m_lines);
        StrokeLines(m_lines, D2D1_IDENTITY_MATRIX, width * scale, style, paint);
    } else {
        // The tolerance is meant in pixels, so it shrinks as the scale grows: 0.05 at a scale of
        // 2. The lower bound avoids dividing by 0.
        path.Flatten(D2D1_IDENTITY_MATRIX, Tolerance / std::max(scale, 1e-6), m_lines);
        StrokeLines(m_lines, matrix, width, style, paint);
    }
}

// The lines are in the matrix' coordinates, as is the width.
void Canvas::StrokeLines(Polylines& lines, const Matrix& matrix, double width, const StrokeStyle& style,
                         const Paint& paint)
{
    const bool isPlain = std::memcmp(&matrix, &D2D1_IDENTITY_MATRIX, sizeof matrix) == 0;
    // Dashes are measured along the line, and leaving out points would shift them. The 8 means
    // columns an eighth of a pixel wide.
    if (isPlain && style.dashes.empty())
        DropHidden(lines, 8);
    Box box = lines.Bounds();
    // How far the stroke may extend from its lines, and one more for margin.
    const float reach = float(width * style.Reach()) + 1;
    box = {box.left - reach, box.top - reach, box.right + reach, box.bottom + reach};
    const RECT area = Bounds(isPlain ? box : MapBox(matrix, box));
    if (IsEmpty(area))
        return;
    if (Sheet* sheet = isPlain ? SheetFor(paint) : nullptr;
        sheet && sheet->Stroke(lines, width, style, paint.PlainColor()))
        return;
    Filler filler(*this, paint);
    // Strokes all lines but keeps only the given part, so it can be called for several parts.
    const auto strokeIn = [&](const RECT& part) {
        if (IsEmpty(part))
            return;
        m_rasterizer.Begin(part, m_antialias);
        StrokeEdges edges(m_rasterizer, isPlain ? nullptr : &matrix);
        Stroker(style, width, Tolerance / std::max(isPlain ? 1 : ScaleOf(matrix), 1e-6), edges).Stroke(lines);
        m_rasterizer.Sweep(true, filler);
    };
    AddChanged(area);
    const std::vector<Point>& points = lines.points;
    // The split below is only for a single upright line with no dashes.
    if (!isPlain || !m_antialias || !style.dashes.empty() || lines.figures.size() != 1 || points.size() != 2 ||
        points[0].x != points[1].x)
        return strokeIn(area);
    // Between its ends an upright line covers all rows alike.
    const auto [low, high] = std::minmax(points[0].y, points[1].y);
    // The rows that lie wholly between the ends: from 2.3 to 40.7 these are 3 up to, but not
    // including, 40.
    const double top = std::max<double>(std::ceil(low), area.top),
                 bottom = std::min<double>(std::floor(high), area.bottom);
    if (!(bottom - top > 1))
        return strokeIn(area);
    const RECT middle{area.left, int(top), area.right, int(bottom)};
    // The two ends go through the stroker with their caps and the middle becomes a bar. The three
    // parts don't overlap, so no pixel is blended twice.
    strokeIn({area.left, area.top, area.right, middle.top});
    strokeIn({area.left, middle.bottom, area.right, area.bottom});
    FillBar({float(points[0].x - width / 2), float(middle.top), float(points[0].x + width / 2), float(middle.bottom)},
            middle, paint);
}

// High by whole pixels; narrow ones are drawn column by column.
void Canvas::FillBar(const Box& bar, const RECT& area, const Paint& paint)
{
    const RECT pixels = PixelsOf(bar, area);
    std::vector<std::uint8_t> coverage;
    // The bar's rows are alike, so one row of coverage serves them all.
    for (int x = pixels.left; x < pixels.right; ++x)
        coverage.push_back(CoverageOf(PartOf(bar.left, bar.right, x), One));
    constexpr size_t Narrow = 8;
    // Drawing by columns blends directly, so it needs a plain colour, one clip rectangle and no
    // soft edge in reach.
    if (coverage.size() > Narrow || !paint.IsPlain() || m_clip.size() != 1 ||
        !IsInsideClip({float(pixels.left), float(pixels.top), float(pixels.right), float(pixels.bottom)})) {
        Filler filler(*this, paint);
        for (int y = pixels.top; y < pixels.bottom; ++y)
            filler.Mask(y, pixels.left, int(coverage.size()), coverage.data(), nullptr);
        return;
    }
    for (int x = pixels.left; x < pixels.right; ++x) {
        // The colour is scaled once per column and not for each pixel.
        const std::uint32_t share = Scale(paint.PlainColor(), coverage[size_t(x - pixels.left)]);
        for (int y = pixels.top; y < pixels.bottom; ++y)
            OverOne(m_pixels.Row(y) + x, share, m_pixels.rule);
    }
}

void Canvas::StrokeLine(Point from, Point to, const Matrix& matrix, float width, const StrokeStyle& style,
                        const Paint& paint)
{
    // True if exactly one coordinate is the same. A line without length goes to the stroker.
    const bool isStraight = (from.x == to.x) != (from.y == to.y);
    if (isStraight && style.dashes.empty() && IsAxisAligned(matrix) && style.startCap == D2D1_CAP_STYLE_FLAT &&
        style.endCap == D2D1_CAP_STYLE_FLAT) {
        // With flat ends the stroke is just a rectangle: from (2, 5) to (10, 5) with width 2 it
        // spans 2 to 10 and 4 to 6.
        const float half = width / 2;
        if (from.x == to.x)
            return FillRectangle({from.x - half, std::min(from.y, to.y), from.x + half, std::max(from.y, to.y)}, matrix,
                                 paint);
        return FillRectangle({std::min(from.x, to.x), from.y - half, std::max(from.x, to.x), from.y + half}, matrix,
                             paint);
    }
    Path path;
    path.Begin(from);
    path.LineTo(to);
    path.End(false);
    StrokePath(path, matrix, width, style, paint);
}

void Canvas::DrawMask(int x, int y, const Mask& mask, const Paint& paint)
{
    const RECT rect = Common({x, y, x + mask.width, y + mask.height}, m_area);
    if (IsEmpty(rect) || paint.IsNothing())
        return;
    Filler filler(*this, paint);
    // Where the mask is cut, its rows and bytes are skipped: at x = -3 with the area starting at
    // 0, each row begins with its fourth byte. No sides are given, so these pixels are not joined
    // to neighbouring figures.
    for (int row = rect.top; row < rect.bottom; ++row)
        filler.Mask(row, rect.left, rect.right - rect.left, mask.coverage + (row - y) * mask.stride + (rect.left - x),
                    nullptr);
    AddChanged(rect);
}

}
