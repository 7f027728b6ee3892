#pragma once
// The desktop as the window layer sees it. Nothing here names the toolkit behind it. The host starts at the
// first call that needs it. What the user does is only queued; the layer's own loop takes it out and dispatches.

#include <cstddef>
#include <cstdint>
#include <functional>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "platform/base/Types.h"

namespace platform::host
{

using WindowId = std::uint32_t; // 0 is no window; never given out twice

enum class WindowKind {
    Frame,   // an entry in the task bar, takes the focus
    Dialog,  // owned, takes the focus, no entry
    Tool,    // stays open above its owner, which has the focus for it
    Cover,   // as a tool, and stays while other programs are used, where these hide tools
    Popup,   // above everything for a short time, never takes the focus
    Overlay, // as a popup, and clicks pass through it
};

struct WindowOptions {
    WindowKind kind = WindowKind::Frame;
    WindowId owner = 0;
    RECT rect{}; // in screen pixels
    bool translucent = false;
    bool alwaysOnTop = false;
};

// Rows of 0xAARRGGBB that somebody else owns, from top to bottom, `stride` pixels apart.
struct Pixels {
    const std::uint32_t* bits = nullptr;
    std::ptrdiff_t stride = 0;
    int width = 0;
    int height = 0;
};

enum class ShowState { Hidden, Normal, NoActivate, Minimized, Maximized, FullScreen };

WindowId CreateWindow(const WindowOptions& options);
void DestroyWindow(WindowId window);
void SetWindowRect(WindowId window, const RECT& rect);
void ShowWindow(WindowId window, ShowState state);
// How the user may size a window; without one the window has no limits.
struct SizeLimits {
    SIZE least{}, greatest{}; // empty: none
};
void SetWindowLimits(WindowId window, const SizeLimits& limits);
void SetWindowTitle(WindowId window, std::u16string_view title);
void SetWindowIcon(WindowId window, const Pixels& icon); // straight alpha
void SetWindowOpacity(WindowId window, double opacity);
void SetWindowShape(WindowId window, std::span<const RECT> region); // empty: the whole rectangle
void RaiseWindow(WindowId window);
void ActivateWindow(WindowId window);
// A window that opens by itself while the user works elsewhere doesn't take the keyboard away.
bool MayTakeFocus();
// Hands a main frame's move to the window system; false where it can't, then the layer moves the window itself.
bool StartSystemMove(WindowId window);

// Copies the rectangles (window coordinates) of the window's image to the screen; premultiplied alpha where the window
// is translucent. The host keeps what it got, and shows it again when the window is uncovered. With `now` it returns
// after the screen has it.
void Present(WindowId window, const Pixels& image, std::span<const RECT> areas, bool now);
// A mark drawn over the window without touching its image, by exclusive or: the text caret. It stays until it is
// replaced; an empty area takes it away.
void SetOverlay(WindowId window, const RECT& area, const Pixels& mask);
// What the screen shows there, other programs' windows included. False where the desktop doesn't tell.
bool CopyScreen(const RECT& area, std::uint32_t* bits, std::ptrdiff_t stride);
bool IsCompositing(); // translucent windows are really blended

enum class EventType {
    MouseMove,
    MouseDown,
    MouseUp,
    Wheel,
    HorizontalWheel,
    MouseLeave,
    KeyDown,
    KeyUp,
    Text,
    Composing, // an input method is about to; an empty text ends it
    Activated,
    Deactivated,
    ApplicationDeactivated, // the focus went to another program, or the user clicked there
    Moved,
    Sized, // by the window system or the user; never the echo of SetWindowRect
    StateChanged,
    CloseRequested,
    ScreensChanged,
    SettingsChanged,
    ClipboardChanged,
};

enum Held : int { HeldShift = 1, HeldControl = 2, HeldAlt = 4, HeldUnknown = -1 };

struct Event {
    EventType type{};
    WindowId window = 0;
    std::uint32_t time = 0; // the tick count at which it happened
    POINT position{};       // the mouse on the screen
    int button = 0;         // 1 left, 2 right, 3 middle, 4 back, 5 forward
    int delta = 0;          // of the wheel, 120 a notch
    int virtualKey = 0;     // VK_ code, left and right modifiers told apart
    int scanCode = 0;       // of a PC keyboard
    bool extended = false;
    int held = HeldUnknown; // modifiers at that moment, without this very key
    std::u16string text;    // KeyDown: what this key types; Text: what an input method or a dead key composed
    int from = 0, to = 0;   // Composing: what of the text is being chosen, or the caret in it
    RECT rect{};            // the window's new rectangle
    ShowState state{};
};

// The next queued event, oldest first; false when there is none.
bool NextEvent(Event& event);
// Sleeps until an event arrives, WakeUp is called or the time has passed; negative waits without end.
void Wait(int milliseconds);
void WakeUp(); // from any thread
// Called before Wait sleeps; true if it did something and nobody should sleep. Tests act here.
void SetIdleHook(std::function<bool(int milliseconds)> hook);

POINT CursorPosition();
void SetCursorPosition(POINT position);
// An image with straight alpha; an empty one hides the cursor.
void SetCursorImage(const Pixels& image, POINT hotSpot);
// One of the desktop's own cursors, by the number of the IDC_ resource (32512 is the arrow).
void SetStandardCursor(int number);
bool IsKeyDown(int virtualKey); // the keyboard's and the mouse's live state, also outside our windows
bool IsKeyToggled(int virtualKey);
std::u16string KeyText(int virtualKey, int scanCode, bool shift, bool control, bool altGr); // of the user's layout
// Ends what an input method is composing and answers its text, which is not told as an event then.
std::u16string FinishComposition();
// Where the text caret stands, for input methods; an empty rectangle: no text is being edited. They leave secrets
// alone.
void SetInputRect(WindowId window, const RECT& rect, bool isSecret = false);

struct Screen {
    RECT rect{};
    RECT workArea{};
    bool primary = false;
    std::u16string name;
};
std::vector<Screen> Screens();
int ScreenDpi();
// Other programs' maximized windows leave a strip at the edge free for the window. Edges: 0 left, 1 top, 2 right, 3
// bottom; a depth of 0 gives it back.
void ReserveEdge(WindowId window, int edge, int depth);

struct Palette {
    bool dark = false;
    COLORREF accent{}, highlight{}, highlightText{};
    bool highContrast = false;
};
Palette DesktopPalette();

// How the user has set up mouse and caret.
struct Habits {
    std::uint32_t doubleClickTime = 500; // milliseconds
    std::uint32_t caretBlinkTime = 530;  // between on and off; 0: it stays on
    std::uint32_t wheelLines = 3;        // a notch
};
Habits UserHabits();

// Clipboard and drag data travel by MIME type.
struct DataItem {
    std::string mimeType;
    std::vector<std::uint8_t> bytes;
};
bool SetClipboard(const std::vector<DataItem>& items);
std::vector<std::string> ClipboardTypes();
std::vector<std::uint8_t> ClipboardData(const std::string& mimeType);

// Lets the desktop keep what was copied, before the program ends.
void KeepClipboard();

// Text that is selected anywhere can be pasted with the middle button. The function is called when somebody does.
void OfferSelection(std::function<std::u16string()> text);
std::u16string SelectedText(); // this program's or another's

// The user logs out, or somebody asks the program to end.
enum class EndStep {
    Ask, // may it? There is time to ask the user
    End, // it does, when the call returns
};
void SetEndHook(std::function<bool(EndStep step)> hook);

void Beep();
bool PlayEventSound(std::u16string_view name); // false where the desktop has none
bool OpenWithDesktop(std::u16string_view documentOrLink);

}
