#pragma once
// Paths made from a few parameters: rectangles, diamonds, crosses, regular polygons, stars.

#include "graphics/ZynGeometry.h"

// The path is made at its next use after a parameter has changed.
class CZynShapeGeometry : public CZynComplexGeometry
{
    DECLARE_DYNAMIC(CZynShapeGeometry)

public:
    void SetCenter(const CZynPoint& center);
    void SetSize(const CZynSize& halfExtents);
    void SetAngle(double degrees); // counter-clockwise
    const CZynPoint& GetCenter() const { return m_center; }
    const CZynSize& GetSize() const { return m_size; }
    double GetAngle() const { return m_angle; }
    virtual void Reset();

    // TRUE when there is a path now.
    virtual BOOL BuildShape() = 0;
    virtual BOOL GetPoints(CZynPointsArray& points) const;

    void ResetHandle() override;
    void Scale(double sx, double sy, const CZynPoint& center) override;
    void Offset(const CZynPoint& offset) override;

protected:
    template <class Value>
    void Change(Value& member, const Value& value)
    {
        if (member == value)
            return;
        member = value;
        ResetHandle();
    }
    void SetPath(const std::vector<CZynPoint>& points);
    BOOL FinishShape(BOOL addClosingLine = TRUE);

    CZynPoint m_center;
    CZynSize m_size; // half the width and the height
    double m_angle = 0;
};

class CZynShapeBasicGeometry : public CZynShapeGeometry
{
    DECLARE_DYNAMIC(CZynShapeBasicGeometry)

public:
    enum ShapeType { Rectangle, Ellipse, Diamond, Triangle, Parallelogram, Trapezoid, Cross };

    void SetShapeType(int type) { Change(m_type, type); }
    void SetPercentage(double percentage);
    int GetShapeType() const { return m_type; }
    double GetPercentage() const { return m_percentage; }
    void Reset() override;
    BOOL BuildShape() override;

private:
    int m_type = Rectangle;
    double m_percentage = 0;
};

class CZynShapePolygonGeometry : public CZynShapeGeometry
{
    DECLARE_DYNAMIC(CZynShapePolygonGeometry)

public:
    // The inner corners are so many percent outside the ellipse, or outside the middles of the edges; below 0 inside.
    enum StarMode { NoStar = 0, InnerFromEdges = 1, InnerFromEllipse = 2 };

    void SetSides(int sides);
    void SetStartAngle(double degrees) { Change(m_startAngle, degrees); }
    void SetStarMode(int mode, double innerPercentage = 0, double innerRotation = 0);
    int GetSides() const { return m_sides; }
    double GetStartAngle() const { return m_startAngle; }
    void Reset() override;
    BOOL BuildShape() override;

private:
    int m_sides = 3;
    double m_startAngle = 0;
    int m_starMode = NoStar;
    double m_innerPercentage = 0;
    double m_innerRotation = 0;
};

class CZynShapeStarGeometry : public CZynShapePolygonGeometry
{
    DECLARE_DYNAMIC(CZynShapeStarGeometry)

public:
    CZynShapeStarGeometry() { Reset(); }
    void SetDepth(double percentage);
    double GetDepth() const { return m_depth; }
    void Reset() override;
    BOOL BuildShape() override;

private:
    double m_depth = 50;
};
