// Pens, brushes, palettes, and what all drawing objects have in common.

#include <algorithm>
#include <array>
#include <cstring>
#include <mutex>
#include <utility>

#include "platform/gdi/DeviceContext.h"
#include "platform/gdi/Text.h"

namespace platform
{

// One table serves every kind of object, so DeleteObject, GetObjectType and GetObjectW can take a
// handle without knowing its type.
HandleTable<GdiObject, HGDIOBJ, HandleKind::Gdi>& GdiObjects()
{
    // Never destroyed: statics of other files delete their objects at the program's end.
    static auto& table = *new HandleTable<GdiObject, HGDIOBJ, HandleKind::Gdi>;
    return table;
}

// A simple pen reports a fixed LOGPEN. An extended one reports a record whose length depends on
// its dash entries, so a caller asks with a null buffer first and gets the size in bytes.
int PenObject::Describe(int size, void* buffer) const
{
    if (!isExtended)
        return DescribeRecord(LOGPEN{UINT(style), {width, 0}, color}, size, buffer);
    size_t entries = lengths.size();
    // The record already declares one entry, so even a pen without dashes is given room for it.
    // Three entries take 12 bytes after the header, none take 4.
    int whole = int(offsetof(EXTLOGPEN, elpStyleEntry) + std::max<size_t>(entries, 1) * sizeof(DWORD));
    if (!buffer)
        return whole;
    // A buffer that is too small gets nothing at all, rather than a cut-off record.
    if (size < whole)
        return 0;
    auto* record = static_cast<EXTLOGPEN*>(buffer);
    record->elpPenStyle = style;
    record->elpWidth = DWORD(width);
    record->elpBrushStyle = brush.lbStyle;
    record->elpColor = color;
    record->elpHatch = brush.lbHatch;
    record->elpNumEntries = DWORD(entries);
    // Without dashes the copy below writes nothing, and this entry would keep whatever the buffer
    // held. With dashes it is overwritten.
    record->elpStyleEntry[0] = 0;
    std::copy(lengths.begin(), lengths.end(), record->elpStyleEntry);
    return whole;
}

int PaletteObject::Describe(int size, void* buffer) const
{
    // Only the number of entries is reported, as a WORD. The colours themselves come from
    // GetPaletteEntries.
    return DescribeRecord(WORD(entries.size()), size, buffer);
}

namespace
{

// The object is filled in before it enters the table, so nobody can find it half made. Its stock
// flag keeps DeleteObject, SetPaletteEntries and ResizePalette from changing it.
template <class Object, class Change>
HGDIOBJ MakeStock(Change change)
{
    auto object = std::make_shared<Object>();
    object->isStock = true;
    change(*object);
    return GdiObjects().Add(std::move(object));
}

HGDIOBJ StockBrush(UINT style, COLORREF color, bool isDCBrush = false)
{
    return MakeStock<BrushObject>([&](BrushObject& brush) {
        brush.record = {style, color, 0};
        brush.isDCBrush = isDCBrush;
    });
}

HGDIOBJ StockPen(DWORD style, COLORREF color, bool isDCPen = false)
{
    return MakeStock<PenObject>([&](PenObject& pen) {
        pen.style = style;
        pen.color = color;
        pen.isDCPen = isDCPen;
    });
}

HGDIOBJ StockFont(LONG height, LONG weight, BYTE pitch, const char16_t* face)
{
    LOGFONT font{};
    font.lfHeight = height;
    font.lfWeight = weight;
    font.lfCharSet = DEFAULT_CHARSET;
    font.lfPitchAndFamily = pitch;
    // The extra character is the terminating zero. The name and its zero must fit into lfFaceName,
    // as no length is checked here.
    std::char_traits<char16_t>::copy(font.lfFaceName, face, std::char_traits<char16_t>::length(face) + 1);
    HGDIOBJ handle = CreateFontIndirectW(&font);
    // The font comes from the public function, which knows nothing of stock objects, so it is
    // marked afterwards.
    if (auto object = GdiObjects().Find(handle))
        object->isStock = true;
    return handle;
}

// The twenty colours that every display reserves.
constexpr std::uint32_t SystemColors[20] = {
    0x000000, 0x800000, 0x008000, 0x808000, 0x000080, 0x800080, 0x008080, 0xC0C0C0, 0xC0DCC0, 0xA6CAF0,
    0xFFFBF0, 0xA0A0A4, 0x808080, 0xFF0000, 0x00FF00, 0xFFFF00, 0x0000FF, 0xFF00FF, 0x00FFFF, 0xFFFFFF,
};

// The source has red in the high byte, unlike a COLORREF: 0x808000 gives red 128, green 128 and
// blue 0.
PALETTEENTRY ToEntry(std::uint32_t pixel)
{
    return {BYTE(pixel >> 16), BYTE(pixel >> 8), BYTE(pixel), 0};
}

HGDIOBJ StockPalette()
{
    return MakeStock<PaletteObject>([](PaletteObject& palette) {
        std::ranges::transform(SystemColors, std::back_inserter(palette.entries), ToEntry);
    });
}

// Makes a new object on each call; GetStockObject sees to it that this happens once for each
// number. A negative font height is that of the characters, a positive one that of the whole cell.
HGDIOBJ MakeStockObject(int object)
{
    constexpr BYTE Fixed = 1, Variable = 2; // FIXED_PITCH, VARIABLE_PITCH
    switch (object) {
    case WHITE_BRUSH: return StockBrush(BS_SOLID, RGB(255, 255, 255));
    case LTGRAY_BRUSH: return StockBrush(BS_SOLID, RGB(192, 192, 192));
    case GRAY_BRUSH: return StockBrush(BS_SOLID, RGB(128, 128, 128));
    case DKGRAY_BRUSH: return StockBrush(BS_SOLID, RGB(64, 64, 64));
    case BLACK_BRUSH: return StockBrush(BS_SOLID, 0);
    case NULL_BRUSH: return StockBrush(BS_NULL, 0);
    case DC_BRUSH: return StockBrush(BS_SOLID, RGB(255, 255, 255), true);
    case WHITE_PEN: return StockPen(PS_SOLID, RGB(255, 255, 255));
    case BLACK_PEN: return StockPen(PS_SOLID, 0);
    case NULL_PEN: return StockPen(PS_NULL, 0);
    case DC_PEN: return StockPen(PS_SOLID, 0, true);
    case OEM_FIXED_FONT:
    case ANSI_FIXED_FONT:
    case SYSTEM_FIXED_FONT: return StockFont(-12, FW_NORMAL, Fixed, u"Courier New");
    case ANSI_VAR_FONT: return StockFont(-11, FW_NORMAL, Variable, u"MS Sans Serif");
    case SYSTEM_FONT:
    case DEVICE_DEFAULT_FONT: return StockFont(16, FW_BOLD, Variable, u"System");
    case DEFAULT_GUI_FONT: return StockFont(-11, FW_NORMAL, Variable, u"MS Shell Dlg");
    case DEFAULT_PALETTE: return StockPalette();
    default: return nullptr;
    }
}

// The square of the distance is enough, because it is only compared. Its largest value is 3 * 255
// * 255 = 195075, far within an int.
int DistanceOf(const PALETTEENTRY& entry, COLORREF color)
{
    int red = entry.peRed - GetRValue(color), green = entry.peGreen - GetGValue(color),
        blue = entry.peBlue - GetBValue(color);
    return red * red + green * green + blue * blue;
}

}

}

using namespace platform;

HGDIOBJ GetStockObject(int object)
{
    // Recursive, so that making one stock object may ask for another on the same thread without
    // blocking itself.
    static std::recursive_mutex lock;
    static std::array<HGDIOBJ, 20> objects;
    if (object < 0 || object >= int(objects.size()))
        return nullptr;
    std::lock_guard guard(lock);
    HGDIOBJ& handle = objects[size_t(object)];
    // Objects are made at first use and then kept, so the same number gives the same handle. A
    // null result isn't remembered, and the next call tries again.
    if (!handle)
        handle = MakeStockObject(object);
    return handle;
}

BOOL DeleteObject(HGDIOBJ object)
{
    auto found = GdiObjects().Find(object);
    if (!found)
        return FALSE;
    // Deleting a stock object counts as a success but does nothing, as programs often delete
    // whatever brush or pen they hold. This test must come before the removal, or the handle kept
    // by GetStockObject would go dead.
    if (found->isStock)
        return TRUE;
    // A memory device context is handed to its own function instead of just being dropped from the
    // table.
    if (found->Type() == OBJ_MEMDC)
        return DeleteDC(static_cast<HDC>(object));
    if (found->Type() == OBJ_DC)
        return FALSE; // belongs to its window
    GdiObjects().Remove(object);
    return TRUE;
}

DWORD GetObjectType(HGDIOBJ object)
{
    auto found = GdiObjects().Find(object);
    return found ? found->Type() : 0;
}

int GetObjectW(HANDLE object, int size, LPVOID buffer)
{
    auto found = GdiObjects().Find(object);
    return found ? found->Describe(size, buffer) : 0;
}

BOOL UnrealizeObject(HGDIOBJ object)
{
    // Nothing is reset; the result only tells whether the handle is known.
    return GetObjectType(object) != 0;
}

HPEN CreatePen(int style, int width, COLORREF color)
{
    auto pen = std::make_shared<PenObject>();
    // The cast turns negative styles into very large numbers, so one comparison sends both -1 and
    // 7 to a solid pen.
    pen->style = DWORD(style) > PS_INSIDEFRAME ? DWORD(PS_SOLID) : DWORD(style);
    pen->width = std::abs(width);
    pen->color = color;
    return AddGdi<HPEN>(pen);
}

HPEN CreatePenIndirect(const LOGPEN* pen)
{
    // Only x of the point is the width; y is not used.
    return pen ? CreatePen(int(pen->lopnStyle), pen->lopnWidth.x, pen->lopnColor) : nullptr;
}

HPEN ExtCreatePen(DWORD style, DWORD width, const LOGBRUSH* brush, DWORD entries, const DWORD* lengths)
{
    // Own dashes need between 1 and 16 lengths. For other styles the count and the lengths are
    // ignored, even if they are given.
    bool isCustom = (style & PS_STYLE_MASK) == PS_USERSTYLE;
    if (!brush || (isCustom && (!entries || entries > 16 || !lengths)) || width > 0x7FFF)
        return nullptr;
    auto pen = std::make_shared<PenObject>();
    pen->isExtended = true;
    pen->style = style;
    // Only geometric pens have a width of their own. A cosmetic pen is one pixel wide, whatever
    // was asked for.
    pen->width = (style & PS_TYPE_MASK) == PS_GEOMETRIC ? int(width) : 1;
    pen->color = brush->lbColor;
    pen->brush = *brush;
    if (isCustom)
        pen->lengths.assign(lengths, lengths + entries);
    return AddGdi<HPEN>(pen);
}

HBRUSH CreateSolidBrush(COLORREF color)
{
    auto brush = std::make_shared<BrushObject>();
    brush->record = {BS_SOLID, color, 0};
    return AddGdi<HBRUSH>(brush);
}

HBRUSH CreateHatchBrush(int hatch, COLORREF color)
{
    // Ink::Of uses this number as an index into its table of six hatches without testing it, so
    // the range must be kept here.
    if (hatch < HS_HORIZONTAL || hatch > HS_DIAGCROSS)
        return nullptr;
    auto brush = std::make_shared<BrushObject>();
    brush->record = {BS_HATCHED, color, ULONG_PTR(hatch)};
    return AddGdi<HBRUSH>(brush);
}

HBRUSH CreatePatternBrush(HBITMAP bitmap)
{
    auto source = FindGdi<BitmapObject>(bitmap);
    if (!source)
        return nullptr;
    // A copy: the bitmap may change or die while the brush lives.
    auto brush = std::make_shared<BrushObject>();
    // The handle is kept for the record alone. Drawing uses the pixels copied below and doesn't
    // need the bitmap any more.
    brush->record = {BS_PATTERN, 0, ULONG_PTR(bitmap)};
    brush->width = source->width;
    brush->height = source->height;
    brush->pattern.resize(size_t(source->width) * size_t(source->height));
    source->Read({0, 0, source->width, source->height}, brush->pattern.data(), source->width);
    brush->isMonochrome = source->IsMonochrome();
    // A monochrome pattern keeps only 0 for black and 1 for anything else, to be coloured by
    // Ink::Of when it is used. Other patterns lose their top byte, so no alpha from the bitmap
    // gets into the ink.
    for (std::uint32_t& pixel : brush->pattern)
        pixel = brush->isMonochrome ? (pixel & 0xFFFFFF) != 0 : pixel & 0xFFFFFF;
    return AddGdi<HBRUSH>(brush);
}

HBRUSH CreateBrushIndirect(const LOGBRUSH* brush)
{
    if (!brush)
        return nullptr;
    switch (brush->lbStyle) {
    case BS_SOLID: return CreateSolidBrush(brush->lbColor);
    case BS_HATCHED: return CreateHatchBrush(int(brush->lbHatch), brush->lbColor);
    case BS_PATTERN: return CreatePatternBrush(reinterpret_cast<HBITMAP>(brush->lbHatch));
    // Unlike the stock NULL_BRUSH this is an ordinary object, so deleting it really removes it
    // from the table.
    case BS_NULL: {
        auto none = std::make_shared<BrushObject>();
        none->record = {BS_NULL, 0, 0};
        return AddGdi<HBRUSH>(none);
    }
    default: return nullptr;
    }
}

HPALETTE CreatePalette(const LOGPALETTE* palette)
{
    // An empty palette is refused here and in ResizePalette, so GetNearestPaletteIndex has at
    // least one entry to choose from.
    if (!palette || !palette->palNumEntries)
        return nullptr;
    auto object = std::make_shared<PaletteObject>();
    const PALETTEENTRY* entries = palette->palPalEntry;
    object->entries.assign(entries, entries + palette->palNumEntries);
    return AddGdi<HPALETTE>(object);
}

HPALETTE CreateHalftonePalette(HDC dc)
{
    auto object = std::make_shared<PaletteObject>();
    object->entries.resize(256);
    GetSystemPaletteEntries(dc, 0, 256, object->entries.data());
    return AddGdi<HPALETTE>(object);
}

HPALETTE SelectPalette(HDC dc, HPALETTE palette, BOOL background)
{
    // An unknown device context or palette leaves the selection as it was. The background flag has
    // no effect.
    auto context = FindDC(dc);
    if (!context || !FindGdi<PaletteObject>(palette))
        return nullptr;
    HPALETTE before = std::exchange(context->state.palette, palette);
    // A context without a selected palette counts as holding the default one, so the caller gets a
    // handle that can be selected back later.
    return before ? before : reinterpret_cast<HPALETTE>(GetStockObject(DEFAULT_PALETTE));
}

UINT RealizePalette(HDC dc)
{
    return 0;
}

UINT GetPaletteEntries(HPALETTE palette, UINT start, UINT count, LPPALETTEENTRY entries)
{
    auto object = FindGdi<PaletteObject>(palette);
    if (!object)
        return 0;
    UINT size = UINT(object->entries.size());
    // Without a buffer the call asks for the size, and start and count don't matter.
    if (!entries)
        return size;
    if (start >= size)
        return 0;
    // Start is below the size by now, so the subtraction can't wrap around. With 256 entries, a
    // start of 250 and a count of 10, six are copied.
    count = std::min(count, size - start);
    std::copy_n(object->entries.begin() + start, count, entries);
    return count;
}

UINT SetPaletteEntries(HPALETTE palette, UINT start, UINT count, const PALETTEENTRY* entries)
{
    auto object = FindGdi<PaletteObject>(palette);
    // Stock palettes are shared by the whole program and can't be written to.
    if (!object || object->isStock || !entries || start >= object->entries.size())
        return 0;
    count = std::min(count, UINT(object->entries.size()) - start);
    std::copy_n(entries, count, object->entries.begin() + start);
    return count;
}

// A true-colour screen has no palette of its own; callers that want one get the reserved colours around a colour cube.
UINT GetSystemPaletteEntries(HDC dc, UINT start, UINT count, LPPALETTEENTRY entries)
{
    // Built once, at the first call. Entries 0 to 9 and 246 to 255 are the reserved colours, 10 to
    // 225 the cube and 226 to 245 grays, which makes 256 without gaps.
    static const auto palette = [] {
        std::array<PALETTEENTRY, 256> colors{};
        for (size_t i = 0; i < 10; ++i) {
            colors[i] = ToEntry(SystemColors[i]);
            colors[246 + i] = ToEntry(SystemColors[10 + i]);
        }
        // Six steps of 51 for each channel, with red changing slowest. For i = 100 the steps are
        // 2, 4 and 4, so entry 110 is (102, 204, 204).
        for (size_t i = 0; i < 216; ++i)
            colors[10 + i] = {BYTE(i / 36 * 51), BYTE(i / 6 % 6 * 51), BYTE(i % 6 * 51), 0};
        for (size_t i = 0; i < 20; ++i) {
            // The grays run from 12 to 242. Black and white are left out, because the reserved
            // colours have them already.
            BYTE gray = BYTE((i + 1) * 255 / 21);
            colors[226 + i] = {gray, gray, gray, 0};
        }
        return colors;
    }();
    if (!entries)
        return UINT(palette.size());
    if (start >= palette.size())
        return 0;
    count = std::min(count, UINT(palette.size()) - start);
    std::copy_n(palette.begin() + start, count, entries);
    return count;
}

UINT GetNearestPaletteIndex(HPALETTE palette, COLORREF color)
{
    auto object = FindGdi<PaletteObject>(palette);
    if (!object)
        return CLR_INVALID;
    // Of several entries equally near, the first one wins.
    auto nearest = std::ranges::min_element(object->entries, {}, [&](auto& entry) { return DistanceOf(entry, color); });
    return UINT(nearest - object->entries.begin());
}

BOOL ResizePalette(HPALETTE palette, UINT count)
{
    auto object = FindGdi<PaletteObject>(palette);
    if (!object || object->isStock || !count || count > 1024)
        return FALSE;
    // Shrinking drops the last entries; growing adds entries that are all zero, which is black.
    object->entries.resize(count);
    return TRUE;
}
