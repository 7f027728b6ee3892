/*
 * Declares the Win32 calls, structures and constants for asking about the system, under their
 * usual names and numbers. SystemAnswers is the mutable state behind the replies: code reaches it
 * by reference through Answers(), and AnswersScope saves it and puts it back. FrameEdges carries
 * the frame sizes that the window rectangle functions share with the default non-client handling.
 * Structures that begin with a size field follow the Win32 contract that the caller fills it in
 * before the call.
 */
#pragma once
// What the system says about itself: version, metrics, parameters, colours, resolution. All answers come from
// one record, so that a test can be on another system for a while.

#include <array>
#include <optional>

#include "platform/base/Types.h"
#include "platform/gdi/Text.h"

namespace platform
{

// AnswersScope copies this record whole, so a new member is saved and restored without further
// code as long as copying it copies its value. The pointer members are copied as bare pointers.
struct SystemAnswers {
    DWORD majorVersion = 10;
    DWORD minorVersion = 0;
    DWORD buildNumber = 19045;
    bool remoteSession = false;
    bool highContrast = false;
    bool composition = false; // the window manager draws frames, shadows and rounded corners
    bool perMonitorDpi = false;
    UINT dpi = 0;                      // of the process; 0 is the desktop's
    // A plain function pointer carries no state: a lambda converts to it only without captures.
    UINT (*windowDpi)(HWND) = nullptr; // asked only with perMonitorDpi
    bool menuAnimation = false;
    bool menuFade = false;
    bool keyboardCues = false;
    bool dragFullWindows = true;
    bool swapButtons = false;
    // In Win32 this counts lines for one wheel notch of 120 units, so 3 means that a delta of 240
    // scrolls six lines.
    UINT wheelScrollLines = 3;
    UINT wheelScrollChars = 3;
    // Milliseconds between the two clicks.
    UINT doubleClickTime = 500;
    // Left empty, the desktop decides.
    std::optional<bool> darkApps;
    // Three states: an optional that holds false is a firm no, while an empty one asks the
    // desktop. Test has_value() before the value, or the two look alike.
    std::optional<bool> accentOnTitleBars;
    // COLORREF is 0x00BBGGRR, so pure red is 0x000000FF. Zero is black, a real colour, and can't
    // stand for "not set".
    std::optional<COLORREF> accent;
    // The 31 slots run from COLOR_SCROLLBAR, 0, to COLOR_MENUBAR, 30. A constant with a higher
    // index needs a longer array.
    std::array<std::optional<COLORREF>, 31> colors; // by COLOR_ index
    // Names such as u"de-DE"; empty is the user's own.
    const char16_t* userLocale = u"";
    // Both locale names are borrowed, so the text must live as long as the record or any saved
    // copy points to it; literals do.
    const char16_t* systemLocale = u"";
};

// The record in force. Whoever changes it sends the messages that belong to the change.
SystemAnswers& Answers();

// Switches answers for the life of a scope: AnswersScope scope; Answers().buildNumber = 22621;
class AnswersScope
{
public:
    // Scopes nest: an inner one saves what the outer one has set and, since locals are destroyed
    // in reverse order, hands exactly that back.
    AnswersScope() : m_saved(Answers()) {}
    // Puts back the whole record, so changes made elsewhere during the scope go too. It sends no
    // messages itself.
    ~AnswersScope() { Answers() = m_saved; }
    // A copy would restore the same record a second time, perhaps after later changes. Declaring
    // this also removes the implicit move.
    AnswersScope(const AnswersScope&) = delete;

private:
    SystemAnswers m_saved;
};

// The non-client edges of a window with these styles: caption and frame, without menu and scroll bars.
// AdjustWindowRectEx adds them and the default WM_NCCALCSIZE takes them off again.
struct FrameEdges {
    // Widths, not coordinates. The border and caption below are shares already contained in these
    // four, so adding them again would count them twice: a border of 8 and a caption of 23 belong
    // to a top of 31.
    int left = 0, top = 0, right = 0, bottom = 0;
    int border = 0;  // the frame's part of each edge
    int caption = 0; // the caption's part of the top edge
};
FrameEdges FrameEdgesOf(DWORD style, DWORD exStyle, UINT dpi);

}

// Starts with the same fields in the same order as OSVERSIONINFOW, so that a pointer to it can be
// passed as one to the shorter structure. dwOSVersionInfoSize tells the two apart; keep the common
// part identical.
struct OSVERSIONINFOEXW {
    DWORD dwOSVersionInfoSize;
    DWORD dwMajorVersion;
    DWORD dwMinorVersion;
    DWORD dwBuildNumber;
    DWORD dwPlatformId;
    WCHAR szCSDVersion[128];
    WORD wServicePackMajor;
    WORD wServicePackMinor;
    WORD wSuiteMask;
    BYTE wProductType;
    BYTE wReserved;
};
struct OSVERSIONINFOW {
    DWORD dwOSVersionInfoSize;
    DWORD dwMajorVersion;
    DWORD dwMinorVersion;
    DWORD dwBuildNumber;
    DWORD dwPlatformId;
    WCHAR szCSDVersion[128];
};
using OSVERSIONINFO = OSVERSIONINFOW;
using OSVERSIONINFOEX = OSVERSIONINFOEXW;
using RTL_OSVERSIONINFOW = OSVERSIONINFOW;
using LPOSVERSIONINFOW = OSVERSIONINFOW*;

constexpr DWORD VER_PLATFORM_WIN32s = 0;
constexpr DWORD VER_PLATFORM_WIN32_WINDOWS = 1;
// Covers the whole NT line, Windows 10 included; the major and minor version tell its members
// apart.
constexpr DWORD VER_PLATFORM_WIN32_NT = 2;

BOOL GetVersionExW(OSVERSIONINFOW* info);
// Returns an NTSTATUS, where 0 is success, the reverse of the BOOL above.
LONG RtlGetVersion(RTL_OSVERSIONINFOW* info);

// Filled by a library's DllGetVersion, which programs look up by name and call through the
// function type below.
struct DLLVERSIONINFO {
    DWORD cbSize;
    DWORD dwMajorVersion;
    DWORD dwMinorVersion;
    DWORD dwBuildNumber;
    DWORD dwPlatformID;
};
using DLLGETVERSIONPROC = HRESULT (*)(DLLVERSIONINFO*);

constexpr int SM_CXSCREEN = 0;
constexpr int SM_CYSCREEN = 1;
constexpr int SM_CXVSCROLL = 2;
constexpr int SM_CYHSCROLL = 3;
constexpr int SM_CYCAPTION = 4;
constexpr int SM_CXBORDER = 5;
constexpr int SM_CYBORDER = 6;
constexpr int SM_CXDLGFRAME = 7;
constexpr int SM_CYDLGFRAME = 8;
// The same numbers as the DLGFRAME pair. Two names for one value can't both be case labels of one
// switch; this also holds for SIZEFRAME and FRAME below.
constexpr int SM_CXFIXEDFRAME = 7;
constexpr int SM_CYFIXEDFRAME = 8;
constexpr int SM_CYVTHUMB = 9;
constexpr int SM_CXHTHUMB = 10;
constexpr int SM_CXICON = 11;
constexpr int SM_CYICON = 12;
constexpr int SM_CXCURSOR = 13;
constexpr int SM_CYCURSOR = 14;
constexpr int SM_CYMENU = 15;
// The client area of a maximized window on the primary monitor, thus smaller than SM_CXSCREEN by
// SM_CYSCREEN.
constexpr int SM_CXFULLSCREEN = 16;
constexpr int SM_CYFULLSCREEN = 17;
constexpr int SM_MOUSEPRESENT = 19;
constexpr int SM_CYVSCROLL = 20;
constexpr int SM_CXHSCROLL = 21;
constexpr int SM_SWAPBUTTON = 23;
constexpr int SM_CXMIN = 28;
constexpr int SM_CYMIN = 29;
constexpr int SM_CXSIZE = 30;
constexpr int SM_CYSIZE = 31;
constexpr int SM_CXFRAME = 32;
constexpr int SM_CYFRAME = 33;
constexpr int SM_CXSIZEFRAME = 32;
constexpr int SM_CYSIZEFRAME = 33;
constexpr int SM_CXMINTRACK = 34;
constexpr int SM_CYMINTRACK = 35;
constexpr int SM_CXDOUBLECLK = 36;
constexpr int SM_CYDOUBLECLK = 37;
constexpr int SM_CXICONSPACING = 38;
constexpr int SM_CYICONSPACING = 39;
constexpr int SM_MENUDROPALIGNMENT = 40;
constexpr int SM_DBCSENABLED = 42;
constexpr int SM_CMOUSEBUTTONS = 43;
constexpr int SM_CXEDGE = 45;
constexpr int SM_CYEDGE = 46;
constexpr int SM_CXMINSPACING = 47;
constexpr int SM_CYMINSPACING = 48;
constexpr int SM_CXSMICON = 49;
constexpr int SM_CYSMICON = 50;
constexpr int SM_CYSMCAPTION = 51;
constexpr int SM_CXSMSIZE = 52;
constexpr int SM_CYSMSIZE = 53;
constexpr int SM_CXMENUSIZE = 54;
constexpr int SM_CYMENUSIZE = 55;
constexpr int SM_ARRANGE = 56;
constexpr int SM_CXMINIMIZED = 57;
constexpr int SM_CYMINIMIZED = 58;
constexpr int SM_CXMAXTRACK = 59;
constexpr int SM_CYMAXTRACK = 60;
constexpr int SM_CXMAXIMIZED = 61;
constexpr int SM_CYMAXIMIZED = 62;
constexpr int SM_CXDRAG = 68;
constexpr int SM_CYDRAG = 69;
constexpr int SM_SHOWSOUNDS = 70;
constexpr int SM_CXMENUCHECK = 71;
constexpr int SM_CYMENUCHECK = 72;
constexpr int SM_MIDEASTENABLED = 74;
constexpr int SM_MOUSEWHEELPRESENT = 75;
// The origin is negative when a monitor stands left of or above the primary one, so don't take 0
// for the left edge of the desktop.
constexpr int SM_XVIRTUALSCREEN = 76;
constexpr int SM_YVIRTUALSCREEN = 77;
constexpr int SM_CXVIRTUALSCREEN = 78;
constexpr int SM_CYVIRTUALSCREEN = 79;
constexpr int SM_CMONITORS = 80;
constexpr int SM_SAMEDISPLAYFORMAT = 81;
constexpr int SM_CXFOCUSBORDER = 83;
constexpr int SM_CYFOCUSBORDER = 84;
// Comes on top of SM_CXFRAME: a sizing frame of 4 with a padding of 4 is 8 pixels wide on each
// side.
constexpr int SM_CXPADDEDBORDER = 92;
constexpr int SM_DIGITIZER = 94;
constexpr int SM_MAXIMUMTOUCHES = 95;
// Lies far above the other indexes, so a table indexed by metric has to treat it apart.
constexpr int SM_REMOTESESSION = 0x1000;

int GetSystemMetrics(int index);
int GetSystemMetricsForDpi(int index, UINT dpi);

// The padded border stands last because Win32 also knows this structure without it and tells the
// two by cbSize. The fonts are held by value, so the caller has nothing to free.
struct NONCLIENTMETRICS {
    UINT cbSize;
    int iBorderWidth;
    int iScrollWidth;
    int iScrollHeight;
    int iCaptionWidth;
    int iCaptionHeight;
    LOGFONT lfCaptionFont;
    int iSmCaptionWidth;
    int iSmCaptionHeight;
    LOGFONT lfSmCaptionFont;
    int iMenuWidth;
    int iMenuHeight;
    LOGFONT lfMenuFont;
    LOGFONT lfStatusFont;
    LOGFONT lfMessageFont;
    int iPaddedBorderWidth;
};
using NONCLIENTMETRICSW = NONCLIENTMETRICS;

struct HIGHCONTRAST {
    UINT cbSize;
    DWORD dwFlags;
    LPWSTR lpszDefaultScheme;
};
using HIGHCONTRASTW = HIGHCONTRAST;
// One bit among others in dwFlags: test it with &, since other bits may be set while high contrast
// is off.
constexpr DWORD HCF_HIGHCONTRASTON = 1;

struct ICONMETRICS {
    UINT cbSize;
    int iHorzSpacing;
    int iVertSpacing;
    int iTitleWrap;
    LOGFONT lfFont;
};
using ICONMETRICSW = ICONMETRICS;

struct ANIMATIONINFO {
    UINT cbSize;
    int iMinAnimate;
};

constexpr UINT SPI_GETBORDER = 0x0005;
constexpr UINT SPI_ICONHORIZONTALSPACING = 0x000D;
constexpr UINT SPI_ICONVERTICALSPACING = 0x0018;
constexpr UINT SPI_GETMENUDROPALIGNMENT = 0x001B;
constexpr UINT SPI_GETICONTITLELOGFONT = 0x001F;
constexpr UINT SPI_SETICONTITLELOGFONT = 0x0022;
constexpr UINT SPI_GETDRAGFULLWINDOWS = 0x0026;
constexpr UINT SPI_GETNONCLIENTMETRICS = 0x0029;
constexpr UINT SPI_SETNONCLIENTMETRICS = 0x002A;
constexpr UINT SPI_GETICONMETRICS = 0x002D;
constexpr UINT SPI_SETWORKAREA = 0x002F;
constexpr UINT SPI_GETWORKAREA = 0x0030;
constexpr UINT SPI_GETHIGHCONTRAST = 0x0042;
constexpr UINT SPI_SETHIGHCONTRAST = 0x0043;
constexpr UINT SPI_GETSCREENREADER = 0x0046;
constexpr UINT SPI_GETANIMATION = 0x0048;
constexpr UINT SPI_GETFONTSMOOTHING = 0x004A;
constexpr UINT SPI_GETSNAPTODEFBUTTON = 0x005F;
constexpr UINT SPI_GETMOUSEHOVERWIDTH = 0x0062;
constexpr UINT SPI_GETMOUSEHOVERHEIGHT = 0x0064;
constexpr UINT SPI_GETMOUSEHOVERTIME = 0x0066;
constexpr UINT SPI_GETWHEELSCROLLLINES = 0x0068;
constexpr UINT SPI_GETMENUSHOWDELAY = 0x006A;
constexpr UINT SPI_GETWHEELSCROLLCHARS = 0x006C;
constexpr UINT SPI_GETMENUANIMATION = 0x1002;
constexpr UINT SPI_GETCOMBOBOXANIMATION = 0x1004;
constexpr UINT SPI_GETLISTBOXSMOOTHSCROLLING = 0x1006;
constexpr UINT SPI_GETGRADIENTCAPTIONS = 0x1008;
constexpr UINT SPI_GETKEYBOARDCUES = 0x100A;
// Another name for SPI_GETKEYBOARDCUES, with the same number, so one case answers both.
constexpr UINT SPI_GETMENUUNDERLINES = 0x100A;
constexpr UINT SPI_GETHOTTRACKING = 0x100E;
constexpr UINT SPI_GETMENUFADE = 0x1012;
constexpr UINT SPI_GETSELECTIONFADE = 0x1014;
constexpr UINT SPI_GETTOOLTIPANIMATION = 0x1016;
constexpr UINT SPI_GETTOOLTIPFADE = 0x1018;
constexpr UINT SPI_GETDROPSHADOW = 0x1024;
constexpr UINT SPI_GETFLATMENU = 0x1022;
constexpr UINT SPI_GETUIEFFECTS = 0x103E;
constexpr UINT SPI_GETCLIENTAREAANIMATION = 0x1042;
constexpr UINT SPI_GETFONTSMOOTHINGTYPE = 0x200A;
constexpr UINT SPI_GETFOCUSBORDERWIDTH = 0x200E;
constexpr UINT SPI_GETFOCUSBORDERHEIGHT = 0x2010;

// The action decides what data points to, and the compiler can't check it: SPI_GETWORKAREA takes a
// RECT, SPI_GETWHEELSCROLLLINES a UINT, SPI_GETNONCLIENTMETRICS a structure with its cbSize set.
BOOL SystemParametersInfoW(UINT action, UINT parameter, void* data, UINT update);

constexpr int COLOR_SCROLLBAR = 0;
constexpr int COLOR_BACKGROUND = 1;
constexpr int COLOR_DESKTOP = 1;
constexpr int COLOR_ACTIVECAPTION = 2;
constexpr int COLOR_INACTIVECAPTION = 3;
constexpr int COLOR_MENU = 4;
constexpr int COLOR_WINDOW = 5;
constexpr int COLOR_WINDOWFRAME = 6;
constexpr int COLOR_MENUTEXT = 7;
constexpr int COLOR_WINDOWTEXT = 8;
constexpr int COLOR_CAPTIONTEXT = 9;
constexpr int COLOR_ACTIVEBORDER = 10;
constexpr int COLOR_INACTIVEBORDER = 11;
constexpr int COLOR_APPWORKSPACE = 12;
constexpr int COLOR_HIGHLIGHT = 13;
constexpr int COLOR_HIGHLIGHTTEXT = 14;
constexpr int COLOR_BTNFACE = 15;
constexpr int COLOR_3DFACE = 15;
constexpr int COLOR_BTNSHADOW = 16;
constexpr int COLOR_3DSHADOW = 16;
constexpr int COLOR_GRAYTEXT = 17;
constexpr int COLOR_BTNTEXT = 18;
constexpr int COLOR_INACTIVECAPTIONTEXT = 19;
constexpr int COLOR_BTNHIGHLIGHT = 20;
constexpr int COLOR_BTNHILIGHT = 20;
constexpr int COLOR_3DHIGHLIGHT = 20;
constexpr int COLOR_3DHILIGHT = 20;
constexpr int COLOR_3DDKSHADOW = 21;
constexpr int COLOR_3DLIGHT = 22;
constexpr int COLOR_INFOTEXT = 23;
constexpr int COLOR_INFOBK = 24;
constexpr int COLOR_HOTLIGHT = 26;
constexpr int COLOR_GRADIENTACTIVECAPTION = 27;
constexpr int COLOR_GRADIENTINACTIVECAPTION = 28;
constexpr int COLOR_MENUHILIGHT = 29;
constexpr int COLOR_MENUBAR = 30;

DWORD GetSysColor(int index);
// Belongs to the system and keeps its handle when the colour changes.
HBRUSH GetSysColorBrush(int index);

// These contexts are small negative numbers dressed as handles and must not be dereferenced. They
// are const rather than constexpr because reinterpret_cast isn't allowed in a constant expression.
inline const DPI_AWARENESS_CONTEXT DPI_AWARENESS_CONTEXT_UNAWARE = reinterpret_cast<DPI_AWARENESS_CONTEXT>(-1);
inline const DPI_AWARENESS_CONTEXT DPI_AWARENESS_CONTEXT_SYSTEM_AWARE = reinterpret_cast<DPI_AWARENESS_CONTEXT>(-2);
inline const DPI_AWARENESS_CONTEXT DPI_AWARENESS_CONTEXT_PER_MONITOR_AWARE =
    reinterpret_cast<DPI_AWARENESS_CONTEXT>(-3);
inline const DPI_AWARENESS_CONTEXT DPI_AWARENESS_CONTEXT_PER_MONITOR_AWARE_V2 =
    reinterpret_cast<DPI_AWARENESS_CONTEXT>(-4);

UINT GetDpiForSystem();
UINT GetDpiForWindow(HWND window);
BOOL SetProcessDpiAwarenessContext(DPI_AWARENESS_CONTEXT context);
BOOL IsValidDpiAwarenessContext(DPI_AWARENESS_CONTEXT context);
DPI_AWARENESS_CONTEXT GetThreadDpiAwarenessContext();
// Compare contexts with this and not with ==, since in Win32 different handle values can mean the
// same awareness.
BOOL AreDpiAwarenessContextsEqual(DPI_AWARENESS_CONTEXT a, DPI_AWARENESS_CONTEXT b);
BOOL SetProcessDPIAware();

BOOL AdjustWindowRect(RECT* rect, DWORD style, BOOL menu);
// Grows a client rectangle in place to the window around it. With edges of 8 and a top of 31, (0,
// 0, 200, 100) becomes (-8, -31, 208, 108), so left and top usually turn negative.
BOOL AdjustWindowRectEx(RECT* rect, DWORD style, BOOL menu, DWORD exStyle);
BOOL AdjustWindowRectExForDpi(RECT* rect, DWORD style, BOOL menu, DWORD exStyle, UINT dpi);

UINT GetDoubleClickTime();
