#pragma once
// Messages and records of the trackbar, the progress bar and the up-down control.

#include "platform/user/Windows.h"

// --- "msctls_trackbar32": a thumb on a channel chooses a number

#define TRACKBAR_CLASSW u"msctls_trackbar32"

constexpr DWORD TBS_HORZ = 0x0000;
constexpr DWORD TBS_BOTTOM = 0x0000;
constexpr DWORD TBS_RIGHT = 0x0000;
constexpr DWORD TBS_AUTOTICKS = 0x0001; // a tick for each number, of which the frequency leaves some
constexpr DWORD TBS_VERT = 0x0002;
constexpr DWORD TBS_TOP = 0x0004;
constexpr DWORD TBS_LEFT = 0x0004;
constexpr DWORD TBS_BOTH = 0x0008;
constexpr DWORD TBS_NOTICKS = 0x0010;
constexpr DWORD TBS_ENABLESELRANGE = 0x0020;
constexpr DWORD TBS_FIXEDLENGTH = 0x0040;
constexpr DWORD TBS_NOTHUMB = 0x0080;

constexpr UINT TBM_GETPOS = 0x0400;
constexpr UINT TBM_GETRANGEMIN = 0x0401;
constexpr UINT TBM_GETRANGEMAX = 0x0402;
constexpr UINT TBM_GETTIC = 0x0403; // the number; ticks count without the first and the last
constexpr UINT TBM_SETTIC = 0x0404;
constexpr UINT TBM_SETPOS = 0x0405;
constexpr UINT TBM_SETRANGE = 0x0406;
constexpr UINT TBM_SETRANGEMIN = 0x0407;
constexpr UINT TBM_SETRANGEMAX = 0x0408;
constexpr UINT TBM_CLEARTICS = 0x0409;
constexpr UINT TBM_SETSEL = 0x040A;
constexpr UINT TBM_SETSELSTART = 0x040B;
constexpr UINT TBM_SETSELEND = 0x040C;
constexpr UINT TBM_GETTICPOS = 0x040F;  // in client coordinates, along the bar; -1: there is none
constexpr UINT TBM_GETNUMTICS = 0x0410; // with the first and the last
constexpr UINT TBM_GETSELSTART = 0x0411;
constexpr UINT TBM_GETSELEND = 0x0412;
constexpr UINT TBM_CLEARSEL = 0x0413;
constexpr UINT TBM_SETTICFREQ = 0x0414;
constexpr UINT TBM_SETPAGESIZE = 0x0415;
constexpr UINT TBM_GETPAGESIZE = 0x0416;
constexpr UINT TBM_SETLINESIZE = 0x0417;
constexpr UINT TBM_GETLINESIZE = 0x0418;
constexpr UINT TBM_GETTHUMBRECT = 0x0419;
constexpr UINT TBM_GETCHANNELRECT = 0x041A; // of a vertical trackbar with x and y exchanged
constexpr UINT TBM_SETTHUMBLENGTH = 0x041B;
constexpr UINT TBM_GETTHUMBLENGTH = 0x041C;

// With WM_HSCROLL and WM_VSCROLL
constexpr int TB_LINEUP = 0;
constexpr int TB_LINEDOWN = 1;
constexpr int TB_PAGEUP = 2;
constexpr int TB_PAGEDOWN = 3;
constexpr int TB_THUMBPOSITION = 4;
constexpr int TB_THUMBTRACK = 5;
constexpr int TB_TOP = 6;
constexpr int TB_BOTTOM = 7;
constexpr int TB_ENDTRACK = 8;

// --- "msctls_progress32"

#define PROGRESS_CLASSW u"msctls_progress32"

constexpr DWORD PBS_SMOOTH = 0x01;
constexpr DWORD PBS_MARQUEE = 0x08; // how long it takes isn't known

struct PBRANGE {
    int iLow;
    int iHigh;
};

constexpr UINT PBM_SETRANGE = 0x0401;
constexpr UINT PBM_SETPOS = 0x0402;
constexpr UINT PBM_DELTAPOS = 0x0403;
constexpr UINT PBM_SETSTEP = 0x0404;
constexpr UINT PBM_STEPIT = 0x0405;
constexpr UINT PBM_SETRANGE32 = 0x0406;
constexpr UINT PBM_GETRANGE = 0x0407; // wParam: the answer is the lower bound; lParam: PBRANGE*
constexpr UINT PBM_GETPOS = 0x0408;
constexpr UINT PBM_SETBARCOLOR = 0x0409;
constexpr UINT PBM_SETMARQUEE = 0x040A;
constexpr UINT PBM_GETSTEP = 0x040D;
constexpr UINT PBM_SETSTATE = 0x0410;
constexpr int PBST_NORMAL = 1;
constexpr int PBST_ERROR = 2;
constexpr int PBST_PAUSED = 3;

// --- "msctls_updown32": two arrows, mostly at an edit whose number they change

#define UPDOWN_CLASSW u"msctls_updown32"

constexpr DWORD UDS_WRAP = 0x0001;
constexpr DWORD UDS_SETBUDDYINT = 0x0002;
constexpr DWORD UDS_ALIGNRIGHT = 0x0004;
constexpr DWORD UDS_ALIGNLEFT = 0x0008;
constexpr DWORD UDS_AUTOBUDDY = 0x0010; // the control before it
constexpr DWORD UDS_ARROWKEYS = 0x0020; // of the buddy
constexpr DWORD UDS_HORZ = 0x0040;
constexpr DWORD UDS_NOTHOUSANDS = 0x0080;
constexpr DWORD UDS_HOTTRACK = 0x0100;

constexpr UINT UDM_SETRANGE = 0x0465;
constexpr UINT UDM_GETRANGE = 0x0466;
constexpr UINT UDM_SETPOS = 0x0467;
constexpr UINT UDM_GETPOS = 0x0468;
constexpr UINT UDM_SETBUDDY = 0x0469;
constexpr UINT UDM_GETBUDDY = 0x046A;
constexpr UINT UDM_SETACCEL = 0x046B;
constexpr UINT UDM_GETACCEL = 0x046C;
constexpr UINT UDM_SETBASE = 0x046D;
constexpr UINT UDM_GETBASE = 0x046E;
constexpr UINT UDM_SETRANGE32 = 0x046F;
constexpr UINT UDM_GETRANGE32 = 0x0470; // wParam, lParam: int*
constexpr UINT UDM_SETPOS32 = 0x0471;
constexpr UINT UDM_GETPOS32 = 0x0472; // lParam: BOOL*, TRUE when the buddy holds no number

struct UDACCEL {
    UINT nSec; // after so many seconds
    UINT nInc; // a step is as long as this
};

constexpr UINT UDN_DELTAPOS = UINT(-722); // before a step; TRUE: not now
struct NMUPDOWN {
    NMHDR hdr;
    int iPos;
    int iDelta;
};
using LPNMUPDOWN = NMUPDOWN*;
