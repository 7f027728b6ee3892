#pragma once
// How programs from outside speak to a toolbar, and the styles of toolbar windows.

#include "platform/base/Handles.h"

constexpr DWORD TBSTYLE_TOOLTIPS = 0x0100;
constexpr DWORD TBSTYLE_WRAPABLE = 0x0200;
constexpr DWORD TBSTYLE_ALTDRAG = 0x0400;
constexpr DWORD TBSTYLE_FLAT = 0x0800;
constexpr DWORD TBSTYLE_LIST = 0x1000;
constexpr DWORD TBSTYLE_CUSTOMERASE = 0x2000;
constexpr DWORD TBSTYLE_TRANSPARENT = 0x8000;

constexpr DWORD CCS_NOMOVEY = 0x0002;
constexpr DWORD CCS_NORESIZE = 0x0004;
constexpr DWORD CCS_NOPARENTALIGN = 0x0008;
constexpr DWORD CCS_NODIVIDER = 0x0040;

constexpr UINT TB_GETBUTTON = 0x0417;
constexpr UINT TB_BUTTONCOUNT = 0x0418;
constexpr UINT TB_GETITEMRECT = 0x041D;
constexpr UINT TB_GETBUTTONTEXTW = 0x044B;

struct TBBUTTON {
    int iBitmap;
    int idCommand;
    BYTE fsState;
    BYTE fsStyle;
    DWORD_PTR dwData;
    INT_PTR iString;
};
