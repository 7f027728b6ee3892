/*
 * Declares the three-dimensional line renderer. CalcDataPointScreenPosition makes the bodies that
 * DrawSeries later draws, so layout has to come first.
 */
#pragma once

#include "charts/renderers/ZynLineChartImpl.h"

class CZynLineChart3DImpl : public CZynLineChartImpl
{
    DECLARE_DYNCREATE(CZynLineChart3DImpl)

public:
    explicit CZynLineChart3DImpl(CZynChartVisualObject* chart = nullptr);

    void DrawSeries(CZynGraphicsManager* manager, const CZynRect& area, CZynChartSeries* series) override;
    void CalcDataPointScreenPosition(CZynChartDataPoint* point, const CZynRect& area, CZynChartSeries* series,
                                     int index) override;
};
