// Text between BeginPath and EndPath: the letters' outlines join the path.

#include <algorithm>
#include <cmath>
#include <numbers>

#include "platform/gdi/Font.h"

namespace platform
{

namespace
{

// Adds the figures of one glyph. map(host::GlyphOutline::Point) leads to the device.
template <class Map>
void AddGlyph(Path& path, const host::GlyphOutline& outline, Map map)
{
    // Curves become this many straight pieces, since a figure is a list of points.
    constexpr int STEPS = 8; // of a curve
    std::vector<POINT> figure;
    auto add = [&](host::GlyphOutline::Point point) {
        POINT place = map(point);
        // Neighbouring points often round to the same pixel; one of them is enough.
        if (figure.empty() || figure.back().x != place.x || figure.back().y != place.y)
            figure.push_back(place);
    };
    auto close = [&] {
        // A figure needs two different points at least. It is closed by repeating its first point.
        if (figure.size() > 1) {
            figure.push_back(figure.front());
            path.figures.push_back(figure);
        }
        figure.clear();
    };
    // Where the previous verb ended, in the outline's own units: a curve's points don't include
    // its start.
    host::GlyphOutline::Point last{};
    const host::GlyphOutline::Point* next = outline.points.data();
    for (host::GlyphOutline::Verb verb : outline.verbs) {
        if (verb == host::GlyphOutline::Move)
            close();
        if (verb == host::GlyphOutline::Move || verb == host::GlyphOutline::Line) {
            add(last = *next++);
            continue;
        }
        bool isCubic = verb == host::GlyphOutline::Cubic;
        // A move or line uses up one point, a quadratic curve two and a cubic one three.
        host::GlyphOutline::Point a = next[0], b = isCubic ? next[1] : next[0], end = next[isCubic ? 2 : 1];
        if (!isCubic) {
            // Raises a quadratic curve to the same cubic one, with both controls two thirds of the
            // way to the single one. From 0 over 30 to 60 they are 20 and 40. This line has to
            // come first, as the next overwrites a.
            b = {end.x + (a.x - end.x) * 2 / 3, end.y + (a.y - end.y) * 2 / 3};
            a = {last.x + (a.x - last.x) * 2 / 3, last.y + (a.y - last.y) * 2 / 3};
        }
        // Step 0 is left out because the start is already in the figure.
        for (int i = 1; i <= STEPS; ++i) {
            float t = float(i) / STEPS, s = 1 - t;
            auto mix = [=](float p0, float p1, float p2, float p3) {
                return s * s * s * p0 + 3 * s * s * t * p1 + 3 * s * t * t * p2 + t * t * t * p3;
            };
            add({mix(last.x, a.x, b.x, end.x), mix(last.y, a.y, b.y, end.y)});
        }
        last = end;
        next += isCubic ? 3 : 2;
    }
    // No move follows the last figure, so it is closed here.
    close();
}

}

void RecordRun(DeviceContext& dc, FontObject& font, std::u16string_view text, POINT pen, const RunOptions& options)
{
    if (dc.IsMirrored()) {
        // The path is turned over when it is drawn. Letters that are turned over already can be read then.
        const size_t before = dc.path.figures.size();
        RunOptions readable = options;
        readable.rightToLeft = host::StartsRightToLeft(text);
        const POINT first = UprightStart(dc, SizeFor(font, dc), text, pen, options);
        {
            // Holds for this block only: the start is worked out before it, and the points are
            // turned over after it.
            const Upright upright(dc);
            RecordRun(dc, font, text, first, readable);
        }
        for (size_t i = before; i < dc.path.figures.size(); ++i)
            for (POINT& point : dc.path.figures[i])
                point.x = dc.MirrorEdge() - 1 - point.x;
        return;
    }
    host::PixelFont& glyphs = *SizeFor(font, dc).glyphs;
    const host::PixelFontKey& key = glyphs.Key();
    // The angle is in tenths of a degree, so 900 is a quarter turn, which makes the text run
    // upwards from the pen.
    const double angle = key.angle * std::numbers::pi / 1800, c = std::cos(angle), s = std::sin(angle);
    auto add = [&](const host::FontFace& face, std::uint32_t glyph, int along, int below) {
        const double unit = double(key.height) / std::max(1, face.Design().unitsPerEm);
        // A width of 0 keeps the font's proportions. At height 20 and 2000 units per em, 1000
        // units are 10 pixels.
        const double across = key.width ? double(key.width) / std::max(1, face.Design().unitsPerEm) : unit;
        AddGlyph(dc.path, face.Outline(glyph), [&](host::GlyphOutline::Point point) {
            const double x = point.x * across + along, y = point.y * unit + below;
            return POINT{LONG(std::lround(pen.x + x * c + y * s)), LONG(std::lround(pen.y - x * s + y * c))};
        });
    };
    // Given spacing belongs to single units of the text, so it goes with the plain loop below and
    // not with shaped glyphs.
    if (!options.spacing && (options.rightToLeft || host::NeedsShaping(text))) {
        for (const host::PlacedGlyph& placed : host::Shape(text, glyphs, options.rightToLeft).glyphs)
            add(*placed.face, placed.glyph, placed.x, placed.y);
        return;
    }
    int along = 0;
    for (size_t i = 0; i < text.size(); ++i) {
        char32_t character = text[i];
        bool isPair = (character & 0xFC00) == 0xD800 && i + 1 < text.size() && (text[i + 1] & 0xFC00) == 0xDC00;
        // Joins the halves of a pair: D83D and DE00 give 1F600.
        if (isPair)
            character = 0x10000 + ((character & 0x3FF) << 10) + (text[i + 1] & 0x3FF);
        const host::FontFace& face = host::FaceFor(character, font.Face());
        // A space has nothing to outline but still moves the pen.
        if (character != U' ')
            add(face, face.GlyphIndex(character), along, 0);
        along +=
            options.spacing ? options.spacing[i] + (isPair ? options.spacing[i + 1] : 0) : glyphs.Advance(character);
        // Skips the second half of a pair, whose spacing was added above.
        i += isPair;
    }
}

}
