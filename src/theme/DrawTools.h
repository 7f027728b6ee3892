#pragma once
// What the themes' drawing operations share.

#include "core/ZynCommonTools.h"
#include "core/ZynSystemInfo.h"
#include "drawing/ZynGdiPainter.h"
#include "drawing/ZynGlyphImages.h"

namespace theme
{

// Tests by name, so that a theme knows windows whose headers it doesn't need; of classes not there the answer is no.
bool IsA(const CObject* object, const char* className);

// A one-pixel frame; unlike Draw3dRect it leaves the background colour alone.
void Frame(CDC* dc, const CRect& rect, COLORREF topLeft, COLORREF bottomRight);
inline void Frame(CDC* dc, const CRect& rect, COLORREF color)
{
    Frame(dc, rect, color, color);
}
void Fill(CDC* dc, const CRect& rect, COLORREF color);

// Fill and frame, -1 for none of them, opaque on surfaces that keep alpha.
inline void Box(CDC* dc, const CRect& rect, COLORREF fill, COLORREF frame)
{
    CZynGdiPainter(*dc).DrawRect(rect, fill, frame);
}
// A line to the right or downwards; as with LineTo its end isn't drawn.
inline void Line(CDC* dc, int x1, int y1, int x2, int y2, COLORREF color)
{
    Box(dc, CRect(x1, y1, x1 == x2 ? x1 + 1 : x2, y1 == y2 ? y1 + 1 : y2), color, COLORREF(-1));
}

// The i of an information sign, in its circle.
void DrawInformationLetter(CDC* dc, const CRect& circle, COLORREF color);

COLORREF BrushColor(HBRUSH brush); // -1 when it has none

inline bool IsHighContrast()
{
    const CZynSystemInfo& info = SystemInfo();
    return info.m_bHighContrast || info.m_bHighContrastLight;
}
// At few colours or in high contrast most of the base look is drawn.
inline bool IsLowColor()
{
    return SystemInfo().IsHighContrastMode();
}

inline int VariantOn(COLORREF background) // of a glyph
{
    return CZynGlyphImages::VariantForBackground(background);
}

inline int Scale(int value, const CWnd* window = &CWnd::wndTop)
{
    return CZynCommonTools::ScaleByDpi(value, window);
}

// Restores text colour, background colour and mode, font and clip.
class SavedDC
{
public:
    explicit SavedDC(CDC* dc) : m_pDC(dc), m_nState(dc->SaveDC()) {}
    ~SavedDC() { m_pDC->RestoreDC(m_nState); }
    SavedDC(const SavedDC&) = delete;

private:
    CDC* m_pDC;
    int m_nState;
};

}
