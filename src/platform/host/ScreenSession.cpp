// The end of the user's session, or of the program alone: asked by the session's manager or by a signal. And what the
// program leaves behind.
#include <QClipboard>
#include <QGuiApplication>
#include <QSessionManager>
#include <QSocketNotifier>
#include <csignal>
#include <cstdlib>
#include <fcntl.h>
#include <unistd.h>
#include <xcb/xcb.h>

#include "platform/host/Application.h"
#include "platform/host/ScreenDesktop.h"

namespace platform::host
{

namespace
{

int g_signals[2] = {-1, -1};

void OnSignal(int number)
{
    char byte = char(number);
    [[maybe_unused]] ssize_t written = write(g_signals[1], &byte, 1);
}

// The manager's last word comes as the toolkit's own event for the end.
class QuitWatcher : public QObject
{
public:
    QuitWatcher(QObject* application, std::function<void()> quits) : QObject(application), m_quits(std::move(quits)) {}

    bool eventFilter(QObject* watched, QEvent* event) override
    {
        if (event->type() != QEvent::Quit || watched != parent())
            return false;
        m_quits();
        return true;
    }

private:
    std::function<void()> m_quits;
};

}

void ScreenDesktop::WatchSession()
{
    QGuiApplication& application = Application();
    QGuiApplication::setQuitOnLastWindowClosed(false);
    QObject::connect(
        &application, &QGuiApplication::commitDataRequest, &m_context,
        [](QSessionManager& manager) {
            if (!manager.allowsInteraction())
                return;
            bool mayEnd = CallEndHook(EndStep::Ask);
            manager.release();
            if (!mayEnd)
                manager.cancel();
        },
        Qt::DirectConnection);
    application.installEventFilter(new QuitWatcher(&application, [] {
        CallEndHook(EndStep::End);
        std::_Exit(0);
    }));
}

// The first request asks the user as closing would. The second ends the program at once.
void ScreenDesktop::WatchSignals()
{
    if (pipe2(g_signals, O_CLOEXEC | O_NONBLOCK) != 0)
        return;
    for (int number : {SIGTERM, SIGHUP}) {
        struct sigaction before {
        }, own{};
        sigaction(number, nullptr, &before);
        if (before.sa_handler != SIG_DFL)
            continue; // somebody else's, or not to be heard
        own.sa_handler = OnSignal;
        own.sa_flags = int(SA_RESETHAND) | SA_RESTART;
        sigaction(number, &own, nullptr);
    }
    auto* notifier = new QSocketNotifier(g_signals[0], QSocketNotifier::Read, &m_context);
    QObject::connect(notifier, &QSocketNotifier::activated, &m_context, [this] {
        char number = 0;
        if (read(g_signals[0], &number, 1) != 1 || std::exchange(m_isEnding, true))
            return;
        if (CallEndHook(EndStep::Ask)) {
            CallEndHook(EndStep::End);
            KeepClipboard();
            std::_Exit(0);
        }
        m_isEnding = false;
        struct sigaction own {
        };
        own.sa_handler = OnSignal;
        own.sa_flags = int(SA_RESETHAND) | SA_RESTART;
        sigaction(number, &own, nullptr);
    });
}

// What was copied lives in the program that it came from. A clipboard's manager takes it over when it is asked to.
void ScreenDesktop::KeepClipboard()
{
    if (!m_connection || !QGuiApplication::clipboard()->ownsClipboard())
        return;
    xcb_atom_t manager = Atom("CLIPBOARD_MANAGER");
    auto* owner = xcb_get_selection_owner_reply(m_connection, xcb_get_selection_owner(m_connection, manager), nullptr);
    bool hasManager = owner && owner->owner != XCB_NONE;
    std::free(owner);
    if (!hasManager)
        return;
    xcb_window_t keeper = xcb_generate_id(m_connection);
    xcb_create_window(m_connection, XCB_COPY_FROM_PARENT, keeper, m_root, -1, -1, 1, 1, 0, XCB_WINDOW_CLASS_INPUT_ONLY,
                      XCB_COPY_FROM_PARENT, 0, nullptr);
    m_clipboardKeeper = keeper;
    xcb_convert_selection(m_connection, keeper, manager, Atom("SAVE_TARGETS"), Atom("PANOPLY_SELECTION"),
                          XCB_CURRENT_TIME);
    xcb_flush(m_connection);
    constexpr int Patience = 3000; // the windows are gone already, and much text takes its time
    QTimer limit;
    limit.setSingleShot(true);
    limit.start(Patience);
    while (m_clipboardKeeper && limit.isActive())
        QCoreApplication::processEvents(QEventLoop::ExcludeUserInputEvents | QEventLoop::WaitForMoreEvents);
    xcb_destroy_window(m_connection, keeper);
    xcb_flush(m_connection);
}

}
