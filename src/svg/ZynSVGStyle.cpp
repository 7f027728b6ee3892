/*
 * Splits style declarations into names and values and keeps the values by property.
 * NextDeclaration cuts one declaration at a time off the front of a text; ParseStyle and
 * GetStyleValue both walk through a text with it. An empty value stands for "not declared", which
 * is what MergeStyle goes by.
 */
#include "svg/ZynSVGStyle.h"

namespace
{

// In the order of CZynSVGStyle::Property, whose numbers are the places here. The assertion below
// checks only the count, not the order.
constexpr svg::Text Names[] = {
    u"fill",
    u"fill-rule",
    u"opacity",
    u"fill-opacity",
    u"stroke",
    u"stroke-width",
    u"stroke-dasharray",
    u"stroke-dashoffset",
    u"stroke-opacity",
    u"stroke-linecap",
    u"stroke-linejoin",
    u"stroke-miterlimit",
    u"clip-path",
    u"mask",
    u"font-family",
    u"font-size",
    u"font-weight",
    u"font-style",
    u"text-decoration",
    u"text-anchor",
    u"dominant-baseline",
    u"visibility",
    u"display",
    u"marker-start",
    u"marker-end",
    u"background-color",
    u"baseline-shift",
    u"paint-order",
    u"filter",
    u"color",
};
static_assert(std::size(Names) == CZynSVGStyle::PropertyCount);

// Views into the text that was parsed, valid for as long as it is.
struct Declaration {
    svg::Text name;
    svg::Text value;
};

// Takes the next declaration off the text; false at its end.
bool NextDeclaration(svg::Text& text, Declaration& declaration)
{
    if (text.empty())
        return false;
    const svg::Text whole = text.substr(0, text.find(u';'));
    // Takes the semicolon, too, unless the text ends without one: "fill:red;opacity:1" leaves
    // "opacity:1", then nothing.
    text.remove_prefix(std::min(whole.size() + 1, text.size()));
    const size_t colon = whole.find(u':');
    declaration = {svg::Trim(whole.substr(0, colon)),
                   colon == svg::Text::npos ? svg::Text() : svg::Trim(whole.substr(colon + 1))};
    return true;
}

// What a word of the "font" shorthand sets.
CZynSVGStyle::Property ClassifyFontToken(svg::Text token)
{
    // Looks at the first character, so a token must not be empty. "bold 12px Arial" gives a
    // weight, a size and a family.
    if (svg::IsDigit(token.front()))
        return CZynSVGStyle::FontSize;
    if (token == u"italic" || token == u"oblique")
        return CZynSVGStyle::FontStyle;
    return token == u"bold" || token == u"normal" ? CZynSVGStyle::FontWeight : CZynSVGStyle::FontFamily;
}

}

void CZynSVGStyle::ParseStyle(svg::Text declarations)
{
    m_values = {};
    svg::Text font;
    for (Declaration declaration; NextDeclaration(declarations, declaration);) {
        if (declaration.value.empty())
            continue;
        if (declaration.name == u"font")
            font = declaration.value;
        for (int i = 0; i < PropertyCount; ++i) {
            if (Names[i] == declaration.name) {
                // The first of several declarations stays, as in GetStyleValue.
                if (m_values[i].IsEmpty())
                    m_values[i] = CString(declaration.value);
                break;
            }
        }
    }
    // The shorthand wins over the single properties beside it.
    for (const svg::Text token : svg::SplitTokens(font, {}))
        m_values[ClassifyFontToken(token)] = CString(token);
}

void CZynSVGStyle::MergeStyle(const CZynSVGStyle& other)
{
    for (int i = 0; i < PropertyCount; ++i) {
        if (!other.m_values[i].IsEmpty())
            m_values[i] = other.m_values[i];
    }
}

svg::Text svg::GetStyleValue(Text declarations, Text property)
{
    for (Declaration declaration; NextDeclaration(declarations, declaration);) {
        if (declaration.name == property)
            return declaration.value;
    }
    return {};
}
