/*
 * Declares the renderer of bubble series on Cartesian axes. CalcDataPointScreenPosition stores a
 * rectangle for each point in the series; DrawSeries and HitTestDataPoint work from it and have to
 * come later. The renderer itself adds no fields, so what it knows about a bubble lies in the
 * series.
 */
#pragma once

#include "charts/renderers/ZynBaseChartImpl.h"

class CZynBubbleChartImpl : public CZynBaseChartImpl
{
    DECLARE_DYNCREATE(CZynBubbleChartImpl)

public:
    explicit CZynBubbleChartImpl(CZynChartVisualObject* chart = nullptr);

    int HasAxes() const override { return CartesianAxes; }
    void CalcDataLabelRect(CZynGraphicsManager* manager, CZynChartDataPoint* point, const CZynRect& plotArea,
                           CZynChartSeries* series, int index) override;
    /* Overridden with an empty body, because DrawSeries has already drawn the point as a marker. */
    void DrawMarker(CZynGraphicsManager* manager, CZynChartSeries* series, int index, CZynChartDataPoint* point,
                    const CZynChartSeriesFormat& format, const CZynRect& clip) override;
    void DrawLegendKey(CZynGraphicsManager* manager, const CZynRect& rect, const CZynChartSeriesFormat& format,
                       CZynChartSeries* series, int index) override;
    void DrawLegendCellKey(CZynGraphicsManager* manager, const CZynRect& rect, const CZynChartLegendCellFormat& format,
                           CZynChartSeries* series) override;
    void DrawSeries(CZynGraphicsManager* manager, const CZynRect& area, CZynChartSeries* series) override;
    void CalcDataPointScreenPosition(CZynChartDataPoint* point, const CZynRect& area, CZynChartSeries* series,
                                     int index) override;
    BOOL HitTestDataPoint(const CZynPoint& point, CZynChartSeries* series, int index) override;
};
