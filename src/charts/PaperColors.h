#pragma once

#include <memory>
#include <utility>
#include <vector>

#include "charts/ZynChartTheme.h"

class CZynChartVisualObject;

// Paper is white: while this lives, a chart that follows the application's theme is dark on white.
class PaperColors
{
public:
    explicit PaperColors(CZynChartVisualObject& chart);
    ~PaperColors();
    PaperColors(const PaperColors&) = delete;

    static BOOL AreWanted(const CZynChartVisualObject& chart);

private:
    CZynChartVisualObject& m_chart;
    std::unique_ptr<CZynChartColors> m_screenColors;               // null: they are good for both
    std::vector<std::pair<CZynBrush*, CZynBrush>> m_seriesBrushes; // that were lighter on the screen
};
