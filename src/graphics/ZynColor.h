#pragma once
// A colour with its opacity, in doubles from 0 to 1, and the table of named colours.

#include <map>
#include <vector>

#include "platform/platform.h"

// All four channels 0 means "no colour": nothing is painted with it, and the operations leave it alone.
class CZynColor
{
public:
    constexpr CZynColor() = default;
    constexpr CZynColor(double r, double g, double b, double a = 1) : r(r), g(g), b(b), a(a) {}
    CZynColor(COLORREF color, double opacity = 1);
    // 0xRRGGBB, as colours are written in style sheets.
    static CZynColor FromRRGGBB(DWORD value, double opacity = 1);

    constexpr bool operator==(const CZynColor&) const = default;
    constexpr BOOL IsEmpty() const { return r == 0 && g == 0 && b == 0 && a == 0; }

    COLORREF ToCOLORREF() const; // without the opacity
    CString ToString() const;    // a name or the channels, then the opacity in percent

    BOOL IsDark() const;
    BOOL IsLight() const;
    BOOL IsVeryLight() const;

    // x = 1 keeps this colour, 0 takes the other.
    void Blend(const CZynColor& other, double x);
    void MakeLighter(double ratio = 0.25);
    void MakeDarker(double ratio = 0.25);
    void SetLuminance(double value);
    // Moves colours near the hue of `baseColor` towards `toneColor`; TRUE when this one was moved.
    BOOL AdaptColors(COLORREF baseColor, COLORREF toneColor, BOOL keepLightness = FALSE);
    BOOL ReplaceColor(const CZynColor& from, const CZynColor& to);
    void InvertColor();
    void InvertLightness();
    void ConvertToGrayscale(double factor = 1);
    // White for dark colours and black for light ones, opaque.
    void MakeMonochrome();
    void ScaleOpacity(double factor);

    void Serialize(CArchive& archive);

    // The named colours in their order; each has a display name in GetColorNames().
    static const std::vector<COLORREF>& InitNamedColors();
    static const std::map<COLORREF, CString>& GetColorNames();
    static void AddNamedColor(DWORD valueRRGGBB, const CString& name);

    double r = 0;
    double g = 0;
    double b = 0;
    double a = 0;

private:
    void SetChannels(COLORREF color); // the opacity stays
};

inline CZynColor Lighter(CZynColor color, double ratio)
{
    color.MakeLighter(ratio);
    return color;
}
inline CZynColor Darker(CZynColor color, double ratio)
{
    color.MakeDarker(ratio);
    return color;
}
