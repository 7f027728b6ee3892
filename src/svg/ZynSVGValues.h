#pragma once
// The texts of SVG attributes and style declarations, read as numbers, lengths, colours and references. Nothing here
// fails: what can't be read gives the default, an empty colour or an empty text.

#include <string_view>
#include <vector>

#include "graphics/ZynColor.h"

class CZynXmlElement;

namespace svg
{

using Text = std::u16string_view;

inline Text View(const CString& text)
{
    return {text.GetString(), size_t(text.GetLength())};
}
constexpr bool IsBlank(char16_t c)
{
    return c == u' ' || c == u'\t' || c == u'\r' || c == u'\n';
}
constexpr bool IsLetter(char16_t c)
{
    return (c >= u'a' && c <= u'z') || (c >= u'A' && c <= u'Z');
}
constexpr bool IsDigit(char16_t c)
{
    return c >= u'0' && c <= u'9';
}
Text Trim(Text text);
bool EqualNoCase(Text a, Text b);

// What stands between url( and ), without the number sign and quotes.
CString ExtractUrlId(Text text);

CZynColor ParseColor(Text text);

// A number with its unit in pixels; what follows the number otherwise is left alone, so 50% is 50.
double ParseLength(Text text, double defaultValue = 0);
// Opacities and the like: 50% is 0.5, and the result is from 0 to 1.
double ParseOpacity(Text text, double defaultValue);

// The words of the text, which must outlive them. Numbers part where a sign, a letter or a second point begins; each
// letter but the e of exponents is a word of its own.
using Words = std::vector<Text>;
Words SplitNumbers(Text text, Text separators = u",");
// Parted only by blanks and separators.
Words SplitTokens(Text text, Text separators);

// Stops, without taking it, at a word that begins with a letter; where words are allowed only at a single letter.
bool ReadNextNumber(const Words& words, size_t& index, double& value, bool* isPercent = nullptr,
                    bool wordsAllowed = false);

// The attribute as number, with its unit. Relative reading is for gradients and sizes that may be given as parts of
// something: percentages come as they are written, and plain numbers up to 1 are parts too, turned into percentages.
double ReadNumber(const CZynXmlElement& element, LPCTSTR name, double defaultValue = 0);
double ReadRelativeNumber(const CZynXmlElement& element, LPCTSTR name, double defaultValue, bool& isAbsolute);

}
