/*
 * Finds font faces by family, weight and slant, and measures and outlines their glyphs through
 * FreeType. FindFace keeps one face for each request; Open makes it, trying the symbol faces, then
 * StandIns, then the installed fonts that fontconfig knows, and at last the interface's own face.
 * FindGlyph asks the wanted face first and then FaceFor, which looks for another font with the
 * character. FindFamily and Families describe families by means of FindFace. The tables of files,
 * faces and families are guarded by FontLock and never freed, so what was handed out stays valid.
 */
#include "platform/host/FontsInternal.h"

#include <algorithm>
#include <cstdlib>
#include <cstring>
#include <map>
#include <optional>
#include <span>

#include <fontconfig/fontconfig.h>

#include "platform/base/String.h"

#include FT_ADVANCES_H
#include FT_MODULE_H
#include FT_TRUETYPE_TABLES_H

namespace platform::host
{

// Recursive because functions that hold it call each other: FindFamily keeps it through Describe
// and FindFace down to Advance, which the constructor of FileFace uses. It is never deleted, so
// code that runs while the program ends can still take it.
std::recursive_mutex& FontLock()
{
    static auto* lock = new std::recursive_mutex;
    return *lock;
}

FT_Library FreeType()
{
    static FT_Library library = [] {
        FT_Library created = nullptr;
        FT_Init_FreeType(&created);
        // The older interpreter hints in both directions: letters stand on whole pixels, evenly apart.
        FT_UInt version = 35;
        // Set before the first file can be opened, since OpenFile gets the library from here. The
        // answer is ignored: a FreeType without this interpreter keeps its default.
        FT_Property_Set(created, "truetype", "interpreter-version", &version);
        return created;
    }();
    return library;
}

// Changes A to Z only, whatever the locale, so names that differ in the case of an accented letter
// stay different. The results are the keys of the face and family tables.
std::u16string Lowered(std::u16string_view name)
{
    std::u16string lowered(name);
    for (char16_t& c : lowered)
        if (c >= 'A' && c <= 'Z')
            c += 'a' - 'A';
    return lowered;
}

namespace
{

struct FontFile {
    int weight;
    bool italic;
    // Relative to FontFolder.
    const char* name;
};

struct FontFiles {
    const char* family; // for fontconfig, where the files lie elsewhere
    std::span<const FontFile> files;
    bool hasBytecode; // good hinting of its own; the others are fitted in height only
};

constexpr FontFile OpenSansFiles[] = {
    {300, false, "open-sans/OpenSans-Light.ttf"},    {300, true, "open-sans/OpenSans-LightItalic.ttf"},
    {400, false, "open-sans/OpenSans-Regular.ttf"},  {400, true, "open-sans/OpenSans-Italic.ttf"},
    {600, false, "open-sans/OpenSans-Semibold.ttf"}, {600, true, "open-sans/OpenSans-SemiboldItalic.ttf"},
    {700, false, "open-sans/OpenSans-Bold.ttf"},     {700, true, "open-sans/OpenSans-BoldItalic.ttf"},
    {800, false, "open-sans/OpenSans-ExtraBold.ttf"}};
constexpr FontFile CondensedFiles[] = {{400, false, "dejavu/DejaVuSansCondensed.ttf"},
                                       {400, true, "dejavu/DejaVuSansCondensed-Oblique.ttf"},
                                       {700, false, "dejavu/DejaVuSansCondensed-Bold.ttf"},
                                       {700, true, "dejavu/DejaVuSansCondensed-BoldOblique.ttf"}};
constexpr FontFile DejaVuFiles[] = {{400, false, "dejavu/DejaVuSans.ttf"},
                                    {400, true, "dejavu/DejaVuSans-Oblique.ttf"},
                                    {700, false, "dejavu/DejaVuSans-Bold.ttf"},
                                    {700, true, "dejavu/DejaVuSans-BoldOblique.ttf"}};
constexpr FontFile SansFiles[] = {{400, false, "liberation2/LiberationSans-Regular.ttf"},
                                  {400, true, "liberation2/LiberationSans-Italic.ttf"},
                                  {700, false, "liberation2/LiberationSans-Bold.ttf"},
                                  {700, true, "liberation2/LiberationSans-BoldItalic.ttf"}};
constexpr FontFile SerifFiles[] = {{400, false, "liberation2/LiberationSerif-Regular.ttf"},
                                   {400, true, "liberation2/LiberationSerif-Italic.ttf"},
                                   {700, false, "liberation2/LiberationSerif-Bold.ttf"},
                                   {700, true, "liberation2/LiberationSerif-BoldItalic.ttf"}};
constexpr FontFile MonoFiles[] = {{400, false, "liberation2/LiberationMono-Regular.ttf"},
                                  {400, true, "liberation2/LiberationMono-Italic.ttf"},
                                  {700, false, "liberation2/LiberationMono-Bold.ttf"},
                                  {700, true, "liberation2/LiberationMono-BoldItalic.ttf"}};
constexpr FontFile CarlitoFiles[] = {{400, false, "crosextra/Carlito-Regular.ttf"},
                                     {400, true, "crosextra/Carlito-Italic.ttf"},
                                     {700, false, "crosextra/Carlito-Bold.ttf"},
                                     {700, true, "crosextra/Carlito-BoldItalic.ttf"}};
constexpr FontFile MononokiFiles[] = {{400, false, "mononoki/mononoki-Regular.ttf"},
                                      {400, true, "mononoki/mononoki-Italic.ttf"},
                                      {700, false, "mononoki/mononoki-Bold.ttf"},
                                      {700, true, "mononoki/mononoki-Bold-Italic.ttf"}};

constexpr FontFiles OpenSans = {"Open Sans", OpenSansFiles, true};
constexpr FontFiles Condensed = {"DejaVu Sans Condensed", CondensedFiles, false};
constexpr FontFiles DejaVu = {"DejaVu Sans", DejaVuFiles, false};
constexpr FontFiles Sans = {"Liberation Sans", SansFiles, true};
constexpr FontFiles Serif = {"Liberation Serif", SerifFiles, true};
constexpr FontFiles Mono = {"Liberation Mono", MonoFiles, true};
constexpr FontFiles Carlito = {"Carlito", CarlitoFiles, false};
constexpr FontFiles Mononoki = {"mononoki", MononokiFiles, false};

// A family name that programs ask for, and the fonts that serve in its place. An ascent of zero
// keeps the file's own heights, and a weight of zero leaves the weight that was asked for.
struct StandIn {
    const char16_t* name;
    const FontFiles& files;
    int stretch = 100;           // of the advances, in hundredths
    int ascent = 0, descent = 0; // the wanted face's own, in thousandths of the em, where they are known to differ
    int weight = 0;              // of families that are one weight of another
    bool isListed = true;
};

// Every face that Windows brings along and that programs ask for by name. The first is the interface's own face.
constexpr StandIn StandIns[] = {
    {u"Segoe UI", OpenSans, 94, 1079, 251},
    {u"Segoe UI Light", OpenSans, 94, 1079, 251, 300},
    {u"Segoe UI Semibold", OpenSans, 94, 1079, 251, 600},
    {u"Tahoma", Condensed},
    {u"MS Sans Serif", Sans},
    {u"Arial", Sans},
    {u"Calibri", Carlito},
    {u"Courier New", Mono},
    {u"Consolas", Mononoki},
    {u"Lucida Console", Mononoki},
    {u"Microsoft Sans Serif", Sans},
    {u"Times New Roman", Serif},
    {u"Verdana", DejaVu},
    {u"MS Shell Dlg", Sans, 100, 0, 0, 0, false},
    {u"MS Shell Dlg 2", Condensed, 100, 0, 0, 0, false},
    {u"System", Sans, 100, 0, 0, 0, false},
};

// The name has to be lowered already; only the table's side is lowered here.
const StandIn* FindStandIn(const std::u16string& lowered)
{
    for (const StandIn& standIn : StandIns)
        if (Lowered(standIn.name) == lowered)
            return &standIn;
    return nullptr;
}

// What fontconfig knows about a font file.
struct FoundFile {
    // Together with the index this names a face, since one file may hold several.
    std::string path;
    int index = 0;
    int weight = 400;
    bool italic = false;
    bool isFamily = false; // it bears the name that was asked for
};

// Reads the configuration and the list of fonts once. Fonts installed later are not looked for.
FcConfig* FontConfig()
{
    static FcConfig* config = FcInitLoadConfigAndFonts();
    return config;
}

// The caller destroys the pattern. Outline and colour are wishes when fontconfig matches, not
// filters, which is why FaceFor tests both again.
FcPattern* MakePattern(const std::string& family, int weight, bool italic)
{
    FcPattern* pattern = FcPatternCreate();
    FcPatternAddString(pattern, FC_FAMILY, reinterpret_cast<const FcChar8*>(family.c_str()));
    FcPatternAddInteger(pattern, FC_WEIGHT, FcWeightFromOpenType(weight));
    FcPatternAddInteger(pattern, FC_SLANT, italic ? FC_SLANT_ITALIC : FC_SLANT_ROMAN);
    FcPatternAddBool(pattern, FC_OUTLINE, FcTrue);
    FcPatternAddBool(pattern, FC_COLOR, FcFalse);
    return pattern;
}

// Copies what it needs, so the font pattern may be destroyed afterwards. Without a path there is
// no answer; the other values have defaults.
std::optional<FoundFile> ToFile(FcPattern* font, const std::string& family)
{
    FcChar8* path = nullptr;
    if (FcPatternGetString(font, FC_FILE, 0, &path) != FcResultMatch)
        return {};
    FoundFile found;
    found.path = reinterpret_cast<const char*>(path);
    FcPatternGetInteger(font, FC_INDEX, 0, &found.index);
    int weight = FC_WEIGHT_REGULAR, slant = FC_SLANT_ROMAN;
    FcPatternGetInteger(font, FC_WEIGHT, 0, &weight);
    FcPatternGetInteger(font, FC_SLANT, 0, &slant);
    found.weight = FcWeightToOpenType(weight);
    found.italic = slant != FC_SLANT_ROMAN;
    FcChar8* name = nullptr;
    // A font can bear several family names, so each is compared. Fontconfig offers its nearest
    // font even for a name it has never heard of, and only this comparison tells the real family
    // from a substitute.
    for (int i = 0; FcPatternGetString(font, FC_FAMILY, i, &name) == FcResultMatch; ++i)
        if (FcStrCmpIgnoreCase(name, reinterpret_cast<const FcChar8*>(family.c_str())) == 0)
            found.isFamily = true;
    return found;
}

std::optional<FoundFile> MatchFile(const std::string& family, int weight, bool italic)
{
    FcPattern* pattern = MakePattern(family, weight, italic);
    // Both substitutions have to precede the match: they bring the configuration's aliases and the
    // default values into the pattern.
    FcConfigSubstitute(FontConfig(), pattern, FcMatchPattern);
    FcDefaultSubstitute(pattern);
    FcResult result;
    std::optional<FoundFile> found;
    if (FcPattern* font = FcFontMatch(FontConfig(), pattern, &result)) {
        found = ToFile(font, family);
        FcPatternDestroy(font);
    }
    FcPatternDestroy(pattern);
    return found;
}

// Weights of letters in running text, in thousandths: how the drawing interface has always averaged a face.
constexpr int LetterWeights[] = {64, 14, 27, 35, 100, 20, 14, 42, 63, 3,  6, 35, 20,
                                 56, 56, 17, 4,  49,  56, 71, 31, 10, 18, 3, 18, 2};
// The 26 letters add up to 834; with 166 for the space that makes 1000, the number by which
// ReadDesign divides.
constexpr int SpaceWeight = 166;

// Wingdings and Symbol place signs on letters; the stand-in has the same signs under their own numbers.
constexpr std::pair<std::uint8_t, char16_t> Wingdings[] = {
    {0x21, 0x270F}, {0x22, 0x2702}, {0x23, 0x2701}, {0x28, 0x260E}, {0x29, 0x2706}, {0x2A, 0x2709}, {0x36, 0x231B},
    {0x37, 0x2328}, {0x3E, 0x2707}, {0x3F, 0x270D}, {0x41, 0x270C}, {0x45, 0x261C}, {0x46, 0x261E}, {0x47, 0x261D},
    {0x48, 0x261F}, {0x4A, 0x263A}, {0x4C, 0x2639}, {0x4E, 0x2620}, {0x4F, 0x2690}, {0x51, 0x2708}, {0x52, 0x263C},
    {0x54, 0x2744}, {0x56, 0x271E}, {0x58, 0x2720}, {0x59, 0x2721}, {0x5A, 0x262A}, {0x5B, 0x262F}, {0x5C, 0x0950},
    {0x5D, 0x2638}, {0x5E, 0x2648}, {0x5F, 0x2649}, {0x60, 0x264A}, {0x61, 0x264B}, {0x62, 0x264C}, {0x63, 0x264D},
    {0x64, 0x264E}, {0x65, 0x264F}, {0x66, 0x2650}, {0x67, 0x2651}, {0x68, 0x2652}, {0x69, 0x2653}, {0x6C, 0x25CF},
    {0x6D, 0x274D}, {0x6E, 0x25A0}, {0x6F, 0x25A1}, {0x70, 0x25A1}, {0x71, 0x2751}, {0x72, 0x2752}, {0x73, 0x2B27},
    {0x74, 0x29EB}, {0x75, 0x25C6}, {0x76, 0x2756}, {0x77, 0x2B25}, {0x78, 0x2327}, {0x7A, 0x2318}, {0x7B, 0x2740},
    {0x7C, 0x273F}, {0x7D, 0x275D}, {0x7E, 0x275E}, {0x80, 0x24EA}, {0x81, 0x2460}, {0x82, 0x2461}, {0x83, 0x2462},
    {0x84, 0x2463}, {0x85, 0x2464}, {0x86, 0x2465}, {0x87, 0x2466}, {0x88, 0x2467}, {0x89, 0x2468}, {0x8A, 0x2469},
    {0x8C, 0x2776}, {0x8D, 0x2777}, {0x8E, 0x2778}, {0x8F, 0x2779}, {0x90, 0x277A}, {0x91, 0x277B}, {0x92, 0x277C},
    {0x93, 0x277D}, {0x94, 0x277E}, {0x95, 0x277F}, {0x9E, 0x00B7}, {0x9F, 0x2022}, {0xA0, 0x25AA}, {0xA1, 0x25CB},
    {0xA4, 0x25C9}, {0xA5, 0x25CE}, {0xA7, 0x25AA}, {0xA8, 0x25FB}, {0xAA, 0x2726}, {0xAB, 0x2605}, {0xAC, 0x2736},
    {0xAD, 0x2734}, {0xAE, 0x2739}, {0xAF, 0x2735}, {0xB2, 0x27E1}, {0xB5, 0x272A}, {0xB6, 0x2730}, {0xC3, 0x2190},
    {0xD5, 0x232B}, {0xD6, 0x2326}, {0xD8, 0x27A2}, {0xDC, 0x27B2}, {0xDF, 0x2190}, {0xE0, 0x2192}, {0xE1, 0x2191},
    {0xE2, 0x2193}, {0xE3, 0x2196}, {0xE4, 0x2197}, {0xE5, 0x2199}, {0xE6, 0x2198}, {0xE8, 0x2794}, {0xEF, 0x21E6},
    {0xF0, 0x21E8}, {0xF1, 0x21E7}, {0xF2, 0x21E9}, {0xF3, 0x2B04}, {0xF4, 0x21F3}, {0xFB, 0x2717}, {0xFC, 0x2713},
    {0xFD, 0x2612}, {0xFE, 0x2611}};

// A face from a font file.
class FileFace final : public Face
{
public:
    FileFace(FT_Face file, std::u16string family, int weight, bool italic, bool hasBytecode, const StandIn* standIn)
        : m_file(file), m_family(std::move(family)), m_hasBytecode(hasBytecode)
    {
        // Has to be set before ReadDesign, which measures through Advance and would otherwise
        // average unstretched widths.
        if (standIn)
            m_stretch = standIn->stretch;
        ReadDesign(weight, italic);
        if (standIn && standIn->ascent) {
            // On an em of 2048 units, 1079 thousandths give an ascent of 2209 and 251 give a
            // descent of 514. The file's line gap belongs to its own heights and is dropped with
            // them.
            m_design.winAscent = m_design.ascent = standIn->ascent * m_design.unitsPerEm / 1000;
            m_design.winDescent = m_design.descent = standIn->descent * m_design.unitsPerEm / 1000;
            m_design.lineGap = 0;
        }
    }

    void UseAsWingdings()
    {
        m_isWingdings = true;
        m_design.symbols = true;
    }

    const std::u16string& Family() const override { return m_family; }
    const FaceDesign& Design() const override { return m_design; }
    int Stretch() const override { return m_stretch; }
    FT_Face File() const override { return m_file; }
    bool IsEmboldened() const override { return m_isEmboldened; }
    bool IsSlanted() const override { return m_isSlanted; }

    // Zero means that the file lacks the character. Wingdings text may also come with 0xF000
    // added: 0xF021 becomes 0x21 and then, by the table, 0x270F. A character that is not in the
    // table is looked up as it is.
    std::uint32_t GlyphIndex(char32_t character) const override
    {
        if (m_isWingdings) {
            if (character >= 0xF000 && character < 0xF100)
                character -= 0xF000;
            // A binary search, so the table must stay sorted by its first column.
            auto at = std::lower_bound(std::begin(Wingdings), std::end(Wingdings), character,
                                       [](const auto& entry, char32_t wanted) { return entry.first < wanted; });
            if (at != std::end(Wingdings) && at->first == character)
                character = at->second;
        }
        std::lock_guard lock(FontLock());
        return FT_Get_Char_Index(m_file, character);
    }

    // In font units, stretched and rounded to the nearest: at a stretch of 94, an advance of 1139
    // becomes (107066 + 50) / 100 = 1071.
    int Advance(std::uint32_t glyph) const override
    {
        std::lock_guard lock(FontLock());
        FT_Fixed advance = 0;
        FT_Get_Advance(m_file, glyph, FT_LOAD_NO_SCALE, &advance);
        return int((advance * m_stretch + 50) / 100);
    }

    // Outlines are kept in font units without hinting, so one serves every size. The map does not
    // move its elements when it grows, so the reference stays valid. A glyph that cannot be loaded
    // leaves an empty outline, which is not tried again.
    const GlyphOutline& Outline(std::uint32_t glyph) const override
    {
        std::lock_guard lock(FontLock());
        auto [at, isNew] = m_outlines.try_emplace(glyph);
        if (isNew && FT_Load_Glyph(m_file, glyph, FT_LOAD_NO_SCALE | FT_LOAD_NO_BITMAP) == 0 &&
            m_file->glyph->format == FT_GLYPH_FORMAT_OUTLINE) {
            FT_Outline& outline = m_file->glyph->outline;
            // Thickens sideways only, by 85 units on an em of 2048, so the height of the letters
            // stays as designed.
            if (m_isEmboldened)
                FT_Outline_EmboldenXY(&outline, m_design.unitsPerEm / 24, 0);
            if (m_isSlanted)
                Slant(outline);
            at->second = ToOutline(outline, float(m_stretch) / 100, 1);
        }
        return at->second;
    }

    // Answers the glyph at a pixel size, in 64ths of a pixel, with its advance in whole pixels, or
    // null if there is no outline. The outline lies in the glyph slot of the file, which the next
    // load overwrites, also one by another face on the same file. No lock is taken here, so the
    // caller has to hold FontLock until it is done with the outline.
    FT_Outline* Fit(std::uint32_t glyph, const Fitting& fitting, int& advance) override
    {
        if (!UseSize(fitting))
            return nullptr;
        int flags = FT_LOAD_NO_BITMAP;
        if (!fitting.hinted)
            flags |= FT_LOAD_NO_HINTING;
        else if (!fitting.smooth)
            flags |= FT_LOAD_TARGET_MONO;
        else
            flags |= m_hasBytecode ? FT_LOAD_TARGET_NORMAL : FT_LOAD_TARGET_LIGHT;
        if (FT_Load_Glyph(m_file, glyph, flags) != 0 || m_file->glyph->format != FT_GLYPH_FORMAT_OUTLINE)
            return nullptr;
        FT_GlyphSlot slot = m_file->glyph;
        if (fitting.hinted && fitting.smooth && m_hasBytecode) {
            // The instructions have already fitted this width to the letter; adding 32 rounds the
            // 64ths to whole pixels.
            advance = int((slot->advance.x + 32) >> 6);
        } else {
            // Rounding the advance moves the next letter; half of it goes to the letter's left side.
            long linear = slot->linearHoriAdvance >> 10;
            advance = int((linear + 32) >> 6);
            // Without smoothing, a shift by part of a pixel would change which pixels are set, so
            // the letter stays where it was fitted.
            if (fitting.smooth)
                FT_Outline_Translate(&slot->outline, (advance * 64L - linear) / 2, 0);
        }
        // Small strokes side by side run into one grey patch without a pixel between them ("illi").
        if (fitting.hinted && advance == 2 && slot->outline.n_points > 0) {
            FT_BBox box;
            FT_Outline_Get_CBox(&slot->outline, &box);
            // 96 is the middle of a cell three pixels wide. A stroke from 20 to 100 has its middle
            // at 60 and moves right by 36. Spaces have no points and keep their two pixels.
            FT_Outline_Translate(&slot->outline, 96 - (box.xMin + box.xMax) / 2, 0);
            advance = 3;
        }
        if (m_isEmboldened) {
            // At least one whole pixel: at 12 pixels the sum gives 32 and is raised to 64, at 48
            // it is 128. The advance grows along, by 1 and 2, so that the thicker letter does not
            // touch the next one.
            FT_Outline_EmboldenXY(&slot->outline, std::max(64, fitting.xPixels * 64 / 24), 0);
            advance += std::max(1, fitting.xPixels / 24);
        }
        if (m_isSlanted)
            Slant(slot->outline);
        return &slot->outline;
    }

private:
    // Moves each point right by 0x3600 / 0x10000, about 0.21, of its height. The baseline stays in
    // place, and what hangs below it moves left.
    static void Slant(FT_Outline& outline)
    {
        FT_Matrix shear{0x10000, 0x3600, 0, 0x10000};
        FT_Outline_Transform(&outline, &shear);
    }

    // Keeps one FreeType size for each pair of pixel sizes, so that going back to one needs no new
    // scaling. The file has a single active size and may be shared with other faces, so it is
    // activated at each call, even for the same pair as before.
    bool UseSize(const Fitting& fitting)
    {
        auto [at, isNew] = m_sizes.try_emplace(std::pair(fitting.xPixels, fitting.yPixels));
        if (isNew) {
            if (FT_New_Size(m_file, &at->second) != 0) {
                m_sizes.erase(at);
                return false;
            }
            // FT_Set_Pixel_Sizes changes the active size, so the new one has to be made active
            // first.
            FT_Activate_Size(at->second);
            return FT_Set_Pixel_Sizes(m_file, fitting.xPixels, fitting.yPixels) == 0;
        }
        return FT_Activate_Size(at->second) == 0;
    }

    // Starts from values that FreeType has for the face or from plain estimates, and replaces them
    // where the file's OS/2 table knows better. The widths come last, since they are measured with
    // the finished stretch.
    void ReadDesign(int weight, bool italic)
    {
        FaceDesign& design = m_design;
        // Fonts that cannot be scaled report zero here, and the thousandths above divide the em
        // into parts.
        design.unitsPerEm = m_file->units_per_EM ? m_file->units_per_EM : 1000;
        design.ascent = m_file->ascender;
        // FreeType counts the descender upwards, so it is negative below the baseline; the design
        // holds it as a positive depth.
        design.descent = -m_file->descender;
        design.lineGap = std::max(0, m_file->height - design.ascent - design.descent);
        design.winAscent = design.ascent;
        design.winDescent = design.descent;
        int em = design.unitsPerEm;
        design.xHeight = em / 2;
        design.capHeight = em * 7 / 10;
        design.strikeoutThickness = em / 20;
        design.strikeoutPosition = em / 4;
        design.weight = m_file->style_flags & FT_STYLE_FLAG_BOLD ? 700 : 400;
        // FreeType marks a missing table with the version 0xFFFF. Then the estimates stand, such
        // as an x-height of 1024 on an em of 2048.
        if (auto* os2 = static_cast<TT_OS2*>(FT_Get_Sfnt_Table(m_file, FT_SFNT_OS2)); os2 && os2->version != 0xFFFF) {
            design.winAscent = os2->usWinAscent;
            design.winDescent = os2->usWinDescent;
            design.weight = os2->usWeightClass;
            // The two heights exist in the table from version 2 on, and a zero there tells
            // nothing.
            if (os2->version >= 2 && os2->sxHeight > 0)
                design.xHeight = os2->sxHeight;
            if (os2->version >= 2 && os2->sCapHeight > 0)
                design.capHeight = os2->sCapHeight;
            design.strikeoutThickness = os2->yStrikeoutSize;
            design.strikeoutPosition = os2->yStrikeoutPosition;
        }
        design.italic = m_file->style_flags & FT_STYLE_FLAG_ITALIC;
        // If 700 is wanted and the file has 400, the strokes are thickened and the design reports
        // 700. A file of 600 is heavy enough: it is left alone and reports 600.
        m_isEmboldened = weight >= 600 && design.weight < 600;
        m_isSlanted = italic && !design.italic;
        design.weight = m_isEmboldened ? 700 : design.weight;
        design.italic |= italic;
        design.underlineThickness = m_file->underline_thickness > 0 ? m_file->underline_thickness : em / 20;
        // Turned round, so that a line below the baseline has a positive distance.
        design.underlinePosition = -m_file->underline_position;
        design.fixedPitch = FT_IS_FIXED_WIDTH(m_file);

        long average = 0;
        // If every letter and the space were 500 wide, the sum would be 500000 and the average
        // 500. A letter that the file lacks counts with the width of glyph 0.
        for (int i = 0; i < 26; ++i)
            average += long(Advance(GlyphIndex(U'a' + i))) * LetterWeights[i];
        average += long(Advance(GlyphIndex(U' '))) * SpaceWeight;
        design.averageWidth = int((average + 500) / 1000);
        // Characters without a glyph are passed over, so that the sign for missing ones does not
        // count as a Latin letter.
        for (char32_t c = 0x20; c < 0x100; ++c)
            if (std::uint32_t glyph = GlyphIndex(c))
                design.widestLatin = std::max(design.widestLatin, Advance(glyph));
        // A font with no Latin glyphs gets the widest advance of the whole file instead.
        if (design.widestLatin == 0)
            design.widestLatin = m_file->max_advance_width;
        if (design.averageWidth == 0)
            design.averageWidth = design.widestLatin;
    }

    // Belongs to the table in OpenFile and may serve several faces, for instance an upright one
    // and one that is slanted here.
    FT_Face m_file;
    std::u16string m_family;
    FaceDesign m_design;
    int m_stretch = 100;
    bool m_hasBytecode;
    bool m_isEmboldened = false;
    bool m_isSlanted = false;
    bool m_isWingdings = false;
    std::map<std::pair<int, int>, FT_Size> m_sizes;
    mutable std::unordered_map<std::uint32_t, GlyphOutline> m_outlines;
};

// Opens each face of a file once and shares it from then on. A failure is remembered as null, so a
// missing file is not tried again. The callers hold FontLock, which the table and the library
// need.
FT_Face OpenFile(const std::string& path, int index)
{
    static auto* opened = new std::map<std::pair<std::string, int>, FT_Face>;
    auto [at, isNew] = opened->try_emplace({path, index}, nullptr);
    if (isNew && FT_New_Face(FreeType(), path.c_str(), index, &at->second) != 0)
        at->second = nullptr;
    return at->second;
}

constexpr char FontFolder[] = "/usr/share/fonts/truetype/";

// The wrong slant costs 1000, more than any difference in weight, so the slant is kept first. At
// 800 italic, Open Sans has the italic of 700 at distance 100 and the upright 800 at 1000, and the
// italic wins. At equal distance the earlier file stays: 500 gives 400, not 600. The list must not
// be empty.
const FontFile& NearestFile(const FontFiles& files, int weight, bool italic)
{
    const FontFile* best = nullptr;
    int bestDistance = 0;
    for (const FontFile& file : files.files) {
        int distance = std::abs(file.weight - weight) + (file.italic != italic ? 1000 : 0);
        if (!best || distance < bestDistance) {
            best = &file;
            bestDistance = distance;
        }
    }
    return *best;
}

// The new face belongs to the caller's table. The file is looked for in FontFolder first; if it
// cannot be opened, fontconfig's nearest font serves, even if it is of another family.
Face* OpenStandIn(const StandIn& standIn, int weight, bool italic)
{
    // A family that is itself one weight gives way only to bold: the one with 300 stays 300 when
    // 400 is asked for and becomes 700 for 700, while the one with 600 does not fall to 400.
    if (standIn.weight)
        weight = std::max(standIn.weight, weight >= 600 ? weight : 0);
    const FontFile& wanted = NearestFile(standIn.files, weight, italic);
    FT_Face file = OpenFile(std::string(FontFolder) + wanted.name, 0);
    if (!file)
        if (auto found = MatchFile(standIn.files.family, weight, italic))
            file = OpenFile(found->path, found->index);
    return file ? new FileFace(file, standIn.name, weight, italic, standIn.files.hasBytecode, &standIn) : nullptr;
}

Face* OpenInstalled(const FoundFile& found, std::u16string family, int weight, bool italic)
{
    FT_Face file = OpenFile(found.path, found.index);
    if (!file)
        return nullptr;
    // Judged by the name inside the file, not by the name asked for, since the hinting comes with
    // the file. The file may have no family name at all.
    auto hasBytecode = [&](const FontFiles& files) {
        return files.hasBytecode && file->family_name && std::strcmp(file->family_name, files.family) == 0;
    };
    bool hinted = hasBytecode(OpenSans) || hasBytecode(Sans) || hasBytecode(Serif) || hasBytecode(Mono);
    return new FileFace(file, std::move(family), weight, italic, hinted, nullptr);
}

// The comparison makes it a key for the map in FindFace. The family is lowered there, so spellings
// that differ in case share a face.
struct FaceKey {
    std::u16string family;
    int weight;
    bool italic;
    auto operator<=>(const FaceKey&) const = default;
};

struct KnownFace {
    Face* face = nullptr;
    bool isKnown = false; // the family exists
};

// Empty as long as no face is fixed. Guarded by FontLock like the tables.
std::u16string& FixedFamily()
{
    static auto* family = new std::u16string;
    return *family;
}

// Weight and slant are not looked at: every request gets the same upright signs. Null if the file
// is not in FontFolder.
Face* OpenWingdings()
{
    FT_Face file = OpenFile(std::string(FontFolder) + DejaVuFiles[0].name, 0);
    if (!file)
        return nullptr;
    auto* face = new FileFace(file, u"Wingdings", 400, false, false, nullptr);
    face->UseAsWingdings();
    return face;
}

// Tries the sources from the most particular to the most general and takes the first that can be
// opened. The key holds the lowered name for the comparisons; an installed font keeps the spelling
// in `family`, that of whoever asked first.
KnownFace Open(const FaceKey& key, std::u16string_view family)
{
    if (Face* symbols = FindSymbolFace(family))
        return {symbols, true};
    if (key.family == u"wingdings")
        if (Face* wingdings = OpenWingdings())
            return {wingdings, true};
    if (const StandIn* standIn = FindStandIn(key.family))
        if (Face* face = OpenStandIn(*standIn, key.weight, key.italic))
            return {face, true};
    // Without the test for the family, any unknown name would get fontconfig's substitute and be
    // reported as known.
    if (!key.family.empty())
        if (auto found = MatchFile(ToUtf8(family), key.weight, key.italic); found && found->isFamily)
            if (Face* face = OpenInstalled(*found, std::u16string(family), key.weight, key.italic))
                return {face, true};
    // The caller gets a usable face but learns that the family does not exist.
    if (Face* face = OpenStandIn(StandIns[0], key.weight, key.italic))
        return {face, false};
    // Not one of our fonts is there; FindSymbolFace always answers for this one, so that nobody gets a null.
    return {FindSymbolFace(u"Marlett"), false};
}

// A character set counts as covered when the face has one sample character of it: a glyph for
// U+042F adds 204. A face of symbols answers with 2 alone, whatever else it holds.
std::vector<std::uint8_t> CharSetsOf(const FontFace& face)
{
    if (face.Design().symbols)
        return {2};
    constexpr std::pair<std::uint8_t, char32_t> Samples[] = {
        {0, U'A'},        {238, U'\u0141'}, {204, U'\u042F'}, {161, U'\u03A9'}, {162, U'\u0130'},
        {186, U'\u0117'}, {163, U'\u01A1'}, {177, U'\u05D0'}, {178, U'\u0639'}, {222, U'\u0E01'},
        {128, U'\u3042'}, {129, U'\uD55C'}, {134, U'\u6C49'}, {136, U'\u6F22'}};
    std::vector<std::uint8_t> sets;
    for (auto [set, sample] : Samples)
        if (face.GlyphIndex(sample))
            sets.push_back(set);
    return sets;
}

FamilyInfo Describe(std::u16string name)
{
    // The face is found before the name is moved into the result.
    const FontFace& face = FindFace(name);
    return {std::move(name), face.Design().fixedPitch, face.Design().symbols, CharSetsOf(face)};
}

}

std::uint32_t Face::GlyphFor(char32_t character) const
{
    // Controls, and marks that only steer the layout of complex text.
    if (character < 0x20 || (character >= 0x7F && character < 0xA0) || (character >= 0x200B && character <= 0x200F) ||
        (character >= 0x2028 && character <= 0x202E) || (character >= 0x2060 && character <= 0x206F) ||
        character == 0xFEFF)
        return EmptyGlyph;
    // Zero still means that the character is missing, which FindGlyph tells apart from EmptyGlyph.
    return GlyphIndex(character);
}

// Answers the same face for the same request; the reference holds to the end of the program, since
// neither the table nor its faces are deleted.
const FontFace& FindFace(std::u16string_view family, int weight, bool italic, bool* known)
{
    std::lock_guard lock(FontLock());
    if (!family.empty() && family.front() == u'@') // the same face for vertical writing
        family.remove_prefix(1);
    // Symbol faces are exempt, or their signs would turn into letters of the fixed face.
    if (!FixedFamily().empty() && !FindSymbolFace(family))
        family = FixedFamily();
    static auto* faces = new std::map<FaceKey, KnownFace>;
    // A weight of zero or less means the normal 400, and the rest is kept within 1 to 999. That
    // also keeps the difference in weight below the 1000 that NearestFile charges for the slant.
    FaceKey key{Lowered(family), std::clamp(weight <= 0 ? 400 : weight, 1, 999), italic};
    auto [at, isNew] = faces->try_emplace(key);
    if (isNew)
        at->second = Open(key, family);
    if (known)
        *known = at->second.isKnown;
    return *at->second.face;
}

// A null face means that there is nothing to draw. If no font has the character, FaceFor hands
// back the wanted face, and glyph 0 draws that font's sign for missing characters.
FoundGlyph FindGlyph(char32_t character, const FontFace& wanted)
{
    const FontFace* face = &wanted;
    std::uint32_t glyph = static_cast<const Face*>(face)->GlyphFor(character);
    if (glyph == 0) {
        face = &FaceFor(character, wanted);
        glyph = static_cast<const Face*>(face)->GlyphFor(character);
    }
    return {glyph == EmptyGlyph ? nullptr : face, glyph};
}

// Looks for another font that has the character, in fontconfig's order of likeness to the given
// face. The sorted fonts are kept for each style and the answer for each character, so the costly
// sorting is done once a style. If nothing fits, the given face itself is the answer.
const FontFace& FaceFor(char32_t character, const FontFace& face)
{
    if (face.GlyphIndex(character))
        return face;
    std::lock_guard lock(FontLock());

    struct Candidate {
        FcPattern* font;
        // Borrowed from the font's pattern, so it is not destroyed on its own.
        FcCharSet* characters;
        Face* face = nullptr;
    };
    struct Order {
        std::vector<Candidate> candidates;
        std::unordered_map<char32_t, const FontFace*> answers;
    };
    // Chinese signs look different in Japan; a user who reads neither gets the Chinese ones.
    bool isHan = character >= 0x2E80 && character < 0xA000;
    // Two weights are enough for substitutes, and each further one would mean another sorting of
    // all fonts.
    int weight = face.Design().weight >= 600 ? 700 : 400;
    bool italic = face.Design().italic;
    static auto* orders = new std::map<std::tuple<int, bool, bool, bool>, Order>;
    auto [at, isNew] = orders->try_emplace({weight, italic, face.Design().fixedPitch, isHan});
    Order& order = at->second;
    if (isNew) {
        FcPattern* pattern = MakePattern(face.Design().fixedPitch ? "monospace" : "sans-serif", weight, italic);
        FcConfigSubstitute(FontConfig(), pattern, FcMatchPattern);
        if (isHan) {
            FcStrSet* languages = FcGetDefaultLangs();
            FcStrList* list = FcStrListCreate(languages);
            const FcChar8* first = FcStrListNext(list);
            // Only the first language of the user counts. With "ja" in front, fonts for Japanese
            // come first; with "de" the pattern asks for "zh-cn".
            bool isReader = first && (std::strncmp(reinterpret_cast<const char*>(first), "ja", 2) == 0 ||
                                      std::strncmp(reinterpret_cast<const char*>(first), "ko", 2) == 0 ||
                                      std::strncmp(reinterpret_cast<const char*>(first), "zh", 2) == 0);
            // The pattern keeps a copy, so the list and the set may go afterwards, but not before:
            // `first` points into them.
            FcPatternAddString(pattern, FC_LANG, isReader ? first : reinterpret_cast<const FcChar8*>("zh-cn"));
            FcStrListDone(list);
            FcStrSetDestroy(languages);
        }
        FcDefaultSubstitute(pattern);
        FcResult result;
        // Sorted by nearness. FcTrue leaves out fonts that add no characters to those before them.
        if (FcFontSet* fonts = FcFontSort(FontConfig(), pattern, FcTrue, nullptr, &result)) {
            for (int i = 0; i < fonts->nfont; ++i) {
                FcBool outline = FcFalse, color = FcFalse;
                FcPatternGetBool(fonts->fonts[i], FC_OUTLINE, 0, &outline);
                FcPatternGetBool(fonts->fonts[i], FC_COLOR, 0, &color);
                FcCharSet* characters = nullptr;
                if (outline && !color &&
                    FcPatternGetCharSet(fonts->fonts[i], FC_CHARSET, 0, &characters) == FcResultMatch)
                    order.candidates.push_back({fonts->fonts[i], characters});
            }
            // The set stays: its patterns are the candidates.
        }
        FcPatternDestroy(pattern);
    }
    // A null stands for a search without result. It is remembered too, but not as a face, because
    // the fallback below depends on who asks.
    auto [answer, isFirst] = order.answers.try_emplace(character, nullptr);
    if (isFirst) {
        for (Candidate& candidate : order.candidates) {
            // The set is known without opening the file, so only fonts that claim the character
            // are opened.
            if (!FcCharSetHasChar(candidate.characters, character))
                continue;
            if (!candidate.face) {
                FcChar8* family = nullptr;
                FcPatternGetString(candidate.font, FC_FAMILY, 0, &family);
                // Made at the first need and kept for the characters that follow. The family name
                // is not looked at, since any font with the character will do.
                if (auto file = ToFile(candidate.font, ""))
                    candidate.face = OpenInstalled(*file, FromUtf8(family ? reinterpret_cast<const char*>(family) : ""),
                                                   weight, italic);
            }
            // The opened file has the last word: it may have failed to open, or lack what the list
            // of characters promised.
            if (candidate.face && candidate.face->GlyphIndex(character)) {
                answer->second = candidate.face;
                break;
            }
        }
    }
    return answer->second ? *answer->second : face;
}

// Null for a family that does not exist. That answer is kept as well, so an unknown name is
// searched for once. The description lies on the heap and stays where it is.
const FamilyInfo* FindFamily(std::u16string_view family)
{
    std::lock_guard lock(FontLock());
    static auto* known = new std::map<std::u16string, std::unique_ptr<FamilyInfo>>;
    auto [at, isNew] = known->try_emplace(Lowered(family));
    if (isNew) {
        bool exists = false;
        const FontFace& face = FindFace(family, 400, false, &exists);
        if (exists)
            at->second = std::make_unique<FamilyInfo>(Describe(face.Family()));
    }
    return at->second.get();
}

const std::vector<FamilyInfo>& Families()
{
    // Taken before the static is set up, so a second thread waits here and not inside the setup
    // while the first one needs the lock.
    std::lock_guard lock(FontLock());
    static std::vector<FamilyInfo>* families = [] {
        std::map<std::u16string, std::u16string> names; // by what they are sorted by
        for (const StandIn& standIn : StandIns)
            if (standIn.isListed)
                names.emplace(Lowered(standIn.name), standIn.name);
        for (const char16_t* symbols : {u"Marlett", u"Wingdings", u"Segoe MDL2 Assets"})
            names.emplace(Lowered(symbols), symbols);
        FcPattern* pattern = FcPatternBuild(nullptr, FC_OUTLINE, FcTypeBool, FcTrue, nullptr);
        // Colour has to be among the requested values, or the test below would find nothing to
        // reject.
        FcObjectSet* objects = FcObjectSetBuild(FC_FAMILY, FC_COLOR, nullptr);
        if (FcFontSet* fonts = FcFontList(FontConfig(), pattern, objects)) {
            for (int i = 0; i < fonts->nfont; ++i) {
                FcBool color = FcFalse;
                FcPatternGetBool(fonts->fonts[i], FC_COLOR, 0, &color);
                FcChar8* family = nullptr;
                if (color || FcPatternGetString(fonts->fonts[i], FC_FAMILY, 0, &family) != FcResultMatch)
                    continue;
                // Copied now, since the text belongs to the font set that is destroyed below.
                std::u16string name = FromUtf8(reinterpret_cast<const char*>(family));
                std::u16string lowered = Lowered(name);
                names.emplace(std::move(lowered), std::move(name));
            }
            FcFontSetDestroy(fonts);
        }
        FcObjectSetDestroy(objects);
        FcPatternDestroy(pattern);
        auto* result = new std::vector<FamilyInfo>;
        // In the map's order, by lowered name. Describe opens a face for each family, which makes
        // the first call a slow one.
        for (auto& [lowered, name] : names)
            result->push_back(Describe(name));
        return result;
    }();
    return *families;
}

// Lookups from now on get this family, whatever they ask for, except for symbol faces; an empty
// name ends that. Faces handed out before stay as they are, and so do the answers that FindFamily
// and Families have kept, so it belongs before the first lookup.
void UseFixedFace(std::u16string_view family)
{
    std::lock_guard lock(FontLock());
    FixedFamily() = family;
}

// Turns FreeType's contours into a list of verbs and a list of points. A reader has to take one
// point for Move and Line, two for Quad and three for Cubic, in the order in which they were
// added.
GlyphOutline ToOutline(const FT_Outline& outline, float xScale, float yScale)
{
    struct Sink {
        GlyphOutline result;
        float xScale, yScale;
        // FreeType counts y upwards and the result downwards, hence the sign.
        void Add(const FT_Vector* point) { result.points.push_back({point->x * xScale, -point->y * yScale}); }
    } sink{{}, xScale, yScale};
    // The zeros for shift and delta matter: they let the coordinates through unchanged.
    FT_Outline_Funcs functions{};
    // The callbacks answer 0 to go on; any other value would end the walk early.
    functions.move_to = [](const FT_Vector* to, void* data) {
        auto* sink = static_cast<Sink*>(data);
        sink->result.verbs.push_back(GlyphOutline::Move);
        sink->Add(to);
        return 0;
    };
    functions.line_to = [](const FT_Vector* to, void* data) {
        auto* sink = static_cast<Sink*>(data);
        sink->result.verbs.push_back(GlyphOutline::Line);
        sink->Add(to);
        return 0;
    };
    functions.conic_to = [](const FT_Vector* control, const FT_Vector* to, void* data) {
        auto* sink = static_cast<Sink*>(data);
        sink->result.verbs.push_back(GlyphOutline::Quad);
        // The control point goes first and the end of the curve last, as for the cubic curves
        // below.
        sink->Add(control);
        sink->Add(to);
        return 0;
    };
    functions.cubic_to = [](const FT_Vector* first, const FT_Vector* second, const FT_Vector* to, void* data) {
        auto* sink = static_cast<Sink*>(data);
        sink->result.verbs.push_back(GlyphOutline::Cubic);
        sink->Add(first);
        sink->Add(second);
        sink->Add(to);
        return 0;
    };
    // The walk only reads the outline; the cast is there because FreeType's function takes a
    // pointer that is not const.
    FT_Outline_Decompose(const_cast<FT_Outline*>(&outline), &functions, &sink);
    return std::move(sink.result);
}

}
