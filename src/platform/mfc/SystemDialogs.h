#pragma once
// What the dialogs for files, colours and printers share.

#include "platform/mfc/Dialogs.h"

namespace platform
{

// Lets the dialog run from right to left when its owner does.
inline void FollowLayoutOfOwner(CDialog& dialog)
{
    const HWND owner = ::GetWindow(dialog.m_hWnd, GW_OWNER);
    if (owner && (::GetWindowLongPtrW(owner, GWL_EXSTYLE) & WS_EX_LAYOUTRTL))
        dialog.ModifyStyleEx(0, WS_EX_LAYOUTRTL);
}

}
