#include "planner/ZynAppointmentStorage.h"

#include <random>

#include "planner/ZynRecurrence.h"
#include "planner/ZynRecurrenceRule.h"
#include "support/Support.h"

namespace
{

COleDateTime At(int day, int hour = 0, int minute = 0) // of May 2024; the 6th is a Monday
{
    return COleDateTime(2024, 5, 1, hour, minute, 0) + COleDateTimeSpan(day - 1, 0, 0, 0);
}

// What a query gave, as "Text 6 09:00-09:15"; occurrences are deleted.
std::vector<std::string> Describe(CZynAppointmentBaseStorage& storage, const COleDateTime& from, const COleDateTime& to)
{
    CZynAppointmentArray found;
    storage.Query(found, from, to);
    std::vector<std::string> lines;
    for (CZynAppointment* appointment : found) {
        const CString text = appointment->GetDescription() + appointment->GetStart().Format(u" %d %H:%M-") +
                             appointment->GetFinish().Format(u"%H:%M");
        lines.push_back(CStringA(text).GetString());
        if (appointment->IsRecurrenceClone())
            delete appointment;
    }
    return lines;
}

std::vector<std::string> OnDay(CZynAppointmentBaseStorage& storage, int day)
{
    return Describe(storage, At(day), At(day, 23, 59));
}

using Lines = std::vector<std::string>;

CZynAppointment* MakeSeries(LPCWSTR text, const COleDateTimeSpan& start, const COleDateTimeSpan& finish, int days)
{
    CZynRecurrenceRuleWeekly rule;
    rule.SetStartDate(At(6));
    rule.SetTime(start, finish);
    rule.SetDays(days);
    auto* master = new CZynAppointment;
    master->SetDescription(text);
    master->SetRecurrenceRule(&rule);
    return master;
}

CZynAppointment* TakeOccurrence(CZynAppointmentBaseStorage& storage, int day)
{
    CZynAppointmentArray found;
    storage.Query(found, At(day), At(day, 23, 59));
    return found.GetSize() == 1 ? found[0] : nullptr;
}

class ZynAppointmentStorageTest : public testing::Test
{
protected:
    CZynAppointmentStorage storage;
};

// Against a list that is searched from one end to the other, while appointments come, go and move.
TEST_F(ZynAppointmentStorageTest, FindsWhatAPlainListFinds)
{
    std::mt19937 random(7);
    const auto number = [&random](int below) { return int(random() % unsigned(below)); };
    const auto setInterval = [&](CZynAppointment* appointment) {
        const COleDateTime start = At(number(200), number(24), number(4) * 15);
        const int minutes = number(5) == 0 ? number(20) * 24 * 60 : number(40) * 15;
        appointment->SetAllDay(number(8) == 0);
        appointment->SetInterval(start, start + COleDateTimeSpan(0, 0, minutes, 0));
    };
    std::vector<CZynAppointment*> all;
    for (int round = 0; round < 3000; ++round) {
        if (all.size() < 300 || number(3) == 0) {
            auto* appointment = new CZynAppointment;
            setInterval(appointment);
            ASSERT_TRUE(storage.Add(appointment));
            all.push_back(appointment);
        } else {
            const size_t index = size_t(number(int(all.size())));
            if (number(2)) {
                const COleDateTime old = all[index]->GetStart();
                setInterval(all[index]);
                ASSERT_TRUE(storage.Update(all[index], old, FALSE));
            } else {
                ASSERT_TRUE(storage.Remove(all[index]));
                all.erase(all.begin() + ptrdiff_t(index));
            }
        }
        if (round % 10)
            continue;
        const int day = number(200), days = number(10);
        CZynAppointmentArray found;
        storage.Query(found, At(day), At(day + days, 23, 59));
        std::vector<CZynAppointment*> expected, sorted(found.begin(), found.end());
        for (CZynAppointment* appointment : all) {
            bool isThere = false;
            for (int i = 0; i <= days; ++i)
                isThere |= appointment->IsOnDate(At(day + i)) != FALSE;
            if (isThere)
                expected.push_back(appointment);
        }
        std::sort(sorted.begin(), sorted.end());
        std::sort(expected.begin(), expected.end());
        ASSERT_EQ(sorted, expected) << round;
    }
}

TEST_F(ZynAppointmentStorageTest, WhatCrossesMidnightIsThereOnBothDays)
{
    storage.Add(new CZynAppointment(At(7, 23), At(8, 1), u"Late"));
    storage.Add(new CZynAppointment(At(7, 22), At(8, 0), u"Until midnight"));
    EXPECT_EQ(OnDay(storage, 7), (Lines{"Until midnight 07 22:00-00:00", "Late 07 23:00-01:00"}));
    EXPECT_EQ(OnDay(storage, 8), Lines{"Late 07 23:00-01:00"});
    storage.RemoveAll();

    storage.Add(MakeSeries(u"Night", {0, 22, 0, 0}, {0, 26, 0, 0}, CZynRecurrenceRuleWeekly::Monday));
    EXPECT_EQ(OnDay(storage, 13), Lines{"Night 13 22:00-02:00"});
    EXPECT_EQ(OnDay(storage, 14), Lines{"Night 13 22:00-02:00"});
    EXPECT_EQ(OnDay(storage, 15), Lines{});
}

TEST_F(ZynAppointmentStorageTest, OneOccurrenceChangesAlone)
{
    storage.Add(MakeSeries(u"Meeting", {0, 9, 0, 0}, {0, 9, 15, 0}, CZynRecurrenceRuleWeekly::Monday));

    CZynAppointment* moved = TakeOccurrence(storage, 13);
    const COleDateTime old = moved->GetStart();
    moved->SetInterval(At(14, 14), At(14, 15));
    EXPECT_TRUE(storage.Update(moved, old, FALSE));
    delete moved;
    CZynAppointment* renamed = TakeOccurrence(storage, 20);
    renamed->SetDescription(u"Workshop");
    EXPECT_TRUE(storage.Update(renamed, renamed->GetStart(), FALSE));
    delete renamed;
    EXPECT_TRUE(storage.Remove(TakeOccurrence(storage, 27)));

    const auto check = [](CZynAppointmentBaseStorage& storage) {
        EXPECT_EQ(Describe(storage, At(6), At(40)), (Lines{"Meeting 06 09:00-09:15", "Meeting 14 14:00-15:00",
                                                           "Workshop 20 09:00-09:15", "Meeting 03 09:00-09:15"}));
        EXPECT_EQ(OnDay(storage, 13), Lines{});
        CZynAppointment* master = storage.GetRecurrence(1);
        const auto* exception = master->GetRecurrence()->FindException(At(20));
        ASSERT_TRUE(exception);
        EXPECT_EQ(exception->properties.GetCount(), 1); // no more than the text
    };
    check(storage);

    // The same after it was stored and read.
    CMemFile file;
    {
        CArchive archive(&file, CArchive::store);
        archive.WriteObject(storage.GetRecurrence(1));
    }
    file.SeekToBegin();
    CArchive archive(&file, CArchive::load);
    CZynAppointmentStorage other;
    other.Add(static_cast<CZynAppointment*>(archive.ReadObject(RUNTIME_CLASS(CZynAppointment))));
    check(other);
}

TEST_F(ZynAppointmentStorageTest, ASeriesNeverTakesAnothersPlace)
{
    const auto make = [](LPCWSTR text) {
        return MakeSeries(text, {0, 9, 0, 0}, {0, 10, 0, 0}, CZynRecurrenceRuleWeekly::Monday);
    };
    CZynAppointment *first = make(u"First"), *second = make(u"Second"), *third = make(u"Third");
    first->SetRecurrenceID(7);
    second->SetRecurrenceID(7);
    EXPECT_TRUE(storage.Add(first));
    EXPECT_TRUE(storage.Add(second));
    EXPECT_TRUE(storage.Add(third));
    EXPECT_FALSE(storage.Add(first));
    EXPECT_EQ(first->GetRecurrenceID(), 7u);
    EXPECT_EQ(second->GetRecurrenceID(), 8u);
    EXPECT_EQ(third->GetRecurrenceID(), 9u);
    EXPECT_EQ(OnDay(storage, 6).size(), 3u);
}

TEST_F(ZynAppointmentStorageTest, AnAppointmentBecomesASeriesAndBack)
{
    auto* appointment = new CZynAppointment(At(6, 9), At(6, 10), u"Run");
    storage.Add(appointment);
    CZynRecurrenceRuleDaily rule;
    rule.SetStartDate(At(6));
    rule.SetTime({0, 9, 0, 0}, {0, 10, 0, 0});
    appointment->SetRecurrenceRule(&rule);
    EXPECT_TRUE(storage.Update(appointment, At(6, 9), FALSE));
    EXPECT_EQ(OnDay(storage, 8), Lines{"Run 08 09:00-10:00"});
    appointment->RemoveRecurrence();
    EXPECT_TRUE(storage.Update(appointment, At(6, 9), FALSE));
    EXPECT_EQ(OnDay(storage, 8), Lines{});
    EXPECT_EQ(OnDay(storage, 6), Lines{"Run 06 09:00-10:00"});
}

TEST_F(ZynAppointmentStorageTest, ResourcesKeepTheirOwn)
{
    CZynAppointmentMultiStorage rooms;
    for (UINT id : {30u, 10u, 20u})
        EXPECT_TRUE(rooms.AddStorage(id, new CZynAppointmentStorage, new CZynAppointmentResourceInfo(u"Room"), TRUE));
    auto* spare = new CZynAppointmentStorage;
    EXPECT_FALSE(rooms.AddStorage(10, spare, nullptr, FALSE));
    delete spare;
    CArray<UINT, UINT> ids;
    rooms.GetResourceIDs(ids);
    EXPECT_EQ(std::vector<UINT>(ids.begin(), ids.end()), (std::vector<UINT>{10, 20, 30}));

    EXPECT_TRUE(rooms.SetCurrentResourceID(20));
    auto* appointment = new CZynAppointment(At(6, 9), At(6, 10), u"Here");
    EXPECT_TRUE(rooms.Add(appointment));
    EXPECT_EQ(appointment->GetResourceID(), 20u);

    // It goes along when its resource changes.
    appointment->SetResourceID(30);
    EXPECT_TRUE(rooms.Update(appointment, At(6, 9), FALSE));
    EXPECT_EQ(OnDay(rooms, 6), Lines{});
    EXPECT_TRUE(rooms.SetCurrentResourceID(0));
    EXPECT_EQ(OnDay(rooms, 6), Lines{"Here 06 09:00-10:00"});
    EXPECT_TRUE(rooms.RemoveStorage(30));
    EXPECT_EQ(OnDay(rooms, 6), Lines{});
}

}
