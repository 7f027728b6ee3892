// The vector layer beside Qt's raster painter: what charts, gauges and 3D faces are made of.

#include <QImage>
#include <QPainter>
#include <QPainterPath>

#include <cmath>
#include <numbers>
#include <random>

#include "Pairs.h"
#include "platform/gdi/Gdi.h"
#include "platform/vector/Direct2D.h"

namespace
{

// Times Direct2D drawing against QPainter for polygons, long polylines, ellipse outlines,
// gradients and one-pixel rows, on 32-bit surfaces of 1000 by 700. A scene function makes an Ours
// and a Peer, prepares brushes or geometry, and hands bench::Pair two lambdas that draw the same
// picture. The lambdas copy the shared pointers, so the surfaces outlive the scene function and
// are still there when main calls RunAll at the end. Results pile up on a surface from run to run,
// as it is cleared just once, when made.
constexpr int Width = 1000;
constexpr int Height = 700;

// One factory serves the whole program, since Direct2D doesn't let geometries and targets of
// different factories be used together. It is made on the first call.
ID2D1Factory& Factory()
{
    static CComPtr<ID2D1Factory> factory = [] {
        CComPtr<ID2D1Factory> made;
        D2D1CreateFactory(D2D1_FACTORY_TYPE_SINGLE_THREADED, IID_ID2D1Factory, nullptr,
                          reinterpret_cast<void**>(&made));
        return made;
    }();
    return *factory;
}

struct Ours {
    Ours()
    {
        HDC dc = CreateCompatibleDC(nullptr);
        BITMAPINFO info{{sizeof(BITMAPINFOHEADER), Width, -Height, 1, 32}, {}};
        void* bits = nullptr;
        SelectObject(dc, CreateDIBSection(nullptr, &info, DIB_RGB_COLORS, &bits, nullptr, 0));
        D2D1_RENDER_TARGET_PROPERTIES properties{};
        // Must match the 32-bit section above; a DC render target takes BGRA, here with
        // premultiplied alpha.
        properties.pixelFormat = {DXGI_FORMAT_B8G8R8A8_UNORM, D2D1_ALPHA_MODE_PREMULTIPLIED};
        Factory().CreateDCRenderTarget(properties, &target);
        const RECT rect{0, 0, Width, Height};
        // The target needs a DC bound before BeginDraw. Drawing then stays open, which is why the
        // lambdas can fill and stroke without a BeginDraw of their own.
        target->BindDC(dc, &rect);
        target->BeginDraw();
        const D2D1_COLOR_F white{1, 1, 1, 1};
        target->Clear(&white);
    }
    // The defaults 0.2, 0.4 and 0.8 are 51, 102 and 204 out of 255, the colour Peer starts with.
    // Change both together.
    CComPtr<ID2D1SolidColorBrush> Solid(float alpha = 1, float red = 0.2f)
    {
        CComPtr<ID2D1SolidColorBrush> brush;
        target->CreateSolidColorBrush({red, 0.4f, 0.8f, alpha}, nullptr, &brush);
        return brush;
    }
    CComPtr<ID2D1DCRenderTarget> target;
};

struct Peer {
    Peer() : image(Width, Height, QImage::Format_ARGB32_Premultiplied)
    {
        image.fill(Qt::white);
        painter.begin(&image);
        painter.setRenderHint(QPainter::Antialiasing);
        painter.setPen(Qt::NoPen);
        painter.setBrush(QColor(51, 102, 204));
    }
    // Declared before the painter, so that it is destroyed after it: the painter must end while
    // its image still exists.
    QImage image;
    QPainter painter;
};

// Figures of three to eight corners, 10 to 70 pixels across.
std::vector<std::vector<QPointF>> Figures(int count)
{
    // A fixed seed, so that runs draw the same figures and can be compared.
    std::mt19937 random(1);
    auto upTo = [&random](int end) { return int(random() % unsigned(end)); };
    std::vector<std::vector<QPointF>> figures(count);
    for (std::vector<QPointF>& figure : figures) {
        // Keeps figures inside the surface. Centres lie from 40 to 959 across and 40 to 659 down,
        // and the radius is at most 34, so the furthest corner is at 993 or 693.
        const double x = 40 + upTo(Width - 80), y = 40 + upTo(Height - 80), radius = 5 + upTo(30);
        const int corners = 3 + upTo(6);
        for (int i = 0; i < corners; ++i) {
            // Corners are spread evenly around the circle and then shifted by up to 0.99 radians.
            // With eight corners the step is just 0.785, so a corner can pass its neighbour and
            // edges may cross. Both sides fill such figures by their default even-odd rule.
            const double angle = 2 * std::numbers::pi * i / corners + upTo(100) / 100.0;
            figure.push_back({x + radius * std::cos(angle), y + radius * std::sin(angle)});
        }
    }
    return figures;
}

// Needs at least one point, as the first opens the figure. The calls must keep this order, and the
// sink must be closed before the path can be drawn. An open figure gets no stroke from its last
// point back to its first.
CComPtr<ID2D1PathGeometry> ToGeometry(const std::vector<QPointF>& points, bool closed)
{
    CComPtr<ID2D1PathGeometry> path;
    CComPtr<ID2D1GeometrySink> sink;
    Factory().CreatePathGeometry(&path);
    path->Open(&sink);
    auto at = [](const QPointF& point) { return D2D1_POINT_2F{float(point.x()), float(point.y())}; };
    sink->BeginFigure(at(points[0]), D2D1_FIGURE_BEGIN_FILLED);
    for (size_t i = 1; i < points.size(); ++i)
        sink->AddLine(at(points[i]));
    sink->EndFigure(closed ? D2D1_FIGURE_END_CLOSED : D2D1_FIGURE_END_OPEN);
    sink->Close();
    return path;
}

QPolygonF ToPolygon(const std::vector<QPointF>& points)
{
    return QPolygonF(QList<QPointF>(points.begin(), points.end()));
}

// In two colours, so that figures lie on others that look different.
void Polygons(const char* work, float alpha)
{
    auto ours = std::make_shared<Ours>();
    auto peer = std::make_shared<Peer>();
    std::vector<CComPtr<ID2D1PathGeometry>> geometries;
    std::vector<QPolygonF> polygons;
    // Both sides get the same 5,000 figures, turned into their own form ahead of the timed work.
    // Drawn in two colours, they make ten thousand polygons a run.
    for (const auto& figure : Figures(5000)) {
        geometries.push_back(ToGeometry(figure, true));
        polygons.push_back(ToPolygon(figure));
    }
    bench::Pair(
        work,
        [=, blue = ours->Solid(alpha), pink = ours->Solid(alpha, 0.9f)] {
            for (const auto& brush : {blue, pink}) {
                for (const auto& geometry : geometries)
                    ours->target->FillGeometry(geometry, brush);
            }
        },
        [=] {
            // 230 stands for the 0.9 of the pink brush. An alpha of 0.5 becomes int(127.5) = 127.
            for (int red : {51, 230}) {
                peer->painter.setBrush(QColor(red, 102, 204, int(alpha * 255)));
                for (const QPolygonF& polygon : polygons)
                    peer->painter.drawPolygon(polygon);
            }
        });
}

// A measured series: slow waves with noise on them.
void Series(const char* work, int count, double width)
{
    auto ours = std::make_shared<Ours>();
    auto peer = std::make_shared<Peer>();
    auto brush = ours->Solid();
    // Peer starts without a pen, so a line needs one set here. Our side passes the width with each
    // DrawGeometry call instead.
    peer->painter.setPen(QPen(QColor(51, 102, 204), width));
    std::mt19937 random(1);
    std::vector<QPointF> points;
    // Points are spread over the full width, so a million of them put 1,000 in a pixel column. The
    // sine runs through 12 radians, nearly two waves. With noise from -50 to 49 around 350 ± 250,
    // y stays between 50 and 649.
    for (int i = 0; i < count; ++i)
        points.push_back(
            {double(i) * Width / count, Height / 2 + 250 * std::sin(i * 12.0 / count) + int(random() % 100) - 50.0});
    auto geometry = ToGeometry(points, false);
    const QPolygonF polygon = ToPolygon(points);
    bench::Pair(
        work, [=] { ours->target->DrawGeometry(geometry, brush, float(width), nullptr); },
        [=] { peer->painter.drawPolyline(polygon); });
}

template <class Gradient>
void Gradients(const char* work, CComPtr<ID2D1Brush> (*make)(ID2D1RenderTarget&), Gradient gradient)
{
    auto ours = std::make_shared<Ours>();
    auto peer = std::make_shared<Peer>();
    // The gradient came by value, so the stops go into this copy. They must agree with those in
    // Stops.
    gradient.setColorAt(0, Qt::white);
    gradient.setColorAt(0.5, QColor(230, 80, 30));
    gradient.setColorAt(1, QColor(30, 30, 100));
    peer->painter.setBrush(gradient);
    auto brush = make(*ours->target);
    bench::Pair(
        work,
        [=] {
            // Left, top, right and bottom, where QRectF takes a size: 50 to 850 and 50 to 650 is
            // 800 by 600.
            ours->target->FillRectangle({50, 50, 850, 650}, brush);
        },
        [=] { peer->painter.drawRect(QRectF(50, 50, 800, 600)); });
}

CComPtr<ID2D1GradientStopCollection> Stops(ID2D1RenderTarget& target)
{
    // The peer's colours as fractions, rounded to two places: 230, 80 and 30 become 0.9, 0.31 and
    // 0.12.
    const D2D1_GRADIENT_STOP stops[] = {
        {0, {1, 1, 1, 1}}, {0.5f, {0.9f, 0.31f, 0.12f, 1}}, {1, {0.12f, 0.12f, 0.39f, 1}}};
    CComPtr<ID2D1GradientStopCollection> collection;
    target.CreateGradientStopCollection(stops, 3, D2D1_GAMMA_2_2, D2D1_EXTEND_MODE_CLAMP, &collection);
    return collection;
}

// The end point is a template argument so that each instance is a plain function fitting the make
// parameter of Gradients. It also keeps X and Y constants, without which the braces would refuse
// to turn an int into a float.
template <int X, int Y>
CComPtr<ID2D1Brush> Linear(ID2D1RenderTarget& target)
{
    CComPtr<ID2D1LinearGradientBrush> brush;
    target.CreateLinearGradientBrush({{50, 50}, {X, Y}}, nullptr, Stops(target), &brush);
    return brush;
}

CComPtr<ID2D1Brush> Radial(ID2D1RenderTarget& target)
{
    CComPtr<ID2D1RadialGradientBrush> brush;
    // The second pair is an offset from the centre: 450 - 100 and 350 - 80 give the focal point
    // 350, 270 that main passes to QRadialGradient.
    target.CreateRadialGradientBrush({{450, 350}, {-100, -80}, 400, 400}, nullptr, Stops(target), &brush);
    return brush;
}

// The faces of 3D charts are filled row by row.
void Rows(const char* work)
{
    auto ours = std::make_shared<Ours>();
    auto peer = std::make_shared<Peer>();
    auto brush = ours->Solid();
    constexpr int Count = 5000;
    // Scatters the rows without random numbers, alike on both sides. Row 20 starts at 140, lies at
    // height 260 and is 160 long. The furthest right end is 599 + 319 = 918, inside the surface.
    auto left = [](int i) { return i * 37 % 600; };
    auto top = [](int i) { return i * 13 % Height; };
    auto length = [](int i) { return 20 + i * 7 % 300; };
    bench::Pair(
        work,
        [=] {
            for (int i = 0; i < Count; ++i)
                ours->target->FillRectangle(
                    {float(left(i)), float(top(i)), float(left(i) + length(i)), float(top(i) + 1)}, brush);
        },
        [=] {
            for (int i = 0; i < Count; ++i)
                peer->painter.fillRect(QRectF(left(i), top(i), length(i), 1), QColor(51, 102, 204));
        });
}

void Ellipses(const char* work)
{
    auto ours = std::make_shared<Ours>();
    auto peer = std::make_shared<Peer>();
    auto brush = ours->Solid();
    bench::Pair(
        work,
        [=] {
            for (int i = 0; i < 1000; ++i)
                ours->target->DrawEllipse({{float(100 + i * 37 % 800), float(100 + i * 13 % 500)}, 60, 40}, brush, 2,
                                          nullptr);
        },
        [=] {
            // Peer starts with a filled brush and no pen, the reverse of what an outline needs.
            peer->painter.setBrush(Qt::NoBrush);
            peer->painter.setPen(QPen(QColor(51, 102, 204), 2));
            for (int i = 0; i < 1000; ++i)
                peer->painter.drawEllipse(QPointF(100 + i * 37 % 800, 100 + i * 13 % 500), 60, 40);
        });
}

}

int main(int argc, char** argv)
{
    Polygons("TenThousandPolygons", 1);
    Polygons("TranslucentPolygons", 0.5f);
    Series("MillionPoints", 1000000, 1);
    Series("ThickSeries", 20000, 2.5);
    Ellipses("EllipseOutlines");
    // The points given to Linear are repeated in the Qt gradient, so change them in both places.
    Gradients("GradientVertical", Linear<50, 650>, QLinearGradient(50, 50, 50, 650));
    Gradients("GradientDiagonal", Linear<850, 650>, QLinearGradient(50, 50, 850, 650));
    Gradients("GradientRadial", Radial, QRadialGradient(450, 350, 400, 350, 270));
    Rows("OnePixelRows");
    bench::RunAll(argc, argv);
}
