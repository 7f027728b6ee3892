/*
 * Compares what PointGroups knows of runs of points with a plain walk over the same points. The
 * groups read through a callback, so after each change the tests call Touch or Forget, then Update
 * with the new count, and only then ask. One test does this with random edits, the other looks at
 * the order and spacing of x.
 */
#include <gtest/gtest.h>

#include <random>

#include "charts/series/PointGroups.h"

namespace
{

using Point = PointGroups::Point;

// What a walk over all of them finds.
void ExpectRight(const PointGroups& groups, const std::vector<Point>& points, int first, int last)
{
    // These starting values give way to the first point that is there; without one they are not
    // compared.
    double lowest = DBL_MAX, highest = -DBL_MAX, sum = 0;
    int count = 0;
    for (int i = first; i <= last; ++i) {
        if (!points[i].isThere)
            continue;
        lowest = std::min(lowest, points[i].y);
        highest = std::max(highest, points[i].y);
        sum += points[i].y;
        ++count;
    }
    const PointGroups::Run run = groups.Find(first, last);
    ASSERT_EQ(run.count, count) << first << ".." << last;
    ASSERT_EQ(run.isWhole, count == last - first + 1);
    for (const bool isThere : {true, false}) {
        // The expected answer is the first index with this state, or `last + 1` if the run has
        // none.
        int next = first;
        while (next <= last && points[next].isThere != isThere)
            ++next;
        ASSERT_EQ(groups.FindNext(first, last, isThere), next);
    }
    if (count == 0)
        return;
    ASSERT_EQ(run.lowest, lowest);
    ASSERT_EQ(run.highest, highest);
    // Several points may share the extreme, so the value at the index is compared and not the
    // index.
    ASSERT_EQ(points[run.low].y, lowest);
    ASSERT_EQ(points[run.high].y, highest);
    // Adding in another order rounds differently, hence the tolerance.
    ASSERT_NEAR(run.sumY, sum, 1e-6);
}

}

TEST(PointGroupsTest, AnyRunIsKnownWhateverWasAddedChangedOrRemoved)
{
    // A fixed seed repeats the same edits in every run.
    std::mt19937 random(1);
    // Gives 0 to `limit - 1`. The limit must not be 0, which is why the cases below check the
    // count.
    const auto upTo = [&](int limit) { return int(random() % unsigned(limit)); };
    std::vector<Point> points;
    PointGroups groups([&](int index) { return points[index]; });
    const auto makePoint = [&](int index) {
        // About one point in fifty is missing.
        return Point{.x = double(index), .y = upTo(1000) / 10.0, .isThere = upTo(50) != 0};
    };
    for (int round = 0; round < 300; ++round) {
        const int count = int(points.size());
        switch (upTo(4)) {
        case 0:
        case 1:
            for (int i = 0, added = upTo(round % 20 == 0 ? 3000 : 40); i < added; ++i)
                points.push_back(makePoint(int(points.size())));
            break;
        case 2:
            for (int i = 0; count > 0 && i < 5; ++i) {
                const int index = upTo(count);
                points[index] = makePoint(index);
                groups.Touch(index);
            }
            break;
        case 3:
            if (count > 0) {
                const int start = upTo(count);
                // Cut off at the end: with 10 points, start 8 and a length of 5, only two go.
                // Later points move down, so everything from `start` on is forgotten.
                points.erase(points.begin() + start, points.begin() + std::min(count, start + upTo(30)));
                groups.Forget(start);
            }
            break;
        }
        groups.Update(int(points.size()));
        for (int i = 0; !points.empty() && i < 10; ++i) {
            const int first = upTo(int(points.size()));
            ASSERT_NO_FATAL_FAILURE(ExpectRight(groups, points, first, first + upTo(int(points.size()) - first)));
        }
    }
}

TEST(PointGroupsTest, PointsThatFallBackAreSeen)
{
    std::vector<double> x(5000);
    for (int i = 0; i < int(x.size()); ++i)
        x[i] = 2 * i - 4999.5; // 0 lies between them
    PointGroups groups([&](int index) { return Point{.x = x[index]}; });
    groups.Update(int(x.size()));
    EXPECT_TRUE(groups.IsRising());
    EXPECT_EQ(groups.GetMinXStep(), 2);
    // x[2999] is 998.5 and x[3000] is 1000.5: the first one not below 999 is found, not the
    // nearest.
    EXPECT_EQ(groups.FindX(999), 3000);
    for (const int index : {31, 32, 4999}) { // within a group and between two
        // At 31 and 32 the value 1 is above the next x, at 4999 it is below the one before.
        const double before = std::exchange(x[index], 1);
        groups.Touch(index);
        groups.Update(int(x.size()));
        EXPECT_FALSE(groups.IsRising()) << index;
        x[index] = before;
        groups.Touch(index);
        groups.Update(int(x.size()));
        EXPECT_TRUE(groups.IsRising()) << index;
    }
}
