#pragma once

#include "platform/platform.h"

class CZynChartSeries;

// What the series of columns or boxes wants for itself.
struct ColumnOptions {
    BOOL hasOwnWidth = FALSE;
    int widthPercent = 0; // of a category
    BOOL hasOwnOffset = FALSE;
    int offsetPercent = 0; // of half a category
    int columnCount = 0;   // that share a category
    BOOL isAlone = FALSE;  // in a row of its own
};

// Where a column stands among those of its category.
struct ColumnPlace {
    // `unit` is the width of a category. Turned round, the first column is the last one.
    ColumnPlace(CZynChartSeries& series, double unit, const ColumnOptions& options, BOOL turnedRound);

    int index = 0;
    int count = 1;
    double width;
    double startOffset = 0; // both sides move by so much, for an offset of its own or to overlap with its neighbours
    double endOffset = 0;
};
