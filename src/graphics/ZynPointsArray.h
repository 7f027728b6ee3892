#pragma once
// Arrays of points, and polygons with their hit tests.

#include <vector>

#include "graphics/ZynRect.h"

class CZynPointsArray : public CObject
{
public:
    CZynPointsArray() = default;
    CZynPointsArray(const CZynPoint* points, int count) : m_points(points, points + count) {}
    CZynPointsArray(std::initializer_list<CZynPoint> points) : m_points(points) {}
    CZynPointsArray(const CZynPointsArray& other) : CObject(), m_points(other.m_points) {}
    CZynPointsArray& operator=(const CZynPointsArray& other)
    {
        m_points = other.m_points;
        return *this;
    }

    int GetSize() const { return int(m_points.size()); }
    int GetCount() const { return GetSize(); }
    BOOL IsEmpty() const { return m_points.empty(); }
    CZynPoint* GetData() { return m_points.data(); }
    const CZynPoint* GetData() const { return m_points.data(); }
    CZynPoint GetAt(int index) const { return m_points[index]; }
    CZynPoint& operator[](int index) { return m_points[index]; }
    const CZynPoint& operator[](int index) const { return m_points[index]; }
    auto begin() { return m_points.begin(); }
    auto end() { return m_points.end(); }
    auto begin() const { return m_points.begin(); }
    auto end() const { return m_points.end(); }

    // New points are (0, 0, 0). A growBy above 0 makes room for that many more.
    void SetSize(int count, int growBy = -1);
    void SetAt(int index, const CZynPoint& point) { m_points[index] = point; }
    void SetAtGrow(int index, const CZynPoint& point);
    int Add(const CZynPoint& point);
    void Append(const CZynPointsArray& points);
    void RemoveAll() { m_points.clear(); }
    void RemoveAt(int index, int count = 1);
    void InsertAt(int index, const CZynPoint& point, int count = 1);

    void Scale(const CZynPoint& center, double sx, double sy, double sz = 1);

    void Serialize(CArchive& archive) override;

private:
    std::vector<CZynPoint> m_points;
};

class CZynPolygon : public CZynPointsArray
{
public:
    using CZynPointsArray::CZynPointsArray;
    CZynPolygon() = default;
    CZynPolygon(const CZynPointsArray& points) : CZynPointsArray(points) {}

    // halfPixel moves every point half a pixel towards the middle, so that a line along the edge stays inside.
    void SetPoints(const POINT* points, int count, BOOL halfPixel = FALSE);

    // What was set, else the rectangle around the points.
    CZynRect GetBoundsRect() const;
    void SetBoundsRect(const CZynRect& bounds) { m_bounds = bounds; }
    // Scales the points so that the bounds grow by dx at the left and the right and by dy above and below.
    void Inflate(double dx, double dy);

    BOOL PtInPolygon(const CZynPoint& point) const;
    BOOL PtNearOutline(const CZynPoint& point, double tolerance, BOOL closed) const;

private:
    CZynRect m_bounds;
};
