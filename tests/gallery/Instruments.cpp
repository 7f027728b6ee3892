// Gauges that show numbers and times, and those that the user turns and switches: each in its own window.

#include "gallery/Board.h"
#include "visual/gauges/ZynGaugeCtrls.h"

namespace
{

// The constructor makes all the gauges as child windows of the board, with identifiers in separate
// ranges: 1 for the clock, from 2 for knobs, 10 for switches, 20 for numbers, then 30 and 31. A
// longer array must not run into the next range.
class Host : public gallery::Board
{
public:
    explicit Host(CWnd* parent) : gallery::Board(parent)
    {
        m_clock.CreateCtrl(Place(16, 16, 200, 200), this, 1);
        m_clock.GetClock()->EnableSecondHand(FALSE);
        m_clock.GetClock()->EnableSecondHand(TRUE, TRUE);
        m_clock.GetClock()->EnableVisualManagerColors(TRUE);

        for (int i = 0; i < 3; ++i) {
            m_knobs[i].CreateCtrl(Place(240 + i * 150, 16, 140, 140), this, UINT(2 + i),
                                  WS_CHILD | WS_VISIBLE | WS_TABSTOP);
            CZynKnob& knob = *m_knobs[i].GetKnob();
            // The first knob takes its colours from the visual manager, the other two have themes
            // 2 and 3 of their own.
            if (i == 0)
                knob.EnableVisualManagerColors(TRUE);
            else
                knob.m_colors.SetTheme(i + 1, &knob);
            knob.SetScaleRange(0, 10);
            knob.SetScaleStep(1);
            knob.SetMajorTickMarkStep(2);
            knob.SetTickMarkSize(6, TRUE);
            knob.SetTickMarkSize(4, FALSE);
            // The index itself is the pointer kind, so the three knobs show three kinds, at the
            // values 3, 5 and 7 on a scale up to 10.
            knob.SetKnobPointer(CZynKnobPointer(i));
            knob.SetValue(3 + 2 * i);
        }

        // One switch for each style from 0 to 5; those with an even index are on, so both
        // positions are seen.
        for (int i = 0; i < 6; ++i) {
            m_switches[i].CreateCtrl(Place(240 + i * 76, 172, 64, 28), this, UINT(10 + i),
                                     WS_CHILD | WS_VISIBLE | WS_TABSTOP);
            CZynSwitchImpl& choice = *m_switches[i].GetSwitch();
            choice.SetStyle(i);
            choice.SetVisualManagerMode(TRUE, FALSE);
            choice.SetDrawLabel(i == 0 || i == 4);
            choice.SetOn(i % 2 == 0);
        }

        for (int i = 0; i < 4; ++i) {
            m_numbers[i].CreateCtrl(Place(16 + i * 172, 232, 160, 44), this, UINT(20 + i));
            CZynNumericIndicatorImpl& number = *m_numbers[i].GetNumericIndicator();
            // The first indicator shows text, the others digits of the types 0 to 2.
            number.SetStyle(i ? CZynNumericIndicatorImpl::DigitalStyle : CZynNumericIndicatorImpl::TextStyle);
            number.SetDigitType(i - 1);
            number.SetDecimalPoint(i != 0);
            number.SetInvisibleSegments(i != 2);
            number.SetLeadingZeros(i == 0);
            number.SetSign(TRUE);
            number.SetCells(6);
            number.SetTextFormatAutoSize(TRUE);
            number.SetCornerRadius(4);
            // The last one is negative, so that a minus sign is seen as well.
            number.SetIndicatorValue(i == 3 ? -72.5 : 1234.5);
            number.m_bInteractive = TRUE;
        }

        m_time.CreateCtrl(Place(16, 292, 240, 56), this, 30);
        m_time.GetClock()->SetCornerRadius(6);
        m_time.GetClock()->SetAnimationTime(300);
        m_date.CreateCtrl(Place(272, 292, 416, 56), this, 31);
        // This is a copy: the changes count only once SetSettings hands it back.
        auto settings = m_date.GetDateTimeIndicator()->GetSettings();
        settings.dateTimeStyle = CZynNumericDateTimeIndicatorImpl::DateAndTime;
        settings.timeFormat = CZynNumericDateTimeIndicatorImpl::Hours12;
        settings.timeParts = CZynNumericDateTimeIndicatorImpl::HoursMinutes;
        m_date.GetDateTimeIndicator()->SetSettings(settings);
        // A fixed moment keeps the picture the same from run to run; 16:25 in the afternoon also
        // puts the twelve hour format to use.
        m_date.GetDateTimeIndicator()->SetIndicatorValue(COleDateTime(2031, 5, 9, 16, 25, 0));
        m_date.GetDateTimeIndicator()->ResetColors(TRUE, FALSE);
    }

private:
    // S is applied to the edges and not to width and height, so controls that share an edge get
    // the same number for it, however S rounds.
    CRect Place(int x, int y, int width, int height) { return {S(x), S(y), S(x + width), S(y + height)}; }

    CZynAnalogClockCtrl m_clock;
    CZynKnobCtrl m_knobs[3];
    CZynSwitchCtrl m_switches[6];
    CZynNumericIndicatorCtrl m_numbers[4];
    CZynDigitalClockCtrl m_time;
    CZynNumericDateTimeIndicatorCtrl m_date;
};

void Open(HWND window)
{
    // Static, so the application object is made at the first call and stays until the process
    // ends; MFC expects no more than one.
    static CWinApp app(u"Instruments");
    new Host(CWnd::FromHandle(window));
}

// The lowest row ends at 292 + 56 = 348, which leaves a margin of 16 below.
gallery::Page page(u"Instruments", Open, 710, 364);

}
