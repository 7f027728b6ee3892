/*
 * Works a calendar with mouse, wheel and keys and checks which days end up selected and which
 * notifications reach its parent. The fixture starts it at the end of January 2024, a day that the
 * following months may lack, and its helpers turn dates into click positions and the selection
 * into text. The tests cover grey days of the next month, scrolling, ranges, date limits, the
 * month picker, weekday names and the mark on today.
 */
#include "controls/ZynCalendar.h"

#include <set>

#include "controls/ZynCalendarLocaleScope.h"
#include "core/ZynCommonTools.h"
#include "core/ZynMessages.h"
#include "platform/system/Time.h"
#include "support/Hand.h"
#include "support/Program.h"

namespace
{

COleDateTime Day(int year, int month, int day)
{
    return COleDateTime(year, month, day, 0, 0, 0);
}

std::string Text(const COleDateTime& date)
{
    const std::u16string text(date.Format(u"%Y-%m-%d"));
    return std::string(text.begin(), text.end());
}

// Counts the two calendar notifications and still passes every message on to CWnd.
struct Parent : CWnd {
    LRESULT WindowProc(UINT message, WPARAM wParam, LPARAM lParam) override
    {
        selections += message == ZYLM_CALENDAR_ON_SELCHANGED;
        months += message == ZYLM_CALENDAR_ON_MONTHCHANGED;
        return CWnd::WindowProc(message, wParam, lParam);
    }
    int selections = 0, months = 0;
};

struct ZynCalendarTest : Program {
    ZynCalendarTest()
    {
        parent.CreateEx(0, AfxRegisterWndClass(0), u"", WS_POPUP | WS_VISIBLE, 100, 100, 500, 300, nullptr, nullptr);
        // A fixed first weekday, Monday, keeps the cells and the whole-week ranges the same in any
        // locale.
        calendar.SetFirstDayOfWeek(1);
        calendar.Create(WS_CHILD | WS_VISIBLE, CRect(0, 0, 200, 200), &parent, 7);
        // Sets the starting day without telling the parent, so the counts begin at zero.
        calendar.SelectDate(Day(2024, 1, 31), FALSE, FALSE, TRUE);
        test::Settle();
    }
    ~ZynCalendarTest() override { parent.DestroyWindow(); }

    // The day needs a cell on the page shown; for one without, GetDateRect is empty and the point
    // means nothing.
    POINT At(const COleDateTime& date) { return calendar.GetDateRect(date).CenterPoint(); }
    void Click(const COleDateTime& date) { test::Click(calendar, At(date).x, At(date).y); }
    // The month panel is centred in the 200 pixel wide window, and the arrow lies 6 pixels inside
    // its right edge: a panel of 180 gives 184.
    int NextArrow() { return 100 + calendar.GetPanelSize().cx / 2 - 6; }
    std::string Selected()
    {
        return Text(calendar.GetSelectionBound(TRUE)) + ".." + Text(calendar.GetSelectionBound(FALSE));
    }

    Parent parent;
    CZynCalendar calendar;
};

TEST_F(ZynCalendarTest, AClickSelectsOneDay)
{
    Click(Day(2024, 1, 10));
    Click(Day(2024, 1, 10));
    EXPECT_EQ(Selected(), "2024-01-10..2024-01-10");
    // The second click on the selected day changes nothing and is not reported.
    EXPECT_EQ(parent.selections, 1);
    // The grey 2nd of February stands below the 26th.
    const CRect cell = calendar.GetDateRect(Day(2024, 1, 26));
    // Three pixels below a cell is the row of the next week, so this hits the grey day. Choosing
    // it also turns the page, which is the one month change.
    test::Click(calendar, cell.left + 3, cell.bottom + 3);
    EXPECT_EQ(Selected(), "2024-02-02..2024-02-02");
    EXPECT_EQ(parent.selections, 2);
    EXPECT_EQ(parent.months, 1);
}

TEST_F(ZynCalendarTest, ASecondClickOnADayOfTheNextMonthMeansTheSameDay)
{
    const CRect cell = calendar.GetDateRect(Day(2024, 1, 26)); // above the grey 2nd of February
    // The first click already turns the page to February, which puts another day under the mouse.
    // The second must still mean the day that was first hit.
    test::DoubleClick(calendar, cell.CenterPoint().x, cell.CenterPoint().y + cell.Height());
    EXPECT_EQ(Selected(), "2024-02-02..2024-02-02");
}

TEST_F(ZynCalendarTest, TodayIsMarkedAnewAfterMidnight)
{
    calendar.SelectDate(COleDateTime::GetCurrentTime(), FALSE, FALSE, TRUE);
    test::Settle();
    const test::Picture yesterday = test::TakeWindow(calendar);
    // A whole day passes with no input; the calendar itself must move the mark.
    platform::MoveClock(24 * 60 * 60 * 1000);
    test::Settle();
    const test::Picture today = test::TakeWindow(calendar);
    EXPECT_GT(test::Differences(yesterday, today), 0);
    // A full repaint must change nothing more, so the earlier update left no old pixels behind.
    calendar.RedrawWindow();
    EXPECT_EQ(test::Differences(today, test::TakeWindow(calendar)), 0);
}

TEST_F(ZynCalendarTest, NoTwoWeekdaysHaveTheSameHeading)
{
    for (LPCTSTR locale : {u"en-US", u"de-DE", u"ar-EG", u"he-IL"}) {
        platform::Answers().userLocale = locale;
        CZynCalendarLocaleScope usersLanguage;
        std::set<std::u16string> names;
        // A set drops duplicates, so seven names are left just if no two columns share one.
        for (int column = 0; column < 7; ++column)
            names.insert(calendar.GetDayName(column).GetString());
        EXPECT_EQ(names.size(), 7u) << CStringA(locale).GetString();
    }
}

TEST_F(ZynCalendarTest, TheSelectionFollowsAScroll)
{
    // February has no 31st, so the day is cut to the 29th, and the wheel brings back January with
    // the 29th, not the 31st.
    test::Click(calendar, NextArrow(), 10);
    EXPECT_EQ(Selected(), "2024-02-29..2024-02-29");
    test::Wheel(1);
    EXPECT_EQ(Selected(), "2024-01-29..2024-01-29");
    test::Move(calendar, NextArrow(), 10);
    test::Press();
    // Holding the arrow for a second turns four pages, from January to May.
    test::Pass(1000);
    test::Release();
    EXPECT_EQ(Selected(), "2024-05-29..2024-05-29");
}

TEST_F(ZynCalendarTest, DraggingSelectsRangesAndWeeks)
{
    // With the last argument TRUE, a range that leaves its week grows to whole weeks: the 10th to
    // the 19th becomes Monday the 8th to Sunday the 21st. The 3rd to the 5th lie in one week and
    // stay as they are.
    calendar.EnableMultipleSelection(TRUE, -1, TRUE);
    test::Drag(calendar, At(Day(2024, 1, 3)), At(Day(2024, 1, 5)));
    EXPECT_EQ(Selected(), "2024-01-03..2024-01-05");
    EXPECT_EQ(parent.selections, 1);
    test::HoldKey(VK_CONTROL);
    // With Ctrl held, a click on a selected day takes it out of the selection.
    Click(Day(2024, 1, 3));
    test::ReleaseKey(VK_CONTROL);
    EXPECT_EQ(Selected(), "2024-01-04..2024-01-05");
    test::Drag(calendar, At(Day(2024, 1, 10)), At(Day(2024, 1, 19)));
    EXPECT_EQ(Selected(), "2024-01-08..2024-01-21");
}

TEST_F(ZynCalendarTest, KeysMoveAndExtend)
{
    calendar.SetFocus();
    // One day back from the 31st and then one week up gives the 23rd.
    test::Key(VK_LEFT);
    test::Key(VK_UP);
    EXPECT_EQ(Selected(), "2024-01-23..2024-01-23");
    test::Key(VK_END);
    test::Key(VK_RIGHT);
    EXPECT_EQ(Selected(), "2024-02-01..2024-02-01");
    calendar.EnableMultipleSelection(TRUE);
    test::Key({VK_SHIFT, VK_RIGHT});
    test::Key({VK_SHIFT, VK_RIGHT});
    EXPECT_EQ(Selected(), "2024-02-01..2024-02-03");
    // The first day stays the anchor, so Shift with the opposite arrow shortens the range.
    test::Key({VK_SHIFT, VK_LEFT});
    EXPECT_EQ(Selected(), "2024-02-01..2024-02-02");
}

TEST_F(ZynCalendarTest, LimitsHold)
{
    calendar.SetMinDate(Day(2024, 1, 5));
    calendar.SetMaxDate(Day(2024, 2, 10));
    EXPECT_FALSE(calendar.SetDate(Day(2024, 1, 4)));
    EXPECT_TRUE(calendar.GetDateRect(Day(2024, 1, 4)).IsRectEmpty());
    // The day would move to the end of February but is held at the maximum, and the second click
    // cannot carry it further.
    test::Click(calendar, NextArrow(), 10);
    test::Click(calendar, NextArrow(), 10);
    EXPECT_EQ(Selected(), "2024-02-10..2024-02-10");
    EXPECT_EQ(parent.months, 2);
    calendar.EnableMultipleSelection(TRUE, 2);
    // At most two days may be selected, so the 1st joins the 10th and the 2nd is refused. The text
    // shows just the lowest and highest day, not an unbroken range.
    EXPECT_TRUE(calendar.SelectDate(Day(2024, 2, 1), TRUE, FALSE, TRUE));
    EXPECT_FALSE(calendar.SelectDate(Day(2024, 2, 2), TRUE, FALSE, TRUE));
    EXPECT_EQ(Selected(), "2024-02-01..2024-02-10");
    calendar.EnableMultipleSelection(FALSE);
    // Switching multiple selection off here leaves no day selected, which GetDate reports as the
    // null date.
    EXPECT_EQ(calendar.GetDate(), CZynCommonTools::GetNullDate());
}

TEST_F(ZynCalendarTest, MonthsAreChosenWhileTheCaptionIsPressed)
{
    test::Move(calendar, 100, 10);
    test::Press();
    ASSERT_TRUE(calendar.m_hwndMonthPicker);
    const CRect row = calendar.GetDateRect(Day(2024, 1, 31));
    // The picker follows the held mouse; two rows below the caption is two months on, so letting
    // go there shows March.
    test::Move(calendar, 100, 10 + 2 * row.Height());
    test::Release();
    EXPECT_FALSE(calendar.m_hwndMonthPicker);
    EXPECT_FALSE(calendar.GetDateRect(Day(2024, 3, 1)).IsRectEmpty());

    test::Press();
    test::Key(VK_ESCAPE);
    EXPECT_FALSE(calendar.m_hwndMonthPicker);
    test::Release();
}

}
