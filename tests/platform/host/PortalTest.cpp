// A desktop that tells its colours, as current ones do: a bus of its own, and the portal's settings on it.
#include <gtest/gtest.h>

#include <QDBusArgument>
#include <QDBusConnection>
#include <QDBusMessage>
#include <QDBusMetaType>
#include <QDBusVariant>
#include <QDBusVirtualObject>
#include <QProcess>
#include <QThread>
#include <csignal>
#include <sys/prctl.h>

#include "platform/host/Desktop.h"

using namespace platform::host;
using namespace Qt::StringLiterals;

namespace
{

// A session bus that belongs to this test alone. It has to exist before anything in the process
// connects to the session bus, since the address is taken from the environment.
class Bus
{
public:
    Bus()
    {
        // This runs in the child just before the daemon replaces it, and the setting survives
        // that. A test that crashes therefore leaves no daemon behind.
        m_daemon.setChildProcessModifier([] { prctl(PR_SET_PDEATHSIG, SIGKILL); });
        m_daemon.start(u"dbus-daemon"_s, {u"--session"_s, u"--nofork"_s, u"--nopidfile"_s, u"--print-address"_s});
        // The daemon prints its address once it listens, so this also waits until it can be
        // reached. The line break has to go before the address is used.
        if (m_daemon.waitForReadyRead())
            qputenv("DBUS_SESSION_BUS_ADDRESS", m_daemon.readLine().trimmed());
    }
    ~Bus()
    {
        m_daemon.kill();
        m_daemon.waitForFinished();
    }
    bool IsRunning() const { return m_daemon.state() == QProcess::Running; }

private:
    QProcess m_daemon;
};

// The portal gives colours as a structure of three doubles from 0 to 1.
QVariant Color(double red, double green, double blue)
{
    QDBusArgument color;
    color.beginStructure();
    color << red << green << blue;
    color.endStructure();
    return QVariant::fromValue(color);
}

// It answers from a thread of its own, as another program would.
class Portal : public QDBusVirtualObject
{
public:
    explicit Portal(QVariantMap appearance) : m_appearance(std::move(appearance))
    {
        // Without this registration QtDBus can't write the nested map into the reply.
        qDBusRegisterMetaType<QMap<QString, QVariantMap>>();
        moveToThread(&m_thread);
        m_thread.start();
        m_bus.registerVirtualObject(Path, this);
        m_bus.registerService(u"org.freedesktop.portal.Desktop"_s);
    }
    ~Portal() override
    {
        // No new call may reach the object once its thread ends, so it leaves the bus first. The
        // thread must have finished before its QThread is destroyed.
        m_bus.unregisterObject(Path);
        m_thread.quit();
        m_thread.wait();
    }

    void Change(const QString& key, const QVariant& value)
    {
        // The change is carried over to the portal's thread, where the calls are answered too, so
        // the map needs no lock. Key and value are copied, because the caller doesn't wait.
        QMetaObject::invokeMethod(this, [=, this] {
            m_appearance[key] = value;
            QDBusMessage signal =
                QDBusMessage::createSignal(Path, u"org.freedesktop.portal.Settings"_s, u"SettingChanged"_s);
            m_bus.send(signal << Appearance << key << QVariant::fromValue(QDBusVariant(value)));
        });
    }

private:
    QString introspect(const QString&) const override { return {}; }
    bool handleMessage(const QDBusMessage& message, const QDBusConnection& connection) override
    {
        // False makes QtDBus answer the caller with an error.
        if (message.member() != "ReadAll"_L1)
            return false;
        const QMap<QString, QVariantMap> groups{{Appearance, m_appearance}};
        return connection.send(message.createReply(QVariant::fromValue(groups)));
    }

    const QString Path = u"/org/freedesktop/portal/desktop"_s, Appearance = u"org.freedesktop.appearance"_s;
    QThread m_thread;
    QVariantMap m_appearance;
    // A connection of its own name is separate from the shared session connection, so messages
    // between portal and desktop pass through the daemon.
    QDBusConnection m_bus = QDBusConnection::connectToBus(QDBusConnection::SessionBus, u"portal"_s);
};

}

TEST(PortalTest, TheDesktopsColoursAreTakenAtTheStartAndWhenTheyChange)
{
    Bus bus;
    if (!bus.IsRunning())
        GTEST_SKIP() << "there is no dbus-daemon";
    Desktop& desktop = *CreateScreenDesktop().release(); // it stays to the end, as in programs
    // Color scheme 1 prefers dark, 2 prefers light. The accent's green becomes 0.4 * 255 = 102.
    Portal portal({{u"color-scheme"_s, 1u}, {u"contrast"_s, 1u}, {u"accent-color"_s, Color(1, 0.4, 0)}});
    Palette palette = desktop.DesktopPalette();
    EXPECT_TRUE(palette.dark);
    EXPECT_TRUE(palette.highContrast);
    EXPECT_EQ(palette.accent, RGB(255, 102, 0));

    // Takes events until the first that tells of changed settings and leaves later ones in the
    // queue. It gives up after 100 turns, so a lost signal fails the test instead of hanging it.
    auto isTold = [&] {
        for (int turn = 0; turn < 100; ++turn) {
            desktop.Wait(100);
            for (Event event; desktop.NextEvent(event);)
                if (event.type == EventType::SettingsChanged)
                    return true;
        }
        return false;
    };
    portal.Change(u"accent-color"_s, Color(0, 0, 1));
    EXPECT_TRUE(isTold());
    EXPECT_EQ(desktop.DesktopPalette().accent, RGB(0, 0, 255));
    portal.Change(u"color-scheme"_s, 2u);
    EXPECT_TRUE(isTold());
    EXPECT_FALSE(desktop.DesktopPalette().dark);
    // Values outside 0 to 1 mean that no accent is chosen, and the highlight colour stands in for
    // it.
    portal.Change(u"accent-color"_s, Color(-1, -1, -1)); // none
    EXPECT_TRUE(isTold());
    EXPECT_EQ(desktop.DesktopPalette().accent, desktop.DesktopPalette().highlight);
}
