#pragma once
// What the sources of the font engine share.

#include <mutex>
#include <string>
#include <unordered_map>

#include <ft2build.h>
#include FT_FREETYPE_H
#include FT_OUTLINE_H
#include FT_SIZES_H

#include "platform/host/Fonts.h"

namespace platform::host
{

// One lock for the whole engine: FreeType's objects belong to one thread at a time. Lasting answers are cached
// where they can be read without it.
std::recursive_mutex& FontLock();
FT_Library FreeType();

// How a glyph is to be fitted to the pixels.
struct Fitting {
    int xPixels, yPixels; // of the em
    bool hinted;          // false for text at free angles
    bool smooth;
};

class Face : public FontFace
{
public:
    // The glyph at a size, in 1/64 pixels with y upward, good until the next call; its advance in whole pixels.
    virtual FT_Outline* Fit(std::uint32_t glyph, const Fitting& fitting, int& advance) = 0;
    // How wide the em is drawn, in hundredths of its height.
    virtual int Stretch() const { return 100; }
    // The font file as the shaper needs it; null for drawn symbols.
    virtual FT_Face File() const { return nullptr; }
    // The file is of another weight or slant, which is made up for.
    virtual bool IsEmboldened() const { return false; }
    virtual bool IsSlanted() const { return false; }

    std::uint32_t GlyphFor(char32_t character) const; // also for controls, which show nothing
};

constexpr std::uint32_t EmptyGlyph = 0xFFFFFFFF; // no picture, no width

// "Marlett" and its kin, drawn here; null for other names.
Face* FindSymbolFace(std::u16string_view family);
std::u16string Lowered(std::u16string_view name);

GlyphOutline ToOutline(const FT_Outline& outline, float xScale, float yScale);

}
