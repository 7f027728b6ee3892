#pragma once

// The values at which an axis has its marks, one after the other. Each is computed from the first one, so that no error
// adds up; where steps are smaller than pixels, or too small for the numbers, the walk still ends.

#include <vector>

#include "charts/axes/ZynChartAxis.h"

// How far marks of hours, minutes or seconds stand apart that are as round as those of a clock: at least so far, a
// multiple of the unit unless that is 0, and two of them in the range. In days; 0: there are none.
double GetRoundTime(double least, double unit, double range);

class ScaleWalk
{
public:
    // Extra room behind the end for points of fixed width; unit 0 is the axis' own.
    explicit ScaleWalk(CZynChartAxis& axis, double extraUnits = 0, double unit = 0);

    BOOL Next(); // FALSE: the walk is over

    double value = 0;
    double unit = 0;                               // to the next one
    double end = 0;                                // of the range, or of the segment
    const CZynChartAxisSegment* segment = nullptr; // where the axis has breaks
    BOOL isFirstOfSegment = FALSE;

private:
    void Start(double from, double to, double step);
    BOOL NextSegment();

    CZynChartAxis& m_axis;
    std::list<CZynChartAxisSegment>::const_iterator m_nextSegment;
    BOOL m_isLog = FALSE;
    double m_start = 0; // on a logarithmic scale the exponent
    double m_step = 1;
    double m_bound = 0;
    int m_index = -1;
    int m_count = 0;
    double m_ownUnit = 0;
};
