/*
 * Calculates the days of daily, weekly, monthly and yearly series. For a pattern rule, GetFrom
 * turns a day into an occurrence index with GetIndexFrom, turns that back into a day with
 * GetDayAt, and then applies the limit; day 0 means that there is none. Both conversions count
 * from the start date, so they must stay inverse to each other. Cloning, comparing and storing go
 * through property lists and tables of setters, whose order has to agree. The registrator gives
 * each class the number that is stored with its rules.
 */
#include "planner/ZynRecurrenceRule.h"

#include <bit>
#include <cmath>

#include "core/ZynCommonTools.h"
#include "planner/ZynAppointmentProperty.h"
#include "planner/ZynPlannerDates.h"

namespace
{

constexpr int LastDay = 2958465; // 31 December 9999

// The numbers of the values. Those of the patterns begin with Pattern.
enum Property : UINT { StartDate = 100, StartTime, FinishTime, LimitType, LimitCount, LimitDate, Pattern };

// Takes 64 bits because index times interval may exceed an int. Whatever lies past the calendar's
// end becomes 0, for none.
int ToDay(std::int64_t day)
{
    return day > LastDay ? 0 : int(day);
}

COleDateTime ToDate(int day)
{
    return COleDateTime(DATE(day));
}

int GetWeekday(int day) // 0 is Monday
{
    // Day 2 is 1 January 1900, a Monday. The second modulo keeps days before it in range: day 0
    // gives -2, then 5, a Saturday.
    return ((day - 2) % 7 + 7) % 7;
}

// Months are counted from the year 0.
int GetMonthOf(int day)
{
    // January 2024 is 2024 * 12 = 24288, so adding an interval needs no carry between months and
    // years.
    const COleDateTime date = ToDate(day);
    return date.GetYear() * 12 + date.GetMonth() - 1;
}

int GetDayOf(std::int64_t month, int dayInMonth)
{
    // The reverse of GetMonthOf. The day must exist in that month; GetDayInMonth sees to that for
    // the callers.
    return month >= 10000 * 12 ? 0 : int(COleDateTime(int(month / 12), int(month % 12) + 1, dayInMonth, 0, 0, 0).m_dt);
}

int DivideUp(int value, int divisor)
{
    // Rounds up, and gives 0 for days before the start: 7 by 3 is 3, 6 by 3 is 2. Subtracting
    // first avoids the overflow of adding the divisor.
    return value <= 0 ? 0 : (value - 1) / divisor + 1;
}

// Of occurrences that lie one or more months apart, with one in each of these months.
template <class GetDayAt>
int FindIndexFrom(int day, int estimate, GetDayAt getDayAt)
{
    // The estimate names the right month, but its occurrence may lie earlier in it than the day;
    // then the next one is right. A 0 keeps the estimate, and GetFrom then finds no day there
    // either.
    const int found = getDayAt(estimate);
    return found && found < day ? estimate + 1 : estimate;
}

void AddNumbers(CZynAppointmentPropertyList& properties, std::initializer_list<int> values)
{
    // Numbers follow each other from Pattern on, so the callers must list the values in the order
    // of the tables below, by which ReadNumbers fetches them.
    UINT id = Pattern;
    for (const int value : values)
        properties.Set(id++, new CZynAppointmentProperty(value));
}

// Pairs a getter with its setter, so that one table serves both property lists and archives.
template <class Rule>
struct Setter {
    int (Rule::*get)() const;
    void (Rule::*set)(int);
};

template <class Rule, size_t Count>
void ReadNumbers(Rule& rule, const CZynAppointmentPropertyList& properties, const Setter<Rule> (&values)[Count])
{
    for (size_t i = 0; i < Count; ++i) {
        // Called straight from the array, GCC 12 takes the first setter for all when it looks for undefined behaviour.
        const auto set = values[i].set;
        // A value that is not in the list leaves the member as it is.
        if (int value; properties.Read(UINT(Pattern + i), value))
            (rule.*set)(value);
    }
}

// Loading goes through the setters, which keep out what no calendar has.
template <class Rule, size_t Count>
void SerializeNumbers(Rule& rule, CArchive& archive, const Setter<Rule> (&values)[Count])
{
    for (const Setter<Rule>& member : values) {
        int value = (rule.*member.get)();
        if (archive.IsStoring()) {
            archive << value;
        } else {
            archive >> value;
            (rule.*member.set)(value);
        }
    }
}

using Daily = CZynRecurrenceRuleDaily;
// The position in these tables is both the property number and the place in the archive.
// Reordering one makes stored rules load into the wrong members and has to be matched in
// GetProperties.
constexpr Setter<Daily> dailyValues[] = {{&Daily::GetType, &Daily::SetType},
                                         {&Daily::GetInterval, &Daily::SetInterval}};

using Weekly = CZynRecurrenceRuleWeekly;
constexpr Setter<Weekly> weeklyValues[] = {{&Weekly::GetInterval, &Weekly::SetInterval},
                                           {&Weekly::GetDays, &Weekly::SetDays}};

using Monthly = CZynRecurrenceRuleMonthly;
constexpr Setter<Monthly> monthlyValues[] = {{&Monthly::GetMode, &Monthly::SetMode},
                                             {&Monthly::GetDay, &Monthly::SetDay},
                                             {&Monthly::GetDayInterval, &Monthly::SetDayInterval},
                                             {&Monthly::GetOrdinal, &Monthly::SetOrdinal},
                                             {&Monthly::GetDayKind, &Monthly::SetDayKind},
                                             {&Monthly::GetOrdinalInterval, &Monthly::SetOrdinalInterval}};

using Yearly = CZynRecurrenceRuleYearly;
constexpr Setter<Yearly> yearlyValues[] = {
    {&Yearly::GetMode, &Yearly::SetMode},       {&Yearly::GetDateMonth, &Yearly::SetDateMonth},
    {&Yearly::GetDay, &Yearly::SetDay},         {&Yearly::GetOrdinal, &Yearly::SetOrdinal},
    {&Yearly::GetDayKind, &Yearly::SetDayKind}, {&Yearly::GetOrdinalMonth, &Yearly::SetOrdinalMonth}};

// The schema is that of the object's own class, which may be a program's.
bool HasStoredID(UINT schema)
{
    return schema >= 2;
}

}

IMPLEMENT_SERIAL(CZynRecurrenceBaseRule, CObject, VERSIONABLE_SCHEMA | 2)
IMPLEMENT_DYNAMIC(CZynRecurrencePatternRule, CZynRecurrenceBaseRule)
IMPLEMENT_SERIAL(CZynRecurrenceRuleDaily, CZynRecurrencePatternRule, VERSIONABLE_SCHEMA | 2)
IMPLEMENT_SERIAL(CZynRecurrenceRuleWeekly, CZynRecurrencePatternRule, VERSIONABLE_SCHEMA | 2)
IMPLEMENT_SERIAL(CZynRecurrenceRuleMonthly, CZynRecurrencePatternRule, VERSIONABLE_SCHEMA | 2)
IMPLEMENT_SERIAL(CZynRecurrenceRuleYearly, CZynRecurrencePatternRule, VERSIONABLE_SCHEMA | 2)

// --- What all rules share

void CZynRecurrenceBaseRule::SetStartDate(const COleDateTime& date)
{
    // Cut to midnight because the rules calculate with whole days.
    m_dtStart = CZynPlannerDates::GetDay(date);
}

void CZynRecurrenceBaseRule::SetLimitDate(const COleDateTime& date)
{
    m_dtLimit = CZynPlannerDates::GetDay(date);
}

void CZynRecurrenceBaseRule::SetTime(const COleDateTimeSpan& start, const COleDateTimeSpan& finish)
{
    // The start loses whole days and stays within its day, while the finish keeps them: 22:00 to
    // 2:00 is stored as 22 and 26 hours.
    m_spanStart = COleDateTimeSpan(0, start.GetHours(), start.GetMinutes(), start.GetSeconds());
    m_spanFinish = finish;
}

// Clone and IsEqual see only what is listed here. A new member has to be added here and in
// SetProperties, or copies lose it.
void CZynRecurrenceBaseRule::GetProperties(CZynAppointmentPropertyList& properties) const
{
    properties.RemoveAll();
    properties.Add(StartDate, new CZynAppointmentProperty(m_dtStart));
    properties.Add(StartTime, new CZynAppointmentProperty(m_spanStart));
    properties.Add(FinishTime, new CZynAppointmentProperty(m_spanFinish));
    properties.Add(LimitType, new CZynAppointmentProperty(m_nLimitType));
    properties.Add(LimitCount, new CZynAppointmentProperty(m_nLimitCount));
    properties.Add(LimitDate, new CZynAppointmentProperty(m_dtLimit));
}

void CZynRecurrenceBaseRule::SetProperties(const CZynAppointmentPropertyList& properties)
{
    // These go straight into the members, without the cutting that SetStartDate, SetLimitDate and
    // SetTime do.
    properties.Read(StartDate, m_dtStart);
    properties.Read(StartTime, m_spanStart);
    properties.Read(FinishTime, m_spanFinish);
    properties.Read(LimitType, m_nLimitType);
    properties.Read(LimitCount, m_nLimitCount);
    properties.Read(LimitDate, m_dtLimit);
}

COleDateTime CZynRecurrenceBaseRule::GetOccurrenceFrom(const COleDateTime& date) const
{
    COleDateTime found;
    // Walks from the start, one GetNextDate at a time. A date before the start gets no occurrence.
    if (m_dtStart <= date) {
        found = m_dtStart;
        while (!CZynPlannerDates::IsNull(found) && found < date) {
            const COleDateTime next = GetNextDate(found);
            found = next > found ? next : COleDateTime(); // a rule that goes back would never come to an end
        }
    }
    return found;
}

COleDateTime CZynRecurrenceBaseRule::GetNextDate(const COleDateTime& date) const
{
    // By itself the base rule occurs once, on its start date.
    return COleDateTime();
}

CZynRecurrenceBaseRule* CZynRecurrenceBaseRule::Clone() const
{
    // Creates the object's actual class, so a derived rule must be dynamically creatable. The
    // number is no property and is copied on its own.
    auto* clone = static_cast<CZynRecurrenceBaseRule*>(GetRuntimeClass()->CreateObject());
    CZynAppointmentPropertyList properties;
    GetProperties(properties);
    clone->SetProperties(properties);
    clone->m_nID = m_nID;
    return clone;
}

BOOL CZynRecurrenceBaseRule::IsEqual(const CZynRecurrenceBaseRule& other) const
{
    // The number tells kinds of rules apart, since different patterns use the same property
    // numbers.
    if (m_nID != other.m_nID)
        return FALSE;
    CZynAppointmentPropertyList mine, theirs;
    GetProperties(mine);
    other.GetProperties(theirs);
    return mine.IsEqual(theirs);
}

void CZynRecurrenceBaseRule::Serialize(CArchive& archive)
{
    if (archive.IsStoring()) {
        // The limit date goes before the count here, unlike in the property list; loading reads in
        // the same order.
        archive << m_dtStart << m_spanStart << m_spanFinish << m_nLimitType << m_dtLimit << m_nLimitCount;
        // The flag is masked out so that the bare schema number is compared, as when loading.
        if (HasStoredID(GetRuntimeClass()->m_wSchema & ~VERSIONABLE_SCHEMA))
            archive << m_nID;
        return;
    }
    // Asked once and kept, because CArchive forgets the schema after the first call.
    const UINT schema = archive.GetObjectSchema();
    archive >> m_dtStart >> m_spanStart >> m_spanFinish >> m_nLimitType >> m_dtLimit >> m_nLimitCount;
    const auto isDate = [](const COleDateTime& date) {
        return date.GetStatus() == COleDateTime::valid && COleDateTime(date.m_dt).GetStatus() == COleDateTime::valid;
    };
    // Written as "not less than" so that a span that is not a number fails as well.
    if (!isDate(m_dtStart) || !isDate(m_dtLimit) || !(std::abs(m_spanStart.m_span) < LastDay) ||
        !(std::abs(m_spanFinish.m_span) < LastDay))
        AfxThrowArchiveException(CArchiveException::genericException, archive.m_strFileName);
    m_nID = 0;
    if (HasStoredID(schema))
        archive >> m_nID;
    // Without a stored number, the class itself tells which one it is.
    if (m_nID == 0)
        m_nID = CZynRecurrenceRuleRegistrator::GetInstance().FindRule(GetRuntimeClass());
}

// --- Rules whose occurrences can be counted

COleDateTime CZynRecurrencePatternRule::GetFrom(int day) const
{
    // With a limit of 10 occurrences the indexes 0 to 9 pass and 10 ends the series. An occurrence
    // on the limit date itself still counts.
    const int index = GetIndexFrom(day);
    const int found = GetDayAt(index);
    if (found == 0)
        return COleDateTime();
    // The first one occurs whatever the limit says: the user put it there.
    if (index > 0 && GetLimitType() == AfterCount && index >= GetLimitCount())
        return COleDateTime();
    if (index > 0 && GetLimitType() == UntilDate && found > CZynPlannerDates::GetDayNumber(GetLimitDate()))
        return COleDateTime();
    return ToDate(found);
}

COleDateTime CZynRecurrencePatternRule::GetOccurrenceFrom(const COleDateTime& date) const
{
    if (date < GetStartDate())
        return COleDateTime();
    const int day = CZynPlannerDates::GetDayNumber(date);
    // Occurrences are at midnight, so a later time of the day has already missed that day's.
    return GetFrom(CZynPlannerDates::IsMidnight(date) ? day : day + 1);
}

COleDateTime CZynRecurrencePatternRule::GetNextDate(const COleDateTime& date) const
{
    // The time of day is dropped, so the search starts on the following day in any case.
    return date < GetStartDate() ? COleDateTime() : GetFrom(CZynPlannerDates::GetDayNumber(date) + 1);
}

// --- Daily

void CZynRecurrenceRuleDaily::GetProperties(CZynAppointmentPropertyList& properties) const
{
    // The base class has to go first, as it empties the list.
    CZynRecurrencePatternRule::GetProperties(properties);
    AddNumbers(properties, {m_nType, m_nInterval});
}

void CZynRecurrenceRuleDaily::SetProperties(const CZynAppointmentPropertyList& properties)
{
    CZynRecurrencePatternRule::SetProperties(properties);
    ReadNumbers(*this, properties, dailyValues);
}

void CZynRecurrenceRuleDaily::CorrectStartDate()
{
    const int weekday = GetWeekday(GetStartDay());
    // Saturday is 5 and moves by 2 days, Sunday by 1, both onto Monday.
    if (m_nType == Weekdays && weekday >= 5)
        SetStartDate(ToDate(GetStartDay() + 7 - weekday));
}

void CZynRecurrenceRuleDaily::Serialize(CArchive& archive)
{
    CZynRecurrencePatternRule::Serialize(archive);
    SerializeNumbers(*this, archive, dailyValues);
}

int CZynRecurrenceRuleDaily::GetDayAt(int index) const
{
    if (m_nType != Weekdays)
        return ToDay(GetStartDay() + std::int64_t(index) * m_nInterval);
    const int weekday = GetWeekday(GetStartDay());
    // Weeks of five workdays are counted from that Monday. Starting on a Wednesday (2), index 4
    // gives workday 6: one week and one day, the next Tuesday, 6 days after the start. A start at
    // the weekend counts as 5, so index 0 is the Monday after.
    const std::int64_t workday = std::min(weekday, 5) + std::int64_t(index); // since the Monday of the first week
    return ToDay(GetStartDay() - weekday + workday / 5 * 7 + workday % 5);
}

int CZynRecurrenceRuleDaily::GetIndexFrom(int day) const
{
    // With every 3 days, the 7th day after the start gives index 3, which falls on the 9th.
    if (m_nType != Weekdays)
        return DivideUp(day - GetStartDay(), m_nInterval);
    const int weekday = GetWeekday(GetStartDay());
    const int days = std::max(day - GetStartDay() + weekday, 0);
    // The reverse of GetDayAt. Starting on a Wednesday, the Saturday after gives 5 days and 5 - 2
    // = 3, the index of the next Monday. Days before the start give 0.
    return std::max(days / 7 * 5 + std::min(days % 7, 5) - std::min(weekday, 5), 0);
}

// --- Weekly

namespace
{

int CountDaysBefore(int days, int weekday)
{
    // Counts the selected days below the weekday's bit, that is, earlier in the same week.
    return std::popcount(unsigned(days) & ((1u << weekday) - 1));
}

int GetWeekdayAt(int days, int index)
{
    // Each round clears the lowest selected day. With Monday, Wednesday and Friday, index 1 clears
    // Monday and gives 2, Wednesday. The index must be less than the number of selected days.
    for (; index > 0; --index)
        days &= days - 1;
    return std::countr_zero(unsigned(days));
}

}

void CZynRecurrenceRuleWeekly::SetDays(int days)
{
    // At least one day stays selected, as GetDayAt and GetIndexFrom divide by or search for one.
    if (days & 0x7F)
        m_nDays = days & 0x7F;
}

void CZynRecurrenceRuleWeekly::GetProperties(CZynAppointmentPropertyList& properties) const
{
    CZynRecurrencePatternRule::GetProperties(properties);
    AddNumbers(properties, {m_nInterval, m_nDays});
}

void CZynRecurrenceRuleWeekly::SetProperties(const CZynAppointmentPropertyList& properties)
{
    CZynRecurrencePatternRule::SetProperties(properties);
    ReadNumbers(*this, properties, weeklyValues);
}

void CZynRecurrenceRuleWeekly::CorrectStartDate()
{
    // Onto the first selected day of a week, so that every week of the series is a whole one.
    const int move = GetWeekdayAt(m_nDays, 0) - GetWeekday(GetStartDay());
    // A first selected day that has passed is taken from the next week: Monday from a Tuesday is
    // -1, so 6 days on.
    SetStartDate(ToDate(GetStartDay() + (move < 0 ? move + 7 : move)));
}

void CZynRecurrenceRuleWeekly::Serialize(CArchive& archive)
{
    CZynRecurrencePatternRule::Serialize(archive);
    SerializeNumbers(*this, archive, weeklyValues);
}

int CZynRecurrenceRuleWeekly::GetDayAt(int index) const
{
    const int weekday = GetWeekday(GetStartDay()), count = std::popcount(unsigned(m_nDays));
    // Counts from the Monday of the first week, so selected days before the start are added. For
    // Monday, Wednesday and Friday every 2 weeks, starting on a Wednesday, index 2 is position 3:
    // the first day of the next active week, 12 days after the start.
    const std::int64_t position = std::int64_t(index) + CountDaysBefore(m_nDays, weekday);
    return ToDay(GetStartDay() - weekday + position / count * m_nInterval * 7 +
                 GetWeekdayAt(m_nDays, int(position % count)));
}

int CZynRecurrenceRuleWeekly::GetIndexFrom(int day) const
{
    const int weekday = GetWeekday(GetStartDay()), count = std::popcount(unsigned(m_nDays));
    const int days = std::max(day - GetStartDay() + weekday, 0), week = days / 7;
    int position = week / m_nInterval * count;
    // In a skipped week all days of the active week before it are over, which leads to the next
    // active one. In the example above, the Wednesday after the start is in week 1 of 2: position
    // 3, less 1, gives index 2.
    position += week % m_nInterval ? count : CountDaysBefore(m_nDays, days % 7);
    return std::max(position - CountDaysBefore(m_nDays, weekday), 0);
}

// --- Days of a month

int CZynMonthDay::Find(int month, int year, int ordinal, int kind)
{
    // The loops below rely on the ordinal and kind that the rules' setters have clamped. Then a
    // fitting day is found within the month.
    const int length = CZynCommonTools::GetDaysInMonth(month, year);
    const int first = GetWeekday(int(COleDateTime(year, month, 1, 0, 0, 0).m_dt));
    const auto fits = [&](int day) {
        const int weekday = (first + day - 1) % 7;
        switch (kind) {
        case Day: return true;
        case Weekday: return weekday < 5;
        case WeekendDay: return weekday >= 5;
        // Single weekdays follow each other from Monday in the enumeration, so the difference is a
        // weekday counted from 0.
        default: return weekday == kind - Monday;
        }
    };
    // Searched from the end, because a weekday may occur four or five times in a month.
    if (ordinal == Last) {
        int day = length;
        while (!fits(day))
            --day;
        return day;
    }
    int day = 0;
    // Ordinals count from 0, so Second takes two rounds. In a month that begins on a Thursday, the
    // second Monday is found as 5, then 12.
    for (int left = ordinal; left >= 0; --left) {
        do
            ++day;
        while (!fits(day));
    }
    return day;
}

// --- Monthly

int CZynRecurrenceRuleMonthly::GetDayInMonth(int month, int year) const
{
    // The 31st becomes the 30th in April, so a month is never left out.
    return m_nMode == DayNumber ? std::min(m_nDay, CZynCommonTools::GetDaysInMonth(month, year))
                                : CZynMonthDay::Find(month, year, m_nOrdinal, m_nDayKind);
}

void CZynRecurrenceRuleMonthly::GetProperties(CZynAppointmentPropertyList& properties) const
{
    CZynRecurrencePatternRule::GetProperties(properties);
    AddNumbers(properties, {m_nMode, m_nDay, m_nDayInterval, m_nOrdinal, m_nDayKind, m_nOrdinalInterval});
}

void CZynRecurrenceRuleMonthly::SetProperties(const CZynAppointmentPropertyList& properties)
{
    CZynRecurrencePatternRule::SetProperties(properties);
    ReadNumbers(*this, properties, monthlyValues);
}

void CZynRecurrenceRuleMonthly::CorrectStartDate()
{
    // A 0 lies past the calendar's end, and the start then stays where it is.
    if (const int day = GetDayAt(0))
        SetStartDate(ToDate(day));
}

void CZynRecurrenceRuleMonthly::Serialize(CArchive& archive)
{
    CZynRecurrencePatternRule::Serialize(archive);
    SerializeNumbers(*this, archive, monthlyValues);
}

int CZynRecurrenceRuleMonthly::GetFirstMonth() const
{
    const int month = GetMonthOf(GetStartDay());
    // If the month's day is over before the start, the series begins a month later: the 10th with
    // a start on 15 March gives April.
    return GetDayOf(month, GetDayInMonth(month % 12 + 1, month / 12)) < GetStartDay() ? month + 1 : month;
}

int CZynRecurrenceRuleMonthly::GetDayAt(int index) const
{
    // Each month's day is found anew rather than from the occurrence before, so a 31st cut to 30
    // in April is 31 again in May. The year is checked before any calendar function gets it.
    const std::int64_t month = GetFirstMonth() + std::int64_t(index) * GetInterval();
    return month >= 10000 * 12 ? 0 : GetDayOf(month, GetDayInMonth(int(month % 12) + 1, int(month / 12)));
}

int CZynRecurrenceRuleMonthly::GetIndexFrom(int day) const
{
    // Every 3 months from January, a day in May is 4 months on and gives index 2, July. For 20
    // April the estimate is 1, and if the series falls on the 15th, FindIndexFrom moves on to 2.
    const int estimate = DivideUp(GetMonthOf(day) - GetFirstMonth(), GetInterval());
    return FindIndexFrom(day, estimate, [this](int index) { return GetDayAt(index); });
}

// --- Yearly

int CZynRecurrenceRuleYearly::GetDayInMonth(int year) const
{
    // 29 February becomes the 28th in years that aren't leap years.
    return m_nMode == Date ? std::min(m_nDay, CZynCommonTools::GetDaysInMonth(m_nDateMonth, year))
                           : CZynMonthDay::Find(m_nOrdinalMonth, year, m_nOrdinal, m_nDayKind);
}

void CZynRecurrenceRuleYearly::GetProperties(CZynAppointmentPropertyList& properties) const
{
    CZynRecurrencePatternRule::GetProperties(properties);
    AddNumbers(properties, {m_nMode, m_nDateMonth, m_nDay, m_nOrdinal, m_nDayKind, m_nOrdinalMonth});
}

void CZynRecurrenceRuleYearly::SetProperties(const CZynAppointmentPropertyList& properties)
{
    CZynRecurrencePatternRule::SetProperties(properties);
    ReadNumbers(*this, properties, yearlyValues);
}

void CZynRecurrenceRuleYearly::CorrectStartDate()
{
    if (const int day = GetDayAt(0))
        SetStartDate(ToDate(day));
}

void CZynRecurrenceRuleYearly::Serialize(CArchive& archive)
{
    CZynRecurrencePatternRule::Serialize(archive);
    SerializeNumbers(*this, archive, yearlyValues);
}

int CZynRecurrenceRuleYearly::GetFirstYear() const
{
    const int year = GetStartDate().GetYear();
    // As with months, a day that is over before the start moves the series to the next year.
    return GetDayOf(year * 12 + GetMonth() - 1, GetDayInMonth(year)) < GetStartDay() ? year + 1 : year;
}

int CZynRecurrenceRuleYearly::GetDayAt(int index) const
{
    const std::int64_t year = GetFirstYear() + std::int64_t(index);
    // Years past 9999 are turned away before GetDayInMonth is asked.
    return year >= 10000 ? 0 : GetDayOf(year * 12 + GetMonth() - 1, GetDayInMonth(int(year)));
}

int CZynRecurrenceRuleYearly::GetIndexFrom(int day) const
{
    // One occurrence a year makes the difference of years the index, or one less than it when the
    // day is already over.
    const int estimate = std::max(ToDate(day).GetYear() - GetFirstYear(), 0);
    return FindIndexFrom(day, estimate, [this](int index) { return GetDayAt(index); });
}

// --- The classes by their numbers

CZynRecurrenceRuleRegistrator& CZynRecurrenceRuleRegistrator::GetInstance()
{
    static CZynRecurrenceRuleRegistrator registrator;
    return registrator;
}

// The position plus 1 is the number that archives hold, so this order must stay.
CZynRecurrenceRuleRegistrator::CZynRecurrenceRuleRegistrator()
    : m_Classes{RUNTIME_CLASS(CZynRecurrenceRuleDaily), RUNTIME_CLASS(CZynRecurrenceRuleWeekly),
                RUNTIME_CLASS(CZynRecurrenceRuleMonthly), RUNTIME_CLASS(CZynRecurrenceRuleYearly)}
{
}

int CZynRecurrenceRuleRegistrator::RegisterRule(CRuntimeClass* ruleClass)
{
    if (!ruleClass || !ruleClass->IsDerivedFrom(RUNTIME_CLASS(CZynRecurrenceBaseRule)))
        return 0;
    // Numbers depend on the order of registration, so an application must register its classes in
    // the same order each time for stored numbers to fit.
    m_Classes.push_back(ruleClass);
    return int(m_Classes.size());
}

CZynRecurrenceBaseRule* CZynRecurrenceRuleRegistrator::CreateRule(int id) const
{
    if (id < 1 || id > int(m_Classes.size()))
        return nullptr;
    auto* rule = static_cast<CZynRecurrenceBaseRule*>(m_Classes[id - 1]->CreateObject());
    if (rule)
        rule->SetID(id);
    return rule;
}

int CZynRecurrenceRuleRegistrator::FindRule(const CRuntimeClass* ruleClass) const
{
    // Goes backwards so that an application's class, derived from a built-in one, is found before
    // the class that it is made from.
    for (int id = int(m_Classes.size()); id > 0; --id) {
        if (ruleClass->IsDerivedFrom(m_Classes[id - 1]))
            return id;
    }
    return 0;
}
