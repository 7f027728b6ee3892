// Which fonts there are.

#include <algorithm>

#include "platform/gdi/Font.h"

using namespace platform;

namespace
{

struct Script {
    BYTE charSet;
    const char16_t* name;
};
// Searched by character set for the script name of a report. A set that is not listed leaves that
// name empty, as the record starts out zeroed.
constexpr Script Scripts[] = {{ANSI_CHARSET, u"Western"},
                              {SYMBOL_CHARSET, u"Symbol"},
                              {EASTEUROPE_CHARSET, u"Central European"},
                              {RUSSIAN_CHARSET, u"Cyrillic"},
                              {GREEK_CHARSET, u"Greek"},
                              {TURKISH_CHARSET, u"Turkish"},
                              {BALTIC_CHARSET, u"Baltic"},
                              {VIETNAMESE_CHARSET, u"Vietnamese"},
                              {HEBREW_CHARSET, u"Hebrew"},
                              {ARABIC_CHARSET, u"Arabic"},
                              {THAI_CHARSET, u"Thai"},
                              {SHIFTJIS_CHARSET, u"Japanese"},
                              {HANGUL_CHARSET, u"Hangul"},
                              {GB2312_CHARSET, u"CHINESE_GB2312"},
                              {CHINESEBIG5_CHARSET, u"CHINESE_BIG5"}};

// `size` counts the terminator and must be at least 1, or the subtraction wraps. Longer text is
// cut: a size of 32 keeps 31 units.
void Copy(WCHAR* to, std::u16string_view text, size_t size)
{
    size_t count = std::min(text.size(), size - 1);
    std::copy_n(text.begin(), count, to);
    to[count] = 0;
}

// Carries the callback and its latest answer through one enumeration. The answer starts at 1, so
// an enumeration that finds nothing still returns 1.
class Enumeration
{
public:
    Enumeration(FONTENUMPROCW callback, LPARAM parameter) : m_callback(callback), m_parameter(parameter) {}

    // False when the callback has ended it.
    bool Report(const host::FamilyInfo& family, BYTE charSet, bool bold, bool italic)
    {
        ENUMLOGFONTEX font{};
        Copy(font.elfLogFont.lfFaceName, family.name, LF_FACESIZE);
        font.elfLogFont.lfHeight = -32;
        font.elfLogFont.lfWeight = bold ? FW_BOLD : FW_NORMAL;
        font.elfLogFont.lfItalic = italic ? 255 : 0;
        font.elfLogFont.lfOutPrecision = OUT_STROKE_PRECIS;
        font.elfLogFont.lfClipPrecision = CLIP_STROKE_PRECIS;
        font.elfLogFont.lfQuality = DRAFT_QUALITY;
        // A temporary font without a handle, made to measure the face with an em of 32 pixels.
        FontObject object(font.elfLogFont);
        TEXTMETRIC metrics = object.At(-32, 0).metrics;
        // The font was made before its character set was filled in, so the reported set is put
        // into the copied metrics by hand.
        metrics.tmCharSet = charSet;

        font.elfLogFont.lfCharSet = charSet;
        // From here the record holds the cell's height instead of the em: with 29 + 7 pixels of
        // ascent and descent, -32 becomes 36.
        font.elfLogFont.lfHeight = metrics.tmHeight;
        font.elfLogFont.lfWidth = metrics.tmAveCharWidth;
        // Only the family bits are kept from the metrics, since their lowest bit marks variable
        // pitch while FIXED_PITCH in a LOGFONT means the reverse.
        font.elfLogFont.lfPitchAndFamily =
            BYTE((metrics.tmPitchAndFamily & 0xF0) | (family.fixedPitch ? FIXED_PITCH : VARIABLE_PITCH));
        const char16_t* style = bold ? italic ? u"Bold Italic" : u"Bold" : italic ? u"Italic" : u"Regular";
        Copy(font.elfStyle, style, LF_FACESIZE);
        // The regular style has the bare family name, others append theirs, as in "Arial Bold
        // Italic".
        Copy(font.elfFullName, bold || italic ? family.name + u" " + style : family.name, LF_FULLFACESIZE);
        for (const Script& script : Scripts)
            if (script.charSet == charSet)
                Copy(font.elfScript, script.name, LF_FACESIZE);

        NEWTEXTMETRICEX full{};
        // Proves that the fields up to the flags take exactly the room of a TEXTMETRIC, which the
        // copy of bytes below relies on.
        static_assert(offsetof(NEWTEXTMETRIC, ntmFlags) == sizeof(TEXTMETRIC));
        std::copy_n(reinterpret_cast<const BYTE*>(&metrics), sizeof metrics, reinterpret_cast<BYTE*>(&full));
        DWORD kind = NTM_REGULAR;
        if (bold || italic)
            kind = (bold ? DWORD(NTM_BOLD) : 0) | (italic ? DWORD(NTM_ITALIC) : 0);
        full.ntmTm.ntmFlags = kind | NTM_TT_OPENTYPE;
        // This and the next two values are in the design's units, not in pixels.
        full.ntmTm.ntmSizeEM = UINT(object.Face().Design().unitsPerEm);
        full.ntmTm.ntmCellHeight = UINT(object.Face().Design().winAscent + object.Face().Design().winDescent);
        full.ntmTm.ntmAvgWidth = UINT(object.Face().Design().averageWidth);
        // The callback gets pointers to the first members of larger local records, which are valid
        // only during the call.
        m_result =
            m_callback(&font.elfLogFont, reinterpret_cast<const TEXTMETRIC*>(&full), TRUETYPE_FONTTYPE, m_parameter);
        return m_result != 0;
    }

    int Result() const { return m_result; }

private:
    FONTENUMPROCW m_callback;
    LPARAM m_parameter;
    int m_result = 1;
};

// One family in all its styles.
bool ReportStyles(Enumeration& enumeration, const host::FamilyInfo& family, BYTE charSet)
{
    // Symbol families are reported once, as regular.
    if (family.symbols)
        return enumeration.Report(family, charSet, false, false);
    // The order is regular, italic, bold, bold italic; a callback that returns 0 ends it at once.
    for (bool bold : {false, true})
        for (bool italic : {false, true})
            if (!enumeration.Report(family, charSet, bold, italic))
                return false;
    return true;
}

}

// A name gives that family in its styles, no name gives each family once as regular; both use the
// family's first character set. An unknown name returns 1 without a call, a missing device context
// or callback 0.
int EnumFontFamiliesW(HDC dc, LPCWSTR name, FONTENUMPROCW callback, LPARAM parameter)
{
    if (!FindDC(dc) || !callback)
        return 0;
    Enumeration enumeration(callback, parameter);
    if (name && *name) {
        if (const host::FamilyInfo* family = host::FindFamily(name); family && !family->charSets.empty())
            ReportStyles(enumeration, *family, family->charSets.front());
    } else {
        for (const host::FamilyInfo& family : host::Families())
            if (!family.charSets.empty() && !enumeration.Report(family, family.charSets.front(), false, false))
                break;
    }
    return enumeration.Result();
}

// Unlike EnumFontFamiliesW, this reports a family once for each character set that matches;
// DEFAULT_CHARSET matches them all.
int EnumFontFamiliesExW(HDC dc, LPLOGFONT font, FONTENUMPROCW callback, LPARAM parameter, DWORD flags)
{
    if (!FindDC(dc) || !font || !callback)
        return 0;
    Enumeration enumeration(callback, parameter);
    auto isWanted = [&](BYTE charSet) { return font->lfCharSet == DEFAULT_CHARSET || font->lfCharSet == charSet; };
    if (font->lfFaceName[0]) {
        // The record's name may lack a terminator, so a terminated copy is looked up.
        WCHAR name[LF_FACESIZE];
        Copy(name,
             std::u16string_view(font->lfFaceName, std::find(font->lfFaceName, font->lfFaceName + LF_FACESIZE, u'\0')),
             LF_FACESIZE);
        // Leaving the loop is enough here, as the enumeration already holds the 0 to return.
        if (const host::FamilyInfo* family = host::FindFamily(name))
            for (BYTE charSet : family->charSets)
                if (isWanted(charSet) && !ReportStyles(enumeration, *family, charSet))
                    break;
        return enumeration.Result();
    }
    // Families with several matching sets appear several times, in regular style. The return
    // inside leaves both loops, where a break would go on with the next family.
    for (const host::FamilyInfo& family : host::Families())
        for (BYTE charSet : family.charSets)
            if (isWanted(charSet) && !enumeration.Report(family, charSet, false, false))
                return enumeration.Result();
    return enumeration.Result();
}
