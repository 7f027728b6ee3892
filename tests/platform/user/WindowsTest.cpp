#include "support/Support.h"

using test::TestWindow;

namespace
{

TEST(WindowsTest, ShowsAFrame)
{
    TestWindow window;
    SetWindowTextW(window, u"A plain window");
    TestWindow child(WS_CHILD | WS_VISIBLE | WS_BORDER | WS_VSCROLL | WS_HSCROLL, {20, 20, 220, 160}, window);
    test::Settle();
    test::TakeScreen().Save("/tmp/u/screen.png");
}

}
