#pragma once
// The font engine: the system's typefaces by name; glyph masks and advances on whole pixels for the drawing
// interface; outlines and advances in design units for text at any scale. Safe to use from several threads.

#include <atomic>
#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "platform/base/Types.h"

namespace platform::host
{

// In design units, as the font file has them; heights and depths are positive.
struct FaceDesign {
    int unitsPerEm = 1000;
    int ascent = 0, descent = 0, lineGap = 0; // for lines of text
    int winAscent = 0, winDescent = 0;        // the cell of the drawing interface
    int xHeight = 0, capHeight = 0;
    int underlinePosition = 0, underlineThickness = 0; // the position is the line's middle, below the baseline
    int strikeoutPosition = 0, strikeoutThickness = 0; // the position is the line's upper edge, above the baseline
    int weight = 400;
    bool italic = false;
    int averageWidth = 0, widestLatin = 0; // advances
    bool fixedPitch = false;
    bool symbols = false; // glyphs instead of letters
};

// Points in design units, y downward from the baseline. Move and Line take one point, Quad two, Cubic three;
// every figure is closed.
struct GlyphOutline {
    enum Verb : std::uint8_t { Move, Line, Quad, Cubic };
    struct Point {
        float x, y;
    };
    std::vector<Verb> verbs;
    std::vector<Point> points;
};

// A typeface with its weight and slant. Faces live as long as the process. For the faces that Windows brings along a
// stand-in with the same proportions answers; its advances and outlines are already brought to the right width.
class FontFace
{
public:
    virtual ~FontFace() = default;

    virtual const std::u16string& Family() const = 0; // as it was asked for
    virtual const FaceDesign& Design() const = 0;
    virtual std::uint32_t GlyphIndex(char32_t character) const = 0; // 0: not in this face
    virtual int Advance(std::uint32_t glyph) const = 0;
    virtual const GlyphOutline& Outline(std::uint32_t glyph) const = 0;
};

// Unknown families get the interface's own face; `known` tells.
const FontFace& FindFace(std::u16string_view family, int weight = 400, bool italic = false, bool* known = nullptr);
// The first installed face that has the character, `face` itself where it has or where none does.
const FontFace& FaceFor(char32_t character, const FontFace& face);
struct FoundGlyph {
    const FontFace* face; // null: the character has no picture and no width
    std::uint32_t glyph;
};
FoundGlyph FindGlyph(char32_t character, const FontFace& face); // falls back to other faces

struct FamilyInfo {
    std::u16string name;
    bool fixedPitch = false;
    bool symbols = false;
    std::vector<std::uint8_t> charSets; // the drawing interface's numbers
};
// Every family that can be asked for, in the order of the alphabet.
const std::vector<FamilyInfo>& Families();
// Null for an unknown one. Much cheaper than the list for the faces that Windows brings along.
const FamilyInfo* FindFamily(std::u16string_view family);

// Coverage of a glyph, one byte a pixel. `left` and `top` lead from the pen on the baseline to the first pixel, y
// downward.
struct GlyphMask {
    const std::uint8_t* coverage = nullptr;
    std::int16_t left = 0, top = 0;
    std::uint16_t width = 0, height = 0;
    std::uint16_t stride = 0; // of the rows; a multiple of 4, and the bytes beyond the width are 0
    std::int16_t advance = 0; // whole pixels along the baseline
};

struct PixelFontKey {
    const FontFace* face = nullptr;
    int height = 12;    // pixels of the em
    int width = 0;      // of the em, where it is condensed or expanded; 0: as designed
    int angle = 0;      // of the baseline, in tenths of a degree, counterclockwise
    bool smooth = true; // false: black or white pixels only
    bool operator==(const PixelFontKey&) const = default;
};

// A face at a size in pixels, hinted so that letters are crisp and evenly spaced. Lives as long as the process.
class PixelFont
{
public:
    static PixelFont& Get(const PixelFontKey& key);

    const PixelFontKey& Key() const { return m_key; }
    bool IsUpright() const { return m_key.angle % 900 == 0; } // on whole pixels; no steps needed

    // Falls back to other faces. At free angles there are 16 masks for each character, one for each quarter of a pixel
    // in both directions: step = 4 * (quarters of y) + (quarters of x).
    const GlyphMask& Glyph(char32_t character, unsigned step = 0)
    {
        if (character < 0x10000 && step == 0) {
            if (Page* page = m_pages[character >> 8].load(std::memory_order_acquire))
                if (const GlyphMask* glyph = page->glyphs[character & 0xFF].load(std::memory_order_acquire))
                    return *glyph;
        }
        return Load(character, step);
    }
    int Advance(char32_t character) { return Glyph(character).advance; }
    // A glyph by its number in a face, as shaping gives it.
    const GlyphMask& Glyph(const FontFace& face, std::uint32_t glyph, unsigned step = 0);

private:
    struct Page {
        std::atomic<const GlyphMask*> glyphs[256];
    };
    explicit PixelFont(const PixelFontKey& key);
    const GlyphMask& Load(char32_t character, unsigned step);

    PixelFontKey m_key;
    std::atomic<Page*> m_pages[256]{};
    struct Private;
    std::unique_ptr<Private> m_private;
};

// True for text whose glyphs depend on their neighbours or run from right to left; everything else is drawn character
// by character.
bool NeedsShaping(std::u16string_view text);
// Its first letter belongs to a script that is written from right to left.
bool StartsRightToLeft(std::u16string_view text);

struct PlacedGlyph {
    const FontFace* face;
    std::uint32_t glyph;
    int x, y;    // the pen, from the start of the text on the baseline, y downward
    int cluster; // the first of the text's units that the glyph shows
};
struct ShapedText {
    std::vector<PlacedGlyph> glyphs; // from left to right
    std::vector<int> extents;        // of the text up to and with each unit, in reading order
    int width = 0;
};
ShapedText Shape(std::u16string_view text, PixelFont& font, bool rightToLeft);

// One face for everything, so that pictures and sizes are the same on every machine; for tests. An empty name ends it.
void UseFixedFace(std::u16string_view family);

}
