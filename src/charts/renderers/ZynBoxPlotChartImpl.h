/*
 * Declares a renderer for box plot series on Cartesian axes. It has its own placing of points,
 * anchor for data labels, drawing and legend keys, and one private step that draws a single point
 * by its index.
 */
#pragma once

#include "charts/renderers/ZynBaseChartImpl.h"

class CZynChartBoxPlotSeries;

class CZynBoxPlotChartImpl : public CZynBaseChartImpl
{
    DECLARE_DYNCREATE(CZynBoxPlotChartImpl)

public:
    explicit CZynBoxPlotChartImpl(CZynChartVisualObject* chart = nullptr);

    int HasAxes() const override { return CartesianAxes; }
    void DrawSeries(CZynGraphicsManager* manager, const CZynRect& area, CZynChartSeries* series) override;
    void CalcDataPointScreenPosition(CZynChartDataPoint* point, const CZynRect& area, CZynChartSeries* series,
                                     int index) override;
    CZynPoint GetDataLabelAnchor(CZynChartDataPoint* point, CZynChartSeries* series, int index) override;
    void DrawLegendKey(CZynGraphicsManager* manager, const CZynRect& rect, const CZynChartSeriesFormat& format,
                       CZynChartSeries* series, int index) override;
    void DrawLegendCellKey(CZynGraphicsManager* manager, const CZynRect& rect, const CZynChartLegendCellFormat& format,
                           CZynChartSeries* series) override;

private:
    /* Takes the series by reference and in its own type, so a caller has to do the cast and the
       null check first. */
    void DrawBoxPlot(CZynGraphicsManager* manager, CZynChartBoxPlotSeries& series, int index);
};
