#pragma once
// Turns the edges of closed figures into rows of coverage. The coverage is the exact area, so figures that share an
// edge cover its pixels completely between them.

#include <cstdint>
#include <vector>

#include "platform/base/Types.h"

namespace platform::vector
{

struct Point {
    float x, y;
};

// Directions on the pixels, a bit for each eighth of the circle. An edge has one, a corner several.
using Sides = std::uint8_t;
constexpr Sides Opposite(Sides sides)
{
    return Sides(sides << 4 | sides >> 4);
}

// Takes what a figure covers, row by row from the top and from left to right.
class SpanSink
{
public:
    virtual void Run(int y, int x, int length, std::uint8_t coverage) = 0;
    // `sides`, when the rasterizer keeps them, tells for each pixel to which sides of the edges in it the figure lies,
    // or the opposite ones when it IsReversed.
    virtual void Mask(int y, int x, int length, const std::uint8_t* coverage, const Sides* sides) = 0;

protected:
    ~SpanSink() = default;
};

class Rasterizer
{
public:
    // Only pixels in the box are covered; edges may leave it. Every Begin is followed by a Sweep.
    void Begin(const RECT& box, bool antialias, bool keepSides = false);
    void AddLine(Point from, Point to);
    // The figure's points, closed by a line from the last to the first.
    void AddFigure(const Point* points, size_t count);
    void Sweep(bool winding, SpanSink& sink);
    // The figures run the other way round and lie on the other side of their edges.
    bool IsReversed() const { return m_area < 0; }

private:
    static constexpr int BlockSize = 4;

    void AddLevel(double x0, double x1, double y);
    void AddExact(int x0, int y0, int x1, int y1, int sign);
    void AddCenters(double x0, double y0, double x1, double y1, int sign);
    struct Row;
    Row RowAt(int row);
    void AddRow(const Row& row, int y, int x0, int x1, int height, std::int64_t rise);
    void AddLongRow(int y, int x0, int x1, int height, std::int64_t rise); // through several cells
    void SweepRow(int row, bool winding, SpanSink& sink);
    int Accumulate(size_t first, int count, int sum, bool winding);

    RECT m_box{};
    int m_width = 0;
    int m_height = 0;
    int m_pitch = 0;
    int m_words = 0;
    bool m_antialias = true;
    bool m_keepSides = false;
    Sides m_side = 0;
    int m_firstRow = 0;
    int m_lastRow = -1;
    double m_area = 0;

    // Changes of coverage from one pixel to the next; all zero between Sweep and Begin.
    std::vector<int> m_cells;
    std::vector<std::uint64_t> m_marks; // a bit for each block of cells that was touched; the rest is skipped
    std::vector<Sides> m_sides;
    std::vector<std::uint8_t> m_coverage; // of a row's part, and the sides there
    std::vector<Sides> m_spanSides;
};

}
