/*
 * Declares what a program and the rebar exchange. Band properties travel in a REBARBANDINFO whose
 * mask tells which fields count, whether they are set or asked for, and the RBN_ codes go to the
 * parent with WM_NOTIFY.
 */
#pragma once
// The rebar control: bands of child windows that the user moves and widens by their grippers.

#include "platform/user/Windows.h"

#define REBARCLASSNAMEW u"ReBarWindow32"

// Widths run along the bar and heights across it, so in an upright bar cx is a vertical extent.
struct REBARBANDINFO {
    UINT cbSize;
    UINT fMask;
    UINT fStyle;
    COLORREF clrFore;
    COLORREF clrBack;
    LPWSTR lpText;
    // Room in lpText when the text is asked for, with the terminating zero; setting a text doesn't
    // read it.
    UINT cch;
    int iImage;
    HWND hwndChild;
    UINT cxMinChild;
    UINT cyMinChild;
    // 0 lets the layout use the header plus cxIdeal.
    UINT cx;
    HBITMAP hbmBack;
    UINT wID;
    UINT cyChild;
    UINT cyMaxChild;
    UINT cyIntegral;
    UINT cxIdeal;
    LPARAM lParam;
    // UINT(-1) has the width measured from gripper and text.
    UINT cxHeader;
};
using REBARBANDINFOW = REBARBANDINFO;

enum : UINT {
    RBBIM_STYLE = 0x0001,
    RBBIM_COLORS = 0x0002,
    RBBIM_TEXT = 0x0004,
    RBBIM_IMAGE = 0x0008,
    RBBIM_CHILD = 0x0010,
    RBBIM_CHILDSIZE = 0x0020,
    RBBIM_SIZE = 0x0040,
    RBBIM_BACKGROUND = 0x0080,
    RBBIM_ID = 0x0100,
    RBBIM_IDEALSIZE = 0x0200,
    RBBIM_LPARAM = 0x0400,
    RBBIM_HEADERSIZE = 0x0800,
};
enum : UINT {
    RBBS_BREAK = 0x0001, // begins a row
    RBBS_FIXEDSIZE = 0x0002,
    RBBS_CHILDEDGE = 0x0004,
    RBBS_HIDDEN = 0x0008,
    RBBS_GRIPPERALWAYS = 0x0080,
    RBBS_NOGRIPPER = 0x0100,
    RBBS_HIDETITLE = 0x0400,
};
enum : DWORD {
    RBS_VARHEIGHT = 0x0200,
    RBS_BANDBORDERS = 0x0400,
    RBS_FIXEDORDER = 0x0800,
    RBS_AUTOSIZE = 0x2000,
    RBS_DBLCLKTOGGLE = 0x8000,
    CCS_VERT = 0x0080,
};
enum : UINT { RBHT_NOWHERE = 1, RBHT_CAPTION = 2, RBHT_CLIENT = 3, RBHT_GRABBER = 4 };

// The caller fills in pt, in client coordinates; the control answers with flags and iBand, which
// is -1 outside the bands.
struct RBHITTESTINFO {
    POINT pt;
    UINT flags;
    int iBand;
};

constexpr UINT RB_DELETEBAND = WM_USER + 2;
constexpr UINT RB_HITTEST = WM_USER + 8;
constexpr UINT RB_GETRECT = WM_USER + 9;
constexpr UINT RB_INSERTBANDW = WM_USER + 10; // wParam -1: at the end
constexpr UINT RB_SETBANDINFOW = WM_USER + 11;
constexpr UINT RB_GETBANDCOUNT = WM_USER + 12;
constexpr UINT RB_GETROWCOUNT = WM_USER + 13;
constexpr UINT RB_GETROWHEIGHT = WM_USER + 14;
constexpr UINT RB_IDTOINDEX = WM_USER + 16;
constexpr UINT RB_GETBARHEIGHT = WM_USER + 27;
constexpr UINT RB_GETBANDINFOW = WM_USER + 28;
constexpr UINT RB_MINIMIZEBAND = WM_USER + 30;
constexpr UINT RB_MAXIMIZEBAND = WM_USER + 31;
constexpr UINT RB_SHOWBAND = WM_USER + 35;
constexpr UINT RB_MOVEBAND = WM_USER + 39;

constexpr UINT RBN_HEIGHTCHANGE = UINT(-831);
constexpr UINT RBN_LAYOUTCHANGED = UINT(-833);
