/*
 * Joins a native toolkit window to the layer above: calls that place, show and paint it go down to
 * the toolkit or the X server, and what happens to it goes up as events told to the desktop. Place
 * and state are negotiated, as a window manager may change or refuse them: m_rect holds what the
 * layer believes, m_seen the last geometry taken from the toolkit, and m_asked the wishes not yet
 * answered. Painting goes into the backing store at once; what can't be shown yet gathers in
 * m_waiting until the window is exposed.
 */
#include "platform/host/ScreenWindow.h"

#include <QCloseEvent>
#include <QGuiApplication>
#include <QInputMethodEvent>
#include <QInputMethodQueryEvent>
#include <QMimeData>
#include <QSurfaceFormat>
#include <algorithm>
#include <cstdlib>
#include <cstring>
#include <xcb/xcb.h>
#include <xkbcommon/xkbcommon-keysyms.h>

#include "platform/host/ScreenAccessible.h"
#include "platform/host/ScreenDesktop.h"
#include "platform/user/Messages.h"

namespace platform::host
{

namespace
{

// How long a window may take to appear before it is painted all the same.
constexpr int ExposeMilliseconds = 250;
constexpr int AnswerMilliseconds = 500;   // to a new place
constexpr int RefusalMilliseconds = 1500; // to maximize a new window
constexpr int SizeMilliseconds = 40;      // after the state that it belongs to
constexpr int FirstRepeatMilliseconds = 8;
constexpr int LastRepeatMilliseconds = 500;

// As large as the toolkit lets a window be, so setting it lifts the limit.
constexpr QSize Boundless(0xFFFFFF, 0xFFFFFF);

// DragEvent passes these values to and from the toolkit by plain casts, which hold only while the
// numbers agree.
static_assert(DragCopy == int(Qt::CopyAction) && DragMove == int(Qt::MoveAction) && DragLink == int(Qt::LinkAction));

// The toolkit gets at least one pixel each way: a RECT from 10 to 10 across and 10 to 30 down
// becomes 1 by 20.
QRect ToQt(const RECT& rect)
{
    return QRect(rect.left, rect.top, std::max(1, rect.right - rect.left), std::max(1, rect.bottom - rect.top));
}

// Adds the width because QRect::right() is inclusive: left 10 and width 20 must give 30, where
// right() would say 29.
RECT FromQt(const QRect& rect)
{
    return {rect.left(), rect.top(), rect.left() + rect.width(), rect.top() + rect.height()};
}

// The option alwaysOnTop matters just to the kinds that leave the switch by a break. Overlays and
// popups return from inside it and stay on top whatever it says.
Qt::WindowFlags FlagsOf(const WindowOptions& options)
{
    Qt::WindowFlags flags = Qt::FramelessWindowHint;
    switch (options.kind) {
    case WindowKind::Frame: flags |= Qt::Window; break;
    case WindowKind::Dialog: flags |= Qt::Dialog; break;
    case WindowKind::Tool: flags |= Qt::Tool | Qt::WindowDoesNotAcceptFocus; break;
    case WindowKind::Cover: flags |= Qt::Dialog | Qt::WindowDoesNotAcceptFocus; break;
    case WindowKind::Overlay: flags |= Qt::WindowTransparentForInput; [[fallthrough]];
    case WindowKind::Popup: // the window manager leaves these alone
        return flags | Qt::ToolTip | Qt::WindowStaysOnTopHint | Qt::WindowDoesNotAcceptFocus;
    }
    return options.alwaysOnTop ? flags | Qt::WindowStaysOnTopHint : flags;
}

int ButtonNumber(Qt::MouseButton button)
{
    switch (button) {
    case Qt::LeftButton: return 1;
    case Qt::RightButton: return 2;
    case Qt::MiddleButton: return 3;
    case Qt::BackButton: return 4;
    case Qt::ForwardButton: return 5;
    default: return 0;
    }
}

int HeldKeys(Qt::KeyboardModifiers modifiers)
{
    return (modifiers & Qt::ShiftModifier ? HeldShift : 0) | (modifiers & Qt::ControlModifier ? HeldControl : 0) |
           (modifiers & Qt::AltModifier ? HeldAlt : 0);
}

// On the number pad the key symbol tells whether the key types a digit or moves.
int NumberPadKey(quint32 symbol)
{
    // The digits' symbols are consecutive, so 0xFFB5 gives VK_NUMPAD0 + 5.
    if (symbol >= 0xFFB0 && symbol <= 0xFFB9)
        return VK_NUMPAD0 + int(symbol - 0xFFB0);
    // The order is that of the key symbols from 0xFF95 on and must not be changed: 0xFF97 is two
    // further and gives VK_UP. For other symbols the result is 0, and KeyEvent looks elsewhere.
    constexpr int Moving[] = {VK_HOME, VK_LEFT, VK_UP,    VK_RIGHT,  VK_DOWN,  VK_PRIOR,
                              VK_NEXT, VK_END,  VK_CLEAR, VK_INSERT, VK_DELETE};
    if (symbol >= 0xFF95 && symbol <= 0xFF9F)
        return Moving[symbol - 0xFF95];
    return 0;
}

}

ScreenWindow::ScreenWindow(ScreenDesktop& desktop, WindowId id, const WindowOptions& options, QWindow* owner)
    : m_desktop(desktop), m_id(id), m_kind(options.kind), m_translucent(options.translucent),
      m_rect(ToQt(options.rect)), m_store(this)
{
    setSurfaceType(QSurface::RasterSurface);
    // The format and the flags have to be set before create(), which makes the native window from
    // them.
    if (m_translucent) {
        QSurfaceFormat format;
        format.setAlphaBufferSize(8);
        setFormat(format);
    }
    setFlags(FlagsOf(options));
    if (owner)
        setTransientParent(owner);
    setGeometry(m_rect);
    // The first geometry counts as seen, so its echo from the toolkit is not taken for news.
    m_seen = m_rect;
    create();
    m_lookForRefusal.setSingleShot(true);
    connect(&m_lookForRefusal, &QTimer::timeout, this, [this] { LookForRefusal(); });
    // While this timer runs, GeometryEvent holds back as well, so the layer hears of the state
    // first and of the size after it.
    m_maximized.setSingleShot(true);
    connect(&m_maximized, &QTimer::timeout, this, [this] { TellState(); });
}

QAccessibleInterface* ScreenWindow::accessibleRoot() const
{
    return AccessibleRootOf(const_cast<ScreenWindow&>(*this));
}

void ScreenWindow::SetOwner(QWindow* owner)
{
    setTransientParent(owner);
    if (!owner || !m_desktop.Connection())
        return;
    const auto native = std::uint32_t(owner->winId()); // the toolkit tells it only as a window is shown
    xcb_change_property(m_desktop.Connection(), XCB_PROP_MODE_REPLACE, xcb_window_t(winId()), XCB_ATOM_WM_TRANSIENT_FOR,
                        XCB_ATOM_WINDOW, 32, 1, &native);
}

void ScreenWindow::SetRect(const RECT& rect)
{
    QRect wanted = ToQt(rect);
    if (wanted == m_rect)
        return;
    // The wish is believed at once, and GeometryEvent or LookForRefusal corrects it later if the
    // desktop decides otherwise.
    m_rect = wanted;
    m_isDesktops = false;
    // Not every wish comes back as an event of its own. Dropping the oldest keeps the list to 65
    // entries at most.
    if (m_asked.size() > 64)
        m_asked.erase(m_asked.begin());
    m_asked.push_back(wanted);
    // Right after Show has asked to maximize, the next rectangle is noted but not passed on,
    // because a request for a size could end the state again. The flag is used up by this one
    // call, so a later rectangle goes through.
    if (!std::exchange(m_isMaximizing, false) || m_state != ShowState::Maximized) {
        // The toolkit holds the program to its own limits as well.
        setMinimumSize({});
        setMaximumSize(Boundless);
        setGeometry(wanted);
        SetLimits(m_limits);
    }
    // Each further wish starts the wait anew, so during a quick series the look comes 500 ms after
    // the last one.
    if (IsManaged())
        m_lookForRefusal.start(AnswerMilliseconds);
}

// A limit counts only if both its sides are positive: a greatest size of 0 by 300 sets no bound at
// all, not even on the height.
void ScreenWindow::SetLimits(const SizeLimits& limits)
{
    m_limits = limits;
    auto toQt = [](const SIZE& size, const QSize& none) {
        return size.cx > 0 && size.cy > 0 ? QSize(size.cx, size.cy) : none;
    };
    setMinimumSize(toQt(limits.least, {}));
    setMaximumSize(toQt(limits.greatest, Boundless));
}

// Move and Resize events lead here, and TellState calls it once more with isStateKnown set. A
// change that arrives while m_maximized runs is left to that call; since m_seen is still the old
// value then, it counts as news.
void ScreenWindow::GeometryEvent(bool isStateKnown)
{
    QRect rect = geometry();
    if (rect == m_seen || m_maximized.isActive())
        return;
    // A maximized window that leaves no room for panels gets the whole screen; some window managers say so later.
    if (!isStateKnown && m_state == ShowState::Maximized && rect != m_rect && rect == screen()->geometry()) {
        // When the time is up, TellState tells the state again and comes back with isStateKnown
        // set, which skips this branch. Otherwise the wait would begin again and again.
        m_maximized.start(SizeMilliseconds);
        return;
    }
    m_seen = rect;
    // What the layer asked for comes back later, one after the other; only the rest is news.
    if (auto asked = std::ranges::find(m_asked, rect); asked != m_asked.end()) {
        // Answers may skip steps: with A, B and C pending, the arrival of B drops A and B and
        // still waits for C.
        m_asked.erase(m_asked.begin(), asked + 1);
        return;
    }
    if (IsHeldBack(rect))
        return;
    // A rectangle that nobody asked for overrules the wishes still pending.
    m_asked.clear();
    // Some window managers take the state of a window that is hidden away, but it has that again when it is shown.
    if (m_state == ShowState::Hidden && windowStates() & Qt::WindowMaximized)
        return;
    TellPlace(rect);
}

// Some desktops keep whole on the screen what a program drags. It stays with the mouse all the same when that comes
// back, so the drag doesn't hear of it before its end.
bool ScreenWindow::IsHeldBack(const QRect& real)
{
    // This holds for a pure move. If the size differs too, the change is told at once.
    return !m_asked.empty() && !m_isDesktops && real.size() == m_rect.size() && m_desktop.IsKeyDown(VK_LBUTTON);
}

// Desktops that arrange the windows themselves may refuse a place without a word.
void ScreenWindow::LookForRefusal()
{
    if (m_asked.empty() || !isVisible())
        return;
    // The desktop is asked for the real place, as geometry() may still repeat the wish.
    const std::optional<QRect> real = m_desktop.PlaceOf(std::uint32_t(winId()));
    // During a drag the look is merely put off. The wishes must stay in m_asked until then,
    // because IsHeldBack is false without them.
    if (real && *real != m_rect && IsHeldBack(*real)) {
        m_lookForRefusal.start(AnswerMilliseconds);
        return;
    }
    m_asked.clear();
    if (!real)
        return;
    if (real->size() != m_rect.size())
        setGeometry(*real); // the toolkit believes in the wish as well, and would show no more than that
    TellPlace(*real);
}

void ScreenWindow::TellPlace(const QRect& rect)
{
    if (rect == m_rect)
        return;
    // A change of both place and size is told as Sized alone, with the whole rectangle. As m_rect
    // is already new by then, a SetRect with the same rectangle in reply does nothing.
    bool sized = rect.size() != m_rect.size();
    m_rect = rect;
    m_desktop.Tell({.type = sized ? EventType::Sized : EventType::Moved,
                    .window = m_id,
                    .time = m_desktop.TickOf(0),
                    .rect = FromQt(rect)});
}

void ScreenWindow::SetMinimized(bool minimized)
{
    // The toolkit's way leads a maximized window through its normal size.
    if (auto* connection = m_desktop.Connection()) {
        if (minimized) {
            xcb_client_message_event_t message{};
            message.response_type = XCB_CLIENT_MESSAGE;
            message.format = 32;
            message.window = xcb_window_t(winId());
            message.type = m_desktop.Atom("WM_CHANGE_STATE");
            message.data.data32[0] = 3; // iconic
            // A client asks to be iconified by a message to the root window, which the window
            // manager receives through these two masks. Mapping the window again is the way back.
            xcb_send_event(connection, 0, m_desktop.Root(),
                           XCB_EVENT_MASK_SUBSTRUCTURE_NOTIFY | XCB_EVENT_MASK_SUBSTRUCTURE_REDIRECT,
                           reinterpret_cast<const char*>(&message));
        } else {
            xcb_map_window(connection, xcb_window_t(winId()));
        }
        xcb_flush(connection);
    } else {
        setWindowStates(minimized ? windowStates() | Qt::WindowMinimized : windowStates() & ~Qt::WindowMinimized);
    }
}

void ScreenWindow::Show(ShowState state)
{
    // The new state is stored before the toolkit is called, so the state event that follows finds
    // nothing new and StateEvent stays silent.
    ShowState before = std::exchange(m_state, state);
    if (state == ShowState::Hidden) {
        hide();
        m_waiting = {};
        return;
    }
    if (state == ShowState::Minimized) {
        if (!isVisible())
            showMinimized();
        else if (before != ShowState::Minimized)
            SetMinimized(true);
        return;
    }
    bool takesFocus = state != ShowState::NoActivate && TakesFocus();
    bool isAllowed = !takesFocus || m_desktop.MayTakeFocus();
    // The toolkit reads this property while it shows the window, so it must be set before show().
    // A window that wants the focus but may not have it is shown without it, and alert() below
    // draws attention instead.
    setProperty("_q_showWithoutActivating", !takesFocus || !isAllowed);
    Qt::WindowStates wanted = state == ShowState::Maximized    ? Qt::WindowMaximized
                              : state == ShowState::FullScreen ? Qt::WindowFullScreen
                                                               : Qt::WindowNoState;
    // Tells the next SetRect to hold its rectangle back. That matters only on the way from an
    // ordinary state and with a window manager there to answer.
    m_isMaximizing = state == ShowState::Maximized &&
                     (before == ShowState::Normal || before == ShowState::NoActivate) && m_desktop.HasWindowManager();
    // Minimized is left out of the comparison: a maximized window that is iconified keeps its
    // state and needs just SetMinimized(false) below.
    if ((windowStates() & ~Qt::WindowMinimized) != wanted)
        setWindowStates(wanted);
    if (!isVisible()) {
        // Everything painted so far is due again, since Flush drops what is painted while the
        // window is hidden.
        m_waiting = m_painted;
        // Starts the time in which StateEvent takes a return to normal for a lost wish and not for
        // the user's.
        if (state == ShowState::Maximized)
            m_mayRefuse.setRemainingTime(RefusalMilliseconds);
        show();
        if (opacity() < 1 && std::getenv("WAYLAND_DISPLAY"))
            RepeatOpacity(FirstRepeatMilliseconds);
        // Flush makes only managed windows wait for their exposure, so the others can show their
        // contents right away.
        if (!IsManaged())
            Flush(std::exchange(m_waiting, {}));
    } else if (before == ShowState::Minimized) {
        SetMinimized(false);
    }
    if (!isAllowed)
        alert(0);
    else if (takesFocus && before != ShowState::Hidden)
        requestActivate();
}

// In a Wayland session a window gets its surface after it was shown, and what was told of its opacity before is lost.
void ScreenWindow::RepeatOpacity(int wait)
{
    // The wait doubles with each turn: 8, 16, 32 and so on to 512, which is no longer below 500
    // and ends the series. That makes seven tries in about a second, unless the window is hidden
    // or destroyed before.
    QTimer::singleShot(wait, this, [this, wait] {
        if (!isVisible() || !m_desktop.Connection())
            return;
        // The property scales opacity to the full 32 bits: 0.5 becomes 0x7FFFFFFF.
        auto value = std::uint32_t(opacity() * 0xFFFFFFFF);
        xcb_change_property(m_desktop.Connection(), XCB_PROP_MODE_REPLACE, xcb_window_t(winId()),
                            m_desktop.Atom("_NET_WM_WINDOW_OPACITY"), XCB_ATOM_CARDINAL, 32, 1, &value);
        xcb_flush(m_desktop.Connection());
        if (wait < LastRepeatMilliseconds)
            RepeatOpacity(2 * wait);
    });
}

void ScreenWindow::WaitUntilExposed()
{
    QTimer limit;
    limit.setSingleShot(true);
    limit.start(ExposeMilliseconds);
    // The timer also wakes the loop: WaitForMoreEvents sleeps until something comes, and without
    // an expose event that may be the timeout alone. Other events are handled meanwhile and may
    // hide the window, so visibility is checked in each round.
    while (isVisible() && !isExposed() && limit.isActive())
        QCoreApplication::processEvents(QEventLoop::ExcludeUserInputEvents | QEventLoop::WaitForMoreEvents);
}

// A new size makes the old contents void. With m_painted empty, a paint event shows nothing until
// Present has filled the store again.
void ScreenWindow::PrepareStore(const QSize& size)
{
    if (m_store.size() == size)
        return;
    m_store.resize(size);
    m_painted = {};
    m_waiting = {};
}

// Exclusive or makes the same call put the overlay on and take it off: 0xFF102030 with a mask of
// 0xFFFFFF becomes 0xFFEFDFCF, and the second time 0xFF102030 again. The constant keeps the alpha
// byte out of it.
void ScreenWindow::ToggleOverlay(const QRegion& within, QImage& target) const
{
    for (const QRect& part : within& m_overlay) {
        for (int y = part.top(); y <= part.bottom(); ++y) {
            auto* pixels = reinterpret_cast<quint32*>(target.scanLine(y));
            auto* mask = reinterpret_cast<const quint32*>(m_overlayMask.constScanLine(y - m_overlay.top()));
            for (int x = part.left(); x <= part.right(); ++x)
                pixels[x] ^= mask[x - m_overlay.left()] & 0xFFFFFF;
        }
    }
}

void ScreenWindow::Present(const Pixels& image, std::span<const RECT> areas, bool now)
{
    PrepareStore(QSize(image.width, image.height));
    QRegion region;
    for (const RECT& area : areas)
        region |= QRect(area.left, area.top, area.right - area.left, area.bottom - area.top);
    // Cutting the areas to the image keeps the copying below within both buffers.
    region &= QRect(0, 0, image.width, image.height);
    if (region.isEmpty())
        return;
    m_store.beginPaint(region);
    auto* target = static_cast<QImage*>(m_store.paintDevice());
    for (const QRect& part : region)
        for (int y = part.top(); y <= part.bottom(); ++y)
            std::memcpy(target->scanLine(y) + part.left() * 4, image.bits + y * image.stride + part.left(),
                        size_t(part.width()) * 4);
    // The image comes without the overlay. It is toggled just where fresh pixels were copied, as
    // the rest of the store has it already and would lose it.
    ToggleOverlay(region, *target);
    m_store.endPaint();
    m_painted |= region;
    // A minimized window is left out, since waiting for its exposure would merely use up the time.
    if (now && isVisible() && !isExposed() && IsManaged() && m_state != ShowState::Minimized) {
        m_waiting |= region;
        WaitUntilExposed();
        // A paint event during the wait may have shown these parts and emptied m_waiting. Flush
        // then gets an empty region and returns.
        Flush(std::exchange(m_waiting, {}));
    } else {
        Flush(region);
    }
    if (now)
        m_desktop.RoundTrip();
}

void ScreenWindow::Flush(const QRegion& region)
{
    // What is dropped for a hidden window isn't lost: it stays in the store, and Show makes all of
    // m_painted wait again.
    if (region.isEmpty() || !isVisible())
        return;
    if (IsManaged() && !isExposed()) {
        m_waiting |= region; // the server would drop it
        return;
    }
    m_store.flush(region, this);
}

void ScreenWindow::SetOverlay(const RECT& area, const Pixels& mask)
{
    QRect place(area.left, area.top, std::max(0, area.right - area.left), std::max(0, area.bottom - area.top));
    // A mask smaller than its area counts as no overlay, which keeps ToggleOverlay from reading
    // past its end. An empty area takes the overlay away.
    if (mask.width < place.width() || mask.height < place.height())
        place = {};
    // Only painted pixels are changed here. The others get the overlay when Present fills them.
    QRegion touched = (QRegion(m_overlay) | place) & m_painted;
    auto exchange = [&] {
        // Place and mask must change together, after the old overlay has been taken off with the
        // old pair. The copy is needed because a QImage made over foreign memory doesn't own it.
        m_overlay = place;
        m_overlayMask = QImage(reinterpret_cast<const uchar*>(mask.bits), place.width(), place.height(),
                               mask.stride * 4, QImage::Format_RGB32)
                            .copy();
    };
    if (touched.isEmpty()) {
        exchange();
        return;
    }
    QRect bounds = touched.boundingRect();
    auto* target = static_cast<QImage*>(m_store.paintDevice());
    QImage saved = m_translucent ? target->copy(bounds) : QImage(); // painting there begins with a clean sheet
    m_store.beginPaint(touched);
    // Asked for again, as beginPaint may have changed the image behind the store.
    target = static_cast<QImage*>(m_store.paintDevice());
    if (m_translucent)
        for (const QRect& part : touched)
            for (int y = part.top(); y <= part.bottom(); ++y)
                std::memcpy(target->scanLine(y) + part.left() * 4,
                            saved.constScanLine(y - bounds.top()) + (part.left() - bounds.left()) * 4,
                            size_t(part.width()) * 4);
    // The first call takes the old overlay off and the second puts the new one on. Where both have
    // the same mask the two cancel out.
    ToggleOverlay(touched, *target);
    exchange();
    ToggleOverlay(touched, *target);
    m_store.endPaint();
    Flush(touched);
}

// The types named here end with true and don't reach QWindow::event(), which gets just the rest.
bool ScreenWindow::event(QEvent* event)
{
    switch (event->type()) {
    case QEvent::MouseMove:
    case QEvent::MouseButtonPress:
    case QEvent::MouseButtonRelease: MouseEvent(static_cast<QMouseEvent*>(event)); return true;
    case QEvent::MouseButtonDblClick: return true; // the press came before it
    case QEvent::Wheel: WheelEvent(static_cast<QWheelEvent*>(event)); return true;
    case QEvent::Leave:
        m_desktop.Tell({.type = EventType::MouseLeave,
                        .window = m_id,
                        .time = m_desktop.TickOf(0),
                        .position = m_desktop.AskPointer()});
        return true;
    case QEvent::KeyPress:
    case QEvent::KeyRelease: KeyEvent(static_cast<QKeyEvent*>(event)); return true;
    case QEvent::ShortcutOverride: event->ignore(); return true;
    case QEvent::InputMethodQuery: {
        auto* query = static_cast<QInputMethodQueryEvent*>(event);
        if (query->queries() & Qt::ImEnabled)
            query->setValue(Qt::ImEnabled, m_editing);
        if (query->queries() & Qt::ImHints && m_desktop.IsInputSecret())
            query->setValue(Qt::ImHints, int(Qt::ImhHiddenText | Qt::ImhSensitiveData | Qt::ImhNoPredictiveText));
        if (query->queries() & Qt::ImCursorRectangle)
            query->setValue(Qt::ImCursorRectangle, m_desktop.InputRect());
        event->accept();
        return true;
    }
    case QEvent::InputMethod:
        m_desktop.Composed(m_id, *static_cast<QInputMethodEvent*>(event));
        event->accept();
        return true;
    case QEvent::DragEnter:
    case QEvent::DragMove:
    case QEvent::Drop: DragEvent(static_cast<QDropEvent*>(event)); return true;
    case QEvent::DragLeave:
        m_desktop.DraggedTo({});
        AnswerDrag({.kind = DragStep::Leave});
        return true;
    case QEvent::Close:
        m_desktop.Used(); // also from the list of windows, where the user wants to see what the program asks
        m_desktop.Tell({.type = EventType::CloseRequested, .window = m_id, .time = m_desktop.TickOf(0)});
        // Ignoring it keeps the toolkit from closing the window by itself; the request has been
        // told, and the layer decides.
        event->ignore();
        return true;
    case QEvent::Move:
    case QEvent::Resize: GeometryEvent(); return true;
    case QEvent::WindowStateChange: StateEvent(); return true;
    case QEvent::Paint:
        // Adds what had to wait to what the server asks for, and leaves out the parts of the store
        // that have no contents yet.
        Flush((static_cast<QPaintEvent*>(event)->region() | std::exchange(m_waiting, {})) & m_painted);
        event->accept();
        return true;
    default: return QWindow::event(event);
    }
}

void ScreenWindow::MouseEvent(QMouseEvent* event)
{
    EventType type = event->type() == QEvent::MouseMove          ? EventType::MouseMove
                     : event->type() == QEvent::MouseButtonPress ? EventType::MouseDown
                                                                 : EventType::MouseUp;
    // A move is told with button 0. For a press or release 0 means a button that the layer has no
    // number for, and the event is dropped.
    int button = type == EventType::MouseMove ? 0 : ButtonNumber(event->button());
    if (type != EventType::MouseMove && !button)
        return;
    QPoint position = event->globalPosition().toPoint();
    m_desktop.Tell({.type = type,
                    .window = m_id,
                    .time = m_desktop.TickOf(event->timestamp()),
                    .position = {position.x(), position.y()},
                    .button = button,
                    .held = HeldKeys(event->modifiers())});
}

void ScreenWindow::WheelEvent(QWheelEvent* event)
{
    QPoint turned = event->angleDelta();
    if (event->modifiers() & Qt::AltModifier)
        turned = turned.transposed(); // the toolkit exchanges the axes
    QPoint position = event->globalPosition().toPoint();
    auto tell = [&](EventType type, int& gathered, int delta) {
        if (!delta)
            return;
        // A turn the other way throws the gathered rest away, so the new direction starts from
        // zero.
        if ((gathered < 0) != (delta < 0))
            gathered = 0;
        gathered += delta;
        // Touch pads send small pieces, but whoever gets less than a notch takes it for a whole one.
        int notches = gathered / WHEEL_DELTA;
        // The rest is kept for the next piece: three pieces of 50 make 150, of which one notch of
        // 120 is told and 30 stays.
        gathered -= notches * WHEEL_DELTA;
        if (notches)
            m_desktop.Tell({.type = type,
                            .window = m_id,
                            .time = m_desktop.TickOf(event->timestamp()),
                            .position = {position.x(), position.y()},
                            .delta = notches * WHEEL_DELTA});
    };
    tell(EventType::Wheel, m_wheel[0], turned.y());
    tell(EventType::HorizontalWheel, m_wheel[1], -turned.x());
}

void ScreenWindow::KeyEvent(QKeyEvent* event)
{
    bool down = event->type() == QEvent::KeyPress;
    // Releases from auto repeat are dropped, so a key held down gives a row of KeyDown and a
    // single KeyUp at the end.
    if (!down && event->isAutoRepeat())
        return;
    // Bits 13 and 14 of the X key state hold the layout's group, so 0x2010 means group 1. The
    // layout is followed first, because the look-ups below depend on it.
    m_desktop.FollowLayout(int(event->nativeModifiers() >> 13 & 3));
    // X key codes lie 8 above those of the kernel: 38 becomes 30.
    const KeyCap* key = m_desktop.Keys().FindCode(int(event->nativeScanCode()) - 8);
    // The sources are tried in a fixed order: the number pad, then a Latin letter by its symbol,
    // where clearing 0x20 turns 0x61 into 'A', then the key for the third characters. The layout's
    // table decides only if none of them fits.
    int virtualKey = NumberPadKey(event->nativeVirtualKey());
    // The toolkit hears of a new layout at once.
    if (quint32 symbol = event->nativeVirtualKey() & ~0x20U; symbol >= 'A' && symbol <= 'Z')
        virtualKey = int(symbol);
    if (event->nativeVirtualKey() == XKB_KEY_ISO_Level3_Shift)
        virtualKey = VK_RMENU; // whichever key it is
    if (!virtualKey && key)
        virtualKey = key->virtualKey;
    Event told{.type = down ? EventType::KeyDown : EventType::KeyUp,
               .window = m_id,
               .time = m_desktop.TickOf(event->timestamp()),
               .virtualKey = virtualKey,
               .scanCode = key ? key->scanCode : 0,
               .extended = key && key->extended,
               .held = HeldKeys(event->modifiers())};
    // The third characters' key counts as Control and Alt together.
    if (event->nativeModifiers() & XCB_MOD_MASK_5)
        told.held |= HeldAlt | (m_desktop.Keys().HasAltGr() ? HeldControl : 0);
    if (down) {
        // Control codes are the layer's own; for all else the layout knows best.
        bool control = (event->modifiers() & Qt::ControlModifier) && !(event->modifiers() & Qt::GroupSwitchModifier);
        told.text = control ? m_desktop.Keys().Text(virtualKey, told.scanCode, false, true, false, false)
                            : event->text().toStdU16String();
    }
    if (virtualKey == VK_DELETE)
        told.text.clear(); // the toolkit has a character for it
    // AltGr is told as two keys, left Control first and then right Alt, on release as well as on
    // press. The copy is made before the original is moved away.
    if (virtualKey == VK_RMENU && m_desktop.Keys().HasAltGr()) {
        told.held = HeldUnknown;
        Event control = told;
        control.virtualKey = VK_LCONTROL;
        control.scanCode = 0x1D;
        control.extended = false;
        m_desktop.Tell(std::move(control));
    }
    m_desktop.Tell(std::move(told));
}

// The other program waits for the answer, so the layer is asked at once. What it paints then is the loop's to show.
int ScreenWindow::AnswerDrag(const DragStep& step)
{
    const int effect = CallDragHook(step);
    m_desktop.WakeUp();
    return effect;
}

void ScreenWindow::DragEvent(QDropEvent* event)
{
    // DragEnter and DragMove both count as Over. The reader keeps a pointer to the event, so it
    // may be called only until this method returns.
    DragStep step{.kind = event->type() == QEvent::Drop ? DragStep::Drop : DragStep::Over,
                  .button = event->buttons() & Qt::RightButton ? 2 : 1,
                  .held = HeldKeys(event->modifiers()),
                  .allowed = int(event->possibleActions()) & (DragCopy | DragMove | DragLink),
                  .proposed = int(event->proposedAction()),
                  .types = TypesIn(*event->mimeData()),
                  .read = [event](const std::string& type) { return BytesIn(*event->mimeData(), type); }};
    if (step.kind == DragStep::Drop)
        m_desktop.Used(); // the user goes on here, and answers what the window asks
    const QPoint position = mapToGlobal(event->position().toPoint());
    // The place is set before the layer is asked, and cleared after a drop just as when the drag
    // leaves.
    m_desktop.DraggedTo(POINT{position.x(), position.y()});
    const int effect = AnswerDrag(step);
    if (step.kind == DragStep::Drop) {
        m_desktop.DraggedTo({});
        m_desktop.Dropped(effect != DragNone);
    }
    event->setDropAction(Qt::DropAction(effect));
    event->setAccepted(effect != DragNone);
}

void ScreenWindow::StateEvent()
{
    if (m_kind == WindowKind::Tool)
        return; // it comes and goes with its owner
    Qt::WindowStates states = windowStates();
    // The order of the tests matters, as states can be combined: a window that is both minimized
    // and maximized counts as minimized.
    ShowState state = states & Qt::WindowMinimized    ? ShowState::Minimized
                      : states & Qt::WindowFullScreen ? ShowState::FullScreen
                      : states & Qt::WindowMaximized  ? ShowState::Maximized
                                                      : ShowState::Normal;
    // The toolkit has no counterpart to NoActivate and reports such a window as normal, which must
    // not be told as a change.
    ShowState known = m_state == ShowState::NoActivate ? ShowState::Normal : m_state;
    if (state == known || m_state == ShowState::Hidden)
        return;
    // What a window wished before it was on the screen gets lost with some desktops, which then tell its normal state.
    if (state == ShowState::Normal && !std::exchange(m_mayRefuse, QDeadlineTimer()).hasExpired()) {
        // The wish is repeated once. The exchange has left an expired deadline behind, so a second
        // return to normal is believed, as is one that comes later than 1500 ms after the showing.
        setWindowStates(Qt::WindowMaximized);
        return;
    }
    m_state = state;
    // Whoever hears of it before the size is there asks for that size, and some window managers then take it for the
    // user's wish and end the state.
    if (state == ShowState::Maximized)
        m_maximized.start(SizeMilliseconds);
    else
        TellState();
}

void ScreenWindow::TellState()
{
    // StateEvent may call this while the timer still runs, and GeometryEvent would return at once
    // if it were active.
    m_maximized.stop();
    m_desktop.Tell({.type = EventType::StateChanged, .window = m_id, .time = m_desktop.TickOf(0), .state = m_state});
    // Catches up on the geometry that was held back, now that the state has been told.
    GeometryEvent(true);
}

}
