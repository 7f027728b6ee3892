#include "core/ZynGestures.h"

#include <numbers>

#include "core/ZynCommonTools.h"

CZynGestureConfig::CZynGestureConfig()
    : m_entries{
          {{GID_ZOOM, 1, 0}, {GID_PAN, 0, 0}, {GID_ROTATE, 1, 0}, {GID_TWOFINGERTAP, 1, 0}, {GID_PRESSANDTAP, 1, 0}}}
{
    EnableRotate(FALSE);
    EnablePan(TRUE, GC_PAN_WITH_SINGLE_FINGER_VERTICALLY | GC_PAN_WITH_GUTTER | GC_PAN_WITH_INERTIA);
}

BOOL CZynGestureConfig::Modify(DWORD dwId, DWORD dwWanted, DWORD dwBlocked)
{
    for (Entry& entry : m_entries)
        if (entry.dwID == dwId) {
            entry.dwWant = (entry.dwWant | dwWanted) & ~dwBlocked;
            entry.dwBlock = (entry.dwBlock | dwBlocked) & ~dwWanted;
            return TRUE;
        }
    return FALSE;
}

BOOL CZynGestureConfig::EnablePan(BOOL bEnable, DWORD dwOptions)
{
    constexpr DWORD All = GC_PAN_WITH_SINGLE_FINGER_VERTICALLY | GC_PAN_WITH_SINGLE_FINGER_HORIZONTALLY |
                          GC_PAN_WITH_GUTTER | GC_PAN_WITH_INERTIA;
    const DWORD dwWanted = !bEnable ? 0 : (dwOptions & GC_PAN) ? All : dwOptions & All;
    return Modify(GID_PAN, dwWanted, All & ~dwWanted);
}

// --- The system's functions

namespace
{

constexpr LPCWSTR LegacyProperty = u"ZykGestureLegacy";

// Calls a function of a system library; 0 where it is missing.
template <class... Arguments>
LONG_PTR Call(LPCWSTR lpszLibrary, LPCSTR lpszFunction, Arguments... arguments)
{
    HMODULE hLibrary = CZynCommonTools::LoadDll(lpszLibrary);
    FARPROC pfn = hLibrary ? GetProcAddress(hLibrary, lpszFunction) : nullptr;
    return pfn ? reinterpret_cast<BOOL (*)(Arguments...)>(pfn)(arguments...) : 0;
}

}

BOOL CZynGestureApi::GetGestureInfo(HGESTUREINFO hGesture, GESTUREINFO* pInfo)
{
    return Call(u"user32.dll", "GetGestureInfo", hGesture, pInfo) != 0;
}

void CZynGestureApi::CloseGestureInfoHandle(HGESTUREINFO hGesture)
{
    Call(u"user32.dll", "CloseGestureInfoHandle", hGesture);
}

BOOL CZynGestureApi::SetGestureConfig(HWND hWnd, const CZynGestureConfig& config, BOOL bLegacy)
{
    const auto& entries = config.GetEntries();
    if (!Call(u"user32.dll", "SetGestureConfig", hWnd, DWORD(0), UINT(entries.size()), entries.data(),
              UINT(sizeof entries[0])))
        return FALSE;
    return ::SetPropW(hWnd, LegacyProperty, HANDLE(UINT_PTR(bLegacy ? 1 : 0)));
}

BOOL CZynGestureApi::IsLegacyGestureWindow(HWND hWnd)
{
    return ::GetPropW(hWnd, LegacyProperty) != nullptr;
}

void CZynGestureApi::BeginPanningFeedback(HWND hWnd)
{
    Call(u"uxtheme.dll", "BeginPanningFeedback", hWnd);
}

void CZynGestureApi::EndPanningFeedback(HWND hWnd)
{
    Call(u"uxtheme.dll", "EndPanningFeedback", hWnd, BOOL(TRUE));
}

void CZynGestureApi::UpdatePanningFeedback(HWND hWnd, int x, int y, BOOL bInertia)
{
    Call(u"uxtheme.dll", "UpdatePanningFeedback", hWnd, LONG(x), LONG(y), bInertia);
}

// --- What a window does with them

BOOL CZynGestureHandler::ProcessGestureEvent(CWnd* pWnd, WPARAM, LPARAM lParam)
{
    const auto hGesture = reinterpret_cast<HGESTUREINFO>(lParam);
    GESTUREINFO info{};
    info.cbSize = sizeof info;
    if (CZynGestureApi::IsLegacyGestureWindow(pWnd->m_hWnd) || !CZynGestureApi::GetGestureInfo(hGesture, &info))
        return TRUE;
    CPoint point(info.ptsLocation.x, info.ptsLocation.y);
    pWnd->ScreenToClient(&point);
    if (info.dwID == GID_END) {
        m_ptGesture = CPoint(-1, -1);
        m_ullArgument = 0;
        OnGestureEnd();
        return TRUE;
    }
    const HWND hWnd = pWnd->m_hWnd;
    const BOOL bHandled = info.dwID != GID_BEGIN && Handle(pWnd, info, point);
    if (bHandled)
        CZynGestureApi::CloseGestureInfoHandle(hGesture);
    if (!::IsWindow(hWnd)) // its handler closed it
        return !bHandled;
    m_ptGesture = point;
    m_ullArgument = info.ullArguments;
    if (info.dwID == GID_BEGIN)
        OnGestureBegin();
    return !bHandled;
}

BOOL CZynGestureHandler::Handle(CWnd* pWnd, const GESTUREINFO& info, const CPoint& point)
{
    const DWORD dwArgument = DWORD(info.ullArguments), dwLast = DWORD(m_ullArgument);
    switch (info.dwID) {
    case GID_ZOOM: return dwLast && OnGestureZoom(point, double(dwArgument) / dwLast);
    case GID_PAN: {
        const HWND hWnd = pWnd->m_hWnd;
        if (info.dwFlags & GF_BEGIN)
            CZynGestureApi::BeginPanningFeedback(hWnd);
        else if (info.dwFlags & GF_END)
            CZynGestureApi::EndPanningFeedback(hWnd);
        CSize sizeOverPan(0, 0);
        const BOOL bHandled = OnGesturePan(m_ptGesture, point, sizeOverPan);
        if (sizeOverPan != CSize(0, 0))
            CZynGestureApi::UpdatePanningFeedback(hWnd, sizeOverPan.cx, sizeOverPan.cy,
                                                  (info.dwFlags & GF_INERTIA) != 0);
        return bHandled;
    }
    case GID_ROTATE:
        return !(info.dwFlags & GF_BEGIN) &&
               OnGestureRotate(point, (WORD(dwLast - dwArgument) / 65535.0 * 4 - 2) * std::numbers::pi);
    case GID_TWOFINGERTAP: return OnGestureTwoFingerTap(point);
    case GID_PRESSANDTAP: return OnGesturePressAndTap(point, long(dwArgument));
    default: return FALSE;
    }
}
