/*
 * Checks the clock that tests can stop and the types that hold dates. A stopped clock is moved by
 * Sleep and MoveClock alone, and tick count, processor time and date must follow it by the same
 * amount. The date tests compare different ways to the same moment and try the ends of the range.
 */
#include <cstring>

#include <gtest/gtest.h>

#include "platform/platform.h"

TEST(TimeTest, AStoppedClockMovesAllTimesTogether)
{
    // Two seconds from here lead into the leap day. The day of the week is given as 0, although
    // that day was a Wednesday.
    platform::StopClockAt({2024, 2, 0, 28, 23, 59, 59, 0});
    DWORD ticks = GetTickCount();
    auto processor = clock();
    Sleep(1500);
    platform::MoveClock(500);
    EXPECT_EQ(GetTickCount() - ticks, 2000u);
    EXPECT_EQ(clock() - processor, 2 * CLOCKS_PER_SEC);
    EXPECT_EQ(COleDateTime::GetCurrentTime().Format(u"%Y-%m-%d %H:%M:%S"), u"2024-02-29 00:00:01");
    EXPECT_EQ(CTime::GetCurrentTime().Format(u"%m-%d %H:%M:%S"), u"02-29 00:00:01");
    platform::RunClock();
    EXPECT_GE(GetTickCount() - ticks, 2000u);
}

TEST(TimeTest, FileTimesKeepSystemTimes)
{
    // The days of the week must be right, as all bytes are compared with what comes back. The
    // first moment is the zero of file times.
    for (SYSTEMTIME time : {SYSTEMTIME{1601, 1, 1, 1, 0, 0, 0, 0}, SYSTEMTIME{2024, 2, 4, 29, 23, 59, 58, 999}}) {
        FILETIME file{};
        SYSTEMTIME back{};
        ASSERT_TRUE(SystemTimeToFileTime(&time, &file) && FileTimeToSystemTime(&file, &back));
        EXPECT_EQ(std::memcmp(&time, &back, sizeof time), 0);
    }
    SYSTEMTIME impossible{2023, 2, 0, 29, 0, 0, 0, 0};
    FILETIME file{};
    EXPECT_FALSE(SystemTimeToFileTime(&impossible, &file));
}

TEST(TimeTest, EveryWayToAMomentGivesTheSameDate)
{
    COleDateTime day(2024, 3, 9, 0, 0, 0);
    // Most of these times are no exact binary fractions of a day, so the comparisons have to bear
    // rounding.
    for (int minute = 0; minute < 1440; minute += 7) {
        COleDateTimeSpan span(0, minute / 60, minute % 60, 0);
        COleDateTime direct(2024, 3, 9, minute / 60, minute % 60, 0);
        ASSERT_EQ(day + span, direct);
        ASSERT_EQ(direct - day, span);
        ASSERT_EQ(direct - span, day);
        ASSERT_EQ((direct + COleDateTimeSpan(1.0 / 3)) - COleDateTimeSpan(0, 8, 0, 0), direct);
        ASSERT_EQ(direct.GetHour() * 60 + direct.GetMinute(), minute);
    }
}

TEST(TimeTest, DatesBeforeTheFirstDay)
{
    COleDateTime date(1899, 12, 29, 6, 0, 0);
    // Before day 0 the whole part counts backwards, but the fraction is still the time of day: day
    // -1 at 6:00 is -1 - 0.25. So 7:00 is the smaller number though it is later, and comparisons
    // can't use the bare value.
    EXPECT_EQ(date.m_dt, -1.25);
    EXPECT_EQ(date.GetHour(), 6);
    EXPECT_EQ(date + COleDateTimeSpan(0, 18, 0, 0), COleDateTime(0.0));
    EXPECT_LT(date, COleDateTime(1899, 12, 29, 7, 0, 0));
    EXPECT_EQ(COleDateTime(0.0).GetStatus(), COleDateTime::valid);
    EXPECT_EQ(COleDateTime(100, 1, 1, 0, 0, 0).GetYear(), 100);
    for (auto bad : {COleDateTime(99, 1, 1, 0, 0, 0), COleDateTime(2023, 2, 29, 0, 0, 0), COleDateTime(1e7),
                     COleDateTime(9999, 12, 31, 0, 0, 0) + COleDateTimeSpan(1.0)})
        EXPECT_EQ(bad.GetStatus(), COleDateTime::invalid);
    COleDateTimeSpan span(-1, -2, 0, 0);
    EXPECT_EQ(span.GetDays(), -1);
    EXPECT_EQ(span.GetHours(), -2);
    EXPECT_EQ((-span).Format(u"%D %H:%M"), u"1 02:00");
}

TEST(TimeTest, ShortTextsLeaveOutWhatIsZero)
{
    LCID american = 0x0409;
    EXPECT_EQ(COleDateTime(2024, 5, 7, 0, 0, 0).Format(0, american), u"5/7/2024");
    EXPECT_EQ(COleDateTime(2024, 5, 7, 13, 0, 0).Format(0, american), u"5/7/2024 1:00:00 PM");
    EXPECT_EQ(COleDateTime(0.25).Format(0, american), u"6:00:00 AM");
    // With both parts zero, the time is shown, as the text would be empty otherwise.
    EXPECT_EQ(COleDateTime(0.0).Format(0, american), u"12:00:00 AM");
    EXPECT_EQ(COleDateTime(2024, 5, 7, 13, 0, 0).Format(VAR_DATEVALUEONLY, american), u"5/7/2024");
    EXPECT_EQ(COleDateTime(0.25).Format(VAR_TIMEVALUEONLY), COleDateTime(0.25).Format());
}

TEST(TimeTest, SmallRandomNumbers)
{
    srand(1);
    // The numbers that Microsoft's C library gives for seed 1; both names must draw from the same
    // sequence.
    EXPECT_EQ(rand(), 41);
    EXPECT_EQ(std::rand(), 18467);
    for (int i = 0; i < 1000; ++i)
        ASSERT_LE(rand(), RAND_MAX);
}
