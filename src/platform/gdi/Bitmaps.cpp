/*
 * Creates bitmaps, converts pixels between them and memory laid out by a BITMAPINFO, and answers
 * the GDI bitmap calls. BitmapObject::Create allocates the storage, and the handle functions wrap
 * its result with AddGdi and find it again with FindGdi. Conversions pass through rows of 32-bit
 * pixels: one format reads into them, the other writes from them. Row numbers count from the top
 * of the picture, while scan lines count in storage order, and ForeignRows translates between the
 * two. The calls that draw from memory first copy it into a temporary bitmap, then blit from that.
 */
#include <algorithm>
#include <cstdlib>
#include <cstring>
#include <limits>
#include <utility>

#include "platform/gdi/DeviceContext.h"

namespace platform
{

namespace
{

// Whoever holds the surface keeps its pixels.
struct BitmapSurface : Surface {
    std::shared_ptr<BYTE> memory;
};

}

std::shared_ptr<BitmapObject> BitmapObject::Create(int width, int height, const PixelFormat& format, bool isSection,
                                                   bool isTopDown)
{
    // Keeps sizes within a signed 32-bit value, because byte counts are later returned as LONG and
    // stored as DWORD.
    constexpr std::uint64_t MostBytes = std::numeric_limits<std::int32_t>::max();
    // The row is measured in 64 bits before RowBytes sees the width, and the full size is checked
    // again below once the padding is known.
    if (width <= 0 || height <= 0 || std::uint64_t(width) * unsigned(format.bitsPixel) / 8 > MostBytes)
        return nullptr;
    // Sections pad rows to 4 bytes as DIBs do, other bitmaps to 2 bytes as BITMAP records do. A
    // row of 3 pixels at 24 bits holds 9 bytes, so it takes 12 in a section and 10 elsewhere.
    size_t rowBytes = format.RowBytes(width, isSection ? 4 : 2);
    if (std::uint64_t(rowBytes) * unsigned(height) > MostBytes)
        return nullptr;
    auto bitmap = std::make_shared<BitmapObject>();
    // calloc leaves every pixel zero, which callers rely on when they fill only some of the rows.
    // The storage must be released with free, hence the deleter.
    bitmap->m_storage.reset(static_cast<BYTE*>(std::calloc(size_t(height), rowBytes)), std::free);
    if (!bitmap->m_storage)
        return nullptr;
    bitmap->width = width;
    bitmap->height = height;
    bitmap->format = format;
    bitmap->isSection = isSection;
    bitmap->isTopDown = isTopDown;
    bitmap->bits = bitmap->m_storage.get();
    bitmap->rowBytes = rowBytes;
    // Only direct formats get a surface, so code that uses `surface` must first test it for null.
    if (format.IsDirect()) {
        auto surface = std::make_shared<BitmapSurface>();
        surface->memory = bitmap->m_storage;
        // The surface starts at the top row of the picture. In a bottom-up bitmap that row is
        // stored last, so the stride, counted in pixels, is negative and steps back through
        // memory.
        surface->bits = reinterpret_cast<std::uint32_t*>(bitmap->Row(0));
        surface->stride = isTopDown ? width : -std::ptrdiff_t(width);
        surface->width = width;
        surface->height = height;
        surface->hasAlpha = true;
        bitmap->surface = std::move(surface);
    }
    return bitmap;
}

int BitmapObject::Describe(int size, void* buffer) const
{
    // The pixel pointer is given out for sections only. The height is positive here even for
    // top-down bitmaps; just the DIBSECTION header below carries the direction in its sign.
    BITMAP record{0, width, height, LONG(rowBytes), 1, WORD(format.bitsPixel), isSection ? bits : nullptr};
    // A section falls back to the short BITMAP record when there is no buffer or it is too small
    // for a DIBSECTION.
    if (!isSection || !buffer || size < int(sizeof(DIBSECTION)))
        return DescribeRecord(record, size, buffer);
    DIBSECTION section{};
    section.dsBm = record;
    BITMAPINFOHEADER& header = section.dsBmih;
    header.biSize = sizeof(header);
    header.biWidth = width;
    header.biHeight = isTopDown ? -height : height;
    header.biPlanes = 1;
    header.biBitCount = WORD(format.bitsPixel);
    header.biSizeImage = DWORD(rowBytes * size_t(height));
    if (format.bitsPixel <= 8)
        header.biClrUsed = DWORD(format.colors.size());
    // A direct 32-bit format skips this and keeps the zero of BI_RGB with empty masks. 16-bit
    // formats, and 32-bit ones that are not direct, report BI_BITFIELDS with their masks; 24 bits
    // and palettes report BI_RGB.
    if (format.bitsPixel == 16 || !format.IsDirect()) {
        header.biCompression = format.bitsPixel >= 16 && format.bitsPixel != 24 ? BI_BITFIELDS : BI_RGB;
        if (header.biCompression == BI_BITFIELDS)
            std::ranges::copy(format.masks, section.dsBitfields);
    }
    return DescribeRecord(section, size, buffer);
}

// The area is not clipped here, so callers must keep it inside the bitmap. The stride counts
// pixels, not bytes, and row `area.top` lands at the start of `pixels`.
void BitmapObject::Read(const RECT& area, std::uint32_t* pixels, std::ptrdiff_t stride) const
{
    // A surface without alpha may hold anything in the top byte, so readers get zero there
    // instead.
    bool dropAlpha = surface && !surface->hasAlpha;
    for (int y = area.top; y < area.bottom; ++y, pixels += stride) {
        int count = area.right - area.left;
        format.Read(Row(y), area.left, count, pixels);
        if (dropAlpha)
            std::transform(pixels, pixels + count, pixels, [](std::uint32_t p) { return p & 0xFFFFFF; });
    }
}

void BitmapObject::Write(const RECT& area, const std::uint32_t* pixels, std::ptrdiff_t stride)
{
    for (int y = area.top; y < area.bottom; ++y, pixels += stride)
        format.Write(Row(y), area.left, area.right - area.left, pixels);
}

BitmapPixels ReadBitmap(HBITMAP bitmap)
{
    // An unknown handle gives back the default result with no pixels. Otherwise the rows follow
    // each other from the top without padding, whichever way the bitmap is stored.
    BitmapPixels result;
    if (auto object = FindGdi<BitmapObject>(bitmap)) {
        result.width = object->width;
        result.height = object->height;
        result.pixels.resize(size_t(object->width) * size_t(object->height));
        object->Read({0, 0, object->width, object->height}, result.pixels.data(), object->width);
    }
    return result;
}

HBITMAP CreateBitmapFromPixels(int width, int height, const std::uint32_t* pixels, std::ptrdiff_t stride)
{
    // Makes a bottom-up section in the default format. Write goes through Row, so the caller still
    // passes the top row first.
    auto bitmap = BitmapObject::Create(width, height, PixelFormat(), true, false);
    if (!bitmap)
        return nullptr;
    bitmap->Write({0, 0, width, height}, pixels, stride);
    return AddGdi<HBITMAP>(bitmap);
}

bool SetPlainAlpha(HBITMAP bitmap, bool isOpaque)
{
    auto object = FindGdi<BitmapObject>(bitmap);
    if (!object || !object->surface || !object->surface->hasAlpha)
        return false;
    // Returns whether the alpha was opaque before, so a caller can restore it later. False also
    // stands for a bitmap without a surface or without alpha, where nothing changes.
    return std::exchange(object->surface->plainAlpha, isOpaque ? 0xFF000000 : 0) != 0;
}

namespace
{

// Rows that a caller holds in memory, as its BITMAPINFO describes them.
struct ForeignRows {
    static std::optional<ForeignRows> Of(const BITMAPINFO* info, UINT usage)
    {
        if (!info || usage != DIB_RGB_COLORS)
            return {};
        auto format = PixelFormat::Of(*info);
        // Widened before abs, since the lowest 32-bit value has no positive counterpart:
        // -2147483648 becomes 2147483648, which exceeds the int limit and is refused.
        LONGLONG height = info->bmiHeader.biHeight;
        if (!format || info->bmiHeader.biWidth <= 0 || !height || std::abs(height) > std::numeric_limits<int>::max())
            return {};
        size_t rowBytes = format->RowBytes(info->bmiHeader.biWidth, 4);
        return ForeignRows{std::move(*format), info->bmiHeader.biWidth, int(std::abs(height)), height < 0, rowBytes};
    }

    // The place in memory of scan line `line`, counted in storage order, when the memory starts with `first`.
    template <class Byte>
    Byte* Line(Byte* memory, UINT line, UINT first) const
    {
        return memory + size_t(line - first) * rowBytes;
    }
    int RowOfLine(UINT line) const { return isTopDown ? int(line) : height - 1 - int(line); }

    // Of() fills these by position, so their order must match its initialiser.
    PixelFormat format;
    int width;
    int height;
    bool isTopDown;
    size_t rowBytes;
};

// The whole picture in memory, as a bitmap that drawing calls can read.
std::shared_ptr<BitmapObject> CopyForeign(const BITMAPINFO* info, UINT usage, UINT start, UINT lines, const void* bits)
{
    auto rows = ForeignRows::Of(info, usage);
    if (!rows || !bits || start >= UINT(rows->height))
        return nullptr;
    // Made as a section with the same direction, so that its rows have the padding and order of
    // the caller's memory and can be copied as one block.
    auto bitmap = BitmapObject::Create(rows->width, rows->height, rows->format, true, rows->isTopDown);
    if (!bitmap)
        return nullptr;
    // Callers may pass the largest UINT to mean all lines. The subtraction cannot wrap because
    // `start` was checked against the height.
    lines = std::min(lines, UINT(rows->height) - start);
    std::memcpy(bitmap->bits + start * bitmap->rowBytes, bits, lines * bitmap->rowBytes);
    return bitmap;
}

void DescribeInfo(const BitmapObject& bitmap, BITMAPINFOHEADER& header)
{
    // The caller's header may be a longer variant, so its size survives the reset. Only the fields
    // of BITMAPINFOHEADER are cleared and written.
    DWORD size = header.biSize;
    header = {};
    header.biSize = std::max<DWORD>(size, sizeof(header));
    header.biWidth = bitmap.width;
    header.biHeight = bitmap.isTopDown && bitmap.isSection ? -bitmap.height : bitmap.height;
    header.biPlanes = 1;
    header.biBitCount = WORD(bitmap.format.bitsPixel);
    // Uses the 4-byte padding of DIB rows, not the bitmap's own `rowBytes`, because this is the
    // buffer size GetDIBits needs.
    header.biSizeImage = DWORD(bitmap.format.RowBytes(bitmap.width, 4) * size_t(bitmap.height));
}

}

}

using namespace platform;

HBITMAP CreateBitmap(int width, int height, UINT planes, UINT bitsPixel, const void* bits)
{
    if (width < 0 || height < 0 || planes != 1)
        return nullptr;
    // One zero dimension is enough to turn the whole bitmap into a single pixel.
    if (!width || !height)
        width = height = 1;
    // The cap keeps a huge count from turning negative in the conversion to int.
    auto format = PixelFormat::Of(int(std::min(bitsPixel, 64u)));
    auto bitmap = format ? BitmapObject::Create(width, height, *format, false, true) : nullptr;
    if (!bitmap)
        return nullptr;
    // The caller's rows must run from the top and be padded to 2 bytes, since they are copied as
    // one block.
    if (bits)
        std::memcpy(bitmap->bits, bits, bitmap->rowBytes * size_t(height));
    return AddGdi<HBITMAP>(bitmap);
}

HBITMAP CreateBitmapIndirect(const BITMAP* bitmap)
{
    if (!bitmap)
        return nullptr;
    // bmWidthBytes is not passed on: the rows behind bmBits are taken to have 2-byte padding.
    return CreateBitmap(bitmap->bmWidth, bitmap->bmHeight, bitmap->bmPlanes, bitmap->bmBitsPixel, bitmap->bmBits);
}

HBITMAP CreateCompatibleBitmap(HDC dc, int width, int height)
{
    auto context = FindDC(dc);
    if (!context || width < 0 || height < 0)
        return nullptr;
    if (!width || !height)
        return CreateBitmap(1, 1, 1, 1, nullptr);
    // Without a selected bitmap the default format is used. Otherwise the new bitmap takes over
    // the format, colours included, and whether it is a section.
    PixelFormat format;
    bool isSection = false;
    if (context->bitmap) {
        format = context->bitmap->format;
        isSection = context->bitmap->isSection;
    }
    auto bitmap = BitmapObject::Create(width, height, format, isSection, !isSection);
    if (!bitmap)
        return nullptr;
    // Bitmaps that are not sections carry no alpha, so Read clears the top byte of their pixels.
    if (bitmap->surface)
        bitmap->surface->hasAlpha = isSection;
    return AddGdi<HBITMAP>(bitmap);
}

HBITMAP CreateDIBSection(HDC dc, const BITMAPINFO* info, UINT usage, void** bits, HANDLE section, DWORD offset)
{
    // Cleared first, so that every failure below leaves the caller with a null pointer.
    if (bits)
        *bits = nullptr;
    auto rows = ForeignRows::Of(info, usage);
    if (!rows || section)
        return nullptr;
    auto bitmap = BitmapObject::Create(rows->width, rows->height, rows->format, true, rows->isTopDown);
    if (!bitmap)
        return nullptr;
    // The pointer leads into the bitmap's own storage; the caller must not free it.
    if (bits)
        *bits = bitmap->bits;
    return AddGdi<HBITMAP>(bitmap);
}

HBITMAP CreateDIBitmap(HDC dc, const BITMAPINFOHEADER* header, DWORD init, const void* bits, const BITMAPINFO* info,
                       UINT usage)
{
    // The lowest LONG is refused because abs below could not represent its positive value. A
    // negative width is left for Create to refuse.
    if (!header || !header->biWidth || !header->biHeight || header->biHeight == std::numeric_limits<LONG>::min())
        return nullptr;
    int height = std::abs(header->biHeight);
    auto bitmap = BitmapObject::Create(header->biWidth, height, PixelFormat(), false, true);
    if (!bitmap)
        return nullptr;
    // The handle has to exist before the pixels are set, because SetDIBits looks the bitmap up by
    // it.
    HBITMAP handle = AddGdi<HBITMAP>(bitmap);
    if (init & CBM_INIT)
        SetDIBits(dc, handle, 0, UINT(height), bits, info, usage);
    return handle;
}

int GetDIBits(HDC dc, HBITMAP bitmap, UINT start, UINT lines, LPVOID bits, LPBITMAPINFO info, UINT usage)
{
    auto source = FindGdi<BitmapObject>(bitmap);
    if (!source || !info || info->bmiHeader.biSize < sizeof(BITMAPINFOHEADER))
        return 0;
    BITMAPINFOHEADER& header = info->bmiHeader;
    // A zero bit count asks for a description only: the header is filled in and no colours or
    // pixels are written.
    if (!header.biBitCount) {
        DescribeInfo(*source, header);
        return source->height;
    }
    auto own = PixelFormat::Of(header.biBitCount);
    if (!own || usage != DIB_RGB_COLORS)
        return 0;
    if (header.biBitCount <= 8) {
        // The caller gets the colours along with the pixels.
        auto& colors = source->format.bitsPixel == header.biBitCount ? source->format.colors : own->colors;
        // The colours go right behind the header, whose length is biSize, so the caller must have
        // room for the whole table there. This happens before ForeignRows::Of takes the format
        // from `info`.
        std::memcpy(reinterpret_cast<BYTE*>(info) + header.biSize, colors.data(), colors.size() * sizeof(RGBQUAD));
        header.biClrUsed = DWORD(colors.size());
    }
    auto rows = ForeignRows::Of(info, usage);
    if (!rows)
        return 0;
    header.biSizeImage = DWORD(rows->rowBytes * size_t(rows->height));
    // Without a buffer the call ends here, with the header's image size and any colour table
    // already filled in.
    if (!bits)
        return source->height;
    int width = std::min(rows->width, source->width);
    std::vector<std::uint32_t> pixels(static_cast<size_t>(width));
    int copied = 0;
    // Comparing `line - start` rather than adding `start + lines` keeps a very large `lines` from
    // overflowing.
    for (UINT line = start; line < UINT(rows->height) && line - start < lines; ++line) {
        int y = rows->RowOfLine(line);
        if (y >= source->height)
            continue;
        source->Read({0, y, width, y + 1}, pixels.data(), width);
        rows->format.Write(rows->Line(static_cast<BYTE*>(bits), line, start), 0, width, pixels.data());
        ++copied;
    }
    return copied;
}

int SetDIBits(HDC dc, HBITMAP bitmap, UINT start, UINT lines, const void* bits, const BITMAPINFO* info, UINT usage)
{
    auto target = FindGdi<BitmapObject>(bitmap);
    auto rows = ForeignRows::Of(info, usage);
    if (!target || !rows || !bits)
        return 0;
    // The mirror of GetDIBits: the caller's rows are read and the bitmap written. Only the shared
    // width is copied, and target pixels further right keep their values.
    int width = std::min(rows->width, target->width);
    std::vector<std::uint32_t> pixels(static_cast<size_t>(width));
    int copied = 0;
    for (UINT line = start; line < UINT(rows->height) && line - start < lines; ++line) {
        int y = rows->RowOfLine(line);
        if (y >= target->height)
            continue;
        rows->format.Read(rows->Line(static_cast<const BYTE*>(bits), line, start), 0, width, pixels.data());
        target->Write({0, y, width, y + 1}, pixels.data(), width);
        ++copied;
    }
    return copied;
}

int StretchDIBits(HDC dc, int x, int y, int width, int height, int xSource, int ySource, int widthSource,
                  int heightSource, const void* bits, const BITMAPINFO* info, UINT usage, DWORD rop)
{
    // All lines are copied whatever the source rectangle, so `bits` must hold the complete
    // picture.
    auto picture = CopyForeign(info, usage, 0, std::numeric_limits<UINT>::max(), bits);
    if (!picture)
        return 0;
    int lines = picture->height;
    HDC source = CreateCompatibleDC(dc);
    HBITMAP bitmap = AddGdi<HBITMAP>(picture);
    SelectObject(source, bitmap);
    // The source rectangle counts from the first stored row.
    int top = picture->isTopDown ? ySource : lines - ySource - heightSource;
    BOOL drawn = StretchBlt(dc, x, y, width, height, source, xSource, top, widthSource, heightSource, rop);
    // The DC goes first, because the bitmap is still selected into it.
    DeleteDC(source);
    DeleteObject(bitmap);
    return drawn ? lines : 0;
}

int SetDIBitsToDevice(HDC dc, int x, int y, DWORD width, DWORD height, int xSource, int ySource, UINT start, UINT lines,
                      const void* bits, const BITMAPINFO* info, UINT usage)
{
    auto picture = CopyForeign(info, usage, start, lines, bits);
    if (!picture)
        return 0;
    HDC source = CreateCompatibleDC(dc);
    HBITMAP bitmap = AddGdi<HBITMAP>(picture);
    SelectObject(source, bitmap);
    int top = picture->isTopDown ? ySource : picture->height - ySource - int(height);
    // Only the lines that came; the others stay as they are.
    int all = picture->height, given = int(std::min(start, UINT(all))),
        last = int(std::min(lines, UINT(all - given))) + given;
    int from = std::max(top, picture->isTopDown ? given : all - last);
    int to = std::min(top + int(height), picture->isTopDown ? last : all - given);
    // Adding `from - top` keeps the rows in their place when the upper part is missing. An empty
    // range counts as drawn.
    BOOL drawn = from >= to || BitBlt(dc, x, y + from - top, int(width), to - from, source, xSource, from, SRCCOPY);
    DeleteDC(source);
    DeleteObject(bitmap);
    return drawn ? int(lines) : 0;
}

LONG GetBitmapBits(HBITMAP bitmap, LONG size, LPVOID bits)
{
    auto object = FindGdi<BitmapObject>(bitmap);
    if (!object)
        return 0;
    size_t all = object->rowBytes * size_t(object->height);
    if (!bits)
        return LONG(all);
    // A negative size becomes zero rather than a huge size_t.
    size_t count = std::min(all, size_t(std::max(size, 0)));
    // Goes row by row so that the caller gets the top row first even from a bottom-up bitmap,
    // padding included. With 8-byte rows and a size of 20, the pieces are 8, 8 and 4 bytes.
    for (size_t done = 0; done < count; done += object->rowBytes)
        std::memcpy(static_cast<BYTE*>(bits) + done, object->Row(int(done / object->rowBytes)),
                    std::min(object->rowBytes, count - done));
    return LONG(count);
}

LONG SetBitmapBits(HBITMAP bitmap, DWORD size, const void* bits)
{
    auto object = FindGdi<BitmapObject>(bitmap);
    if (!object || !bits)
        return 0;
    size_t count = std::min(object->rowBytes * size_t(object->height), size_t(size));
    // Takes the same top-first layout that GetBitmapBits produces; a short buffer leaves the
    // remaining rows unchanged.
    for (size_t done = 0; done < count; done += object->rowBytes)
        std::memcpy(object->Row(int(done / object->rowBytes)), static_cast<const BYTE*>(bits) + done,
                    std::min(object->rowBytes, count - done));
    return LONG(count);
}

UINT GetDIBColorTable(HDC dc, UINT start, UINT count, RGBQUAD* colors)
{
    auto context = FindDC(dc);
    if (!context || !context->bitmap || !context->bitmap->isSection || !colors)
        return 0;
    auto& own = context->bitmap->format.colors;
    // Also catches bitmaps with an empty colour table, and keeps the subtraction below from
    // wrapping. Of 256 colours, start 250 and count 10 give 6.
    if (start >= own.size())
        return 0;
    count = std::min(count, UINT(own.size()) - start);
    std::memcpy(colors, own.data() + start, count * sizeof(RGBQUAD));
    return count;
}

UINT SetDIBColorTable(HDC dc, UINT start, UINT count, const RGBQUAD* colors)
{
    auto context = FindDC(dc);
    if (!context || !context->bitmap || !context->bitmap->isSection || !colors)
        return 0;
    // A reference, so the bitmap's own table changes. The stored pixels are not touched, and later
    // reads look them up in the new colours.
    auto& own = context->bitmap->format.colors;
    if (start >= own.size())
        return 0;
    count = std::min(count, UINT(own.size()) - start);
    std::memcpy(own.data() + start, colors, count * sizeof(RGBQUAD));
    return count;
}

BOOL GdiFlush()
{
    return TRUE;
}
