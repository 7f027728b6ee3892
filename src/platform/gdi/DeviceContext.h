#pragma once
// What stands behind the drawing interface's handles, for the platform's own sources: text, icons, windows and
// the vector layer reach a device context's pixels through here.

#include <algorithm>
#include <memory>
#include <optional>
#include <span>
#include <type_traits>
#include <typeinfo>
#include <utility>
#include <vector>

#include "platform/base/Handles.h"
#include "platform/gdi/Gdi.h"
#include "platform/gdi/PixelFormat.h"
#include "platform/gdi/Region.h"
#include "platform/gdi/Surface.h"

namespace platform
{

// --- Objects

class GdiObject
{
public:
    virtual ~GdiObject() = default;
    virtual DWORD Type() const = 0; // OBJ_
    // GetObjectW: fills what fits and returns its size; without a buffer returns the whole size.
    virtual int Describe(int size, void* buffer) const { return 0; }

    bool isStock = false; // DeleteObject leaves it alone
};

HandleTable<GdiObject, HGDIOBJ, HandleKind::Gdi>& GdiObjects();

// Null for a dead handle or one of another kind.
template <class Object>
std::shared_ptr<Object> FindGdi(HGDIOBJ handle)
{
    auto object = GdiObjects().Find(handle);
    if constexpr (std::is_final_v<Object>)
        return object && typeid(*object) == typeid(Object) ? std::static_pointer_cast<Object>(std::move(object))
                                                           : nullptr;
    else
        return std::dynamic_pointer_cast<Object>(std::move(object));
}

template <class Handle>
Handle AddGdi(std::shared_ptr<GdiObject> object)
{
    return static_cast<Handle>(GdiObjects().Add(std::move(object)));
}

// Helps Describe: a structure that is handed out whole, or not at all.
template <class Record>
int DescribeRecord(const Record& record, int size, void* buffer)
{
    if (!buffer)
        return sizeof(Record);
    if (size < int(sizeof(Record)))
        return 0;
    *static_cast<Record*>(buffer) = record;
    return sizeof(Record);
}

class PenObject final : public GdiObject
{
public:
    DWORD Type() const override { return isExtended ? OBJ_EXTPEN : OBJ_PEN; }
    int Describe(int size, void* buffer) const override;

    DWORD style = PS_SOLID; // with end cap, join and kind
    int width = 0;
    COLORREF color = 0;
    bool isExtended = false;
    bool isDCPen = false;       // takes the device context's pen colour
    LOGBRUSH brush{};           // of geometric pens
    std::vector<DWORD> lengths; // PS_USERSTYLE
};

class BrushObject final : public GdiObject
{
public:
    DWORD Type() const override { return OBJ_BRUSH; }
    int Describe(int size, void* buffer) const override { return DescribeRecord(record, size, buffer); }

    LOGBRUSH record{};
    bool isDCBrush = false;
    // The pattern, rows from the top. Monochrome ones hold 0 and 1 and get the colours when they are drawn.
    std::vector<std::uint32_t> pattern;
    int width = 0;
    int height = 0;
    bool isMonochrome = false;
};

class RegionObject final : public GdiObject
{
public:
    explicit RegionObject(Region region) : region(std::move(region)) {}
    DWORD Type() const override { return OBJ_REGION; }

    Region region;
};

class PaletteObject final : public GdiObject
{
public:
    DWORD Type() const override { return OBJ_PAL; }
    int Describe(int size, void* buffer) const override;

    std::vector<PALETTEENTRY> entries;
};

// Bitmaps of every depth. Those of 32 bits are drawn on in place; the others are converted around each call.
class BitmapObject final : public GdiObject
{
public:
    // Null for sizes or depths that no bitmap can have.
    static std::shared_ptr<BitmapObject> Create(int width, int height, const PixelFormat& format, bool isSection,
                                                bool isTopDown);
    // One bit a pixel without colours of its own: it takes those of the device contexts that it is copied between.
    bool IsMonochrome() const { return format.bitsPixel == 1 && !isSection; }

    DWORD Type() const override { return OBJ_BITMAP; }
    int Describe(int size, void* buffer) const override;

    BYTE* Row(int y) const { return bits + std::size_t(isTopDown ? y : height - 1 - y) * rowBytes; }
    // Copies pixels out or in, as 0xAARRGGBB. The rectangle lies within the bitmap.
    void Read(const RECT& area, std::uint32_t* pixels, std::ptrdiff_t stride) const;
    void Write(const RECT& area, const std::uint32_t* pixels, std::ptrdiff_t stride);

    int width = 0;
    int height = 0;
    PixelFormat format;
    bool isSection = false; // made by CreateDIBSection: the bits are known outside, and alpha is kept
    bool isTopDown = false;
    BYTE* bits = nullptr;
    std::size_t rowBytes = 0;
    std::shared_ptr<Surface> surface; // of 32 bits: the same bits

private:
    std::shared_ptr<BYTE> m_storage;
};

// --- Device contexts

struct DrawingState {
    std::shared_ptr<PenObject> pen;
    std::shared_ptr<BrushObject> brush;
    HPEN penHandle = nullptr;
    HBRUSH brushHandle = nullptr;
    std::shared_ptr<GdiObject> fontObject;
    HFONT font = nullptr;
    HPALETTE palette = nullptr;

    COLORREF textColor = RGB(0, 0, 0);
    COLORREF backColor = RGB(255, 255, 255);
    COLORREF brushColor = RGB(255, 255, 255);
    COLORREF penColor = RGB(0, 0, 0);
    int backMode = OPAQUE;
    int rop2 = R2_COPYPEN;
    int fillMode = ALTERNATE;
    int stretchMode = BLACKONWHITE;
    int arcDirection = AD_COUNTERCLOCKWISE;
    float miterLimit = 10;
    DWORD layout = 0;
    std::optional<int> mirrorEdge; // where x begins when it runs from the right, counted from the left; else the end

    UINT textAlign = 0;
    int characterExtra = 0;
    int breakExtra = 0;
    int breakCount = 0;

    POINT position{};    // logical
    POINT brushOrigin{}; // device
    int mapMode = MM_TEXT;
    POINT windowOrigin{};
    POINT viewportOrigin{};
    SIZE windowExtent{1, 1};
    SIZE viewportExtent{1, 1};

    bool hasClip = false;
    Region clip; // device coordinates
};

namespace host
{
struct PaperSize;
}
class PrinterJob;

struct Path {
    std::vector<std::vector<POINT>> figures; // device coordinates, curves flattened
    bool isOpen = false;                     // between BeginPath and EndPath
    bool isComplete = false;
};

class DeviceContext final : public GdiObject
{
public:
    DWORD Type() const override { return isMemory ? OBJ_MEMDC : OBJ_DC; }

    bool IsUnscaled() const
    {
        return state.windowExtent.cx == state.viewportExtent.cx && state.windowExtent.cy == state.viewportExtent.cy;
    }
    // Between logical and device coordinates; a device context's device coordinates begin at its own (0, 0).
    POINT ToDevice(POINT point) const { return IsUnscaled() ? Moved(point) : Scaled(point); }
    POINT ToLogical(POINT point) const;
    RECT ToDevice(const RECT& rect) const; // left and right keep their order
    int ToDeviceWidth(int width) const;    // lengths, without the origin
    int ToDeviceHeight(int height) const;

    COLORREF Color(COLORREF color) const; // what PALETTEINDEX, PALETTERGB and the like mean
    // What may be drawn, in device coordinates.
    const Region& Clip()
    {
        KnownClip& clip = m_clips[m_isUpright];
        if (!clip.isKnown)
            FindClip(clip);
        return clip.region;
    }
    void ClipChanged() { m_clips[0].isKnown = m_clips[1].isKnown = false; }

    // Mirrored device contexts count their device coordinates from the right. Whatever they draw is turned over on
    // its way to the pixels, so that nobody above has to know; see Upright for what must stay as it is.
    bool IsMirrored() const { return state.layout & LAYOUT_RTL && !m_isUpright; }
    // Device coordinates as counted from the other side.
    RECT Turned(const RECT& rect) const
    {
        const LONG edge = MirrorEdge();
        return {edge - rect.right, rect.top, edge - rect.left, rect.bottom};
    }
    int MirrorEdge() const { return state.mirrorEdge ? *state.mirrorEdge : isMemory ? bitmap->width : width; }

    void SetBitmap(std::shared_ptr<BitmapObject> newBitmap, HBITMAP handle);
    HFONT Font() const; // the system's own until one is selected

    DrawingState state;
    struct Saved {
        DrawingState state;
        std::shared_ptr<BitmapObject> bitmap;
        HBITMAP bitmapHandle;
    };
    std::vector<Saved> saved; // SaveDC
    Path path;

    std::shared_ptr<Surface> surface;     // null for a bitmap of other than 32 bits
    std::shared_ptr<BitmapObject> bitmap; // memory device contexts only
    HBITMAP bitmapHandle = nullptr;
    POINT origin{}; // the surface's pixel at (0, 0)
    Region visible; // of a window
    int width = 0;
    HWND window = nullptr;
    bool isMemory = false;

    std::shared_ptr<const host::PaperSize> paperSize; // of a printer, and of what is compatible with it
    std::shared_ptr<PrinterJob> job;                  // a printer's only
    bool isPreview = false;
    host::Paper* Paper() const
    {
        if (!surface || !surface->paper)
            return nullptr;
        return IsMirrored() ? surface->TurnedPaper(MirrorEdge()) : surface->paper;
    }

private:
    POINT Moved(POINT point) const
    {
        auto move = [](LONG value, LONG from, LONG to) { return LONG(ULONG(value) - ULONG(from) + ULONG(to)); };
        return {move(point.x, state.windowOrigin.x, state.viewportOrigin.x),
                move(point.y, state.windowOrigin.y, state.viewportOrigin.y)};
    }
    POINT Scaled(POINT point) const;

    friend class Upright;
    struct KnownClip {
        Region region;
        bool isKnown = false;
    };
    void FindClip(KnownClip& clip) const;

    KnownClip m_clips[2]; // as the device context runs, and from the left
    bool m_isUpright = false;
};

// While one lives, a mirrored device context counts its device coordinates from the left and turns nothing: for text
// and pictures, which stay readable. Mind that ToDevice still answers what Turned has to be applied to.
class Upright
{
public:
    explicit Upright(DeviceContext& dc) : m_dc(dc), m_before(std::exchange(dc.m_isUpright, true)) {}
    ~Upright() { m_dc.m_isUpright = m_before; }
    Upright(const Upright&) = delete;
    Upright& operator=(const Upright&) = delete;

private:
    DeviceContext& m_dc;
    bool m_before;
};

// A device context belongs to the thread that draws with it, so nobody has to keep it alive. Null for a dead handle.
DeviceContext* FindDC(HDC dc);

// --- Pixels

// One drawing call's hold on the pixels of a device context. All coordinates are device coordinates. When it
// ends, the change is written back or reported, so make one for a whole run of glyphs, not for each.
class Painting
{
public:
    // `area` is a bound for what will be drawn; it is cut to what may be drawn.
    Painting(DeviceContext& dc, const RECT& area);
    ~Painting();
    Painting(const Painting&) = delete;
    Painting& operator=(const Painting&) = delete;

    bool IsEmpty() const { return m_area.left >= m_area.right; }
    const RECT& Area() const { return m_area; }
    std::uint32_t* Row(int y) const // Row(y)[x], within the area only
    {
        m_isTouched = true;
        return m_base + y * m_stride;
    }
    const std::uint32_t* Pixels(int y) const { return m_base + y * m_stride; } // the same, for who only reads
    // Where it stands, shapes go to the paper and not into the pixels.
    host::Paper* Paper() const { return m_dc.Paper(); }
    std::ptrdiff_t Stride() const { return m_stride; }
    bool HasAlpha() const { return m_hasAlpha; }
    // The alpha bits that fills, lines, shapes and text leave behind.
    std::uint32_t PlainAlpha() const { return m_plainAlpha; }

    // Nothing of these rectangles is cut off.
    bool HoldsAll(std::span<const RECT> rects) const
    {
        return m_clip.size() == 1 && std::ranges::all_of(rects, [this](const RECT& rect) {
                   return rect.left >= m_area.left && rect.top >= m_area.top && rect.right <= m_area.right &&
                          rect.bottom <= m_area.bottom;
               });
    }
    // Calls draw(const RECT&) with each piece of `rect` that may be drawn.
    template <class Draw>
    void ForEach(const RECT& rect, Draw draw) const
    {
        auto first = m_clip.begin();
        if (m_clip.size() > 8)
            first = std::partition_point(first, m_clip.end(), [&](const RECT& r) { return r.bottom <= rect.top; });
        for (const RECT& clip : std::span(first, m_clip.end())) {
            if (clip.top >= rect.bottom || clip.top >= m_area.bottom)
                break;
            RECT piece = Cut(Cut(clip, m_area), rect);
            if (piece.left < piece.right && piece.top < piece.bottom)
                draw(static_cast<const RECT&>(piece));
        }
    }

private:
    static RECT Cut(const RECT& a, const RECT& b)
    {
        return {a.left > b.left ? a.left : b.left, a.top > b.top ? a.top : b.top, a.right < b.right ? a.right : b.right,
                a.bottom < b.bottom ? a.bottom : b.bottom};
    }

    DeviceContext& m_dc;
    RECT m_area{};
    std::span<const RECT> m_clip;
    std::uint32_t* m_base = nullptr;
    std::ptrdiff_t m_stride = 0;
    bool m_hasAlpha = false;
    std::uint32_t m_plainAlpha = 0;
    void Turn(bool isBack) const; // copies the pixels from the surface to the mirrored ones, or back

    mutable bool m_isTouched = false;
    std::vector<std::uint32_t> m_converted; // pixels of a bitmap of another depth, or mirrored ones
};

// What functions about regions answer.
inline int Complexity(const Region& region)
{
    return region.IsEmpty() ? NULLREGION : region.IsRect() ? SIMPLEREGION : COMPLEXREGION;
}

inline void Fill(HDC dc, const RECT& rect, COLORREF color)
{
    HBRUSH brush = CreateSolidBrush(color);
    FillRect(dc, &rect, brush);
    DeleteObject(brush);
}

// Letters aren't turned over in a mirrored device context. A sign that points sideways then has to be another one.
char16_t SignFor(HDC dc, char16_t sign);

// 0xRRGGBB of a COLORREF.
constexpr std::uint32_t ToPixel(COLORREF color)
{
    return std::uint32_t(GetRValue(color)) << 16 | std::uint32_t(GetGValue(color)) << 8 | GetBValue(color);
}
constexpr COLORREF ToColor(std::uint32_t pixel)
{
    return RGB(pixel >> 16 & 255, pixel >> 8 & 255, pixel & 255);
}

// How much of each pixel a shape covers: a byte a pixel, rows from the top.
struct CoverageMask {
    const std::uint8_t* bits = nullptr;
    std::ptrdiff_t stride = 0;
    int width = 0;
    int height = 0;
};
// Lays a colour through a mask whose corner stands at (x, y); touched pixels get the plain alpha.
void BlendMask(const Painting& painting, int x, int y, const CoverageMask& mask, COLORREF color);
void FillArea(const Painting& painting, const RECT& rect, COLORREF color);
// Lays premultiplied pixels over the picture, as AlphaBlend does.
void BlendPixels(const Painting& painting, int x, int y, const std::uint32_t* pixels, std::ptrdiff_t stride, int width,
                 int height, BYTE opacity = 255);

// A bitmap's pixels from the top as 0xAARRGGBB; empty for a dead handle.
struct BitmapPixels {
    int width = 0;
    int height = 0;
    std::vector<std::uint32_t> pixels;
};
BitmapPixels ReadBitmap(HBITMAP bitmap);
// A 32-bit bottom-up DIB section with these pixels (rows from the top).
HBITMAP CreateBitmapFromPixels(int width, int height, const std::uint32_t* pixels, std::ptrdiff_t stride);

}
