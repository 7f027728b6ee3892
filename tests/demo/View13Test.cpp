/*
 * Tests the web view with a real browser, and skips each test when none is found. The browser
 * answers late, so the tests poll with WaitFor, and pages report back through their title, which
 * the control can read. UseBrowser has to come before the control is made, because its hook
 * decides with which options the engine starts. Settle inside WaitFor keeps messages moving
 * meanwhile.
 */
#include "demo/View13.h"

#include <chrono>
#include <filesystem>
#include <fstream>
#include <thread>
#include <unistd.h>

#include "controls/ZynWebView2Ctrl.h"
#include "demo/DemoTest.h"
#include "platform/host/WebEngine.h"

namespace
{

using View13Test = DemoTest;

// The browser takes its own time.
template <class Condition>
bool WaitFor(Condition condition, int seconds = 40)
{
    // The condition is asked again after the loop, so a change during the last sleep still counts.
    // It also runs once more after it first held, so it must stay true and bear being repeated,
    // with the clicks and keys that some callers put into it.
    const auto end = std::chrono::steady_clock::now() + std::chrono::seconds(seconds);
    while (!condition() && std::chrono::steady_clock::now() < end) {
        test::Settle();
        std::this_thread::sleep_for(std::chrono::milliseconds(5));
    }
    return condition();
}

// With data of its own, which are thrown away.
void UseBrowser()
{
    platform::host::SetWebEngineHook([](const platform::host::WebEngineOptions& wanted) {
        platform::host::WebEngineOptions options = wanted;
        // The hook gets its options as const, so the folder is cleared in a copy.
        options.userDataFolder.clear();
        // The hook steps aside while it starts the engine itself, or it could be called again from
        // within. UseBrowser then puts it back for the next control.
        platform::host::SetWebEngineHook(nullptr);
        auto engine = platform::host::StartWebEngine(options);
        UseBrowser();
        return engine;
    });
}

TEST_F(View13Test, TheStartPageComesFromTheBrowserThatIsInstalled)
{
    if (platform::host::FindBrowser(u"").empty())
        GTEST_SKIP() << "The package chromium isn't installed.";
    UseBrowser();
    auto* view = Show<CView13>(ID_VIEW_FIRST + 13);
    ASSERT_TRUE(view);
    CZynWebView2Ctrl* control = view->GetWebViewCtrl();
    // Taken before the page has loaded, to show that the page's title doesn't become the
    // document's.
    const CString title = view->GetDocument()->GetTitle();
    EXPECT_TRUE(WaitFor([&] { return control->GetDocumentTitle() == u"Start page"; })) << "The title never came.";
    EXPECT_EQ(view->GetDocument()->GetTitle(), title) << "Other views print under this name.";

    // Keys are sent only once the control has stopped waiting.
    EXPECT_TRUE(WaitFor([&] { return !control->IsWaiting(); })) << "The page is never seen.";
    control->SetFocus();
    test::Type(u"about:blank");
    test::Key(VK_RETURN);
    EXPECT_TRUE(WaitFor([&] { return control->GetDocumentTitle() == u"about:blank"; })) << "The page takes no keys.";

    // The theme changes while another page is shown. The start page, reached again through the
    // history, must then come up in the new colours.
    app->SetVisualTheme(44);
    control->ExecuteScript(u"history.back()");
    ASSERT_TRUE(WaitFor([&] { return control->GetDocumentTitle() == u"Start page"; }));
    // A script has no result here, so it writes the colour scheme into the title. Each try sends
    // it again and gives it one second, in case the page wasn't ready for the one before.
    EXPECT_TRUE(WaitFor([&] {
        control->ExecuteScript(u"document.title = getComputedStyle(document.documentElement).colorScheme");
        return WaitFor([&] { return control->GetDocumentTitle() == u"dark"; }, 1);
    })) << "It is as light as before.";
}

TEST_F(View13Test, TheStartPageLeadsToFiles)
{
    if (platform::host::FindBrowser(u"").empty())
        GTEST_SKIP() << "The package chromium isn't installed.";
    // The process id keeps test runs at the same time from sharing a file.
    const auto file = std::filesystem::temp_directory_path() / ("panoply-page-" + std::to_string(getpid()) + ".html");
    std::ofstream(file) << "<title>From the disk</title>";
    UseBrowser();
    auto* view = Show<CView13>(ID_VIEW_FIRST + 13);
    ASSERT_TRUE(view);
    test::Type(file.u16string()); // for a page that is still to come
    test::Key(VK_RETURN);
    EXPECT_TRUE(WaitFor([&] { return view->GetWebViewCtrl()->GetDocumentTitle() == u"From the disk"; }));
    std::filesystem::remove(file);
}

TEST_F(View13Test, AWindowKnowsThePageThatOpenedIt)
{
    if (platform::host::FindBrowser(u"").empty())
        GTEST_SKIP() << "The package chromium isn't installed.";
    UseBrowser();
    CZynWebView2Ctrl control;
    ASSERT_TRUE(control.Create(CRect(0, 0, 600, 300), frame, 1));
    // Without this the page's open() is refused, as the next test expects.
    control.m_bAllowNewWindows = TRUE;
    control.Navigate(u"data:text/html,<title>First ://</title>");
    ASSERT_TRUE(WaitFor([&] { return control.GetDocumentTitle() == u"First ://"; }));
    // The script written into the new window runs there, renames its opener and closes the window.
    // The title changes only if the two pages are connected.
    control.ExecuteScript(u"open().document.write('<script>opener.document.title = \"Told\"; close()</' + 'script>')");
    EXPECT_TRUE(WaitFor([&] { return control.GetDocumentTitle() == u"Told"; }));

    // What the browser itself asks is answered in any language.
    control.ExecuteScript(u"const ask = () => { const name = prompt(); if (name) document.title = name; else "
                          u"setTimeout(ask); }; setTimeout(ask)");
    // An empty or dismissed prompt makes the page ask again, so a key that comes too early does no
    // harm. Find accepts a title that only begins with the letter, as two tries may have typed it
    // twice.
    EXPECT_TRUE(WaitFor([&] {
        control.SetFocus();
        test::Type(u"\u00f6");
        test::Key(VK_RETURN);
        return WaitFor([&] { return control.GetDocumentTitle().Find(u'\u00f6') == 0; }, 1); // nobody types faster
    }));
}

TEST_F(View13Test, APageIsUsedOnWhenItMayOpenNoWindow)
{
    if (platform::host::FindBrowser(u"").empty())
        GTEST_SKIP() << "The package chromium isn't installed.";
    UseBrowser();
    CZynWebView2Ctrl control;
    ASSERT_TRUE(control.Create(CRect(0, 0, 600, 300), frame, 1));
    // The control shares the frame with the program's own view, and the click at its middle has to
    // reach it.
    control.BringWindowToTop();
    control.Navigate(u"data:text/html,<title>First ://</title>");
    ASSERT_TRUE(WaitFor([&] { return control.GetDocumentTitle() == u"First ://"; }));
    control.ExecuteScript(u"open(); document.title = 'Refused'; onmousedown = () => document.title = 'Pressed'");
    ASSERT_TRUE(WaitFor([&] { return control.GetDocumentTitle() == u"Refused"; }));
    // The click is repeated because the new title arrives some time after the button goes down.
    EXPECT_TRUE(WaitFor([&] {
        test::Click(control, 300, 150);
        return control.GetDocumentTitle() == u"Pressed";
    }));
}

TEST_F(View13Test, ClosedWhileItLoads)
{
    if (platform::host::FindBrowser(u"").empty())
        GTEST_SKIP() << "The package chromium isn't installed.";
    UseBrowser();
    // The control is destroyed after 0, 40, 80 and so on up to 360 milliseconds, so that closing
    // meets different stages of starting and loading. The page's own script keeps it busy until 50
    // milliseconds have passed.
    for (int i = 0; i < 10; ++i) {
        CZynWebView2Ctrl control;
        ASSERT_TRUE(control.Create(CRect(0, 0, 400, 300), frame, 1));
        control.Navigate(u"data:text/html,<title>://</title><script>while (performance.now() < 50);</script>");
        const auto end = std::chrono::steady_clock::now() + std::chrono::milliseconds(i * 40);
        // Used as a pause that still handles messages, which a plain sleep wouldn't do.
        WaitFor([&] { return std::chrono::steady_clock::now() > end; });
        control.DestroyWindow();
    }
    // The browser is none the worse for it.
    CZynWebView2Ctrl last;
    ASSERT_TRUE(last.Create(CRect(0, 0, 400, 300), frame, 1));
    last.Navigate(u"data:text/html,<title>Last ://</title>");
    EXPECT_TRUE(WaitFor([&] { return last.GetDocumentTitle() == u"Last ://"; }));
}

}
