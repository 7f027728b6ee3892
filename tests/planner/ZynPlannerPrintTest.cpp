/*
 * Prints planner views into a bitmap in memory and checks the result by the appointments' print
 * rectangles and by counting pixels. The fixture's Print runs a job from its preparation through
 * one page but leaves it open, because print rectangles are emptied when the job ends. Each test
 * therefore looks first and calls OnEndPrinting afterwards. Some tests use a month page directly
 * instead of going through the planner.
 */
#include "planner/ZynPlannerPrint.h"

#include "planner/PlannerTest.h"
#include "planner/ZynAppointmentStorage.h"
#include "planner/ZynPlannerPrintMonth.h"

namespace
{

struct ZynPlannerPrintTest : PlannerTest {
    ZynPlannerPrintTest()
    {
        CClientDC screen(&planner);
        paper.CreateCompatibleDC(&screen);
        sheet.CreateCompatibleBitmap(&screen, 800, 1100);
        paper.SelectObject(&sheet);
        info.m_rectDraw = CRect(0, 0, 800, 1100);
    }
    // The DC goes first, since members are destroyed in reverse order and the bitmap would
    // otherwise be deleted while still selected into it.
    ~ZynPlannerPrintTest() override { paper.DeleteDC(); }

    void Print()
    {
        planner.OnPreparePrinting(&info, nullptr);
        planner.OnBeginPrinting(&paper, &info);
        paper.FillSolidRect(info.m_rectDraw, RGB(255, 255, 255));
        planner.OnPrint(&paper, &info);
    }
    // The right and bottom edges are not counted, as usual for a CRect.
    int CountPixels(const CRect& rect, COLORREF color)
    {
        int count = 0;
        for (int y = rect.top; y < rect.bottom; ++y) {
            for (int x = rect.left; x < rect.right; ++x)
                count += paper.GetPixel(x, y) == color;
        }
        return count;
    }

    CDC paper;
    CBitmap sheet;
    CPrintInfo info;
};

TEST_F(ZynPlannerPrintTest, EachViewHasItsPage)
{
    const struct {
        int type, days, left, right;               // where the appointment stands, in hundreds
    } cases[] = {{Planner::TypeDay, 1, 0, 7},      // across the page
                 {Planner::TypeDay, 3, 4, 5},      // in the week beside the day
                 {Planner::TypeWorkWeek, 5, 0, 3}, // in the left column
                 {Planner::TypeMonth, 35, 2, 3},   // a Wednesday
                 {Planner::TypeSchedule, 1, 0, 7}};
    planner.m_nFirstDayOfWeek = 2;
    CZynAppointment* appointment = Add(u"Run", At(15, 9), At(15, 10));
    for (const auto& expected : cases) {
        planner.SetType(expected.type, TRUE);
        // Only the day view is given an interval; three days from the 15th end on At(17). The
        // other types bring their own number of days.
        if (expected.type == Planner::TypeDay)
            planner.SetDateInterval(At(15), At(14 + expected.days), TRUE);
        ASSERT_EQ(planner.GetViewDuration(), expected.days);
        // Kept from before the job, to show that printing leaves the place on the screen alone.
        const CRect onScreen = appointment->GetRect(At(15));
        Print();
        const CRect rect = appointment->GetPrintRect(At(15));
        // Whole division turns a position into its hundred, so 4 stands for 400 to 499.
        EXPECT_EQ(rect.left / 100, expected.left) << expected.type;
        EXPECT_EQ(rect.right / 100, expected.right) << expected.type;
        EXPECT_TRUE(appointment->IsPrintVisible(At(15)));
        EXPECT_EQ(appointment->GetRect(At(15)), onScreen);
        planner.OnEndPrinting(&paper, &info);
        EXPECT_TRUE(appointment->GetPrintRect(At(15)).IsRectEmpty());
    }
}

TEST_F(ZynPlannerPrintTest, AMonthIsPrintedToItsLastDay)
{
    // April begins on a Thursday and fits in five weeks. May has five or six days of April before
    // it, and 31 more make at least 36, so it needs a sixth week.
    for (auto [month, days] : {std::pair(4, 35), {5, 42}}) { // May 2027 begins on a Saturday
        // The using declaration makes the inherited method callable from the test.
        struct : CZynPlannerPrintMonth {
            using CZynPlannerPrintMonth::GetDayCount;
        } page;
        page.SetDate(COleDateTime(2027, month, 10, 0, 0, 0));
        EXPECT_EQ(page.GetDayCount(), days);
    }
}

TEST_F(ZynPlannerPrintTest, DaysOfOtherMonthsAreDarkerWhicheverDayIsChosen)
{
    planner.SetType(Planner::TypeMonth, TRUE);
    const COleDateTime first = planner.GetDateStart();
    std::vector<int> dark;
    // The second choice is itself a day of April, which must not make April the month that is
    // printed light.
    for (const COleDateTime& chosen : {At(15), first}) {
        planner.SetDate(chosen, TRUE);
        ASSERT_EQ(planner.GetDate(), chosen);
        ASSERT_EQ(planner.GetDateStart(), first);
        Print();
        dark.push_back(CountPixels(CRect(140, 100, 142, 1100), CZynPlannerPrint::DarkGray));
        planner.OnEndPrinting(&paper, &info);
    }
    EXPECT_GT(dark[0], 0); // the last days of April
    EXPECT_EQ(dark[1], dark[0]);
}

TEST_F(ZynPlannerPrintTest, MonthsThatMeetBetweenTwoWeeksAreNamedInTheirOrder)
{
    planner.m_nFirstDayOfWeek = 2;
    // The 22nd of February and the 1st of March 2027 are both Mondays, so each month has a whole
    // row and neither begins inside a week.
    planner.SetDateInterval(COleDateTime(2027, 2, 22, 0, 0, 0), COleDateTime(2027, 3, 7, 0, 0, 0), TRUE);
    CZynPlannerPrintMonth page;
    page.OnPreparePrinting(&info);
    page.OnBeginPrinting(&paper, &info, &planner);
    const CString caption = page.GetPageCaption();
    EXPECT_LT(caption.Find(u"February"), caption.Find(u"March"));
}

TEST_F(ZynPlannerPrintTest, TheLastHourIsThereWhateverThePagesHeight)
{
    planner.SetType(Planner::TypeDay, TRUE);
    const CZynAppointment* appointment = Add(u"Late", At(15, 23), At(15, 23, 59));
    // Thirty heights in a row give different remainders when the page is divided into hours, and
    // rounding must not push the last one off the page.
    for (int height = 1000; height < 1030; ++height) {
        info.m_rectDraw.bottom = height;
        Print();
        EXPECT_TRUE(appointment->IsPrintVisible(At(15))) << height;
        planner.OnEndPrinting(&paper, &info);
    }
}

TEST_F(ZynPlannerPrintTest, BothHalvesOfAPageShowTheSameAppointment)
{
    planner.SetType(Planner::TypeDay, TRUE);
    planner.SetDateInterval(At(15), At(16), TRUE);
    const COLORREF green = RGB(10, 200, 10);
    // A colour of its own lets the appointment be found by an exact match in each half.
    Add(u"Run", At(15, 9), At(15, 10))->SetDurationColor(green);
    Print();
    EXPECT_GT(CountPixels(CRect(0, 0, 400, 1100), green), 50);
    EXPECT_GT(CountPixels(CRect(400, 0, 800, 1100), green), 50);
}

TEST_F(ZynPlannerPrintTest, AppointmentsMayGoWhileAJobRuns)
{
    planner.SetType(Planner::TypeMonth, TRUE);
    CZynAppointment* appointment = Add(u"Run", At(15, 9), At(15, 10));
    AddSeries(u"Again", 8);
    Print();
    // The job is still open here, so the next OnPrint has to manage without an appointment that
    // was there for the first page.
    planner.GetStorage()->Remove(appointment);
    planner.OnPrint(&paper, &info);
    planner.DestroyWindow(); // with its appointments
    planner.OnPrint(&paper, &info);
    planner.OnEndPrinting(&paper, &info);
}

}
