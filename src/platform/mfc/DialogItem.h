#pragma once
// A control of a dialog. A program may have destroyed one that it doesn't want, or that told it something; calls to it
// go nowhere then, and it answers as if it were empty:
//     DialogItem(*this, IDOK).EnableWindow(isComplete);

#include "platform/mfc/Wnd.h"

template <class Control = CWnd>
Control& DialogItem(const CWnd& dialog, int id)
{
    static Control none;
    CWnd* const item = dialog.GetDlgItem(id);
    return item ? *static_cast<Control*>(item) : none;
}
