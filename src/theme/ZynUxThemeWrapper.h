#pragma once
// Access to the desktop's visual styles, which may be missing: then every handle stays null, every themed
// operation answers 0 and its caller draws the classic look.

#include <map>
#include <memory>

#include "drawing/ZynControlRenderer.h"

// One set of open theme handles for one DPI.
class CZynUxThemeHandles : public CObject
{
public:
    explicit CZynUxThemeHandles(HMODULE module = nullptr, UINT dpi = 0);
    ~CZynUxThemeHandles() override;

    void OpenAll(UINT dpi);
    HTHEME OpenOne(LPCWSTR className, UINT dpi);
    void CloseOne(HTHEME& theme);
    void CloseAll();

    HTHEME m_hThemeWindow = nullptr;
    HTHEME m_hThemeToolBar = nullptr;
    HTHEME m_hThemeRebar = nullptr;
    HTHEME m_hThemeButton = nullptr;
    HTHEME m_hThemeStatusBar = nullptr;
    HTHEME m_hThemeComboBox = nullptr;
    HTHEME m_hThemeEdit = nullptr;
    HTHEME m_hThemeListBox = nullptr;
    HTHEME m_hThemeProgress = nullptr;
    HTHEME m_hThemeHeader = nullptr;
    HTHEME m_hThemeScrollBar = nullptr;
    HTHEME m_hThemeExplorerBar = nullptr;
    HTHEME m_hThemeTree = nullptr;
    HTHEME m_hThemeStartPanel = nullptr;
    HTHEME m_hThemeTaskBand = nullptr;
    HTHEME m_hThemeTaskBar = nullptr;
    HTHEME m_hThemeTaskDialog = nullptr;
    HTHEME m_hThemeTextStyle = nullptr;
    HTHEME m_hThemeSpin = nullptr;
    HTHEME m_hThemeTab = nullptr;
    HTHEME m_hThemeToolTip = nullptr;
    HTHEME m_hThemeTrackBar = nullptr;
    HTHEME m_hThemeMenu = nullptr;
    HTHEME m_hThemeNavigation = nullptr;

    HMODULE m_hModule = nullptr; // not owned here
    HTHEME (*m_pfOpenThemeDataForDpi)(HWND, LPCWSTR, UINT) = nullptr;
    HTHEME (*m_pfOpenThemeData)(HWND, LPCWSTR) = nullptr;
    HRESULT (*m_pfCloseThemeData)(HTHEME) = nullptr;
    UINT m_nDpi = 0; // 0: the default DPI
};

class CZynUxThemeWrapper : public CZynUxThemeHandles
{
public:
    CZynUxThemeWrapper();
    ~CZynUxThemeWrapper() override;

    void ReopenThemes();
    // The sets are owned here and live until the themes are reopened.
    CZynUxThemeHandles* GetHandlesForDpi(UINT dpi);
    CZynUxThemeHandles* GetHandlesForWindow(CWnd* window);

    HRESULT (*m_pfDrawThemeBackground)(HTHEME, HDC, int part, int state, const RECT*, const RECT* clip) = nullptr;
    HRESULT (*m_pfGetThemeColor)(HTHEME, int part, int state, int property, COLORREF*) = nullptr;
    COLORREF (*m_pfGetThemeSysColor)(HTHEME, int color) = nullptr;
    HRESULT (*m_pfGetCurrentThemeName)(LPWSTR, int, LPWSTR, int, LPWSTR, int) = nullptr;
    HTHEME (*m_pfGetWindowTheme)(HWND) = nullptr;
    HRESULT (*m_pfGetThemePartSize)(HTHEME, HDC, int part, int state, const RECT*, int kind, SIZE*) = nullptr;
    HRESULT (*m_pfGetThemeBitmap)(HTHEME, int part, int state, int property, ULONG flags, HBITMAP*) = nullptr;
    HRESULT (*m_pfGetThemeBackgroundRegion)(HTHEME, HDC, int part, int state, const RECT*, HRGN*) = nullptr;

protected:
    BOOL m_bOwnDrawnChecks = FALSE; // check boxes and radio buttons never go through the visual styles
    double m_dblScale = 1.0;
    std::map<UINT, std::unique_ptr<CZynUxThemeHandles>> m_mapDpi;
    std::unique_ptr<CZynControlRenderer> m_pHighlight; // of items, made on first use
    int m_nProgressState = 1; // fill state of themed progress bars: 1 normal, 2 error, 3 paused
};
