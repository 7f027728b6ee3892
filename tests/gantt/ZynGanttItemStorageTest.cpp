/*
 * Exercises the Gantt model without a window: item storage with its links and archive format,
 * single items, the calendar periods of the time scale, the routes of links, and the reading of
 * percentages. Task builds bars as day offsets from one Monday, and the storage is handed the raw
 * pointers, which are not deleted here. The storage tests then compare items by index and by
 * pointer, so they depend on the order in which items were added. The remaining tests need no
 * storage and compare results with fixed dates, points or numbers.
 */
#include "gantt/ZynGanttItemStorage.h"

#include <random>

#include "gantt/ZynGanttItem.h"
#include "gantt/ZynGanttTimeScale.h"
#include "gantt/ZynGridPercentItem.h"
#include "support/Support.h"

namespace
{

const COleDateTime Monday(2027, 6, 14, 0, 0, 0);

// Both numbers count days, and the finish is derived from them: Task(u"Second", 1, 2) runs from
// Tuesday 0:00 to Thursday 0:00, which is Monday plus 3 days.
CZynGanttItem* Task(LPCTSTR name, double from, double days, int level = 0, BOOL group = FALSE)
{
    auto* item =
        new CZynGanttItem(name, Monday + COleDateTimeSpan(from), Monday + COleDateTimeSpan(from + days), 0, level);
    item->SetGroup(group);
    return item;
}

TEST(ZynGanttItemStorageTest, LinksNeverOutliveTheirItems)
{
    // The seed is fixed and the sequence of mt19937 is laid down by the C++ standard, so a failing
    // step can be repeated.
    std::mt19937 random(7);
    CZynGanttItemStorage storage;
    for (int step = 0; step < 3000; ++step) {
        // On an empty storage both indices are 0, so the link and the swap below are also tried
        // when there is no item at that index.
        const int count = storage.GetCount(), a = count ? int(random() % count) : 0,
                  b = count ? int(random() % count) : 0;
        switch (random() % 4) {
        case 0: storage.AddItem(Task(u"", step, 1)); break;
        // a and b may be equal, already linked, or linked the other way round. The checks after
        // the switch decide which links may remain.
        case 1: storage.AddConnection(storage.GetItem(a), storage.GetItem(b)); break;
        case 2: storage.Swap(a, b); break;
        case 3:
            // Removing only above 40 items keeps the storage well filled. The second index is
            // capped at the last item: with 42 items, a = 40 and b = 41, the call gets 40 and 41.
            if (count > 40)
                storage.RemoveItems(std::min(a, b), std::min(std::min(a, b) + 3, count - 1));
            break;
        }
        // Swaps and removals shift positions, so looking up an item by pointer must agree with its
        // place after each step.
        for (int i = 0; i < storage.GetCount(); ++i)
            ASSERT_EQ(storage.IndexOf(storage.GetItem(i)), i);
        CZynGanttConnectionArray links;
        storage.GetAllConnections(links);
        for (int i = 0; i < links.GetSize(); ++i) {
            ASSERT_TRUE(storage.Contains(links[i]->source) && storage.Contains(links[i]->target));
            ASSERT_NE(links[i]->source, links[i]->target);
            // Between two items a link may exist in one direction only. Asking for the ends in
            // reverse must therefore find nothing.
            ASSERT_FALSE(storage.FindConnection(links[i]->target, links[i]->source));
        }
    }
}

TEST(ZynGanttItemStorageTest, AChartComesBackFromAnArchiveAsItWas)
{
    CZynGanttItemStorage storage, read;
    storage.AddItem(Task(u"Group", 0, 3, 0, TRUE));
    storage.AddItem(Task(u"First", 0, 1, 1));
    storage.AddItem(Task(u"Second", 1, 2, 1));
    storage.GetItem(1)->SetProgress(0.4);
    storage.AddConnection(storage.GetItem(1), storage.GetItem(2), CZynGanttConnection::StartToStart);
    CMemFile file;
    {
        // The inner block matters: the archive flushes its buffer to the file when it is
        // destroyed, which has to happen before the file is rewound and read.
        CArchive archive(&file, CArchive::store);
        storage.Serialize(archive);
    }
    file.SeekToBegin();
    {
        CArchive archive(&file, CArchive::load);
        read.Serialize(archive);
    }
    ASSERT_EQ(read.GetCount(), 3);
    EXPECT_EQ(read.GetItem(1)->GetName(), u"First");
    EXPECT_EQ(read.GetItem(1)->GetProgress(), 0.4);
    EXPECT_EQ(read.GetItem(2)->GetFinish(), Monday + COleDateTimeSpan(3, 0, 0, 0));
    // The parent must be the group that was read, not the one that was stored, so this compares
    // pointers within the second storage.
    EXPECT_EQ(read.GetParentGroup(read.GetItem(2)), read.GetItem(0));
    const CZynGanttConnection* link = read.FindConnection(read.GetItem(1), read.GetItem(2));
    ASSERT_TRUE(link);
    EXPECT_EQ(link->type, CZynGanttConnection::StartToStart);
}

TEST(ZynGanttItemStorageTest, AnItemKeepsItsRules)
{
    // A finish before the start is accepted and leaves a milestone instead of a bar of negative
    // length.
    CZynGanttItem item(u"", Monday, Monday - COleDateTimeSpan(1, 0, 0, 0));
    EXPECT_TRUE(item.IsMilestone());
    item.SetProgress(1.5);
    EXPECT_EQ(item.GetProgress(), 1);
    // NaN fails each comparison with a limit, so cutting to the range from 0 to 1 isn't enough by
    // itself. It has to end as 0.
    item.SetProgress(std::nan(""));
    EXPECT_EQ(item.GetProgress(), 0);
}

TEST(ZynGanttTimeScaleTest, PeriodsFollowTheCalendar)
{
    const COleDateTime time(2028, 2, 29, 13, 52, 10); // a Tuesday
    // The unit selects a kind of calendar period, whose length may differ from it: 28 days give
    // the whole of February with its 29 days, two hours give the block from 12 to 16, and 30
    // minutes give the quarter from 13:45 to 14:00. Weeks start on Sunday, here 27 February.
    const struct {
        COleDateTimeSpan unit;
        COleDateTime start, end;
    } cases[] = {
        {{365, 0, 0, 0}, {2028, 1, 1, 0, 0, 0}, {2029, 1, 1, 0, 0, 0}},
        {{28, 0, 0, 0}, {2028, 2, 1, 0, 0, 0}, {2028, 3, 1, 0, 0, 0}},
        {{7, 0, 0, 0}, {2028, 2, 27, 0, 0, 0}, {2028, 3, 5, 0, 0, 0}},
        {{1, 0, 0, 0}, {2028, 2, 29, 0, 0, 0}, {2028, 3, 1, 0, 0, 0}},
        {{0, 2, 0, 0}, {2028, 2, 29, 12, 0, 0}, {2028, 2, 29, 16, 0, 0}},
        {{0, 1, 0, 0}, {2028, 2, 29, 13, 0, 0}, {2028, 2, 29, 14, 0, 0}},
        {{0, 0, 30, 0}, {2028, 2, 29, 13, 45, 0}, {2028, 2, 29, 14, 0, 0}},
    };
    for (const auto& c : cases) {
        const CZynGanttPeriod period = CZynGanttTimeScale::GetPeriod(c.unit, time);
        // Dates are fractions of a day in floating point, so ends are compared to half a second.
        EXPECT_NEAR((period.start - c.start).GetTotalSeconds(), 0, 0.5);
        EXPECT_NEAR((period.end - c.end).GetTotalSeconds(), 0, 0.5);
    }
}

TEST(ZynGanttTimeScaleTest, WalksEndWhereTheCalendarDoes)
{
    CZynGanttTimeScale scale;
    // COleDateTime ends with the year 9999, so two days are left from here.
    scale.leftMostTime = COleDateTime(9999, 12, 30, 0, 0, 0);
    scale.delta = COleDateTimeSpan(0, 1, 0, 0);
    int days = 0;
    // The count of 100 stops a walk that doesn't end by itself, so that it fails instead of
    // running on.
    scale.ForEachPeriod(COleDateTimeSpan(1, 0, 0, 0), 5000, [&](const CZynGanttPeriod&) { return ++days < 100; });
    EXPECT_LT(days, 3);
}

// Half hours are drawn as quarters, which are narrower.
TEST(ZynGanttTimeScaleTest, EveryCellHasRoomForItsText)
{
    const COleDateTime noon(2027, 6, 14, 12, 0, 0);
    for (const LONG letter : {6, 9, 12})
        for (const int seconds : {30, 60, 120, 300, 1200, 3600, 7200}) {
            // Only the two widths are filled in, so the choice of units has to manage with them
            // and needs no real font.
            TEXTMETRIC font{};
            font.tmAveCharWidth = letter;
            font.tmMaxCharWidth = 2 * letter;
            CZynGanttTimeScale scale;
            scale.delta = COleDateTimeSpan(0, 0, 0, seconds);
            CZynGanttChartHeader upper, lower;
            scale.ChooseUnits(upper, lower, font, 3);
            const CZynGanttPeriod cell = CZynGanttTimeScale::GetPeriod(lower.unit, noon);
            // The room needed is the length of the text times the average width: five characters
            // at 9 need 45 pixels.
            EXPECT_GE(scale.GetPixels(cell.end - cell.start), lower.Format(noon).GetLength() * letter)
                << letter << " " << seconds;
        }
}

TEST(ZynGanttTimeScaleTest, ALinkGoesAroundWhatIsInItsWay)
{
    using Route = std::vector<CPoint>;
    const CRect source(100, 5, 200, 17), after(250, 28, 300, 40), before(120, 28, 180, 40);
    auto make = [&](int type, const CRect& target, BOOL milestone = FALSE) {
        return CZynGanttRoute::Make(type, source, target, milestone, 23, 1);
    };
    // The points fit an origin at the source's top left corner (100, 5): 99 + 100 is its last
    // column, 155 + 100 lies five pixels inside the target, and 22 + 5 is the row above the
    // target's top.
    EXPECT_EQ(make(CZynGanttConnection::FinishToStart, after), (Route{{99, 6}, {155, 6}, {155, 22}}));
    // The target starts before the source ends, so the line leaves to the right, turns back at y =
    // 20 between the two bars, and comes down at x = 125.
    EXPECT_EQ(make(CZynGanttConnection::FinishToStart, before),
              (Route{{99, 6}, {104, 6}, {104, 15}, {25, 15}, {25, 22}}));
    // A milestone is met at its middle: 150 + 100 = 250, between 244 and 257.
    EXPECT_EQ(make(CZynGanttConnection::FinishToStart, CRect(244, 28, 257, 41), TRUE).back(), CPoint(150, 22));
}

TEST(ZynGridPercentItemTest, PastedTextIsAPercentage)
{
    CZynGridPercentItem item;
    item.SetValue(COleVariant(0.25), FALSE);
    // The item holds a fraction while the text is in hundredths, so 7,5 becomes 0.075. Decimal
    // comma, no-break space and percent sign are accepted.
    EXPECT_TRUE(item.TextToVar(u"7,5\u00A0%"));
    EXPECT_NEAR(item.GetValue().dblVal, 0.075, 1e-9);
    EXPECT_TRUE(item.TextToVar(u"50"));
    EXPECT_NEAR(item.GetValue().dblVal, 0.5, 1e-9);
    EXPECT_FALSE(item.TextToVar(u"half"));
}

TEST(ZynGridPercentItemTest, WhatIsAPercentage)
{
    // ParsePercent gives the number as typed, so 45 stays 45 and isn't divided by 100. Spaces may
    // separate thousands, but a second point, a trailing sign or a point without digits is
    // refused.
    const struct {
        LPCTSTR text;
        double number; // below -1000: none
    } cases[] = {{u"45", 45}, {u"45,5", 45.5},  {u" 1 000.25", 1000.25}, {u"-10", -10}, {u"+.5", 0.5},
                 {u"", -1e9}, {u"1.2.3", -1e9}, {u"ten", -1e9},          {u"5-", -1e9}, {u".", -1e9}};
    for (const auto& c : cases) {
        double number = 0;
        EXPECT_EQ(CZynGridPercentItem::ParsePercent(c.text, number), c.number > -1000) << CStringA(c.text).GetString();
        if (c.number > -1000) {
            EXPECT_NEAR(number, c.number, 1e-9);
        }
    }
}

}
