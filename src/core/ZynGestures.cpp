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

BOOL CZynGestureConfig::Modify(DWORD id, DWORD wanted, DWORD blocked)
{
    for (Entry& entry : m_entries)
        if (entry.dwID == id) {
            entry.dwWant = (entry.dwWant | wanted) & ~blocked;
            entry.dwBlock = (entry.dwBlock | blocked) & ~wanted;
            return TRUE;
        }
    return FALSE;
}

BOOL CZynGestureConfig::EnablePan(BOOL enable, DWORD options)
{
    constexpr DWORD All = GC_PAN_WITH_SINGLE_FINGER_VERTICALLY | GC_PAN_WITH_SINGLE_FINGER_HORIZONTALLY |
                          GC_PAN_WITH_GUTTER | GC_PAN_WITH_INERTIA;
    const DWORD wanted = !enable ? 0 : (options & GC_PAN) ? All : options & All;
    return Modify(GID_PAN, wanted, All & ~wanted);
}

// --- The system's functions

namespace
{

constexpr LPCWSTR LegacyProperty = u"ZykGestureLegacy";

// Calls a function of a system library; 0 where it is missing.
template <class... Arguments>
LONG_PTR Call(LPCWSTR library, LPCSTR function, Arguments... arguments)
{
    HMODULE libraryHandle = CZynCommonTools::LoadDll(library);
    FARPROC pfn = libraryHandle ? GetProcAddress(libraryHandle, function) : nullptr;
    return pfn ? reinterpret_cast<BOOL (*)(Arguments...)>(pfn)(arguments...) : 0;
}

}

BOOL CZynGestureApi::GetGestureInfo(HGESTUREINFO gesture, GESTUREINFO* info)
{
    return Call(u"user32.dll", "GetGestureInfo", gesture, info) != 0;
}

void CZynGestureApi::CloseGestureInfoHandle(HGESTUREINFO gesture)
{
    Call(u"user32.dll", "CloseGestureInfoHandle", gesture);
}

BOOL CZynGestureApi::SetGestureConfig(HWND window, const CZynGestureConfig& config, BOOL legacy)
{
    const auto& entries = config.GetEntries();
    if (!Call(u"user32.dll", "SetGestureConfig", window, DWORD(0), UINT(entries.size()), entries.data(),
              UINT(sizeof entries[0])))
        return FALSE;
    return ::SetPropW(window, LegacyProperty, HANDLE(UINT_PTR(legacy ? 1 : 0)));
}

BOOL CZynGestureApi::IsLegacyGestureWindow(HWND window)
{
    return ::GetPropW(window, LegacyProperty) != nullptr;
}

void CZynGestureApi::BeginPanningFeedback(HWND window)
{
    Call(u"uxtheme.dll", "BeginPanningFeedback", window);
}

void CZynGestureApi::EndPanningFeedback(HWND window)
{
    Call(u"uxtheme.dll", "EndPanningFeedback", window, BOOL(TRUE));
}

void CZynGestureApi::UpdatePanningFeedback(HWND window, int x, int y, BOOL inertia)
{
    Call(u"uxtheme.dll", "UpdatePanningFeedback", window, LONG(x), LONG(y), inertia);
}

// --- What a window does with them

BOOL CZynGestureHandler::ProcessGestureEvent(CWnd* window, WPARAM, LPARAM lParam)
{
    const auto gesture = reinterpret_cast<HGESTUREINFO>(lParam);
    GESTUREINFO info{};
    info.cbSize = sizeof info;
    if (CZynGestureApi::IsLegacyGestureWindow(window->m_hWnd) || !CZynGestureApi::GetGestureInfo(gesture, &info))
        return TRUE;
    CPoint point(info.ptsLocation.x, info.ptsLocation.y);
    window->ScreenToClient(&point);
    if (info.dwID == GID_END) {
        m_ptGesture = CPoint(-1, -1);
        m_ullArgument = 0;
        OnGestureEnd();
        return TRUE;
    }
    const HWND handle = window->m_hWnd;
    const BOOL handled = info.dwID != GID_BEGIN && Handle(window, info, point);
    if (handled)
        CZynGestureApi::CloseGestureInfoHandle(gesture);
    if (!::IsWindow(handle)) // its handler closed it
        return !handled;
    m_ptGesture = point;
    m_ullArgument = info.ullArguments;
    if (info.dwID == GID_BEGIN)
        OnGestureBegin();
    return !handled;
}

BOOL CZynGestureHandler::Handle(CWnd* window, const GESTUREINFO& info, const CPoint& point)
{
    const DWORD argument = DWORD(info.ullArguments), last = DWORD(m_ullArgument);
    switch (info.dwID) {
    case GID_ZOOM: return last && OnGestureZoom(point, double(argument) / last);
    case GID_PAN: {
        const HWND handle = window->m_hWnd;
        if (info.dwFlags & GF_BEGIN)
            CZynGestureApi::BeginPanningFeedback(handle);
        else if (info.dwFlags & GF_END)
            CZynGestureApi::EndPanningFeedback(handle);
        CSize overPanSize(0, 0);
        const BOOL handled = OnGesturePan(m_ptGesture, point, overPanSize);
        if (overPanSize != CSize(0, 0))
            CZynGestureApi::UpdatePanningFeedback(handle, overPanSize.cx, overPanSize.cy,
                                                  (info.dwFlags & GF_INERTIA) != 0);
        return handled;
    }
    case GID_ROTATE:
        return !(info.dwFlags & GF_BEGIN) &&
               OnGestureRotate(point, (WORD(last - argument) / 65535.0 * 4 - 2) * std::numbers::pi);
    case GID_TWOFINGERTAP: return OnGestureTwoFingerTap(point);
    case GID_PRESSANDTAP: return OnGesturePressAndTap(point, long(argument));
    default: return FALSE;
    }
}
