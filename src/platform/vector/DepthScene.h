#pragma once
// Flat figures in space, seen from the front: what lies nearer hides what lies farther, in whatever order they come.

#include <cstdint>
#include <vector>

#include "platform/vector/Paint.h"
#include "platform/vector/Stroker.h"

namespace platform::vector
{

struct DepthPoint {
    double x, y; // on the pixels
    double z;    // what is nearer has less
};

struct DepthStyle {
    Paint paint = Paint::Solid(0);
    bool antialias = true;
    bool isFlat = false; // hides nothing and is hidden by nothing
    // Moves the figure back by what its depth changes over so many pixels, for lines to be drawn on it.
    double setBack = 0;
};

class DepthScene
{
public:
    void Clear();
    void AddPolygon(const DepthPoint* points, size_t count, const DepthStyle& style);
    void AddLine(const DepthPoint& from, const DepthPoint& to, double width, const StrokeStyle& stroke,
                 const DepthStyle& style);
    // Premultiplied pixels; the stride leads from a row to the one below it.
    void Draw(std::uint32_t background, std::uint32_t* pixels, std::ptrdiff_t stride, int width, int height) const;

private:
    struct Edge { // from the top down
        Point from, to;
        int direction;
    };
    // Where the figure lies: z + x * alongX + y * alongY.
    struct Plane {
        double z, alongX, alongY;
    };
    struct Figure {
        size_t firstEdge, edgeCount;
        Box bounds;
        Plane plane;
        DepthStyle style;
        bool isWinding;
    };
    class Band;
    class EdgeCollector;

    void AddEdge(Point from, Point to);
    void AddFigure(size_t firstEdge, const Plane& plane, const DepthStyle& style, bool isWinding);

    std::vector<Edge> m_edges;
    std::vector<Figure> m_figures;
};

}
