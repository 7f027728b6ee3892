#include "ribbon/HostedWindows.h"

namespace ribbon
{

BOOL HoldsWindow(const CZynRibbonElementArray& elements, HWND window)
{
    for (int i = 0; i < elements.GetSize(); i++)
        if (window && AfxGetSafeHwnd(elements[i]->GetHostedWindow()) == window)
            return TRUE;
    return FALSE;
}

BOOL LeaveEditOnClick(const CZynRibbonElementArray& elements, const MSG* msg)
{
    const HWND focus = ::GetFocus();
    if (!focus || msg->hwnd == focus || ::IsChild(focus, msg->hwnd))
        return FALSE;
    for (int i = 0; i < elements.GetSize(); i++) {
        if (AfxGetSafeHwnd(elements[i]->GetHostedWindow()) != focus)
            continue;
        if (elements[i]->IsDroppedDown())
            return TRUE;
        CPoint cursor;
        ::GetCursorPos(&cursor);
        if (CWnd* host = elements[i]->GetParentWnd(); AfxGetSafeHwnd(host))
            host->ScreenToClient(&cursor);
        elements[i]->OnClickOutside(cursor);
        return FALSE;
    }
    return FALSE;
}

}
