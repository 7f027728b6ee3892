/*
 * Adapts the flat bar renderer to three-dimensional charts: it replaces the drawing, the screen
 * position and the label anchor of a point, and inherits the rest, such as label layout, legend
 * keys and hit tests.
 */
#pragma once

#include "charts/renderers/ZynBarChartImpl.h"

class CZynChartBarSeries;

class CZynBarChart3DImpl : public CZynBarChartImpl
{
    DECLARE_DYNCREATE(CZynBarChart3DImpl)

public:
    explicit CZynBarChart3DImpl(CZynChartVisualObject* chart = nullptr);

    void DrawSeries(CZynGraphicsManager* manager, const CZynRect& area, CZynChartSeries* series) override;
    void CalcDataPointScreenPosition(CZynChartDataPoint* point, const CZynRect& area, CZynChartSeries* series,
                                     int index) override;
    CZynPoint GetDataLabelAnchor(CZynChartDataPoint* point, CZynChartSeries* series, int index) override;

private:
    std::pair<double, double> GetTapers(CZynChartBarSeries& series, int index, int shape);
};
