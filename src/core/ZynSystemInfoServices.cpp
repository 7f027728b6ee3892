// Services of the system that not every system has, and a few of the record's own.

#include "core/ZynClassTests.h"
#include "core/ZynMessages.h"
#include "core/ZynSystemInfo.h"
#include "core/ZynValueScope.h"
#include "core/ZynWindowGuard.h"

namespace
{

// Gives null if either the module or the function is missing. The module stays loaded, which keeps
// the returned address usable.
template <class Function>
Function* Find(LPCWSTR module, LPCSTR name)
{
    HMODULE moduleHandle = LoadLibraryW(module);
    return moduleHandle ? reinterpret_cast<Function*>(GetProcAddress(moduleHandle, name)) : nullptr;
}

}

void CZynSystemInfo::EnableAccessibilitySupport(BOOL enable)
{
    m_bAccessibilitySupport = enable && m_bIsWindows2000OrLater;
}

BOOL CZynSystemInfo::NotifyWinEvent(DWORD event, HWND hwnd, LONG object, LONG child) const
{
    // With accessibility support off, user32 isn't searched at all. The function itself returns
    // nothing, so TRUE only means that the event was passed on.
    auto* pfn =
        m_bAccessibilitySupport ? Find<void(DWORD, HWND, LONG, LONG)>(u"user32.dll", "NotifyWinEvent") : nullptr;
    if (!pfn)
        return FALSE;
    pfn(event, hwnd, object, child);
    return TRUE;
}

BOOL CZynSystemInfo::IsLayeredWindowSupported() const
{
    // The address serves only as proof that the function exists. It is not called through this
    // type, so the signature void() does no harm.
    return m_bAlphaSupported && Find<void()>(u"user32.dll", "SetLayeredWindowAttributes");
}

BOOL CZynSystemInfo::SetLayeredWindowAttributes(HWND hwnd, COLORREF keyColor, BYTE alpha, DWORD flags) const
{
    return IsLayeredWindowSupported() && ::SetLayeredWindowAttributes(hwnd, keyColor, alpha, flags);
}

BOOL CZynSystemInfo::UpdateLayeredWindow(HWND hwnd, HDC hdcDest, POINT* pptDest, SIZE* size, HDC hdcSource,
                                         POINT* pptSource, COLORREF keyColor, BLENDFUNCTION* blend, DWORD flags) const
{
    return IsLayeredWindowSupported() &&
           ::UpdateLayeredWindow(hwnd, hdcDest, pptDest, size, hdcSource, pptSource, keyColor, blend, flags);
}

BOOL CZynSystemInfo::DrawThemeParentBackground(HWND hwnd, HDC hdc, const RECT* rect) const
{
    auto* pfn = Find<HRESULT(HWND, HDC, const RECT*)>(u"UxTheme.dll", "DrawThemeParentBackground");
    return pfn && SUCCEEDED(pfn(hwnd, hdc, rect));
}

// Glass, on which texts need a glow, is a matter of composition; without it text is plain text.
BOOL CZynSystemInfo::DrawThemeTextEx(HTHEME, CDC* dc, int, int, const CString& text, CRect rect, DWORD format, int,
                                     COLORREF) const
{
    // The text is drawn here although the answer is FALSE; a caller that took FALSE for "not
    // drawn" would draw it twice.
    dc->DrawText(text, rect, format);
    return FALSE;
}

// The theme draws icons only from an image list, so the icon goes into a temporary list of one
// image, as large as the rectangle. Without a theme, the function or that list, the icon is drawn
// plainly and the result is FALSE.
BOOL CZynSystemInfo::DrawThemeIcon(HTHEME theme, CDC* dc, CRect rect, HICON icon) const
{
    auto* pfn =
        theme ? Find<HRESULT(HTHEME, HDC, int, int, const RECT*, HIMAGELIST, int)>(u"UxTheme.dll", "DrawThemeIcon")
              : nullptr;
    CImageList images;
    if (!pfn || !images.Create(rect.Width(), rect.Height(), ILC_COLOR32 | ILC_MASK, 1, 0) || images.Add(icon) < 0) {
        dc->DrawState(rect.TopLeft(), rect.Size(), icon, DST_ICON);
        return FALSE;
    }
    // Image 0 is the only one in the list. The list is destroyed when the function returns, so it
    // must outlive this call.
    pfn(theme, dc->GetSafeHdc(), 0, 0, rect, images.GetSafeHandle(), 0);
    return TRUE;
}

BOOL CZynSystemInfo::SetWindowTheme(CWnd* window, LPCWSTR app, LPCWSTR ids) const
{
    auto* pfn = Find<HRESULT(HWND, LPCWSTR, LPCWSTR)>(u"UxTheme.dll", "SetWindowTheme");
    // The handle is tested before window->m_hWnd is read, so a null window or one without a handle
    // gives FALSE.
    return pfn && AfxGetSafeHwnd(window) && SUCCEEDED(pfn(window->m_hWnd, app, ids));
}

BOOL CZynSystemInfo::PrintWindow(HWND hwnd, HDC hdc, UINT flags) const
{
    auto* pfn = Find<BOOL(HWND, HDC, UINT)>(u"user32.dll", "PrintWindow");
    return pfn && pfn(hwnd, hdc, flags);
}

BOOL CZynSystemInfo::GetComboBoxInfo(HWND hwnd, COMBOBOXINFO* info) const
{
    return ::GetComboBoxInfo(hwnd, info);
}

BOOL CZynSystemInfo::TrackMouseEvent(TRACKMOUSEEVENT* track) const
{
    return ::TrackMouseEvent(track);
}

IStream* CZynSystemInfo::SHCreateMemStream(const BYTE* data, UINT size) const
{
    return ::SHCreateMemStream(data, size);
}

BOOL CZynSystemInfo::PathMatchSpec(LPCWSTR file, LPCWSTR spec) const
{
    return ::PathMatchSpecW(file, spec);
}

BOOL CZynSystemInfo::PathStripToRoot(CString& path) const
{
    // Stripping only shortens the text, as from C:\Docs\a.txt to C:\, so the buffer needs no extra
    // room. ReleaseBuffer then finds the new length, without which the string would keep the old
    // one.
    BOOL stripped = ::PathStripToRootW(path.GetBuffer());
    path.ReleaseBuffer();
    return stripped;
}

DWORD CZynSystemInfo::GetNetworkPath(CString path, CString& result) const
{
    // The system expects a drive as Z: and not as Z:\, so one separator at the end is taken off.
    if (path.Right(1) == u"\\" || path.Right(1) == u"/")
        path = path.Left(path.GetLength() - 1);
    auto* pfn = Find<DWORD(LPCWSTR, LPWSTR, DWORD*)>(u"Mpr.dll", "WNetGetConnectionW");
    // The result is an error code, with 0 for success. TRUE is therefore a failure here, and the
    // caller's string is left as it was.
    if (!pfn)
        return TRUE;
    char16_t pathText[MAX_PATH] = u"";
    DWORD length = MAX_PATH;
    DWORD answer = pfn(path, pathText, &length);
    result = pathText;
    return answer;
}

// Holds at most one initialization, however often it is called. A failed attempt is not
// remembered, so the next call tries again.
BOOL CZynSystemInfo::InitCOM()
{
    if (!m_bComInitialized)
        m_bComInitialized = SUCCEEDED(CoInitialize(nullptr));
    return m_bComInitialized;
}

// COM counts initializations by thread, so this has to run on the thread that called InitCOM. The
// flag keeps a second call from giving back more than was taken.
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
    // Version 4.0 is stored before the question is asked, so a library that doesn't answer is
    // remembered as well and not asked again.
    m_dwCommonControls = 0x40000;
    DLLVERSIONINFO info{sizeof info};
    auto* pfn = Find<HRESULT(DLLVERSIONINFO*)>(u"COMCTL32", "DllGetVersion");
    // The major version goes into the upper half, so versions compare as plain numbers: 6.10
    // becomes 0x6000A, which is above 0x60000 for 6.0.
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
    // The bits are collected anew on each call, so a bar that no longer hides loses its bit.
    // Without the shell function the result is 0.
    m_nAutoHideTaskbars = 0;
    for (UINT edge = 0; pfn && edge < 4; ++edge) {
        constexpr int Bits[] = {TaskbarLeft, TaskbarTop, TaskbarRight, TaskbarBottom}; // in the order of ABE_ numbers
        AppBarData data{sizeof data, nullptr, 0, edge, {}, 0};
        // A nonzero answer is the window of the bar that hides at this edge. Edge 1, for instance,
        // is the top and adds TaskbarTop.
        if (pfn(GetAutoHideBar, &data))
            m_nAutoHideTaskbars |= Bits[edge];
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
    // Set before the attempt, so that a shell without these lists is asked once and
    // GetShellImageList goes on to its older way.
    m_bShellListsKnown = TRUE;
    auto* pfn = Find<HRESULT(int, REFIID, void**)>(u"shell32.dll", "SHGetImageList");
    constexpr GUID ImageListId{0x46EB5926, 0x582E, 0x4017, {0x9F, 0xDF, 0xE8, 0x99, 0x8D, 0xAA, 0x09, 0x50}};
    constexpr int SmallSystemList = 3;
    for (int index = 0; pfn && index <= SmallSystemList; ++index) {
        void* list = nullptr;
        if (FAILED(pfn(index, ImageListId, &list)) || !list)
            continue;
        auto listHandle = static_cast<HIMAGELIST>(list);
        int cx = 0, cy = 0;
        // The last index is filed under 16 whatever its real width, and replaces a list already
        // there. If it measures 20 pixels at a higher scale, it is still found under 16.
        if (ImageList_GetIconSize(listHandle, &cx, &cy) && cx > 0)
            m_mapShellLists[index == SmallSystemList ? 16 : cx] = listHandle;
    }
}

HIMAGELIST CZynSystemInfo::GetShellImageList(CWnd* window, BOOL large)
{
    const CZynDpiMetrics* metrics = GetDpiMetrics(window); // first: a new scale has new lists
    if (m_bIsWindows10OrLater && !m_bShellListsKnown)
        CollectShellImageLists();
    // With no lists collected, the shell's older function returns the handle of its system list,
    // large or small. The filled-in file information is not used.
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
                         pfn(u"/", 0, &info, sizeof info, SystemIconIndex | (large ? 0 : SmallIcon)))
                   : nullptr;
    }
    // The 0.5 rounds to the nearest pixel: at a scale of 1.1, 48 becomes 52.8 and then 53.
    int width = !large                 ? metrics->m_sizeSmallIcon.cx
                : m_bLargeShellIcons48 ? int(48 * metrics->m_dScale + 0.5)
                                       : metrics->m_sizeLargeIcon.cx;
    // The list of this width; without one, the largest below it.
    auto found = m_mapShellLists.upper_bound(width);
    return found == m_mapShellLists.begin() ? found->second : std::prev(found)->second;
}

CString CZynSystemInfo::RegisterWindowClass(LPCWSTR prefix)
{
    HINSTANCE instance = AfxGetInstanceHandle();
    HCURSOR cursor = LoadCursorW(nullptr, IDC_ARROW);
    constexpr UINT Brush = COLOR_BTNFACE + 1;
    CString name;
    // The name holds all that sets these classes apart, so equal requests get the same name and
    // share one registration.
    name.Format(u"%s:%x:%x:%x:%x", prefix, UINT_PTR(instance), CS_DBLCLKS, UINT_PTR(cursor), Brush);
    WNDCLASS wndClass{};
    if (GetClassInfoW(instance, name, &wndClass))
        return name;
    // The failed query above may have touched the structure, so it is cleared before it is filled.
    wndClass = {};
    wndClass.style = CS_DBLCLKS;
    wndClass.lpfnWndProc = DefWindowProcW;
    wndClass.hInstance = instance;
    wndClass.hCursor = cursor;
    wndClass.hbrBackground = reinterpret_cast<HBRUSH>(UINT_PTR(Brush));
    wndClass.lpszClassName = name;
    if (!AfxRegisterClass(&wndClass))
        AfxThrowResourceException();
    return name;
}

// Climbs from the window to the nearest frame above it. The test comes after each step, so the
// starting window is not returned even if it is a frame itself. A floating frame is left through
// its owner and is exempt from the childOnly test.
CFrameWnd* CZynSystemInfo::FindParentFrame(CWnd* window, BOOL childOnly)
{
    while (AfxGetSafeHwnd(window)) {
        if (IsOfClass(window, "CZynMiniFrameWnd")) {
            window = window->GetOwner();
        } else {
            if (childOnly && !(window->GetStyle() & WS_CHILD))
                return nullptr;
            window = window->GetParent();
        }
        if (window && window->IsFrameWnd())
            return static_cast<CFrameWnd*>(window);
    }
    return nullptr;
}

// Tries three ways in turn until one has erased: a message of the library to the parent, the
// callback, and the parent's own WM_ERASEBKGND.
BOOL CZynSystemInfo::EraseChildBackground(CWnd* control, CDC* dc, const RECT* area)
{
    if (!AfxGetSafeHwnd(control))
        return FALSE;
    CWnd* parent = control->GetParent();
    if (!AfxGetSafeHwnd(parent))
        return FALSE;
    // Each of the calls below may destroy the control or its parent, so both are checked again
    // before the next way is tried.
    const CZynWindowGuard guard(control), parentGuard(parent);
    HDC hdc = dc->GetSafeHdc();
    int saved = SaveDC(hdc);
    if (area) {
        CRgn rgn;
        CRect rect(*area);
        // Clip regions are measured in device units, so the area must be converted from the
        // logical units of the dc first.
        dc->LPtoDP(rect);
        rgn.CreateRectRgnIndirect(rect);
        dc->SelectClipRgn(&rgn);
    }
    BOOL erased =
        SendMessageW(parent->m_hWnd, ZYLM_ONERASECHILDCONTROLBACKGROUND, WPARAM(hdc), LPARAM(control->m_hWnd)) != 0;
    const auto isAlive = [&] { return guard.IsAlive() && parentGuard.IsAlive(); };
    // The flag stops the callback from being entered again while it runs, should its painting lead
    // back here.
    if (!erased && isAlive() && !IsOfClass(parent, "CZynDialogBar") && m_pfnEraseChildBackground && !m_bErasingChild) {
        CZynValueScope erasing(m_bErasingChild, TRUE);
        CRect clientRect;
        control->GetClientRect(clientRect);
        // The callback answers the other way round: FALSE means that it has erased the background.
        erased = !m_pfnEraseChildBackground(control, dc, area ? *area : clientRect);
    }
    if (!erased && isAlive()) {
        // The parent paints its own picture, of which the control's part falls into the control.
        CPoint offsetPoint(0, 0);
        control->MapWindowPoints(parent, &offsetPoint, 1);
        // For a control at (10, 20) in its parent, the origin moves by (10, 20), so what the
        // parent paints there lands on the control's corner. The call returns the old origin,
        // which is put back after the message.
        offsetPoint = dc->OffsetWindowOrg(offsetPoint.x, offsetPoint.y);
        erased = SendMessageW(parent->m_hWnd, WM_ERASEBKGND, WPARAM(hdc), 0) != 0;
        dc->SetWindowOrg(offsetPoint);
    }
    RestoreDC(hdc, saved);
    guard.EndPaintingIfGone();
    return erased;
}

// An unknown key gives an empty string, so a caller can't tell it from a key stored with an empty
// text.
CString CZynSystemInfo::LookupString(const CString& key) const
{
    CString value;
    m_mapStrings.Lookup(key, value);
    return value;
}
