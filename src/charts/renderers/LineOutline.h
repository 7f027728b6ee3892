#pragma once

#include "charts/series/PointGroups.h"
#include "graphics/ZynPointsArray.h"

class CZynChartSeries;

// What is seen of a line with many more points than there are pixels: in each column of half a pixel its lowest and its
// highest place. Where points are gaps it has several pieces.
std::vector<CZynPolygon> GetSeenOutlines(CZynChartSeries& series, const PointGroups& groups);
