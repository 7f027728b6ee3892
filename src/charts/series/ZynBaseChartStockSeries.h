/*
 * Declares the records of a stock chart and the series that shows one of their four prices. One
 * series of a family holds the table, others reach it through m_pMainStockSeries, and m_stockValue
 * tells them apart. Points are worked out from the table, so filling m_arStockData of the main
 * series gives points to the series linked to it.
 */
#pragma once

// One price of a family of open, high, low and close.

#include "charts/series/ZynBaseChartMultiSeries.h"

enum ZynStockChartType {
    ZYN_STOCK_BAR = 0,
    ZYN_STOCK_CANDLE = 1,
    ZYN_STOCK_LINE_OPEN = 2,
    ZYN_STOCK_LINE_HIGH = 3,
    ZYN_STOCK_LINE_LOW = 4,
    ZYN_STOCK_LINE_CLOSE = 5,
    ZYN_STOCK_LINE_CUSTOM = 6,
    ZYN_STOCK_BAR_CLOSE = 7,
};

enum ZynStockValue {
    ZYN_STOCK_VALUE_NONE = 0,
    ZYN_STOCK_VALUE_OPEN = 1,
    ZYN_STOCK_VALUE_HIGH = 2,
    ZYN_STOCK_VALUE_LOW = 3,
    ZYN_STOCK_VALUE_CLOSE = 4,
};

// A record left at its defaults counts as having no prices, so four zeros cannot stand for real
// data.
struct CZynChartStockData {
    double m_dblOpen = 0;
    double m_dblHigh = 0;
    double m_dblLow = 0;
    double m_dblClose = 0;
    COleDateTime m_dateTime;
};

class CZynBaseChartStockSeries : public CZynBaseChartMultiSeries
{
    DECLARE_DYNCREATE(CZynBaseChartStockSeries)

public:
    CZynBaseChartStockSeries();
    CZynBaseChartStockSeries(CZynChartVisualObject* chart, int stockChartType);

    virtual BOOL HasStockData();
    virtual CZynChartStockData GetStockData(int index);
    // Returns the array itself, that of the main series if one is linked, so a change through the
    // reference reaches the series that share it.
    virtual std::vector<CZynChartStockData>& GetStockDataArray();
    CZynChartValue GetTrueRange(int index);

    using CZynBaseChartMultiSeries::CopyFrom;
    void CopyFrom(const CZynChartSeries& source) override;
    void PrepareForCategoryChange() override;
    void RecalcMinMaxValues() override {} // the main series finds the range of all prices
    BOOL IsValueArrayMode() override;
    int GetDataPointCount() override;
    CZynChartValue GetDataPointValue(int index, int valueIndex) override;
    CZynChartDataPoint* GetDataPointAt(int index) override;
    BOOL IsDataPointScreenPointsEmpty(int index) override;
    int GetDataPointScreenPointCount(int index) override;
    CZynPoint GetDataPointScreenPoint(int index, int which = 0) override;
    BOOL HasXValues() override { return TRUE; } // the dates
    void SetColorEachPoint(BOOL set, BOOL redraw = FALSE) override {}
    int GetDefaultAnimationStyle() override;
    int GetDefaultAnimatedValueIndex(int style) override;

    BOOL m_bMainStockSeries = FALSE;
    int m_stockChartType = ZYN_STOCK_BAR;
    int m_stockValue = ZYN_STOCK_VALUE_NONE;
    // A plain pointer without ownership; the main series has to outlive those linked to it.
    CZynBaseChartStockSeries* m_pMainStockSeries = nullptr;
    std::vector<CZynChartStockData> m_arStockData; // not empty: all prices of the family come from it

private:
    CZynChartValue GetPrice(int index);
};
