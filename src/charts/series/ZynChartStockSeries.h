#pragma once

#include "charts/series/ZynBaseChartStockSeries.h"

// The opens of a family; its children are the highs, lows and closes.
class CZynChartStockSeries : public CZynBaseChartStockSeries
{
    DECLARE_DYNCREATE(CZynChartStockSeries)

public:
    using CustomValue = CZynChartValue (*)(int index, CZynChartStockSeries* series);

    // Made by name it has no children.
    CZynChartStockSeries();
    CZynChartStockSeries(CZynChartVisualObject* chart, int stockChartType);
    ~CZynChartStockSeries() override;

    int AddStockData(const CZynChartStockData& record);
    CZynBaseChartStockSeries* GetChildStockSeries(int index) const; // 0 highs, 1 lows, 2 closes
    virtual BOOL CalcLineScreenPoints();
    virtual CZynChartValue GetCustomValue(int index);

    using CZynBaseChartStockSeries::CopyFrom;
    void CopyFrom(const CZynChartSeries& source) override;
    void RecalcMinMaxValues() override;
    void SetIgnoreEmptyValues(int mode, BOOL recalc = TRUE) override;
    void SetScaleRatio(const CZynSize& ratio) override;
    int AddEmptyDataPoint(double x, DWORD_PTR userData = 0, const CZynChartSeriesFormat* format = nullptr) override;
    int AddEmptyDataPoint(DWORD_PTR, const CZynChartSeriesFormat*) override { return -1; } // without a date
    int AddEmptyDataPoint(const CString&, DWORD_PTR, const CZynChartSeriesFormat*) override { return -1; }
    void SetDataPointCount(int count) override;
    void RemoveAllDataPoints() override;
    CZynChartStockData GetStockData(int index) override;
    CZynPoint GetDataPointScreenPoint(int index, int which = 0) override; // of the price that a line shows
    BOOL GetDataPointTooltip(int index, CString& title, CString& text) override;
    void EnableBuffer(BOOL enable, int size, BOOL wraps, BOOL fill, double fillValue) override;
    void SetRelatedAxis(CZynChartAxis* axis, int which) override;

    int m_nBarWidthPercent = 50;
    CZynChartElementFormat m_downCandleFormat; // rising points have the series' own look
    CZynChartLineFormat m_downBarLineFormat;
    CustomValue m_pfnCustomValue = nullptr;

private:
    void CommonInit();
    void FoldPrices(int index); // into the ranges
};
