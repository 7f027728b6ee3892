#pragma once
// Places on a window's frame as its device context counts them: from the right in a mirrored window.

#include "platform/platform.h"

inline CRect ToFrame(const CWnd& window, CRect screenRect)
{
    CRect frame;
    window.GetWindowRect(frame);
    if (window.GetExStyle() & WS_EX_LAYOUTRTL)
        return CRect(frame.right - screenRect.right, screenRect.top - frame.top, frame.right - screenRect.left,
                     screenRect.bottom - frame.top);
    screenRect.OffsetRect(-frame.left, -frame.top);
    return screenRect;
}

inline CRect FrameToScreen(const CWnd& window, CRect rect)
{
    CRect frame;
    window.GetWindowRect(frame);
    if (window.GetExStyle() & WS_EX_LAYOUTRTL)
        return CRect(frame.right - rect.right, frame.top + rect.top, frame.right - rect.left, frame.top + rect.bottom);
    return rect + frame.TopLeft();
}

inline CPoint ToFrame(const CWnd& window, CPoint screenPoint)
{
    return ToFrame(window, CRect(screenPoint.x, screenPoint.y, screenPoint.x + 1, screenPoint.y + 1)).TopLeft();
}

// Another window's client area, as a window's frame counts places or its own client area.
inline CRect ClientOf(const CWnd& other, const CWnd& window, bool inFrame)
{
    CRect client;
    other.GetClientRect(client);
    other.ClientToScreen(client);
    if (inFrame)
        return ToFrame(window, client);
    window.ScreenToClient(client);
    return client;
}

inline CRect ClientInFrame(const CWnd& window)
{
    return ClientOf(window, window, true);
}
