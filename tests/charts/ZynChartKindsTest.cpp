#include "charts/ZynChartVisualObject.h"
#include "charts/axes/ZynChartAxisX.h"
#include "charts/series/ZynChartBarSeries.h"
#include "charts/series/ZynChartBubbleSeries.h"
#include "charts/series/ZynChartErrorBarsSeries.h"
#include "charts/series/ZynChartHistoricalLineSeries.h"
#include "support/RecordingManager.h"
#include "support/Support.h"

namespace
{

class ZynChartKindsTest : public testing::Test
{
protected:
    ZynChartKindsTest() { chart.m_nLegendPosition = ZynLegendNone; }
    CZynChartSeries& Add(int category, const std::vector<double>& y, int type = ZYN_CHART_TYPE_SIMPLE,
                         const std::vector<double>& x = {})
    {
        CZynChartSeries& series = *chart.CreateAndAddSeries(u"", CZynColor(), type, category);
        series.AddDataPointObjects(y, x.empty() ? nullptr : &x);
        return series;
    }
    void Draw()
    {
        const CZynRect rect(0, 600, 0, 400);
        chart.SetRect(rect);
        chart.SetDirty(TRUE);
        manager.calls.clear();
        chart.OnDraw(&manager, rect, ZynDrawBoth);
        EXPECT_EQ(manager.clipCount, 0);
        EXPECT_EQ(manager.m_opacityFactor, -1);
    }
    CZynChartAxis& X() { return *chart.GetChartAxis(ZynAxisX); }
    CZynChartAxis& Y() { return *chart.GetChartAxis(ZynAxisY); }

    RecordingManager manager;
    CZynChartVisualObject chart;
};

TEST_F(ZynChartKindsTest, BarsOfACategoryShareItsWidth)
{
    for (int category : {ZYN_CHART_COLUMN, ZYN_CHART_BAR}) {
        chart.RemoveSeries(-1);
        std::vector<CZynChartSeries*> series;
        for (double value : {10, 20, -5})
            series.push_back(&Add(category, {value, value, value, value}));
        X().barOverlapPercent = 0;
        Draw();
        const BOOL isLying = category == ZYN_CHART_BAR;
        ASSERT_EQ(X().IsVertical(), isLying);
        const auto getSpan = [&](int which) {
            const CZynRect bar = series[which]->GetDataPointScreenRect(1);
            return isLying ? std::pair(bar.top, bar.bottom) : std::pair(bar.left, bar.right);
        };
        // The gap is one and a half bars wide.
        const double unit = std::abs(X().ValueToPoint(2) - X().ValueToPoint(1));
        for (int i = 0; i < 3; ++i)
            EXPECT_NEAR(getSpan(i).second - getSpan(i).first, unit / 4.5, 0.01);
        EXPECT_NEAR(getSpan(1).first, getSpan(0).second, 0.01);
        EXPECT_NEAR((getSpan(0).first + getSpan(2).second) / 2, X().ValueToPoint(2), 0.01);
        // They begin beside the axis at 0, and end at their value.
        const double zero = Y().ValueToPoint(0), end = Y().ValueToPoint(20), low = Y().ValueToPoint(-5);
        const CZynRect up = series[1]->GetDataPointScreenRect(1), down = series[2]->GetDataPointScreenRect(1);
        EXPECT_NEAR(isLying ? up.left : up.bottom, isLying ? zero + 1 : zero - 1, 0.01);
        EXPECT_NEAR(isLying ? up.right : up.top, end, 0.01);
        EXPECT_NEAR(isLying ? down.left : down.bottom, low, 0.01);
    }
}

TEST_F(ZynChartKindsTest, StackedBarsStandOnEachOther)
{
    CZynChartSeries& first = Add(ZYN_CHART_COLUMN, {3, -2}, ZYN_CHART_TYPE_STACKED);
    CZynChartSeries& second = Add(ZYN_CHART_COLUMN, {4, 5}, ZYN_CHART_TYPE_STACKED);
    CZynChartSeries& third = Add(ZYN_CHART_COLUMN, {2, -1}, ZYN_CHART_TYPE_STACKED);
    third.m_nStackGroup = 1;
    Draw();
    const CZynRect low = first.GetDataPointScreenRect(0), high = second.GetDataPointScreenRect(0);
    EXPECT_NEAR(high.bottom, low.top - 1, 0.01); // a line between them
    EXPECT_EQ(high.left, low.left);
    EXPECT_NEAR(high.top, Y().ValueToPoint(7), 0.01);
    EXPECT_GE(third.GetDataPointScreenRect(0).left, low.right);
    // Negative ones hang below the axis, whatever stands above it.
    EXPECT_NEAR(first.GetDataPointScreenRect(1).bottom, Y().ValueToPoint(-2), 0.01);
    EXPECT_NEAR(second.GetDataPointScreenRect(1).top, Y().ValueToPoint(5), 0.01);
}

TEST_F(ZynChartKindsTest, BarsOfNumbersAreAsWideAsTheNumbersAreApart)
{
    CZynChartSeries& series = Add(ZYN_CHART_COLUMN, {3, 4, 5}, ZYN_CHART_TYPE_SIMPLE, {0.1, 0.2, 0.3});
    Draw();
    const double step = X().ValueToPoint(0.2) - X().ValueToPoint(0.1);
    EXPECT_NEAR(series.GetDataPointScreenRect(1).Width(), step / 2.5, 0.01);
}

TEST_F(ZynChartKindsTest, EmptyPointsAreBridgedOrLeftOut)
{
    CZynChartSeries& series = Add(ZYN_CHART_LINE, {1, 2});
    series.AddEmptyDataPoint();
    series.AddDataPoint(4);
    series.AddDataPoint(5);
    const auto countLines = [&] {
        Draw();
        const CZynPoint from = series.GetDataPointScreenPoint(1), to = series.GetDataPointScreenPoint(3);
        int count = 0, bridges = 0;
        for (const RecordingManager::Call& call : manager.Find(RecordingManager::Line)) {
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
    EXPECT_EQ(countLines(), std::pair(3, 1));
    series.SetIgnoreEmptyValues(ZynEmptyPointsGap);
    EXPECT_EQ(countLines(), std::pair(2, 0));
}

TEST_F(ZynChartKindsTest, LabelsStandWhereTheirAngleSays)
{
    CZynChartSeries& series = Add(ZYN_CHART_LINE, {5, 5, 5, 5, 9});
    CZynChartDataLabelOptions& options = series.m_format.m_dataLabelFormat.m_options;
    options.m_bShown = TRUE;
    chart.m_bArrangeDataLabels = FALSE;
    const double distance = 15 + 3.5; // and half a marker
    for (int angle : {0, 90}) {
        options.m_dblAngle = angle;
        Draw();
        const CZynPoint point = series.GetDataPointScreenPoint(1);
        const CZynRect label = series.GetDataPointLabelRect(1);
        EXPECT_NEAR(angle ? label.left - point.x : point.y - label.bottom, distance, 0.01);
        EXPECT_NEAR(angle ? label.CenterPoint().y : label.CenterPoint().x, angle ? point.y : point.x, 0.01);
        CZynPoint start, anchor, end;
        ASSERT_TRUE(series.GetDataPointLabelConnector(1, start, anchor, end));
        EXPECT_EQ(anchor, point);
        EXPECT_EQ(start, angle ? CZynPoint(label.left, label.CenterPoint().y)
                               : CZynPoint(label.CenterPoint().x, label.bottom));
    }
}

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
        const double height = up.Height();
        switch (position) {
        case Options::OutsideEnd:
            EXPECT_LT(above.bottom, up.top);
            EXPECT_GT(below.top, down.bottom);
            break;
        case Options::InsideEnd:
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
    EXPECT_EQ(series.GetDataPointScreenRect(3), CZynRect());
    EXPECT_EQ(series.m_format.m_markerFormat.m_nMarkerSize, 7); // drawing changes no format

    for (int i = 0; i < 4; ++i)
        series.SetDataPointValue(i, 0, ZYN_CHART_VALUE_Y1);
    series.RecalcMinMaxValues();
    Draw();
    EXPECT_EQ(series.GetDataPointScreenRect(2).Width(), 0);
}

TEST_F(ZynChartKindsTest, AMillionValuesKeepTheirPeak)
{
    auto& series = *chart.CreateAndAddSeries(u"", CZynColor(), 0, ZYN_CHART_LONG_DATA);
    auto& data = static_cast<CZynChartLongSeries&>(series);
    std::vector<double> values(1000000, 5);
    for (size_t i = 0; i < values.size(); i += 2)
        values[i] = 6;
    values[700001] = 90;
    series.AddDataPoints(values);
    Draw();
    const CZynPointsArray& points = data.GetScreenPoints();
    const double width = X().lineEnd.x - X().lineStart.x;
    EXPECT_LE(points.GetSize(), 2 * (width + 3));
    double highest = 1000;
    for (const CZynPoint& point : points)
        highest = std::min(highest, point.y);
    EXPECT_NEAR(highest, Y().ValueToPoint(90), 0.01);
    CZynPoint found;
    double x, y;
    ASSERT_TRUE(data.FindNearestScreenPoint({X().ValueToPoint(700001), 200}, found, x, y));
    EXPECT_NEAR(x, 700001, 1000000 / width * 2);
}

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
    ASSERT_EQ(points.GetSize(), 13); // eleven, and one more at each side
    EXPECT_NEAR(points[1].x, X().lineStart.x, 0.01);
    EXPECT_NEAR(points[11].y, Y().ValueToPoint(410), 0.01);
}

TEST_F(ZynChartKindsTest, TheNewestValuePushesTheOldestOut)
{
    auto& series = static_cast<CZynChartHistoricalLineSeries&>(
        *chart.CreateAndAddSeries(u"", CZynColor(), 0, ZYN_CHART_HISTORICAL_LINE));
    series.InitHistory(5, TRUE, 7);
    series.AddValue(9);
    series.AddDataPoint(10.0);
    const std::vector<double> expected = {7, 7, 7, 9, 10};
    EXPECT_EQ(series.m_arDataY, expected);
    EXPECT_EQ(series.GetDataPointCount(), 5);
    Draw();
    EXPECT_EQ(series.GetScreenPoints().GetSize(), 5);
    series.RemoveAllDataPoints();
    EXPECT_EQ(series.m_arDataY, std::vector<double>(5, 7));
}

}
