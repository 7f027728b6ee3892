#pragma once
// A desktop that exists in memory only: windows, pointer, keys and clipboard without a screen. It behaves as a
// window system does, and a test can be its user.

#include <condition_variable>
#include <map>
#include <mutex>
#include <set>
#include <utility>

#include "platform/gdi/Region.h"
#include "platform/host/Desktop.h"

namespace platform::host
{

class MemoryDesktop : public Desktop
{
public:
    MemoryDesktop();

    // What the user does. Nothing is dispatched: the events wait in the queue, the live state changes at once.
    void MovePointer(POINT position);
    void PressButton(int button);
    void ReleaseButton(int button);
    void TurnWheel(int delta, bool horizontal = false);
    void PressKey(int virtualKey);
    void ReleaseKey(int virtualKey);
    void LoseKey(int virtualKey);               // released while somebody else held the keyboard
    void Compose(std::u16string_view text);     // with an input method, not yet typed
    void ComposeText(std::u16string_view text); // and now it is
    void SwitchToOtherProgram();
    void SwitchBack(WindowId window);
    bool m_prefersOtherProgram = false; // when a window with the focus goes, as Openbox if that was used before
    void CloseWindowFromOutside(WindowId window);
    void MinimizeFromOutside(WindowId window);
    void TakeDrops(int effect) { m_otherTakes = effect; } // how the other programs on the desktop receive a drag
    void Reset(); // everything as it was at first, without telling anybody; windows stay

    // What the desktop is like.
    void SetScreens(std::vector<Screen> screens, int dpi);
    void SetPalette(const Palette& palette);
    void SetHabits(const Habits& habits) { m_habits = habits; }
    void SetCompositing(bool on) { m_compositing = on; }

    // What the program did.
    struct WindowState {
        WindowId id = 0;
        WindowOptions options;
        RECT rect{};
        ShowState state = ShowState::Hidden;
        std::u16string title;
        double opacity = 1;
        Region shape; // empty: the whole rectangle
        std::vector<std::uint32_t> image;
        RECT overlay{};
        std::vector<std::uint32_t> overlayMask;
        RECT normalRect{};
        SizeLimits limits;
        size_t pixelsPresented = 0; // since the window was made
    };
    const std::vector<WindowState>& Windows() const { return m_windows; } // from bottom to top
    const WindowState& TopWindow() const;                                 // of those that are shown
    WindowId ActiveWindow() const { return m_active; }
    int StandardCursor() const { return m_cursor; }
    int Beeps() const { return m_beeps; }
    const std::vector<DataItem>& Dropped() const { return m_dropped; } // on another program, last
    const std::vector<std::u16string>& Opened() const { return m_opened; }
    bool WasWoken() const { return m_lastWaitWoken; } // the last wait ended before its time
    size_t QueuedEvents() const { return m_events.size(); }

    WindowId CreateWindow(const WindowOptions& options) override;
    void DestroyWindow(WindowId window) override;
    void SetWindowRect(WindowId window, const RECT& rect) override;
    void ShowWindow(WindowId window, ShowState state) override;
    void SetWindowLimits(WindowId window, const SizeLimits& limits) override;
    void SetWindowTitle(WindowId window, std::u16string_view title) override;
    void SetWindowIcon(WindowId window, const Pixels& icon) override;
    void SetWindowOpacity(WindowId window, double opacity) override;
    void SetWindowShape(WindowId window, std::span<const RECT> region) override;
    void RaiseWindow(WindowId window) override;
    void ActivateWindow(WindowId window) override;
    bool MayTakeFocus() override { return !m_isElsewhere; }
    bool StartSystemMove(WindowId window) override;
    void Present(WindowId window, const Pixels& image, std::span<const RECT> areas, bool now) override;
    void SetOverlay(WindowId window, const RECT& area, const Pixels& mask) override;
    bool CopyScreen(const RECT& area, std::uint32_t* bits, std::ptrdiff_t stride) override;
    bool IsCompositing() override { return m_compositing; }

    void Pump() override {}
    void Wait(int milliseconds) override;
    void WakeUp() override;

    POINT CursorPosition() override { return m_pointer; }
    void SetCursorPosition(POINT position) override { MovePointer(position); }
    void SetCursorImage(const Pixels& image, POINT hotSpot) override;
    void SetStandardCursor(int number) override { m_cursor = number; }
    bool IsKeyDown(int virtualKey) override;
    bool IsKeyToggled(int virtualKey) override { return m_toggled.contains(virtualKey); }
    const Keyboard& Keys() override { return m_keyboard; }
    std::u16string FinishComposition() override { return std::exchange(m_composing, {}); }
    void SetInputRect(WindowId window, const RECT& rect, bool isSecret) override {}

    std::vector<Screen> Screens() override { return m_screens; }
    void ReserveEdge(WindowId window, int edge, int depth) override;
    int ScreenDpi() override { return m_dpi; }
    Palette DesktopPalette() override { return m_palette; }
    Habits UserHabits() override { return m_habits; }

    bool SetClipboard(const std::vector<DataItem>& items) override;
    std::vector<std::string> ClipboardTypes() override;
    std::vector<std::uint8_t> ClipboardData(const std::string& mimeType) override;

    void KeepClipboard() override {}
    void OfferSelection(std::function<std::u16string()> text) override { m_selection = std::move(text); }
    std::u16string SelectedText() override { return m_selection ? m_selection() : std::u16string(); }

    bool IsOverOtherProgram() override { return WindowAt(m_pointer) == 0; }
    int RunDrag(const std::vector<DataItem>& items, int allowed, const std::function<void()>& turn) override;

    void Beep() override { ++m_beeps; }
    bool PlayEventSound(std::u16string_view name) override { return false; }
    bool OpenWithDesktop(std::u16string_view documentOrLink) override;

private:
    WindowState* Find(WindowId window);
    WindowId WindowAt(POINT position) const;
    void Activate(WindowId window);
    void ActivateNext(WindowId owner);
    void PointerMayHaveChangedWindow();
    void Resize(WindowState& window, const RECT& rect, bool tell);
    RECT RectOfState(const WindowState& window, ShowState state) const;
    void EnqueueInput(Event event);
    int HeldKeys();
    void DrawWindow(const WindowState& window, const RECT& area, std::uint32_t* bits, std::ptrdiff_t stride) const;

    std::vector<WindowState> m_windows;
    WindowId m_lastId = 0;
    WindowId m_active = 0;
    bool m_isElsewhere = false; // the user is in another program
    WindowId m_hovered = 0;
    WindowId m_grabber = 0; // got the first button's press and gets everything until the last release
    POINT m_pointer{};
    std::set<int> m_down; // virtual keys, the mouse's buttons among them
    std::set<int> m_toggled;
    Keyboard m_keyboard;
    std::vector<Screen> m_screens;
    int m_dpi = 96;
    Palette m_palette;
    bool m_compositing = true;
    int m_cursor = 0;
    int m_beeps = 0;
    std::vector<std::u16string> m_opened;
    std::vector<DataItem> m_clipboard;
    std::vector<DataItem> m_dropped;
    int m_otherTakes = DragNone;
    std::function<std::u16string()> m_selection;
    Habits m_habits;
    std::map<WindowId, std::pair<int, int>> m_reserved; // edge and depth
    std::u16string m_composing;

    std::mutex m_lock;
    std::condition_variable m_wake;
    bool m_woken = false;
    bool m_lastWaitWoken = false;
};

MemoryDesktop& Memory();

}
