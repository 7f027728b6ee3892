#pragma once
// The library's small signs (arrows, close, pin, check marks) as one strip, recoloured so that they stay visible on
// light, dark and coloured grounds. A glyph is named by its number, see Glyph.

#include "platform/platform.h"

class CZynGlyphImages
{
public:
    enum Variant { Base = 0, Gray = 1, LightGray = 2, White = 3, DarkGray = 4 };

    static BOOL Initialize();
    static void GetBitmapForScale(CSize& sizeGlyph, UINT& nResID, double& dScale);
    static CSize GetSize(); // 0 x 0 when there are no glyphs
    static BOOL Draw(CDC* pDC, int nGlyph, CPoint pt, int nVariant = Base, CSize size = CSize(0, 0));
    static BOOL DrawCentered(CDC* pDC, int nGlyph, CRect rect, int nVariant = Base, CSize size = CSize(0, 0));
    static void Reset(BOOL bDisable = FALSE);
    static void SetVariantColor(int nVariant, COLORREF clr = COLORREF(-1));
    // The variant that is seen on a background; with bAdjust on the colour that contrasts with it.
    static int VariantForBackground(COLORREF clrBack, BOOL bAdjust = FALSE);

    static inline BOOL m_bAlternateCheck = FALSE; // check marks are glyph 53 instead of 2
};
