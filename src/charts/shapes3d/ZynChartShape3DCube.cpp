/*
 * Builds a box from its front outline, a centre depth and a depth, with either end narrowed if
 * wanted. SetBox is where the corners are made, and the rectangle and segment forms lead to it.
 * Corners 0 to 3 run top left, bottom left, bottom right, top right in front, and 4 to 7 repeat
 * them at the back; edges, side table and flipping rely on that numbering. The setters change
 * model corners alone, so view and screen points have to be set again afterwards.
 */
#include "charts/shapes3d/ZynChartShape3DCube.h"

#include <cmath>

#include "charts/series/ZynChartSeries.h"

IMPLEMENT_DYNCREATE(CZynChartShape3DCube, CZynChartShape3D)

CZynChartShape3DCube::CZynChartShape3DCube()
{
    InitSides();
}

CZynChartShape3DCube::CZynChartShape3DCube(const CZynPoint& topLeft, const CZynPoint& topRight,
                                           const CZynPoint& bottomLeft, const CZynPoint& bottomRight,
                                           double centerDepth, double depth)
    : CZynChartShape3DCube()
{
    // Uses the default upright direction without taper. To change those, set the members and call
    // SetBox again.
    SetBox(topLeft, topRight, bottomLeft, bottomRight, centerDepth, depth);
}

const CZynChartShape3D::Edges& CZynChartShape3DCube::GetEdges() const
{
    // Four edges in front, four at the back and four that join them.
    static const Edges edges{{0, 1}, {1, 2}, {2, 3}, {3, 0}, {4, 5}, {5, 6},
                             {6, 7}, {7, 4}, {0, 4}, {1, 5}, {3, 7}, {2, 6}};
    return edges;
}

const CZynDoubleMatrix& CZynChartShape3DCube::GetSideTable() const
{
    static const CZynDoubleMatrix table = [] {
        // The rows must stay in the order of the Side enum. Seen from outside an unflipped box,
        // each goes clockwise, and ComputeSides tells from this order which way a face looks.
        constexpr double corners[] = {4, 5, 6, 7,  // back
                                      0, 4, 7, 3,  // top
                                      1, 5, 4, 0,  // left
                                      3, 7, 6, 2,  // right
                                      2, 6, 5, 1,  // bottom
                                      1, 0, 3, 2}; // front
        CZynDoubleMatrix sides;
        sides.SetFromFlat(corners, 6, 4);
        return sides;
    }();
    return table;
}

void CZynChartShape3DCube::CopyFrom(const CZynChartShape3D& other)
{
    CZynChartShape3D::CopyFrom(other);
    const auto* cube = dynamic_cast<const CZynChartShape3DCube*>(&other);
    if (!cube)
        return;
    m_bVertical = cube->m_bVertical;
    m_dblTaper1 = cube->m_dblTaper1;
    m_dblTaper2 = cube->m_dblTaper2;
    m_bLeftAsBottom = cube->m_bLeftAsBottom;
    m_bLeftAsTop = cube->m_bLeftAsTop;
}

// The first four corners lie in front. An end that tapers is drawn in at both sides and in its depth.
void CZynChartShape3DCube::SetBox(const CZynPoint& topLeft, const CZynPoint& topRight, const CZynPoint& bottomLeft,
                                  const CZynPoint& bottomRight, double centerDepth, double depth)
{
    const double halfWidth = (topRight.x - topLeft.x) / 2, halfHeight = std::abs(topRight.y - bottomLeft.y) / 2;
    // A negative depth makes the box as deep as it is wide, while 0 makes it flat.
    const double halfDepth = depth >= 0 ? depth / 2 : halfWidth;
    const double across = m_bVertical ? halfWidth : halfHeight;
    // The first taper belongs to the top of an upright box or the left end of a lying one, the
    // second to the opposite end.
    const double first = m_dblTaper1 / 100, second = m_dblTaper2 / 100;

    CZynPoint corners[] = {topLeft, bottomLeft, bottomRight, topRight};
    double depths[4];
    for (int i = 0; i < 4; ++i) {
        const bool isTop = i == 0 || i == 3, isLeft = i < 2;
        const double taper = (m_bVertical ? isTop : isLeft) ? first : second;
        // Both corners of an end move towards its middle. At width 10 and taper 50, x = 0 and 10
        // become 2.5 and 7.5; at 100 they meet at 5.
        if (m_bVertical)
            corners[i].x += (isLeft ? 1 : -1) * across * taper;
        else
            corners[i].y += (isTop ? 1 : -1) * across * taper;
        // The depth shrinks at the same rate, so a taper of 100 ends in a point. With centre 10,
        // depth 4 and taper 50, this end reaches from 9 to 11.
        depths[i] = halfDepth * (1 - taper);
    }
    m_vertices.SetSize(8);
    for (int i = 0; i < 4; ++i) {
        m_vertices[i] = {corners[i].x, corners[i].y, centerDepth - depths[i]};
        m_vertices[i + 4] = {corners[i].x, corners[i].y, centerDepth + depths[i]};
    }
}

void CZynChartShape3DCube::SetBoxFromRect(const CZynRect& rect, double centerDepth, double depth)
{
    SetBox({rect.left, rect.top}, {rect.right, rect.top}, {rect.left, rect.bottom}, {rect.right, rect.bottom},
           centerDepth, depth);
}

void CZynChartShape3DCube::SetBoxFromSegment(const CZynPoint& from, const CZynPoint& to, double thickness,
                                             double centerDepth, double depth)
{
    // The thickness is measured straight up and down, not at right angles to a sloping segment.
    // For 4, the corners lie 2 above and 2 below each end.
    const CZynPoint half(0, thickness / 2);
    SetBox(from - half, to - half, from + half, to + half, centerDepth, depth);
}

// The faces turn to the other side with it.
void CZynChartShape3DCube::FlipVertices(BOOL topToBottom)
{
    if (m_vertices.GetSize() != 8)
        return;
    // Does the same for the front and back four: 0 with 1 and 2 with 3 for top to bottom,
    // otherwise 0 with 3 and 1 with 2. Mirroring reverses the turn of the corners, so the facing
    // must be computed anew.
    for (const int base : {0, 4}) {
        std::swap(m_vertices[base], m_vertices[base + (topToBottom ? 1 : 3)]);
        std::swap(m_vertices[base + (topToBottom ? 2 : 1)], m_vertices[base + (topToBottom ? 3 : 2)]);
    }
}

void CZynChartShape3DCube::ScaleDepth(double factor)
{
    // Scales from depth 0, not from the centre of the box: 9 and 11 with factor 2 become 18 and
    // 22, which moves the centre from 10 to 20.
    for (CZynPoint& vertex : m_vertices)
        vertex.z *= factor;
}

void CZynChartShape3DCube::GetSideColors(int side, const CZynBrush*& fill, const CZynBrush*& line,
                                         const double*& lineWidth)
{
    CZynChartShape3D::GetSideColors(side, fill, line, lineWidth);
    if (!fill || !m_brushes)
        return;
    const auto& brushes = m_brushes->brushes;
    switch (side) {
    case Top: fill = brushes[ZynSeriesTop]; break;
    case Bottom: fill = brushes[ZynSeriesBottom]; break;
    case Right: fill = brushes[ZynSeriesSide]; break;
    // If both flags are set, the bottom brush wins. Front and back keep the fill of the base
    // class.
    case Left: fill = brushes[m_bLeftAsBottom ? ZynSeriesBottom : m_bLeftAsTop ? ZynSeriesTop : ZynSeriesSide]; break;
    default: break;
    }
}
