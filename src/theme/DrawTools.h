#pragma once
// What the themes' drawing operations share.

#include <algorithm>

#include "core/ZynClassTests.h"
#include "core/ZynCommonTools.h"
#include "core/ZynSystemInfo.h"
#include "drawing/NoColor.h"
#include "drawing/ReadableColor.h"
#include "drawing/ZynGdiPainter.h"
#include "drawing/ZynGlyphImages.h"
#include "drawing/ZynSelectors.h"

class CZynToolbarButton;

namespace theme
{

constexpr COLORREF None = NoColor;

// Tests by name, so that a theme knows windows whose headers it doesn't need; of classes not there the answer is no.
bool IsInFrame(const CWnd* bar); // not floating, nor part of a dialog
bool IsToolBox(const CWnd* bar);
bool IsInMenu(const CObject* button);
bool IsOnMenuBar(const CZynToolbarButton* button); // and opens a menu

inline bool IsDisabled(const CWnd* window)
{
    return window && window->GetSafeHwnd() && !window->IsWindowEnabled();
}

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
    Box(dc, CRect(x1, y1, x1 == x2 ? x1 + 1 : x2, y1 == y2 ? y1 + 1 : y2), color, NoColor);
}

// Gradients. The flat part, in percent, keeps the first colour.
inline void FillDown(CDC* dc, const CRect& rect, COLORREF top, COLORREF bottom, int flatTop = 0)
{
    CZynGdiPainter(*dc).FillGradient(rect, bottom, top, TRUE, flatTop);
}
inline void FillAcross(CDC* dc, const CRect& rect, COLORREF left, COLORREF right, int flatLeft = 0)
{
    CZynGdiPainter(*dc).FillGradient(rect, left, right, FALSE, flatLeft);
}

// A box with round corners, which `fill` needn't know of.
template <class Fill>
void DrawRoundBox(CDC* dc, const CRect& rect, Fill fill, COLORREF frame)
{
    {
        CRect corners = rect;
        dc->LPtoDP(corners);
        CRgn region;
        region.CreateRoundRectRgn(corners.left, corners.top, corners.right + 1, corners.bottom + 1, 3, 3);
        const SavedDC saved(dc);
        dc->SelectClipRgn(&region, RGN_AND);
        fill();
    }
    CPen pen(PS_SOLID, 1, frame);
    const SavedDC saved(dc);
    dc->SelectObject(&pen);
    dc->SelectStockObject(NULL_BRUSH);
    dc->RoundRect(rect, CPoint(5, 5));
    dc->SelectStockObject(BLACK_PEN);
}

inline void Renew(CBrush& brush, COLORREF color)
{
    brush.DeleteObject();
    brush.CreateSolidBrush(color);
}
inline void Renew(CPen& pen, COLORREF color)
{
    pen.DeleteObject();
    pen.CreatePen(PS_SOLID, 1, color);
}

// White or black: a fill counts as dark when one of its channels is low.
inline COLORREF TextOn(COLORREF fill)
{
    return std::min({GetRValue(fill), GetGValue(fill), GetBValue(fill)}) <= 100 ? RGB(255, 255, 255) : RGB(0, 0, 0);
}

// Titles of frames that wait are paler, but not lost.
inline COLORREF ReadableTitle(CDC* dc, const CRect& rect, COLORREF text, BOOL active)
{
    constexpr double Pale = 3;
    return ReadableColor(dc, rect, text, active ? ReadableContrast : Pale);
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

}
