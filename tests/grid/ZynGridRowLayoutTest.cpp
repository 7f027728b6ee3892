/*
 * Checks the arithmetic that turns row heights into pixel positions and back, first on eight rows
 * of which four have no height, then on two billion uniform rows whose positions need 64 bits.
 */
#include "grid/ZynGridRowLayout.h"

#include <gtest/gtest.h>

TEST(ZynGridRowLayoutTest, FindsRowsByHeights)
{
    CZynGridRowLayout layout;
    const int heights[] = {20, 0, 30, 0, 0, 10, 20, 0};
    layout.Build(heights);
    EXPECT_EQ(layout.GetTotalHeight(), 80);
    EXPECT_EQ(layout.GetShownCount(), 4);
    // The end is exclusive: rows 1 to 5 hold the shown rows 2 and 5, while row 6 would make it 3.
    EXPECT_EQ(layout.GetShownCount(1, 6), 2);
    EXPECT_EQ(layout.GetTop(5), 50);
    const std::pair<LONGLONG, int> points[] = {{-1, -1}, {0, 0}, {19, 0}, {20, 2}, {49, 2}, {50, 5}, {60, 6}, {80, -1}};
    for (auto [y, row] : points)
        EXPECT_EQ(layout.FindAt(y), row) << y;

    struct Case {
        int from, count;
        BOOL forward;
        int to;
    };
    // Steps count shown rows and stop at the last one, so 9 from row 0 ends at 6; row 7 has
    // nothing ahead and stays.
    for (const Case& c : {Case{0, 1, TRUE, 2},
                          {0, 3, TRUE, 6},
                          {0, 9, TRUE, 6},
                          {1, 1, TRUE, 2},
                          {7, 1, TRUE, 7},
                          {6, 1, FALSE, 5},
                          {6, 2, FALSE, 2},
                          {4, 1, FALSE, 2},
                          {2, 7, FALSE, 0},
                          {0, 1, FALSE, 0}})
        EXPECT_EQ(layout.Step(c.from, c.count, c.forward), c.to) << c.from << (c.forward ? " + " : " - ") << c.count;

    layout.BuildUniform(2'000'000'000, 30);
    EXPECT_EQ(layout.FindAt(59'999'999'999), 1'999'999'999);
    EXPECT_EQ(layout.GetTop(1'999'999'999), 59'999'999'970);
}
