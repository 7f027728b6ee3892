#pragma once
// Effects and shapes drawn straight into a device context, and the colour arithmetic from which every theme derives
// its palette. A colour of -1 means none unless an operation says otherwise.

#include "drawing/NoColor.h"
#include "platform/platform.h"

class CZynGdiPainter : public CObject
{
public:
    explicit CZynGdiPainter(CDC& dc) : m_pDC(&dc) {}

    // Effects on what is drawn already. At 8 bits per pixel or fewer they fill with a plain or dithered colour.
    BOOL HighlightRect(CRect rect, int percentage = -1, COLORREF transparentColor = NoColor, int tolerance = 0,
                       COLORREF blendColor = NoColor);
    BOOL GrayRect(CRect rect, int percentage = -1, COLORREF transparentColor = NoColor,
                  COLORREF disabledColor = NoColor);
    void MirrorRect(CRect rect, BOOL horz = TRUE);
    BOOL InvertRectLightness(CRect rect);
    void FillAlpha(CRect rect, BYTE alpha = 255);
    void DrawRotated90(int left, int top, int right, int bottom, CDC* srcDC, BOOL flip);

    // With horz the bands lie flat and colorStart is at the bottom, else colorStart is at the left.
    void FillGradient(CRect rect, COLORREF colorStart, COLORREF colorFinish, BOOL horz = TRUE,
                      int startFlatPercentage = 0, int endFlatPercentage = 0);
    void FillAngleGradient(CRect rect, COLORREF colorStart, COLORREF colorFinish, int angle);
    void FillFourColorGradient(CRect rect, COLORREF colorStart1, COLORREF colorFinish1, COLORREF colorStart2,
                               COLORREF colorFinish2, BOOL horz = TRUE, int percentage = 50);

    // Darkens what lies right of and below the rectangle; the bitmaps, when given, keep the strips for the next time.
    BOOL DrawShadow(CRect rect, int depth, int minBrightness = 100, int maxBrightness = 50,
                    CBitmap* saveBottomBitmap = nullptr, CBitmap* saveRightBitmap = nullptr,
                    COLORREF baseColor = NoColor, BOOL rightShadow = TRUE);

    // Shapes that leave the alpha byte right on surfaces that show it. style is a PS_ line style.
    void DrawLineAlpha(int x1, int y1, int x2, int y2, COLORREF lineColor, int style = PS_SOLID);
    void DrawLine(int x1, int y1, int x2, int y2, COLORREF lineColor, int style = PS_SOLID, BOOL alpha = FALSE);
    void DrawAntialiasedLine(double x1, double y1, double x2, double y2, COLORREF lineColor, int style = PS_SOLID);
    void DrawRect(const CRect& rect, COLORREF fillColor, COLORREF lineColor);
    void DrawDottedRect(const CRect& rect, COLORREF lineColor);
    void DrawEllipse(const CRect& rect, COLORREF fillColor, COLORREF lineColor, int style = PS_SOLID);
    void DrawArc(const CRect& rect, double startAngle, double finishAngle, BOOL isClockwise, COLORREF lineColor,
                 int style = PS_SOLID);
    void DrawRoundRect(const CRect& rect, const CSize& roundSize, COLORREF fillColor, COLORREF lineColor,
                       const CRect* clipRect = nullptr, int lineWidth = 1);
    void DrawOpenRoundRect(const CRect& rect, const CSize& radiusSize, COLORREF fillColor, COLORREF lineColor,
                           int param1 = 0, BOOL param2 = FALSE, BOOL param3 = FALSE);
    void DrawCheckMark(const CRect& rect, COLORREF clr, int width = 1);
    // UnsetColor asks for the default colour.
    BOOL DrawEdge(CRect& rect, UINT edge, UINT flags, BOOL alpha = FALSE, COLORREF highlightColor = UnsetColor,
                  COLORREF shadowColor = UnsetColor, COLORREF lightColor = UnsetColor,
                  COLORREF darkShadowColor = UnsetColor);
    void DrawGripDots(const CRect& rect, COLORREF clr, int dots, CWnd* wndDpi, BOOL horz);

    // 32-bit bitmaps run upward and hold 0xAARRGGBB; the caller deletes what it gets.
    static HBITMAP CreateDIB32(CSize size, LPVOID* bits = nullptr);
    static HBITMAP CreateDIB24(CSize size, LPVOID* bits = nullptr);
    static HBITMAP BitmapTo32bpp(HBITMAP bitmapHandle, COLORREF transparentColor = NoColor, BOOL checkAlpha = FALSE);
    static HBITMAP CreateRoundImage(HBITMAP bitmapHandle);
    static void DrawAlpha(CDC* destDC, CRect destRect, CDC* srcDC, CRect srcRect, BYTE opacity = 255);
    static void FillBitmapAlpha(CRect rect, HBITMAP bitmap, BYTE alpha);
    static void DrawTwoPartGradientFrame(CDC* dc, int left, int top, int right, int bottom, COLORREF clr1,
                                         COLORREF clr2, COLORREF clr3, COLORREF clr4);
    static void FillTwoPartGradient(CDC* dc, int left, int top, int right, int bottom, COLORREF clr1, COLORREF clr2,
                                    COLORREF clr3, COLORREF clr4);
    // A round spot, strongest in its middle and depth pixels wide to each side; the caller deletes it.
    static HBITMAP CreateShadowBitmap(int depth, COLORREF baseColor, int minBrightness, int maxBrightness,
                                      double sharpness = 1, double colorFactor = 1);
    static void SetShadowPixel(COLORREF* bits, CRect rect, int x, int y, int percent, int depth,
                               COLORREF baseColor = NoColor, BOOL mirror = FALSE);
    static BOOL IsLineStyleGap(int style, int step);
    static void ReleaseSharedGraphics();

    // --- Colour arithmetic. The rounding is part of the look: themes compute hundreds of colours with it.

    static COLORREF ScaleColorPercent(COLORREF clr, int percent);
    static COLORREF ScaleColorChannels(COLORREF clr, double red, double green, double blue);
    static COLORREF BlendColors(COLORREF clr1, COLORREF clr2, int percent); // percent is the share of clr1
    static COLORREF InterpolateColor(COLORREF clr1, COLORREF clr2, double pos);
    static COLORREF BlendColorsHSV(COLORREF clr1, COLORREF clr2, double lightness, int weight1, int weight2);

    // Hue, lightness and saturation from 0 to 1; the Deg forms take the hue in degrees.
    static void RGBToHSL(COLORREF clr, double* h, double* s, double* l);
    static COLORREF HLSToRGB(double H, double L, double S);
    static COLORREF HLSToRGBDeg(double H, double L, double S);
    static double HueToChannel(double m1, double m2, double h);
    static BYTE HueToChannelDeg(double m1, double m2, double hue);
    // Hue in degrees, saturation and value from 0 to 1. Black has hue -1, greys 60.
    static void RGBToHSV(COLORREF clr, double* h, double* s, double* v);
    static COLORREF HSVToRGB(double H, double S, double V);

    static int ColorBrightness(COLORREF clr); // 0 to 255
    static BOOL IsDarkColor(COLORREF clr) { return ColorBrightness(clr) < 143; }
    static BOOL IsLightColor(COLORREF clr) { return ColorBrightness(clr) > 178; }
    static BOOL IsVeryLightColor(COLORREF clr) { return ColorBrightness(clr) >= 230; }

    static COLORREF LighterColor(COLORREF clr, double ratio, BOOL keepSaturation = FALSE);
    static COLORREF DarkerColor(COLORREF clr, double ratio, BOOL keepSaturation = FALSE);
    static COLORREF SetColorLightness(COLORREF clr, double L);
    static COLORREF InvertColor(COLORREF clr);
    static COLORREF InvertLightness(COLORREF clr, BOOL keepContrast = TRUE);
    // A grey to be seen on clr; -1 when otherColor already stands out from it.
    static COLORREF ContrastingGray(COLORREF clr, COLORREF otherColor = NoColor, double ratio = 0);
    static COLORREF AdjustColorSlightly(COLORREF clr, BOOL darkenDark = FALSE);
    static BOOL ColorsMatch(COLORREF clr1, COLORREF clr2, double allowed = 0);
    static BOOL ColorsDiffer(COLORREF clr1, COLORREF clr2, double tolerance);

    // Moves the colours near baseColor's hue to toneColor. A bitmap without bits in memory is replaced by a new one.
    static BOOL AdaptBitmapColors(HBITMAP& bitmapHandle, COLORREF baseColor, COLORREF toneColor,
                                  BOOL keepLightness = TRUE, COLORREF transparentColor = NoColor, int bitsPerPixel = 0);
    static inline double m_dHueTolerance = 0.2; // how near a hue must be for AdaptBitmapColors

    // While set, everything drawn gets alpha 255, since the surface shows its alpha. Callers restore what they found.
    static inline BOOL m_bAlphaCorrect = FALSE;

protected:
    BOOL DarkenAround(const CRect& rect, const CRect& area, int d, int minBrightness, int maxBrightness,
                      COLORREF baseColor, BOOL rightShadow);
    void FillGradientPlain(CRect rect, COLORREF colorStart, COLORREF colorFinish, BOOL horz, int startFlatPercentage,
                           int endFlatPercentage);

    CDC* m_pDC; // the caller's
};
