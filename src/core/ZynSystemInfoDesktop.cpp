// What the record knows of the window manager and of the desktop's colours.

#include "core/ZynMessages.h"
#include "core/ZynRegistry.h"
#include "core/ZynSystemInfo.h"
#include "core/ZynThemeAnswers.h"
#include "core/ZynValueScope.h"
#include "drawing/ZynGdiPainter.h"

namespace
{

// Both keys are read through ReadUserValue, and either one may hold the title bar switch that
// IsAccentColorOnTitleBars looks for.
constexpr LPCWSTR WindowManagerKey = u"Software\\Microsoft\\Windows\\DWM";
constexpr LPCWSTR PersonalizeKey = u"SOFTWARE\\Microsoft\\Windows\\CurrentVersion\\Themes\\Personalize";

// A function of the window manager; null on desktops that draw no frames for others.
template <class Function>
Function* FromWindowManager(LPCSTR name)
{
    // The module is not freed here, so the address stays valid for the caller. A library that
    // can't be loaded and a function it doesn't export both give null, so callers need one test
    // only.
    HMODULE module = LoadLibraryW(u"dwmapi.dll");
    return module ? reinterpret_cast<Function*>(GetProcAddress(module, name)) : nullptr;
}

BOOL ReadUserValue(LPCWSTR key, LPCWSTR name, DWORD& value)
{
    CZynRegistryHolder holder;
    CZynRegistry& registry = holder.GetRegistry(FALSE, TRUE);
    return registry.Open(key) && registry.Read(name, value);
}

// Turns 0xAARRGGBB into a COLORREF, which keeps red in the lowest byte, and drops the alpha. For
// example 0xC40078D7 becomes RGB(0x00, 0x78, 0xD7), stored as 0x00D77800.
COLORREF FromArgb(DWORD color)
{
    return RGB(BYTE(color >> 16), BYTE(color >> 8), BYTE(color));
}

enum CornerType { Square = 1 };
constexpr DWORD AttributeRenderingPolicy = 2, AttributeCorners = 33, AttributeBorderColor = 34, AttributeBackdrop = 38;

}

BOOL CZynSystemInfo::IsDwmCompositionEnabled() const
{
    BOOL enabled = FALSE;
    auto* pfn = m_bNoDwmComposition ? nullptr : FromWindowManager<HRESULT(BOOL*)>("DwmIsCompositionEnabled");
    return pfn && SUCCEEDED(pfn(&enabled)) && enabled;
}

BOOL CZynSystemInfo::DwmSetWindowAttribute(HWND hwnd, DWORD attribute, const void* data, DWORD size) const
{
    auto* pfn = FromWindowManager<HRESULT(HWND, DWORD, const void*, DWORD)>("DwmSetWindowAttribute");
    return pfn && pfn(hwnd, attribute, data, size) == S_OK;
}

BOOL CZynSystemInfo::DwmGetWindowAttribute(HWND hwnd, DWORD attribute, void* data, DWORD size) const
{
    auto* pfn = FromWindowManager<HRESULT(HWND, DWORD, void*, DWORD)>("DwmGetWindowAttribute");
    return pfn && pfn(hwnd, attribute, data, size) == S_OK;
}

// Returns -1 when the window manager left the message alone or has no such function, since 0 can
// be a real answer to a handled message.
LRESULT CZynSystemInfo::DwmDefWindowProc(HWND hwnd, UINT message, WPARAM wParam, LPARAM lParam) const
{
    auto* pfn = FromWindowManager<BOOL(HWND, UINT, WPARAM, LPARAM, LRESULT*)>("DwmDefWindowProc");
    LRESULT result = 0;
    return pfn && pfn(hwnd, message, wParam, lParam, &result) ? result : -1;
}

// A backdrop of 0 leaves the window's backdrop alone, -1 resets it to type 0, and other values ask
// for type 2, but only with a top margin above 0. The result tells of the frame alone, not of the
// backdrop.
BOOL CZynSystemInfo::ExtendFrameIntoClientArea(HWND hwnd, const RECT& marginsRect, int backdrop)
{
    struct Margins {
        int left, right, top, bottom;
    };
    auto* pfn = FromWindowManager<HRESULT(HWND, const Margins*)>("DwmExtendFrameIntoClientArea");
    // A RECT runs left, top, right, bottom, but the window manager wants left, right, top, bottom,
    // so the fields are passed one by one.
    Margins margins{marginsRect.left, marginsRect.right, marginsRect.top, marginsRect.bottom};
    if (!pfn || FAILED(pfn(hwnd, &margins)))
        return FALSE;
    if (backdrop && m_bIsWindows11OrLater && (backdrop == -1 || margins.top > 0)) {
        DWORD type = backdrop == -1 ? 0 : 2;
        DwmSetWindowAttribute(hwnd, AttributeBackdrop, &type, sizeof type);
    }
    return TRUE;
}

// The window is asked first: an answer of 1 to 3 replaces the caller's type, 0 keeps it, and
// others end the call. If the type is still 0 after that, the theme decides.
BOOL CZynSystemInfo::SetWindowCornerType(HWND hwnd, int type)
{
    if (!m_bIsWindows11OrLater || !IsWindow(hwnd))
        return FALSE;
    LRESULT answer = SendMessageW(hwnd, ZYLM_GETWINDOWCORNERTYPE, WPARAM(type), 0);
    if (answer < 0 || answer > 3)
        return FALSE;
    if (answer)
        type = int(answer);
    else if (type == 0)
        type = CZynThemeAnswers::Current().GetWindowCornerPreference(CWnd::FromHandle(hwnd));
    // Square corners are set as well, yet they give FALSE and no border colour is asked for; TRUE
    // means that a type other than square was accepted.
    if (!DwmSetWindowAttribute(hwnd, AttributeCorners, &type, sizeof type) || type == Square)
        return FALSE;
    COLORREF borderColor = NoColor;
    // The window writes its colour through the pointer, which is valid only during this call, and
    // must answer nonzero for it to be used.
    if (SendMessageW(hwnd, ZYLM_GET_ROUNDED_CORNERS_BORDER_COLOR, 0, LPARAM(&borderColor)))
        SetWindowBorderColor(hwnd, borderColor);
    return TRUE;
}

BOOL CZynSystemInfo::SetWindowBorderColor(HWND hwnd, COLORREF clr)
{
    if (!m_bIsWindows11OrLater || !IsWindow(hwnd))
        return FALSE;
    // Without a colour of its own, a window gets the button shadow as its border in high contrast;
    // otherwise NoColor itself is passed on.
    if (clr == NoColor || clr == UnsetColor)
        clr = IsHighContrastMode() ? m_clrBtnShadow : NoColor;
    return DwmSetWindowAttribute(hwnd, AttributeBorderColor, &clr, sizeof clr);
}

// Before Windows 11, for a window that is gone or when the query fails, the answer is Square, so
// callers need no error case.
int CZynSystemInfo::GetWindowCornerType(HWND hwnd) const
{
    int type = Square;
    return m_bIsWindows11OrLater && IsWindow(hwnd) && DwmGetWindowAttribute(hwnd, AttributeCorners, &type, sizeof type)
               ? type
               : int(Square);
}

BOOL CZynSystemInfo::SetNcRenderingPolicy(HWND hwnd, BOOL enable)
{
    int policy = enable ? 2 : 1;
    return DwmSetWindowAttribute(hwnd, AttributeRenderingPolicy, &policy, sizeof policy);
}

// --- Accent colour

BOOL CZynSystemInfo::IsAccentColorOnTitleBars() const
{
    DWORD on = 0;
    // The second key is read only if the first has no such value. A 0 found in the first is final,
    // even if the second holds 1.
    return m_bIsWindows10OrLater &&
           (ReadUserValue(WindowManagerKey, u"ColorPrevalence", on) ||
            ReadUserValue(PersonalizeKey, u"ColorPrevalence", on)) &&
           on;
}

// Tries the sources in turn and takes the first that answers, so the order of the branches is the
// order of preference. Nothing is stored here; the callers keep the result.
COLORREF CZynSystemInfo::ReadAccentColor() const
{
    COLORREF clr = NoColor;
    DWORD value = 0;
    BOOL opaque = FALSE;
    if (ReadUserValue(WindowManagerKey, u"AccentColor", value)) {
        // This value already has the byte order of a COLORREF, so only its top byte is cut off;
        // the two sources below need FromArgb to swap red and blue.
        clr = value & 0xFFFFFF;
    } else if (ReadUserValue(WindowManagerKey, u"ColorizationColor", value)) {
        clr = FromArgb(value);
    } else if (auto* pfn = FromWindowManager<HRESULT(DWORD*, BOOL*)>("DwmGetColorizationColor");
               pfn && pfn(&value, &opaque) == S_OK) {
        clr = FromArgb(value);
    } else {
        // The last resort is the highlight colour, or a fixed blue if ColorsDiffer finds the
        // highlight too near to black.
        clr = CZynGdiPainter::ColorsDiffer(m_clrHilite, 0, 0.25) ? m_clrHilite : RGB(0, 122, 204);
    }
    return CZynGdiPainter::IsVeryLightColor(clr) ? CZynGdiPainter::DarkerColor(clr, 0.3, TRUE) : clr;
}

COLORREF CZynSystemInfo::GetSystemAccentColor()
{
    // NoColor marks a colour not read yet; the registry is then left alone until ResetAccentColors
    // puts the mark back.
    if (m_clrAccent == NoColor)
        m_clrAccent = ReadAccentColor();
    return m_clrAccent;
}

void CZynSystemInfo::ResetAccentColors()
{
    // The flag must fall together with the colours: NoColor is also a valid result for captions,
    // so it can't show by itself that they are unknown.
    m_bCaptionColorsKnown = FALSE;
    m_clrCaptionAccent = m_clrCaptionAccentText = m_clrAccent = NoColor;
}

void CZynSystemInfo::UpdateCaptionColors()
{
    if (m_bCaptionColorsKnown)
        return;
    // Set before the early return below, so that the finding "no accent on title bars" is
    // remembered too.
    m_bCaptionColorsKnown = TRUE;
    m_clrCaptionAccent = m_clrCaptionAccentText = NoColor;
    if (!IsAccentColorOnTitleBars())
        return;
    constexpr COLORREF White = 0xFFFFFF, NearlyBlack = 0x0A0A0A;
    m_clrCaptionAccent = GetSystemAccentColor();
    m_clrCaptionAccentText = CZynGdiPainter::IsDarkColor(m_clrCaptionAccent) ? White : NearlyBlack;
}

COLORREF CZynSystemInfo::GetCaptionAccentColor(BOOL active, BOOL maximized)
{
    if (maximized && !m_bIsWindows7OrLater)
        return 0;
    UpdateCaptionColors();
    return active ? m_clrCaptionAccent : NoColor;
}

COLORREF CZynSystemInfo::GetCaptionTextColor(BOOL active, BOOL maximized, int& glowSize, BOOL special)
{
    // Set on each path, so the caller may pass a variable without a value. Only the paths below
    // the two early returns ask for a glow, of 10.
    glowSize = 0;
    if (special)
        return 0xABABAB;
    if (maximized && !m_bIsWindows7OrLater)
        return 0xFFFFFF;
    glowSize = 10;
    if (!active)
        return m_bIsWindows10OrLater ? m_clrGrayText : NoColor;
    UpdateCaptionColors();
    // This is NoColor when title bars don't carry the accent colour.
    return m_clrCaptionAccentText;
}

// --- Light and dark

BOOL CZynSystemInfo::ReadDarkAppMode() const
{
    // Dark needs a value that is present and 0; a missing one leaves the mode light.
    DWORD light = 1;
    return ReadUserValue(PersonalizeKey, u"AppsUseLightTheme", light) && light == 0;
}

void CZynSystemInfo::OnSettingChange(LPCWSTR section, CWnd* window)
{
    if (!section || _wcsicmp(section, u"ImmersiveColorSet") != 0)
        return;
    // The old values are saved before the members are overwritten, as the comparison below decides
    // whether anybody hears of the message.
    BOOL oldDark = m_bDarkAppMode;
    COLORREF oldAccentColor = m_clrAccent;
    m_bDarkAppMode = ReadDarkAppMode();
    m_clrAccent = ReadAccentColor();
    BOOL modeChanged = m_bDarkAppMode != oldDark;
    if (!modeChanged && m_clrAccent == oldAccentColor)
        return;

    // Stays in force until the function returns, so the window and the theme can see during the
    // calls below whether only the accent colour changed.
    CZynValueScope accentOnly(m_bAccentOnlyChanged, !modeChanged);
    HWND hwnd = AfxGetSafeHwnd(window ? window : AfxGetMainWnd());
    ResetAccentColors();
    BOOL themeApplied = FALSE, handled = FALSE;
    if (modeChanged && hwnd) {
        // The message stands before the "or", so the window is told even if the theme has been
        // applied already.
        themeApplied = m_pfnReapplySystemTheme && m_pfnReapplySystemTheme();
        handled = SendMessageW(hwnd, ZYLM_ONWINDOWSAPPMODECHANGED, WPARAM(m_bDarkAppMode), 0) || themeApplied;
    }
    // A theme applied again just now needs no separate word about the accent colour.
    if (!themeApplied && CZynThemeAnswers::Current().OnAccentColorChanged())
        handled = TRUE;
    if (handled) {
        CWaitCursor wait;
        CZynThemeAnswers::Current().TellColorChange(!themeApplied);
    }
}
