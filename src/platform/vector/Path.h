#pragma once
// Transforms, and paths of lines and curves with what becomes of them on the pixels.

#include <vector>

#include "platform/vector/Direct2D.h"
#include "platform/vector/Rasterizer.h"

namespace platform::vector
{

using Matrix = D2D1_MATRIX_3X2_F;

inline Point Map(const Matrix& m, Point p)
{
    return {p.x * m._11 + p.y * m._21 + m._31, p.x * m._12 + p.y * m._22 + m._32};
}
Matrix Multiply(const Matrix& first, const Matrix& second); // `first` acts first
bool Invert(const Matrix& matrix, Matrix& inverse);
double ScaleOf(const Matrix& matrix); // of areas, as a length
bool IsAxisAligned(const Matrix& matrix);
bool IsSimilarity(const Matrix& matrix); // circles stay circles

struct Box {
    float left, top, right, bottom;

    bool IsEmpty() const { return !(left < right && top < bottom); }
    void Add(Point point)
    {
        left = point.x < left ? point.x : left;
        top = point.y < top ? point.y : top;
        right = point.x > right ? point.x : right;
        bottom = point.y > bottom ? point.y : bottom;
    }
};
constexpr Box NoBox{3.4e38f, 3.4e38f, -3.4e38f, -3.4e38f};
Box Intersect(const Box& a, const Box& b);
Box MapBox(const Matrix& matrix, const Box& box); // around the mapped corners
// The pixels that the box touches, within `limit`.
RECT PixelsOf(const Box& box, const RECT& limit);

// Figures of straight lines.
struct Polylines {
    struct Figure {
        size_t first, count;
        bool isClosed;
        bool isFilled;
    };
    std::vector<Point> points;
    std::vector<Figure> figures;

    const Point* PointsOf(const Figure& figure) const { return points.data() + figure.first; }
    Box Bounds() const;
};

class Path
{
public:
    void Begin(Point start, bool filled = true);
    void LineTo(Point point);
    void CurveTo(Point control1, Point control2, Point end);
    // An arc of an ellipse. Radii that can't reach the end grow until they do.
    void ArcTo(Point end, float radiusX, float radiusY, float rotation, bool clockwise, bool large);
    void End(bool closed);

    void AddRectangle(const Box& box);
    void AddEllipse(Point center, float radiusX, float radiusY);
    void AddRoundedRectangle(const Box& box, float radiusX, float radiusY);
    void AddPath(const Path& path, const Matrix& matrix);

    bool IsEmpty() const { return m_verbs.empty(); }
    bool IsRectangle() const; // one, with upright sides
    // Of the curves themselves, not of their control points.
    Box Bounds(const Matrix& matrix) const;
    // Straight lines that stay within `tolerance` of the curves, after the transform.
    void Flatten(const Matrix& matrix, double tolerance, Polylines& result) const;

    bool isWinding = false;

private:
    enum Verb : std::uint8_t { MoveFilled, MoveHollow, Line, Curve, EndOpen, EndClosed };
    std::vector<Verb> m_verbs;
    std::vector<Point> m_points;
};

bool Contains(const Polylines& lines, bool winding, Point point);

}
