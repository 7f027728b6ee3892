#pragma once
// Changes to whole bitmaps: grey, lighter, darker, inverted, coloured, turned.
//
// Pixels of the transparent colour stay as they are; CLR_NONE: there is none. 32-bit pixels are premultiplied and their
// alpha stays, unless ignoreAlpha says that they have none.

#include "platform/platform.h"

BOOL GrayScaleBitmap(HBITMAP bitmap, COLORREF transparentColor = CLR_NONE, BOOL ignoreAlpha = FALSE,
                     double lightnessFactor = 1);

// The grey of each colour's lightness, times the factor.
BOOL GrayScaleByLightness(HBITMAP bitmap, COLORREF transparentColor, double factor);

// Three tables of 256 bytes: for blue, green and red. With grayFirst they are asked for the pixel's luminance.
BOOL ApplyColorTables(HBITMAP bitmap, COLORREF transparentColor, BOOL ignoreAlpha, const BYTE* tables,
                      BOOL grayFirst = FALSE);
void InitIdentityColorTables(BYTE* tables);
void MakeColorizeTables(BYTE* tables, COLORREF clr, int percent);

// Below 1 towards black, by the factor; above 1 towards white, by what it is above 1.
BOOL AdjustBitmapBrightness(HBITMAP bitmap, COLORREF transparentColor, BOOL ignoreAlpha, double factor);
BOOL AdjustBitmapLightness(HBITMAP bitmap, COLORREF transparentColor, double factor);
COLORREF AdjustColorLightness(COLORREF clr, double factor);
BOOL InvertBitmapColors(HBITMAP bitmap, COLORREF transparentColor = CLR_NONE, BOOL lightness = FALSE);

// These make a new bitmap, which the caller owns.
HBITMAP RotateBitmap(HBITMAP bitmap, BOOL clockwise = TRUE);
HBITMAP IconToBitmap32(HICON iconHandle);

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
