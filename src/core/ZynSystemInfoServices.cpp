// Services of the system that not every system has, and a few of the record's own.

#include "core/ZynClassTests.h"
#include "core/ZynMessages.h"
#include "core/ZynSystemInfo.h"
#include "core/ZynValueScope.h"

namespace
{

template <class Function>
Function* Find(LPCWSTR lpszModule, LPCSTR lpszName)
{
    HMODULE hModule = LoadLibraryW(lpszModule);
    return hModule ? reinterpret_cast<Function*>(GetProcAddress(hModule, lpszName)) : nullptr;
}

}

void CZynSystemInfo::EnableAccessibilitySupport(BOOL bEnable)
{
    m_bAccessibilitySupport = bEnable && m_bIsWindows2000OrLater;
}

BOOL CZynSystemInfo::NotifyWinEvent(DWORD dwEvent, HWND hwnd, LONG nObject, LONG nChild) const
{
    auto* pfn =
        m_bAccessibilitySupport ? Find<void(DWORD, HWND, LONG, LONG)>(u"user32.dll", "NotifyWinEvent") : nullptr;
    if (!pfn)
        return FALSE;
    pfn(dwEvent, hwnd, nObject, nChild);
    return TRUE;
}

BOOL CZynSystemInfo::IsLayeredWindowSupported() const
{
    return m_bAlphaSupported && Find<void()>(u"user32.dll", "SetLayeredWindowAttributes");
}

BOOL CZynSystemInfo::SetLayeredWindowAttributes(HWND hwnd, COLORREF clrKey, BYTE alpha, DWORD dwFlags) const
{
    return IsLayeredWindowSupported() && ::SetLayeredWindowAttributes(hwnd, clrKey, alpha, dwFlags);
}

BOOL CZynSystemInfo::UpdateLayeredWindow(HWND hwnd, HDC hdcDest, POINT* pptDest, SIZE* pSize, HDC hdcSource,
                                         POINT* pptSource, COLORREF clrKey, BLENDFUNCTION* pBlend, DWORD dwFlags) const
{
    return IsLayeredWindowSupported() &&
           ::UpdateLayeredWindow(hwnd, hdcDest, pptDest, pSize, hdcSource, pptSource, clrKey, pBlend, dwFlags);
}

BOOL CZynSystemInfo::DrawThemeParentBackground(HWND hwnd, HDC hdc, const RECT* pRect) const
{
    auto* pfn = Find<HRESULT(HWND, HDC, const RECT*)>(u"UxTheme.dll", "DrawThemeParentBackground");
    return pfn && SUCCEEDED(pfn(hwnd, hdc, pRect));
}

// Glass, on which texts need a glow, is a matter of composition; without it text is plain text.
BOOL CZynSystemInfo::DrawThemeTextEx(HTHEME, CDC* pDC, int, int, const CString& strText, CRect rect, DWORD dwFormat,
                                     int, COLORREF) const
{
    pDC->DrawText(strText, rect, dwFormat);
    return FALSE;
}

BOOL CZynSystemInfo::DrawThemeIcon(HTHEME hTheme, CDC* pDC, CRect rect, HICON hIcon) const
{
    auto* pfn =
        hTheme ? Find<HRESULT(HTHEME, HDC, int, int, const RECT*, HIMAGELIST, int)>(u"UxTheme.dll", "DrawThemeIcon")
               : nullptr;
    CImageList images;
    if (!pfn || !images.Create(rect.Width(), rect.Height(), ILC_COLOR32 | ILC_MASK, 1, 0) || images.Add(hIcon) < 0) {
        pDC->DrawState(rect.TopLeft(), rect.Size(), hIcon, DST_ICON);
        return FALSE;
    }
    pfn(hTheme, pDC->GetSafeHdc(), 0, 0, rect, images.GetSafeHandle(), 0);
    return TRUE;
}

BOOL CZynSystemInfo::SetWindowTheme(CWnd* pWnd, LPCWSTR lpszApp, LPCWSTR lpszIds) const
{
    auto* pfn = Find<HRESULT(HWND, LPCWSTR, LPCWSTR)>(u"UxTheme.dll", "SetWindowTheme");
    return pfn && AfxGetSafeHwnd(pWnd) && SUCCEEDED(pfn(pWnd->m_hWnd, lpszApp, lpszIds));
}

BOOL CZynSystemInfo::PrintWindow(HWND hwnd, HDC hdc, UINT nFlags) const
{
    auto* pfn = Find<BOOL(HWND, HDC, UINT)>(u"user32.dll", "PrintWindow");
    return pfn && pfn(hwnd, hdc, nFlags);
}

BOOL CZynSystemInfo::GetComboBoxInfo(HWND hwnd, COMBOBOXINFO* pInfo) const
{
    return ::GetComboBoxInfo(hwnd, pInfo);
}

BOOL CZynSystemInfo::TrackMouseEvent(TRACKMOUSEEVENT* pTrack) const
{
    return ::TrackMouseEvent(pTrack);
}

IStream* CZynSystemInfo::SHCreateMemStream(const BYTE* pData, UINT nSize) const
{
    return ::SHCreateMemStream(pData, nSize);
}

BOOL CZynSystemInfo::PathMatchSpec(LPCWSTR lpszFile, LPCWSTR lpszSpec) const
{
    return ::PathMatchSpecW(lpszFile, lpszSpec);
}

BOOL CZynSystemInfo::PathStripToRoot(CString& strPath) const
{
    BOOL bStripped = ::PathStripToRootW(strPath.GetBuffer());
    strPath.ReleaseBuffer();
    return bStripped;
}

DWORD CZynSystemInfo::GetNetworkPath(CString strPath, CString& strResult) const
{
    if (strPath.Right(1) == u"\\" || strPath.Right(1) == u"/")
        strPath = strPath.Left(strPath.GetLength() - 1);
    auto* pfn = Find<DWORD(LPCWSTR, LPWSTR, DWORD*)>(u"Mpr.dll", "WNetGetConnectionW");
    if (!pfn)
        return TRUE;
    char16_t szPath[MAX_PATH] = u"";
    DWORD dwLength = MAX_PATH;
    DWORD dwResult = pfn(strPath, szPath, &dwLength);
    strResult = szPath;
    return dwResult;
}

BOOL CZynSystemInfo::InitCOM()
{
    if (!m_bComInitialized)
        m_bComInitialized = SUCCEEDED(CoInitialize(nullptr));
    return m_bComInitialized;
}

void CZynSystemInfo::UninitCOM()
{
    if (m_bComInitialized)
        CoUninitialize();
    m_bComInitialized = FALSE;
}

DWORD CZynSystemInfo::GetCommonControlsVersion()
{
    if (m_dwCommonControls != DWORD(-1))
        return m_dwCommonControls;
    m_dwCommonControls = 0x40000;
    DLLVERSIONINFO info{sizeof info};
    auto* pfn = Find<HRESULT(DLLVERSIONINFO*)>(u"COMCTL32", "DllGetVersion");
    if (pfn && SUCCEEDED(pfn(&info)))
        m_dwCommonControls = DWORD(MAKELONG(info.dwMinorVersion, info.dwMajorVersion));
    return m_dwCommonControls;
}

int CZynSystemInfo::UpdateAutoHideTaskbars()
{
    constexpr DWORD GetAutoHideBar = 7;
    struct AppBarData {
        DWORD cbSize;
        HWND hWnd;
        UINT uCallbackMessage;
        UINT uEdge;
        RECT rc;
        LPARAM lParam;
    };
    auto* pfn = Find<UINT_PTR(DWORD, AppBarData*)>(u"shell32.dll", "SHAppBarMessage");
    m_nAutoHideTaskbars = 0;
    for (UINT nEdge = 0; pfn && nEdge < 4; ++nEdge) {
        constexpr int Bits[] = {TaskbarLeft, TaskbarTop, TaskbarRight, TaskbarBottom}; // in the order of ABE_ numbers
        AppBarData data{sizeof data, nullptr, 0, nEdge, {}, 0};
        if (pfn(GetAutoHideBar, &data))
            m_nAutoHideTaskbars |= Bits[nEdge];
    }
    return m_nAutoHideTaskbars;
}

// The task bars of these desktops show windows only; whoever asks for tabs goes on without them.
BOOL CZynSystemInfo::RegisterTab(HWND, HWND)
{
    return FALSE;
}

BOOL CZynSystemInfo::UnregisterTab(HWND)
{
    return FALSE;
}

BOOL CZynSystemInfo::SetTabOrder(HWND, HWND)
{
    return FALSE;
}

BOOL CZynSystemInfo::SetTabActive(HWND, HWND)
{
    return FALSE;
}

BOOL CZynSystemInfo::SetThumbnailClip(HWND, const RECT*)
{
    return FALSE;
}

BOOL CZynSystemInfo::SetTabProperties(HWND, int)
{
    return FALSE;
}

void CZynSystemInfo::CollectShellImageLists()
{
    m_bShellListsKnown = TRUE;
    auto* pfn = Find<HRESULT(int, REFIID, void**)>(u"shell32.dll", "SHGetImageList");
    constexpr GUID ImageListId{0x46EB5926, 0x582E, 0x4017, {0x9F, 0xDF, 0xE8, 0x99, 0x8D, 0xAA, 0x09, 0x50}};
    constexpr int SmallSystemList = 3;
    for (int nIndex = 0; pfn && nIndex <= SmallSystemList; ++nIndex) {
        void* pList = nullptr;
        if (FAILED(pfn(nIndex, ImageListId, &pList)) || !pList)
            continue;
        auto hList = static_cast<HIMAGELIST>(pList);
        int cx = 0, cy = 0;
        if (ImageList_GetIconSize(hList, &cx, &cy) && cx > 0)
            m_mapShellLists[nIndex == SmallSystemList ? 16 : cx] = hList;
    }
}

HIMAGELIST CZynSystemInfo::GetShellImageList(CWnd* pWnd, BOOL bLarge)
{
    if (m_bIsWindows10OrLater && !m_bShellListsKnown)
        CollectShellImageLists();
    if (m_mapShellLists.empty()) {
        struct FileInfo {
            HICON hIcon;
            int iIcon;
            DWORD dwAttributes;
            WCHAR szDisplayName[MAX_PATH];
            WCHAR szTypeName[80];
        } info{};
        constexpr UINT SystemIconIndex = 0x4000, SmallIcon = 1;
        auto* pfn = Find<DWORD_PTR(LPCWSTR, DWORD, FileInfo*, UINT, UINT)>(u"shell32.dll", "SHGetFileInfoW");
        return pfn ? reinterpret_cast<HIMAGELIST>(
                         pfn(u"/", 0, &info, sizeof info, SystemIconIndex | (bLarge ? 0 : SmallIcon)))
                   : nullptr;
    }
    const CZynDpiMetrics* pMetrics = GetDpiMetrics(pWnd);
    int nWidth = !bLarge                ? pMetrics->m_sizeSmallIcon.cx
                 : m_bLargeShellIcons48 ? int(48 * pMetrics->m_dScale + 0.5)
                                        : pMetrics->m_sizeLargeIcon.cx;
    // The list of this width; without one, the largest below it.
    auto found = m_mapShellLists.upper_bound(nWidth);
    return found == m_mapShellLists.begin() ? found->second : std::prev(found)->second;
}

CString CZynSystemInfo::RegisterWindowClass(LPCWSTR lpszPrefix)
{
    HINSTANCE hInstance = AfxGetInstanceHandle();
    HCURSOR hCursor = LoadCursorW(nullptr, IDC_ARROW);
    constexpr UINT Brush = COLOR_BTNFACE + 1;
    CString strName;
    strName.Format(u"%s:%x:%x:%x:%x", lpszPrefix, UINT_PTR(hInstance), CS_DBLCLKS, UINT_PTR(hCursor), Brush);
    WNDCLASS wndClass{};
    if (GetClassInfoW(hInstance, strName, &wndClass))
        return strName;
    wndClass = {};
    wndClass.style = CS_DBLCLKS;
    wndClass.lpfnWndProc = DefWindowProcW;
    wndClass.hInstance = hInstance;
    wndClass.hCursor = hCursor;
    wndClass.hbrBackground = reinterpret_cast<HBRUSH>(UINT_PTR(Brush));
    wndClass.lpszClassName = strName;
    if (!AfxRegisterClass(&wndClass))
        AfxThrowResourceException();
    return strName;
}

CFrameWnd* CZynSystemInfo::FindParentFrame(CWnd* pWnd, BOOL bChildOnly)
{
    while (AfxGetSafeHwnd(pWnd)) {
        if (IsOfClass(pWnd, "CZynMiniFrameWnd")) {
            pWnd = pWnd->GetOwner();
        } else {
            if (bChildOnly && !(pWnd->GetStyle() & WS_CHILD))
                return nullptr;
            pWnd = pWnd->GetParent();
        }
        if (pWnd && pWnd->IsFrameWnd())
            return static_cast<CFrameWnd*>(pWnd);
    }
    return nullptr;
}

BOOL CZynSystemInfo::EraseChildBackground(CWnd* pControl, CDC* pDC, const RECT* pRect)
{
    if (!AfxGetSafeHwnd(pControl))
        return FALSE;
    CWnd* pParent = pControl->GetParent();
    if (!AfxGetSafeHwnd(pParent))
        return FALSE;
    HDC hdc = pDC->GetSafeHdc();
    int nSaved = SaveDC(hdc);
    if (pRect) {
        CRgn rgn;
        CRect rect(*pRect);
        pDC->LPtoDP(rect);
        rgn.CreateRectRgnIndirect(rect);
        pDC->SelectClipRgn(&rgn);
    }
    BOOL bErased =
        SendMessageW(pParent->m_hWnd, ZYLM_ONERASECHILDCONTROLBACKGROUND, WPARAM(hdc), LPARAM(pControl->m_hWnd)) != 0;
    if (!bErased && IsWindow(pControl->m_hWnd) && !IsOfClass(pParent, "CZynDialogBar") && m_pfnEraseChildBackground &&
        !m_bErasingChild) {
        CZynValueScope erasing(m_bErasingChild, TRUE);
        CRect rectClient;
        pControl->GetClientRect(rectClient);
        bErased = !m_pfnEraseChildBackground(pControl, pDC, pRect ? *pRect : rectClient);
    }
    if (!bErased && IsWindow(pControl->m_hWnd)) {
        // The parent paints its own picture, of which the control's part falls into the control.
        CPoint ptOffset(0, 0);
        pControl->MapWindowPoints(pParent, &ptOffset, 1);
        ptOffset = pDC->OffsetWindowOrg(ptOffset.x, ptOffset.y);
        bErased = SendMessageW(pParent->m_hWnd, WM_ERASEBKGND, WPARAM(hdc), 0) != 0;
        pDC->SetWindowOrg(ptOffset);
    }
    RestoreDC(hdc, nSaved);
    return bErased;
}

CString CZynSystemInfo::LookupString(const CString& strKey) const
{
    CString strValue;
    m_mapStrings.Lookup(strKey, strValue);
    return strValue;
}
