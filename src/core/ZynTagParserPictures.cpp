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

namespace
{

// The fallback is also the variable read into: a failed read leaves it alone, so it comes back
// unchanged. The class has members of the same name, which is why its methods call these helpers
// with a leading colon pair.
int ReadInt(CZynTagParser& parser, LPCWSTR name, int fallback)
{
    parser.ReadInt(name, fallback);
    return fallback;
}

// The range holds for the fallback too. With a most of 2, a stored 7 gives 2 and a stored -1 gives
// 0.
int ReadInt(CZynTagParser& parser, LPCWSTR name, int fallback, int most)
{
    return std::clamp(ReadInt(parser, name, fallback), 0, most);
}

BOOL ReadBool(CZynTagParser& parser, LPCWSTR name, BOOL isDefault)
{
    parser.ReadBool(name, isDefault);
    return isDefault;
}

double ReadDouble(CZynTagParser& parser, LPCWSTR name, double fallback)
{
    parser.ReadDouble(name, fallback);
    return fallback;
}

// A missing or unreadable colour gives NoColor, so the caller can't tell it from one that was
// never set.
COLORREF ReadColor(CZynTagParser& parser, LPCWSTR name)
{
    COLORREF color = NoColor;
    parser.ReadColor(name, color);
    return color;
}

void SetTransparentColor(CZynImageStrip& strip, COLORREF color)
{
    // An unchanged colour saves making the images again. Otherwise the new colour is stored first
    // and the faded and shadow images are made after it.
    if (strip.m_clrTransparent == color)
        return;
    strip.m_clrTransparent = color;
    strip.CreateStateImages(CZynImageStrip::StateFaded);
    strip.CreateStateImages(CZynImageStrip::StateShadow);
}

// Hands the content of an element to the parser of its kind.
template <class Value, class... More>
BOOL ReadValue(CZynTagParser& parser, LPCWSTR name, BOOL (*parse)(const CString&, Value&, More...), Value& value,
               More... more)
{
    // The element leaves the buffer before its content is parsed, so it is gone even when the
    // parser refuses it, and a second read would find the next one of that name.
    CString content;
    return parser.ExtractTag(name, content) && parse(content, value, more...);
}

}

BOOL CZynTagParser::ReadImageStrip(LPCWSTR name, CZynImageStrip& strip, UINT resourceId)
{
    return ReadValue(*this, name, ParseImageStrip, strip, resourceId);
}

BOOL CZynTagParser::ReadRendererParams(LPCWSTR name, CZynRendererSpec& spec)
{
    return ReadValue(*this, name, ParseRendererParams, spec);
}

BOOL CZynTagParser::ReadRenderer(LPCWSTR name, CZynControlRenderer& renderer, UINT resourceId)
{
    return ReadValue(*this, name, ParseRenderer, renderer, resourceId);
}

BOOL CZynTagParser::ReadToolTipParams(LPCWSTR name, CZynToolTipParams& params)
{
    return ReadValue(*this, name, ParseToolTipParams, params);
}

BOOL CZynTagParser::ReadBrush(LPCWSTR name, CZynBrush& brush)
{
    return ReadValue(*this, name, ParseBrush, brush);
}

BOOL CZynTagParser::ReadTextFormat(LPCWSTR name, CZynTextFormat& format)
{
    return ReadValue(*this, name, ParseTextFormat, format);
}

BOOL CZynTagParser::ReadStrokeStyle(LPCWSTR name, CZynStrokeStyle& style)
{
    return ReadValue(*this, name, ParseStrokeStyle, style);
}

// --- Strips, skins, tooltips

BOOL CZynTagParser::ParseImageStrip(const CString& text, CZynImageStrip& strip, UINT resourceId)
{
    // Kept from before Clear, as the size to use when the text gives none.
    CSize size = strip.m_sizeImage;
    strip.Clear();
    // The key colour of the former picture must not carry over to the new one, whose own is set
    // only after loading.
    SetTransparentColor(strip, NoColor);

    CZynTagParser parser(text);
    parser.ReadSize(u"SIZE", size);
    // Load is given only the resource id, so the flags and the size are put into the strip ahead
    // of it.
    strip.m_bCheckPreMultiplied = ::ReadBool(parser, u"PREMLTCHECK", TRUE);
    strip.m_bMapTo3DColors = ::ReadBool(parser, u"MAPTO3D", TRUE);
    if (size != CSize(0, 0))
        strip.m_sizeImage = size;
    if (!strip.Load(resourceId))
        return FALSE;
    // Neither the text nor the strip had a size, so the whole picture counts as one image.
    if (size == CSize(0, 0))
        strip.SetSingleImage();

    COLORREF transparentColor = NoColor;
    // Whether the text names a key colour is remembered, because it also decides about mirroring
    // below.
    const BOOL keyed = parser.ReadColor(u"TRANSPARENT", transparentColor);
    if (keyed)
        SetTransparentColor(strip, transparentColor);
    if (m_clrBase != NoColor && m_clrTone != NoColor)
        strip.AdaptColors(m_clrBase, m_clrTone, TRUE);
    // Only pictures without a key colour and with at least 32 bits per pixel are mirrored for
    // right-to-left layouts, and only after the colours have been adapted.
    if (CZynImageStrip::IsRTL() && !keyed && strip.m_nBitsPerPixel >= 32)
        strip.Mirror();
    return TRUE;
}

BOOL CZynTagParser::ParseRendererParams(const CString& text, CZynRendererSpec& spec)
{
    CZynTagParser parser(text);
    // Everything is read into a fresh spec that replaces the caller's at the very end, so a
    // refused text leaves the caller's untouched. Only the resource id is carried over, as the
    // text doesn't hold one.
    CZynRendererSpec fresh;
    fresh.SetResourceID(spec.GetResourceID());
    fresh.SetColorAdaptation(m_clrBase, m_clrTone);
    CSize size;
    // RECT goes first, and SIZE is looked at only when RECT can't be read. A SIZE of 16 by 15 then
    // stands for the rectangle from 0, 0 to 16, 15.
    if (!parser.ReadRect(u"RECT", fresh.rectImage) && parser.ReadSize(u"SIZE", size))
        fresh.rectImage = CRect(CPoint(0, 0), size);
    // Without a width and a height above zero there is no part of the picture to draw from. An
    // empty RECT is refused even if a good SIZE stands beside it.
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

BOOL CZynTagParser::ParseRenderer(const CString& text, CZynControlRenderer& renderer, UINT resourceId)
{
    renderer.CleanUp();
    // The spec carries the resource id into ParseRendererParams. Its empty rectangles are not used
    // as a fallback there, so the text has to give the picture's rectangle.
    CZynRendererSpec spec(resourceId, CRect(0, 0, 0, 0), CRect(0, 0, 0, 0));
    return ParseRendererParams(text, spec) && renderer.Create(spec);
}

BOOL CZynTagParser::ParseToolTipParams(const CString& text, CZynToolTipParams& params)
{
    CZynTagParser parser(text);
    // Starting from fresh parameters keeps old settings from mixing with the new ones. Flags and
    // numbers missing in the text keep the values of a new object, while missing colours become
    // NoColor. Even an empty text therefore succeeds.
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

// --- Images

BOOL CZynTagParser::ParseImage(const CString& text, CZynImage& image, UINT resourceId)
{
    CZynTagParser parser(text);
    // The default argument means that the id stands in the text. It is set to 0 before reading, so
    // that a missing RESOURCE_ID counts as no resource and the path gets its turn. Any id passed
    // by the caller, 0 included, is used as it is and the one in the text is ignored.
    if (resourceId == UINT(-1)) {
        resourceId = 0;
        parser.ReadUInt(u"RESOURCE_ID", resourceId);
    }
    CString type, path;
    parser.ReadString(u"RESOURCE_TYPE", type);
    parser.ReadUnescapedString(u"PATH", path);
    if (!SetImageSource(image, resourceId, type, path))
        return FALSE;
    // Without this element the image keeps the flag it came with.
    image.SetMapTo3DColors(::ReadBool(parser, u"MAPTO3D", image.IsMappedTo3DColors()));
    CZynColor theme;
    CZynSize size;
    parser.ReadColorF(u"COLOR_THEME", theme);
    parser.ReadSizeF(u"SIZE_DEST", size);
    // A missing LIGHT_RATIO is read as 0, which AdjustImage takes as no change.
    AdjustImage(image, ::ReadDouble(parser, u"LIGHT_RATIO", 0), theme, size);
    return TRUE;
}

// A resource id wins over a path, which is then ignored. With neither, the image isn't touched and
// the answer is FALSE.
BOOL CZynTagParser::SetImageSource(CZynImage& image, UINT resourceId, const CString& type, const CString& path)
{
    // The entries of a set don't move when others are added, so pointers handed out earlier stay
    // good. A type name that is used again gets the entry it already has.
    static auto* typeNames = new std::set<std::u16string>; // images only point to them: as long as the program
    if (resourceId)
        image.SetResource(resourceId, type.IsEmpty() ? nullptr : typeNames->emplace(type.GetString()).first->c_str());
    else if (!path.IsEmpty())
        image.SetPath(path);
    return resourceId || !path.IsEmpty();
}

void CZynTagParser::AdjustImage(CZynImage& image, double lightRatio, const CZynColor& colorTheme, const CZynSize& size)
{
    // One number holds three kinds of change, told apart by range and tested from the top. 2.25
    // sets a luminance of 0.25, 1.25 makes the image lighter by 0.25, and 0.75 makes it darker
    // with 0.75 itself. Exactly 2 still counts as lighter, by 1, while 1, 0 and negative numbers
    // do nothing.
    if (lightRatio > 2)
        image.SetLuminance(lightRatio - 2);
    else if (lightRatio > 1)
        image.MakeLighter(lightRatio - 1);
    else if (lightRatio > 0 && lightRatio < 1)
        image.MakeDarker(lightRatio);
    if (!colorTheme.IsEmpty())
        image.SetColorTheme(colorTheme);
    // One measure other than zero is enough to set the size.
    if (size.cx != 0 || size.cy != 0)
        image.SetSize(size);
}

CString CZynTagParser::FormatImage(const CZynImage& image, BOOL force, BOOL withResourceID)
{
    CString text;
    if (image.IsEmpty() && !force)
        return text;
    if (withResourceID)
        AppendTag(text, WriteUInt(u"RESOURCE_ID", image.GetResourceId(), 0));
    AppendTag(text, WriteTag(u"RESOURCE_TYPE", image.GetResourceType()));
    // A path is written with entities, since ParseImage reads it back unescaped. The resource type
    // is stored as it is on both sides.
    AppendTag(text, WriteString(u"PATH", image.GetPath()));
    AppendTag(text, WriteBool(u"MAPTO3D", image.IsMappedTo3DColors(), FALSE));
    // A ratio of 1 is left out and read back as 0. Both mean no change to AdjustImage.
    AppendTag(text, WriteDouble(u"LIGHT_RATIO", image.GetLightRatio(), 1.0));
    AppendTag(text, WriteColorF(u"COLOR_THEME", image.GetColorTheme(), CZynColor()));
    AppendTag(text, WriteSizeF(u"SIZE_DEST", image.GetRequestedSize(), CZynSize()));
    return text;
}

// --- Brushes

BOOL CZynTagParser::ParseBrush(const CString& text, CZynBrush& brush)
{
    CZynTagParser parser(text);
    // Taken out first: a texture has a colour element of its own.
    CString textureText, colorsText;
    const BOOL isTexture = parser.ExtractTag(u"TEXTURE", textureText);
    // A number beyond the last gradient type becomes that last type, and a negative one becomes 0.
    const int type = ::ReadInt(parser, u"TYPE", 0, ZynGradientPipeVertical);
    // Stored as a whole number from 0 to 255 and used as a fraction: 51 gives 0.2, and a missing
    // element gives full opacity.
    const double opacity = ::ReadInt(parser, u"OPACITY", 255, 255) / 255.0;
    if (type == ZynGradientNone) {
        CZynColor color;
        parser.ReadColorF(u"COLOR", color);
        brush.SetColor(color, opacity);
    } else {
        // Here the brush's present colours are the fallback, so a gradient without COLORS keeps
        // them. A plain brush without COLOR gets an empty colour instead.
        CZynColor color1 = brush.GetColor(), color2 = brush.GetColor2();
        if (parser.ExtractTag(u"COLORS", colorsText)) {
            CZynTagParser colors(colorsText);
            // Both colours have the same element name. The first read takes its element out, so
            // the second read finds the other one, and their order in the text decides which is
            // which.
            colors.ReadColorF(u"COLOR", color1);
            colors.ReadColorF(u"COLOR", color2);
        }
        brush.SetColors(color1, color2, type, opacity);
    }
    if (isTexture) {
        CZynTagParser texture(textureText);
        // Taken out before the rest of the texture goes to ParseImage through GetBuffer.
        const BOOL watermark = ::ReadBool(texture, u"WATERMARK", FALSE);
        CZynImage image;
        // The colours are already set at this point, so GetColor gives the new one. A texture with
        // neither a resource nor a path is passed over, and the brush still counts as read.
        if (ParseImage(texture.GetBuffer(), image))
            brush.SetImage(image, brush.GetColor(), watermark);
    }
    return TRUE;
}

CString CZynTagParser::FormatBrush(const CZynBrush& brush, BOOL force)
{
    CString text;
    // Only an empty brush without a gradient gives no text. A gradient is written even when its
    // colours are empty, so that its type isn't lost.
    if (brush.IsFullyEmpty() && brush.GetGradientType() == ZynGradientNone && !force)
        return text;
    AppendTag(text, WriteInt(u"TYPE", brush.GetGradientType(), 0));
    if (brush.GetGradientType() == ZynGradientNone) {
        AppendTag(text, WriteColorF(u"COLOR", brush.GetColor()));
    } else {
        CString colors;
        // The order has to stay: ParseBrush takes the first COLOR for GetColor and the second for
        // GetColor2.
        AppendTag(colors, WriteColorF(u"COLOR", brush.GetColor()));
        AppendTag(colors, WriteColorF(u"COLOR", brush.GetColor2()));
        AppendTagIndented(text, u"COLORS", colors);
    }
    // Rounded to the nearest step, so that a stored value survives reading and writing: 51 is read
    // as 0.2, and 0.2 * 255 + 0.5 = 51.5 is cut down to 51. An opacity outside 0 to 1 ends at the
    // nearer limit.
    const int opacity = std::clamp(int(std::floor(brush.GetOpacity() * 255 + 0.5)), 0, 255);
    AppendTag(text, WriteInt(u"OPACITY", opacity, 255));
    if (const CZynImage* image = brush.GetImage(); image && !image->IsEmpty()) {
        CString texture = FormatImage(*image, FALSE, TRUE);
        // Stands among the image's own elements, where ParseBrush picks it out before it reads the
        // image.
        AppendTag(texture, WriteBool(u"WATERMARK", brush.IsImageAlignedToSurface(), FALSE));
        AppendTagIndented(text, u"TEXTURE", texture);
    }
    return text;
}

// --- Texts and strokes

BOOL CZynTagParser::ParseTextFormat(const CString& text, CZynTextFormat& format)
{
    CZynTagParser parser(text);
    CString family, locale;
    double size = 0;
    // A font family and a size other than zero are the least a format needs. Until both are there,
    // nothing has been written to the caller's format.
    if (!parser.ReadString(u"FAMILY", family) || !parser.ReadDouble(u"SIZE", size) || size == 0)
        return FALSE;
    parser.ReadString(u"LOCALE", locale);
    // A missing WEIGHT is read as 0 and so becomes 100, and 950 becomes 900.
    const int weight = std::clamp(::ReadInt(parser, u"WEIGHT", 0), 100, 900);
    CZynTextFormat fresh(family, float(size), weight, ::ReadInt(parser, u"STYLE", 0, 2), locale);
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
    CString text;
    // The same condition under which ParseTextFormat refuses a text, so nothing is written that
    // couldn't be read back.
    if (format.GetFontFamily().IsEmpty() || format.GetFontSize() == 0)
        return text;
    AppendTag(text, WriteTag(u"FAMILY", format.GetFontFamily()));
    // The size can't be 0 here, so it never equals the default and the element that
    // ParseTextFormat insists on isn't left out.
    AppendTag(text, WriteDouble(u"SIZE", format.GetFontSize(), 0));
    AppendTag(text, WriteInt(u"WEIGHT", format.GetFontWeight(), 0));
    AppendTag(text, WriteInt(u"STYLE", format.GetFontStyle(), 0));
    AppendTag(text, WriteTag(u"LOCALE", format.GetFontLocale()));
    AppendTag(text, WriteInt(u"ALIGN_HORZ", format.GetTextAlignment(), 0));
    AppendTag(text, WriteInt(u"ALIGN_VERT", format.GetParagraphAlignment(), 0));
    AppendTag(text, WriteBool(u"UNDERLINE", format.IsUnderline(), FALSE));
    AppendTag(text, WriteBool(u"STRIKETHROUGH", format.IsStrikethrough(), FALSE));
    AppendTag(text, WriteBool(u"WORD_WRAP", format.IsWordWrap(), FALSE));
    AppendTag(text, WriteBool(u"CLIPPING", format.IsClip(), FALSE));
    AppendTag(text, WriteDouble(u"ANGLE", format.GetDrawingAngle(), 0));
    return text;
}

BOOL CZynTagParser::ParseStrokeStyle(const CString& text, CZynStrokeStyle& style)
{
    CZynTagParser parser(text);
    // These numbers are passed on without a range check, and a missing one is 0.
    const auto read = [&](LPCWSTR name) { return ::ReadInt(parser, name, 0); };
    const int startCap = read(u"STARTCAP"), endCap = read(u"ENDCAP"), dashCap = read(u"DASHCAP"),
              join = read(u"LINEJOIN"), dash = read(u"DASHSTYLE");
    // The two reads among the arguments may run in either order, because each takes out a
    // different element.
    style = CZynStrokeStyle(startCap, endCap, dashCap, join, float(::ReadDouble(parser, u"MITERLIMIT", 10)), dash,
                            float(::ReadDouble(parser, u"DASHOFFSET", 0)));
    return TRUE;
}

CString CZynTagParser::FormatStrokeStyle(const CZynStrokeStyle& style)
{
    CString text;
    AppendTag(text, WriteInt(u"STARTCAP", style.GetStartCap(), 0));
    AppendTag(text, WriteInt(u"ENDCAP", style.GetEndCap(), 0));
    AppendTag(text, WriteInt(u"DASHCAP", style.GetDashCap(), 0));
    AppendTag(text, WriteInt(u"LINEJOIN", style.GetLineJoin(), 0));
    AppendTag(text, WriteInt(u"DASHSTYLE", style.GetDashStyle(), 0));
    // This default has to match the fallback in ParseStrokeStyle. If only one of them changed, a
    // limit left out here would come back as another value.
    AppendTag(text, WriteDouble(u"MITERLIMIT", style.GetMiterLimit(), 10));
    AppendTag(text, WriteDouble(u"DASHOFFSET", style.GetDashOffset(), 0));
    return text;
}

CString CZynTagParser::WriteBrush(LPCWSTR name, const CZynBrush& brush)
{
    CString text;
    // Neither the block nor the element is forced, so an empty brush without a gradient passes on
    // an empty block.
    AppendTagIndented(text, name, FormatBrush(brush, FALSE));
    return text;
}

CString CZynTagParser::WriteTextFormat(LPCWSTR name, const CZynTextFormat& format)
{
    CString text;
    // A format without a family or a size passes on an empty block.
    AppendTagIndented(text, name, FormatTextFormat(format));
    return text;
}

CString CZynTagParser::WriteStrokeStyle(LPCWSTR name, const CZynStrokeStyle& style)
{
    CString text;
    AppendTagIndented(text, name, FormatStrokeStyle(style));
    return text;
}
