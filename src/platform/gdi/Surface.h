#pragma once
// Pixels that device contexts draw on, and the tie between a device context and a window's part of them.

#include <cstddef>
#include <cstdint>
#include <memory>

#include "platform/base/Types.h"
#include "platform/gdi/Region.h"

namespace platform
{

namespace host
{
class Paper;
}

// Pixels of 0 that cost nothing until they are touched.
class UntouchedPixels
{
public:
    explicit UntouchedPixels(size_t count);
    ~UntouchedPixels();
    UntouchedPixels(const UntouchedPixels&) = delete;
    UntouchedPixels& operator=(const UntouchedPixels&) = delete;

    std::uint32_t* Bits() const { return m_bits; } // null: there is no such room

private:
    size_t m_size;
    std::uint32_t* m_bits;
};

// 32-bit pixels 0xAARRGGBB. The rows may run upward: stride is the way from one row to the next below it.
class Surface
{
public:
    virtual ~Surface() = default;

    std::uint32_t* Row(int y) const { return bits + std::ptrdiff_t(y) * stride; }

    std::uint32_t* bits = nullptr; // the first pixel of the uppermost row
    std::ptrdiff_t stride = 0;     // in pixels, negative for bottom-up bitmaps
    int width = 0;
    int height = 0;
    bool hasAlpha = false; // a device surface has none: the byte is 0 whoever draws
    // What fills, lines, shapes and text leave in the alpha byte: nothing, or 0xFF000000 in a layer.
    std::uint32_t plainAlpha = 0;
    // A printed page, which takes shapes, pictures and text as they are; the pixels are for what only knows pixels.
    host::Paper* paper = nullptr;
    // The same page for who counts from the right: `edge` is where, counted from the left.
    virtual host::Paper* TurnedPaper(int edge) { return nullptr; }

    // Told before every call that reads or draws there; the screen gathers its picture only when somebody looks.
    virtual void Prepare(const RECT& area) {}
    // Told after every drawing call which rectangle changed; window images gather what the screen must get.
    virtual void Changed(const RECT& area) {}
};

// Where a window's device context draws.
struct SurfaceBinding {
    std::shared_ptr<Surface> surface;
    POINT origin{}; // the surface's pixel at the device context's (0, 0)
    Region visible; // what may be drawn, counted from there
    HWND window = nullptr;
    int width = 0; // of the window's part; a mirrored device context counts from its right end
    bool isMirrored = false;
};

// A device context on a window or the screen. It lives until DestroyWindowDC; Rebind follows a window that was
// moved, sized or covered while somebody holds its device context.
HDC CreateWindowDC(const SurfaceBinding& binding);
void RebindWindowDC(HDC dc, const SurfaceBinding& binding);
void DestroyWindowDC(HDC dc);

// What is `width` wide and begins at the logical (0, 0) runs this way from now on, without leaving its place. RestoreDC
// undoes it.
void TurnInPlace(HDC dc, int width, bool isMirrored);
}
