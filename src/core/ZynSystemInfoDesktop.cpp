// What the record knows of the window manager and of the desktop's colours.

#include "core/ZynMessages.h"
#include "core/ZynRegistry.h"
#include "core/ZynSystemInfo.h"
#include "core/ZynValueScope.h"
#include "drawing/ZynGdiPainter.h"
#include "theme/ZynVisualManager.h"

namespace
{

constexpr COLORREF NoColor = COLORREF(-1), DefaultColor = 0xFF000000;
constexpr LPCWSTR WindowManagerKey = u"Software\\Microsoft\\Windows\\DWM";
constexpr LPCWSTR PersonalizeKey = u"SOFTWARE\\Microsoft\\Windows\\CurrentVersion\\Themes\\Personalize";

// A function of the window manager; null on desktops that draw no frames for others.
template <class Function>
Function* FromWindowManager(LPCSTR lpszName)
{
    HMODULE hModule = LoadLibraryW(u"dwmapi.dll");
    return hModule ? reinterpret_cast<Function*>(GetProcAddress(hModule, lpszName)) : nullptr;
}

BOOL ReadUserValue(LPCWSTR lpszKey, LPCWSTR lpszName, DWORD& dwValue)
{
    CZynRegistryHolder holder;
    CZynRegistry& registry = holder.GetRegistry(FALSE, TRUE);
    return registry.Open(lpszKey) && registry.Read(lpszName, dwValue);
}

COLORREF FromArgb(DWORD dwColor)
{
    return RGB(BYTE(dwColor >> 16), BYTE(dwColor >> 8), BYTE(dwColor));
}

enum CornerType { Square = 1 };
constexpr DWORD AttributeRenderingPolicy = 2, AttributeCorners = 33, AttributeBorderColor = 34, AttributeBackdrop = 38;

}

BOOL CZynSystemInfo::IsDwmCompositionEnabled() const
{
    BOOL bEnabled = FALSE;
    auto* pfn = m_bNoDwmComposition ? nullptr : FromWindowManager<HRESULT(BOOL*)>("DwmIsCompositionEnabled");
    return pfn && SUCCEEDED(pfn(&bEnabled)) && bEnabled;
}

BOOL CZynSystemInfo::DwmSetWindowAttribute(HWND hwnd, DWORD dwAttribute, const void* pData, DWORD dwSize) const
{
    auto* pfn = FromWindowManager<HRESULT(HWND, DWORD, const void*, DWORD)>("DwmSetWindowAttribute");
    return pfn && pfn(hwnd, dwAttribute, pData, dwSize) == S_OK;
}

BOOL CZynSystemInfo::DwmGetWindowAttribute(HWND hwnd, DWORD dwAttribute, void* pData, DWORD dwSize) const
{
    auto* pfn = FromWindowManager<HRESULT(HWND, DWORD, void*, DWORD)>("DwmGetWindowAttribute");
    return pfn && pfn(hwnd, dwAttribute, pData, dwSize) == S_OK;
}

LRESULT CZynSystemInfo::DwmDefWindowProc(HWND hwnd, UINT message, WPARAM wParam, LPARAM lParam) const
{
    auto* pfn = FromWindowManager<BOOL(HWND, UINT, WPARAM, LPARAM, LRESULT*)>("DwmDefWindowProc");
    LRESULT lResult = 0;
    return pfn && pfn(hwnd, message, wParam, lParam, &lResult) ? lResult : -1;
}

BOOL CZynSystemInfo::ExtendFrameIntoClientArea(HWND hwnd, const RECT& rectMargins, int nBackdrop)
{
    struct Margins {
        int left, right, top, bottom;
    };
    auto* pfn = FromWindowManager<HRESULT(HWND, const Margins*)>("DwmExtendFrameIntoClientArea");
    Margins margins{rectMargins.left, rectMargins.right, rectMargins.top, rectMargins.bottom};
    if (!pfn || FAILED(pfn(hwnd, &margins)))
        return FALSE;
    if (nBackdrop && m_bIsWindows11OrLater && (nBackdrop == -1 || margins.top > 0)) {
        DWORD dwType = nBackdrop == -1 ? 0 : 2;
        DwmSetWindowAttribute(hwnd, AttributeBackdrop, &dwType, sizeof dwType);
    }
    return TRUE;
}

BOOL CZynSystemInfo::SetWindowCornerType(HWND hwnd, int nType)
{
    if (!m_bIsWindows11OrLater || !IsWindow(hwnd))
        return FALSE;
    LRESULT lAnswer = SendMessageW(hwnd, ZYLM_GETWINDOWCORNERTYPE, WPARAM(nType), 0);
    if (lAnswer < 0 || lAnswer > 3)
        return FALSE;
    if (lAnswer)
        nType = int(lAnswer);
    else if (nType == 0)
        nType = CZynVisualManager::GetInstance()->GetWindowCornerPreference(CWnd::FromHandle(hwnd));
    if (!DwmSetWindowAttribute(hwnd, AttributeCorners, &nType, sizeof nType) || nType == Square)
        return FALSE;
    COLORREF clrBorder = NoColor;
    if (SendMessageW(hwnd, ZYLM_GET_ROUNDED_CORNERS_BORDER_COLOR, 0, LPARAM(&clrBorder)))
        SetWindowBorderColor(hwnd, clrBorder);
    return TRUE;
}

BOOL CZynSystemInfo::SetWindowBorderColor(HWND hwnd, COLORREF clr)
{
    if (!m_bIsWindows11OrLater || !IsWindow(hwnd))
        return FALSE;
    if (clr == NoColor || clr == DefaultColor)
        clr = IsHighContrastMode() ? m_clrBtnShadow : NoColor;
    return DwmSetWindowAttribute(hwnd, AttributeBorderColor, &clr, sizeof clr);
}

int CZynSystemInfo::GetWindowCornerType(HWND hwnd) const
{
    int nType = Square;
    return m_bIsWindows11OrLater && IsWindow(hwnd) &&
                   DwmGetWindowAttribute(hwnd, AttributeCorners, &nType, sizeof nType)
               ? nType
               : int(Square);
}

BOOL CZynSystemInfo::SetNcRenderingPolicy(HWND hwnd, BOOL bEnable)
{
    int nPolicy = bEnable ? 2 : 1;
    return DwmSetWindowAttribute(hwnd, AttributeRenderingPolicy, &nPolicy, sizeof nPolicy);
}

// --- Accent colour

BOOL CZynSystemInfo::IsAccentColorOnTitleBars() const
{
    DWORD dwOn = 0;
    return m_bIsWindows10OrLater &&
           (ReadUserValue(WindowManagerKey, u"ColorPrevalence", dwOn) ||
            ReadUserValue(PersonalizeKey, u"ColorPrevalence", dwOn)) &&
           dwOn;
}

COLORREF CZynSystemInfo::ReadAccentColor() const
{
    COLORREF clr = NoColor;
    DWORD dwValue = 0;
    BOOL bOpaque = FALSE;
    if (ReadUserValue(WindowManagerKey, u"AccentColor", dwValue)) {
        clr = dwValue & 0xFFFFFF;
    } else if (ReadUserValue(WindowManagerKey, u"ColorizationColor", dwValue)) {
        clr = FromArgb(dwValue);
    } else if (auto* pfn = FromWindowManager<HRESULT(DWORD*, BOOL*)>("DwmGetColorizationColor");
               pfn && pfn(&dwValue, &bOpaque) == S_OK) {
        clr = FromArgb(dwValue);
    } else {
        clr = CZynGdiPainter::ColorsDiffer(m_clrHilite, 0, 0.25) ? m_clrHilite : RGB(0, 122, 204);
    }
    return CZynGdiPainter::IsVeryLightColor(clr) ? CZynGdiPainter::DarkerColor(clr, 0.3, TRUE) : clr;
}

COLORREF CZynSystemInfo::GetSystemAccentColor()
{
    if (m_clrAccent == NoColor)
        m_clrAccent = ReadAccentColor();
    return m_clrAccent;
}

void CZynSystemInfo::ResetAccentColors()
{
    m_bCaptionColorsKnown = FALSE;
    m_clrCaptionAccent = m_clrCaptionAccentText = m_clrAccent = NoColor;
}

void CZynSystemInfo::UpdateCaptionColors()
{
    if (m_bCaptionColorsKnown)
        return;
    m_bCaptionColorsKnown = TRUE;
    m_clrCaptionAccent = m_clrCaptionAccentText = NoColor;
    if (!IsAccentColorOnTitleBars())
        return;
    constexpr COLORREF White = 0xFFFFFF, NearlyBlack = 0x0A0A0A;
    m_clrCaptionAccent = GetSystemAccentColor();
    m_clrCaptionAccentText = CZynGdiPainter::IsDarkColor(m_clrCaptionAccent) ? White : NearlyBlack;
}

COLORREF CZynSystemInfo::GetCaptionAccentColor(BOOL bActive, BOOL bMaximized)
{
    if (bMaximized && !m_bIsWindows7OrLater)
        return 0;
    UpdateCaptionColors();
    return bActive ? m_clrCaptionAccent : NoColor;
}

COLORREF CZynSystemInfo::GetCaptionTextColor(BOOL bActive, BOOL bMaximized, int& nGlowSize, BOOL bSpecial)
{
    nGlowSize = 0;
    if (bSpecial)
        return 0xABABAB;
    if (bMaximized && !m_bIsWindows7OrLater)
        return 0xFFFFFF;
    nGlowSize = 10;
    if (!bActive)
        return m_bIsWindows10OrLater ? m_clrGrayText : NoColor;
    UpdateCaptionColors();
    return m_clrCaptionAccentText;
}

// --- Light and dark

BOOL CZynSystemInfo::ReadDarkAppMode() const
{
    DWORD dwLight = 1;
    return ReadUserValue(PersonalizeKey, u"AppsUseLightTheme", dwLight) && dwLight == 0;
}

void CZynSystemInfo::OnSettingChange(LPCWSTR lpszSection, CWnd* pWnd)
{
    if (!lpszSection || _wcsicmp(lpszSection, u"ImmersiveColorSet") != 0)
        return;
    BOOL bOldDark = m_bDarkAppMode;
    COLORREF clrOldAccent = m_clrAccent;
    m_bDarkAppMode = ReadDarkAppMode();
    m_clrAccent = ReadAccentColor();
    BOOL bModeChanged = m_bDarkAppMode != bOldDark;
    if (!bModeChanged && m_clrAccent == clrOldAccent)
        return;

    CZynValueScope accentOnly(m_bAccentOnlyChanged, !bModeChanged);
    HWND hwnd = AfxGetSafeHwnd(pWnd ? pWnd : AfxGetMainWnd());
    ResetAccentColors();
    BOOL bThemeApplied = FALSE, bHandled = FALSE;
    if (bModeChanged && hwnd) {
        bThemeApplied = m_pfnReapplySystemTheme && m_pfnReapplySystemTheme();
        bHandled = SendMessageW(hwnd, ZYLM_ONWINDOWSAPPMODECHANGED, WPARAM(m_bDarkAppMode), 0) || bThemeApplied;
    }
    if (!bThemeApplied && CZynVisualManager::GetInstance()->IsSystemAccentColorUsed()) {
        CZynVisualManager::GetInstance()->SetupColors();
        bHandled = TRUE;
    }
    if (bHandled) {
        CWaitCursor wait;
        CZynVisualManager::BroadcastSysColorChange(!bThemeApplied);
    }
}
