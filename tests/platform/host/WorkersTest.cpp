/*
 * Checks that ShareRows hands out every row exactly once, for fewer and more rows than there are
 * likely to be threads, and that a part may call it again.
 */
#include <gtest/gtest.h>

#include <algorithm>
#include <atomic>
#include <vector>

#include "platform/host/Workers.h"

using platform::host::ShareRows;

TEST(WorkersTest, EveryRowIsDoneOnce)
{
    for (int rows : {1, 3, 1000}) {
        // Atomic counters, as parts may run at the same time.
        std::vector<std::atomic<int>> done(static_cast<size_t>(rows));
        ShareRows(rows, 1 << 24, [&](int top, int bottom) {
            for (int row = top; row < bottom; ++row)
                ++done[size_t(row)];
        });
        EXPECT_TRUE(std::ranges::all_of(done, [](const auto& times) { return times == 1; })) << rows;
    }
}

TEST(WorkersTest, PartsMayShareTheirOwnWork)
{
    std::atomic<int> rows = 0;
    ShareRows(64, 1 << 22, [&](int top, int bottom) {
        // The inner call gets only the number of rows, so its ranges start at 0 again. A pool
        // whose threads merely waited for each other would hang here.
        ShareRows(bottom - top, 1 << 22, [&](int from, int to) { rows += to - from; });
    });
    EXPECT_EQ(rows, 64);
}
