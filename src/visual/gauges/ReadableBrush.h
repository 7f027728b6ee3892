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
