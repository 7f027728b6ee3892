/*
 * Turns a brush into an ink, which is nothing, one colour or a repeating tile of pixels, and fills
 * areas or blends masks and pictures with the result. Ink::Of resolves the colours and the brush
 * origin from the device context once, so later changes there don't reach an ink already made.
 * FillAreas tries the paper first, then a quick path for plain copying, and last combines row by
 * row. All drawing goes through the painting's ForEach, which hands out the pieces of a rectangle
 * to be drawn.
 */
#include "platform/gdi/Ink.h"

#include <algorithm>
#include <cstring>
#include <optional>

#include "platform/host/Paper.h"

namespace platform
{

namespace
{

// The remainder in C++ takes the sign of the value, but a tile index must not be negative.
// Modulo(-3, 8) has the rest -3 and gives 5. The size must be above zero.
int Modulo(int value, int size)
{
    int rest = value % size;
    return rest < 0 ? rest + size : rest;
}

// One byte is one row of the tile, with the leftmost pixel in the highest bit. The rows of the
// table are indexed by lbHatch, so their order must stay that of the HS_ values.
constexpr BYTE Hatches[6][8] = {
    {0, 0, 0, 0, 0xFF, 0, 0, 0},                      // horizontal
    {0x08, 0x08, 0x08, 0x08, 0x08, 0x08, 0x08, 0x08}, // vertical
    {0x80, 0x40, 0x20, 0x10, 0x08, 0x04, 0x02, 0x01}, // falling
    {0x01, 0x02, 0x04, 0x08, 0x10, 0x20, 0x40, 0x80}, // rising
    {0x08, 0x08, 0x08, 0x08, 0xFF, 0x08, 0x08, 0x08}, // cross
    {0x81, 0x42, 0x24, 0x18, 0x18, 0x24, 0x42, 0x81}, // diagonal cross
};

// Full alpha marks a pixel as present. Without it a black line would be 0, the same as a hole.
constexpr rows::Pixel Drawn = 0xFF000000;

}

Ink Ink::Of(const DeviceContext& dc, const BrushObject& brush)
{
    if (brush.record.lbStyle == BS_NULL)
        return {.isNone = true};
    if (brush.record.lbStyle == BS_SOLID)
        return Solid(brush.isDCBrush ? dc.state.brushColor : dc.Color(brush.record.lbColor));
    Ink ink;
    ink.origin = dc.state.brushOrigin;
    // Used for the gaps of an opaque hatch and for the set pixels of a monochrome pattern.
    rows::Pixel back = ToPixel(dc.Color(dc.state.backColor)) | Drawn;
    if (brush.record.lbStyle == BS_HATCHED) {
        ink.width = ink.height = 8;
        ink.hasHoles = dc.state.backMode == TRANSPARENT;
        rows::Pixel line = ToPixel(dc.Color(brush.record.lbColor)) | Drawn, gap = ink.hasHoles ? 0 : back;
        // On paper as coarse as on the screen.
        const int scale = dc.paperSize ? std::max(1, dc.paperSize->dpi / 96) : 1;
        // Each cell of the 8 by 8 hatch becomes a square of `scale` pixels. At 600 dpi the scale
        // is 600 / 96 = 6, so the tile is 48 pixels wide and x = 13 reads cell 2, which is bit 5.
        for (int y = 0; y < 8 * scale; ++y)
            for (int x = 0; x < 8 * scale; ++x)
                ink.pattern.push_back(Hatches[brush.record.lbHatch][y / scale] >> (7 - x / scale) & 1 ? line : gap);
        ink.width = ink.height = 8 * scale;
        return ink;
    }
    ink.width = brush.width;
    ink.height = brush.height;
    ink.pattern = brush.pattern;
    // CreatePatternBrush has cut such pixels down to 0 or 1. They get their colours only here,
    // because these belong to the device context and not to the brush: 0 takes the text colour, 1
    // the background colour.
    if (brush.isMonochrome) {
        rows::Pixel text = ToPixel(dc.Color(dc.state.textColor)) | Drawn;
        for (rows::Pixel& pixel : ink.pattern)
            pixel = pixel ? back : text;
    }
    return ink;
}

Ink Ink::Of(const DeviceContext& dc)
{
    return dc.state.brush ? Of(dc, *dc.state.brush) : Solid(RGB(255, 255, 255));
}

void Ink::Row(int x, int y, int count, rows::Pixel* pixels) const
{
    if (IsSolid()) {
        rows::Fill(pixels, count, color);
        return;
    }
    // The tile is anchored at the origin and not at the area, so neighbouring fills join without a
    // seam. With a width of 8, origin 0, x = 13 and a count of 10, the start is 5: three pixels
    // are copied first, then seven from the start of the row.
    const rows::Pixel* row = &pattern[size_t(Modulo(y - origin.y, height)) * size_t(width)];
    int start = Modulo(x - origin.x, width);
    for (int done = 0; done < count;) {
        int part = std::min(count - done, width - start);
        std::memcpy(pixels + done, row + start, size_t(part) * sizeof(rows::Pixel));
        done += part;
        start = 0;
    }
}

namespace
{

// What the codes that combine colours come to on paper; the others touch pixels.
std::optional<host::PaperBlend> InkBlend(BYTE rop)
{
    // The blends equal the bit operations where a channel is 0 or 255: AND with 255 keeps the
    // paper's value and AND with 0 clears it, as multiplying does. A code that isn't listed gives
    // an empty result, and FillAreas then works on pixels.
    switch (rop) {
    case CopyInk: return host::PaperBlend::Over;
    case TernaryRop(R2_MASKPEN): return host::PaperBlend::Multiply;
    case TernaryRop(R2_MERGEPEN): return host::PaperBlend::Screen;
    case TernaryRop(R2_XORPEN):
    case TernaryRop(R2_NOT): return host::PaperBlend::Difference;
    default: return {};
    }
}

// False means that nothing was sent and the caller must draw into the pixels. If no piece is left
// after clipping, the answer is still true, since the work is done.
bool PrintAreas(const Painting& painting, std::span<const RECT> rects, const Ink& ink, BYTE rop)
{
    auto blend = InkBlend(rop);
    if (!blend || !ink.IsSolid())
        return false;
    std::vector<RECT> pieces;
    for (const RECT& rect : rects)
        painting.ForEach(rect, [&](const RECT& piece) { pieces.push_back(piece); });
    // Inverting ignores the pen. The difference from white does the same: 200 becomes 255 - 200 =
    // 55.
    const rows::Pixel color = rop == TernaryRop(R2_NOT) ? 0xFFFFFF : ink.color;
    if (!pieces.empty())
        painting.Paper()->Fill(pieces, color & 0xFFFFFF, *blend, {});
    return true;
}

void FillPlain(const Painting& painting, std::span<const RECT> rects, rows::Pixel pixel)
{
    // With nothing to clip, the rectangles can go to the fill as they are, without being collected
    // piece by piece.
    if (painting.HoldsAll(rects)) {
        rows::Fill(painting.Row(0), painting.Stride(), rects.data(), rects.size(), pixel);
        return;
    }
    // Pieces gather in a fixed array, so no memory is allocated. The array is emptied as soon as
    // it is full, before the next piece could be written past its end, and the last call takes the
    // rest, which may be none.
    RECT pieces[64];
    size_t count = 0;
    auto flush = [&] {
        rows::Fill(painting.Row(0), painting.Stride(), pieces, count, pixel);
        count = 0;
    };
    for (const RECT& rect : rects)
        painting.ForEach(rect, [&](const RECT& piece) {
            pieces[count++] = piece;
            if (count == std::size(pieces))
                flush();
        });
    flush();
}

}

void FillAreas(const Painting& painting, std::span<const RECT> rects, const Ink& ink, BYTE rop)
{
    if (ink.isNone || painting.IsEmpty())
        return;
    if (painting.Paper() && PrintAreas(painting, rects, ink, rop))
        return;
    rows::Pixel alpha = painting.PlainAlpha();
    if (ink.IsSolid() && rop == CopyInk)
        return FillPlain(painting, rects, ink.color | alpha);
    // One row of ink, as wide as the painting's area. This relies on no piece being wider than
    // that area.
    std::vector<rows::Pixel> row(size_t(painting.Area().right - painting.Area().left));
    auto fill = [&](const RECT& piece) {
        int count = piece.right - piece.left;
        for (int y = piece.top; y < piece.bottom; ++y) {
            rows::Pixel* to = painting.Row(y) + piece.left;
            ink.Row(piece.left, y, count, row.data());
            if (!ink.hasHoles) {
                rows::Combine(to, nullptr, row.data(), count, rop, 0xFFFFFF, alpha);
                continue;
            }
            // Holes must leave the target untouched, which a single call for the whole row can't
            // do. Drawn pixels carry full alpha, so only a hole is 0 here.
            for (int i = 0; i < count; ++i)
                if (row[size_t(i)])
                    rows::Combine(to + i, nullptr, &row[size_t(i)], 1, rop, 0xFFFFFF, alpha);
        }
    };
    for (const RECT& rect : rects)
        painting.ForEach(rect, fill);
}

void FillArea(const Painting& painting, const RECT& rect, COLORREF color)
{
    FillAreas(painting, {&rect, 1}, Ink::Solid(color));
}

void BlendMask(const Painting& painting, int x, int y, const CoverageMask& mask, COLORREF color)
{
    rows::Pixel ink = ToPixel(color) | 0xFF000000, keep = painting.PlainAlpha() | 0xFFFFFF;
    // A piece may begin inside the mask, so its offset from (x, y) picks the matching mask bytes.
    // With the mask at (10, 20) and a piece at (14, 22), reading starts two strides down and four
    // columns in.
    painting.ForEach({x, y, x + mask.width, y + mask.height}, [&](const RECT& piece) {
        for (int row = piece.top; row < piece.bottom; ++row)
            rows::BlendMask(painting.Row(row) + piece.left, mask.bits + (row - y) * mask.stride + (piece.left - x),
                            piece.right - piece.left, ink, keep);
    });
}

void BlendPixels(const Painting& painting, int x, int y, const std::uint32_t* pixels, std::ptrdiff_t stride, int width,
                 int height, BYTE opacity)
{
    rows::Pixel keep = painting.HasAlpha() ? 0xFFFFFFFF : 0xFFFFFF;
    // The stride counts pixels, not bytes, because it is added to a pointer to 32-bit values.
    painting.ForEach({x, y, x + width, y + height}, [&](const RECT& piece) {
        for (int row = piece.top; row < piece.bottom; ++row)
            rows::BlendOver(painting.Row(row) + piece.left, pixels + (row - y) * stride + (piece.left - x),
                            piece.right - piece.left, opacity, keep);
    });
}

}
