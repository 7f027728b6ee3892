/*
 * Measures and draws UTF-16 text in device pixels, and works out where its units stand for carets
 * and selections. ExtTextOutW converts its arguments to device coordinates, finds the start of the
 * baseline from the alignment and passes the run to DrawRun. DrawRun restarts itself upright for a
 * mirrored context, hands a printed page to PrintGlyphs, and otherwise collects glyph masks first
 * and blends them afterwards. Extra counts the blanks it has served, so each walk through a text
 * makes its own and feeds it in order. PlacesOfUnits produces the list that PartsOf, CaretPlace
 * and CaretIndex read.
 */
#include <algorithm>
#include <cmath>
#include <numeric>
#include <utility>

#ifdef __SSE2__
#include <emmintrin.h>
#endif

#include "platform/base/Rects.h"
#include "platform/base/String.h"
#include "platform/gdi/Font.h"
#include "platform/gdi/TextOrder.h"
#include "platform/host/Paper.h"

namespace platform
{

namespace
{

// Holds the mask by address, so the font must keep its masks where they are until the whole run is
// blended.
struct Pen {
    const host::GlyphMask* mask;
    int x, y; // device coordinates
};

// Reads a character at a unit of the text; the second half of a pair belongs to the first.
char32_t CharacterAt(std::u16string_view text, size_t i)
{
    char32_t c = text[i];
    // D83D DE00 gives 0x10000 + 0xF400 + 0x200 = 0x1F600. A half without its partner is returned
    // unchanged, and the bounds test comes before the look at the next unit.
    if ((c & 0xFC00) == 0xD800 && i + 1 < text.size() && (text[i + 1] & 0xFC00) == 0xDC00)
        return 0x10000 + ((c & 0x3FF) << 10) + (text[i + 1] & 0x3FF);
    return c;
}

// What SetTextCharacterExtra and SetTextJustification add to the characters.
class Extra
{
public:
    // The justification room is converted once as a total, not blank by blank, so rounding happens
    // only once. Without room the break count is 0 as well, which lets IsNone answer for both.
    explicit Extra(const DeviceContext& dc)
        : m_each(dc.state.characterExtra ? dc.ToDeviceWidth(dc.state.characterExtra) : 0),
          m_breaks(dc.state.breakExtra ? dc.state.breakCount : 0),
          m_total(m_breaks ? dc.ToDeviceWidth(dc.state.breakExtra) : 0)
    {
    }
    bool IsNone() const { return m_each == 0 && m_breaks == 0; }
    // Call it once for each character in text order, since every blank moves the count on. Blanks
    // after the last counted break get only the room that every character gets.
    int After(char32_t character)
    {
        int extra = m_each;
        // A total of 10 over 3 blanks gives 3, 3 and 4, the differences between the running shares
        // 0, 3, 6 and 10. The test above also keeps the divisor from being 0.
        if (character == U' ' && m_done < m_breaks) {
            // Shared out so that the last blank ends exactly at the edge.
            int before = m_total * m_done / m_breaks;
            extra += m_total * ++m_done / m_breaks - before;
        }
        return extra;
    }

private:
    int m_each, m_breaks, m_total;
    int m_done = 0;
};

// Picks every second byte, so that two channels fit in one 32-bit number with 16 bits of room for
// each product.
constexpr std::uint32_t Even = 0x00FF00FF;

// Each channel becomes (color * cover + pixel * rest) / 255, rounded. The division is done by
// adding 128, then adding the sum's own high byte, then taking the high byte: 255 over 0 at cover
// 128 gives 32640, 32768, 32896 and so 128. No sum exceeds 16 bits, so channels don't spill into
// each other.
inline void BlendPixel(std::uint32_t& pixel, std::uint32_t color, unsigned cover, std::uint32_t keep)
{
    // Has to come before `keep` is applied, or pixels that the glyph doesn't touch would lose bits
    // too.
    if (cover == 0)
        return;
    unsigned rest = 255 - cover;
    std::uint32_t even = (color & Even) * cover + (pixel & Even) * rest + 0x800080;
    std::uint32_t odd = (color >> 8 & Even) * cover + (pixel >> 8 & Even) * rest + 0x800080;
    even = (even + (even >> 8 & Even)) >> 8 & Even;
    // These channels were shifted down by 8 before, so their high bytes already lie where they
    // belong and need no shift.
    odd = (odd + (odd >> 8 & Even)) & ~Even;
    pixel = (even | odd) & keep;
}

// A colour through the part of a mask that lies in `piece`. `keep` are the bits that stay in touched pixels.
void BlendGlyph(const Painting& painting, const RECT& piece, const Pen& pen, std::uint32_t color, std::uint32_t keep)
{
    const host::GlyphMask& mask = *pen.mask;
    // The mask's offsets count from the pen, and its top is usually negative because glyphs rise
    // above the baseline.
    int left = pen.x + mask.left, top = pen.y + mask.top;
    int x0 = std::max<int>(piece.left, left), x1 = std::min<int>(piece.right, left + mask.width);
    int y0 = std::max<int>(piece.top, top), y1 = std::min<int>(piece.bottom, top + mask.height);
    if (x0 >= x1 || y0 >= y1)
        return;
    const std::uint8_t* cover = mask.coverage + (y0 - top) * mask.stride + (x0 - left);
    std::uint32_t* row = painting.Row(y0) + x0;
    // With 5 columns left and 20 pixels of room, `wide` is 8 and the steps of four do everything.
    // With room for 6 it is 4, and the last pixel goes through BlendPixel. A glyph cut at its left
    // starts within a mask row, where rounding up could run past the padding, so there it is
    // rounded down.
    int count = x1 - x0;
    // Rows of a mask end in zeros up to a multiple of four, so that a step of four may reach beyond the glyph; never
    // beyond the piece.
    int wide = x0 == left ? std::min<int>((count + 3) & ~3, piece.right - x0) & ~3 : count & ~3;
#ifdef __SSE2__
    // Channels are widened to 16 bits, two pixels to a register, for the same arithmetic as in
    // BlendPixel.
    const __m128i zero = _mm_setzero_si128(), half = _mm_set1_epi16(128), full = _mm_set1_epi16(255);
    const __m128i paint = _mm_unpacklo_epi8(_mm_set1_epi32(int(color)), zero);
    const __m128i kept = _mm_set1_epi32(int(keep));
#else
    // Sends every pixel through BlendPixel.
    wide = 0;
#endif
    for (int y = y0; y < y1; ++y, cover += mask.stride, row += painting.Stride()) {
        int x = 0;
#ifdef __SSE2__
        for (; x < wide; x += 4) {
            int four;
            // Copied bytewise because the cover may start at any address.
            std::copy_n(cover + x, 4, reinterpret_cast<std::uint8_t*>(&four));
            if (four == 0)
                continue;
            __m128i each = _mm_cvtsi32_si128(four);
            each = _mm_unpacklo_epi8(each, each);
            each = _mm_unpacklo_epi16(each, each); // the four covers, each on the four bytes of its pixel
            auto* at = reinterpret_cast<__m128i*>(row + x);
            __m128i under = _mm_loadu_si128(at);
            // The largest product, 255 * 255, still fits in an unsigned 16-bit lane, and the
            // shifts are logical, so a set top bit does no harm. The rounding must stay equal to
            // BlendPixel's, or the columns at a glyph's end would look different from the rest.
            auto blend = [&](__m128i cover16, __m128i under16) {
                __m128i sum = _mm_add_epi16(_mm_mullo_epi16(paint, cover16),
                                            _mm_mullo_epi16(under16, _mm_sub_epi16(full, cover16)));
                sum = _mm_add_epi16(sum, half);
                return _mm_srli_epi16(_mm_add_epi16(sum, _mm_srli_epi16(sum, 8)), 8);
            };
            __m128i mixed = _mm_packus_epi16(blend(_mm_unpacklo_epi8(each, zero), _mm_unpacklo_epi8(under, zero)),
                                             blend(_mm_unpackhi_epi8(each, zero), _mm_unpackhi_epi8(under, zero)));
            // Pixels with cover 0 are put back whole, alpha included, just as BlendPixel leaves
            // them alone. This also makes the padding columns beyond the glyph harmless.
            __m128i untouched = _mm_cmpeq_epi32(each, zero);
            mixed = _mm_andnot_si128(untouched, _mm_and_si128(mixed, kept));
            _mm_storeu_si128(at, _mm_or_si128(_mm_and_si128(untouched, under), mixed));
        }
#endif
        for (; x < count; ++x)
            BlendPixel(row[x], color, cover[x], keep);
    }
}

void FillPiece(DeviceContext& dc, const RECT& rect, const RECT* clip, COLORREF color)
{
    // A null clip means that nothing cuts the rectangle.
    RECT piece = clip ? Common(rect, *clip) : rect;
    if (piece.left >= piece.right || piece.top >= piece.bottom)
        return;
    Painting painting(dc, piece);
    if (!painting.IsEmpty())
        FillArea(painting, piece, color);
}

// A direction in which text runs.
class Baseline
{
public:
    // The angle is in tenths of a degree, counterclockwise. At 900 the cosine is 0 and the sine 1,
    // so going 10 along the text lowers y by 10, which is up, as device rows count downward.
    Baseline(POINT start, int angle)
        : m_start(start), m_angle(angle), m_cosine(std::cos(angle * M_PI / 1800)), m_sine(std::sin(angle * M_PI / 1800))
    {
    }

    double X(int along, int below) const { return m_start.x + along * m_cosine + below * m_sine; }
    double Y(int along, int below) const { return m_start.y + below * m_cosine - along * m_sine; }
    POINT At(int along, int below) const
    {
        // Level text stays in whole numbers and needs no rounding.
        if (m_angle == 0)
            return {m_start.x + along, m_start.y + below};
        return {LONG(std::lround(X(along, below))), LONG(std::lround(Y(along, below)))};
    }

    // In a mirrored device context text can be read, yet takes the room that it would have if it were turned over.
    // This is where it starts then, counted from the left; `rect` is its room as in Fill.
    POINT UprightStart(const DeviceContext& dc, const RECT& rect) const
    {
        const LONG sides[] = {At(rect.left, rect.top).x, At(rect.right, rect.top).x, At(rect.left, rect.bottom).x,
                              At(rect.right, rect.bottom).x};
        const auto [left, right] = std::ranges::minmax(sides);
        // Mirrors the room, not the point: with start 100, room from 100 to 150 and a mirror edge
        // of 400 the result is 250, and the room from 250 to 300 is the old one seen from the
        // other side.
        return {m_start.x + dc.MirrorEdge() - right - left, m_start.y};
    }

    // Fills a rectangle that is given as if the text ran to the right from (0, 0).
    void Fill(DeviceContext& dc, const RECT& rect, const RECT* clip, COLORREF color) const
    {
        // Right angles need no such care, since a mirrored rectangle is still a rectangle. The
        // clip and the start are worked out before Upright is made, while the context still counts
        // from the right; the inner call relies on IsMirrored being false by then.
        if (m_angle % 900 != 0 && dc.IsMirrored()) {
            const RECT room = clip ? dc.Turned(*clip) : RECT{};
            const Baseline readable(UprightStart(dc, rect), m_angle);
            const Upright upright(dc);
            return readable.Fill(dc, rect, clip ? &room : nullptr, color);
        }
        // Two opposite corners are enough at right angles, but turning may swap them, hence the
        // minima and maxima below. At angle 900 from (100, 100), {0, -10, 50, 3} becomes {90, 50,
        // 103, 100}.
        POINT first = At(rect.left, rect.top), last = At(rect.right, rect.bottom);
        if (m_angle % 900 == 0) {
            FillPiece(dc,
                      {std::min(first.x, last.x), std::min(first.y, last.y), std::max(first.x, last.x),
                       std::max(first.y, last.y)},
                      clip, color);
            return;
        }
        // The corners go around the shape in order; otherwise the polygon would cross itself. Its
        // region is then filled rectangle by rectangle.
        POINT corners[] = {first, At(rect.right, rect.top), last, At(rect.left, rect.bottom)};
        HRGN region = CreatePolygonRgn(corners, 4, WINDING);
        if (auto object = FindGdi<RegionObject>(region))
            for (const RECT& piece : object->region.Rects())
                FillPiece(dc, piece, clip, color);
        // Runs whether or not the region was found, and after `object` has gone out of scope.
        DeleteObject(region);
    }

private:
    POINT m_start;
    int m_angle;
    double m_cosine, m_sine;
};

}

// Returns the width in device pixels. `extents` may be null; otherwise it needs room for one
// number per unit and receives the width of the text up to and including that unit.
int MeasureText(const DeviceContext& dc, const DeviceFont& font, std::u16string_view text, int* extents)
{
    Extra extra(dc);
    int width = 0;
    if (host::NeedsShaping(text)) {
        host::ShapedText shaped = host::Shape(text, *font.glyphs, false);
        int added = 0;
        for (size_t i = 0; i < text.size(); ++i) {
            added += extra.After(text[i]);
            if (extents)
                extents[i] = shaped.extents[i] + added;
        }
        return shaped.width + added;
    }
    bool isPlain = extra.IsNone();
    for (size_t i = 0; i < text.size(); ++i) {
        char32_t c = text[i];
        // Matches either half of a pair, so that ordinary characters skip the call.
        if ((c & 0xF800) == 0xD800)
            c = CharacterAt(text, i);
        width += font.glyphs->Advance(c);
        if (!isPlain)
            width += extra.After(c);
        if (extents)
            extents[i] = width;
        // The second half repeats the extent of the first: a letter 8 wide and a pair 12 wide give
        // 8, 20, 20.
        if (c > 0xFFFF) {
            ++i;
            if (extents)
                extents[i] = width;
        }
    }
    return width;
}

namespace
{

// Paper takes the text as such, with the places of its glyphs. Returns its width.
int PrintGlyphs(DeviceContext& dc, const DeviceFont& font, std::u16string_view text, POINT start,
                const RunOptions& options)
{
    // The places and the width must follow the same rules as in DrawRun, because the lines under
    // and through the text are drawn from the returned width.
    host::PixelFont& glyphs = *font.glyphs;
    const host::PixelFontKey& key = glyphs.Key();
    host::PaperText run;
    run.height = key.height;
    // A key without a width takes its height for both.
    run.width = key.width ? key.width : key.height;
    run.angle = key.angle / 10.;
    run.text = text;
    run.start = {double(start.x), double(start.y)};
    Extra extra(dc);
    int width = 0;
    // Given distances belong to single units, so they rule out shaping, which may join or reorder
    // them.
    if (!options.spacing && (options.rightToLeft || host::NeedsShaping(text))) {
        host::ShapedText shaped = host::Shape(text, glyphs, options.rightToLeft);
        run.glyphs = std::move(shaped.glyphs);
        int added = 0;
        for (size_t i = 0; i < run.glyphs.size(); ++i) {
            host::PlacedGlyph& placed = run.glyphs[i];
            placed.x += added;
            // Room is added only after the last glyph of a cluster, so that glyphs of one
            // character stay together. With 2 extra, glyphs of the clusters 0, 0, 1 are moved by
            // 0, 0 and 2.
            if (i + 1 == run.glyphs.size() || run.glyphs[i + 1].cluster != placed.cluster)
                added += extra.After(text[size_t(placed.cluster)]);
        }
        width = shaped.width + added;
    } else {
        for (size_t i = 0; i < text.size(); ++i) {
            const char32_t c = CharacterAt(text, i);
            // A character without a glyph in any face is left out of the run but still advances
            // the pen.
            if (const host::FoundGlyph found = host::FindGlyph(c, *glyphs.Key().face); found.face)
                run.glyphs.push_back({found.face, found.glyph, width, 0, int(i)});
            width += options.spacing ? options.spacing[i] : glyphs.Advance(c) + extra.After(c);
            if (c > 0xFFFF) {
                // The caller gives a distance for both halves of a pair, and both count.
                ++i;
                if (options.spacing)
                    width += options.spacing[i];
            }
        }
    }
    Region clip = dc.Clip();
    if (options.clip)
        clip &= Region(*options.clip);
    // The width is still needed by the caller when nothing of the text can be seen.
    if (clip.IsEmpty())
        return width;
    // Most text is cut off by nothing.
    const TEXTMETRIC& metrics = font.metrics;
    // The box has a quarter of the height to spare on both sides for glyphs that lean out of their
    // advance, 4 pixels at a height of 16.
    const RECT &room = clip.Bounds(), box{start.x - metrics.tmHeight / 4, start.y - metrics.tmAscent,
                                          start.x + width + metrics.tmHeight / 4, start.y + metrics.tmDescent};
    // Turned text is never taken as whole, as the box is only right for level text.
    const bool isWhole = glyphs.Key().angle == 0 && clip.IsRect() && room.left <= box.left && room.top <= box.top &&
                         room.right >= box.right && room.bottom >= box.bottom;
    dc.Paper()->Draw(run, ToPixel(dc.Color(dc.state.textColor)), isWhole ? host::Paper::Clip() : clip.Rects());
    return width;
}

// Lines under and through the text.
void DrawLines(DeviceContext& dc, const FontObject& object, const DeviceFont& font, const Baseline& baseline, int width,
               const RECT* clip)
{
    // The rectangles are given along the baseline, so the lines turn with the text. A width of 0
    // or less, possible with negative distances, draws none.
    const COLORREF color = dc.Color(dc.state.textColor);
    if (width > 0 && object.record.lfUnderline)
        baseline.Fill(dc, {0, font.underlineTop, width, font.underlineTop + font.underlineHeight}, clip, color);
    if (width > 0 && object.record.lfStrikeOut)
        baseline.Fill(dc, {0, font.strikeTop, width, font.strikeTop + font.strikeHeight}, clip, color);
}

}

POINT UprightStart(const DeviceContext& dc, const DeviceFont& font, std::u16string_view text, POINT start,
                   const RunOptions& options)
{
    // Takes the given distances if there are any, so that the room is the one that the run will
    // really fill.
    const int width = options.spacing ? std::accumulate(options.spacing, options.spacing + text.size(), 0)
                                      : MeasureText(dc, font, text);
    return Baseline(start, font.glyphs->Key().angle)
        .UprightStart(dc, {0, -font.metrics.tmAscent, width, font.metrics.tmDescent});
}

int DrawRun(DeviceContext& dc, FontObject& object, std::u16string_view text, POINT start, const RunOptions& options)
{
    const DeviceFont& font = SizeFor(object, dc);
    if (dc.IsMirrored()) {
        RunOptions readable = options;
        // Declared out here because `readable` keeps its address until the inner call is over.
        RECT clip{};
        if (options.clip) {
            clip = dc.Turned(*options.clip);
            readable.clip = &clip;
        }
        // Texts of both directions stand side by side there, and each is to be read in its own.
        readable.rightToLeft = host::StartsRightToLeft(text);
        const POINT first = UprightStart(dc, font, text, start, options);
        // All that depends on the mirrored counting is finished before this. The inner call passes
        // the test above only because the context is upright while this object lives.
        const Upright upright(dc);
        return DrawRun(dc, object, text, first, readable);
    }
    host::PixelFont& glyphs = *font.glyphs;
    const int angle = glyphs.Key().angle;
    const Baseline baseline(start, angle);
    if (dc.Paper()) {
        const int width = PrintGlyphs(dc, font, text, start, options);
        DrawLines(dc, object, font, baseline, width, options.clip);
        return width;
    }
    static thread_local std::vector<Pen> pens; // kept for its memory
    // One list serves all runs of a thread, so nothing between here and the blending may call
    // DrawRun again.
    pens.clear();

    // Places the glyphs along the baseline, and finds out what they cover.
    RECT bounds{INT32_MAX, INT32_MAX, INT32_MIN, INT32_MIN};
    auto add = [&](const host::GlyphMask& mask, int x, int y) {
        // Blanks have no coverage. If all masks are like that, the bounds stay inside out and the
        // blending below is skipped.
        if (!mask.coverage)
            return;
        pens.push_back({&mask, x, y});
        bounds.left = std::min<LONG>(bounds.left, x + mask.left);
        bounds.top = std::min<LONG>(bounds.top, y + mask.top);
        bounds.right = std::max<LONG>(bounds.right, x + mask.left + mask.width);
        bounds.bottom = std::max<LONG>(bounds.bottom, y + mask.top + mask.height);
    };
    // `find` gives the glyph's mask for a position between the pixels.
    auto place = [&](auto find, int along, int below) {
        if (angle % 900 == 0) {
            POINT at = baseline.At(along, below);
            add(find(0), at.x, at.y);
        } else {
            // Slanted text is placed to a quarter of a pixel: x = 10.3 becomes 41, which is pixel
            // 10 and step 1. Rounding down, the mask and the shift agree below zero too: -0.3
            // becomes -1, which is pixel -1 and step 3.
            int x = int(std::floor(baseline.X(along, below) * 4 + 0.5));
            int y = int(std::floor(baseline.Y(along, below) * 4 + 0.5));
            add(find(unsigned(y & 3) * 4 + unsigned(x & 3)), x >> 2, y >> 2);
        }
    };

    Extra extra(dc);
    int width = 0;
    if (!options.spacing && (options.rightToLeft || host::NeedsShaping(text))) {
        host::ShapedText shaped = host::Shape(text, glyphs, options.rightToLeft);
        int added = 0;
        for (size_t i = 0; i < shaped.glyphs.size(); ++i) {
            const host::PlacedGlyph& placed = shaped.glyphs[i];
            place(
                [&](unsigned step) -> auto& { return glyphs.Glyph(*placed.face, placed.glyph, step); },
                placed.x + added, placed.y);
            // As on paper, extra room follows a whole cluster and never parts its glyphs.
            if (i + 1 == shaped.glyphs.size() || shaped.glyphs[i + 1].cluster != placed.cluster)
                added += extra.After(text[size_t(placed.cluster)]);
        }
        width = shaped.width + added;
    } else {
        bool isPlain = extra.IsNone() && !options.spacing;
        for (size_t i = 0; i < text.size(); ++i) {
            char32_t c = text[i];
            if ((c & 0xF800) == 0xD800)
                c = CharacterAt(text, i);
            // Serves for the advance in any case; slanted text fetches a second mask, made for its
            // step between the pixels.
            const host::GlyphMask& glyph = glyphs.Glyph(c);
            if (angle == 0)
                add(glyph, start.x + width, start.y);
            else
                place(
                    [&](unsigned step) -> auto& { return glyphs.Glyph(c, step); }, width, 0);
            if (isPlain)
                width += glyph.advance;
            else
                width += options.spacing ? options.spacing[i] : glyph.advance + extra.After(c);
            if (c > 0xFFFF) {
                ++i;
                if (options.spacing)
                    width += options.spacing[i];
            }
        }
    }

    COLORREF color = dc.Color(dc.state.textColor);
    // Cut before Painting is made, so that only the area that can change is prepared.
    if (options.clip)
        bounds = Common(bounds, *options.clip);
    if (bounds.left < bounds.right && bounds.top < bounds.bottom) {
        Painting painting(dc, bounds);
        if (!painting.IsEmpty()) {
            // The ink is opaque, while `keep` decides about the alpha byte: with a plain alpha of
            // 0 touched pixels end with alpha 0, with 0xFF000000 the byte is blended toward 255
            // like a colour.
            std::uint32_t ink = ToPixel(color) | 0xFF000000, keep = painting.PlainAlpha() | 0xFFFFFF;
            painting.ForEach(bounds, [&](const RECT& piece) {
                // Every piece goes through all the pens, and BlendGlyph drops those that lie
                // outside it. Where glyphs overlap, the later one is blended over the earlier.
                for (const Pen& pen : pens)
                    BlendGlyph(painting, piece, pen, ink, keep);
            });
        }
    }
    // Outside the test above, since underlined blanks have a line but no masks.
    DrawLines(dc, object, font, baseline, width, options.clip);
    return width;
}

int DrawCell(DeviceContext& dc, FontObject& font, std::u16string_view text, POINT corner, const RunOptions& options)
{
    const DeviceFont& sized = SizeFor(font, dc);
    if (dc.state.backMode == OPAQUE)
        FillAlongText(dc, sized, corner, {0, 0, MeasureText(dc, sized, text), sized.metrics.tmHeight}, options.clip,
                      dc.Color(dc.state.backColor));
    // `corner` is the top left of the cell, while DrawRun wants the baseline: with an ascent of
    // 13, (20, 30) becomes (20, 43) in level text.
    return DrawRun(dc, font, text, Baseline(corner, sized.glyphs->Key().angle).At(0, sized.metrics.tmAscent), options);
}

void FillAlongText(DeviceContext& dc, const DeviceFont& font, POINT corner, const RECT& rect, const RECT* clip,
                   COLORREF color)
{
    Baseline(corner, font.glyphs->Key().angle).Fill(dc, rect, clip, color);
}

}

using namespace platform;

bool platform::ReadsAgainstLayout(HDC dc, std::u16string_view text)
{
    const DeviceContext* context = FindDC(dc);
    return context && context->IsMirrored() && !host::StartsRightToLeft(text);
}

bool platform::ReadsFromRight(std::u16string_view text)
{
    return host::StartsRightToLeft(text);
}

bool platform::HasLettersFromRight(std::u16string_view text)
{
    // Looks at single units. The first comparison settles Latin, Greek and Cyrillic text at once;
    // 0x200F is the right-to-left mark, and the range ends before the byte order mark 0xFEFF.
    return std::ranges::any_of(text, [](char16_t ch) {
        return ch >= 0x590 &&
               (ch < 0x900 || ch == 0x200F || (ch >= 0xFB1D && ch < 0xFE00) || (ch >= 0xFE70 && ch < 0xFEFF));
    });
}

// The result has one entry per unit even if the context or its font isn't found; the entries are
// then left as they were created. Places are in device pixels and count from the left end of the
// text.
std::vector<UnitPlace> platform::PlacesOfUnits(HDC dc, std::u16string_view text, bool rightToLeft)
{
    std::vector<UnitPlace> places(text.size());
    const auto context = FindDC(dc);
    const auto font = context ? SelectedFont(*context) : nullptr;
    if (!font || text.empty())
        return places;
    const host::ShapedText shaped = host::Shape(text, *SizeFor(*font, *context).glyphs, rightToLeft);
    // Extents are running totals in text order, so their differences are the widths: 8, 20, 20
    // gives 8, 12, 0.
    for (size_t i = 0; i < text.size(); ++i)
        places[i].width = shaped.extents[i] - (i > 0 ? shaped.extents[i - 1] : 0);
    std::vector<bool> isPlaced(text.size());
    // Glyphs come from left to right, and the first one of a cluster places its unit. Further
    // glyphs of the cluster must not move the pen again.
    int pen = 0;
    for (const host::PlacedGlyph& glyph : shaped.glyphs)
        if (const size_t i = size_t(glyph.cluster); !isPlaced[i]) {
            isPlaced[i] = true;
            places[i].left = pen;
            pen += places[i].width;
        }
    // Marks and the like have no place of their own: they stand at the end of what they belong to.
    const auto follows = [&](size_t first, size_t second) {
        // True if `second` stands directly to the left of `first`.
        return places[second].left + places[second].width == places[first].left;
    };
    // The last unit that has a place; the text's size means that there is none yet.
    size_t last = text.size();
    for (size_t i = 0; i < text.size(); ++i) {
        if (!isPlaced[i] && last < text.size()) {
            places[i].fromRight = places[last].fromRight;
            places[i].left = places[last].left + (places[last].fromRight ? 0 : places[last].width);
            continue;
        }
        size_t next = i + 1;
        while (next < text.size() && !isPlaced[next])
            ++next;
        // The next placed unit stands directly to the right, so reading goes on rightward here.
        const bool goesOn = next < text.size() && places[next].left == places[i].left + places[i].width;
        // Blanks and signs take their direction from their neighbours. If three units, each 10
        // wide, stand at 20, 10 and 0 and the middle one is a blank, the next ends where the blank
        // begins, so the blank runs from the right.
        if (IsCharAlphaNumericW(text[i])) // it knows by itself, also alone
            places[i].fromRight = host::StartsRightToLeft(text.substr(i, 1));
        else
            places[i].fromRight = !goesOn && ((next < text.size() && follows(i, next)) ||
                                              (last < text.size() && places[last].fromRight && follows(last, i)));
        last = i;
    }
    return places;
}

// A range that is unbroken in the text can be in several parts on the screen when directions mix.
// `to` may lie beyond the end, and units without width add nothing.
std::vector<std::pair<int, int>> platform::PartsOf(const std::vector<UnitPlace>& units, size_t from, size_t to)
{
    std::vector<std::pair<int, int>> parts;
    for (size_t i = from; i < std::min(to, units.size()); ++i)
        if (units[i].width > 0)
            parts.emplace_back(units[i].left, units[i].left + units[i].width);
    // Sorting makes touching parts neighbours: (20, 30), (0, 10), (10, 20) become (0, 30). The
    // joined parts are written over the front of the same list, never ahead of the one being read.
    std::ranges::sort(parts);
    size_t count = 0;
    for (const auto& [left, right] : parts) {
        if (count > 0 && parts[count - 1].second == left)
            parts[count - 1].second = right;
        else
            parts[count++] = {left, right};
    }
    parts.resize(count);
    return parts;
}

// `index` runs from 0 to the number of units. The end is tested first, so the unit at `index`
// isn't read there, and an empty list gives 0.
int platform::CaretPlace(const std::vector<UnitPlace>& units, size_t index)
{
    const UnitPlace* before = index > 0 ? &units[index - 1] : nullptr;
    // Between two directions it stands where a letter from the right would follow.
    if (index == units.size() || (before && before->fromRight && !units[index].fromRight))
        return !before ? 0 : before->left + (before->fromRight ? 0 : before->width);
    // A unit begins at its left edge, or at its right edge if it runs from the right.
    return units[index].left + (units[index].fromRight ? units[index].width : 0);
}

size_t platform::CaretIndex(const std::vector<UnitPlace>& units, int place)
{
    int end = 1;
    for (const UnitPlace& unit : units)
        end = std::max(end, unit.left + unit.width);
    // Places outside the text count as its outermost pixel. `end` is at least 1, so the range
    // stays valid for an empty list.
    place = std::clamp(place, 0, end - 1);
    // A unit at 10 that is 5 wide has its left half at 10 to 12. That half means before the unit
    // if it runs from the left, but after it if it runs from the right. Units without width are
    // never hit.
    for (size_t i = 0; i < units.size(); ++i)
        if (const UnitPlace& unit = units[i]; place >= unit.left && place < unit.left + unit.width)
            return (place < unit.left + (unit.width + 1) / 2) != unit.fromRight ? i : i + 1;
    return units.size();
}

BOOL ExtTextOutW(HDC dc, int x, int y, UINT options, const RECT* rect, LPCWSTR text, UINT length, const int* dx)
{
    auto context = FindDC(dc);
    if (!context || (length && !text))
        return FALSE;
    DeviceContext& target = *context;
    RECT area{};
    if (rect) {
        area = target.ToDevice(*rect);
        // The mapping may turn the axes around, and the filling and clipping below need sorted
        // edges.
        if (area.left > area.right)
            std::swap(area.left, area.right);
        if (area.top > area.bottom)
            std::swap(area.top, area.bottom);
        // Comes before the tests for length and font, so that a call without text can still fill
        // its rectangle.
        if (options & ETO_OPAQUE)
            FillPiece(target, area, nullptr, target.Color(target.state.backColor));
    }
    if (length == 0)
        return TRUE;
    auto font = SelectedFont(target);
    if (!font)
        return FALSE;
    const DeviceFont& sized = SizeFor(*font, target);
    std::u16string_view run(text, length);

    std::vector<int> spacing;
    if (dx) {
        // With ETO_PDY the distances come in pairs, and the horizontal one of each is read.
        size_t step = options & ETO_PDY ? 2 : 1;
        for (size_t i = 0; i < length; ++i)
            spacing.push_back(target.state.mapMode == MM_TEXT ? dx[i * step] : target.ToDeviceWidth(dx[i * step]));
    }

    UINT align = target.state.textAlign;
    if (align & TA_UPDATECP) {
        x = target.state.position.x;
        y = target.state.position.y;
    }
    // No background if the rectangle was just filled in its place, or while a path is being
    // recorded.
    bool isOpaque = target.state.backMode == OPAQUE && !(options & ETO_OPAQUE) && !target.path.isOpen;
    int width = 0;
    // TA_CENTER includes the bit of TA_RIGHT, so this covers both. Transparent text aligned left
    // that doesn't move the position is spared the measuring. Without `dx` the loop has nothing to
    // add.
    if (isOpaque || (align & (TA_CENTER | TA_UPDATECP)))
        for (width = dx ? 0 : MeasureText(target, sized, run); int advance : spacing)
            width += advance;

    // TA_CENTER contains TA_RIGHT and TA_BASELINE contains TA_BOTTOM, so the larger value must be
    // compared first and in full. A width of 50 gives -25 for centred, -50 for right and 0 for
    // left.
    int along = (align & TA_CENTER) == TA_CENTER ? -width / 2 : align & TA_RIGHT ? -width : 0;
    // The way from the given point down to the baseline: the ascent if the point is at the top,
    // minus the descent if it is at the bottom.
    int below = (align & TA_BASELINE) == TA_BASELINE ? 0
                : align & TA_BOTTOM                  ? -sized.metrics.tmDescent
                                                     : sized.metrics.tmAscent;
    int angle = sized.glyphs->Key().angle;
    POINT start = Baseline(target.ToDevice(POINT{x, y}), angle).At(along, below);
    const RECT* clip = rect && (options & ETO_CLIPPED) ? &area : nullptr;
    // Has to be painted before the glyphs, which are blended with what lies under them.
    if (isOpaque)
        Baseline(start, angle)
            .Fill(target, {0, -sized.metrics.tmAscent, width, sized.metrics.tmDescent}, clip,
                  target.Color(target.state.backColor));
    bool rightToLeft = (options & ETO_RTLREADING) || (align & TA_RTLREADING);
    RunOptions how{clip, dx ? spacing.data() : nullptr, rightToLeft};
    if (target.path.isOpen)
        RecordRun(target, *font, run, start, how);
    else
        DrawRun(target, *font, run, start, how);

    // Centred text leaves the position alone, and text aligned right moves it back by its width.
    if ((align & TA_UPDATECP) && (align & TA_CENTER) != TA_CENTER) {
        POINT end = Baseline({0, 0}, angle).At(align & TA_RIGHT ? -width : width, 0);
        // The sign is taken off and put back, so that the conversion only sees lengths. For text
        // 50 wide at angle 900 the end is (0, -50), and only y moves.
        target.state.position.x += end.x < 0 ? -ToLogicalWidth(target, -end.x) : ToLogicalWidth(target, end.x);
        target.state.position.y += end.y < 0 ? -ToLogicalHeight(target, -end.y) : ToLogicalHeight(target, end.y);
    }
    return TRUE;
}

BOOL TextOutW(HDC dc, int x, int y, LPCWSTR text, int length)
{
    // A negative length must not reach the cast, which would make it huge.
    return length >= 0 && ExtTextOutW(dc, x, y, 0, nullptr, text, UINT(length), nullptr);
}

BOOL GetTextExtentExPointW(HDC dc, LPCWSTR text, int length, int maxExtent, int* fit, int* dx, LPSIZE size)
{
    auto context = FindDC(dc);
    auto font = context ? SelectedFont(*context) : nullptr;
    if (!font || !size || length < 0 || (length && !text))
        return FALSE;
    const DeviceFont& sized = SizeFor(*font, *context);
    size->cy = ToLogicalHeight(*context, sized.metrics.tmHeight);
    if (!fit && !dx) {
        size->cx = ToLogicalWidth(*context, MeasureText(*context, sized, {text, size_t(length)}));
        return TRUE;
    }
    // Without `dx` the extents still have to be collected somewhere for counting what fits.
    std::vector<int> own;
    int* extents = dx;
    if (!extents) {
        own.resize(size_t(length));
        extents = own.data();
    }
    // This is the width of the whole text, however much of it fits.
    size->cx = ToLogicalWidth(*context, MeasureText(*context, sized, {text, size_t(length)}, extents));
    int fitting = 0;
    for (int i = 0; i < length; ++i) {
        // Running totals are converted rather than single widths, so rounding errors don't add up.
        // With extents 8, 20, 20 a limit of 20 fits 3 units and a limit of 19 fits 1.
        extents[i] = ToLogicalWidth(*context, extents[i]);
        if (extents[i] <= maxExtent)
            fitting = i + 1;
    }
    if (fit)
        *fit = fitting;
    return TRUE;
}

BOOL GetTextExtentPoint32W(HDC dc, LPCWSTR text, int length, LPSIZE size)
{
    return GetTextExtentExPointW(dc, text, length, 0, nullptr, nullptr, size);
}

BOOL GetTextExtentPointW(HDC dc, LPCWSTR text, int length, LPSIZE size)
{
    return GetTextExtentPoint32W(dc, text, length, size);
}

UINT SetTextAlign(HDC dc, UINT align)
{
    auto context = FindDC(dc);
    return context ? std::exchange(context->state.textAlign, align) : GDI_ERROR;
}

UINT GetTextAlign(HDC dc)
{
    auto context = FindDC(dc);
    return context ? context->state.textAlign : GDI_ERROR;
}

int SetTextCharacterExtra(HDC dc, int extra)
{
    // The value stays in logical units; Extra converts it at each use, so a later change of the
    // mapping applies.
    auto context = FindDC(dc);
    return context ? std::exchange(context->state.characterExtra, extra) : int(0x80000000);
}

int GetTextCharacterExtra(HDC dc)
{
    auto context = FindDC(dc);
    return context ? context->state.characterExtra : int(0x80000000);
}

BOOL SetTextJustification(HDC dc, int extra, int breakCount)
{
    auto context = FindDC(dc);
    if (!context)
        return FALSE;
    context->state.breakExtra = extra;
    // Extra divides by this count only when it is above 0. Each measured or drawn run starts
    // counting its blanks anew.
    context->state.breakCount = std::max(breakCount, 0);
    return TRUE;
}
