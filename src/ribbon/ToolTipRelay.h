#pragma once
#include "platform/platform.h"

namespace ribbon
{

// One tooltip serves a bar and the windows that elements have on it: what the mouse does there, it did on the bar.
inline void RelayToToolTip(CToolTipCtrl* toolTip, const CWnd* host, const MSG* msg)
{
    if (!AfxGetSafeHwnd(toolTip))
        return;
    MSG event = *msg;
    if (msg->message >= WM_MOUSEFIRST && msg->message <= WM_MOUSELAST && msg->hwnd != host->m_hWnd &&
        ::IsChild(host->m_hWnd, msg->hwnd)) {
        CPoint point(msg->lParam);
        ::MapWindowPoints(msg->hwnd, host->m_hWnd, &point, 1);
        event.hwnd = host->m_hWnd;
        event.lParam = MAKELPARAM(point.x, point.y);
    }
    toolTip->RelayEvent(&event);
}

}
