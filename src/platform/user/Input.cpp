// What the user does, as messages: where it goes is decided when a message is taken, not when it happened.

#include <algorithm>
#include <deque>
#include <utility>

#include "platform/system/Settings.h"
#include "platform/system/Time.h"
#include "platform/user/CaretComposition.h"
#include "platform/user/Keys.h"
#include "platform/user/MouseTracking.h"
#include "platform/user/Queue.h"
#include "platform/user/Resolution.h"
#include "platform/user/Window.h"

namespace platform
{

namespace
{

struct QueuedEvent {
    host::Event event;
    unsigned serial; // handlers that run in between may take others out
};

struct MouseState {
    std::deque<QueuedEvent> queue;
    unsigned lastSerial = 0;
    POINT position{};        // at the last message
    std::vector<HWND> asked; // what of them lies at a point; windows may look for themselves to find it out

    // Windows may come and go under a mouse that rests.
    HWND over = nullptr;   // what the last event hit
    bool isKnown = false;  // there was an event
    bool isUnsure = false; // windows have changed since

    // For double clicks.
    HWND clicked = nullptr;
    UINT clickedMessage = 0;
    DWORD clickTime = 0;
    POINT clickPosition{};
    int clickedButton = 0;
    HWND clickedFirst = nullptr; // not forgotten when it goes
    HWND clickedTop = nullptr;   // the window on the desktop that it was in
    int strayButton = 0;         // whose press has met nobody

    int wheel[2]{}; // what is left of the last notch
};

MouseState& Mouse()
{
    static MouseState state;
    return state;
}

bool IsMouseEvent(host::EventType type)
{
    using enum host::EventType;
    return type == MouseMove || type == MouseDown || type == MouseUp || type == Wheel || type == HorizontalWheel;
}

bool IsKeyEvent(host::EventType type)
{
    using enum host::EventType;
    return type == KeyDown || type == KeyUp || type == Text;
}

bool IsQueued(unsigned serial)
{
    auto& queue = Mouse().queue;
    return std::any_of(queue.begin(), queue.end(), [&](const QueuedEvent& each) { return each.serial == serial; });
}

void Drop(unsigned serial)
{
    std::erase_if(Mouse().queue, [&](const QueuedEvent& each) { return each.serial == serial; });
}

// --- Hit testing

bool IsHit(const Window& window, POINT point, POINT parentOrigin)
{
    RECT rect = Moved(window.rect, parentOrigin);
    if (!(window.style & WS_VISIBLE) || !Contains(rect, point))
        return false;
    return !window.extras || !window.extras->shape ||
           window.extras->shape->Contains(point.x - rect.left, point.y - rect.top);
}

// The windows under a point, the innermost first. Disabled children are as glass.
void CollectHits(Window& window, POINT point, POINT parentOrigin, std::vector<HWND>& hits)
{
    if (window.style & (WS_DISABLED | WS_MINIMIZE)) {
        hits.push_back(window.handle);
        return;
    }
    POINT client{parentOrigin.x + window.client.left, parentOrigin.y + window.client.top};
    if (Contains({client.x, client.y, client.x + Width(window.client), client.y + Height(window.client)}, point)) {
        for (Window* child = window.firstChild; child; child = child->next) {
            if (!(child->style & WS_DISABLED) && IsHit(*child, point, client))
                CollectHits(*child, point, client, hits);
        }
    }
    hits.push_back(window.handle);
}

bool LetsMousePass(const Window& window)
{
    return window.top->native.kind == host::WindowKind::Overlay && window.top->id;
}

// The window manager doesn't know these, and no other window comes to lie over them.
bool IsAlwaysSeen(const Window& window)
{
    return window.top->native.kind == host::WindowKind::Popup && window.top->id;
}

std::vector<HWND> WindowsAt(POINT point)
{
    std::vector<HWND> hits;
    for (bool alwaysSeen : {true, false}) {
        for (Window* window = Desktop().firstChild; window; window = window->next) {
            if (IsAlwaysSeen(*window) == alwaysSeen && !LetsMousePass(*window) && IsHit(*window, point, {}))
                CollectHits(*window, point, {}, hits);
        }
    }
    return hits;
}

}

void WindowsChangedUnderMouse()
{
    Mouse().isUnsure = true;
}

HWND HitTest(POINT point, LRESULT& hit)
{
    std::vector<HWND>& asked = Mouse().asked;
    for (HWND handle : WindowsAt(point)) {
        Window* window = WindowOf(handle);
        if (!window)
            continue;
        if (window->style & WS_DISABLED) {
            hit = HTERROR;
            return handle;
        }
        if (std::ranges::find(asked, handle) != asked.end()) {
            hit = HTCLIENT;
            return handle;
        }
        asked.push_back(handle);
        hit = SendMessageW(handle, WM_NCHITTEST, 0, MAKELPARAM(point.x, point.y));
        asked.pop_back();
        if (hit != HTTRANSPARENT && WindowOf(handle))
            return handle;
    }
    hit = HTNOWHERE;
    return nullptr;
}

namespace
{

// --- Mouse messages

struct MouseTarget {
    HWND window = nullptr;
    LRESULT hit = HTCLIENT;
    bool isCaptured = false;
};

MouseTarget FindTarget(const host::Event& event)
{
    MouseTarget target;
    if (WindowOf(Input().capture)) {
        target.window = Input().capture;
        target.isCaptured = true;
        return target;
    }
    target.window = HitTest(event.position, target.hit);
    return target;
}

constexpr UINT BUTTON_DOWN[] = {0, WM_LBUTTONDOWN, WM_RBUTTONDOWN, WM_MBUTTONDOWN, WM_XBUTTONDOWN, WM_XBUTTONDOWN};
constexpr UINT TO_FRAME = WM_NCMOUSEMOVE - WM_MOUSEMOVE; // the same for all: both ranges run alike
constexpr UINT TO_UP = WM_LBUTTONUP - WM_LBUTTONDOWN;
constexpr UINT TO_DOUBLE = WM_LBUTTONDBLCLK - WM_LBUTTONDOWN;

UINT ClientMessageOf(const host::Event& event)
{
    int button = std::clamp(event.button, 0, 5);
    switch (event.type) {
    case host::EventType::MouseDown: return BUTTON_DOWN[button];
    case host::EventType::MouseUp: return BUTTON_DOWN[button] + TO_UP;
    case host::EventType::Wheel: return WM_MOUSEWHEEL;
    case host::EventType::HorizontalWheel: return WM_MOUSEHWHEEL;
    default: return WM_MOUSEMOVE;
    }
}

bool IsSoonAndNear(const host::Event& event) // to the last press
{
    const MouseState& mouse = Mouse();
    return event.time - mouse.clickTime <= GetDoubleClickTime() &&
           std::abs(event.position.x - mouse.clickPosition.x) * 2 <= GetSystemMetrics(SM_CXDOUBLECLK) &&
           std::abs(event.position.y - mouse.clickPosition.y) * 2 <= GetSystemMetrics(SM_CYDOUBLECLK);
}

bool IsDoubleClick(const MouseTarget& target, UINT message, const host::Event& event)
{
    const MouseState& mouse = Mouse();
    Window* window = WindowOf(target.window);
    bool wants = target.hit != HTCLIENT || window->windowClass->style & CS_DBLCLKS;
    return wants && mouse.clicked == target.window && mouse.clickedMessage == message && IsSoonAndNear(event);
}

// Who clicks twice where once is enough means what his first click has closed, hidden or minimized, or the window over
// which it has opened a dialog, and not what lies under the mouse now.
bool IsStray(const MouseTarget& target, const host::Event& event)
{
    MouseState& mouse = Mouse();
    if (event.type == host::EventType::MouseUp)
        return std::exchange(mouse.strayButton, 0) == event.button;
    if (event.type != host::EventType::MouseDown)
        return false;
    mouse.strayButton = 0;
    const HWND first = std::exchange(mouse.clickedFirst, nullptr); // a third click counts
    Window* window = WindowOf(first);
    // The mouse may be captured by who watches it hover where a list was open.
    const std::vector<HWND> under = WindowsAt(event.position);
    const bool isCaptured = target.isCaptured && (under.empty() || under.front() != target.window ||
                                                  (WindowOf(mouse.clickedTop) && IsWindowVisible(mouse.clickedTop)));
    const bool isThere =
        window && IsWindowVisible(first) && !IsIconic(first) && IsWindowEnabled(TopLevelOf(*window).handle);
    if (!first || isThere || target.window == first || isCaptured || mouse.clickedButton != event.button ||
        !IsSoonAndNear(event))
        return false;
    mouse.strayButton = event.button;
    return true;
}

void RememberClick(const MouseTarget& target, UINT message, const host::Event& event, bool wasDouble)
{
    MouseState& mouse = Mouse();
    mouse.clicked = wasDouble ? nullptr : target.window; // a third click begins anew
    mouse.clickedMessage = message;
    mouse.clickTime = event.time;
    mouse.clickPosition = event.position;
    mouse.clickedButton = event.button;
    // An open list is clicked, though its owner has the mouse captured.
    const HWND clicked = target.isCaptured && WindowOf(mouse.over) ? mouse.over : target.window;
    mouse.clickedTop = TopLevelOf(*WindowOf(clicked)).handle;
    // What a frame shows may change by any click, and the next one is meant for what is there then.
    mouse.clickedFirst = target.hit == HTCLIENT ? mouse.clickedTop : clicked;
}

void NotifyParentsOfPress(HWND handle, UINT message, const host::Event& event)
{
    Window* window = WindowOf(handle);
    while (window && window->IsChild() && window->parent->parent && !(window->exStyle & WS_EX_NOPARENTNOTIFY)) {
        HWND parent = window->parent->handle;
        POINT point = event.position;
        ScreenToClient(parent, &point);
        WPARAM extra = message == WM_XBUTTONDOWN ? WPARAM(event.button - 3) : 0;
        SendMessageW(parent, WM_PARENTNOTIFY, MAKEWPARAM(message, extra), MAKELPARAM(point.x, point.y));
        window = WindowOf(parent);
    }
}

// Buttons and tabs capture the mouse while it is over them, and lists while a tip lies there that shows a text in full.
// They are clicked like any other window.
bool IsHoveredCaptor(HWND window, POINT point)
{
    const std::vector<HWND> under = WindowsAt(point);
    return std::ranges::find(under, window) != under.end() && TopLevelOf(*WindowOf(window)).handle == Input().active;
}

// A press activates the window that it hits, if that one agrees. False when the press ends here.
bool ActivateByPress(const MouseTarget& target, UINT message)
{
    Window* window = WindowOf(target.window);
    if (!window)
        return false;
    HWND top = TopLevelOf(*window).handle;
    LRESULT answer =
        SendMessageW(target.window, WM_MOUSEACTIVATE, reinterpret_cast<WPARAM>(top), MAKELPARAM(target.hit, message));
    if ((answer == MA_ACTIVATE || answer == MA_ACTIVATEANDEAT || answer == 0) && top != Input().active)
        Activate(top, true);
    return answer != MA_ACTIVATEANDEAT && answer != MA_NOACTIVATEANDEAT && WindowOf(target.window);
}

bool PassesHook(const MSG& message, const MouseTarget& target, bool remove)
{
    if (!HasHooks(WH_MOUSE))
        return true;
    MOUSEHOOKSTRUCTEX details{{message.pt, target.window, UINT(target.hit), 0}, DWORD(HIWORD(message.wParam))};
    return !CallHooks(WH_MOUSE, remove ? HC_ACTION : HC_NOREMOVE, message.message,
                      reinterpret_cast<LPARAM>(static_cast<MOUSEHOOKSTRUCT*>(&details)));
}

// Touchpads report small steps; callers count whole notches.
int WholeNotches(const host::Event& event, bool keep)
{
    int& left = Mouse().wheel[event.type == host::EventType::HorizontalWheel];
    int sum = (left < 0) == (event.delta < 0) ? left + event.delta : event.delta;
    int notches = sum / WHEEL_DELTA * WHEEL_DELTA;
    if (keep)
        left = sum - notches;
    return notches;
}

bool MakeWheelMessage(const host::Event& event, const MouseTarget& target, bool remove, MSG& message)
{
    int delta = WholeNotches(event, remove);
    if (!delta)
        return false;
    // To the window under the pointer; where there is none of ours, or it can't have it, to the one with the focus.
    bool isUsable = target.window && !target.isCaptured && target.hit != HTERROR;
    message.hwnd = isUsable ? target.window : Input().focus;
    message.wParam = MAKEWPARAM(MouseKeys(), WORD(SHORT(delta)));
    message.lParam = MAKELPARAM(event.position.x, event.position.y);
    return WindowOf(message.hwnd);
}

void MakeButtonOrMove(const host::Event& event, const MouseTarget& target, MSG& message)
{
    bool isFrame = target.hit != HTCLIENT;
    WPARAM extended = event.button >= 4 ? WPARAM(event.button - 3) : 0;
    POINT point = event.position;
    if (isFrame)
        message.message += TO_FRAME;
    else
        ScreenToClient(target.window, &point);
    message.hwnd = target.window;
    message.wParam = MAKEWPARAM(isFrame ? WPARAM(target.hit) : WPARAM(MouseKeysAfter(event)), extended);
    message.lParam = MAKELPARAM(point.x, point.y);
}

enum class Result { Taken, Left, Dropped };

Result TakeMouse(const host::Event& event, unsigned serial, const MessageFilter& filter, bool remove, MSG& message)
{
    UINT plain = ClientMessageOf(event);
    if (!filter.Takes(plain) && !filter.Takes(plain + TO_FRAME) && !filter.Takes(plain + TO_DOUBLE) &&
        !filter.Takes(plain + TO_DOUBLE + TO_FRAME))
        return Result::Left;

    message = {nullptr, plain, 0, 0, event.time, event.position};
    MouseTarget target = FindTarget(event);
    if (!IsQueued(serial))
        return Result::Left; // somebody else took it while we asked the windows
    if (event.type == host::EventType::Wheel || event.type == host::EventType::HorizontalWheel) {
        if (!MakeWheelMessage(event, target, remove, message))
            return Result::Dropped;
        return filter.Takes(message.message) && filter.Takes(message.hwnd) ? Result::Taken : Result::Left;
    }
    if (remove) {
        MouseIsOver(target.window, target.hit != HTCLIENT, event.position);
        Mouse().position = event.position;
        Mouse().isKnown = true;
        std::vector<HWND> under = WindowsAt(event.position);
        Mouse().over = under.empty() ? nullptr : under.front();
    }
    if (!target.window) {
        KeepKeyState(event);
        return Result::Dropped;
    }

    bool isPress = event.type == host::EventType::MouseDown;
    if (target.hit == HTERROR) {
        // Disabled: the press is only answered, as the default processing does with a sound.
        if (remove)
            SendMessageW(target.window, WM_SETCURSOR, reinterpret_cast<WPARAM>(target.window),
                         MAKELPARAM(HTERROR, plain));
        KeepKeyState(event);
        return Result::Dropped;
    }
    if (IsStray(target, event)) {
        KeepKeyState(event);
        return Result::Dropped;
    }
    MakeButtonOrMove(event, target, message);
    bool isDouble = isPress && IsDoubleClick(target, message.message, event);
    UINT single = message.message;
    if (isDouble)
        message.message += TO_DOUBLE;
    if (!filter.Takes(message.message) || !filter.Takes(message.hwnd))
        return Result::Left;
    if (!PassesHook(message, target, remove)) {
        KeepKeyState(event);
        return Result::Dropped;
    }
    if (!remove)
        return Result::Taken;

    Drop(serial);
    KeepKeyState(event);
    if (isPress) {
        FinishComposition();          // the caret may move
        if (!WindowOf(target.window)) // closed meanwhile, or by a hook
            return Result::Dropped;
        RememberClick(target, single, event, isDouble);
        if (!target.isCaptured || IsHoveredCaptor(target.window, event.position)) {
            NotifyParentsOfPress(target.window, plain, event);
            if (!ActivateByPress(target, plain))
                return Result::Dropped;
        }
    }
    if (!target.isCaptured && WindowOf(target.window))
        SendMessageW(target.window, WM_SETCURSOR, reinterpret_cast<WPARAM>(target.window),
                     MAKELPARAM(target.hit, message.message));
    return WindowOf(target.window) ? Result::Taken : Result::Dropped;
}

// --- Keys

bool DoesSomethingAlone(int key)
{
    return key && (key < VK_SHIFT || key > VK_MENU) && (key < VK_LSHIFT || key > VK_RMENU) && key != VK_CAPITAL &&
           key != VK_NUMLOCK;
}

Result TakeKey(const host::Event& event, const MessageFilter& filter, bool remove, MSG& message)
{
    // What the input method leaves to the program is meant for the whole text: it is saved, or the caret moves.
    if (remove && event.type == host::EventType::KeyDown && DoesSomethingAlone(event.virtualKey))
        FinishComposition();
    HWND focus = WindowOf(Input().focus) ? Input().focus : nullptr;
    HWND target = focus ? focus : Input().active;
    if (!WindowOf(target)) {
        KeepKeyState(event);
        return Result::Dropped;
    }
    if (event.type == host::EventType::Text) {
        if (!filter.Takes(WM_CHAR) || !filter.Takes(target))
            return Result::Left;
        message = {target, WM_CHAR, event.text[0], 1, event.time, event.position};
        return Result::Taken;
    }
    message = KeyMessage(event, !focus);
    message.hwnd = target;
    message.pt = Mouse().position;
    if (!filter.Takes(message.message) || !filter.Takes(target))
        return Result::Left;
    if (CallHooks(WH_KEYBOARD, remove ? HC_ACTION : HC_NOREMOVE, message.wParam, message.lParam)) {
        KeepKeyState(event);
        return Result::Dropped;
    }
    if (remove)
        KeepKeyState(event);
    return Result::Taken;
}

// --- What the desktop tells

void MouseLeft()
{
    WindowsChangedUnderMouse();
    if (!WindowOf(Input().capture)) {
        MouseIsOver(nullptr, false, {});
        return;
    }
    // Who captured the mouse to watch it hover learns that it is outside.
    if (MouseKeys() & (MK_LBUTTON | MK_RBUTTON | MK_MBUTTON))
        return;
    POINT point = host::CursorPosition();
    HWND capture = Input().capture;
    ScreenToClient(capture, &point);
    PostMessageW(capture, WM_MOUSEMOVE, WPARAM(MouseKeys()), MAKELPARAM(point.x, point.y));
}

void SettingsChanged()
{
    for (int index = 0; index <= COLOR_MENUBAR; ++index)
        GetSysColorBrush(index); // takes the new colour; classes of windows hold these brushes
    PostMessageW(HWND_BROADCAST, WM_SYSCOLORCHANGE, 0, 0);
    static const WCHAR* section = u"ImmersiveColorSet";
    PostMessageW(HWND_BROADCAST, WM_SETTINGCHANGE, 0, reinterpret_cast<LPARAM>(section));
    for (HWND window : ChildrenOf(Desktop())) // they are painted once they have heard of it
        RedrawWindow(window, nullptr, nullptr, EVERYTHING);
}

void ScreensChanged()
{
    ForgetScreens();
    int width = GetSystemMetrics(SM_CXSCREEN);
    int height = GetSystemMetrics(SM_CYSCREEN);
    PostMessageW(HWND_BROADCAST, WM_DISPLAYCHANGE, 32, MAKELPARAM(width, height));
    PostMessageW(HWND_BROADCAST, WM_SETTINGCHANGE, SPI_SETWORKAREA, 0);
    FollowDesktopScale();
}

// Alt+F4 means the active window. That may be one that never has the desktop's focus: a floating pane or a box over the
// frame, for which that has the keyboard, or an alert, which belongs to no frame.
HWND ToClose(HWND window)
{
    HWND active = Input().active, owner = active, last = active;
    while (owner && owner != window)
        owner = GetWindow(last = owner, GW_OWNER);
    const Window* alert = owner ? nullptr : WindowOf(last);
    return GetKeyState(VK_MENU) < 0 && (owner || (alert && IsAlwaysSeen(*alert))) ? active : window;
}

void HandleDesktopEvent(const host::Event& event)
{
    using enum host::EventType;
    Window* window = WindowOfHost(event.window);
    switch (event.type) {
    case MouseLeave: MouseLeft(); break;
    case Composing: ShowComposition(event.text, event.from, event.to); break;
    case Activated:
        if (window)
            HostActivated(window->handle);
        break;
    case ApplicationDeactivated:
        ForgetKeyState();
        HostDeactivated();
        break;
    case Moved:
    case Sized:
        UseAlt(); // with it and the mouse, windows are moved on many desktops
        if (window)
            HostWindowMoved(window->handle, event.rect);
        break;
    case StateChanged:
        if (window)
            HostStateChanged(window->handle, event.state);
        break;
    case CloseRequested:
        UseAlt(); // with F4, which some desktops keep to themselves
        if (window && window->style & WS_DISABLED)
            ActivateDialogBefore(*window);
        else if (window)
            PostMessageW(ToClose(window->handle), WM_SYSCOMMAND, SC_CLOSE, 0);
        break;
    case ScreensChanged: platform::ScreensChanged(); break;
    case SettingsChanged: platform::SettingsChanged(); break;
    case ClipboardChanged: PostMessageW(HWND_BROADCAST, WM_CLIPBOARDUPDATE, 0, 0); break;
    default: break;
    }
}

}

void GatherHostEvents()
{
    MouseState& mouse = Mouse();
    host::Event event;
    while (host::NextEvent(event)) {
        // The first letter may open an editor that is to get the others.
        if (event.type == host::EventType::Text) {
            host::Event letter = event;
            for (char16_t unit : event.text) {
                letter.text = unit;
                mouse.queue.push_back({letter, ++mouse.lastSerial});
            }
            continue;
        }
        bool isMove = event.type == host::EventType::MouseMove;
        if (isMove && !mouse.queue.empty() && mouse.queue.back().event.type == event.type)
            mouse.queue.back().event = std::move(event);
        else
            mouse.queue.push_back({std::move(event), ++mouse.lastSerial});
    }
}

namespace
{

// When another window lies under the mouse than before, that counts as a move: what was hot cools down, what
// appeared lights up.
bool MovesByItself()
{
    MouseState& mouse = Mouse();
    if (!std::exchange(mouse.isUnsure, false) || !mouse.isKnown || Input().capture || MouseKeys())
        return false;
    auto changed = [&](POINT point) {
        std::vector<HWND> under = WindowsAt(point);
        return mouse.over != (under.empty() ? nullptr : under.front());
    };
    if (!changed(mouse.position))
        return false;
    POINT point = host::CursorPosition(); // costs more, so only now
    if (!changed(point))
        return false;
    host::Event event;
    event.type = host::EventType::MouseMove;
    event.time = GetTickCount();
    event.position = point;
    mouse.queue.push_back({event, ++mouse.lastSerial});
    return true;
}

}

bool HasInput()
{
    return !Mouse().queue.empty();
}

bool NextInputMessage(const MessageFilter& filter, bool remove, MSG& message)
{
    auto& queue = Mouse().queue;
    for (size_t index = 0;;) {
        if (queue.empty()) {
            index = 0;
            if (!MovesByItself())
                return false;
        }
        if (index >= queue.size())
            return false;
        QueuedEvent next = queue[index];
        Result result = Result::Dropped;
        FollowModifiers(next.event);
        if (IsMouseEvent(next.event.type)) {
            result = TakeMouse(next.event, next.serial, filter, remove, message);
        } else if (IsKeyEvent(next.event.type)) {
            result = TakeKey(next.event, filter, remove, message);
        } else {
            Drop(next.serial); // first: handling it may run a loop of its own
            HandleDesktopEvent(next.event);
            index = 0;
            continue;
        }
        if (result == Result::Dropped || (result == Result::Taken && remove))
            Drop(next.serial);
        if (result == Result::Taken)
            return true;
        index = result == Result::Left ? index + 1 : 0;
    }
}

void ForgetPlacesOf(host::WindowId window)
{
    std::erase_if(Mouse().queue, [window](const QueuedEvent& each) {
        const host::EventType type = each.event.type;
        return each.event.window == window && (type == host::EventType::Moved || type == host::EventType::Sized);
    });
}

void ForgetMouseOf(HWND window)
{
    MouseState& mouse = Mouse();
    if (mouse.clicked == window)
        mouse.clicked = nullptr;
    if (mouse.over == window)
        mouse.over = nullptr;
    ForgetTrackingOf(window);
}

}

using namespace platform;

HWND WindowFromPoint(POINT point)
{
    LRESULT hit = 0;
    return HitTest(point, hit);
}

HWND ChildWindowFromPointEx(HWND parent, POINT point, UINT flags)
{
    Window* window = WindowOf(parent);
    if (!window || !Contains({0, 0, Width(window->client), Height(window->client)}, point))
        return nullptr;
    point = InLayoutOf(*window, point);
    for (Window* child = window->firstChild; child; child = child->next) {
        if (!Contains(child->rect, point) || (flags & CWP_SKIPINVISIBLE && !(child->style & WS_VISIBLE)) ||
            (flags & CWP_SKIPDISABLED && child->style & WS_DISABLED) ||
            (flags & CWP_SKIPTRANSPARENT && child->exStyle & WS_EX_TRANSPARENT))
            continue;
        return child->handle;
    }
    return parent;
}

HWND ChildWindowFromPoint(HWND parent, POINT point)
{
    return ChildWindowFromPointEx(parent, point, CWP_ALL);
}

HWND RealChildWindowFromPoint(HWND parent, POINT point)
{
    return ChildWindowFromPointEx(parent, point, CWP_SKIPINVISIBLE | CWP_SKIPTRANSPARENT);
}

HWND SetCapture(HWND window)
{
    if (!IsInterfaceThread() || (window && !IsWindow(window)))
        return nullptr;
    HWND previous = std::exchange(Input().capture, window);
    if (previous && previous != window)
        SendMessageW(previous, WM_CAPTURECHANGED, 0, reinterpret_cast<LPARAM>(window));
    return previous;
}

BOOL ReleaseCapture()
{
    SetCapture(nullptr);
    return TRUE;
}

HWND GetCapture()
{
    return IsInterfaceThread() ? Input().capture : nullptr;
}

BOOL DragDetect(HWND window, POINT position)
{
    RECT still{position.x - GetSystemMetrics(SM_CXDRAG), position.y - GetSystemMetrics(SM_CYDRAG),
               position.x + GetSystemMetrics(SM_CXDRAG), position.y + GetSystemMetrics(SM_CYDRAG)};
    SetCapture(window);
    MSG message;
    while (GetCapture() == window && NextLoopMessage(message)) {
        if (message.message == WM_MOUSEMOVE && !Contains(still, message.pt)) {
            ReleaseCapture();
            return TRUE;
        }
        if (message.message == WM_LBUTTONUP || (message.message == WM_KEYDOWN && message.wParam == VK_ESCAPE))
            break;
        if (message.message < WM_MOUSEFIRST || message.message > WM_MOUSELAST)
            DispatchMessageW(&message);
    }
    if (GetCapture() == window)
        ReleaseCapture();
    return FALSE;
}
