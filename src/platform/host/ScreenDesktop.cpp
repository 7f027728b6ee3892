/*
 * Manages windows, pointer, cursor, keyboard state and composed text through Qt and, where Qt runs
 * on X11, through xcb requests on the same connection. Callers name a window by its id, which Find
 * turns into a ScreenWindow or null. News from the server passes nativeEventFilter before Qt
 * handles it; there it updates cached state, such as the mark that the keyboard must be read
 * again, or leads to an event for the program. Wait runs Qt's loop until m_events holds something,
 * WakeUp is called or the time is up. Without X11 m_connection stays null, and queries that need
 * the server return a fixed answer.
 */
#include "platform/host/ScreenDesktop.h"

#include <QAbstractEventDispatcher>
#include <QCursor>
#include <QGuiApplication>
#include <QInputMethodEvent>
#include <QPixmap>
#include <QTextFormat>
#include <algorithm>
#include <cstring>
#include <ranges>
#include <utility>
#include <xcb/xcb.h>
#include <xcb/xinput.h>
#define explicit explicit_ // the header is C
#include <xcb/xkb.h>
#undef explicit

#include "platform/host/Application.h"
#include "platform/host/ScreenAccessible.h"
#include "platform/host/XcbReply.h"
#include "platform/system/Time.h"
#include "platform/user/Messages.h"

namespace platform::host
{

namespace
{

// Of several words, one at a time is converted; it has a ground of its own.
std::pair<int, int> ChosenPart(const QInputMethodEvent& input)
{
    // With no usable cursor attribute the caret stands behind the last character: "abc" gives {3,
    // 3}. A part with a background that starts at 1 and is 2 long gives {1, 3}, wherever the
    // cursor attribute stands in the list.
    int caret = int(input.preeditString().size());
    for (const auto& attribute : input.attributes()) {
        if (attribute.type == QInputMethodEvent::Cursor && attribute.start > 0) // 0 comes from those that don't know
            caret = attribute.start;
        if (attribute.type == QInputMethodEvent::TextFormat &&
            attribute.value.value<QTextFormat>().background().style() != Qt::NoBrush)
            return {attribute.start, attribute.start + attribute.length};
    }
    return {caret, caret};
}

}

std::unique_ptr<Desktop> CreateScreenDesktop()
{
    return std::make_unique<ScreenDesktop>();
}

ScreenDesktop::ScreenDesktop()
{
    QGuiApplication& application = Application();
    auto* x11 = application.nativeInterface<QNativeInterface::QX11Application>();
    // The interface is null when Qt runs on something other than X11.
    m_connection = x11 ? x11->connection() : nullptr;
    if (m_connection) {
        m_root = xcb_setup_roots_iterator(xcb_get_setup(m_connection)).data->root;
        // The root names a window that the manager keeps, and that window bears the manager's
        // name. Without a manager the list is empty, so it is tested before front().
        const std::vector<std::uint32_t> manager = Property(m_root, "_NET_SUPPORTING_WM_CHECK");
        m_isKWin = !manager.empty() && TextProperty(manager.front(), "_NET_WM_NAME") == "KWin";
        // It draws all that it doesn't manage above the rest, whatever the server's order says.
        m_shadows.Connect(m_connection, m_root, m_isKWin);
        application.installNativeEventFilter(this);
        // The server hands out the event numbers of extensions at run time, so nativeEventFilter
        // compares with the number kept here.
        if (auto* extension = xcb_get_extension_data(m_connection, &xcb_xkb_id); extension && extension->present)
            m_keyboardEvent = extension->first_event;
        // A held key is pressed again and again, and released once.
        constexpr std::uint32_t repeats = XCB_XKB_PER_CLIENT_FLAG_DETECTABLE_AUTO_REPEAT;
        // The request has a reply that nobody reads; unless discarded it would stay stored in the
        // connection.
        xcb_discard_reply(
            m_connection,
            xcb_xkb_per_client_flags(m_connection, XCB_XKB_ID_USE_CORE_KBD, repeats, repeats, 0, 0, 0).sequence);
    }
    // Wait takes an inactive timer as the sign that its time is up, so the timer must stop by
    // itself after firing once.
    m_deadline.setSingleShot(true);
    m_deadline.setTimerType(Qt::PreciseTimer);
    WatchFocus();
    WatchScreens();
    WatchClipboard();
    WatchSession();
    WatchSignals();
    InstallAccessibility();
}

ScreenWindow* ScreenDesktop::Find(WindowId window)
{
    auto found = m_windows.find(window);
    return found == m_windows.end() ? nullptr : found->second;
}

// Ids count up, so the id of a destroyed window is not soon given to another. The map holds a bare
// pointer, which DestroyWindow deletes.
WindowId ScreenDesktop::CreateWindow(const WindowOptions& options)
{
    WindowId id = ++m_lastId;
    // The right side is evaluated first: while the constructor runs, Find does not know the id
    // yet.
    m_windows[id] = new ScreenWindow(*this, id, options, OwnerOf(options));
    return id;
}

void ScreenDesktop::DestroyWindow(WindowId id)
{
    auto* window = Find(id);
    if (!window)
        return;
    // Taken out before anything else, so that the loop below passes over it and Find no longer
    // returns it while it is being deleted.
    m_windows.erase(id);
    // Owned windows move up to the owner of the dying one. If A owns B and B owns C, destroying B
    // leaves C with A; if B had no owner, C has none either.
    for (auto& [other, owned] : m_windows)
        if (owned->transientParent() == window)
            owned->SetOwner(window->transientParent());
    delete window;
    // This follows the delete, so that events queued for the window up to that point go too and
    // the program hears nothing of a dead id.
    std::erase_if(m_events, [&](const Event& event) { return event.window == id; });
    // A later focus event from the server would no longer find this window, so the loss is set
    // going here.
    if (m_focus == id)
        m_focusLost.start();
}

void ScreenDesktop::SetWindowRect(WindowId id, const RECT& rect)
{
    ForgetPlacesOf(id);
    if (auto* window = Find(id))
        window->SetRect(rect);
    m_shadows.OrderChanges();
}

void ScreenDesktop::ShowWindow(WindowId id, ShowState state)
{
    auto* window = Find(id);
    if (!window)
        return;
    // Read before Show, because the bar needs its care just when a hidden window becomes visible,
    // not when a visible one changes its state.
    const bool isNew = !window->isVisible();
    window->Show(state);
    if (isNew && window->isVisible())
        KeepBarOnTop(*window);
    if (!m_shadows.Stack(*window))
        m_shadows.OrderChanges();
}

void ScreenDesktop::SetWindowLimits(WindowId id, const SizeLimits& limits)
{
    if (auto* window = Find(id))
        window->SetLimits(limits);
}

void ScreenDesktop::SetWindowTitle(WindowId id, std::u16string_view title)
{
    if (auto* window = Find(id))
        window->setTitle(QString::fromUtf16(title.data(), qsizetype(title.size())));
}

void ScreenDesktop::SetWindowIcon(WindowId id, const Pixels& icon)
{
    if (auto* window = Find(id); window && icon.bits) {
        // The image wraps the caller's pixels without copying them. The stride counts pixels,
        // while QImage wants bytes, hence the 4.
        QImage image(reinterpret_cast<const uchar*>(icon.bits), icon.width, icon.height, icon.stride * 4,
                     QImage::Format_ARGB32);
        // The desktop gets each size that was set and takes the one it needs.
        QIcon sizes;
        // A new image replaces the one of its own size: with 16x16 and 32x32 set, another 32x32
        // keeps the first and takes the place of the second.
        for (const QSize& size : window->icon().availableSizes())
            if (size != image.size())
                sizes.addPixmap(window->icon().pixmap(size));
        // The copy owns its pixels, so the icon doesn't depend on the caller's memory after the
        // return.
        sizes.addPixmap(QPixmap::fromImage(image.copy()));
        window->setIcon(sizes);
    }
}

void ScreenDesktop::SetWindowOpacity(WindowId id, double opacity)
{
    if (auto* window = Find(id))
        window->setOpacity(opacity);
}

void ScreenDesktop::SetWindowShape(WindowId id, std::span<const RECT> region)
{
    if (auto* window = Find(id)) {
        // The rectangles are united and may overlap. Right and bottom lie outside: {10, 10, 30,
        // 20} covers 20 by 10 pixels.
        QRegion mask;
        for (const RECT& rect : region)
            mask |= QRect(rect.left, rect.top, rect.right - rect.left, rect.bottom - rect.top);
        window->setMask(mask);
    }
}

bool ScreenDesktop::StartSystemMove(WindowId id)
{
    auto* window = Find(id);
    if (!window)
        return false;
    // The window manager takes hold where the pointer is now: the way since the press comes first. The toolkit must
    // not know of it, or it would tell the manager another place.
    if (m_connection) {
        POINT pointer = CursorPosition();
        // Pressed at (100, 100) with the pointer now at (108, 103), a window at (50, 50) goes to
        // (58, 53).
        QPoint place = window->position() + QPoint(pointer.x - m_pressed.x, pointer.y - m_pressed.y);
        // A negative coordinate keeps its bits in the unsigned value, which is how the request
        // carries it.
        std::uint32_t values[] = {std::uint32_t(place.x()), std::uint32_t(place.y())};
        // It goes over the toolkit's own connection, so the server handles it before what
        // startSystemMove sends there afterwards.
        xcb_configure_window(m_connection, xcb_window_t(window->winId()), XCB_CONFIG_WINDOW_X | XCB_CONFIG_WINDOW_Y,
                             values);
    }
    window->LeaveToDesktop();
    return window->startSystemMove();
}

void ScreenDesktop::Present(WindowId id, const Pixels& image, std::span<const RECT> areas, bool now)
{
    if (auto* window = Find(id))
        window->Present(image, areas, now);
}

void ScreenDesktop::SetOverlay(WindowId id, const RECT& area, const Pixels& mask)
{
    if (auto* window = Find(id))
        window->SetOverlay(area, mask);
}

bool ScreenDesktop::CopyScreen(const RECT& area, std::uint32_t* bits, std::ptrdiff_t stride)
{
    if (!m_connection || area.left >= area.right || area.top >= area.bottom)
        return false;
    // The server refuses pixels outside the screen.
    auto* screen = xcb_setup_roots_iterator(xcb_get_setup(m_connection)).data;
    // The part of the area outside the screen is left untouched in the caller's buffer, and the
    // return value doesn't tell of it.
    RECT inside{std::max(area.left, 0), std::max(area.top, 0), std::min<LONG>(area.right, screen->width_in_pixels),
                std::min<LONG>(area.bottom, screen->height_in_pixels)};
    int width = inside.right - inside.left, height = inside.bottom - inside.top;
    if (width <= 0 || height <= 0)
        return false;
    XcbReply<xcb_get_image_reply_t> reply(
        xcb_get_image_reply(m_connection,
                            xcb_get_image(m_connection, XCB_IMAGE_FORMAT_Z_PIXMAP, m_root, std::int16_t(inside.left),
                                          std::int16_t(inside.top), std::uint16_t(width), std::uint16_t(height), ~0u),
                            nullptr));
    // The copy below reads four bytes a pixel with no gap between rows. A screen with fewer bytes
    // a pixel delivers less data and is turned down here.
    if (!reply || xcb_get_image_data_length(reply.get()) < width * height * 4)
        return false;
    auto* pixels = reinterpret_cast<const std::uint32_t*>(xcb_get_image_data(reply.get()));
    for (int y = 0; y < height; ++y) {
        // The stride counts pixels. For an area that begins at (-10, -5) the first screen pixel
        // lands in row 5, column 10.
        std::uint32_t* row = bits + (inside.top - area.top + y) * stride + (inside.left - area.left);
        for (int x = 0; x < width; ++x)
            row[x] = pixels[y * width + x] | 0xFF000000;
    }
    return true;
}

bool ScreenDesktop::IsCompositing()
{
    // Without X11 there is no one to ask, and a compositor is taken for granted.
    if (!m_connection)
        return true;
    // Shadows ask at each step of their window; compositors come and go seldom.
    auto now = std::chrono::steady_clock::now();
    if (now >= m_compositingHolds) {
        // A running compositor owns this selection for screen 0. No owner, or a failed request,
        // counts as no compositor, and that answer too holds for a second.
        XcbReply<xcb_get_selection_owner_reply_t> reply(xcb_get_selection_owner_reply(
            m_connection, xcb_get_selection_owner(m_connection, Atom("_NET_WM_CM_S0")), nullptr));
        m_isCompositing = reply && reply->owner != XCB_NONE;
        m_compositingHolds = now + std::chrono::seconds(1);
    }
    return m_isCompositing;
}

void ScreenDesktop::Pump()
{
    Look();
    QCoreApplication::processEvents();
    // processEvents doesn't carry out deleteLater for objects given up at this level of the loop,
    // so those deletions are delivered by hand.
    QCoreApplication::sendPostedEvents(nullptr, QEvent::DeferredDelete);
}

// A negative time waits without limit, 0 handles what is there and returns, and a positive time is
// the longest wait.
void ScreenDesktop::Wait(int milliseconds)
{
    Look();
    if (milliseconds > 0)
        m_deadline.start(milliseconds);
    bool first = true;
    // The exchange uses up the wake-up. If events are already queued it isn't reached, and the
    // wake-up stays for the next Wait.
    while (m_events.empty() && !m_woken.exchange(false)) {
        // With 0 the first round passes because of first, and the second ends here. With a
        // positive time the timer's own firing ends the sleep below, and then it is no longer
        // active.
        if (milliseconds >= 0 && !m_deadline.isActive() && (milliseconds > 0 || !first))
            break;
        QCoreApplication::processEvents(milliseconds == 0 ? QEventLoop::AllEvents : QEventLoop::WaitForMoreEvents);
        first = false;
    }
    // A timer left running would keep a following Wait(0) going round until it ran out, as the
    // test above wants it inactive.
    m_deadline.stop();
    m_lookedAt = TickOf(0);
}

void ScreenDesktop::WakeUp()
{
    // The flag comes before the wake-up call; the other way round Wait could look at it too early
    // and go back to sleep.
    m_woken = true;
    Application().eventDispatcher()->wakeUp();
}

// Turns a server time into the scale of GetTickCount; 0 stands for no known time and gives the
// present tick.
std::uint32_t ScreenDesktop::TickOf(quint64 serverTime)
{
    std::uint32_t now = GetTickCount();
    if (!serverTime)
        return now;
    // The event that was underway for the shortest time tells the difference of the clocks best.
    std::uint32_t offset = now - std::uint32_t(serverTime);
    // The smallest offset so far is kept. Server time 1000 seen at tick 5000 gives 4000; 1200 seen
    // at 5210 would give 4010, so 4000 stays and the result is 5200. The signed difference keeps
    // the comparison right when the 32-bit counters wrap.
    if (!m_timeOffset || std::int32_t(offset - *m_timeOffset) < 0)
        m_timeOffset = offset;
    return std::uint32_t(serverTime) + *m_timeOffset;
}

// The focus itself doesn't matter. The server handles requests in order, so once this reply is
// here, all that was sent before has been handled.
void ScreenDesktop::RoundTrip()
{
    if (m_connection)
        std::free(xcb_get_input_focus_reply(m_connection, xcb_get_input_focus(m_connection), nullptr));
}

std::optional<QRect> ScreenDesktop::PlaceOf(std::uint32_t native)
{
    if (!m_connection)
        return std::nullopt;
    // Both requests go out before the first reply is awaited, which costs one round trip instead
    // of two. The geometry's own corner is relative to the parent window, so the corner is
    // translated to the root.
    auto size = xcb_get_geometry(m_connection, native);
    auto corner = xcb_translate_coordinates(m_connection, native, m_root, 0, 0);
    XcbReply<xcb_get_geometry_reply_t> extent(xcb_get_geometry_reply(m_connection, size, nullptr));
    XcbReply<xcb_translate_coordinates_reply_t> origin(xcb_translate_coordinates_reply(m_connection, corner, nullptr));
    if (!extent || !origin)
        return std::nullopt;
    return QRect(origin->dst_x, origin->dst_y, extent->width, extent->height);
}

// Asks the server once for a name and remembers the answer, even a failed one as XCB_NONE. It
// needs a connection; callers see to that.
std::uint32_t ScreenDesktop::Atom(const char* name)
{
    auto [entry, isNew] = m_atoms.try_emplace(name, 0);
    if (isNew) {
        XcbReply<xcb_intern_atom_reply_t> reply(xcb_intern_atom_reply(
            m_connection, xcb_intern_atom(m_connection, 0, std::uint16_t(std::strlen(name)), name), nullptr));
        entry->second = reply ? reply->atom : XCB_NONE;
    }
    return entry->second;
}

// Reads at most 4096 values and leaves off the rest. A missing property, a failed request and
// values of another width all give an empty list.
std::vector<std::uint32_t> ScreenDesktop::Property(std::uint32_t window, const char* name)
{
    XcbReply<xcb_get_property_reply_t> reply(xcb_get_property_reply(
        m_connection, xcb_get_property(m_connection, 0, window, Atom(name), XCB_ATOM_ANY, 0, 4096), nullptr));
    if (!reply || reply->format != 32)
        return {};
    auto* values = static_cast<const std::uint32_t*>(xcb_get_property_value(reply.get()));
    return {values, values + reply->value_len};
}

QByteArray ScreenDesktop::TextProperty(std::uint32_t window, const char* name)
{
    // The request counts in units of four bytes, so this allows 262144 bytes of text.
    constexpr std::uint32_t Words = 0x10000;
    XcbReply<xcb_get_property_reply_t> reply(xcb_get_property_reply(
        m_connection, xcb_get_property(m_connection, 0, window, Atom(name), XCB_ATOM_ANY, 0, Words), nullptr));
    if (!reply || reply->format != 8)
        return {};
    // The bytes are copied, as the reply is freed on return.
    return {static_cast<const char*>(xcb_get_property_value(reply.get())), qsizetype(reply->value_len)};
}

ScreenWindow* ScreenDesktop::FindNative(std::uint32_t native)
{
    for (auto& [id, window] : m_windows)
        if (window->winId() == native)
            return window;
    return nullptr;
}

// --- news from the server ---

bool ScreenDesktop::nativeEventFilter(const QByteArray&, void* message, qintptr*)
{
    // Returning true would keep the event from the toolkit. The top bit of the type marks events
    // sent by another client and is masked off before comparing.
    auto* event = static_cast<const xcb_generic_event_t*>(message);
    // The toolkit asks for these, and then there is no mapping event.
    if ((event->response_type & 0x7F) == m_keyboardEvent &&
        (event->pad0 == XCB_XKB_NEW_KEYBOARD_NOTIFY || event->pad0 == XCB_XKB_MAP_NOTIFY))
        m_keyboardRead = false;
    switch (event->response_type & 0x7F) {
    case XCB_FOCUS_IN:
    case XCB_FOCUS_OUT: {
        auto* focus = reinterpret_cast<const xcb_focus_in_event_t*>(event);
        // A window manager grabs the keyboard for a moment when it takes a key, and no focus is lost. Where Alt was
        // held for that key, as for a picture of the window, its release leads to no menu, as after moving a window.
        if (focus->mode == XCB_NOTIFY_MODE_GRAB)
            Tell({.type = EventType::Moved, .time = TickOf(0)});
        if (focus->mode == XCB_NOTIFY_MODE_GRAB || focus->mode == XCB_NOTIFY_MODE_UNGRAB ||
            focus->detail == XCB_NOTIFY_DETAIL_POINTER || focus->detail == XCB_NOTIFY_DETAIL_INFERIOR)
            break;
        // A loss counts just for the window that m_focus names, so a late FocusOut from another
        // one changes nothing. It starts a timer rather than reporting at once.
        auto* window = FindNative(focus->event);
        if (!window)
            break;
        if ((event->response_type & 0x7F) == XCB_FOCUS_IN)
            FocusIn(*window);
        else if (window->Id() == m_focus)
            m_focusLost.start();
        break;
    }
    case XCB_CLIENT_MESSAGE:
        // The lowest bit of the second value says whether the target accepted the drop. For
        // WM_TAKE_FOCUS the same field holds the time of the request.
        if (auto* told = reinterpret_cast<const xcb_client_message_event_t*>(event); told->type == Atom("XdndFinished"))
            m_dropTaken = told->data.data32[1] & 1;
        else if (told->type == Atom("WM_PROTOCOLS") && told->data.data32[0] == Atom("WM_TAKE_FOCUS"))
            PassFocusOn(told->window, told->data.data32[1]);
        break;
    // This merely marks the layout as old; Keys reads it at the next use, so several notices in a
    // row cost one reading.
    case XCB_MAPPING_NOTIFY: m_keyboardRead = false; break;
    case XCB_PROPERTY_NOTIFY:
        if (auto* changed = reinterpret_cast<const xcb_property_notify_event_t*>(event); changed->window == m_root) {
            if (changed->atom == XCB_ATOM_RESOURCE_MANAGER)
                ResourcesChanged();
            else if (changed->atom == Atom("_NET_CLIENT_LIST_STACKING"))
                m_shadows.OrderChanges();
        }
        break;
    case XCB_SELECTION_NOTIFY:
        if (reinterpret_cast<const xcb_selection_notify_event_t*>(event)->requestor == m_clipboardKeeper)
            m_clipboardKeeper = 0;
        break;
    // The one case where the answer may be true, which hides the request from the toolkit.
    case XCB_SELECTION_REQUEST: return GiveDragged(*reinterpret_cast<const xcb_selection_request_event_t*>(event));
    case XCB_GE_GENERIC: {
        auto* generic = reinterpret_cast<const xcb_ge_generic_event_t*>(event);
        // Extensions share this event type, so the extension and its own event number must both
        // fit before the cast. Raw presses are reported wherever the pointer is, also over other
        // programs.
        if (generic->extension == m_inputExtension && generic->event_type == XCB_INPUT_RAW_BUTTON_PRESS) {
            auto* button = reinterpret_cast<const xcb_input_raw_button_press_event_t*>(event);
            if (button->detail < 4 || button->detail > 7) // those are the wheel
                ClickedSomewhere();
        }
        break;
    }
    }
    return false;
}

// --- pointer and keys ---

void ScreenDesktop::KnowPointer(POINT position, std::chrono::steady_clock::duration wait)
{
    // Every message wants to know it. Of a slow server's time the program takes a fifth at most.
    using namespace std::chrono_literals;
    m_pointer = position;
    // An answer that took 1 ms holds for 4 ms. One that took 10 ms holds for 40, so asking fills
    // 10 of every 50 ms.
    m_pointerHolds = std::chrono::steady_clock::now() + std::max<std::chrono::steady_clock::duration>(4ms, 4 * wait);
}

POINT ScreenDesktop::AskPointer()
{
    auto start = std::chrono::steady_clock::now();
    QPoint position = QCursor::pos();
    KnowPointer({position.x(), position.y()}, std::chrono::steady_clock::now() - start);
    return m_pointer;
}

POINT ScreenDesktop::CursorPosition()
{
    // During a drag the place recorded for it goes before both the cached and the real position.
    if (m_draggedTo)
        return *m_draggedTo;
    return std::chrono::steady_clock::now() < m_pointerHolds ? m_pointer : AskPointer();
}

void ScreenDesktop::SetCursorPosition(POINT position)
{
    QCursor::setPos(position.x, position.y);
    // A time long past makes the next CursorPosition ask the server, which may have stopped the
    // pointer at the screen's edge.
    m_pointerHolds = {};
}

void ScreenDesktop::SetCursor(const QCursor& cursor)
{
    // Override cursors form a stack. Changing the top one keeps it at a single entry, where
    // setting one each time would pile them up.
    if (QGuiApplication::overrideCursor())
        QGuiApplication::changeOverrideCursor(cursor);
    else
        QGuiApplication::setOverrideCursor(cursor);
}

void ScreenDesktop::SetCursorImage(const Pixels& image, POINT hotSpot)
{
    // Forgets the standard number. Otherwise setting 32513, then an image, then 32513 again would
    // leave the image in place, since SetStandardCursor skips a number it already has.
    m_standardCursor = 0;
    if (!image.bits || !image.width || !image.height)
        return SetCursor(Qt::BlankCursor);
    QImage copy(reinterpret_cast<const uchar*>(image.bits), image.width, image.height, image.stride * 4,
                QImage::Format_ARGB32);
    SetCursor(QCursor(QPixmap::fromImage(copy), hotSpot.x, hotSpot.y));
}

void ScreenDesktop::SetStandardCursor(int number)
{
    if (m_standardCursor == number)
        return;
    m_standardCursor = number;
    SetCursor([&]() -> Qt::CursorShape {
        switch (number) {
        case 32513: return Qt::IBeamCursor;
        case 32514: return Qt::WaitCursor;
        case 32515: return Qt::CrossCursor;
        case 32516: return Qt::UpArrowCursor;
        case 32642: return Qt::SizeFDiagCursor;
        case 32643: return Qt::SizeBDiagCursor;
        case 32644: return Qt::SizeHorCursor;
        case 32645: return Qt::SizeVerCursor;
        case 32646: return Qt::SizeAllCursor;
        case 32648: return Qt::ForbiddenCursor;
        case 32649: return Qt::PointingHandCursor;
        case 32650: return Qt::BusyCursor;
        case 32651: return Qt::WhatsThisCursor;
        default: return Qt::ArrowCursor;
        }
    }());
}

bool ScreenDesktop::IsKeyDown(int virtualKey)
{
    if (!m_connection)
        return false;
    // The numbers up to VK_XBUTTON2 are mouse buttons, except VK_CANCEL, which is a key. X counts
    // the middle button as 2 and the right one as 3; the two extra buttons have no mask here and
    // read as up.
    if (virtualKey <= VK_XBUTTON2 && virtualKey != VK_CANCEL) {
        XcbReply<xcb_query_pointer_reply_t> reply(
            xcb_query_pointer_reply(m_connection, xcb_query_pointer(m_connection, m_root), nullptr));
        int mask = virtualKey == VK_LBUTTON   ? XCB_BUTTON_MASK_1
                   : virtualKey == VK_RBUTTON ? XCB_BUTTON_MASK_3
                   : virtualKey == VK_MBUTTON ? XCB_BUTTON_MASK_2
                                              : 0;
        return reply && (reply->mask & mask);
    }
    XcbReply<xcb_query_keymap_reply_t> reply(
        xcb_query_keymap_reply(m_connection, xcb_query_keymap(m_connection), nullptr));
    auto isDown = [&](int key) {
        const KeyCap* cap = Keys().FindVirtualKey(key);
        // X key codes lie 8 above those in KeyCap. Code 30 becomes 38, which is bit 6 of byte 4 in
        // the key map.
        int code = cap ? cap->code + 8 : 0;
        return reply && cap && (reply->keys[code / 8] >> code % 8 & 1);
    };
    switch (virtualKey) {
    case VK_SHIFT: return isDown(VK_LSHIFT) || isDown(VK_RSHIFT);
    case VK_LCONTROL:
    case VK_CONTROL:
        // On layouts with AltGr the right Alt key counts as the left Ctrl key too, as Windows
        // programs expect.
        return isDown(VK_LCONTROL) || (virtualKey == VK_CONTROL && isDown(VK_RCONTROL)) ||
               (Keys().HasAltGr() && isDown(VK_RMENU));
    case VK_MENU: return isDown(VK_LMENU) || isDown(VK_RMENU);
    default: return isDown(virtualKey);
    }
}

bool ScreenDesktop::IsKeyToggled(int virtualKey)
{
    // Num Lock sits on the second modifier by custom. Keys other than these two have no toggle
    // state here and give false.
    int mask = virtualKey == VK_CAPITAL ? XCB_MOD_MASK_LOCK : virtualKey == VK_NUMLOCK ? XCB_MOD_MASK_2 : 0;
    if (!m_connection || !mask)
        return false;
    XcbReply<xcb_query_pointer_reply_t> reply(
        xcb_query_pointer_reply(m_connection, xcb_query_pointer(m_connection, m_root), nullptr));
    return reply && (reply->mask & mask);
}

void ScreenDesktop::FollowLayout(int group)
{
    // The layout is read again just when the group differs from the last one, so repeated notices
    // of the same group cost nothing.
    if (std::exchange(m_keyboardGroup, group) != group)
        m_keyboardRead = false;
}

const Keyboard& ScreenDesktop::Keys()
{
    if (m_connection && !m_keyboardRead) {
        // Set before the reading: if something marks the layout as old meanwhile, that mark stays,
        // and a call of Keys from within doesn't start over.
        m_keyboardRead = true;
        ReadKeyboard();
    }
    return m_keyboard;
}

void ScreenDesktop::Composed(WindowId window, const QInputMethodEvent& input)
{
    const QString& unfinished = input.preeditString();
    const QString& text = input.commitString();
    m_isComposing = !unfinished.isEmpty();
    // FinishComposition is running and collects the text itself; telling it here as well would
    // enter it twice.
    if (m_finished) {
        *m_finished += text;
        return;
    }
    constexpr std::uint32_t Echo = 300;
    // After FinishComposition has handed out a word, the input method may commit it once more. The
    // same text within 300 ms is dropped, but once only, as m_taken is cleared below by whatever
    // text comes.
    bool isEcho = !m_taken.isEmpty() && text == m_taken && TickOf(0) - m_takenAt < Echo;
    if (!text.isEmpty())
        m_taken.clear();
    // One word may end and the next begin at once.
    if (!text.isEmpty() || unfinished.isEmpty())
        Tell({.type = EventType::Composing, .window = window, .time = TickOf(0)});
    // A commit of "ab" together with a new unfinished "c" gives three events in this order: an
    // empty Composing that ends the old word, Text "ab", then Composing "c".
    if (!text.isEmpty() && !isEcho)
        Tell({.type = EventType::Text, .window = window, .time = TickOf(0), .text = text.toStdU16String()});
    if (unfinished.isEmpty())
        return;
    // The positions count UTF-16 units, as does the text sent with them.
    const auto [from, to] = ChosenPart(input);
    Tell({.type = EventType::Composing,
          .window = window,
          .time = TickOf(0),
          .text = unfinished.toStdU16String(),
          .from = from,
          .to = to});
}

// Ends the composition and returns its text without telling any event, so the caller must pass the
// text on. Empty when nothing was being composed.
std::u16string ScreenDesktop::FinishComposition()
{
    if (!m_isComposing)
        return {};
    // An empty string, unlike no value, makes Composed add committed text here while the calls
    // below run.
    m_finished = QString();
    QGuiApplication::inputMethod()->commit();
    if (m_finished->isEmpty())
        QGuiApplication::inputMethod()->reset(); // some give it only now
    // Takes the text and ends the collecting in one step. It is kept in m_taken with its time, for
    // Composed to know a repetition by.
    m_taken = *std::exchange(m_finished, std::nullopt);
    m_takenAt = TickOf(0);
    m_isComposing = false;
    return m_taken.toStdU16String();
}

// An unfinished word belongs to the window that loses the focus; by itself it comes when that is gone.
void ScreenDesktop::KeepComposition()
{
    // Both events go to m_focus, so this must run while m_focus still names the window that had
    // the word.
    std::u16string text = FinishComposition();
    if (text.empty())
        return;
    Tell({.type = EventType::Composing, .window = m_focus, .time = TickOf(0)});
    Tell({.type = EventType::Text, .window = m_focus, .time = TickOf(0), .text = std::move(text)});
}

void ScreenDesktop::SetInputRect(WindowId id, const RECT& rect, bool isSecret)
{
    auto* window = Find(id);
    if (!window)
        return;
    m_inputRect = QRect(rect.left, rect.top, rect.right - rect.left, rect.bottom - rect.top);
    // An empty rectangle means that nothing is being edited in the window.
    bool editing = !m_inputRect.isEmpty();
    bool changed = window->SetEditing(editing);
    // With || in place of |= the new secrecy would not be stored whenever the editing state had
    // changed already.
    changed |= std::exchange(m_isInputSecret, isSecret) != isSecret;
    // The input method asks the focused window, so others just keep their state. A mere move of
    // the caret passes on the rectangle alone; the enabled state and hints are asked again when
    // editing or secrecy changed.
    if (QGuiApplication::focusWindow() == window)
        QGuiApplication::inputMethod()->update(changed ? Qt::ImEnabled | Qt::ImHints | Qt::ImCursorRectangle
                                                       : Qt::ImCursorRectangle);
}

}
