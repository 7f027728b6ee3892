/*
 * Resets the simulated desktop, clock, registry and settings before each test and clears the
 * screen after it. A GoogleTest listener does this, so the tests need no fixture for it. At the
 * end of each start the living windows, timers and other objects are counted; Left counts again
 * and names what has been added since.
 */
#include <gtest/gtest.h>

#include <cstdlib>
#include <filesystem>

#include "platform/gdi/DeviceContext.h"
#include "platform/host/Fonts.h"
#include "platform/host/MemoryDesktop.h"
#include "platform/host/WebEngine.h"
#include "platform/user/Resolution.h"
#include "platform/user/Window.h"
#include "support/Internal.h"
#include "support/Support.h"

namespace test
{

namespace
{

struct Living {
    size_t windows = 0, timers = 0, messages = 0, hooks = 0, deviceContexts = 0, gdiObjects = 0, menus = 0;
};

Living Count()
{
    platform::WindowCounts counts = platform::CountWindows();
    return {counts.windows,       counts.timers,         counts.messages,
            counts.hooks,         counts.deviceContexts, platform::GdiObjects().Count(),
            platform::MenuCount()};
}

// Taken anew at the start of each test; Left has a meaning only after that.
Living g_before;

// What the layer makes once and keeps is no leftover of the first test that needs it.
void WarmUp()
{
    static bool done = false;
    if (done)
        return;
    // Uses a dialog window, a text with an underlined letter and the system brushes once, so that
    // whatever is kept of them is already in the first count.
    done = true;
    HWND window = CreateWindowExW(0, u"#32770", u"", WS_POPUP | WS_CAPTION | WS_VISIBLE, 0, 0, 100, 100, nullptr,
                                  nullptr, nullptr, nullptr);
    Settle();
    DestroyWindow(window);
    HDC dc = CreateCompatibleDC(nullptr);
    RECT rect{};
    DrawTextW(dc, u"&A", 2, &rect, DT_SINGLELINE);
    DeleteDC(dc);
    for (int index = 0; index <= COLOR_MENUBAR; ++index)
        GetSysColorBrush(index);
}

// Gives every test the same world and takes away what it left on the screen.
class World : public testing::EmptyTestEventListener
{
public:
    // Keeps the answers as they were before any test changed them; each start copies them back.
    World() : m_answers(platform::Answers())
    {
        // mkdtemp writes the final name over the six X, which is why it needs a string that can be
        // changed.
        std::string name = std::filesystem::temp_directory_path() / "panoply-test-XXXXXX";
        m_folder = mkdtemp(name.data());
    }
    ~World() override { std::filesystem::remove_all(m_folder); }

    void OnTestStart(const testing::TestInfo&) override
    {
        platform::Answers() = m_answers;
        platform::Answers().userLocale = platform::Answers().systemLocale = u"en-US";
        platform::MoveClock(GetDoubleClickTime() + 1); // the first click is no second one
        // The third number is the day of the week, as in SYSTEMTIME: 3 is Wednesday, 15 the day of
        // the month.
        platform::StopClockAt({2024, 5, 3, 15, 10, 0, 0, 0});
        // Emptied before the registry is pointed at it, so no test reads the keys of an earlier
        // one.
        std::filesystem::remove_all(m_folder);
        std::filesystem::create_directory(m_folder);
        platform::SetRegistryFolder(m_folder);
        platform::host::UseFixedFace(u"Open Sans");
        platform::host::Memory().Reset();
        platform::ForgetScreens();
        platform::SetDpiInForce(96);
        // Tests that want one script it, or bring the real one back.
        platform::host::SetWebEngineHook([](const auto&) { return nullptr; });
        StartScript();
        WarmUp();
        // Has to come last, or what the preparation itself makes would be blamed on the test.
        g_before = Count();
    }

    void OnTestEnd(const testing::TestInfo&) override
    {
        if (StepsLeft())
            Settle(); // a key that ended a menu is still to be released
        // What remains after one more chance means that the test ended before its script did, and
        // it fails.
        if (StepsLeft())
            ADD_FAILURE() << StepsLeft() << " steps never had their turn.";
        StartScript();
        EnumWindows(
            [](HWND window, LPARAM) -> BOOL {
                // Hidden windows are left alone. Returning TRUE goes on to the next window.
                if (IsWindowVisible(window))
                    DestroyWindow(window);
                return TRUE;
            },
            0);
    }

private:
    platform::SystemAnswers m_answers;
    std::string m_folder;
};

}

void MakeWorld()
{
    // GoogleTest takes ownership and deletes the listener, which removes the folder. End events
    // run through the listeners in reverse order, so a failure added there comes before the
    // default printer reports the result.
    testing::UnitTest::GetInstance()->listeners().Append(new World);
}

std::string Left()
{
    Settle();
    Living now = Count();
    std::string text;
    // Reports growth only: from 3 to 5 gives "2 windows", from 5 to 3 nothing.
    auto tell = [&](size_t before, size_t after, const char* name) {
        if (after > before)
            text += (text.empty() ? "" : ", ") + std::to_string(after - before) + " " + name +
                    (after - before > 1 ? "s" : "");
    };
    tell(g_before.windows, now.windows, "window");
    tell(g_before.timers, now.timers, "timer");
    tell(g_before.messages, now.messages, "message");
    tell(g_before.hooks, now.hooks, "hook");
    tell(g_before.deviceContexts, now.deviceContexts, "device context");
    tell(g_before.gdiObjects, now.gdiObjects, "drawing object");
    tell(g_before.menus, now.menus, "menu");
    return text;
}

}
