#pragma once
// Angles, hit tests, clipping and small matrices, for everything that draws or is clicked. Unless a name says
// otherwise only x and y count.

#include "graphics/ZynPointsArray.h"

double NormalizeAngleRad(double angle); // [0, 2 pi)
double NormalizeAngleDeg(double angle); // [0, 360)
// TRUE when the way from a to b is at most the tolerance: counter-clockwise, or clockwise with `reverse`. Whole turns
// count as equal.
BOOL AreAnglesEqual(double a, double b, BOOL reverse, double tolerance);

double DotProduct2D(const CZynPoint& a, const CZynPoint& b);
BOOL NormalizeVector2D(const CZynPoint& vector, CZynPoint& result);
BOOL ProjectVector2D(const CZynPoint& direction, const CZynPoint& vector, CZynPoint& result);
BOOL ProjectPointOnLine(const CZynPoint& a, const CZynPoint& b, const CZynPoint& point, CZynPoint& result);

enum ZynSegmentHit { ZynSegmentMissed = 0, ZynSegmentHit = 1, ZynSegmentBeforeStart = 2, ZynSegmentBehindEnd = 3 };
int IsPointNearSegment(const CZynPoint& a, const CZynPoint& b, const CZynPoint& point, double tolerance);
int HitTestSegmentPerpendicular(const CZynPoint& a, const CZynPoint& b, const CZynPoint& point, double tolerance);
BOOL IsPointNearPolyline(const CZynPoint* points, int count, const CZynPoint& point, double tolerance, BOOL closed);
BOOL IsPointInPolygon(const CZynPoint* points, int count, const CZynPoint& point); // even-odd
inline BOOL IsPointInPointList(const CZynPoint* points, int count, const CZynPoint& point)
{
    return IsPointInPolygon(points, count, point);
}
BOOL IsPointInEllipse(const CZynPoint& center, double radiusX, double radiusY, const CZynPoint& point);
// Angles in radians, clockwise on the screen.
BOOL IsPointInPieSector(const CZynRect& rect, double start, double finish, const CZynPoint& point, double innerRatio);

void ScalePointAround(CZynPoint& point, double sx, double sy, double sz, const CZynPoint& center);
int GetClipOutcode(const CZynRect& rect, const CZynPoint& point); // 1 left, 2 right, 4 above, 8 below
// The points come back exchanged: first the end on the second one's side.
BOOL ClipLineToRect(const CZynRect& rect, CZynPoint& p1, CZynPoint& p2);
// How many pieces lie outside. The second one needs somewhere to go, else it is left out.
int SubtractRectFromSegment(const CZynRect& rect, CZynPoint& p1, CZynPoint& p2, CZynPoint* second1 = nullptr,
                            CZynPoint* second2 = nullptr);
BOOL GetSegmentEntryPoint(const CZynRect& rect, const CZynPoint& p1, const CZynPoint& p2, CZynPoint& result);
BOOL IntersectSegments(const CZynPoint& p1, const CZynPoint& p2, const CZynPoint& q1, const CZynPoint& q2,
                       CZynPoint& result);
int FindPointIndex(const CZynPoint* points, int count, const CZynPoint& point);
int FindPointIndex(const CZynPointsArray& points, const CZynPoint& point);
BOOL AddUniquePoint(CZynPoint* points, int& count, const CZynPoint& point);
BOOL AddUniquePoint(CZynPointsArray& points, const CZynPoint& point);
BOOL GetPolygonIntersectionCenter(const CZynPolygon& a, const CZynPolygon& b, CZynPoint& center);
// The result needs room for 14 points.
BOOL IntersectTriangles(const CZynPoint* a, const CZynPoint* b, CZynPoint* result, int& count);

// The size of a box around a turned one.
CZynSize GetRotatedExtent(double degrees, const CZynSize& size);
double RoundToDecimals(double value, int decimals);
double GetTileSize(double width, double height, int count); // of the largest squares that fit

// 4 x 4 matrices of 16 doubles in rows; points are rows multiplied from the left.
void MultiplyMatrix4x4(const double* a, const double* b, double* result);
CZynPoint TransformPoint4x4(const double* matrix, const CZynPoint& point);
double GetDeterminant(const double* matrix, int order); // of the leading block
BOOL InvertMatrix4x4(double* matrix);                   // FALSE, and nothing changed, when there is no inverse
void GetPlaneNormal(const CZynPoint& p1, const CZynPoint& p2, const CZynPoint& p3, double normal[4]);
// a x + b y + c z + d = 0
void GetPlaneEquation(const CZynPoint& p1, const CZynPoint& p2, const CZynPoint& p3, double plane[4]);
void GetPlaneEquation(const CZynPointsArray& points, double plane[4]);
