#pragma once
// Changes to whole bitmaps: grey, lighter, darker, inverted, coloured, turned.
//
// Pixels of the transparent colour stay as they are; CLR_NONE: there is none. 32-bit pixels are premultiplied and their
// alpha stays, unless bIgnoreAlpha says that they have none.

#include "platform/platform.h"

BOOL GrayScaleBitmap(HBITMAP hBitmap, COLORREF clrTransparent = CLR_NONE, BOOL bIgnoreAlpha = FALSE,
                     double dLightness = 1);

// The grey of each colour's lightness, times the factor.
BOOL GrayScaleByLightness(HBITMAP hBitmap, COLORREF clrTransparent, double dFactor);

// Three tables of 256 bytes: for blue, green and red. With bGrayFirst they are asked for the pixel's luminance.
BOOL ApplyColorTables(HBITMAP hBitmap, COLORREF clrTransparent, BOOL bIgnoreAlpha, const BYTE* pTables,
                      BOOL bGrayFirst = FALSE);
void InitIdentityColorTables(BYTE* pTables);
void MakeColorizeTables(BYTE* pTables, COLORREF clr, int nPercent);

// Below 1 towards black, by the factor; above 1 towards white, by what it is above 1.
BOOL AdjustBitmapBrightness(HBITMAP hBitmap, COLORREF clrTransparent, BOOL bIgnoreAlpha, double dFactor);
BOOL AdjustBitmapLightness(HBITMAP hBitmap, COLORREF clrTransparent, double dFactor);
COLORREF AdjustColorLightness(COLORREF clr, double dFactor);
BOOL InvertBitmapColors(HBITMAP hBitmap, COLORREF clrTransparent = CLR_NONE, BOOL bLightness = FALSE);

// These make a new bitmap, which the caller owns.
HBITMAP RotateBitmap(HBITMAP hBitmap, BOOL bClockwise = TRUE);
HBITMAP IconToBitmap32(HICON hIcon);

// A 32-bit bitmap with its own device context.
class CZynDibBitmap
{
public:
    CZynDibBitmap() = default;
    virtual ~CZynDibBitmap();
    CZynDibBitmap(const CZynDibBitmap&) = delete;
    CZynDibBitmap& operator=(const CZynDibBitmap&) = delete;

    virtual BOOL Create(SIZE size);

    CDC m_dc;
    CBitmap m_bitmap;

private:
    HGDIOBJ m_hOldBitmap = nullptr;
    CSize m_size;
};
