#pragma once

#include "charts/renderers/ZynLineChartImpl.h"

class CZynChartStockSeries;
struct CZynChartElementFormat;
struct CZynChartLineFormat;

// Bars from the lowest to the highest price with ticks, or candles; a single price is a line.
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

protected:
    // The prices of one point on the screen. The ticks of a bar and the body of a candle reach so far to both sides.
    struct Item {
        CZynPoint open, high, low, close;
        CZynSize half;
        BOOL isRising;
    };
    virtual void DrawStockItem(CZynGraphicsManager* manager, CZynChartStockSeries* series, int index, const Item& item);
    virtual void DrawStockBar(CZynGraphicsManager* manager, const Item& item, const CZynBrush& line,
                              const CZynChartLineFormat& format);
    virtual void DrawStockCandle(CZynGraphicsManager* manager, const Item& item, const CZynBrush& fill,
                                 const CZynBrush& line, const CZynChartLineFormat& format);

private:
    static Item GetKeyItem(const CZynRect& rect, int stockChartType);
};
