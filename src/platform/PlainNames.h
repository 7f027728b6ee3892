/*
 * Gives ported Windows code the spellings it already uses and binds them at compile time to the
 * wide-character functions and types of the platform layer. Function names are references, which
 * obey scope, while macros serve where a name must be replaced as text or where blocks must open
 * in one macro and close in another. The exception macros work as a set: TRY opens two blocks,
 * CATCH turns the inner one into a handler, END_CATCH closes both, and a guard object decides
 * whether the exception is deleted. None of the function names may already be a macro on
 * inclusion, or the declarations themselves would be rewritten.
 */
#pragma once
// For sources that come from Windows: the names without "W", and others that they use for what is here. Such a
// program includes this in place of platform.h, in its stdafx.h for instance; the library does without it.

#include <cmath>
#include <cstring>
#include <exception>
#include <type_traits>

#include "platform/controls/DateStyles.h"
#include "platform/platform.h"

// --- Functions
inline constexpr auto& AppendMenu = ::AppendMenuW;
// Each of these is a reference to one function, so a call through it costs nothing extra and is
// checked like a direct one. Being inline, they can be included by many sources without clashing
// at link time. The function on the right must not be overloaded, because auto& could not choose
// between overloads, and default arguments would not carry over, as they are no part of a
// function's type.
inline constexpr auto& CallMsgFilter = ::CallMsgFilterW;
inline constexpr auto& CallWindowProc = ::CallWindowProcW;
inline constexpr auto& CharLowerBuff = ::CharLowerBuffW;
inline constexpr auto& CharLower = ::CharLowerW;
inline constexpr auto& CharUpperBuff = ::CharUpperBuffW;
inline constexpr auto& CharUpper = ::CharUpperW;
inline constexpr auto& CopyAcceleratorTable = ::CopyAcceleratorTableW;
inline constexpr auto& CopyFile = ::CopyFileW;
inline constexpr auto& CreateAcceleratorTable = ::CreateAcceleratorTableW;
inline constexpr auto& CreateDC = ::CreateDCW;
inline constexpr auto& CreateDialogIndirectParam = ::CreateDialogIndirectParamW;
inline constexpr auto& CreateDialogParam = ::CreateDialogParamW;
inline constexpr auto& CreateDirectory = ::CreateDirectoryW;
inline constexpr auto& CreateFontIndirect = ::CreateFontIndirectW;
inline constexpr auto& CreateFont = ::CreateFontW;
inline constexpr auto& CreateIC = ::CreateICW;
inline constexpr auto& CreateWindowEx = ::CreateWindowExW;
inline constexpr auto& DefDlgProc = ::DefDlgProcW;
inline constexpr auto& DefFrameProc = ::DefFrameProcW;
inline constexpr auto& DefMDIChildProc = ::DefMDIChildProcW;
inline constexpr auto& DefWindowProc = ::DefWindowProcW;
inline constexpr auto& DeleteFile = ::DeleteFileW;
inline constexpr auto& DeviceCapabilities = ::DeviceCapabilitiesW;
inline constexpr auto& DialogBoxIndirectParam = ::DialogBoxIndirectParamW;
inline constexpr auto& DialogBoxParam = ::DialogBoxParamW;
inline constexpr auto& DispatchMessage = ::DispatchMessageW;
inline constexpr auto& DocumentProperties = ::DocumentPropertiesW;
inline constexpr auto& DragQueryFile = ::DragQueryFileW;
inline constexpr auto& DrawState = ::DrawStateW;
inline constexpr auto& DrawTextEx = ::DrawTextExW;
inline constexpr auto& DrawText = ::DrawTextW;
inline constexpr auto& EnumFontFamiliesEx = ::EnumFontFamiliesExW;
inline constexpr auto& EnumFontFamilies = ::EnumFontFamiliesW;
inline constexpr auto& EnumPrinters = ::EnumPrintersW;
inline constexpr auto& EnumPropsEx = ::EnumPropsExW;
inline constexpr auto& ExpandEnvironmentStrings = ::ExpandEnvironmentStringsW;
inline constexpr auto& ExtractIconEx = ::ExtractIconExW;
inline constexpr auto& ExtTextOut = ::ExtTextOutW;
inline constexpr auto& FindResourceEx = ::FindResourceExW;
inline constexpr auto& FindResource = ::FindResourceW;
inline constexpr auto& FindWindowEx = ::FindWindowExW;
inline constexpr auto& FindWindow = ::FindWindowW;
inline constexpr auto& GetCharABCWidths = ::GetCharABCWidthsW;
inline constexpr auto& GetCharWidth32 = ::GetCharWidth32W;
inline constexpr auto& GetCharWidth = ::GetCharWidthW;
inline constexpr auto& GetClassInfoEx = ::GetClassInfoExW;
inline constexpr auto& GetClassInfo = ::GetClassInfoW;
inline constexpr auto& GetClassLongPtr = ::GetClassLongPtrW;
inline constexpr auto& GetClassLong = ::GetClassLongW;
inline constexpr auto& GetClassName = ::GetClassNameW;
inline constexpr auto& GetClipboardFormatName = ::GetClipboardFormatNameW;
inline constexpr auto& GetCurrentDirectory = ::GetCurrentDirectoryW;
inline constexpr auto& GetDateFormat = ::GetDateFormatW;
inline constexpr auto& GetDefaultPrinter = ::GetDefaultPrinterW;
inline constexpr auto& GetDlgItemText = ::GetDlgItemTextW;
inline constexpr auto& GetFileAttributes = ::GetFileAttributesW;
inline constexpr auto& GetFullPathName = ::GetFullPathNameW;
inline constexpr auto& GetKeyNameText = ::GetKeyNameTextW;
inline constexpr auto& GetLocaleInfo = ::GetLocaleInfoW;
inline constexpr auto& GetMenuItemInfo = ::GetMenuItemInfoW;
inline constexpr auto& GetMenuString = ::GetMenuStringW;
inline constexpr auto& GetMessage = ::GetMessageW;
inline constexpr auto& GetModuleFileName = ::GetModuleFileNameW;
inline constexpr auto& GetModuleHandle = ::GetModuleHandleW;
inline constexpr auto& GetMonitorInfo = ::GetMonitorInfoW;
inline constexpr auto& GetNumberFormat = ::GetNumberFormatW;
// As a reference this leaves a class's own GetObject member alone, where a macro would rename that
// too.
inline constexpr auto& GetObject = ::GetObjectW;
inline constexpr auto& GetProp = ::GetPropW;
inline constexpr auto& GetSystemDirectory = ::GetSystemDirectoryW;
inline constexpr auto& GetTabbedTextExtent = ::GetTabbedTextExtentW;
inline constexpr auto& GetTempFileName = ::GetTempFileNameW;
inline constexpr auto& GetTempPath = ::GetTempPathW;
inline constexpr auto& GetTextExtentExPoint = ::GetTextExtentExPointW;
inline constexpr auto& GetTextExtentPoint32 = ::GetTextExtentPoint32W;
inline constexpr auto& GetTextExtentPoint = ::GetTextExtentPointW;
inline constexpr auto& GetTextFace = ::GetTextFaceW;
inline constexpr auto& GetTextMetrics = ::GetTextMetricsW;
inline constexpr auto& GetTimeFormat = ::GetTimeFormatW;
inline constexpr auto& GetVersionEx = ::GetVersionExW;
// Pointers and handles need the LongPtr names, because the value of GetWindowLong has only 32
// bits.
inline constexpr auto& GetWindowLongPtr = ::GetWindowLongPtrW;
inline constexpr auto& GetWindowLong = ::GetWindowLongW;
inline constexpr auto& GetWindowTextLength = ::GetWindowTextLengthW;
inline constexpr auto& GetWindowText = ::GetWindowTextW;
inline constexpr auto& GrayString = ::GrayStringW;
inline constexpr auto& InsertMenuItem = ::InsertMenuItemW;
inline constexpr auto& InsertMenu = ::InsertMenuW;
inline constexpr auto& IsCharAlphaNumeric = ::IsCharAlphaNumericW;
inline constexpr auto& IsCharAlpha = ::IsCharAlphaW;
inline constexpr auto& IsCharLower = ::IsCharLowerW;
inline constexpr auto& IsCharUpper = ::IsCharUpperW;
inline constexpr auto& IsDialogMessage = ::IsDialogMessageW;
inline constexpr auto& LoadAccelerators = ::LoadAcceleratorsW;
inline constexpr auto& LoadBitmap = ::LoadBitmapW;
inline constexpr auto& LoadCursor = ::LoadCursorW;
inline constexpr auto& LoadIcon = ::LoadIconW;
inline constexpr auto& LoadImage = ::LoadImageW;
inline constexpr auto& LoadLibrary = ::LoadLibraryW;
inline constexpr auto& LoadMenuIndirect = ::LoadMenuIndirectW;
inline constexpr auto& LoadMenu = ::LoadMenuW;
inline constexpr auto& LoadString = ::LoadStringW;
inline constexpr auto& lstrcat = ::lstrcatW;
inline constexpr auto& lstrcmpi = ::lstrcmpiW;
inline constexpr auto& lstrcmp = ::lstrcmpW;
inline constexpr auto& lstrcpyn = ::lstrcpynW;
inline constexpr auto& lstrcpy = ::lstrcpyW;
inline constexpr auto& lstrlen = ::lstrlenW;
inline constexpr auto& MapVirtualKeyEx = ::MapVirtualKeyExW;
inline constexpr auto& MapVirtualKey = ::MapVirtualKeyW;
// Inside a class that has a member of this name, the plain call finds the member, and ::MessageBox
// still reaches this one. The same goes for the other names here.
inline constexpr auto& MessageBox = ::MessageBoxW;
inline constexpr auto& ModifyMenu = ::ModifyMenuW;
inline constexpr auto& MoveFile = ::MoveFileW;
inline constexpr auto& OpenPrinter = ::OpenPrinterW;
inline constexpr auto& PathMatchSpec = ::PathMatchSpecW;
inline constexpr auto& PathStripToRoot = ::PathStripToRootW;
inline constexpr auto& PeekMessage = ::PeekMessageW;
inline constexpr auto& PlaySound = ::PlaySoundW;
inline constexpr auto& PostMessage = ::PostMessageW;
inline constexpr auto& PostThreadMessage = ::PostThreadMessageW;
inline constexpr auto& RegCreateKeyEx = ::RegCreateKeyExW;
inline constexpr auto& RegDeleteKey = ::RegDeleteKeyW;
inline constexpr auto& RegDeleteValue = ::RegDeleteValueW;
inline constexpr auto& RegEnumKeyEx = ::RegEnumKeyExW;
inline constexpr auto& RegEnumValue = ::RegEnumValueW;
inline constexpr auto& RegisterClassEx = ::RegisterClassExW;
inline constexpr auto& RegisterClass = ::RegisterClassW;
inline constexpr auto& RegisterClipboardFormat = ::RegisterClipboardFormatW;
inline constexpr auto& RegisterWindowMessage = ::RegisterWindowMessageW;
inline constexpr auto& RegOpenKeyEx = ::RegOpenKeyExW;
inline constexpr auto& RegQueryInfoKey = ::RegQueryInfoKeyW;
inline constexpr auto& RegQueryValueEx = ::RegQueryValueExW;
inline constexpr auto& RegSetValueEx = ::RegSetValueExW;
inline constexpr auto& RemoveDirectory = ::RemoveDirectoryW;
inline constexpr auto& RemoveProp = ::RemovePropW;
inline constexpr auto& ResetDC = ::ResetDCW;
inline constexpr auto& SearchPath = ::SearchPathW;
inline constexpr auto& SendDlgItemMessage = ::SendDlgItemMessageW;
inline constexpr auto& SendMessageTimeout = ::SendMessageTimeoutW;
// Since this is a variable, a program can't declare its own global function called SendMessage
// beside it. An overload is possible only for names that are left as functions, as with
// OpenClipboard below.
inline constexpr auto& SendMessage = ::SendMessageW;
inline constexpr auto& SendNotifyMessage = ::SendNotifyMessageW;
inline constexpr auto& SetClassLongPtr = ::SetClassLongPtrW;
inline constexpr auto& SetClassLong = ::SetClassLongW;
inline constexpr auto& SetDlgItemText = ::SetDlgItemTextW;
inline constexpr auto& SetFileAttributes = ::SetFileAttributesW;
inline constexpr auto& SetMenuItemInfo = ::SetMenuItemInfoW;
inline constexpr auto& SetProp = ::SetPropW;
inline constexpr auto& SetWindowLongPtr = ::SetWindowLongPtrW;
inline constexpr auto& SetWindowLong = ::SetWindowLongW;
inline constexpr auto& SetWindowsHookEx = ::SetWindowsHookExW;
inline constexpr auto& SetWindowText = ::SetWindowTextW;
inline constexpr auto& ShellExecuteEx = ::ShellExecuteExW;
inline constexpr auto& ShellExecute = ::ShellExecuteW;
inline constexpr auto& SHFileOperation = ::SHFileOperationW;
inline constexpr auto& SHGetDataFromIDList = ::SHGetDataFromIDListW;
inline constexpr auto& SHGetFileInfo = ::SHGetFileInfoW;
inline constexpr auto& SHGetPathFromIDList = ::SHGetPathFromIDListW;
inline constexpr auto& StartDoc = ::StartDocW;
inline constexpr auto& SystemParametersInfo = ::SystemParametersInfoW;
inline constexpr auto& TabbedTextOut = ::TabbedTextOutW;
inline constexpr auto& TextOut = ::TextOutW;
inline constexpr auto& TranslateAccelerator = ::TranslateAcceleratorW;
inline constexpr auto& UnregisterClass = ::UnregisterClassW;
inline constexpr auto& VkKeyScan = ::VkKeyScanW;

#define MAKEINTRESOURCE MAKEINTRESOURCEW
// Counts elements, not bytes: for WCHAR text[80] it gives 80 whatever the size of WCHAR. It needs
// a real array, because for a pointer it would divide the size of the pointer.
#define _countof(array) (sizeof(array) / sizeof((array)[0]))
#define ARRAYSIZE(array) _countof(array)

// A template instead of a macro, so each argument is evaluated once and std::min stays usable. The
// two types may differ: min(3, 2.5) compares as double and returns 2.5 as double. The result is a
// value, not a reference, so it can't be assigned to and outlives the arguments. When both are
// equal, the first is returned.
template <class First, class Second>
constexpr auto min(First a, Second b)
{
    return std::common_type_t<First, Second>(b < a ? b : a);
}
// Mirrors min, with the same rules for mixed types: max(3, 2.5) returns 3.0 as double.
template <class First, class Second>
constexpr auto max(First a, Second b)
{
    return std::common_type_t<First, Second>(a < b ? b : a);
}

#define __min min
#define __max max
// This has to be replacement of text, because "unsigned __int64" would not compile with a type
// alias.
#define __int64 long long
// The cast to void counts as a use, which silences the warning and does nothing at run time.
#define UNREFERENCED_PARAMETER(parameter) static_cast<void>(parameter)
// The size is in bytes, so an array of WCHAR needs sizeof and not the number of its elements. It
// suits plain data only: clearing an object with constructors or virtual methods would destroy its
// state.
#define ZeroMemory(memory, size) std::memset(memory, 0, size)
// Source and target must not overlap here; MoveMemory below is for those that do.
#define CopyMemory(target, source, size) std::memcpy(target, source, size)
#define MoveMemory(target, source, size) std::memmove(target, source, size)

// An overload that adds the form without arguments to the global function. The nullptr ties the
// open clipboard to no window, and as with the other form, CloseClipboard has to follow once this
// succeeds.
inline BOOL OpenClipboard() // as windows call it
{
    return ::OpenClipboard(nullptr);
}

// The digit tells how many values follow the format. All four lead to the same TRACE, so the digit
// isn't checked against the arguments.
#define TRACE0 TRACE
#define TRACE1 TRACE
#define TRACE2 TRACE
#define TRACE3 TRACE

// --- Languages, for resource scripts
constexpr WORD LANG_CZECH = 0x05;
// A language id joins two of these values: the sublanguage shifted left by ten bits, and the
// primary language below it. Portuguese gives 0x02 << 10 | 0x16 = 0x0816, and the Brazilian form
// 0x01 << 10 | 0x16 = 0x0416.
constexpr WORD LANG_DANISH = 0x06;
constexpr WORD LANG_SPANISH = 0x0A;
constexpr WORD LANG_FINNISH = 0x0B;
constexpr WORD LANG_HUNGARIAN = 0x0E;
constexpr WORD LANG_ITALIAN = 0x10;
constexpr WORD LANG_DUTCH = 0x13;
constexpr WORD LANG_NORWEGIAN = 0x14;
constexpr WORD LANG_POLISH = 0x15;
constexpr WORD LANG_PORTUGUESE = 0x16;
constexpr WORD LANG_SWEDISH = 0x1D;
// Sublanguage values repeat from language to language, so 0x01 or 0x02 means something only
// together with its primary language.
constexpr WORD SUBLANG_ENGLISH_UK = 0x02;
constexpr WORD SUBLANG_GERMAN = 0x01;
constexpr WORD SUBLANG_GERMAN_SWISS = 0x02;
constexpr WORD SUBLANG_GERMAN_AUSTRIAN = 0x03;
constexpr WORD SUBLANG_FRENCH = 0x01;
constexpr WORD SUBLANG_ITALIAN = 0x01;
constexpr WORD SUBLANG_DUTCH = 0x01;
constexpr WORD SUBLANG_SPANISH = 0x01;
constexpr WORD SUBLANG_SPANISH_MODERN = 0x03;
constexpr WORD SUBLANG_PORTUGUESE = 0x02;
constexpr WORD SUBLANG_PORTUGUESE_BRAZILIAN = 0x01;

// --- Text
#define _tcslen wcslen
// These names go straight to the wide functions, so the text must be made of WCHAR; there is no
// narrow variant to switch to. Counts, as in _tcsncpy, are in characters and not in bytes.
#define _tcscpy wcscpy
#define _tcsncpy wcsncpy
#define _tcscat wcscat
#define _tcscmp wcscmp
#define _tcsicmp _wcsicmp
#define _tcsnicmp _wcsnicmp
#define _tcschr wcschr
#define _tcsrchr wcsrchr
#define _tcsstr wcsstr
#define _tcstol wcstol
#define _tcstod wcstod
// The copy comes from malloc, so the caller releases it with free and not with delete.
#define _tcsdup _wcsdup
// Text that doesn't start with a number gives 0, which can't be told from a real "0". Where that
// matters, _tcstol also reports where it stopped.
#define _ttoi _wtoi
#define _tstoi _wtoi
#define _tstol _wtoi
#define _ttol _wtoi
#define _ttoi64 _wtoi64
#define _tstof _wtof
#define _ttof _wtof
#define _itot _itow
#define _stscanf swscanf
#define _sntprintf _snwprintf
#define _tsplitpath _wsplitpath
#define _tmakepath _wmakepath

#define _istalpha IsCharAlphaW
#define _istalnum IsCharAlphaNumericW
#define wsprintf wsprintfW
using CT2A = CStringA;
using CW2A = CStringA;
using CA2T = CString;
using CA2W = CString;

template <size_t Size, class... Values>
int _stprintf(TCHAR (&target)[Size], LPCTSTR format, Values... values)
{
    return wsprintfW(target, format, values...);
}
template <size_t Size, class... Values>
int _stprintf_s(TCHAR (&target)[Size], LPCTSTR format, Values... values)
{
    return wsprintfW(target, format, values...);
}
// The form for a pointer, whose size must be told, in characters. The types of the arguments
// choose the overload: a number in second place leads here, a format in second place leads to the
// array form above.
template <class... Values>
int _stprintf_s(TCHAR* target, size_t size, LPCTSTR format, Values... values)
{
    return swprintf_s(target, size, format, values...);
}
// The size comes from the array type, so a plain pointer doesn't compile. Text that is too long is
// cut and still terminated: an array of 4 takes "abcdef" as "abc".
template <size_t Size>
void _tcscpy_s(TCHAR (&target)[Size], LPCTSTR text)
{
    ::lstrcpynW(target, text, int(Size));
}
// The target must already hold terminated text, because its length decides where to go on.
template <size_t Size>
void _tcscat_s(TCHAR (&target)[Size], LPCTSTR text)
{
    // What remains of the array includes the terminator's place. With an array of 8 that holds
    // "abc", the length is 3 and the room is 5, so up to 4 more characters fit and the rest is
    // cut.
    const size_t length = wcslen(target);
    ::lstrcpynW(target + length, text, int(Size - length));
}

// --- Structures
using LV_ITEM = LVITEM;
using LV_COLUMN = LVCOLUMN;
using LV_DISPINFO = NMLVDISPINFO;
using LV_HITTESTINFO = LVHITTESTINFO;
using LV_FINDINFO = LVFINDINFO;
using NM_LISTVIEW = NMLISTVIEW;
using TV_ITEM = TVITEM;
using TV_INSERTSTRUCT = TVINSERTSTRUCT;
using TV_DISPINFO = NMTVDISPINFO;
using TV_HITTESTINFO = TVHITTESTINFO;
using NM_TREEVIEW = NMTREEVIEW;
using TC_ITEM = TCITEM;
using HD_ITEM = HDITEM;
using HD_NOTIFY = NMHEADER;
using LPNMLVDISPINFO = NMLVDISPINFO*;
using LPNMTVDISPINFO = NMTVDISPINFO*;

// --- Exceptions. A caught one is deleted at the end, unless it is thrown again.
namespace platform
{
// Stands at the start of a handler and owns the caught exception until the handler is left,
// whether by its end, by return or by a throw.
struct CaughtException {
    CException* exception;
    // Taken when the handler starts, where the caught exception no longer counts as uncaught.
    // Outside any unwinding this is 0.
    int thrown = std::uncaught_exceptions();
    ~CaughtException()
    {
        // If the handler throws, its locals are destroyed while that exception is under way, so
        // the count is one higher, 1 against 0, and the exception is kept for whoever catches it
        // next. With an equal count the handler ended normally or returned, and nobody else will
        // delete it.
        if (std::uncaught_exceptions() == thrown)
            exception->Delete();
    }
};
}
// Exceptions travel as pointers, so the argument is a pointer, usually from new, and not an
// object.
#define THROW(exception) throw exception
// Throws the current exception again, so it belongs inside a handler. With no exception being
// handled, the program would be terminated.
#define THROW_LAST() throw
// Leaves two braces open, one for a surrounding block and one for the try. END_CATCH,
// END_CATCH_ALL or END_TRY has to follow in the same function to balance them.
#define TRY                                                                                                            \
    {                                                                                                                  \
        try {
// The first brace closes the try block or, through AND_CATCH, the previous handler. The guard is
// declared before the handler's own code, so it is destroyed last and the exception stays usable
// by the locals' destructors. Handlers are tried in order, so a derived type must come before its
// base.
#define CATCH(type, name)                                                                                              \
    }                                                                                                                  \
    catch (type * name)                                                                                                \
    {                                                                                                                  \
        platform::CaughtException caught_{name};
#define AND_CATCH(type, name) CATCH(type, name)
// Catches what derives from CException and is thrown as a pointer; a standard exception such as
// std::bad_alloc passes through.
#define CATCH_ALL(name) CATCH(CException, name)
#define AND_CATCH_ALL(name) CATCH(CException, name)
// Closes the last handler and then the block that TRY opened around everything.
#define END_CATCH                                                                                                      \
    }                                                                                                                  \
    }
#define END_CATCH_ALL END_CATCH
// Ends a TRY that has no handler of its own: the exception is deleted and the program goes on
// after the block. No guard is needed, since nothing here can throw it again.
#define END_TRY                                                                                                        \
    }                                                                                                                  \
    catch (CException * exception_)                                                                                    \
    {                                                                                                                  \
        exception_->Delete();                                                                                          \
    }                                                                                                                  \
    }

// --- Entries of message maps
#define ON_EN_SETFOCUS(id, member) ON_CONTROL(EN_SETFOCUS, id, member)
// The entries put the notification code first, then the control's id, then the handler, which
// takes no arguments. They belong between the begin and end macros of a message map.
#define ON_EN_KILLFOCUS(id, member) ON_CONTROL(EN_KILLFOCUS, id, member)
#define ON_EN_UPDATE(id, member) ON_CONTROL(EN_UPDATE, id, member)
#define ON_EN_MAXTEXT(id, member) ON_CONTROL(EN_MAXTEXT, id, member)
#define ON_EN_HSCROLL(id, member) ON_CONTROL(EN_HSCROLL, id, member)
#define ON_EN_VSCROLL(id, member) ON_CONTROL(EN_VSCROLL, id, member)
#define ON_BN_DOUBLECLICKED(id, member) ON_CONTROL(BN_DOUBLECLICKED, id, member)
// Codes are unique only within one kind of control: in Windows BN_SETFOCUS and CBN_EDITUPDATE are
// both 6. The id therefore has to name a control of the right kind.
#define ON_BN_SETFOCUS(id, member) ON_CONTROL(BN_SETFOCUS, id, member)
#define ON_BN_KILLFOCUS(id, member) ON_CONTROL(BN_KILLFOCUS, id, member)
// A static control reports clicks only if it has the SS_NOTIFY style.
#define ON_STN_CLICKED(id, member) ON_CONTROL(STN_CLICKED, id, member)
#define ON_STN_DBLCLK(id, member) ON_CONTROL(STN_DBLCLK, id, member)
#define ON_LBN_SETFOCUS(id, member) ON_CONTROL(LBN_SETFOCUS, id, member)
#define ON_LBN_KILLFOCUS(id, member) ON_CONTROL(LBN_KILLFOCUS, id, member)
#define ON_LBN_SELCANCEL(id, member) ON_CONTROL(LBN_SELCANCEL, id, member)
#define ON_CBN_DBLCLK(id, member) ON_CONTROL(CBN_DBLCLK, id, member)
#define ON_CBN_SETFOCUS(id, member) ON_CONTROL(CBN_SETFOCUS, id, member)
#define ON_CBN_KILLFOCUS(id, member) ON_CONTROL(CBN_KILLFOCUS, id, member)
#define ON_CBN_EDITCHANGE(id, member) ON_CONTROL(CBN_EDITCHANGE, id, member)
#define ON_CBN_EDITUPDATE(id, member) ON_CONTROL(CBN_EDITUPDATE, id, member)
#define ON_CBN_DROPDOWN(id, member) ON_CONTROL(CBN_DROPDOWN, id, member)
#define ON_CBN_CLOSEUP(id, member) ON_CONTROL(CBN_CLOSEUP, id, member)
#define ON_CBN_SELENDOK(id, member) ON_CONTROL(CBN_SELENDOK, id, member)
#define ON_CBN_SELENDCANCEL(id, member) ON_CONTROL(CBN_SELENDCANCEL, id, member)

// --- Threads that work for a window and tell it by PostMessage. FALSE: it didn't start.
inline BOOL AfxBeginThread(UINT (*work)(LPVOID parameter), LPVOID parameter)
{
    // Carries both arguments through the single pointer that a new thread receives.
    struct Start {
        UINT (*work)(LPVOID);
        LPVOID parameter;
    };
    // Lives on the heap because this function may return before the new thread has read it.
    auto* start = new Start{work, parameter};
    // Adapts the signatures: _beginthread wants a function without a result, so the UINT of the
    // work is dropped. The lambda captures nothing, which is what lets it become a plain function
    // pointer.
    auto run = [](void* data) {
        // Copied and released before the work begins, so nothing leaks even if the work ends the
        // thread itself and never returns here.
        Start begun = *static_cast<Start*>(data);
        delete static_cast<Start*>(data);
        begun.work(begun.parameter);
    };
    // Once the thread has started, it owns the data and may already have deleted it, so it must
    // not be touched here again.
    if (_beginthread(run, 0, start) != uintptr_t(-1))
        return TRUE;
    // No thread came into being, so the ownership is still here.
    delete start;
    return FALSE;
}

// --- Dates in dialogs
template <class Date>
void DDX_DateTimeCtrl(CDataExchange* dx, int idc, Date& value)
{
    // A wrapper on the stack that only borrows the control's window until the last line.
    CDateTimeCtrl control;
    control.m_hWnd = dx->PrepareCtrl(idc);
    // The flag gives the direction: TRUE reads the control into the value, FALSE shows the value
    // in the control. For CTime the setter takes a pointer, and if constexpr compiles only the
    // call that fits Date.
    if (dx->m_bSaveAndValidate)
        control.GetTime(value);
    else if constexpr (std::is_same_v<Date, CTime>)
        control.SetTime(&value);
    else
        control.SetTime(value);
    control.m_hWnd = nullptr; // the dialog's
}
