/*
 * Checks a tip that lies over an item and shows its text in full where the item is too narrow for
 * it. Show takes the item's rectangle on the screen and returns whether the tip appeared, and the
 * tests compare the tip's window with that rectangle.
 */
#include "controls/ZynInplaceToolTipCtrl.h"

#include "support/Program.h"

using namespace test;

namespace
{

class ZynInplaceToolTipCtrlTest : public Program
{
protected:
    ZynInplaceToolTipCtrlTest() { tip.Create(CWnd::FromHandle(window)); }
    ~ZynInplaceToolTipCtrlTest() override { tip.DestroyWindow(); }

    CRect Place()
    {
        CRect rect;
        tip.GetWindowRect(rect);
        return rect;
    }

    TestWindow window;
    CZynInplaceToolTipCtrl tip;
    const CString text = u"A text that is longer than its item is wide";
};

TEST_F(ZynInplaceToolTipCtrlTest, OnlyTextsThatAreCutOffShow)
{
    const CRect item(200, 200, 260, 220);
    EXPECT_TRUE(tip.Show(item, text));
    EXPECT_EQ(Place().TopLeft(), item.TopLeft());
    EXPECT_EQ(Place().Height(), item.Height());
    EXPECT_GT(Place().Width(), item.Width());
    EXPECT_TRUE(tip.Show(item, text));
    // A text that fits does not merely fail to show, it also hides the tip that is still open.
    EXPECT_FALSE(tip.Show(item, u"a"));
    EXPECT_FALSE(tip.IsWindowVisible());
    // With FALSE the tip appears even though "a" fits into the 60 pixels.
    EXPECT_TRUE(tip.Show(item, u"a", FALSE));
}

TEST_F(ZynInplaceToolTipCtrlTest, ItStaysOnTheScreen)
{
    const int right = GetSystemMetrics(SM_CXSCREEN);
    // The item ends 10 pixels before the screen does and the text is wider than that, so the tip
    // has to move left until its right edge meets the screen's.
    EXPECT_TRUE(tip.Show(CRect(right - 50, 200, right - 10, 220), text));
    EXPECT_EQ(Place().right, right);
    CString lines = text + u"\n" + text;
    EXPECT_TRUE(tip.Show(CRect(100, 200, 140, 220), lines));
    // Two lines need more than the 20 pixels of the item, so the tip may not keep the item's
    // height here.
    EXPECT_GT(Place().Height(), 40);
}

TEST_F(ZynInplaceToolTipCtrlTest, TextsReadInTheDirectionOfTheirWindow)
{
    // The direction is taken over from the owner in Create, so the tip is made anew after the
    // owner's style has changed.
    tip.DestroyWindow();
    CWnd::FromHandle(window)->ModifyStyleEx(0, WS_EX_LAYOUTRTL);
    tip.Create(CWnd::FromHandle(window));
    EXPECT_TRUE(tip.GetExStyle() & WS_EX_LAYOUTRTL);
    tip.Show(CRect(400, 200, 460, 220), text);
    // Mirrored, the tip shares the item's right edge, 460, and grows to the left.
    EXPECT_EQ(Place().right, 460);
}

TEST_F(ZynInplaceToolTipCtrlTest, AClickGoesThroughToTheItem)
{
    CPoint corner(20, 30);
    ClientToScreen(window, &corner);
    tip.Show(CRect(corner, CSize(40, 20)), text);
    Click(tip, 5, 6);
    EXPECT_FALSE(tip.IsWindowVisible());
    const TestWindow::Record* press = window.Last(WM_LBUTTONDOWN);
    ASSERT_TRUE(press);
    // The tip's corner lies at 20, 30 in the window below, so a click at 5, 6 in the tip must
    // arrive there as 25, 36.
    EXPECT_EQ(press->lParam, MAKELPARAM(25, 36));
}

}
