#pragma once

#include <array>
#include <vector>

#include "charts/ZynChartTypes.h"
#include "graphics/ZynPointsArray.h"

// What a label without a box lies on: bars, slices, areas... of any series.
class LabelGround
{
public:
    // `series` from the back to the front; `index` is that of the label's point, and those near it are looked at.
    LabelGround(const std::vector<CZynChartSeries*>& series, const CZynRect& label, int index, const CZynColor& plot);

    BOOL IsPlain() const { return m_figures.empty(); }
    // Empty where there is only the ground of the chart.
    CZynColor GetColorAt(const CZynPoint& place);
    // The brush, or another one where that can't be read, around this X. It is valid until the next call.
    const CZynBrush& MakeReadable(const CZynBrush& text, double x);

private:
    struct Figure {
        CZynChartSeries* series;
        int index;             // of an area's point: from the one before to it; -1: the whole series
        CZynPolygon outline{}; // of an area's point the ends of its upper and of its lower edge
        double base = 0;       // where that has none
        CZynBrush fill{};
        BOOL hasFill = FALSE;

        BOOL IsAt(const CZynPoint& place) const;
    };
    std::vector<Figure> m_figures;
    CZynRect m_label;
    CZynColor m_plot;
    BOOL m_isMade = FALSE;
    std::array<CZynColor, 3> m_grounds; // of the last brush: behind the middle, above and below it
    CZynBrush m_readable;
};
