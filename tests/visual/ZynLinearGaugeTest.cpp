/*
 * Checks on a 190 by 190 linear gauge that the mouse, the arrow keys, animations and level bars
 * agree with the scale. PlaceOf turns a value into a mouse position by asking the gauge itself, so
 * the tests hold for horizontal, vertical and reversed scales alike. GetDataValue gives the value
 * that was set, GetShownValue the one an animation has reached so far.
 */
#include "visual/gauges/ZynLinearGaugeImpl.h"

#include "support/Program.h"
#include "visual/TestObjects.h"

using namespace test;

namespace
{

class ZynLinearGaugeTest : public Program
{
protected:
    ZynLinearGaugeTest()
    {
        control.CreateCtrl(CRect(0, 0, 190, 190), CWnd::FromHandle(window), 7);
        gauge.m_bInteractive = TRUE;
        gauge.AddPointer(CZynLinearGaugePointer(CZynLinearGaugePointer::Box));
        Settle();
    }
    ~ZynLinearGaugeTest() override { control.DestroyWindow(); }

    // The point on the scale is moved 2 pixels across its direction, down for a horizontal gauge
    // and right for a vertical one, so that a press there meets the pointer.
    CPoint PlaceOf(double value)
    {
        CZynPoint point;
        EXPECT_TRUE(gauge.ValueToPoint(value, point, 0));
        const int across = 2; // into the pointer
        return gauge.IsVerticalOrientation() ? CPoint(int(point.x) + across, int(point.y))
                                             : CPoint(int(point.x), int(point.y) + across);
    }

    TestWindow window;
    Hosting<CZynLinearGaugeImpl> control;
    CZynLinearGaugeImpl& gauge = *static_cast<CZynLinearGaugeImpl*>(control.GetHostedObject());
};

TEST_F(ZynLinearGaugeTest, ThePointerStaysBelowTheMouse)
{
    for (const BOOL isVertical : {FALSE, TRUE}) {
        for (const BOOL isReversed : {FALSE, TRUE}) {
            gauge.SetVerticalOrientation(isVertical);
            gauge.SetScaleRange(isReversed ? 100 : 0, isReversed ? 0 : 100);
            gauge.SetValue(50);
            gauge.Invalidate();
            Settle();
            for (const double value : {100.0, 30.0, 0.0}) {
                Drag(control, PlaceOf(gauge.GetDataValue(0)), PlaceOf(value));
                // The scale has fewer than 190 pixels for 100 units, so one pixel is worth over
                // half a unit and whole pixels can't hit a value exactly.
                EXPECT_NEAR(gauge.GetDataValue(0), value, 1) << isVertical << isReversed;
            }
        }
    }
}

// It is drawn from left to right there, too.
TEST_F(ZynLinearGaugeTest, ThePointerFollowsMouseAndArrowKeysFromRightToLeft)
{
    control.ModifyStyleEx(0, WS_EX_LAYOUTRTL);
    gauge.SetValue(20);
    Settle();
    // The window counts x from the right while the gauge still draws from the left, so 190 - x
    // leads the mouse to the place that is seen.
    const auto seen = [&](double value) { return CPoint(190 - PlaceOf(value).x, PlaceOf(value).y); };
    Drag(control, seen(20), seen(70));
    EXPECT_NEAR(gauge.GetDataValue(0), 70, 1);
    control.SetFocus();
    Key(VK_RIGHT);
    EXPECT_GT(gauge.GetDataValue(0), 72);
}

TEST_F(ZynLinearGaugeTest, ValuesMoveOnScalesThatRunDownwardsToo)
{
    gauge.SetScaleRange(100, 0);
    gauge.SetValue(20);
    gauge.SetValue(80, 0, 50);
    Pass(250);
    // A quarter of a second in, the pointer is on its way from 20 to 80.
    const double shown = gauge.m_arData[0]->GetShownValue();
    EXPECT_GT(shown, 20);
    EXPECT_LT(shown, 80);
    Pass(1000);
    EXPECT_EQ(gauge.m_arData[0]->GetShownValue(), 80);
    control.SetFocus();
    Key(VK_DOWN);
    EXPECT_LT(gauge.GetDataValue(0), 80);
}

TEST_F(ZynLinearGaugeTest, ALevelBarEndsAtItsValue)
{
    gauge.SetScaleOffsetFromFrame(40);
    for (const int style :
         {CZynLinearGaugeImpl::PlainBar, CZynLinearGaugeImpl::RoundedBar, CZynLinearGaugeImpl::ThermometerBar}) {
        // Leaves the new bar as number 0, which SetLevelBarValue addresses.
        gauge.RemoveAllLevelBars();
        gauge.AddLevelBar(CZynColor(0, 0, 1), {}, CZynColor(1, 0, 0), 0, 10, -20, style);
        gauge.SetLevelBarValue(40, 0);
        gauge.Invalidate();
        Settle();
        const Picture picture = TakeWindow(control);
        const CPoint edge = PlaceOf(40);
        // PlaceOf went 2 pixels down, so this is 15 above the scale, inside the bar. Up to 40 it
        // is red, beyond it blue.
        EXPECT_EQ(picture.At(edge.x - 3, edge.y - 17), RGB(255, 0, 0));
        EXPECT_EQ(picture.At(edge.x + 3, edge.y - 17), RGB(0, 0, 255));
    }
}

}
