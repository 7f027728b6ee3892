#pragma once
// Glyphs as masks, made once for each size and each quarter of a pixel.

#include <vector>

#include "platform/host/Fonts.h"
#include "platform/vector/Canvas.h"

namespace platform::vector
{

// Draws glyphs of one size under one transform.
class GlyphPainter
{
public:
    // `size` is the height of the em in the matrix' units.
    GlyphPainter(Canvas& canvas, const Matrix& matrix, float size, const Paint& paint);

    // The pen stands on the baseline.
    void Draw(const host::FontFace& face, std::uint32_t glyph, Point pen);

private:
    Path Outline(const host::FontFace& face, std::uint32_t glyph) const;

    Canvas& m_canvas;
    const Matrix m_matrix;
    const float m_size;
    const Paint& m_paint;
    bool m_isUpright;
    bool m_isLarge;
};

}
