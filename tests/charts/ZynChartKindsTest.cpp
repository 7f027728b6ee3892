/*
 * Draws charts of many kinds onto a manager that records the drawing calls, and compares the
 * result with places and values worked out by hand. A test fills the chart through Add or the
 * chart's own methods, calls Draw, and then asks series and axes for their screen places or
 * searches the recorded calls for lines, fills and texts. Expected places mostly come from
 * ValueToPoint of the axis concerned, so few tests depend on pixel positions. Layout happens while
 * drawing, so a change to data, type or axis range shows in these places after the next Draw.
 * Tests that loop over kinds empty the same chart in between, which also checks that nothing of
 * the previous kind stays behind.
 */
#include "charts/ZynChartDiagram3D.h"
#include "charts/ZynChartVisualObject.h"
#include "charts/axes/ZynChartAxisPolarX.h"
#include "charts/axes/ZynChartAxisPolarY.h"
#include "charts/axes/ZynChartTernaryAxis.h"
#include "charts/formulas/ZynChartErrorBarsFormula.h"
#include "charts/formulas/ZynChartMAFormula.h"
#include "charts/renderers/ZynBaseChartImpl.h"
#include "charts/series/ZynChartBarSeries.h"
#include "charts/series/ZynChartBoxPlotSeries.h"
#include "charts/series/ZynChartBubbleSeries.h"
#include "charts/series/ZynChartDoughnutSeries.h"
#include "charts/series/ZynChartErrorBarsSeries.h"
#include "charts/series/ZynChartFunnelSeries.h"
#include "charts/series/ZynChartHistoricalLineSeries.h"
#include "charts/series/ZynChartPolarSeries.h"
#include "charts/series/ZynChartStockSeries.h"
#include "charts/series/ZynChartTernarySeries.h"
#include "support/RecordingManager.h"
#include "support/Support.h"

namespace
{

// The framework builds a new fixture for each test, so chart and manager start fresh. Inside a
// test they are shared: a second Draw works on the axes and settings that the first one left.
class ZynChartKindsTest : public testing::Test
{
protected:
    // Without a legend its entries can't mix with the texts that tests count or search for, and
    // the axes area doesn't depend on the length of series names.
    ZynChartKindsTest() { chart.m_nLegendPosition = ZynLegendNone; }
    // An empty x is passed on as null, which gives a series without X values; its points then
    // stand at the categories 1, 2, 3 and so on. The reference is to a series that the chart
    // holds, so after RemoveSeries or SetChartType it has to be fetched again.
    CZynChartSeries& Add(int category, const std::vector<double>& y, int type = ZYN_CHART_TYPE_SIMPLE,
                         const std::vector<double>& x = {})
    {
        CZynChartSeries& series = *chart.CreateAndAddSeries(u"", CZynColor(), type, category);
        series.AddDataPointObjects(y, x.empty() ? nullptr : &x);
        return series;
    }
    // Lays the chart out anew and draws it in an area 600 wide and 400 high. Tests that need
    // another size have to repeat these steps themselves.
    void Draw()
    {
        const CZynRect rect(0, 600, 0, 400);
        chart.SetRect(rect);
        // Marks the layout as outdated, so that changes made directly to public members of chart,
        // axes and series take effect in this drawing.
        chart.SetDirty(TRUE);
        // Calls of an earlier drawing would otherwise be found again by Find, FindText and
        // GetTexts, and counts would be too high.
        manager.calls.clear();
        chart.OnDraw(&manager, rect, ZynDrawBoth);
        // Drawing has to leave the manager as it found it: clips that were set are taken back, and
        // the opacity is again at -1. Checking it here covers the kinds of chart that tests pass
        // through this method.
        EXPECT_EQ(manager.clipCount, 0);
        EXPECT_EQ(manager.m_opacityFactor, -1);
    }
    // The axis is looked up again at each call, so these two can be used after the chart's type or
    // series have changed.
    CZynChartAxis& X() { return *chart.GetChartAxis(ZynAxisX); }
    CZynChartAxis& Y() { return *chart.GetChartAxis(ZynAxisY); }

    RecordingManager manager;
    CZynChartVisualObject chart;
};

// Three series of four equal values give three bars side by side in each category. The same
// expectations are checked for standing and lying bars, with the two screen directions exchanged.
TEST_F(ZynChartKindsTest, BarsOfACategoryShareItsWidth)
{
    for (int category : {ZYN_CHART_COLUMN, ZYN_CHART_BAR}) {
        chart.RemoveSeries(-1);
        std::vector<CZynChartSeries*> series;
        for (double value : {10, 20, -5})
            series.push_back(&Add(category, {value, value, value, value}));
        // Bars side by side neither overlap nor leave space between them at 0, which the
        // comparison of neighbouring edges below relies on.
        X().barOverlapPercent = 0;
        Draw();
        const BOOL isLying = category == ZYN_CHART_BAR;
        ASSERT_EQ(X().IsVertical(), isLying);
        // Returns where a bar begins and ends along the category axis: top and bottom when the
        // bars lie, left and right when they stand. Point 1 is the second one and so belongs to
        // category 2.
        const auto getSpan = [&](int which) {
            const CZynRect bar = series[which]->GetDataPointScreenRect(1);
            return isLying ? std::pair(bar.top, bar.bottom) : std::pair(bar.left, bar.right);
        };
        // The gap is one and a half bars wide.
        const double unit = std::abs(X().ValueToPoint(2) - X().ValueToPoint(1));
        // Three bars and a gap of one and a half make 4.5 bar widths for one category. With 90
        // pixels from one category to the next, a bar is 20 wide and 30 remain for the gap.
        for (int i = 0; i < 3; ++i)
            EXPECT_NEAR(getSpan(i).second - getSpan(i).first, unit / 4.5, 0.01);
        EXPECT_NEAR(getSpan(1).first, getSpan(0).second, 0.01);
        // From the start of the first bar to the end of the third, the group is centred on its
        // category.
        EXPECT_NEAR((getSpan(0).first + getSpan(2).second) / 2, X().ValueToPoint(2), 0.01);
        // They begin beside the axis at 0, and end at their value.
        const double zero = Y().ValueToPoint(0), end = Y().ValueToPoint(20), low = Y().ValueToPoint(-5);
        const CZynRect up = series[1]->GetDataPointScreenRect(1), down = series[2]->GetDataPointScreenRect(1);
        // The bar leaves one pixel for the axis line. Screen y grows downwards, so a standing bar
        // ends at zero - 1, above the line, and a lying one begins at zero + 1, to its right.
        EXPECT_NEAR(isLying ? up.left : up.bottom, isLying ? zero + 1 : zero - 1, 0.01);
        EXPECT_NEAR(isLying ? up.right : up.top, end, 0.01);
        // The bar of -5 goes the other way from zero, so its far end is the left edge when lying
        // and the bottom edge when standing.
        EXPECT_NEAR(isLying ? down.left : down.bottom, low, 0.01);
    }
}

// The width of a column follows from the distance of the X values. Setting these one by one after
// the points exist must lead to the same rectangle as passing them along with the values.
TEST_F(ZynChartKindsTest, ColumnsAreAsWideWhenTheirPlacesAreToldLater)
{
    const std::vector<double> x{100, 200, 300, 400};
    Add(ZYN_CHART_COLUMN, {5, 6, 7, 8}, ZYN_CHART_TYPE_SIMPLE, x);
    Draw();
    const CZynRect told = chart.GetSeries(0)->GetDataPointScreenRect(1);
    // Makes sure that the comparison below is with a column of reasonable width, and not of one
    // thin line with another.
    EXPECT_GT(told.Width(), 30);
    chart.RemoveSeries(-1);
    CZynChartSeries& series = Add(ZYN_CHART_COLUMN, {5, 6, 7, 8});
    // Until this loop the points stand at 1, 2, 3 and 4. A width still based on that distance of 1
    // would be about a hundredth of the right one on a scale that goes in steps of 100.
    for (int i = 0; i < 4; ++i)
        series.SetDataPointValue(i, x[i], ZYN_CHART_VALUE_X);
    Draw();
    EXPECT_EQ(series.GetDataPointScreenRect(1), told);
}

TEST_F(ZynChartKindsTest, StackedBarsStandOnEachOther)
{
    CZynChartSeries& first = Add(ZYN_CHART_COLUMN, {3, -2}, ZYN_CHART_TYPE_STACKED);
    CZynChartSeries& second = Add(ZYN_CHART_COLUMN, {4, 5}, ZYN_CHART_TYPE_STACKED);
    CZynChartSeries& third = Add(ZYN_CHART_COLUMN, {2, -1}, ZYN_CHART_TYPE_STACKED);
    // Another stack group makes a stack of its own, which stands beside the first within the same
    // category instead of on top of it.
    third.m_nStackGroup = 1;
    Draw();
    const CZynRect low = first.GetDataPointScreenRect(0), high = second.GetDataPointScreenRect(0);
    EXPECT_NEAR(high.bottom, low.top - 1, 0.01); // a line between them
    EXPECT_EQ(high.left, low.left);
    // The first category stacks 3 and 4, so the upper column ends at 7.
    EXPECT_NEAR(high.top, Y().ValueToPoint(7), 0.01);
    EXPECT_GE(third.GetDataPointScreenRect(0).left, low.right);
    // Negative ones hang below the axis, whatever stands above it.
    EXPECT_NEAR(first.GetDataPointScreenRect(1).bottom, Y().ValueToPoint(-2), 0.01);
    // Positive and negative values are summed apart: in the second category -2 hangs below zero
    // and 5 still reaches 5, where one common sum would end at 3.
    EXPECT_NEAR(second.GetDataPointScreenRect(1).top, Y().ValueToPoint(5), 0.01);
}

// With -10 to 30 on the primary axis its zero lies above the lower edge of the plot. The rain
// columns have to start at the zero of the secondary axis, which may be at another height.
TEST_F(ZynChartKindsTest, ColumnsBeginAtTheZeroOfTheirOwnAxis)
{
    Add(ZYN_CHART_COLUMN, {-10, 30}); // degrees
    CZynChartSeries& rain = Add(ZYN_CHART_COLUMN, {0, 12, 36});
    CZynChartAxis& right = *chart.GetChartAxis(ZynAxisSecondaryY);
    // The second argument chooses the direction: 1 relates the series to a value axis, 0 to a
    // category axis.
    rain.SetRelatedAxis(&right, 1);
    Draw();
    EXPECT_LT(rain.GetDataPointScreenRect(0).Height(), 1);
    for (int i : {1, 2}) {
        const CZynRect bar = rain.GetDataPointScreenRect(i);
        EXPECT_NEAR(bar.top, right.ValueToPoint(i == 1 ? 12 : 36), 0.01);
        // The tolerance of just over one pixel accepts the column both directly at zero and one
        // pixel away from it, beside the axis line.
        EXPECT_NEAR(bar.bottom, right.ValueToPoint(0), 1.01);
    }
}

// As long as no series belongs to it, the secondary axis takes over range and format of the
// primary one. Once it gets a series of its own, both have to go, or values of 50 and 80 would be
// squeezed into a range that ends at 8.
TEST_F(ZynChartKindsTest, AnAxisReturnsWhatItHadOfTheOtherSide)
{
    Add(ZYN_CHART_LINE, {3, 7});
    CZynChartSeries& percents = Add(ZYN_CHART_LINE, {50, 80});
    // Range and format are both set before the first drawing, so that the secondary axis has
    // something to take over.
    Y().SetFixedDisplayRange(2, 8);
    Y().valueFormat = u"%.0f EUR";
    Draw();
    CZynChartAxis& right = *chart.GetChartAxis(ZynAxisSecondaryY);
    EXPECT_EQ(right.shownMax, 8);
    percents.SetRelatedAxis(&right, 1);
    Draw();
    EXPECT_GT(right.shownMax, 80);
    // The format was set for the primary axis alone. Had it stayed here, the percentages would be
    // labelled as amounts of money.
    EXPECT_TRUE(right.valueFormat.IsEmpty());
}

// A copy has to create series of the same classes and take over the members that the derived
// classes add. The casts below are valid just if the first of these holds.
TEST_F(ZynChartKindsTest, ACopyLooksLikeItsOriginal)
{
    auto& sectors = static_cast<CZynChartPolarSeries&>(Add(ZYN_CHART_POLAR, {3, 7}));
    sectors.m_nPolarStyle = CZynChartPolarSeries::Sectors;
    sectors.m_bFillClosedShape = TRUE;
    CZynChartSeries& bars = Add(ZYN_CHART_BAR, {3, 7});
    CZynChartVisualObject other;
    other.CopyFrom(chart);
    const auto& copy = static_cast<CZynChartPolarSeries&>(*other.GetSeries(0));
    EXPECT_EQ(copy.m_nPolarStyle, CZynChartPolarSeries::Sectors);
    EXPECT_TRUE(copy.m_bFillClosedShape);
    EXPECT_EQ(other.GetSeries(1)->GetThemeColorKind(), bars.GetThemeColorKind());
}

// The range of the value axis comes from the sums of the visible series. With both shown the
// highest stack is 80 + 3 = 83; with the tall series hidden, 3 remains and the axis must shrink
// accordingly.
TEST_F(ZynChartKindsTest, AStackIsAsHighAsWhatIsShownOfIt)
{
    CZynChartSeries& high = Add(ZYN_CHART_COLUMN, {50, 80}, ZYN_CHART_TYPE_STACKED);
    Add(ZYN_CHART_COLUMN, {2, 3}, ZYN_CHART_TYPE_STACKED);
    Draw();
    EXPECT_GT(Y().shownMax, 83);
    high.m_bVisible = FALSE;
    Draw();
    EXPECT_LT(Y().shownMax, 6);
}

TEST_F(ZynChartKindsTest, ColumnsOfNegativeValuesHangFromZero)
{
    CZynChartSeries& series = Add(ZYN_CHART_COLUMN, {-5, -8, -3});
    Draw();
    const CZynRect bar = series.GetDataPointScreenRect(1);
    // Columns below zero leave the pixel of the axis line free on their side, so they begin one
    // pixel under it.
    EXPECT_NEAR(bar.top, Y().ValueToPoint(0) + 1, 0.01);
    EXPECT_NEAR(bar.bottom, Y().ValueToPoint(-8), 0.01);
}

// NAN inside the data splits a curve in two: points 0 and 1 form one piece, points 3 and 4 the
// other. A NAN that reached the spline would spoil the coordinates of its neighbours too.
TEST_F(ZynChartKindsTest, WhatIsNoNumberIsAGap)
{
    for (int category : {ZYN_CHART_LINE, ZYN_CHART_AREA}) {
        chart.RemoveSeries(-1);
        CZynChartSeries& series = Add(category, {1, 2, NAN, 4, 5});
        series.SetCurveType(ZynCurveSpline); // one shape for each piece
        Draw();
        std::vector<CZynPointsArray> pieces;
        // Axes and other parts may record outlines as well; those of exactly two points are taken
        // as the pieces of the curve.
        for (const RecordingManager::Call& call : manager.Find(RecordingManager::Outline))
            if (call.points.GetSize() == 2)
                pieces.push_back(call.points);
        ASSERT_EQ(pieces.size(), 2u) << category;
        // The first piece ends at the point before the gap and the second begins at the one after
        // it, so neither reaches into the gap.
        EXPECT_NEAR(pieces[0][1].x, series.GetDataPointScreenPoint(1).x, 1) << category;
        EXPECT_NEAR(pieces[1][0].x, series.GetDataPointScreenPoint(3).x, 1) << category;
    }
}

// X values closer together than 1 need bars that are narrower in the units of the axis. In
// floating point the two distances between 0.1, 0.2 and 0.3 differ slightly, which must not
// disturb the width.
TEST_F(ZynChartKindsTest, BarsOfNumbersAreAsWideAsTheNumbersAreApart)
{
    CZynChartSeries& series = Add(ZYN_CHART_COLUMN, {3, 4, 5}, ZYN_CHART_TYPE_SIMPLE, {0.1, 0.2, 0.3});
    Draw();
    const double step = X().ValueToPoint(0.2) - X().ValueToPoint(0.1);
    // One bar and a gap of one and a half bars make 2.5 widths for each step, so with 100 pixels
    // between neighbours the bar is 40 wide.
    EXPECT_NEAR(series.GetDataPointScreenRect(1).Width(), step / 2.5, 0.01);
}

// The points are 1, 2, an empty one at index 2, then 4 and 5. Bridging joins points 1 and 3
// directly; a gap leaves both sides unconnected.
TEST_F(ZynChartKindsTest, EmptyPointsAreBridgedOrLeftOut)
{
    CZynChartSeries& series = Add(ZYN_CHART_LINE, {1, 2});
    series.AddEmptyDataPoint();
    series.AddDataPoint(4);
    series.AddDataPoint(5);
    // Draws again with the current setting and returns two counts: the lines that join data
    // points, and how many of these lead from point 1 to point 3.
    const auto countLines = [&] {
        Draw();
        const CZynPoint from = series.GetDataPointScreenPoint(1), to = series.GetDataPointScreenPoint(3);
        int count = 0, bridges = 0;
        for (const RecordingManager::Call& call : manager.Find(RecordingManager::Line)) {
            // Grid lines and axis marks are recorded as lines too. A line counts when both of its
            // ends are places of data points, and the empty point is skipped because it has no
            // place of its own.
            const auto isPoint = [&](const CZynPoint& place) {
                for (int i = 0; i < 5; ++i)
                    if (i != 2 && series.GetDataPointScreenPoint(i) == place)
                        return true;
                return false;
            };
            count += isPoint(call.points[0]) && isPoint(call.points[1]);
            bridges += call.points[0] == from && call.points[1] == to;
        }
        return std::pair(count, bridges);
    };
    series.SetIgnoreEmptyValues(ZynEmptyPointsBridge);
    // Three lines when bridged: 0 to 1, 1 to 3 and 3 to 4. With a gap the middle one goes, which
    // leaves two.
    EXPECT_EQ(countLines(), std::pair(3, 1));
    series.SetIgnoreEmptyValues(ZynEmptyPointsGap);
    EXPECT_EQ(countLines(), std::pair(2, 0));
}

// The lower area falls from 5 to 1 and rises again, while the upper one has no value there. Its
// lower edge has to follow the valley all the same, so a place just above the valley belongs to
// the upper area.
TEST_F(ZynChartKindsTest, AStackedAreaThatBridgesAGapStandsOnTheOneBelow)
{
    CZynChartSeries& below = Add(ZYN_CHART_AREA, {5, 1, 5}, ZYN_CHART_TYPE_STACKED);
    CZynChartSeries& above = Add(ZYN_CHART_AREA, {2}, ZYN_CHART_TYPE_STACKED);
    above.AddEmptyDataPoint();
    above.AddDataPoint(2);
    above.SetIgnoreEmptyValues(ZynEmptyPointsBridge);
    Draw();
    const CZynPoint valley = below.GetDataPointScreenPoint(1);
    // Five pixels above the valley is a place that would belong to neither area if the upper one
    // ran straight from its first point to its last along both edges.
    EXPECT_TRUE(above.GetChartImpl()->HitTestSeries({valley.x, valley.y - 5}, &above));
    below.RemoveDataPoints(1, 2); // it ends before the gap
    Draw();
    // The lower series now has no point to stand on where the upper one bridges its gap. The shape
    // of the upper one must still stay within the plot and not stretch to a corner of the window.
    EXPECT_FALSE(above.GetChartImpl()->HitTestSeries({24, 25}, &above)); // outside the plot
}

// Colours of a ternary point come from its components. Adapting them to a dark background must not
// make them equal, so two points with their components in opposite order are compared.
TEST_F(ZynChartKindsTest, PointsWithColoursOfTheirOwnKeepThemOnADarkGround)
{
    auto* series = new CZynChartTernarySeries(&chart);
    // The chart takes the series over here; the test goes on using the pointer but doesn't delete
    // it.
    chart.AddSeries(series);
    series->AddComponents(1, 2, 3);
    series->AddComponents(3, 2, 1);
    series->SetReadableColors(TRUE);
    CZynChartSeriesBrushes first, second;
    series->GetColors(first, 0);
    series->GetColors(second, 1);
    EXPECT_NE(first[ZynSeriesMarker].GetColor().ToCOLORREF(), second[ZynSeriesMarker].GetColor().ToCOLORREF());
}

// Around a radar the last category stands beside the first one.
TEST_F(ZynChartKindsTest, AGapInARadarIsNotCrossed)
{
    // The gap is tried at the first point, inside, and at the last point, since the closing line
    // from point 4 back to point 0 touches both ends of the list.
    for (int gap : {0, 1, 4}) {
        chart.RemoveSeries(-1);
        CZynChartSeries& series = *chart.CreateAndAddSeries(u"", CZynColor(), 0, ZYN_CHART_POLAR);
        for (int i = 0; i < 5; ++i)
            i == gap ? series.AddEmptyDataPoint() : series.AddDataPoint(5 + i);
        series.SetIgnoreEmptyValues(ZynEmptyPointsGap);
        Draw();
        // Gives the index of the data point at a place, or -1 for places that belong to grid or
        // axes. The empty point is left out of the search.
        const auto find = [&](const CZynPoint& place) {
            for (int i = 0; i < 5; ++i)
                if (i != gap && series.GetDataPointScreenPoint(i) == place)
                    return i;
            return -1;
        };
        int count = 0;
        for (const RecordingManager::Call& call : manager.Find(RecordingManager::Line))
            if (const int from = find(call.points[0]), to = find(call.points[1]); from >= 0 && to >= 0) {
                // Lines go from one point to the next, and 4 is followed by 0. With the gap at 1
                // they are 2 to 3, 3 to 4 and 4 to 0.
                EXPECT_EQ(to, (from + 1) % 5);
                ++count;
            }
        // Five points around a circle have five lines between them. An empty point takes away the
        // two that would touch it.
        EXPECT_EQ(count, 3) << gap;
    }
}

TEST_F(ZynChartKindsTest, LabelsStandWhereTheirAngleSays)
{
    CZynChartSeries& series = Add(ZYN_CHART_LINE, {5, 5, 5, 5, 9});
    CZynChartDataLabelOptions& options = series.m_format.m_dataLabelFormat.m_options;
    options.m_bShown = TRUE;
    // Arranging moves labels out of each other's way. It is switched off so that a label stays
    // exactly where its angle and distance put it.
    chart.m_bArrangeDataLabels = FALSE;
    // The distance counts from the edge of the marker, so half of a marker of size 7 is added to
    // 15.
    const double distance = 15 + 3.5; // and half a marker
    // Angle 0 puts the label straight above its point and 90 to the right of it, so the angle runs
    // clockwise from the top.
    for (int angle : {0, 90}) {
        options.m_dblAngle = angle;
        Draw();
        const CZynPoint point = series.GetDataPointScreenPoint(1);
        const CZynRect label = series.GetDataPointLabelRect(1);
        EXPECT_NEAR(angle ? label.left - point.x : point.y - label.bottom, distance, 0.01);
        EXPECT_NEAR(angle ? label.CenterPoint().y : label.CenterPoint().x, angle ? point.y : point.x, 0.01);
        CZynPoint start, anchor, end;
        // The connector starts at the middle of the label's side that faces the point: the lower
        // side at 0 degrees, the left side at 90.
        ASSERT_TRUE(series.GetDataPointLabelConnector(1, start, anchor, end));
        EXPECT_EQ(anchor, point);
        EXPECT_EQ(start, angle ? CZynPoint(label.left, label.CenterPoint().y)
                               : CZynPoint(label.CenterPoint().x, label.bottom));
    }
}

// A bar has a base at zero and an end at its value. For the negative bar these are turned over, so
// its outer end is the bottom edge and its base the top edge.
TEST_F(ZynChartKindsTest, BarLabelsKnowTheEndsOfTheirBar)
{
    CZynChartSeries& series = Add(ZYN_CHART_COLUMN, {30, -30});
    CZynChartDataLabelOptions& options = series.m_format.m_dataLabelFormat.m_options;
    options.m_bShown = TRUE;
    using Options = CZynChartDataLabelOptions;
    for (int position : {Options::OutsideEnd, Options::InsideEnd, Options::InsideBase, Options::Center}) {
        options.m_nPosition = position;
        Draw();
        const CZynRect up = series.GetDataPointScreenRect(0), down = series.GetDataPointScreenRect(1);
        const CZynRect above = series.GetDataPointLabelRect(0), below = series.GetDataPointLabelRect(1);
        // Both bars are equally high apart from rounding, since the values are 30 and -30; half of
        // this height tells whether a label stands nearer to the end or to the base.
        const double height = up.Height();
        switch (position) {
        case Options::OutsideEnd:
            EXPECT_LT(above.bottom, up.top);
            EXPECT_GT(below.top, down.bottom);
            break;
        case Options::InsideEnd:
            // Inside the bar and within the half next to its end. For the bar below zero the same
            // condition is measured from the bottom edge.
            EXPECT_TRUE(above.top >= up.top && above.bottom < up.top + height / 2);
            EXPECT_TRUE(below.bottom <= down.bottom && below.top > down.bottom - height / 2);
            break;
        case Options::InsideBase:
            EXPECT_TRUE(above.bottom <= up.bottom && above.top > up.bottom - height / 2);
            EXPECT_TRUE(below.top >= down.top && below.bottom < down.top + height / 2);
            break;
        default:
            EXPECT_NEAR(above.CenterPoint().y, up.CenterPoint().y, 0.01);
            EXPECT_NEAR(below.CenterPoint().y, down.CenterPoint().y, 0.01);
        }
    }
}

// The diameter, and not the area, is proportional to the size. The largest size gives the scale:
// with 4 as the largest, sizes 1 and 2 get a quarter and a half of its width.
TEST_F(ZynChartKindsTest, ABubblesDiameterFollowsItsSize)
{
    chart.SetChartType(ZYN_CHART_BUBBLE, ZYN_CHART_TYPE_SIMPLE);
    auto& series = static_cast<CZynChartBubbleSeries&>(Add(ZYN_CHART_BUBBLE, {}));
    const std::vector<double> x = {10, 20, 30, 40}, sizes = {1, 2, 4, -3};
    series.AddDataPoints({5, 6, 7, 8}, &x, &sizes, TRUE);
    Draw();
    const double largest = series.GetDataPointScreenRect(2).Width();
    EXPECT_GT(largest, 20);
    EXPECT_NEAR(series.GetDataPointScreenRect(0).Width(), largest / 4, 0.01);
    EXPECT_NEAR(series.GetDataPointScreenRect(1).Width(), largest / 2, 0.01);
    // A negative size has no bubble, and its rectangle stays empty.
    EXPECT_EQ(series.GetDataPointScreenRect(3), CZynRect());
    // The sizes worked out while drawing must not be written back to the marker format, or the
    // next drawing would start from a changed size.
    EXPECT_EQ(series.m_format.m_markerFormat.m_nMarkerSize, 7); // drawing changes no format

    // The sizes are stored as the value Y1. With all of them at 0 the largest is 0 as well, so a
    // share of the largest would be 0 / 0.
    for (int i = 0; i < 4; ++i)
        series.SetDataPointValue(i, 0, ZYN_CHART_VALUE_Y1);
    // The largest size is known from the recalculated extremes, so these are brought up to date
    // after the values were set one by one.
    series.RecalcMinMaxValues();
    Draw();
    // This exact comparison also fails for a width that is NaN.
    EXPECT_EQ(series.GetDataPointScreenRect(2).Width(), 0);
}

// A formula series drawn beside the prices must not shift the range of the category axis when the
// chart changes to columns and back to lines. Both ends of the range are compared exactly.
TEST_F(ZynChartKindsTest, AveragesLeaveTheStepsOfTheAxisAsTheyBecomeColumns)
{
    CZynChartSeries& prices = Add(ZYN_CHART_LINE, {5, 6, 7, 9, 8});
    CZynChartMAFormula(ZYN_MA_SIMPLE, 2).CreateFormulaSeries(&chart, u"Average", &prices);
    Draw();
    const double first = X().shownMin, last = X().shownMax;
    for (int category : {ZYN_CHART_COLUMN, ZYN_CHART_LINE}) {
        chart.SetChartType(category, ZYN_CHART_TYPE_SIMPLE);
        Draw();
        EXPECT_EQ(X().shownMin, first);
        EXPECT_EQ(X().shownMax, last);
    }
}

TEST_F(ZynChartKindsTest, PartsOfAnAxisLieAndStandWithIt)
{
    chart.SetChartType(ZYN_CHART_BAR, ZYN_CHART_TYPE_SIMPLE);
    Add(ZYN_CHART_BAR, {5, 6, 7});
    // Splitting gives a new axis that shares the length with the old one. The second series is
    // related to it, so the two ranges, up to 7 and up to 70, don't disturb each other.
    CZynChartAxis& part = *Y().Split(50);
    Add(ZYN_CHART_BAR, {50, 60, 70}).SetRelatedAxis(&part, 1);
    Draw();
    EXPECT_FALSE(part.IsVertical());
    // With lying bars the value axis runs from left to right, so the start of the new part is
    // further right than the values of the old one.
    EXPECT_GT(part.ValueToPoint(0), Y().ValueToPoint(7)); // beside the other one
    chart.SetChartType(ZYN_CHART_COLUMN, ZYN_CHART_TYPE_SIMPLE);
    Draw();
    EXPECT_TRUE(part.IsVertical());
    // With standing columns the parts lie one above the other. Screen y grows downwards, hence the
    // smaller number for the upper part.
    EXPECT_LT(part.ValueToPoint(0), Y().ValueToPoint(7)); // above it
}

// Four named points give spokes at 0, 90, 180 and 270 degrees. Outside the circle, a tip names the
// category of the nearest spoke.
TEST_F(ZynChartKindsTest, TipsNameTheSpokeThatIsNear)
{
    chart.SetChartType(ZYN_CHART_POLAR, ZYN_CHART_TYPE_SIMPLE);
    CZynChartSeries& series = Add(ZYN_CHART_POLAR, {});
    for (const char16_t* name : {u"North", u"East and all the islands behind it", u"South", u"West"})
        series.AddDataPoint(name, 5.0);
    Draw();
    auto& angles = static_cast<CZynChartAxisPolarX&>(*chart.GetChartAxis(ZynAxisPolarX));
    CZynPoint center;
    // GetPolarCenter does two things at once: it fills in the centre and returns the radius of the
    // circle.
    const double radius = angles.GetPolarCenter(center);
    // Takes the place at the given distance and angle from the centre and returns title and
    // description joined, so that one comparison covers both.
    const auto getTip = [&](double distance, double degrees) {
        const double angle = degrees * std::numbers::pi / 180;
        CString text, description;
        chart.GetToolTip(angles.CalcPointOnCircle(center, distance, distance, angle), text, description);
        return text + description;
    };
    EXPECT_EQ(getTip(radius + 8, 3), u"Value: North"); // the axis has no name
    // 357 degrees is 3 away from the spoke at 0, though the number itself is closer to 270. The
    // search for the nearest spoke has to go around the full circle.
    EXPECT_GE(getTip(radius + 8, 357).Find(u"North"), 0);
    EXPECT_GE(getTip(radius + 8, 178).Find(u"South"), 0);
    EXPECT_EQ(getTip(radius - 12, 40), u""); // inside are the values
}

TEST_F(ZynChartKindsTest, BubblesHaveErrorBars)
{
    chart.SetChartType(ZYN_CHART_BUBBLE, ZYN_CHART_TYPE_SIMPLE);
    CZynChartSeries& series = Add(ZYN_CHART_BUBBLE, {});
    const std::vector<double> x = {10, 20, 30}, sizes = {1, 2, 4};
    series.AddDataPoints({5, 6, 7}, &x, &sizes, TRUE);
    CZynChartErrorBarsFormula formula;
    formula.m_nErrorBarsType = ZYN_ERROR_BARS_FIXED;
    // The fixed bars are asked for in the upward direction, with the amount that the formula has
    // by default, which is 1 here.
    ASSERT_TRUE(series.CreateErrorBars(formula, ZYN_ERROR_BAR_PLUS));
    Draw();
    const CZynPoint end = series.GetErrorBarsSeries()->GetDataPointScreenPoint(1);
    EXPECT_EQ(end.x, series.GetDataPointScreenPoint(1).x);
    // The point has the value 6, so its bar ends at 7 on the axis to which the bubbles are
    // related.
    EXPECT_NEAR(end.y, series.GetRelatedAxis(1)->ValueToPoint(7), 0.01);
}

// So many values are thinned out to the width of the plot. A single high value among alternating
// fives and sixes must survive this, because it is what a reader looks for in such data.
TEST_F(ZynChartKindsTest, AMillionValuesKeepTheirPeak)
{
    auto& series = *chart.CreateAndAddSeries(u"", CZynColor(), 0, ZYN_CHART_LONG_DATA);
    auto& data = static_cast<CZynChartLongSeries&>(series);
    std::vector<double> values(1000000, 5);
    for (size_t i = 0; i < values.size(); i += 2)
        values[i] = 6;
    // The index is odd and so lies among the fives. A reduction that took values at regular steps
    // would most likely pass over it.
    values[700001] = 90;
    series.AddDataPoints(values);
    Draw();
    const CZynPointsArray& points = data.GetScreenPoints();
    const double width = X().lineEnd.x - X().lineStart.x;
    // Two points, the lowest and the highest, are enough for a column of pixels; the 3 leaves room
    // at the edges. A plot 500 pixels wide may thus have at most 1006 points.
    EXPECT_LE(points.GetSize(), 2 * (width + 3));
    // Starts below the drawing, which is 400 high, because the highest value has the smallest y.
    double highest = 1000;
    for (const CZynPoint& point : points)
        highest = std::min(highest, point.y);
    EXPECT_NEAR(highest, Y().ValueToPoint(90), 0.01);
    CZynPoint found;
    double x, y;
    ASSERT_TRUE(data.FindNearestScreenPoint({X().ValueToPoint(700001), 200}, found, x, y));
    // One pixel stands for many values, so the answer may be off by what two pixels cover: with
    // 500 pixels that is 4000 values.
    EXPECT_NEAR(x, 700001, 1000000 / width * 2);
}

// Here the X values run from 5000 in steps of 10, so they differ from the indexes. The visible
// part has to be looked up by the values, not by counting points.
TEST_F(ZynChartKindsTest, LongDataAreFoundByTheirOwnNumbers)
{
    auto& series = *chart.CreateAndAddSeries(u"", CZynColor(), 0, ZYN_CHART_LONG_DATA);
    std::vector<double> x, y;
    for (int i = 0; i < 1000; ++i) {
        x.push_back(5000 + i * 10);
        y.push_back(i);
    }
    series.AddDataPoints(y, &x);
    Draw();
    X().SetFixedDisplayRange(9000, 9100);
    Draw();
    const CZynPointsArray& points = static_cast<CZynChartLongSeries&>(series).GetScreenPoints();
    // 9000 belongs to index 400 and 9100 to index 410. The neighbours 399 and 411 are kept so that
    // the line runs on to both edges of the plot.
    ASSERT_EQ(points.GetSize(), 13); // eleven, and one more at each side
    // The first point lies outside the view; the one at index 1 has the value 9000 and stands at
    // the start of the axis.
    EXPECT_NEAR(points[1].x, X().lineStart.x, 0.01);
    EXPECT_NEAR(points[11].y, Y().ValueToPoint(410), 0.01);
}

TEST_F(ZynChartKindsTest, TheNewestValuePushesTheOldestOut)
{
    auto& series = static_cast<CZynChartHistoricalLineSeries&>(
        *chart.CreateAndAddSeries(u"", CZynColor(), 0, ZYN_CHART_HISTORICAL_LINE));
    // The history has a fixed length of 5 and is filled with 7 from the beginning, so it never has
    // fewer points than that here.
    series.InitHistory(5, TRUE, 7);
    series.AddValue(9);
    // Both ways of adding shift the history by one place: after 9 it is 7, 7, 7, 7, 9, and after
    // 10 it is 7, 7, 7, 9, 10.
    series.AddDataPoint(10.0);
    const std::vector<double> expected = {7, 7, 7, 9, 10};
    EXPECT_EQ(series.m_arDataY, expected);
    EXPECT_EQ(series.GetDataPointCount(), 5);
    Draw();
    EXPECT_EQ(series.GetScreenPoints().GetSize(), 5);
    series.RemoveAllDataPoints();
    // Removing the points doesn't shorten the history; it is filled with the initial value again.
    EXPECT_EQ(series.m_arDataY, std::vector<double>(5, 7));
}

// --- Shares

TEST_F(ZynChartKindsTest, SlicesFillTheCircleAndAreFoundWhereTheyAreDrawn)
{
    for (int category : {ZYN_CHART_PIE, ZYN_CHART_DOUGHNUT}) {
        chart.SetChartType(category, ZYN_CHART_TYPE_SIMPLE);
        chart.RemoveSeries(-1);
        // The positive values sum to 4, which gives two quarters and one half of the circle. The
        // -5 has no slice and must not reduce the sum.
        auto& pie = static_cast<CZynChartPieSeries&>(Add(category, {1, 1, 2, -5}));
        Draw();
        constexpr double Turn = 2 * 3.14159265358979;
        // Screen points of a slice hold more than places: number 2 has the start angle in x and
        // the end angle in y, number 3 the two radii and number 4 the centre.
        EXPECT_NEAR(pie.GetDataPointScreenPoint(0, 2).x, 0, 1e-6);
        EXPECT_NEAR(pie.GetDataPointScreenPoint(1, 2).x, Turn / 4, 1e-6);
        EXPECT_NEAR(pie.GetDataPointScreenPoint(2, 2).y, Turn, 1e-5);
        EXPECT_TRUE(pie.IsDataPointScreenPointsEmpty(3));
        const CZynPoint center = pie.GetDataPointScreenPoint(0, 4), radii = pie.GetDataPointScreenPoint(0, 3);
        CZynChartHitInfo hit;
        // Fractions of a full turn and the slice expected there: the first slice ends at 0.25, the
        // second at 0.5, and the third takes the rest.
        for (const auto& [angle, index] : {std::pair(0.1, 0), {0.4, 1}, {0.7, 2}}) {
            // Angles run clockwise from the top, so the sine goes to x and the cosine is
            // subtracted from y. At 0.8 of the radius the place is inside the ring of the doughnut
            // as well.
            const CZynPoint inside(center.x + 0.8 * radii.x * std::sin(angle * Turn),
                                   center.y - 0.8 * radii.y * std::cos(angle * Turn));
            ASSERT_TRUE(pie.HitTestDataPoint(inside, &hit));
            EXPECT_EQ(hit.m_nIndex2, index);
        }
        // Close to the centre there is a slice in a pie, but the hole in a doughnut.
        EXPECT_EQ(pie.HitTestDataPoint({center.x + 5, center.y - 5}, nullptr), category == ZYN_CHART_PIE);
    }
}

// Twelve readings, one an hour, as fractions of a day. Marks on a time axis should stand at full
// hours, and texts shouldn't repeat when the format can't tell neighbouring marks apart.
TEST_F(ZynChartKindsTest, HoursAreMarkedAtTheHour)
{
    std::vector<double> values, times;
    for (int hour = 0; hour < 12; ++hour) {
        values.push_back(hour % 3);
        times.push_back(45000 + hour / 24.0);
    }
    Add(ZYN_CHART_LINE, values, ZYN_CHART_TYPE_SIMPLE, times);
    X().dateValues = TRUE;
    X().valueFormat = u"%H:%M";
    Draw();
    int marks = 0;
    // The labels of the time axis are recognised by their colon; other texts, such as the numbers
    // of the value axis, have none.
    for (const std::string& text : manager.GetTexts())
        if (const size_t colon = text.find(':'); colon != std::string::npos) {
            EXPECT_EQ(text.substr(colon), ":00");
            ++marks;
        }
    EXPECT_GT(marks, 4);
    X().valueFormat = u"%d %b"; // the same for all hours of a day
    Draw();
    const std::vector<std::string> texts = manager.GetTexts();
    // With a format that shows just the day, the marks of these hours would all read the same, so
    // the text appears once.
    EXPECT_EQ(std::count(texts.begin(), texts.end(), "15 Mar"), 1);

    chart.RemoveSeries(-1);
    // Now the readings are a day apart and the format shows just the time. The equal texts belong
    // to different days, so here they must not be reduced to one.
    Add(ZYN_CHART_LINE, {1, 2, 3, 4, 5}, ZYN_CHART_TYPE_SIMPLE, {45000, 45001, 45002, 45003, 45004});
    X().dateValues = TRUE;
    X().valueFormat = u"%H:%M"; // each midnight
    Draw();
    const std::vector<std::string> hours = manager.GetTexts();
    EXPECT_GT(std::count(hours.begin(), hours.end(), "00:00"), 3);
}

// They stood at 02:30, 05:10, 07:50...
TEST_F(ZynChartKindsTest, ManyReadingsOfADayAreNamedAtRoundTimes)
{
    std::vector<double> values, times;
    // 144 readings in a day are ten minutes apart, far more than can be named.
    for (int i = 0; i < 144; ++i) {
        values.push_back(i % 7);
        times.push_back(45000 + i / 144.0);
    }
    Add(ZYN_CHART_LINE, values, ZYN_CHART_TYPE_SIMPLE, times);
    X().dateValues = TRUE;
    X().valueFormat = u"%H:%M";
    Draw();
    int marks = 0;
    for (const std::string& text : manager.GetTexts())
        if (const size_t colon = text.find(':'); colon != std::string::npos) {
            // The labels are thinned to hours that can be divided by 3, such as 03:00 or 06:00,
            // instead of to a regular number of readings, which would give odd times.
            EXPECT_TRUE(text.substr(colon) == ":00" && std::stoi(text) % 3 == 0) << text;
            ++marks;
        }
    EXPECT_GT(marks, 4);
}

// With equal lowest and highest values the range has no extent of its own, and the axis has to
// choose one. This is checked with and without a minimum fixed at 0.
TEST_F(ZynChartKindsTest, NothingButZerosStillHasNumbersBesideIt)
{
    for (const bool isFixed : {false, true}) {
        // The second round starts from a cleaned chart, so that the axis of the first one can't
        // influence it.
        chart.CleanUp();
        CZynChartSeries& faults = Add(ZYN_CHART_COLUMN, {0, 0, 0});
        if (isFixed)
            chart.GetChartAxis(ZynAxisY)->SetFixedMinimum(0);
        Draw();
        const std::vector<std::string> texts = manager.GetTexts();
        // More than one "0" would mean that marks of a tiny range were all rounded to the same
        // text; none would mean that the axis has no numbers.
        EXPECT_EQ(std::count(texts.begin(), texts.end(), "0"), 1) << isFixed;
        EXPECT_EQ(chart.GetChartAxis(ZynAxisY)->ValueToPoint(0), faults.GetDataPointScreenPoint(1).y);
    }
}

// Their distance isn't exact, so that none of them stood at a whole second, and nothing was named.
TEST_F(ZynChartKindsTest, TenReadingsInASecondAreNamedWhenZoomed)
{
    std::vector<double> values, times;
    for (int i = 0; i < 900; ++i) {
        values.push_back(i % 7);
        // 0.375 of a day is 9 o'clock, and the readings follow at a tenth of a second each. Adding
        // such small fractions to a large number leaves rounding errors in the times.
        times.push_back(46027.375 + i * 0.1 / 86400);
    }
    Add(ZYN_CHART_LINE, values, ZYN_CHART_TYPE_SIMPLE, times);
    X().dateValues = TRUE;
    X().valueFormat = u"%H:%M:%S";
    // Readings 400 to 430 cover the time from 40 to 43 seconds after nine, so the full seconds 41
    // and 42 lie well inside.
    X().SetFixedDisplayRange(times[400], times[430]);
    Draw();
    for (const char16_t* second : {u"09:00:41", u"09:00:42"})
        EXPECT_FALSE(manager.FindText(second).IsRectEmpty());
}

TEST_F(ZynChartKindsTest, TextsSayWhatThePointIs)
{
    CZynChartSeries& rates = Add(ZYN_CHART_LINE, {3, 7}, ZYN_CHART_TYPE_SIMPLE, {0.25, 0.5});
    Draw();
    CString title, text;
    // The category of a point with an X value is that value, not its position: 0.5 rather than 2.
    rates.GetDataPointLabelText(1, ZYN_LABEL_CATEGORY, text);
    EXPECT_EQ(text, u"0.5");
    chart.RemoveSeries(-1);
    chart.SetChartType(ZYN_CHART_PIE, ZYN_CHART_TYPE_SIMPLE);
    CZynChartSeries& shares = Add(ZYN_CHART_PIE, {10.5, 31.5});
    // This chart never had its type set and receives a pie series directly. Its tip has to read
    // the same as that of a chart that was made a pie first.
    CZynChartVisualObject fresh;
    CZynChartSeries& first = *fresh.CreateAndAddSeries(u"", CZynColor(), 0, ZYN_CHART_PIE);
    first.AddDataPointObjects({10.5, 31.5});
    for (CZynChartSeries* pie : {&shares, &first}) {
        pie->GetDataPointTooltip(0, title, text);
        // The text joins category, value and share: 10.5 of 42 in total is 25 percent.
        EXPECT_EQ(text, u"1: 10.5 (25.0%)");
    }
}

TEST_F(ZynChartKindsTest, SmallSharesAreGrouped)
{
    chart.SetChartType(ZYN_CHART_PIE, ZYN_CHART_TYPE_SIMPLE);
    auto& pie = static_cast<CZynChartPieSeries&>(Add(ZYN_CHART_PIE, {50, 45, 3, 2}));
    pie.m_bGroupSmallValues = pie.m_bMergeSmallValues = TRUE;
    // The threshold is a percentage of the sum. The values sum to 100, so 3 and 2 fall below it
    // while 45 and 50 don't.
    pie.m_dblGroupThreshold = 10;
    Draw();
    // When merged, the small values become one piece that takes the index of the first of them.
    // Point 3 then has no piece of its own.
    EXPECT_EQ(pie.GetPieces(FALSE), (std::vector<int>{0, 1, 2}));
    // The merged piece answers with the sum of its members, 3 + 2.
    EXPECT_EQ(pie.GetDataPointValue(2, ZYN_CHART_VALUE_X).m_dblValue, 5);
    EXPECT_FALSE(pie.IsDataPointVisible(3)); // no entry in the legend
    CString text;
    pie.GetDataPointLabelText(2, 0, text);
    EXPECT_EQ(text, u"(< 10%)");
    pie.GetDataPointDisplayName(2, text);
    EXPECT_EQ(text, u"(< 10%)");
    // Grouped but not merged, the small values keep their own pieces, so point 2 is called by its
    // category again.
    pie.m_bMergeSmallValues = FALSE;
    pie.GetDataPointDisplayName(2, text);
    EXPECT_EQ(text, u"3");
    // The others take what is left of the circle.
    EXPECT_NEAR(pie.GetDataPointScreenPoint(2, 2).y, 2 * 3.14159265358979, 1e-5);
}

TEST_F(ZynChartKindsTest, SegmentsFillTheirFigure)
{
    // The order lists the indexes of the points as their segments follow from top to bottom: the
    // pyramid has its smallest share at the top, the funnel its largest.
    struct Case {
        int category;
        std::vector<int> fromTop;
    };
    for (const Case& each : {Case{ZYN_CHART_PYRAMID, {0, 2, 1}}, Case{ZYN_CHART_FUNNEL, {1, 2, 0}}}) {
        chart.SetChartType(each.category, ZYN_CHART_TYPE_SIMPLE);
        chart.RemoveSeries(-1);
        auto& figure = static_cast<CZynChartPyramidSeries&>(Add(each.category, {10, 60, 30}));
        figure.m_nGap = 5;
        Draw();
        // Screen points 2 and 3 hold the upper and lower corner of the whole figure, so any
        // segment can be asked for them.
        const double height = figure.GetDataPointScreenPoint(0, 3).y - figure.GetDataPointScreenPoint(0, 2).y;
        double top = 0;
        for (int index : each.fromTop) {
            // Screen point 1 holds the start of the segment in x and its end in y, both measured
            // from the top of the figure.
            const CZynPoint span = figure.GetDataPointScreenPoint(index, 1);
            EXPECT_NEAR(span.x, top, 0.01);
            // Three segments have two gaps of 5 between them, which leaves height - 10 to share.
            // In a figure 310 high, 10, 30 and 60 percent get 30, 90 and 180 pixels.
            EXPECT_NEAR(span.y - span.x, figure.GetPiecePercent(index) * (height - 10) / 100, 0.01);
            top = span.y + 5;
        }
        // The loop adds a gap after the last segment too, which is taken off again here.
        EXPECT_NEAR(top - 5, height, 0.01);
    }
}

TEST_F(ZynChartKindsTest, TheMouseTurnsAPieByWhatItMoves)
{
    chart.SetChartType(ZYN_CHART_PIE, ZYN_CHART_TYPE_SIMPLE);
    auto& pie = static_cast<CZynChartPieSeries&>(Add(ZYN_CHART_PIE, {1, 1}));
    Draw();
    const CZynPoint center = pie.GetDataPointScreenPoint(0, 6);
    CZynChartRotationRecord drag;
    drag.mask = CZynChartRotationRecord::Turn;
    drag.last = {center.x + 100, center.y};
    // Each step turns by 0.9 degrees. If every one were rounded to a whole degree, a hundred of
    // them would add up to 100 instead of 90, so the remainder has to be carried along.
    for (int step = 1; step <= 100; ++step) { // a quarter in many small steps
        const double angle = step * 3.14159265358979 / 200;
        drag.current = {center.x + 100 * std::cos(angle), center.y + 100 * std::sin(angle)};
        ASSERT_TRUE(pie.OnDataLabelMouse(drag));
        // The next step measures from here, as with real mouse moves, so a single call sees just
        // the small difference.
        drag.last = drag.current;
    }
    EXPECT_NEAR(pie.m_nStartAngle, 90, 1);
}

TEST_F(ZynChartKindsTest, ALineBecomesAPieAndALineAgain)
{
    CZynChartSeries* series = &Add(ZYN_CHART_LINE, {3, 5, 7});
    chart.SetChartType(ZYN_CHART_PIE, ZYN_CHART_TYPE_SIMPLE);
    // Changing the type replaces the series by one of another class. The old pointer must not be
    // used any more, and the same goes for the later changes below.
    series = chart.GetSeries(0);
    ASSERT_TRUE(series->IsKindOf(RUNTIME_CLASS(CZynChartPieSeries)));
    Draw();
    // A pie names its slices rather than the series, so colours and legend entries go by point:
    // three for the three values.
    EXPECT_TRUE(series->IsColorEachPoint());
    EXPECT_EQ(series->GetLegendEntryCount(), 3);
    EXPECT_TRUE(series->IsDataPointVisible(2));
    CString name;
    series->GetDataPointDisplayName(1, name);
    EXPECT_EQ(name, u"2"); // its category's, and not the line's
    chart.SetChartType(ZYN_CHART_FUNNEL, ZYN_CHART_TYPE_SIMPLE);
    // Funnels order their segments by value. The doughnut made from this one must not inherit the
    // order, because its slices follow the data.
    EXPECT_TRUE(static_cast<CZynChartPercentSeries*>(chart.GetSeries(0))->m_bSortByValue);
    chart.SetChartType(ZYN_CHART_DOUGHNUT, ZYN_CHART_TYPE_SIMPLE);
    EXPECT_FALSE(static_cast<CZynChartPercentSeries*>(chart.GetSeries(0))->m_bSortByValue);
    chart.SetChartType(ZYN_CHART_LINE, ZYN_CHART_TYPE_SIMPLE);
    series = chart.GetSeries(0);
    Draw();
    EXPECT_EQ(series->GetDataPointValue(2, ZYN_CHART_VALUE_Y).m_dblValue, 7);
    // A slice answers with its value as X, too. Back in a line, this must not be taken for places
    // on the category axis.
    EXPECT_FALSE(series->HasXValues());
    EXPECT_EQ(Y().shownMax, 8);
}

// Changing the type in the middle of an animation must not carry half-grown values over to the new
// series.
TEST_F(ZynChartKindsTest, AKindThatChangesWhileItGrowsIsGrown)
{
    CZynChartSeries& series = Add(ZYN_CHART_COLUMN, {4, 8});
    series.m_nAnimatedValueIndex = ZYN_CHART_VALUE_Y;
    // At half of the growth the value 8 is shown as 4, while the stored value stays unchanged.
    series.OnAnimationStep(0.5, FALSE);
    EXPECT_EQ(series.GetDataPointScreenValue(1, ZYN_CHART_VALUE_Y).m_dblValue, 4);
    chart.SetChartType(ZYN_CHART_AREA, ZYN_CHART_TYPE_SIMPLE);
    // The new series isn't being animated, so nobody would finish its growth; it has to show the
    // full value at once.
    EXPECT_EQ(chart.GetSeries(0)->GetDataPointScreenValue(1, ZYN_CHART_VALUE_Y).m_dblValue, 8);
}

// Both axes turn together when the chart changes between lying bars and other kinds. The list goes
// to and fro so that neither direction is checked just from the initial state.
TEST_F(ZynChartKindsTest, ColumnsLieDownAndStandUpAgain)
{
    Add(ZYN_CHART_COLUMN, {3, 5, 7});
    for (const int category : {ZYN_CHART_BAR, ZYN_CHART_COLUMN, ZYN_CHART_BAR_ALT, ZYN_CHART_AREA}) {
        chart.SetChartType(category, ZYN_CHART_TYPE_SIMPLE);
        Draw();
        const BOOL isLying = category == ZYN_CHART_BAR || category == ZYN_CHART_BAR_ALT;
        EXPECT_EQ(X().IsVertical(), isLying) << category;
        EXPECT_EQ(Y().IsVertical(), !isLying) << category;
    }
    chart.SetChartType(ZYN_CHART_BAR, ZYN_CHART_TYPE_SIMPLE);
    // With the last bar series gone, there is no series from which the direction could be learnt.
    // A change of type on the empty chart must still bring the category axis back to lying.
    chart.RemoveSeries(-1);
    chart.SetChartType(ZYN_CHART_LINE, ZYN_CHART_TYPE_SIMPLE);
    Add(ZYN_CHART_LINE, {3, 5, 7});
    EXPECT_FALSE(X().IsVertical());
}

TEST_F(ZynChartKindsTest, TheDefaultTypeIsTheOneThatTheChartHas)
{
    chart.SetChartType(ZYN_CHART_COLUMN, ZYN_CHART_TYPE_DEFAULT);
    chart.CreateAndAddSeries(u"Tickets")->AddDataPoint(10);
    Draw();
    EXPECT_GE(Y().shownMax, 10);
}

// --- Series of several

TEST_F(ZynChartKindsTest, PricesAreTheSameAsPointsAndAsRecords)
{
    // The order is open, high, low, close and then the time.
    const std::vector<CZynChartStockData> records = {{10, 14, 9, 12, COleDateTime(46000.0)},
                                                     {12, 13, 7, 8, COleDateTime(46001.0)}};
    std::vector<std::vector<CZynRect>> rects;
    // A stock series keeps the opening price itself and the other three in child series. Filling
    // these one by one has to give the same chart as adding whole records.
    for (BOOL asRecords : {TRUE, FALSE}) {
        chart.RemoveSeries(-1);
        chart.SetChartType(ZYN_CHART_STOCK, ZYN_CHART_TYPE_SIMPLE);
        auto& stock =
            static_cast<CZynChartStockSeries&>(*chart.CreateAndAddSeries(u"Price", CZynColor(), 0, ZYN_CHART_STOCK));
        for (const CZynChartStockData& record : records) {
            if (asRecords) {
                stock.AddStockData(record);
                continue;
            }
            stock.AddDataPoint(record.m_dblOpen, record.m_dateTime.m_dt);
            const double others[] = {record.m_dblHigh, record.m_dblLow, record.m_dblClose};
            for (int i = 0; i < 3; ++i)
                stock.GetChildStockSeries(i)->AddDataPoint(others[i], record.m_dateTime.m_dt);
        }
        // The children were filled without the parent taking part, so its extremes are worked out
        // anew before drawing.
        stock.RecalcMinMaxValues();
        Draw();
        // The lowest value, 7, is a low price of the second day and the highest, 14, a high price
        // of the first, so the extremes have to take in the child series.
        EXPECT_EQ(stock.GetMinValue(ZYN_CHART_VALUE_Y).m_dblValue, 7);
        EXPECT_EQ(stock.GetMaxValue(ZYN_CHART_VALUE_Y).m_dblValue, 14);
        CString title, text;
        stock.GetDataPointTooltip(1, title, text);
        EXPECT_GE(text.Find(u"High: 13.0000\nLow: 7.0000\nClose: 8.0000"), 0) << CStringA(text).GetString();
        rects.push_back({stock.GetDataPointScreenRect(0), stock.GetDataPointScreenRect(1)});
        EXPECT_NEAR(rects.back()[1].top, Y().ValueToPoint(13), 0.01);
        EXPECT_NEAR(rects.back()[1].bottom, Y().ValueToPoint(7), 0.01);
        chart.SetChartType(ZYN_CHART_LINE, ZYN_CHART_TYPE_SIMPLE); // one price of each day
        // As a line the series keeps its own values, which are the opening prices; on the second
        // day that is 12.
        EXPECT_EQ(chart.GetSeries(0)->GetDataPointValue(1, ZYN_CHART_VALUE_Y).m_dblValue, 12);
    }
    EXPECT_EQ(rects[0], rects[1]);
}

TEST_F(ZynChartKindsTest, ABoxPlotReachesFromWhiskerToWhisker)
{
    chart.SetChartType(ZYN_CHART_BOX_PLOT, ZYN_CHART_TYPE_SIMPLE);
    auto& boxes =
        static_cast<CZynChartBoxPlotSeries&>(*chart.CreateAndAddSeries(u"", CZynColor(), 0, ZYN_CHART_BOX_PLOT));
    boxes.AddBox({8, 15, 22, 31, 48});
    // This box has a sixth value, the first one doesn't, so the child that holds it is filled for
    // just one of the two.
    boxes.AddBox({12, 24, 30, 42, 75, 34.0});
    Draw();
    EXPECT_EQ(boxes.GetMinValue(ZYN_CHART_VALUE_Y).m_dblValue, 8); // a child without values takes no part
    EXPECT_EQ(boxes.GetMaxValue(ZYN_CHART_VALUE_Y).m_dblValue, 75);
    const CZynRect second = boxes.GetDataPointScreenRect(1);
    EXPECT_NEAR(second.top, Y().ValueToPoint(75), 0.01);
    EXPECT_NEAR(second.bottom, Y().ValueToPoint(12), 0.01);
    EXPECT_NEAR(second.CenterPoint().x, X().ValueToPoint(2), 0.01);

    // Its parts come up together.
    ASSERT_TRUE(boxes.StartAnimation(1000));
    // The test drives the animation itself instead of waiting for a timer, and the child series
    // have to be moved to the same step as their parent.
    boxes.OnAnimationValueChanged(0.5);
    for (const auto& child : boxes.m_arChildSeries)
        child->OnAnimationValueChanged(0.5);
    Draw();
    // At half of the growth the values are halved: the box from 12 to 75 reaches from 6 to 37.5,
    // and its middle line at 30 stands at 15.
    EXPECT_NEAR(boxes.GetDataPointScreenRect(1).top, Y().ValueToPoint(37.5), 0.01);
    EXPECT_NEAR(boxes.GetDataPointScreenRect(1).bottom, Y().ValueToPoint(6), 0.01);
    EXPECT_NEAR(boxes.GetDataPointScreenPoint(1).y, Y().ValueToPoint(15), 0.01);
}

// A line that is uncovered from the left must not show its markers before it has reached them.
// They are drawn, but within the same clip as the line.
TEST_F(ZynChartKindsTest, MarkersAreUncoveredWithTheirLine)
{
    CZynChartSeries& series = Add(ZYN_CHART_LINE, {10, 40, 20});
    series.m_format.m_markerFormat.m_bShowMarker = TRUE;
    ASSERT_TRUE(series.StartAnimation(1000, ZynAnimationFromLeft));
    Draw(); // nothing yet
    int markers = 0;
    for (const RecordingManager::Call& call : manager.Find(RecordingManager::Fill)) {
        // The fills of the markers are told from others by their width, which is 8 for these
        // settings.
        if (call.rect.Width() != 8)
            continue;
        // At the start the clip has its full height but no width yet, so nothing of the marker can
        // be seen.
        EXPECT_TRUE(call.clip.Height() > 0 && call.clip.Width() == 0);
        markers++;
    }
    EXPECT_EQ(markers, 3);
}

// --- What goes with the series

TEST_F(ZynChartKindsTest, ErrorBarsWidenTheAxisAndMoveWithTheirSeries)
{
    CZynChartSeries& series = Add(ZYN_CHART_COLUMN, {10, 20});
    CZynChartErrorBarsFormula formula;
    formula.m_nErrorBarsType = ZYN_ERROR_BARS_CUSTOM;
    // The callback gives the two lengths for each point: 10 gets 3 down and 2 up, 20 gets 3 down
    // and 25 up.
    formula.m_pfnCallback = [](int index, CZynChartSeries*, int, double&, double& minus, double& plus) {
        minus = 3;
        plus = index == 0 ? 2 : 25;
        return TRUE;
    };
    ASSERT_TRUE(series.CreateErrorBars(formula, -1));
    CZynChartErrorBarsSeries& bars = *series.GetErrorBarsSeries();
    // The extremes of the series include its error bars: 10 - 3 = 7 and 20 + 25 = 45. Without this
    // the axis would cut the bars off.
    EXPECT_EQ(series.GetMinValue(ZYN_CHART_VALUE_Y).m_dblValue, 7);
    EXPECT_EQ(series.GetMaxValue(ZYN_CHART_VALUE_Y).m_dblValue, 45);
    Draw();
    EXPECT_GE(Y().shownMax, 45);
    // From the middle of the column to the end, and a cap across it.
    const CZynPoint end(series.GetDataPointScreenRect(1).CenterPoint().x, Y().ValueToPoint(45));
    // Two lines are expected: one that ends at the tip of the bar, and a level one whose middle is
    // there, the cap.
    int found = 0;
    for (const RecordingManager::Call& call : manager.Find(RecordingManager::Line)) {
        found += std::abs(call.points[1].x - end.x) < 0.01 && std::abs(call.points[1].y - end.y) < 0.01;
        found += std::abs((call.points[0].x + call.points[1].x) / 2 - end.x) < 0.01 &&
                 std::abs(call.points[0].y - end.y) < 0.01 && call.points[0].y == call.points[1].y;
    }
    EXPECT_EQ(found, 2);

    series.m_nAnimatedValueIndex = ZYN_CHART_VALUE_Y;
    // Each step is half of the stored value, so after three of them the bar still ends at 45 / 2 =
    // 22.5. Halving the last result each time would give about 5.6.
    for (int step = 0; step < 3; ++step) // each begins with the values, not with the last step
        series.OnAnimationStep(0.5, FALSE);
    EXPECT_EQ(bars.GetDataPointScreenValue(1, ZYN_CHART_VALUE_Y).m_dblValue, 22.5);
    series.OnAnimationStep(1, TRUE);
    EXPECT_EQ(bars.GetDataPointScreenValue(1, ZYN_CHART_VALUE_Y).m_dblValue, 45);

    // The bars are recalculated when their series changes: 30 + 25 = 55.
    series.SetDataPointValue(1, 30);
    Draw();
    EXPECT_EQ(bars.GetDataPointValue(1, ZYN_CHART_VALUE_Y).m_dblValue, 55);

    // They stay where they are when only they are in view.
    const double middle = series.GetDataPointScreenRect(1).CenterPoint().x;
    // The column ends at 30, below this view, while the tip of its error bar at 55 is inside. The
    // bar has to be drawn although the column isn't visible.
    Y().SetFixedDisplayRange(40, 60);
    Draw();
    const std::vector<RecordingManager::Call> lines = manager.Find(RecordingManager::Line);
    EXPECT_TRUE(std::ranges::any_of(lines, [&](const RecordingManager::Call& call) {
        return std::abs(call.points[1].x - middle) < 0.01 && std::abs(call.points[1].y - Y().ValueToPoint(55)) < 0.01;
    }));
}

// Three lines run close together and meet in their last point, so there isn't room for labels in
// their usual places. Labels may move or be left out, but must cover neither each other nor a data
// point.
TEST_F(ZynChartKindsTest, LabelsMakeWayForEachOther)
{
    std::vector<CZynChartSeries*> all;
    for (double shift : {0.0, 0.4, 0.9})
        all.push_back(&Add(ZYN_CHART_LINE, {5 + shift, 7 + shift, 6 + shift, 6.2 + shift, 9 - shift, 8.0}));
    for (CZynChartSeries* series : all) {
        series->m_format.m_dataLabelFormat.m_options.m_bShown = TRUE;
        series->m_format.m_dataLabelFormat.m_options.m_nContent = ZYN_LABEL_Y_VALUE;
    }
    Draw();
    std::vector<CZynRect> labels;
    for (CZynChartSeries* series : all)
        for (int i = 0; i < 6; ++i)
            if (const CZynRect label = series->GetDataPointLabelRect(i); !label.IsRectEmpty())
                labels.push_back(label);
    // Of the 18 labels more than 12 have to remain; otherwise leaving out nearly all of them would
    // pass the checks below.
    EXPECT_GT(labels.size(), 12u);
    for (size_t i = 0; i < labels.size(); ++i) {
        for (size_t j = 0; j < i; ++j)
            EXPECT_FALSE(CZynRect().IntersectRect(labels[i], labels[j])) << i << " and " << j;
        for (CZynChartSeries* series : all)
            for (int point = 0; point < 6; ++point)
                EXPECT_FALSE(labels[i].PtInRect(series->GetDataPointScreenPoint(point)));
    }
}

TEST_F(ZynChartKindsTest, TheTablesValuesStandBelowTheirCategory)
{
    chart.ShowDataTable(TRUE);
    CZynChartSeries& first = Add(ZYN_CHART_COLUMN, {11, 22, 33});
    first.m_strName = u"First";
    Add(ZYN_CHART_COLUMN, {44, 55.123456789, 66}).m_strName = u"Second";
    // Reversing the category axis turns the order of the columns, and the values in the table have
    // to follow.
    for (BOOL reversed : {FALSE, TRUE}) {
        X().isReversed = reversed;
        Draw();
        const double below = chart.m_rectDataTable.top;
        // Each text comes with the number of its category, whose place on the axis tells where the
        // column of the table must be centred.
        for (const auto& [text, category] : {std::pair(u"11", 1), {u"33", 3}, {u"44", 1}, {u"66", 3}}) {
            const CZynRect rect = manager.FindText(text);
            ASSERT_FALSE(rect.IsRectEmpty()) << CStringA(text).GetString();
            EXPECT_NEAR(rect.CenterPoint().x, X().ValueToPoint(category), 1);
            EXPECT_GE(rect.top, below);
        }
        // The rows follow the order of the series, so the second one begins below the first.
        EXPECT_GT(manager.FindText(u"44").top, manager.FindText(u"11").bottom - 1);
        EXPECT_LT(manager.FindText(u"Second").right, chart.m_rectAxesArea.left);
    }
    // The name of an axis takes nothing from those of the rows.
    Y().titleShown = TRUE;
    Draw();
    const double header = chart.m_rectDataTable.left + chart.m_dblTableHeaderWidth;
    EXPECT_GE(header, manager.FindText(u"Second").right);
    EXPECT_NEAR(header, chart.m_rectAxesArea.left, 1);
    Y().titleShown = FALSE;
    // A narrow column costs decimals, not the first digits.
    chart.SetRect({0, 230, 0, 300});
    chart.SetDirty(TRUE);
    manager.calls.clear();
    // The steps of Draw are repeated by hand, because Draw would set the size back to 600 by 400.
    chart.OnDraw(&manager, {0, 230, 0, 300}, ZynDrawBoth);
    EXPECT_FALSE(manager.FindText(u"55.123").IsRectEmpty());
    EXPECT_TRUE(manager.FindText(u"55.123456789").IsRectEmpty() && manager.FindText(u"55.12346").IsRectEmpty());
}

TEST_F(ZynChartKindsTest, StatesOfColorsComeAndGo)
{
    EXPECT_FALSE(chart.SetCurrentState(0));
    // There are no states at first, so 0 can't be chosen. Adding one returns 1, because the look
    // that the chart had so far is kept as state 0.
    EXPECT_EQ(chart.AddState(-1), 1);
    const CZynColor plain = chart.m_theme.GetBrush(ZynBrushChartArea).GetColor();
    chart.m_arStates[1].m_brushes[ZynBrushChartArea].SetColor(CZynColor(1, 0, 0));
    EXPECT_TRUE(chart.SetCurrentState(1));
    EXPECT_EQ(chart.m_theme.GetBrush(ZynBrushChartArea).GetColor(), CZynColor(1, 0, 0));
    // The state in use can't be removed.
    EXPECT_FALSE(chart.RemoveState(1));
    EXPECT_TRUE(chart.SetCurrentState(0));
    EXPECT_EQ(chart.m_theme.GetBrush(ZynBrushChartArea).GetColor(), plain);
    chart.SetCurrentState(1);
    EXPECT_TRUE(chart.RemoveState(0));
    // Removing a state in front of the current one moves the current one down, so its index
    // changes from 1 to 0.
    EXPECT_EQ(chart.m_nCurrentState, 0);
}

// Pies in one chart share the names of their slices, so one of them is enough for the legend. It
// is the first visible one, unless another has more points.
TEST_F(ZynChartKindsTest, TheFirstPieInViewNamesTheSlicesOfAll)
{
    CZynChartSeries &first = Add(ZYN_CHART_PIE, {5, 3}), &second = Add(ZYN_CHART_PIE, {1, 3});
    EXPECT_TRUE(first.IsInLegend() && !second.IsInLegend());
    first.m_bVisible = FALSE;
    EXPECT_TRUE(second.IsInLegend() && !first.IsInLegend());
    first.m_bVisible = TRUE;
    second.AddDataPoint(7); // that one would have no name
    EXPECT_TRUE(second.IsInLegend() && !first.IsInLegend());
}

// --- Gaps in an axis

TEST_F(ZynChartKindsTest, AnAxisLeavesOutWhatNobodyReaches)
{
    CZynChartSeries& series = Add(ZYN_CHART_LINE, {1, 2, 3, 1000, 1001});
    Y().breaksEnabled = TRUE;
    Y().scrollAllowed = FALSE;
    Draw();
    // The values 1 to 3 and 1000 to 1001 form two groups with a wide empty range between them, and
    // the axis gets a segment for each.
    ASSERT_EQ(Y().GetVisibleSegmentCount(), 2);
    const CZynChartAxisSegment &low = Y().segmentList.front(), &high = Y().segmentList.back();
    // A segment stores where it ends as a percentage of the length of the axis, counted from its
    // start: the lower part takes 70 and the upper one the remaining 30.
    EXPECT_EQ(low.endShare, 70);
    EXPECT_EQ(high.endShare, 100);
    EXPECT_LT(high.shownLow, 1000); // the lowest column of the part is seen
    // The axis starts at the bottom, so its start has the larger y.
    const double length = Y().lineStart.y - Y().lineEnd.y;
    EXPECT_LE(Y().lineStart.y - Y().ValueToPoint(3), 0.7 * length + 1e-6);
    EXPECT_LT(Y().ValueToPoint(1000) - Y().lineEnd.y, 0.3 * length);
    // Upwards without a jump back, and the same way down.
    double previous = Y().lineStart.y + 1;
    for (double value : {0.0, 1.0, 2.0, 3.0, 1000.0, 1001.0}) {
        const double point = Y().ValueToPoint(value);
        EXPECT_LT(point, previous);
        // PointToValue has to undo ValueToPoint in both segments, so the break must be taken into
        // account in both directions.
        EXPECT_NEAR(Y().PointToValue({Y().lineStart.x, point}), value, 1e-6);
        previous = point;
    }
    EXPECT_NEAR(series.GetDataPointScreenPoint(4).y, Y().ValueToPoint(1001), 1e-9);

    // The host's own gap.
    Y().breakOptions.autoBreaks = FALSE;
    CZynChartAxisScaleBreak gap;
    gap.fromValue = 10;
    gap.toValue = 990;
    // The break stands at half of the length, which the first segment then has as its end.
    gap.breakPosition = 50;
    Y().breakList.push_back(gap);
    Draw();
    ASSERT_EQ(Y().GetVisibleSegmentCount(), 2);
    EXPECT_EQ(Y().segmentList.front().endShare, 50);
}

TEST_F(ZynChartKindsTest, WhatStandsForItselfIsInViewWhateverTheTypeOfTheChart)
{
    // Bubbles and long data aren't stacked, even when the type of the chart says so. Stacked, the
    // axis would have to reach 500 + 800 = 1300, and as percentages it would end near 100; the
    // limits below exclude both.
    for (int category : {ZYN_CHART_BUBBLE, ZYN_CHART_LONG_DATA})
        for (int type : {ZYN_CHART_TYPE_SIMPLE, ZYN_CHART_TYPE_STACKED, ZYN_CHART_TYPE_STACKED_100}) {
            SCOPED_TRACE(std::to_string(category) + ", " + std::to_string(type));
            chart.RemoveSeries(-1);
            chart.SetChartType(category, type, FALSE);
            Add(category, {300, 500}, type);
            Add(category, {700, 800}, type);
            Draw();
            EXPECT_GE(Y().shownMax, 800);
            EXPECT_LE(Y().shownMax, 1000);
        }
}

// The two periods are a thousand days apart. On one common axis of dates the places of one would
// be wrong for the other, so each category axis has to take its dates from its own series.
TEST_F(ZynChartKindsTest, PricesOfTwoPeriodsHaveTheirOwnDates)
{
    std::vector<CZynChartStockSeries*> periods;
    for (double first : {45000.0, 44000.0}) {
        periods.push_back(
            static_cast<CZynChartStockSeries*>(chart.CreateAndAddSeries(u"Price", CZynColor(), 0, ZYN_CHART_STOCK)));
        for (int i = 0; i < 9; ++i)
            periods.back()->AddStockData({62, 64, 57, 60, COleDateTime(first + i)});
    }
    CZynChartAxis& secondary = *chart.GetChartAxis(ZynAxisSecondaryX);
    periods[0]->SetRelatedAxis(&secondary, 0);
    Draw();
    EXPECT_EQ(secondary.indexSeries, periods[0]);
    EXPECT_EQ(X().indexSeries, periods[1]);
    // A height of more than a few pixels shows that the prices of both periods were really placed
    // in the plot.
    for (CZynChartStockSeries* period : periods)
        EXPECT_GT(period->GetDataPointScreenRect(5).Height(), 10);
}

TEST_F(ZynChartKindsTest, PricesHaveTheSameScaleOnTheSecondaryAxis)
{
    CZynChartAxis& secondary = *chart.GetChartAxis(ZynAxisSecondaryY);
    std::vector<std::pair<double, double>> scales;
    // 0: on the primary axis; 1: on the other one before the first drawing; 2: after it
    for (int way : {0, 1, 2}) {
        chart.RemoveSeries(-1);
        Draw();
        auto& stock =
            static_cast<CZynChartStockSeries&>(*chart.CreateAndAddSeries(u"Price", CZynColor(), 0, ZYN_CHART_STOCK));
        // The first low price is far below the others, so an axis that skipped the child series or
        // the first record would begin too high.
        for (int i = 0; i < 9; ++i)
            stock.AddStockData({62, 64, i == 0 ? 31.0 : 57, 60, COleDateTime(45000.0 + i)});
        // Here the series has already been laid out on the primary axis when it moves, and nothing
        // of that may influence the scale of the other one.
        if (way == 2)
            Draw();
        if (way > 0)
            stock.SetRelatedAxis(&secondary, 1);
        Draw();
        const CZynChartAxis& axis = way > 0 ? secondary : Y();
        scales.push_back({axis.shownMin, axis.shownMax});
        EXPECT_LE(axis.shownMin, 31);
    }
    EXPECT_EQ(scales[1], scales[0]);
    EXPECT_EQ(scales[2], scales[0]);
}

TEST_F(ZynChartKindsTest, BarsThatEndBelowTheViewHaveNoLabel)
{
    for (int category : {ZYN_CHART_HISTOGRAM, ZYN_CHART_COLUMN}) {
        chart.RemoveSeries(-1);
        // With the view starting at 50, the bars of 20 and 0 end below it. Of the three, just the
        // one of 100 has an end that can be labelled.
        CZynChartSeries& bars = Add(category, {20, 100, 0});
        bars.m_format.m_dataLabelFormat.m_options.m_bShown = TRUE;
        Y().SetFixedDisplayRange(50, 120);
        Draw();
        for (int i = 0; i < 3; ++i)
            EXPECT_EQ(bars.GetDataPointLabelRect(i).IsRectEmpty(), i != 1) << category << ", " << i;
    }
}

TEST_F(ZynChartKindsTest, OfPointsCloseTogetherTheNearestIsHit)
{
    CZynChartSeries& series = Add(ZYN_CHART_LINE, std::vector<double>(300, 5));
    Draw();
    CZynChartHitInfo hit;
    // States what the test rests on: neighbours are less than three pixels apart, so several of
    // them are within reach of the same place.
    ASSERT_LT(series.GetDataPointScreenPoint(101).x - series.GetDataPointScreenPoint(100).x, 3);
    ASSERT_TRUE(chart.HitTestWithMask(series.GetDataPointScreenPoint(100), &hit, ZynChartHitDataPoint));
    EXPECT_EQ(hit.m_nIndex2, 100);
}

TEST_F(ZynChartKindsTest, NothingIsHitInTheHoleOfARing)
{
    for (int category : {ZYN_CHART_DOUGHNUT, ZYN_CHART_DOUGHNUT_3D, ZYN_CHART_TORUS_3D}) {
        chart.RemoveSeries(-1);
        chart.SetChartType(category, ZYN_CHART_TYPE_SIMPLE);
        Add(category, {5, 3, 2});
        Draw();
        const CZynPoint middle = chart.m_rectPlotArea.CenterPoint();
        // True when a data point is hit at this x, at the height of the middle of the plot. The
        // kind is checked as well, so a hit on something else doesn't count.
        const auto isSlice = [&](double x) {
            CZynChartHitInfo hit;
            return chart.HitTestWithMask({x, middle.y}, &hit, ZynChartHitDataPoint) &&
                   hit.m_nHitKind == ZynChartHitDataPoint;
        };
        EXPECT_FALSE(isSlice(middle.x)) << category;
        // Four fifths of the radius to the right of the centre lies within the ring, so there a
        // slice must be found.
        EXPECT_TRUE(isSlice(chart.GetSeries(0)->GetDataPointScreenPoint(0, 4).x +
                            chart.GetSeries(0)->GetDataPointScreenPoint(0, 3).x * 0.8))
            << category;
    }
}

// An axis for prices may begin near the lowest one, but columns need their zero. Once the prices
// are gone or moved to the other axis, the primary one must no longer follow their rule.
TEST_F(ZynChartKindsTest, ColumnsStandOnZeroWherePricesWere)
{
    for (const BOOL isMoved : {FALSE, TRUE}) {
        chart.RemoveSeries(-1);
        auto& stock =
            static_cast<CZynChartStockSeries&>(*chart.CreateAndAddSeries(u"Price", CZynColor(), 0, ZYN_CHART_STOCK));
        stock.AddStockData({62, 64, 57, 60, COleDateTime(45000.0)});
        // This drawing lets the axis settle on the scale for prices first; without it there would
        // be nothing to undo.
        Draw();
        if (isMoved)
            stock.SetRelatedAxis(chart.GetChartAxis(ZynAxisSecondaryY), 1);
        else
            chart.RemoveSeries(-1);
        chart.CreateAndAddSeries(u"Volume", CZynColor(), 0, ZYN_CHART_COLUMN)->AddDataPoints({30, 80, 50});
        Draw();
        EXPECT_EQ(Y().shownMin, 0) << isMoved;
    }
}

TEST_F(ZynChartKindsTest, PointsOfSeveralValuesLeaveAsAWhole)
{
    auto& stock =
        static_cast<CZynChartStockSeries&>(*chart.CreateAndAddSeries(u"Price", CZynColor(), 0, ZYN_CHART_STOCK));
    for (double price : {10.0, 20.0, 30.0})
        stock.AddStockData({price, price + 2, price - 2, price + 1, COleDateTime(45000 + price)});
    stock.RemoveAllDataPoints();
    EXPECT_EQ(stock.GetDataPointCount(), 0);

    auto& boxes =
        static_cast<CZynChartBoxPlotSeries&>(*chart.CreateAndAddSeries(u"", CZynColor(), 0, ZYN_CHART_BOX_PLOT));
    boxes.AddBox({8, 15, 22, 31, 48});
    boxes.AddBox({7, 14, 21, 30, 47});
    // One box leaves as a whole: the child series lose their value at the same index, or the boxes
    // after it would be put together from different points.
    boxes.RemoveDataPoints(0, 1);
    EXPECT_EQ(boxes.GetChildSeries(0)->GetDataPointCount(), 1);
    boxes.RemoveAllDataPoints();
    boxes.AddBox({1, 2, 3, 4, 5});
    // The extremes are those of the new box; a 48 from the removed ones would still widen the
    // axis.
    EXPECT_EQ(boxes.GetMaxValue(ZYN_CHART_VALUE_Y).m_dblValue, 5);
}

TEST_F(ZynChartKindsTest, ABufferOfPricesShowsTheNewest)
{
    CZynChartSeries& series = *chart.CreateAndAddSeries(u"Price", CZynColor(), 0, ZYN_CHART_STOCK);
    // The buffer keeps the 60 newest records. Of the 100 added ones the first 40 drop out, so the
    // last index, 59, holds the day 45000 + 99.
    series.EnableBuffer(TRUE, 60);
    for (int i = 0; i < 100; ++i)
        static_cast<CZynChartStockSeries&>(series).AddStockData({62, 64, 57, 60, COleDateTime(45000.0 + i)});
    Draw();
    EXPECT_EQ(series.GetDataPointCount(), 60);
    EXPECT_EQ(series.GetDataPointValue(59, ZYN_CHART_VALUE_X).m_dblValue, 45099);
    EXPECT_GT(X().shownMin, 0);
    EXPECT_GE(X().shownMax, 60);
}

// --- Around a middle

TEST_F(ZynChartKindsTest, ACrowdedCircleStillNamesItsAngles)
{
    Add(ZYN_CHART_POLAR, {1, 2}, ZYN_CHART_TYPE_SIMPLE, {0, 90});
    Draw();
    // 10 degrees give 36 angles, of which a regular part can be left out. 47 is a prime number, so
    // no larger step divides the circle evenly, and still some names have to be dropped without
    // dropping all.
    for (double unit : {10.0, 360 / 47.0}) { // one number of angles can be divided, the other can't
        chart.GetChartAxis(ZynAxisPolarX)->SetMajorUnit(unit, TRUE);
        Draw();
        const size_t count = manager.GetTexts().size();
        EXPECT_GT(count, 12u);
        EXPECT_LT(count, 47u);
    }
}

TEST_F(ZynChartKindsTest, PolarPointsGoAroundTheMiddle)
{
    // Eight points without X values are spread evenly, 45 degrees apart, so the second one lies on
    // a diagonal.
    CZynChartSeries& series = Add(ZYN_CHART_POLAR, {4, 4, 4, 4, 4, 4, 4, 4});
    auto& angles = static_cast<CZynChartAxisPolarX&>(*chart.GetChartAxis(ZynAxisPolarX));
    auto& radii = static_cast<CZynChartAxisPolarY&>(*chart.GetChartAxis(ZynAxisPolarY));
    // Each case gives the starting side, whether the direction is reversed, and where the first
    // two points lie from the centre. Screen y grows downwards, so (0, -1) is straight up; the
    // normal direction is clockwise.
    for (const auto& [start, reversed, first, second] :
         {std::tuple(int(CZynChartAxisPolarX::FromTop), FALSE, CZynPoint(0, -1), CZynPoint(1, -1)),
          {int(CZynChartAxisPolarX::FromTop), TRUE, CZynPoint(0, -1), CZynPoint(-1, -1)},
          {int(CZynChartAxisPolarX::FromRight), FALSE, CZynPoint(1, 0), CZynPoint(1, 1)},
          {int(CZynChartAxisPolarX::FromBottom), FALSE, CZynPoint(0, 1), CZynPoint(-1, 1)},
          {int(CZynChartAxisPolarX::FromLeft), FALSE, CZynPoint(-1, 0), CZynPoint(-1, -1)}})
        for (BOOL inwards : {FALSE, TRUE}) {
            angles.startDirection = start;
            angles.isReversed = reversed;
            radii.isReversed = inwards;
            Draw();
            CZynPoint center;
            const double size = angles.GetPolarCenter(center), radius = radii.GetRadius(4);
            EXPECT_GT(size, 50);
            // The radius is the value's share of the range: 4 of 5 would be 80 percent of the
            // circle, or 20 percent when the axis runs inwards.
            EXPECT_NEAR(radius, size * (inwards ? 1 - 4 / radii.shownMax : 4 / radii.shownMax), 1e-6);
            const CZynPoint at0 = series.GetDataPointScreenPoint(0) - center;
            const CZynPoint at1 = series.GetDataPointScreenPoint(1) - center;
            EXPECT_NEAR(at0.x, first.x * radius, 1e-6);
            EXPECT_NEAR(at0.y, first.y * radius, 1e-6);
            // The diagonals in the table aren't of length 1, so they are shortened by the root of
            // one half.
            EXPECT_NEAR(at1.x, second.x * radius * std::sqrt(0.5), 1e-6);
            EXPECT_NEAR(at1.y, second.y * radius * std::sqrt(0.5), 1e-6);
            EXPECT_NEAR(radii.PointToValue(series.GetDataPointScreenPoint(3)), 4, 1e-6);
            // 0.8 radians is about 45.8 degrees, close to the second spoke. The answer is 1, so
            // here the points are counted from 0.
            EXPECT_EQ(angles.PointToValue(angles.CalcPointOnCircle(center, 10, 10, 0.8)), 1);
        }
    // Outside of the circle there is no value.
    EXPECT_EQ(radii.PointToValue({0, 0}), 0);
}

TEST_F(ZynChartKindsTest, ARadarFillsItsPlace)
{
    Add(ZYN_CHART_POLAR, {3, 4, 5, 3, 4});
    auto& angles = static_cast<CZynChartAxisPolarX&>(*chart.GetChartAxis(ZynAxisPolarX));
    auto& radii = static_cast<CZynChartAxisPolarY&>(*chart.GetChartAxis(ZynAxisPolarY));
    Draw();
    CZynPoint center, shifted;
    const double radius = angles.GetPolarCenter(center);
    radii.isCircular = FALSE;
    Draw();
    const double larger = angles.GetPolarCenter(shifted);
    // A pentagon with corners at the distance R is 2 R cos 18° wide, and pi / 10 is 18 degrees. To
    // be as wide as the circle, R grows to about 1.05 times its radius.
    EXPECT_NEAR(larger, radius / std::cos(3.14159265 / 10), 1e-3);
    // The upper corner stays where the top of the circle was, so the centre moves down by what the
    // radius gained.
    EXPECT_NEAR(shifted.y - center.y, larger - radius, 1);
    EXPECT_FALSE(angles.HitTest(angles.CalcPointOnCircle(shifted, larger, larger, 0), nullptr, ZynChartHitAxis));
}

TEST_F(ZynChartKindsTest, LongNamesLeaveRoomForTheCircle)
{
    CZynChartSeries& series = *chart.CreateAndAddSeries(u"", CZynColor(), 1, ZYN_CHART_POLAR);
    const auto& angles = static_cast<CZynChartAxisPolarX&>(*chart.GetChartAxis(ZynAxisPolarX));
    for (int i = 0; i < 4; ++i)
        series.AddDataPoint(u"Area", 3 + i);
    Draw();
    CZynPoint center;
    // The radius with short names is the measure for the second drawing, in which the long ones
    // may take room but not more than two thirds of it.
    const double radius = angles.GetPolarCenter(center);
    for (int i = 0; i < 4; ++i)
        series.SetDataPointCategoryName(u"Research and development of new machines for all the markets of the world",
                                        i);
    Draw();
    EXPECT_GT(angles.GetPolarCenter(center), radius / 3);
}

TEST_F(ZynChartKindsTest, LabelsInARadarLeaveItsNamesAlone)
{
    CZynChartSeries& series = *chart.CreateAndAddSeries(u"", CZynColor(), 1, ZYN_CHART_POLAR);
    // The high and low values alternate, so the labels of the 98s stand far out, next to the names
    // around the circle.
    for (int i = 0; i < 8; ++i)
        series.AddDataPoint(u"Subject", i % 2 ? 98 : 10);
    series.m_format.m_dataLabelFormat.m_options.m_bShown = TRUE;
    Draw();
    std::vector<CZynRect> names;
    for (const auto& call : manager.Find(manager.Text))
        if (call.text == u"Subject")
            names.push_back(call.rect);
    EXPECT_EQ(names.size(), 8u);
    for (int i = 0; i < 8; ++i)
        for (const CZynRect& name : names)
            EXPECT_FALSE(CZynRect().IntersectRect(series.GetDataPointLabelRect(i), name)) << i;
}

TEST_F(ZynChartKindsTest, AnglesInDegrees)
{
    CZynChartSeries& series = Add(ZYN_CHART_POLAR, {2, 3}, ZYN_CHART_TYPE_SIMPLE, {90, 180});
    auto& angles = static_cast<CZynChartAxisPolarX&>(*chart.GetChartAxis(ZynAxisPolarX));
    Draw();
    CZynPoint center;
    angles.GetPolarCenter(center);
    // 90 degrees is to the right of the centre at the same height, since the angles begin at the
    // top.
    EXPECT_NEAR(series.GetDataPointScreenPoint(0).y, center.y, 1e-6);
    EXPECT_GT(series.GetDataPointScreenPoint(0).x, center.x);
    EXPECT_NEAR(angles.PointToValue(series.GetDataPointScreenPoint(1)), 180, 1e-6);
    EXPECT_FALSE(manager.FindText(u"345").IsRectEmpty());
    // 360 is the same place as 0, so the last name, in steps of 15, is 345.
    EXPECT_TRUE(manager.FindText(u"360").IsRectEmpty());
    // The unit is kept between 1 and 360 degrees: 0.5 is raised, 400 is lowered and 45 stays.
    for (const auto& [asked, unit] : {std::pair(0.5, 1.0), {400.0, 360.0}, {45.0, 45.0}}) {
        angles.SetMajorUnit(asked, TRUE);
        EXPECT_EQ(angles.majorUnit, unit);
    }
    // With FALSE the number passed isn't used as a fixed step; the axis returns to its own choice
    // of 15.
    angles.SetMajorUnit(45, FALSE);
    EXPECT_EQ(angles.majorUnit, 15);
}

TEST_F(ZynChartKindsTest, SectorsAreHitWhereTheyAre)
{
    auto& series = static_cast<CZynChartPolarSeries&>(*chart.CreateAndAddSeries(u"", CZynColor(), 0, ZYN_CHART_POLAR));
    series.m_nPolarStyle = CZynChartPolarSeries::Sectors;
    // The X values are the middles of the sectors and the third list their widths, all in degrees:
    // the first sector reaches from 60 to 120, the second has no width at all.
    const std::vector<double> y = {8, 8}, x = {90, 200}, widths = {60, 0};
    series.AddDataPointObjects(y, &x, &widths);
    const auto& angles = static_cast<CZynChartAxisPolarX&>(*chart.GetChartAxis(ZynAxisPolarX));
    for (BOOL reversed : {FALSE, TRUE}) {
        chart.GetChartAxis(ZynAxisPolarX)->isReversed = reversed;
        Draw();
        CZynPoint center;
        angles.GetPolarCenter(center);
        // CalcPointOnCircle follows the direction of the axis, so the same degrees have to hit the
        // same sector when the axis is reversed.
        const auto hits = [&](int index, double degrees) {
            const CZynPoint point = angles.CalcPointOnCircle(center, 40, 40, degrees * 3.14159265 / 180);
            return series.GetChartImpl()->HitTestDataPoint(point, &series, index);
        };
        for (double inside : {62.0, 90.0, 118.0})
            EXPECT_TRUE(hits(0, inside)) << inside;
        for (double outside : {50.0, 130.0, 270.0})
            EXPECT_FALSE(hits(0, outside)) << outside;
        // Start and end of a sector without width fall together. It can still be hit at its own
        // angle, but not 30 degrees beside it.
        EXPECT_EQ(series.GetDataPointScreenPoint(1, CZynChartPolarSeries::SectorStart),
                  series.GetDataPointScreenPoint(1, CZynChartPolarSeries::SectorEnd));
        EXPECT_TRUE(hits(1, 200));
        EXPECT_FALSE(hits(1, 230));
    }
}

TEST_F(ZynChartKindsTest, ThreeComponentsMakeAPlaceInTheTriangle)
{
    chart.SetChartType(ZYN_CHART_TERNARY, ZYN_CHART_TYPE_SIMPLE, FALSE);
    auto& series =
        static_cast<CZynChartTernarySeries&>(*chart.CreateAndAddSeries(u"", CZynColor(), 0, ZYN_CHART_TERNARY));
    series.AddComponents(1, 0, 0);
    series.AddComponents(0, 1, 0);
    // The negative component counts by its size, so this point lies in the corner of the third
    // component.
    series.AddComponents(0, 0, -1);
    // Components are taken as shares of their sum, so 2, 2, 2 means a third of each and lies in
    // the centre of the triangle.
    series.AddComponents(2, 2, 2);
    series.AddComponents(1, 1, 2, u"Loam");
    Draw();
    Draw();
    const auto* axis = static_cast<CZynChartTernaryAxis*>(chart.GetChartAxis(ZynAxisTernaryA));
    const CZynRect triangle = axis->triangle;
    for (int i = 1; i < 3; ++i)
        EXPECT_EQ(static_cast<CZynChartTernaryAxis*>(chart.GetChartAxis(ZynAxisTernaryA + i))->triangle, triangle);
    EXPECT_GT(triangle.Width(), 100);
    // The sides are equally long, which makes the height the root of three quarters, about 0.87,
    // of the width.
    EXPECT_NEAR(triangle.Height(), triangle.Width() * std::sqrt(0.75), 1e-6);
    // The corners belong to the components in the order top, left, right. The centre of an
    // equilateral triangle is a third of its height above the base.
    const CZynPoint places[] = {{triangle.CenterPoint().x, triangle.top},
                                {triangle.left, triangle.bottom},
                                {triangle.right, triangle.bottom},
                                {triangle.CenterPoint().x, triangle.bottom - triangle.Height() / 3}};
    for (int i = 0; i < 4; ++i) {
        EXPECT_NEAR(series.GetDataPointScreenPoint(i).x, places[i].x, 1e-6) << i;
        EXPECT_NEAR(series.GetDataPointScreenPoint(i).y, places[i].y, 1e-6) << i;
    }
    // The last point, 1, 1, 2, has the sum 4 and so the shares 25, 25 and 50.
    const double percents[] = {25, 25, 50};
    for (int i = 0; i < 3; ++i) {
        CZynChartAxis& each = *chart.GetChartAxis(ZynAxisTernaryA + i);
        EXPECT_NEAR(each.PointToValue(series.GetDataPointScreenPoint(4)), percents[i], 1e-6);
        // Rounding up goes on to the next mark even when the value is on one already; the marks
        // are 25 apart here, so 50 becomes 75.
        EXPECT_NEAR(each.PointToValue(series.GetDataPointScreenPoint(4), RoundUp), percents[i] + 25, 1e-6);
    }
    CString text;
    series.GetDataPointLabelText(4, 0, text);
    EXPECT_EQ(text, u"Loam, 25.00%, 25.00%, 50.00%");
    CString title;
    EXPECT_TRUE(series.GetDataPointTooltip(4, title, text));
    EXPECT_EQ(text, u"A Component: 25.00%\nB Component: 25.00%\nC Component: 50.00%");
}

TEST_F(ZynChartKindsTest, LabelsOfALineMayLieOverColumns)
{
    for (int i = 0; i < 3; ++i)
        Add(ZYN_CHART_COLUMN, {60, 90, 60});
    CZynChartSeries& line = Add(ZYN_CHART_LINE, {50, 40, 50});
    line.m_format.m_dataLabelFormat.m_options.m_bShown = TRUE;
    // Without a gap the columns fill the whole width, and they are higher than the line. The
    // labels of the line have no free place around them and have to lie over the columns instead
    // of being left out.
    X().categoryGapPercent = 0;
    Draw();
    for (int i = 0; i < 3; ++i)
        EXPECT_FALSE(line.GetDataPointLabelRect(i).IsRectEmpty()) << i;
}

TEST_F(ZynChartKindsTest, PointsKeepTheirNamesWhenNoneIsInView)
{
    CZynChartSeries& series = Add(ZYN_CHART_COLUMN, {1, 2, 3}, ZYN_CHART_TYPE_SIMPLE, {100, 200, 300});
    // None of the X values lies between 220 and 280. The name of a point must not depend on what
    // the axis currently shows.
    X().SetFixedDisplayRange(220, 280);
    chart.SetDirtySeries();
    Draw();
    CString name;
    series.GetDataPointLabelText(1, ZYN_LABEL_CATEGORY, name);
    EXPECT_EQ(name, u"200");
}

// The second pass measures the labels again. It has to arrive at the same rectangle, and not take
// the room away that the first one reserved.
TEST_F(ZynChartKindsTest, ASecondRoundOfLayoutLeavesLabelsTheirRoom)
{
    Add(ZYN_CHART_COLUMN, {100, 200, 300});
    Draw();
    const CZynRect labels = Y().labelsRect;
    chart.m_bTwoPassLayout = TRUE;
    Draw();
    EXPECT_EQ(Y().labelsRect, labels);
}

TEST_F(ZynChartKindsTest, NamesInsideThePlotHaveTheirRoomFromTheFirstDrawingOn)
{
    CZynChartSeries& series = Add(ZYN_CHART_BAR, {});
    // The negative value puts the zero line inside the plot, and with it the names beside that
    // line, where they may need more room than the bar leaves.
    series.AddDataPoint(u"Administration", -0.1);
    series.AddDataPoint(u"IT", 0.7);
    CZynRect areas[2];
    // The narrow size makes the room scarce. Both rounds draw the same chart, so a layout that
    // relied on measures from an earlier drawing would differ between the first and the second.
    for (CZynRect& area : areas) {
        const CZynRect rect(0, 200, 0, 300);
        chart.SetRect(rect);
        chart.SetDirty(TRUE);
        chart.OnDraw(&manager, rect, ZynDrawBoth);
        area = chart.m_rectAxesArea;
    }
    EXPECT_EQ(areas[0], areas[1]);
}

}
