#pragma once
// The basic shapes.

#include "svg/ZynSVGBase.h"

class CZynSVGRect : public CZynSVGBase
{
    DECLARE_DYNCREATE(CZynSVGRect)

public:
    CZynSVGRect() = default;
    CZynSVGRect(CZynSVGBase* parent, const CZynXmlElement& element);

    void CopyFrom(const CZynSVGBase& other) override;
    BOOL IsEqual(const CZynSVGBase& other) const override;
    BOOL Draw(CZynGraphicsManager* manager) override;
    CZynRect GetBoundingRect() const override { return {m_own.position, m_size}; }
    std::unique_ptr<CZynGeometry> CreateGeometry() const override;

private:
    CZynSize m_size;
    CZynSize m_radii; // of the corners
};

// Also the circle.
class CZynSVGEllipse : public CZynSVGBase
{
    DECLARE_DYNCREATE(CZynSVGEllipse)

public:
    CZynSVGEllipse() = default;
    CZynSVGEllipse(CZynSVGBase* parent, const CZynXmlElement& element);

    void CopyFrom(const CZynSVGBase& other) override;
    BOOL IsEqual(const CZynSVGBase& other) const override;
    BOOL Draw(CZynGraphicsManager* manager) override;
    CZynRect GetBoundingRect() const override { return GetEllipse().GetRect(); }
    std::unique_ptr<CZynGeometry> CreateGeometry() const override;

private:
    CZynEllipse GetEllipse() const { return {m_own.position, m_radii.cx, m_radii.cy}; }

    CZynSize m_radii;
};

class CZynSVGLine : public CZynSVGBase
{
    DECLARE_DYNCREATE(CZynSVGLine)

public:
    CZynSVGLine() = default;
    CZynSVGLine(CZynSVGBase* parent, const CZynXmlElement& element);

    void CopyFrom(const CZynSVGBase& other) override;
    BOOL IsEqual(const CZynSVGBase& other) const override;
    BOOL Draw(CZynGraphicsManager* manager) override;
    // From the first to the second point: right may be left of left.
    CZynRect GetBoundingRect() const override { return {m_own.position.x, m_end.x, m_own.position.y, m_end.y}; }

private:
    CZynPoint m_end;
};

// Also the polyline, which is open.
class CZynSVGPolygon : public CZynSVGBase
{
    DECLARE_DYNCREATE(CZynSVGPolygon)

public:
    CZynSVGPolygon() = default;
    CZynSVGPolygon(CZynSVGBase* parent, const CZynXmlElement& element, BOOL isClosed);

    void CopyFrom(const CZynSVGBase& other) override;
    BOOL IsEqual(const CZynSVGBase& other) const override;
    BOOL Draw(CZynGraphicsManager* manager) override;
    CZynRect GetBoundingRect() const override { return m_bounds; }
    std::unique_ptr<CZynGeometry> CreateGeometry() const override;
    const CZynGeometry* GetGeometry() const override { return &m_geometry; }

private:
    mutable CZynPolygonGeometry m_geometry; // others clip to it as it is
    CZynRect m_bounds;
};

namespace svg
{

// From one point to another, in degrees; leftward is -180.
double GetDirectionAngle(const CZynPoint& from, const CZynPoint& to);
// Reads the next two numbers, which are counted from the point where relative.
bool ReadPoint(const Words& words, size_t& index, CZynPoint& point, bool relative = false);

}
