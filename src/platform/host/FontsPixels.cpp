/*
 * Turns fitted glyph outlines into coverage masks and keeps each mask for later calls. A font
 * comes from `Get`, which holds one object per normalized key. The inline `Glyph` in the header
 * reads the page table without a lock; on a miss `Load` takes the engine's lock, picks a face,
 * lets `Private::Find` fit, turn and rasterize the glyph, and publishes the mask's address. Masks
 * must therefore never move or change once published.
 */
#include "platform/host/FontsInternal.h"

#include <algorithm>
#include <cmath>
#include <cstring>
#include <deque>

namespace platform::host
{

namespace
{

// Its address goes into the pages too, so that a character without a picture counts as loaded; a
// null there means not loaded yet.
constexpr GlyphMask NoGlyph{};

struct FontKeyHash {
    size_t operator()(const PixelFontKey& key) const
    {
        return (reinterpret_cast<size_t>(key.face) >> 4) * 31 +
               size_t(key.height ^ key.width << 11 ^ key.angle << 18 ^ int(key.smooth) << 30) * 0x9E3779B97F4A7C15;
    }
};

// For y upward: 900 takes (1, 0) to (0, 1), a counterclockwise turn. Entries are 16.16 fixed
// point.
FT_Matrix Rotation(int angle)
{
    // Quarter turns are exact, so that hinted edges stay on the pixels.
    switch (angle) {
    case 0: return {0x10000, 0, 0, 0x10000};
    case 900: return {0, -0x10000, 0x10000, 0};
    case 1800: return {-0x10000, 0, 0, -0x10000};
    case 2700: return {0, 0x10000, -0x10000, 0};
    }
    double radians = angle * M_PI / 1800;
    auto sine = FT_Fixed(std::lround(std::sin(radians) * 65536));
    auto cosine = FT_Fixed(std::lround(std::cos(radians) * 65536));
    return {cosine, -sine, sine, cosine};
}

}

struct PixelFont::Private {
    struct GlyphKey {
        // Part of the key because fallback brings glyphs of several faces into one font.
        const Face* face;
        std::uint32_t glyph;
        unsigned step;
        bool operator==(const GlyphKey&) const = default;
    };
    struct GlyphKeyHash {
        size_t operator()(const GlyphKey& key) const
        {
            return (reinterpret_cast<size_t>(key.face) >> 4) * 31 +
                   (size_t(key.glyph) << 4 | key.step) * 0x9E3779B97F4A7C15;
        }
    };

    std::unordered_map<GlyphKey, const GlyphMask*, GlyphKeyHash> glyphs;
    // A deque, since growth at its end leaves the addresses of earlier masks valid.
    std::deque<GlyphMask> masks;
    std::deque<std::unique_ptr<std::uint8_t[]>> bytes;
    std::uint8_t* free = nullptr;
    size_t freeSize = 0;

    // Masks are small and live together: most text touches a few lines of the cache.
    std::uint8_t* Allocate(size_t size)
    {
        // What is left of the old block is given up. Zeroed memory matters: the padding of the
        // rows and the blank pixels of the black-and-white path are never written.
        if (size > freeSize) {
            size_t block = std::max<size_t>(size, 8192);
            bytes.push_back(std::make_unique<std::uint8_t[]>(block)); // zeroed
            free = bytes.back().get();
            freeSize = block;
        }
        std::uint8_t* at = free;
        free += size;
        freeSize -= size;
        return at;
    }

    void Rasterize(FT_Outline& outline, bool smooth, GlyphMask& mask)
    {
        FT_BBox box;
        FT_Outline_Get_CBox(&outline, &box);
        // Rounds outward from 1/64 pixels: xMin -10 and xMax 130 give left -1 and width 4.
        long left = box.xMin >> 6, bottom = box.yMin >> 6;
        long width = ((box.xMax + 63) >> 6) - left, height = ((box.yMax + 63) >> 6) - bottom;
        // The mask then keeps its advance but has no coverage, as for a space.
        if (outline.n_points == 0 || width <= 0 || height <= 0 || width > 8192 || height > 8192)
            return;
        long stride = (width + 3) & ~3L;
        std::uint8_t* coverage = Allocate(size_t(stride * height));
        FT_Outline_Translate(&outline, -left * 64, -bottom * 64);
        FT_Bitmap bitmap{};
        bitmap.rows = unsigned(height);
        bitmap.width = unsigned(width);
        if (smooth) {
            bitmap.buffer = coverage;
            bitmap.pitch = int(stride);
            bitmap.num_grays = 256;
            bitmap.pixel_mode = FT_PIXEL_MODE_GRAY;
            FT_Outline_Get_Bitmap(FreeType(), &outline, &bitmap);
        } else {
            std::vector<std::uint8_t> bits(size_t((width + 7) / 8 * height));
            bitmap.buffer = bits.data();
            bitmap.pitch = int((width + 7) / 8);
            bitmap.pixel_mode = FT_PIXEL_MODE_MONO;
            FT_Outline_Get_Bitmap(FreeType(), &outline, &bitmap);
            // Eight pixels a byte, leftmost in the highest bit: x = 10 is bit 0x20 of byte 1.
            for (long y = 0; y < height; ++y)
                for (long x = 0; x < width; ++x)
                    if (bits[size_t(y * bitmap.pitch + x / 8)] & 0x80 >> (x & 7))
                        coverage[y * stride + x] = 255;
        }
        mask.coverage = coverage;
        mask.left = std::int16_t(left);
        // Flips to y downward: bottom -2 and height 10 give -8, eight pixels above the baseline.
        mask.top = std::int16_t(-(bottom + height));
        mask.width = std::uint16_t(width);
        mask.height = std::uint16_t(height);
        mask.stride = std::uint16_t(stride);
    }

    const GlyphMask& Find(const PixelFontKey& key, const Face& face, std::uint32_t glyph, unsigned step)
    {
        if (glyph == EmptyGlyph)
            return NoGlyph;
        auto [at, isNew] = glyphs.try_emplace({&face, glyph, step});
        if (!isNew)
            return *at->second;
        GlyphMask& mask = masks.emplace_back();
        // Entered before fitting, so a glyph without an outline is remembered as well and not
        // tried again.
        at->second = &mask;

        auto& source = const_cast<Face&>(face);
        int em = key.width ? key.width : key.height;
        // Stretch is applied with rounding: an em of 13 at 90 hundredths becomes 12 pixels.
        Fitting fitting{std::max(1, (em * face.Stretch() + 50) / 100), key.height, true, key.smooth};
        int advance = 0;
        FT_Outline* outline = source.Fit(glyph, fitting, advance);
        // At free angles the hinted fit supplies only the advance, and the unhinted one the shape.
        // Half the difference goes to the left: advances 8 and 7 shift the outline by 32/64 pixel.
        if (outline && key.angle % 900 != 0) {
            fitting.hinted = false;
            int unhinted = 0;
            outline = source.Fit(glyph, fitting, unhinted);
            if (outline)
                FT_Outline_Translate(outline, (advance - unhinted) * 32, 0);
        }
        mask.advance = std::int16_t(std::min(advance, 0x7FFF));
        if (!outline)
            return mask;
        if (key.angle) {
            FT_Matrix rotation = Rotation(key.angle);
            FT_Outline_Transform(outline, &rotation);
            // After the rotation, so that steps follow the screen's axes. Step 6 moves half a
            // pixel right and a quarter down.
            FT_Outline_Translate(outline, long(step & 3) * 16, -long(step >> 2) * 16);
        }
        Rasterize(*outline, key.smooth, mask);
        return mask;
    }
};

PixelFont::PixelFont(const PixelFontKey& key) : m_key(key), m_private(std::make_unique<Private>()) {}

PixelFont& PixelFont::Get(const PixelFontKey& wanted)
{
    std::lock_guard lock(FontLock());
    static auto* fonts = new std::unordered_map<PixelFontKey, std::unique_ptr<PixelFont>, FontKeyHash>;
    PixelFontKey key = wanted;
    // Normalized before the lookup, so that equal fonts share one object: angle -900 becomes 2700.
    key.height = std::clamp(key.height, 1, 4096);
    key.width = std::clamp(key.width, 0, 4096);
    key.angle = (key.angle % 3600 + 3600) % 3600;
    std::unique_ptr<PixelFont>& font = (*fonts)[key];
    if (!font)
        font.reset(new PixelFont(key));
    return *font;
}

const GlyphMask& PixelFont::Load(char32_t character, unsigned step)
{
    std::lock_guard lock(FontLock());
    const FoundGlyph found = FindGlyph(character, *m_key.face);
    const GlyphMask& mask =
        found.face ? m_private->Find(m_key, static_cast<const Face&>(*found.face), found.glyph, step) : NoGlyph;
    // Other characters and steps take the lock on every call and are found in the map.
    if (character < 0x10000 && step == 0) {
        std::atomic<Page*>& page = m_pages[character >> 8];
        if (!page.load(std::memory_order_relaxed))
            page.store(new Page{}, std::memory_order_release);
        // The release pairs with the acquire in `Glyph`: a reader that sees the pointer also sees
        // the finished mask. Relaxed loads suffice here because writers hold the lock.
        page.load(std::memory_order_relaxed)->glyphs[character & 0xFF].store(&mask, std::memory_order_release);
    }
    return mask;
}

const GlyphMask& PixelFont::Glyph(const FontFace& face, std::uint32_t glyph, unsigned step)
{
    // No fallback here: the number has meaning only in the given face, which must be a `Face`.
    std::lock_guard lock(FontLock());
    return m_private->Find(m_key, static_cast<const Face&>(face), glyph, step);
}

}
