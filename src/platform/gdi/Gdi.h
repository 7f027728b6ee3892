/*
 * Declares the calls, constants and records of Windows drawing (GDI), so that code written for
 * that interface can be built against this header. Most calls take a device context first: its
 * selected pen, brush, bitmap and region, together with the modes set on it, decide what a later
 * line, shape or copy does. Set calls hand back the former value, as a result or through an "old"
 * pointer, and callers use it to put the state back. Records such as BITMAPINFO and RGNDATA also
 * travel as raw bytes in files and buffers, so member order and widths are part of the interface.
 */
#pragma once
// The Windows drawing interface: device contexts, bitmaps, copying, lines and shapes, regions, palettes.
// Text stands in Text.h, icons in Icons.h.

#include "platform/base/Types.h"

// --- Objects

enum : int {
    // GetObjectType answers with these and GetCurrentObject takes them. They begin at 1 because 0
    // is the answer for a handle that is no object.
    OBJ_PEN = 1,
    OBJ_BRUSH = 2,
    OBJ_DC = 3,
    OBJ_METADC = 4,
    OBJ_PAL = 5,
    OBJ_FONT = 6,
    OBJ_BITMAP = 7,
    OBJ_REGION = 8,
    OBJ_METAFILE = 9,
    OBJ_MEMDC = 10,
    OBJ_EXTPEN = 11,
    OBJ_ENHMETADC = 12,
    OBJ_ENHMETAFILE = 13,
    OBJ_COLORSPACE = 14,
};

enum : int {
    // Numbers for GetStockObject. They aren't contiguous: pens end at 8 and fonts begin at 10, so
    // a loop over the range has to cope with 9.
    WHITE_BRUSH = 0,
    LTGRAY_BRUSH = 1,
    GRAY_BRUSH = 2,
    DKGRAY_BRUSH = 3,
    BLACK_BRUSH = 4,
    NULL_BRUSH = 5,
    // The same number under a second name: a shape drawn with it keeps what was inside its
    // outline.
    HOLLOW_BRUSH = NULL_BRUSH,
    WHITE_PEN = 6,
    BLACK_PEN = 7,
    NULL_PEN = 8,
    OEM_FIXED_FONT = 10,
    ANSI_FIXED_FONT = 11,
    ANSI_VAR_FONT = 12,
    SYSTEM_FONT = 13,
    DEVICE_DEFAULT_FONT = 14,
    DEFAULT_PALETTE = 15,
    SYSTEM_FIXED_FONT = 16,
    DEFAULT_GUI_FONT = 17,
    // These two have no fixed colour. They take the one that SetDCBrushColor or SetDCPenColor last
    // gave to the device context, which saves making a brush or pen per colour.
    DC_BRUSH = 18,
    DC_PEN = 19,
};

// SelectObject fails with this value for regions, but with null for other objects. A cast from a
// number to a pointer is no constant expression, hence inline const where the neighbours are
// constexpr.
inline const HANDLE HGDI_ERROR = reinterpret_cast<HANDLE>(LONG_PTR(-1));
// No result of RGB can equal this, since RGB leaves the top byte 0: white is 0x00FFFFFF.
constexpr COLORREF CLR_INVALID = 0xFFFFFFFF;

// The top byte 2 marks a colour to be matched to the nearest palette entry. Red sits in the lowest
// byte, so PALETTERGB(255, 0, 0) is 0x020000FF.
constexpr COLORREF PALETTERGB(int red, int green, int blue)
{
    return 0x02000000 | RGB(red, green, blue);
}
// The top byte 1 marks a palette index. The cast to WORD keeps a stray index out of that byte: 3
// gives 0x01000003, and -1 gives 0x0100FFFF instead of CLR_INVALID.
constexpr COLORREF PALETTEINDEX(int index)
{
    return 0x01000000 | WORD(index);
}

HGDIOBJ GetStockObject(int object);
// Hands back the object that was selected before. Callers keep it and select it again before they
// delete their own object, because an object mustn't be deleted while a device context uses it.
HGDIOBJ SelectObject(HDC dc, HGDIOBJ object);
HGDIOBJ GetCurrentObject(HDC dc, UINT type);
BOOL DeleteObject(HGDIOBJ object);
DWORD GetObjectType(HGDIOBJ object);
// The size decides how much is told: DIBSECTION begins with a BITMAP, so for a bitmap made by
// CreateDIBSection a caller may ask for sizeof(BITMAP) or for the whole record.
int GetObjectW(HANDLE object, int size, LPVOID buffer);
BOOL UnrealizeObject(HGDIOBJ object);

// --- Device contexts

enum : int {
    // Indexes for GetDeviceCaps. HORZSIZE and VERTSIZE are in millimetres, HORZRES and VERTRES in
    // pixels, LOGPIXELSX and LOGPIXELSY in pixels per logical inch.
    DRIVERVERSION = 0,
    TECHNOLOGY = 2,
    HORZSIZE = 4,
    VERTSIZE = 6,
    HORZRES = 8,
    VERTRES = 10,
    BITSPIXEL = 12,
    PLANES = 14,
    NUMBRUSHES = 16,
    NUMPENS = 18,
    NUMFONTS = 22,
    NUMCOLORS = 24,
    CURVECAPS = 28,
    LINECAPS = 30,
    POLYGONALCAPS = 32,
    TEXTCAPS = 34,
    CLIPCAPS = 36,
    RASTERCAPS = 38,
    ASPECTX = 40,
    ASPECTY = 42,
    ASPECTXY = 44,
    LOGPIXELSX = 88,
    LOGPIXELSY = 90,
    SIZEPALETTE = 104,
    NUMRESERVED = 106,
    COLORRES = 108,
    PHYSICALWIDTH = 110,
    PHYSICALHEIGHT = 111,
    PHYSICALOFFSETX = 112,
    PHYSICALOFFSETY = 113,
    SCALINGFACTORX = 114,
    SCALINGFACTORY = 115,
    VREFRESH = 116,
    // Height comes before width here, the reverse of HORZRES and VERTRES.
    DESKTOPVERTRES = 117,
    DESKTOPHORZRES = 118,
    SHADEBLENDCAPS = 120,
};
// The answer for TECHNOLOGY is one of these as a whole number, not a set of bits.
enum : int { DT_PLOTTER = 0, DT_RASDISPLAY = 1, DT_RASPRINTER = 2 };
// Bits in the answer for RASTERCAPS, to be tested with &: 0x801 means both RC_BITBLT and
// RC_STRETCHBLT.
enum : int { RC_BITBLT = 1, RC_BANDING = 2, RC_DI_BITMAP = 0x80, RC_PALETTE = 0x100, RC_STRETCHBLT = 0x800 };

enum : int { TRANSPARENT = 1, OPAQUE = 2 };
// Decides what is inside when outlines cross. The middle of a five-pointed star drawn in one
// stroke is circled twice: ALTERNATE counts an even number of crossings and leaves it empty,
// WINDING fills it.
enum : int { ALTERNATE = 1, WINDING = 2 };
enum : int { AD_COUNTERCLOCKWISE = 1, AD_CLOCKWISE = 2 };
enum : int {
    // What becomes of rows and columns that vanish when a picture shrinks: joined by AND, joined
    // by OR, dropped, or averaged. After setting HALFTONE, callers set the brush origin again with
    // SetBrushOrgEx.
    BLACKONWHITE = 1,
    WHITEONBLACK = 2,
    COLORONCOLOR = 3,
    HALFTONE = 4,
    STRETCH_ANDSCANS = BLACKONWHITE,
    STRETCH_ORSCANS = WHITEONBLACK,
    STRETCH_DELETESCANS = COLORONCOLOR,
    STRETCH_HALFTONE = HALFTONE,
};
enum : int {
    // MM_TEXT counts pixels with y downward. Modes 2 to 6 have fixed units of 0.1 mm, 0.01 mm,
    // 0.01 inch, 0.001 inch and 1/1440 inch, with y upward. In the last two modes the extents set
    // by the caller give the scale.
    MM_TEXT = 1,
    MM_LOMETRIC = 2,
    MM_HIMETRIC = 3,
    MM_LOENGLISH = 4,
    MM_HIENGLISH = 5,
    MM_TWIPS = 6,
    MM_ISOTROPIC = 7,
    MM_ANISOTROPIC = 8,
};
enum : DWORD { LAYOUT_RTL = 1, LAYOUT_BITMAPORIENTATIONPRESERVED = 8 };

HDC CreateCompatibleDC(HDC dc);
BOOL DeleteDC(HDC dc);
HWND WindowFromDC(HDC dc);
// The result is the number of the saved state, for RestoreDC. RestoreDC also takes a negative
// number counted from the newest: -1 is the state saved last. States saved after the restored one
// are gone.
int SaveDC(HDC dc);
BOOL RestoreDC(HDC dc, int saved);
int GetDeviceCaps(HDC dc, int index);

COLORREF SetTextColor(HDC dc, COLORREF color);
COLORREF GetTextColor(HDC dc);
COLORREF SetBkColor(HDC dc, COLORREF color);
COLORREF GetBkColor(HDC dc);
int SetBkMode(HDC dc, int mode);
int GetBkMode(HDC dc);
COLORREF SetDCBrushColor(HDC dc, COLORREF color);
COLORREF GetDCBrushColor(HDC dc);
COLORREF SetDCPenColor(HDC dc, COLORREF color);
COLORREF GetDCPenColor(HDC dc);
COLORREF GetNearestColor(HDC dc, COLORREF color);
int SetROP2(HDC dc, int rop2);
int GetROP2(HDC dc);
int SetPolyFillMode(HDC dc, int mode);
int GetPolyFillMode(HDC dc);
int SetStretchBltMode(HDC dc, int mode);
int GetStretchBltMode(HDC dc);
int SetArcDirection(HDC dc, int direction);
int GetArcDirection(HDC dc);
BOOL SetMiterLimit(HDC dc, FLOAT limit, FLOAT* old);
BOOL GetMiterLimit(HDC dc, FLOAT* limit);
BOOL SetBrushOrgEx(HDC dc, int x, int y, LPPOINT old);
BOOL GetBrushOrgEx(HDC dc, LPPOINT origin);
DWORD SetLayout(HDC dc, DWORD layout);
DWORD GetLayout(HDC dc);

int SetMapMode(HDC dc, int mode);
int GetMapMode(HDC dc);
// Window values are logical, viewport values are device units: device = (logical - window origin)
// * viewport extent / window extent + viewport origin. With window origin 10, viewport origin 5
// and equal extents, x 30 lands at 25.
BOOL SetWindowOrgEx(HDC dc, int x, int y, LPPOINT old);
BOOL GetWindowOrgEx(HDC dc, LPPOINT origin);
BOOL OffsetWindowOrgEx(HDC dc, int x, int y, LPPOINT old);
BOOL SetViewportOrgEx(HDC dc, int x, int y, LPPOINT old);
BOOL GetViewportOrgEx(HDC dc, LPPOINT origin);
BOOL OffsetViewportOrgEx(HDC dc, int x, int y, LPPOINT old);
BOOL SetWindowExtEx(HDC dc, int x, int y, LPSIZE old);
BOOL GetWindowExtEx(HDC dc, LPSIZE extent);
// Multiplies before it divides: an extent of 100 with 3 and 2 becomes 150. The divisors mustn't be
// 0.
BOOL ScaleWindowExtEx(HDC dc, int xMultiply, int xDivide, int yMultiply, int yDivide, LPSIZE old);
BOOL SetViewportExtEx(HDC dc, int x, int y, LPSIZE old);
BOOL GetViewportExtEx(HDC dc, LPSIZE extent);
BOOL ScaleViewportExtEx(HDC dc, int xMultiply, int xDivide, int yMultiply, int yDivide, LPSIZE old);
// Converts the points in place, so a caller that still needs the logical ones keeps a copy.
BOOL LPtoDP(HDC dc, LPPOINT points, int count);
BOOL DPtoLP(HDC dc, LPPOINT points, int count);
BOOL GetDCOrgEx(HDC dc, LPPOINT origin); // on the screen

// --- Clipping

enum : int { ERROR = 0, NULLREGION = 1, SIMPLEREGION = 2, COMPLEXREGION = 3, RGN_ERROR = ERROR };
// Modes for CombineRgn and ExtSelectClipRgn. In CombineRgn, RGN_DIFF is the first region without
// the second, so order matters, and RGN_COPY ignores the second.
enum : int { RGN_AND = 1, RGN_OR = 2, RGN_XOR = 3, RGN_DIFF = 4, RGN_COPY = 5 };

int GetClipBox(HDC dc, LPRECT rect);
// Answers 1 when there is a clip region, 0 when there is none and -1 on failure, unlike the
// neighbours, which answer with a kind of region such as SIMPLEREGION.
int GetClipRgn(HDC dc, HRGN region);
int SelectClipRgn(HDC dc, HRGN region);
int ExtSelectClipRgn(HDC dc, HRGN region, int mode);
int ExcludeClipRect(HDC dc, int left, int top, int right, int bottom);
int IntersectClipRect(HDC dc, int left, int top, int right, int bottom);
int OffsetClipRgn(HDC dc, int x, int y);
BOOL PtVisible(HDC dc, int x, int y);
BOOL RectVisible(HDC dc, const RECT* rect);

// --- Regions

struct RGNDATAHEADER {
    // The header's own size, 32 bytes, with which a reader finds the rectangles behind it. nCount
    // rectangles of 16 bytes follow, so a region of 3 takes 32 + 48 = 80 bytes.
    DWORD dwSize;
    DWORD iType;
    DWORD nCount;
    DWORD nRgnSize;
    RECT rcBound;
};
struct RGNDATA {
    RGNDATAHEADER rdh;
    // Stands for as many bytes as the header announces. Room for a region is reckoned from the
    // header plus nRgnSize, not from sizeof(RGNDATA), which counts one byte and padding.
    char Buffer[1];
};
using LPRGNDATA = RGNDATA*;
constexpr DWORD RDH_RECTANGLES = 1;

HRGN CreateRectRgn(int left, int top, int right, int bottom);
HRGN CreateRectRgnIndirect(const RECT* rect);
HRGN CreateRoundRectRgn(int left, int top, int right, int bottom, int width, int height);
HRGN CreateEllipticRgn(int left, int top, int right, int bottom);
HRGN CreateEllipticRgnIndirect(const RECT* rect);
HRGN CreatePolygonRgn(const POINT* points, int count, int mode);
// The points of the polygons follow one another in one array, and counts tells how many belong to
// each: counts {3, 4} needs 7 points.
HRGN CreatePolyPolygonRgn(const POINT* points, const INT* counts, int polygons, int mode);
HRGN ExtCreateRegion(const void* transform, DWORD size, const RGNDATA* data);
// The target has to be an existing region, whose shape is replaced. It may be one of the two
// sources.
int CombineRgn(HRGN target, HRGN first, HRGN second, int mode);
int OffsetRgn(HRGN region, int x, int y);
BOOL SetRectRgn(HRGN region, int left, int top, int right, int bottom);
BOOL EqualRgn(HRGN first, HRGN second);
BOOL PtInRegion(HRGN region, int x, int y);
BOOL RectInRegion(HRGN region, const RECT* rect);
int GetRgnBox(HRGN region, LPRECT rect);
// Used in two steps: a call with null data tells how many bytes are needed, a second one with such
// a buffer fills it.
DWORD GetRegionData(HRGN region, DWORD size, LPRGNDATA data);
BOOL FillRgn(HDC dc, HRGN region, HBRUSH brush);
BOOL FrameRgn(HDC dc, HRGN region, HBRUSH brush, int width, int height);
BOOL InvertRgn(HDC dc, HRGN region);
BOOL PaintRgn(HDC dc, HRGN region);

// --- Paths

BOOL BeginPath(HDC dc);
BOOL EndPath(HDC dc);
BOOL AbortPath(HDC dc);
BOOL CloseFigure(HDC dc);
BOOL FillPath(HDC dc);
BOOL StrokePath(HDC dc);
BOOL StrokeAndFillPath(HDC dc);
BOOL SelectClipPath(HDC dc, int mode);
HRGN PathToRegion(HDC dc);

// --- Pens and brushes

enum : DWORD {
    // A style joins one value from each group: line, end, join and type. Several values are 0, so
    // compare after masking instead of testing a bit: PS_GEOMETRIC | PS_ENDCAP_FLAT |
    // PS_JOIN_MITER is 0x00012200, and its line style, masked, is 0, PS_SOLID.
    PS_SOLID = 0,
    PS_DASH = 1,
    PS_DOT = 2,
    PS_DASHDOT = 3,
    PS_DASHDOTDOT = 4,
    PS_NULL = 5,
    PS_INSIDEFRAME = 6,
    PS_USERSTYLE = 7,
    PS_ALTERNATE = 8,
    PS_STYLE_MASK = 0x0000000F,
    PS_ENDCAP_ROUND = 0x00000000,
    PS_ENDCAP_SQUARE = 0x00000100,
    PS_ENDCAP_FLAT = 0x00000200,
    PS_ENDCAP_MASK = 0x00000F00,
    PS_JOIN_ROUND = 0x00000000,
    PS_JOIN_BEVEL = 0x00001000,
    PS_JOIN_MITER = 0x00002000,
    PS_JOIN_MASK = 0x0000F000,
    PS_COSMETIC = 0x00000000,
    PS_GEOMETRIC = 0x00010000,
    PS_TYPE_MASK = 0x000F0000,
};
enum : UINT {
    BS_SOLID = 0,
    BS_NULL = 1,
    BS_HOLLOW = BS_NULL,
    BS_HATCHED = 2,
    BS_PATTERN = 3,
    BS_INDEXED = 4,
    BS_DIBPATTERN = 5,
    BS_DIBPATTERNPT = 6,
};
enum : int { HS_HORIZONTAL = 0, HS_VERTICAL = 1, HS_FDIAGONAL = 2, HS_BDIAGONAL = 3, HS_CROSS = 4, HS_DIAGCROSS = 5 };

struct LOGPEN {
    UINT lopnStyle;
    // A POINT although a pen has one width: x holds it and y is ignored.
    POINT lopnWidth;
    COLORREF lopnColor;
};
struct EXTLOGPEN {
    DWORD elpPenStyle;
    DWORD elpWidth;
    UINT elpBrushStyle;
    COLORREF elpColor;
    ULONG_PTR elpHatch;
    DWORD elpNumEntries;
    // The first of elpNumEntries lengths of dashes and gaps, so a PS_USERSTYLE pen needs more room
    // than sizeof(EXTLOGPEN) may give.
    DWORD elpStyleEntry[1];
};
struct LOGBRUSH {
    UINT lbStyle;
    COLORREF lbColor;
    // Its meaning hangs on lbStyle: an HS_ number for BS_HATCHED, a bitmap's handle for
    // BS_PATTERN, a pointer to a packed bitmap for BS_DIBPATTERNPT. That is why it is as wide as a
    // pointer.
    ULONG_PTR lbHatch;
};
using LPLOGBRUSH = LOGBRUSH*;

HPEN CreatePen(int style, int width, COLORREF color);
HPEN CreatePenIndirect(const LOGPEN* pen);
HPEN ExtCreatePen(DWORD style, DWORD width, const LOGBRUSH* brush, DWORD entries, const DWORD* lengths);
HBRUSH CreateSolidBrush(COLORREF color);
HBRUSH CreateHatchBrush(int hatch, COLORREF color);
HBRUSH CreatePatternBrush(HBITMAP bitmap);
HBRUSH CreateBrushIndirect(const LOGBRUSH* brush);

// --- Lines and shapes

enum : int {
    // One less than the code is a truth table, with bit number pen * 2 + screen. R2_COPYPEN gives
    // 12, binary 1100: the result is 1 where the pen is 1. R2_XORPEN gives 6, binary 0110: 1 where
    // the two differ.
    R2_BLACK = 1,
    R2_NOTMERGEPEN = 2,
    R2_MASKNOTPEN = 3,
    R2_NOTCOPYPEN = 4,
    R2_MASKPENNOT = 5,
    R2_NOT = 6,
    R2_XORPEN = 7,
    R2_NOTMASKPEN = 8,
    R2_MASKPEN = 9,
    R2_NOTXORPEN = 10,
    R2_NOP = 11,
    R2_MERGENOTPEN = 12,
    R2_COPYPEN = 13,
    R2_MERGEPENNOT = 14,
    R2_MERGEPEN = 15,
    R2_WHITE = 16,
};
enum : UINT { FLOODFILLBORDER = 0, FLOODFILLSURFACE = 1 };

BOOL MoveToEx(HDC dc, int x, int y, LPPOINT old);
BOOL GetCurrentPositionEx(HDC dc, LPPOINT position);
// Starts at the current position and makes the end the new one. The end pixel itself isn't drawn,
// so joined lines don't touch a shared point twice.
BOOL LineTo(HDC dc, int x, int y);
BOOL Polyline(HDC dc, const POINT* points, int count);
BOOL PolylineTo(HDC dc, const POINT* points, DWORD count);
BOOL PolyPolyline(HDC dc, const POINT* points, const DWORD* counts, DWORD polylines);
// The first curve needs 4 points and each later one 3 more, so two curves take 7. PolyBezierTo
// starts at the current position and takes 6 for the same.
BOOL PolyBezier(HDC dc, const POINT* points, DWORD count);
BOOL PolyBezierTo(HDC dc, const POINT* points, DWORD count);
BOOL Polygon(HDC dc, const POINT* points, int count);
BOOL PolyPolygon(HDC dc, const POINT* points, const INT* counts, int polygons);
// Right and bottom lie just outside the shape: 0, 0, 10, 10 covers pixels 0 to 9 both ways.
BOOL Rectangle(HDC dc, int left, int top, int right, int bottom);
BOOL RoundRect(HDC dc, int left, int top, int right, int bottom, int width, int height);
BOOL Ellipse(HDC dc, int left, int top, int right, int bottom);
// The start and end points needn't lie on the ellipse: lines from its centre through them cut out
// the arc.
BOOL Arc(HDC dc, int left, int top, int right, int bottom, int xStart, int yStart, int xEnd, int yEnd);
BOOL ArcTo(HDC dc, int left, int top, int right, int bottom, int xStart, int yStart, int xEnd, int yEnd);
BOOL Chord(HDC dc, int left, int top, int right, int bottom, int xStart, int yStart, int xEnd, int yEnd);
BOOL Pie(HDC dc, int left, int top, int right, int bottom, int xStart, int yStart, int xEnd, int yEnd);
int FillRect(HDC dc, const RECT* rect, HBRUSH brush);
int FrameRect(HDC dc, const RECT* rect, HBRUSH brush);
BOOL InvertRect(HDC dc, const RECT* rect);
BOOL ExtFloodFill(HDC dc, int x, int y, COLORREF color, UINT type);
BOOL FloodFill(HDC dc, int x, int y, COLORREF color);
COLORREF GetPixel(HDC dc, int x, int y);
COLORREF SetPixel(HDC dc, int x, int y, COLORREF color);
BOOL SetPixelV(HDC dc, int x, int y, COLORREF color);

// --- Copying

enum : DWORD {
    // Bits 16 to 23 are a truth table, with bit number pattern * 4 + source * 2 + target. SRCCOPY
    // has 0xCC, 1 wherever the source is 1. SRCAND has 0x88, 1 where source and target both are.
    SRCCOPY = 0x00CC0020,
    SRCPAINT = 0x00EE0086,
    SRCAND = 0x008800C6,
    SRCINVERT = 0x00660046,
    SRCERASE = 0x00440328,
    NOTSRCCOPY = 0x00330008,
    NOTSRCERASE = 0x001100A6,
    MERGECOPY = 0x00C000CA,
    MERGEPAINT = 0x00BB0226,
    PATCOPY = 0x00F00021,
    PATPAINT = 0x00FB0A09,
    PATINVERT = 0x005A0049,
    DSTINVERT = 0x00550009,
    BLACKNESS = 0x00000042,
    WHITENESS = 0x00FF0062,
    // This and CAPTUREBLT are flags to be joined to a code above by |. They lie above its truth
    // table and leave it alone.
    NOMIRRORBITMAP = 0x80000000,
    CAPTUREBLT = 0x40000000,
};

struct BLENDFUNCTION {
    // SourceConstantAlpha scales the whole source: 128 lays white over black as about 128 grey.
    // With AC_SRC_ALPHA in AlphaFormat the source's own alpha counts too, and its colours must
    // already be multiplied by that alpha.
    BYTE BlendOp;
    BYTE BlendFlags;
    BYTE SourceConstantAlpha;
    BYTE AlphaFormat;
};
enum : BYTE { AC_SRC_OVER = 0, AC_SRC_ALPHA = 1 };

BOOL BitBlt(HDC dc, int x, int y, int width, int height, HDC source, int xSource, int ySource, DWORD rop);
BOOL StretchBlt(HDC dc, int x, int y, int width, int height, HDC source, int xSource, int ySource, int widthSource,
                int heightSource, DWORD rop);
BOOL PatBlt(HDC dc, int x, int y, int width, int height, DWORD rop);
BOOL AlphaBlend(HDC dc, int x, int y, int width, int height, HDC source, int xSource, int ySource, int widthSource,
                int heightSource, BLENDFUNCTION blend);
BOOL TransparentBlt(HDC dc, int x, int y, int width, int height, HDC source, int xSource, int ySource, int widthSource,
                    int heightSource, UINT transparent);

// --- Bitmaps

struct BITMAP {
    LONG bmType;
    LONG bmWidth;
    LONG bmHeight;
    // Bytes from one row to the next, filling included: 5 pixels of 24 bits are 15 bytes, but 16
    // in a DIB section. Walk rows by this, not by the width.
    LONG bmWidthBytes;
    WORD bmPlanes;
    WORD bmBitsPixel;
    LPVOID bmBits;
};
struct RGBQUAD {
    // Blue comes first, the reverse of COLORREF, so a plain copy between the two swaps red and
    // blue. Read as a little-endian number it is 0x00RRGGBB.
    BYTE rgbBlue;
    BYTE rgbGreen;
    BYTE rgbRed;
    BYTE rgbReserved;
};
struct RGBTRIPLE {
    BYTE rgbtBlue;
    BYTE rgbtGreen;
    BYTE rgbtRed;
};
struct BITMAPINFOHEADER {
    // Also tells which header this is: 40 here, 108 for BITMAPV4HEADER, 124 for BITMAPV5HEADER.
    DWORD biSize;
    LONG biWidth;
    LONG biHeight; // positive: the rows run upward
    WORD biPlanes;
    WORD biBitCount;
    DWORD biCompression;
    DWORD biSizeImage;
    LONG biXPelsPerMeter;
    LONG biYPelsPerMeter;
    // 0 stands for a full table at 8 bits and below: 256 colours at 8 bits.
    DWORD biClrUsed;
    DWORD biClrImportant;
};
using LPBITMAPINFOHEADER = BITMAPINFOHEADER*;
struct BITMAPINFO {
    BITMAPINFOHEADER bmiHeader;
    // The first of the table's colours; callers allocate room for the rest. With BI_BITFIELDS
    // three DWORD masks stand here instead.
    RGBQUAD bmiColors[1];
};
using LPBITMAPINFO = BITMAPINFO*;
struct BITMAPV4HEADER {
    // The first 40 bytes match BITMAPINFOHEADER member by member, so a reader can copy just those,
    // as ReadDibHeader does.
    DWORD bV4Size;
    LONG bV4Width;
    LONG bV4Height;
    WORD bV4Planes;
    WORD bV4BitCount;
    DWORD bV4V4Compression;
    DWORD bV4SizeImage;
    LONG bV4XPelsPerMeter;
    LONG bV4YPelsPerMeter;
    DWORD bV4ClrUsed;
    DWORD bV4ClrImportant;
    // At offset 40, exactly where the masks follow a short header, so one offset finds them in
    // both forms.
    DWORD bV4RedMask;
    DWORD bV4GreenMask;
    DWORD bV4BlueMask;
    DWORD bV4AlphaMask;
    DWORD bV4CSType;
    LONG bV4Endpoints[9];
    DWORD bV4GammaRed;
    DWORD bV4GammaGreen;
    DWORD bV4GammaBlue;
};
struct BITMAPV5HEADER {
    DWORD bV5Size;
    LONG bV5Width;
    LONG bV5Height;
    WORD bV5Planes;
    WORD bV5BitCount;
    DWORD bV5Compression;
    DWORD bV5SizeImage;
    LONG bV5XPelsPerMeter;
    LONG bV5YPelsPerMeter;
    DWORD bV5ClrUsed;
    DWORD bV5ClrImportant;
    DWORD bV5RedMask;
    DWORD bV5GreenMask;
    DWORD bV5BlueMask;
    DWORD bV5AlphaMask;
    DWORD bV5CSType;
    LONG bV5Endpoints[9];
    DWORD bV5GammaRed;
    DWORD bV5GammaGreen;
    DWORD bV5GammaBlue;
    DWORD bV5Intent;
    DWORD bV5ProfileData;
    DWORD bV5ProfileSize;
    DWORD bV5Reserved;
};
struct DIBSECTION {
    BITMAP dsBm;
    BITMAPINFOHEADER dsBmih;
    DWORD dsBitfields[3];
    HANDLE dshSection;
    DWORD dsOffset;
};
#pragma pack(push, 2)
// Packed to 2 so that the record has the file's 14 bytes. With ordinary alignment bfSize would
// move from offset 2 to 4 and the record would grow to 16.
struct BITMAPFILEHEADER {
    WORD bfType;
    DWORD bfSize;
    WORD bfReserved1;
    WORD bfReserved2;
    DWORD bfOffBits;
};
#pragma pack(pop)

enum : DWORD { BI_RGB = 0, BI_RLE8 = 1, BI_RLE4 = 2, BI_BITFIELDS = 3, BI_JPEG = 4, BI_PNG = 5 };
// With DIB_PAL_COLORS the table holds 16-bit palette indexes in place of RGBQUAD colours.
enum : UINT { DIB_RGB_COLORS = 0, DIB_PAL_COLORS = 1 };
constexpr DWORD CBM_INIT = 4;

HBITMAP CreateBitmap(int width, int height, UINT planes, UINT bitsPixel, const void* bits);
HBITMAP CreateBitmapIndirect(const BITMAP* bitmap);
HBITMAP CreateCompatibleBitmap(HDC dc, int width, int height);
// The bits stay where they are until the bitmap dies, and drawing calls and their user see each other's pixels at once.
HBITMAP CreateDIBSection(HDC dc, const BITMAPINFO* info, UINT usage, void** bits, HANDLE section, DWORD offset);
HBITMAP CreateDIBitmap(HDC dc, const BITMAPINFOHEADER* header, DWORD init, const void* bits, const BITMAPINFO* info,
                       UINT usage);
// With null bits it fills in the header instead of copying rows, which lets a caller learn the
// format before reserving memory.
int GetDIBits(HDC dc, HBITMAP bitmap, UINT start, UINT lines, LPVOID bits, LPBITMAPINFO info, UINT usage);
int SetDIBits(HDC dc, HBITMAP bitmap, UINT start, UINT lines, const void* bits, const BITMAPINFO* info, UINT usage);
int SetDIBitsToDevice(HDC dc, int x, int y, DWORD width, DWORD height, int xSource, int ySource, UINT start, UINT lines,
                      const void* bits, const BITMAPINFO* info, UINT usage);
int StretchDIBits(HDC dc, int x, int y, int width, int height, int xSource, int ySource, int widthSource,
                  int heightSource, const void* bits, const BITMAPINFO* info, UINT usage, DWORD rop);
LONG GetBitmapBits(HBITMAP bitmap, LONG size, LPVOID bits);
LONG SetBitmapBits(HBITMAP bitmap, DWORD size, const void* bits);
UINT GetDIBColorTable(HDC dc, UINT start, UINT count, RGBQUAD* colors);
UINT SetDIBColorTable(HDC dc, UINT start, UINT count, const RGBQUAD* colors);
BOOL GdiFlush();

namespace platform
{

// Beyond Windows: plain drawing on this 32-bit bitmap leaves alpha 255 instead of 0, so that it becomes a layer whose
// drawn parts are opaque. Tells what held before.
bool SetPlainAlpha(HBITMAP bitmap, bool isOpaque);

}

// --- Palettes. The screen has true colour; palettes only hold colours.

struct PALETTEENTRY {
    // Red comes first, as in COLORREF and unlike RGBQUAD.
    BYTE peRed;
    BYTE peGreen;
    BYTE peBlue;
    BYTE peFlags;
};
using LPPALETTEENTRY = PALETTEENTRY*;
struct LOGPALETTE {
    WORD palVersion;
    WORD palNumEntries;
    // The first of palNumEntries entries; the caller allocates the others behind it.
    PALETTEENTRY palPalEntry[1];
};
using LPLOGPALETTE = LOGPALETTE*;
enum : BYTE { PC_RESERVED = 1, PC_EXPLICIT = 2, PC_NOCOLLAPSE = 4 };

HPALETTE CreatePalette(const LOGPALETTE* palette);
HPALETTE CreateHalftonePalette(HDC dc);
HPALETTE SelectPalette(HDC dc, HPALETTE palette, BOOL background);
UINT RealizePalette(HDC dc);
UINT GetPaletteEntries(HPALETTE palette, UINT start, UINT count, LPPALETTEENTRY entries);
UINT SetPaletteEntries(HPALETTE palette, UINT start, UINT count, const PALETTEENTRY* entries);
UINT GetSystemPaletteEntries(HDC dc, UINT start, UINT count, LPPALETTEENTRY entries);
UINT GetNearestPaletteIndex(HPALETTE palette, COLORREF color);
BOOL ResizePalette(HPALETTE palette, UINT count);
