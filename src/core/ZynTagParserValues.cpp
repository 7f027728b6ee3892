/*
 * Converts numbers, points, sizes, rectangles, colours and texts to element text and back. When
 * reading, GetItems and GetColorItems accept nested elements as well as a comma list, and the
 * Parse methods turn the items into values. When writing with a default, a value equal to it gives
 * an empty string, which AppendTag drops, so a reader must start from the same default. Colours
 * read as three channels or as hex digits pass through ApplyColorTheme, which depends on the
 * shared m_changeColor, m_clrBase and m_clrTone. Escape and Unescape work from one table and have
 * to stay inverse to each other.
 */
#include "core/ZynTagParser.h"

#include <algorithm>
#include <cmath>
#include <initializer_list>

#include "drawing/ZynGdiPainter.h"
#include "graphics/ZynColor.h"
#include "graphics/ZynPoint.h"

namespace
{

// In this order when escaping; back with "&" last, so that "&amp;lt;" stays a text about an entity.
constexpr struct {
    // Several entities may stand for one character. Escape writes the first of them, since it
    // leaves no such character for the later rows, while Unescape reads them all.
    LPCWSTR entity;
    WCHAR character;
} Entities[] = {
    {u"&amp;", u'&'},  {u"&lt;", u'<'},    {u"&gt;", u'>'},   {u"&quot;", u'"'}, {u"&apos;", u'\''},
    {u"&circ;", u'^'}, {u"&tilde;", u'~'}, {u"&#09;", u'\t'}, {u"&#x9;", u'\t'}, {u"&#10;", u'\r'},
    {u"&#xA;", u'\r'}, {u"&#0A;", u'\r'},  {u"&#13;", u'\n'}, {u"&#xD;", u'\n'}, {u"&#0D;", u'\n'},
};

constexpr LPCWSTR Blank = u"&#32;";

// The texts of the named elements when all are there, else what a list in the rest of the text holds.
BOOL GetItems(const CString& text, std::initializer_list<LPCWSTR> names, CStringArray& items)
{
    CZynTagParser parser(text);
    if (text.Find(u'<') >= 0) {
        for (LPCWSTR name : names) {
            CString item;
            if (parser.ExtractTag(name, item) && !item.IsEmpty())
                items.Add(item);
        }
        if (items.GetSize() == INT_PTR(names.size()))
            return TRUE;
    }
    // ParseStringArray clears the items first, so an incomplete set of elements doesn't mix with
    // the list. Blank items are dropped before counting: "10,,20" passes as a point, "1, 2, 3"
    // doesn't.
    CZynTagParser::ParseStringArray(parser.GetBuffer(), u",", items, TRUE, FALSE);
    return items.GetSize() == INT_PTR(names.size());
}

// Red, green, blue and perhaps the opacity, or one number; from elements or from a list.
void GetColorItems(const CString& text, CStringArray& items)
{
    CString alpha, red, green, blue;
    CZynTagParser parser(text);
    if (text.Find(u'<') >= 0) {
        parser.ExtractTag(u"A", alpha);
        parser.ExtractTag(u"R", red);
        parser.ExtractTag(u"G", green);
        parser.ExtractTag(u"B", blue);
    }
    // Red, green and blue count only together. The opacity goes last, so indexes 0 to 2 mean the
    // same channels in either notation.
    if (!red.IsEmpty() && !green.IsEmpty() && !blue.IsEmpty()) {
        items.Add(red);
        items.Add(green);
        items.Add(blue);
        if (!alpha.IsEmpty())
            items.Add(alpha);
    } else if (text.Find(u',') < 0 || !CZynTagParser::ParseStringArray(text, u",", items, TRUE, FALSE)) {
        items.RemoveAll();
        items.Add(CString(parser.GetBuffer()).Trim());
    }
}

// Rounds to the nearest step before clamping: 0.5 gives floor(127.5 + 0.5) = 128, and 1.2 stops at
// 255.
int Channel(double value)
{
    return int(std::clamp(std::floor(value * 255 + 0.5), 0.0, 255.0));
}

template <class... Arguments>
CString Element(LPCWSTR name, LPCWSTR format, Arguments... arguments)
{
    CString value;
    value.Format(format, arguments...);
    return CZynTagParser::WriteTag(name, value);
}

}

BOOL CZynTagParser::ReadUnescapedString(LPCWSTR name, CString& value)
{
    if (!ExtractTag(name, value))
        return FALSE;
    Unescape(value);
    return TRUE;
}

// The result tells only whether there was text: " true " sets TRUE, while "1" sets FALSE and still
// counts as read.
BOOL CZynTagParser::ParseBool(const CString& text, BOOL& value)
{
    CString trimmed = CString(text).Trim();
    if (trimmed.IsEmpty())
        return FALSE;
    value = trimmed.CompareNoCase(u"TRUE") == 0;
    return TRUE;
}

BOOL CZynTagParser::ParseInt(const CString& text, int& value)
{
    if (CString(text).Trim().IsEmpty())
        return FALSE;
    value = int(_wtol(text));
    return TRUE;
}

// Goes through 64 bits because _wtol stops at 2147483647; "4294967295" comes through whole, and
// "-1" becomes the same value.
BOOL CZynTagParser::ParseUInt(const CString& text, UINT& value)
{
    if (CString(text).Trim().IsEmpty())
        return FALSE;
    value = UINT(_wtoi64(text));
    return TRUE;
}

BOOL CZynTagParser::ParseDouble(const CString& text, double& value)
{
    if (CString(text).Trim().IsEmpty())
        return FALSE;
    value = _wtof(text);
    return TRUE;
}

BOOL CZynTagParser::ParsePoint(const CString& text, CPoint& point)
{
    CStringArray items;
    if (!GetItems(text, {u"X", u"Y"}, items))
        return FALSE;
    point = CPoint(_wtol(items[0]), _wtol(items[1]));
    return TRUE;
}

BOOL CZynTagParser::ParsePoint3D(const CString& text, CZynPoint& point)
{
    CStringArray items;
    if (!GetItems(text, {u"X", u"Y", u"Z"}, items))
        return FALSE;
    point = CZynPoint(_wtof(items[0]), _wtof(items[1]), _wtof(items[2]));
    return TRUE;
}

BOOL CZynTagParser::ParseSize(const CString& text, CSize& size)
{
    CStringArray items;
    if (!GetItems(text, {u"WIDTH", u"HEIGHT"}, items))
        return FALSE;
    size = CSize(_wtol(items[0]), _wtol(items[1]));
    return TRUE;
}

BOOL CZynTagParser::ParseSizeF(const CString& text, CZynSize& size)
{
    CStringArray items;
    if (!GetItems(text, {u"WIDTH", u"HEIGHT"}, items))
        return FALSE;
    size = CZynSize(_wtof(items[0]), _wtof(items[1]));
    return TRUE;
}

// Tries an offset with a size, then two corners, then four edges as elements or a list. Offset 10,
// 20 with size 30, 40 gives the edges 10, 20, 40, 60.
BOOL CZynTagParser::ParseRect(const CString& text, CRect& rect)
{
    if (text.Find(u'<') >= 0) {
        CZynTagParser parser(text);
        CPoint offset, rightBottom;
        CSize size;
        if (parser.ReadPoint(u"OFFSET", offset) && parser.ReadSize(u"SIZE", size)) {
            rect = CRect(offset, size);
            return TRUE;
        }
        // The second attempt has to start from the full text, whatever the first did to the
        // buffer.
        parser.SetBuffer(text);
        if (parser.ReadPoint(u"LEFTTOP", offset) && parser.ReadPoint(u"RIGHTBOTTOM", rightBottom)) {
            rect = CRect(offset, rightBottom);
            return TRUE;
        }
    }
    CStringArray items;
    if (!GetItems(text, {u"LEFT", u"TOP", u"RIGHT", u"BOTTOM"}, items))
        return FALSE;
    rect = CRect(_wtol(items[0]), _wtol(items[1]), _wtol(items[2]), _wtol(items[3]));
    return TRUE;
}

// The number of items picks the meaning. One is a finished COLORREF in decimal, so 255 is pure
// red; three are channels that follow the theme; four include the opacity and bypass the theme.
// Other counts fail.
BOOL CZynTagParser::ParseColor(const CString& text, COLORREF& color)
{
    CStringArray items;
    GetColorItems(text, items);
    auto channel = [&items](int index) { return BYTE(_wtol(items[index])); };
    switch (items.GetSize()) {
    case 1: color = COLORREF(_wtol(items[0])); return TRUE;
    case 3: color = ApplyColorTheme(RGB(channel(0), channel(1), channel(2))); return TRUE;
    // Cast before the shift, since an opacity of 128 or more would reach an int's sign bit. "255,
    // 0, 0, 128" gives 0x800000FF.
    case 4: color = RGB(channel(0), channel(1), channel(2)) | COLORREF(channel(3)) << 24; return TRUE;
    default: return FALSE;
    }
}

BOOL CZynTagParser::ParseColorF(const CString& text, CZynColor& color)
{
    CStringArray items;
    GetColorItems(text, items);
    if (items.GetSize() < 3)
        return FALSE;
    auto channel = [&items](int index) { return std::clamp(_wtol(items[index]) / 255.0, 0.0, 1.0); };
    color = CZynColor(channel(0), channel(1), channel(2), items.GetSize() > 3 ? channel(3) : 1.0);
    return TRUE;
}

// Only the last six characters count, so "#FF8000" and "0xFF8000" read alike. Red stands first in
// the text but lowest in a COLORREF: 0xFF8000 shifted by 16 gives 0xFF, by 8 gives 0xFF80, of
// which RGB keeps 0x80.
BOOL CZynTagParser::ParseHexColor(const CString& text, COLORREF& color)
{
    CString digits = CString(text).Trim().Right(6);
    if (digits.GetLength() < 6 || digits.SpanIncluding(u"0123456789abcdefABCDEF") != digits)
        return FALSE;
    ULONG value = wcstoul(digits, nullptr, 16);
    color = ApplyColorTheme(RGB(int(value >> 16), int(value >> 8), int(value)));
    return TRUE;
}

BOOL CZynTagParser::ParseColorArray(const CString& text, CArray<COLORREF, COLORREF>& colors)
{
    colors.RemoveAll();
    CStringArray items;
    ParseStringArray(text, u";", items, TRUE, FALSE);
    for (const CString& item : items) {
        if (COLORREF color; ParseHexColor(item, color))
            colors.Add(color);
    }
    return !colors.IsEmpty();
}

BOOL CZynTagParser::ParseStringArray(const CString& text, const CString& separator, CStringArray& items, BOOL trim,
                                     BOOL keepEmpty)
{
    CString rest = text; // may be one of the items
    items.RemoveAll();
    if (trim)
        rest.Trim();
    // An empty separator would never move start forward, and the loop wouldn't end.
    if (rest.IsEmpty() || separator.IsEmpty())
        return FALSE;
    // The bound includes the length so that a separator at the end yields a last empty item: with
    // keepEmpty, "a;" gives "a" at start 0 and an empty item at start 2; start 3 ends the loop.
    for (int start = 0; start <= rest.GetLength();) {
        int end = rest.Find(separator, start);
        if (end < 0)
            end = rest.GetLength();
        CString item = rest.Mid(start, end - start);
        if (trim)
            item.Trim();
        if (keepEmpty || !item.IsEmpty())
            items.Add(item);
        start = end + separator.GetLength();
    }
    return !items.IsEmpty();
}

// m_changeColor, when set, decides alone. Otherwise a colour whose hue is less than 0.2 away from
// the base colour's is moved by the distance from base to tone, and other hues stay as they are.
// With base hue 0.6 and tone hue 0.3, a hue of 0.65 becomes 0.35.
COLORREF CZynTagParser::ApplyColorTheme(COLORREF color)
{
    if (color != NoColor && m_changeColor)
        return m_changeColor(color);
    if (color == NoColor || m_clrBase == NoColor || m_clrTone == NoColor)
        return color;
    struct Hsl {
        explicit Hsl(COLORREF color) { CZynGdiPainter::RGBToHSL(color, &h, &s, &l); }
        double h, s, l;
    } from(m_clrBase), to(m_clrTone), own(color);
    if (std::abs(own.h - from.h) >= 0.2)
        return color;
    auto moved = [](double value, double from, double to) { return std::clamp(value + to - from, 0.0, 1.0); };
    double lightness = to.h > 0.5 ? own.l : moved(own.l, from.l, to.l);
    return CZynGdiPainter::HLSToRGB(moved(own.h, from.h, to.h), lightness, moved(own.s, from.s, to.s));
}

// The value goes in as it is, so free text must pass through Escape first, as WriteString does.
CString CZynTagParser::WriteTag(LPCWSTR name, const CString& value, const CString&, BOOL force)
{
    if (value.IsEmpty() && !force)
        return {};
    return u'<' + CString(name) + u'>' + value + u"</" + name + u'>';
}

CString CZynTagParser::WriteString(LPCWSTR name, const CString& value, const CString& fallback, BOOL force)
{
    return WriteTag(name, Escape(value), Escape(fallback), force);
}

CString CZynTagParser::WriteBool(LPCWSTR name, BOOL value, BOOL isDefault)
{
    return !value == !isDefault ? CString() : WriteTag(name, value ? u"TRUE" : u"FALSE");
}

CString CZynTagParser::WriteInt(LPCWSTR name, int value, int fallback)
{
    return value == fallback ? CString() : Element(name, u"%d", value);
}

CString CZynTagParser::WriteUInt(LPCWSTR name, UINT value, UINT fallback)
{
    return value == fallback ? CString() : Element(name, u"%u", value);
}

// The comparison with the default is exact, but %f keeps six decimals: 0.1234567 is written as
// 0.123457.
CString CZynTagParser::WriteDouble(LPCWSTR name, double value, double fallback)
{
    return value == fallback ? CString() : Element(name, u"%f", value);
}

CString CZynTagParser::WritePoint(LPCWSTR name, const CPoint& point, const CPoint& pointDefault)
{
    return point == pointDefault ? CString() : Element(name, u"%d, %d", point.x, point.y);
}

CString CZynTagParser::WritePoint3D(LPCWSTR name, const CZynPoint& point, const CZynPoint& pointDefault)
{
    return point == pointDefault ? CString() : Element(name, u"%f, %f, %f", point.x, point.y, point.z);
}

CString CZynTagParser::WriteSize(LPCWSTR name, const CSize& size, const CSize& defaultSize)
{
    return size == defaultSize ? CString() : Element(name, u"%d, %d", size.cx, size.cy);
}

CString CZynTagParser::WriteSizeF(LPCWSTR name, const CZynSize& size, const CZynSize& defaultSize)
{
    return size == defaultSize ? CString() : Element(name, u"%f, %f", size.cx, size.cy);
}

CString CZynTagParser::WriteRect(LPCWSTR name, const CRect& rect, const CRect& defaultRect)
{
    return rect == defaultRect ? CString()
                               : Element(name, u"%d, %d, %d, %d", rect.left, rect.top, rect.right, rect.bottom);
}

CString CZynTagParser::WriteColor(LPCWSTR name, COLORREF color)
{
    return Element(name, u"%d, %d, %d", int(GetRValue(color)), int(GetGValue(color)), int(GetBValue(color)));
}

CString CZynTagParser::WriteColor(LPCWSTR name, COLORREF color, COLORREF colorDefault)
{
    return color == colorDefault ? CString() : WriteColor(name, color);
}

// An opaque colour gets three channels, and ParseColorF fills in the opacity of 1 again. An
// opacity of 0.5 is written as 128.
CString CZynTagParser::WriteColorF(LPCWSTR name, const CZynColor& color)
{
    if (color.a == 1.0)
        return WriteColor(name, color.ToCOLORREF());
    COLORREF opaque = color.ToCOLORREF();
    return Element(name, u"%d, %d, %d, %d", int(GetRValue(opaque)), int(GetGValue(opaque)), int(GetBValue(opaque)),
                   Channel(color.a));
}

CString CZynTagParser::WriteColorF(LPCWSTR name, const CZynColor& color, const CZynColor& colorDefault)
{
    return color == colorDefault ? CString() : WriteColorF(name, color);
}

// Each colour takes exactly six digits, zeros included, as ParseHexColor needs them. RGB(255, 128,
// 0) becomes "ff8000".
CString CZynTagParser::WriteColorArray(const CArray<COLORREF, COLORREF>& colors)
{
    CString colorsText;
    for (COLORREF color : colors) {
        if (!colorsText.IsEmpty())
            colorsText += u';';
        colorsText.AppendFormat(u"%02x%02x%02x", int(GetRValue(color)), int(GetGValue(color)), int(GetBValue(color)));
    }
    return colorsText;
}

void CZynTagParser::AppendTag(CString& output, const CString& element)
{
    if (element.IsEmpty())
        return;
    if (m_bFormatTags && !output.IsEmpty())
        output += u"\r\n";
    output += element;
}

// Indents a finished block by one tab per nesting level, since the breaks of inner levels are
// replaced again at each outer one. Breaks within texts from WriteString are entities by then and
// stay untouched.
void CZynTagParser::AppendTagIndented(CString& output, LPCWSTR name, CString block, BOOL force)
{
    if (block.IsEmpty() && !force)
        return;
    if (m_bFormatTags && !block.IsEmpty()) {
        // The first break is added before the replacement so that the first line gets its tab too;
        // the last comes after it, so that the closing tag stays at the outer level.
        block = u"\r\n" + block;
        block.Replace(u"\r\n", u"\r\n\t");
        block += u"\r\n";
    }
    AppendTag(output, WriteTag(name, block, CString(), TRUE));
}

CString CZynTagParser::Escape(LPCWSTR text)
{
    CString escaped(text);
    // The ampersand row has to run first, or the ampersands of entities just written would be
    // escaped again.
    for (const auto& [entity, character] : Entities) {
        if (escaped.Find(character) >= 0)
            escaped.Replace(CString(character), entity);
    }
    // Readers leave out what is blank around a text.
    if (escaped.GetLength() > 0 && escaped[0] == u' ')
        escaped = Blank + escaped.Mid(1);
    // Only the outermost blanks need this. A text of one blank was replaced above and now ends in
    // ";", so it isn't replaced twice.
    if (const int last = escaped.GetLength() - 1; last >= 0 && escaped[last] == u' ')
        escaped = escaped.Left(last) + Blank;
    return escaped;
}

void CZynTagParser::Unescape(CString& text)
{
    if (text.Find(u'&') < 0)
        return;
    for (const auto& [entity, character] : Entities) {
        if (character != u'&')
            text.Replace(entity, CString(character));
    }
    text.Replace(Blank, u" ");
    text.Replace(u"&amp;", u"&");
}
