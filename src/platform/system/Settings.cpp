/*
 * Answers what programs ask Windows about its version, sizes, colours, parameters and DPI. An
 * answer comes from the shared SystemAnswers, from the desktop through host, or from fixed tables,
 * and is worked out anew at each call. Sizes pass through GetSystemMetricsForDpi, which tries the
 * metric table first and then the screens; frame calculations, fonts and SystemParametersInfoW
 * build on it or on the same system DPI. Some functions are also listed by module and name, for
 * callers that look them up that way.
 */
#include "platform/system/Settings.h"

#include <algorithm>
#include <cstring>
#include <string_view>

#include "platform/base/Rects.h"
#include "platform/gdi/DeviceContext.h"
#include "platform/host/Host.h"
#include "platform/system/Errors.h"
#include "platform/system/Modules.h"
#include "platform/user/Resolution.h"
#include "platform/user/Windows.h"

namespace platform
{

// One instance for the whole program, made at first use, so it can be reached while other statics
// are still being initialised. A change through the reference shows at the next query.
SystemAnswers& Answers()
{
    static SystemAnswers answers;
    return answers;
}

namespace
{

// What the windows are laid out for. It follows the desktop's scale only when they are told.
UINT& DpiInForce()
{
    // The host is asked only once, at first use. After that the value changes through
    // SetDpiInForce alone.
    static UINT dpi = UINT(host::ScreenDpi());
    return dpi;
}

}

// Has no visible effect on the system DPI while Answers().dpi is set, since SystemDpi prefers that
// one.
void SetDpiInForce(unsigned dpi)
{
    DpiInForce() = dpi;
}

namespace
{

// What nobody has set otherwise is as the user has it.
UINT OrUsers(UINT SystemAnswers::*answer, std::uint32_t host::Habits::*habit)
{
    // A default-made SystemAnswers serves as the mark for "not set". An answer that was
    // deliberately set to its default can't be told apart from it, and the user's value is
    // returned.
    static const SystemAnswers standard;
    UINT set = Answers().*answer;
    return set == standard.*answer ? host::UserHabits().*habit : set;
}

bool IsHighContrast()
{
    // Either side can switch high contrast on, but the answer can't switch off the desktop's.
    return Answers().highContrast || host::DesktopPalette().highContrast;
}

UINT SystemDpi()
{
    return Answers().dpi ? Answers().dpi : DpiInForce();
}

host::Screen PrimaryScreen()
{
    auto screens = host::Screens();
    auto primary = std::find_if(screens.begin(), screens.end(), [](const auto& screen) { return screen.primary; });
    if (primary != screens.end())
        return *primary;
    // If no screen is marked as primary the first one serves, and with no screen at all an assumed
    // one of 1024 by 768, so callers always get a usable rectangle.
    return screens.empty() ? host::Screen{{0, 0, 1024, 768}, {0, 0, 1024, 768}, true, u""} : screens.front();
}

// The smallest rectangle around all screens. With the primary at 0 to 1920 and another to its left
// at -1280 to 0, it runs from -1280 to 1920 and is 3200 wide. Starting from PrimaryScreen gives a
// sensible result even if the list is empty.
RECT VirtualScreen()
{
    RECT all = PrimaryScreen().rect;
    for (const auto& screen : host::Screens()) {
        all.left = std::min(all.left, screen.rect.left);
        all.top = std::min(all.top, screen.rect.top);
        all.right = std::max(all.right, screen.rect.right);
        all.bottom = std::max(all.bottom, screen.rect.bottom);
    }
    return all;
}

// Metrics that depend on the screens. The DPI affects only the frame and caption parts, not the
// screen sizes themselves. The calls back into GetSystemMetricsForDpi end there, because the
// captions and frames they ask for are in the Metrics table.
int ScreenMetric(int index, UINT dpi)
{
    switch (index) {
    case SM_CXSCREEN: return Width(PrimaryScreen().rect);
    case SM_CYSCREEN: return Height(PrimaryScreen().rect);
    case SM_CXFULLSCREEN: return Width(PrimaryScreen().workArea);
    // The client height of a maximised window: a work area of 1040 less a caption of 23 gives 1017
    // at 96 DPI.
    case SM_CYFULLSCREEN: return Height(PrimaryScreen().workArea) - GetSystemMetricsForDpi(SM_CYCAPTION, dpi);
    // A maximised window hangs over the work area by its frame on both sides: 1920 + 2 * 4 = 1928
    // at 96 DPI.
    case SM_CXMAXIMIZED: return Width(PrimaryScreen().workArea) + 2 * GetSystemMetricsForDpi(SM_CXFRAME, dpi);
    case SM_CYMAXIMIZED: return Height(PrimaryScreen().workArea) + 2 * GetSystemMetricsForDpi(SM_CYFRAME, dpi);
    case SM_CXMAXTRACK: return Width(VirtualScreen()) + 2 * GetSystemMetricsForDpi(SM_CXFRAME, dpi) + 4;
    case SM_CYMAXTRACK: return Height(VirtualScreen()) + 2 * GetSystemMetricsForDpi(SM_CYFRAME, dpi) + 4;
    case SM_XVIRTUALSCREEN: return VirtualScreen().left;
    case SM_YVIRTUALSCREEN: return VirtualScreen().top;
    case SM_CXVIRTUALSCREEN: return Width(VirtualScreen());
    case SM_CYVIRTUALSCREEN: return Height(VirtualScreen());
    // At least 1, to agree with the screen that PrimaryScreen assumes when there is none.
    case SM_CMONITORS: return std::max(1, int(host::Screens().size()));
    default: return 0;
    }
}

struct Metric {
    int index;
    int value; // at 96 DPI
    // False for sizes that stay the same number of pixels at every DPI, such as thin borders and
    // edges, and for entries that aren't sizes, such as the number of mouse buttons.
    bool scales;
};

// The frame is kept narrow: flat looks paint all of it.
constexpr Metric Metrics[] = {
    {SM_CXVSCROLL, 17, true},
    {SM_CYHSCROLL, 17, true},
    {SM_CYVSCROLL, 17, true},
    {SM_CXHSCROLL, 17, true},
    {SM_CYVTHUMB, 17, true},
    {SM_CXHTHUMB, 17, true},
    {SM_CYCAPTION, 23, true},
    {SM_CYSMCAPTION, 23, true},
    {SM_CYMENU, 20, true},
    {SM_CXSIZE, 36, true},
    {SM_CYSIZE, 22, true},
    {SM_CXSMSIZE, 22, true},
    {SM_CYSMSIZE, 22, true},
    {SM_CXMENUSIZE, 19, true},
    {SM_CYMENUSIZE, 19, true},
    {SM_CXMENUCHECK, 15, true},
    {SM_CYMENUCHECK, 15, true},
    {SM_CXICON, 32, true},
    {SM_CYICON, 32, true},
    {SM_CXSMICON, 16, true},
    {SM_CYSMICON, 16, true},
    {SM_CXCURSOR, 32, true},
    {SM_CYCURSOR, 32, true},
    {SM_CXFRAME, 4, true},
    {SM_CYFRAME, 4, true},
    {SM_CXPADDEDBORDER, 0, false},
    {SM_CXDLGFRAME, 3, false},
    {SM_CYDLGFRAME, 3, false},
    {SM_CXBORDER, 1, false},
    {SM_CYBORDER, 1, false},
    {SM_CXEDGE, 2, false},
    {SM_CYEDGE, 2, false},
    {SM_CXFOCUSBORDER, 1, false},
    {SM_CYFOCUSBORDER, 1, false},
    {SM_CXDRAG, 4, false},
    {SM_CYDRAG, 4, false},
    {SM_CXDOUBLECLK, 4, false},
    {SM_CYDOUBLECLK, 4, false},
    {SM_CXMIN, 136, true},
    {SM_CYMIN, 39, true},
    {SM_CXMINTRACK, 136, true},
    {SM_CYMINTRACK, 39, true},
    {SM_CXMINIMIZED, 160, true},
    {SM_CYMINIMIZED, 31, true},
    {SM_CXICONSPACING, 75, true},
    {SM_CYICONSPACING, 75, true},
    {SM_CXMINSPACING, 160, true},
    {SM_CYMINSPACING, 31, true},
    {SM_MOUSEPRESENT, 1, false},
    {SM_MOUSEWHEELPRESENT, 1, false},
    {SM_CMOUSEBUTTONS, 3, false},
    {SM_ARRANGE, 8, false},
    {SM_SAMEDISPLAYFORMAT, 1, false},
};

// A row of Colors, found by its position: the COLOR_ number is the index. Rows can't be moved or
// dropped, and the unused one at 25 has to stay so that those behind it keep their numbers.
struct ColorEntry {
    COLORREF light;
    COLORREF highContrast;
};

// An ordinary light palette, whatever the desktop's: older looks and every fallback derive from it.
constexpr ColorEntry Colors[31] = {
    /* SCROLLBAR */ {RGB(200, 200, 200), RGB(0, 0, 0)},
    /* BACKGROUND */ {RGB(0, 0, 0), RGB(0, 0, 0)},
    /* ACTIVECAPTION */ {RGB(153, 180, 209), RGB(0, 0, 0)},
    /* INACTIVECAPTION */ {RGB(191, 205, 219), RGB(0, 0, 0)},
    /* MENU */ {RGB(240, 240, 240), RGB(0, 0, 0)},
    /* WINDOW */ {RGB(255, 255, 255), RGB(0, 0, 0)},
    /* WINDOWFRAME */ {RGB(100, 100, 100), RGB(255, 255, 255)},
    /* MENUTEXT */ {RGB(0, 0, 0), RGB(255, 255, 255)},
    /* WINDOWTEXT */ {RGB(0, 0, 0), RGB(255, 255, 255)},
    /* CAPTIONTEXT */ {RGB(0, 0, 0), RGB(255, 255, 255)},
    /* ACTIVEBORDER */ {RGB(180, 180, 180), RGB(0, 0, 0)},
    /* INACTIVEBORDER */ {RGB(244, 247, 252), RGB(0, 0, 0)},
    /* APPWORKSPACE */ {RGB(171, 171, 171), RGB(0, 0, 0)},
    /* HIGHLIGHT */ {RGB(0, 120, 215), RGB(26, 235, 255)},
    /* HIGHLIGHTTEXT */ {RGB(255, 255, 255), RGB(0, 0, 0)},
    /* BTNFACE */ {RGB(240, 240, 240), RGB(0, 0, 0)},
    /* BTNSHADOW */ {RGB(160, 160, 160), RGB(128, 128, 128)},
    /* GRAYTEXT */ {RGB(109, 109, 109), RGB(63, 242, 63)},
    /* BTNTEXT */ {RGB(0, 0, 0), RGB(255, 255, 255)},
    /* INACTIVECAPTIONTEXT */ {RGB(0, 0, 0), RGB(255, 255, 255)},
    /* BTNHIGHLIGHT */ {RGB(255, 255, 255), RGB(192, 192, 192)},
    /* 3DDKSHADOW */ {RGB(105, 105, 105), RGB(255, 255, 255)},
    /* 3DLIGHT */ {RGB(227, 227, 227), RGB(255, 255, 255)},
    /* INFOTEXT */ {RGB(0, 0, 0), RGB(255, 255, 0)},
    /* INFOBK */ {RGB(255, 255, 225), RGB(0, 0, 0)},
    /* unused */ {RGB(0, 0, 0), RGB(0, 0, 0)},
    /* HOTLIGHT */ {RGB(0, 102, 204), RGB(255, 255, 0)},
    /* GRADIENTACTIVECAPTION */ {RGB(185, 209, 234), RGB(0, 0, 0)},
    /* GRADIENTINACTIVECAPTION */ {RGB(215, 228, 242), RGB(0, 0, 0)},
    /* MENUHILIGHT */ {RGB(51, 153, 255), RGB(26, 235, 255)},
    /* MENUBAR */ {RGB(240, 240, 240), RGB(0, 0, 0)},
};

// The font for captions, menus, messages and icon titles. A negative height asks for the size of
// the characters without the internal leading: -12 at 96 DPI, -18 at 144. It follows the system's
// DPI, not that of a window.
LOGFONT InterfaceFont()
{
    LOGFONT font{};
    font.lfHeight = -MulDiv(12, int(SystemDpi()), 96);
    font.lfWeight = 400;
    font.lfCharSet = 1;
    constexpr std::u16string_view name = u"Segoe UI";
    // The structure was zeroed above, so the name is terminated although the copy brings no zero.
    std::copy(name.begin(), name.end(), font.lfFaceName);
    return font;
}

// Fills in all sizes at the system's DPI and leaves cbSize as the caller set it.
void FillNonClientMetrics(NONCLIENTMETRICS& metrics)
{
    metrics.iBorderWidth = 1;
    metrics.iScrollWidth = GetSystemMetrics(SM_CXVSCROLL);
    metrics.iScrollHeight = GetSystemMetrics(SM_CYHSCROLL);
    metrics.iCaptionWidth = GetSystemMetrics(SM_CXSIZE);
    // The system metric counts one line of pixels more than this field does: 23 becomes 22 at 96
    // DPI. The small caption and the menu below are treated alike.
    metrics.iCaptionHeight = GetSystemMetrics(SM_CYCAPTION) - 1;
    metrics.iSmCaptionWidth = GetSystemMetrics(SM_CXSMSIZE);
    metrics.iSmCaptionHeight = GetSystemMetrics(SM_CYSMCAPTION) - 1;
    metrics.iMenuWidth = GetSystemMetrics(SM_CXMENUSIZE);
    metrics.iMenuHeight = GetSystemMetrics(SM_CYMENU) - 1;
    metrics.lfCaptionFont = metrics.lfSmCaptionFont = metrics.lfMenuFont = metrics.lfStatusFont =
        metrics.lfMessageFont = InterfaceFont();
}

// Stands for DllGetVersion of comctl32.dll. Larger structures than DLLVERSIONINFO are accepted,
// but only the fields of the basic one are filled in.
HRESULT CommonControlsVersion(DLLVERSIONINFO* info)
{
    if (!info || info->cbSize < sizeof(DLLVERSIONINFO))
        return E_INVALIDARG;
    info->dwMajorVersion = 6;
    info->dwMinorVersion = 0;
    info->dwBuildNumber = Answers().buildNumber;
    info->dwPlatformID = VER_PLATFORM_WIN32_NT;
    return S_OK;
}

// The strings are the names that Windows exports, so they have to stay as they are even if a
// function here is renamed. Each function must also keep the Windows signature, since a caller
// that finds it by name casts the pointer to that.
const ModuleFunctions userFunctions(u"user32.dll", {{"GetDpiForWindow", &GetDpiForWindow},
                                                    {"GetDpiForSystem", &GetDpiForSystem},
                                                    {"GetSystemMetricsForDpi", &GetSystemMetricsForDpi},
                                                    {"AdjustWindowRectExForDpi", &AdjustWindowRectExForDpi},
                                                    {"GetThreadDpiAwarenessContext", &GetThreadDpiAwarenessContext},
                                                    {"AreDpiAwarenessContextsEqual", &AreDpiAwarenessContextsEqual},
                                                    {"SetProcessDpiAwarenessContext", &SetProcessDpiAwarenessContext},
                                                    {"IsValidDpiAwarenessContext", &IsValidDpiAwarenessContext},
                                                    {"SetProcessDPIAware", &SetProcessDPIAware}});
const ModuleFunctions systemFunctions(u"ntdll.dll", {{"RtlGetVersion", &RtlGetVersion}});
// The name differs from the function's own because several Windows libraries export a
// DllGetVersion.
const ModuleFunctions controlFunctions(u"comctl32.dll", {{"DllGetVersion", &CommonControlsVersion}});

}

// Works out how far a window reaches beyond its client area on each side. The kinds of border
// exclude each other, in the order sizable, dialog, thin; edges inside the border are added. A
// sizable window with caption at 96 DPI gets 4 at the left, right and bottom and 4 + 23 = 27 at
// the top. A client edge adds 2 to each, giving 6 and 29.
FrameEdges FrameEdgesOf(DWORD style, DWORD exStyle, UINT dpi)
{
    constexpr DWORD Caption = WS_CAPTION;
    FrameEdges edges;
    if ((style & WS_THICKFRAME) && !(exStyle & WS_EX_DLGMODALFRAME))
        edges.border = GetSystemMetricsForDpi(SM_CXFRAME, dpi) + GetSystemMetricsForDpi(SM_CXPADDEDBORDER, dpi);
    else if ((style & WS_DLGFRAME) || (exStyle & WS_EX_DLGMODALFRAME))
        edges.border = GetSystemMetricsForDpi(SM_CXDLGFRAME, dpi);
    else if (style & WS_BORDER)
        edges.border = GetSystemMetricsForDpi(SM_CXBORDER, dpi);
    // WS_CAPTION is WS_BORDER and WS_DLGFRAME together, so both bits have to be there. Testing for
    // any of them would give a caption to windows that merely have a border.
    if ((style & Caption) == Caption)
        edges.caption = GetSystemMetricsForDpi(exStyle & WS_EX_TOOLWINDOW ? SM_CYSMCAPTION : SM_CYCAPTION, dpi);
    int inner = 0;
    if (exStyle & WS_EX_CLIENTEDGE)
        inner += GetSystemMetricsForDpi(SM_CXEDGE, dpi);
    if ((exStyle & WS_EX_STATICEDGE) && !(exStyle & WS_EX_DLGMODALFRAME))
        inner += GetSystemMetricsForDpi(SM_CXBORDER, dpi);
    edges.left = edges.right = edges.bottom = edges.border + inner;
    edges.top = edges.border + edges.caption + inner;
    return edges;
}

}

using namespace platform;

BOOL GetVersionExW(OSVERSIONINFOW* info)
{
    // The caller states by the size which of the two structures it passes. Any other size is
    // refused before anything is written, as the length of the buffer isn't known then.
    if (!info || (info->dwOSVersionInfoSize != sizeof(OSVERSIONINFOW) &&
                  info->dwOSVersionInfoSize != sizeof(OSVERSIONINFOEXW))) {
        SetLastError(ERROR_INSUFFICIENT_BUFFER);
        return FALSE;
    }
    // Saved first, because clearing the structure wipes the size too.
    DWORD size = info->dwOSVersionInfoSize;
    std::memset(static_cast<void*>(info), 0, size);
    info->dwOSVersionInfoSize = size;
    info->dwMajorVersion = Answers().majorVersion;
    info->dwMinorVersion = Answers().minorVersion;
    info->dwBuildNumber = Answers().buildNumber;
    info->dwPlatformId = VER_PLATFORM_WIN32_NT;
    // Only the extended structure has this field; in the short one it would lie beyond the end.
    if (size == sizeof(OSVERSIONINFOEXW))
        reinterpret_cast<OSVERSIONINFOEXW*>(info)->wProductType = 1; // a workstation
    return TRUE;
}

LONG RtlGetVersion(RTL_OSVERSIONINFOW* info)
{
    // The same answer with an NTSTATUS in place of BOOL: 0 for success, 0xC000000D for an invalid
    // parameter. The caller has to set the size here as well.
    return GetVersionExW(info) ? 0 : LONG(0xC000000D);
}

int GetSystemMetrics(int index)
{
    return GetSystemMetricsForDpi(index, SystemDpi());
}

// Looks in three places in turn: the answers that can be set, the Metrics table, the screens. An
// index that none of them knows gives 0.
int GetSystemMetricsForDpi(int index, UINT dpi)
{
    switch (index) {
    case SM_REMOTESESSION: return Answers().remoteSession;
    case SM_SWAPBUTTON: return Answers().swapButtons;
    }
    // MulDiv rounds to the nearest: a scroll bar of 17 at 144 DPI gives 25.5 and so 26.
    for (const Metric& metric : Metrics)
        if (metric.index == index)
            return metric.scales ? MulDiv(metric.value, int(dpi), 96) : metric.value;
    return ScreenMetric(index, dpi);
}

// Serves queries only. The last argument is ignored, and an action that isn't listed, any SPI_SET
// among them, changes nothing and returns FALSE.
BOOL SystemParametersInfoW(UINT action, UINT parameter, void* data, UINT)
{
    const SystemAnswers& answers = Answers();
    // Writes as many bytes as the type of the value has, so the casts in the calls below matter: a
    // bool passed without BOOL would fill just one byte of the caller's four.
    auto answer = [data](auto value) {
        if (!data)
            return FALSE;
        *static_cast<decltype(value)*>(data) = value;
        return TRUE;
    };
    switch (action) {
    case SPI_GETNONCLIENTMETRICS:
        if (!data)
            return FALSE;
        // The size in the structure isn't checked, so the caller must pass a complete
        // NONCLIENTMETRICS.
        FillNonClientMetrics(*static_cast<NONCLIENTMETRICS*>(data));
        return TRUE;
    case SPI_GETICONMETRICS: {
        if (!data)
            return FALSE;
        auto& metrics = *static_cast<ICONMETRICS*>(data);
        // Assigns the whole structure, so the caller's cbSize is carried over. The 1 turns on the
        // wrapping of icon titles.
        metrics = {metrics.cbSize, GetSystemMetrics(SM_CXICONSPACING), GetSystemMetrics(SM_CYICONSPACING), 1,
                   InterfaceFont()};
        return TRUE;
    }
    case SPI_GETICONTITLELOGFONT: return answer(InterfaceFont());
    case SPI_GETWORKAREA: return answer(PrimaryScreen().workArea);
    case SPI_GETHIGHCONTRAST: {
        if (!data)
            return FALSE;
        auto& contrast = *static_cast<HIGHCONTRAST*>(data);
        contrast.dwFlags = IsHighContrast() ? HCF_HIGHCONTRASTON : 0;
        // No scheme name is offered, so callers have to expect null here even while high contrast
        // is on.
        contrast.lpszDefaultScheme = nullptr;
        return TRUE;
    }
    case SPI_GETANIMATION:
        if (!data)
            return FALSE;
        static_cast<ANIMATIONINFO*>(data)->iMinAnimate = 0;
        return TRUE;
    case SPI_GETDRAGFULLWINDOWS: return answer(BOOL(answers.dragFullWindows));
    case SPI_GETKEYBOARDCUES: return answer(BOOL(answers.keyboardCues));
    case SPI_GETMENUANIMATION: return answer(BOOL(answers.menuAnimation));
    case SPI_GETMENUFADE: return answer(BOOL(answers.menuFade));
    // Unless the program has set another number, the user's own setting counts, as with
    // GetDoubleClickTime.
    case SPI_GETWHEELSCROLLLINES: return answer(OrUsers(&SystemAnswers::wheelScrollLines, &host::Habits::wheelLines));
    case SPI_GETWHEELSCROLLCHARS: return answer(answers.wheelScrollChars);
    case SPI_GETMENUSHOWDELAY: return answer(DWORD(400));
    case SPI_GETMOUSEHOVERTIME: return answer(UINT(400));
    case SPI_GETMOUSEHOVERWIDTH:
    case SPI_GETMOUSEHOVERHEIGHT: return answer(UINT(4));
    case SPI_GETFOCUSBORDERWIDTH:
    case SPI_GETFOCUSBORDERHEIGHT: return answer(UINT(1));
    case SPI_GETBORDER: return answer(int(1));
    case SPI_GETFONTSMOOTHINGTYPE: return answer(UINT(1));
    case SPI_GETFONTSMOOTHING:
    case SPI_GETGRADIENTCAPTIONS:
    case SPI_GETHOTTRACKING:
    case SPI_GETFLATMENU:
    case SPI_GETDROPSHADOW:
    case SPI_GETUIEFFECTS:
    case SPI_GETCLIENTAREAANIMATION: return answer(BOOL(TRUE));
    case SPI_GETMENUDROPALIGNMENT:
    case SPI_GETSCREENREADER:
    case SPI_GETSNAPTODEFBUTTON:
    case SPI_GETCOMBOBOXANIMATION:
    case SPI_GETLISTBOXSMOOTHSCROLLING:
    case SPI_GETSELECTIONFADE:
    case SPI_GETTOOLTIPANIMATION:
    case SPI_GETTOOLTIPFADE: return answer(BOOL(FALSE));
    default: return FALSE;
    }
}

// Looks in order of precedence: a colour that was set, the high contrast column, the desktop's
// selection colours, the light column. An index out of range gives 0, which can't be told from
// black.
DWORD GetSysColor(int index)
{
    if (index < 0 || index >= int(std::size(Colors)))
        return 0;
    if (auto color = Answers().colors[size_t(index)])
        return *color;
    if (IsHighContrast())
        return Colors[index].highContrast;
    // Only the selection follows the desktop. Its two colours are taken together, so that the text
    // stays legible on its background.
    switch (index) {
    case COLOR_HIGHLIGHT: return host::DesktopPalette().highlight;
    case COLOR_HIGHLIGHTTEXT: return host::DesktopPalette().highlightText;
    default: return Colors[index].light;
    }
}

// Each index gets one brush, made at the first request and kept in a static, so all callers share
// the handle and shouldn't delete it.
HBRUSH GetSysColorBrush(int index)
{
    struct SystemBrush {
        std::shared_ptr<BrushObject> object;
        HBRUSH handle = nullptr;
    };
    static std::array<SystemBrush, std::size(Colors)> brushes;
    if (index < 0 || index >= int(brushes.size()))
        return nullptr;
    SystemBrush& brush = brushes[size_t(index)];
    if (!brush.handle) {
        brush.object = std::make_shared<BrushObject>();
        brush.object->isStock = true;
        brush.object->record.lbStyle = BS_SOLID;
        brush.handle = AddGdi<HBRUSH>(brush.object);
    }
    // Refreshed at every call, as the colours may have changed since. A handle fetched earlier
    // shows the new colour too, but only once somebody asks for this index again.
    brush.object->record.lbColor = GetSysColor(index);
    return brush.handle;
}

UINT GetDpiForSystem()
{
    return SystemDpi();
}

// Gives 0 for something that isn't a window. A DPI of the window's own needs both the awareness
// and a windowDpi function; if either is missing, the system's DPI applies.
UINT GetDpiForWindow(HWND window)
{
    if (!IsWindow(window))
        return 0;
    const SystemAnswers& answers = Answers();
    return answers.perMonitorDpi && answers.windowDpi ? answers.windowDpi(window) : SystemDpi();
}

// Who has once said to follow every change keeps to it.
BOOL SetProcessDpiAwarenessContext(DPI_AWARENESS_CONTEXT context)
{
    if (!IsValidDpiAwarenessContext(context))
        return FALSE;
    const bool follows = context == DPI_AWARENESS_CONTEXT_PER_MONITOR_AWARE_V2;
    // Going back to system awareness fails after per-monitor awareness was chosen, while asking
    // for per-monitor again succeeds.
    if (Answers().perMonitorDpi && !follows)
        return FALSE;
    Answers().perMonitorDpi = follows;
    return TRUE;
}

BOOL IsValidDpiAwarenessContext(DPI_AWARENESS_CONTEXT context)
{
    // Contexts are compared as plain handle values. The other ones that Windows knows, such as
    // unaware, are refused.
    return context == DPI_AWARENESS_CONTEXT_SYSTEM_AWARE || context == DPI_AWARENESS_CONTEXT_PER_MONITOR_AWARE_V2;
}

// Awareness is kept for the whole program, so every thread gets the same answer.
DPI_AWARENESS_CONTEXT GetThreadDpiAwarenessContext()
{
    return Answers().perMonitorDpi ? DPI_AWARENESS_CONTEXT_PER_MONITOR_AWARE_V2 : DPI_AWARENESS_CONTEXT_SYSTEM_AWARE;
}

BOOL AreDpiAwarenessContextsEqual(DPI_AWARENESS_CONTEXT a, DPI_AWARENESS_CONTEXT b)
{
    // Null equals nothing, not even another null.
    return a && a == b;
}

BOOL SetProcessDPIAware()
{
    // There is nothing to do, since system awareness is the lowest level that is ever reported
    // here.
    return TRUE;
}

// Turns a client rectangle into that of its window by growing it in place. For a client of 400 by
// 300 at the origin, with a sizable frame, caption and menu at 96 DPI, left becomes -4, top -(27 +
// 20) = -47, right 404 and bottom 304. The menu counts as a single line, and scroll bars aren't
// included.
BOOL AdjustWindowRectExForDpi(RECT* rect, DWORD style, BOOL menu, DWORD exStyle, UINT dpi)
{
    FrameEdges edges = FrameEdgesOf(style, exStyle, dpi);
    rect->left -= edges.left;
    rect->top -= edges.top + (menu ? GetSystemMetricsForDpi(SM_CYMENU, dpi) : 0);
    rect->right += edges.right;
    rect->bottom += edges.bottom;
    return TRUE;
}

// Uses the system's DPI. For a window on a screen with another scale, AdjustWindowRectExForDpi
// needs that window's own.
BOOL AdjustWindowRectEx(RECT* rect, DWORD style, BOOL menu, DWORD exStyle)
{
    return AdjustWindowRectExForDpi(rect, style, menu, exStyle, SystemDpi());
}

BOOL AdjustWindowRect(RECT* rect, DWORD style, BOOL menu)
{
    return AdjustWindowRectEx(rect, style, menu, 0);
}

UINT GetDoubleClickTime()
{
    return OrUsers(&SystemAnswers::doubleClickTime, &host::Habits::doubleClickTime);
}
