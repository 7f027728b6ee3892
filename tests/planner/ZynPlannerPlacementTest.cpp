/*
 * Checks in plain numbers how overlapping rectangles are spread over columns or rows, by comparing
 * whole lists before and after each call.
 */
#include "planner/ZynPlannerPlacement.h"

#include "support/Support.h"

namespace
{

using Rects = std::vector<CRect>;

TEST(ZynPlannerPlacementTest, OverlappingTimesShareTheDay)
{
    // Takes the list by value, so each case gets its own copy changed and returned. Three columns
    // over 300 are 100 apart and 97 wide, the gap being 3.
    const auto place = [](Rects rects) {
        CZynPlannerPlacement::PlaceInColumns(rects, 0, 300, 3);
        return rects;
    };
    // They only touch.
    EXPECT_EQ(place({{0, 0, 294, 20}, {0, 20, 294, 40}}), (Rects{{0, 0, 294, 20}, {0, 20, 294, 40}}));
    // The first meets both others, which follow each other in the second column.
    EXPECT_EQ(place({{0, 0, 294, 60}, {0, 0, 294, 20}, {0, 20, 294, 40}, {0, 60, 294, 80}}),
              (Rects{{0, 0, 147, 60}, {150, 0, 294, 20}, {150, 20, 294, 40}, {0, 60, 294, 80}}));
    // Whatever their order.
    EXPECT_EQ(place({{0, 60, 294, 80}, {0, 0, 294, 20}, {0, 0, 294, 20}, {0, 10, 294, 70}}),
              (Rects{{0, 60, 197, 80}, {0, 0, 97, 20}, {100, 0, 197, 20}, {200, 10, 294, 70}}));
}

TEST(ZynPlannerPlacementTest, LongOnesTakeTheFirstFreeRow)
{
    // Rows are 22 apart. The fourth meets the first in row one and the second in row two, so it
    // lands at 5 + 44 = 49.
    Rects rects{{0, 5, 100, 25}, {50, 5, 200, 25}, {100, 5, 150, 25}, {0, 5, 60, 25}, {150, 5, 300, 25}};
    CZynPlannerPlacement::PlaceInRows(rects, 22);
    EXPECT_EQ(rects,
              (Rects{{0, 5, 100, 25}, {50, 27, 200, 47}, {100, 5, 150, 25}, {0, 49, 60, 69}, {150, 5, 300, 25}}));
}

TEST(ZynPlannerPlacementTest, OutOfSightTheyKeepTheirPlaces)
{
    // Negative positions must not be pulled to zero.
    Rects day{{0, -500, 294, -440}, {0, -440, 294, -380}};
    CZynPlannerPlacement::PlaceInColumns(day, 0, 300, 3);
    EXPECT_EQ(day, (Rects{{0, -500, 294, -440}, {0, -440, 294, -380}}));
    Rects line{{-500, 5, -440, 25}, {-440, 5, -380, 25}};
    CZynPlannerPlacement::PlaceInRows(line, 22);
    EXPECT_EQ(line, (Rects{{-500, 5, -440, 25}, {-440, 5, -380, 25}}));
}

}
