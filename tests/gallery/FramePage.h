#pragma once
// Pages that are a frame with an application around it. The frame lies over the page's own window.

#include <functional>

#include "platform/platform.h"

namespace gallery
{

// Once the page's window, which opens behind it, is shown.
inline void ComeToFront(HWND frame)
{
    ::SetTimer(frame, 77, 50, [](HWND own, UINT, UINT_PTR timer, DWORD) {
        ::KillTimer(own, timer);
        ::SetForegroundWindow(own);
    });
}

// The frame is made with its place on the screen.
template <class Frame>
std::function<void(HWND)> FramePage(const char16_t* programName)
{
    return [programName](HWND window) {
        static CWinApp app(programName);
        CRect place;
        ::GetWindowRect(window, place);
        app.m_pMainWnd = new Frame(place);
        ComeToFront(app.m_pMainWnd->m_hWnd);
    };
}

}
