// Text whose glyphs depend on their neighbours or that runs from right to left.

#include "platform/host/FontsInternal.h"

#include <algorithm>

#include <fribidi.h>
#include <hb-ft.h>
#include <hb.h>

namespace platform::host
{

namespace
{

// A face as the shaper sees it, with the advances that drawing uses: widths are the same whichever way text takes.
struct ShapingFont {
    // The font and face here are borrowed. PixelAdvances gets a pointer to this struct with each
    // request for a width and goes through both to find the drawn advance.
    PixelFont* font;
    const Face* face;
    // Stays null for a face without a file. Shape then places the signs one by one without
    // HarfBuzz.
    hb_font_t* handle;
};

// One table of callbacks serves all sizes and faces, since what differs between them comes in
// through the data pointer that FontOf sets. Only the horizontal advance is replaced; HarfBuzz
// asks the parent font for the rest.
hb_font_funcs_t* PixelAdvances()
{
    static hb_font_funcs_t* functions = [] {
        hb_font_funcs_t* created = hb_font_funcs_create();
        hb_font_funcs_set_glyph_h_advance_func(
            created,
            [](hb_font_t*, void* data, hb_codepoint_t glyph, void*) -> hb_position_t {
                auto* font = static_cast<ShapingFont*>(data);
                // Glyph counts in whole pixels and HarfBuzz here in 1/64 pixels, so an advance of
                // 7 goes in as 448 and Shape gets 7 back from (448 + 32) >> 6.
                return font->font->Glyph(*font->face, glyph).advance * 64;
            },
            nullptr, nullptr);
        hb_font_funcs_make_immutable(created);
        return created;
    }();
    return functions;
}

// Finds or makes the HarfBuzz font for one pair of size and face. The maps have no lock of their
// own; Shape holds FontLock while it calls this.
hb_font_t* FontOf(PixelFont& font, const Face& face)
{
    // HarfBuzz keeps the address of the ShapingFont stored in here. That works because elements of
    // an unordered_map stay in place when it grows; a container that moves its elements would
    // leave the callback with a stale pointer.
    static auto* fonts = new std::unordered_map<const PixelFont*, std::unordered_map<const Face*, ShapingFont>>;
    auto [at, isNew] = (*fonts)[&font].try_emplace(&face, ShapingFont{&font, &face, nullptr});
    if (isNew && face.File()) {
        // The font with the parsed tables is made once for each face and shared by all sizes. Each
        // size then only adds a light sub-font with its own scale.
        static auto* files = new std::unordered_map<const Face*, hb_font_t*>;
        hb_font_t*& file = (*files)[&face];
        if (!file) {
            hb_face_t* tables = hb_ft_face_create_referenced(face.File());
            file = hb_font_create(tables); // reads the tables itself, never the engine's current size
            // This gives up only the reference held here; the font has taken its own.
            hb_face_destroy(tables);
        }
        hb_font_t* sized = hb_font_create_sub_font(file);
        const PixelFontKey& key = font.Key();
        // A width of 0 means that the em is as wide as it is high. With height 16, width 0 and a
        // stretch of 100, both scales become 1024, which is 16 pixels in 1/64.
        int em = key.width ? key.width : key.height;
        hb_font_set_scale(sized, em * face.Stretch() * 64 / 100, key.height * 64);
        hb_font_set_funcs(sized, PixelAdvances(), &at->second, nullptr);
        at->second.handle = sized;
    }
    return at->second.handle;
}

struct Character {
    char32_t code;
    int unit;      // where it stands in the text
    int unitCount; // 1 or 2
    FriBidiLevel level;
    const Face* face;
    hb_script_t script;
};

// Such characters have no script of their own, so Itemize gives them that of a neighbour instead
// of cutting a run at each space or comma.
bool IsAttached(hb_script_t script)
{
    return script == HB_SCRIPT_INHERITED || script == HB_SCRIPT_COMMON;
}

// Splits the text into code points and gives each its bidi level, face and script, still in
// reading order. VisualRuns cuts the result into runs and orders those for display.
std::vector<Character> Itemize(std::u16string_view text, const Face& wanted, bool& rightToLeft)
{
    std::vector<Character> characters;
    for (int i = 0; i < int(text.size()); ++i) {
        char32_t code = text[i];
        int units = 1;
        // Two halves are joined only if both are there: D83D DE00 gives 0x10000 + 0xF400 + 0x200 =
        // 0x1F600. A lone half stays a character by itself.
        if ((code & 0xFC00) == 0xD800 && i + 1 < int(text.size()) && (text[i + 1] & 0xFC00) == 0xDC00) {
            code = 0x10000 + ((code & 0x3FF) << 10) + (text[i + 1] & 0x3FF);
            units = 2;
        }
        characters.push_back({code, i, units, 0, nullptr, HB_SCRIPT_COMMON});
        i += units - 1;
    }

    auto count = FriBidiStrIndex(characters.size());
    std::vector<FriBidiChar> codes(characters.size());
    std::vector<FriBidiCharType> types(characters.size());
    std::vector<FriBidiBracketType> brackets(characters.size());
    std::vector<FriBidiLevel> levels(characters.size());
    std::transform(characters.begin(), characters.end(), codes.begin(), [](const Character& c) { return c.code; });
    // The order matters: the bracket types are derived from the bidi types, and the levels from
    // both.
    fribidi_get_bidi_types(codes.data(), count, types.data());
    fribidi_get_bracket_types(codes.data(), count, types.data(), brackets.data());
    // The caller fixes the direction of the paragraph; it is not guessed from the text. Right to
    // left gives a base level of 1, left to right 0.
    FriBidiParType direction = rightToLeft ? FRIBIDI_PAR_RTL : FRIBIDI_PAR_LTR;
    if (!fribidi_get_par_embedding_levels_ex(types.data(), brackets.data(), count, &direction, levels.data()))
        std::fill(levels.begin(), levels.end(), 0); // no memory: everything runs to the right

    hb_unicode_funcs_t* unicode = hb_unicode_funcs_get_default();
    const Face* face = &wanted;
    hb_script_t script = HB_SCRIPT_COMMON;
    for (size_t i = 0; i < characters.size(); ++i) {
        Character& c = characters[i];
        c.level = levels[i];
        hb_script_t own = hb_unicode_script(unicode, c.code);
        // Marks, joiners and the blanks between words stay with the letter before them.
        bool isMark = own == HB_SCRIPT_INHERITED || c.code == 0x200C || c.code == 0x200D;
        // A mark keeps the face found for the character before it, because a change of face would
        // cut the run and HarfBuzz could no longer join the two. The first character has nothing
        // before it and needs a lookup of its own.
        if (!isMark || i == 0)
            face = static_cast<const Face*>(&FaceFor(c.code, wanted));
        if (!IsAttached(own))
            script = own;
        c.face = face;
        c.script = script;
    }
    // Signs before the first letter belong to its script.
    for (size_t i = characters.size(); i-- > 1;)
        if (characters[i - 1].script == HB_SCRIPT_COMMON)
            characters[i - 1].script = characters[i].script;
    return characters;
}

struct Run {
    int first, last; // characters, the last one not included
};

// The runs of one level, face and script, from left to right.
std::vector<Run> VisualRuns(const std::vector<Character>& characters)
{
    std::vector<Run> runs;
    // Without an odd level, 127 stays above the highest level and the loop that turns runs around
    // is not entered.
    int highest = 0, lowestOdd = 127;
    for (int i = 0; i < int(characters.size()); ++i) {
        const Character& c = characters[i];
        if (i == 0 || c.level != characters[i - 1].level || c.face != characters[i - 1].face ||
            c.script != characters[i - 1].script)
            runs.push_back({i, i});
        runs.back().last = i + 1;
        highest = std::max(highest, int(c.level));
        if (c.level % 2)
            lowestOdd = std::min(lowestOdd, int(c.level));
    }
    // This is the reordering rule of the Unicode bidi algorithm, applied to whole runs. Hebrew, a
    // number and Hebrew with levels 1, 2, 1 first turn the number alone, then all three, so the
    // last run comes to stand leftmost. The characters inside a run keep their order, as HarfBuzz
    // turns those itself.
    for (int level = highest; level >= lowestOdd; --level)
        for (size_t i = 0; i < runs.size(); ++i) {
            size_t end = i;
            while (end < runs.size() && characters[runs[end].first].level >= level)
                ++end;
            if (end > i) {
                std::reverse(runs.begin() + i, runs.begin() + end);
                // The run at the end is known to lie below this level, so the loop's own step may
                // pass over it.
                i = end;
            }
        }
    return runs;
}

}

// The first character with a strong direction decides; digits, blanks and signs before it are
// skipped. Text without such a character counts as left to right.
bool StartsRightToLeft(std::u16string_view text)
{
    for (size_t i = 0; i < text.size(); ++i) {
        FriBidiChar code = text[i];
        if ((code & 0xFC00) == 0xD800 && i + 1 < text.size())
            code = 0x10000 + ((code & 0x3FF) << 10) + (text[++i] & 0x3FF);
        if (const FriBidiCharType type = fribidi_get_bidi_type(code); FRIBIDI_IS_STRONG(type))
            return FRIBIDI_IS_RTL(type) && NeedsShaping(text);
    }
    return false;
}

// Looks at single UTF-16 units and stops at the first that needs its neighbours. Latin, Greek,
// Cyrillic and Armenian text passes through the first comparisons.
bool NeedsShaping(std::u16string_view text)
{
    for (char16_t c : text) {
        if (c < 0x300)
            continue;
        if (c < 0x370) // combining marks
            return true;
        if (c < 0x590) // Greek, Cyrillic, Armenian
            continue;
        // The bounds 0x1200 and 0x1700 hold together, so 0x1100 to 0x16FF do not count, while
        // 0x1700 to 0x1DFF do. Joiners, direction marks, embeddings and isolates count too,
        // although they show nothing themselves.
        if (c < 0x1100 || (c >= 0x1200 && c < 0x1E00 && c >= 0x1700) || (c >= 0x200C && c <= 0x200F) ||
            (c >= 0x202A && c <= 0x202E) || (c >= 0x2066 && c <= 0x2069) || (c >= 0x20D0 && c < 0x2100) ||
            (c >= 0xA800 && c < 0xAC00) || (c >= 0xFB1D && c < 0xFE10) || (c >= 0xFE20 && c < 0xFE30) ||
            (c >= 0xFE70 && c < 0xFEFF))
            return true;
    }
    return false;
}

// Lays the runs out from left to right with one pen, in whole pixels. The extents have one entry
// for each UTF-16 unit: first the width that belongs to it, at the end the sum up to and including
// it.
ShapedText Shape(std::u16string_view text, PixelFont& font, bool rightToLeft)
{
    // Guards the shared buffer below and the maps in FontOf.
    std::lock_guard lock(FontLock());
    ShapedText shaped;
    shaped.extents.assign(text.size(), 0);
    auto characters = Itemize(text, *static_cast<const Face*>(font.Key().face), rightToLeft);
    static hb_buffer_t* buffer = hb_buffer_create();
    int pen = 0;
    for (const Run& run : VisualRuns(characters)) {
        const Character& first = characters[run.first];
        hb_font_t* sized = FontOf(font, *first.face);
        if (!sized) { // drawn signs: one after the other
            for (int i = run.first; i < run.last; ++i) {
                std::uint32_t glyph = first.face->GlyphFor(characters[i].code);
                shaped.glyphs.push_back({first.face, glyph, pen, 0, characters[i].unit});
                int advance = font.Glyph(*first.face, glyph).advance;
                shaped.extents[characters[i].unit] += advance;
                pen += advance;
            }
            continue;
        }
        // Clearing also drops the direction, script and content type of the run before, so they
        // are set anew each time.
        hb_buffer_clear_contents(buffer);
        // The index in characters goes in as the cluster, which is how a glyph finds its way back
        // to its place in the text after shaping has merged or reordered glyphs.
        for (int i = run.first; i < run.last; ++i)
            hb_buffer_add(buffer, characters[i].code, unsigned(i));
        hb_buffer_set_content_type(buffer, HB_BUFFER_CONTENT_TYPE_UNICODE);
        // For a run from right to left HarfBuzz returns the glyphs in the order in which they
        // stand from the left, so the pen moves the same way for both directions.
        hb_buffer_set_direction(buffer, first.level % 2 ? HB_DIRECTION_RTL : HB_DIRECTION_LTR);
        hb_buffer_set_script(buffer, first.script);
        hb_buffer_set_language(buffer, hb_language_get_default());
        // Latin letters keep the widths that they have alone.
        constexpr hb_feature_t Plain[] = {{HB_TAG('k', 'e', 'r', 'n'), 0, 0, ~0u},
                                          {HB_TAG('l', 'i', 'g', 'a'), 0, 0, ~0u}};
        // Common remains only where the text has no letters at all, such as plain numbers. Other
        // scripts get no list and keep the font's default features, which many of them need to be
        // readable.
        bool isPlain = first.script == HB_SCRIPT_LATIN || first.script == HB_SCRIPT_COMMON;
        hb_shape(sized, buffer, Plain, isPlain ? 2 : 0);

        unsigned count = 0;
        hb_glyph_info_t* infos = hb_buffer_get_glyph_infos(buffer, &count);
        hb_glyph_position_t* positions = hb_buffer_get_glyph_positions(buffer, &count);
        for (unsigned i = 0; i < count; ++i) {
            const Character& c = characters[infos[i].cluster];
            // Adding 32 before the shift rounds to the nearest pixel: 479 gives 7, 480 gives 8.
            // Offsets are rounded alike but do not move the pen, and y changes its sign because
            // HarfBuzz counts upward.
            int advance = (positions[i].x_advance + 32) >> 6;
            shaped.glyphs.push_back({first.face, infos[i].codepoint, pen + ((positions[i].x_offset + 32) >> 6),
                                     -((positions[i].y_offset + 32) >> 6), c.unit});
            shaped.extents[c.unit] += advance;
            pen += advance;
        }
    }
    // What several characters show together is shared out among them; then everything adds up in reading order.
    int sum = 0;
    // A unit without a width of its own, such as the second half of a surrogate pair, repeats the
    // sum before it: 7, 0, 5 becomes 7, 7, 12. The last entry equals the width of the text.
    for (int& extent : shaped.extents)
        extent = sum += extent;
    shaped.width = pen;
    return shaped;
}

}
