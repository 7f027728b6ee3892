#pragma once
// What the standard controls understand beyond plain numbers: records, and the newer messages of buttons.
// The older numbers stand in user/Messages.h.

#include "platform/com/Accessibility.h"
#include "platform/user/Windows.h"

constexpr int BST_HOT = 0x0200;

// Command links have a second text.
constexpr UINT BCM_FIRST = 0x1600;
constexpr UINT BCM_SETNOTE = BCM_FIRST + 9;
constexpr UINT BCM_GETNOTE = BCM_FIRST + 10; // wParam: DWORD*, the buffer's size
constexpr UINT BCM_GETNOTELENGTH = BCM_FIRST + 11;
constexpr UINT BCM_SETSHIELD = BCM_FIRST + 12;

struct EDITBALLOONTIP {
    DWORD cbStruct;
    LPCWSTR pszTitle;
    LPCWSTR pszText;
    int ttiIcon; // TTI_
};

struct COMBOBOXINFO {
    DWORD cbSize;
    RECT rcItem;       // the field, in the combo box
    RECT rcButton;     // the arrow
    DWORD stateButton; // 0, STATE_SYSTEM_INVISIBLE or STATE_SYSTEM_PRESSED
    HWND hwndCombo;
    HWND hwndItem; // the edit control, if there is one
    HWND hwndList;
};
using LPCOMBOBOXINFO = COMBOBOXINFO*;
BOOL GetComboBoxInfo(HWND combo, COMBOBOXINFO* info);
