#include "core/ZynSystemInfo.h"

#include <algorithm>
#include <vector>

#include "core/ResolutionChange.h"
#include "core/ZynMessages.h"
#include "drawing/ZynGdiPainter.h"

namespace
{

struct Listener {
    CZynRecordListener::Event event;
    void (*call)();
    int order;
};

std::vector<Listener>& Listeners()
{
    static std::vector<Listener> listeners;
    return listeners;
}

OSVERSIONINFOW SystemVersion()
{
    OSVERSIONINFOW info{sizeof info};
    RtlGetVersion(&info);
    return info;
}

BOOL CALLBACK AddWorkArea(HMONITOR monitor, HDC, RECT*, LPARAM lParam)
{
    MONITORINFO info{sizeof info};
    if (GetMonitorInfoW(monitor, &info)) {
        CRect& rect = *reinterpret_cast<CRect*>(lParam);
        rect.UnionRect(rect, &info.rcWork);
    }
    return TRUE;
}

// The pattern of a chess board, for screens that have no colour half-way between two.
void CreateCheckerBrush(CBrush& brush, COLORREF firstColor, COLORREF secondColor)
{
    struct {
        BITMAPINFOHEADER header{sizeof(BITMAPINFOHEADER), 8, 8, 1, 1, BI_RGB};
        RGBQUAD colors[2];
    } dib;
    dib.colors[0] = {GetBValue(firstColor), GetGValue(firstColor), GetRValue(firstColor), 0};
    dib.colors[1] = {GetBValue(secondColor), GetGValue(secondColor), GetRValue(secondColor), 0};
    void* bits = nullptr;
    CBitmap bitmap;
    bitmap.Attach(CreateDIBSection(nullptr, reinterpret_cast<BITMAPINFO*>(&dib), DIB_RGB_COLORS, &bits, nullptr, 0));
    if (!bits)
        return;
    for (int i = 0; i < 8; ++i)
        static_cast<DWORD*>(bits)[i] = i % 2 ? 0x55 : 0xAA;
    brush.CreatePatternBrush(&bitmap);
}

}

CZynRecordListener::CZynRecordListener(Event event, void (*call)(), int order)
{
    auto& listeners = Listeners();
    auto place = std::find_if(listeners.begin(), listeners.end(), [&](auto& other) { return other.order > order; });
    listeners.insert(place, {event, call, order});
}

void CZynRecordListener::Notify(Event event)
{
    for (const Listener& listener : std::vector<Listener>(Listeners()))
        if (listener.event == event)
            listener.call();
}

CZynSystemInfo& SystemInfo()
{
    // Never destroyed: windows that outlive main still ask it.
    static auto* info = new CZynSystemInfo;
    return *info;
}

CZynSystemInfo::CZynSystemInfo()
{
    ReadVersion();
    UpdateSysColors();
    UpdateIconSizes();
    EnableAccessibilitySupport(TRUE);
    m_bDarkAppMode = ReadDarkAppMode();
    m_bTellWindows = TRUE;
}

CZynSystemInfo::~CZynSystemInfo()
{
    CleanUpRecord();
}

void CZynSystemInfo::ReadVersion()
{
    OSVERSIONINFOW info = SystemVersion();
    auto isFrom = [&info](DWORD major, DWORD minor) {
        return info.dwMajorVersion > major || (info.dwMajorVersion == major && info.dwMinorVersion >= minor);
    };
    bool isNT = info.dwPlatformId == VER_PLATFORM_WIN32_NT;
    m_bIsWindowsNT4 = isNT && info.dwMajorVersion < 5;
    m_bIsWindows9x = info.dwPlatformId == VER_PLATFORM_WIN32_WINDOWS;
    m_bAlphaSupported = isFrom(4, 1) && !m_bIsWindowsNT4;
    m_bIsWindows2000OrLater = isNT && isFrom(5, 0);
    m_bIsWindowsXPOrLater = isFrom(5, 1);
    m_bVistaOrLater = isFrom(6, 0);
    m_bIsWindows7OrLater = isFrom(6, 1);
    m_bIsWindows8OrLater = isFrom(6, 2);
    m_bIsWindows10OrLater = isFrom(10, 0);
    m_bIsWindows11OrLater = isFrom(11, 0) || (info.dwMajorVersion == 10 && info.dwBuildNumber >= 22000);
    m_bRemoteSession = m_bIsWindows2000OrLater && GetSystemMetrics(SM_REMOTESESSION);
    m_bFrameShadows = !m_bIsWindows9x && !m_bIsWindowsNT4;
    m_dwThemedScrollBarKinds = m_bVistaOrLater ? 0xFFFF : 0;
    m_bLargeShellIcons48 = m_bIsWindows10OrLater;
}

BOOL CZynSystemInfo::IsChineseLocale()
{
    constexpr LCID ChineseLocales[] = {1028, 2052, 3076, 4100, 5124};
    return std::find(std::begin(ChineseLocales), std::end(ChineseLocales), GetSystemDefaultLCID()) !=
           std::end(ChineseLocales);
}

// --- Colours

COLORREF CZynSystemInfo::GetSysColor(int index) const
{
    switch (index) {
    case COLOR_ACTIVECAPTION: return m_clrActiveCaption;
    case COLOR_INACTIVECAPTION: return m_clrInactiveCaption;
    case COLOR_WINDOW: return m_clrWindow;
    case COLOR_WINDOWFRAME: return m_clrWindowFrame;
    case COLOR_MENUTEXT: return m_clrMenuText;
    case COLOR_WINDOWTEXT: return m_clrWindowText;
    case COLOR_CAPTIONTEXT: return m_clrCaptionText;
    case COLOR_ACTIVEBORDER: return m_clrActiveBorder;
    case COLOR_INACTIVEBORDER: return m_clrInactiveBorder;
    case COLOR_HIGHLIGHT: return m_clrHilite;
    case COLOR_HIGHLIGHTTEXT: return m_clrTextHilite;
    case COLOR_BTNFACE: return m_clrBtnFace;
    case COLOR_BTNSHADOW: return m_clrBtnShadow;
    case COLOR_BTNHIGHLIGHT: return m_clrBtnHilite;
    case COLOR_BTNTEXT: return m_clrBtnText;
    case COLOR_GRAYTEXT: return m_clrGrayText;
    case COLOR_INACTIVECAPTIONTEXT: return m_clrInactiveCaptionText;
    case COLOR_3DDKSHADOW: return m_clrBtnDkShadow;
    case COLOR_3DLIGHT: return m_clrBtnLight;
    default: return ::GetSysColor(index);
    }
}

void CZynSystemInfo::UpdateHighContrast()
{
    m_bHighContrast = m_bHighContrastLight = FALSE;
    HIGHCONTRAST contrast{sizeof contrast};
    if (m_bIsWindows10OrLater && SystemParametersInfoW(SPI_GETHIGHCONTRAST, sizeof contrast, &contrast, 0)) {
        if (contrast.dwFlags & HCF_HIGHCONTRASTON) {
            m_bHighContrastLight = CZynGdiPainter::IsLightColor(::GetSysColor(COLOR_WINDOW));
            m_bHighContrast = !m_bHighContrastLight;
        }
        return;
    }
    constexpr COLORREF White = 0xFFFFFF, Black = 0;
    COLORREF faceColor = ::GetSysColor(COLOR_BTNFACE);
    m_bHighContrast = ::GetSysColor(COLOR_3DLIGHT) == White && faceColor == Black;
    m_bHighContrastLight = ::GetSysColor(COLOR_3DDKSHADOW) == Black && faceColor == White;
}

void CZynSystemInfo::UpdateSysColors()
{
    UpdateHighContrast();
    HDC hdcScreen = GetDC(nullptr);
    m_nBitsPerPixel = GetDeviceCaps(hdcScreen, BITSPIXEL);
    ReleaseDC(nullptr, hdcScreen);

    m_clrBtnFace = m_clrBarFace = ::GetSysColor(COLOR_BTNFACE);
    m_clrBtnShadow = m_clrBarShadow = ::GetSysColor(COLOR_BTNSHADOW);
    m_clrBtnHilite = m_clrBarHilite = ::GetSysColor(COLOR_BTNHIGHLIGHT);
    m_clrBtnText = m_clrBarText = ::GetSysColor(COLOR_BTNTEXT);
    m_clrBtnDkShadow = m_clrBarDkShadow = ::GetSysColor(COLOR_3DDKSHADOW);
    m_clrBtnLight = m_clrBarLight = ::GetSysColor(COLOR_3DLIGHT);
    m_clrWindow = m_clrBarWindow = ::GetSysColor(COLOR_WINDOW);
    m_clrWindowText = ::GetSysColor(COLOR_WINDOWTEXT);
    m_clrWindowFrame = ::GetSysColor(COLOR_WINDOWFRAME);
    m_clrGrayText = ::GetSysColor(COLOR_GRAYTEXT);
    m_clrPrompt = m_nBitsPerPixel > 8 ? CZynGdiPainter::LighterColor(m_clrWindowText, 0.45) : m_clrGrayText;
    m_clrHilite = ::GetSysColor(COLOR_HIGHLIGHT);
    m_clrTextHilite = ::GetSysColor(COLOR_HIGHLIGHTTEXT);
    m_clrCaptionText = ::GetSysColor(COLOR_CAPTIONTEXT);
    m_clrInactiveCaptionText = ::GetSysColor(COLOR_INACTIVECAPTIONTEXT);
    m_clrMenuText = ::GetSysColor(COLOR_MENUTEXT);
    m_clrActiveCaption = ::GetSysColor(COLOR_ACTIVECAPTION);
    m_clrInactiveCaption = ::GetSysColor(COLOR_INACTIVECAPTION);
    bool hasGradients = !m_bIsWindowsNT4 && !m_bIsWindows9x;
    m_clrActiveCaptionGradient = hasGradients ? ::GetSysColor(COLOR_GRADIENTACTIVECAPTION) : m_clrActiveCaption;
    m_clrInactiveCaptionGradient = hasGradients ? ::GetSysColor(COLOR_GRADIENTINACTIVECAPTION) : m_clrInactiveCaption;
    m_clrActiveBorder = ::GetSysColor(COLOR_ACTIVEBORDER);
    m_clrInactiveBorder = ::GetSysColor(COLOR_INACTIVEBORDER);

    if (m_bHighContrast && !m_bIsWindows10OrLater) {
        m_clrHotLinkText = m_clrHotLinkVisitedText = m_clrWindowText;
    } else if (m_bIsWindows2000OrLater) {
        constexpr double VisitedShare = 0.84;
        m_clrHotLinkText = ::GetSysColor(COLOR_HOTLIGHT);
        double h, s, l;
        CZynGdiPainter::RGBToHSL(m_clrHotLinkText, &h, &s, &l);
        m_clrHotLinkVisitedText = CZynGdiPainter::HLSToRGB(h, l * VisitedShare, s * VisitedShare);
    } else {
        m_clrHotLinkText = RGB(0, 0, 255);
        m_clrHotLinkVisitedText = RGB(255, 0, 255);
    }
    UpdateBrushes();
    CZynRecordListener::Notify(CZynRecordListener::ColorsChanged);
}

void CZynSystemInfo::UpdateBrushes()
{
    m_hbrBtnShadow = GetSysColorBrush(COLOR_BTNSHADOW);
    m_hbrBtnHilite = GetSysColorBrush(COLOR_BTNHIGHLIGHT);
    m_hbrWindow = GetSysColorBrush(COLOR_WINDOW);

    const std::pair<CBrush*, COLORREF> brushes[] = {
        {&m_brBtnFace, m_clrBtnFace},
        {&m_brBarFace, m_clrBarFace},
        {&m_brActiveCaption, m_clrActiveCaption},
        {&m_brInactiveCaption, m_clrInactiveCaption},
        {&m_brHilite, m_clrHilite},
        {&m_brDkShadow, m_clrBtnDkShadow},
        {&m_brWindow, m_clrWindow},
    };
    for (auto [pBrush, clr] : brushes) {
        pBrush->DeleteObject();
        pBrush->CreateSolidBrush(clr);
    }
    const std::pair<CPen*, COLORREF> pens[] = {
        {&m_penHilite, m_clrHilite},
        {&m_penBarFace, m_clrBarFace},
        {&m_penBarShadow, m_clrBarShadow},
    };
    for (auto [pPen, clr] : pens) {
        pPen->DeleteObject();
        pPen->CreatePen(PS_SOLID, 1, clr);
    }

    m_brLight.DeleteObject();
    if (m_nBitsPerPixel > 8) {
        auto halfWay = [](int face, int highlight) { return face + (highlight - face) / 2; };
        m_brLight.CreateSolidBrush(RGB(halfWay(GetRValue(m_clrBtnFace), GetRValue(m_clrBtnHilite)),
                                       halfWay(GetGValue(m_clrBtnFace), GetGValue(m_clrBtnHilite)),
                                       halfWay(GetBValue(m_clrBtnFace), GetBValue(m_clrBtnHilite))));
    } else {
        CreateCheckerBrush(m_brLight, m_clrBtnFace, ::GetSysColor(COLOR_BTNHIGHLIGHT));
    }
}

void CZynSystemInfo::UpdateFonts()
{
    m_nDpi = 0; // the record is always the one of the system's own
    CZynDpiMetrics::UpdateFonts();
    CZynRecordListener::Notify(CZynRecordListener::FontsChanged);
}

void CZynSystemInfo::UpdateIconSizes()
{
    m_bRefreshingSettings = TRUE;
    CZynDpiMetrics::UpdateIconSizes();

    m_rectWorkArea.SetRectEmpty();
    if (!EnumDisplayMonitors(nullptr, nullptr, &AddWorkArea, LPARAM(&m_rectWorkArea)) || m_rectWorkArea.IsRectEmpty())
        SystemParametersInfoW(SPI_GETWORKAREA, 0, static_cast<RECT*>(&m_rectWorkArea), 0);
    m_hApplicationIcon = LoadIconW(nullptr, IDI_APPLICATION);

    m_bMenuAnimation = m_bMenuFade = FALSE;
    if (!m_bRemoteSession && m_bIsWindows2000OrLater) {
        SystemParametersInfoW(SPI_GETMENUANIMATION, 0, &m_bMenuAnimation, 0);
        if (m_bMenuAnimation)
            SystemParametersInfoW(SPI_GETMENUFADE, 0, &m_bMenuFade, 0);
    }
    m_bSystemKeyboardCues = TRUE;
    if (!m_bIsWindows9x)
        SystemParametersInfoW(SPI_GETKEYBOARDCUES, 0, &m_bSystemKeyboardCues, 0);
    m_bShowKeyboardCues = m_bSystemKeyboardCues;
    m_mapShellLists.clear();
    m_bShellListsKnown = FALSE;
    m_bRefreshingSettings = FALSE;
}

void CZynSystemInfo::UpdateIconSizesAll(BOOL keepSearchIcons)
{
    ReleaseIcons(keepSearchIcons);
    for (auto& [dpi, pMetrics] : m_mapDpi)
        pMetrics->ReleaseIcons(keepSearchIcons);
}

// --- Resolution

namespace
{

using Successors = std::map<HFONT, CFont*>;

// Nobody paints at once: the new scale may be noticed in the midst of painting.
BOOL CALLBACK GiveNewFont(HWND window, LPARAM lParam)
{
    const auto& fonts = *reinterpret_cast<const Successors*>(lParam);
    const auto found = fonts.find(reinterpret_cast<HFONT>(::SendMessageW(window, WM_GETFONT, 0, 0)));
    if (found != fonts.end()) {
        ::SendMessageW(window, WM_SETFONT, WPARAM(HFONT(*found->second)), FALSE);
        ::InvalidateRect(window, nullptr, TRUE);
    }
    return TRUE;
}

// The desktop has another scale than when the record was made. Windows that have one of its fonts get the new one;
// others may have noted a font's handle, so the old ones stay until the next change.
void FollowSystemDpi(CZynSystemInfo& info)
{
    static std::vector<std::unique_ptr<CFont>> old;
    std::vector<std::unique_ptr<CFont>> replaced;
    Successors fonts;
    for (CFont* font :
         {&info.m_fontRegular, &info.m_fontBold, &info.m_fontUnderline, &info.m_fontSmall, &info.m_fontLarge,
          &info.m_fontLight, &info.m_fontMedium, &info.m_fontDefaultGui, &info.m_fontDefaultGuiUnderline,
          &info.m_fontDefaultGuiBold, &info.m_fontTooltip, &info.m_fontVert, &info.m_fontVertUp, &info.m_fontEnlarged,
          &info.m_fontEnlargedBold, &info.m_fontMarlett, &info.m_fontWingdings, &info.m_fontCaption}) {
        if (!font->GetSafeHandle())
            continue;
        const auto handle = HFONT(font->Detach());
        replaced.push_back(std::make_unique<CFont>());
        replaced.back()->Attach(handle);
        fonts[handle] = font;
    }
    if (std::ranges::find(scalesBefore, info.m_dScale) == scalesBefore.end())
        scalesBefore.push_back(info.m_dScale);
    info.UpdateFonts();
    info.UpdateIconSizes();
    ::EnumWindows(
        [](HWND window, LPARAM lParam) {
            GiveNewFont(window, lParam);
            ::EnumChildWindows(window, &GiveNewFont, lParam);
            return TRUE;
        },
        LPARAM(&fonts));
    old = std::move(replaced);
}

}

BOOL CZynSystemInfo::IsPerMonitorDpiAwareV2()
{
    return SystemVersion().dwMajorVersion >= 10 &&
           AreDpiAwarenessContextsEqual(GetThreadDpiAwarenessContext(), DPI_AWARENESS_CONTEXT_PER_MONITOR_AWARE_V2);
}

CZynDpiMetrics* CZynSystemInfo::GetDpiMetrics(CWnd* window)
{
    return GetDpiMetrics(window == &CWnd::wndTop ? GetDpiContext() : AfxGetSafeHwnd(window));
}

CZynDpiMetrics* CZynSystemInfo::GetDpiMetrics(HWND hwnd)
{
    UINT dpi = hwnd ? ::GetDpiForWindow(hwnd) : 0;
    EnsureDpiMetrics(dpi);
    auto found = m_mapDpi.find(dpi);
    return found != m_mapDpi.end() && IsPerMonitorDpiAwareV2() ? found->second.get() : this;
}

void CZynSystemInfo::EnsureDpiMetrics(UINT dpi)
{
    if (!dpi || int(dpi) == m_nSystemDpi || !IsPerMonitorDpiAwareV2())
        return;
    if (dpi == GetDpiForSystem())
        FollowSystemDpi(*this);
    else if (!m_mapDpi.contains(dpi))
        m_mapDpi[dpi] = std::make_unique<CZynDpiMetrics>(int(dpi));
}

UINT CZynSystemInfo::GetDpiForWindow(HWND hwnd) const
{
    UINT dpi = ::GetDpiForWindow(hwnd);
    return dpi ? dpi : UINT(m_nSystemDpi);
}

int CZynSystemInfo::GetSystemMetricsForDpi(int index, UINT dpi)
{
    return dpi ? ::GetSystemMetricsForDpi(index, dpi) : GetSystemMetrics(index);
}

BOOL CZynSystemInfo::AdjustWindowRectForDpi(RECT* rect, DWORD style, BOOL menu, DWORD exStyle, UINT dpi)
{
    return dpi ? AdjustWindowRectExForDpi(rect, style, menu, exStyle, dpi)
               : AdjustWindowRectEx(rect, style, menu, exStyle);
}

BOOL CZynSystemInfo::SetDPIAware()
{
    if (!SetProcessDpiAwarenessContext(DPI_AWARENESS_CONTEXT_SYSTEM_AWARE) && !SetProcessDPIAware())
        return FALSE;
    UpdateSysColors();
    UpdateFonts();
    UpdateIconSizes();
    return TRUE;
}

void CZynSystemInfo::PushDpiContext(HWND hwnd)
{
    if (hwnd)
        m_arDpiContext.push_back(hwnd);
}

BOOL CZynSystemInfo::PopDpiContext(HWND hwnd)
{
    if (m_arDpiContext.empty() || m_arDpiContext.back() != hwnd)
        return FALSE;
    m_arDpiContext.pop_back();
    return TRUE;
}

// --- End and resumption

void CZynSystemInfo::CleanUpRecord()
{
    m_mapDpi.clear();
    ReleaseIcons();
    ReleaseCursors();
    m_mapStrings.RemoveAll();
    CZynGdiPainter::ReleaseSharedGraphics();
    UninitCOM();
}

void CZynSystemInfo::CleanUp()
{
    if (m_bCleanedUp)
        return;
    m_bCleanedUp = TRUE;
    CleanUpRecord();
    CZynRecordListener::Notify(CZynRecordListener::CleanUp);
}

BOOL CZynSystemInfo::ResumeAfterSuspend()
{
    m_hApplicationIcon = LoadIconW(nullptr, IDI_APPLICATION);
    CZynRecordListener::Notify(CZynRecordListener::Resumed);
    return TRUE;
}
