/*
 * Declares the message numbers, notification codes, flags and records through which a program and
 * a tooltip window talk to each other, and holds no logic of its own. A program describes a tool
 * in a TOOLINFO and passes its address with a TTM_ message. The control reports back through
 * WM_NOTIFY with a TTN_ code, and for a text request the receiver fills in the record it was sent.
 * Numbers, field order and field sizes are a binary interface, so a change here breaks callers
 * without a compile error.
 */
#pragma once
// The tooltip control: what it understands and reports.

#include "platform/user/Windows.h"

#define TOOLTIPS_CLASSW u"tooltips_class32"
// A marker with all bits set, not an address: compare a text pointer with it before reading
// through it. It can't be constexpr, because a constant expression may not contain
// reinterpret_cast.
inline const LPWSTR LPSTR_TEXTCALLBACKW = reinterpret_cast<LPWSTR>(LONG_PTR(-1));

struct TOOLINFO {
    UINT cbSize;
    UINT uFlags;
    HWND hwnd;
    UINT_PTR uId; // with TTF_IDISHWND the window that is the tool
    RECT rect;
    HINSTANCE hinst;
    LPWSTR lpszText; // LPSTR_TEXTCALLBACKW: asked for by TTN_GETDISPINFOW
    LPARAM lParam;
    void* lpReserved;
};
using TOOLINFOW = TOOLINFO;
using TTTOOLINFO = TOOLINFO;
using LPTOOLINFO = TOOLINFO*;

struct NMTTDISPINFO {
    NMHDR hdr;
    LPWSTR lpszText;
    // Room for 79 characters and the closing zero; a longer text has to be handed over through
    // lpszText.
    WCHAR szText[80];
    HINSTANCE hinst;
    UINT uFlags;
    LPARAM lParam;
};
using NMTTDISPINFOW = NMTTDISPINFO;
using TOOLTIPTEXT = NMTTDISPINFO;
using TOOLTIPTEXTW = NMTTDISPINFO;
struct NMTTDISPINFOA {
    NMHDR hdr;
    LPSTR lpszText;
    char szText[80];
    HINSTANCE hinst;
    UINT uFlags;
    LPARAM lParam;
};
using TOOLTIPTEXTA = NMTTDISPINFOA;

struct TTHITTESTINFO {
    HWND hwnd;
    POINT pt;
    TOOLINFO ti;
};
struct TTGETTITLE {
    DWORD dwSize;
    UINT uTitleBitmap;
    UINT cch;
    WCHAR* pszTitle;
};

enum : UINT {
    TTF_IDISHWND = 0x0001,
    TTF_CENTERTIP = 0x0002,
    TTF_RTLREADING = 0x0004,
    TTF_SUBCLASS = 0x0010,
    TTF_TRACK = 0x0020,
    TTF_ABSOLUTE = 0x0080,
    TTF_TRANSPARENT = 0x0100,
    TTF_PARSELINKS = 0x1000,
    TTF_DI_SETITEM = 0x8000,
};
enum : DWORD {
    TTS_ALWAYSTIP = 0x01,
    TTS_NOPREFIX = 0x02,
    TTS_NOANIMATE = 0x10,
    TTS_NOFADE = 0x20,
    TTS_BALLOON = 0x40,
    TTS_CLOSE = 0x80,
};
// Unlike the flags above, these and the TTI_ values are plain numbers to choose one from, not bits
// to combine.
enum : UINT { TTDT_AUTOMATIC = 0, TTDT_RESHOW = 1, TTDT_AUTOPOP = 2, TTDT_INITIAL = 3 };
enum : UINT { TTI_NONE = 0, TTI_INFO = 1, TTI_WARNING = 2, TTI_ERROR = 3 };

constexpr UINT TTM_ACTIVATE = WM_USER + 1;
constexpr UINT TTM_SETDELAYTIME = WM_USER + 3;
constexpr UINT TTM_RELAYEVENT = WM_USER + 7;
constexpr UINT TTM_GETTOOLCOUNT = WM_USER + 13;
constexpr UINT TTM_WINDOWFROMPOINT = WM_USER + 16;
constexpr UINT TTM_TRACKACTIVATE = WM_USER + 17;
constexpr UINT TTM_TRACKPOSITION = WM_USER + 18;
constexpr UINT TTM_SETTIPBKCOLOR = WM_USER + 19;
constexpr UINT TTM_SETTIPTEXTCOLOR = WM_USER + 20;
constexpr UINT TTM_GETDELAYTIME = WM_USER + 21;
constexpr UINT TTM_GETTIPBKCOLOR = WM_USER + 22;
constexpr UINT TTM_GETTIPTEXTCOLOR = WM_USER + 23;
constexpr UINT TTM_SETMAXTIPWIDTH = WM_USER + 24;
constexpr UINT TTM_GETMAXTIPWIDTH = WM_USER + 25;
constexpr UINT TTM_SETMARGIN = WM_USER + 26;
constexpr UINT TTM_GETMARGIN = WM_USER + 27;
constexpr UINT TTM_POP = WM_USER + 28;
constexpr UINT TTM_UPDATE = WM_USER + 29;
constexpr UINT TTM_GETBUBBLESIZE = WM_USER + 30;
constexpr UINT TTM_ADJUSTRECT = WM_USER + 31;
constexpr UINT TTM_SETTITLEW = WM_USER + 33;
constexpr UINT TTM_POPUP = WM_USER + 34;
constexpr UINT TTM_GETTITLE = WM_USER + 35;
constexpr UINT TTM_ADDTOOLW = WM_USER + 50;
constexpr UINT TTM_DELTOOLW = WM_USER + 51;
constexpr UINT TTM_NEWTOOLRECTW = WM_USER + 52;
constexpr UINT TTM_GETTOOLINFOW = WM_USER + 53;
constexpr UINT TTM_SETTOOLINFOW = WM_USER + 54;
constexpr UINT TTM_HITTESTW = WM_USER + 55;
constexpr UINT TTM_GETTEXTW = WM_USER + 56;
constexpr UINT TTM_UPDATETIPTEXTW = WM_USER + 57;
constexpr UINT TTM_ENUMTOOLSW = WM_USER + 58;
constexpr UINT TTM_GETCURRENTTOOLW = WM_USER + 59;

// Notification codes are negative numbers kept in an unsigned field: -520 becomes 0xFFFFFDF8.
// Without the cast, comparing with NMHDR::code would mix signed and unsigned.
constexpr UINT TTN_GETDISPINFOA = UINT(-520);
constexpr UINT TTN_NEEDTEXTA = TTN_GETDISPINFOA;
constexpr UINT TTN_SHOW = UINT(-521);
constexpr UINT TTN_POP = UINT(-522);
constexpr UINT TTN_LINKCLICK = UINT(-523);
constexpr UINT TTN_GETDISPINFOW = UINT(-530);
constexpr UINT TTN_NEEDTEXTW = TTN_GETDISPINFOW;
