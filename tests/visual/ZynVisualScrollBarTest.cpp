/*
 * Calls a vertical scroll bar's mouse methods directly and checks the thumb's place and the
 * scrolling its owner is told of. The bar sends its owner differences, not positions; the owner
 * adds them up, so limits at both ends must already be in them.
 */
#include "visual/ZynVisualScrollBar.h"

#include "core/ZynSystemInfo.h"
#include "support/Program.h"
#include "visual/TestObjects.h"

using namespace test;

namespace
{

class Scrolled : public Bar
{
public:
    void OnScroll(CZynVisualScrollBar* bar, double delta) override { offset += delta; }
    double offset = 0;
};

class ZynVisualScrollBarTest : public testing::Test
{
protected:
    ZynVisualScrollBarTest()
    {
        bar.SetOwnerObject(&owner);
        bar.SetHorizontal(FALSE);
        bar.m_dblTotal = 1000;
        // Left, right, top, bottom: 20 wide and 200 high.
        bar.SetRect({0, 20, 0, 200});
    }

    Scrolled owner;
    CZynVisualScrollBar bar;
};

TEST_F(ZynVisualScrollBarTest, TheEndOfTheBarIsTheEndOfTheContent)
{
    for (int i = 0; i < 10; ++i)
        bar.OnMouseDown({10, 175}); // the track below the thumb
    // The content's 1000 less the bar's length of 200.
    EXPECT_DOUBLE_EQ(owner.offset, 800);
    EXPECT_NEAR(bar.GetThumbRect().bottom, bar.GetButtonRect(TRUE).top, 1e-9);

    bar.OnMouseDown(bar.GetThumbRect().CenterPoint());
    bar.DragThumbTo({10, -500});
    EXPECT_DOUBLE_EQ(owner.offset, 0);
    bar.DragThumbTo({10, 700});
    EXPECT_DOUBLE_EQ(owner.offset, 800);
    bar.OnMouseUp();
    EXPECT_FALSE(bar.DragThumbTo({10, 0}));
}

// The mouse may leave the bar's end while it drags: the thumb waits for it there.
TEST_F(ZynVisualScrollBarTest, TheThumbStaysUnderTheMouse)
{
    const CZynPoint grip = bar.GetThumbRect().TopLeft() + CZynPoint(5, 3);
    bar.OnMouseDown(grip);
    bar.DragThumbTo(grip - CZynPoint(0, 100));
    bar.DragThumbTo(grip + CZynPoint(0, 50));
    // The grip is 3 below the thumb's top, so 50 further down puts the top at grip.y + 47,
    // whatever was cut off at the upper end.
    EXPECT_NEAR(bar.GetThumbRect().top, grip.y + 47, 1e-9);
}

TEST_F(ZynVisualScrollBarTest, ArrowsMoveLongContentToo)
{
    bar.m_dblTotal = 1e6;
    bar.RecalcThumb();
    // In proportion, 200 of a million would leave a thumb of 0.04 pixels.
    EXPECT_GE(bar.GetThumbRect().Height(), 7);
    bar.OnMouseDown(bar.GetButtonRect(TRUE).CenterPoint());
    EXPECT_GE(owner.offset, 10);
    EXPECT_EQ(owner.m_nAutoRepeatTimerId, CZynVisualScrollBar::NextButton);
    bar.OnMouseUp();
    EXPECT_EQ(owner.m_rectAutoRepeat, CZynRect());
}

TEST_F(ZynVisualScrollBarTest, AHidingBarWaitsForTheMouse)
{
    bar.EnableAutoHide(TRUE);
    EXPECT_TRUE(bar.IsCollapsed());
    bar.OnMouseMove({10, 100});
    Pass(300);
    // The delay lies between 300 and 600 ms.
    EXPECT_TRUE(bar.IsCollapsed());
    Pass(300);
    EXPECT_FALSE(bar.IsCollapsed());
    bar.OnMouseLeave();
    Pass(600);
    EXPECT_TRUE(bar.IsCollapsed());
}

}
