#pragma once
// Text in lines, measured in design units so that it fits at any scale.

#include <string>
#include <vector>

#include "platform/host/Fonts.h"
#include "platform/host/Paper.h"
#include "platform/vector/Canvas.h"
#include "platform/vector/DirectWrite.h"

namespace platform::vector
{

struct TextFormat {
    const host::FontFace* face = nullptr;
    float size = 12;
    DWRITE_FONT_WEIGHT weight = DWRITE_FONT_WEIGHT_NORMAL;
    DWRITE_FONT_STYLE style = DWRITE_FONT_STYLE_NORMAL;
    DWRITE_TEXT_ALIGNMENT alignment = DWRITE_TEXT_ALIGNMENT_LEADING;
    DWRITE_PARAGRAPH_ALIGNMENT paragraphAlignment = DWRITE_PARAGRAPH_ALIGNMENT_NEAR;
    DWRITE_WORD_WRAPPING wrapping = DWRITE_WORD_WRAPPING_WRAP;
    DWRITE_READING_DIRECTION direction = DWRITE_READING_DIRECTION_LEFT_TO_RIGHT;
    bool trims = false;
    bool isUniform = false; // lines stand `spacing` apart, the first baseline `baseline` below the top
    float spacing = 0;
    float baseline = 0;
};

// A printed page takes text as such. `corner` leads from the canvas' pixels to the page's.
struct TextPaper {
    host::Paper* paper;
    POINT corner;
    RECT clip; // on the page
};

class TextLayout
{
public:
    TextLayout(std::u16string_view text, const TextFormat& format, float maxWidth, float maxHeight);

    void SetUnderline(bool on, unsigned start, unsigned length) { Mark(m_underline, on, start, length); }
    void SetStrikethrough(bool on, unsigned start, unsigned length) { Mark(m_strikethrough, on, start, length); }
    DWRITE_TEXT_METRICS Measure() const;
    std::vector<DWRITE_LINE_METRICS> MeasureLines() const;
    void Draw(Canvas& canvas, Point origin, const Matrix& matrix, const Paint& paint,
              const TextPaper* paper = nullptr) const;

private:
    struct Line {
        int first, count; // of the text's units; without the blanks at the end
        float width;      // as far as it shows
        float wholeWidth; // with the blanks at the end
        float ellipsis;   // where three dots stand, or negative
    };
    struct Metrics {
        float ascent, descent, height;
    };
    void Measure(std::u16string_view text);
    void BreakLines();
    void AddLine(int first, int end);
    void Trim(Line& line);
    Metrics LineMetrics() const;
    float Top() const;
    float LeftOf(const Line& line) const;
    void DrawRun(Canvas& canvas, const Line& line, Point pen, const Matrix& matrix, const Paint& paint) const;
    void PrintRun(const TextPaper& paper, const Line& line, Point pen, const Matrix& matrix, const Paint& paint) const;
    void DrawBar(Canvas& canvas, const Line& line, Point pen, const std::vector<bool>& marks, float offset,
                 float thickness, const Matrix& matrix, const Paint& paint) const;
    void Mark(std::vector<bool>& marks, bool on, unsigned start, unsigned length);

    TextFormat m_format;
    std::u16string m_text;
    float m_maxWidth;
    float m_maxHeight;
    bool m_isShaped;               // letters depend on their neighbours, or run from right to left
    std::vector<float> m_advances; // of each unit
    std::vector<Line> m_lines;
    std::vector<bool> m_underline;
    std::vector<bool> m_strikethrough;
};

}
