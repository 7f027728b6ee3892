/*
 * Tests the gauges that show numbers, dates, clock hands and a switch. The first two tests read
 * cells and formatted text without any window; the others create a control and let time pass with
 * Pass, because values, hands and click messages arrive with a delay. What they look at is mostly
 * when a value counts as set: at the call, during its animation or at its end.
 */
#include "visual/gauges/ZynNumericIndicatorImpl.h"

#include <cmath>

#include "core/ZynMessages.h"
#include "support/Program.h"
#include "visual/gauges/ZynGaugeCtrls.h"

using namespace test;

namespace
{

class ZynNumericIndicatorTest : public Program
{
};

// Shows what stands in the cells; a point in a digit's own cell behind it.
class Cells : public CZynNumericIndicatorImpl
{
public:
    using CZynNumericIndicatorImpl::CZynNumericIndicatorImpl;

    CString GetShown()
    {
        CString text;
        // Asks for the cells of the current value, so neither a window nor a drawing is needed. An
        // empty cell becomes an underscore, which makes the alignment visible in the expected
        // texts.
        for (const Cell& cell : GetCellsOf(GetDataValue(0))) {
            text += cell.character ? cell.character : u'_';
            if (cell.hasPoint)
                text += u'.';
        }
        return text;
    }
};

TEST_F(ZynNumericIndicatorTest, NumbersFillTheirCellsOrAreAnError)
{
    // One decimal is kept even if no point is shown: 12.34 becomes 123. With style 0 the point
    // takes a cell of its own, with style 1 it shares the digit's, so seven cells hold one digit
    // more. Formats 2 and 3 give hexadecimal digits: 255 is FF and 4294967296 is 1 with eight
    // zeros. What doesn't fit becomes "Error" at the right, shortened to "Err" or "E" in 4 or 2
    // cells.
    const struct {
        double value;
        int style, format, cells;
        BOOL sign, point, zeros;
        LPCTSTR expected;
    } cases[] = {
        {12.34, 0, 0, 7, FALSE, FALSE, TRUE, u"0000123"},
        {12.34, 0, 0, 7, FALSE, TRUE, TRUE, u"00012.3"},
        {12.34, 1, 0, 7, FALSE, TRUE, TRUE, u"000012.3"},
        {-5, 0, 0, 7, FALSE, FALSE, TRUE, u"0000050"},
        {-5, 0, 0, 7, TRUE, FALSE, TRUE, u"-000050"},
        {-5, 0, 0, 7, TRUE, TRUE, FALSE, u"___-5.0"},
        {123456789, 0, 0, 7, FALSE, FALSE, TRUE, u"__Error"},
        {123456789, 0, 0, 4, FALSE, FALSE, TRUE, u"_Err"},
        {123456789, 0, 0, 2, FALSE, FALSE, TRUE, u"_E"},
        {255, 0, 2, 7, FALSE, FALSE, TRUE, u"00000FF"},
        {4294967296.0, 0, 3, 10, FALSE, FALSE, TRUE, u"0100000000"},
        {1e300, 0, 3, 10, FALSE, FALSE, TRUE, u"_____Error"},
        {std::nan(""), 0, 0, 7, FALSE, FALSE, TRUE, u"__Error"},
    };
    for (const auto& test : cases) {
        Cells indicator(test.style);
        indicator.SetFormat(test.format);
        indicator.SetCells(test.cells);
        indicator.SetSign(test.sign);
        indicator.SetDecimalPoint(test.point);
        indicator.SetLeadingZeros(test.zeros);
        indicator.SetIndicatorValue(test.value);
        EXPECT_EQ(indicator.GetShown(), test.expected) << test.value;
    }
}

TEST_F(ZynNumericIndicatorTest, TimesFollowTheirSettings)
{
    using Indicator = CZynNumericDateTimeIndicatorImpl;
    Indicator indicator;
    auto time = [](int hour, int minute) { return COleDateTime(2024, 3, 5, hour, minute, 7); };
    Indicator::Settings settings;
    settings.timeFormat = Indicator::Hours12;
    // The missing zero leaves a blank, so " 1:05" is as wide as "12:30".
    settings.hourLeadingZeros = 0;
    settings.markerPosition = Indicator::MarkerBehind;
    indicator.SetSettings(settings);
    EXPECT_EQ(indicator.FormatValue(time(0, 30)), u"12:30:07AM");
    EXPECT_EQ(indicator.FormatValue(time(13, 5)), u" 1:05:07PM");
    settings.timeFormat = Indicator::Hours24;
    settings.dateTimeStyle = Indicator::DateAndTime;
    settings.dateFormat = Indicator::YearMonthDay;
    settings.yearDigits = 1;
    settings.monthLeadingZeros = settings.dayLeadingZeros = 1;
    settings.dateSeparator = Indicator::Dash;
    settings.timeParts = Indicator::HoursMinutes;
    indicator.SetSettings(settings);
    // Two blanks: one parts date and time, the other stands for the zero of 9.
    EXPECT_EQ(indicator.FormatValue(time(9, 5)), u"2024-03-05  9:05");
}

TEST_F(ZynNumericIndicatorTest, ChangingDigitsEndAtTheirTarget)
{
    TestWindow window;
    CZynNumericIndicatorCtrl control;
    control.CreateCtrl(CRect(0, 0, 200, 40), CWnd::FromHandle(window), 7);
    CZynNumericIndicatorImpl& indicator = *control.GetNumericIndicator();
    indicator.SetIndicatorValue(19, TRUE, 200);
    Pass(100);
    // The new value counts as data once the change has ended, so the old 0 is still there after
    // 100 of 200 milliseconds.
    EXPECT_EQ(indicator.GetDataValue(0), 0);
    Pass(200);
    EXPECT_EQ(indicator.GetDataValue(0), 19);
    indicator.SetIndicatorValue(20, TRUE, 500);
    // Another number of cells ends a running change at once, at its target.
    indicator.SetCells(4);
    EXPECT_EQ(indicator.GetDataValue(0), 20);
    control.DestroyWindow();
}

TEST_F(ZynNumericIndicatorTest, AClockShowsTheTimeWithItsOffset)
{
    TestWindow window;
    CZynAnalogClockCtrl control;
    control.CreateCtrl(CRect(0, 0, 200, 200), CWnd::FromHandle(window), 7);
    CZynAnalogClock& clock = *control.GetClock();
    const COleDateTime now = COleDateTime::GetCurrentTime();
    // Minutes from now to 3:30, below zero in the afternoon. With the seconds moved to 15 the
    // clock stands at 3:30:15 whenever the test runs.
    const int wanted = (3 * 60 + 30) - (now.GetHour() * 60 + now.GetMinute());
    clock.SetTimeOffset(COleDateTimeSpan(0, 0, wanted, 15 - now.GetSecond()));
    // All hands count on a dial of twelve: hours 3.5, minutes 30 / 5 = 6, seconds 15 / 5 = 3. One
    // second is 0.2, which the last tolerance allows for a tick in between.
    EXPECT_NEAR(clock.GetDataValue(1), 3.5, 0.001);
    EXPECT_NEAR(clock.GetDataValue(0), 6, 0.001);
    EXPECT_NEAR(clock.GetDataValue(2), 3, 0.21);
    const double before = clock.GetDataValue(2);
    Pass(3050);
    // Three ticks of 0.2; from 15 seconds on they don't come near the jump from 12 to 0.
    EXPECT_NEAR(clock.GetDataValue(2) - before, 0.6, 0.001);
    auto* date = new CZynNumericIndicatorImpl;
    clock.AddSubGauge(date, CZynCircularGaugeImpl::BelowCap);
    clock.m_pDateGauge = date;
    // m_pDateGauge was set to one of the gauges that go here, and the next ticks must manage
    // without it.
    clock.RemoveAllSubGauges();
    Pass(2000); // it ticks without them
    control.DestroyWindow();
}

TEST_F(ZynNumericIndicatorTest, ASwitchTellsOfAClickWhenItHasArrived)
{
    TestWindow window;
    CZynSwitchCtrl control;
    int clicks = 0;
    window.on[ZYLM_ON_GAUGE_CLICK] = [&](HWND, WPARAM, LPARAM) { return ++clicks, 0; };
    control.CreateCtrl(CRect(0, 0, 60, 24), CWnd::FromHandle(window), 7);
    CZynSwitchImpl& choice = *control.GetSwitch();
    choice.SetAnimationTime(1000);
    Settle();
    Click(control, 30, 12);
    EXPECT_TRUE(choice.IsOn());
    EXPECT_EQ(clicks, 0);
    Click(control, 30, 12); // back at once: the first is told now
    EXPECT_FALSE(choice.IsOn());
    EXPECT_EQ(clicks, 1);
    Pass(1200);
    EXPECT_EQ(clicks, 2);
    // What the program sets tells nobody: the count stays at 2.
    choice.SetOn(TRUE, TRUE, TRUE);
    Pass(1200);
    EXPECT_EQ(clicks, 2);
    Key(VK_LEFT);
    EXPECT_FALSE(choice.IsOn());
    // The key's change is still on its way. Until it has arrived, SetOn doesn't take it back;
    // afterwards the same call works.
    choice.SetOn(TRUE); // from a program that shows what it knows again and again
    Pass(1200);
    EXPECT_FALSE(choice.IsOn());
    EXPECT_EQ(clicks, 3);
    choice.SetOn(TRUE);
    EXPECT_TRUE(choice.IsOn());
    control.DestroyWindow();
}

}
