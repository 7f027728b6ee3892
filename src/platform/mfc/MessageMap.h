/*
 * Turns window messages into calls of typed member functions. An ON_WM_ macro expands to one entry
 * of a message map, holding the message number and the address of a thunk made for that very
 * handler. When the entry is called, the thunk runs each extractor from platform::arg on the
 * AfxMsgCall, passes the values to the handler in the order the macro lists them, and stores what
 * the handler returns in call.result. The extractors must therefore match the handler's parameters
 * one by one. Reflected entries use the same thunks under another kind, for messages that a
 * control handles in place of its parent.
 */
#pragma once
// The entries of message maps for the system's messages: each names the handler, checks its signature and knows
// where in the message the handler's arguments stand.

#include "platform/mfc/Wnd.h"

namespace platform::arg
{

inline WPARAM W(const AfxMsgCall& c)
{
    return c.wParam;
}
inline LPARAM L(const AfxMsgCall& c)
{
    return c.lParam;
}
// Cuts wParam to 32 bits, which is enough for flags, codes and command IDs; W keeps the full
// width.
inline UINT WInt(const AfxMsgCall& c)
{
    return UINT(c.wParam);
}
inline UINT WLow(const AfxMsgCall& c)
{
    return LOWORD(c.wParam);
}
inline UINT WHigh(const AfxMsgCall& c)
{
    return HIWORD(c.wParam);
}
// Wheel turns need the sign: a delta of -120 arrives as 0xFF88, which WHigh would give as 65416.
inline short WHighSigned(const AfxMsgCall& c)
{
    return short(HIWORD(c.wParam));
}
inline UINT LInt(const AfxMsgCall& c)
{
    return UINT(c.lParam);
}
// The cast to an unsigned type of the same width keeps all bits before the low word is taken.
inline UINT LLow(const AfxMsgCall& c)
{
    return LOWORD(DWORD_PTR(c.lParam));
}
inline UINT LHigh(const AfxMsgCall& c)
{
    return HIWORD(DWORD_PTR(c.lParam));
}
// Extends the sign of the 16 bits, so 0xFFF6 gives -10 and not 65526. Coordinates to the left of
// or above the main screen are negative.
inline int LLowSigned(const AfxMsgCall& c)
{
    return GET_X_LPARAM(c.lParam);
}
inline int LHighSigned(const AfxMsgCall& c)
{
    return GET_Y_LPARAM(c.lParam);
}
// Whether the point is in client or screen coordinates depends on the message; nothing is
// converted here.
inline CPoint Point(const AfxMsgCall& c)
{
    return {GET_X_LPARAM(c.lParam), GET_Y_LPARAM(c.lParam)};
}
// The object may be a temporary one made for the handle, so a handler that needs the window later
// should keep the handle instead.
inline CWnd* WWnd(const AfxMsgCall& c)
{
    return CWnd::FromHandle(HWND(c.wParam));
}
inline CWnd* LWnd(const AfxMsgCall& c)
{
    return CWnd::FromHandle(HWND(c.lParam));
}
inline CDC* WDC(const AfxMsgCall& c)
{
    return CDC::FromHandle(HDC(c.wParam));
}
inline CMenu* WMenu(const AfxMsgCall& c)
{
    return CMenu::FromHandle(HMENU(c.wParam));
}
inline CMenu* LMenu(const AfxMsgCall& c)
{
    return CMenu::FromHandle(HMENU(c.lParam));
}
CListBox* ListBox(const AfxMsgCall& c);
CScrollBar* ScrollBar(const AfxMsgCall& c);
// The seven messages stand in a row from WM_CTLCOLORMSGBOX to WM_CTLCOLORSTATIC, in the order of
// the CTLCOLOR_ constants. For WM_CTLCOLORSTATIC this gives 0x138 - 0x132 = 6, which is
// CTLCOLOR_STATIC. It needs the message as the system sent it: WM_CTLCOLOR from the map's entry
// would wrap around to a huge number.
inline UINT CtlColorType(const AfxMsgCall& c)
{
    return c.message - WM_CTLCOLORMSGBOX;
}
// An explicit cast, so it serves pointers and handles as well as numbers. The compiler doesn't
// check that the message really carries this type; the macro must name the right one.
template <class Type>
Type WAs(const AfxMsgCall& c)
{
    return Type(c.wParam);
}
template <class Type>
Type LAs(const AfxMsgCall& c)
{
    return Type(c.lParam);
}

}

namespace platform
{

// Member and the extractors are template arguments, so each handler gets a function of its own,
// and all of them share one plain signature that fits into a table. The cast to Target is
// unchecked: the entry must stand in the map of a class that the target really is. C++ leaves the
// order in which the arguments are computed open, so an extractor must not depend on another one.
template <class Target, auto Member, auto... Argument>
BOOL WindowThunk(CCmdTarget* target, AfxMsgCall& call)
{
    auto* object = static_cast<Target*>(target);
    using Result = decltype((object->*Member)(Argument(call)...));
    // A void result can't be cast to LRESULT, so that case must be dropped at compile time. For
    // void handlers call.result keeps the value it had before.
    if constexpr (std::is_void_v<Result>)
        (object->*Member)(Argument(call)...);
    else
        call.result = LRESULT((object->*Member)(Argument(call)...));
    // Tells the caller that the message is handled, whatever the handler returned.
    return TRUE;
}

// For WM_CTLCOLOR...: without a brush the search goes on.
template <class Target, auto Member, auto... Argument>
BOOL ColorThunk(CCmdTarget* target, AfxMsgCall& call)
{
    // A null brush makes this FALSE, although the handler has run.
    return WindowThunk<Target, Member, Argument...>(target, call) && call.result != 0;
}

}

// Pick takes the overload of the member that has the given signature, so a handler declared with
// other parameters or another result fails to compile. ThisClass has to be known where the entry
// stands. __VA_OPT__ drops the comma when a handler takes no arguments, and the comma at the end
// lets entries follow each other without separators.
#define AFX_ON_WM_(kind, thunk, message, signature, member, ...)                                                       \
    {AfxMsgKind::kind,                                                                                                 \
     message,                                                                                                          \
     0,                                                                                                                \
     0,                                                                                                                \
     0,                                                                                                                \
     nullptr,                                                                                                          \
     &platform::thunk<ThisClass, platform::Pick<signature>(&ThisClass::member) __VA_OPT__(, ) __VA_ARGS__>},
// The usual case: a message to the window itself, where being handled doesn't depend on the
// result.
#define AFX_ON_WM(message, signature, member, ...)                                                                     \
    AFX_ON_WM_(Window, WindowThunk, message, signature, member __VA_OPT__(, ) __VA_ARGS__)
// The handler gets the key or character, the repeat count and the flags. An lParam of 0xC01E0001
// gives the count 1 and the flags 0xC01E.
#define AFX_ON_KEY(message, member)                                                                                    \
    AFX_ON_WM(message, void(UINT, UINT, UINT), member, platform::arg::WInt, platform::arg::LLow, platform::arg::LHigh)
// For client messages the first argument holds the keys and buttons that are down. For the
// WM_NC... ones it is the hit-test code, and the point is in screen coordinates.
#define AFX_ON_MOUSE(message, member)                                                                                  \
    AFX_ON_WM(message, void(UINT, CPoint), member, platform::arg::WInt, platform::arg::Point)
// Here wParam holds two things, the keys in its low word and the number of the X button in its
// high word, so WInt would mix them.
#define AFX_ON_XBUTTON(message, member)                                                                                \
    AFX_ON_WM(message, void(UINT, UINT, CPoint), member, platform::arg::WLow, platform::arg::WHigh,                    \
              platform::arg::Point)
// The first argument is the ID of the control, the second a structure that belongs to the sender
// and is good for the length of the call.
#define AFX_ON_ITEM(message, result, member, type)                                                                     \
    AFX_ON_WM(message, result(int, type), member, platform::arg::WAs<int>, platform::arg::LAs<type>)

// A result of -1 makes the system give up the creation of the window; 0 lets it go on.
#define ON_WM_CREATE() AFX_ON_WM(WM_CREATE, int(LPCREATESTRUCT), OnCreate, platform::arg::LAs<LPCREATESTRUCT>)
#define ON_WM_DESTROY() AFX_ON_WM(WM_DESTROY, void(), OnDestroy)
// Signed, because a window may lie partly to the left of or above its origin.
#define ON_WM_MOVE() AFX_ON_WM(WM_MOVE, void(int, int), OnMove, platform::arg::LLowSigned, platform::arg::LHighSigned)
#define ON_WM_MOVING()                                                                                                 \
    AFX_ON_WM(WM_MOVING, void(UINT, LPRECT), OnMoving, platform::arg::WInt, platform::arg::LAs<LPRECT>)
// The first number is the kind of change, such as SIZE_MINIMIZED, with which width and height come
// as 0.
#define ON_WM_SIZE()                                                                                                   \
    AFX_ON_WM(WM_SIZE, void(UINT, int, int), OnSize, platform::arg::WInt, platform::arg::LLowSigned,                   \
              platform::arg::LHighSigned)
// The rectangle is the sender's own, so a handler changes the size by writing to it.
#define ON_WM_SIZING()                                                                                                 \
    AFX_ON_WM(WM_SIZING, void(UINT, LPRECT), OnSizing, platform::arg::WInt, platform::arg::LAs<LPRECT>)
// The arguments don't follow the order in the message: the state is in the low word of wParam, the
// other window in lParam, and the minimized flag in the high word of wParam.
#define ON_WM_ACTIVATE()                                                                                               \
    AFX_ON_WM(WM_ACTIVATE, void(UINT, CWnd*, BOOL), OnActivate, platform::arg::WLow, platform::arg::LWnd,              \
              platform::arg::WHigh)
#define ON_WM_ACTIVATEAPP()                                                                                            \
    AFX_ON_WM(WM_ACTIVATEAPP, void(BOOL, DWORD), OnActivateApp, platform::arg::WAs<BOOL>, platform::arg::LAs<DWORD>)
// The argument is the window that loses the focus. The handle is null if there was none.
#define ON_WM_SETFOCUS() AFX_ON_WM(WM_SETFOCUS, void(CWnd*), OnSetFocus, platform::arg::WWnd)
// The argument is the window that gets the focus, the opposite of ON_WM_SETFOCUS.
#define ON_WM_KILLFOCUS() AFX_ON_WM(WM_KILLFOCUS, void(CWnd*), OnKillFocus, platform::arg::WWnd)
#define ON_WM_ENABLE() AFX_ON_WM(WM_ENABLE, void(BOOL), OnEnable, platform::arg::WAs<BOOL>)
#define ON_WM_PAINT() AFX_ON_WM(WM_PAINT, void(), OnPaint)
#define ON_WM_CLOSE() AFX_ON_WM(WM_CLOSE, void(), OnClose)
// A handler that returns FALSE objects to the end of the session.
#define ON_WM_QUERYENDSESSION() AFX_ON_WM(WM_QUERYENDSESSION, BOOL(), OnQueryEndSession)
#define ON_WM_QUERYOPEN() AFX_ON_WM(WM_QUERYOPEN, BOOL(), OnQueryOpen)
// A nonzero result says that the background is done; after 0 it still counts as not erased when
// painting begins.
#define ON_WM_ERASEBKGND() AFX_ON_WM(WM_ERASEBKGND, BOOL(CDC*), OnEraseBkgnd, platform::arg::WDC)
#define ON_WM_SYSCOLORCHANGE() AFX_ON_WM(WM_SYSCOLORCHANGE, void(), OnSysColorChange)
#define ON_WM_ENDSESSION() AFX_ON_WM(WM_ENDSESSION, void(BOOL), OnEndSession, platform::arg::WAs<BOOL>)
// The second argument is 0 when the message comes from a call of ShowWindow, else it tells what
// happened to the parent.
#define ON_WM_SHOWWINDOW()                                                                                             \
    AFX_ON_WM(WM_SHOWWINDOW, void(BOOL, UINT), OnShowWindow, platform::arg::WAs<BOOL>, platform::arg::LInt)
// One entry for all seven WM_CTLCOLOR... messages.
#define ON_WM_CTLCOLOR()                                                                                               \
    AFX_ON_WM_(Window, ColorThunk, WM_CTLCOLOR, HBRUSH(CDC*, CWnd*, UINT), OnCtlColor, platform::arg::WDC,             \
               platform::arg::LWnd, platform::arg::CtlColorType)
// WM_WININICHANGE and WM_SETTINGCHANGE are the same number. This entry and the next differ in
// whether the handler also gets wParam.
#define ON_WM_WININICHANGE() AFX_ON_WM(WM_WININICHANGE, void(LPCTSTR), OnWinIniChange, platform::arg::LAs<LPCTSTR>)
#define ON_WM_SETTINGCHANGE()                                                                                          \
    AFX_ON_WM(WM_SETTINGCHANGE, void(UINT, LPCTSTR), OnSettingChange, platform::arg::WInt, platform::arg::LAs<LPCTSTR>)
#define ON_WM_DEVMODECHANGE() AFX_ON_WM(WM_DEVMODECHANGE, void(LPTSTR), OnDevModeChange, platform::arg::LAs<LPTSTR>)
#define ON_WM_FONTCHANGE() AFX_ON_WM(WM_FONTCHANGE, void(), OnFontChange)
#define ON_WM_TIMECHANGE() AFX_ON_WM(WM_TIMECHANGE, void(), OnTimeChange)
#define ON_WM_THEMECHANGED() AFX_ON_WM(WM_THEMECHANGED, LRESULT(), OnThemeChanged)
#define ON_WM_CANCELMODE() AFX_ON_WM(WM_CANCELMODE, void(), OnCancelMode)
// The hit-test code comes from the low word and the mouse message that led here from the high one.
// TRUE keeps the cursor the handler has set.
#define ON_WM_SETCURSOR()                                                                                              \
    AFX_ON_WM(WM_SETCURSOR, BOOL(CWnd*, UINT, UINT), OnSetCursor, platform::arg::WWnd, platform::arg::LLow,            \
              platform::arg::LHigh)
#define ON_WM_MOUSEACTIVATE()                                                                                          \
    AFX_ON_WM(WM_MOUSEACTIVATE, int(CWnd*, UINT, UINT), OnMouseActivate, platform::arg::WWnd, platform::arg::LLow,     \
              platform::arg::LHigh)
#define ON_WM_CHILDACTIVATE() AFX_ON_WM(WM_CHILDACTIVATE, void(), OnChildActivate)
// There is no result; the handler answers by changing the structure, as CMiniFrameWnd does.
#define ON_WM_GETMINMAXINFO()                                                                                          \
    AFX_ON_WM(WM_GETMINMAXINFO, void(MINMAXINFO*), OnGetMinMaxInfo, platform::arg::LAs<MINMAXINFO*>)
#define ON_WM_ICONERASEBKGND() AFX_ON_WM(WM_ICONERASEBKGND, void(CDC*), OnIconEraseBkgnd, platform::arg::WDC)
#define ON_WM_DRAWITEM() AFX_ON_ITEM(WM_DRAWITEM, void, OnDrawItem, LPDRAWITEMSTRUCT)
#define ON_WM_MEASUREITEM() AFX_ON_ITEM(WM_MEASUREITEM, void, OnMeasureItem, LPMEASUREITEMSTRUCT)
#define ON_WM_DELETEITEM() AFX_ON_ITEM(WM_DELETEITEM, void, OnDeleteItem, LPDELETEITEMSTRUCT)
// The one message of these four with a result: -1, 0 or 1 for the order of the two items.
#define ON_WM_COMPAREITEM() AFX_ON_ITEM(WM_COMPAREITEM, int, OnCompareItem, LPCOMPAREITEMSTRUCT)
// The list box stands in lParam, between the two halves of wParam in the handler's parameters.
// Beside the character the handler gets the position of the caret.
#define ON_WM_CHARTOITEM()                                                                                             \
    AFX_ON_WM(WM_CHARTOITEM, int(UINT, CListBox*, UINT), OnCharToItem, platform::arg::WLow, platform::arg::ListBox,    \
              platform::arg::WHigh)
#define ON_WM_VKEYTOITEM()                                                                                             \
    AFX_ON_WM(WM_VKEYTOITEM, int(UINT, CListBox*, UINT), OnVKeyToItem, platform::arg::WLow, platform::arg::ListBox,    \
              platform::arg::WHigh)
// The data belong to the sender and are valid during the call, so a handler copies what it wants
// to keep.
#define ON_WM_COPYDATA()                                                                                               \
    AFX_ON_WM(WM_COPYDATA, BOOL(CWnd*, COPYDATASTRUCT*), OnCopyData, platform::arg::WWnd,                              \
              platform::arg::LAs<COPYDATASTRUCT*>)
// The message is called WM_HELP, unlike the macro and the handler.
#define ON_WM_HELPINFO() AFX_ON_WM(WM_HELP, BOOL(HELPINFO*), OnHelpInfo, platform::arg::LAs<HELPINFO*>)
// From the keyboard the message comes with an lParam of -1. The signed reading turns it into the
// point (-1, -1), which a handler must tell from a place on the screen.
#define ON_WM_CONTEXTMENU()                                                                                            \
    AFX_ON_WM(WM_CONTEXTMENU, void(CWnd*, CPoint), OnContextMenu, platform::arg::WWnd, platform::arg::Point)
// The first argument is GWL_STYLE or GWL_EXSTYLE. Both are negative, hence the cast to int.
#define ON_WM_STYLECHANGED()                                                                                           \
    AFX_ON_WM(WM_STYLECHANGED, void(int, LPSTYLESTRUCT), OnStyleChanged, platform::arg::WAs<int>,                      \
              platform::arg::LAs<LPSTYLESTRUCT>)
// Comes before the change, so what the handler writes to styleNew takes effect.
#define ON_WM_STYLECHANGING()                                                                                          \
    AFX_ON_WM(WM_STYLECHANGING, void(int, LPSTYLESTRUCT), OnStyleChanging, platform::arg::WAs<int>,                    \
              platform::arg::LAs<LPSTYLESTRUCT>)
// Comes before the move, so the handler may still change position, size and flags in the
// structure.
#define ON_WM_WINDOWPOSCHANGING()                                                                                      \
    AFX_ON_WM(WM_WINDOWPOSCHANGING, void(WINDOWPOS*), OnWindowPosChanging, platform::arg::LAs<WINDOWPOS*>)
#define ON_WM_WINDOWPOSCHANGED()                                                                                       \
    AFX_ON_WM(WM_WINDOWPOSCHANGED, void(WINDOWPOS*), OnWindowPosChanged, platform::arg::LAs<WINDOWPOS*>)
#define ON_WM_PARENTNOTIFY()                                                                                           \
    AFX_ON_WM(WM_PARENTNOTIFY, void(UINT, LPARAM), OnParentNotify, platform::arg::WInt, platform::arg::L)

// FALSE stops the creation of the window.
#define ON_WM_NCCREATE() AFX_ON_WM(WM_NCCREATE, BOOL(LPCREATESTRUCT), OnNcCreate, platform::arg::LAs<LPCREATESTRUCT>)
#define ON_WM_NCDESTROY() AFX_ON_WM(WM_NCDESTROY, void(), OnNcDestroy)
// With FALSE in the first argument lParam points to a single rectangle, so a handler may then
// touch rgrc[0] and nothing behind it. The result is void, so the new client area goes back
// through the structure.
#define ON_WM_NCCALCSIZE()                                                                                             \
    AFX_ON_WM(WM_NCCALCSIZE, void(BOOL, NCCALCSIZE_PARAMS*), OnNcCalcSize, platform::arg::WAs<BOOL>,                   \
              platform::arg::LAs<NCCALCSIZE_PARAMS*>)
// The point is in screen coordinates, and the result is one of the HT... codes.
#define ON_WM_NCHITTEST() AFX_ON_WM(WM_NCHITTEST, LRESULT(CPoint), OnNcHitTest, platform::arg::Point)
// The region to paint, which the system sends in wParam, doesn't reach the handler.
#define ON_WM_NCPAINT() AFX_ON_WM(WM_NCPAINT, void(), OnNcPaint)
// When the caption is about to look inactive, FALSE prevents the change.
#define ON_WM_NCACTIVATE() AFX_ON_WM(WM_NCACTIVATE, BOOL(BOOL), OnNcActivate, platform::arg::WAs<BOOL>)
#define ON_WM_GETDLGCODE() AFX_ON_WM(WM_GETDLGCODE, UINT(), OnGetDlgCode)
#define ON_WM_NCMOUSEMOVE() AFX_ON_MOUSE(WM_NCMOUSEMOVE, OnNcMouseMove)
#define ON_WM_NCMOUSEHOVER() AFX_ON_MOUSE(WM_NCMOUSEHOVER, OnNcMouseHover)
#define ON_WM_NCMOUSELEAVE() AFX_ON_WM(WM_NCMOUSELEAVE, void(), OnNcMouseLeave)
#define ON_WM_NCLBUTTONDOWN() AFX_ON_MOUSE(WM_NCLBUTTONDOWN, OnNcLButtonDown)
#define ON_WM_NCLBUTTONUP() AFX_ON_MOUSE(WM_NCLBUTTONUP, OnNcLButtonUp)
#define ON_WM_NCLBUTTONDBLCLK() AFX_ON_MOUSE(WM_NCLBUTTONDBLCLK, OnNcLButtonDblClk)
#define ON_WM_NCRBUTTONDOWN() AFX_ON_MOUSE(WM_NCRBUTTONDOWN, OnNcRButtonDown)
#define ON_WM_NCRBUTTONUP() AFX_ON_MOUSE(WM_NCRBUTTONUP, OnNcRButtonUp)
#define ON_WM_NCRBUTTONDBLCLK() AFX_ON_MOUSE(WM_NCRBUTTONDBLCLK, OnNcRButtonDblClk)
#define ON_WM_NCMBUTTONDOWN() AFX_ON_MOUSE(WM_NCMBUTTONDOWN, OnNcMButtonDown)
#define ON_WM_NCMBUTTONUP() AFX_ON_MOUSE(WM_NCMBUTTONUP, OnNcMButtonUp)
#define ON_WM_NCMBUTTONDBLCLK() AFX_ON_MOUSE(WM_NCMBUTTONDBLCLK, OnNcMButtonDblClk)

#define ON_WM_KEYDOWN() AFX_ON_KEY(WM_KEYDOWN, OnKeyDown)
#define ON_WM_KEYUP() AFX_ON_KEY(WM_KEYUP, OnKeyUp)
#define ON_WM_CHAR() AFX_ON_KEY(WM_CHAR, OnChar)
#define ON_WM_DEADCHAR() AFX_ON_KEY(WM_DEADCHAR, OnDeadChar)
#define ON_WM_SYSKEYDOWN() AFX_ON_KEY(WM_SYSKEYDOWN, OnSysKeyDown)
#define ON_WM_SYSKEYUP() AFX_ON_KEY(WM_SYSKEYUP, OnSysKeyUp)
#define ON_WM_SYSCHAR() AFX_ON_KEY(WM_SYSCHAR, OnSysChar)
#define ON_WM_SYSDEADCHAR() AFX_ON_KEY(WM_SYSDEADCHAR, OnSysDeadChar)
// The system uses the low four bits of the ID itself, so handlers mask it with 0xFFF0 before
// comparing. lParam goes through whole, as it may hold a character or a position.
#define ON_WM_SYSCOMMAND()                                                                                             \
    AFX_ON_WM(WM_SYSCOMMAND, void(UINT, LPARAM), OnSysCommand, platform::arg::WInt, platform::arg::L)
// Timer IDs are as wide as a pointer, so this takes W and not WInt.
#define ON_WM_TIMER() AFX_ON_WM(WM_TIMER, void(UINT_PTR), OnTimer, platform::arg::W)
// The position has just 16 bits: 70000 arrives as 4464. Handlers of long ranges must ask the
// scroll bar for the full value.
#define ON_WM_HSCROLL()                                                                                                \
    AFX_ON_WM(WM_HSCROLL, void(UINT, UINT, CScrollBar*), OnHScroll, platform::arg::WLow, platform::arg::WHigh,         \
              platform::arg::ScrollBar)
#define ON_WM_VSCROLL()                                                                                                \
    AFX_ON_WM(WM_VSCROLL, void(UINT, UINT, CScrollBar*), OnVScroll, platform::arg::WLow, platform::arg::WHigh,         \
              platform::arg::ScrollBar)
#define ON_WM_INITMENU() AFX_ON_WM(WM_INITMENU, void(CMenu*), OnInitMenu, platform::arg::WMenu)
// The second argument is the position of the item that opens the menu, the third tells whether it
// is the window menu.
#define ON_WM_INITMENUPOPUP()                                                                                          \
    AFX_ON_WM(WM_INITMENUPOPUP, void(CMenu*, UINT, BOOL), OnInitMenuPopup, platform::arg::WMenu, platform::arg::LLow,  \
              platform::arg::LHigh)
// The low word of lParam carries nothing here, so the handler gets the high one with the menu's
// flags.
#define ON_WM_UNINITMENUPOPUP()                                                                                        \
    AFX_ON_WM(WM_UNINITMENUPOPUP, void(CMenu*, UINT), OnUnInitMenuPopup, platform::arg::WMenu, platform::arg::LHigh)
// The menu stays a plain handle here. When a menu closes, the flags are 0xFFFF and the handle is
// null.
#define ON_WM_MENUSELECT()                                                                                             \
    AFX_ON_WM(WM_MENUSELECT, void(UINT, UINT, HMENU), OnMenuSelect, platform::arg::WLow, platform::arg::WHigh,         \
              platform::arg::LAs<HMENU>)
// The result packs two numbers: an MNC_... code in the high word and the position of an item in
// the low one.
#define ON_WM_MENUCHAR()                                                                                               \
    AFX_ON_WM(WM_MENUCHAR, LRESULT(UINT, UINT, CMenu*), OnMenuChar, platform::arg::WLow, platform::arg::WHigh,         \
              platform::arg::LMenu)
#define ON_WM_ENTERMENULOOP() AFX_ON_WM(WM_ENTERMENULOOP, void(BOOL), OnEnterMenuLoop, platform::arg::WAs<BOOL>)
#define ON_WM_EXITMENULOOP() AFX_ON_WM(WM_EXITMENULOOP, void(BOOL), OnExitMenuLoop, platform::arg::WAs<BOOL>)
// The first argument tells whether a dialog or a menu is waiting, the second is the dialog or the
// window that owns the menu.
#define ON_WM_ENTERIDLE()                                                                                              \
    AFX_ON_WM(WM_ENTERIDLE, void(UINT, CWnd*), OnEnterIdle, platform::arg::WInt, platform::arg::LWnd)

#define ON_WM_MOUSEMOVE() AFX_ON_MOUSE(WM_MOUSEMOVE, OnMouseMove)
#define ON_WM_MOUSEHOVER() AFX_ON_MOUSE(WM_MOUSEHOVER, OnMouseHover)
#define ON_WM_MOUSELEAVE() AFX_ON_WM(WM_MOUSELEAVE, void(), OnMouseLeave)
// The point is in screen coordinates, unlike that of the other client mouse messages.
#define ON_WM_MOUSEWHEEL()                                                                                             \
    AFX_ON_WM(WM_MOUSEWHEEL, BOOL(UINT, short, CPoint), OnMouseWheel, platform::arg::WLow, platform::arg::WHighSigned, \
              platform::arg::Point)
// Positive deltas mean a turn to the right. The handler has no result, so call.result stays as it
// was.
#define ON_WM_MOUSEHWHEEL()                                                                                            \
    AFX_ON_WM(WM_MOUSEHWHEEL, void(UINT, short, CPoint), OnMouseHWheel, platform::arg::WLow,                           \
              platform::arg::WHighSigned, platform::arg::Point)
#define ON_WM_LBUTTONDOWN() AFX_ON_MOUSE(WM_LBUTTONDOWN, OnLButtonDown)
#define ON_WM_LBUTTONUP() AFX_ON_MOUSE(WM_LBUTTONUP, OnLButtonUp)
#define ON_WM_LBUTTONDBLCLK() AFX_ON_MOUSE(WM_LBUTTONDBLCLK, OnLButtonDblClk)
#define ON_WM_RBUTTONDOWN() AFX_ON_MOUSE(WM_RBUTTONDOWN, OnRButtonDown)
#define ON_WM_RBUTTONUP() AFX_ON_MOUSE(WM_RBUTTONUP, OnRButtonUp)
#define ON_WM_RBUTTONDBLCLK() AFX_ON_MOUSE(WM_RBUTTONDBLCLK, OnRButtonDblClk)
#define ON_WM_MBUTTONDOWN() AFX_ON_MOUSE(WM_MBUTTONDOWN, OnMButtonDown)
#define ON_WM_MBUTTONUP() AFX_ON_MOUSE(WM_MBUTTONUP, OnMButtonUp)
#define ON_WM_MBUTTONDBLCLK() AFX_ON_MOUSE(WM_MBUTTONDBLCLK, OnMButtonDblClk)
#define ON_WM_XBUTTONDOWN() AFX_ON_XBUTTON(WM_XBUTTONDOWN, OnXButtonDown)
#define ON_WM_XBUTTONUP() AFX_ON_XBUTTON(WM_XBUTTONUP, OnXButtonUp)
#define ON_WM_XBUTTONDBLCLK() AFX_ON_XBUTTON(WM_XBUTTONDBLCLK, OnXButtonDblClk)
// The argument is the window that gets the capture, not the one that loses it.
#define ON_WM_CAPTURECHANGED() AFX_ON_WM(WM_CAPTURECHANGED, void(CWnd*), OnCaptureChanged, platform::arg::LWnd)

// The low word says what to do, the high word which of the UISF_... states it concerns.
#define ON_WM_CHANGEUISTATE()                                                                                          \
    AFX_ON_WM(WM_CHANGEUISTATE, void(UINT, UINT), OnChangeUIState, platform::arg::WLow, platform::arg::WHigh)
#define ON_WM_UPDATEUISTATE()                                                                                          \
    AFX_ON_WM(WM_UPDATEUISTATE, void(UINT, UINT), OnUpdateUIState, platform::arg::WLow, platform::arg::WHigh)
#define ON_WM_QUERYUISTATE() AFX_ON_WM(WM_QUERYUISTATE, UINT(), OnQueryUIState)

#define ON_WM_RENDERFORMAT() AFX_ON_WM(WM_RENDERFORMAT, void(UINT), OnRenderFormat, platform::arg::WInt)
#define ON_WM_RENDERALLFORMATS() AFX_ON_WM(WM_RENDERALLFORMATS, void(), OnRenderAllFormats)
#define ON_WM_DESTROYCLIPBOARD() AFX_ON_WM(WM_DESTROYCLIPBOARD, void(), OnDestroyClipboard)
#define ON_WM_DRAWCLIPBOARD() AFX_ON_WM(WM_DRAWCLIPBOARD, void(), OnDrawClipboard)
// The handler owns the drop handle and has to release it with DragFinish.
#define ON_WM_DROPFILES() AFX_ON_WM(WM_DROPFILES, void(HDROP), OnDropFiles, platform::arg::WAs<HDROP>)
// The argument is the window that changed the palette. A handler compares it with itself, or its
// own change would set off the next one.
#define ON_WM_PALETTECHANGED() AFX_ON_WM(WM_PALETTECHANGED, void(CWnd*), OnPaletteChanged, platform::arg::WWnd)
#define ON_WM_PALETTEISCHANGING() AFX_ON_WM(WM_PALETTEISCHANGING, void(CWnd*), OnPaletteIsChanging, platform::arg::WWnd)
#define ON_WM_QUERYNEWPALETTE() AFX_ON_WM(WM_QUERYNEWPALETTE, BOOL(), OnQueryNewPalette)
#define ON_WM_QUERYDRAGICON() AFX_ON_WM(WM_QUERYDRAGICON, HCURSOR(), OnQueryDragIcon)

// What a parent gets about a control, handled by the control itself.
#define ON_WM_CTLCOLOR_REFLECT()                                                                                       \
    AFX_ON_WM_(Reflected, ColorThunk, WM_CTLCOLOR, HBRUSH(CDC*, UINT), CtlColor, platform::arg::WDC,                   \
               platform::arg::CtlColorType)
// The kind Reflected keeps these apart from the entries for a window's own messages, so one map
// can hold both for the same number. The handlers lack the parameter that names the control, since
// the control is the object itself.
#define AFX_ON_REFLECTED(message, signature, member, ...)                                                              \
    AFX_ON_WM_(Reflected, WindowThunk, message, signature, member, __VA_ARGS__)
#define ON_WM_DRAWITEM_REFLECT()                                                                                       \
    AFX_ON_REFLECTED(WM_DRAWITEM, void(LPDRAWITEMSTRUCT), DrawItem, platform::arg::LAs<LPDRAWITEMSTRUCT>)
#define ON_WM_MEASUREITEM_REFLECT()                                                                                    \
    AFX_ON_REFLECTED(WM_MEASUREITEM, void(LPMEASUREITEMSTRUCT), MeasureItem, platform::arg::LAs<LPMEASUREITEMSTRUCT>)
#define ON_WM_DELETEITEM_REFLECT()                                                                                     \
    AFX_ON_REFLECTED(WM_DELETEITEM, void(LPDELETEITEMSTRUCT), DeleteItem, platform::arg::LAs<LPDELETEITEMSTRUCT>)
// The result is the order of the two items, as for the parent's handler.
#define ON_WM_COMPAREITEM_REFLECT()                                                                                    \
    AFX_ON_REFLECTED(WM_COMPAREITEM, int(LPCOMPAREITEMSTRUCT), CompareItem, platform::arg::LAs<LPCOMPAREITEMSTRUCT>)
#define ON_WM_CHARTOITEM_REFLECT()                                                                                     \
    AFX_ON_REFLECTED(WM_CHARTOITEM, int(UINT, UINT), CharToItem, platform::arg::WLow, platform::arg::WHigh)
#define ON_WM_VKEYTOITEM_REFLECT()                                                                                     \
    AFX_ON_REFLECTED(WM_VKEYTOITEM, int(UINT, UINT), VKeyToItem, platform::arg::WLow, platform::arg::WHigh)
#define ON_WM_HSCROLL_REFLECT()                                                                                        \
    AFX_ON_REFLECTED(WM_HSCROLL, void(UINT, UINT), HScroll, platform::arg::WLow, platform::arg::WHigh)
#define ON_WM_VSCROLL_REFLECT()                                                                                        \
    AFX_ON_REFLECTED(WM_VSCROLL, void(UINT, UINT), VScroll, platform::arg::WLow, platform::arg::WHigh)
// Takes the same two values as ON_WM_PARENTNOTIFY and differs in the kind and the handler's name.
#define ON_WM_PARENTNOTIFY_REFLECT()                                                                                   \
    AFX_ON_REFLECTED(WM_PARENTNOTIFY, void(UINT, LPARAM), ParentNotify, platform::arg::WInt, platform::arg::L)
