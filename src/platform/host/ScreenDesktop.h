#pragma once
// The user's own desktop, by way of the toolkit and, where that doesn't reach, of the X server itself.

#include <QAbstractNativeEventFilter>
#include <QObject>
#include <QTimer>
#include <atomic>
#include <chrono>
#include <map>
#include <optional>

#include "platform/host/Desktop.h"
#include "platform/host/ScreenShadows.h"
#include "platform/host/ScreenWindow.h"

class QDBusMessage;
class QInputMethodEvent;
class QMimeData;
struct xcb_connection_t;
struct xcb_selection_request_event_t;

namespace platform::host
{

// What another program offers. Texts may come under a type that names their encoding; here they have the plain one.
std::vector<std::string> TypesIn(const QMimeData& data);
std::vector<std::uint8_t> BytesIn(const QMimeData& data, const std::string& type);

class ScreenDesktop : public Desktop, public QAbstractNativeEventFilter
{
public:
    ScreenDesktop();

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
    bool MayTakeFocus() override;
    bool StartSystemMove(WindowId window) override;
    void Present(WindowId window, const Pixels& image, std::span<const RECT> areas, bool now) override;
    void SetOverlay(WindowId window, const RECT& area, const Pixels& mask) override;
    bool CopyScreen(const RECT& area, std::uint32_t* bits, std::ptrdiff_t stride) override;
    bool IsCompositing() override;

    void Pump() override;
    void Wait(int milliseconds) override;
    void WakeUp() override;

    POINT CursorPosition() override;
    void SetCursorPosition(POINT position) override;
    void SetCursorImage(const Pixels& image, POINT hotSpot) override;
    void SetStandardCursor(int number) override;
    bool IsKeyDown(int virtualKey) override;
    bool IsKeyToggled(int virtualKey) override;
    const Keyboard& Keys() override;
    std::u16string FinishComposition() override;
    void SetInputRect(WindowId window, const RECT& rect, bool isSecret) override;

    std::vector<Screen> Screens() override;
    int ScreenDpi() override;
    void ReserveEdge(WindowId window, int edge, int depth) override;
    Palette DesktopPalette() override;
    Habits UserHabits() override;

    bool SetClipboard(const std::vector<DataItem>& items) override;
    std::vector<std::string> ClipboardTypes() override;
    std::vector<std::uint8_t> ClipboardData(const std::string& mimeType) override;

    void KeepClipboard() override;
    void OfferSelection(std::function<std::u16string()> text) override;
    std::u16string SelectedText() override;

    bool IsOverOtherProgram() override { return m_connection && !PointerIsOverOurs(); }
    int RunDrag(const std::vector<DataItem>& items, int allowed, const std::function<void()>& turn) override;

    void Beep() override;
    bool PlayEventSound(std::u16string_view name) override;
    bool OpenWithDesktop(std::u16string_view documentOrLink) override;

    // For the windows.
    void Tell(Event event)
    {
        if (event.type == EventType::MouseDown)
            m_pressed = event.position;
        if (event.type == EventType::MouseMove || event.type == EventType::MouseDown ||
            event.type == EventType::MouseUp) {
            KnowPointer(event.position);
            m_draggedTo.reset();
        }
        if (event.type == EventType::MouseDown || event.type == EventType::KeyDown)
            m_usedAt = event.time;
        if (event.type == EventType::Moved || event.type == EventType::Sized)
            m_shadows.OrderChanges();
        Enqueue(std::move(event));
    }
    void Used() { m_usedAt = TickOf(0); } // without a press here: by a drop, or from the desktop's list
    // While a Wayland program drags something over our windows, the server has lost sight of the pointer.
    void DraggedTo(std::optional<POINT> position) { m_draggedTo = position; }
    void Dropped(bool isTaken) { m_dropTaken = isTaken; } // nobody else tells it of a drag within the program

    void Composed(WindowId window, const QInputMethodEvent& input); // by an input method
    void KeepComposition();
    std::uint32_t TickOf(quint64 serverTime);           // 0 is now
    POINT AskPointer();                                 // the server itself
    void RoundTrip();                                   // returns after the server has done what it was told
    std::optional<QRect> PlaceOf(std::uint32_t native); // as the server has it
    xcb_connection_t* Connection() const { return m_connection; }
    std::uint32_t Root() const { return m_root; }
    bool HasWindowManager() { return m_connection && !Property(m_root, "_NET_SUPPORTING_WM_CHECK").empty(); }
    // Then nobody else keeps windows over their owner.
    bool IsWithoutManager() { return m_connection && !HasWindowManager(); }
    std::uint32_t Atom(const char* name);
    QRect InputRect() const { return m_inputRect; }
    bool IsInputSecret() const { return m_isInputSecret; }
    void FollowLayout(int group); // of the keyboard, which the user has switched to

    bool nativeEventFilter(const QByteArray& eventType, void* message, qintptr* result) override;

private:
    ScreenWindow* Find(WindowId window);
    ScreenWindow* OwnerOf(const WindowOptions& options);
    ScreenWindow* FindNative(std::uint32_t native);
    void FocusIn(ScreenWindow& window);
    void FocusIsElsewhere();
    void Look();
    void CatchUpWithFocus();
    void KeepBarOnTop(const ScreenWindow& window);
    void RaiseBar();
    void PassFocusOn(std::uint32_t native, std::uint32_t time);
    void RaisePopups(ScreenWindow& owner);
    void WatchFocus();
    void WatchClicksElsewhere();
    bool PointerIsOverOurs();
    void ClickedSomewhere();
    void SetCursor(const QCursor& cursor);
    void KnowPointer(POINT position, std::chrono::steady_clock::duration wait = {});
    void WatchPalette();
    void AskPortal();
    void TakeAppearance(const QDBusMessage& answer);
    void WatchScreens();
    std::vector<Screen> ReadScreens();
    void ReadKeyboard();
    void WatchClipboard();
    bool GiveDragged(const xcb_selection_request_event_t& request);
    void WatchSession();
    void WatchSignals();
    std::vector<std::uint32_t> Property(std::uint32_t window, const char* name);
    QByteArray TextProperty(std::uint32_t window, const char* name);
    int ReadResourceDpi(); // 0: it says nothing
    void ResourcesChanged();

    xcb_connection_t* m_connection = nullptr; // null where the screen isn't an X server's
    std::uint32_t m_root = 0;
    bool m_isKWin = false;
    WindowId m_barOnTop = 0; // the floating bar that was raised last
    QTimer m_raiseBar;
    QTimer m_raiseFocused;
    std::map<std::string, std::uint32_t> m_atoms;
    int m_inputExtension = -1;
    int m_keyboardEvent = -1;

    std::map<WindowId, ScreenWindow*> m_windows;
    ScreenShadows m_shadows{m_windows};
    WindowId m_lastId = 0;
    WindowId m_focus = 0;
    std::uint32_t m_focusedAt = 0;
    std::uint32_t m_lookedAt = 0;    // for what the desktop tells
    std::uint32_t m_busyUntil = 0;   // with something else, for long
    bool m_isFocusContested = false; // another window had it a moment before
    QTimer m_focusLost;              // runs until the focus turns up in another window of ours

    QTimer m_deadline;
    std::atomic<bool> m_woken = false;
    bool m_watchesPalette = false;
    std::optional<std::uint32_t> m_timeOffset; // from the server's clock to ours

    Keyboard m_keyboard;
    bool m_keyboardRead = false;
    int m_keyboardGroup = 0;
    int m_standardCursor = 0;
    POINT m_pointer{};
    std::optional<POINT> m_draggedTo;
    std::chrono::steady_clock::time_point m_pointerHolds; // until then it needn't be asked for
    bool m_isCompositing = false;
    std::chrono::steady_clock::time_point m_compositingHolds;
    POINT m_pressed{};          // where a button went down last
    std::uint32_t m_usedAt = 0; // when the user did something here last
    bool m_hadFocus = false;
    QRect m_inputRect;
    bool m_isInputSecret = false;
    bool m_isComposing = false;
    std::optional<QString> m_finished; // gathers what an input method gives when it has to end
    QString m_taken;                   // and some give it once more by themselves
    std::uint32_t m_takenAt = 0;

    const std::vector<DataItem>* m_dragged = nullptr;
    std::optional<bool> m_dropTaken;     // as the receiver of a drag told at its end
    std::uint32_t m_clipboardKeeper = 0; // a window, while the desktop's answer is awaited
    bool m_isEnding = false;

    std::vector<Screen> m_screens;
    int m_dpi = 0;         // as the desktop told last, by whatever way
    int m_resourceDpi = 0; // what the server's resources said
    // As the desktop's portal told.
    std::optional<bool> m_dark;
    bool m_highContrast = false;
    std::optional<COLORREF> m_accent;
    QTimer m_askPortal;
    QObject m_context; // whoever listens ends with it
};

}
