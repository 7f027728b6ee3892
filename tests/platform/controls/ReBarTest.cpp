/*
 * Checks that a rebar takes up a new band height when its child asks for it in the middle of the
 * layout.
 */
#include "platform/controls/ReBar.h"

#include "support/Support.h"

// A bar finds out what it needs when it is moved, and asks for it at once.
TEST(ReBarTest, ABandThatIsAskedForWhileTheBarLaysOutIsMade)
{
    test::TestWindow frame;
    HWND rebar = CreateWindowExW(0, REBARCLASSNAMEW, nullptr, WS_CHILD | WS_VISIBLE, 0, 0, 300, 50, frame, nullptr,
                                 nullptr, nullptr);
    test::TestWindow bar(WS_CHILD | WS_VISIBLE, {0, 0, 100, 20}, frame);
    REBARBANDINFO band{};
    band.cbSize = sizeof band;
    band.fMask = RBBIM_CHILD | RBBIM_CHILDSIZE;
    band.hwndChild = bar;
    band.cyMinChild = 20;
    SendMessageW(rebar, RB_INSERTBANDW, WPARAM(-1), reinterpret_cast<LPARAM>(&band));
    // Set after the band is inserted, so the request comes from the move below. The new height may
    // cause another WM_SIZE, which asks for the same 47 again and so settles.
    bar.on[WM_SIZE] = [&](HWND, WPARAM, LPARAM) -> LRESULT {
        band.fMask = RBBIM_CHILDSIZE;
        band.cyMinChild = 47;
        SendMessageW(rebar, RB_SETBANDINFOW, 0, reinterpret_cast<LPARAM>(&band));
        return 0;
    };
    MoveWindow(rebar, 0, 0, 400, 50, TRUE);
    RECT rect{};
    GetWindowRect(bar, &rect);
    EXPECT_EQ(rect.bottom - rect.top, 47);
    EXPECT_EQ(SendMessageW(rebar, RB_GETBARHEIGHT, 0, 0), 47);
}
