#pragma once
// The clipboard. What is set between opening and closing goes to the desktop in one piece, so that other programs can
// paste it: texts, pictures, HTML and RTF in the desktop's own kinds, private formats under names of ours.

#include "platform/base/Types.h"

using CLIPFORMAT = WORD;

constexpr UINT CF_TEXT = 1; // Windows-1252; there whenever CF_UNICODETEXT is
constexpr UINT CF_BITMAP = 2;
constexpr UINT CF_UNICODETEXT = 13;
constexpr UINT CF_HDROP = 15; // files: see DragQueryFileW
constexpr UINT CF_OWNERDISPLAY = 0x0080;

// One owner at a time; false when the clipboard is open already.
BOOL OpenClipboard(HWND owner);
BOOL CloseClipboard();
BOOL EmptyClipboard(); // the window that opened it owns it from now on
// The clipboard owns the memory or bitmap afterwards. Without data the owner is asked by WM_RENDERFORMAT when the
// data are needed.
HANDLE SetClipboardData(UINT format, HANDLE data);
// The clipboard's own, good until it is emptied or closed.
HANDLE GetClipboardData(UINT format);
BOOL IsClipboardFormatAvailable(UINT format);
UINT EnumClipboardFormats(UINT format); // the one after this, from 0 to 0
HWND GetClipboardOwner();
HWND GetOpenClipboardWindow();
UINT RegisterClipboardFormatW(LPCWSTR name);
int GetClipboardFormatNameW(UINT format, LPWSTR name, int size);

// The files in the data of CF_HDROP, one after the other. Index 0xFFFFFFFF: how many there are
UINT DragQueryFileW(HDROP files, UINT index, LPWSTR name, UINT size);
