/*
 * Lets a caller paint into an off-screen 32-bit bitmap and copies the result to the target DC in
 * one step. BeginBufferedPaint takes a buffer from the store, gives its DC the target's coordinate
 * mapping, clears it and returns a handle. EndBufferedPaint removes the handle, copies the pixels
 * if asked and returns the buffer to the store. A buffer is thus either in the handle table or
 * idle in the store, which keeps at most two.
 */
#include "platform/gdi/BufferedPaint.h"

#include <algorithm>
#include <mutex>
#include <utility>

#include "platform/gdi/DeviceContext.h"
#include "platform/gdi/Rows.h"

namespace platform
{

namespace
{

struct PaintBuffer {
    // The DC is deleted first, since the bitmap is selected into it.
    ~PaintBuffer()
    {
        DeleteDC(dc);
        DeleteObject(bitmap);
    }

    HDC dc = nullptr;
    HBITMAP bitmap = nullptr;
    // Size of the bitmap in pixels, which may exceed the painted area when a buffer is reused.
    SIZE size{};
    HDC target = nullptr;
    RECT rect{}; // logical coordinates of the target
};

// A window that is painted again wants a buffer of the size it had the last time.
class BufferStore
{
public:
    std::shared_ptr<PaintBuffer> Take(int width, int height)
    {
        {
            // The lock covers the search only; a new buffer is made after it is released. Taking a
            // buffer empties its slot, so no two callers share one.
            std::lock_guard lock(m_lock);
            for (auto& idle : m_idle)
                if (idle && idle->size.cx >= width && idle->size.cy >= height)
                    return std::exchange(idle, nullptr);
        }
        auto buffer = std::make_shared<PaintBuffer>();
        buffer->size = {width, height};
        // The negative height makes the rows run from the top.
        BITMAPINFO info{{sizeof(BITMAPINFOHEADER), width, -height, 1, 32}, {}};
        buffer->bitmap = CreateDIBSection(nullptr, &info, DIB_RGB_COLORS, nullptr, nullptr, 0);
        buffer->dc = CreateCompatibleDC(nullptr);
        // On failure the shared pointer drops the buffer, and its destructor cleans up.
        return buffer->bitmap && SelectObject(buffer->dc, buffer->bitmap) ? buffer : nullptr;
    }

    // The larger one stays.
    void PutBack(std::shared_ptr<PaintBuffer> buffer)
    {
        // An empty slot counts as area 0 and is therefore filled first. The product is 64 bits
        // wide, as 50000 by 50000 no longer fits in 32.
        auto area = [](const std::shared_ptr<PaintBuffer>& b) { return b ? LONGLONG(b->size.cx) * b->size.cy : 0; };
        std::lock_guard lock(m_lock);
        auto smallest = std::ranges::min_element(m_idle, {}, area);
        // After the swap the smaller buffer sits in the parameter, which outlives the lock guard,
        // so its GDI objects are deleted without holding the lock.
        if (area(*smallest) < area(buffer))
            std::swap(*smallest, buffer);
    }

    void Clear()
    {
        std::lock_guard lock(m_lock);
        std::ranges::fill(m_idle, nullptr);
    }

private:
    std::mutex m_lock;
    std::shared_ptr<PaintBuffer> m_idle[2];
};

BufferStore& Store()
{
    // Allocated and never deleted, so that no destructor runs at program exit while other code
    // might still paint.
    static auto& store = *new BufferStore;
    return store;
}

HandleTable<PaintBuffer, HPAINTBUFFER, HandleKind::Other>& Buffers()
{
    static auto& table = *new HandleTable<PaintBuffer, HPAINTBUFFER, HandleKind::Other>;
    return table;
}

}

}

using namespace platform;

HRESULT BufferedPaintInit()
{
    return S_OK;
}

HRESULT BufferedPaintUnInit()
{
    // Drops idle buffers only; those between begin and end belong to the handle table and stay
    // usable.
    Store().Clear();
    return S_OK;
}

HPAINTBUFFER BeginBufferedPaint(HDC target, const RECT* rect, BP_BUFFERFORMAT format, BP_PAINTPARAMS* params, HDC* dc)
{
    if (dc)
        *dc = nullptr;
    auto context = FindDC(target);
    if (!context || !rect || !dc)
        return nullptr;
    RECT area = context->ToDevice(*rect);
    // The mapping may flip an axis, so the edges are put in order before they give a size.
    area = {std::min(area.left, area.right), std::min(area.top, area.bottom), std::max(area.left, area.right),
            std::max(area.top, area.bottom)};
    if (area.left == area.right || area.top == area.bottom)
        return nullptr;
    auto buffer = Store().Take(area.right - area.left, area.bottom - area.top);
    if (!buffer)
        return nullptr;
    buffer->target = target;
    buffer->rect = *rect;

    DeviceContext& own = *FindDC(buffer->dc);
    const DrawingState& from = context->state;
    // A reused DC still has its last user's state. Everything returns to defaults, then only the
    // mapping is taken from the target.
    own.saved.clear();
    own.state = DrawingState();
    own.state.layout = from.layout;
    own.state.mapMode = from.mapMode;
    own.state.windowOrigin = from.windowOrigin;
    own.state.windowExtent = from.windowExtent;
    own.state.viewportExtent = from.viewportExtent;
    // Moves the area's corner to the buffer's origin. With area.left 300 and a target origin of
    // 10, the new origin is -290, so what the target shows at 300 lands at 0.
    own.state.viewportOrigin = {from.viewportOrigin.x - area.left, from.viewportOrigin.y - area.top};
    // Nothing else will be seen.
    bool isClipped = context->window && !(params && params->dwFlags & BPPF_NOCLIP);
    own.state.hasClip = true;
    // The clip is built in the target's device coordinates, so it can be intersected with the
    // target's clip, and only then shifted into the buffer.
    own.state.clip = Region(area);
    if (isClipped)
        own.state.clip &= context->Clip();
    own.state.clip.Offset(-area.left, -area.top);
    own.ClipChanged();
    {
        // Clears what an earlier use left in the bitmap, within the clip. The block ends the
        // painting before the caller gets the DC.
        Painting painting(own, own.Clip().Bounds());
        if (!painting.IsEmpty())
            FillArea(painting, painting.Area(), 0);
    }
    *dc = buffer->dc;
    return Buffers().Add(buffer);
}

HRESULT EndBufferedPaint(HPAINTBUFFER handle, BOOL updateTarget)
{
    // Removing the handle first means that a second call with it fails.
    auto buffer = Buffers().Remove(handle);
    if (!buffer)
        return E_INVALIDARG;
    const RECT& rect = buffer->rect;
    if (updateTarget) {
        int width = rect.right - rect.left, height = rect.bottom - rect.top;
        // The buffer's user may have moved its origin.
        if (auto target = FindDC(buffer->target)) {
            DeviceContext& own = *FindDC(buffer->dc);
            // Repeats the origin shift of BeginBufferedPaint with the target's present mapping, so
            // the same logical rectangle can serve both sides of the copy.
            RECT area = target->ToDevice(rect);
            own.state.windowOrigin = target->state.windowOrigin;
            own.state.viewportOrigin = {target->state.viewportOrigin.x - std::min(area.left, area.right),
                                        target->state.viewportOrigin.y - std::min(area.top, area.bottom)};
        }
        BitBlt(buffer->target, rect.left, rect.top, width, height, buffer->dc, rect.left, rect.top, SRCCOPY);
    }
    Store().PutBack(std::move(buffer));
    return S_OK;
}

HRESULT BufferedPaintSetAlpha(HPAINTBUFFER handle, const RECT* rect, BYTE alpha)
{
    auto buffer = Buffers().Find(handle);
    if (!buffer)
        return E_INVALIDARG;
    DeviceContext& own = *FindDC(buffer->dc);
    // Without a rectangle the whole painted area is meant. Both are in logical coordinates.
    RECT area = own.ToDevice(rect ? *rect : buffer->rect);
    Painting painting(own, area);
    painting.ForEach(area, [&](const RECT& piece) {
        for (int y = piece.top; y < piece.bottom; ++y) {
            rows::Pixel* row = painting.Row(y) + piece.left;
            // The mask keeps the three colour bytes, and the new alpha goes into the top byte: 128
            // becomes 0x80000000. The row is its own source, so it changes in place.
            rows::Copy(row, row, piece.right - piece.left, 0xFFFFFF, rows::Pixel(alpha) << 24);
        }
    });
    return S_OK;
}
