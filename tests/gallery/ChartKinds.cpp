// Every kind of chart once, small, as a page of a newspaper would show it.

#include <cmath>

#include "charts/axes/ZynChartAxisPolarX.h"
#include "charts/axes/ZynChartAxisPolarY.h"
#include "charts/series/ZynChartAreaSeries.h"
#include "charts/series/ZynChartBarSeries.h"
#include "charts/series/ZynChartBoxPlotSeries.h"
#include "charts/series/ZynChartBubbleSeries.h"
#include "charts/series/ZynChartDoughnutSeries.h"
#include "charts/series/ZynChartErrorBarsSeries.h"
#include "charts/series/ZynChartHistogramSeries.h"
#include "charts/series/ZynChartHistoricalLineSeries.h"
#include "charts/series/ZynChartPolarSeries.h"
#include "charts/series/ZynChartStockSeries.h"
#include "charts/series/ZynChartTernarySeries.h"
#include "gallery/ChartBoard.h"
#include "theme/ZynVisualManager.h"

namespace
{

using gallery::AddLine;
using Labels = CZynChartDataLabelOptions;

const CZynColor Violet = CZynColor::FromRRGGBB(0x6656C9), Blue = CZynColor::FromRRGGBB(0x028BF4),
                Sky = CZynColor::FromRRGGBB(0x2AB3EB), Green = CZynColor::FromRRGGBB(0x12D2B1),
                Gray = CZynColor::FromRRGGBB(0xA9B4BE), Pale = CZynColor::FromRRGGBB(0xD3D9DE);

// The same numbers each time.
class Noise
{
public:
    double operator()() // from 0 to 1
    {
        // Unsigned arithmetic wraps around on overflow, which the generator relies on. A signed
        // state would make the overflow undefined.
        m_state = m_state * 1103515245 + 12345;
        // Sixteen bits from the middle of the state, divided by 65536: the result can be 0 but
        // stays below 1.
        return (m_state >> 8 & 0xFFFF) / 65536.0;
    }

private:
    // A new object starts again from here. The methods that need noise make their own, so more
    // draws in one of them leave the charts of the others as they were.
    unsigned m_state = 7;
};

// Works on its own copy of the values, so AddLines can scale the same list three times without the
// factors piling up.
std::vector<double> Scale(std::vector<double> values, double factor)
{
    for (double& value : values)
        value *= factor;
    return values;
}

// What is thin needs more light on a dark ground.
CZynColor ForLine(CZynColor color)
{
    // The colour came by value, so the shared constants stay as they are. On a light ground it
    // goes back unchanged.
    if (gallery::HaveChartsDarkGround())
        color.MakeLighter(0.3);
    return color;
}

void SetCategories(CZynChartVisualObject& chart, const std::vector<CString>& names)
{
    // The names belong to the points by position, so their order must be that of the values. This
    // reaches ZynAxisX; polar charts keep their names on ZynAxisPolarX, and AddRound sets them
    // there itself.
    static_cast<CZynChartAxisX*>(chart.GetChartAxis(ZynAxisX))->categoryTexts = names;
}

// Values come before positions, and the last list depends on the kind of chart: the size of a
// bubble, or the span above the lower value in a range. An empty list is passed on as null, which
// means the points have none of it.
CZynChartSeries& AddSeries(CZynChartVisualObject& chart, const char16_t* name, int category, int type,
                           const std::vector<double>& y, const std::vector<double>& x = {},
                           const std::vector<double>& size = {})
{
    CZynChartSeries& series = *chart.CreateAndAddSeries(name, CZynColor(), type, category);
    // Set before the caller gets the series, so colours given afterwards, as with SetFill, have
    // the last word.
    series.SetReadableColors(gallery::HaveChartsDarkGround());
    series.AddDataPointObjects(y, x.empty() ? nullptr : &x, size.empty() ? nullptr : &size);
    return series;
}

// Flat, without lines around it.
void SetFill(CZynChartSeries& series, const CZynColor& color)
{
    // This also takes the outline away. A caller that wants a line must set its width after this
    // call, as AddPrices does for bars and closing lines.
    series.m_format.m_seriesFormat.m_brFill.SetColor(color);
    series.m_format.m_seriesFormat.m_outlineFormat.m_dblWidth = 0;
}

// Plain text beside a point, without a box.
CZynChartDataLabelFormat& ShowLabel(CZynChartSeries& series, int index, double angle, double distance)
{
    // A negative index means the format of the whole series; otherwise the point gets a format of
    // its own, made if needed. The result refers to the format in the series and is no copy, so
    // callers can go on changing it.
    CZynChartDataLabelFormat& format =
        (index < 0 ? series.m_format : *series.GetDataPointFormat(index, TRUE)).m_dataLabelFormat;
    format.m_options.m_bShown = TRUE;
    format.m_options.m_bFrame = format.m_options.m_bConnector = FALSE;
    format.m_options.m_dblAngle = angle;
    format.m_options.m_dblDistance = distance;
    return format;
}

// Fills a grid of six columns, row by row. The methods called by Fill ask Next for a chart, which
// puts it in the next free cell, and then add series and formats to it. The place of a chart
// therefore follows from the order of the calls, and a chart put in early moves those after it.
class Kinds : public gallery::ChartBoard
{
public:
    // Qualified, since a virtual call made while ChartBoard is being built would not arrive here.
    // By the time this body runs, m_count has its value too.
    explicit Kinds(CWnd* parent) : ChartBoard(parent) { Kinds::Fill(); }

private:
    void Fill() override
    {
        // Next counts on from here. Without the reset a second filling would begin below the last
        // row.
        m_count = 0;
        AddLines();
        AddBars();
        AddAreas();
        AddPoints();
        AddShares();
        AddPrices();
        AddBroken();
        // Must stay last: the methods before it use up 30 cells, so its six charts fall exactly
        // into the row numbered RoundRow.
        AddRound();
    }

    // Rows are counted from 0, so RoundRow is the sixth and last. Its cells are as high as they
    // are wide, which gives round charts more room.
    static constexpr int Columns = 6, Width = 300, Height = 210, RoundRow = 5;

    CZynChartVisualObject& Next(const char16_t* title, int category, int legend = ZynLegendNone)
    {
        // The seventeenth chart has m_count 16: column 16 % 6 = 4 and row 16 / 6 = 2, so it starts
        // at 1200, 420. Multiplying the row by Height is right for the taller row as well, because
        // no row follows it.
        const int column = m_count % Columns, row = m_count / Columns;
        ++m_count;
        CZynChartVisualObject& chart =
            Add(column * Width, row * Height, Width, row == RoundRow ? Width : Height, title);
        chart.m_titleFormat.CreateTextFormat(14);
        chart.m_nLegendPosition = legend;
        chart.m_bLegendBackground = FALSE;
        chart.SetChartType(category, ZYN_CHART_TYPE_SIMPLE, FALSE);
        return chart;
    }

    void AddLines()
    {
        CZynChartVisualObject& lines = Next(u"Passengers a month, millions", ZYN_CHART_LINE);
        // This chart has no legend. The names stand beside the ends of the lines and need this
        // space.
        lines.m_rectPlotMargins.right = 70; // for the names
        const std::vector<double> coast = {4.8, 5.1, 5.7, 5.9, 6.1, 6.6, 7.0, 7.2, 6.9, 6.8, 6.4, 6.8,
                                           6.2, 6.6, 7.2, 7.2, 7.6, 7.9, 8.3, 8.6, 8.3, 8.1, 7.7, 8.1};
        struct Line {
            const char16_t* name;
            double factor;
        };
        for (const Line& line : {Line{u"Coast line", 1}, Line{u"Airport", 0.66}, Line{u"Valley", 0.2}}) {
            CZynChartSeries& series = AddLine(lines, line.name, Scale(coast, line.factor));
            const int last = int(coast.size()) - 1;
            // The format belongs to the last point alone, so the rest of the line stays without
            // markers.
            series.GetDataPointFormat(last, TRUE)->m_markerFormat.m_bShowMarker = TRUE;
            ShowLabel(series, last, 90, 6).m_textFormat.SetFontWeight(FW_BOLD);
            // The label would show the value; the text puts the name of the line in its place.
            series.SetDataPointText(last, line.name);
        }

        CZynChartVisualObject& steps = Next(u"Tariff in steps", ZYN_CHART_LINE);
        AddLine(steps, u"Tariff", {12, 12, 14, 15, 15, 13, 16, 18}).SetCurveType(ZynCurveStep);

        CZynChartVisualObject& gaps = Next(u"A curve with a gap", ZYN_CHART_LINE);
        CZynChartSeries& curve = AddLine(gaps, u"Level", {3, 5, 4, 7, 8});
        // Five values, then an empty point, then five more. The empty one keeps its place on the
        // axis, so the values after it begin one step later.
        curve.AddEmptyDataPoint();
        for (double value : {6.0, 4.0, 5.0, 2.0, 3.0})
            curve.AddDataPoint(value);
        // The curve has to break at the empty point instead of running on from 8 to 6. The markers
        // show where the real values end.
        curve.SetIgnoreEmptyValues(ZynEmptyPointsGap);
        curve.SetCurveType(ZynCurveSpline);
        curve.m_format.m_markerFormat.m_bShowMarker = TRUE;

        CZynChartVisualObject& long_ = Next(u"A million values", ZYN_CHART_LINE);
        // The chart is a line chart, but its series asks for the kind made for long data.
        CZynChartSeries& noise = *long_.CreateAndAddSeries(u"Noise", CZynColor(), 0, ZYN_CHART_LONG_DATA);
        noise.SetReadableColors(gallery::HaveChartsDarkGround());
        Noise random;
        std::vector<double> values(1000000);
        // The wave with its noise stays between 30 and 78. The one value at 700000 gets 40 more
        // and reaches at least 103. With more than 3000 values to a pixel of width, it shows
        // whether a single peak survives the drawing.
        for (size_t i = 0; i < values.size(); ++i)
            values[i] = 50 + 20 * std::sin(double(i) / 1e5) + 8 * random() + (i == 700000 ? 40 : 0);
        noise.AddDataPoints(values);
    }

    void AddBars()
    {
        CZynChartVisualObject& stacks = Next(u"Electricity by source, TWh", ZYN_CHART_COLUMN, ZynLegendTop);
        const std::vector<double> wind = {64, 76, 80, 92, 102, 100, 113, 126, 135, 142};
        // The series are stacked in the order of these calls, and each needs ten values, one for
        // each year. The first column adds up to 64 + 22 + 97 + 130 = 313.
        const auto addStack = [&](const char16_t* name, const CZynColor& color, const std::vector<double>& y) {
            SetFill(AddSeries(stacks, name, ZYN_CHART_COLUMN, ZYN_CHART_TYPE_STACKED, y), color);
        };
        addStack(u"Wind", Violet, wind);
        addStack(u"Sun", Blue, {22, 26, 35, 40, 47, 49, 59, 68, 81, 95});
        addStack(u"Gas", Gray, {97, 103, 95, 93, 107, 100, 90, 88, 74, 70});
        addStack(u"Coal", Pale, {130, 118, 104, 80, 66, 78, 71, 45, 35, 22});
        SetCategories(stacks,
                      {u"2016", u"2017", u"2018", u"2019", u"2020", u"2021", u"2022", u"2023", u"2024", u"2025"});
        stacks.GetChartAxis(ZynAxisX)->categoryGapPercent = 44;

        CZynChartVisualObject& bars = Next(u"Minutes until help arrives", ZYN_CHART_BAR);
        CZynChartSeries& minutes =
            AddSeries(bars, u"Minutes", ZYN_CHART_BAR, ZYN_CHART_TYPE_SIMPLE, {6.1, 6.8, 7.4, 8.9, 12.7, 17.5});
        SetFill(minutes, CZynColor::FromRRGGBB(0xB9B3E6));
        ShowLabel(minutes, -1, 90, 4);
        // Index 5 is the sixth bar, the outer villages. It gets a format of its own, so the paler
        // colour of the series still serves the other five.
        minutes.GetDataPointFormat(5, TRUE)->m_seriesFormat.m_brFill.SetColor(Violet);
        SetCategories(bars, {u"Harbour", u"Old Town", u"Station", u"University", u"Meadows", u"Outer villages"});
        // In a bar chart the categories run up the side, but they still belong to ZynAxisX and the
        // lengths to ZynAxisY.
        CZynChartAxis* places = bars.GetChartAxis(ZynAxisX);
        // Categories would otherwise count from the bottom up; reversed, the list reads from
        // Harbour at the top.
        places->isReversed = TRUE;
        places->categoryGapPercent = 50;
        places->majorTicks = TickNone;
        // The labels at the bars already give the values, so neither the axis nor its grid is
        // needed.
        bars.GetChartAxis(ZynAxisY)->isShown = bars.GetChartAxis(ZynAxisY)->majorGridShown = FALSE;

        CZynChartVisualObject& groups = Next(u"Goals in three seasons", ZYN_CHART_COLUMN, ZynLegendTop);
        struct Group {
            const char16_t* name;
            CZynColor color;
            std::vector<double> y;
        };
        for (const Group& group : {Group{u"2023", Violet, {31, 44, -8, 27}}, Group{u"2024", Blue, {38, 40, -3, 30}},
                                   Group{u"2025", Green, {42, 47, 6, 22}}})
            SetFill(AddSeries(groups, group.name, ZYN_CHART_COLUMN, ZYN_CHART_TYPE_SIMPLE, group.y), group.color);
        SetCategories(groups, {u"North", u"East", u"Difference", u"West"});
        // Two of the columns for Difference go below zero. Names placed at the zero line would run
        // into them, so they go to the low edge.
        groups.GetChartAxis(ZynAxisX)->labelPlacement = LabelsLow;

        CZynChartVisualObject& ranges = Next(u"Coldest and warmest hour, C", ZYN_CHART_COLUMN);
        // The second list holds spans, not upper ends. January goes from -3 to -3 + 6 = 3, and
        // July from 14 to 25; as an upper end its 11 would lie below the 14.
        SetFill(AddSeries(ranges, u"Range", ZYN_CHART_COLUMN, ZYN_CHART_TYPE_RANGE,
                          {-3, -1, 2, 5, 9, 12, 14, 14, 11, 7, 2, -1}, {}, {6, 8, 9, 11, 11, 11, 11, 11, 9, 7, 6, 5}),
                Violet);
        SetCategories(ranges, {u"J", u"F", u"M", u"A", u"M", u"J", u"J", u"A", u"S", u"O", u"N", u"D"});
        ranges.GetChartAxis(ZynAxisX)->labelPlacement = LabelsLow;
    }

    void AddAreas()
    {
        std::vector<double> hours, visitors, before;
        for (int i = 0; i <= 96; ++i) {
            const double hour = i / 4.0;
            // A bell of height 1 at its middle. The width divides the squared distance, so it
            // isn't a number of hours: with 6 the bell has sunk to about 0.37 after 2.45 hours.
            const auto hill = [&](double middle, double width) {
                return std::exp(-(hour - middle) * (hour - middle) / width);
            };
            hours.push_back(hour);
            before.push_back(10 + 540 * hill(10.7, 6) + 480 * hill(15.5, 9));
            // Today ends at 17 o'clock, after 69 of the 97 quarter hours. Both lists start at
            // midnight, so a value and its hour share an index. Quarters are exact as doubles, so
            // the comparison takes in 17 itself.
            if (hour <= 17)
                visitors.push_back(10 + 640 * hill(10.5, 6) + 560 * hill(15.3, 7));
        }
        CZynChartVisualObject& day = Next(u"Visitors in the building", ZYN_CHART_AREA, ZynLegendTop);
        CZynChartSeries& today = AddSeries(day, u"Today", ZYN_CHART_AREA, ZYN_CHART_TYPE_SIMPLE, visitors, hours);
        today.m_format.m_seriesFormat.m_brFill.SetColor(Blue);
        today.m_format.m_seriesFormat.m_outlineFormat.m_brLine.SetColor(ForLine(Blue));
        today.m_format.m_seriesFormat.m_outlineFormat.m_dblWidth = 2;
        today.m_format.m_dblOption = 0.25;
        CZynChartLineFormat& weekAgo =
            AddLine(day, u"A week ago", before, hours).m_format.m_seriesFormat.m_outlineFormat;
        weekAgo.m_brLine.SetColor(ForLine(Violet));
        weekAgo.m_dblWidth = 1.5;
        weekAgo.m_strokeStyle = CZynStrokeStyle(ZynCapFlat, ZynCapFlat, ZynCapFlat, ZynJoinRound, 10, ZynDashDash);
        // A fixed range shows the whole day with a step of 6 hours, although the area for today
        // stops at 17.
        day.GetChartAxis(ZynAxisX)->SetFixedDisplayRange(0, 24, 6);

        CZynChartVisualObject& layers = Next(u"Layers of a lake, metres", ZYN_CHART_AREA, ZynLegendTop);
        // Stacked in the order of the calls, so the deep layer has to come first and the warm one
        // last to lie as they do in a lake.
        const auto addLayer = [&](const char16_t* name, const CZynColor& color, const std::vector<double>& y) {
            CZynChartSeries& series = AddSeries(layers, name, ZYN_CHART_AREA, ZYN_CHART_TYPE_STACKED, y);
            SetFill(series, color);
            series.SetCurveType(ZynCurveSpline);
        };
        addLayer(u"Deep", Violet, {20, 22, 25, 21, 18, 16, 19, 23});
        addLayer(u"Middle", Blue, {12, 10, 9, 13, 17, 18, 15, 11});
        addLayer(u"Warm", Sky, {3, 5, 8, 12, 13, 9, 5, 3});

        CZynChartVisualObject& band = Next(u"Where prices may go", ZYN_CHART_AREA);
        // Lower edge and span again: the band starts as a single point at 40 + 0 and ends between
        // 30 and 30 + 29 = 59. The likely line starts at the same 40 and ends inside, at 45.
        CZynChartSeries& range = AddSeries(band, u"Range", ZYN_CHART_AREA, ZYN_CHART_TYPE_RANGE,
                                           {40, 40, 39, 38, 37, 35, 33, 30}, {}, {0, 2, 5, 8, 12, 17, 22, 29});
        SetFill(range, Violet);
        range.m_format.m_dblOption = 0.25;
        AddLine(band, u"Most likely", {40, 41, 42, 42.5, 43, 44, 44, 45});

        CZynChartVisualObject& bins = Next(u"Response times, ms", ZYN_CHART_HISTOGRAM);
        // These are finished counts with the positions of their bins, not single response times.
        // The two lists must be equally long.
        CZynChartSeries& times =
            AddSeries(bins, u"Answers", ZYN_CHART_HISTOGRAM, ZYN_CHART_TYPE_SIMPLE,
                      {2, 9, 34, 78, 96, 71, 45, 27, 15, 8, 5, 2}, {10, 20, 30, 40, 50, 60, 70, 80, 90, 100, 110, 120});
        // At full width the bars touch, as the bins of a histogram do. The cast relies on the
        // series having been made as ZYN_CHART_HISTOGRAM.
        static_cast<CZynChartHistogramSeries&>(times).m_nBarWidthPercent = 100;
        SetFill(times, Violet);
    }

    void AddPoints()
    {
        Noise random;
        std::vector<double> x, y;
        for (int i = 0; i < 200; ++i) {
            // The product of two random numbers leans to the low side: areas run from 20 to 120
            // but average about 45, so small flats are common.
            x.push_back(20 + 100 * random() * random());
            // The sum of two draws less 1 lies between -1 and 1 and is mostly near 0, so the
            // points gather around the line. Even the smallest flat with the largest deduction
            // stays above zero: 290 + 240 - 500 = 30.
            y.push_back(290 + 12 * x.back() + 500 * (random() + random() - 1));
        }
        CZynChartVisualObject& scatter = Next(u"Rent against floor area", ZYN_CHART_LINE);
        CZynChartSeries& flats = AddSeries(scatter, u"Flats", ZYN_CHART_LINE, ZYN_CHART_TYPE_SIMPLE, y, x);
        flats.SetCurveType(ZynCurveNone);
        CZynChartMarkerFormat& marker = flats.m_format.m_markerFormat;
        marker.m_bShowMarker = TRUE;
        marker.m_brFill.SetColor(Blue, 0.42);
        marker.m_outlineFormat.m_brLine.SetColor(Blue, 0.01);

        CZynChartVisualObject& bubbles = Next(u"Price, rating and copies sold", ZYN_CHART_BUBBLE);
        // Ratings are the heights, prices the positions and copies sold the sizes. The names below
        // follow the same order: Chess costs 18, is rated 4.55 and has size 79.
        CZynChartSeries& games = AddSeries(bubbles, u"Games", ZYN_CHART_BUBBLE, ZYN_CHART_TYPE_SIMPLE,
                                           {4.55, 4.4, 3.75, 3.85, 4.0, 4.6, 3.55, 3.4},
                                           {18, 62, 12, 46, 86, 98, 74, 26}, {79, 59, 43, 28, 33, 28, 37, 25});
        SetFill(games, Violet);
        games.m_format.m_dblOption = 0.3;
        int index = 0;
        for (const char16_t* name :
             {u"Chess", u"Atlas", u"Puzzle", u"Easel", u"Globe", u"Telescope", u"Train set", u"Kite"})
            games.SetDataPointText(index++, name);
        ShowLabel(games, -1, 90, 12);
        // The first two bubbles are the largest, 79 and 59, and have room for their names inside.
        // The other names stay beside their bubbles.
        for (int inside : {0, 1})
            ShowLabel(games, inside, 0, 0).m_options.m_nPosition = Labels::Center;
        bubbles.GetChartAxis(ZynAxisY)->SetFixedDisplayRange(3, 5, 0.5);

        CZynChartVisualObject& history = Next(u"The newest values", ZYN_CHART_LINE);
        CZynChartSeries& load = *history.CreateAndAddSeries(u"Load", CZynColor(), 0, ZYN_CHART_HISTORICAL_LINE);
        load.SetReadableColors(gallery::HaveChartsDarkGround());
        // The history is set up before the first value arrives. The 220 values added below are
        // fewer than the 300 given here.
        static_cast<CZynChartHistoricalLineSeries&>(load).InitHistory(300, TRUE, 0);
        for (int i = 0; i < 220; ++i)
            load.AddDataPoint(40 + 25 * std::sin(i / 18.0) + 10 * random());

        CZynChartVisualObject& marks = Next(u"Marks too near to count", ZYN_CHART_LINE);
        CZynChartSeries& dust = *marks.CreateAndAddSeries(u"Dust", CZynColor(), 0, ZYN_CHART_LONG_DATA);
        auto& many = static_cast<CZynChartLongSeries&>(dust);
        many.m_bScatterMode = TRUE;
        // The chart covers 300 by 210 pixels, 63000 in all, for 100000 points. Many must fall on
        // the same spot, so near ones are put together.
        many.m_dblMinPointDistance = 2;
        many.m_bAggregatePoints = TRUE;
        std::vector<double> dustX, dustY;
        for (int i = 0; i < 100000; ++i) {
            // The radius runs from -1 to 2 with a mean of 0.5. A negative one puts the point on
            // the opposite side of the centre, so the cloud is thickest in the middle and thins
            // out without an edge.
            const double angle = 6.2832 * random(), radius = random() + random() - random();
            dustX.push_back(50 + 30 * radius * std::cos(angle));
            dustY.push_back(50 + 30 * radius * std::sin(angle));
        }
        dust.AddDataPoints(dustY, &dustX);
    }

    // Builds one chart from a fixed set of shares in the given category and returns the series, so
    // that the caller can set what belongs to that kind alone.
    CZynChartSeries& AddShareChart(const char16_t* title, int category)
    {
        CZynChartVisualObject& chart = Next(title, category);
        CZynChartSeries& series = *chart.CreateAndAddSeries(u"", CZynColor(), 0, category);
        struct Share {
            const char16_t* name;
            double value;
            CZynColor color;
        };
        // The values add up to 100, which is why the label below can print them as percentages
        // without any calculation.
        for (const Share& share : {Share{u"Rent", 34, Violet}, Share{u"Food", 21, Blue}, Share{u"Travel", 16, Sky},
                                   Share{u"Savings", 13, Green}, Share{u"Other", 16, Pale}}) {
            const int index = series.AddDataPoint(share.name, share.value);
            CZynChartSeriesFormat& format = *series.GetDataPointFormat(index, TRUE);
            format.m_seriesFormat.m_brFill.SetColor(share.color);
            // An outline in the colour of the ground looks like a gap between the pieces.
            format.m_seriesFormat.m_outlineFormat.m_brLine = chart.m_theme.GetBrush(ZynBrushChartArea);
            format.m_seriesFormat.m_outlineFormat.m_dblWidth = 2;
            format.m_dataLabelFormat.m_options.m_bShown = TRUE;
            format.m_dataLabelFormat.m_options.m_bFrame = FALSE;
            format.m_dataLabelFormat.m_outlineFormat.m_brLine.SetColor(Gray);
            format.m_dataLabelFormat.m_brText = chart.m_theme.GetBrush(ZynBrushLegendText);
            CString text;
            // The doubled sign prints a single one, giving for example "Rent 34 %".
            text.Format(u"%s %.0f %%", share.name, share.value);
            series.SetDataPointText(index, text);
        }
        return series;
    }

    void AddShares()
    {
        AddShareChart(u"Where the money goes", ZYN_CHART_PIE);
        // The hole exists only in the doughnut class. The cast is unchecked, so it depends on the
        // category passed in the same line.
        static_cast<CZynChartDoughnutSeries&>(AddShareChart(u"The same in a ring", ZYN_CHART_DOUGHNUT))
            .m_nHoleSizePercent = 60;
        AddShareChart(u"A pie to eat", ZYN_CHART_PIE_3D);
        AddShareChart(u"A ring to wear", ZYN_CHART_DOUGHNUT_3D);
        AddShareChart(u"A torus", ZYN_CHART_TORUS_3D);
        AddShareChart(u"A pyramid", ZYN_CHART_PYRAMID);
        AddShareChart(u"A pyramid of stone", ZYN_CHART_PYRAMID_3D);
        AddShareChart(u"A funnel", ZYN_CHART_FUNNEL);
        AddShareChart(u"A funnel of glass", ZYN_CHART_FUNNEL_3D);
    }

    void AddPrices()
    {
        Noise random;
        // Made once and given to three charts, so that candles, bars and the closing line show the
        // very same days.
        std::vector<CZynChartStockData> records;
        double price = 130;
        for (int day = 0; day < 40; ++day) {
            CZynChartStockData record;
            record.m_dblOpen = price;
            // A step from -2.8 to 3.2, on average 0.2 upward. High and low are then measured from
            // the outer ends of open and close, so neither can fall between them.
            price += 6 * random() - 2.8;
            record.m_dblClose = price;
            record.m_dblHigh = std::max(record.m_dblOpen, price) + 2 * random();
            record.m_dblLow = std::min(record.m_dblOpen, price) - 2 * random();
            // Two dates are left out after five days, so the last day, 39, lies 39 + 14 = 53 after
            // the first.
            record.m_dateTime = COleDateTime(45901.0 + day + day / 5 * 2);
            records.push_back(record);
        }
        for (int type : {ZYN_STOCK_CANDLE, ZYN_STOCK_BAR, ZYN_STOCK_LINE_CLOSE}) {
            CZynChartVisualObject& chart = Next(type == ZYN_STOCK_CANDLE ? u"Northern Shipping"
                                                : type == ZYN_STOCK_BAR  ? u"The same as bars"
                                                                         : u"At the end of the day",
                                                ZYN_CHART_STOCK);
            auto& stock = static_cast<CZynChartStockSeries&>(
                *chart.CreateAndAddSeries(u"Price", CZynColor(), 0, ZYN_CHART_STOCK));
            stock.m_stockChartType = type;
            SetFill(stock, Green);
            stock.m_format.m_seriesFormat.m_outlineFormat.m_brLine.SetColor(Green);
            const CZynColor falling = CZynColor::FromRRGGBB(0xFF8057);
            stock.m_downCandleFormat.m_brFill.SetColor(falling);
            stock.m_downCandleFormat.m_outlineFormat.m_brLine.SetColor(falling);
            stock.m_downCandleFormat.m_outlineFormat.m_dblWidth = 0;
            stock.m_downBarLineFormat.m_brLine.SetColor(falling);
            // Bars and the closing line consist of strokes and would vanish at the width 0 that
            // SetFill left behind. Candles are filled and can do without.
            if (type != ZYN_STOCK_CANDLE)
                stock.m_format.m_seriesFormat.m_outlineFormat.m_dblWidth = type == ZYN_STOCK_BAR ? 1 : 2;
            for (const CZynChartStockData& record : records)
                stock.AddStockData(record);
            chart.GetChartAxis(ZynAxisX)->SetFixedIntervalWidth(7, 1);
            chart.GetChartAxis(ZynAxisX)->valueFormat = u"%d %b";
        }

        CZynChartVisualObject& boxes = Next(u"Minutes on the way to work", ZYN_CHART_BOX_PLOT);
        auto& times = static_cast<CZynChartBoxPlotSeries&>(
            *boxes.CreateAndAddSeries(u"Minutes", CZynColor(), 0, ZYN_CHART_BOX_PLOT));
        times.m_format.m_seriesFormat.m_brFill.SetColor(Violet);
        times.m_format.m_dblOption = 0.25;
        times.SetReadableColors(gallery::HaveChartsDarkGround());
        // The first five numbers must rise: lowest, lower quartile, median, upper quartile,
        // highest. The last two of the other boxes lie evenly around the median, 30 - 4 and 30 + 4
        // for the train; this box leaves them out.
        times.AddBox({8, 15, 22, 31, 48, 24.0}, u"Bicycle");
        times.AddBox({12, 24, 30, 42, 75, 34.0, 26.0, 34.0}, u"Train");
        times.AddBox({10, 21, 36, 52, 96, 40.0, 31.0, 41.0}, u"Car");
    }

    void AddBroken()
    {
        CZynChartVisualObject& broken = Next(u"One of them is different", ZYN_CHART_COLUMN);
        SetFill(AddSeries(broken, u"People", ZYN_CHART_COLUMN, ZYN_CHART_TYPE_SIMPLE, {14, 22, 18, 940, 31, 9}),
                Violet);
        SetCategories(broken, {u"Hill", u"Ford", u"Mill", u"Town", u"Farm", u"Wood"});
        CZynChartAxis& people = *broken.GetChartAxis(ZynAxisY);
        // Without a break the 940 would set the scale, and the next column, 31, would get about 3
        // percent of the height.
        people.breaksEnabled = TRUE;
        people.scrollAllowed = FALSE;
        people.breakOptions.markShape = 4; // waves
        people.breakOptions.gapPixels = 10;
    }

    // Without x the values spread over the categories of the circle; with x they stand at angles
    // in degrees. The reference it returns is to the series in the chart, so callers can change it
    // further.
    CZynChartPolarSeries& AddPolar(CZynChartVisualObject& chart, const char16_t* name, const CZynColor& color,
                                   const std::vector<double>& y, const std::vector<double>& x = {})
    {
        CZynChartSeries& series = AddSeries(chart, name, ZYN_CHART_POLAR, ZYN_CHART_TYPE_SIMPLE, y, x);
        series.m_format.m_seriesFormat.m_brFill.SetColor(color);
        series.m_format.m_dblOption = 0.14;
        series.m_format.m_seriesFormat.m_outlineFormat.m_brLine.SetColor(ForLine(color));
        series.m_format.m_seriesFormat.m_outlineFormat.m_dblWidth = 2;
        return static_cast<CZynChartPolarSeries&>(series);
    }

    void AddRound()
    {
        const std::vector<CString> directions = {u"N", u"NE", u"E", u"SE", u"S", u"SW", u"W", u"NW"};
        CZynChartVisualObject& winds = Next(u"Where the wind comes from, %", ZYN_CHART_POLAR, ZynLegendTop);
        // Both series are added while the list is built, before the loop body first runs. The list
        // holds addresses, so the changes reach the series themselves.
        for (CZynChartPolarSeries* series : {&AddPolar(winds, u"Summer", Blue, {5, 6, 6, 8, 12, 22, 20, 11}),
                                             &AddPolar(winds, u"Winter", Violet, {6, 15, 18, 10, 11, 15, 10, 7})}) {
            series->m_bFillClosedShape = TRUE;
            CZynChartMarkerFormat& marker = series->m_format.m_markerFormat;
            marker.m_bShowMarker = TRUE;
            marker.m_nMarkerSize = 5;
            // Copied from the line, not from the fill, so the markers also have the lighter colour
            // that ForLine gives on a dark ground.
            marker.m_brFill = marker.m_outlineFormat.m_brLine =
                series->m_format.m_seriesFormat.m_outlineFormat.m_brLine;
        }
        static_cast<CZynChartAxisX*>(winds.GetChartAxis(ZynAxisPolarX))->categoryTexts = directions;

        CZynChartVisualObject& radar = Next(u"Two cars", ZYN_CHART_POLAR, ZynLegendTop);
        // Turns the rings of the grid into polygons with a corner at each of the five properties,
        // the usual look of a radar chart.
        static_cast<CZynChartAxisPolarY*>(radar.GetChartAxis(ZynAxisPolarY))->isCircular = FALSE;
        AddPolar(radar, u"Old", Violet, {4, 7, 8, 3, 6}).m_bFillClosedShape = TRUE;
        AddPolar(radar, u"New", Green, {8, 6, 5, 9, 7}).m_bFillClosedShape = TRUE;
        static_cast<CZynChartAxisX*>(radar.GetChartAxis(ZynAxisPolarX))->categoryTexts = {u"Range", u"Comfort",
                                                                                          u"Price", u"Safety", u"Room"};

        CZynChartVisualObject& antenna = Next(u"How far an antenna hears", ZYN_CHART_POLAR);
        std::vector<double> angles, reach;
        // Stops at 357, because 360 would repeat the first point; the closed shape joins the ends.
        for (int angle = 0; angle < 360; angle += 3) {
            angles.push_back(angle);
            // The cosine gives two large lobes, at 0 and 180 degrees. The factor 0.0698 turns
            // degrees into four times the angle in radians, which lays eight small ripples of up
            // to 2 over them.
            reach.push_back(10 * std::abs(std::cos(angle * 3.14159 / 180)) + 2 * std::abs(std::sin(angle * 0.0698)));
        }
        AddPolar(antenna, u"Reach", Violet, reach, angles);
        antenna.GetChartAxis(ZynAxisPolarX)->SetMajorUnit(30, TRUE);

        CZynChartVisualObject& rose = Next(u"Hours of sun by month", ZYN_CHART_POLAR);
        // The parentheses matter: this is twelve widths of 30 degrees, a full circle. In braces it
        // would be two values, 12 and 30.
        std::vector<double> months, widths(12, 30);
        for (int month = 0; month < 12; ++month)
            months.push_back(30 * month);
        // Not made with AddPolar, which has no way to pass the widths on.
        CZynChartSeries& sun = *rose.CreateAndAddSeries(u"Sun", CZynColor(), 0, ZYN_CHART_POLAR);
        const std::vector<double> hours = {50, 75, 120, 170, 215, 230, 240, 215, 155, 105, 55, 40};
        sun.AddDataPointObjects(hours, &months, &widths);
        sun.m_format.m_seriesFormat.m_brFill.SetColor(Blue);
        sun.m_format.m_seriesFormat.m_outlineFormat.m_brLine = rose.m_theme.GetBrush(ZynBrushChartArea);
        // As sectors the points become wedges: the hours give the length, the angle the direction
        // and the width the opening.
        static_cast<CZynChartPolarSeries&>(sun).m_nPolarStyle = CZynChartPolarSeries::Sectors;
        rose.GetChartAxis(ZynAxisPolarX)->SetMajorUnit(30, TRUE);

        CZynChartVisualObject& soils = Next(u"Soils", ZYN_CHART_TERNARY);
        for (int id : {ZynAxisTernaryA, ZynAxisTernaryB, ZynAxisTernaryC})
            soils.GetChartAxis(id)->majorGridShown = TRUE;
        soils.GetChartAxis(ZynAxisTernaryA)->titleText = u"Clay";
        soils.GetChartAxis(ZynAxisTernaryB)->titleText = u"Sand";
        soils.GetChartAxis(ZynAxisTernaryC)->titleText = u"Silt";
        auto& samples = static_cast<CZynChartTernarySeries&>(
            *soils.CreateAndAddSeries(u"Samples", CZynColor(), 0, ZYN_CHART_TERNARY));
        samples.SetColorEachPoint(FALSE);
        Noise random;
        // The three parts are amounts without a fixed total, between 0.4 and 2.9 together. A
        // ternary diagram shows their proportions, and with none of them below 0.1 the total can't
        // be zero.
        for (int i = 0; i < 40; ++i)
            samples.AddComponents(0.1 + random() * random(), 0.2 + random(), 0.1 + 0.5 * random());
        samples.m_format.m_markerFormat.m_brFill.SetColor(Blue, 0.5);
        samples.m_format.m_markerFormat.m_outlineFormat.m_brLine.SetColor(Blue, 0.01);

        CZynChartVisualObject& spiral = Next(u"Counted from the right", ZYN_CHART_POLAR);
        std::vector<double> turns, distances;
        for (int i = 0; i <= 120; ++i) {
            // Angles go on past 360: after 60 steps the spiral has made one turn at distance 5,
            // and it ends after the second, at 720 degrees and distance 10.
            turns.push_back(6 * i);
            distances.push_back(i / 12.0);
        }
        // Left open, since a closed shape would draw a line from the outer end back to the centre.
        AddPolar(spiral, u"Spiral", Green, distances, turns).m_bClosedShape = FALSE;
        auto& around = static_cast<CZynChartAxisPolarX&>(*spiral.GetChartAxis(ZynAxisPolarX));
        // The winds above start at the top and go clockwise. Starting at the right and reversed,
        // the angles run as they do in mathematics.
        around.startDirection = CZynChartAxisPolarX::FromRight;
        around.isReversed = around.labelsFollowCircle = TRUE;
        around.SetMajorUnit(30, TRUE);
        spiral.GetChartAxis(ZynAxisPolarY)->bandsShown = TRUE;
    }

    int m_count = 0;
};

// The size follows from the grid: 6 columns of 300 make 1800, and 5 rows of 210 with the last of
// 300 make 1350. It has to change along with the constants in Kinds.
gallery::Page page(
    u"ChartKinds", [](HWND window) { gallery::Show<Kinds>(CWnd::FromHandle(window)); }, 1800, 1350);

}
