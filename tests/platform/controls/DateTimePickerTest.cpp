/*
 * Types, clicks and turns the fields of a date and time picker and reads the outcome back as
 * numbers or text. The fixture starts each test at 31 January 2024, 23:05, with the focus on the
 * control, and notes the codes of its WM_NOTIFY messages in order. Tests that depend on the order
 * of the fields set a locale first and then send WM_SETTINGCHANGE. Derived fixtures differ in the
 * style they hand down.
 */
#include <gmock/gmock.h>

#include "platform/controls/ControlHost.h"
#include "platform/controls/DateTimePicker.h"

using namespace test;

namespace
{

class DateTimePickerTest : public testing::Test
{
protected:
    explicit DateTimePickerTest(DWORD style = 0) : host(DATETIMEPICK_CLASSW, style | WS_TABSTOP, {20, 20, 220, 44}, u"")
    {
        host.window.on[WM_NOTIFY] = [this](HWND, WPARAM, LPARAM lParam) -> LRESULT {
            told.push_back(reinterpret_cast<NMHDR*>(lParam)->code);
            return 0;
        };
        // The last day of a long month and the last hour, so that one step is enough to reach the
        // edge cases. Neither this nor the focus may leave an entry in told, which tests compare
        // whole.
        Set(2024, 1, 31, 23, 5);
        SetFocus(host.control);
    }
    void Set(WORD year, WORD month, WORD day, WORD hour = 0, WORD minute = 0)
    {
        SYSTEMTIME time{year, month, 0, day, hour, minute, 0, 0};
        EXPECT_TRUE(host.Send(DTM_SETSYSTEMTIME, GDT_VALID, LPARAM(&time)));
    }
    std::vector<int> Get() // nothing where there is no date
    {
        SYSTEMTIME time{};
        if (host.Send(DTM_GETSYSTEMTIME, 0, LPARAM(&time)) != GDT_VALID)
            return {};
        return {time.wYear, time.wMonth, time.wDay, time.wHour, time.wMinute};
    }

    // Stands before host, so it is made first and destroyed after it.
    platform::AnswersScope scope;
    ControlHost host;
    std::vector<UINT> told;
};

TEST_F(DateTimePickerTest, FieldsAreTypedAndTurned)
{
    platform::Answers().userLocale = u"en-US"; // month, day, year
    // The control was built before the locale was changed, so it has to be told to read the format
    // again.
    host.Send(WM_SETTINGCHANGE);
    Type(u"2"); // no month begins so: done
    // The 31st doesn't exist in February and becomes the 29th, as 2024 is a leap year.
    EXPECT_EQ(Get(), (std::vector{2024, 2, 29, 23, 5})) << "a month without this day";
    EXPECT_THAT(told, testing::ElementsAre(DTN_DATETIMECHANGE));
    Key(VK_RIGHT);
    Key(VK_UP);
    EXPECT_EQ(Get()[2], 1) << "past the end, from the start of the same month";
    Key(VK_RIGHT);
    Type(u"99");
    Key(VK_LEFT); // two digits are enough for a year
    // The year left with 99 is read as 1999.
    EXPECT_EQ(Get(), (std::vector{1999, 2, 1, 23, 5}));
    EXPECT_EQ(host.Text(), u"2/1/1999");
}

TEST_F(DateTimePickerTest, ADateIsTypedWithItsSeparators)
{
    platform::Answers().userLocale = u"en-US";
    host.Send(WM_SETTINGCHANGE);
    // The month is complete with 03, so the slash behind it must not lead past the day. The text
    // then shows no leading zero.
    Type(u"03/5/2026");
    EXPECT_EQ(host.Text(), u"3/5/2026");
}

TEST_F(DateTimePickerTest, AWholeDateIsTypedEachTimeTheUserComes)
{
    platform::Answers().userLocale = u"en-US";
    host.Send(WM_SETTINGCHANGE);
    Type(u"3/5/26");
    EXPECT_EQ(Get()[0], 2026) << "read while it is typed";
    // Typing ended in the year. Coming back has to begin at the month again, or the 12 would go
    // into the year.
    SetFocus(host.window);
    SetFocus(host.control);
    Type(u"12/24/2025");
    EXPECT_EQ(host.Text(), u"12/24/2025");
}

TEST_F(DateTimePickerTest, ADayIsChosenInTheCalendar)
{
    Key(VK_F4);
    auto calendar = reinterpret_cast<HWND>(host.Send(DTM_GETMONTHCAL));
    ASSERT_TRUE(IsWindowVisible(calendar));
    // A month on from 31 January is 29 February, and a day back from there is the 28th. Both steps
    // are told as changes before Return closes the calendar.
    Key(VK_NEXT);
    Key(VK_LEFT);
    Key(VK_RETURN);
    EXPECT_EQ(Get(), (std::vector{2024, 2, 28, 23, 5})) << "the time stays";
    EXPECT_FALSE(IsWindow(calendar));
    EXPECT_THAT(told, testing::ElementsAre(DTN_DROPDOWN, DTN_DATETIMECHANGE, DTN_DATETIMECHANGE, DTN_CLOSEUP));

    // The control is 200 wide, so this hits the button at its right end.
    Click(host.control, 190, 10);
    // The calendar lives as long as it is open, so the handle has to be asked for again.
    calendar = reinterpret_cast<HWND>(host.Send(DTM_GETMONTHCAL));
    RECT rect{};
    GetClientRect(calendar, &rect);
    Click(calendar, rect.right / 2, rect.bottom / 2);
    EXPECT_FALSE(IsWindow(calendar));
    EXPECT_NE(Get()[2], 28);

    Click(host.control, 190, 10);
    Click(host.window, 300, 300);
    EXPECT_EQ(host.Send(DTM_GETMONTHCAL), 0) << "a click elsewhere closes it";
}

class DateTimePickerNoneTest : public DateTimePickerTest
{
protected:
    DateTimePickerNoneTest() : DateTimePickerTest(DTS_SHOWNONE) {}
};

TEST_F(DateTimePickerNoneTest, TheCheckBoxTakesTheDateAway)
{
    platform::Answers().userLocale = u"en-US";
    host.Send(WM_SETTINGCHANGE);
    Click(host.control, 8, 12);
    EXPECT_EQ(Get(), std::vector<int>());
    Type(u"7");
    EXPECT_EQ(Get(), std::vector<int>()) << "nothing to type into";
    SetFocus(host.window);
    SetFocus(host.control);
    Key(VK_SPACE);
    // Taking the date away doesn't forget it: the check brings back the same day and time.
    EXPECT_EQ(Get(), (std::vector{2024, 1, 31, 23, 5}));
    Type(u"12/24/2025");
    EXPECT_EQ(Get(), (std::vector{2025, 12, 24, 23, 5}));
}

class DateTimePickerTimeTest : public DateTimePickerTest
{
protected:
    DateTimePickerTimeTest() : DateTimePickerTest(DTS_TIMEFORMAT) {}
};

TEST_F(DateTimePickerTimeTest, HoursTurnWithArrows)
{
    // With DTS_TIMEFORMAT the picker has a child with two arrows: the upper half turns up, the
    // lower half down.
    HWND arrows = GetWindow(host.control, GW_CHILD);
    ASSERT_TRUE(arrows);
    Click(arrows, 5, 3);
    EXPECT_EQ(Get()[3], 0) << "after the last hour comes the first";
    EXPECT_EQ(Get()[2], 31) << "of the same day";
    Click(arrows, 5, 18);
    EXPECT_EQ(Get()[3], 23);
}

TEST_F(DateTimePickerTimeTest, TheHalfOfTheDayIsTypedBehindTheMinutes)
{
    platform::Answers().userLocale = u"en-US";
    host.Send(WM_SETTINGCHANGE);
    // The a goes to the half of the day at once, past the seconds, which stay 0. The hour before
    // was 23, so the half really changes.
    Type(u"9:30a");
    EXPECT_EQ(host.Text(), u"9:30:00 AM");
}

}
