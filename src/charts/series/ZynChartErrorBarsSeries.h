#pragma once

// The ends of the error bars of another series, which owns this one. Value Y is where the upper bar ends, value Y1
// where the lower one does; everything else is asked of the source.

#include "charts/series/ZynChartSeries.h"

enum ZynErrorBarFlags { ZYN_ERROR_BAR_MINUS = 1, ZYN_ERROR_BAR_PLUS = 2, ZYN_ERROR_BAR_CAPS = 4 };

class CZynChartErrorBarsSeries : public CZynChartSeries
{
    DECLARE_DYNCREATE(CZynChartErrorBarsSeries)

public:
    CZynChartErrorBarsSeries();
    explicit CZynChartErrorBarsSeries(CZynChartVisualObject* chart);

    void SetErrorBarFlags(int flags); // -1: all
    void CalcErrorBarScreenPoints(int index, const CZynChartValueArray& center, CZynChartDataPoint* point);

    void UpdateMinMaxValues(const CZynChartValue& value, int valueIndex, int index) override;
    void OnCalcScreenPoints(CZynGraphicsManager* manager, const CZynRect& area) override;
    CZynChartValue GetDataPointValue(int index, int valueIndex) override;
    const CZynChartSeriesFormat* GetColors(CZynChartSeriesBrushes& brushes, int index) override;
    CZynBaseChartImpl* CreateChartImpl(int category) override;
    void OnAnimationStep(double factor, BOOL reset) override;
    BOOL IsShadowEnabled() override { return FALSE; }
    BOOL IsDataPointVisible(int index) override { return FALSE; }
    int GetDefaultThemeColorKind() override { return 0; }

    int m_nErrorBarFlags = ZYN_ERROR_BAR_MINUS | ZYN_ERROR_BAR_PLUS | ZYN_ERROR_BAR_CAPS;
    CZynChartDataPoint m_centerPoint; // with a value: all bars are centred on it
    BOOL m_bRangeLogarithmic = FALSE; // it was found without ends that such an axis can't show
};
