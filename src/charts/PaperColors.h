#pragma once

#include <memory>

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
    std::unique_ptr<CZynChartColors> m_screenColors; // null: they are good for both
};
