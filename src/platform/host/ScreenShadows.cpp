/*
 * Puts the unmanaged shadow windows below their managed owners by talking to the X server
 * directly. A change of order starts one timer, whose end runs StackAll over the shared window
 * map; if that finds a shadow, a second timer leads to ClipAll, which reads the real stacking from
 * the root's children and cuts masks where needed. The two waits give the window manager time to
 * act before its result is read. Without a connection from Connect neither timer is started.
 */
#include "platform/host/ScreenShadows.h"

#include <algorithm>
#include <cstdlib>
#include <memory>
#include <utility>
#include <vector>
#include <xcb/xcb.h>

#include "platform/host/ScreenWindow.h"

namespace platform::host
{

namespace
{

constexpr int PatienceMilliseconds = 60;

struct Tree {
    xcb_window_t parent = XCB_NONE;
    std::vector<xcb_window_t> children; // from bottom to top
};

// A failed query gives a default Tree, with XCB_NONE as parent and no children, and FrameOf relies
// on that to end its climb. The ids are copied, since the reply is freed on return.
Tree Ask(xcb_connection_t* connection, xcb_window_t window)
{
    const std::unique_ptr<xcb_query_tree_reply_t, decltype(&std::free)> reply(
        xcb_query_tree_reply(connection, xcb_query_tree(connection, window), nullptr), &std::free);
    if (!reply)
        return {};
    const xcb_window_t* first = xcb_query_tree_children(reply.get());
    return {reply->parent, {first, first + xcb_query_tree_children_length(reply.get())}};
}

// Up to the frame that the window manager has put round it.
xcb_window_t FrameOf(xcb_connection_t* connection, xcb_window_t root, const ScreenWindow& window)
{
    // Climbs until the parent is the root: client 7 inside frame 5 under the root gives 5. If the
    // climb fails, XCB_NONE makes Stack leave the order alone.
    xcb_window_t frame = xcb_window_t(window.winId());
    for (xcb_window_t parent; (parent = Ask(connection, frame).parent) != root; frame = parent)
        if (parent == XCB_NONE)
            return XCB_NONE;
    return frame;
}

// One side of a shadow: it lies along a whole edge of its window, outside of it.
bool IsShadowOf(const ScreenWindow& window, const ScreenWindow& owner)
{
    if (window.IsManaged() || !owner.IsManaged())
        return false;
    // QRect's right() and bottom() are inclusive, hence the + 1: an owner at 100 with a width of
    // 50 ends at 149, and its right side begins at 150.
    const QRect side = window.geometry(), rect = owner.geometry();
    const bool isUpright = side.top() == rect.top() && side.height() == rect.height() &&
                           (side.right() + 1 == rect.left() || side.left() == rect.right() + 1);
    // The flat sides jut out equally at both ends: an owner from 100 to 149 matches a side from 90
    // to 159.
    const bool isFlat = side.left() < rect.left() && rect.left() - side.left() == side.right() - rect.right() &&
                        (side.bottom() + 1 == rect.top() || side.top() == rect.bottom() + 1);
    return isUpright || isFlat;
}

const ScreenWindow* OwnerOfShadow(const ScreenWindow& window)
{
    auto* owner = static_cast<const ScreenWindow*>(window.transientParent());
    return owner && window.isVisible() && IsShadowOf(window, *owner) ? owner : nullptr;
}

}

ScreenShadows::ScreenShadows(const std::map<WindowId, ScreenWindow*>& windows) : m_windows(windows)
{
    for (QTimer* timer : {&m_stacking, &m_clipping}) {
        timer->setSingleShot(true);
        timer->setInterval(PatienceMilliseconds);
    }
    QObject::connect(&m_stacking, &QTimer::timeout, &m_stacking, [this] { StackAll(); });
    QObject::connect(&m_clipping, &QTimer::timeout, &m_clipping, [this] { ClipAll(); });
}

void ScreenShadows::Connect(xcb_connection_t* connection, std::uint32_t root, bool stayOnTop)
{
    m_stayOnTop = stayOnTop;
    m_connection = connection;
    m_root = root;
}

// Window managers leave alone what they don't manage, and it would lie above whatever floats over both.
bool ScreenShadows::Stack(ScreenWindow& window)
{
    const ScreenWindow* owner = m_connection ? OwnerOfShadow(window) : nullptr;
    if (!owner)
        return false;
    const xcb_window_t frame = m_stayOnTop ? XCB_NONE : FrameOf(m_connection, m_root, *owner);
    if (frame != XCB_NONE) {
        // The values must follow the order of the mask bits, sibling before mode. The frame is
        // named instead of the client because the server stacks only children of the same parent
        // against each other.
        const std::uint32_t values[] = {frame, XCB_STACK_MODE_BELOW};
        xcb_configure_window(m_connection, xcb_window_t(window.winId()),
                             XCB_CONFIG_WINDOW_SIBLING | XCB_CONFIG_WINDOW_STACK_MODE, values);
        xcb_flush(m_connection);
    }
    // Also true when nothing was restacked, so that StackAll still goes on to the clipping.
    return true;
}

void ScreenShadows::OrderChanges()
{
    // A change while the timer runs doesn't start it anew, or a steady stream of changes would put
    // StackAll off for ever. It asks for one more round instead.
    m_changesOn = m_stacking.isActive();
    if (m_connection && !m_changesOn)
        m_stacking.start();
}

void ScreenShadows::StackAll()
{
    if (std::exchange(m_changesOn, false))
        m_stacking.start();
    bool isAny = false;
    for (const auto& [id, window] : m_windows)
        isAny |= Stack(*window);
    if (isAny)
        m_clipping.start();
}

// Some window managers keep above all others what they don't manage. There a shadow leaves out what covers its window.
void ScreenShadows::ClipAll()
{
    std::erase_if(m_clipped, [this](const auto& each) { return !m_windows.contains(each.first); });
    const std::vector<xcb_window_t> order = Ask(m_connection, m_root).children;
    auto place = [&](const ScreenWindow& window) {
        return std::ranges::find(order, FrameOf(m_connection, m_root, window)) - order.begin();
    };
    std::vector<std::pair<const ScreenWindow*, std::ptrdiff_t>> managed;
    for (const auto& [id, window] : m_windows)
        if (window->IsManaged() && window->isExposed())
            managed.emplace_back(window, place(*window));
    for (const auto& [id, shadow] : m_windows) {
        const ScreenWindow* owner = OwnerOfShadow(*shadow);
        const auto own = std::ranges::find(managed, owner, &std::pair<const ScreenWindow*, std::ptrdiff_t>::first);
        QRegion& clipped = m_clipped[id];
        // A mask that differs from the one last set here is somebody else's and is left alone.
        const bool hasOtherShape = !shadow->mask().isEmpty() && shadow->mask() != clipped; // it may be hidden so
        if (!owner || own == managed.end() || hasOtherShape)
            continue;
        // One shadow found above its owner is enough: the flag stays set until the next Connect,
        // and Stack then stops asking for an order.
        m_stayOnTop |= place(*shadow) > own->second;
        const QRegion whole(QRect(QPoint(), shadow->size()));
        QRegion seen = whole;
        // The subtraction works in the shadow's own coordinates: a window at (120, 80) over a
        // shadow at (100, 50) is cut out at (20, 30).
        for (const auto& [other, at] : managed)
            if (m_stayOnTop && at > own->second)
                seen -= other->geometry().translated(-shadow->position());
        // To the toolkit an empty region means no mask at all, so a shadow that is wholly covered
        // gets one pixel outside of itself.
        const QRegion mask = seen == whole ? QRegion() : seen.isEmpty() ? QRegion(-1, -1, 1, 1) : seen;
        if (mask != shadow->mask())
            shadow->setMask(clipped = mask);
    }
}

}
