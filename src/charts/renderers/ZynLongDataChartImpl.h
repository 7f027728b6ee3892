/*
 * Declares the Cartesian renderer for long series, which replaces the base class steps for
 * positions, drawing and legend keys. The marker and label steps are overridden too, but only to
 * do nothing.
 */
#pragma once

#include "charts/renderers/ZynBaseChartImpl.h"

class CZynLongDataChartImpl : public CZynBaseChartImpl
{
    DECLARE_DYNCREATE(CZynLongDataChartImpl)

public:
    /* Callable without arguments because MFC's dynamic creation needs that; the methods that use
       the chart have to reckon with null. */
    explicit CZynLongDataChartImpl(CZynChartVisualObject* chart = nullptr);

    int HasAxes() const override { return CartesianAxes; }
    void CalcScreenPositions(CZynGraphicsManager* manager, const CZynRect& area, CZynChartSeries* series) override;
    void DrawSeries(CZynGraphicsManager* manager, const CZynRect& area, CZynChartSeries* series) override;
    void DrawMarkers(CZynGraphicsManager* manager, CZynChartSeries* series, const CZynRect& clip) override;
    void DrawDataLabels(CZynGraphicsManager* manager, CZynChartSeries* series) override;
    CZynSize GetLegendKeySize(const CZynChartSeries* series, int index) override;
    CZynSize GetLegendCellKeySize(const CZynChartLegendCellFormat& format, const CZynChartSeries* series) override;
    void DrawLegendKey(CZynGraphicsManager* manager, const CZynRect& rect, const CZynChartSeriesFormat& format,
                       CZynChartSeries* series, int index) override;
    void DrawLegendCellKey(CZynGraphicsManager* manager, const CZynRect& rect, const CZynChartLegendCellFormat& format,
                           CZynChartSeries* series) override;
};
