#pragma once
// Where things stand, reckoned with numbers alone: the steps of a day, and rectangles that share a place.

#include <span>

#include "platform/platform.h"

// The steps of a day, on the screen and on paper. Rows count from midnight.
struct CZynPlannerTimeScale {
    int minutes = 60;
    int firstHour = 0;
    int lastHour = 23;

    int GetRowsPerHour() const { return 60 / minutes; }
    int GetRowCount() const { return (lastHour - firstHour + 1) * 60 / minutes; }
    int GetFirstRow() const { return firstHour * 60 / minutes; }
    COleDateTime GetStepStart(const COleDateTime& time) const; // seconds 0
    COleDateTime GetStepEnd(const COleDateTime& time) const;   // its last second
};

struct CZynPlannerPlacement {
    // Side by side where they overlap. Each keeps its right edge as far as nothing stands in its way; `gap` is left
    // free before what does.
    static void PlaceInColumns(std::span<CRect> rects, int left, int right, int gap);
    // Each down to the first row where it meets none before it.
    static void PlaceInRows(std::span<CRect> rects, int rowStep);
};
