/*
 * Gives the rest of the program plain functions for windows, input, clipboard and sound, and
 * passes them on to a single Desktop object. TheDesktop makes that object on first use and picks
 * between a real screen and one kept in memory. Events wait in the object's queue: Enqueue appends
 * or merges them, and NextEvent takes them from the front and pumps for more once the queue is
 * empty. Hooks for idling, ending and dragging are kept apart from the desktop, so they can be set
 * before there is one.
 */
#include "platform/host/Host.h"

#include <cstdlib>
#include <cstring>

#include "platform/host/Desktop.h"
#include "platform/host/MemoryDesktop.h"
#include "platform/user/Messages.h"

namespace platform::host
{

namespace
{

// Set by TheDesktop and read by KeepClipboard, which must not create a desktop just to find that
// there is nothing to keep.
bool hasDesktop = false; // somebody needed it

// Being local, the static is constructed at the first call, so a hook can be set even while other
// globals are still being initialised.
std::function<bool(int)>& IdleHook()
{
    static std::function<bool(int)> hook;
    return hook;
}

std::function<bool(EndStep)>& EndHook()
{
    static std::function<bool(EndStep)> hook;
    return hook;
}

std::function<int(const DragStep&)>& DragHook()
{
    static std::function<int(const DragStep&)> hook;
    return hook;
}

}

// Replaces the former hook; an empty function takes it away.
void SetEndHook(std::function<bool(EndStep)> hook)
{
    EndHook() = std::move(hook);
}

// Without a hook the answer is true. The hook is called where it is stored, not from a copy as in
// Wait, so it must not replace itself while it runs.
bool CallEndHook(EndStep step)
{
    return !EndHook() || EndHook()(step);
}

void SetDragHook(std::function<int(const DragStep&)> hook)
{
    DragHook() = std::move(hook);
}

// Without a hook the answer is DragNone. Here too the stored function itself is called.
int CallDragHook(const DragStep& step)
{
    return DragHook() ? DragHook()(step) : DragNone;
}

// The environment is read once, so a change made after the first call has no effect. A variable
// that is not set counts as having a screen.
bool HasScreen()
{
    static const bool hasScreen = [] {
        const char* name = std::getenv("QT_QPA_PLATFORM");
        // Only the beginning is compared, so names with options behind them, such as "offscreen:"
        // and more, count as well.
        return !name || (std::strncmp(name, "offscreen", 9) != 0 && std::strncmp(name, "minimal", 7) != 0);
    }();
    return hasScreen;
}

// The choice made at the first call stands for the rest of the process. Nearly every function
// below comes through here, so whichever is called first creates the desktop.
Desktop& TheDesktop()
{
    hasDesktop = true;
    // Never deleted: windows may be closed by what the program destroys last.
    static Desktop* desktop = HasScreen() ? CreateScreenDesktop().release() : &Memory();
    return *desktop;
}

// Adds an event at the end, except that a mouse move replaces a move directly before it for the
// same window. This keeps the queue short when the program is slower than the mouse.
void Desktop::Enqueue(Event event)
{
    // A mouse that is only moved tells its last position.
    if (event.type == EventType::MouseMove && !m_events.empty()) {
        // Only the last event is looked at, so nothing changes places: move, press, move stays
        // three events, while move, move, press becomes two with the later position.
        Event& last = m_events.back();
        if (last.type == EventType::MouseMove && last.window == event.window) {
            last = std::move(event);
            return;
        }
    }
    m_events.push_back(std::move(event));
}

// Drops the moves and size changes still waiting for this window. Its other events and those of
// other windows keep their order.
void Desktop::ForgetPlacesOf(WindowId window)
{
    std::erase_if(m_events, [window](const Event& event) {
        return event.window == window && (event.type == EventType::Moved || event.type == EventType::Sized);
    });
}

// Returns false and leaves the argument untouched if there is nothing even after pumping.
bool Desktop::NextEvent(Event& event)
{
    // Pumps only when the queue is empty, so what already waits is delivered before anything new
    // is fetched.
    if (m_events.empty())
        Pump();
    if (m_events.empty())
        return false;
    event = std::move(m_events.front());
    m_events.pop_front();
    return true;
}

WindowId CreateWindow(const WindowOptions& options)
{
    return TheDesktop().CreateWindow(options);
}
void DestroyWindow(WindowId window)
{
    TheDesktop().DestroyWindow(window);
}
void SetWindowRect(WindowId window, const RECT& rect)
{
    TheDesktop().SetWindowRect(window, rect);
}
void ShowWindow(WindowId window, ShowState state)
{
    TheDesktop().ShowWindow(window, state);
}
void SetWindowLimits(WindowId window, const SizeLimits& limits)
{
    TheDesktop().SetWindowLimits(window, limits);
}
void SetWindowTitle(WindowId window, std::u16string_view title)
{
    TheDesktop().SetWindowTitle(window, title);
}
void SetWindowIcon(WindowId window, const Pixels& icon)
{
    TheDesktop().SetWindowIcon(window, icon);
}
void SetWindowOpacity(WindowId window, double opacity)
{
    TheDesktop().SetWindowOpacity(window, opacity);
}
void SetWindowShape(WindowId window, std::span<const RECT> region)
{
    TheDesktop().SetWindowShape(window, region);
}
void RaiseWindow(WindowId window)
{
    TheDesktop().RaiseWindow(window);
}
void ActivateWindow(WindowId window)
{
    TheDesktop().ActivateWindow(window);
}
bool MayTakeFocus()
{
    return TheDesktop().MayTakeFocus();
}
bool StartSystemMove(WindowId window)
{
    return TheDesktop().StartSystemMove(window);
}

void Present(WindowId window, const Pixels& image, std::span<const RECT> areas, bool now)
{
    TheDesktop().Present(window, image, areas, now);
}

void SetOverlay(WindowId window, const RECT& area, const Pixels& mask)
{
    TheDesktop().SetOverlay(window, area, mask);
}

bool CopyScreen(const RECT& area, std::uint32_t* bits, std::ptrdiff_t stride)
{
    return TheDesktop().CopyScreen(area, bits, stride);
}

bool IsCompositing()
{
    return TheDesktop().IsCompositing();
}

bool NextEvent(Event& event)
{
    return TheDesktop().NextEvent(event);
}

// A hook that returns true has done the waiting itself. If it returns false, or if there is none,
// the desktop waits.
void Wait(int milliseconds)
{
    // The hook may replace itself.
    if (auto hook = IdleHook(); hook && hook(milliseconds))
        return;
    TheDesktop().Wait(milliseconds);
}

void WakeUp()
{
    TheDesktop().WakeUp();
}
// May be called from within the running idle hook, since Wait works on a copy; the new one is used
// from the next Wait on.
void SetIdleHook(std::function<bool(int)> hook)
{
    IdleHook() = std::move(hook);
}

POINT CursorPosition()
{
    return TheDesktop().CursorPosition();
}
void SetCursorPosition(POINT position)
{
    TheDesktop().SetCursorPosition(position);
}
void SetCursorImage(const Pixels& image, POINT hotSpot)
{
    TheDesktop().SetCursorImage(image, hotSpot);
}
void SetStandardCursor(int number)
{
    TheDesktop().SetStandardCursor(number);
}
bool IsKeyDown(int virtualKey)
{
    return TheDesktop().IsKeyDown(virtualKey);
}
bool IsKeyToggled(int virtualKey)
{
    return TheDesktop().IsKeyToggled(virtualKey);
}
std::u16string FinishComposition()
{
    return TheDesktop().FinishComposition();
}
void SetInputRect(WindowId window, const RECT& rect, bool isSecret)
{
    TheDesktop().SetInputRect(window, rect, isSecret);
}

// Shift, Control and AltGr come from the caller, but Caps Lock is asked for here. The text
// therefore depends on its state at the time of the call.
std::u16string KeyText(int virtualKey, int scanCode, bool shift, bool control, bool altGr)
{
    bool capsLock = TheDesktop().IsKeyToggled(VK_CAPITAL);
    return TheDesktop().Keys().Text(virtualKey, scanCode, shift, control, altGr, capsLock);
}

std::vector<Screen> Screens()
{
    return TheDesktop().Screens();
}
int ScreenDpi()
{
    return TheDesktop().ScreenDpi();
}
void ReserveEdge(WindowId window, int edge, int depth)
{
    TheDesktop().ReserveEdge(window, edge, depth);
}
Palette DesktopPalette()
{
    return TheDesktop().DesktopPalette();
}
Habits UserHabits()
{
    return TheDesktop().UserHabits();
}

bool SetClipboard(const std::vector<DataItem>& items)
{
    return TheDesktop().SetClipboard(items);
}
std::vector<std::string> ClipboardTypes()
{
    return TheDesktop().ClipboardTypes();
}
std::vector<std::uint8_t> ClipboardData(const std::string& mimeType)
{
    return TheDesktop().ClipboardData(mimeType);
}

// Does nothing if no desktop was ever needed, as nothing can have been put on its clipboard then.
void KeepClipboard()
{
    if (hasDesktop)
        TheDesktop().KeepClipboard();
}

void OfferSelection(std::function<std::u16string()> text)
{
    TheDesktop().OfferSelection(std::move(text));
}
std::u16string SelectedText()
{
    return TheDesktop().SelectedText();
}

bool IsOverOtherProgram()
{
    return TheDesktop().IsOverOtherProgram();
}
int RunDrag(const std::vector<DataItem>& items, int allowed, const std::function<void()>& turn)
{
    return TheDesktop().RunDrag(items, allowed, turn);
}

void Beep()
{
    TheDesktop().Beep();
}
bool PlayEventSound(std::u16string_view name)
{
    return TheDesktop().PlayEventSound(name);
}
bool OpenWithDesktop(std::u16string_view target)
{
    return TheDesktop().OpenWithDesktop(target);
}

}
