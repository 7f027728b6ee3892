// Charts as a page shows them: calm colours, thin lines, a quiet grid across the values only.

#include <cmath>

#include "gallery/ChartBoard.h"

namespace
{

using gallery::AddLine;
using gallery::ChartBoard;

// Both lists hold 24 values, so each category has a point on both lines. Keep the lengths equal
// when values are added.
void AddLines(CZynChartVisualObject& chart)
{
    AddLine(chart, u"Coast line", {4.8, 5.1, 5.7, 5.9, 6.1, 6.6, 7.0, 7.2, 6.9, 6.8, 6.4, 6.8,
                                   6.2, 6.6, 7.2, 7.2, 7.6, 7.9, 8.3, 8.6, 8.3, 8.1, 7.7, 8.1});
    AddLine(chart, u"Airport", {4.0, 4.2, 4.6, 4.7, 4.7, 5.0, 5.2, 5.3, 5.1, 4.9, 4.6, 4.9,
                                4.4, 4.7, 5.0, 5.0, 5.2, 5.4, 5.6, 5.8, 5.5, 5.3, 5.1, 5.2});
}

// One chart in several sizes, with its legend on all sides.
class Sizes : public ChartBoard
{
public:
    explicit Sizes(CWnd* parent) : ChartBoard(parent) { Sizes::Fill(); }

private:
    void Fill() override
    {
        struct Place {
            int x, y, width, height, legend;
        };
        // The five places fill the page of 800 by 700 without gaps: 600 and 200 side by side, with
        // two of 200 above each other on the right, then 500 and 300 in a row that is 300 high.
        for (const Place& place : {Place{0, 0, 600, 400, ZynLegendRight}, Place{600, 0, 200, 200, ZynLegendTop},
                                   Place{600, 200, 200, 200, ZynLegendRight}, Place{0, 400, 500, 300, ZynLegendLeft},
                                   Place{500, 400, 300, 300, ZynLegendBottom}}) {
            CZynChartVisualObject& chart =
                Add(place.x, place.y, place.width, place.height, u"Passengers a month, millions");
            chart.m_nLegendPosition = place.legend;
            AddLines(chart);
            // Only the chart with its legend on the left goes on from here and gets axis titles;
            // the others show the same data without them.
            if (place.legend != ZynLegendLeft)
                continue;
            for (int id : {ZynAxisX, ZynAxisY}) {
                chart.GetChartAxis(id)->titleShown = TRUE;
                chart.GetChartAxis(id)->titleText = id == ZynAxisX ? u"Month" : u"Passengers";
            }
        }
    }
};

// Makes a smooth but uneven curve. Sine and cosine both stay within 1, so no value leaves middle
// plus or minus height: Wave(31, 1018, 6, 0.4) lies between 1012 and 1024. The first value is
// exactly middle, as the sine of 0 is 0.
std::vector<double> Wave(int count, double middle, double height, double speed)
{
    std::vector<double> values;
    for (int i = 0; i < count; ++i)
        values.push_back(middle + height * std::sin(i * speed) * std::cos(i * speed * 2.7));
    return values;
}

// The last value is from + (count - 1) * step, so an end that should be included needs one more in
// the count: 41 steps of 2500 from -50000 end at 50000.
std::vector<double> Steps(int count, double from, double step)
{
    std::vector<double> values;
    for (int i = 0; i < count; ++i)
        values.push_back(from + i * step);
    return values;
}

// What axes can do.
class Axes : public ChartBoard
{
public:
    explicit Axes(CWnd* parent) : ChartBoard(parent) { Axes::Fill(); }

private:
    void Fill() override
    {
        CZynChartVisualObject& panes = AddChart(0, 0, u"Two parts of an axis");
        CZynChartAxis* lower = panes.GetChartAxis(ZynAxisY);
        // Split returns the axis of the second part. Its styles and its unit limit are copied from
        // the first by hand below, so that both parts look alike.
        CZynChartAxis* upper = lower->Split(50, 6);
        upper->titleStyle = lower->titleStyle;
        upper->majorGridStyle = lower->majorGridStyle;
        upper->unitCountLimit = lower->unitCountLimit;
        upper->titleShown = lower->titleShown = TRUE;
        upper->titleText = u"Temperature, C";
        lower->titleText = u"Pressure, hPa";
        AddLine(panes, u"Pressure", Wave(31, 1018, 6, 0.4));
        // The empty list stands where X values could be given. The axis id sends this series to
        // the upper part; values around 18 and around 1018 on one scale would leave both lines
        // flat.
        AddLine(panes, u"Temperature", Wave(31, 18, 2, 0.7), {}, upper->axisId);

        CZynChartVisualObject& zero = AddChart(1, 0, u"Values on both axes, through zero");
        zero.GetChartAxis(ZynAxisX)->majorGridShown = TRUE;
        // The X values run from -50000 to 50000 and the 21st of them is 0, while the forces swing
        // by up to 60 about 0. Zero so lies inside the range of both axes.
        AddLine(zero, u"Force", Wave(41, 0, 60, 0.2), Steps(41, -50000, 2500));

        CZynChartVisualObject& scales = AddChart(0, 1, u"Two scales");
        scales.GetChartAxis(ZynAxisSecondaryY)->unitCountLimit = 5;
        AddLine(scales, u"Price", Wave(12, 50, 30, 0.4));
        // Turnover lies between 85000 and 165000 and the price between 20 and 80. On a shared axis
        // the price would be a flat line at the bottom, so turnover gets the secondary one.
        AddLine(scales, u"Turnover", Wave(12, 125000, 40000, 0.7), {}, ZynAxisSecondaryY);

        CZynChartVisualObject& lying = AddChart(1, 1, u"Categories from top to bottom");
        // The category texts are a member of the X axis class, hence the cast. A static_cast isn't
        // checked at run time, so it has to be the X axis that is asked for here.
        auto* categories = static_cast<CZynChartAxisX*>(lying.GetChartAxis(ZynAxisX));
        // Lying bars or lines need both axes turned: X becomes vertical here and Y horizontal
        // below. Turning one alone would leave two axes in the same direction.
        categories->SetVertical(TRUE);
        categories->isReversed = TRUE;
        lying.GetChartAxis(ZynAxisY)->SetVertical(FALSE);
        lying.GetChartAxis(ZynAxisY)->crossingMode = CrossAtMaximum;
        categories->categoryTexts = {u"Harbour",   u"Old Town",   u"Station",
                                     u"Northgate", u"University", u"Outer villages"};
        AddLine(lying, u"Minutes", Wave(6, 50, 30, 0.4));

        CZynChartVisualObject& powers = AddChart(0, 2, u"Powers of ten, with bands");
        CZynChartAxis* y = powers.GetChartAxis(ZynAxisY);
        // From 3 to 5000 the values span more than three powers of ten, and on a linear scale the
        // first ones could hardly be told apart. A logarithm needs values above zero, so keep zero
        // and negative numbers out of this series.
        y->isLogarithmic = y->bandsShown = TRUE;
        y->minorTicks = TickOutside;
        AddLine(powers, u"Growth", {3, 20, 150, 900, 5000});

        CZynChartVisualObject& dates = AddChart(1, 2, u"Days, the newest in view");
        CZynChartAxis* x = dates.GetChartAxis(ZynAxisX);
        x->dateValues = TRUE;
        x->valueFormat = u"%d %b";
        x->scrollBarShown = TRUE;
        AddLine(dates, u"Visitors", Wave(40, 50, 30, 0.4), Steps(40, 46000, 1));
        // The 40 days run from 46000 to 46039, and the scroll range ends one after the last. The
        // display range set below covers only the last 15 units, which leaves the older days to
        // the scroll bar.
        x->SetScrollRange(46000, 46040, TRUE);
        // Saved after the scroll range is set but before the view is narrowed, so the order of
        // these three calls decides what the saved state holds.
        x->SaveState();
        x->SetFixedDisplayRange(46025, 46040);
        for (CZynChartVisualObject* chart : {&scales, &dates}) { // drags move them, the wheel zooms
            chart->m_bEnableZoom = chart->m_bEnablePan = chart->m_bEnableScroll = TRUE;
            chart->m_mouseConfig.SetPreset(1);
        }
    }

    // Cells of 480 by 300, two across and three down, make up the page of 960 by 900.
    CZynChartVisualObject& AddChart(int column, int row, const char16_t* title)
    {
        CZynChartVisualObject& chart = Add(column * 480, row * 300, 480, 300, title);
        chart.m_nLegendPosition = ZynLegendNone;
        return chart;
    }
};

gallery::Page sizes(
    u"Charts", [](HWND window) { gallery::Show<Sizes>(CWnd::FromHandle(window)); }, 800, 700);
gallery::Page axes(
    u"ChartAxes", [](HWND window) { gallery::Show<Axes>(CWnd::FromHandle(window)); }, 960, 900);

}
