// Lines of few and of a million values: drawn again, zoomed, scrolled, and with one more value, beside a plotting
// library.

#include <QApplication>
#include <qcustomplot.h>
#undef slots // one of our names

#include <cmath>

#include "Pairs.h"
#include "charts/ZynChartCtrl.h"
#include "charts/ZynChartVisualObject.h"
#include "charts/axes/ZynChartAxis.h"
#include "charts/series/ZynChartSeries.h"

namespace
{

constexpr int Width = 1000, Height = 600;

double GetValue(int index)
{
    // The product wraps at 32 bits and its upper half serves as noise, so an index has the same
    // value in both charts. Index 1 gives 40503, and 40503 % 50 is 3; with the sine near zero, the
    // value is about 3.001.
    const unsigned noise = unsigned(index) * 2654435761u >> 16;
    // One wave takes about 628,000 values, so a million show one and a half of them, under a
    // jitter of 0 to 49.
    return 100 * std::sin(index * 1e-5) + noise % 50;
}

std::vector<double> MakeValues(int count)
{
    std::vector<double> values(count);
    for (int i = 0; i < count; ++i)
        values[i] = GetValue(i);
    return values;
}

enum Kind { Objects, Arrays, LongData };

struct OurLine {
    // The frame is the control's parent and is declared before it, so the control is destroyed
    // first.
    CWnd frame;
    CZynChartCtrl control;
    CZynChartSeries* series;
    CZynChartAxis* axis;

    OurLine(Kind kind, int count)
    {
        frame.CreateEx(0, AfxRegisterWndClass(0), u"", WS_POPUP | WS_VISIBLE, CRect(0, 0, Width, Height), nullptr, 0);
        control.CreateCtrl(CRect(0, 0, Width, Height), &frame, 1);
        CZynChartVisualObject& chart = *control.GetChart();
        chart.m_bEnableZoom = chart.m_bEnableScroll = TRUE;
        series = chart.CreateAndAddSeries(u"Values", CZynColor(), 0,
                                          kind == LongData ? ZYN_CHART_LONG_DATA : ZYN_CHART_LINE);
        // The same numbers go in by two ways: Objects alone uses AddDataPointObjects, the other
        // two kinds hand them over with AddDataPoints.
        if (kind == Objects)
            series->AddDataPointObjects(MakeValues(count));
        else
            series->AddDataPoints(MakeValues(count));
        axis = chart.GetChartAxis(ZynAxisX);
        if (kind == Arrays)
            axis->SetFixedIntervalWidth(0, -1); // all are seen, not a few pixels for each
        Draw();
    }
    void Draw()
    {
        // Marking the chart dirty first makes a repeated call draw again, and UpdateWindow has
        // that done now, within the measured time.
        control.GetChart()->SetDirty(TRUE, TRUE);
        control.UpdateWindow();
    }
    void Zoom(int steps)
    {
        control.GetChart()->ZoomByStep(steps, {Width / 3.0, Height / 2.0});
        control.UpdateWindow();
    }
    void Scroll()
    {
        // A step is a tenth of what is shown: with 0 to 100 in view it is 10. When Scroll reports
        // that it can't go on, the view returns to the start, so the work can be repeated without
        // end.
        const double step = (axis->shownMax - axis->shownMin) / 10;
        if (!axis->Scroll(step, TRUE))
            axis->ScrollTo(0);
        control.GetChart()->SetDirtySeries();
        Draw();
    }
    void Append()
    {
        // The count before the addition is the index of the new value: after 0 to 999 comes
        // GetValue(1000). The series grows with each call.
        series->AddDataPoint(GetValue(series->GetDataPointCount()));
        Draw();
    }
};

struct PeerLine {
    QCustomPlot plot;
    int count;

    explicit PeerLine(int points) : count(points)
    {
        plot.resize(Width, Height);
        plot.addGraph();
        QVector<double> places(points), values(points);
        for (int i = 0; i < points; ++i) {
            places[i] = i;
            values[i] = GetValue(i);
        }
        // The last argument says that the keys are sorted already, which holds because they are
        // the rising indices.
        plot.graph(0)->setData(places, values, true);
        plot.rescaleAxes();
        plot.show();
        QApplication::processEvents();
    }
    void Draw(int part) // from the first value on
    {
        // This is a division of integers: part 2 of 1,000,000 values shows 0 to 500,000.
        plot.xAxis->setRange(0, count / part);
        plot.replot();
        QApplication::processEvents();
    }
    void Append()
    {
        // Keys run from 0 to count - 1, so count is the next free one. It must be raised before
        // Draw, which takes the range from it.
        plot.graph(0)->addData(count, GetValue(count));
        ++count;
        Draw(1);
    }
};

void Measure(const char* name, Kind kind, int count)
{
    const std::string work = std::string("line chart ") + name + " " + std::to_string(count);
    // The chart is made at the first call of line, not while rows are registered. The lambdas
    // share it through copies of this pointer, so all four rows of one Measure work on one chart,
    // and it goes when the last of them is cleared.
    const auto ours = std::make_shared<std::unique_ptr<OurLine>>();
    const auto line = [=]() -> OurLine& {
        if (!*ours)
            *ours = std::make_unique<OurLine>(kind, count);
        return **ours;
    };
    const auto peers = std::make_shared<std::unique_ptr<PeerLine>>();
    const auto peer = [=]() -> PeerLine& {
        if (!*peers)
            *peers = std::make_unique<PeerLine>(count);
        return **peers;
    };
    bench::Pair(
        work + " draw", [=] { line().Draw(); }, [=] { peer().Draw(1); });
    bench::Pair(
        work + " append", [=] { line().Append(); }, [=] { peer().Append(); });
    bench::Pair(
        work + " zoom in and out",
        [=] {
            // One step in and one out make two pictures; the peer does likewise with half the
            // range and then the whole.
            line().Zoom(1);
            line().Zoom(-1);
        },
        [=] {
            peer().Draw(2);
            peer().Draw(1);
        });
    bench::Pair(
        work + " scroll",
        [=] {
            // Scrolling needs a view that is smaller than the data, so ten steps of zoom come
            // first while the axis has no saved range.
            if (!line().axis->rangeSaved)
                line().Zoom(10);
            line().Scroll();
        },
        [=] { peer().Draw(10); });
}

}

int main(int argc, char** argv)
{
    QApplication application(argc, argv);
    // Two sizes, three kinds and four pieces of work make 24 pairs. Each Measure has a peer of its
    // own, though the peer's data don't depend on the kind.
    for (int count : {1000, 1000000}) {
        Measure("of objects", Objects, count);
        Measure("of arrays", Arrays, count);
        Measure("of long data", LongData, count);
    }
    bench::RunAll(argc, argv);
}
