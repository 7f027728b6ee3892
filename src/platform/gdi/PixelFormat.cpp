/*
 * Turns rows of bitmap pixels of 1 to 32 bits into 0xRRGGBB values and back. A PixelFormat is
 * built from a bare depth or from a BITMAPINFO, and what that fills in, a palette up to 8 bits or
 * masks for 16 and 32, steers reading and writing later. Both directions take a row, a first pixel
 * and a count, and work pixel by pixel, except where 32 bit pixels are stored as they are and get
 * copied. Writing to a palette searches for the nearest colour and remembers the last one found
 * for the length of one call.
 */
#include "platform/gdi/PixelFormat.h"

#include <algorithm>
#include <bit>
#include <climits>
#include <cstring>

namespace platform
{

namespace
{

std::vector<std::uint32_t> StandardColors(int bitsPixel)
{
    if (bitsPixel == 1)
        return {0x000000, 0xFFFFFF};
    if (bitsPixel == 4)
        return {0x000000, 0x800000, 0x008000, 0x808000, 0x000080, 0x800080, 0x008080, 0xC0C0C0,
                0x808080, 0xFF0000, 0x00FF00, 0xFFFF00, 0x0000FF, 0xFF00FF, 0x00FFFF, 0xFFFFFF};
    PALETTEENTRY entries[256];
    GetSystemPaletteEntries(nullptr, 0, 256, entries);
    std::vector<std::uint32_t> colors;
    for (const PALETTEENTRY& entry : entries)
        colors.push_back(std::uint32_t(entry.peRed) << 16 | std::uint32_t(entry.peGreen) << 8 | entry.peBlue);
    return colors;
}

// A channel of `mask`, widened to 8 bits by repeating its bits.
std::uint32_t Channel(std::uint32_t value, DWORD mask)
{
    if (!mask)
        return 0;
    int bits = std::popcount(mask);
    value = (value & mask) >> std::countr_zero(mask);
    if (bits >= 8)
        return value >> (bits - 8);
    // The bits are repeated behind themselves: of five bits, 0x10 gives 0x80 | 0x04 = 0x84. So
    // 0x1F becomes 0xFF and not 0xF8, and full white stays white.
    std::uint32_t wide = value << (8 - bits);
    for (int filled = bits; filled < 8; filled += bits)
        wide |= value << 8 >> filled >> bits;
    return wide & 255;
}

// The way back from Channel: keeps the upper bits and drops the rest. With a mask of five bits
// 0x84 is 0x10 again, so a colour that was read and is written back doesn't change.
std::uint32_t Packed(std::uint32_t channel, DWORD mask)
{
    if (!mask)
        return 0;
    int bits = std::popcount(mask);
    channel = bits >= 8 ? channel << (bits - 8) : channel >> (8 - bits);
    return channel << std::countr_zero(mask) & mask;
}

std::uint32_t FromMasks(std::uint32_t value, const DWORD (&masks)[3])
{
    return Channel(value, masks[0]) << 16 | Channel(value, masks[1]) << 8 | Channel(value, masks[2]);
}

std::uint32_t ToMasks(std::uint32_t pixel, const DWORD (&masks)[3])
{
    return Packed(pixel >> 16 & 255, masks[0]) | Packed(pixel >> 8 & 255, masks[1]) | Packed(pixel & 255, masks[2]);
}

// Finds palette entries for pixels, quickly for runs of one colour.
class Nearest
{
public:
    // Keeps a reference, so the palette must outlive this object.
    explicit Nearest(const std::vector<std::uint32_t>& colors) : m_colors(colors) {}

    unsigned Index(std::uint32_t pixel)
    {
        pixel &= 0xFFFFFF;
        if (m_known && pixel == m_pixel)
            return m_index;
        int best = INT_MAX;
        // Stops at an exact match, where the distance is 0. Of equally near entries the first
        // wins, and an empty palette gives index 0.
        for (unsigned i = 0; i < m_colors.size() && best; ++i) {
            auto difference = [&](int shift) { return int(m_colors[i] >> shift & 255) - int(pixel >> shift & 255); };
            int red = difference(16), green = difference(8), blue = difference(0);
            int distance = red * red + green * green + blue * blue;
            if (distance < best) {
                best = distance;
                m_index = i;
            }
        }
        m_pixel = pixel;
        m_known = true;
        return m_index;
    }

private:
    const std::vector<std::uint32_t>& m_colors;
    std::uint32_t m_pixel = 0;
    unsigned m_index = 0;
    bool m_known = false;
};

}

std::optional<PixelFormat> PixelFormat::Of(int bitsPixel)
{
    PixelFormat format;
    format.bitsPixel = bitsPixel;
    switch (bitsPixel) {
    case 1:
    case 4:
    case 8: format.colors = StandardColors(bitsPixel); break;
    case 16:
        format.masks[0] = 0x7C00;
        format.masks[1] = 0x03E0;
        format.masks[2] = 0x001F;
        break;
    case 24:
    case 32: break;
    default: return {};
    }
    return format;
}

std::optional<PixelFormat> PixelFormat::Of(const BITMAPINFO& info)
{
    const BITMAPINFOHEADER& header = info.bmiHeader;
    if (header.biSize < sizeof(BITMAPINFOHEADER) || header.biSize > 1024)
        return {};
    auto format = Of(header.biBitCount);
    if (!format)
        return {};
    const BYTE* extra = reinterpret_cast<const BYTE*>(&info) + header.biSize;
    bool hasMasks = header.biCompression == BI_BITFIELDS && (header.biBitCount == 16 || header.biBitCount == 32);
    if (header.biCompression != BI_RGB && !hasMasks)
        return {};
    if (hasMasks) {
        // Newer headers hold the masks themselves, at the place where they follow the oldest one.
        std::memcpy(format->masks, reinterpret_cast<const BYTE*>(&info) + sizeof(BITMAPINFOHEADER),
                    sizeof(format->masks));
    } else if (header.biBitCount <= 8) {
        size_t all = size_t(1) << header.biBitCount;
        // A biClrUsed of 0 means a full palette, 16 entries at 4 bits. A number too large is cut,
        // so that each index Write can choose fits into the pixel's bits.
        size_t count = header.biClrUsed ? std::min<size_t>(header.biClrUsed, all) : all;
        format->colors.resize(count);
        // An RGBQUAD is blue, green, red and a spare byte, which together read as 0x..RRGGBB on a
        // little-endian machine. The spare byte may hold anything, so Write leaves it out when it
        // compares.
        std::memcpy(format->colors.data(), extra, count * sizeof(RGBQUAD));
    }
    return format;
}

size_t PixelFormat::RowBytes(int width, size_t alignment) const
{
    // Rounds up twice, to whole bytes and then to the alignment: 10 pixels of 4 bits take 5 bytes,
    // and 8 with an alignment of 4.
    size_t bytes = (size_t(width) * size_t(bitsPixel) + 7) / 8;
    return (bytes + alignment - 1) / alignment * alignment;
}

void PixelFormat::Read(const BYTE* row, int x, int count, std::uint32_t* pixels) const
{
    auto color = [&](unsigned index) { return index < colors.size() ? colors[index] : 0; };
    switch (bitsPixel) {
    case 1:
        // The leftmost pixel is the highest bit of its byte: pixel 10 is in byte 1 at shift 5.
        for (int i = x; i < x + count; ++i)
            *pixels++ = color(row[i / 8] >> (7 - i % 8) & 1);
        break;
    case 4:
        for (int i = x; i < x + count; ++i)
            *pixels++ = color(i % 2 ? row[i / 2] & 15 : row[i / 2] >> 4);
        break;
    case 8:
        for (int i = x; i < x + count; ++i)
            *pixels++ = color(row[i]);
        break;
    case 16:
        for (int i = x; i < x + count; ++i)
            *pixels++ = FromMasks(std::uint32_t(row[i * 2] | row[i * 2 + 1] << 8), masks);
        break;
    case 24:
        for (const BYTE* from = row + size_t(x) * 3; count--; from += 3)
            *pixels++ = std::uint32_t(from[0] | from[1] << 8 | from[2] << 16);
        break;
    default:
        std::memcpy(pixels, row + size_t(x) * 4, size_t(count) * 4);
        // The pixels are copied already, so the masks are applied in place. The top byte is 0
        // afterwards, while direct pixels keep theirs.
        if (!IsDirect())
            std::transform(pixels, pixels + count, pixels, [&](std::uint32_t p) { return FromMasks(p, masks); });
    }
}

void PixelFormat::Write(BYTE* row, int x, int count, const std::uint32_t* pixels) const
{
    Nearest nearest(colors);
    // A palette can hold a colour twice. If entries 0 and 5 are both black, a pixel stored as 5
    // stays 5 when black is written, where a search would give 0.
    auto index = [&](unsigned current, std::uint32_t pixel) {
        bool fits = current < colors.size() && (colors[current] & 0xFFFFFF) == (pixel & 0xFFFFFF);
        return fits ? current : nearest.Index(pixel);
    };
    switch (bitsPixel) {
    case 1:
        for (int i = x; i < x + count; ++i) {
            int shift = 7 - i % 8;
            BYTE& byte = row[i / 8];
            // Only this pixel's bit is replaced, as its neighbours in the byte may lie outside the
            // range.
            byte = BYTE((byte & ~(1 << shift)) | int(index(byte >> shift & 1, *pixels++)) << shift);
        }
        break;
    case 4:
        for (int i = x; i < x + count; ++i) {
            int shift = i % 2 ? 0 : 4;
            BYTE& byte = row[i / 2];
            byte = BYTE((byte & ~(15 << shift)) | int(index(byte >> shift & 15, *pixels++)) << shift);
        }
        break;
    case 8:
        for (int i = x; i < x + count; ++i)
            row[i] = BYTE(index(row[i], *pixels++));
        break;
    case 16:
        for (int i = x; i < x + count; ++i) {
            std::uint32_t value = ToMasks(*pixels++, masks);
            row[i * 2] = BYTE(value);
            row[i * 2 + 1] = BYTE(value >> 8);
        }
        break;
    case 24:
        for (BYTE* to = row + size_t(x) * 3; count--; to += 3, ++pixels) {
            to[0] = BYTE(*pixels);
            to[1] = BYTE(*pixels >> 8);
            to[2] = BYTE(*pixels >> 16);
        }
        break;
    default:
        if (IsDirect()) {
            std::memcpy(row + size_t(x) * 4, pixels, size_t(count) * 4);
            break;
        }
        for (int i = x; i < x + count; ++i) {
            std::uint32_t value = ToMasks(*pixels++, masks);
            std::memcpy(row + size_t(i) * 4, &value, 4);
        }
    }
}

}
