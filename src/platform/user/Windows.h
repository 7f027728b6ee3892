#pragma once
// Windows, their classes, messages, painting and input.

#include "platform/base/Types.h"
#include "platform/user/Messages.h"

struct BLENDFUNCTION;

using WNDPROC = LRESULT(CALLBACK*)(HWND, UINT, WPARAM, LPARAM);
using TIMERPROC = void(CALLBACK*)(HWND, UINT, UINT_PTR, DWORD);
using HOOKPROC = LRESULT(CALLBACK*)(int, WPARAM, LPARAM);
using WNDENUMPROC = BOOL(CALLBACK*)(HWND, LPARAM);
using PROPENUMPROCEXW = BOOL(CALLBACK*)(HWND, LPWSTR, HANDLE, ULONG_PTR);
using MONITORENUMPROC = BOOL(CALLBACK*)(HMONITOR, HDC, RECT*, LPARAM);
using SENDASYNCPROC = void(CALLBACK*)(HWND, UINT, ULONG_PTR, LRESULT);

// Places in the order of windows, and the other windows that aren't any.
inline const HWND HWND_TOP = nullptr;
inline const HWND HWND_BOTTOM = reinterpret_cast<HWND>(1);
inline const HWND HWND_TOPMOST = reinterpret_cast<HWND>(-1);
inline const HWND HWND_NOTOPMOST = reinterpret_cast<HWND>(-2);
inline const HWND HWND_MESSAGE = reinterpret_cast<HWND>(-3);
inline const HWND HWND_BROADCAST = reinterpret_cast<HWND>(0xFFFF);
inline const HWND HWND_DESKTOP = nullptr;

constexpr int CW_USEDEFAULT = int(0x80000000);

struct WNDCLASS {
    UINT style;
    WNDPROC lpfnWndProc;
    int cbClsExtra;
    int cbWndExtra;
    HINSTANCE hInstance;
    HICON hIcon;
    HCURSOR hCursor;
    HBRUSH hbrBackground; // or a COLOR_ index + 1
    LPCWSTR lpszMenuName;
    LPCWSTR lpszClassName;
};
using WNDCLASSW = WNDCLASS;
using LPWNDCLASS = WNDCLASS*;

struct WNDCLASSEX {
    UINT cbSize;
    UINT style;
    WNDPROC lpfnWndProc;
    int cbClsExtra;
    int cbWndExtra;
    HINSTANCE hInstance;
    HICON hIcon;
    HCURSOR hCursor;
    HBRUSH hbrBackground;
    LPCWSTR lpszMenuName;
    LPCWSTR lpszClassName;
    HICON hIconSm;
};
using WNDCLASSEXW = WNDCLASSEX;
using LPWNDCLASSEX = WNDCLASSEX*;

struct CREATESTRUCT {
    LPVOID lpCreateParams;
    HINSTANCE hInstance;
    HMENU hMenu;
    HWND hwndParent;
    int cy, cx, y, x;
    LONG style;
    LPCWSTR lpszName;
    LPCWSTR lpszClass;
    DWORD dwExStyle;
};
using CREATESTRUCTW = CREATESTRUCT;
using LPCREATESTRUCT = CREATESTRUCT*;

struct WINDOWPOS {
    HWND hwnd;
    HWND hwndInsertAfter;
    int x, y, cx, cy;
    UINT flags;
};
using LPWINDOWPOS = WINDOWPOS*;

struct NCCALCSIZE_PARAMS {
    RECT rgrc[3];
    WINDOWPOS* lppos;
};
using LPNCCALCSIZE_PARAMS = NCCALCSIZE_PARAMS*;

struct MARGINS {
    int cxLeftWidth;
    int cxRightWidth;
    int cyTopHeight;
    int cyBottomHeight;
};
struct MINMAXINFO {
    POINT ptReserved;
    POINT ptMaxSize;
    POINT ptMaxPosition;
    POINT ptMinTrackSize;
    POINT ptMaxTrackSize;
};
using LPMINMAXINFO = MINMAXINFO*;

struct STYLESTRUCT {
    DWORD styleOld;
    DWORD styleNew;
};
using LPSTYLESTRUCT = STYLESTRUCT*;

struct WINDOWPLACEMENT { // stored by callers as it is: 44 bytes
    UINT length;
    UINT flags;
    UINT showCmd;
    POINT ptMinPosition;
    POINT ptMaxPosition;
    RECT rcNormalPosition;
};
using LPWINDOWPLACEMENT = WINDOWPLACEMENT*;
static_assert(sizeof(WINDOWPLACEMENT) == 44);

struct WINDOWINFO {
    DWORD cbSize;
    RECT rcWindow;
    RECT rcClient;
    DWORD dwStyle;
    DWORD dwExStyle;
    DWORD dwWindowStatus;
    UINT cxWindowBorders;
    UINT cyWindowBorders;
    ATOM atomWindowType;
    WORD wCreatorVersion;
};

struct PAINTSTRUCT {
    HDC hdc;
    BOOL fErase;
    RECT rcPaint;
    BOOL fRestore;
    BOOL fIncUpdate;
    BYTE rgbReserved[32];
};
using LPPAINTSTRUCT = PAINTSTRUCT*;

struct SCROLLINFO {
    UINT cbSize;
    UINT fMask;
    int nMin;
    int nMax;
    UINT nPage;
    int nPos;
    int nTrackPos;
};
using LPSCROLLINFO = SCROLLINFO*;
using LPCSCROLLINFO = const SCROLLINFO*;

constexpr int CCHILDREN_TITLEBAR = 5;
struct TITLEBARINFO {
    DWORD cbSize;
    RECT rcTitleBar;
    DWORD rgstate[CCHILDREN_TITLEBAR + 1];
};
struct TITLEBARINFOEX {
    DWORD cbSize;
    RECT rcTitleBar;
    DWORD rgstate[CCHILDREN_TITLEBAR + 1];
    RECT rgrect[CCHILDREN_TITLEBAR + 1];
};

struct MSG {
    HWND hwnd;
    UINT message;
    WPARAM wParam;
    LPARAM lParam;
    DWORD time;
    POINT pt;
};
using LPMSG = MSG*;

struct NMHDR {
    HWND hwndFrom;
    UINT_PTR idFrom;
    UINT code;
};
using LPNMHDR = NMHDR*;

struct HELPINFO {
    UINT cbSize;
    int iContextType;
    int iCtrlId;
    HANDLE hItemHandle;
    DWORD_PTR dwContextId;
    POINT MousePos;
};
using LPHELPINFO = HELPINFO*;

struct COPYDATASTRUCT {
    ULONG_PTR dwData;
    DWORD cbData;
    LPVOID lpData;
};

struct TRACKMOUSEEVENT {
    DWORD cbSize;
    DWORD dwFlags;
    HWND hwndTrack;
    DWORD dwHoverTime;
};
using LPTRACKMOUSEEVENT = TRACKMOUSEEVENT*;

struct MONITORINFO {
    DWORD cbSize;
    RECT rcMonitor;
    RECT rcWork;
    DWORD dwFlags;
};
using LPMONITORINFO = MONITORINFO*;
struct MONITORINFOEX : MONITORINFO {
    WCHAR szDevice[CCHDEVICENAME];
};
using MONITORINFOEXW = MONITORINFOEX;

struct MOUSEHOOKSTRUCT {
    POINT pt;
    HWND hwnd;
    UINT wHitTestCode;
    ULONG_PTR dwExtraInfo;
};
struct MOUSEHOOKSTRUCTEX : MOUSEHOOKSTRUCT {
    DWORD mouseData;
};
struct CWPSTRUCT {
    LPARAM lParam;
    WPARAM wParam;
    UINT message;
    HWND hwnd;
};
struct CWPRETSTRUCT {
    LRESULT lResult;
    LPARAM lParam;
    WPARAM wParam;
    UINT message;
    HWND hwnd;
};
struct CBT_CREATEWND {
    CREATESTRUCT* lpcs;
    HWND hwndInsertAfter;
};
using CBT_CREATEWNDW = CBT_CREATEWND;
struct CBTACTIVATESTRUCT {
    BOOL fMouse;
    HWND hWndActive;
};

struct MDICREATESTRUCT {
    LPCWSTR szClass;
    LPCWSTR szTitle;
    HANDLE hOwner;
    int x, y, cx, cy;
    DWORD style;
    LPARAM lParam;
};
using LPMDICREATESTRUCT = MDICREATESTRUCT*;
struct CLIENTCREATESTRUCT {
    HANDLE hWindowMenu;
    UINT idFirstChild;
};

// Classes
ATOM RegisterClassW(const WNDCLASS* windowClass);
ATOM RegisterClassExW(const WNDCLASSEX* windowClass);
BOOL UnregisterClassW(LPCWSTR name, HINSTANCE module);
BOOL GetClassInfoW(HINSTANCE module, LPCWSTR name, WNDCLASS* windowClass);
BOOL GetClassInfoExW(HINSTANCE module, LPCWSTR name, WNDCLASSEX* windowClass);
int GetClassNameW(HWND window, LPWSTR name, int size);
ULONG_PTR GetClassLongPtrW(HWND window, int index);
ULONG_PTR SetClassLongPtrW(HWND window, int index, LONG_PTR value);
DWORD GetClassLongW(HWND window, int index);
DWORD SetClassLongW(HWND window, int index, LONG value);
WORD GetClassWord(HWND window, int index);

// Life of a window
HWND CreateWindowExW(DWORD exStyle, LPCWSTR className, LPCWSTR title, DWORD style, int x, int y, int width, int height,
                     HWND parent, HMENU menuOrId, HINSTANCE module, LPVOID parameter);
// LAYOUT_RTL: windows that are made without parent or owner run from right to left.
BOOL SetProcessDefaultLayout(DWORD layout);
BOOL GetProcessDefaultLayout(DWORD* layout);
BOOL DestroyWindow(HWND window);
BOOL IsWindow(HWND window);
BOOL IsWindowUnicode(HWND window);
LRESULT DefWindowProcW(HWND window, UINT message, WPARAM wParam, LPARAM lParam);
LRESULT CallWindowProcW(WNDPROC procedure, HWND window, UINT message, WPARAM wParam, LPARAM lParam);

// Data of a window
LONG_PTR GetWindowLongPtrW(HWND window, int index);
LONG_PTR SetWindowLongPtrW(HWND window, int index, LONG_PTR value);
LONG GetWindowLongW(HWND window, int index);
LONG SetWindowLongW(HWND window, int index, LONG value);
int GetDlgCtrlID(HWND window);
BOOL SetWindowTextW(HWND window, LPCWSTR text);
int GetWindowTextW(HWND window, LPWSTR text, int size);
int GetWindowTextLengthW(HWND window);
BOOL SetPropW(HWND window, LPCWSTR name, HANDLE data);
HANDLE GetPropW(HWND window, LPCWSTR name);
HANDLE RemovePropW(HWND window, LPCWSTR name);
int EnumPropsExW(HWND window, PROPENUMPROCEXW procedure, LPARAM parameter);
BOOL SetWindowContextHelpId(HWND window, DWORD id);
DWORD GetWindowContextHelpId(HWND window);
DWORD GetWindowThreadProcessId(HWND window, DWORD* process);

// Family and order
HWND GetParent(HWND window);
HWND SetParent(HWND window, HWND parent);
HWND GetAncestor(HWND window, UINT flags);
HWND GetWindow(HWND window, UINT relation);
inline HWND GetNextWindow(HWND window, UINT relation)
{
    return GetWindow(window, relation);
}
HWND GetTopWindow(HWND window);
HWND GetLastActivePopup(HWND window);
HWND GetDesktopWindow();
BOOL IsChild(HWND parent, HWND window);
BOOL EnumChildWindows(HWND parent, WNDENUMPROC procedure, LPARAM parameter);
BOOL EnumWindows(WNDENUMPROC procedure, LPARAM parameter);
BOOL EnumThreadWindows(DWORD thread, WNDENUMPROC procedure, LPARAM parameter);
HWND FindWindowW(LPCWSTR className, LPCWSTR title);
HWND FindWindowExW(HWND parent, HWND childAfter, LPCWSTR className, LPCWSTR title);
BOOL BringWindowToTop(HWND window);

// Place, size and visibility
BOOL SetWindowPos(HWND window, HWND insertAfter, int x, int y, int width, int height, UINT flags);
BOOL MoveWindow(HWND window, int x, int y, int width, int height, BOOL repaint);
HDWP BeginDeferWindowPos(int count);
HDWP DeferWindowPos(HDWP batch, HWND window, HWND insertAfter, int x, int y, int width, int height, UINT flags);
BOOL EndDeferWindowPos(HDWP batch);
BOOL ShowWindow(HWND window, int command);
BOOL ShowWindowAsync(HWND window, int command);
BOOL ShowOwnedPopups(HWND window, BOOL show);
BOOL CloseWindow(HWND window); // minimizes
BOOL OpenIcon(HWND window);
BOOL IsWindowVisible(HWND window);
BOOL IsIconic(HWND window);
BOOL IsZoomed(HWND window);
BOOL GetWindowRect(HWND window, RECT* rect);
BOOL GetClientRect(HWND window, RECT* rect);
BOOL GetWindowInfo(HWND window, WINDOWINFO* info);
BOOL GetWindowPlacement(HWND window, WINDOWPLACEMENT* placement);
BOOL SetWindowPlacement(HWND window, const WINDOWPLACEMENT* placement);
BOOL ClientToScreen(HWND window, POINT* point);
BOOL ScreenToClient(HWND window, POINT* point);
int MapWindowPoints(HWND from, HWND to, POINT* points, UINT count);
int SetWindowRgn(HWND window, HRGN region, BOOL redraw); // the system owns the region afterwards
int GetWindowRgn(HWND window, HRGN region);
int GetWindowRgnBox(HWND window, RECT* rect);
HWND WindowFromPoint(POINT point);
HWND ChildWindowFromPoint(HWND parent, POINT point);
HWND ChildWindowFromPointEx(HWND parent, POINT point, UINT flags);
HWND RealChildWindowFromPoint(HWND parent, POINT point);
BOOL GetTitleBarInfo(HWND window, TITLEBARINFO* info);

constexpr UINT CWP_ALL = 0x0000;
constexpr UINT CWP_SKIPINVISIBLE = 0x0001;
constexpr UINT CWP_SKIPDISABLED = 0x0002;
constexpr UINT CWP_SKIPTRANSPARENT = 0x0004;

// Layers
BOOL SetLayeredWindowAttributes(HWND window, COLORREF key, BYTE alpha, DWORD flags);
BOOL GetLayeredWindowAttributes(HWND window, COLORREF* key, BYTE* alpha, DWORD* flags);
BOOL UpdateLayeredWindow(HWND window, HDC target, POINT* position, SIZE* size, HDC source, POINT* sourcePosition,
                         COLORREF key, BLENDFUNCTION* blend, DWORD flags);

// Painting
HDC GetDC(HWND window);
HDC GetWindowDC(HWND window);
HDC GetDCEx(HWND window, HRGN clip, DWORD flags);
int ReleaseDC(HWND window, HDC dc);
HDC BeginPaint(HWND window, PAINTSTRUCT* paint);
BOOL EndPaint(HWND window, const PAINTSTRUCT* paint);
BOOL InvalidateRect(HWND window, const RECT* rect, BOOL erase);
BOOL InvalidateRgn(HWND window, HRGN region, BOOL erase);
BOOL ValidateRect(HWND window, const RECT* rect);
BOOL ValidateRgn(HWND window, HRGN region);
BOOL RedrawWindow(HWND window, const RECT* rect, HRGN region, UINT flags);
BOOL UpdateWindow(HWND window);
BOOL GetUpdateRect(HWND window, RECT* rect, BOOL erase);
int GetUpdateRgn(HWND window, HRGN region, BOOL erase);
int ExcludeUpdateRgn(HDC dc, HWND window);
BOOL LockWindowUpdate(HWND window);

// Scrolling
BOOL ScrollWindow(HWND window, int dx, int dy, const RECT* scroll, const RECT* clip);
int ScrollWindowEx(HWND window, int dx, int dy, const RECT* scroll, const RECT* clip, HRGN update, RECT* updateRect,
                   UINT flags);
int SetScrollInfo(HWND window, int bar, const SCROLLINFO* info, BOOL redraw);
BOOL GetScrollInfo(HWND window, int bar, SCROLLINFO* info);
int SetScrollPos(HWND window, int bar, int position, BOOL redraw);
int GetScrollPos(HWND window, int bar);
BOOL SetScrollRange(HWND window, int bar, int minimum, int maximum, BOOL redraw);
BOOL GetScrollRange(HWND window, int bar, int* minimum, int* maximum);
BOOL ShowScrollBar(HWND window, int bar, BOOL show);
BOOL EnableScrollBar(HWND window, UINT bar, UINT arrows);

// Messages
BOOL GetMessageW(MSG* message, HWND window, UINT first, UINT last);
BOOL PeekMessageW(MSG* message, HWND window, UINT first, UINT last, UINT remove);
BOOL WaitMessage();
BOOL TranslateMessage(const MSG* message);
LRESULT DispatchMessageW(const MSG* message);
BOOL PostMessageW(HWND window, UINT message, WPARAM wParam, LPARAM lParam);
BOOL PostThreadMessageW(DWORD thread, UINT message, WPARAM wParam, LPARAM lParam);
void PostQuitMessage(int code);
LRESULT SendMessageW(HWND window, UINT message, WPARAM wParam, LPARAM lParam);
BOOL SendNotifyMessageW(HWND window, UINT message, WPARAM wParam, LPARAM lParam);
LRESULT SendMessageTimeoutW(HWND window, UINT message, WPARAM wParam, LPARAM lParam, UINT flags, UINT milliseconds,
                            DWORD_PTR* result);
BOOL InSendMessage();
BOOL ReplyMessage(LRESULT result);
UINT RegisterWindowMessageW(LPCWSTR name);
DWORD GetQueueStatus(UINT flags);
BOOL GetInputState();
LONG GetMessageTime();
DWORD GetMessagePos();
LPARAM GetMessageExtraInfo();
LPARAM SetMessageExtraInfo(LPARAM value);

// Timers
UINT_PTR SetTimer(HWND window, UINT_PTR id, UINT milliseconds, TIMERPROC procedure);
BOOL KillTimer(HWND window, UINT_PTR id);

// Hooks, each for one thread
HHOOK SetWindowsHookExW(int kind, HOOKPROC procedure, HINSTANCE module, DWORD thread);
BOOL UnhookWindowsHookEx(HHOOK hook);
LRESULT CallNextHookEx(HHOOK hook, int code, WPARAM wParam, LPARAM lParam);
BOOL CallMsgFilterW(MSG* message, int code);

// Mouse
HWND SetCapture(HWND window);
BOOL ReleaseCapture();
HWND GetCapture();
BOOL TrackMouseEvent(TRACKMOUSEEVENT* event);
BOOL GetCursorPos(POINT* position);
BOOL SetCursorPos(int x, int y);
HCURSOR SetCursor(HCURSOR cursor);
HCURSOR GetCursor();
int ShowCursor(BOOL show);
BOOL DragDetect(HWND window, POINT position);

// Keyboard, focus and activation
HWND SetFocus(HWND window);
HWND GetFocus();
HWND SetActiveWindow(HWND window);
HWND GetActiveWindow();
BOOL SetForegroundWindow(HWND window);
HWND GetForegroundWindow();
BOOL EnableWindow(HWND window, BOOL enable);
BOOL IsWindowEnabled(HWND window);
SHORT GetKeyState(int virtualKey);
SHORT GetAsyncKeyState(int virtualKey);
BOOL GetKeyboardState(BYTE* state);
BOOL SetKeyboardState(BYTE* state);
HANDLE GetKeyboardLayout(DWORD thread);
UINT MapVirtualKeyW(UINT code, UINT kind);
UINT MapVirtualKeyExW(UINT code, UINT kind, HANDLE layout);
int ToUnicode(UINT virtualKey, UINT scanCode, const BYTE* state, LPWSTR text, int size, UINT flags);
int ToUnicodeEx(UINT virtualKey, UINT scanCode, const BYTE* state, LPWSTR text, int size, UINT flags, HANDLE layout);
SHORT VkKeyScanW(WCHAR character);
int GetKeyNameTextW(LONG keyData, LPWSTR text, int size);

// Monitors
HMONITOR MonitorFromWindow(HWND window, DWORD flags);
HMONITOR MonitorFromPoint(POINT point, DWORD flags);
HMONITOR MonitorFromRect(const RECT* rect, DWORD flags);
BOOL GetMonitorInfoW(HMONITOR monitor, MONITORINFO* info);
BOOL EnumDisplayMonitors(HDC dc, const RECT* clip, MONITORENUMPROC procedure, LPARAM parameter);

namespace platform
{

// A class that belongs to the system, as "Edit": a static object of this type is all it takes. It may exist
// before main; the class is registered when the first window or class is asked for.
struct SystemClass {
    const WCHAR* name;
    WNDPROC procedure;
    UINT style = 0;          // CS_
    int windowExtra = 0;     // bytes for SetWindowLongPtr from index 0
    int background = -1;     // a COLOR_ index
    int cursor = 32512;      // an IDC_ number
    const SystemClass* next; // the chain of all, set by the constructor

    SystemClass(const WCHAR* name, WNDPROC procedure, UINT style, int windowExtra = 0, int background = -1,
                int cursor = 32512);
};

// What is alive, for checks at the end of a test.
struct WindowCounts {
    size_t windows, timers, messages, hooks, deviceContexts;
};
WindowCounts CountWindows();

}
