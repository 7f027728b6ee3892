/*
 * Keeps the coordinates of each kind of shape, while the fill rule and the transform sit in the
 * common base. A manager receives a shape as a const CZynGeometry and makes a native object from
 * it, which then stays with the shape as its resource. The simple shapes wrap one value, polygons
 * and splines hold an array of points, and a path has a start and a list of segments that it owns.
 * A group merely points to shapes that belong to others. Polygons, splines, paths and groups can
 * also give their outline in pixels through GetPathPoints.
 */
#pragma once
// Shapes that a graphics manager fills, outlines, clips to, combines and hit-tests.

#include "graphics/ZynGraphicsResource.h"
#include "graphics/ZynMatrix.h"
#include "graphics/ZynPointsArray.h"

class CDC;

// Managers take shapes by this type, so the real kind has to be found at run time; the MFC class
// information from DECLARE_DYNAMIC makes that possible with IsKindOf. A new shape needs the macro
// too, with its IMPLEMENT_DYNAMIC in one source file.
class CZynGeometry : public CZynGraphicsResource
{
    DECLARE_DYNAMIC(CZynGeometry)

public:
    // Of what a manager makes of the shape: with its transform, without lines around it.
    virtual CZynRect GetBoundingRect() const;
    virtual void Scale(double sx, double sy, const CZynPoint& center);
    virtual void Offset(const CZynPoint& offset);
    // The outline in whole pixels, one count for each figure. Rectangles and ellipses have none, nor have open shapes.
    virtual void GetPathPoints(std::vector<POINT>& points, std::vector<int>& counts, BOOL toDevice = FALSE,
                               CDC* dc = nullptr) const;

    BOOL IsWinding() const { return m_isWinding; }
    void SetWinding(BOOL winding); // FALSE: alternate
    const CZynMatrix& GetTransform() const { return m_transform; }
    void SetTransform(const CZynMatrix& transform);

protected:
    void CopyBase(const CZynGeometry& other);

private:
    // Winding fills where the outlines run round a point a net number of times other than 0;
    // alternate fills where a ray from the point crosses an odd number of edges. With one square
    // inside another, both drawn in the same direction, the middle counts 2: filled under winding,
    // a hole under alternate.
    BOOL m_isWinding = TRUE;
    // Kept beside the coordinates and not worked into them: getters such as GetRect give the shape
    // without it, whereas GetBoundingRect includes it.
    CZynMatrix m_transform;
};

// The rectangle can be read by const reference but changed just through SetRect, Scale and Offset,
// which keeps changes inside the class. The rounded rectangle and the ellipse below are built in
// the same way.
class CZynRectangleGeometry : public CZynGeometry
{
    DECLARE_DYNAMIC(CZynRectangleGeometry)

public:
    CZynRectangleGeometry() = default;
    // Not explicit, so a CZynRect converts by itself where a CZynRectangleGeometry is expected. A
    // parameter of the base type CZynGeometry doesn't allow that; there the shape has to be named,
    // as SetClipRect does.
    CZynRectangleGeometry(const CZynRect& rect) : m_rect(rect) {}

    const CZynRect& GetRect() const { return m_rect; }
    void SetRect(const CZynRect& rect);

    BOOL IsNull() const override;
    void Scale(double sx, double sy, const CZynPoint& center) override;
    void Offset(const CZynPoint& offset) override;

private:
    CZynRect m_rect;
};

class CZynRoundedRectangleGeometry : public CZynGeometry
{
    DECLARE_DYNAMIC(CZynRoundedRectangleGeometry)

public:
    CZynRoundedRectangleGeometry() = default;
    CZynRoundedRectangleGeometry(const CZynRoundedRect& rect) : m_rect(rect) {}

    const CZynRoundedRect& GetRoundedRect() const { return m_rect; }
    void SetRoundedRect(const CZynRoundedRect& rect);

    BOOL IsNull() const override;
    void Scale(double sx, double sy, const CZynPoint& center) override;
    void Offset(const CZynPoint& offset) override;

private:
    CZynRoundedRect m_rect;
};

class CZynEllipseGeometry : public CZynGeometry
{
    DECLARE_DYNAMIC(CZynEllipseGeometry)

public:
    CZynEllipseGeometry() = default;
    CZynEllipseGeometry(const CZynEllipse& ellipse) : m_ellipse(ellipse) {}

    const CZynEllipse& GetEllipse() const { return m_ellipse; }
    void SetEllipse(const CZynEllipse& ellipse);

    BOOL IsNull() const override;
    void Scale(double sx, double sy, const CZynPoint& center) override;
    void Offset(const CZynPoint& offset) override;

private:
    CZynEllipse m_ellipse;
};

// The same array means different things as straight lines and as curves, so the points, the
// closing and the curve kind are set together in SetPoints.
class CZynPolygonGeometry : public CZynGeometry
{
    DECLARE_DYNAMIC(CZynPolygonGeometry)

public:
    // An array of n Bezier curves has 3n + 1 points, because the end of one curve is the start of
    // the next: 4 points for one curve, 7 for two.
    enum CurveKind { Straight = 0, Bezier = 1 }; // a start, then two control points and an end for each curve

    CZynPolygonGeometry() = default;
    CZynPolygonGeometry(const CZynPointsArray& points, BOOL closed = TRUE, int curveKind = Straight);

    void SetPoints(const CZynPointsArray& points, BOOL closed = TRUE, int curveKind = Straight);
    void Clear();
    const CZynPolygon& GetPoints() const { return m_points; }
    BOOL IsClosed() const { return m_isClosed; }
    int GetCurveKind() const { return m_curveKind; }
    BOOL IsEqual(const CZynPolygonGeometry& other) const;

    BOOL IsNull() const override;
    void Scale(double sx, double sy, const CZynPoint& center) override;
    void Offset(const CZynPoint& offset) override;
    // Default arguments follow the type of the pointer, not that of the object. The overrides
    // therefore repeat the base's values; with others, the same call would act differently through
    // a base pointer.
    void GetPathPoints(std::vector<POINT>& points, std::vector<int>& counts, BOOL toDevice = FALSE,
                       CDC* dc = nullptr) const override;

private:
    CZynPolygon m_points;
    BOOL m_isClosed = TRUE;
    int m_curveKind = Straight;
};

// A smooth curve through points, kept as Bezier points: a start, then two control points and an end for each curve.
class CZynSplineGeometry : public CZynGeometry
{
    DECLARE_DYNAMIC(CZynSplineGeometry)

public:
    enum Kind { Hermite = 0, ChordLength = 1 };

    CZynSplineGeometry() = default;
    CZynSplineGeometry(const CZynPointsArray& points, int kind = ChordLength, BOOL closed = TRUE, double tension = 0,
                       double bias = 0, double continuity = 0);

    // The last three, from -1 to 1, shape Hermite curves. A closed curve's last point repeats the first.
    void SetPoints(const CZynPointsArray& points, int kind = ChordLength, BOOL closed = TRUE, double tension = 0,
                   double bias = 0, double continuity = 0);
    void Clear();
    // Not the points that SetPoints was given but the Bezier points worked out from them. Passing
    // these back to SetPoints would run a new curve through the control points as well.
    const CZynPointsArray& GetPoints() const { return m_points; }
    BOOL IsClosed() const { return m_isClosed; }

    BOOL IsNull() const override;
    void Scale(double sx, double sy, const CZynPoint& center) override;
    void Offset(const CZynPoint& offset) override;
    void GetPathPoints(std::vector<POINT>& points, std::vector<int>& counts, BOOL toDevice = FALSE,
                       CDC* dc = nullptr) const override;

private:
    CZynPointsArray m_points;
    BOOL m_isClosed = TRUE;
};

// --- Paths of segments

class CZynSegment : public CObject
{
    DECLARE_DYNAMIC(CZynSegment)

public:
    // A path holds its segments by the base type, so this is the way to copy one without knowing
    // its kind. A new kind has to override it, since the base gives null.
    virtual CZynSegment* Clone() const { return nullptr; } // the caller owns it
    // The argument has the base type because a path mixes kinds, and two paths may have different
    // ones at the same place.
    virtual BOOL IsEqual(const CZynSegment& other) const;
    virtual void Scale(double sx, double sy, const CZynPoint& center);
    virtual void Offset(const CZynPoint& offset);

    // The start isn't stored: it is the end of the segment before, or the path's own start. That
    // is why an arc has to be told its start in GetCenter.
    CZynPoint m_point; // where the segment ends

protected:
    // Protected, so that only derived kinds can be created.
    CZynSegment() = default;
    CZynSegment(const CZynPoint& point) : m_point(point) {}
};

// Has nothing beyond the end point, so the base's comparing, scaling and moving serve it
// unchanged.
class CZynLineSegment : public CZynSegment
{
    DECLARE_DYNAMIC(CZynLineSegment)

public:
    CZynLineSegment(const CZynPoint& point) : CZynSegment(point) {}
    CZynSegment* Clone() const override { return new CZynLineSegment(m_point); }
};

// The control points are positions like the end, so scaling and moving must take all three along;
// if one stayed behind, the curve would change its form.
class CZynBezierSegment : public CZynSegment
{
    DECLARE_DYNAMIC(CZynBezierSegment)

public:
    CZynBezierSegment(const CZynPoint& control1, const CZynPoint& control2, const CZynPoint& end)
        : CZynSegment(end), m_control1(control1), m_control2(control2)
    {
    }
    CZynSegment* Clone() const override { return new CZynBezierSegment(m_control1, m_control2, m_point); }
    BOOL IsEqual(const CZynSegment& other) const override;
    void Scale(double sx, double sy, const CZynPoint& center) override;
    void Offset(const CZynPoint& offset) override;

    CZynPoint m_control1;
    CZynPoint m_control2;
};

// Described by its end, radii and two flags, as in SVG paths, instead of by a centre and angles.
// Offset isn't overridden, because moving an arc leaves its radii, direction and rotation as they
// are.
class CZynArcSegment : public CZynSegment
{
    DECLARE_DYNAMIC(CZynArcSegment)

public:
    CZynArcSegment(const CZynPoint& end, const CZynSize& radii, BOOL clockwise, BOOL largeArc, double rotation);
    CZynSegment* Clone() const override;
    BOOL IsEqual(const CZynSegment& other) const override;
    void Scale(double sx, double sy, const CZynPoint& center) override;

    // The ellipse that the arc from `start` runs along. Radii that are too small come back enlarged; a radius of 0
    // gives radii 0.
    CZynPoint GetCenter(const CZynPoint& start, CZynSize& radii) const;

    // As asked for, which may be too small for the distance. From (0, 0) to (10, 0) no circle of
    // radius 3 reaches both points; the smallest that does has radius 5 and its centre at (5, 0).
    // GetCenter is const and enlarges the caller's copy, not this field.
    CZynSize m_radii;
    // Two ellipses of the same radii generally pass through both end points, and each is cut into
    // a short and a long arc. This flag and the next pick one of the four.
    BOOL m_isClockwise;
    BOOL m_isLargeArc;
    double m_rotation; // degrees
};

// Holds its segments by unique_ptr, so a path can't be copied by assignment; CopyFrom is there for
// that.
class CZynComplexGeometry : public CZynGeometry
{
    DECLARE_DYNAMIC(CZynComplexGeometry)

public:
    CZynComplexGeometry() = default;
    CZynComplexGeometry(const CZynPoint& start, BOOL closed = TRUE) : m_start(start), m_isClosed(closed) {}

    // Segments are only taken after the start.
    void SetStart(const CZynPoint& point);
    void AddLine(const CZynPoint& point);
    void AddBezier(const CZynPoint& control1, const CZynPoint& control2, const CZynPoint& end);
    void AddArc(const CZynPoint& end, const CZynSize& radii, BOOL clockwise = TRUE, BOOL largeArc = FALSE,
                double rotation = 0);
    void AddPoints(const CZynPointsArray& points, BOOL bezier = FALSE);
    void SetClosed(BOOL closed);
    void Clear();
    void CopyFrom(const CZynComplexGeometry& other);

    const CZynPoint& GetStart() const { return m_start; }
    // The point (-1, -1, 0) stands for "no start yet" in place of a separate flag, so it is
    // reserved and can't serve as a real start.
    BOOL HasStart() const { return m_start != UnsetStart(); }
    BOOL IsClosed() const { return m_isClosed; }
    // The list is const but the segments in it are not: a change made through one of these
    // pointers goes past the geometry unnoticed. The pointers are valid as long as the path keeps
    // the segments.
    const std::vector<std::unique_ptr<CZynSegment>>& GetSegments() const { return m_segments; }
    BOOL IsEqual(const CZynComplexGeometry& other) const;

    // A start alone still counts as empty, since only segments give something to draw.
    virtual BOOL IsEmptyPath() const { return m_segments.empty(); }
    BOOL IsNull() const override;
    void Scale(double sx, double sy, const CZynPoint& center) override;
    void Offset(const CZynPoint& offset) override;
    void GetPathPoints(std::vector<POINT>& points, std::vector<int>& counts, BOOL toDevice = FALSE,
                       CDC* dc = nullptr) const override;

    static constexpr CZynPoint UnsetStart() { return {-1, -1, 0}; }

protected:
    CZynPoint m_start = UnsetStart();
    std::vector<std::unique_ptr<CZynSegment>> m_segments;
    BOOL m_isClosed = TRUE;
};

// Several shapes that are filled as one. They stay the caller's and must outlive the group's use.
class CZynGeometryGroup : public CZynGeometry
{
    DECLARE_DYNAMIC(CZynGeometryGroup)

public:
    void AddGeometry(CZynGeometry* geometry);
    void RemoveAll();
    const std::vector<CZynGeometry*>& GetGeometries() const { return m_geometries; }

    void Destroy(BOOL detach = TRUE) override;
    void Scale(double sx, double sy, const CZynPoint& center) override;
    void Offset(const CZynPoint& offset) override;
    void GetPathPoints(std::vector<POINT>& points, std::vector<int>& counts, BOOL toDevice = FALSE,
                       CDC* dc = nullptr) const override;

private:
    // Pointers to the base type, so a group can mix kinds of shapes and even hold another group.
    std::vector<CZynGeometry*> m_geometries;
};
