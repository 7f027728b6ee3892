#include "demo/View13.h"

#include <chrono>
#include <thread>

#include "controls/ZynWebView2Ctrl.h"
#include "demo/DemoTest.h"
#include "platform/host/WebEngine.h"

namespace
{

using View13Test = DemoTest;

// The browser takes its own time.
template <class Condition>
bool WaitFor(Condition condition)
{
    const auto end = std::chrono::steady_clock::now() + std::chrono::seconds(40);
    while (!condition() && std::chrono::steady_clock::now() < end) {
        test::Settle();
        std::this_thread::sleep_for(std::chrono::milliseconds(5));
    }
    return condition();
}

TEST_F(View13Test, TheStartPageComesFromTheBrowserThatIsInstalled)
{
    if (platform::host::FindBrowser(u"").empty())
        GTEST_SKIP() << "The package chromium isn't installed.";
    platform::host::SetWebEngineHook(nullptr);
    auto* view = Show<CView13>(ID_VIEW_FIRST + 13);
    ASSERT_TRUE(view);
    CDocument* document = view->GetDocument();
    EXPECT_TRUE(WaitFor([&] { return document->GetTitle() == u"Start page"; })) << "The title never came.";

    // Typed into the page, and seen in it.
    const CRect page(0, 0, 200, 100);
    const auto isPainted = [&] { return test::TakeWindow(*view->GetWebViewCtrl()).At(5, 5) != RGB(0, 0, 0); };
    EXPECT_TRUE(WaitFor(isPainted));
    view->GetWebViewCtrl()->SetFocus();
    test::Type(u"about:blank");
    test::Key(VK_RETURN);
    EXPECT_TRUE(WaitFor([&] { return document->GetTitle() == u"about:blank"; })) << "The page takes no keys.";
}

}
