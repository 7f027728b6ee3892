/*
 * Builds, combines and applies affine transforms in which a point is a row multiplied from the
 * left. The SetTranslate, SetScale, SetRotate and SetSkew builders go through Set, which first
 * resets everything, so the relative flag and the reference point must be written after that call.
 * A matrix that was never set counts as empty, and TransformPoints then returns FALSE and leaves
 * the points alone.
 */
#include "graphics/ZynMatrix.h"

#include <cmath>
#include <numbers>

CZynMatrix::CZynMatrix(double a, double b, double c, double d, double e, double f)
{
    Set(a, b, c, d, e, f);
}

CZynMatrix::CZynMatrix(const CZynMatrix& other) : CObject()
{
    *this = other;
}

// Written out field by field, so a new field must be added here and in operator==.
CZynMatrix& CZynMatrix::operator=(const CZynMatrix& other)
{
    m11 = other.m11;
    m12 = other.m12;
    m21 = other.m21;
    m22 = other.m22;
    dx = other.dx;
    dy = other.dy;
    m_isSet = other.m_isSet;
    m_isRelative = other.m_isRelative;
    m_reference = other.m_reference;
    return *this;
}

bool CZynMatrix::operator==(const CZynMatrix& other) const
{
    return m11 == other.m11 && m12 == other.m12 && m21 == other.m21 && m22 == other.m22 && dx == other.dx &&
           dy == other.dy && m_isSet == other.m_isSet && m_isRelative == other.m_isRelative &&
           m_reference == other.m_reference;
}

void CZynMatrix::Reset()
{
    *this = CZynMatrix();
}

void CZynMatrix::Set(double a, double b, double c, double d, double e, double f)
{
    Reset();
    m11 = a;
    m12 = b;
    m21 = c;
    m22 = d;
    dx = e;
    dy = f;
    m_isSet = true;
}

void CZynMatrix::SetTranslate(double x, double y)
{
    Set(1, 0, 0, 1, x, y);
    // Zero is no part, and -1 and 1 still are: (0.5, 0) is relative, (10, 0) is not.
    auto isPart = [](double value) { return value != 0 && std::abs(value) <= 1; };
    m_isRelative = isPart(x) || isPart(y);
}

void CZynMatrix::SetScale(double sx, double sy, double cx, double cy)
{
    if (sy == 0)
        sy = sx;
    // The offsets keep the centre in place: with sx 2 and cx 10, dx is -10, and x = 10 gives 20 -
    // 10 = 10.
    Set(sx, 0, 0, sy, cx - cx * sx, cy - cy * sy);
}

void CZynMatrix::SetRotate(double degrees, double cx, double cy, BOOL keepCenter)
{
    const double angle = degrees * std::numbers::pi / 180;
    const double c = std::cos(angle);
    const double s = std::sin(angle);
    if (keepCenter) {
        Set(c, s, -s, c, 0, 0);
        m_reference = {cx, cy};
    } else {
        // Positive angles turn clockwise on screen, as y points down: 90 degrees around (10, 0)
        // takes (20, 0) to (10, 10).
        Set(c, s, -s, c, cx - cx * c + cy * s, cy - cx * s - cy * c);
    }
}

void CZynMatrix::SetSkew(double angleX, double angleY, double cx, double cy)
{
    const double alongX = std::tan(angleX * std::numbers::pi / 180);
    const double alongY = std::tan(angleY * std::numbers::pi / 180);
    // Points shift in proportion to their distance from the centre: at 45 degrees along x, one 10
    // below cy moves 10 to the right.
    Set(1, alongY, alongX, 1, -cy * alongX, -cx * alongY);
}

void CZynMatrix::Multiply(const CZynMatrix& other, BOOL otherAfter)
{
    if (IsEmpty() || other.IsEmpty())
        return;
    // Copies, because the members are overwritten while the products still need them. Order
    // matters: scaling by 2 and then moving by 10 takes x = 5 to 20, the reverse order to 30.
    const CZynMatrix f = otherAfter ? *this : other;
    const CZynMatrix s = otherAfter ? other : *this;
    m11 = f.m11 * s.m11 + f.m12 * s.m21;
    m12 = f.m11 * s.m12 + f.m12 * s.m22;
    m21 = f.m21 * s.m11 + f.m22 * s.m21;
    m22 = f.m21 * s.m12 + f.m22 * s.m22;
    dx = f.dx * s.m11 + f.dy * s.m21 + s.dx;
    dy = f.dx * s.m12 + f.dy * s.m22 + s.dy;
}

BOOL CZynMatrix::TransformPoint(CZynPoint& point) const
{
    return TransformPoints(&point, 1);
}

BOOL CZynMatrix::TransformPoints(CZynPoint* points, int count) const
{
    if (IsEmpty() || count <= 0)
        return FALSE;
    for (int i = 0; i < count; ++i) {
        // Both are read first, since y' needs the old x.
        const double x = points[i].x;
        const double y = points[i].y;
        points[i].x = x * m11 + y * m21 + dx;
        points[i].y = x * m12 + y * m22 + dy;
    }
    return TRUE;
}
