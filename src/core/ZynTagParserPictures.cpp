// Pictures, brushes, texts, strokes and skins in tag text. What an element leaves out has its default value.

#include <algorithm>
#include <cmath>
#include <set>

#include "core/ZynTagParser.h"
#include "core/ZynToolTipParams.h"
#include "drawing/ZynControlRenderer.h"
#include "graphics/ZynBrush.h"
#include "graphics/ZynImage.h"
#include "graphics/ZynStrokeStyle.h"
#include "graphics/ZynTextFormat.h"
#include "grid/ZynGridColors.h"

namespace
{

constexpr COLORREF None = COLORREF(-1);

int ReadInt(CZynTagParser& parser, LPCWSTR lpszName, int nDefault)
{
    parser.ReadInt(lpszName, nDefault);
    return nDefault;
}

int ReadInt(CZynTagParser& parser, LPCWSTR lpszName, int nDefault, int nMost)
{
    return std::clamp(ReadInt(parser, lpszName, nDefault), 0, nMost);
}

BOOL ReadBool(CZynTagParser& parser, LPCWSTR lpszName, BOOL bDefault)
{
    parser.ReadBool(lpszName, bDefault);
    return bDefault;
}

double ReadDouble(CZynTagParser& parser, LPCWSTR lpszName, double dDefault)
{
    parser.ReadDouble(lpszName, dDefault);
    return dDefault;
}

COLORREF ReadColor(CZynTagParser& parser, LPCWSTR lpszName)
{
    COLORREF color = None;
    parser.ReadColor(lpszName, color);
    return color;
}

void SetTransparentColor(CZynImageStrip& strip, COLORREF color)
{
    if (strip.m_clrTransparent == color)
        return;
    strip.m_clrTransparent = color;
    strip.CreateStateImages(CZynImageStrip::StateFaded);
    strip.CreateStateImages(CZynImageStrip::StateShadow);
}

// Images only point to the names of their types.
LPCTSTR KeepTypeName(const CString& strType)
{
    static auto* pNames = new std::set<std::u16string>; // as long as the program
    return pNames->emplace(strType.GetString()).first->c_str();
}

// Hands the content of an element to the parser of its kind.
template <class Value, class... More>
BOOL ReadValue(CZynTagParser& parser, LPCWSTR lpszName, BOOL (*parse)(const CString&, Value&, More...), Value& value,
               More... more)
{
    CString strContent;
    return parser.ExtractTag(lpszName, strContent) && parse(strContent, value, more...);
}

}

BOOL CZynTagParser::ReadImageStrip(LPCWSTR lpszName, CZynImageStrip& strip, UINT nResourceId)
{
    return ReadValue(*this, lpszName, ParseImageStrip, strip, nResourceId);
}

BOOL CZynTagParser::ReadRendererParams(LPCWSTR lpszName, CZynRendererSpec& spec)
{
    return ReadValue(*this, lpszName, ParseRendererParams, spec);
}

BOOL CZynTagParser::ReadRenderer(LPCWSTR lpszName, CZynControlRenderer& renderer, UINT nResourceId)
{
    return ReadValue(*this, lpszName, ParseRenderer, renderer, nResourceId);
}

BOOL CZynTagParser::ReadToolTipParams(LPCWSTR lpszName, CZynToolTipParams& params)
{
    return ReadValue(*this, lpszName, ParseToolTipParams, params);
}

BOOL CZynTagParser::ReadBrush(LPCWSTR lpszName, CZynBrush& brush)
{
    return ReadValue(*this, lpszName, ParseBrush, brush);
}

BOOL CZynTagParser::ReadTextFormat(LPCWSTR lpszName, CZynTextFormat& format)
{
    return ReadValue(*this, lpszName, ParseTextFormat, format);
}

BOOL CZynTagParser::ReadStrokeStyle(LPCWSTR lpszName, CZynStrokeStyle& style)
{
    return ReadValue(*this, lpszName, ParseStrokeStyle, style);
}

BOOL CZynTagParser::ReadGridColorData(LPCWSTR lpszName, CZynGridColorData& colors)
{
    return ReadValue(*this, lpszName, ParseGridColorData, colors);
}

BOOL CZynTagParser::ReadGridColors(LPCWSTR lpszName, CZynGridColors& colors)
{
    return ReadValue(*this, lpszName, ParseGridColors, colors);
}

// --- Strips, skins, tooltips

BOOL CZynTagParser::ParseImageStrip(const CString& strText, CZynImageStrip& strip, UINT nResourceId)
{
    CSize size = strip.m_sizeImage;
    strip.Clear();
    SetTransparentColor(strip, None);

    CZynTagParser parser(strText);
    parser.ReadSize(u"SIZE", size);
    strip.m_bCheckPreMultiplied = ::ReadBool(parser, u"PREMLTCHECK", TRUE);
    strip.m_bMapTo3DColors = ::ReadBool(parser, u"MAPTO3D", TRUE);
    if (size != CSize(0, 0))
        strip.m_sizeImage = size;
    if (!strip.Load(nResourceId))
        return FALSE;
    if (size == CSize(0, 0))
        strip.SetSingleImage();

    COLORREF clrTransparent = None;
    const BOOL bKeyed = parser.ReadColor(u"TRANSPARENT", clrTransparent);
    if (bKeyed)
        SetTransparentColor(strip, clrTransparent);
    if (m_clrBase != None && m_clrTone != None)
        strip.AdaptColors(m_clrBase, m_clrTone, TRUE);
    if (CZynImageStrip::IsRTL() && !bKeyed && strip.m_nBitsPerPixel >= 32)
        strip.Mirror();
    return TRUE;
}

BOOL CZynTagParser::ParseRendererParams(const CString& strText, CZynRendererSpec& spec)
{
    CZynTagParser parser(strText);
    CZynRendererSpec fresh;
    fresh.SetResourceID(spec.GetResourceID());
    fresh.SetColorAdaptation(m_clrBase, m_clrTone);
    CSize size;
    if (!parser.ReadRect(u"RECT", fresh.rectImage) && parser.ReadSize(u"SIZE", size))
        fresh.rectImage = CRect(CPoint(0, 0), size);
    if (fresh.rectImage.IsRectEmpty())
        return FALSE;
    parser.ReadRect(u"CORNERS", fresh.rectCorners);
    parser.ReadRect(u"SIDES", fresh.rectSides);
    parser.ReadRect(u"INTERIOR", fresh.rectInter);
    parser.ReadColor(u"TRANSPARENT", fresh.clrTransparent);
    parser.ReadBool(u"PREMLTCHECK", fresh.bPreMultiplyCheck);
    parser.ReadBool(u"MAPTO3D", fresh.bMapTo3DColors);
    spec = fresh;
    return TRUE;
}

BOOL CZynTagParser::ParseRenderer(const CString& strText, CZynControlRenderer& renderer, UINT nResourceId)
{
    renderer.CleanUp();
    CZynRendererSpec spec(nResourceId, CRect(0, 0, 0, 0), CRect(0, 0, 0, 0));
    return ParseRendererParams(strText, spec) && renderer.Create(spec);
}

BOOL CZynTagParser::ParseToolTipParams(const CString& strText, CZynToolTipParams& params)
{
    CZynTagParser parser(strText);
    params = CZynToolTipParams();
    parser.ReadBool(u"BALLON", params.m_bBalloonTooltip);
    parser.ReadBool(u"DRAW_ICON", params.m_bDrawIcon);
    parser.ReadBool(u"DRAW_DESCRIPTION", params.m_bDrawDescription);
    parser.ReadInt(u"MAX_DESC_WIDTH", params.m_nMaxDescrWidth);
    parser.ReadBool(u"ROUNDED_CORNERS", params.m_bRoundedCorners);
    parser.ReadBool(u"BOLD_LABEL", params.m_bBoldLabel);
    params.m_clrFill = ::ReadColor(parser, u"COLOR_FILL");
    params.m_clrFillGradient = ::ReadColor(parser, u"COLOR_FILLGRADIENT");
    parser.ReadInt(u"GRADIENT_ANGLE", params.m_nGradientAngle);
    params.m_clrText = ::ReadColor(parser, u"COLOR_TEXT");
    params.m_clrBorder = ::ReadColor(parser, u"COLOR_BORDER");
    parser.ReadBool(u"DRAW_SEPARATOR", params.m_bDrawSeparator);
    return TRUE;
}

// --- Colours of grids

BOOL CZynTagParser::ParseGridColorData(const CString& strText, CZynGridColorData& colors)
{
    CZynTagParser parser(strText);
    colors = CZynGridColorData();
    colors.m_clrBack = ::ReadColor(parser, u"COLOR_FILL");
    colors.m_clrText = ::ReadColor(parser, u"COLOR_TEXT");
    colors.m_clrGradient = ::ReadColor(parser, u"COLOR_FILLGRADIENT");
    parser.ReadInt(u"GRADIENT_ANGLE", colors.m_nGradientAngle);
    colors.m_clrBorder = ::ReadColor(parser, u"COLOR_BORDER");
    return TRUE;
}

BOOL CZynTagParser::ParseGridColors(const CString& strText, CZynGridColors& colors)
{
    CZynTagParser parser(strText);
    colors = CZynGridColors();
    colors.m_clrBackground = ::ReadColor(parser, u"COLOR_BACKGROUND");
    colors.m_clrText = ::ReadColor(parser, u"COLOR_TEXT");
    colors.m_clrHeader = ::ReadColor(parser, u"COLOR_HEADER");
    parser.ReadGridColorData(u"EVEN_COLORS", colors.m_EvenColors);
    parser.ReadGridColorData(u"ODD_COLORS", colors.m_OddColors);
    parser.ReadGridColorData(u"GROUP_COLORS", colors.m_GroupColors);
    parser.ReadGridColorData(u"GROUP_SEL_COLORS", colors.m_GroupSelColors);
    parser.ReadGridColorData(u"SEL_COLORS", colors.m_SelColors);
    parser.ReadGridColorData(u"HEADER_COLORS", colors.m_HeaderColors);
    parser.ReadGridColorData(u"HEADER_SEL_COLORS", colors.m_HeaderSelColors);
    parser.ReadGridColorData(u"OFFSET_COLORS", colors.m_OffsetColors);
    colors.m_clrHorzLine = ::ReadColor(parser, u"COLOR_H_LINE");
    colors.m_clrVertLine = ::ReadColor(parser, u"COLOR_V_LINE");
    colors.m_clrPreviewText = ::ReadColor(parser, u"COLOR_PREVIEW_TEXT");
    return TRUE;
}

// --- Images

BOOL CZynTagParser::ParseImage(const CString& strText, CZynImage& image, UINT nResourceId)
{
    CZynTagParser parser(strText);
    if (nResourceId == UINT(-1)) {
        nResourceId = 0;
        parser.ReadUInt(u"RESOURCE_ID", nResourceId);
    }
    CString strType, strPath;
    parser.ReadString(u"RESOURCE_TYPE", strType);
    parser.ReadUnescapedString(u"PATH", strPath);
    if (nResourceId)
        image.SetResource(nResourceId, strType.IsEmpty() ? nullptr : KeepTypeName(strType));
    else if (!strPath.IsEmpty())
        image.SetPath(strPath);
    else
        return FALSE;

    image.SetMapTo3DColors(::ReadBool(parser, u"MAPTO3D", image.IsMappedTo3DColors()));
    const double dRatio = ::ReadDouble(parser, u"LIGHT_RATIO", 0);
    if (dRatio > 2)
        image.SetLuminance(dRatio - 2);
    else if (dRatio > 1)
        image.MakeLighter(dRatio - 1);
    else if (dRatio > 0 && dRatio < 1)
        image.MakeDarker(dRatio);
    CZynColor theme;
    if (parser.ReadColorF(u"COLOR_THEME", theme) && !theme.IsEmpty())
        image.SetColorTheme(theme);
    CZynSize size;
    if (parser.ReadSizeF(u"SIZE_DEST", size) && (size.cx != 0 || size.cy != 0))
        image.SetSize(size);
    return TRUE;
}

CString CZynTagParser::FormatImage(const CZynImage& image, BOOL bForce, BOOL bWithResourceID)
{
    CString strText;
    if (image.IsEmpty() && !bForce)
        return strText;
    if (bWithResourceID)
        AppendTag(strText, WriteUInt(u"RESOURCE_ID", image.GetResourceId(), 0));
    AppendTag(strText, WriteTag(u"RESOURCE_TYPE", image.GetResourceType()));
    AppendTag(strText, WriteString(u"PATH", image.GetPath()));
    AppendTag(strText, WriteBool(u"MAPTO3D", image.IsMappedTo3DColors(), FALSE));
    AppendTag(strText, WriteDouble(u"LIGHT_RATIO", image.GetLightRatio(), 1.0));
    AppendTag(strText, WriteColorF(u"COLOR_THEME", image.GetColorTheme(), CZynColor()));
    AppendTag(strText, WriteSizeF(u"SIZE_DEST", image.GetRequestedSize(), CZynSize()));
    return strText;
}

// --- Brushes

BOOL CZynTagParser::ParseBrush(const CString& strText, CZynBrush& brush)
{
    CZynTagParser parser(strText);
    // Taken out first: a texture has a colour element of its own.
    CString strTexture, strColors;
    const BOOL bTexture = parser.ExtractTag(u"TEXTURE", strTexture);
    const int nType = ::ReadInt(parser, u"TYPE", 0, ZynGradientPipeVertical);
    const double dOpacity = ::ReadInt(parser, u"OPACITY", 255, 255) / 255.0;
    if (nType == ZynGradientNone) {
        CZynColor color;
        parser.ReadColorF(u"COLOR", color);
        brush.SetColor(color, dOpacity);
    } else {
        CZynColor color1 = brush.GetColor(), color2 = brush.GetColor2();
        if (parser.ExtractTag(u"COLORS", strColors)) {
            CZynTagParser colors(strColors);
            colors.ReadColorF(u"COLOR", color1);
            colors.ReadColorF(u"COLOR", color2);
        }
        brush.SetColors(color1, color2, nType, dOpacity);
    }
    if (bTexture) {
        CZynTagParser texture(strTexture);
        const BOOL bWatermark = ::ReadBool(texture, u"WATERMARK", FALSE);
        CZynImage image;
        if (ParseImage(texture.GetBuffer(), image))
            brush.SetImage(image, brush.GetColor(), bWatermark);
    }
    return TRUE;
}

CString CZynTagParser::FormatBrush(const CZynBrush& brush, BOOL bForce)
{
    CString strText;
    if (brush.IsFullyEmpty() && brush.GetGradientType() == ZynGradientNone && !bForce)
        return strText;
    AppendTag(strText, WriteInt(u"TYPE", brush.GetGradientType(), 0));
    if (brush.GetGradientType() == ZynGradientNone) {
        AppendTag(strText, WriteColorF(u"COLOR", brush.GetColor()));
    } else {
        CString strColors;
        AppendTag(strColors, WriteColorF(u"COLOR", brush.GetColor()));
        AppendTag(strColors, WriteColorF(u"COLOR", brush.GetColor2()));
        AppendTagIndented(strText, u"COLORS", strColors);
    }
    const int nOpacity = std::clamp(int(std::floor(brush.GetOpacity() * 255 + 0.5)), 0, 255);
    AppendTag(strText, WriteInt(u"OPACITY", nOpacity, 255));
    if (const CZynImage* pImage = brush.GetImage(); pImage && !pImage->IsEmpty()) {
        CString strTexture = FormatImage(*pImage, FALSE, TRUE);
        AppendTag(strTexture, WriteBool(u"WATERMARK", brush.IsImageAlignedToSurface(), FALSE));
        AppendTagIndented(strText, u"TEXTURE", strTexture);
    }
    return strText;
}

// --- Texts and strokes

BOOL CZynTagParser::ParseTextFormat(const CString& strText, CZynTextFormat& format)
{
    CZynTagParser parser(strText);
    CString strFamily, strLocale;
    double dSize = 0;
    if (!parser.ReadString(u"FAMILY", strFamily) || !parser.ReadDouble(u"SIZE", dSize) || dSize == 0)
        return FALSE;
    parser.ReadString(u"LOCALE", strLocale);
    const int nWeight = std::clamp(::ReadInt(parser, u"WEIGHT", 0), 100, 900);
    CZynTextFormat fresh(strFamily, float(dSize), nWeight, ::ReadInt(parser, u"STYLE", 0, 2), strLocale);
    fresh.SetTextAlignment(::ReadInt(parser, u"ALIGN_HORZ", 0, 2));
    fresh.SetParagraphAlignment(::ReadInt(parser, u"ALIGN_VERT", 0, 2));
    fresh.SetUnderline(::ReadBool(parser, u"UNDERLINE", FALSE));
    fresh.SetStrikethrough(::ReadBool(parser, u"STRIKETHROUGH", FALSE));
    fresh.SetWordWrap(::ReadBool(parser, u"WORD_WRAP", FALSE));
    fresh.SetClip(::ReadBool(parser, u"CLIPPING", FALSE));
    fresh.SetDrawingAngle(::ReadDouble(parser, u"ANGLE", 0));
    format = fresh;
    return TRUE;
}

CString CZynTagParser::FormatTextFormat(const CZynTextFormat& format)
{
    CString strText;
    if (format.GetFontFamily().IsEmpty() || format.GetFontSize() == 0)
        return strText;
    AppendTag(strText, WriteTag(u"FAMILY", format.GetFontFamily()));
    AppendTag(strText, WriteDouble(u"SIZE", format.GetFontSize(), 0));
    AppendTag(strText, WriteInt(u"WEIGHT", format.GetFontWeight(), 0));
    AppendTag(strText, WriteInt(u"STYLE", format.GetFontStyle(), 0));
    AppendTag(strText, WriteTag(u"LOCALE", format.GetFontLocale()));
    AppendTag(strText, WriteInt(u"ALIGN_HORZ", format.GetTextAlignment(), 0));
    AppendTag(strText, WriteInt(u"ALIGN_VERT", format.GetParagraphAlignment(), 0));
    AppendTag(strText, WriteBool(u"UNDERLINE", format.IsUnderline(), FALSE));
    AppendTag(strText, WriteBool(u"STRIKETHROUGH", format.IsStrikethrough(), FALSE));
    AppendTag(strText, WriteBool(u"WORD_WRAP", format.IsWordWrap(), FALSE));
    AppendTag(strText, WriteBool(u"CLIPPING", format.IsClip(), FALSE));
    AppendTag(strText, WriteDouble(u"ANGLE", format.GetDrawingAngle(), 0));
    return strText;
}

BOOL CZynTagParser::ParseStrokeStyle(const CString& strText, CZynStrokeStyle& style)
{
    CZynTagParser parser(strText);
    const auto read = [&](LPCWSTR lpszName) { return ::ReadInt(parser, lpszName, 0); };
    const int nStartCap = read(u"STARTCAP"), nEndCap = read(u"ENDCAP"), nDashCap = read(u"DASHCAP"),
              nJoin = read(u"LINEJOIN"), nDash = read(u"DASHSTYLE");
    style = CZynStrokeStyle(nStartCap, nEndCap, nDashCap, nJoin, float(::ReadDouble(parser, u"MITERLIMIT", 10)), nDash,
                            float(::ReadDouble(parser, u"DASHOFFSET", 0)));
    return TRUE;
}

CString CZynTagParser::FormatStrokeStyle(const CZynStrokeStyle& style)
{
    CString strText;
    AppendTag(strText, WriteInt(u"STARTCAP", style.GetStartCap(), 0));
    AppendTag(strText, WriteInt(u"ENDCAP", style.GetEndCap(), 0));
    AppendTag(strText, WriteInt(u"DASHCAP", style.GetDashCap(), 0));
    AppendTag(strText, WriteInt(u"LINEJOIN", style.GetLineJoin(), 0));
    AppendTag(strText, WriteInt(u"DASHSTYLE", style.GetDashStyle(), 0));
    AppendTag(strText, WriteDouble(u"MITERLIMIT", style.GetMiterLimit(), 10));
    AppendTag(strText, WriteDouble(u"DASHOFFSET", style.GetDashOffset(), 0));
    return strText;
}

CString CZynTagParser::WriteBrush(LPCWSTR lpszName, const CZynBrush& brush)
{
    CString strText;
    AppendTagIndented(strText, lpszName, FormatBrush(brush, FALSE));
    return strText;
}

CString CZynTagParser::WriteTextFormat(LPCWSTR lpszName, const CZynTextFormat& format)
{
    CString strText;
    AppendTagIndented(strText, lpszName, FormatTextFormat(format));
    return strText;
}

CString CZynTagParser::WriteStrokeStyle(LPCWSTR lpszName, const CZynStrokeStyle& style)
{
    CString strText;
    AppendTagIndented(strText, lpszName, FormatStrokeStyle(style));
    return strText;
}
