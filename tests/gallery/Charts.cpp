// Charts as a page shows them: calm colours, thin lines, a quiet grid across the values only.

#include <cmath>

#include "charts/PlainSeries.h"
#include "charts/ZynChartCtrl.h"
#include "gallery/Board.h"

namespace
{

const CZynColor Violet(RGB(87, 71, 188)), Blue(RGB(13, 124, 209)), Green(RGB(16, 189, 159));

class ChartBoard : public gallery::Board
{
public:
    explicit ChartBoard(CWnd* parent) : Board(parent) {}

protected:
    // Its place in pixels of 96 DPI.
    CZynChartVisualObject& Add(int x, int y, int width, int height, const char16_t* title)
    {
        m_charts.push_back(std::make_unique<CZynChartCtrl>());
        m_charts.back()->CreateCtrl({S(x), S(y), S(x + width), S(y + height)}, this, UINT(m_charts.size()));
        CZynChartVisualObject& chart = *m_charts.back()->GetChart();
        chart.SetChartTitle(title);
        const CZynColor grid(RGB(230, 230, 230)), line(RGB(205, 205, 205)), text(RGB(32, 32, 32));
        chart.m_chartAreaFormat.m_brFill = CZynColor(RGB(253, 253, 253));
        chart.m_titleFormat.m_brText = text;
        for (CZynChartAxis* axis : chart.GetAxes()) {
            axis->lineStyle.m_brLine = line;
            axis->labelStyle.m_brText = axis->titleStyle.m_brText = text;
            axis->titleStyle.CreateTextFormat(13.33f);
            axis->SetVertical(axis->IsVertical());
            axis->majorGridStyle.m_brLine = grid;
            if (!axis->IsVertical())
                axis->majorGridShown = FALSE;
        }
        chart.GetChartAxis(ZynAxisY)->unitCountLimit = 5;
        return chart;
    }

private:
    std::vector<std::unique_ptr<CZynChartCtrl>> m_charts;
};

void AddLines(CZynChartVisualObject& chart)
{
    const CZynColor text(RGB(32, 32, 32));
    new PlainSeries(chart, u"Coast line", Violet, {4.8, 5.1, 5.7, 5.9, 6.1, 6.6, 7.0, 7.2, 6.9, 6.8, 6.4, 6.8,
                                                   6.2, 6.6, 7.2, 7.2, 7.6, 7.9, 8.3, 8.6, 8.3, 8.1, 7.7, 8.1});
    new PlainSeries(chart, u"Airport", Blue, {4.0, 4.2, 4.6, 4.7, 4.7, 5.0, 5.2, 5.3, 5.1, 4.9, 4.6, 4.9,
                                              4.4, 4.7, 5.0, 5.0, 5.2, 5.4, 5.6, 5.8, 5.5, 5.3, 5.1, 5.2});
    for (CZynChartSeries* series : chart.GetAllSeries())
        series->m_format.m_auxTextFormat.m_brText = text;
}

// One chart in several sizes, with its legend on all sides.
class Sizes : public ChartBoard
{
public:
    explicit Sizes(CWnd* parent) : ChartBoard(parent)
    {
        struct Place {
            int x, y, width, height, legend;
        };
        for (const Place& place : {Place{0, 0, 600, 400, ZynLegendRight}, Place{600, 0, 200, 200, ZynLegendTop},
                                   Place{600, 200, 200, 200, ZynLegendRight}, Place{0, 400, 500, 300, ZynLegendLeft},
                                   Place{500, 400, 300, 300, ZynLegendBottom}}) {
            CZynChartVisualObject& chart =
                Add(place.x, place.y, place.width, place.height, u"Passengers a month, millions");
            chart.m_nLegendPosition = place.legend;
            AddLines(chart);
            if (place.legend != ZynLegendLeft)
                continue;
            for (int id : {ZynAxisX, ZynAxisY}) {
                chart.GetChartAxis(id)->titleShown = TRUE;
                chart.GetChartAxis(id)->titleText = id == ZynAxisX ? u"Month" : u"Passengers";
            }
        }
    }
};

std::vector<double> Wave(int count, double middle, double height, double speed)
{
    std::vector<double> values;
    for (int i = 0; i < count; ++i)
        values.push_back(middle + height * std::sin(i * speed) * std::cos(i * speed * 2.7));
    return values;
}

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
    explicit Axes(CWnd* parent) : ChartBoard(parent)
    {
        CZynChartVisualObject& panes = AddChart(0, 0, u"Two parts of an axis");
        CZynChartAxis* lower = panes.GetChartAxis(ZynAxisY);
        CZynChartAxis* upper = lower->Split(50, 6);
        upper->lineStyle = lower->lineStyle;
        upper->labelStyle = lower->labelStyle;
        upper->titleStyle = lower->titleStyle;
        upper->majorGridStyle = lower->majorGridStyle;
        upper->unitCountLimit = lower->unitCountLimit;
        upper->titleShown = lower->titleShown = TRUE;
        upper->titleText = u"Temperature, C";
        lower->titleText = u"Pressure, hPa";
        new PlainSeries(panes, u"Pressure", Blue, Wave(31, 1018, 6, 0.4));
        new PlainSeries(panes, u"Temperature", Violet, Wave(31, 18, 2, 0.7), {}, upper->axisId);

        CZynChartVisualObject& zero = AddChart(1, 0, u"Values on both axes, through zero");
        zero.GetChartAxis(ZynAxisX)->majorGridShown = TRUE;
        new PlainSeries(zero, u"Force", Violet, Wave(41, 0, 60, 0.2), Steps(41, -50000, 2500));

        CZynChartVisualObject& scales = AddChart(0, 1, u"Two scales");
        scales.GetChartAxis(ZynAxisSecondaryY)->unitCountLimit = 5;
        new PlainSeries(scales, u"Price", Violet, Wave(12, 50, 30, 0.4));
        new PlainSeries(scales, u"Turnover", Blue, Wave(12, 125000, 40000, 0.7), {}, ZynAxisSecondaryY);

        CZynChartVisualObject& lying = AddChart(1, 1, u"Categories from top to bottom");
        auto* categories = static_cast<CZynChartAxisX*>(lying.GetChartAxis(ZynAxisX));
        categories->SetVertical(TRUE);
        categories->isReversed = TRUE;
        lying.GetChartAxis(ZynAxisY)->SetVertical(FALSE);
        lying.GetChartAxis(ZynAxisY)->crossingMode = CrossAtMaximum;
        categories->categoryTexts = {u"Harbour",   u"Old Town",   u"Station",
                                     u"Northgate", u"University", u"Outer villages"};
        new PlainSeries(lying, u"Minutes", Violet, Wave(6, 50, 30, 0.4));

        CZynChartVisualObject& powers = AddChart(0, 2, u"Powers of ten, with bands");
        CZynChartAxis* y = powers.GetChartAxis(ZynAxisY);
        y->isLogarithmic = y->bandsShown = TRUE;
        y->bandFill = CZynColor(RGB(246, 246, 250));
        y->minorTicks = TickOutside;
        new PlainSeries(powers, u"Growth", Violet, {3, 20, 150, 900, 5000});

        CZynChartVisualObject& dates = AddChart(1, 2, u"Days, the newest in view");
        CZynChartAxis* x = dates.GetChartAxis(ZynAxisX);
        x->dateValues = TRUE;
        x->valueFormat = u"%d %b";
        x->scrollBarShown = TRUE;
        new PlainSeries(dates, u"Visitors", Green, Wave(40, 50, 30, 0.4), Steps(40, 46000, 1));
        x->SetScrollRange(46000, 46040, TRUE);
        x->SaveState();
        x->SetFixedDisplayRange(46025, 46040);
    }

private:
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
