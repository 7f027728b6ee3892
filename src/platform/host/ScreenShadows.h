#pragma once
// The shadows that windows draw round themselves lie right below them, also among the other windows of the program.

#include <QRegion>
#include <QTimer>
#include <cstdint>
#include <map>

#include "platform/host/Host.h"

struct xcb_connection_t;

namespace platform::host
{

class ScreenWindow;

class ScreenShadows
{
public:
    explicit ScreenShadows(const std::map<WindowId, ScreenWindow*>& windows);

    // Without it there is no order to know.
    void Connect(xcb_connection_t* connection, std::uint32_t root, bool stayOnTop);
    bool Stack(ScreenWindow& window); // false: it is no shadow
    void OrderChanges();

private:
    void StackAll();
    void ClipAll();

    const std::map<WindowId, ScreenWindow*>& m_windows;
    xcb_connection_t* m_connection = nullptr;
    std::uint32_t m_root = 0;
    QTimer m_stacking; // until the window manager has moved what it manages, without the shadows
    QTimer m_clipping;
    std::map<WindowId, QRegion> m_clipped;
    bool m_changesOn = false; // since the first of these timers runs
    bool m_stayOnTop = false; // whatever we ask for
};

}
