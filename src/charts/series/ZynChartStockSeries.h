#pragma once

#include "charts/series/ZynBaseChartStockSeries.h"

// The opens of a family; its children are the highs, lows and closes.
class CZynChartStockSeries : public CZynBaseChartStockSeries
{
    DECLARE_DYNCREATE(CZynChartStockSeries)

public:
    using CustomValue = CZynChartValue (*)(int index, CZynChartStockSeries* series);

    CZynChartStockSeries();
    CZynChartStockSeries(CZynChartVisualObject* chart, int stockChartType);

    CZynBaseChartStockSeries* GetChildStockSeries(int index) const; // 0 highs, 1 lows, 2 closes
    virtual BOOL CalcLineScreenPoints();
    virtual CZynChartValue GetCustomValue(int index);
    BOOL HasXValues() override { return TRUE; }

    int m_nBarWidthPercent = 50;
    CZynChartElementFormat m_downCandleFormat; // rising points have the series' own look
    CZynChartLineFormat m_downBarLineFormat;
    CustomValue m_pfnCustomValue = nullptr;
};
