/*
 * Declares the data, flag values and calls by which text is measured and drawn on a device
 * context. A LOGFONT is a request; the font mapper picks the nearest real font once the HFONT made
 * from it is selected into the context, and the metric, extent and output calls then work with
 * that selection. Enumeration runs the other way, handing descriptions of installed fonts to a
 * callback. Alignment, character spacing and justification are state of the context, so they
 * affect later measuring or drawing until changed again.
 */
#pragma once
// Fonts and text of the Windows drawing interface.

#include "platform/base/Types.h"

// Includes the terminating null, so a face name has at most 31 characters.
constexpr int LF_FACESIZE = 32;
constexpr int LF_FULLFACESIZE = 64;

struct LOGFONT {
    // Negative asks for a character height, positive for a cell height that includes internal
    // leading, and 0 for a default. At 96 dots per inch, 12 points gives -(12 * 96 / 72) = -16.
    LONG lfHeight;
    LONG lfWidth;
    // In tenths of a degree, counterclockwise from the x axis: 900 makes the line run upward.
    LONG lfEscapement;
    LONG lfOrientation;
    LONG lfWeight;
    BYTE lfItalic;
    BYTE lfUnderline;
    BYTE lfStrikeOut;
    BYTE lfCharSet;
    BYTE lfOutPrecision;
    BYTE lfClipPrecision;
    BYTE lfQuality;
    // Pitch sits in the low bits and family in the high four: FIXED_PITCH | FF_MODERN is 1 + 48 =
    // 49.
    BYTE lfPitchAndFamily;
    WCHAR lfFaceName[LF_FACESIZE];
};
using LOGFONTW = LOGFONT;
using LPLOGFONT = LOGFONT*;

struct TEXTMETRIC {
    LONG tmHeight;
    LONG tmAscent;
    LONG tmDescent;
    // Already counted in tmHeight, which is ascent plus descent; external leading is not, so line
    // spacing is tmHeight + tmExternalLeading.
    LONG tmInternalLeading;
    LONG tmExternalLeading;
    LONG tmAveCharWidth;
    LONG tmMaxCharWidth;
    LONG tmWeight;
    LONG tmOverhang;
    LONG tmDigitizedAspectX;
    LONG tmDigitizedAspectY;
    WCHAR tmFirstChar;
    WCHAR tmLastChar;
    WCHAR tmDefaultChar;
    WCHAR tmBreakChar;
    BYTE tmItalic;
    BYTE tmUnderlined;
    BYTE tmStruckOut;
    BYTE tmPitchAndFamily;
    BYTE tmCharSet;
};
using TEXTMETRICW = TEXTMETRIC;
using LPTEXTMETRIC = TEXTMETRIC*;

// Repeats the fields of TEXTMETRIC in the same order before adding its own. An enumeration
// callback can thus cast its metrics pointer, but only when fontType has TRUETYPE_FONTTYPE.
struct NEWTEXTMETRIC {
    LONG tmHeight;
    LONG tmAscent;
    LONG tmDescent;
    LONG tmInternalLeading;
    LONG tmExternalLeading;
    LONG tmAveCharWidth;
    LONG tmMaxCharWidth;
    LONG tmWeight;
    LONG tmOverhang;
    LONG tmDigitizedAspectX;
    LONG tmDigitizedAspectY;
    WCHAR tmFirstChar;
    WCHAR tmLastChar;
    WCHAR tmDefaultChar;
    WCHAR tmBreakChar;
    BYTE tmItalic;
    BYTE tmUnderlined;
    BYTE tmStruckOut;
    BYTE tmPitchAndFamily;
    BYTE tmCharSet;
    DWORD ntmFlags;
    // This and the next two are in the font's design units, not in the logical units of tmHeight.
    UINT ntmSizeEM;
    UINT ntmCellHeight;
    UINT ntmAvgWidth;
};
using NEWTEXTMETRICW = NEWTEXTMETRIC;

struct FONTSIGNATURE {
    DWORD fsUsb[4];
    DWORD fsCsb[2];
};

struct NEWTEXTMETRICEX {
    NEWTEXTMETRIC ntmTm;
    FONTSIGNATURE ntmFontSig;
};
using NEWTEXTMETRICEXW = NEWTEXTMETRICEX;

struct ENUMLOGFONT {
    // Must stay first: the callback receives a LOGFONT pointer and casts it to reach the names
    // that follow.
    LOGFONT elfLogFont;
    WCHAR elfFullName[LF_FULLFACESIZE];
    WCHAR elfStyle[LF_FACESIZE];
};
using ENUMLOGFONTW = ENUMLOGFONT;

struct ENUMLOGFONTEX {
    LOGFONT elfLogFont;
    WCHAR elfFullName[LF_FULLFACESIZE];
    WCHAR elfStyle[LF_FACESIZE];
    WCHAR elfScript[LF_FACESIZE];
};
using ENUMLOGFONTEXW = ENUMLOGFONTEX;

constexpr DWORD CF_LIMITSIZE = 0x00002000;

// What a dialog that chooses a font is asked for.
struct CHOOSEFONT {
    DWORD lStructSize;
    HWND hwndOwner;
    HDC hDC;
    LOGFONT* lpLogFont;
    int iPointSize; // in tenths
    DWORD Flags;
    COLORREF rgbColors;
    WORD nFontType;
    int nSizeMin; // in points, with CF_LIMITSIZE
    int nSizeMax;
};
using CHOOSEFONTW = CHOOSEFONT;

// The advance of a glyph is A + B + C, where A and C may be negative: -1 + 8 - 2 = 5. Cast abcB to
// int before summing, or the signed parts convert to unsigned.
struct ABC {
    int abcA;
    UINT abcB;
    int abcC;
};

struct ABCFLOAT {
    FLOAT abcfA;
    FLOAT abcfB;
    FLOAT abcfC;
};

struct DRAWTEXTPARAMS {
    // Set to the structure's size before the call.
    UINT cbSize;
    int iTabLength;
    int iLeftMargin;
    int iRightMargin;
    UINT uiLengthDrawn;
};
using LPDRAWTEXTPARAMS = DRAWTEXTPARAMS*;

using FONTENUMPROCW = int(CALLBACK*)(const LOGFONT*, const TEXTMETRIC*, DWORD fontType, LPARAM);
using FONTENUMPROC = FONTENUMPROCW;
using GRAYSTRINGPROC = BOOL(CALLBACK*)(HDC, LPARAM data, int length);

enum : int {
    FW_DONTCARE = 0,
    FW_THIN = 100,
    FW_EXTRALIGHT = 200,
    FW_ULTRALIGHT = 200,
    FW_LIGHT = 300,
    FW_NORMAL = 400,
    FW_REGULAR = 400,
    FW_MEDIUM = 500,
    FW_SEMIBOLD = 600,
    FW_DEMIBOLD = 600,
    FW_BOLD = 700,
    FW_EXTRABOLD = 800,
    FW_ULTRABOLD = 800,
    FW_HEAVY = 900,
    FW_BLACK = 900,
};

enum : BYTE {
    ANSI_CHARSET = 0,
    DEFAULT_CHARSET = 1,
    SYMBOL_CHARSET = 2,
    MAC_CHARSET = 77,
    SHIFTJIS_CHARSET = 128,
    HANGUL_CHARSET = 129,
    HANGEUL_CHARSET = 129,
    JOHAB_CHARSET = 130,
    GB2312_CHARSET = 134,
    CHINESEBIG5_CHARSET = 136,
    GREEK_CHARSET = 161,
    TURKISH_CHARSET = 162,
    VIETNAMESE_CHARSET = 163,
    HEBREW_CHARSET = 177,
    ARABIC_CHARSET = 178,
    BALTIC_CHARSET = 186,
    RUSSIAN_CHARSET = 204,
    THAI_CHARSET = 222,
    EASTEUROPE_CHARSET = 238,
    OEM_CHARSET = 255,
};

// Values repeat between groups because each group belongs to a different LOGFONT field; combine
// them only within one field, or pitch with family.
enum : BYTE {
    OUT_DEFAULT_PRECIS = 0,
    OUT_STRING_PRECIS = 1,
    OUT_CHARACTER_PRECIS = 2,
    OUT_STROKE_PRECIS = 3,
    OUT_TT_PRECIS = 4,
    OUT_DEVICE_PRECIS = 5,
    OUT_RASTER_PRECIS = 6,
    OUT_TT_ONLY_PRECIS = 7,
    OUT_OUTLINE_PRECIS = 8,

    CLIP_DEFAULT_PRECIS = 0,
    CLIP_CHARACTER_PRECIS = 1,
    CLIP_STROKE_PRECIS = 2,
    CLIP_MASK = 15,
    CLIP_LH_ANGLES = 16,
    CLIP_TT_ALWAYS = 32,
    CLIP_EMBEDDED = 128,

    DEFAULT_QUALITY = 0,
    DRAFT_QUALITY = 1,
    PROOF_QUALITY = 2,
    NONANTIALIASED_QUALITY = 3,
    ANTIALIASED_QUALITY = 4,
    CLEARTYPE_QUALITY = 5,
    CLEARTYPE_NATURAL_QUALITY = 6,

    DEFAULT_PITCH = 0,
    FIXED_PITCH = 1,
    VARIABLE_PITCH = 2,
    MONO_FONT = 8,

    FF_DONTCARE = 0,
    FF_ROMAN = 16,
    FF_SWISS = 32,
    FF_MODERN = 48,
    FF_SCRIPT = 64,
    FF_DECORATIVE = 80,
};

// tmPitchAndFamily. The first one means the contrary of its name: set where the pitch varies.
enum : BYTE { TMPF_FIXED_PITCH = 1, TMPF_VECTOR = 2, TMPF_TRUETYPE = 4, TMPF_DEVICE = 8 };

enum : DWORD { RASTER_FONTTYPE = 1, DEVICE_FONTTYPE = 2, TRUETYPE_FONTTYPE = 4 };

enum : DWORD {
    NTM_ITALIC = 0x00000001,
    NTM_BOLD = 0x00000020,
    NTM_REGULAR = 0x00000040,
    NTM_NONNEGATIVE_AC = 0x00010000,
    NTM_PS_OPENTYPE = 0x00020000,
    NTM_TT_OPENTYPE = 0x00040000,
    NTM_MULTIPLEMASTER = 0x00080000,
    NTM_TYPE1 = 0x00100000,
    NTM_DSIG = 0x00200000,
};

// Some values contain others: TA_CENTER (6) includes the bit of TA_RIGHT (2), and TA_BASELINE (24)
// that of TA_BOTTOM (8). Mask the whole group and compare, rather than testing one bit.
enum : UINT {
    TA_NOUPDATECP = 0,
    TA_UPDATECP = 1,
    TA_LEFT = 0,
    TA_RIGHT = 2,
    TA_CENTER = 6,
    TA_TOP = 0,
    TA_BOTTOM = 8,
    TA_BASELINE = 24,
    TA_RTLREADING = 256,
    TA_MASK = 287,
};

enum : UINT {
    ETO_OPAQUE = 0x0002,
    ETO_CLIPPED = 0x0004,
    ETO_GLYPH_INDEX = 0x0010,
    ETO_RTLREADING = 0x0080,
    ETO_NUMERICSLOCAL = 0x0400,
    ETO_NUMERICSLATIN = 0x0800,
    ETO_IGNORELANGUAGE = 0x1000,
    ETO_PDY = 0x2000,
};

enum : UINT {
    DT_TOP = 0x00000000,
    DT_LEFT = 0x00000000,
    DT_CENTER = 0x00000001,
    DT_RIGHT = 0x00000002,
    // This and DT_BOTTOM take effect only together with DT_SINGLELINE.
    DT_VCENTER = 0x00000004,
    DT_BOTTOM = 0x00000008,
    DT_WORDBREAK = 0x00000010,
    DT_SINGLELINE = 0x00000020,
    DT_EXPANDTABS = 0x00000040,
    // DrawTextW then reads bits 8 to 15 as the tab width, which collide with the flags there: a
    // width of 4 is 0x400, the same bit as DT_CALCRECT.
    DT_TABSTOP = 0x00000080,
    DT_NOCLIP = 0x00000100,
    DT_EXTERNALLEADING = 0x00000200,
    // Measures without drawing, adjusting the rectangle to fit the text.
    DT_CALCRECT = 0x00000400,
    DT_NOPREFIX = 0x00000800,
    DT_INTERNAL = 0x00001000,
    DT_EDITCONTROL = 0x00002000,
    DT_PATH_ELLIPSIS = 0x00004000,
    DT_END_ELLIPSIS = 0x00008000,
    DT_MODIFYSTRING = 0x00010000,
    DT_RTLREADING = 0x00020000,
    DT_WORD_ELLIPSIS = 0x00040000,
    DT_NOFULLWIDTHCHARBREAK = 0x00080000,
    DT_HIDEPREFIX = 0x00100000,
    DT_PREFIXONLY = 0x00200000,
};

constexpr DWORD GDI_ERROR = 0xFFFFFFFF;

// The caller owns the returned font and frees it with DeleteObject, after selecting it out of any
// context.
HFONT CreateFontIndirectW(const LOGFONT* font);
HFONT CreateFontW(int height, int width, int escapement, int orientation, int weight, DWORD italic, DWORD underline,
                  DWORD strikeOut, DWORD charSet, DWORD outPrecision, DWORD clipPrecision, DWORD quality,
                  DWORD pitchAndFamily, LPCWSTR faceName);

BOOL TextOutW(HDC dc, int x, int y, LPCWSTR text, int length);
// Here dx holds the advance of each character cell, or x and y pairs with ETO_PDY; null uses the
// default spacing.
BOOL ExtTextOutW(HDC dc, int x, int y, UINT options, const RECT* rect, LPCWSTR text, UINT length, const int* dx);
// A length of -1 means null-terminated text. Returns the text height, or 0 on failure.
int DrawTextW(HDC dc, LPCWSTR text, int length, LPRECT rect, UINT format);
// The text is writable because DT_MODIFYSTRING stores the shortened string, which can need up to
// four extra characters.
int DrawTextExW(HDC dc, LPWSTR text, int length, LPRECT rect, UINT format, LPDRAWTEXTPARAMS params);
BOOL GrayStringW(HDC dc, HBRUSH brush, GRAYSTRINGPROC output, LPARAM data, int length, int x, int y, int width,
                 int height);
// Returns the size packed, height in the high word and width in the low.
LONG TabbedTextOutW(HDC dc, int x, int y, LPCWSTR text, int length, int tabCount, const int* tabs, int tabOrigin);
DWORD GetTabbedTextExtentW(HDC dc, LPCWSTR text, int length, int tabCount, const int* tabs);

BOOL GetTextExtentPoint32W(HDC dc, LPCWSTR text, int length, LPSIZE size);
BOOL GetTextExtentPointW(HDC dc, LPCWSTR text, int length, LPSIZE size);
// Unlike in ExtTextOutW, dx receives running totals: advances 5, 7, 6 give 5, 12, 18, and a
// maxExtent of 13 sets fit to 2.
BOOL GetTextExtentExPointW(HDC dc, LPCWSTR text, int length, int maxExtent, int* fit, int* dx, LPSIZE size);
BOOL GetTextMetricsW(HDC dc, TEXTMETRIC* metrics);
// Needs room for last - first + 1 entries, and works only with TrueType fonts.
BOOL GetCharABCWidthsW(HDC dc, UINT first, UINT last, ABC* widths);
BOOL GetCharWidth32W(HDC dc, UINT first, UINT last, int* widths);
BOOL GetCharWidthW(HDC dc, UINT first, UINT last, int* widths);
int GetTextFaceW(HDC dc, int count, LPWSTR name);
int GetTextCharset(HDC dc);
int GetTextCharsetInfo(HDC dc, FONTSIGNATURE* signature, DWORD flags);

// Returns the previous alignment for restoring later, or GDI_ERROR on failure.
UINT SetTextAlign(HDC dc, UINT align);
UINT GetTextAlign(HDC dc);
int SetTextCharacterExtra(HDC dc, int extra);
int GetTextCharacterExtra(HDC dc);
// Spreads extra over breakCount break characters in later output. Call with 0, 0 before measuring
// a new line, to clear the carried rounding error.
BOOL SetTextJustification(HDC dc, int extra, int breakCount);

// The callback returns nonzero to continue and 0 to stop.
int EnumFontFamiliesW(HDC dc, LPCWSTR family, FONTENUMPROCW callback, LPARAM parameter);
int EnumFontFamiliesExW(HDC dc, LPLOGFONT font, FONTENUMPROCW callback, LPARAM parameter, DWORD flags);
