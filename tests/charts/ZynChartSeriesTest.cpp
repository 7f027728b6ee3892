/*
 * Feeds small, hand-checked sets of points into chart series and compares the ranges, stack tops,
 * labels, colours and axis limits that come out. A chart holds the series and its axes, so most
 * tests start with an empty chart, add series to it and then read results from the series or from
 * an axis. Ranges can be read straight from a series, but the shown range of an axis is read after
 * a draw into a RecordingManager. After a change of chart type the series are fetched again by
 * index, because the chart may hold another object there.
 */
#include <gtest/gtest.h>

#include "charts/ZynChartVisualObject.h"
#include "charts/axes/ZynChartAxisX.h"
#include "charts/formulas/ZynChartErrorBarsFormula.h"
#include "charts/formulas/ZynChartTrendFormula.h"
#include "charts/renderers/ZynBaseChartImpl.h"
#include "charts/series/ZynChartAreaSeries.h"
#include "charts/series/ZynChartErrorBarsSeries.h"
#include "charts/shapes3d/ZynChartShape3D.h"
#include "support/RecordingManager.h"

namespace
{

// Reads the Y range the series reports and does not ask for a recalculation itself. Tests that
// change data behind the series therefore call RecalcMinMaxValues or SetDirtySeries first.
double Low(CZynChartSeries& series)
{
    return series.GetMinValue(ZYN_CHART_VALUE_Y).m_dblValue;
}

double High(CZynChartSeries& series)
{
    return series.GetMaxValue(ZYN_CHART_VALUE_Y).m_dblValue;
}

// Adds the values one at a time and gives no X. The chart keeps the series, so the returned
// reference must not be used after the chart is gone or the series is removed.
CZynChartSeries& Fill(CZynChartVisualObject& chart, std::initializer_list<double> values, int type)
{
    CZynChartSeries* series = chart.CreateAndAddSeries(u"", CZynColor(), type);
    for (double value : values)
        series->AddDataPoint(value);
    return *series;
}

}

TEST(ZynChartSeriesTest, PointsAsObjectsAndAsArraysGiveTheSameRangesAndValues)
{
    CZynChartVisualObject chart;
    // The lowest value stands in the middle, so a range taken from just the first and last point
    // would be wrong.
    const std::vector<double> y{4, -2, 9}, x{10, 20, 40};
    CZynChartSeries& objects = *chart.CreateAndAddSeries(u"objects");
    CZynChartSeries& arrays = *chart.CreateAndAddSeries(u"arrays");
    objects.AddDataPointObjects(y, &x);
    arrays.AddDataPoints(y, &x);
    // Without this check both series might hold point objects, and the loop below would compare
    // one way of storing with itself.
    ASSERT_TRUE(arrays.IsValueArrayMode());
    for (CZynChartSeries* series : {&objects, &arrays}) {
        EXPECT_EQ(series->GetDataPointCount(), 3);
        EXPECT_EQ(Low(*series), -2);
        EXPECT_EQ(High(*series), 9);
        EXPECT_EQ(series->GetDataPointValue(2, ZYN_CHART_VALUE_X).m_dblValue, 40);
    }
}

TEST(ZynChartSeriesTest, StacksReachToTheirTopsAndPercentsToAHundred)
{
    CZynChartVisualObject chart;
    Fill(chart, {3, 1}, ZYN_CHART_TYPE_STACKED);
    CZynChartSeries& top = Fill(chart, {4, 9}, ZYN_CHART_TYPE_STACKED);
    // The top of a stacked series depends on the series below it, so the range is taken again once
    // both are filled.
    top.RecalcMinMaxValues();
    // The tops are 3 + 4 = 7 and 1 + 9 = 10. The series' own highest value, 9, would be the wrong
    // answer.
    EXPECT_EQ(High(top), 10);
    // At point 0 the upper series stands on the 3 of the lower one.
    EXPECT_EQ(top.GetStackedBase(0).all, 3);

    CZynChartVisualObject percents;
    // At point 0 the shares are 3 of 4 and 1 of 4, which end at 100. At point 1 the sum is 0, so a
    // share would be 0 / 0, and the range must still come out as 0 to 100.
    Fill(percents, {3, 0}, ZYN_CHART_TYPE_STACKED_100);
    CZynChartSeries& last = Fill(percents, {1, 0}, ZYN_CHART_TYPE_STACKED_100);
    last.RecalcMinMaxValues();
    EXPECT_EQ(High(last), 100);
    EXPECT_EQ(Low(last), 0);
}

TEST(ZynChartSeriesTest, BuffersKeepTheNewestValues)
{
    for (const BOOL wraps : {FALSE, TRUE}) {
        CZynChartVisualObject chart;
        CZynChartSeries& series = *chart.CreateAndAddSeries(u"");
        // The buffer holds three values and gets six. Both settings of the last argument must look
        // the same from outside, with index 0 for the oldest value kept.
        series.EnableBuffer(TRUE, 3, wraps);
        for (int i = 1; i <= 6; ++i)
            series.AddDataPoint(i);
        // Of 1 to 6 the values 4, 5 and 6 remain, hence 4 + i.
        for (int i = 0; i < 3; ++i)
            EXPECT_EQ(series.GetDataPointValue(i, ZYN_CHART_VALUE_Y).m_dblValue, 4 + i) << wraps;
    }
}

TEST(ZynChartSeriesTest, MovedPointsAreNeitherLostNorDoubled)
{
    CZynChartVisualObject chart;
    CZynChartSeries& series = Fill(chart, {1, 2, 3, 4}, ZYN_CHART_TYPE_SIMPLE);
    // Points 0 to 2 go to places 1 to 3. The two ranges overlap, so a plain copy from the front
    // would overwrite the 2 with the 1 before the 2 had moved.
    series.MoveDataPoints(0, 1, 3);
    // The place that was left holds no point, yet it still counts: the series keeps its length of
    // 4, and the old last value 4 has been overwritten.
    EXPECT_EQ(series.GetDataPointAt(0), nullptr);
    for (int i = 1; i < 4; ++i)
        EXPECT_EQ(series.GetDataPointValue(i, ZYN_CHART_VALUE_Y).m_dblValue, i);
    EXPECT_EQ(series.GetDataPointCount(), 4);
}

TEST(ZynChartSeriesTest, TheSmallestXStepFollowsChangedValues)
{
    CZynChartVisualObject chart;
    CZynChartSeries& series = Fill(chart, {5, 6, 7, 8}, ZYN_CHART_TYPE_SIMPLE);
    // Writes X values one by one, so the series passes through mixtures of old and new values. The
    // step is asked for after the last one and must not be a leftover from such a mixture.
    const auto set = [&](std::initializer_list<double> values) {
        int index = 0;
        for (const double x : values)
            series.SetDataPointValue(index++, x, ZYN_CHART_VALUE_X);
        return series.GetMinXStep();
    };
    // The gaps are 10, 5 and 15.
    EXPECT_EQ(set({10, 20, 25, 40}), 5);
    EXPECT_EQ(set({100, 200, 300, 400}), 100); // also when it grows
    // The gaps are 100, 0 and 7. Two points at the same X do not count as a step, otherwise the
    // answer would be 0.
    EXPECT_EQ(set({100, 200, 200, 207}), 7);
    // The gaps are 1, 1.25 and 1.
    EXPECT_EQ(set({-1.5, -0.5, 0.75, 1.75}), 1); // 0 lies between them

    for (int i = 0; i < 4; ++i) // the points' own, of which the series hears later
        series.GetDataPointAt(i)->SetValue(i * 30.0, ZYN_CHART_VALUE_X);
    // The points now stand at 0, 30, 60 and 90. The recalculation must replace the step of 1 left
    // by the last call of set.
    series.RecalcMinMaxValues();
    EXPECT_EQ(series.GetMinXStep(), 30);
}

TEST(ZynChartSeriesTest, LabelsAreMadeOfWhatTheyAreAskedFor)
{
    CZynChartVisualObject chart;
    CZynChartSeries& series = *chart.CreateAndAddSeries(u"North");
    series.AddDataPoint(12.5);
    // Given to a printf with a double, %s would take the value for a pointer and %n would write
    // through one. The texts below expect the value as if no such format were set.
    series.m_format.m_dataLabelFormat.m_options.m_strValueFormat = u"%s%n"; // from a file, say
    // With no flags the label still shows the value. Point numbers count from 1, so index 0 gives
    // "1", and a number is joined with a colon where a name is joined with a comma. The last case
    // asks for a Y1 value that the point does not have, and nothing is added for it, not even a
    // separator.
    const struct {
        DWORD flags;
        LPCTSTR text;
    } cases[] = {
        {0, u"12.5"},
        {ZYN_LABEL_SERIES_NAME | ZYN_LABEL_Y_VALUE, u"North, 12.5"},
        {ZYN_LABEL_POINT_NUMBER, u"1"},
        {ZYN_LABEL_POINT_NUMBER | ZYN_LABEL_Y_VALUE, u"1: 12.5"},
        {ZYN_LABEL_PERCENT, u"0%"},
        {ZYN_LABEL_Y_VALUE | ZYN_LABEL_Y1_VALUE, u"12.5"},
    };
    for (const auto& each : cases) {
        CString text;
        series.GetDataPointLabelText(0, each.flags, text);
        EXPECT_EQ(text, each.text) << each.flags;
    }
}

TEST(ZynChartSeriesTest, AnotherKindOfChartKeepsPointsColorsAndPlaces)
{
    CZynChartVisualObject chart;
    Fill(chart, {1, 2}, ZYN_CHART_TYPE_SIMPLE);
    CZynChartSeries& line = Fill(chart, {3, 4}, ZYN_CHART_TYPE_SIMPLE);
    // The stack group and the error bars are set on the series itself, so they get lost if a
    // conversion carries over no more than the points.
    line.m_nStackGroup = 7;
    line.CreateErrorBars(CZynChartErrorBarsFormula(), ZYN_ERROR_BAR_PLUS);
    ASSERT_TRUE(chart.SetChartType(ZYN_CHART_AREA, ZYN_CHART_TYPE_SIMPLE));
    // The earlier reference is not used past this point, since the chart may have put a new object
    // in its place.
    CZynChartSeries* area = chart.GetSeries(1);
    EXPECT_EQ(area->m_nStackGroup, 7);
    ASSERT_TRUE(area->GetErrorBarsSeries());
    // The error bars must belong to the converted series and have one point for each of its two
    // values.
    EXPECT_EQ(area->GetErrorBarsSeries()->GetDataPointCount(), 2);
    ASSERT_TRUE(area->IsKindOf(RUNTIME_CLASS(CZynChartAreaSeries)));
    // This is the second series, so it keeps colour index 1 and does not start again at 0.
    EXPECT_EQ(area->m_nColorIndex, 1);
    EXPECT_EQ(area->GetDataPointValue(1, ZYN_CHART_VALUE_Y).m_dblValue, 4);

    // A pie in between must not cost the second series or its values, even though two changes of
    // type follow each other without a look at the result.
    chart.SetChartType(ZYN_CHART_PIE, ZYN_CHART_TYPE_SIMPLE);
    chart.SetChartType(ZYN_CHART_LINE, ZYN_CHART_TYPE_SIMPLE);
    EXPECT_EQ(chart.GetSeriesCount(), 2);
    EXPECT_EQ(chart.GetSeries(1)->GetDataPointValue(1, ZYN_CHART_VALUE_Y).m_dblValue, 4);
}

TEST(ZynChartSeriesTest, LabelsAndTrendsSuitTheKindThatAChartChangesTo)
{
    CZynChartVisualObject chart;
    Fill(chart, {1, 2, 4}, ZYN_CHART_TYPE_SIMPLE);
    CZynChartTrendFormula trend;
    // The trend takes its input from series 0, so that link has to survive the conversions below
    // as well.
    trend.SetInputSeries(chart.GetSeries(0));
    chart.CreateAndAddSeries(u"Trend", CZynColor(), ZYN_CHART_TYPE_SIMPLE, ZYN_CHART_LINE)->SetFormula(trend);
    // The changes run one after another on the same chart, so each starts from what the one before
    // left behind. The first pair is spelled out to give the braced list its element type.
    for (const auto& [category, type] : {std::pair(ZYN_CHART_PIE, ZYN_CHART_TYPE_SIMPLE),
                                         {ZYN_CHART_COLUMN, ZYN_CHART_TYPE_SIMPLE},
                                         {ZYN_CHART_COLUMN, ZYN_CHART_TYPE_STACKED},
                                         {ZYN_CHART_BAR, ZYN_CHART_TYPE_SIMPLE},
                                         {ZYN_CHART_AREA, ZYN_CHART_TYPE_STACKED}}) {
        chart.SetChartType(category, type);
        // A new series of the same kind supplies the expected label settings. It is never added to
        // the chart, so it is deleted here.
        const std::unique_ptr<CZynChartSeries> plain(chart.CreateSeries(category, type));
        const CZynChartDataLabelOptions& labels = chart.GetSeries(0)->m_format.m_dataLabelFormat.m_options;
        const CZynChartDataLabelOptions& expected = plain->m_format.m_dataLabelFormat.m_options;
        EXPECT_EQ(labels.m_nContent, expected.m_nContent) << category;
        EXPECT_EQ(labels.m_nPosition, expected.m_nPosition) << category;
        EXPECT_EQ(labels.m_dblDistance, expected.m_dblDistance) << category;
        // The trend stays a line beside columns, bars and areas, but a pie turns it into a pie as
        // well. The step after the pie therefore also checks that it becomes a line again.
        EXPECT_EQ(chart.GetSeries(1)->m_chartCategory, category == ZYN_CHART_PIE ? category : ZYN_CHART_LINE);
        EXPECT_TRUE(chart.GetSeries(1)->m_pFormula);
    }
}

TEST(ZynChartSeriesTest, ACopiedChartStandsForItself)
{
    // The copy lives longer than the original, which is destroyed at the end of the inner block. A
    // pointer left to one of the original's axes would be dangling by the time the copy is drawn.
    CZynChartVisualObject copy;
    {
        CZynChartVisualObject chart;
        Fill(chart, {1, 2}, ZYN_CHART_TYPE_SIMPLE).SetRelatedAxis(chart.GetChartAxis(ZynAxisSecondaryY), 1);
        // The copy already has a series of its own. CopyFrom must replace it and not add to it,
        // which the count of 1 below checks.
        Fill(copy, {5}, ZYN_CHART_TYPE_SIMPLE);
        copy.CopyFrom(chart);
    }
    ASSERT_EQ(copy.GetSeriesCount(), 1);
    CZynChartSeries& series = *copy.GetSeries(0);
    // The axes are matched by their role: what was tied to the original's secondary Y axis must be
    // tied to the copy's own one.
    EXPECT_EQ(series.GetRelatedAxis(1), copy.GetChartAxis(ZynAxisSecondaryY));
    EXPECT_EQ(series.GetRelatedAxis(0), copy.GetChartAxis(ZynAxisX));
    RecordingManager manager;
    copy.SetRect({0, 300, 0, 200});
    // Drawing uses the series and axes together after the original has gone, so a wrong link would
    // show here at the latest.
    copy.OnDraw(&manager, copy.m_rect, ZynDrawBoth);
    EXPECT_EQ(series.GetDataPointValue(1, ZYN_CHART_VALUE_Y).m_dblValue, 2);
}

TEST(ZynChartSeriesTest, DeletedSeriesAreForgottenByTheirAxes)
{
    CZynChartVisualObject chart;
    CZynChartSeries& series = Fill(chart, {1, 2}, ZYN_CHART_TYPE_SIMPLE);
    // Makes this series the one by which the X axis counts its points, so the axis now holds a
    // pointer to it.
    series.SetIndexedX(TRUE);
    ASSERT_EQ(chart.GetChartAxis(ZynAxisX)->indexSeries, &series);
    // There is no other series to take over, so the axis must end up with null and not with a
    // pointer to the deleted one.
    chart.RemoveSeries(0);
    EXPECT_EQ(chart.GetChartAxis(ZynAxisX)->indexSeries, nullptr);
    EXPECT_EQ(chart.AddChartData(5, 2), 0); // fills a gap of its own
    // Names count from 1, so the series at index 2 is "Series 3".
    EXPECT_EQ(chart.GetSeries(2)->m_strName, u"Series 3");
}

TEST(ZynChartThemeTest, FurtherSeriesTakeTheBaseColorsDarker)
{
    CZynChartTheme theme(0);
    const auto fill = [&](int index) {
        CZynChartSeriesBrushes brushes;
        theme.GetSeriesColors(brushes, index, ZynGradientNone);
        return brushes[ZynSeriesFill].GetColor();
    };
    // Index 12 is expected to be colour 2 again (12 - 10) and darker by 0.3. MakeDarker changes
    // the colour in place, hence the copy.
    CZynColor darker = fill(2);
    darker.MakeDarker(0.3);
    EXPECT_EQ(fill(12).ToCOLORREF(), darker.ToCOLORREF());
    EXPECT_EQ(fill(0).ToCOLORREF(), RGB(65, 105, 225));

    theme.Build(99); // no such kind: series keep their own colours
    // These brushes start out empty, so a null entry afterwards means that the theme has put
    // nothing there.
    CZynChartSeriesBrushes brushes;
    theme.GetSeriesColors(brushes, 0, ZynGradientNone);
    EXPECT_EQ(brushes.brushes[0], nullptr);
}

TEST(ZynChartSeriesTest, EmptyPlacesAmongTheSeriesHarmNobody)
{
    CZynChartVisualObject chart, copy;
    chart.AddChartData(5, 2);
    // The value went to series index 2. Places 0 and 1 count as well, though nothing was put
    // there.
    ASSERT_EQ(chart.GetSeriesCount(), 3);
    // Asking for a value at an empty place gives 0.
    EXPECT_EQ(chart.GetDataValue(0), 0);
    chart.OnChangeDPI(144);
    copy.CopyFrom(chart);
    EXPECT_EQ(copy.GetSeriesCount(), 3);
    EXPECT_EQ(copy.GetSeries(2)->GetDataPointValue(0, ZYN_CHART_VALUE_Y).m_dblValue, 5);
    // Nothing is compared afterwards: the call just has to get past the empty places.
    chart.StopAnimation();
}

TEST(ZynChartSeriesTest, OneSeriesLessLeavesTheOthersTheirAxes)
{
    CZynChartVisualObject chart;
    for (int i = 0; i < 2; ++i) {
        CZynChartSeries* series = chart.CreateAndAddSeries(u"", CZynColor(), 0, ZYN_CHART_COLUMN);
        series->AddDataPoint(u"Spring", 3);
        // The first series ends at 4 and the second at 104, so the second alone pushes the Y axis
        // above 100.
        series->AddDataPoint(u"Summer", 4 + 100 * i);
    }
    CZynChartAxis& y = *chart.GetChartAxis(ZynAxisY);
    y.valueFormat = u"%.2f EUR";
    RecordingManager manager;
    chart.SetRect({0, 400, 0, 300});
    // The chart is marked dirty first so that OnDraw works out the axes anew and does not keep
    // those of the last drawing.
    const auto draw = [&] {
        chart.SetDirty(TRUE);
        chart.OnDraw(&manager, chart.m_rect, ZynDrawBoth);
    };
    draw();
    EXPECT_GT(y.shownMax, 100);
    // The axis is shared by both series. It must shrink to the values that are left, yet keep the
    // format set by the program and the category names.
    chart.RemoveSeries(1);
    draw();
    EXPECT_LT(y.shownMax, 10);
    EXPECT_EQ(y.valueFormat, u"%.2f EUR");
    CString text;
    // Categories are counted from 1 on the axis, so 1 is the first name.
    chart.GetChartAxis(ZynAxisX)->FormatAxisValue(1, text);
    EXPECT_EQ(text, u"Spring");
}

TEST(ZynChartSeriesTest, TheNextSeriesThatCountsItsPointsTakesTheAxis)
{
    CZynChartVisualObject chart;
    for (int i = 0; i < 2; ++i)
        chart.CreateAndAddSeries(u"")->AddDataPoints({1, 2, 3});
    // The second series moves to index 0 and must inherit the axis, which would otherwise have no
    // series to count by.
    chart.RemoveSeries(0);
    CZynChartAxis& x = *chart.GetChartAxis(ZynAxisX);
    EXPECT_EQ(x.indexSeries, chart.GetSeries(0));
    EXPECT_TRUE(x.IsIndexedMode() && x.intervalMode);
}

TEST(ZynChartSeriesTest, AnAxisComesDownAgainAfterTheHighestValueHasGone)
{
    // The same steps run with few points and with many, because long series may find their range
    // in another way than by looking at each point.
    for (const int count : {5, 5000}) {
        CZynChartVisualObject chart;
        RecordingManager manager;
        chart.SetRect({0, 600, 0, 400});
        CZynChartSeries& series = *chart.CreateAndAddSeries(u"");
        // The round brackets matter: they give count values of 10, where braces would give two
        // values, count and 10.
        series.AddDataPointObjects(std::vector<double>(count, 10));
        const auto getTop = [&] {
            chart.SetDirty(TRUE);
            chart.OnDraw(&manager, chart.m_rect, ZynDrawBoth);
            return chart.GetChartAxis(ZynAxisY)->shownMax;
        };
        // The top with nothing but tens in the series. Each outlier below must raise the axis, and
        // the axis must come back to exactly this top once the outlier is gone.
        const double top = getTop();
        series.SetDataPointValue(1, 200);
        EXPECT_GT(getTop(), 199);
        series.SetDataPointValue(1, 10);
        EXPECT_EQ(getTop(), top);
        series.AddDataPoint(500.0);
        EXPECT_GT(getTop(), 499);
        // The first points have the indices 0 to count - 1, so the 500 that was added stands at
        // index count.
        series.RemoveDataPoints(count, 1);
        EXPECT_EQ(getTop(), top);
    }
}

TEST(ZynChartSeriesTest, ValuesOfStacksStandOnEachOtherHoweverTheyCame)
{
    CZynChartVisualObject chart;
    for (int i = 0; i < 2; ++i)
        chart.CreateAndAddSeries(u"", CZynColor(), ZYN_CHART_TYPE_STACKED, ZYN_CHART_COLUMN)->AddDataPoints({3, 4});
    // The tops are 3 + 3 = 6 and 4 + 4 = 8. No recalculation is asked for, so adding whole arrays
    // must already take the stack into account.
    EXPECT_EQ(High(*chart.GetSeries(1)), 8);

    CZynChartVisualObject changed;
    for (int i = 0; i < 2; ++i)
        changed.CreateAndAddSeries(u"", CZynColor(), 0, ZYN_CHART_COLUMN)->AddDataPoints({3, 4});
    // Here the points come first and the stacking later, so the ranges known so far, up to 4, have
    // to be replaced.
    ASSERT_TRUE(changed.SetChartType(ZYN_CHART_COLUMN, ZYN_CHART_TYPE_STACKED));
    EXPECT_EQ(High(*changed.GetSeries(1)), 8);
    // The default type keeps the stacking that the chart already has, so the top is still 8.
    ASSERT_TRUE(changed.SetChartType(ZYN_CHART_AREA, ZYN_CHART_TYPE_DEFAULT));
    EXPECT_EQ(High(*changed.GetSeries(1)), 8);
}

TEST(ZynChartSeriesTest, ABufferKeepsWhatCameTogether)
{
    CZynChartVisualObject chart;
    CZynChartSeries& series = *chart.CreateAndAddSeries(u"");
    series.EnableBuffer(TRUE, 5);
    // One call fills the buffer to the brim. The next single value may push out just the oldest
    // one, not the whole group, which leaves 2 to 6.
    series.AddDataPoints({1, 2, 3, 4, 5});
    series.AddDataPoint(6);
    for (int i = 0; i < 5; ++i)
        EXPECT_EQ(series.GetDataPointValue(i, ZYN_CHART_VALUE_Y).m_dblValue, i + 2);
}

TEST(ZynChartSeriesTest, ACopyInAnotherChartOutlivesTheFirst)
{
    // In the second round the copy belongs to no chart while the first one is destroyed, so it
    // must not depend on that chart's axes until it is added to the other.
    for (const bool isAddedInTime : {true, false}) {
        CZynChartVisualObject second;
        CZynChartSeries* copy;
        {
            CZynChartVisualObject first;
            CZynChartSeries& original = *first.CreateAndAddSeries(u"", CZynColor(), 0, ZYN_CHART_COLUMN);
            original.AddDataPointObjects({1, 20});
            // The copy is not yet part of a chart. Whoever asks for it has to hand it on, which
            // happens through AddSeries in both rounds.
            copy = static_cast<CZynChartSeries*>(original.CreateCopy());
            if (isAddedInTime)
                second.AddSeries(copy);
        }
        if (!isAddedInTime)
            second.AddSeries(copy);
        RecordingManager manager;
        second.SetRect({0, 300, 0, 200});
        second.OnDraw(&manager, second.m_rect, ZynDrawBoth);
        EXPECT_EQ(copy->GetRelatedAxis(1), second.GetChartAxis(ZynAxisY));
        EXPECT_GE(second.GetChartAxis(ZynAxisY)->shownMax, 20);
    }
}

TEST(ZynChartSeriesTest, SharesTakeTheirColorsForEachPieceWithThem)
{
    CZynChartVisualObject chart;
    CZynChartSeries* series = chart.CreateAndAddSeries(u"", CZynColor(), 0, ZYN_CHART_COLUMN);
    series->AddDataPointObjects({1, 2});
    chart.SetChartType(ZYN_CHART_PIE, ZYN_CHART_TYPE_SIMPLE);
    EXPECT_TRUE(chart.GetSeries(0)->m_bLegendPerPoint);
    chart.SetChartType(ZYN_CHART_COLUMN, ZYN_CHART_TYPE_SIMPLE);
    // The pie has switched on a legend entry for each point. Columns must switch that off again,
    // or two points of one series would look like two series.
    EXPECT_FALSE(chart.GetSeries(0)->m_bLegendPerPoint || chart.GetSeries(0)->m_bColorEachPoint);
}

TEST(ZynChartSeriesTest, NamesOfCategoriesGoWithTheirPoints)
{
    CZynChartVisualObject chart;
    CZynChartSeries& columns = *chart.CreateAndAddSeries(u"", CZynColor(), 0, ZYN_CHART_COLUMN);
    for (LPCTSTR name : {u"Spring", u"Summer", u"Autumn"})
        columns.AddDataPoint(name, 1);
    // The names are kept by the axis and the points by the series, so removing "Summer" must
    // change both, or "Autumn" would be labelled with the wrong name.
    columns.RemoveDataPoints(1, 1);
    // This is a reference into the axis, so the last check sees the names as they are after the
    // later changes.
    const auto& names = static_cast<CZynChartAxisX*>(chart.GetChartAxis(ZynAxisX))->categoryTexts;
    EXPECT_EQ(names, (std::vector<CString>{u"Spring", u"Autumn"}));
    columns.RemoveAllDataPoints();
    // The new point has no name and must not inherit "Spring" from the points that were removed.
    columns.AddDataPoint(1);
    EXPECT_TRUE(names.empty());
}

TEST(ZynChartSeriesTest, ASeriesColorMakesWayForThoseOfSlices)
{
    CZynChartVisualObject chart;
    chart.CreateAndAddSeries(u"", CZynColor(1, 0.5, 0), 0, ZYN_CHART_COLUMN)->AddDataPointObjects({1, 2});
    // Fetches the series anew on each call, because the chart type changes between the calls.
    const auto color = [&](int point) {
        CZynChartSeriesBrushes brushes;
        chart.GetSeries(0)->GetColors(brushes, point);
        return brushes[ZynSeriesFill].GetColor().ToCOLORREF();
    };
    const COLORREF own = color(0);
    // A colour given to the series would paint all slices alike, so it must step back here. It
    // must not be lost either, as the line after both changes shows it again.
    for (const int category : {ZYN_CHART_PIE, ZYN_CHART_PYRAMID}) {
        chart.SetChartType(category, ZYN_CHART_TYPE_SIMPLE);
        EXPECT_NE(color(0), color(1)) << category;
    }
    chart.SetChartType(ZYN_CHART_LINE, ZYN_CHART_TYPE_SIMPLE);
    EXPECT_EQ(color(0), own);
}

TEST(ZynChartSeriesTest, SlicesHaveColorsOfTheirOwnHoweverTheyCame)
{
    CZynChartVisualObject chart;
    CZynChartSeries& pie = *chart.CreateAndAddSeries(u"", CZynColor(), 0, ZYN_CHART_PIE);
    // Arrays and single points are mixed on purpose: the colour index must go on counting over the
    // calls and not start at 0 with each group.
    pie.AddDataPoints({1, 2});
    pie.AddDataPoint(3);
    pie.AddDataPoints({4});
    for (int i = 0; i < 4; ++i)
        EXPECT_EQ(pie.GetDataPointColorIndex(i), i);
}

TEST(ZynChartSeriesTest, AWindowOfNewestValuesTakesThoseThatAreThere)
{
    CZynChartVisualObject chart;
    chart.CreateAndAddSeries(u"")->AddDataPointObjects({1, 2, 3});
    for (const int category : {ZYN_CHART_HISTORICAL_LINE, ZYN_CHART_LINE}) {
        ASSERT_TRUE(chart.SetChartType(category, ZYN_CHART_TYPE_SIMPLE));
        // This has to stop the test on failure, because the next line reads the third point.
        ASSERT_EQ(chart.GetSeries(0)->GetDataPointCount(), 3) << category;
        EXPECT_EQ(chart.GetSeries(0)->GetDataPointValue(2, ZYN_CHART_VALUE_Y).m_dblValue, 3) << category;
    }
}

// Long lines answer out of what groups of their points know.
TEST(ZynChartSeriesTest, LongLinesHaveTheRangesOfWhatIsSeen)
{
    // As 37 and 1000 have no common factor, each run of 1000 points takes on all values from 0 to
    // 999. X is twice the index and ends at 9998.
    std::vector<double> y(5000), x(5000);
    for (int i = 0; i < int(y.size()); ++i) {
        y[i] = i * 37 % 1000;
        x[i] = i * 2;
    }
    for (const BOOL asObjects : {FALSE, TRUE}) {
        CZynChartVisualObject chart;
        CZynChartSeries& series = *chart.CreateAndAddSeries(u"");
        if (asObjects) {
            series.AddDataPointObjects(y, &x);
        } else {
            series.AddDataPoints(y, &x);
            // X has to mean the values in the array here and not the number of the point,
            // otherwise the display range set below would select other points.
            series.SetIndexedX(FALSE);
            chart.GetChartAxis(ZynAxisX)->SetFixedIntervalWidth(0, -1);
            series.RecalcMinMaxValues();
        }
        EXPECT_EQ(High(series), 999);
        EXPECT_EQ(series.GetMaxValue(ZYN_CHART_VALUE_X).m_dblValue, 9998);
        chart.GetChartAxis(ZynAxisX)->SetFixedDisplayRange(100, 110);
        series.RecalcMinMaxValues();
        // X from 100 to 110 covers the points 50 to 55, whose values are 850, 887, 924, 961, 998
        // and 35.
        EXPECT_EQ(Low(series), 35);
        // One point on either side of the range counts as visible too, 49 and 56, so that the line
        // can run on to the edges.
        EXPECT_EQ(series.m_nFirstVisiblePoint, 49);
        EXPECT_EQ(series.m_nLastVisiblePoint, 56);
        // With point objects this changes the series itself. With arrays the value must not find
        // its way back into them, so the highest value becomes 5000 in one of the two rounds.
        series.GetDataPointAt(52)->SetValue(5000, ZYN_CHART_VALUE_Y);
        chart.SetDirtySeries();
        EXPECT_EQ(High(series) == 5000, asObjects);
    }
}
