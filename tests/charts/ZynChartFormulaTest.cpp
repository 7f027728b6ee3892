/*
 * Checks series that are calculated from other series: averages, oscillators, bands, trend curves,
 * combinations and error bars. Typically a test adds a source to the chart, sets up a formula and
 * lets it fill an output series, whose values are then compared with numbers worked out by hand.
 * An output series holds its own copy of the formula, so later changes to the local object don't
 * reach it, and the live one is found through the series. Values can be read without drawing, but
 * axis ranges and screen points are checked after a drawing.
 */
#include <cmath>

#include "charts/ZynChartVisualObject.h"
#include "charts/axes/ZynChartAxis.h"
#include "charts/formulas/ZynChartBollingerBandsFormula.h"
#include "charts/formulas/ZynChartErrorBarsFormula.h"
#include "charts/formulas/ZynChartMACDFormula.h"
#include "charts/formulas/ZynChartMAENVFormula.h"
#include "charts/formulas/ZynChartMAFormula.h"
#include "charts/formulas/ZynChartMaxFormula.h"
#include "charts/formulas/ZynChartMinFormula.h"
#include "charts/formulas/ZynChartRSIFormula.h"
#include "charts/formulas/ZynChartStochasticFormula.h"
#include "charts/formulas/ZynChartStockATRBandsFormula.h"
#include "charts/formulas/ZynChartStockATRFormula.h"
#include "charts/formulas/ZynChartTransitionFormula.h"
#include "charts/formulas/ZynChartVirtualFormula.h"
#include "charts/series/ZynChartErrorBarsSeries.h"
#include "charts/series/ZynChartStockSeries.h"
#include "support/RecordingManager.h"
#include "support/Support.h"

namespace
{

// An ordinary number rather than NaN, because an expected gap has to compare equal to an actual
// one, and NaN equals nothing. Test data must stay well below it.
constexpr double None = 1e9; // an empty value, for comparisons

// Empty values keep their place in the result, so an index here is also the index of the data
// point. The second argument selects which number of a point is read, such as the height of a
// band.
std::vector<double> GetValues(CZynChartSeries& series, int valueIndex = ZYN_CHART_VALUE_Y)
{
    std::vector<double> values;
    for (int i = 0; i < series.GetDataPointCount(); ++i) {
        const CZynChartValue value = series.GetDataPointValue(i, valueIndex);
        values.push_back(value.IsEmpty() ? None : value.m_dblValue);
    }
    return values;
}

void ExpectNear(const std::vector<double>& values, const std::vector<double>& expected)
{
    // Checked first because the loop indexes both vectors. A failed ASSERT leaves only this
    // function; the calling test goes on.
    ASSERT_EQ(values.size(), expected.size());
    for (size_t i = 0; i < values.size(); ++i)
        EXPECT_NEAR(values[i], expected[i], 1e-9) << "value " << i;
}

class ZynChartFormulaTest : public testing::Test
{
protected:
    // Without x a null pointer is passed, and the points then count as 1, 2, 3 and so on. The
    // chart owns the series, so the reference is good only until the series is removed.
    CZynChartSeries& Add(const std::vector<double>& y, const std::vector<double>& x = {})
    {
        CZynChartSeries& series =
            *chart.CreateAndAddSeries(u"Source", CZynColor(), ZYN_CHART_TYPE_SIMPLE, ZYN_CHART_LINE);
        series.AddDataPointObjects(y, x.empty() ? nullptr : &x);
        return series;
    }
    CZynChartStockSeries& AddStock(int days)
    {
        auto& stock =
            static_cast<CZynChartStockSeries&>(*chart.CreateAndAddSeries(u"Price", CZynColor(), 0, ZYN_CHART_STOCK));
        for (int i = 0; i < days; ++i)
            AddDay(stock, i);
        return stock;
    }
    // The day depends on its number alone, so days added later continue the same wave. The high
    // lies above and the low below both opening and closing price: day 0 has 100, 103, 98 and 101.
    // The distance from low to high varies between 5 and 8, so ranges aren't constant.
    static void AddDay(CZynChartStockSeries& stock, int i)
    {
        const double price = 100 + 20 * std::sin(i * 0.7);
        stock.AddStockData({price, price + 3 + i % 3, price - 2 - i % 2, price + 1, COleDateTime(45000.0 + i)});
    }
    // Earlier recorded calls are dropped, so the manager holds those of this drawing alone.
    void Draw()
    {
        const CZynRect rect(0, 600, 0, 400);
        chart.SetRect(rect);
        chart.SetDirty(TRUE);
        manager.calls.clear();
        chart.OnDraw(&manager, rect, ZynDrawBoth);
    }

    RecordingManager manager;
    CZynChartVisualObject chart;
};

TEST_F(ZynChartFormulaTest, MovingAverages)
{
    CZynChartSeries& source = Add({2, 4, 6, 8, 3});
    struct Case {
        int kind;
        std::vector<double> expected;
    };
    // With period 3 the simple average ends in (6 + 8 + 3) / 3; the first points average what
    // there is. The exponential one takes half of the new value and half of the previous result,
    // (8 + 5) / 2 = 6.5; while the window fills, the simple average stands in for that result, (4
    // + 3) / 2 = 3.5. The smoothed one gives the previous result two thirds: (2 * 4 + 8) / 3.
    // Weights are 1, 2, 3, or just 2 and 3 for the second point: (2 * 2 + 3 * 4) / 5.
    for (const Case& each :
         {Case{ZYN_MA_SIMPLE, {2, 3, 4, 6, 17 / 3.0}}, Case{ZYN_MA_EXPONENTIAL, {2, 3.5, 5, 6.5, 4.75}},
          Case{ZYN_MA_SMOOTHED, {2, 3, 4, 16 / 3.0, 41 / 9.0}},
          // The newest value weighs most.
          Case{ZYN_MA_WEIGHTED, {2, 16 / 5.0, 28 / 6.0, 40 / 6.0, 31 / 6.0}},
          Case{ZYN_MA_CUMULATIVE, {2, 3, 4, 5, 4.6}}}) {
        SCOPED_TRACE(each.kind);
        CZynChartMAFormula formula(each.kind, 3);
        ExpectNear(GetValues(*formula.CreateFormulaSeries(&chart, u"Average", &source)), each.expected);
    }
    CZynChartMAFormula late(ZYN_MA_SIMPLE, 3);
    // Now the points before the window is full are empty instead of being averaged from fewer
    // values; the later ones are the same as before.
    late.m_bWarmUp = TRUE;
    ExpectNear(GetValues(*late.CreateFormulaSeries(&chart, u"Average", &source)), {None, None, 4, 6, 17 / 3.0});
    late.SetPeriod(0);
    // A period below 1 is raised to 1, so a window is never empty.
    EXPECT_EQ(late.m_nPeriod, 1);
}

TEST_F(ZynChartFormulaTest, Oscillators)
{
    std::vector<double> rising, falling;
    for (int i = 0; i < 30; ++i) {
        rising.push_back(i);
        falling.push_back(100 - i);
    }
    // Returns the last value and stores the index of the first one that isn't empty, which is also
    // the number of empty points at the start. The rvalue reference lets each call pass a
    // temporary formula.
    const auto getLast = [&](CZynChartAdvancedFormula&& formula, const std::vector<double>& values, int* first) {
        const std::vector<double> all = GetValues(*formula.CreateFormulaSeries(&chart, u"", &Add(values)));
        *first = int(std::find_if(all.begin(), all.end(), [](double value) { return value != None; }) - all.begin());
        return all.back();
    };
    int first;
    // With nothing but gains the index is at its upper limit, with nothing but losses at 0. Point
    // 14 is the first with 14 changes behind it.
    EXPECT_EQ(getLast(CZynChartRSIFormula(), rising, &first), 100);
    EXPECT_EQ(first, 14);
    EXPECT_EQ(getLast(CZynChartRSIFormula(), falling, &first), 0); // a value, not a missing one
    EXPECT_EQ(first, 14);
    // In a flat series the highest and lowest values are equal, so the position between them would
    // be 0 / 0. The formula answers 100.
    EXPECT_EQ(getLast(CZynChartStochasticFormula(), std::vector<double>(30, 7), &first), 100);
    EXPECT_EQ(first, 7);
    // Both averages of a constant are that constant, so their difference is 0 from the first point
    // on.
    EXPECT_EQ(getLast(CZynChartMACDFormula(), std::vector<double>(30, 7), &first), 0);
    EXPECT_EQ(first, 0);
    EXPECT_EQ(getLast(CZynChartMACDFormula(0, -3, TRUE), std::vector<double>(30, 0), &first),
              None); // no percentage of 0
    // In a rising series the shorter average stays closer to the newest value than the longer one,
    // so the difference is positive.
    EXPECT_GT(getLast(CZynChartMACDFormula(), rising, &first), 1);
}

TEST_F(ZynChartFormulaTest, Bands)
{
    CZynChartSeries& level = Add(std::vector<double>(30, 100));
    CZynChartMAENVFormula envelope;
    CZynChartSeries& band = *envelope.CreateFormulaSeries(&chart, u"Envelope", &level);
    EXPECT_TRUE(band.m_bDrawFirst);
    EXPECT_EQ(band.m_chartType, ZYN_CHART_TYPE_RANGE);
    // Y is the lower edge and Y1 the height, not the upper edge: 97.5 and 5 make a band from 97.5
    // to 102.5 around 100.
    EXPECT_NEAR(GetValues(band).back(), 97.5, 1e-9);
    EXPECT_NEAR(GetValues(band, ZYN_CHART_VALUE_Y1).back(), 5, 1e-9);

    CZynChartBollingerBandsFormula bollinger(2, 20);
    CZynChartSeries& flat = *bollinger.CreateFormulaSeries(&chart, u"", &level);
    // Equal values have no deviation, so the band shrinks to a line of height 0 at their average.
    EXPECT_EQ(GetValues(flat).back(), 100);
    EXPECT_EQ(GetValues(flat, ZYN_CHART_VALUE_Y1).back(), 0);
    CZynChartSeries& first = *bollinger.CreateFormulaSeries(&chart, u"", &Add({2, 4, 4, 6}));
    // Four points are fewer than the period of 20, and the band is made from those. Their average
    // is 4 and their squared distances sum to 8; divided by 4 that gives a variance of 2, so the
    // lower edge is two deviations of sqrt(2) below 4.
    EXPECT_NEAR(GetValues(first).back(), 4 - 2 * std::sqrt(2.0), 1e-9);

    // Around highs and lows the band is wider than they are, never inside out.
    CZynChartStockSeries& stock = AddStock(30);
    CZynChartStockATRBandsFormula range(CZynChartStockATRBandsFormula::FromHighAndLow);
    CZynChartSeries& outer = *range.CreateFormulaSeries(&chart, u"", &stock);
    for (int i = 0; i < 30; ++i) {
        const double low = outer.GetDataPointValue(i, ZYN_CHART_VALUE_Y).m_dblValue;
        EXPECT_LT(low, stock.GetStockData(i).m_dblLow);
        EXPECT_GT(low + outer.GetDataPointValue(i, ZYN_CHART_VALUE_Y1).m_dblValue, stock.GetStockData(i).m_dblHigh);
    }
    // This formula needs prices with highs and lows. From a plain line it makes a series without
    // points.
    CZynChartStockATRBandsFormula bands;
    EXPECT_EQ(bands.CreateFormulaSeries(&chart, u"", &level)->GetDataPointCount(), 0);
}

// Whatever a formula remembers from point to point, appending gives the same as computing all again.
TEST_F(ZynChartFormulaTest, NewPointsGoOnFromTheOldOnes)
{
    // Feeds ten points one at a time into a formula that has already run, keeps the results, then
    // calculates everything again and compares. The formula comes as a temporary, so that each
    // kind can be tested in one line.
    const auto check = [&](CZynChartAdvancedFormula&& formula, BOOL ofStock) {
        SCOPED_TRACE(formula.GetRuntimeClass()->m_lpszClassName);
        chart.RemoveSeries(-1);
        CZynChartStockSeries* stock = ofStock ? &AddStock(40) : nullptr;
        CZynChartSeries& source =
            stock ? *stock : Add({3, 5, 4, 8, 7, 6, 9, 12, 10, 11, 15, 13, 12, 14, 16, 18, 17, 15});
        CZynChartSeries& output = *formula.CreateFormulaSeries(&chart, u"", &source);
        // The copy that belongs to the output is the one that remembers its state; updating the
        // parameter would leave the output untouched.
        auto& attached = static_cast<CZynChartAdvancedFormula&>(*output.m_pFormula);
        for (int i = 0; i < 10; ++i) {
            if (stock)
                AddDay(*stock, 40 + i);
            else
                source.AddDataPoint(20 + 6 * std::sin(i * 1.3));
            // Updated after each point rather than once at the end, so the remembered state has to
            // be carried on ten times.
            attached.Update();
        }
        // Copied out before Recalculate overwrites the output. Heights matter for bands; where a
        // formula has none, both sides are equally empty.
        const std::vector<double> values = GetValues(output), heights = GetValues(output, ZYN_CHART_VALUE_Y1);
        attached.Recalculate();
        ExpectNear(values, GetValues(output));
        ExpectNear(heights, GetValues(output, ZYN_CHART_VALUE_Y1));
    };
    // Relies on the kinds being consecutive numbers from the simple to the cumulative average.
    for (int kind = ZYN_MA_SIMPLE; kind <= ZYN_MA_CUMULATIVE; ++kind) {
        check(CZynChartMAFormula(kind, 5), FALSE);
        check(CZynChartMAENVFormula(kind, 5), FALSE);
    }
    check(CZynChartMinFormula(5), FALSE);
    check(CZynChartMaxFormula(5), FALSE);
    check(CZynChartRSIFormula(), FALSE);
    check(CZynChartStochasticFormula(), FALSE);
    check(CZynChartMACDFormula(), FALSE);
    check(CZynChartBollingerBandsFormula(2, 5), FALSE);
    check(CZynChartStockATRFormula(), TRUE);
    check(CZynChartStochasticFormula(), TRUE);
    for (int source = 0; source <= CZynChartStockATRBandsFormula::FromHighAndLow; ++source)
        check(CZynChartStockATRBandsFormula(source), TRUE);
}

TEST_F(ZynChartFormulaTest, SeriesKeepCopies)
{
    CZynChartSeries &one = Add({1, 2, 3, 4}), &other = Add({10, 20, 30, 40});
    CZynChartMAFormula formula(ZYN_MA_SIMPLE, 2);
    CZynChartSeries& first = *formula.CreateFormulaSeries(&chart, u"First", &one);
    // Changes only the local formula. The first series keeps its copy with period 2, so its last
    // value remains (3 + 4) / 2 = 3.5, while the second averages four values to 25.
    formula.SetPeriod(4);
    CZynChartSeries& second = *formula.CreateFormulaSeries(&chart, u"Second", &other);
    EXPECT_NE(&first, &second);
    ExpectNear(GetValues(first), {1, 1.5, 2.5, 3.5});
    ExpectNear(GetValues(second), {10, 15, 20, 25});

    // The formula of a series, given to it again.
    first.SetFormula(*first.m_pFormula);
    ExpectNear(GetValues(first), {1, 1.5, 2.5, 3.5});
    // Fetched after SetFormula, which may have put another object in its place.
    auto& own = static_cast<CZynChartAdvancedFormula&>(*first.m_pFormula);
    // A formula that already belongs to a series fills that series again instead of creating one.
    // It takes the new name and source but keeps period 2, hence 35 at the end.
    EXPECT_EQ(own.CreateFormulaSeries(&chart, u"Renamed", &other), &first);
    EXPECT_EQ(first.m_strName, u"Renamed");
    ExpectNear(GetValues(first), {10, 15, 25, 35});

    // A source that goes is forgotten.
    chart.RemoveSeries(chart.FindSeriesIndex(&other));
    // The formula must let go of the removed series. The update and the drawing that follow would
    // otherwise reach for an object that no longer exists.
    EXPECT_EQ(first.m_pFormula->GetInputSeriesCount(), 0);
    static_cast<CZynChartAdvancedFormula&>(*first.m_pFormula).Update();
    Draw();
}

// Its points don't take over the axis of the chart that the source is in.
TEST_F(ZynChartFormulaTest, TheAxesStayAsTheyWere)
{
    CZynChartSeries& source = Add({1, 5, 3, 4});
    Draw();
    const double last = source.GetDataPointScreenPoint(3).x;
    CZynChartAxis *x = chart.GetChartAxis(ZynAxisX), *y = chart.GetChartAxis(ZynAxisY);
    // The formula is a temporary that is gone after this statement; the series lives on with its
    // copy.
    CZynChartSeries& average = *CZynChartMAFormula(ZYN_MA_SIMPLE, 2).CreateFormulaSeries(&chart, u"", &source, y, x);
    chart.m_nLegendPosition = ZynLegendRight;
    Draw();
    EXPECT_FALSE(x->intervalMode);
    EXPECT_NEAR(average.GetDataPointScreenPoint(3).x, source.GetDataPointScreenPoint(3).x, 1e-6);
    // The wide tolerance leaves room for the legend on the right, which takes some of the plot's
    // width. The average has to match its source far more closely, as both share the axis.
    EXPECT_NEAR(source.GetDataPointScreenPoint(3).x, last, 60);
}

// --- Trends

TEST_F(ZynChartFormulaTest, CurvesAreFoundAgain)
{
    struct Case {
        int type;
        double (*function)(double);
        const char* equation;
    };
    for (const Case& each :
         {Case{ZYN_TREND_LINEAR, [](double x) { return 2 * x; }, "y = 2 x"},
          Case{ZYN_TREND_LINEAR, [](double x) { return 1.5 * x - 4; }, "y = 1.5 x - 4"},
          Case{ZYN_TREND_EXPONENTIAL, [](double x) { return 3 * std::exp(0.25 * x); }, "y = 3 e^(0.25 x)"},
          Case{ZYN_TREND_LOGARITHMIC, [](double x) { return 4 * std::log(x) + 1; }, "y = 4 ln(x) + 1"},
          Case{ZYN_TREND_POWER, [](double x) { return 2 * std::pow(x, 1.5); }, "y = 2 (x^1.5)"},
          Case{ZYN_TREND_POLYNOMIAL, [](double x) { return 2 * x * x * x - 3 * x * x + 1; }, "y = 2 x^3 - 3 x^2 + 1"},
          Case{ZYN_TREND_POLYNOMIAL, [](double) { return 100.0; }, "y = 100"}}) {
        std::vector<double> values;
        // Starts at 1 because the logarithm of 0 doesn't exist. These are also the positions that
        // Add gives to points without x.
        for (int x = 1; x <= 8; ++x)
            values.push_back(each.function(x));
        CZynChartTrendFormula formula;
        formula.m_nTrendType = each.type;
        // Set for every case but of use to polynomials only. The last one fits a constant with
        // order 3, and the terms that vanish must not appear in the text.
        formula.m_nPolynomialOrder = 3;
        formula.SetInputSeries(&Add(values));
        // Called directly, since this formula isn't attached to a series and nothing is drawn.
        formula.CalculateCoefficients();
        EXPECT_EQ(std::string(CStringA(formula.GetEquationText())), each.equation);
        // Lies between two data points, so it tests the curve itself and not just the values it
        // was made from.
        EXPECT_NEAR(formula.GetValueAt(5.5).m_dblValue, each.function(5.5), 1e-6) << each.equation;
    }
}

TEST_F(ZynChartFormulaTest, PolynomialsOfDatesAreExact)
{
    std::vector<double> days, values;
    for (int i = 0; i < 60; ++i) {
        // Dates are large numbers: 45000 to the sixth power is about 8e27, while a double carries
        // about 16 digits. Sums of such powers would drown the differences between neighbouring
        // days, so the fit can't work on the raw x.
        days.push_back(45000 + i);
        values.push_back(0.01 * i * i * i - 0.5 * i * i + 3 * i + 20);
    }
    CZynChartTrendFormula formula;
    formula.m_nTrendType = ZYN_TREND_POLYNOMIAL;
    formula.SetInputSeries(&Add(values, days));
    // The data is a cubic, so higher orders must find the same curve with their extra terms close
    // to 0.
    for (int order = 3; order <= 9; ++order) {
        formula.m_nPolynomialOrder = order;
        formula.CalculateCoefficients();
        // The order is limited to 6: order 3 gives 4 coefficients, and orders 6 to 9 all give 7.
        EXPECT_EQ(formula.m_arCoefficients.size(), size_t(std::min(order, 6) + 1));
        for (size_t i = 0; i < days.size(); ++i)
            EXPECT_NEAR(formula.GetValueAt(days[i]).m_dblValue, values[i], 1e-5) << order;
    }
}

TEST_F(ZynChartFormulaTest, NoCurveWithoutEnoughPoints)
{
    // One point doesn't determine a slope, and neither do three at the same x, where the spread
    // that the slope is divided by is 0.
    for (const std::vector<double>& x : {std::vector<double>{5}, std::vector<double>{5, 5, 5}})
        for (int type = ZYN_TREND_LINEAR; type <= ZYN_TREND_POWER; ++type) {
            CZynChartTrendFormula formula;
            formula.m_nTrendType = type;
            formula.SetInputSeries(&Add({1, 2, 3}, x));
            // Three values were added for the single x, so the last two are removed to leave one
            // point.
            if (x.size() == 1)
                formula.GetInputSeries(0)->RemoveDataPoints(1, 2);
            formula.CalculateCoefficients();
            EXPECT_TRUE(formula.GetValueAt(5).IsEmpty()) << type;
        }
}

// They went straight over the first decades, which lie between two values of a linear axis.
TEST_F(ZynChartFormulaTest, TrendsAreCurvesAlongALogarithmicAxis)
{
    // Equal steps in x would fail here: 600 steps over 1..1000 are about 1.7 each, which leaves
    // some five points for the decade 1..10, a third of the axis.
    CZynChartSeries& source = Add({1, 10, 100, 1000}, {1, 10, 100, 1000});
    chart.GetChartAxis(ZynAxisX)->isLogarithmic = TRUE;
    CZynChartSeries& trend = *chart.CreateAndAddSeries(u"Trend", CZynColor(), 0, ZYN_CHART_LINE);
    CZynChartTrendFormula formula;
    formula.m_nTrendType = ZYN_TREND_LINEAR;
    formula.SetInputSeries(&source);
    trend.SetFormula(formula);
    Draw();
    // Filled by the drawing, in the copy that the series owns; the local formula was only its
    // pattern.
    const CZynPointsArray& curve = static_cast<CZynChartTrendFormula&>(*trend.m_pFormula).GetScreenPoints();
    ASSERT_GT(curve.GetSize(), 100);
    // Neighbours are at most a pixel or so apart all along the curve. ASSERT stops at the first
    // gap instead of reporting hundreds.
    for (int i = 1; i < curve.GetSize(); ++i)
        ASSERT_LT(curve[i].x - curve[i - 1].x, 1.5) << "point " << i;
    EXPECT_NEAR(curve[curve.GetSize() - 1].x, source.GetDataPointScreenPoint(3).x, 1.5);
}

TEST_F(ZynChartFormulaTest, TrendsFollowTheAxes)
{
    // The values double daily, so the exponent grows by ln 2 a day and would be about 31000 at x =
    // 45000. A double overflows beyond e^709, so the curve can't be calculated from plain
    // coefficients at these dates.
    CZynChartSeries& source = Add({1, 2, 4, 8, 16, 32}, {45000, 45001, 45002, 45003, 45004, 45005});
    CZynChartSeries& trend = *chart.CreateAndAddSeries(u"Trend", CZynColor(), 0, ZYN_CHART_LINE);
    CZynChartTrendFormula formula;
    formula.m_nTrendType = ZYN_TREND_EXPONENTIAL;
    formula.SetInputSeries(&source);
    trend.SetFormula(formula);
    Draw();
    const CZynPointsArray& curve = static_cast<CZynChartTrendFormula&>(*trend.m_pFormula).GetScreenPoints();
    ASSERT_GT(curve.GetSize(), 100);
    // The first picture is right already: the axes hold the curve, which runs through the points.
    const CZynPoint top = source.GetDataPointScreenPoint(5);
    const CZynRect plot = chart.GetChartAxis(ZynAxisX)->GetAxisPlotRect();
    EXPECT_GE(curve[curve.GetSize() - 1].y, plot.top);
    EXPECT_LT(curve[curve.GetSize() - 1].y, plot.top + plot.Height() / 2);
    double nearest = 1000;
    // The curve has no point exactly at the last data point, so the closest one is taken and may
    // be 2 pixels off.
    for (int i = 0; i < curve.GetSize(); ++i)
        nearest = std::min(nearest, curve[i].DistanceTo(top));
    EXPECT_LT(nearest, 2);

    // A few of many points in view take no more of the curve than those.
    chart.RemoveSeries(-1);
    CZynChartSeries& many = Add(std::vector<double>(100000, 3));
    CZynChartSeries& line = *chart.CreateAndAddSeries(u"Trend", CZynColor(), 0, ZYN_CHART_LINE);
    formula.SetInputSeries(&many);
    line.SetFormula(formula);
    // Shows about 20 of the 100000 points. The number of curve points must follow from the view,
    // not from the size of the source.
    chart.GetChartAxis(ZynAxisX)->SetFixedDisplayRange(500, 520);
    Draw();
    EXPECT_LT(static_cast<CZynChartTrendFormula&>(*line.m_pFormula).GetScreenPoints().GetSize(), 1000);
}

TEST_F(ZynChartFormulaTest, TheHostsOwnCurve)
{
    CZynChartSeries& series = *chart.CreateAndAddSeries(u"Sine", CZynColor(), 0, ZYN_CHART_LINE);
    CZynChartVirtualFormula formula;
    formula.m_dblFrom = -10;
    formula.m_dblTo = 10;
    formula.m_nUserData = 5;
    // The user data arrives as the third argument, so this is a sine of height 5. A lambda without
    // captures converts to the plain function pointer that is needed.
    formula.m_pfnCallback = [](double x, CZynChartSeries*, int height) { return CZynChartValue(height * std::sin(x)); };
    series.SetFormula(formula);
    Draw();
    CZynChartAxis *x = chart.GetChartAxis(ZynAxisX), *y = chart.GetChartAxis(ZynAxisY);
    EXPECT_LE(x->shownMin, -10);
    EXPECT_GE(x->shownMax, 10);
    // The sampled points needn't hit the peaks exactly, so the axis is asked to reach 4.9 and not
    // 5.
    EXPECT_LE(y->shownMin, -4.9);
    EXPECT_GE(y->shownMax, 4.9);
    EXPECT_LT(y->shownMax, 10);
    // The test adds no points itself; they all come from calling the function across the range.
    EXPECT_GT(series.GetDataPointCount(), 200);
}

// --- Combinations and error bars

TEST_F(ZynChartFormulaTest, SeriesAreCombined)
{
    CZynChartSeries &a = Add({10, 7, 4}), &b = Add({0, 3}), &c = Add({5, 2, 1});
    // This series is one point shorter than the others. Its missing value is left out rather than
    // taken as 0, which would turn the last product and minimum into 0.
    b.SetIgnoreEmptyValues(TRUE);
    struct Case {
        int type;
        std::vector<double> expected;
    };
    // The inputs are combined in the order they are added: 10 - 0 - 5 = 5. The quotient passes
    // over a divisor of 0, so its first value is 10 / 5 = 2. The last average divides by the two
    // values that exist: (4 + 1) / 2 = 2.5.
    for (const Case& each : {Case{ZYN_TRANSITION_NONE, {10, 7, 4}}, Case{ZYN_TRANSITION_SUM, {15, 12, 5}},
                             Case{ZYN_TRANSITION_DIFFERENCE, {5, 2, 3}}, Case{ZYN_TRANSITION_MAXIMUM, {10, 7, 4}},
                             Case{ZYN_TRANSITION_MINIMUM, {0, 2, 1}}, Case{ZYN_TRANSITION_PRODUCT, {0, 42, 4}},
                             Case{ZYN_TRANSITION_QUOTIENT, {2, 7 / 6.0, 4}}, Case{ZYN_TRANSITION_AVERAGE, {5, 4, 2.5}},
                             Case{ZYN_TRANSITION_ABSOLUTE_DIFFERENCE, {5, 2, 3}}}) {
        SCOPED_TRACE(each.type);
        CZynChartTransitionFormula formula;
        formula.m_nTransitionType = each.type;
        for (CZynChartSeries* series : {&a, &b, &c})
            formula.AddInputSeries(series);
        CZynChartSeries& output = *chart.CreateAndAddSeries(u"", CZynColor(), 0, ZYN_CHART_LINE);
        output.SetFormula(formula);
        ExpectNear(GetValues(output), each.expected);
    }
}

TEST_F(ZynChartFormulaTest, ErrorBars)
{
    CZynChartSeries& source = Add({2, 4, 4, 4, 5, 5, 7, 9});
    // The average is 5 and the squared distances sum to 32. Divided by 7 that is the sample
    // variance; divided by 8 it is 4, a population deviation of 2.
    const double deviation = std::sqrt(32 / 7.0);
    struct Case {
        int type;
        double upper, lower; // of the last point
    };
    // Deviations are measured from the average, 5 + 2 = 7 and 5 - 2 = 3, the other kinds from the
    // point itself: 5 percent of 9 is 0.45. The change from 7 to 9 extends the bar to 11 on one
    // side only, so its lower end is empty.
    for (const Case& each : {Case{ZYN_ERROR_BARS_SAMPLE_DEVIATION, 5 + deviation, 5 - deviation},
                             Case{ZYN_ERROR_BARS_POPULATION_DEVIATION, 7, 3}, Case{ZYN_ERROR_BARS_FIXED, 10, 8},
                             Case{ZYN_ERROR_BARS_PERCENT, 9.45, 8.55}, Case{ZYN_ERROR_BARS_CHANGE, 11, None},
                             Case{ZYN_ERROR_BARS_POPULATION_ERROR, 9 + 2 / std::sqrt(8.0), 9 - 2 / std::sqrt(8.0)}}) {
        SCOPED_TRACE(each.type);
        CZynChartErrorBarsFormula formula;
        formula.m_nErrorBarsType = each.type;
        ASSERT_TRUE(source.CreateErrorBars(formula, -1));
        CZynChartErrorBarsSeries& bars = *source.GetErrorBarsSeries();
        EXPECT_NEAR(GetValues(bars).back(), each.upper, 1e-9);
        // Here Y1 is the lower end of the bar itself, unlike in bands, where it is a height.
        EXPECT_NEAR(GetValues(bars, ZYN_CHART_VALUE_Y1).back(), each.lower, 1e-9);
    }
    Draw();
}

// Columns of 0.02 were below an axis that began at 1.
TEST_F(ZynChartFormulaTest, ErrorBarsReachToTheEndOfALogarithmicAxis)
{
    CZynChartSeries& source = Add({0.02, 3, 400});
    CZynChartErrorBarsFormula formula;
    formula.m_nErrorBarsType = ZYN_ERROR_BARS_FIXED;
    // The first bar reaches down to 0.02 - 1 = -0.98, which has no logarithm. It is drawn to the
    // lower end of the axis instead.
    formula.m_dblFixedValue = 1;
    ASSERT_TRUE(source.CreateErrorBars(formula, -1));
    CZynChartAxis& axis = *chart.GetChartAxis(ZynAxisY);
    axis.isLogarithmic = TRUE;
    chart.SetDirty(TRUE);
    Draw();
    EXPECT_LT(axis.shownMin, 0.02);
    const CZynChartDataPoint* bar = source.GetErrorBarsSeries()->GetDataPointAt(0);
    EXPECT_NEAR(bar->GetScreenPoint(1).y, axis.ValueToPoint(axis.shownMin, FALSE, TRUE), 0.5);
    axis.isLogarithmic = FALSE;
    Draw();
    // On a linear axis the negative end can be shown, so the range has to include -0.98.
    EXPECT_LT(axis.shownMin, -0.9);
}

TEST_F(ZynChartFormulaTest, IndicatorsStayWhenPricesBecomeAnArea)
{
    CZynChartStockSeries& stock = AddStock(40);
    CZynChartRSIFormula strength;
    // The source is a child of the stock series, so the indicator depends on an object that the
    // change of chart type affects.
    strength.CreateFormulaSeries(&chart, u"Strength", stock.GetChildStockSeries(2), chart.GetChartAxis(ZynAxisY));
    Draw();
    ASSERT_TRUE(chart.SetChartType(ZYN_CHART_AREA, ZYN_CHART_TYPE_SIMPLE));
    Draw();
    // Checked before the second series is fetched by its index. The indicator must still have a
    // point for each day and a calculated value at the end.
    ASSERT_EQ(chart.GetAllSeries().size(), 2u);
    ASSERT_EQ(chart.GetSeries(1)->GetDataPointCount(), 40);
    EXPECT_NE(GetValues(*chart.GetSeries(1)).back(), None);
}

}
