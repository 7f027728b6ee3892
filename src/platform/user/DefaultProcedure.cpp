// What windows do when they leave a message to the system.

#include <algorithm>
#include <utility>

#include "platform/base/String.h"
#include "platform/gdi/DeviceContext.h"
#include "platform/gdi/Icons.h"
#include "platform/system/Settings.h"
#include "platform/system/Sound.h"
#include "platform/user/Dialogs.h"
#include "platform/user/DialogsInternal.h"
#include "platform/user/Keys.h"
#include "platform/user/Menus.h"
#include "platform/user/MenusBar.h"
#include "platform/user/Queue.h"
#include "platform/user/SelectedText.h"
#include "platform/user/Window.h"

namespace platform
{

namespace
{

// --- Text

LRESULT SetText(HWND handle, LPCWSTR text)
{
    Window* window = WindowOf(handle);
    // A resource number in place of a pointer is no address and must not be read as text, so it
    // gives an empty text, as null does.
    window->text = text && !IS_INTRESOURCE(text) ? text : u"";
    SetHostTitle(*window);
    if (window->drewFrame && IsShown(*window))
        PaintFrame(handle, nullptr);
    return TRUE;
}

// The size counts the closing zero: "abcdef" with a size of 4 gives "abc" and returns 3. A size of
// 0 has to leave first, since size - 1 would wrap around to a huge number.
LRESULT CopyText(const std::u16string& text, WPARAM size, LPWSTR buffer)
{
    if (!size || !buffer)
        return 0;
    size_t length = text.copy(buffer, size - 1);
    buffer[length] = 0;
    return LRESULT(length);
}

// --- Place

LRESULT CalculateClientArea(HWND handle, WPARAM wParam, LPARAM lParam)
{
    Window* window = WindowOf(handle);
    // With wParam set, lParam points to NCCALCSIZE_PARAMS, whose first rectangle is the new place
    // of the window; otherwise it points to a plain RECT. Both come in as the whole window and are
    // shrunk in place to the client area.
    RECT& rect = wParam ? reinterpret_cast<NCCALCSIZE_PARAMS*>(lParam)->rgrc[0] : *reinterpret_cast<RECT*>(lParam);
    if (window->style & WS_MINIMIZE) {
        rect.right = rect.left;
        rect.bottom = rect.top;
        return 0;
    }
    FrameEdges edges = FrameEdgesOf(window->style, window->exStyle, GetDpiForWindow(handle));
    rect.left += edges.left;
    rect.top += edges.top;
    rect.right -= edges.right;
    rect.bottom -= edges.bottom;
    if (window->top && GetMenu(handle))
        rect.top += GetSystemMetrics(SM_CYMENU);
    int barWidth = GetSystemMetrics(SM_CXVSCROLL);
    int barHeight = GetSystemMetrics(SM_CYHSCROLL);
    // Mirroring swaps the side of the vertical bar, and the style swaps it again: a mirrored
    // window without WS_EX_LEFTSCROLLBAR has its bar on the left, and one with it on the right.
    const bool isBarLeft = bool(window->exStyle & WS_EX_LEFTSCROLLBAR) != IsMirrored(*window);
    if (window->style & WS_VSCROLL && Width(rect) >= barWidth)
        (isBarLeft ? rect.left : rect.right) += isBarLeft ? barWidth : -barWidth;
    if (window->style & WS_HSCROLL && Height(rect) > barHeight)
        rect.bottom -= barHeight;
    // In a small window the edges, menu and bars can take more than there is. The client area then
    // ends up empty instead of having a negative size.
    rect.right = std::max(rect.right, rect.left);
    rect.bottom = std::max(rect.bottom, rect.top);
    if (!wParam)
        return 0;
    // Only the form with parameters has a meaning for the result: the class styles decide whether
    // a change of width or height redraws the whole window.
    UINT style = window->windowClass->style;
    return (style & CS_HREDRAW ? WVR_HREDRAW : 0) | (style & CS_VREDRAW ? WVR_VREDRAW : 0);
}

// Runs before a new place takes effect and changes the proposed size in place. Windows with a
// sizing border are limited, and so are those that are neither popup nor child.
LRESULT LimitPlace(HWND handle, WINDOWPOS& position)
{
    Window* window = WindowOf(handle);
    bool isLimited = window->style & WS_THICKFRAME || !(window->style & (WS_POPUP | WS_CHILD));
    if (position.flags & SWP_NOSIZE || !isLimited || window->style & WS_MINIMIZE)
        return 0;
    MINMAXINFO limits = AskMinMax(handle);
    position.cx = std::min<int>(position.cx, limits.ptMaxTrackSize.x);
    position.cy = std::min<int>(position.cy, limits.ptMaxTrackSize.y);
    // The minimum is applied last and so wins over a smaller maximum: a width of 150 with a
    // maximum of 100 and a minimum of 120 becomes 100 and then 120.
    position.cx = std::max<int>(position.cx, limits.ptMinTrackSize.x);
    position.cy = std::max<int>(position.cy, limits.ptMinTrackSize.y);
    return 0;
}

// Turns one finished change of place into the separate messages for moving and sizing. A window
// that handles WM_WINDOWPOSCHANGED without passing it on here therefore doesn't get them from this
// path.
void TellPlace(HWND handle, const WINDOWPOS& position)
{
    Window* window = WindowOf(handle);
    if (!(position.flags & SWP_NOCLIENTMOVE)) {
        TellMove(*window);
        // The window's own code may run during the move message and destroy it, so the old pointer
        // can't be used any more.
        window = WindowOf(handle);
    }
    // A change between normal, minimized and maximized is told even if the client area kept its
    // size, because the state travels in the WM_SIZE message too.
    if (!window || (position.flags & SWP_NOCLIENTSIZE && !(position.flags & SWP_STATECHANGED)))
        return;
    // Cleared before the message goes out, so that code running inside WM_SIZE already finds it
    // settled.
    window->needsSize = false;
    WPARAM state = window->style & WS_MINIMIZE   ? SIZE_MINIMIZED
                   : window->style & WS_MAXIMIZE ? SIZE_MAXIMIZED
                                                 : SIZE_RESTORED;
    SendMessageW(handle, WM_SIZE, state, MAKELPARAM(Width(window->client), Height(window->client)));
}

LRESULT SetRedraw(HWND handle, bool on)
{
    // The window counts as hidden while it is off, without anybody being told.
    Window* window = WindowOf(handle);
    window->style = on ? window->style | WS_VISIBLE : window->style & ~WS_VISIBLE;
    RebindDeviceContexts(TopLevelOf(*window));
    return 0;
}

// --- Painting

HBRUSH BackgroundOf(const Window& window)
{
    HBRUSH brush = window.windowClass->background;
    auto number = reinterpret_cast<ULONG_PTR>(brush);
    // A class may give a system colour number plus one instead of a brush: COLOR_WINDOW + 1 is 6
    // and yields the brush of colour 5. The one is added so that colour 0 differs from null, which
    // means no background.
    return number && number <= 31 ? GetSysColorBrush(int(number - 1)) : brush;
}

// FALSE tells the caller that the background is still to be erased, which happens when the class
// has no brush. An empty clip region needs no filling but counts as erased.
LRESULT EraseBackground(HWND handle, HDC dc)
{
    HBRUSH brush = BackgroundOf(*WindowOf(handle));
    if (!brush)
        return FALSE;
    RECT rect{};
    if (GetClipBox(dc, &rect) != NULLREGION)
        FillRect(dc, &rect, brush);
    return TRUE;
}

// BeginPaint is what marks the invalid area as done. Without this pair the area would stay invalid
// and WM_PAINT would come again and again.
LRESULT PaintNothing(HWND handle)
{
    PAINTSTRUCT paint;
    BeginPaint(handle, &paint);
    EndPaint(handle, &paint);
    return 0;
}

// The text background set in the device context and the returned brush use the same colour, so
// that the ground behind the letters matches the rest of the control.
HBRUSH ControlColors(HDC dc, UINT message)
{
    bool isField = message == WM_CTLCOLOREDIT || message == WM_CTLCOLORLISTBOX;
    int color = isField ? COLOR_WINDOW : message == WM_CTLCOLORSCROLLBAR ? COLOR_SCROLLBAR : COLOR_3DFACE;
    SetTextColor(dc, GetSysColor(COLOR_WINDOWTEXT));
    SetBkColor(dc, GetSysColor(color));
    return GetSysColorBrush(color);
}

// --- Mouse

LPCWSTR CursorOfHit(LRESULT hit)
{
    switch (hit) {
    case HTLEFT:
    case HTRIGHT: return IDC_SIZEWE;
    case HTTOP:
    case HTBOTTOM: return IDC_SIZENS;
    case HTTOPLEFT:
    case HTBOTTOMRIGHT: return IDC_SIZENWSE;
    case HTTOPRIGHT:
    case HTBOTTOMLEFT: return IDC_SIZENESW;
    default: return IDC_ARROW;
    }
}

LRESULT ChooseCursor(HWND handle, HWND target, LRESULT hit, UINT message)
{
    Window* window = WindowOf(handle);
    // HTERROR comes for windows that can't take the mouse, such as the disabled owner of a dialog.
    // A press beeps and brings forward the popup that blocks it, while a mere move does nothing
    // but end the search for a cursor.
    if (hit == HTERROR) {
        bool isPress = message == WM_LBUTTONDOWN || message == WM_RBUTTONDOWN || message == WM_MBUTTONDOWN;
        if (isPress) {
            HWND popup = GetLastActivePopup(GetAncestor(handle, GA_ROOTOWNER));
            if (popup && popup != handle && IsWindowEnabled(popup)) {
                SetForegroundWindow(popup);
                // The desktop has raised what was pressed, such as a floating bar over the dialog before both.
                const Window* dialog = WindowOf(popup);
                if (dialog && dialog->top && dialog->top->id && popup != GetAncestor(handle, GA_ROOT))
                    host::RaiseWindow(dialog->top->id);
            }
            MessageBeep(0);
        }
        return TRUE;
    }
    bool isEdge = hit >= HTSIZEFIRST && hit <= HTSIZELAST;
    // The parent may choose first, except over sizing edges. It gets the same target, so if it
    // also ends up here, handle differs from target: it asks nobody further, sets nothing over the
    // client area and returns FALSE, and the child goes on with its own cursor.
    if (window->IsChild() && !isEdge && handle == target &&
        SendMessageW(window->parent->handle, WM_SETCURSOR, reinterpret_cast<WPARAM>(target), MAKELPARAM(hit, message)))
        return TRUE;
    // The parent's code may have destroyed this window; TRUE then stops further work on it.
    if (!WindowOf(handle))
        return TRUE;
    auto cursor = reinterpret_cast<HCURSOR>(GetClassLongPtrW(handle, GCLP_HCURSOR));
    if (hit != HTCLIENT)
        cursor = LoadCursorW(nullptr, CursorOfHit(hit));
    if (!cursor || handle != target)
        return FALSE;
    SetCursor(cursor);
    return TRUE;
}

// The question climbs from child to parent until one gives an answer other than 0. It stops below
// the root of the window tree, which has no parent itself, and the default is to activate.
LRESULT AskParentToActivate(HWND handle, WPARAM wParam, LPARAM lParam)
{
    Window* window = WindowOf(handle);
    if (window->IsChild() && window->parent->parent) {
        LRESULT answer = SendMessageW(window->parent->handle, WM_MOUSEACTIVATE, wParam, lParam);
        if (answer)
            return answer;
    }
    return MA_ACTIVATE;
}

// Messages that nobody wanted go up to the parent.
LRESULT PassToParent(HWND handle, UINT message, WPARAM wParam, LPARAM lParam)
{
    Window* window = WindowOf(handle);
    if (!window->IsChild() || !window->parent->parent)
        return 0;
    return SendMessageW(window->parent->handle, message, wParam, lParam);
}

// Many windows hand the wheel down to a child. When that one can't use it either, it goes on past them.
LRESULT PassWheelUp(HWND handle, UINT message, WPARAM wParam, LPARAM lParam)
{
    // Holds the windows whose wheel message is on its way up at this moment. If a child passes it
    // to its parent and the parent hands it down again, the child is found here once, so the
    // second pass starts from the parent and reaches the grandparent instead of going round
    // forever.
    static std::vector<HWND> passing;
    HWND next = handle;
    for (auto times = std::ranges::count(passing, handle); times > 0 && next; --times)
        next = GetAncestor(next, GA_PARENT);
    if (!WindowOf(next))
        return 0;
    // Adding before the call and removing after it keeps the list in step with the nested calls. A
    // return between the two would make later wheel messages skip a parent.
    passing.push_back(handle);
    LRESULT answer = PassToParent(next, message, wParam, lParam);
    passing.pop_back();
    return answer;
}

// By the window's own bar, or by one that lies in it. False where there is nothing to scroll.
bool ScrollSideways(HWND handle, int delta)
{
    Window* window = WindowOf(handle);
    // A bar can move only if its range is larger than its page: 0 to 99 with a page of 100 gives
    // 99 >= 100 and fails, while a page of 10 passes. A page of 0 counts as 1, so that the range 0
    // to 0 fails too.
    auto canScroll = [](HWND bar, int which) {
        SCROLLINFO info{sizeof(info), SIF_RANGE | SIF_PAGE, 0, 0, 0, 0, 0};
        return GetScrollInfo(bar, which, &info) && info.nMax - info.nMin >= int(std::max(info.nPage, 1U));
    };
    HWND bar = nullptr;
    for (Window* child = window->firstChild; child && !bar; child = child->next) {
        // SBS_VERT must be absent, as horizontal bars alone count. A bar found among the children
        // takes precedence over the window's own.
        bool isBar = child->style & WS_VISIBLE && !(child->style & (SBS_VERT | WS_DISABLED)) &&
                     lstrcmpiW(child->windowClass->name.c_str(), u"ScrollBar") == 0;
        if (isBar && canScroll(child->handle, SB_CTL))
            bar = child->handle;
    }
    if (!bar && (!(window->style & WS_HSCROLL) || !canScroll(handle, SB_HORZ)))
        return false;
    // Stays at 3 if the setting can't be read.
    UINT characters = 3;
    SystemParametersInfoW(SPI_GETWHEELSCROLLCHARS, 0, &characters, 0);
    WPARAM code = delta > 0 ? SB_LINERIGHT : SB_LINELEFT;
    // A full notch of 120 with 3 characters sends three line messages, and a delta of 40 sends
    // one. The handler may destroy the window, hence the test before each. The bar is null when
    // the window's own one scrolls, as WM_HSCROLL expects.
    for (int step = std::abs(delta) * int(characters) / WHEEL_DELTA; step > 0 && IsWindow(handle); --step)
        SendMessageW(handle, WM_HSCROLL, code, LPARAM(bar));
    return true;
}

void OpenSystemMenu(HWND handle, POINT point)
{
    Window* window = WindowOf(handle);
    HMENU menu = window->style & WS_SYSMENU ? GetSystemMenu(handle, FALSE) : nullptr;
    if (!menu)
        return;
    DWORD style = window->style;
    auto enable = [&](UINT command, bool on) { EnableMenuItem(menu, command, on ? MF_ENABLED : MF_GRAYED); };
    bool isNormal = !(style & (WS_MINIMIZE | WS_MAXIMIZE));
    // The commands follow the present state on each opening: a maximized window can be restored
    // but not moved, sized or maximized again.
    enable(SC_RESTORE, !isNormal);
    enable(SC_MOVE, !(style & WS_MAXIMIZE));
    enable(SC_SIZE, isNormal && style & WS_THICKFRAME);
    enable(SC_MINIMIZE, style & WS_MINIMIZEBOX && !(style & WS_MINIMIZE));
    enable(SC_MAXIMIZE, style & WS_MAXIMIZEBOX && !(style & WS_MAXIMIZE));
    // Sent after the defaults are set, so that the window can still change the items before the
    // menu is seen.
    SendMessageW(handle, WM_INITMENUPOPUP, reinterpret_cast<WPARAM>(menu), MAKELPARAM(0, TRUE));
    // TPM_RETURNCMD makes the menu return the choice instead of sending it, with 0 if the user
    // chose nothing. It is then posted, so that the command runs after this call has ended, and
    // only if the window outlived the menu.
    UINT command = UINT(TrackPopupMenu(menu, TPM_RETURNCMD | TPM_RIGHTBUTTON, point.x, point.y, 0, handle, nullptr));
    if (command && WindowOf(handle))
        PostMessageW(handle, WM_SYSCOMMAND, command, MAKELPARAM(point.x, point.y));
}

POINT BelowIcon(const Window& window)
{
    const LONG x = GetSystemMetrics(SM_CXFRAME), y = GetSystemMetrics(SM_CYFRAME) + GetSystemMetrics(SM_CYCAPTION);
    // An empty rectangle serves to convert a single point. With a frame of 4 and a caption of 20,
    // it is the point (4, 24) of the frame in screen coordinates.
    const RECT corner = FrameToScreen(window, {x, y, x, y});
    return {corner.left, corner.top};
}

bool IsSystemButton(LRESULT hit)
{
    return hit == HTMINBUTTON || hit == HTMAXBUTTON || hit == HTCLOSE || hit == HTHELP;
}

// Most presses become system commands that come back through the window procedure, so a window can
// catch them before SystemCommand acts. The menu bar and the caption buttons are tracked directly.
LRESULT PressFrame(HWND handle, LRESULT hit, LPARAM lParam)
{
    Window* window = WindowOf(handle);
    if (hit == HTCAPTION) {
        // The top-level window comes forward even if the caption belongs to a child. Activation
        // runs the window's code, so the handle is tested again before the move starts.
        Activate(TopLevelOf(*window).handle, true);
        if (WindowOf(handle))
            SendMessageW(handle, WM_SYSCOMMAND, SC_MOVE | HTCAPTION, lParam);
    } else if (hit >= HTSIZEFIRST && hit <= HTSIZELAST) {
        // The hit codes and the WMSZ edges have the same order, so a shift converts them:
        // HTBOTTOMRIGHT is 17, less 10 plus 1 gives 8, WMSZ_BOTTOMRIGHT. The edge travels in the
        // low four bits of the command.
        SendMessageW(handle, WM_SYSCOMMAND, SC_SIZE | WPARAM(hit - HTSIZEFIRST + WMSZ_LEFT), lParam);
    } else if (hit == HTSYSMENU) {
        SendMessageW(handle, WM_SYSCOMMAND, SC_MOUSEMENU | HTSYSMENU, lParam);
    } else if (hit == HTMENU && GetMenu(handle)) {
        ClickMenuBar(handle, {GET_X_LPARAM(lParam), GET_Y_LPARAM(lParam)});
    } else if (hit == HTHSCROLL || hit == HTVSCROLL) {
        SendMessageW(handle, WM_SYSCOMMAND, (hit == HTHSCROLL ? SC_HSCROLL : SC_VSCROLL) | WPARAM(hit), lParam);
    } else if (IsSystemButton(hit) && window->drewFrame) {
        TrackCaptionButton(handle, int(hit));
    }
    return 0;
}

// On the caption it switches between maximized and restored if there is a maximize box, and does
// nothing otherwise. On the icon it closes; elsewhere the second click counts as another press, so
// that quick clicks on a scroll bar aren't lost.
LRESULT DoubleClickFrame(HWND handle, LRESULT hit, LPARAM lParam)
{
    Window* window = WindowOf(handle);
    if (hit == HTCAPTION && window->style & WS_MAXIMIZEBOX)
        SendMessageW(handle, WM_SYSCOMMAND, window->style & (WS_MAXIMIZE | WS_MINIMIZE) ? SC_RESTORE : SC_MAXIMIZE, 0);
    else if (hit == HTSYSMENU)
        SendMessageW(handle, WM_SYSCOMMAND, SC_CLOSE, 0);
    else if (hit != HTCAPTION)
        return PressFrame(handle, hit, lParam);
    return 0;
}

// --- Commands of the system menu

LRESULT SystemCommand(HWND handle, WPARAM wParam, LPARAM lParam)
{
    // A hook that answers other than 0 has forbidden the command.
    if (CallHooks(WH_CBT, HCBT_SYSCOMMAND, wParam, lParam))
        return 0;
    POINT point{GET_X_LPARAM(lParam), GET_Y_LPARAM(lParam)};
    // The low four bits carry the edge or hit code that PressFrame added, so they are masked off
    // to find the command. SizeOrMove gets the whole value because it may need them.
    switch (wParam & 0xFFF0) {
    case SC_SIZE:
    case SC_MOVE: SizeOrMove(handle, UINT(wParam), point); break;
    case SC_MINIMIZE: ShowWindow(handle, SW_MINIMIZE); break;
    case SC_MAXIMIZE: ShowWindow(handle, SW_MAXIMIZE); break;
    case SC_RESTORE: ShowWindow(handle, SW_RESTORE); break;
    case SC_CLOSE: SendMessageW(handle, WM_CLOSE, 0, 0); break;
    case SC_VSCROLL: TrackScrollBar(handle, SB_VERT, point); break;
    case SC_HSCROLL: TrackScrollBar(handle, SB_HORZ, point); break;
    case SC_MOUSEMENU:
    case SC_KEYMENU:
        // A key other than the space bar is meant for the menu bar, and lParam 0 stands for Alt or
        // F10 without a letter. Alt with the space bar and a click on the icon go on to the system
        // menu below.
        if (wParam == SC_KEYMENU && lParam != ' ') {
            if (!GetMenu(handle)) { // it may show a menu of its own making
                if (lParam)
                    SendMessageW(handle, WM_MENUCHAR, MAKEWPARAM(lParam, MF_SYSMENU), 0);
            } else if (!OpenMenuBar(handle, char16_t(lParam))) {
                MessageBeep(0);
            }
            break;
        }
        OpenSystemMenu(handle, BelowIcon(*WindowOf(handle)));
        break;
    default: break;
    }
    return 0;
}

// --- Keys

LRESULT SystemKeyDown(HWND handle, WPARAM key, LPARAM lParam)
{
    HWND top = GetAncestor(handle, GA_ROOT);
    // The upper half of lParam holds the key flags, so the flag has to be moved up by 16 bits. F10
    // arrives as a system key without Alt as well.
    bool withAlt = lParam & KF_ALTDOWN << 16;
    if (key == VK_F4 && withAlt && !(WindowOf(top)->windowClass->style & CS_NOCLOSE))
        PostMessageW(top, WM_SYSCOMMAND, SC_CLOSE, 0);
    else if (key == VK_F10 && GetKeyState(VK_SHIFT) < 0)
        SendMessageW(handle, WM_CONTEXTMENU, reinterpret_cast<WPARAM>(handle), -1);
    return 0;
}

LRESULT SystemKeyUp(HWND handle, WPARAM key)
{
    // Shift with F10 is left out, as it has already asked for the context menu in SystemKeyDown.
    if (key == VK_MENU || (key == VK_F10 && GetKeyState(VK_SHIFT) >= 0))
        SendMessageW(GetAncestor(handle, GA_ROOT), WM_SYSCOMMAND, SC_KEYMENU, 0);
    return 0;
}

LRESULT AskForHelp(HWND handle)
{
    HELPINFO info{sizeof info, HELPINFO_WINDOW};
    // Only a child has a control number; in other windows the same place stands for the menu.
    if (GetWindowLongPtrW(handle, GWL_STYLE) & WS_CHILD)
        info.iCtrlId = GetDlgCtrlID(handle);
    info.hItemHandle = handle;
    GetCursorPos(&info.MousePos);
    return SendMessageW(handle, WM_HELP, 0, reinterpret_cast<LPARAM>(&info));
}

LRESULT SystemCharacter(HWND handle, WPARAM character)
{
    // These keys with Alt aren't menu letters; going on would look for them in the menu bar and
    // beep.
    if (character == VK_RETURN || character == VK_ESCAPE)
        return 0;
    Window* window = WindowOf(handle);
    HWND top = TopLevelOf(*window).handle;
    if (character == ' ')
        SendMessageW(top, WM_SYSCOMMAND, SC_KEYMENU, ' ');
    else
        SendMessageW(top, WM_SYSCOMMAND, SC_KEYMENU, LPARAM(character));
    return 0;
}

// --- Keyboard cues

LRESULT ChangeCues(HWND handle, WPARAM wParam)
{
    UINT action = LOWORD(wParam);
    UINT flags = HIWORD(wParam);
    // The setting turns the first request into a plain one: cues that are always wanted clear both
    // hiding flags, otherwise both are set.
    if (action == UIS_INITIALIZE) {
        BOOL always = FALSE;
        SystemParametersInfoW(SPI_GETKEYBOARDCUES, 0, &always, 0);
        action = always ? UIS_CLEAR : UIS_SET;
        flags = UISF_HIDEFOCUS | UISF_HIDEACCEL;
    }
    Window* window = WindowOf(handle);
    // The request climbs to the top-level window, which then sends WM_UPDATEUISTATE down. Changing
    // the flags right here would leave the other controls of the same window in a different state.
    if (window->IsChild() && window->parent->parent)
        return SendMessageW(window->parent->handle, WM_CHANGEUISTATE, MAKEWPARAM(action, flags), 0);
    return SendMessageW(handle, WM_UPDATEUISTATE, MAKEWPARAM(action, flags), 0);
}

LRESULT UpdateCues(HWND handle, WPARAM wParam)
{
    Window* window = WindowOf(handle);
    bool hides = LOWORD(wParam) != UIS_CLEAR;
    UINT flags = HIWORD(wParam);
    if (flags & UISF_HIDEFOCUS)
        window->hidesFocus = hides;
    if (flags & UISF_HIDEACCEL)
        window->hidesAccelerators = hides;
    // Each child that leaves the message to the system does the same for its own children, so the
    // state spreads through the tree.
    for (HWND child : ChildrenOf(*window))
        SendMessageW(child, WM_UPDATEUISTATE, wParam, 0);
    return 0;
}

// --- Icons and caption

HICON SetIcon(HWND handle, WPARAM kind, HICON icon)
{
    Window* window = WindowOf(handle);
    WindowExtras& extras = window->Extras();
    // A reference, so that the exchange below writes into the chosen place. The old icon is
    // returned and not destroyed here.
    HICON& place = kind == ICON_BIG ? extras.icon : extras.smallIcon;
    HICON old = std::exchange(place, icon);
    SetHostIcon(*window);
    if (window->drewFrame && IsShown(*window))
        PaintFrame(handle, nullptr);
    return old;
}

HICON GetIcon(const Window& window, WPARAM kind)
{
    if (!window.extras)
        return nullptr;
    if (kind == ICON_BIG)
        return window.extras->icon;
    HICON icon = window.extras->smallIcon;
    // ICON_SMALL reports just what was set, even if that is null, while the other small kind falls
    // back to the icon of the class.
    return icon || kind == ICON_SMALL ? icon : window.windowClass->smallIcon;
}

}

}

using namespace platform;

// Sends each message to its helper above. The first test also protects them, since many use the
// result of WindowOf without looking; a new helper called from here may do so until it sends a
// message that could destroy the window. The root of the tree, which has no parent, gets 0 for
// everything.
LRESULT DefWindowProcW(HWND handle, UINT message, WPARAM wParam, LPARAM lParam)
{
    Window* window = WindowOf(handle);
    if (!window || !window->parent)
        return 0;
    switch (message) {
    case WM_NCCREATE: {
        auto* create = reinterpret_cast<const CREATESTRUCT*>(lParam);
        if (create && create->lpszName && !IS_INTRESOURCE(create->lpszName))
            window->text = create->lpszName;
        // FALSE would make the creation of the window fail.
        return TRUE;
    }
    case WM_NCCALCSIZE: return CalculateClientArea(handle, wParam, lParam);
    case WM_NCPAINT: PaintFrame(handle, reinterpret_cast<HRGN>(wParam)); return 0;
    case WM_NCHITTEST: return HitTestFrame(handle, {GET_X_LPARAM(lParam), GET_Y_LPARAM(lParam)});
    case WM_NCACTIVATE:
        window->isActiveFrame = wParam;
        // With -1 the caller wants the state noted but the frame not painted.
        if (lParam != -1)
            PaintFrame(handle, nullptr);
        return TRUE;
    // Hit codes can be negative, so the low word is widened with its sign; HTERROR would otherwise
    // arrive as 65534 instead of -2.
    case WM_NCLBUTTONDOWN: return PressFrame(handle, LRESULT(SHORT(LOWORD(wParam))), lParam);
    case WM_NCLBUTTONDBLCLK: return DoubleClickFrame(handle, LRESULT(SHORT(LOWORD(wParam))), lParam);
    case WM_NCMOUSEMOVE: HoverCaptionButton(handle, SHORT(LOWORD(wParam))); return 0;
    case WM_NCMOUSELEAVE: HoverCaptionButton(handle, HTNOWHERE); return 0;
    case WM_NCRBUTTONUP:
        if (wParam == HTCAPTION || wParam == HTSYSMENU)
            SendMessageW(handle, WM_CONTEXTMENU, reinterpret_cast<WPARAM>(handle), lParam);
        return 0;
    case WM_RBUTTONUP: {
        POINT point{GET_X_LPARAM(lParam), GET_Y_LPARAM(lParam)};
        ClientToScreen(handle, &point);
        SendMessageW(handle, WM_CONTEXTMENU, reinterpret_cast<WPARAM>(handle), MAKELPARAM(point.x, point.y));
        return 0;
    }
    case WM_CONTEXTMENU: {
        if (window->IsChild())
            return PassToParent(handle, message, wParam, lParam);
        POINT point{GET_X_LPARAM(lParam), GET_Y_LPARAM(lParam)};
        // An lParam of -1 means that the keyboard asked, so there is no point to test. The window
        // is looked up again afterwards because the hit test runs its code.
        LRESULT hit = lParam == -1 ? HTNOWHERE : SendMessageW(handle, WM_NCHITTEST, 0, lParam);
        if ((hit == HTCAPTION || hit == HTSYSMENU) && WindowOf(handle) && WindowOf(handle)->drewFrame)
            OpenSystemMenu(handle, point);
        return 0;
    }
    case WM_SYSCOMMAND: return SystemCommand(handle, wParam, lParam);

    case WM_SETTEXT: return SetText(handle, reinterpret_cast<LPCWSTR>(lParam));
    case WM_GETTEXT: return CopyText(window->text, wParam, reinterpret_cast<LPWSTR>(lParam));
    case WM_GETTEXTLENGTH: return LRESULT(window->text.size());
    case WM_SETICON: return reinterpret_cast<LRESULT>(SetIcon(handle, wParam, reinterpret_cast<HICON>(lParam)));
    case WM_GETICON: return reinterpret_cast<LRESULT>(GetIcon(*window, wParam));
    case WM_GETTITLEBARINFOEX: return DescribeTitleBar(handle, *reinterpret_cast<TITLEBARINFOEX*>(lParam));

    case WM_PAINT: return PaintNothing(handle);
    case WM_ERASEBKGND:
    case WM_ICONERASEBKGND: return EraseBackground(handle, reinterpret_cast<HDC>(wParam));
    case WM_PRINT: return PrintWindowInto(handle, reinterpret_cast<HDC>(wParam), UINT(lParam));
    case WM_SETREDRAW: return SetRedraw(handle, wParam);
    case WM_SYNCPAINT: SendErase(handle); return 0;
    case WM_NEXTDLGCTL: return FollowNextControl(handle, wParam, lParam);
    case WM_CTLCOLORMSGBOX:
    case WM_CTLCOLOREDIT:
    case WM_CTLCOLORLISTBOX:
    case WM_CTLCOLORBTN:
    case WM_CTLCOLORDLG:
    case WM_CTLCOLORSCROLLBAR:
    case WM_CTLCOLORSTATIC: return reinterpret_cast<LRESULT>(ControlColors(reinterpret_cast<HDC>(wParam), message));

    case WM_WINDOWPOSCHANGING: return LimitPlace(handle, *reinterpret_cast<WINDOWPOS*>(lParam));
    case WM_WINDOWPOSCHANGED: TellPlace(handle, *reinterpret_cast<const WINDOWPOS*>(lParam)); return 0;
    case WM_DPICHANGED:
        // The message brings a suggested place for the new resolution, and taking it keeps the
        // window's size in proportion.
        if (const auto* place = reinterpret_cast<const RECT*>(lParam))
            SetWindowPos(handle, nullptr, place->left, place->top, Width(*place), Height(*place),
                         SWP_NOZORDER | SWP_NOACTIVATE);
        return 0;
    case WM_SHOWWINDOW:
        // The owner was minimized or restored.
        if (lParam && window->top && bool(window->style & WS_VISIBLE) != bool(wParam))
            ShowWindow(handle, wParam ? SW_SHOWNOACTIVATE : SW_HIDE);
        return 0;
    case WM_CLOSE: DestroyWindow(handle); return 0;
    case WM_QUERYOPEN:
    case WM_QUERYENDSESSION: return TRUE;

    case WM_ACTIVATE:
        // A high word other than 0 means that the window is minimized, and then it doesn't take
        // the focus.
        if (LOWORD(wParam) != WA_INACTIVE && !HIWORD(wParam))
            SetFocus(handle);
        return 0;
    case WM_MOUSEACTIVATE: return AskParentToActivate(handle, wParam, lParam);
    case WM_SETCURSOR:
        return ChooseCursor(handle, reinterpret_cast<HWND>(wParam), SHORT(LOWORD(DWORD_PTR(lParam))),
                            HIWORD(DWORD_PTR(lParam)));
    case WM_MOUSEHWHEEL:
        // Without anything to scroll sideways here, the message goes up to the parent just as the
        // vertical wheel does.
        if (ScrollSideways(handle, SHORT(HIWORD(wParam))))
            return 0;
        [[fallthrough]];
    case WM_MOUSEWHEEL: return PassWheelUp(handle, message, wParam, lParam);
    case WM_MBUTTONDOWN: PasteSelectedText(handle, lParam); return 0;
    case WM_APPCOMMAND:
    case WM_HELP: return PassToParent(handle, message, wParam, lParam);
    case WM_CANCELMODE:
        EndMenu();
        if (GetCapture() == handle)
            ReleaseCapture();
        return 0;

    case WM_SYSKEYDOWN: return SystemKeyDown(handle, wParam, lParam);
    case WM_SYSKEYUP: return SystemKeyUp(handle, wParam);
    case WM_SYSCHAR: return SystemCharacter(handle, wParam);
    case WM_KEYF1: return AskForHelp(handle);
    case WM_KEYUP:
        // The position -1 marks a menu asked for by keyboard, as with Shift and F10.
        if (wParam == VK_APPS)
            SendMessageW(handle, WM_CONTEXTMENU, reinterpret_cast<WPARAM>(handle), -1);
        return 0;
    case WM_CHANGEUISTATE: return ChangeCues(handle, wParam);
    case WM_UPDATEUISTATE: return UpdateCues(handle, wParam);
    case WM_QUERYUISTATE:
        return (window->hidesFocus ? UISF_HIDEFOCUS : 0) | (window->hidesAccelerators ? UISF_HIDEACCEL : 0);
    case WM_NOTIFYFORMAT: return lParam == NF_QUERY ? NFR_UNICODE : 0;
    default: return 0;
    }
}
