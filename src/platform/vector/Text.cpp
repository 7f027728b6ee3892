/*
 * Breaks text into lines within a box once, at construction, then reports their measures and draws
 * them from the stored result. Advances are found per UTF-16 unit first, since breaking, trimming,
 * drawing and marking all read them by the same index. A line is just a range of units with its
 * widths, and what is drawn is fetched again from the text. Glyphs go either to a canvas or to a
 * printed page, while underlines and strikethroughs go to the canvas in both cases.
 */
#include "platform/vector/Text.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "platform/gdi/LineBreaks.h"
#include "platform/vector/Glyphs.h"

namespace platform::vector
{

namespace
{

// A width or height from here up counts as unbounded: nothing wraps or is cut in that direction,
// and alignment has no room to share out.
constexpr float Endless = 1e30f;
constexpr char16_t Ellipsis = u'\u2026';
constexpr int ShapingSize = 100; // pixels of the em at which joined scripts are measured

char32_t CharacterAt(std::u16string_view text, size_t i)
{
    // Half of a pair without its partner is returned as it is. The pair D83D DE00 gives 0x10000 +
    // 0xF400 + 0x200 = 0x1F600.
    char16_t unit = text[i];
    if ((unit & 0xFC00) == 0xD800 && i + 1 < text.size() && (text[i + 1] & 0xFC00) == 0xDC00)
        return 0x10000 + ((unit & 0x3FFu) << 10) + (text[i + 1] & 0x3FFu);
    return unit;
}

bool IsLowSurrogate(char16_t unit)
{
    return (unit & 0xFC00) == 0xDC00;
}

bool IsBlank(char16_t unit)
{
    // The no-break space is not in this list, so it counts as a letter: it adds to the visible
    // width and is never dropped at a line's end.
    return unit == u' ' || unit == u'\t' || unit == u'\n' || unit == u'\r' || unit == u'\u3000';
}

// A line may end behind this unit.
bool CanBreakAfter(std::u16string_view text, size_t i)
{
    // No break before a blank, so a run of blanks stays with the line before it and the break
    // comes after the last one. In "a  b" only the second space qualifies.
    if (i + 1 >= text.size() || IsBlank(text[i + 1]))
        return false;
    return IsBlank(text[i]) || text[i] == u'-' || MayBreakBetween(text[i], text[i + 1]);
}

struct Placed {
    const host::FontFace* face;
    std::uint32_t glyph;
    float advance;
};

// Falls back to another face when the format's own has no glyph for the character. The advance is
// divided by the em of the face finally used, since two faces may have different ones: 1024 of
// 2048 units at size 12 gives 6.
Placed Place(char32_t character, const TextFormat& format)
{
    const host::FontFace* face = format.face;
    std::uint32_t glyph = face->GlyphIndex(character);
    if (!glyph) {
        face = &host::FaceFor(character, *face);
        glyph = face->GlyphIndex(character);
    }
    return {face, glyph, face->Advance(glyph) * format.size / std::max(1, face->Design().unitsPerEm)};
}

// Extents and positions come back in pixels of an em of ShapingSize, whatever the format's size,
// so callers must multiply them by size / ShapingSize.
host::ShapedText Shape(std::u16string_view text, const TextFormat& format)
{
    host::PixelFontKey key;
    key.face = format.face;
    key.height = ShapingSize;
    return host::Shape(text, host::PixelFont::Get(key), format.direction == DWRITE_READING_DIRECTION_RIGHT_TO_LEFT);
}

}

TextLayout::TextLayout(std::u16string_view text, const TextFormat& format, float maxWidth, float maxHeight)
    : m_format(format), m_text(text), m_maxWidth(maxWidth), m_maxHeight(maxHeight), m_isShaped(host::NeedsShaping(text))
{
    // BreakLines reads the advances, so they have to be there first.
    Measure(text);
    BreakLines();
}

void TextLayout::Measure(std::u16string_view text)
{
    // New entries are zero, and units skipped below keep that: line ends, low surrogates, and
    // units the shaper gave no extent.
    m_advances.resize(text.size());
    if (m_isShaped) {
        const host::ShapedText shaped = Shape(text, m_format);
        int before = 0;
        for (size_t i = 0; i < text.size() && i < shaped.extents.size(); ++i) {
            // Extents run on from the start of the text, so a unit's advance is the difference to
            // the one before. Extents 60 and 110 at size 12 become 7.2 and 6.
            m_advances[i] = float(shaped.extents[i] - before) * m_format.size / ShapingSize;
            before = shaped.extents[i];
        }
        return;
    }
    const float tab = 4 * m_format.size;
    float x = 0;
    for (size_t i = 0; i < text.size(); ++i) {
        if (text[i] == u'\n' || text[i] == u'\r') {
            x = 0;
            continue;
        }
        // The first half of a pair already carries the advance of the whole character.
        if (i && IsLowSurrogate(text[i]))
            continue;
        // A tab reaches to the next multiple of four ems, counted from the last line end in the
        // text and not from a wrapped line's start. At size 12 stops lie 48 apart, so a tab at 30
        // is 18 wide and one at 48 is a full 48.
        m_advances[i] = text[i] == u'\t' ? tab - std::fmod(x, tab) : Place(CharacterAt(text, i), m_format).advance;
        x += m_advances[i];
    }
}

// Takes the units from first up to, but not including, end. Width and count stop at the last unit
// that is not blank, so "ab  " counts 2, and a line of blanks counts 0 but still has a wholeWidth.
void TextLayout::AddLine(int first, int end)
{
    float width = 0;
    float wholeWidth = 0;
    int count = 0;
    for (int i = first; i < end; ++i) {
        wholeWidth += m_advances[i];
        if (!IsBlank(m_text[i])) {
            width = wholeWidth;
            count = i + 1 - first;
        }
    }
    m_lines.push_back({first, count, width, wholeWidth, -1});
}

void TextLayout::BreakLines()
{
    // Text that is drawn at the width it was measured with must not break for a rounding error.
    const float limit = m_maxWidth * 1.0001f + 0.01f;
    const bool wraps = m_format.wrapping == DWRITE_WORD_WRAPPING_WRAP && m_maxWidth < Endless;
    const int length = int(m_text.size());
    int first = 0;
    int breakAt = -1;
    float width = 0;
    for (int i = 0; i < length; ++i) {
        const char16_t unit = m_text[i];
        if (unit == u'\n' || unit == u'\r') {
            AddLine(first, i);
            // CR LF ends one line, not two.
            if (unit == u'\r' && i + 1 < length && m_text[i + 1] == u'\n')
                ++i;
            first = i + 1;
            breakAt = -1;
            width = 0;
            continue;
        }
        width += m_advances[i];
        // Blanks may hang over the edge without causing a break. The test against first leaves
        // each line at least one unit, without which a box narrower than a letter would loop
        // forever.
        if (wraps && width > limit && !IsBlank(unit) && i > first) {
            // At the last place for it, or within the word when there was none.
            const int end = breakAt > first ? breakAt : i;
            AddLine(first, end);
            first = end;
            breakAt = -1;
            width = 0;
            // The loop's increment brings i back to first, so units behind the break are measured
            // again as part of the new line.
            i = first - 1;
            continue;
        }
        if (CanBreakAfter(m_text, i))
            breakAt = i + 1;
    }
    // Runs even when nothing is left, so empty text has one line and a line end at the very end
    // opens another. m_lines is therefore never empty.
    AddLine(first, length);

    if (!m_format.trims)
        return;
    const Metrics metrics = LineMetrics();
    // Only whole lines count, but one stays however low the box is: height 40 with lines of 15
    // keeps 2.
    const size_t fitting = metrics.height > 0 && m_maxHeight < Endless
                               ? std::max<size_t>(1, size_t((m_maxHeight * 1.0001f + 0.01f) / metrics.height))
                               : m_lines.size();
    const bool isCut = m_lines.size() > fitting;
    if (isCut)
        m_lines.resize(fitting);
    for (Line& line : m_lines) {
        // When lines were dropped, the last one left gets dots even if it fits, to show that text
        // is missing.
        if (line.width > limit || (isCut && &line == &m_lines.back()))
            Trim(line);
    }
}

// Cuts the line where three dots still fit behind it.
void TextLayout::Trim(Line& line)
{
    const float dots = Place(Ellipsis, m_format).advance;
    float width = 0;
    int count = 0;
    // With a box 50 wide, dots of 10 and units of 12, three units stay (36 + 10) and a fourth
    // would need 58. The dots then stand at 36 and the line is 46 wide. If the dots alone are too
    // wide, they still appear.
    while (count < line.count && width + m_advances[line.first + count] + dots <= m_maxWidth)
        width += m_advances[line.first + count++];
    if (count < line.count && IsLowSurrogate(m_text[line.first + count]))
        --count;
    line.count = count;
    line.ellipsis = width;
    line.width = line.wholeWidth = width + dots;
}

TextLayout::Metrics TextLayout::LineMetrics() const
{
    // Only the format's own face counts, so a glyph from a fallback face does not change the line
    // height.
    const host::FaceDesign& design = m_format.face->Design();
    const float unit = m_format.size / std::max(1, design.unitsPerEm);
    if (m_format.isUniform)
        return {m_format.baseline, m_format.spacing - m_format.baseline, m_format.spacing};
    // Half of the gap between two lines lies above the letters: one line stands in the middle of its box.
    const float gap = design.lineGap * unit / 2;
    const float ascent = design.ascent * unit + gap, descent = design.descent * unit + gap;
    return {ascent, descent, ascent + descent};
}

float TextLayout::Top() const
{
    // Negative when the lines are higher than the box: far alignment then lets them stick out at
    // the top, centred alignment equally at both ends.
    const float room = m_maxHeight - LineMetrics().height * m_lines.size();
    if (m_maxHeight >= Endless)
        return 0;
    switch (m_format.paragraphAlignment) {
    case DWRITE_PARAGRAPH_ALIGNMENT_FAR: return room;
    case DWRITE_PARAGRAPH_ALIGNMENT_CENTER: return room / 2;
    default: return 0;
    }
}

float TextLayout::LeftOf(const Line& line) const
{
    if (m_maxWidth >= Endless)
        return 0;
    // Blanks at the end are left out of the width, so they don't push centred or right-hand text
    // out of place.
    const float room = m_maxWidth - line.width;
    if (m_format.alignment == DWRITE_TEXT_ALIGNMENT_CENTER)
        return room / 2;
    const bool fromRight = m_format.direction == DWRITE_READING_DIRECTION_RIGHT_TO_LEFT;
    // Leading and trailing swap sides when reading from right to left: leading text then stands at
    // the right edge and trailing text at the left.
    return (m_format.alignment == DWRITE_TEXT_ALIGNMENT_TRAILING) != fromRight ? room : 0;
}

DWRITE_TEXT_METRICS TextLayout::Measure() const
{
    DWRITE_TEXT_METRICS metrics{};
    metrics.left = Endless;
    for (const Line& line : m_lines) {
        metrics.left = std::min(metrics.left, LeftOf(line));
        metrics.width = std::max(metrics.width, line.width);
        metrics.widthIncludingTrailingWhitespace = std::max(metrics.widthIncludingTrailingWhitespace, line.wholeWidth);
    }
    metrics.top = Top();
    metrics.height = LineMetrics().height * m_lines.size();
    metrics.layoutWidth = m_maxWidth;
    metrics.layoutHeight = m_maxHeight;
    metrics.maxBidiReorderingDepth = 1;
    metrics.lineCount = UINT(m_lines.size());
    return metrics;
}

std::vector<DWRITE_LINE_METRICS> TextLayout::MeasureLines() const
{
    const Metrics metrics = LineMetrics();
    std::vector<DWRITE_LINE_METRICS> lines;
    for (size_t i = 0; i < m_lines.size(); ++i) {
        const Line& line = m_lines[i];
        // A line reaches to the start of the next and the last one to the end of the text, so the
        // lengths add up to the whole text even when lines were cut.
        const int end = i + 1 < m_lines.size() ? m_lines[i + 1].first : int(m_text.size());
        int newline = end;
        while (newline > line.first && (m_text[newline - 1] == u'\n' || m_text[newline - 1] == u'\r'))
            --newline;
        const bool isTrimmed = line.ellipsis >= 0;
        // Line ends count as blanks too: "ab " with CR LF has length 5, 3 blanks and a newline of
        // 2. In a trimmed line, count is where the dots begin, so the units behind it are not all
        // blanks and only the line end is counted.
        const int blanks = isTrimmed ? end - newline : end - line.first - line.count;
        lines.push_back(
            {UINT(end - line.first), UINT(blanks), UINT(end - newline), metrics.height, metrics.ascent, isTrimmed});
    }
    return lines;
}

void TextLayout::Mark(std::vector<bool>& marks, bool on, unsigned start, unsigned length)
{
    // Marks stay empty until first set, which lets Draw skip the bars altogether.
    marks.resize(m_text.size());
    // Widened before adding, so that a huge length meaning "to the end" cannot wrap around where
    // size_t is wider than unsigned.
    const size_t end = std::min<size_t>(m_text.size(), size_t(start) + length);
    for (size_t i = start; i < end; ++i)
        marks[i] = on;
}

void TextLayout::Draw(Canvas& canvas, Point origin, const Matrix& matrix, const Paint& paint,
                      const TextPaper* paper) const
{
    const Metrics metrics = LineMetrics();
    const host::FaceDesign& design = m_format.face->Design();
    const float unit = m_format.size / std::max(1, design.unitsPerEm);
    // The pen stands on the baseline, and y grows downwards.
    Point pen{0, origin.y + Top() + metrics.ascent};
    for (const Line& line : m_lines) {
        pen.x = origin.x + LeftOf(line);
        if (paper)
            PrintRun(*paper, line, pen, matrix, paint);
        else
            DrawRun(canvas, line, pen, matrix, paint);
        // The offset is the top edge of the bar relative to the baseline, positive below it. The
        // strikeout position is measured upwards, hence its minus sign.
        if (!m_underline.empty())
            DrawBar(canvas, line, pen, m_underline,
                    (design.underlinePosition - design.underlineThickness / 2.0f) * unit,
                    design.underlineThickness * unit, matrix, paint);
        if (!m_strikethrough.empty())
            DrawBar(canvas, line, pen, m_strikethrough, -design.strikeoutPosition * unit,
                    design.strikeoutThickness * unit, matrix, paint);
        pen.y += metrics.height;
    }
}

void TextLayout::DrawRun(Canvas& canvas, const Line& line, Point pen, const Matrix& matrix, const Paint& paint) const
{
    std::u16string text = m_text.substr(size_t(line.first), size_t(line.count));
    GlyphPainter painter(canvas, matrix, m_format.size, paint);
    if (m_isShaped) {
        if (line.ellipsis >= 0)
            text += Ellipsis;
        const float unit = m_format.size / ShapingSize;
        // Each line is shaped anew by itself, with its dots, so letters take the forms they need
        // beside a break.
        for (const host::PlacedGlyph& glyph : Shape(text, m_format).glyphs)
            painter.Draw(*glyph.face, glyph.glyph, {pen.x + glyph.x * unit, pen.y + glyph.y * unit});
        return;
    }
    const float start = pen.x;
    for (size_t i = 0; i < text.size(); ++i) {
        if (!IsBlank(text[i]) && !(i && IsLowSurrogate(text[i]))) {
            const Placed placed = Place(CharacterAt(text, i), m_format);
            painter.Draw(*placed.face, placed.glyph, pen);
        }
        pen.x += m_advances[line.first + i];
    }
    if (line.ellipsis >= 0) {
        const Placed placed = Place(Ellipsis, m_format);
        painter.Draw(*placed.face, placed.glyph, {start + line.ellipsis, pen.y});
    }
}

void TextLayout::PrintRun(const TextPaper& paper, const Line& line, Point pen, const Matrix& matrix,
                          const Paint& paint) const
{
    constexpr int fine = 64; // steps between two pixels
    // The page gets a size and an angle instead of a matrix, both taken from where the matrix
    // sends the x axis.
    const float scale = std::hypot(matrix._11, matrix._12);
    const Point start = Map(matrix, pen);
    host::PaperText run;
    run.height = run.width = m_format.size * scale;
    run.angle = -std::atan2(matrix._12, matrix._11) * 180 / std::numbers::pi;
    run.unit = 1.0 / fine;
    run.start = {start.x + paper.corner.x, start.y + paper.corner.y};
    std::u16string text = m_text.substr(size_t(line.first), size_t(line.count));
    // Rounds the distance from the run's start, not each advance, so errors don't add up along the
    // line. A distance of 10.3 at scale 2 gives 1318 steps.
    auto place = [&](float distance) { return int(std::lround(distance * scale * fine)); };
    if (m_isShaped) {
        if (line.ellipsis >= 0)
            text += Ellipsis;
        const float unit = m_format.size / ShapingSize;
        for (host::PlacedGlyph glyph : Shape(text, m_format).glyphs) {
            glyph.x = place(glyph.x * unit);
            glyph.y = place(glyph.y * unit);
            run.glyphs.push_back(glyph);
        }
    } else {
        float along = 0;
        for (size_t i = 0; i < text.size(); ++i) {
            // Unlike on the canvas, spaces are sent as glyphs; only control characters such as
            // tabs are left out, though their advance still counts.
            if (text[i] >= u' ' && !(i && IsLowSurrogate(text[i]))) {
                const Placed placed = Place(CharacterAt(text, i), m_format);
                run.glyphs.push_back({placed.face, placed.glyph, place(along), 0, int(i)});
            }
            along += m_advances[size_t(line.first) + i];
        }
        if (line.ellipsis >= 0) {
            const Placed placed = Place(Ellipsis, m_format);
            // The dots' index is the text's length before they are appended, so this has to come
            // first.
            run.glyphs.push_back({placed.face, placed.glyph, place(line.ellipsis), 0, int(text.size())});
            text += Ellipsis;
        }
    }
    run.text = text;
    paper.paper->Draw(run, paint.PlainColor() & 0xFFFFFF, {&paper.clip, 1});
}

void TextLayout::DrawBar(Canvas& canvas, const Line& line, Point pen, const std::vector<bool>& marks, float offset,
                         float thickness, const Matrix& matrix, const Paint& paint) const
{
    float x = pen.x;
    for (int i = line.first, end = line.first + line.count; i < end;) {
        if (!marks[i]) {
            x += m_advances[i++];
            continue;
        }
        // Neighbouring marked units share one bar, which leaves no seams between letters.
        const float from = x;
        while (i < end && marks[i])
            x += m_advances[i++];
        Box bar{from, pen.y + offset, x, pen.y + offset + thickness};
        if (IsAxisAligned(matrix) && matrix._12 == 0) {
            // A crisp line of at least one pixel, beside a baseline that stands on the pixels as well.
            bar = MapBox(matrix, bar);
            const float height = std::max(1.0f, std::round(bar.bottom - bar.top));
            const float baseline = std::round(Map(matrix, pen).y);
            // Baseline and offset are rounded apart, so the bar keeps the same distance on every
            // line. The extra quarter moves an underline away from the letters: 1.3 becomes 2
            // instead of 1.
            const float top = baseline + std::round(offset * std::abs(matrix._22) + (offset > 0 ? 0.25f : 0));
            canvas.FillRectangle({bar.left, top, bar.right, top + height}, D2D1_IDENTITY_MATRIX, paint);
        } else {
            canvas.FillRectangle(bar, matrix, paint);
        }
    }
}

}
