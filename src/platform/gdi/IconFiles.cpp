// Reads icons, cursors and bitmaps from files and resources. Files come from anywhere: every length is checked.

#include <algorithm>
#include <cstring>
#include <map>
#include <string>

#include <png.h>

#include "platform/base/Exceptions.h"
#include "platform/base/File.h"
#include "platform/gdi/Icon.h"
#include "platform/system/Modules.h"
#include "platform/system/Settings.h"

namespace platform
{

namespace
{

// Pixels to a side. It bounds what a damaged or hostile header can make the readers allocate.
constexpr int MaxIconSize = 2048;

// Takes a little-endian number from any offset. Beyond the end it gives 0, which lets callers read
// first and judge the value later. The offset is compared before the subtraction, which would
// otherwise wrap, and memcpy is there because file fields may be unaligned.
template <class Number>
Number Read(std::span<const BYTE> data, size_t at)
{
    Number number{};
    if (at <= data.size() && data.size() - at >= sizeof number)
        std::memcpy(&number, data.data() + at, sizeof number);
    return number;
}

// A device-independent bitmap as files and resources have it.
struct Dib {
    // Reduced to the 40-byte form whatever the data had, so later code deals with one layout.
    BITMAPINFOHEADER header{};
    // Empty above 8 bits; otherwise as long as the depth can address, so a pixel's index can't run
    // past it.
    std::vector<RGBQUAD> colors;
    DWORD masks[3]{};
    size_t bits = 0; // where the pixels begin
    int height = 0;  // positive

    // Rows are filled up to 4 bytes: 5 pixels of 24 bits are 120 bits, rounded up to 128, thus 16
    // bytes. The arithmetic is in size_t, where the widths allowed by ReadDibHeader can't
    // overflow.
    size_t RowBytes(int bitsPixel) const { return (size_t(header.biWidth) * size_t(bitsPixel) + 31) / 32 * 4; }
    bool IsPacked() const { return header.biCompression == BI_RLE8 || header.biCompression == BI_RLE4; }
};

// Accepts the formats that the readers below can decode and works out where the pixels begin. It
// doesn't check that the pixels are there: callers compare bits and the size with the data.
std::optional<Dib> ReadDibHeader(std::span<const BYTE> data)
{
    Dib dib;
    DWORD headerSize = Read<DWORD>(data, 0);
    size_t colorSize = 4;
    // Its sizes are 16-bit and unsigned, so rows run upward, and its colours take 3 bytes without
    // a filler.
    if (headerSize == 12) { // the old form
        dib.header = {sizeof(BITMAPINFOHEADER), Read<WORD>(data, 4), Read<WORD>(data, 6), 1, Read<WORD>(data, 10)};
        colorSize = 3;
    } else if (headerSize >= sizeof(BITMAPINFOHEADER) && headerSize <= data.size()) {
        dib.header = Read<BITMAPINFOHEADER>(data, 0);
        dib.header.biSize = sizeof(BITMAPINFOHEADER);
    } else {
        return {};
    }
    BITMAPINFOHEADER& header = dib.header;
    int bits = header.biBitCount;
    if (bits != 1 && bits != 4 && bits != 8 && bits != 16 && bits != 24 && bits != 32)
        return {};
    // The lower bound on the height also keeps std::abs away from the smallest number, which has
    // no positive counterpart.
    if (header.biWidth <= 0 || header.biWidth > 0x7FFF || header.biHeight == 0 || header.biHeight < -0xFFFF ||
        header.biHeight > 0xFFFF)
        return {};
    dib.height = std::abs(header.biHeight);
    // Run lengths exist for 8 and 4 bits and rows that run upward. Masks go with 16 and 32 bits.
    bool isKnown = dib.IsPacked() ? bits == (header.biCompression == BI_RLE8 ? 8 : 4) && header.biHeight > 0
                                  : header.biCompression == BI_RGB ||
                                        (header.biCompression == BI_BITFIELDS && bits >= 16 && bits != 24);
    if (!isKnown)
        return {};

    dib.bits = headerSize;
    // Longer headers hold the masks inside, at offset 40. Behind the 40-byte form they are extra,
    // and the pixels begin 12 bytes later.
    if (header.biCompression == BI_BITFIELDS) {
        for (int i = 0; i < 3; ++i)
            dib.masks[i] = Read<DWORD>(data, 40 + size_t(i) * 4);
        if (headerSize == sizeof(BITMAPINFOHEADER))
            dib.bits += 12;
    }
    size_t colorCount = header.biClrUsed;
    if (bits <= 8) {
        // 0 means a full table, and a larger count is cut to what the depth allows: 300 colours at
        // 8 bits become 256.
        colorCount = colorCount ? std::min<size_t>(colorCount, 1U << bits) : 1U << bits;
        for (size_t i = 0; i < colorCount; ++i) {
            size_t at = dib.bits + i * colorSize;
            dib.colors.push_back({Read<BYTE>(data, at), Read<BYTE>(data, at + 1), Read<BYTE>(data, at + 2), 0});
        }
        // Fills a short table with black, so an index beyond the stored colours still finds an
        // entry.
        dib.colors.resize(size_t(1) << bits);
    }
    // Above 8 bits a table may still stand before the pixels. It is skipped, not read, and a count
    // this large is refused before it shifts bits.
    if (colorCount > 0xFFFF)
        return {};
    dib.bits += colorCount * colorSize;
    // The table now has its full length, and 0 says so to whoever receives the header.
    header.biClrUsed = 0;
    return dib;
}

// Packed by run lengths: the rows as they were before. What the data leaves out has the first colour.
std::vector<BYTE> Unpack(const Dib& dib, std::span<const BYTE> data)
{
    size_t rowBytes = dib.RowBytes(dib.header.biBitCount), size = rowBytes * size_t(dib.height);
    // Two bytes yield at most 255 pixels, so less than 128 bytes of rows per byte of data. Data
    // that falls short is refused before the rows are allocated; the empty result then fails the
    // size check in ReadBitmapFile.
    if (size / 128 > data.size()) // no run is longer than 255 pixels
        return {};
    std::vector<BYTE> rows(size);
    bool isHalf = dib.header.biBitCount == 4;
    size_t x = 0, y = 0, width = size_t(dib.header.biWidth), height = size_t(dib.height);
    // Places one pixel and moves on. Pixels beyond the picture are dropped but still move x, so a
    // run that is too long does no harm. At 4 bits the pixels of a run take the high and low half
    // of the byte in turn: the run 3, 0x12 gives 1, 2, 1.
    auto put = [&](BYTE byte, int i) { // the i-th of a run
        if (x < width && y < height) {
            BYTE& to = rows[y * rowBytes + (isHalf ? x / 2 : x)];
            int value = i % 2 ? byte & 15 : byte >> 4;
            // An even x fills the high half and an odd one the low half. The rows start as 0, so |
            // is enough to join them.
            to = isHalf ? BYTE(to | value << (x % 2 ? 0 : 4)) : byte;
        }
        ++x;
    };
    for (size_t at = 0; at + 1 < data.size() && y < height;) {
        int count = data[at++];
        BYTE value = data[at++];
        if (count) {
            for (int i = 0; i < count; ++i)
                put(value, i);
        } else if (value == 0) { // end of the row
            x = 0;
            ++y;
        } else if (value == 1) { // end of the picture
            break;
        } else if (value == 2) { // a step to the right and up
            // Both steps may leave the picture: put drops what lies outside, and the loop ends
            // once y reaches the height.
            x += Read<BYTE>(data, at++);
            y += Read<BYTE>(data, at++);
        } else { // as many pixels as they are, filled up to words
            for (int i = 0; i < value; ++i)
                put(Read<BYTE>(data, at + size_t(isHalf ? i / 2 : i)), i);
            // The next code begins at an even distance: 5 pixels of 4 bits take 3 bytes and are
            // followed by 1 of filling, so at moves by 4.
            size_t bytes = isHalf ? (value + 1U) / 2 : value;
            at += (bytes + 1) / 2 * 2;
        }
    }
    return rows;
}

// Stretches the bits under a mask to 0 to 255. For mask 0x7C00 the shift is 10 and the most is 31,
// so pixel 0x4000 holds 16 and gives 16 * 255 / 31 = 131. The 64-bit product leaves room for masks
// up to 32 bits wide.
std::uint32_t Channel(std::uint32_t pixel, DWORD mask)
{
    if (!mask)
        return 0;
    int shift = __builtin_ctz(mask);
    std::uint64_t most = mask >> shift;
    return std::uint32_t((pixel & mask) >> shift) * std::uint64_t(255) / most;
}

// Rows from the top as 0xAARRGGBB. The caller has checked that the pixels are all there.
std::vector<std::uint32_t> ReadPixels(const Dib& dib, const BYTE* bits, int height)
{
    // The height comes from the caller, not from the header, because an icon's header counts the
    // mask's rows as well.
    int width = dib.header.biWidth, depth = dib.header.biBitCount;
    // Five bits a channel, which is what 16-bit pixels without masks mean.
    const DWORD *masks = dib.masks, standard[3] = {0x7C00, 0x3E0, 0x1F};
    if (depth == 16 && !masks[0])
        masks = standard;
    std::vector<std::uint32_t> pixels(size_t(width) * size_t(height));
    size_t rowBytes = dib.RowBytes(depth);
    for (int y = 0; y < height; ++y) {
        // A positive height in the header means that the last row is stored first: of 10 rows, row
        // 0 is read from place 9.
        const BYTE* row = bits + size_t(dib.header.biHeight > 0 ? height - 1 - y : y) * rowBytes;
        std::uint32_t* to = pixels.data() + size_t(y) * size_t(width);
        for (int x = 0; x < width; ++x) {
            if (depth <= 8) {
                int perByte = 8 / depth;
                // The leftmost pixel sits in the highest bits. At 4 bits, x 0 shifts by 4 and x 1
                // by 0; at 1 bit, x 2 shifts by 5.
                int index = row[x / perByte] >> (perByte - 1 - x % perByte) * depth & ((1 << depth) - 1);
                const RGBQUAD& color = dib.colors[size_t(index)];
                to[x] = std::uint32_t(color.rgbRed) << 16 | std::uint32_t(color.rgbGreen) << 8 | color.rgbBlue;
            } else if (depth == 24) {
                to[x] = std::uint32_t(row[x * 3 + 2]) << 16 | std::uint32_t(row[x * 3 + 1]) << 8 | row[x * 3];
            } else {
                std::uint32_t value = 0;
                std::memcpy(&value, row + x * (depth / 8), size_t(depth / 8));
                // Kept whole, the top byte included, so that HasAlpha can judge later whether it
                // is alpha. The other paths leave the top byte 0.
                if (depth == 32 && !masks[0])
                    to[x] = value;
                else
                    to[x] = Channel(value, masks[0]) << 16 | Channel(value, masks[1]) << 8 | Channel(value, masks[2]);
            }
        }
    }
    return pixels;
}

constexpr BYTE PngSignature[] = {0x89, 'P', 'N', 'G', 0x0D, 0x0A, 0x1A, 0x0A};

// What makes up the picture, and nothing else: a few bytes of packed text can unfold to gigabytes, and the decoder
// makes room for whatever length it is told. Empty when the parts don't fit into the data.
std::vector<BYTE> WithoutExtras(std::span<const BYTE> png)
{
    constexpr std::string_view Needed[] = {"IHDR", "PLTE", "tRNS", "gAMA", "sRGB", "IDAT", "IEND"};
    std::vector<BYTE> needed;
    needed.reserve(png.size());
    needed.assign(std::begin(PngSignature), std::end(PngSignature));
    for (size_t at = sizeof PngSignature; at < png.size();) {
        // PNG stores lengths with the highest byte first.
        size_t length = __builtin_bswap32(Read<std::uint32_t>(png, at));
        constexpr size_t Around = 12; // length, name and checksum
        // Compared by subtraction, since adding a huge length to the offset could pass the end
        // unnoticed. The first half makes sure that the second can't wrap.
        if (png.size() - at < Around || png.size() - at - Around < length)
            return {};
        std::string_view name(reinterpret_cast<const char*>(&png[at + 4]), 4);
        auto chunk = png.subspan(at, Around + length);
        // Chunks are copied whole with their checksums, so the decoder can still verify them.
        if (std::ranges::find(Needed, name) != std::end(Needed))
            needed.insert(needed.end(), chunk.begin(), chunk.end());
        at += chunk.size();
        if (name == "IEND")
            break;
    }
    return needed;
}

bool IsPng(std::span<const BYTE> data)
{
    // The size is tested first because std::equal reads as many bytes from data as the signature
    // has.
    return data.size() > sizeof PngSignature &&
           std::equal(std::begin(PngSignature), std::end(PngSignature), data.begin());
}

// Empty when it can't be read.
std::vector<BYTE> LoadFile(LPCWSTR name)
{
    try {
        std::string content = ReadWholeFile(name);
        return {content.begin(), content.end()};
    } catch (CException* exception) {
        // Exceptions of this kind are caught by pointer, and the catcher has to let them go.
        exception->Delete();
        return {};
    }
}

// The result points at the resource itself and copies nothing, so it is of use as long as the
// module stays loaded. A resource that isn't found gives an empty span, from which Read returns
// zeros.
std::span<const BYTE> ResourceData(HMODULE module, LPCWSTR name, LPCWSTR type)
{
    HRSRC resource = FindResourceW(module, name, type);
    if (!resource)
        return {};
    return {static_cast<const BYTE*>(LockResource(LoadResource(module, resource))), SizeofResource(module, resource)};
}

std::vector<Picture> LoadIconResource(HMODULE module, LPCWSTR name, bool isCursor)
{
    std::vector<Picture> pictures;
    std::span<const BYTE> group = ResourceData(module, name, isCursor ? RT_GROUP_CURSOR : RT_GROUP_ICON);
    // A group has 6 bytes of header with the count at 4, then entries of 14 bytes with the
    // picture's number at 12: entry 1 has it at 6 + 14 + 12 = 32. The loop also ends where the
    // data does, whatever the count says.
    size_t count = Read<WORD>(group, 4);
    for (size_t i = 0; i < count && 6 + (i + 1) * 14 <= group.size(); ++i) {
        WORD id = Read<WORD>(group, 6 + i * 14 + 12);
        std::span<const BYTE> data = ResourceData(module, MAKEINTRESOURCEW(id), isCursor ? RT_CURSOR : RT_ICON);
        POINT hotSpot{};
        // In resources a cursor's hot spot stands in the 4 bytes before its picture, which must go
        // before the picture can be read.
        if (isCursor && data.size() > 4) {
            hotSpot = {Read<SHORT>(data, 0), Read<SHORT>(data, 2)};
            data = data.subspan(4);
        }
        if (auto picture = ReadIconPicture(data)) {
            picture->hotSpot = hotSpot;
            pictures.push_back(std::move(*picture));
        }
    }
    return pictures;
}

// Grey surfaces of old pictures follow the system's colours.
void MapColors(Dib& dib, bool to3D, bool toWindow, const BYTE* bits)
{
    auto set = [](RGBQUAD& entry, int index) {
        // GetSysColor gives red in the lowest byte while RGBQUAD starts with blue, so the channels
        // are put in place one by one.
        COLORREF color = GetSysColor(index);
        entry = {GetBValue(color), GetGValue(color), GetRValue(color), 0};
    };
    // Changes go into the colour table and reach the pixels through their indexes. Pictures above
    // 8 bits have no table and stay as they are.
    if (dib.colors.empty())
        return;
    if (toWindow) {
        // The picture's top row is stored last when rows run upward. Its leftmost pixel is in the
        // top bits of the first byte: at 4 bits, 0xF3 >> 4 names colour 15.
        int depth = dib.header.biBitCount; // the first pixel of the first row names the colour
        const BYTE* row = bits + (dib.header.biHeight > 0 ? size_t(dib.height - 1) * dib.RowBytes(depth) : 0);
        set(dib.colors[size_t(row[0] >> (8 - depth))], to3D ? COLOR_3DFACE : COLOR_WINDOW);
    }
    if (to3D)
        for (RGBQUAD& entry : dib.colors) {
            if (entry.rgbRed != entry.rgbGreen || entry.rgbRed != entry.rgbBlue)
                continue;
            if (entry.rgbRed == 128)
                set(entry, COLOR_3DSHADOW);
            else if (entry.rgbRed == 192)
                set(entry, COLOR_3DFACE);
            else if (entry.rgbRed == 223)
                set(entry, COLOR_3DLIGHT);
        }
}

// Serves files and resources: data starts at the header, and bitsAt counts from there, with 0
// meaning that the pixels follow the colours. Unpacks first, then checks the size, then maps
// colours, and last makes either a DIB section in the stored format or a 32-bit bitmap.
HBITMAP ReadBitmapFile(std::span<const BYTE> data, size_t bitsAt, int width, int height, UINT flags)
{
    auto dib = ReadDibHeader(data);
    if (!dib)
        return nullptr;
    if (bitsAt)
        dib->bits = bitsAt;
    // Declared out here because data refers to it after the block ends.
    std::vector<BYTE> unpacked;
    if (dib->IsPacked()) {
        unpacked = Unpack(*dib, data.subspan(std::min(dib->bits, data.size())));
        data = unpacked;
        // The unpacked rows begin at 0 and are plain pixels, so the header has to say the same to
        // the code below.
        dib->bits = 0;
        dib->header.biCompression = BI_RGB;
        dib->header.biSizeImage = 0;
    }
    size_t size = dib->RowBytes(dib->header.biBitCount) * size_t(dib->height);
    // From here on the rows are known to lie within data, which ReadPixels, MapColors and the
    // memcpy rely on. The first test keeps the subtraction from wrapping.
    if (dib->bits > data.size() || size > data.size() - dib->bits)
        return nullptr;
    const BYTE* bits = data.data() + dib->bits;
    if (flags & (LR_LOADMAP3DCOLORS | LR_LOADTRANSPARENT))
        MapColors(*dib, flags & LR_LOADMAP3DCOLORS, flags & LR_LOADTRANSPARENT, bits);

    // A side of 0 means the bitmap's own.
    bool isScaled = (width && width != dib->header.biWidth) || (height && height != dib->height);
    if (!isScaled && (flags & LR_CREATEDIBSECTION)) {
        // The header and what must follow it in one block: the colours, or room for three masks
        // when there is no table.
        std::vector<BYTE> info(sizeof(BITMAPINFOHEADER) + std::max<size_t>(dib->colors.size() * sizeof(RGBQUAD), 12));
        std::memcpy(info.data(), &dib->header, sizeof dib->header);
        if (!dib->colors.empty())
            std::memcpy(info.data() + sizeof dib->header, dib->colors.data(), dib->colors.size() * sizeof(RGBQUAD));
        else
            std::memcpy(info.data() + sizeof dib->header, dib->masks, sizeof dib->masks);
        void* target = nullptr;
        HBITMAP bitmap = CreateDIBSection(nullptr, reinterpret_cast<const BITMAPINFO*>(info.data()), DIB_RGB_COLORS,
                                          &target, nullptr, 0);
        if (bitmap && target)
            std::memcpy(target, bits, size);
        return bitmap;
    }
    Picture picture{dib->header.biWidth, dib->height, ReadPixels(*dib, bits, dib->height)};
    picture.hasAlpha = HasAlpha(picture.pixels);
    // A side that was given as 0 keeps its own length: 100 by 50 asked for as 200 by 0 becomes 200
    // by 50.
    if (isScaled)
        picture = Scaled(picture, width ? width : picture.width, height ? height : picture.height);
    if (flags & LR_CREATEDIBSECTION)
        return CreateBitmapFromPixels(picture.width, picture.height, picture.pixels.data(), picture.width);
    return CreateBitmap(picture.width, picture.height, 1, 32, picture.pixels.data());
}

// Keeps the given pictures in sizes, so that other sizes can later be made from them, and sets
// picture to the size asked for. A side of 0 takes that of the first picture.
HICON AddIcon(std::vector<Picture> pictures, int width, int height, bool isCursor)
{
    if (pictures.empty())
        return nullptr;
    auto icon = std::make_shared<Icon>();
    icon->isCursor = isCursor;
    icon->sizes = std::make_shared<const std::vector<Picture>>(std::move(pictures));
    // Taken from sizes, since pictures was moved from on the line before.
    const Picture& first = icon->sizes->front();
    icon->picture = icon->At(width ? width : first.width, height ? height : first.height);
    return Icons().Add(icon);
}

struct SharedKey {
    HMODULE module;
    UINT type;
    std::u16string name;
    int width, height;
    // Compares the members in their order, which is what std::map needs. Size is part of the key,
    // so one name loaded at two sizes gives two shared handles.
    auto operator<=>(const SharedKey&) const = default;
};

// The system's own icons and cursors, drawn at the size that is asked for.
HICON LoadStandard(int number, UINT type, int width, int height)
{
    bool isCursor = type == IMAGE_CURSOR;
    // Standard pictures are square: the larger side counts, held between 8 and 512. A request for
    // 20 by 32 is drawn at 32.
    int size = std::clamp(std::max(width, height), 8, 512);
    auto picture = isCursor ? DrawStandardCursor(number, size) : DrawStandardIcon(number, size);
    if (!picture)
        return nullptr;
    auto icon = std::make_shared<Icon>();
    icon->picture = std::move(*picture);
    icon->isCursor = isCursor;
    // Remembers which system cursor this is; 0 for icons.
    icon->standardCursor = isCursor ? number : 0;
    return Icons().Add(icon);
}

// Chooses among a file, the system's own pictures and a module's resource. Files return before the
// sharing below, so each load from a file makes an icon of its own even with LR_SHARED.
HICON LoadIconOrCursor(HINSTANCE instance, LPCWSTR name, UINT type, int width, int height, UINT flags)
{
    bool isCursor = type == IMAGE_CURSOR;
    if (flags & LR_DEFAULTSIZE) {
        width = width ? width : GetSystemMetrics(isCursor ? SM_CXCURSOR : SM_CXICON);
        height = height ? height : GetSystemMetrics(isCursor ? SM_CYCURSOR : SM_CYICON);
    }
    if (flags & LR_LOADFROMFILE) {
        std::vector<BYTE> file = LoadFile(name);
        return AddIcon(ReadIconFile(file), width, height, isCursor);
    }
    // Without a module, numbers from 32512 up are the IDI_ and IDC_ names of the system.
    bool isStandard = !instance && IS_INTRESOURCE(name) && reinterpret_cast<UINT_PTR>(name) >= 32512;
    if (isStandard) {
        width = width ? width : GetSystemMetrics(isCursor ? SM_CXCURSOR : SM_CXICON);
        height = height ? height : width;
        // Shared even when the caller didn't ask, so repeated loads of one system picture at one
        // size give the same handle.
        flags |= LR_SHARED;
    }
    auto load = [&] {
        if (isStandard)
            return LoadStandard(int(reinterpret_cast<UINT_PTR>(name)), type, width, height);
        return AddIcon(LoadIconResource(instance, name, isCursor), width, height, isCursor);
    };
    if (!(flags & LR_SHARED))
        return load();
    static std::mutex lock;
    static std::map<SharedKey, HICON> shared;
    // Held through the load as well, so two threads that ask for the same picture can't both make
    // one.
    std::lock_guard guard(lock);
    // A number becomes one character, which isn't 0 because LoadImageW refuses a null name. A text
    // gets a 0 character in front, so the two kinds can't meet in the map. The length 1 is given
    // because a plain literal would end at that 0.
    std::u16string text = IS_INTRESOURCE(name) ? std::u16string(1, char16_t(reinterpret_cast<UINT_PTR>(name)))
                                               : std::u16string(u"\0", 1) + name;
    auto [at, isNew] = shared.try_emplace({instance, type, std::move(text), width, height}, nullptr);
    if (isNew) {
        at->second = load();
        // The mark goes on the icon itself, so code that has just the handle can tell that it
        // mustn't be destroyed.
        if (auto icon = Icons().Find(at->second))
            icon->isShared = true;
    }
    return at->second;
}

}

std::optional<Picture> ReadPngPicture(std::span<const BYTE> file, int maxSide)
{
    // At 4 bytes a pixel this is 1 GiB, a bound for callers whose maxSide alone would allow more.
    constexpr std::uint64_t MaxPixels = 1 << 28;
    std::vector<BYTE> data = WithoutExtras(file);
    png_image image{};
    image.version = PNG_IMAGE_VERSION;
    if (!png_image_begin_read_from_memory(&image, data.data(), data.size()))
        return {};
    // Checked after the header is read and before pixels get memory. The product is taken in 64
    // bits, as two large sides could overflow 32.
    if (image.width > unsigned(maxSide) || image.height > unsigned(maxSide) ||
        std::uint64_t(image.width) * image.height > MaxPixels) {
        // The decoder holds memory between its two steps, and leaving in between has to free it.
        // When either step fails, and after the second, libpng frees it by itself.
        png_image_free(&image);
        return {};
    }
    Picture picture{int(image.width), int(image.height), {}, true};
    picture.pixels.resize(size_t(image.width) * image.height);
    // Set after the first step, which writes the file's own format here. The bytes blue, green,
    // red, alpha read as 0xAARRGGBB on a little-endian machine, and the alpha stays straight as
    // Picture wants it.
    image.format = PNG_FORMAT_BGRA;
    if (!png_image_finish_read(&image, nullptr, picture.pixels.data(), 0, nullptr))
        return {};
    return picture;
}

// Takes a PNG or a bitmap without a file header, whose rows hold the picture and then a mask of 1
// bit a pixel. Real alpha makes the mask unnecessary; otherwise the mask decides which pixels are
// there.
std::optional<Picture> ReadIconPicture(std::span<const BYTE> data)
{
    if (IsPng(data))
        return ReadPngPicture(data, MaxIconSize);
    auto dib = ReadDibHeader(data);
    // The header counts picture and mask together, hence twice the limit, and at least 2 rows so
    // that half of them isn't 0.
    if (!dib || dib->IsPacked() || dib->header.biWidth > MaxIconSize || dib->height > MaxIconSize * 2 ||
        dib->height < 2)
        return {};
    int width = dib->header.biWidth, height = dib->height / 2; // the picture, and the mask below it
    // At 32 by 32 with 4 bits the picture takes 16 * 32 = 512 bytes and the mask 4 * 32 = 128.
    size_t pictureBytes = dib->RowBytes(dib->header.biBitCount) * size_t(height);
    size_t maskRow = dib->RowBytes(1), maskBytes = maskRow * size_t(height);
    if (dib->bits > data.size() || pictureBytes > data.size() - dib->bits)
        return {};
    const BYTE* bits = data.data() + dib->bits;
    Picture picture{width, height, ReadPixels(*dib, bits, height)};
    // Old 32-bit icons may have 0 in all the alpha bytes; those go on to the mask like the
    // shallower ones.
    picture.hasAlpha = dib->header.biBitCount == 32 && HasAlpha(picture.pixels);
    if (picture.hasAlpha)
        return picture;
    // A mask that is cut off counts as absent, and the whole picture becomes opaque instead of
    // failing.
    bool hasMask = maskBytes <= data.size() - dib->bits - pictureBytes;
    for (int y = 0; y < height; ++y) {
        const BYTE* row = bits + pictureBytes + size_t(dib->header.biHeight > 0 ? height - 1 - y : y) * maskRow;
        for (int x = 0; x < width; ++x) {
            std::uint32_t& pixel = picture.pixels[size_t(y) * size_t(width) + size_t(x)];
            // A set bit means left out, the leftmost pixel in the highest bit: x 10 is bit 0x20 of
            // byte 1.
            bool isLeftOut = hasMask && (row[x / 8] & 0x80 >> x % 8);
            // Left out but coloured means "turn the screen's colour round": black is as near as a picture can come.
            if (isLeftOut && (pixel & 0xFFFFFF))
                pixel = 0xFF000000;
            else
                pixel = (pixel & 0xFFFFFF) | (isLeftOut ? 0 : 0xFF000000);
        }
    }
    return picture;
}

std::vector<Picture> ReadIconFile(std::span<const BYTE> file)
{
    std::vector<Picture> pictures;
    // A bare PNG without a directory also counts as an icon, with a single picture.
    if (IsPng(file)) {
        if (auto picture = ReadPngPicture(file, MaxIconSize))
            pictures.push_back(std::move(*picture));
        return pictures;
    }
    // 1 marks icons and 2 cursors, and the word before it has to be 0.
    int kind = Read<WORD>(file, 2);
    if (Read<WORD>(file, 0) != 0 || (kind != 1 && kind != 2))
        return pictures;
    size_t count = Read<WORD>(file, 4);
    for (size_t i = 0; i < count && 6 + (i + 1) * 16 <= file.size(); ++i) {
        // Entries take 16 bytes here against 14 in a resource, and give the picture's length at 8
        // and its place in the file at 12.
        size_t entry = 6 + i * 16, size = Read<DWORD>(file, entry + 8), at = Read<DWORD>(file, entry + 12);
        // A bad entry is passed over, so one damaged picture doesn't cost the others.
        if (at > file.size() || size > file.size() - at)
            continue;
        if (auto picture = ReadIconPicture(file.subspan(at, size))) {
            // In files the hot spot stands in the directory entry, not before the picture as in
            // resources.
            if (kind == 2)
                picture->hotSpot = {Read<SHORT>(file, entry + 4), Read<SHORT>(file, entry + 6)};
            pictures.push_back(std::move(*picture));
        }
    }
    return pictures;
}

}

using namespace platform;

HICON CreateIconFromResourceEx(const BYTE* bits, DWORD size, BOOL isIcon, DWORD version, int width, int height,
                               UINT flags)
{
    if (!bits)
        return nullptr;
    std::span<const BYTE> data(bits, size);
    POINT hotSpot{};
    // As in LoadIconResource, a cursor's data begins with 4 bytes of hot spot.
    if (!isIcon && size > 4) {
        hotSpot = {Read<SHORT>(data, 0), Read<SHORT>(data, 2)};
        data = data.subspan(4);
    }
    auto picture = ReadIconPicture(data);
    if (!picture)
        return nullptr;
    picture->hotSpot = hotSpot;
    if (flags & LR_DEFAULTSIZE) {
        width = width ? width : GetSystemMetrics(SM_CXICON);
        height = height ? height : GetSystemMetrics(SM_CYICON);
    }
    // The single picture serves as the source for other sizes too; with a side of 0 its own length
    // is taken.
    return AddIcon({std::move(*picture)}, width, height, !isIcon);
}

UINT ExtractIconExW(LPCWSTR, int, HICON*, HICON*, UINT)
{
    return 0;
}

HANDLE LoadImageW(HINSTANCE instance, LPCWSTR name, UINT type, int width, int height, UINT flags)
{
    // A size of 0 is allowed and means the default or the picture's own. The upper bound limits
    // what scaling can allocate.
    if (!name || width < 0 || height < 0 || width > 0x7FFF || height > 0x7FFF)
        return nullptr;
    // A file needs a name in text; a number would be taken for a pointer.
    if ((flags & LR_LOADFROMFILE) && IS_INTRESOURCE(name))
        return nullptr;
    if (type == IMAGE_ICON || type == IMAGE_CURSOR)
        return LoadIconOrCursor(instance, name, type, width, height, flags);
    if (type != IMAGE_BITMAP)
        return nullptr;
    if (flags & LR_LOADFROMFILE) {
        std::vector<BYTE> file = LoadFile(name);
        // The letters BM, read as a little-endian word. A file too short for them gives 0 and is
        // turned away as well.
        if (Read<WORD>(file, 0) != 0x4D42 || file.size() < sizeof(BITMAPFILEHEADER))
            return nullptr;
        size_t bitsAt = Read<DWORD>(file, 10);
        // The file counts from its start, ReadBitmapFile from behind the 14 bytes of file header:
        // 1078 becomes 1064, a header of 40 and 256 colours of 4 bytes. A value within the file
        // header becomes 0, so the place is worked out from the header.
        bitsAt = bitsAt > sizeof(BITMAPFILEHEADER) ? bitsAt - sizeof(BITMAPFILEHEADER) : 0;
        return ReadBitmapFile(std::span<const BYTE>(file).subspan(sizeof(BITMAPFILEHEADER)), bitsAt, width, height,
                              flags);
    }
    // A bitmap resource has no file header, so the pixels' place follows from the bitmap header
    // and the colours.
    return ReadBitmapFile(ResourceData(instance, name, RT_BITMAP), 0, width, height, flags);
}

HICON LoadIconW(HINSTANCE instance, LPCWSTR name)
{
    // Shared: repeated calls for one name return the same handle, which callers don't destroy.
    return static_cast<HICON>(LoadImageW(instance, name, IMAGE_ICON, 0, 0, LR_DEFAULTSIZE | LR_SHARED));
}

HCURSOR LoadCursorW(HINSTANCE instance, LPCWSTR name)
{
    return static_cast<HCURSOR>(LoadImageW(instance, name, IMAGE_CURSOR, 0, 0, LR_DEFAULTSIZE | LR_SHARED));
}

HBITMAP LoadBitmapW(HINSTANCE instance, LPCWSTR name)
{
    // Without LR_SHARED or LR_CREATEDIBSECTION: each call makes a new 32-bit bitmap in the
    // resource's own size, and the caller deletes it.
    return static_cast<HBITMAP>(LoadImageW(instance, name, IMAGE_BITMAP, 0, 0, LR_DEFAULTCOLOR));
}
