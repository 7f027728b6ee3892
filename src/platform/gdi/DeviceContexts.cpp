/*
 * Keeps the drawing state behind GDI device context handles, maps logical units to pixels, works
 * out the clip and gives drawing code its pixels. Callers pass a handle, which FindDC turns into a
 * DeviceContext whose DrawingState they read or change. Changes to the clip, the surface or the
 * reading direction end in ClipChanged, so that FindClip works the region out anew. Painting cuts
 * an area to that region, offers 32-bit pixels straight from the surface or through a buffer, and
 * brings the result home in its destructor. Clip and layout must therefore stay as they are while
 * a Painting lives.
 */
#include <algorithm>
#include <atomic>
#include <cmath>
#include <limits>
#include <utility>

#include <sys/mman.h>

#include "platform/gdi/DeviceContext.h"
#include "platform/host/Paper.h"
#include "platform/system/Settings.h"
#include "platform/user/Windows.h"

namespace platform
{

namespace
{

// Computes floor(value * multiply / divide + 1/2) without fractions by doubling both sides. For 3
// * 1 / 2, twice is 8 and whole is 4, which gives 2; for -3 it is -4 / 4, which gives -1. The
// product needs more than 64 bits, hence __int128. `divide` must not be zero, but may be negative,
// as with an axis that points up.
int Scaled(LONGLONG value, int multiply, int divide)
{
    // Halves go up on both sides of zero, so that steps stay even across it.
    __int128 twice = __int128(value) * multiply * 2 + divide, whole = LONGLONG(divide) * 2;
    __int128 result = twice / whole;
    // Division cuts towards zero, so an inexact negative quotient is one too high for a floor. For
    // -4 * 1 / 3, twice is -5 and whole is 6: the quotient 0 becomes -1.
    if (twice % whole && (twice < 0) != (whole < 0))
        --result;
    // A huge coordinate sticks to the end of the range; a plain cast would wrap it round to the
    // other side.
    return int(std::clamp<__int128>(result, std::numeric_limits<int>::min(), std::numeric_limits<int>::max()));
}

// Moves a coordinate from one system to the other: distance from the old origin, scaled by the two
// extents, plus the new origin. With value 15, from 5, fromExtent 2, to 100 and toExtent 3, the
// distance 10 becomes 15 and the result 115.
int Convert(int value, int from, int fromExtent, int to, int toExtent)
{
    // Equal extents need no scaling and so no 128-bit division. The sums are unsigned because
    // signed overflow is undefined, whereas these wrap.
    if (fromExtent == toExtent)
        return int(unsigned(value) - unsigned(from) + unsigned(to));
    return int(unsigned(Scaled(LONGLONG(value) - from, toExtent, fromExtent)) + unsigned(to));
}

// Larger than any surface, yet offsets can't wrap it.
constexpr RECT Everything{-(1 << 27), -(1 << 27), 1 << 27, 1 << 27};

// Without a clip of its own a device context may draw everywhere.
template <class Change>
int ChangeClip(HDC dc, Change change)
{
    // The first change starts from Everything, so that excluding a rectangle from an unclipped
    // device context leaves all the rest. The result describes the region that drawing will really
    // use, cut to the visible part, and not just the clip set here.
    auto context = FindDC(dc);
    if (!context)
        return ERROR;
    DrawingState& state = context->state;
    if (!state.hasClip)
        state.clip = Region(Everything);
    state.hasClip = true;
    change(*context, state.clip);
    // Has to come between the change and Clip(), or the answer would still describe the region
    // worked out before.
    context->ClipChanged();
    return Complexity(context->Clip());
}

// Puts the edges in order. An axis that points up swaps them in conversion, and regions expect
// left before right and top before bottom: {0, 100, 50, 0} becomes {0, 0, 50, 100}.
RECT Normalized(const RECT& rect)
{
    return {std::min(rect.left, rect.right), std::min(rect.top, rect.bottom), std::max(rect.left, rect.right),
            std::max(rect.top, rect.bottom)};
}

// Counts deletions across threads. An entry in FindDC holds only as long as this number is the one
// it was stored with.
std::atomic<unsigned> deletedContexts = 0;

// Removal comes before the count. The other way round, a thread could read the new count, still
// find the dying context and remember it as valid.
void DeleteContext(HDC dc)
{
    GdiObjects().Remove(dc);
    ++deletedContexts;
}

}

// Drawing asks for the same few device contexts again and again. Handles never come back, so what a thread found
// stays right until some device context dies.
DeviceContext* FindDC(HDC dc)
{
    struct Found {
        HDC dc;
        DeviceContext* context;
        unsigned deleted;
    };
    [[gnu::tls_model("initial-exec")]] static constinit thread_local Found found[4]{}; // no call to find them
    // Read before the lookup. If a deletion slips in between, the entry carries the older count
    // and is looked up again next time.
    unsigned deleted = deletedContexts.load(std::memory_order_acquire);
    // The two bits above the lowest four choose the slot, so handle 0x120 goes to slot 2. Handles
    // that share a slot push each other out, which costs a lookup but never gives a wrong context.
    Found& recent = found[reinterpret_cast<std::uintptr_t>(dc) >> 4 & 3];
    // An unused slot holds a null handle too, so null is kept from counting as a match.
    if (recent.dc != dc || recent.deleted != deleted || !dc) {
        auto context = FindGdi<DeviceContext>(dc);
        if (!context)
            return nullptr;
        recent = {dc, context.get(), deleted};
    }
    return recent.context;
}

// Goes from window to viewport, which is logical to device, each axis with its own origin and
// extent.
POINT DeviceContext::Scaled(POINT point) const
{
    return {
        Convert(point.x, state.windowOrigin.x, state.windowExtent.cx, state.viewportOrigin.x, state.viewportExtent.cx),
        Convert(point.y, state.windowOrigin.y, state.windowExtent.cy, state.viewportOrigin.y, state.viewportExtent.cy)};
}

// The same conversion with window and viewport exchanged. Rounding means that a round trip need
// not end where it began: with window extent 2 and viewport extent 1, logical 1 becomes device 1,
// which comes back as 2.
POINT DeviceContext::ToLogical(POINT point) const
{
    return {
        Convert(point.x, state.viewportOrigin.x, state.viewportExtent.cx, state.windowOrigin.x, state.windowExtent.cx),
        Convert(point.y, state.viewportOrigin.y, state.viewportExtent.cy, state.windowOrigin.y, state.windowExtent.cy)};
}

// Converts the two corners and leaves them in the order they come out, so right may lie left of
// left. Callers that build a region pass the result through Normalized.
RECT DeviceContext::ToDevice(const RECT& rect) const
{
    POINT first = ToDevice(POINT{rect.left, rect.top}), second = ToDevice(POINT{rect.right, rect.bottom});
    return {first.x, first.y, second.x, second.y};
}

// A distance has no origin, so both are zero and only the extents count. The sign is kept: with
// window extent 254 and viewport extent -96, a distance of 254 gives -96.
int DeviceContext::ToDeviceWidth(int width) const
{
    return Convert(width, 0, state.windowExtent.cx, 0, state.viewportExtent.cx);
}

int DeviceContext::ToDeviceHeight(int height) const
{
    return Convert(height, 0, state.windowExtent.cy, 0, state.viewportExtent.cy);
}

// A high byte of 1 marks the low 16 bits as a palette index, so 0x01000003 reads entry 3. With
// other high bytes the low 24 bits are the color itself. An index past the end of the palette
// gives black.
COLORREF DeviceContext::Color(COLORREF color) const
{
    if (color >> 24 != 1)
        return color & 0xFFFFFF;
    auto palette = FindGdi<PaletteObject>(state.palette ? state.palette : GetStockObject(DEFAULT_PALETTE));
    size_t index = color & 0xFFFF;
    if (!palette || index >= palette->entries.size())
        return 0;
    const PALETTEENTRY& entry = palette->entries[index];
    return RGB(entry.peRed, entry.peGreen, entry.peBlue);
}

// Fills in the region that drawing may touch: the bitmap or the visible part of the window, cut by
// the clip the caller has set, if any. A context with neither bitmap nor surface gets an empty
// region, so nothing is drawn.
void DeviceContext::FindClip(KnownClip& clip) const
{
    clip.isKnown = true;
    if (isMemory) {
        clip.region = Region(RECT{0, 0, bitmap->width, bitmap->height});
    } else if (surface) {
        clip.region = visible;
        // The surface's bounds are moved into the context's own coordinates. With origin.x 10 and
        // a surface 100 wide, the columns run from -10 to 90. Without this cut, a visible region
        // that reaches past the surface would lead to pixels outside its memory.
        clip.region &= Region(RECT{-origin.x, -origin.y, surface->width - origin.x, surface->height - origin.y});
    } else {
        clip.region = Region();
    }
    // The caller's clip is kept in the coordinates of the layout. While a right-to-left context is
    // treated as upright, that clip has to be turned to match a base region that isn't.
    const bool isTurnedBack = m_isUpright && state.layout & LAYOUT_RTL;
    if (IsMirrored())
        clip.region.Turn(MirrorEdge());
    if (!state.hasClip)
        return;
    // A copy is turned, since the state must keep its clip for when the context is mirrored again.
    Region own = state.clip;
    if (isTurnedBack)
        own.Turn(MirrorEdge());
    clip.region &= own;
}

// Surface and clip bounds both follow from the bitmap, so they change along with it. The surface
// may be null, in which case Painting converts the pixels through Read and Write.
void DeviceContext::SetBitmap(std::shared_ptr<BitmapObject> newBitmap, HBITMAP handle)
{
    bitmap = std::move(newBitmap);
    bitmapHandle = handle;
    surface = bitmap->surface;
    ClipChanged();
}

HFONT DeviceContext::Font() const
{
    return state.font ? state.font : HFONT(GetStockObject(SYSTEM_FONT));
}

// Cuts the area to the clip and picks one of three ways to the pixels: a turned copy for a
// mirrored context, the surface itself, or a converted copy of the bitmap. An empty m_area means
// there is nothing to draw, and the destructor then does nothing either.
Painting::Painting(DeviceContext& dc, const RECT& area) : m_dc(dc)
{
    const Region& clip = dc.Clip();
    m_area = Cut(area, clip.Bounds());
    // Bounds may overlap the area where the region itself has a hole or a gap, so a region of
    // several rectangles is asked as well.
    if (m_area.left >= m_area.right || m_area.top >= m_area.bottom || (!clip.IsRect() && !clip.Intersects(m_area))) {
        m_area = {};
        return;
    }
    m_clip = clip.Rects();
    if (m_clip.size() > 1) {
        // The rectangles are ordered from top to bottom, so those that end above the area can be
        // skipped by binary search. With bands 0 to 10 and 10 to 20 and an area that starts at row
        // 12, only the second is left.
        auto first = std::partition_point(m_clip.begin(), m_clip.end(),
                                          [&](const RECT& rect) { return rect.bottom <= m_area.top; });
        m_clip = m_clip.subspan(size_t(first - m_clip.begin()));
        if (m_clip.size() == 1) // the area is all that is asked then
            m_area = Cut(m_area, m_clip.front());
        if (m_area.left >= m_area.right || m_area.top >= m_area.bottom) {
            m_area = {};
            return;
        }
    }
    if (dc.IsMirrored()) {
        m_stride = m_area.right - m_area.left;
        m_converted.resize(size_t(m_stride) * size_t(m_area.bottom - m_area.top));
        // The base is shifted so that m_base + y * m_stride + x works with the context's own
        // coordinates. For an area at left 5 and top 2 with stride 10, the shift is 25, and pixel
        // (5, 2) falls on the first element.
        m_base = m_converted.data() - m_area.left - m_area.top * m_stride;
        m_hasAlpha = dc.surface && dc.surface->hasAlpha;
        m_plainAlpha = dc.surface ? dc.surface->plainAlpha : 0;
        // Fetches the present pixels first, since drawing may leave some alone or mix with them,
        // and the whole buffer goes back later.
        Turn(false);
        return;
    }
    if (dc.surface) {
        // A window's surface is told which part is about to be used before its bits are read or
        // written. Its coordinates include the origin, which the area lacks.
        if (!dc.isMemory)
            dc.surface->Prepare({m_area.left + dc.origin.x, m_area.top + dc.origin.y, m_area.right + dc.origin.x,
                                 m_area.bottom + dc.origin.y});
        // Points to the context's own (0, 0) within the surface, so rows and columns need no
        // further shift.
        m_base = dc.surface->bits + dc.origin.x + dc.origin.y * dc.surface->stride;
        m_stride = dc.surface->stride;
        m_hasAlpha = dc.surface->hasAlpha;
        m_plainAlpha = dc.surface->plainAlpha;
        return;
    }
    m_stride = m_area.right - m_area.left;
    m_converted.resize(size_t(m_stride) * size_t(m_area.bottom - m_area.top));
    m_base = m_converted.data() - m_area.left - m_area.top * m_stride;
    // Without a surface the bitmap's pixels are turned into 32-bit ones here, and the destructor
    // writes them back.
    dc.bitmap->Read(m_area, m_converted.data(), m_stride);
}

// Copies between the mirrored buffer and the real pixels, reversing each row; isBack chooses the
// direction. It uses a second Painting on the same context.
void Painting::Turn(bool isBack) const
{
    const RECT place = m_dc.Turned(m_area);
    // Must be declared before `pixels`. While it lives the context counts as unmirrored, so the
    // inner Painting reaches the pixels directly and doesn't call Turn again. Being destroyed
    // last, it also covers the inner destructor, which reports the change or writes the bitmap.
    Upright upright(m_dc);
    Painting pixels(m_dc, place);
    auto copy = [&](const RECT& piece) { // counted from the left
        const LONG edge = m_dc.MirrorEdge();
        for (int y = piece.top; y < piece.bottom; ++y) {
            // Columns left to right on the surface run right to left in the buffer. With edge 100,
            // a piece from 10 to 30 fills buffer columns 70 to 90, and column 70 holds surface
            // column 29.
            std::uint32_t* own = m_base + y * m_stride + (edge - piece.right);
            if (isBack) {
                std::reverse_copy(own, own + (piece.right - piece.left), pixels.Row(y) + piece.left);
            } else {
                const std::uint32_t* row = pixels.Pixels(y);
                std::reverse_copy(row + piece.left, row + piece.right, own);
            }
        }
    };
    pixels.ForEach(place, copy);
}

// Finishes what the constructor chose. A memory context that draws straight into its surface has
// nothing left to do.
Painting::~Painting()
{
    if (IsEmpty())
        return;
    // Tested before m_converted, because a mirrored context fills that buffer too, and writing it
    // without turning would leave the picture reversed.
    if (m_dc.IsMirrored()) {
        if (m_isTouched)
            Turn(true);
    } else if (!m_converted.empty()) {
        m_dc.bitmap->Write(m_area, m_converted.data(), m_stride);
    } else if (!m_dc.isMemory && m_isTouched) {
        // Clip rectangles below the area are still in the list, and cutting them gives an empty or
        // inverted rectangle, which is dropped here.
        auto tell = [&](const RECT& area) {
            if (area.left < area.right && area.top < area.bottom)
                m_dc.surface->Changed({area.left + m_dc.origin.x, area.top + m_dc.origin.y, area.right + m_dc.origin.x,
                                       area.bottom + m_dc.origin.y});
        };
        // Two far corners need not take what lies between them to the screen.
        constexpr size_t Few = 8;
        // Two to eight rectangles are reported one by one. A single one has already been cut into
        // m_area, and a longer list costs more calls than one report of the whole area.
        if (m_clip.size() < 2 || m_clip.size() > Few)
            tell(m_area);
        else
            for (const RECT& clip : m_clip)
                tell(Cut(clip, m_area));
    }
}

// Takes pages straight from the system, which come zeroed and use memory only once they are
// touched. If that fails, or count is zero, m_bits is null, so it has to be checked before use.
UntouchedPixels::UntouchedPixels(size_t count) : m_size(count * sizeof(std::uint32_t))
{
    void* memory = mmap(nullptr, m_size, PROT_READ | PROT_WRITE, MAP_PRIVATE | MAP_ANONYMOUS | MAP_NORESERVE, -1, 0);
    m_bits = memory == MAP_FAILED ? nullptr : static_cast<std::uint32_t*>(memory);
}

UntouchedPixels::~UntouchedPixels()
{
    if (m_bits)
        munmap(m_bits, m_size);
}

// The context is registered before it is bound, because RebindWindowDC finds it by its handle.
HDC CreateWindowDC(const SurfaceBinding& binding)
{
    auto context = std::make_shared<DeviceContext>();
    context->state.layout = binding.isMirrored ? DWORD(LAYOUT_RTL) : 0;
    HDC dc = AddGdi<HDC>(std::move(context));
    RebindWindowDC(dc, binding);
    return dc;
}

// Changes where the context draws and leaves its DrawingState alone, so pens, clip, origins and
// layout survive. The clip is found anew because surface, origin and visible region all go into
// it.
void RebindWindowDC(HDC dc, const SurfaceBinding& binding)
{
    auto context = FindDC(dc);
    if (!context)
        return;
    context->surface = binding.surface;
    context->origin = binding.origin;
    context->visible = binding.visible;
    context->width = binding.width;
    context->window = binding.window;
    context->ClipChanged();
}

// Changes the reading direction so that logical 0 to width still covers the same pixels. This
// differs from SetLayout, which leaves the viewport origin alone. Nothing happens if the direction
// is already the one asked for.
void TurnInPlace(HDC dc, int width, bool isMirrored)
{
    auto context = FindDC(dc);
    if (!context || context->IsMirrored() == isMirrored)
        return;
    DrawingState& state = context->state;
    // These three are worked out before the layout changes, as they depend on the old direction.
    // Turning 20 to 120 into a mirrored place gives edge 140, so column 20 becomes 120 and the
    // place maps onto itself.
    const RECT place = context->ToDevice(RECT{0, 0, width, 0});
    const RECT upright = isMirrored ? place : context->Turned(place);
    const int edge = isMirrored ? place.left + upright.right : context->MirrorEdge();
    if (state.hasClip)
        state.clip.Turn(edge);
    state.layout ^= LAYOUT_RTL;
    if (isMirrored) {
        state.mirrorEdge = edge;
    } else {
        state.mirrorEdge.reset();
        // Going back, the origin moves to where the place really lies on the surface. With place
        // 20 to 120 and edge 150, the upright place is 30 to 130 and the origin moves by 10; with
        // edge 140 it doesn't move.
        state.viewportOrigin.x += upright.left - place.left;
    }
    context->ClipChanged();
}

// The check keeps a dead handle from raising the deletion count, which would make all threads look
// up their contexts again.
void DestroyWindowDC(HDC dc)
{
    if (FindDC(dc))
        DeleteContext(dc);
}

}

using namespace platform;

// Null is allowed and stands for the screen, while a dead handle fails. The new context starts
// with a bitmap, since FindClip reads the bitmap of a memory context without checking it.
HDC CreateCompatibleDC(HDC dc)
{
    if (dc && !FindDC(dc))
        return nullptr;
    // What a new device context holds: one monochrome pixel.
    static const auto stockBitmap = [] {
        auto bitmap = BitmapObject::Create(1, 1, *PixelFormat::Of(1), false, true);
        bitmap->isStock = true;
        return std::pair(bitmap, AddGdi<HBITMAP>(bitmap));
    }();
    auto context = std::make_shared<DeviceContext>();
    context->isMemory = true;
    context->SetBitmap(stockBitmap.first, stockBitmap.second);
    if (dc) {
        // With the paper size copied, GetDeviceCaps answers for the printer here too, and layouts
        // measured in memory fit the page.
        context->paperSize = FindDC(dc)->paperSize;
        context->state.layout = FindDC(dc)->state.layout; // what is drawn beforehand runs as the window does
    }
    return AddGdi<HDC>(context);
}

// Takes memory, print job and preview contexts only. Those of windows are refused and end through
// DestroyWindowDC.
BOOL DeleteDC(HDC dc)
{
    auto context = FindDC(dc);
    if (!context || !(context->isMemory || context->job || context->isPreview))
        return FALSE;
    DeleteContext(dc);
    return TRUE;
}

HWND WindowFromDC(HDC dc)
{
    auto context = FindDC(dc);
    return context ? context->window : nullptr;
}

// Returns the new depth, which RestoreDC takes as a level counted from 1. The bitmap is saved
// beside the state because it isn't part of it.
int SaveDC(HDC dc)
{
    auto context = FindDC(dc);
    if (!context)
        return 0;
    context->saved.push_back({context->state, context->bitmap, context->bitmapHandle});
    return int(context->saved.size());
}

BOOL RestoreDC(HDC dc, int saved)
{
    auto context = FindDC(dc);
    if (!context)
        return FALSE;
    int count = int(context->saved.size());
    // Positive numbers name a level, negative ones count back from the latest. With three saved,
    // -1 gives index 2 and 1 gives index 0. Zero and numbers out of range fail and change nothing.
    int level = saved < 0 ? count + saved : saved - 1;
    if (!saved || level < 0 || level >= count)
        return FALSE;
    auto& kept = context->saved[size_t(level)];
    context->state = std::move(kept.state);
    if (context->isMemory)
        context->SetBitmap(std::move(kept.bitmap), kept.bitmapHandle);
    // Drops the restored level and those saved after it. `kept` refers into this list, so it must
    // be used up before.
    context->saved.resize(size_t(level));
    context->ClipChanged();
    return TRUE;
}

// Puts the object into the state and returns the handle it replaces, read before it is
// overwritten. The state shares ownership of pens, brushes, fonts and bitmaps, so they last while
// selected even if their handle goes.
HGDIOBJ SelectObject(HDC dc, HGDIOBJ object)
{
    auto context = FindDC(dc);
    auto found = GdiObjects().Find(object);
    if (!context || !found)
        return nullptr;
    DrawingState& state = context->state;
    switch (found->Type()) {
    case OBJ_PEN:
    case OBJ_EXTPEN: {
        HGDIOBJ old = GetCurrentObject(dc, OBJ_PEN);
        state.pen = std::static_pointer_cast<PenObject>(found);
        state.penHandle = static_cast<HPEN>(object);
        return old;
    }
    case OBJ_BRUSH: {
        HGDIOBJ old = GetCurrentObject(dc, OBJ_BRUSH);
        state.brush = std::static_pointer_cast<BrushObject>(found);
        state.brushHandle = static_cast<HBRUSH>(object);
        return old;
    }
    case OBJ_FONT: {
        HGDIOBJ old = context->Font();
        state.font = static_cast<HFONT>(object);
        state.fontObject = found;
        return old;
    }
    case OBJ_BITMAP: {
        if (!context->isMemory)
            return nullptr;
        HGDIOBJ old = context->bitmapHandle;
        context->SetBitmap(std::static_pointer_cast<BitmapObject>(found), static_cast<HBITMAP>(object));
        return old;
    }
    // A region is copied into the clip and not held. The result is its complexity or ERROR cast to
    // a handle, not an earlier object.
    case OBJ_REGION: return reinterpret_cast<HGDIOBJ>(LONG_PTR(SelectClipRgn(dc, static_cast<HRGN>(object))));
    default: return nullptr;
    }
}

// Where nothing has been selected, a stock object answers, so callers of SelectObject get a handle
// they can select again later.
HGDIOBJ GetCurrentObject(HDC dc, UINT type)
{
    auto context = FindDC(dc);
    if (!context)
        return nullptr;
    const DrawingState& state = context->state;
    switch (type) {
    case OBJ_PEN:
    case OBJ_EXTPEN: return state.penHandle ? state.penHandle : GetStockObject(BLACK_PEN);
    case OBJ_BRUSH: return state.brushHandle ? state.brushHandle : GetStockObject(WHITE_BRUSH);
    case OBJ_FONT: return context->Font();
    case OBJ_BITMAP: return context->bitmapHandle;
    case OBJ_PAL: return state.palette ? state.palette : GetStockObject(DEFAULT_PALETTE);
    default: return nullptr;
    }
}

namespace
{

int ScreenCaps(int index)
{
    switch (index) {
    case TECHNOLOGY: return DT_RASDISPLAY;
    case HORZRES:
    case DESKTOPHORZRES: return GetSystemMetrics(SM_CXSCREEN);
    case VERTRES:
    case DESKTOPVERTRES: return GetSystemMetrics(SM_CYSCREEN);
    // Pixels to millimeters: an inch is 25.4 mm, written as 254 / 10 to stay in whole numbers.
    // 1920 pixels at 96 dpi give 1920 * 254 / 960 = 508.
    case HORZSIZE: return MulDiv(GetSystemMetrics(SM_CXSCREEN), 254, int(GetDpiForSystem()) * 10);
    case VERTSIZE: return MulDiv(GetSystemMetrics(SM_CYSCREEN), 254, int(GetDpiForSystem()) * 10);
    case LOGPIXELSX:
    case LOGPIXELSY: return int(GetDpiForSystem());
    case BITSPIXEL: return 32;
    case PLANES: return 1;
    case NUMCOLORS:
    case NUMBRUSHES:
    case NUMPENS: return -1;
    case ASPECTX:
    case ASPECTY: return 36;
    // The diagonal of the two values above: the root of 36² + 36² is about 50.9.
    case ASPECTXY: return 51;
    case VREFRESH: return 60;
    case RASTERCAPS: return RC_BITBLT | RC_DI_BITMAP | RC_STRETCHBLT;
    default: return 0;
    }
}

// Answers from the paper and leaves the rest, such as color depth, to ScreenCaps. Sizes that only
// make sense on a screen are set to 0 here, or they would fall through to the screen's values.
int PrinterCaps(const host::PaperSize& paper, int index)
{
    constexpr int tenthsPerInch = 254;
    switch (index) {
    case TECHNOLOGY: return DT_RASPRINTER;
    case HORZRES: return paper.printable.cx;
    case VERTRES: return paper.printable.cy;
    case HORZSIZE: return MulDiv(paper.printable.cx, tenthsPerInch, paper.dpi * 10);
    case VERTSIZE: return MulDiv(paper.printable.cy, tenthsPerInch, paper.dpi * 10);
    case LOGPIXELSX:
    case LOGPIXELSY: return paper.dpi;
    case PHYSICALWIDTH: return paper.paper.cx;
    case PHYSICALHEIGHT: return paper.paper.cy;
    case PHYSICALOFFSETX: return paper.corner.x;
    case PHYSICALOFFSETY: return paper.corner.y;
    case SCALINGFACTORX:
    case SCALINGFACTORY: return 100;
    case DESKTOPHORZRES:
    case DESKTOPVERTRES:
    case VREFRESH: return 0;
    default: return ScreenCaps(index);
    }
}

}

int GetDeviceCaps(HDC dc, int index)
{
    auto context = FindDC(dc);
    if (!context)
        return 0;
    return context->paperSize ? PrinterCaps(*context->paperSize, index) : ScreenCaps(index);
}

// --- Attributes

namespace
{

// Exchanges one attribute; `invalid` answers for a dead handle.
template <class Value>
Value Exchange(HDC dc, Value DrawingState::*member, Value value, std::type_identity_t<Value> invalid = {})
{
    // `invalid` has a type that takes no part in deduction, so a constant of another integer type
    // can be passed and Value still comes from the member alone.
    auto context = FindDC(dc);
    return context ? std::exchange(context->state.*member, value) : invalid;
}

template <class Value>
Value Attribute(HDC dc, Value DrawingState::*member, std::type_identity_t<Value> invalid = {})
{
    auto context = FindDC(dc);
    return context ? context->state.*member : invalid;
}

// Accepts 1 to last. Other values return 0 and leave the attribute as it was, and a dead handle
// gives 0 as well.
int ExchangeMode(HDC dc, int DrawingState::*member, int value, int last)
{
    return value < 1 || value > last ? 0 : Exchange(dc, member, value);
}

template <class Value>
BOOL ReadAttribute(HDC dc, Value DrawingState::*member, Value* value)
{
    auto context = FindDC(dc);
    if (!context || !value)
        return FALSE;
    *value = context->state.*member;
    return TRUE;
}

// Unlike in ReadAttribute, the pointer may be null here, when the caller doesn't want the earlier
// value.
template <class Value>
BOOL SetAttribute(HDC dc, Value DrawingState::*member, Value value, Value* old)
{
    auto context = FindDC(dc);
    if (!context)
        return FALSE;
    Value before = std::exchange(context->state.*member, value);
    if (old)
        *old = before;
    return TRUE;
}

// On a dead handle the origin reads as zero, but SetAttribute then fails, so nothing is stored.
BOOL MoveOrigin(HDC dc, POINT DrawingState::*member, int x, int y, LPPOINT old)
{
    POINT origin = Attribute(dc, member);
    return SetAttribute(dc, member, {origin.x + x, origin.y + y}, old);
}

}

COLORREF SetTextColor(HDC dc, COLORREF color)
{
    return Exchange(dc, &DrawingState::textColor, color, CLR_INVALID);
}
COLORREF GetTextColor(HDC dc)
{
    return Attribute(dc, &DrawingState::textColor, CLR_INVALID);
}
COLORREF SetBkColor(HDC dc, COLORREF color)
{
    return Exchange(dc, &DrawingState::backColor, color, CLR_INVALID);
}
COLORREF GetBkColor(HDC dc)
{
    return Attribute(dc, &DrawingState::backColor, CLR_INVALID);
}
COLORREF SetDCBrushColor(HDC dc, COLORREF color)
{
    return Exchange(dc, &DrawingState::brushColor, color, CLR_INVALID);
}
COLORREF GetDCBrushColor(HDC dc)
{
    return Attribute(dc, &DrawingState::brushColor, CLR_INVALID);
}
COLORREF SetDCPenColor(HDC dc, COLORREF color)
{
    return Exchange(dc, &DrawingState::penColor, color, CLR_INVALID);
}
COLORREF GetDCPenColor(HDC dc)
{
    return Attribute(dc, &DrawingState::penColor, CLR_INVALID);
}
int SetBkMode(HDC dc, int mode)
{
    return ExchangeMode(dc, &DrawingState::backMode, mode, OPAQUE);
}
int GetBkMode(HDC dc)
{
    return Attribute(dc, &DrawingState::backMode);
}
int SetROP2(HDC dc, int rop2)
{
    return ExchangeMode(dc, &DrawingState::rop2, rop2, R2_WHITE);
}
int GetROP2(HDC dc)
{
    return Attribute(dc, &DrawingState::rop2);
}
int SetPolyFillMode(HDC dc, int mode)
{
    return ExchangeMode(dc, &DrawingState::fillMode, mode, WINDING);
}
int GetPolyFillMode(HDC dc)
{
    return Attribute(dc, &DrawingState::fillMode);
}
int SetStretchBltMode(HDC dc, int mode)
{
    return ExchangeMode(dc, &DrawingState::stretchMode, mode, HALFTONE);
}
int GetStretchBltMode(HDC dc)
{
    return Attribute(dc, &DrawingState::stretchMode);
}
int SetArcDirection(HDC dc, int direction)
{
    return ExchangeMode(dc, &DrawingState::arcDirection, direction, AD_CLOCKWISE);
}
int GetArcDirection(HDC dc)
{
    return Attribute(dc, &DrawingState::arcDirection);
}
BOOL SetMiterLimit(HDC dc, FLOAT limit, FLOAT* old)
{
    // Written so that NaN fails the comparison too.
    return limit >= 1 && SetAttribute(dc, &DrawingState::miterLimit, limit, old);
}
BOOL GetMiterLimit(HDC dc, FLOAT* limit)
{
    return ReadAttribute(dc, &DrawingState::miterLimit, limit);
}
BOOL SetBrushOrgEx(HDC dc, int x, int y, LPPOINT old)
{
    return SetAttribute(dc, &DrawingState::brushOrigin, {x, y}, old);
}
BOOL GetBrushOrgEx(HDC dc, LPPOINT origin)
{
    return ReadAttribute(dc, &DrawingState::brushOrigin, origin);
}
DWORD SetLayout(HDC dc, DWORD layout)
{
    auto context = FindDC(dc);
    if (!context)
        return DWORD(-1);
    DrawingState& state = context->state;
    const DWORD before = std::exchange(state.layout, layout);
    // Only a change of direction moves the clip; other layout bits are just stored. The turn must
    // use the edge in force until now, so mirrorEdge is reset after it.
    if ((before ^ layout) & LAYOUT_RTL) {
        if (state.hasClip) // stays where it is
            state.clip.Turn(context->MirrorEdge());
        state.mirrorEdge.reset();
        context->ClipChanged();
    }
    return before;
}
DWORD GetLayout(HDC dc)
{
    return Attribute(dc, &DrawingState::layout, DWORD(-1));
}

// Resolves the color just as drawing does, so a palette index comes back as the entry's plain RGB
// value.
COLORREF GetNearestColor(HDC dc, COLORREF color)
{
    auto context = FindDC(dc);
    return context ? context->Color(color) : CLR_INVALID;
}

// --- Mapping

int SetMapMode(HDC dc, int mode)
{
    // Choosing the present mode again keeps the extents, and so does MM_ANISOTROPIC, which leaves
    // them to the caller. The other modes set both.
    auto context = FindDC(dc);
    if (!context || mode < MM_TEXT || mode > MM_ANISOTROPIC)
        return 0;
    DrawingState& state = context->state;
    int old = std::exchange(state.mapMode, mode);
    if (mode == MM_ANISOTROPIC || mode == old)
        return old;
    if (mode == MM_TEXT) {
        state.windowExtent = state.viewportExtent = {1, 1};
        return old;
    }
    // Indexed by the mode's own value; the first two places are never read, as MM_TEXT has
    // returned already. At 96 dpi, MM_HIENGLISH has 1000 units to 96 pixels, so 500 units are 48
    // pixels.
    constexpr int unitsPerInch[] = {0, 0, 254, 2540, 100, 1000, 1440, 254};
    int units = unitsPerInch[mode], dpi = GetDeviceCaps(dc, LOGPIXELSX);
    state.windowExtent = {units, units};
    // The negative height makes logical y grow upwards, which is why converted rectangles can come
    // out with top and bottom swapped.
    state.viewportExtent = {dpi, -dpi};
    return old;
}

int GetMapMode(HDC dc)
{
    return Attribute(dc, &DrawingState::mapMode);
}

BOOL SetWindowOrgEx(HDC dc, int x, int y, LPPOINT old)
{
    return SetAttribute(dc, &DrawingState::windowOrigin, {x, y}, old);
}
BOOL GetWindowOrgEx(HDC dc, LPPOINT origin)
{
    return ReadAttribute(dc, &DrawingState::windowOrigin, origin);
}
BOOL OffsetWindowOrgEx(HDC dc, int x, int y, LPPOINT old)
{
    return MoveOrigin(dc, &DrawingState::windowOrigin, x, y, old);
}
BOOL SetViewportOrgEx(HDC dc, int x, int y, LPPOINT old)
{
    return SetAttribute(dc, &DrawingState::viewportOrigin, {x, y}, old);
}
BOOL GetViewportOrgEx(HDC dc, LPPOINT origin)
{
    return ReadAttribute(dc, &DrawingState::viewportOrigin, origin);
}
BOOL OffsetViewportOrgEx(HDC dc, int x, int y, LPPOINT old)
{
    return MoveOrigin(dc, &DrawingState::viewportOrigin, x, y, old);
}

namespace
{

// Shared by window and viewport. `old` is filled even when the mode has fixed extents and nothing
// changes. Zero is refused because either extent can be the divisor in Scaled.
BOOL SetExtent(HDC dc, SIZE DrawingState::*member, int x, int y, LPSIZE old)
{
    auto context = FindDC(dc);
    if (!context)
        return FALSE;
    DrawingState& state = context->state;
    if (old)
        *old = state.*member;
    if (state.mapMode < MM_ISOTROPIC)
        return TRUE; // the other modes have fixed extents
    if (!x || !y)
        return FALSE;
    state.*member = {x, y};
    if (state.mapMode != MM_ISOTROPIC)
        return TRUE;
    // One unit measures the same both ways: the viewport shrinks on its longer side.
    SIZE& viewport = state.viewportExtent;
    // Pixels per logical unit along each axis. A window of 100 by 100 with a viewport of 200 by
    // 100 gives 2 and 1, so the width shrinks to 100. The viewport doesn't grow back by itself, so
    // the window extent is best set first.
    double perX = std::abs(double(viewport.cx) / state.windowExtent.cx);
    double perY = std::abs(double(viewport.cy) / state.windowExtent.cy);
    auto shrink = [](LONG extent, double factor) {
        LONG shorter = LONG(std::lround(extent * factor));
        // Keeps at least one pixel with the sign it had. An extent rounded to zero would be a zero
        // divisor in ToLogical.
        return shorter ? shorter : extent < 0 ? -1 : 1;
    };
    if (perX > perY)
        viewport.cx = shrink(viewport.cx, perY / perX);
    else if (perY > perX)
        viewport.cy = shrink(viewport.cy, perX / perY);
    return TRUE;
}

// Divisors are checked before MulDiv is reached. In the modes with free extents, a result that
// rounds to zero, such as 1 * 1 / 3, is refused by SetExtent and the old extent stays.
BOOL ScaleExtent(HDC dc, SIZE DrawingState::*member, int xMultiply, int xDivide, int yMultiply, int yDivide, LPSIZE old)
{
    SIZE extent = Attribute(dc, member);
    if (!xDivide || !yDivide)
        return FALSE;
    return SetExtent(dc, member, MulDiv(extent.cx, xMultiply, xDivide), MulDiv(extent.cy, yMultiply, yDivide), old);
}

}

BOOL SetWindowExtEx(HDC dc, int x, int y, LPSIZE old)
{
    return SetExtent(dc, &DrawingState::windowExtent, x, y, old);
}
BOOL GetWindowExtEx(HDC dc, LPSIZE extent)
{
    return ReadAttribute(dc, &DrawingState::windowExtent, extent);
}
BOOL ScaleWindowExtEx(HDC dc, int xMultiply, int xDivide, int yMultiply, int yDivide, LPSIZE old)
{
    return ScaleExtent(dc, &DrawingState::windowExtent, xMultiply, xDivide, yMultiply, yDivide, old);
}
BOOL SetViewportExtEx(HDC dc, int x, int y, LPSIZE old)
{
    return SetExtent(dc, &DrawingState::viewportExtent, x, y, old);
}
BOOL GetViewportExtEx(HDC dc, LPSIZE extent)
{
    return ReadAttribute(dc, &DrawingState::viewportExtent, extent);
}
BOOL ScaleViewportExtEx(HDC dc, int xMultiply, int xDivide, int yMultiply, int yDivide, LPSIZE old)
{
    return ScaleExtent(dc, &DrawingState::viewportExtent, xMultiply, xDivide, yMultiply, yDivide, old);
}

BOOL LPtoDP(HDC dc, LPPOINT points, int count)
{
    auto context = FindDC(dc);
    if (!context || !points)
        return FALSE;
    // Points are converted in place. A negative count is taken as zero, since for_each_n must not
    // be given one.
    std::for_each_n(points, std::max(count, 0), [&](POINT& point) { point = context->ToDevice(point); });
    return TRUE;
}

BOOL DPtoLP(HDC dc, LPPOINT points, int count)
{
    auto context = FindDC(dc);
    if (!context || !points)
        return FALSE;
    std::for_each_n(points, std::max(count, 0), [&](POINT& point) { point = context->ToLogical(point); });
    return TRUE;
}

// Gives the context's corner on the screen: its place within the image plus the corner of the
// top-level window. Without a window only the first part is returned.
BOOL GetDCOrgEx(HDC dc, LPPOINT origin)
{
    auto context = FindDC(dc);
    if (!context || !origin)
        return FALSE;
    *origin = context->origin;
    // The image belongs to the top-level window and begins at its corner.
    RECT frame{};
    if (context->window && GetWindowRect(GetAncestor(context->window, GA_ROOT), &frame)) {
        origin->x += frame.left;
        origin->y += frame.top;
    }
    return TRUE;
}

// --- Clipping

int GetClipBox(HDC dc, LPRECT rect)
{
    auto context = FindDC(dc);
    if (!context || !rect)
        return ERROR;
    const Region& clip = context->Clip();
    POINT corners[2]{{clip.Bounds().left, clip.Bounds().top}, {clip.Bounds().right, clip.Bounds().bottom}};
    if (clip.IsEmpty()) {
        *rect = {};
        return NULLREGION;
    }
    // The region is in device units, the answer in logical ones. Conversion may swap the corners,
    // so they are put in order again.
    DPtoLP(dc, corners, 2);
    *rect = Normalized({corners[0].x, corners[0].y, corners[1].x, corners[1].y});
    return Complexity(clip);
}

// Returns 1 with a copy of the caller's own clip, in device units, or 0 if none is set, in which
// case the target region isn't touched. The visible part of the window doesn't count here;
// GetClipBox includes it.
int GetClipRgn(HDC dc, HRGN region)
{
    auto context = FindDC(dc);
    auto target = FindGdi<RegionObject>(region);
    if (!context || !target)
        return -1;
    if (!context->state.hasClip)
        return 0;
    target->region = context->state.clip;
    return 1;
}

int SelectClipRgn(HDC dc, HRGN region)
{
    return ExtSelectClipRgn(dc, region, RGN_COPY);
}

// Regions are taken in device units and not converted, unlike the rectangles of ExcludeClipRect
// and IntersectClipRect.
int ExtSelectClipRgn(HDC dc, HRGN region, int mode)
{
    auto source = FindGdi<RegionObject>(region);
    if (!source) {
        auto context = FindDC(dc);
        // A null region is allowed only with RGN_COPY and then removes the clip. A handle that
        // isn't null but names no region is an error, so a dead one can't lift the clip by
        // accident.
        if (!context || region || mode != RGN_COPY)
            return ERROR;
        context->state.hasClip = false;
        context->state.clip = Region();
        context->ClipChanged();
        return Complexity(context->Clip());
    }
    if (mode < RGN_AND || mode > RGN_COPY)
        return ERROR;
    return ChangeClip(dc, [&](DeviceContext&, Region& clip) {
        switch (mode) {
        case RGN_AND: clip &= source->region; break;
        case RGN_OR: clip |= source->region; break;
        case RGN_XOR: clip ^= source->region; break;
        case RGN_DIFF: clip -= source->region; break;
        default: clip = source->region;
        }
    });
}

// Subtracts a rectangle given in logical units. The clip is in device units, so the rectangle is
// converted and put in order first.
int ExcludeClipRect(HDC dc, int left, int top, int right, int bottom)
{
    return ChangeClip(dc, [&](DeviceContext& context, Region& clip) {
        clip -= Region(Normalized(context.ToDevice(RECT{left, top, right, bottom})));
    });
}

int IntersectClipRect(HDC dc, int left, int top, int right, int bottom)
{
    return ChangeClip(dc, [&](DeviceContext& context, Region& clip) {
        clip &= Region(Normalized(context.ToDevice(RECT{left, top, right, bottom})));
    });
}

// Moves the clip by a distance, so only the extents apply and not the origins. Without a clip of
// its own the context has nothing to move, and the visible part stays where it is.
int OffsetClipRgn(HDC dc, int x, int y)
{
    auto context = FindDC(dc);
    if (!context)
        return ERROR;
    if (context->state.hasClip) {
        context->state.clip.Offset(context->ToDeviceWidth(x), context->ToDeviceHeight(y));
        context->ClipChanged();
    }
    return Complexity(context->Clip());
}

BOOL PtVisible(HDC dc, int x, int y)
{
    auto context = FindDC(dc);
    if (!context)
        return FALSE;
    POINT point = context->ToDevice(POINT{x, y});
    return context->Clip().Contains(point.x, point.y);
}

// True as soon as some part of the rectangle lies in the clip. The edges are put in order first,
// since an inverted rectangle could miss a region it covers.
BOOL RectVisible(HDC dc, const RECT* rect)
{
    auto context = FindDC(dc);
    return context && rect && context->Clip().Intersects(Normalized(context->ToDevice(*rect)));
}
