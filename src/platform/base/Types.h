/*
 * Gives the Windows names for types, handles, result codes and helper macros a meaning in standard
 * C++. The MAKE functions pack two halves into one number and LOWORD, HIWORD and their relatives
 * take them out again, which is how messages carry pairs such as coordinates. Numbers can also
 * travel in pointers, as handles and resource names do, so such a pointer must be tested or looked
 * up before it is read.
 */
#pragma once
// The base types of the Windows interface with their Windows sizes: LONG and DWORD have 32 bits although
// the program has 64; whatever may carry a pointer or a handle has 64.

#include <cstddef>
#include <cstdint>

using BYTE = std::uint8_t;
using CHAR = char;
using WORD = std::uint16_t;
using SHORT = std::int16_t;
using USHORT = std::uint16_t;
using INT = int;
using UINT = unsigned int;
using BOOL = int;
using BOOLEAN = BYTE;
using LONG = std::int32_t;
using ULONG = std::uint32_t;
using DWORD = std::uint32_t;
using LONGLONG = std::int64_t;
using ULONGLONG = std::uint64_t;
using DWORD64 = std::uint64_t;
using INT_PTR = std::intptr_t;
using UINT_PTR = std::uintptr_t;
using LONG_PTR = std::intptr_t;
using ULONG_PTR = std::uintptr_t;
using DWORD_PTR = std::uintptr_t;
using SIZE_T = std::size_t;
using WPARAM = UINT_PTR;
using LPARAM = LONG_PTR;
using LRESULT = LONG_PTR;
using ATOM = WORD;
using COLORREF = DWORD;
using HRESULT = LONG;
using LCID = DWORD;
using LANGID = WORD;
using FLOAT = float;

// Text is UTF-16. Literals are written u"...".
using WCHAR = char16_t;
using TCHAR = char16_t;
using LPSTR = char*;
using LPCSTR = const char*;
using LPWSTR = WCHAR*;
using LPCWSTR = const WCHAR*;
using LPTSTR = WCHAR*;
using LPCTSTR = const WCHAR*;
using LPVOID = void*;
using LPCVOID = const void*;
using LPBYTE = BYTE*;
using LPDWORD = DWORD*;

#define TRUE 1
#define FALSE 0
// Puts the prefix u before a literal, so _T("a") becomes u"a". It works for literals only, not for
// variables.
#define _T(text) u##text

#define CALLBACK
#define WINAPI
#define STDMETHODCALLTYPE

// Handles are opaque numbers, never addresses; see Handles.h.
using HANDLE = void*;
using HGDIOBJ = void*;
using HGLOBAL = void*;
using HLOCAL = void*;
// Each name becomes a pointer to a struct of its own that is never defined, so the compiler
// refuses an HPEN where an HBRUSH is wanted. All of them convert to HANDLE or HGDIOBJ by
// themselves; the way back needs a cast.
#define DECLARE_HANDLE(name)                                                                                           \
    struct name##__;                                                                                                   \
    using name = name##__*
DECLARE_HANDLE(HWND);
DECLARE_HANDLE(HMENU);
DECLARE_HANDLE(HDC);
DECLARE_HANDLE(HBITMAP);
DECLARE_HANDLE(HFONT);
DECLARE_HANDLE(HPEN);
DECLARE_HANDLE(HBRUSH);
DECLARE_HANDLE(HRGN);
DECLARE_HANDLE(HPALETTE);
DECLARE_HANDLE(HICON);
DECLARE_HANDLE(HACCEL);
DECLARE_HANDLE(HHOOK);
DECLARE_HANDLE(HTHEME);
DECLARE_HANDLE(HKEY);
DECLARE_HANDLE(HINSTANCE);
DECLARE_HANDLE(HRSRC);
DECLARE_HANDLE(HMONITOR);
DECLARE_HANDLE(HIMAGELIST);
DECLARE_HANDLE(DPI_AWARENESS_CONTEXT);
using HMODULE = HINSTANCE;
using HCURSOR = HICON;
using HDWP = HANDLE;
using HDROP = HANDLE;

struct POINT {
    LONG x, y;
};
struct SIZE {
    LONG cx, cy;
};
struct RECT {
    LONG left, top, right, bottom;
};
using LPPOINT = POINT*;
using LPSIZE = SIZE*;
using LPRECT = RECT*;
using LPCRECT = const RECT*;

constexpr int MAX_PATH = 260;
constexpr int CCHDEVICENAME = 32;

constexpr WORD LOWORD(DWORD_PTR value)
{
    return WORD(value & 0xFFFF);
}
// Takes bits 16 to 31 and drops those above: 0x12345678 gives 0x1234.
constexpr WORD HIWORD(DWORD_PTR value)
{
    return WORD((value >> 16) & 0xFFFF);
}
constexpr BYTE LOBYTE(DWORD_PTR value)
{
    return BYTE(value & 0xFF);
}
constexpr BYTE HIBYTE(DWORD_PTR value)
{
    return BYTE((value >> 8) & 0xFF);
}
constexpr WORD MAKEWORD(DWORD_PTR low, DWORD_PTR high)
{
    return WORD((low & 0xFF) | ((high & 0xFF) << 8));
}
// Both halves are cut to 16 bits, so that a negative low half can't spill into the high one:
// MAKELONG(-1, 2) is 0x0002FFFF.
constexpr LONG MAKELONG(DWORD_PTR low, DWORD_PTR high)
{
    return LONG((low & 0xFFFF) | ((high & 0xFFFF) << 16));
}
// The step through DWORD keeps the upper 32 bits zero. A LONG with its top bit set would fill them
// with its sign.
constexpr WPARAM MAKEWPARAM(DWORD_PTR low, DWORD_PTR high)
{
    return WPARAM(DWORD(MAKELONG(low, high)));
}
// The pair (-1, -1) becomes 0xFFFFFFFF, a positive LPARAM and not -1.
constexpr LPARAM MAKELPARAM(DWORD_PTR low, DWORD_PTR high)
{
    return LPARAM(DWORD(MAKELONG(low, high)));
}
constexpr LRESULT MAKELRESULT(DWORD_PTR low, DWORD_PTR high)
{
    return LRESULT(DWORD(MAKELONG(low, high)));
}
// SHORT restores the sign that packing cut off: 0xFFFB gives -5, where LOWORD alone gives 65531.
// Coordinates left of or above the origin need this.
constexpr int GET_X_LPARAM(LPARAM value)
{
    return SHORT(LOWORD(DWORD_PTR(value)));
}
constexpr int GET_Y_LPARAM(LPARAM value)
{
    return SHORT(HIWORD(DWORD_PTR(value)));
}

// Red is in the lowest byte: RGB(1, 2, 3) is 0x030201. Each part is cut to 8 bits, so 256 counts
// as 0.
constexpr COLORREF RGB(int red, int green, int blue)
{
    return COLORREF(BYTE(red) | (BYTE(green) << 8) | (BYTE(blue) << 16));
}
constexpr BYTE GetRValue(COLORREF color)
{
    return BYTE(color);
}
constexpr BYTE GetGValue(COLORREF color)
{
    return BYTE(color >> 8);
}
constexpr BYTE GetBValue(COLORREF color)
{
    return BYTE(color >> 16);
}

// Resources are named by text or by a number up to 0xFFFF, which travels in the pointer.
inline LPWSTR MAKEINTRESOURCEW(UINT_PTR id)
{
    // Cutting to 16 bits keeps the result within what IS_INTRESOURCE recognises.
    return reinterpret_cast<LPWSTR>(UINT_PTR(WORD(id)));
}
// Null counts as a number as well, so whoever treats it differently must test for it first.
inline bool IS_INTRESOURCE(const void* name)
{
    return reinterpret_cast<UINT_PTR>(name) <= 0xFFFF;
}

constexpr HRESULT S_OK = 0;
// Also a success: SUCCEEDED holds for it, so only a comparison with S_OK tells the two apart.
constexpr HRESULT S_FALSE = 1;
// The failure codes have the top bit set and become negative in the 32-bit HRESULT, which is what
// SUCCEEDED and FAILED test.
constexpr HRESULT E_NOTIMPL = HRESULT(0x80004001);
constexpr HRESULT E_NOINTERFACE = HRESULT(0x80004002);
constexpr HRESULT E_POINTER = HRESULT(0x80004003);
constexpr HRESULT E_ABORT = HRESULT(0x80004004);
constexpr HRESULT E_FAIL = HRESULT(0x80004005);
constexpr HRESULT E_UNEXPECTED = HRESULT(0x8000FFFF);
constexpr HRESULT E_ACCESSDENIED = HRESULT(0x80070005);
constexpr HRESULT E_OUTOFMEMORY = HRESULT(0x8007000E);
constexpr HRESULT E_INVALIDARG = HRESULT(0x80070057);
constexpr bool SUCCEEDED(HRESULT result)
{
    return result >= 0;
}
constexpr bool FAILED(HRESULT result)
{
    return result < 0;
}

struct GUID {
    std::uint32_t Data1;
    std::uint16_t Data2;
    std::uint16_t Data3;
    std::uint8_t Data4[8];
    bool operator==(const GUID&) const = default;
};
using IID = GUID;
using CLSID = GUID;
using REFGUID = const GUID&;
using REFIID = const GUID&;
using REFCLSID = const GUID&;

// a * b / c, rounded half away from zero; -1 when c is 0 or the result doesn't fit.
int MulDiv(int number, int numerator, int denominator);
