// The cells of weeks and months.

#include "planner/ZynPlannerViewMonth.h"

#include "controls/ZynCalendar.h"
#include "core/ZynMessages.h"
#include "drawing/ReadableColor.h"
#include "planner/PlannerTest.h"
#include "planner/ZynPlannerDates.h"
#include "support/Picture.h"
#include "theme/ThemeRegistry.h"
#include "theme/ZynVisualManager.h"

namespace
{

using Dates = CZynPlannerDates;

// Shows weeks or months and measures inside their cells. Days are given as numbers in May 2024,
// where the 13th is a Monday; numbers above 31 run on into June.
struct ZynPlannerViewMonthTest : PlannerTest {
    // The first day of the week is set before the type, so that the view is laid out with it.
    void Show(int type, int firstDayOfWeek = 2)
    {
        planner.m_nFirstDayOfWeek = firstDayOfWeek;
        planner.SetType(type, TRUE);
        planner.AdjustLayout(TRUE);
    }
    CZynPlannerView& View() { return *planner.GetCurrentView(); }
    Picture Part(const Picture& picture, int day) { return picture.Part(View().GetDayRect(At(day))); }
    // Measured from the top of the day's own cell, so that days in different rows can be compared.
    int Line(CZynAppointment* appointment, int day)
    {
        return appointment->GetRect(At(day)).top - View().GetDayRect(At(day)).top;
    }
};

TEST_F(ZynPlannerViewMonthTest, EachDayIsWhereItsCellIs)
{
    // The 1st of May 2024 is a Wednesday. Weeks from Sunday would start on the 28th of April, but
    // a Saturday and Sunday that share a cell must follow each other, so that view starts on
    // Monday the 29th. Weeks from Saturday already have the two together and start on the 27th.
    const struct {
        int firstDayOfWeek;
        BOOL together;
        COleDateTime first;
    } cases[] = {{1, FALSE, COleDateTime(2024, 4, 28, 0, 0, 0)}, // a Sunday
                 {1, TRUE, COleDateTime(2024, 4, 29, 0, 0, 0)},
                 {2, TRUE, COleDateTime(2024, 4, 29, 0, 0, 0)},
                 {7, TRUE, COleDateTime(2024, 4, 27, 0, 0, 0)}};
    for (const auto& expected : cases) {
        // Leaving the month view first lets its weekend setting change while it isn't shown; Show
        // then builds it anew.
        planner.SetType(Planner::TypeDay, TRUE);
        planner.GetView(Planner::TypeMonth)->SetCompressWeekend(expected.together);
        Show(Planner::TypeMonth, expected.firstDayOfWeek);
        EXPECT_EQ(planner.GetDateStart(), expected.first);
        EXPECT_EQ(View().GetDayCount(), 35);
        for (int day = 0; day < 35; ++day) {
            const COleDateTime date = View().GetDay(day);
            // There and back: the middle of a day's cell must give the same day, also for the
            // halves of a shared weekend cell.
            EXPECT_EQ(View().GetDateFromPoint(View().GetDayRect(date).CenterPoint()), date);
        }
    }
}

TEST_F(ZynPlannerViewMonthTest, ABarThatHasNoRoomOnSaturdayGoesWhereNoOtherStands)
{
    Show(Planner::TypeMonth);
    Add(u"First", At(13), At(14, 12));
    // On the 13th First has the top line, so this one starts on the second. First is over by the
    // 15th, and Upper takes the top line from there.
    CZynAppointment* lower = Add(u"Lower", At(13, 22), At(18, 22));
    CZynAppointment* upper = Add(u"Upper", At(15, 17), At(20, 17));
    EXPECT_LT(Line(upper, 17), Line(lower, 17));
    EXPECT_EQ(Line(upper, 18), Line(upper, 17));
    // Saturday has half a cell and no room for the second line. Lower must not be moved up onto
    // Upper, which is still in the first.
    EXPECT_GT(Line(lower, 18), Line(upper, 18));
}

TEST_F(ZynPlannerViewMonthTest, ABarStaysAtOneHeightThroughItsWeek)
{
    Show(Planner::TypeMonth);
    CZynAppointment* early = Add(u"Early", At(13, 8), At(14, 12));
    // It ends at midnight as the 21st begins, so its last day is Monday the 20th, in the next row.
    CZynAppointment* bar = Add(u"Fair", At(14), At(21));
    CZynAppointment* other = Add(u"Other", At(15, 9), At(15, 10));
    EXPECT_GT(Line(bar, 14), Line(early, 14));
    EXPECT_EQ(Line(bar, 16), Line(bar, 14)); // though there is room above it
    // Early is over on the 14th, so the line above the bar is free again for this one.
    EXPECT_EQ(Line(other, 15), Line(early, 14));
    EXPECT_EQ(Line(bar, 20), Line(early, 14)); // the next row begins anew
    EXPECT_EQ(Line(bar, 18), Line(early, 14)); // a Saturday's half of its cell has no second line
    EXPECT_TRUE(bar->IsVisible(At(18)));
    EXPECT_EQ(bar->GetViewPieces().size(), 4u); // to Friday, Saturday, Sunday, the next week
}

TEST_F(ZynPlannerViewMonthTest, CellsWithoutRoomAreNoHarm)
{
    Show(Planner::TypeMonth);
    // Each lasts six days and a new one starts every second day, so up to three bars meet on a
    // day.
    for (int day = 1; day < 20; day += 2)
        Add(u"Fair", At(day), At(day + 6));
    // The last step leaves a window with neither width nor height, where cells have nothing to
    // divide; the number of days must not depend on that.
    for (int height = 160; height >= 0; height -= 4) {
        planner.MoveWindow(0, 0, height * 3, height);
        planner.AdjustLayout(TRUE);
    }
    EXPECT_EQ(View().GetDayCount(), 35);
}

TEST_F(ZynPlannerViewMonthTest, MouseMovesAndStretchesByDays)
{
    Show(Planner::TypeMonth);
    CZynAppointment* appointment = Add(u"Visit", At(15, 14), At(15, 15));
    // Taken by its middle, it moves eight days and keeps its time of day.
    Drag(planner, appointment->GetRect(At(15)).CenterPoint(), View().GetDayRect(At(23)).CenterPoint());
    EXPECT_EQ(appointment->GetStart(), At(23, 14));
    EXPECT_EQ(appointment->GetFinish(), At(23, 15));

    CZynAppointment* bar = Add(u"Fair", At(13), At(15));
    const CRect rect = bar->GetRect(At(13));
    // The last pixel on the right takes hold of the edge instead of the whole bar. Dropped on the
    // 17th, the bar includes that day and so ends at midnight of the 18th.
    Drag(planner, {rect.right - 1, rect.CenterPoint().y}, View().GetDayRect(At(17)).CenterPoint());
    EXPECT_EQ(bar->GetStart(), At(13));
    EXPECT_EQ(bar->GetStart() + bar->GetDuration(), At(18));
}

TEST_F(ZynPlannerViewMonthTest, KeysGoThroughDaysAndWeeks)
{
    // A month moves by one day sideways and by seven up or down. A week has two columns, Monday to
    // Wednesday and Thursday to Sunday, so sideways keeps the row: from Monday the 13th right to
    // Thursday the 16th, left to Thursday the 9th. Sunday shares the third row with Saturday, and
    // so goes left to Wednesday the 15th.
    const struct {
        int type, from, key, to;
    } cases[] = {
        {Planner::TypeMonth, 15, VK_LEFT, 14}, {Planner::TypeMonth, 15, VK_DOWN, 22},
        {Planner::TypeMonth, 15, VK_HOME, 13}, {Planner::TypeMonth, 15, VK_END, 19},
        {Planner::TypeMonth, 29, VK_DOWN, 36}, {Planner::TypeWeek, 13, VK_DOWN, 14},
        {Planner::TypeWeek, 13, VK_RIGHT, 16}, {Planner::TypeWeek, 13, VK_LEFT, 9},
        {Planner::TypeWeek, 17, VK_RIGHT, 21}, {Planner::TypeWeek, 19, VK_LEFT, 15},
        {Planner::TypeWeek, 19, VK_RIGHT, 22},
    };
    for (const auto& expected : cases) {
        // Each case starts from the same day view, so the place where the last one ended has no
        // influence.
        planner.SetType(Planner::TypeDay, TRUE);
        planner.SetDate(At(15), TRUE);
        Show(expected.type);
        planner.SetDate(At(expected.from), TRUE);
        planner.SetFocus();
        Key(expected.key);
        // Added as a span, because 36 is no day of May: 35 days after the 1st is the 5th of June.
        const COleDateTime wanted = At(1) + COleDateTimeSpan(expected.to - 1, 0, 0, 0);
        EXPECT_EQ(planner.GetDate(), wanted) << expected.from << " key " << expected.key;
        EXPECT_EQ(Dates::GetDay(planner.GetSelectionStart()), wanted);
        // The view must have followed when the key led out of it.
        EXPECT_GE(View().GetDayIndex(wanted), 0);
    }
}

TEST_F(ZynPlannerViewMonthTest, TheChosenDayIsSeenInEveryTheme)
{
    for (int theme = 0; theme <= 46; ++theme) {
        CZynVisualManager::SetManagerClass(ThemeRegistry::Prepare(theme));
        for (const int type : {Planner::TypeWeek, Planner::TypeMonth}) {
            SCOPED_TRACE(testing::Message() << "theme " << theme << ", view " << type);
            Show(type);
            planner.SetDate(At(14), TRUE);
            Settle();
            const Picture before = TakeWindow(planner);
            planner.SetDate(At(16), TRUE);
            Settle();
            const Picture after = TakeWindow(planner);
            // Both cells have to change, the 14th because it is no longer chosen and the 16th
            // because it now is.
            for (const int day : {14, 16})
                EXPECT_GT(Differences(Part(before, day), Part(after, day), 8), 50) << day;
        }
    }
    // The manager is set by a static call and would otherwise outlast this test.
    CZynVisualManager::SetManagerClass(nullptr);
}

TEST_F(ZynPlannerViewMonthTest, WeeksScrollWithoutAnEnd)
{
    Show(Planner::TypeMonth);
    const COleDateTime first = planner.GetDateStart();
    CScrollBar* bar = planner.GetScrollBarCtrl(SB_VERT);
    // One position of the scroll bar is one week, so three of them are 21 days.
    planner.SendMessage(WM_VSCROLL, MAKEWPARAM(SB_THUMBTRACK, bar->GetScrollPos() + 3), LPARAM(bar->m_hWnd));
    EXPECT_EQ(planner.GetDateStart(), first + COleDateTimeSpan(21, 0, 0, 0));
    for (int i = 0; i < 300; ++i)
        planner.SendMessage(WM_VSCROLL, SB_LINEUP, LPARAM(bar->m_hWnd));
    // Three weeks down and 300 up leave 297 before the start.
    EXPECT_EQ(planner.GetDateStart(), first - COleDateTimeSpan(297 * 7, 0, 0, 0));
}

TEST_F(ZynPlannerViewMonthTest, TheHostHearsOfWeeksThatScrollUnderADrag)
{
    Show(Planner::TypeMonth);
    Answer(ZYN_PLANNER_DATE_CHANGED, 0);
    const COleDateTime first = planner.GetDateStart();
    for (int i = 0; i < 2; ++i) { // the first time it has just got there
        // The low byte is the horizontal code, and 0xFF there asks for no sideways movement; the
        // high byte scrolls one line down. Of the two calls only one moves the view, so one week
        // and one message are expected.
        planner.OnScroll(MAKEWORD(0xFF, SB_LINEDOWN), 0, TRUE);
        Pass(600);
    }
    EXPECT_EQ(planner.GetDateStart(), first + COleDateTimeSpan(7, 0, 0, 0));
    EXPECT_EQ(asked[ZYN_PLANNER_DATE_CHANGED], 1);
}

TEST_F(ZynPlannerViewMonthTest, ADayThatHidesAppointmentsSaysSoWhetherItIsChosenOrNot)
{
    // Each theme comes twice, with the crowded 15th chosen and with the 14th chosen instead.
    for (const auto& [theme, chosen] :
         {std::pair{2, 15}, {37, 15}, {43, 15}, {44, 15}, {2, 14}, {37, 14}, {43, 14}, {44, 14}}) {
        CZynVisualManager::SetManagerClass(ThemeRegistry::Prepare(theme));
        planner.SetImages(0, RGB(255, 0, 255), TRUE);
        Show(Planner::TypeMonth);
        View().SetSelection(At(chosen), At(chosen, 23, 59), TRUE);
        Settle();
        const Picture before = Part(TakeWindow(planner), 15);
        // Taken from the empty day near the lower right, but left of the corner that is searched
        // below, as the background to compare with.
        const COLORREF ground = before.At(before.width - 20, before.height - 3);
        // Ten lessons of an hour each, more than the cell can show.
        for (int hour = 8; hour < 18; ++hour)
            Add(u"Lesson", At(15, hour), At(15, hour + 1));
        Settle();
        const Picture day = Part(TakeWindow(planner), 15);
        double contrast = 1;
        // Searches the last 14 by 9 pixels of the cell. The strongest contrast counts, since a
        // sign covers just a part of them.
        for (int x = day.width - 14; x < day.width; ++x)
            for (int y = day.height - 9; y < day.height; ++y)
                contrast = std::max(contrast, GetContrast(day.At(x, y), ground));
        EXPECT_GT(contrast, 2.3) << theme;
        // The next case takes its background from an empty day again.
        planner.RemoveAllAppointments(FALSE);
    }
    CZynVisualManager::SetManagerClass(nullptr);
}

TEST_F(ZynPlannerViewMonthTest, TheCalendarShowsTheMonthThatFillsTheView)
{
    CZynCalendar calendar;
    // Room for six weeks, so that the calendar can select all the 35 days of the view.
    calendar.EnableMultipleSelection(TRUE, 42, TRUE);
    calendar.Create(WS_CHILD | WS_VISIBLE, CRect(700, 0, 900, 180), CWnd::FromHandle(window), 3);
    planner.m_pCalendar = &calendar;
    planner.SetDate(At(31), TRUE);
    Show(Planner::TypeMonth);
    planner.SetFocus();
    Key(VK_NEXT); // from the 3rd of June to the 7th of July, where the chosen day is
    // The first visible date may belong to the month before; 15 days later is well inside the
    // month that is meant.
    const auto month = [&] {
        COleDateTime first, last;
        calendar.GetVisibleDates(first, last);
        return (first + COleDateTimeSpan(15, 0, 0, 0)).GetMonth();
    };
    EXPECT_EQ(planner.GetDate().GetMonth(), 7);
    // Of the 35 days, 28 are in June and seven in July, so June is shown although the chosen day
    // is in July.
    EXPECT_EQ(month(), 6);
    planner.SetDate(COleDateTime(2024, 8, 20, 0, 0, 0), TRUE); // clicked there; its week begins the view
    EXPECT_EQ(month(), 8);
    // Changing how weekends are shown can move the first day of the view, and the calendar's
    // selection has to go along.
    for (const BOOL together : {FALSE, TRUE}) { // weeks begin on Sunday or Monday then
        planner.m_nFirstDayOfWeek = 1;
        View().SetCompressWeekend(together);
        EXPECT_EQ(calendar.GetDate(), planner.GetDateStart());
    }
    // The planner keeps a plain pointer, so it is cleared before the calendar is destroyed.
    planner.m_pCalendar = nullptr;
    calendar.DestroyWindow();
}

TEST_F(ZynPlannerViewMonthTest, AWeekStaysBesideACalendarThatHasOneDaySelected)
{
    CZynCalendar calendar;
    calendar.Create(WS_CHILD | WS_VISIBLE, CRect(700, 0, 900, 180), CWnd::FromHandle(window), 3);
    planner.m_pCalendar = &calendar;
    // Acts as a host that shows whatever is picked in the calendar. This calendar has one day
    // selected, so if the planner's own update came back through here, it would ask for an
    // interval of one day and the week would be lost.
    window.on[ZYLM_CALENDAR_ON_SELCHANGED] = [&](HWND, WPARAM, LPARAM) {
        planner.SetDateInterval(calendar.GetDate(), calendar.GetDate(), TRUE);
        return 0;
    };
    const CPoint thursday = Middle(At(16, 10));
    Click(planner, thursday.x, thursday.y);
    EXPECT_EQ(calendar.GetDate(), At(16));
    EXPECT_EQ(planner.GetType(), Planner::TypeWorkWeek);
    planner.m_pCalendar = nullptr;
    calendar.DestroyWindow();
}

TEST_F(ZynPlannerViewMonthTest, TheCalendarMarksTheMonthsThatItShowsLater)
{
    CZynCalendar calendar;
    calendar.Create(WS_CHILD | WS_VISIBLE, CRect(700, 0, 900, 180), CWnd::FromHandle(window), 3);
    planner.m_pCalendar = &calendar;
    // The two know each other: the planner moves the calendar, and the calendar has its partner to
    // turn to for the days to mark.
    calendar.m_pPartner = &planner;
    // Start and end are the same, so even an appointment without length has to mark its day.
    const COleDateTime june(2024, 6, 10, 9, 0, 0), july(2024, 7, 10, 9, 0, 0);
    Add(u"June", june, june);
    Add(u"July", july, july);
    EXPECT_FALSE(calendar.IsDateMarked(june));
    calendar.SetWindowPos(nullptr, 0, 0, 200, 360, SWP_NOMOVE | SWP_NOZORDER); // room for two months
    EXPECT_TRUE(calendar.IsDateMarked(june));
    EXPECT_FALSE(calendar.IsDateMarked(july));
    // A negative delta turns towards later months and brings July into sight, which is when its
    // mark must appear.
    calendar.SendMessage(WM_MOUSEWHEEL, MAKEWPARAM(0, -WHEEL_DELTA), 0);
    EXPECT_TRUE(calendar.IsDateMarked(july));
    planner.m_pCalendar = nullptr;
    calendar.DestroyWindow();
}

TEST_F(ZynPlannerViewMonthTest, AnIntervalBecomesWholeWeeks)
{
    Show(Planner::TypeMonth);
    // The 8th is a Wednesday, so the view starts on Monday the 6th. Three days would fit in one
    // week, but two are the least shown. Fifteen days reach the 22nd and need three weeks; sixty
    // would need nine and are cut to six.
    for (const auto& [days, shown] : {std::pair{3, 14}, {15, 21}, {60, 42}}) {
        View().SetDateInterval(At(8), At(8) + COleDateTimeSpan(days - 1, 23, 59, 59));
        EXPECT_EQ(View().GetDayCount(), shown);
        EXPECT_EQ(planner.GetDateStart(), At(6));
    }
}

}
