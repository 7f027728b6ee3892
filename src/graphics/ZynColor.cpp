/*
 * Keeps a colour as floating-point channels with an opacity, and converts to and from COLORREF for
 * the operations that work on bytes. Most changes follow one path: ToCOLORREF rounds the channels,
 * a CZynGdiPainter function computes the new colour, and SetChannels stores it while leaving the
 * opacity alone. Such a change therefore also rounds the channels to whole bytes. The named
 * colours live in one shared table, built on first use, which ToString reads and AddNamedColor
 * extends.
 */
#include "graphics/ZynColor.h"

#include <algorithm>
#include <cmath>

#include "drawing/ZynGdiPainter.h"

namespace
{

// 1/255 in single precision, so that 255 gives a little more than 1. Stored colours were made with it.
constexpr double OneByte = 0.003921568859368563;

// Rounds to the nearest byte, halves upwards: 127.5 gives 128 and 127.3 gives 127. Clamping comes
// before the cast, so channels below 0 or a little over 1 don't wrap round. A byte stored by
// SetChannels comes back unchanged.
BYTE ToByte(double channel)
{
    const double value = channel * 255;
    const double rounded = value - std::trunc(value - 0.5) >= 0.5 ? value + 0.5 : value - 0.5;
    return BYTE(std::clamp(std::trunc(rounded), 0.0, 255.0));
}

// The list keeps the order in which colours were added, repeats included; the map holds one name
// for each colour.
struct NamedColors {
    std::vector<COLORREF> values;
    std::map<COLORREF, CString> names;
};

// The value has red in its highest byte, the reverse of a COLORREF: 0x191970 becomes 0x701919.
struct NamedColor {
    DWORD value;
    LPCTSTR name;
};

// Fuchsia and Aqua are a step off Magenta and Cyan, so that each colour has one name.
constexpr NamedColor Table[] = {
    {0x000000, u"Black"},
    {0x191970, u"MidnightBlue"},
    {0x4B0082, u"Indigo"},
    {0x800080, u"Purple"},
    {0x800000, u"Maroon"},
    {0xA52A2A, u"Brown"},
    {0xBC8F8F, u"RosyBrown"},
    {0xBDB76B, u"DarkKhaki"},
    {0x2E8B57, u"SeaGreen"},
    {0x006400, u"DarkGreen"},
    {0x708090, u"SlateGray"},
    {0x008B8B, u"DarkCyan"},
    {0xFF1493, u"DeepPink"},
    {0xC71585, u"MediumVioletRed"},
    {0x2F4F4F, u"DarkSlateGray"},
    {0x000080, u"Navy"},
    {0x483D8B, u"DarkSlateBlue"},
    {0x8B008B, u"DarkMagenta"},
    {0x8B0000, u"DarkRed"},
    {0xB22222, u"Firebrick"},
    {0xDEB887, u"BurlyWood"},
    {0xF0E68C, u"Khaki"},
    {0x3CB371, u"MediumSeaGreen"},
    {0x008080, u"Teal"},
    {0x778899, u"LightSlateGray"},
    {0x20B2AA, u"LightSeaGreen"},
    {0xFF69B4, u"HotPink"},
    {0xDB7093, u"PaleVioletRed"},
    {0x696969, u"DimGray"},
    {0x00008B, u"DarkBlue"},
    {0x6A5ACD, u"SlateBlue"},
    {0x8A2BE2, u"BlueViolet"},
    {0x8B4513, u"SaddleBrown"},
    {0xCD5C5C, u"IndianRed"},
    {0xF5DEB3, u"Wheat"},
    {0xEEE8AA, u"PaleGoldenrod"},
    {0x32CD32, u"LimeGreen"},
    {0x556B2F, u"DarkOliveGreen"},
    {0x5F9EA0, u"CadetBlue"},
    {0x00CED1, u"DarkTurquoise"},
    {0xFE00FE, u"Fuchsia"},
    {0xF08080, u"LightCoral"},
    {0x808080, u"Gray"},
    {0x0000CD, u"MediumBlue"},
    {0x7B68EE, u"MediumSlateBlue"},
    {0x9400D3, u"DarkViolet"},
    {0xA0522D, u"Sienna"},
    {0xDC143C, u"Crimson"},
    {0xFFDEAD, u"NavajoWhite"},
    {0xFFFFE0, u"LightYellow"},
    {0x90EE90, u"LightGreen"},
    {0x808000, u"Olive"},
    {0x4682B4, u"SteelBlue"},
    {0x66CDAA, u"MediumAquamarine"},
    {0xFF00FF, u"Magenta"},
    {0xE9967A, u"DarkSalmon"},
    {0xA9A9A9, u"DarkGray"},
    {0x0000FF, u"Blue"},
    {0x9370DB, u"MediumPurple"},
    {0x9932CC, u"DarkOrchid"},
    {0xD2691E, u"Chocolate"},
    {0xFF0000, u"Red"},
    {0xFFDAB9, u"PeachPuff"},
    {0xFAFAD2, u"LightGoldenrodYellow"},
    {0x98FB98, u"PaleGreen"},
    {0x6B8E23, u"OliveDrab"},
    {0x6495ED, u"CornflowerBlue"},
    {0x48D1CC, u"MediumTurquoise"},
    {0xFFB6C1, u"LightPink"},
    {0xD2B48C, u"Tan"},
    {0xC0C0C0, u"Silver"},
    {0x4169E1, u"RoyalBlue"},
    {0xD8BFD8, u"Thistle"},
    {0xBA55D3, u"MediumOrchid"},
    {0xCD853F, u"Peru"},
    {0xFF4500, u"OrangeRed"},
    {0xFFE4B5, u"Moccasin"},
    {0xFFFACD, u"LemonChiffon"},
    {0x00FF7F, u"SpringGreen"},
    {0x008000, u"Green"},
    {0xB0C4DE, u"LightSteelBlue"},
    {0x40E0D0, u"Turquoise"},
    {0xFFE4E1, u"MistyRose"},
    {0xFFA500, u"Orange"},
    {0xD3D3D3, u"LightGray"},
    {0x1E90FF, u"DodgerBlue"},
    {0xE6E6FA, u"Lavender"},
    {0xDA70D6, u"Orchid"},
    {0xB8860B, u"DarkGoldenrod"},
    {0xFF6347, u"Tomato"},
    {0xFFE4C4, u"Bisque"},
    {0xFDF5E6, u"OldLace"},
    {0x00FF00, u"Lime"},
    {0x228B22, u"ForestGreen"},
    {0xADD8E6, u"LightBlue"},
    {0x7FFFD4, u"Aquamarine"},
    {0xFFEFD5, u"PapayaWhip"},
    {0xFFD700, u"Gold"},
    {0xDCDCDC, u"Gainsboro"},
    {0x00BFFF, u"DeepSkyBlue"},
    {0xF0F8FF, u"AliceBlue"},
    {0xEE82EE, u"Violet"},
    {0xDAA520, u"Goldenrod"},
    {0xFF7F50, u"Coral"},
    {0xFFEBCD, u"BlanchedAlmond"},
    {0xFAF0E6, u"Linen"},
    {0x7CFC00, u"LawnGreen"},
    {0x8FBC8F, u"DarkSeaGreen"},
    {0xB0E0E6, u"PowderBlue"},
    {0xAFEEEE, u"PaleTurquoise"},
    {0xFFF0F5, u"LavenderBlush"},
    {0xFFFF00, u"Yellow"},
    {0xF5F5F5, u"WhiteSmoke"},
    {0x87CEFA, u"LightSkyBlue"},
    {0xF0FFF0, u"Honeydew"},
    {0xDDA0DD, u"Plum"},
    {0xFF8C00, u"DarkOrange"},
    {0xFA8072, u"Salmon"},
    {0xFFF8DC, u"Cornsilk"},
    {0xFFFAFA, u"Snow"},
    {0x7FFF00, u"Chartreuse"},
    {0x9ACD32, u"YellowGreen"},
    {0xE0FFFF, u"LightCyan"},
    {0x00FEFE, u"Aqua"},
    {0xFFFAF0, u"FloralWhite"},
    {0xFAEBD7, u"AntiqueWhite"},
    {0xFFFFFF, u"White"},
    {0x87CEEB, u"SkyBlue"},
    {0xF5FFFA, u"MintCream"},
    {0xFFC0CB, u"Pink"},
    {0xF4A460, u"SandyBrown"},
    {0xFFA07A, u"LightSalmon"},
    {0xF5F5DC, u"Beige"},
    {0xF8F8FF, u"GhostWhite"},
    {0xADFF2F, u"GreenYellow"},
    {0x00FA9A, u"MediumSpringGreen"},
    {0xF0FFFF, u"Azure"},
    {0x00FFFF, u"Cyan"},
    {0xFFFFF0, u"Ivory"},
    {0xFFF5EE, u"SeaShell"},
};

// Registers a colour, and its display name if there is one. A colour added again is listed twice,
// and the later name replaces the earlier.
void Add(NamedColors& colors, DWORD valueRRGGBB, const CString& name)
{
    const COLORREF color = CZynColor::FromRRGGBB(valueRRGGBB).ToCOLORREF();
    if (!name.IsEmpty()) {
        CString display;
        for (int i = 0; i < name.GetLength(); ++i) {
            const TCHAR letter = name[i];
            // A space goes before each character but the first that isn't a small letter:
            // MidnightBlue becomes Midnight Blue, and Gray50 would become Gray 5 0.
            if (i && !(letter >= u'a' && letter <= u'z'))
                display += u' ';
            display += letter;
        }
        colors.names[color] = display;
    }
    colors.values.push_back(color);
}

// A static local is filled at the first call, so the table is ready even for code that runs during
// the start-up of other files.
NamedColors& Names()
{
    static NamedColors names = [] {
        NamedColors standard;
        for (const NamedColor& color : Table)
            Add(standard, color.value, color.name);
        return standard;
    }();
    return names;
}

}

CZynColor::CZynColor(COLORREF color, double opacity) : a(opacity)
{
    SetChannels(color);
}

// Bits above the lowest 24 are ignored, so an alpha byte in the value has no effect; the opacity
// comes only from its own parameter.
CZynColor CZynColor::FromRRGGBB(DWORD value, double opacity)
{
    return CZynColor(RGB(value >> 16 & 255, value >> 8 & 255, value & 255), opacity);
}

// Leaves the opacity untouched, which the colour operations rely on to keep it.
void CZynColor::SetChannels(COLORREF color)
{
    r = GetRValue(color) * OneByte;
    g = GetGValue(color) * OneByte;
    b = GetBValue(color) * OneByte;
}

COLORREF CZynColor::ToCOLORREF() const
{
    return RGB(ToByte(r), ToByte(g), ToByte(b));
}

// An empty colour is neither dark nor light: this and the two tests below answer FALSE for it.
BOOL CZynColor::IsDark() const
{
    return !IsEmpty() && CZynGdiPainter::IsDarkColor(ToCOLORREF());
}

BOOL CZynColor::IsLight() const
{
    return !IsEmpty() && CZynGdiPainter::IsLightColor(ToCOLORREF());
}

BOOL CZynColor::IsVeryLight() const
{
    return !IsEmpty() && CZynGdiPainter::IsVeryLightColor(ToCOLORREF());
}

CString CZynColor::ToString() const
{
    if (IsEmpty())
        return CString();
    if (a == 0)
        return u"Empty";
    CString text;
    // The lookup uses the rounded colour, so channels that differ slightly from a named colour
    // still find its name. The opacity plays no part in it.
    if (auto name = Names().names.find(ToCOLORREF()); name != Names().names.end())
        text = name->second;
    else
        text.Format(u"r:%02x, g:%02x, b:%02x", int(r * 255), int(g * 255), int(b * 255));
    // Any opacity but 1 is appended to a name or channel list alike: 0.5 adds 50%.
    if (a != 1) {
        CString opacity;
        opacity.Format(u" ,a: %d%%", int(a * 100));
        text += opacity;
    }
    return text;
}

// The weight x belongs to this colour, as in the brush: with 1 here, 0 in the other and x = 0.25 a
// channel becomes 0.25. The opacity is mixed the same way.
void CZynColor::Blend(const CZynColor& other, double x)
{
    x = std::clamp(x, 0.0, 1.0);
    auto mix = [x](double from, double to) { return (1 - x) * from + x * to; };
    *this = CZynColor(mix(other.r, r), mix(other.g, g), mix(other.b, b), mix(other.a, a));
}

// A negative ratio darkens by its absolute value. MakeDarker relies on this, and a negative ratio
// given to it lightens in turn.
void CZynColor::MakeLighter(double ratio)
{
    if (!IsEmpty())
        SetChannels(ratio < 0 ? CZynGdiPainter::DarkerColor(ToCOLORREF(), -ratio)
                              : CZynGdiPainter::LighterColor(ToCOLORREF(), ratio));
}

void CZynColor::MakeDarker(double ratio)
{
    MakeLighter(-ratio);
}

void CZynColor::SetLuminance(double value)
{
    if (!IsEmpty())
        SetChannels(CZynGdiPainter::SetColorLightness(ToCOLORREF(), value));
}

void CZynColor::InvertColor()
{
    if (!IsEmpty())
        SetChannels(CZynGdiPainter::InvertColor(ToCOLORREF()));
}

void CZynColor::InvertLightness()
{
    if (!IsEmpty())
        SetChannels(CZynGdiPainter::InvertLightness(ToCOLORREF(), FALSE));
}

// Moves a colour by the difference between base and tone, in hue, saturation and lightness,
// provided that its hue is near the base's. FALSE means it was left as it was, which lets a brush
// keep its native objects.
BOOL CZynColor::AdaptColors(COLORREF baseColor, COLORREF toneColor, BOOL keepLightness)
{
    if (IsEmpty())
        return FALSE;
    double baseHue, baseSaturation, baseLightness, toneHue, toneSaturation, toneLightness, hue, saturation, lightness;
    CZynGdiPainter::RGBToHSL(baseColor, &baseHue, &baseSaturation, &baseLightness);
    CZynGdiPainter::RGBToHSL(toneColor, &toneHue, &toneSaturation, &toneLightness);
    CZynGdiPainter::RGBToHSL(ToCOLORREF(), &hue, &saturation, &lightness);
    constexpr double SameHue = 0.2;
    if (std::abs(baseHue - hue) >= SameHue)
        return FALSE;

    // Lightness is kept only on request, for tones with a hue above 0.5, and not for greys:
    // without saturation, lightness is all that can be seen to change.
    const bool keeps = keepLightness && toneHue > 0.5 && saturation != 0;
    double newHue = hue + toneHue - baseHue;
    // Brings the hue back into 0 to 1: 0.1 + 0.05 - 0.2 is -0.05 and becomes 0.95.
    newHue -= std::trunc(newHue);
    if (newHue < 0)
        newHue += 1;
    if (!keeps)
        lightness = std::clamp(lightness + toneLightness - baseLightness, 0.0, 1.0);
    // This function takes lightness before saturation, unlike RGBToHSL above, which gives
    // saturation first.
    SetChannels(CZynGdiPainter::HLSToRGB(newHue, lightness,
                                         std::clamp(saturation + toneSaturation - baseSaturation, 0.0, 1.0)));
    return TRUE;
}

// Colours match by their rounded bytes, whatever their opacities, and the result keeps this
// colour's own opacity. It is safe for `from` to be this very object, since the comparison is over
// before the assignment.
BOOL CZynColor::ReplaceColor(const CZynColor& from, const CZynColor& to)
{
    if (IsEmpty() || ToCOLORREF() != from.ToCOLORREF())
        return FALSE;
    *this = CZynColor(to.r, to.g, to.b, a);
    return TRUE;
}

void CZynColor::ConvertToGrayscale(double factor)
{
    if (IsEmpty())
        return;
    // The weights add up to 1, so a factor of 1 keeps the brightness: 200, 100, 50 gives 124. A
    // factor of 2 doubles that to 248, and 0 gives black.
    double red = 0.299, green = 0.587, blue = 0.114;
    if (factor != 1) {
        factor = std::clamp(factor, 0.0, 2.0);
        red *= factor;
        green *= factor;
        blue *= factor;
    }
    const COLORREF color = ToCOLORREF();
    const int gray =
        int(std::clamp(GetRValue(color) * red + GetGValue(color) * green + GetBValue(color) * blue, 0.0, 255.0));
    SetChannels(RGB(gray, gray, gray));
}

// Turns light colours black and all others white, with full opacity. Empty and fully transparent
// ones stay as they are.
void CZynColor::MakeMonochrome()
{
    if (IsEmpty() || a == 0)
        return;
    COLORREF color = ToCOLORREF();
    // A translucent colour is first dimmed until its strongest channel equals the opacity: 1, 0.5,
    // 0 at 0.4 becomes 102, 51, 0. White at half opacity therefore ends up white, while opaque
    // white turns black. With a positive opacity the test also rules out a division by zero.
    if (const double most = std::max({r, g, b}); a != 1 && most > a) {
        auto channel = [&](double value) { return int(std::clamp(std::min(value * a / most, a) * 255, 0.0, 255.0)); };
        color = RGB(channel(r), channel(g), channel(b));
    }
    double hue, saturation, lightness;
    CZynGdiPainter::RGBToHSL(color, &hue, &saturation, &lightness);
    constexpr double Light = 0.87;
    const double shade = lightness < Light ? 1 : 0;
    *this = CZynColor(shade, shade, shade, 1);
}

void CZynColor::ScaleOpacity(double factor)
{
    if (IsEmpty())
        return;
    // The product is held within 0 and 1: 0.5 scaled by 3 gives 1.
    a = std::clamp(factor * a, 0.0, 1.0);
    // Rounds the channels to whole bytes, so even a factor of 1 can shift them slightly: 0.5
    // becomes 128/255.
    SetChannels(ToCOLORREF());
}

// The order of the four values is the stored format, and brushes write two colours in a row with
// it; changing it here would make existing data unreadable.
void CZynColor::Serialize(CArchive& archive)
{
    if (archive.IsStoring())
        archive << r << g << b << a;
    else
        archive >> r >> g >> b >> a;
}

// The reference stays valid, but AddNamedColor may move the elements, so iterators into the list
// mustn't be kept across that call.
const std::vector<COLORREF>& CZynColor::InitNamedColors()
{
    return Names().values;
}

const std::map<COLORREF, CString>& CZynColor::GetColorNames()
{
    return Names().names;
}

// Changes the table that all colours share, so the name shows up in ToString from then on.
void CZynColor::AddNamedColor(DWORD valueRRGGBB, const CString& name)
{
    Add(Names(), valueRRGGBB, name);
}
