// Lines beside those of a plotting library; and a surface of 200 x 200 points that the mouse turns, beside as many
// triangles that the toolkit fills one by one.

#include <QApplication>
#include <QPainter>
#include <QPixmap>
#include <qcustomplot.h>
#undef slots // one of our names

#include <cmath>
#include <memory>
#include <string>
#include <vector>

#include "Pairs.h"
#include "charts/ZynChartCtrl.h"
#include "charts/ZynChartDiagram3D.h"
#include "charts/ZynChartVisualObject.h"
#include "charts/series/ZynChartSurfaceSeries.h"

namespace
{

constexpr int Width = 1000, Height = 700, Points = 200;

// --- Lines

double GetValue(int index)
{
    return std::sin(index * 0.001) * 100 + index * 2654435761u % 1000 * 0.02;
}

struct OurLine {
    CWnd frame;
    CZynChartCtrl control;
    CZynChartSeries* series = nullptr;
    int count;

    OurLine(int category, int points) : count(points)
    {
        frame.CreateEx(0, AfxRegisterWndClass(0), u"", WS_POPUP | WS_VISIBLE, CRect(0, 0, Width, Height), nullptr, 0);
        control.CreateCtrl(CRect(0, 0, Width, Height), &frame, 1);
        CZynChartVisualObject& chart = *control.GetChart();
        chart.SetChartType(category, ZYN_CHART_TYPE_SIMPLE, FALSE);
        chart.SetLegendPosition(ZynLegendNone, FALSE, FALSE);
        series = chart.CreateAndAddSeries(u"Values");
        std::vector<double> values, places;
        for (int i = 0; i < points; ++i) {
            values.push_back(GetValue(i));
            places.push_back(i);
        }
        series->AddDataPointObjects(values, &places);
        Draw();
    }
    void Draw()
    {
        control.Invalidate();
        control.UpdateWindow();
    }
    void Append()
    {
        series->AddDataPoint(GetValue(count), count); // the chart lays itself out again
        ++count;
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
        QVector<double> values, places;
        for (int i = 0; i < points; ++i) {
            values.append(GetValue(i));
            places.append(i);
        }
        plot.graph(0)->setData(places, values, true);
        plot.rescaleAxes();
        plot.show();
        QApplication::processEvents();
    }
    void Draw()
    {
        plot.replot();
        QApplication::processEvents();
    }
    void Append()
    {
        plot.graph(0)->addData(count, GetValue(count));
        ++count;
        plot.rescaleAxes();
        Draw();
    }
};

void RegisterLine(const std::string& name, int category, int points)
{
    const auto ours = std::make_shared<OurLine>(category, points);
    const auto peer = std::make_shared<PeerLine>(points);
    bench::Pair(
        "chart draw " + name, [=] { ours->Draw(); }, [=] { peer->Draw(); });
    bench::Pair(
        "chart append to " + name, [=] { ours->Append(); }, [=] { peer->Append(); });
}

// --- The surface

double GetHeight(int x, int z)
{
    const double distance = std::hypot(x - Points / 2, z - Points / 2) * 0.1;
    return 10 * std::sin(distance) / (distance + 0.5);
}

struct OurSurface {
    CWnd frame;
    CZynChartCtrl control;

    OurSurface()
    {
        frame.CreateEx(0, AfxRegisterWndClass(0), u"", WS_POPUP | WS_VISIBLE, CRect(0, 0, Width, Height), nullptr, 0);
        control.CreateCtrl(CRect(0, 0, Width, Height), &frame, 1);
        CZynChartVisualObject& chart = *control.GetChart();
        chart.SetChartType(ZYN_CHART_SURFACE_3D, ZYN_CHART_TYPE_SIMPLE, FALSE);
        auto* series = static_cast<CZynChartSurfaceSeries*>(chart.CreateAndAddSeries(u"Heights"));
        for (int z = 0; z < Points; ++z)
            for (int x = 0; x < Points; ++x)
                series->SetDataPointValue(series->AddDataPoint(GetHeight(x, z), x), z, ZYN_CHART_VALUE_Z);
        series->m_nFrameStyle = 0;
    }
    void Turn()
    {
        CZynChartDiagram3D& diagram = *control.GetChart()->GetDiagram3D();
        diagram.SetPosition(diagram.GetTurn() + 1, 30, 0.5);
        control.GetChart()->Redraw();
        control.UpdateWindow();
    }
};

// Triangles as large as the surface's.
void FillTriangles(QPixmap& picture)
{
    constexpr double Step = 3;
    QPainter painter(&picture);
    painter.setRenderHint(QPainter::Antialiasing);
    painter.setPen(Qt::NoPen);
    for (int z = 0; z < Points - 1; ++z) {
        for (int x = 0; x < Points - 1; ++x) {
            const QPointF corner(x * Step, z * Step + GetHeight(x, z));
            painter.setBrush(QColor(x, z, 200));
            const QPointF first[] = {corner, corner + QPointF(Step, Step), corner + QPointF(0, Step)};
            const QPointF second[] = {corner, corner + QPointF(Step, 0), corner + QPointF(Step, Step)};
            painter.drawPolygon(first, 3);
            painter.drawPolygon(second, 3);
        }
    }
}

}

int main(int argc, char** argv)
{
    QApplication application(argc, argv);
    OurSurface surface;
    QPixmap picture(Width, Height);
    RegisterLine("1,000 points", ZYN_CHART_LINE, 1000);
    RegisterLine("10,000 points", ZYN_CHART_LINE, 10'000);
    RegisterLine("a million points", ZYN_CHART_LONG_DATA, 1'000'000);
    bench::Pair(
        "chart turn a surface of 200 x 200", [&] { surface.Turn(); }, [&] { FillTriangles(picture); });
    benchmark::Initialize(&argc, argv);
    benchmark::RunSpecifiedBenchmarks();
}
