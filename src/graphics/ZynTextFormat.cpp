/*
 * Holds the font and layout settings of a text format and converts them to and from LOGFONT and an
 * archive. Changes of family, size, weight or style go through Create, which resets the handle
 * before storing new values; a setter given the current value leaves the handle alone. Copying
 * likewise compares first and destroys the resource only on a difference. Character sets and
 * locales are mapped by separate tables for each direction, with extra rules for region and script
 * on the way from locale to character set.
 */
#include "graphics/ZynTextFormat.h"

#include <algorithm>
#include <cmath>

namespace
{

struct LocaleCharSet {
    BYTE charSet;
    LPCTSTR locale;
};

constexpr LocaleCharSet Locales[] = {
    {0, u"en-US"},   {128, u"ja-JP"}, {129, u"ko-KR"}, {134, u"zh-CN"}, {136, u"zh-TW"},
    {161, u"el-GR"}, {162, u"tr-TR"}, {163, u"vi-VN"}, {177, u"he-IL"}, {178, u"ar-SA"},
    {186, u"lt-LT"}, {204, u"ru-RU"}, {222, u"th-TH"}, {238, u"cs-CZ"},
};

struct Languages {
    BYTE charSet;
    std::u16string_view codes; // each between blanks
};

// Searched before the two-letter table, because a longer code can begin like another language:
// "arn" must give 0 here and not reach "ar", which gives 178.
constexpr Languages ThreeLetters[] = {
    {204, u" sah "},
    {178, u" gbz "},
    {0, u" arn moh wen smn smj quz sms dsb sma fil qut "},
};
constexpr Languages TwoLetters[] = {
    {161, u" el "},
    {177, u" he "},
    {128, u" ja "},
    {222, u" th "},
    {162, u" tr "},
    {129, u" ko "},
    {0, u" af sq eu br ca da nl en fo fi fr fy gl de kl ha is id ga it rw lb ms mt mi nb nn oc pt rm se ns tn es cy wo "
        u"xh zu "},
    {178, u" ar fa ug ur "},
    {186, u" et lv lt "},
    {204, u" be bg kk ky mk ru tt tk uk "},
    {238, u" hr cs hu pl ro sk sl "},
};

// The answer for a locale that is too short or matches no rule; it equals DEFAULT_CHARSET on
// Windows.
constexpr BYTE AnyCharSet = 1;

// Blanks around the code make it match whole entries only, so "fi-", the first three letters of
// "fi-fi", does not hit " fil ". A miss is -1 because 0 is a valid character set.
template <size_t Count>
int FindLanguage(const Languages (&table)[Count], const CString& code)
{
    const CString word = u" " + code + u" ";
    for (const Languages& entry : table) {
        if (entry.codes.find(std::u16string_view(word, word.GetLength())) != std::u16string_view::npos)
            return entry.charSet;
    }
    return -1;
}

}

CZynTextFormat::CZynTextFormat() = default;

CZynTextFormat::CZynTextFormat(const CString& family, float size, int weight, int style, LPCTSTR locale, double scale)
{
    Create(family, size, weight, style, locale, scale);
}

CZynTextFormat::CZynTextFormat(const LOGFONT& logFont)
{
    CreateFromLogFont(logFont);
}

// The base is default-constructed, not copied, so only the settings are taken from the other
// format.
CZynTextFormat::CZynTextFormat(const CZynTextFormat& other) : CZynGraphicsResource()
{
    CopyFields(other);
}

CZynTextFormat& CZynTextFormat::operator=(const CZynTextFormat& other)
{
    CopyFrom(other);
    return *this;
}

void CZynTextFormat::Create(const CString& family, float size, int weight, int style, LPCTSTR locale, double scale)
{
    ResetHandle();
    // The arguments may be this format's own.
    const CString newLocale = locale;
    m_family = family;
    m_weight = weight;
    m_size = size;
    m_style = style;
    m_locale = newLocale;
    // The size is taken as already scaled: 18 at a scale of 1.5 gives an unscaled 12. A scale of 0
    // would divide by zero and is treated like 1.
    m_unscaledSize = scale != 1 && scale != 0 ? float(size / scale) : size;
}

// The height keeps its sign as the size, so -12 is stored as -12. Create does not touch the
// underline and strikethrough flags, which is why they can be set before it.
void CZynTextFormat::CreateFromLogFont(const LOGFONT& logFont)
{
    m_isFromLogFont = TRUE;
    m_underline = logFont.lfUnderline != 0;
    m_strikethrough = logFont.lfStrikeOut != 0;
    Create(logFont.lfFaceName, float(logFont.lfHeight), logFont.lfWeight,
           logFont.lfItalic ? ZynFontItalic : ZynFontNormal, LocaleFromCharSet(logFont.lfCharSet));
}

void CZynTextFormat::ToLogFont(LOGFONT& logFont) const
{
    logFont = LOGFONT{};
    // One place is left for the terminator, which the zeroed structure already supplies; a longer
    // family name is cut.
    const int length = std::min<int>(m_family.GetLength(), int(std::size(logFont.lfFaceName)) - 1);
    std::copy_n(LPCTSTR(m_family), length, logFont.lfFaceName);
    logFont.lfWeight = m_weight;
    // A negative height asks GDI for character height instead of cell height. The fraction is
    // dropped and either sign ends up negative: 12.7 and -12.7 both give -12.
    logFont.lfHeight = -std::abs(int(m_size));
    logFont.lfItalic = m_style == ZynFontItalic;
    // LOGFONT counts angles in tenths of a degree, so 45 becomes 450.
    logFont.lfEscapement = logFont.lfOrientation = int(m_angle * 10);
    logFont.lfUnderline = m_underline != FALSE;
    logFont.lfStrikeOut = m_strikethrough != FALSE;
    logFont.lfCharSet = GetCharSet();
}

void CZynTextFormat::SetFontFamily(const CString& family)
{
    // The newer icon font has the older one's signs at the same places.
    const CString known = family.CompareNoCase(u"Segoe Fluent Icons") == 0 ? CString(u"Segoe MDL2 Assets") : family;
    // The mapped name is compared, so setting the newer icon font again finds the older name
    // stored and keeps the handle.
    if (known != m_family)
        Create(known, m_size, m_weight, m_style, m_locale);
}

void CZynTextFormat::SetFontSize(float size)
{
    if (size != m_size)
        Create(m_family, size, m_weight, m_style, m_locale);
}

void CZynTextFormat::SetFontWeight(int weight)
{
    if (weight != m_weight)
        Create(m_family, m_size, weight, m_style, m_locale);
}

void CZynTextFormat::SetFontStyle(int style)
{
    if (style != m_style)
        Create(m_family, m_size, m_weight, style, m_locale);
}

// With an unscaled size of 10 and a current size of 15, a factor of 2 gives 20 from the unscaled
// size and 30 from the current one. A base of 0 changes nothing.
void CZynTextFormat::ScaleFontSize(double factor, BOOL fromUnscaled)
{
    const float base = fromUnscaled ? m_unscaledSize : m_size;
    if (base == 0)
        return;
    // A factor of 1 goes back to the unscaled size, even when the current size was chosen as the
    // base.
    if (factor == 1)
        return SetFontSize(m_unscaledSize);
    // SetFontSize goes through Create, which sets the unscaled size anew, so it is saved here and
    // put back afterwards to keep later scaling on the same base.
    const float unscaled = m_unscaledSize;
    SetFontSize(float(base * factor));
    m_unscaledSize = unscaled;
}

// Sizes are compared exactly. m_isFromLogFont takes no part, so formats that differ only in that
// flag count as equal and CopyFrom leaves the target as it is.
BOOL CZynTextFormat::IsEqual(const CZynTextFormat& other) const
{
    return m_family == other.m_family && m_size == other.m_size && m_unscaledSize == other.m_unscaledSize &&
           m_weight == other.m_weight && m_style == other.m_style && m_locale == other.m_locale &&
           m_textAlignment == other.m_textAlignment && m_paragraphAlignment == other.m_paragraphAlignment &&
           m_wordWrap == other.m_wordWrap && m_compactBottomLine == other.m_compactBottomLine &&
           m_clip == other.m_clip && m_angle == other.m_angle && m_underline == other.m_underline &&
           m_strikethrough == other.m_strikethrough && m_trimming == other.m_trimming &&
           m_colorFonts == other.m_colorFonts;
}

void CZynTextFormat::CopyFrom(const CZynTextFormat& other)
{
    if (IsEqual(other))
        return;
    Destroy();
    CopyFields(other);
}

// Copies settings without touching the resource, so CopyFrom has to destroy that first. A setting
// added here also needs a place in IsEqual, or CopyFrom may skip a copy that differs only there.
void CZynTextFormat::CopyFields(const CZynTextFormat& other)
{
    m_family = other.m_family;
    m_size = other.m_size;
    m_unscaledSize = other.m_unscaledSize;
    m_weight = other.m_weight;
    m_style = other.m_style;
    m_locale = other.m_locale;
    m_underline = other.m_underline;
    m_strikethrough = other.m_strikethrough;
    m_trimming = other.m_trimming;
    m_textAlignment = other.m_textAlignment;
    m_paragraphAlignment = other.m_paragraphAlignment;
    m_wordWrap = other.m_wordWrap;
    m_compactBottomLine = other.m_compactBottomLine;
    m_clip = other.m_clip;
    m_isFromLogFont = other.m_isFromLogFont;
    m_angle = other.m_angle;
    m_colorFonts = other.m_colorFonts;
}

// A character set without an entry, such as 1, gives an empty locale.
CString CZynTextFormat::LocaleFromCharSet(BYTE charSet)
{
    for (const LocaleCharSet& entry : Locales) {
        if (entry.charSet == charSet)
            return entry.locale;
    }
    return CString();
}

// Goes from the most specific rule to the least: region for Chinese, then script, then
// three-letter and two-letter codes. The locale is lowered first, so every part searched for must
// be in lower case.
BYTE CZynTextFormat::GetCharSet() const
{
    CString locale = m_locale;
    locale.Trim();
    locale.MakeLower();
    const int length = locale.GetLength();
    if (length < 2)
        return AnyCharSet;
    auto has = [&locale](LPCTSTR part) { return locale.Find(part) >= 0; };
    const CString two = locale.Left(2);
    if ((length == 5 || length == 6) && two == u"zh") {
        if (has(u"cn") || has(u"sg"))
            return 134;
        if (has(u"hk") || has(u"mo") || has(u"tw"))
            return 136;
    }
    // Seven characters is the shortest language with a script, as in "az-latn". The script decides
    // between sets for one language: "sr-cyrl-rs" gives 204, "sr-latn-rs" 238 and "az-latn-az"
    // 162.
    if (length >= 7) {
        const bool isTurkic = two == u"az" || two == u"uz";
        const bool isBalkan = two == u"bs" || two == u"sr";
        if ((isTurkic || isBalkan || two == u"mn" || two == u"tg") && has(u"cyrl"))
            return 204;
        if ((isTurkic || isBalkan) && has(u"latn"))
            return isTurkic ? 162 : 238;
        if (has(u"iu-latn") || has(u"tmz-latn"))
            return 0;
    }
    if (length >= 3) {
        if (int charSet = FindLanguage(ThreeLetters, locale.Left(3)); charSet >= 0)
            return BYTE(charSet);
    }
    const int charSet = FindLanguage(TwoLetters, two);
    return charSet >= 0 ? BYTE(charSet) : AnyCharSet;
}

void CZynTextFormat::SerializeData(CArchive& archive)
{
    // Still written as 0 and read back without being used, so that the archive layout stays the
    // same.
    int isChanged = 0; // a mark of an earlier back end
    if (archive.IsStoring()) {
        archive << m_family << m_size << m_underline << m_strikethrough << m_trimming << m_unscaledSize << m_weight
                << m_style << m_locale << m_textAlignment << m_paragraphAlignment << m_wordWrap << m_compactBottomLine
                << m_clip << m_isFromLogFont << m_angle << isChanged;
        return;
    }
    Destroy();
    // The order must match the storing branch field by field, as the stream carries no names to
    // tell the values apart.
    archive >> m_family >> m_size >> m_underline >> m_strikethrough >> m_trimming >> m_unscaledSize >> m_weight >>
        m_style >> m_locale >> m_textAlignment >> m_paragraphAlignment >> m_wordWrap >> m_compactBottomLine >> m_clip >>
        m_isFromLogFont >> m_angle >> isChanged;
}
