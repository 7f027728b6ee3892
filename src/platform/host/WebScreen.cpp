/*
 * A small Wayland server inside the program, with the browser as its one client at the other end
 * of a socket. The browser believes it draws on a screen; its pictures are copied to memory here
 * and the listener is told what changed. Each object it makes carries a Binding, through which
 * Request() finds the method that handles it. What is asked of a surface gathers there until a
 * commit makes it true. Mouse, focus, sizes and clipboard go the other way as events, and a ping
 * after clicks and focus changes tells when the browser has got that far. Dispatch() must be
 * called again and again, or nothing moves.
 */
#include "platform/host/WebScreen.h"

#include <algorithm>
#include <cmath>
#include <csignal>
#include <cstring>
#include <fcntl.h>
#include <linux/input-event-codes.h>
#include <poll.h>
#include <sys/mman.h>
#include <unistd.h>
#include <utility>
#include <wayland-server-protocol.h>
#include <xkbcommon/xkbcommon.h>

#include "fractional-scale-v1.h"
#include "platform/base/Geometry.h"
#include "platform/base/Rects.h"
#include "platform/system/Time.h"
#include "platform/user/Messages.h"
#include "text-input-unstable-v3.h"
#include "viewporter.h"
#include "xdg-shell.h"

namespace platform::host
{

namespace
{

// The least time between two rounds of frame answers, which holds a browser that draws without
// pause to about 60 pictures a second.
constexpr int FrameMilliseconds = 16;
constexpr double WheelStep = 10; // what a notch counts on such a screen

// The browser names its cursors by number where it can. These two interfaces are newer than the system's description
// of them.
extern const wl_interface ShapeDevice;
// The library reads one entry for each argument of a request. "no" takes two: the new object's
// type, then that of the object handed over. The two nulls from index 2 on serve arguments whose
// type isn't checked. The device is declared beforehand because this table and the device's
// description refer to each other.
const wl_interface* ShapeTypes[] = {&ShapeDevice, &wl_pointer_interface, nullptr, nullptr};
// In a signature, n is a new object, o an existing one and u an unsigned number. The position in
// the list is the number of the request on the wire, so the order can't be changed.
const wl_message ShapeManagerRequests[] = {
    {"destroy", "", nullptr}, {"get_pointer", "no", ShapeTypes}, {"get_tablet_tool_v2", "no", ShapeTypes + 2}};
// After the name come the version, the count of requests with their list, and the count of events
// with theirs. The count must fit the list, as the library refuses or accepts a request's number
// by it.
const wl_interface ShapeManager = {"wp_cursor_shape_manager_v1", 1, 3, ShapeManagerRequests, 0, nullptr};
const wl_message ShapeDeviceRequests[] = {{"destroy", "", nullptr}, {"set_shape", "uu", ShapeTypes + 2}};
const wl_interface ShapeDevice = {"wp_cursor_shape_device_v1", 1, 2, ShapeDeviceRequests, 0, nullptr};

// The system's cursor for each shape, from 1 on: default, context menu, help, pointer, progress, wait, cell, crosshair,
// text, vertical text, alias, copy, move, no drop, not allowed, grab, grabbing, the resizing ones, scroll, zoom.
constexpr int Cursors[] = {32512, 32512, 32512, 32651, 32649, 32650, 32514, 32515, 32515, 32513, 32513, 32512,
                           32512, 32646, 32648, 32648, 32649, 32646, 32644, 32645, 32643, 32642, 32644, 32645,
                           32642, 32643, 32644, 32644, 32645, 32643, 32642, 32644, 32645, 32646, 32512, 32512};

// From the number in our events to the kernel's button: 1 gives BTN_LEFT, 2 gives BTN_RIGHT.
// Numbers outside are clamped, so 9 gives BTN_EXTRA and -1 gives 0.
std::uint32_t Button(int number)
{
    constexpr std::uint32_t buttons[] = {0, BTN_LEFT, BTN_RIGHT, BTN_MIDDLE, BTN_SIDE, BTN_EXTRA};
    return buttons[std::clamp(number, 0, 5)];
}

// The text of the default keyboard layout, as no names are given to choose another. Empty when the
// library can't make one.
std::string PlainLayout()
{
    std::string text;
    xkb_context* context = xkb_context_new(XKB_CONTEXT_NO_FLAGS);
    if (xkb_keymap* layout = xkb_keymap_new_from_names(context, nullptr, XKB_KEYMAP_COMPILE_NO_FLAGS)) {
        // The text is allocated by the library with malloc and belongs to us, hence the copy and
        // the free.
        char* written = xkb_keymap_get_as_string(layout, XKB_KEYMAP_FORMAT_TEXT_V1);
        text = written ? written : "";
        std::free(written);
        xkb_keymap_unref(layout);
    }
    xkb_context_unref(context);
    return text;
}

// Who reads may stop in the middle, for which a program is usually ended.
ssize_t WriteQuietly(int pipe, const std::uint8_t* bytes, size_t count)
{
    sigset_t broken, old;
    sigemptyset(&broken);
    sigaddset(&broken, SIGPIPE);
    // Blocked for this thread only, so a broken pipe leaves the signal pending instead of ending
    // the program.
    pthread_sigmask(SIG_BLOCK, &broken, &old);
    ssize_t written = write(pipe, bytes, count);
    int error = errno;
    // The pending signal must be taken away before the old mask returns, or it would strike at
    // that moment. The zero time means that nothing is waited for.
    if (written < 0 && error == EPIPE) {
        timespec now{};
        sigtimedwait(&broken, nullptr, &now);
    }
    pthread_sigmask(SIG_SETMASK, &old, nullptr);
    // The calls in between may have changed it, and Transfer::Go() decides by it whether to try
    // again.
    errno = error;
    return written;
}

std::uint32_t NextSerial(wl_display* display)
{
    return wl_display_next_serial(display);
}

}

// Where a popup wants to be, gathered request by request and read once by OpenPopup(). All of it
// is in the browser's units and relative to the parent.
struct WebScreen::Positioner {
    SIZE size{};
    RECT anchorRect{};
    std::uint32_t anchor = 0, gravity = 0, adjustment = 0;
    POINT offset{};
};

// A surface with all roles it can take: window, popup, cursor or none. It is shared by m_surfaces
// and the Binding of each object made for it, so it outlives the surface's own object until the
// last of those is gone.
struct WebScreen::Surface {
    int id = 0; // 0: neither a window nor a popup
    wl_resource *surface = nullptr, *shell = nullptr, *window = nullptr, *popup = nullptr, *scaled = nullptr;
    int parent = 0; // of a popup

    // What the next commit makes true.
    wl_resource* buffer = nullptr;
    // Keeps a commit that attached something, even nothing, apart from one without any attach: the
    // first goes to TakePicture(), the second may ask for the first configure.
    bool hasNewBuffer = false;
    std::vector<RECT> damage;       // in the browser's units
    std::vector<RECT> bufferDamage; // in pixels
    SIZE shownSize{};               // of the whole picture in those units; empty: as many as pixels
    std::vector<wl_resource*> frames;
    // Linked into the buffer's list exactly while `buffer` isn't null; Attach() keeps the two in
    // step.
    wl_listener bufferGone{};

    int width = 0, height = 0;
    // Our own copy, `width` pixels to a row without padding, so it stays when the browser takes
    // its buffer back.
    std::vector<std::uint32_t> pixels;
    double pixelsPerUnit = 1;
    RECT geometry{}; // without the shadow, in the browser's units; empty: all
    RECT place{};    // of a popup, on its window
    // For a window in pixels, as SetSize() gets it; for a popup in the browser's units, as its
    // positioner gave it.
    SIZE size{};
    double scale = 1;
    RECT room{};
    // While false, requests for a frame are kept unanswered, which makes the browser pause its
    // drawing.
    bool isVisible = true;
    bool isConfigured = false;
    bool isConfigureLate = false; // the browser didn't read when its size changed

    // The part of the picture without the shadow, in pixels. A geometry from 10 to 210 at scale
    // 1.5 gives 15 to 315. It is cut to the picture, so that Picture() can't point outside the
    // pixels.
    RECT Inside() const
    {
        RECT all{0, 0, width, height};
        if (geometry.right <= geometry.left)
            return all;
        return Common(all, {int(std::lround(geometry.left * scale)), int(std::lround(geometry.top * scale)),
                            int(std::lround(geometry.right * scale)), int(std::lround(geometry.bottom * scale))});
    }
};

// What each object carries as its user data. It is made with the object and deleted when that
// goes. `positioner` matters only to a positioner, `types` and `actions` only to a source of data.
struct WebScreen::Binding {
    WebScreen* screen;
    Handler handler;
    std::shared_ptr<Surface> surface;
    Positioner positioner;
    std::vector<std::string> types;
    std::uint32_t actions = 0; // copying, moving
};

// The library keeps a bare pointer to this as long as the server runs, so it must not move:
// m_globals holds pointers, not the objects.
struct WebScreen::Global {
    WebScreen* screen;
    const wl_interface* type;
    Handler handler;
};

// Bytes on their way through a pipe, for the clipboard.
struct WebScreen::Transfer {
    WebScreen* screen;
    int pipe;
    // Null until Start(). A transfer may end without ever being started.
    wl_event_source* source = nullptr;
    bool isReading;
    std::string type;
    std::vector<std::uint8_t> bytes;
    // How many bytes went through; when writing, also where the next write begins.
    size_t done = 0;

    // The transfer owns its end of the pipe, so dropping it from m_transfers is all it takes to
    // break it off: the loop forgets it and the other side finds the pipe closed.
    ~Transfer()
    {
        if (source)
            wl_event_source_remove(source);
        close(pipe);
    }
    // Moves as much as the pipe takes or gives right now. It ends with false at the end of what is
    // read, after the last byte written, or on an error that waiting won't cure.
    bool Go() // false: it is through
    {
        std::uint8_t part[16384];
        while (true) {
            ssize_t count = isReading ? read(pipe, part, sizeof part)
                                      : WriteQuietly(pipe, bytes.data() + done, bytes.size() - done);
            // EAGAIN means that the pipe is empty or full for the moment. The loop calls again
            // when that changes, so neither this nor an interruption ends the transfer.
            if (count < 0)
                return errno == EAGAIN || errno == EINTR;
            if (isReading && count)
                bytes.insert(bytes.end(), part, part + count);
            done += size_t(count);
            // Reading, a count of 0 means that the last writer has closed its end.
            if (!count || (!isReading && done == bytes.size()))
                return false;
        }
    }
    static int Ready(int, std::uint32_t, void* data)
    {
        auto* transfer = static_cast<Transfer*>(data);
        if (transfer->Go())
            return 0;
        WebScreen& screen = *transfer->screen;
        if (transfer->isReading)
            screen.m_items.push_back({transfer->type, std::move(transfer->bytes)});
        // Remembered because the next line destroys the transfer; `screen` was fetched before for
        // the same reason.
        bool wasReading = transfer->isReading;
        std::erase_if(screen.m_transfers, [&](auto& each) { return each.get() == transfer; });
        // Only after the erasing, since CopiedIsRead() waits until no reading transfer is left in
        // the list.
        if (wasReading)
            screen.CopiedIsRead();
        return 0;
    }
    void Start()
    {
        // Without this a slow partner would stop the whole thread in read or write. The other
        // flags of the pipe are kept.
        fcntl(pipe, F_SETFL, fcntl(pipe, F_GETFL) | O_NONBLOCK);
        source =
            wl_event_loop_add_fd(screen->Loop(), pipe, isReading ? WL_EVENT_READABLE : WL_EVENT_WRITABLE, Ready, this);
    }
};

// --- The server

WebScreen::WebScreen(Listener& listener, int socket) : m_listener(listener), m_display(wl_display_create())
{
    // Lets the browser hand over pictures in shared memory, the one kind that TakePicture() reads.
    wl_display_init_shm(m_display);
    // The number is the highest version the browser may ask for, and with it come requests and
    // events: 4 brings damage in pixels here, and 5 the grouped pointer events and wheel notches
    // of the seat. Raising one means that its new requests have to be handled too.
    Offer(wl_compositor_interface, 4, &WebScreen::OnCompositor);
    Offer(wl_subcompositor_interface, 1, &WebScreen::OnOther);
    Offer(wl_output_interface, 2, &WebScreen::OnOther);
    Offer(wl_seat_interface, 5, &WebScreen::OnSeat);
    Offer(xdg_wm_base_interface, 2, &WebScreen::OnWindowManager);
    Offer(wp_viewporter_interface, 1, &WebScreen::OnOther);
    Offer(wp_fractional_scale_manager_v1_interface, 1, &WebScreen::OnScale);
    Offer(ShapeManager, 1, &WebScreen::OnPointer);
    Offer(wl_data_device_manager_interface, 3, &WebScreen::OnDataManager);
    Offer(zwp_text_input_manager_v3_interface, 1, &WebScreen::OnTextInput);
    // Not armed yet: Commit() and SetVisible() do that when somebody waits for a frame.
    m_frameTimer = wl_event_loop_add_timer(
        Loop(), [](void* data) { return static_cast<WebScreen*>(data)->AnswerFrames(), 0; }, this);
    // Comes last, when everything on offer is there. The socket belongs to the library from here
    // on.
    wl_client_create(m_display, socket);
}

WebScreen::~WebScreen()
{
    // First of all, while the members and the listener still work: each object that goes runs
    // through Forget(), and the listener still hears of closed windows and popups from here.
    wl_display_destroy_clients(m_display);
    // The transfers and the timer hang on the display's loop and have to leave it before the
    // display takes it along.
    m_transfers.clear();
    wl_event_source_remove(m_frameTimer);
    wl_display_destroy(m_display);
}

wl_event_loop* WebScreen::Loop() const
{
    return wl_display_get_event_loop(m_display);
}

void WebScreen::Dispatch()
{
    // The time of 0 takes what has already come and waits for nothing.
    wl_event_loop_dispatch(Loop(), 0);
    Flush();
}

// What is sent between two dispatches would wait for the next one.
void WebScreen::Flush()
{
    wl_display_flush_clients(m_display);
}

// The type is kept by its address and compared by it later, so it has to live as long as the
// screen.
void WebScreen::Offer(const wl_interface& type, int version, Handler handler)
{
    m_globals.push_back(std::make_unique<Global>(this, &type, handler));
    wl_global_create(m_display, &type, version, m_globals.back().get(),
                     [](wl_client* client, void* data, std::uint32_t version, std::uint32_t id) {
                         auto* global = static_cast<Global*>(data);
                         wl_resource* made = wl_resource_create(client, global->type, int(version), id);
                         // With a dispatcher all requests of all types arrive at Request(), and no
                         // table of functions is needed for each type.
                         wl_resource_set_dispatcher(
                             made, Request, nullptr, new Binding{global->screen, global->handler},
                             [](wl_resource* gone) {
                                 auto* binding = static_cast<Binding*>(wl_resource_get_user_data(gone));
                                 binding->screen->Forget(gone, *binding);
                                 delete binding;
                             });
                         // Kept for the pings of AskForArrival().
                         if (global->type == &xdg_wm_base_interface)
                             global->screen->m_manager = made;
                         // Touch isn't announced, so the browser asks for a pointer and a keyboard
                         // only.
                         if (global->type == &wl_seat_interface)
                             wl_seat_send_capabilities(made, WL_SEAT_CAPABILITY_POINTER | WL_SEAT_CAPABILITY_KEYBOARD);
                         if (global->type == &wl_output_interface) {
                             // The rate is in thousandths of a hertz, so this says 60 Hz. The size
                             // of windows doesn't follow from this mode but from SetSize().
                             wl_output_send_mode(made, WL_OUTPUT_MODE_CURRENT, 1920, 1080, 60000);
                             wl_output_send_done(made); // without it the browser asks for ever
                         }
                     });
}

// Makes an object that the browser named with `id`; 0 lets the library number it, for objects that
// we bring up ourselves. A given surface is shared with the new object, so that requests to it
// find the surface again.
wl_resource* WebScreen::Make(wl_resource* from, std::uint32_t id, const wl_interface* type, Handler handler,
                             std::shared_ptr<Surface> surface)
{
    // An object inherits the version of the one it came from, but never more than its own type
    // knows.
    int version = std::min(wl_resource_get_version(from), type->version);
    wl_resource* made = wl_resource_create(wl_resource_get_client(from), type, version, id);
    wl_resource_set_dispatcher(made, Request, nullptr, new Binding{this, handler, std::move(surface)},
                               [](wl_resource* gone) {
                                   auto* binding = static_cast<Binding*>(wl_resource_get_user_data(gone));
                                   binding->screen->Forget(gone, *binding);
                                   delete binding;
                               });
    return made;
}

// Receives each request with its arguments in `a`, whose members are to be read as the signature
// says: n, o, i, u, s or h. Requests are told apart by name, so several types can share one
// handler.
int WebScreen::Request(const void*, void* target, std::uint32_t, const wl_message* request, wl_argument* a)
{
    auto* from = static_cast<wl_resource*>(target);
    auto* binding = static_cast<Binding*>(wl_resource_get_user_data(from));
    std::string_view name = request->name;
    // The end of an object is the same for all types, so no handler sees these two. The object's
    // Binding is deleted within the call and must not be touched afterwards.
    if (name == "destroy" || name == "release")
        wl_resource_destroy(from);
    else
        (binding->screen->*binding->handler)(from, *binding, name, a);
    return 0;
}

// Runs for each object that goes, whether the browser destroyed it or went away itself, and in any
// order. Whatever points to the object has to be cleared here.
void WebScreen::Forget(wl_resource* gone, Binding& binding)
{
    for (wl_resource** single :
         {&m_manager, &m_pointer, &m_keyboard, &m_dataDevice, &m_textInput, &m_copied, &m_dragged, &m_dragOffer})
        if (*single == gone)
            *single = nullptr;
    if (!binding.surface)
        return;
    Surface& surface = *binding.surface;
    // Before the pointers are cleared, because Close() sees by `popup` whether to tell of a popup
    // or a window.
    if (surface.window == gone || surface.popup == gone || (surface.id && surface.surface == gone))
        Close(surface);
    for (wl_resource** own : {&surface.surface, &surface.shell, &surface.window, &surface.popup, &surface.scaled})
        if (*own == gone)
            *own = nullptr;
    std::erase(surface.frames, gone);
    // The buffer's listener lies within the surface and must be unlinked before its memory goes.
    // The Binding still holds the surface, so the reference stays good to the end of this call.
    if (!surface.surface) {
        Attach(surface, nullptr);
        std::erase(m_surfaces, binding.surface);
    }
}

// For objects that must exist but ask for little. A viewport is tied to its surface and says how
// many units the picture covers; a size of -1, which takes that back, makes TakePicture() count a
// pixel for a unit. What isn't listed is ignored.
void WebScreen::OnOther(wl_resource* from, Binding& binding, std::string_view request, wl_argument* a)
{
    if (request == "get_subsurface") // windows come as one picture, without parts
        Make(from, a[0].n, &wl_subsurface_interface, &WebScreen::OnOther);
    else if (request == "get_viewport")
        Make(from, a[0].n, &wp_viewport_interface, &WebScreen::OnOther,
             static_cast<Binding*>(wl_resource_get_user_data(reinterpret_cast<wl_resource*>(a[1].o)))->surface);
    else if (request == "set_destination" && binding.surface)
        binding.surface->shownSize = {a[0].i, a[1].i};
}

// --- Surfaces

void WebScreen::OnCompositor(wl_resource* from, Binding&, std::string_view request, wl_argument* a)
{
    if (request == "create_surface") {
        // No id yet: it gets one when it becomes a window or a popup, and a cursor never does.
        auto surface = std::make_shared<Surface>();
        surface->surface = Make(from, a[0].n, &wl_surface_interface, &WebScreen::OnSurface, surface);
        m_surfaces.push_back(surface);
    } else if (request == "create_region") {
        Make(from, a[0].n, &wl_region_interface, &WebScreen::OnOther);
    }
}

void WebScreen::OnSurface(wl_resource* from, Binding& binding, std::string_view request, wl_argument* a)
{
    Surface& surface = *binding.surface;
    if (request == "attach") {
        Attach(surface, reinterpret_cast<wl_resource*>(a[0].o));
        surface.hasNewBuffer = true;
    } else if (request == "damage" || request == "damage_buffer") {
        // Browsers may send a huge size to mean everything. Start 10 with size 2147483647 would
        // overflow an int, so it is added in 64 bits and cut to 1000000, which TakePicture() cuts
        // to the picture.
        auto end = [](int start, int size) { return int(std::min<std::int64_t>(std::int64_t(start) + size, 1000000)); };
        RECT area{a[0].i, a[1].i, end(a[0].i, a[2].i), end(a[1].i, a[3].i)};
        (request == "damage" ? surface.damage : surface.bufferDamage).push_back(area);
    } else if (request == "frame") {
        // Bound to the surface, so that Forget() can take it out of `frames` if it goes before its
        // answer.
        surface.frames.push_back(Make(from, a[0].n, &wl_callback_interface, &WebScreen::OnOther, binding.surface));
    } else if (request == "commit") {
        Commit(surface);
    }
}

// Changes the buffer that waits for a commit; null only lets go of the old one. The listener can
// be in one list only, so it leaves the old buffer's before it joins the next.
void WebScreen::Attach(Surface& surface, wl_resource* buffer)
{
    if (surface.buffer)
        wl_list_remove(&surface.bufferGone.link);
    surface.buffer = buffer;
    if (!buffer)
        return;
    // The browser may destroy a buffer before its commit. Then there is none, and TakePicture()
    // gives up instead of reading memory that is gone.
    surface.bufferGone.notify = [](wl_listener* listener, void*) {
        Surface* surface = wl_container_of(listener, surface, bufferGone);
        wl_list_remove(&listener->link);
        surface->buffer = nullptr;
    };
    wl_resource_add_destroy_listener(buffer, &surface.bufferGone);
}

// Makes true what was gathered: a new picture is copied, or a window or popup that has none yet
// hears its size. Then the answer to waiting frames is set up.
void WebScreen::Commit(Surface& surface)
{
    if (std::exchange(surface.hasNewBuffer, false)) {
        RECT changed{};
        if (TakePicture(surface, changed)) {
            // Other surfaces without an id, neither window nor popup nor the present cursor, are
            // copied but told to nobody.
            if (surface.id)
                m_listener.Drawn(surface.id, changed);
            else if (&surface == m_cursor.get())
                m_listener.CursorChanged(0);
        }
        // Used up, even where no picture could be taken. Damage from a commit without a new buffer
        // isn't cleared and counts for the next picture.
        surface.damage.clear();
        surface.bufferDamage.clear();
    } else if ((surface.window || surface.popup) && !surface.isConfigured) {
        // The first commit comes without a picture and asks for the size; the browser may attach
        // one only after this answer.
        Configure(surface);
    }
    if (!surface.frames.empty() && surface.isVisible) {
        // Counted from the last answer, so frequent commits don't push the next one away: 5 ms
        // after it the timer gets 11, 10 ms after it 6, and after 40 it gets 1. It must not be 0,
        // which would disarm the timer.
        int since = int(GetTickCount() - m_lastFrames);
        wl_event_source_timer_update(m_frameTimer, std::clamp(FrameMilliseconds - since, 1, FrameMilliseconds));
    }
}

// Copies what the browser says has changed and gives the buffer back. `changed` becomes the
// rectangle around the copied parts, in pixels; false means that nothing was copied.
bool WebScreen::TakePicture(Surface& surface, RECT& changed)
{
    wl_resource* resource = surface.buffer;
    wl_shm_buffer* buffer = resource ? wl_shm_buffer_get(resource) : nullptr;
    if (!buffer)
        return false;
    int width = wl_shm_buffer_get_width(buffer), height = wl_shm_buffer_get_height(buffer);
    int stride = wl_shm_buffer_get_stride(buffer);
    // Four bytes a pixel are copied, so shorter rows would be read beyond their end.
    if (stride < width * 4)
        return false;
    RECT all{0, 0, width, height};
    // A picture 1200 wide that is shown on 800 units has 1.5 pixels to the unit.
    double pixelsPerUnit = surface.shownSize.cx > 0 ? double(width) / surface.shownSize.cx : 1;
    // Rounded outwards, so that no pixel touched is missed: at 1.5, units 3 to 5 become pixels 4
    // to 8. The clamp comes before the cast, as a double too large for an int has no defined
    // result.
    for (const RECT& area : surface.damage) {
        auto scaled = [&](int value, auto round) { return int(std::clamp(round(value * pixelsPerUnit), -1e6, 1e6)); };
        auto down = [](double value) { return std::floor(value); };
        auto up = [](double value) { return std::ceil(value); };
        surface.bufferDamage.push_back(
            {scaled(area.left, down), scaled(area.top, down), scaled(area.right, up), scaled(area.bottom, up)});
    }
    if (width != surface.width || height != surface.height)
        surface.pixels.assign(size_t(width) * height, 0);
    // The damage only tells the difference from the picture before. With another size or scale
    // that one is of no use, and everything is copied.
    if (width != surface.width || height != surface.height || pixelsPerUnit != surface.pixelsPerUnit)
        surface.bufferDamage = {all};
    surface.width = width;
    surface.height = height;
    surface.pixelsPerUnit = pixelsPerUnit;
    // Between this and the end of access the library catches the fault if the browser has made the
    // shared memory smaller than the picture.
    wl_shm_buffer_begin_access(buffer);
    auto* bytes = static_cast<const char*>(wl_shm_buffer_get_data(buffer));
    for (const RECT& damaged : surface.bufferDamage) {
        RECT area = Common(damaged, all);
        if (IsRectEmpty(&area))
            continue;
        // Row by row, because the browser's rows may be longer than the picture is wide, while
        // ours are not.
        for (int y = area.top; y < area.bottom; ++y)
            std::memcpy(surface.pixels.data() + size_t(y) * width + area.left,
                        bytes + std::ptrdiff_t(y) * stride + area.left * 4, size_t(area.right - area.left) * 4);
        UnionRect(&changed, &changed, &area);
    }
    wl_shm_buffer_end_access(buffer);
    // Only after the copying: from here on the browser may draw into it again.
    wl_buffer_send_release(resource);
    Attach(surface, nullptr);
    return !IsRectEmpty(&changed);
}

// Tells the waiting surfaces that it is time to draw again. Hidden ones are passed over and keep
// their requests until SetVisible().
void WebScreen::AnswerFrames()
{
    m_lastFrames = GetTickCount();
    for (size_t i = 0; i < m_surfaces.size(); ++i) {
        if (!m_surfaces[i]->isVisible)
            continue;
        // Taken out first, because destroying a frame leads to Forget(), which erases from
        // `frames` and would upset a loop over that same list.
        for (wl_resource* frame : std::exchange(m_surfaces[i]->frames, {})) {
            wl_callback_send_done(frame, GetTickCount());
            wl_resource_destroy(frame);
        }
    }
}

WebScreen::Surface* WebScreen::Find(int window) const
{
    auto found = std::ranges::find_if(m_surfaces, [&](auto& surface) { return surface->id == window; });
    // Surfaces that are neither window nor popup all have the id 0, so it must not find one.
    return !window || found == m_surfaces.end() ? nullptr : found->get();
}

// No copy: the result points into the surface's own pixels and is lost when the picture changes
// its size or the surface goes. A popup is shown without its shadow, by starting further inside
// while the step from row to row stays the full width.
Pixels WebScreen::Picture(int window) const
{
    const Surface* surface = Find(window);
    if (!surface || surface->pixels.empty())
        return {};
    RECT inside = surface->popup ? surface->Inside() : RECT{0, 0, surface->width, surface->height};
    if (IsRectEmpty(&inside))
        return {};
    return {surface->pixels.data() + size_t(inside.top) * surface->width + inside.left, surface->width,
            inside.right - inside.left, inside.bottom - inside.top};
}

// --- Windows and popups

void WebScreen::OnWindowManager(wl_resource* from, Binding&, std::string_view request, wl_argument* a)
{
    if (request == "create_positioner")
        Make(from, a[0].n, &xdg_positioner_interface, &WebScreen::OnPositioner);
    // Only the answer to the newest ping counts. An older one says nothing about a click that was
    // sent after it.
    if (request == "pong" && a[0].u == m_inputSerial) {
        m_inputSerial = 0;
        // The browser reads again, so what was held back goes out before the listener hears that
        // the input has arrived.
        SendLate();
        m_listener.InputArrived();
    }
    if (request != "get_xdg_surface")
        return;
    auto* binding = static_cast<Binding*>(wl_resource_get_user_data(reinterpret_cast<wl_resource*>(a[1].o)));
    binding->surface->shell = Make(from, a[0].n, &xdg_surface_interface, &WebScreen::OnWindow, binding->surface);
}

// Only notes the wishes; nothing is worked out before the popup is made. Rectangles come as corner
// and size: 10, 20, 30, 40 is kept as 10, 20 to 40, 60.
void WebScreen::OnPositioner(wl_resource*, Binding& binding, std::string_view request, wl_argument* a)
{
    Positioner& positioner = binding.positioner;
    if (request == "set_size")
        positioner.size = {a[0].i, a[1].i};
    else if (request == "set_anchor_rect")
        positioner.anchorRect = {a[0].i, a[1].i, a[0].i + a[2].i, a[1].i + a[3].i};
    else if (request == "set_anchor")
        positioner.anchor = a[0].u;
    else if (request == "set_gravity")
        positioner.gravity = a[0].u;
    else if (request == "set_constraint_adjustment")
        positioner.adjustment = a[0].u;
    else if (request == "set_offset")
        positioner.offset = {a[0].i, a[1].i};
}

void WebScreen::OnWindow(wl_resource* from, Binding& binding, std::string_view request, wl_argument* a)
{
    Surface& surface = *binding.surface;
    if (request == "get_toplevel") {
        // Windows and popups share one count and no number comes twice, so an old id can't hit a
        // newer window.
        surface.id = ++m_lastId;
        surface.window = Make(from, a[0].n, &xdg_toplevel_interface, &WebScreen::OnWindow, binding.surface);
        m_listener.WindowOpened(surface.id);
    } else if (request == "get_popup") {
        surface.id = ++m_lastId;
        surface.popup = Make(from, a[0].n, &xdg_popup_interface, &WebScreen::OnWindow, binding.surface);
        auto* shell = reinterpret_cast<wl_resource*>(a[1].o);
        auto* parent = shell ? static_cast<Binding*>(wl_resource_get_user_data(shell))->surface.get() : nullptr;
        // The positioner is read within this call, so the browser may destroy it right after.
        auto* place = static_cast<Binding*>(wl_resource_get_user_data(reinterpret_cast<wl_resource*>(a[2].o)));
        if (m_pressed == BTN_RIGHT) // a menu with commands of a whole browser
            xdg_popup_send_popup_done(surface.popup);
        else
            OpenPopup(surface, parent, place->positioner);
    } else if (request == "set_title") {
        m_listener.WindowRenamed(surface.id);
    } else if (request == "set_window_geometry") {
        surface.geometry = {a[0].i, a[1].i, a[0].i + a[2].i, a[1].i + a[3].i};
    }
}

// Works out the place in units relative to the parent, keeps it for Configure() and tells the
// listener in pixels. Take a list of 100 by 200 with anchor rectangle 20, 10 to 60, 30, anchor 6
// (bottom left) and gravity 8 (bottom right): it starts at 20, 30, right below.
void WebScreen::OpenPopup(Surface& surface, Surface* parent, const Positioner& place)
{
    if (!parent)
        return;
    surface.parent = parent->id;
    // Before the scale is told, and before the room is turned into units with it.
    surface.scale = parent->scale;
    TellScale(surface);
    surface.room = parent->room;
    // Anchor and gravity have the same numbers: an edge, or the corner between two.
    auto isTop = [](std::uint32_t edge) { return edge == 1 || edge == 5 || edge == 7; };
    auto isBottom = [](std::uint32_t edge) { return edge == 2 || edge == 6 || edge == 8; };
    auto isLeft = [](std::uint32_t edge) { return edge == 3 || edge == 5 || edge == 6; };
    auto isRight = [](std::uint32_t edge) { return edge == 4 || edge == 7 || edge == 8; };
    // One edge, the other, or the middle where neither is named: between 20 and 60 it gives 20, 60
    // or 40.
    auto put = [](bool before, bool after, int low, int high) {
        return before ? low : after ? high : (low + high) / 2;
    };
    const RECT& to = place.anchorRect;
    int x = put(isLeft(place.anchor), isRight(place.anchor), to.left, to.right) + place.offset.x;
    int y = put(isTop(place.anchor), isBottom(place.anchor), to.top, to.bottom) + place.offset.y;
    // Gravity is the direction in which the popup grows from that point. To the right nothing is
    // taken off, to the left the whole width, and without either half of it.
    x -= put(isRight(place.gravity), isLeft(place.gravity), 0, place.size.cx);
    int down = y - put(isBottom(place.gravity), isTop(place.gravity), 0, place.size.cy);

    // Where it doesn't fit on the screen it goes to the other side of what it belongs to, or moves.
    POINT origin = parent->popup ? POINT{parent->place.left, parent->place.top} : POINT{};
    auto toUnits = [&](int pixels) { return int(std::floor(pixels / surface.scale)); };
    RECT room{toUnits(surface.room.left - origin.x), toUnits(surface.room.top - origin.y),
              toUnits(surface.room.right - origin.x), toUnits(surface.room.bottom - origin.y)};
    // An empty room means that no limit is known, and the popup stays where it wants to be.
    if (!IsRectEmpty(&room)) {
        constexpr std::uint32_t FlipY = 8;
        // With a room from -300 to 200, the list of 200 at 30 would end at 230, so it goes above
        // the rectangle, to 10 - 200 = -190. This needs the browser's leave and enough room there.
        if (down + place.size.cy > room.bottom && place.adjustment & FlipY && to.top - place.size.cy >= room.top)
            down = to.top - place.size.cy;
        // The lower limit is applied last, so a popup larger than the room shows its top left part
        // and loses the other end.
        down = std::max(room.top, std::min(down, room.bottom - int(place.size.cy)));
        x = std::max(room.left, std::min(x, room.right - int(place.size.cx)));
    }
    surface.size = place.size;
    surface.place = {x, down, x + place.size.cx, down + place.size.cy}; // in units until it is configured
    auto toPixels = [&](int units) { return int(std::lround(units * surface.scale)); };
    // Each edge is rounded by itself, just as Configure() does it later, so both come to the same
    // pixels.
    RECT pixels{origin.x + toPixels(x), origin.y + toPixels(down), origin.x + toPixels(x + place.size.cx),
                origin.y + toPixels(down + place.size.cy)};
    m_listener.PopupOpened(surface.id, surface.parent, pixels);
}

// Tells a window its size or a popup its place. It needs the shell object, and does nothing for a
// surface without a role.
void WebScreen::Configure(Surface& surface)
{
    if (!surface.shell)
        return;
    // The first configure is sent in any case, as the browser shows nothing without it. A later
    // one can wait, since only the last size matters; SendLate() makes up for it.
    surface.isConfigureLate = surface.window && surface.isConfigured && IsBusy();
    if (surface.isConfigureLate)
        return;
    // The place goes out in units and is turned into pixels on our side afterwards. So this must
    // run once for a popup: a second time would scale it again.
    if (surface.popup) {
        xdg_popup_send_configure(surface.popup, surface.place.left, surface.place.top, surface.size.cx,
                                 surface.size.cy);
        auto toPixels = [&](int units) { return int(std::lround(units * surface.scale)); };
        const Surface* parent = Find(surface.parent);
        POINT origin = parent && parent->popup ? POINT{parent->place.left, parent->place.top} : POINT{};
        surface.place = {origin.x + toPixels(surface.place.left), origin.y + toPixels(surface.place.top),
                         origin.x + toPixels(surface.place.right), origin.y + toPixels(surface.place.bottom)};
    } else if (surface.window) {
        // In any other state it draws a title bar and a shadow.
        std::uint32_t states[] = {XDG_TOPLEVEL_STATE_FULLSCREEN, XDG_TOPLEVEL_STATE_ACTIVATED};
        // The list is cut by its size in bytes: both states for the window with the focus, only
        // the first for others.
        size_t size = surface.id == m_focus ? sizeof states : sizeof states[0];
        wl_array list{size, size, states};
        // At least 1, because 0 would leave the size to the browser. 1200 pixels at scale 1.5 are
        // 800 units.
        auto toUnits = [&](int pixels) { return std::max(1, int(std::lround(pixels / surface.scale))); };
        SIZE pixels = surface.size.cx ? surface.size : SIZE{800, 600};
        xdg_toplevel_send_configure(surface.window, toUnits(pixels.cx), toUnits(pixels.cy), &list);
    } else {
        return;
    }
    surface.isConfigured = true;
    // Ends the group: what was sent before takes effect for the browser only with this event.
    xdg_surface_send_configure(surface.shell, NextSerial(m_display));
}

void WebScreen::Close(Surface& surface)
{
    // Cleared at once, so the end is told a single time though several objects of the surface go,
    // and Find() no longer gives it when the listener asks.
    int id = std::exchange(surface.id, 0);
    if (!id)
        return;
    if (m_focus == id)
        m_focus = 0;
    if (m_entered == id)
        m_entered = 0;
    if (surface.popup)
        m_listener.PopupClosed(id);
    else
        m_listener.WindowClosed(id);
}

void WebScreen::OnScale(wl_resource* from, Binding&, std::string_view request, wl_argument* a)
{
    if (request != "get_fractional_scale")
        return;
    auto surface = static_cast<Binding*>(wl_resource_get_user_data(reinterpret_cast<wl_resource*>(a[1].o)))->surface;
    surface->scaled = Make(from, a[0].n, &wp_fractional_scale_v1_interface, &WebScreen::OnOther, surface);
    TellScale(*surface);
}

// The protocol counts in parts of 120, so 1.5 is sent as 180. Before the browser has asked for the
// scale there is nowhere to send it, and OnScale() does it then.
void WebScreen::TellScale(Surface& surface)
{
    if (surface.scaled)
        wp_fractional_scale_v1_send_preferred_scale(surface.scaled, std::uint32_t(std::lround(surface.scale * 120)));
}

void WebScreen::SetSize(int window, SIZE size, double scale, const RECT& room)
{
    Surface* surface = Find(window);
    if (!surface)
        return;
    // Kept even when nothing else changes, as a window moved on the screen leaves other room for
    // the next popup.
    surface->room = room;
    if (surface->size.cx == size.cx && surface->size.cy == size.cy && surface->scale == scale)
        return;
    surface->size = size;
    // The new scale must be in place before Configure(), which divides the pixels by it.
    if (std::exchange(surface->scale, scale) != scale)
        TellScale(*surface);
    // Before the first commit the values are only kept; Commit() sends them then.
    if (surface->isConfigured)
        Configure(*surface);
    Flush();
}

void WebScreen::SetVisible(int window, bool visible)
{
    Surface* surface = Find(window);
    // Shown again, the requests for frames that were kept meanwhile are answered at once. Hiding
    // needs no event.
    if (surface && std::exchange(surface->isVisible, visible) != visible && visible)
        wl_event_source_timer_update(m_frameTimer, 1);
}

// Asks the browser to close the popups that belong directly to the window, the newest first. They
// are gone only when it destroys them, which PopupClosed tells.
void WebScreen::ClosePopups(int window)
{
    for (size_t i = m_surfaces.size(); i-- > 0;) {
        const Surface& surface = *m_surfaces[i];
        if (surface.popup && surface.parent == window)
            xdg_popup_send_popup_done(surface.popup);
    }
    Flush();
}

// --- Pointer, focus and caret

void WebScreen::OnSeat(wl_resource* from, Binding&, std::string_view request, wl_argument* a)
{
    if (request == "get_pointer")
        m_pointer = Make(from, a[0].n, &wl_pointer_interface, &WebScreen::OnPointer);
    if (request != "get_keyboard")
        return;
    m_keyboard = Make(from, a[0].n, &wl_keyboard_interface, &WebScreen::OnOther);
    wl_keyboard_send_repeat_info(m_keyboard, 0, 0); // a held key is sent again and again by us
    // Most keys come another way, but a keyboard without a layout makes the browser crash.
    std::string layout = PlainLayout();
    // A file in memory only, which the browser maps. The ending zero is part of the layout, hence
    // the one byte more in the size written and told.
    int file = memfd_create("layout", MFD_CLOEXEC);
    if (write(file, layout.c_str(), layout.size() + 1) > 0)
        wl_keyboard_send_keymap(m_keyboard, WL_KEYBOARD_KEYMAP_FORMAT_XKB_V1, file, std::uint32_t(layout.size() + 1));
    // The library has made its own copy of the descriptor for sending.
    close(file);
}

// Serves the pointer itself and both objects for shapes, since all of them end in a cursor: a
// shape as the system's number, a surface as a picture, for which 0 is told.
void WebScreen::OnPointer(wl_resource* from, Binding&, std::string_view request, wl_argument* a)
{
    if (request == "get_pointer") {
        Make(from, a[0].n, &ShapeDevice, &WebScreen::OnPointer);
    } else if (request == "set_shape") {
        // Lets go of the picture, so that later commits to that surface aren't taken for the
        // cursor.
        m_cursor = nullptr;
        m_listener.CursorChanged(a[1].u < std::size(Cursors) ? Cursors[a[1].u] : Cursors[0]);
    } else if (request == "set_cursor") {
        auto* surface = reinterpret_cast<wl_resource*>(a[1].o);
        // Without a surface the browser wants no cursor at all, and CursorPicture() gives an empty
        // picture.
        m_cursor = surface ? static_cast<Binding*>(wl_resource_get_user_data(surface))->surface : nullptr;
        m_hotSpot = {a[2].i, a[3].i};
        m_listener.CursorChanged(0);
    }
}

Pixels WebScreen::CursorPicture(POINT& hotSpot) const
{
    if (!m_cursor || m_cursor->pixels.empty())
        return {};
    hotSpot = m_hotSpot;
    return {m_cursor->pixels.data(), m_cursor->width, m_cursor->width, m_cursor->height};
}

// The pointer has to be in a surface before it can move or click there, so SendMouse() calls this
// each time. The place is given in units: pixel 300 at scale 1.5 is 200.
void WebScreen::Enter(Surface& surface, POINT position)
{
    if (m_entered == surface.id)
        return;
    Leave();
    m_entered = surface.id;
    wl_pointer_send_enter(m_pointer, NextSerial(m_display), surface.surface,
                          wl_fixed_from_double(position.x / surface.scale),
                          wl_fixed_from_double(position.y / surface.scale));
}

void WebScreen::Leave()
{
    // Cleared even if the surface is gone by now; then there is nobody to tell.
    Surface* old = Find(std::exchange(m_entered, 0));
    if (!old || !old->surface)
        return;
    wl_pointer_send_leave(m_pointer, NextSerial(m_display), old->surface);
    wl_pointer_send_frame(m_pointer);
}

// A browser that doesn't read is cut off as soon as no more can be kept for it, and all its pages are gone. So it gets
// nothing meanwhile that can wait or be left out.
bool WebScreen::IsBusy()
{
    // Asks the system whether the socket still takes bytes, without waiting. The browser is the
    // only client, so the first in the list is the right one.
    const wl_list* clients = wl_display_get_client_list(m_display);
    if (wl_list_empty(clients)) // cut off, or it has crashed: its end is told elsewhere
        return false;
    pollfd socket{wl_client_get_fd(wl_client_from_link(clients->next)), POLLOUT, 0};
    if (poll(&socket, 1, 0) == 1)
        return false;
    // The answer to this ping brings SendLate() about. One on its way is enough, and more would
    // only fill the socket.
    if (!m_inputSerial)
        AskForArrival();
    return true;
}

void WebScreen::SendLate()
{
    // Goes through a copy, so that a change to the list can't upset the loop. A window may turn
    // out late again and then waits for the next answer.
    for (const auto& surface : std::vector(m_surfaces))
        if (surface->isConfigureLate)
            Configure(*surface);
    // Taken out before it is sent, as SendMouse() may have to put it back.
    if (auto move = std::exchange(m_lateMove, {}))
        SendMouse(move->first, move->second);
    Flush();
}

// Positions come in pixels from the corner of what Picture() shows and leave in units of the whole
// surface.
void WebScreen::SendMouse(int window, const Event& event)
{
    Surface* surface = Find(window);
    if (!surface || !surface->surface || !m_pointer)
        return;
    // Any newer event makes the move that was held back worthless; sent later, it would put the
    // pointer back to an old place.
    m_lateMove.reset();
    // Presses and releases go out regardless, since losing one would leave a button stuck. Of
    // moves the last is kept; wheel and leaving are dropped.
    if (event.type != EventType::MouseDown && event.type != EventType::MouseUp && IsBusy()) {
        if (event.type == EventType::MouseMove)
            m_lateMove = {window, event};
        return Flush();
    }
    if (event.type == EventType::MouseLeave) {
        if (m_entered == window)
            Leave();
        return Flush();
    }
    // The picture of a popup lacks the shadow, so its corner is added again: with a shadow of 15,
    // x 5 becomes 20. A window is shown whole.
    RECT inside = surface->popup ? surface->Inside() : RECT{};
    POINT position{event.position.x + inside.left, event.position.y + inside.top};
    if (m_isDragging)
        return Drag(*surface, event, position);
    Enter(*surface, position);
    // Before the button, so that the page sees Shift or Control with the click.
    SetHeld(event.held);
    std::uint32_t time = event.time ? event.time : GetTickCount();
    wl_pointer_send_motion(m_pointer, time, wl_fixed_from_double(position.x / surface->scale),
                           wl_fixed_from_double(position.y / surface->scale));
    if (event.type == EventType::MouseDown || event.type == EventType::MouseUp) {
        // For OnWindow(), which judges by the last button whether a new popup is the browser's own
        // menu.
        m_pressed = Button(event.button);
        wl_pointer_send_button(m_pointer, NextSerial(m_display), time, Button(event.button),
                               event.type == EventType::MouseDown ? WL_POINTER_BUTTON_STATE_PRESSED
                                                                  : WL_POINTER_BUTTON_STATE_RELEASED);
        wl_pointer_send_frame(m_pointer);
        // Keys sent after this have to wait until the answer shows that the click was read.
        AskForArrival();
        return Flush();
    } else if (event.type == EventType::Wheel || event.type == EventType::HorizontalWheel) {
        bool isVertical = event.type == EventType::Wheel;
        auto axis = isVertical ? WL_POINTER_AXIS_VERTICAL_SCROLL : WL_POINTER_AXIS_HORIZONTAL_SCROLL;
        // A wheel turned away from the user counts positive for us, but upwards is negative here.
        int delta = isVertical ? -event.delta : event.delta;
        wl_pointer_send_axis_source(m_pointer, WL_POINTER_AXIS_SOURCE_WHEEL);
        // Whole notches only: 120 counts as one, while 60 from a fine wheel goes out just as the
        // distance below, where it makes 5.
        if (delta % 120 == 0)
            wl_pointer_send_axis_discrete(m_pointer, axis, delta / 120);
        wl_pointer_send_axis(m_pointer, time, axis, wl_fixed_from_double(delta * WheelStep / 120));
    }
    wl_pointer_send_frame(m_pointer);
    Flush();
}

WebScreen::Surface* WebScreen::FocusedWindow() const
{
    return Find(m_focus);
}

// Moves the focus to a window or takes it away. The one that had it leaves first, and each window
// concerned is configured anew, as the active state is part of that.
void WebScreen::SetFocus(int window, bool focus)
{
    Surface* surface = Find(window);
    if (!surface || !surface->surface || focus == (m_focus == window))
        return;
    if (Surface* old = FocusedWindow(); old && old->surface) {
        // Before Configure() runs for the old window, which looks at it to choose the states.
        m_focus = 0;
        if (m_keyboard)
            wl_keyboard_send_leave(m_keyboard, NextSerial(m_display), old->surface);
        if (m_textInput)
            zwp_text_input_v3_send_leave(m_textInput, old->surface);
        // When the focus is only taken away both are the same window, and it is configured further
        // down.
        if (old != surface && old->isConfigured)
            Configure(*old);
    }
    if (focus) {
        m_focus = window;
        // Needs m_focus to be set, and comes before the keyboard enters, as the protocol wants the
        // clipboard told first.
        OfferClipboard();
        if (m_keyboard) {
            wl_array none{};
            wl_keyboard_send_enter(m_keyboard, NextSerial(m_display), surface->surface, &none);
            // The browser starts with no key held, and m_held must say the same, or SetHeld()
            // would leave out the first change.
            wl_keyboard_send_modifiers(m_keyboard, NextSerial(m_display), 0, 0, 0, 0);
            m_held = 0;
        }
        if (m_textInput)
            zwp_text_input_v3_send_enter(m_textInput, surface->surface);
    }
    if (surface->isConfigured)
        Configure(*surface);
    if (focus)
        AskForArrival();
    Flush();
}

// Keys go another way, and must not overtake the click or the focus before them.
void WebScreen::AskForArrival()
{
    // The newest serial replaces any other, so arrival is told only once the last click or focus
    // was read.
    if (m_manager)
        xdg_wm_base_send_ping(m_manager, m_inputSerial = NextSerial(m_display));
}

// Sends the modifiers only when they differ from what the browser knows. An unknown state changes
// nothing.
void WebScreen::SetHeld(int held)
{
    if (!m_keyboard || held == HeldUnknown || std::exchange(m_held, held) == held)
        return;
    // Shift, Control and Alt as the layout numbers them.
    std::uint32_t modifiers = (held & HeldShift ? 1 : 0) | (held & HeldControl ? 4 : 0) | (held & HeldAlt ? 8 : 0);
    // Shift and Alt together are 1 + 8 = 9.
    wl_keyboard_send_modifiers(m_keyboard, NextSerial(m_display), modifiers, 0, 0, 0);
}

// The code is the kernel's number, unchanged. Only the window with the focus gets keys; for
// another one the call does nothing.
void WebScreen::SendKey(int window, int code, bool isPressed, int held)
{
    if (!m_keyboard || m_focus != window)
        return;
    SetHeld(held);
    wl_keyboard_send_key(m_keyboard, NextSerial(m_display), GetTickCount(), std::uint32_t(code),
                         isPressed ? WL_KEYBOARD_KEY_STATE_PRESSED : WL_KEYBOARD_KEY_STATE_RELEASED);
    Flush();
}

void WebScreen::SendText(const std::string& text)
{
    if (!TakesText())
        return;
    zwp_text_input_v3_send_commit_string(m_textInput, text.c_str());
    // Repeats how many commits the browser has made, by which it knows that the text belongs to
    // its present state.
    zwp_text_input_v3_send_done(m_textInput, m_textCommits);
    Flush();
}

// Turning a field on or off counts only with the commit that follows. The commits are counted
// whether or not a window has the focus, as SendText() has to give the exact number.
void WebScreen::OnTextInput(wl_resource* from, Binding&, std::string_view request, wl_argument* a)
{
    if (request == "get_text_input")
        m_textInput = Make(from, a[0].n, &zwp_text_input_v3_interface, &WebScreen::OnTextInput);
    else if (request == "enable" || request == "disable")
        m_isTextFieldOn = request == "enable";
    else if (request == "commit" && ++m_textCommits && m_focus)
        m_listener.TextFieldChanged(m_focus, m_isTextFieldOn);
}

// --- Clipboard

void WebScreen::OnDataManager(wl_resource* from, Binding&, std::string_view request, wl_argument* a)
{
    if (request == "create_data_source")
        Make(from, a[0].n, &wl_data_source_interface, &WebScreen::OnDataSource);
    else if (request == "get_data_device")
        m_dataDevice = Make(from, a[0].n, &wl_data_device_interface, &WebScreen::OnDataDevice);
}

// Collects what a source can give. TakeCopied() and StartDrag() read it later from the source's
// Binding.
void WebScreen::OnDataSource(wl_resource*, Binding& binding, std::string_view request, wl_argument* a)
{
    if (request == "offer")
        binding.types.push_back(a[0].s);
    else if (request == "set_actions")
        binding.actions = a[0].u;
}

void WebScreen::OnDataDevice(wl_resource*, Binding&, std::string_view request, wl_argument* a)
{
    auto* source = reinterpret_cast<wl_resource*>(a[0].o);
    // A null source would empty the clipboard or drag without data; both are passed over, so the
    // desktop's clipboard stays.
    if (!source)
        return;
    if (request == "start_drag")
        StartDrag(source,
                  *static_cast<Binding*>(wl_resource_get_user_data(reinterpret_cast<wl_resource*>(a[1].o)))->surface);
    else if (request == "set_selection")
        TakeCopied(source);
}

// What was copied in a page is read at once and belongs to the desktop then, so that it outlives the page.
void WebScreen::TakeCopied(wl_resource* source)
{
    if (!m_focus) // nobody works in it
        return wl_data_source_send_cancelled(source);
    // A newer copy replaces one that is still being read. What is being written for a paste goes
    // on.
    std::erase_if(m_transfers, [](auto& transfer) { return transfer->isReading; });
    if (m_copied)
        wl_data_source_send_cancelled(m_copied);
    m_copied = source;
    m_items.clear();
    for (const std::string& type : static_cast<Binding*>(wl_resource_get_user_data(source))->types) {
        int ends[2];
        // Only names in the form of "text/plain" are asked for. Each gets a pipe of its own.
        if (type.find('/') == std::string::npos || pipe2(ends, O_CLOEXEC) != 0)
            continue;
        wl_data_source_send_send(source, type.c_str(), ends[1]);
        // The browser has the other copy. If ours stayed open, reading would never come to an end.
        close(ends[1]);
        m_transfers.push_back(std::make_unique<Transfer>(this, ends[0], nullptr, true, type));
        m_transfers.back()->Start();
    }
}

// Called after each type that was read; the last one hands all of them to the desktop together.
void WebScreen::CopiedIsRead()
{
    if (std::ranges::any_of(m_transfers, [](auto& transfer) { return transfer->isReading; }))
        return;
    // The browser's source has served, and m_copied must be null again, or OfferClipboard() would
    // refuse.
    if (wl_resource* source = std::exchange(m_copied, nullptr))
        wl_data_source_send_cancelled(source);
    SetClipboard(std::exchange(m_items, {}));
    OfferClipboard();
}

// Shows the desktop's clipboard to the browser: a new offer, its types, then the selection, in
// this order. While a copy is still being read there is nothing to offer yet.
void WebScreen::OfferClipboard()
{
    if (!m_dataDevice || !m_focus || m_copied)
        return;
    wl_resource* offer = Make(m_dataDevice, 0, &wl_data_offer_interface, &WebScreen::OnDataOffer);
    wl_data_device_send_data_offer(m_dataDevice, offer);
    for (const std::string& type : ClipboardTypes())
        wl_data_offer_send_offer(offer, type.c_str());
    wl_data_device_send_selection(m_dataDevice, offer);
}

void WebScreen::OnDataOffer(wl_resource*, Binding&, std::string_view request, wl_argument* a)
{
    if (request != "receive")
        return;
    // The transfer owns the pipe from here on. With no bytes to give it is dropped at the return,
    // which closes the pipe, and the browser reads an empty end.
    auto transfer = std::make_unique<Transfer>(this, a[1].h, nullptr, false, a[0].s, ClipboardData(a[0].s));
    if (transfer->bytes.empty())
        return;
    m_transfers.push_back(std::move(transfer));
    m_transfers.back()->Start();
}

// --- Dragging within a page: the browser gives to itself, and nothing leaves it

void WebScreen::StartDrag(wl_resource* source, Surface& surface)
{
    if (!m_dataDevice || !surface.surface)
        return wl_data_source_send_cancelled(source);
    const Binding& dragged = *static_cast<Binding*>(wl_resource_get_user_data(source));
    // While something is dragged, events of dragging take the place of the pointer's, and Enter()
    // brings the pointer back afterwards.
    Leave();
    m_dragged = source;
    m_isDragging = true;
    // Until the browser says that it would take the data where the mouse is, letting go means
    // giving up.
    m_isDropWelcome = false;
    m_dragOffer = Make(m_dataDevice, 0, &wl_data_offer_interface, &WebScreen::OnDragOffer);
    wl_data_device_send_data_offer(m_dataDevice, m_dragOffer);
    for (const std::string& type : dragged.types)
        wl_data_offer_send_offer(m_dragOffer, type.c_str());
    wl_data_offer_send_source_actions(m_dragOffer, dragged.actions);
    // The types must be known before the drag enters. The true place follows with the next move.
    wl_data_device_send_enter(m_dataDevice, NextSerial(m_display), surface.surface, 0, 0, m_dragOffer);
}

// Takes the mouse events while m_isDragging is set. Moves are passed on and a release ends it, by
// a drop or by giving up; others are swallowed.
void WebScreen::Drag(Surface& surface, const Event& event, POINT position)
{
    // The source may have gone with its page. Then the drag is over, and the next event takes the
    // usual way.
    if (!m_dataDevice || !m_dragged) {
        m_isDragging = false;
        return;
    }
    if (event.type == EventType::MouseMove) {
        wl_data_device_send_motion(m_dataDevice, GetTickCount(), wl_fixed_from_double(position.x / surface.scale),
                                   wl_fixed_from_double(position.y / surface.scale));
    } else if (event.type == EventType::MouseUp) {
        m_isDragging = false;
        bool isInside = position.x >= 0 && position.y >= 0 && position.x < surface.width && position.y < surface.height;
        // m_dragged stays set after the drop, because the browser fetches the data only now,
        // through OnDragOffer().
        if (isInside && m_isDropWelcome) {
            wl_data_device_send_drop(m_dataDevice);
            wl_data_source_send_dnd_drop_performed(m_dragged);
        } else {
            wl_data_device_send_leave(m_dataDevice);
            wl_data_source_send_cancelled(m_dragged);
        }
    }
    Flush();
}

void WebScreen::OnDragOffer(wl_resource* from, Binding&, std::string_view request, wl_argument* a)
{
    // An offer from an earlier drag gets no answer, but its pipe was handed to us and would stay
    // open.
    if (from != m_dragOffer || !m_dragged) {
        if (request == "receive")
            close(a[1].h);
        return;
    }
    if (request == "accept") {
        // No type means that the place under the mouse doesn't want it.
        m_isDropWelcome = a[1].s != nullptr;
        wl_data_source_send_target(m_dragged, a[1].s);
    } else if (request == "set_actions") {
        std::uint32_t possible = a[0].u & static_cast<Binding*>(wl_resource_get_user_data(m_dragged))->actions;
        // The preferred action if both sides allow it, else the lowest bit of what they share:
        // from 6 with 1 preferred comes 6 & ~5 = 2. Nothing shared gives 0, and the drop isn't
        // welcome.
        std::uint32_t action = possible & a[1].u ? a[1].u : possible & ~(possible - 1);
        m_isDropWelcome = action != 0;
        wl_data_offer_send_action(from, action);
        wl_data_source_send_action(m_dragged, action);
    } else if (request == "receive") {
        // The pipe goes straight through to the source, so the bytes never pass here. Our copy
        // must be closed, or the reader would wait for an end that doesn't come.
        wl_data_source_send_send(m_dragged, a[0].s, a[1].h);
        close(a[1].h);
    } else if (request == "finish") {
        wl_data_source_send_dnd_finished(m_dragged);
    }
}

}
