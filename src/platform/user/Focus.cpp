// Activation and focus. Both belong to the layer: the desktop only says which of its windows it prefers.

#include <algorithm>
#include <utility>
#include <vector>

#include "platform/com/Accessibility.h"
#include "platform/system/Time.h"
#include "platform/user/CaretComposition.h"
#include "platform/user/Queue.h"
#include "platform/user/Window.h"

namespace platform
{

InputState& Input()
{
    static InputState state;
    return state;
}

namespace
{

bool CanBeActive(const Window& window)
{
    return window.top && window.style & WS_VISIBLE && !(window.style & WS_DISABLED);
}

// Native pop-ups and tools never have the desktop's focus; their owner has it for them.
Window* FocusCarrier(HWND handle)
{
    for (Window* window = WindowOf(handle); window; window = WindowOf(window->top->owner)) {
        const host::WindowKind kind = window->top->native.kind;
        if (window->top->id && (kind == host::WindowKind::Frame || kind == host::WindowKind::Dialog))
            return window;
    }
    return nullptr;
}

// What the desktop said last, and what it was asked since. Its answers come late: one that is older than the wish
// must not undo it.
struct DesktopFocus {
    host::WindowId active = 0;
    host::WindowId wanted = 0;
    std::vector<host::WindowId> overtaken; // were wished for just before
    DWORD wantedAt = 0;
    bool mayBeUndone = false; // as a dialog closed: some window managers then choose for themselves
} desktopFocus;

constexpr DWORD PATIENCE = 500;

// While the user works in another program, a window may want the focus: a field that refuses its text as it is left,
// one whose palette closes a little later, a dialog that opens. It gets it when the user comes back, not from that
// program.
HWND waitingForFocus = nullptr;

bool IsUserElsewhere()
{
    return !Input().isForeground && !host::MayTakeFocus();
}

void GiveAwaitedFocus()
{
    HWND focus = std::exchange(waitingForFocus, nullptr);
    Window* window = WindowOf(focus);
    if (window && TopLevelOf(*window).handle == Input().active && IsWindowVisible(focus))
        SetFocus(focus);
}

void ExpectLateFocus(host::WindowId overtaken)
{
    if (GetTickCount() - desktopFocus.wantedAt >= PATIENCE)
        desktopFocus.overtaken.clear();
    desktopFocus.overtaken.push_back(overtaken);
}

void AskDesktopForFocus(HWND handle)
{
    Window* carrier = FocusCarrier(handle);
    if (!carrier)
        return;
    // What another window was wished for a moment ago is still to come.
    const bool isSettled = !desktopFocus.wanted || desktopFocus.wanted == carrier->top->id;
    if (isSettled && carrier->top->id == desktopFocus.active)
        return;
    if (desktopFocus.wanted && desktopFocus.wanted != carrier->top->id)
        ExpectLateFocus(desktopFocus.wanted);
    desktopFocus.wanted = carrier->top->id;
    std::erase(desktopFocus.overtaken, desktopFocus.wanted);
    desktopFocus.wantedAt = GetTickCount();
    const Window* before = WindowOfHost(desktopFocus.active);
    desktopFocus.mayBeUndone = before && !(before->style & WS_VISIBLE);
    host::ActivateWindow(carrier->top->id);
}

bool IsLateAnswer(host::WindowId active)
{
    // A window may give itself the focus once more while it closes: what comes then is no answer to that.
    bool isLate = WindowOfHost(desktopFocus.wanted) && desktopFocus.wanted != active &&
                  GetTickCount() - desktopFocus.wantedAt < PATIENCE;
    if (!isLate)
        desktopFocus.wanted = 0;
    return isLate;
}

// A window that is only now shown gets the focus last, though the program has gone on to another one.
bool IsOvertaken(host::WindowId active)
{
    const bool isRecent = GetTickCount() - desktopFocus.wantedAt < PATIENCE;
    return std::erase(desktopFocus.overtaken, active) && isRecent;
}

// It was raised along, and some window managers take that for a wish.
void ExpectOwnerToTakeFocus(HWND handle)
{
    const Window* window = WindowOf(handle);
    if (const Window* owner = window && window->top ? FocusCarrier(window->top->owner) : nullptr) {
        ExpectLateFocus(owner->top->id);
        desktopFocus.wantedAt = GetTickCount();
    }
}

void TellApplication(bool isActive)
{
    for (HWND window : ChildrenOf(Desktop()))
        SendMessageW(window, WM_ACTIVATEAPP, isActive, 0);
}

void TellDeactivated(HWND handle, HWND other)
{
    SendMessageW(handle, WM_NCACTIVATE, FALSE, reinterpret_cast<LPARAM>(other));
    Window* window = WindowOf(handle);
    if (window)
        SendMessageW(handle, WM_ACTIVATE, MAKEWPARAM(WA_INACTIVE, window->style & WS_MINIMIZE ? 1 : 0),
                     reinterpret_cast<LPARAM>(other));
}

void RememberPopup(HWND popup)
{
    for (Window* window = WindowOf(popup); window && window->top; window = WindowOf(window->top->owner))
        window->top->lastActivePopup = popup;
}

void Raise(HWND handle)
{
    SetWindowPos(handle, HWND_TOP, 0, 0, 0, 0, SWP_NOMOVE | SWP_NOSIZE | SWP_NOACTIVATE);
    Window* window = WindowOf(handle);
    if (window && window->top && window->top->id)
        host::RaiseWindow(window->top->id);
}

bool ChangeFocus(HWND next)
{
    InputState& input = Input();
    if (input.focus == next)
        return true;
    FinishComposition();
    HWND previous = input.focus;
    if (CallHooks(WH_CBT, HCBT_SETFOCUS, reinterpret_cast<WPARAM>(next), reinterpret_cast<LPARAM>(previous)))
        return false;
    input.focus = next;
    if (WindowOf(previous)) {
        SendMessageW(previous, WM_KILLFOCUS, reinterpret_cast<WPARAM>(next), 0);
        if (input.focus != next)
            return false; // the window that lost it gave it to another
    }
    if (WindowOf(next))
        SendMessageW(next, WM_SETFOCUS, reinterpret_cast<WPARAM>(previous), 0);
    if (input.focus == next && next)
        NotifyWinEvent(EVENT_OBJECT_FOCUS, next, OBJID_CLIENT, CHILDID_SELF);
    return true;
}

bool HasFocusInside(HWND handle)
{
    return Input().focus && (Input().focus == handle || IsChild(handle, Input().focus));
}

void Deactivate()
{
    InputState& input = Input();
    HWND active = std::exchange(input.active, nullptr);
    if (WindowOf(active))
        TellDeactivated(active, nullptr);
}

bool IsWithinOrOwned(HWND handle, HWND frame)
{
    Window* window = WindowOf(handle);
    while (window && window->handle != frame)
        window = window->top ? WindowOf(window->top->owner) : window->parent;
    return window != nullptr;
}

// The end of what is dragged may not be told to it any more.
void CancelCapture()
{
    if (!Input().capture)
        return;
    SendMessageW(Input().capture, WM_CANCELMODE, 0, 0);
    ReleaseCapture();
}

bool HasDisabledOwner(const Window& window)
{
    const Window* owner = WindowOf(window.top->owner);
    return owner && (owner->style & WS_DISABLED || HasDisabledOwner(*owner));
}

HWND FirstToActivate(const Window& except, bool (*suits)(const Window&))
{
    for (Window* window = Desktop().firstChild; window; window = window->next) {
        if (window != &except && CanBeActive(*window) && !(window->style & WS_MINIMIZE) &&
            !(window->exStyle & (WS_EX_TOOLWINDOW | WS_EX_NOACTIVATE)) && FocusCarrier(window->handle) &&
            suits(*window))
            return window->handle;
    }
    return nullptr;
}

HWND NextToActivate(const Window& leaving)
{
    Window* owner = WindowOf(leaving.top->owner);
    if (owner && CanBeActive(*owner))
        return owner->handle;
    const HWND first = FirstToActivate(leaving, [](const Window&) { return true; });
    // A floating bar of another frame may lie uppermost, though the user was in that frame itself.
    const HWND popup = GetLastActivePopup(GetAncestor(first, GA_ROOTOWNER));
    const Window* last = WindowOf(popup);
    return last && last != &leaving && CanBeActive(*last) ? popup : first;
}

}

bool Activate(HWND handle, bool mouse)
{
    InputState& input = Input();
    Window* window = WindowOf(handle);
    // A dialog may give the focus to one of its fields before it is shown.
    if (!window || !window->top || window->style & WS_DISABLED)
        return false;
    if (input.active == handle && input.isForeground) {
        AskDesktopForFocus(handle); // it may be shown only now
        return true;
    }
    if (IsUserElsewhere()) {
        RememberPopup(handle);
        if (const Window* carrier = FocusCarrier(handle))
            host::ActivateWindow(carrier->top->id); // which only asks for his attention
        return false;
    }
    CBTACTIVATESTRUCT details{mouse, input.active};
    if (CallHooks(WH_CBT, HCBT_ACTIVATE, reinterpret_cast<WPARAM>(handle), reinterpret_cast<LPARAM>(&details)))
        return false;

    HWND previous = std::exchange(input.active, nullptr);
    if (previous != handle && WindowOf(previous))
        TellDeactivated(previous, handle);
    if (!WindowOf(handle) || input.active)
        return input.active == handle;
    input.active = handle;
    bool wasForeground = std::exchange(input.isForeground, true);
    RememberPopup(handle);
    Raise(handle);
    ExpectOwnerToTakeFocus(handle);
    if (!wasForeground)
        TellApplication(true);
    if (!WindowOf(handle) || input.active != handle)
        return false;
    AskDesktopForFocus(handle);

    SendMessageW(handle, WM_NCACTIVATE, TRUE, reinterpret_cast<LPARAM>(previous));
    window = WindowOf(handle);
    if (window)
        SendMessageW(handle, WM_ACTIVATE,
                     MAKEWPARAM(mouse ? WA_CLICKACTIVE : WA_ACTIVE, window->style & WS_MINIMIZE ? 1 : 0),
                     reinterpret_cast<LPARAM>(previous));
    if (input.active != handle || !WindowOf(handle))
        return input.active == handle;
    if (!HasFocusInside(handle))
        ChangeFocus(WindowOf(handle)->style & WS_MINIMIZE ? nullptr : handle);
    if (!wasForeground)
        GiveAwaitedFocus();
    return input.active == handle;
}

void WindowHides(HWND handle)
{
    InputState& input = Input();
    Window* window = WindowOf(handle);
    if (!window)
        return;
    if (window->top && window->style & WS_MINIMIZE && IsWithinOrOwned(input.capture, handle)) {
        CancelCapture();
        window = WindowOf(handle);
        if (!window)
            return;
    }
    if (window->top && input.active == handle) {
        HWND next = input.isForeground ? NextToActivate(*window) : nullptr;
        if (!next || !Activate(next, false)) {
            if (input.active == handle) {
                Deactivate();
                if (std::exchange(input.isForeground, false))
                    TellApplication(false);
            }
        }
    }
    if (!HasFocusInside(handle))
        return;
    window = WindowOf(handle);
    HWND parent = window && window->IsChild() ? window->parent->handle : nullptr;
    ChangeFocus(parent && WindowOf(parent)->parent ? parent : nullptr);
}

// Openbox gives the focus of a window that goes to the one used before, which may be another program's: the owner has
// to have it first.
void HostWindowHides(const Window& window)
{
    const Window* owner = FocusCarrier(window.top->owner);
    const bool isActive = Input().isForeground && FocusCarrier(Input().active) == &window; // else the next one has it
    if (isActive && desktopFocus.active == window.top->id && owner && owner->style & WS_VISIBLE)
        AskDesktopForFocus(owner->handle);
}

void WindowIsGone(HWND handle)
{
    InputState& input = Input();
    if (input.capture == handle)
        input.capture = nullptr;
    if (input.focus == handle)
        input.focus = nullptr;
    if (input.active == handle)
        input.active = nullptr;
    ForgetMouseOf(handle);
}

// Whoever disables a window shows a modal dialog: that one gets the focus, also when it asks for another window.
void ActivateDialogBefore(const Window& window)
{
    const HWND handle = window.handle;
    HWND popup = GetLastActivePopup(handle);
    if (popup == handle) {
        popup = GetLastActivePopup(GetAncestor(handle, GA_ROOTOWNER));
        Raise(handle); // as the desktop does with what is clicked
        // The dialog may be that of another frame, and lie behind now. A box over a frame leaves that one enabled.
        if (popup == handle || !IsWindowEnabled(popup)) {
            HWND dialog = FirstToActivate(window, HasDisabledOwner);
            popup = dialog ? dialog : NextToActivate(window);
            Raise(GetAncestor(popup, GA_ROOTOWNER));
        }
        Raise(popup);
    }
    if (popup != handle && Activate(popup, false))
        AskDesktopForFocus(popup);
}

void HostActivated(HWND handle)
{
    InputState& input = Input();
    Window* window = WindowOf(handle);
    desktopFocus.active = window->top->id;
    if (IsLateAnswer(window->top->id)) {
        if (std::exchange(desktopFocus.mayBeUndone, false))
            host::ActivateWindow(desktopFocus.wanted);
        return;
    }
    if (input.isForeground && FocusCarrier(input.active) == window)
        return;
    if (input.isForeground && IsOvertaken(window->top->id))
        return AskDesktopForFocus(input.active);
    if (window->style & WS_DISABLED)
        return ActivateDialogBefore(*window);
    // The window manager gives the focus before the press arrives that it comes from.
    POINT point;
    GetCursorPos(&point);
    const bool mouse = host::IsKeyDown(VK_LBUTTON) && PtInRect(&window->rect, point);
    // Coming back to the program, its last active window goes on.
    HWND popup = GetLastActivePopup(handle);
    Window* last = WindowOf(popup);
    if (!input.isForeground && last && CanBeActive(*last))
        handle = popup;
    Activate(handle, mouse);
}

void HostDeactivated()
{
    InputState& input = Input();
    desktopFocus.active = 0;
    if (!input.isForeground || IsLateAnswer(0))
        return;
    input.isForeground = false;
    CancelCapture();
    waitingForFocus = nullptr;
    Deactivate();
    TellApplication(false);
    ChangeFocus(nullptr);
}

}

using namespace platform;

HWND SetFocus(HWND handle)
{
    if (!IsInterfaceThread())
        return nullptr;
    HWND previous = Input().focus;
    if (!handle) {
        ChangeFocus(nullptr);
        return previous;
    }
    Window* window = WindowOf(handle);
    if (!window || !window->parent)
        return nullptr;
    for (Window* each = window; each && each->parent; each = each->parent) {
        if (each->style & (WS_DISABLED | WS_MINIMIZE))
            return nullptr;
    }
    HWND top = TopLevelOf(*window).handle;
    if (IsUserElsewhere()) {
        waitingForFocus = handle;
        return nullptr;
    }
    if (top != Input().active && TopLevelOf(*window).top) {
        if (!Activate(top, false) || !WindowOf(handle))
            return nullptr;
    }
    return ChangeFocus(handle) ? previous : nullptr;
}

HWND GetFocus()
{
    return IsInterfaceThread() ? Input().focus : nullptr;
}

HWND SetActiveWindow(HWND handle)
{
    HWND previous = Input().active;
    return Activate(handle, false) ? previous : nullptr;
}

HWND GetActiveWindow()
{
    return IsInterfaceThread() ? Input().active : nullptr;
}

BOOL SetForegroundWindow(HWND handle)
{
    Window* window = WindowOf(handle);
    return window && Activate(TopLevelOf(*window).handle, false);
}

HWND GetForegroundWindow()
{
    return Input().isForeground ? Input().active : nullptr;
}

BOOL EnableWindow(HWND handle, BOOL enable)
{
    if (!IsInterfaceThread())
        return BOOL(DoOnInterfaceThread(handle, [=] { return EnableWindow(handle, enable); }));
    Window* window = WindowOf(handle);
    if (!window)
        return FALSE;
    bool wasDisabled = window->style & WS_DISABLED;
    if (wasDisabled == !enable)
        return wasDisabled;
    if (!enable) {
        SendMessageW(handle, WM_CANCELMODE, 0, 0);
        // Or the first click into a dialog would end what is dragged behind it.
        if (HWND capture = GetCapture(); IsChild(handle, capture))
            SendMessageW(capture, WM_CANCELMODE, 0, 0);
    }
    window = WindowOf(handle);
    if (!window)
        return wasDisabled;
    window->style = enable ? window->style & ~WS_DISABLED : window->style | WS_DISABLED;
    // Controls inside keep the focus until another window is activated: then their dialog remembers them.
    if (!enable && Input().focus == handle)
        ChangeFocus(nullptr);
    if (WindowOf(handle))
        SendMessageW(handle, WM_ENABLE, enable != FALSE, 0);
    return wasDisabled;
}

BOOL IsWindowEnabled(HWND handle)
{
    Window* window = WindowOf(handle);
    return window && !(window->style & WS_DISABLED);
}
