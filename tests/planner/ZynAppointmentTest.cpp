#include "planner/ZynAppointment.h"

#include "planner/ZynPlannerDates.h"
#include "platform/system/Settings.h"
#include "support/Support.h"

namespace
{

COleDateTime At(int day, int hour = 0, int minute = 0)
{
    return COleDateTime(2024, 5, day, hour, minute, 0);
}

TEST(ZynAppointmentTest, KnowsItsDays)
{
    const struct {
        COleDateTime start, finish;
        BOOL allDay;
        std::vector<int> days;
        BOOL isLong, isLongAcrossDays;
    } cases[] = {
        {At(6, 9), At(6, 10), FALSE, {6}, FALSE, FALSE},
        {At(6, 9), At(6, 9), FALSE, {6}, FALSE, FALSE},
        {At(6), At(6), FALSE, {6}, FALSE, FALSE},
        {At(6, 22), At(7), FALSE, {6}, FALSE, FALSE},
        {At(6, 22), At(7, 0, 30), FALSE, {6, 7}, FALSE, TRUE},
        {At(6, 10), At(7, 10), FALSE, {6, 7}, TRUE, TRUE},
        {At(6), At(8), FALSE, {6, 7}, TRUE, TRUE},
        {At(6, 5), At(8, 3), TRUE, {6, 7, 8}, TRUE, TRUE},
    };
    for (const auto& expected : cases) {
        CZynAppointment appointment(expected.start, expected.finish, CString());
        appointment.SetAllDay(expected.allDay);
        std::vector<int> days;
        for (int day = 1; day < 20; ++day) {
            if (appointment.IsOnDate(At(day)))
                days.push_back(day);
        }
        const std::string name = CStringA(expected.start.Format(u"%d %H:%M")).GetString();
        EXPECT_EQ(days, expected.days) << name;
        EXPECT_EQ(appointment.IsAllOrMultiDay(FALSE), expected.isLong) << name;
        EXPECT_EQ(appointment.IsAllOrMultiDay(TRUE), expected.isLongAcrossDays) << name;
    }
}

TEST(ZynAppointmentTest, TimesAreWrittenAsTheUserDoes)
{
    const struct {
        const char16_t* locale;
        const char16_t *summary, *night;
    } cases[] = {{u"en-US", u"9:05am-1:30pm\r\nRun", u"May 6   10:00PM - May 7   1:00AM"},
                 {u"de-DE", u"09:05-13:30\r\nRun", u"06 Mai   22:00 - 07 Mai   01:00"}};
    const platform::AnswersScope scope;
    for (const auto& expected : cases) {
        platform::Answers().userLocale = expected.locale;
        const CZynAppointment appointment(At(6, 9, 5), At(6, 13, 30), u"Run");
        EXPECT_EQ(appointment.GetSummary(), expected.summary);
        EXPECT_EQ(CZynPlannerDates::FormatDateRange(At(6, 22), At(7, 1)), expected.night);
    }
}

TEST(ZynAppointmentTest, DaysSideBySideAreOnePiece)
{
    const auto place = [](CZynAppointment& appointment, int day, int top) {
        appointment.SetRect(CRect(day * 100, top, day * 100 + 100, top + 20), At(day));
        appointment.SetVisible(TRUE, At(day));
    };
    enum { Starts = CZynAppointmentPiece::StartsHere, Ends = CZynAppointmentPiece::EndsHere };

    CZynAppointment trip(At(6, 9), At(9, 18), CString());
    trip.ResetDraw();
    place(trip, 6, 0);
    place(trip, 7, 0);
    place(trip, 8, 40); // the next week's row
    place(trip, 9, 40);
    ASSERT_EQ(trip.GetViewPieces().size(), 2u);
    EXPECT_EQ(trip.GetRect(At(7)), CRect(600, 0, 800, 20));
    EXPECT_EQ(trip.GetRect(At(9)), CRect(800, 40, 1000, 60));
    EXPECT_EQ(trip.GetViewPieces()[0].flags, DWORD(Starts));
    EXPECT_EQ(trip.GetViewPieces()[1].flags, DWORD(Ends));

    // What ends at midnight has nothing on the day that begins then.
    CZynAppointment evening(At(6, 22), At(7), CString());
    evening.ResetDraw();
    place(evening, 6, 10);
    place(evening, 7, 10);
    ASSERT_EQ(evening.GetViewPieces().size(), 1u);
    EXPECT_EQ(evening.GetViewPieces()[0].flags, DWORD(Starts | Ends));
}

TEST(ZynAppointmentTest, LongOnesComeFirstInTheirDay)
{
    CZynAppointment early(At(6, 8), At(6, 9), u"early"), longer(At(6, 9), At(6, 11), u"longer"),
        small(At(6, 9), At(6, 10), u"a small letter"), capital(At(6, 9), At(6, 10), u"Big letter"),
        trip(At(6, 12), At(8, 12), u"trip"), dayBefore(At(5, 20), At(5, 21), u"before");
    CZynAppointmentArray list;
    for (CZynAppointment* appointment : {&capital, &trip, &small, &longer, &early, &dayBefore})
        list.Add(appointment);
    list.InsertAt(2, static_cast<CZynAppointment*>(nullptr));
    CZynAppointment::SortAppointments(list, CZynAppointment::SortLongFirst, FALSE);
    EXPECT_EQ(std::vector(list.begin(), list.end()),
              (std::vector{&dayBefore, &trip, &early, &longer, &small, &capital}));
    CZynAppointment::SortAppointments(list, CZynAppointment::SortByStart, FALSE);
    EXPECT_EQ(std::vector(list.begin(), list.end()),
              (std::vector{&dayBefore, &early, &longer, &small, &capital, &trip}));
}

TEST(ZynAppointmentTest, AGuardSeesTheEnd)
{
    auto* appointment = new CZynAppointment;
    CZynAppointmentGuard guard(appointment);
    EXPECT_TRUE(bool(guard));
    delete appointment;
    EXPECT_FALSE(bool(guard));
}

}
