#pragma once

// Scale breaks: values that an axis leaves out, and the segments that remain.

#include "charts/ZynChartFormats.h"
#include "charts/ZynChartTypes.h"

struct CZynChartAxisScaleBreakOptions {
    BOOL keepZero = TRUE;
    BOOL autoBreaks = TRUE; // found in the data; FALSE: the host's own
    int breakLimit = 2;
    BOOL mergeUpperSegments = TRUE; // with too many: the upper ones become one
    int gapPixels = 8;
    double clusterGap = 25;        // percent of the range: values further apart lie in different segments
    double firstSegmentShare = 70; // percent of the axis
    int markShape = 2;             // CZynChartScaleBreakMark::style
    CZynChartElementFormat markFormat;
};

// A break that the host has set.
struct CZynChartAxisScaleBreak {
    double fromValue = 0;
    double toValue = 0;
    double breakPosition = 60; // percent of the axis
    int gapPixels = 8;
    int markShape = 2;
    CZynChartElementFormat markFormat;
};

struct CZynChartAxisSegment {
    BOOL isShown = TRUE;
    double lowValue = 0;
    double highValue = 0;
    double startShare = 0; // percent of the axis
    double endShare = 100;
    int gapPixels = 8; // and the mark, above the segment
    int markShape = 2;
    CZynChartElementFormat markFormat;
    double shownLow = ZynUnset;
    double shownHigh = ZynUnset;
    double majorUnit = 0;
    double minorUnit = 0;
    double screenStart = 0;
    double screenEnd = 0;
    int valueCount = 1;
    CZynSize largestSegmentLabel{16, 16};
};
