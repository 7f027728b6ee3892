#pragma once
// Keeps texts readable on whatever ground a theme gives them.

#include "platform/platform.h"

constexpr double ReadableContrast = 4.5;
constexpr double DisabledContrast = 2; // pale, but there

double GetContrast(COLORREF first, COLORREF second); // 1 to 21
// The colour itself where it stands out enough, else one closer to black or white.
COLORREF ReadableColor(COLORREF text, COLORREF ground, double contrast = ReadableContrast);
// What the device context shows at a place, or as near to it as something is being painted: elsewhere it knows nothing.
COLORREF GroundColor(CDC* dc, CPoint place);
// On the ground that the device context already shows there.
COLORREF ReadableColor(CDC* dc, const CRect& rect, COLORREF text, double contrast = ReadableContrast);
inline void KeepTextReadable(CDC* dc, const CRect& rect, BOOL enabled = TRUE)
{
    dc->SetTextColor(ReadableColor(dc, rect, dc->GetTextColor(), enabled ? ReadableContrast : DisabledContrast));
}
