// The browser itself, where one is installed: what pages may do to the program.
#include <gtest/gtest.h>

#include <algorithm>
#include <chrono>
#include <csignal>
#include <fstream>
#include <netinet/in.h>
#include <sys/socket.h>
#include <thread>
#include <unistd.h>

#include "platform/host/WebEngine.h"

using namespace platform::host;

namespace
{

// Each test gets a fresh browser with one open page. All that the page tells is gathered in
// `news`, and the tests wait until the type they look for turns up there.
class WebBrowserTest : public testing::Test
{
protected:
    void SetUp() override
    {
        if (FindBrowser(u"").empty())
            GTEST_SKIP() << "The package chromium isn't installed.";
        SetWebEngineHook(nullptr);
        engine = StartWebEngine({});
        ASSERT_TRUE(engine);
        // The callback answers through `page`, which is set only when OpenPage returns, so no
        // navigation may be told during that call.
        page = engine->OpenPage([this](const WebNews& told) {
            // Every navigation waits for an answer; the fixture allows them all.
            if (told.type == WebNewsType::NavigationStarting)
                page->AnswerNavigation(told.navigation, true);
            news.push_back(told);
        });
        page->SetSize({600, 300}, 1, {0, 0, 600, 300});
        ASSERT_TRUE(WaitFor(WebNewsType::Opened));
    }

    template <class Condition>
    static bool Wait(Condition condition)
    {
        // The condition is tried before each pause of 5 ms, and news is delivered after it, so
        // callbacks run on the test's own thread. After 40 seconds the condition is tried a last
        // time and decides the result.
        const auto end = std::chrono::steady_clock::now() + std::chrono::seconds(40);
        for (; !condition() && std::chrono::steady_clock::now() < end; DeliverWebNews())
            std::this_thread::sleep_for(std::chrono::milliseconds(5));
        return condition();
    }
    // Gives the first news of a type, not the latest, so clear `news` before waiting for another
    // of the same type. The pointer is good only until more news is stored.
    const WebNews* Find(WebNewsType type) const
    {
        auto found = std::ranges::find(news, type, &WebNews::type);
        return found == news.end() ? nullptr : &*found;
    }
    bool WaitFor(WebNewsType type)
    {
        return Wait([&] { return Find(type) != nullptr; });
    }
    void Show(std::u16string_view content)
    {
        // The content is not escaped, so a '#' in it would end the page there.
        page->Navigate(u"data:text/html," + std::u16string(content));
        // A failed ASSERT leaves only this helper; the test itself goes on.
        ASSERT_TRUE(WaitFor(WebNewsType::NavigationCompleted));
    }
    // And hears what it brought about.
    void Run(std::u16string_view script)
    {
        bool isDone = false;
        page->Evaluate(script, [&](const std::u16string&) { isDone = true; });
        ASSERT_TRUE(Wait([&] { return isDone; }));
    }

    std::shared_ptr<WebEngine> engine;
    // Declared after the engine, so the page is destroyed before it.
    std::unique_ptr<WebPage> page;
    std::vector<WebNews> news;
};

}

TEST_F(WebBrowserTest, WhatAPageMakesUpOpensNoMenu)
{
    Show(u"<body><a href='http://a.example/'>Link</a>");
    // Events that a script dispatches look like the user's but are marked as untrusted by the
    // browser.
    Run(u"for (const name of ['mouseover', 'contextmenu'])"
        u"document.querySelector('a').dispatchEvent(new MouseEvent(name, { bubbles: true, cancelable: true }))");
    // A second round trip gives news from the first script time to arrive. Without it the checks
    // below could pass merely by being early.
    Run(u"1");
    EXPECT_FALSE(Find(WebNewsType::MenuRequested));
    EXPECT_FALSE(std::ranges::any_of(
        news, [](auto& told) { return told.type == WebNewsType::LinkHovered && !told.address.empty(); }));

    // A picture shows that the page has been painted, so the click has something to hit.
    ASSERT_TRUE(WaitFor(WebNewsType::Picture));
    for (EventType type : {EventType::MouseMove, EventType::MouseDown, EventType::MouseUp}) {
        Event event;
        event.type = type;
        // The middle of the 600 by 300 page. Move, press and release together make one click.
        event.position = {300, 150};
        event.button = 2;
        page->SendInput(event);
    }
    EXPECT_TRUE(WaitFor(WebNewsType::MenuRequested)) << "The user's own click does.";
}

TEST_F(WebBrowserTest, TheFirstPageHasNoneBeforeIt)
{
    Show(u"First");
    ASSERT_TRUE(WaitFor(WebNewsType::HistoryChanged));
    EXPECT_FALSE(Find(WebNewsType::HistoryChanged)->canGoBack);
    // Otherwise the waits below would be met by what the first page told.
    news.clear();
    Show(u"Second");
    ASSERT_TRUE(WaitFor(WebNewsType::HistoryChanged));
    EXPECT_TRUE(Find(WebNewsType::HistoryChanged)->canGoBack);
}

TEST_F(WebBrowserTest, OnlyTheProgramOpensPagesThatAreTheirOwnAddress)
{
    Show(u"<a target=_blank href='data:text/html,Trusted'>Link</a>");
    Run(u"document.querySelector('a').click()");
    ASSERT_TRUE(WaitFor(WebNewsType::WindowRequested));
    std::vector<std::u16string> addresses;
    bool isThere = false;
    std::unique_ptr<WebPage> window;
    // The new window has its own callback, so its news doesn't mix with that of the opener. It
    // records navigations without answering them, as none should start.
    window = engine->AcceptWindow(Find(WebNewsType::WindowRequested)->window, [&](const WebNews& told) {
        isThere = isThere || told.type == WebNewsType::Opened;
        if (told.type == WebNewsType::NavigationStarting)
            addresses.push_back(told.address);
    });
    ASSERT_TRUE(Wait([&] { return isThere; }));
    bool isAnswered = false;
    // An answer from the window shows that it works, and a navigation begun before it would have
    // been told by now.
    window->Evaluate(u"1", [&](const std::u16string&) { isAnswered = true; });
    ASSERT_TRUE(Wait([&] { return isAnswered; }));
    EXPECT_EQ(addresses, std::vector<std::u16string>());
}

TEST_F(WebBrowserTest, ARefusedWindowFetchesNothing)
{
    // Non-blocking, so that accept at the end returns at once when nobody has connected.
    int server = socket(AF_INET, SOCK_STREAM | SOCK_NONBLOCK | SOCK_CLOEXEC, 0);
    sockaddr_in place{};
    place.sin_family = AF_INET;
    place.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
    socklen_t size = sizeof place;
    ASSERT_EQ(bind(server, reinterpret_cast<sockaddr*>(&place), size), 0);
    ASSERT_EQ(listen(server, 5), 0);
    // The port was left at 0 for the system to choose a free one, which is read back here.
    ASSERT_EQ(getsockname(server, reinterpret_cast<sockaddr*>(&place), &size), 0);

    Show(u"Opener");
    const std::string port = std::to_string(ntohs(place.sin_port));
    // Assigned without a declaration, `opened` becomes a global that later scripts can read.
    page->Evaluate(u"opened = open('http://127.0.0.1:" + std::u16string(port.begin(), port.end()) + u"/')", nullptr);
    ASSERT_TRUE(WaitFor(WebNewsType::WindowRequested));
    engine->RefuseWindow(Find(WebNewsType::WindowRequested)->window);
    std::u16string isClosed;
    // Each turn asks again, and the answer arrives while Wait delivers news, so the comparison
    // sees the answer to an earlier question.
    ASSERT_TRUE(Wait([&] {
        page->Evaluate(u"opened.closed", [&](const std::u16string& answer) { isClosed = answer; });
        return isClosed == u"true";
    }));
    // The system completes connections to a listening socket by itself, so one that had been made
    // would be waiting here.
    EXPECT_LT(accept(server, nullptr, nullptr), 0);
    close(server);
}

TEST_F(WebBrowserTest, InputWaitsForABrowserThatIsBusy)
{
    Show(u"<input autofocus>");
    ASSERT_TRUE(WaitFor(WebNewsType::Picture));
    int browser = 0; // the only child
    std::ifstream("/proc/self/task/" + std::to_string(getpid()) + "/children") >> browser;
    // If nothing was read the number is 0, and kill would then stop the test's own process group.
    ASSERT_GT(browser, 1);
    // The stopped browser reads nothing, so all that is sent in the loop has to wait somewhere.
    ASSERT_EQ(kill(browser, SIGSTOP), 0);
    for (int i = 0; i < 2000; ++i) {
        Event event;
        event.type = EventType::MouseMove;
        event.position = {i % 600, 150};
        page->SendInput(event);
        // The last width is 700 + 1999 = 2699, which the page must report in the end.
        page->SetSize({700 + i, 300}, 1, {0, 0, 700 + i, 300});
    }
    // Has to return while the browser is still stopped.
    DeliverWebNews();
    ASSERT_EQ(kill(browser, SIGCONT), 0);
    // The direct call covers the case that the last size arrived before the handler was set.
    Run(u"onresize = () => document.title = innerWidth; onresize()");
    EXPECT_TRUE(Wait([&] {
        return std::ranges::any_of(
            news, [](auto& told) { return told.type == WebNewsType::TitleChanged && told.text == u"2699"; });
    }));
    EXPECT_FALSE(Find(WebNewsType::Gone)) << "It was cut off from its screen.";
}
