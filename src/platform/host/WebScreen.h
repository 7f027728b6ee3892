#pragma once
// The screen that the browser believes to have: a small Wayland server with this one client. What the browser draws
// arrives as shared memory; pointer, focus and clipboard go the other way. All coordinates outside are pixels of the
// pictures.

#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <utility>
#include <vector>
#include <wayland-server-core.h>

#include "platform/host/Host.h"

namespace platform::host
{

class WebScreen
{
public:
    // Called while the screen dispatches: whoever listens only notes what happened.
    struct Listener {
        virtual void WindowOpened(int window) = 0;
        virtual void WindowClosed(int window) = 0;
        virtual void WindowRenamed(int window) = 0;
        virtual void Drawn(int window, const RECT& area) = 0;
        virtual void PopupOpened(int popup, int window, const RECT& rect) = 0;
        virtual void PopupClosed(int popup) = 0;
        virtual void CursorChanged(int standardCursor) = 0; // an IDC_ number; 0: CursorPicture
        virtual void TextFieldChanged(int window, bool hasFocus) = 0;
        virtual void InputArrived() = 0; // the browser has taken the last one

    protected:
        ~Listener() = default;
    };

    WebScreen(Listener& listener, int socket); // takes the socket
    ~WebScreen();
    WebScreen(const WebScreen&) = delete;

    wl_event_loop* Loop() const;
    void Dispatch();

    void SetSize(int window, SIZE size, double scale, const RECT& room);
    void SetVisible(int window, bool visible);
    void SetFocus(int window, bool focus);
    void SendMouse(int window, const Event& event);               // popups are windows, too
    void ForgetClick() { m_pressed = 0; }                         // a key came after it
    void SendKey(int window, int code, bool isPressed, int held); // by the kernel's number
    void SendText(const std::string& text);                       // to where the browser takes text
    bool IsInputUnderway() { return m_inputSerial != 0 || IsBusy(); }
    bool TakesText() const { return m_textInput && m_isTextFieldOn; }
    void ClosePopups(int window);
    void OfferClipboard();

    Pixels Picture(int window) const;
    Pixels CursorPicture(POINT& hotSpot) const;

private:
    struct Surface;
    struct Positioner;
    struct Binding;
    struct Transfer;
    struct Global;
    using Handler = void (WebScreen::*)(wl_resource* from, Binding& binding, std::string_view request, wl_argument* a);

    static int Request(const void*, void* target, std::uint32_t, const wl_message* request, wl_argument* a);
    void Offer(const wl_interface& type, int version, Handler handler);
    wl_resource* Make(wl_resource* from, std::uint32_t id, const wl_interface* type, Handler handler,
                      std::shared_ptr<Surface> surface = nullptr);
    void Forget(wl_resource* gone, Binding& binding);

    void OnCompositor(wl_resource* from, Binding& binding, std::string_view request, wl_argument* a);
    void OnSurface(wl_resource* from, Binding& binding, std::string_view request, wl_argument* a);
    void OnWindowManager(wl_resource* from, Binding& binding, std::string_view request, wl_argument* a);
    void OnPositioner(wl_resource* from, Binding& binding, std::string_view request, wl_argument* a);
    void OnWindow(wl_resource* from, Binding& binding, std::string_view request, wl_argument* a);
    void OnSeat(wl_resource* from, Binding& binding, std::string_view request, wl_argument* a);
    void OnPointer(wl_resource* from, Binding& binding, std::string_view request, wl_argument* a);
    void OnScale(wl_resource* from, Binding& binding, std::string_view request, wl_argument* a);
    void OnDataManager(wl_resource* from, Binding& binding, std::string_view request, wl_argument* a);
    void OnDataDevice(wl_resource* from, Binding& binding, std::string_view request, wl_argument* a);
    void OnDataSource(wl_resource* from, Binding& binding, std::string_view request, wl_argument* a);
    void OnDataOffer(wl_resource* from, Binding& binding, std::string_view request, wl_argument* a);
    void OnDragOffer(wl_resource* from, Binding& binding, std::string_view request, wl_argument* a);
    void OnTextInput(wl_resource* from, Binding& binding, std::string_view request, wl_argument* a);
    void OnOther(wl_resource* from, Binding& binding, std::string_view request, wl_argument* a);

    void Flush();
    void Attach(Surface& surface, wl_resource* buffer);
    void Commit(Surface& surface);
    bool TakePicture(Surface& surface, RECT& changed);
    void Configure(Surface& surface);
    void TellScale(Surface& surface);
    void AskForArrival();
    bool IsBusy();
    void SendLate();
    void SetHeld(int held);
    void OpenPopup(Surface& surface, Surface* parent, const Positioner& place);
    void Close(Surface& surface);
    void AnswerFrames();
    Surface* Find(int window) const;
    Surface* FocusedWindow() const;
    void Enter(Surface& surface, POINT position);
    void Leave();
    void TakeCopied(wl_resource* source);
    void StartDrag(wl_resource* source, Surface& surface);
    void Drag(Surface& surface, const Event& event, POINT position);
    void CopiedIsRead();

    Listener& m_listener;
    wl_display* m_display;
    wl_event_source* m_frameTimer = nullptr;
    std::uint32_t m_lastFrames = 0; // when it ran out
    std::vector<std::unique_ptr<Global>> m_globals;
    std::vector<std::shared_ptr<Surface>> m_surfaces;
    int m_lastId = 0;

    // The one of each that the browser asked for; null before, and once it is gone.
    wl_resource* m_manager = nullptr;
    wl_resource* m_pointer = nullptr;
    wl_resource* m_keyboard = nullptr;
    wl_resource* m_dataDevice = nullptr;
    wl_resource* m_textInput = nullptr;
    bool m_isTextFieldOn = false;
    std::uint32_t m_textCommits = 0; // of the browser's, to be told with each answer
    int m_held = 0;                  // modifiers, as the browser knows them

    int m_focus = 0;   // the window with the keyboard
    int m_entered = 0; // the surface with the mouse
    std::uint32_t m_inputSerial = 0;
    std::uint32_t m_pressed = 0;                     // the button of the last click
    std::optional<std::pair<int, Event>> m_lateMove; // window and mouse
    std::shared_ptr<Surface> m_cursor;
    POINT m_hotSpot{};

    wl_resource* m_copied = nullptr; // the source that is being read
    // What the mouse drags within a page.
    wl_resource* m_dragged = nullptr;
    wl_resource* m_dragOffer = nullptr;
    bool m_isDragging = false;
    bool m_isDropWelcome = false;
    std::vector<std::unique_ptr<Transfer>> m_transfers;
    std::vector<DataItem> m_items;
};

}
