#pragma once
#include "drawing/ReadableColor.h"
#include "graphics/ZynBrush.h"

// Texts in the colour of something else needn't stand out from the ground that they are written on.
inline void KeepReadable(CZynBrush& text, const CZynColor& ground, double contrast = ReadableContrast)
{
    if (text.GetColor().IsEmpty() || ground.IsEmpty())
        return;
    const COLORREF color = text.GetColor().ToCOLORREF(), readable = ReadableColor(color, ground.ToCOLORREF(), contrast);
    if (readable != color)
        text.SetColor(readable, text.GetOpacity());
}

// A text in the theme's colour on a ground that isn't the theme's: black or white where that is much clearer.
inline void SuitGround(CZynBrush& text, const CZynBrush& ground)
{
    constexpr double NearlyOpaque = 0.9, MuchClearer = 1.25;
    if (ground.GetColor().a * ground.GetOpacity() < NearlyOpaque)
        return;
    constexpr COLORREF Black = RGB(0, 0, 0), White = RGB(255, 255, 255);
    const COLORREF below = ground.GetColor().ToCOLORREF();
    const COLORREF clearest = GetContrast(White, below) > GetContrast(Black, below) ? White : Black;
    const double contrast = GetContrast(text.GetColor().ToCOLORREF(), below);
    if (contrast < ReadableContrast && GetContrast(clearest, below) > MuchClearer * contrast)
        text.SetColor(clearest, text.GetOpacity());
}
