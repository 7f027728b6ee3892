#pragma once
// An affine transform, or none.

#include <cfloat>

#include "graphics/ZynPoint.h"

// x' = x * m11 + y * m21 + dx, y' = x * m12 + y * m22 + dy
class CZynMatrix : public CObject
{
public:
    CZynMatrix() = default; // empty: no transform
    CZynMatrix(double m11, double m12, double m21, double m22, double dx, double dy);
    CZynMatrix(const CZynMatrix& other);
    CZynMatrix& operator=(const CZynMatrix& other);
    bool operator==(const CZynMatrix& other) const;

    BOOL IsEmpty() const { return !m_isSet; }
    void Reset();
    void SetIdentity() { Set(1, 0, 0, 1, 0, 0); }
    // Offsets up to 1 are taken as parts of the size of what is transformed.
    void SetTranslate(double dx, double dy);
    void SetScale(double sx, double sy = 0, double cx = 0, double cy = 0); // sy 0: as sx
    // With keepCenter the centre is only remembered, for whoever applies the matrix.
    void SetRotate(double degrees, double cx = 0, double cy = 0, BOOL keepCenter = FALSE);
    void SetSkew(double angleX, double angleY, double cx = 0, double cy = 0);
    void SetSkewX(double angle, double center = 0) { SetSkew(angle, 0, center, 0); }
    void SetSkewY(double angle, double center = 0) { SetSkew(0, angle, 0, center); }
    void Set(double m11, double m12, double m21, double m22, double dx, double dy);

    // otherAfter FALSE: the other matrix acts first, then this one.
    void Multiply(const CZynMatrix& other, BOOL otherAfter = FALSE);
    BOOL TransformPoint(CZynPoint& point) const;
    BOOL TransformPoints(CZynPoint* points, int count) const;

    BOOL HasReferencePoint() const { return m_reference != UnsetReference(); }
    const CZynPoint& GetReferencePoint() const { return m_reference; }
    void SetReferencePoint(const CZynPoint& point) { m_reference = point; }
    BOOL IsRelativeTranslation() const { return m_isRelative; }

    static constexpr CZynPoint UnsetReference() { return {-DBL_MAX, -DBL_MAX, 0}; }

    double m11 = 0, m12 = 0, m21 = 0, m22 = 0, dx = 0, dy = 0;

private:
    bool m_isSet = false;
    bool m_isRelative = false;
    CZynPoint m_reference = UnsetReference();
};
