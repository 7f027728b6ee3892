/*
 * Offers regions as GDI objects: functions that create, change, combine, query and paint them by
 * handle. Each one looks up the RegionObject behind its handle, reports failure when there is
 * none, and leaves the geometry to Region or to the figure functions. The painting ones meet in
 * FillRegion, which turns logical units into the device's and differ only in the ink and raster
 * operation they pass.
 */
#include <algorithm>
#include <cstring>

#include "platform/gdi/Figures.h"
#include "platform/gdi/Ink.h"

namespace platform
{

namespace
{

// Polygons are scanned row by row; regions reach no further than this.
constexpr RECT Limit{-0x8000, -0x8000, 0x7FFF, 0x7FFF};

// Wraps the region in an object of its own and answers its handle, which is given up with
// DeleteObject, as FrameRgn does.
HRGN Add(Region region)
{
    return AddGdi<HRGN>(std::make_shared<RegionObject>(std::move(region)));
}

// Puts the corners in order, since Region would take a reversed rectangle as empty.
RECT Normalized(int left, int top, int right, int bottom)
{
    return {std::min(left, right), std::min(top, bottom), std::max(left, right), std::max(top, bottom)};
}

BOOL FillRegion(HDC dc, HRGN region, const Ink& ink, BYTE rop)
{
    auto context = FindDC(dc);
    auto object = FindGdi<RegionObject>(region);
    if (!context || !object)
        return FALSE;
    // Regions are given in logical units, and filled in the device's.
    Region area;
    // Uniting the converted rectangles one by one restores sorted bands without overlap, whatever
    // the conversion did. An operation such as DSTINVERT depends on each pixel being covered once.
    for (const RECT& rect : object->region.Rects())
        area |= Region(context->ToDevice(rect));
    Painting painting(*context, area.Bounds());
    FillAreas(painting, area.Rects(), ink, rop);
    return TRUE;
}

}

}

using namespace platform;

// Takes the corners in any order. Without width or height the region is empty, but an object is
// still made for it.
HRGN CreateRectRgn(int left, int top, int right, int bottom)
{
    return Add(Region(Normalized(left, top, right, bottom)));
}

HRGN CreateRectRgnIndirect(const RECT* rect)
{
    return rect ? CreateRectRgn(rect->left, rect->top, rect->right, rect->bottom) : nullptr;
}

// The rounded shape ends one pixel earlier than a plain rectangle's region; callers add one to right and bottom.
HRGN CreateRoundRectRgn(int left, int top, int right, int bottom, int width, int height)
{
    // Ordered first, so that the pixel comes off the larger coordinates however the corners were
    // given.
    RECT box = Normalized(left, top, right, bottom);
    return Add(RoundRectRegion({box.left, box.top, box.right - 1, box.bottom - 1}, width, height));
}

HRGN CreateEllipticRgn(int left, int top, int right, int bottom)
{
    return Add(EllipseRegion(Normalized(left, top, right, bottom)));
}

HRGN CreateEllipticRgnIndirect(const RECT* rect)
{
    return rect ? CreateEllipticRgn(rect->left, rect->top, rect->right, rect->bottom) : nullptr;
}

HRGN CreatePolygonRgn(const POINT* points, int count, int mode)
{
    return CreatePolyPolygonRgn(points, &count, 1, mode);
}

// The points of all polygons lie end to end: with counts 4 and 3 the second polygon starts at
// points + 4. A single count below 2 makes the whole call fail.
HRGN CreatePolyPolygonRgn(const POINT* points, const INT* counts, int polygons, int mode)
{
    if (!points || !counts || polygons < 1)
        return nullptr;
    std::vector<Figure> figures;
    for (int i = 0; i < polygons; points += counts[i++]) {
        if (counts[i] < 2)
            return nullptr;
        figures.push_back(ToFigure({points, size_t(counts[i])}));
    }
    return Add(FillFigures(figures, mode, Limit));
}

HRGN ExtCreateRegion(const void* transform, DWORD size, const RGNDATA* data)
{
    constexpr size_t header = sizeof(RGNDATAHEADER);
    // The size is checked before the header is read. Dividing the space that remains, rather than
    // multiplying nCount, keeps a huge count from overflowing. A transform is refused.
    if (transform || !data || size < header || data->rdh.iType != RDH_RECTANGLES ||
        data->rdh.nCount > (size - header) / sizeof(RECT))
        return nullptr;
    Region region;
    for (DWORD i = 0; i < data->rdh.nCount; ++i) {
        RECT rect;
        // Copied out bytewise, so the buffer needs no particular alignment. The union accepts
        // rectangles in any order, overlapping or empty.
        std::memcpy(&rect, data->Buffer + i * sizeof(RECT), sizeof(RECT));
        region |= Region(rect);
    }
    return Add(std::move(region));
}

int CombineRgn(HRGN target, HRGN first, HRGN second, int mode)
{
    auto result = FindGdi<RegionObject>(target), a = FindGdi<RegionObject>(first), b = FindGdi<RegionObject>(second);
    // RGN_COPY alone does without a second region.
    if (!result || !a || (!b && mode != RGN_COPY) || mode < RGN_AND || mode > RGN_COPY)
        return ERROR;
    // Regions grow by many small steps: the common case changes the target in place.
    if (mode == RGN_OR && result == b)
        std::swap(a, b);
    // If the target is also the second operand, the assignment below would overwrite it, so its
    // old content is kept. For RGN_DIFF that gives first minus the old target. When all three are
    // the same, Region's own checks for itself apply.
    Region kept = result == b && result != a ? b->region : Region();
    const Region& other = result == b && result != a ? kept : b ? b->region : kept;
    if (result != a)
        result->region = a->region;
    // RGN_COPY has no case, as the assignment above has already done it.
    switch (mode) {
    case RGN_AND: result->region &= other; break;
    case RGN_OR: result->region |= other; break;
    case RGN_XOR: result->region ^= other; break;
    case RGN_DIFF: result->region -= other; break;
    }
    return Complexity(result->region);
}

int OffsetRgn(HRGN region, int x, int y)
{
    auto object = FindGdi<RegionObject>(region);
    if (!object)
        return ERROR;
    object->region.Offset(x, y);
    return Complexity(object->region);
}

// Replaces the content; the handle stays the same.
BOOL SetRectRgn(HRGN region, int left, int top, int right, int bottom)
{
    auto object = FindGdi<RegionObject>(region);
    if (!object)
        return FALSE;
    object->region = Region(Normalized(left, top, right, bottom));
    return TRUE;
}

BOOL EqualRgn(HRGN first, HRGN second)
{
    auto a = FindGdi<RegionObject>(first), b = FindGdi<RegionObject>(second);
    return a && b && a->region == b->region;
}

BOOL PtInRegion(HRGN region, int x, int y)
{
    auto object = FindGdi<RegionObject>(region);
    return object && object->region.Contains(x, y);
}

// The rectangle is not put in order here, so a reversed one meets nothing.
BOOL RectInRegion(HRGN region, const RECT* rect)
{
    auto object = FindGdi<RegionObject>(region);
    return object && rect && object->region.Intersects(*rect);
}

int GetRgnBox(HRGN region, LPRECT rect)
{
    auto object = FindGdi<RegionObject>(region);
    if (!object || !rect)
        return ERROR;
    *rect = object->region.Bounds();
    return Complexity(object->region);
}

// Without a buffer it answers the bytes needed; with too small a one, 0, and nothing is written.
// ExtCreateRegion reads the same layout.
DWORD GetRegionData(HRGN region, DWORD size, LPRGNDATA data)
{
    auto object = FindGdi<RegionObject>(region);
    if (!object)
        return 0;
    auto rects = object->region.Rects();
    DWORD whole = DWORD(sizeof(RGNDATAHEADER) + rects.size_bytes());
    if (!data)
        return whole;
    if (size < whole)
        return 0;
    data->rdh = {sizeof(RGNDATAHEADER), RDH_RECTANGLES, DWORD(rects.size()), DWORD(rects.size_bytes()),
                 object->region.Bounds()};
    std::memcpy(data->Buffer, rects.data(), rects.size_bytes());
    return whole;
}

BOOL FillRgn(HDC dc, HRGN region, HBRUSH brush)
{
    auto context = FindDC(dc);
    auto object = FindGdi<BrushObject>(brush);
    // The order of the checks matters: the ink is made from both objects, so they must exist
    // first.
    return context && object && FillRegion(dc, region, Ink::Of(*context, *object), CopyInk);
}

BOOL FrameRgn(HDC dc, HRGN region, HBRUSH brush, int width, int height)
{
    auto object = FindGdi<RegionObject>(region);
    if (!object || width < 1 || height < 1)
        return FALSE;
    // The frame is measured in logical units, so its width and height go through the same
    // conversion as the region. Its temporary handle is deleted whether or not the filling worked.
    HRGN frame = Add(FrameOf(object->region, width, height));
    BOOL filled = FillRgn(dc, frame, brush);
    DeleteObject(frame);
    return filled;
}

BOOL InvertRgn(HDC dc, HRGN region)
{
    // The operation's code sits in bits 16 to 23 of DSTINVERT. It uses just the destination, so
    // the ink's colour has no effect.
    return FillRegion(dc, region, Ink::Solid(0), BYTE(DSTINVERT >> 16));
}

// Unlike FillRgn, follows the context's own ink and its rop2.
BOOL PaintRgn(HDC dc, HRGN region)
{
    auto context = FindDC(dc);
    return context && FillRegion(dc, region, Ink::Of(*context), TernaryRop(context->state.rop2));
}
