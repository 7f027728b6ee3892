// A line of a million values: drawn again, zoomed, scrolled, and with one more value. The peer joins the lowest and the
// highest value in each column of pixels, for which it goes over those that are seen.

#define QT_NO_KEYWORDS // "slots" is one of our names
#include <QApplication>
#include <QPainter>
#include <QPixmap>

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
    const unsigned noise = unsigned(index) * 2654435761u >> 16;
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
        const double step = (axis->shownMax - axis->shownMin) / 10;
        if (!axis->Scroll(step, TRUE))
            axis->ScrollTo(0);
        control.GetChart()->SetDirtySeries();
        Draw();
    }
    void Append()
    {
        series->AddDataPoint(GetValue(series->GetDataPointCount()));
        Draw();
    }
};

struct PeerLine {
    QPixmap picture{Width, Height};
    std::vector<double> values;

    void Draw(size_t first, size_t last)
    {
        picture.fill(Qt::white);
        QPolygonF line;
        const double step = double(last - first) / Width;
        for (int x = 0; x < Width; ++x) {
            const auto from = values.begin() + size_t(first + x * step),
                       to = values.begin() + size_t(first + (x + 1) * step);
            const auto [low, high] = std::minmax_element(from, std::max(to, from + 1));
            line << QPointF(x, Height / 2 - *low) << QPointF(x, Height / 2 - *high);
        }
        QPainter painter(&picture);
        painter.setRenderHint(QPainter::Antialiasing);
        painter.drawPolyline(line);
    }
};

void Measure(const char* name, Kind kind, int count)
{
    const std::string work = std::string("line chart ") + name + " " + std::to_string(count);
    const auto ours = std::make_shared<std::unique_ptr<OurLine>>();
    const auto line = [=]() -> OurLine& {
        if (!*ours)
            *ours = std::make_unique<OurLine>(kind, count);
        return **ours;
    };
    const auto peer = std::make_shared<PeerLine>();
    const auto drawPeer = [=](size_t part) {
        if (peer->values.empty())
            peer->values = MakeValues(count);
        peer->Draw(0, peer->values.size() / part);
    };
    bench::Pair(
        work + " draw", [=] { line().Draw(); }, [=] { drawPeer(1); });
    bench::Pair(
        work + " append", [=] { line().Append(); },
        [=] {
            drawPeer(1);
            peer->values.push_back(GetValue(int(peer->values.size())));
        });
    bench::Pair(
        work + " zoom in and out",
        [=] {
            line().Zoom(1);
            line().Zoom(-1);
        },
        [=] {
            drawPeer(2);
            drawPeer(1);
        });
    bench::Pair(
        work + " scroll",
        [=] {
            if (!line().axis->rangeSaved)
                line().Zoom(10);
            line().Scroll();
        },
        [=] { drawPeer(10); });
}

}

int main(int argc, char** argv)
{
    QApplication application(argc, argv);
    for (int count : {1000, 1000000}) {
        Measure("of objects", Objects, count);
        Measure("of arrays", Arrays, count);
        Measure("of long data", LongData, count);
    }
    benchmark::Initialize(&argc, argv);
    benchmark::RunSpecifiedBenchmarks();
}
