#pragma once
// Icons and cursors, and the loading of pictures from files and resources. Icons hold straight alpha.

#include "platform/base/Types.h"

struct ICONINFO {
    BOOL fIcon;
    DWORD xHotspot;
    DWORD yHotspot;
    HBITMAP hbmMask;
    HBITMAP hbmColor;
};
using PICONINFO = ICONINFO*;

enum : UINT {
    DI_MASK = 0x0001,
    DI_IMAGE = 0x0002,
    DI_NORMAL = 0x0003,
    DI_COMPAT = 0x0004,
    DI_DEFAULTSIZE = 0x0008,
    DI_NOMIRROR = 0x0010,
};

enum : UINT { IMAGE_BITMAP = 0, IMAGE_ICON = 1, IMAGE_CURSOR = 2, IMAGE_ENHMETAFILE = 3 };

enum : UINT {
    LR_DEFAULTCOLOR = 0x00000000,
    LR_MONOCHROME = 0x00000001,
    LR_COLOR = 0x00000002,
    LR_COPYRETURNORG = 0x00000004,
    LR_COPYDELETEORG = 0x00000008,
    LR_LOADFROMFILE = 0x00000010,
    LR_LOADTRANSPARENT = 0x00000020,
    LR_DEFAULTSIZE = 0x00000040,
    LR_VGACOLOR = 0x00000080,
    LR_LOADMAP3DCOLORS = 0x00001000,
    LR_CREATEDIBSECTION = 0x00002000,
    LR_COPYFROMRESOURCE = 0x00004000,
    LR_SHARED = 0x00008000,
};

#define IDI_APPLICATION MAKEINTRESOURCEW(32512)
#define IDI_HAND MAKEINTRESOURCEW(32513)
#define IDI_QUESTION MAKEINTRESOURCEW(32514)
#define IDI_EXCLAMATION MAKEINTRESOURCEW(32515)
#define IDI_ASTERISK MAKEINTRESOURCEW(32516)
#define IDI_WINLOGO MAKEINTRESOURCEW(32517)
#define IDI_SHIELD MAKEINTRESOURCEW(32518)
#define IDI_WARNING IDI_EXCLAMATION
#define IDI_ERROR IDI_HAND
#define IDI_INFORMATION IDI_ASTERISK

#define IDC_ARROW MAKEINTRESOURCEW(32512)
#define IDC_IBEAM MAKEINTRESOURCEW(32513)
#define IDC_WAIT MAKEINTRESOURCEW(32514)
#define IDC_CROSS MAKEINTRESOURCEW(32515)
#define IDC_UPARROW MAKEINTRESOURCEW(32516)
#define IDC_SIZE MAKEINTRESOURCEW(32640)
#define IDC_ICON MAKEINTRESOURCEW(32641)
#define IDC_SIZENWSE MAKEINTRESOURCEW(32642)
#define IDC_SIZENESW MAKEINTRESOURCEW(32643)
#define IDC_SIZEWE MAKEINTRESOURCEW(32644)
#define IDC_SIZENS MAKEINTRESOURCEW(32645)
#define IDC_SIZEALL MAKEINTRESOURCEW(32646)
#define IDC_NO MAKEINTRESOURCEW(32648)
#define IDC_HAND MAKEINTRESOURCEW(32649)
#define IDC_APPSTARTING MAKEINTRESOURCEW(32650)
#define IDC_HELP MAKEINTRESOURCEW(32651)

HICON CreateIconIndirect(PICONINFO info);
HICON CreateIcon(HINSTANCE instance, int width, int height, BYTE planes, BYTE bitsPerPixel, const BYTE* andBits,
                 const BYTE* xorBits);
HICON CreateIconFromResourceEx(const BYTE* bits, DWORD size, BOOL icon, DWORD version, int width, int height,
                               UINT flags);
BOOL GetIconInfo(HICON icon, PICONINFO info);
BOOL DrawIcon(HDC dc, int x, int y, HICON icon);
BOOL DrawIconEx(HDC dc, int x, int y, HICON icon, int width, int height, UINT step, HBRUSH flickerFree, UINT flags);
HICON CopyIcon(HICON icon);
inline HCURSOR CopyCursor(HCURSOR cursor)
{
    return CopyIcon(cursor);
}
BOOL DestroyIcon(HICON icon);
// Of programs and libraries, which have none here: 0.
UINT ExtractIconExW(LPCWSTR file, int index, HICON* large, HICON* small, UINT count);
BOOL DestroyCursor(HCURSOR cursor);

HICON LoadIconW(HINSTANCE instance, LPCWSTR name);
HCURSOR LoadCursorW(HINSTANCE instance, LPCWSTR name);
HBITMAP LoadBitmapW(HINSTANCE instance, LPCWSTR name);
HANDLE LoadImageW(HINSTANCE instance, LPCWSTR name, UINT type, int width, int height, UINT flags);
HANDLE CopyImage(HANDLE image, UINT type, int width, int height, UINT flags);

namespace platform
{

// An icon's picture as the host and the controls need it: rows from the top, straight alpha. Nothing for a dead handle.
struct IconPixels {
    const std::uint32_t* pixels = nullptr; // good until the icon dies
    int width = 0;
    int height = 0;
    POINT hotSpot{};
    int standardCursor = 0; // the number of the system's own cursor, 0 for any other
};
IconPixels PixelsOfIcon(HICON icon);

// An icon of its own from straight alpha.
HICON CreateIconFromPixels(const std::uint32_t* pixels, int width, int height, POINT hotSpot = {}, bool isIcon = true);

}
