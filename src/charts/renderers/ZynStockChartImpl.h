#pragma once

#include "charts/renderers/ZynLineChartImpl.h"

// Bars from the lowest to the highest price with ticks, or candles.
class CZynStockChartImpl : public CZynLineChartImpl
{
    DECLARE_DYNCREATE(CZynStockChartImpl)

public:
    explicit CZynStockChartImpl(CZynChartVisualObject* chart = nullptr);

    CZynSize GetLegendKeySize(const CZynChartSeries* series, int index) override;
    CZynSize GetLegendCellKeySize(const CZynChartLegendCellFormat& format, const CZynChartSeries* series) override;
    void DrawLegendKey(CZynGraphicsManager* manager, const CZynRect& rect, const CZynChartSeriesFormat& format,
                       CZynChartSeries* series, int index) override;
    void DrawLegendCellKey(CZynGraphicsManager* manager, const CZynRect& rect, const CZynChartLegendCellFormat& format,
                           CZynChartSeries* series) override;
    void DrawSeries(CZynGraphicsManager* manager, const CZynRect& area, CZynChartSeries* series) override;
    void CalcDataPointScreenPosition(CZynChartDataPoint* point, const CZynRect& area, CZynChartSeries* series,
                                     int index) override;
};
