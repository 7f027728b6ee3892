/*
 * Works out in one constructor which share of a category a column gets: first how many columns
 * stand side by side, then its index among them, its width, and last the shift of its two sides,
 * which needs all three.
 */
#include "charts/renderers/ColumnPlace.h"

#include <algorithm>

#include "charts/series/ZynChartSeries.h"

ColumnPlace::ColumnPlace(CZynChartSeries& series, double unit, const ColumnOptions& options, BOOL turnedRound)
{
    const int overlap = series.GetColumnOverlapPercent();
    const BOOL isOnOthers = series.m_chartType != ZYN_CHART_TYPE_SIMPLE && overlap == 100;
    // Otherwise count stays 1, which makes the index 0 whatever the series says.
    if (!options.hasOwnWidth && !options.hasOwnOffset && !options.isAlone && !isOnOthers)
        count = std::max(options.columnCount, 1);
    index = std::clamp(series.m_nColumnIndex, 0, count - 1);
    if (turnedRound)
        index = count - index - 1;

    // The gap between two categories is measured in columns.
    width = options.hasOwnWidth ? unit * options.widthPercent / 100
                                : unit / (std::max(series.GetColumnDistancePercent(), 0) / 100.0 + count);
    if (options.hasOwnOffset) {
        startOffset = endOffset = options.offsetPercent * unit / 200;
    } else if (count > 1) {
        // The outer ones grow towards the middle, the others to both sides.
        const double margin = overlap * width / 200;
        // Two columns of width 20 with an overlap of 50 have a margin of 5: the first ends 5 later
        // and the second starts 5 earlier, so they share 10.
        startOffset = index == 0 ? 0 : index == count - 1 ? -margin : -margin / 2;
        endOffset = index == count - 1 ? 0 : index == 0 ? margin : margin / 2;
    }
}
