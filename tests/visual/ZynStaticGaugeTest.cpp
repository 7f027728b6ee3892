/*
 * Tests what buttons, texts and switches share: clicks, borders, flashing, scrolling text and
 * clean redrawing. The fixture holds a 100 by 30 button and counts the click and scroll messages
 * that reach its parent window. Two tests put a gauge into a panel of their own and compare
 * pictures, one drawn after a change in part and one drawn in full, or the places beside the gauge
 * before and after.
 */
#include "core/ZynMessages.h"
#include "support/Program.h"
#include "visual/TestObjects.h"
#include "visual/ZynVisualContainer.h"
#include "visual/ZynVisualContainerCtrl.h"
#include "visual/gauges/ZynPushButtonGaugeImpl.h"
#include "visual/gauges/ZynSwitchImpl.h"

using namespace test;

namespace
{

class ZynStaticGaugeTest : public Program
{
protected:
    ZynStaticGaugeTest()
    {
        window.on[ZYLM_ON_GAUGE_CLICK] = [this](HWND, WPARAM, LPARAM) { return ++clicks, 0; };
        window.on[ZYLM_ON_GAUGE_SCROLL_FINISHED] = [this](HWND, WPARAM, LPARAM) { return ++scrolled, 0; };
        control.CreateCtrl(CRect(0, 0, 100, 30), CWnd::FromHandle(window), 7);
        Settle();
    }
    ~ZynStaticGaugeTest() override { control.DestroyWindow(); }

    TestWindow window;
    Hosting<CZynPushButtonGaugeImpl> control;
    CZynPushButtonGaugeImpl& button = *static_cast<CZynPushButtonGaugeImpl*>(control.GetHostedObject());
    int clicks = 0, scrolled = 0;
};

TEST_F(ZynStaticGaugeTest, AButtonIsClickedByAReleaseOverIt)
{
    Click(control, 50, 15);
    EXPECT_EQ(clicks, 1);
    // The release at y 80 is below the button, which is 30 high, so the press ends without a
    // click.
    Drag(control, {50, 15}, {50, 80});
    EXPECT_EQ(clicks, 1);
    EXPECT_FALSE(button.m_bPressed);
    Click(control, 50, 15);
    Key(VK_SPACE);
    Key(VK_ESCAPE);
    // The two clicks make 1 and 2; Space and Escape add one between them.
    EXPECT_EQ(clicks, 3);
}

TEST_F(ZynStaticGaugeTest, ItsBorderIsOnePixelWideOnAllSides)
{
    button.SetOutlineBrush(CZynColor(RGB(255, 0, 0)));
    button.SetFillBrush(CZynColor(RGB(0, 0, 255)));
    for (int radius : {0, 4}) {
        button.SetCornerRadius(radius);
        control.Invalidate();
        const Picture picture = TakeWindow(control);
        // Middles of the sides, away from the corners that a radius of 4 rounds off. The button
        // covers 0 to 99 and 0 to 29, and the inner points lie one pixel further in.
        const POINT border[] = {{0, 15}, {99, 15}, {50, 0}, {50, 29}},
                    inside[] = {{1, 15}, {98, 15}, {50, 1}, {50, 28}};
        for (const POINT& point : border)
            EXPECT_EQ(picture.At(point.x, point.y), RGB(255, 0, 0)) << point.x << ", " << point.y;
        for (const POINT& point : inside)
            EXPECT_EQ(picture.At(point.x, point.y), RGB(0, 0, 255)) << point.x << ", " << point.y;
    }
}

TEST_F(ZynStaticGaugeTest, FlashesAreCounted)
{
    int changes = 0;
    BOOL phase = FALSE;
    button.StartFlash(100, 3);
    for (int i = 0; i < 100; ++i) {
        Pass(10);
        // exchange hands back the old phase and stores the new one, so a change counts once.
        // Looking every 10 milliseconds can't miss a phase of 100.
        changes += std::exchange(phase, button.m_bFlashPhase) != button.m_bFlashPhase;
    }
    // Three flashes, each going on and off again.
    EXPECT_EQ(changes, 6);
    EXPECT_FALSE(phase);

    // One that went with its window can begin again.
    button.StartFlash(100);
    button.StopAnimation();
    button.StartFlash(100);
    // Between the first change at 100 milliseconds and the next at 200.
    Pass(150);
    EXPECT_TRUE(button.m_bFlashPhase);
}

TEST_F(ZynStaticGaugeTest, NothingStaysOfATextThatWasTooLongForItsPlace)
{
    CZynVisualContainerCtrl panel;
    panel.CreateCtrl(CRect(0, 40, 300, 80), CWnd::FromHandle(window), 8);
    auto* state = new CZynTextGaugeImpl(u"Ready");
    // Left, right, top, bottom: 40 pixels of width, too few for the long text, which has room in
    // the panel to spill over.
    state->SetRect({130, 170, 10, 30});
    panel.GetVisualContainer()->AddObject(state);
    Settle();
    const Picture before = TakeWindow(panel);
    state->SetText(u"Waiting for the milk", CZynColor(), TRUE);
    Settle();
    const Picture partly = TakeWindow(panel);
    panel.Invalidate();
    // The picture after SetText's own redraw must equal one drawn in full.
    EXPECT_EQ(Differences(TakeWindow(panel), partly), 0);
    state->SetText(u"Ready", CZynColor(), TRUE);
    Settle();
    // The spilled parts lie outside the rectangle and have to be wiped as well.
    EXPECT_EQ(Differences(TakeWindow(panel), before), 0);
    panel.DestroyWindow();
}

TEST_F(ZynStaticGaugeTest, ALongLabelStaysInTheTrackOfItsSwitch)
{
    CZynVisualContainerCtrl panel;
    panel.CreateCtrl(CRect(0, 40, 300, 80), CWnd::FromHandle(window), 8);
    auto* stirrer = new CZynSwitchImpl;
    stirrer->SetRect({120, 180, 10, 30});
    stirrer->SetDrawLabel(TRUE);
    stirrer->SetOnLabel(u"Stirs until the curd is cut");
    panel.GetVisualContainer()->SetFillBrush(CZynColor(RGB(90, 90, 90))); // the label is white
    panel.GetVisualContainer()->AddObject(stirrer);
    Settle();
    const Picture off = TakeWindow(panel);
    stirrer->SetOn(TRUE);
    panel.Invalidate();
    const Picture on = TakeWindow(panel);
    // Makes sure that switching on changed something, or the comparison beside the track would
    // prove nothing.
    EXPECT_GT(Differences(on, off), 0);
    // The switch covers 120 to 180; two pixels on either side are left out.
    for (const RECT& beside : {RECT{0, 0, 118, 40}, RECT{182, 0, 300, 40}})
        EXPECT_EQ(Differences(on.Part(beside), off.Part(beside)), 0);
    panel.DestroyWindow();
}

TEST_F(ZynStaticGaugeTest, ALongTextRunsThroughItsPlace)
{
    // Without a text that is too long there is nothing to scroll, and StartScroll says so.
    EXPECT_FALSE(button.StartScroll(1, 0, TRUE, 0));
    button.SetText(u"A text that is much longer than its button is wide");
    EXPECT_TRUE(button.StartScroll(0.5, 0, TRUE, 0));
    Pass(700);
    // Further than the button is wide: the text has left its place.
    EXPECT_GT(button.m_dblScrollOffset, 100);
    EXPECT_EQ(scrolled, 1);
    button.StopScroll(TRUE);
    EXPECT_TRUE(button.StartScroll(0.2, 0, TRUE, CZynStaticGaugeImpl::ScrollBackAndForth));
    Pass(1000);
    // Back and forth has no end of its own, so it still runs after a second.
    EXPECT_TRUE(button.m_arData[0]->GetAnimation().IsRunning());
    button.StopScroll(TRUE);
    Pass(500);
    EXPECT_EQ(button.m_dblScrollOffset, 0);
    // A scroll that was stopped goes back to 0 and sends no finished message; the 1 is from the
    // first run.
    EXPECT_EQ(scrolled, 1);
}

}
