#pragma once
// What a pen or brush puts on a device context, and the filling of areas with it.

#include <span>
#include <vector>

#include "platform/gdi/DeviceContext.h"
#include "platform/gdi/Rows.h"

namespace platform
{

struct Ink {
    static Ink Solid(COLORREF color) { return {.color = ToPixel(color)}; }
    // With the colours and the brush origin that the device context has now.
    static Ink Of(const DeviceContext& dc, const BrushObject& brush);
    static Ink Of(const DeviceContext& dc); // its brush

    bool IsSolid() const { return pattern.empty(); }
    // `count` pixels of the pattern from (x, y) on.
    void Row(int x, int y, int count, rows::Pixel* pixels) const;

    bool isNone = false;
    rows::Pixel color = 0;
    std::vector<rows::Pixel> pattern;
    int width = 0;
    int height = 0;
    POINT origin{};
    bool hasHoles = false; // pixels of alpha 0 are left out
};

// The ternary code that does with a pen's colour what a binary one asks for.
constexpr BYTE TernaryRop(int rop2)
{
    int table = rop2 - 1, rop = 0;
    for (int i = 0; i < 8; ++i)
        rop |= (table >> ((i >> 2) * 2 + (i & 1)) & 1) << i;
    return BYTE(rop);
}
static_assert(TernaryRop(R2_COPYPEN) == BYTE(PATCOPY >> 16) && TernaryRop(R2_NOT) == BYTE(DSTINVERT >> 16) &&
              TernaryRop(R2_XORPEN) == BYTE(PATINVERT >> 16));

constexpr BYTE CopyInk = BYTE(PATCOPY >> 16);
void FillAreas(const Painting& painting, std::span<const RECT> rects, const Ink& ink, BYTE rop = CopyInk);

}
