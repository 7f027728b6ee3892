/*
 * Plays a whole desktop in memory: windows are entries with an image, and calls that act as the
 * user turn into the events a real desktop would queue. The order of m_windows is the stacking
 * order, from bottom to top; hit testing and activation read it backwards, drawing forwards.
 * m_grabber and m_hovered decide which window gets the mouse, m_active which one gets the keys.
 * What moves, shows, hides, raises or removes a window ends in PointerMayHaveChangedWindow, so
 * that hovering follows the windows as well as the pointer.
 */
#include "platform/host/MemoryDesktop.h"

#include <algorithm>
#include <chrono>
#include <cstring>

#include "platform/base/Rects.h"
#include "platform/system/Time.h"
#include "platform/user/Messages.h"

namespace platform::host
{

namespace
{

// What CopyScreen shows where no window is.
constexpr std::uint32_t DesktopColor = 0xFF5A7184;

// Gives a mouse button its virtual key, so that buttons and keys share the set m_down and one test
// serves both. Numbers outside 1 to 5 give 0.
int ButtonKey(int button)
{
    constexpr int Keys[] = {0, VK_LBUTTON, VK_RBUTTON, VK_MBUTTON, VK_XBUTTON1, VK_XBUTTON2};
    return button >= 1 && button <= 5 ? Keys[button] : 0;
}

bool IsShown(ShowState state)
{
    return state != ShowState::Hidden && state != ShowState::Minimized;
}

bool TakesFocus(WindowKind kind)
{
    return kind == WindowKind::Frame || kind == WindowKind::Dialog;
}

// Lays one pixel over another. A premultiplied 0x80800000 over white at full opacity has alpha
// 128: red becomes 128 + 127 = 255, green and blue 0 + 127, together 0xFFFF7F7F.
std::uint32_t Blend(std::uint32_t below, std::uint32_t above, unsigned opacity) // premultiplied, opacity up to 255
{
    std::uint32_t result = 0;
    unsigned alpha = (above >> 24) * opacity / 255;
    for (int shift = 0; shift < 24; shift += 8) {
        unsigned value = (above >> shift & 255) * opacity / 255 + (below >> shift & 255) * (255 - alpha) / 255;
        // A colour larger than its alpha, which is not proper premultiplied data, could pass 255
        // and spill into the next channel.
        result |= std::min(value, 255u) << shift;
    }
    // The screen below is opaque, so the result is too.
    return result | 0xFF000000;
}

}

MemoryDesktop& Memory()
{
    // Never deleted, so that windows destroyed while the program ends still find their desktop.
    static auto* desktop = new MemoryDesktop;
    return *desktop;
}

MemoryDesktop::MemoryDesktop()
{
    Reset();
}

// The pointer leads into the vector. After creating, destroying or raising a window it may be
// invalid or point to a different window; keep the id across such calls.
MemoryDesktop::WindowState* MemoryDesktop::Find(WindowId window)
{
    auto found = std::ranges::find(m_windows, window, &WindowState::id);
    return found == m_windows.end() ? nullptr : &*found;
}

WindowId MemoryDesktop::WindowAt(POINT position) const
{
    for (auto window = m_windows.rbegin(); window != m_windows.rend(); ++window) {
        // Overlays are passed over, since clicks go through them to what is below.
        if (!IsShown(window->state) || window->options.kind == WindowKind::Overlay || !Contains(window->rect, position))
            continue;
        // The shape is in window coordinates, and an empty one means the whole rectangle. A point
        // outside the shape falls through to the next window down.
        if (window->shape.IsEmpty() ||
            window->shape.Contains(position.x - window->rect.left, position.y - window->rect.top))
            return window->id;
    }
    return 0;
}

void MemoryDesktop::EnqueueInput(Event event)
{
    event.time = GetTickCount();
    event.position = m_pointer;
    // Key events bring their own value, because theirs must leave out the key itself; for the
    // others the present state is right.
    if (event.held == HeldUnknown)
        event.held = HeldKeys();
    Enqueue(std::move(event));
}

// Brings m_hovered up to date and tells the window that lost the pointer. It must run after each
// change of pointer, order, shape or visibility, or mouse events go to the wrong window.
void MemoryDesktop::PointerMayHaveChangedWindow()
{
    // A window can be destroyed while a button is held on it; its grab ends then.
    if (m_grabber && !Find(m_grabber))
        m_grabber = 0;
    // While a button is held, the window where it went down keeps the mouse, even with the pointer
    // outside it.
    WindowId window = m_grabber ? m_grabber : WindowAt(m_pointer);
    if (window == m_hovered)
        return;
    // A window that is gone gets no farewell.
    if (m_hovered && Find(m_hovered))
        EnqueueInput({.type = EventType::MouseLeave, .window = m_hovered});
    m_hovered = window;
}

void MemoryDesktop::MovePointer(POINT position)
{
    m_pointer = position;
    // Comes first, so that the old window's MouseLeave is queued before the new window's
    // MouseMove.
    PointerMayHaveChangedWindow();
    if (m_hovered)
        EnqueueInput({.type = EventType::MouseMove, .window = m_hovered});
}

void MemoryDesktop::PressButton(int button)
{
    m_down.insert(ButtonKey(button));
    // The first button decides. A second one pressed during a drag belongs to the same window,
    // wherever the pointer is.
    if (!m_grabber)
        m_grabber = WindowAt(m_pointer);
    PointerMayHaveChangedWindow();
    if (!m_grabber) {
        // A click beside all windows takes the focus away as another program would, but none has
        // it afterwards, so the flag is taken back.
        SwitchToOtherProgram();
        m_isElsewhere = false; // on the bare desktop
        return;
    }
    m_isElsewhere = false;
    WindowId pressed = m_grabber;
    // A click gives a window the focus, as the desktops do it.
    if (auto* window = Find(pressed); window && TakesFocus(window->options.kind) && m_active != pressed) {
        // Raised and activated before MouseDown is queued, so the window learns of its focus
        // before the click. Tools and popups get the click without either.
        RaiseWindow(pressed);
        Activate(pressed);
    }
    EnqueueInput({.type = EventType::MouseDown, .window = pressed, .button = button});
}

void MemoryDesktop::ReleaseButton(int button)
{
    m_down.erase(ButtonKey(button));
    PointerMayHaveChangedWindow();
    // During a grab this is the grabbing window, so each press and its release reach the same one.
    if (m_hovered)
        EnqueueInput({.type = EventType::MouseUp, .window = m_hovered, .button = button});
    bool anyDown = false;
    for (int other = 1; other <= 5; ++other)
        anyDown |= m_down.contains(ButtonKey(other));
    // With left and right held, releasing left keeps the grab; only the last button ends it. The
    // pointer may then be over another window, and the MouseLeave follows the MouseUp.
    if (!anyDown) {
        m_grabber = 0;
        PointerMayHaveChangedWindow();
    }
}

void MemoryDesktop::TurnWheel(int delta, bool horizontal)
{
    // The wheel goes to the window under the pointer, not to the active one.
    PointerMayHaveChangedWindow();
    if (m_hovered)
        EnqueueInput(
            {.type = horizontal ? EventType::HorizontalWheel : EventType::Wheel, .window = m_hovered, .delta = delta});
}

void MemoryDesktop::PressKey(int virtualKey)
{
    // The side-neutral codes become the left keys: VK_MENU is 2 above VK_SHIFT, and VK_LMENU is 4
    // above VK_LSHIFT.
    if (virtualKey == VK_SHIFT || virtualKey == VK_CONTROL || virtualKey == VK_MENU)
        virtualKey = VK_LSHIFT + 2 * (virtualKey - VK_SHIFT);
    // Read before the key is entered, so that a first press of Control doesn't report Control as
    // held.
    int held = HeldKeys();
    // A key that is already down is repeating; pressing it again without a release plays the
    // keyboard's repeat.
    bool repeated = !m_down.insert(virtualKey).second;
    if (!repeated && (virtualKey == VK_CAPITAL || virtualKey == VK_NUMLOCK || virtualKey == VK_SCROLL)) {
        // Turns the lock over: a second press finds it in the set and takes it out. Repeats don't
        // get here, or a held Caps Lock would flicker.
        if (!m_toggled.insert(virtualKey).second)
            m_toggled.erase(virtualKey);
    }
    // The live state has changed by now even if no window hears of it.
    if (!m_active)
        return;
    const KeyCap* key = m_keyboard.FindVirtualKey(virtualKey);
    // The right Alt key chooses the third characters in Keyboard::Text.
    bool altGr = m_down.contains(VK_RMENU);
    int scanCode = key ? key->scanCode : 0;
    EnqueueInput({.type = EventType::KeyDown,
                  .window = m_active,
                  .virtualKey = virtualKey,
                  .scanCode = scanCode,
                  .extended = key && key->extended,
                  .held = held,
                  .text = m_keyboard.Text(virtualKey, scanCode, IsKeyDown(VK_SHIFT), IsKeyDown(VK_CONTROL), altGr,
                                          m_toggled.contains(VK_CAPITAL))});
}

void MemoryDesktop::ReleaseKey(int virtualKey)
{
    if (virtualKey == VK_SHIFT || virtualKey == VK_CONTROL || virtualKey == VK_MENU)
        virtualKey = VK_LSHIFT + 2 * (virtualKey - VK_SHIFT);
    // Taken out before HeldKeys is asked below, so a released modifier is missing from its own
    // KeyUp.
    m_down.erase(virtualKey);
    if (!m_active)
        return;
    const KeyCap* key = m_keyboard.FindVirtualKey(virtualKey);
    EnqueueInput({.type = EventType::KeyUp,
                  .window = m_active,
                  .virtualKey = virtualKey,
                  .scanCode = key ? key->scanCode : 0,
                  .extended = key && key->extended,
                  .held = HeldKeys()});
}

// The key goes up without a KeyUp event, so the live state and what the windows were told differ
// afterwards.
void MemoryDesktop::LoseKey(int virtualKey)
{
    m_down.erase(virtualKey == VK_SHIFT || virtualKey == VK_CONTROL || virtualKey == VK_MENU
                     ? VK_LSHIFT + 2 * (virtualKey - VK_SHIFT)
                     : virtualKey);
}

int MemoryDesktop::HeldKeys()
{
    return (IsKeyDown(VK_SHIFT) ? HeldShift : 0) | (IsKeyDown(VK_CONTROL) ? HeldControl : 0) |
           (IsKeyDown(VK_MENU) ? HeldAlt : 0);
}

void MemoryDesktop::Compose(std::u16string_view text)
{
    // Kept even when no window is active to hear of it.
    m_composing = text;
    if (m_active)
        EnqueueInput({.type = EventType::Composing, .window = m_active, .text = std::u16string(text)});
}

void MemoryDesktop::ComposeText(std::u16string_view text)
{
    // The empty composition ends the preview before the final text arrives, so the window doesn't
    // show both.
    Compose({});
    if (m_active)
        EnqueueInput({.type = EventType::Text, .window = m_active, .text = std::u16string(text)});
}

bool MemoryDesktop::IsKeyDown(int virtualKey)
{
    // m_down holds left and right modifiers apart, since PressKey translates the neutral codes;
    // these are answered from both sides.
    switch (virtualKey) {
    case VK_SHIFT: return m_down.contains(VK_LSHIFT) || m_down.contains(VK_RSHIFT);
    case VK_CONTROL: return m_down.contains(VK_LCONTROL) || m_down.contains(VK_RCONTROL);
    case VK_MENU: return m_down.contains(VK_LMENU) || m_down.contains(VK_RMENU);
    }
    return m_down.contains(virtualKey);
}

void MemoryDesktop::SwitchToOtherProgram()
{
    // The window hears that it lost the focus before the event for the whole program, which names
    // no window.
    if (m_active)
        EnqueueInput({.type = EventType::Deactivated, .window = m_active});
    m_active = 0;
    m_isElsewhere = true;
    EnqueueInput({.type = EventType::ApplicationDeactivated});
}

void MemoryDesktop::SwitchBack(WindowId window)
{
    // Cleared before ActivateWindow, which asks MayTakeFocus.
    m_isElsewhere = false;
    ActivateWindow(window);
}

void MemoryDesktop::CloseWindowFromOutside(WindowId window)
{
    // Cleared only if the window exists; for an unknown id the flag stays as it was.
    m_isElsewhere &= !Find(window); // the user is waiting for it
    // This only asks. The window stays until somebody calls DestroyWindow.
    EnqueueInput({.type = EventType::CloseRequested, .window = window});
}

void MemoryDesktop::MinimizeFromOutside(WindowId id)
{
    if (auto* window = Find(id); window && window->state != ShowState::Minimized) {
        // ShowWindow queues no StateChanged, because there the program itself made the change;
        // from outside it has to be told. A Deactivated from the call comes first.
        ShowWindow(id, ShowState::Minimized);
        EnqueueInput({.type = EventType::StateChanged, .window = id, .state = ShowState::Minimized});
    }
}

// Puts input, queue, clipboard, drag, settings and screens back to the start without queuing an
// event. Windows, their order and the active one are left alone.
void MemoryDesktop::Reset()
{
    m_down.clear();
    m_toggled.clear();
    m_grabber = m_hovered = 0;
    m_pointer = {};
    m_events.clear();
    m_clipboard.clear();
    m_dropped.clear();
    m_otherTakes = DragNone;
    m_selection = {};
    m_habits = {};
    m_reserved.clear();
    m_composing.clear();
    m_opened.clear();
    m_beeps = 0;
    m_compositing = true;
    m_screens = {{{0, 0, 1920, 1080}, {0, 0, 1920, 1080}, true, u"Memory"}};
    m_dpi = 96;
    m_palette = {false, RGB(0x00, 0x78, 0xD4), RGB(0x00, 0x78, 0xD4), RGB(0xFF, 0xFF, 0xFF)};
}

void MemoryDesktop::SetScreens(std::vector<Screen> screens, int dpi)
{
    // The list must not be empty: ReserveEdge and RectOfState take its first screen without
    // asking.
    m_screens = std::move(screens);
    m_dpi = dpi;
    Enqueue({.type = EventType::ScreensChanged});
}

// Each window holds one strip at most; a new one replaces the old. All strips count on the first
// screen.
void MemoryDesktop::ReserveEdge(WindowId window, int edge, int depth)
{
    if (depth)
        m_reserved[window] = {edge, depth};
    else
        m_reserved.erase(window);
    Screen& screen = m_screens.front();
    // Starts from the whole screen each time, so a strip that was given back needs no undoing.
    RECT& area = screen.workArea = screen.rect;
    for (const auto& [bar, strip] : m_reserved) {
        const int reserved = strip.second;
        // Strips on one edge overlap and don't add up: depths of 30 and 40 at the top leave the
        // work area starting at 40.
        switch (strip.first) {
        case 0: area.left = std::max(area.left, screen.rect.left + reserved); break;
        case 1: area.top = std::max(area.top, screen.rect.top + reserved); break;
        case 2: area.right = std::min(area.right, screen.rect.right - reserved); break;
        default: area.bottom = std::min(area.bottom, screen.rect.bottom - reserved); break;
        }
    }
    Enqueue({.type = EventType::ScreensChanged});
}

void MemoryDesktop::SetPalette(const Palette& palette)
{
    m_palette = palette;
    Enqueue({.type = EventType::SettingsChanged});
}

WindowId MemoryDesktop::CreateWindow(const WindowOptions& options)
{
    if (m_windows.empty())
        m_isElsewhere = false; // the user has just started it
    WindowState window;
    // Ids only count up, so an old id can't come to mean a newer window.
    window.id = ++m_lastId;
    window.options = options;
    m_windows.push_back(std::move(window));
    // Also makes the image. No event, since the caller chose the rectangle.
    Resize(m_windows.back(), options.rect, false);
    m_windows.back().normalRect = options.rect;
    return m_lastId;
}

void MemoryDesktop::DestroyWindow(WindowId id)
{
    auto* window = Find(id);
    if (!window)
        return;
    // Read now, because the window is gone when the focus needs a new place.
    WindowId owner = window->options.owner;
    if (m_reserved.contains(id))
        ReserveEdge(id, 0, 0);
    m_windows.erase(m_windows.begin() + (window - m_windows.data()));
    // Nobody should be handed an event for a window that no longer exists.
    std::erase_if(m_events, [&](const Event& event) { return event.window == id; });
    if (m_active == id) {
        // Cleared first, or Activate would queue a Deactivated for the destroyed window.
        m_active = 0;
        ActivateNext(owner);
    }
    // The window underneath may now have the pointer.
    PointerMayHaveChangedWindow();
}

// Sets rectangle and image together, so that the image has exactly width times height pixels;
// Present and DrawWindow rely on that. `tell` is for changes the window system makes itself.
void MemoryDesktop::Resize(WindowState& window, const RECT& rect, bool tell)
{
    // An empty or reversed rectangle still gives a window of one pixel.
    int width = std::max(1, rect.right - rect.left);
    int height = std::max(1, rect.bottom - rect.top);
    // The width is compared too, as 200 by 100 and 100 by 200 have equally many pixels.
    bool sized = window.image.size() != size_t(width) * height || window.rect.right - window.rect.left != width;
    bool moved = window.rect.left != rect.left || window.rect.top != rect.top;
    window.rect = {rect.left, rect.top, rect.left + width, rect.top + height};
    // A new size loses the old picture; it is blank until the next Present. A mere move keeps it.
    if (sized)
        window.image.assign(size_t(width) * height, 0);
    // One event is enough for both changes: Sized carries the new position as well.
    if (tell && (sized || moved))
        Enqueue({.type = sized ? EventType::Sized : EventType::Moved,
                 .window = window.id,
                 .time = GetTickCount(),
                 .rect = window.rect});
}

void MemoryDesktop::SetWindowRect(WindowId id, const RECT& rect)
{
    ForgetPlacesOf(id);
    if (auto* window = Find(id)) {
        Resize(*window, rect, false);
        // While maximized or full screen, the rectangle to return to is left untouched.
        if (window->state != ShowState::Maximized && window->state != ShowState::FullScreen)
            window->normalRect = window->rect;
        PointerMayHaveChangedWindow();
    }
}

RECT MemoryDesktop::RectOfState(const WindowState& window, ShowState state) const
{
    if (state != ShowState::Maximized && state != ShowState::FullScreen)
        return window.normalRect;
    // The screen with the window's middle counts; if the middle is on none, the first screen does.
    POINT middle{(window.rect.left + window.rect.right) / 2, (window.rect.top + window.rect.bottom) / 2};
    const Screen* screen = &m_screens.front();
    for (const Screen& other : m_screens)
        if (Contains(other.rect, middle))
            screen = &other;
    // Maximized windows respect reserved strips, full screen covers them.
    return state == ShowState::Maximized ? screen->workArea : screen->rect;
}

void MemoryDesktop::ShowWindow(WindowId id, ShowState state)
{
    auto* window = Find(id);
    if (!window)
        return;
    bool wasShown = IsShown(window->state);
    // Worked out before NoActivate is replaced by Normal below, which would lose the wish.
    bool activate = state != ShowState::NoActivate && TakesFocus(window->options.kind) && MayTakeFocus();
    if (state == ShowState::NoActivate)
        state = ShowState::Normal;
    window->state = state;
    if (IsShown(state)) {
        // The window system picks this rectangle, so the program is told if it differs from the
        // present one.
        Resize(*window, RectOfState(*window, state), true);
        // Only a window that appears comes to the front; going from normal to maximized keeps its
        // place. Raising reorders m_windows, so from here on only the id is used.
        if (!wasShown)
            RaiseWindow(id);
        if (activate)
            Activate(id);
    } else if (m_active == id && m_prefersOtherProgram) {
        // Plays desktops that give the focus to another program when the active window goes away.
        SwitchToOtherProgram();
    } else if (m_active == id) {
        WindowId owner = window->options.owner;
        Event event{.type = EventType::Deactivated, .window = id};
        EnqueueInput(std::move(event));
        // Its Deactivated is queued already; with m_active still set, Activate would queue
        // another.
        m_active = 0;
        ActivateNext(owner);
    }
    PointerMayHaveChangedWindow();
}

// Moves the focus, the old window's event first. Whether the window may have it is for the callers
// to check.
void MemoryDesktop::Activate(WindowId id)
{
    if (m_active == id)
        return;
    if (m_active)
        EnqueueInput({.type = EventType::Deactivated, .window = m_active});
    m_active = id;
    EnqueueInput({.type = EventType::Activated, .window = id});
}

// Needs at least one shown window; there is no answer for none.
const MemoryDesktop::WindowState& MemoryDesktop::TopWindow() const
{
    return *std::find_if(m_windows.rbegin(), m_windows.rend(),
                         [](const WindowState& window) { return IsShown(window.state); });
}

// Finds a new home for the focus: the owner if it can take it, otherwise the topmost window that
// can. Callers have set m_active to 0.
void MemoryDesktop::ActivateNext(WindowId owner)
{
    auto canTake = [](const WindowState& window) { return IsShown(window.state) && TakesFocus(window.options.kind); };
    if (auto* window = Find(owner); window && canTake(*window))
        return Activate(owner);
    for (auto window = m_windows.rbegin(); window != m_windows.rend(); ++window)
        if (canTake(*window))
            return Activate(window->id);
    // No window is left to take the focus, so the program as a whole has lost it.
    EnqueueInput({.type = EventType::ApplicationDeactivated});
}

void MemoryDesktop::ActivateWindow(WindowId id)
{
    // Hidden and minimized windows are not shown by this; the call does nothing for them.
    if (auto* window = Find(id);
        window && IsShown(window->state) && TakesFocus(window->options.kind) && MayTakeFocus()) {
        RaiseWindow(id);
        Activate(id);
    }
}

void MemoryDesktop::RaiseWindow(WindowId id)
{
    auto* window = Find(id);
    if (!window)
        return;
    const bool isManaged = window->options.kind != WindowKind::Popup && window->options.kind != WindowKind::Overlay;
    // The owner goes up first with all it owns, then this window passes its siblings. Popups and
    // overlays rise alone, so a tooltip doesn't pull its frame forward. Owners must not form a
    // circle, or this never ends.
    if (const WindowId owner = window->options.owner; isManaged && Find(owner)) // desktops bring it along
        RaiseWindow(owner);
    // Owned windows stay above their owner, those always on top above all others.
    std::vector<WindowId> family{id};
    // The list grows while it is walked, which also finds the windows owned by owned windows.
    for (size_t index = 0; index < family.size(); ++index)
        for (const WindowState& other : m_windows)
            if (other.options.owner == family[index] && other.id != family[index])
                family.push_back(other.id);
    auto isFamily = [&](const WindowState& other) { return std::ranges::find(family, other.id) != family.end(); };
    // Both partitions keep the order within their groups. With A, B, C from the bottom and B owned
    // by A, raising A gives C, A, B.
    std::stable_partition(m_windows.begin(), m_windows.end(),
                          [&](const WindowState& other) { return !isFamily(other); });
    // Comes last, so that a raised ordinary window still ends below those always on top.
    std::stable_partition(m_windows.begin(), m_windows.end(),
                          [](const WindowState& other) { return !other.options.alwaysOnTop; });
    PointerMayHaveChangedWindow();
}

void MemoryDesktop::SetWindowLimits(WindowId id, const SizeLimits& limits)
{
    // The limits are only remembered; Resize does not apply them.
    if (auto* window = Find(id))
        window->limits = limits;
}

void MemoryDesktop::SetWindowTitle(WindowId id, std::u16string_view title)
{
    if (auto* window = Find(id))
        window->title = title;
}

void MemoryDesktop::SetWindowIcon(WindowId, const Pixels&) {}

void MemoryDesktop::SetWindowOpacity(WindowId id, double opacity)
{
    // DrawWindow turns this into a number up to 255 and counts on the range.
    if (auto* window = Find(id))
        window->opacity = std::clamp(opacity, 0.0, 1.0);
}

void MemoryDesktop::SetWindowShape(WindowId id, std::span<const RECT> region)
{
    if (auto* window = Find(id)) {
        // Built anew from nothing, so an empty region leaves the shape empty, which stands for the
        // whole rectangle.
        window->shape = {};
        for (const RECT& rect : region)
            window->shape |= Region(rect);
        // The pointer may now be outside the shape, or inside it again.
        PointerMayHaveChangedWindow();
    }
}

bool MemoryDesktop::StartSystemMove(WindowId)
{
    return false;
}

// Copies at once, so there is nothing left to wait for and the last parameter has no use here.
void MemoryDesktop::Present(WindowId id, const Pixels& image, std::span<const RECT> areas, bool)
{
    auto* window = Find(id);
    if (!window)
        return;
    int width = window->rect.right - window->rect.left;
    int height = window->rect.bottom - window->rect.top;
    // The image may still have the size from before a resize; what lies outside either one is not
    // copied.
    RECT whole{0, 0, std::min(width, image.width), std::min(height, image.height)};
    for (const RECT& wanted : areas) {
        RECT area = Common(wanted, whole);
        if (IsEmpty(area))
            continue;
        size_t count = area.right - area.left;
        // Adds up the work done; areas that overlap count twice.
        window->pixelsPresented += count * (area.bottom - area.top);
        // Source rows are a stride apart, rows of the window's image exactly one width.
        for (int y = area.top; y < area.bottom; ++y)
            std::copy_n(image.bits + y * image.stride + area.left, count,
                        window->image.data() + size_t(y) * width + area.left);
    }
}

void MemoryDesktop::SetOverlay(WindowId id, const RECT& area, const Pixels& mask)
{
    auto* window = Find(id);
    if (!window)
        return;
    window->overlay = area;
    window->overlayMask.clear();
    // The rows are packed without the gaps of the stride, as DrawWindow looks them up by the width
    // of the area.
    for (int y = 0; y < mask.height && !IsEmpty(area); ++y)
        window->overlayMask.insert(window->overlayMask.end(), mask.bits + y * mask.stride,
                                   mask.bits + y * mask.stride + mask.width);
    // A mask that doesn't fit its area drops the overlay, or DrawWindow would read beyond the
    // mask.
    if (window->overlayMask.size() != size_t(std::max(0, (area.right - area.left) * (area.bottom - area.top))))
        window->overlay = {};
}

void MemoryDesktop::DrawWindow(const WindowState& window, const RECT& area, std::uint32_t* bits,
                               std::ptrdiff_t stride) const
{
    // `bits` stands for the top left corner of `area`, while x and y run in screen coordinates;
    // both offsets are taken off at the end.
    RECT part = Common(area, window.rect);
    int width = window.rect.right - window.rect.left;
    // The half rounds: an opacity of 0.5 gives 128. Without compositing every window is solid.
    auto opacity = unsigned(m_compositing ? window.opacity * 255 + 0.5 : 255);
    for (int y = part.top; y < part.bottom; ++y) {
        for (int x = part.left; x < part.right; ++x) {
            POINT local{x - window.rect.left, y - window.rect.top};
            if (!window.shape.IsEmpty() && !window.shape.Contains(local.x, local.y))
                continue;
            std::uint32_t pixel = window.image[size_t(local.y) * width + local.x];
            // The alpha byte is masked out, so inverting the caret's pixels leaves their
            // transparency alone.
            if (Contains(window.overlay, local))
                pixel ^= window.overlayMask[size_t(local.y - window.overlay.top) *
                                                (window.overlay.right - window.overlay.left) +
                                            local.x - window.overlay.left] &
                         0xFFFFFF;
            // Opaque windows may be presented with any alpha byte; it is filled here so they
            // aren't blended by accident.
            if (!window.options.translucent || !m_compositing)
                pixel |= 0xFF000000;
            std::uint32_t& target = bits[(y - area.top) * stride + x - area.left];
            // A solid pixel in a solid window replaces what is below; the rest is blended with the
            // windows drawn before.
            target = pixel >= 0xFF000000 && opacity == 255 ? pixel : Blend(target, pixel, opacity);
        }
    }
}

bool MemoryDesktop::CopyScreen(const RECT& area, std::uint32_t* bits, std::ptrdiff_t stride)
{
    // The background comes first, so that translucent windows have something to blend with.
    for (int y = 0; y < area.bottom - area.top; ++y)
        std::fill_n(bits + y * stride, std::max(0, area.right - area.left), DesktopColor);
    // From bottom to top, so that higher windows cover lower ones.
    for (const WindowState& window : m_windows)
        if (IsShown(window.state))
            DrawWindow(window, area, bits, stride);
    return true;
}

void MemoryDesktop::Wait(int milliseconds)
{
    std::unique_lock lock(m_lock);
    // Checked before sleeping and after each wake, so a WakeUp that came earlier isn't missed and
    // a wake without reason doesn't end the wait.
    auto isReady = [&] { return m_woken || !m_events.empty(); };
    if (milliseconds < 0)
        m_wake.wait(lock, isReady);
    else
        m_wake.wait_for(lock, std::chrono::milliseconds(milliseconds), isReady);
    // False means that the time ran out with nothing to do.
    m_lastWaitWoken = isReady();
    // One Wait uses up the wake, however many calls came before it. Queued events stay and end the
    // next Wait at once.
    m_woken = false;
}

void MemoryDesktop::WakeUp()
{
    std::lock_guard lock(m_lock);
    // Set under the lock, so it can't fall between the check in Wait and the sleep, where the
    // notice would be lost.
    m_woken = true;
    m_wake.notify_one();
}

void MemoryDesktop::SetCursorImage(const Pixels&, POINT)
{
    // An image has no IDC_ number, so 0 is noted; the picture itself isn't kept.
    m_cursor = 0;
}

bool MemoryDesktop::SetClipboard(const std::vector<DataItem>& items)
{
    // Replaces the earlier contents as a whole. The event follows for the program's own copies
    // too.
    m_clipboard = items;
    Enqueue({.type = EventType::ClipboardChanged});
    return true;
}

std::vector<std::string> MemoryDesktop::ClipboardTypes()
{
    std::vector<std::string> types;
    for (const DataItem& item : m_clipboard)
        types.push_back(item.mimeType);
    return types;
}

std::vector<std::uint8_t> MemoryDesktop::ClipboardData(const std::string& mimeType)
{
    auto found = std::ranges::find(m_clipboard, mimeType, &DataItem::mimeType);
    // The first item of the type counts; a type that isn't there gives no bytes.
    return found == m_clipboard.end() ? std::vector<std::uint8_t>() : found->bytes;
}

bool MemoryDesktop::OpenWithDesktop(std::u16string_view documentOrLink)
{
    // Only written down, nothing is opened; Reset empties the list.
    m_opened.emplace_back(documentOrLink);
    return true;
}

// Runs a drag to its end and returns the effect, DragNone if it was given up. Each round reads
// pointer and buttons, tells the drag hook or asks what the other program takes, then lets `turn`
// and the wait change things.
int MemoryDesktop::RunDrag(const std::vector<DataItem>& items, int allowed, const std::function<void()>& turn)
{
    constexpr int StepMilliseconds = 10;
    DragStep step{.allowed = allowed, .proposed = allowed & DragMove ? DragMove : DragCopy};
    for (const DataItem& item : items)
        step.types.push_back(item.mimeType);
    // Refers to the caller's items, so it can be used only while the drag runs.
    step.read = [&](const std::string& type) {
        auto item = std::ranges::find(items, type, &DataItem::mimeType);
        return item == items.end() ? std::vector<std::uint8_t>() : item->bytes;
    };
    int effect = DragNone;
    bool wasInside = false;
    auto tell = [&](DragStep::Kind kind) {
        step.kind = kind;
        step.held = HeldKeys();
        return CallDragHook(step);
    };
    // Escape gives the drag up; nothing is dropped, even if a target had agreed.
    while (!m_down.contains(VK_ESCAPE)) {
        const bool isInside = !IsOverOtherProgram();
        // Either button can carry the drag, so both must be up.
        const bool isReleased = !m_down.contains(VK_LBUTTON) && !m_down.contains(VK_RBUTTON);
        // The program hears that the drag left before anything is decided about the other one.
        if (wasInside && !isInside)
            tell(DragStep::Leave);
        wasInside = isInside;
        // Told in every round, also when the pointer rests, so a change of modifiers reaches the
        // target. On release it gives a last answer for the exact place.
        if (isInside)
            effect = tell(DragStep::Over);
        else
            effect = m_otherTakes & allowed;
        if (isReleased) {
            // A target that refused gets a Leave instead of a Drop, so it can still clear its
            // marks.
            if (isInside)
                return effect ? tell(DragStep::Drop) : (tell(DragStep::Leave), DragNone);
            // Keeps what the other program received, provided that it takes one of the allowed
            // effects.
            if (effect)
                m_dropped = items;
            return effect;
        }
        turn();
        // The free function, not this class's own Wait, so that the idle hook gets its turn during
        // a drag.
        host::Wait(StepMilliseconds);
    }
    // After Escape inside the program the target still has to be told.
    if (wasInside)
        tell(DragStep::Leave);
    return DragNone;
}

}
