#pragma once
// Effects and shapes drawn straight into a device context, and the colour arithmetic from which every theme derives
// its palette. A colour of -1 means none unless an operation says otherwise.

#include "platform/platform.h"

class CZynGdiPainter : public CObject
{
public:
    explicit CZynGdiPainter(CDC& dc) : m_pDC(&dc) {}

    // Effects on what is drawn already. At 8 bits per pixel or fewer they fill with a plain or dithered colour.
    BOOL HighlightRect(CRect rect, int nPercentage = -1, COLORREF clrTransparent = COLORREF(-1), int nTolerance = 0,
                       COLORREF clrBlend = COLORREF(-1));
    BOOL GrayRect(CRect rect, int nPercentage = -1, COLORREF clrTransparent = COLORREF(-1),
                  COLORREF clrDisabled = COLORREF(-1));
    void MirrorRect(CRect rect, BOOL bHorz = TRUE);
    BOOL InvertRectLightness(CRect rect);
    void FillAlpha(CRect rect, BYTE alpha = 255);
    void DrawRotated90(int left, int top, int right, int bottom, CDC* pSrcDC, BOOL bFlip);

    // With bHorz the bands lie flat and colorStart is at the bottom, else colorStart is at the left.
    void FillGradient(CRect rect, COLORREF colorStart, COLORREF colorFinish, BOOL bHorz = TRUE,
                      int nStartFlatPercentage = 0, int nEndFlatPercentage = 0);
    void FillAngleGradient(CRect rect, COLORREF colorStart, COLORREF colorFinish, int nAngle);
    void FillFourColorGradient(CRect rect, COLORREF colorStart1, COLORREF colorFinish1, COLORREF colorStart2,
                               COLORREF colorFinish2, BOOL bHorz = TRUE, int nPercentage = 50);

    // Darkens what lies right of and below the rectangle; the bitmaps, when given, keep the strips for the next time.
    BOOL DrawShadow(CRect rect, int nDepth, int iMinBrightness = 100, int iMaxBrightness = 50,
                    CBitmap* pBmpSaveBottom = nullptr, CBitmap* pBmpSaveRight = nullptr,
                    COLORREF clrBase = COLORREF(-1), BOOL bRightShadow = TRUE);

    // Shapes that leave the alpha byte right on surfaces that show it. nStyle is a PS_ line style.
    void DrawLineAlpha(int x1, int y1, int x2, int y2, COLORREF clrLine, int nStyle = PS_SOLID);
    void DrawLine(int x1, int y1, int x2, int y2, COLORREF clrLine, int nStyle = PS_SOLID, BOOL bAlpha = FALSE);
    void DrawAntialiasedLine(double x1, double y1, double x2, double y2, COLORREF clrLine, int nStyle = PS_SOLID);
    void DrawRect(const CRect& rect, COLORREF clrFill, COLORREF clrLine);
    void DrawDottedRect(const CRect& rect, COLORREF clrLine);
    void DrawEllipse(const CRect& rect, COLORREF clrFill, COLORREF clrLine, int nStyle = PS_SOLID);
    void DrawArc(const CRect& rect, double dblStartAngle, double dblFinishAngle, BOOL bIsClockwise, COLORREF clrLine,
                 int nStyle = PS_SOLID);
    void DrawRoundRect(const CRect& rect, const CSize& sizeRound, COLORREF clrFill, COLORREF clrLine,
                       const CRect* pClipRect = nullptr, int nLineWidth = 1);
    void DrawOpenRoundRect(const CRect& rect, const CSize& sizeRadius, COLORREF clrFill, COLORREF clrLine,
                           int nParam1 = 0, BOOL bParam2 = FALSE, BOOL bParam3 = FALSE);
    void DrawCheckMark(const CRect& rect, COLORREF clr, int nWidth = 1);
    // 0xFF000000 asks for the default colour.
    BOOL DrawEdge(CRect& rect, UINT nEdge, UINT nFlags, BOOL bAlpha = FALSE, COLORREF clrHighlight = 0xFF000000,
                  COLORREF clrShadow = 0xFF000000, COLORREF clrLight = 0xFF000000, COLORREF clrDarkShadow = 0xFF000000);
    void DrawGripDots(const CRect& rect, COLORREF clr, int nDots, CWnd* pWndDpi, BOOL bHorz);

    // 32-bit bitmaps run upward and hold 0xAARRGGBB; the caller deletes what it gets.
    static HBITMAP CreateDIB32(CSize size, LPVOID* ppBits = nullptr);
    static HBITMAP CreateDIB24(CSize size, LPVOID* ppBits = nullptr);
    static HBITMAP BitmapTo32bpp(HBITMAP hBitmap, COLORREF clrTransparent = COLORREF(-1), BOOL bCheckAlpha = FALSE);
    static HBITMAP CreateRoundImage(HBITMAP hBitmap);
    static void DrawAlpha(CDC* pDestDC, CRect rectDest, CDC* pSrcDC, CRect rectSrc, BYTE nOpacity = 255);
    static void FillBitmapAlpha(CRect rect, HBITMAP hBitmap, BYTE alpha);
    static void DrawTwoPartGradientFrame(CDC* pDC, int left, int top, int right, int bottom, COLORREF clr1,
                                         COLORREF clr2, COLORREF clr3, COLORREF clr4);
    static void FillTwoPartGradient(CDC* pDC, int left, int top, int right, int bottom, COLORREF clr1, COLORREF clr2,
                                    COLORREF clr3, COLORREF clr4);
    // A round spot, strongest in its middle and nDepth pixels wide to each side; the caller deletes it.
    static HBITMAP CreateShadowBitmap(int nDepth, COLORREF clrBase, int iMinBrightness, int iMaxBrightness,
                                      double dSharpness = 1, double dColorFactor = 1);
    static void SetShadowPixel(COLORREF* pBits, CRect rect, int x, int y, int nPercent, int nDepth,
                               COLORREF clrBase = COLORREF(-1), BOOL bMirror = FALSE);
    static BOOL IsLineStyleGap(int nStyle, int nStep);
    static void ReleaseSharedGraphics();

    // --- Colour arithmetic. The rounding is part of the look: themes compute hundreds of colours with it.

    static COLORREF ScaleColorPercent(COLORREF clr, int nPercent);
    static COLORREF ScaleColorChannels(COLORREF clr, double dRed, double dGreen, double dBlue);
    static COLORREF BlendColors(COLORREF clr1, COLORREF clr2, int nPercent); // nPercent is the share of clr1
    static COLORREF InterpolateColor(COLORREF clr1, COLORREF clr2, double dPos);
    static COLORREF BlendColorsHSV(COLORREF clr1, COLORREF clr2, double dLightness, int nWeight1, int nWeight2);

    // Hue, lightness and saturation from 0 to 1; the Deg forms take the hue in degrees.
    static void RGBToHSL(COLORREF clr, double* pH, double* pS, double* pL);
    static COLORREF HLSToRGB(double H, double L, double S);
    static COLORREF HLSToRGBDeg(double H, double L, double S);
    static double HueToChannel(double m1, double m2, double h);
    static BYTE HueToChannelDeg(double m1, double m2, double hue);
    // Hue in degrees, saturation and value from 0 to 1. Black has hue -1, greys 60.
    static void RGBToHSV(COLORREF clr, double* pH, double* pS, double* pV);
    static COLORREF HSVToRGB(double H, double S, double V);

    static int ColorBrightness(COLORREF clr); // 0 to 255
    static BOOL IsDarkColor(COLORREF clr) { return ColorBrightness(clr) < 143; }
    static BOOL IsLightColor(COLORREF clr) { return ColorBrightness(clr) > 178; }
    static BOOL IsVeryLightColor(COLORREF clr) { return ColorBrightness(clr) >= 230; }

    static COLORREF LighterColor(COLORREF clr, double dRatio, BOOL bKeepSaturation = FALSE);
    static COLORREF DarkerColor(COLORREF clr, double dRatio, BOOL bKeepSaturation = FALSE);
    static COLORREF SetColorLightness(COLORREF clr, double L);
    static COLORREF InvertColor(COLORREF clr);
    static COLORREF InvertLightness(COLORREF clr, BOOL bKeepContrast = TRUE);
    // A grey to be seen on clr; -1 when clrOther already stands out from it.
    static COLORREF ContrastingGray(COLORREF clr, COLORREF clrOther = COLORREF(-1), double dRatio = 0);
    static COLORREF AdjustColorSlightly(COLORREF clr, BOOL bDarkenDark = FALSE);
    static BOOL ColorsMatch(COLORREF clr1, COLORREF clr2, double dTolerance = 0);
    static BOOL ColorsDiffer(COLORREF clr1, COLORREF clr2, double dTolerance);

    // Moves the colours near clrBase's hue to clrTone. A bitmap without bits in memory is replaced by a new one.
    static BOOL AdaptBitmapColors(HBITMAP& hBitmap, COLORREF clrBase, COLORREF clrTone, BOOL bKeepLightness = TRUE,
                                  COLORREF clrTransparent = COLORREF(-1), int nBitsPerPixel = 0);
    static inline double m_dHueTolerance = 0.2; // how near a hue must be for AdaptBitmapColors

    // While set, everything drawn gets alpha 255, since the surface shows its alpha. Callers restore what they found.
    static inline BOOL m_bAlphaCorrect = FALSE;

protected:
    BOOL DarkenAround(const CRect& rect, const CRect& area, int d, int iMinBrightness, int iMaxBrightness,
                      COLORREF clrBase, BOOL bRightShadow);
    void FillGradientPlain(CRect rect, COLORREF colorStart, COLORREF colorFinish, BOOL bHorz, int nStartFlatPercentage,
                           int nEndFlatPercentage);

    CDC* m_pDC; // the caller's
};
