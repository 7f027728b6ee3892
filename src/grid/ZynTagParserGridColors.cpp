// The colours of grids in tag text. What an element leaves out is the theme's.

#include "core/ZynTagParser.h"
#include "grid/ZynGridColors.h"

// The results of the reads are not looked at, so a missing element is no error and the answer is
// TRUE even for empty text. With only COLOR_FILL present, m_clrBack is read and the other four
// fields stay as the default object has them.
BOOL CZynTagParser::ParseGridColorData(const CString& text, CZynGridColorData& colors)
{
    CZynTagParser parser(text);
    colors = CZynGridColorData();
    parser.ReadColor(u"COLOR_FILL", colors.m_clrBack);
    parser.ReadColor(u"COLOR_TEXT", colors.m_clrText);
    parser.ReadColor(u"COLOR_FILLGRADIENT", colors.m_clrGradient);
    parser.ReadInt(u"GRADIENT_ANGLE", colors.m_nGradientAngle);
    parser.ReadColor(u"COLOR_BORDER", colors.m_clrBorder);
    return TRUE;
}

BOOL CZynTagParser::ParseGridColors(const CString& text, CZynGridColors& colors)
{
    CZynTagParser parser(text);
    // The reset comes before the reads, so no colour the caller had before mixes with those of the
    // new text.
    colors = CZynGridColors();
    parser.ReadColor(u"COLOR_BACKGROUND", colors.m_clrBackground);
    parser.ReadColor(u"COLOR_TEXT", colors.m_clrText);
    parser.ReadColor(u"COLOR_HEADER", colors.m_clrHeader);
    parser.ReadGridColorData(u"EVEN_COLORS", colors.m_EvenColors);
    parser.ReadGridColorData(u"ODD_COLORS", colors.m_OddColors);
    parser.ReadGridColorData(u"GROUP_COLORS", colors.m_GroupColors);
    parser.ReadGridColorData(u"GROUP_SEL_COLORS", colors.m_GroupSelColors);
    parser.ReadGridColorData(u"SEL_COLORS", colors.m_SelColors);
    parser.ReadGridColorData(u"HEADER_COLORS", colors.m_HeaderColors);
    parser.ReadGridColorData(u"HEADER_SEL_COLORS", colors.m_HeaderSelColors);
    parser.ReadGridColorData(u"OFFSET_COLORS", colors.m_OffsetColors);
    parser.ReadColor(u"COLOR_H_LINE", colors.m_clrHorzLine);
    parser.ReadColor(u"COLOR_V_LINE", colors.m_clrVertLine);
    parser.ReadColor(u"COLOR_PREVIEW_TEXT", colors.m_clrPreviewText);
    return TRUE;
}

// A missing tag gives FALSE before anything is parsed, so colors is left untouched.
// ParseGridColors counts on this: a group of colours that the text does not name keeps its
// defaults.
BOOL CZynTagParser::ReadGridColorData(LPCWSTR name, CZynGridColorData& colors)
{
    CString content;
    return ExtractTag(name, content) && ParseGridColorData(content, colors);
}

BOOL CZynTagParser::ReadGridColors(LPCWSTR name, CZynGridColors& colors)
{
    CString content;
    return ExtractTag(name, content) && ParseGridColors(content, colors);
}
