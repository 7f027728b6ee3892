#pragma once
#include "platform/platform.h"

// Of a combo box: the entry that is selected, else what was typed.
inline CString GetChosenText(const CComboBox& box)
{
    CString text;
    if (const int chosen = box.GetCurSel(); chosen >= 0)
        box.GetLBText(chosen, text);
    else
        box.GetWindowText(text);
    return text;
}
