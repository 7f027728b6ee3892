/*
 * Declares the image list interface: flags for making and drawing lists, the records that describe
 * an image or a drawing, and the functions that work on a list handle. A list is made first, then
 * filled by adding bitmaps or icons, drawn by image index, and destroyed at the end. The inline
 * helpers hold no logic of their own; they pass a fixed index or flag to a more general function.
 * The drag functions take no list after the drag has begun, so they share one current drag image.
 */
#pragma once
// Image lists. With 32 bits per pixel they hold straight alpha, which survives every step in and out.

#include "platform/base/Types.h"

enum : UINT {
    ILC_MASK = 0x00000001,
    ILC_COLOR = 0x00000000,
    ILC_COLORDDB = 0x000000FE,
    ILC_COLOR4 = 0x00000004,
    ILC_COLOR8 = 0x00000008,
    ILC_COLOR16 = 0x00000010,
    ILC_COLOR24 = 0x00000018,
    ILC_COLOR32 = 0x00000020,
    ILC_PALETTE = 0x00000800,
    ILC_MIRROR = 0x00002000,
    ILC_PERITEMMIRROR = 0x00008000,
    ILC_ORIGINALSIZE = 0x00010000,
    ILC_HIGHQUALITYSCALE = 0x00020000,
};

enum : UINT {
    ILD_NORMAL = 0x00000000,
    ILD_TRANSPARENT = 0x00000001,
    ILD_BLEND25 = 0x00000002,
    // Focus and selection are only other names for the two blend strengths, so a test for one
    // can't tell it from the other.
    ILD_FOCUS = ILD_BLEND25,
    ILD_BLEND50 = 0x00000004,
    ILD_SELECTED = ILD_BLEND50,
    ILD_BLEND = ILD_BLEND50,
    ILD_MASK = 0x00000010,
    ILD_IMAGE = 0x00000020,
    ILD_ROP = 0x00000040,
    // Four bits, 8 to 11, hold the overlay's number, so a style can name overlays 1 to 15, and 0
    // means none.
    ILD_OVERLAYMASK = 0x00000F00,
    ILD_PRESERVEALPHA = 0x00001000,
    ILD_SCALE = 0x00002000,
    ILD_DPISCALE = 0x00004000,
};
// Overlay 2 becomes 0x200, inside ILD_OVERLAYMASK. An index above 15 would spill into
// ILD_PRESERVEALPHA and the bits after it: 16 gives 0x1000.
constexpr UINT INDEXTOOVERLAYMASK(UINT index)
{
    return index << 8;
}
// Made for the item state of list and tree views, not for a drawing style: index 1 gives 0x1000,
// which as a style would read as ILD_PRESERVEALPHA.
constexpr UINT INDEXTOSTATEIMAGEMASK(UINT index)
{
    return index << 12;
}

enum : DWORD { ILS_NORMAL = 0, ILS_GLOW = 1, ILS_SHADOW = 2, ILS_SATURATE = 4, ILS_ALPHA = 8 };

// Both special values have 0xFF in the top byte, which RGB() leaves at 0, so they can't be
// mistaken for a real colour.
constexpr COLORREF CLR_NONE = 0xFFFFFFFF;
constexpr COLORREF CLR_DEFAULT = 0xFF000000;

enum : UINT { ILCF_MOVE = 0, ILCF_SWAP = 1 };

struct IMAGEINFO {
    HBITMAP hbmImage;
    HBITMAP hbmMask;
    int Unused1;
    int Unused2;
    RECT rcImage;
};

struct IMAGELISTDRAWPARAMS {
    // The size of this record in bytes, to be set by the caller before the call.
    DWORD cbSize;
    HIMAGELIST himl;
    int i;
    HDC hdcDst;
    int x;
    int y;
    int cx;
    int cy;
    int xBitmap;
    int yBitmap;
    COLORREF rgbBk;
    COLORREF rgbFg;
    UINT fStyle;
    DWORD dwRop;
    DWORD fState;
    DWORD Frame;
    COLORREF crEffect;
};

HIMAGELIST ImageList_Create(int width, int height, UINT flags, int initial, int grow);
BOOL ImageList_Destroy(HIMAGELIST list);
HIMAGELIST ImageList_Duplicate(HIMAGELIST list);
HIMAGELIST ImageList_Merge(HIMAGELIST first, int i1, HIMAGELIST second, int i2, int dx, int dy);
HIMAGELIST ImageList_LoadImageW(HINSTANCE instance, LPCWSTR name, int width, int grow, COLORREF mask, UINT type,
                                UINT flags);

int ImageList_GetImageCount(HIMAGELIST list);
BOOL ImageList_SetImageCount(HIMAGELIST list, UINT count);
BOOL ImageList_GetIconSize(HIMAGELIST list, int* width, int* height);
BOOL ImageList_SetIconSize(HIMAGELIST list, int width, int height);
BOOL ImageList_GetImageInfo(HIMAGELIST list, int index, IMAGEINFO* info);
// ILC_ flags that the list was made with.
BOOL ImageList_GetFlags(HIMAGELIST list, DWORD* flags);

int ImageList_Add(HIMAGELIST list, HBITMAP image, HBITMAP mask);
int ImageList_AddMasked(HIMAGELIST list, HBITMAP image, COLORREF mask);
int ImageList_ReplaceIcon(HIMAGELIST list, int index, HICON icon);
// Index -1 asks for a new image at the end instead of replacing one.
inline int ImageList_AddIcon(HIMAGELIST list, HICON icon)
{
    return ImageList_ReplaceIcon(list, -1, icon);
}
BOOL ImageList_Replace(HIMAGELIST list, int index, HBITMAP image, HBITMAP mask);
BOOL ImageList_Remove(HIMAGELIST list, int index);
// Index -1 stands for the whole list, so a failed search that yields -1 must not be passed on to
// ImageList_Remove.
inline BOOL ImageList_RemoveAll(HIMAGELIST list)
{
    return ImageList_Remove(list, -1);
}
BOOL ImageList_Copy(HIMAGELIST target, int targetIndex, HIMAGELIST source, int sourceIndex, UINT flags);

BOOL ImageList_SetOverlayImage(HIMAGELIST list, int index, int overlay);
COLORREF ImageList_SetBkColor(HIMAGELIST list, COLORREF color);
COLORREF ImageList_GetBkColor(HIMAGELIST list);

BOOL ImageList_Draw(HIMAGELIST list, int index, HDC dc, int x, int y, UINT style);
BOOL ImageList_DrawEx(HIMAGELIST list, int index, HDC dc, int x, int y, int width, int height, COLORREF background,
                      COLORREF foreground, UINT style);
BOOL ImageList_DrawIndirect(IMAGELISTDRAWPARAMS* params);
HICON ImageList_GetIcon(HIMAGELIST list, int index, UINT flags);
// The instance is ignored; it is there only to keep the signature that callers expect.
inline HICON ImageList_ExtractIcon(HINSTANCE, HIMAGELIST list, int index)
{
    return ImageList_GetIcon(list, index, 0);
}

BOOL ImageList_BeginDrag(HIMAGELIST list, int index, int hotX, int hotY);
void ImageList_EndDrag();
BOOL ImageList_DragEnter(HWND window, int x, int y);
BOOL ImageList_DragLeave(HWND window);
BOOL ImageList_DragMove(int x, int y);
BOOL ImageList_DragShowNolock(BOOL show);
BOOL ImageList_SetDragCursorImage(HIMAGELIST list, int index, int hotX, int hotY);
HIMAGELIST ImageList_GetDragImage(POINT* position, POINT* hotSpot);
