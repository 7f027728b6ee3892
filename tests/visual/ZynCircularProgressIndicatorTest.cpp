/*
 * Drives a ring-shaped progress gauge in a 200 by 200 window and reads back its value, its texts
 * and its pixels. The fixture paints the progress pure red on white, so one pixel tells whether
 * the ring reaches that far. Sub-gauge 0 holds the text of the value, sub-gauge 1 the label. A
 * test changes the ring or uses the mouse, then lets time pass with Settle or Pass before it looks
 * at a picture.
 */
#include "visual/gauges/ZynCircularProgressIndicatorImpl.h"

#include "support/Program.h"
#include "visual/TestObjects.h"

using namespace test;

namespace
{

class ZynCircularProgressIndicatorTest : public Program
{
protected:
    ZynCircularProgressIndicatorTest()
    {
        control.CreateCtrl(CRect(0, 0, 200, 200), CWnd::FromHandle(window), 7);
        ring.m_bInteractive = TRUE;
        CZynCircularProgressIndicatorImpl::Colors colors = ring.GetColors();
        colors.progressFill = CZynColor(1, 0, 0);
        colors.fill = CZynColor(1, 1, 1);
        ring.SetColors(colors);
        options.width = 20;
        ring.SetOptions(options);
        Settle();
    }
    ~ZynCircularProgressIndicatorTest() override { control.DestroyWindow(); }

    CString Text() { return static_cast<CZynTextGaugeImpl*>(ring.GetSubGauge(0))->GetText(); }
    BOOL IsRed(int x, int y) { return TakeWindow(control).At(x, y) == RGB(255, 0, 0); }

    TestWindow window;
    Hosting<CZynCircularProgressIndicatorImpl> control;
    // Bound before the constructor's body calls CreateCtrl, so the ring can be reached before it
    // has a window. It reads control and has to stay declared after it.
    CZynCircularProgressIndicatorImpl& ring =
        *static_cast<CZynCircularProgressIndicatorImpl*>(control.GetHostedObject());
    CZynCircularProgressIndicatorOptions options;
};

TEST_F(ZynCircularProgressIndicatorTest, RingAndMouseGoTheSameWay)
{
    ring.SetValue(25);
    Settle();
    // From the centre (100, 100) this is 60 to the right and 70 up: 41 degrees past the top, or 11
    // percent of a turn, which 25 covers. The next two points lie at 39 and 89 percent.
    EXPECT_TRUE(IsRed(160, 30));
    EXPECT_FALSE(IsRed(160, 170));
    EXPECT_FALSE(IsRed(40, 30));
    Click(control, 100, 188);
    EXPECT_NEAR(ring.GetValue(), 50, 0.5);

    options.clockwise = FALSE;
    ring.SetOptions(options);
    Click(control, 12, 100); // nine o'clock
    EXPECT_NEAR(ring.GetValue(), 25, 0.5);
    Settle();
    EXPECT_TRUE(IsRed(40, 30));
    EXPECT_FALSE(IsRed(160, 30));
}

TEST_F(ZynCircularProgressIndicatorTest, ADragEndsAtTheTop)
{
    ring.SetValue(95);
    // Runs from about 95 percent over the top to about 5; the value must stay at the end it came
    // from.
    Drag(control, {70, 15}, {130, 15});
    EXPECT_GT(ring.GetValue(), 90);
}

TEST_F(ZynCircularProgressIndicatorTest, LongWordsOfTheLabelStayWhole)
{
    for (const LPCTSTR label : {u"All", u"New thermostats"}) {
        ring.SetLabel(label);
        Settle();
        CZynGaugeImpl& text = *ring.GetSubGauge(1);
        CZynTextFormat format = text.m_textFormat;
        format.SetWordWrap(FALSE);
        // Without a space Find gives -1, so Mid(0) takes all of "All".
        const CString word = CString(label).Mid(CString(label).Find(u' ') + 1);
        EXPECT_GE(text.m_rect.Width(), control.GetGraphicsManager()->GetTextSize(word, format).cx);
        EXPECT_LT(text.m_rect.Width(), 130);
    }
}

TEST_F(ZynCircularProgressIndicatorTest, TheTextSaysWhatTheRingShows)
{
    ring.SetValue(150);
    EXPECT_EQ(Text(), u"100%");
    ring.SetRange(0, 400);
    // The 150 was cut to 100 when it was set, and 100 of 400 is 25%.
    EXPECT_EQ(Text(), u"25%");
    ring.SetRange(100, 0);
    ring.SetValue(30);
    // On a range that runs down from 100 to 0, 30 has covered 70 of the 100.
    EXPECT_EQ(Text(), u"70%");
    options.valueFormat = u"%.1f%";
    ring.SetOptions(options);
    EXPECT_EQ(Text(), u"0.0");
    options.valueFormat = u"%s";
    ring.SetOptions(options);
    EXPECT_EQ(Text(), u"0");
}

TEST_F(ZynCircularProgressIndicatorTest, ItGoesRoundUntilItIsStopped)
{
    for (int shape = 0; shape < 6; ++shape) {
        options.marquee = TRUE;
        options.shape = shape;
        ring.SetOptions(options);
        ring.StartMarquee(TRUE);
        Pass(4000); // more than one turn
        const Picture before = TakeWindow(control);
        Pass(400);
        EXPECT_GT(Differences(before, TakeWindow(control)), 100) << shape;
        control.SetWindowPos(nullptr, 0, 0, 200 - shape, 200, SWP_NOMOVE | SWP_NOZORDER);
        // A value is refused as long as the marquee runs.
        EXPECT_FALSE(ring.SetValue(5));
        ring.StartMarquee(FALSE);
        Pass(100);
        const Picture still = TakeWindow(control);
        Pass(400);
        EXPECT_EQ(Differences(still, TakeWindow(control)), 0);
    }
    ring.StartMarquee(TRUE); // the window goes while it runs
}

}
