#pragma once
// What the dialogs for files, colours and printers share.

#include "platform/mfc/Dialogs.h"

namespace platform
{

// The look that a program gives these dialogs; called once their controls are there.
using SystemDialogLook = void (*)(CDialog& dialog);
inline SystemDialogLook systemDialogLook = nullptr;

// Lets the dialog run from right to left when its owner does, and look as the program does.
inline void TakeLookOfProgram(CDialog& dialog)
{
    const HWND owner = ::GetWindow(dialog.m_hWnd, GW_OWNER);
    if (owner && (::GetWindowLongPtrW(owner, GWL_EXSTYLE) & WS_EX_LAYOUTRTL))
        dialog.ModifyStyleEx(0, WS_EX_LAYOUTRTL);
    if (systemDialogLook)
        systemDialogLook(dialog);
}

}
