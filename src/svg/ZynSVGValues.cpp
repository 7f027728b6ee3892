/*
 * Turns attribute text into numbers, lengths, opacities and colours. ParseLength trims, lets
 * ParseNumber read the digits and applies the unit; opacities, relative numbers and the parts of
 * hsl build on it. The two splitters cut lists into views of the caller's text, which
 * ReadNextNumber walks by an index the caller keeps. ParseColor works on a lower-case copy and
 * tries hex digits, functions, keywords and system colours in that order.
 */
#include "svg/ZynSVGValues.h"

#include <algorithm>
#include <cmath>
#include <unordered_map>

#include "core/ZynXmlDocument.h"
#include "drawing/ZynGdiPainter.h"

namespace svg
{

// The result is a view of the same characters and lives no longer than they do. Text of blanks
// only comes back empty.
Text Trim(Text text)
{
    while (!text.empty() && IsBlank(text.front()))
        text.remove_prefix(1);
    while (!text.empty() && IsBlank(text.back()))
        text.remove_suffix(1);
    return text;
}

namespace
{

constexpr char16_t Lower(char16_t c)
{
    return c >= u'A' && c <= u'Z' ? char16_t(c + (u'a' - u'A')) : c;
}

std::u16string ToLower(Text text)
{
    std::u16string lower(text);
    std::transform(lower.begin(), lower.end(), lower.begin(), Lower);
    return lower;
}

}

bool EqualNoCase(Text a, Text b)
{
    return std::equal(a.begin(), a.end(), b.begin(), b.end(),
                      [](char16_t x, char16_t y) { return Lower(x) == Lower(y); });
}

// The first form with a name inside is taken: url(#a) and url('#a') both give a. Text around it is
// passed over, and url(#) gives an empty text.
CString ExtractUrlId(Text text)
{
    constexpr struct {
        Text start;
        char16_t end;
    } Forms[] = {{u"url(#", u')'}, {u"url('#", u'\''}};
    for (const auto& form : Forms) {
        const size_t start = text.find(form.start);
        if (start == Text::npos)
            continue;
        const size_t id = start + form.start.size();
        const size_t end = text.find(form.end, id);
        if (end != Text::npos && end > id)
            return CString(text.substr(id, end - id));
    }
    return CString();
}

// --- Numbers

namespace
{

struct Unit {
    Text name;
    double factor;
};
// Pixels at 96 to the inch, so 72pt is 96. Here em and ex count a fixed size, not that of the
// element's font.
constexpr Unit Units[] = {
    {u"cm", 96 / 2.54}, {u"mm", 96 / 25.4}, {u"em", 16}, {u"ex", 7}, {u"in", 96}, {u"pc", 16}, {u"pt", 96.0 / 72},
};

// The exponent must not be negative. Powers of ten up to 1e22 are exact as doubles, so up to there
// only the caller's own multiplication or division rounds.
double PowerOfTen(int exponent)
{
    static constexpr double Exact[] = {1e0,  1e1,  1e2,  1e3,  1e4,  1e5,  1e6,  1e7,  1e8,  1e9,  1e10, 1e11,
                                       1e12, 1e13, 1e14, 1e15, 1e16, 1e17, 1e18, 1e19, 1e20, 1e21, 1e22};
    return exponent < int(std::size(Exact)) ? Exact[exponent] : std::pow(10.0, exponent);
}

// Reads as far as the text is a number.
double ParseNumber(Text text)
{
    // Holds the exponent down while its digits are read, so that the int can't overflow. 1e99999
    // still becomes infinite and ends as 0 below.
    constexpr int MaxExponent = 10000;
    size_t i = 0;
    bool isNegative = false;
    for (; i < text.size() && (text[i] == u'-' || text[i] == u'+'); ++i)
        isNegative = isNegative || text[i] == u'-';
    // All digits gather in one whole number while the exponent counts those behind the point:
    // 1.25e2 gives 125 and -2, the written exponent brings that to 0, and the value is 125.
    double digits = 0;
    int exponent = 0;
    bool isFraction = false;
    for (; i < text.size(); ++i) {
        if (IsDigit(text[i])) {
            digits = digits * 10 + (text[i] - u'0');
            exponent -= isFraction;
        } else if ((text[i] == u'.' || text[i] == u',') && !isFraction) {
            isFraction = true;
        } else {
            break;
        }
    }
    // The e of em and ex comes in here too, but no digits follow it, so the exponent stays as it
    // is.
    if (i + 1 < text.size() && Lower(text[i]) == u'e') {
        const bool isSigned = text[i + 1] == u'-' || text[i + 1] == u'+';
        size_t at = i + 1 + isSigned;
        int value = 0;
        for (; at < text.size() && IsDigit(text[at]); ++at)
            value = std::min(value * 10 + (text[at] - u'0'), MaxExponent);
        exponent += text[i + 1] == u'-' ? -value : value;
    }
    const double value = exponent < 0 ? digits / PowerOfTen(-exponent) : digits * PowerOfTen(exponent);
    // Catches infinity and also the NaN of zero times infinity, as in 0e999.
    if (!std::isfinite(value))
        return 0;
    return isNegative ? -value : value;
}

bool IsPercentage(Text text)
{
    return text.find(u'%') != Text::npos;
}

}

// The default is for blank text only; a word without digits gives 0. The last two characters tell
// the unit: 2em is 32, and 10px stays 10 because px isn't in the table.
double ParseLength(Text text, double defaultValue)
{
    text = Trim(text);
    if (text.empty())
        return defaultValue;
    const double value = ParseNumber(text);
    if (text.size() > 2 && IsLetter(text.back())) {
        const Text suffix = text.substr(text.size() - 2);
        for (const Unit& unit : Units) {
            if (EqualNoCase(unit.name, suffix))
                return value * unit.factor;
        }
    }
    return value;
}

double ParseOpacity(Text text, double defaultValue)
{
    if (Trim(text).empty())
        return defaultValue;
    const double value = ParseLength(text);
    return std::clamp(IsPercentage(text) ? value / 100 : value, 0.0, 1.0);
}

// An empty stretch gives no word, so repeated separators don't count. M10-5.5.5 parts into M, 10,
// -5.5 and .5.
Words SplitNumbers(Text text, Text separators)
{
    Words words;
    words.reserve(text.size() / 4);
    size_t start = 0;
    bool hasPoint = false;
    auto end = [&](size_t at) {
        if (at > start)
            words.push_back(text.substr(start, at - start));
        start = at;
        hasPoint = false;
    };
    for (size_t i = 0; i < text.size(); ++i) {
        const char16_t c = text[i];
        if (IsBlank(c) || separators.find(c) != Text::npos) {
            end(i);
            start = i + 1;
        } else if (Lower(c) == u'e') {
            // The minus of an exponent is stepped over, or 1e-5 would part into 1e and -5.
            if (i + 1 < text.size() && text[i + 1] == u'-')
                ++i;
        } else if (IsLetter(c)) {
            end(i);
            end(i + 1);
        } else if (c == u'-') {
            end(i);
        } else if (c == u'.') {
            // Calling end clears hasPoint, so the new word's own point is marked only afterwards.
            if (hasPoint)
                end(i);
            hasPoint = true;
        }
    }
    end(text.size());
    return words;
}

Words SplitTokens(Text text, Text separators)
{
    Words words;
    size_t start = 0;
    // Goes one step past the last character, so that the end of the text closes the last word as a
    // separator would.
    for (size_t i = 0; i <= text.size(); ++i) {
        if (i < text.size() && !IsBlank(text[i]) && separators.find(text[i]) == Text::npos)
            continue;
        if (i > start)
            words.push_back(text.substr(start, i - start));
        start = i + 1;
    }
    return words;
}

// On false, index and value stay as they were, so the caller can read the same word in another
// way. No word may be empty, and the two splitters make none that is.
bool ReadNextNumber(const Words& words, size_t& index, double& value, bool* isPercent, bool wordsAllowed)
{
    if (index >= words.size())
        return false;
    const Text word = words[index];
    if (IsLetter(word.front()) && (!wordsAllowed || word.size() == 1))
        return false;
    value = ParseLength(word);
    if (isPercent)
        *isPercent = word.back() == u'%';
    ++index;
    return true;
}

double ReadNumber(const CZynXmlElement& element, LPCTSTR name, double defaultValue)
{
    return ParseLength(View(element.GetAttribute(name)), defaultValue);
}

// 0.25 gives 25 and 50% gives 50, both as parts; 30 stays 30 and is absolute, as is 0. A missing
// attribute gives the default as a part.
double ReadRelativeNumber(const CZynXmlElement& element, LPCTSTR name, double defaultValue, bool& isAbsolute)
{
    const CString text = element.GetAttribute(name);
    const double value = ParseLength(View(text), defaultValue);
    isAbsolute = false;
    if (text.IsEmpty() || IsPercentage(View(text)))
        return value;
    if (value != 0 && std::abs(value) <= 1)
        return value * 100;
    isAbsolute = true;
    return value;
}

// --- Colours

namespace
{

// Compared letter for letter with lower-case text, so the names here must be in lower case.
constexpr struct {
    Text name;
    int index;
} SystemColors[] = {
    {u"activeborder", COLOR_ACTIVEBORDER},
    {u"activecaption", COLOR_ACTIVECAPTION},
    {u"appworkspace", COLOR_APPWORKSPACE},
    {u"background", COLOR_BACKGROUND},
    {u"buttonface", COLOR_BTNFACE},
    {u"buttonhighlight", COLOR_BTNHIGHLIGHT},
    {u"buttonshadow", COLOR_BTNSHADOW},
    {u"buttontext", COLOR_BTNTEXT},
    {u"captiontext", COLOR_CAPTIONTEXT},
    {u"graytext", COLOR_GRAYTEXT},
    {u"highlight", COLOR_HIGHLIGHT},
    {u"highlighttext", COLOR_HIGHLIGHTTEXT},
    {u"inactiveborder", COLOR_INACTIVEBORDER},
    {u"inactivecaption", COLOR_INACTIVECAPTION},
    {u"inactivecaptiontext", COLOR_INACTIVECAPTIONTEXT},
    {u"infobackground", COLOR_INFOBK},
    {u"infotext", COLOR_INFOTEXT},
    {u"menu", COLOR_MENU},
    {u"menutext", COLOR_MENUTEXT},
    {u"scrollbar", COLOR_SCROLLBAR},
    {u"threeddarkshadow", COLOR_3DDKSHADOW},
    {u"threedface", COLOR_3DFACE},
    {u"threedhighlight", COLOR_3DHIGHLIGHT},
    {u"threedlightshadow", COLOR_3DLIGHT},
    {u"threedshadow", COLOR_3DSHADOW},
    {u"window", COLOR_WINDOW},
    {u"windowtext", COLOR_WINDOWTEXT},
};

// Reading stops once the value has six digits, so value * 255 fits an int. 50% is 127, since the
// division drops the rest.
int ParseColorComponent(Text text)
{
    size_t start = 0;
    const bool isNegative = !text.empty() && text[0] == u'-';
    start += isNegative;
    int value = 0;
    for (; start < text.size() && IsDigit(text[start]) && value < 100000; ++start)
        value = value * 10 + (text[start] - u'0');
    if (isNegative)
        value = -value;
    return IsPercentage(text) ? std::clamp(value * 255 / 100, 0, 255) : value;
}

// Expects lower case. Each of three digits is taken twice, so f80 is ff8800.
CZynColor ParseHexColor(Text digits)
{
    if (digits.size() != 3 && digits.size() != 6)
        return CZynColor();
    DWORD value = 0;
    for (const char16_t c : digits) {
        if (!IsDigit(c) && !(c >= u'a' && c <= u'f'))
            return CZynColor();
        const DWORD digit = IsDigit(c) ? c - u'0' : c - u'a' + 10;
        value = value << 4 | digit;
        if (digits.size() == 3)
            value = value << 4 | digit;
    }
    return CZynColor::FromRRGGBB(value);
}

// rgb(...), rgba(...), hsl(...) or hsla(...).
bool ParseColorFunction(Text text, CZynColor& color)
{
    const bool hasAlpha = text.size() > 4 && (text.starts_with(u"rgba") || text.starts_with(u"hsla"));
    // Serves twice: as the length of the function's name, cut off before splitting, and as the
    // number of values that must follow. rgba(255, 0, 0, 50%) has four, the last an alpha of 0.5.
    const size_t count = hasAlpha ? 4 : 3;
    const bool isRgb = text.starts_with(u"rgb");
    if (text.size() <= count || !(isRgb || text.starts_with(u"hsl")))
        return false;
    const Words values = SplitNumbers(text.substr(count), u",()");
    if (values.size() != count)
        return false;
    const double alpha = hasAlpha ? ParseOpacity(values[3], 1) : 1;
    if (isRgb) {
        color = CZynColor(RGB(BYTE(ParseColorComponent(values[0])), BYTE(ParseColorComponent(values[1])),
                              BYTE(ParseColorComponent(values[2]))),
                          alpha);
        return true;
    }
    double hue = ParseLength(values[0]);
    if (std::abs(hue) < 1)
        hue *= 100;
    // Percentages and numbers over 1 count hundredths, so 50%, 50 and 0.5 all give 0.5.
    auto part = [](Text text) {
        const double value = ParseLength(text);
        return IsPercentage(text) || value > 1 ? value * 0.01 : value;
    };
    // Saturation is written before lightness, but the call takes lightness first, so the two
    // change places.
    color = CZynColor(CZynGdiPainter::HLSToRGBDeg(hue, part(values[2]), part(values[1])), alpha);
    return true;
}

// Names without blanks in lower case.
const std::unordered_map<std::u16string, COLORREF>& ColorKeywords()
{
    // Made on the first call and kept. Where two names come to the same key, emplace keeps the
    // first.
    static const auto keywords = [] {
        std::unordered_map<std::u16string, COLORREF> made;
        for (const auto& [color, name] : CZynColor::GetColorNames()) {
            std::u16string key = ToLower(View(name));
            std::erase(key, u' ');
            made.emplace(key, color);
        }
        // Their names for people stand a step beside these.
        made[u"fuchsia"] = RGB(255, 0, 255);
        made[u"aqua"] = RGB(0, 255, 255);
        return made;
    }();
    return keywords;
}

}

CZynColor ParseColor(Text original)
{
    std::u16string text = ToLower(Trim(original));
    if (text.empty() || text == u"none")
        return CZynColor();
    if (text[0] == u'#')
        return ParseHexColor(Text(text).substr(1));
    CZynColor color;
    if (ParseColorFunction(text, color))
        return color;
    // Looks darkgrey up as darkgray. Each turn removes one grey, so the loop ends.
    for (size_t at; (at = text.find(u"grey")) != std::u16string::npos;)
        text[at + 2] = u'a';
    if (const auto keyword = ColorKeywords().find(text); keyword != ColorKeywords().end())
        return CZynColor(keyword->second);
    // The colour is the system's at this moment; a later change of theme doesn't reach it.
    for (const auto& system : SystemColors) {
        if (system.name == text)
            return CZynColor(GetSysColor(system.index));
    }
    return CZynColor();
}

}
