// A surface of 200 x 200 points that the mouse turns, beside as many triangles that the toolkit fills one by one.

#define QT_NO_KEYWORDS // "slots" is one of our names
#include <QApplication>
#include <QPainter>
#include <QPixmap>

#include <cmath>

#include "Pairs.h"
#include "charts/ZynChartCtrl.h"
#include "charts/ZynChartDiagram3D.h"
#include "charts/ZynChartVisualObject.h"
#include "charts/series/ZynChartSurfaceSeries.h"

namespace
{

constexpr int Width = 1000, Height = 700, Points = 200;

// A round wave about the middle of the surface that gets flatter outwards. The 0.5 keeps the
// divisor above zero in the middle, where the height is 0. Ten points from there the distance is
// 1, and the height is 10 * 0.84 / 1.5, about 5.6.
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
        // The type is set before the series is made, because the unchecked cast below relies on
        // getting a surface series.
        chart.SetChartType(ZYN_CHART_SURFACE_3D, ZYN_CHART_TYPE_SIMPLE, FALSE);
        auto* series = static_cast<CZynChartSurfaceSeries*>(chart.CreateAndAddSeries(u"Heights"));
        // AddDataPoint() takes the height and x and returns the index of the new point, which is
        // then used to give that point its z.
        for (int z = 0; z < Points; ++z)
            for (int x = 0; x < Points; ++x)
                series->SetDataPointValue(series->AddDataPoint(GetHeight(x, z), x), z, ZYN_CHART_VALUE_Z);
        series->m_nFrameStyle = 0;
    }
    // The next angle is worked out from the one the diagram has, so every call shows a new
    // picture. UpdateWindow() makes the painting happen within the call instead of later.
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
    // 200 points in a row have 199 gaps between them, which gives 199 * 199 * 2 = 79,202
    // triangles.
    for (int z = 0; z < Points - 1; ++z) {
        for (int x = 0; x < Points - 1; ++x) {
            const QPointF corner(x * Step, z * Step + GetHeight(x, z));
            painter.setBrush(QColor(x, z, 200));
            // The two triangles share the diagonal from the corner to the point one step right and
            // down, and together they fill one cell.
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
    // Surface and picture come after the application, since a QPixmap needs one. The functions
    // below hold references to both, so they must live until RunAll() returns.
    OurSurface surface;
    QPixmap picture(Width, Height);
    bench::Pair(
        "chart turn a surface of 200 x 200", [&] { surface.Turn(); }, [&] { FillTriangles(picture); });
    bench::RunAll(argc, argv);
}
