#pragma once
// Outlines of lines with their ends, corners and dashes.

#include <vector>

#include "platform/vector/Path.h"

namespace platform::vector
{

struct StrokeStyle {
    D2D1_CAP_STYLE startCap = D2D1_CAP_STYLE_FLAT;
    D2D1_CAP_STYLE endCap = D2D1_CAP_STYLE_FLAT;
    D2D1_CAP_STYLE dashCap = D2D1_CAP_STYLE_FLAT;
    D2D1_LINE_JOIN join = D2D1_LINE_JOIN_MITER;
    float miterLimit = 10;
    float dashOffset = 0;
    std::vector<float> dashes; // dash, gap... in line widths; empty: solid

    // How far a line can reach from the points it runs through, in line widths.
    float Reach() const;
};

// Where the outline's edges go. They come in any order and close to figures that all run the same way round.
class EdgeSink
{
public:
    virtual void Edge(Point from, Point to) = 0;

protected:
    ~EdgeSink() = default;
};

class Stroker
{
public:
    // `tolerance` is how far round parts may be from true.
    Stroker(const StrokeStyle& style, double width, double tolerance, EdgeSink& sink);

    void Stroke(const Polylines& lines);

private:
    struct Vector {
        double x, y;
    };
    void StrokeDashes(const Point* points, size_t count, bool isClosed);
    void StrokeLine(const Point* points, size_t count, bool isClosed, D2D1_CAP_STYLE startCap, D2D1_CAP_STYLE endCap,
                    Vector direction);
    void Start(Point point, Vector direction, D2D1_CAP_STYLE cap);
    void Finish(Point point, Vector direction, D2D1_CAP_STYLE cap);
    void Join(Point point, Vector before, Vector after, double lengthBefore, double lengthAfter);
    void Left(double x, double y);
    void Right(double x, double y);
    void RoundLeft(Point center, Vector from, Vector to);
    void RoundRight(Point center, Vector from, Vector to);

    const StrokeStyle& m_style;
    const double m_half; // of the width
    double m_roundStep;  // the angle that one straight piece of a round part may span
    EdgeSink& m_sink;
    Point m_left{};
    Point m_right{};
    std::vector<Point> m_clean;
};

}
