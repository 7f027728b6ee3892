#include "platform/host/Application.h"

#include <QGuiApplication>
#include <QImageReader>

#include <clocale>
#include <cstdio>
#include <cstdlib>
#include <filesystem>
#include <fstream>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace platform::host
{

namespace
{

// Sets a variable for as long as the toolkit reads it; child processes get the user's own value.
class ScopedEnvironment
{
public:
    ScopedEnvironment(const char* name, const char* value) : m_name(name)
    {
        if (const char* old = std::getenv(name))
            m_old = old;
        value ? setenv(name, value, 1) : unsetenv(name);
    }
    ~ScopedEnvironment() { m_old ? setenv(m_name, m_old->c_str(), 1) : unsetenv(m_name); }
    ScopedEnvironment(const ScopedEnvironment&) = delete;

private:
    const char* m_name;
    std::optional<std::string> m_old;
};

// Windows need global positions, so an X server goes first, also one inside of a Wayland session, whatever that asks of
// all its programs.
const char* ChoosePlatform()
{
    const char* chosen = std::getenv("QT_QPA_PLATFORM");
    if (chosen && !std::string_view(chosen).starts_with("wayland"))
        return chosen;
    if (std::getenv("DISPLAY"))
        return "xcb";
    std::fputs(std::getenv("WAYLAND_DISPLAY")
                   ? "This program needs an X server. In a Wayland session that is Xwayland (package xwayland).\n"
                   : "No screen: DISPLAY isn't set.\n",
               stderr);
    std::exit(1);
}

std::vector<std::string> ArgumentsForToolkit()
{
    std::error_code error;
    std::vector<std::string> arguments{std::filesystem::read_symlink("/proc/self/exe", error).string()};
    if (arguments[0].empty())
        arguments[0] = "panoply";
    std::ifstream own("/proc/self/cmdline", std::ios::binary);
    for (std::string argument; std::getline(own, argument, '\0');) {
        if (argument == "-session" && std::getline(own, argument, '\0'))
            arguments.insert(arguments.end(), {"-session", argument});
    }
    return arguments;
}

QGuiApplication* Create()
{
    ScopedEnvironment platform("QT_QPA_PLATFORM", ChoosePlatform());
    // The layer works in real pixels and scales by itself.
    ScopedEnvironment noScaling("QT_ENABLE_HIGHDPI_SCALING", "0");
    ScopedEnvironment noFactor("QT_SCALE_FACTOR", nullptr);
    ScopedEnvironment noFactors("QT_SCREEN_SCALE_FACTORS", nullptr);
    ScopedEnvironment noPhysicalDpi("QT_USE_PHYSICAL_DPI", nullptr);
    ScopedEnvironment noFontDpi("QT_FONT_DPI", nullptr);
    // A screen reader that starts after the program still finds it. The toolkit looks again when that happens.
    setenv("QT_LINUX_ACCESSIBILITY_ALWAYS_ON", "1", 0);

    // The session's manager starts the program again by its name, with the session's.
    static std::vector<std::string> arguments = ArgumentsForToolkit();
    static std::vector<char*> argv;
    for (std::string& argument : arguments)
        argv.push_back(argument.data());
    argv.push_back(nullptr);
    static int argc = int(arguments.size());
    auto* application = new QGuiApplication(argc, argv.data());
    // The constructor took the user's locale; numbers are written with a point all the same.
    std::setlocale(LC_NUMERIC, "C");
    constexpr int MaxMegabytes = 1024; // of a picture: cameras take 200 million pixels
    QImageReader::setAllocationLimit(MaxMegabytes);
    return application;
}

}

QGuiApplication& Application()
{
    static QGuiApplication* application = Create();
    return *application;
}

}
