// Copies between device contexts: plain, combined, stretched, blended.

#include <algorithm>
#include <cstdlib>
#include <functional>
#include <optional>

#include "platform/base/Geometry.h"
#include "platform/base/Rects.h"
#include "platform/gdi/Ink.h"
#include "platform/gdi/Scaler.h"
#include "platform/host/Paper.h"
#include "platform/host/Workers.h"

namespace platform
{

namespace
{

using rows::Pixel;

// A rectangle whose sides may stand in reverse, which mirrors the picture.
struct Box {
    // Both corners go to device coordinates before they are compared, so a negative length and a
    // mirroring map mode show up alike. With x = 10 and width = -4 in plain pixels, the corners
    // are 10 and 6: rect runs from 6 to 10 and isFlippedX is set. From then on rect is in order,
    // and only the flags remember the direction.
    Box(const DeviceContext& dc, int x, int y, int width, int height)
    {
        POINT first = dc.ToDevice(POINT{x, y}), second = dc.ToDevice(POINT{End(x, width), End(y, height)});
        first = {Near(first.x), Near(first.y)};
        second = {Near(second.x), Near(second.y)};
        isFlippedX = second.x < first.x;
        isFlippedY = second.y < first.y;
        rect = {std::min(first.x, second.x), std::min(first.y, second.y), std::max(first.x, second.x),
                std::max(first.y, second.y)};
    }
    // A picture that runs in reverse begins with the pixel that it names.
    void IncludeStart()
    {
        // The end of a range is left out, so a reversed one has to move by one. Starting at 10
        // with width -4, the range 6 to 10 lacks pixel 10; moved to 7 to 11 it holds 10, 9, 8 and
        // 7. Unflipped sides move by zero.
        rect = {rect.left + isFlippedX, rect.top + isFlippedY, rect.right + isFlippedX, rect.bottom + isFlippedY};
    }
    // Counted from the left, where pixels lie; what runs from the right there runs in reverse here.
    void Turn(const DeviceContext& dc, bool keepsPicture)
    {
        // IsMirrored is already false while an Upright lives, so this has to run before one is
        // made for the same device context.
        if (!dc.IsMirrored())
            return;
        rect = dc.Turned(rect);
        // The flag changes only when the picture may be turned over. If both ends are mirrored,
        // both flags change and cancel out, since Transfer looks only at whether they differ.
        isFlippedX ^= !keepsPicture;
    }
    int Width() const { return rect.right - rect.left; }
    int Height() const { return rect.bottom - rect.top; }

    RECT rect;
    bool isFlippedX;
    bool isFlippedY;

private:
    // Beyond every surface, and sums of two still fit.
    static constexpr LONG Farthest = 1 << 29;

    // Clamping keeps later widths, offsets and sums of two coordinates within 32 bits.
    static LONG Near(LONG value) { return std::clamp(value, -Farthest, Farthest); }
    static int End(int start, int length)
    {
        // The sum is made in 64 bits, because a caller may pass any start and length.
        return int(std::clamp<std::int64_t>(std::int64_t(start) + length, -Farthest, Farthest));
    }
};

bool Holds(const RECT& outer, const RECT& inner)
{
    return inner.left >= outer.left && inner.top >= outer.top && inner.right <= outer.right &&
           inner.bottom <= outer.bottom;
}

// Both ends of a copy, counted from the left. A picture that goes between a mirrored device context and a plain one
// is turned over, unless one of them wants it as it is. Pictures with alpha or a key stay as they are.
class UprightCopy
{
public:
    // Turns the boxes and then holds both device contexts upright for as long as it lives. Clip
    // and Painting must therefore be used after it is made, so that they count from the left as
    // the boxes do. Without a rop argument the picture keeps its direction.
    UprightCopy(DeviceContext& target, Box& to, DeviceContext& source, Box& from, DWORD rop = NOMIRRORBITMAP)
    {
        const bool keepsPicture =
            rop & NOMIRRORBITMAP || (target.state.layout | source.state.layout) & LAYOUT_BITMAPORIENTATIONPRESERVED;
        to.Turn(target, keepsPicture);
        from.Turn(source, keepsPicture);
        // Both boxes are turned by now. When source and target are one device context, an Upright
        // made earlier would have kept the second box from being turned.
        m_target.emplace(target);
        m_source.emplace(source);
    }

private:
    // Optional, because an Upright starts working on construction and must wait for the turns.
    // They end in reverse order: with one device context at both ends, the source's puts back the
    // upright state and then the target's puts back the first one.
    std::optional<Upright> m_target, m_source;
};

// All that a device context can be read from, whether or not it may draw there.
RECT ReadableArea(const DeviceContext& dc)
{
    if (dc.isMemory)
        return {0, 0, dc.bitmap->width, dc.bitmap->height};
    if (!dc.surface)
        return {};
    // The surface's edges in the device context's own coordinates. With an origin of 30 and a
    // surface 200 wide, x may run from -30 to 170.
    return {-dc.origin.x, -dc.origin.y, dc.surface->width - dc.origin.x, dc.surface->height - dc.origin.y};
}

// The pixels of a readable area, in the source's device coordinates and the target's colours.
class SourcePixels
{
public:
    // `isolate`: the target's drawing must not show through.
    SourcePixels(DeviceContext& source, const DeviceContext& target, const RECT& area, bool isolate)
    {
        // Both are false for a device context without a bitmap, such as a window's.
        bool toMonochrome = target.bitmap && target.bitmap->IsMonochrome();
        bool fromMonochrome = source.bitmap && source.bitmap->IsMonochrome();
        hasAlpha = source.surface && source.surface->hasAlpha;
        if (source.surface) {
            // Prepare gets the area in the surface's coordinates, hence the added origin. It comes
            // before any pixel is read.
            if (!source.isMemory)
                source.surface->Prepare({area.left + source.origin.x, area.top + source.origin.y,
                                         area.right + source.origin.x, area.bottom + source.origin.y});
            const Surface& surface = *source.surface;
            // The base is moved by the origin, so that Row(y)[x] takes device coordinates
            // directly.
            pixels = {surface.bits + source.origin.x + source.origin.y * surface.stride, surface.stride};
        }
        bool convert = toMonochrome != fromMonochrome;
        // Nothing to convert and nothing to protect: the pixels are read in place, and m_copy
        // stays empty.
        if (source.surface && !convert && !isolate)
            return;
        int width = area.right - area.left;
        m_copy.resize(size_t(width) * size_t(area.bottom - area.top));
        if (source.surface)
            for (int y = area.top; y < area.bottom; ++y)
                rows::Copy(&m_copy[size_t(y - area.top) * size_t(width)], pixels.Row(y) + area.left, width);
        else
            source.bitmap->Read(area, m_copy.data(), width);
        // The base is moved back so that the copy answers to the same coordinates as the surface
        // would. For an area that begins at (10, 5) and is 20 wide, the base is the data less 110;
        // row 5 adds 100 and column 10 the rest, which gives the first element.
        pixels = {m_copy.data() - area.left - std::ptrdiff_t(area.top) * width, width};
        // Makes a plain copy from such a bitmap to a target without alpha pass on the colour bits
        // only.
        hasAlpha = hasAlpha || (source.bitmap && source.bitmap->format.bitsPixel <= 8);
        if (!convert)
            return;
        // One bit has no colours of its own: the background's is white, or what white becomes.
        hasAlpha = false;
        // ToPixel leaves the top byte zero, so the comparison below has to mask the alpha of each
        // pixel away.
        Pixel sourceBack = ToPixel(source.Color(source.state.backColor));
        Pixel text = ToPixel(target.Color(target.state.textColor)),
              back = ToPixel(target.Color(target.state.backColor));
        // Towards one bit, the source's background colour becomes white and all else black: with a
        // red background, 0xFF0000 gives 0xFFFFFF and 0xFE0000 gives 0. From one bit, zero takes
        // the target's text colour and the rest its background colour.
        for (Pixel& pixel : m_copy) {
            if (toMonochrome)
                pixel = (pixel & 0xFFFFFF) == sourceBack ? 0xFFFFFF : 0;
            else
                pixel = pixel ? back : text;
        }
    }

    // Points into the surface or into m_copy, so this object has to live until the transfer is
    // over.
    PixelSource pixels;
    bool hasAlpha = false;

private:
    std::vector<Pixel> m_copy;
};

// A part of the picture on its way. The rows come in the order that lets a picture move over itself.
struct Part {
    // Calls put(target, source, y) for each row, y being the target's device row. Since firstRow,
    // rowStep and the signs of both strides agree, y stays right when the rows come from below.
    template <class Put>
    void ForEachRow(Put put) const
    {
        Pixel* target = to;
        const Pixel* source = from;
        for (int i = 0; i < height; ++i, target += toStride, source += fromStride)
            put(target, source, firstRow + i * rowStep);
    }

    Pixel* to;
    // Strides count pixels, not bytes, and are negative when the walk goes against the order in
    // memory.
    std::ptrdiff_t toStride;
    const Pixel* from;
    std::ptrdiff_t fromStride;
    int width;
    int height;
    int left; // device coordinates of the target
    int firstRow;
    int rowStep;
};

// Large pictures that change their size come through several threads at once, each with rows of its own.
template <class Put>
void Transfer(const Painting& painting, const Box& to, const Box& from, const PixelSource& source, Scaling scaling,
              Put put)
{
    const RECT& area = painting.Area();
    // Two flips in the same direction cancel out; only a difference mirrors the picture.
    bool mirrorX = to.isFlippedX != from.isFlippedX, mirrorY = to.isFlippedY != from.isFlippedY;
    if (to.Width() == from.Width() && to.Height() == from.Height() && !mirrorX && !mirrorY) {
        // What to add to a target coordinate to reach its source pixel.
        int dx = from.rect.left - to.rect.left, dy = from.rect.top - to.rect.top;
        // From below when the picture moves down over itself.
        bool isFurther = std::greater<>()(painting.Row(area.top), source.Row(area.top + dy));
        // The row at the higher address has to go first if the target lies further on in memory.
        // With a positive stride that is the lowest row, so step is -1; with a negative one it is
        // the top row, so step is 1. A target that lies before its source takes the opposite way.
        int step = isFurther == (painting.Stride() > 0) ? -1 : 1;
        painting.ForEach(area, [&](const RECT& piece) {
            int first = step > 0 ? piece.top : piece.bottom - 1;
            put(Part{painting.Row(first) + piece.left, painting.Stride() * step,
                     source.Row(first + dy) + piece.left + dx, source.stride * step, piece.right - piece.left,
                     piece.bottom - piece.top, piece.left, first, step});
        });
        return;
    }
    // Runs on several threads, each call with its own Scaler and row buffer. What put captures is
    // shared between them, so put mustn't change it.
    auto scale = [&](int top, int bottom) {
        // ShareRows counts from zero; from here on these are device rows.
        top += area.top, bottom += area.top;
        // The spans are counted from the edges of the whole target, not of the visible area, so
        // clipping doesn't shift the scaling. For a target from 100 to 300 of which 150 to 200 is
        // visible, the span is 50 to 100.
        Scaler scaler(source, {from.rect.left, from.rect.top},
                      {from.Width(), to.Width(), mirrorX, area.left - to.rect.left, area.right - to.rect.left},
                      {from.Height(), to.Height(), mirrorY, top - to.rect.top, bottom - to.rect.top}, scaling);
        std::vector<Pixel> row(size_t(area.right - area.left));
        for (int y = top; y < bottom; ++y) {
            scaler.Row(y - to.rect.top, row.data());
            // A scaled row is made once and then handed out in the pieces that the clip leaves.
            // Each is a Part of a single row, so its strides are zero.
            painting.ForEach({area.left, y, area.right, y + 1}, [&](const RECT& piece) {
                put(Part{painting.Row(y) + piece.left, 0, row.data() + piece.left - area.left, 0,
                         piece.right - piece.left, 1, piece.left, y, 1});
            });
        }
    };
    int height = area.bottom - area.top;
    // The work is measured in source pixels behind the visible rows: for a source of 1000 by 800
    // drawn 400 high with 100 rows visible, 200000. The height isn't zero here, since callers
    // return early on empty boxes and paintings.
    host::ShareRows(height, std::int64_t(from.Width()) * from.Height() * height / to.Height(), scale);
}

// Where the source ends, the target's part of it ends too.
void CutToSource(Box& to, Box& from, const RECT& readable)
{
    if (Holds(readable, from.rect))
        return;
    RECT cut = Common(from.rect, readable);
    // Both boxes become empty, which callers test for afterwards. This also catches a source
    // without width or height before it becomes a divisor.
    if (IsEmpty(cut)) {
        to.rect = from.rect = {};
        return;
    }
    // Takes the target's share of what the source lost at either end. If a source 100 wide loses
    // 20 on the right and the target runs from 0 to 50, it ends at 40. Mirrored, the loss falls on
    // the left and it runs from 10 to 50.
    auto shorten = [](LONG& low, LONG& high, std::int64_t before, std::int64_t after, std::int64_t size,
                      bool isMirrored) {
        if (isMirrored)
            std::swap(before, after);
        // Taken before low moves, so that both cuts are shares of the full length.
        std::int64_t length = high - low;
        low += LONG(before * length / size);
        high -= LONG(after * length / size);
    };
    const RECT& all = from.rect;
    shorten(to.rect.left, to.rect.right, cut.left - all.left, all.right - cut.right, from.Width(),
            to.isFlippedX != from.isFlippedX);
    shorten(to.rect.top, to.rect.bottom, cut.top - all.top, all.bottom - cut.bottom, from.Height(),
            to.isFlippedY != from.isFlippedY);
    // Comes last, because `all` refers to this rectangle and both calls above need its old size.
    from.rect = cut;
}

bool Overlap(const DeviceContext& target, const Box& to, const DeviceContext& source, const Box& from)
{
    // Bitmaps of other depths have no surface, so there the bitmap itself is compared.
    bool isSame = target.surface ? target.surface == source.surface : target.bitmap && target.bitmap == source.bitmap;
    if (!isSame)
        return false;
    // Leads from the target's device coordinates over the shared surface to the source's: with
    // origins of 30 and 10, the target's box moves by 20.
    const int dx = target.origin.x - source.origin.x, dy = target.origin.y - source.origin.y;
    return Touch(Moved(to.rect, dx, dy), from.rect);
}

// Only HALFTONE mixes neighbouring pixels; every other mode picks single ones.
Scaling ScalingOf(const DeviceContext& dc)
{
    return dc.state.stretchMode == HALFTONE ? Scaling::Smooth : Scaling::Nearest;
}

// The code is a table of eight results, indexed by pattern (4), source (2) and destination (1).
// Shifting by two lays the entries with the source set over those without; if any pair differs,
// the source matters. 0xCC against 0x33 differs everywhere, so SRCCOPY uses it.
constexpr bool UsesSource(BYTE rop)
{
    return ((rop ^ (rop >> 2)) & 0x33) != 0;
}
// The same for the pattern, whose entries lie four apart. 0xCC has the same two halves and needs
// none; 0xF0 does.
constexpr bool UsesPattern(BYTE rop)
{
    return ((rop ^ (rop >> 4)) & 0x0F) != 0;
}
constexpr BYTE CopySource = BYTE(SRCCOPY >> 16);
static_assert(UsesSource(CopySource) && !UsesPattern(CopySource) && !UsesSource(CopyInk) && UsesPattern(CopyInk));

// The usual transfer: a part of one bitmap as it is, a simple clip. Goes straight from pixels to pixels, through
// put(to, toStride, from, fromStride, width, height). False when it isn't that simple.
template <class Put>
bool TransferSimply(DeviceContext& target, int x, int y, int width, int height, DeviceContext& source, int xSource,
                    int ySource, Put put)
{
    const Surface *to = target.surface.get(), *from = source.surface.get();
    // A surface copied onto itself is left to Transfer, which picks the order of the rows. Scaled
    // or mirrored device contexts are refused too, since width and height serve here as device
    // pixels at both ends.
    if (!to || !from || to == from || !source.isMemory || !target.Clip().IsRect() || !target.IsUnscaled() ||
        !source.IsUnscaled() || target.IsMirrored() || source.IsMirrored())
        return false;
    POINT start = source.ToDevice(POINT{xSource, ySource}), place = target.ToDevice(POINT{x, y});
    // The source must hold the whole rectangle, as nothing is cut to it here. Limits are
    // subtracted rather than sums formed, so that large sizes can't overflow.
    if (start.x < 0 || start.y < 0 || width <= 0 || height <= 0 || width > from->width - start.x ||
        height > from->height - start.y || place.x > INT32_MAX - width || place.y > INT32_MAX - height)
        return false;
    Painting painting(target, {place.x, place.y, place.x + width, place.y + height});
    // Everything is clipped away, so the copy counts as done and the caller needn't try the longer
    // way.
    if (painting.IsEmpty())
        return true;
    const RECT& area = painting.Area();
    // What the clip takes off at the top left is skipped in the source as well. With the target
    // placed at 10, a visible area from 25 and a source start of 3, reading begins at column 18.
    put(painting.Row(area.top) + area.left, painting.Stride(),
        from->Row(start.y + area.top - place.y) + start.x + area.left - place.x, from->stride, area.right - area.left,
        area.bottom - area.top);
    return true;
}

bool CopySimply(DeviceContext& target, int x, int y, int width, int height, DeviceContext& source, int xSource,
                int ySource)
{
    const Surface *to = target.surface.get(), *from = source.surface.get();
    // Surfaces with a plain alpha need a second pass over the copied pixels, which Combine does.
    if (!to || !from || to->plainAlpha)
        return false;
    // The source's top byte is left out only if it means alpha there and the target has none.
    const Pixel keep = to->hasAlpha || !from->hasAlpha ? 0xFFFFFFFF : 0xFFFFFF;
    return TransferSimply(target, x, y, width, height, source, xSource, ySource,
                          [keep](auto... part) { rows::Copy(part..., keep); });
}

bool BlendSimply(DeviceContext& target, int x, int y, int width, int height, DeviceContext& source, int xSource,
                 int ySource, BYTE opacity)
{
    // The surface may still be null here; TransferSimply then answers false and the mask is never
    // used.
    const Pixel keep = target.surface && target.surface->hasAlpha ? 0xFFFFFFFF : 0xFFFFFF;
    return TransferSimply(target, x, y, width, height, source, xSource, ySource,
                          [=](auto... part) { rows::BlendOver(part..., opacity, keep); });
}

// Paper takes a picture with its own pixels, however large it is drawn. The key is a colour that stays away.
void PrintPicture(DeviceContext& target, Box to, DeviceContext& source, Box from, host::PaperPicture picture,
                  host::PaperBlend blend = host::PaperBlend::Over, std::optional<Pixel> key = {})
{
    // The boxes are copies, so cutting them leaves the caller's as they were. The caller must
    // already hold both device contexts upright.
    CutToSource(to, from, ReadableArea(source));
    if (IsEmpty(to.rect) || IsEmpty(from.rect) || target.Clip().IsEmpty())
        return;
    SourcePixels pixels(source, target, from.rect, false);
    picture.width = from.Width();
    picture.height = from.Height();
    // The picture only points at the pixels, so `pixels`, and `kept` below, have to outlive the
    // call to Draw.
    picture.pixels = pixels.pixels.Row(from.rect.top) + from.rect.left;
    picture.stride = pixels.pixels.stride;
    picture.mirrorX = to.isFlippedX != from.isFlippedX;
    picture.mirrorY = to.isFlippedY != from.isFlippedY;
    std::vector<Pixel> kept;
    // The key becomes alpha: matching pixels turn into 0, all others become opaque. A pixel's own
    // alpha is dropped before the comparison.
    if (key) {
        for (int y = 0; y < picture.height; ++y)
            for (int x = 0; x < picture.width; ++x) {
                const Pixel color = picture.pixels[y * picture.stride + x] & 0xFFFFFF;
                kept.push_back(color == *key ? 0 : color | 0xFF000000);
            }
        picture.pixels = kept.data();
        picture.stride = picture.width;
        picture.alpha = host::PaperPicture::Premultiplied;
    }
    target.Paper()->Draw(picture, to.rect, blend, target.Clip().Rects());
}

// Without a counterpart the answer is empty, and StretchBlt goes on to combine pixels instead.
std::optional<host::PaperBlend> CopyBlend(DWORD rop)
{
    switch (rop) {
    case SRCCOPY: return host::PaperBlend::Over;
    case SRCAND: return host::PaperBlend::Multiply; // masks: exactly what the pixels would do
    case SRCPAINT: return host::PaperBlend::Screen;
    case SRCINVERT: return host::PaperBlend::Difference;
    default: return {};
    }
}

void Combine(DeviceContext& target, Box to, DeviceContext& source, Box from, DWORD code)
{
    const BYTE rop = BYTE(code >> 16);
    // Has to come before the boxes are turned, while the flags still tell in which direction the
    // caller counted.
    to.IncludeStart();
    from.IncludeStart();
    const UprightCopy upright(target, to, source, from, code);
    CutToSource(to, from, ReadableArea(source));
    if (IsEmpty(to.rect) || IsEmpty(from.rect))
        return;
    Painting painting(target, to.rect);
    if (painting.IsEmpty())
        return;
    bool isStretched = to.Width() != from.Width() || to.Height() != from.Height() || to.isFlippedX != from.isFlippedX ||
                       to.isFlippedY != from.isFlippedY;
    // An unscaled plain copy within a single clip rectangle may overlap, because Transfer orders
    // its rows. Scaling reads rows again, and several clip rectangles come one after another, so a
    // later piece could read what an earlier one has written; these, and the other raster
    // operations, read from a copy.
    bool isolate = Overlap(target, to, source, from) && (isStretched || rop != CopySource || !target.Clip().IsRect());
    SourcePixels pixels(source, target, from.rect, isolate);
    Pixel plain = painting.PlainAlpha();
    if (rop == CopySource) {
        Pixel keep = painting.HasAlpha() || !pixels.hasAlpha ? 0xFFFFFFFF : 0xFFFFFF;
        Transfer(painting, to, from, pixels.pixels, ScalingOf(target), [&](const Part& part) {
            rows::Copy(part.to, part.toStride, part.from, part.fromStride, part.width, part.height, keep);
            if (plain) // what was drawn without alpha is opaque in a layer
                part.ForEachRow([&](Pixel* to, const Pixel*, int) {
                    // Only pixels with no alpha at all get the plain alpha; those that brought
                    // some keep it.
                    std::transform(to, to + part.width, to, [&](Pixel p) { return p >> 24 ? p : p | plain; });
                });
        });
        return;
    }
    Pixel keep = painting.HasAlpha() ? 0xFFFFFFFF : 0xFFFFFF;
    Ink brush = UsesPattern(rop) ? Ink::Of(target) : Ink();
    Transfer(painting, to, from, pixels.pixels, ScalingOf(target), [&](const Part& part) {
        // Made anew for each part, since parts may be drawn on several threads at once. It stays
        // empty when the operation needs no pattern, which is what the tests below look at.
        std::vector<Pixel> pattern(UsesPattern(rop) ? size_t(part.width) : 0);
        part.ForEachRow([&](Pixel* to, const Pixel* from, int y) {
            if (!pattern.empty()) {
                brush.Row(part.left, y, part.width, pattern.data());
                rows::Copy(pattern.data(), pattern.data(), part.width, 0xFFFFFF);
            }
            rows::Combine(to, from, pattern.empty() ? nullptr : pattern.data(), part.width, rop, keep, plain);
        });
    });
}

}

}

using namespace platform;

// A negative size fills the same pixels as the sorted rectangle, without the shift by one that
// pictures get. The box isn't turned either: a Painting takes mirrored device coordinates as they
// are.
BOOL PatBlt(HDC dc, int x, int y, int width, int height, DWORD rop)
{
    auto context = FindDC(dc);
    if (!context)
        return FALSE;
    Box box(*context, x, y, width, height);
    BYTE code = BYTE(rop >> 16);
    Ink ink = UsesPattern(code) ? Ink::Of(*context) : Ink();
    Painting painting(*context, box.rect);
    FillAreas(painting, {&box.rect, 1}, ink, code);
    return TRUE;
}

BOOL BitBlt(HDC dc, int x, int y, int width, int height, HDC source, int xSource, int ySource, DWORD rop)
{
    return StretchBlt(dc, x, y, width, height, source, xSource, ySource, width, height, rop);
}

BOOL StretchBlt(HDC dc, int x, int y, int width, int height, HDC source, int xSource, int ySource, int widthSource,
                int heightSource, DWORD rop)
{
    BYTE code = BYTE(rop >> 16);
    // Decided before the source is looked up, so a null source handle is fine for operations that
    // don't read it.
    if (!UsesSource(code))
        return PatBlt(dc, x, y, width, height, rop);
    auto target = FindDC(dc), from = FindDC(source);
    if (!target || !from)
        return FALSE;
    // On paper, the operations that have a blend keep the picture's own resolution. The rest are
    // combined as pixels below.
    if (auto blend = target->Paper() ? CopyBlend(rop) : std::nullopt) {
        host::PaperPicture picture;
        picture.smooth = target->state.stretchMode == HALFTONE;
        Box to(*target, x, y, width, height), part(*from, xSource, ySource, widthSource, heightSource);
        const UprightCopy upright(*target, to, *from, part, rop);
        PrintPicture(*target, to, *from, part, picture, *blend);
        return TRUE;
    }
    // Tried first for the common case; on false nothing has been drawn, and Combine starts from
    // the beginning.
    if (code == CopySource && width == widthSource && height == heightSource &&
        CopySimply(*target, x, y, width, height, *from, xSource, ySource))
        return TRUE;
    Combine(*target, Box(*target, x, y, width, height), *from, Box(*from, xSource, ySource, widthSource, heightSource),
            rop);
    return TRUE;
}

BOOL AlphaBlend(HDC dc, int x, int y, int width, int height, HDC source, int xSource, int ySource, int widthSource,
                int heightSource, BLENDFUNCTION blend)
{
    auto target = FindDC(dc), from = FindDC(source);
    // Unlike StretchBlt, this refuses negative sizes, so any flip comes from the mapping or from
    // mirroring.
    if (!target || !from || blend.BlendOp != AC_SRC_OVER || width < 0 || height < 0 || widthSource < 0 ||
        heightSource < 0)
        return FALSE;
    bool hasAlpha = blend.AlphaFormat & AC_SRC_ALPHA;
    if (hasAlpha && !target->Paper() && width == widthSource && height == heightSource &&
        BlendSimply(*target, x, y, width, height, *from, xSource, ySource, blend.SourceConstantAlpha))
        return TRUE;
    Box to(*target, x, y, width, height), part(*from, xSource, ySource, widthSource, heightSource);
    const UprightCopy upright(*target, to, *from, part);
    // A source that reaches beyond its readable area is an error here, whereas TransparentBlt cuts
    // it. Alpha in the pixels also needs a surface, which only bitmaps of 32 bits have.
    if (!Holds(ReadableArea(*from), part.rect) || (hasAlpha && !from->surface))
        return FALSE;
    if (IsEmpty(to.rect) || IsEmpty(part.rect))
        return TRUE;
    if (target->Paper()) {
        host::PaperPicture picture;
        picture.alpha = hasAlpha ? host::PaperPicture::Premultiplied : host::PaperPicture::Opaque;
        // From 0 to 255 to a fraction: 128 gives about 0.5.
        picture.opacity = blend.SourceConstantAlpha / 255.;
        PrintPicture(*target, to, *from, part, picture);
        return TRUE;
    }
    Painting painting(*target, to.rect);
    if (painting.IsEmpty())
        return TRUE;
    // Any overlap calls for a copy, even without scaling, since blending reads what the target
    // holds.
    SourcePixels pixels(*from, *target, part.rect, Overlap(*target, to, *from, part));
    Pixel keep = painting.HasAlpha() ? 0xFFFFFFFF : 0xFFFFFF;
    BYTE opacity = blend.SourceConstantAlpha;
    Transfer(painting, to, part, pixels.pixels, ScalingOf(*target), [&](const Part& piece) {
        piece.ForEachRow([&](Pixel* row, const Pixel* run, int) {
            // With alpha in the pixels they are laid over the target; otherwise the constant
            // opacity alone mixes the two.
            if (hasAlpha)
                rows::BlendOver(row, run, piece.width, opacity, keep);
            else
                rows::Mix(row, run, piece.width, opacity, keep);
        });
    });
    return TRUE;
}

BOOL TransparentBlt(HDC dc, int x, int y, int width, int height, HDC source, int xSource, int ySource, int widthSource,
                    int heightSource, UINT transparent)
{
    auto target = FindDC(dc), from = FindDC(source);
    if (!target || !from || width < 0 || height < 0 || widthSource < 0 || heightSource < 0)
        return FALSE;
    Box to(*target, x, y, width, height), part(*from, xSource, ySource, widthSource, heightSource);
    const UprightCopy upright(*target, to, *from, part);
    // Cut before anything else, so a source that is only partly readable still draws the part that
    // exists.
    CutToSource(to, part, ReadableArea(*from));
    if (IsEmpty(to.rect) || IsEmpty(part.rect))
        return TRUE;
    if (target->Paper()) {
        PrintPicture(*target, to, *from, part, {}, host::PaperBlend::Over, ToPixel(from->Color(transparent)));
        return TRUE;
    }
    Painting painting(*target, to.rect);
    if (painting.IsEmpty())
        return TRUE;
    SourcePixels pixels(*from, *target, part.rect, Overlap(*target, to, *from, part));
    // The key is resolved through the source's device context, because the colour is looked for in
    // the source's pixels.
    Pixel key = ToPixel(from->Color(transparent)), keep = painting.HasAlpha() ? 0xFFFFFFFF : 0xFFFFFF;
    // Mixed colours would neither match the key nor be free of it.
    Transfer(painting, to, part, pixels.pixels, Scaling::Nearest, [&](const Part& piece) {
        piece.ForEachRow([&](Pixel* row, const Pixel* run, int) {
            rows::CopyExcept(row, run, piece.width, key, keep, painting.PlainAlpha());
        });
    });
    return TRUE;
}
