#pragma once
// What Host.h promises, as one object: the real desktop, or one that exists in memory only.

#include <deque>
#include <memory>

#include "platform/host/Drag.h"
#include "platform/host/Keyboard.h"

namespace platform::host
{

class Desktop
{
public:
    virtual ~Desktop() = default;

    virtual WindowId CreateWindow(const WindowOptions& options) = 0;
    virtual void DestroyWindow(WindowId window) = 0;
    virtual void SetWindowRect(WindowId window, const RECT& rect) = 0;
    virtual void ShowWindow(WindowId window, ShowState state) = 0;
    virtual void SetWindowLimits(WindowId window, const SizeLimits& limits) = 0;
    virtual void SetWindowTitle(WindowId window, std::u16string_view title) = 0;
    virtual void SetWindowIcon(WindowId window, const Pixels& icon) = 0;
    virtual void SetWindowOpacity(WindowId window, double opacity) = 0;
    virtual void SetWindowShape(WindowId window, std::span<const RECT> region) = 0;
    virtual void RaiseWindow(WindowId window) = 0;
    virtual void ActivateWindow(WindowId window) = 0;
    virtual bool MayTakeFocus() = 0;
    virtual bool StartSystemMove(WindowId window) = 0;
    virtual void Present(WindowId window, const Pixels& image, std::span<const RECT> areas, bool now) = 0;
    virtual void SetOverlay(WindowId window, const RECT& area, const Pixels& mask) = 0;
    virtual bool CopyScreen(const RECT& area, std::uint32_t* bits, std::ptrdiff_t stride) = 0;
    virtual bool IsCompositing() = 0;

    // Takes what the desktop has to tell into the queue, without waiting.
    virtual void Pump() = 0;
    // Sleeps until something is queued, WakeUp was called or the time has passed.
    virtual void Wait(int milliseconds) = 0;
    virtual void WakeUp() = 0;

    virtual POINT CursorPosition() = 0;
    virtual void SetCursorPosition(POINT position) = 0;
    virtual void SetCursorImage(const Pixels& image, POINT hotSpot) = 0;
    virtual void SetStandardCursor(int number) = 0;
    virtual bool IsKeyDown(int virtualKey) = 0;
    virtual bool IsKeyToggled(int virtualKey) = 0;
    virtual const Keyboard& Keys() = 0;
    virtual std::u16string FinishComposition() = 0;
    virtual void SetInputRect(WindowId window, const RECT& rect, bool isSecret) = 0;

    virtual std::vector<Screen> Screens() = 0;
    virtual int ScreenDpi() = 0;
    virtual void ReserveEdge(WindowId window, int edge, int depth) = 0;
    virtual Palette DesktopPalette() = 0;
    virtual Habits UserHabits() = 0;

    virtual bool SetClipboard(const std::vector<DataItem>& items) = 0;
    virtual std::vector<std::string> ClipboardTypes() = 0;
    virtual std::vector<std::uint8_t> ClipboardData(const std::string& mimeType) = 0;

    virtual void KeepClipboard() = 0;
    virtual void OfferSelection(std::function<std::u16string()> text) = 0;
    virtual std::u16string SelectedText() = 0;

    virtual bool IsOverOtherProgram() = 0;
    virtual int RunDrag(const std::vector<DataItem>& items, int allowed, const std::function<void()>& turn) = 0;

    virtual void Beep() = 0;
    virtual bool PlayEventSound(std::u16string_view name) = 0;
    virtual bool OpenWithDesktop(std::u16string_view documentOrLink) = 0;

    void Enqueue(Event event);
    bool NextEvent(Event& event);

protected:
    // What the desktop told of its place is history once the program places it, though nobody has heard of it yet.
    void ForgetPlacesOf(WindowId window);

    std::deque<Event> m_events;
};

bool CallEndHook(EndStep step); // true without one

// Without a screen (QT_QPA_PLATFORM names a platform that shows nothing) everything happens in memory.
bool HasScreen();
Desktop& TheDesktop();
std::unique_ptr<Desktop> CreateScreenDesktop();

}
