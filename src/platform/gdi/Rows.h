#pragma once
// The inner loops of drawing: each works on a run of 32-bit pixels.

#include <cstddef>
#include <cstdint>

#include "platform/base/Types.h"

namespace platform::rows
{

using Pixel = std::uint32_t; // 0xAARRGGBB

void Fill(Pixel* to, int count, Pixel value);
// Rectangles, from the pixel at (0, 0).
void Fill(Pixel* base, std::ptrdiff_t stride, const RECT* rects, std::size_t count, Pixel value);
// (from & keep) | set; the runs may overlap only when `to` stands before `from`.
void Copy(Pixel* to, const Pixel* from, int count, Pixel keep = 0xFFFFFFFF, Pixel set = 0);
// Whole rectangles, row after row: the strides tell in which order.
void Copy(Pixel* to, std::ptrdiff_t toStride, const Pixel* from, std::ptrdiff_t fromStride, int width, int height,
          Pixel keep);
// As Copy, without the pixels whose colour is `key`.
void CopyExcept(Pixel* to, const Pixel* from, int count, Pixel key, Pixel keep, Pixel set);
// Premultiplied pixels over others; sums saturate.
void BlendOver(Pixel* to, const Pixel* from, int count, BYTE opacity, Pixel keep);
void BlendOver(Pixel* to, std::ptrdiff_t toStride, const Pixel* from, std::ptrdiff_t fromStride, int width, int height,
               BYTE opacity, Pixel keep);
// Between both pictures, alpha included.
void Mix(Pixel* to, const Pixel* from, int count, BYTE opacity, Pixel keep);
// One colour through a mask of coverage. Pixels that the mask leaves out stay as they are.
void BlendMask(Pixel* to, const std::uint8_t* mask, int count, Pixel color, Pixel keep);
// Any ternary raster operation; `rop` is its index byte. `keep` and `set` finish the result.
void Combine(Pixel* to, const Pixel* source, const Pixel* pattern, int count, BYTE rop, Pixel keep, Pixel set);

// --- For pictures that change their size. Weights count 256 in all.

// Which pixels of a row make one pixel of another, and where their weights stand.
struct Share {
    int first;
    int count;
    int weights;
};
void Pick(Pixel* to, const Pixel* from, const Share* shares, int count);
// `weights` holds four equal ones for each pixel, and four zeros after the last.
void Join(Pixel* to, const Pixel* from, const Share* shares, int count, const std::uint16_t* weights);
void Between(Pixel* to, const Pixel* first, const Pixel* second, int count, int secondWeight);
// The same pixel of several rows.
void JoinRows(Pixel* to, const Pixel* from, std::ptrdiff_t stride, int rows, int count, const std::uint16_t* weights);

}
