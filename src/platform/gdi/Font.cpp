/*
 * Turns a font description into a face when the object is made, and into glyphs and metrics for a
 * size when that size is first needed. A query finds the device context and its font through
 * SelectedFont, SizeFor turns the logical height and width into device pixels, and FontObject::At
 * builds or reuses the entry for that pair. Results in pixels go back through ToLogicalWidth and
 * ToLogicalHeight. Sizes are cached in the font object under its lock, so device contexts that
 * share a font share them too.
 */
#include "platform/gdi/Font.h"

#include <algorithm>
#include <cmath>
#include <cstring>

#include "platform/host/Paper.h"

namespace platform
{

namespace
{

// Heights that the system's own faces have at the sizes of its dialogs; the designs alone would give one pixel more
// or less, and everything that is laid out in lines of text would be off by it.
struct KnownHeight {
    const char16_t* face;
    int pixels;
    int ascent, descent;
};
// Matched by em size in pixels and by the family that was found, not by the name asked for. Segoe
// UI at lfHeight -12 gets 12 + 3 = 15 pixels, of which 3 are internal leading.
constexpr KnownHeight KnownHeights[] = {{u"Segoe UI", 12, 12, 3}, {u"MS Sans Serif", 11, 11, 2}};

// Font units to pixels, halves rounded up: 1901 units of 2048 at 12 pixels are 11.14, so 11.
int Scale(int units, int pixels, int unitsPerEm)
{
    return int(std::floor(double(units) * pixels / unitsPerEm + 0.5));
}

const host::FontFace& FaceOf(const LOGFONT& record)
{
    // The name may fill the whole array without a terminator, so the search stops at LF_FACESIZE.
    std::u16string_view name(record.lfFaceName, std::find(record.lfFaceName, record.lfFaceName + LF_FACESIZE, u'\0'));
    bool isKnown = false;
    const host::FontFace* face = nullptr;
    if (!name.empty())
        face = &host::FindFace(name, record.lfWeight, record.lfItalic, &isKnown);
    // An empty name skips the lookup and leaves this false, so the null pointer is not followed.
    if (isKnown)
        return *face;
    // Without a face that exists, pitch and family choose.
    if ((record.lfPitchAndFamily & 3) == FIXED_PITCH || (record.lfPitchAndFamily & 0xF0) == FF_MODERN)
        name = u"Courier New";
    else if ((record.lfPitchAndFamily & 0xF0) == FF_ROMAN)
        name = u"Times New Roman";
    else if (face)
        return *face;
    else
        name = u"Arial";
    return host::FindFace(name, record.lfWeight, record.lfItalic);
}

BYTE FamilyOf(const host::FontFace& face)
{
    if (face.Design().symbols)
        return FF_DECORATIVE;
    if (face.Design().fixedPitch)
        return FF_MODERN;
    // "Sans" has to rule a name out, because "MS Sans Serif" contains "Serif" as well.
    const std::u16string& name = face.Family();
    bool isRoman =
        (name.find(u"Times") != name.npos || name.find(u"Serif") != name.npos) && name.find(u"Sans") == name.npos;
    return isRoman ? FF_ROMAN : FF_SWISS;
}

}

FontObject::FontObject(const LOGFONT& record) : record(record), m_face(&FaceOf(record)) {}

// A negative height is the em size, a positive one the height of the cell, and 0 a default. The
// lock is held until a new entry is filled, so no other thread gets it half done. References
// outlive the lock because a std::map does not move its entries when others are added.
const DeviceFont& FontObject::At(int height, int width)
{
    std::lock_guard lock(m_lock);
    auto [at, isNew] = m_sizes.try_emplace({height, width});
    DeviceFont& font = at->second;
    if (!isNew)
        return font;

    const host::FaceDesign& design = m_face->Design();
    int em = design.unitsPerEm;
    int cell = design.winAscent + design.winDescent;
    int pixels = std::min(std::abs(height), 4096);
    // With ascent 1854 and descent 434 of 2048 units, a cell of 13 gives 13 * 2048 / 2288 = 11.6,
    // so 12 pixels at first.
    if (height >= 0) { // of the whole cell, leading included
        int wanted = height ? pixels : 16;
        pixels = std::max(1, int(std::lround(double(wanted) * em / std::max(cell, 1))));
        // Ascent and descent are rounded apart and can exceed the cell together: at 12 pixels 11 +
        // 3 = 14 > 13, so the size drops to 11, where 10 + 2 fits.
        while (pixels > 1 && Scale(design.winAscent, pixels, em) + Scale(design.winDescent, pixels, em) > wanted)
            --pixels;
    }

    // Whole turns of the escapement drop out, so 3600 and 0 share a key. The remainder keeps its
    // sign.
    host::PixelFontKey key{m_face, pixels, 0, int(record.lfEscapement % 3600),
                           record.lfQuality != NONANTIALIASED_QUALITY};
    // The width asked for is that of an average character, the key wants that of the em: 7 pixels
    // at an average of 904 of 2048 units give 16. The sign is ignored.
    if (width)
        key.width = std::max(1, int(std::lround(double(std::abs(width)) * em / std::max(design.averageWidth, 1))));
    font.glyphs = &host::PixelFont::Get(key);

    TEXTMETRIC& metrics = font.metrics;
    metrics.tmAscent = Scale(design.winAscent, pixels, em);
    metrics.tmDescent = Scale(design.winDescent, pixels, em);
    // Has to come before the height and the internal leading, which are computed from the
    // corrected values.
    for (const KnownHeight& known : KnownHeights)
        if (known.pixels == pixels && m_face->Family() == known.face) {
            metrics.tmAscent = known.ascent;
            metrics.tmDescent = known.descent;
        }
    metrics.tmHeight = metrics.tmAscent + metrics.tmDescent;
    metrics.tmInternalLeading = std::max(0, metrics.tmHeight - pixels);
    // The part of the line gap that the cell already covers is taken off: a gap of 100, a cell of
    // 2300 and 2240 for ascent plus descent leave 100 - 60 = 40 units.
    metrics.tmExternalLeading =
        std::max(0, Scale(design.lineGap - (cell - design.ascent - design.descent), pixels, em));
    // The em's horizontal size, which differs from the vertical one when a width was asked for.
    int across = key.width ? key.width : pixels;
    metrics.tmAveCharWidth = std::max(1, Scale(design.averageWidth, across, em));
    metrics.tmMaxCharWidth = std::max(1, Scale(design.widestLatin, across, em));
    // Taken from the glyphs themselves, so that both widths equal the real advance rather than a
    // separately rounded one.
    if (design.fixedPitch && !design.symbols)
        metrics.tmAveCharWidth = metrics.tmMaxCharWidth = font.glyphs->Advance(U'0');
    metrics.tmWeight = design.weight;
    metrics.tmDigitizedAspectX = metrics.tmDigitizedAspectY = 96;
    metrics.tmFirstChar = metrics.tmBreakChar = u' ';
    metrics.tmLastChar = 0xFFFC;
    metrics.tmDefaultChar = 0x1F;
    metrics.tmItalic = design.italic;
    metrics.tmUnderlined = record.lfUnderline;
    metrics.tmStruckOut = record.lfStrikeOut;
    // TMPF_FIXED_PITCH means the opposite of its name: the bit is set for fonts of variable pitch.
    metrics.tmPitchAndFamily =
        BYTE(FamilyOf(*m_face) | TMPF_VECTOR | TMPF_TRUETYPE | (design.fixedPitch ? 0 : int(TMPF_FIXED_PITCH)));
    // A symbol face reports its own character set whatever was asked for; elsewhere the request is
    // echoed, with the default turned into ANSI.
    if (design.symbols)
        metrics.tmCharSet = SYMBOL_CHARSET;
    else
        metrics.tmCharSet = record.lfCharSet == DEFAULT_CHARSET ? BYTE(ANSI_CHARSET) : record.lfCharSet;

    // A line that touches the letters makes them hard to read.
    font.underlineHeight = std::max(1, Scale(design.underlineThickness, pixels, em));
    // Half the thickness is taken off the position to reach the upper edge.
    font.underlineTop = std::max(1, Scale(design.underlinePosition - design.underlineThickness / 2, pixels, em));
    font.strikeHeight = std::max(1, Scale(design.strikeoutThickness, pixels, em));
    // Negative because offsets count downwards from the baseline and this line lies above it.
    font.strikeTop = -std::max(1, Scale(design.strikeoutPosition, pixels, em));
    return font;
}

// The object kept in the state goes before the lookup by handle. Callers check the result for
// null.
std::shared_ptr<FontObject> SelectedFont(DeviceContext& dc)
{
    if (dc.state.fontObject)
        return std::static_pointer_cast<FontObject>(dc.state.fontObject);
    return FindGdi<FontObject>(dc.Font());
}

// Stock fonts skip the mapping mode and are scaled for paper alone: height -12 at 600 dpi becomes
// -75. Other fonts follow the mapping mode.
const DeviceFont& SizeFor(FontObject& font, const DeviceContext& dc)
{
    LONG height = font.record.lfHeight, width = font.record.lfWidth;
    if (font.isStock) { // these have their size in pixels of a screen
        if (dc.paperSize)
            return font.At(MulDiv(height, dc.paperSize->dpi, 96), MulDiv(width, dc.paperSize->dpi, 96));
    } else if (dc.state.mapMode != MM_TEXT) {
        int deviceHeight = std::abs(dc.ToDeviceHeight(height));
        // The sign survives, since At reads em or cell from it. A size that is not zero stays at
        // least 1, because 0 would ask for the default.
        if (height)
            height = height < 0 ? -std::max(deviceHeight, 1) : std::max(deviceHeight, 1);
        if (width)
            width = std::max(1, std::abs(dc.ToDeviceWidth(width)));
    }
    return font.At(height, width);
}

// Undoes the mapping for a length: 10 pixels with extents 1440 to 96 are 150 units. The result has
// no sign, even where an axis is flipped.
int ToLogicalWidth(const DeviceContext& dc, int width)
{
    if (dc.state.mapMode == MM_TEXT)
        return width;
    return std::abs(MulDiv(width, dc.state.windowExtent.cx, dc.state.viewportExtent.cx));
}

int ToLogicalHeight(const DeviceContext& dc, int height)
{
    if (dc.state.mapMode == MM_TEXT)
        return height;
    return std::abs(MulDiv(height, dc.state.windowExtent.cy, dc.state.viewportExtent.cy));
}

}

using namespace platform;

HFONT CreateFontIndirectW(const LOGFONT* font)
{
    return font ? AddGdi<HFONT>(std::make_shared<FontObject>(*font)) : nullptr;
}

HFONT CreateFontW(int height, int width, int escapement, int orientation, int weight, DWORD italic, DWORD underline,
                  DWORD strikeOut, DWORD charSet, DWORD outPrecision, DWORD clipPrecision, DWORD quality,
                  DWORD pitchAndFamily, LPCWSTR faceName)
{
    // Flags are compared with 0 before narrowing; a plain cast would turn 256 into 0.
    LOGFONT font{height,
                 width,
                 escapement,
                 orientation,
                 weight,
                 BYTE(italic != 0),
                 BYTE(underline != 0),
                 BYTE(strikeOut != 0),
                 BYTE(charSet),
                 BYTE(outPrecision),
                 BYTE(clipPrecision),
                 BYTE(quality),
                 BYTE(pitchAndFamily),
                 {}};
    // Stops at 31 characters, so the last element keeps the zero it was initialised with.
    for (int i = 0; faceName && i < LF_FACESIZE - 1 && faceName[i]; ++i)
        font.lfFaceName[i] = faceName[i];
    return CreateFontIndirectW(&font);
}

BOOL GetTextMetricsW(HDC dc, TEXTMETRIC* metrics)
{
    auto context = FindDC(dc);
    auto font = context ? SelectedFont(*context) : nullptr;
    if (!font || !metrics)
        return FALSE;
    *metrics = SizeFor(*font, *context).metrics;
    if (context->state.mapMode != MM_TEXT) {
        // Works on the caller's copy; the cached metrics stay in pixels.
        for (LONG* height : {&metrics->tmHeight, &metrics->tmAscent, &metrics->tmDescent, &metrics->tmInternalLeading,
                             &metrics->tmExternalLeading})
            *height = ToLogicalHeight(*context, *height);
        for (LONG* width : {&metrics->tmAveCharWidth, &metrics->tmMaxCharWidth})
            *width = ToLogicalWidth(*context, *width);
    }
    return TRUE;
}

BOOL GetCharABCWidthsW(HDC dc, UINT first, UINT last, ABC* widths)
{
    auto context = FindDC(dc);
    auto font = context ? SelectedFont(*context) : nullptr;
    // The upper bound also keeps the counter below from wrapping around at the largest UINT.
    if (!font || !widths || last < first || last > 0x10FFFF)
        return FALSE;
    host::PixelFont& glyphs = *SizeFor(*font, *context).glyphs;
    for (UINT character = first; character <= last; ++character, ++widths) {
        const host::GlyphMask& glyph = glyphs.Glyph(character);
        // ToLogicalWidth drops the sign, so a glyph that reaches left of the pen gets it back
        // here.
        widths->abcA = ToLogicalWidth(*context, std::abs(glyph.left)) * (glyph.left < 0 ? -1 : 1);
        widths->abcB = UINT(ToLogicalWidth(*context, glyph.width));
        // Computed as the remainder, so that A + B + C equals the converted advance despite
        // rounding. It can be negative.
        widths->abcC = ToLogicalWidth(*context, glyph.advance) - widths->abcA - int(widths->abcB);
    }
    return TRUE;
}

BOOL GetCharWidth32W(HDC dc, UINT first, UINT last, int* widths)
{
    auto context = FindDC(dc);
    auto font = context ? SelectedFont(*context) : nullptr;
    if (!font || !widths || last < first || last > 0x10FFFF)
        return FALSE;
    host::PixelFont& glyphs = *SizeFor(*font, *context).glyphs;
    for (UINT character = first; character <= last; ++character)
        *widths++ = ToLogicalWidth(*context, glyphs.Advance(character));
    return TRUE;
}

BOOL GetCharWidthW(HDC dc, UINT first, UINT last, int* widths)
{
    return GetCharWidth32W(dc, first, last, widths);
}

// Gives the name that was asked for, even if another face stands in; the face's own family serves
// when the record has no name.
int GetTextFaceW(HDC dc, int count, LPWSTR name)
{
    auto context = FindDC(dc);
    auto font = context ? SelectedFont(*context) : nullptr;
    if (!font)
        return 0;
    std::u16string face =
        font->record.lfFaceName[0]
            ? std::u16string(font->record.lfFaceName,
                             std::find(font->record.lfFaceName, font->record.lfFaceName + LF_FACESIZE, u'\0'))
            : font->Face().Family();
    // Without a buffer the answer is the size needed, terminator included: 6 for "Arial".
    if (!name)
        return int(face.size()) + 1;
    // Has to precede the subtraction below, where a count of 0 would become a huge size_t.
    if (count <= 0)
        return 0;
    size_t copied = std::min(face.size(), size_t(count - 1));
    std::copy_n(face.begin(), copied, name);
    name[copied] = 0;
    return int(copied) + 1;
}

int GetTextCharset(HDC dc)
{
    return GetTextCharsetInfo(dc, nullptr, 0);
}

int GetTextCharsetInfo(HDC dc, FONTSIGNATURE* signature, DWORD flags)
{
    auto context = FindDC(dc);
    auto font = context ? SelectedFont(*context) : nullptr;
    if (!font)
        return DEFAULT_CHARSET;
    if (signature)
        *signature = {};
    // Read from the metrics, so a symbol face answers SYMBOL_CHARSET whatever the record says.
    return SizeFor(*font, *context).metrics.tmCharSet;
}
