#pragma once
// Curves of straight pieces through control points, and colour tables made of them.

#include <vector>

#include "platform/platform.h"

class CZynToneCurve
{
public:
    void SetRange(double minX, double maxX, double step); // removes the points
    void AddPoint(double x, double y);                    // in place of one at the same x
    // Fills in the curve's values from minX to maxX; returns the number of control points, 0 when there is no curve.
    int Evaluate(std::vector<double>& values) const;
    void Serialize(CArchive& archive);

    double dMinX = 0;
    double dMaxX = 255;
    double dStep = 1;
    double dMinY = 0;
    double dMaxY = 255;

private:
    struct Point {
        double x, y;
    };
    std::vector<Point> m_points; // by x
};

class CZynColorCurves
{
public:
    explicit CZynColorCurves(int count);

    void BuildTable();

    int nCount; // up to 256
    CZynToneCurve red;
    CZynToneCurve green;
    CZynToneCurve blue;
    std::vector<BYTE> pTable; // four bytes each: blue, green, red, 0
};
