/*
 * Checks when a tooltip control asks for its text, shows itself and goes away. The fixture
 * registers rectangles of a test window as tools; the tests then move the mouse over them and let
 * time go by with Pass. The control answers with WM_NOTIFY to the window, whose handler notes each
 * code, lends the text and may let the test place the tip. Visibility and the noted codes are what
 * the tests compare.
 */
#include "platform/controls/ControlHost.h"
#include "platform/host/MemoryDesktop.h"

using namespace test;

namespace
{

class ToolTipsTest : public testing::Test
{
protected:
    ToolTipsTest()
    {
        tips = CreateWindowExW(0, TOOLTIPS_CLASSW, nullptr, TTS_NOPREFIX | TTS_ALWAYSTIP, 0, 0, 0, 0, window, nullptr,
                               nullptr, nullptr);
        // The text handed out points into the fixture's own string, which therefore has to outlive
        // the showing. Only TTN_SHOW gets an answer from onShow; other codes get 0.
        window.on[WM_NOTIFY] = [this](HWND, WPARAM, LPARAM lParam) -> LRESULT {
            auto& ask = *reinterpret_cast<NMTTDISPINFO*>(lParam);
            codes.push_back(ask.hdr.code);
            if (ask.hdr.code == TTN_GETDISPINFOW)
                ask.lpszText = const_cast<LPWSTR>(text.c_str());
            return onShow && ask.hdr.code == TTN_SHOW ? onShow() : 0;
        };
    }
    // The tip goes first, while the handler and the members it uses are still alive.
    ~ToolTipsTest() { DestroyWindow(tips); }

    // By default the words are left to a callback, so the control has to ask with
    // TTN_GETDISPINFOW. TTF_SUBCLASS lets it watch the window's mouse messages itself, so the
    // tests need not relay them.
    void Add(UINT_PTR id, RECT rect, LPWSTR words = LPSTR_TEXTCALLBACKW)
    {
        TOOLINFO tool{};
        tool.cbSize = sizeof(tool);
        tool.uFlags = TTF_SUBCLASS;
        tool.hwnd = window;
        tool.uId = id;
        tool.rect = rect;
        tool.lpszText = words;
        SendMessageW(tips, TTM_ADDTOOLW, 0, reinterpret_cast<LPARAM>(&tool));
    }
    std::vector<UINT> TakeCodes() { return std::exchange(codes, {}); }

    TestWindow window;
    HWND tips = nullptr;
    std::u16string text = u"Helpful words";
    std::vector<UINT> codes;
    std::function<LRESULT()> onShow;
};
using Codes = std::vector<UINT>;

}

TEST_F(ToolTipsTest, ComeWhenTheMouseRestsAndGoWhenItLeaves)
{
    Add(1, {10, 10, 60, 40});
    Add(2, {70, 10, 120, 40});
    Move(window, 20, 20);
    Pass(300);
    // Begins the wait anew: after the next 300 only 300 have passed at rest, which is too few; 300
    // more make 600, which is enough.
    Move(window, 22, 20); // not at rest yet
    Pass(300);
    EXPECT_FALSE(IsWindowVisible(tips));
    Pass(300);
    EXPECT_TRUE(IsWindowVisible(tips));
    EXPECT_EQ(TakeCodes(), (Codes{TTN_GETDISPINFOW, TTN_SHOW}));
    char16_t shown[40]{};
    GetWindowTextW(tips, shown, 40);
    EXPECT_EQ(shown, text);

    Move(window, 80, 20); // the next one comes sooner
    EXPECT_EQ(TakeCodes(), Codes{TTN_POP});
    Pass(150);
    EXPECT_TRUE(IsWindowVisible(tips));
    Press();
    EXPECT_FALSE(IsWindowVisible(tips));
    Release();
    Pass(2000); // and stays away until the mouse has left
    EXPECT_FALSE(IsWindowVisible(tips));
    Move(window, 200, 200);
    Move(window, 80, 20);
    Pass(600);
    EXPECT_TRUE(IsWindowVisible(tips));
    // Even under a resting mouse the tip does not stay for good.
    Pass(6000);
    EXPECT_FALSE(IsWindowVisible(tips));
}

TEST_F(ToolTipsTest, NothingToSayShowsNothing)
{
    text.clear();
    Add(1, {10, 10, 60, 40});
    Move(window, 20, 20);
    Pass(1000);
    EXPECT_FALSE(IsWindowVisible(tips));
    // The control asks once, gets an empty string and stops there, so no TTN_SHOW follows.
    EXPECT_EQ(TakeCodes(), Codes{TTN_GETDISPINFOW});
}

TEST_F(ToolTipsTest, TheListenerMayPlaceThem)
{
    Add(1, {10, 10, 60, 40});
    // SetWindowPos returns nonzero on success, and as the answer to TTN_SHOW this tells the
    // control to keep the given place. The bottom is then 310 + 50 = 360.
    onShow = [&]() -> LRESULT { return SetWindowPos(tips, nullptr, 300, 310, 120, 50, SWP_NOZORDER | SWP_NOACTIVATE); };
    Move(window, 20, 20);
    Pass(600);
    RECT rect{};
    GetWindowRect(tips, &rect);
    EXPECT_TRUE(IsWindowVisible(tips));
    EXPECT_EQ(rect.left, 300);
    EXPECT_EQ(rect.bottom, 360);
    // After this the same tool begins anew, with another text.
    SendMessageW(tips, TTM_POP, 0, 0);
    EXPECT_FALSE(IsWindowVisible(tips));
    Move(window, 24, 20);
    Pass(600);
    EXPECT_TRUE(IsWindowVisible(tips));
}

TEST_F(ToolTipsTest, GoWithTheDesktopsScale)
{
    Add(1, {10, 10, 60, 40});
    Move(window, 20, 20);
    Pass(600);
    ASSERT_TRUE(IsWindowVisible(tips));
    SetProcessDpiAwarenessContext(DPI_AWARENESS_CONTEXT_PER_MONITOR_AWARE_V2);
    // A scale of 192 is twice the usual 96, so a tip measured before no longer fits its text.
    platform::host::Memory().SetScreens({{{0, 0, 1920, 1080}, {0, 0, 1920, 1080}, true, u"Screen"}}, 192);
    Settle();
    EXPECT_FALSE(IsWindowVisible(tips)) << "it would be cut off";
    // The desktop does not belong to the fixture, so its scale is put back by hand.
    platform::host::Memory().SetScreens({{{0, 0, 1920, 1080}, {0, 0, 1920, 1080}, true, u"Screen"}}, 96);
    Settle();
}
