#pragma once
// What a window and its parts tell people who can't see them. Windows answer WM_GETOBJECT with an object of their own;
// for all others there is a standard one, made from class, text and state. Screen readers get all of it through the
// host.

#include "platform/com/Variant.h"

// Which part of a window is meant
constexpr LONG OBJID_WINDOW = 0;
constexpr LONG OBJID_SYSMENU = -1;
constexpr LONG OBJID_TITLEBAR = -2;
constexpr LONG OBJID_MENU = -3;
constexpr LONG OBJID_CLIENT = -4;
constexpr LONG OBJID_VSCROLL = -5;
constexpr LONG OBJID_HSCROLL = -6;
constexpr LONG OBJID_SIZEGRIP = -7;
constexpr LONG OBJID_CARET = -8;
constexpr LONG OBJID_CURSOR = -9;
constexpr LONG CHILDID_SELF = 0;

enum : LONG {
    ROLE_SYSTEM_TITLEBAR = 1,
    ROLE_SYSTEM_MENUBAR = 2,
    ROLE_SYSTEM_SCROLLBAR = 3,
    ROLE_SYSTEM_GRIP = 4,
    ROLE_SYSTEM_SOUND = 5,
    ROLE_SYSTEM_CURSOR = 6,
    ROLE_SYSTEM_CARET = 7,
    ROLE_SYSTEM_ALERT = 8,
    ROLE_SYSTEM_WINDOW = 9,
    ROLE_SYSTEM_CLIENT = 10,
    ROLE_SYSTEM_MENUPOPUP = 11,
    ROLE_SYSTEM_MENUITEM = 12,
    ROLE_SYSTEM_TOOLTIP = 13,
    ROLE_SYSTEM_APPLICATION = 14,
    ROLE_SYSTEM_DOCUMENT = 15,
    ROLE_SYSTEM_PANE = 16,
    ROLE_SYSTEM_CHART = 17,
    ROLE_SYSTEM_DIALOG = 18,
    ROLE_SYSTEM_BORDER = 19,
    ROLE_SYSTEM_GROUPING = 20,
    ROLE_SYSTEM_SEPARATOR = 21,
    ROLE_SYSTEM_TOOLBAR = 22,
    ROLE_SYSTEM_STATUSBAR = 23,
    ROLE_SYSTEM_TABLE = 24,
    ROLE_SYSTEM_COLUMNHEADER = 25,
    ROLE_SYSTEM_ROWHEADER = 26,
    ROLE_SYSTEM_COLUMN = 27,
    ROLE_SYSTEM_ROW = 28,
    ROLE_SYSTEM_CELL = 29,
    ROLE_SYSTEM_LINK = 30,
    ROLE_SYSTEM_HELPBALLOON = 31,
    ROLE_SYSTEM_CHARACTER = 32,
    ROLE_SYSTEM_LIST = 33,
    ROLE_SYSTEM_LISTITEM = 34,
    ROLE_SYSTEM_OUTLINE = 35,
    ROLE_SYSTEM_OUTLINEITEM = 36,
    ROLE_SYSTEM_PAGETAB = 37,
    ROLE_SYSTEM_PROPERTYPAGE = 38,
    ROLE_SYSTEM_INDICATOR = 39,
    ROLE_SYSTEM_GRAPHIC = 40,
    ROLE_SYSTEM_STATICTEXT = 41,
    ROLE_SYSTEM_TEXT = 42,
    ROLE_SYSTEM_PUSHBUTTON = 43,
    ROLE_SYSTEM_CHECKBUTTON = 44,
    ROLE_SYSTEM_RADIOBUTTON = 45,
    ROLE_SYSTEM_COMBOBOX = 46,
    ROLE_SYSTEM_DROPLIST = 47,
    ROLE_SYSTEM_PROGRESSBAR = 48,
    ROLE_SYSTEM_DIAL = 49,
    ROLE_SYSTEM_HOTKEYFIELD = 50,
    ROLE_SYSTEM_SLIDER = 51,
    ROLE_SYSTEM_SPINBUTTON = 52,
    ROLE_SYSTEM_DIAGRAM = 53,
    ROLE_SYSTEM_ANIMATION = 54,
    ROLE_SYSTEM_EQUATION = 55,
    ROLE_SYSTEM_BUTTONDROPDOWN = 56,
    ROLE_SYSTEM_BUTTONMENU = 57,
    ROLE_SYSTEM_BUTTONDROPDOWNGRID = 58,
    ROLE_SYSTEM_WHITESPACE = 59,
    ROLE_SYSTEM_PAGETABLIST = 60,
    ROLE_SYSTEM_CLOCK = 61,
    ROLE_SYSTEM_SPLITBUTTON = 62,
};

enum : LONG {
    STATE_SYSTEM_NORMAL = 0,
    STATE_SYSTEM_UNAVAILABLE = 0x00000001,
    STATE_SYSTEM_SELECTED = 0x00000002,
    STATE_SYSTEM_FOCUSED = 0x00000004,
    STATE_SYSTEM_PRESSED = 0x00000008,
    STATE_SYSTEM_CHECKED = 0x00000010,
    STATE_SYSTEM_MIXED = 0x00000020,
    STATE_SYSTEM_READONLY = 0x00000040,
    STATE_SYSTEM_HOTTRACKED = 0x00000080,
    STATE_SYSTEM_DEFAULT = 0x00000100,
    STATE_SYSTEM_EXPANDED = 0x00000200,
    STATE_SYSTEM_COLLAPSED = 0x00000400,
    STATE_SYSTEM_BUSY = 0x00000800,
    STATE_SYSTEM_FLOATING = 0x00001000,
    STATE_SYSTEM_MARQUEED = 0x00002000,
    STATE_SYSTEM_ANIMATED = 0x00004000,
    STATE_SYSTEM_INVISIBLE = 0x00008000,
    STATE_SYSTEM_OFFSCREEN = 0x00010000,
    STATE_SYSTEM_SIZEABLE = 0x00020000,
    STATE_SYSTEM_MOVEABLE = 0x00040000,
    STATE_SYSTEM_SELFVOICING = 0x00080000,
    STATE_SYSTEM_FOCUSABLE = 0x00100000,
    STATE_SYSTEM_SELECTABLE = 0x00200000,
    STATE_SYSTEM_LINKED = 0x00400000,
    STATE_SYSTEM_TRAVERSED = 0x00800000,
    STATE_SYSTEM_MULTISELECTABLE = 0x01000000,
    STATE_SYSTEM_EXTSELECTABLE = 0x02000000,
    STATE_SYSTEM_PROTECTED = 0x20000000,
    STATE_SYSTEM_HASPOPUP = 0x40000000,
};

enum : LONG {
    SELFLAG_TAKEFOCUS = 1,
    SELFLAG_TAKESELECTION = 2,
    SELFLAG_EXTENDSELECTION = 4,
    SELFLAG_ADDSELECTION = 8,
    SELFLAG_REMOVESELECTION = 16,
};
enum : LONG {
    NAVDIR_UP = 1,
    NAVDIR_DOWN = 2,
    NAVDIR_LEFT = 3,
    NAVDIR_RIGHT = 4,
    NAVDIR_NEXT = 5,
    NAVDIR_PREVIOUS = 6,
    NAVDIR_FIRSTCHILD = 7,
    NAVDIR_LASTCHILD = 8,
};

enum : DWORD {
    EVENT_SYSTEM_ALERT = 0x0002,
    EVENT_SYSTEM_MENUSTART = 0x0004,
    EVENT_SYSTEM_MENUEND = 0x0005,
    EVENT_SYSTEM_MENUPOPUPSTART = 0x0006,
    EVENT_SYSTEM_MENUPOPUPEND = 0x0007,
    EVENT_OBJECT_CREATE = 0x8000,
    EVENT_OBJECT_DESTROY = 0x8001,
    EVENT_OBJECT_SHOW = 0x8002,
    EVENT_OBJECT_HIDE = 0x8003,
    EVENT_OBJECT_REORDER = 0x8004,
    EVENT_OBJECT_FOCUS = 0x8005,
    EVENT_OBJECT_SELECTION = 0x8006,
    EVENT_OBJECT_SELECTIONADD = 0x8007,
    EVENT_OBJECT_SELECTIONREMOVE = 0x8008,
    EVENT_OBJECT_SELECTIONWITHIN = 0x8009,
    EVENT_OBJECT_STATECHANGE = 0x800A,
    EVENT_OBJECT_LOCATIONCHANGE = 0x800B,
    EVENT_OBJECT_NAMECHANGE = 0x800C,
    EVENT_OBJECT_DESCRIPTIONCHANGE = 0x800D,
    EVENT_OBJECT_VALUECHANGE = 0x800E,
    EVENT_OBJECT_TEXTSELECTIONCHANGED = 0x8014, // or the caret's place
};

constexpr HRESULT RPC_E_DISCONNECTED = HRESULT(0x80010108);

// Children are named by numbers from 1, CHILDID_SELF is the object itself.
struct IAccessible : IDispatch {
    virtual HRESULT get_accParent(IDispatch** parent) = 0;
    virtual HRESULT get_accChildCount(LONG* count) = 0;
    virtual HRESULT get_accChild(VARIANT child, IDispatch** object) = 0; // S_FALSE: it is a number only
    virtual HRESULT get_accName(VARIANT child, BSTR* name) = 0;
    virtual HRESULT get_accValue(VARIANT child, BSTR* value) = 0;
    virtual HRESULT get_accDescription(VARIANT child, BSTR* description) = 0;
    virtual HRESULT get_accRole(VARIANT child, VARIANT* role) = 0;
    virtual HRESULT get_accState(VARIANT child, VARIANT* state) = 0;
    virtual HRESULT get_accHelp(VARIANT child, BSTR* help) = 0;
    virtual HRESULT get_accHelpTopic(BSTR* file, VARIANT child, LONG* topic) = 0;
    virtual HRESULT get_accKeyboardShortcut(VARIANT child, BSTR* shortcut) = 0;
    virtual HRESULT get_accFocus(VARIANT* child) = 0;
    virtual HRESULT get_accSelection(VARIANT* children) = 0;
    virtual HRESULT get_accDefaultAction(VARIANT child, BSTR* action) = 0;
    virtual HRESULT accSelect(LONG flags, VARIANT child) = 0;
    virtual HRESULT accLocation(LONG* left, LONG* top, LONG* width, LONG* height, VARIANT child) = 0;
    virtual HRESULT accNavigate(LONG direction, VARIANT start, VARIANT* end) = 0;
    virtual HRESULT accHitTest(LONG left, LONG top, VARIANT* child) = 0;
    virtual HRESULT accDoDefaultAction(VARIANT child) = 0;
    virtual HRESULT put_accName(VARIANT child, BSTR name) = 0;
    virtual HRESULT put_accValue(VARIANT child, BSTR value) = 0;
};
INTERFACE_ID(IAccessible, IDispatch, "618736e0-3c3d-11cf-810c-00aa00389b71")

struct IOleWindow : IUnknown {
    virtual HRESULT GetWindow(HWND* window) = 0;
    virtual HRESULT ContextSensitiveHelp(BOOL enterMode) = 0;
};
INTERFACE_ID(IOleWindow, IUnknown, "00000114-0000-0000-c000-000000000046")

// Packs an object into the answer to WM_GETOBJECT and takes it out again; between the two it holds a reference.
LRESULT LresultFromObject(REFIID iid, WPARAM wParam, IUnknown* object);
HRESULT ObjectFromLresult(LRESULT result, REFIID iid, WPARAM wParam, void** object);

// The window's own object, or the standard one.
HRESULT AccessibleObjectFromWindow(HWND window, DWORD part, REFIID iid, void** object);
HRESULT CreateStdAccessibleObject(HWND window, LONG part, REFIID iid, void** object);

void NotifyWinEvent(DWORD event, HWND window, LONG part, LONG child);
// Takes the object away from everybody outside who still holds it, as its end is near.
HRESULT CoDisconnectObject(IUnknown* object, DWORD reserved);
