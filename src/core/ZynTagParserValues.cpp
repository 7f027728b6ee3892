#include "core/ZynTagParser.h"

#include <algorithm>
#include <cmath>
#include <initializer_list>

#include "drawing/ZynGdiPainter.h"
#include "graphics/ZynColor.h"
#include "graphics/ZynPoint.h"

namespace
{

constexpr COLORREF None = COLORREF(-1);

// In this order when escaping; back with "&" last, so that "&amp;lt;" stays a text about an entity.
constexpr struct {
    LPCWSTR entity;
    WCHAR character;
} Entities[] = {
    {u"&amp;", u'&'},  {u"&lt;", u'<'},    {u"&gt;", u'>'},   {u"&quot;", u'"'}, {u"&apos;", u'\''},
    {u"&circ;", u'^'}, {u"&tilde;", u'~'}, {u"&#09;", u'\t'}, {u"&#x9;", u'\t'}, {u"&#10;", u'\r'},
    {u"&#xA;", u'\r'}, {u"&#0A;", u'\r'},  {u"&#13;", u'\n'}, {u"&#xD;", u'\n'}, {u"&#0D;", u'\n'},
};

// The texts of the named elements when all are there, else what a list in the rest of the text holds.
BOOL GetItems(const CString& strText, std::initializer_list<LPCWSTR> names, CStringArray& items)
{
    CZynTagParser parser(strText);
    if (strText.Find(u'<') >= 0) {
        for (LPCWSTR lpszName : names) {
            CString strItem;
            if (parser.ExtractTag(lpszName, strItem) && !strItem.IsEmpty())
                items.Add(strItem);
        }
        if (items.GetSize() == INT_PTR(names.size()))
            return TRUE;
    }
    CZynTagParser::ParseStringArray(parser.GetBuffer(), u",", items, TRUE, FALSE);
    return items.GetSize() == INT_PTR(names.size());
}

// Red, green, blue and perhaps the opacity, or one number; from elements or from a list.
void GetColorItems(const CString& strText, CStringArray& items)
{
    CString strAlpha, strRed, strGreen, strBlue;
    CZynTagParser parser(strText);
    if (strText.Find(u'<') >= 0) {
        parser.ExtractTag(u"A", strAlpha);
        parser.ExtractTag(u"R", strRed);
        parser.ExtractTag(u"G", strGreen);
        parser.ExtractTag(u"B", strBlue);
    }
    if (!strRed.IsEmpty() && !strGreen.IsEmpty() && !strBlue.IsEmpty()) {
        items.Add(strRed);
        items.Add(strGreen);
        items.Add(strBlue);
        if (!strAlpha.IsEmpty())
            items.Add(strAlpha);
    } else if (strText.Find(u',') < 0 || !CZynTagParser::ParseStringArray(strText, u",", items, TRUE, FALSE)) {
        items.RemoveAll();
        items.Add(CString(parser.GetBuffer()).Trim());
    }
}

int Channel(double value)
{
    return int(std::clamp(std::floor(value * 255 + 0.5), 0.0, 255.0));
}

template <class... Arguments>
CString Element(LPCWSTR lpszName, LPCWSTR lpszFormat, Arguments... arguments)
{
    CString strValue;
    strValue.Format(lpszFormat, arguments...);
    return CZynTagParser::WriteTag(lpszName, strValue);
}

}

BOOL CZynTagParser::ReadUnescapedString(LPCWSTR lpszName, CString& strValue)
{
    if (!ExtractTag(lpszName, strValue))
        return FALSE;
    Unescape(strValue);
    return TRUE;
}

BOOL CZynTagParser::ParseBool(const CString& strText, BOOL& bValue)
{
    CString strTrimmed = CString(strText).Trim();
    if (strTrimmed.IsEmpty())
        return FALSE;
    bValue = strTrimmed.CompareNoCase(u"TRUE") == 0;
    return TRUE;
}

BOOL CZynTagParser::ParseInt(const CString& strText, int& nValue)
{
    if (CString(strText).Trim().IsEmpty())
        return FALSE;
    nValue = int(_wtol(strText));
    return TRUE;
}

BOOL CZynTagParser::ParseUInt(const CString& strText, UINT& nValue)
{
    if (CString(strText).Trim().IsEmpty())
        return FALSE;
    nValue = UINT(_wtoi64(strText));
    return TRUE;
}

BOOL CZynTagParser::ParseDouble(const CString& strText, double& dValue)
{
    if (CString(strText).Trim().IsEmpty())
        return FALSE;
    dValue = _wtof(strText);
    return TRUE;
}

BOOL CZynTagParser::ParsePoint(const CString& strText, CPoint& point)
{
    CStringArray items;
    if (!GetItems(strText, {u"X", u"Y"}, items))
        return FALSE;
    point = CPoint(_wtol(items[0]), _wtol(items[1]));
    return TRUE;
}

BOOL CZynTagParser::ParsePoint3D(const CString& strText, CZynPoint& point)
{
    CStringArray items;
    if (!GetItems(strText, {u"X", u"Y", u"Z"}, items))
        return FALSE;
    point = CZynPoint(_wtof(items[0]), _wtof(items[1]), _wtof(items[2]));
    return TRUE;
}

BOOL CZynTagParser::ParseSize(const CString& strText, CSize& size)
{
    CStringArray items;
    if (!GetItems(strText, {u"WIDTH", u"HEIGHT"}, items))
        return FALSE;
    size = CSize(_wtol(items[0]), _wtol(items[1]));
    return TRUE;
}

BOOL CZynTagParser::ParseSizeF(const CString& strText, CZynSize& size)
{
    CStringArray items;
    if (!GetItems(strText, {u"WIDTH", u"HEIGHT"}, items))
        return FALSE;
    size = CZynSize(_wtof(items[0]), _wtof(items[1]));
    return TRUE;
}

BOOL CZynTagParser::ParseRect(const CString& strText, CRect& rect)
{
    if (strText.Find(u'<') >= 0) {
        CZynTagParser parser(strText);
        CPoint offset, rightBottom;
        CSize size;
        if (parser.ReadPoint(u"OFFSET", offset) && parser.ReadSize(u"SIZE", size)) {
            rect = CRect(offset, size);
            return TRUE;
        }
        parser.SetBuffer(strText);
        if (parser.ReadPoint(u"LEFTTOP", offset) && parser.ReadPoint(u"RIGHTBOTTOM", rightBottom)) {
            rect = CRect(offset, rightBottom);
            return TRUE;
        }
    }
    CStringArray items;
    if (!GetItems(strText, {u"LEFT", u"TOP", u"RIGHT", u"BOTTOM"}, items))
        return FALSE;
    rect = CRect(_wtol(items[0]), _wtol(items[1]), _wtol(items[2]), _wtol(items[3]));
    return TRUE;
}

BOOL CZynTagParser::ParseColor(const CString& strText, COLORREF& color)
{
    CStringArray items;
    GetColorItems(strText, items);
    auto channel = [&items](int nIndex) { return BYTE(_wtol(items[nIndex])); };
    switch (items.GetSize()) {
    case 1: color = COLORREF(_wtol(items[0])); return TRUE;
    case 3: color = ApplyColorTheme(RGB(channel(0), channel(1), channel(2))); return TRUE;
    case 4: color = RGB(channel(0), channel(1), channel(2)) | COLORREF(channel(3)) << 24; return TRUE;
    default: return FALSE;
    }
}

BOOL CZynTagParser::ParseColorF(const CString& strText, CZynColor& color)
{
    CStringArray items;
    GetColorItems(strText, items);
    if (items.GetSize() < 3)
        return FALSE;
    auto channel = [&items](int nIndex) { return std::clamp(_wtol(items[nIndex]) / 255.0, 0.0, 1.0); };
    color = CZynColor(channel(0), channel(1), channel(2), items.GetSize() > 3 ? channel(3) : 1.0);
    return TRUE;
}

BOOL CZynTagParser::ParseHexColor(const CString& strText, COLORREF& color)
{
    CString strDigits = CString(strText).Trim().Right(6);
    if (strDigits.GetLength() < 6 || strDigits.SpanIncluding(u"0123456789abcdefABCDEF") != strDigits)
        return FALSE;
    ULONG value = wcstoul(strDigits, nullptr, 16);
    color = ApplyColorTheme(RGB(int(value >> 16), int(value >> 8), int(value)));
    return TRUE;
}

BOOL CZynTagParser::ParseColorArray(const CString& strText, CArray<COLORREF, COLORREF>& colors)
{
    colors.RemoveAll();
    CStringArray items;
    ParseStringArray(strText, u";", items, TRUE, FALSE);
    for (const CString& strItem : items) {
        if (COLORREF color; ParseHexColor(strItem, color))
            colors.Add(color);
    }
    return !colors.IsEmpty();
}

BOOL CZynTagParser::ParseStringArray(const CString& strText, const CString& strSeparator, CStringArray& items,
                                     BOOL bTrim, BOOL bKeepEmpty)
{
    CString strRest = strText; // may be one of the items
    items.RemoveAll();
    if (bTrim)
        strRest.Trim();
    if (strRest.IsEmpty() || strSeparator.IsEmpty())
        return FALSE;
    for (int nStart = 0; nStart <= strRest.GetLength();) {
        int nEnd = strRest.Find(strSeparator, nStart);
        if (nEnd < 0)
            nEnd = strRest.GetLength();
        CString strItem = strRest.Mid(nStart, nEnd - nStart);
        if (bTrim)
            strItem.Trim();
        if (bKeepEmpty || !strItem.IsEmpty())
            items.Add(strItem);
        nStart = nEnd + strSeparator.GetLength();
    }
    return !items.IsEmpty();
}

COLORREF CZynTagParser::ApplyColorTheme(COLORREF color)
{
    if (color == None || m_clrBase == None || m_clrTone == None)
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

CString CZynTagParser::WriteTag(LPCWSTR lpszName, const CString& strValue, const CString&, BOOL bForce)
{
    if (strValue.IsEmpty() && !bForce)
        return {};
    return u'<' + CString(lpszName) + u'>' + strValue + u"</" + lpszName + u'>';
}

CString CZynTagParser::WriteString(LPCWSTR lpszName, const CString& strValue, const CString& strDefault, BOOL bForce)
{
    return WriteTag(lpszName, Escape(strValue), Escape(strDefault), bForce);
}

CString CZynTagParser::WriteBool(LPCWSTR lpszName, BOOL bValue, BOOL bDefault)
{
    return !bValue == !bDefault ? CString() : WriteTag(lpszName, bValue ? u"TRUE" : u"FALSE");
}

CString CZynTagParser::WriteInt(LPCWSTR lpszName, int nValue, int nDefault)
{
    return nValue == nDefault ? CString() : Element(lpszName, u"%d", nValue);
}

CString CZynTagParser::WriteUInt(LPCWSTR lpszName, UINT nValue, UINT nDefault)
{
    return nValue == nDefault ? CString() : Element(lpszName, u"%u", nValue);
}

CString CZynTagParser::WriteDouble(LPCWSTR lpszName, double dValue, double dDefault)
{
    return dValue == dDefault ? CString() : Element(lpszName, u"%f", dValue);
}

CString CZynTagParser::WritePoint(LPCWSTR lpszName, const CPoint& point, const CPoint& pointDefault)
{
    return point == pointDefault ? CString() : Element(lpszName, u"%d, %d", point.x, point.y);
}

CString CZynTagParser::WritePoint3D(LPCWSTR lpszName, const CZynPoint& point, const CZynPoint& pointDefault)
{
    return point == pointDefault ? CString() : Element(lpszName, u"%f, %f, %f", point.x, point.y, point.z);
}

CString CZynTagParser::WriteSize(LPCWSTR lpszName, const CSize& size, const CSize& sizeDefault)
{
    return size == sizeDefault ? CString() : Element(lpszName, u"%d, %d", size.cx, size.cy);
}

CString CZynTagParser::WriteSizeF(LPCWSTR lpszName, const CZynSize& size, const CZynSize& sizeDefault)
{
    return size == sizeDefault ? CString() : Element(lpszName, u"%f, %f", size.cx, size.cy);
}

CString CZynTagParser::WriteRect(LPCWSTR lpszName, const CRect& rect, const CRect& rectDefault)
{
    return rect == rectDefault ? CString()
                               : Element(lpszName, u"%d, %d, %d, %d", rect.left, rect.top, rect.right, rect.bottom);
}

CString CZynTagParser::WriteColor(LPCWSTR lpszName, COLORREF color)
{
    return Element(lpszName, u"%d, %d, %d", int(GetRValue(color)), int(GetGValue(color)), int(GetBValue(color)));
}

CString CZynTagParser::WriteColor(LPCWSTR lpszName, COLORREF color, COLORREF colorDefault)
{
    return color == colorDefault ? CString() : WriteColor(lpszName, color);
}

CString CZynTagParser::WriteColorF(LPCWSTR lpszName, const CZynColor& color)
{
    if (color.a == 1.0)
        return WriteColor(lpszName, color.ToCOLORREF());
    COLORREF opaque = color.ToCOLORREF();
    return Element(lpszName, u"%d, %d, %d, %d", int(GetRValue(opaque)), int(GetGValue(opaque)), int(GetBValue(opaque)),
                   Channel(color.a));
}

CString CZynTagParser::WriteColorF(LPCWSTR lpszName, const CZynColor& color, const CZynColor& colorDefault)
{
    return color == colorDefault ? CString() : WriteColorF(lpszName, color);
}

CString CZynTagParser::WriteColorArray(const CArray<COLORREF, COLORREF>& colors)
{
    CString strColors;
    for (COLORREF color : colors) {
        if (!strColors.IsEmpty())
            strColors += u';';
        strColors.AppendFormat(u"%02x%02x%02x", int(GetRValue(color)), int(GetGValue(color)), int(GetBValue(color)));
    }
    return strColors;
}

void CZynTagParser::AppendTag(CString& strOutput, const CString& strElement)
{
    if (strElement.IsEmpty())
        return;
    if (m_bFormatTags && !strOutput.IsEmpty())
        strOutput += u"\r\n";
    strOutput += strElement;
}

void CZynTagParser::AppendTagIndented(CString& strOutput, LPCWSTR lpszName, CString strBlock, BOOL bForce)
{
    if (strBlock.IsEmpty() && !bForce)
        return;
    if (m_bFormatTags && !strBlock.IsEmpty()) {
        strBlock = u"\r\n" + strBlock;
        strBlock.Replace(u"\r\n", u"\r\n\t");
        strBlock += u"\r\n";
    }
    AppendTag(strOutput, WriteTag(lpszName, strBlock, CString(), TRUE));
}

CString CZynTagParser::Escape(LPCWSTR lpszText)
{
    CString strEscaped(lpszText);
    for (const auto& [entity, character] : Entities) {
        if (strEscaped.Find(character) >= 0)
            strEscaped.Replace(CString(character), entity);
    }
    return strEscaped;
}

void CZynTagParser::Unescape(CString& strText)
{
    if (strText.Find(u'&') < 0)
        return;
    for (const auto& [entity, character] : Entities) {
        if (character != u'&')
            strText.Replace(entity, CString(character));
    }
    strText.Replace(u"&amp;", u"&");
}
