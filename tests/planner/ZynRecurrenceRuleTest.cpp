/*
 * Rules of recurrence are checked against a plain calendar that decides day by day whether a date
 * belongs to a series. AllSeries pairs a maker of rules with such a predicate; the parameterized
 * test walks the rule and compares its dates with those the predicate picks. The predicates
 * measure from the corrected start, so CorrectStartDate has to run before anything is compared.
 * Two further tests store a rule of a program's own class in an archive and query a daily
 * appointment across changes of the clocks.
 */
#include "planner/ZynRecurrenceRule.h"

#include <chrono>
#include <random>

#include "planner/ZynAppointment.h"
#include "planner/ZynAppointmentStorage.h"
#include "support/Support.h"

using namespace std::chrono;

namespace
{

// A calendar that knows nothing of rules: it looks at every day.

constexpr sys_days DayZero = year(1899) / 12 / 30;

// Counts whole days as COleDateTime does, so 1 January 1900 is 2 and a result can go straight into
// a DATE. DayZero itself would give 0, which the test takes for "no date", so the days compared
// must lie later.
int ToNumber(sys_days day)
{
    return int((day - DayZero).count());
}

int Weekday(sys_days day) // 0 is Monday
{
    // iso_encoding runs from 1 for Monday to 7 for Sunday; taking 1 off makes "weekday < 5" mean
    // Monday to Friday.
    return int(weekday(day).iso_encoding()) - 1;
}

int DaysIn(year_month_day date)
{
    return int(unsigned((date.year() / date.month() / last).day()));
}

// Whether the day is the first, second, ... or last (4) of its kind in its month.
bool IsOrdinal(sys_days day, int ordinal, int kind)
{
    // Kind 0 takes any day, 1 Monday to Friday, 2 Saturday and Sunday, and 3 to 9 a single
    // weekday, from Monday as 3 to Sunday as 9. The numbers must agree with those given to
    // SetDayKind.
    const auto isOfKind = [kind](sys_days day) {
        const int weekday = Weekday(day);
        return kind == 0 || (kind == 1 && weekday < 5) || (kind == 2 && weekday > 4) || kind == weekday + 3;
    };
    if (!isOfKind(day))
        return false;
    const year_month_day date(day);
    std::vector<sys_days> ofKind;
    // Gathers the month's matching days in order, so that the index is the ordinal. November 2024
    // begins on a Friday, so for kind 1 the list starts 1, 4, 5, and ordinal 1 is the 4th.
    for (int i = 1; i <= DaysIn(date); ++i) {
        if (const sys_days other = date.year() / date.month() / i; isOfKind(other))
            ofKind.push_back(other);
    }
    // Ordinal 4 is the last match, whether the month has four or five of them. For 0 to 3 the
    // index exists with any kind, since even 28 days hold each weekday four times.
    return ordinal == 4 ? day == ofKind.back() : day == ofKind[ordinal];
}

struct Series {
    const char* name;
    std::function<std::unique_ptr<CZynRecurrenceBaseRule>()> make;
    std::function<bool(sys_days start, sys_days day)> occurs; // the start is an occurrence
};

// Shows the series in googletest's messages. The hundred ordinal series share two names, so there
// the parameter's index has to tell them apart.
std::ostream& operator<<(std::ostream& stream, const Series& series)
{
    return stream << series.name;
}

// Turns the settings of a rule into a factory. They are captured by value because the factory is
// called long after the statement that made it.
template <class Rule, class Set>
auto Make(Set set)
{
    return [set] {
        auto rule = std::make_unique<Rule>();
        set(*rule);
        return rule;
    };
}

// Ignores the day, so 31 January to 1 February is 1, and December 2023 to February 2024 is 12 + 2
// - 12 = 2.
int MonthsBetween(sys_days start, sys_days day)
{
    const year_month_day a(start), b(day);
    return (int(b.year()) - int(a.year())) * 12 + int(unsigned(b.month())) - int(unsigned(a.month()));
}

using Daily = CZynRecurrenceRuleDaily;
using Weekly = CZynRecurrenceRuleWeekly;
using Monthly = CZynRecurrenceRuleMonthly;
using Yearly = CZynRecurrenceRuleYearly;

// The predicates work out the meaning of the settings from dates alone and don't ask the rule, so
// an error in the rule can't slip into the expectation.
std::vector<Series> AllSeries()
{
    std::vector<Series> all = {
        {"every day", Make<Daily>([](Daily&) {}), [](sys_days, sys_days) { return true; }},
        {"every 9 days", Make<Daily>([](Daily& rule) { rule.SetInterval(9); }),
         [](sys_days start, sys_days day) { return (day - start).count() % 9 == 0; }},
        {"weekdays", Make<Daily>([](Daily& rule) { rule.SetType(Daily::Weekdays); }),
         [](sys_days, sys_days day) { return Weekday(day) < 5; }},
        {"Monday, Wednesday, Sunday each third week", Make<Weekly>([](Weekly& rule) {
             rule.SetDays(Weekly::Monday | Weekly::Wednesday | Weekly::Sunday);
             rule.SetInterval(3);
         }),
         [](sys_days start, sys_days day) {
             const int weekday = Weekday(day);
             // Weeks count from the Monday of the week in which the series starts. For a start on
             // Wednesday, 28 February 2024, that is the 26th: Sunday, 3 March, is 6 days on and
             // still in week 0, and the next Monday that counts is 18 March, 21 / 7 = 3 weeks on.
             const sys_days firstMonday = start - days(Weekday(start));
             return (weekday == 0 || weekday == 2 || weekday == 6) && (day - firstMonday).count() / 7 % 3 == 0;
         }},
        {"Tuesdays", Make<Weekly>([](Weekly& rule) { rule.SetDays(Weekly::Tuesday); }),
         [](sys_days, sys_days day) { return Weekday(day) == 1; }},
        {"the 31st, or the month's last day", Make<Monthly>([](Monthly& rule) { rule.SetDay(31); }),
         [](sys_days, sys_days day) { return int(unsigned(year_month_day(day).day())) == DaysIn(day); }},
        {"the 29th of each fifth month", Make<Monthly>([](Monthly& rule) {
             rule.SetDay(29);
             rule.SetDayInterval(5);
         }),
         [](sys_days start, sys_days day) {
             const int last = DaysIn(day);
             // A month without a 29th gives its last day instead: in February 2023, min(28, 29) is
             // 28.
             return MonthsBetween(start, day) % 5 == 0 &&
                    int(unsigned(year_month_day(day).day())) == std::min(last, 29);
         }},
        {"29 February, or the 28th", Make<Yearly>([](Yearly& rule) {
             rule.SetDateMonth(2);
             rule.SetDay(29);
         }),
         [](sys_days, sys_days day) {
             const year_month_day date(day);
             return date.month() == February && int(unsigned(date.day())) == DaysIn(date);
         }},
    };
    // Crosses five ordinals with ten kinds, monthly and yearly, which adds 100 series. The lambdas
    // copy ordinal and kind, since they run after the loop has ended.
    for (int ordinal = 0; ordinal <= 4; ++ordinal) {
        for (int kind = 0; kind <= 9; ++kind) {
            all.push_back({"an ordinal day of each second month", Make<Monthly>([=](Monthly& rule) {
                               rule.SetMode(Monthly::OrdinalDay);
                               rule.SetOrdinal(ordinal);
                               rule.SetDayKind(kind);
                               rule.SetOrdinalInterval(2);
                           }),
                           [=](sys_days start, sys_days day) {
                               // The distance is measured from the start's month: a series that
                               // starts in March goes on in May.
                               return MonthsBetween(start, day) % 2 == 0 && IsOrdinal(day, ordinal, kind);
                           }});
            all.push_back({"an ordinal day of each November", Make<Yearly>([=](Yearly& rule) {
                               rule.SetMode(Yearly::OrdinalDay);
                               rule.SetOrdinalMonth(11);
                               rule.SetOrdinal(ordinal);
                               rule.SetDayKind(kind);
                           }),
                           [=](sys_days, sys_days day) {
                               return year_month_day(day).month() == November && IsOrdinal(day, ordinal, kind);
                           }});
        }
    }
    return all;
}

class ZynRecurrenceRuleTest : public testing::TestWithParam<Series>
{
};

TEST_P(ZynRecurrenceRuleTest, AgreesWithACalendarOverFiftyYears)
{
    // Both sides of a leap year, a century without a leap day, every weekday.
    for (const sys_days begin : {sys_days(year(2024) / 2 / 28), sys_days(year(2023) / 12 / 30),
                                 sys_days(year(2078) / 5 / 31), sys_days(year(1999) / 8 / 1)}) {
        // A new rule for each begin, since the limits set at the end of the body would cut the
        // next walk short.
        const auto rule = GetParam().make();
        rule->SetStartDate(COleDateTime(DATE(ToNumber(begin))));
        // Moves the start onto an occurrence. 30 December 2023 is a Saturday, for example, so the
        // Tuesdays can't start there.
        rule->CorrectStartDate();
        const sys_days start = DayZero + days(int(rule->GetStartDate().m_dt));
        ASSERT_GE(start, begin);
        ASSERT_TRUE(GetParam().occurs(start, start));

        std::vector<int> expected;
        // Looks at 18262 days, about fifty years; the window that begins in 2078 crosses 2100,
        // which has no 29 February.
        for (sys_days day = start; day < start + days(50 * 365 + 12); day += days(1)) {
            if (GetParam().occurs(start, day))
                expected.push_back(ToNumber(day));
        }
        std::vector<int> found;
        // A date of 0 says that nothing follows. No limit is set yet, so the last expected day has
        // to end the walk, and the loop relies on GetNextDate moving forward.
        for (COleDateTime date = rule->GetStartDate(); date.m_dt && date.m_dt <= expected.back();
             date = rule->GetNextDate(date))
            found.push_back(int(date.m_dt));
        ASSERT_EQ(found, expected);

        // It finds its way into the middle as well.
        std::mt19937 random(1);
        for (int i = 0; i < 200; ++i) {
            // Draws a day from the first occurrence up to, but not including, the last, so
            // lower_bound finds an entry. The fixed seed makes a failure repeatable.
            const int day = int(random() % unsigned(expected.back() - expected[0])) + expected[0];
            // If the day is itself an occurrence, GetOccurrenceFrom has to return it, whereas
            // GetNextDate goes on to the one behind.
            const int next = *std::lower_bound(expected.begin(), expected.end(), day);
            ASSERT_EQ(int(rule->GetOccurrenceFrom(COleDateTime(DATE(day))).m_dt), next);
        }

        // And ends where it is told to.
        rule->SetLimitType(CZynRecurrenceBaseRule::AfterCount);
        // The start counts as the first, so the seventh and last is expected[6]: it is still
        // found, and after it comes 0.
        rule->SetLimitCount(7);
        EXPECT_EQ(int(rule->GetOccurrenceFrom(COleDateTime(DATE(expected[6]))).m_dt), expected[6]);
        EXPECT_EQ(rule->GetNextDate(COleDateTime(DATE(expected[6]))).m_dt, 0);
        rule->SetLimitType(CZynRecurrenceBaseRule::UntilDate);
        // The limit date still belongs to the series. UntilDate also has to put the count aside,
        // since expected[8] is the ninth occurrence and past the 7 set above.
        rule->SetLimitDate(COleDateTime(DATE(expected[9])));
        EXPECT_EQ(int(rule->GetNextDate(COleDateTime(DATE(expected[8]))).m_dt), expected[9]);
        EXPECT_EQ(rule->GetNextDate(COleDateTime(DATE(expected[9]))).m_dt, 0);
    }
}

INSTANTIATE_TEST_SUITE_P(ZynRecurrenceRuleTest, ZynRecurrenceRuleTest, testing::ValuesIn(AllSeries()));

// What a program's own class of rules looks like, numbered by the program from 1.
class FullMoonRule : public CZynRecurrenceBaseRule
{
    // The macros make the class known by name, which the archive needs to create the right object
    // when it loads a pointer to the base class.
    DECLARE_SERIAL(FullMoonRule)
};
IMPLEMENT_SERIAL(FullMoonRule, CZynRecurrenceBaseRule, VERSIONABLE_SCHEMA | 1)

TEST(ZynRecurrenceRuleTestStored, ProgramsOwnRulesComeBack)
{
    const int id = CZynRecurrenceRuleRegistrator::GetInstance().RegisterRule(RUNTIME_CLASS(FullMoonRule));
    const std::unique_ptr<CZynRecurrenceBaseRule> rule(CZynRecurrenceRuleRegistrator::GetInstance().CreateRule(id));
    rule->SetStartDate(COleDateTime(2027, 1, 22, 0, 0, 0));
    CMemFile file;
    {
        // The block destroys the archive, which flushes its buffer into the file before that is
        // rewound and read.
        CArchive archive(&file, CArchive::store);
        // The number behind the rule shows that loading takes exactly the bytes that storing
        // wrote; one more or less would spoil it.
        archive << rule.get() << 4711;
    }
    file.SeekToBegin();
    CArchive archive(&file, CArchive::load);
    CZynRecurrenceBaseRule* read = nullptr;
    int behind = 0;
    archive >> read >> behind;
    const std::unique_ptr<CZynRecurrenceBaseRule> owner(read);
    EXPECT_TRUE(read->IsEqual(*rule));
    EXPECT_EQ(behind, 4711);
}

TEST(ZynRecurrenceRuleTestClock, NineStaysNineWhenTheClocksChange)
{
    setenv("TZ", "Europe/Berlin", 1);
    tzset();
    CZynAppointmentStorage storage;
    Daily rule;
    rule.SetStartDate(COleDateTime(2023, 1, 1, 0, 0, 0));
    // In Berlin 2:30 is skipped on 26 March 2023 and comes twice on 29 October 2023, so times
    // reckoned in elapsed seconds would shift.
    rule.SetTime(COleDateTimeSpan(0, 2, 30, 0), COleDateTimeSpan(0, 9, 0, 0));
    auto* master = new CZynAppointment;
    master->SetRecurrenceRule(&rule);
    storage.Add(master);
    // 730 days reach 30 December 2024 and so cross both changes of the clocks twice.
    for (int day = 0; day < 730; ++day) {
        const COleDateTime date = COleDateTime(2023, 1, 1, 0, 0, 0) + COleDateTimeSpan(day, 0, 0, 0);
        CZynAppointmentArray found;
        storage.Query(found, date, date + COleDateTimeSpan(0, 23, 59, 59));
        ASSERT_EQ(found.GetSize(), 1) << day;
        EXPECT_EQ(found[0]->GetStart(), COleDateTime(date.GetYear(), date.GetMonth(), date.GetDay(), 2, 30, 0));
        EXPECT_EQ(found[0]->GetFinish(), COleDateTime(date.GetYear(), date.GetMonth(), date.GetDay(), 9, 0, 0));
        delete found[0];
    }
    unsetenv("TZ");
    tzset();
}

}
