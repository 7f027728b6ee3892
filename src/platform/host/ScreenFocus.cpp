// Which of our windows has the focus, and which one lies over which. Each window manager has habits of its own there;
// the comments name the one in which a rule was needed.
#include <QCoreApplication>
#include <algorithm>
#include <ranges>
#include <utility>
#include <xcb/xcb.h>
#include <xcb/xinput.h>

#include "platform/host/ScreenDesktop.h"
#include "platform/host/XcbReply.h"

namespace platform::host
{

namespace
{

// Between two of our windows the focus is nowhere for a moment.
constexpr int FocusMilliseconds = 100;
constexpr std::uint32_t Patience = 2000;   // what a click here asked for may take its time
constexpr int Refusal = 600;               // by then the focus would have come
constexpr std::uint32_t FocusContest = 50; // nobody changes it twice in that time

}

void ScreenDesktop::WatchFocus()
{
    m_focusLost.setSingleShot(true);
    m_focusLost.setInterval(FocusMilliseconds);
    m_raiseBar.setSingleShot(true);
    m_raiseBar.setInterval(FocusMilliseconds);
    QObject::connect(&m_raiseBar, &QTimer::timeout, &m_context, [this] { RaiseBar(); });
    m_raiseFocused.setSingleShot(true);
    QObject::connect(&m_raiseFocused, &QTimer::timeout, &m_context, [this] { RaiseWindow(m_focus); });
    QObject::connect(&m_focusLost, &QTimer::timeout, &m_context, [this] { FocusIsElsewhere(); });
    if (m_connection)
        WatchClicksElsewhere();
}

void ScreenDesktop::WatchClicksElsewhere()
{
    auto* extension = xcb_get_extension_data(m_connection, &xcb_input_id);
    if (!extension || !extension->present)
        return;
    m_inputExtension = extension->major_opcode;
    struct {
        xcb_input_event_mask_t head;
        std::uint32_t mask;
    } wanted{{XCB_INPUT_DEVICE_ALL_MASTER, 1}, XCB_INPUT_XI_EVENT_MASK_RAW_BUTTON_PRESS};
    xcb_input_xi_select_events(m_connection, m_root, 1, &wanted.head);
}

// --- the focus ---

void ScreenDesktop::FocusIn(ScreenWindow& window)
{
    m_focusLost.stop();
    m_hadFocus = true;
    if (m_focus == window.Id())
        return;
    KeepComposition();
    if (Find(m_focus))
        Tell({.type = EventType::Deactivated, .window = m_focus, .time = TickOf(0)});
    m_focus = window.Id();
    const std::uint32_t before = std::exchange(m_focusedAt, TickOf(0));
    m_isFocusContested = m_focusedAt - before < FocusContest;
    Tell({.type = EventType::Activated, .window = m_focus, .time = TickOf(0)});
    RaisePopups(window);
    KeepBarOnTop(window);
    m_shadows.OrderChanges();
}

void ScreenDesktop::FocusIsElsewhere()
{
    KeepComposition();
    const ScreenWindow* left = Find(m_focus);
    if (left)
        Tell({.type = EventType::Deactivated, .window = m_focus, .time = TickOf(0)});
    // From a window that is still there the user goes away himself, and what he did there before gives no right to call
    // him back.
    if (left && left->isVisible())
        m_usedAt = TickOf(0) - Patience;
    // After a login, say, the program still starts, however long it takes.
    m_hadFocus &= std::ranges::any_of(m_windows, [](auto& entry) { return entry.second->isVisible(); });
    m_focus = 0;
    Tell({.type = EventType::ApplicationDeactivated, .time = TickOf(0)});
}

// MATE and Cinnamon offer the focus to a floating bar, as to the uppermost window, when another program's has gone.
void ScreenDesktop::PassFocusOn(std::uint32_t native, std::uint32_t time)
{
    const QWindow* window = FindNative(native);
    while (window && !static_cast<const ScreenWindow*>(window)->TakesFocus())
        window = window->transientParent();
    if (window && window->winId() != native && window->isVisible())
        xcb_set_input_focus(m_connection, XCB_INPUT_FOCUS_PARENT, xcb_window_t(window->winId()), time);
}

void ScreenDesktop::Look()
{
    const std::uint32_t now = TickOf(0);
    if (now - std::exchange(m_lookedAt, now) >= std::uint32_t(FocusMilliseconds))
        m_busyUntil = now;
}

// During long work the program doesn't hear that the user goes away, but it may ask him something right after that.
void ScreenDesktop::CatchUpWithFocus()
{
    Look();
    if (!m_focus || m_lookedAt - m_busyUntil >= 2 * std::uint32_t(FocusMilliseconds))
        return;
    QCoreApplication::processEvents(QEventLoop::ExcludeUserInputEvents);
    while (m_focusLost.isActive())
        QCoreApplication::processEvents(QEventLoop::ExcludeUserInputEvents | QEventLoop::WaitForMoreEvents);
}

bool ScreenDesktop::MayTakeFocus()
{
    CatchUpWithFocus();
    return m_focus || !m_hadFocus || TickOf(0) - m_usedAt < Patience;
}

bool ScreenDesktop::PointerIsOverOurs()
{
    std::uint32_t window = m_root;
    while (window) {
        XcbReply<xcb_query_pointer_reply_t> reply(
            xcb_query_pointer_reply(m_connection, xcb_query_pointer(m_connection, window), nullptr));
        if (!reply)
            return false;
        window = reply->child;
        if (window && FindNative(window))
            return true;
    }
    return false;
}

void ScreenDesktop::ClickedSomewhere()
{
    bool anyVisible = std::ranges::any_of(m_windows, [](auto& entry) { return entry.second->isVisible(); });
    if (!anyVisible || m_isComposing || PointerIsOverOurs()) // an input method's list is clicked, too
        return;
    // Menus must close at once, also when the click doesn't take the focus away; then it comes back to us.
    std::uint32_t before = m_focus;
    FocusIsElsewhere();
    if (before)
        QTimer::singleShot(2 * FocusMilliseconds, &m_context, [this] {
            XcbReply<xcb_get_input_focus_reply_t> reply(
                xcb_get_input_focus_reply(m_connection, xcb_get_input_focus(m_connection), nullptr));
            if (auto* window = reply ? FindNative(reply->focus) : nullptr; window && !m_focus)
                FocusIn(*window);
        });
}

void ScreenDesktop::ActivateWindow(WindowId id)
{
    auto* window = Find(id);
    if (!window)
        return;
    if (MayTakeFocus())
        window->requestActivate();
    else
        window->alert(0);
    // The window manager may refuse, or the user go away at that moment: then the program isn't the active one.
    QTimer::singleShot(Refusal, &m_context, [this] {
        if (m_hadFocus && !m_focus)
            Tell({.type = EventType::ApplicationDeactivated, .time = TickOf(0)});
    });
}

// --- what lies over what ---

// A second box over a frame stands on the first one. Side by side they would change places in Openbox when the frame
// comes to fill the screen.
ScreenWindow* ScreenDesktop::OwnerOf(const WindowOptions& options)
{
    ScreenWindow* owner = Find(options.owner);
    if (options.kind != WindowKind::Cover)
        return owner;
    for (auto& [id, window] : m_windows) // the later ones are above
        if (window->Kind() == WindowKind::Cover && window->transientParent() == owner && window->isVisible())
            owner = window;
    return owner;
}

void ScreenDesktop::RaiseWindow(WindowId id)
{
    // Xfce's window manager gives the focus to what is raised. Two windows that both have just got it, as after a start
    // with documents that were torn off, would take it from each other for seconds. The last one is raised a little
    // later, as KWin doesn't do that by itself.
    if (id == m_focus && m_isFocusContested && TickOf(0) - m_focusedAt < FocusContest) {
        m_raiseFocused.start(int(FocusContest));
        return;
    }
    // In the back it would come to lie over what the user works with, and Xfce's would call him away from that.
    if (const ScreenWindow* window = Find(id); window && window->IsManaged() && !MayTakeFocus())
        return;
    // Openbox crashes when what belongs to a window is raised after that one has gone from the screen, and Xfce's
    // window manager brings back a frame that the user has just minimized.
    for (const QWindow* each = Find(id); each; each = each->transientParent())
        if (!each->isVisible() || static_cast<const ScreenWindow*>(each)->IsMinimized())
            return;
    // Some window managers leave the owner behind: it has to come along, as it does in the order that clicks go by.
    // Xfce's gives the focus to what is raised, though: an owner that has it is in front and had better stay as it is.
    std::vector<ScreenWindow*> family;
    for (QWindow* each = Find(id); each; each = family.back()->IsManaged() ? each->transientParent() : nullptr) {
        if (!family.empty() && static_cast<ScreenWindow*>(each)->Id() == m_focus)
            break;
        family.push_back(static_cast<ScreenWindow*>(each));
    }
    for (ScreenWindow* each : std::views::reverse(family)) {
        each->raise();
        RaisePopups(*each);
    }
    if (!family.empty())
        KeepBarOnTop(*family.front());
    m_shadows.OrderChanges();
    if (m_connection)
        xcb_flush(m_connection); // after long work it would call back a user who has gone meanwhile
}

// KWin puts a new floating bar below the others, and turns their order round whenever it raises their frame.
void ScreenDesktop::KeepBarOnTop(const ScreenWindow& window)
{
    if (window.IsManaged() && !window.TakesFocus())
        m_barOnTop = window.Id();
    if (m_barOnTop && (m_isKWin || IsWithoutManager()))
        m_raiseBar.start();
}

void ScreenDesktop::RaiseBar()
{
    const QWindow* focus = Find(m_focus);
    QWindow* bar = Find(m_barOnTop);
    if (!focus || !bar || !bar->isVisible())
        return;
    while (bar && bar->transientParent() != focus)
        bar = bar->transientParent();
    if (!bar)
        return;
    bar->raise();
    RaisePopups(static_cast<ScreenWindow&>(*bar)); // as the box that stands on the glass over a frame
    for (auto& [id, popup] : m_windows)            // its menu is the frame's
        if (popup->transientParent() == focus && popup->isVisible() && !popup->IsManaged() && !m_shadows.Stack(*popup))
            popup->raise();
}

void ScreenDesktop::RaisePopups(ScreenWindow& owner)
{
    const bool managesAll = IsWithoutManager();
    for (auto& [other, owned] : m_windows)
        if (owned->transientParent() == &owner && owned->isVisible() && (managesAll || !owned->IsManaged())) {
            if (m_shadows.Stack(*owned))
                continue;
            owned->raise();
            RaisePopups(*owned); // as the question on the dark glass over a frame
        }
}

}
