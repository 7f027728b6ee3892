/*
 * Checks both steps of ending a session, Ask and End, by the messages that two windows get.
 */
#include "platform/user/Window.h"
#include "support/Support.h"

using platform::EndSession;
using platform::host::EndStep;
using test::TestWindow;

TEST(SessionTest, OneWindowMayKeepTheUserLoggedIn)
{
    TestWindow first, second;
    EXPECT_TRUE(EndSession(EndStep::Ask));
    EXPECT_EQ(first.Count(WM_ENDSESSION), 0);
    second.on[WM_QUERYENDSESSION] = [](HWND, WPARAM, LPARAM) -> LRESULT { return FALSE; };
    EXPECT_FALSE(EndSession(EndStep::Ask));
    ASSERT_EQ(second.Count(WM_ENDSESSION), 1);
    // A refusal is told with wParam 0, the real end with a nonzero one.
    EXPECT_FALSE(second.Last(WM_ENDSESSION)->wParam);
    EndSession(EndStep::End);
    EXPECT_TRUE(first.Last(WM_ENDSESSION)->wParam);
}
