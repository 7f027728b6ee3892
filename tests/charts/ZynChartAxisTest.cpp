/*
 * Checks how chart axes choose the range they show, turn values into points and back, and answer
 * zooming and scrolling. The first group works on a bare vertical axis: its limits are written by
 * hand, the shown range and unit are calculated from them, and no series or drawing is involved.
 * The later tests build a whole chart, add data and draw it into a recording manager, because
 * there the range of the horizontal axis is read after a drawing. Ranges persist between steps, so
 * the order of adding, zooming, scrolling and drawing is part of what each test says.
 */
#include <gmock/gmock.h>

#include "charts/ZynChartVisualObject.h"
#include "charts/axes/ScaleWalk.h"
#include "charts/axes/ZynChartAxisX.h"
#include "charts/axes/ZynChartAxisY.h"
#include "charts/series/ZynChartSeries.h"
#include "charts/series/ZynChartStockSeries.h"
#include "support/RecordingManager.h"
#include "support/Support.h"

namespace
{

// A vertical axis of 400 pixels, whose labels are 16 high.
class ZynChartAxisTest : public testing::Test
{
protected:
    // No series is added in this fixture, so the axis is told to show without one. The line starts
    // at y 400 and ends at y 0, which makes larger values lie higher up.
    ZynChartAxisTest()
    {
        axis.shownWithoutSeries = TRUE;
        axis.labelStyle.m_szContentPadding = {0, 0};
        axis.lineStart = {50, 400};
        axis.lineEnd = {50, 0};
    }

    // The limits are written after the reset and before the calculation that reads them. Tests
    // call this repeatedly on one axis, so each range has to start afresh.
    void Show(double minimum, double maximum)
    {
        axis.ResetRange();
        axis.rangeMin = minimum;
        axis.rangeMax = maximum;
        axis.CalcDisplayRange(&manager);
    }
    // Collects the values of the walk that fall on the axis line. Values beyond its ends are
    // dropped, so the first and last entries are the outermost visible marks.
    std::vector<double> GetMarks()
    {
        std::vector<double> marks;
        for (ScaleWalk walk(axis); walk.Next();)
            if (axis.IsPointOnAxis(axis.PointFromValue(walk.value)))
                marks.push_back(walk.value);
        return marks;
    }
    CString GetLabel(double value)
    {
        CString text;
        axis.FormatAxisValue(value, text);
        return text;
    }

    RecordingManager manager;
    CZynChartVisualObject chart;
    // Declared after the chart whose address it takes: members are built in this order and
    // destroyed in reverse, so the chart outlives the axis.
    CZynChartAxisY axis{ZynAxisY, SideLeft, &chart};
};

TEST_F(ZynChartAxisTest, RangesAndUnitsAreRound)
{
    struct Case {
        double minimum, maximum, shownMin, shownMax, unit;
    };
    for (const Case& c : {
             // Both shown ends are whole multiples of the unit: 88 is 44 times 2 and 48.2 is 241
             // times 0.2. A narrow range far from 0 stays away from it, as 90..100 begins at 88,
             // while 0.1..0.73 is extended down to 0.
             Case{0, 100, 0, 120, 20},
             Case{90, 100, 88, 104, 2}, // far from 0: divided by the spread
             Case{-5, 7, -6, 8, 2},
             Case{-0.2, 76, -10, 90, 10}, // however little is below 0
             Case{-100, -90, -104, -88, 2},
             Case{46.62, 47.81, 46.4, 48.2, 0.2},
             Case{0.1, 0.73, 0, 0.8, 0.1},
             Case{100, 100 + 4e-14, 0, 120, 20}, // equal, but computed
             Case{-1.4e20, 3.7e20, -2e20, 4e20, 1e20},
         }) {
        Show(c.minimum, c.maximum);
        // The tolerance is absolute. For the case around 1e20, where neighbouring doubles are
        // thousands apart, it therefore demands the exact number.
        EXPECT_NEAR(axis.shownMin, c.shownMin, 1e-9) << c.minimum << ".." << c.maximum;
        EXPECT_NEAR(axis.shownMax, c.shownMax, 1e-9) << c.minimum << ".." << c.maximum;
        EXPECT_NEAR(axis.majorUnit, c.unit, 1e-9) << c.minimum << ".." << c.maximum;
        // The last mark isn't lost to rounding.
        const std::vector<double> marks = GetMarks();
        // Stops here if there are no marks, since front and back of an empty vector are undefined.
        ASSERT_FALSE(marks.empty());
        EXPECT_NEAR(marks.front(), c.shownMin, 1e-9);
        EXPECT_NEAR(marks.back(), c.shownMax, 1e-9);
    }
}

TEST_F(ZynChartAxisTest, LogarithmicRangesEndAtPowers)
{
    // Set before the range is calculated, because the scale decides how the ends are rounded.
    axis.isLogarithmic = TRUE;
    Show(3, 5000);
    // The power of ten below 3 is 1, yet the axis begins a decade lower, at 0.1. The upper end is
    // simply the next power above 5000.
    EXPECT_NEAR(axis.shownMin, 0.1, 1e-12);
    EXPECT_NEAR(axis.shownMax, 10000, 1e-6);
    // One mark for each decade. DoubleEq accepts a difference of four units in the last place at
    // most, so errors must not add up from mark to mark.
    EXPECT_THAT(GetMarks(), testing::Pointwise(testing::DoubleEq(), {0.1, 1.0, 10.0, 100.0, 1000.0, 10000.0}));
    EXPECT_NEAR(axis.PointToValue(axis.PointFromValue(100)), 100, 1e-6);
}

TEST_F(ZynChartAxisTest, WalksEndWhateverTheNumbers)
{
    // Near 1e17 neighbouring doubles are 16 apart, so this range is two steps wide. Adding a small
    // unit to such a value leaves it unchanged, and a loop that waits for the sum to grow would
    // never end.
    Show(1e17, 1e17 + 32);
    EXPECT_LT(GetMarks().size(), 500u);
    // The spread of the first pair overflows to infinity, and the second ends in a subnormal
    // number. The others bring an infinite limit, a NaN, for which every ordering comparison is
    // false, and a spread of 0.
    for (const auto& [low, high] : {std::pair(-1e308, 1e308), std::pair(0.0, 1e-320), std::pair(-HUGE_VAL, 1.0),
                                    std::pair(0.0, std::nan("")), std::pair(5.0, 5.0)}) {
        Show(low, high);
        EXPECT_LT(GetMarks().size(), 500u) << low << ".." << high;
    }
    // Taken literally, a unit of 1e-9 would put 1e12 marks on 0..1000.
    axis.SetMajorUnit(1e-9, TRUE);
    Show(0, 1000);
    EXPECT_LT(GetMarks().size(), 500u);
    axis.SetMajorUnit(0.25, TRUE); // no multiple of a tenth
    Show(0, 2);
    // Quarters times 4 are whole numbers: 0.75 gives 3. A mark rounded to tenths, such as 0.8,
    // would give 3.2 and fail.
    for (double mark : GetMarks())
        EXPECT_NEAR(mark * 4, std::round(mark * 4), 1e-9);
}

TEST_F(ZynChartAxisTest, PointsLeadBackToTheirValues)
{
    // This shows 0..120 on 400 pixels, so 30 lies a quarter of the way up, at y 300.
    Show(0, 100);
    const auto check = [&](double value) {
        EXPECT_NEAR(axis.PointToValue(axis.PointFromValue(value)), value, 1e-9) << value;
    };
    check(30);
    EXPECT_DOUBLE_EQ(axis.PointFromValue(0).y, 400);
    // Direction and line ends are changed together. The smallest value stays at lineStart, which
    // is now at the top, so 0 moves from y 400 to y 0.
    axis.isReversed = TRUE;
    std::swap(axis.lineStart, axis.lineEnd);
    check(30);
    EXPECT_DOUBLE_EQ(axis.PointFromValue(0).y, 0);
}

TEST_F(ZynChartAxisTest, ZoomingOutComesBackToTheWholeRange)
{
    Show(0, 100);
    const double shownMax = axis.shownMax;
    // One step of zooming in halves the visible width, here from 120 to 60.
    EXPECT_TRUE(axis.Zoom(1, {}));
    EXPECT_NEAR(axis.shownMax - axis.shownMin, shownMax / 2, 1e-9);
    axis.SetFixedDisplayRange(20, shownMax - 4);
    // The view of 20..116 is 96 wide and moves only as far as the end, to 24..120, keeping its
    // width. The result is TRUE because something moved; the next call finds no room and returns
    // FALSE.
    EXPECT_TRUE(axis.Scroll(10, TRUE)); // only 4 are left
    EXPECT_NEAR(axis.shownMax, shownMax, 1e-9);
    EXPECT_NEAR(axis.shownMin, 24, 1e-9);
    EXPECT_FALSE(axis.Scroll(10, TRUE));
    EXPECT_TRUE(axis.Zoom(-1, {}));
    EXPECT_TRUE(axis.Zoom(-1, {}));
    // Getting the old numbers back isn't enough: the axis must also have given up its saved and
    // fixed ranges, or it would stay pinned to 0..120.
    EXPECT_FALSE(axis.rangeSaved);
    EXPECT_FALSE(axis.IsFixedDisplayRange());
    EXPECT_NEAR(axis.shownMin, 0, 1e-9);
    EXPECT_NEAR(axis.shownMax, shownMax, 1e-9);
}

TEST_F(ZynChartAxisTest, LabelsSayWhatIsNeeded)
{
    Show(0, 10);
    EXPECT_EQ(GetLabel(12.5), u"12.5");
    EXPECT_EQ(GetLabel(0), u"0");
    // A mark that should be 0 can come out of the arithmetic as a tiny remainder, which must not
    // be printed as 1E-017.
    EXPECT_EQ(GetLabel(1e-17), u"0");
    // The unit is written directly, with no new calculation of the range, since labels choose
    // their notation by it.
    axis.majorUnit = 1e10;
    EXPECT_EQ(GetLabel(1.5e11), u"1.5E+011");
    axis.majorUnit = 10000; // neighbours stay apart
    // The two differ only in their fifth digit, 1.0001E+008 and 1.0002E+008. With four digits both
    // labels would read the same.
    EXPECT_NE(GetLabel(100010000), GetLabel(100020000));
    axis.labelDivisor = 1000;
    EXPECT_EQ(GetLabel(25000), u"25");
    // A divisor of 0 means no division, so the 2 below is formatted as it is.
    axis.labelDivisor = 0;
    axis.valueFormat = u"%.1f kg";
    EXPECT_EQ(GetLabel(2), u"2.0 kg");
    // Formatting a double with %s would take it for a pointer, and %n would write to memory. Such
    // a format is passed over and the plain number appears.
    axis.valueFormat = u"%s%n"; // from a file that somebody has changed
    EXPECT_EQ(GetLabel(2), u"2");
}

TEST_F(ZynChartAxisTest, PartsShareThePlotArea)
{
    // Uses the chart's own axis, not the one of the fixture. Offsets are percentages of the plot
    // area, counted from its two ends: after the split y covers 0..70 and the new part 70..100.
    CZynChartAxis* y = chart.GetChartAxis(ZynAxisY);
    CZynChartAxis* far = y->Split(30, 10);
    ASSERT_TRUE(far);
    EXPECT_EQ(far->axisId, 11);
    EXPECT_NEAR(y->endOffsetPercent, 30, 1e-9);
    EXPECT_NEAR(far->startOffsetPercent, 70, 1e-9);
    EXPECT_EQ(y->previousPart, far);
    EXPECT_EQ(far->nextPart, y);
    // A part that was split off before keeps its place.
    CZynChartAxis* near = far->Split(50, 10, nullptr, FALSE);
    // The percentage refers to the part being split: half of its 30 is 15. The new part takes
    // 70..85 and the older one keeps the far end, 85..100, whereas the first split put the new
    // part at the end.
    EXPECT_NEAR(near->startOffsetPercent, 70, 1e-9);
    EXPECT_NEAR(near->endOffsetPercent, 15, 1e-9);
    EXPECT_NEAR(far->startOffsetPercent, 85, 1e-9);
}

TEST(ZynChartAxisXTest, PointsThatCountByTheirNumbersAreAllShownHoweverMany)
{
    for (const int count : {10, 1000}) { // of which the second are closer than two pixels
        RecordingManager manager;
        CZynChartVisualObject chart;
        CZynChartSeries& series = *chart.CreateAndAddSeries(u"", CZynColor(), 0, ZYN_CHART_LINE);
        series.AddDataPointObjects(std::vector<double>(count, 1));
        series.SetIndexedX(TRUE);
        auto& axis = static_cast<CZynChartAxisX&>(*chart.GetChartAxis(ZynAxisX));
        // There is a single text for all the points; it must still be drawn when they are crowded.
        axis.categoryTexts = {u"first"};
        // Rectangles are given as left, right, top, bottom, so this one is 600 wide and 300 high.
        // A thousand points get less than 0.6 pixels each, and a unit of 20 pixels spans more than
        // 30 of them.
        chart.SetRect({0, 600, 0, 300});
        chart.OnDraw(&manager, chart.m_rect, ZynDrawBoth);
        EXPECT_EQ(axis.shownMin, 0);
        EXPECT_EQ(axis.shownMax, count - 1);
        EXPECT_GE(axis.GetUnitSize(), 20);
        EXPECT_FALSE(manager.FindText(u"first").IsRectEmpty());
    }
}

TEST(ZynChartAxisXTest, AChartThatWasEmptyGetsAsManyUnitsAsAnyOther)
{
    RecordingManager manager;
    CZynChartVisualObject chart;
    CZynChartSeries& series = *chart.CreateAndAddSeries(u"", CZynColor(), 0, ZYN_CHART_LINE);
    chart.SetRect({0, 900, 0, 300});
    const auto draw = [&] {
        chart.SetDirty(TRUE);
        chart.OnDraw(&manager, chart.m_rect, ZynDrawBoth);
    };
    // Drawn several times while empty, so that whatever the axis settles on without data could
    // carry over into the first drawing with data.
    for (int i = 0; i < 3; ++i)
        draw();
    for (int i = 0; i < 10; ++i)
        series.AddDataPoint(i, i);
    draw();
    // The points lie at 0 to 9 on a wide chart, which leaves room for a unit at each of them.
    EXPECT_LE(chart.GetChartAxis(ZynAxisX)->majorUnit, 1);
}

TEST(ZynChartAxisXTest, AWholeBufferIsShownUntilTheUserZooms)
{
    for (const BOOL wraps : {FALSE, TRUE}) {
        RecordingManager manager;
        CZynChartVisualObject chart;
        CZynChartSeries& series = *chart.CreateAndAddSeries(u"", CZynColor(), 0, ZYN_CHART_LINE);
        series.EnableBuffer(TRUE, 100, wraps);
        CZynChartAxis& axis = *chart.GetChartAxis(ZynAxisX);
        // Each round adds 40 points, making 40, 80 and then 120 for a buffer of 100. The axis
        // shows all 100 places, 0..99, whether the buffer is partly filled or has overflowed.
        for (const int width : {600, 200, 600}) {
            chart.SetRect({0, double(width), 0, 200});
            for (int i = 0; i < 40; ++i)
                series.AddDataPoint(i);
            chart.OnDraw(&manager, chart.m_rect, ZynDrawBoth);
            EXPECT_EQ(axis.shownMin, 0) << width << " " << wraps;
            EXPECT_EQ(axis.shownMax, 99) << width << " " << wraps;
        }

        axis.Zoom(2, axis.PointFromValue(50));
        const std::pair zoomed(axis.shownMin, axis.shownMax);
        series.AddDataPoint(1);
        chart.OnDraw(&manager, chart.m_rect, ZynDrawBoth);
        EXPECT_LT(axis.shownMax, 99);
        // Compared exactly: a new point must not shift a range that the user has chosen, not even
        // by rounding.
        EXPECT_EQ(std::pair(axis.shownMin, axis.shownMax), zoomed);
    }
}

TEST(ZynChartAxisXTest, ARunningChartFollowsUntilTheUserScrollsBack)
{
    RecordingManager manager;
    CZynChartVisualObject chart;
    CZynChartSeries& series = *chart.CreateAndAddSeries(u"", CZynColor(), 0, ZYN_CHART_LINE);
    CZynChartAxis& axis = *chart.GetChartAxis(ZynAxisX);
    axis.SetFixedIntervalWidth(10, 1);
    series.EnableBuffer(TRUE, 200);
    chart.SetRect({0, 400, 0, 200});
    const auto add = [&] {
        series.AddDataPoint(1);
        chart.OnDraw(&manager, chart.m_rect, ZynDrawBoth);
        return axis.shownMax;
    };
    add();
    // Only two points have been added, but the end is already 199, since places are counted by the
    // size of the buffer.
    EXPECT_EQ(add(), 199);
    axis.Scroll(-50, TRUE);
    // After scrolling back, a new point leaves the view where it is. Scrolling far beyond the end,
    // below, stops at 199, and from there the chart follows again.
    EXPECT_NEAR(add(), 149, 1);
    axis.Scroll(1000, TRUE);
    EXPECT_EQ(add(), 199);
}

TEST(ZynChartAxisXTest, AZoomThatWasScrolledEndsAsAWhole)
{
    RecordingManager manager;
    CZynChartVisualObject chart;
    CZynChartSeries& series = *chart.CreateAndAddSeries(u"", CZynColor(), 0, ZYN_CHART_LINE);
    series.AddDataPoints(std::vector<double>(500, 5)); // each has a width
    CZynChartAxis& axis = *chart.GetChartAxis(ZynAxisX);
    chart.SetRect({0, 400, 0, 200});
    chart.OnDraw(&manager, chart.m_rect, ZynDrawBoth);
    const std::pair before(axis.shownMin, axis.shownMax);
    axis.Zoom(-3, {});
    chart.OnDraw(&manager, chart.m_rect, ZynDrawBoth);
    EXPECT_TRUE(axis.Scroll(20, TRUE));
    // Undoes the zoom and the scrolling done during it. Restoring only the width would leave the
    // view 20 away from where it began.
    axis.UnZoom();
    chart.OnDraw(&manager, chart.m_rect, ZynDrawBoth);
    EXPECT_EQ(std::pair(axis.shownMin, axis.shownMax), before);
}

TEST(ZynChartAxisXTest, ColumnsThatCountByTheirNumbersAreWhole)
{
    for (const int width : {0, 20}) { // of each column; 0: they share what there is
        RecordingManager manager;
        CZynChartVisualObject chart;
        CZynChartSeries& series = *chart.CreateAndAddSeries(u"", CZynColor(), 0, ZYN_CHART_COLUMN);
        series.EnableBuffer(TRUE, 30);
        if (width)
            chart.GetChartAxis(ZynAxisX)->SetFixedIntervalWidth(width, 1);
        chart.SetRect({0, 400, 0, 200});
        // Each round adds more points than the buffer holds, so the second drawing has a full
        // buffer whose contents have all been replaced.
        for (int round = 0; round < 2; ++round) {
            for (int i = 0; i < 40; ++i)
                series.AddDataPoint(5);
            chart.OnDraw(&manager, chart.m_rect, ZynDrawBoth);
        }
        const double newest = series.GetDataPointScreenRect(29).Width();
        EXPECT_GT(newest, 0) << width;
        // The newest column stands at the end of the plot area, where a range ending at its centre
        // would cut it in half. A column further inside serves as the measure.
        EXPECT_NEAR(newest, series.GetDataPointScreenRect(20).Width(), 0.1) << width;
    }
}

TEST(ZynChartAxisXTest, CandlesAreWholeAtBothEnds)
{
    RecordingManager manager;
    CZynChartVisualObject chart;
    chart.SetChartType(ZYN_CHART_STOCK, ZYN_CHART_TYPE_SIMPLE, FALSE);
    auto& prices = static_cast<CZynChartStockSeries&>(*chart.CreateAndAddSeries(u"", {}, 0, ZYN_CHART_STOCK));
    for (int day = 0; day < 20; ++day)
        prices.AddStockData({10, 12, 9, 11, COleDateTime(45901.0 + day)});
    chart.GetChartAxis(ZynAxisX)->SetFixedIntervalWidth(0, -1); // all of them in the room that there is
    chart.SetRect({0, 400, 0, 200});
    chart.OnDraw(&manager, chart.m_rect, ZynDrawBoth);
    // Twenty candles have 19 gaps between their centres. With half a gap at either end, the plot
    // area is exactly 20 gaps wide and no candle is cut off.
    const double half = (prices.GetDataPointScreenPoint(1).x - prices.GetDataPointScreenPoint(0).x) / 2;
    EXPECT_NEAR(prices.GetDataPointScreenPoint(0).x, chart.m_rectAxesArea.left + half, 1);
    EXPECT_NEAR(prices.GetDataPointScreenPoint(19).x, chart.m_rectAxesArea.right - half, 1);
}

TEST(ZynChartAxisXTest, TheOtherSideHasTheSameCategories)
{
    RecordingManager manager;
    CZynChartVisualObject chart;
    chart.CreateAndAddSeries(u"", CZynColor(), 0, ZYN_CHART_COLUMN)->AddDataPointObjects({1, 2, 3});
    auto &axis = static_cast<CZynChartAxisX&>(*chart.GetChartAxis(ZynAxisX)),
         &other = static_cast<CZynChartAxisX&>(*chart.GetChartAxis(ZynAxisSecondaryX));
    // The texts are given to the primary axis alone; the secondary one, which has no series or
    // texts of its own, must take over both range and categories.
    axis.categoryTexts = {u"first", u"second", u"third"};
    other.isShown = TRUE;
    chart.SetRect({0, 600, 0, 300});
    chart.OnDraw(&manager, chart.m_rect, ZynDrawBoth);
    EXPECT_EQ(other.shownMin, axis.shownMin);
    EXPECT_EQ(other.shownMax, axis.shownMax);
    CString text;
    // Categories count from 1 here, so the value 2 is the second text.
    other.FormatAxisValue(2, text);
    EXPECT_EQ(text, u"second");
}
}
