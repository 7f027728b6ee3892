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

// --- Rich edit: an edit control whose colours come by message, and which tells only what it is asked for.

constexpr LPCWSTR RICHEDIT_CLASSW = u"RichEdit20W";

constexpr UINT EM_EXGETSEL = 0x0434; // lParam: CHARRANGE*
constexpr UINT EM_EXLIMITTEXT = 0x0435;
constexpr UINT EM_EXSETSEL = 0x0437;
constexpr UINT EM_GETCHARFORMAT = 0x043A;
constexpr UINT EM_GETEVENTMASK = 0x043B;
constexpr UINT EM_SETBKGNDCOLOR = 0x0443; // wParam: the system's colour
constexpr UINT EM_SETCHARFORMAT = 0x0444;
constexpr UINT EM_SETEVENTMASK = 0x0445;
constexpr UINT EM_SETTEXTMODE = 0x0459; // 0 when it was done; only while there is no text

constexpr int TM_PLAINTEXT = 1;
constexpr DWORD ENM_CHANGE = 0x0001;
constexpr DWORD ENM_UPDATE = 0x0002;
constexpr DWORD ENM_SCROLL = 0x0004;

struct CHARRANGE {
    LONG cpMin;
    LONG cpMax; // -1: the end
};

constexpr DWORD SCF_DEFAULT = 0;
constexpr DWORD CFM_COLOR = 0x40000000;
constexpr DWORD CFE_AUTOCOLOR = 0x40000000; // the system's colour for text
struct CHARFORMAT {
    UINT cbSize;
    DWORD dwMask;
    DWORD dwEffects;
    LONG yHeight;
    LONG yOffset;
    COLORREF crTextColor;
    BYTE bCharSet;
    BYTE bPitchAndFamily;
    WCHAR szFaceName[32];
};
using CHARFORMATW = CHARFORMAT;
