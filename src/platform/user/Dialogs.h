/*
 * Declares the window calls for dialogs and message boxes, with the ids, styles and codes that
 * callers and controls exchange. A message loop hands its messages to IsDialogMessageW, which asks
 * the focused control by WM_GETDLGCODE which keys it keeps and turns the others into focus moves
 * or WM_COMMAND. The dialog procedure answers such commands, and for a modal dialog it calls
 * EndDialog, whose result becomes the return value of the DialogBox call.
 */
#pragma once
// Windows made from templates, and the keys that lead through their controls.

#include "platform/base/Types.h"

struct MSG;
using DLGPROC = INT_PTR(CALLBACK*)(HWND, UINT, WPARAM, LPARAM);

// These ids arrive in the low word of WM_COMMAND. Esc sends IDCANCEL even where no control has
// that id, and Enter falls back to IDOK when there is no default button, so a procedure must
// expect both.
constexpr int IDOK = 1;
constexpr int IDCANCEL = 2;
constexpr int IDABORT = 3;
constexpr int IDRETRY = 4;
constexpr int IDIGNORE = 5;
constexpr int IDYES = 6;
constexpr int IDNO = 7;
constexpr int IDCLOSE = 8;
constexpr int IDHELP = 9;
constexpr int IDTRYAGAIN = 10;
constexpr int IDCONTINUE = 11;
constexpr int IDTIMEOUT = 32000;

enum : DWORD {
    DS_ABSALIGN = 0x0001,
    DS_SYSMODAL = 0x0002,
    DS_3DLOOK = 0x0004,
    DS_FIXEDSYS = 0x0008,
    DS_NOFAILCREATE = 0x0010,
    DS_LOCALEDIT = 0x0020,
    DS_SETFONT = 0x0040,
    DS_MODALFRAME = 0x0080,
    DS_NOIDLEMSG = 0x0100,
    DS_SETFOREGROUND = 0x0200,
    DS_CONTROL = 0x0400,
    DS_CENTER = 0x0800,
    DS_CENTERMOUSE = 0x1000,
    DS_CONTEXTHELP = 0x2000,
    DS_SHELLFONT = DS_SETFONT | DS_FIXEDSYS,
};

constexpr UINT DM_GETDEFID = 0x0400;
constexpr UINT DM_SETDEFID = 0x0401;
constexpr UINT DM_REPOSITION = 0x0402;
// Stands in the high word of the answer to DM_GETDEFID, with the id in the low word, so that an
// answer without a default button can be told apart.
constexpr WORD DC_HASDEFID = 0x534B;

// What controls answer to WM_GETDLGCODE.
enum : UINT {
    DLGC_WANTARROWS = 0x0001,
    DLGC_WANTTAB = 0x0002,
    // Shares its value with DLGC_WANTMESSAGE: a control that sets this bit gets even Tab, Enter
    // and Esc itself.
    DLGC_WANTALLKEYS = 0x0004,
    DLGC_WANTMESSAGE = 0x0004,
    DLGC_HASSETSEL = 0x0008,
    DLGC_DEFPUSHBUTTON = 0x0010,
    DLGC_UNDEFPUSHBUTTON = 0x0020,
    DLGC_RADIOBUTTON = 0x0040,
    DLGC_WANTCHARS = 0x0080,
    DLGC_STATIC = 0x0100,
    DLGC_BUTTON = 0x2000,
};

// Window data of the dialog class.
constexpr int DWLP_MSGRESULT = 0;
// The offsets build on one another. With 8-byte pointers and results the procedure lies at 8, the
// user's value at 16, and the window needs 24 extra bytes.
constexpr int DWLP_DLGPROC = DWLP_MSGRESULT + sizeof(LRESULT);
constexpr int DWLP_USER = DWLP_DLGPROC + sizeof(DLGPROC);
constexpr int DLGWINDOWEXTRA = DWLP_USER + sizeof(LONG_PTR);

// The heads of a template and of its items; menu, class, title and font follow as text. Extended templates
// begin with 1 and 0xFFFF instead.
#pragma pack(push, 2)
struct DLGTEMPLATE {
    DWORD style;
    DWORD dwExtendedStyle;
    WORD cdit;
    SHORT x, y, cx, cy;
};
struct DLGITEMTEMPLATE {
    DWORD style;
    DWORD dwExtendedStyle;
    SHORT x, y, cx, cy;
    WORD id;
};
#pragma pack(pop)
using LPDLGTEMPLATE = DLGTEMPLATE*;
using LPCDLGTEMPLATE = const DLGTEMPLATE*;
// The fields add up to 18 bytes. Without the packing of 2, the DWORDs would round both structures
// up to 20 and the text or items after them would be read from the wrong place.
static_assert(sizeof(DLGTEMPLATE) == 18 && sizeof(DLGITEMTEMPLATE) == 18);

HWND CreateDialogParamW(HINSTANCE module, LPCWSTR name, HWND owner, DLGPROC procedure, LPARAM parameter);
HWND CreateDialogIndirectParamW(HINSTANCE module, const DLGTEMPLATE* dialog, HWND owner, DLGPROC procedure,
                                LPARAM parameter);
INT_PTR DialogBoxParamW(HINSTANCE module, LPCWSTR name, HWND owner, DLGPROC procedure, LPARAM parameter);
INT_PTR DialogBoxIndirectParamW(HINSTANCE module, const DLGTEMPLATE* dialog, HWND owner, DLGPROC procedure,
                                LPARAM parameter);
BOOL EndDialog(HWND dialog, INT_PTR result);
LRESULT DefDlgProcW(HWND dialog, UINT message, WPARAM wParam, LPARAM lParam);
// TRUE means that the message is used up, often because it was translated and dispatched in here,
// so the loop must not dispatch it again.
BOOL IsDialogMessageW(HWND dialog, MSG* message);

HWND GetDlgItem(HWND dialog, int id);
// Wraps around at the ends and returns the given control when no other can take the focus. A null
// control starts at the first, or with previous at the last.
HWND GetNextDlgTabItem(HWND dialog, HWND control, BOOL previous);
HWND GetNextDlgGroupItem(HWND dialog, HWND control, BOOL previous);
LRESULT SendDlgItemMessageW(HWND dialog, int id, UINT message, WPARAM wParam, LPARAM lParam);
BOOL SetDlgItemTextW(HWND dialog, int id, LPCWSTR text);
UINT GetDlgItemTextW(HWND dialog, int id, LPWSTR text, int size);
BOOL SetDlgItemInt(HWND dialog, int id, UINT value, BOOL isSigned);
UINT GetDlgItemInt(HWND dialog, int id, BOOL* translated, BOOL isSigned);
BOOL CheckDlgButton(HWND dialog, int id, UINT check);
UINT IsDlgButtonChecked(HWND dialog, int id);
BOOL CheckRadioButton(HWND dialog, int first, int last, int check);
BOOL MapDialogRect(HWND dialog, RECT* rect);
LONG GetDialogBaseUnits();

enum : UINT {
    MB_OK = 0x0000,
    MB_OKCANCEL = 0x0001,
    MB_ABORTRETRYIGNORE = 0x0002,
    MB_YESNOCANCEL = 0x0003,
    MB_YESNO = 0x0004,
    MB_RETRYCANCEL = 0x0005,
    MB_CANCELTRYCONTINUE = 0x0006,
    MB_TYPEMASK = 0x000F,
    MB_ICONHAND = 0x0010,
    MB_ICONQUESTION = 0x0020,
    MB_ICONEXCLAMATION = 0x0030,
    MB_ICONASTERISK = 0x0040,
    MB_USERICON = 0x0080,
    MB_ICONMASK = 0x00F0,
    MB_ICONERROR = MB_ICONHAND,
    MB_ICONSTOP = MB_ICONHAND,
    MB_ICONWARNING = MB_ICONEXCLAMATION,
    MB_ICONINFORMATION = MB_ICONASTERISK,
    MB_DEFBUTTON1 = 0x0000,
    // Counts from zero above the low byte: 0x0100 >> 8 is 1, the second button.
    MB_DEFBUTTON2 = 0x0100,
    MB_DEFBUTTON3 = 0x0200,
    MB_DEFBUTTON4 = 0x0300,
    MB_DEFMASK = 0x0F00,
    MB_APPLMODAL = 0x0000,
    MB_SYSTEMMODAL = 0x1000,
    MB_TASKMODAL = 0x2000,
    MB_HELP = 0x4000,
    MB_NOFOCUS = 0x8000,
    MB_SETFOREGROUND = 0x10000,
    MB_DEFAULT_DESKTOP_ONLY = 0x20000,
    MB_TOPMOST = 0x40000,
    MB_RIGHT = 0x80000,
    MB_RTLREADING = 0x100000,
};
int MessageBoxW(HWND owner, LPCWSTR text, LPCWSTR caption, UINT type);
