#pragma once
// The library's one record of what it knows about the system: colours with their brushes and pens, version and
// features, the window manager, the accent colour, the metrics of every resolution in use.
//
//     if (SystemInfo().IsHighContrastMode()) ...

#include <map>
#include <memory>

#include "core/ZynDpiMetrics.h"
#include "core/ZynSystemOptions.h"
#include "drawing/NoColor.h"

struct COMBOBOXINFO;

// Parts of the library that follow the record, or tidy up at the program's end, say so with a static object:
//     static const CZynRecordListener listener(CZynRecordListener::CleanUp, &CleanUpMenuCache, 10);
class CZynRecordListener
{
public:
    enum Event { ColorsChanged, FontsChanged, Resumed, CleanUp };
    CZynRecordListener(Event event, void (*call)(), int order = 0); // lower orders come first
    static void Notify(Event event);
};

class CZynSystemInfo : public CZynDpiMetrics, public CZynSystemOptions
{
public:
    ~CZynSystemInfo() override;

    // --- Colours and drawing state

    BOOL IsHighContrastMode() const { return m_nBitsPerPixel <= 8 || m_bHighContrast || m_bHighContrastLight; }
    COLORREF GetSysColor(int index) const; // as kept here, where it is
    void UpdateSysColors();
    void UpdateFonts() override;
    void UpdateIconSizes() override; // and all settings of the system
    void UpdateIconSizesAll(BOOL keepSearchIcons);

    COLORREF m_clrBtnFace = 0;
    COLORREF m_clrBtnShadow = 0;
    COLORREF m_clrBtnHilite = 0;
    COLORREF m_clrBtnText = 0;
    COLORREF m_clrBtnDkShadow = 0;
    COLORREF m_clrBtnLight = 0;
    COLORREF m_clrGrayText = 0;
    COLORREF m_clrPrompt = 0; // lighter than text, for prompts in empty edits
    COLORREF m_clrHilite = 0;
    COLORREF m_clrTextHilite = 0;
    COLORREF m_clrHotLinkText = 0;
    COLORREF m_clrHotLinkVisitedText = 0;
    COLORREF m_clrWindow = 0;
    COLORREF m_clrWindowText = 0;
    COLORREF m_clrWindowFrame = 0;
    COLORREF m_clrCaptionText = 0;
    COLORREF m_clrInactiveCaptionText = 0;
    COLORREF m_clrMenuText = 0;
    COLORREF m_clrActiveCaption = 0;
    COLORREF m_clrInactiveCaption = 0;
    COLORREF m_clrActiveCaptionGradient = 0;
    COLORREF m_clrInactiveCaptionGradient = 0;
    COLORREF m_clrActiveBorder = 0;
    COLORREF m_clrInactiveBorder = 0;

    // What bars are drawn in. They begin as copies of the button's colours; a theme changes them, and makes the brush
    // anew when it changes the face.
    COLORREF m_clrBarFace = 0;
    COLORREF m_clrBarShadow = 0;
    COLORREF m_clrBarHilite = 0;
    COLORREF m_clrBarDkShadow = 0;
    COLORREF m_clrBarLight = 0;
    COLORREF m_clrBarText = 0;
    COLORREF m_clrBarWindow = 0;

    CBrush m_brBtnFace;
    CBrush m_brBarFace;
    CBrush m_brActiveCaption;
    CBrush m_brInactiveCaption;
    CBrush m_brHilite;
    CBrush m_brDkShadow;
    CBrush m_brWindow;
    CBrush m_brLight; // half-way between face and highlight
    CPen m_penHilite;
    CPen m_penBarFace;
    CPen m_penBarShadow;
    HBRUSH m_hbrBtnShadow = nullptr; // the system's
    HBRUSH m_hbrBtnHilite = nullptr;
    HBRUSH m_hbrWindow = nullptr;

    int m_nBitsPerPixel = 32;
    BOOL m_bHighContrast = FALSE;      // light on dark
    BOOL m_bHighContrastLight = FALSE; // dark on light

    // --- The system's version and features; each flag also holds for later versions

    BOOL m_bIsWindowsNT4 = FALSE;
    BOOL m_bIsWindows9x = FALSE;
    BOOL m_bAlphaSupported = TRUE; // alpha blending and layered windows
    BOOL m_bIsWindows2000OrLater = TRUE;
    BOOL m_bIsWindowsXPOrLater = TRUE;
    BOOL m_bVistaOrLater = TRUE;
    BOOL m_bIsWindows7OrLater = TRUE;
    BOOL m_bIsWindows8OrLater = TRUE;
    BOOL m_bIsWindows10OrLater = TRUE;
    BOOL m_bIsWindows11OrLater = FALSE;
    BOOL m_bRemoteSession = FALSE;
    static BOOL IsChineseLocale();

    BOOL m_bMenuAnimation = FALSE;
    BOOL m_bMenuFade = FALSE;
    BOOL m_bSystemKeyboardCues = TRUE; // the system always shows underlines and focus marks
    BOOL m_bShowKeyboardCues = TRUE;   // they show now, since the keyboard was used
    BOOL m_bRefreshingSettings = FALSE;
    CRect m_rectWorkArea; // of all monitors together
    HICON m_hApplicationIcon = nullptr;
    enum { TaskbarLeft = 1, TaskbarRight = 2, TaskbarTop = 4, TaskbarBottom = 8 };
    int m_nAutoHideTaskbars = 0;
    BOOL m_bAccessibilitySupport = FALSE;
    BOOL m_bBufferedPaintInit = FALSE; // by whoever first painted through a buffer

    // --- Resolution. A window may be null, or &CWnd::wndTop for the window whose drawing is under way.

    CZynDpiMetrics* GetDpiMetrics(CWnd* window); // never null
    CZynDpiMetrics* GetDpiMetrics(HWND hwnd);
    void EnsureDpiMetrics(UINT dpi);
    double GetDpiScale(CWnd* window) { return GetDpiMetrics(window)->m_dScale; }
    double GetDpiScale(HWND hwnd) { return GetDpiMetrics(hwnd)->m_dScale; }
    UINT GetDpiForWindow(HWND hwnd) const;
    static int GetSystemMetricsForDpi(int index, UINT dpi);
    static BOOL AdjustWindowRectForDpi(RECT* rect, DWORD style, BOOL menu, DWORD exStyle, UINT dpi);
    static BOOL IsPerMonitorDpiAwareV2();
    BOOL SetDPIAware();

    void PushDpiContext(HWND hwnd);
    BOOL PopDpiContext(HWND hwnd); // only when it is on top
    HWND GetDpiContext() const { return m_arDpiContext.empty() ? nullptr : m_arDpiContext.back(); }

    // --- Window manager, accent colour, dark look

    BOOL IsDwmCompositionEnabled() const;
    BOOL ExtendFrameIntoClientArea(HWND hwnd, const RECT& marginsRect, int backdrop = 0);
    // Types as in m_nFrameCornerType. FALSE: the corners stay square, and the caller draws its own shadow.
    BOOL SetWindowCornerType(HWND hwnd, int type);
    BOOL SetWindowBorderColor(HWND hwnd, COLORREF clr);
    int GetWindowCornerType(HWND hwnd) const;
    BOOL SetNcRenderingPolicy(HWND hwnd, BOOL enable);
    BOOL DwmSetWindowAttribute(HWND hwnd, DWORD attribute, const void* data, DWORD size) const;
    BOOL DwmGetWindowAttribute(HWND hwnd, DWORD attribute, void* data, DWORD size) const;
    LRESULT DwmDefWindowProc(HWND hwnd, UINT message, WPARAM wParam, LPARAM lParam) const; // -1: not handled

    COLORREF GetCaptionAccentColor(BOOL active, BOOL maximized);
    COLORREF GetCaptionTextColor(BOOL active, BOOL maximized, int& glowSize, BOOL special);
    BOOL IsAccentColorOnTitleBars() const;
    COLORREF GetSystemAccentColor();
    void ResetAccentColors();
    BOOL IsDarkAppMode() const { return m_bDarkAppMode; }
    // For WM_SETTINGCHANGE of main windows: follows a change between light and dark, and of the accent colour.
    void OnSettingChange(LPCWSTR section, CWnd* window = nullptr);

    // --- Other services of the system; each answers FALSE, 0 or null where the system lacks it

    void EnableAccessibilitySupport(BOOL enable);
    BOOL NotifyWinEvent(DWORD event, HWND hwnd, LONG object, LONG child) const;
    BOOL SetLayeredWindowAttributes(HWND hwnd, COLORREF keyColor, BYTE alpha, DWORD flags) const;
    BOOL UpdateLayeredWindow(HWND hwnd, HDC hdcDest, POINT* pptDest, SIZE* size, HDC hdcSource, POINT* pptSource,
                             COLORREF keyColor, BLENDFUNCTION* blend, DWORD flags) const;
    BOOL IsLayeredWindowSupported() const;
    BOOL DrawThemeParentBackground(HWND hwnd, HDC hdc, const RECT* rect) const;
    BOOL DrawThemeTextEx(HTHEME theme, CDC* dc, int part, int state, const CString& text, CRect rect, DWORD format,
                         int glowSize = 0, COLORREF textColor = NoColor) const;
    BOOL DrawThemeIcon(HTHEME theme, CDC* dc, CRect rect, HICON icon) const;
    BOOL SetWindowTheme(CWnd* window, LPCWSTR app, LPCWSTR ids) const;
    BOOL PrintWindow(HWND hwnd, HDC hdc, UINT flags) const;
    BOOL GetComboBoxInfo(HWND hwnd, COMBOBOXINFO* info) const;
    BOOL TrackMouseEvent(TRACKMOUSEEVENT* track) const;
    IStream* SHCreateMemStream(const BYTE* data, UINT size) const; // the caller releases it
    BOOL PathMatchSpec(LPCWSTR file, LPCWSTR spec) const;          // TRUE where the system can't tell
    BOOL PathStripToRoot(CString& path) const;
    DWORD GetNetworkPath(CString path, CString& result) const;
    BOOL InitCOM();
    void UninitCOM();
    int UpdateAutoHideTaskbars();
    DWORD GetCommonControlsVersion(); // major in the high word
    HIMAGELIST GetShellImageList(CWnd* window, BOOL large);

    // Tabs of the task bar.
    BOOL RegisterTab(HWND hwndTab, HWND hwndFrame);
    BOOL UnregisterTab(HWND hwndTab);
    BOOL SetTabOrder(HWND hwndTab, HWND hwndBefore);
    BOOL SetTabActive(HWND hwndTab, HWND hwndFrame);
    BOOL SetThumbnailClip(HWND hwnd, const RECT* rect);
    BOOL SetTabProperties(HWND hwndTab, int flags);

    // --- Services of the record itself

    // A class for double clicks, with the arrow and the button's face, registered once for each prefix.
    CString RegisterWindowClass(LPCWSTR prefix);
    static CFrameWnd* FindParentFrame(CWnd* window, BOOL childOnly = FALSE);
    // Lets the parent paint what lies behind a control.
    BOOL EraseChildBackground(CWnd* control, CDC* dc, const RECT* area = nullptr);
    BOOL (*m_pfnEraseChildBackground)(CWnd* control, CDC* dc, const RECT& rect) = nullptr;
    // Takes the first <tag>...</tag> out of the buffer and gives its trimmed content.
    static BOOL ExtractTag(CString& buffer, LPCWSTR tag, CString& value, BOOL unescape = FALSE);
    CString LookupString(const CString& key) const;
    CMapStringToString m_mapStrings;
    UINT m_nUserToolsEntryCmd = 0; // the command that stands for the list of user tools; set by the application
    static UINT GetStructSize() { return 80; } // of the band records that toolbars and rebars exchange

    // Applies the theme that follows the desktop again, where that is the one in use. Set by the application.
    BOOL (*m_pfnReapplySystemTheme)() = nullptr;
    HMODULE (*m_pfnLoadLibrary)(LPCWSTR name) = nullptr; // null: as the system loads it; set by the application, too
    BOOL (*m_pfnIsWorkspaceLoading)() = nullptr;         // by the workspace

    void CleanUp(); // at the program's end; later calls do nothing
    BOOL ResumeAfterSuspend();

private:
    friend CZynSystemInfo& SystemInfo();
    CZynSystemInfo();

    void ReadVersion();
    void CleanUpRecord();
    void UpdateHighContrast();
    void UpdateBrushes();
    COLORREF ReadAccentColor() const;
    BOOL ReadDarkAppMode() const;
    void UpdateCaptionColors();
    void CollectShellImageLists();

    std::map<UINT, std::unique_ptr<CZynDpiMetrics>> m_mapDpi;
    std::vector<HWND> m_arDpiContext;

    BOOL m_bDarkAppMode = FALSE;
    COLORREF m_clrAccent = NoColor;
    BOOL m_bCaptionColorsKnown = FALSE;
    COLORREF m_clrCaptionAccent = NoColor;
    COLORREF m_clrCaptionAccentText = NoColor;

    std::map<int, HIMAGELIST> m_mapShellLists; // the system's, by the width of their icons
    BOOL m_bShellListsKnown = FALSE;

    DWORD m_dwCommonControls = DWORD(-1);
    BOOL m_bComInitialized = FALSE;
    BOOL m_bErasingChild = FALSE;
    BOOL m_bCleanedUp = FALSE;
};

// Made on first use, so that a program or test may change the system's answers before.
CZynSystemInfo& SystemInfo();

// For windows that have no other business with the record.
inline BOOL ExtendWindowFrame(HWND hwnd, const MARGINS* margins, int backdrop)
{
    const CRect rect(margins->cxLeftWidth, margins->cyTopHeight, margins->cxRightWidth, margins->cyBottomHeight);
    return SystemInfo().ExtendFrameIntoClientArea(hwnd, rect, backdrop);
}
