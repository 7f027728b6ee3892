/*
 * Declares a bar renderer that places and draws its bars itself and has a line as its legend key.
 * CalcDataPointScreenPosition has to run before DrawSeries, which takes the finished rectangles
 * from the series and looks up no values.
 */
#pragma once

#include "charts/renderers/ZynBarChartImpl.h"

class CZynHistogramChartImpl : public CZynBarChartImpl
{
    DECLARE_DYNCREATE(CZynHistogramChartImpl)

public:
    explicit CZynHistogramChartImpl(CZynChartVisualObject* chart = nullptr);

    void DrawLegendKey(CZynGraphicsManager* manager, const CZynRect& rect, const CZynChartSeriesFormat& format,
                       CZynChartSeries* series, int index) override;
    void DrawLegendCellKey(CZynGraphicsManager* manager, const CZynRect& rect, const CZynChartLegendCellFormat& format,
                           CZynChartSeries* series) override;
    void DrawSeries(CZynGraphicsManager* manager, const CZynRect& area, CZynChartSeries* series) override;
    void CalcDataPointScreenPosition(CZynChartDataPoint* point, const CZynRect& area, CZynChartSeries* series,
                                     int index) override;
};
