#pragma once

// The labels of a scale. Where there is no room for all, every second or third one stays, evenly from the start, and
// the last one if it can.

#include <vector>

#include "graphics/ZynRect.h"
#include "graphics/ZynTextFormat.h"

struct ScaleLabel {
    CString text;
    CZynRect rect;
    CZynTextFormat format;
    double value = 0;
};

// `cap` hides what lies below it.
std::vector<ScaleLabel> GetLabelsWithRoom(const std::vector<ScaleLabel>& labels, const CZynRect& cap = {});
