#pragma once
#include <vector>

#include "graphics/ZynRect.h"
#include "graphics/ZynTextFormat.h"

struct GaugeLabel {
    CString text;
    CZynTextFormat format;
    CZynRect rect;
    double value = 0;
    int order = 0; // among the major tick marks
};

// On small gauges every second one, third one... is left, so that none lies on another.
std::vector<GaugeLabel> LeaveOutCrowded(const std::vector<GaugeLabel>& labels, BOOL isClosed = FALSE);
