/*
 * Stores points in a vector and adds polygon bounds, resizing and hit tests on top. Indexes are
 * not checked, so callers must keep them in range. A polygon's bounds are computed from its points
 * at each call unless a rectangle was set, and Inflate scales around the centre of those bounds.
 * The hit tests hand the raw points to the geometry functions and do not look at the bounds.
 */
#include "graphics/ZynPointsArray.h"

#include <algorithm>

#include "graphics/GeometryMath.h"

void CZynPointsArray::SetSize(int count, int growBy)
{
    // SetSize(10, 5) makes room for 15 points but holds 10.
    if (growBy > 0)
        m_points.reserve(size_t(count) + growBy);
    m_points.resize(count);
}

void CZynPointsArray::SetAtGrow(int index, const CZynPoint& point)
{
    // Fills any gap with zero points: index 5 in an array of 2 makes it 6 long, with 2 to 4 at the
    // origin.
    if (index >= GetSize())
        m_points.resize(index + 1);
    m_points[index] = point;
}

int CZynPointsArray::Add(const CZynPoint& point)
{
    m_points.push_back(point);
    return GetSize() - 1;
}

void CZynPointsArray::Append(const CZynPointsArray& points)
{
    // Appending an array to itself needs a copy, since a vector must not insert a range of its own
    // elements.
    const std::vector<CZynPoint> copy = &points == this ? m_points : std::vector<CZynPoint>();
    const std::vector<CZynPoint>& source = &points == this ? copy : points.m_points;
    m_points.insert(m_points.end(), source.begin(), source.end());
}

void CZynPointsArray::RemoveAt(int index, int count)
{
    m_points.erase(m_points.begin() + index, m_points.begin() + index + count);
}

void CZynPointsArray::InsertAt(int index, const CZynPoint& point, int count)
{
    m_points.insert(m_points.begin() + index, count, point);
}

void CZynPointsArray::Scale(const CZynPoint& center, double sx, double sy, double sz)
{
    for (CZynPoint& point : m_points)
        ScalePointAround(point, sx, sy, sz, center);
}

void CZynPointsArray::Serialize(CArchive& archive)
{
    if (archive.IsStoring()) {
        archive.WriteCount(m_points.size());
        for (const CZynPoint& point : m_points)
            archive << point.x << point.y << point.z;
        return;
    }
    // Each stored point is three doubles, hence 24 bytes. The x, y, z order must match the writing
    // branch.
    m_points.resize(archive.ReadCount(3 * sizeof(double)));
    for (CZynPoint& point : m_points)
        archive >> point.x >> point.y >> point.z;
}

void CZynPolygon::SetPoints(const POINT* points, int count, BOOL halfPixel)
{
    SetSize(0);
    for (int i = 0; i < count; ++i)
        Add(points[i]);
    // Taken once, before any point moves, so that all points are compared with the same middle.
    const CZynPoint center = GetBoundsRect().CenterPoint();
    if (!halfPixel || center == CZynPoint())
        return;
    // With x from 0 to 10 the middle is 5: 0 becomes 0.5, 10 becomes 9.5, and 5 stays.
    auto inward = [](double& value, double middle) { value += value < middle ? 0.5 : value > middle ? -0.5 : 0; };
    for (CZynPoint& point : *this) {
        inward(point.x, center.x);
        inward(point.y, center.y);
    }
}

CZynRect CZynPolygon::GetBoundsRect() const
{
    // An all-zero m_bounds stands for not set.
    if (m_bounds != CZynRect() || IsEmpty())
        return m_bounds;
    // Starts from the first point, as a zero rectangle would always pull the origin into the
    // bounds.
    CZynRect rect(GetAt(0).x, GetAt(0).x, GetAt(0).y, GetAt(0).y);
    for (const CZynPoint& point : *this) {
        rect.left = std::min(rect.left, point.x);
        rect.right = std::max(rect.right, point.x);
        rect.top = std::min(rect.top, point.y);
        rect.bottom = std::max(rect.bottom, point.y);
    }
    return rect;
}

void CZynPolygon::Inflate(double dx, double dy)
{
    const CZynRect bounds = GetBoundsRect();
    // Bounds 20 wide and dx 5 give the factor 5 / 10 + 1 = 1.5, so 30 wide, 5 more on each side.
    // Empty bounds are skipped, which also avoids dividing by zero.
    if (!bounds.IsRectEmpty())
        Scale(bounds.CenterPoint(), dx / (bounds.Width() / 2) + 1, dy / (bounds.Height() / 2) + 1);
}

BOOL CZynPolygon::PtInPolygon(const CZynPoint& point) const
{
    return IsPointInPolygon(GetData(), GetSize(), point);
}

BOOL CZynPolygon::PtNearOutline(const CZynPoint& point, double tolerance, BOOL closed) const
{
    return IsPointNearPolyline(GetData(), GetSize(), point, tolerance, closed);
}
